// Filtering through multi-rate records and streams. Pointers, numIters and the identifier have been checked.
#pragma once

#include "filter/fir/record/record.h"

namespace yrk {

// For all 15 kinds. numIters * downFactor samples in, numIters * upFactor out; floats have no scale factor.
template <class State>
YrkStatus ownsFIRMR(State& record, const typename State::Data* src, typename State::Data* dst, int numIters,
                    int scaleFactor);
template <class State>
YrkStatus filterMultiRateInPlace(State& record, typename State::Data* srcDst, int numIters, int scaleFactor);

YrkStatus filterMultiRateStream(const FIR_32f& record, const f32* src, f32* dst, int numIters, int scaleFactor);
YrkStatus filterMultiRateStream(const FIR_16s& record, const s16* src, s16* dst, int numIters, int scaleFactor);

} // namespace yrk
