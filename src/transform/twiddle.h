// Products with twiddle factors, and the turns that need none.
#pragma once

#include "blocks.h"
#include "point_lanes.h"
#include "roots.h"

namespace yrk {

// a - i b forward, a + i b inverse.
template <bool inverse, class V>
Complex<V> minusI(Complex<V> a, Complex<V> b)
{
    if constexpr (inverse) return {a.re - b.im, a.im + b.re};
    else return {a.re + b.im, a.im - b.re};
}
template <bool inverse, class V>
InterleavedLanes<V> minusI(InterleavedLanes<V> a, InterleavedLanes<V> b)
{
    const V swapped = swapParts(b.parts);
    return {subAdd(a.parts, inverse ? swapped : -swapped)};
}

// Times a twiddle factor forward, times its conjugate inverse.
template <bool inverse, class V>
Complex<V> twiddled(Complex<V> a, V re, V im)
{
    if constexpr (inverse) return {a.re * re + a.im * im, a.im * re - a.re * im};
    else return {a.re * re - a.im * im, a.im * re + a.re * im};
}

// The root of a half that an eighth of a turn multiplies by. Both are one unit in the last place off the nearest.
template <class T>
constexpr T rootHalf = 0x1.6a09e8p-1f;
template <>
inline constexpr f64 rootHalf<f64> = 0x1.6a09e667f3bccp-1;

// An eighth of a turn: the two products are rounded, then added.
template <bool inverse, class V>
Complex<V> eighthTurn(Complex<V> a)
{
    constexpr auto c = rootHalf<Element<V>>;
    return minusI<inverse>(a * c, a * c);
}

// --- By constants, on parts in turn ----------------------------------------------------------------------------------

constexpr auto one = [](int) { return 1; };

// Number k of the vector times e^(-2 pi i (first + step k) / n), or its conjugate in an inverse transform. A factor of
// that, given for each lane, may come last.
template <bool inverse, int n, class V, class F = decltype(one)>
V twiddled(V v, int first, int step, F factor = one)
{
    const auto re = [=](int lane) { return root<n>(first + lane / 2 * step).re / factor(lane); };
    const auto im = [=](int lane) {
        const f64 x = root<n>(first + lane / 2 * step).im / factor(lane);
        return lane % 2 == inverse ? x : -x;
    };
    return (v * lanes<V>(re) + swapParts(v) * lanes<V>(im)) * lanes<V>(factor);
}

// A quarter of a turn.
template <bool inverse, class V>
V quarterTurn(V v)
{
    return negated(swapParts(v), [](int lane) { return lane % 2 != inverse; });
}

} // namespace yrk
