// Phases of periodic signals, in radians from 0 up to 2 pi.
#pragma once

#include <cmath>

#include "recurrence.h"

namespace yrk::generate {

// The largest Q15 numbers below a frequency of 0.5, below pi and below 2 pi.
constexpr int mostFreqQ15 = 16383, piQ15 = 102943, mostPhaseQ15 = 205886;

inline bool outsidePeriod(f64 phase) { return phase < 0 || phase >= twoPi; }

// The phase n samples on, as a number of type P that the next call accepts.
template <class P>
P phaseAfter(std::ptrdiff_t n, f64 w, f64 phase)
{
    const f64 angle = f64(n) * w + phase;
    const auto wrapped = P(angle - std::floor(angle * (1 / twoPi)) * twoPi);
    return outsidePeriod(wrapped) ? 0 : wrapped;
}

} // namespace yrk::generate
