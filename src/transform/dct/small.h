// Cosine transforms of the powers of two up to 32, which need nothing of a record.
#pragma once

#include <array>

#include "transform/blocks.h"
#include "transform/sine_series.h"

namespace yrk {

// --- 1, 2, 4 and 8 samples -------------------------------------------------------------------------------------------
// Callers rely on the last bit of these results: the constants, of which some are not the nearest doubles, and the
// order of the operations stay as they are.

// a cos + b sin and a sin - b cos. It is its own transpose.
template <class T>
struct Reflection {
    T cos, sin;
    std::array<T, 2> operator()(T a, T b) const { return {a * cos + b * sin, a * sin - b * cos}; }
};

template <class T>
void ownsDCTLen2(T (&x)[2])
{
    constexpr T rootOfHalf = T(0.7071067811865476);
    const T a = rootOfHalf * x[0], b = rootOfHalf * x[1];
    x[0] = a + b;
    x[1] = a - b;
}

template <bool inverse, class T>
void ownsDCTLen4(T (&x)[4])
{
    constexpr Reflection<T> byEighth = {T(0.6532814824381883), T(0.2705980500730985)}; // of pi, over sqrt 2
    if constexpr (inverse) {
        const T p0 = (x[0] + x[2]) * T(0.5), p1 = (x[0] - x[2]) * T(0.5);
        const auto [u0, u1] = byEighth(x[1], x[3]);
        x[0] = p0 + u0, x[1] = p1 + u1, x[2] = p1 - u1, x[3] = p0 - u0;
    } else {
        const T a0 = x[0] + x[3], a1 = x[1] + x[2];
        const auto [y1, y3] = byEighth(x[0] - x[3], x[1] - x[2]);
        x[0] = (a0 + a1) * T(0.5), x[1] = y1, x[2] = (a0 - a1) * T(0.5), x[3] = y3;
    }
}

template <bool inverse, class T>
void ownsDCTLen8(T (&x)[8])
{
    constexpr T rootOfEighth = T(0.3535533905932738), rootOfTwo = T(1.4142135623730951);
    // By sixteenths of pi; the odd ones over sqrt 8, the even one over 2.
    constexpr Reflection<T> byOne = {T(0.3467599613305369), T(0.06897484482073576)};
    constexpr Reflection<T> byTwo = {T(0.46193976625564337), T(0.1913417161825449)};
    constexpr Reflection<T> byFive = {T(0.1964237395967756), T(0.2939689006048397)};
    if constexpr (inverse) {
        const auto [a1, a2] = byOne(x[1], x[7]);
        const auto [a3, a4] = byFive(x[5], x[3]);
        const T p = a1 - a3, t = a2 - a4;
        const T odd[] = {(a1 + a3) * rootOfTwo, p + t, p - t, (a2 + a4) * rootOfTwo};
        const T f0 = (x[0] + x[4]) * rootOfEighth, f1 = (x[0] - x[4]) * rootOfEighth;
        const auto [h0, h1] = byTwo(x[2], x[6]);
        const T even[] = {f0 + h0, f1 + h1, f1 - h1, f0 - h0};
        for (int j = 0; j < 4; ++j) x[j] = even[j] + odd[j], x[7 - j] = even[j] - odd[j];
    } else {
        T a[4], b[4];
        for (int j = 0; j < 4; ++j) a[j] = x[j] + x[7 - j], b[j] = x[j] - x[7 - j];
        const T e0 = a[0] + a[3], e2 = a[1] + a[2];
        const auto [y2, y6] = byTwo(a[0] - a[3], a[1] - a[2]);
        const T p = rootOfTwo * b[0], q = rootOfTwo * b[3], r1 = b[1] + b[2], r2 = b[1] - b[2];
        const auto [y1, y7] = byOne(p + r1, q + r2);
        const auto [y5, y3] = byFive(p - r1, q - r2);
        x[0] = (e0 + e2) * rootOfEighth, x[1] = y1, x[2] = y2, x[3] = y3;
        x[4] = (e0 - e2) * rootOfEighth, x[5] = y5, x[6] = y6, x[7] = y7;
    }
}

template <bool inverse, int n, class T>
void ownsDCTHardCoded(const T* src, T* dst)
{
    T x[n];
    unrolled<0, n - 1>([&](int i) { x[i] = read(src + i); });
    if constexpr (n == 2) ownsDCTLen2(x);
    if constexpr (n == 4) ownsDCTLen4<inverse>(x);
    if constexpr (n == 8) ownsDCTLen8<inverse>(x);
    unrolled<0, n - 1>([&](int i) { write(dst + i, x[i]); });
}

// --- 16 and 32 samples -----------------------------------------------------------------------------------------------
// Even coefficients depend on the sums x[j] + x[n - 1 - j] alone, odd ones on the differences. So half the matrix does,
// with pairs of values going in and coming out: a sum and a difference, or an even and an odd coefficient.

// What sample j counts in coefficient k.
template <int n>
constexpr __float128 dctEntry(int j, int k)
{
    static_assert(n == 16 || n == 32);
    const __float128 rootOfHalf = sineOf(128), scale = n == 16 ? rootOfHalf / 2 : 0.25;
    if (k == 0) return scale * rootOfHalf;
    const int angle = (2 * j + 1) * k * (256 / n) % 1024, upper = std::min(angle, 1024 - angle);
    return scale * (upper <= 256 ? sineOf(256 - upper) : -sineOf(upper - 256));
}

// Row j holds the factors of the pair j that goes in.
template <bool inverse, int n, class T>
alignas(32) static constexpr auto dctMatrix = [] {
    std::array<std::array<T, n>, n / 2> rows{};
    for (int j = 0; j < n / 2; ++j)
        for (int i = 0; i < n; ++i) rows[j][i] = T(inverse ? dctEntry<n>(i / 2, 2 * j + i % 2) : dctEntry<n>(j, i));
    return rows;
}();

template <bool inverse, int n, class T>
void ownsDCTMatrix(const T* src, T* dst)
{
    using V = Vec<T>;
    constexpr int lanes = registerLanes<T>, registers = n / lanes;
    alignas(32) T folded[n];
    if constexpr (!inverse) {
        unrolled<0, registers / 2 - 1>([&](int r) {
            const V a = load<V>(src + r * lanes), b = reversed<1>(load<V>(src + n - (r + 1) * lanes));
            store(folded + 2 * r * lanes, interleaved(a + b, a - b));
        });
    }
    const T* pairs = inverse ? src : folded;

    // Four rows are added as a tree before they meet the others, which rounds less and waits less.
    V sums[registers];
    for (int j = 0; j < n / 2; j += 4) {
        unrolled<0, registers - 1>([&](int r) {
            const auto term = [&](int row) {
                const V pair = sizeof(T) == 8 ? inBothHalves(pairs + 2 * row) : repeat<V, 2>(pairs + 2 * row);
                return pair * load<V>(&dctMatrix<inverse, n, T>[row][r * lanes]);
            };
            const V four = (term(j) + term(j + 1)) + (term(j + 2) + term(j + 3));
            sums[r] = j == 0 ? four : sums[r] + four;
        });
    }

    if constexpr (inverse) {
        unrolled<0, registers / 2 - 1>([&](int r) {
            const V even = everySecond<0>(sums[2 * r], sums[2 * r + 1]),
                    odd = everySecond<1>(sums[2 * r], sums[2 * r + 1]);
            store(dst + r * lanes, even + odd);
            store(dst + n - (r + 1) * lanes, reversed<1>(even - odd));
        });
    } else {
        unrolled<0, registers - 1>([&](int r) { store(dst + r * lanes, sums[r]); });
    }
}

} // namespace yrk
