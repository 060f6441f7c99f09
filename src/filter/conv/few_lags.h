// A correlation with too few outputs to fill the registers of the sliding sum: lanes are terms instead, and several
// lags share a pass over the taps.
#pragma once

#include <array>

#include "common/elementwise.h"

namespace yrk {

template <int lags, class T, class R = Part<T>>
[[gnu::flatten]] void lagsInOnePass(const R* x, const R* taps, std::ptrdiff_t count, R* dst, bool continues)
{
    using V = Vec<R>;
    constexpr int lanes = registerLanes<R>, run = partsOf<T>;
    V byReal[lags] = {}, byImaginary[lags] = {};
    const auto add = [&](std::ptrdiff_t k, auto get) {
        const V h = get(taps + k), re = run == 2 ? realTwice(h) : h, im = imagTwice(h);
        unrolled<0, lags - 1>([&](int lag) {
            const V samples = get(x + k + lag * run);
            byReal[lag] += samples * re;
            if constexpr (run == 2) byImaginary[lag] += samples * im;
        });
    };
    std::ptrdiff_t k = 0;
    for (; k + lanes <= count; k += lanes) add(k, [](const R* p) { return inRegister(load<V>(p)); });
    if (k < count) add(k, [mask = firstLanes<R>(count - k)](const R* p) { return loadWhere(mask, p); });
    unrolled<0, lags - 1>([&](int lag) {
        // x * conj(h) = x * re(h) - i * x * im(h)
        auto sum = folded<run>(run == 2 ? subAdd(byReal[lag], -swapParts(byImaginary[lag])) : byReal[lag]);
        auto* to = (decltype(sum)*)(dst + lag * run);
        write(to, continues ? read(to) + sum : sum);
    });
}

// dst[j] = sum of conj(taps[k]) * x[j + k] for j < n, added to what dst holds where it continues.
template <class T>
void fewLags(const T* x, const T* taps, std::ptrdiff_t tapCount, T* dst, std::ptrdiff_t n, bool continues)
{
    constexpr int most = 8 / partsOf<T>;
    static constexpr auto passes = []<int... i>(std::integer_sequence<int, i...>)
    {
        return std::array{lagsInOnePass<i + 1, T>...};
    }
    (std::make_integer_sequence<int, most>());
    for (std::ptrdiff_t j = 0, lags; j < n; j += lags) {
        // The last two passes share what is left: a single lag would wait for its own sum.
        lags = n - j >= 2 * most ? most : n - j > most ? (n - j + 1) / 2 : n - j;
        passes[lags - 1](parts(x + j), parts(taps), tapCount * partsOf<T>, parts(dst + j), continues);
    }
}

} // namespace yrk
