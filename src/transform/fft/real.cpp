// Real transforms and their packed spectra. A signal of n samples is transformed as n / 2 complex points, whose bins a
// split step turns into those of the signal.
#include "front.h"
#include "transform/blocks.h"

namespace yrk {

namespace {

// --- The split steps -----------------------------------------------------------------------------------------------

// Pairs of bins k and n - k, a register of each: as many bins from a place on as it has lanes, and as many down from
// one. Their lanes come in the order that costs least, and so do those of the tables.
template <class T>
using Bins = Complex<Vec<T>>;

template <class T>
Bins<T> binsFrom(const T* p)
{
    return deinterleaved(load<Vec<T>>(p), load<Vec<T>>(p + registerLanes<T>));
}
template <class T>
void putFrom(T* p, Bins<T> x)
{
    store(p, interleavedByHalves(x));
}
template <class T>
Bins<T> binsDownFrom(const T* p)
{
    const auto down = [](const T* q) { return reversed<2>(load<Vec<T>>(q)); };
    return deinterleaved(down(p + 2 - registerLanes<T>), down(p + 2 - 2 * registerLanes<T>));
}
template <class T>
void putDownFrom(T* p, Bins<T> x)
{
    const auto [a, b] = interleavedByHalves(x);
    store(p + 2 - registerLanes<T>, reversed<2>(a));
    store(p + 2 - 2 * registerLanes<T>, reversed<2>(b));
}

// The bins 1 to n - 1 of a real signal from those of its n complex points, in place.
template <class T>
void ownsFFTRealFwdPost(T* data, std::ptrdiff_t n, const T* table)
{
    const T re = read(data + n), im = read(data + n + 1);
    for (std::ptrdiff_t k = 1; k <= n / 2; k += registerLanes<T>) {
        T *low = data + 2 * k, *high = data + 2 * (n - k);
        const Bins<T> x = binsFrom(low), y = binsDownFrom(high), w = at(Blocks<const T>{table}, k - 1);
        const auto imSum = x.im + y.im, reDifference = x.re - y.re;
        const auto u = w.re * imSum + w.im * reDifference, v = w.im * imSum - w.re * reDifference;
        putFrom(low, {y.re + u, v - y.im});
        putDownFrom(high, {x.re - u, v - x.im});
    }
    write(data + n, re);
    write(data + n + 1, -im);
}

// Back, times 2.
template <class T>
void ownsFFTRealInvPre(const T* src, T* dst, std::ptrdiff_t n, const T* table)
{
    const T re = read(src + n), im = read(src + n + 1);
    for (std::ptrdiff_t k = 1; k <= n / 2; k += registerLanes<T>) {
        const Bins<T> x = binsFrom(src + 2 * k), y = binsDownFrom(src + 2 * (n - k));
        const Bins<T> w = at(Blocks<const T>{table}, k - 1);
        const auto imSum = x.im + y.im, reDifference = x.re - y.re;
        const auto u = w.im * reDifference - w.re * imSum, v = w.im * imSum + w.re * reDifference;
        const auto reSum = x.re + y.re, imDifference = x.im - y.im;
        putFrom(dst + 2 * k, {reSum + u, imDifference + v});
        putDownFrom(dst + 2 * (n - k), {reSum - u, v - imDifference});
    }
    write(dst + n, 2 * re);
    write(dst + n + 1, -2 * im);
}

} // namespace

// --- The transforms ------------------------------------------------------------------------------------------------

template <class T>
void ownsFFTRealFwd(const FFTRecord<T>& record, Packing packing, const T* src, T* dst, u8* work)
{
    const int order = record.order;
    const std::ptrdiff_t n = std::ptrdiff_t(1) << order;
    if (order <= lastSmallRealOrder<T>) {
        smallTransform<fwd, Reals>(record, order, src, dst);
    } else {
        complexTransform<fwd>(record, order - 1, Interleaved<const T>{src}, Interleaved<T>{dst}, work);
        const T re = read(dst), im = read(dst + 1);
        write(dst, re + im);
        write(dst + 1, re - im);
        ownsFFTRealFwdPost(dst, n / 2, record.realFwdTable);
    }
    fromPerm(packing, dst, n);
}

template <class T>
void ownsFFTRealInv(const FFTRecord<T>& record, Packing packing, const T* src, T* dst, u8* work)
{
    const int order = record.order;
    const std::ptrdiff_t n = std::ptrdiff_t(1) << order;
    if (order <= lastSmallRealOrder<T>) {
        smallTransform<inv, Reals>(record, order, toPerm(packing, src, dst, n), dst);
        return;
    }
    // CCS holds the bins between the first and the last where Perm does.
    const T* bins = packing == ccs ? src : toPerm(packing, src, dst, n);
    const T first = read(bins), last = read(bins + (packing == ccs ? n : 1));
    write(dst, first + last);
    write(dst + 1, first - last);
    ownsFFTRealInvPre(bins, dst, n / 2, record.realInvTable);
    complexTransform<inv>(record, order - 1, Interleaved<T>{dst}, work);
}

template void ownsFFTRealFwd(const FFTRecord<f32>&, Packing, const f32*, f32*, u8*);
template void ownsFFTRealFwd(const FFTRecord<f64>&, Packing, const f64*, f64*, u8*);
template void ownsFFTRealInv(const FFTRecord<f32>&, Packing, const f32*, f32*, u8*);
template void ownsFFTRealInv(const FFTRecord<f64>&, Packing, const f64*, f64*, u8*);

namespace {

template <bool inverse, class State, class T>
YrkStatus run(const State* spec, Packing packing, const T* src, T* dst, u8* buffer)
{
    const YrkStatus status = checkRecord(spec, src, dst);
    if (status != yrkStsOk) return status;
    return withWorkBuffer(spec->workSize, buffer, [&](u8* work) {
        if (inverse) ownsFFTRealInv<T>(*spec, packing, src, dst, work);
        else ownsFFTRealFwd<T>(*spec, packing, src, dst, work);
    });
}

} // namespace

} // namespace yrk

