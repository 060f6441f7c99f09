// Tones and other waves against loops over the C library's vector cosine, plain loops, VOLK and liquid-dsp.
#include <complex> // before the rivals' headers, which take their complex type from it

#include <immintrin.h>
#include <liquid/liquid.h>
#include <volk/volk.h>

// Times tones, a triangle, a chirp and straight lines against vector cosines, plain loops, VOLK's
// rotator and liquid's oscillator. All rows go through versus; tone and line adapt the library
// functions to its (src, dst, len), and the generators ignore src. Most closures start their wave
// again in each call, while liquid's oscillator runs on from call to call. The two macros have to
// come before the kernel headers, which use them to choose the versions they compile.
#define LV_HAVE_GENERIC 1
#define LV_HAVE_AVX 1
#if __has_include(<volk/volk_32fc_s32fc_x2_rotator2_32fc.h>)
#include <volk/volk_32fc_s32fc_x2_rotator2_32fc.h> // which the next one is built on
#endif
#include <volk/volk_32fc_s32fc_x2_rotator_32fc.h>

#include <cmath>
#include <numbers>

#include "cosines.h"
#include "versus.h"

using namespace bench;
using std::numbers::pi;

namespace {

// In turns per sample, so a period is about 81 samples; the rivals multiply it by 2 * pi where
// they need radians.
constexpr float frequency = 0.0123f;

// The three types are deduced from the function pointer, so one adapter serves real, complex and
// integer tones, whatever type their magnitude and phase have.
template <class T, class Magnitude, class Phase>
auto tone(YrkStatus (*ours)(T*, int, Magnitude, Phase, Phase*, YrkAccuracyHint), YrkAccuracyHint hint)
{
    return [=](T*, T* dst, int len) {
        // Set to 0 for each call, so the phase that the function hands back is dropped.
        Phase phase = 0;
        ours(dst, len, 1000, frequency, &phase, hint);
    };
}

const Group tones("Tone", [] {
    const auto byCosines = []<class T>(T*, T* dst, int len) {
        using W = decltype(T() + 0.f);
        // W is float for int16_t and float, double for double, which picks eight or four lanes.
        // Each angle is computed from n, so no error builds up, and len must be a multiple of 8.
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
                        // The rotator multiplies src by the turning phase, so unlike the tone
                        // function it also reads a source. It starts at 1 and advances by one step
                        // of the frequency per sample.
                        volk_32fc_s32fc_x2_rotator_32fc_u_avx((lv_32fc_t*)dst, (lv_32fc_t*)src,
                                                              std::polar(1.f, float(2 * pi * frequency)), &phase, len);
                    });
    // The closure copies only the handle, so all calls advance the same oscillator, which may be
    // destroyed only after versus returns.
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
            // 403 / 32768 is about 0.0123, so this tone has nearly the same frequency as the
            // others.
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
                // Adding a half with the sign of x before truncation rounds to nearest: n = 1
                // gives 4.7, then 5.2, then 5. The last value, 6964.5 at n = 4095, is well inside
                // 16 bits.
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
            // Falls from 1 at turn 0 to -1 at 0.5 and climbs back: 0.25 and 0.75 both give 0.
            dst[n] = float(1000 * (turn < 0.5 ? 1 - 4 * turn : 4 * turn - 3));
            // One subtraction is enough to stay below 1, as the step is less than a whole turn.
            if ((turn += frequency) >= 1) turn -= 1;
        }
    });
    versus<float>(
        "yrksVectorJaehne_32f", 4096, 1, [](float*, float* dst, int len) { yrksVectorJaehne_32f(dst, len, 1000); },
        [](float*, float* dst, int len) {
            // The angle grows with n squared, so the step between samples rises from near 0 to
            // almost pi, half the sampling rate, at the end. Multiplying from left to right keeps
            // the product in double.
            for (int n = 0; n < len; ++n) dst[n] = float(1000 * std::sin(pi / 2 / len * n * n));
        });
    line("yrksVectorRamp_32f", 3, yrksVectorRamp_32f);
    line("yrksVectorRamp_16s", 2, yrksVectorRamp_16s);
    line("yrksVectorSlope_32f", 3.5, yrksVectorSlope_32f);
    line("yrksVectorSlope_16s", 3.5, yrksVectorSlope_16s);
});

} // namespace
