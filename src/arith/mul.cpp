// Products of two vectors, and of a vector and a constant.
#include "yrks/arith.h"

#include <cmath>

#include "common/control_word.h"
#include "common/scale.h"
#include "common/sources.h"
#include "frame/block.h"

using namespace yrk;

namespace {

// Both factors are widened before they are multiplied, so nothing has to be saturated: the largest
// product, 255 * 255 = 65025, still fits 16 bits.
constexpr auto product_8u16u = [](auto a, auto b) { return piecewise(product, convert<u16>(a), convert<u16>(b)); };
// The rounding is that of the caller's control word. Unlike in mulC_32f16s, neither within_32s nor
// a set mode comes first, so the two may differ for the same factors.
constexpr auto product_32f16s = [](auto a, auto b) { return saturate<s16>(round(a * b)); };
// The integer product is exact, at most 2^30, and is rounded once, on its way to the 24
// significant bits of a float.
constexpr auto product_16s32f = [](auto a, auto b) { return convert<f32>(exactProduct(a, b)); };

// The arithmetic that is handed to scaled(). exact() keeps every bit of the product; clamped()
// brings it into the range of b's elements. So the second source has to have the type of the
// destination, or the struct needs a clamped() of its own.
struct Product {
    static auto exact(auto a, auto b) { return exactProduct(a, b); }
    static auto clamped(auto a, auto b) { return saturate<Element<decltype(b)>>(exact(a, b)); }
    // Only doubles hold these exactly. Here it is enough to know whether the upper half is 0.
    static Vec<u16> clamped(Vec<u16> a, Vec<u16> b)
    {
        // The comparison gives a mask of ones where the upper half is set, and OR turns the low
        // half into 65535. 300 * 300 = 90000 has the upper half 1 and becomes 65535; 200 * 300 =
        // 60000 has 0 there and stays as it is.
        return a * b | (Vec<u16>)((Vec<u16>)_mm_mulhi_epu16((__m128i)a, (__m128i)b) != 0);
    }
};

// The products go down to 65535 * -32768 = -2147450880, which is only 32768 from the end of 32
// bits. That leaves hardly any room to add something for rounding before a shift.
struct Product_16u16s : Product {
    static constexpr bool exactFillsItsType = true;
};

// The destination has 32 bits here, though b has 16. The inherited clamped() would cut the
// products to 16 bits; this one hides it and passes them on whole, since they are at most 2^30.
struct Product_16s32s : Product {
    static auto clamped(auto a, auto b) { return exact(a, b); }
};

// Each part is a sum or difference of two products, so it needs one bit more than a single
// product. With 16-bit parts that are all -32768, the imaginary part is 2 * 2^30 = 2^31.
struct ComplexProduct {
    static constexpr bool exactFillsItsType = true;
    static auto exact(auto a, auto b) { return exactComplexProduct(a, b); }
    static auto clamped(auto a, auto b) { return saturate<Element<decltype(b)>>(exact(a, b)); }
};

// A real 1 keeps the bits of every element and a real 0 clears them, those of infinities and NaN included.
template <class T>
YrkStatus times(T val, int len, T* dst, const T* src)
{
    if (val == 1) return copyVector(len, dst, src);
    // -0.0 also equals 0 and comes here, so the results are zeros without a sign. A NaN equals
    // neither constant and goes on to the multiplication.
    if (val == 0) return zeroVector(len, dst, src);
    return elementwise(product, len, dst, src, constant(val));
}

// In double precision: beyond 53 bits the product is rounded before it is scaled.
YrkStatus mul_32s(const s32* a, const s32* b, s32* dst, int len, int scaleFactor)
{
    // The limits change no result. Products are at most 2^62, so 2^-64 leaves at most a quarter,
    // which rounds to 0; and 2^32 takes even a product of 1 out of range. They also keep the
    // negation from overflowing for the smallest int.
    const f64 factor = powerOfTwo_64f(-std::clamp(scaleFactor, -32, 64));
    const auto multiply = [=](auto x, auto y) {
        return saturate<s32>(roundEven(convert<f64>(x) * convert<f64>(y) * factor));
    };
    // roundEven() settles only the last step. The product of the two doubles is rounded by the
    // control word when it needs more than 53 bits, so that has to be set to nearest as well.
    return underRounding(roundToNearest, [=] { return elementwise(multiply, len, dst, a, b); });
}

// The low 32 bits of the shifted product, not rounded. Factors that leave none of them act as everywhere else.
YrkStatus mulLow_32s(const s32* a, const s32* b, s32* dst, int len, int scaleFactor)
{
    // This also keeps the shifts below defined: 32 bits can't be shifted left by 32, nor 64 bits
    // right by 64.
    if (scaleFactor < -31 || scaleFactor > 62) return scaled<Product>(scaleFactor, len, dst, a, b);
    // At most one of the two is not 0, so a single expression serves both directions.
    const int right = std::max(scaleFactor, 0), left = std::max(-scaleFactor, 0);
    // The product of two 32-bit factors fits s64. The right shift rounds down: -7 with factor 1
    // gives -4. Going through u32 drops the upper bits: 65536 * 65536 with factor 0 gives 0 and
    // not the largest number.
    return oneByOne([=](s64 x, s64 y) { return u32(x * y >> right) << left; }, len, dst, a, b);
}

// The 128-bit product is exact, at most 2^126. The scale factor may be far beyond 64: divC_64s in
// div_integer.cpp passes up to 189, and mulC_64f64s passes anything that an int holds.
YrkStatus mulC_64s(s64 val, s64* srcDst, int len, int scaleFactor)
{
    return scaled_64s([=](s64 x) { return __int128(x) * val; }, scaleFactor, len, srcDst, srcDst);
}

// The constant as an integer times a power of two, which goes into the scale factor.
YrkStatus mulC_64f64s(f64 val, s64* srcDst, int len, int scaleFactor)
{
    // The two shifts clear the sign and the exponent and leave the 52 stored bits of the fraction.
    const u64 bits = std::bit_cast<u64>(val), fraction = bits << 12 >> 12;
    const int exponent = bits >> 52 & 0x7FF;
    // Shifting out the sign lets both signs match. This one NaN sets every element to the smallest
    // number, zeros included; other NaNs go on below as a large negative mantissa, with which a
    // zero stays 0.
    const bool isNanOfOnes = bits << 1 == ~u64(1);
    if (isNanOfOnes) return oneByOne([](s64) { return INT64_MIN; }, len, srcDst, srcDst);
    // Infinity becomes 1 or -1 with the strongest scaling up, whatever the caller's factor: zeros
    // stay 0 and the rest leaves the range on the side of its sign.
    if (std::isinf(val)) return mulC_64s(val > 0 ? 1 : -1, srcDst, len, INT32_MIN);
    // Normal numbers have a leading 1 that isn't stored; denormal ones have none and share the
    // power of two of exponent 1, hence the max() below.
    const s64 mantissa = exponent ? fraction | u64(1) << 52 : fraction;
    // The constant is mantissa * 2^(exponent - 1075). For 1.5 the exponent is 1023 and the
    // mantissa 3 * 2^51, so 52 is added to the scale factor: 3 * 2^51 / 2^52 = 1.5. The sum is
    // formed in 64 bits because a scale factor near the ends of int would overflow.
    const s64 sum = s64(scaleFactor) + 1075 - std::max(exponent, 1);
    // The sign itself: a comparison may take a denormal number for 0.
    return mulC_64s(std::signbit(val) || std::isnan(val) ? -mantissa : mantissa, srcDst, len,
                    int(std::clamp<s64>(sum, INT32_MIN, INT32_MAX)));
}

// What is not a number becomes the largest.
YrkStatus mulC_32f16s(const f32* src, f32 val, s16* dst, int len, int scaleFactor)
{
    // The limits keep the power of two a normal float, from 2^-126 to 2^127.
    const f32 scaledVal = val * powerOfTwo_32f(-std::clamp(scaleFactor, -127, 126));
    const auto multiply = [=](Vec<f32> x) {
        // The scaled constant may be infinite: zeros stay zeros all the same.
        const Vec<f32> factor = x == 0 ? broadcast<Vec<f32>>(val) : broadcast<Vec<f32>>(scaledVal);
        // The limit has to come before the rounding: a float beyond 32 bits converts to -2^31,
        // which would make -32768 of 3e9 instead of 32767.
        return saturate<s16>(round(within_32s(x * factor)));
    };
    // round() follows the control word, so the mode is set around the whole loop: 2.5 becomes 2
    // whatever the caller has set.
    return underRounding(roundToNearest, [=] { return elementwise(multiply, len, dst, src); });
}

} // namespace

