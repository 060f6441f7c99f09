// Reductions and searches against VOLK's AVX kernels, and against loops that have leave to reorder their sums.
#include <complex> // before VOLK's headers, which take their complex type from it

#include <volk/volk.h>

// VOLK's kernel headers define just the variants whose macro is set, so these must precede them.
// The calls below name the _u_avx and _u_sse2 kernels, which accept unaligned pointers.
#define LV_HAVE_GENERIC 1
#define LV_HAVE_AVX 1
#define LV_HAVE_SSE2 1
#include <volk/volk_16ic_x2_dot_prod_16ic.h>
#include <volk/volk_32f_accumulator_s32f.h>
#include <volk/volk_32f_index_max_32u.h>
#include <volk/volk_32f_stddev_and_mean_32f_x2.h>
#include <volk/volk_32f_x2_dot_prod_32f.h>
#include <volk/volk_32f_x2_max_32f.h>
#include <volk/volk_32fc_32f_dot_prod_32fc.h>
#include <volk/volk_32fc_x2_dot_prod_32fc.h>

#include <cmath>

#include "bench.h"

using namespace bench;

// Clang doesn't vectorise all of the loops below, and says so. The goals are for g++.
#ifdef __clang__
#pragma clang diagnostic ignored "-Wpass-failed"
#endif

