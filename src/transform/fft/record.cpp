// State records of the floating-point transforms.
#include "record.h"
#include "plan.h"

#include <cmath>

namespace yrk {

namespace {

// Up to this order the twiddles come from the constant sine table; beyond, the initialisation computes one of its own.
constexpr int constantSineOrder = 10;

// Where the tables of a record lie, in bytes from its start, and how much is needed besides. The size query and the
// initialisation both go by it.
struct Layout {
    std::size_t bitRev, twiddles, columns[2], realFwd, realInv, end;
    std::size_t sines, work;
};

template <class T>
Layout layoutOf(int order, bool isReal)
{
    constexpr std::size_t headerRoom = 136, point = 2 * sizeof(T);
    static_assert(sizeof(FFTRecord<T>) <= headerRoom);
    Layout at{};
    at.end = headerRoom;
    const auto take = [&](std::size_t bytes) {
        const std::size_t start = alignUp(at.end);
        at.end = start + bytes;
        return start;
    };
    const std::size_t quarter = (std::size_t(1) << order) / 4;
    const int planOrder = isReal ? order - 1 : order;
    if (planOrder > lastSmallOrder) {
        // Large orders do without this table, but callers count on the size of the record.
        at.bitRev = take(((std::size_t(1) << planOrder) / 4 + 1) * sizeof(u32));
        int rowOrder = planOrder;
        for (int level = 0; rowOrder > lastWholeOrder<T>; ++level) {
            at.columns[level] = take(point << rowOrder);
            const int bits = rowBits<T>(rowOrder);
            at.work = std::max(at.work, (point * columnsAtOnce<T>) << bits);
            rowOrder -= bits;
        }
        at.twiddles = take((point << rowOrder) + boundary);
        at.work = std::max(at.work, point << rowOrder);
    }
    if (isReal && order > lastSmallRealOrder<T>) {
        at.realFwd = take(quarter * point);
        at.realInv = take(quarter * point);
    }
    if (order > constantSineOrder) at.sines = alignUp((quarter + 1) * sizeof(T));
    return at;
}

} // namespace

template <class T>
RecordSizes floatRecordSizes(int order, bool isReal)
{
    const Layout at = layoutOf<T>(order, isReal);
    return {withSlack(at.end), withSlack(at.sines), withSlack(at.work)};
}

template <class T>
YrkStatus layOutFloatRecord(FFTRecord<T>& record, Form form, int flag, u8* init)
{
    if (!isScaling(flag)) return yrkStsBadScaling;
    const int order = record.order;
    const bool isReal = form == Form::real;
    const f64 length = f64(1 << order);
    record.fwdScaled = flag == yrkScaleFwdByN || flag == yrkScaleBySqrtN;
    record.invScaled = flag == yrkScaleInvByN || flag == yrkScaleBySqrtN;
    if (flag != yrkScaleNone) record.scale = T(1 / (flag == yrkScaleBySqrtN ? std::sqrt(length) : length));

    const T* sines = ownsFFTSinTab1024<T>();
    int sineOrder = constantSineOrder;
    if (order > constantSineOrder) {
        if (!init) return yrkStsNullPointer;
        ownsFFTInitSinTab(order, (T*)init);
        sines = (T*)init;
        sineOrder = order;
    }
    const Layout at = layoutOf<T>(order, isReal);
    const auto table = [&](std::size_t offset) { return (T*)((u8*)&record + offset); };
    record.workSize = int(at.work);
    if (at.bitRev) {
        int rowOrder = isReal ? order - 1 : order;
        if (rowOrder <= lastWholeOrder<T>) {
            record.bitRevTable = (u32*)table(at.bitRev);
            ownsFFTInitBitRevTab(rowOrder, (u32*)table(at.bitRev));
        }
        for (int level = 0; rowOrder > lastWholeOrder<T>; ++level) {
            record.levelTables[level] = table(at.columns[level]);
            ownsFFTInitColumnTwiddles(form, rowOrder, sines, sineOrder, table(at.columns[level]));
            rowOrder -= rowBits<T>(rowOrder);
        }
        record.twiddleTable = table(at.twiddles);
        ownsFFTInitTwiddles(form, rowOrder, sines, sineOrder, table(at.twiddles));
    }
    if (at.realFwd) {
        record.realFwdTable = table(at.realFwd);
        record.realInvTable = table(at.realInv);
        ownsFFTInitRealFwdTab(order, sines, sineOrder, table(at.realFwd));
        ownsFFTInitRealInvTab(order, sines, sineOrder, table(at.realInv));
    }
    return yrkStsOk;
}

template RecordSizes floatRecordSizes<f32>(int, bool);
template RecordSizes floatRecordSizes<f64>(int, bool);
template YrkStatus layOutFloatRecord(FFTRecord<f32>&, Form, int, u8*);
template YrkStatus layOutFloatRecord(FFTRecord<f64>&, Form, int, u8*);

} // namespace yrk

