// One sample through a record.
#include "steps.h"

using namespace yrk;
using namespace yrk::iir;

namespace {

// The record computes in T, so src is widened on entry and the result is converted back only at
// the end, not between the sections of a cascade.
template <class State, class Sample>
[[gnu::flatten]] YrkStatus filterOne(Sample src, Sample* dst, State* state, int scaleFactor = 0)
{
    using T = typename State::Tap;
    if (!state || !dst) return yrkStsNullPointer;
    T x = as<T>(src);
    if (state->is(arbitraryOrder)) {
        x = ownsIIROne(x, state->pTaps, state->order, state->pDlyLine);
    } else if (state->is(biquads)) {
        // Each section's output is the next one's input. The section at s = 2 has its taps from
        // index 10 on and its two delay values from index 4 on.
        for (int s = 0; s < state->numBq; ++s) x = ownsIIROne_BiQuad(x, sectionOf(*state, s), state->pDlyLine + 2 * s);
    } else {
        return yrkStsWrongState;
    }
    storeOutput(outputStage<T, Sample>(scaleFactor), x, dst);
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksIIROne_32f(f32 src, f32* dst, IIR_32f* rec)                         { return filterOne(src, dst, rec); }
YrkStatus yrksIIROne_32fc(f32c src, f32c* dst, IIR_32fc* rec)                     { return filterOne(src, dst, rec); }
YrkStatus yrksIIROne32f_16s_Sfs(s16 src, s16* dst, IIR32f_16s* rec, int sf)       { return filterOne(src, dst, rec, sf); }
// Differs from yrksIIROne32f_16s_Sfs only in the ids it accepts, since both records hold f32 taps.
YrkStatus yrksIIROne32s_16s_Sfs(s16 src, s16* dst, IIR32s_16s* rec, int sf)       { return filterOne(src, dst, rec, sf); }
YrkStatus yrksIIROne32fc_16sc_Sfs(s16c src, s16c* dst, IIR32fc_16sc* rec, int sf) { return filterOne(src, dst, rec, sf); }
YrkStatus yrksIIROne32sc_16sc_Sfs(s16c src, s16c* dst, IIR32sc_16sc* rec, int sf) { return filterOne(src, dst, rec, sf); }
YrkStatus yrksIIROne_64f(f64 src, f64* dst, IIR_64f* rec)                         { return filterOne(src, dst, rec); }
YrkStatus yrksIIROne_64fc(f64c src, f64c* dst, IIR_64fc* rec)                     { return filterOne(src, dst, rec); }
// The result stays in floating point, so there is no sf and scaleFactor keeps its default of 0.
YrkStatus yrksIIROne64f_32f(f32 src, f32* dst, IIR64f_32f* rec)                   { return filterOne(src, dst, rec); }
// A record from yrksIIRInit64f_BiQuad_DF1_32s has this type too, but gets yrkStsWrongState.
YrkStatus yrksIIROne64f_32s_Sfs(s32 src, s32* dst, IIR64f_32s* rec, int sf)       { return filterOne(src, dst, rec, sf); }
YrkStatus yrksIIROne64f_16s_Sfs(s16 src, s16* dst, IIR64f_16s* rec, int sf)       { return filterOne(src, dst, rec, sf); }
YrkStatus yrksIIROne64fc_32fc(f32c src, f32c* dst, IIR64fc_32fc* rec)             { return filterOne(src, dst, rec); }
YrkStatus yrksIIROne64fc_32sc_Sfs(s32c src, s32c* dst, IIR64fc_32sc* rec, int sf) { return filterOne(src, dst, rec, sf); }
YrkStatus yrksIIROne64fc_16sc_Sfs(s16c src, s16c* dst, IIR64fc_16sc* rec, int sf) { return filterOne(src, dst, rec, sf); }
