// The chirp-z method: an unscaled transform of any length n as a circular convolution whose length is a power of two.
#pragma once

#include "tables.h"
#include "transform/fft/record.h"
#include "yrks/frame.h"

namespace yrk {

// clang-format off
inline void ownsConj(const f32c* src, f32c* dst, int n)              { yrksConj_32fc(src, dst, n); }
inline void ownsConj(const f64c* src, f64c* dst, int n)              { yrksConj_64fc(src, dst, n); }
inline void ownsZero(f32c* dst, int n)                               { yrksZero_32fc(dst, n); }
inline void ownsZero(f64c* dst, int n)                               { yrksZero_64fc(dst, n); }
inline void ownsMul(const f32c* a, const f32c* b, f32c* dst, int n)  { yrksMul_32fc(a, b, dst, n); }
inline void ownsMul(const f64c* a, const f64c* b, f64c* dst, int n)  { yrksMul_64fc(a, b, dst, n); }
// clang-format on

// The circular convolution of count points, and zeros up to the FFT's length, with what has that spectrum; in place and
// unscaled. The FFT's work buffer lies behind the points.
template <class T>
void convolvePadded(const FFTRecord<T>& fft, const T* spectrum, T* points, int count);

namespace dft {

template <class T>
struct ChirpZ {
    using Number = std::conditional_t<sizeof(T) == 4, f32c, f64c>;

    int len, chirpLen;
    const Number* chirp;    // e^(-i pi k^2 / len)
    const Number* spectrum; // of its conjugate around the circle of chirpLen points, divided by that
    ComplexFFT<T>* fft;

    // The points of the convolution, then the work buffer of their transforms.
    int bufSize() const { return int(chirpLen * sizeof(Number) + withSlack(fft->workSize) + boundary); }
};

// The roots are those of length 2 n.
template <class T>
YrkStatus ownsDFTInitChirpZ(ChirpZ<T>& plan, int n, Roots<T> roots, Tables& tables);

// The source and the destination may be the same, and either may be the start of the work buffer.
template <class T>
void ownsDFTChirpZ(const ChirpZ<T>& plan, bool inverse, Interleaved<const T> src, Interleaved<T> dst, T* work);

// Of an odd length.
template <class T>
void ownsDFTChirpZFwd_RToPerm(const ChirpZ<T>& plan, const T* src, T* dst, T* work);
template <class T>
void ownsDFTChirpZInv_PermToR(const ChirpZ<T>& plan, const T* src, T* dst, T* work);

} // namespace dft

} // namespace yrk
