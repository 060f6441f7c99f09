// One sample through a filter in transposed direct form II, and the way of a sample in and out.
#pragma once

#include "filter/output.h"
#include "record.h"
#include "scalars.h"

namespace yrk::iir {

// taps holds b0..bN, a1..aN, and d a zero behind its N values.
template <class T>
T ownsIIROne(T x, const T* taps, int order, T* d)
{
    const T *b = taps, *a = taps + order;
    const T y = b[0] * x + d[0];
    for (int k = 1; k <= order; ++k) {
        T delayed = (b[k] * x - a[k] * y) + d[k];
        // Vectors straddle those that were stored a sample ago, and wait for them: a low order is faster without.
        if constexpr (!isComplex<T>)
            if (order <= 8) delayed = inRegister(delayed);
        d[k - 1] = delayed;
    }
    return y;
}

// Real doubles add the input's term last, unless they stand in for direct form I.
template <class T, bool inputLast = std::is_same_v<T, f64>>
T ownsIIROne_BiQuad(T x, const Section<T>& taps, T* d)
{
    const T y = taps.b0 * x + d[0];
    if constexpr (inputLast) d[0] = taps.b1 * x + (d[1] - taps.a1 * y);
    else d[0] = (taps.b1 * x + d[1]) - taps.a1 * y;
    d[1] = taps.b2 * x - taps.a2 * y;
    return y;
}

// The multiplier of integer outputs is one normal number, or 0 from the first scale factor on that has none.
template <class T, class Sample>
auto outputStage(int scaleFactor)
{
    using Sum = Part<T>;
    if constexpr (std::is_floating_point_v<Part<Sample>>) {
        return PlainOutput<Part<Sample>>{};
    } else {
        constexpr int most = std::numeric_limits<Sum>::max_exponent - 1;
        const Sum multiplier = scaleFactor >= most ? 0 : powerOfTwo<Sum>(-std::max(scaleFactor, -most));
        return RoundedOutput<Sum, Part<Sample>, Rounding::callers>{multiplier, 1};
    }
}

} // namespace yrk::iir
