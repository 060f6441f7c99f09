// Multi-rate records and streams: their sizes and their builders.
#include "yrks/fir_multirate.h"

#include <climits>

#include "arguments.h"
#include "filter/fir/record/contents.h"
#include "staging.h"
#include "tail.h"

using namespace yrk;

namespace {

// --- Layout ----------------------------------------------------------------------------------------------------------

// An area on a cache line, in a block that only begins on the boundary of records.
template <class T>
T* takeOnCacheLine(Layout& layout, u64 bytes)
{
    // Rounding up may skip as much as cacheLine - firBoundary bytes, which are taken on top. They
    // are taken whatever the address, so that measuring and building arrive at the same size.
    return (T*)alignUp(layout.take<u8>(bytes + cacheLine - firBoundary, firBoundary), cacheLine);
}

// Used for a new header in layOut, and by makeStream for a record that is already built.
template <class Tap>
void setRates(FIRRecord<Tap>& record, Rates rates)
{
    record.upFactor = rates.upFactor, record.upPhase = rates.upPhase;
    record.downFactor = rates.downFactor, record.downPhase = rates.downPhase;
}

// The header of a record whose areas come from the layout, behind room for the header itself. Samples get the room of
// taps, so that the kinds with one type of taps have one size.
template <class State>
State layOut(Layout& layout, u32 id, int tapsLen, Rates rates)
{
    using Tap = typename State::Tap;
    using T = Part<Tap>;
    // Starts from an empty header, so the fields of areas that a record does without, such as
    // pStaging or pWork, keep their initial values.
    State record = {};
    // The header must be the first area: buildIn writes it to the very start of the block. The
    // address is not needed here, only the room.
    layout.take<State>(1, firBoundary);
    record.idCtx = id;
    record.tapsLen = tapsLen;
    setRates(record, rates);
    record.pTaps = layout.take<Tap>(tapsLen, firBoundary);
    // A stream ends here, with a header and taps but no delay line, table or staging area. The
    // identifier therefore decides the size, and has to be the same when measuring and when
    // building.
    if (record.isStream()) return record;

    // As many samples as the longest phase has taps: 10 taps with an upFactor of 4 give 3, since
    // phase 0 meets taps 0, 4 and 8.
    record.dlyLen = s32(divideUp(tapsLen, rates.upFactor));
    record.pDlyLine = layout.take<Tap>(record.dlyLen, firBoundary);
    // The reference writes straight into the record. The plan has to come before the two pointers
    // below, because the assignment replaces the whole table and because groups and tapsOfGroup()
    // give the sizes of their areas.
    Polyphase<T>& table = record.polyphase = planPolyphase<T>(tapsLen, rates.upFactor, rates.downFactor, partsOf<Tap>);
    table.pPhaseIdx = layout.take<s32>(table.groups, firBoundary);
    // Counted in parts rather than taps: the size is multiplied by sizeof(T), and T is one part of
    // a complex tap.
    table.pPolyTaps = takeOnCacheLine<T>(layout, table.groups * table.tapsOfGroup() * sizeof(T));
    // Only a staging area too large for the stack gets room in the record; otherwise pStaging
    // stays as it was initialised. The test depends on the planned table alone, so it has the same
    // result in both passes.
    if (const Staging<T> staging(table); !staging.fitsOnStack())
        record.pStaging = takeOnCacheLine<u8>(layout, staging.bytes);
    // Records of integer taps get neither the plan of a tail nor a work area.
    if constexpr (!isInteger<Tap>) {
        planTail(record);
        // The others filter in place from a copy.
        if (rates.upFactor <= std::min(rates.downFactor, inPlaceOutputs))
            record.pWork = layout.take<Tap>(inPlaceOutputs, firBoundary);
    }
    // Returned by value, which is sound for the pointers set above: they lead to areas of the
    // block, not into this local header.
    return record;
}

// Callers may work out the size of a record of 32-bit taps from the filter, but for a constant.
template <class Tap>
u64 promisedBytes(u64 tapsLen, u64 up, u64 down)
{
    // The arithmetic is in u64 throughout, since 64 * span can pass INT_MAX for a length that is
    // itself a valid int. Callers compare the total with INT_MAX afterwards.
    constexpr u64 run = partsOf<Tap>, constant = sizeof(FIRRecord<Tap>) + 2048;
    // The quotient plus one gives the next multiple strictly above delayed: if cycle * down is 8,
    // then 10 delayed samples give 16, and 16 give 24.
    const u64 delayed = divideUp(tapsLen, up), buffered = (delayed / (cycle * down) + 1) * cycle * down;
    // The larger of two lengths: the taps with further steps of down, rounded up to whole groups
    // of up, or up times the delayed samples, rounded up to a multiple of 8 for real taps and of 4
    // for complex ones.
    const u64 span = std::max(alignUp(tapsLen + (cycle - 1) * down, up), up * alignUp(delayed, 8 / run));
    const u64 tables = run == 1 ? 32 * span + alignUp(8 * span, 16) : 64 * span;
    return constant + alignUp(4 * run * tapsLen, 16) + alignUp(16 * up + 4, 16) + tables +
           alignUp(2 * run * (delayed + buffered + 2), 16);
}

// What a builder is given.
template <class State, class Given = typename State::Tap>
struct Filter {
    using Tap = typename State::Tap;
    // True where floating-point taps are given for a record of integer taps. It adds to the size
    // in bytes() and changes the order of the tests in initAlloc.
    static constexpr bool quantises = isInteger<Tap> && !isInteger<Given>;

