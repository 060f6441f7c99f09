// One sample through a record.
#include "steps.h"

using namespace yrk;
using namespace yrk::iir;

namespace {

template <class State, class Sample>
[[gnu::flatten]] YrkStatus filterOne(Sample src, Sample* dst, State* state, int scaleFactor = 0)
{
    using T = typename State::Tap;
    if (!state || !dst) return yrkStsNullPointer;
    T x = widenedSample<T>(src);
    if (state->is(arbitraryOrder)) {
        x = ownsIIROne(x, state->pTaps, state->order, state->pDlyLine);
    } else if (state->is(biquads)) {
        for (int s = 0; s < state->numBq; ++s) x = ownsIIROne_BiQuad(x, sectionOf(*state, s), state->pDlyLine + 2 * s);
    } else {
        return yrkStsWrongState;
    }
    storeOutput(outputStage<T, Sample>(scaleFactor), x, dst);
    return yrkStsOk;
}

} // namespace

YrkStatus yrksIIROne_32f(f32 src, f32* pDstVal, YrksIIRState_32f* pState) { return filterOne(src, pDstVal, pState); }
YrkStatus yrksIIROne_32fc(f32c src, f32c* pDstVal, YrksIIRState_32fc* pState)
{
    return filterOne(src, pDstVal, pState);
}
YrkStatus yrksIIROne32f_16s_Sfs(s16 src, s16* pDstVal, YrksIIRState32f_16s* pState, int scaleFactor)
{
    return filterOne(src, pDstVal, pState, scaleFactor);
}
YrkStatus yrksIIROne32s_16s_Sfs(s16 src, s16* pDstVal, YrksIIRState32s_16s* pState, int scaleFactor)
{
    return filterOne(src, pDstVal, pState, scaleFactor);
}
YrkStatus yrksIIROne32fc_16sc_Sfs(s16c src, s16c* pDstVal, YrksIIRState32fc_16sc* pState, int scaleFactor)
{
    return filterOne(src, pDstVal, pState, scaleFactor);
}
YrkStatus yrksIIROne32sc_16sc_Sfs(s16c src, s16c* pDstVal, YrksIIRState32sc_16sc* pState, int scaleFactor)
{
    return filterOne(src, pDstVal, pState, scaleFactor);
}
YrkStatus yrksIIROne_64f(f64 src, f64* pDstVal, YrksIIRState_64f* pState) { return filterOne(src, pDstVal, pState); }
YrkStatus yrksIIROne_64fc(f64c src, f64c* pDstVal, YrksIIRState_64fc* pState)
{
    return filterOne(src, pDstVal, pState);
}
YrkStatus yrksIIROne64f_32f(f32 src, f32* pDstVal, YrksIIRState64f_32f* pState)
{
    return filterOne(src, pDstVal, pState);
}
YrkStatus yrksIIROne64f_32s_Sfs(s32 src, s32* pDstVal, YrksIIRState64f_32s* pState, int scaleFactor)
{
    return filterOne(src, pDstVal, pState, scaleFactor);
}
YrkStatus yrksIIROne64f_16s_Sfs(s16 src, s16* pDstVal, YrksIIRState64f_16s* pState, int scaleFactor)
{
    return filterOne(src, pDstVal, pState, scaleFactor);
}
YrkStatus yrksIIROne64fc_32fc(f32c src, f32c* pDstVal, YrksIIRState64fc_32fc* pState)
{
    return filterOne(src, pDstVal, pState);
}
YrkStatus yrksIIROne64fc_32sc_Sfs(s32c src, s32c* pDstVal, YrksIIRState64fc_32sc* pState, int scaleFactor)
{
    return filterOne(src, pDstVal, pState, scaleFactor);
}
YrkStatus yrksIIROne64fc_16sc_Sfs(s16c src, s16c* pDstVal, YrksIIRState64fc_16sc* pState, int scaleFactor)
{
    return filterOne(src, pDstVal, pState, scaleFactor);
}
