#include "by_fft.h"

#include "filter/overlap_save.h"

namespace yrk {

namespace {

using std::ptrdiff_t;

constexpr int leastOrder = 6;

int orderFor(ptrdiff_t length) { return std::max(leastOrder, int(std::bit_width(u64(length - 1)))); }

// Of one transform with its share of a block's copies and products. Beyond the first cache every doubling costs more.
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
    return best;
}

template <class T>
FFTPlan autocorrelationPlan(ptrdiff_t len, ptrdiff_t lags)
{
    const int order = orderFor(len + lags - 1);
    if (order > FFTStateFor<T>::maxOrder) return {};
    return {order, 0, setUpCost<T>(order) + 2 * transformCost<T>(order)};
}

template <class Sample>
bool sumsByFFT(const Sums<Sample>& sums, FFTPlan plan, int threads, Sample* dst, int scaleFactor)
{
    using T = FloatOf<Sample>;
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
template FFTPlan autocorrelationPlan<f32>(ptrdiff_t, ptrdiff_t);
template FFTPlan autocorrelationPlan<f64>(ptrdiff_t, ptrdiff_t);
template FFTPlan autocorrelationPlan<f32c>(ptrdiff_t, ptrdiff_t);
template FFTPlan autocorrelationPlan<f64c>(ptrdiff_t, ptrdiff_t);
template bool sumsByFFT(const Sums<s16>&, FFTPlan, int, s16*, int);
template bool sumsByFFT(const Sums<f32>&, FFTPlan, int, f32*, int);
template bool sumsByFFT(const Sums<f64>&, FFTPlan, int, f64*, int);
template bool sumsByFFT(const Sums<f32c>&, FFTPlan, int, f32c*, int);
template bool sumsByFFT(const Sums<f64c>&, FFTPlan, int, f64c*, int);

} // namespace yrk
