/*
 * Works out how much memory a filter record needs, lays the record out in one block, the caller's
 * or an allocated one, and fills it with taps and, where it has one, a delay line. A FIRPlan
 * carries the choices: form, length, threads, room and FFT order. It must go through settle, which
 * may lower the threads or drop the FFT image, before layOut turns it into addresses; the contents
 * go in last. Size queries and builders share settle and Areas, so the size told and the layout
 * agree as long as both start from the same plan.
 */
#include "builder.h"

#include "contents.h"
#include "transform/fft/record.h"

namespace yrk {

namespace {

// --- Plans -----------------------------------------------------------------------------------------------------------

constexpr u64 r16(u64 bytes) { return alignUp(bytes, 16); }

// Callers keep and compare the sizes of records, so these formulas stand, though they leave more room than the kernels
// need. Each has space for the taps, three delay lines and some 4000 samples more.
template <class State>
u64 roomOf(u64 taps, u64 threads)
{
    using Tap = typename State::Tap;
    // The mask rounds taps + 7 up to a multiple of 8: 10 taps count as 24 in the first term. The
    // terms with threads grow with the plan's thread count, so settle's lowering of it shrinks
    // this room too.
    if constexpr (std::is_same_v<Tap, f32>) {
        return 32 * ((taps + 14) & ~7) + 64 * taps + r16(4 * taps) + alignUp(4 * threads) + 16 * threads + 16400;
    } else if constexpr (std::is_same_v<Tap, f32c>) {
        return 13 * r16(8 * taps) + r16(24 * taps) + r16(4 * threads) + 64 * threads + 32832;
    } else if constexpr (std::is_same_v<Tap, f64>) {
        return 16 * ((taps + 2) & ~1) + 2 * r16(8 * taps) + r16(24 * taps) + r16(4 * threads) + 16 * threads + 32784;
    } else if constexpr (std::is_same_v<Tap, f64c>) {
        // For 10 taps and 4 threads this is 960 + 16 + 65600 = 66576 bytes.
        return 96 * taps + r16(4 * threads) + 65600;
    } else if constexpr (std::is_same_v<Tap, s16c>) {
        // Threads don't enter here, as plans for integer taps have just one. 10 taps take 80 + 128
        // + 160 + 16400 = 16768 bytes.
        return r16(8 * taps) + r16(12 * taps) + 16 * taps + 16400;
    } else {
        // padded is taps + 4 rounded up to a multiple of 8, so 10 taps give 16. FIR_16s counts 2
        // bytes a tap and the other s16 record 4, though both store s16: for 10 taps that makes
        // 16624 bytes against 16640.
        const u64 padded = (taps + 11) & ~7, tapBytes = std::is_same_v<State, FIR_16s> ? 2 : 4;
        return r16(tapBytes * taps) + r16(2 * (padded + 2 * taps + 4)) + 8 * padded + 16384;
    }
}

// From this many taps on a record has room for an FFT image, so it decides sizes that callers keep. When the FFT pays
// is for blockCost in single_rate.h to say.
template <class Tap>
constexpr int fftFromTaps = partsOf<Tap> == 1           ? 64
                            : std::is_same_v<Tap, f32c> ? 16
                                                        : 32;

// Twice the smallest power of two above the number of taps.
int fftOrderFor(int tapsLen) { return int(std::bit_width(unsigned(tapsLen))) + 1; }

// 32s taps, held as doubles. In the caller's memory they do without an FFT image.
FIRPlan planOf_32s(int tapsLen, bool allocated)
{
    // Starts from the plan of the f64 record and replaces what differs, so form and thread count
    // follow planOf.
    FIRPlan plan = planOf<FIR64f_32s>(tapsLen);
    // Smaller than roomOf for the same record: 10 taps and one thread give 240 + 240 + 16 + 32784
    // = 33280 bytes. Both the size query and the init must use this plan, or the size told would
    // not match the layout.
    plan.roomFor = [](u64 taps, u64 threads) { return 3 * r16(8 * taps) + r16(24 * taps) + 16 * threads + 32784; };
    // Overwrites the order that planOf chose, also with 0. An allocated record gets its image from
    // 32 taps on: 40 taps have a bit width of 6, so the order is 7 and the FFT has 128 points.
    plan.fftOrder = allocated && tapsLen >= 32 ? fftOrderFor(tapsLen) : 0;
    return plan;
}

// A stream record has no delay line of its own, so its taps lie at the very start of the room.
template <class State>
FIRPlan streamPlanOf(int tapsLen)
{
    FIRPlan plan = planOf<State>(tapsLen);
    plan.id = State::stream;
    // layOut then leaves pDlyLine null and the delay line's lengths at zero, and putInto must not
    // set a line.
    plan.hasDelayLine = false;
    // Integer taps need nothing but themselves: 10 of them take 20 bytes, rounded up to 32. Float
    // streams keep the room and the FFT order from planOf.
    if (isInteger<typename State::Tap>) plan.roomFor = [](u64 taps, u64) { return r16(2 * taps); };
    return plan;
}

// --- Layout ----------------------------------------------------------------------------------------------------------

// The header, and the way from any address to its boundary and from its end to that of the areas.
template <class Tap>
constexpr int headerRoom = firBoundary + sizeof(FIRRecord<Tap>) + cacheLine;

// Measures and places by the same code. With a null first address only the sizes count, which is
// what settle asks for; with a real one the pointers are good to use. A new area has to be taken
// here, so that both uses see it.
template <class Tap>
struct Areas {
    Tap *spectrum, *blocks;
    u8 *work, *room, *fft, *fftInit;
    // Bytes of FFT work memory for one thread; the work area holds that many for each thread.
    int workSize;
    // Kept in 64 bits so that a sum too large for an int still shows as such and isn't wrapped
    // before it is judged.
    u64 recordSize;
    bool fits;

