// FIR filters with few taps over a long response.
#include "filter/copy_reversed.h"
#include "filter/sparse_sum.h"
#include "record.h"
#include "yrks/fir_sparse.h"

using namespace yrk;

struct YrksFIRSparseState_32f {
    f32* pTaps;      // reversed: the first meets the oldest sample
    s32* pTapOffset; // of each tap's sample from the oldest one
    f32* pDlyLine;   // room for twice the order; the line moves on in it, and back only when it has to
    s32 nzTapsLen, order, dlyIndex;
};

namespace {

using Sparse = YrksFIRSparseState_32f;

Layout layOut(Sparse& record, void* block, int nzTapsLen, int order)
{
    Layout layout(block);
    layout.take<Sparse>(1);
    record.pTaps = layout.take<f32>(nzTapsLen, firBoundary);
    record.pTapOffset = layout.take<s32>(nzTapsLen, firBoundary);
    record.pDlyLine = layout.take<f32>(2 * u64(order), firBoundary);
    layout.take<u8>(16 * u64(nzTapsLen), firBoundary); // unused, but callers keep and compare sizes
    record.nzTapsLen = nzTapsLen;
    record.order = order;
    record.dlyIndex = 0;
    return layout;
}

// 0 if it is too large.
int sizeOf(int nzTapsLen, int order)
{
    Sparse unplaced;
    const Layout layout = layOut(unplaced, nullptr, nzTapsLen, order);
    return layout.fits(firBoundary) ? int(layout.bytes()) + firBoundary : 0;
}

SparseTaps tapsOf(const Sparse& record) { return {record.pTaps, record.pTapOffset, record.nzTapsLen}; }

// n outputs, the first of which has its oldest sample at x.
void ownsFIRSparseFilter_32f(const Sparse& record, const f32* x, f32* dst, int n)
{
    sparseSum(tapsOf(record), x, dst, n);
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
    if (nzTapsLen < 1 || sizeOf(nzTapsLen, 0) == 0) return yrkStsBadTapsLength;
    if (!risesFrom(0, positions, nzTapsLen)) return yrkStsBadSparsePositions;
    const int order = read(positions + nzTapsLen - 1);
    if (sizeOf(nzTapsLen, order) == 0) return yrkStsBadTapsLength;

    Sparse& record = *(Sparse*)alignUp(buffer, firBoundary);
    layOut(record, &record, nzTapsLen, order);
    tapsOf(record).fill(taps, positions);
    reversedOrZeros(line, record.pDlyLine, order);
    *result = &record;
    return yrkStsOk;
}

YrkStatus yrksFIRSparse_32f(const f32* src, f32* dst, int len, Sparse* record)
{
    const YrkStatus status = checkVectors(len, record, src, dst);
    if (status != yrkStsOk) return status;
    const int order = record->order, head = std::min(len, order);
    f32* line = record->pDlyLine + record->dlyIndex;
    if (record->dlyIndex + head > order) {
        line = (f32*)std::memmove(record->pDlyLine, line, order * sizeof(f32));
        record->dlyIndex = 0;
    }
    std::memcpy(line + order, src, head * sizeof(f32));
    ownsFIRSparseFilter_32f(*record, line, dst, head);
    if (len > order) {
        ownsFIRSparseFilter_32f(*record, src, dst + order, len - order);
        std::memcpy(line, src + len - order, order * sizeof(f32));
    } else {
        record->dlyIndex += len;
    }
    return yrkStsOk;
}
