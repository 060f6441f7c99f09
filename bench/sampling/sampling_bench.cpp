// Dropping samples and inserting zeros against VOLK and plain loops.
#include <complex> // before the rival's headers, which take their complex type from it

#include <immintrin.h>
#include <volk/volk.h>

// Needed before the include, or the header would not define the _a_sse kernel called below.
#define LV_HAVE_SSE 1
#include <volk/volk_32fc_deinterleave_real_32f.h>

#include "generate/versus.h"

using namespace bench;

namespace {

// The phase is passed by address, so it starts from 0 again in each call and every run does the
// same work.
template <class T>
auto byFactor(YrkStatus (*ours)(const T*, int, T*, int*, int, int*), int factor)
{
    return [=](T* src, T* dst, int len) {
        int written, phase = 0;
        ours(src, len, dst, &written, factor, &phase);
    };
}

// The loops don't know their factor either.
const Group sampling("Sample", [] {
    // Keeps elements 0, factor, 2 * factor and so on: 4096 by 3 leaves 1366.
    const auto down = [](int known) {
        return [factor = variable(known)](auto* src, auto* dst, int len) {
            for (int i = 0; i < len; i += factor) *dst++ = src[i];
        };
    };
    // Clears the whole output first and then sets each factor-th element, so dst needs room for
    // len * factor elements.
    const auto up = [](int known) {
        return [factor = variable(known)](auto* src, auto* dst, int len) {
            std::memset(dst, 0, sizeof *dst * len * factor);
            for (long i = 0; i < len; ++i) dst[i * factor] = src[i];
        };
    };
    // Read as complex numbers, the floats at even places are the real parts, so taking the real
    // parts of len / 2 pairs drops every second sample.
    versus<float>(
        "yrksSampleDown_32f by 2 / VOLK", 4096, 1, byFactor(yrksSampleDown_32f, 2),
        [](float* src, float* dst, int len) { volk_32fc_deinterleave_real_32f_a_sse(dst, (lv_32fc_t*)src, len / 2); });
    versus<int16_t>("yrksSampleDown_16s by 2", 4096, 4.5, byFactor(yrksSampleDown_16s, 2), down(2));
    versus<float>("yrksSampleDown_32f by 3", 4096, 1.4, byFactor(yrksSampleDown_32f, 3), down(3));
    versus<float>("yrksSampleUp_32f by 2", 2048, 2.3, byFactor(yrksSampleUp_32f, 2), up(2));
    versus<int16_t>("yrksSampleUp_16s by 3", 2048, 1, byFactor(yrksSampleUp_16s, 3), up(3));
});

} // namespace
