// Two or four complex numbers to a vector, real and imaginary parts in turn.
#pragma once

#include "common/vector.h"

namespace yrk {

template <class T>
using Pair = Lanes<T, 4>;
template <class T>
using Quad = Lanes<T, 8>;

template <class H>
Two<H> operator+(Two<H> a, Two<H> b)
{
    return {a.lo + b.lo, a.hi + b.hi};
}
template <class H>
Two<H> operator-(Two<H> a, Two<H> b)
{
    return {a.lo - b.lo, a.hi - b.hi};
}
template <class H>
Two<H> operator*(Two<H> a, Element<H> b)
{
    return {a.lo * b, a.hi * b};
}

// --- The numbers of two vectors, rearranged -------------------------------------------------------------------------------

inline Quad<f32> joined(Pair<f32> lo, Pair<f32> hi) { return _mm256_set_m128(hi, lo); }
inline Quad<f64> joined(Pair<f64> lo, Pair<f64> hi) { return {lo, hi}; }
inline Pair<f32> low(Quad<f32> v) { return _mm256_castps256_ps128(v); }
inline Pair<f32> high(Quad<f32> v) { return _mm256_extractf128_ps(v, 1); }
inline Pair<f64> low(Quad<f64> v) { return v.lo; }
inline Pair<f64> high(Quad<f64> v) { return v.hi; }

// a0 b0 and a1 b1; of quads a0 b0 a2 b2 and a1 b1 a3 b3.
template <class V>
V evens(V a, V b)
{
    if constexpr (isTwo<V>) return {evens(a.lo, b.lo), evens(a.hi, b.hi)};
    else if constexpr (laneCount<V> == 8) return (V)_mm256_unpacklo_pd((Vec<f64>)a, (Vec<f64>)b);
    else return __builtin_shufflevector(a, b, 0, 1, 4, 5);
}
template <class V>
V odds(V a, V b)
{
    if constexpr (isTwo<V>) return {odds(a.lo, b.lo), odds(a.hi, b.hi)};
    else if constexpr (laneCount<V> == 8) return (V)_mm256_unpackhi_pd((Vec<f64>)a, (Vec<f64>)b);
    else return __builtin_shufflevector(a, b, 2, 3, 6, 7);
}

// a0 a1 b0 b1 and a2 a3 b2 b3
inline Quad<f64> lows(Quad<f64> a, Quad<f64> b) { return {a.lo, b.lo}; }
inline Quad<f64> highs(Quad<f64> a, Quad<f64> b) { return {a.hi, b.hi}; }
inline Quad<f32> lows(Quad<f32> a, Quad<f32> b) { return _mm256_permute2f128_ps(a, b, 0x20); }
inline Quad<f32> highs(Quad<f32> a, Quad<f32> b) { return _mm256_permute2f128_ps(a, b, 0x31); }

// a0 b3 b2 b1
inline Quad<f64> reversed(Quad<f64> a, Quad<f64> b)
{
    return {__builtin_shufflevector(a.lo, b.hi, 0, 1, 6, 7), __builtin_shufflevector(b.hi, b.lo, 0, 1, 6, 7)};
}
inline Quad<f32> reversed(Quad<f32> a, Quad<f32> b)
{
    const auto outer = (Vec<f64>)_mm256_blend_ps(a, b, 0b11110000);
    return (Quad<f32>)_mm256_blend_pd(outer, (Vec<f64>)_mm256_permute2f128_ps(b, b, 1), 0b1010);
}

// --- Arithmetic -----------------------------------------------------------------------------------------------------------

template <class V, class... Signs>
V flipSigns(V v, Signs... signs)
{
    if constexpr (isTwo<V>) {
        return {flipSigns(v.lo, signs...), flipSigns(v.hi, signs...)};
    } else {
        typedef s64 Bits __attribute__((vector_size(sizeof(V))));
        if constexpr (sizeof...(Signs) < laneCount<V>) return flipSigns(v, signs..., signs...);
        else return (V)((Bits)v ^ (Bits)V{Element<V>(signs)...});
    }
}

inline Pair<f32> swapParts(Pair<f32> v) { return __builtin_shufflevector(v, v, 1, 0, 3, 2); }
template <class H>
Two<H> swapParts(Two<H> v)
{
    return {swapParts(v.lo), swapParts(v.hi)};
}

template <class V>
V conjugate(V v)
{
    return flipSigns(v, 0., -0.);
}

// Times i, or -i in a forward transform.
template <bool inverse, class V>
V turned(V v)
{
    return inverse ? flipSigns(swapParts(v), -0., 0.) : conjugate(swapParts(v));
}

// a + b and a - b
template <class V>
V crossed(V v)
{
    return flipSigns(v, 0., 0., -0., -0.) + __builtin_shufflevector(v, v, 2, 3, 0, 1);
}

} // namespace yrk
