// Multi-rate streams: the source brings its own past, and the record is only read.
#include "filter/fir/rounding.h"
#include "multirate.h"
#include "ordered.h"

namespace yrk {

namespace {

template <class State, class Tap = typename State::Tap>
YrkStatus filterStream(const State& record, const Tap* src, Tap* dst, int numIters, int scaleFactor)
{
    // The first window begins where that of a filter with a delay line ends.
    const s64 firstOutput = s64(record.downPhase) - record.upPhase + record.tapsLen - 1;
    const OrderedFilter<Tap> filter{record.pTaps,    record.tapsLen,    Order::oldestFirst,
                                    record.upFactor, record.downFactor, firstOutput};
    filterInOrder<SumOf<Tap>>(filter, (const Tap*)nullptr, src, dst, numIters,
                              outputOf<FIRForm::multiRateStream>(record, scaleFactor));
    return yrkStsOk;
}

} // namespace

YrkStatus filterMultiRateStream(const FIR_32f& record, const f32* src, f32* dst, int numIters, int scaleFactor)
{
    return filterStream(record, src, dst, numIters, scaleFactor);
}

YrkStatus filterMultiRateStream(const FIR_16s& record, const s16* src, s16* dst, int numIters, int scaleFactor)
{
    return filterStream(record, src, dst, numIters, scaleFactor);
}

} // namespace yrk
