// FIR filters whose taps follow the least mean squares of their error.
#include "filter/copy_reversed.h"
#include "one_sample.h"
#include "yrks/fir_adaptive.h"

namespace yrk {

template <class DataType, u32 identifier>
struct LMSState {
    using Data = DataType;
    static constexpr u32 kind = identifier;

    u32 id;
    // dlyIndex lies in [0, tapsLen) and marks the oldest sample, the one that the next sample
    // drops out of the window.
    s32 tapsLen, dlyIndex;
    f32* pTaps;    // reversed: the first meets the oldest sample
    f32* pDlyLine; // circular and held twice; from index 0 on the first half is enough. Then room for a piece of signal
};

} // namespace yrk

using namespace yrk;

// clang-format off
struct YrksFIRLMSState_32f    : LMSState<f32, 0x4C4D5331> {};
struct YrksFIRLMSState32f_16s : LMSState<s16, 0x4C4D5300> {};
// clang-format on

namespace {

using std::ptrdiff_t;
using LMS_32f = YrksFIRLMSState_32f;
using LMS32f_16s = YrksFIRLMSState32f_16s;

// Signal handled at a time. It bounds the room behind the line, so that a record's size does not
// depend on the length of a call.
constexpr int pieceLen = 2048;

// --- The step --------------------------------------------------------------------------------------------------------

// One pass over the taps. It adapts them, taps[k] += before[k] * step, and sums their products with a window, or does
// one of the two: null stands for what is left out.
template <class Before, class Window>
f32 adaptAndSum(f32* taps, ptrdiff_t tapsLen, Before before, f32 step, Window window)
{
    using V = Vec<f32>;
    constexpr int lanes = laneCount<V>;
    // The types decide, at compile time: nullptr is of std::nullptr_t, which is no pointer type,
    // while a null f32* would count as a pointer and be read.
    constexpr bool adapts = std::is_pointer_v<Before>, sums = std::is_pointer_v<Window>;
    V partial[4] = {};
    const auto inLanes = [&](ptrdiff_t k, V& sum) {
        V c = load<V>(taps + k);
        // The adapted tap is stored and used for the sum at once, so the sum already belongs to
        // the next output.
        if constexpr (adapts) store(taps + k, c += loadAs<V>(before + k) * step);
        if constexpr (sums) sum += loadAs<V>(window + k) * c;
    };
    ptrdiff_t k = 0;
    // Four registers at a time, then up to three single ones, then single taps: with 8 lanes, 45
    // taps go as 32, 8 and 5. Four separate sums keep the additions from waiting for each other.
    for (; k + 4 * lanes <= tapsLen; k += 4 * lanes) unrolled<0, 3>([&](int i) { inLanes(k + i * lanes, partial[i]); });
    unrolled<0, 2>([&](int i) {
        if (k + lanes <= tapsLen) inLanes(k, partial[i]), k += lanes;
    });
    f32 rest = 0;
#pragma GCC unroll 1
    for (; k < tapsLen; ++k) {
        if constexpr (adapts) write(taps + k, read(taps + k) + read(before + k) * step);
        if constexpr (sums) rest += read(window + k) * read(taps + k);
    }
    return sumOfLanes((partial[0] + partial[1]) + (partial[2] + partial[3])) + rest;
}

// n outputs whose windows begin at x, x + 1, ...: each adaptation shares its pass with the next sum.
template <class Sample, class Data>
[[gnu::flatten]] void filterAndAdapt(const Sample* x, const Data* ref, Data* dst, ptrdiff_t n, f32* taps, int tapsLen,
                                     f32 mu)
{
    const auto stage = outputFor<f32, Data, Rounding::callers>(0);
    f32 sum = adaptAndSum(taps, tapsLen, nullptr, 0, x);
    for (ptrdiff_t i = 0;; ++i) {
        // The error is taken from the unrounded sum, and ref is read before dst is written, so the
        // two may be the same array. mu is doubled here: a mu of 0.01 and an error of 0.5 give a
        // step of 0.01.
        const f32 step = (read(ref + i) - sum) * (mu + mu);
        storeOutput(stage, sum, dst + i);
        // The last output adapts without a next sum, whose window would reach one sample past
        // those given. The loop ends only here, so n has to be at least 1.
        if (i + 1 == n) return void(adaptAndSum(taps, tapsLen, x + i, step, nullptr));
        sum = adaptAndSum(taps, tapsLen, x + i, step, x + i + 1);
    }
}

// --- With a record ---------------------------------------------------------------------------------------------------

template <class State>
YrkStatus setLine(State* record, const typename State::Data* line, int index)
{
    const YrkStatus status = checkRecord(record);
    if (status != yrkStsOk) return status;
    const int tapsLen = record->tapsLen;
    if (index < 0 || index >= tapsLen) return yrkStsBadDelayIndex;
    record->dlyIndex = index;
    if (line) widenSamples(line, record->pDlyLine, tapsLen);
    else std::memset(record->pDlyLine, 0, tapsLen * sizeof(f32));
    // The second copy lets the samples from any index on be read without wrapping: with 4 taps and
    // index 3 they lie at 3 to 6, where 4 to 6 repeat 0 to 2.
    std::memcpy(record->pDlyLine + tapsLen, record->pDlyLine, tapsLen * sizeof(f32));
    return yrkStsOk;
}

template <class State>
YrkStatus initAlloc(State** result, const f32* taps, int tapsLen, const typename State::Data* line, int index)
{
    const YrkStatus status = checkVectors(tapsLen, result);
    if (status != yrkStsOk) return status;
    // Checked ahead of the allocation: were setLine the first to refuse the index, the caller
    // would get an error and a record as well.
    if (index < 0 || index >= tapsLen) return yrkStsBadDelayIndex;
    const auto layOut = [=](Layout& layout) {
        layout.take<State>(1);
        // Members of a braced list are evaluated in order, so the taps are laid out ahead of the
        // line. u64 keeps twice tapsLen from overflowing an int.
        return State{
            {State::kind, tapsLen, 0, layout.take<f32>(tapsLen), layout.take<f32>(2 * u64(tapsLen) + pieceLen)}};
    };
    State* record = allocateLaidOut<State>(layOut);
    if (!record) return yrkStsNoMemory;
    reversedOrZeros(taps, record->pTaps, tapsLen);
    *result = record;
    return setLine(record, line, index);
}

YrkStatus release(void* record)
{
    yrkFree(record);
    return yrkStsOk;
}

template <class State>
YrkStatus getTaps(const State* record, f32* taps)
{
    const YrkStatus status = taps ? checkRecord(record) : yrkStsNullPointer;
    if (status == yrkStsOk) copyReversed(record->pTaps, taps, record->tapsLen);
    return status;
}

template <class State, class Data>
YrkStatus getLine(const State* record, Data* line, int* index)
{
    const YrkStatus status = line && index ? checkRecord(record) : yrkStsNullPointer;
    if (status != yrkStsOk) return status;
    *index = record->dlyIndex;
    return oneByOne(same, record->tapsLen, line, record->pDlyLine);
}

template <class State, class Data>
YrkStatus filter(const Data* src, const Data* ref, Data* dst, int len, f32 mu, State* record)
{
    YrkStatus status = checkVectors(len, record, src, ref, dst);
    if (status == yrkStsOk) status = checkRecord(record);
    if (status != yrkStsOk) return status;
    const int tapsLen = record->tapsLen;
    // 5000 samples go in pieces of 2048, 2048 and 904. A piece is copied behind the line before
    // its outputs are stored, so dst may be src.
    for (ptrdiff_t done = 0; done < len; done += pieceLen) {
        const ptrdiff_t count = std::min<ptrdiff_t>(pieceLen, len - done);
        // Only the first piece starts at the index left in the record; the move below brings the
        // line to index 0 for the rest. As the index is at most tapsLen - 1, the line and a full
        // piece end within 2 * tapsLen + pieceLen.
        f32* line = record->pDlyLine + std::exchange(record->dlyIndex, 0);
        widenSamples(src + done, line + tapsLen, count);
        filterAndAdapt(line + 1, ref + done, dst + done, count, record->pTaps, tapsLen, mu);
        // The last tapsLen samples become the line of the next piece or call. After a short piece
        // they overlap their new place, hence memmove.
        std::memmove(record->pDlyLine, line + count, tapsLen * sizeof(f32));
    }
    return yrkStsOk;
}

// --- Without a record ------------------------------------------------------------------------------------------------

// The checks; then the sample enters the line, and step(window) does the rest.
template <class Data>
YrkStatus withSample(Data x, const Data* dst, const void* taps, int tapsLen, Data* line, int* index, auto step)
{
    const YrkStatus status = checkVectors(tapsLen, dst, taps, line, index);
    if (status != yrkStsOk) return status;
    if (*index < 0 || *index >= tapsLen) return yrkStsBadDelayIndex;
    // A load that meets a narrower store has to wait for it: where the sample ends a register, that is stored whole.
    constexpr int lanes = registerLanes<f32>;
    using V = Lanes<Data, lanes>;
    Data* window = pastOf(line, *index, tapsLen);
    const bool endsRegister = tapsLen % lanes == 0;
    // Loaded before the sample is stored, or this load would itself meet the narrower store. A
    // positive multiple of lanes is at least one register, so it stays within the window.
    const V last = endsRegister ? load<V>(window + tapsLen - lanes) : V{};
    *index = pushSample(x, line, *index, tapsLen);
    // Lane i takes element i of last, but the final lane takes element lanes, the first of the
    // broadcast: with 8 lanes, 0 to 6 and then 8.
    if (endsRegister)
        store(window + tapsLen - lanes, arranged(last, broadcast<V>(x), [](int i) { return i + (i == lanes - 1); }));
    step((const Data*)window);
    return yrkStsOk;
}

// A call of one sample on the caller's own taps, which are used as they lie: the first meets the
// oldest sample, unlike in the arrays handed to initAlloc.
template <class Data>
[[gnu::flatten]] YrkStatus stateless(Data x, Data ref, Data* dst, f32* taps, int tapsLen, f32 mu, Data* line,
                                     int* index)
{
    return withSample(x, dst, taps, tapsLen, line, index,
                      [&](const Data* window) { filterAndAdapt(window, &ref, dst, 1, taps, tapsLen, mu); });
}

// The step is divided by the energy of the window.
void normalisedStep(const s16* window, s16 ref, s16* dst, s32* taps, ptrdiff_t tapsLen, s32 muQ15)
{
    using V = Vec<f64>;
    V sums = {}, squares = {};
    ptrdiff_t k = 0;
    for (; k + laneCount<V> <= tapsLen; k += laneCount<V>) {
        const V x = loadAs<V>(window + k);
        sums += loadAs<V>(taps + k) * x;
        squares += x * x;
    }
    f64 sum = sumOfLanes(sums), energy = sumOfLanes(squares);
    for (; k < tapsLen; ++k) {
        const f64 x = read(window + k);
        sum += read(taps + k) * x;
        energy += x * x;
    }
    // Taps count in units of 2^-15, so the sum is brought back to the scale of the samples.
    const f64 y = sum * 0x1p-15;
    storeOutput(outputFor<f64, s16, Rounding::callers>(0), y, dst);
    // A window of zeros still gives its output, but has no energy to divide by and nothing to
    // teach the taps.
    if (energy == 0) return;
    // With one tap of 0, a sample of 100, ref 50 and muQ15 32768, the step is 32768 * 50 / 10000 =
    // 163.84. Times the sample it adds 16384, a half in Q15, and the same sample would then give
    // 50.
    const f64 step = muQ15 * (ref - y) * (1 / energy);
    const auto adapted = [=](auto c, auto x) { return round(within_32s(convert<f64>(c) + convert<f64>(x) * step)); };
    forEach(adapted, tapsLen, taps, taps, widened(window));
}

YrkStatus statelessQ15(s16 x, s16 ref, s16* dst, s32* taps, int tapsLen, s32 muQ15, s16* line, int* index)
{
    return withSample(x, dst, taps, tapsLen, line, index,
                      [=](const s16* window) { normalisedStep(window, ref, dst, taps, tapsLen, muQ15); });
}

} // namespace

