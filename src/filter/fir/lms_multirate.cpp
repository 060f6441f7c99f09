// Adaptive filters in fixed point whose caller takes the steps: store a sample, ask for an output, adapt.
#include <climits>

#include "filter/copy_reversed.h"
#include "one_sample.h"
#include "yrks/fir_adaptive.h"

namespace yrk {

// The line has tapsLen * tapsStep + updateDly samples, from which output and adapt read different
// stretches: adapt works on the samples that output met updateDly puts earlier, for errors that
// come late. With 3 taps, step 2 and delay 4, counted from the oldest sample, adapt reads 1, 3, 5
// and output 5, 7, 9.
template <class TapType, class DataType, u32 identifier>
struct LMSMRState {
    using Tap = TapType;
    using Data = DataType;
    static constexpr u32 kind = identifier;

    u32 id;
    // tapsStep is the distance between the samples of neighbouring taps; mu is in units of 2^-15.
    s32 tapsLen, tapsStep, updateDly, dlyLen, dlyIndex, mu;
    Tap* pTaps;     // reversed: the first meets the oldest sample
    Data* pDlyLine; // circular and held twice; the oldest sample is at dlyIndex

    // The samples that the first tap meets in an adaptation, and in an output.
    const Data* adaptingWindow() const { return pDlyLine + dlyIndex + (tapsStep - 1); }
    // The last tap meets the newest sample, dlyLen - 1 after the oldest. As dlyIndex is below
    // dlyLen, the second copy holds whatever lies past the first.
    const Data* outputWindow() const { return adaptingWindow() + updateDly; }
};

} // namespace yrk

using namespace yrk;

// clang-format off
struct YrksFIRLMSMRState32s_16s   : LMSMRState<s32,  s16,  0x4C4D5352> {};
struct YrksFIRLMSMRState32sc_16sc : LMSMRState<s32c, s16c, 0x4C4D5343> {};
// clang-format on

