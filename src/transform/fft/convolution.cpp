#include "convolution.h"

namespace yrk {

template <class T>
void cyclicConvolution(const FFTRecord<Part<T>>& fft, const T* spectrum, const T* src, T* dst, u8* work)
{
    transformBlock<fwd>(fft, src, dst, work);
    combineBins(product, complexProduct, std::ptrdiff_t(1) << fft.order, dst, spectrum);
    transformBlock<inv>(fft, dst, dst, work);
}

template void cyclicConvolution(const FFTRecord<f32>&, const f32*, const f32*, f32*, u8*);
template void cyclicConvolution(const FFTRecord<f64>&, const f64*, const f64*, f64*, u8*);
template void cyclicConvolution(const FFTRecord<f32>&, const f32c*, const f32c*, f32c*, u8*);
template void cyclicConvolution(const FFTRecord<f64>&, const f64c*, const f64c*, f64c*, u8*);

} // namespace yrk