    // From the most strictly aligned on, so that nothing lies between them.
    Areas(const FIRPlan& plan, void* first)
    {
        // The sizes stay 0 if there is no image, as getSize is then not called, and the FFT areas
        // below come out empty.
        int fftSize = 0, initSize = 0;
        workSize = 0;
        // An order that the FFT refuses makes the plan not fit, just as a size too large does, so
        // settle handles both in the same way.
        const bool known = plan.fftOrder == 0 || getSize<FFTStateFor<Tap>>(plan.fftOrder, yrkScaleNone, yrkHintDefault,
                                                                           &fftSize, &initSize, &workSize) == yrkStsOk;
        // Order 8 gives 256 points: one spectrum of 256 values and, with 4 threads, blocks of
        // 1024.
        const u64 points = plan.fftOrder > 0 ? u64(1) << plan.fftOrder : 0;
        Layout layout(first);
        spectrum = layout.take<Tap>(points, 1);
        blocks = layout.take<Tap>(points * plan.threads, 1);
        work = layout.take<u8>(u64(workSize) * plan.threads, 1);
        room = layout.take<u8>(plan.room(), 1);
        fft = layout.take<u8>(fftSize, 1);
        fftInit = layout.take<u8>(initSize, 1);
        // The header isn't part of the layout, so its room is added here, including what rounding
        // up from an arbitrary address may cost.
        recordSize = layout.bytes() + headerRoom<Tap>;
        fits = known && layout.fits(headerRoom<Tap>);
    }
};

// The size of a record, or 0 if it is too large. One that fits only without its FFT image does without it. But
// first it does with fewer threads: else a forked child, which has one, would need more than its parent was told.
template <class Tap>
int settle(FIRPlan& plan)
{
    // Each thread less saves a block of points and its work memory. An f64c image of order 24 has
    // 256 MiB per block, so with 8 threads the spectrum and the blocks alone take 2304 MiB, more
    // than an int can tell.
    for (FIRPlan fewer = plan; fewer.threads > 0; --fewer.threads) {
        const Areas<Tap> areas(fewer, nullptr);
        if (!areas.fits) continue;
        // The caller's plan takes over the reduced thread count, because layOut must place the
        // areas for the very plan that was measured.
        plan = fewer;
        return int(areas.recordSize);
    }
    // The plan still has its full thread count here, so the search without an image starts from
    // the top again. The order is 0 by then, so a second failure ends with 0 instead of another
    // round.
    return std::exchange(plan.fftOrder, 0) > 0 ? settle<Tap>(plan) : 0;
}

// Expects a plan that settle has accepted and a buffer of at least the size it returned; neither
// is checked again here.
template <class Tap>
FIRRecord<Tap>* layOut(const FIRPlan& plan, u8* buffer)
{
    // Rounding up here and again after the header costs at most what headerRoom sets aside, so the
    // areas still end within the size told.
    auto* record = (FIRRecord<Tap>*)alignUp(buffer, firBoundary);
    const Areas<Tap> areas(plan, alignUp(record + 1, cacheLine));
    *record = {};
    record->idCtx = plan.id;
    record->tapsLen = plan.tapsLen;
    // Right for records without a delay line; for the others the next block moves the taps.
    record->pTaps = (Tap*)areas.room;
    if (plan.hasDelayLine) {
        // Single samples load the taps of the past by registers from the last one back, so that ends on a boundary.
        const u64 pastTaps = alignUp((plan.tapsLen - 1) * sizeof(Tap)), lineStart = pastTaps + 2 * boundary;
        // With 10 f32 taps and, say, a boundary of 16, the nine before the last take 36 bytes,
        // pastTaps is 48, and the taps start at byte 12. The last one then lies at byte 48, on a
        // boundary, and the delay line starts at 80, clear of it.
        record->pTaps = (Tap*)(areas.room + pastTaps) - (plan.tapsLen - 1);
        record->pDlyLine = areas.room + lineStart;
        record->dlyLen = plan.tapsLen;
        // Counted in values of Tap, the type in which the line is stored. For 10 s16c taps and a
        // boundary of 16 it is (16768 - 80) / 4 = 4172, far more than the 10 that dlyLen needs, so
        // the window has space to move on.
        record->dlyRoom = int((plan.room() - lineStart) / sizeof(Tap));
    }
    record->numThreads = plan.threads;
    // Marks a record without an FFT image. It is set before the early return below, so integer
    // records and short filters keep it.
    record->fftLen = -1;
    if constexpr (!isInteger<Tap>) {
        if (plan.fftOrder == 0) return record;
        FFTStateFor<Tap>* fft = nullptr;
        initRecord(&fft, plan.fftOrder, yrkScaleNone, yrkHintDefault, areas.fft, areas.fftInit);
        record->pFFTSpec = fft;
        record->fftLen = 1 << plan.fftOrder;
        // These areas are only pointed to here. What depends on the taps has to wait until putInto
        // hands them over.
        record->pTapsSpec = areas.spectrum;
        record->pThreadData = areas.blocks;
        record->pFFTWork = areas.work;
        // The size for one thread, not for the whole area, so it serves as the step from one
        // thread's work memory to the next.
        record->fftWorkSize = areas.workSize;
    }
    return record;
}

// --- The operations --------------------------------------------------------------------------------------------------

template <class State>
YrkStatus tellSize(FIRPlan plan, int* size)
{
    if (!size) return yrkStsNullPointer;
    // The length is tested first, so settle never sees one below 1. The plan is a copy, so what
    // settle changes in it is lost here; build repeats the same steps and arrives at the same
    // plan.
    const int bytes = plan.tapsLen < 1 ? 0 : settle<typename State::Tap>(plan);
    // Stands for both ends of the range: no taps at all, and too many for a size that an int can
    // tell. The caller's size is left as it was.
    if (bytes == 0) return yrkStsBadTapsLength;
    *size = bytes;
    return yrkStsOk;
}

// What a record is filled with.
template <class State, class Given>
struct Contents {
    // Borrowed for the length of the call.
    const Given* taps;
    int tapsFactor;
    // Null for stream records, which have no line to fill.
    const typename State::Data* line;
    // The callers that have no mode to give get this one, so their mode passes the check in the
    // builders.
    YrkRoundMode roundMode = yrkRoundNearestEven;

