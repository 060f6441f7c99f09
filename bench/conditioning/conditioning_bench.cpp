// The front ends of receivers against plain loops and liquid-dsp.
#include <complex> // before the rival's header, which takes its complex type from it

#include <immintrin.h>
#include <liquid/liquid.h>

#include <cmath>

#include "generate/versus.h"

// The eight-lane AVX variant of atan2f in glibc's vector library; y comes first, as in the scalar
// function.
extern "C" __m256 _ZGVcN8vv_atan2f(__m256, __m256);

using namespace bench;

namespace {

// Of the pre-emphasis: so weak that the samples stay in range, however often they pass.
constexpr float weight = 1e-9f;

const Group receivers("Preemphasize and DemodulateFM", [] {
    const auto loop = []<class T>(T*, T* x, int len) {
        // Backwards, because the filter works in place: x[n - 1] must still be the unfiltered
        // sample when x[n] is computed. x[0] has no predecessor and stays as it is.
        for (int n = len - 1; n > 0; --n) {
            const float y = x[n] - weight * x[n - 1];
            if constexpr (std::is_integral_v<T>) x[n] = clamped<T>(int(std::nearbyint(y)));
            else x[n] = y;
        }
    };
    versus<float>(
        "yrksPreemphasize_32f", 4096, 1.4, [](auto, auto x, int len) { yrksPreemphasize_32f(x, len, weight); }, loop);
    versus<int16_t>(
        "yrksPreemphasize_16s", 4096, 2, [](auto, auto x, int len) { yrksPreemphasize_16s(x, len, weight); }, loop);

    const auto demodulate = [](int16_t* src, int16_t* dst, int len) {
        // Set anew for each call, so repeated calls start from the same previous sample.
        Yrk16sc before{1, 0};
        yrksDemodulateFM_CToR_16s(src, src + len, dst, len, &before);
    };
    versus<int16_t>("yrksDemodulateFM_CToR_16s / vector atan2f", 4096, 2.6, demodulate,
                    [](int16_t* re, int16_t* dst, int len) {
                        const int16_t* im = re + len;
                        for (int n = 0; n < len; n += 8, re += 8, im += 8) {
                            alignas(32) float x[8], y[8];
#pragma omp simd
                            for (int i = 0; i < 8; ++i) {
                                // Each sample times the conjugate of the one before; the angle of
                                // this product is the phase step between them.
                                x[i] = float(re[i + 1]) * re[i] + float(im[i + 1]) * im[i];
                                y[i] = float(im[i + 1]) * re[i] - float(re[i + 1]) * im[i];
                            }
                            // Pi times 10430.378 is about 32768, so a quarter turn gives about
                            // 16384. Half a turn lands on the edge of the range, hence the
                            // clamping below.
                            _mm256_store_ps(x, _ZGVcN8vv_atan2f(_mm256_load_ps(y), _mm256_load_ps(x)) * 10430.378f);
#pragma omp simd
                            for (int i = 0; i < 8; ++i) dst[n + i] = clamped<int16_t>(int(std::nearbyint(x[i])));
                        }
                    });
    freqdem rival = freqdem_create(0.5f);
    Samples<Yrk32fc> signal(4096);
    Samples<float> steps(4096);
    // The rival reads and writes its own complex and float buffers, whose 4096 elements have to
    // match the length given here.
    versus<int16_t>("yrksDemodulateFM_CToR_16s / liquid", 4096, 15, demodulate, [&](auto, auto, int len) {
        freqdem_demodulate_block(rival, (liquid_float_complex*)+signal, len, steps);
    });
    // Must follow the measurement, whose lambda uses the object by reference.
    freqdem_destroy(rival);
});

} // namespace
