// Exponentials.
#include "functions.h"

namespace {

// Holds the exponentials of floats, doubles and integers to long double references and tables of
// fixed results. Each test hands a function to the shared helpers, which run it over sample
// vectors and judge each element. The floating tests bound the error, pin special elements bit for
// bit and check that an element's place does not matter. The integer tests build inputs around the
// point where results leave 0 and compare them with a scaled power that stays finite at extreme
// factors.
Real exact(Real x) { return std::exp(x); }

TEST(Exp, IsWithinOneUnitFromTheSmallestNormalResultToTheLargest)
{
    // Both ends are the last floats before a fixed result takes over: the next float below
    // -87.336494 must give 0 and the next above 88.72283 infinity.
    const auto floats =
        between<float>(-87.33, 88.72) + between<float>(-1, 1) + std::vector{-87.336494f, 87.2f, 88.72283f};
    expectWithin<float>(1, yrksExp_32f, floats, exact);
    expectWithin<double>(1, yrksExp_32f64f, floats + between<float>(-708, 709), exact);
    expectWithin<double>(
        1, yrksExp_64f,
        between<double>(-708.39, 709.78) + between<double>(-1, 1) + std::vector{-708.395996, 709.782712893384}, exact);
}

TEST(Exp, HasFixedResultsForSpecialElements)
{
    // expectCases compares bits, so the sign and payload of a NaN count. The true result at
    // -87.336502 is still just above the smallest normal float, yet 0 is required from there down.
    expectCases<float, float>(yrksExp_32f, {{0, 1},
                                            {-0.0f, 1},
                                            {-87.336502f, 0},
                                            {-1e30f, 0},
                                            {-INFINITY, 0},
                                            {88.72284f, INFINITY},
                                            {INFINITY, INFINITY},
                                            {withPayload<float>, NAN},
                                            {signallingNaN<float>, INFINITY},
                                            {-withPayload<float>, -withPayload<float>}});
    expectCases<double, double>(yrksExp_64f, {{0, 1},
                                              {-708.39599609375, 0},
                                              {-720, 0},
                                              {-INFINITY, 0},
                                              {709.7827128933841, INFINITY},
                                              {INFINITY, INFINITY},
                                              {withPayload<double>, -NAN},
                                              {signallingNaN<double>, INFINITY},
                                              {-signallingNaN<double>, 0}});
}

TEST(Exp, LeavesShortVectorsOfDoublesToTheCLibrary)
{
    // Three elements go to std::exp, so -720 gives a denormal here, while the vectors of five in
    // expectCases give 0 for it.
    expectExactly<double>(yrksExp_64f, std::vector{-720.0, 0.0, 1.0}, toNearest, [](double x) { return std::exp(x); });
    expectExactly<double>(yrksExp_32f64f, std::vector{-720.0f}, toNearest, [](double x) { return std::exp(x); });
}

TEST(Exp, GivesTheSameAnywhere)
{
    expectSameAnywhere<float>(yrksExp_32f, mixed(between<float>(-80, 80), edges<float>()), yrksExp_32f_I);
    // Those that the C library rounds as we do, since it has the short vectors.
    const auto agreed = []<class T>(auto exp, std::vector<T> values) {
        // expectSameAnywhere takes its reference from four copies of an element, so the filter
        // uses four as well. An element on which the two disagree would change its result with the
        // vector's length.
        std::erase_if(values,
                      [&](T x) { return !same(resultsOf<double>(exp, std::vector<T>(4, x))[0], std::exp(double(x))); });
        // Keeps the filter from emptying the comparison unnoticed.
        EXPECT_GT(values.size(), 50u);
        return values;
    };
    expectSameAnywhere<double>(yrksExp_64f, agreed(yrksExp_64f, mixed(between<double>(-80, 80), edges<double>())),
                               yrksExp_64f_I);
    expectSameAnywhere<double>(yrksExp_32f64f, agreed(yrksExp_32f64f, mixed(between<float>(-80, 80), edges<float>())));
}

TEST(Exp, OfFloatsClearsTheFlagsButInexact)
{
    // 100 overflows and -100 underflows, yet neither flag may remain, nor those set before the
    // call.
    float x[] = {1, 100, NAN, -100};
    EXPECT_EQ(flagsAfter(allFlags, [&] { yrksExp_32f_I(x, 4); }), inexact);
}

// --- Integers --------------------------------------------------------------------------------------------------------

// Around where the results leave 0, and the ends of the type.
template <class T>
std::vector<T> elementsFor(int sf)
{
    std::vector<T> values = edges<T>();
    // The scaled result is 1 at x = sf * ln2. At factor 10 that is 6.93: 6 gives 403 / 1024, which
    // rounds to 0, and 7 gives 1097 / 1024, which rounds to 1.
    for (int i = -30; i < 60; ++i) values.push_back(saturated<T>(sf * std::numbers::ln2 + i));
    return values;
}

Real scaledPower(Real x, int sf)
{
    // Within these bounds the result stays below 2^12300, which a long double holds.
    if (std::abs(x) < 5000 && sf > -5000 && sf < 5000) return scaledBy(std::exp(x), sf);
    // Further out the factor moves into the exponent. It multiplies the error of ln2 as well,
    // about 1.1e-20, which at 2^31 would spoil the result by 2.5e-11, so ln2 is corrected in 128
    // bits.
    return std::exp(Real(x - sf * (__float128(std::numbers::ln2_v<Real>) - 1.14583527267987328109e-20L)));
}

template <class T>
void expectRoundedPowers(auto exp, auto expInPlace)
{
    for (int sf : factors(-70, 70) + std::vector{-1024, 1024, -40000, 40000}) {
        SCOPED_TRACE(sf);
        for (unsigned rounding : roundings) {
            // The reference ignores the rounding: halves go up under all four control words.
            expectExactly<T>(with(exp, sf), elementsFor<T>(sf), rounding,
                             [=](T x) { return saturated<T>(scaledPower(x, sf) + 0.5); });
        }
    }
    for (int sf : {-8, 1024}) expectSameAnywhere<T>(with(exp, sf), elementsFor<T>(sf), with(expInPlace, sf));
}

TEST(ExpOfIntegers, RoundsHalvesUpAtEveryFactor)
{
    expectRoundedPowers<int16_t>(yrksExp_16s_Sfs, yrksExp_16s_ISfs);
    expectRoundedPowers<int32_t>(yrksExp_32s_Sfs, yrksExp_32s_ISfs);
    // exp(710) overflows a double, but 710 - 1024 * ln2 is 0.217, whose power 1.24 rounds to 1.
    expectCases<int16_t, int16_t>(with(yrksExp_16s_Sfs, 1024), {{710, 1}});
    expectCases<int16_t, int16_t>(with(yrksExp_16s_Sfs, -1024), {{-32768, 0}});
}

TEST(ExpOfIntegers, Of64BitsIsExactAtFactor0AndTruncatesBeyond1)
{
    using Cases = std::vector<std::pair<int64_t, int64_t>>;
    const auto expect = [](int sf, const Cases& cases) { expectCases(with(yrksExp_64s_Sfs, sf), cases); };
    expect(0, {{-1, 0},
               {0, 1},
               {1, 3},
               {40, 235385266837019985},
               {43, 4727839468229346561},
               {44, INT64_MAX},
               {INT64_MAX, INT64_MAX}});
    // The power is rounded before it is halved, and halves go up: 2.718 becomes 3, then 1.5, then
    // 2.
    expect(1, {{-1, 0}, {0, 1}, {1, 2}, {44, 6425800057179654138}, {45, INT64_MAX}});
    // From 0 on the rounded power is doubled, so 1 gives 2 * 3 and not 5. For -1 the doubled 0.74
    // is rounded, to 1.
    expect(-1, {{-2, 0}, {-1, 1}, {1, 6}, {42, 2 * 1739274941520501047}, {43, INT64_MAX}, {INT64_MIN, 0}});
    // Truncation: e / 4 = 0.68 gives 0 and e^2 / 4 = 1.85 gives 1.
    expect(2, {{1, 0}, {2, 1}});
    expect(-63, {{0, INT64_MAX}});
    for (int sf : factors(-70, 70)) {
        if (sf >= -1 && sf <= 1) continue;
        SCOPED_TRACE(sf);
        expectEach<int64_t>(with(yrksExp_64s_Sfs, sf), elementsFor<int64_t>(sf), toNearest, [=](int64_t x, int64_t y) {
            const Real power = scaledPower(x, sf);
            // Allows a relative error of 2^-52 before truncation, so small results have one right
            // answer unless the power lies next to an integer.
            return y >= saturated<int64_t>(power * (1 - 0x1p-52L)) && y <= saturated<int64_t>(power * (1 + 0x1p-52L));
        });
    }
    for (int sf : {-1, 0, 1, 5})
        expectSameAnywhere<int64_t>(with(yrksExp_64s_Sfs, sf), elementsFor<int64_t>(sf), with(yrksExp_64s_ISfs, sf));
}

} // namespace
