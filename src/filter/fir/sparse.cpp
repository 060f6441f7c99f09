// FIR filters with few taps over a long response.
#include "filter/copy_reversed.h"
#include "filter/fir/record/record.h"
#include "filter/sparse_sum.h"
#include "yrks/fir_sparse.h"

using namespace yrk;

// Filters with taps given as values and rising positions. The caller asks for a size and hands
// Init a buffer of that size, in which Init lays out the record, its taps and its line. Filtering
// then goes through that record, whose line carries the past samples from call to call. Measuring
// and building run the same layout code, so the two agree.
struct YrksFIRSparseState_32f {
    SparseTaps taps;
    SlidingLine line;
};

namespace {

using Sparse = YrksFIRSparseState_32f;

Sparse layOut(Layout& layout, int nzTapsLen, int order)
{
    layout.take<Sparse>(1);
    const SparseTaps taps(layout, nzTapsLen);
    const Sparse record{taps, {layout.take<f32>(2 * u64(order), firBoundary), order, 0}};
    layout.take<u8>(16 * (u64(nzTapsLen) + 1), firBoundary); // unused, but callers keep and compare sizes
    return record;
}

// 0 if it is too large.
int sizeOf(int nzTapsLen, int order)
{
    Layout layout;
    layOut(layout, nzTapsLen, order);
    // Init rounds the buffer up to firBoundary, which can skip up to firBoundary - 1 bytes, hence
    // the extra.
    return layout.fits(firBoundary) ? int(layout.bytes()) + firBoundary : 0;
}

} // namespace

YrkStatus yrksFIRSparseGetStateSize_32f(int nzTapsLen, int order, int* size)
{
    if (!size) return yrkStsNullPointer;
    const int bytes = nzTapsLen < 1 || order < 1 ? 0 : sizeOf(nzTapsLen, order);
    if (bytes == 0) return yrkStsBadTapsLength;
    *size = bytes;
    return yrkStsOk;
}

YrkStatus yrksFIRSparseInit_32f(Sparse** result, const f32* taps, const s32* positions, int nzTapsLen, const f32* line,
                                u8* buffer)
{
    if (!result || !taps || !positions || !buffer) return yrkStsNullPointer;
    // The order is not known yet; this bounds the count before the positions are read.
    if (nzTapsLen < 1 || sizeOf(nzTapsLen, 0) == 0) return yrkStsBadTapsLength;
    if (!risesFrom(0, positions, nzTapsLen)) return yrkStsBadSparsePositions;
    // Rising positions put the longest delay last: 0, 5, 90 give order 90 and a line of 180
    // elements.
    const int order = read(positions + nzTapsLen - 1);
    if (sizeOf(nzTapsLen, order) == 0) return yrkStsBadTapsLength;

    auto* record = (Sparse*)alignUp(buffer, firBoundary);
    Layout layout(record);
    *record = layOut(layout, nzTapsLen, order);
    record->taps.fill(taps, positions);
    reversedOrZeros(line, record->line.room, order);
    *result = record;
    return yrkStsOk;
}

YrkStatus yrksFIRSparse_32f(const f32* src, f32* dst, int len, Sparse* record)
{
    const YrkStatus status = checkVectors(len, record, src, dst);
    if (status == yrkStsOk) sparseFilter(record->taps, record->line, src, dst, len);
    return status;
}
