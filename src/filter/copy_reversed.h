// Kernels want taps and past samples oldest first, and callers list them newest first.
#pragma once

#include "common/sources.h"

namespace yrk {

// dst[i] = f(src[len - 1 - i]), part by part.
template <class From, class To, class F = decltype(same)>
void copyReversed(const From* src, To* dst, int len, F f = same)
{
    if constexpr (std::is_same_v<From, To> && std::is_same_v<const F, decltype(same)>) {
        forEach(same, std::ptrdiff_t(len) * partsOf<To>, parts(dst), reversed(src, len));
    } else {
        for (std::ptrdiff_t i = 0; i < len; ++i)
            for (int k = 0; k < partsOf<To>; ++k)
                write(parts(dst + i) + k, Part<To>(f(read(parts(src + len - 1 - i) + k))));
    }
}

// The same from a caller, whose null stands for zeros.
template <class From, class To>
void reversedOrZeros(const From* src, To* dst, int len)
{
    if (src) copyReversed(src, dst, len);
    else std::memset(dst, 0, len * sizeof(To));
}

} // namespace yrk
