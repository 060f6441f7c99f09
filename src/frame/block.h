// Blocks of memory: what the rest of the library clears, copies and flips with.
#pragma once

#include "common/elementwise.h"
#include "yrks/frame.h"

namespace yrk {

void ownsZero_8u(void* dst, std::size_t bytes);
void ownsMove_8u(const void* src, void* dst, std::size_t bytes); // which may overlap
inline void ownsCopy_8u(const void* src, void* dst, std::size_t bytes) { ownsMove_8u(src, dst, bytes); }

// The last element becomes the first.
template <class T>
void flip(T* vector, int len)
{
    if constexpr (sizeof(T) == 2) yrksFlip_16u_I((u16*)vector, len);
    else if constexpr (sizeof(T) == 4) yrksFlip_32f_I((f32*)vector, len);
    else if constexpr (sizeof(T) == 8) yrksFlip_64f_I((f64*)vector, len);
    else yrksFlip_64fc_I(vector, len);
}

// A whole operation that comes down to a copy, or to nothing where it works in place.
template <class T>
[[gnu::noinline]] YrkStatus copyVector(int len, T* dst, const T* src)
{
    const YrkStatus status = checkVectors(len, dst, src);
    if (status == yrkStsOk && dst != src) ownsMove_8u(src, dst, std::size_t(len) * sizeof(T));
    return status;
}

// A whole operation whose result is zeros.
template <class T, class... S>
[[gnu::noinline]] YrkStatus zeroVector(int len, T* dst, const S*... src)
{
    const YrkStatus status = checkVectors(len, dst, src...);
    if (status == yrkStsOk) ownsZero_8u(dst, std::size_t(len) * sizeof(T));
    return status;
}

} // namespace yrk
