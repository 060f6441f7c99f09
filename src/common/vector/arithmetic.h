// Arithmetic that operators can't say.
#pragma once

#include <cmath>

#include "memory.h"

namespace yrk {

// Whether a comparison holds in any lane, or in every one.
template <class V>
bool any(V mask)
{
    if constexpr (sizeof mask == 32) return !_mm256_testz_si256((__m256i)mask, (__m256i)mask);
    else return !_mm_testz_si128((__m128i)mask, (__m128i)mask);
}
template <class V>
bool every(V mask)
{
    static_assert(sizeof mask == 32);
    return _mm256_movemask_ps((__m256)mask) == 0xFF;
}

// The smaller and the larger; where one is not a number, b.
template <class V>
V minimum(V a, V b)
{
    if constexpr (inHalves<V>) return {minimum(a.lo, b.lo), minimum(a.hi, b.hi)};
    else if constexpr (std::is_same_v<V, Vec<f32>>) return _mm256_min_ps(a, b);
    else if constexpr (std::is_same_v<V, Vec<f64>>) return _mm256_min_pd(a, b);
    else return a < b ? a : b;
}
template <class V>
V maximum(V a, V b)
{
    if constexpr (inHalves<V>) return {maximum(a.lo, b.lo), maximum(a.hi, b.hi)};
    else if constexpr (std::is_same_v<V, Vec<f32>>) return _mm256_max_ps(a, b);
    else if constexpr (std::is_same_v<V, Vec<f64>>) return _mm256_max_pd(a, b);
    else return a > b ? a : b;
}

// Sums and differences clamped to the range of the type.
inline Vec<u8> addSaturated(Vec<u8> a, Vec<u8> b) { return (Vec<u8>)_mm_adds_epu8((__m128i)a, (__m128i)b); }
inline Vec<s8> addSaturated(Vec<s8> a, Vec<s8> b) { return (Vec<s8>)_mm_adds_epi8((__m128i)a, (__m128i)b); }
inline Vec<s16> addSaturated(Vec<s16> a, Vec<s16> b) { return (Vec<s16>)_mm_adds_epi16((__m128i)a, (__m128i)b); }
inline Vec<u16> addSaturated(Vec<u16> a, Vec<u16> b) { return (Vec<u16>)_mm_adds_epu16((__m128i)a, (__m128i)b); }
inline Vec<u8> subSaturated(Vec<u8> a, Vec<u8> b) { return (Vec<u8>)_mm_subs_epu8((__m128i)a, (__m128i)b); }
inline Vec<s8> subSaturated(Vec<s8> a, Vec<s8> b) { return (Vec<s8>)_mm_subs_epi8((__m128i)a, (__m128i)b); }
inline Vec<s16> subSaturated(Vec<s16> a, Vec<s16> b) { return (Vec<s16>)_mm_subs_epi16((__m128i)a, (__m128i)b); }
inline Vec<u16> subSaturated(Vec<u16> a, Vec<u16> b) { return (Vec<u16>)_mm_subs_epu16((__m128i)a, (__m128i)b); }

inline Vec<s32> clampSum(Vec<s32> sum, Vec<s32> overflow, Vec<s32> sign)
{
    const Vec<s32> bound = (sign >> 31) ^ INT32_MAX;
    return (Vec<s32>)_mm_blendv_ps((__m128)sum, (__m128)bound, (__m128)overflow);
}
inline Vec<s32> addSaturated(Vec<s32> a, Vec<s32> b)
{
    const auto sum = (Vec<s32>)_mm_add_epi32((__m128i)a, (__m128i)b);
    return clampSum(sum, (a ^ sum) & (b ^ sum), a);
}
inline Vec<s32> subSaturated(Vec<s32> a, Vec<s32> b)
{
    const auto difference = (Vec<s32>)_mm_sub_epi32((__m128i)a, (__m128i)b);
    return clampSum(difference, (a ^ b) & (a ^ difference), a);
}

// The end of the type's range on the side of each element; of 0 it is 0.
template <class V>
V outermost(V v)
{
    using Range = std::numeric_limits<Element<V>>;
    return v == 0 ? v : v > 0 ? broadcast<V>(Range::max()) : broadcast<V>(Range::min());
}

// Floating-point lanes bit by bit: no arithmetic that a NaN or a denormal could notice. A comparison has all bits set
// where it holds.
template <class V>
using Bits = decltype(V{} == V{});

template <class V>
V keepBits(V v, V bits)
{
    return (V)((Bits<V>)v & (Bits<V>)bits);
}
template <class V>
V clearBits(V v, V bits)
{
    return (V)((Bits<V>)v & ~(Bits<V>)bits);
}
template <class V>
V setBits(V v, V bits)
{
    return (V)((Bits<V>)v | (Bits<V>)bits);
}
template <class V>
V flipBits(V v, V bits)
{
    return (V)((Bits<V>)v ^ (Bits<V>)bits);
}

template <class V>
V magnitude(V v)
{
    return clearBits(v, broadcast<V>(Element<V>(-0.0)));
}

inline Vec<f32> squareRoot(Vec<f32> v) { return _mm256_sqrt_ps(v); }
inline Vec<f64> squareRoot(Vec<f64> v) { return _mm256_sqrt_pd(v); }

// Where least <= v < end, in lanes or for a single value.
template <class V>
auto isWithin(V v, Element<V> least, Element<V> end)
{
    if constexpr (std::is_arithmetic_v<V>) return v >= least && v < end;
    else return (v >= least) & (v < end);
}

// Where a sum of squares can be trusted whatever mode the caller has set. Rounded toward zero, an overflow comes to the
// largest number; and terms that are denormal may have been taken for 0, which matters up to here.
template <class V>
auto isSoundSquare(V square)
{
    using Range = std::numeric_limits<Element<V>>;
    return isWithin(square, Range::min() / Range::epsilon(), Range::max());
}

// Whether a product with 1 / val can stand in for a quotient. The reciprocal may be too large, also where the caller's
// rounding makes the largest number of it; or denormal, which some callers have the processor take for 0.
template <class T>
bool hasReciprocal(T val)
{
    const T reciprocal = std::abs(1 / val);
    return reciprocal < std::numeric_limits<T>::max() && (reciprocal > 0 || std::isinf(val));
}

// Where v is a number other than 0.
inline Vec<f32> numbersButZero(Vec<f32> v) { return _mm256_cmp_ps(v, Vec<f32>{}, _CMP_NEQ_OQ); }
inline Vec<f64> numbersButZero(Vec<f64> v) { return _mm256_cmp_pd(v, Vec<f64>{}, _CMP_NEQ_OQ); }

// To the nearest whole number, ties to even, whatever the processor's rounding control says.
inline Vec<f32> roundEven(Vec<f32> v) { return _mm256_round_ps(v, _MM_FROUND_TO_NEAREST_INT | _MM_FROUND_NO_EXC); }
inline Vec<f64> roundEven(Vec<f64> v) { return _mm256_round_pd(v, _MM_FROUND_TO_NEAREST_INT | _MM_FROUND_NO_EXC); }
inline Vec<f32> roundDown(Vec<f32> v) { return _mm256_floor_ps(v); }
inline Vec<f64> roundDown(Vec<f64> v) { return _mm256_floor_pd(v); }
inline Vec<f32> roundUp(Vec<f32> v) { return _mm256_ceil_ps(v); }
inline Vec<f64> roundUp(Vec<f64> v) { return _mm256_ceil_pd(v); }
inline Vec<f32> wholePart(Vec<f32> v) { return _mm256_round_ps(v, _MM_FROUND_TO_ZERO | _MM_FROUND_NO_EXC); }

} // namespace yrk
