// The recursion y[n] = w[n] - a1 y[n-1] - ... - aN y[n-N], a group of outputs at a time and one at a time.
//
// A group is a sum of terms, each a sample times its weights in the four outputs. For real taps of order 2, with the
// look-ahead coefficients of blocks.cpp:
//
//     y[n]     g0(0)            g0(1)            1           0             0             0
//     y[n+1]   g1(0)            g1(1)            h1          1             0             0
//     y[n+2] = g2(0) * y[n-1] + g2(1) * y[n-2] + h2 * w[n] + h1 * w[n+1] + 1  * w[n+2] + 0
//     y[n+3]   g3(0)            g3(1)            h3          h2            h1            w[n+3]
//
//              p(1)             p(2)             q0          q1            q2            own
//
// A higher order adds p(3) to p(N). They are summed in fours, the farthest first, until one to four are left for the
// final sum; older is what the fours make. Order 10 takes
//
//     older = ((p(10) + p(9)) + (p(8) + p(7))) + ((p(6) + p(5)) + (p(4) + p(3)))
//     y     = older + ((p(2) + p(1)) + ((q0 + q1) + (q2 + own)))
//
// It runs as nextGroup<6, true>: a loop takes off fours as long as the order exceeds 6, which is spelt out for the
// compiler. Order 6 is nextGroup<6>, the same without the loop.
//
// In single precision these brackets are part of the result: callers get the same bits from every release.
#pragma once

#include "group.h"
#include "scalars.h"

