// Standard deviations, from the sum of the elements and the sum of their squares.
#include "yrks/stats.h"

#include <cmath>

#include "exact_sums.h"
#include "extrema.h"
#include "partial_sums.h"
#include "result.h"

using namespace yrk;

namespace {

// Computes the mean and the standard deviation of a vector, with n - 1 in the divisor of the
// variance. momentsOf() sums the elements and their squares in one pass, exactly for s16 and in
// doubles for f32 and f64. meanAndDeviation() takes the deviation from these two sums if their
// difference keeps enough digits, and otherwise from carefulDeviation(), which for f32 and f64
// reads the source again. The entry points get there through meanStdDev(), which checks the
// arguments, finishes the results and writes them.
template <class V>
struct Moments {
    V sum{}, squares{};

    void add(auto x)
    {
        addToFirst(sum, x);
        addToFirst(squares, x * x);
    }
    template <int N>
    auto foldedTo() const
    {
        return Moments<Numbers<f64, N>>{folded<N>(sum), folded<N>(squares)};
    }
};

// --- One pass --------------------------------------------------------------------------------------------------------

struct ElementsAndSquares {
    // A stretch of 65536 elements makes 32768 pairs, each from -65536 to 65534, so the total of
    // the elements fits 32 signed bits. The squares don't, and need a WideSum.
    struct Sums {
        Vec<u32> elements;
        WideSum squares;
        Sums operator+(Sums other) const { return {elements + other.elements, squares + other.squares}; }
    };
    static Sums terms(Vec<s16> x)
    {
        x = inRegister(x);
        return {pairSums(x), widePairs(pairProducts(x, x))};
    }
    static Vec<s64> total(Sums sums) { return Vec<s64>{totalOf(sums.elements), totalOf(sums.squares)}; }
};

Moments<s64> momentsOf(const s16* src, int len)
{
    const Vec<s64> totals = exactTotal<ElementsAndSquares>(len, src);
    return {totals[0], totals[1]};
}

template <class Term>
Moments<f64> momentsInFours(Terms<Term> terms, bool firstAlone)
{
    Moments<Vec<f64>> four;
    if (firstAlone) four.add(terms.template take<1>());
    while (terms.left() >= 4) four.add(terms.template take<4>());
    auto two = four.foldedTo<2>();
    // At most three terms are left here. Seven elements with the first alone are taken as 1 + 4 +
    // 2.
    if (terms.left() >= 2) two.add(terms.template take<2>());
    if (terms.left()) two.add(terms.template take<1>());
    return two.foldedTo<1>();
}

// An f32 source that stands 4 bytes past a multiple of 8 reaches one after a single element.
Moments<f64> momentsOf(const f32* src, int len) { return momentsInFours(elementsAs<f64>(len, src), past(8, src) >= 4); }

Moments<f64> momentsOf(const f64* src, int len)
{
    auto terms = elementsAs<f64>(len, src);
    Moments<Vec<f64>> four;
    if (past(16, src) >= 8) four.add(terms.take<1>());
    while (terms.left() >= 8) {
        const auto [a, b] = terms.take<8>();
        // The elements are added as (sum + a) + b, but the squares of both fours are added to each
        // other first. The order decides the rounding, so neither line can be regrouped freely.
        four.sum = four.sum + a + b;
        four.squares += folded<4>(byHalves(a * a, b * b));
    }
    if (terms.left() >= 4) four.add(terms.take<4>());
    if (terms.left() >= 2) four.add(terms.take<2>());
    if (terms.left()) four.add(terms.take<1>());
    return four.foldedTo<1>();
}

// n * (n - 1) times the variance.
f64 spreadOf(Moments<f64> m, f64 n) { return m.squares * n - m.sum * m.sum; }
// For 1, 2, 3, 4 the sums are 10 and 30, the spread is 30 * 4 - 100 = 20, and the deviation is the
// root of 20 / 12.
f64 deviationFrom(f64 spread, f64 n) { return std::sqrt(spread / (n * (n - 1))); }

// --- Again, where that pass cancels, overflows or underflows ---------------------------------------------------------

f64 carefulDeviation(const s16*, int len, Moments<s64> m)
{
    // The s64 sums are still exact, and 128 bits hold both products, so rounding begins with the
    // conversion to f64. Equal elements give exactly 0.
    return deviationFrom(f64(__int128(m.squares) * len - __int128(m.sum) * m.sum), len);
}

// The elements are brought near 1, and their mean is taken off.
template <class T>
[[gnu::noinline]] f64 carefulDeviation(const T* src, int len, Moments<f64> m)
{
    if (std::isnan(m.squares)) return m.squares;
    const auto [low, high] = extremes(src, len);
    const f64 largest = std::max(-low, high);
    if (std::isinf(largest)) return std::numeric_limits<f64>::quiet_NaN();
    // Past this line largest isn't 0, which std::ilogb() couldn't take.
    if (low == high) return 0;

    // Within these bounds both 2^exponent and 2^-exponent are normal doubles.
    const int exponent = std::clamp(std::ilogb(largest), -1022, 1022);
    const auto around = [=, factor = powerOfTwo_64f(-exponent)](f64 centre) {
        const auto term = [=]<int N>(Count<N>, std::ptrdiff_t i) { return loadAs<f64, N>(src + i) * factor - centre; };
        return momentsInFours(Terms(len, term), false);
    };
    // The inner pass finds the mean of the scaled elements, the outer one sums what is left around
    // it. 4, 5, 6 are scaled to 1, 1.25, 1.5 and lose 1.25; the spread is 0.375, its deviation
    // 0.25, and times 4 that is 1.
    const f64 spread = spreadOf(around(around(0).sum / len), len);
    // Rounding can leave a spread of 0 or less, which must not reach the square root.
    return spread > 0 ? deviationFrom(spread, len) * powerOfTwo_64f(exponent) : 0;
}

// The mean in the first lane, the deviation in the second.
template <class T>
Lanes<f64, 2> meanAndDeviation(const T* src, int len)
{
    const auto moments = momentsOf(src, len);
    const Moments<f64> m{f64(moments.sum), f64(moments.squares)};
    const f64 n = len, spread = spreadOf(m, n), most = m.squares * n;
    // A difference this small has few right digits left, and fewer the longer the sums. An overflow may have been
    // rounded to the largest number.
    const f64 least = std::max(0x1p-960, (n + 1000) * 0x1p-36 * most);
    const bool trusted = most < std::numeric_limits<f64>::max() && spread > least;
    return Lanes<f64, 2>{m.sum / n, trusted ? deviationFrom(spread, n) : carefulDeviation(src, len, moments)};
}

template <class R, class Finish = std::identity>
YrkStatus meanStdDev(const auto* src, int len, R* mean, R* stdDev, Finish finish = {})
{
    if (!src || !mean || !stdDev) return yrkStsNullPointer;
    // A single element would make the divisor n * (n - 1) zero.
    if (len < 2) return yrkStsBadLength;
    const Lanes<f64, 2> both = meanAndDeviation(src, len);
    write(mean, R(finish(both[0])));
    write(stdDev, R(finish(both[1])));
    return yrkStsOk;
}

template <class R>
YrkStatus stdDevAlone(const auto* src, int len, R* stdDev, auto... finish)
{
    // The mean is computed anyway, and this local one satisfies the null check.
    R mean;
    return meanStdDev(src, len, &mean, stdDev, finish...);
}

} // namespace

