// Sums, and the means that are made of them.
#include "yrks/stats.h"

#include <cmath>

#include "exact_sums.h"
#include "partial_sums.h"
#include "result.h"

using namespace yrk;

namespace {

// --- Integers --------------------------------------------------------------------------------------------------------

constexpr auto exactly = [](std::ptrdiff_t len, const auto* src) { return exactTotal<Elements>(len, src); };

// Tells exactTotal how to add complex samples: lanes 0 and 2 collect real parts, lanes 1 and 3
// imaginary ones.
struct ComplexElements {
    static Vec<u32> terms(Vec<s16> x) { return pairSums(partsInPairs(x)); }
    // The unsigned lanes wrap around, and the cast brings the sign back: -3 and 5 are 0xFFFFFFFD +
    // 5, which wraps to 2. This holds only while the true sum of each part fits in 32 signed bits.
    static Vec<s64> total(Vec<u32> sum) { return Vec<s64>{s32(sum[0] + sum[2]), s32(sum[1] + sum[3])}; }
};

Vec<s64> ownsSumExact_16sc(std::ptrdiff_t len, const s16c* src)
{
    // The count is of numbers, not points. It is doubled as a ptrdiff_t, since twice a large int
    // would overflow.
    return exactTotal<ComplexElements, 2>(2 * len, parts(src));
}

auto mean_16s(int len, int scaleFactor)
{
    // Fewer than 2^31 samples of 16 bits add up to less than 2^46 in magnitude, which a double
    // holds exactly, so the division is the first step that can round.
    return [=](f64 sum) { return scaledAndRounded<s16>(scaleFactor)(sum / len); };
}

// To nearest, ties to even.
u64 roundedQuotient(u64 dividend, u64 divisor)
{
    const u64 quotient = dividend / divisor;
    // An odd quotient adds 1, which tips a tie upward: 7 / 2 has quotient 3 and remainder 1, and 2
    // + 1 > 2 gives 4. For 5 / 2 the quotient is even, 2 + 0 > 2 fails, and it stays 2.
    return quotient + (2 * (dividend % divisor) + (quotient & 1) > divisor);
}

// The magnitude of the scaled mean, or some number from 2^32 on where it is as large.
u64 scaledMagnitude(s64 sum, int len, int scaleFactor)
{
    const u64 size = std::abs(sum);
    if (scaleFactor >= 0) {
        // The mean is at most 2^31, so a shift of 33 already gives 0, and larger factors can do no
        // more.
        const int shift = std::min(scaleFactor, 33);
        // Rounds twice: the mean to even, then the shifted value with halves going up. A sum of 10
        // over 4 elements with factor 1 goes from 2.5 to 2, then (2 + 1) >> 1 = 1.
        return (roundedQuotient(size, len) + (u64(1) << shift >> 1)) >> shift;
    }
    // The limit comes before the negation, so that INT_MIN can be negated and no shift reaches 64.
    const int shift = -std::max(scaleFactor, -63);
    // Sums beyond 32 bits are rounded before they are scaled: 5000000005 over 10 elements with
    // factor -1 gives 500000000 << 1 = 1000000000, where the line below would give 1000000001.
    if (shift < 32 && sum != s32(sum)) return roundedQuotient(size, len) << shift;
    // If size << shift would reach 2^63, the mean is above 2^32 for any int length, so 2^32 stands
    // for it. A sum of 0 passes the test even at shift 63.
    return size >> (63 - shift) ? u64(1) << 32 : roundedQuotient(size << shift, len);
}

auto mean_32s(int len, int scaleFactor)
{
    // The sum stays an integer, as it can come near 2^62 and a double has only 53 bits.
    return [=](s64 sum) {
        const s64 size = scaledMagnitude(sum, len, scaleFactor);
        // The sign returns before narrowing, so that a magnitude of 2^31 can still become
        // INT32_MIN.
        return narrowed<s32>(sum < 0 ? -size : size);
    };
}

// --- Floating point: each gives the sum of the even floats and that of the odd ones ----------------------------------

Lanes<f32, 2> ownsSumBlock_32f(std::ptrdiff_t count, const f32* src)
{
    auto terms = elementsAs<f32>(count, src);
    Lanes<f32, 16> sums{};
    terms.addBlocks<16>(sums);
    auto four = folded<4>(sums);
    terms.addBlocks<4>(four);
    // Each step but the last takes an even number of floats, so even ones stay in even lanes. 23
    // floats go as 16 + 4 + 2 + 1.
    terms.addOnce<2, 1>(four);
    return folded<2>(four);
}

// Blocks in single precision, from a multiple of 16 bytes on. The floats before it go to as many sums as an element
// has Parts.
template <int Parts>
Lanes<f64, 2> fastSums(std::ptrdiff_t count, const f32* src)
{
    // Each block starts again from zero in single precision, which limits how far its rounding
    // errors grow. The size must be even, or the parts would change places from block to block.
    constexpr std::ptrdiff_t block = 32768;
    const std::ptrdiff_t head = std::min<std::ptrdiff_t>(count, headLength(src));
    Lanes<f64, 2> sums{};
    for (int i = 0; i < head; ++i)
        sums += i % Parts ? Lanes<f64, 2>{0, read(src + i)} : Lanes<f64, 2>{read(src + i), 0};
    for (std::ptrdiff_t i = head; i < count; i += block) {
        const Lanes<f32, 2> pair = ownsSumBlock_32f(std::min(block, count - i), src + i);
        // After an odd head a block of complex data starts with an imaginary part, so its two sums
        // are swapped. With one Part, head % Parts is 0 and nothing is.
        sums += head % Parts ? Lanes<f64, 2>{pair[1], pair[0]} : Lanes<f64, 2>{pair[0], pair[1]};
    }
    return sums;
}

Lanes<f64, 2> accurateSums(std::ptrdiff_t count, const f32* src, bool firstAlone)
{
    auto terms = elementsAs<f64>(count, src);
    Lanes<f64, 8> sums{};
    // The float taken alone shifts the others by one lane, so even and odd ones change places.
    // Only callers that add both lanes in the end may ask for it; sum_32fc passes false.
    if (firstAlone) terms.addOnce<1>(sums);
    terms.addBlocks<8>(sums);
    auto four = folded<4>(sums);
    terms.addOnce<4, 2, 1>(four);
    return folded<2>(four);
}

auto sum_32f(YrkAccuracyHint hint)
{
    return [=](std::ptrdiff_t len, const f32* src) {
        return sumOfLanes(hint == yrkHintFast ? fastSums<1>(len, src) : accurateSums(len, src, past(8, src) >= 4));
    };
}

auto sum_32fc(YrkAccuracyHint hint)
{
    return [=](std::ptrdiff_t len, const f32c* src) {
        return hint == yrkHintFast ? fastSums<2>(2 * len, parts(src)) : accurateSums(2 * len, parts(src), false);
    };
}

f64 ownsSum_64f(std::ptrdiff_t len, const f64* src)
{
    auto terms = elementsAs<f64>(len, src);
    Lanes<f64, 8> sums{};
    if (past(16, src) >= 8) terms.addOnce<1>(sums);
    terms.addBlocks<8>(sums);
    auto two = foldedByHalves<2>(sums);
    terms.addBlocks<2>(two);
    terms.addOnce<1>(two);
    return sumOfLanes(two);
}

Lanes<f64, 2> ownsSum_64fc(std::ptrdiff_t len, const f64c* src)
{
    auto terms = elementsAs<f64>(2 * len, parts(src));
    Lanes<f64, 8> sums{};
    // At other addresses all points go through the pairs below, so the order of additions, and
    // with it the last bits, can depend on the address.
    if (past(8, src) == 0) terms.addBlocks<8>(sums);
    auto two = folded<2>(sums);
    terms.addBlocks<2>(two);
    return two;
}

auto over(int len)
{
    return [=](f64 sum) { return sum / len; };
}
auto timesReciprocal(int len)
{
    // Not the same as over(): the reciprocal is rounded first, so 49 over 49 elements gives a
    // little less than 1.
    return [=](f64 sum) { return sum * (1.0 / len); };
}
// The mean of the sum that yrksSum_32f gives, unless that has overflowed.
auto mean_32f(int len)
{
    // With accurate sums, two floats of 3e38 add up to 6e38, too much for a float; the double is
    // kept and the mean is 3e38.
    return [=](f64 sum) { return (std::abs(sum) > std::numeric_limits<f32>::max() ? sum : f64(f32(sum))) / len; };
}

} // namespace

