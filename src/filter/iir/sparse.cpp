// A recursive filter with few taps at any delays. Its feedback terms are added.
#include "yrks/iir.h"

#include "common/record.h"
#include "filter/copy_reversed.h"
#include "filter/sparse_sum.h"
#include "frame/block.h"

using namespace yrk;

// A history holds the last order samples, oldest first, and room for as many of the running call.
struct YrksIIRSparseState_32f {
    f32 *pTapsB, *pTapsA;
    s32 *pOffsetsB, *pOffsetsA;
    f32 *pInputs, *pOutputs;
    int nB, nA, orderB, orderA;
};

namespace {

using State = YrksIIRSparseState_32f;
constexpr int alignment = 16;

State layOut(int nB, int nA, int orderB, int orderA, Layout& layout)
{
    layout.take<State>(1, alignment);
    const State state{layout.take<f32>(nB, alignment),
                      layout.take<f32>(nA, alignment),
                      layout.take<s32>(nB, alignment),
                      layout.take<s32>(nA, alignment),
                      layout.take<f32>(2 * u64(orderB), alignment),
                      layout.take<f32>(2 * u64(orderA) + 2, sizeof(f32)),
                      nB,
                      nA,
                      orderB,
                      orderA};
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

// The numerator or the feedback.
struct Side : SparseTaps {
    f32* history;
    int order;

    void fill(const f32* givenTaps, const s32* positions, const f32* newestFirst) const
    {
        SparseTaps::fill(givenTaps, positions);
        ownsZero_8u(history, 2 * sizeof(f32) * order);
        if (newestFirst) copyReversed(newestFirst, history, order);
    }

    // After a call of len samples, of which the history got the first.
    void advance(const f32* samples, int len) const
    {
        ownsMove_8u(len <= order ? history + len : samples + len - order, history, order * sizeof(f32));
    }
};

Side numeratorOf(const State& s) { return {{s.pTapsB, s.pOffsetsB, s.nB}, s.pInputs, s.orderB}; }
Side feedbackOf(const State& s) { return {{s.pTapsA, s.pOffsetsA, s.nA}, s.pOutputs, s.orderA}; }

// The first outputs reach back into the history, so their samples are put behind it. The others do without.
void ownsIIRSparseNumerator_32f(Side side, const f32* src, f32* dst, int len)
{
    const int head = std::min(len, side.order);
    ownsCopy_8u(src, side.history + side.order, head * sizeof(f32));
    sparseSum(side, side.history, dst, head);
    sparseSum(side, src, dst + head, len - head);
    side.advance(src, len);
}

void addFeedback(Side side, f32* dst, int len)
{
    const int head = std::min(len, side.order), nearest = side.order - side.offsets[side.count - 1];
    f32* behindHistory = side.history + side.order;
    ownsCopy_8u(dst, behindHistory, head * sizeof(f32));
    sparseSum<true>(side, side.history, behindHistory, head, nearest);
    ownsCopy_8u(behindHistory, dst, head * sizeof(f32));
    sparseSum<true>(side, dst, dst + head, len - head, nearest);
    side.advance(dst, len);
}

} // namespace

YrkStatus yrksIIRSparseGetStateSize_32f(int nB, int nA, int orderB, int orderA, int* pStateSize)
{
    if (!pStateSize) return yrkStsNullPointer;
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
    if (!risesFrom(0, pTapPos, nB) || !risesFrom(1, pTapPos + nB, nA)) return yrkStsBadSparsePositions;
    const int orderB = read(pTapPos + nB - 1), orderA = read(pTapPos + nB + nA - 1);
    if (!stateSize(nB, nA, orderB, orderA)) return yrkStsBadSparsePositions;

    auto* state = (State*)alignUp(pBuf, alignment);
    Layout layout(state);
    *state = layOut(nB, nA, orderB, orderA, layout);
    numeratorOf(*state).fill(pTaps, pTapPos, pDlyLine);
    feedbackOf(*state).fill(pTaps + nB, pTapPos + nB, pDlyLine ? pDlyLine + orderB : nullptr);
    *ppState = state;
    return yrkStsOk;
}

YrkStatus yrksIIRSparse_32f(const f32* pSrc, f32* pDst, int len, YrksIIRSparseState_32f* pState)
{
    const YrkStatus status = checkVectors(len, pState, pSrc, pDst);
    if (status != yrkStsOk) return status;
    ownsIIRSparseNumerator_32f(numeratorOf(*pState), pSrc, pDst, len);
    addFeedback(feedbackOf(*pState), pDst, len);
    return yrkStsOk;
}
