// A correlation with too few outputs to fill the registers of the sliding sum: lanes are terms instead, and several
// lags share a pass over the taps.
#pragma once

#include <array>

#include "sums.h"

namespace yrk {

template <class Sample>
bool hasFewLags(const Sums<Sample>& sums)
{
    constexpr int lanes = sizeof(Vec<f32>) / sizeof(FloatOf<Sample>);
    return sums.direction == correlating && sums.count < 5 * lanes && sums.terms().size() >= 8 * lanes;
}

// The terms that all lags have, in whole registers, then the few others of each lag.
template <int lags, class T, class R = Part<T>>
[[gnu::flatten]] void lagsInOnePass(const Sums<T>& sums, std::ptrdiff_t j, T* dst, bool continues)
{
    using V = Vec<R>;
    using std::ptrdiff_t;
    constexpr int lanes = registerLanes<R>, run = partsOf<T>;
    const R *taps = parts(sums.taps.samples), *signal = parts(sums.signal.samples);
    const ptrdiff_t first = (sums.first + j) * run, tapsEnd = sums.taps.len * run, signalEnd = sums.signal.len * run;
    const auto beginOf = [=](int lag) { return std::max<ptrdiff_t>(0, -first - lag * run); };
    const auto endOf = [=](int lag) { return std::min(tapsEnd, signalEnd - first - lag * run); };

    V byReal[lags] = {}, byImaginary[lags] = {};
    const auto add = [&](int lag, V samples, V h) {
        if constexpr (run == 1) {
            byReal[lag] += samples * h;
        } else {
            samples = inRegister(samples);
            byReal[lag] += samples * realTwice(h);
            byImaginary[lag] += samples * imagTwice(h);
        }
    };
    ptrdiff_t common = beginOf(0);
    for (const ptrdiff_t last = endOf(lags - 1) - lanes; common <= last; common += lanes) {
        const V h = inRegister(load<V>(taps + common));
        unrolled<0, lags - 1>([&](int lag) { add(lag, load<V>(signal + (first + common) + lag * run), h); });
    }
    // The odd terms go first, under a mask that makes zeros of both factors of the missing ones.
    const auto addOwn = [&](int lag, ptrdiff_t k, ptrdiff_t end) {
        const ptrdiff_t shift = first + lag * run;
        const ptrdiff_t odd = std::max<ptrdiff_t>(end - k, 0) & (lanes - 1);
        const V mask = firstLanes<R>(odd);
        add(lag, loadWhere(mask, signal + (k + shift)), loadWhere(mask, taps + k));
#pragma GCC unroll 1
        for (k += odd; k < end; k += lanes) add(lag, load<V>(signal + (k + shift)), load<V>(taps + k));
    };
    if (first < 0) unrolled<0, lags - 1>([&](int lag) { addOwn(lag, beginOf(lag), std::min(beginOf(0), endOf(lag))); });
    unrolled<0, lags - 1>([&](int lag) {
        addOwn(lag, common, endOf(lag));
        // x * conj(h) = x * re(h) - i * x * im(h)
        auto sum = folded<run>(run == 2 ? subAdd(byReal[lag], -swapParts(byImaginary[lag])) : byReal[lag]);
        R* to = parts(dst + j + lag);
        if constexpr (run == 1) write(to, continues ? read(to) + sum : sum);
        else store(to, continues ? load<decltype(sum)>(to) + sum : sum);
    });
}

// Where the sums continue, they are added to what dst holds.
template <class T>
void fewLags(const Sums<T>& sums, T* dst, bool continues)
{
    constexpr int most = 8 / partsOf<T>;
    static constexpr auto passes = []<int... i>(std::integer_sequence<int, i...>)
    {
        return std::array{lagsInOnePass<i + 1, T>...};
    }
    (std::make_integer_sequence<int, most>());
    for (std::ptrdiff_t j = 0, lags; j < sums.count; j += lags) {
        // The last two passes share what is left: a single lag would wait for its own sum.
        const std::ptrdiff_t left = sums.count - j;
        lags = left >= 2 * most ? most : left > most ? (left + 1) / 2 : left;
        passes[lags - 1](sums, j, dst, continues);
    }
}

} // namespace yrk
