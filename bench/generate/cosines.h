// The C library's vector cosine.
#pragma once

#include <immintrin.h>

extern "C" __m256 _ZGVcN8v_cosf(__m256);
extern "C" __m256d _ZGVcN4v_cos(__m256d);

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
