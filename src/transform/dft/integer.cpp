// Transforms of 16-bit data: in floats, in the work buffer, by a record that theirs owns.
#include "front.h"
#include "transform/fft/fixed.h"
#include "transform/integers.h"

namespace yrk::dft {

// Runs 16-bit transforms by way of the float ones: a record owns an inner float record, and a call
// widens its samples into the work buffer, transforms them there in place and narrows the result
// with the scale factor sf. The buffer begins with floats() values, and the inner transform's own
// buffer follows them, so bufSize has to cover both. A record must be initialised before its
// buffer size is asked for or a transform is run. A length of one has no inner record and goes
// round all of this, as its sample is stored with sf directly.
template <class Inner, u32 number>
struct IntegerState {
    static constexpr u32 kind = number;

    u32 id;
    s32 len, bufSize;
    Inner* inner; // null for one sample, which is only shifted

    // A real signal leaves room for the two zeros of CCS.
    int floats() const { return std::is_same_v<Inner, DFT_R_32f> ? len + 2 : 2 * len; }

    YrkStatus init(int flag, int)
    {
        // The transforms match this by testing inner before they ask for a work buffer.
        if (len == 1) return yrkStsOk;
        // The caller's hint goes unused: inner is created with yrkHintFast whatever it was.
        const YrkStatus status = create(&inner, len, flag, yrkHintFast);
        // This reads inner, so it has to wait for its creation to succeed. A real length of 8 adds
        // (8 + 2) * 4 = 40 bytes of floats, a complex one 2 * 8 * 4 = 64.
        if (status == yrkStsOk) bufSize = inner->bufSize + floats() * int(sizeof(f32)) + boundary;
        return status;
    }
    void release() { destroy(inner); }
};

} // namespace yrk::dft

using namespace yrk;
using namespace yrk::dft;

// clang-format off
struct YrksDFTState_C_16sc : dft::IntegerState<DFT_C_32fc, 10> {};
struct YrksDFTState_C_16s : dft::IntegerState<DFT_C_32f, 11> {};
// The inner type DFT_R_32f is what makes floats() choose len + 2.
struct YrksDFTState_R_16s : dft::IntegerState<DFT_R_32f, 12> {};
// clang-format on

namespace {

using DFT_C_16sc = YrksDFTState_C_16sc;
using DFT_C_16s = YrksDFTState_C_16s;
using DFT_R_16s = YrksDFTState_R_16s;

void shiftPoint(Interleaved<const s16> src, Interleaved<s16> dst, int sf)
{
    ownsFFTStore_32s16s_Sfs(src.parts, dst.parts, 2, sf);
}
void shiftPoint(Split<const s16> src, Split<s16> dst, int sf)
{
    // Both parts are copied before either is written, so dst.re may even be the array of src.im.
    const s16 point[] = {read(src.re), read(src.im)};
    ownsFFTStore_32s16s_Sfs(point, dst.re, 1, sf);
    ownsFFTStore_32s16s_Sfs(point + 1, dst.im, 1, sf);
}

// The inner record gets a buffer, so it can't fail.
template <bool inverse, class State, template <class> class Points>
YrkStatus transformIntegers(const State* record, Points<const s16> src, Points<s16> dst, int sf, u8* buffer)
{
    // This has to come before the first use of record->inner.
    const YrkStatus status = checkRecord(record, src, dst);
    if (status != yrkStsOk) return status;
    if (!record->inner) return shiftPoint(src, dst, sf), yrkStsOk;
    return withWorkBuffer(record->bufSize, buffer, [&](u8* work) {
        f32* values = (f32*)work;
        const Points<f32> points = widen(src, values, record->len);
        // The offset of the inner buffer and the sum in init both rest on floats(), so they have
        // to change together.
        transformComplex<inverse>(record->inner, readOnly(points), points, (u8*)(values + record->floats()));
        narrow(points, dst, record->len, sf);
    });
}

template <bool inverse>
YrkStatus run(const DFT_C_16sc* record, const s16c* src, s16c* dst, int sf, u8* buffer)
{
    return transformIntegers<inverse>(record, Interleaved<const s16>{parts(src)}, Interleaved<s16>{parts(dst)}, sf,
                                      buffer);
}
template <bool inverse>
YrkStatus run(const DFT_C_16s* record, const s16* re, const s16* im, s16* toRe, s16* toIm, int sf, u8* buffer)
{
    return transformIntegers<inverse>(record, Split<const s16>{re, im}, Split<s16>{toRe, toIm}, sf, buffer);
}

// This doesn't share transformIntegers, because the number of values read and written depends on
// the packing and the direction.
template <bool inverse>
YrkStatus run(const DFT_R_16s* record, Packing packing, const s16* src, s16* dst, int sf, u8* buffer)
{
    const YrkStatus status = checkRecord(record, src, dst);
    if (status != yrkStsOk) return status;
    if (!record->inner) {
        ownsFFTStore_32s16s_Sfs(src, dst, 1, sf);
        // The one value counts as Perm and is rearranged in place. The inverse needs no such step,
        // since it reads just the first value in any packing.
        if (!inverse) fromPerm(packing, dst, 1);
        return yrkStsOk;
    }
    // CCS keeps two values for each bin from 0 to n / 2. With n = 7 that is 3 * 2 + 2 = 8, within
    // the 9 that floats() allows.
    const int n = record->len, spectrum = packing == ccs ? n / 2 * 2 + 2 : n;
    return withWorkBuffer(record->bufSize, buffer, [&](u8* work) {
        f32* values = (f32*)work;
        widen(src, values, inverse ? spectrum : n);
        transformReal<inverse, f32>(*record->inner, packing, values, values, (u8*)(values + record->floats()));
        narrow(values, dst, inverse ? n : spectrum, sf);
    });
}

} // namespace

