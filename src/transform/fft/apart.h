// Between points in memory, whose parts take turns, and registers that hold the parts apart. The lanes stand in the
// order that costs least.
#pragma once

#include "butterfly.h"

namespace yrk {

inline Points<Vec<f32>> apart(Vec<f32> a, Vec<f32> b)
{
    return {__builtin_shufflevector(a, b, 0, 2, 8, 10, 4, 6, 12, 14),
            __builtin_shufflevector(a, b, 1, 3, 9, 11, 5, 7, 13, 15)};
}
inline Points<Vec<f64>> apart(Vec<f64> a, Vec<f64> b)
{
    return {__builtin_shufflevector(a, b, 0, 4, 2, 6), __builtin_shufflevector(a, b, 1, 5, 3, 7)};
}
inline Two<Vec<f32>> together(Points<Vec<f32>> x)
{
    return {__builtin_shufflevector(x.re, x.im, 0, 8, 1, 9, 4, 12, 5, 13),
            __builtin_shufflevector(x.re, x.im, 2, 10, 3, 11, 6, 14, 7, 15)};
}
inline Two<Vec<f64>> together(Points<Vec<f64>> x)
{
    return {__builtin_shufflevector(x.re, x.im, 0, 4, 2, 6), __builtin_shufflevector(x.re, x.im, 1, 5, 3, 7)};
}

// Lanes in the order of the points.
template <class V>
Two<V> interleaved(Points<V> x)
{
    const Two<V> v = together(x);
    return {(V)_mm256_permute2f128_pd((__m256d)v.lo, (__m256d)v.hi, 0x20),
            (V)_mm256_permute2f128_pd((__m256d)v.lo, (__m256d)v.hi, 0x31)};
}

} // namespace yrk