    void putInto(State& record) const
    {
        setTaps(record, taps, tapsFactor);
        // A stream record has a null pDlyLine and was given no line, so there is nothing to write
        // to or from.
        if (record.hasDelayLine()) setDelayLine(record, line);
        record.roundMode = roundMode;
    }
};

// All checks come before the first write, so on an error neither the buffer nor the caller's
// pointer has changed. The delay line isn't among the checked pointers; a null one goes on to
// setDelayLine.
template <class State, class Given>
YrkStatus build(State** result, FIRPlan plan, Contents<State, Given> contents, u8* buffer)
{
    using Tap = typename State::Tap;
    if (!result || !contents.taps || !buffer) return yrkStsNullPointer;
    // More than a test: settle also brings the plan into the form that layOut needs.
    if (plan.tapsLen < 1 || settle<Tap>(plan) == 0) return yrkStsBadTapsLength;
    if (!isRoundMode(contents.roundMode)) return yrkStsBadRoundMode;
    *result = (State*)layOut<Tap>(plan, buffer);
    contents.putInto(**result);
    return yrkStsOk;
}

// The caller's pointer is set last, when the record is complete, so no error leaves it pointing at
// freed or half-filled memory.
template <class State, class Given>
YrkStatus buildAllocated(State** result, FIRPlan plan, Contents<State, Given> contents)
{
    if (!result || !contents.taps) return yrkStsNullPointer;
    if (plan.tapsLen < 1) return yrkStsBadTapsLength;
    // A length too large for any record also ends as a null pointer here, and so as
    // yrkStsNoMemory, where build answers yrkStsBadTapsLength.
    auto* record = (State*)allocateSingleRate<typename State::Tap>(plan);
    if (!record) return yrkStsNoMemory;
    // The mode is tested only after the allocation, so a lack of memory is reported ahead of a bad
    // mode, and the block has to be given back before returning.
    if (!isRoundMode(contents.roundMode)) {
        yrkFree(record);
        return yrkStsBadRoundMode;
    }
    contents.putInto(*record);
    *result = record;
    return yrkStsOk;
}

template <class State>
YrkStatus stateSize(int tapsLen, int* size)
{
    return tellSize<State>(planOf<State>(tapsLen), size);
}

template <class State, class Given>
YrkStatus init(State** result, const Given* taps, int tapsLen, int factor, const typename State::Data* line, u8* buffer)
{
    // The types are spelled out because Given can't be deduced from a braced list.
    return build<State, Given>(result, planOf<State>(tapsLen), {taps, factor, line}, buffer);
}

template <class State, class Given>
YrkStatus initAlloc(State** result, const Given* taps, int tapsLen, int factor, const typename State::Data* line)
{
    return buildAllocated<State, Given>(result, planOf<State>(tapsLen), {taps, factor, line});
}

// A record in the caller's memory stays as it is, and usable.
template <Takes takes = Takes::all, class State>
YrkStatus release(State* record)
{
    const YrkStatus status = checkForm<takes>(record);
    // isAlloc tells the owner of the memory. yrkFree gets the address of the record, not that of
    // the block, so rounding up in layOut must not have moved it: yrkMalloc has to return blocks
    // that already lie on firBoundary.
    if (status == yrkStsOk && record->isAlloc) yrkFree(record);
    return status;
}

} // namespace

template <class State>
FIRPlan planOf(int tapsLen)
{
    using Tap = typename State::Tap;
    // At least one thread, as the loop in settle would otherwise try nothing and find every length
    // too large.
    const int threads = isInteger<Tap> ? 1 : std::max(ownGetNumThreads(), 1);
    // A length of 0 or less falls below every threshold, so it gets no FFT order and is left for
    // the builders to refuse.
    const bool hasImage = !isInteger<Tap> && tapsLen >= fftFromTaps<Tap>;
    // 64 f32 taps get order 8, that is 256 points; 16 f32c taps get order 6, that is 64 points.
    return {State::singleRate, tapsLen, true, threads, roomOf<State>, hasImage ? fftOrderFor(tapsLen) : 0};
}

// Without memory for the FFT image the filter is slower, but there is one.
template <class Tap>
FIRRecord<Tap>* allocateSingleRate(FIRPlan plan)
{
    // settle may already have dropped the image from this copy of the plan; the line after next
    // then finds order 0 and doesn't try again.
    const int size = settle<Tap>(plan);
    u8* block = size > 0 ? (u8*)yrkMalloc(size) : nullptr;
    // Covers both a size that doesn't fit and a failed allocation. The retry has no image, so it
    // is the last one, and null comes back if that fails as well.
    if (!block) return std::exchange(plan.fftOrder, 0) > 0 ? allocateSingleRate<Tap>(plan) : nullptr;
    FIRRecord<Tap>* record = layOut<Tap>(plan, block);
    // Has to follow layOut, which clears the whole record. Without it release would leave the
    // block allocated.
    record->isAlloc = 1;
    return record;
}

// The templates are defined in this file, so other files can count on them just for the types
// listed here.
template FIRPlan planOf<FIR_32f>(int);
template FIRPlan planOf<FIR_32fc>(int);
template FIRPlan planOf<FIR_64f>(int);
template FIRPlan planOf<FIR_64fc>(int);
template FIRPlan planOf<FIR32s_16s>(int);
template FIRRecord<f32>* allocateSingleRate(FIRPlan);
template FIRRecord<f32c>* allocateSingleRate(FIRPlan);
template FIRRecord<f64>* allocateSingleRate(FIRPlan);
template FIRRecord<f64c>* allocateSingleRate(FIRPlan);
template FIRRecord<s16>* allocateSingleRate(FIRPlan);

} // namespace yrk

