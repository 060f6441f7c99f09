// Norms of a vector, and of the difference of two. Every kernel takes one source or both.
#include "yrks/stats.h"

#include <cmath>

#include "exact_sums.h"
#include "extrema.h"
#include "partial_sums.h"
#include "result.h"

using namespace yrk;

namespace {

// --- 16 bits, exact --------------------------------------------------------------------------------------------------

Vec<u16> distance(Vec<s16> x) { return wholeMagnitude(x); }
// With the smaller taken from the larger, the true difference lies in 0..65535, so the unsigned
// subtraction is exact: 32767 and -32768 give 0x7FFF - 0x8000, which is 65535 modulo 2^16.
Vec<u16> distance(Vec<s16> a, Vec<s16> b) { return (Vec<u16>)maximum(a, b) - (Vec<u16>)minimum(a, b); }

// Unsigned numbers are summed in pairs as they lie, the odd ones 2^16 times too large, and the odd ones by themselves.
WideSum inPairs(Vec<u16> x) { return {(Vec<u32>)x, (Vec<u32>)x >> 16}; }
// Taking hi * 2^16 from lo leaves the sum of the even elements, and adding hi brings the odd ones
// back at their true size. Elements 3 and 5 give lo 327683 and hi 5, thus 3 + 5 = 8. lo may wrap,
// since all this is modulo 2^32, but the true total must stay below 2^32: at most 65537 elements
// of 65535.
s64 totalOfPairs(WideSum sum) { return u32(sumOfLanes(sum.lo - (sum.hi << 16) + sum.hi)); }

// terms() fixes the layout of what is accumulated and total() undoes it, so the two must change
// together.
struct Distances {
    static WideSum terms(auto... x) { return inPairs(distance(inRegister(x)...)); }
    static s64 total(WideSum sum) { return totalOfPairs(sum); }
};

// The number of sources picks the overload of terms(), and the type it returns picks the total():
// a WideSum for one source, a pair of them for two.
struct SquaredDistances {
    static WideSum terms(Vec<s16> x) { return widePairs(pairProducts(x, x)); }
    static s64 total(WideSum sum) { return totalOf(sum); }

