// Counts: zero crossings, and elements within a range.
#include "yrks/stats.h"

#include <cmath>

#include "exact_sums.h"
#include "result.h"

using namespace yrk;

namespace {

// Each element meets its neighbour in a second load. A lane counts to 2 at the most, so that even 16 bits or a float
// hold the count of a stretch.
struct Counting {
    static s64 total(Vec<s16> counts) { return totalOf(pairSums(counts)); }
    static s64 total(auto counts) { return s64(sumOfLanes(counts)); }

    // Masks the bits of 1.0f, which leaves 1 or 0 in a lane.
    static Vec<f32> oneWhere(Bits<Vec<f32>> holds) { return keepBits(broadcast<Vec<f32>>(1), (Vec<f32>)holds); }
};

struct NegativeProducts : Counting {
    static auto terms(Vec<s16> a, Vec<s16> b)
    {
        // The high half of the 32-bit product carries its sign, and the unsigned shift brings that
        // down to 0 or 1: 3 * -2 = -6 gives 1. A product of 0 does not count.
        return (Vec<s16>)((Vec<u16>)_mm_mulhi_epi16((__m128i)a, (__m128i)b) >> 15);
    }
    static auto terms(Vec<f32> a, Vec<f32> b) { return oneWhere(a * b < 0); }
};

struct SignSteps : Counting {
    static auto terms(Vec<s16> a, Vec<s16> b)
    {
        const auto sign = [](Vec<s16> x) { return (Vec<s16>)_mm_sign_epi16(_mm_set1_epi16(1), (__m128i)x); };
        // The signs are -1, 0 and 1, so a full change counts 2 and a step to or from zero counts
        // 1.
        return (Vec<s16>)_mm_abs_epi16((__m128i)(sign(a) - sign(b)));
    }
    static auto terms(Vec<f32> a, Vec<f32> b)
    {
        // NaN fails both comparisons and has sign 0.
        const auto sign = [](Vec<f32> x) { return oneWhere(x > 0) - oneWhere(x < 0); };
        return magnitude(sign(a) - sign(b));
    }
};

template <class Rule>
s64 overNeighbours(int len, const auto* src)
{
    // There is one pair fewer than elements, so a single element gives 0.
    return exactTotal<Rule>(len - 1, src, src + 1);
}

// The sign bits of 16 elements.
u32 signsAt(const s16* src) { return signBits(saturate<s8>(load<Lanes<s16, 16>>(src))); }
u32 signsAt(const f32* src) { return signBits(load<Vec<f32>>(src)) | signBits(load<Vec<f32>>(src + 8)) << 8; }

// Neighbours meet as bits of a word, so that each is loaded once.
s64 changedSignBits(std::ptrdiff_t len, const auto* src)
{
    s64 changes = 0;
    // The first element is compared with itself and adds no change.
    u64 before = std::signbit(read(src));
    const auto add = [&](u64 signs, int n) {
        // Bit k meets bit k - 1, and bit 0 meets the last sign of the previous word. Signs 0110
        // after a 0 are compared with 1100 and differ in two places. The mask drops the bits from
        // n up, where the shift has pushed the last sign.
        changes += std::popcount((signs ^ (2 * signs + before)) & ~u64(0) >> (64 - n));
        before = signs >> (n - 1);
    };
    std::ptrdiff_t i = 0;
    for (; i + 64 <= len; i += 64) {
        u64 signs = 0;
        // Widened to u64 before the shift, which reaches 48.
        unrolled<0, 3>([&](int k) { signs |= u64(signsAt(src + i + 16 * k)) << 16 * k; });
        add(signs, 64);
    }
    for (; i + 16 <= len; i += 16) add(signsAt(src + i), 16);
    // Sign bits are taken as they are, so -0.0 counts as negative here, unlike in the other two
    // types.
    for (; i < len; ++i) add(std::signbit(read(src + i)), 1);
    return changes;
}

template <class T>
YrkStatus zeroCrossing(const T* src, int len, f32* crossings, YrkZeroCrossingType type)
{
    // Tested first, because count takes any type but the first two for the sign difference.
    if (type < yrkZCProduct || type > yrkZCSignDiff) return refuse(yrkStsBadCrossingType, len, src, crossings);
    const auto count = [type](int n, const T* x) -> f32 {
        if (type == yrkZCProduct) return overNeighbours<NegativeProducts>(n, x);
        if (type == yrkZCSignBit) return changedSignBits(n, x);
        const s64 steps = overNeighbours<SignSteps>(n, x);
        // A full change counted 2, hence the half. For 1, 0, -1 the steps are 2 and the result is
        // 1; for 1, 0 the single step gives 0 in integers and 0.5 in floats.
        return std::is_integral_v<T> ? f32(steps / 2) : f32(steps) / 2;
    };
    return reduced(count, len, crossings, src);
}

} // namespace

// clang-format off
YrkStatus yrksZeroCrossing_16s32f(const s16* src, int len, f32* crossings, YrkZeroCrossingType type) { return zeroCrossing(src, len, crossings, type); }
YrkStatus yrksZeroCrossing_32f(const f32* src, int len, f32* crossings, YrkZeroCrossingType type)    { return zeroCrossing(src, len, crossings, type); }
// clang-format on

YrkStatus yrksCountInRange_32s(const s32* src, int len, int* count, s32 lowerBound, s32 upperBound)
{
    const auto between = [=](std::ptrdiff_t n, const s32* x) {
        int found = 0;
#pragma GCC unroll 4
        for (std::ptrdiff_t i = 0; i < n; ++i) {
            const s32 element = read(x + i);
            // Both bounds are exclusive: between 2 and 5 only 3 and 4 count, and a lower bound not
            // below the upper finds nothing. The plain & evaluates both comparisons without a
            // branch.
            found += (lowerBound < element) & (element < upperBound);
        }
        return found;
    };
    return reduced(between, len, count, src);
}
