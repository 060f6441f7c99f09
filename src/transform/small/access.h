// The numbers of a transform in memory, whichever way the caller holds them.
#pragma once

#include "transform/point_lanes.h"
#include "transform/points.h"

namespace yrk {

// Real samples, and the bins 0 to n / 2 of their spectrum.
template <class T>
struct Samples {
    T* values;
};
template <int n, class T>
struct Bins {
    T* values;
};

// Numbers i and j.
template <class T>
TwoPoints<T> two(Interleaved<const T> src, int i, int j)
{
    return concatenated(load<OnePoint<T>>(src.parts + 2 * i), load<OnePoint<T>>(src.parts + 2 * j));
}
template <class T>
TwoPoints<T> two(Split<const T> src, int i, int j)
{
    return TwoPoints<T>{read(src.re + i), read(src.im + i), read(src.re + j), read(src.im + j)};
}
template <class T>
TwoPoints<T> two(Samples<const T> src, int i, int j)
{
    // A real sample is a number with imaginary part 0, so the same complex arithmetic can run on
    // it.
    return TwoPoints<T>{read(src.values + i), 0, read(src.values + j), 0};
}
template <int n, class T>
TwoPoints<T> two(Bins<n, const T> src, int i, int j)
{
    // Finds bin k in R0, R(n/2), R1, I1, ... where an odd n has no R(n/2) and all after R0 moves
    // down by one. For n = 8, bin 6 reads the values 4 and 5, which hold bin 2; for n = 5, bin 3
    // reads 3 and 4. The sign of the imaginary part is left to the caller.
    const auto stored = [=](int k) {
        if (k == 0 || 2 * k == n) return OnePoint<T>{read(src.values + (k > 0)), 0};
        return load<OnePoint<T>>(src.values + 2 * std::min(k, n - k) - n % 2);
    };
    // Bins above the middle are the conjugates of those below.
    return negated(concatenated(stored(i), stored(j)),
                   [=](int lane) { return lane % 2 && 2 * (lane < 2 ? i : j) > n; });
}

template <class T>
void put(Interleaved<T> dst, int i, OnePoint<T> x)
{
    store(dst.parts + 2 * i, x);
}
template <class T>
void put(Split<T> dst, int i, OnePoint<T> x)
{
    write(dst.re + i, x[0]);
    write(dst.im + i, x[1]);
}
template <class T>
void put(Samples<T> dst, int i, OnePoint<T> x)
{
    write(dst.values + i, x[0]);
}
template <int n, class T>
void put(Bins<n, T> dst, int i, OnePoint<T> x)
{
    // The two real bins store no imaginary part. Bins above the middle are dropped without a
    // write, since two() rebuilds them from their mirror images, so a kernel may put all n results
    // here.
    if (i == 0 || 2 * i == n) write(dst.values + (i > 0), x[0]);
    else if (2 * i < n) store(dst.values + 2 * i - n % 2, x);
}

// Numbers i to i + 3.
template <class T>
FourPoints<T> four(Interleaved<const T> src, int i)
{
    return load<FourPoints<T>>(src.parts + 2 * i);
}
template <class T>
FourPoints<T> four(Split<const T> src, int i)
{
    // The four real and four imaginary parts lie apart in memory and are brought into turn here;
    // putFour undoes it.
    return fromParts(load<TwoPoints<T>>(src.re + i), load<TwoPoints<T>>(src.im + i));
}

template <class T>
void putFour(Interleaved<T> dst, int i, FourPoints<T> v)
{
    store(dst.parts + 2 * i, v);
}
template <class T>
void putFour(Split<T> dst, int i, FourPoints<T> v)
{
    store(dst.re + i, realParts(v));
    store(dst.im + i, imaginaryParts(v));
}

} // namespace yrk
