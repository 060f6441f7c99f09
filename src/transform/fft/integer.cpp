// Transforms of integer data: in floating point, in the work buffer, by a record that lies within theirs. 16-bit data
// of the smallest orders are transformed in fixed point instead.
#include "fixed.h"
#include "front.h"
#include "transform/integers.h"

namespace yrk {

// The record that does the work follows in the same block.
template <class InnerState, u32 number, bool mayBeFixed>
struct IntegerState {
    using Inner = InnerState;
    using Real = typename Inner::Real;
    // Known at compile time, because transform and run compile their calls of the fixed-point
    // functions only for states where this is true. A state where it is false sets up an inner
    // record at every order, 0 included.
    static constexpr bool hasFixedPath = mayBeFixed;
    static constexpr u32 kind = number;
    // The largest order at which 1 << order, as transform and run compute it, still fits a signed
    // 32-bit int.
    static constexpr int maxOrder = 30;

    u32 id;
    // layOut reads order and hint, so they have to be set before it is called. workSize is kept
    // without the slack that measure adds. For a state with a fixed path, layOut returns at order
    // 0 without setting it.
    s32 order, hint, flag, workSize, allocatedHere;
    Inner* innerSpec; // null where the transform runs in fixed point

    // Order 0 ignores the hint; orders 1 to 3 take fixed point only under the two hints named
    // here. So order 3 with yrkHintFast is fixed, order 3 with any other hint but the default goes
    // through floating point, and so does order 4 under every hint. measure and layOut both ask
    // this function, which keeps the sizes and the layout in agreement.
    static bool isFixed(int order, int hint)
    {
        return hasFixedPath && (order == 0 || (order <= 3 && (hint == yrkHintDefault || hint == yrkHintFast)));
    }

    // Sizes depend on order and hint alone, not on the scaling, so the inner record is measured
    // with yrkScaleNone. layOut calls this again to find workSize. A failure of the inner getSize
    // is passed on and leaves sizes unset.
    static YrkStatus measure(int order, int hint, RecordSizes& sizes)
    {
        // The room for the header is a set number, not sizeof, and the assertion stops the build
        // if the fields outgrow it. With 64-bit pointers the six 4-byte fields and the pointer
        // fill 32 bytes exactly, so one more field would already break the states without a fixed
        // path.
        constexpr std::size_t headerRoom = hasFixedPath ? 72 : 32;
        static_assert(sizeof(IntegerState) <= headerRoom);
        // Bytes of the widened data. Complex data take 2 * n numbers; real data take n + 2, enough
        // for a CCS spectrum of n / 2 + 1 bins. For n = 16 in floats that is 128 bytes for complex
        // data and 72 for real.
        const std::size_t n = std::size_t(1) << order, data = (Inner::isReal ? n + 2 : 2 * n) * sizeof(Real);
        // A single point needs no tables, no initialisation and no work buffer. The slack is
        // counted here already, since this way returns before the common additions below.
        if (hasFixedPath && order == 0) {
            sizes = {headerRoom + boundary, 0, 0};
            return yrkStsOk;
        }
        if (isFixed(order, hint)) {
            // More than this way needs, but callers count on the sizes.
            const std::size_t tables = alignUp(8 * n) + (Inner::isReal ? 64 : 32);
            // Of the states with a fixed path, only the one for split data has C_32f inside. For n
            // = 8 it asks for 64 bytes of data and 32 of pairs, 96 in all before the slack.
            const std::size_t pairs = std::is_same_v<Inner, C_32f> ? 4 * n : 0;
            sizes = {tables, boundary, data + pairs};
        } else {
            // The inner record is measured with the default hint, whatever hint the caller gave.
            // layOut has to initialise it with the same hint, or the room might not match.
            int spec, init, work;
            const YrkStatus status = getSize<Inner>(order, yrkScaleNone, yrkHintDefault, &spec, &init, &work);
            if (status != yrkStsOk) return status;
            // The work buffer holds the widened data in front and the inner transform's own buffer
            // behind them, so the two sizes add up.
            sizes = {std::size_t(spec), std::size_t(init), work + data};
        }
        // layOut puts the inner record at alignUp(sizeof *this), which is never beyond
        // alignUp(headerRoom) because of the assertion above. The extra boundary leaves room to
        // align the start of the caller's area.
        sizes.spec += alignUp(headerRoom) + boundary;
        // A state with a fixed path reports a size above zero even if its inner record needs no
        // initialisation buffer, because layOut refuses a null init for every order but 0. The
        // other states report zero when the inner record needs nothing.
        if (hasFixedPath || sizes.init > 0) sizes.init += boundary;
        sizes.work += boundary;
        return yrkStsOk;
    }

