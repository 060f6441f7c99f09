// A recursive filter with few taps at any delays. Its feedback terms are added.
#include "yrks/iir.h"

#include "common/record.h"
#include "frame/block.h"

using namespace yrk;

// Taps go from the largest position down; an offset is the largest position less the tap's. A history holds the last
// order samples, oldest first, and room for as many of the running call.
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

bool risesFrom(int lowest, const s32* positions, int count)
{
    s64 before = lowest - 1;
    for (int i = 0; i < count; ++i)
        if (std::exchange(before, read(positions + i)) >= read(positions + i)) return false;
    return true;
}

// The numerator or the feedback.
struct Side {
    f32* taps;
    s32* offsets;
    f32* history;
    int count, order;

    void fill(const f32* givenTaps, const s32* positions, const f32* newestFirst) const
    {
        for (int i = 0; i < count; ++i) {
            taps[i] = read(givenTaps + count - 1 - i);
            offsets[i] = order - read(positions + count - 1 - i);
        }
        ownsZero_8u(history, 2 * sizeof(f32) * order);
        if (newestFirst)
            for (int i = 0; i < order; ++i) history[i] = read(newestFirst + order - 1 - i);
    }

    // After a call of len samples, of which the history got the first.
    void advance(const f32* samples, int len) const
    {
        ownsMove_8u(len <= order ? history + len : samples + len - order, history, order * sizeof(f32));
    }
};

Side numeratorOf(const State& s) { return {s.pTapsB, s.pOffsetsB, s.pInputs, s.nB, s.orderB}; }
Side feedbackOf(const State& s) { return {s.pTapsA, s.pOffsetsA, s.pOutputs, s.nA, s.orderA}; }

// The terms of the outputs from i on, a step of so many registers after the other. Returns where it stopped.
template <bool ontoSums, int lanes, int registers>
std::ptrdiff_t addTermsInSteps(Side side, const f32* window, f32* sums, std::ptrdiff_t i, std::ptrdiff_t n)
{
    using V = Lanes<f32, lanes>;
    for (; i + lanes * registers <= n; i += lanes * registers) {
        V sum[registers] = {};
        if constexpr (ontoSums) unrolled<0, registers - 1>([&](int r) { sum[r] = load<V>(sums + i + r * lanes); });
        for (int k = 0; k < side.count; ++k) {
            const f32* samples = window + i + side.offsets[k];
            unrolled<0, registers - 1>([&](int r) { sum[r] += side.taps[k] * load<V>(samples + r * lanes); });
        }
        unrolled<0, registers - 1>([&](int r) { store(sums + i + r * lanes, sum[r]); });
    }
    return i;
}

// sums[i] gets the terms tap * window[i + offset], one after the other. The window of the feedback runs into the sums,
// so a step is no wider than the smallest position.
template <bool feedback>
void addTerms(Side side, const f32* window, f32* sums, int n)
{
    const int widest = feedback ? side.order - side.offsets[side.count - 1] : INT_MAX;
    std::ptrdiff_t i = 0;
    if (widest >= 32) i = addTermsInSteps<feedback, 8, 4>(side, window, sums, i, n);
    if (widest >= 8) i = addTermsInSteps<feedback, 8, 1>(side, window, sums, i, n);
    if (widest >= 4) i = addTermsInSteps<feedback, 4, 1>(side, window, sums, i, n);
    for (; i < n; ++i) {
        f32 sum = feedback ? read(sums + i) : 0;
        for (int k = 0; k < side.count; ++k) sum += side.taps[k] * read(window + i + side.offsets[k]);
        write(sums + i, sum);
    }
}

// The first outputs reach back into the history, so their samples are put behind it. The others do without.
void ownsIIRSparseNumerator_32f(Side side, const f32* src, f32* dst, int len)
{
    const int head = std::min(len, side.order);
    ownsCopy_8u(src, side.history + side.order, head * sizeof(f32));
    addTerms<false>(side, side.history, dst, head);
    addTerms<false>(side, src, dst + head, len - head);
    side.advance(src, len);
}

void addFeedback(Side side, f32* dst, int len)
{
    const int head = std::min(len, side.order);
    f32* behindHistory = side.history + side.order;
    ownsCopy_8u(dst, behindHistory, head * sizeof(f32));
    addTerms<true>(side, side.history, behindHistory, head);
    ownsCopy_8u(behindHistory, dst, head * sizeof(f32));
    addTerms<true>(side, dst, dst + head, len - head);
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
