// Sums term by term. Where outputs lack some of their terms, a piece of the signal is filled up with zeros, so that the
// same kernels serve the edges and the middle.
#include "few_lags.h"
#include "filter/sliding_sum.h"
#include "sums.h"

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
    constexpr int lanes = registerLanes<Part<T>> / partsOf<T>;
    const bool few = direction == correlating && n < 3 * lanes * (3 - partsOf<T>)&&tapCount >= 8 * lanes;
    if (few) fewLags(x, taps, tapCount, dst, n, continues);
    else slidingSum(x, taps, tapCount, dst, n, Walk{s16(direction), 1, direction == correlating, continues});
}

// Tells whether zeros took part.
template <class Sample, class T>
bool paddedSums(const Sums<Sample>& sums, T* dst)
{
    alignas(32) T signalRoom[pieceOutputs<T> + pieceTaps<T>], tapsRoom[pieceTaps<T>];
    const Range terms = sums.terms();
    bool padded = false;
    for (ptrdiff_t k = terms.begin; k < terms.end; k += pieceTaps<T>) {
        const ptrdiff_t taps = std::min(pieceTaps<T>, terms.end - k), span = sums.count + taps - 1;
        const ptrdiff_t behind = sums.direction == convolving ? taps - 1 : 0;
        const ptrdiff_t first = sums.first + k * sums.direction - behind;
        padded |= !sums.signal.holds(first, span);
        completeSums(sums.direction, sums.signal.fetch(first, span, signalRoom) + behind,
                     sums.taps.fetch(k, taps, tapsRoom), taps, dst, sums.count, k > terms.begin);
    }
    return padded;
}

template <class R>
bool anyNaN(const R* p, ptrdiff_t n)
{
    using V = Vec<R>;
    const ptrdiff_t whole = n - n % laneCount<V>;
    const V rest = loadWhere(firstLanes<R>(n - whole), p + whole);
    V found = (V)(rest != rest);
    for (ptrdiff_t i = 0; i < whole; i += laneCount<V>) found = setBits(found, (V)(load<V>(p + i) != load<V>(p + i)));
    return any(found);
}

template <class Sample, class T>
void inPieces(const Sums<Sample>& sums, Range outputs, T* dst)
{
    // Narrow pieces follow the slope of an edge and multiply fewer zeros; a short edge isn't worth it.
    const ptrdiff_t width = sums.taps.len > groupOutputs<T> / 2 ? groupOutputs<T> : pieceOutputs<T>;
    for (ptrdiff_t j = outputs.begin, n; j < outputs.end; j += n) {
        n = std::min(width, outputs.end - j);
        const bool padded = paddedSums(sums.slice(j, n), dst + j);
        // A zero times a tap that isn't finite spoils a sum that doesn't hold this tap. Single outputs need no zeros.
        if (!std::is_integral_v<Sample> && padded && anyNaN(parts(dst + j), n * partsOf<T>)) [[unlikely]]
            for (ptrdiff_t i = j; i < j + n; ++i)
                if (anyNaN(parts(dst + i), partsOf<T>)) paddedSums(sums.slice(i, 1), dst + i);
    }
}

} // namespace

template <class Sample>
void directSums(const Sums<Sample>& sums, FloatOf<Sample>* dst)
{
    if constexpr (!std::is_integral_v<Sample>) {
        // A short middle goes through the stack with its edges.
        const Range middle = sums.complete();
        if (middle.size() == sums.count || middle.size() >= pieceOutputs<Sample> / 2) {
            if (middle.begin > 0) inPieces(sums, {0, middle.begin}, dst);
            completeSums(sums.direction, sums.signal.samples + (sums.first + middle.begin), sums.taps.samples,
                         sums.taps.len, dst + middle.begin, middle.size(), false);
            if (middle.end < sums.count) inPieces(sums, {middle.end, sums.count}, dst);
            return;
        }
    }
    inPieces(sums, {0, sums.count}, dst);
}

template void directSums(const Sums<s16>&, f32*);
template void directSums(const Sums<f32>&, f32*);
template void directSums(const Sums<f64>&, f64*);
template void directSums(const Sums<f32c>&, f32c*);
template void directSums(const Sums<f64c>&, f64c*);

} // namespace yrk
