// Fourier transforms of power-of-two lengths against FFTW's, out of place on one thread: time, and the error.
#include <fftw3.h>

#include <cmath>
#include <memory>

#include "bench.h"

using namespace bench;

namespace {

// FFTW's functions for one type of numbers.
struct Single {
    using Complex = fftwf_complex;
    static constexpr auto planComplex = fftwf_plan_dft_1d;
    static constexpr auto planReal = fftwf_plan_dft_r2c_1d;
    static constexpr auto run = fftwf_execute;
    static constexpr auto end = fftwf_destroy_plan;
};
struct Double {
    using Complex = fftw_complex;
    static constexpr auto planComplex = fftw_plan_dft_1d;
    static constexpr auto planReal = fftw_plan_dft_r2c_1d;
    static constexpr auto run = fftw_execute;
    static constexpr auto end = fftw_destroy_plan;
};
struct Extended {
    using Complex = fftwl_complex;
    static constexpr auto planComplex = fftwl_plan_dft_1d;
    static constexpr auto planReal = fftwl_plan_dft_r2c_1d;
    static constexpr auto run = fftwl_execute;
    static constexpr auto end = fftwl_destroy_plan;
};

template <class W, class Plan>
auto owned(Plan plan)
{
    return std::unique_ptr<std::remove_pointer_t<Plan>, decltype(W::end)>(plan, W::end);
}

// Our side: a record, its work buffer and the transform.
template <class State, class In, class Out>
struct Ours {
    YrkStatus (*initAlloc)(State**, int, int, YrkAccuracyHint);
    YrkStatus (*getBufSize)(const State*, int*);
    YrkStatus (*free)(State*);
    YrkStatus (*transform)(const In*, Out*, const State*, uint8_t*);
};

constexpr Ours<YrksFFTState_C_32fc, Yrk32fc, Yrk32fc> complex_32f{yrksFFTInitAlloc_C_32fc, yrksFFTGetBufSize_C_32fc,
                                                                  yrksFFTFree_C_32fc, yrksFFTFwd_CToC_32fc};
constexpr Ours<YrksFFTState_C_64fc, Yrk64fc, Yrk64fc> complex_64f{yrksFFTInitAlloc_C_64fc, yrksFFTGetBufSize_C_64fc,
                                                                  yrksFFTFree_C_64fc, yrksFFTFwd_CToC_64fc};
constexpr Ours<YrksFFTState_R_32f, float, float> real_32f{yrksFFTInitAlloc_R_32f, yrksFFTGetBufSize_R_32f,
                                                          yrksFFTFree_R_32f, yrksFFTFwd_RToCCS_32f};
constexpr Ours<YrksFFTState_R_64f, double, double> real_64f{yrksFFTInitAlloc_R_64f, yrksFFTGetBufSize_R_64f,
                                                            yrksFFTFree_R_64f, yrksFFTFwd_RToCCS_64f};

template <class State, class In, class Out, class Use>
void withRecord(const Ours<State, In, Out>& ours, int order, Use use)
{
    State* record = nullptr;
    int size = 0;
    ours.initAlloc(&record, order, yrkScaleNone, yrkHintDefault);
    ours.getBufSize(record, &size);
    Samples<uint8_t> buffer(size);
    use([&](const In* src, Out* dst) { ours.transform(src, dst, record, buffer); });
    ours.free(record);
}

constexpr int firstOrder = 4, lastOrder = 22;

template <class W, class State, class C>
void timeComplex(const char* name, const Ours<State, C, C>& ours)
{
    for (int order = firstOrder; order <= lastOrder; ++order) {
        const int n = 1 << order;
        Samples<C> src(n), dst(n), other(n);
        const auto complex = [](C* p) { return (typename W::Complex*)p; };
        const auto plan = owned<W>(W::planComplex(n, complex(src), complex(other), FFTW_FORWARD, FFTW_MEASURE));
        std::copy_n((C*)Samples<C>(n), n, (C*)src); // planning overwrites it
        withRecord(ours, order, [&](auto transform) {
            compare(
                name, n, [&] { transform(src, dst); }, [&] { W::run(plan.get()); });
        });
    }
}

template <class W, class State, class T>
void timeReal(const char* name, const Ours<State, T, T>& ours)
{
    for (int order = firstOrder; order <= lastOrder; ++order) {
        const int n = 1 << order;
        Samples<T> src(n), dst(n + 2), other(n + 2);
        const auto plan = owned<W>(W::planReal(n, src, (typename W::Complex*)(T*)other, FFTW_MEASURE));
        std::copy_n((T*)Samples<T>(n), n, (T*)src);
        withRecord(ours, order, [&](auto transform) {
            compare(
                name, n, [&] { transform(src, dst); }, [&] { W::run(plan.get()); });
        });
    }
}

// Root mean square of the error over that of the result, against FFTW's transform in the next wider type.
template <class W, class Wider, class State, class N>
void compareErrors(const char* name, const Ours<State, N, N>& ours)
{
    constexpr bool isReal = std::is_floating_point_v<N>;
    using T = std::remove_extent_t<typename W::Complex>;
    using Wide = std::remove_extent_t<typename Wider::Complex>;
    std::mt19937 random(1);
    for (int order = firstOrder; order <= lastOrder; ++order) {
        const int n = 1 << order, inputs = isReal ? n : 2 * n, results = isReal ? n + 2 : 2 * n;
        Samples<T> src(inputs), dst(results), other(results);
        Samples<Wide> in(inputs), exact(results);
        const auto plan = [=]<class L>(L, auto* from, auto* to, unsigned flags) {
            using Complex = typename L::Complex;
            if constexpr (isReal) return owned<L>(L::planReal(n, from, (Complex*)to, flags));
            else return owned<L>(L::planComplex(n, (Complex*)from, (Complex*)to, FFTW_FORWARD, flags));
        };
        const auto theirs = plan(W{}, (T*)src, (T*)other, order < 20 ? FFTW_MEASURE : FFTW_ESTIMATE);
        const auto reference = plan(Wider{}, (Wide*)in, (Wide*)exact, FFTW_ESTIMATE);
        for (int i = 0; i < inputs; ++i) in[i] = src[i] = std::uniform_real_distribution<T>(-1, 1)(random);
        withRecord(ours, order, [&](auto transform) { transform((N*)(T*)src, (N*)(T*)dst); });
        W::run(theirs.get());
        Wider::run(reference.get());
        const auto error = [&](T* result) {
            Wide wrong = 0, all = 0;
            for (int i = 0; i < results; ++i) {
                const Wide difference = result[i] - exact[i];
                wrong += difference * difference;
                all += exact[i] * exact[i];
            }
            return double(std::sqrt(wrong / all));
        };
        const double a = error(dst), b = error(other);
        rows.push_back({name, std::size_t(1) << order, 1.5 * b / std::max(a, 1e-300), 1});
        std::printf("%-32s %9d %15.2e %15.2e %7.2f%s\n", name, n, a, b, b / a, a > 1.5 * b ? "  <" : "");
    }
}

const Group transforms("FFT", [] {
    timeComplex<Single>("yrksFFTFwd_CToC_32fc", complex_32f);
    timeComplex<Double>("yrksFFTFwd_CToC_64fc", complex_64f);
    timeReal<Single>("yrksFFTFwd_RToCCS_32f", real_32f);
    timeReal<Double>("yrksFFTFwd_RToCCS_64f", real_64f);
});

const Group errors("FFT errors", [] {
    compareErrors<Single, Double>("yrksFFTFwd_CToC_32fc error", complex_32f);
    compareErrors<Double, Extended>("yrksFFTFwd_CToC_64fc error", complex_64f);
    compareErrors<Single, Double>("yrksFFTFwd_RToCCS_32f error", real_32f);
    compareErrors<Double, Extended>("yrksFFTFwd_RToCCS_64f error", real_64f);
});

} // namespace
