// Floating-point formulas that read the same for one register and for several. The elementary functions are long chains
// of steps that wait for each other: four registers that take each step side by side keep the processor busy.
#pragma once

#include <bit>

#include "common/vector.h"

namespace yrk {

template <class A, class B>
concept InHalves = inHalves<A> || inHalves<B>;

// clang-format off
template <class A, InHalves<A> B> auto operator+(A a, B b)  { return piecewise([](auto x, auto y) { return x + y; }, a, b); }
template <class A, InHalves<A> B> auto operator-(A a, B b)  { return piecewise([](auto x, auto y) { return x - y; }, a, b); }
template <class A, InHalves<A> B> auto operator/(A a, B b)  { return piecewise([](auto x, auto y) { return x / y; }, a, b); }
template <class A, InHalves<A> B> auto operator&(A a, B b)  { return piecewise([](auto x, auto y) { return x & y; }, a, b); }
template <class A, InHalves<A> B> auto operator|(A a, B b)  { return piecewise([](auto x, auto y) { return x | y; }, a, b); }
template <class A, InHalves<A> B> auto operator<(A a, B b)  { return piecewise([](auto x, auto y) { return x < y; }, a, b); }
template <class A, InHalves<A> B> auto operator>(A a, B b)  { return piecewise([](auto x, auto y) { return x > y; }, a, b); }
template <class A, InHalves<A> B> auto operator>=(A a, B b) { return piecewise([](auto x, auto y) { return x >= y; }, a, b); }
// clang-format on

template <class H>
bool any(Halves<H> mask)
{
    return any(mask.lo | mask.hi);
}
template <class H>
bool every(Halves<H> mask)
{
    return every(mask.lo & mask.hi);
}

// Lanes of single precision, or the comparisons of such.
template <class V>
constexpr bool inFloats = sizeof(Element<V>) == 4;

// The floating-point register that a comparison came from.
template <class Mask>
using Compared = Vec<std::conditional_t<inFloats<Mask>, f32, f64>>;

// A register as it is, a number in every lane.
template <class V, class X>
V spread(X x)
{
    if constexpr (std::is_arithmetic_v<X>) return broadcast<V>(Element<V>(x));
    else return x;
}

// a where a comparison holds, and b or 0 elsewhere.
auto choose(auto mask, auto a, auto b)
{
    const auto blend = []<class M>(M m, auto x, auto y) -> Compared<M> {
        using V = Compared<M>;
        if constexpr (inFloats<V>) return _mm256_blendv_ps(spread<V>(y), spread<V>(x), (V)m);
        else return _mm256_blendv_pd(spread<V>(y), spread<V>(x), (V)m);
    };
    return piecewise(blend, mask, a, b);
}
auto where(auto mask, auto a)
{
    return piecewise([]<class M>(M m, auto x) { return keepBits(spread<Compared<M>>(x), (Compared<M>)m); }, mask, a);
}

// What is not a number becomes the bound.
auto atMost(auto v, auto bound)
{
    return piecewise([]<class V>(V x, auto b) { return minimum(x, spread<V>(b)); }, v, bound);
}
auto atLeast(auto v, auto bound)
{
    return piecewise([]<class V>(V x, auto b) { return maximum(x, spread<V>(b)); }, v, bound);
}

// --- Signs ----------------------------------------------------------------------------------------------------------

template <class H>
Halves<H> magnitude(Halves<H> v)
{
    return {magnitude(v.lo), magnitude(v.hi)};
}

// v, negated where the other has its sign bit set. A comparison has where it holds.
auto timesSignOf(auto other, auto v)
{
    return piecewise([]<class V>(auto s, V x) { return flipBits(x, keepBits((V)s, broadcast<V>(-0.0))); }, other, v);
}

// --- Exponents, without the integer arithmetic that AVX lacks at this width -----------------------------------------

template <class V>
constexpr Element<V> infinityOf = std::numeric_limits<Element<V>>::infinity();

template <class V>
auto isNormalAndPositive(V v)
{
    // The largest number doesn't count: rounded toward zero, every overflow comes to that.
    using Range = std::numeric_limits<Element<V>>;
    return isWithin(v, Range::min(), Range::max());
}

// Where the first bit of the fraction is set, which makes a NaN a quiet one.
template <class V>
auto hasQuietBit(V v)
{
    return setBits(keepBits(v, flipBits(broadcast<V>(1.5), broadcast<V>(1))), broadcast<V>(1)) > 1;
}

// 2^k for whole numbers k that are exponents of normal numbers. The last 32 bits of 2^32 + n are n * 2^20.
inline Vec<f32> twoToThe(Vec<f32> k) { return (Vec<f32>)_mm256_cvtps_epi32((k + 127) * 0x1p23f); }
inline Vec<f64> twoToThe(Vec<f64> k)
{
    const auto twice = (Vec<f64>)_mm256_moveldup_ps((__m256)(k + (0x1p32 + 1023)));
    return keepBits(twice, broadcast<Vec<f64>>(infinityOf<Vec<f64>>));
}
template <class H>
Halves<H> twoToThe(Halves<H> k)
{
    return {twoToThe(k.lo), twoToThe(k.hi)};
}

// The other way: -k from 2^k.
inline Vec<f32> minusExponentOf(Vec<f32> power) { return 127 - _mm256_cvtepi32_ps((__m256i)power) * 0x1p-23f; }
inline Vec<f64> minusExponentOf(Vec<f64> power)
{
    const auto base = (__m256)broadcast<Vec<f64>>(0x1p32);
    return (0x1p32 + 1023) - (Vec<f64>)_mm256_blend_ps(_mm256_movehdup_ps((__m256)power), base, 0b10101010);
}
template <class H>
Halves<H> minusExponentOf(Halves<H> power)
{
    return {minusExponentOf(power.lo), minusExponentOf(power.hi)};
}

// --- Functions ------------------------------------------------------------------------------------------------------

template <class H>
Halves<H> squareRoot(Halves<H> v)
{
    return {squareRoot(v.lo), squareRoot(v.hi)};
}

template <class H>
Halves<H> roundEven(Halves<H> v)
{
    return {roundEven(v.lo), roundEven(v.hi)};
}

// c[0] + c[1] x + c[2] x^2 + ..., by Horner's rule and in the precision of x, which may be a single double.
template <class V, class C, int N>
V polynomial(V x, const C (&c)[N])
{
    using T = Element<V>;
    V sum = x * T(c[N - 1]) + T(c[N - 2]);
#pragma GCC unroll 16
    for (int i = N - 3; i >= 0; --i) sum = sum * x + T(c[i]);
    return sum;
}

// The same as (c[0] + c[1] x) + (c[2] + c[3] x) x^2 + ...: one product more, but the chain is half as long.
template <class V, int N>
V polynomialInPairs(V x, const Element<V> (&c)[N])
{
    static_assert(N % 2 == 0);
    const V square = x * x;
    V sum = x * c[N - 1] + c[N - 2];
#pragma GCC unroll 8
    for (int i = N - 4; i >= 0; i -= 2) sum = sum * square + (x * c[i + 1] + c[i]);
    return sum;
}

// A function that has a plain formula for ordinary elements, and a careful one for registers with others among them.
// The two agree on ordinary elements, so no result depends on its neighbours.
template <class Function, class... V>
auto evaluate(Function function, V... x)
{
    if (every(function.ordinary(x...))) [[likely]]
        return function.plain(x...);
    return piecewise([&](auto... v) { return function.careful(v...); }, x...);
}

} // namespace yrk
