// Quotients of integers times 2^-scaleFactor: of two vectors, of which the first one is the divisor, and of a vector
// and a constant. They are formed in floating point.
#include "yrks/arith.h"

#include <bit>

#include "div.h"

using namespace yrk;

namespace {

// --- Whole numbers ------------------------------------------------------------------------------------------------

// In the processor's current rounding mode.
constexpr auto asSet = [](auto v) { return round(within_32s(v)); };

// In a mode of its own: the processor's four in the order of its control word, and one that it hasn't.
struct Rounding {
    enum Mode { NearestEven, Down, Up, TowardZero, HalfAway } mode;

    template <class V>
    auto operator()(V v) const
    {
        switch (mode) {
        case NearestEven:
            return saturate<s32>(roundEven(v));
        case Down:
            return saturate<s32>(roundDown(v));
        case Up:
            return saturate<s32>(roundUp(v));
        case TowardZero:
            return saturate<s32>(v);
        case HalfAway:
            return saturate<s32>(v + (v < 0 ? broadcast<V>(-0.5) : broadcast<V>(0.5)));
        }
        __builtin_unreachable();
    }
};

constexpr Rounding nearestEven = {Rounding::NearestEven};

Rounding callersRounding()
{
    return {roundsToNearest() ? Rounding::NearestEven : Rounding::Mode((_mm_getcsr() & mxcsrRounding) >> 13)};
}

template <class T>
auto whole(auto rounding, auto v)
{
    return saturate<T>(piecewise([=](auto x) { return rounding(x); }, v));
}

// 2^-scaleFactor. Beyond the last factor that can leave more than a half it is 0, since not every rounding mode makes
// zeros of the rest.
f64 power(int scaleFactor, int last) { return scaleFactor > last ? 0 : powerOfTwo_64f(-std::max(scaleFactor, -100)); }

// --- Divisions ----------------------------------------------------------------------------------------------------

// A kernel of quotients that divide() forms in lanes of W. What it would divide by zero goes to the end of the range on
// its side, but for a zero.
template <class T, class W, int Run = 1>
auto quotients(auto rounding, auto divide)
{
    return warning<yrkWrnZeroDivisor, Run>([=](bool& zeroDivisor, auto a, auto b) {
        const auto zero = (decltype(b))(b == 0);
        // What is true is -1: zeros become ones.
        const auto result = whole<T>(rounding, piecewise(divide, convert<W>(a), convert<W>(b - zero)));
        if (!any(zero)) [[likely]]
            return result;
        zeroDivisor = true;
        if constexpr (inHalves<decltype(a)>) return b == 0 ? outermost(saturate<T>(a)) : result;
        else return b == 0 ? outermost(a) : result;
    });
}

template <class T, class... S>
YrkStatus div(f64 scale, auto rounding, int len, T* dst, S... src)
{
    // More than four threads pay only while all cores are idle: the last one to come holds up the call.
    constexpr int threads = std::is_same_v<decltype(rounding), Rounding> ? 4 : 2;
    const auto in = [=]<class W>(W) {
        const auto divide = [=](auto x, auto y) { return x * W(scale) / y; };
        return threaded(threads, forkFrom, quotients<T, W>(rounding, divide), len, dst, src...);
    };
    // Single precision tells a quotient from the half next to it, unless dividends of 16 bits are made much larger.
    if constexpr (sizeof(T) == 1) return in(f32());
    else return scale <= 16 ? in(f32()) : in(f64());
}

template <class T>
YrkStatus divRound(YrkRoundMode mode, int scaleFactor, int last, int len, T* dst, const T* a, const T* b)
{
    if (!isRoundMode(mode)) return refuse(yrkStsBadRoundMode, len, dst, a, b);
    constexpr Rounding::Mode modes[] = {Rounding::TowardZero, Rounding::NearestEven, Rounding::HalfAway};
    return div(power(scaleFactor, last), Rounding{modes[mode]}, len, dst, a, b);
}

// --- Quotients that are rounded twice -----------------------------------------------------------------------------

// A product with a reciprocal can be off in its last bit, which shows where it is rounded in one direction. So doubles
// and floats are formed to nearest, and the caller's rounding is for the result.
template <class Kernel>
auto toNearest(Kernel kernel)
{
    return [=](auto... vectors) { return inNearest([=] { return kernel(vectors...); }); };
}

YrkStatus div_32s(f64 scale, Rounding rounding, int len, s32* dst, const s32* a, const s32* b)
{
    const auto divide = [=](auto x, auto y) { return x * scale / y; };
    return threaded(2, forkFrom, toNearest(quotients<s32, f64>(rounding, divide)), len, dst, a, b);
}

// Groups of four that begin on a boundary of 8 bytes share two divisions.
YrkStatus div_32s16s(f64 scale, Rounding rounding, int len, s16* dst, const s32* a, const s16* b)
{
    const auto single = [=](auto x, auto y) { return x / y * scale; };
    const auto shared = [=](auto x, auto y) {
        const auto other = reversed<2>(y);
        return other * (scale / (y * other)) * x;
    };
    const auto kernel = [=](std::ptrdiff_t n, s16* dst, const s32* a, const s16* b) {
        const std::ptrdiff_t toBoundary = -(std::intptr_t(dst) / 2) & 3;
        return divideInGroups(quotients<s16, f64, 4>(rounding, shared), 4, quotients<s16, f64>(rounding, single),
                              toBoundary, n, dst, a, b);
    };
    return threaded(2, forkFrom, toNearest(kernel), len, dst, a, b);
}

// The exact sums of the products of adjacent elements. One of them, 2^31, looks like -2^31 in 32 bits, which none is.
Vec<f64> sumsOfProducts(Vec<s16> a, Vec<s16> b)
{
    const Vec<f64> sums = convert<f64>((Vec<s32>)_mm_madd_epi16((__m128i)a, (__m128i)b));
    return sums == -0x1p31 ? -sums : sums;
}

// a * conj(b) / |b|^2; zeros where b is zero.
template <class B>
YrkStatus div_16sc(f64 scale, Rounding rounding, int len, s16c* dst, const s16c* a, B b)
{
    const auto quotient = [=](bool& zeroDivisor, Vec<s16> a, Vec<s16> b) {
        Vec<f64> square = sumsOfProducts(b, b);
        if (any(square == 0)) [[unlikely]] {
            zeroDivisor = true;
            square = square == 0 ? broadcast<Vec<f64>>(1) : square;
        }
        // The imaginary part is im(a) * re(b) + re(a) * -im(b), where -im(b) is the complement of im(b) and 1.
        const auto x = (Vec<s32>)a, y = (Vec<s32>)b;
        const auto swapped = (Vec<s16>)(y << 16 | (~y >> 16 & 0xFFFF));
        const Vec<f64> im = sumsOfProducts(a, swapped) + convert<f64>(x << 16 >> 16), re = sumsOfProducts(a, b);
        const Vec<f64> factor = scale / square;
        const auto parts = (__m128i)saturate<s16>(Halves{rounding(re * factor), rounding(im * factor)});
        return (Vec<s16>)_mm_unpacklo_epi16(parts, _mm_unpackhi_epi64(parts, parts));
    };
    return threaded(2, forkFrom, toNearest(warning<yrkWrnZeroDivisor>(quotient)), len, dst, a, b);
}

// Quotients that are scaled up far: products with the scaled reciprocal, which round to even in every mode.
YrkStatus divCScaledUp_16sc(f64 scale, const s16c* src, s16c val, s16c* dst, int len)
{
    const f64c conjVal = {f64(val.re), -f64(val.im)};
    const f64 factor = scale / (conjVal.re * conjVal.re + conjVal.im * conjVal.im);
    const auto divide = [=](Vec<f64> x) {
        const auto by = repeat<Vec<f64>, 2>(&conjVal.re);
        // Rounding errors must not make much of nothing.
        return complexProduct(x, by) == 0 ? 0 : roundEven(complexProduct(x, by * factor) + 32768) - 32768;
    };
    return elementwise([=](auto x) { return saturate<s16>(piecewise(divide, convert<f64>(x))); }, len, dst, src);
}

YrkStatus divC_16sc(const s16c* src, s16c val, s16c* dst, int len, int scaleFactor)
{
    if (val.re == 0 && val.im == 0) return refuse(yrkStsZeroDivisor, len, dst, src);
    const f64 scale = power(scaleFactor, 15);
    if (scaleFactor < -16) return inNearest([=] { return divCScaledUp_16sc(scale, src, val, dst, len); });
    return div_16sc(scale, callersRounding(), len, dst, src, constant(val));
}

template <class T>
YrkStatus divC(f64 scale, const T* src, T val, T* dst, int len)
{
    if (val == 0) return refuse(yrkStsZeroDivisor, len, dst, src);
    // What is only scaled rounds to even in every mode.
    const Rounding rounding = std::is_same_v<T, u16> && val == 1 ? nearestEven : callersRounding();
    const auto kernel = [=](std::ptrdiff_t n, T* dst, const T* src) -> YrkStatus {
        const f32 reciprocal = f32(scale) / val;
        const auto times = [=](auto x) { return x * reciprocal; };
        forEach([=](auto x) { return whole<T>(rounding, piecewise(times, convert<f32>(x))); }, n, dst, src);
        return yrkStsOk;
    };
    return threaded(2, forkFrom, toNearest(kernel), len, dst, src);
}

// The reciprocal is a fraction of 63 bits, the first of which is set.
YrkStatus divC_64s(s64 val, s64* srcDst, int len, int scaleFactor)
{
    using Range = std::numeric_limits<s64>;
    if (val == 0) {
        const auto outermost = [](s64 x) { return x > 0 ? Range::max() : x < 0 ? Range::min() : 0; };
        const YrkStatus status = oneByOne(outermost, len, srcDst, srcDst);
        return status == yrkStsOk ? yrkWrnZeroDivisor : status;
    }
    if (val == 1 || val == -1) return yrksMulC_64s_ISfs(val, srcDst, len, scaleFactor);
    const u64 divisor = val < 0 ? -u64(val) : val;
    const int bits = std::bit_width(divisor - 1);
    const u64 fraction = ((unsigned __int128)1 << (bits + 63)) / divisor;
    const s64 reciprocal = fraction / 2 + fraction % 2;
    return yrksMulC_64s_ISfs(val < 0 ? -reciprocal : reciprocal, srcDst, len, std::min(scaleFactor, 64) + bits + 62);
}

} // namespace

