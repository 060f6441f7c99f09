// Transforms of 16-bit data of up to eight complex points or samples, in fixed-point arithmetic.
#pragma once

#include "common/vector.h"
#include "transform/points.h"

namespace yrk {

// Every result times 2^-shift, and times the root of a half.
struct FixedScale {
    s64 shift;
    bool rootHalf;
};

template <bool inverse, template <class> class Points>
void ownsFFTFixed(int order, FixedScale scale, Points<const s16> src, Points<s16> dst);

// Between samples and their spectrum in Perm.
void ownsFFTFixedFwd(int order, FixedScale scale, const s16* src, s16* dst);
void ownsFFTFixedInv(int order, FixedScale scale, const s16* src, s16* dst);

// Integers times 2^-shift, halves rounded up, clamped.
template <class I>
void ownsFFTStore_32s16s_Sfs(const I* src, s16* dst, int len, s64 shift)
{
    // Beyond these shifts nothing changes any more.
    const int by = int(std::clamp<s64>(shift, -20, 40));
    for (int i = 0; i < len; ++i) {
        const s64 v = read(src + i);
        const s64 scaled = by > 0 ? (v + (s64(1) << (by - 1))) >> by : v * (s64(1) << -by);
        write(dst + i, narrowed<s16>(scaled));
    }
}

} // namespace yrk
