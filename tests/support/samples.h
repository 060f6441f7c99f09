// Real and complex samples alike, by their parts.
#pragma once

#include <type_traits>

// Lets templates treat plain numbers as complex samples whose imaginary part is 0; any type with a
// member re counts as complex.
template <class T>
concept Complex = requires(T x)
{
    x.re;
};

template <class T>
auto re(T x)
{
    if constexpr (Complex<T>) return x.re;
    else return x;
}
template <class T>
auto im(T x)
{
    if constexpr (Complex<T>) return x.im;
    else return T(0);
}

template <class T>
using PartOf = decltype(re(T{}));
template <class T>
constexpr bool isInteger = std::is_integral_v<PartOf<T>>;