    // The entry points below fill these members by position, as {taps, len, {u, pu, d, pd}, line,
    // tf}, so their order must not change. Both pointers are borrowed from the caller for the
    // length of the call.
    const Given* taps;
    int tapsLen;
    Rates rates;
    // May stay null: check() does not test it, and buildIn passes it on to setDelayLine as it is.
    const typename State::Data* delayLine = nullptr;
    // Stays 0 for the kinds whose entry points take no factor.
    int tapsFactor = 0;
    u32 id = State::multiRate;
    // Only the 16-bit streams let the caller choose another mode.
    YrkRoundMode roundMode = yrkRoundNearestEven;

    // With room to reach the boundary.
    u64 bytes() const
    {
        // A layout without a block only counts. Running the same layOut as buildIn keeps the size
        // in step with the areas, so a new area needs to be added in one place only.
        Layout layout;
        layOut<State>(layout, id, tapsLen, rates);
        u64 bytes = layout.bytes();
        // Applies to integer records whose taps are given in 32-bit parts, whether integers or
        // floats. Taps given as s16 are left out, and their records have just the measured size.
        if constexpr (isInteger<Tap> && sizeof(Part<Given>) == 4)
            bytes = std::max(bytes, promisedBytes<Tap>(tapsLen, rates.upFactor, rates.downFactor));
        // Comes on top of the larger of the two sizes, not within it: 10 taps given as f32 add 10
        // * 4 + 16 = 56 bytes.
        if constexpr (quantises) bytes += tapsLen * sizeof(Given) + 16;
        // The layout counts from an aligned start, while init rounds the caller's buffer up and
        // may lose nearly one boundary's length by it.
        return bytes + firBoundary;
    }

    // Tests pointers first, then length and rates, then the rounding mode, and the first failure
    // decides the status. It has to pass before bytes() or buildIn runs, as the layout divides by
    // upFactor.
    YrkStatus check(State** result) const
    {
        if (!result || !taps) return yrkStsNullPointer;
        if (const YrkStatus status = checkTapsAndRates(tapsLen, rates)) return status;
        return isRoundMode(roundMode) ? yrkStsOk : yrkStsBadRoundMode;
    }

