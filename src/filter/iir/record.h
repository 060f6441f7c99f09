// The record of an IIR filter. What it holds depends on the type of the taps and on the form of the filter; the type
// of the samples only decides how they get in and out.
#pragma once

#include "common/record.h"
#include "yrks/iir.h"

namespace yrk::iir {

// Signals are filtered in chunks of at most so many samples. Where a chunk begins decides the last bits of its outputs.
constexpr int chunkLength = 1024;

enum Form : u8 { arbitraryOrder, biquads, biquadsDF1 };

struct Kind {
    u32 id;
    Form form;
    bool converts; // the samples are of another type than the taps
};

template <class T>
struct Record {
    u32 id;
    Form form;
    bool perSample; // the poles lie too near the circle for rounded look-ahead coefficients
    T* pTaps;       // divided by a0: b0..bN, a1..aN, or a Section after the other
    T* pDlyLine;    // of arbitrary order, with a zero behind it
    int order;      // the values in the delay line
    T* pNumBlock;
    T* pFbBlock;
    int numBq;
    T* pSecBlock; // only keeps its room: single samples are filtered straight from pTaps
    T* pWork;
    T* pConv; // a chunk in the type of the taps
    int isAlloc;
    f64* pDlyLineDF1; // with 64f taps the state of direct form I, from which each call derives pDlyLine
};
static_assert(sizeof(Record<f32>) == 96);

template <class T>
struct Section {
    T b0, b1, b2, a1, a2;
};

template <class T>
Section<T> sectionOf(const Record<T>& record, int s)
{
    const T* taps = record.pTaps + 5 * s;
    return {taps[0], taps[1], taps[2], taps[3], taps[4]};
}

// --- The blocks: taps and look-ahead coefficients as vector registers load them --------------------------------------

// The recursion resolves a group of so many outputs in a step.
template <class T>
constexpr int groupLength = std::is_same_v<T, f64c> ? 2 : 4;

// The numerator block has a row for each tap. The feedback block has one for each past output, with its weights in a
// group, then a tail with those of the group's own numerator sums. Lengths count elements.
template <class T>
struct Blocks {
    static constexpr int tapRow = sizeof(Part<T>) == 8 ? 2 : isComplex<T> ? 8 : 4;
    static constexpr int feedbackRow = isComplex<T> ? 8 : 4;
    static constexpr int tailRows = groupLength<T> == 4 ? 3 : 0;

    static constexpr s64 numerator(s64 order) { return (order + 1) * tapRow; }
    static constexpr s64 feedback(s64 order) { return (order + tailRows) * feedbackRow; }
};

// --- The types that callers know -------------------------------------------------------------------------------------

template <class T, class S, u32 arbitraryOrderId, u32 biquadsId, u32 biquadsDF1Id = 0>
struct State : Record<T> {
    using Tap = T;
    using Sample = S;

    static constexpr Kind kind(Form form)
    {
        const u32 ids[] = {arbitraryOrderId, biquadsId, biquadsDF1Id};
        return {ids[form], form, !std::is_same_v<T, S>};
    }
    bool is(Form form) const { return kind(form).id != 0 && this->id == kind(form).id; }
    bool isValid() const { return is(arbitraryOrder) || is(biquads) || is(biquadsDF1); }
};

// Pointers first, then the identifier.
YrkStatus checkState(const auto* state, const auto*... pointers)
{
    if (!state || (!pointers || ...)) return yrkStsNullPointer;
    return state->isValid() ? yrkStsOk : yrkStsWrongState;
}

// --- Making a record -------------------------------------------------------------------------------------------------

// The bytes of a record at any address; 0 if count is below 1, or so large that an int can't tell them.
template <class T>
int ownsIIRGetStateSize(Kind kind, int count);

// Lays out a record without taps or delay line, in a block that lies on a boundary.
template <class T>
Record<T>* layOutRecord(Kind kind, int count, void* block);

// Taps as the caller gives them. A record whose taps are refused stays as it was.
template <class T>
YrkStatus ownsIIRSetTaps(const T* taps, Record<T>& record);

// The stateless 16-bit cascade factors one of its look-ahead coefficients, which rounds otherwise.
enum class LookAhead { termByTerm, factored };

// Derives the blocks and perSample from pTaps.
template <class T>
void buildBlocks(Record<T>& record, LookAhead rule = LookAhead::termByTerm);

// From the caller's values, or zeros.
template <class T>
void ownsIIRSetDlyLine(Record<T>& record, const T* values);
void ownsIIRSetDlyLine(Record<f64>& record, const s32* values);

} // namespace yrk::iir

