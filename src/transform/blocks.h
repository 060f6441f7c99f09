// Between points in memory and registers that hold their parts apart. The lanes stand in the order that costs least: as
// deinterleaved() leaves them for interleaved points, in their own for split ones.
#pragma once

#include "common/vector.h"
#include "points.h"

namespace yrk {

// Complex points with their parts in turn, as interleaved data hold them.
template <class V>
struct InterleavedLanes {
    V parts;
    InterleavedLanes operator+(InterleavedLanes b) const { return {parts + b.parts}; }
    InterleavedLanes operator-(InterleavedLanes b) const { return {parts - b.parts}; }
};

template <class V>
Complex<V> deinterleaved(V a, V b)
{
    return {everySecondByHalves<0>(a, b), everySecondByHalves<1>(a, b)};
}
// The same with the lanes in the order that split points have, where that is asked for.
template <class V>
Complex<V> deinterleaved(V a, V b, bool inOrder)
{
    return inOrder ? Complex<V>{everySecond<0>(a, b), everySecond<1>(a, b)} : deinterleaved(a, b);
}
template <class V>
Halves<V> interleavedByHalves(Complex<V> x)
{
    return interleavedByHalves(x.re, x.im);
}

// The low half of a and the high one of b.
inline Vec<f32> splice(Vec<f32> a, Vec<f32> b) { return __builtin_shufflevector(a, b, 0, 1, 2, 3, 12, 13, 14, 15); }
inline Vec<f64> splice(Vec<f64> a, Vec<f64> b) { return __builtin_shufflevector(a, b, 0, 1, 6, 7); }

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

// Loads are what a stage waits for.
template <class V>
V loadOnce(const Element<V>* p)
{
    return inRegister(load<V>(p));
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
    return {loadOnce<Vec<T>>(x.re + i), loadOnce<Vec<T>>(x.im + i)};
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
    store(x.parts + 2 * i, interleavedByHalves(p));
}
template <class T>
void put(Split<T> x, std::size_t i, Complex<Vec<T>> p)
{
    store(x.re + i, p.re);
    store(x.im + i, p.im);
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

} // namespace yrk
