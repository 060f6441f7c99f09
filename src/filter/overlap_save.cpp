#include "overlap_save.h"

#include "transform/fft/front.h"

namespace yrk {

namespace {

// Real spectra are packed as Perm.
template <bool inverse, class T, class R>
void transform(const FFTRecord<R>& fft, const T* src, T* dst, u8* work)
{
    if constexpr (partsOf<T> == 2)
        complexTransform<inverse>(fft, fft.order, Interleaved<const R>{parts(src)}, Interleaved<R>{parts(dst)}, work);
    else if constexpr (inverse) ownsFFTRealInv(fft, perm, src, dst, work);
    else ownsFFTRealFwd(fft, perm, src, dst, work);
}

// The two real bins of Perm stand where a complex one would.
template <class T, class R>
void multiplyBins(const R* spectrum, R* bins, std::ptrdiff_t n)
{
    const R first = read(bins) * read(spectrum), last = read(bins + 1) * read(spectrum + 1);
    forEach<2>(complexProduct, n * partsOf<T>, bins, bins, spectrum);
    if (partsOf<T> == 1) write(bins, first), write(bins + 1, last);
}

} // namespace

template <class T>
void makeTapsSpectrum(const FFTRecord<Part<T>>& fft, T* taps, std::ptrdiff_t tapCount, u8* work)
{
    const std::ptrdiff_t n = std::ptrdiff_t(1) << fft.order;
    if (!fft.invScaled) scale(1 / Part<T>(n), parts(taps), int(tapCount * partsOf<T>));
    std::memset(taps + tapCount, 0, (n - tapCount) * sizeof(T));
    transform<fwd>(fft, taps, taps, alignUp(work));
}

template <class T>
void cyclicConvolution(const FFTRecord<Part<T>>& fft, const T* spectrum, const T* src, T* dst, u8* work)
{
    transform<fwd>(fft, src, dst, alignUp(work));
    multiplyBins<T>(parts(spectrum), parts(dst), std::ptrdiff_t(1) << fft.order);
    transform<inv>(fft, dst, dst, alignUp(work));
}

template void makeTapsSpectrum(const FFTRecord<f32>&, f32*, std::ptrdiff_t, u8*);
template void makeTapsSpectrum(const FFTRecord<f64>&, f64*, std::ptrdiff_t, u8*);
template void makeTapsSpectrum(const FFTRecord<f32>&, f32c*, std::ptrdiff_t, u8*);
template void makeTapsSpectrum(const FFTRecord<f64>&, f64c*, std::ptrdiff_t, u8*);
template void cyclicConvolution(const FFTRecord<f32>&, const f32*, const f32*, f32*, u8*);
template void cyclicConvolution(const FFTRecord<f64>&, const f64*, const f64*, f64*, u8*);
template void cyclicConvolution(const FFTRecord<f32>&, const f32c*, const f32c*, f32c*, u8*);
template void cyclicConvolution(const FFTRecord<f64>&, const f64c*, const f64c*, f64c*, u8*);

} // namespace yrk
