// State records of the floating-point transforms: the plan of a length, and the size of its work buffer.
#include "record.h"

#include "registers.h"
#include "transform/split_step.h"

namespace yrk::dft {

namespace {

// --- Sizes of work buffers -------------------------------------------------------------------------------------------
// Callers count on the figures. Some are larger than what the passes need.

// Of a length with factors: its points, and room for the legs of the largest factor if that is above 11. They are those
// of a register of columns where the length fills whole registers, and else of one column.
template <class T>
int factoredBufSize(const Factors& factors, int n)
{
    // Needs at least one factor, since the maximum of an empty list cannot be read. bufSizeOf
    // tests the count first, and planReal comes here only for factored lengths.
    const int largest = *std::max_element(factors.list, factors.list + factors.count);
    const int columns = n % registerPoints<T> == 0 ? registerPoints<T> : 1;
    // If 13 is the largest factor, n = 52 in f32 adds 13 * 4 points and gives 104, while n = 39
    // fills no whole registers and adds 13, which gives 52.
    const int points = n + (largest > 11 ? largest * columns : 0);
    return int(points * sizeof(Complex<T>)) + 2 * boundary;
}

// Of a complex transform of the whole length, or of half a real one, even if that half is so short that it needs none.
template <class T>
int bufSizeOf(const ComplexPlan<T>& plan)
{
    // Reads the method and length of the plan, so it is called only once plan.init has succeeded.
    if (plan.method == Method::chirpZ) return plan.chirpZ.bufSize();
    const Factors factors(plan.len);
    if (factors.count > 0) return factoredBufSize<T>(factors, plan.len);
    return int(plan.len * sizeof(Complex<T>)) + boundary;
}

// --- Plans -----------------------------------------------------------------------------------------------------------

template <class T>
bool ownsDFTInitRealTwiddles(Record<T>& record, Roots<T> roots)
{
    constexpr int width = registerLanes<T>;
    const Index bins = lastRegisterOfBins<T>(record.len / 2) + width - 1;
    // Two values, re and im, for each bin, with the bins rounded up to whole registers. Both
    // tables share one block, the inverse one starting after the first `values` entries.
    const std::size_t values = 2 * alignUp(bins, width);
    T* table = record.tables.template allocate<T>(2 * values);
    if (!table) return false;
    // Set before the loop, which moves `table` on.
    record.realFwdTab = table;
    record.realInvTab = table + values;
    forRegisters<width>(bins, [&](Index i) {
        // Bin 0 has no entry, so the first is root 1. This reads the table directly and ignores
        // roots.step, so the roots must be those of the full real length, with step 1.
        const BinLanes<T> w = binsFrom(&roots.table[i + 1].re);
        // Up to order and sign these are the parts of (1 - i w) / 2, which spares the forward
        // split step the halving. The root 0.6 - 0.8i is stored as 0.3 and 0.1; the inverse table
        // keeps w itself.
        put(Blocks<T>{table}, 0, {w.re * T(0.5), w.im * T(0.5) + T(0.5)});
        put(Blocks<T>{table + values}, 0, w);
        table += 2 * width;
    });
    return true;
}

template <class T>
YrkStatus planEvenReal(Record<T>& record, Roots<T> roots)
{
    if (!ownsDFTInitRealTwiddles(record, roots)) return yrkStsNoMemory;
    // Root k of length n / 2 is root 2k of length n, so one set of roots serves both the split
    // step and the plan.
    const YrkStatus status = record.plan.init(record.len / 2, roots.every(2), record.tables);
    if (status == yrkStsOk) record.bufSize = bufSizeOf(record.plan);
    return status;
}

} // namespace

template <class T>
YrkStatus planComplex(Record<T>& record)
{
    const int n = record.len;
    // Refused before any memory is taken.
    if (isBeyondChirpZ<T>(n)) return yrkStsBadLength;
    record.method = methodOf(n);
    // A chirp e^(-pi i k^2 / n) is a root of length 2n, so chirp-z has twice as many computed.
    // every(2) makes them count as roots of length n again, with the finer ones still in the
    // table.
    const int step = record.method == Method::chirpZ ? 2 : 1;
    const YrkStatus status =
        withRoots<T>(step * n, [&](Roots<T> roots) { return record.plan.init(n, roots.every(step), record.tables); });
    if (status == yrkStsOk) record.bufSize = bufSizeOf(record.plan);
    return status;
}

template <class T>
YrkStatus planReal(Record<T>& record)
{
    const int n = record.len;
    record.method = methodOf(n, longestDirectReal);
    if (n % 2 == 0) return withRoots<T>(n, [&](Roots<T> roots) { return planEvenReal(record, roots); });
    // Plans all n points as complex ones, and sets the method and the buffer size anew.
    if (record.method == Method::chirpZ) return planComplex(record);
    return withRoots<T>(n, [&](Roots<T> roots) -> YrkStatus {
        if (record.method == Method::direct) {
            // Only the matrix of the plan is filled here, so the size cannot come from bufSizeOf.
            record.bufSize = int(n * sizeof(T)) + boundary;
            return ownsDFTInitDirect(record.plan.matrix, n, roots, record.tables) ? yrkStsOk : yrkStsNoMemory;
        }
        // Counts the whole n, as the plan covers just the columns of the real pass.
        record.bufSize = factoredBufSize<T>(Factors(n), n);
        return ownsDFTInitRealFactors(record.realPass, record.plan, n, roots, record.tables);
    });
}

template YrkStatus planComplex(Record<f32>&);
template YrkStatus planComplex(Record<f64>&);
template YrkStatus planReal(Record<f32>&);
template YrkStatus planReal(Record<f64>&);

} // namespace yrk::dft

