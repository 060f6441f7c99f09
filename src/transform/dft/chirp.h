// The chirp-z method: an unscaled transform of any length n as a circular convolution whose length is a power of two.
#pragma once

#include "tables.h"
#include "transform/fft/record.h"

namespace yrk::dft {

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

} // namespace yrk::dft
