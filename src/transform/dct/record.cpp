// State records of the cosine transform: their sizes, their making and their end.
#include "record.h"

#include <climits>
#include <cmath>

#include "transform/fft/record.h"

using namespace yrk;

namespace {

// --- Plans -----------------------------------------------------------------------------------------------------------

constexpr std::size_t headerRoom = 128, integerHeaderRoom = 32;

// The sizes that callers are told, and where the parts of a record lie within them. Callers count on the figures, which
// leave room for an FFT of twice the length; the methods get by with shorter ones.
struct DCTPlan {
    DCTMethod method;
    std::size_t tableAt, fftAt; // bytes from the record's start; a filter lies in front of the table
    std::size_t spec, init;     // with the slack for aligning
    std::size_t work;           // without
    // Kept apart from init, because a chirp's init also covers the FFT's work size and so can be
    // above 0 where the FFT's own making asks for nothing. fill refuses a null pointer by this
    // flag, not by the size.
    bool needsInitMemory;
};

DCTMethod methodFor(int len)
{
    // Length 1 counts as a power of two and goes to hardCoded. So 16 takes the matrix, 64 an FFT,
    // 100 the direct sums and 101 the chirp.
    if (!std::has_single_bit(unsigned(len))) return len <= longestDirectDCT ? DCTMethod::direct : DCTMethod::chirp;
    return len <= 8 ? DCTMethod::hardCoded : len <= 32 ? DCTMethod::matrix : DCTMethod::fft;
}

// Whether there is an FFT for the length.
template <class State, class T = typename State::Real>
bool makePlan(int len, DCTPlan& plan)
{
    const std::size_t vector = sizeof(T) * len;
    plan = {};
    plan.method = methodFor(len);
    plan.tableAt = alignUp(sizeof(State));
    // The spare boundary matters because the direct table can outgrow 4 len values: the inverse of
    // 17 doubles has 9 angles of 8 values, 72 where 4 len is 68.
    static_assert(alignUp(sizeof(State)) + boundary <= headerRoom, "the direct method's table takes up the rest");

    if (plan.method == DCTMethod::hardCoded) {
        // fill makes no table for these lengths, and work stays 0 from the reset above.
        plan.spec = sizeof(T) == 4 ? 152 : 160;
    } else if (plan.method == DCTMethod::matrix || plan.method == DCTMethod::direct) {
        // Only the direct method has its table filled by fill; 100 doubles take 3200 bytes.
        // ownsDCTDirect takes no work buffer, so the vector of work below is purely a figure for
        // callers.
        plan.spec = withSlack(headerRoom + alignUp(plan.method == DCTMethod::direct ? 4 * vector : vector));
        plan.work = vector;
    } else {
        const bool isChirp = plan.method == DCTMethod::chirp;
        // The smallest power of two that holds 2 len: 64 gives order 7, 101 gives order 8.
        // Widening first keeps 2 len from overflowing an int.
        const int order = std::bit_width(2 * u64(len) - 1);
        if (order > ComplexFFT<T>::maxOrder) return false;
        const RecordSizes fft = floatRecordSizes<T>(order, !isChirp);
        // The product comes before the shift. A chirp gets 2^order complex points, so 101 floats
        // take 8 << 8 = 2048 bytes; the fft method gets half as many, which still exceeds the len
        // / 2 it transforms.
        const std::size_t points = (isChirp ? 2 : 1) * sizeof(T) << order;
        if (isChirp) plan.tableAt += points;
        // A chirp's 6 len values hold the chirp and then the weights. Before those are made,
        // makeFilter lends the same room to its FFT as a work buffer, so shrinking it affects both
        // uses.
        plan.fftAt = plan.tableAt + (isChirp ? 6 : 2) * vector;
        // headerRoom takes the place of the state's real size, which keeps the figure the same if
        // the state grows. The assertion above ensures that the swap never makes the room smaller.
        plan.spec = withSlack(plan.fftAt - alignUp(sizeof(State)) + headerRoom + fft.spec);
        plan.init = withSlack(isChirp ? std::max(fft.init, fft.work) : fft.init);
        // In the order in which ownsDCTFourier divides the buffer: the points first, the FFT's own
        // work behind them.
        plan.work = points + fft.work;
        plan.needsInitMemory = fft.init > 0;
    }
    return true;
}

// An integer record is a small header in front of a whole record of type Inner. Length 1 needs no
// inner record, so its plan is the header alone.
template <ForIntegers State>
bool makePlan(int len, DCTPlan& plan)
{
    static_assert(sizeof(State) <= integerHeaderRoom);
    plan = {};
    if (len > 1) {
        if (!makePlan<typename State::Inner>(len, plan)) return false;
        plan.work = withSlack(plan.work) + sizeof(f32) * len;
    }
    // Slack is counted twice, once here and once in the inner plan, since initialise aligns the
    // header and then the inner record separately.
    plan.spec += withSlack(integerHeaderRoom);
    return true;
}

// A length is served where there is a plan whose sizes an int can tell.
template <class State>
bool isServed(int len, DCTPlan& plan)
{
    // makePlan must run first, as it fills the sizes compared here. A chirp of 2^26 + 1 doubles
    // would need 16 << 28 = 2^32 bytes for its filter alone, so it is refused.
    return makePlan<State>(len, plan) && std::max({plan.spec, plan.init, withSlack(plan.work)}) <= INT_MAX;
}

// --- Filling a record ------------------------------------------------------------------------------------------------

template <class State>
YrkStatus initialise(State** result, int len, u8* memory, u8* initMemory);

// Expects a zeroed record with len set, in memory laid out by the same plan. The pointers stored
// here lead into that memory, so a record copied elsewhere byte by byte would still refer to the
// old place.
template <class State, class T = typename State::Real>
YrkStatus fill(State& record, const DCTPlan& plan, u8* initMemory)
{
    u8* const start = (u8*)&record;
    record.method = plan.method;
    record.scale0 = std::sqrt(1.0 / record.len);
    record.scale1 = std::sqrt(2.0 / record.len);
    // Set before any table is made, because the init functions write through it. For a chirp,
    // ownsDCTInitFourier later moves it past the chirp.
    record.table = (T*)(start + plan.tableAt);
    if (plan.method == DCTMethod::direct) ownsDCTInitDirect<State::isInverse, T>(record);
    if (plan.method != DCTMethod::fft && plan.method != DCTMethod::chirp) return yrkStsOk;

    if (plan.needsInitMemory && !initMemory) return yrkStsNullPointer;
    ComplexFFT<T>* fft;
    // The order really needed, which may be below the planned one: length 64 runs 32 complex
    // points, order 5, in room planned for order 7.
    const int order = fftOrderOfDCT(record.len, plan.method);
    if (const YrkStatus status = initRecord(&fft, order, yrkScaleNone, yrkHintDefault, start + plan.fftAt, initMemory))
        return status;
    record.fft = fft;
    // This is the gap that the plan left by moving tableAt. Both fft and filter must be in place
    // before the next call, which transforms the filter with that FFT.
    if (plan.method == DCTMethod::chirp) record.filter = (T*)(start + alignUp(sizeof record));
    ownsDCTInitFourier<State::isInverse, T>(record);
    return yrkStsOk;
}

template <ForIntegers State>
YrkStatus fill(State& record, const DCTPlan&, u8* initMemory)
{
    if (record.len == 1) return yrkStsOk;
    // The inner record starts at the next boundary from here on. If it fails, its status is passed
    // up and the outer record is left without an id.
    return initialise(&record.inner, record.len, (u8*)&record + integerHeaderRoom, initMemory);
}

// --- The operations --------------------------------------------------------------------------------------------------

template <class State>
YrkStatus tellSizes(int len, int* spec, int* init, int* work)
{
    // The length is judged before the pointers, so a length of 0 with null pointers reports the
    // length. On failure none of the three sizes is written.
    if (len < 1) return yrkStsBadLength;
    if (!spec || !init || !work) return yrkStsNullPointer;
    DCTPlan plan;
    if (!isServed<State>(len, plan)) return yrkStsBadOrder;
    *spec = int(plan.spec);
    *init = int(plan.init);
    *work = int(withSlack(plan.work));
    return yrkStsOk;
}

// A record has no id before it is complete.
template <class State>
YrkStatus initialise(State** result, int len, u8* memory, u8* initMemory)
{
    if (const YrkStatus status = checkVectors(len, result)) return status;
    if (!memory) return yrkStsNullPointer;
    DCTPlan plan;
    // The plan is worked out again from len, so the memory must be as large as tellSizes said for
    // the same length and kind of record.
    if (!isServed<State>(len, plan)) return yrkStsBadOrder;
    auto* record = (State*)alignUp(memory);
    *record = {};
    record->len = len;
    // Without slack, unlike the figure that tellSizes gives.
    record->workSize = int(plan.work);
    // A failure here leaves id at 0 and the caller's pointer unwritten.
    if (const YrkStatus status = fill(*record, plan, initMemory)) return status;
    record->id = State::kind;
    *result = record;
    return yrkStsOk;
}

template <class State>
YrkStatus initAlloc(State** result, int len)
{
    // tellSizes never sees this pointer, so it is checked here, ahead of the length.
    if (!result) return yrkStsNullPointer;
    int spec, init, work;
    if (const YrkStatus status = tellSizes<State>(len, &spec, &init, &work)) return status;
    return allocateAndInit(result, spec, init,
                           [=](u8* memory, u8* initMemory) { return initialise(result, len, memory, initMemory); });
}

} // namespace

