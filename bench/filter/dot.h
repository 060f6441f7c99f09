// The dot product of a rival that filters one output at a time.
#pragma once

#include <volk/volk.h>

#define LV_HAVE_AVX 1
#include <volk/volk_32f_x2_dot_prod_32f.h>
#include <volk/volk_32fc_x2_dot_prod_32fc.h>

#include "bench.h"

namespace bench {

// VOLK's kernels for the instructions that we have, without its dispatcher, and a plain loop for 16-bit samples.
constexpr auto dot = []<class T>(T* y, const T* x, const T* h, int n) {
    if constexpr (std::is_same_v<T, float>) {
        volk_32f_x2_dot_prod_32f_u_avx(y, x, h, n);
    } else if constexpr (std::is_same_v<T, Yrk32fc>) {
        volk_32fc_x2_dot_prod_32fc_u_avx((lv_32fc_t*)y, (const lv_32fc_t*)x, (const lv_32fc_t*)h, n);
    } else {
        unsigned sum = 0;
        for (int k = 0; k < n; ++k) sum += x[k] * h[k];
        *y = scaled<int16_t>(int64_t(int(sum)), 15);
    }
};

} // namespace bench
