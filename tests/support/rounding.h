// How the results of references become samples. Floating-point samples are only converted.
#pragma once

#include <algorithm>
#include <cmath>
#include <limits>
#include <type_traits>

// x * 2^-scaleFactor; factors beyond 5000 make no difference to any result.
inline long double scaledBy(long double x, int scaleFactor)
{
    return std::ldexp(x, -std::clamp(scaleFactor, -5000, 5000));
}

// Truncates. x keeps its type, since a long double would be converted in the x87's rounding, which Under doesn't set.
template <class P>
P saturated(auto x)
{
    if constexpr (std::is_floating_point_v<P>) return P(x);
    else return P(std::clamp<long double>(x, std::numeric_limits<P>::min(), std::numeric_limits<P>::max()));
}

template <class P>
P inCurrentMode(double x)
{
    return saturated<P>(std::is_integral_v<P> ? std::nearbyint(x) : x);
}

template <class P>
P halfAway(double x)
{
    return saturated<P>(std::is_integral_v<P> ? std::round(x) : x);
}
