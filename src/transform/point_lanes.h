// Complex numbers side by side in a vector, real and imaginary parts in turn: one, a pair or four of them.
#pragma once

#include <bit>

#include "common/vector.h"

namespace yrk {

template <class T>
using OnePoint = Lanes<T, 2>;
template <class T>
using TwoPoints = Lanes<T, 4>;
template <class T>
using FourPoints = Lanes<T, 8>;

// --- Four numbers from their parts, and back -------------------------------------------------------------------------

template <class V>
auto fromParts(V re, V im)
{
    return concatenated(__builtin_shufflevector(re, im, 0, 4, 1, 5), __builtin_shufflevector(re, im, 2, 6, 3, 7));
}
template <class V>
auto realParts(V v)
{
    return __builtin_shufflevector(lowerHalf(v), upperHalf(v), 0, 2, 4, 6);
}
template <class V>
auto imaginaryParts(V v)
{
    return __builtin_shufflevector(lowerHalf(v), upperHalf(v), 1, 3, 5, 7);
}

// --- Numbers picked from two vectors, those of b counted on from those of a ------------------------------------------

template <int i, int j, class V>
V picked(V a, V b)
{
    return arranged(a, b, [](int lane) { return (lane < 2 ? i : j) * 2 + lane % 2; });
}
template <int i, int j, int k, int l>
FourPoints<f32> picked(FourPoints<f32> a, FourPoints<f32> b)
{
    return (FourPoints<f32>)__builtin_shufflevector((Vec<f64>)a, (Vec<f64>)b, i, j, k, l);
}
template <int i, int j, int k, int l>
FourPoints<f64> picked(FourPoints<f64> a, FourPoints<f64> b)
{
    const TwoPoints<f64> halves[] = {a.lo, a.hi, b.lo, b.hi};
    return {picked<i % 2, j % 2 + 2>(halves[i / 2], halves[j / 2]),
            picked<k % 2, l % 2 + 2>(halves[k / 2], halves[l / 2])};
}

// Number k of vector i becomes number i of vector k.
template <class V>
void transpose(V& a, V& b, V& c, V& d)
{
    const V ab0 = picked<0, 4, 2, 6>(a, b), ab1 = picked<1, 5, 3, 7>(a, b);
    const V cd0 = picked<0, 4, 2, 6>(c, d), cd1 = picked<1, 5, 3, 7>(c, d);
    a = picked<0, 1, 4, 5>(ab0, cd0);
    b = picked<0, 1, 4, 5>(ab1, cd1);
    c = picked<2, 3, 6, 7>(ab0, cd0);
    d = picked<2, 3, 6, 7>(ab1, cd1);
}

// --- Arithmetic ------------------------------------------------------------------------------------------------------

// A constant: lane i holds f(i).
template <class V, class F>
V lanes(F f, int first = 0)
{
    if constexpr (inHalves<V>) {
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

inline FourPoints<f64> swapParts(FourPoints<f64> v) { return {swapParts(v.lo), swapParts(v.hi)}; }

// The same in the upper half alone.
template <class V>
V swapUpperParts(V v)
{
    if constexpr (inHalves<V>) return {v.lo, swapParts(v.hi)};
    else return arranged(v, [](int i) { return i < laneCount<V> / 2 ? i : i ^ 1; });
}

// The sum and the difference of a pair.
template <class V>
V crossed(V v)
{
    return picked<1, 0>(v, v) + negated(v, [](int i) { return i >= 2; });
}

} // namespace yrk