// clang-format off
YrkStatus yrksDiv_8u_Sfs(const u8* b, const u8* a, u8* dst, int len, int sf)         { return div(power(sf, 8), asSet, len, dst, a, b); }
YrkStatus yrksDiv_16u_Sfs(const u16* b, const u16* a, u16* dst, int len, int sf)     { return div(power(sf, 16), asSet, len, dst, a, b); }
YrkStatus yrksDiv_16s_Sfs(const s16* b, const s16* a, s16* dst, int len, int sf)     { return div(power(sf, 15), asSet, len, dst, a, b); }
YrkStatus yrksDiv_32s_Sfs(const s32* b, const s32* a, s32* dst, int len, int sf)     { return div_32s(power(sf, 32), callersRounding(), len, dst, a, b); }
YrkStatus yrksDiv_32s16s_Sfs(const s16* b, const s32* a, s16* dst, int len, int sf)  { return div_32s16s(power(sf < -29 ? -100 : sf, 31), callersRounding(), len, dst, a, b); }
YrkStatus yrksDiv_16sc_Sfs(const s16c* b, const s16c* a, s16c* dst, int len, int sf) { return div_16sc(power(sf, 32), callersRounding(), len, dst, a, b); }
YrkStatus yrksDivCRev_16u(const u16* src, u16 val, u16* dst, int len)                { return div(1, asSet, len, dst, constant(val), src); }
YrkStatus yrksDiv_8u_ISfs(const u8* src, u8* srcDst, int len, int sf)                { return yrksDiv_8u_Sfs(src, srcDst, srcDst, len, sf); }
YrkStatus yrksDiv_16u_ISfs(const u16* src, u16* srcDst, int len, int sf)             { return yrksDiv_16u_Sfs(src, srcDst, srcDst, len, sf); }
YrkStatus yrksDiv_16s_ISfs(const s16* src, s16* srcDst, int len, int sf)             { return yrksDiv_16s_Sfs(src, srcDst, srcDst, len, sf); }
YrkStatus yrksDiv_32s_ISfs(const s32* src, s32* srcDst, int len, int sf)             { return yrksDiv_32s_Sfs(src, srcDst, srcDst, len, sf); }
YrkStatus yrksDiv_16sc_ISfs(const s16c* src, s16c* srcDst, int len, int sf)          { return yrksDiv_16sc_Sfs(src, srcDst, srcDst, len, sf); }
YrkStatus yrksDivCRev_16u_I(u16 val, u16* srcDst, int len)                           { return yrksDivCRev_16u(srcDst, val, srcDst, len); }

