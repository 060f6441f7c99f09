// Complex numbers so large or so small that their squared magnitude leaves the range of their type.
#pragma once

#include <cmath>

#include "loop.h"

namespace yrk {

// A type with the range for all squares, and for their quotients and products.
template <class T>
using Wider = std::conditional_t<sizeof(T) == 4, f64, long double>;

template <class T>
Wider<T> squaredMagnitude(Complex<T> z)
{
    return Wider<T>(z.re) * z.re + Wider<T>(z.im) * z.im;
}

template <class T>
Complex<T> directionOfInfinite(Complex<T> z)
{
    return {std::copysign(T(std::isinf(z.re)), z.re), std::copysign(T(std::isinf(z.im)), z.im)};
}

template <class V, class Rule>
[[gnu::noinline]] Complex<V> mendedLanes(unsigned sound, V resultRe, V resultIm, V re, V im, const Rule& rule)
{
    for (int i = 0; i < laneCount<V>; ++i) {
        if (sound >> i & 1) continue;
        const auto mended = rule.careful(Complex<Element<V>>{re[i], im[i]});
        resultRe[i] = mended.re;
        resultIm[i] = mended.im;
    }
    return {resultRe, resultIm};
}

// The result for z where it is sound, and elsewhere what the rule makes of the single element with care.
template <class V, class Rule>
Complex<V> unlessExtreme(Bits<V> sound, Complex<V> result, Complex<V> z, const Rule& rule)
{
    if (every(sound)) [[likely]]
        return result;
    return mendedLanes(signBits(sound), result.re, result.im, z.re, z.im, rule);
}

} // namespace yrk