    // Finishes a record whose order and hint are already set. It stores the scaling, then either
    // stays with fixed point or builds the inner record behind the header. Any status but yrkStsOk
    // means that the record is not usable.
    YrkStatus layOut(int scaling, u8* init)
    {
        flag = scaling;
        if (hasFixedPath) {
            if (!isScaling(flag)) return yrkStsBadScaling;
            // This comes before the check of init, since measure reports an initialisation size of
            // 0 for this order and a caller may have no buffer to give.
            if (order == 0) return yrkStsOk;
            // Demanded for orders in fixed point too, although they return below without reading
            // it.
            if (!init) return yrkStsNullPointer;
        }
        RecordSizes sizes;
        YrkStatus status = measure(order, hint, sizes);
        if (status != yrkStsOk) return status;
        // Takes off the boundary that measure added last, as records of floating-point transforms
        // also keep their work size without slack.
        workSize = int(sizes.work) - boundary;
        // innerSpec is not written on this way. It must be null before the call, because transform
        // and run choose fixed point by that alone.
        if (isFixed(order, hint)) return yrkStsOk;
        // The inner record lies in the same block and needs no allocation of its own. It receives
        // the scaling flag, so the factor for the length is applied in floating point and only sf
        // is left for narrow.
        return initRecord(&innerSpec, order, flag, yrkHintDefault, (u8*)this + alignUp(sizeof *this), init);
    }
};

} // namespace yrk

// clang-format off
struct YrksFFTState_C_16sc : yrk::IntegerState<yrk::C_32fc, 1, true> {};
struct YrksFFTState_C_16s : yrk::IntegerState<yrk::C_32f, 2, true> {};
struct YrksFFTState_R_16s : yrk::IntegerState<yrk::R_32f, 3, true> {};
// 32-bit data are transformed in doubles: the 24-bit significand of a float can't hold every
// 32-bit integer, while the 53 bits of a double can.
struct YrksFFTState_C_32sc : yrk::IntegerState<yrk::C_64fc, 0x434D414C, false> {};
struct YrksFFTState_C_32s : yrk::IntegerState<yrk::C_64f, 0x434D414D, false> {};
struct YrksFFTState_R_32s : yrk::IntegerState<yrk::R_64f, 0x434D414E, false> {};
// The one state whose signal and spectrum differ in type: 16-bit samples, 32-bit bins. Floats hold
// the samples exactly.
struct YrksFFTState_R_16s32s : yrk::IntegerState<yrk::R_32f, 0x434D414F, false> {};
// clang-format on

using namespace yrk;

