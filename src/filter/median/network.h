// Medians of up to nine samples: networks of minima and maxima, on registers of neighbouring outputs.
#pragma once

#include "common/vector.h"

namespace yrk {

// Sample i of a vector that goes on with its first and its last sample.
template <class T>
T extendedSample(const T* x, std::ptrdiff_t len, std::ptrdiff_t i)
{
    return read(x + std::clamp<std::ptrdiff_t>(i, 0, len - 1));
}

template <class V>
struct Sorted {
    V lo, mid, hi;
};

template <class V>
Halves<V> sortedPair(V a, V b)
{
    return {minimum(a, b), maximum(a, b)};
}
template <class V>
Sorted<V> sortedTriple(V a, V b, V c)
{
    const auto [lo, hi] = sortedPair(a, b);
    const V upper = maximum(lo, c);
    return {minimum(lo, c), minimum(hi, upper), maximum(hi, upper)};
}
template <class V>
V middle(V a, V b, V c)
{
    return sortedTriple(a, b, c).mid;
}

// Of the windows that begin at x, x + 1, and so on.
template <int mask, class T>
Vec<T> medians(const T* x)
{
    const auto w = [=](int i) { return inRegister(load<Vec<T>>(x + i)); };
    if constexpr (mask == 3) {
        return middle(w(0), w(1), w(2));
    } else if constexpr (mask == 5) {
        // The least and the greatest of four can't be the median of five.
        const auto a = sortedPair(w(0), w(1)), b = sortedPair(w(2), w(3));
        return middle(maximum(a.lo, b.lo), minimum(a.hi, b.hi), w(4));
    } else if constexpr (mask == 7) {
        // Only the middle two of six can be the median of seven.
        const auto a = sortedPair(w(0), w(1)), b = sortedPair(w(2), w(3)), c = sortedPair(w(4), w(5));
        const auto lows = sortedPair(a.lo, b.lo), highs = sortedPair(a.hi, b.hi);
        const auto p = sortedPair(lows.hi, maximum(lows.lo, c.lo)), q = sortedPair(highs.lo, minimum(highs.hi, c.hi));
        return middle(maximum(p.lo, q.lo), minimum(p.hi, q.hi), w(6));
    } else {
        const auto a = sortedTriple(w(0), w(1), w(2)), b = sortedTriple(w(3), w(4), w(5));
        const auto c = sortedTriple(w(6), w(7), w(8));
        return middle(maximum(maximum(a.lo, b.lo), c.lo), minimum(minimum(a.hi, b.hi), c.hi),
                      middle(a.mid, b.mid, c.mid));
    }
}

// dst may be src: a register is stored only once the next one is computed, and a window reaches no further back.
template <int mask, class T>
[[gnu::flatten]] void medianByNetwork(const T* src, T* dst, std::ptrdiff_t len)
{
    constexpr int lanes = registerLanes<T>, half = mask / 2;
    static_assert(half <= lanes);
    const auto atEdge = [=](std::ptrdiff_t first) {
        T window[lanes + mask - 1];
        for (int i = 0; i < lanes + mask - 1; ++i) window[i] = extendedSample(src, len, first - half + i);
        return medians<mask>(window);
    };
    Vec<T> waiting = atEdge(0);
    if (len < lanes) return storeFirst(dst, waiting, len);
    const std::ptrdiff_t end = len - lanes;
    const Vec<T> last = atEdge(end);
    std::ptrdiff_t i = lanes;
#pragma GCC unroll 2
    for (; i + half <= end; i += lanes) store(dst + i - lanes, std::exchange(waiting, medians<mask>(src + i - half)));
    if (i < end) store(dst + i - lanes, std::exchange(waiting, atEdge(i))), i += lanes;
    store(dst + i - lanes, waiting);
    store(dst + end, last);
}

} // namespace yrk
