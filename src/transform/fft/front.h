// What the transforms of every kind have in common before and behind their arithmetic.
#pragma once

#include "record.h"
#include "transform/small/small.h"

namespace yrk {

// --- Transforms of 2^order numbers by the tables of a record -------------------------------------------------------

// Each array of a split destination may be either one of the source. Where the real parts would go over the imaginary
// ones, those make room first.
template <class T>
Split<const T> untangled(Split<const T> src, Split<T> dst, int n)
{
    if (dst.re == src.im && dst.im == src.re) {
        for (int i = 0; i < n; ++i) {
            const T re = read(src.re + i);
            write(dst.im + i, read(src.im + i));
            write(dst.re + i, re);
        }
        return {dst.re, dst.im};
    }
    if (dst.re == src.im) {
        ownsCopy_8u(src.im, dst.im, n * sizeof(T));
        return {src.re, dst.im};
    }
    return src;
}
template <class T>
Interleaved<const T> untangled(Interleaved<const T> src, Interleaved<T>, int)
{
    return src;
}

template <bool inverse, template <class> class Points, class T>
void smallTransform(const FFTRecord<T>& record, int order, Points<const T> src, Points<T> dst)
{
    runScaled<inverse>(record, SmallTransforms<Points, T>::byOrder[inverse][order], src, dst);
}

template <bool inverse, template <class> class Points, class T>
void complexTransform(const FFTRecord<T>& record, int order, Points<const T> src, Points<T> dst, u8* work)
{
    if (order <= lastSmallOrder) smallTransform<inverse>(record, order, src, dst);
    else ownsFFT<inverse>(record, order, src, dst, work);
}

template <bool inverse, class T>
void complexTransform(const FFTRecord<T>& record, int order, Interleaved<T> data, u8* work)
{
    complexTransform<inverse>(record, order, Interleaved<const T>{data.parts}, data, work);
}
template <bool inverse, class T>
void complexTransform(const FFTRecord<T>& record, int order, Split<T> data, u8* work)
{
    complexTransform<inverse>(record, order, Split<const T>{data.re, data.im}, data, work);
}

} // namespace yrk
