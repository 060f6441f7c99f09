// Logarithms and their sums.
#include "functions.h"

namespace {

// Holds the logarithms, to base e and as ten times that to base 10, and their sums to long double
// references. The floating tests bound the error over positive numbers and pin the results for
// zeros, negatives, infinities and NaNs. Status is tested apart from values, since the first
// special element in a vector decides the warning. The integer tests check how rounding, scale
// factor and saturation combine, and the tests of sums check both the total and where a special
// element ends it.
Real exact(Real x) { return std::log(x); }

template <class T>
std::vector<T> positives()
{
    using Range = std::numeric_limits<T>;
    std::vector<T> values = allOver<T>();
    for (T& x : values) x = std::abs(x);
    // Around 1 the logarithm passes through 0, and the error is counted in units of that small
    // result. The listed values add denormals and the top of the range.
    return values + between<T>(0.5, 2) +
           std::vector{Range::denorm_min(), Range::min() / 3, Range::min(), Range::max() / 8, Range::max()};
}

template <class T>
void expectLogarithms(auto ln, auto lnInPlace)
{
    expectWithin<T>(1, ln, positives<T>(), exact);
    // The two zeros differ: 0 gives minus infinity and -0 a negative NaN, in all four roundings.
    expectCases<T, T>(ln, {{0, -inf<T>},
                           {-0.0, -NAN},
                           {-1, -NAN},
                           {-inf<T>, -NAN},
                           {-withPayload<T>, -NAN},
                           {inf<T>, inf<T>},
                           {withPayload<T>, withPayload<T>}});
    // Only to nearest, because a difference that cancels is -0 when rounding down and expectCases
    // compares bits.
    expectCases<T, T>(ln, {{1, 0}}, {toNearest});
    expectSameAnywhere<T>(ln, mixed(between<T>(0.01, 100), edges<T>()), lnInPlace);
}

TEST(Ln, IsWithinOneUnitOfEveryPositiveNumber)
{
    expectLogarithms<float>(yrksLn_32f, yrksLn_32f_I);
    expectLogarithms<double>(yrksLn_64f, yrksLn_64f_I);
    // The float result must be the double result rounded once more, not a logarithm computed in
    // float.
    const auto roundedDouble = [](double x) { return float(resultsOf<double>(yrksLn_64f, std::vector{x})[0]); };
    expectElementwise<float>(ignoringWarnings(yrksLn_64f32f), roundedDouble,
                             mixed(positives<double>(), edges<double>()));
}

// A zero and a negative element at all pairs of places.
template <class T>
void expectFirstSpecialToWarn(const std::type_identity_t<std::function<YrkStatus(T*, int)>>& operation, T negative)
{
    for (int len : {2, 7, 13, 45, 75}) {
        for (int zero = 0; zero < len; ++zero) {
            for (int other = 0; other < len; ++other) {
                // Filled anew for each pair, since the operation overwrites it. The ones draw no
                // warning.
                std::vector<T> x(len, 1);
                x[zero] = 0;
                // Written after the zero, so where both places coincide the negative element stays
                // and its warning is expected.
                x[other] = negative;
                ASSERT_EQ(operation(x.data(), len), zero < other ? yrkWrnLogOfZero : yrkWrnLogOfNegative)
                    << zero << " " << other << " " << len;
            }
        }
    }
    std::vector<T> harmless(45, 1);
    // Denormals, infinity and a positive NaN must not warn.
    if constexpr (std::is_floating_point_v<T>)
        harmless[1] = std::numeric_limits<T>::denorm_min(), harmless[2] = inf<T>, harmless[3] = NAN;
    EXPECT_EQ(operation(harmless.data(), 45), yrkStsOk);
}

TEST(Ln, WarnsOfTheFirstSpecialElement)
{
    // As long as the longest vector that expectFirstSpecialToWarn tries; a greater length there
    // needs more room here.
    float floats[75];
    int16_t shorts[75];
    expectFirstSpecialToWarn<float>(yrksLn_32f_I, -0.0f);
    // A NaN with its sign set counts as negative, as does the -0 above.
    expectFirstSpecialToWarn<double>(yrksLn_64f_I, -NAN);
    expectFirstSpecialToWarn<double>([&](double* x, int len) { return yrksLn_64f32f(x, floats, len); }, -1);
    expectFirstSpecialToWarn<int16_t>(with(yrksLn_16s_ISfs, -3), -1);
    expectFirstSpecialToWarn<int32_t>(with(yrksLn_32s_ISfs, 40), INT32_MIN);
    expectFirstSpecialToWarn<int32_t>(with(yrks10Log10_32s_ISfs, -2), -1);
    expectFirstSpecialToWarn<int32_t>([&](int32_t* x, int len) { return yrksLn_32s16s_Sfs(x, shorts, len, 0); }, -1);
}

// --- Integers --------------------------------------------------------------------------------------------------------

// Whether y is factor * ln x in that rounding, to so much relative error.
template <class T>
bool isLogarithm(T y, Real x, Real factor, unsigned rounding, Real error)
{
    // Zero and negative elements give the least value of the type at every factor.
    if (x < 1) return y == std::numeric_limits<T>::min();
    const auto end = [&](Real by) {
        // The cap is the largest float below 2^31, so 32-bit results stop there and not at
        // INT32_MAX. Narrower types are saturated to their own limit.
        return saturated<T>(std::min<Real>(roundedAs(rounding, std::log(x) * factor * by), 2147483520));
    };
    // From 1 on the logarithm is not negative, so end() grows with its argument and these are the
    // two ends of the allowed range.
    return y >= end(1 - error) && y <= end(1 + error);
}

TEST(LnOfIntegers, Of16BitsIsExactButFromFactorMinus13ToMinus1)
{
    const auto all = everyValue<int16_t>();
    for (int sf : factors(-16, 5)) {
        SCOPED_TRACE(sf);
        // Only these factors obey the control word. At -3, ln 2 * 8 = 5.55 gives 6 to nearest and
        // 5 toward zero, while at 0, ln 5 = 1.61 gives 2 under both.
        const bool follows = sf >= -13 && sf < 0;
        for (unsigned rounding : {toNearest, towardZero}) {
            expectEach<int16_t>(with(yrksLn_16s_Sfs, sf), all, rounding,
                                [=, factor = scaledBy(1, sf)](int16_t x, int16_t y) {
                                    return follows ? isLogarithm(y, x, factor, rounding, 0x1p-22)
                                                   : isLogarithm(y, x, factor, toNearest, 0);
                                });
        }
    }
    expectSameAnywhere<int16_t>(with(yrksLn_16s_Sfs, -10), mixed(between<int16_t>(1, 32767), edges<int16_t>()),
                                with(yrksLn_16s_ISfs, -10));
}

template <class D>
void expectLogarithmsOf32Bits(auto ln, Real unit)
{
    // On both sides of every step.
    std::vector<int32_t> x = edges<int32_t>() + allOver<int32_t>(500);
    // The rounded result steps from n - 1 to n where unit * ln x passes n - 0.5. For unit 1 and n
    // = 1 that is x = 1.65, so 1 and 2 are added.
    for (int n = 1; std::exp((n - 0.5L) / unit) < INT32_MAX; ++n) {
        for (int side : {0, 1}) x.push_back(int32_t(std::exp((n - 0.5L) / unit)) + side);
    }
    for (int sf : factors(-33, 33)) {
        SCOPED_TRACE(sf);
        for (unsigned rounding : roundings) {
            expectEach<D>(with(ln, sf), x, rounding, [=](int32_t x, D y) {
                // Rounding comes before the shift: at factor 1, ln 21 = 3.04 becomes 3 and then 1,
                // where rounding 1.52 would give 2. The count stops at 31, which already leaves 0
                // of such small numbers.
                if (sf >= 0 && x > 0) return y == std::lround(std::log(Real(x)) * unit) >> std::min(sf, 31);
                // Results of 16 bits round to nearest below factor -14, whatever the control word
                // says.
                return isLogarithm(y, x, scaledBy(unit, sf), sizeof(D) == 2 && sf < -14 ? toNearest : rounding,
                                   0x1p-21);
            });
        }
    }
}

TEST(LnOfIntegers, Of32BitsRoundsBeforeItShiftsRight)
{
    expectLogarithmsOf32Bits<int32_t>(yrksLn_32s_Sfs, 1);
    expectLogarithmsOf32Bits<int16_t>(yrksLn_32s16s_Sfs, 1);
    expectLogarithmsOf32Bits<int32_t>(yrks10Log10_32s_Sfs, 10 / std::log(10.0L));
    const auto x = mixed(between<int32_t>(1, 2e9), edges<int32_t>());
    // One factor that scales up and one that shifts right, as the two are judged by different
    // rules above.
    for (int sf : {-9, 1}) {
        expectSameAnywhere<int32_t>(with(yrksLn_32s_Sfs, sf), x, with(yrksLn_32s_ISfs, sf));
        expectSameAnywhere<int32_t>(with(yrks10Log10_32s_Sfs, sf), x, with(yrks10Log10_32s_ISfs, sf));
        expectSameAnywhere<int16_t>(with(yrksLn_32s16s_Sfs, sf), x);
    }
}

// --- Sums ------------------------------------------------------------------------------------------------------------

template <class T, class Sum>
void expectSums(YrkStatus sumLn(const T*, int, Sum*), const std::vector<T>& column)
{
    Places places;
    const auto run = [&](const std::vector<T>& values) {
        Guarded<T> src(values, places());
        Guarded<Sum> sum(1, places());
        const YrkStatus status = sumLn(src.data(), int(values.size()), sum.data());
        EXPECT_TRUE(src.intact() && sum.intact());
        return std::pair(status, sum.values()[0]);
    };
    std::size_t from = 0;
    for (int len : lengths + std::vector{511, 512, 513, int(column.size())}) {
        // The start moves on by each length, so the lengths do not all sum the same elements.
        const std::vector<T> x = taken(column, from += len, len);
        Real expected = 0;
        for (T element : x) expected += exact(element);
        const auto [status, sum] = run(x);
        EXPECT_EQ(status, yrkStsOk);
        // Each element may add 2^-52 of absolute error, and the total is rounded to the type of
        // the sum.
        EXPECT_LE(std::abs(sum - expected), len * 0x1p-52 + std::abs(expected) * std::numeric_limits<Sum>::epsilon())
            << len;
    }

    const auto expect = [&](T first, T second, YrkStatus status, Sum sum) {
        for (auto [i, j] : {std::pair(0, 4), {15, 16}, {100, 108}, {511, 512}, {3, 1029}, {1028, 1029}}) {
            // The logarithm of 1 is 0, so the sum depends on the two placed elements alone.
            std::vector<T> x(1030, 1);
            x[i] = first, x[j] = second;
            const auto result = run(x);
            EXPECT_EQ(result.first, status);
            EXPECT_EQ(std::memcmp(&result.second, &sum, sizeof sum), 0)
                << first << ", " << second << ": " << result.second;
        }
    };
    expect(1, 1, yrkStsOk, 0);
    // The first special element decides both status and sum; the second must leave no trace.
    expect(0, -1, yrkWrnLogOfZero, -INFINITY);
    expect(-1, 0, yrkWrnLogOfNegative, -NAN);
    expect(-2, -2, yrkWrnLogOfNegative, -NAN);
    if constexpr (std::is_floating_point_v<T>) {
        expect(-0.0, 0, yrkWrnLogOfNegative, -NAN);
        expect(-NAN, 1, yrkWrnLogOfNegative, -NAN);
        // A positive NaN ends the sum without a warning, so the zero behind it goes unreported.
        expect(NAN, 0, yrkStsOk, -NAN);
        expect(signallingNaN<T>, -1, yrkStsOk, -NAN);
        expect(INFINITY, 2, yrkStsOk, INFINITY);
        // Infinity does not end the sum: a later zero still warns and makes the result minus
        // infinity, not the NaN of adding the two.
        expect(INFINITY, 0, yrkWrnLogOfZero, -INFINITY);
    }

    Sum sum = 7;
    // A null pointer is reported before a bad length, and no refused call may write the sum.
    EXPECT_EQ(sumLn(nullptr, 0, &sum), yrkStsNullPointer);
    EXPECT_EQ(sumLn(column.data(), 0, nullptr), yrkStsNullPointer);
    EXPECT_EQ(sumLn(column.data(), 0, &sum), yrkStsBadLength);
    EXPECT_EQ(sum, 7);
}

TEST(SumLn, AddsUpUntilASpecialElement)
{
    expectSums(yrksSumLn_32f, positives<float>());
    expectSums(yrksSumLn_32f64f, positives<float>());
    expectSums(yrksSumLn_64f, positives<double>());
    expectSums(yrksSumLn_16s32f, between<int16_t>(1, 32767));
}

} // namespace
