// The analytic signal: the samples as they are, and their Hilbert transform as imaginary parts.
//
// That transform turns every positive frequency by -i and every negative one by i, so it is real: two real Fourier
// transforms compute it.
#include "yrks/hilbert.h"

#include "common/record.h"
#include "common/sources.h"
#include "transform/dft/record.h"
#include "transform/integers.h"
#include "transform/twiddle.h"

namespace yrk {

struct HilbertRecord {
    static constexpr bool allocatedHere = true;
    u32 id;
    s32 len;
    s32 bufSize;             // of the Fourier transforms
    YrksDFTState_R_32f* dft; // unscaled
};

template <u32 identifier>
struct HilbertState : HilbertRecord {
    static constexpr u32 kind = identifier;
};

} // namespace yrk

// clang-format off
struct YrksHilbertState_32f32fc : yrk::HilbertState<0x434D4145> {};
struct YrksHilbertState_16s32fc : yrk::HilbertState<0x434D4146> {};
struct YrksHilbertState_16s16sc : yrk::HilbertState<0x434D4147> {};
// clang-format on

using namespace yrk;

namespace {

// --- Records ---------------------------------------------------------------------------------------------------------

template <class State>
YrkStatus initAlloc(State** result, int len, YrkAccuracyHint hint)
{
    if (const YrkStatus status = checkVectors(len, result)) return status;
    Scratch block(sizeof(State));
    if (!block) return yrkStsNoMemory;
    if (dft::isBeyondChirpZ<f32>(len)) return yrkStsBadLength; // callers know the limits of the complex transform
    State* record = block.as<State>();
    if (const YrkStatus status = yrksDFTInitAlloc_R_32f(&record->dft, len, yrkScaleNone, hint)) return status;
    yrksDFTGetBufSize_R_32f(record->dft, &record->bufSize);
    record->len = len;
    record->id = State::kind;
    *result = (State*)block.keep();
    return yrkStsOk;
}

template <class State>
YrkStatus release(State* record)
{
    if (const YrkStatus status = checkRecord(record)) return status;
    if (const YrkStatus status = yrksDFTFree_R_32f(record->dft)) return status;
    return freeRecord(record);
}

// --- The transform ---------------------------------------------------------------------------------------------------

// The frequencies 0 and N / 2 have no sign, and drop out. One or two samples have no others.
YrkStatus hilbertTransform(const HilbertRecord& record, const f32* src, f32* dst, u8* work)
{
    const int len = record.len, realBins = 2 - len % 2;
    if (len <= 2) return yrksZero_32f(dst, len);
    if (const YrkStatus status = yrksDFTFwd_RToPerm_32f(src, dst, record.dft, work)) return status;
    // An even length is turned from its start, where the registers are aligned.
    f32* const pairs = dst + len % 2;
    const f32 scale = f32(1.0 / len);
    forEach<2>([=](auto bins) { return quarterTurn<fwd>(bins) * scale; }, len - len % 2, pairs, pairs);
    std::fill_n(dst, realBins, 0.0f);
    return yrksDFTInv_PermToR_32f(dst, dst, record.dft, work);
}

// Samples as floats: where they are, or widened into a buffer.
const f32* asFloats(const f32* src, int, f32*) { return src; }
const f32* asFloats(const s16* src, int len, f32* buffer)
{
    widen(src, buffer, len);
    return buffer;
}

void join(const f32* re, const f32* im, f32c* dst, int len, int) { yrksRealToCplx_32f(re, im, dst, len); }

// Integers pass through floats in pieces.
void join(const f32* re, const f32* im, s16c* dst, int len, int scaleFactor)
{
    constexpr int piece = 512;
    alignas(64) f32c points[piece];
    const YrkRoundMode mode = len <= 2 ? yrkRoundTowardZero : yrkRoundNearestEven;
    for (int i = 0; i < len; i += piece) {
        const int n = std::min(piece, len - i);
        yrksRealToCplx_32f(re + i, im + i, points, n);
        yrksConvert_32f16s_Sfs(parts(points), parts(dst + i), 2 * n, mode, scaleFactor);
    }
}

template <class State, class T, class C>
YrkStatus analyticSignal(const State* record, const T* src, C* dst, int scaleFactor = 0)
{
    if (!src || !dst) return yrkStsNullPointer;
    if (const YrkStatus status = checkRecord(record)) return status;
    const int len = record->len;

    // An allocation takes as long as a transform of a few hundred samples.
    alignas(64) u8 onStack[20 << 10];
    const u64 workAt = alignUp(sizeof(f32) * len);
    const u64 bytes = workAt + std::max<u64>(record->bufSize, std::is_same_v<T, s16> ? workAt : 0);
    const Scratch allocated(bytes > sizeof onStack ? bytes : 0);
    if (!allocated) return yrkStsNoMemory;
    u8* const scratch = allocated.bytes() ? allocated.bytes() : onStack;

    f32* const im = (f32*)scratch;
    if (const YrkStatus status = hilbertTransform(*record, asFloats(src, len, im), im, scratch + workAt)) return status;
    // Integers are widened again, now into the work buffer: all of them are read before dst is written.
    join(asFloats(src, len, (f32*)(scratch + workAt)), im, dst, len, scaleFactor);
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksHilbertInitAlloc_32f32fc(YrksHilbertState_32f32fc** rec, int len, YrkAccuracyHint hint) { return initAlloc(rec, len, hint); }
YrkStatus yrksHilbertInitAlloc_16s32fc(YrksHilbertState_16s32fc** rec, int len, YrkAccuracyHint hint) { return initAlloc(rec, len, hint); }
YrkStatus yrksHilbertInitAlloc_16s16sc(YrksHilbertState_16s16sc** rec, int len, YrkAccuracyHint hint) { return initAlloc(rec, len, hint); }

YrkStatus yrksHilbertFree_32f32fc(YrksHilbertState_32f32fc* rec) { return release(rec); }
YrkStatus yrksHilbertFree_16s32fc(YrksHilbertState_16s32fc* rec) { return release(rec); }
YrkStatus yrksHilbertFree_16s16sc(YrksHilbertState_16s16sc* rec) { return release(rec); }

YrkStatus yrksHilbert_32f32fc(const f32* src, f32c* dst, const YrksHilbertState_32f32fc* rec)             { return analyticSignal(rec, src, dst); }
YrkStatus yrksHilbert_16s32fc(const s16* src, f32c* dst, const YrksHilbertState_16s32fc* rec)             { return analyticSignal(rec, src, dst); }
YrkStatus yrksHilbert_16s16sc_Sfs(const s16* src, s16c* dst, const YrksHilbertState_16s16sc* rec, int sf) { return analyticSignal(rec, src, dst, sf); }
