// The records of FIR filters, single-rate, multi-rate and stream, and their kinds.
#pragma once

#include "common/record.h"
#include "filter/products.h"
#include "polyphase.h"
#include "yrks/fir.h"

namespace yrk {

template <class T>
struct FFTRecord;

// A record begins at the caller's pointer, rounded up to this.
constexpr int firBoundary = 16;

enum YrkFIRMRMode : s32 { yrkFIRMRDir = 1, yrkFIRMRDec, yrkFIRMRIdx };

// Tap is the type in which the taps are held: f32, f32c, f64, f64c, or s16 and s16c for all integer taps, which are
// fitted into 16 bits. Builders clear the header first, so what a form of record doesn't use is 0.
template <class Tap>
struct FIRRecord {
    u32 idCtx;
    s32 isAlloc;
    s32 tapsLen;
    s32 tapsFactor; // a held integer q stands for q * 2^tapsFactor
    Tap* pTaps;     // reversed: the first meets the oldest sample

    // The last dlyLen samples from dlyIndex on, oldest first. A single-rate record holds them as Tap, a multi-rate one
    // as they came, and from index 0. Streams have none.
    void* pDlyLine;
    s32 dlyLen, dlyIndex;
    void* pWork;

    // Single-rate records.
    s32 dlyRoom;     // samples at pDlyLine: what lies behind the line is scratch
    s32 fftLen;      // below 1 without an FFT image
    s32 numThreads;  // that there are data blocks and work buffers for
    s32 fftWorkSize; // from one thread's work buffer to the next
    const FFTRecord<Part<Tap>>* pFFTSpec;
    Tap* pTapsSpec;
    Tap* pThreadData;
    u8* pFFTWork;

    // Multi-rate records and multi-rate streams.
    s32 upFactor, upPhase, downFactor, downPhase;
    Polyphase<Part<Tap>> polyphase; // not of streams
    u8* pStaging;                   // for pieces of a call that are too large for the stack
    YrkFIRMRMode mrMode;            // of real floating-point taps
    s64 bufLen, bufOutLen;          // these three only tell how outputs round: see tail.h

    YrkRoundMode roundMode; // of the streams of 16-bit samples

    // In front of a single-rate delay line: its last register once more, for filtering single samples.
    Part<Tap>* newest() const { return (Part<Tap>*)pDlyLine - registerLanes<Part<Tap>>; }
    bool isMultiRate() const { return upFactor > 0; }
};

// A kind of filter: the types of its held taps and of its samples, and the identifiers of its forms, 0 where it lacks
// one. Callers know all forms of a kind by one type.
template <class TapType, class DataType, u32 singleRateId, u32 multiRateId, u32 streamId = 0, u32 multiRateStreamId = 0>
struct FIRState : FIRRecord<TapType> {
    using Tap = TapType;
    using Data = DataType;
    static constexpr u32 singleRate = singleRateId, multiRate = multiRateId;
    static constexpr u32 stream = streamId, multiRateStream = multiRateStreamId;

    bool hasDelayLine() const { return this->idCtx == singleRate || this->idCtx == multiRate; }
    bool isStream() const { return stream && (this->idCtx == stream || this->idCtx == multiRateStream); }
};

// Which forms of its kind an operation takes.
enum class Takes { singleRate, withDelayLine, all };

template <Takes takes = Takes::withDelayLine, class State>
YrkStatus checkForm(const State* record, const auto*... data)
{
    if (!record || (!data || ...)) return yrkStsNullPointer;
    const bool taken = takes == Takes::singleRate
                           ? record->idCtx == State::singleRate
                           : record->hasDelayLine() || (takes == Takes::all && record->isStream());
    return taken ? yrkStsOk : yrkStsWrongState;
}

} // namespace yrk

// clang-format off
struct YrksFIRState_32f      : yrk::FIRState<float,   float,   0x46493031, 0x46493033, 0x46493333, 0x46493334> {};
struct YrksFIRState32f_16s   : yrk::FIRState<float,   int16_t, 0x46493035, 0x46493037> {};
struct YrksFIRState_32fc     : yrk::FIRState<Yrk32fc, Yrk32fc, 0x46493032, 0x46493034> {};
struct YrksFIRState32fc_16sc : yrk::FIRState<Yrk32fc, Yrk16sc, 0x46493036, 0x46493038> {};
struct YrksFIRState_64f      : yrk::FIRState<double,  double,  0x46493133, 0x46493135> {};
struct YrksFIRState64f_32f   : yrk::FIRState<double,  float,   0x46493137, 0x46493139> {};
struct YrksFIRState64f_32s   : yrk::FIRState<double,  int32_t, 0x46493231, 0x46493233> {};
struct YrksFIRState64f_16s   : yrk::FIRState<double,  int16_t, 0x46493235, 0x46493237> {};
struct YrksFIRState_64fc     : yrk::FIRState<Yrk64fc, Yrk64fc, 0x46493134, 0x46493136> {};
struct YrksFIRState64fc_32fc : yrk::FIRState<Yrk64fc, Yrk32fc, 0x46493138, 0x46493230> {};
struct YrksFIRState64fc_32sc : yrk::FIRState<Yrk64fc, Yrk32sc, 0x46493232, 0x46493234> {};
struct YrksFIRState64fc_16sc : yrk::FIRState<Yrk64fc, Yrk16sc, 0x46493236, 0x46493238> {};
struct YrksFIRState_16s      : yrk::FIRState<int16_t, int16_t, 0x46493239, 0x46493330, 0x46493331, 0x46493332> {};
struct YrksFIRState32s_16s   : yrk::FIRState<int16_t, int16_t, 0x46493039, 0x46493131> {};
struct YrksFIRState32sc_16sc : yrk::FIRState<Yrk16sc, Yrk16sc, 0x46493130, 0x46493132> {};
// clang-format on

namespace yrk {

using FIR_32f = YrksFIRState_32f;
using FIR32f_16s = YrksFIRState32f_16s;
using FIR_32fc = YrksFIRState_32fc;
using FIR32fc_16sc = YrksFIRState32fc_16sc;
using FIR_64f = YrksFIRState_64f;
using FIR64f_32f = YrksFIRState64f_32f;
using FIR64f_32s = YrksFIRState64f_32s;
using FIR64f_16s = YrksFIRState64f_16s;
using FIR_64fc = YrksFIRState_64fc;
using FIR64fc_32fc = YrksFIRState64fc_32fc;
using FIR64fc_32sc = YrksFIRState64fc_32sc;
using FIR64fc_16sc = YrksFIRState64fc_16sc;
using FIR_16s = YrksFIRState_16s;
using FIR32s_16s = YrksFIRState32s_16s;
using FIR32sc_16sc = YrksFIRState32sc_16sc;

} // namespace yrk
