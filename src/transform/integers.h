// Integer data are transformed in floating point: their way there and back.
#pragma once

#include "common/vector.h"
#include "points.h"
#include "yrks/frame.h"

namespace yrk {

// clang-format off
inline void widen(const s16* src, f32* dst, int len) { yrksConvert_16s32f(src, dst, len); }
// An f32 carries 24 significant bits, so larger values can lose their low ones: 16777217 has no
// f32 of its own. The f64 overload holds any s32 exactly.
inline void widen(const s32* src, f32* dst, int len) { yrksConvert_32s32f(src, dst, len); }
inline void widen(const s32* src, f64* dst, int len) { yrksConvert_32s64f(src, dst, len); }
inline void narrow(const f32* src, s16* dst, int len, int sf) { yrksConvert_32f16s_Sfs(src, dst, len, yrkRoundNearestEven, sf); }
inline void narrow(const f32* src, s32* dst, int len, int sf) { yrksConvert_32f32s_Sfs(src, dst, len, yrkRoundNearestEven, sf); }
inline void narrow(const f64* src, s32* dst, int len, int sf) { yrksConvert_64f32s_Sfs(src, dst, len, yrkRoundNearestEven, sf); }
// clang-format on

// Complex points, to and from the work buffer.
template <class I, class T>
Interleaved<T> widen(Interleaved<const I> src, T* data, int n)
{
    // One point is two scalars in a row, so data needs room for 2 * n values, not n.
    widen(src.parts, data, 2 * n);
    return {data};
}
template <class I, class T>
Split<T> widen(Split<const I> src, T* data, int n)
{
    widen(src.re, data, n);
    // The imaginary parts follow the n real ones in the same buffer, which therefore also needs 2
    // * n values.
    widen(src.im, data + n, n);
    return {data, data + n};
}
template <class I, class T>
void narrow(Interleaved<T> points, Interleaved<I> dst, int n, int sf)
{
    narrow(points.parts, dst.parts, 2 * n, sf);
}
template <class I, class T>
void narrow(Split<T> points, Split<I> dst, int n, int sf)
{
    // Both parts take the same sf, as a point would otherwise change its phase.
    narrow(points.re, dst.re, n, sf);
    narrow(points.im, dst.im, n, sf);
}

} // namespace yrk
