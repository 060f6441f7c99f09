// The angle of a point of the plane.
#pragma once

#include "side_by_side.h"

namespace yrk {

// n pi/4 + arctan q for a whole n from 0 to 4 and |q| <= 1, for doubles |q| <= 9/16. pi/4 comes in two parts, and the
// multiples of the first are exact.
template <class V>
V quartersAndArctan(V n, V q)
{
    using T = Element<V>;
    constexpr T high = inFloats<V> ? 0x1.921fbp-1 : 0x1.921fb54442d18p-1;
    constexpr T low = inFloats<V> ? 0x1.5110b4p-23 : 0x1.1a62633145c07p-55;
    const V z = q * q;
    V p;
    if constexpr (inFloats<V>) {
        // The last term is tuned so that q = 1 gives the float nearest to pi/4.
        p = polynomialInPairs(z, {-0.33333328f, 0.19999716f, -0.14280343f, 0.11061233f, -0.08821462f, 0.06763649f,
                                  -0.044983257f, 0.022777615f, -0.007425359f, 0.0011345233f});
    } else {
        p = polynomialInPairs(z, {-0.3333333333333331, 0.19999999999993054, -0.14285714285009526, 0.11111111074873452,
                                  -0.09090907982820767, 0.07692285677584851, -0.06666366771718166, 0.05879455799891882,
                                  -0.05242904911554333, 0.046584099615162244, -0.039604997780203335,
                                  0.029433954256714794, -0.016188120757788964, 0.004685935900443875});
    }
    return n * high + (q + (q * z * p + n * low));
}

// The angle of (x, y), or of (-x, y) where `left` says so, for x, y >= 0 whose sum is well within the normal range.
//
// One division brings the point near an axis, or near a diagonal: arctan(a / b) = pi/4 + arctan((a - b) / (a + b)).
// More terms cost floats less than the step to the diagonal.
template <class V>
V angle(V x, V y, auto... left)
{
    const V smaller = minimum(x, y), larger = maximum(x, y);
    const auto steep = y > x;
    V q, n = where(steep, 2);
    if constexpr (inFloats<V>) {
        q = smaller / larger;
    } else {
        const auto diagonal = smaller > larger * (9.0 / 16);
        q = (smaller - where(diagonal, larger)) / (larger + where(diagonal, smaller));
        n = magnitude(n - where(diagonal, 1));
    }
    q = timesSignOf(steep, q);
    ((n = magnitude(where(left, 4) - n), q = timesSignOf(left, q)), ...);
    return quartersAndArctan(n, q);
}

} // namespace yrk
