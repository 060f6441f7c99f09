// A real signal of 2 n samples is transformed as n complex points. The split steps turn the bins of those into the bins
// of the signal, and back; n is more than the lanes of a register.
#pragma once

#include "blocks.h"
#include "packing.h"

namespace yrk {

// Pairs of bins k and n - k, a register of each: as many bins from a place on as it has lanes, and as many down from
// one. Their lanes come in the order that costs least, and so do those of the tables.
template <class T>
using BinLanes = Complex<Vec<T>>;

template <class T>
BinLanes<T> binsFrom(const T* p)
{
    return deinterleaved(load<Vec<T>>(p), load<Vec<T>>(p + registerLanes<T>));
}
template <class T>
void putFrom(T* p, BinLanes<T> x)
{
    store(p, interleavedByHalves(x));
}
template <class T>
BinLanes<T> binsDownFrom(const T* p)
{
    const auto down = [](const T* q) { return reversed<2>(load<Vec<T>>(q)); };
    return deinterleaved(down(p + 2 - registerLanes<T>), down(p + 2 - 2 * registerLanes<T>));
}
template <class T>
void putDownFrom(T* p, BinLanes<T> x)
{
    const auto [a, b] = interleavedByHalves(x);
    store(p + 2 - registerLanes<T>, reversed<2>(a));
    store(p + 2 - 2 * registerLanes<T>, reversed<2>(b));
}

// The registers begin at bin 1, one behind the other, but for the last: it ends in the middle, and may overlap.
template <class T>
std::ptrdiff_t lastRegisterOfBins(std::ptrdiff_t n)
{
    return std::max<std::ptrdiff_t>(n / 2 - registerLanes<T> + 1, 1);
}

// Bins k and n - k from step(those of src, the table's entries). A last register that overlaps is read before
// anything is written, so dst may be src.
template <class T>
WHOLE void forPairsOfBins(const T* src, T* dst, std::ptrdiff_t n, const T* table, auto step)
{
    const auto pairs = [=](std::ptrdiff_t k, std::ptrdiff_t entry) {
        return step(binsFrom(src + 2 * k), binsDownFrom(src + 2 * (n - k)), at(Blocks<const T>{table}, entry));
    };
    const auto putPairs = [=](std::ptrdiff_t k, Halves<BinLanes<T>> bins) {
        putFrom(dst + 2 * k, bins.lo);
        putDownFrom(dst + 2 * (n - k), bins.hi);
    };
    if (n % (2 * registerLanes<T>) == 0) {
        for (std::ptrdiff_t k = 1; k <= n / 2; k += registerLanes<T>) putPairs(k, pairs(k, k - 1));
        return;
    }
    const std::ptrdiff_t last = lastRegisterOfBins<T>(n);
    const auto middle = pairs(last, (last + registerLanes<T> - 2) & -registerLanes<T>);
    for (std::ptrdiff_t k = 1; k < last; k += registerLanes<T>) putPairs(k, pairs(k, k - 1));
    putPairs(last, middle);
}

// To Perm, in place. With w = e^(-i pi k / n), the table holds (Re w, 1 + Im w) / 2.
template <class T>
void ownsRealFwdPost(T* data, std::ptrdiff_t n, const T* table)
{
    const T firstRe = read(data), firstIm = read(data + 1), re = read(data + n), im = read(data + n + 1);
    write(data, firstRe + firstIm);
    write(data + 1, firstRe - firstIm);
    forPairsOfBins(data, data, n, table, [](BinLanes<T> x, BinLanes<T> y, BinLanes<T> w) {
        const auto imSum = x.im + y.im, reDifference = x.re - y.re;
        const auto u = w.re * imSum + w.im * reDifference, v = w.im * imSum - w.re * reDifference;
        return Halves<BinLanes<T>>{{y.re + u, v - y.im}, {x.re - u, v - x.im}};
    });
    if (n % 2 == 1) return;
    write(data + n, re);
    write(data + n + 1, -im);
}

// Back from any packing, times 2. The table holds w.
template <class T>
void ownsRealInvPre(Packing packing, const T* spectrum, T* dst, std::ptrdiff_t n, const T* table)
{
    // CCS holds the bins between the first and the last where Perm does.
    const T* src = packing == ccs ? spectrum : toPerm(packing, spectrum, dst, 2 * n);
    const T first = read(src), last = read(src + (packing == ccs ? 2 * n : 1));
    const T re = read(src + n), im = read(src + n + 1);
    write(dst, first + last);
    write(dst + 1, first - last);
    forPairsOfBins(src, dst, n, table, [](BinLanes<T> x, BinLanes<T> y, BinLanes<T> w) {
        const auto imSum = x.im + y.im, reDifference = x.re - y.re;
        const auto u = w.im * reDifference - w.re * imSum, v = w.im * imSum + w.re * reDifference;
        const auto reSum = x.re + y.re, imDifference = x.im - y.im;
        return Halves<BinLanes<T>>{{reSum + u, imDifference + v}, {reSum - u, v - imDifference}};
    });
    if (n % 2 == 1) return;
    write(dst + n, 2 * re);
    write(dst + n + 1, -2 * im);
}

} // namespace yrk
