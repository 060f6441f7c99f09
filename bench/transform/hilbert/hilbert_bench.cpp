// The analytic signal against FFTW's real forward transform, one-sided weights and its complex inverse.
#include <fftw3.h>

#include "bench.h"

using namespace bench;

namespace {

// Times the analytic signal of a real vector against the same result built from two FFTW plans.
// The rival transforms forward, weighs the bins and transforms back, in that order, as each step
// reads what the last one left in bins. Weighing keeps the two end bins, doubles those between and
// clears the upper half, which the forward transform does not write but the inverse reads. This
// relies on an even length.
[[gnu::noinline]] void weigh(Yrk32fc* bins, int len)
{
    const float scale = 1.0f / float(len);
    bins[0].re *= scale;
    for (int k = 1; k < len / 2; ++k) bins[k] = {bins[k].re * 2 * scale, bins[k].im * 2 * scale};
    bins[len / 2].re *= scale;
    // For 256 points this clears bins 129 to 255, which are 127.
    std::memset(bins + len / 2 + 1, 0, (len / 2 - 1) * sizeof *bins);
}

const Group transforms("Hilbert", [] {
    for (const auto& [n, goal] :
         {std::pair{256, 1.15}, {1024, 1.35}, {4096, 1.35}, {16384, 1.35}, {65536, 1.35}, {1000, 1.0}}) {
        const int len = n;
        Samples<float> src(len);
        // bins needs the full length for the inverse, although the forward transform fills only
        // len / 2 + 1.
        Samples<Yrk32fc> dst(len), bins(len), other(len);
        const auto complex = [](Yrk32fc* p) { return (fftwf_complex*)p; };
        const fftwf_plan forward = fftwf_plan_dft_r2c_1d(len, src, complex(bins), FFTW_MEASURE);
        const fftwf_plan inverse = fftwf_plan_dft_1d(len, complex(bins), complex(other), FFTW_BACKWARD, FFTW_MEASURE);
        std::copy_n((float*)Samples<float>(len), len, (float*)src); // planning overwrites it
        YrksHilbertState_32f32fc* record = nullptr;
        yrksHilbertInitAlloc_32f32fc(&record, len, yrkHintDefault);
        const auto theirs = [&] {
            fftwf_execute(forward);
            weigh(bins, len);
            fftwf_execute(inverse);
        };
        compare(
            "yrksHilbert_32f32fc", len, [&] { yrksHilbert_32f32fc(src, dst, record); }, theirs, goal);
        yrksHilbertFree_32f32fc(record);
        fftwf_destroy_plan(forward);
        fftwf_destroy_plan(inverse);
    }
});

} // namespace
