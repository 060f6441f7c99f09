// What a YrkTransformScaling asks for. A record holds it in the fields fwdScaled, invScaled and scale.
#pragma once

#include <cmath>

#include "common/vector.h"
#include "points.h"
#include "yrks/arith.h"

namespace yrk {

constexpr bool isScaling(int flag)
{
    return flag == yrkScaleFwdByN || flag == yrkScaleInvByN || flag == yrkScaleBySqrtN || flag == yrkScaleNone;
}

template <class Record>
void setScaling(Record& record, int flag, int n)
{
    using T = decltype(record.scale);
    record.fwdScaled = flag == yrkScaleFwdByN || flag == yrkScaleBySqrtN;
    record.invScaled = flag == yrkScaleInvByN || flag == yrkScaleBySqrtN;
    if (flag != yrkScaleNone) record.scale = flag == yrkScaleBySqrtN ? T(1 / std::sqrt(f64(n))) : 1 / T(n);
}

template <bool inverse, class Record>
bool isScaled(const Record& record)
{
    return inverse ? record.invScaled : record.fwdScaled;
}

inline void scale(f32 factor, f32* values, int len) { yrksMulC_32f_I(factor, values, len); }
inline void scale(f64 factor, f64* values, int len) { yrksMulC_64f_I(factor, values, len); }

// Multiplies n samples or points, where the record asks for it in this direction.
template <bool inverse, class Record, class T>
void scaleResult(const Record& record, Reals<T> values, int n)
{
    if (isScaled<inverse>(record)) scale(record.scale, values, n);
}
template <bool inverse, class Record, class T>
void scaleResult(const Record& record, Interleaved<T> points, int n)
{
    scaleResult<inverse>(record, points.parts, 2 * n);
}
template <bool inverse, class Record, class T>
void scaleResult(const Record& record, Split<T> points, int n)
{
    scaleResult<inverse>(record, points.re, n);
    scaleResult<inverse>(record, points.im, n);
}

// A hard-coded transform multiplies by itself.
template <bool inverse, class Record>
void runScaled(const Record& record, const auto& kernel, auto src, auto dst)
{
    if (isScaled<inverse>(record)) kernel.scaled(src, dst, record.scale);
    else kernel.plain(src, dst);
}

} // namespace yrk
