// Conversions between sample types.
#include <immintrin.h>

#include <array>
#include <bit>
#include <limits>

#include "support/control.h"
#include "support/elementwise.h"
#include "support/scale.h"

namespace {

// Ties, numbers next to them and next to the ends of all destinations, and what isn't finite.
template <class T>
std::vector<T> samples()
{
    // belowHalf is the largest T under 0.5. Adding 0.5 to it in type T lies half way between 1 and
    // its lower neighbour and rounds to 1, so it tells adding a half from exact rounding.
    const T inf = std::numeric_limits<T>::infinity(), belowHalf = std::nextafter(T(0.5), T(0));
    std::vector<T> values = {0,   0.25, belowHalf, 0.5,   0.75,  1,     1.5,   2.5,
                             2.7, 3.5,  5,         126.5, 127.5, 128.5, 254.5, 255.5};
    for (T end : {32767.0, 65535.0, 8388609.0, 2147483520.0, 2147483647.0, 0x1p52 + 1, 0x1p63}) {
        // The list holds doubles, so for float an end such as 2147483647 has already become 2^31
        // here, and a sum with 0.5 may round back to the end itself. Such duplicates do no harm.
        for (T value : {end - T(0.5), end, end + T(0.5), std::nextafter(end, inf)}) values.push_back(value);
    }
    for (T value : {std::numeric_limits<T>::denorm_min(), std::numeric_limits<T>::max(), inf,
                    std::numeric_limits<T>::quiet_NaN(), std::numeric_limits<T>::signaling_NaN()})
        values.push_back(value);
    // The count is taken before the loop, because the vector grows while it runs. Negation also
    // gives -0 and NaNs of the other sign, which rounded() tells apart.
    for (std::size_t i = 0, positive = values.size(); i < positive; ++i) values.push_back(-values[i]);
    return values;
}

// What NaN elements give in the modes 0 and 1, and in all others by their sign.
template <class To>
struct NaNs {
    // negative also serves an infinity times a power that became 0, except for 64-bit results.
    To plain, halfAway, negative;
};

// x times a power of two that may have become 0 or infinite.
template <class To, class From>
To rounded(From x, From power, int mode, NaNs<To> nan)
{
    using Range = std::numeric_limits<To>;
    // Has to come before any arithmetic, since only here the NaN is known to be from the input and
    // not from the product.
    if (std::isnan(x)) return mode == 0 || mode == 1 ? nan.plain : std::signbit(x) ? nan.negative : nan.halfAway;
    // An infinite power would turn 0 into NaN, yet 0 at any scale is expected to stay 0.
    if (x == 0) return 0;
    const From y = x * power;
    // With NaN and 0 gone, only infinity times a power of 0 gets here. Eight-byte results are then
    // 0, narrower ones the value for negative NaNs, such as 255 for uint8_t.
    if (std::isnan(y)) return sizeof(To) == 8 ? 0 : nan.negative;
    // Only float to int32_t rounds halves exactly. The other pairs add 0.5 in type From and cut
    // off the fraction, so 0.49999997f becomes 1 there and 0 here; -2.5 becomes -3 either way.
    const bool exactly = std::is_same_v<From, float> && std::is_same_v<To, int32_t>;
    const long double halfAway = exactly ? std::round(y) : std::trunc(std::copysign(std::abs(y) + From(0.5), y));
    const long double whole = mode == 0 ? std::trunc(y) : mode == 1 ? std::nearbyint(y) : halfAway;
    // Clipping precedes the cast because casting a floating-point number outside the range of To
    // is undefined. An infinite product ends here too: 255.5 in mode 1 is 256 and gives 255 as
    // uint8_t.
    return whole >= Range::max() ? Range::max() : whole <= Range::min() ? Range::min() : To(whole);
}

// The power of two is made as a number of type M.
template <class M, class To, class From>
void expectRounded(YrkStatus convert(const From*, To*, int, YrkRoundMode, int), NaNs<To> nan, int least = -2000,
                   int most = 2000)
{
    // 7 and -1 are expected to act as 2 does: whatever isn't 0 or 1 rounds halves away from zero.
    for (int mode : {0, 1, 2, 7, -1}) {
        // The factors sit on both sides of where a power stops being representable: 2^-149 is the
        // smallest float and 2^-150 becomes 0, 2^127 is finite and 2^128 isn't. 1074, 1075, -1023
        // and -1024 do the same for double.
        for (int sf : {0, 1, -3, 16, 126, 127, 149, 150, -127, -128, 1074, 1075, -1023, -1024, INT32_MAX, INT32_MIN}) {
            SCOPED_TRACE(testing::Message() << "mode " << mode << ", factor " << sf);
            // Clamping comes before the negation, as -INT32_MIN doesn't fit an int. The default
            // bounds lie beyond both types, so the power can still become 0 or infinite; narrower
            // bounds prevent that.
            const From power = std::ldexp(M(1), -std::clamp(sf, least, most));
            expectElementwise<To>(
                with(convert, mode, sf), [=](From x) { return rounded(x, power, mode, nan); }, samples<From>());
        }
    }
}

TEST(Convert, RoundsFloatingPoint)
{
    expectRounded<float, int8_t, float>(yrksConvert_32f8s_Sfs, {0, 127, 127});
    expectRounded<float, uint8_t, float>(yrksConvert_32f8u_Sfs, {0, 255, 255});
    expectRounded<float, int16_t, float>(yrksConvert_32f16s_Sfs, {0, 32767, 32767});
    expectRounded<float, uint16_t, float>(yrksConvert_32f16u_Sfs, {0, 0, 0});
    expectRounded<float, int32_t, float>(yrksConvert_32f32s_Sfs, {0, INT32_MAX, INT32_MIN});
    // Here the factor is limited, so 1075 acts as 1022 and -1024 as -1008, and the power is
    // neither 0 nor infinite.
    expectRounded<double, int16_t, double>(yrksConvert_64f16s_Sfs, {32767, 32767, 32767}, -1008, 1022);
    // The samples are doubles but the power is a float: factor 150 gives 0, although a double
    // could hold 2^-150.
    expectRounded<float, int32_t, double>(yrksConvert_64f32s_Sfs, {0, INT32_MAX, INT32_MAX});
    // A NaN gives INT64_MIN, while an infinity times 0 gives 0 through the eight-byte case of
    // rounded().
    expectRounded<double, int64_t, double>(yrksConvert_64f64s_Sfs, {INT64_MIN, INT64_MIN, INT64_MIN});
}

template <class D, class S>
void expectValuesKept(YrkStatus convert(const S*, D*, int))
{
    std::vector<S> numbers = edges<S>();
    // 2^24 + 1 is the first whole number that a float can't hold, and 2^53 + 1 the first for a
    // double, so these show how the conversion rounds. In narrower types the casts wrap to
    // harmless values such as 0, 1 and -1.
    for (S x : {S(1 << 24), S((1 << 24) + 1), S((1ll << 53) + 1), S((1ll << 53) - 1)}) numbers.push_back(x);
    expectElementwise<D>(
        convert, [](S x) { return D(x); }, numbers);
}

TEST(Convert, KeepsValuesInOtherTypes)
{
    expectValuesKept(yrksConvert_8s16s);
    expectValuesKept(yrksConvert_16s32s);
    expectValuesKept(yrksConvert_8u32f);
    expectValuesKept(yrksConvert_8s32f);
    expectValuesKept(yrksConvert_16s32f);
    expectValuesKept(yrksConvert_16u32f);
    expectValuesKept(yrksConvert_32s32f);
    expectValuesKept(yrksConvert_32s64f);
    expectValuesKept(yrksConvert_64s64f);
    expectValuesKept(yrksConvert_32f64f);
    // A plain cast like the one in expectValuesKept would wrap 65536 to 0, so this narrowing
    // conversion gets its expectation from scaledExactly.
    expectElementwise<int16_t>(
        yrksConvert_32s16s, [](int32_t x) { return scaledExactly<int16_t>(x, 0); }, edges<int32_t>());

    // Beyond the range lies the largest number, and so does what isn't one.
    const float largest = std::numeric_limits<float>::max();
    const auto narrowed = [=](double x) {
        // The comparisons are made in double, before the cast, because a double beyond the range
        // of float can't be cast. A NaN of either sign gives the positive bound.
        return std::isnan(x) || x > largest ? largest : x < -largest ? -largest : float(x);
    };
    expectElementwise<float>(yrksConvert_64f32f, narrowed, samples<double>());

    // The bound itself is a little less, which shows toward zero.
    const double huge = 1e300;
    float bound = 0;
    // Declared after the elementwise checks, so that those still run in the usual rounding.
    const Under control(towardZero);
    EXPECT_EQ(yrksConvert_64f32f(&huge, &bound, 1), yrkStsOk);
    // This is the float just below the largest one, 0x1.fffffep127.
    EXPECT_EQ(bound, 0x1.fffffcp127f);
}

// x * 2^-scaleFactor in a rounding mode.
template <class To>
To rounded(__int128 x, int scaleFactor, int mode)
{
    // Without a shift to the right nothing is lost, so the mode doesn't matter; mode 1 is what
    // scaledExactly does by itself.
    if (scaleFactor <= 0 || mode == 1) return scaledExactly<To>(x, scaleFactor);
    // 100 is far more than the 64 bits of the widest input, so larger factors give the same, and 1
    // << 99 still fits the 128 bits.
    const int shift = std::min(scaleFactor, 100);
    // Working on the magnitude makes the shift cut toward zero for both signs, where shifting a
    // negative number would round down. For x = -5 and factor 1, mode 0 gives 5 >> 1 = 2 and so
    // -2; mode 2 gives (5 + 1) >> 1 = 3 and so -3.
    const __int128 magnitude = (x < 0 ? -x : x) + (mode == 0 ? 0 : __int128(1) << (shift - 1));
    return scaledExactly<To>(x < 0 ? -(magnitude >> shift) : magnitude >> shift, 0);
}

// The ends of the type, and what lies half way between two results, or next to it.
template <class T>
std::vector<T> halves(int scaleFactor)
{
    std::vector<T> numbers = edges<T>();
    // An odd multiple of 2^(scaleFactor - 1) is a tie after scaling. For factor 3 the shift is 2,
    // and 4, 12 and 20 become 0.5, 1.5 and 2.5. The upper limit keeps 5 << shift within T: 5 *
    // 2^12 = 20480 for int16_t.
    const int shift = std::clamp(scaleFactor - 1, 0, int(sizeof(T)) * 8 - 4);
    // In unsigned types the negative ones wrap round and give numbers near the top of the range.
    for (T odd : {1, 3, 5, -1, -3, -5}) {
        for (int next : {-1, 0, 1}) numbers.push_back(T(odd * (T(1) << shift) + next));
    }
    return numbers;
}

TEST(Convert, ScalesIntegersIntoNarrowerOnes)
{
    for (int sf : {0, 1, 2, 15, 16, 17, 18, 31, 32, 33, 62, 63, 64, INT32_MAX, -1, -6, -7, -15, -16, -31, INT32_MIN}) {
        for (int mode : {0, 1, 2, 7, -1}) {
            SCOPED_TRACE(testing::Message() << "factor " << sf << ", mode " << mode);
            const auto to_8s = [=](int16_t x) { return rounded<int8_t>(x, sf, mode); };
            // Factors above 63 are expected to act as 63. It shows at the lowest number: INT64_MIN
            // with factor 64 gives -1, although -0.5 cut toward zero would be 0.
            const auto to_32s = [=](int64_t x) { return rounded<int32_t>(x, std::min(sf, 63), mode); };
            expectElementwise<int8_t>(with(yrksConvert_16s8s_Sfs, mode, sf), to_8s, halves<int16_t>(sf));
            expectElementwise<int32_t>(with(yrksConvert_64s32s_Sfs, mode, sf), to_32s, halves<int64_t>(sf));
        }
        // This function takes no mode and rounds ties to even, hence the fixed 1. Its factor stops
        // at 31 in the same way.
        const auto to_16s = [=](int32_t x) { return rounded<int16_t>(x, std::min(sf, 31), 1); };
        expectElementwise<int16_t>(with(yrksConvert_32s16s_Sfs, sf), to_16s, halves<int32_t>(sf));
    }
}

// The factor stays where every product is a normal number.
template <class D, class S>
void expectPower(YrkStatus convert(const S*, D*, int, int), int least, int most)
{
    // One step past either bound must give what the bound itself gives, and so must the ends of
    // int.
    for (int sf : {0, 1, -3, most, most + 1, least, least - 1, INT32_MAX, INT32_MIN}) {
        SCOPED_TRACE(sf);
        // The number is rounded once, when it becomes a D. Multiplying by the power is then exact,
        // because the bounds keep the product normal.
        const auto scaled = [=](S x) { return std::ldexp(D(x), -std::clamp(sf, least, most)); };
        expectElementwise<D>(with(convert, sf), scaled, edges<S>());
    }
}

TEST(Convert, ScalesIntegersIntoFloatingPoint)
{
    // The upper bound keeps 1 * 2^-126 normal, and the lower one keeps the largest magnitude
    // finite: 2^15 * 2^112 = 2^127. For 32-bit integers it is 2^31 * 2^96, and with doubles 2^15 *
    // 2^1008 and 2^31 * 2^992, both 2^1023.
    expectPower(yrksConvert_16s32f_Sfs, -112, 126);
    expectPower(yrksConvert_16s64f_Sfs, -1008, 1022);
    expectPower(yrksConvert_32s32f_Sfs, -96, 126);
    expectPower(yrksConvert_32s64f_Sfs, -992, 1022);
}

double valueOf(Yrk16f half)
{
    const int exponent = half >> 10 & 31, fraction = half & 1023;
    // A normal half has an implied leading 1024 above its ten fraction bits: 0x3C00 has exponent
    // 15 and fraction 0, so it is 1024 * 2^-10 = 1. With exponent 0 there is no such bit and the
    // step stays 2^-24. A double holds each of these exactly.
    const double magnitude = exponent == 31 ? (fraction ? NAN : INFINITY)
                             : exponent     ? std::ldexp(1024 + fraction, exponent - 25)
                                            : std::ldexp(fraction, -24);
    return half & 0x8000 ? -magnitude : magnitude;
}

// The fields of the single x * 2^-112 are those of the half but for 13 bits, which are rounded away. Toward zero the
// result is the largest half that isn't above |x|.
Yrk16f halfOf(float x, int mode)
{
    const float magnitude = std::abs(x);
    const int sign = std::signbit(x) ? 0x8000 : 0;
    const auto bits = [](float v) { return std::bit_cast<uint32_t>(v); };
    // Mode 1 drops the payload. The others set the quiet bit and keep the next nine bits below it:
    // 0x7FD55555 becomes 0x7EAA.
    if (std::isnan(x)) return sign | (mode == 1 ? 0x7FFF : 0x7E00 | (bits(x) >> 13 & 0x1FF));
    if (mode == 1) {
        // Multiplying by 2^-112 moves the exponent from the bias 127 to 15. The limit of 65536
        // lets everything above it, infinity included, end as 0x7C00. Small numbers become
        // denormal singles here, so this needs a processor state that keeps denormals.
        const uint32_t fields = bits(std::min(magnitude, 65536.0f) * 0x1p-112f);
        // Adding 0xFFF carries only if the 13 dropped bits exceed a half, and the last kept bit
        // adds the 1 that a tie needs to go to even. Dropped bits of 0x1000 carry after an odd
        // result and not after an even one. The carry may run into the exponent: 65520 turns
        // 0x7BFF into 0x7C00.
        return sign | (fields + 0xFFF + (fields >> 13 & 1)) >> 13;
    }
    if (std::isinf(x)) return sign | 0x7C00;
    int half = 0;
    // Greater patterns are greater numbers, so trying the bits from the highest down finds the
    // largest half that fits. Staying below 0x7C00 makes 1e5 end at 0x7BFF, which is 65504, and
    // not at infinity.
    for (int bit = 1 << 14; bit > 0; bit >>= 1) {
        if ((half | bit) < 0x7C00 && valueOf(half | bit) <= magnitude) half |= bit;
    }
    return sign | half;
}

TEST(Convert, RoundsToHalfPrecision)
{
    // Every half, what lies half way to the next, and its neighbours.
    std::vector<float> numbers = samples<float>();
    for (uint32_t nan : {0x7FFFFFFFu, 0xFFFFFFFFu, 0x7FD55555u}) numbers.push_back(std::bit_cast<float>(nan));
    for (int half = 0; half < 0x7C00; ++half) {
        // The sum of two neighbouring halves fits a float, so the middle is exact. After the last
        // finite half comes the pattern of infinity, hence the fixed 65520, half way from 65504 to
        // 65536.
        const float x = valueOf(half), middle = half < 0x7BFF ? (x + valueOf(half + 1)) / 2 : 65520;
        for (float y : {x, std::nextafter(middle, 0.0f), middle, std::nextafter(middle, INFINITY)}) {
            // Alternating signs cover both without doubling the vector.
            numbers.push_back(half % 2 ? -y : y);
        }
    }
    std::vector<int16_t> integers;
    for (int i = INT16_MIN; i <= INT16_MAX; ++i) integers.push_back(i);
    // Mode 2 is missing because these functions refuse it. 3 and -1 are expected to cut toward
    // zero, as halfOf does for all modes but 1.
    for (int mode : {0, 1, 3, -1}) {
        SCOPED_TRACE(mode);
        const auto expected = [=](float x) { return halfOf(x, mode); };
        expectElementwise<Yrk16f>(with(yrksConvert_32f16f, mode), expected, numbers);
        // A float holds every int16_t exactly, so halfOf serves as the expectation here too.
        expectElementwise<Yrk16f>(with(yrksConvert_16s16f, mode), expected, integers);

        // A single call over the whole vector as well, compared by bit patterns, so that signs of
        // zero and NaN payloads count.
        std::vector<Yrk16f> halves(numbers.size());
        ASSERT_EQ(yrksConvert_32f16f(numbers.data(), halves.data(), numbers.size(), mode), yrkStsOk);
        for (std::size_t i = 0; i < halves.size(); ++i) ASSERT_EQ(halves[i], expected(numbers[i])) << numbers[i];
        ASSERT_EQ(yrksConvert_16s16f(integers.data(), halves.data(), integers.size(), mode), yrkStsOk);
        for (std::size_t i = 0; i < integers.size(); ++i) ASSERT_EQ(halves[i], expected(integers[i])) << integers[i];
    }
}

TEST(Convert, ReadsHalfPrecision)
{
    std::vector<Yrk16f> halves;
    // 7919 is odd, so multiplying by it modulo 2^16 hits each pattern exactly once.
    for (int half = 0; half <= 0xFFFF; ++half) halves.push_back(half * 7919); // every half, in no order
    std::vector<float> singles(halves.size());
    expectElementwise<float>(yrksConvert_16f32f, valueOf, halves);
    ASSERT_EQ(yrksConvert_16f32f(halves.data(), singles.data(), halves.size()), yrkStsOk);
    // NaNs differ from themselves under ==, so the singles go through same().
    for (std::size_t i = 0; i < halves.size(); ++i)
        ASSERT_TRUE(same(singles[i], float(valueOf(halves[i])))) << halves[i];

    std::vector<int16_t> integers(halves.size());
    for (int mode : {0, 1, 3}) {
        for (int sf : {0, 1, 2, 16, 17, 200, -14, -15, -24, -40, INT32_MAX, INT32_MIN}) {
            SCOPED_TRACE(testing::Message() << "mode " << mode << ", factor " << sf);
            const auto expected = [=](Yrk16f half) -> int16_t {
                // Beyond 99 either way the result no longer changes: 65504 * 2^-99 is far below a
                // half, and even 2^-24 * 2^99 is far out of range. The clamp also allows negating
                // INT32_MIN.
                const double x = std::ldexp(valueOf(half), -std::clamp(sf, -99, 99));
                // Must precede the clamp, which can't bring a NaN into the range of the integer.
                if (std::isnan(x)) return 0;
                return std::clamp(mode == 1 ? std::nearbyint(x) : std::trunc(x), -32768.0, 32767.0);
            };
            expectElementwise<int16_t>(with(yrksConvert_16f16s_Sfs, mode, sf), expected, halves);
            ASSERT_EQ(yrksConvert_16f16s_Sfs(halves.data(), integers.data(), halves.size(), mode, sf), yrkStsOk);
            for (std::size_t i = 0; i < halves.size(); ++i) ASSERT_EQ(integers[i], expected(halves[i])) << halves[i];
        }
    }
}

TEST(Convert, OffersNoHalvesAwayFromZeroInHalfPrecision)
{
    Yrk16f half = 0;
    int16_t integer = 0;
    float single = 0;
    EXPECT_EQ(yrksConvert_32f16f(&single, &half, 1, yrkRoundHalfAway), yrkStsBadRoundMode);
    EXPECT_EQ(yrksConvert_16s16f(&integer, &half, 1, yrkRoundHalfAway), yrkStsBadRoundMode);
    EXPECT_EQ(yrksConvert_16f16s_Sfs(&half, &integer, 1, yrkRoundHalfAway, 0), yrkStsBadRoundMode);
    // Of several bad arguments the pointer is reported first, then the length, then the mode: here
    // the length wins over the mode, and in the next call the pointer over both.
    EXPECT_EQ(yrksConvert_16f16s_Sfs(&half, &integer, 0, yrkRoundHalfAway, 0), yrkStsBadLength);
    EXPECT_EQ(yrksConvert_32f16f(nullptr, &half, 0, yrkRoundHalfAway), yrkStsNullPointer);
}

// A packed sample, and the same as the number that it holds.
struct Packed {
    // The lowest byte comes first.
    uint8_t bytes[3];
};
// Keeps the low 24 bits only, so callers have to clip beforehand: 8388608 would read back as
// -8388608.
Packed packed(int64_t value) { return {uint8_t(value), uint8_t(value >> 8), uint8_t(value >> 16)}; }
int32_t unsignedOf(Packed p) { return p.bytes[0] | p.bytes[1] << 8 | p.bytes[2] << 16; }
// Extends the sign from bit 23: 0xFFFFFF becomes 0x7FFFFF - 0x800000 = -1, and 0x7FFFFF comes back
// unchanged.
int32_t signedOf(Packed p) { return (unsignedOf(p) ^ 0x800000) - 0x800000; }

std::string show(Packed p) { return std::to_string(unsignedOf(p)); }

// The functions take bytes.
auto onBytes(auto convert, auto... last)
{
    return [=](const auto* src, auto* dst, int len) {
        // The destination type tells packing from unpacking. The branch has to be discarded at
        // compile time, as its call wouldn't compile for the other direction. Only packing passes
        // on the extra arguments, and len counts samples, not bytes.
        if constexpr (std::is_same_v<decltype(dst), Packed*>) return convert(src, (uint8_t*)dst, len, last...);
        else return convert((const uint8_t*)src, dst, len);
    };
}

TEST(Convert, UnpacksThreeBytes)
{
    std::vector<Packed> samples;
    for (int value : {0, 1, 255, 256, 0x123456, 0x7FFFFF, 0x800000, 0x800001, 0xFEDCBA, 0xFFFFFF}) {
        samples.push_back(packed(value));
    }
    expectElementwise<int32_t>(onBytes(yrksConvert_24s32s), signedOf, samples);
    expectElementwise<uint32_t>(onBytes(yrksConvert_24u32u), unsignedOf, samples);
    // 24 bits fit the significand of a float, so these conversions are exact.
    expectElementwise<float>(onBytes(yrksConvert_24s32f), signedOf, samples);
    expectElementwise<float>(onBytes(yrksConvert_24u32f), unsignedOf, samples);
}

TEST(Convert, PacksIntoThreeBytes)
{
    // Works for integers and floating-point numbers, infinities included, but a NaN fails both
    // comparisons and must be replaced before.
    const auto signedRange = [](auto x) { return packed(x > 8388607 ? 8388607 : x < -8388608 ? -8388608 : x); };
    const auto unsignedRange = [](auto x) { return packed(x > 16777215 ? 16777215 : x < 0 ? 0 : x); };
    for (int sf : {0, 1, 2, 8, 9, 30, 31, 32, INT32_MAX, -1, -8, -23, -24, -31, INT32_MIN}) {
        SCOPED_TRACE(sf);
        // 64 bits hold any 32-bit number times 2^31, so the clipping to 24 bits is left to the
        // ranges above.
        const auto scaled = [=](__int128 x) { return scaledExactly<int64_t>(x, std::min(sf, 31)); };
        expectElementwise<Packed>(
            onBytes(yrksConvert_32s24s_Sfs, sf), [=](int32_t x) { return signedRange(scaled(x)); },
            halves<int32_t>(sf));
        expectElementwise<Packed>(
            onBytes(yrksConvert_32u24u_Sfs, sf), [=](uint32_t x) { return unsignedRange(scaled(x)); },
            halves<uint32_t>(sf));
    }
    for (int sf : {0, 1, 8, -3, 126, 127, 128, INT32_MAX, -127, -128, INT32_MIN}) {
        SCOPED_TRACE(sf);
        // Limited to 127 both ways, the power is never 0 or infinite, so zeros and infinities
        // can't become NaN in the product.
        const float power = std::ldexp(1.0f, -std::clamp(sf, -127, 127));
        const auto nearest = [=](float x, double none) { return std::isnan(x) ? none : std::nearbyint(x * power); };
        expectElementwise<Packed>(
            onBytes(yrksConvert_32f24s_Sfs, sf), [=](float x) { return signedRange(nearest(x, -8388608)); },
            samples<float>());
        expectElementwise<Packed>(
            onBytes(yrksConvert_32f24u_Sfs, sf), [=](float x) { return unsignedRange(nearest(x, 0)); },
            samples<float>());
    }
}

// Sixteen samples with ties, a NaN, an infinity and numbers out of every range.
template <class T>
const T awkward[16] = {0,      0.5,  1.5,   2.5,  -2.5,  2.7, -2.7,     126.5,
                       -126.5, 1e10, -1e10, 1e30, -1e30, NAN, INFINITY, -0.75};

TEST(Convert, DependsOnNoSettingOfTheProcessor)
{
    const float* f = awkward<float>;
    const double* d = awkward<double>;
    const int64_t whole[16] = {0, 1, -1, int64_t(1) << 40};
    // The conversion to float below gets a length of 10 and so stops before the two denormals.
    const Yrk16f halves[16] = {0,      0x8000, 0x3800, 0x3E00, 0x4100, 0xC100,
                               0x7C00, 0xFC00, 0x7E00, 0x7BFF, 0x0001, 0x0201}; // the last two are denormal
    using Bytes = std::array<uint8_t, 128>;
    // The order matters: the loop below checks the invalid flag for the first six only. Entries
    // that ignore the mode simply run twice alike. 128 bytes hold sixteen of the widest results.
    const std::function<void(void*, int)> conversions[] = {
        [=](void* dst, int mode) { yrksConvert_32f8s_Sfs(f, (int8_t*)dst, 16, mode, 0); },
        [=](void* dst, int mode) { yrksConvert_32f8u_Sfs(f, (uint8_t*)dst, 16, mode, 0); },
        [=](void* dst, int mode) { yrksConvert_32f16s_Sfs(f, (int16_t*)dst, 16, mode, 0); },
        [=](void* dst, int mode) { yrksConvert_32f16u_Sfs(f, (uint16_t*)dst, 16, mode, 0); },
        [=](void* dst, int mode) { yrksConvert_32f32s_Sfs(f, (int32_t*)dst, 16, mode, 0); },
        [=](void* dst, int mode) { yrksConvert_64f32s_Sfs(d, (int32_t*)dst, 16, mode, 0); },
        [=](void* dst, int mode) { yrksConvert_64f16s_Sfs(d, (int16_t*)dst, 16, mode, 0); },
        [=](void* dst, int mode) { yrksConvert_64f64s_Sfs(d, (int64_t*)dst, 16, mode, 0); },
        [=](void* dst, int) { yrksConvert_32f32s_Sfs(f, (int32_t*)dst, 16, yrkRoundHalfAway, 0); },
        [=](void* dst, int mode) { yrksConvert_32f16f(f, (Yrk16f*)dst, 16, mode); },
        [=](void* dst, int mode) { yrksConvert_16f16s_Sfs(halves, (int16_t*)dst, 16, mode, -14); },
        [=](void* dst, int) { yrksConvert_16f32f(halves, (float*)dst, 10); },
        [=](void* dst, int) { yrksConvert_64s64f(whole, (double*)dst, 16); },
        [=](void* dst, int) { yrksConvert_32f24s_Sfs(f, (uint8_t*)dst, 16, 0); },
        [=](void* dst, int) { yrksConvert_32f24u_Sfs(f, (uint8_t*)dst, 16, 0); },
    };
    // 0x1F80 masks all exceptions, rounds to nearest and has no flag set. The low six bits, 0x3F,
    // are the flags, which stay set until they are cleared.
    const unsigned callers = _mm_getcsr(), flags = 0x3F, invalid = 1, nearest = 0x1F80;
    for (std::size_t i = 0; i < std::size(conversions); ++i) {
        for (int mode : {0, 1}) {
            Bytes expected{};
            conversions[i](expected.data(), mode);
            // The four roundings, then flush-to-zero with denormals-are-zero.
            for (unsigned word : {nearest, nearest | 0x2000, nearest | 0x4000, nearest | 0x6000, nearest | 0x8040}) {
                SCOPED_TRACE(testing::Message() << "conversion " << i << ", mode " << mode << ", word " << word);
                Bytes results{};
                _mm_setcsr(word);
                conversions[i](results.data(), mode);
                const unsigned after = _mm_getcsr();
                // The caller's word returns before the checks, so that the test framework doesn't
                // run under the altered one.
                _mm_setcsr(callers);
                EXPECT_EQ(results, expected);
                // Flags may be added, but rounding, masks and denormal handling must be as they
                // were set.
                EXPECT_EQ(after & ~flags, word);
                if (i < 6) {
                    EXPECT_EQ(after & invalid, 0u);
                }
            }
        }
    }
}

TEST(Convert, LeavesFlagsOnlyWhereItRoundsAsTheCallerDoes)
{
    const unsigned invalid = 1, inexact = 0x20;
    const auto flags = [](unsigned control, auto convert, auto number, auto result, auto... last) {
        const Under word(control);
        EXPECT_EQ(convert(&number, &result, 1, last...), yrkStsOk);
        // The flags are read while word is still in scope.
        return _mm_getcsr() & 0x3F;
    };
    EXPECT_EQ(flags(toNearest, yrksConvert_32f16s_Sfs, 2.7f, int16_t(), 1, 0), inexact);
    // The product with 2^-127 is tiny and may raise other flags too, so only inexact is looked at.
    EXPECT_EQ(flags(toNearest, yrksConvert_32f16s_Sfs, 2.7f, int16_t(), 1, 127) & inexact, inexact);
    // The caller rounds up but the mode asks for nearest, so not even the inexact flag of 2.7 may
    // show.
    EXPECT_EQ(flags(up, yrksConvert_32f16s_Sfs, 2.7f, int16_t(), 1, 0), 0u);
    EXPECT_EQ(flags(toNearest, yrksConvert_32f32s_Sfs, 2.7f, int32_t(), 2, 0), 0u);
    EXPECT_EQ(flags(towardZero, yrksConvert_32f32s_Sfs, 2.7f, int32_t(), 0, 0), inexact);
    EXPECT_EQ(flags(toNearest, yrksConvert_32f16f, 1e-7f, Yrk16f(), 1), inexact);
    EXPECT_EQ(flags(noDenormals, yrksConvert_32f16f, 1e-7f, Yrk16f(), 1), 0u);
    EXPECT_EQ(flags(toNearest, yrksConvert_32f16f, NAN, Yrk16f(), 0), 0u);

    // Zero times infinity is the conversion's own affair: a caller's flag stays as it was.
    for (int mode : {0, 1, 2}) {
        SCOPED_TRACE(mode);
        // As floats, 2^128 is infinite and 2^-150 is 0, so each of these products is 0 times
        // infinity.
        EXPECT_EQ(flags(toNearest, yrksConvert_32f16s_Sfs, 0.0f, int16_t(), mode, -128), 0u);
        EXPECT_EQ(flags(toNearest, yrksConvert_32f8u_Sfs, INFINITY, uint8_t(), mode, 150), 0u);
        EXPECT_EQ(flags(toNearest, yrksConvert_64f32s_Sfs, 0.0, int32_t(), mode, -128), 0u);
    }
    // Sets the flag inside the call, after the control word of flags() has taken effect.
    const auto afterInvalid = [=](auto... arguments) {
        _mm_setcsr(_mm_getcsr() | invalid);
        return yrksConvert_32f16s_Sfs(arguments...);
    };
    EXPECT_EQ(flags(toNearest, afterInvalid, 0.0f, int16_t(), 1, -128) & invalid, invalid);
}

TEST(Convert, TakesDenormalsForZerosOnlyInTheCallersRounding)
{
    const auto converted = [](unsigned rounding, int mode) {
        // Times 2^126 this is 0.75, which rounds to 1 in both modes used below; 0 means that the
        // denormal was read as zero.
        const float denormal = 0x1.8p-127f;
        int32_t result = 5;
        const Under word(rounding | noDenormals);
        EXPECT_EQ(yrksConvert_32f32s_Sfs(&denormal, &result, 1, mode, -126), yrkStsOk);
        return result;
    };
    // Nearest-even reads it as zero when the caller rounds to nearest, half-away when the caller
    // rounds toward zero. In the other two cases the denormal counts.
    EXPECT_EQ(converted(toNearest, yrkRoundNearestEven), 0);
    EXPECT_EQ(converted(down, yrkRoundNearestEven), 1);
    EXPECT_EQ(converted(towardZero, yrkRoundHalfAway), 0);
    EXPECT_EQ(converted(toNearest, yrkRoundHalfAway), 1);
}

TEST(Convert, SumsHalvesAsTheCallerRounds)
{
    const float belowHalf[] = {0.49999997f, -0.49999997f};
    const auto convert = [&](unsigned rounding, auto operation, auto results) {
        const Under control(rounding);
        operation(belowHalf, results.data(), 2, yrkRoundHalfAway, 0);
        return results;
    };
    using Shorts = std::array<int16_t, 2>;
    using Ints = std::array<int32_t, 2>;
    // 0.49999997f + 0.5f is 1 when rounded to nearest but stays below 1 toward zero, and int16_t
    // follows the caller. The int32_t results are 0 in both, as they don't depend on that sum.
    EXPECT_EQ(convert(toNearest, yrksConvert_32f16s_Sfs, Shorts()), (Shorts{1, -1}));
    EXPECT_EQ(convert(towardZero, yrksConvert_32f16s_Sfs, Shorts()), (Shorts{0, 0}));
    EXPECT_EQ(convert(toNearest, yrksConvert_32f32s_Sfs, Ints()), (Ints{0, 0}));
    EXPECT_EQ(convert(towardZero, yrksConvert_32f32s_Sfs, Ints()), (Ints{0, 0}));
}

// Powers that no number of the type is near are 0, and infinities times 0 are 0 or what they were.
TEST(Convert, LeavesNothingOfNumbersScaledFarDown)
{
    const double inf = std::numeric_limits<double>::infinity(), numbers[] = {1e50, inf};
    const float infinity = float(inf);
    for (unsigned control : {0u + toNearest, 0u + up, 0u + noDenormals}) {
        const Under word(control);
        int32_t int32 = 5;
        int64_t int64[2] = {5, 5};
        uint8_t int24[3] = {};
        // 1e50 * 2^-150 would be about 70000 in double, but the power is made as a float and is 0.
        EXPECT_EQ(yrksConvert_64f32s_Sfs(numbers, &int32, 1, yrkRoundNearestEven, 150), yrkStsOk);
        EXPECT_EQ(yrksConvert_64f64s_Sfs(numbers, int64, 2, yrkRoundNearestEven, 1075), yrkStsOk);
        EXPECT_EQ(yrksConvert_32f24s_Sfs(&infinity, int24, 1, 200), yrkStsOk);
        EXPECT_EQ(int32, 0);
        EXPECT_EQ(int64[0], 0);
        EXPECT_EQ(int64[1], 0);
        // The factor stops at 127 for this function, so infinity stays infinite and is clipped to
        // 0x7FFFFF, whose top byte is 0x7F. Without denormals the power 2^-127 may count as 0, so
        // that case is left open.
        EXPECT_TRUE(control == noDenormals || int24[2] == 0x7F);
    }
}

TEST(Convert, WritesLongVectorsOfWiderElements)
{
    // All numbers below 2^24 are exact as floats, so the results can be compared with i itself.
    // The odd length leaves a rest after any vector width.
    const int len = 1000003;
    std::vector<float> singles(len);
    std::vector<double> doubles(len);
    for (int i = 0; i < len; ++i) singles[i] = float(i);
    ASSERT_EQ(yrksConvert_32f64f(singles.data(), doubles.data(), len), yrkStsOk);
    for (int i = 0; i < len; ++i) ASSERT_EQ(doubles[i], i);
}

} // namespace
