// Exact sums of integers. They are kept in lanes of 32 bits, which may wrap, for as long a stretch as still tells the
// true total; nothing is widened inside the loop.
#pragma once

#include "common/elementwise.h"

namespace yrk {

// A stretch has so many elements, and gives at most 2^16 terms of 32 bits to one total.
constexpr std::ptrdiff_t stretch = 65536;

// Terms that fill their 32 bits are summed twice: as they are, wrapping, and without their lower 16 bits. What those
// add up to fits 32 bits, and is the difference of the two sums.
using WideSum = Halves<Vec<u32>>;

inline WideSum wide(Vec<s32> terms) { return {(Vec<u32>)terms, (Vec<u32>)(terms >> 16)}; }

// The same for pairProducts(), where -2^31 stands for 2^31. One less has the right sign.
inline WideSum widePairs(Vec<s32> terms)
{
    return {(Vec<u32>)terms, (Vec<u32>)((Vec<s32>)((Vec<u32>)terms - 1) >> 16)};
}

inline s64 totalOf(u32 wrapped, u32 upper) { return s64(s32(upper)) * 65536 + u32(wrapped - (upper << 16)); }
inline s64 totalOf(WideSum sum) { return totalOf(sumOfLanes(sum.lo), sumOfLanes(sum.hi)); }

// Terms of 17 bits need no more than their own sum.
inline Vec<u32> pairSums(Vec<s16> x) { return (Vec<u32>)pairProducts(x, broadcast<Vec<s16>>(1)); }
inline s64 totalOf(Vec<u32> sum) { return s32(sumOfLanes(sum)); }

// Complex parts (r0, i0, r1, i1, ...) as (r0, r1, i0, i1, ...): the sums of pairs then keep the two kinds apart, the
// real ones in the even lanes.
inline Vec<s16> partsInPairs(Vec<s16> v) { return __builtin_shufflevector(v, v, 0, 2, 1, 3, 4, 6, 5, 7); }

// The elements themselves.
struct Elements {
    static Vec<u32> terms(Vec<s16> x) { return pairSums(x); }
    static WideSum terms(Vec<s32> x) { return wide(x); }
    static s64 total(auto sum) { return totalOf(sum); }
};

// The total of a Rule over n elements of its sources, of which Run belong together. Rule::terms() takes a register from
// each source, and gives zeros for zeros; Rule::total() takes the sum of a stretch of terms.
template <class Rule, int Run = 1, class... S>
[[gnu::flatten]] auto exactTotal(std::ptrdiff_t n, S... src)
{
    using T = std::common_type_t<typename SourceTraits<S>::Element...>;
    using V = Vec<T>;
    constexpr int lanes = laneCount<V>;
    const auto at = [&](std::ptrdiff_t i) { return Rule::terms(blockAt<V>(src, i)...); };
    using Sum = decltype(at(0));

    Sum sum{};
    if (n < lanes) {
        for (std::ptrdiff_t i = 0; i < n; i += Run)
            sum = sum + Rule::terms(keepBits(runAt<V, Run>(src, i), firstLanes<T>(Run))...);
        return Rule::total(sum);
    }
    decltype(Rule::total(sum)) total{};
    for (std::ptrdiff_t i = 0;; sum = Sum{}) {
        const std::ptrdiff_t end = std::min(n, i + stretch);
        // An addition may take two cycles, in which the terms of four registers are ready.
        for (; i <= end - 4 * lanes; i += 4 * lanes)
            sum = sum + ((at(i) + at(i + lanes)) + (at(i + 2 * lanes) + at(i + 3 * lanes)));
        for (; i <= end - lanes; i += lanes) sum = sum + at(i);
        if (i < end)
            sum = sum + Rule::terms(clearBits(blockAt<V>(src, end - lanes), firstLanes<T>(i + lanes - end))...);
        total += Rule::total(sum);
        if (end == n) return total;
    }
}

} // namespace yrk
