// From computed values to samples of type T, for lanes and single values alike. Integers are saturated, and what is not
// a number becomes the largest.
#pragma once

#include <cmath>

#include "conversion.h"
#include "horizontal.h"

namespace yrk {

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

// Integers, single or in lanes of 32 bits, as ones of type T.
template <class T, class V>
auto narrowed(V v)
{
    if constexpr (Single<V>) return T(std::clamp<V>(v, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
    else if constexpr (laneCount<V> == registerLanes<T>) return saturate<T>(v);
    else if constexpr (laneCount<V> < registerLanes<T>) return lowerHalf(narrowed<T>(Halves{v, v}));
    else return Halves{narrowed<T>(v.lo), narrowed<T>(v.hi)};
}

// In the caller's rounding mode. Lanes of floats end at 2^31 - 128.
template <class T, class V>
auto roundedTo(V v)
{
    if constexpr (std::is_floating_point_v<T> && Single<V>) return T(v);
    else if constexpr (std::is_floating_point_v<T>) return convert<T>(v);
    else if constexpr (Single<V>) return T(_mm_cvtsd_si64(_mm_set_sd(withinRangeOf<T>(v))));
    else return narrowed<T>(piecewise([](auto x) { return round(within_32s(x)); }, v));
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

} // namespace yrk
