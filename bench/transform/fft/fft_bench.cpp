// Fourier transforms of power-of-two lengths against FFTW's, out of place on one thread: time, and the error.
#include "transform/fftw.h"
#include "transform/kind.h"

using namespace bench;

namespace {

// Runs complex and real forward transforms of 2^4 to 2^22 points in both precisions, first for
// time and then for error. The Kind constants supply the record and buffer for each type, and
// withRecord lends them to a callback for one order. The timing functions plan the rival first,
// then refill the source and compare; compareErrors leaves planning and signals to reportError.
// Records are made from the order, while FFTW and the reports take the length, so both values
// travel through each loop.
const Kind c32fc{yrksFFTInitAlloc_C_32fc, yrksFFTGetBufSize_C_32fc, yrksFFTFree_C_32fc};
const Kind c64fc{yrksFFTInitAlloc_C_64fc, yrksFFTGetBufSize_C_64fc, yrksFFTFree_C_64fc};
const Kind r32f{yrksFFTInitAlloc_R_32f, yrksFFTGetBufSize_R_32f, yrksFFTFree_R_32f};
const Kind r64f{yrksFFTInitAlloc_R_64f, yrksFFTGetBufSize_R_64f, yrksFFTFree_R_64f};

// From 16 to 4194304 points, both ends included.
constexpr int firstOrder = 4, lastOrder = 22;

template <class W, class State, class C>
void timeComplex(const char* name, const Kind<State>& kind,
                 YrkStatus (*transform)(const C*, C*, const State*, uint8_t*))
{
    for (int order = firstOrder; order <= lastOrder; ++order) {
        const int n = 1 << order;
        Samples<C> src(n), dst(n), other(n);
        // Passing a Samples here first converts it to C*, which is then viewed as FFTW's type of
        // the same layout.
        const auto complex = [](C* p) { return (typename W::Complex*)p; };
        const auto plan = owned<W>(W::planComplex(n, complex(src), complex(other), FFTW_FORWARD, FFTW_MEASURE));
        std::copy_n((C*)Samples<C>(n), n, (C*)src); // planning overwrites it
        // Takes the order, not n: for 1024 points the record is made from 10.
        kind.withRecord(order, [&](const State* record, uint8_t* buffer) {
            compare(
                name, n, [&] { transform(src, dst, record, buffer); }, [&] { W::run(plan.get()); });
        });
    }
}

template <class W, class State, class T>
void timeReal(const char* name, const Kind<State>& kind, YrkStatus (*transform)(const T*, T*, const State*, uint8_t*))
{
    for (int order = firstOrder; order <= lastOrder; ++order) {
        const int n = 1 << order;
        // The result has n / 2 + 1 complex bins, hence two more numbers than the source: 16
        // samples give 9 bins or 18 numbers.
        Samples<T> src(n), dst(n + 2), other(n + 2);
        const auto plan = owned<W>(W::planReal(n, src, (typename W::Complex*)(T*)other, FFTW_MEASURE));
        // Needed after planning, because FFTW_MEASURE runs trial transforms in these arrays and
        // leaves src without its samples.
        std::copy_n((T*)Samples<T>(n), n, (T*)src);
        kind.withRecord(order, [&](const State* record, uint8_t* buffer) {
            compare(
                name, n, [&] { transform(src, dst, record, buffer); }, [&] { W::run(plan.get()); });
        });
    }
}

template <class W, class Wider, class State, class N>
void compareErrors(const char* name, const Kind<State>& kind,
                   YrkStatus (*transform)(const N*, N*, const State*, uint8_t*))
{
    for (int order = firstOrder; order <= lastOrder; ++order)
        kind.withRecord(order, [&](const State* record, uint8_t* buffer) {
            // The length is passed here, although the record above was made from the order.
            reportError<W, Wider, N>(name, 1 << order, with(transform, record, buffer));
        });
}

const Group transforms("FFT", [] {
    timeComplex<Single>("yrksFFTFwd_CToC_32fc", c32fc, yrksFFTFwd_CToC_32fc);
    timeComplex<Double>("yrksFFTFwd_CToC_64fc", c64fc, yrksFFTFwd_CToC_64fc);
    timeReal<Single>("yrksFFTFwd_RToCCS_32f", r32f, yrksFFTFwd_RToCCS_32f);
    timeReal<Double>("yrksFFTFwd_RToCCS_64f", r64f, yrksFFTFwd_RToCCS_64f);
});

// The second type is the precision of the reference, one step wider than that of the transform
// under test.
const Group errors("FFT errors", [] {
    compareErrors<Single, Double>("yrksFFTFwd_CToC_32fc error", c32fc, yrksFFTFwd_CToC_32fc);
    compareErrors<Double, Extended>("yrksFFTFwd_CToC_64fc error", c64fc, yrksFFTFwd_CToC_64fc);
    compareErrors<Single, Double>("yrksFFTFwd_RToCCS_32f error", r32f, yrksFFTFwd_RToCCS_32f);
    compareErrors<Double, Extended>("yrksFFTFwd_RToCCS_64f error", r64f, yrksFFTFwd_RToCCS_64f);
});

} // namespace