namespace yrk::iir {

// A term that isn't there: older up to order 4, or one whose weights are all zero in a piece of the group, as those of
// w[n+2] are in the first two doubles. Adding it costs nothing.
struct Nothing {};
inline Nothing operator+(Nothing, Nothing) { return {}; }
template <class V>
V operator+(V v, Nothing)
{
    return v;
}
template <class V>
V operator+(Nothing, V v)
{
    return v;
}

template <class T>
auto plusFour(auto sum, auto p, int j)
{
    if constexpr (isComplex<T>) return p(j - 2) + (p(j - 3) + (p(j) + (p(j - 1) + sum)));
    else return sum + ((p(j) + p(j - 1)) + (p(j - 2) + p(j - 3)));
}

template <int order>
auto realSum(auto older, auto p, auto q0, auto q1, auto q2, auto own)
{
    if constexpr (order == 1) return (p(1) + q0) + ((q1 + q2) + own);
    else if constexpr (order == 3) return ((p(3) + p(2)) + own) + ((p(1) + q0) + (q1 + q2));
    else if constexpr (order == 5) return older + (((p(1) + q0) + own) + (q1 + q2));
    else if constexpr (order == 7) return (older + own) + ((q1 + q2) + ((p(3) + p(2)) + (p(1) + q0)));
    else if constexpr (order % 4 == 2) return older + ((p(2) + p(1)) + ((q0 + q1) + (q2 + own)));
    else return older + (((p(4) + p(3)) + (p(2) + p(1))) + ((q0 + q1) + (q2 + own)));
}

template <int order>
auto complexSum(auto older, auto p, auto q0, auto q1, auto q2, auto own)
{
    const auto odd = [&](auto sum) { return ((((p(1) + sum) + q0) + own) + q1) + q2; };
    const auto even = [&](auto sum) { return (sum + own) + ((q1 + q0) + q2); };
    if constexpr (order == 1) return even(p(1));
    else if constexpr (order == 2) return (q1 + (((p(2) + p(1)) + q0) + own)) + q2;
    else if constexpr (order % 4 == 1) return odd(older);
    else if constexpr (order % 4 == 2) return even(p(2) + (p(1) + older));
    else if constexpr (order % 4 == 3) return odd(p(3) + (p(2) + older));
    else return even(p(2) + (p(1) + (p(4) + (p(3) + older))));
}

// Doubles promise no brackets: the newest outputs, which the step waits for, come last.
template <int order>
auto doubleSum(auto older, auto p, auto q0, auto q1, auto q2, auto own)
{
    const auto ready = older + ((q0 + q1) + (q2 + own));
    if constexpr (order % 4 == 1) return ready + p(1);
    else if constexpr (order % 4 == 2) return ready + (p(2) + p(1));
    else if constexpr (order % 4 == 3) return (ready + p(3)) + (p(2) + p(1));
    else return (ready + (p(4) + p(3))) + (p(2) + p(1));
}

// The outputs that follow the group y, from their numerator sums w. Outputs before y are read from in front of next.
// Up to 8 the order is spelt. A longer one exceeds spelt, which is 5 to 8 then, by a multiple of 4.
template <int spelt, bool longer = false, class T, class V, class Block>
Group<T, V> nextGroup(Block feedback, Group<T, V> y, Group<T, V> w, const T* next = nullptr, int order = spelt)
{
    return byPieces<T>([&](auto piece) {
        const auto stored = [&](int j) { return timesRow(feedback, j - 1, piece, spread<T, V>(next - j)); };
        const auto p = [&](int j) {
            return j > groupLength<T> ? stored(j) : timesRow(feedback, j - 1, piece, spread(y, groupLength<T> - j));
        };
        const auto older = [&] {
            if constexpr (longer) {
                V sum{};
                for (int j = order; j > spelt; j -= 4) sum = plusFour<T>(sum, stored, j);
                return plusFour<T>(sum, p, spelt);
            } else if constexpr (spelt > 4) {
                return plusFour<T>(Nothing{}, p, spelt);
            } else {
                return Nothing{};
            }
        }();

        constexpr int last = (decltype(piece)::value + 1) * pieceLength<T> - 1; // the piece's last output
        const auto q = [&]<int r>(std::integral_constant<int, r>) {
            if constexpr (last < r + isComplex<T>) return Nothing{};
            else if constexpr (Blocks<T>::tailRows == 0) return timesRow(feedback, 0, 0, spread(w, r)); // h1 is g0(0)
            else return timesRow(feedback, order + r, piece, spread(w, r));
        };
        const auto q0 = q(std::integral_constant<int, 0>{});
        const auto q1 = q(std::integral_constant<int, 1>{});
        const auto q2 = q(std::integral_constant<int, 2>{});

        // Real taps have their weights of 1 in q0 to q2. Complex ones leave every sum to own.
        const auto own = [&] {
            constexpr int lanes = pieceLength<T>;
            if constexpr (isComplex<T>) return w.piece[piece];
            else if constexpr (last < 3) return Nothing{};
            else return arrangedByHalves(V{}, w.piece[piece], [](int i) { return i == lanes - 1 ? lanes + i : i; });
        }();

        if constexpr (std::is_same_v<T, f32>) return realSum<spelt>(older, p, q0, q1, q2, own);
        else if constexpr (std::is_same_v<T, f32c>) return complexSum<spelt>(older, p, q0, q1, q2, own);
        else return doubleSum<spelt>(older, p, q0, q1, q2, own);
    });
}

// One of the outputs that fill no group. a holds a1..aN, and past(j) is the output j before.
template <class T, class Past>
T nextOutput(const T* a, int order, Past past, T w)
{
    const auto p = [=](int j) { return -a[j - 1] * past(j); };
    if constexpr (isComplex<T>) {
        const T c = -a[0], y = past(1);
        if (order == 1) return T{y.re * c.re, y.re * c.im} + (w + T{y.im * -c.im, y.im * c.re});
        if (order == 2) return (p(1) + w) + p(2);
    } else {
        if (order == 2) return (w + p(2)) + p(1);
        if (order == 3) return (p(1) + p(2)) + (w + p(3));
        if (order == 4) return (p(1) + p(2)) + ((p(3) + p(4)) + w);
    }
    T sum = p(order);
    for (int j = order - 1; j >= 1; --j) sum = sum + p(j);
    return sum + w;
}

} // namespace yrk::iir