using namespace yrk;

// clang-format off
YrkStatus yrksFIRGetStateSize_32f(int len, int* size)          { return stateSize<FIR_32f>(len, size); }
YrkStatus yrksFIRGetStateSize32f_16s(int len, int* size)       { return stateSize<FIR32f_16s>(len, size); }
YrkStatus yrksFIRGetStateSize_32fc(int len, int* size)         { return stateSize<FIR_32fc>(len, size); }
YrkStatus yrksFIRGetStateSize32fc_16sc(int len, int* size)     { return stateSize<FIR32fc_16sc>(len, size); }
YrkStatus yrksFIRGetStateSize_64f(int len, int* size)          { return stateSize<FIR_64f>(len, size); }
YrkStatus yrksFIRGetStateSize64f_32f(int len, int* size)       { return stateSize<FIR64f_32f>(len, size); }
YrkStatus yrksFIRGetStateSize64f_32s(int len, int* size)       { return stateSize<FIR64f_32s>(len, size); }
YrkStatus yrksFIRGetStateSize64f_16s(int len, int* size)       { return stateSize<FIR64f_16s>(len, size); }
YrkStatus yrksFIRGetStateSize_64fc(int len, int* size)         { return stateSize<FIR_64fc>(len, size); }
YrkStatus yrksFIRGetStateSize64fc_32fc(int len, int* size)     { return stateSize<FIR64fc_32fc>(len, size); }
YrkStatus yrksFIRGetStateSize64fc_32sc(int len, int* size)     { return stateSize<FIR64fc_32sc>(len, size); }
YrkStatus yrksFIRGetStateSize64fc_16sc(int len, int* size)     { return stateSize<FIR64fc_16sc>(len, size); }
YrkStatus yrksFIRGetStateSize32s_16s(int len, int* size)       { return stateSize<FIR32s_16s>(len, size); }
// Float taps end up in the same integer record, so the size is that of yrksFIRGetStateSize32s_16s.
YrkStatus yrksFIRGetStateSize32s_16s32f(int len, int* size)    { return stateSize<FIR32s_16s>(len, size); }
YrkStatus yrksFIRGetStateSize32sc_16sc(int len, int* size)     { return stateSize<FIR32sc_16sc>(len, size); }
YrkStatus yrksFIRGetStateSize32sc_16sc32fc(int len, int* size) { return stateSize<FIR32sc_16sc>(len, size); }
YrkStatus yrksFIRGetStateSize_16s(int len, int* size)          { return stateSize<FIR_16s>(len, size); }
// Goes with yrksFIRInit_32s alone. The f64 entry for the same record type plans otherwise: for 10
// taps and one thread its room is 33408 bytes against 33280 here, and it may add an FFT image.
YrkStatus yrksFIRGetStateSize_32s(int len, int* size)          { return tellSize<FIR64f_32s>(planOf_32s(len, false), size); }

