// Forward butterflies of every radix, on a register of points for each leg.
//
// They take leg(j) when its turn comes and give put(k, x) each result as soon as it is known, which keeps large radices
// in the registers. All legs are taken before the first result is given.
#pragma once

#include "transform/butterfly.h"
#include "transform/dft/factors.h"
#include "transform/dft/registers.h"

namespace yrk::dft {

// 2, 4 and the odd primes
template <int n, class V>
WHOLE void transformWhole(V (&x)[n])
{
    if constexpr (n == 2) {
        const V sum = x[0] + x[1];
        x[1] = x[0] - x[1];
        x[0] = sum;
    } else if constexpr (n == 4) {
        transform4<fwd>(x[0], x[1], x[2], x[3]);
    } else if constexpr (n > 1) {
        transformOdd<fwd, n>(x, 1);
    }
}

// Transforms of `down` points, then transforms of `across` points of their results.
template <int down, int across = 1>
struct Radix {
    static constexpr int size = down * across, most = size;
    static constexpr bool isOddPrime = across == 1 && down % 2 == 1;

    Radix(const auto&) {}

    void operator()(auto leg, auto put) const
    {
        using V = decltype(leg(0));
        V rows[down][across];
        unrolled<0, across - 1>([&](int b) {
            V x[down];
            unrolled<0, down - 1>([&](int a) { x[a] = leg((across * a + (coprime ? down : 1) * b) % size); });
            transformWhole(x);
            unrolled<0, down - 1>([&](int a) { rows[a][b] = coprime ? x[a] : timesRoot(x[a], a * b); });
        });
        unrolled<0, down - 1>([&](int a) {
            transformWhole(rows[a]);
            unrolled<0, across - 1>([&](int b) { put((a * rowStep + b * columnStep) % size, rows[a][b]); });
        });
    }

private:
    // Factors without a common divisor need no twiddle factors: the result that is a modulo the one and b modulo the
    // other stands in row a and column b.
    static constexpr bool coprime = down % across != 0 || across == 1;
    static constexpr int multipleThatLeavesOne(int of, int modulus)
    {
        int multiple = of;
        while ((multiple - 1) % modulus != 0) multiple += of;
        return multiple;
    }
    static constexpr int rowStep = coprime ? multipleThatLeavesOne(across, down) : 1;
    static constexpr int columnStep = coprime ? multipleThatLeavesOne(down, across) : down;

    // Times e^(-2 pi i power / size).
    template <class V>
    static V timesRoot(V x, int power)
    {
        constexpr int circle = size == 9 ? 9 : 32;
        if (power == 0) return x;
        if (4 * power == size) return quarterTurn<fwd>(x);
        return twiddled<fwd, circle>(x, power * (circle / size), 0);
    }
};

// Any odd radix, by its matrix.
template <class T>
struct AnyRadix {
    using V = Vec<T>;
    static constexpr int most = largestFactor;
    static constexpr bool isOddPrime = true; // wherever it is a butterfly of complex points

    const Matrix<T> matrix;
    const int size = 2 * matrix.half + 1;

    AnyRadix(const Matrix<T>& matrix) : matrix(matrix) {}

    // With (s_j, d_j) = pair(j): gives back first + sum of s_j, and put(k, first + sum of s_j Re w^jk, sum of d_j Im
    // w^jk) gets the two sums for each k from 1 to half.
    V sumPairs(V first, auto pair, auto put) const
    {
        Halves<V> pairs[most / 2];
        for (int j = 0; j < matrix.half; ++j) pairs[j] = pair(j + 1);
        for (int place = 0; place < matrix.half; place += 4) {
            V cosines[4] = {first, first, first, first}, sines[4] = {};
            const Complex<T>* row = matrix.column(place);
            for (int j = 0; j < matrix.half; ++j, row += matrix.panelBins) {
                const V sum = inRegister(pairs[j].lo), difference = inRegister(pairs[j].hi);
                unrolled<0, 3>([&](int i) {
                    cosines[i] += sum * row[i].re;
                    sines[i] += difference * row[i].im;
                });
            }
            const int k = matrix.binAt(place);
            unrolled<0, 3>([&](int i) {
                if (i < matrix.half) put(k + i, cosines[i], sines[i]);
            });
        }
        // Not before: the sums above need every register.
        for (int j = 0; j < matrix.half; ++j) first += pairs[j].lo;
        return first;
    }

    void operator()(auto leg, auto put) const
    {
        const auto pair = [&](int j) {
            const V a = leg(j), b = leg(size - j);
            return Halves<V>{a + b, quarterTurn<inv>(a - b)};
        };
        put(0, sumPairs(leg(0), pair, [&](int k, V cosines, V sines) {
                put(k, cosines + sines);
                put(size - k, cosines - sines);
            }));
    }
};

// Of one butterfly, roughly.
constexpr Cost costOfAnyRadix(int radix) { return 15 * (radix / 2) * Cost(alignUp(radix / 2, 4)) + 40 * radix; }

// --- Kernels by radix ------------------------------------------------------------------------------------------------

constexpr int largestFixedRadix = 20;
constexpr bool isFixedRadix(int radix) { return radix <= 16 || radix == 20; }

// What make.operator()<Radix>() gives for each radix.
template <class T, class Kernel>
struct ByRadix {
    Kernel kernels[largestFixedRadix + 1] = {};

    constexpr ByRadix(auto make)
    {
        for (Kernel& kernel : kernels) kernel = make.template operator()<AnyRadix<T>>();
        add<Radix<2>, Radix<3>, Radix<4>, Radix<5>, Radix<3, 2>, Radix<7>, Radix<4, 2>, Radix<3, 3>, Radix<5, 2>,
            Radix<11>, Radix<3, 4>, Radix<13>, Radix<7, 2>, Radix<5, 3>, Radix<4, 4>, Radix<5, 4>>(make);
    }
    template <class... R>
    constexpr void add(auto make)
    {
        ((kernels[R::size] = make.template operator()<R>()), ...);
    }
    Kernel operator[](int radix) const { return kernels[radix <= largestFixedRadix ? radix : 0]; }
};

} // namespace yrk::dft
