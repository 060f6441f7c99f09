// Lets operations that differ in their last arguments be called alike.
#pragma once

#include <type_traits>

// A function with its last arguments set.
template <class F, class... Last>
auto with(F f, Last... last)
{
    return [=](auto... first) { return f(first..., last...); };
}

// Calls f, with a last argument that only some forms have.
template <class F, class... First>
auto withOptional(int last, F f, First... first)
{
    if constexpr (std::is_invocable_v<F, First...>) return f(first...);
    else return f(first..., last);
}