YrkStatus yrksFIRInit_32f(FIR_32f** rec, const f32* taps, int len, const f32* line, u8* buf)                     { return init(rec, taps, len, 0, line, buf); }
YrkStatus yrksFIRInit32f_16s(FIR32f_16s** rec, const f32* taps, int len, const s16* line, u8* buf)               { return init(rec, taps, len, 0, line, buf); }
YrkStatus yrksFIRInit_32fc(FIR_32fc** rec, const f32c* taps, int len, const f32c* line, u8* buf)                 { return init(rec, taps, len, 0, line, buf); }
YrkStatus yrksFIRInit32fc_16sc(FIR32fc_16sc** rec, const f32c* taps, int len, const s16c* line, u8* buf)         { return init(rec, taps, len, 0, line, buf); }
YrkStatus yrksFIRInit_64f(FIR_64f** rec, const f64* taps, int len, const f64* line, u8* buf)                     { return init(rec, taps, len, 0, line, buf); }
YrkStatus yrksFIRInit64f_32f(FIR64f_32f** rec, const f64* taps, int len, const f32* line, u8* buf)               { return init(rec, taps, len, 0, line, buf); }
YrkStatus yrksFIRInit64f_32s(FIR64f_32s** rec, const f64* taps, int len, const s32* line, u8* buf)               { return init(rec, taps, len, 0, line, buf); }
YrkStatus yrksFIRInit64f_16s(FIR64f_16s** rec, const f64* taps, int len, const s16* line, u8* buf)               { return init(rec, taps, len, 0, line, buf); }
YrkStatus yrksFIRInit_64fc(FIR_64fc** rec, const f64c* taps, int len, const f64c* line, u8* buf)                 { return init(rec, taps, len, 0, line, buf); }
YrkStatus yrksFIRInit64fc_32fc(FIR64fc_32fc** rec, const f64c* taps, int len, const f32c* line, u8* buf)         { return init(rec, taps, len, 0, line, buf); }
YrkStatus yrksFIRInit64fc_32sc(FIR64fc_32sc** rec, const f64c* taps, int len, const s32c* line, u8* buf)         { return init(rec, taps, len, 0, line, buf); }
YrkStatus yrksFIRInit64fc_16sc(FIR64fc_16sc** rec, const f64c* taps, int len, const s16c* line, u8* buf)         { return init(rec, taps, len, 0, line, buf); }
YrkStatus yrksFIRInit32s_16s(FIR32s_16s** rec, const s32* taps, int len, int tf, const s16* line, u8* buf)       { return init(rec, taps, len, tf, line, buf); }
YrkStatus yrksFIRInit32sc_16sc(FIR32sc_16sc** rec, const s32c* taps, int len, int tf, const s16c* line, u8* buf) { return init(rec, taps, len, tf, line, buf); }
YrkStatus yrksFIRInit_16s(FIR_16s** rec, const s16* taps, int len, int tf, const s16* line, u8* buf)             { return init(rec, taps, len, tf, line, buf); }
YrkStatus yrksFIRInit32s_16s32f(FIR32s_16s** rec, const f32* taps, int len, const s16* line, u8* buf)            { return init(rec, taps, len, 0, line, buf); }
YrkStatus yrksFIRInit32sc_16sc32fc(FIR32sc_16sc** rec, const f32c* taps, int len, const s16c* line, u8* buf)     { return init(rec, taps, len, 0, line, buf); }
// Passes false, as its size query does. With true, from 32 taps on, the record would have an FFT
// image that the caller's buffer has no room for.
YrkStatus yrksFIRInit_32s(FIR64f_32s** rec, const s32* taps, int len, const s32* line, u8* buf)                  { return build<FIR64f_32s, s32>(rec, planOf_32s(len, false), {taps, 0, line}, buf); }

