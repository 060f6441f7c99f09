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

// --- Halves, and the numbers of two vectors rearranged
// --------------------------------------------------------------------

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

// a0 a1 b0 b1
inline Quad<f32> lows(Quad<f32> a, Quad<f32> b) { return _mm256_permute2f128_ps(a, b, 0x20); }
inline Quad<f64> lows(Quad<f64> a, Quad<f64> b) { return {a.lo, b.lo}; }

// a2 a3 b2 b3
inline Quad<f32> highs(Quad<f32> a, Quad<f32> b) { return _mm256_permute2f128_ps(a, b, 0x31); }
inline Quad<f64> highs(Quad<f64> a, Quad<f64> b) { return {a.hi, b.hi}; }

// a0 b0, and a0 b0 a2 b2
template <class V>
V evens(V a, V b)
{
    if constexpr (isTwo<V>) return {evens(a.lo, b.lo), evens(a.hi, b.hi)};
    else if constexpr (laneCount<V> == 8) return (V)_mm256_unpacklo_pd((Vec<f64>)a, (Vec<f64>)b);
    else return __builtin_shufflevector(a, b, 0, 1, 4, 5);
}

// a1 b1, and a1 b1 a3 b3
template <class V>
V odds(V a, V b)
{
    if constexpr (isTwo<V>) return {odds(a.lo, b.lo), odds(a.hi, b.hi)};
    else if constexpr (laneCount<V> == 8) return (V)_mm256_unpackhi_pd((Vec<f64>)a, (Vec<f64>)b);
    else return __builtin_shufflevector(a, b, 2, 3, 6, 7);
}

// a0 b1, and a0 a1 b2 b3
template <class V>
V spliced(V a, V b)
{
    if constexpr (isTwo<V>) return {a.lo, b.hi};
    else if constexpr (laneCount<V> == 8) return _mm256_blend_ps(a, b, 0b11110000);
    else return __builtin_shufflevector(a, b, 0, 1, 6, 7);
}

// a0 b3 b2 b1
inline Quad<f32> reversed(Quad<f32> a, Quad<f32> b)
{
    const Quad<f32> swapped = _mm256_permute2f128_ps(b, b, 1);
    return (Quad<f32>)_mm256_blend_pd((Vec<f64>)spliced(a, b), (Vec<f64>)swapped, 0b1010);
}
inline Quad<f64> reversed(Quad<f64> a, Quad<f64> b) { return {spliced(a.lo, b.hi), spliced(b.hi, b.lo)}; }

// --- Arithmetic
// -----------------------------------------------------------------------------------------------------------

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

inline Pair<f32> swapParts(Pair<f32> v) { return _mm_permute_ps(v, 0b10110001); }
template <class H>
Two<H> swapParts(Two<H> v)
{
    return {swapParts(v.lo), swapParts(v.hi)};
}

template <class V>
V conjugate(V v)
{
    return negated(v, [](int i) { return i % 2 == 1; });
}

// A quarter of a turn: times -i in a forward transform, times i in an inverse one.
template <bool inverse, class V>
V turned(V v)
{
    return negated(swapParts(v), [](int i) { return i % 2 != inverse; });
}

// The sum and the difference of a pair.
template <class V>
V crossed(V v)
{
    return negated(v, [](int i) { return i >= 2; }) + __builtin_shufflevector(v, v, 2, 3, 0, 1);
}

} // namespace yrk