namespace {

using LMSMR32s_16s = YrksFIRLMSMRState32s_16s;
using LMSMR32sc_16sc = YrksFIRLMSMRState32sc_16sc;

// Runs an operation on a record after the checks: the pointers, then the identifier.
template <class State>
YrkStatus on(State* record, auto operation, const auto*... data)
{
    // With no data the fold is false, so callers leave out pointers that may be null. Operations
    // read the record only when they are run, after this check.
    const YrkStatus status = (!data || ...) ? yrkStsNullPointer : checkRecord(record);
    if (status != yrkStsOk) return status;
    if constexpr (std::is_void_v<decltype(operation())>) return operation(), yrkStsOk;
    else return operation();
}

// --- Contents --------------------------------------------------------------------------------------------------------

template <class State, class Tap>
YrkStatus getTaps(const State* record, Tap* taps)
{
    return on(
        record, [=] { copyReversed(record->pTaps, taps, record->tapsLen); }, taps);
}

// taps is not handed to on() as data, since null is allowed here and stands for zeros.
template <class State, class Tap>
YrkStatus replaceTaps(State* record, const Tap* taps)
{
    return on(record, [=] { reversedOrZeros(taps, record->pTaps, record->tapsLen); });
}

// Hands out the record's own array, not a copy: it is reversed, changes with the adaptations and
// lives as long as the record.
YrkStatus getTapsPointer(LMSMR32s_16s* record, s32** taps)
{
    if (!record || !taps) return yrkStsNullPointer;
    *taps = record->pTaps;
    return yrkStsOk;
}

template <class State, class Data>
YrkStatus getLine(const State* record, Data* line, int* index)
{
    const auto copy = [=] {
        std::memcpy(line, record->pDlyLine, record->dlyLen * sizeof(Data));
        *index = record->dlyIndex;
    };
    return on(record, copy, line, index);
}

template <class State, class Data>
YrkStatus setLine(State* record, const Data* line, int index)
{
    return on(record, [=] {
        if (index < 0 || index >= record->dlyLen) return yrkStsBadLength;
        record->dlyIndex = index;
        // Both copies are written, as windows run on from the first into the second.
        for (Data* half : {record->pDlyLine, record->pDlyLine + record->dlyLen}) {
            if (line) std::memcpy(half, line, record->dlyLen * sizeof(Data));
            else std::memset(half, 0, record->dlyLen * sizeof(Data));
        }
        return yrkStsOk;
    });
}

// index counts from the sample that the first tap meets in an output, towards newer ones, and
// wraps from the newest to the oldest. With 3 taps, step 2, delay 4 and dlyIndex 0, index 0 gives
// element 5, index 4 the newest at 9 and index 5 the oldest at 0. Index dlyLen is accepted and
// gives the same as 0.
template <class State, class Data>
YrkStatus getSample(const State* record, Data* sample, int index)
{
    const auto copy = [=] {
        if (index < 0 || index > record->dlyLen) return yrkStsOutOfRange;
        write(sample, record->pDlyLine[(record->outputWindow() - record->pDlyLine + index) % record->dlyLen]);
        return yrkStsOk;
    };
    return on(record, copy, sample);
}

// Counts from the next adaptation on; the taps stay as they are.
template <class State>
YrkStatus setMu(State* record, int mu)
{
    return on(record, [=] { record->mu = mu; });
}

template <class State, class Tap, class Data>
YrkStatus initAlloc(State** result, const Tap* taps, int tapsLen, const Data* line, int index, int step, int delay,
                    int mu)
{
    if (!result) return yrkStsNullPointer;
    // Worked out in s64, for the product may exceed an int: 65536 taps at step 32768 give 2^31,
    // which is refused.
    const s64 dlyLen = s64(tapsLen) * step + delay;
    if (tapsLen < 1 || step < 1 || delay < 0 || dlyLen > INT_MAX || index < 0 || index >= dlyLen)
        return yrkStsBadLength;
    const auto layOut = [=](Layout& layout) {
        layout.take<State>(1);
        return State{{State::kind, tapsLen, step, delay, int(dlyLen), 0, mu, layout.take<Tap>(tapsLen),
                      layout.take<Data>(2 * dlyLen)}};
    };
    // The caller's pointer becomes null when memory runs out; the refusals above leave it as it
    // was.
    State* record = *result = allocateLaidOut<State>(layOut);
    if (!record) return yrkStsNoMemory;
    replaceTaps(record, taps);
    return setLine(record, line, index);
}

YrkStatus release(void* record)
{
    yrkFree(record);
    return yrkStsOk;
}

// --- The steps -------------------------------------------------------------------------------------------------------

// f(tap, its sample) for every tap. The compiler makes vectors of the samples where it knows that the step is small.
template <class State, class Data>
void forEachTap(const State& record, const Data* window, auto f)
{
    const auto walk = [&, taps = record.pTaps, len = record.tapsLen](std::ptrdiff_t step) {
        for (std::ptrdiff_t k = 0; k < len; ++k) f(taps[k], window[k * step]);
    };
    if (record.tapsStep == 1) walk(1);
    else if (record.tapsStep == 2) walk(2);
    else walk(record.tapsStep);
}

s32 eachPart(s32 x, auto f) { return f(x); }
s32c eachPart(s32c x, auto f) { return {f(x.re), f(x.im)}; }

// The new sample takes the place of the oldest, and the index moves on to the one that is oldest
// now.
template <class State, class Data>
YrkStatus put(Data x, State* record)
{
    return on(record, [=] { record->dlyIndex = pushSample(x, record->pDlyLine, record->dlyIndex, record->dlyLen); });
}

// Only the upper halves of the taps count; small changes gather in the lower ones.
template <class State, class Tap>
YrkStatus output(Tap* result, const State* record)
{
    const auto sumUp = [=] {
        Tap sum{};
        // A tap of 3 * 65536 + 500 and a sample of 100 add 300. The shift rounds down, so a tap of
        // -1 counts as -1, not as 0.
        forEachTap(*record, record->outputWindow(),
                   [&](Tap tap, auto x) { sum = plusProduct(sum, x, eachPart(tap, [](s32 c) { return c >> 16; })); });
        write(result, sum);
    };
    return on(record, sumUp, result);
}

template <class State, class Tap, class Data>
YrkStatus putAndOutput(Data x, Tap* result, State* record)
{
    // result is checked first, so a null one does not cost a sample: the line stays as it was.
    const YrkStatus status = result ? put(x, record) : yrkStsNullPointer;
    return status == yrkStsOk ? output(result, record) : status;
}

template <class State, class Tap>
YrkStatus adapt(Tap error, State* record)
{
    return on(record, [=] {
        // The step is mu * error / 32768, rounded with halves going up: 3277 * 100 = 327700 gives
        // 10, and a sample of 200 then adds 2000 to its tap. The product is taken as u32, where
        // wrapping is defined, and has to fit s32 for the step to keep its sign; s64 leaves room
        // for the rounding term.
        const Tap step =
            eachPart(error, [=](s32 e) { return s32((s64(s32(u32(record->mu) * u32(e))) + 16384) >> 15); });
        // This is the older window, so error has to belong to the output of updateDly puts ago.
        // Complex samples enter conjugated, which is the direction that lessens a complex error.
        forEachTap(*record, record->adaptingWindow(),
                   [=](Tap& tap, auto x) { tap = plusProduct(tap, conjugated(as<Tap>(x)), step); });
    });
}

} // namespace

