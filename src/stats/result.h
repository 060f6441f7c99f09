// From a total to what the caller gets: the checks, the scale factor, the store.
#pragma once

#include "common/scale.h"

namespace yrk {

// A whole operation with one result: the checks, then *result = finish(reduce(len, src...)). A complex result comes as
// two lanes, each of which is finished by itself.
template <class Reduce, class Finish, class R, class... S>
[[gnu::flatten]] YrkStatus reduced(Reduce reduce, Finish finish, int len, R* result, const S*... src)
{
    const YrkStatus status = checkVectors(len, result, src...);
    if (status != yrkStsOk) return status;
    const auto total = reduce(len, src...);
    if constexpr (partsOf<R> == 1) write(result, R(finish(total)));
    else write(result, R{Part<R>(finish(total[0])), Part<R>(finish(total[1]))});
    return yrkStsOk;
}

template <class Reduce, class R, class... S>
YrkStatus reduced(Reduce reduce, int len, R* result, const S*... src)
{
    return reduced(reduce, std::identity{}, len, result, src...);
}

// 2^-scaleFactor. Beyond these bounds no total of ours comes out differently, and within them no product leaves the
// normal numbers.
inline f64 factorFor(int scaleFactor) { return powerOfTwo_64f(-std::clamp(scaleFactor, -200, 200)); }

// Scaled, and rounded as the processor is told to: for totals that a double holds.
template <class T>
auto scaledAndRounded(int scaleFactor)
{
    return [=](f64 total) { return roundedTo<T>(total * factorFor(scaleFactor)); };
}

// The library's rule, with ties to even whatever the processor says, for totals up to 2^62 and results of 32 bits at
// most.
template <class T>
auto shiftedToEven(int scaleFactor)
{
    return [=](s64 total) {
        if (scaleFactor <= 0) return narrowed<T>(s64(narrowed<s32>(total)) << -std::max(scaleFactor, -31));
        const int shift = std::min(scaleFactor, 63);
        return narrowed<T>((total + ((s64(1) << (shift - 1)) - 1) + (total >> shift & 1)) >> shift);
    };
}

} // namespace yrk