YrkStatus yrksDiv_Round_8u_Sfs(const u8* b, const u8* a, u8* dst, int len, YrkRoundMode mode, int sf)     { return divRound(mode, sf, 8, len, dst, a, b); }
YrkStatus yrksDiv_Round_16u_Sfs(const u16* b, const u16* a, u16* dst, int len, YrkRoundMode mode, int sf) { return divRound(mode, sf, 16, len, dst, a, b); }
YrkStatus yrksDiv_Round_16s_Sfs(const s16* b, const s16* a, s16* dst, int len, YrkRoundMode mode, int sf) { return divRound(mode, sf, 16, len, dst, a, b); }

YrkStatus yrksDiv_Round_8u_ISfs(const u8* src, u8* srcDst, int len, YrkRoundMode mode, int sf)    { return divRound(mode, sf, 8, len, srcDst, srcDst, src); }
YrkStatus yrksDiv_Round_16u_ISfs(const u16* src, u16* srcDst, int len, YrkRoundMode mode, int sf) { return divRound(mode, sf, 16, len, srcDst, srcDst, src); }
YrkStatus yrksDiv_Round_16s_ISfs(const s16* src, s16* srcDst, int len, YrkRoundMode mode, int sf) { return divRound(mode, sf, 16, len, srcDst, srcDst, src); }

