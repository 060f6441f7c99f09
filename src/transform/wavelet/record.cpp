// The filter banks' records: their making and their end, and access to their delay lines.
#include "record.h"

#include "frame/block.h"

using namespace yrk;

namespace {

// A channel as the caller describes it.
struct Filter {
    // The caller's taps are only read while the record is made: fillChannel() copies them, so they
    // may go afterwards.
    const f32* taps;
    // The offset counts samples of the full-rate signal: the input of analysis, the output of
    // synthesis.
    int len, offset;
};

// Counts are right wherever the layout fits.
WaveletChannel layOutChannel(Layout& layout, Filter filter, bool synthesis)
{
    // In 64 bits the sums below can't overflow, even for a length and an offset near the end of
    // int.
    const s64 len = filter.len, offset = filter.offset;
    // Analysis stores the taps reversed, so an odd length is filled up at the end that meets the
    // oldest sample. In synthesis an odd offset moves each tap to the next output, which swaps the
    // even and the odd ones; the whole pairs of the offset go into the delay instead.
    const bool firstIsFiller = (synthesis ? offset : len) & 1;
    // Rounded up, so a tap left over still gets a pair. Synthesis with 6 taps and offset 3 has a
    // filler in front, thus (1 + 6 + 1) / 2 = 4 pairs, and the eighth tap is a filler too.
    const s64 pairs = (firstIsFiller + len + 1) / 2;
    // How far the first output of a call reaches back before the caller's samples. Synthesis with
    // 6 taps and offset 3 needs 3 / 2 + 4 - 1 = 4 band samples; analysis with 5 taps and offset 2
    // needs 1 + 5 + 2 - 1 = 7 input samples.
    const s64 past = synthesis ? offset / 2 + pairs - 1 : firstIsFiller + len + offset - 1;
    // The sample that meets the filler of analysis is no part of the caller's delay line, which
    // leaves 6 of those 7. One tap with offset -1 has no past at all, and without the limit the
    // length would be -1.
    const s64 delayLen = synthesis ? past : std::max<s64>(past - firstIsFiller, 0);
    // The line's room takes the past and the longest head that the filters join to it: 2 *
    // alignUp((past + 1) / 2, lanes) samples in analysis, alignUp(past, lanes) in synthesis.
    // Whoever lengthens those heads must enlarge this too.
    return {.taps = layout.take<f32>(2 * pairs),
            .line = {layout.take<f32>(past + alignUp(past + 1, 2 * waveletLanes)), s32(past), 0},
            .pairs = s32(pairs),
            .delayLen = s32(delayLen),
            .firstIsFiller = firstIsFiller,
            .lastIsFiller = 2 * pairs > firstIsFiller + len};
}

void fillChannel(WaveletChannel& channel, Filter filter, bool synthesis)
{
    // This must come before the copy, which overwrites both ends where they hold real taps.
    channel.taps[0] = channel.taps[2 * channel.pairs - 1] = 0; // where they are fillers
    f32* taps = channel.taps + channel.firstIsFiller;
    // Analysis runs through its samples from old to new, so its taps are turned round. Taps a, b,
    // c become 0, c, b, a there; in synthesis they become a, b, c, 0 for an even offset and 0, a,
    // b, c for an odd one.
    for (int i = 0; i < filter.len; ++i) taps[i] = read(filter.taps + (synthesis ? i : filter.len - 1 - i));
    // A new bank starts as if zeros had come before the signal.
    ownsZero_8u(channel.line.room, channel.line.past * sizeof(f32));
}

// Null where there is no memory for it.
WaveletRecord* allocateBank(u32 id, bool synthesis, Filter low, Filter high)
{
    // The record takes its place first, then come the taps and the line of the low channel and
    // those of the high one, as braces are evaluated from left to right.
    auto* record = allocateLaidOut<WaveletRecord>([=](Layout& layout) {
        layout.take<WaveletRecord>(1);
        return WaveletRecord{id, layOutChannel(layout, low, synthesis), layOutChannel(layout, high, synthesis)};
    });
    if (!record) return nullptr;
    fillChannel(record->low, low, synthesis);
    fillChannel(record->high, high, synthesis);
    return record;
}

// The result stays untouched where an argument is refused, and becomes null where memory runs out.
// The states add no members to WaveletRecord, so one allocation serves them all; State::kind is
// the mark that checkWaveletRecord() later compares.
template <class State>
YrkStatus initAlloc(State** result, Filter low, Filter high)
{
    if (const YrkStatus status = checkVectors(low.len, result, low.taps)) return status;
    if (const YrkStatus status = checkVectors(high.len, high.taps)) return status;
    // The newest sample for output i of analysis is src[2 i - offset]. With -1 that is the second
    // sample of the pair, the last one a call can count on; anything lower would read beyond the
    // caller's 2 * count samples.
    if (low.offset < -1 || high.offset < -1) return yrkStsBadWaveletOffset;
    *result = (State*)allocateBank(State::kind, State::isSynthesis, low, high);
    return *result ? yrkStsOk : yrkStsNoMemory;
}

// A record that fails the check is not released. The taps and lines need no release of their own.
template <class State>
YrkStatus freeBank(State* record)
{
    const YrkStatus status = checkWaveletRecord(record);
    return status == yrkStsOk ? freeRecord(record) : status;
}

// The newest delayLen samples of the past, oldest first. With a past of 7 and a delay line of 6
// this skips one sample, the one under the filler.
f32* delayLine(const WaveletChannel& channel) { return channel.line.oldest() + channel.line.past - channel.delayLen; }

// The caller's buffers must hold delayLen floats each: len + offset - 1 for analysis, and the
// whole past for synthesis. The two channels may differ in this.
template <class State>
YrkStatus getDelayLines(const State* record, f32* low, f32* high)
{
    if (const YrkStatus status = checkWaveletRecord(record, low, high)) return status;
    ownsCopy_8u(delayLine(record->low), low, record->low.delayLen * sizeof(f32));
    ownsCopy_8u(delayLine(record->high), high, record->high.delayLen * sizeof(f32));
    return yrkStsOk;
}

// The next call goes on as if these samples had just preceded it, so lines read from one bank can
// resume its signal in another with the same filters. The sample under a filler keeps its old
// value, which decimate() masks out.
template <class State>
YrkStatus setDelayLines(State* record, const f32* low, const f32* high)
{
    if (const YrkStatus status = checkWaveletRecord(record, low, high)) return status;
    ownsCopy_8u(low, delayLine(record->low), record->low.delayLen * sizeof(f32));
    ownsCopy_8u(high, delayLine(record->high), record->high.delayLen * sizeof(f32));
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksWTFwdInitAlloc_32f(YrksWTFwdState_32f** rec, const f32* low, int lenLow, int offsLow, const f32* high, int lenHigh, int offsHigh)       { return initAlloc(rec, {low, lenLow, offsLow}, {high, lenHigh, offsHigh}); }
YrkStatus yrksWTFwdInitAlloc_8u32f(YrksWTFwdState_8u32f** rec, const f32* low, int lenLow, int offsLow, const f32* high, int lenHigh, int offsHigh)   { return initAlloc(rec, {low, lenLow, offsLow}, {high, lenHigh, offsHigh}); }
YrkStatus yrksWTFwdInitAlloc_8s32f(YrksWTFwdState_8s32f** rec, const f32* low, int lenLow, int offsLow, const f32* high, int lenHigh, int offsHigh)   { return initAlloc(rec, {low, lenLow, offsLow}, {high, lenHigh, offsHigh}); }
YrkStatus yrksWTFwdInitAlloc_16u32f(YrksWTFwdState_16u32f** rec, const f32* low, int lenLow, int offsLow, const f32* high, int lenHigh, int offsHigh) { return initAlloc(rec, {low, lenLow, offsLow}, {high, lenHigh, offsHigh}); }
YrkStatus yrksWTFwdInitAlloc_16s32f(YrksWTFwdState_16s32f** rec, const f32* low, int lenLow, int offsLow, const f32* high, int lenHigh, int offsHigh) { return initAlloc(rec, {low, lenLow, offsLow}, {high, lenHigh, offsHigh}); }
// From here on State::isSynthesis is true, deduced from the type of rec like the identifier. It
// decides the order of the taps and what an offset shifts.
YrkStatus yrksWTInvInitAlloc_32f(YrksWTInvState_32f** rec, const f32* low, int lenLow, int offsLow, const f32* high, int lenHigh, int offsHigh)       { return initAlloc(rec, {low, lenLow, offsLow}, {high, lenHigh, offsHigh}); }
YrkStatus yrksWTInvInitAlloc_32f8u(YrksWTInvState_32f8u** rec, const f32* low, int lenLow, int offsLow, const f32* high, int lenHigh, int offsHigh)   { return initAlloc(rec, {low, lenLow, offsLow}, {high, lenHigh, offsHigh}); }
YrkStatus yrksWTInvInitAlloc_32f8s(YrksWTInvState_32f8s** rec, const f32* low, int lenLow, int offsLow, const f32* high, int lenHigh, int offsHigh)   { return initAlloc(rec, {low, lenLow, offsLow}, {high, lenHigh, offsHigh}); }
YrkStatus yrksWTInvInitAlloc_32f16u(YrksWTInvState_32f16u** rec, const f32* low, int lenLow, int offsLow, const f32* high, int lenHigh, int offsHigh) { return initAlloc(rec, {low, lenLow, offsLow}, {high, lenHigh, offsHigh}); }
YrkStatus yrksWTInvInitAlloc_32f16s(YrksWTInvState_32f16s** rec, const f32* low, int lenLow, int offsLow, const f32* high, int lenHigh, int offsHigh) { return initAlloc(rec, {low, lenLow, offsLow}, {high, lenHigh, offsHigh}); }

YrkStatus yrksWTFwdFree_32f(YrksWTFwdState_32f* rec)       { return freeBank(rec); }
YrkStatus yrksWTFwdFree_8u32f(YrksWTFwdState_8u32f* rec)   { return freeBank(rec); }
YrkStatus yrksWTFwdFree_8s32f(YrksWTFwdState_8s32f* rec)   { return freeBank(rec); }
YrkStatus yrksWTFwdFree_16u32f(YrksWTFwdState_16u32f* rec) { return freeBank(rec); }
YrkStatus yrksWTFwdFree_16s32f(YrksWTFwdState_16s32f* rec) { return freeBank(rec); }
YrkStatus yrksWTInvFree_32f(YrksWTInvState_32f* rec)       { return freeBank(rec); }
YrkStatus yrksWTInvFree_32f8u(YrksWTInvState_32f8u* rec)   { return freeBank(rec); }
YrkStatus yrksWTInvFree_32f8s(YrksWTInvState_32f8s* rec)   { return freeBank(rec); }
YrkStatus yrksWTInvFree_32f16u(YrksWTInvState_32f16u* rec) { return freeBank(rec); }
YrkStatus yrksWTInvFree_32f16s(YrksWTInvState_32f16s* rec) { return freeBank(rec); }

// Delay lines hold floats for integer signals too, since analyse() widens the samples before they
// reach a line.
YrkStatus yrksWTFwdGetDlyLine_32f(const YrksWTFwdState_32f* rec, f32* low, f32* high)       { return getDelayLines(rec, low, high); }
YrkStatus yrksWTFwdGetDlyLine_8u32f(const YrksWTFwdState_8u32f* rec, f32* low, f32* high)   { return getDelayLines(rec, low, high); }
YrkStatus yrksWTFwdGetDlyLine_8s32f(const YrksWTFwdState_8s32f* rec, f32* low, f32* high)   { return getDelayLines(rec, low, high); }
YrkStatus yrksWTFwdGetDlyLine_16u32f(const YrksWTFwdState_16u32f* rec, f32* low, f32* high) { return getDelayLines(rec, low, high); }
YrkStatus yrksWTFwdGetDlyLine_16s32f(const YrksWTFwdState_16s32f* rec, f32* low, f32* high) { return getDelayLines(rec, low, high); }
// These are past samples of the two bands, not past outputs, so the type of the output has no
// bearing on them.
YrkStatus yrksWTInvGetDlyLine_32f(const YrksWTInvState_32f* rec, f32* low, f32* high)       { return getDelayLines(rec, low, high); }
YrkStatus yrksWTInvGetDlyLine_32f8u(const YrksWTInvState_32f8u* rec, f32* low, f32* high)   { return getDelayLines(rec, low, high); }
YrkStatus yrksWTInvGetDlyLine_32f8s(const YrksWTInvState_32f8s* rec, f32* low, f32* high)   { return getDelayLines(rec, low, high); }
YrkStatus yrksWTInvGetDlyLine_32f16u(const YrksWTInvState_32f16u* rec, f32* low, f32* high) { return getDelayLines(rec, low, high); }
YrkStatus yrksWTInvGetDlyLine_32f16s(const YrksWTInvState_32f16s* rec, f32* low, f32* high) { return getDelayLines(rec, low, high); }

YrkStatus yrksWTFwdSetDlyLine_32f(YrksWTFwdState_32f* rec, const f32* low, const f32* high)       { return setDelayLines(rec, low, high); }
YrkStatus yrksWTFwdSetDlyLine_8u32f(YrksWTFwdState_8u32f* rec, const f32* low, const f32* high)   { return setDelayLines(rec, low, high); }
YrkStatus yrksWTFwdSetDlyLine_8s32f(YrksWTFwdState_8s32f* rec, const f32* low, const f32* high)   { return setDelayLines(rec, low, high); }
YrkStatus yrksWTFwdSetDlyLine_16u32f(YrksWTFwdState_16u32f* rec, const f32* low, const f32* high) { return setDelayLines(rec, low, high); }
YrkStatus yrksWTFwdSetDlyLine_16s32f(YrksWTFwdState_16s32f* rec, const f32* low, const f32* high) { return setDelayLines(rec, low, high); }
YrkStatus yrksWTInvSetDlyLine_32f(YrksWTInvState_32f* rec, const f32* low, const f32* high)       { return setDelayLines(rec, low, high); }
YrkStatus yrksWTInvSetDlyLine_32f8u(YrksWTInvState_32f8u* rec, const f32* low, const f32* high)   { return setDelayLines(rec, low, high); }
YrkStatus yrksWTInvSetDlyLine_32f8s(YrksWTInvState_32f8s* rec, const f32* low, const f32* high)   { return setDelayLines(rec, low, high); }
YrkStatus yrksWTInvSetDlyLine_32f16u(YrksWTInvState_32f16u* rec, const f32* low, const f32* high) { return setDelayLines(rec, low, high); }
YrkStatus yrksWTInvSetDlyLine_32f16s(YrksWTInvState_32f16s* rec, const f32* low, const f32* high) { return setDelayLines(rec, low, high); }
