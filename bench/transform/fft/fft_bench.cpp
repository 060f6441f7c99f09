// Fourier transforms of power-of-two lengths against FFTW's, out of place on one thread: time, and the error.
#include "transform/fftw.h"

using namespace bench;

namespace {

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

template <class W, class Wider, class State, class N>
void compareErrors(const char* name, const Ours<State, N, N>& ours)
{
    for (int order = firstOrder; order <= lastOrder; ++order)
        withRecord(ours, order, [&](auto transform) { reportError<W, Wider, N>(name, 1 << order, transform); });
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
