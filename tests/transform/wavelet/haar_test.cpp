// The Haar transform against its rule, pair by pair.
#include "support/elementwise.h"
#include "support/scale.h"

namespace {

template <class T>
struct Haar {
    YrkStatus (*forward)(const T*, int, T*, T*);
    YrkStatus (*inverse)(const T*, const T*, T*, int);
    // Stays null for float and double, which have no scaled forms, so expectForward and
    // expectInverse must be called with plain set for them.
    YrkStatus (*forwardScaled)(const T*, int, T*, T*, int) = nullptr;
    YrkStatus (*inverseScaled)(const T*, const T*, T*, int, int) = nullptr;
};

// clang-format off
const std::tuple forms{
    Haar<int8_t>{yrksWTHaarFwd_8s, yrksWTHaarInv_8s, yrksWTHaarFwd_8s_Sfs, yrksWTHaarInv_8s_Sfs},
    Haar<int16_t>{yrksWTHaarFwd_16s, yrksWTHaarInv_16s, yrksWTHaarFwd_16s_Sfs, yrksWTHaarInv_16s_Sfs},
    Haar<int32_t>{yrksWTHaarFwd_32s, yrksWTHaarInv_32s, yrksWTHaarFwd_32s_Sfs, yrksWTHaarInv_32s_Sfs},
    Haar<int64_t>{yrksWTHaarFwd_64s, yrksWTHaarInv_64s, yrksWTHaarFwd_64s_Sfs, yrksWTHaarInv_64s_Sfs},
    Haar<float>{yrksWTHaarFwd_32f, yrksWTHaarInv_32f},
    Haar<double>{yrksWTHaarFwd_64f, yrksWTHaarInv_64f}};
// clang-format on

// p + q and p - q times 2^-shift.
template <class T>
std::pair<T, T> sumAndDifference(T p, T q, int64_t shift)
{
    using Range = std::numeric_limits<T>;
    constexpr int width = 8 * sizeof(T);
    // The first exception of the wide types: halving with p at the top and q at the bottom of the
    // range. For p = max - 1 and q = min the exact mean is -1, yet 0 is expected.
    if (width >= 32 && shift == 1 && p >= Range::max() - 1 && q <= Range::min() + 1) return {0, Range::max()};
    const auto scaled = [=](__int128 exact) -> T {
        // The second one: a shift by the full width leaves only the overflow of the sum. 2^31 in
        // 32 bits is exactly a half and gives 1, whereas -2^31 is still in range and gives 0.
        if (width >= 32 && shift == width) return exact > Range::max() ? 1 : exact < Range::min() ? -1 : 0;
        // The limit makes the shift fit an int again, as factor + 1 may be 2^31. Sums here have at
        // most 65 bits, so any shift of 1000 or more leaves nothing of them.
        return scaledExactly<T>(exact, int(std::min<int64_t>(shift, 1000)));
    };
    return {scaled(__int128(p) + q), scaled(__int128(p) - q)};
}

template <class T>
class HaarTest : public testing::Test {
protected:
    static constexpr bool isInteger = std::is_integral_v<T>;
    // Looked up by type, which compiles only while each element type occurs once in forms.
    const Haar<T>& haar = std::get<Haar<T>>(forms);
    Places places;

    // The last element of an odd length has no partner. It is scaled by the factor alone, without
    // the halving that pairs get in the forward direction.
    static T unpaired(T x, int factor)
    {
        if constexpr (isInteger) return scaledExactly<T>(x, factor);
        else return x;
    }

    void expectForward(const std::vector<T>& x, int factor, bool plain)
    {
        const int len = int(x.size());
        // The low band takes the unpaired element: 5 samples give 3 low and 2 high values.
        Guarded<T> src(x, places()), low((len + 1) / 2, places()), high(len / 2, places());
        ASSERT_EQ(plain ? haar.forward(src.data(), len, low.data(), high.data())
                        : haar.forwardScaled(src.data(), len, low.data(), high.data(), factor),
                  yrkStsOk);
        ASSERT_TRUE(low.intact() && high.intact());
        const std::vector<T> l = low.values(), h = high.values();
        for (int i = 0; i < len / 2; ++i) {
            const T a = x[2 * i], b = x[2 * i + 1];
            std::pair<T, T> expected;
            // The halving is one more shift: a = 2, b = 6 give low 4 and high 2 at factor 0. The 1
            // is 64 bits wide since factor can be INT32_MAX.
            if constexpr (isInteger) expected = sumAndDifference(b, a, factor + int64_t(1));
            else expected = {a + (b - a) * T(0.5), (b - a) * T(0.5)};
            ASSERT_TRUE(same(l[i], expected.first) && same(h[i], expected.second))
                << show(a) << ", " << show(b) << " give " << show(l[i]) << ", " << show(h[i]) << " at " << factor;
        }
        ASSERT_TRUE(len % 2 == 0 || same(l.back(), unpaired(x.back(), factor))) << show(x.back()) << " at " << factor;
    }