namespace {

using C_16sc = YrksFFTState_C_16sc;
using C_16s = YrksFFTState_C_16s;
using R_16s = YrksFFTState_R_16s;
using C_32sc = YrksFFTState_C_32sc;
using C_32s = YrksFFTState_C_32s;
using R_32s = YrksFFTState_R_32s;
using R_16s32s = YrksFFTState_R_16s32s;

// Joins sf and the scaling flag into one power of two for the fixed-point functions. At order 3
// with yrkScaleBySqrtN and sf = 2 the shift is 2 + 3 / 2 = 3. The root of 8 is 2 times the root of
// 2, so the second member reports that a root of 2 is still left over. An even order leaves
// nothing over.
template <bool inverse, class State>
FixedScale fixedScale(const State* spec, int sf)
{
    // A flag for one direction doesn't touch the other: with yrkScaleInvByN at order 3 the inverse
    // adds 3 to the shift and the forward transform adds 0.
    const bool byRoot = spec->flag == yrkScaleBySqrtN,
               byLength = spec->flag == (inverse ? yrkScaleInvByN : yrkScaleFwdByN);
    // sf is widened before the sum, so that a caller's value near the limit of int can't overflow
    // when the order is added.
    return {s64(sf) + (byLength ? spec->order : byRoot ? spec->order / 2 : 0), byRoot && spec->order % 2 == 1};
}

// Serves both layouts of complex data, interleaved and split. Only the forms of Points differ; the
// steps are the same.
template <bool inverse, class State, template <class> class Points, class I>
YrkStatus transform(const State* spec, Points<const I> src, Points<I> dst, int sf, u8* buffer)
{
    using T = typename State::Real;
    // Has to pass before anything is read from spec.
    const YrkStatus status = checkRecord(spec, src, dst);
    if (status != yrkStsOk) return status;
    const int order = spec->order, n = 1 << order;
    if constexpr (State::hasFixedPath) {
        // Fixed point works from src to dst directly and leaves buffer untouched. Here the scaling
        // flag has to go in with sf, as there is no inner record to apply it.
        if (!spec->innerSpec) {
            ownsFFTFixed<inverse>(order, fixedScale<inverse>(spec, sf), src, dst);
            return yrkStsOk;
        }
    }
    return withWorkBuffer(spec->workSize, buffer, [&](u8* work) {
        // The whole source is copied to the front of the work buffer before anything is written to
        // dst. That is why this way also serves calls where both are the same array, or where
        // split parts trade places.
        const Points<T> points = widen(src, (T*)work, n);
        // The inner buffer begins right behind the 2 * n numbers, the same amount that measure
        // counts as data. For n = 16 in floats that is byte 128.
        complexTransform<inverse>(*spec->innerSpec, order, points, work + 2 * n * sizeof(T));
        // Only sf is applied here. Adding the factor for the length again would scale twice.
        narrow(points, dst, n, sf);
    });
}

// The overloads of run differ in their number of arguments: five for interleaved data, seven for
// split data, six with a packing for real data.
template <bool inverse, class State, class C, class I = Part<C>>
YrkStatus run(const State* spec, const C* src, C* dst, int sf, u8* buffer)
{
    return transform<inverse>(spec, Interleaved<const I>{parts(src)}, Interleaved<I>{parts(dst)}, sf, buffer);
}
template <bool inverse, class State, class I>
YrkStatus run(const State* spec, const I* re, const I* im, I* toRe, I* toIm, int sf, u8* buffer)
{
    return transform<inverse>(spec, Split<const I>{re, im}, Split<I>{toRe, toIm}, sf, buffer);
}

// --- Real data -----------------------------------------------------------------------------------------------------

template <bool inverse, class State, class I, class O>
YrkStatus run(const State* spec, Packing packing, const I* src, O* dst, int sf, u8* buffer)
{
    using T = typename State::Real;
    // The order below is read only after the record has passed.
    const YrkStatus status = checkRecord(spec, src, dst);
    if (status != yrkStsOk) return status;
    const int n = 1 << spec->order;
    if constexpr (State::hasFixedPath) {
        if (!spec->innerSpec) {
            const FixedScale scale = fixedScale<inverse>(spec, sf);
            if (inverse) {
                // The fixed-point inverse knows the Perm order alone, so a spectrum in another
                // packing goes through toPerm first and the transform reads the address that this
                // returns.
                ownsFFTFixedInv(spec->order, scale, toPerm(packing, src, dst, n), dst);
            } else {
                // Leaves the spectrum in Perm order in dst, where fromPerm then rearranges it in
                // place.
                ownsFFTFixedFwd(spec->order, scale, src, dst);
                fromPerm(packing, dst, n);
            }
            return yrkStsOk;
        }
    }
    return withWorkBuffer(spec->workSize, buffer, [&](u8* work) {
        T* data = (T*)work;
        // n + 2 numbers rarely end on an aligned address: 18 floats are 72 bytes. The inner buffer
        // therefore starts at the next boundary.
        u8* rest = alignUp((u8*)(data + n + 2));
        if (inverse) {
            // A CCS spectrum has n + 2 numbers, but the last is the imaginary part of bin n / 2,
            // which is zero for a real signal. Reading n + 1 takes in the real part of that bin at
            // index n. The other packings have n numbers.
            widen(src, data, packing == ccs ? n + 1 : n);
            // Unlike in fixed point, the packing is handed on: the inverse unpacks the spectrum
            // itself.
            ownsFFTRealInv(*spec->innerSpec, packing, data, data, rest);
            narrow(data, dst, n, sf);
        } else {
            widen(src, data, n);
            // Perm is asked for whatever the caller wants, so that exactly n numbers have to be
            // narrowed. The packing is then done on the integers in dst, which needs room for n +
            // 2 numbers with CCS.
            ownsFFTRealFwd(*spec->innerSpec, perm, data, data, rest);
            narrow(data, dst, n, sf);
            fromPerm(packing, dst, n);
        }
    });
}

} // namespace