using namespace yrk;

// clang-format off
YrkStatus yrksFFTFwd_RToCCS_32f(const f32* src, f32* dst, const R_32f* rec, u8* buf)  { return run<fwd>(rec, ccs, src, dst, buf); }
YrkStatus yrksFFTFwd_RToPack_32f(const f32* src, f32* dst, const R_32f* rec, u8* buf) { return run<fwd>(rec, pack, src, dst, buf); }
YrkStatus yrksFFTFwd_RToPerm_32f(const f32* src, f32* dst, const R_32f* rec, u8* buf) { return run<fwd>(rec, perm, src, dst, buf); }
YrkStatus yrksFFTInv_CCSToR_32f(const f32* src, f32* dst, const R_32f* rec, u8* buf)  { return run<inv>(rec, ccs, src, dst, buf); }
YrkStatus yrksFFTInv_PackToR_32f(const f32* src, f32* dst, const R_32f* rec, u8* buf) { return run<inv>(rec, pack, src, dst, buf); }
YrkStatus yrksFFTInv_PermToR_32f(const f32* src, f32* dst, const R_32f* rec, u8* buf) { return run<inv>(rec, perm, src, dst, buf); }
YrkStatus yrksFFTFwd_RToCCS_32f_I(f32* srcDst, const R_32f* rec, u8* buf)             { return run<fwd>(rec, ccs, srcDst, srcDst, buf); }
YrkStatus yrksFFTFwd_RToPack_32f_I(f32* srcDst, const R_32f* rec, u8* buf)            { return run<fwd>(rec, pack, srcDst, srcDst, buf); }
YrkStatus yrksFFTFwd_RToPerm_32f_I(f32* srcDst, const R_32f* rec, u8* buf)            { return run<fwd>(rec, perm, srcDst, srcDst, buf); }
YrkStatus yrksFFTInv_CCSToR_32f_I(f32* srcDst, const R_32f* rec, u8* buf)             { return run<inv>(rec, ccs, srcDst, srcDst, buf); }
YrkStatus yrksFFTInv_PackToR_32f_I(f32* srcDst, const R_32f* rec, u8* buf)            { return run<inv>(rec, pack, srcDst, srcDst, buf); }
YrkStatus yrksFFTInv_PermToR_32f_I(f32* srcDst, const R_32f* rec, u8* buf)            { return run<inv>(rec, perm, srcDst, srcDst, buf); }

YrkStatus yrksFFTFwd_RToCCS_64f(const f64* src, f64* dst, const R_64f* rec, u8* buf)  { return run<fwd>(rec, ccs, src, dst, buf); }
YrkStatus yrksFFTFwd_RToPack_64f(const f64* src, f64* dst, const R_64f* rec, u8* buf) { return run<fwd>(rec, pack, src, dst, buf); }
YrkStatus yrksFFTFwd_RToPerm_64f(const f64* src, f64* dst, const R_64f* rec, u8* buf) { return run<fwd>(rec, perm, src, dst, buf); }
YrkStatus yrksFFTInv_CCSToR_64f(const f64* src, f64* dst, const R_64f* rec, u8* buf)  { return run<inv>(rec, ccs, src, dst, buf); }
YrkStatus yrksFFTInv_PackToR_64f(const f64* src, f64* dst, const R_64f* rec, u8* buf) { return run<inv>(rec, pack, src, dst, buf); }
YrkStatus yrksFFTInv_PermToR_64f(const f64* src, f64* dst, const R_64f* rec, u8* buf) { return run<inv>(rec, perm, src, dst, buf); }
YrkStatus yrksFFTFwd_RToCCS_64f_I(f64* srcDst, const R_64f* rec, u8* buf)             { return run<fwd>(rec, ccs, srcDst, srcDst, buf); }
YrkStatus yrksFFTFwd_RToPack_64f_I(f64* srcDst, const R_64f* rec, u8* buf)            { return run<fwd>(rec, pack, srcDst, srcDst, buf); }
YrkStatus yrksFFTFwd_RToPerm_64f_I(f64* srcDst, const R_64f* rec, u8* buf)            { return run<fwd>(rec, perm, srcDst, srcDst, buf); }
YrkStatus yrksFFTInv_CCSToR_64f_I(f64* srcDst, const R_64f* rec, u8* buf)             { return run<inv>(rec, ccs, srcDst, srcDst, buf); }
YrkStatus yrksFFTInv_PackToR_64f_I(f64* srcDst, const R_64f* rec, u8* buf)            { return run<inv>(rec, pack, srcDst, srcDst, buf); }
YrkStatus yrksFFTInv_PermToR_64f_I(f64* srcDst, const R_64f* rec, u8* buf)            { return run<inv>(rec, perm, srcDst, srcDst, buf); }