    // Needs a block that begins on firBoundary and has room for the layout, and a filter that has
    // passed check(). The header goes in first because setTaps and setDelayLine work on the
    // record's own areas. As the whole header is overwritten, anything a caller wants to add, like
    // isAlloc, has to be set afterwards.
    State* buildIn(u8* block) const
    {
        Layout layout(block);
        State* record = (State*)block;
        *record = layOut<State>(layout, id, tapsLen, rates);
        record->roundMode = roundMode;
        setTaps(*record, taps, tapsFactor);
        // Streams are passed over, since layOut has taken no delay line for them.
        if (record->hasDelayLine()) setDelayLine(*record, delayLine);
        return record;
    }
};

// --- The three operations of a kind ----------------------------------------------------------------------------------

template <class State, class Given = typename State::Tap>
YrkStatus getStateSize(int tapsLen, int up, int down, int* size, u32 id = State::multiRate)
{
    // The taps can be null because measuring does not read them. The caller gives no phases, so
    // both are 0 in the test and in the layout.
    const Filter<State, Given> filter{.taps = nullptr, .tapsLen = tapsLen, .rates = {up, 0, down, 0}, .id = id};
    if (!size) return yrkStsNullPointer;
    // Must come before bytes(), which divides by the rates.
    if (const YrkStatus status = checkTapsAndRates(tapsLen, filter.rates)) return status;
    const u64 bytes = filter.bytes();
    // The size is handed out as an int, so a filter that needs more is refused as too long. *size
    // is left untouched on this and every other failure.
    if (bytes > INT_MAX) return yrkStsBadTapsLength;
    *size = int(bytes);
    return yrkStsOk;
}

// Builds in the caller's buffer. The record begins at the first boundary at or after its start, so
// *result can differ from buffer, and the caller has to keep the buffer for as long as the record
// is used. isAlloc keeps its initial value here, unlike in initAlloc.
template <class State, class Given = typename State::Tap>
YrkStatus init(State** result, u8* buffer, const Filter<State, Given>& filter)
{
    if (const YrkStatus status = buffer ? filter.check(result) : yrkStsNullPointer) return status;
    // The same limit and status as in getStateSize, so no record is built whose size could not
    // have been asked for.
    if (filter.bytes() > INT_MAX) return yrkStsBadTapsLength;
    *result = filter.buildIn(alignUp(buffer, firBoundary));
    return yrkStsOk;
}

// Builds in a block of its own and marks the record with isAlloc. The block goes to buildIn
// without rounding, so this relies on yrkMalloc returning memory on firBoundary.
template <class State, class Given = typename State::Tap>
YrkStatus initAlloc(State** result, const Filter<State, Given>& filter)
{
    // Those that quantise test what their size depends on before they look at a pointer.
    const YrkStatus ofSize = checkTapsAndRates(filter.tapsLen, {filter.rates.upFactor, 0, filter.rates.downFactor, 0});
    // Given both a null pointer and a bad factor, those that quantise report the factor and the
    // others the pointer. The phases are passed as 0 in this first test, so a bad phase is found
    // only by check(), after the pointers.
    if (filter.quantises && ofSize != yrkStsOk) return ofSize;
    if (const YrkStatus status = filter.check(result)) return status;
    const u64 bytes = filter.bytes();
    // A size beyond INT_MAX is treated like a failed allocation and ends in yrkStsNoMemory, where
    // init returns yrkStsBadTapsLength.
    u8* block = bytes > INT_MAX ? nullptr : (u8*)yrkMalloc(bytes);
    if (!block) {
        // Holds for real floating-point taps only: std::is_floating_point_v is false for complex
        // ones, so they leave *result as it was, and so do integer taps.
        if constexpr (std::is_floating_point_v<typename State::Tap>) *result = nullptr;
        return yrkStsNoMemory;
    }
    *result = filter.buildIn(block);
    (*result)->isAlloc = 1;
    return yrkStsOk;
}

// --- Kinds that become single-rate records where no rate changes -----------------------------------------------------

bool isSingleRate(Rates rates)
{
    // Factors of 1 with a phase other than 0 do not count as single-rate; such a call goes to the
    // multi-rate builder, whose check() sees the phase.
    return rates.upFactor == 1 && rates.downFactor == 1 && rates.upPhase == 0 && rates.downPhase == 0;
}

// singleRate is the size function of the matching single-rate kind. A kind that uses this must
// also use initOr and initAllocOr, or the size would belong to another sort of record than the one
// built.
template <class State>
YrkStatus getStateSizeOr(auto singleRate, int tapsLen, int up, int down, int* size)
{
    return isSingleRate({up, 0, down, 0}) ? singleRate(tapsLen, size) : getStateSize<State>(tapsLen, up, down, size);
}

// The single-rate builder gets neither tapsFactor nor roundMode, so this suits only kinds of
// floating-point taps, as all its callers are. It also does its own testing of the arguments,
// since filter.check() is not run on that path.
template <class State>
YrkStatus initOr(auto singleRate, State** result, u8* buffer, const Filter<State>& filter)
{
    return isSingleRate(filter.rates) ? singleRate(result, filter.taps, filter.tapsLen, filter.delayLine, buffer)
                                      : init(result, buffer, filter);
}

// As initOr, but the single-rate builder allocates too, so no buffer is passed.
template <class State>
YrkStatus initAllocOr(auto singleRate, State** result, const Filter<State>& filter)
{
    return isSingleRate(filter.rates) ? singleRate(result, filter.taps, filter.tapsLen, filter.delayLine)
                                      : initAlloc(result, filter);
}

// --- Streams ---------------------------------------------------------------------------------------------------------

// One of floats is a single-rate record with rates and another identifier.
YrkStatus makeStream(FIR_32f** result, const Filter<FIR_32f>& filter, auto buildSingleRate)
{
    // The rates have to be tested here, before anything is built: the single-rate builder does not
    // get them, and *result would already be set.
    if (const YrkStatus status = filter.check(result)) return status;
    // On failure the lines below must not run, since *result need not point to a record then.
    if (const YrkStatus status = buildSingleRate()) return status;
    (*result)->idCtx = FIR_32f::multiRateStream;
    // Follows the build because the builder fills in the header itself.
    setRates(**result, filter.rates);
    return yrkStsOk;
}

// Sets the stream identifier in one place for both builders, so that layOut stops after the taps.
// The delay line is null, as a stream has none.
Filter<FIR_16s> stream_16s(const s16* taps, int tapsLen, int tapsFactor, Rates rates, YrkRoundMode mode)
{
    return {taps, tapsLen, rates, nullptr, tapsFactor, FIR_16s::multiRateStream, mode};
}

} // namespace

