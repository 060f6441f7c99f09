// From one type of element to another: widened, rounded, or narrowed and clamped.
#pragma once

#include "arithmetic.h"

namespace yrk {

// Integers of twice the width, which hold the values of signed and unsigned sources alike.
inline Halves<Vec<s16>> widen(Vec<u8> v)
{
    return {(Vec<s16>)_mm_cvtepu8_epi16((__m128i)v), (Vec<s16>)_mm_unpackhi_epi8((__m128i)v, __m128i{})};
}
inline Halves<Vec<s16>> widen(Vec<s8> v)
{
    return {(Vec<s16>)_mm_cvtepi8_epi16((__m128i)v), (Vec<s16>)_mm_unpackhi_epi8((__m128i)v, (__m128i)v) >> 8};
}
inline Halves<Vec<s32>> widen(Vec<u16> v)
{
    return {(Vec<s32>)_mm_cvtepu16_epi32((__m128i)v), (Vec<s32>)_mm_unpackhi_epi16((__m128i)v, __m128i{})};
}
inline Halves<Vec<s32>> widen(Vec<s16> v)
{
    return {(Vec<s32>)_mm_cvtepi16_epi32((__m128i)v), (Vec<s32>)_mm_unpackhi_epi16((__m128i)v, (__m128i)v) >> 16};
}

// As many lanes of another type, with the values kept: exact but for s32 and f64 to f32 and s64 to f64, which round in
// the processor's current mode.
template <class To, class V>
Lanes<To, laneCount<V>> convert(V v)
{
    using From = Element<V>;
    using Result = Lanes<To, laneCount<V>>;
    if constexpr (std::is_same_v<To, From>) {
        return v;
    } else if constexpr (std::is_integral_v<To> && std::is_integral_v<From> && sizeof(To) == sizeof(From)) {
        return piecewise([](auto x) { return (Vec<To>)x; }, v);
    } else if constexpr (std::is_integral_v<From> && sizeof(From) < (std::is_integral_v<To> ? sizeof(To) : 4)) {
        return convert<To>(piecewise([](auto x) { return widen(x); }, v));
    } else if constexpr (std::is_same_v<V, Vec<s32>> && std::is_same_v<To, f64>) {
        return _mm256_cvtepi32_pd((__m128i)v);
    } else if constexpr (std::is_same_v<V, Halves<Vec<s32>>> && std::is_same_v<To, f32>) {
        return _mm256_cvtepi32_ps(joined(v));
    } else if constexpr (std::is_same_v<V, Halves<Vec<s64>>> && std::is_same_v<To, f64>) {
        // The upper halves count 2^32 each. The lower ones are the last bits of 2^52 + lower. What is subtracted is
        // their negative: a difference of equals may be -0.
        const auto upper = (__m128i)_mm_shuffle_ps((__m128)v.lo, (__m128)v.hi, 0b11011101);
        const Vec<f64> base = broadcast<Vec<f64>>(0x1p52);
        const auto baseAndLower = (Vec<f64>)_mm256_blend_ps((__m256)joined(v), (__m256)base, 0b10101010);
        return (Vec<f64>)_mm256_cvtepi32_pd(upper) * 0x1p32 - (base - baseAndLower);
    } else if constexpr (std::is_same_v<V, Vec<f32>> && std::is_same_v<To, f64>) {
        return {_mm256_cvtps_pd(_mm256_castps256_ps128(v)), _mm256_cvtps_pd(_mm256_extractf128_ps(v, 1))};
    } else if constexpr (std::is_same_v<V, Halves<Vec<f64>>> && std::is_same_v<To, f32>) {
        return _mm256_set_m128(_mm256_cvtpd_ps(v.hi), _mm256_cvtpd_ps(v.lo));
    } else {
        return Result{convert<To>(v.lo), convert<To>(v.hi)};
    }
}

// N elements as numbers of type T, which is no narrower. The processor converts faster on the way from memory.
template <class T, int N, class S>
Numbers<T, N> loadAs(const S* p)
{
    if constexpr (N == 1) {
        return read(p);
    } else if constexpr (std::is_same_v<T, S>) {
        return load<Lanes<T, N>>(p);
    } else if constexpr (N > registerLanes<T>) {
        return {loadAs<T, N / 2>(p), loadAs<T, N / 2>(p + N / 2)};
    } else if constexpr (N == 2) {
        const __m128i two = _mm_loadl_epi64((const __m128i*)p);
        if constexpr (std::is_same_v<S, f32>) return _mm_cvtps_pd((__m128)two);
        else return _mm_cvtepi32_pd(two);
    } else if constexpr (std::is_same_v<S, f32>) {
        return _mm256_cvtps_pd(load<Lanes<f32, 4>>(p));
    } else if constexpr (sizeof(S) == 2) {
        return convert<T>(loadWidened<Lanes<s32, N>>(p));
    } else {
        return convert<T>(load<Lanes<S, N>>(p));
    }
}
template <class V, class S>
V loadAs(const S* p)
{
    return loadAs<Element<V>, laneCount<V>>(p);
}

// Whole numbers toward zero; what the type can't hold, NaN included, gives its smallest value.
inline Halves<Vec<s32>> truncate(Vec<f32> v) { return halves<s32>(_mm256_cvttps_epi32(v)); }
inline Vec<s32> truncate(Vec<f64> v) { return (Vec<s32>)_mm256_cvttpd_epi32(v); }
inline Halves<Vec<s64>> truncate_64s(Vec<f64> v)
{
    const auto first = [](__m128d pair) { return _mm_cvttsd_si64(pair); };
    const __m128d lo = _mm256_castpd256_pd128(v), hi = _mm256_extractf128_pd(v, 1);
    return {Vec<s64>{first(lo), first(_mm_unpackhi_pd(lo, lo))}, Vec<s64>{first(hi), first(_mm_unpackhi_pd(hi, hi))}};
}

// The same in the processor's current rounding mode.
inline Halves<Vec<s32>> round(Vec<f32> v) { return halves<s32>(_mm256_cvtps_epi32(v)); }
inline Vec<s32> round(Vec<f64> v) { return (Vec<s32>)_mm256_cvtpd_epi32(v); }

template <class H>
auto truncate(Halves<H> v)
{
    return Halves{truncate(v.lo), truncate(v.hi)};
}

// --- Narrowing: clamped to the range of the type ---------------------------------------------------------------------

// Clamped to what 32 bits hold: the conversion would give the smallest number for all else, but raise a flag, which
// some callers have the processor take for an error. What is not a number becomes the largest.
inline Vec<f32> within_32s(Vec<f32> v)
{
    return maximum(minimum(v, broadcast<Vec<f32>>(0x7FFFFF80)), broadcast<Vec<f32>>(INT32_MIN));
}
inline Vec<f64> within_32s(Vec<f64> v)
{
    return maximum(minimum(v, broadcast<Vec<f64>>(INT32_MAX)), broadcast<Vec<f64>>(INT32_MIN));
}

template <class To>
Halves<Vec<s32>> saturate(Vec<f32> v)
{
    static_assert(std::is_same_v<To, s32>);
    return truncate(within_32s(v));
}
template <class To>
Vec<s32> saturate(Vec<f64> v)
{
    static_assert(std::is_same_v<To, s32>);
    return truncate(within_32s(v));
}
template <class To>
Vec<s32> saturate(Halves<Vec<s64>> v)
{
    static_assert(std::is_same_v<To, s32>);
    const auto lo = (__m128)v.lo, hi = (__m128)v.hi;
    const auto low = (Vec<s32>)_mm_shuffle_ps(lo, hi, 0b10001000), high = (Vec<s32>)_mm_shuffle_ps(lo, hi, 0b11011101);
    return (low >> 31) == high ? low : (high >> 31) ^ INT32_MAX;
}
template <class To>
Vec<s32> saturate(Vec<s32> v)
{
    static_assert(std::is_same_v<To, s32>);
    return v;
}
template <class To>
auto saturate(Halves<Vec<s32>> v)
{
    if constexpr (std::is_same_v<To, s32>) return v;
    else if constexpr (std::is_same_v<To, s16>) return (Vec<s16>)_mm_packs_epi32((__m128i)v.lo, (__m128i)v.hi);
    else return (Vec<u16>)_mm_packus_epi32((__m128i)v.lo, (__m128i)v.hi);
}
template <class To>
Lanes<To, 8> saturate(Halves<Vec<f64>> v)
{
    const Halves exact{saturate<s32>(v.lo), saturate<s32>(v.hi)};
    return saturate<To>(exact);
}
template <class To>
Vec<To> saturate(Halves<Vec<s16>> v)
{
    if constexpr (std::is_same_v<To, s8>) return (Vec<s8>)_mm_packs_epi16((__m128i)v.lo, (__m128i)v.hi);
    else return (Vec<u8>)_mm_packus_epi16((__m128i)v.lo, (__m128i)v.hi);
}
template <class To>
Vec<To> saturate(Halves<Halves<Vec<s32>>> v)
{
    return saturate<To>(Halves{saturate<s16>(v.lo), saturate<s16>(v.hi)});
}

} // namespace yrk
