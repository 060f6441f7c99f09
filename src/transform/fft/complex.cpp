// Complex transforms, on interleaved and on split data.
#include "front.h"
#include "plan.h"

namespace yrk {

// Runs complex transforms of 2^order points, with one set of templates for both layouts of the
// data. The entry points wrap their pointers as Interleaved or Split, and from there a single path
// checks the record, obtains work memory and starts the transform. The kernel here splits by
// order: up to lastWholeOrder it transforms the whole vector and then scales it, above that it
// hands everything to ownsFFTLarge.
template <bool inverse, template <class> class Points, class T>
void ownsFFT(const FFTRecord<T>& record, int order, Points<const T> src, Points<T> dst, u8* work)
{
    // This returns before the scaling below, so a large order gets none here.
    if (order > lastWholeOrder<T>) return ownsFFTLarge<inverse>(record, order, src, dst, work);
    const int n = 1 << order;
    // The kernel takes the number of points, not the order: order 10 gives n = 1024. The work
    // memory comes as bytes and is used as values of T.
    ownsFFTMid<inverse>(src, dst, n, record.twiddleTable, record.bitRevTable, (T*)work);
    scaleResult<inverse>(record, dst, n);
}

// The body of the template is in this source file, so other files can link only to what is
// instantiated here: both directions, for either precision and either layout.
template void ownsFFT<false>(const FFTRecord<f32>&, int, Interleaved<const f32>, Interleaved<f32>, u8*);
template void ownsFFT<true>(const FFTRecord<f32>&, int, Interleaved<const f32>, Interleaved<f32>, u8*);
template void ownsFFT<false>(const FFTRecord<f64>&, int, Interleaved<const f64>, Interleaved<f64>, u8*);
template void ownsFFT<true>(const FFTRecord<f64>&, int, Interleaved<const f64>, Interleaved<f64>, u8*);
template void ownsFFT<false>(const FFTRecord<f32>&, int, Split<const f32>, Split<f32>, u8*);
template void ownsFFT<true>(const FFTRecord<f32>&, int, Split<const f32>, Split<f32>, u8*);
template void ownsFFT<false>(const FFTRecord<f64>&, int, Split<const f64>, Split<f64>, u8*);
template void ownsFFT<true>(const FFTRecord<f64>&, int, Split<const f64>, Split<f64>, u8*);

namespace {

// T is deduced from both the source and the destination, so callers must pass the source as points
// of const T even when it is the memory they write to.
template <bool inverse, class State, template <class> class Points, class T>
YrkStatus transform(const State* spec, Points<const T> src, Points<T> dst, u8* buffer)
{
    // This has to come before order and workSize are read from the record. A failure is returned
    // as it is, with no work buffer requested and dst not written here.
    const YrkStatus status = checkRecord(spec, src, dst);
    if (status != yrkStsOk) return status;
    const int order = spec->order;
    return withWorkBuffer(spec->workSize, buffer, [&](u8* work) {
        // Source and destination are the same memory when an in-place entry point calls, so src
        // goes through untangled together with dst before the transform starts. The length it
        // takes is in points: 8 for order 3.
        complexTransform<inverse>(*spec, order, untangled(src, dst, 1 << order), dst, work);
    });
}

// C is the complex type of the caller and T the type of its parts, so one pointer for each side is
// enough.
template <bool inverse, class State, class C, class T = Part<C>>
YrkStatus run(const State* spec, const C* src, C* dst, u8* buffer)
{
    return transform<inverse>(spec, Interleaved<const T>{parts(src)}, Interleaved<T>{parts(dst)}, buffer);
}
// The overload for split data is told from the one above by its number of arguments: real and
// imaginary parts come as separate arrays, two to read and two to write.
template <bool inverse, class State, class T>
YrkStatus run(const State* spec, const T* re, const T* im, T* toRe, T* toIm, u8* buffer)
{
    return transform<inverse>(spec, Split<const T>{re, im}, Split<T>{toRe, toIm}, buffer);
}

} // namespace

} // namespace yrk

using namespace yrk;

// clang-format off
YrkStatus yrksFFTFwd_CToC_32fc(const f32c* src, f32c* dst, const C_32fc* rec, u8* buf) { return run<fwd>(rec, src, dst, buf); }
YrkStatus yrksFFTInv_CToC_32fc(const f32c* src, f32c* dst, const C_32fc* rec, u8* buf) { return run<inv>(rec, src, dst, buf); }
// In place, the one pointer is passed as source and as destination, and the result replaces the
// input.
YrkStatus yrksFFTFwd_CToC_32fc_I(f32c* srcDst, const C_32fc* rec, u8* buf)             { return run<fwd>(rec, srcDst, srcDst, buf); }
YrkStatus yrksFFTInv_CToC_32fc_I(f32c* srcDst, const C_32fc* rec, u8* buf)             { return run<inv>(rec, srcDst, srcDst, buf); }
YrkStatus yrksFFTFwd_CToC_64fc(const f64c* src, f64c* dst, const C_64fc* rec, u8* buf) { return run<fwd>(rec, src, dst, buf); }
YrkStatus yrksFFTInv_CToC_64fc(const f64c* src, f64c* dst, const C_64fc* rec, u8* buf) { return run<inv>(rec, src, dst, buf); }
YrkStatus yrksFFTFwd_CToC_64fc_I(f64c* srcDst, const C_64fc* rec, u8* buf)             { return run<fwd>(rec, srcDst, srcDst, buf); }
YrkStatus yrksFFTInv_CToC_64fc_I(f64c* srcDst, const C_64fc* rec, u8* buf)             { return run<inv>(rec, srcDst, srcDst, buf); }

// Split data has record types of its own, C_32f and C_64f, while the interleaved functions take
// C_32fc and C_64fc.
YrkStatus yrksFFTFwd_CToC_32f(const f32* re, const f32* im, f32* toRe, f32* toIm, const C_32f* rec, u8* buf) { return run<fwd>(rec, re, im, toRe, toIm, buf); }
YrkStatus yrksFFTInv_CToC_32f(const f32* re, const f32* im, f32* toRe, f32* toIm, const C_32f* rec, u8* buf) { return run<inv>(rec, re, im, toRe, toIm, buf); }
YrkStatus yrksFFTFwd_CToC_32f_I(f32* re, f32* im, const C_32f* rec, u8* buf)                                 { return run<fwd>(rec, re, im, re, im, buf); }
YrkStatus yrksFFTInv_CToC_32f_I(f32* re, f32* im, const C_32f* rec, u8* buf)                                 { return run<inv>(rec, re, im, re, im, buf); }
YrkStatus yrksFFTFwd_CToC_64f(const f64* re, const f64* im, f64* toRe, f64* toIm, const C_64f* rec, u8* buf) { return run<fwd>(rec, re, im, toRe, toIm, buf); }
YrkStatus yrksFFTInv_CToC_64f(const f64* re, const f64* im, f64* toRe, f64* toIm, const C_64f* rec, u8* buf) { return run<inv>(rec, re, im, toRe, toIm, buf); }
// Both arrays are overwritten: re and im serve as the source and again as the destination, each
// part staying in its own array.
YrkStatus yrksFFTFwd_CToC_64f_I(f64* re, f64* im, const C_64f* rec, u8* buf)                                 { return run<fwd>(rec, re, im, re, im, buf); }
YrkStatus yrksFFTInv_CToC_64f_I(f64* re, f64* im, const C_64f* rec, u8* buf)                                 { return run<inv>(rec, re, im, re, im, buf); }
