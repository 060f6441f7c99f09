// The factors of a length. They choose its method, its work buffer and the digit-reversed order, whatever radices run.
#pragma once

namespace yrk::dft {

constexpr int largestFactor = 149;
constexpr int mostFactors = 20;

// Tenths of a processor's cycle. Whole numbers, so that no rounding mode has a say in a plan.
using Cost = long long;

// A 2 if one is left over, the 4s, then the odd primes in ascending order.
struct Factors {
    int count = 0; // none where the length is a prime, or has one above the largest factor
    int list[mostFactors] = {};

    // Of a length below 2^27 that is no power of two.
    explicit Factors(int n)
    {
        const int twos = __builtin_ctz(n);
        if (twos % 2 == 1) list[count++] = 2;
        for (int i = 0; i < twos / 2; ++i) list[count++] = 4;
        int rest = n >> twos;
        for (int d = 3; d <= largestFactor && d * d <= rest;) {
            if (rest % d == 0) list[count++] = d, rest /= d;
            else d += 2;
        }
        if (count > 0 && rest <= largestFactor) list[count++] = rest;
        else count = 0;
    }
};

} // namespace yrk::dft
