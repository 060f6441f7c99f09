// State records of the floating-point transforms.
#include "record.h"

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
        at.bitRev = take(((std::size_t(1) << planOrder) / 4 + 1) * sizeof(u32));
        int rowOrder = planOrder;
        for (int level = 0; rowOrder > lastWholeOrder<T>; ++level) {
            at.columns[level] = take(point << rowOrder);
            const int bits = rowOrder - ownsFFTRowOrder<T>(rowOrder);
            at.work = std::max(at.work, (point * blockColumns<T>) << bits);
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

std::size_t withSlack(std::size_t size) { return size > 0 ? size + boundary : 0; }

} // namespace

template <class T, u32 id, bool isReal>
YrkStatus FloatState<T, id, isReal>::measure(int order, int, RecordSizes& sizes)
{
    if (order > maxOrder) return yrkStsBadOrder;
    const Layout at = layoutOf<T>(order, isReal);
    sizes = {withSlack(at.end), withSlack(at.sines), withSlack(at.work)};
    return yrkStsOk;
}

template <class T, u32 id, bool isReal>
YrkStatus FloatState<T, id, isReal>::layOut(int flag, u8* init)
{
    if (!isScaling(flag)) return yrkStsBadScaling;
    const int order = this->order;
    const f64 length = f64(1 << order);
    this->fwdScaled = flag == yrkScaleFwdByN || flag == yrkScaleBySqrtN;
    this->invScaled = flag == yrkScaleInvByN || flag == yrkScaleBySqrtN;
    if (flag != yrkScaleNone) this->scale = T(1 / (flag == yrkScaleBySqrtN ? std::sqrt(length) : length));

    const T* sines = ownsFFTSinTab1024<T>();
    int sineOrder = constantSineOrder;
    if (order > constantSineOrder) {
        if (!init) return yrkStsNullPointer;
        ownsFFTInitSinTab(order, (T*)init);
        sines = (T*)init;
        sineOrder = order;
    }
    const Layout at = layoutOf<T>(order, isReal);
    const auto table = [&](std::size_t offset) { return (T*)((u8*)this + offset); };
    this->workSize = int(at.work);
    if (at.bitRev) {
        int rowOrder = isReal ? order - 1 : order;
        for (int level = 0; rowOrder > lastWholeOrder<T>; ++level) {
            this->levelTables[level] = table(at.columns[level]);
            ownsFFTInitColumnTwiddles(rowOrder, sines, sineOrder, table(at.columns[level]));
            rowOrder = ownsFFTRowOrder<T>(rowOrder);
        }
        this->bitRevTable = (u32*)table(at.bitRev);
        this->twiddleTable = table(at.twiddles);
        ownsFFTInitBitRevTab(rowOrder, (u32*)table(at.bitRev));
        ownsFFTInitTwiddles(rowOrder, sines, sineOrder, table(at.twiddles));
    }
    if (at.realFwd) {
        this->realFwdTable = table(at.realFwd);
        this->realInvTable = table(at.realInv);
        ownsFFTInitRealFwdTab(order, sines, sineOrder, table(at.realFwd));
        ownsFFTInitRealInvTab(order, sines, sineOrder, table(at.realInv));
    }
    return yrkStsOk;
}

} // namespace yrk

using namespace yrk;

// clang-format off
YrkStatus yrksFFTGetSize_C_32fc(int order, int flag, int hint, int* spec, int* init, int* work) { return getSize<C_32fc>(order, flag, hint, spec, init, work); }
YrkStatus yrksFFTGetSize_C_32f(int order, int flag, int hint, int* spec, int* init, int* work)  { return getSize<C_32f>(order, flag, hint, spec, init, work); }
YrkStatus yrksFFTGetSize_R_32f(int order, int flag, int hint, int* spec, int* init, int* work)  { return getSize<R_32f>(order, flag, hint, spec, init, work); }
YrkStatus yrksFFTGetSize_C_64fc(int order, int flag, int hint, int* spec, int* init, int* work) { return getSize<C_64fc>(order, flag, hint, spec, init, work); }
YrkStatus yrksFFTGetSize_C_64f(int order, int flag, int hint, int* spec, int* init, int* work)  { return getSize<C_64f>(order, flag, hint, spec, init, work); }
YrkStatus yrksFFTGetSize_R_64f(int order, int flag, int hint, int* spec, int* init, int* work)  { return getSize<R_64f>(order, flag, hint, spec, init, work); }

YrkStatus yrksFFTInit_C_32fc(C_32fc** spec, int order, int flag, int hint, u8* area, u8* init) { return initRecord(spec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_C_32f(C_32f** spec, int order, int flag, int hint, u8* area, u8* init)   { return initRecord(spec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_R_32f(R_32f** spec, int order, int flag, int hint, u8* area, u8* init)   { return initRecord(spec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_C_64fc(C_64fc** spec, int order, int flag, int hint, u8* area, u8* init) { return initRecord(spec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_C_64f(C_64f** spec, int order, int flag, int hint, u8* area, u8* init)   { return initRecord(spec, order, flag, hint, area, init); }
YrkStatus yrksFFTInit_R_64f(R_64f** spec, int order, int flag, int hint, u8* area, u8* init)   { return initRecord(spec, order, flag, hint, area, init); }

YrkStatus yrksFFTInitAlloc_C_32fc(C_32fc** spec, int order, int flag, int hint) { return allocateRecord(spec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_C_32f(C_32f** spec, int order, int flag, int hint)   { return allocateRecord(spec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_R_32f(R_32f** spec, int order, int flag, int hint)   { return allocateRecord(spec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_C_64fc(C_64fc** spec, int order, int flag, int hint) { return allocateRecord(spec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_C_64f(C_64f** spec, int order, int flag, int hint)   { return allocateRecord(spec, order, flag, hint); }
YrkStatus yrksFFTInitAlloc_R_64f(R_64f** spec, int order, int flag, int hint)   { return allocateRecord(spec, order, flag, hint); }
YrkStatus yrksFFTFree_C_32fc(C_32fc* spec)                                      { return freeRecord(spec); }
YrkStatus yrksFFTFree_C_32f(C_32f* spec)                                        { return freeRecord(spec); }
YrkStatus yrksFFTFree_R_32f(R_32f* spec)                                        { return freeRecord(spec); }
YrkStatus yrksFFTFree_C_64fc(C_64fc* spec)                                      { return freeRecord(spec); }
YrkStatus yrksFFTFree_C_64f(C_64f* spec)                                        { return freeRecord(spec); }
YrkStatus yrksFFTFree_R_64f(R_64f* spec)                                        { return freeRecord(spec); }
YrkStatus yrksFFTGetBufSize_C_32fc(const C_32fc* spec, int* size)               { return getBufSize(spec, size); }
YrkStatus yrksFFTGetBufSize_C_32f(const C_32f* spec, int* size)                 { return getBufSize(spec, size); }
YrkStatus yrksFFTGetBufSize_R_32f(const R_32f* spec, int* size)                 { return getBufSize(spec, size); }
YrkStatus yrksFFTGetBufSize_C_64fc(const C_64fc* spec, int* size)               { return getBufSize(spec, size); }
YrkStatus yrksFFTGetBufSize_C_64f(const C_64f* spec, int* size)                 { return getBufSize(spec, size); }
YrkStatus yrksFFTGetBufSize_R_64f(const R_64f* spec, int* size)                 { return getBufSize(spec, size); }