// clang-format off
YrkStatus yrksFIRMRGetStateSize_32f(int len, int u, int d, int* size)
    { return getStateSizeOr<FIR_32f>(yrksFIRGetStateSize_32f, len, u, d, size); }
YrkStatus yrksFIRMRGetStateSize32f_16s(int len, int u, int d, int* size)
    { return getStateSizeOr<FIR32f_16s>(yrksFIRGetStateSize32f_16s, len, u, d, size); }
// The complex kinds keep a multi-rate record even at rates of 1, except for the one with s32c
// samples and f64c taps.
YrkStatus yrksFIRMRGetStateSize_32fc(int len, int u, int d, int* size)
    { return getStateSize<FIR_32fc>(len, u, d, size); }
YrkStatus yrksFIRMRGetStateSize32fc_16sc(int len, int u, int d, int* size)
    { return getStateSize<FIR32fc_16sc>(len, u, d, size); }
YrkStatus yrksFIRMRGetStateSize_64f(int len, int u, int d, int* size)
    { return getStateSizeOr<FIR_64f>(yrksFIRGetStateSize_64f, len, u, d, size); }
YrkStatus yrksFIRMRGetStateSize64f_32f(int len, int u, int d, int* size)
    { return getStateSizeOr<FIR64f_32f>(yrksFIRGetStateSize64f_32f, len, u, d, size); }
YrkStatus yrksFIRMRGetStateSize64f_32s(int len, int u, int d, int* size)
    { return getStateSizeOr<FIR64f_32s>(yrksFIRGetStateSize64f_32s, len, u, d, size); }
YrkStatus yrksFIRMRGetStateSize64f_16s(int len, int u, int d, int* size)
    { return getStateSizeOr<FIR64f_16s>(yrksFIRGetStateSize64f_16s, len, u, d, size); }
