// Reading and replacing the state of a filter.
#include "frame/block.h"
#include "record.h"

namespace yrk::iir {

// Null values zero the state instead of failing. A cascade keeps two values per section, at
// pDlyLine + 2 * section, so order has to cover 2 * numBq values for the whole state to be
// replaced.
template <class T>
void ownsIIRSetDlyLine(Record<T>& record, const T* values)
{
    if (values) ownsCopy_8u(values, record.pDlyLine, record.order * sizeof(T));
    else ownsZero_8u(record.pDlyLine, record.order * sizeof(T));
}

// The pointer's type picks this overload, as T can't be both f64 and s32 in the template above.
// Each section has four values, x[n-2], x[n-1], y[n-2] and y[n-1], in the order in which
// cascade.cpp stores them.
void ownsIIRSetDlyLine(Record<f64>& record, const s32* values)
{
    // The conversion counts values and the zeroing counts bytes: three sections make 12 values, or
    // 96 bytes. Every 32-bit integer has an exact f64, so nothing is rounded on the way in.
    if (values) yrksConvert_32s64f(values, record.pDlyLineDF1, 4 * record.numBq);
    else ownsZero_8u(record.pDlyLineDF1, 4 * record.numBq * sizeof(f64));
}

// The template's body is in this source file, so other files need these instantiations to link
// against. The s32 overload is a plain function and needs none.
template void ownsIIRSetDlyLine(Record<f32>&, const f32*);
template void ownsIIRSetDlyLine(Record<f32c>&, const f32c*);
template void ownsIIRSetDlyLine(Record<f64>&, const f64*);
template void ownsIIRSetDlyLine(Record<f64c>&, const f64c*);

} // namespace yrk::iir

using namespace yrk;
using namespace yrk::iir;

namespace {

// The state of direct form I with 64f taps is passed as integers, and no other is.
template <class Value>
YrkStatus checkDlyLine(const auto* state, const auto*... pointers)
{
    // The state has to pass before pDlyLineDF1 is read through it.
    const YrkStatus status = checkState(state, pointers...);
    if (status != yrkStsOk) return status;
    // An f64 buffer with a state that has pDlyLineDF1 compares false with true and gets
    // yrkStsWrongState, and so does an s32 buffer with a state that lacks it.
    return std::is_same_v<Value, s32> == (state->pDlyLineDF1 != nullptr) ? yrkStsOk : yrkStsWrongState;
}

// Value comes from the buffer alone and the copy goes by bytes, so the entry points must pair each
// state with the element type of its pDlyLine.
template <class Value>
YrkStatus getDlyLine(const auto* state, Value* values)
{
    const YrkStatus status = checkDlyLine<Value>(state, values);
    if (status != yrkStsOk) return status;
    // Rounding drops the fraction: 2.5 is read as 2 and 3.5 as 4, so setting what was read need
    // not restore the state exactly.
    if constexpr (std::is_same_v<Value, s32>)
        yrksConvert_64f32s_Sfs(state->pDlyLineDF1, values, 4 * state->numBq, yrkRoundNearestEven, 0);
    else ownsCopy_8u(state->pDlyLine, values, state->order * sizeof(Value));
    return yrkStsOk;
}

template <class Value>
YrkStatus setDlyLine(auto* state, const Value* values)
{
    // values stays out of the check because null is a valid request to zero the state.
    const YrkStatus status = checkDlyLine<Value>(state);
    if (status == yrkStsOk) ownsIIRSetDlyLine(*state, values);
    return status;
}

} // namespace

