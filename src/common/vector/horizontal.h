// Across the lanes of a vector: its halves, and sums or extremes of its lanes.
#pragma once

#include <bit>
#include <functional>

#include "order.h"

namespace yrk {

template <int Upper, class V>
auto halfOf(V v)
{
    constexpr int half = laneCount<V> / 2;
    if constexpr (inHalves<V>) {
        return Upper ? v.hi : v.lo;
    } else if constexpr (std::is_same_v<V, Vec<f32>>) { // from a shuffle g++ would make a copy more
        return Lanes<f32, 4>(Upper ? _mm256_extractf128_ps(v, 1) : _mm256_castps256_ps128(v));
    } else if constexpr (std::is_same_v<V, Vec<f64>>) {
        return Lanes<f64, 2>(Upper ? _mm256_extractf128_pd(v, 1) : _mm256_castpd256_pd128(v));
    } else {
        return [=]<int... i>(std::integer_sequence<int, i...>)
        {
            return __builtin_shufflevector(v, v, (Upper * half + i)...);
        }
        (std::make_integer_sequence<int, half>{});
    }
}
auto lowerHalf(auto v) { return halfOf<0>(v); }
auto upperHalf(auto v) { return halfOf<1>(v); }

// The other way, for floating point: a vector from its halves.
template <class V>
auto concatenated(V a, V b)
{
    if constexpr (std::is_arithmetic_v<V>) return Lanes<V, 2>{a, b};
    else if constexpr (sizeof(V) == 8)
        return (Lanes<f32, 4>)Lanes<f64, 2>{std::bit_cast<f64>(a), std::bit_cast<f64>(b)};
    else if constexpr (std::is_same_v<V, Lanes<f32, 4>>) return (Vec<f32>)_mm256_set_m128(b, a);
    else if constexpr (std::is_same_v<V, Lanes<f64, 2>>) return (Vec<f64>)_mm256_set_m128d(b, a);
    else return Halves{a, b};
}

// The lower half of the lanes combined with the upper one, again and again until N are left. One lane is a plain
// number. Four lanes give (v0 + v2) + (v1 + v3); two that are left hold the sums of the even and of the odd lanes.
template <int N, class V, class Combine = std::plus<>>
auto folded(V v, Combine combine = {})
{
    if constexpr (laneCount<V> == N) {
        return v;
    } else if constexpr (laneCount<V> == 2) {
        const Element<V> first = v[0], second = v[1];
        return Element<V>(combine(first, second));
    } else if constexpr (N == 1 && sizeof(V) == 16 && std::is_integral_v<Element<V>>) {
        // The compiler has no registers for a few narrow integers.
        v = combine(v, (V)_mm_shuffle_epi32((__m128i)v, 0b01001110));
        v = combine(v, (V)_mm_shuffle_epi32((__m128i)v, 0b10110001));
        if constexpr (laneCount<V> >= 8) v = combine(v, (V)_mm_srli_epi32((__m128i)v, 16));
        if constexpr (laneCount<V> >= 16) v = combine(v, (V)_mm_srli_epi16((__m128i)v, 8));
        return v[0];
    } else {
        return folded<N>(combine(lowerHalf(v), upperHalf(v)), combine);
    }
}

auto sumOfLanes(auto v) { return folded<1>(v); }

// Lane i is the sum of the lanes 0 to i, for four integers.
template <class V>
V runningSums(V v)
{
    static_assert(sizeof v == 16 && laneCount<V> == 4);
    v += (V)_mm_slli_si128((__m128i)v, 4);
    return v + (V)_mm_slli_si128((__m128i)v, 8);
}

// Lane i is a[2i] * b[2i] + a[2i + 1] * b[2i + 1]. Only four factors of -32768 give more than it holds: their 2^31
// wraps to -2^31.
inline Vec<s32> pairProducts(Vec<s16> a, Vec<s16> b) { return (Vec<s32>)_mm_madd_epi16((__m128i)a, (__m128i)b); }

// Bit i is the sign of lane i, or whether a comparison holds there.
template <class V>
unsigned signBits(V v)
{
    constexpr int bytes = sizeof(Element<V>);
    if constexpr (sizeof v == 32 && bytes == 8) return _mm256_movemask_pd((__m256d)v);
    else if constexpr (sizeof v == 32) return _mm256_movemask_ps((__m256)v);
    else if constexpr (bytes == 8) return _mm_movemask_pd((__m128d)v);
    else if constexpr (bytes == 4) return _mm_movemask_ps((__m128)v);
    else if constexpr (bytes == 2) return _mm_movemask_epi8(_mm_packs_epi16((__m128i)v, __m128i{}));
    else return _mm_movemask_epi8((__m128i)v);
}

} // namespace yrk
