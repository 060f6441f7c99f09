// State records: their types, and what sizes, makes and ends those of every kind.
#pragma once

#include "common/record.h"
#include "fft.h"
#include "frame/block.h"
#include "transform/scaling.h"
#include "yrks/fft.h"

namespace yrk {

// Byte counts, kept as std::size_t until measure() has accepted the order; getSize() then narrows
// them to int for its caller.
struct RecordSizes {
    std::size_t spec, init, work;
};

template <class T>
RecordSizes floatRecordSizes(int order, bool isReal);
// Takes the exact form, whereas the sizes depend only on real or not: interleaved and split
// records of one order need equal memory.
template <class T>
YrkStatus layOutFloatRecord(FFTRecord<T>& record, Form form, int flag, u8* init);

// A kind of record has an id, a range of orders, sizes, and a way to fill its fields and tables.
template <class T, u32 id, Form form>
struct FloatState : FFTRecord<T> {
    using Real = T;
    static constexpr bool isReal = form == Form::real;
    static constexpr u32 kind = id;
    // At these limits an array of complex points takes 2^30 bytes in either precision: 2^27 points
    // of 8 bytes or 2^26 of 16.
    static constexpr int maxOrder = sizeof(T) == 4 ? 27 : 26;

    // The unnamed argument is the hint, which has no influence on these sizes. Negative orders
    // pass, so a caller has to reject them first. On failure sizes stays as it was.
    static YrkStatus measure(int order, int, RecordSizes& sizes)
    {
        if (order > maxOrder) return yrkStsBadOrder;
        sizes = floatRecordSizes<T>(order, isReal);
        return yrkStsOk;
    }
    YrkStatus layOut(int flag, u8* init) { return layOutFloatRecord<T>(*this, form, flag, init); }
};

// --- The operations ------------------------------------------------------------------------------------------------

template <class State>
YrkStatus getSize(int order, int flag, int hint, int* pSpecSize, int* pInitSize, int* pWorkSize)
{
    // Two tests share the order: 31 fails here even with null pointers, while 28 passes, has its
    // pointers and flag tested, and is then refused by measure().
    if (order < 0 || order > 30) return yrkStsBadOrder;
    if (!pSpecSize || !pInitSize || !pWorkSize) return yrkStsNullPointer;
    // The flag is only validated; it does not enter the sizes.
    if (!isScaling(flag)) return yrkStsBadScaling;
    RecordSizes sizes;
    const YrkStatus status = State::measure(order, hint, sizes);
    if (status != yrkStsOk) return status;
    *pSpecSize = int(sizes.spec);
    *pInitSize = int(sizes.init);
    *pWorkSize = int(sizes.work);
    return yrkStsOk;
}

// A record has no id before it is complete: what a failed initialisation leaves behind is refused by every operation.
template <class State>
YrkStatus initRecord(State** ppSpec, int order, int flag, int hint, u8* pMemSpec, u8* pMemInit)
{
    if (!ppSpec) return yrkStsNullPointer;
    if (order < 0 || order > State::maxOrder) return yrkStsBadOrder;
    if (!pMemSpec) return yrkStsNullPointer;
    // The record may start above pMemSpec. Operations need the pointer stored in ppSpec, but
    // whoever owns the memory must keep pMemSpec to release it.
    auto* record = (State*)alignUp(pMemSpec);
    // This clears the fields, not the memory behind them. It also wipes the id of an earlier
    // record in the same place, so that a failing layOut() cannot leave an old one valid.
    ownsZero_8u(record, sizeof *record);
    record->order = order;
    record->hint = hint;
    const YrkStatus status = record->layOut(flag, alignUp(pMemInit));
    if (status != yrkStsOk) return status;
    record->id = State::kind;
    *ppSpec = record;
    return yrkStsOk;
}

// Arguments are tested by getSize() before memory is requested; initRecord() then runs on the new
// blocks through the callback and sets ppSpec.
template <class State>
YrkStatus allocateRecord(State** ppSpec, int order, int flag, int hint)
{
    if (!ppSpec) return yrkStsNullPointer;
    // The work size is asked for because getSize() refuses null pointers; it plays no part in the
    // allocation.
    int specSize, initSize, workSize;
    const YrkStatus status = getSize<State>(order, flag, hint, &specSize, &initSize, &workSize);
    if (status != yrkStsOk) return status;
    return allocateAndInit(ppSpec, specSize, initSize,
                           [=](u8* spec, u8* init) { return initRecord(ppSpec, order, flag, hint, spec, init); });
}

} // namespace yrk

// clang-format off
struct YrksFFTState_C_32fc : yrk::FloatState<float, 4, yrk::Form::interleaved> {};
struct YrksFFTState_C_32f : yrk::FloatState<float, 5, yrk::Form::split> {};
struct YrksFFTState_R_32f : yrk::FloatState<float, 6, yrk::Form::real> {};
struct YrksFFTState_C_64fc : yrk::FloatState<double, 7, yrk::Form::interleaved> {};
struct YrksFFTState_C_64f : yrk::FloatState<double, 8, yrk::Form::split> {};
struct YrksFFTState_R_64f : yrk::FloatState<double, 9, yrk::Form::real> {};
// clang-format on

namespace yrk {

using C_32fc = YrksFFTState_C_32fc;
using C_32f = YrksFFTState_C_32f;
using R_32f = YrksFFTState_R_32f;
using C_64fc = YrksFFTState_C_64fc;
using C_64f = YrksFFTState_C_64f;
using R_64f = YrksFFTState_R_64f;

template <class T>
using ComplexFFT = std::conditional_t<sizeof(T) == 4, C_32fc, C_64fc>;
template <class T>
using RealFFT = std::conditional_t<sizeof(T) == 4, R_32f, R_64f>;
// A complex sample selects the interleaved state and a real one the real transform, so float gives
// R_32f. Split states are never chosen here and must be named directly.
template <class Sample>
using FFTStateFor = std::conditional_t<isComplex<Sample>, ComplexFFT<Part<Sample>>, RealFFT<Part<Sample>>>;

} // namespace yrk
