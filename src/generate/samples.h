// What generators and windows have in common.
#pragma once

#include "common/elementwise.h"

namespace yrk::generate {

// Sums and recurrences drift. In vectors longer than this they start anew on the way, or give way to a formula.
constexpr int longestDrift = 65536;

constexpr f64 fromQ15(int q) { return q * 0x1p-15; }

// first, first + 1, first + 2, ...
template <class V>
V countingFrom(Element<V> first)
{
    Element<V> steps[laneCount<V>];
    for (int i = 0; i < laneCount<V>; ++i) steps[i] = Element<V>(i);
    return piecewise([=](auto v) { return v + first; }, load<V>(steps));
}

} // namespace yrk::generate
