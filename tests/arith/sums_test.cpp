// Addition and subtraction.
#include "support/elementwise.h"
#include "support/repeated.h"
#include "support/scale.h"

namespace {

// Around the factors from which on a type has all its results rounded to zero, or saturated.
const int scaleFactors[] = {0,  1,  2,  3,  8,   9,   10,  16,  17,  18,  31,        32,       33,
                            -1, -2, -7, -8, -14, -15, -16, -30, -31, -32, INT32_MAX, INT32_MIN};

// Widened before adding, so that even two 64-bit operands can't overflow: the largest int64_t
// twice is 2^64 - 2, which needs more than 64 bits.
const auto sum = [](auto a, auto b) { return __int128(a) + b; };
// The first operand is the one subtracted, in the order in which the tested functions take their
// sources: of 3 and 5 it makes 2.
const auto difference = [](auto a, auto b) { return __int128(b) - a; };

// Integers of type T, in a destination and in place. In place the difference is srcDst - src, as it is out of place.
template <class T>
void expectScaled(auto operation, auto operationInPlace, auto exact)
{
    const auto [a, b] = cross(edges<T>(), edges<T>());
    // For bytes the largest sum is 510: divided by 2^9 it still rounds to 1, by 2^10 to 0. The
    // other way, a sum of 1 becomes 128 with -7 and fits, but 256 with -8, which saturates.
    // INT32_MIN is there because it can't be negated in an int.
    for (int sf : scaleFactors) {
        SCOPED_TRACE(sf);
        // Scaled just once, from the exact value, so a function that saturates before it scales is
        // caught: as bytes, 200 + 100 with a factor of 1 is 150, not half of 255.
        const auto expected = [=](T x, T y) { return scaledExactly<T>(exact(x, y), sf); };
        expectElementwise<T>(with(operation, sf), expected, a, b);
        expectElementwise<T>(inPlace{with(operationInPlace, sf)}, expected, a, b);
    }
}

TEST(Sums, ScaleIntegers)
{
    // T occurs in no parameter, so it has to be named, and must match the element type of both
    // functions.
    expectScaled<uint8_t>(yrksAdd_8u_Sfs, yrksAdd_8u_ISfs, sum);
    expectScaled<uint16_t>(yrksAdd_16u_Sfs, yrksAdd_16u_ISfs, sum);
    expectScaled<int16_t>(yrksAdd_16s_Sfs, yrksAdd_16s_ISfs, sum);
    expectScaled<int32_t>(yrksAdd_32s_Sfs, yrksAdd_32s_ISfs, sum);
    expectScaled<uint8_t>(yrksSub_8u_Sfs, yrksSub_8u_ISfs, difference);
    expectScaled<uint16_t>(yrksSub_16u_Sfs, yrksSub_16u_ISfs, difference);
    expectScaled<int16_t>(yrksSub_16s_Sfs, yrksSub_16s_ISfs, difference);
    expectScaled<int32_t>(yrksSub_32s_Sfs, yrksSub_32s_ISfs, difference);
}

TEST(Sums, ScaleWithAConstant)
{
    // Called with the constant in place of the first source.
    const auto expect = [](auto operation, auto operationInPlace, auto exact, auto val) {
        using T = decltype(val);
        for (int sf : scaleFactors) {
            SCOPED_TRACE(show(val) + " scaled by " + std::to_string(sf));
            // The constant goes first, as the operand that difference subtracts: with 200 as val
            // and 255 as x the exact result is 55, and that of reversed is -55.
            const auto expected = [=](T x) { return scaledExactly<T>(exact(val, x), sf); };
            // Out of place the constant stands between source and destination, in place it comes
            // first. These two lambdas hide that, so one expected function serves both forms.
            const auto outOfPlace = [=](auto* src, auto* dst, int len) { return operation(src, val, dst, len, sf); };
            const auto over = [=](auto* srcDst, int len) { return operationInPlace(val, srcDst, len, sf); };
            expectElementwise<T>(outOfPlace, expected, edges<T>());
            expectElementwise<T>(inPlace{over}, expected, edges<T>());
        }
    };
    const auto reversed = [](auto val, auto x) { return __int128(val) - x; };
    // The declared type of val becomes T in the lambda. With auto it would be int, as the literals
    // are, and no longer the type of the functions' elements.
    for (uint8_t val : {0, 1, 200, 255}) {
        expect(yrksAddC_8u_Sfs, yrksAddC_8u_ISfs, sum, val);
        expect(yrksSubC_8u_Sfs, yrksSubC_8u_ISfs, difference, val);
        expect(yrksSubCRev_8u_Sfs, yrksSubCRev_8u_ISfs, reversed, val);
    }
    for (uint16_t val : {0, 1, 65535}) {
        expect(yrksAddC_16u_Sfs, yrksAddC_16u_ISfs, sum, val);
        expect(yrksSubC_16u_Sfs, yrksSubC_16u_ISfs, difference, val);
        expect(yrksSubCRev_16u_Sfs, yrksSubCRev_16u_ISfs, reversed, val);
    }
    // Subtracting -32768 can't be done by adding its negation in 16 bits, since 32768 doesn't fit.
    // INT32_MIN is the same case for 32 bits below.
    for (int16_t val : {0, -1, 6, 32767, -32768}) {
        expect(yrksAddC_16s_Sfs, yrksAddC_16s_ISfs, sum, val);
        expect(yrksSubC_16s_Sfs, yrksSubC_16s_ISfs, difference, val);
        expect(yrksSubCRev_16s_Sfs, yrksSubCRev_16s_ISfs, reversed, val);
    }
    for (int32_t val : {0, -1, 3, INT32_MAX, INT32_MIN}) {
        expect(yrksAddC_32s_Sfs, yrksAddC_32s_ISfs, sum, val);
        expect(yrksSubC_32s_Sfs, yrksSubC_32s_ISfs, difference, val);
        expect(yrksSubCRev_32s_Sfs, yrksSubCRev_32s_ISfs, reversed, val);
    }
}

TEST(Sums, TreatComplexPartsAlone)
{
    // With val and no scaling the first number overflows at both ends: 32767 + 1 becomes 32767,
    // and -32768 - 1 becomes -32768.
    const std::vector<Yrk16sc> numbers = {{32767, -32768}, {-5, 6}, {0, 0}, {32767, 32767}, {-32768, 1}};
    // The parts differ in sign, so using one of them for both, or exchanging them, changes the
    // results.
    const Yrk16sc val = {1, -1};
    // Plain int is wide enough for the exact value of a part, as sums and differences of two
    // 16-bit numbers stay within 17 bits.
    const auto scaled = [](int re, int im, int sf) {
        return Yrk16sc{scaledExactly<int16_t>(re, sf), scaledExactly<int16_t>(im, sf)};
    };
    for (int sf : {0, 1, -3, 17}) {
        const auto add = [=](auto* src, auto* dst, int len) { return yrksAddC_16sc_Sfs(src, val, dst, len, sf); };
        expectElementwise<Yrk16sc>(
            add, [=](Yrk16sc x) { return scaled(x.re + 1, x.im - 1, sf); }, numbers);
        const auto subtractFrom = [=](auto* srcDst, int len) { return yrksSubCRev_16sc_ISfs(val, srcDst, len, sf); };
        expectElementwise<Yrk16sc>(
            inPlace{subtractFrom}, [=](Yrk16sc x) { return scaled(1 - x.re, -1 - x.im, sf); }, numbers);
        const auto [a, b] = cross(numbers, numbers);
        const auto subtracted = [=](Yrk16sc x, Yrk16sc y) { return scaled(y.re - x.re, y.im - x.im, sf); };
        expectElementwise<Yrk16sc>(with(yrksSub_16sc_Sfs, sf), subtracted, a, b);
        const auto added = [=](Yrk16sc x, Yrk16sc y) { return scaled(x.re + y.re, x.im + y.im, sf); };
        expectElementwise<Yrk16sc>(inPlace{with(yrksAdd_16sc_ISfs, sf)}, added, a, b);
    }

    // Two complex vectors have their length tested before their pointers, and as that of twice as many parts.
    std::vector<Yrk16sc> some(4);
    Yrk16sc* none = nullptr;
    EXPECT_EQ(yrksAdd_16sc_Sfs(none, none, none, 0, 0), yrkStsBadLength);
    EXPECT_EQ(yrksAdd_32fc_I(nullptr, nullptr, 0), yrkStsBadLength);
    EXPECT_EQ(yrksSub_16sc_ISfs(none, some.data(), 4, 0), yrkStsNullPointer);
    // Twice 2^30 is 2^31, one more than an int holds. The vector has only 4 elements, so the call
    // must return before it reads or writes.
    EXPECT_EQ(yrksAdd_16sc_Sfs(some.data(), some.data(), some.data(), 1 << 30, 0), yrkStsBadLength);
    // A length that is too great only once doubled is reported after a null pointer, unlike the
    // zero length above.
    EXPECT_EQ(yrksSub_16sc_Sfs(some.data(), none, some.data(), 1 << 30, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksAdd_16sc_Sfs(some.data(), some.data(), some.data(), 4, 0), yrkStsOk);
}

TEST(Sums, WidenAndSaturate)
{
    const auto [a, b] = cross(edges<int16_t>(), edges<int16_t>());
    // Turns an exact operation into the one expected without a scale factor: scaling by 0 leaves
    // only the clamping to 16 bits.
    const auto saturated = [](auto exact) {
        return [=](int16_t x, int16_t y) { return scaledExactly<int16_t>(exact(x, y), 0); };
    };
    expectElementwise<int16_t>(yrksAdd_16s, saturated(sum), a, b);
    expectElementwise<int16_t>(yrksSub_16s, saturated(difference), a, b);
    expectElementwise<int16_t>(inPlace{yrksAdd_16s_I}, saturated(sum), a, b);
    expectElementwise<int16_t>(inPlace{yrksSub_16s_I}, saturated(difference), a, b);
    const auto byFive = [](auto f) { return inPlace{[=](auto* srcDst, int len) { return f(5, srcDst, len); }}; };
    // Binding 5 as the first operand leaves a function of the element alone; for difference below
    // that is the element minus 5.
    expectElementwise<int16_t>(byFive(yrksAddC_16s_I), std::bind_front(saturated(sum), 5), edges<int16_t>());
    expectElementwise<int16_t>(byFive(yrksSubC_16s_I), std::bind_front(saturated(difference), 5), edges<int16_t>());
    // Nothing is rounded here: these sums and differences are at most 65536 in size, and a float
    // holds integers exactly up to 2^24.
    expectElementwise<float>(
        yrksAdd_16s32f, [](int x, int y) { return float(x + y); }, a, b);
    expectElementwise<float>(
        yrksSub_16s32f, [](int x, int y) { return float(y - x); }, a, b);

    const auto bytes = cross(edges<uint8_t>(), edges<uint8_t>());
    // Two bytes add up to at most 510, so the wider result needs no clamping.
    expectElementwise<uint16_t>(
        yrksAdd_8u16u, [](int x, int y) { return uint16_t(x + y); }, bytes.first, bytes.second);
    const auto [c, d] = cross(edges<uint16_t>(), edges<uint16_t>());
    expectElementwise<uint16_t>(
        yrksAdd_16u, [](int x, int y) { return scaledExactly<uint16_t>(x + y, 0); }, c, d);
    const auto words = cross(edges<uint32_t>(), edges<uint32_t>());
    // The sum has to be taken in 128 bits: x + y in uint32_t would wrap, 4294967295 + 1 giving 0
    // where the largest value is expected.
    expectElementwise<uint32_t>(
        yrksAdd_32u, [](auto x, auto y) { return scaledExactly<uint32_t>(sum(x, y), 0); }, words.first, words.second);
    const auto mixed = cross(edges<int16_t>(), edges<int32_t>());
    // The narrow source is widened to the type of srcDst, and the result saturates at 32 bits.
    expectElementwise<int32_t>(
        inPlace{yrksAdd_16s32s_I}, [](auto x, auto y) { return scaledExactly<int32_t>(sum(x, y), 0); }, mixed.first,
        mixed.second);
}

TEST(Sums, Of64BitsKeepTheCarry)
{
    const auto [a, b] = cross(edges<int64_t>(), edges<int64_t>());
    for (int sf : {0, 1, 2, 63, 64, INT32_MAX, -1, -62, -63, INT32_MIN}) {
        // The sum may need a 65th bit even if the result doesn't: the largest int64_t twice,
        // halved, is that number again. From a factor of 64 on the result is defined as 0, not as
        // a rounded quotient: -2^63 twice is -2^64, which over 2^64 would still be -1.
        const auto expected = [=](int64_t x, int64_t y) { return sf < 64 ? scaledExactly<int64_t>(sum(x, y), sf) : 0; };
        expectElementwise<int64_t>(with(yrksAdd_64s_Sfs, sf), expected, a, b);
    }
}

// Takes addition in place too; the other forms in place are left to
// HaveTheSameOperandsInEveryForm, which shows that they use their operands alike.
template <class T>
void expectFloat(auto add, auto addInPlace, auto sub, auto addC, auto subC, auto subCRev)
{
    const auto [a, b] = cross(edges<T>(), edges<T>());
    expectElementwise<T>(
        add, [](T x, T y) { return x + y; }, a, b);
    expectElementwise<T>(
        inPlace{addInPlace}, [](T x, T y) { return x + y; }, a, b);
    expectElementwise<T>(
        sub, [](T x, T y) { return y - x; }, a, b);
    // Both zeros compare equal to 0 and so take the branch that keeps x, while NaN compares
    // unequal and is added.
    for (T val : {T(1.5), T(0), T(-0.0), std::numeric_limits<T>::infinity(), T(NAN)}) {
        // A zero isn't added: -0 + 0 would be +0.
        const auto constant = [=](auto f) {
            return [=](auto* src, auto* dst, int len) { return f(src, val, dst, len); };
        };
        expectElementwise<T>(
            constant(addC), [=](T x) { return val == 0 ? x : x + val; }, edges<T>());
        // Here it is the negative zero that would change an element: -0 - (-0) is +0.
        expectElementwise<T>(
            constant(subC), [=](T x) { return val == 0 ? x : x - val; }, edges<T>());
        // Has no exception for zero, and isn't a negation either: 0 - 0 is +0, where -x would give
        // -0.
        expectElementwise<T>(
            constant(subCRev), [=](T x) { return val - x; }, edges<T>());
    }
}

TEST(Sums, FollowFloatingPoint)
{
    expectFloat<float>(yrksAdd_32f, yrksAdd_32f_I, yrksSub_32f, yrksAddC_32f, yrksSubC_32f, yrksSubCRev_32f);
    expectFloat<double>(yrksAdd_64f, yrksAdd_64f_I, yrksSub_64f, yrksAddC_64f, yrksSubC_64f, yrksSubCRev_64f);
}

// What a function makes of 3 and 5: of two vectors, or of 3 as a constant and 5. Complex numbers have ten times as much
// for their imaginary part.
template <class T>
T numberOf(int x)
{
    // The parts stay in this proportion under addition and subtraction: {3, 30} and {5, 50} give
    // {8, 80}. So the expected result, too, can be made by numberOf from one integer.
    if constexpr (Complex<T>) return {PartOf<T>(x), PartOf<T>(10 * x)};
    else return T(x);
}

// Finds out from the signature of f which form it is, calls it on single elements, and returns
// what it wrote: dst, or b if it works in place.
template <class T, class F>
T ofThreeAndFive(F f)
{
    T a = numberOf<T>(3), b = numberOf<T>(5), dst = {};
    // Tries the arguments as they are, and appends a factor of 0 if f can't be called without one,
    // so the branches below needn't tell these cases apart.
    const auto call = [=](auto... args) {
        if constexpr (std::is_invocable_v<F, decltype(args)...>) EXPECT_EQ(f(args...), yrkStsOk);
        else EXPECT_EQ(f(args..., 0), yrkStsOk); // with a scale factor
    };
    // What tells the forms apart is whether a T or a T* stands in each place. The tests must be
    // constexpr, since a call in the wrong form wouldn't compile.
    constexpr int vectors = std::is_invocable_v<F, T*, T*, T*, int> || std::is_invocable_v<F, T*, T*, T*, int, int>;
    constexpr int constant = std::is_invocable_v<F, T*, T, T*, int> || std::is_invocable_v<F, T*, T, T*, int, int>;
    if constexpr (vectors) return call(&a, &b, &dst, 1), dst;
    else if constexpr (constant) return call(&b, a, &dst, 1), dst;
    else if constexpr (std::is_invocable_v<F, T, T*, int> || std::is_invocable_v<F, T, T*, int, int>)
        return call(a, &b, 1), b;
    else return call(&a, &b, 1), b;
}

TEST(Sums, HaveTheSameOperandsInEveryForm)
{
    // The first argument is there only to have T deduced from it; its value isn't used.
    const auto expect = []<class T>(T, int expected, auto... functions) {
        int number = 0;
        const auto expectOne = [&](auto f) {
            EXPECT_TRUE(same(ofThreeAndFive<T>(f), numberOf<T>(expected))) << expected << " by function " << ++number;
        };
        (expectOne(functions), ...);
    };
    // clang-format off
    expect(float(), 8, yrksAdd_32f, yrksAdd_32f_I, yrksAddC_32f, yrksAddC_32f_I);
    expect(double(), 8, yrksAdd_64f, yrksAdd_64f_I, yrksAddC_64f, yrksAddC_64f_I);
    expect(Yrk32fc(), 8, yrksAdd_32fc, yrksAdd_32fc_I, yrksAddC_32fc, yrksAddC_32fc_I);
    expect(Yrk64fc(), 8, yrksAdd_64fc, yrksAdd_64fc_I, yrksAddC_64fc, yrksAddC_64fc_I);
    expect(Yrk16sc(), 8, yrksAdd_16sc_Sfs, yrksAdd_16sc_ISfs, yrksAddC_16sc_Sfs, yrksAddC_16sc_ISfs);
    expect(Yrk32sc(), 8, yrksAdd_32sc_Sfs, yrksAdd_32sc_ISfs, yrksAddC_32sc_Sfs, yrksAddC_32sc_ISfs);
    expect(int16_t(), 8, yrksAdd_16s, yrksAdd_16s_I, yrksAddC_16s_I);
    expect(uint16_t(), 8, yrksAdd_16u);

    // 5 - 3: the first source or the constant is subtracted from the other.
    expect(float(), 2, yrksSub_32f, yrksSub_32f_I, yrksSubC_32f, yrksSubC_32f_I);
    expect(double(), 2, yrksSub_64f, yrksSub_64f_I, yrksSubC_64f, yrksSubC_64f_I);
    expect(Yrk32fc(), 2, yrksSub_32fc, yrksSub_32fc_I, yrksSubC_32fc, yrksSubC_32fc_I);
    expect(Yrk64fc(), 2, yrksSub_64fc, yrksSub_64fc_I, yrksSubC_64fc, yrksSubC_64fc_I);
    expect(Yrk16sc(), 2, yrksSub_16sc_Sfs, yrksSub_16sc_ISfs, yrksSubC_16sc_Sfs, yrksSubC_16sc_ISfs);
    expect(Yrk32sc(), 2, yrksSub_32sc_Sfs, yrksSub_32sc_ISfs, yrksSubC_32sc_Sfs, yrksSubC_32sc_ISfs);
    expect(int16_t(), 2, yrksSub_16s, yrksSub_16s_I, yrksSubC_16s_I);

    // 3 - 5: now the element is subtracted from the constant.
    expect(float(), -2, yrksSubCRev_32f, yrksSubCRev_32f_I);
    expect(double(), -2, yrksSubCRev_64f, yrksSubCRev_64f_I);
    expect(Yrk32fc(), -2, yrksSubCRev_32fc, yrksSubCRev_32fc_I);
    expect(Yrk64fc(), -2, yrksSubCRev_64fc, yrksSubCRev_64fc_I);
    expect(Yrk16sc(), -2, yrksSubCRev_16sc_Sfs, yrksSubCRev_16sc_ISfs);
    expect(Yrk32sc(), -2, yrksSubCRev_32sc_Sfs, yrksSubCRev_32sc_ISfs);
    // clang-format on

    // A complex zero is added as any other number.
    Yrk32fc x = {-0.0f, -0.0f};
    EXPECT_EQ(yrksAddC_32fc_I({0, 0}, &x, 1), yrkStsOk);
    // Comparing with == would prove nothing, as -0 and +0 are equal to it.
    EXPECT_TRUE(same(x, Yrk32fc{0, 0}));
}

TEST(Sums, OfLongVectorsBypassTheCache)
{
    // Each vector takes 6 million bytes. All the numbers stay below 2^24, so the float sums are
    // exact and can be compared for equality.
    const int len = 1500000;
    std::vector<float> a(len), b(len, 1), dst(len + 1);
    for (int i = 0; i < len; ++i) a[i] = float(i);
    // The second round moves the destination by 4 bytes against the sources, so at least one round
    // has it off a 16-byte boundary; dst has one element to spare for this.
    for (int offset : {0, 1}) {
        ASSERT_EQ(yrksAdd_32f(a.data(), b.data(), dst.data() + offset, len), yrkStsOk);
        for (int i = 0; i < len; ++i) ASSERT_EQ(dst[i + offset], float(i + 1));
    }
}

TEST(Sums, WithZeroCopyMoreBytesThanAnIntCounts)
{
    // That is 2^31 + 8 bytes, so a byte count kept in an int would overflow, although the number
    // of elements fits.
    const int len = (1 << 28) + 1, period = Repeated<double>::period / sizeof(double);
    Repeated<double> src(len), dst(len);
    // One period is filled, and one counted at the end, rather than the full length of more than 2
    // GB.
    std::fill_n(src.data(), period, 7);
    EXPECT_EQ(yrksAddC_64f(src.data(), 0, dst.data(), len), yrkStsOk);
    EXPECT_EQ(std::count(dst.data(), dst.data() + period, 7), period);
}

} // namespace