YrkStatus yrksFIRInitAlloc_32f(FIR_32f** rec, const f32* taps, int len, const f32* line)                     { return initAlloc(rec, taps, len, 0, line); }
YrkStatus yrksFIRInitAlloc32f_16s(FIR32f_16s** rec, const f32* taps, int len, const s16* line)               { return initAlloc(rec, taps, len, 0, line); }
YrkStatus yrksFIRInitAlloc_32fc(FIR_32fc** rec, const f32c* taps, int len, const f32c* line)                 { return initAlloc(rec, taps, len, 0, line); }
YrkStatus yrksFIRInitAlloc32fc_16sc(FIR32fc_16sc** rec, const f32c* taps, int len, const s16c* line)         { return initAlloc(rec, taps, len, 0, line); }
YrkStatus yrksFIRInitAlloc_64f(FIR_64f** rec, const f64* taps, int len, const f64* line)                     { return initAlloc(rec, taps, len, 0, line); }
YrkStatus yrksFIRInitAlloc64f_32f(FIR64f_32f** rec, const f64* taps, int len, const f32* line)               { return initAlloc(rec, taps, len, 0, line); }
YrkStatus yrksFIRInitAlloc64f_32s(FIR64f_32s** rec, const f64* taps, int len, const s32* line)               { return initAlloc(rec, taps, len, 0, line); }
YrkStatus yrksFIRInitAlloc64f_16s(FIR64f_16s** rec, const f64* taps, int len, const s16* line)               { return initAlloc(rec, taps, len, 0, line); }
YrkStatus yrksFIRInitAlloc_64fc(FIR_64fc** rec, const f64c* taps, int len, const f64c* line)                 { return initAlloc(rec, taps, len, 0, line); }
YrkStatus yrksFIRInitAlloc64fc_32fc(FIR64fc_32fc** rec, const f64c* taps, int len, const f32c* line)         { return initAlloc(rec, taps, len, 0, line); }
YrkStatus yrksFIRInitAlloc64fc_32sc(FIR64fc_32sc** rec, const f64c* taps, int len, const s32c* line)         { return initAlloc(rec, taps, len, 0, line); }
YrkStatus yrksFIRInitAlloc64fc_16sc(FIR64fc_16sc** rec, const f64c* taps, int len, const s16c* line)         { return initAlloc(rec, taps, len, 0, line); }
YrkStatus yrksFIRInitAlloc32s_16s(FIR32s_16s** rec, const s32* taps, int len, int tf, const s16* line)       { return initAlloc(rec, taps, len, tf, line); }
YrkStatus yrksFIRInitAlloc32s_16s32f(FIR32s_16s** rec, const f32* taps, int len, const s16* line)            { return initAlloc(rec, taps, len, 0, line); }
YrkStatus yrksFIRInitAlloc32sc_16sc(FIR32sc_16sc** rec, const s32c* taps, int len, int tf, const s16c* line) { return initAlloc(rec, taps, len, tf, line); }
YrkStatus yrksFIRInitAlloc32sc_16sc32fc(FIR32sc_16sc** rec, const f32c* taps, int len, const s16c* line)     { return initAlloc(rec, taps, len, 0, line); }
YrkStatus yrksFIRInitAlloc_16s(FIR_16s** rec, const s16* taps, int len, int tf, const s16* line)             { return initAlloc(rec, taps, len, tf, line); }
// The memory is allocated to measure here, so the image is allowed; no size was told that it would
// have to match.
YrkStatus yrksFIRInitAlloc_32s(FIR64f_32s** rec, const s32* taps, int len, const s32* line)                  { return buildAllocated<FIR64f_32s, s32>(rec, planOf_32s(len, true), {taps, 0, line}); }