// clang-format off
YrkStatus yrksFIRLMSMRInitAlloc32s_16s(LMSMR32s_16s** rec, const s32* taps, int len, const s16* line, int at, int step, int delay, int mu)       { return initAlloc(rec, taps, len, line, at, step, delay, mu); }
YrkStatus yrksFIRLMSMRInitAlloc32sc_16sc(LMSMR32sc_16sc** rec, const s32c* taps, int len, const s16c* line, int at, int step, int delay, int mu) { return initAlloc(rec, taps, len, line, at, step, delay, mu); }

YrkStatus yrksFIRLMSMRFree32s_16s(LMSMR32s_16s* rec)                                      { return release(rec); }
YrkStatus yrksFIRLMSMRFree32sc_16sc(LMSMR32sc_16sc* rec)                                  { return release(rec); }
YrkStatus yrksFIRLMSMRGetTaps32s_16s(const LMSMR32s_16s* rec, s32* taps)                  { return getTaps(rec, taps); }
YrkStatus yrksFIRLMSMRGetTaps32sc_16sc(const LMSMR32sc_16sc* rec, s32c* taps)             { return getTaps(rec, taps); }
YrkStatus yrksFIRLMSMRSetTaps32s_16s(LMSMR32s_16s* rec, const s32* taps)                  { return replaceTaps(rec, taps); }
YrkStatus yrksFIRLMSMRSetTaps32sc_16sc(LMSMR32sc_16sc* rec, const s32c* taps)             { return replaceTaps(rec, taps); }
YrkStatus yrksFIRLMSMRGetTapsPointer32s_16s(LMSMR32s_16s* rec, s32** taps)                { return getTapsPointer(rec, taps); }
YrkStatus yrksFIRLMSMRGetDlyLine32s_16s(const LMSMR32s_16s* rec, s16* line, int* at)      { return getLine(rec, line, at); }
YrkStatus yrksFIRLMSMRGetDlyLine32sc_16sc(const LMSMR32sc_16sc* rec, s16c* line, int* at) { return getLine(rec, line, at); }
YrkStatus yrksFIRLMSMRSetDlyLine32s_16s(LMSMR32s_16s* rec, const s16* line, int at)       { return setLine(rec, line, at); }
YrkStatus yrksFIRLMSMRSetDlyLine32sc_16sc(LMSMR32sc_16sc* rec, const s16c* line, int at)  { return setLine(rec, line, at); }
YrkStatus yrksFIRLMSMRGetDlyVal32s_16s(const LMSMR32s_16s* rec, s16* dst, int at)         { return getSample(rec, dst, at); }
YrkStatus yrksFIRLMSMRGetDlyVal32sc_16sc(const LMSMR32sc_16sc* rec, s16c* dst, int at)    { return getSample(rec, dst, at); }
YrkStatus yrksFIRLMSMRSetMu32s_16s(LMSMR32s_16s* rec, int mu)                             { return setMu(rec, mu); }
YrkStatus yrksFIRLMSMRSetMu32sc_16sc(LMSMR32sc_16sc* rec, int mu)                         { return setMu(rec, mu); }

YrkStatus yrksFIRLMSMRPutVal32s_16s(s16 x, LMSMR32s_16s* rec)                 { return put(x, rec); }
YrkStatus yrksFIRLMSMRPutVal32sc_16sc(s16c x, LMSMR32sc_16sc* rec)            { return put(x, rec); }
// An output changes nothing in the record, so it may be asked for after any number of samples, or
// twice for the same ones.
YrkStatus yrksFIRLMSMROne32s_16s(s32* dst, const LMSMR32s_16s* rec)           { return output(dst, rec); }
YrkStatus yrksFIRLMSMROne32sc_16sc(s32c* dst, const LMSMR32sc_16sc* rec)      { return output(dst, rec); }
YrkStatus yrksFIRLMSMROneVal32s_16s(s16 x, s32* dst, LMSMR32s_16s* rec)       { return putAndOutput(x, dst, rec); }
YrkStatus yrksFIRLMSMROneVal32sc_16sc(s16c x, s32c* dst, LMSMR32sc_16sc* rec) { return putAndOutput(x, dst, rec); }
YrkStatus yrksFIRLMSMRUpdateTaps32s_16s(s32 error, LMSMR32s_16s* rec)         { return adapt(error, rec); }
YrkStatus yrksFIRLMSMRUpdateTaps32sc_16sc(s32c error, LMSMR32sc_16sc* rec)    { return adapt(error, rec); }
