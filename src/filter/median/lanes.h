// Medians of middling windows. The vector is cut into as many stretches as a register has lanes, and each lane keeps
// the sorted window of its own. A row is a register with one sample of every stretch.
#pragma once

#include "common/record.h"
#include "network.h"

namespace yrk {

template <class T>
constexpr T greatest = std::is_integral_v<T> ? std::numeric_limits<T>::max() : std::numeric_limits<T>::infinity();

// What is not a number counts as infinity. It would leave a window out of order for good.
template <class V>
V orderable(V v)
{
    if constexpr (std::is_arithmetic_v<V>) return v == v ? v : greatest<V>;
    else return minimum(v, broadcast<V>(greatest<Element<V>>));
}

// One pass without a branch takes a value out of the sorted rows and puts another in. The row behind them is greatest.
template <class V>
void replaceInSorted(V* rows, std::ptrdiff_t count, V outgoing, V incoming)
{
    V next = rows[0];
    const auto without = [&](std::ptrdiff_t i) {
        const V here = std::exchange(next, rows[i + 1]);
        return here < outgoing ? here : next;
    };
    V before = without(0);
    rows[0] = minimum(before, incoming);
#pragma GCC unroll 2
    for (std::ptrdiff_t i = 1; i < count; ++i) {
        const V here = without(i);
        rows[i] = maximum(std::exchange(before, here), minimum(here, incoming));
    }
}

// dst may be src. Fails for want of memory.
template <class T>
[[gnu::flatten]] bool medianByLanes(const T* src, T* dst, std::ptrdiff_t len, std::ptrdiff_t mask)
{
    using V = Vec<T>;
    using std::ptrdiff_t;
    constexpr int lanes = registerLanes<T>;
    ptrdiff_t stretch = divideUp(len, lanes);
    // Stretches that lie a power of two apart would drive each other out of the cache.
    if (stretch * sizeof(T) >= 1024 && (stretch * sizeof(T) + 32) % 512 < 64) stretch += 64 / sizeof(T);
    // From this row on the last stretches have left the vector, or a stretch reads what its neighbour has overwritten.
    const ptrdiff_t half = mask / 2, inside = std::max<ptrdiff_t>(0, len - (lanes - 1) * stretch);
    const ptrdiff_t lateRows = stretch + half - inside;
    const Scratch memory((2 * mask + 1 + lateRows) * sizeof(V));
    if (!memory) return false;
    V *sorted = memory.as<V>(), *arrived = sorted + mask + 1, *late = arrived + mask;

    const auto gathered = [=](auto sample) {
        return [=]<int... lane>(std::integer_sequence<int, lane...>) { return orderable(V{sample(lane * stretch)...}); }
        (std::make_integer_sequence<int, lanes>());
    };
    const auto extendedRow = [=](ptrdiff_t row) {
        return gathered([=](ptrdiff_t start) { return extendedSample(src, len, start + row); });
    };
    for (ptrdiff_t row = 0; row < lateRows; ++row) late[row] = extendedRow(inside + row);

    // The first window but for its last row, which the first step puts in the place of a greatest one.
    const V top = broadcast<V>(greatest<T>);
    std::fill_n(sorted, mask + 1, top);
    for (ptrdiff_t i = 0; i < mask - 1; ++i) replaceInSorted(sorted, i + 1, top, arrived[i] = extendedRow(i - half));
    ptrdiff_t oldest = mask - 1;
    arrived[oldest] = top;

    for (ptrdiff_t row = 0; row < stretch; ++row) {
        const ptrdiff_t ahead = row + half;
        const V incoming = ahead < inside ? gathered([=](ptrdiff_t start) { return read(src + start + ahead); })
                                          : late[ahead - inside];
        replaceInSorted(sorted, mask, std::exchange(arrived[oldest], incoming), incoming);
        if (++oldest == mask) oldest = 0;
        const T* results = (const T*)(sorted + half);
        if (row < inside)
            unrolled<0, lanes - 1>([=](int lane) { write(dst + lane * stretch + row, read(results + lane)); });
        else
            for (ptrdiff_t i = row; i < len; i += stretch) write(dst + i, read(results++));
    }
    return true;
}

} // namespace yrk