    // The square of a difference fills 32 bits; its two halves are summed apart.
    static Halves<WideSum> terms(Vec<s16> a, Vec<s16> b)
    {
        const Vec<u16> d = distance(a, b);
        // 65535 squared is 0xFFFE0001: the plain product keeps the 1, the high multiplication
        // 65534. The latter must be unsigned, or differences from 32768 on would count as
        // negative.
        return {inPairs(d * d), inPairs((Vec<u16>)_mm_mulhi_epu16((__m128i)d, (__m128i)d))};
    }
    // The high halves weigh 2^16 each. They are shifted as s64, where a total below 2^32 has room.
    static s64 total(Halves<WideSum> sum) { return totalOfPairs(sum.lo) + (totalOfPairs(sum.hi) << 16); }
};

// Brings an exact, non-negative norm into the range of T, divided by 2^scaleFactor, or multiplied
// if the factor is negative. Bits shifted out are dropped, so 7 at factor 2 becomes 1.
template <class T>
auto truncatedShift(int scaleFactor)
{
    return [=](s64 norm) {
        constexpr s64 largest = std::numeric_limits<T>::max();
        // Shifting an s64 by 64 or more is undefined, hence the cap; at 63 a non-negative norm is
        // already 0.
        if (scaleFactor >= 0) return std::min(norm >> std::min(scaleFactor, 63), largest);
        // Clamped before the negation, which would overflow for INT_MIN.
        const int shift = -std::max(scaleFactor, -63);
        // Compared before shifting, since the shifted value might not fit. For s32 and a factor of
        // -4 the limit is 134217727, which gives 2147483632; one more gives 2147483647. At a shift
        // of 63 the limit is 0, so zero stays zero and everything else saturates.
        return norm > largest >> shift ? largest : norm << shift;
    };
}

auto truncatedRoot(int scaleFactor)
{
    // The root is scaled while it still has its fraction, and cut to an integer last. The bound is
    // applied in f64, which holds INT32_MAX exactly; converting a larger number to s32 would be
    // undefined.
    return [=](f64 squares) { return s32(std::min<f64>(std::sqrt(squares) * factorFor(scaleFactor), INT32_MAX)); };
}

// --- Floating point: terms -------------------------------------------------------------------------------------------

auto difference(auto x) { return x; }
// Complex sources come here as plain parts, so real and imaginary differences are formed lane by
// lane.
auto difference(auto a, auto b) { return a - b; }

constexpr auto squared = [](auto x) { return x * x; };
// -V{} is -0.0 in each lane, the sign bit alone, so clearing its bits leaves the magnitude.
constexpr auto absolute = []<class V>(V x) {
    if constexpr (std::is_floating_point_v<V>) return std::abs(x);
    else return clearBits(x, -V{});
};
// Takes one number or a register, so it can finish a whole sum or act on each term.
constexpr auto root = []<class V>(V x) {
    if constexpr (Single<V>) return std::sqrt(x);
    else return squareRoot(x);
};

// Binds f and the sources to a reader of N terms from element i on. N is chosen at each take or
// add, so f must accept a scalar as well as registers.
template <class T>
auto realTerms(auto f, std::ptrdiff_t count, const auto*... src)
{
    return Terms(count, [=]<int N>(Count<N>, std::ptrdiff_t i) { return f(difference(loadAs<T, N>(src + i)...)); });
}

// f(re^2 + im^2), for one element or for a register full.
template <class T>
auto complexTerms(auto f, std::ptrdiff_t len, const auto*... src)
{
    // N elements are 2N parts, read as two groups of N. For N = 4, a holds the squares of elements
    // 0 and 1, b those of 2 and 3; everySecond separates real from imaginary squares, and the
    // addition joins the two of each element. For N = 1, a and b are already these two.
    return Terms(len, [=]<int N>(Count<N>, std::ptrdiff_t i) {
        const auto a = squared(difference(loadAs<T, N>(parts(src + i))...));
        const auto b = squared(difference(loadAs<T, N>(parts(src + i) + N)...));
        if constexpr (N == 1) return f(a + b);
        else return f(everySecond<0>(a, b) + everySecond<1>(a, b));
    });
}

// --- Floating point: sums --------------------------------------------------------------------------------------------

// The sum of f(element), in a register of partial sums from where the first source reaches a multiple of 16 bytes.
template <class T>
T realSum(auto f, std::ptrdiff_t len, const T* first, const auto*... second)
{
    auto terms = realTerms<T>(f, len, first, second...);
    Vec<T> sums{};
    // The head is at most 3 f32 or 1 f64, and its bits say how it is split: 3 goes as 2 and then
    // 1. Only the first source is aligned by it; a second keeps whatever offset it has.
    const int head = past(sizeof(T), first) ? 0 : headLength(first);
    // A vector no longer than its head skips both steps and is left to the last one.
    if (len > head && head & 2) terms.template addOnce<2>(sums);
    if (len > head && head & 1) terms.template addOnce<1>(sums);
    terms.template addBlocks<registerLanes<T>>(sums);
    // Whole registers leave at most 7 f32 or 3 f64, which 4, 2 and 1 make up.
    terms.template addOnce<4, 2, 1>(sums);
    return sumOfLanes(sums);
}

// Half a register of partial sums, which a whole register of terms joins in two steps.
template <class T>
auto complexSums(auto f, std::ptrdiff_t len, const auto*... src)
{
    constexpr int lanes = registerLanes<T>;
    auto terms = complexTerms<T>(f, len, src...);
    Lanes<T, lanes / 2> sums{};
    while (terms.left() >= lanes) {
        const Vec<T> both = terms.template take<lanes>();
        // Evaluated from left to right, the lower half joins before the upper. With += the halves
        // would be added to each other first, and the rounding could differ.
        sums = sums + lowerHalf(both) + upperHalf(both);
    }
    // Half a register of leftovers joins in one step, a term per lane. Of 15 f32 elements, 8 go as
    // a register, 4 here and 3 singly below.
    if (terms.left() >= lanes / 2) {
        decltype(sums) half{};
        for (int k = 0; k < lanes / 2; ++k) half[k] = terms.template take<1>();
        sums += half;
    }
    terms.template addBlocks<1>(sums);
    return sums;
}

// The partial sums are widened before they meet, so this last addition neither rounds to f32 nor
// leaves its range.
f64 sumInDouble(Lanes<f32, 4> sums) { return sumOfLanes((Vec<f64>)_mm256_cvtps_pd(sums)); }
f64 sumInDouble(Lanes<f64, 2> sums) { return sumOfLanes(sums); }

f64 squares_32fc(std::ptrdiff_t len, const auto*... src)
{
    // The sum of re^2 + im^2 is the sum of the squares of all parts, so the elements are read as
    // twice as many reals, with no need to pair them.
    auto terms = realTerms<f32>(squared, 2 * len, parts(src)...);
    Vec<f32> sums{};
    terms.template addBlocks<8>(sums);
    // What is left is 0, 2, 4 or 6 parts, so taking two at a time never overruns.
    while (terms.left()) {
        const Lanes<f32, 2> last = terms.template take<2>();
        sums += Vec<f32>{last[0], 0, 0, 0, last[1]};
    }
    return sumInDouble(folded<4>(sums));
}

// --- The norms -------------------------------------------------------------------------------------------------------

constexpr auto largest = []<class T>(std::ptrdiff_t len, const T* first, const auto*... second) {
    if constexpr (std::is_integral_v<T>) {
        // The lambda stands in for distance, whose overloads cannot be passed as one argument.
        return extreme(
            larger, [](auto... x) { return distance(x...); }, len, first, second...);
    } else if constexpr (partsOf<T> == 1) {
        return extreme(
            larger, [](auto... x) { return absolute(difference(x...)); }, len, first, second...);
    } else {
        // Each lane gets re^2 + im^2 of its own element, so both lanes of 3 + 4i hold 25.
        const auto power = [](auto... x) {
            const auto squares = squared(difference(x...));
            return squares + swapParts(squares);
        };
        // A run of 2 keeps the parts of an element together when the vector is shorter than a
        // register; repeated singly, 3 and 4 would give 18 and 32. A root grows with its argument,
        // so one root of the largest square is enough.
        return root(extreme<2>(larger, power, 2 * len, parts(first), parts(second)...));
    }
};

// Complex elements need a root each before they are added, so the root is part of the term here.
constexpr auto sumOfMagnitudes = []<class T>(std::ptrdiff_t len, const T* first, const auto*... second) {
    if constexpr (std::is_integral_v<T>) return exactTotal<Distances>(len, first, second...);
    else if constexpr (partsOf<T> == 1) return realSum(absolute, len, first, second...);
    else return sumInDouble(complexSums<Part<T>>(root, len, first, second...));
};

// The result has no root yet: the L2 functions below hand root or truncatedRoot to reduced, the
// L2Sqr ones only a shift.
constexpr auto sumOfSquares = []<class T>(std::ptrdiff_t len, const T* first, const auto*... second) {
    if constexpr (std::is_integral_v<T>) return exactTotal<SquaredDistances>(len, first, second...);
    else if constexpr (partsOf<T> == 1) return realSum(squared, len, first, second...);
    else if constexpr (std::is_same_v<T, f32c>) return squares_32fc(len, first, second...);
    else return sumInDouble(complexSums<f64>(same, len, first, second...));
};

} // namespace