// clang-format off
YrkStatus yrksSum_16s_Sfs(const s16* src, int len, s16* sum, int sf)        { return reduced(exactly, scaledAndRounded<s16>(sf), len, sum, src); }
YrkStatus yrksSum_16s32s_Sfs(const s16* src, int len, s32* sum, int sf)     { return reduced(exactly, scaledAndRounded<s32>(sf), len, sum, src); }
YrkStatus yrksSum_16sc_Sfs(const s16c* src, int len, s16c* sum, int sf)     { return reduced(ownsSumExact_16sc, scaledAndRounded<s16>(sf), len, sum, src); }
YrkStatus yrksSum_16sc32sc_Sfs(const s16c* src, int len, s32c* sum, int sf) { return reduced(ownsSumExact_16sc, scaledAndRounded<s32>(sf), len, sum, src); }
YrkStatus yrksSum_32s_Sfs(const s32* src, int len, s32* sum, int sf)        { return reduced(exactly, shiftedToEven<s32>(sf), len, sum, src); }

YrkStatus yrksSum_32f(const f32* src, int len, f32* sum, YrkAccuracyHint hint)    { return reduced(sum_32f(hint), len, sum, src); }
YrkStatus yrksSum_32fc(const f32c* src, int len, f32c* sum, YrkAccuracyHint hint) { return reduced(sum_32fc(hint), len, sum, src); }
YrkStatus yrksSum_64f(const f64* src, int len, f64* sum)                          { return reduced(ownsSum_64f, len, sum, src); }
YrkStatus yrksSum_64fc(const f64c* src, int len, f64c* sum)                       { return reduced(ownsSum_64fc, len, sum, src); }

