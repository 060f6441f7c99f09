// The scale-factor rule, written down plainly: exact * 2^-scaleFactor, halves to even, clamped to the type.
#pragma once

#include <limits>

// Works in 128-bit integers: a positive factor divides and rounds by the remainder, a negative one
// doubles step by step.
template <class T>
T scaledExactly(__int128 exact, int scaleFactor)
{
    using Range = std::numeric_limits<T>;
    if (exact == 0) return 0;
    if (scaleFactor > 126) return 0;
    if (scaleFactor < -70) return exact > 0 ? Range::max() : Range::min();
    if (scaleFactor > 0) {
        const __int128 unit = __int128(1) << scaleFactor;
        __int128 quotient = exact / unit, rest = exact % unit;
        // Division truncates towards zero, so this turns it into a floor: -3 / 2 gives -1 rest -1,
        // then -2 rest 1, a tie that stays at the even -2.
        if (rest < 0) quotient -= 1, rest += unit;
        if (2 * rest > unit || (2 * rest == unit && quotient % 2 != 0)) quotient += 1;
        exact = quotient;
    }
    // Stops as soon as the value leaves the range, before doubling could overflow.
    for (; scaleFactor < 0 && exact <= Range::max() && exact >= Range::min(); ++scaleFactor) exact *= 2;
    return exact > Range::max() ? Range::max() : exact < Range::min() ? Range::min() : T(exact);
}
