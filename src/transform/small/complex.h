// Complex numbers side by side in a vector, real and imaginary parts in turn: one, a pair or four of them.
#pragma once

#include <bit>

#include "common/vector.h"

namespace yrk {

template <class T>
using One = Lanes<T, 2>;
template <class T>
using Pair = Lanes<T, 4>;
template <class T>
using Quad = Lanes<T, 8>;

// --- Halves ----------------------------------------------------------------------------------------------------------

inline Pair<f32> joined(One<f32> low, One<f32> high)
{
    return (Pair<f32>)Lanes<f64, 2>{std::bit_cast<f64>(low), std::bit_cast<f64>(high)};
}
inline Pair<f64> joined(One<f64> low, One<f64> high) { return _mm256_set_m128d(high, low); }
inline Quad<f32> joined(Pair<f32> low, Pair<f32> high) { return _mm256_set_m128(high, low); }
inline Quad<f64> joined(Pair<f64> low, Pair<f64> high) { return {low, high}; }

inline One<f32> low(Pair<f32> v) { return __builtin_shufflevector(v, v, 0, 1); }
inline One<f64> low(Pair<f64> v) { return _mm256_castpd256_pd128(v); }
inline Pair<f32> low(Quad<f32> v) { return _mm256_castps256_ps128(v); }
inline Pair<f64> low(Quad<f64> v) { return v.lo; }

inline One<f32> high(Pair<f32> v) { return __builtin_shufflevector(v, v, 2, 3); }
inline One<f64> high(Pair<f64> v) { return _mm256_extractf128_pd(v, 1); }
inline Pair<f32> high(Quad<f32> v) { return _mm256_extractf128_ps(v, 1); }
inline Pair<f64> high(Quad<f64> v) { return v.hi; }

// --- Four numbers from their parts, and back -------------------------------------------------------------------------

template <class V>
auto fromParts(V re, V im)
{
    return joined(__builtin_shufflevector(re, im, 0, 4, 1, 5), __builtin_shufflevector(re, im, 2, 6, 3, 7));
}
template <class V>
auto realParts(V v)
{
    return __builtin_shufflevector(low(v), high(v), 0, 2, 4, 6);
}
template <class V>
auto imaginaryParts(V v)
{
    return __builtin_shufflevector(low(v), high(v), 1, 3, 5, 7);
}

// --- Numbers picked from two vectors, those of b counted on from those of a ------------------------------------------

template <int i, int j, class V>
V picked(V a, V b)
{
    return arranged(a, b, [](int lane) { return (lane < 2 ? i : j) * 2 + lane % 2; });
}
template <int i, int j, int k, int l>
Quad<f32> picked(Quad<f32> a, Quad<f32> b)
{
    return (Quad<f32>)__builtin_shufflevector((Vec<f64>)a, (Vec<f64>)b, i, j, k, l);
}
template <int i, int j, int k, int l>
Quad<f64> picked(Quad<f64> a, Quad<f64> b)
{
    const Pair<f64> halves[] = {a.lo, a.hi, b.lo, b.hi};
    return {picked<i % 2, j % 2 + 2>(halves[i / 2], halves[j / 2]),
            picked<k % 2, l % 2 + 2>(halves[k / 2], halves[l / 2])};
}

// --- Arithmetic ------------------------------------------------------------------------------------------------------

// A constant: lane i holds f(i).
template <class V, class F>
V lanes(F f, int first = 0)
{
    if constexpr (isTwo<V>) {
        return {lanes<decltype(V::lo)>(f, first), lanes<decltype(V::hi)>(f, first + laneCount<V> / 2)};
    } else {
        V v{};
#pragma GCC unroll 8
        for (int i = 0; i < laneCount<V>; ++i) v[i] = Element<V>(f(first + i));
        return v;
    }
}

// Changes the signs of the lanes that f picks.
template <class V, class F>
V negated(V v, F f)
{
    const auto flip = [](auto x, auto signs) { return flipBits(x, signs); };
    return piecewise(flip, v, lanes<V>([=](int i) { return f(i) ? -0. : 0.; }));
}

inline Pair<f32> swapParts(Pair<f32> v)
{
    return arranged(v, [](int i) { return i ^ 1; });
}
inline Quad<f64> swapParts(Quad<f64> v) { return {swapParts(v.lo), swapParts(v.hi)}; }

// The same in the upper half alone.
template <class V>
V swapUpperParts(V v)
{
    if constexpr (isTwo<V>) return {v.lo, swapParts(v.hi)};
    else return arranged(v, [](int i) { return i < laneCount<V> / 2 ? i : i ^ 1; });
}

// The sum and the difference of a pair.
template <class V>
V crossed(V v)
{
    return picked<1, 0>(v, v) + negated(v, [](int i) { return i >= 2; });
}

} // namespace yrk