// clang-format off
YrkStatus yrksIIRGetDlyLine_32f(const IIR_32f* rec, f32* line)            { return getDlyLine(rec, line); }
YrkStatus yrksIIRGetDlyLine_32fc(const IIR_32fc* rec, f32c* line)         { return getDlyLine(rec, line); }
YrkStatus yrksIIRGetDlyLine32f_16s(const IIR32f_16s* rec, f32* line)      { return getDlyLine(rec, line); }
YrkStatus yrksIIRGetDlyLine32fc_16sc(const IIR32fc_16sc* rec, f32c* line) { return getDlyLine(rec, line); }
YrkStatus yrksIIRGetDlyLine32s_16s(const IIR32s_16s* rec, f32* line)      { return getDlyLine(rec, line); }
YrkStatus yrksIIRGetDlyLine32sc_16sc(const IIR32sc_16sc* rec, f32c* line) { return getDlyLine(rec, line); }
YrkStatus yrksIIRGetDlyLine_64f(const IIR_64f* rec, f64* line)            { return getDlyLine(rec, line); }
YrkStatus yrksIIRGetDlyLine_64fc(const IIR_64fc* rec, f64c* line)         { return getDlyLine(rec, line); }
YrkStatus yrksIIRGetDlyLine64f_32f(const IIR64f_32f* rec, f64* line)      { return getDlyLine(rec, line); }
YrkStatus yrksIIRGetDlyLine64fc_32fc(const IIR64fc_32fc* rec, f64c* line) { return getDlyLine(rec, line); }
YrkStatus yrksIIRGetDlyLine64f_32s(const IIR64f_32s* rec, f64* line)      { return getDlyLine(rec, line); }
// The record type is the same as for the function above, so only the check at run time tells the
// two forms apart.
YrkStatus yrksIIRGetDlyLine64f_DF1_32s(const IIR64f_32s* rec, s32* line)  { return getDlyLine(rec, line); }
YrkStatus yrksIIRGetDlyLine64fc_32sc(const IIR64fc_32sc* rec, f64c* line) { return getDlyLine(rec, line); }
YrkStatus yrksIIRGetDlyLine64f_16s(const IIR64f_16s* rec, f64* line)      { return getDlyLine(rec, line); }
YrkStatus yrksIIRGetDlyLine64fc_16sc(const IIR64fc_16sc* rec, f64c* line) { return getDlyLine(rec, line); }

// Unlike in the getters, a line whose type doesn't fit the record fails to compile, because both
// must give the same T; s32 with an f64 record is the one other pairing.
YrkStatus yrksIIRSetDlyLine_32f(IIR_32f* rec, const f32* line)            { return setDlyLine(rec, line); }
YrkStatus yrksIIRSetDlyLine_32fc(IIR_32fc* rec, const f32c* line)         { return setDlyLine(rec, line); }
YrkStatus yrksIIRSetDlyLine32f_16s(IIR32f_16s* rec, const f32* line)      { return setDlyLine(rec, line); }
YrkStatus yrksIIRSetDlyLine32fc_16sc(IIR32fc_16sc* rec, const f32c* line) { return setDlyLine(rec, line); }
YrkStatus yrksIIRSetDlyLine32s_16s(IIR32s_16s* rec, const f32* line)      { return setDlyLine(rec, line); }
YrkStatus yrksIIRSetDlyLine32sc_16sc(IIR32sc_16sc* rec, const f32c* line) { return setDlyLine(rec, line); }
YrkStatus yrksIIRSetDlyLine_64f(IIR_64f* rec, const f64* line)            { return setDlyLine(rec, line); }
YrkStatus yrksIIRSetDlyLine_64fc(IIR_64fc* rec, const f64c* line)         { return setDlyLine(rec, line); }
YrkStatus yrksIIRSetDlyLine64f_32f(IIR64f_32f* rec, const f64* line)      { return setDlyLine(rec, line); }
YrkStatus yrksIIRSetDlyLine64fc_32fc(IIR64fc_32fc* rec, const f64c* line) { return setDlyLine(rec, line); }
YrkStatus yrksIIRSetDlyLine64f_32s(IIR64f_32s* rec, const f64* line)      { return setDlyLine(rec, line); }
// Even a null line keeps its type here, which sends the reset to pDlyLineDF1.
YrkStatus yrksIIRSetDlyLine64f_DF1_32s(IIR64f_32s* rec, const s32* line)  { return setDlyLine(rec, line); }
YrkStatus yrksIIRSetDlyLine64fc_32sc(IIR64fc_32sc* rec, const f64c* line) { return setDlyLine(rec, line); }
YrkStatus yrksIIRSetDlyLine64f_16s(IIR64f_16s* rec, const f64* line)      { return setDlyLine(rec, line); }
YrkStatus yrksIIRSetDlyLine64fc_16sc(IIR64fc_16sc* rec, const f64c* line) { return setDlyLine(rec, line); }
