// Whether a filter can afford the look-ahead. Its coefficients are rounded, so they describe a slightly different
// filter, whose poles may lie outside the unit circle although those of the taps lie inside, or have another resonance.
#pragma once

#include "record.h"

namespace yrk::iir {

// No chunk is long enough for the look-ahead from this order on.
constexpr int firstOrderWithoutLookAhead = chunkLength / 4;

// The share of its margin that a filter or section takes up with the errors of the look-ahead: above 1 it can't afford
// that. The shares of a cascade add up, as its errors do. a holds a1..aN; farthestWeights is the sum of the magnitudes
// with which past outputs enter the fourth one ahead.
template <class T>
f64 shareOfMargin(const T* a, int order, f64 farthestWeights);

} // namespace yrk::iir