using namespace yrk;

// clang-format off
YrkStatus yrksFFTGetSize_C_32fc(int order, int flag, int hint, int* rec, int* init, int* buf) { return getSize<C_32fc>(order, flag, hint, rec, init, buf); }
YrkStatus yrksFFTGetSize_C_32f(int order, int flag, int hint, int* rec, int* init, int* buf)  { return getSize<C_32f>(order, flag, hint, rec, init, buf); }
YrkStatus yrksFFTGetSize_R_32f(int order, int flag, int hint, int* rec, int* init, int* buf)  { return getSize<R_32f>(order, flag, hint, rec, init, buf); }
YrkStatus yrksFFTGetSize_C_64fc(int order, int flag, int hint, int* rec, int* init, int* buf) { return getSize<C_64fc>(order, flag, hint, rec, init, buf); }
YrkStatus yrksFFTGetSize_C_64f(int order, int flag, int hint, int* rec, int* init, int* buf)  { return getSize<C_64f>(order, flag, hint, rec, init, buf); }
YrkStatus yrksFFTGetSize_R_64f(int order, int flag, int hint, int* rec, int* init, int* buf)  { return getSize<R_64f>(order, flag, hint, rec, init, buf); }

YrkStatus yrksFFTInit_C_32fc(C_32fc** rec, int order, int flag, int hint, u8* area, u8* init) { return initRecord(rec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_C_32f(C_32f** rec, int order, int flag, int hint, u8* area, u8* init)   { return initRecord(rec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_R_32f(R_32f** rec, int order, int flag, int hint, u8* area, u8* init)   { return initRecord(rec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_C_64fc(C_64fc** rec, int order, int flag, int hint, u8* area, u8* init) { return initRecord(rec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_C_64f(C_64f** rec, int order, int flag, int hint, u8* area, u8* init)   { return initRecord(rec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_R_64f(R_64f** rec, int order, int flag, int hint, u8* area, u8* init)   { return initRecord(rec, order, flag, hint, area, init); }

YrkStatus yrksFFTInitAlloc_C_32fc(C_32fc** rec, int order, int flag, int hint) { return allocateRecord(rec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_C_32f(C_32f** rec, int order, int flag, int hint)   { return allocateRecord(rec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_R_32f(R_32f** rec, int order, int flag, int hint)   { return allocateRecord(rec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_C_64fc(C_64fc** rec, int order, int flag, int hint) { return allocateRecord(rec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_C_64f(C_64f** rec, int order, int flag, int hint)   { return allocateRecord(rec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_R_64f(R_64f** rec, int order, int flag, int hint)   { return allocateRecord(rec, order, flag, hint); }
YrkStatus yrksFFTFree_C_32fc(C_32fc* rec)                                      { return freeRecord(rec); }
YrkStatus yrksFFTFree_C_32f(C_32f* rec)                                        { return freeRecord(rec); }
YrkStatus yrksFFTFree_R_32f(R_32f* rec)                                        { return freeRecord(rec); }
YrkStatus yrksFFTFree_C_64fc(C_64fc* rec)                                      { return freeRecord(rec); }
YrkStatus yrksFFTFree_C_64f(C_64f* rec)                                        { return freeRecord(rec); }
YrkStatus yrksFFTFree_R_64f(R_64f* rec)                                        { return freeRecord(rec); }
YrkStatus yrksFFTGetBufSize_C_32fc(const C_32fc* rec, int* size)               { return getBufSize(rec, size); }
YrkStatus yrksFFTGetBufSize_C_32f(const C_32f* rec, int* size)                 { return getBufSize(rec, size); }
YrkStatus yrksFFTGetBufSize_R_32f(const R_32f* rec, int* size)                 { return getBufSize(rec, size); }
YrkStatus yrksFFTGetBufSize_C_64fc(const C_64fc* rec, int* size)               { return getBufSize(rec, size); }
YrkStatus yrksFFTGetBufSize_C_64f(const C_64f* rec, int* size)                 { return getBufSize(rec, size); }
YrkStatus yrksFFTGetBufSize_R_64f(const R_64f* rec, int* size)                 { return getBufSize(rec, size); }
