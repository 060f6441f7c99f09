// The transforms of complex and of real data by a record: its method, in a work buffer, and its scale.
#pragma once

#include "record.h"
#include "registers.h"
#include "transform/fft/front.h"

namespace yrk::dft {

// Of a length that is not small.
template <bool inverse, template <class> class Points, class T>
void runMethod(const Record<T>& record, Points<const T> src, Points<T> dst, T* work)
{
    const int n = record.len;
    if (record.method == Method::factored) {
        const T factor = isScaled<inverse>(record) ? record.scale : 1;
        return ownsDFTFactor(record.plan.passes, inverse, factor, src, dst, work);
    }
    if (record.method == Method::powerOfTwo)
        return complexTransform<inverse>(*record.fft, record.fft->order, untangled(src, dst, n), dst, (u8*)work);
    if constexpr (std::is_same_v<Points<T>, Split<T>>) {
        copyPoints(src, Interleaved<T>{work}, n);
        record.plan.run(inverse, work, work, work);
        copyPoints(Interleaved<const T>{work}, dst, n);
    } else {
        record.plan.run(inverse, src.parts, dst.parts, work);
    }
    scaleResult<inverse>(record, dst, n);
}

// Out of line, so that a small transform is a few tests and a jump.
template <bool inverse, template <class> class Points, class T>
[[gnu::noinline]] YrkStatus runInBuffer(const Record<T>& record, Points<const T> src, Points<T> dst, u8* buffer)
{
    return withWorkBuffer(record.bufSize, buffer, [&](u8* work) { runMethod<inverse>(record, src, dst, (T*)work); });
}

template <bool inverse, class State, template <class> class Points, class T>
YrkStatus transformComplex(const State* record, Points<const T> src, Points<T> dst, u8* buffer)
{
    const YrkStatus status = checkRecord(record, src, dst);
    if (status != yrkStsOk) return status;
    if (record->len > longestSmall) return runInBuffer<inverse, Points, T>(*record, src, dst, buffer);
    runScaled<inverse>(*record, SmallTransforms<Points, T>::byLength[inverse][record->len - 1], src, dst);
    return yrkStsOk;
}

// The same for a record and vectors that are checked (real.cpp).
template <bool inverse, class T>
YrkStatus transformReal(const Record<T>& record, Packing packing, const T* src, T* dst, u8* buffer);

} // namespace yrk::dft
