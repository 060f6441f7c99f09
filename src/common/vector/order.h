// Lanes in another order: reversed, interleaved, transposed.
#pragma once

#include "lanes.h"

namespace yrk {

// Lane i is the one of number from(i) of a and b, b counting on from a.
template <class V, class From>
V arranged(V a, V b, From)
{
    return [=]<int... I>(std::integer_sequence<int, I...>) { return __builtin_shufflevector(a, b, From{}(I)...); }
    (std::make_integer_sequence<int, laneCount<V>>{});
}
template <class V, class From>
V arranged(V v, From from)
{
    return arranged(v, v, from);
}

// The same for every 16 bytes by themselves, which is what AVX is good at.
template <class V, class From>
V arrangedByHalves(V a, V b, From)
{
    constexpr int half = 16 / sizeof(Element<V>);
    return arranged(a, b, [](int i) {
        const int from = From{}(i % half);
        return i / half * half + from % half + from / half * laneCount<V>;
    });
}

// The lower halves of a and b, and the upper ones.
template <class V>
Halves<V> byHalves(V a, V b)
{
    if constexpr (sizeof(V) == 16) {
        return {a, b};
    } else {
        return {(V)_mm256_permute2f128_ps((__m256)a, (__m256)b, 0x20),
                (V)_mm256_permute2f128_ps((__m256)a, (__m256)b, 0x31)};
    }
}

// From the last run of lanes to the first.
template <int Run, class V>
V reversed(V v)
{
    return arranged(v, [](int i) { return laneCount<V> - Run - i / Run * Run + i % Run; });
}

// Lanes of a and b in turn, by halves.
template <class V>
Halves<V> interleavedByHalves(V a, V b)
{
    constexpr int half = 16 / sizeof(Element<V>);
    return {arrangedByHalves(a, b, [](int i) { return i / 2 + i % 2 * half; }),
            arrangedByHalves(a, b, [](int i) { return (half + i) / 2 + i % 2 * half; })};
}
// The same from end to end: the parts of complex numbers.
template <class V>
Halves<V> interleaved(V a, V b)
{
    const Halves<V> v = interleavedByHalves(a, b);
    return byHalves(v.lo, v.hi);
}

// Lane i of vector k becomes lane k of vector i, by halves.
inline void transpose(Vec<f32> (&v)[4])
{
    const auto even = interleavedByHalves(v[0], v[2]), odd = interleavedByHalves(v[1], v[3]);
    const auto first = interleavedByHalves(even.lo, odd.lo), last = interleavedByHalves(even.hi, odd.hi);
    v[0] = first.lo;
    v[1] = first.hi;
    v[2] = last.lo;
    v[3] = last.hi;
}

// The even lanes of a and b, or the odd ones, by halves and from end to end.
template <int Odd, class V>
V everySecondByHalves(V a, V b)
{
    return arrangedByHalves(a, b, [](int i) { return 2 * i + Odd; });
}
template <int Odd, class V>
V everySecond(V a, V b)
{
    const Halves<V> from = byHalves(a, b);
    return everySecondByHalves<Odd>(from.lo, from.hi);
}

} // namespace yrk
