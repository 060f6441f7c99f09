// Real transforms and their packed spectra. A signal of n samples is transformed as n / 2 complex points, whose bins a
// split step turns into those of the signal.
#include "front.h"
#include "transform/split_step.h"

namespace yrk {

// Both branches leave the spectrum in dst in Perm order, and one fromPerm at the end serves them
// alike. src and dst may be the same array, as in the calls from the integer transforms.
template <class T>
void ownsFFTRealFwd(const FFTRecord<T>& record, Packing packing, const T* src, T* dst, u8* work)
{
    const int order = record.order;
    const std::ptrdiff_t n = std::ptrdiff_t(1) << order;
    // The record has split-step tables only above this order, by the same test in tablesOf. The
    // two limits have to move together.
    if (order <= lastSmallRealOrder<T>) {
        smallTransform<fwd, Reals>(record, order, src, dst);
    } else {
        // Neighbouring samples become one point, the even one its real part and the odd one its
        // imaginary part. At order 10, 1024 samples make 512 points of order 9. The scaling in the
        // record was set for the full 1024, so nothing needs correcting for the halved length.
        complexTransform<fwd>(record, order - 1, Interleaved<const T>{src}, Interleaved<T>{dst}, work);
        // Works in place on the n / 2 bins and has to run before fromPerm, which expects the
        // spectrum of the signal and not that of the points.
        ownsRealFwdPost(dst, n / 2, record.realFwdTable);
    }
    fromPerm(packing, dst, n);
}

// The forward steps in reverse: first the spectrum is turned back into that of n / 2 points, then
// these are transformed in place, which leaves the samples in their natural order.
template <class T>
void ownsFFTRealInv(const FFTRecord<T>& record, Packing packing, const T* src, T* dst, u8* work)
{
    const int order = record.order;
    const std::ptrdiff_t n = std::ptrdiff_t(1) << order;
    if (order <= lastSmallRealOrder<T>) {
        // The small transforms read Perm order only, so other packings are converted first, with
        // dst given to toPerm as well. The result is samples, so no packing follows.
        smallTransform<inv, Reals>(record, order, toPerm(packing, src, dst, n), dst);
        return;
    }
    // Takes the packing itself, so toPerm isn't needed on this way. Its result goes to dst, and
    // src is not read again.
    ownsRealInvPre(packing, src, dst, n / 2, record.realInvTable);
    complexTransform<inv>(record, order - 1, Interleaved<T>{dst}, work);
}

// The definitions are visible in this translation unit alone. Callers elsewhere, such as the
// integer transforms, link against these instances, and another number type would need its own.
template void ownsFFTRealFwd(const FFTRecord<f32>&, Packing, const f32*, f32*, u8*);
template void ownsFFTRealFwd(const FFTRecord<f64>&, Packing, const f64*, f64*, u8*);
template void ownsFFTRealInv(const FFTRecord<f32>&, Packing, const f32*, f32*, u8*);
template void ownsFFTRealInv(const FFTRecord<f64>&, Packing, const f64*, f64*, u8*);

namespace {

// Adds the check of the arguments and the work buffer to the two functions above. Callers that
// have both already use those directly.
template <bool inverse, class State, class T>
YrkStatus run(const State* spec, Packing packing, const T* src, T* dst, u8* buffer)
{
    const YrkStatus status = checkRecord(spec, src, dst);
    if (status != yrkStsOk) return status;
    // workSize is 0 where the complex part is of a small order, since tablesOf then counts no
    // work.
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
// In place with CCS, the array must hold n + 2 numbers, two more than the signal.
YrkStatus yrksFFTFwd_RToCCS_32f_I(f32* srcDst, const R_32f* rec, u8* buf)             { return run<fwd>(rec, ccs, srcDst, srcDst, buf); }
YrkStatus yrksFFTFwd_RToPack_32f_I(f32* srcDst, const R_32f* rec, u8* buf)            { return run<fwd>(rec, pack, srcDst, srcDst, buf); }
YrkStatus yrksFFTFwd_RToPerm_32f_I(f32* srcDst, const R_32f* rec, u8* buf)            { return run<fwd>(rec, perm, srcDst, srcDst, buf); }
YrkStatus yrksFFTInv_CCSToR_32f_I(f32* srcDst, const R_32f* rec, u8* buf)             { return run<inv>(rec, ccs, srcDst, srcDst, buf); }
YrkStatus yrksFFTInv_PackToR_32f_I(f32* srcDst, const R_32f* rec, u8* buf)            { return run<inv>(rec, pack, srcDst, srcDst, buf); }
YrkStatus yrksFFTInv_PermToR_32f_I(f32* srcDst, const R_32f* rec, u8* buf)            { return run<inv>(rec, perm, srcDst, srcDst, buf); }

// The same set for doubles; the type of the record picks the instance.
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