YrkStatus yrksMean_16s_Sfs(const s16* src, int len, s16* mean, int sf)    { return reduced(exactly, mean_16s(len, sf), len, mean, src); }
YrkStatus yrksMean_16sc_Sfs(const s16c* src, int len, s16c* mean, int sf) { return reduced(ownsSumExact_16sc, mean_16s(len, sf), len, mean, src); }
YrkStatus yrksMean_32s_Sfs(const s32* src, int len, s32* mean, int sf)    { return reduced(exactly, mean_32s(len, sf), len, mean, src); }

YrkStatus yrksMean_32f(const f32* src, int len, f32* mean, YrkAccuracyHint hint)    { return reduced(sum_32f(hint), mean_32f(len), len, mean, src); }
// Unlike yrksMean_32f, this divides the double sums without rounding them to floats first.
YrkStatus yrksMean_32fc(const f32c* src, int len, f32c* mean, YrkAccuracyHint hint) { return reduced(sum_32fc(hint), over(len), len, mean, src); }
YrkStatus yrksMean_64f(const f64* src, int len, f64* mean)                          { return reduced(ownsSum_64f, over(len), len, mean, src); }
YrkStatus yrksMean_64fc(const f64c* src, int len, f64c* mean)                       { return reduced(ownsSum_64fc, timesReciprocal(len), len, mean, src); }
