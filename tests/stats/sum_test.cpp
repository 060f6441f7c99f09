// Sums, means and standard deviations.
#include "reduction.h"
#include "support/repeated.h"
#include "support/scale.h"

namespace {

template <class T>
T roundedAndClamped(double x, int scaleFactor)
{
    // Rounds in the current rounding mode, and before clamping.
    return saturated<T>(std::nearbyint(scaledBy(x, scaleFactor)));
}

// finish(exact sum, len, scale factor), part by part.
template <class S, class R>
void expectFromExactSums(YrkStatus (*operation)(const S*, int, R*, int), auto finish)
{
    for (int sf : scaleFactors) {
        SCOPED_TRACE(sf);
        const auto reference = [=](const Placed<S>& x) {
            // 64 bits are enough: fewer than 2^31 elements of at most 2^31 in magnitude stay below
            // 2^62.
            int64_t real = 0, imaginary = 0;
            for (S element : x) real += re(element), imaginary += im(element);
            return stored<R>(real, imaginary, [&](int64_t sum) { return finish(sum, x.len(), sf); });
        };
        const Reduction<R, S> test{with(operation, sf), reference};
        test.expectEverywhere();
        if (sf == 7 || sf == 20) test.expectLong();
    }
}

// The length is ignored, but finish is called with it. T is the type of one part, so complex
// results use the same function.
template <class T>
T scaledSum(int64_t sum, int, int sf)
{
    return scaledExactly<T>(sum, sf);
}

TEST(Sum, IsExactForIntegers)
{
    expectFromExactSums(yrksSum_16s_Sfs, scaledSum<int16_t>);
    expectFromExactSums(yrksSum_16s32s_Sfs, scaledSum<int32_t>);
    expectFromExactSums(yrksSum_16sc_Sfs, scaledSum<int16_t>);
    expectFromExactSums(yrksSum_16sc32sc_Sfs, scaledSum<int32_t>);
    expectFromExactSums(yrksSum_32s_Sfs, scaledSum<int32_t>);

    // With a scale factor of 1 the sum 5 becomes 2.5. The 16-bit form follows the upward mode to
    // 3, the 32-bit form gives 2 in spite of it.
    const Under control(up);
    EXPECT_EQ(resultOf(yrksSum_16s_Sfs, {2, 3}, 1), 3);
    EXPECT_EQ(resultOf(yrksSum_32s_Sfs, {2, 3}, 1), 2);
}

TEST(Sum, TakesTheLongestVector)
{
    Repeated<int16_t> src(INT32_MAX);
    std::fill_n(src.data(), src.period / 2, -3);
    int32_t sum;
    // The sum is -6442450941, too large for 32 bits; divided by 4 it fits.
    ASSERT_EQ(yrksSum_16s32s_Sfs(src.data(), INT32_MAX, &sum, 2), yrkStsOk);
    EXPECT_EQ(sum, scaledExactly<int32_t>(-3 * int64_t(INT32_MAX), 2));
}

TEST(Mean, OfIntegersRoundsAsEachFormSays)
{
    const auto mean_16s = [](int64_t sum, int len, int sf) {
        return roundedAndClamped<int16_t>(double(sum) / len, sf);
    };
    expectFromExactSums(yrksMean_16s_Sfs, mean_16s);
    expectFromExactSums(yrksMean_16sc_Sfs, mean_16s);
    expectFromExactSums(yrksMean_32s_Sfs, [](int64_t sum, int len, int sf) {
        // Shifts the sum before dividing, so a positive shift keeps bits of the quotient that
        // rounding would otherwise drop.
        const auto whole = [=](int shift) { return std::nearbyint(std::ldexp((long double)sum, shift) / len); };
        // Rounds twice, first the mean to an integer and then the scaled value with halves away
        // from zero. For 1 and 2 with factor 2, 1.5 becomes 2, then 0.5 becomes 1; rounding once
        // would turn 0.375 into 0.
        if (sf >= 0) return int32_t(std::round(std::ldexp(whole(0), -std::min(sf, 99))));
        // If the sum needs more than 32 bits, the mean is rounded first and scaled up afterwards,
        // so its fraction is lost.
        if (sf > -32 && sum != int32_t(sum)) return roundedAndClamped<int32_t>(whole(0), sf);
        // The limit of 99 keeps the negation valid for INT32_MIN and changes no result: a sum
        // other than zero is clamped long before that.
        return roundedAndClamped<int32_t>(whole(-std::max(sf, -99)), 0);
    });
    // 2^32 / 3 is 1431655765.33, so the fraction of the mean does survive here.
    EXPECT_EQ(resultOf(yrksMean_32s_Sfs, {1, 0, 0}, -32), 1431655765);
    EXPECT_EQ(resultOf(yrksMean_32s_Sfs, {-1, 0, 0, 0, 0}, -33), -1717986918);
    EXPECT_EQ(resultOf(yrksMean_32s_Sfs, {1, -1}, INT32_MIN), 0);
    EXPECT_EQ(resultOf(yrksMean_32s_Sfs, {1, 2}, 2), 1);
}

// The totals of the even and of the odd floats; for a real vector they are two partial sums.
template <class T>
std::pair<double, double> floatTotals(const Placed<T>& x, YrkAccuracyHint hint)
{
    // Complex elements are read as plain floats, with real parts at even and imaginary parts at
    // odd places.
    const float* floats = (const float*)x.data();
    const int count = x.len() * sizeof(T) / 4;
    if (hint != yrkHintFast) {
        auto s = routed<double>(count, [&](int i) { return floats[i]; });
        // Adding in floating point depends on the order, so the way elements are spread over
        // partial sums must be followed exactly. A real vector that starts 4 bytes off a multiple
        // of 8 gives up one element first.
        if (!Complex<T> && x.offset & 4) s.once({0});
        s.repeat(inTurn(8));
        for (int k = 0; k < 4; ++k) s.p[k] += s.p[k + 4];
        for (int n : {4, 2, 1}) s.once(inTurn(n));
        return {s.p[0] + s.p[2], s.p[1] + s.p[3]};
    }
    double totals[2] = {};
    // For complex vectors the place of the float decides. With an offset of 4, three floats go
    // first, so lane 0 of the blocks then starts at place 3 and holds imaginary parts.
    const auto totalFor = [&](int i, int lane) -> double& { return totals[Complex<T> ? (i + lane) % 2 : lane]; };
    int i = 0;
    for (; i < count && (x.offset + 4 * i) & 12; ++i) totalFor(i, 0) += floats[i];
    // Partial sums are floats only within a block of 32768 and start anew for the next one; the
    // totals are doubles.
    for (; i < count; i += 32768) {
        auto s = routed<float>(std::min(count - i, 32768), [&](int k) { return floats[i + k]; });
        s.repeat(inTurn(16));
        for (int k = 0; k < 4; ++k) s.p[k] = (s.p[k] + s.p[k + 8]) + (s.p[k + 4] + s.p[k + 12]);
        for (int n : {4, 2, 1}) s.repeat(inTurn(n));
        for (int lane : {0, 1}) totalFor(i, lane) += s.p[lane] + s.p[lane + 2];
    }
    return {totals[0], totals[1]};
}

template <class T>
void expectFromFloatTotals(YrkStatus (*operation)(const T*, int, T*, YrkAccuracyHint), auto finish)
{
    for (YrkAccuracyHint hint : {0, 1, 7}) {
        const auto reference = [=](const Placed<T>& x) {
            const auto [even, odd] = floatTotals(x, hint);
            return stored<T>(Complex<T> ? even : even + odd, odd, [&](double sum) { return finish(sum, x.len()); });
        };
        const Reduction<T, T> test{with(operation, hint), reference};
        test.expectEverywhere();
        // 70001 real elements take more than two of the blocks in floatTotals.
        for (int offset : {0, 4, 8}) test.expectOn({randomVector<T>(70001), offset});

        // Doubles only show their order in floats where large elements cancel and leave what they kept of the others.
        for (int len = 3; len < 200; ++len) {
            // Offsets run over 0, 3, 6, 9 and 12 bytes, so floats may be unaligned too.
            Placed<T> x{randomVector<T>(len), len % 5 * 3};
            x[len / 3] = stored<T>(0x1p40f, 0x1p41f, std::identity{});
            // The negative counterpart stands on one of the last three places, so that the
            // cancellation falls in different parts of the tail.
            x[len - 1 - len % 7 / 3] = stored<T>(-0x1p40f, -0x1p41f, std::identity{});
            test.expectOn(x);
        }
    }
}

double doubleTotal(const Placed<double>& x)
{
    Routed<double> s{x};
    if (x.offset & 8) s.once({0});
    s.repeat(inTurn(8));
    // Folds eight partial sums into two before the remaining pairs are added; folding after them
    // would round differently.
    for (int k : {0, 1}) s.p[k] = (s.p[k] + s.p[k + 2]) + (s.p[k + 4] + s.p[k + 6]);
    s.repeat({0, 1});
    s.once({0});
    return s.p[0] + s.p[1];
}

Yrk64fc complexTotal(const Placed<Yrk64fc>& x)
{
    const auto total = [&](auto part) {
        auto s = routed<double>(x.len(), [&](int i) { return part(x[i]); });
        // Four partial sums are used only if the offset is a multiple of 8. Otherwise the elements
        // are added one after the other.
        if (x.offset % 8 == 0) s.repeat(inTurn(4));
        s.p[0] = (s.p[0] + s.p[2]) + (s.p[1] + s.p[3]);
        s.repeat({0});
        return s.p[0];
    };
    return {total(re<Yrk64fc>), total(im<Yrk64fc>)};
}

TEST(Sum, KeepsTheOrderOfFloats)
{
    expectFromFloatTotals(yrksSum_32f, [](double sum, int) { return float(sum); });
    expectFromFloatTotals(yrksSum_32fc, [](double sum, int) { return float(sum); });
    Reduction<double, double>{yrksSum_64f, doubleTotal}.expectEverywhere();
    Reduction<Yrk64fc, Yrk64fc>{yrksSum_64fc, complexTotal}.expectEverywhere();
}

TEST(Mean, OfFloatsDividesTheirSum)
{
    expectFromFloatTotals(yrksMean_32f, [](double sum, int len) { return float(double(float(sum)) / len); });
    expectFromFloatTotals(yrksMean_32fc, [](double sum, int len) { return float(sum / len); });
    Reduction<double, double>{yrksMean_64f, [](const auto& x) { return doubleTotal(x) / x.len(); }}.expectEverywhere();
    // Multiplying by the rounded reciprocal can differ from a division in the last bit, so the
    // reference must do the same.
    const auto timesReciprocal = [](const Placed<Yrk64fc>& x) {
        const Yrk64fc sum = complexTotal(x);
        return Yrk64fc{sum.re * (1.0 / x.len()), sum.im * (1.0 / x.len())};
    };
    Reduction<Yrk64fc, Yrk64fc>{yrksMean_64fc, timesReciprocal}.expectEverywhere();

    EXPECT_EQ(resultOf(yrksSum_32f, {3e38f, 3e38f}, yrkHintDefault), INFINITY);
    EXPECT_EQ(resultOf(yrksMean_32f, {-3e38f, -3e38f}, yrkHintDefault), -3e38f);
}

// --- Deviations ------------------------------------------------------------------------------------------------------

// The sum of the elements, or of their squares.
template <class T>
double moment(const Placed<T>& x, int power)
{
    const auto term = [&](int i) { return power == 1 ? double(x[i]) : double(x[i]) * x[i]; };
    auto s = routed<double>(x.len(), term);
    // The order doesn't matter for integers: squares of 16-bit values are at most 2^30, and 150001
    // of them stay below 2^48, so the sum is exact.
    if constexpr (std::is_integral_v<T>) return std::accumulate(s.terms.begin(), s.terms.end(), 0.0L);
    if (x.offset & sizeof(T)) s.once({0});
    // Squares of doubles are first added in pairs two apart: elements 0 and 2 go to sum 0, 1 and 3
    // to sum 1, 4 and 6 to sum 2, 5 and 7 to sum 3. next is moved by hand because this bypasses
    // repeat.
    for (; sizeof(T) == 8 && power == 2 && s.left() >= 8; s.next += 8)
        for (int k = 0; k < 4; ++k) s.p[k] += term(s.next + k + k / 2 * 2) + term(s.next + k + k / 2 * 2 + 2);
    s.repeat(inTurn(4));
    // Folds four sums into two ahead of the tail, and clears the upper ones so that the last line
    // doesn't count them again.
    if (sizeof(T) == 4) s.p[0] += std::exchange(s.p[2], 0), s.p[1] += std::exchange(s.p[3], 0);
    for (int n : {2, 1}) s.once(inTurn(n));
    return (s.p[0] + s.p[2]) + (s.p[1] + s.p[3]);
}

template <class S, class R, class... Last>
void expectOnePass(YrkStatus (*alone)(const S*, int, R*, Last...), YrkStatus (*both)(const S*, int, R*, R*, Last...),
                   Last... last)
{
    const auto finish = [=](double x) {
        if constexpr (std::is_integral_v<R>) return roundedAndClamped<R>(x, last...);
        else return R(x);
    };
    const auto mean = [=](const Placed<S>& x) { return finish(moment(x, 1) / x.len()); };
    const auto deviation = [=](const Placed<S>& x) {
        const double n = x.len();
        // For 1, 2, 3 this is sqrt((14 * 3 - 6 * 6) / (3 * 2)) = 1. One element would give 0 / 0.
        // n is a double because n * (n - 1) exceeds an int for the long vector.
        return finish(std::sqrt((moment(x, 2) * n - moment(x, 1) * moment(x, 1)) / (n * (n - 1))));
    };
    // Takes the result that a test doesn't look at: the mean comes first in the combined call, the
    // deviation second.
    R other;
    const Reduction<R, S> tests[] = {
        {with(alone, last...), deviation},
        {[&](const S* src, int len, R* result) { return both(src, len, &other, result, last...); }, deviation},
        {[&](const S* src, int len, R* result) { return both(src, len, result, &other, last...); }, mean}};
    for (const auto& test : tests) test.expectEverywhere(2), test.expectOn({randomVector<S>(150001), 2});
}

TEST(StdDev, ComesFromOnePass)
{
    for (int sf : {INT32_MIN, -16, -1, 0, 3, INT32_MAX}) {
        expectOnePass(yrksStdDev_16s_Sfs, yrksMeanStdDev_16s_Sfs, sf);
        expectOnePass(yrksStdDev_16s32s_Sfs, yrksMeanStdDev_16s32s_Sfs, sf);
    }
    expectOnePass(yrksStdDev_32f, yrksMeanStdDev_32f, YrkAccuracyHint(yrkHintFast));
    expectOnePass(yrksStdDev_64f, yrksMeanStdDev_64f);
}

TEST(StdDev, SurvivesCancellationOverflowAndUnderflow)
{
    // The squares are near 1e18, where doubles lie 128 apart, so a difference of plain sums of
    // squares could not give 1.
    EXPECT_EQ(resultOf(yrksStdDev_64f, {1e9, 1e9 + 1, 1e9 + 2}), 1);
    EXPECT_NEAR(resultOf(yrksStdDev_64f, {543765.7, 543767.3}), 1.6 * std::sqrt(0.5), 1e-7);
    // The squares overflow for 1e160 and vanish for 1e-170. With 5e307 even the sum of both
    // elements overflows, and the last unit is itself denormal.
    for (double unit : {1e160, 1e-170, 5e307, 0x1p-1060})
        EXPECT_DOUBLE_EQ(resultOf(yrksStdDev_64f, {unit, 3 * unit}), std::sqrt(2) * unit) << unit;
    for (unsigned control : {down, up, towardZero}) {
        const Under under(control); // an overflow needn't be an infinity
        // One square, 1.44e308, still fits. With the first partner the sum of squares overflows,
        // with the second only its product with n.
        for (double other : {-1.2e154, -2e153}) {
            const double deviation = resultOf(yrksStdDev_64f, {1.2e154, other});
            EXPECT_NEAR(deviation / (1.2e154 - other), std::sqrt(0.5), 1e-14) << control;
        }
    }
    EXPECT_EQ(resultOf(yrksStdDev_64f, Vector<double>(1001, 0.1)), 0);
    EXPECT_EQ(resultOf(yrksStdDev_32f, Vector<float>(1001, 0.1f), yrkHintDefault), 0);

    // One element in n is larger by d: the deviation is d / sqrt(n).
    Vector<float> floats(1 << 20, 1000.1f);
    floats[77] += 0.25f;
    EXPECT_FLOAT_EQ(resultOf(yrksStdDev_32f, floats, yrkHintDefault), 0.25f / 1024);
    // The sum of squares is about 9.7e15, beyond 2^53, so a double can't hold each such sum
    // exactly.
    Vector<int16_t> integers(9'000'000, -32767);
    // With this scale factor the slightest remainder would become huge, so the deviation has to be
    // exactly zero.
    EXPECT_EQ(resultOf(yrksStdDev_16s32s_Sfs, integers, INT32_MIN), 0);
    integers[77] += 1;
    // The root of nine million is 3000, so the deviation is 1 / 3000, scaled up by 2^40.
    EXPECT_EQ(resultOf(yrksStdDev_16s32s_Sfs, integers, -40), std::lround(0x1p40 / 3000));
}

TEST(StdDev, OfSpecialValuesIsNotANumber)
{
    for (float special : {NAN, INFINITY, -INFINITY}) {
        EXPECT_TRUE(std::isnan(resultOf(yrksStdDev_32f, {1, special, 1, 1, 1}, yrkHintDefault)));
        EXPECT_TRUE(std::isnan(resultOf(yrksStdDev_64f, {special, special})));
    }
}

} // namespace
