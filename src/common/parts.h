// Samples of any type by their parts: a complex one has two, a real one is its own.
#pragma once

#include <type_traits>

namespace yrk {

template <class T>
auto partsOfElement()
{
    if constexpr (requires(T x) { x.re; }) return decltype(T::re){};
    else return T{};
}

template <class T>
using Part = decltype(partsOfElement<std::remove_const_t<T>>());

template <class T>
constexpr int partsOf = sizeof(T) / sizeof(Part<T>);

template <class T>
constexpr bool isComplex = partsOf<T> == 2;
template <class T>
constexpr bool isInteger = std::is_integral_v<Part<T>>;

// One element, real or complex, with parts of another type.
template <class To, class From>
To as(From x)
{
    if constexpr (isComplex<To>) return {Part<To>(x.re), Part<To>(x.im)};
    else return To(x);
}

template <class T>
T conjugated(T x)
{
    if constexpr (isComplex<T>) return {x.re, -x.im};
    else return x;
}

// Complex elements are worked on as twice as many parts.
template <class T>
auto parts(T* vector)
{
    return (std::conditional_t<std::is_const_v<T>, const Part<T>, Part<T>>*)vector;
}

} // namespace yrk
