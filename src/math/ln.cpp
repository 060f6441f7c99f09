// Natural logarithms and decibels.
#include "yrks/math.h"

#include <cmath>

#include "common/scale.h"
#include "logarithm.h"
#include "loop.h"

using namespace yrk;

namespace {

// The first element that is 0 or has its sign bit set names the warning.
template <class V>
void noteFirstSpecial(YrkStatus& status, V x)
{
    if constexpr (inHalves<V>) {
        noteFirstSpecial(status, x.lo);
        noteFirstSpecial(status, x.hi);
    } else {
        const unsigned negative = signBits(x), special = negative | signBits(x == 0);
        if (status == yrkStsOk && special)
            status = special & -special & negative ? yrkWrnLogOfNegative : yrkWrnLogOfZero;
    }
}

// --- Floating point -------------------------------------------------------------------------------------------------

template <class T>
struct Logarithm {
    using V = Vec<T>;
    static constexpr T least = std::numeric_limits<T>::min(), tooLarge = std::numeric_limits<T>::max() / 8;

    YrkStatus& status;

    static auto ordinary(auto x) { return (x >= least) & (x < tooLarge); }
    static auto plain(auto x) { return logarithm(x); }
    [[gnu::noinline]] V careful(V x) const
    {
        noteFirstSpecial(status, x);
        const auto finite = (x > 0) & (x < infinityOf<V>);
        const V exponent = where(x >= tooLarge, 64) - where(x < least, 64);
        const V y = logarithm(choose(finite, x, 1) * twoToThe(-exponent), exponent);
        const auto negative = timesSignOf(x, broadcast<V>(1)) < 0;
        return choose(finite, y, choose(negative, -NAN, choose(x == 0, -INFINITY, x)));
    }
};

constexpr auto ln = []<class V>(YrkStatus& status, V x) { return evaluate(Logarithm<Element<V>>{status}, x); };
constexpr auto ln_32f = warningKernelOf<8, 32>(ln);
constexpr auto ln_64f = warningKernelOf<4, 16>(ln);
constexpr auto ln_64f32f =
    warningKernelOf<8, 16>([](YrkStatus& status, auto x) { return convert<f32>(ln(status, x)); });

// --- Integers -------------------------------------------------------------------------------------------------------

// finish(ln x), worked out in floating point of type T; the smallest number of D where x has no logarithm.
template <class T, class D, class S, class Finish>
YrkStatus lnOfIntegers(Finish finish, int len, D* dst, const S* src)
{
    const auto rule = [=](YrkStatus& status, auto elements) {
        const auto x = convert<T>(elements);
        auto y = finish(logarithm(atLeast(x, 1)));
        if (any(x < T(1))) [[unlikely]] {
            noteFirstSpecial(status, x);
            y = choose(x < T(1), INT32_MIN, y);
        }
        if constexpr (sizeof(T) == 4) return roundedTo<D>(y);
        else return saturate<D>(y);
    };
    constexpr int wide = sizeof(T) == 4 ? 32 : 8;
    return checked(warningKernelOf<8, wide>(rule), len, dst, src);
}

// factor * ln x in single precision, in the caller's rounding.
template <class D, class S>
[[gnu::noinline]] YrkStatus lnTimes(f32 factor, int len, D* dst, const S* src)
{
    return lnOfIntegers<f32>([=](auto y) { return y * factor; }, len, dst, src);
}

// factor * ln x, rounded to nearest and then shifted right. No integer's logarithm lies so near a half that doubles
// could round it the wrong way.
template <class D>
[[gnu::noinline]] YrkStatus lnRoundedFirst(f64 factor, int shift, int len, D* dst, const s32* src)
{
    const f64 unit = powerOfTwo_64f(-std::min(shift, 8));
    return lnOfIntegers<f64>([=](auto y) { return roundEven(y * factor) * unit; }, len, dst, src);
}

// From 2^32 on every logarithm but that of 1 saturates, and from 2^-8 down none comes near a half.
f32 multiplier(int scaleFactor) { return powerOfTwo_32f(-std::clamp(scaleFactor, -32, 8)); }

// Outside the factors from `follows` to -1 the results are the same in every rounding.
template <class S>
YrkStatus lnScaled_16s(const S* src, s16* dst, int len, int scaleFactor, int follows)
{
    const auto run = [=] { return lnTimes(multiplier(scaleFactor), len, dst, src); };
    return scaleFactor >= follows && scaleFactor < 0 ? run() : inNearest(run);
}

YrkStatus ln_32s16s(const s32* src, s16* dst, int len, int scaleFactor)
{
    if (scaleFactor >= 0) return lnRoundedFirst(1, scaleFactor, len, dst, src);
    return lnScaled_16s(src, dst, len, scaleFactor, -14);
}

YrkStatus ln_32s(f64 factor, const s32* src, s32* dst, int len, int scaleFactor)
{
    if (scaleFactor >= 0) return lnRoundedFirst(factor, scaleFactor, len, dst, src);
    return lnTimes(f32(factor) * multiplier(scaleFactor), len, dst, src);
}

constexpr f64 decibelsPerLn = 10 / std::numbers::ln10;

} // namespace

// clang-format off
YrkStatus yrksLn_32f(const f32* src, f32* dst, int len)    { return checked(ln_32f, len, dst, src); }
YrkStatus yrksLn_64f(const f64* src, f64* dst, int len)    { return checked(ln_64f, len, dst, src); }
YrkStatus yrksLn_64f32f(const f64* src, f32* dst, int len) { return checked(ln_64f32f, len, dst, src); }
YrkStatus yrksLn_32f_I(f32* srcDst, int len)               { return yrksLn_32f(srcDst, srcDst, len); }
YrkStatus yrksLn_64f_I(f64* srcDst, int len)               { return yrksLn_64f(srcDst, srcDst, len); }

YrkStatus yrksLn_16s_Sfs(const s16* src, s16* dst, int len, int sf)      { return lnScaled_16s(src, dst, len, sf, -13); }
YrkStatus yrksLn_32s16s_Sfs(const s32* src, s16* dst, int len, int sf)   { return ln_32s16s(src, dst, len, sf); }
YrkStatus yrksLn_32s_Sfs(const s32* src, s32* dst, int len, int sf)      { return ln_32s(1, src, dst, len, sf); }
YrkStatus yrks10Log10_32s_Sfs(const s32* src, s32* dst, int len, int sf) { return ln_32s(decibelsPerLn, src, dst, len, sf); }
YrkStatus yrksLn_16s_ISfs(s16* srcDst, int len, int sf)                  { return yrksLn_16s_Sfs(srcDst, srcDst, len, sf); }
YrkStatus yrksLn_32s_ISfs(s32* srcDst, int len, int sf)                  { return yrksLn_32s_Sfs(srcDst, srcDst, len, sf); }
YrkStatus yrks10Log10_32s_ISfs(s32* srcDst, int len, int sf)             { return yrks10Log10_32s_Sfs(srcDst, srcDst, len, sf); }
