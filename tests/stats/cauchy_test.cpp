// Cauchy's function and its derivatives.
#include <gtest/gtest.h>

#include <cmath>

#include "support/control.h"
#include "support/guarded.h"
#include "yrks.h"

namespace {

using Floats = std::vector<float>;

// The first derivative is kept twice because the call that also gives the second one multiplies by
// a reciprocal instead of dividing, which can round differently.
struct Results {
    Floats value, first, firstOfBoth, second;
};

// The first three buffers start as copies of x and are overwritten in place; second is output
// only, so it is made from a size.
Results resultsOf(const Floats& x, float c)
{
    static Places places;
    const int len = int(x.size());
    Guarded<float> value(x, places()), first(x, places()), both(x, places()), second(x.size(), places());
    EXPECT_EQ(yrksCauchy_32f_I(value.data(), len, c), yrkStsOk);
    EXPECT_EQ(yrksCauchyD_32f_I(first.data(), len, c), yrkStsOk);
    EXPECT_EQ(yrksCauchyDD2_32f_I(both.data(), second.data(), len, c), yrkStsOk);
    EXPECT_TRUE(value.intact() && first.intact() && both.intact() && second.intact());
    return {value.values(), first.values(), both.values(), second.values()};
}

TEST(Cauchy, FollowsItsStepsInSinglePrecision)
{
    for (float c : {0.003f, 1.f, 70.f}) {
        for (int len : lengths) {
            Floats x;
            for (int i = 0; i < len; ++i) x.push_back((i % 37 - 11) * 0.29f);
            const Results got = resultsOf(x, c);
            for (int i = 0; i < len; ++i) {
                // The order of operations matters here: the derivatives are compared exactly, so
                // regrouping these products or fusing a multiplication with an addition could
                // change a last bit. Only the logarithm is allowed a few units in the last place.
                const float t = 1 / c * x[i], square = x[i] * x[i], inverse = 1 / (c * c + square);
                ASSERT_FLOAT_EQ(got.value[i], std::log(1 + t * t) / 2);
                ASSERT_EQ(got.first[i], x[i] / (c * c + square));
                ASSERT_EQ(got.firstOfBoth[i], x[i] * inverse);
                ASSERT_EQ(got.second[i], inverse * ((c * c - square) * inverse));
            }
        }
    }
}

TEST(Cauchy, ATinyParameterLosesNothing)
{
    // Here c * c underflows to zero and 1 / c overflows, yet x = c must still give t = 1 and
    // log(2) / 2, and x = 1 must give 130 * log(2). The infinities are right for a float: at x = c
    // the first derivative is 1 / (2c) = 2^129.
    const Results got = resultsOf({0, 0x1p-130f, 1}, 0x1p-130f);
    EXPECT_EQ(got.value, (Floats{0, float(std::log(2.0) / 2), float(130 * std::log(2.0))}));
    EXPECT_EQ(got.first, (Floats{0, INFINITY, 1}));
    EXPECT_EQ(got.firstOfBoth, got.first);
    EXPECT_EQ(got.second, (Floats{INFINITY, 0, -1}));
}

TEST(Cauchy, HugeElementsKeepTheirDerivatives)
{
    // The square of this value, 1.125 * 2^127, still fits a float, while that of 1e20 doesn't.
    Floats x(40, 0x1.8p63f);
    x[20] = 1e20f, x[21] = INFINITY;
    for (unsigned control : {toNearest, down, towardZero}) {
        const Under under(control); // an overflow needn't be an infinity
        const Results got = resultsOf(x, 1);
        EXPECT_FLOAT_EQ(got.first[19], 1 / 0x1.8p63f);
        // Rounding down or toward zero turns the overflowing square into the largest finite float,
        // and 1e20 divided by that is about 3e-19, not the zero expected in each mode.
        EXPECT_TRUE(got.first[20] == 0 && got.firstOfBoth[20] == 0 && got.second[20] == 0 && std::isinf(got.value[20]));
        // Infinity over infinity has no value, so NaN must come through.
        EXPECT_TRUE(std::isnan(got.first[21]) && std::isnan(got.second[21]));
    }
    EXPECT_TRUE(std::isnan(resultsOf({1}, NAN).value[0]));
}

TEST(Cauchy, TestsItsParameterLast)
{
    float x = 3, second = 4;
    // A parameter of 0 is wrong in all three calls, but is reported only once the pointer and the
    // length pass.
    for (auto f : {yrksCauchy_32f_I, yrksCauchyD_32f_I}) {
        EXPECT_EQ(f(nullptr, 0, 0), yrkStsNullPointer);
        EXPECT_EQ(f(&x, 0, 0), yrkStsBadLength);
        EXPECT_EQ(f(&x, 1, 0), yrkStsBadCauchyParam);
    }
    EXPECT_EQ(yrksCauchyDD2_32f_I(&x, nullptr, 0, -1), yrkStsNullPointer);
    EXPECT_EQ(yrksCauchyDD2_32f_I(&x, &second, 0, 1), yrkStsBadLength);
    EXPECT_EQ(yrksCauchyDD2_32f_I(&x, &second, 1, -1), yrkStsBadCauchyParam);
    // Refused calls leave their buffers as they were.
    EXPECT_TRUE(x == 3 && second == 4);
}

} // namespace
