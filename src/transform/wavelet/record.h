// State records of the two-channel filter banks.
#pragma once

#include "common/record.h"
#include "common/sliding_line.h"
#include "transform/points.h"
#include "yrks/wavelet.h"

namespace yrk {

// Taps are used in pairs: by analysis for two neighbouring samples, by synthesis for two neighbouring outputs. The taps
// that only fill up a pair meet no sample.
struct WaveletChannel {
    f32* taps; // analysis: from the last to the first; synthesis: in the caller's order
    SlidingLine line;
    s32 pairs;
    s32 delayLen; // the newest so many of the past samples are the caller's delay line
    bool firstIsFiller, lastIsFiller;
};

// Outputs that reach into the past are computed from the line, in whole registers.
constexpr int waveletLanes = registerLanes<f32>;

struct WaveletRecord {
    static constexpr bool allocatedHere = true;
    u32 id;
    WaveletChannel low, high;
};

template <u32 identifier, bool inverse>
struct WaveletState : WaveletRecord {
    static constexpr u32 kind = identifier;
    static constexpr bool isSynthesis = inverse;
};

// The record's pointer, its identifier and its consistency, then the pointers to the data.
template <class State, class... Data>
YrkStatus checkWaveletRecord(const State* record, const Data*... data)
{
    const auto isSound = [](const WaveletChannel& c) {
        return c.taps && c.line.room && c.pairs >= 1 && c.delayLen >= 0 && c.delayLen <= c.line.past;
    };
    if (record && record->id == State::kind && !(isSound(record->low) && isSound(record->high)))
        return yrkStsWrongState;
    return checkRecord(record, data...);
}

} // namespace yrk

// clang-format off
struct YrksWTFwdState_32f : yrk::WaveletState<41, yrk::fwd> {};
struct YrksWTFwdState_8u32f : yrk::WaveletState<42, yrk::fwd> {};
struct YrksWTFwdState_8s32f : yrk::WaveletState<43, yrk::fwd> {};
struct YrksWTFwdState_16u32f : yrk::WaveletState<44, yrk::fwd> {};
struct YrksWTFwdState_16s32f : yrk::WaveletState<45, yrk::fwd> {};
struct YrksWTInvState_32f : yrk::WaveletState<50, yrk::inv> {};
struct YrksWTInvState_32f8u : yrk::WaveletState<51, yrk::inv> {};
struct YrksWTInvState_32f8s : yrk::WaveletState<52, yrk::inv> {};
struct YrksWTInvState_32f16u : yrk::WaveletState<53, yrk::inv> {};
struct YrksWTInvState_32f16s : yrk::WaveletState<54, yrk::inv> {};
// clang-format on