// clang-format off
YrkStatus yrksFFTGetSize_C_16sc(int order, int flag, int hint, int* rec, int* init, int* buf)   { return getSize<C_16sc>(order, flag, hint, rec, init, buf); }
YrkStatus yrksFFTGetSize_C_16s(int order, int flag, int hint, int* rec, int* init, int* buf)    { return getSize<C_16s>(order, flag, hint, rec, init, buf); }
YrkStatus yrksFFTGetSize_R_16s(int order, int flag, int hint, int* rec, int* init, int* buf)    { return getSize<R_16s>(order, flag, hint, rec, init, buf); }
YrkStatus yrksFFTGetSize_C_32sc(int order, int flag, int hint, int* rec, int* init, int* buf)   { return getSize<C_32sc>(order, flag, hint, rec, init, buf); }
YrkStatus yrksFFTGetSize_C_32s(int order, int flag, int hint, int* rec, int* init, int* buf)    { return getSize<C_32s>(order, flag, hint, rec, init, buf); }
YrkStatus yrksFFTGetSize_R_32s(int order, int flag, int hint, int* rec, int* init, int* buf)    { return getSize<R_32s>(order, flag, hint, rec, init, buf); }
YrkStatus yrksFFTGetSize_R_16s32s(int order, int flag, int hint, int* rec, int* init, int* buf) { return getSize<R_16s32s>(order, flag, hint, rec, init, buf); }

