// Samples j and n - j meet the same cosine, and sines of opposite signs. So a real signal is folded into pairs of a sum
// and a difference, and its bin k is x0 + sum over j of (sum_j Re w^jk, difference_j Im w^jk). A complex signal is two
// real ones.
#include "direct.h"

#include "registers.h"

namespace yrk::dft {

namespace {

// The folded pairs of some signals side by side. Folding by registers runs a little over.
template <class T, int signals>
using Folded = Complex<T>[longestDirectReal / 2 + registerLanes<T>][signals];

// put(k, bins) gets a register of each signal's bins from k on.
template <int signals, class T>
void sumBins(const Matrix<T>& matrix, const Folded<T, signals>& folded, const T (&first)[signals], auto put)
{
    using V = Vec<T>;
    constexpr int points = registerPoints<T>;
    const int half = matrix.half;
    const Complex<T>* row = matrix.weights;
    for (int place = 0; place < half; place += matrix.panelBins) {
        // Every other term goes to a second sum, which halves the rounding errors and the waiting.
        V sums[2][2][signals] = {};
        unrolled<0, signals - 1>([&](int s) { sums[0][0][s] = sums[0][1][s] = everywhere(first[s], T(0)); });
        const auto add = [&](V(&sum)[2][signals], int j) {
            const V weights[] = {loadOnce<V>(&row->re), loadOnce<V>(&row[points].re)};
            unrolled<0, signals - 1>([&](int s) {
                const V pair = everywhere(&folded[j][s].re);
                unrolled<0, 1>([&](int r) { sum[r][s] += pair * weights[r]; });
            });
            row += matrix.panelBins;
        };
        for (int j = 0; j + 1 < half; j += 2) add(sums[0], j), add(sums[1], j + 1);
        if (half % 2 == 1) add(sums[1], half - 1);
        unrolled<0, 1>([&](int r) {
            V bins[signals];
            unrolled<0, signals - 1>([&](int s) { bins[s] = sums[0][r][s] + sums[1][r][s]; });
            put(matrix.binAt((place + r * points) & -4) + r * points % 4, bins);
        });
    }
}

// Bin 0.
template <int signals, class T>
void sumAll(int half, const Folded<T, signals>& folded, const T (&first)[signals], T* dst)
{
    using V = Lanes<T, 2 * signals>;
    V sums[2] = {};
    for (int j = 0; j + 1 < half; j += 2) unrolled<0, 1>([&](int i) { sums[i] += load<V>(&folded[j + i]->re); });
    if (half % 2 == 1) sums[1] += load<V>(&folded[half - 1]->re);
    unrolled<0, signals - 1>([&](int s) { write(dst + s, first[s] + (sums[0] + sums[1])[2 * s]); });
}

// Of n samples, each a run of so many numbers.
template <int signals, class T>
void fold(const T* src, int n, Folded<T, signals>& folded)
{
    constexpr int width = registerLanes<T> / signals;
    for (int j = 1; j <= n / 2; j += width) {
        const auto a = load<Vec<T>>(src + signals * j);
        const auto b = reversed<signals>(load<Vec<T>>(src + signals * (n - j - width + 1)));
        store((T*)folded[j - 1], interleaved(a + b, a - b));
    }
}

// The real parts of a, the imaginary ones of b.
template <class V>
V partsFrom(V a, V b)
{
    return arranged(a, b, [](int i) { return i + i % 2 * laneCount<V>; });
}

} // namespace

template <class T>
WHOLE void ownsDFTDirect(const Matrix<T>& matrix, bool inverse, Interleaved<const T> src, Interleaved<T> dst)
{
    const int n = 2 * matrix.half + 1;
    const T first[] = {read(src.parts), read(src.parts + 1)};
    alignas(boundary) Folded<T, 2> folded;
    fold<2>(src.parts, n, folded);
    sumAll<2>(matrix.half, folded, first, dst.parts);
    const Vec<T> direction = broadcast<Vec<T>>(inverse ? -0. : 0.);
    sumBins<2>(matrix, folded, first, [=](int k, const Vec<T>(&bins)[2]) {
        const Vec<T> re = bins[0], im = swapParts(bins[1]);
        const Vec<T> cosines = partsFrom(re, im), sines = flipBits(partsFrom(im, re), direction);
        putPoints(dst, k, subAdd(cosines, sines));
        putPoints(dst, n - k - registerPoints<T> + 1, reversed<2>(subAdd(cosines, -sines)));
    });
}

template <class T>
WHOLE void ownsDFTDirectFwd_RToPerm(const Matrix<T>& matrix, const T* src, T* dst)
{
    const T first[] = {read(src)};
    alignas(boundary) Folded<T, 1> folded;
    fold<1>(src, 2 * matrix.half + 1, folded);
    sumAll<1>(matrix.half, folded, first, dst);
    sumBins<1>(matrix, folded, first, [=](int k, const Vec<T>(&bins)[1]) { store(dst + 2 * k - 1, bins[0]); });
}

// Twice the bins are the pairs, and the two sums that come out unfold to samples k and n - k.
template <class T>
WHOLE void ownsDFTDirectInv_PermToR(const Matrix<T>& matrix, const T* src, T* dst)
{
    constexpr int points = registerPoints<T>;
    const int n = 2 * matrix.half + 1;
    const T first[] = {read(src)};
    alignas(boundary) Folded<T, 1> folded;
    forRegisters<points>(matrix.half, [&](Index j) { store((T*)folded[j], load<Vec<T>>(src + 1 + 2 * j) * 2); });
    sumAll<1>(matrix.half, folded, first, dst);
    sumBins<1>(matrix, folded, first, [=](int k, const Vec<T>(&sums)[1]) {
        const Vec<T> samples = subAdd(realTwice(sums[0]), imagTwice(sums[0]));
        unrolled<0, points - 1>([&](int i) {
            write(dst + n - k - i, samples[2 * i]);
            write(dst + k + i, samples[2 * i + 1]);
        });
    });
}

template void ownsDFTDirect(const Matrix<f32>&, bool, Interleaved<const f32>, Interleaved<f32>);
template void ownsDFTDirect(const Matrix<f64>&, bool, Interleaved<const f64>, Interleaved<f64>);
template void ownsDFTDirectFwd_RToPerm(const Matrix<f32>&, const f32*, f32*);
template void ownsDFTDirectFwd_RToPerm(const Matrix<f64>&, const f64*, f64*);
template void ownsDFTDirectInv_PermToR(const Matrix<f32>&, const f32*, f32*);
template void ownsDFTDirectInv_PermToR(const Matrix<f64>&, const f64*, f64*);

} // namespace yrk::dft
