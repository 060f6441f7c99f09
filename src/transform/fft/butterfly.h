// The butterflies of the fast Fourier transform. Every transform of an order runs the same ones in the same order, so
// that its result doesn't depend on the way it takes; only split doubles differ, in when an eighth of a turn
// multiplies.
#pragma once

#include "apart.h"

namespace yrk {

// a - i b forward, a + i b inverse.
template <bool inverse, class V>
Complex<V> minusI(Complex<V> a, Complex<V> b)
{
    if constexpr (inverse) return {a.re - b.im, a.im + b.re};
    else return {a.re + b.im, a.im - b.re};
}
template <bool inverse, class V>
Pairs<V> minusI(Pairs<V> a, Pairs<V> b)
{
    const V swapped = swapParts(b.parts);
    return {subAdd(a.parts, inverse ? swapped : -swapped)};
}

// Times a twiddle factor forward, times its conjugate inverse.
template <bool inverse, class V>
Complex<V> turned(Complex<V> a, V re, V im)
{
    if constexpr (inverse) return {a.re * re + a.im * im, a.im * re - a.re * im};
    else return {a.re * re - a.im * im, a.im * re + a.re * im};
}

// The root of a half that an eighth of a turn multiplies by. Both are one unit in the last place off the nearest.
template <class T>
constexpr T rootHalf = 0x1.6a09e8p-1f;
template <>
inline constexpr f64 rootHalf<f64> = 0x1.6a09e667f3bccp-1;

// An eighth of a turn: the two products are rounded, then added.
template <bool inverse, class V>
Complex<V> eighthTurn(Complex<V> a)
{
    constexpr auto c = rootHalf<Element<V>>;
    return minusI<inverse>(a * c, a * c);
}

// The transform of four or eight points that come in bit-reversed order. They are taken from leg(i) when their turn
// comes, and put(k, x) gets each result as soon as it is known: there are 16 registers, and eight points fill them.
template <class P>
struct Four {
    P x0, x1, x2, x3;
};
template <bool inverse>
auto transformFour(auto leg, int first)
{
    const auto u0 = leg(first), u1 = leg(first + 1), u2 = leg(first + 2), u3 = leg(first + 3);
    const auto a = u0 + u1, b = u0 - u1, c = u2 + u3, d = u2 - u3;
    return Four<std::remove_const_t<decltype(a)>>{a + c, minusI<inverse>(b, d), a - c, minusI<!inverse>(b, d)};
}
template <bool inverse, int radix>
void butterfly(auto leg, auto put)
{
    if constexpr (radix == 4) {
        const auto [x0, x1, x2, x3] = transformFour<inverse>(leg, 0);
        put(0, x0), put(1, x1), put(2, x2), put(3, x3);
    } else {
        // The half that has further to go begins.
        const auto [o0, o1, o2, o3] = transformFour<inverse>(leg, 4);
        const auto f1 = eighthTurn<inverse>(o1), f3 = eighthTurn<!inverse>(o3);
        const auto [e0, e1, e2, e3] = transformFour<inverse>(leg, 0);
        put(0, e0 + o0), put(4, e0 - o0);
        put(1, e1 + f1), put(5, e1 - f1);
        put(2, minusI<inverse>(e2, o2)), put(6, minusI<!inverse>(e2, o2));
        put(3, e3 - f3), put(7, e3 + f3);
    }
}

// Butterflies on neighbouring points, whose legs lie some points apart. Gives the twiddles behind those that they take.
template <bool inverse, int radix, class Source, class Result, class T>
inline const T* combine(Source src, std::size_t srcStride, Result dst, std::size_t dstStride, std::size_t count,
                        const T* twiddles)
{
    constexpr int lanes = registerLanes<T>;
    for (std::size_t i = 0; i < count; i += lanes, twiddles += 2 * lanes * (radix - 1)) {
        const auto leg = [=](int j) {
            const auto u = at(src, i + j * srcStride);
            if (j == 0) return u;
            const T* w = twiddles + 2 * lanes * (j - 1);
            return turned<inverse>(u, loadOnce<Vec<T>>(w), load<Vec<T>>(w + lanes));
        };
        butterfly<inverse, radix>(leg, [=](int k, auto u) { put(dst, i + k * dstStride, u); });
    }
    return twiddles;
}

} // namespace yrk
