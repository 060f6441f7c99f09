// Exact results, in lanes of a type that holds them with a bit to spare.
#pragma once

#include "complex.h"
#include "conversion.h"

namespace yrk {

template <class T>
using Exact = std::conditional_t<sizeof(T) == 1, s16, std::conditional_t<sizeof(T) == 2, s32, f64>>;

// a[i] * p + b[i] * q
inline Halves<Vec<s32>> weightedSum(Vec<s16> a, Vec<s16> b, s16 p, s16 q)
{
    const auto weights = (__m128i)Vec<s16>{p, q, p, q, p, q, p, q};
    return {(Vec<s32>)_mm_madd_epi16(_mm_unpacklo_epi16((__m128i)a, (__m128i)b), weights),
            (Vec<s32>)_mm_madd_epi16(_mm_unpackhi_epi16((__m128i)a, (__m128i)b), weights)};
}

template <class V>
auto exactSum(V a, V b)
{
    using Wide = Exact<Element<V>>;
    if constexpr (std::is_same_v<V, Vec<s16>>) return weightedSum(a, b, 1, 1);
    else return piecewise([](auto x, auto y) { return x + y; }, convert<Wide>(a), convert<Wide>(b));
}
template <class V>
auto exactDifference(V a, V b)
{
    using Wide = Exact<Element<V>>;
    if constexpr (std::is_same_v<V, Vec<s16>>) return weightedSum(a, b, 1, -1);
    else return piecewise([](auto x, auto y) { return x - y; }, convert<Wide>(a), convert<Wide>(b));
}

inline Halves<Vec<s32>> exactProduct(Vec<s16> a, Vec<s16> b)
{
    const __m128i low = _mm_mullo_epi16((__m128i)a, (__m128i)b), high = _mm_mulhi_epi16((__m128i)a, (__m128i)b);
    return {(Vec<s32>)_mm_unpacklo_epi16(low, high), (Vec<s32>)_mm_unpackhi_epi16(low, high)};
}
inline Halves<Vec<s32>> exactProduct(Vec<u16> a, Vec<s16> b)
{
    // An a from 2^15 on is multiplied as a - 2^16, which leaves b short in the upper half.
    const __m128i low = _mm_mullo_epi16((__m128i)a, (__m128i)b), high = _mm_mulhi_epi16((__m128i)a, (__m128i)b);
    const __m128i exact = _mm_add_epi16(high, _mm_srai_epi16((__m128i)a, 15) & (__m128i)b);
    return {(Vec<s32>)_mm_unpacklo_epi16(low, exact), (Vec<s32>)_mm_unpackhi_epi16(low, exact)};
}
inline Halves<Vec<f64>> exactProduct(Vec<u16> a, Vec<u16> b)
{
    return piecewise(product, convert<f64>(a), convert<f64>(b));
}
inline Halves<Halves<Vec<s32>>> exactProduct(Vec<u8> a, Vec<u8> b)
{
    return convert<s32>(piecewise(product, convert<u16>(a), convert<u16>(b)));
}

// The processor multiplies the even elements of 32 bits.
inline Vec<s64> evenProduct(Vec<s32> a, Vec<s32> b) { return (Vec<s64>)_mm_mul_epi32((__m128i)a, (__m128i)b); }
inline Vec<s32> oddAsEven(Vec<s32> v) { return (Vec<s32>)_mm_srli_epi64((__m128i)v, 32); }
inline Halves<Vec<s64>> alternate(Vec<s64> even, Vec<s64> odd)
{
    return {(Vec<s64>)_mm_unpacklo_epi64((__m128i)even, (__m128i)odd),
            (Vec<s64>)_mm_unpackhi_epi64((__m128i)even, (__m128i)odd)};
}
inline Halves<Vec<s64>> exactProduct(Vec<s32> a, Vec<s32> b)
{
    return alternate(evenProduct(a, b), evenProduct(oddAsEven(a), oddAsEven(b)));
}

// Complex products. Only an imaginary part with all four factors at the smallest number, 2^31 or 2^63, doesn't fit: it
// is the largest then, which no scaling tells from it.
inline Halves<Vec<s32>> exactComplexProduct(Vec<s16> a, Vec<s16> b)
{
    // The smallest number has no negative, but every number has a complement, which is the negative less 1.
    const auto x = (__m128i)a, y = (__m128i)b;
    const __m128i swapped = _mm_or_si128(_mm_slli_epi32(y, 16), _mm_srli_epi32(y, 16));
    const __m128i conjugate = y ^ _mm_set1_epi32((int)0xFFFF0000);
    const __m128i re = _mm_add_epi32(_mm_madd_epi16(x, conjugate), _mm_srai_epi32(x, 16));
    const __m128i im = _mm_madd_epi16(x, swapped);
    const __m128i held = _mm_add_epi32(im, _mm_cmpeq_epi32(im, _mm_set1_epi32(INT32_MIN)));
    return {(Vec<s32>)_mm_unpacklo_epi32(re, held), (Vec<s32>)_mm_unpackhi_epi32(re, held)};
}
inline Halves<Vec<s64>> exactComplexProduct(Vec<s32> a, Vec<s32> b)
{
    const Vec<s32> aIm = oddAsEven(a), bIm = oddAsEven(b);
    const Vec<s64> re = evenProduct(a, b) - evenProduct(aIm, bIm);
    const auto im = (Vec<s64>)_mm_add_epi64((__m128i)evenProduct(a, bIm), (__m128i)evenProduct(aIm, b));
    return alternate(re, (Vec<s64>)_mm_add_epi64((__m128i)im, (__m128i)(im == INT64_MIN)));
}

} // namespace yrk
