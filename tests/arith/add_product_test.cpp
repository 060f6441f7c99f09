// Products added into an accumulator.

#include "support/control.h"
#include "support/elementwise.h"
#include "support/scale.h"

namespace {

// Every pair of factors combined with every sum, as three parallel vectors of equal length. Six
// factors and six sums make 6 * 6 * 6 = 216 elements.
template <class T, class D>
struct Triples {
    std::vector<T> a, b;
    std::vector<D> sum;

    Triples(const std::vector<T>& factors, const std::vector<D>& sums)
    {
        for (D s : sums) {
            for (T x : factors) {
                for (T y : factors) a.push_back(x), b.push_back(y), sum.push_back(s);
            }
        }
    }
};

const int scaleFactors[] = {0, 1, 2, 15, 16, 30, 31, 32, 33, 62, 63, -1, -13, -14, -15, -30, -31, INT32_MAX, INT32_MIN};

template <class T, class D>
void expectScaled(auto operation, auto expected, const Triples<T, D>& x)
{
    for (int sf : scaleFactors) {
        SCOPED_TRACE(sf);
        // The sums come last, as they are what the operation finds in its accumulator and
        // overwrites; the expected function takes its arguments in the same order.
        expectElementwise<D>(inPlace{with(operation, sf)}, with(expected, sf), x.a, x.b, x.sum);
    }
}

TEST(AddProduct, ScalesTheSum)
{
    const std::vector<int16_t> words = {INT16_MIN, INT16_MAX, -1, 0, 1, 3};
    const std::vector<int32_t> longs = {INT32_MIN, INT32_MAX, -1, 0, 1, 46341, 1073741825};
    const auto expect = [](auto operation, const auto& x) {
        const auto expected = [](auto a, auto b, auto d, int sf) {
            // Widened before the product, since 2^30 + INT32_MAX doesn't fit in 32 bits. The type
            // of the accumulator decides where the result saturates.
            return scaledExactly<decltype(d)>(int64_t(a) * b + d, sf);
        };
        expectScaled(operation, expected, x);
    };
    expect(yrksAddProduct_16s_Sfs, Triples(words, words));
    expect(yrksAddProduct_16s32s_Sfs, Triples(words, longs));

    // Of a long sum only 53 bits get as far as the scaling, and nothing from a factor of 63 on.
    const auto inDouble = [](double a, double b, double d, int sf) {
        // The largest case shows the cut-off: 2^62 + INT32_MAX over 2^63 is a little more than a
        // half and would round to 1, yet 0 is expected.
        return sf > 62 ? 0 : scaledExactly<int32_t>(__int128(a * b + d), sf);
    };
    expectScaled(yrksAddProduct_32s_Sfs, inDouble, Triples(longs, longs));
}

TEST(AddProduct, Of32BitsRoundsToNearestInEveryMode)
{
    const int32_t a = 1 << 30, b = (1 << 30) + 2;
    int32_t sum = (1 << 30) - 1; // rounds up to a half of 2^31
    const Under control(towardZero);
    // The exact sum is 2^60 + 2^31 + 2^30 - 1. Rounded to 53 bits it loses the -1, and over 2^31
    // it is 2^29 + 1.5, a tie that goes to the even 2^29 + 2. Truncation at either step would give
    // 2^29 + 1.
    yrksAddProduct_32s_Sfs(&a, &b, &sum, 1, 31);
    EXPECT_EQ(sum, (1 << 29) + 2);
}

template <class T>
void expectFloats(auto addProduct)
{
    const Triples<T, T> x(edges<T>(), edges<T>());
    const auto expected = [](T a, T b, T d) {
        // The volatile variable forces the product to be rounded by itself, so that the compiler
        // can't fuse it with the addition.
        const volatile T product = a * b;
        return product + d;
    };
    expectElementwise<T>(inPlace{addProduct}, expected, x.a, x.b, x.sum);

    // A source that runs one element behind the accumulator sees every new sum.
    std::vector<T> running(100, 1);
    const std::vector<T> ones(99, 1);
    EXPECT_EQ(addProduct(running.data(), ones.data(), running.data() + 1, 99), yrkStsOk);
    // The second element becomes 1 + 1 * 1 = 2, the third 1 + 2 * 1 = 3, and so on. Loading
    // several sources before storing their sums would leave 2 where larger numbers belong.
    for (int i = 0; i < 100; ++i) ASSERT_EQ(running[i], i + 1);
}

TEST(AddProduct, FollowsFloatingPoint)
{
    expectFloats<float>(yrksAddProduct_32f);
    expectFloats<double>(yrksAddProduct_64f);
    for (float val : {2.0f, 0.0f, std::numeric_limits<float>::quiet_NaN()}) {
        const auto [a, sum] = cross(edges<float>(), edges<float>());
        const auto expected = [=](float x, float d) {
            const volatile float product = x * val;
            return product + d;
        };
        const auto byVal = [=](auto* src, auto* srcDst, int len) { return yrksAddProductC_32f(src, val, srcDst, len); };
        expectElementwise<float>(inPlace{byVal}, expected, a, sum);
    }
}

// A complex product goes into the sum term by term, (d + p) - q, or in single precision also as a whole, d + (p - q).
// 1 + 2^24 - 2^24 tells the two apart.
TEST(AddProduct, OfComplexNumbersKeepsTheOrderOfAdditions)
{
    const struct {
        int sumOffset, offset1, offset2; // in bytes, from a boundary of 16
        const char* order;               // of each element: by terms or whole
    } cases[] = {
        {0, 8, 8, "tttt"},       {0, 0, 0, "ttttttttt"},   {0, 8, 0, "wwwwt"},   {0, 0, 4, "wwwwwwwwttt"},
        {8, 8, 8, "tttttttttt"}, {8, 0, 0, "twwwwwwwwtt"}, {8, 8, 0, "twwwwtt"}, {4, 0, 0, "wwwwtt"},
    };
    for (const auto& [sumOffset, offset1, offset2, order] : cases) {
        SCOPED_TRACE(std::to_string(sumOffset) + " " + std::to_string(offset1) + " " + std::to_string(offset2));
        const int len = int(std::strlen(order));
        // Both products of the real part are 4096 * 4096 = 2^24. By terms, 1 + 2^24 rounds to 2^24
        // and leaves 0; as a whole, their difference is 0 and the 1 survives. The imaginary part
        // is 2^25 either way, as the 1 is lost.
        const std::vector<Yrk32fc> factors(len, {4096, 4096}), ones(len, {1, 1});
        Guarded<Yrk32fc> a(factors, {false, offset1}), b(factors, {false, offset2}), sum(ones, {false, sumOffset});
        ASSERT_EQ(yrksAddProduct_32fc(a.data(), b.data(), sum.data(), len), yrkStsOk);
        for (int i = 0; i < len; ++i) {
            EXPECT_EQ(show(sum.values()[i]), show(Yrk32fc{order[i] == 'w' ? 1.0f : 0.0f, 0x1p25f})) << i;
        }
    }

    // Whole numbers leave no choice.
    const auto expected = [](auto a, auto b, auto d) {
        return decltype(d){d.re + a.re * b.re - a.im * b.im, d.im + a.im * b.re + a.re * b.im};
    };
    const std::vector<Yrk32fc> numbers = {{1, 2}, {3, 4}, {-5, 6}, {0, -1}};
    const Triples<Yrk32fc, Yrk32fc> x(numbers, numbers);
    expectElementwise<Yrk32fc>(inPlace{yrksAddProduct_32fc}, expected, x.a, x.b, x.sum);
    // With 2^27 the products are 2^54, where doubles are 4 apart. A sum of 1 is lost when added to
    // the first product, so here the order by terms does matter, and the expected function keeps
    // to it.
    const std::vector<Yrk64fc> doubles = {{1, 2}, {0x1p27, 0x1p27}, {-5, 6}, {0, -1}};
    const Triples<Yrk64fc, Yrk64fc> y(doubles, doubles);
    expectElementwise<Yrk64fc>(inPlace{yrksAddProduct_64fc}, expected, y.a, y.b, y.sum);
}

} // namespace
