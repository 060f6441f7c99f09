// The cosine transforms: each call is tested, and handed to its record's method.
#include "record.h"
#include "small.h"
#include "transform/fft/fixed.h"
#include "transform/integers.h"

using namespace yrk;

namespace {

// Apart, so that the short lengths need no stack frame.
template <bool inverse, class T>
[[gnu::noinline]] YrkStatus byTables(const DCTRecord<T>& record, const T* src, T* dst, u8* buffer)
{
    // The direct method needs no work space, so the caller's buffer is left alone.
    if (record.method == DCTMethod::direct) {
        ownsDCTDirect<inverse>(record, src, dst);
        return yrkStsOk;
    }
    // The status is passed on because getting the work space can fail when the caller brings none.
    return withWorkBuffer(record.workSize, buffer,
                          [&](u8* work) { ownsDCTFourier<inverse>(record, src, dst, (T*)work); });
}

template <bool inverse, int n, class T>
[[gnu::noinline]] WHOLE YrkStatus ofLength(const T* src, T* dst)
{
    // Both kinds have their length fixed at compile time and take neither the record nor a buffer,
    // so these lengths can't fail once the arguments have passed.
    if constexpr (n <= 8) ownsDCTHardCoded<inverse, n>(src, dst);
    else ownsDCTMatrix<inverse, n>(src, dst);
    return yrkStsOk;
}

template <class State, class T>
YrkStatus transform(const State* record, const T* src, T* dst, u8* buffer)
{
    // The direction is part of the record's type, so forward and inverse calls share this code and
    // can't be mixed up at run time.
    constexpr bool inverse = State::isInverse;
    // Relies on yrkStsOk being 0: any other status ends the call before the record is read.
    if (const YrkStatus status = checkRecord(record, src, dst)) return status;
    // clang-format off
    switch (record->len) {
    case 1:  return ofLength<inverse, 1>(src, dst);
    case 2:  return ofLength<inverse, 2>(src, dst);
    case 4:  return ofLength<inverse, 4>(src, dst);
    case 8:  return ofLength<inverse, 8>(src, dst);
    case 16: return ofLength<inverse, 16>(src, dst);
    case 32: return ofLength<inverse, 32>(src, dst);
    // Every other length comes here, not only the long ones: 3 and 12 as well as 64.
    default: return byTables<inverse, T>(*record, src, dst, buffer);
    }
    // clang-format on
}

// Samples of 16 bits are widened to floats, transformed in place by the inner record, then scaled
// and narrowed.
template <class State>
YrkStatus transform(const State* record, const s16* src, s16* dst, int scaleFactor, u8* buffer)
{
    if (const YrkStatus status = checkRecord(record, src, dst)) return status;
    const int len = record->len;
    // The transform of a single point is the point itself, so only the scaling is left, and no
    // work space is asked for.
    if (len == 1) {
        ownsFFTStore_32s16s_Sfs(src, dst, 1, scaleFactor);
        return yrkStsOk;
    }
    return withWorkBuffer(record->workSize, buffer, [&](u8* work) {
        // The work space starts with len floats, and what follows them is the buffer of the inner
        // transform; workSize has to cover both. With 100 samples the inner buffer begins 400
        // bytes in.
        f32* values = (f32*)work;
        // All of src is read before narrow() writes to dst, so both may be the same array.
        widen(src, values, len);
        transform(record->inner, values, values, (u8*)(values + len)); // with a buffer it can't fail
        narrow(values, dst, len, scaleFactor);
    });
}

} // namespace

// clang-format off
YrkStatus yrksDCTFwd_32f(const f32* src, f32* dst, const YrksDCTFwdState_32f* rec, u8* buf)             { return transform(rec, src, dst, buf); }
// The calls in place pass one pointer twice, so each method behind transform() has to bear src ==
// dst.
YrkStatus yrksDCTFwd_32f_I(f32* srcDst, const YrksDCTFwdState_32f* rec, u8* buf)                        { return transform(rec, srcDst, srcDst, buf); }
YrkStatus yrksDCTFwd_64f(const f64* src, f64* dst, const YrksDCTFwdState_64f* rec, u8* buf)             { return transform(rec, src, dst, buf); }
YrkStatus yrksDCTFwd_64f_I(f64* srcDst, const YrksDCTFwdState_64f* rec, u8* buf)                        { return transform(rec, srcDst, srcDst, buf); }
YrkStatus yrksDCTFwd_16s_Sfs(const s16* src, s16* dst, const YrksDCTFwdState_16s* rec, int sf, u8* buf) { return transform(rec, src, dst, sf, buf); }
YrkStatus yrksDCTFwd_16s_ISfs(s16* srcDst, const YrksDCTFwdState_16s* rec, int sf, u8* buf)             { return transform(rec, srcDst, srcDst, sf, buf); }

// The bodies are the same as those of the forward calls; the record's type alone selects the
// inverse.
YrkStatus yrksDCTInv_32f(const f32* src, f32* dst, const YrksDCTInvState_32f* rec, u8* buf)             { return transform(rec, src, dst, buf); }
YrkStatus yrksDCTInv_32f_I(f32* srcDst, const YrksDCTInvState_32f* rec, u8* buf)                        { return transform(rec, srcDst, srcDst, buf); }
YrkStatus yrksDCTInv_64f(const f64* src, f64* dst, const YrksDCTInvState_64f* rec, u8* buf)             { return transform(rec, src, dst, buf); }
YrkStatus yrksDCTInv_64f_I(f64* srcDst, const YrksDCTInvState_64f* rec, u8* buf)                        { return transform(rec, srcDst, srcDst, buf); }
YrkStatus yrksDCTInv_16s_Sfs(const s16* src, s16* dst, const YrksDCTInvState_16s* rec, int sf, u8* buf) { return transform(rec, src, dst, sf, buf); }
YrkStatus yrksDCTInv_16s_ISfs(s16* srcDst, const YrksDCTInvState_16s* rec, int sf, u8* buf)             { return transform(rec, srcDst, srcDst, sf, buf); }
