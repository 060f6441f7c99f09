#include "overlap_save.h"

#include "block_transform.h"

namespace yrk {

template <class T>
void makeTapsSpectrum(const FFTRecord<Part<T>>& fft, T* taps, std::ptrdiff_t tapCount, u8* work)
{
    const std::ptrdiff_t n = std::ptrdiff_t(1) << fft.order;
    if (!fft.invScaled) scale(1 / Part<T>(n), parts(taps), int(tapCount * partsOf<T>));
    std::memset(taps + tapCount, 0, (n - tapCount) * sizeof(T));
    transformBlock<fwd>(fft, taps, taps, work);
}

template <class T>
void cyclicConvolution(const FFTRecord<Part<T>>& fft, const T* spectrum, const T* src, T* dst, u8* work)
{
    transformBlock<fwd>(fft, src, dst, work);
    combineBins(product, complexProduct, std::ptrdiff_t(1) << fft.order, dst, spectrum);
    transformBlock<inv>(fft, dst, dst, work);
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
