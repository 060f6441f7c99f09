// Which outputs are the tail of a call. Floating-point sums become integers in the caller's rounding, but those of the
// tail round halves away from zero.
//
// A cycle is four iterations. The tail is what is left behind the last whole cycle, and that cycle too in a call that
// has more than bufLen samples and a whole cycle behind its first bufOutLen outputs.
//
// There are no such buffers, and filters have no modes: bufLen, bufOutLen and mrMode only choose this rounding. They
// are kept since callers count on every output.
#pragma once

#include "filter/fir/record/record.h"

namespace yrk {

constexpr int cycle = 4;

template <class Tap>
constexpr bool hasMode = std::is_floating_point_v<Tap>;

// By the share that the taps have in what the outputs of a cycle reach.
template <class Tap>
YrkFIRMRMode modeOf(s64 tapsLen, s64 upFactor, s64 downFactor)
{
    const f64 share = Tap(tapsLen) / Tap(tapsLen + (cycle - 1) * downFactor);
    if (upFactor == 1) return share > 0.5 ? yrkFIRMRDir : yrkFIRMRDec;
    return share > 0.3 ? yrkFIRMRDir : yrkFIRMRIdx;
}

template <class Tap>
void planTail(FIRRecord<Tap>& record)
{
    const s64 up = record.upFactor, down = record.downFactor;
    if constexpr (hasMode<Tap>) record.mrMode = modeOf<Tap>(record.tapsLen, up, down);
    const s64 window = record.mrMode == yrkFIRMRDir ? divideUp(record.tapsLen + (cycle - 1) * down, up) : record.dlyLen;
    const s64 head = divideUp(record.dlyLen, down), toCycle = -head & (cycle - 1);
    record.bufLen = (window / (cycle * down) + 1) * cycle * down + 1 + toCycle * down;
    record.bufOutLen = (head + toCycle) * up;
}

// In iterations.
template <class Tap>
s64 tailOf(const FIRRecord<Tap>& record, s64 numIters)
{
    const s64 left = numIters % cycle;
    const bool isLong = numIters * record.downFactor > record.bufLen;
    return isLong && (numIters - left) * record.upFactor > record.bufOutLen ? left + cycle : left;
}

} // namespace yrk
