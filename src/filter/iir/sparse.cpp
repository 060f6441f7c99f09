// A recursive filter with few taps at any delays. Its feedback terms are added.
#include "yrks/iir.h"

#include "common/record.h"
#include "filter/copy_reversed.h"
#include "filter/sparse_sum.h"

using namespace yrk;

// Filters single-precision samples with a few numerator taps and a few feedback taps at free
// delays. The size query and init share layOut, which counts bytes for the one and places the
// parts in the caller's buffer for the other, so the two agree. Filtering writes the numerator's
// sums to the destination first, then adds the feedback terms to them there. Past inputs and
// outputs stay in the record, so a signal may come in blocks.
struct YrksIIRSparseState_32f {
    SparseTaps numerator, feedback;
    SlidingLine inputs, outputs;
};

namespace {

using State = YrksIIRSparseState_32f;
constexpr int alignment = 16;

State layOut(int nB, int nA, int orderB, int orderA, Layout& layout)
{
    layout.take<State>(1, alignment);
    const SparseTaps numerator(layout, nB), feedback(layout, nA);
    constexpr int unused = 2; // elements that callers count on in the size
    // Each line has room for twice its order: the past samples, and up to as many new ones joined
    // behind them.
    const State state{numerator,
                      feedback,
                      {layout.take<f32>(2 * u64(orderB), alignment), orderB, 0},
                      {layout.take<f32>(2 * u64(orderA) + unused, sizeof(f32)), orderA, 0}};
    layout.take<u8>(0, alignment);
    return state;
}

// 0 where an int can't tell it.
int stateSize(int nB, int nA, int orderB, int orderA)
{
    Layout layout;
    layOut(nB, nA, orderB, orderA, layout);
    return layout.fits(alignment) ? int(layout.bytes()) + alignment : 0;
}

void addFeedback(SparseTaps h, SlidingLine& outputs, f32* dst, int len)
{
    // The first head outputs reach back before dst and are made in the history; later ones find
    // their past in dst. With order 5 and len 8 that is 5 and then 3, with len 3 it is 3 and then
    // none.
    const int order = outputs.past, head = std::min(len, order), nearest = order - h.taps[h.count - 1].offset;
    f32* const history = outputs.join(dst, head);
    sparseSum<true>(h, history, history + order, head, nearest);
    std::memcpy(dst, history + order, head * sizeof(f32));
    sparseSum<true>(h, dst, dst + head, len - head, nearest);
    outputs.advance(dst, len);
}

} // namespace

YrkStatus yrksIIRSparseGetStateSize_32f(int nB, int nA, int orderB, int orderA, int* pStateSize)
{
    if (!pStateSize) return yrkStsNullPointer;
    // With orders of 0 only the counts can fail, which tells their error from that of the
    // positions.
    if (nB < 1 || nA < 0 || !stateSize(nB, nA, 0, 0)) return yrkStsBadFilterOrder;
    const int size = orderB < 0 || orderA < 0 ? 0 : stateSize(nB, nA, orderB, orderA);
    if (!size) return yrkStsBadSparsePositions;
    *pStateSize = size;
    return yrkStsOk;
}

YrkStatus yrksIIRSparseInit_32f(YrksIIRSparseState_32f** ppState, const f32* pTaps, const s32* pTapPos, int nB, int nA,
                                const f32* pDlyLine, u8* pBuf)
{
    if (!ppState || !pTaps || !pTapPos || !pBuf) return yrkStsNullPointer;
    if (nB < 1 || nA < 1 || !stateSize(nB, nA, 0, 0)) return yrkStsBadFilterOrder;
    // Feedback starts at a delay of 1, since an output can't be made from itself. As positions
    // rise, the last one is the order.
    if (!risesFrom(0, pTapPos, nB) || !risesFrom(1, pTapPos + nB, nA)) return yrkStsBadSparsePositions;
    const int orderB = read(pTapPos + nB - 1), orderA = read(pTapPos + nB + nA - 1);
    if (!stateSize(nB, nA, orderB, orderA)) return yrkStsBadSparsePositions;

    auto* state = (State*)alignUp(pBuf, alignment);
    Layout layout(state);
    *state = layOut(nB, nA, orderB, orderA, layout);
    state->numerator.fill(pTaps, pTapPos);
    state->feedback.fill(pTaps + nB, pTapPos + nB);
    reversedOrZeros(pDlyLine, state->inputs.room, orderB);
    reversedOrZeros(pDlyLine ? pDlyLine + orderB : nullptr, state->outputs.room, orderA);
    *ppState = state;
    return yrkStsOk;
}

YrkStatus yrksIIRSparse_32f(const f32* pSrc, f32* pDst, int len, YrksIIRSparseState_32f* pState)
{
    const YrkStatus status = checkVectors(len, pState, pSrc, pDst);
    if (status != yrkStsOk) return status;
    sparseFilter(pState->numerator, pState->inputs, pSrc, pDst, len);
    addFeedback(pState->feedback, pState->outputs, pDst, len);
    return yrkStsOk;
}
