// The butterflies that transforms are made of.
//
// Every fast Fourier transform of an order runs the same ones in the same order, so that its result doesn't depend on
// the way it takes; only split doubles differ, in when an eighth of a turn multiplies.
#pragma once

#include "twiddle.h"

namespace yrk {

// The transform of four or eight points that come in bit-reversed order. They are taken from leg(i) when their turn
// comes, and put(k, x) gets each result as soon as it is known: there are 16 registers, and eight points fill them.
template <class P>
struct Radix4Results {
    P x0, x1, x2, x3;
};
template <bool inverse>
auto radix4(auto leg, int first)
{
    const auto u0 = leg(first), u1 = leg(first + 1), u2 = leg(first + 2), u3 = leg(first + 3);
    const auto a = u0 + u1, b = u0 - u1, c = u2 + u3, d = u2 - u3;
    return Radix4Results<std::remove_const_t<decltype(a)>>{a + c, minusI<inverse>(b, d), a - c, minusI<!inverse>(b, d)};
}
template <bool inverse, int radix>
void butterfly(auto leg, auto put)
{
    if constexpr (radix == 4) {
        const auto [x0, x1, x2, x3] = radix4<inverse>(leg, 0);
        put(0, x0), put(1, x1), put(2, x2), put(3, x3);
    } else {
        // The half that has further to go begins.
        const auto [o0, o1, o2, o3] = radix4<inverse>(leg, 4);
        const auto f1 = eighthTurn<inverse>(o1), f3 = eighthTurn<!inverse>(o3);
        const auto [e0, e1, e2, e3] = radix4<inverse>(leg, 0);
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
            return twiddled<inverse>(u, loadOnce<Vec<T>>(w), load<Vec<T>>(w + lanes));
        };
        butterfly<inverse, radix>(leg, [=](int k, auto u) { put(dst, i + k * dstStride, u); });
    }
    return twiddles;
}

// --- On vectors of points with their parts in turn -------------------------------------------------------------------

// Transforms of 4 points with one point in each vector, as many as it holds numbers.
template <bool inverse, class V>
void transform4(V& x0, V& x1, V& x2, V& x3)
{
    const V a = x0 + x2, b = x0 - x2, c = x1 + x3, d = quarterTurn<inverse>(x1 - x3);
    x0 = a + c;
    x1 = b + d;
    x2 = a - c;
    x3 = b - d;
}

// The sums of a transform of odd length. The lower half of folded[j] holds the sum of points j and n - j, the upper
// half their difference with its parts swapped; folded[0] is the first point and zeros. What comes out are the cosine
// sum and the sine sum of results k and n - k.
template <bool inverse, int n, class V>
void sumFolded(const V (&folded)[n / 2 + 1], V (&sums)[n / 2 + 1])
{
    sums[0] = folded[0];
    unrolled<1, n / 2>([&](int k) {
        sums[0] = sums[0] + folded[k];
        sums[k] = folded[0];
        unrolled<1, n / 2>([&](int j) {
            const auto weight = [=](int lane) {
                const Root w = root<n>(j * k);
                return lane < laneCount<V> / 2 ? w.re : lane % 2 == inverse ? w.im : -w.im;
            };
            sums[k] = sums[k] + folded[j] * lanes<V>(weight);
        });
    });
}

// Transforms of odd length side by side, with one point of each in a vector. What adds -0 the compiler leaves out.
template <bool inverse, int n, class V>
void transformOdd(V (&x)[n], Element<V> factor)
{
    Halves<V> folded[n / 2 + 1] = {{x[0] * factor, -V{}}}, sums[n / 2 + 1];
    unrolled<1, n / 2>([&](int j) { folded[j] = {(x[j] + x[n - j]) * factor, swapParts(x[j] - x[n - j]) * factor}; });
    sumFolded<inverse, n>(folded, sums);
    x[0] = sums[0].lo;
    unrolled<1, n / 2>([&](int k) {
        x[k] = sums[k].lo + sums[k].hi;
        x[n - k] = sums[k].lo - sums[k].hi;
    });
}

} // namespace yrk
