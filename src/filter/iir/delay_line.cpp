// Reading and replacing the state of a filter.
#include "frame/block.h"
#include "frame/convert.h"
#include "record.h"

namespace yrk::iir {

template <class T>
void ownsIIRSetDlyLine(Record<T>& record, const T* values)
{
    if (values) ownsCopy_8u(values, record.pDlyLine, record.order * sizeof(T));
    else ownsZero_8u(record.pDlyLine, record.order * sizeof(T));
}

void ownsIIRSetDlyLine(Record<f64>& record, const s32* values)
{
    if (values) ownsConvert_32s64f(values, record.pDlyLineDF1, 4 * record.numBq);
    else ownsZero_8u(record.pDlyLineDF1, 4 * record.numBq * sizeof(f64));
}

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
    const YrkStatus status = checkState(state, pointers...);
    if (status != yrkStsOk) return status;
    return std::is_same_v<Value, s32> == (state->pDlyLineDF1 != nullptr) ? yrkStsOk : yrkStsWrongState;
}

template <class Value>
YrkStatus getDlyLine(const auto* state, Value* values)
{
    const YrkStatus status = checkDlyLine<Value>(state, values);
    if (status != yrkStsOk) return status;
    if constexpr (std::is_same_v<Value, s32>)
        ownsConvert_64f32s_Sfs(state->pDlyLineDF1, values, 4 * state->numBq, yrkRoundNearestEven, 0);
    else ownsCopy_8u(state->pDlyLine, values, state->order * sizeof(Value));
    return yrkStsOk;
}

template <class Value>
YrkStatus setDlyLine(auto* state, const Value* values)
{
    const YrkStatus status = checkDlyLine<Value>(state);
    if (status == yrkStsOk) ownsIIRSetDlyLine(*state, values);
    return status;
}

} // namespace

YrkStatus yrksIIRGetDlyLine_32f(const YrksIIRState_32f* pState, f32* pDlyLine) { return getDlyLine(pState, pDlyLine); }
YrkStatus yrksIIRGetDlyLine_32fc(const YrksIIRState_32fc* pState, f32c* pDlyLine)
{
    return getDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRGetDlyLine32f_16s(const YrksIIRState32f_16s* pState, f32* pDlyLine)
{
    return getDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRGetDlyLine32fc_16sc(const YrksIIRState32fc_16sc* pState, f32c* pDlyLine)
{
    return getDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRGetDlyLine32s_16s(const YrksIIRState32s_16s* pState, f32* pDlyLine)
{
    return getDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRGetDlyLine32sc_16sc(const YrksIIRState32sc_16sc* pState, f32c* pDlyLine)
{
    return getDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRGetDlyLine_64f(const YrksIIRState_64f* pState, f64* pDlyLine) { return getDlyLine(pState, pDlyLine); }
YrkStatus yrksIIRGetDlyLine_64fc(const YrksIIRState_64fc* pState, f64c* pDlyLine)
{
    return getDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRGetDlyLine64f_32f(const YrksIIRState64f_32f* pState, f64* pDlyLine)
{
    return getDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRGetDlyLine64fc_32fc(const YrksIIRState64fc_32fc* pState, f64c* pDlyLine)
{
    return getDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRGetDlyLine64f_32s(const YrksIIRState64f_32s* pState, f64* pDlyLine)
{
    return getDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRGetDlyLine64f_DF1_32s(const YrksIIRState64f_32s* pState, s32* pDlyLine)
{
    return getDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRGetDlyLine64fc_32sc(const YrksIIRState64fc_32sc* pState, f64c* pDlyLine)
{
    return getDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRGetDlyLine64f_16s(const YrksIIRState64f_16s* pState, f64* pDlyLine)
{
    return getDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRGetDlyLine64fc_16sc(const YrksIIRState64fc_16sc* pState, f64c* pDlyLine)
{
    return getDlyLine(pState, pDlyLine);
}

YrkStatus yrksIIRSetDlyLine_32f(YrksIIRState_32f* pState, const f32* pDlyLine) { return setDlyLine(pState, pDlyLine); }
YrkStatus yrksIIRSetDlyLine_32fc(YrksIIRState_32fc* pState, const f32c* pDlyLine)
{
    return setDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRSetDlyLine32f_16s(YrksIIRState32f_16s* pState, const f32* pDlyLine)
{
    return setDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRSetDlyLine32fc_16sc(YrksIIRState32fc_16sc* pState, const f32c* pDlyLine)
{
    return setDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRSetDlyLine32s_16s(YrksIIRState32s_16s* pState, const f32* pDlyLine)
{
    return setDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRSetDlyLine32sc_16sc(YrksIIRState32sc_16sc* pState, const f32c* pDlyLine)
{
    return setDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRSetDlyLine_64f(YrksIIRState_64f* pState, const f64* pDlyLine) { return setDlyLine(pState, pDlyLine); }
YrkStatus yrksIIRSetDlyLine_64fc(YrksIIRState_64fc* pState, const f64c* pDlyLine)
{
    return setDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRSetDlyLine64f_32f(YrksIIRState64f_32f* pState, const f64* pDlyLine)
{
    return setDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRSetDlyLine64fc_32fc(YrksIIRState64fc_32fc* pState, const f64c* pDlyLine)
{
    return setDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRSetDlyLine64f_32s(YrksIIRState64f_32s* pState, const f64* pDlyLine)
{
    return setDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRSetDlyLine64f_DF1_32s(YrksIIRState64f_32s* pState, const s32* pDlyLine)
{
    return setDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRSetDlyLine64fc_32sc(YrksIIRState64fc_32sc* pState, const f64c* pDlyLine)
{
    return setDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRSetDlyLine64f_16s(YrksIIRState64f_16s* pState, const f64* pDlyLine)
{
    return setDlyLine(pState, pDlyLine);
}
YrkStatus yrksIIRSetDlyLine64fc_16sc(YrksIIRState64fc_16sc* pState, const f64c* pDlyLine)
{
    return setDlyLine(pState, pDlyLine);
}
