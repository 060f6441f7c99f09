// Records begin, in the caller's memory or in a block of their own, and end.
#include "integer_taps.h"

using namespace yrk;
using namespace yrk::iir;

namespace {

// In the buffer, or without one in a block that is allocated for it.
template <class State, class T, class Delay>
YrkStatus ownsIIRInit(Form form, State** state, const T* taps, int count, const Delay* dlyLine, u8* buffer, int size)
{
    Scratch own(buffer ? 0 : size);
    if (!own) return yrkStsNoMemory;
    Record<T>& record = *layOutRecord<T>(State::kind(form), count, buffer ? alignUp(buffer) : own.bytes());
    record.isAlloc = !buffer;
    ownsIIRSetDlyLine(record, dlyLine);
    const YrkStatus status = ownsIIRSetTaps(taps, record);
    if (status == yrkStsOk) own.keep();
    else record.id = 0;
    *state = status == yrkStsOk || buffer ? (State*)&record : nullptr;
    return status;
}

template <class State, class Given, class Delay>
YrkStatus make(Form form, State** state, const Given* taps, int count, const Delay* dlyLine, u8* buffer, int tapsFactor)
{
    using T = typename State::Tap;
    if (!state || !taps) return yrkStsNullPointer;
    const int size = ownsIIRGetStateSize<T>(State::kind(form), count);
    if (size == 0) return yrkStsBadFilterOrder;
    const auto from = [=](const T* floats) { return ownsIIRInit(form, state, floats, count, dlyLine, buffer, size); };
    if constexpr (std::is_same_v<Given, T>) return from(taps);
    else return withFloatTaps(taps, form, count, tapsFactor, from);
}

YrkStatus init(Form form, auto** state, auto* taps, int count, auto* dlyLine, u8* buffer, int tapsFactor = 0)
{
    return buffer ? make(form, state, taps, count, dlyLine, buffer, tapsFactor) : yrkStsNullPointer;
}

YrkStatus initAlloc(Form form, auto** state, auto* taps, int count, auto* dlyLine, int tapsFactor = 0)
{
    return make(form, state, taps, count, dlyLine, nullptr, tapsFactor);
}

YrkStatus release(auto* state)
{
    const YrkStatus status = checkState(state);
    if (status == yrkStsOk && state->isAlloc) yrkFree(state);
    return status;
}

} // namespace

