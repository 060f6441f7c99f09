// The butterflies of the fast Fourier transform, on vectors and on single numbers alike. Every transform of an order
// runs the same ones in the same order, so that its result doesn't depend on the way it takes.
#pragma once

#include "common/vector.h"

namespace yrk {

// Complex points, or lanes of them.
template <class V>
struct Points {
    V re, im;
    Points operator+(Points b) const { return {re + b.re, im + b.im}; }
    Points operator-(Points b) const { return {re - b.re, im - b.im}; }
};

// a - i b forward, a + i b inverse.
template <bool inverse, class V>
Points<V> minusI(Points<V> a, Points<V> b)
{
    if constexpr (inverse) return {a.re - b.im, a.im + b.re};
    else return {a.re + b.im, a.im - b.re};
}

// Times a twiddle factor forward, times its conjugate inverse.
template <bool inverse, class V>
Points<V> turned(Points<V> a, V re, V im)
{
    if constexpr (inverse) return {a.re * re + a.im * im, a.im * re - a.re * im};
    else return {a.re * re - a.im * im, a.im * re + a.re * im};
}

// The root of a half that every eighth of a turn multiplies by. Both are one unit in the last place off the nearest.
template <class T>
constexpr T rootHalf = 0x1.6a09e8p-1f;
template <>
inline constexpr f64 rootHalf<f64> = 0x1.6a09e667f3bccp-1;

// The transform of four points, in place. The input is in bit-reversed order.
template <bool inverse, class V>
void transform(Points<V> (&u)[4])
{
    const Points<V> a = u[0] + u[1], b = u[0] - u[1], c = u[2] + u[3], d = u[2] - u[3];
    u[0] = a + c;
    u[1] = minusI<inverse>(b, d);
    u[2] = a - c;
    u[3] = minusI<!inverse>(b, d);
}

// An eighth of a turn. Most callers round the two products and add them; some first stages add first.
template <bool inverse, bool addFirst, class V>
Points<V> eighthTurn(Points<V> a)
{
    constexpr auto c = rootHalf<Element<V>>;
    if constexpr (addFirst) {
        if constexpr (inverse) return {(a.re - a.im) * c, (a.im + a.re) * c};
        else return {(a.re + a.im) * c, (a.im - a.re) * c};
    } else {
        const V re = a.re * c, im = a.im * c;
        if constexpr (inverse) return {re - im, im + re};
        else return {re + im, im - re};
    }
}

// The transform of eight points, in place.
template <bool inverse, bool addFirst = false, class V>
void transform(Points<V> (&u)[8])
{
    Points<V> e[4] = {u[0], u[1], u[2], u[3]}, o[4] = {u[4], u[5], u[6], u[7]};
    transform<inverse>(e);
    transform<inverse>(o);
    o[1] = eighthTurn<inverse, addFirst>(o[1]);
    o[3] = eighthTurn<!inverse, addFirst>(o[3]);
    u[0] = e[0] + o[0];
    u[1] = e[1] + o[1];
    u[2] = minusI<inverse>(e[2], o[2]);
    u[3] = e[3] - o[3];
    u[4] = e[0] - o[0];
    u[5] = e[1] - o[1];
    u[6] = minusI<!inverse>(e[2], o[2]);
    u[7] = e[3] + o[3];
}

} // namespace yrk