// clang-format off
YrkStatus yrksMul_32f(const f32* a, const f32* b, f32* dst, int len)       { return elementwise(product, len, dst, a, b); }
YrkStatus yrksMul_32f_I(const f32* src, f32* srcDst, int len)              { return elementwise(product, len, srcDst, src, srcDst); }
YrkStatus yrksMul_64f(const f64* a, const f64* b, f64* dst, int len)       { return elementwise(product, len, dst, a, b); }
YrkStatus yrksMul_64f_I(const f64* src, f64* srcDst, int len)              { return elementwise(product, len, srcDst, src, srcDst); }
YrkStatus yrksMul_32fc(const f32c* a, const f32c* b, f32c* dst, int len)   { return elementwise(complexProduct, len, dst, a, b); }
YrkStatus yrksMul_32fc_I(const f32c* src, f32c* srcDst, int len)           { return elementwise(complexProduct, len, srcDst, src, srcDst); }
YrkStatus yrksMul_64fc(const f64c* a, const f64c* b, f64c* dst, int len)   { return elementwise(complexProduct, len, dst, a, b); }
YrkStatus yrksMul_64fc_I(const f64c* src, f64c* srcDst, int len)           { return elementwise(complexProduct, len, srcDst, src, srcDst); }
// Each real factor is used for the real and the imaginary part, so the plain product is enough: 2
// * (3, 4) = (6, 8).
YrkStatus yrksMul_32f32fc(const f32* a, const f32c* b, f32c* dst, int len) { return elementwise(product, len, dst, forBothParts(a), b); }
YrkStatus yrksMul_32f32fc_I(const f32* src, f32c* srcDst, int len)         { return elementwise(product, len, srcDst, forBothParts(src), srcDst); }

