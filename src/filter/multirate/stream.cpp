// Multi-rate streams: the source brings its own past, and the record is only read.
#include "multirate.h"
#include "ordered.h"

namespace yrk {

namespace {

template <class Tap, class Stage>
YrkStatus filterStream(const FIRRecord<Tap>& record, const Tap* src, Tap* dst, int numIters, Stage stage)
{
    // The first window begins where that of a filter with a delay line ends.
    const s64 firstOutput = s64(record.downPhase) - record.upPhase + record.tapsLen - 1;
    const OrderedFilter<Tap> filter{record.pTaps,    record.tapsLen,    Order::oldestFirst,
                                    record.upFactor, record.downFactor, firstOutput};
    filterInOrder<SumOf<Tap>>(filter, (const Tap*)nullptr, src, dst, numIters, stage);
    return yrkStsOk;
}

} // namespace

YrkStatus filterMultiRateStream(const FIR_32f& record, const f32* src, f32* dst, int numIters, int)
{
    return filterStream(record, src, dst, numIters, PlainOutput<f32>{});
}

YrkStatus filterMultiRateStream(const FIR_16s& record, const s16* src, s16* dst, int numIters, int scaleFactor)
{
    return filterStream(record, src, dst, numIters,
                        ShiftedOutput::held(s64(record.tapsFactor) - scaleFactor, record.roundMode));
}

} // namespace yrk
