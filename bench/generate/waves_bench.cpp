// Windows and waves against loops over the C library's vector cosine, plain loops, VOLK and liquid-dsp.
#include <complex> // before the rivals' headers, which take their complex type from it

#include <immintrin.h>
#include <liquid/liquid.h>
#include <volk/volk.h>

#define LV_HAVE_GENERIC 1
#define LV_HAVE_AVX 1
#include <volk/volk_32fc_s32fc_x2_rotator_32fc.h>

#include <cmath>
#include <numbers>

#include "versus.h"

extern "C" __m256 _ZGVcN8v_cosf(__m256);
extern "C" __m256d _ZGVcN4v_cos(__m256d);

using namespace bench;
using std::numbers::pi;

namespace {

// put(n, cos(step * n)) for n below len, a multiple of 8.
template <class T>
void cosines(int len, T step, auto put)
{
    constexpr int lanes = 32 / sizeof(T);
    for (int n = 0; n < len; n += lanes) {
        alignas(32) T c[lanes];
        if constexpr (lanes == 8) _mm256_store_ps(c, _ZGVcN8v_cosf((__m256{0, 1, 2, 3, 4, 5, 6, 7} + T(n)) * step));
        else _mm256_store_pd(c, _ZGVcN4v_cos((__m256d{0, 1, 2, 3} + T(n)) * step));
#pragma omp simd
        for (int i = 0; i < lanes; ++i) put(n + i, c[i]);
    }
}

template <class T, class W>
T weighted(T x, W w)
{
    if constexpr (requires { x.re; }) return {x.re * w, x.im * w};
    else if constexpr (std::is_integral_v<T>) return clamped<T>(int(std::nearbyint(x * w)));
    else return x * w;
}

// The window whose weight is a function of c(n).
template <class W>
auto byCosines(auto weight)
{
    return [=](auto* src, auto* dst, int len) {
        cosines(len, W(2 * pi / (len - 1)), [=](int n, W c) { dst[n] = weighted(src[n], W(weight(c))); });
    };
}

// The polynomial fits of the handbooks.
template <class T>
T besselI0(T x)
{
    const auto series = [](T t, std::initializer_list<double> highestFirst) {
        T sum = 0;
        for (double c : highestFirst) sum = sum * t + T(c);
        return sum;
    };
    if (x < T(3.75))
        return series(x * x / T(3.75 * 3.75), {0.0045813, 0.0360768, 0.2659732, 1.2067492, 3.0899424, 3.5156229, 1});
    return std::exp(x) / std::sqrt(x) *
           series(T(3.75) / x, {0.00392377, -0.01647633, 0.02635537, -0.02057706, 0.00916281, -0.00157565, 0.00225319,
                                0.01328592, 0.39894228});
}

template <class T>
void kaiser(const std::string& name, double goal, auto ours)
{
    constexpr float alpha = 2 * 8.6f / 1023;
    versus<T>(name, 1024, goal, with(ours, alpha), [](T* src, T* dst, int len) {
        const T scale = 1 / besselI0(T(8.6));
        for (int n = 0, m = len - 1; n < m; ++n, --m) {
            const T w = besselI0(alpha * std::sqrt(T(n) * m)) * scale;
            dst[n] = src[n] * w, dst[m] = src[m] * w;
        }
    });
}

const Group windows("Win", [] {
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
    versus<float>("yrksWinBlackmanStd_32f / vector cos", 1024, 1.25, yrksWinBlackmanStd_32f,
                  byCosines<float>([](float c) { return 0.34f + c * (0.16f * c - 0.5f); }));
    versus<float>("yrksWinBartlett_32f", 1024, 2, yrksWinBartlett_32f, [](float* src, float* dst, int len) {
        for (int n = 0; n < len; ++n) dst[n] = src[n] * (1 - std::abs(n * (2.f / (len - 1)) - 1));
    });
    kaiser<float>("yrksWinKaiser_32f", 7, yrksWinKaiser_32f);
    kaiser<double>("yrksWinKaiser_64f", 3, yrksWinKaiser_64f);
});

constexpr float frequency = 0.0123f;

template <class T, class Magnitude, class Phase>
auto tone(YrkStatus (*ours)(T*, int, Magnitude, Phase, Phase*, YrkAccuracyHint), YrkAccuracyHint hint)
{
    return [=](T*, T* dst, int len) {
        Phase phase = 0;
        ours(dst, len, 1000, frequency, &phase, hint);
    };
}

const Group tones("Tone", [] {
    const auto byCosines = []<class T>(T*, T* dst, int len) {
        using W = decltype(T() + 0.f);
        cosines(len, W(2 * pi * frequency), [=](int n, W c) { dst[n] = T(1000 * c); });
    };
    versus<float>("yrksTone_Direct_32f fast / vector cos", 1024, 3.8, tone(yrksTone_Direct_32f, yrkHintFast),
                  byCosines);
    versus<float>("yrksTone_Direct_32f fast / vector cos", 4096, 9, tone(yrksTone_Direct_32f, yrkHintFast), byCosines);
    versus<int16_t>("yrksTone_Direct_16s fast / vector cos", 4096, 8, tone(yrksTone_Direct_16s, yrkHintFast),
                    byCosines);
    versus<float>("yrksTone_Direct_32f / vector cos", 4096, 1.15, tone(yrksTone_Direct_32f, yrkHintAccurate),
                  byCosines);
    versus<double>("yrksTone_Direct_64f / vector cos", 4096, 3, tone(yrksTone_Direct_64f, yrkHintAccurate), byCosines);
    versus<Yrk32fc>("yrksTone_Direct_32fc fast / VOLK", 4096, 3, tone(yrksTone_Direct_32fc, yrkHintFast),
                    [](Yrk32fc* src, Yrk32fc* dst, int len) {
                        lv_32fc_t phase = 1;
                        volk_32fc_s32fc_x2_rotator_32fc_u_avx((lv_32fc_t*)dst, (lv_32fc_t*)src,
                                                              std::polar(1.f, float(2 * pi * frequency)), &phase, len);
                    });
    nco_crcf oscillator = nco_crcf_create(LIQUID_NCO);
    nco_crcf_set_frequency(oscillator, 2 * pi * frequency);
    versus<Yrk32fc>("yrksTone_Direct_32fc / liquid", 4096, 3, tone(yrksTone_Direct_32fc, yrkHintAccurate),
                    [=](Yrk32fc* src, Yrk32fc* dst, int len) {
                        nco_crcf_mix_block_up(oscillator, (liquid_float_complex*)src, (liquid_float_complex*)dst, len);
                    });
    nco_crcf_destroy(oscillator);
    versus<int16_t>(
        "yrksToneQ15_Direct_16s", 4096, 8,
        [](auto, auto dst, int len) { yrksToneQ15_Direct_16s(dst, len, 1000, 403, 0); },
        [](auto, auto dst, int len) {
            for (int n = 0; n < len; ++n) dst[n] = int16_t(std::lround(1000 * std::cos(2 * pi * 403 / 32768 * n)));
        });
});

template <class T>
void line(const std::string& name, double goal, YrkStatus (*ours)(T*, int, float, float))
{
    versus<T>(
        name, 4096, goal, [=](T*, T* dst, int len) { ours(dst, len, 3, 1.7f); },
        [](T*, T* dst, int len) {
            for (int n = 0; n < len; ++n) {
                const float x = 3 + 1.7f * n;
                if constexpr (std::is_integral_v<T>) dst[n] = clamped<T>(int(x + std::copysign(0.5f, x)));
                else dst[n] = x;
            }
        });
}

const Group others("Triangle, chirp and lines", [] {
    const auto triangle = [](float*, float* dst, int len) {
        float phase = 0;
        yrksTriangle_Direct_32f(dst, len, 1000, frequency, 0, &phase);
    };
    versus<float>("yrksTriangle_Direct_32f", 4096, 1.1, triangle, [](float*, float* dst, int len) {
        double turn = 0;
        for (int n = 0; n < len; ++n) {
            dst[n] = float(1000 * (turn < 0.5 ? 1 - 4 * turn : 4 * turn - 3));
            if ((turn += frequency) >= 1) turn -= 1;
        }
    });
    versus<float>(
        "yrksVectorJaehne_32f", 4096, 1, [](float*, float* dst, int len) { yrksVectorJaehne_32f(dst, len, 1000); },
        [](float*, float* dst, int len) {
            for (int n = 0; n < len; ++n) dst[n] = float(1000 * std::sin(pi / 2 / len * n * n));
        });
    line("yrksVectorRamp_32f", 3, yrksVectorRamp_32f);
    line("yrksVectorRamp_16s", 2, yrksVectorRamp_16s);
    line("yrksVectorSlope_32f", 3.5, yrksVectorSlope_32f);
    line("yrksVectorSlope_16s", 3.5, yrksVectorSlope_16s);
});

} // namespace
