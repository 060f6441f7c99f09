// Reciprocals of elements whose magnitude is raised to a level first.
#include "yrks/threshold.h"

#include <cmath>

#include "complex_range.h"
#include "flags.h"

using namespace yrk;

namespace {

template <class T>
YrkStatus realInverses(const T* src, T* dst, int len, T level)
{
    if (level < 0) return refuse(yrkStsNegativeLevel, len, dst, src);
    // The rule for level 0. The status is written only when a zero turns up, so a warning from
    // earlier elements stands. A zero of either sign gives an infinity of that sign.
    const auto ofAny = [](YrkStatus& status, auto x) {
        if (any(x == 0)) status = yrkWrnInverseOfZero;
        return 1 / x;
    };
    const auto kernel = [=](auto... vectors) {
        // The level is above 0 here, so the divisor is never 0 and no warning is needed. At level
        // 0.5, -0.25 gives -1 / 0.5 = -2, and -4 gives -0.25. A zero gives 1 / level with its own
        // sign.
        const auto ofRaised = [=](auto x) { return timesSignOf(x, 1 / atLeast(magnitude(x), level)); };
        constexpr int lanes = registerLanes<T>;
        return level == 0 ? warningKernelOf<lanes>(ofAny)(vectors...) : kernelOf<lanes>(ofRaised)(vectors...);
    };
    constexpr bool single = sizeof(T) == 4;
    constexpr unsigned mayStay = single ? 0 : mxcsrInexact;
    return threaded(2, single ? forkLightFrom : forkMediumFrom, quietly(mxcsrMasks, mayStay, kernel), len, dst, src);
}

// conj(z) / |z|^2, and below the level conj(z) / (|z| level).
template <class T>
struct ComplexInverse {
    using V = Vec<T>;
    // Below the second, a square may have lost a denormal part that matters.
    static constexpr T least = std::numeric_limits<T>::min(), leastSquare = least / std::numeric_limits<T>::epsilon();

    Complex<V> operator()(YrkStatus& status, Complex<V> z) const
    {
        const V m = z.re * z.re + z.im * z.im;
        const auto below = m < level * level;
        // The root is left out when no element is below the level. At level 10, (3, 4) has m = 25
        // and divisor 5 * 10 = 50, which gives (0.06, -0.08), of magnitude 1 / level.
        const V divisor = any(below) ? choose(below, squareRoot(m) * level, m) : m;
        // The last bound keeps the reciprocal from becoming denormal. NaN fails the tests as well.
        const auto sound = (m >= leastSquare) & (divisor >= least) & (divisor < 1 / least);
        // Raising the divisor keeps zeros and denormals out of the division. Lanes it changes are
        // not sound, and their quotients are replaced below.
        const V factor = 1 / atLeast(divisor, least);
        // Unlike a negation, 0 - z.im gives +0 for an imaginary part of +0.
        const Complex result{z.re * factor, (0 - z.im) * factor};
        if (every(sound)) [[likely]]
            return result;

        const auto zero = (z.re == 0) & (z.im == 0);
        // Above level 0 a zero has the finite inverse 1 / level and earns no warning.
        if (level == 0 && any(zero)) status = yrkWrnInverseOfZero;
        // In doubles only an infinity takes the sign of the real part.
        const V size = broadcast<V>(level == 0 ? INFINITY : 1 / level);
        const V atZero = inFloats<V> || level == 0 ? timesSignOf(z.re, size) : size;
        // Zeros count as settled, because careful would divide 0 by 0 for them.
        return unlessExtreme(sound | zero, Complex{choose(zero, atZero, result.re), choose(zero, 0, result.im)}, z,
                             *this);
    }

    Complex<T> careful(Complex<T> z) const
    {
        const Wider<T> m = squaredMagnitude(z);
        // An infinite part over an infinite m would be NaN. The inverse is zero instead, with the
        // signs of the conjugate.
        if (std::isinf(m)) return {std::copysign(T(0), z.re), std::copysign(T(0), 0 - z.im)};
        // The level is widened before it is squared, so that the product does not overflow or
        // vanish in T.
        const Wider<T> divisor = m < Wider<T>(level) * level ? std::sqrt(m) * level : m;
        return {T(z.re / divisor), T((0 - z.im) / divisor)};
    }

    T level;
};

template <class C>
YrkStatus complexInverses(const C* src, C* dst, int len, Part<C> level)
{
    using T = Part<C>;
    if (level < 0) return refuse(yrkStsNegativeLevel, len, dst, src);
    // The warning kernel serves levels above 0 too, since operator() handles both cases and takes
    // a status.
    return threaded(2, forkMediumFrom, warningKernelOf<registerLanes<T>>(ComplexInverse<T>{level}), len, dst, src);
}

} // namespace

// clang-format off
YrkStatus yrksThreshold_LTInv_32f(const f32* src, f32* dst, int len, f32 level) { return realInverses(src, dst, len, level); }
YrkStatus yrksThreshold_LTInv_64f(const f64* src, f64* dst, int len, f64 level) { return realInverses(src, dst, len, level); }
YrkStatus yrksThreshold_LTInv_32f_I(f32* srcDst, int len, f32 level)            { return yrksThreshold_LTInv_32f(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_LTInv_64f_I(f64* srcDst, int len, f64 level)            { return yrksThreshold_LTInv_64f(srcDst, srcDst, len, level); }

YrkStatus yrksThreshold_LTInv_32fc(const f32c* src, f32c* dst, int len, f32 level) { return complexInverses(src, dst, len, level); }
YrkStatus yrksThreshold_LTInv_64fc(const f64c* src, f64c* dst, int len, f64 level) { return complexInverses(src, dst, len, level); }
YrkStatus yrksThreshold_LTInv_32fc_I(f32c* srcDst, int len, f32 level)             { return yrksThreshold_LTInv_32fc(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_LTInv_64fc_I(f64c* srcDst, int len, f64 level)             { return yrksThreshold_LTInv_64fc(srcDst, srcDst, len, level); }
