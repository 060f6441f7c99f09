/*
 * Prepares filter taps for cyclic convolution, in place: scaled where the inverse transform
 * doesn't do it, padded with zeros, then transformed.
 */
#include "overlap_save.h"

namespace yrk {

template <class T>
void makeTapsSpectrum(const FFTRecord<Part<T>>& fft, T* taps, std::ptrdiff_t tapCount, u8* work)
{
    const std::ptrdiff_t n = std::ptrdiff_t(1) << fft.order;
    if (!fft.invScaled) scale(1 / Part<T>(n), parts(taps), int(tapCount * partsOf<T>));
    // tapCount may be n at the most, or the size turns negative. With order 3 and 3 taps, 5
    // elements are cleared.
    std::memset(taps + tapCount, 0, (n - tapCount) * sizeof(T));
    transformBlock<fwd>(fft, taps, taps, work);
}

template void makeTapsSpectrum(const FFTRecord<f32>&, f32*, std::ptrdiff_t, u8*);
template void makeTapsSpectrum(const FFTRecord<f64>&, f64*, std::ptrdiff_t, u8*);
template void makeTapsSpectrum(const FFTRecord<f32>&, f32c*, std::ptrdiff_t, u8*);
template void makeTapsSpectrum(const FFTRecord<f64>&, f64c*, std::ptrdiff_t, u8*);

} // namespace yrk