// clang-format off
YrkStatus yrksNorm_Inf_16s32f(const s16* src, int len, f32* norm)             { return reduced(largest, len, norm, src); }
YrkStatus yrksNorm_Inf_16s32s_Sfs(const s16* src, int len, s32* norm, int sf) { return reduced(largest, truncatedShift<s32>(sf), len, norm, src); }
YrkStatus yrksNorm_Inf_32f(const f32* src, int len, f32* norm)                { return reduced(largest, len, norm, src); }
YrkStatus yrksNorm_Inf_64f(const f64* src, int len, f64* norm)                { return reduced(largest, len, norm, src); }
YrkStatus yrksNorm_Inf_32fc32f(const f32c* src, int len, f32* norm)           { return reduced(largest, len, norm, src); }
YrkStatus yrksNorm_Inf_64fc64f(const f64c* src, int len, f64* norm)           { return reduced(largest, len, norm, src); }

YrkStatus yrksNormDiff_Inf_16s32f(const s16* a, const s16* b, int len, f32* norm)             { return reduced(largest, len, norm, a, b); }
// A difference can reach 65535, twice the range of s16, and still arrives here exact.
YrkStatus yrksNormDiff_Inf_16s32s_Sfs(const s16* a, const s16* b, int len, s32* norm, int sf) { return reduced(largest, truncatedShift<s32>(sf), len, norm, a, b); }
YrkStatus yrksNormDiff_Inf_32f(const f32* a, const f32* b, int len, f32* norm)                { return reduced(largest, len, norm, a, b); }
YrkStatus yrksNormDiff_Inf_64f(const f64* a, const f64* b, int len, f64* norm)                { return reduced(largest, len, norm, a, b); }
YrkStatus yrksNormDiff_Inf_32fc32f(const f32c* a, const f32c* b, int len, f32* norm)          { return reduced(largest, len, norm, a, b); }
YrkStatus yrksNormDiff_Inf_64fc64f(const f64c* a, const f64c* b, int len, f64* norm)          { return reduced(largest, len, norm, a, b); }