// clang-format off
YrkStatus yrksDCTFwdGetSize_16s(int len, YrkAccuracyHint, int* spec, int* init, int* work) { return tellSizes<YrksDCTFwdState_16s>(len, spec, init, work); }
// The accuracy hint is unnamed and unused throughout these functions: sizes and records depend on
// length, direction and type alone.
YrkStatus yrksDCTFwdGetSize_32f(int len, YrkAccuracyHint, int* spec, int* init, int* work) { return tellSizes<YrksDCTFwdState_32f>(len, spec, init, work); }
YrkStatus yrksDCTFwdGetSize_64f(int len, YrkAccuracyHint, int* spec, int* init, int* work) { return tellSizes<YrksDCTFwdState_64f>(len, spec, init, work); }
YrkStatus yrksDCTInvGetSize_16s(int len, YrkAccuracyHint, int* spec, int* init, int* work) { return tellSizes<YrksDCTInvState_16s>(len, spec, init, work); }
YrkStatus yrksDCTInvGetSize_32f(int len, YrkAccuracyHint, int* spec, int* init, int* work) { return tellSizes<YrksDCTInvState_32f>(len, spec, init, work); }
YrkStatus yrksDCTInvGetSize_64f(int len, YrkAccuracyHint, int* spec, int* init, int* work) { return tellSizes<YrksDCTInvState_64f>(len, spec, init, work); }

