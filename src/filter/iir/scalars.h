// Arithmetic on single complex numbers, so that a formula is written once for real and complex taps.
#pragma once

#include "common/elementwise.h"

namespace yrk::iir {

template <class Z>
concept ComplexNumber = requires(Z z)
{
    z.re + z.im;
};

template <ComplexNumber Z>
Z operator+(Z a, Z b)
{
    return {a.re + b.re, a.im + b.im};
}
template <ComplexNumber Z>
Z operator-(Z a, Z b)
{
    return {a.re - b.re, a.im - b.im};
}
template <ComplexNumber Z>
Z operator-(Z a)
{
    return {-a.re, -a.im};
}
template <ComplexNumber Z>
Z operator*(Z a, Z b)
{
    return {a.re * b.re - a.im * b.im, a.re * b.im + a.im * b.re};
}

template <ComplexNumber Z>
Z timesI(Z z)
{
    return {-z.im, z.re};
}

// The square of the magnitude.
template <class T>
auto norm(T x)
{
    if constexpr (ComplexNumber<T>) return x.re * x.re + x.im * x.im;
    else return x * x;
}

template <class T>
bool isZero(T x)
{
    if constexpr (ComplexNumber<T>) return x.re == 0 && x.im == 0;
    else return x == 0;
}

} // namespace yrk::iir
