// What the transforms of every kind have in common before and behind their arithmetic.
#pragma once

#include "record.h"
#include "transform/small/small.h"
#include "yrks/arith.h"

namespace yrk {

constexpr bool fwd = false, inv = true; // the values of a template parameter called inverse

template <class T>
bool isNull(Interleaved<T> points)
{
    return !points.parts;
}
template <class T>
bool isNull(Split<T> points)
{
    return !points.re || !points.im;
}

template <class State, class... Data>
YrkStatus checkTransform(const State* spec, const Data&... data)
{
    if (!spec) return yrkStsNullPointer;
    if (spec->id != State::kind) return yrkStsWrongState;
    return (isNull(data) || ...) ? yrkStsNullPointer : yrkStsOk;
}

// Runs a transform with the caller's work buffer, or with one that is allocated for it.
template <class Transform>
YrkStatus withWorkBuffer(int size, u8* buffer, Transform transform)
{
    u8* own = buffer || size == 0 ? nullptr : yrksMalloc_8u(size);
    if (!own && !buffer && size > 0) return yrkStsNoMemory;
    transform(own ? own : alignUp(buffer));
    if (own) yrksFree(own);
    return yrkStsOk;
}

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
