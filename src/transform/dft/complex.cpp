// Complex transforms, on interleaved and on split data.
#include "front.h"

using namespace yrk;
using namespace yrk::dft;

namespace {

// Only the direction is given by the caller; the other arguments are deduced. State stays open
// because interleaved and split data have record types of their own.
template <bool inverse, class State, class C, class T = Part<C>>
YrkStatus run(const State* record, const C* src, C* dst, u8* buffer)
{
    return transformComplex<inverse>(record, Interleaved<const T>{parts(src)}, Interleaved<T>{parts(dst)}, buffer);
}
// Overload for split data, told apart by its six arguments. Methods other than the factored and
// the power-of-two one work on interleaved points, so there transformComplex gathers both parts in
// the work buffer and spreads the result out again.
template <bool inverse, class State, class T>
YrkStatus run(const State* record, const T* re, const T* im, T* toRe, T* toIm, u8* buffer)
{
    return transformComplex<inverse>(record, Split<const T>{re, im}, Split<T>{toRe, toIm}, buffer);
}

} // namespace

// clang-format off
YrkStatus yrksDFTFwd_CToC_32fc(const f32c* src, f32c* dst, const DFT_C_32fc* rec, u8* buf) { return run<fwd>(rec, src, dst, buf); }
YrkStatus yrksDFTInv_CToC_32fc(const f32c* src, f32c* dst, const DFT_C_32fc* rec, u8* buf) { return run<inv>(rec, src, dst, buf); }
YrkStatus yrksDFTFwd_CToC_64fc(const f64c* src, f64c* dst, const DFT_C_64fc* rec, u8* buf) { return run<fwd>(rec, src, dst, buf); }
YrkStatus yrksDFTInv_CToC_64fc(const f64c* src, f64c* dst, const DFT_C_64fc* rec, u8* buf) { return run<inv>(rec, src, dst, buf); }

// The real and imaginary parts lie in separate vectors here, for the source and for the
// destination. As above, lengths up to longestSmall are transformed without touching buf.
YrkStatus yrksDFTFwd_CToC_32f(const f32* re, const f32* im, f32* toRe, f32* toIm, const DFT_C_32f* rec, u8* buf) { return run<fwd>(rec, re, im, toRe, toIm, buf); }
YrkStatus yrksDFTInv_CToC_32f(const f32* re, const f32* im, f32* toRe, f32* toIm, const DFT_C_32f* rec, u8* buf) { return run<inv>(rec, re, im, toRe, toIm, buf); }
YrkStatus yrksDFTFwd_CToC_64f(const f64* re, const f64* im, f64* toRe, f64* toIm, const DFT_C_64f* rec, u8* buf) { return run<fwd>(rec, re, im, toRe, toIm, buf); }
YrkStatus yrksDFTInv_CToC_64f(const f64* re, const f64* im, f64* toRe, f64* toIm, const DFT_C_64f* rec, u8* buf) { return run<inv>(rec, re, im, toRe, toIm, buf); }
