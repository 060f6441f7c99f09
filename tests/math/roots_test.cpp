// Squares, square roots and cube roots.
#include <complex>

#include "functions.h"
#include "support/scale.h"

namespace {

// --- Squares ---------------------------------------------------------------------------------------------------------

template <class T>
void expectSquares(auto sqr, auto sqrInPlace, auto reference, const std::vector<T>& x)
{
    expectElementwise<T>(sqr, reference, x);
    expectElementwise<T>(inPlace{sqrInPlace}, reference, x);
}

TEST(Sqr, OfFloatingPointRoundsEveryStep)
{
    const auto real = [](auto x) { return x * x; };
    // The imaginary part adds two rounded products. Written as 2 * z.re * z.im it would overflow
    // in float for 2^127 and 0.25, where this sum is 2^126.
    const auto complex = [](auto z) { return decltype(z){z.re * z.re - z.im * z.im, z.re * z.im + z.re * z.im}; };
    expectSquares(yrksSqr_32f, yrksSqr_32f_I, real, edges<float>());
    expectSquares(yrksSqr_64f, yrksSqr_64f_I, real, edges<double>());
    expectSquares(yrksSqr_32fc, yrksSqr_32fc_I, complex, complexEdges<Yrk32fc>());
    expectSquares(yrksSqr_64fc, yrksSqr_64fc_I, complex, complexEdges<Yrk64fc>());
}

TEST(Sqr, OfIntegersIsScaledExactly)
{
    // 65535 squared is just under 2^32, so at factor 32 it is 0.99998 and at 33 it is 0.49998, on
    // either side of a half. INT32_MIN is a factor whose negative no int holds.
    for (int sf : {INT32_MIN, -15, -7, -1, 0, 1, 2, 5, 16, 17, 30, 31, 32, 33, INT32_MAX}) {
        SCOPED_TRACE(sf);
        const auto real = [=](auto x) { return scaledExactly<decltype(x)>(int64_t(x) * x, sf); };
        const auto complex = [=](Yrk16sc z) {
            // Two squares of at most 2^30 differ by no more than an int holds, but twice re * im
            // reaches 2^31 for two parts of -32768, hence the 2ll.
            return Yrk16sc{scaledExactly<int16_t>(z.re * z.re - z.im * z.im, sf),
                           scaledExactly<int16_t>(2ll * z.re * z.im, sf)};
        };
        expectSquares(with(yrksSqr_8u_Sfs, sf), with(yrksSqr_8u_ISfs, sf), real, everyValue<uint8_t>());
        expectSquares(with(yrksSqr_16u_Sfs, sf), with(yrksSqr_16u_ISfs, sf), real,
                      edges<uint16_t>() + allOver<uint16_t>(200));
        expectSquares(with(yrksSqr_16s_Sfs, sf), with(yrksSqr_16s_ISfs, sf), real,
                      edges<int16_t>() + allOver<int16_t>(200));
        expectSquares(with(yrksSqr_16sc_Sfs, sf), with(yrksSqr_16sc_ISfs, sf), complex, complexEdges<Yrk16sc>());
    }
}

// --- Square roots of floating point ----------------------------------------------------------------------------------

constexpr auto warnsOfNegatives = [](auto sqrt) {
    // x < 0 is false for -0.0 and for NaNs of either sign, so those must not bring a warning.
    return warnsOf([](auto x) { return x < 0; }, yrkWrnSqrtOfNegative, sqrt);
};

template <class T>
void expectRealRoots(auto sqrt, auto sqrtInPlace)
{
    const auto x = mixed(between<T>(0, 1000), edges<T>() + std::vector<T>{-quietNaN<T>});
    const auto root = [](T x) { return std::sqrt(x); };
    expectElementwise<T>(warnsOfNegatives(sqrt), root, x);
    expectElementwise<T>(inPlace{warnsOfNegatives(sqrtInPlace)}, root, x);
    expectCases<T, T>(sqrt, {{-1, -NAN}, {-0.0, -0.0}});
}

TEST(Sqrt, IsCorrectlyRoundedAndWarnsOfNegativeElements)
{
    expectRealRoots<float>(yrksSqrt_32f, yrksSqrt_32f_I);
    expectRealRoots<double>(yrksSqrt_64f, yrksSqrt_64f_I);
}

TEST(Sqrt, KeepsTheInvalidFlagAsItWas)
{
    // -1 makes an ordinary square root raise invalid, 1e-40f is denormal and 2 has an inexact
    // root. The flags must come back as they were, except inexact, which is masked out for float
    // and expected to be set for double.
    float x[] = {-1, 1e-40f, 2}, y[3];
    double u[] = {-1, 2}, v[2];
    for (unsigned before : {0u, invalid | overflow}) {
        EXPECT_EQ(flagsAfter(
                      before, [&] { yrksSqrt_32f(x, y, 3); }, 0) &
                      ~inexact,
                  before);
        EXPECT_EQ(flagsAfter(before, [&] { yrksSqrt_64f(u, v, 2); }), before | inexact);
    }
}

template <class C>
void expectComplexRoots(auto sqrt, auto sqrtInPlace)
{
    expectEach<C>(sqrt, complexWithin<C>(10) + complexAllOver<C>() + complexOfEverySize<C>(), toNearest, [](C z, C y) {
        // Adding 0 turns an imaginary -0.0 into 0, so {-4, -0.0} has the root {0, 2} like {-4, 0};
        // std::sqrt alone would give {0, -2}.
        const std::complex<Real> root = std::sqrt(std::complex<Real>(z.re, z.im + Real(0)));
        return ulps(y.re, root.real(), root.real()) <= 3 && ulps(y.im, root.imag(), root.imag()) <= 3;
    });
    expectCases<C, C>(sqrt, {{{-4, 0}, {0, 2}},
                             {{-4, -0.0}, {0, 2}},
                             {{3, -4}, {2, -1}},
                             {{0, -0.0}, {0, 0}},
                             {{-0.0, 0}, {0, 0}},
                             {{-INFINITY, 1}, {0, INFINITY}},
                             {{1, -INFINITY}, {INFINITY, -INFINITY}}});
    expectExactly<C>(sqrt, std::vector<C>{{NAN, 1}, {0, NAN}}, toNearest, [](C) { return C{NAN, NAN}; });
    expectSameAnywhere<C>(sqrt, mixed(complexWithin<C>(10), complexEdges<C>()), sqrtInPlace);
}

TEST(Sqrt, OfComplexNumbersIsThePrincipalRootAtEverySize)
{
    expectComplexRoots<Yrk32fc>(yrksSqrt_32fc, yrksSqrt_32fc_I);
    expectComplexRoots<Yrk64fc>(yrksSqrt_64fc, yrksSqrt_64fc_I);
}

// --- Square roots of integers ----------------------------------------------------------------------------------------

template <class D, class S>
void expectIntegerRoots(YrkStatus sqrt(const S*, D*, int, int), const std::vector<int>& scaleFactors,
                        const std::vector<S>& common)
{
    for (int sf : scaleFactors) {
        SCOPED_TRACE(sf);
        // And around the halves.
        std::vector<S> x = common;
        for (D y : allOver<D>(300)) {
            // The root, before scaling, whose result lies halfway between two integers. At factor
            // 1 and y = 2 it is 2.5 * 2 = 5: 25 is a tie and goes to the even 2, 24 gives 2.45 and
            // so 2, 26 gives 2.55 and so 3. The max keeps the negation from overflowing.
            const Real half = scaledBy(std::abs(Real(y)) + 0.5, -std::max(sf, -5000));
            for (int by : {-1, 0, 1}) x.push_back(saturated<S>(half * half + by));
        }
        std::vector<D> expected;
        for (S element : x) expected.push_back(scaledRoot<D>(element, sf));
        // The expected values are found once, outside this loop, so each rounding mode must give
        // the same results.
        for (unsigned rounding : roundings) ASSERT_EQ(resultsOf<D>(with(sqrt, sf), x, rounding), expected) << rounding;
    }
    for (int sf : {-40, -5, 0, 40}) {
        const auto x = mixed(between<S>(0, double(std::numeric_limits<S>::max() / 2)), edges<S>());
        expectElementwise<D>(
            warnsOfNegatives(with(sqrt, sf)), [=](S x) { return scaledRoot<D>(x, sf); }, x);
    }
}

template <class T>
void expectIntegerRootsInPlace(YrkStatus sqrt(T*, int, int))
{
    expectElementwise<T>(
        inPlace{warnsOfNegatives(with(sqrt, -3))}, [](T x) { return scaledRoot<T>(x, -3); }, edges<T>());
}

TEST(SqrtOfIntegers, IsExactWithHalvesToEvenInEveryRounding)
{
    // The factors run past both ends of the result: at -8 even the root of 1 is 256 and saturates,
    // and at 5 the root of 255 is 15.97 / 32 = 0.499 and rounds to 0.
    expectIntegerRoots(yrksSqrt_8u_Sfs, factors(-9, 6), everyValue<uint8_t>());
    expectIntegerRoots(yrksSqrt_16u_Sfs, factors(-17, 10), everyValue<uint16_t>());
    expectIntegerRoots(yrksSqrt_16s_Sfs, factors(-16, 10), everyValue<int16_t>());
    expectIntegerRoots(yrksSqrt_32s16s_Sfs, factors(-17, 18), edges<int32_t>() + allOver<int32_t>(2000));
    expectIntegerRoots(yrksSqrt_64s16s_Sfs, factors(-17, 34), edges<int64_t>() + allOver<int64_t>(2000));
    expectIntegerRoots(yrksSqrt_64s_Sfs, factors(-64, 34), edges<int64_t>() + allOver<int64_t>(2000));
    expectIntegerRootsInPlace(yrksSqrt_8u_ISfs);
    expectIntegerRootsInPlace(yrksSqrt_16u_ISfs);
    expectIntegerRootsInPlace(yrksSqrt_16s_ISfs);
    expectIntegerRootsInPlace(yrksSqrt_64s_ISfs);
}

TEST(SqrtOfIntegers, WarnsWhereNarrowResultsOverwriteTheirSource)
{
    int32_t x[] = {-1, 5, 7};
    int64_t y[] = {-1, 5, 7, 9};
    // At factor 17 the results are all 0 and the first two of them fill x[0], so the negative
    // element is gone after the call; the warning must rest on a look at it before the write. In y
    // it takes four 16-bit results to fill the first element.
    EXPECT_EQ(yrksSqrt_32s16s_Sfs(x, (int16_t*)x, 3, 17), yrkWrnSqrtOfNegative);
    EXPECT_EQ(yrksSqrt_64s16s_Sfs(y, (int16_t*)y, 4, 33), yrkWrnSqrtOfNegative);
    EXPECT_EQ(x[0], 0);
    EXPECT_EQ(y[0], 0);
}

TEST(SqrtOfIntegers, OfComplexNumbersFollowsTheCallersRounding)
{
    const auto z = complexEdges<Yrk16sc>() + complexAllOver<Yrk16sc>(3000);
    for (int sf : factors(-25, 9)) {
        SCOPED_TRACE(sf);
        for (unsigned rounding : roundings) {
            expectEach<Yrk16sc>(with(yrksSqrt_16sc_Sfs, sf), z, rounding, [=](Yrk16sc z, Yrk16sc y) {
                // Doubles have the magnitude to so much, unless it is whole.
                const Real length = std::hypot(Real(z.re), Real(z.im)),
                           error = length == int(length) ? 0 : length * 0x1p-51;
                // Checks that part is sqrt(twice / 2), where twice is length + re or length - re:
                // {3, 4} has length 5, so 8 / 2 gives 2 and 2 / 2 gives 1. The error is applied to
                // twice, because subtracting nearly equal numbers leaves the error of length
                // whole.
                const auto holds = [&](int16_t part, Real twice, int sign) {
                    const auto end = [&](Real by) {
                        // Parts stay below 199, which at factor 9 is under 0.39; zero is expected
                        // there even when rounding up.
                        const Real root = sf > 8 ? 0 : scaledBy(std::sqrt((twice + by) / 2), sf);
                        // The magnitude is rounded first and then saturated with its sign, so a
                        // negative part may go to -32768 and a positive one to 32767.
                        return sign * saturated<int16_t>(sign * roundedAs(rounding, root));
                    };
                    return sign * part >= end(-error) && sign * part <= end(error);
                };
                return holds(y.re, length + z.re, 1) && holds(y.im, length - z.re, z.im < 0 ? -1 : 1);
            });
        }
    }
    for (int sf : {-4, 0, 9}) expectSameAnywhere<Yrk16sc>(with(yrksSqrt_16sc_Sfs, sf), z, with(yrksSqrt_16sc_ISfs, sf));
}

// --- Cube roots ------------------------------------------------------------------------------------------------------

TEST(Cubrt, IsWithinTwoUnits)
{
    // Zeros and denormals give 0. Infinities and NaN would as well by this line, so they are left
    // to the cases below.
    const auto exact = [](float x) { return std::isnormal(x) ? std::cbrt(Real(x)) : 0; };
    expectWithin<float>(2, yrksCubrt_32f, allOver<float>() + std::vector{0x1p-126f, 0x1.fffffep127f}, exact);
    expectCases<float, float>(yrksCubrt_32f,
                              {{-0.0f, 0}, {-1e-39f, 0}, {INFINITY, INFINITY}, {-INFINITY, -INFINITY}, {NAN, NAN}});
    expectCases<float, float>(yrksCubrt_32f, {{-27, -3}, {8, 2}, {0.125, 0.5}}, {toNearest});
    expectSameAnywhere<float>(yrksCubrt_32f, mixed(between<float>(-100, 100), edges<float>()));
    float x = 2;
    // x is source and destination at once. Of all the flags only invalid and underflow are cleared
    // by the call.
    EXPECT_EQ(flagsAfter(allFlags, [&] { yrksCubrt_32f(&x, &x, 1); }), allFlags & ~(invalid | underflow));
}

TEST(Cubrt, OfIntegersSaturatesBySign)
{
    const auto x = edges<int32_t>() + allOver<int32_t>(1000);
    for (int sf : factors(-33, 12)) {
        SCOPED_TRACE(sf);
        for (unsigned rounding : roundings) {
            expectEach<int16_t>(with(yrksCubrt_32s16s_Sfs, sf), x, rounding, [=](int32_t x, int16_t y) {
                // The margin is relative, so 0 must give exactly 0. Roots of 32-bit elements reach
                // 1290, so the largest saturate from factor -5 downwards, where they would be
                // 41285.
                const Real root = sf > 126 ? 0 : scaledBy(std::cbrt(Real(x)), sf), error = std::abs(root) * 0x1p-21;
                return y >= saturated<int16_t>(roundedAs(rounding, root - error)) &&
                       y <= saturated<int16_t>(roundedAs(rounding, root + error));
            });
        }
    }
    expectSameAnywhere<int16_t>(with(yrksCubrt_32s16s_Sfs, -3), x);
}

} // namespace
