// One output of a filter from a circular delay line that is held twice, so that every window of it lies in one piece.
#pragma once

#include "filter/fir/record/record.h"
#include "filter/output.h"

namespace yrk {

// Stores a sample over the oldest one, in both halves, and answers with the index of the window that it ends.
template <class Sample>
int pushSample(Sample x, Sample* line, int index, int tapsLen)
{
    write(line + index, x);
    write(line + index + std::ptrdiff_t(tapsLen), x);
    return index + 1 == tapsLen ? 0 : index + 1;
}

// The tapsLen - 1 samples that the next one will follow, oldest first.
template <class Sample>
Sample* pastOf(Sample* line, int index, int tapsLen)
{
    return line + (index + 1 == tapsLen ? 0 : index + 1);
}

// What every stateless form asks of its caller, after its samples.
inline YrkStatus checkFilter(const void* taps, int tapsLen, const void* line, const int* index)
{
    if (!taps) return yrkStsNullPointer;
    if (tapsLen < 1) return yrkStsBadTapsLength;
    if (!line || !index) return yrkStsNullPointer;
    return *index < 0 || *index >= tapsLen ? yrkStsBadDelayIndex : yrkStsOk;
}

// Products of samples and taps, added up in lanes. Complex ones are kept apart until the end: re * re beside im * im,
// and re * im beside im * re.
template <class Tap>
struct Accumulator {
    using Sum = SumOf<Tap>;
    using R = Wrapping<Tap>;
    static constexpr bool inPairs = std::is_same_v<Tap, s16>;
    using Operand = Vec<std::conditional_t<inPairs, s16, R>>;

    Vec<R> straight = {}, crossed = {};

    void add(Operand x, Operand h)
    {
        if constexpr (isComplex<Tap>) x = inRegister(x), h = inRegister(h);
        if constexpr (inPairs) straight += (Vec<R>)pairProducts(x, h);
        else straight += x * h;
        if constexpr (isComplex<Tap>) crossed += x * swapParts(h);
    }
    Accumulator operator+(Accumulator other) const { return {straight + other.straight, crossed + other.crossed}; }

    Sum total() const
    {
        if constexpr (isComplex<Tap>) {
            const auto s = folded<2>(straight), c = folded<2>(crossed);
            return {Part<Sum>(s[0] - s[1]), Part<Sum>(c[0] + c[1])};
        } else {
            return Sum(sumOfLanes(straight));
        }
    }
};

enum class TapOrder { natural, reversed };

// The output for the sample x, which follows the past ones. A load that meets a narrower store of a moment ago has to
// wait for it, so x doesn't come from memory, and the last register of the past may come from a copy that ends at end.
template <TapOrder order, class Sample, class Tap>
SumOf<Tap> windowSum(Sample x, const Sample* past, const Part<Sample>* end, const Tap* taps, std::ptrdiff_t tapsLen)
{
    using Sums = Accumulator<Tap>;
    using V = typename Sums::Operand;
    constexpr int lanes = laneCount<V>, run = partsOf<Tap>;
    const auto tap = [=](std::ptrdiff_t k) { return read(taps + (order == TapOrder::reversed ? k : tapsLen - 1 - k)); };
    const auto tapsAt = [=](std::ptrdiff_t i) {
        if constexpr (order == TapOrder::reversed) return loadAs<V>(parts(taps) + i);
        else return reversed<run>(loadAs<V>(parts(taps + tapsLen) - i - lanes));
    };
    const auto samplesAt = [=](std::ptrdiff_t i) { return loadAs<V>(parts(past) + i); };

    const std::ptrdiff_t last = (tapsLen - 1) * run - lanes;
    SumOf<Tap> sum = {};
    if (last < 0) {
        for (std::ptrdiff_t k = 0; k < tapsLen - 1; ++k) sum = plusProduct(sum, read(past + k), tap(k));
    } else {
        Sums sums[4];
        std::ptrdiff_t i = std::size_t(last) % lanes;
        const V odd = firstLanes<Element<V>>(i);
        if (i > 0) sums[0].add(keepBits(samplesAt(0), odd), keepBits(tapsAt(0), odd));
        for (; i + 4 * lanes <= last; i += 4 * lanes)
            unrolled<0, 3>([&](int j) { sums[j].add(samplesAt(i + j * lanes), tapsAt(i + j * lanes)); });
        for (; i < last; i += lanes) sums[1].add(samplesAt(i), tapsAt(i));
        sums[2].add(loadAs<V>(end - lanes), tapsAt(last));
        sum = ((sums[0] + sums[3]) + (sums[1] + sums[2])).total();
    }
    return plusProduct(sum, x, tap(tapsLen - 1));
}

// One step on a caller's delay line, with taps in their natural order. The sample is stored as soon as the end of the
// past is read, since the next step has to wait for it.
template <class Sample, class Tap>
SumOf<Tap> ownsFIROneDirect(Sample x, const Tap* taps, int tapsLen, Sample* line, int* index)
{
    using Newest = Lanes<Part<Sample>, laneCount<typename Accumulator<Tap>::Operand>>;
    constexpr int lanes = laneCount<Newest>;
    const Sample* past = pastOf(line, *index, tapsLen);
    Part<Sample> newest[lanes];
    store(newest, tapsLen > lanes / partsOf<Sample> ? load<Newest>(parts(past + tapsLen - 1) - lanes) : Newest());
    *index = pushSample(x, line, *index, tapsLen);
    return windowSum<TapOrder::natural>(x, past, newest + lanes, taps, tapsLen);
}

} // namespace yrk
