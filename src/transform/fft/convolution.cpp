/*
 * Convolves by way of spectra: a block is transformed forward, its bins are multiplied by a
 * spectrum the caller has ready, and the products are transformed back, all within dst.
 */
#include "convolution.h"

namespace yrk {

template <class T>
void cyclicConvolution(const FFTRecord<Part<T>>& fft, const T* spectrum, const T* src, T* dst, u8* work)
{
    transformBlock<fwd>(fft, src, dst, work);
    combineBins(product, complexProduct, std::ptrdiff_t(1) << fft.order, dst, spectrum);
    // Nothing here divides by the length, so the record's scale or the spectrum must account for
    // it.
    transformBlock<inv>(fft, dst, dst, work);
}

template <class T>
void convolvePadded(const FFTRecord<T>& fft, const T* spectrum, T* points, int count)
{
    using Number = std::conditional_t<sizeof(T) == 4, f32c, f64c>;
    const int all = 1 << fft.order;
    Number* numbers = (Number*)points;
    // With order 3 and count 5, points 5 to 7 become zero; count must not exceed 8 there.
    ownsZero_8u(numbers + count, (all - count) * sizeof(Number));
    // Work begins 2 * all values of T past points, and aligning it can use up further bytes.
    cyclicConvolution(fft, (const Number*)spectrum, numbers, numbers, (u8*)(numbers + all));
}

template void cyclicConvolution(const FFTRecord<f32>&, const f32*, const f32*, f32*, u8*);
template void cyclicConvolution(const FFTRecord<f64>&, const f64*, const f64*, f64*, u8*);
template void cyclicConvolution(const FFTRecord<f32>&, const f32c*, const f32c*, f32c*, u8*);
template void cyclicConvolution(const FFTRecord<f64>&, const f64c*, const f64c*, f64c*, u8*);
template void convolvePadded(const FFTRecord<f32>&, const f32*, f32*, int);
template void convolvePadded(const FFTRecord<f64>&, const f64*, f64*, int);

} // namespace yrk
