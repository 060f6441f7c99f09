// Between points in memory, whose parts take turns, and registers that hold the parts apart. The lanes stand in the
// order that costs least.
#pragma once

#include "butterfly.h"
#include "transform/points.h"

namespace yrk {

template <class V>
Complex<V> apart(V a, V b)
{
    return {everySecondByHalves<0>(a, b), everySecondByHalves<1>(a, b)};
}
template <class V>
Two<V> together(Complex<V> x)
{
    return interleavedByHalves(x.re, x.im);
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
// Not with byHalves(): in that order the first stage runs out of registers.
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
Complex<V> at(Blocks<T> x, std::size_t i)
{
    return {loadOnce<V>(x.parts + 2 * i), loadOnce<V>(x.parts + 2 * i + laneCount<V>)};
}
template <class T>
Complex<Vec<T>> at(Split<T> x, std::size_t i)
{
    return {inOrder(load<Vec<T>>(x.re + i)), inOrder(load<Vec<T>>(x.im + i))};
}

template <class T>
void put(Blocks<T> x, std::size_t i, Complex<Vec<T>> p)
{
    store(x.parts + 2 * i, p.re);
    store(x.parts + 2 * i + registerLanes<T>, p.im);
}
template <class T>
void put(Interleaved<T> x, std::size_t i, Complex<Vec<T>> p)
{
    store(x.parts + 2 * i, together(p));
}
template <class T>
void put(Split<T> x, std::size_t i, Complex<Vec<T>> p)
{
    // Both parts are put in order together, half a register of each.
    const auto [a, b] = byHalves((Vec<f64>)p.re, (Vec<f64>)p.im);
    const auto [first, second] = interleavedByHalves(a, b);
    constexpr int half = registerLanes<T> / 2;
    const auto low = [](Vec<f64> v) { return (Lanes<T, half>)_mm256_castpd256_pd128(v); };
    const auto high = [](Vec<f64> v) { return (Lanes<T, half>)_mm256_extractf128_pd(v, 1); };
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