// area and init must be as large as GetSize reports for the same kind, order and hint. The area
// has to outlive the record, as header and inner record both lie in it.
YrkStatus yrksFFTInit_C_16sc(C_16sc** rec, int order, int flag, int hint, u8* area, u8* init)     { return initRecord(rec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_C_16s(C_16s** rec, int order, int flag, int hint, u8* area, u8* init)       { return initRecord(rec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_R_16s(R_16s** rec, int order, int flag, int hint, u8* area, u8* init)       { return initRecord(rec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_C_32sc(C_32sc** rec, int order, int flag, int hint, u8* area, u8* init)     { return initRecord(rec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_C_32s(C_32s** rec, int order, int flag, int hint, u8* area, u8* init)       { return initRecord(rec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_R_32s(R_32s** rec, int order, int flag, int hint, u8* area, u8* init)       { return initRecord(rec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_R_16s32s(R_16s32s** rec, int order, int flag, int hint, u8* area, u8* init) { return initRecord(rec, order, flag, hint, area, init); }

YrkStatus yrksFFTInitAlloc_C_16sc(C_16sc** rec, int order, int flag, int hint)     { return allocateRecord(rec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_C_16s(C_16s** rec, int order, int flag, int hint)       { return allocateRecord(rec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_R_16s(R_16s** rec, int order, int flag, int hint)       { return allocateRecord(rec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_C_32sc(C_32sc** rec, int order, int flag, int hint)     { return allocateRecord(rec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_C_32s(C_32s** rec, int order, int flag, int hint)       { return allocateRecord(rec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_R_32s(R_32s** rec, int order, int flag, int hint)       { return allocateRecord(rec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_R_16s32s(R_16s32s** rec, int order, int flag, int hint) { return allocateRecord(rec, order, flag, hint); }
// One call frees the inner record too, since it is part of the same block; innerSpec must not be
// freed by itself.
YrkStatus yrksFFTFree_C_16sc(C_16sc* rec)                                          { return freeRecord(rec); }
YrkStatus yrksFFTFree_C_16s(C_16s* rec)                                            { return freeRecord(rec); }
YrkStatus yrksFFTFree_R_16s(R_16s* rec)                                            { return freeRecord(rec); }
YrkStatus yrksFFTFree_C_32sc(C_32sc* rec)                                          { return freeRecord(rec); }
YrkStatus yrksFFTFree_C_32s(C_32s* rec)                                            { return freeRecord(rec); }
YrkStatus yrksFFTFree_R_32s(R_32s* rec)                                            { return freeRecord(rec); }
YrkStatus yrksFFTFree_R_16s32s(R_16s32s* rec)                                      { return freeRecord(rec); }
YrkStatus yrksFFTGetBufSize_C_16sc(const C_16sc* rec, int* size)                   { return getBufSize(rec, size); }
YrkStatus yrksFFTGetBufSize_C_16s(const C_16s* rec, int* size)                     { return getBufSize(rec, size); }
YrkStatus yrksFFTGetBufSize_R_16s(const R_16s* rec, int* size)                     { return getBufSize(rec, size); }
YrkStatus yrksFFTGetBufSize_C_32sc(const C_32sc* rec, int* size)                   { return getBufSize(rec, size); }
YrkStatus yrksFFTGetBufSize_C_32s(const C_32s* rec, int* size)                     { return getBufSize(rec, size); }
YrkStatus yrksFFTGetBufSize_R_32s(const R_32s* rec, int* size)                     { return getBufSize(rec, size); }
YrkStatus yrksFFTGetBufSize_R_16s32s(const R_16s32s* rec, int* size)               { return getBufSize(rec, size); }

YrkStatus yrksFFTFwd_CToC_16sc_Sfs(const s16c* src, s16c* dst, const C_16sc* rec, int sf, u8* buf) { return run<fwd>(rec, src, dst, sf, buf); }
YrkStatus yrksFFTInv_CToC_16sc_Sfs(const s16c* src, s16c* dst, const C_16sc* rec, int sf, u8* buf) { return run<inv>(rec, src, dst, sf, buf); }
// In place: the same array is passed as source and destination.
YrkStatus yrksFFTFwd_CToC_16sc_ISfs(s16c* srcDst, const C_16sc* rec, int sf, u8* buf)              { return run<fwd>(rec, srcDst, srcDst, sf, buf); }
YrkStatus yrksFFTInv_CToC_16sc_ISfs(s16c* srcDst, const C_16sc* rec, int sf, u8* buf)              { return run<inv>(rec, srcDst, srcDst, sf, buf); }
YrkStatus yrksFFTFwd_CToC_32sc_Sfs(const s32c* src, s32c* dst, const C_32sc* rec, int sf, u8* buf) { return run<fwd>(rec, src, dst, sf, buf); }
YrkStatus yrksFFTInv_CToC_32sc_Sfs(const s32c* src, s32c* dst, const C_32sc* rec, int sf, u8* buf) { return run<inv>(rec, src, dst, sf, buf); }
YrkStatus yrksFFTFwd_CToC_32sc_ISfs(s32c* srcDst, const C_32sc* rec, int sf, u8* buf)              { return run<fwd>(rec, srcDst, srcDst, sf, buf); }
YrkStatus yrksFFTInv_CToC_32sc_ISfs(s32c* srcDst, const C_32sc* rec, int sf, u8* buf)              { return run<inv>(rec, srcDst, srcDst, sf, buf); }

YrkStatus yrksFFTFwd_CToC_16s_Sfs(const s16* re, const s16* im, s16* toRe, s16* toIm, const C_16s* rec, int sf, u8* buf)
    { return run<fwd>(rec, re, im, toRe, toIm, sf, buf); }
YrkStatus yrksFFTInv_CToC_16s_Sfs(const s16* re, const s16* im, s16* toRe, s16* toIm, const C_16s* rec, int sf, u8* buf)
    { return run<inv>(rec, re, im, toRe, toIm, sf, buf); }
YrkStatus yrksFFTFwd_CToC_32s_Sfs(const s32* re, const s32* im, s32* toRe, s32* toIm, const C_32s* rec, int sf, u8* buf)
    { return run<fwd>(rec, re, im, toRe, toIm, sf, buf); }
YrkStatus yrksFFTInv_CToC_32s_Sfs(const s32* re, const s32* im, s32* toRe, s32* toIm, const C_32s* rec, int sf, u8* buf)
    { return run<inv>(rec, re, im, toRe, toIm, sf, buf); }

YrkStatus yrksFFTFwd_CToC_16s_ISfs(s16* re, s16* im, const C_16s* rec, int sf, u8* buf) { return run<fwd>(rec, re, im, re, im, sf, buf); }
YrkStatus yrksFFTInv_CToC_16s_ISfs(s16* re, s16* im, const C_16s* rec, int sf, u8* buf) { return run<inv>(rec, re, im, re, im, sf, buf); }
YrkStatus yrksFFTFwd_CToC_32s_ISfs(s32* re, s32* im, const C_32s* rec, int sf, u8* buf) { return run<fwd>(rec, re, im, re, im, sf, buf); }
YrkStatus yrksFFTInv_CToC_32s_ISfs(s32* re, s32* im, const C_32s* rec, int sf, u8* buf) { return run<inv>(rec, re, im, re, im, sf, buf); }

YrkStatus yrksFFTFwd_RToCCS_16s_Sfs(const s16* src, s16* dst, const R_16s* rec, int sf, u8* buf)       { return run<fwd>(rec, ccs, src, dst, sf, buf); }
YrkStatus yrksFFTFwd_RToPack_16s_Sfs(const s16* src, s16* dst, const R_16s* rec, int sf, u8* buf)      { return run<fwd>(rec, pack, src, dst, sf, buf); }
YrkStatus yrksFFTFwd_RToPerm_16s_Sfs(const s16* src, s16* dst, const R_16s* rec, int sf, u8* buf)      { return run<fwd>(rec, perm, src, dst, sf, buf); }
YrkStatus yrksFFTInv_CCSToR_16s_Sfs(const s16* src, s16* dst, const R_16s* rec, int sf, u8* buf)       { return run<inv>(rec, ccs, src, dst, sf, buf); }
YrkStatus yrksFFTInv_PackToR_16s_Sfs(const s16* src, s16* dst, const R_16s* rec, int sf, u8* buf)      { return run<inv>(rec, pack, src, dst, sf, buf); }
YrkStatus yrksFFTInv_PermToR_16s_Sfs(const s16* src, s16* dst, const R_16s* rec, int sf, u8* buf)      { return run<inv>(rec, perm, src, dst, sf, buf); }
// In place with CCS, srcDst must have room for n + 2 numbers although the signal has only n.
YrkStatus yrksFFTFwd_RToCCS_16s_ISfs(s16* srcDst, const R_16s* rec, int sf, u8* buf)                   { return run<fwd>(rec, ccs, srcDst, srcDst, sf, buf); }
YrkStatus yrksFFTFwd_RToPack_16s_ISfs(s16* srcDst, const R_16s* rec, int sf, u8* buf)                  { return run<fwd>(rec, pack, srcDst, srcDst, sf, buf); }
YrkStatus yrksFFTFwd_RToPerm_16s_ISfs(s16* srcDst, const R_16s* rec, int sf, u8* buf)                  { return run<fwd>(rec, perm, srcDst, srcDst, sf, buf); }
YrkStatus yrksFFTInv_CCSToR_16s_ISfs(s16* srcDst, const R_16s* rec, int sf, u8* buf)                   { return run<inv>(rec, ccs, srcDst, srcDst, sf, buf); }
YrkStatus yrksFFTInv_PackToR_16s_ISfs(s16* srcDst, const R_16s* rec, int sf, u8* buf)                  { return run<inv>(rec, pack, srcDst, srcDst, sf, buf); }
YrkStatus yrksFFTInv_PermToR_16s_ISfs(s16* srcDst, const R_16s* rec, int sf, u8* buf)                  { return run<inv>(rec, perm, srcDst, srcDst, sf, buf); }
YrkStatus yrksFFTFwd_RToCCS_32s_Sfs(const s32* src, s32* dst, const R_32s* rec, int sf, u8* buf)       { return run<fwd>(rec, ccs, src, dst, sf, buf); }
YrkStatus yrksFFTFwd_RToPack_32s_Sfs(const s32* src, s32* dst, const R_32s* rec, int sf, u8* buf)      { return run<fwd>(rec, pack, src, dst, sf, buf); }
YrkStatus yrksFFTFwd_RToPerm_32s_Sfs(const s32* src, s32* dst, const R_32s* rec, int sf, u8* buf)      { return run<fwd>(rec, perm, src, dst, sf, buf); }
YrkStatus yrksFFTInv_CCSToR_32s_Sfs(const s32* src, s32* dst, const R_32s* rec, int sf, u8* buf)       { return run<inv>(rec, ccs, src, dst, sf, buf); }
YrkStatus yrksFFTInv_PackToR_32s_Sfs(const s32* src, s32* dst, const R_32s* rec, int sf, u8* buf)      { return run<inv>(rec, pack, src, dst, sf, buf); }
YrkStatus yrksFFTInv_PermToR_32s_Sfs(const s32* src, s32* dst, const R_32s* rec, int sf, u8* buf)      { return run<inv>(rec, perm, src, dst, sf, buf); }
YrkStatus yrksFFTFwd_RToCCS_32s_ISfs(s32* srcDst, const R_32s* rec, int sf, u8* buf)                   { return run<fwd>(rec, ccs, srcDst, srcDst, sf, buf); }
YrkStatus yrksFFTFwd_RToPack_32s_ISfs(s32* srcDst, const R_32s* rec, int sf, u8* buf)                  { return run<fwd>(rec, pack, srcDst, srcDst, sf, buf); }
YrkStatus yrksFFTFwd_RToPerm_32s_ISfs(s32* srcDst, const R_32s* rec, int sf, u8* buf)                  { return run<fwd>(rec, perm, srcDst, srcDst, sf, buf); }
YrkStatus yrksFFTInv_CCSToR_32s_ISfs(s32* srcDst, const R_32s* rec, int sf, u8* buf)                   { return run<inv>(rec, ccs, srcDst, srcDst, sf, buf); }
YrkStatus yrksFFTInv_PackToR_32s_ISfs(s32* srcDst, const R_32s* rec, int sf, u8* buf)                  { return run<inv>(rec, pack, srcDst, srcDst, sf, buf); }
YrkStatus yrksFFTInv_PermToR_32s_ISfs(s32* srcDst, const R_32s* rec, int sf, u8* buf)                  { return run<inv>(rec, perm, srcDst, srcDst, sf, buf); }
// Source and destination differ in type here, so there are no in-place forms of these two.
YrkStatus yrksFFTFwd_RToCCS_16s32s_Sfs(const s16* src, s32* dst, const R_16s32s* rec, int sf, u8* buf) { return run<fwd>(rec, ccs, src, dst, sf, buf); }
YrkStatus yrksFFTInv_CCSToR_32s16s_Sfs(const s32* src, s16* dst, const R_16s32s* rec, int sf, u8* buf) { return run<inv>(rec, ccs, src, dst, sf, buf); }
