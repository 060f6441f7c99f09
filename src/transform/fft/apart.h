// Between points in memory, whose parts take turns, and registers that hold the parts apart. The lanes stand in the
// order that costs least.
#pragma once

#include "butterfly.h"
#include "transform/points.h"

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

template <class V>
V lowHalves(V a, V b)
{
    return (V)_mm256_permute2f128_pd((__m256d)a, (__m256d)b, 0x20);
}
template <class V>
V highHalves(V a, V b)
{
    return (V)_mm256_permute2f128_pd((__m256d)a, (__m256d)b, 0x31);
}
// The low half of a and the high one of b.
inline Vec<f32> splice(Vec<f32> a, Vec<f32> b) { return __builtin_shufflevector(a, b, 0, 1, 2, 3, 12, 13, 14, 15); }
inline Vec<f64> splice(Vec<f64> a, Vec<f64> b) { return __builtin_shufflevector(a, b, 0, 1, 6, 7); }

// Between that order and the points' own, either way.
inline Vec<f32> inOrder(Vec<f32> v) { return __builtin_shufflevector(v, v, 0, 1, 4, 5, 2, 3, 6, 7); }
inline Vec<f64> inOrder(Vec<f64> v) { return __builtin_shufflevector(v, v, 0, 2, 1, 3); }

// Element i of the vectors becomes vector i.
inline void transpose(Lanes<f32, 4> (&v)[4])
{
    const auto a = __builtin_shufflevector(v[0], v[1], 0, 4, 1, 5), b = __builtin_shufflevector(v[0], v[1], 2, 6, 3, 7);
    const auto c = __builtin_shufflevector(v[2], v[3], 0, 4, 1, 5), d = __builtin_shufflevector(v[2], v[3], 2, 6, 3, 7);
    v[0] = __builtin_shufflevector(a, c, 0, 1, 4, 5);
    v[1] = __builtin_shufflevector(a, c, 2, 3, 6, 7);
    v[2] = __builtin_shufflevector(b, d, 0, 1, 4, 5);
    v[3] = __builtin_shufflevector(b, d, 2, 3, 6, 7);
}
inline void transpose(Lanes<f64, 4> (&v)[4])
{
    const auto a = __builtin_shufflevector(v[0], v[1], 0, 4, 2, 6), b = __builtin_shufflevector(v[0], v[1], 1, 5, 3, 7);
    const auto c = __builtin_shufflevector(v[2], v[3], 0, 4, 2, 6), d = __builtin_shufflevector(v[2], v[3], 1, 5, 3, 7);
    v[0] = __builtin_shufflevector(a, c, 0, 1, 4, 5);
    v[1] = __builtin_shufflevector(b, d, 0, 1, 4, 5);
    v[2] = __builtin_shufflevector(a, c, 2, 3, 6, 7);
    v[3] = __builtin_shufflevector(b, d, 2, 3, 6, 7);
}

// The compiler would rather read a vector again for each use, but loads are what a stage waits for.
template <class V>
V loadOnce(const Element<V>* p)
{
    V v = load<V>(p);
    asm("" : "+x"(v));
    return v;
}

// Points as the stages leave them to each other: as many real parts as a register holds, then as many imaginary ones.
template <class T>
struct Blocks {
    T* parts;
};

// A register of points from the i-th on.
template <class T, class V = Vec<std::remove_const_t<T>>>
Points<V> at(Blocks<T> x, std::size_t i)
{
    return {loadOnce<V>(x.parts + 2 * i), loadOnce<V>(x.parts + 2 * i + laneCount<V>)};
}
template <class T>
Points<Vec<T>> at(Split<T> x, std::size_t i)
{
    return {inOrder(load<Vec<T>>(x.re + i)), inOrder(load<Vec<T>>(x.im + i))};
}

template <class T>
void put(Blocks<T> x, std::size_t i, Points<Vec<T>> p)
{
    store(x.parts + 2 * i, p.re);
    store(x.parts + 2 * i + registerLanes<T>, p.im);
}
template <class T>
void put(Interleaved<T> x, std::size_t i, Points<Vec<T>> p)
{
    store(x.parts + 2 * i, together(p));
}
template <class T>
void put(Split<T> x, std::size_t i, Points<Vec<T>> p)
{
    // Both parts are put in order together, half a register of each.
    const auto a = (Vec<f64>)lowHalves(p.re, p.im), b = (Vec<f64>)highHalves(p.re, p.im);
    const auto first = (Vec<T>)_mm256_unpacklo_pd(a, b), second = (Vec<T>)_mm256_unpackhi_pd(a, b);
    constexpr int half = registerLanes<T> / 2;
    const auto low = [](Vec<T> v) { return (Lanes<T, half>)_mm256_castpd256_pd128((__m256d)v); };
    const auto high = [](Vec<T> v) { return (Lanes<T, half>)_mm256_extractf128_pd((__m256d)v, 1); };
    store(x.re + i, low(first));
    store(x.re + i + half, low(second));
    store(x.im + i, high(first));
    store(x.im + i + half, high(second));
}

// The points from the i-th on.
template <class T>
Blocks<T> from(Blocks<T> data, std::size_t i)
{
    return {data.parts + 2 * i};
}
template <class T>
Interleaved<T> from(Interleaved<T> data, std::size_t i)
{
    return {data.parts + 2 * i};
}
template <class T>
Split<T> from(Split<T> data, std::size_t i)
{
    return {data.re + i, data.im + i};
}

// Butterflies on neighbouring points, whose legs lie some points apart. Gives the twiddles behind those that they take.
template <bool inverse, int radix, class Source, class Result, class T>
inline const T* combine(Source src, std::size_t srcStride, Result dst, std::size_t dstStride, std::size_t count,
                        const T* twiddles)
{
    constexpr int lanes = registerLanes<T>;
    for (std::size_t i = 0; i < count; i += lanes, twiddles += 2 * lanes * (radix - 1)) {
        const auto leg = [=](int j) {
            const auto u = at(src, i + j * srcStride);
            if (j == 0) return u;
            const T* w = twiddles + 2 * lanes * (j - 1);
            return turned<inverse>(u, loadOnce<Vec<T>>(w), load<Vec<T>>(w + lanes));
        };
        butterfly<inverse, radix>(leg, [=](int k, auto u) { put(dst, i + k * dstStride, u); });
    }
    return twiddles;
}

} // namespace yrk