YrkStatus yrksFIRStreamGetStateSize_32f(int len, int* size)                                                  { return tellSize<FIR_32f>(streamPlanOf<FIR_32f>(len), size); }
YrkStatus yrksFIRStreamGetStateSize_16s(int len, int* size)                                                  { return tellSize<FIR_16s>(streamPlanOf<FIR_16s>(len), size); }
YrkStatus yrksFIRStreamInit_32f(FIR_32f** rec, const f32* taps, int len, u8* buf)                            { return build<FIR_32f, f32>(rec, streamPlanOf<FIR_32f>(len), {taps, 0, nullptr}, buf); }
// The only form whose rounding the caller chooses, together with its allocating twin below; a mode
// that isRoundMode refuses ends the call before the buffer is touched.
YrkStatus yrksFIRStreamInit_16s(FIR_16s** rec, const s16* taps, int len, int tf, YrkRoundMode mode, u8* buf) { return build<FIR_16s, s16>(rec, streamPlanOf<FIR_16s>(len), {taps, tf, nullptr, mode}, buf); }
YrkStatus yrksFIRStreamInitAlloc_32f(FIR_32f** rec, const f32* taps, int len)                                { return buildAllocated<FIR_32f, f32>(rec, streamPlanOf<FIR_32f>(len), {taps, 0, nullptr}); }
YrkStatus yrksFIRStreamInitAlloc_16s(FIR_16s** rec, const s16* taps, int len, int tf, YrkRoundMode mode)     { return buildAllocated<FIR_16s, s16>(rec, streamPlanOf<FIR_16s>(len), {taps, tf, nullptr, mode}); }