// clang-format off
YrkStatus yrksDFTInitAlloc_C_16sc(DFT_C_16sc** rec, int len, int flag, int hint) { return create(rec, len, flag, hint); }
YrkStatus yrksDFTInitAlloc_C_16s(DFT_C_16s** rec, int len, int flag, int hint)   { return create(rec, len, flag, hint); }
YrkStatus yrksDFTInitAlloc_R_16s(DFT_R_16s** rec, int len, int flag, int hint)   { return create(rec, len, flag, hint); }
YrkStatus yrksDFTFree_C_16sc(DFT_C_16sc* rec)                                    { return destroy(rec); }
YrkStatus yrksDFTFree_C_16s(DFT_C_16s* rec)                                      { return destroy(rec); }
YrkStatus yrksDFTFree_R_16s(DFT_R_16s* rec)                                      { return destroy(rec); }
YrkStatus yrksDFTGetBufSize_C_16sc(const DFT_C_16sc* rec, int* size)             { return tellBufSize(rec, size); }
YrkStatus yrksDFTGetBufSize_C_16s(const DFT_C_16s* rec, int* size)               { return tellBufSize(rec, size); }
YrkStatus yrksDFTGetBufSize_R_16s(const DFT_R_16s* rec, int* size)               { return tellBufSize(rec, size); }

YrkStatus yrksDFTFwd_CToC_16sc_Sfs(const s16c* src, s16c* dst, const DFT_C_16sc* rec, int sf, u8* buf) { return run<fwd>(rec, src, dst, sf, buf); }
YrkStatus yrksDFTInv_CToC_16sc_Sfs(const s16c* src, s16c* dst, const DFT_C_16sc* rec, int sf, u8* buf) { return run<inv>(rec, src, dst, sf, buf); }

YrkStatus yrksDFTFwd_CToC_16s_Sfs(const s16* re, const s16* im, s16* toRe, s16* toIm, const DFT_C_16s* rec, int sf, u8* buf) { return run<fwd>(rec, re, im, toRe, toIm, sf, buf); }
YrkStatus yrksDFTInv_CToC_16s_Sfs(const s16* re, const s16* im, s16* toRe, s16* toIm, const DFT_C_16s* rec, int sf, u8* buf) { return run<inv>(rec, re, im, toRe, toIm, sf, buf); }

// The packing decides how much dst has to hold: 8 samples give 10 values in CCS, but 8 in Pack or
// Perm.
YrkStatus yrksDFTFwd_RToCCS_16s_Sfs(const s16* src, s16* dst, const DFT_R_16s* rec, int sf, u8* buf)  { return run<fwd>(rec, ccs, src, dst, sf, buf); }
YrkStatus yrksDFTFwd_RToPack_16s_Sfs(const s16* src, s16* dst, const DFT_R_16s* rec, int sf, u8* buf) { return run<fwd>(rec, pack, src, dst, sf, buf); }
YrkStatus yrksDFTFwd_RToPerm_16s_Sfs(const s16* src, s16* dst, const DFT_R_16s* rec, int sf, u8* buf) { return run<fwd>(rec, perm, src, dst, sf, buf); }
YrkStatus yrksDFTInv_CCSToR_16s_Sfs(const s16* src, s16* dst, const DFT_R_16s* rec, int sf, u8* buf)  { return run<inv>(rec, ccs, src, dst, sf, buf); }
YrkStatus yrksDFTInv_PackToR_16s_Sfs(const s16* src, s16* dst, const DFT_R_16s* rec, int sf, u8* buf) { return run<inv>(rec, pack, src, dst, sf, buf); }
YrkStatus yrksDFTInv_PermToR_16s_Sfs(const s16* src, s16* dst, const DFT_R_16s* rec, int sf, u8* buf) { return run<inv>(rec, perm, src, dst, sf, buf); }
