// Division of floating-point vectors, and its split over threads.
#include <sched.h>

#include <complex>
#include <filesystem>
#include <thread>

#include "support/control.h"
#include "support/core.h"
#include "support/elementwise.h"

namespace {

// The condition compares with ==, so -0.0 counts as a zero divisor and NaN does not. Only the
// divisor decides about the warning, whatever the dividend is.
const auto warnsOfZeros = [](auto operation) {
    return warnsOf([](auto divisor) { return divisor == 0; }, yrkWrnZeroDivisor, operation);
};

// A float infinity converts to the same infinity in double, so the tests for both types use this
// one.
constexpr float inf = std::numeric_limits<float>::infinity();

// Takes types of up to 8 bytes. It gives a NaN a value that can be compared, since NaN equals
// nothing as a number.
template <class T>
uint64_t bitsOf(T x)
{
    // Cleared first because a float fills only 4 of the 8 bytes, and the rest takes part in
    // comparisons.
    uint64_t bits = 0;
    std::memcpy(&bits, &x, sizeof x);
    return bits;
}

// The divisor comes before the dividend in these calls, so b stands before a throughout.
TEST(Division, Of32fFollowsTheDividendAtZero)
{
    // The sign of a zero divisor has no say: -5 / -0.0 is -inf here, where plain floating point
    // gives +inf. For 0 / 0 and NaN / 0 both comparisons fail, which leaves NaN.
    const auto expected = [](float b, float a) {
        if (b != 0) return a / b;
        return a > 0 ? inf : a < 0 ? -inf : std::numeric_limits<float>::quiet_NaN();
    };
    const auto [b, a] = cross(edges<float>(), edges<float>());
    expectElementwise<float>(warnsOfZeros(yrksDiv_32f), expected, b, a);
    expectElementwise<float>(inPlace{warnsOfZeros(yrksDiv_32f_I)}, expected, b, a);
    // One constant for each outcome over a zero: 3 gives inf, 0 gives NaN and -inf stays -inf.
    for (float val : {3.0f, 0.0f, -inf}) {
        // Here the constant is the dividend and the vector holds the divisors. The lambdas hide
        // the constant, so that the zero check sees the vector's elements.
        const auto reversed = [=](auto* src, auto* dst, int len) { return yrksDivCRev_32f(src, val, dst, len); };
        const auto over = [=](auto* srcDst, int len) { return yrksDivCRev_32f_I(val, srcDst, len); };
        expectElementwise<float>(
            warnsOfZeros(reversed), [=](float b) { return expected(b, val); }, edges<float>());
        expectElementwise<float>(
            inPlace{warnsOfZeros(over)}, [=](float b) { return expected(b, val); }, edges<float>());
    }

    float dst[4];
    // Only the last pair, 0 / 0, gives a NaN. The two before it give inf and -inf.
    const float divisors[] = {2, 0, -0.0f, 0}, dividends[] = {1, 5, -5, 0};
    EXPECT_EQ(yrksDiv_32f(divisors, dividends, dst, 4), yrkWrnZeroDivisor);
    // Pins the very NaN: quiet, without payload and with its sign bit clear. The NaN that x86
    // hardware makes of 0 / 0 has that bit set and would fail.
    EXPECT_EQ(bitsOf(dst[3]), 0x7FC00000u);
}

// Eight quotients that share divisions, as the interface promises them to the last bit.
void sharedQuotients(const double* b, const double* a, double* dst)
{
    // Elements j, j + 2, j + 4 and j + 6 share one division, so the eight quotients cost two.
    for (int j : {0, 1}) {
        // With divisors 2, 4, 5 and 10 at these four places, p = 10, s = 40 and r = 1 / 400. Then
        // u = 40 / 400 = 1 / p, v = 10 / 400 = 1 / s, and b[j + 4] * u = 5 / 10 is the reciprocal
        // of 2.
        const double p = b[j] * b[j + 4], s = b[j + 2] * b[j + 6], r = 1 / (p * s), u = s * r, v = p * r;
        // The products are taken from left to right. Another grouping could round differently and
        // miss the last bit.
        dst[j] = b[j + 4] * u * a[j];
        dst[j + 4] = b[j] * u * a[j + 4];
        dst[j + 2] = b[j + 6] * v * a[j + 2];
        dst[j + 6] = b[j + 2] * v * a[j + 6];
    }
    for (int i = 0; i < 8; ++i) {
        // Rounds the bit pattern to a multiple of 4: an ending of 01 goes down to 00, while 10 and
        // 11 go up to the next multiple. A quotient one bit off a short number such as 3.0 thereby
        // lands on it.
        const uint64_t bits = (bitsOf(dst[i]) + 2) & ~uint64_t(3);
        std::memcpy(&dst[i], &bits, sizeof bits);
    }
}

TEST(Division, Of64fSharesDivisionsByTheDestinationsPlace)
{
    // The fixed seed repeats the same numbers in each run.
    std::mt19937 random(1);
    // A whole number from -2^31 up to just below 2^31, scaled by 2^-80 to 2^19. Four nonzero ones
    // multiply to between 2^-320 and 2^200, well inside a double, so range is no obstacle to
    // sharing.
    const auto number = [&] { return std::ldexp(double(random()) - 0x1p31, int(random() % 100) - 80); };
    Places places;
    // Tries each length up to 60, then steps by 7, which has no factor in common with 8 and so
    // keeps changing what is left over behind the blocks.
    for (int len = 1; len < 600; len += len < 60 ? 1 : 7) {
        std::vector<double> b(len), a(len), expected(len);
        for (int i = 0; i < len; ++i) {
            // Zero dividends come at a distance of 5, so they wander through the places of a block
            // of eight.
            b[i] = number(), a[i] = i % 5 == 3 ? 0.0 : number();
            // The plain quotient holds for what stands outside a sharing block. The loop over the
            // blocks below writes over the others.
            expected[i] = a[i] / b[i];
        }
        // A zero keeps its own eight from sharing, and no other.
        const int zero = len % 2 ? int(random() % len) : -1;
        // Any dividend over a zero gives NaN in double, unlike the signed infinities of the float
        // version.
        if (zero >= 0) b[zero] = 0, expected[zero] = NAN;
        Guarded<double> divisors(b, places()), dividends(a, places()), dst(len, places());
        // Blocks start where dst is aligned to 16 bytes. If its address ends in 8 and len is 18, i
        // starts at 1: elements 1 to 8 and 9 to 16 share, while 0 and 17 keep plain quotients. A
        // zero of -1 lies outside any block.
        for (int i = uintptr_t(dst.data()) % 16 >= 8; i + 8 <= len; i += 8)
            if (zero < i || zero >= i + 8) sharedQuotients(&b[i], &a[i], &expected[i]);
        ASSERT_EQ(yrksDiv_64f(divisors.data(), dividends.data(), dst.data(), len),
                  zero < 0 ? yrkStsOk : yrkWrnZeroDivisor);
        for (int i = 0; i < len; ++i) ASSERT_TRUE(same(dst.values()[i], expected[i])) << i << " of " << len;
        ASSERT_TRUE(dst.intact());
    }

    // A block with a divisor that can't share goes element by element, and no result is rounded out of its range.
    const double largest = std::numeric_limits<double>::max(), nan = std::nan("");
    // Three blocks of eight: ones, then threes with a zero at 13, then threes with a denormal at
    // 17.
    const std::vector<double> b = {1, 1, 1, 1, 1, 1, 1, 1, 3, 3, 3, 3, 3, 0, 3, 3, 3, 1e-310, 3, 3, 3, 3, 3, 3};
    // The largest number ends in set bits, so adding 2 to its pattern and clearing the low bits
    // would carry it into infinity. Over a divisor of 1 it has to come back unchanged.
    const std::vector<double> a = {largest, -largest, inf, nan, 1, 1, 1, 1, 1, 1, 1, 1,
                                   1,       1,        1,   1,   1, 1, 1, 1, 1, 1, 1, 1};
    // The alignment makes the first block start at element 0, so that the rows of b are the
    // blocks.
    alignas(16) double dst[24];
    EXPECT_EQ(yrksDiv_64f(b.data(), a.data(), dst, 24), yrkWrnZeroDivisor);
    // Plain quotients are expected throughout. 1.0 / 3 ends in the bits 01, which sharing would
    // round away, so the blocks with the zero and the denormal show that they went element by
    // element. 1 / 1e-310 is infinite.
    for (int i = 0; i < 24; ++i) EXPECT_TRUE(same(dst[i], b[i] == 0 ? nan : a[i] / b[i])) << i;
    EXPECT_EQ(bitsOf(dst[13]), 0x7FF8000000000000u);

    // Even 1 / 0 and inf / -0.0 are NaN here, while 3 / 2 and -5 / 4 stay exact.
    expectElementwise<double>(
        inPlace{warnsOfZeros(yrksDiv_64f_I)}, [](double b, double a) { return b == 0 ? NAN : a / b; },
        std::vector<double>{0, 2, -0.0, 4}, std::vector<double>{1, 3, inf, -5});
}

template <class C>
void expectComplex(auto div, auto divInPlace)
{
    using T = decltype(C::re);
    std::mt19937 random(1);
    // Multiples of 1/8 from -125 to 125. Sums of two of their products are exact even in a float,
    // which leaves the division as the main source of error.
    const auto number = [&] { return T(int(random() % 2001) - 1000) / 8; };
    Places places;
    for (int len = 1; len < 40; ++len) {
        std::vector<C> b(len), a(len);
        for (int i = 0; i < len; ++i) b[i] = {number(), number()}, a[i] = {number(), number()};
        // Zeros and divisors with squares beyond the type among them leave the others alone.
        const T tiny = std::sqrt(std::numeric_limits<T>::min()) / 8,
                huge = std::sqrt(std::numeric_limits<T>::max()) * 8;
        // The square of tiny is 1/64 of the smallest normal number, and that of huge is 64 times
        // the largest. The quotient at 1 is still ordinary: (1 + i) / (-3 + i) = -0.2 - 0.4i.
        if (len > 5) b[5] = {0, 0}, b[3] = {3 * tiny, 4 * tiny}, b[1] = {-3 * huge, huge}, a[1] = {huge, huge};
        // For float these are 2^-69 and 2^60. The squares, 2^-138 and 2^120, multiply to 2^-18, so
        // a look at the product alone would miss that the first is denormal.
        if (len > 7) b[6] = {tiny / 8, 0}, b[7] = {1 / tiny / 64, 0}; // whose squares have an ordinary product
        Guarded<C> divisors(b, places()), dividends(a, places()), dst(len, places());
        ASSERT_EQ(div(divisors.data(), dividends.data(), dst.data(), len), len > 5 ? yrkWrnZeroDivisor : yrkStsOk);
        const std::vector<C> results = dst.values();
        for (int i = 0; i < len; ++i) {
            using Exact = std::complex<long double>;
            // Over zero both parts must be NaN, and no relative error can be taken of that.
            if (i == 5) {
                ASSERT_TRUE(std::isnan(results[i].re) && std::isnan(results[i].im));
                continue;
            }
            const Exact quotient = Exact(a[i].re, a[i].im) / Exact(b[i].re, b[i].im);
            const Exact error = Exact(results[i].re, results[i].im) - quotient;
            // The error is measured against the size of the whole quotient, so a part that nearly
            // cancels may be off by more relative to itself.
            ASSERT_LE(std::abs(error), std::abs(quotient) * 4 * std::numeric_limits<T>::epsilon())
                << i << " of " << len;
        }
        // This writes over the dividends, so it has to follow the call that reads them into dst.
        // Its results must then match without any tolerance.
        ASSERT_EQ(divInPlace(divisors.data(), dividends.data(), len), len > 5 ? yrkWrnZeroDivisor : yrkStsOk);
        for (int i = 0; i < len; ++i) ASSERT_TRUE(same(dividends.values()[i], results[i]));
        ASSERT_TRUE(dst.intact() && dividends.intact());
    }
}

// A divisor as large as can be is brought near 1 by a power of two that is a normal number.
template <class C>
void expectLargeDivisor(auto div)
{
    // For float the largest number is just below 2^128, but 2^-128 is denormal; the smallest
    // normal power is 2^-126. The quotient is 0.5 with an imaginary part that vanishes beside it.
    const auto largest = std::numeric_limits<decltype(C::re)>::max();
    const C b = {largest, 1}, a = {largest / 2, 0};
    C dst = {};
    EXPECT_EQ(div(&b, &a, &dst, 1), yrkStsOk);
    EXPECT_TRUE(std::abs(dst.re - 0.5f) < 1e-6f && std::abs(dst.im) < 1e-6f) << show(dst);
}

TEST(Division, OfComplexNumbers)
{
    expectLargeDivisor<Yrk32fc>(yrksDiv_32fc);
    expectLargeDivisor<Yrk64fc>(yrksDiv_64fc);
    expectComplex<Yrk32fc>(yrksDiv_32fc, yrksDiv_32fc_I);
    expectComplex<Yrk64fc>(yrksDiv_64fc, yrksDiv_64fc_I);
}

TEST(Division, Of64fcSharesADivisionByPairs)
{
    std::mt19937 random(1);
    // Whole numbers below 2^31 in size keep the product of two squared lengths below 2^126, so
    // each complete pair can share.
    const auto number = [&] { return double(random()) - 0x1p31; };
    for (int len = 1; len < 20; ++len) {
        std::vector<Yrk64fc> b(len), a(len), dst(len);
        for (int i = 0; i < len; ++i) b[i] = {number(), number()}, a[i] = {number(), number()};
        ASSERT_EQ(yrksDiv_64fc(b.data(), a.data(), dst.data(), len), yrkStsOk);
        const auto square = [&](int i) { return b[i].re * b[i].re + b[i].im * b[i].im; };
        for (int i = 0; i < len; ++i) {
            // Pairs 0 with 1, 2 with 3 and so on. In an odd length the last element has no partner
            // and takes its own reciprocal.
            const int other = i ^ 1;
            // Squares of 4 and 25 give 1 / 100, and 25 times that is 1 / 4. This rounds
            // differently from 1 / 4 taken directly, so the order of the steps is part of what is
            // tested.
            const double reciprocal = other < len ? square(other) * (1 / (square(i) * square(other))) : 1 / square(i);
            const Yrk64fc expected = {(b[i].re * a[i].re + b[i].im * a[i].im) * reciprocal,
                                      (b[i].re * a[i].im - b[i].im * a[i].re) * reciprocal};
            ASSERT_TRUE(same(dst[i], expected)) << i << " of " << len;
        }
    }
}

// What a division by a constant does to len elements, all at once and in place.
template <class T>
std::vector<T> byConstant(auto divC, auto divCInPlace, T val, const std::vector<T>& src)
{
    // The in-place call gets a copy of src, so both forms start from the same numbers. Constants
    // that are refused don't belong here, as both calls must succeed.
    std::vector<T> dst(src.size()), srcDst = src;
    EXPECT_EQ(divC(src.data(), val, dst.data(), int(src.size())), yrkStsOk);
    EXPECT_EQ(divCInPlace(val, srcDst.data(), int(src.size())), yrkStsOk);
    for (std::size_t i = 0; i < src.size(); ++i) EXPECT_TRUE(same(dst[i], srcDst[i])) << i;
    return dst;
}

template <class T>
void expectConstants(auto divC, auto divCInPlace)
{
    const std::vector<T> src = {T(7), T(-0.0), T(-1e-5), std::numeric_limits<T>::max()};
    const auto expect = [&](T val, auto expected) {
        const std::vector<T> dst = byConstant(divC, divCInPlace, val, src);
        for (std::size_t i = 0; i < src.size(); ++i) EXPECT_TRUE(same(dst[i], expected(src[i]))) << val << " " << i;
    };
    // The reciprocal is rounded before it multiplies, so a result may differ from x / 3 in its
    // last bit.
    expect(T(3), [](T x) { return x * (T(1) / T(3)); });
    expect(T(1), [](T x) { return x; });
    // Negative elements are expected to give plain 0 too, where a product with a reciprocal of 0
    // would be -0.0.
    expect(T(inf), [](T) { return T(0); });
    expect(T(NAN), [](T) { return T(NAN); });
    // The reciprocal of this constant overflows. Multiplying by it would turn -0.0 into NaN,
    // whereas the division keeps the zero.
    const T denormal = std::numeric_limits<T>::denorm_min() * 3;
    expect(denormal, [=](T x) { return x / denormal; });

    T untouched = 5;
    EXPECT_EQ(divC(src.data(), T(-0.0), &untouched, 1), yrkStsZeroDivisor);
    EXPECT_EQ(divCInPlace(T(0), &untouched, 1), yrkStsZeroDivisor);
    // With several faults at once, a null pointer is reported before a bad length, and a bad
    // length before a zero divisor. None of these calls may write to the destination.
    EXPECT_EQ(divCInPlace(T(0), &untouched, 0), yrkStsBadLength);
    EXPECT_EQ(divC((const T*)nullptr, T(0), &untouched, 0), yrkStsNullPointer);
    EXPECT_EQ(untouched, 5);
}

template <class C>
void expectComplexConstants(auto divC, auto divCInPlace)
{
    using T = decltype(C::re);
    // Also constants whose squares leave the range of the type.
    const T huge = std::numeric_limits<T>::max() / 16, tiny = std::sqrt(std::numeric_limits<T>::min()) / 16;
    for (C val : {C{3, -4}, C{huge, 0}, C{-huge, huge}, C{tiny, 0}, C{tiny, -tiny}}) {
        using Exact = std::complex<long double>;
        // Doubling only the real part keeps the quotient between 1 and 2 in size, so a fixed
        // tolerance will do. For 3 - 4i it is (34 + 12i) / 25.
        const C src = {val.re * 2, val.im};
        const C dst = byConstant<C>(divC, divCInPlace, val, {src})[0];
        const Exact expected = Exact(src.re, src.im) / Exact(val.re, val.im);
        EXPECT_LE(std::abs(Exact(dst.re, dst.im) - expected), 4 * std::numeric_limits<T>::epsilon()) << show(val);
    }
    {
        // The quotient is about 1 / max, which is denormal and must come out as 0 in this mode.
        const Under control(noDenormals);
        const C largest = {std::numeric_limits<T>::max(), 0},
                dst = byConstant<C>(divC, divCInPlace, largest, {{1, 1}})[0];
        EXPECT_TRUE(same(dst, C{0, 0})) << show(dst);
    }
    C untouched = {5, 5};
    // The smallest normal number is refused like zero, as its square vanishes: 2^-252 for float.
    // The tiny constants above have a square of 2^-134, which a denormal can still hold, and are
    // accepted.
    for (C val : {C{0, 0}, C{std::numeric_limits<T>::min(), 0}}) {
        EXPECT_EQ(divC(&untouched, val, &untouched, 1), yrkStsZeroDivisor);
        EXPECT_EQ(divCInPlace(val, &untouched, 1), yrkStsZeroDivisor);
    }
    EXPECT_EQ(divCInPlace({0, 0}, (C*)nullptr, 0), yrkStsNullPointer);
    EXPECT_TRUE(same(untouched, C{5, 5}));
}

TEST(Division, ByAConstantMultiplies)
{
    expectConstants<float>(yrksDivC_32f, yrksDivC_32f_I);
    expectConstants<double>(yrksDivC_64f, yrksDivC_64f_I);
    expectComplexConstants<Yrk32fc>(yrksDivC_32fc, yrksDivC_32fc_I);
    expectComplexConstants<Yrk64fc>(yrksDivC_64fc, yrksDivC_64fc_I);
}

// Rounded toward zero, what overflows is the largest number and no infinity.
TEST(Division, NoticesOverflowsInEveryRounding)
{
    // Four of these multiply to 2^1200, past the range of a double. Nine elements hold a complete
    // block of eight whether it starts at element 0 or 1.
    const std::vector<double> large(9, 0x1p300);
    std::vector<double> doubles = large;
    // Its reciprocal, 2^140, is too large for a float, as is the square of 2^70 below.
    float denormal = 0x1p-140f;
    const Yrk32fc huge = {0x1p70f, 0};
    Yrk32fc byVal = huge, byElement = {1, 0};
    {
        const Under control(towardZero);
        EXPECT_EQ(yrksDiv_64f_I(large.data(), doubles.data(), 9), yrkStsOk);
        EXPECT_EQ(yrksDivC_32f_I(denormal, &denormal, 1), yrkStsOk);
        EXPECT_EQ(yrksDivC_32fc_I(huge, &byVal, 1), yrkStsOk);
        EXPECT_EQ(yrksDiv_32fc_I(&huge, &byElement, 1), yrkStsOk);
    }
    EXPECT_EQ(doubles, std::vector<double>(9, 1));
    EXPECT_EQ(denormal, 1);
    EXPECT_EQ(byVal.re, 1);
    EXPECT_EQ(byElement.re, 0x1p-70f);
}

// Denormal squares, products and reciprocals on the way are taken for 0.
template <class C>
void expectQuotientsWithoutDenormals(auto div, auto divC, auto divRealC)
{
    using T = decltype(C::re);
    // For size = small the squares are 0.9025 and 1.1025 times the smallest normal number. Losing
    // only the first would give about 3.6 instead of 2. For 1 / small the sum of the squares has a
    // denormal reciprocal.
    const T small = std::sqrt(std::numeric_limits<T>::min()), large = std::numeric_limits<T>::max() / 2;
    for (T size : {small, 1 / small}) {
        const C b[] = {{T(0.95) * size, T(1.05) * size}, {1, 2}}, a[] = {{2 * b[0].re, 2 * b[0].im}, {2, 4}};
        C byElement[2], byVal;
        {
            const Under control(noDenormals);
            EXPECT_EQ(div(b, a, byElement, 2), yrkStsOk);
            EXPECT_EQ(divC(a, b[0], &byVal, 1), yrkStsOk);
        }
        for (C quotient : {byElement[0], byElement[1], byVal}) EXPECT_NEAR(quotient.re, 2, 1e-6) << show(quotient);
    }
    // 1 / large is denormal and would be taken for 0, so multiplying by it can't give the 1
    // expected here.
    T real;
    {
        const Under control(noDenormals);
        EXPECT_EQ(divRealC(&large, large, &real, 1), yrkStsOk);
    }
    EXPECT_EQ(real, 1);
}

TEST(Division, DoesWithoutDenormals)
{
    expectQuotientsWithoutDenormals<Yrk32fc>(yrksDiv_32fc, yrksDivC_32fc, yrksDivC_32f);
    expectQuotientsWithoutDenormals<Yrk64fc>(yrksDiv_64fc, yrksDivC_64fc, yrksDivC_64f);
}

// The products and reciprocals on the way may leave the range where no quotient does.
TEST(Division, Of64fSharesNothingThatIsLostOnTheWay)
{
    // In turn: a product of two is denormal, or infinite, though that of four is ordinary; the
    // product of four, 1e308, has a denormal reciprocal; the product of four is itself denormal.
    // The NaNs stand in one group of four, then in the other.
    for (const std::vector<double>& b : {std::vector<double>{1e-155, 1e-155, 1e50, 1e50, 1e-155, 1e-155, 1e50, 1e50},
                                         {1e155, 1e155, 1e-50, 1e-50, 1e155, 1e155, 1e-50, 1e-50},
                                         {1e77, 1e77, 1e77, 1e77, 1e77, 1e77, 1e77, 1e77},
                                         {1e-78, 1e-78, 1e-78, 1e-78, 1e-78, 1e-78, 1e-78, 1e-78},
                                         {NAN, 3, 3, 3, 3, 3, 3, 3},
                                         {3, 3, 3, NAN, 3, 3, 3, 3}}) {
        for (unsigned control : {toNearest, down, up, towardZero, noDenormals}) {
            alignas(16) double dst[8];
            {
                const Under under(control);
                EXPECT_EQ(yrksDiv_64f(b.data(), b.data(), dst, 8), yrkStsOk);
            }
            // The neighbours of a NaN must still come out as 1, so it may not spread through the
            // shared product.
            for (int i = 0; i < 8; ++i)
                EXPECT_TRUE(std::isnan(b[i]) ? std::isnan(dst[i]) : std::abs(dst[i] - 1) < 4e-15)
                    << b[i] << ' ' << control << ' ' << dst[i];
        }
    }
    // Each square fits, but their product is about 5 * 2^1024 or exactly 2^-1028.
    for (double size : {0x1.8p256, 0x1p-257}) { // whose squares have no product
        const Yrk64fc b[] = {{size, 0}, {size, 0}};
        Yrk64fc quotients[2];
        EXPECT_EQ(yrksDiv_64fc(b, b, quotients, 2), yrkStsOk);
        EXPECT_EQ(quotients[0].re, 1) << size;
    }
    // 1e-310 and 1e300 share a product of 1e-10, which looks ordinary. The reciprocal of 1e-310
    // overflows on the way all the same.
    const double denormal[] = {1e-310, 3, 3, 3, 1e300, 3, 3, 3};
    alignas(16) double dst[8];
    EXPECT_EQ(yrksDiv_64f(denormal, denormal, dst, 8), yrkStsOk);
    EXPECT_EQ(dst[0], 1);
}

// Long enough for every division to fork.
constexpr int longLength = (1 << 20) + 3;

TEST(Division, OfLongVectorsIsSplitOverThreads)
{
    std::vector<float> b(longLength, 3), a(longLength, 1), dst(longLength);
    const auto divide = [&] { return yrksDiv_32f(b.data(), a.data(), dst.data(), longLength); };
    for (int threads : {2, 1, 8}) {
        core::threads = threads;
        // Cleared so that an element no thread has written can't pass for a result of the round
        // before.
        std::fill(dst.begin(), dst.end(), 0);
        b.back() = 3;
        EXPECT_EQ(divide(), yrkStsOk);
        EXPECT_EQ(std::count(dst.begin(), dst.end(), 1.0f / 3), longLength);
        // The zero stands at the very end, then at the very front, so the warning has to get
        // through from either end of the split.
        b.back() = 0;
        EXPECT_EQ(divide(), yrkWrnZeroDivisor);
        EXPECT_EQ(dst.back(), inf);
        std::swap(b.front(), b.back());
        EXPECT_EQ(divide(), yrkWrnZeroDivisor);
        b.front() = 3;
    }

    // Only what is left over behind a part's blocks of eight is right to the last bit, which shows where parts end.
    const std::vector<double> threes(longLength, 3);
    // The last count stays set, so the rounding checks further down run with two threads.
    for (int threads : {1, 8, 2}) {
        core::threads = threads;
        std::vector<double> thirds(longLength, 1);
        EXPECT_EQ(yrksDiv_64f_I(threes.data(), thirds.data(), longLength), yrkStsOk);
        // This is element 524288. The first half has 524289 elements, 65536 blocks and this one
        // left over. In a single part it falls inside a block, where 1/3 loses its last bit.
        EXPECT_EQ(thirds[longLength / 2 - 1] == 1.0 / 3, threads > 1);
        // 1048579 leaves 3 behind blocks of eight. Two halves leave 1 and 2, which is the same
        // sum.
        EXPECT_EQ(std::count(thirds.begin(), thirds.end(), 1.0 / 3), 3);
    }

    // The caller's rounding holds on every thread, and for the time of the call only.
    const float nearest = 2.0f / 3;
    std::fill(a.begin(), a.end(), 2);
    {
        const Under control(towardZero);
        EXPECT_EQ(divide(), yrkStsOk);
    }
    // 2/3 rounds up to the nearest float, so rounding toward zero gives the float just below it.
    EXPECT_EQ(std::count(dst.begin(), dst.end(), std::nextafter(nearest, 0.0f)), longLength);
    // Repeated outside the scope to see that no thread has kept the rounding of the call before.
    EXPECT_EQ(divide(), yrkStsOk);
    EXPECT_EQ(std::count(dst.begin(), dst.end(), nearest), longLength);

    // A third of the smallest normal number is denormal, so a thread without the caller's mode
    // would leave something other than 0.
    std::fill(a.begin(), a.end(), std::numeric_limits<float>::min());
    {
        const Under control(noDenormals);
        EXPECT_EQ(divide(), yrkStsOk);
    }
    EXPECT_EQ(std::count(dst.begin(), dst.end(), 0.0f), longLength);
}

// A thread that wakes on the caller's core moves to another one, which must not bind it.
TEST(Division, LeavesItsThreadsAllTheirCores)
{
    core::threads = 2;
    std::vector<float> ones(longLength, 1);
    for (int call = 0; call < 10; ++call) {
        // The pause gives the threads time to go idle, so that the next call has to wake them.
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        ASSERT_EQ(yrksDiv_32f_I(ones.data(), ones.data(), longLength), yrkStsOk);
    }
    // These variables make OpenMP bind threads by itself, which would make the masks differ for
    // another reason. The divisions above have been checked by then.
    if (std::getenv("OMP_PROC_BIND") || std::getenv("OMP_PLACES")) GTEST_SKIP() << "OpenMP binds them";
    cpu_set_t callers, theirs;
    ASSERT_EQ(sched_getaffinity(0, sizeof callers, &callers), 0);
    // Linux lists one directory per thread here, named by the thread's id, which sched_getaffinity
    // takes.
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task")) {
        if (sched_getaffinity(std::stoi(thread.path().filename()), sizeof theirs, &theirs) != 0) continue; // has ended
        EXPECT_TRUE(CPU_EQUAL(&callers, &theirs)) << thread;
    }
}

} // namespace
