// State records of the floating-point transforms.
#include "record.h"
#include "plan.h"

namespace yrk {

namespace {

// Up to this order the twiddles come from the constant sine table; beyond, the initialisation computes one of its own.
constexpr int constantSineOrder = 10;

// Where the tables of a record lie, and how many bytes are needed for it and besides.
template <class T>
struct Tables {
    // Null where a record has no such table; layOutFloatRecord takes this as the sign of what to
    // fill.
    u32* bitRev;
    // Two levels of columns are enough even at order 30: in floats the rows shrink from 30 to 22
    // and then to 16, in doubles from 30 to 22 and then to 14, both short enough to be transformed
    // whole.
    T *twiddles, *columns[2], *realFwd, *realInv;
    // All in bytes and without slack; end counts from the start of the record, header included.
    std::size_t end, sines, work;
};

// Used both to measure a record and to place its tables, so that sizes and addresses can't drift
// apart. To measure, record is null and only the byte counts are of use.
template <class T>
Tables<T> tablesOf(FFTRecord<T>* record, int order, bool isReal)
{
    constexpr std::size_t headerRoom = 136, point = 2 * sizeof(T);
    static_assert(sizeof(FFTRecord<T>) <= headerRoom);
    Layout layout(record);
    layout.take<u8>(headerRoom);
    Tables<T> at{};
    const std::size_t quarter = (std::size_t(1) << order) / 4;
    // A real signal is transformed as half as many complex points, which is one order less.
    const int planOrder = isReal ? order - 1 : order;
    if (planOrder > lastSmallOrder) {
        // Large orders do without this table, but callers count on the size of the record.
        at.bitRev = layout.take<u32>((std::size_t(1) << planOrder) / 4 + 1);
        // Must step through the levels just as layOutFloatRecord and transformMatrix do. A
        // transform of doubles of order 20 has one level of 64 rows, and its rows of order 14 are
        // transformed whole.
        int rowOrder = planOrder;
        for (int level = 0; rowOrder > lastWholeOrder<T>; ++level) {
            at.columns[level] = layout.take<T>(std::size_t(2) << rowOrder);
            const int bits = rowBits<T>(rowOrder);
            // Room for columnsAtOnce points from each row. For doubles at order 20 that is 16
            // bytes * 32 columns * 64 rows = 32768 bytes.
            at.work = std::max(at.work, (point * columnsAtOnce<T>) << bits);
            rowOrder -= bits;
        }
        at.twiddles = layout.take<T>((std::size_t(2) << rowOrder) + registerLanes<T>);
        // The greater of the two, not their sum, because rows and columns use the same buffer one
        // after the other. In the example a row of order 14 needs 262144 bytes, and that decides.
        at.work = std::max(at.work, point << rowOrder);
    }
    // The same limit as in ownsFFTRealFwd and ownsFFTRealInv, which read these tables only above
    // it. Each has n / 4 complex factors: 512 numbers at order 10.
    if (isReal && order > lastSmallRealOrder<T>) {
        at.realFwd = layout.take<T>(2 * quarter);
        at.realInv = layout.take<T>(2 * quarter);
    }
    at.end = layout.bytes();
    // A quarter wave with both ends, n / 4 + 1 values; at order 12 that makes 1025. It goes by the
    // order of the signal, also for real transforms.
    if (order > constantSineOrder) at.sines = alignUp((quarter + 1) * sizeof(T));
    return at;
}

} // namespace

template <class T>
RecordSizes floatRecordSizes(int order, bool isReal)
{
    const Tables<T> at = tablesOf<T>(nullptr, order, isReal);
    return {withSlack(at.end), withSlack(at.sines), withSlack(at.work)};
}

// Expects record.order to be set and the tables' room to follow the record in memory, as measured
// by floatRecordSizes for the same order and form.
template <class T>
YrkStatus layOutFloatRecord(FFTRecord<T>& record, Form form, int flag, u8* init)
{
    if (!isScaling(flag)) return yrkStsBadScaling;
    const int order = record.order;
    const bool isReal = form == Form::real;
    // Given the full length of the signal, even for real transforms that run on half as many
    // points.
    setScaling(record, flag, 1 << order);

    const T* sines = ownsFFTSinTab1024<T>();
    int sineOrder = constantSineOrder;
    // init is needed only beyond the constant table. Its sines serve to compute the other tables
    // and no field of the record points to them, so the buffer isn't needed once this returns.
    if (order > constantSineOrder) {
        if (!init) return yrkStsNullPointer;
        ownsFFTInitSinTab(order, (T*)init);
        sines = (T*)init;
        sineOrder = order;
    }
    const Tables<T> at = tablesOf(&record, order, isReal);
    record.workSize = int(at.work);
    if (at.bitRev) {
        int rowOrder = isReal ? order - 1 : order;
        // Large orders leave bitRevTable unset although its room is reserved: ownsFFTLarge
        // reorders without a table.
        if (rowOrder <= lastWholeOrder<T>) {
            record.bitRevTable = at.bitRev;
            ownsFFTInitBitRevTab(rowOrder, at.bitRev);
        }
        // Level 0 belongs to the whole vector, level 1 to its rows; transformMatrix moves on by
        // one entry for each matrix within a matrix.
        for (int level = 0; rowOrder > lastWholeOrder<T>; ++level) {
            record.levelTables[level] = at.columns[level];
            ownsFFTInitColumnTwiddles(form, rowOrder, sines, sineOrder, at.columns[level]);
            rowOrder -= rowBits<T>(rowOrder);
        }
        record.twiddleTable = at.twiddles;
        // Has to follow the loop, since rowOrder is now the order of the rows that are transformed
        // whole, and the table has room for no more.
        ownsFFTInitTwiddles(form, rowOrder, sines, sineOrder, at.twiddles);
    }
    if (at.realFwd) {
        record.realFwdTable = at.realFwd;
        record.realInvTable = at.realInv;
        // These take the order of the signal, not that of the halved transform.
        ownsFFTInitRealFwdTab(order, sines, sineOrder, at.realFwd);
        ownsFFTInitRealInvTab(order, sines, sineOrder, at.realInv);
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

// init may be null up to order 10, where the constant sines suffice.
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
