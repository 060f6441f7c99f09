// The direct form of the sparse filters: few taps at any distances.
#pragma once

#include <climits>

#include "common/record.h"
#include "common/sliding_line.h"
#include "common/vector.h"

namespace yrk {

// Whether a caller's positions of taps rise, from the lowest on.
inline bool risesFrom(int lowest, const s32* positions, int count)
{
    s64 before = lowest - 1;
    for (int i = 0; i < count; ++i)
        if (std::exchange(before, read(positions + i)) >= read(positions + i)) return false;
    return true;
}

// Taps go from the largest position down; an offset is the largest position less the tap's.
struct SparseTaps {
    struct Tap {
        f32 factor;
        s32 offset;
    };
    Tap* taps;
    s32 count;

    SparseTaps(Layout& layout, int count) : taps(layout.take<Tap>(alignUp(u64(count), 4), 16)), count(count) {}

    void fill(const f32* given, const s32* positions) const
    {
        for (int i = 0; i < count; ++i)
            taps[i] = {read(given + count - 1 - i), read(positions + count - 1) - read(positions + count - 1 - i)};
    }
};

// sums[i] gets the terms tap * window[i + offset], one after the other, for i < n. Feedback adds them to what sums
// holds, and its window runs into that: no step is wider than the smallest position.
template <bool feedback = false>
[[gnu::flatten]] void sparseSum(SparseTaps h, const f32* window, f32* sums, std::ptrdiff_t n, int widest = INT_MAX)
{
    std::ptrdiff_t i = 0;
    const auto inSteps = [&]<int lanes, int registers>() {
        using V = Lanes<f32, lanes>;
        for (; widest >= lanes * registers && i + lanes * registers <= n; i += lanes * registers) {
            V sum[registers] = {};
            if constexpr (feedback) unrolled<0, registers - 1>([&](int r) { sum[r] = load<V>(sums + i + r * lanes); });
            for (int k = 0; k < h.count; ++k) {
                const SparseTaps::Tap tap = h.taps[k];
                const f32* samples = window + i + tap.offset;
                unrolled<0, registers - 1>([&](int r) { sum[r] += tap.factor * load<V>(samples + r * lanes); });
            }
            unrolled<0, registers - 1>([&](int r) { store(sums + i + r * lanes, sum[r]); });
        }
    };
    inSteps.template operator()<8, feedback ? 4 : 8>();
    inSteps.template operator()<8, 1>();
    inSteps.template operator()<4, 1>();
    for (; i < n; ++i) {
        f32 sum = feedback ? read(sums + i) : 0;
        for (int k = 0; k < h.count; ++k) sum += h.taps[k].factor * read(window + i + h.taps[k].offset);
        write(sums + i, sum);
    }
}

// The next len outputs. The first reach back into the line, so their samples are put behind it; the others do without.
inline void sparseFilter(SparseTaps h, SlidingLine& line, const f32* src, f32* dst, int len)
{
    const int head = std::min(len, line.past);
    sparseSum(h, line.join(src, head), dst, head);
    sparseSum(h, src, dst + head, len - head);
    line.advance(src, len);
}

} // namespace yrk