// clang-format off
YrkStatus yrksFIRLMSInitAlloc_32f(LMS_32f** rec, const f32* taps, int len, const f32* line, int at)       { return initAlloc(rec, taps, len, line, at); }
YrkStatus yrksFIRLMSInitAlloc32f_16s(LMS32f_16s** rec, const f32* taps, int len, const s16* line, int at) { return initAlloc(rec, taps, len, line, at); }
YrkStatus yrksFIRLMSFree_32f(LMS_32f* rec)                                                                { return release(rec); }
YrkStatus yrksFIRLMSFree32f_16s(LMS32f_16s* rec)                                                          { return release(rec); }
YrkStatus yrksFIRLMSGetTaps_32f(const LMS_32f* rec, f32* taps)                                            { return getTaps(rec, taps); }
YrkStatus yrksFIRLMSGetTaps32f_16s(const LMS32f_16s* rec, f32* taps)                                      { return getTaps(rec, taps); }
YrkStatus yrksFIRLMSGetDlyLine_32f(const LMS_32f* rec, f32* line, int* at)                                { return getLine(rec, line, at); }
YrkStatus yrksFIRLMSGetDlyLine32f_16s(const LMS32f_16s* rec, s16* line, int* at)                          { return getLine(rec, line, at); }
YrkStatus yrksFIRLMSSetDlyLine_32f(LMS_32f* rec, const f32* line, int at)                                 { return setLine(rec, line, at); }
YrkStatus yrksFIRLMSSetDlyLine32f_16s(LMS32f_16s* rec, const s16* line, int at)                           { return setLine(rec, line, at); }
YrkStatus yrksFIRLMS_32f(const f32* src, const f32* ref, f32* dst, int n, f32 mu, LMS_32f* rec)           { return filter(src, ref, dst, n, mu, rec); }
YrkStatus yrksFIRLMS32f_16s(const s16* src, const s16* ref, s16* dst, int n, f32 mu, LMS32f_16s* rec)     { return filter(src, ref, dst, n, mu, rec); }

YrkStatus yrksFIRLMSOne_Direct_32f(f32 src, f32 ref, f32* dst, f32* taps, int len, f32 mu, f32* line, int* at)    { return stateless(src, ref, dst, taps, len, mu, line, at); }
YrkStatus yrksFIRLMSOne_Direct32f_16s(s16 src, s16 ref, s16* dst, f32* taps, int len, f32 mu, s16* line, int* at) { return stateless(src, ref, dst, taps, len, mu, line, at); }
YrkStatus yrksFIRLMSOne_DirectQ15_16s(s16 src, s16 ref, s16* dst, s32* taps, int len, s32 mu, s16* line, int* at) { return statelessQ15(src, ref, dst, taps, len, mu, line, at); }