namespace {

// Two vectors of numbers of both signs, and room for results. Both sides get them as (a, b, len, results).
template <class T, class Result = T>
void versus(const std::string& name, int len, double goal, auto ours, auto theirs, int parts = 1)
{
    // parts is 2 where the elements are read as complex pairs. The 64 spare elements let a start
    // one further on, or a window of 64 run past the last position.
    Samples<T> a(parts * len + 64), b(parts * len + 64);
    Samples<Result> results(len + 2);
    std::mt19937 random(2);
    // Whole numbers from -15000 to 15000, also in floating point. In uint16_t the negative ones
    // wrap, to 50536 and up. The fixed seed gives every run the same data.
    for (T* v : {+a, +b}) std::generate_n(v, parts * len + 64, [&] { return T(int(random() % 30001) - 15000); });
    // Kept out of line so that a loop can't be merged into its caller, where work on unread
    // results might be dropped.
    const auto call = [&](auto f) {
        return [&, f ]() __attribute__((noinline)) { f(+a, +b, len, +results); };
    };
    compare(name, len, call(ours), call(theirs), goal);
}

// Floating-point addition is not associative, so a compiler must normally keep its order. The
// reduction clause permits separate sums per lane. Sum is the caller's choice and must be wide
// enough for the total.
template <class Sum>
Sum sumOf(int len, auto term)
{
    Sum sum = 0;
#pragma omp simd reduction(+ : sum)
    for (int i = 0; i < len; ++i) sum += term(i);
    return sum;
}

// Both extremes start from a[0], so len must be at least 1.
constexpr auto minAndMax = []<class T>(T* a, T*, int len, T* r) {
    T least = a[0], most = a[0];
#pragma omp simd reduction(min : least) reduction(max : most)
    for (int i = 0; i < len; ++i) least = a[i] < least ? a[i] : least, most = a[i] > most ? a[i] : most;
    r[0] = least, r[1] = most;
};

// clang-format off
const Group sums("Stats: sums and norms", [] {
    for (auto [hint, goal] : {std::pair{yrkHintFast, 1.9}, {yrkHintAccurate, 0.72}})
        versus<float>(hint == yrkHintFast ? "yrksSum_32f fast / VOLK" : "yrksSum_32f accurate / VOLK", 4096, goal,
            [hint = hint](auto a, auto, int n, auto r) { yrksSum_32f(a, n, r, hint); },
            [](auto a, auto, int n, auto r) { volk_32f_accumulator_s32f_u_avx(r, a, n); });
    versus<double>("yrksSum_64f", 2048, 1.9,
        [](auto a, auto, int n, auto r) { yrksSum_64f(a, n, r); },
        [](auto a, auto, int n, auto r) { *r = sumOf<double>(n, [=](int i) { return a[i]; }); });
    versus<int16_t>("yrksSum_16s_Sfs", 4096, 8,
        [](auto a, auto, int n, auto r) { yrksSum_16s_Sfs(a, n, r, 8); },
        [](auto a, auto, int n, auto r) { *r = scaled<int16_t>(sumOf<int64_t>(n, [=](int i) { return a[i]; }), 8); });
    // Both sides leave the mean in r[0] and the deviation in r[1]; VOLK takes the deviation's
    // address first.
    versus<float>("yrksMeanStdDev_32f / VOLK", 4096, 0.7,
        [](auto a, auto, int n, auto r) { yrksMeanStdDev_32f(a, n, r, r + 1, yrkHintDefault); },
        [](auto a, auto, int n, auto r) { volk_32f_stddev_and_mean_32f_x2_u_avx(r + 1, r, a, n); });
    versus<int16_t>("yrksMeanStdDev_16s_Sfs", 4096, 3.5,
        [](auto a, auto, int n, auto r) { yrksMeanStdDev_16s_Sfs(a, n, r, r + 1, 0); },
        [](auto a, auto, int n, auto r) {
            // The squares can add up to 4096 * 15000^2, about 9.2e11, which needs 64 bits.
            // Dividing by n - 1 gives the sample deviation and needs n of at least 2: for 1 and 3
            // the sum is 4, the squares 10, and the root of (10 - 16 / 2) / 1 is 1.41, stored as
            // 1.
            int64_t sum = 0, squares = 0;
            for (int i = 0; i < n; ++i) sum += a[i], squares += a[i] * a[i];
            r[0] = int16_t(sum / n), r[1] = int16_t(std::sqrt((squares - double(sum) * sum / n) / (n - 1)));
        });
    versus<float>("yrksNorm_Inf_32f", 4096, 3,
        [](auto a, auto, int n, auto r) { yrksNorm_Inf_32f(a, n, r); },
        [](auto a, auto, int n, auto r) {
            float most = 0;
#pragma omp simd reduction(max : most)
            for (int i = 0; i < n; ++i) most = std::abs(a[i]) > most ? std::abs(a[i]) : most;
            *r = most;
        });
    versus<float>("yrksNormDiff_L2_32f", 4096, 1,
        [](auto a, auto b, int n, auto r) { yrksNormDiff_L2_32f(a, b, n, r); },
        [](auto a, auto b, int n, auto r) { *r = std::sqrt(sumOf<float>(n, [=](int i) { return (a[i] - b[i]) * (a[i] - b[i]); })); });
    versus<int16_t, float>("yrksNormDiff_L1_16s32f", 4096, 4,
        [](auto a, auto b, int n, auto r) { yrksNormDiff_L1_16s32f(a, b, n, r); },
        [](auto a, auto b, int n, auto r) { *r = float(sumOf<int64_t>(n, [=](int i) { return std::abs(a[i] - b[i]); })); });
});

const Group dots("Stats: dot products", [] {
    // With off = 1, a starts one float further than b, so the two can't both be aligned to whole
    // registers at the same step. The last read, a[n], falls in the spare elements.
    for (auto [len, off, goal] : {std::tuple{64, 0, 0.8}, {4096, 0, 1.0}, {1 << 20, 0, 0.95}, {4096, 1, 0.72}})
        versus<float>(off ? "yrksDotProd_32f one off / VOLK" : "yrksDotProd_32f / VOLK", len, goal,
            [off = off](auto a, auto b, int n, auto r) { yrksDotProd_32f(a + off, b, n, r); },
            [off = off](auto a, auto b, int n, auto r) { volk_32f_x2_dot_prod_32f_u_avx(r, a + off, b, n); });
    // n counts complex numbers, hence the 2 at the end, which doubles the floats in a and b.
    versus<float>("yrksDotProd_32fc / VOLK", 2048, 0.5,
        [](auto a, auto b, int n, auto r) { yrksDotProd_32fc((Yrk32fc*)a, (Yrk32fc*)b, n, (Yrk32fc*)r); },
        [](auto a, auto b, int n, auto r) { volk_32fc_x2_dot_prod_32fc_u_avx((lv_32fc_t*)r, (lv_32fc_t*)a, (lv_32fc_t*)b, n); }, 2);
    versus<float>("yrksDotProd_32f32fc / VOLK", 2048, 0.52,
        [](auto a, auto b, int n, auto r) { yrksDotProd_32f32fc(a, (Yrk32fc*)b, n, (Yrk32fc*)r); },
        [](auto a, auto b, int n, auto r) { volk_32fc_32f_dot_prod_32fc_u_avx((lv_32fc_t*)r, (lv_32fc_t*)b, a, n); }, 2);
    versus<double>("yrksDotProd_64f", 2048, 1.7,
        [](auto a, auto b, int n, auto r) { yrksDotProd_64f(a, b, n, r); },
        [](auto a, auto b, int n, auto r) { *r = sumOf<double>(n, [=](int i) { return a[i] * b[i]; }); });
    // A product is at most 2.25e8 and fits int; their sum may not, so it is taken in 64 bits.
    versus<int16_t, int64_t>("yrksDotProd_16s64s", 4096, 2.6,
        [](auto a, auto b, int n, auto r) { yrksDotProd_16s64s(a, b, n, r); },
        [](auto a, auto b, int n, auto r) { *r = sumOf<int64_t>(n, [=](int i) { return a[i] * b[i]; }); });
    // VOLK's 16-bit sums are too narrow for products of such numbers, so the two sides are
    // comparable in time, not in result.
    versus<int16_t, int64_t>("yrksDotProd_16sc64sc / VOLK, 16-bit sums", 2048, 0.8,
        [](auto a, auto b, int n, auto r) { yrksDotProd_16sc64sc((Yrk16sc*)a, (Yrk16sc*)b, n, (Yrk64sc*)r); },
        [](auto a, auto b, int n, auto r) { volk_16ic_x2_dot_prod_16ic_u_sse2((lv_16sc_t*)r, (lv_16sc_t*)a, (lv_16sc_t*)b, n); }, 2);
});

const Group searches("Stats: extrema and searches", [] {
    versus<float>("yrksMinMax_32f", 4096, 1.8, [](auto a, auto, int n, auto r) { yrksMinMax_32f(a, n, r, r + 1); }, minAndMax);
    versus<int16_t>("yrksMinMax_16s", 4096, 2, [](auto a, auto, int n, auto r) { yrksMinMax_16s(a, n, r, r + 1); }, minAndMax);
    // Our function also returns the maximum itself, and b serves as the place for it.
    for (auto [len, goal] : {std::pair{256, 5.0}, {4096, 12.0}, {1 << 20, 12.0}})
        versus<float, int>("yrksMaxIndx_32f / VOLK", len, goal,
            [](auto a, auto b, int n, auto r) { yrksMaxIndx_32f(a, n, b, r); },
            [](auto a, auto, int n, auto r) { volk_32f_index_max_32u_u_avx((uint32_t*)r, a, n); });
    versus<int16_t, int>("yrksMaxIndx_16s / std::max_element", 4096, 10,
        [](auto a, auto b, int n, auto r) { yrksMaxIndx_16s(a, n, b, r); },
        [](auto a, auto, int n, auto r) { *r = int(std::max_element(a, a + n) - a); });
    // Works in place: after the first call b holds the larger numbers, and later calls by either
    // side write the same values again.
    versus<float>("yrksMaxEvery_32f_I / VOLK", 4096, 1,
        [](auto a, auto b, int n, auto) { yrksMaxEvery_32f_I(a, b, n); },
        [](auto a, auto b, int n, auto) { volk_32f_x2_max_32f_u_avx(b, a, b, n); });
    // n numbers form n - 1 neighbouring pairs. The product must be truly negative, so 5, 0, -5
    // counts no crossing.
    versus<float>("yrksZeroCrossing_32f by products", 4096, 2.5,
        [](auto a, auto, int n, auto r) { yrksZeroCrossing_32f(a, n, r, yrkZCProduct); },
        [](auto a, auto, int n, auto r) { *r = float(sumOf<int>(n - 1, [=](int i) { return a[i] * a[i + 1] < 0; })); });
    // The exclusive or is negative where the sign bits differ. Zero counts as positive, so 5, 0,
    // -5 has one crossing, between 0 and -5.
    versus<int16_t, float>("yrksZeroCrossing_16s32f by signs", 4096, 2.8,
        [](auto a, auto, int n, auto r) { yrksZeroCrossing_16s32f(a, n, r, yrkZCSignBit); },
        [](auto a, auto, int n, auto r) { *r = float(sumOf<int>(n - 1, [=](int i) { return (a[i] ^ a[i + 1]) < 0; })); });
    versus<int16_t, float>("yrksSumWindow_16s32f of 64 / running sum", 4096, 2,
        [](auto a, auto, int n, auto r) { yrksSumWindow_16s32f(a, r, n, 64); },
        [](auto a, auto, int n, auto r) {
            // Starts with the first 63 numbers. Each step adds the 64th before storing and then
            // drops a[i], so r[0] covers a[0] to a[63]. The last step reads a[n + 62], within the
            // 64 spare elements.
            int64_t sum = sumOf<int>(63, [=](int i) { return a[i]; });
            for (int i = 0; i < n; sum -= a[i++]) r[i] = float(sum += a[i + 63]);
        });

    uint16_t table[256];
    // The table must rise for the search. It runs from 0 to 65283, and the remainder makes its
    // steps uneven: 257 mostly, 250 after each seventh entry.
    for (int i = 0; i < 256; ++i) table[i] = uint16_t(i * 256 + i % 7);
    versus<uint16_t, int>("yrksFindNearest_16u of 256 / std::upper_bound", 65536, 3.3,
        [&](auto a, auto b, int n, auto r) { yrksFindNearest_16u(a, b, r, n, table, 256); },
        [&](auto a, auto b, int n, auto r) {
            for (int i = 0; i < n; ++i) {
                // Leaving out both ends of the table keeps above between entries 1 and 255, so
                // above[-1] and above[0] exist for any input.
                const uint16_t* above = std::upper_bound(table + 1, table + 255, a[i]);
                // Steps back by one if the lower neighbour is as near or nearer. For 400 the
                // neighbours are 257 and 514; 143 is more than 114, so index 2 stays, while 300
                // goes to index 1. From 65283 on, the right side is not positive and the last
                // index stays.
                r[i] = int(above - table) - (a[i] - above[-1] <= above[0] - a[i]);
                b[i] = table[r[i]];
            }
        });
});
// clang-format on

} // namespace
