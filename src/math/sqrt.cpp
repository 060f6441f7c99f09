// Square roots of floating-point numbers, real and complex.
#include "yrks/math.h"

#include <cmath>

#include "common/scale.h"
#include "flags.h"
#include "loop.h"

using namespace yrk;

namespace {

// Neither -0.0 nor a NaN is less than 0, so they bring no warning. A negative element does, and
// its root is still taken, which gives a NaN.
constexpr auto realRoot = [](YrkStatus& status, auto x) {
    if (any(x < Element<decltype(x)>(0))) [[unlikely]]
        status = yrkWrnSqrtOfNegative;
    return squareRoot(x);
};

template <class T>
YrkStatus realRoots(unsigned masks, unsigned mayStay, int forkFrom, const T* src, T* dst, int len)
{
    constexpr auto kernel = warningKernelOf<registerLanes<T>, 4 * registerLanes<T>>(realRoot);
    return threaded(2, forkFrom, quietly(masks, mayStay, kernel), len, dst, src);
}

// The larger part of the root is u = sqrt((|re| + |z|) / 2) and the smaller |im| / 2u: nothing cancels.
template <class T>
struct ComplexRoot {
    using V = Vec<T>;
    using Range = std::numeric_limits<T>;
    // Squared magnitudes beyond these are formed of parts times 2^-shift or 2^shift; the shift is even.
    static constexpr T low = Range::min() / Range::epsilon(), high = Range::max() / 2;
    // Half of it must be a whole number, since the root is scaled back by 2^(-exponent / 2): 2^-50
    // for small floats.
    static constexpr int shift = sizeof(T) == 4 ? 100 : 700;

    // For 3 + 4i the square is 25 and u = sqrt((3 + 5) / 2) = 2, so the smaller part is 4 / 4 = 1.
    static V larger(V re, V square) { return squareRoot((magnitude(re) + squareRoot(square)) * T(0.5)); }

    static Complex<V> arranged(Complex<V> z, V u, V v)
    {
        // A negative real part swaps the two: -3 + 4i has the root 1 + 2i, where 3 + 4i has 2 + i.
        const auto left = z.re < 0;
        return {choose(left, v, u), timesSignOf(z.im < 0, choose(left, u, v))};
    }

    [[gnu::noinline]] static Complex<V> careful(V x, V y, V square)
    {
        // Lanes within the range get exponent 0 and unit 1, so they come out as on the plain path.
        const V exponent = where(square < low, shift) - where(square > high, shift), unit = twoToThe(exponent);
        const V re = x * unit, im = y * unit, u = larger(re, re * re + im * im) * twoToThe(exponent * T(-0.5));
        // For z = 0 the bound turns 0 / 0 into 0. Here y is unscaled, as u has been scaled back
        // already.
        const V v = magnitude(y) / maximum(broadcast<V>(Range::min()), u + u);
        // An infinite y would give infinity / infinity, so v takes u instead.
        return arranged({x, y}, u, choose(magnitude(y) == infinityOf<V>, u, v));
    }

    Complex<V> operator()(Complex<V> z) const
    {
        const V square = z.re * z.re + z.im * z.im;
        // One lane outside, be it zero or NaN, sends the whole register to careful.
        if (!every((square >= low) & (square <= high))) [[unlikely]]
            return careful(z.re, z.im, square);
        // With square at least low, u is above 0 and the division needs no bound.
        const V u = larger(z.re, square);
        return arranged(z, u, magnitude(z.im) / (u + u));
    }
};

template <class T>
constexpr auto complexRoots = kernelOf<registerLanes<T>>(ComplexRoot<T>());

} // namespace

// clang-format off
YrkStatus yrksSqrt_32f(const f32* src, f32* dst, int len)    { return realRoots(mxcsrMasks, mxcsrInexact, forkLightFrom, src, dst, len); }
YrkStatus yrksSqrt_64f(const f64* src, f64* dst, int len)    { return realRoots(0, ~mxcsrInvalid, forkMediumFrom, src, dst, len); }
// Negative real parts have complex roots, so this kernel has no warning to give.
YrkStatus yrksSqrt_32fc(const f32c* src, f32c* dst, int len) { return threaded(2, forkMediumFrom, complexRoots<f32>, len, dst, src); }
YrkStatus yrksSqrt_64fc(const f64c* src, f64c* dst, int len) { return threaded(2, forkHeavyFrom, complexRoots<f64>, len, dst, src); }
YrkStatus yrksSqrt_32f_I(f32* srcDst, int len)               { return yrksSqrt_32f(srcDst, srcDst, len); }
YrkStatus yrksSqrt_64f_I(f64* srcDst, int len)               { return yrksSqrt_64f(srcDst, srcDst, len); }
YrkStatus yrksSqrt_32fc_I(f32c* srcDst, int len)             { return yrksSqrt_32fc(srcDst, srcDst, len); }
YrkStatus yrksSqrt_64fc_I(f64c* srcDst, int len)             { return yrksSqrt_64fc(srcDst, srcDst, len); }
