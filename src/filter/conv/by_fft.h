// Sums through the FFT, and whether that pays. Nothing outlives a call, so each makes its own record of the transform.
#pragma once

#include "block_holder.h"
#include "sums.h"

namespace yrk {

// Below this many taps, samples or outputs a call is never moved to the FFT: whatever the cost, callers get each sum to
// the rounding of its own terms.
template <class T>
constexpr int leastForFFT = isComplex<T> ? 16 : 64;

// Whether sources of these lengths are beyond the transforms: those of like lengths have to fit into one, and a shorter
// one into a quarter.
template <class T>
bool exceedsTransforms(s64 shorter, s64 longer)
{
    constexpr s64 longest = s64(1) << FFTStateFor<T>::maxOrder;
    return longer < 3 * shorter ? shorter + longer - 1 > longest : shorter > longest / 4;
}

struct FFTPlan {
    int order = 0;              // 0 where no transform is long enough
    std::ptrdiff_t overlap = 0; // of the blocks
    f64 cost = std::numeric_limits<f64>::infinity();
    std::ptrdiff_t stretch = 0; // of the taps; 0 where they go into one transform
};

// Costs are counted in the real multiply-adds that the direct sum does in the same time.
template <class Sample>
f64 directCost(const Sums<Sample>& sums);
template <class Sample>
FFTPlan cheapestPlan(const Sums<Sample>& sums);
template <class Sample>
FFTPlan autocorrelationPlan(const Sums<Sample>& sums);

// The sums for a plan with a stretch, in memory of the holder's, which has to have four blocks.
template <class Sample, class T>
T* sumsOfStretches(const Sums<Sample>& sums, std::ptrdiff_t stretch, const BlockHolder<T>& holder);

// These fail only for want of memory, and write nothing then.
template <class Sample>
bool sumsByFFT(const Sums<Sample>& sums, FFTPlan plan, int threads, Sample* dst, int scaleFactor);

// use(lags) gets the results in memory that it may change.
template <class Sample>
bool stretchesByFFT(const Sums<Sample>& sums, FFTPlan plan, auto use)
{
    const BlockHolder<FloatOf<Sample>> holder(plan.order, 4, 1);
    if (holder) use(sumsOfStretches(sums, plan.stretch, holder));
    return bool(holder);
}

template <class Sample>
bool autocorrelationByFFT(const Sums<Sample>& sums, FFTPlan plan, auto use)
{
    if (plan.stretch > 0) return stretchesByFFT(sums, plan, use);
    using T = FloatOf<Sample>;
    const BlockHolder<T> holder(plan.order, 1, 1);
    if (!holder) return false;
    const std::ptrdiff_t n = holder.length();
    T* block = holder.blocks;
    sums.signal.copy(0, n, block);
    transformBlock<fwd>(*holder.fft, block, block, holder.work);
    const auto squared = [scale = 1 / Part<T>(n)](auto a, auto) { return a * scale * a; };
    const auto power = [=]<class V>(V a, V) {
        const V squares = squared(a, a);
        return arranged(squares + swapParts(squares), V{}, [](int i) { return i + i % 2 * laneCount<V>; });
    };
    combineBins(squared, power, n, block, block);
    transformBlock<inv>(*holder.fft, block, block, holder.work);
    use(block);
    return true;
}

} // namespace yrk
