// Multiplication.
#include <cfenv>

#include "support/control.h"
#include "support/elementwise.h"
#include "support/scale.h"

namespace {

// An operation with a constant between the source and the destination, or before the vector that it writes over.
auto times(auto operation, auto val, auto... last)
{
    // Brings the call into the form of source, destination and length. What follows the length,
    // such as a scale factor, is passed on in last.
    return [=](auto* src, auto* dst, int len) { return operation(src, val, dst, len, last...); };
}
auto timesInPlace(auto operation, auto val, auto... last)
{
    // In place the constant comes first. The wrapper marks the operation as one that writes over
    // its operand.
    return inPlace{[=](auto* srcDst, int len) { return operation(val, srcDst, len, last...); }};
}

// Each value as a real part with each as an imaginary one.
template <class C, class T>
std::vector<C> complexNumbers(const std::vector<T>& values)
{
    // The count is squared: 5 values make 25 numbers, with the imaginary part changing fastest.
    std::vector<C> numbers;
    for (T re : values) {
        for (T im : values) numbers.push_back({re, im});
    }
    return numbers;
}

// --- Floating point -----------------------------------------------------------------------------------------------

// Each product is rounded, then their sum. Infinities aren't recovered.
template <class C>
C complexProduct(C a, C b)
{
    using T = decltype(a.re);
    // volatile makes each product a rounded value of its own. Otherwise the compiler could fuse a
    // product with the sum and skip a rounding, and the last bit would differ.
    const volatile T rr = a.re * b.re, ii = a.im * b.im, ri = a.re * b.im, ir = a.im * b.re;
    return {rr - ii, ri + ir};
}

template <class T>
void expectRealProducts(auto mul, auto mulInPlace, auto mulC, auto mulCInPlace)
{
    const auto [a, b] = cross(edges<T>(), edges<T>());
    const auto product = [](T x, T y) { return x * y; };
    expectElementwise<T>(mul, product, a, b);
    expectElementwise<T>(inPlace{mulInPlace}, product, a, b);
    // A constant of -0.0 compares equal to 0 and so clears as well: the result is plain 0, even
    // for an infinite or NaN element where a product would be NaN.
    for (T val : edges<T>()) {
        SCOPED_TRACE(val);
        // 1 keeps and 0 clears whatever is there.
        const auto expected = [=](T x) { return val == 1 ? x : val == 0 ? 0 : x * val; };
        expectElementwise<T>(times(mulC, val), expected, edges<T>());
        expectElementwise<T>(timesInPlace(mulCInPlace, val), expected, edges<T>());
    }
    // A real multiplication would take this number for 0 in the mode set below, so its survival
    // shows that 1 copies. The destination starts at 0 to make a missing write visible.
    const T denormal = std::numeric_limits<T>::denorm_min();
    T kept = 0;
    const Under control(noDenormals);
    EXPECT_EQ(mulC(&denormal, 1, &kept, 1), yrkStsOk);
    EXPECT_TRUE(same(kept, denormal));
}

template <class C>
void expectComplexProducts(auto mul, auto mulInPlace, auto mulC, auto mulCInPlace)
{
    using T = decltype(C::re);
    const std::vector<C> a = complexNumbers<C>(edges<T>());
    std::vector<C> b = a;
    // Pairing each number with each other one would square an already squared count. A shuffle
    // with a fixed seed gives each one partner, the same in each run.
    std::shuffle(b.begin(), b.end(), std::mt19937(1));
    expectElementwise<C>(mul, complexProduct<C>, a, b);
    expectElementwise<C>(inPlace{mulInPlace}, complexProduct<C>, a, b);
    // 1 and 0 get no shortcut here: (inf, 0) times (1, 0) has the imaginary part inf * 0 + 0 * 1,
    // which is NaN, and not the 0 that a copy would keep.
    for (C val : {C{1, 0}, C{0, 0}, C{T(0.1), T(-3)}, C{std::numeric_limits<T>::infinity(), 1}}) {
        SCOPED_TRACE(show(val));
        const auto expected = [=](C x) { return complexProduct(x, val); };
        expectElementwise<C>(times(mulC, val), expected, a);
        expectElementwise<C>(timesInPlace(mulCInPlace, val), expected, a);
    }
}

TEST(Mul, FollowsFloatingPoint)
{
    expectRealProducts<float>(yrksMul_32f, yrksMul_32f_I, yrksMulC_32f, yrksMulC_32f_I);
    expectRealProducts<double>(yrksMul_64f, yrksMul_64f_I, yrksMulC_64f, yrksMulC_64f_I);
    expectComplexProducts<Yrk32fc>(yrksMul_32fc, yrksMul_32fc_I, yrksMulC_32fc, yrksMulC_32fc_I);
    expectComplexProducts<Yrk64fc>(yrksMul_64fc, yrksMul_64fc_I, yrksMulC_64fc, yrksMulC_64fc_I);

    const auto [a, b] = cross(edges<float>(), complexNumbers<Yrk32fc>(edges<float>()));
    // The real factor multiplies each part by itself and no cross products arise, so an infinite x
    // makes NaN only of a part that is 0.
    const auto bothParts = [](float x, Yrk32fc y) { return Yrk32fc{x * y.re, x * y.im}; };
    expectElementwise<Yrk32fc>(yrksMul_32f32fc, bothParts, a, b);
    expectElementwise<Yrk32fc>(inPlace{yrksMul_32f32fc_I}, bothParts, a, b);
}

TEST(Mul, RoundsFloatsToIntegers)
{
    // The constant is scaled first: that may make it infinite, but leaves a zero at zero.
    const auto scaled = [](float val, int sf) {
        // The limits keep the power of two a normal float, from 2^-126 to 2^127, and keep
        // INT32_MIN from being negated. -4 scaled by -127 becomes -inf.
        const float scaledVal = val * std::ldexp(1.0f, -std::clamp(sf, -127, 126));
        return [=](float x) -> int16_t {
            // A zero is multiplied by the unscaled constant, since 0 * -inf would be NaN where the
            // result should be 0. If the constant itself is infinite, NaN remains.
            const float product = x == 0 ? x * val : x * scaledVal;
            // NaN becomes the largest number. The others are clamped before they are rounded:
            // 32767.5 ends at 32767, and the ties 2.5 and 3.5 go to the even 2 and 4.
            return std::isnan(product) ? 32767 : int16_t(std::nearbyint(std::clamp(product, -32768.0f, 32767.0f)));
        };
    };
    std::vector<float> numbers = edges<float>();
    // Halves at both ends of the 16-bit range, small ties, and a denormal number.
    for (float x : {32766.5f, 32767.5f, -32768.5f, 2.5f, 3.5f, -0.5f, 1e-40f}) numbers.push_back(x);
    for (float val : {1.0f, 3.0f, -4.0f, 1e-30f, std::numeric_limits<float>::infinity()}) {
        // 126 and -127 are the ends of the clamped range, while 1000 and INT32_MIN lie beyond it.
        for (int sf : {0, 1, -2, 126, -127, 1000, INT32_MIN}) {
            SCOPED_TRACE(show(val) + " scaled by " + std::to_string(sf));
            expectElementwise<int16_t>(times(yrksMulC_32f16s_Sfs, val, sf), scaled(val, sf), numbers);
        }
    }

    // Without a scale factor, what 32 bits can't hold is the smallest number.
    numbers.insert(numbers.end(), {40000, -40000, 3e9f});
    const auto low = [](float x) -> int16_t {
        // 40000 saturates to 32767 as usual, but 3e9 gives -32768 although it is positive. NaN
        // fails the comparison and goes the same way.
        return std::abs(x) < 0x1p31f ? int16_t(std::clamp(std::nearbyint(x), -32768.0f, 32767.0f)) : -32768;
    };
    expectElementwise<int16_t>(times(yrksMulC_Low_32f16s, 1.0f), low, numbers);
}

TEST(Mul, KeepsTheCallersRounding)
{
    const float x = 2.7f;
    // The product is 31 below the half, and doubles of this size are 64 apart. Rounded to nearest
    // it becomes the half, 245383863.5, which then goes to the even 245383864. Rounded toward zero
    // on the way, it would end at 245383863.
    const int32_t a = 1376650083, b = 382782699; // whose product lies just below a half of 2^31, and is rounded to it
    int16_t nearest = 0, callers = 0;
    int32_t product = 0;
    {
        // The mode covers only the calls. The first and the third must round to nearest in spite
        // of it, while the second must follow it: 2.7 becomes 3 and 2.
        const Under control(towardZero);
        yrksMulC_32f16s_Sfs(&x, 1, &nearest, 1, 0);
        yrksMulC_Low_32f16s(&x, 1, &callers, 1);
        yrksMul_32s_Sfs(&a, &b, &product, 1, 31);
    }
    EXPECT_EQ(nearest, 3);
    EXPECT_EQ(callers, 2);
    EXPECT_EQ(product, 245383864);
}

TEST(Mul, ClampsFloatsBeforeItConvertsThem)
{
    const float x[] = {-3e9f, 3e9f};
    int16_t dst[2];
    // Exception flags stay set until they are cleared, so one left by earlier code would fail the
    // check. Converting an unclamped 3e9 to a narrower integer would raise this one.
    std::feclearexcept(FE_INVALID);
    EXPECT_EQ(yrksMulC_32f16s_Sfs(x, 1, dst, 2, 0), yrkStsOk);
    EXPECT_FALSE(std::fetestexcept(FE_INVALID));
}

// What goes past the cache needs an address of its own, and sources that are no longer needed.
TEST(Mul, OfLongVectorsAnywhere)
{
    // At 8 bytes an element this makes nearly 9 MB for each vector.
    const int len = 1100000;
    std::vector<Yrk32fc> x(len), expected(len);
    // Multiplying by i turns (k, -1) into (1, k). Each k is below 2^24 and hence exact in a float,
    // and each element differs, so a misplaced one shows.
    for (int i = 0; i < len; ++i) x[i] = {float(i), -1}, expected[i] = {1, float(i)};
    const auto isExpected = [&](const std::vector<Yrk32fc>& y) {
        // Compares bytes, so even a zero with the wrong sign would count as a difference.
        return std::memcmp((const void*)y.data(), (const void*)expected.data(), len * sizeof y[0]) == 0;
    };
    for (int distance : {0, 1, 4, 8}) {
        SCOPED_TRACE(distance);
        Guarded<Yrk32fc> src(x, {false, distance}), dst(len, {false, distance});
        ASSERT_EQ(yrksMulC_32fc(src.data(), {0, 1}, dst.data(), len), yrkStsOk);
        EXPECT_TRUE(dst.intact() && isExpected(dst.values()));
        // Writes over the source, so it has to come after the call that reads it.
        ASSERT_EQ(yrksMulC_32fc_I({0, 1}, src.data(), len), yrkStsOk);
        EXPECT_TRUE(src.intact() && isExpected(src.values()));
    }
}

// --- Integers -----------------------------------------------------------------------------------------------------

// Around the factors from which on a type has all its results rounded to zero, or saturated.
const int scaleFactors[] = {0,  1,  2,  9,  16,  17,  30,  31,  32,  33,  62,        63,
                            64, -1, -7, -8, -14, -15, -16, -30, -31, -32, INT32_MAX, INT32_MIN};

// Two 64-bit factors give at most 2^126, which fits in 128 bits. A product in the type of the
// operands could overflow.
const auto exactProduct = [](auto a, auto b) { return __int128(a) * b; };

// An exact number, or both parts of a complex one, as elements of type D.
template <class D>
D scaledTo(auto exact, int scaleFactor)
{
    // Chooses at compile time by whether the number has a member re. The parts of a complex number
    // are scaled and saturated independently.
    if constexpr (requires { exact.re; }) {
        using T = decltype(D::re);
        return {scaledExactly<T>(exact.re, scaleFactor), scaledExactly<T>(exact.im, scaleFactor)};
    } else {
        return scaledExactly<D>(exact, scaleFactor);
    }
}

template <class D, class A, class B>
void expectScaled(auto operation, auto exact, const std::vector<A>& a, const std::vector<B>& b)
{
    const auto [column, other] = cross(a, b);
    for (int sf : scaleFactors) {
        SCOPED_TRACE(sf);
        const auto expected = [=](A x, B y) { return scaledTo<D>(exact(x, y), sf); };
        // An in-place operation arrives in its wrapper, and the scale factor has to be bound to
        // the operation inside. It is therefore unwrapped, bound and wrapped again.
        if constexpr (requires { operation.operation; }) {
            expectElementwise<D>(inPlace{with(operation.operation, sf)}, expected, column, other);
        } else {
            expectElementwise<D>(with(operation, sf), expected, column, other);
        }
    }
}

TEST(Mul, ScalesIntegers)
{
    const auto bytes = edges<uint8_t>();
    const auto unsignedWords = edges<uint16_t>();
    const auto words = edges<int16_t>();
    const auto longs = edges<int32_t>();
    // A tested type that is narrower than the product makes small scale factors saturate: 255 *
    // 255 = 65025 gives 255 for a factor of 0.
    expectScaled<uint8_t>(yrksMul_8u_Sfs, exactProduct, bytes, bytes);
    expectScaled<uint8_t>(inPlace{yrksMul_8u_ISfs}, exactProduct, bytes, bytes);
    expectScaled<uint16_t>(yrksMul_16u_Sfs, exactProduct, unsignedWords, unsignedWords);
    expectScaled<uint16_t>(inPlace{yrksMul_16u_ISfs}, exactProduct, unsignedWords, unsignedWords);
    expectScaled<int16_t>(yrksMul_16s_Sfs, exactProduct, words, words);
    expectScaled<int16_t>(inPlace{yrksMul_16s_ISfs}, exactProduct, words, words);
    // The first operand has no sign and the second has one, so products reach from -65535 * 32768
    // to 65535 * 32767.
    expectScaled<int16_t>(yrksMul_16u16s_Sfs, exactProduct, unsignedWords, words);
    expectScaled<int32_t>(yrksMul_16s32s_Sfs, exactProduct, words, words);

    // Of a long product only 53 bits get as far as the scaling.
    const auto inDouble = [](double a, double b) { return __int128(a * b); };
    // The largest number squared is 2^62 - 2^32 + 1, and a double drops the final 1. The
    // expectation is therefore computed in double as well, and not exactly.
    expectScaled<int32_t>(yrksMul_32s_Sfs, inDouble, longs, longs);
    expectScaled<int32_t>(inPlace{yrksMul_32s_ISfs}, inDouble, longs, longs);

    // Two words multiply to at most 2^30, so an int holds the product before it is saturated: 300
    // * 300 = 90000 becomes 32767.
    const auto saturated = [](int a, int b) { return scaledExactly<int16_t>(a * b, 0); };
    const auto [a, b] = cross(words, words);
    expectElementwise<int16_t>(yrksMul_16s, saturated, a, b);
    expectElementwise<int16_t>(inPlace{yrksMul_16s_I}, saturated, a, b);
    expectElementwise<int16_t>(
        timesInPlace(yrksMulC_16s_I, int16_t(-3)), [=](int x) { return saturated(x, -3); }, words);
    // The product is exact as an int and is rounded once, when it becomes a float.
    expectElementwise<float>(
        yrksMul_16s32f, [](int x, int y) { return float(x * y); }, a, b);
    const auto [c, d] = cross(bytes, bytes);
    // 255 * 255 = 65025 still fits, so nothing saturates here.
    expectElementwise<uint16_t>(
        yrksMul_8u16u, [](int x, int y) { return uint16_t(x * y); }, c, d);
}

// With 32-bit parts, two products of 2^62 can add up to 2^63, one more than a 64-bit integer
// holds.
struct ExactComplex {
    __int128 re, im;
};

TEST(Mul, ScalesComplexIntegers)
{
    const auto exact = [](auto a, auto b) {
        return ExactComplex{exactProduct(a.re, b.re) - exactProduct(a.im, b.im),
                            exactProduct(a.re, b.im) + exactProduct(a.im, b.re)};
    };
    // The extremes matter most: (-32768, -32768) squared has the imaginary part 2^31, just past 32
    // bits.
    const auto words = complexNumbers<Yrk16sc, int16_t>({INT16_MIN, INT16_MAX, 0, 1, -3});
    const auto longs = complexNumbers<Yrk32sc, int32_t>({INT32_MIN, INT32_MAX, 0, 1, -3});
    expectScaled<Yrk16sc>(yrksMul_16sc_Sfs, exact, words, words);
    expectScaled<Yrk16sc>(inPlace{yrksMul_16sc_ISfs}, exact, words, words);
    expectScaled<Yrk32sc>(yrksMul_32sc_Sfs, exact, longs, longs);
    expectScaled<Yrk32sc>(inPlace{yrksMul_32sc_ISfs}, exact, longs, longs);

    // A real factor scales both parts without mixing them, so no sum arises before the rounding.
    const auto bothParts = [](int32_t a, Yrk32sc b) {
        return ExactComplex{exactProduct(a, b.re), exactProduct(a, b.im)};
    };
    expectScaled<Yrk32sc>(yrksMul_32s32sc_Sfs, bothParts, edges<int32_t>(), longs);
    expectScaled<Yrk32sc>(inPlace{yrksMul_32s32sc_ISfs}, bothParts, edges<int32_t>(), longs);

    for (int sf : {0, 1, 17, 31, 63, 64, -3}) {
        SCOPED_TRACE(sf);
        // A constant with both parts at the minimum gives the largest sums, one without a real
        // part leaves a single product in each part, and 1 changes nothing but the scale.
        for (Yrk16sc val : {Yrk16sc{INT16_MIN, INT16_MIN}, Yrk16sc{0, INT16_MIN}, Yrk16sc{1, 0}}) {
            const auto expected = [=](Yrk16sc x) { return scaledTo<Yrk16sc>(exact(x, val), sf); };
            expectElementwise<Yrk16sc>(times(yrksMulC_16sc_Sfs, val, sf), expected, words);
            expectElementwise<Yrk16sc>(timesInPlace(yrksMulC_16sc_ISfs, val, sf), expected, words);
        }
        for (Yrk32sc val : {Yrk32sc{INT32_MIN, INT32_MIN}, Yrk32sc{5, -7}}) {
            const auto expected = [=](Yrk32sc x) { return scaledTo<Yrk32sc>(exact(x, val), sf); };
            expectElementwise<Yrk32sc>(times(yrksMulC_32sc_Sfs, val, sf), expected, longs);
            expectElementwise<Yrk32sc>(timesInPlace(yrksMulC_32sc_ISfs, val, sf), expected, longs);
        }
    }
}

template <class T>
void expectScaledByConstant(auto operation, auto operationInPlace, std::initializer_list<T> constants)
{
    // Both forms are held to the same exact product, so a shortcut for a constant such as 0 or 1
    // may not alter the rounding or the saturation.
    for (T val : constants) {
        for (int sf : {0, 1, 16, 17, 32, 33, 62, 63, -1, -8, INT32_MIN}) {
            SCOPED_TRACE(show(val) + " scaled by " + std::to_string(sf));
            const auto expected = [=](T x) { return scaledExactly<T>(exactProduct(x, val), sf); };
            expectElementwise<T>(times(operation, val, sf), expected, edges<T>());
            expectElementwise<T>(timesInPlace(operationInPlace, val, sf), expected, edges<T>());
        }
    }
}

TEST(Mul, ScalesWithAConstant)
{
    // Besides 0 and 1, the constants are the ends of each type's range, where products are
    // longest.
    expectScaledByConstant<uint8_t>(yrksMulC_8u_Sfs, yrksMulC_8u_ISfs, {0, 1, 255});
    expectScaledByConstant<uint16_t>(yrksMulC_16u_Sfs, yrksMulC_16u_ISfs, {0, 1, 65535});
    expectScaledByConstant<int16_t>(yrksMulC_16s_Sfs, yrksMulC_16s_ISfs, {0, 1, -32768});
    expectScaledByConstant<int32_t>(yrksMulC_32s_Sfs, yrksMulC_32s_ISfs, {0, 1, INT32_MAX, INT32_MIN});
}

TEST(Mul, LowKeepsTheLowBits)
{
    const auto [a, b] = cross(edges<int32_t>(), edges<int32_t>());
    for (int sf : scaleFactors) {
        SCOPED_TRACE(sf);
        const auto expected = [=](int64_t x, int64_t y) -> int32_t {
            // From 63 on the result is 0 even for a negative product, which a plain shift would
            // leave at -1.
            if (sf > 62) return 0;
            // A left shift by 32 or more would leave only zeros in the low half. Such factors are
            // expected to saturate instead.
            if (sf < -31) return scaledExactly<int32_t>(x * y, sf);
            // Between these limits nothing saturates: an unscaled product of 2^32 + 5 gives 5. The
            // right shift rounds down, so -3 scaled by 1 is -2. The left shift is done unsigned
            // because bits may leave at the top.
            return int32_t(sf > 0 ? x * y >> sf : uint64_t(x * y) << -sf);
        };
        expectElementwise<int32_t>(with(yrksMul_Low_32s_Sfs, sf), expected, a, b);
    }
}

TEST(Mul, Of64BitsIsExact)
{
    for (int64_t val : {int64_t(0), int64_t(1), int64_t(-1), int64_t(3), int64_t(145295143558111), INT64_MIN}) {
        // INT64_MIN squared is 2^126: scaled by 126 it is 1, and by 127 it is a half. The factors
        // around 64 are where the upper half of a 128-bit product begins to matter alone.
        for (int sf : {0, 1, 2, 62, 63, 64, 65, 126, 127, INT32_MAX, -1, -62, -63, INT32_MIN}) {
            SCOPED_TRACE(show(val) + " scaled by " + std::to_string(sf));
            const auto expected = [=](int64_t x) { return scaledExactly<int64_t>(exactProduct(x, val), sf); };
            expectElementwise<int64_t>(timesInPlace(yrksMulC_64s_ISfs, val, sf), expected, edges<int64_t>());
        }
    }

    // Floating-point constants, as integer * 2^exponent.
    const struct {
        // No integer has more than 53 bits, so the double made from it is exact. The list includes
        // 0.5, 1.5, roughly -1/3, the largest double and the smallest denormal.
        int64_t integer;
        int exponent;
    } constants[] = {{1, -1}, {3, -1}, {-0x15555555555555, -54}, {0x1FFFFFFFFFFFFF, 971}, {1, -1074}, {0, 0}};
    for (auto [integer, exponent] : constants) {
        const double val = std::ldexp(double(integer), exponent);
        for (int sf : {0, 1, -3, 970, INT32_MAX, INT32_MIN}) {
            SCOPED_TRACE(show(val) + " scaled by " + std::to_string(sf));
            // The constant's exponent joins the scale factor: 1.5 scaled by 1 is 3 scaled by 2.
            // The difference is taken in 64 bits, as INT32_MAX + 1074 would overflow an int, and
            // is then clamped.
            const int64_t sum = std::clamp<int64_t>(int64_t(sf) - exponent, INT32_MIN, INT32_MAX);
            const auto expected = [=, factor = integer](int64_t x) {
                return scaledExactly<int64_t>(exactProduct(x, factor), int(sum));
            };
            expectElementwise<int64_t>(timesInPlace(yrksMulC_64f64s_ISfs, val, sf), expected, edges<int64_t>());
        }
    }
    const double inf = std::numeric_limits<double>::infinity();
    // An infinite constant saturates by the sign of the element, and no scale factor, not even
    // 5000, brings it back. Zero stays 0 and doesn't become NaN.
    const auto bySign = [](int64_t x) { return x > 0 ? INT64_MAX : x < 0 ? INT64_MIN : 0; };
    expectElementwise<int64_t>(timesInPlace(yrksMulC_64f64s_ISfs, inf, 5000), bySign, edges<int64_t>());
    double allBits;
    // Makes a NaN with its sign and all other bits set. It gives INT64_MIN for each element, 0
    // included, unlike the NaN below.
    std::memset(&allBits, 0xFF, sizeof allBits);
    expectElementwise<int64_t>(
        timesInPlace(yrksMulC_64f64s_ISfs, allBits, 0), [](int64_t) { return INT64_MIN; }, edges<int64_t>());
    // With this NaN the sign turns round: 1 gives INT64_MIN and -1 gives INT64_MAX, while 0 stays
    // 0.
    expectElementwise<int64_t>(
        timesInPlace(yrksMulC_64f64s_ISfs, std::numeric_limits<double>::quiet_NaN(), 0),
        [=](int64_t x) { return x == 0 ? 0 : bySign(x > 0 ? -1 : 1); },
        std::vector<int64_t>{1, -1, 0, 1234567, INT64_MIN});
    int64_t x = 5;
    // 5 * 2^-1074 scaled by -1074 is 5 again. The constant is denormal, so arithmetic on doubles
    // in this mode would take it for 0.
    const Under control(noDenormals);
    EXPECT_EQ(yrksMulC_64f64s_ISfs(std::numeric_limits<double>::denorm_min(), &x, 1, -1074), yrkStsOk);
    EXPECT_EQ(x, 5);
}

// --- Packed spectra -----------------------------------------------------------------------------------------------

// Where the real bins of a spectrum of len numbers stand; the rest are pairs of real and imaginary parts.
std::vector<int> packRealBins(int len) { return len % 2 ? std::vector{0} : std::vector{0, len - 1}; }
// For 6 elements the packed order is real, pair, pair, real, whereas the permuted one has both
// reals in front: real, real, pair, pair. For odd lengths the two agree.
std::vector<int> permRealBins(int len) { return len % 2 ? std::vector{0} : std::vector{0, 1}; }

template <class T, class Complex>
void expectPacked(auto operation, auto realBins, auto product, auto complexProduct, const std::vector<T>& numbers)
{
    Places places;
    const auto expectBins = [&](int len, bool overSource) {
        // The operands start at different places in the list, and the distance between them
        // changes with the length, so bins meet different partners.
        const std::vector<T> a = taken(numbers, 3 * len, len), b = taken(numbers, 7 * len + 1, len);
        const std::vector<int> reals = realBins(len);
        std::vector<T> expected;
        // i follows the size of the result, so it moves on by 1 after a real bin and by 2 after a
        // pair. The reals leave an even number of elements, so i + 1 stays inside.
        for (int i = 0; i < len; i = int(expected.size())) {
            if (std::count(reals.begin(), reals.end(), i)) {
                expected.push_back(product(a[i], b[i]));
            } else {
                const auto bin = complexProduct(Complex{a[i], a[i + 1]}, Complex{b[i], b[i + 1]});
                expected.insert(expected.end(), {bin.re, bin.im});
            }
        }
        Guarded<T> first(a, places()), second(b, places()), own(len, places());
        // The result goes either to a buffer of its own or over the second operand. The expected
        // values were computed from the plain vectors before that.
        Guarded<T>& dst = overSource ? second : own;
        ASSERT_EQ(operation(first.data(), second.data(), dst.data(), len), yrkStsOk);
        ASSERT_TRUE(first.intact() && second.intact() && own.intact());
        const std::vector<T> results = dst.values();
        for (int i = 0; i < len; ++i) {
            ASSERT_TRUE(same(results[i], expected[i]))
                << "element " << i << " of " << len << " is " << show(results[i]) << ", not " << show(expected[i]);
        }
    };
    for (int len : lengths) expectBins(len, false), expectBins(len, true);

    T x{}, *none = nullptr;
    // Null pointers are reported before the bad length, as a length of 0 is passed in each of
    // these calls.
    EXPECT_EQ(operation(none, &x, &x, 0), yrkStsNullPointer);
    EXPECT_EQ(operation(&x, none, none, 0), yrkStsNullPointer);
    EXPECT_EQ(operation(&x, &x, &x, 0), yrkStsBadLength);
}

template <class T, class C>
void expectPackedFloats(auto pack, auto packInPlace, auto packConj, auto perm, auto permInPlace)
{
    const std::vector<T> numbers = edges<T>();
    const auto product = [](T a, T b) { return a * b; };
    // It is the second operand that is conjugated. Real bins need no such change and use the
    // ordinary product.
    const auto byConjugate = [](C a, C b) { return complexProduct(a, C{b.re, -b.im}); };
    expectPacked<T, C>(pack, packRealBins, product, complexProduct<C>, numbers);
    expectPacked<T, C>(inPlace{packInPlace}, packRealBins, product, complexProduct<C>, numbers);
    expectPacked<T, C>(inPlace{packConj}, packRealBins, product, byConjugate, numbers);
    expectPacked<T, C>(perm, permRealBins, product, complexProduct<C>, numbers);
    expectPacked<T, C>(inPlace{permInPlace}, permRealBins, product, complexProduct<C>, numbers);
}

TEST(Mul, OfPackedSpectra)
{
    expectPackedFloats<float, Yrk32fc>(yrksMulPack_32f, yrksMulPack_32f_I, yrksMulPackConj_32f_I, yrksMulPerm_32f,
                                       yrksMulPerm_32f_I);
    expectPackedFloats<double, Yrk64fc>(yrksMulPack_64f, yrksMulPack_64f_I, yrksMulPackConj_64f_I, yrksMulPerm_64f,
                                        yrksMulPerm_64f_I);

    // A spectrum times its own conjugate is real, however the products are rounded.
    std::vector<float> power(33, 0.1f);
    // Rounding up tells two ways of computing apart. Negating a factor first would round -0.01 and
    // 0.01 to different sizes, and their sum would not be 0. Subtracting two equal rounded
    // products gives 0 exactly.
    const Under control(up);
    EXPECT_EQ(yrksMulPackConj_32f_I(power.data(), power.data(), 33), yrkStsOk);
    // 33 elements are one real bin and 16 pairs, so 16 imaginary parts are 0. The other elements
    // are about 0.01 or 0.02.
    EXPECT_EQ(std::count(power.begin(), power.end(), 0.0f), 16);
}

TEST(Mul, OfPackedIntegersRoundsDown)
{
    // The run of minimums lets both parts of both factors be -32768, for an imaginary part of
    // 2^31, which only a sum in 64 bits holds.
    const std::vector<int16_t> numbers = {INT16_MIN, INT16_MIN, INT16_MIN, INT16_MIN, 0,         1, INT16_MIN,
                                          3,         -1,        1,         5,         INT16_MAX, -1};
    for (int sf : {0, 1, 15, 16, 17, 31, 32, 40, INT32_MAX, -1, -40, INT32_MIN}) {
        SCOPED_TRACE(sf);
        const auto scaled = [=](int64_t exact) {
            // Negative factors enlarge, so there is nothing to round and the exact helper serves,
            // with its saturation.
            if (sf < 0) return scaledExactly<int16_t>(exact, sf);
            // The shift rounds down, so -1 scaled by 1 stays -1, where rounding to nearest even
            // gives 0. It is held to 63, since a shift by 64 or more is undefined. Clamping comes
            // last: 2^30 scaled by 15 is 32768 and becomes 32767.
            return int16_t(std::clamp<int64_t>(exact >> std::min(sf, 63), INT16_MIN, INT16_MAX));
        };
        const auto product = [=](int64_t a, int64_t b) { return scaled(a * b); };
        // Both products are combined before the shift. Shifting them one by one would round down
        // twice and could end up lower.
        const auto complexProduct = [=](Yrk16sc a, Yrk16sc b) {
            return Yrk16sc{scaled(int64_t(a.re) * b.re - int64_t(a.im) * b.im),
                           scaled(int64_t(a.re) * b.im + int64_t(a.im) * b.re)};
        };
        const auto expect = [=](auto operation, auto realBins) {
            expectPacked<int16_t, Yrk16sc>(operation, realBins, product, complexProduct, numbers);
        };
        // The scale factor is bound first, so that the scaled operations have the same form as the
        // unscaled ones and share their check.
        expect(with(yrksMulPack_16s_Sfs, sf), packRealBins);
        expect(with(yrksMulPerm_16s_Sfs, sf), permRealBins);
        expect(inPlace{with(yrksMulPack_16s_ISfs, sf)}, packRealBins);
        expect(inPlace{with(yrksMulPerm_16s_ISfs, sf)}, permRealBins);
    }
}

} // namespace
