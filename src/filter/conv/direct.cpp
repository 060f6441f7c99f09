// Sums term by term. Where outputs lack some of their terms, a piece of the signal is filled up with zeros, so that the
// same kernels serve the edges and the middle.
#include "few_lags.h"
#include "filter/sliding_sum.h"
#include "stretches.h"

namespace yrk {

namespace {

using std::ptrdiff_t;

// As many outputs as the sliding sum holds in registers, and the most outputs and taps that a piece on the stack has.
template <class T>
constexpr ptrdiff_t groupOutputs = 384 / sizeof(T) / partsOf<T>;
template <class T>
constexpr ptrdiff_t pieceOutputs = 3072 / sizeof(T);
template <class T>
constexpr ptrdiff_t pieceTaps = 4096 / sizeof(T);

// x is the sample that the first tap of the first output meets.
template <class T>
void completeSums(Direction direction, const T* x, const T* taps, ptrdiff_t tapCount, T* dst, ptrdiff_t n,
                  bool continues)
{
    slidingSum(x, taps, tapCount, dst, n, Walk{s8(direction), 1, direction == correlating, continues});
}

template <class Sample, class T>
void paddedSums(const Sums<Sample>& sums, T* dst)
{
    alignas(32) T signalRoom[pieceOutputs<T> + pieceTaps<T>], tapsRoom[pieceTaps<T>];
    const Range terms = sums.terms();
    for (ptrdiff_t k = terms.begin; k < terms.end; k += pieceTaps<T>) {
        const ptrdiff_t count = std::min(pieceTaps<T>, terms.end - k), span = sums.count + count - 1;
        const ptrdiff_t behind = sums.direction == convolving ? count - 1 : 0;
        const T* x = sums.signal.fetch(sums.first + k * sums.direction - behind, span, signalRoom) + behind;
        const T* taps = sums.taps.fetch(k, count, tapsRoom);
        const bool continues = k > terms.begin;
        if (std::is_integral_v<Sample> && hasFewLags(sums))
            fewLags<T>({correlating, {taps, count}, {x, span}, 0, sums.count}, dst, continues);
        else completeSums(sums.direction, x, taps, count, dst, sums.count, continues);
    }
}

template <class R>
bool allFinite(const R* p, ptrdiff_t n)
{
    using V = Vec<R>;
    const V exponent = broadcast<V>(std::numeric_limits<R>::infinity());
    const auto isNot = [=](V v) { return (V)(keepBits(v, exponent) == exponent); };
    const ptrdiff_t whole = n - n % laneCount<V>;
    V found = isNot(loadWhere(firstLanes<R>(n - whole), p + whole));
    for (ptrdiff_t i = 0; i < whole; i += laneCount<V>) found = setBits(found, isNot(load<V>(p + i)));
    return !any(found);
}

// The outputs from begin to end.
template <class Sample, class T>
[[gnu::noinline]] void inPieces(const Sums<Sample>& sums, ptrdiff_t begin, ptrdiff_t end, T* dst)
{
    // Narrow pieces follow the slope of an edge and multiply fewer zeros; a short edge isn't worth it.
    ptrdiff_t width = sums.taps.len > groupOutputs<T> / 2 ? groupOutputs<T> : pieceOutputs<T>;
    if constexpr (!std::is_integral_v<Sample>) {
        // A zero times a tap that isn't finite would spoil sums that don't hold this tap. Single outputs need no zeros.
        const Range terms = sums.slice(begin, end - begin).terms();
        if (!allFinite(parts(sums.taps.samples + terms.begin), terms.size() * partsOf<T>)) width = 1;
    }
    for (ptrdiff_t j = begin, n; j < end; j += n) {
        // The last two pieces share what is left: few outputs would wait for their own sums.
        const ptrdiff_t left = end - j;
        n = left <= width ? left : left < width + width / 2 ? width - width / 3 : width;
        paddedSums(sums.slice(j, n), dst + j);
    }
}

template <class Sample>
void sumsAtOnce(const Sums<Sample>& sums, FloatOf<Sample>* dst)
{
    if constexpr (!std::is_integral_v<Sample>) {
        if (hasFewLags(sums)) return fewLags(sums, dst, false);
        // A short middle goes through the stack with its edges.
        const auto [begin, end] = sums.complete();
        if (end - begin == sums.count || end - begin >= pieceOutputs<Sample> / 2) {
            if (begin > 0) inPieces(sums, 0, begin, dst);
            if (end < sums.count) inPieces(sums, end, sums.count, dst);
            return completeSums(sums.direction, sums.signal.samples + (sums.first + begin), sums.taps.samples,
                                sums.taps.len, dst + begin, end - begin, false);
        }
    }
    inPieces(sums, 0, sums.count, dst);
}

} // namespace

template <class Sample>
void directSums(const Sums<Sample>& sums, FloatOf<Sample>* dst)
{
    if (sums.direction == convolving) sumsAtOnce(sums, dst);
    else inStretches(sums, dst, sumsAtOnce<Sample>);
}

template void directSums(const Sums<s16>&, f32*);
template void directSums(const Sums<f32>&, f32*);
template void directSums(const Sums<f64>&, f64*);
template void directSums(const Sums<f32c>&, f32c*);
template void directSums(const Sums<f64c>&, f64c*);

} // namespace yrk