YrkStatus yrksDivC_8u_Sfs(const u8* src, u8 val, u8* dst, int len, int sf)         { return divC(power(sf, 8), src, val, dst, len); }
YrkStatus yrksDivC_16u_Sfs(const u16* src, u16 val, u16* dst, int len, int sf)     { return divC(power(sf, 16), src, val, dst, len); }
YrkStatus yrksDivC_16s_Sfs(const s16* src, s16 val, s16* dst, int len, int sf)     { return divC(power(sf, 15), src, val, dst, len); }
YrkStatus yrksDivC_16sc_Sfs(const s16c* src, s16c val, s16c* dst, int len, int sf) { return divC_16sc(src, val, dst, len, sf); }
YrkStatus yrksDivC_8u_ISfs(u8 val, u8* srcDst, int len, int sf)                    { return yrksDivC_8u_Sfs(srcDst, val, srcDst, len, sf); }
YrkStatus yrksDivC_16u_ISfs(u16 val, u16* srcDst, int len, int sf)                 { return yrksDivC_16u_Sfs(srcDst, val, srcDst, len, sf); }
YrkStatus yrksDivC_16s_ISfs(s16 val, s16* srcDst, int len, int sf)                 { return yrksDivC_16s_Sfs(srcDst, val, srcDst, len, sf); }
YrkStatus yrksDivC_16sc_ISfs(s16c val, s16c* srcDst, int len, int sf)              { return yrksDivC_16sc_Sfs(srcDst, val, srcDst, len, sf); }
YrkStatus yrksDivC_64s_ISfs(s64 val, s64* srcDst, int len, int sf)                 { return divC_64s(val, srcDst, len, sf); }