// clang-format off
YrkStatus yrksStdDev_16s_Sfs(const s16* src, int len, s16* stdDev, int sf)      { return stdDevAlone(src, len, stdDev, scaledAndRounded<s16>(sf)); }
YrkStatus yrksStdDev_16s32s_Sfs(const s16* src, int len, s32* stdDev, int sf)   { return stdDevAlone(src, len, stdDev, scaledAndRounded<s32>(sf)); }
YrkStatus yrksStdDev_32f(const f32* src, int len, f32* stdDev, YrkAccuracyHint) { return stdDevAlone(src, len, stdDev); }
YrkStatus yrksStdDev_64f(const f64* src, int len, f64* stdDev)                  { return stdDevAlone(src, len, stdDev); }

YrkStatus yrksMeanStdDev_16s_Sfs(const s16* src, int len, s16* mean, s16* stdDev, int sf)      { return meanStdDev(src, len, mean, stdDev, scaledAndRounded<s16>(sf)); }
YrkStatus yrksMeanStdDev_16s32s_Sfs(const s16* src, int len, s32* mean, s32* stdDev, int sf)   { return meanStdDev(src, len, mean, stdDev, scaledAndRounded<s32>(sf)); }
YrkStatus yrksMeanStdDev_32f(const f32* src, int len, f32* mean, f32* stdDev, YrkAccuracyHint) { return meanStdDev(src, len, mean, stdDev); }
YrkStatus yrksMeanStdDev_64f(const f64* src, int len, f64* mean, f64* stdDev)                  { return meanStdDev(src, len, mean, stdDev); }
