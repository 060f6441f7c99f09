// What the transforms of every kind have in common before and behind their arithmetic.
#pragma once

#include "record.h"
#include "transform/small/small.h"
#include "yrks/arith.h"

namespace yrk {

// --- Scaling, where the record asks for it in this direction -------------------------------------------------------

template <bool inverse, class T>
bool isScaled(const FFTRecord<T>& record)
{
    return inverse ? record.invScaled : record.fwdScaled;
}

inline void scale(f32 factor, f32* values, int len) { yrksMulC_32f_I(factor, values, len); }
inline void scale(f64 factor, f64* values, int len) { yrksMulC_64f_I(factor, values, len); }

template <bool inverse, class T>
void scaleResult(const FFTRecord<T>& record, Interleaved<T> points, int n)
{
    if (isScaled<inverse>(record)) scale(record.scale, points.parts, 2 * n);
}
template <bool inverse, class T>
void scaleResult(const FFTRecord<T>& record, Split<T> points, int n)
{
    if (!isScaled<inverse>(record)) return;
    scale(record.scale, points.re, n);
    scale(record.scale, points.im, n);
}

// --- Transforms of 2^order numbers by the tables of a record -------------------------------------------------------

template <bool inverse, template <class> class Points, class T>
void smallTransform(const FFTRecord<T>& record, int order, Points<const T> src, Points<T> dst)
{
    const auto& kernel = SmallTransforms<Points, T>::byOrder[inverse][order];
    if (isScaled<inverse>(record)) kernel.scaled(src, dst, record.scale);
    else kernel.plain(src, dst);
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
