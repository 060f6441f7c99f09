// Blocks of real or complex samples to their spectra and back, and cyclic convolution by way of these. Real spectra are
// packed as Perm.
#pragma once

#include "front.h"

namespace yrk {

// dst may be src; the work buffer lies at any address.
template <bool inverse, class T, class R>
void transformBlock(const FFTRecord<R>& fft, const T* src, T* dst, u8* work)
{
    work = alignUp(work);
    if constexpr (isComplex<T>)
        complexTransform<inverse>(fft, fft.order, Interleaved<const R>{parts(src)}, Interleaved<R>{parts(dst)}, work);
    else if constexpr (inverse) ownsFFTRealInv(fft, perm, src, dst, work);
    else ownsFFTRealFwd(fft, perm, src, dst, work);
}

// bins[i] = f(bins[i], other[i]) for the spectra of n samples. The two real bins of Perm stand where a complex one
// would, and have an f of their own.
template <class T>
void combineBins(auto ofReal, auto ofComplex, std::ptrdiff_t n, T* bins, const T* other)
{
    using R = Part<T>;
    R* to = parts(bins);
    const R first = ofReal(read(to), read(parts(other))), last = ofReal(read(to + 1), read(parts(other) + 1));
    forEach<2>(ofComplex, n * partsOf<T>, to, to, parts(other));
    if (partsOf<T> == 1) write(to, first), write(to + 1, last);
}

// The cyclic convolution of a block with what has that spectrum; dst may be src.
template <class T>
void cyclicConvolution(const FFTRecord<Part<T>>& fft, const T* spectrum, const T* src, T* dst, u8* work);

// The same in place for count interleaved points, and zeros up to the FFT's length. Its work buffer lies behind those.
template <class T>
void convolvePadded(const FFTRecord<T>& fft, const T* spectrum, T* points, int count);

} // namespace yrk
