// Single-rate records: how large they are, and where their areas lie.
#pragma once

#include "record.h"

namespace yrk {

// All that decides the layout of a record. The size query and the builders make the same plan.
struct FIRPlan {
    u32 id;
    int tapsLen;
    bool hasDelayLine;
    int threads;
    u64 (*roomFor)(u64 taps, u64 threads);
    int fftOrder; // 0 without an FFT image

    // Bytes for the taps, the delay line and the scratch behind it.
    u64 room() const { return roomFor(tapsLen, threads); }
};

// Of a kind's ordinary record.
template <class State>
FIRPlan planOf(int tapsLen);

// An allocated record that lacks only its taps and its delay line; null if there is no memory for it.
template <class Tap>
FIRRecord<Tap>* allocateSingleRate(FIRPlan plan);

} // namespace yrk
