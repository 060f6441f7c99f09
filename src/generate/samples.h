// From the floating-point values that generators and windows compute to samples, for lanes and single values alike.
// Integers are saturated, and what is not a number becomes the largest.
#pragma once

#include <cmath>

#include "common/elementwise.h"

namespace yrk::generate {

// Sums and recurrences drift. In vectors longer than this they start anew on the way, or give way to a formula.
constexpr int longestDrift = 65536;

constexpr f64 fromQ15(int q) { return q * 0x1p-15; }

template <class V>
concept Single = std::is_arithmetic_v<V>;

// The largest integers of 32 bits round up in single precision.
template <class T, class V>
V withinRangeOf(V v)
{
    using Range = std::numeric_limits<T>;
    if constexpr (Single<V>) return maximum(minimum(v, V(Range::max())), V(Range::min()));
    else return maximum(minimum(v, broadcast<V>(Element<V>(Range::max()))), broadcast<V>(Element<V>(Range::min())));
}

// Integers of 32 bits in as many registers of T as they fill.
template <class T, class V>
Lanes<T, laneCount<V>> narrowed(V v)
{
    if constexpr (laneCount<V> == registerLanes<T>) return saturate<T>(v);
    else return {narrowed<T>(v.lo), narrowed<T>(v.hi)};
}

// In the caller's rounding mode.
template <class T, class V>
auto roundedTo(V v)
{
    if constexpr (std::is_floating_point_v<T> && Single<V>) return T(v);
    else if constexpr (std::is_floating_point_v<T>) return convert<T>(v);
    else if constexpr (Single<V>) return T(_mm_cvtsd_si64(_mm_set_sd(withinRangeOf<T>(v))));
    else return narrowed<T>(piecewise([](auto x) { return round(withinRangeOf<T>(x)); }, v));
}

// Integers toward zero; floating-point samples are rounded all the same.
template <class T, class V>
auto truncatedTo(V v)
{
    if constexpr (std::is_floating_point_v<T>) return roundedTo<T>(v);
    else if constexpr (Single<V>) return T(withinRangeOf<T>(v));
    else return narrowed<T>(piecewise([](auto x) { return truncate(withinRangeOf<T>(x)); }, v));
}

// Integers with halves away from zero, as a sum in the precision of v has it.
template <class T, Single V>
T halfAwayTo(V v)
{
    if constexpr (std::is_floating_point_v<T>) return T(v);
    else return truncatedTo<T>(v + std::copysign(V(0.5), v));
}

// first, first + 1, first + 2, ...
template <class V>
V countingFrom(Element<V> first)
{
    Element<V> steps[laneCount<V>];
    for (int i = 0; i < laneCount<V>; ++i) steps[i] = Element<V>(i);
    return piecewise([=](auto v) { return v + first; }, load<V>(steps));
}

} // namespace yrk::generate