YrkStatus yrksNorm_L1_16s32f(const s16* src, int len, f32* norm)             { return reduced(sumOfMagnitudes, len, norm, src); }
// 65536 elements of -32768 total 2^31, which at factor 0 saturates here to 2147483647; the s64
// form below can hold it.
YrkStatus yrksNorm_L1_16s32s_Sfs(const s16* src, int len, s32* norm, int sf) { return reduced(sumOfMagnitudes, truncatedShift<s32>(sf), len, norm, src); }
YrkStatus yrksNorm_L1_16s64s_Sfs(const s16* src, int len, s64* norm, int sf) { return reduced(sumOfMagnitudes, truncatedShift<s64>(sf), len, norm, src); }
// In L1 and L2 alike, the f32 and f32c kernels go through forAnyLength, while the f64 and the
// exact 16-bit ones are passed as they are.
YrkStatus yrksNorm_L1_32f(const f32* src, int len, f32* norm)                { return reduced(forAnyLength<sumOfMagnitudes>, len, norm, src); }
YrkStatus yrksNorm_L1_64f(const f64* src, int len, f64* norm)                { return reduced(sumOfMagnitudes, len, norm, src); }
// The result is f64, yet the terms are added in f32 and widen only in sumInDouble.
YrkStatus yrksNorm_L1_32fc64f(const f32c* src, int len, f64* norm)           { return reduced(forAnyLength<sumOfMagnitudes>, len, norm, src); }
YrkStatus yrksNorm_L1_64fc64f(const f64c* src, int len, f64* norm)           { return reduced(sumOfMagnitudes, len, norm, src); }