using namespace yrk;
using namespace yrk::dft;

// clang-format off
YrkStatus yrksDFTInitAlloc_C_32fc(DFT_C_32fc** rec, int len, int flag, int hint) { return create(rec, len, flag, hint); }
// On failure *rec is left as it was, and create passes the unfinished record to destroy.
YrkStatus yrksDFTInitAlloc_C_32f(DFT_C_32f** rec, int len, int flag, int hint)   { return create(rec, len, flag, hint); }
YrkStatus yrksDFTInitAlloc_R_32f(DFT_R_32f** rec, int len, int flag, int hint)   { return create(rec, len, flag, hint); }
YrkStatus yrksDFTInitAlloc_C_64fc(DFT_C_64fc** rec, int len, int flag, int hint) { return create(rec, len, flag, hint); }
YrkStatus yrksDFTInitAlloc_C_64f(DFT_C_64f** rec, int len, int flag, int hint)   { return create(rec, len, flag, hint); }
YrkStatus yrksDFTInitAlloc_R_64f(DFT_R_64f** rec, int len, int flag, int hint)   { return create(rec, len, flag, hint); }
// Also releases the tables and the inner FFT records. A record that fails the check is not freed.
YrkStatus yrksDFTFree_C_32fc(DFT_C_32fc* rec)                                    { return destroy(rec); }
YrkStatus yrksDFTFree_C_32f(DFT_C_32f* rec)                                      { return destroy(rec); }
YrkStatus yrksDFTFree_R_32f(DFT_R_32f* rec)                                      { return destroy(rec); }
YrkStatus yrksDFTFree_C_64fc(DFT_C_64fc* rec)                                    { return destroy(rec); }
YrkStatus yrksDFTFree_C_64f(DFT_C_64f* rec)                                      { return destroy(rec); }
YrkStatus yrksDFTFree_R_64f(DFT_R_64f* rec)                                      { return destroy(rec); }
// Gives 0 for lengths up to longestSmall: the record starts zeroed, and init returns before a size
// is set.
YrkStatus yrksDFTGetBufSize_C_32fc(const DFT_C_32fc* rec, int* size)             { return tellBufSize(rec, size); }
YrkStatus yrksDFTGetBufSize_C_32f(const DFT_C_32f* rec, int* size)               { return tellBufSize(rec, size); }
YrkStatus yrksDFTGetBufSize_R_32f(const DFT_R_32f* rec, int* size)               { return tellBufSize(rec, size); }
YrkStatus yrksDFTGetBufSize_C_64fc(const DFT_C_64fc* rec, int* size)             { return tellBufSize(rec, size); }
YrkStatus yrksDFTGetBufSize_C_64f(const DFT_C_64f* rec, int* size)               { return tellBufSize(rec, size); }
YrkStatus yrksDFTGetBufSize_R_64f(const DFT_R_64f* rec, int* size)               { return tellBufSize(rec, size); }