YrkStatus yrksFIRMRGetStateSize_64fc(int len, int u, int d, int* size)
    { return getStateSize<FIR_64fc>(len, u, d, size); }
YrkStatus yrksFIRMRGetStateSize64fc_32fc(int len, int u, int d, int* size)
    { return getStateSize<FIR64fc_32fc>(len, u, d, size); }
YrkStatus yrksFIRMRGetStateSize64fc_32sc(int len, int u, int d, int* size)
    { return getStateSizeOr<FIR64fc_32sc>(yrksFIRGetStateSize64fc_32sc, len, u, d, size); }
YrkStatus yrksFIRMRGetStateSize64fc_16sc(int len, int u, int d, int* size)
    { return getStateSize<FIR64fc_16sc>(len, u, d, size); }
YrkStatus yrksFIRMRGetStateSize_16s(int len, int u, int d, int* size)
    { return getStateSize<FIR_16s>(len, u, d, size); }
// The type of the given taps is named because it affects the size: 32-bit ones raise it to at
// least promisedBytes.
YrkStatus yrksFIRMRGetStateSize32s_16s(int len, int u, int d, int* size)
    { return getStateSize<FIR32s_16s, s32>(len, u, d, size); }
// Same record as for s32 taps, but larger by 4 * len + 16 bytes, as these taps are quantised. The
// size for one must not be used for the other.
YrkStatus yrksFIRMRGetStateSize32s_16s32f(int len, int u, int d, int* size)
    { return getStateSize<FIR32s_16s, f32>(len, u, d, size); }
YrkStatus yrksFIRMRGetStateSize32sc_16sc(int len, int u, int d, int* size)
    { return getStateSize<FIR32sc_16sc, s32c>(len, u, d, size); }
YrkStatus yrksFIRMRGetStateSize32sc_16sc32fc(int len, int u, int d, int* size)
    { return getStateSize<FIR32sc_16sc, f32c>(len, u, d, size); }

