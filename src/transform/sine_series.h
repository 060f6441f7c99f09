// Sines for tables that the compiler computes.
#pragma once

namespace yrk {

// The sine of i / 1024 turns, for i up to a quarter of a turn, from its series in twice the precision of a double.
constexpr __float128 sineOf(int i)
{
    constexpr __float128 pi = 0x1.921fb54442d18p1 + __float128(0x1.1a62633145c07p-53);
    const bool nearQuarter = i > 128;
    const __float128 x = pi / 512 * (nearQuarter ? 256 - i : i);
    __float128 term = nearQuarter ? 1 : x, sum = 0;
    for (int n = nearQuarter ? 1 : 2; n < 34; n += 2) {
        sum += term;
        term *= -x * x / (n * (n + 1));
    }
    return sum;
}

} // namespace yrk
