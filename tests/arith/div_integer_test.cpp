// Division of integer vectors.

#include "support/control.h"
#include "support/core.h"
#include "support/elementwise.h"

namespace {

// The predicate is given the divisor, which is the first source of the functions that divide one
// vector by another, and the sole one where the dividend is a constant.
const auto warnsOfZeros = [](auto operation) {
    return warnsOf([](auto divisor) { return divisor == 0; }, yrkWrnZeroDivisor, operation);
};

template <class T>
T clamped(auto x)
{
    using Range = std::numeric_limits<T>;
    // The bounds are compared before the cast, because converting a double beyond the range of T
    // is undefined. So -40000 becomes -32768 as int16_t, and 0 as an unsigned type.
    return x > Range::max() ? Range::max() : x < Range::min() ? Range::min() : T(x);
}

// a / b * 2^-sf, exactly, and rounded as the mode says. What is divided by zero goes to the end of the range.
template <class T>
T quotient(T a, T b, int sf, int mode)
{
    // The shift takes a nonzero dividend of up to 32 bits far beyond the range while it keeps its
    // sign, so the clamp picks the right end. Zero by zero stays 0.
    if (b == 0) return clamped<T>(__int128(a) << 70);
    // A dividend has at most 2^63 in magnitude, so the quotient is at most a half here, which
    // rounds to the even 0. Returning early also keeps the shift of the divisor below within 128
    // bits.
    if (sf >= 64) return 0;
    // At most one of the two shifts is nonzero. The clamp makes INT32_MIN negatable, and for
    // elements of 8 and 16 bits a shift of 60 already saturates any nonzero quotient: even 2^60 /
    // 65535 is far out of range.
    const int left = -std::clamp(sf, -60, 0), right = std::max(sf, 0);
    const __int128 n = __int128(a) << left, d = __int128(b) << right;
    // The direction comes from the signs of n and d, since a whole part of 0 has none. For -1 / 2,
    // whole is 0 and rest is -1, and rounding halves away must arrive at -1.
    const __int128 whole = n / d, rest = n % d, away = (n < 0) == (d < 0) ? 1 : -1;
    const __int128 twice = rest < 0 ? -2 * rest : 2 * rest, size = d < 0 ? -d : d;
    // Twice the remainder is compared with the divisor, which avoids fractions. For 7 / 2 with sf
    // = 1, n / d is 7 / 4: whole 1, rest 3, and 6 > 4 rounds up to 2. On a tie, nearest even moves
    // only an odd whole part.
    const bool up = mode == yrkRoundHalfAway ? twice >= size : twice > size || (twice == size && whole % 2 != 0);
    return clamped<T>(mode != yrkRoundTowardZero && up ? whole + away : whole);
}

// Where one kernel ends and the next one begins, and where all results are the same.
const int scaleFactors[] = {0, 1, 3, 8, 9, 15, 16, 17, INT32_MAX, -1, -4, -5, -15, -30, -31, -32, INT32_MIN};

// Runs the form with an explicit mode through all three modes, and the plain form against nearest
// even, which is the processor's default. Divisors come first in both the vectors and the
// arguments.
template <class T>
void expectExact(auto div, auto divInPlace, auto divRound, auto divRoundInPlace)
{
    const auto [b, a] = cross(edges<T>(), edges<T>());
    for (int sf : scaleFactors) {
        SCOPED_TRACE(sf);
        for (int mode : {yrkRoundTowardZero, yrkRoundNearestEven, yrkRoundHalfAway}) {
            const auto expected = [=](T b, T a) { return quotient(a, b, sf, mode); };
            expectElementwise<T>(warnsOfZeros(with(divRound, mode, sf)), expected, b, a);
            expectElementwise<T>(inPlace{warnsOfZeros(with(divRoundInPlace, mode, sf))}, expected, b, a);
        }
        const auto expected = [=](T b, T a) { return quotient(a, b, sf, yrkRoundNearestEven); };
        expectElementwise<T>(warnsOfZeros(with(div, sf)), expected, b, a);
        expectElementwise<T>(inPlace{warnsOfZeros(with(divInPlace, sf))}, expected, b, a);
    }
    T untouched = 5;
    for (int mode : {-1, 3}) {
        // The scale factor alone would make this quotient 0, yet the bad mode must still be
        // reported. In the next line both mode and length are bad, and the length wins.
        EXPECT_EQ(divRound(&untouched, &untouched, &untouched, 1, mode, INT32_MAX), yrkStsBadRoundMode);
        EXPECT_EQ(divRound(&untouched, &untouched, &untouched, 0, mode, 0), yrkStsBadLength);
    }
    EXPECT_EQ(untouched, 5);
}

TEST(IntegerDivision, OfSmallIntegersIsExact)
{
    expectExact<uint8_t>(yrksDiv_8u_Sfs, yrksDiv_8u_ISfs, yrksDiv_Round_8u_Sfs, yrksDiv_Round_8u_ISfs);
    expectExact<uint16_t>(yrksDiv_16u_Sfs, yrksDiv_16u_ISfs, yrksDiv_Round_16u_Sfs, yrksDiv_Round_16u_ISfs);
    expectExact<int16_t>(yrksDiv_16s_Sfs, yrksDiv_16s_ISfs, yrksDiv_Round_16s_Sfs, yrksDiv_Round_16s_ISfs);
    for (uint16_t val : {65535, 1000, 0}) {
        const auto reversed = [=](auto* src, auto* dst, int len) { return yrksDivCRev_16u(src, val, dst, len); };
        const auto over = [=](auto* srcDst, int len) { return yrksDivCRev_16u_I(val, srcDst, len); };
        // The roles are swapped: the constant is the dividend and the elements are the divisors.
        // With a constant of 0 the result is 0 throughout, but a zero element still has to raise
        // the warning.
        const auto expected = [=](uint16_t x) { return quotient(val, x, 0, yrkRoundNearestEven); };
        expectElementwise<uint16_t>(warnsOfZeros(reversed), expected, edges<uint16_t>());
        expectElementwise<uint16_t>(inPlace{warnsOfZeros(over)}, expected, edges<uint16_t>());
    }
}

// Just above a half, which single precision doesn't tell from one.
TEST(IntegerDivision, OfScaledUpDividendsNeedsDoublePrecision)
{
    const uint16_t b = 259, a = 63498;
    uint16_t dst = 0;
    // 63498 * 256 / 259 is about 62762.50193. Floats of this size are 1/256 apart, so single
    // precision gives exactly 62762.5, which would go to the even 62762.
    EXPECT_EQ(yrksDiv_16u_Sfs(&b, &a, &dst, 1, -8), yrkStsOk);
    EXPECT_EQ(dst, 62763);
}

TEST(IntegerDivision, Of32BitsIsOneInDoublePrecision)
{
    const auto [b, a] = cross(edges<int32_t>(), edges<int32_t>());
    for (int sf : {0, 1, 31, 32, 33, INT32_MAX, -1, -31, -62, -63, INT32_MIN}) {
        SCOPED_TRACE(sf);
        const auto expected = [=](int32_t b, int32_t a) {
            if (b == 0) return clamped<int32_t>(int64_t(a) << 31);
            // Scaling by a power of two is exact in double, so the division is the one step that
            // rounds before nearbyint. The clamp to 99 changes no result: such a factor already
            // means zero or saturation.
            return clamped<int32_t>(std::nearbyint(std::ldexp(double(a), -std::clamp(sf, -99, 99)) / b));
        };
        expectElementwise<int32_t>(warnsOfZeros(with(yrksDiv_32s_Sfs, sf)), expected, b, a);
        expectElementwise<int32_t>(inPlace{warnsOfZeros(with(yrksDiv_32s_ISfs, sf))}, expected, b, a);
    }
}

TEST(IntegerDivision, Of32By16BitsGoesInGroupsOfFour)
{
    // A group may differ from single elements at halves. Odd divisors have none unless the quotients are scaled down,
    // and powers of two have exact reciprocals.
    const std::vector<int16_t> odd = {0, 1, -1, 3, -7, 32767, -32767, 0, 12345}, powers = {0, 1, -1, 2, 64, -32768};
    for (int sf : {0, -1, -29, -30, INT32_MIN, 1, 17, 31, 32, INT32_MAX}) {
        SCOPED_TRACE(sf);
        // Scaling down can turn even an odd divisor's quotient into a half, as 1 / 1 with sf = 1
        // does, so positive factors are tried on powers of two.
        const auto [b, a] = cross(sf > 0 ? powers : odd, edges<int32_t>());
        const auto expected = [=](int16_t b, int32_t a) {
            if (b == 0) return clamped<int16_t>(int64_t(a) << 16);
            return clamped<int16_t>(std::nearbyint(std::ldexp(double(a) / b, -std::clamp(sf, -99, 99))));
        };
        expectElementwise<int16_t>(warnsOfZeros(with(yrksDiv_32s16s_Sfs, sf)), expected, b, a);
    }

    // 7/2 is 4 alone, and 3 in a group with 49: by their common reciprocal it is a little less than 3.5.
    const int16_t divisors[] = {2, 1, 49, 1, 2, 1, 49, 1, 2, 1};
    const int32_t dividends[] = {7, 0, 0, 0, 7, 0, 0, 0, 7, 0};
    alignas(8) int16_t dst[14];
    // Groups start where dst is aligned to 8 bytes, that is at every fourth element of the array,
    // and what lies before and after is divided singly. The offset therefore decides which of the
    // three sevens share a group with a 49.
    const auto quotients = [&](int offset, int len) {
        EXPECT_EQ(yrksDiv_32s16s_Sfs(divisors, dividends, dst + offset, len, 0), yrkStsOk);
        return std::vector<int16_t>(dst + offset, dst + offset + len);
    };
    EXPECT_EQ(quotients(0, 10), (std::vector<int16_t>{3, 0, 0, 0, 3, 0, 0, 0, 4, 0}));
    // Too short for a group, so 3.5 is rounded by itself, to the even 4.
    EXPECT_EQ(quotients(0, 3), (std::vector<int16_t>{4, 0, 0}));
    // Three elements come before the boundary, so the first 7 is alone. The group from index 3 to
    // 6 holds the second 7 and a 49, and the last three elements are single again.
    EXPECT_EQ(quotients(1, 10), (std::vector<int16_t>{4, 0, 0, 0, 3, 0, 0, 0, 4, 0}));
    // One element comes before the boundary. Two groups follow, from index 1 to 4 and from 5 to 8,
    // and each ends with a 7 that shares it with a 49.
    EXPECT_EQ(quotients(3, 10), (std::vector<int16_t>{4, 0, 0, 0, 3, 0, 0, 0, 3, 0}));

    // The common reciprocal may fall short of a result that has to saturate.
    const int16_t others[] = {-32768, 1, 49, 1};
    const int32_t one[] = {1, 0, 0, 0};
    const Under control(towardZero);
    EXPECT_EQ(yrksDiv_32s16s_Sfs(others, one, dst, 4, -30), yrkStsOk);
    // 1 / -32768 * 2^30 is exactly -32768, the end of the range. Anything smaller in magnitude
    // would be truncated to -32767 under this rounding mode.
    EXPECT_EQ(dst[0], -32768);
}

// Multiplies a by the conjugate of b and divides by the square of b's magnitude: {7, -7} / {2, 0}
// gives 14 / 4 and -14 / 4, hence {4, -4}. One rounded factor serves both parts. Unlike the real
// divisions, a zero divisor gives {0, 0} and doesn't saturate.
Yrk16sc complexQuotient(Yrk16sc a, Yrk16sc b, int sf)
{
    const double re = double(a.re) * b.re + double(a.im) * b.im, im = double(a.im) * b.re - double(a.re) * b.im;
    const double square = double(b.re) * b.re + double(b.im) * b.im,
                 factor = std::ldexp(1, -std::clamp(sf, -99, 99)) / square;
    // The factor is infinite in this case, so the return has to come before it is used.
    if (square == 0) return {0, 0};
    return {clamped<int16_t>(std::nearbyint(re * factor)), clamped<int16_t>(std::nearbyint(im * factor))};
}

TEST(IntegerDivision, OfComplexNumbers)
{
    std::vector<Yrk16sc> numbers = {{0, 0},      {1, -1}, {32767, 32766}, {-32768, -32768},
                                    {-32768, 0}, {-1, 0}, {0, 2},         {5, 0}};
    // The fixed seed gives the same numbers on each run, so a failure can be repeated.
    std::mt19937 random(1);
    for (int i = 0; i < 8; ++i) numbers.push_back({int16_t(random()), int16_t(random())});
    const auto [b, a] = cross(numbers, numbers);
    const auto isZero = [](Yrk16sc x) { return x.re == 0 && x.im == 0; };
    for (int sf : {0, 1, 15, 16, 32, 33, INT32_MAX, -1, -16, -17, -32, -33, -45, -46, INT32_MIN}) {
        SCOPED_TRACE(sf);
        const auto expected = [=](Yrk16sc b, Yrk16sc a) { return complexQuotient(a, b, sf); };
        const auto warns = [=](auto operation) { return warnsOf(isZero, yrkWrnZeroDivisor, with(operation, sf)); };
        expectElementwise<Yrk16sc>(warns(yrksDiv_16sc_Sfs), expected, b, a);
        expectElementwise<Yrk16sc>(inPlace{warns(yrksDiv_16sc_ISfs)}, expected, b, a);
        for (Yrk16sc val : numbers) {
            // A zero constant is an error and not a warning, so it can't go through the
            // comparison; it is checked on its own after the loop.
            if (isZero(val)) continue;
            const auto divC = [=](auto* src, auto* dst, int len) { return yrksDivC_16sc_Sfs(src, val, dst, len, sf); };
            const auto over = [=](auto* srcDst, int len) { return yrksDivC_16sc_ISfs(val, srcDst, len, sf); };
            const auto byVal = [=](Yrk16sc x) { return complexQuotient(x, val, sf); };
            expectElementwise<Yrk16sc>(divC, byVal, numbers);
            expectElementwise<Yrk16sc>(inPlace{over}, byVal, numbers);
        }
    }
    // A square of 2^31 leaves small quotients, which aren't saturated before their time.
    const Yrk16sc divisor = {32767, 32766};
    Yrk16sc x = {1, -1};
    // The failed call must leave x alone, as the next one divides it.
    EXPECT_EQ(yrksDivC_16sc_ISfs({0, 0}, &x, 1, 0), yrkStsZeroDivisor);
    EXPECT_EQ(yrksDiv_16sc_ISfs(&divisor, &x, 1, -33), yrkStsOk);
    // The products give 1 and -65533, and 2^33 over the square is a little more than 4. So the
    // real part is 4, while the imaginary part, near -262156, saturates.
    EXPECT_TRUE(same(x, Yrk16sc{4, -32768})) << show(x);
}

// The constant's reciprocal in single precision decides the halves: 75 / 30 gives 3.
template <class T>
void expectConstants(auto divC, auto divCInPlace, std::initializer_list<int> constants)
{
    std::vector<T> elements = edges<T>();
    // Over 30, these are all halves. The reciprocal is rounded up a little: for 75 the product
    // ends above 2.5 and goes to 3, while for 15 the excess is lost, and the remaining 0.5 goes to
    // 0.
    elements.insert(elements.end(), {75, 15, 45});
    for (int sf : scaleFactors) {
        for (T val : constants) {
            SCOPED_TRACE(show(val) + " scaled by " + std::to_string(sf));
            const float reciprocal = std::ldexp(1.0f, -std::clamp(sf, -99, 99)) / val;
            const auto expected = [=](T x) { return clamped<T>(std::nearbyint(x * reciprocal)); };
            const auto outOfPlace = [=](auto* src, auto* dst, int len) { return divC(src, val, dst, len, sf); };
            const auto over = [=](auto* srcDst, int len) { return divCInPlace(val, srcDst, len, sf); };
            expectElementwise<T>(outOfPlace, expected, elements);
            expectElementwise<T>(inPlace{over}, expected, elements);
        }
    }
    T untouched = 5;
    // A zero constant is refused even when the scale factor alone would settle the result, and the
    // element keeps its value.
    EXPECT_EQ(divC(&untouched, T(0), &untouched, 1, INT32_MAX), yrkStsZeroDivisor);
    EXPECT_EQ(divCInPlace(T(0), &untouched, 1, INT32_MIN), yrkStsZeroDivisor);
    EXPECT_EQ(untouched, 5);
}

TEST(IntegerDivision, ByAConstantMultiplies)
{
    expectConstants<uint8_t>(yrksDivC_8u_Sfs, yrksDivC_8u_ISfs, {1, 6, 30, 255});
    expectConstants<uint16_t>(yrksDivC_16u_Sfs, yrksDivC_16u_ISfs, {1, 6, 30, 65535});
    expectConstants<int16_t>(yrksDivC_16s_Sfs, yrksDivC_16s_ISfs, {1, -1, 30, -7, 32767, -32768});
}

TEST(IntegerDivision, Of64BitsByAConstant)
{
    // The vector is taken by value, so the division in place works on a copy and the caller's
    // source remains for comparison.
    const auto divided = [](int64_t val, std::vector<int64_t> srcDst, int sf, YrkStatus status = yrkStsOk) {
        EXPECT_EQ(yrksDivC_64s_ISfs(val, srcDst.data(), int(srcDst.size()), sf), status);
        return srcDst;
    };
    using Vector = std::vector<int64_t>;
    // Odd constants and powers of two leave no halves. The reciprocal has 63 bits, which can't tell the largest
    // quotients from one.
    for (int64_t val : {int64_t(1), int64_t(-1), int64_t(2), int64_t(3), int64_t(-12345), INT64_MAX, INT64_MIN}) {
        for (int sf : {0, -3, 64, INT32_MAX}) {
            SCOPED_TRACE(std::to_string(val) + " scaled by " + std::to_string(sf));
            const Vector src = edges<int64_t>(), dst = divided(val, src, sf);
            for (std::size_t i = 0; i < src.size(); ++i) {
                // The difference is taken in 128 bits, since that of two 64-bit numbers can
                // overflow.
                const __int128 error = __int128(dst[i]) - quotient(src[i], val, sf, yrkRoundNearestEven);
                // A deviation of 1 is allowed from a magnitude of 2^61 on. Halving comes first
                // because std::abs can't represent the magnitude of INT64_MIN.
                EXPECT_LE(error < 0 ? -error : error, std::abs(src[i] / 2) >> 60 ? 1 : 0) << src[i];
            }
        }
    }
    // Halves go the way that the reciprocal was rounded.
    EXPECT_EQ(divided(14, {7, 21, -7}, 0), (Vector{1, 2, -1}));
    EXPECT_EQ(divided(6, {9}, 0), Vector{1});
    // Here a zero constant only warns: the elements go to the end of the range on their side, 0
    // stays 0, and the scale factor has no effect.
    EXPECT_EQ(divided(0, {5, -5, 0}, 9, yrkWrnZeroDivisor), (Vector{INT64_MAX, INT64_MIN, 0}));
    // Pointer, length and divisor are all bad, and the pointer is reported. With a valid pointer,
    // below, the length comes before the divisor.
    EXPECT_EQ(yrksDivC_64s_ISfs(0, nullptr, 0, 0), yrkStsNullPointer);
    int64_t untouched = 5;
    EXPECT_EQ(yrksDivC_64s_ISfs(0, &untouched, 0, 0), yrkStsBadLength);
    EXPECT_EQ(untouched, 5);
}

// The first quotient of an operation on vectors of eight equal elements, under a rounding mode of the caller's.
template <class T>
T quotientUnder(Control rounding, auto operation, auto... src)
{
    // The parentheses matter: they make eight copies of src, where braces would make a list of two
    // elements.
    const std::tuple vectors{std::vector(8, src)...};
    std::vector<T> dst(8);
    const Under control(rounding);
    // Unpacks the tuple into one pointer per source, followed by the destination and the length,
    // so the same helper serves one source or two.
    std::apply([&](auto&... vector) { operation(vector.data()..., dst.data(), 8); }, vectors);
    return dst[0];
}

TEST(IntegerDivision, RoundsAsTheCallerDoes)
{
    using u8 = uint8_t;
    using u16 = uint16_t;
    using s16 = int16_t;
    struct Case {
        Control rounding;
        int quotient, negative;
    };
    // The cases are built on 3.5 and -3.5, where the four modes can be told apart: up and down
    // differ from each other on both signs, and truncation agrees with down on 3.5 and with up on
    // -3.5.
    for (const auto [rounding, quotient, negative] :
         {Case{toNearest, 4, -4}, Case{towardZero, 3, -3}, Case{up, 4, -3}, Case{down, 3, -4}}) {
        SCOPED_TRACE(rounding);
        EXPECT_EQ(quotientUnder<u8>(rounding, with(yrksDiv_8u_Sfs, 0), u8(2), u8(7)), quotient);
        // 7 * 32 / 64 is 3.5 again, this time by way of a negative scale factor.
        EXPECT_EQ(quotientUnder<u16>(rounding, with(yrksDiv_16u_Sfs, -5), u16(64), u16(7)), quotient);
        EXPECT_EQ(quotientUnder<s16>(rounding, with(yrksDiv_16s_Sfs, 0), s16(-2), s16(7)), negative);
        EXPECT_EQ(quotientUnder<int32_t>(rounding, with(yrksDiv_32s_Sfs, 0), -2, 7), negative);
        EXPECT_EQ(quotientUnder<s16>(rounding, with(yrksDiv_32s16s_Sfs, 0), s16(-4), 14), negative);

        // Thirds and sevenths have no exact reciprocals. Whole quotients are whole all the same.
        const auto by = [](auto divC, auto val, int sf) {
            return [=](auto* src, auto* dst, int len) { return divC(src, val, dst, len, sf); };
        };
        for (u8 val : {3, 5, 7}) {
            // A reciprocal of 3 that falls short would take 6 / 3 just below 2, and rounding down
            // or toward zero would then give 1.
            EXPECT_EQ(quotientUnder<u8>(rounding, by(yrksDivC_8u_Sfs, val, 0), u8(2 * val)), 2);
            EXPECT_EQ(quotientUnder<s16>(rounding, by(yrksDivC_16s_Sfs, s16(-val), 0), s16(2 * val)), -2);
            EXPECT_EQ(quotientUnder<s16>(rounding, with(yrksDiv_32s16s_Sfs, 0), s16(val), 2 * val), 2);
        }
        EXPECT_EQ(quotientUnder<s16>(rounding, by(yrksDivC_16s_Sfs, s16(-2), 0), s16(7)), negative);
        const auto seven = [](const u16* src, u16* dst, int len) { return yrksDivCRev_16u(src, 7, dst, len); };
        EXPECT_EQ(quotientUnder<u16>(rounding, seven, u16(2)), quotient);

        using c16 = Yrk16sc;
        EXPECT_EQ(quotientUnder<c16>(rounding, with(yrksDiv_16sc_Sfs, 0), c16{2, 0}, c16{7, -7}).re, quotient);
        EXPECT_EQ(quotientUnder<c16>(rounding, with(yrksDiv_16sc_Sfs, 0), c16{2, 0}, c16{7, -7}).im, negative);
        EXPECT_EQ(quotientUnder<c16>(rounding, with(yrksDiv_16sc_Sfs, 0), c16{3, 0}, c16{6, 0}).re, 2);
        EXPECT_EQ(quotientUnder<c16>(rounding, by(yrksDivC_16sc_Sfs, c16{2, 0}, 0), c16{7, -7}).im, negative);
        EXPECT_EQ(quotientUnder<c16>(rounding, by(yrksDivC_16sc_Sfs, c16{32767, 0}, -17), c16{1, 0}).re, 4);

        // What comes before the last rounding is rounded to nearest, and that shows: the first quotient lies a little
        // below a whole number, the second a little above a half.
        EXPECT_EQ(quotientUnder<int32_t>(rounding, with(yrksDiv_32s_Sfs, -31), 1362286843, 729595322), 1150120499);
        const auto farUp = by(yrksDivC_16sc_Sfs, c16{27352, 27569}, -44);
        EXPECT_EQ(quotientUnder<c16>(rounding, farUp, c16{19311, -19159}).re, 11664);

        // The exceptions: what is far below 1, copies with a scale factor, and a rounding mode of the operation's own.
        EXPECT_EQ(quotientUnder<u8>(rounding, with(yrksDiv_8u_Sfs, 9), u8(1), u8(255)), 0);
        EXPECT_EQ(quotientUnder<s16>(rounding, with(yrksDiv_16s_Sfs, 16), s16(1), s16(32767)), 0);
        EXPECT_EQ(quotientUnder<int32_t>(rounding, with(yrksDiv_32s_Sfs, 33), 1, INT32_MAX), 0);
        EXPECT_EQ(quotientUnder<s16>(rounding, by(yrksDivC_16s_Sfs, s16(1), 16), s16(32767)), 0);
        EXPECT_EQ(quotientUnder<c16>(rounding, by(yrksDivC_16sc_Sfs, c16{1, 0}, 16), c16{32767, 0}).re, 0);
        // Division by 1 with a scale factor halves 5 to 2.5, which goes to the even 2 in all four
        // modes, though rounding up would give 3.
        EXPECT_EQ(quotientUnder<u16>(rounding, by(yrksDivC_16u_Sfs, u16(1), 1), u16(5)), 2);
        EXPECT_EQ(quotientUnder<s16>(rounding, with(yrksDiv_Round_16s_Sfs, yrkRoundNearestEven, 0), s16(2), s16(-7)),
                  -4);
        EXPECT_EQ(quotientUnder<s16>(rounding, with(yrksDiv_Round_16s_Sfs, yrkRoundTowardZero, 0), s16(2), s16(-7)),
                  -3);
    }
}

TEST(IntegerDivision, OfLongVectorsRoundsAsTheCallerDoesOnEveryThread)
{
    const int len = 1 << 20;
    std::vector<int16_t> b(len, 2), a(len, 7), dst(len);
    for (Control rounding : {toNearest, towardZero}) {
        const Under control(rounding);
        EXPECT_EQ(yrksDiv_16s_Sfs(b.data(), a.data(), dst.data(), len, 0), yrkStsOk);
        // The rounding mode belongs to a thread, so work that is shared out has to take the
        // caller's along. Counting the whole vector finds any stretch rounded otherwise: under
        // truncation it would hold 4 in place of 3.
        EXPECT_EQ(std::count(dst.begin(), dst.end(), rounding == toNearest ? 4 : 3), len);
    }
}

} // namespace
