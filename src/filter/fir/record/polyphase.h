// The tables of multi-rate records.
//
// A multi-rate filter is a banded matrix between samples and outputs, whose pattern repeats with every iteration. The
// table holds one period of it, without the zeros that up-sampling puts between the samples. A complex tap is a block
// of four real ones, [re -im; im re], so all that is counted here are parts, and kernels know no complex numbers.
#pragma once

#include "common/elementwise.h"

namespace yrk {

template <class Tap>
struct FIRRecord;

// Kernels are at their best on this many periods at once.
constexpr int periodsAtOnce = 8;

// T is f32, f64 or s16. The outputs of a period fall into groups, each with its own window of samples:
// - in columns, a group is a register of consecutive outputs, and each sample meets a column of taps, one for each;
// - in rows, a group is one output with a row of taps. That spares the zeros of outputs that lie far apart.
template <class T>
struct Polyphase {
    static constexpr int depth = std::is_integral_v<T> ? 2 : 1; // products that a lane takes at once
    static constexpr int lanes = registerLanes<T> / depth;      // of sums

    bool inColumns;
    s32 iterations;                 // of a period
    std::ptrdiff_t inputs, outputs; // of a period
    std::ptrdiff_t groups, window;
    T* pPolyTaps;   // group after group
    s32* pPhaseIdx; // where each group's window begins, from that of the first

    std::ptrdiff_t start; // of the first window, from the call's first sample; below 0 lies the delay line
    std::ptrdiff_t reach; // from there to the end of the last window

    // Whether rows of neighbouring periods meet the very same registers of samples.
    bool sharesLoads() const { return inputs > 1 && 2 * registerLanes<T> % inputs == 0; }
    std::ptrdiff_t tapsOfGroup() const { return inColumns ? window * lanes : window; }
    // The last register of outputs ends with the period, and may overlap the one before it.
    std::ptrdiff_t firstOutput(std::ptrdiff_t group) const
    {
        return inColumns ? std::min(group * lanes, outputs - lanes) : group;
    }
};

// The shape of the table that is fastest for a filter, whatever its phases; run is 2 for complex numbers.
template <class T>
Polyphase<T> planPolyphase(s64 tapsLen, s64 upFactor, s64 downFactor, int run);

// Builds the table from the record's pTaps, after every change of them. Streams have none.
template <class Tap>
void fillPolyphaseTaps(FIRRecord<Tap>& record);

} // namespace yrk