YrkStatus yrksNormDiff_L1_16s32f(const s16* a, const s16* b, int len, f32* norm)             { return reduced(sumOfMagnitudes, len, norm, a, b); }
YrkStatus yrksNormDiff_L1_16s32s_Sfs(const s16* a, const s16* b, int len, s32* norm, int sf) { return reduced(sumOfMagnitudes, truncatedShift<s32>(sf), len, norm, a, b); }
YrkStatus yrksNormDiff_L1_16s64s_Sfs(const s16* a, const s16* b, int len, s64* norm, int sf) { return reduced(sumOfMagnitudes, truncatedShift<s64>(sf), len, norm, a, b); }
YrkStatus yrksNormDiff_L1_32f(const f32* a, const f32* b, int len, f32* norm)                { return reduced(forAnyLength<sumOfMagnitudes>, len, norm, a, b); }
YrkStatus yrksNormDiff_L1_64f(const f64* a, const f64* b, int len, f64* norm)                { return reduced(sumOfMagnitudes, len, norm, a, b); }
YrkStatus yrksNormDiff_L1_32fc64f(const f32c* a, const f32c* b, int len, f64* norm)          { return reduced(forAnyLength<sumOfMagnitudes>, len, norm, a, b); }
YrkStatus yrksNormDiff_L1_64fc64f(const f64c* a, const f64c* b, int len, f64* norm)          { return reduced(sumOfMagnitudes, len, norm, a, b); }

YrkStatus yrksNorm_L2_16s32f(const s16* src, int len, f32* norm)                { return reduced(sumOfSquares, root, len, norm, src); }
YrkStatus yrksNorm_L2_16s32s_Sfs(const s16* src, int len, s32* norm, int sf)    { return reduced(sumOfSquares, truncatedRoot(sf), len, norm, src); }
// The factor applies to the square of the norm: 3 and 4 give 25, which a factor of 2 turns into 6.
YrkStatus yrksNorm_L2Sqr_16s64s_Sfs(const s16* src, int len, s64* norm, int sf) { return reduced(sumOfSquares, truncatedShift<s64>(sf), len, norm, src); }
YrkStatus yrksNorm_L2_32f(const f32* src, int len, f32* norm)                   { return reduced(forAnyLength<sumOfSquares>, root, len, norm, src); }
YrkStatus yrksNorm_L2_64f(const f64* src, int len, f64* norm)                   { return reduced(sumOfSquares, root, len, norm, src); }
YrkStatus yrksNorm_L2_32fc64f(const f32c* src, int len, f64* norm)              { return reduced(forAnyLength<sumOfSquares>, root, len, norm, src); }
YrkStatus yrksNorm_L2_64fc64f(const f64c* src, int len, f64* norm)              { return reduced(sumOfSquares, root, len, norm, src); }

YrkStatus yrksNormDiff_L2_16s32f(const s16* a, const s16* b, int len, f32* norm)                { return reduced(sumOfSquares, root, len, norm, a, b); }
YrkStatus yrksNormDiff_L2_16s32s_Sfs(const s16* a, const s16* b, int len, s32* norm, int sf)    { return reduced(sumOfSquares, truncatedRoot(sf), len, norm, a, b); }
// The single pair 32767 and -32768 already gives 4294836225, beyond the range of s32.
YrkStatus yrksNormDiff_L2Sqr_16s64s_Sfs(const s16* a, const s16* b, int len, s64* norm, int sf) { return reduced(sumOfSquares, truncatedShift<s64>(sf), len, norm, a, b); }
YrkStatus yrksNormDiff_L2_32f(const f32* a, const f32* b, int len, f32* norm)                   { return reduced(forAnyLength<sumOfSquares>, root, len, norm, a, b); }
YrkStatus yrksNormDiff_L2_64f(const f64* a, const f64* b, int len, f64* norm)                   { return reduced(sumOfSquares, root, len, norm, a, b); }
// Differences and squares are formed in f32, so widening the sums does not recover what was
// rounded there.
YrkStatus yrksNormDiff_L2_32fc64f(const f32c* a, const f32c* b, int len, f64* norm)             { return reduced(forAnyLength<sumOfSquares>, root, len, norm, a, b); }
YrkStatus yrksNormDiff_L2_64fc64f(const f64c* a, const f64c* b, int len, f64* norm)             { return reduced(sumOfSquares, root, len, norm, a, b); }
