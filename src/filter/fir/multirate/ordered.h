// Multi-rate sums whose every step is fixed: from +0, one term after the other, and no term but those of the filter.
// They need no table, and serve the filters without a record and the streams.
#pragma once

#include "arguments.h"
#include "filter/fir/record/record.h"
#include "filter/output.h"

namespace yrk {

enum class Order { newestFirst, oldestFirst };

template <class Tap>
struct OrderedFilter {
    const Tap* taps; // in the order of the terms: the first meets the newest sample, or the oldest
    int tapsLen;
    Order order;
    int upFactor, downFactor;
    s64 firstOutput; // its place on the up-sampled axis, from that of the first sample
};

// The terms of an output: samples newest - count + 1 to newest, and every upFactor-th tap from firstTap on.
struct Window {
    s64 newest, count, firstTap;

    s64 oldest() const { return newest - count + 1; }
};

// f(phase, window) for the outputs of the first iteration. Those of the next lie downFactor samples further.
template <class Tap, class F>
void forEachPhase(const OrderedFilter<Tap>& filter, F f)
{
    const s64 up = filter.upFactor, whole = filter.tapsLen / up, longer = filter.tapsLen % up;
    const s64 samplesOn = filter.downFactor / up, placesOn = filter.downFactor % up;
    s64 newest = (filter.firstOutput + up) / up - 1, since = filter.firstOutput - newest * up;
    for (s64 phase = 0; phase < up; ++phase) {
        const s64 count = whole + (since < longer), last = since + (count - 1) * up;
        f(phase, Window{newest, count, filter.order == Order::newestFirst ? since : filter.tapsLen - 1 - last});
        newest += samplesOn, since += placesOn;
        if (since >= up) ++newest, since -= up;
    }
}

// What samples are widened to, and products formed in.
template <class Tap>
using Factor = std::conditional_t<std::is_same_v<Tap, s16>, s32, Tap>;

// --- Side by side: lanes are the outputs of one phase in consecutive iterations --------------------------------------

// Their samples lie downFactor apart, so the signal is dealt out to as many planes: sample i to place i / downFactor of
// plane i % downFactor.
template <class Wide>
struct Planes {
    const Wide* samples;
    std::ptrdiff_t count, pitch;
};

// The sums of one phase over whole registers of iterations; the window counts from the planes' first sample.
template <class Sum, class Tap>
void sumSideBySide(const OrderedFilter<Tap>& filter, Window window, Planes<Factor<Tap>> planes,
                   std::ptrdiff_t iterations, Sum* sums);

// --- A call ----------------------------------------------------------------------------------------------------------

template <class Sum, class Tap, class Data, class Stage>
class OrderedCall {
    using Wide = Factor<Tap>;
    static constexpr s64 lanes = registerLanes<Part<Wide>> / partsOf<Wide>;
    static constexpr s64 planesRoom = (32 << 10) / sizeof(Wide), mostIterations = 256;

public:
    const OrderedFilter<Tap>& filter;
    const Data* delayLine; // the samples before the source, newest first; only for sums in that order
    const Data* src;
    Data* dst;
    Stage stage;

    void run(s64 numIters) const
    {
        const s64 done = numIters >= lanes ? sideBySide(numIters) : 0;
        if (done < numIters) oneByOne(done, numIters);
    }

private:
    void oneByOne(s64 first, s64 last) const
    {
        const s64 up = filter.upFactor;
        forEachPhase(filter, [&](s64 phase, Window window) {
            for (s64 iteration = first; iteration < last; ++iteration) {
                Sum sum = {};
                s64 tap = window.firstTap;
                const auto add = [&](const Data* samples, s64 from, s64 step, s64 count) {
                    Sum own = sum; // the captured one, if complex, would be in memory at every term
                    for (s64 i = from; count > 0; --count, i += step, tap += up)
                        own = plusProduct(own, read(samples + i), read(filter.taps + tap));
                    sum = own;
                };
                const s64 newest = window.newest + iteration * filter.downFactor;
                if (filter.order == Order::oldestFirst) {
                    add(src, newest - window.count + 1, 1, window.count);
                } else {
                    const s64 fresh = std::min(window.count, newest + 1);
                    add(src, newest, -1, fresh);
                    add(delayLine, 0, 1, window.count - fresh);
                }
                storeOutput(stage, sum, dst + iteration * up + phase);
            }
        });
    }

    // As many iterations as fill whole registers, unless the planes have no room for them.
    [[gnu::noinline]] s64 sideBySide(s64 numIters) const
    {
        const s64 up = filter.upFactor, down = filter.downFactor;
        s64 oldest = INT64_MAX, newest = INT64_MIN; // of what the first iteration reads
        forEachPhase(filter, [&](s64, Window window) {
            if (window.count > 0) oldest = std::min(oldest, window.oldest()), newest = window.newest;
        });
        if (oldest > newest) return 0;
        const s64 span = newest - oldest + 1, extra = (span - 1) / down;
        const s64 piece = std::min(planesRoom / down - extra, mostIterations) / lanes * lanes;
        if (piece < lanes) return 0;

        alignas(32) Wide samples[planesRoom];
        Sum sums[mostIterations];
        Data outputs[mostIterations];
        const s64 whole = numIters / lanes * lanes;
        for (s64 first = 0; first < whole; first += piece) {
            const s64 count = std::min(piece, whole - first), pitch = count + extra;
            const s64 begin = oldest + first * down, end = begin + (count - 1) * down + span;
            for (s64 plane = 0; plane < down; ++plane) deal(begin + plane, end, samples + plane * pitch);
            forEachPhase(filter, [&](s64 phase, Window window) {
                window.newest -= oldest;
                sumSideBySide(filter, window, {samples, down, pitch}, count, sums);
                Data* to = dst + first * up + phase;
                storeOutputs(stage, sums, up == 1 ? to : outputs, count);
                if (up > 1)
                    for (s64 i = 0; i < count; ++i) write(to + i * up, outputs[i]);
            });
        }
        return whole;
    }

    void deal(s64 i, s64 end, Wide* plane) const
    {
        const s64 down = filter.downFactor;
        for (; i < std::min<s64>(end, 0); i += down) *plane++ = as<Wide>(read(delayLine + (-1 - i)));
        for (; i < end; i += down) *plane++ = as<Wide>(read(src + i));
    }
};

template <class Sum, class Tap, class Data, class Stage>
void filterInOrder(const OrderedFilter<Tap>& filter, const Data* delayLine, const Data* src, Data* dst, int numIters,
                   Stage stage)
{
    OrderedCall<Sum, Tap, Data, Stage>{filter, delayLine, src, dst, stage}.run(numIters);
}

} // namespace yrk
