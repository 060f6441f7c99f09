// Windows against loops over the C library's vector cosine, plain loops and liquid-dsp.
#include <complex> // before the rival's header, which takes its complex type from it

#include <liquid/liquid.h>

#include <cmath>
#include <numbers>

#include "generate/cosines.h"
#include "generate/versus.h"

using namespace bench;
using std::numbers::pi;

namespace {

// Times window functions over several sample types against three sorts of rival: cosines computed
// in bulk, the per-sample functions of liquid-dsp, and plain loops for the triangle and the Kaiser
// window. byCosines and byLiquid turn a weight into a loop with the signature versus calls, so one
// formula can serve several types. Except in the liquid and Kaiser loops, the rivals' products go
// through weighted, which handles complex samples part by part and rounds and clamps integers.
template <class T, class W>
T weighted(T x, W w)
{
    if constexpr (requires { x.re; }) return {weighted(x.re, w), weighted(x.im, w)};
    else if constexpr (std::is_integral_v<T>) return clamped<T>(int(std::nearbyint(x * w)));
    else return x * w;
}

// The window whose weight is a function of c(n).
template <class W>
auto byCosines(auto weight)
{
    return [=](auto* src, auto* dst, int len) {
        // The step makes the last sample end a full turn, so the window is symmetric: Hann weighs
        // both ends by zero.
        cosines(len, W(2 * pi / (len - 1)), [=](int n, W c) { dst[n] = weighted(src[n], W(weight(c))); });
    };
}

// The polynomial fits of the handbooks.
template <class T>
T besselI0(T x)
{
    // Horner's scheme: the coefficients a, b, c give (a * t + b) * t + c.
    const auto series = [](T t, std::initializer_list<double> highestFirst) {
        T sum = 0;
        for (double c : highestFirst) sum = sum * t + T(c);
        return sum;
    };
    // Small arguments use a polynomial in (x / 3.75)^2, which gives 1 at zero. Larger ones use e^x
    // / sqrt(x) times a polynomial in 3.75 / x.
    if (x < T(3.75))
        return series(x * x / T(3.75 * 3.75), {0.0045813, 0.0360768, 0.2659732, 1.2067492, 3.0899424, 3.5156229, 1});
    return std::exp(x) / std::sqrt(x) *
           series(T(3.75) / x, {0.00392377, -0.01647633, 0.02635537, -0.02057706, 0.00916281, -0.00157565, 0.00225319,
                                0.01328592, 0.39894228});
}

template <class T>
void kaiser(const std::string& name, double goal, auto ours)
{
    // 1023 is the length less one, so alpha fits only the 1024 samples used below. In the middle
    // sqrt(n * m) is about 511.5, which brings the argument to 8.6.
    constexpr float alpha = 2 * 8.6f / 1023;
    versus<T>(name, 1024, goal, with(ours, alpha), [](T* src, T* dst, int len) {
        const T scale = 1 / besselI0(T(8.6));
        // The window is symmetric, so one weight serves both ends. The loop meets between 511 and
        // 512, which covers every sample because the length is even.
        for (int n = 0, m = len - 1; n < m; ++n, --m) {
            const T w = besselI0(alpha * std::sqrt(T(n) * m)) * scale;
            dst[n] = src[n] * w, dst[m] = src[m] * w;
        }
    });
}

const Group windows("Win", [] {
    // The float constants are exact, so the formula loses nothing when c is a double.
    const auto hann = [](auto c) { return 0.5f - 0.5f * c; };
    const auto byLiquid = [](auto weight) {
        return [=](float* src, float* dst, int len) {
            for (int n = 0; n < len; ++n) dst[n] = src[n] * weight(n, len);
        };
    };
    for (int len : {400, 1024, 1 << 20}) {
        versus<float>("yrksWinHann_32f / vector cos", len, 2.3, yrksWinHann_32f, byCosines<float>(hann));
        versus<float>("yrksWinHann_32f / liquid", len, 8.5, yrksWinHann_32f, byLiquid(liquid_hann));
        versus<float>("yrksWinHamming_32f / vector cos", len, 2.3, yrksWinHamming_32f,
                      byCosines<float>([](float c) { return 0.54f - 0.46f * c; }));
        versus<float>("yrksWinHamming_32f / liquid", len, 8.5, yrksWinHamming_32f, byLiquid(liquid_hamming));
    }
    versus<Yrk32fc>("yrksWinHann_32fc / vector cos", 4096, 1.6, yrksWinHann_32fc, byCosines<float>(hann));
    versus<double>("yrksWinHann_64f / vector cos", 4096, 6, yrksWinHann_64f, byCosines<double>(hann));
    versus<int16_t>("yrksWinHann_16s / vector cos", 1024, 3, yrksWinHann_16s, byCosines<float>(hann));
    // Blackman's 0.42 - 0.5 * cos(a) + 0.08 * cos(2a), with cos(2a) written as 2 * c * c - 1, so
    // that one cosine is enough.
    versus<float>("yrksWinBlackmanStd_32f / vector cos", 1024, 1.25, yrksWinBlackmanStd_32f,
                  byCosines<float>([](float c) { return 0.34f + c * (0.16f * c - 0.5f); }));
    versus<Yrk16sc>("yrksWinHann_16sc / vector cos", 1024, 3, yrksWinHann_16sc, byCosines<float>(hann));
    // Rises from 0 at the first sample to its peak in the middle and falls to 0 at the last: for
    // len = 5 the weights are 0, 0.5, 1, 0.5, 0.
    const auto triangle = [](auto* src, auto* dst, int len) {
        for (int n = 0; n < len; ++n) dst[n] = weighted(src[n], 1 - std::abs(n * (2.f / (len - 1)) - 1));
    };
    versus<float>("yrksWinBartlett_32f", 1024, 2, yrksWinBartlett_32f, triangle);
    versus<Yrk32fc>("yrksWinBartlett_32fc", 1024, 2, yrksWinBartlett_32fc, triangle);
    kaiser<float>("yrksWinKaiser_32f", 7, yrksWinKaiser_32f);
    kaiser<double>("yrksWinKaiser_64f", 3, yrksWinKaiser_64f);
});

} // namespace