// Also frees allocated stream records, as release takes all forms by default.
YrkStatus yrksFIRFree_32f(FIR_32f* rec)           { return release(rec); }
YrkStatus yrksFIRFree32f_16s(FIR32f_16s* rec)     { return release(rec); }
YrkStatus yrksFIRFree_32fc(FIR_32fc* rec)         { return release(rec); }
YrkStatus yrksFIRFree32fc_16sc(FIR32fc_16sc* rec) { return release(rec); }
YrkStatus yrksFIRFree_64f(FIR_64f* rec)           { return release(rec); }
YrkStatus yrksFIRFree64f_32f(FIR64f_32f* rec)     { return release(rec); }
YrkStatus yrksFIRFree64f_32s(FIR64f_32s* rec)     { return release(rec); }
YrkStatus yrksFIRFree64f_16s(FIR64f_16s* rec)     { return release(rec); }
// Narrower than yrksFIRFree64f_32s, though the record type is the same: only the single-rate form
// is accepted, like in the 32s tap functions.
YrkStatus yrksFIRFree_32s(FIR64f_32s* rec)        { return release<Takes::singleRate>(rec); }
YrkStatus yrksFIRFree_64fc(FIR_64fc* rec)         { return release(rec); }
YrkStatus yrksFIRFree64fc_32fc(FIR64fc_32fc* rec) { return release(rec); }
YrkStatus yrksFIRFree64fc_32sc(FIR64fc_32sc* rec) { return release(rec); }
YrkStatus yrksFIRFree64fc_16sc(FIR64fc_16sc* rec) { return release(rec); }
YrkStatus yrksFIRFree32s_16s(FIR32s_16s* rec)     { return release(rec); }
YrkStatus yrksFIRFree32sc_16sc(FIR32sc_16sc* rec) { return release(rec); }
YrkStatus yrksFIRFree_16s(FIR_16s* rec)           { return release(rec); }