// clang-format off
struct YrksIIRState_32f      : yrk::iir::State<float,   float,   0x49493031, 0x49493032, 0x49493239> {};
struct YrksIIRState_32fc     : yrk::iir::State<Yrk32fc, Yrk32fc, 0x49493033, 0x49493034> {};
struct YrksIIRState32f_16s   : yrk::iir::State<float,   int16_t, 0x49493035, 0x49493036> {};
struct YrksIIRState32fc_16sc : yrk::iir::State<Yrk32fc, Yrk16sc, 0x49493037, 0x49493038> {};
struct YrksIIRState32s_16s   : yrk::iir::State<float,   int16_t, 0x49493039, 0x49493130> {};
struct YrksIIRState32sc_16sc : yrk::iir::State<Yrk32fc, Yrk16sc, 0x49493131, 0x49493132> {};
struct YrksIIRState_64f      : yrk::iir::State<double,  double,  0x49493133, 0x49493134> {};
struct YrksIIRState_64fc     : yrk::iir::State<Yrk64fc, Yrk64fc, 0x49493135, 0x49493136> {};
struct YrksIIRState64f_32f   : yrk::iir::State<double,  float,   0x49493137, 0x49493138> {};
struct YrksIIRState64fc_32fc : yrk::iir::State<Yrk64fc, Yrk32fc, 0x49493139, 0x49493230> {};
struct YrksIIRState64f_32s   : yrk::iir::State<double,  int32_t, 0x49493231, 0x49493232, 0x49493330> {};
struct YrksIIRState64fc_32sc : yrk::iir::State<Yrk64fc, Yrk32sc, 0x49493233, 0x49493234> {};
struct YrksIIRState64f_16s   : yrk::iir::State<double,  int16_t, 0x49493235, 0x49493236> {};
struct YrksIIRState64fc_16sc : yrk::iir::State<Yrk64fc, Yrk16sc, 0x49493237, 0x49493238> {};
// clang-format on

namespace yrk::iir {

using IIR_32f = YrksIIRState_32f;
using IIR_32fc = YrksIIRState_32fc;
using IIR32f_16s = YrksIIRState32f_16s;
using IIR32fc_16sc = YrksIIRState32fc_16sc;
using IIR32s_16s = YrksIIRState32s_16s;
using IIR32sc_16sc = YrksIIRState32sc_16sc;
using IIR_64f = YrksIIRState_64f;
using IIR_64fc = YrksIIRState_64fc;
using IIR64f_32f = YrksIIRState64f_32f;
using IIR64fc_32fc = YrksIIRState64fc_32fc;
using IIR64f_32s = YrksIIRState64f_32s;
using IIR64fc_32sc = YrksIIRState64fc_32sc;
using IIR64f_16s = YrksIIRState64f_16s;
using IIR64fc_16sc = YrksIIRState64fc_16sc;

// One kind resolves eight outputs in a step at order 2, straight from the inputs: rows of eight weights, one for each
// of ten inputs and two past outputs, stand in the place of its feedback block.
constexpr int order2BlockLength = 120;
inline bool hasOrder2Block(u32 id, int order) { return id == IIR_32f::kind(arbitraryOrder).id && order == 2; }

} // namespace yrk::iir
