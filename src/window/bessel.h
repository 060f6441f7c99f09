// The modified Bessel function I0 for arguments from 0 on, by polynomial fits.
#pragma once

#include <cmath>

#include "math/logarithm.h"

namespace yrk::window {

// Below the split I0(x) is a polynomial in (x / split)^2, from there on e^x / sqrt(x) times one in split / x.
template <int Near, int Far>
struct BesselFit {
    f64 split, near[Near], far[Far];
};

// Abramowitz and Stegun, 9.8.1 and 9.8.2.
inline constexpr BesselFit<7, 9> coarseFit{
    3.75,
    {1, 3.5156229, 3.0899424, 1.2067492, 0.2659732, 0.0360768, 0.0045813},
    {0.39894228, 0.01328592, 0.00225319, -0.00157565, 0.00916281, -0.02057706, 0.02635537, -0.01647633, 0.00392377}};

// For windows in double precision: one for the weights, one for the gain that brings their peak to 1.
inline constexpr BesselFit<8, 13> fineFit{
    4,
    {0.9999999985, 4.000003096, 3.9999959541, 1.777809969, 0.4443189384, 0.0713758187, 0.0075942968, 0.000674193709375},
    {0.3989422809, 0.0124667783, 0.0017623668, 0.00026, 0.0022585681074049, -0.0128314822, 0.04958113163828737,
     -0.1209940805, 0.18954771930079328, -0.1867783276, 0.1113315511, -0.0366694767, 0.0051246015}};
inline constexpr BesselFit<8, 13> fineFitForGain{
    4,
    {0.9999999985, 4.0000001935, 3.9999959541, 1.777809969, 0.4443189384, 0.0713758187, 0.0075942968, 0.0008267816},
    {0.3989422809, 0.0124667783, 0.0017623668, 0.00026, 0.0022585672, -0.0128314822, 0.0495811118, -0.1209940805,
     0.1895476618, -0.1867783276, 0.1113315511, -0.0366694767, 0.0051246015}};

// e^x / sqrt(x), for x from 1 to where e^x overflows. e^x = 2^k e^r with r = x - k ln 2, and e^r is a quotient of
// polynomials (E + O) / (E - O) with even and odd powers, whose division takes the root along.
inline f64 envelope(f64 x) { return std::exp(x) / std::sqrt(x); }
inline Vec<f32> envelope(Vec<f32> x)
{
    const Vec<f32> k = roundEven(x * std::numbers::log2e_v<f32>), r = x - 0.693359375f * k + 0.000212194442f * k;
    const Vec<f32> even = 120 + 12 * (r * r), odd = r * (60 + r * r);
    return (even + odd) / ((even - odd) * squareRoot(x)) * twoToThe(k);
}
inline Vec<f64> envelope(Vec<f64> x)
{
    const Vec<f64> k = roundEven(x * std::numbers::log2e), r = x - ln2High<f64> * k - ln2Low<f64> * k;
    const Vec<f64> even = polynomial(r * r, {665280, 75600, 840, 1}), odd = r * polynomial(r * r, {332640, 10080, 42});
    return (even + odd) / ((even - odd) * squareRoot(x)) * twoToThe(k);
}

template <const auto& fit, class P, class V>
V besselNear(V x)
{
    const V t = x * P(1 / fit.split);
    return polynomial(t * t, fit.near);
}
template <const auto& fit, class P, class V>
V besselFar(V x)
{
    return envelope(x) * polynomial(P(fit.split) / x, fit.far);
}

template <const auto& fit>
f64 bessel(f64 x)
{
    return x < fit.split ? besselNear<fit, f64>(x) : besselFar<fit, f64>(x);
}

// Each branch only where a lane needs it.
template <const auto& fit, class V>
V bessel(V x)
{
    using P = Element<V>;
    const V split = broadcast<V>(fit.split);
    if (every(x >= split)) return besselFar<fit, P>(x);
    const V near = besselNear<fit, P>(x);
    if (!any(x >= split)) return near;
    const V far = besselFar<fit, P>(maximum(x, split));
    return x >= split ? far : near;
}

} // namespace yrk::window
