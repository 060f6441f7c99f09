// The compiler's vector types at the widths that AVX has.
//
// Lanes<T, N> holds N elements. Where they fill a register it is the compiler's own vector type; where they need
// more it is two Halves, and every operation applies to each. A rule written for Lanes serves sources and
// destinations of different widths without a word about registers.
#pragma once

#include <immintrin.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <limits>
#include <type_traits>
#include <utility>

#include "yrks/types.h"

namespace yrk {

using u8 = std::uint8_t;
using s8 = std::int8_t;
using u16 = std::uint16_t;
using s16 = std::int16_t;
using u32 = std::uint32_t;
using s32 = std::int32_t;
using u64 = std::uint64_t;
using s64 = std::int64_t;
using f32 = float;
using f64 = double;
using s16c = Yrk16sc;
using s32c = Yrk32sc;
using s64c = Yrk64sc;
using f32c = Yrk32fc;
using f64c = Yrk64fc;

// AVX has integer arithmetic on 16 bytes and floating point on 32.
template <class T>
constexpr int registerLanes = (std::is_floating_point_v<T> ? 32 : 16) / int(sizeof(T));

template <class H>
struct Halves {
    H lo, hi;
};
template <class H>
Halves(H, H) -> Halves<H>;

template <class T, int N>
struct LanesType {
    static auto choose()
    {
        if constexpr (N <= registerLanes<T>) {
            typedef T V __attribute__((vector_size(N * sizeof(T))));
            return V{};
        } else {
            return Halves<typename LanesType<T, N / 2>::type>{};
        }
    }
    using type = decltype(choose());
};

template <class T, int N>
using Lanes = typename LanesType<T, N>::type;

// The same, but that one lane is a plain number.
template <class T, int N>
using Numbers = std::conditional_t<N == 1, T, Lanes<T, N>>;

template <class T>
using Vec = Lanes<T, registerLanes<T>>;

template <class V>
struct Shape {
    using Element = std::remove_cvref_t<decltype(V{}[0])>;
    static constexpr int lanes = sizeof(V) / sizeof(Element);
};
template <class H>
struct Shape<Halves<H>> {
    using Element = typename Shape<H>::Element;
    static constexpr int lanes = 2 * Shape<H>::lanes;
};
template <class T>
requires std::is_arithmetic_v<T>
struct Shape<T> {
    using Element = T;
    static constexpr int lanes = 1;
};

template <class V>
using Element = typename Shape<std::remove_cv_t<V>>::Element;

template <class V>
constexpr int laneCount = Shape<std::remove_cv_t<V>>::lanes;

// Two registers of 16 bytes as one of 32, and back.
template <class H>
__m256i joined(Halves<H> v)
{
    return _mm256_set_m128i((__m128i)v.hi, (__m128i)v.lo);
}
template <class T, class V>
Halves<Vec<T>> halves(V v)
{
    return {(Vec<T>)_mm256_castsi256_si128((__m256i)v), (Vec<T>)_mm256_extractf128_si256((__m256i)v, 1)};
}

template <class X>
constexpr bool inHalves = false;
template <class H>
constexpr bool inHalves<Halves<H>> = true;

// Applies f register by register; an operand that is a plain number or a single register serves them all.
template <class F, class... X>
auto piecewise(F f, X... x)
{
    if constexpr ((inHalves<X> || ...)) {
        constexpr auto low = [](auto v) {
            if constexpr (inHalves<decltype(v)>) return v.lo;
            else return v;
        };
        constexpr auto high = [](auto v) {
            if constexpr (inHalves<decltype(v)>) return v.hi;
            else return v;
        };
        return Halves{piecewise(f, low(x)...), piecewise(f, high(x)...)};
    } else {
        return f(x...);
    }
}

// Two halves add, subtract and multiply as one vector does.
template <class H>
Halves<H> operator+(Halves<H> a, Halves<H> b)
{
    return {a.lo + b.lo, a.hi + b.hi};
}
template <class H>
Halves<H> operator-(Halves<H> a, Halves<H> b)
{
    return {a.lo - b.lo, a.hi - b.hi};
}
template <class H>
Halves<H> operator*(Halves<H> a, Halves<H> b)
{
    return {a.lo * b.lo, a.hi * b.hi};
}
template <class H>
Halves<H> operator*(Halves<H> a, Element<H> b)
{
    return {a.lo * b, a.hi * b};
}

// f(first) to f(last) in straight-line code.
template <int first, int last, class F>
void unrolled(F f)
{
    [=]<int... i>(std::integer_sequence<int, i...>) { (f(first + i), ...); }
    (std::make_integer_sequence<int, last - first + 1>());
}

// The quotient rounded up, of either sign; the divisor is positive.
constexpr s64 divideUp(s64 a, s64 b) { return (a > 0 ? a + b - 1 : a) / b; }

// f(i) for the registers that cover count >= width places. The last one ends with them, and may overlap.
template <int width>
void forRegisters(std::ptrdiff_t count, auto f)
{
    std::ptrdiff_t next = 0;
    do f(std::min(next, count - width));
    while ((next += width) < count);
}

} // namespace yrk