YrkStatus yrksFIRMRInit_32f(FIR_32f** state, const f32* taps, int len, int u, int pu, int d, int pd, const f32* line, u8* buffer)
    { return initOr(yrksFIRInit_32f, state, buffer, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInit32f_16s(FIR32f_16s** state, const f32* taps, int len, int u, int pu, int d, int pd, const s16* line, u8* buffer)
    { return initOr(yrksFIRInit32f_16s, state, buffer, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInit_32fc(FIR_32fc** state, const f32c* taps, int len, int u, int pu, int d, int pd, const f32c* line, u8* buffer)
    { return init(state, buffer, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInit32fc_16sc(FIR32fc_16sc** state, const f32c* taps, int len, int u, int pu, int d, int pd, const s16c* line, u8* buffer)
    { return init(state, buffer, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInit_64f(FIR_64f** state, const f64* taps, int len, int u, int pu, int d, int pd, const f64* line, u8* buffer)
    { return initOr(yrksFIRInit_64f, state, buffer, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInit64f_32f(FIR64f_32f** state, const f64* taps, int len, int u, int pu, int d, int pd, const f32* line, u8* buffer)
    { return initOr(yrksFIRInit64f_32f, state, buffer, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInit64f_32s(FIR64f_32s** state, const f64* taps, int len, int u, int pu, int d, int pd, const s32* line, u8* buffer)
    { return initOr(yrksFIRInit64f_32s, state, buffer, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInit64f_16s(FIR64f_16s** state, const f64* taps, int len, int u, int pu, int d, int pd, const s16* line, u8* buffer)
    { return initOr(yrksFIRInit64f_16s, state, buffer, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInit_64fc(FIR_64fc** state, const f64c* taps, int len, int u, int pu, int d, int pd, const f64c* line, u8* buffer)
    { return init(state, buffer, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInit64fc_32fc(FIR64fc_32fc** state, const f64c* taps, int len, int u, int pu, int d, int pd, const f32c* line, u8* buffer)
    { return init(state, buffer, {taps, len, {u, pu, d, pd}, line}); }
// Goes through initOr to match its size function, unlike the other complex kinds.
YrkStatus yrksFIRMRInit64fc_32sc(FIR64fc_32sc** state, const f64c* taps, int len, int u, int pu, int d, int pd, const s32c* line, u8* buffer)
    { return initOr(yrksFIRInit64fc_32sc, state, buffer, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInit64fc_16sc(FIR64fc_16sc** state, const f64c* taps, int len, int u, int pu, int d, int pd, const s16c* line, u8* buffer)
    { return init(state, buffer, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInit_16s(FIR_16s** state, const s16* taps, int len, int tf, int u, int pu, int d, int pd, const s16* line, u8* buffer)
    { return init(state, buffer, {taps, len, {u, pu, d, pd}, line, tf}); }
YrkStatus yrksFIRMRInit32s_16s(FIR32s_16s** state, const s32* taps, int len, int tf, int u, int pu, int d, int pd, const s16* line, u8* buffer)
    { return init<FIR32s_16s, s32>(state, buffer, {taps, len, {u, pu, d, pd}, line, tf}); }
// Takes no tf, so setTaps receives a tapsFactor of 0.
YrkStatus yrksFIRMRInit32s_16s32f(FIR32s_16s** state, const f32* taps, int len, int u, int pu, int d, int pd, const s16* line, u8* buffer)
    { return init<FIR32s_16s, f32>(state, buffer, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInit32sc_16sc(FIR32sc_16sc** state, const s32c* taps, int len, int tf, int u, int pu, int d, int pd, const s16c* line, u8* buffer)
    { return init<FIR32sc_16sc, s32c>(state, buffer, {taps, len, {u, pu, d, pd}, line, tf}); }
YrkStatus yrksFIRMRInit32sc_16sc32fc(FIR32sc_16sc** state, const f32c* taps, int len, int u, int pu, int d, int pd, const s16c* line, u8* buffer)
    { return init<FIR32sc_16sc, f32c>(state, buffer, {taps, len, {u, pu, d, pd}, line}); }

YrkStatus yrksFIRMRInitAlloc_32f(FIR_32f** state, const f32* taps, int len, int u, int pu, int d, int pd, const f32* line)
    { return initAllocOr(yrksFIRInitAlloc_32f, state, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInitAlloc32f_16s(FIR32f_16s** state, const f32* taps, int len, int u, int pu, int d, int pd, const s16* line)
    { return initAllocOr(yrksFIRInitAlloc32f_16s, state, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInitAlloc_32fc(FIR_32fc** state, const f32c* taps, int len, int u, int pu, int d, int pd, const f32c* line)
    { return initAlloc(state, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInitAlloc32fc_16sc(FIR32fc_16sc** state, const f32c* taps, int len, int u, int pu, int d, int pd, const s16c* line)
    { return initAlloc(state, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInitAlloc_64f(FIR_64f** state, const f64* taps, int len, int u, int pu, int d, int pd, const f64* line)
    { return initAllocOr(yrksFIRInitAlloc_64f, state, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInitAlloc64f_32f(FIR64f_32f** state, const f64* taps, int len, int u, int pu, int d, int pd, const f32* line)
    { return initAllocOr(yrksFIRInitAlloc64f_32f, state, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInitAlloc64f_32s(FIR64f_32s** state, const f64* taps, int len, int u, int pu, int d, int pd, const s32* line)
    { return initAllocOr(yrksFIRInitAlloc64f_32s, state, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInitAlloc64f_16s(FIR64f_16s** state, const f64* taps, int len, int u, int pu, int d, int pd, const s16* line)
    { return initAllocOr(yrksFIRInitAlloc64f_16s, state, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInitAlloc_64fc(FIR_64fc** state, const f64c* taps, int len, int u, int pu, int d, int pd, const f64c* line)
    { return initAlloc(state, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInitAlloc64fc_32fc(FIR64fc_32fc** state, const f64c* taps, int len, int u, int pu, int d, int pd, const f32c* line)
    { return initAlloc(state, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInitAlloc64fc_32sc(FIR64fc_32sc** state, const f64c* taps, int len, int u, int pu, int d, int pd, const s32c* line)
    { return initAllocOr(yrksFIRInitAlloc64fc_32sc, state, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInitAlloc64fc_16sc(FIR64fc_16sc** state, const f64c* taps, int len, int u, int pu, int d, int pd, const s16c* line)
    { return initAlloc(state, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInitAlloc_16s(FIR_16s** state, const s16* taps, int len, int tf, int u, int pu, int d, int pd, const s16* line)
    { return initAlloc(state, {taps, len, {u, pu, d, pd}, line, tf}); }
YrkStatus yrksFIRMRInitAlloc32s_16s(FIR32s_16s** state, const s32* taps, int len, int tf, int u, int pu, int d, int pd, const s16* line)
    { return initAlloc<FIR32s_16s, s32>(state, {taps, len, {u, pu, d, pd}, line, tf}); }
YrkStatus yrksFIRMRInitAlloc32s_16s32f(FIR32s_16s** state, const f32* taps, int len, int u, int pu, int d, int pd, const s16* line)
    { return initAlloc<FIR32s_16s, f32>(state, {taps, len, {u, pu, d, pd}, line}); }
YrkStatus yrksFIRMRInitAlloc32sc_16sc(FIR32sc_16sc** state, const s32c* taps, int len, int tf, int u, int pu, int d, int pd, const s16c* line)
    { return initAlloc<FIR32sc_16sc, s32c>(state, {taps, len, {u, pu, d, pd}, line, tf}); }
YrkStatus yrksFIRMRInitAlloc32sc_16sc32fc(FIR32sc_16sc** state, const f32c* taps, int len, int u, int pu, int d, int pd, const s16c* line)
    { return initAlloc<FIR32sc_16sc, f32c>(state, {taps, len, {u, pu, d, pd}, line}); }
// clang-format on

YrkStatus yrksFIRMRStreamGetStateSize_32f(int len, int, int, int* size) { return yrksFIRGetStateSize_32f(len, size); }

// The buffer is tested here because makeStream never sees it. The lambda copies the state pointer,
// yet still sets the caller's *state through it.
YrkStatus yrksFIRMRStreamInit_32f(FIR_32f** state, const f32* taps, int len, int u, int pu, int d, int pd, u8* buffer)
{
    return !buffer ? yrkStsNullPointer : makeStream(state, {taps, len, {u, pu, d, pd}}, [=] {
        return yrksFIRInit_32f(state, taps, len, nullptr, buffer);
    });
}

// The block comes from the single-rate allocation; makeStream only changes the identifier and the
// rates in it.
YrkStatus yrksFIRMRStreamInitAlloc_32f(FIR_32f** state, const f32* taps, int len, int u, int pu, int d, int pd)
{
    return makeStream(state, {taps, len, {u, pu, d, pd}},
                      [=] { return yrksFIRInitAlloc_32f(state, taps, len, nullptr); });
}

YrkStatus yrksFIRMRStreamGetStateSize_16s(int len, int u, int d, int* size)
{
    // Has to measure with the stream identifier: with the default one the size would include a
    // delay line and tables.
    return getStateSize<FIR_16s>(len, u, d, size, FIR_16s::multiRateStream);
}

YrkStatus yrksFIRMRStreamInit_16s(FIR_16s** state, const s16* taps, int len, int tf, int u, int pu, int d, int pd,
                                  YrkRoundMode mode, u8* buffer)
{
    // An unknown mode is refused by check(), after the pointers, the length and the rates.
    return init(state, buffer, stream_16s(taps, len, tf, {u, pu, d, pd}, mode));
}

YrkStatus yrksFIRMRStreamInitAlloc_16s(FIR_16s** state, const s16* taps, int len, int tf, int u, int pu, int d, int pd,
                                       YrkRoundMode mode)
{
    return initAlloc(state, stream_16s(taps, len, tf, {u, pu, d, pd}, mode));
}
