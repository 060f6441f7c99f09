// What a FIR record holds: its taps and its delay line, as builders and setters put them in.
#pragma once

#include "filter/copy_reversed.h"
#include "filter/output.h"
#include "record.h"

namespace yrk {

// Takes the record's tapsLen taps, h[0] first, and makes all that derives from them: the spectrum, the polyphase
// tables. A record of integers fits integer taps, which stand for tap * 2^factor, into 16 bits, and quantises floats.
template <class Tap, class Given>
void setTaps(FIRRecord<Tap>& record, const Given* taps, int factor = 0);

// After a single-rate record's delay line has changed by more than one sample.
template <class Tap>
void noteNewest(FIRRecord<Tap>& record)
{
    using V = Vec<Part<Tap>>;
    const Tap* end = (const Tap*)record.pDlyLine + (record.dlyIndex + record.dlyLen);
    store(record.newest(), load<V>(parts(end) - laneCount<V>)); // what lies before a short line is never used
}

// Takes the record's dlyLen past samples, newest first; null stands for zeros.
template <class State>
void setDelayLine(State& record, const typename State::Data* line)
{
    record.dlyIndex = 0;
    if (record.isMultiRate()) return reversedOrZeros(line, (typename State::Data*)record.pDlyLine, record.dlyLen);
    reversedOrZeros(line, (typename State::Tap*)record.pDlyLine, record.dlyLen);
    noteNewest(record);
}

} // namespace yrk
