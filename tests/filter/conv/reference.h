// Sums of products as they are defined, in long double, and the means to hold an operation against them.
#pragma once

#include <complex>

#include "support/core.h"
#include "support/elementwise.h"
#include "support/noise.h"

using Number = std::complex<long double>;

template <class T>
Number number(T x)
{
    return Number(re(x), im(x));
}

// A sum, and that of the magnitudes of its terms.
struct Expected {
    Number value;
    long double size = 0;
};

// Of conj(x[k]) * y[lag + k].
template <class T>
Expected correlation(const std::vector<T>& x, const std::vector<T>& y, long lag)
{
    long double re = 0, im = 0, size = 0;
    for (long k = std::max(0L, -lag); k < std::min<long>(x.size(), long(y.size()) - lag); ++k) {
        if constexpr (Complex<T>) {
            const long double a = x[k].re, b = x[k].im, c = y[lag + k].re, d = y[lag + k].im;
            re += a * c + b * d, im += a * d - b * c, size += (fabsl(a) + fabsl(b)) * (fabsl(c) + fabsl(d));
        } else {
            const long double term = (long double)x[k] * y[lag + k];
            re += term, size += fabsl(term);
        }
    }
    return {{re, im}, size};
}

template <class T>
std::vector<Expected> correlations(const std::vector<T>& x, const std::vector<T>& y, long lowLag, int count)
{
    std::vector<Expected> sums(count);
    for (int n = 0; n < count; ++n) sums[n] = correlation(x, y, lowLag + n);
    return sums;
}

template <class T>
std::vector<Expected> convolution(const std::vector<T>& a, const std::vector<T>& b)
{
    return correlations({a.rbegin(), a.rend()}, b, 1 - long(a.size()), a.size() + b.size() - 1);
}

// What the errors of the FFT go with, for sources that may take it.
template <class T>
long double normsForFFT(const std::vector<T>& x, const std::vector<T>& y, std::size_t outputs)
{
    if (std::min({x.size(), y.size(), outputs}) < (Complex<T> ? 16 : 64)) return 0;
    return std::sqrt(correlation(x, x, 0).value.real() * correlation(y, y, 0).value.real());
}

// 16-bit results are scaled, rounded and saturated.
template <class T>
void expectNear(const std::vector<T>& results, const std::vector<Expected>& sums, long double norms,
                int scaleFactor = 0)
{
    constexpr long double epsilon = sizeof(T) == (Complex<T> ? 16 : 8) ? 0x1p-53 : 0x1p-24;
    ASSERT_EQ(results.size(), sums.size());
    for (std::size_t n = 0; n < sums.size(); ++n) {
        Number value = sums[n].value;
        long double bound = sums[n].size == 0 ? 0 : 32 * epsilon * std::max(sums[n].size, norms);
        if constexpr (std::is_integral_v<T>) {
            value = std::clamp(std::ldexp(value.real(), -scaleFactor), -32768.0L, 32767.0L);
            bound = std::ldexp(bound, -scaleFactor) + 0.5;
        }
        if (std::isfinite(std::abs(value))) ASSERT_LE(std::abs(number(results[n]) - value), bound) << "output " << n;
        else ASSERT_FALSE(std::isfinite(std::abs(number(results[n])))) << "output " << n;
    }
}

// What operation(a, b, dst) writes, with all three vectors watched.
template <class D, class T>
std::vector<D> outputsOf(const std::vector<T>& a, const std::vector<T>& b, int count, auto operation)
{
    static Places places;
    Guarded<T> first(a, places()), second(b, places());
    Guarded<D> dst(count, places());
    EXPECT_EQ(operation(first.data(), second.data(), dst.data()), yrkStsOk);
    EXPECT_TRUE(first.intact() && second.intact() && dst.intact());
    EXPECT_EQ(core::blocks, 0);
    return dst.values();
}
