// Real transforms and their packed spectra. An even length runs as half as many complex points and a split step; odd
// ones have methods of their own.
#include "front.h"
#include "transform/split_step.h"

namespace yrk::dft {

namespace {

// Whichever method runs below the first test, dst holds the spectrum in perm order until the last
// call repacks it. For an even length record.method matters only if it is powerOfTwo; the plan of
// half the length goes by a method of its own.
template <class T>
void forward(const Record<T>& record, Packing packing, const T* src, T* dst, T* work)
{
    const int n = record.len;
    // Leaves before the scaling and repacking below: the FFT is given the packing itself, and its
    // record was made with the same scaling flag.
    if (record.method == Method::powerOfTwo) return ownsFFTRealFwd(*record.fft, packing, src, dst, (u8*)work);
    if (n % 2 == 0) {
        // The reals are taken as n / 2 complex points, so a length of 1000 runs a plan of 500. The
        // split step then turns their transform into that of the reals, within dst.
        record.plan.run(fwd, src, dst, work);
        ownsRealFwdPost(dst, n / 2, record.realFwdTab);
    } else if (record.method == Method::factored) {
        ownsDFTFactorFwd_RToPerm(record.realPass, record.plan, src, dst, work);
    } else if (record.method == Method::direct) {
        ownsDFTDirectFwd_RToPerm(record.plan.matrix, src, dst);
    } else {
        ownsDFTChirpZFwd_RToPerm(record.plan.chirpZ, src, dst, work);
    }
    // Has to come before the repacking, as it counts n values, which is what perm order holds.
    scaleResult<fwd>(record, dst, n);
    fromPerm(packing, dst, n);
}

template <class T>
void backward(const Record<T>& record, Packing packing, const T* src, T* dst, T* work)
{
    const int n = record.len;
    if (record.method == Method::powerOfTwo) return ownsFFTRealInv(*record.fft, packing, src, dst, (u8*)work);
    if (n % 2 == 0) {
        // Takes the packing itself, so even lengths do without toPerm. It leaves n / 2 complex
        // points in dst, which the plan then transforms in place: the two steps of forward in
        // reverse.
        ownsRealInvPre(packing, src, dst, n / 2, record.realInvTab);
        record.plan.run(inv, dst, dst, work);
    } else if (const T* bins = toPerm(packing, src, dst, n); record.method == Method::factored) {
        // The pointer from toPerm need not be src, so this and the two branches after it read the
        // spectrum through bins alone.
        ownsDFTFactorInv_PermToR(record.realPass, record.plan, bins, dst, work);
    } else if (record.method == Method::direct) {
        ownsDFTDirectInv_PermToR(record.plan.matrix, bins, dst);
    } else {
        ownsDFTChirpZInv_PermToR(record.plan.chirpZ, bins, dst, work);
    }
    scaleResult<inv>(record, dst, n);
}

} // namespace

// Lengths up to longestSmall have a kernel each and leave buffer unused; the others run in a work
// buffer of record.bufSize bytes.
template <bool inverse, class T>
YrkStatus transformReal(const Record<T>& record, Packing packing, const T* src, T* dst, u8* buffer)
{
    const int n = record.len;
    if (n > longestSmall) {
        return withWorkBuffer(record.bufSize, buffer, [&](u8* work) {
            if constexpr (inverse) backward(record, packing, src, dst, (T*)work);
            else forward(record, packing, src, dst, (T*)work);
        });
    }
    // The table begins with length 1. As create refuses anything shorter, the index cannot fall
    // below zero.
    const auto& kernel = SmallTransforms<Reals, T>::byLength[inverse][n - 1];
    // Only the spectrum is reordered: the source before an inverse kernel, the result after a
    // forward one.
    runScaled<inverse>(record, kernel, inverse ? toPerm(packing, src, dst, n) : src, dst);
    if (!inverse) fromPerm(packing, dst, n);
    return yrkStsOk;
}

template YrkStatus transformReal<fwd>(const Record<f32>&, Packing, const f32*, f32*, u8*);
template YrkStatus transformReal<inv>(const Record<f32>&, Packing, const f32*, f32*, u8*);

} // namespace yrk::dft

using namespace yrk;
using namespace yrk::dft;

namespace {

// The record is not dereferenced until checkRecord has passed it; its status is returned as it is
// otherwise.
template <bool inverse, class State, class T>
YrkStatus run(const State* record, Packing packing, const T* src, T* dst, u8* buffer)
{
    const YrkStatus status = checkRecord(record, src, dst);
    return status == yrkStsOk ? transformReal<inverse, T>(*record, packing, src, dst, buffer) : status;
}

} // namespace

// clang-format off
YrkStatus yrksDFTFwd_RToCCS_32f(const f32* src, f32* dst, const DFT_R_32f* rec, u8* buf)  { return run<fwd>(rec, ccs, src, dst, buf); }
YrkStatus yrksDFTFwd_RToPack_32f(const f32* src, f32* dst, const DFT_R_32f* rec, u8* buf) { return run<fwd>(rec, pack, src, dst, buf); }
YrkStatus yrksDFTFwd_RToPerm_32f(const f32* src, f32* dst, const DFT_R_32f* rec, u8* buf) { return run<fwd>(rec, perm, src, dst, buf); }
// For the inverses the packing describes src, and dst gets plain reals.
YrkStatus yrksDFTInv_CCSToR_32f(const f32* src, f32* dst, const DFT_R_32f* rec, u8* buf)  { return run<inv>(rec, ccs, src, dst, buf); }
YrkStatus yrksDFTInv_PackToR_32f(const f32* src, f32* dst, const DFT_R_32f* rec, u8* buf) { return run<inv>(rec, pack, src, dst, buf); }
YrkStatus yrksDFTInv_PermToR_32f(const f32* src, f32* dst, const DFT_R_32f* rec, u8* buf) { return run<inv>(rec, perm, src, dst, buf); }

YrkStatus yrksDFTFwd_RToCCS_64f(const f64* src, f64* dst, const DFT_R_64f* rec, u8* buf)  { return run<fwd>(rec, ccs, src, dst, buf); }
YrkStatus yrksDFTFwd_RToPack_64f(const f64* src, f64* dst, const DFT_R_64f* rec, u8* buf) { return run<fwd>(rec, pack, src, dst, buf); }
YrkStatus yrksDFTFwd_RToPerm_64f(const f64* src, f64* dst, const DFT_R_64f* rec, u8* buf) { return run<fwd>(rec, perm, src, dst, buf); }
YrkStatus yrksDFTInv_CCSToR_64f(const f64* src, f64* dst, const DFT_R_64f* rec, u8* buf)  { return run<inv>(rec, ccs, src, dst, buf); }
YrkStatus yrksDFTInv_PackToR_64f(const f64* src, f64* dst, const DFT_R_64f* rec, u8* buf) { return run<inv>(rec, pack, src, dst, buf); }
YrkStatus yrksDFTInv_PermToR_64f(const f64* src, f64* dst, const DFT_R_64f* rec, u8* buf) { return run<inv>(rec, perm, src, dst, buf); }