// The kind of record is deduced from the type of rec. A null init is accepted unless the plan's
// FFT needs memory for its making.
YrkStatus yrksDCTFwdInit_16s(YrksDCTFwdState_16s** rec, int len, YrkAccuracyHint, u8* area, u8* init) { return initialise(rec, len, area, init); }
YrkStatus yrksDCTFwdInit_32f(YrksDCTFwdState_32f** rec, int len, YrkAccuracyHint, u8* area, u8* init) { return initialise(rec, len, area, init); }
YrkStatus yrksDCTFwdInit_64f(YrksDCTFwdState_64f** rec, int len, YrkAccuracyHint, u8* area, u8* init) { return initialise(rec, len, area, init); }
YrkStatus yrksDCTInvInit_16s(YrksDCTInvState_16s** rec, int len, YrkAccuracyHint, u8* area, u8* init) { return initialise(rec, len, area, init); }
YrkStatus yrksDCTInvInit_32f(YrksDCTInvState_32f** rec, int len, YrkAccuracyHint, u8* area, u8* init) { return initialise(rec, len, area, init); }
YrkStatus yrksDCTInvInit_64f(YrksDCTInvState_64f** rec, int len, YrkAccuracyHint, u8* area, u8* init) { return initialise(rec, len, area, init); }

YrkStatus yrksDCTFwdInitAlloc_16s(YrksDCTFwdState_16s** rec, int len, YrkAccuracyHint) { return initAlloc(rec, len); }
YrkStatus yrksDCTFwdInitAlloc_32f(YrksDCTFwdState_32f** rec, int len, YrkAccuracyHint) { return initAlloc(rec, len); }
YrkStatus yrksDCTFwdInitAlloc_64f(YrksDCTFwdState_64f** rec, int len, YrkAccuracyHint) { return initAlloc(rec, len); }
YrkStatus yrksDCTInvInitAlloc_16s(YrksDCTInvState_16s** rec, int len, YrkAccuracyHint) { return initAlloc(rec, len); }
YrkStatus yrksDCTInvInitAlloc_32f(YrksDCTInvState_32f** rec, int len, YrkAccuracyHint) { return initAlloc(rec, len); }
YrkStatus yrksDCTInvInitAlloc_64f(YrksDCTInvState_64f** rec, int len, YrkAccuracyHint) { return initAlloc(rec, len); }

YrkStatus yrksDCTFwdFree_16s(YrksDCTFwdState_16s* rec) { return freeRecord(rec); }
YrkStatus yrksDCTFwdFree_32f(YrksDCTFwdState_32f* rec) { return freeRecord(rec); }
YrkStatus yrksDCTFwdFree_64f(YrksDCTFwdState_64f* rec) { return freeRecord(rec); }
YrkStatus yrksDCTInvFree_16s(YrksDCTInvState_16s* rec) { return freeRecord(rec); }
YrkStatus yrksDCTInvFree_32f(YrksDCTInvState_32f* rec) { return freeRecord(rec); }
YrkStatus yrksDCTInvFree_64f(YrksDCTInvState_64f* rec) { return freeRecord(rec); }

YrkStatus yrksDCTFwdGetBufSize_16s(const YrksDCTFwdState_16s* rec, int* work) { return getBufSize(rec, work); }
YrkStatus yrksDCTFwdGetBufSize_32f(const YrksDCTFwdState_32f* rec, int* work) { return getBufSize(rec, work); }
YrkStatus yrksDCTFwdGetBufSize_64f(const YrksDCTFwdState_64f* rec, int* work) { return getBufSize(rec, work); }
YrkStatus yrksDCTInvGetBufSize_16s(const YrksDCTInvState_16s* rec, int* work) { return getBufSize(rec, work); }
YrkStatus yrksDCTInvGetBufSize_32f(const YrksDCTInvState_32f* rec, int* work) { return getBufSize(rec, work); }
YrkStatus yrksDCTInvGetBufSize_64f(const YrksDCTInvState_64f* rec, int* work) { return getBufSize(rec, work); }
