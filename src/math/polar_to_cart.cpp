// Complex numbers from their magnitudes and phases.
#include "yrks/polar.h"

#include <cmath>
#include <numbers>

#include "common/scale.h"
#include "flags.h"
#include "loop.h"

using namespace yrk;

namespace {

// p - n pi. The parts of pi are so short that their products with a moderate n are exact.
template <class V>
V lessHalfTurns(V p, V n)
{
    if constexpr (inFloats<V>) {
        return p - n * 0x1.92p1f - n * 0x1.fb4p-11f - n * 0x1.444p-23f - n * 0x1.68p-38f - n * 0x1.846988p-47f;
    } else {
        return p - n * 0x1.922p1 - n * -0x1.2aeef48p-17 - n * -0x1.cf72cecp-44 - n * -0x1.ccebd04p-73;
    }
}

// From -pi/2 to pi/2.
template <class V>
V sine(V r)
{
    const V z = r * r;
    if constexpr (inFloats<V>) {
        return r + z * r * polynomial(z, {-0x1.555554p-3f, 0x1.111014p-7f, -0x1.9fab62p-13f, 0x1.60ff46p-19f});
    } else {
        return r + z * r *
                       polynomial(z, {-0x1.5555555552107p-3, 0x1.1111110ea21c3p-7, -0x1.a019ff79c1c14p-13,
                                      0x1.71dd6bffce7p-19, -0x1.ae1a119fe1562p-26, 0x1.546b224e379bcp-33});
    }
}

// The cosine is the sine of the distance to the nearest odd multiple of pi/2. Both change their sign with every half
// turn, which is counted to nearest in any rounding of the caller's.
constexpr auto fromPolar = []<class V>(V magn, V p) {
    using T = Element<V>;
    const auto down = [](auto v) { return roundDown(v); };
    const V y = p * std::numbers::inv_pi_v<T>, n = roundEven(y), half = n * T(0.5);
    const V between = timesSignOf(p, piecewise(down, magnitude(y)) + T(0.5));
    const auto odd = half > piecewise(down, half);
    return Complex{timesSignOf(odd, sine(magnitude(lessHalfTurns(p, between)))) * magn,
                   timesSignOf(odd, sine(lessHalfTurns(p, n))) * magn};
};

template <class T, class Destination>
YrkStatus toCart(const T* magn, const T* phase, Destination dst, int len)
{
    constexpr auto kernel = kernelOf<registerLanes<T>, 4 * registerLanes<T>>(fromPolar);
    return checked(restoringFlags(mxcsrDenormal | mxcsrUnderflow, kernel), len, dst, magn, phase);
}

// Worked out in floating point of type T.
template <class T, class S, class D>
YrkStatus toCartFixed(const S* magn, const S* phase, int fixedPoint, D* dst, int len)
{
    if (fixedPoint < 0 || fixedPoint > std::numeric_limits<S>::digits)
        return refuse(yrkStsBadLength, len, dst, magn, phase);
    const auto rule = [unit = powerOfTwo<T>(-fixedPoint)](auto m, auto q) {
        const auto [re, im] = fromPolar(convert<T>(m), convert<T>(q) * unit);
        return Complex{roundedTo<S>(re), roundedTo<S>(im)};
    };
    return checked(kernelOf<registerLanes<S>, 2 * registerLanes<S>>(rule), len, dst, magn, phase);
}

} // namespace

// Its phases reach 2^46, where only the C library still finds the angle.
YrkStatus yrksPolarToCart_16sc_Sfs(const s16* magn, const s16* phase, s16c* dst, int len, int magnSf, int phaseSf)
{
    const f64 magnUnit = powerOfTwo_64f(-std::clamp(magnSf, -31, 31));
    const f64 phaseUnit = powerOfTwo_64f(-std::clamp(phaseSf, -31, 31));
    const auto rule = [=](s16 m, s16 q) {
        const f64 length = m * magnUnit, p = q * phaseUnit;
        return s16c{halfAwayTo<s16>(length * std::cos(p)), halfAwayTo<s16>(length * std::sin(p))};
    };
    return inNearest([=] { return oneByOne(rule, len, dst, magn, phase); });
}

// clang-format off
YrkStatus yrksPolarToCart_32f(const f32* magn, const f32* phase, f32* re, f32* im, int len)           { return toCart(magn, phase, SplitVector{re, im}, len); }
YrkStatus yrksPolarToCart_64f(const f64* magn, const f64* phase, f64* re, f64* im, int len)           { return toCart(magn, phase, SplitVector{re, im}, len); }
YrkStatus yrksPolarToCart_32fc(const f32* magn, const f32* phase, f32c* dst, int len)                 { return toCart(magn, phase, dst, len); }
YrkStatus yrksPolarToCart_64fc(const f64* magn, const f64* phase, f64c* dst, int len)                 { return toCart(magn, phase, dst, len); }
YrkStatus yrksPolarToCart_16sc(const s16* magn, const s16* phase, int fixedPoint, s16c* dst, int len) { return toCartFixed<f32>(magn, phase, fixedPoint, dst, len); }
YrkStatus yrksPolarToCart_32sc(const s32* magn, const s32* phase, int fixedPoint, s32c* dst, int len) { return toCartFixed<f64>(magn, phase, fixedPoint, dst, len); }
