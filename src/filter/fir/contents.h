// What a FIR record holds: its taps and its delay line, as builders and setters put them in.
#pragma once

#include "filter/output.h"
#include "record.h"

namespace yrk {

// Records hold taps and samples in the opposite order of their callers: dst[i] = f(src[len - 1 - i]), part by part.
template <class From, class To, class F = decltype(same)>
void copyReversed(const From* src, To* dst, int len, F f = same)
{
    if constexpr (std::is_same_v<From, To> && std::is_same_v<const F, decltype(same)>) {
        forEach(same, std::ptrdiff_t(len) * partsOf<To>, parts(dst), reversed(src, len));
    } else {
        for (std::ptrdiff_t i = 0; i < len; ++i)
            for (int k = 0; k < partsOf<To>; ++k)
                write(parts(dst + i) + k, Part<To>(f(read(parts(src + len - 1 - i) + k))));
    }
}

// The same from a caller, whose null stands for zeros.
template <class From, class To>
void reversedOrZeros(const From* src, To* dst, int len)
{
    if (src) copyReversed(src, dst, len);
    else std::memset(dst, 0, len * sizeof(To));
}

// Takes the record's tapsLen taps, h[0] first, and makes all that derives from them: the spectrum, the polyphase
// tables. A record of integers fits integer taps, which stand for tap * 2^factor, into 16 bits, and quantises floats.
template <class Tap, class Given>
void setTaps(FIRRecord<Tap>& record, const Given* taps, int factor = 0);

// After a single-rate record's delay line has changed by more than one sample.
template <class Tap>
void noteNewest(FIRRecord<Tap>& record)
{
    using V = Vec<Part<Tap>>;
    const Tap* end = (const Tap*)record.pDlyLine + record.dlyIndex + record.dlyLen;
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