YrkStatus yrksIIRInit_32f(YrksIIRState_32f** ppState, const f32* pTaps, int count, const f32* pDlyLine, u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit_BiQuad_32f(YrksIIRState_32f** ppState, const f32* pTaps, int count, const f32* pDlyLine, u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit_BiQuad_DF1_32f(YrksIIRState_32f** ppState, const f32* pTaps, int count, const f32* pDlyLine,
                                     u8* pBuf)
{
    return init(biquadsDF1, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit32f_16s(YrksIIRState32f_16s** ppState, const f32* pTaps, int count, const f32* pDlyLine, u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit32f_BiQuad_16s(YrksIIRState32f_16s** ppState, const f32* pTaps, int count, const f32* pDlyLine,
                                    u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit32s_16s(YrksIIRState32s_16s** ppState, const s32* pTaps, int count, int tapsFactor,
                             const f32* pDlyLine, u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf, tapsFactor);
}
YrkStatus yrksIIRInit32s_16s32f(YrksIIRState32s_16s** ppState, const f32* pTaps, int count, const f32* pDlyLine,
                                u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit32s_BiQuad_16s(YrksIIRState32s_16s** ppState, const s32* pTaps, int count, int tapsFactor,
                                    const f32* pDlyLine, u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf, tapsFactor);
}
YrkStatus yrksIIRInit32s_BiQuad_16s32f(YrksIIRState32s_16s** ppState, const f32* pTaps, int count, const f32* pDlyLine,
                                       u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit_32fc(YrksIIRState_32fc** ppState, const f32c* pTaps, int count, const f32c* pDlyLine, u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit_BiQuad_32fc(YrksIIRState_32fc** ppState, const f32c* pTaps, int count, const f32c* pDlyLine,
                                  u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit32fc_16sc(YrksIIRState32fc_16sc** ppState, const f32c* pTaps, int count, const f32c* pDlyLine,
                               u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit32fc_BiQuad_16sc(YrksIIRState32fc_16sc** ppState, const f32c* pTaps, int count,
                                      const f32c* pDlyLine, u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit32sc_16sc(YrksIIRState32sc_16sc** ppState, const s32c* pTaps, int count, int tapsFactor,
                               const f32c* pDlyLine, u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf, tapsFactor);
}
YrkStatus yrksIIRInit32sc_16sc32fc(YrksIIRState32sc_16sc** ppState, const f32c* pTaps, int count, const f32c* pDlyLine,
                                   u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit32sc_BiQuad_16sc(YrksIIRState32sc_16sc** ppState, const s32c* pTaps, int count, int tapsFactor,
                                      const f32c* pDlyLine, u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf, tapsFactor);
}
YrkStatus yrksIIRInit32sc_BiQuad_16sc32fc(YrksIIRState32sc_16sc** ppState, const f32c* pTaps, int count,
                                          const f32c* pDlyLine, u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit_64f(YrksIIRState_64f** ppState, const f64* pTaps, int count, const f64* pDlyLine, u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit_BiQuad_64f(YrksIIRState_64f** ppState, const f64* pTaps, int count, const f64* pDlyLine, u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit64f_32f(YrksIIRState64f_32f** ppState, const f64* pTaps, int count, const f64* pDlyLine, u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit64f_BiQuad_32f(YrksIIRState64f_32f** ppState, const f64* pTaps, int count, const f64* pDlyLine,
                                    u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit64f_32s(YrksIIRState64f_32s** ppState, const f64* pTaps, int count, const f64* pDlyLine, u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit64f_BiQuad_32s(YrksIIRState64f_32s** ppState, const f64* pTaps, int count, const f64* pDlyLine,
                                    u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit64f_BiQuad_DF1_32s(YrksIIRState64f_32s** ppState, const f64* pTaps, int count, const s32* pDlyLine,
                                        u8* pBuf)
{
    return init(biquadsDF1, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit64f_16s(YrksIIRState64f_16s** ppState, const f64* pTaps, int count, const f64* pDlyLine, u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit64f_BiQuad_16s(YrksIIRState64f_16s** ppState, const f64* pTaps, int count, const f64* pDlyLine,
                                    u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit_64fc(YrksIIRState_64fc** ppState, const f64c* pTaps, int count, const f64c* pDlyLine, u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit_BiQuad_64fc(YrksIIRState_64fc** ppState, const f64c* pTaps, int count, const f64c* pDlyLine,
                                  u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit64fc_32fc(YrksIIRState64fc_32fc** ppState, const f64c* pTaps, int count, const f64c* pDlyLine,
                               u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit64fc_BiQuad_32fc(YrksIIRState64fc_32fc** ppState, const f64c* pTaps, int count,
                                      const f64c* pDlyLine, u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit64fc_32sc(YrksIIRState64fc_32sc** ppState, const f64c* pTaps, int count, const f64c* pDlyLine,
                               u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit64fc_BiQuad_32sc(YrksIIRState64fc_32sc** ppState, const f64c* pTaps, int count,
                                      const f64c* pDlyLine, u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit64fc_16sc(YrksIIRState64fc_16sc** ppState, const f64c* pTaps, int count, const f64c* pDlyLine,
                               u8* pBuf)
{
    return init(arbitraryOrder, ppState, pTaps, count, pDlyLine, pBuf);
}
YrkStatus yrksIIRInit64fc_BiQuad_16sc(YrksIIRState64fc_16sc** ppState, const f64c* pTaps, int count,
                                      const f64c* pDlyLine, u8* pBuf)
{
    return init(biquads, ppState, pTaps, count, pDlyLine, pBuf);
}

YrkStatus yrksIIRInitAlloc_32f(YrksIIRState_32f** ppState, const f32* pTaps, int count, const f32* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc_BiQuad_32f(YrksIIRState_32f** ppState, const f32* pTaps, int count, const f32* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc_BiQuad_DF1_32f(YrksIIRState_32f** ppState, const f32* pTaps, int count, const f32* pDlyLine)
{
    return initAlloc(biquadsDF1, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc32f_16s(YrksIIRState32f_16s** ppState, const f32* pTaps, int count, const f32* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc32f_BiQuad_16s(YrksIIRState32f_16s** ppState, const f32* pTaps, int count,
                                         const f32* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc32s_16s(YrksIIRState32s_16s** ppState, const s32* pTaps, int count, int tapsFactor,
                                  const f32* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine, tapsFactor);
}
YrkStatus yrksIIRInitAlloc32s_16s32f(YrksIIRState32s_16s** ppState, const f32* pTaps, int count, const f32* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc32s_BiQuad_16s(YrksIIRState32s_16s** ppState, const s32* pTaps, int count, int tapsFactor,
                                         const f32* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine, tapsFactor);
}
YrkStatus yrksIIRInitAlloc32s_BiQuad_16s32f(YrksIIRState32s_16s** ppState, const f32* pTaps, int count,
                                            const f32* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc_32fc(YrksIIRState_32fc** ppState, const f32c* pTaps, int count, const f32c* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc_BiQuad_32fc(YrksIIRState_32fc** ppState, const f32c* pTaps, int count, const f32c* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc32fc_16sc(YrksIIRState32fc_16sc** ppState, const f32c* pTaps, int count, const f32c* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc32fc_BiQuad_16sc(YrksIIRState32fc_16sc** ppState, const f32c* pTaps, int count,
                                           const f32c* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc32sc_16sc(YrksIIRState32sc_16sc** ppState, const s32c* pTaps, int count, int tapsFactor,
                                    const f32c* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine, tapsFactor);
}
YrkStatus yrksIIRInitAlloc32sc_16sc32fc(YrksIIRState32sc_16sc** ppState, const f32c* pTaps, int count,
                                        const f32c* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc32sc_BiQuad_16sc(YrksIIRState32sc_16sc** ppState, const s32c* pTaps, int count,
                                           int tapsFactor, const f32c* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine, tapsFactor);
}
YrkStatus yrksIIRInitAlloc32sc_BiQuad_16sc32fc(YrksIIRState32sc_16sc** ppState, const f32c* pTaps, int count,
                                               const f32c* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc_64f(YrksIIRState_64f** ppState, const f64* pTaps, int count, const f64* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc_BiQuad_64f(YrksIIRState_64f** ppState, const f64* pTaps, int count, const f64* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc64f_32f(YrksIIRState64f_32f** ppState, const f64* pTaps, int count, const f64* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc64f_BiQuad_32f(YrksIIRState64f_32f** ppState, const f64* pTaps, int count,
                                         const f64* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc64f_32s(YrksIIRState64f_32s** ppState, const f64* pTaps, int count, const f64* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc64f_BiQuad_32s(YrksIIRState64f_32s** ppState, const f64* pTaps, int count,
                                         const f64* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc64f_BiQuad_DF1_32s(YrksIIRState64f_32s** ppState, const f64* pTaps, int count,
                                             const s32* pDlyLine)
{
    return initAlloc(biquadsDF1, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc64f_16s(YrksIIRState64f_16s** ppState, const f64* pTaps, int count, const f64* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc64f_BiQuad_16s(YrksIIRState64f_16s** ppState, const f64* pTaps, int count,
                                         const f64* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc_64fc(YrksIIRState_64fc** ppState, const f64c* pTaps, int count, const f64c* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc_BiQuad_64fc(YrksIIRState_64fc** ppState, const f64c* pTaps, int count, const f64c* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc64fc_32fc(YrksIIRState64fc_32fc** ppState, const f64c* pTaps, int count, const f64c* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc64fc_BiQuad_32fc(YrksIIRState64fc_32fc** ppState, const f64c* pTaps, int count,
                                           const f64c* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc64fc_32sc(YrksIIRState64fc_32sc** ppState, const f64c* pTaps, int count, const f64c* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc64fc_BiQuad_32sc(YrksIIRState64fc_32sc** ppState, const f64c* pTaps, int count,
                                           const f64c* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc64fc_16sc(YrksIIRState64fc_16sc** ppState, const f64c* pTaps, int count, const f64c* pDlyLine)
{
    return initAlloc(arbitraryOrder, ppState, pTaps, count, pDlyLine);
}
YrkStatus yrksIIRInitAlloc64fc_BiQuad_16sc(YrksIIRState64fc_16sc** ppState, const f64c* pTaps, int count,
                                           const f64c* pDlyLine)
{
    return initAlloc(biquads, ppState, pTaps, count, pDlyLine);
}

YrkStatus yrksIIRFree_32f(YrksIIRState_32f* pState) { return release(pState); }
YrkStatus yrksIIRFree_32fc(YrksIIRState_32fc* pState) { return release(pState); }
YrkStatus yrksIIRFree32f_16s(YrksIIRState32f_16s* pState) { return release(pState); }
YrkStatus yrksIIRFree32fc_16sc(YrksIIRState32fc_16sc* pState) { return release(pState); }
YrkStatus yrksIIRFree32s_16s(YrksIIRState32s_16s* pState) { return release(pState); }
YrkStatus yrksIIRFree32sc_16sc(YrksIIRState32sc_16sc* pState) { return release(pState); }
YrkStatus yrksIIRFree_64f(YrksIIRState_64f* pState) { return release(pState); }
YrkStatus yrksIIRFree_64fc(YrksIIRState_64fc* pState) { return release(pState); }
YrkStatus yrksIIRFree64f_32f(YrksIIRState64f_32f* pState) { return release(pState); }
YrkStatus yrksIIRFree64fc_32fc(YrksIIRState64fc_32fc* pState) { return release(pState); }
YrkStatus yrksIIRFree64f_32s(YrksIIRState64f_32s* pState) { return release(pState); }
YrkStatus yrksIIRFree64fc_32sc(YrksIIRState64fc_32sc* pState) { return release(pState); }
YrkStatus yrksIIRFree64f_16s(YrksIIRState64f_16s* pState) { return release(pState); }
YrkStatus yrksIIRFree64fc_16sc(YrksIIRState64fc_16sc* pState) { return release(pState); }
