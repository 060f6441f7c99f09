// The natural logarithm of ordinary numbers, and what it shares with the exponential.
#pragma once

#include <numbers>

#include "side_by_side.h"

namespace yrk {

// ln 2 in two parts: the first is so short that its product with any exponent is exact.
template <class T>
constexpr T ln2High = sizeof(T) == 4 ? 0x1.62e4p-1 : 0x1.62e42feep-1;
template <class T>
constexpr T ln2Low = sizeof(T) == 4 ? 0x1.7f7d1cp-20 : 0x1.a39ef35793c76p-33;

// ln(x * 2^exponent), for normal numbers below an eighth of the largest; the exponent may be left out.
//
// x = 2^e (1 + f) with 1 + f between the roots of 1/2 and 2. With s = f / (2 + f) and h = f^2 / 2,
// ln(1 + f) = 2 artanh s = f - (h - s (h + R(s^2))): all rounding but the last happens in a small correction to f.
template <class V>
V logarithm(V x, auto... exponent)
{
    using T = Element<V>;
    // The complement of a number's exponent bits is 2 over its power of two.
    const auto complement = []<class R>(R v) { return clearBits(broadcast<R>(infinityOf<R>), v); };
    const V unit = piecewise(complement, x * (2 * std::numbers::sqrt2_v<T>));
    const V e = (minusExponentOf(unit) + ... + exponent), f = x * unit - T(1);
    const V s = f / (f + T(2)), z = s * s, h = f * f * T(0.5);
    V r;
    if constexpr (inFloats<V>) {
        r = polynomial(z, {0.66666776f, 0.39977568f, 0.2987146f});
    } else {
        r = polynomial(z, {0.6666666666666735, 0.3999999999940985, 0.2857142874348827, 0.22222198456560194,
                           0.1818357060540251, 0.15313883922807534, 0.14797678874919007});
    }
    return e * ln2High<T> + (f - (h - (s * (h + r * z) + e * ln2Low<T>)));
}

} // namespace yrk
