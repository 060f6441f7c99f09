// Registers of interleaved points, from and to memory of either form.
#pragma once

#include "tables.h"
#include "transform/twiddle.h"
#include "yrks/frame.h"

namespace yrk::dft {

using Index = std::ptrdiff_t;

template <class T>
constexpr int registerPoints = registerLanes<T> / 2;

// The same point in all places.
inline Vec<f32> everywhere(const f32* point) { return repeat<Vec<f32>, 2>(point); }
inline Vec<f64> everywhere(const f64* point) { return inBothHalves(point); }
inline Vec<f32> everywhere(f32 re, f32 im) { return Vec<f32>{re, im, re, im, re, im, re, im}; }
inline Vec<f64> everywhere(f64 re, f64 im) { return Vec<f64>{re, im, re, im}; }

// Between r0 r1 i0 i1 and r0 i0 r1 i1 in each half. Doubles have one point there, and stay as they are.
inline Vec<f32> middlesSwapped(Vec<f32> v) { return _mm256_permute_ps(v, 0b11011000); }
inline Vec<f64> middlesSwapped(Vec<f64> v) { return v; }

template <class T>
Vec<T> pointsAt(Interleaved<const T> src, Index i)
{
    return loadOnce<Vec<T>>(src.parts + 2 * i);
}
template <class T>
Vec<T> pointsAt(Split<const T> src, Index i)
{
    const auto re = (__m256d)inBothHalves(src.re + i), im = (__m256d)inBothHalves(src.im + i);
    return middlesSwapped((Vec<T>)_mm256_shuffle_pd(re, im, 0b1100));
}

template <class T>
void putPoints(Interleaved<T> dst, Index i, Vec<T> v)
{
    store(dst.parts + 2 * i, v);
}
template <class T>
void putPoints(Split<T> dst, Index i, Vec<T> v)
{
    using Half = Lanes<T, registerPoints<T>>;
    const auto pairs = (Vec<f64>)middlesSwapped(v);
    store(dst.re + i, (Half)_mm_unpacklo_pd(lowerHalf(pairs), upperHalf(pairs)));
    store(dst.im + i, (Half)_mm_unpackhi_pd(lowerHalf(pairs), upperHalf(pairs)));
}

// Point k of register i becomes point i of register k.
inline void transposePoints(Vec<f32> (&v)[4]) { transpose(v[0], v[1], v[2], v[3]); }
inline void transposePoints(Vec<f64> (&v)[2])
{
    const auto [first, second] = byHalves(v[0], v[1]);
    v[0] = first, v[1] = second;
}

// Times one twiddle factor.
template <class V, class T>
V timesPoint(V x, const Complex<T>& w)
{
    return subAdd(x * w.re, swapParts(x) * w.im);
}
// Times a factor for each point, or its conjugate.
template <bool conjugated = false, class V, class T>
V timesPoints(V x, const Complex<T>* w)
{
    const V factors = load<V>(&w->re);
    return subAdd(x * realTwice(factors), swapParts(conjugated ? -x : x) * imagTwice(factors));
}

// --- Whole vectors ---------------------------------------------------------------------------------------------------

template <class T>
Interleaved<const T> readOnly(Interleaved<T> points)
{
    return {points.parts};
}
template <class T>
Split<const T> readOnly(Split<T> points)
{
    return {points.re, points.im};
}

// clang-format off
inline void copyPoints(Interleaved<const f32> src, Interleaved<f32> dst, int n) { yrksCopy_32f(src.parts, dst.parts, 2 * n); }
inline void copyPoints(Interleaved<const f64> src, Interleaved<f64> dst, int n) { yrksCopy_64f(src.parts, dst.parts, 2 * n); }
inline void copyPoints(Split<const f32> src, Interleaved<f32> dst, int n)       { yrksRealToCplx_32f(src.re, src.im, (f32c*)dst.parts, n); }
inline void copyPoints(Split<const f64> src, Interleaved<f64> dst, int n)       { yrksRealToCplx_64f(src.re, src.im, (f64c*)dst.parts, n); }
inline void copyPoints(Interleaved<const f32> src, Split<f32> dst, int n)       { yrksCplxToReal_32fc((const f32c*)src.parts, dst.re, dst.im, n); }
inline void copyPoints(Interleaved<const f64> src, Split<f64> dst, int n)       { yrksCplxToReal_64fc((const f64c*)src.parts, dst.re, dst.im, n); }
// clang-format on

} // namespace yrk::dft
