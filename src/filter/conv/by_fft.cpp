#include "by_fft.h"

#include "filter/overlap_save.h"

namespace yrk {

namespace {

using std::ptrdiff_t;

constexpr int leastOrder = 6;

int orderFor(ptrdiff_t length) { return std::max(leastOrder, int(std::bit_width(u64(length - 1)))); }

// Of one transform with its share of a block's copies and products. Beyond the first cache every doubling costs more.
// For the filters with a record, blockCost in fir/single_rate.h estimates the same.
template <class T>
f64 transformCost(int order)
{
    const int beyondCache = std::max(0, order + std::countr_zero(sizeof(T)) - 13);
    return 2.2 * partsOf<T> * (order + 1.2 * beyondCache) * f64(ptrdiff_t(1) << order) + 4000 / sizeof(Part<T>);
}

// Of the allocation and the record. Doubles need the sines of the math library beyond order 10.
template <class T>
f64 setUpCost(int order)
{
    const f64 sines = sizeof(Part<T>) == 8 && order > 10 ? 40 : 0;
    return (sines + 20) * f64(ptrdiff_t(1) << order) + 40000 / sizeof(Part<T>);
}

// The same sums as a convolution with the taps that take part: output j has signal[newest + j] as its newest sample.
template <class Sample>
ptrdiff_t newestSample(const Sums<Sample>& sums, Range terms)
{
    return sums.direction == correlating ? sums.first + terms.end - 1 : sums.first - terms.begin;
}

// Few lags of long sources are cheaper a stretch of the taps at a time, with a transform for the stretch and one for
// the samples that it meets; adding up their spectra takes half as long as another. Only correlations get there: a
// convolution has too many outputs. best is the cheapest plan so far, and single the order that holds everything.
template <class Sample>
void considerStretches(FFTPlan& best, int single, const Sums<Sample>& sums)
{
    using T = FloatOf<Sample>;
    const ptrdiff_t terms = sums.terms().size();
    for (int order = orderFor(2 * sums.count); order < single && order <= FFTStateFor<T>::maxOrder; ++order) {
        const ptrdiff_t stretch = (ptrdiff_t(1) << order) - (sums.count - 1);
        const f64 cost = setUpCost<T>(order) + (2.5 * f64(divideUp(terms, stretch)) + 1) * transformCost<T>(order);
        if (cost < best.cost) best = {order, 0, cost, stretch};
    }
}

} // namespace

template <class Sample>
f64 directCost(const Sums<Sample>& sums)
{
    // The terms of all outputs and taps, less the two corners that lie outside the signal.
    const Range terms = sums.terms();
    const ptrdiff_t newest = newestSample(sums, terms);
    const auto corner = [](ptrdiff_t side) { return side > 0 ? f64(side) * f64(side) / 2 : 0; };
    const f64 outside = corner(terms.size() - 1 - newest) + corner(newest + sums.count - sums.signal.len);
    return (f64(sums.count) * f64(terms.size() + 6) - 0.8 * outside) * partsOf<Sample> * partsOf<Sample>;
}

template <class Sample>
FFTPlan cheapestPlan(const Sums<Sample>& sums)
{
    using T = FloatOf<Sample>;
    const Range terms = sums.terms();
    const ptrdiff_t newest = newestSample(sums, terms), overlap = terms.size() - 1;
    // A single block need not hold the zeros in front of the signal: those behind it wrap around.
    const ptrdiff_t history = std::min(overlap, newest);
    const int single =
        orderFor(std::max(history + sums.count, overlap + std::min(sums.count, sums.signal.len - newest)));
    FFTPlan best;
    for (int order = orderFor(terms.size()); order <= std::min(single, FFTStateFor<T>::maxOrder); ++order) {
        const ptrdiff_t step = (ptrdiff_t(1) << order) - overlap;
        const ptrdiff_t blocks = order == single ? 1 : divideUp(sums.count, step);
        const f64 cost = setUpCost<T>(order) + f64(2 * blocks + 1) * transformCost<T>(order);
        if (cost < best.cost) best = {order, order == single ? history : overlap, cost};
    }
    considerStretches(best, single, sums);
    return best;
}

template <class Sample>
FFTPlan autocorrelationPlan(const Sums<Sample>& sums)
{
    using T = FloatOf<Sample>;
    const int order = orderFor(sums.signal.len + sums.count - 1);
    FFTPlan whole;
    if (order <= FFTStateFor<T>::maxOrder) whole = {order, 0, setUpCost<T>(order) + 2 * transformCost<T>(order)};
    considerStretches(whole, order, sums);
    return whole;
}

template <class Sample, class T>
T* sumsOfStretches(const Sums<Sample>& sums, ptrdiff_t stretch, const BlockHolder<T>& holder)
{
    using R = Part<T>;
    const ptrdiff_t n = holder.length();
    T *taps = holder.blocks, *samples = taps + n, *total = samples + n;
    R *bins = parts(total), *excess = parts(total + n);
    std::memset(total, 0, 2 * n * sizeof(T));
    const auto conjugateProduct = [](auto x, auto h) { return complexProduct(x, conjugate(h)); };
    const Range terms = sums.terms();
    for (ptrdiff_t k = terms.begin; k < terms.end; k += stretch) {
        const ptrdiff_t count = std::min(stretch, terms.end - k);
        sums.taps.copy(k, count, taps);
        makeTapsSpectrum<T>(*holder.fft, taps, count, holder.work);
        transformBlock<fwd>(*holder.fft, sums.signal.fetch(sums.first + k, n, samples), samples, holder.work);
        combineBins(product, conjugateProduct, n, samples, taps);
        // What an addition rounds up or down is taken back in the next: the error doesn't grow with the stretches.
        for (ptrdiff_t i = 0; i < n * partsOf<T>; ++i) {
            const R before = bins[i], term = parts(samples)[i] - excess[i];
            bins[i] = before + term;
            excess[i] = (bins[i] - before) - term;
        }
    }
    transformBlock<inv>(*holder.fft, total, total, holder.work);
    return total;
}

template <class Sample>
bool sumsByFFT(const Sums<Sample>& sums, FFTPlan plan, int threads, Sample* dst, int scaleFactor)
{
    using T = FloatOf<Sample>;
    if (plan.stretch > 0)
        return stretchesByFFT(sums, plan, [&](const T* lags) { storeSums(lags, dst, sums.count, scaleFactor); });
    const ptrdiff_t step = (ptrdiff_t(1) << plan.order) - plan.overlap;
    threads = int(std::min<ptrdiff_t>(threads, divideUp(sums.count, step)));
    const BlockHolder<T> holder(plan.order, 1 + threads, threads);
    if (!holder) return threads > 1 && sumsByFFT(sums, plan, threads / 2, dst, scaleFactor);

    const Range terms = sums.terms();
    T *spectrum = holder.blocks, *areas = spectrum + holder.length();
    if (sums.direction == convolving) {
        sums.taps.copy(terms.begin, terms.size(), spectrum);
    } else {
        const auto backwards = reversed(sums.taps.fetch(terms.begin, terms.size(), areas), int(terms.size()));
        if constexpr (isComplex<T>) forEach(conjugate, 2 * terms.size(), parts(spectrum), backwards);
        else forEach(same, terms.size(), spectrum, backwards);
    }
    makeTapsSpectrum<T>(*holder.fft, spectrum, terms.size(), holder.work);

    const ptrdiff_t newest = newestSample(sums, terms);
    const auto fetch = [&](ptrdiff_t i, ptrdiff_t count, T* room) {
        return sums.signal.fetch(newest + i, count, room);
    };
    const auto put = [=](ptrdiff_t j, ptrdiff_t count, const T* from) { storeSums(from, dst + j, count, scaleFactor); };
    const OverlapSave<T> blocks{holder.fft, spectrum, plan.overlap, areas, holder.work, holder.workStride()};
    blocks.run(sums.count, threads, false, fetch, put);
    return true;
}

template f64 directCost(const Sums<s16>&);
template f64 directCost(const Sums<f32>&);
template f64 directCost(const Sums<f64>&);
template f64 directCost(const Sums<f32c>&);
template f64 directCost(const Sums<f64c>&);
template FFTPlan cheapestPlan(const Sums<s16>&);
template FFTPlan cheapestPlan(const Sums<f32>&);
template FFTPlan cheapestPlan(const Sums<f64>&);
template FFTPlan cheapestPlan(const Sums<f32c>&);
template FFTPlan cheapestPlan(const Sums<f64c>&);
template FFTPlan autocorrelationPlan(const Sums<s16>&);
template FFTPlan autocorrelationPlan(const Sums<f32>&);
template FFTPlan autocorrelationPlan(const Sums<f64>&);
template FFTPlan autocorrelationPlan(const Sums<f32c>&);
template FFTPlan autocorrelationPlan(const Sums<f64c>&);
template f32* sumsOfStretches(const Sums<s16>&, ptrdiff_t, const BlockHolder<f32>&);
template f32* sumsOfStretches(const Sums<f32>&, ptrdiff_t, const BlockHolder<f32>&);
template f64* sumsOfStretches(const Sums<f64>&, ptrdiff_t, const BlockHolder<f64>&);
template f32c* sumsOfStretches(const Sums<f32c>&, ptrdiff_t, const BlockHolder<f32c>&);
template f64c* sumsOfStretches(const Sums<f64c>&, ptrdiff_t, const BlockHolder<f64c>&);
template bool sumsByFFT(const Sums<s16>&, FFTPlan, int, s16*, int);
template bool sumsByFFT(const Sums<f32>&, FFTPlan, int, f32*, int);
template bool sumsByFFT(const Sums<f64>&, FFTPlan, int, f64*, int);
template bool sumsByFFT(const Sums<f32c>&, FFTPlan, int, f32c*, int);
template bool sumsByFFT(const Sums<f64c>&, FFTPlan, int, f64c*, int);

} // namespace yrk