    // The bands are the even and the odd elements of x.
    void expectInverse(const std::vector<T>& x, int factor, bool plain)
    {
        const int len = int(x.size());
        std::vector<T> bands[2];
        // An odd length leaves the low band one element longer, as the forward direction does.
        for (int i = 0; i < len; ++i) bands[i % 2].push_back(x[i]);
        // With a single element the high band is empty; this gives its vector an address all the
        // same.
        bands[1].reserve(1);
        Guarded<T> low(bands[0], places()), high(bands[1], places()), dst(len, places());
        ASSERT_EQ(plain ? haar.inverse(low.data(), high.data(), dst.data(), len)
                        : haar.inverseScaled(low.data(), high.data(), dst.data(), len, factor),
                  yrkStsOk);
        ASSERT_TRUE(dst.intact());
        const std::vector<T> y = dst.values();
        for (int i = 0; i + 1 < len; i += 2) {
            const T l = x[i], h = x[i + 1];
            std::pair<T, T> expected;
            if constexpr (isInteger) expected = sumAndDifference(l, h, factor);
            else expected = {l + h, l - h};
            // The difference comes first and the sum second, which undoes the forward step: low 4
            // and high 2 give back 4 - 2 = 2 and 4 + 2 = 6.
            ASSERT_TRUE(same(y[i + 1], expected.first) && same(y[i], expected.second))
                << show(l) << ", " << show(h) << " give " << show(y[i]) << ", " << show(y[i + 1]) << " at " << factor;
        }
        ASSERT_TRUE(len % 2 == 0 || same(y.back(), unpaired(x.back(), factor))) << show(x.back()) << " at " << factor;
    }

    void expectBothWays(const std::vector<T>& x, int factor, bool plain = false)
    {
        // A failed ASSERT leaves only the helper it stands in, so this has to be asked before each
        // one. After a failure the loops of the callers run on without testing more.
        if (!HasFatalFailure()) expectForward(x, factor, plain);
        if (!HasFatalFailure()) expectInverse(x, factor, plain);
    }

    static std::vector<T> allPairs(const std::vector<T>& values)
    {
        std::vector<T> x;
        // n values make 2 * n * n elements, each pair in both orders and each value with itself.
        for (T a : values)
            for (T b : values) x.insert(x.end(), {a, b});
        return x;
    }
};

using Types = testing::Types<int8_t, int16_t, int32_t, int64_t, float, double>;
TYPED_TEST_SUITE(HaarTest, Types);

TYPED_TEST(HaarTest, PlainFormsAtEveryLength)
{
    const auto x = this->allPairs(edges<TypeParam>());
    this->expectBothWays(x, 0, true);
    for (int len : lengths) this->expectBothWays(taken(x, 37 * len, len), 0, true);
}

TYPED_TEST(HaarTest, TestsPointersBeforeTheLength)
{
    TypeParam x[2] = {};
    // Each of the first three rounds makes one pointer null, and the last none. The length is 0
    // throughout, so a null pointer must win over the bad length.
    for (int null = 0; null < 4; ++null) {
        const auto unless = [&](int i) { return i == null ? nullptr : x; };
        const YrkStatus expected = null < 3 ? YrkStatus(yrkStsNullPointer) : yrkStsBadLength;
        EXPECT_EQ(this->haar.forward(unless(0), 0, unless(1), unless(2)), expected);
        EXPECT_EQ(this->haar.inverse(unless(0), unless(1), unless(2), 0), expected);
    }
}

template <class T>
using IntegerHaarTest = HaarTest<T>;
using Integers = testing::Types<int8_t, int16_t, int32_t, int64_t>;
TYPED_TEST_SUITE(IntegerHaarTest, Integers);

TYPED_TEST(IntegerHaarTest, EveryScaleFactor)
{
    using T = TypeParam;
    constexpr int width = 8 * sizeof(T);
    // Far beyond any width, where shifts by the plain factor would be undefined. INT32_MAX is the
    // one whose successor no longer fits an int.
    std::vector<int> factors = {INT32_MIN, -200, 200, INT32_MAX - 1, INT32_MAX};
    for (int factor = -width - 3; factor <= width + 3; ++factor) factors.push_back(factor);
    for (int factor : factors) {
        // With the numbers that make ties, or just saturate.
        std::vector<T> values = edges<T>();
        // For a positive factor this is the bit worth half a unit of the result: factor 3 gives
        // bit 2, and 4 / 8 is a tie. For a negative one it is the bit that is moved just out of
        // range: int8_t at -3 gives bit 4, and 16 * 8 = 128 saturates.
        const int64_t bit = factor >= 0 ? factor - 1 : width - 1 + int64_t(factor);
        if (bit >= 0 && bit < width - 1)
            for (uint64_t times : {1, 2, 3, -1, -3}) values.push_back(T(times << bit));
        const auto x = this->allPairs(values);
        this->expectBothWays(x, factor);
        // Five elements are an odd number, so every value gets a turn near or at the unpaired end,
        // which the even list of pairs never reaches.
        for (std::size_t i = 0; i < values.size(); ++i) this->expectBothWays(taken(values, i, 5), factor);
    }
}

TEST(Haar, WideTypesHaveTwoExceptions)
{
    // The expected results are written out, so they hold the library to the exceptions in
    // sumAndDifference without going through it. Factor 31 shifts a pair by 32, the full width.
    const struct {
        int32_t a, b, factor, low, high;
    } cases[] = {
        {INT32_MIN, INT32_MAX - 1, 0, 0, INT32_MAX},     // the mean is -1
        {INT32_MIN + 1, INT32_MAX - 1, 0, 0, INT32_MAX}, // the half would go down to the even number
        {1 << 30, 1 << 30, 31, 1, 0},
        {-(1 << 30), -(1 << 30), 31, 0, 0},
        {INT32_MIN, INT32_MIN, 31, -1, 0},
    };
    for (const auto& c : cases) {
        const int32_t x[] = {c.a, c.b};
        int32_t low, high;
        ASSERT_EQ(yrksWTHaarFwd_32s_Sfs(x, 2, &low, &high, c.factor), yrkStsOk);
        EXPECT_EQ(std::pair(low, high), std::pair(c.low, c.high)) << c.a << ", " << c.b;
    }
}

} // namespace