YrkStatus yrksMulC_32f(const f32* src, f32 val, f32* dst, int len)                { return times(val, len, dst, src); }
YrkStatus yrksMulC_32f_I(f32 val, f32* srcDst, int len)                           { return times(val, len, srcDst, srcDst); }
YrkStatus yrksMulC_64f(const f64* src, f64 val, f64* dst, int len)                { return times(val, len, dst, src); }
YrkStatus yrksMulC_64f_I(f64 val, f64* srcDst, int len)                           { return times(val, len, srcDst, srcDst); }
// Complex constants have no shortcuts for 1 and 0 as in times(); every element is multiplied.
YrkStatus yrksMulC_32fc(const f32c* src, f32c val, f32c* dst, int len)            { return elementwise(complexProduct, len, dst, src, constant(val)); }
YrkStatus yrksMulC_32fc_I(f32c val, f32c* srcDst, int len)                        { return elementwise(complexProduct, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksMulC_64fc(const f64c* src, f64c val, f64c* dst, int len)            { return elementwise(complexProduct, len, dst, src, constant(val)); }
YrkStatus yrksMulC_64fc_I(f64c val, f64c* srcDst, int len)                        { return elementwise(complexProduct, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksMulC_32f16s_Sfs(const f32* src, f32 val, s16* dst, int len, int sf) { return mulC_32f16s(src, val, dst, len, sf); }
YrkStatus yrksMulC_Low_32f16s(const f32* src, f32 val, s16* dst, int len)         { return elementwise(product_32f16s, len, dst, src, constant(val)); }

YrkStatus yrksMul_8u16u(const u8* a, const u8* b, u16* dst, int len)    { return elementwise(product_8u16u, len, dst, a, b); }
YrkStatus yrksMul_16s32f(const s16* a, const s16* b, f32* dst, int len) { return elementwise(product_16s32f, len, dst, a, b); }
// No scale factor means factor 0, not the low 16 bits: 300 * 300 gives 32767.
YrkStatus yrksMul_16s(const s16* a, const s16* b, s16* dst, int len)    { return scaled<Product>(0, len, dst, a, b); }
YrkStatus yrksMul_16s_I(const s16* src, s16* srcDst, int len)           { return scaled<Product>(0, len, srcDst, src, srcDst); }
YrkStatus yrksMulC_16s_I(s16 val, s16* srcDst, int len)                 { return scaled<Product>(0, len, srcDst, srcDst, constant(val)); }

YrkStatus yrksMul_8u_Sfs(const u8* a, const u8* b, u8* dst, int len, int sf)           { return scaled<Product>(sf, len, dst, a, b); }
YrkStatus yrksMul_16u_Sfs(const u16* a, const u16* b, u16* dst, int len, int sf)       { return scaled<Product>(sf, len, dst, a, b); }
YrkStatus yrksMul_16s_Sfs(const s16* a, const s16* b, s16* dst, int len, int sf)       { return scaled<Product>(sf, len, dst, a, b); }
// The signed vector has to be the second source, as clamped() takes its range from there.
YrkStatus yrksMul_16u16s_Sfs(const u16* a, const s16* b, s16* dst, int len, int sf)    { return scaled<Product_16u16s>(sf, len, dst, a, b); }
YrkStatus yrksMul_16s32s_Sfs(const s16* a, const s16* b, s32* dst, int len, int sf)    { return scaled<Product_16s32s>(sf, len, dst, a, b); }
YrkStatus yrksMul_16sc_Sfs(const s16c* a, const s16c* b, s16c* dst, int len, int sf)   { return scaled<ComplexProduct>(sf, len, dst, a, b); }
YrkStatus yrksMul_32sc_Sfs(const s32c* a, const s32c* b, s32c* dst, int len, int sf)   { return scaled<ComplexProduct>(sf, len, dst, a, b); }
YrkStatus yrksMul_32s32sc_Sfs(const s32* a, const s32c* b, s32c* dst, int len, int sf) { return scaled<Product>(sf, len, dst, forBothParts(a), b); }
YrkStatus yrksMul_32s_Sfs(const s32* a, const s32* b, s32* dst, int len, int sf)       { return mul_32s(a, b, dst, len, sf); }
YrkStatus yrksMul_Low_32s_Sfs(const s32* a, const s32* b, s32* dst, int len, int sf)   { return mulLow_32s(a, b, dst, len, sf); }
YrkStatus yrksMul_8u_ISfs(const u8* src, u8* srcDst, int len, int sf)                  { return scaled<Product>(sf, len, srcDst, src, srcDst); }
YrkStatus yrksMul_16u_ISfs(const u16* src, u16* srcDst, int len, int sf)               { return scaled<Product>(sf, len, srcDst, src, srcDst); }
YrkStatus yrksMul_16s_ISfs(const s16* src, s16* srcDst, int len, int sf)               { return scaled<Product>(sf, len, srcDst, src, srcDst); }
YrkStatus yrksMul_16sc_ISfs(const s16c* src, s16c* srcDst, int len, int sf)            { return scaled<ComplexProduct>(sf, len, srcDst, src, srcDst); }
YrkStatus yrksMul_32sc_ISfs(const s32c* src, s32c* srcDst, int len, int sf)            { return scaled<ComplexProduct>(sf, len, srcDst, src, srcDst); }
YrkStatus yrksMul_32s32sc_ISfs(const s32* src, s32c* srcDst, int len, int sf)          { return scaled<Product>(sf, len, srcDst, forBothParts(src), srcDst); }
YrkStatus yrksMul_32s_ISfs(const s32* src, s32* srcDst, int len, int sf)               { return mul_32s(src, srcDst, srcDst, len, sf); }

YrkStatus yrksMulC_8u_Sfs(const u8* src, u8 val, u8* dst, int len, int sf)         { return scaled<Product>(sf, len, dst, src, constant(val)); }
YrkStatus yrksMulC_16u_Sfs(const u16* src, u16 val, u16* dst, int len, int sf)     { return scaled<Product>(sf, len, dst, src, constant(val)); }
YrkStatus yrksMulC_16s_Sfs(const s16* src, s16 val, s16* dst, int len, int sf)     { return scaled<Product>(sf, len, dst, src, constant(val)); }
// These products are formed by Product::exact and not in doubles as in mul_32s, so a vector filled
// with val need not give the same results in yrksMul_32s_Sfs.
YrkStatus yrksMulC_32s_Sfs(const s32* src, s32 val, s32* dst, int len, int sf)     { return scaled<Product>(sf, len, dst, src, constant(val)); }
YrkStatus yrksMulC_16sc_Sfs(const s16c* src, s16c val, s16c* dst, int len, int sf) { return scaled<ComplexProduct>(sf, len, dst, src, constant(val)); }
YrkStatus yrksMulC_32sc_Sfs(const s32c* src, s32c val, s32c* dst, int len, int sf) { return scaled<ComplexProduct>(sf, len, dst, src, constant(val)); }
YrkStatus yrksMulC_8u_ISfs(u8 val, u8* srcDst, int len, int sf)                    { return scaled<Product>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksMulC_16u_ISfs(u16 val, u16* srcDst, int len, int sf)                 { return scaled<Product>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksMulC_16s_ISfs(s16 val, s16* srcDst, int len, int sf)                 { return scaled<Product>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksMulC_32s_ISfs(s32 val, s32* srcDst, int len, int sf)                 { return scaled<Product>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksMulC_16sc_ISfs(s16c val, s16c* srcDst, int len, int sf)              { return scaled<ComplexProduct>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksMulC_32sc_ISfs(s32c val, s32c* srcDst, int len, int sf)              { return scaled<ComplexProduct>(sf, len, srcDst, srcDst, constant(val)); }
// divC_64s divides through this function with a reciprocal of 63 bits, so a change to its rounding
// or range changes those quotients too.
YrkStatus yrksMulC_64s_ISfs(s64 val, s64* srcDst, int len, int sf)                 { return mulC_64s(val, srcDst, len, sf); }
YrkStatus yrksMulC_64f64s_ISfs(f64 val, s64* srcDst, int len, int sf)              { return mulC_64f64s(val, srcDst, len, sf); }
