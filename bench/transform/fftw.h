// The rival of the Fourier transforms.
#pragma once

#include <fftw3.h>

#include <cmath>
#include <memory>

#include "bench.h"

namespace bench {

// FFTW's functions for one type of numbers.
struct Single {
    using Complex = fftwf_complex;
    using Plan = fftwf_plan;
    static constexpr auto planComplex = fftwf_plan_dft_1d;
    static constexpr auto planReal = fftwf_plan_dft_r2c_1d;
    // Unlike the real-to-complex transform, this one may overwrite its input out of place unless
    // planned with FFTW_PRESERVE_INPUT.
    static constexpr auto planSamples = fftwf_plan_dft_c2r_1d;
    static constexpr auto run = fftwf_execute;
    // Also the deleter that owned gives its pointer.
    static constexpr auto end = fftwf_destroy_plan;
};
struct Double {
    using Complex = fftw_complex;
    using Plan = fftw_plan;
    static constexpr auto planComplex = fftw_plan_dft_1d;
    static constexpr auto planReal = fftw_plan_dft_r2c_1d;
    static constexpr auto planSamples = fftw_plan_dft_c2r_1d;
    static constexpr auto run = fftw_execute;
    static constexpr auto end = fftw_destroy_plan;
};
// Long double, used as the reference that Double is measured against.
struct Extended {
    using Complex = fftwl_complex;
    using Plan = fftwl_plan;
    static constexpr auto planComplex = fftwl_plan_dft_1d;
    static constexpr auto planReal = fftwl_plan_dft_r2c_1d;
    static constexpr auto planSamples = fftwl_plan_dft_c2r_1d;
    static constexpr auto run = fftwl_execute;
    static constexpr auto end = fftwl_destroy_plan;
};

// Ties a plan to a scope, so that W::end runs when the owner goes. FFTW's plan type is itself a
// pointer, so its pointee is what unique_ptr must name; get() then returns the plan as W::run
// takes it. A null plan never reaches W::end.
template <class W>
auto owned(typename W::Plan plan)
{
    return std::unique_ptr<std::remove_pointer_t<typename W::Plan>, decltype(W::end)>(plan, W::end);
}

// Root mean square of the error over that of the result, against FFTW's transform in the next wider type.
template <class W, class Wider, class N>
void reportError(const char* name, int n, auto transform)
{
    // N is a plain number for real transforms and a struct of two parts for complex ones.
    constexpr bool isReal = std::is_floating_point_v<N>;
    using T = std::remove_extent_t<typename W::Complex>;
    using Wide = std::remove_extent_t<typename Wider::Complex>;
    // Seeding with the length gives the same signals at each run of the program.
    std::mt19937 random(n);
    // Counts numbers, not points. A real source of 1009 gives 505 bins, and 1009 / 2 * 2 + 2 =
    // 1010; the integer division matters for odd lengths.
    const int inputs = isReal ? n : 2 * n, results = isReal ? n / 2 * 2 + 2 : 2 * n;
    Samples<T> src(inputs), dst(results), other(results);
    Samples<Wide> in(inputs), exact(results);
    // The first argument carries only the type whose functions are to plan.
    const auto plan = [=]<class L>(L, auto* from, auto* to, unsigned flags) {
        using Complex = typename L::Complex;
        if constexpr (isReal) return owned<L>(L::planReal(n, from, (Complex*)to, flags));
        else return owned<L>(L::planComplex(n, (Complex*)from, (Complex*)to, FFTW_FORWARD, flags));
    };
    // Planned before the signals are drawn, as FFTW_MEASURE overwrites src. From 2^20 points on,
    // the estimate avoids long trial runs.
    const auto theirs = plan(W{}, (T*)src, (T*)other, n < 1 << 20 ? FFTW_MEASURE : FFTW_ESTIMATE);
    const auto reference = plan(Wider{}, (Wide*)in, (Wide*)exact, FFTW_ESTIMATE);
    // wrong[0] gathers our squared error and wrong[1] FFTW's, both over all signals.
    Wide wrong[2] = {}, all = 0;
    // One short signal is a matter of luck.
    for (int samples = 0; samples < 10000; samples += n) {
        // The number is drawn in the narrow type and then widened, which is exact. Drawn in the
        // wide type, it would be rounded on its way to src, and that rounding would count as error
        // of the transforms.
        for (int i = 0; i < inputs; ++i) in[i] = src[i] = std::uniform_real_distribution<T>(-1, 1)(random);
        transform((N*)(T*)src, (N*)(T*)dst);
        W::run(theirs.get());
        Wider::run(reference.get());
        for (int i = 0; i < results; ++i) {
            // The narrow result is widened before the subtraction, so the difference is not
            // rounded to the narrow type.
            const Wide differences[] = {dst[i] - exact[i], other[i] - exact[i]};
            for (int side : {0, 1}) wrong[side] += differences[side] * differences[side];
            all += exact[i] * exact[i];
        }
    }
    // Both sums have the same number of terms, so their ratio equals that of the means.
    const double a = double(std::sqrt(wrong[0] / all)), b = double(std::sqrt(wrong[1] / all));
    // The figure reaches its goal of 1 while our error is at most 1.5 times FFTW's: a = 3e-7 with
    // b = 2e-7 gives just 1. The floor avoids dividing by zero when our result is exact.
    rows.push_back({name, std::size_t(n), 1.5 * b / std::max(a, 1e-300), 1});
    std::printf("%-52s %9d %15.2e %15.2e %7.2f%s\n", name, n, a, b, b / a, a > 1.5 * b ? "  <" : "");
}

} // namespace bench
