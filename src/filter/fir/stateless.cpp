// Stateless filtering of blocks by the kernels of the records: samples and taps of one type.
#include "filter/fir/record/builder.h"
#include "one_sample.h"
#include "rounding.h"
#include "single_rate.h"

using namespace yrk;

namespace {

// From here on taps get a record. Callers can tell the paths apart by the index that they leave.
template <class T>
constexpr int longFromTaps = 256 / sizeof(T);

// Leaves a caller's line with a window of samples at an index, and the elements below it equal to their twins.
template <class T>
void leaveLine(const T* window, T* line, int index, int tapsLen)
{
    // The window goes in first, since the second copy takes its source from it. With 4 taps and
    // index 3 it fills elements 3 to 6, then 4 to 6 are copied to 0 to 2. index must not exceed
    // tapsLen, or the two ranges of the second copy would overlap.
    std::memcpy(line + index, window, tapsLen * sizeof(T));
    std::memcpy(line, line + tapsLen, index * sizeof(T));
}

// Only the first outputs reach into the delay line.
template <class T>
void withShortTaps(const T* src, T* dst, int n, const T* taps, int tapsLen, T* line, int* index)
{
    // Samples run forward and taps backward from the last one, so the oldest sample meets the last
    // tap without a reversed copy.
    constexpr Walk naturalTaps{1, -1};
    // The array below holds past + head elements. For f32 longFromTaps is 64, so with at most 63
    // taps that is 62 + 64 = 126 of 128.
    const int past = tapsLen - 1, head = std::min(n, longFromTaps<T>);
    T first[2 * longFromTaps<T>];
    std::memcpy(first, pastOf(line, *index, tapsLen), past * sizeof(T));
    std::memcpy(first + past, src, head * sizeof(T));
    slidingSum(first, taps + past, tapsLen, dst, head, naturalTaps);

    // If outputs are left, head is longFromTaps, more than past, so their windows lie wholly in
    // src. Neighbouring parts share a bound: 10 outputs in 3 parts split, counted from head, at 0,
    // 3, 6 and 10.
    const std::ptrdiff_t rest = n - head, parts = threadsForDirect<T>(tapsLen, rest);
    inParallel(int(parts), rest > 0 ? parts : 0, [=](std::ptrdiff_t part) {
        const std::ptrdiff_t from = head + rest * part / parts, to = head + rest * (part + 1) / parts;
        slidingSum(src + from - past, taps + past, tapsLen, dst + from, to - from, naturalTaps);
    });

    // A block of at least tapsLen samples replaces the whole window. A shorter one leaves some
    // older samples in use, so its samples are pushed one by one.
    if (n >= tapsLen) return leaveLine(src + n - tapsLen, line, *index = past, tapsLen);
    for (int i = 0; i < n; ++i) *index = pushSample(read(src + i), line, *index, tapsLen);
}

template <class State, class T>
YrkStatus withRecord(const T* src, T* dst, int n, const T* taps, int tapsLen, T* line, int index)
{
    // Making an FFT image costs about as much as two of its blocks.
    FIRPlan plan = planOf<State>(tapsLen);
    // Each block yields fftLen - (tapsLen - 1) outputs: 1024 points and 100 taps give 925, so
    // 10000 samples take 11 blocks, charged as 13. If summing directly is cheaper, order 0 selects
    // it.
    if (const s64 fftLen = s64(1) << plan.fftOrder; plan.fftOrder > 0) {
        const s64 blocks = divideUp(n, fftLen - (tapsLen - 1));
        if (f64(blocks + 2) * blockCost<T>(fftLen) > directCost<T>(tapsLen, 1) * f64(n)) plan.fftOrder = 0;
        plan.threads = std::min(plan.threads, threadsFor<T>(blocks * blockCost<T>(fftLen)));
    }
    FIRRecord<T>* record = allocateSingleRate<T>(plan);
    if (!record) return yrkStsNoMemory;
    T* held = (T*)record->pDlyLine;
    setTaps(*record, taps);
    // The next output needs only tapsLen - 1 past samples, so the oldest slot, held[0], is left
    // out. After the filter held is a full window, which goes back at the caller's unchanged
    // index.
    std::memcpy(held + 1, pastOf(line, index, tapsLen), (tapsLen - 1) * sizeof(T));
    ownsFIRSR(*record, src, dst, n, AsTheyAre{});
    leaveLine(held, line, index, tapsLen);
    yrkFree(record);
    return yrkStsOk;
}

enum Where { outOfPlace, inPlace };

template <class State, class T>
YrkStatus stateless(Where where, const T* src, T* dst, int n, const T* taps, int tapsLen, T* line, int* index)
{
    YrkStatus status = checkVectors(n, src, dst);
    if (status == yrkStsOk) status = checkFilter(taps, tapsLen, line, index);
    if (status != yrkStsOk) return status;
    // withShortTaps reads src again after writing to dst, both for later windows and for the line,
    // so it cannot run in place.
    if (where == outOfPlace && tapsLen < longFromTaps<T>) {
        withShortTaps(src, dst, n, taps, tapsLen, line, index);
    } else if (where == outOfPlace && std::is_same_v<Part<T>, f64> && n <= tapsLen) {
        for (int i = 0; i < n; ++i) write(dst + i, ownsFIROneDirect(read(src + i), taps, tapsLen, line, index));
    } else {
        return withRecord<State>(src, dst, n, taps, tapsLen, line, *index);
    }
    return yrkStsOk;
}

// The taps go into the record unfitted, and this line, unlike the others, runs from the newest sample on.
YrkStatus statelessQ15(const s16* src, s16* dst, int n, const s16* taps, int tapsLen, s16* line, int* index,
                       int scaleFactor)
{
    YrkStatus status = checkVectors(n, src, dst, taps, line, index);
    if (status == yrkStsOk) status = checkFilter(taps, tapsLen, line, index);
    if (status != yrkStsOk) return status;
    auto* record = (FIR32s_16s*)allocateSingleRate<s16>(planOf<FIR32s_16s>(tapsLen));
    if (!record) return yrkStsNoMemory;
    copyReversed(taps, record->pTaps, tapsLen);
    setDelayLine(*record, line + *index);
    // The taps are fractions of 2^15, so 16384 means 0.5. This has to be set before outputOf is
    // given the record.
    record->tapsFactor = -15;
    ownsFIRSR(*record, src, dst, n, through(outputOf<FIRForm::blocks>(*record, scaleFactor)));
    // Back to newest first, which is the order that the caller's line has from index 0 on.
    copyReversed((const s16*)record->pDlyLine, line, tapsLen);
    *index = 0;
    yrkFree(record);
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksFIR_Direct_32f(const f32* src, f32* dst, int n, const f32* taps, int len, f32* line, int* at)             { return stateless<FIR_32f>(outOfPlace, src, dst, n, taps, len, line, at); }
YrkStatus yrksFIR_Direct_32fc(const f32c* src, f32c* dst, int n, const f32c* taps, int len, f32c* line, int* at)        { return stateless<FIR_32fc>(outOfPlace, src, dst, n, taps, len, line, at); }
YrkStatus yrksFIR_Direct_64f(const f64* src, f64* dst, int n, const f64* taps, int len, f64* line, int* at)             { return stateless<FIR_64f>(outOfPlace, src, dst, n, taps, len, line, at); }
YrkStatus yrksFIR_Direct_64fc(const f64c* src, f64c* dst, int n, const f64c* taps, int len, f64c* line, int* at)        { return stateless<FIR_64fc>(outOfPlace, src, dst, n, taps, len, line, at); }
YrkStatus yrksFIR_Direct_16s_Sfs(const s16* src, s16* dst, int n, const s16* taps, int len, s16* line, int* at, int sf) { return statelessQ15(src, dst, n, taps, len, line, at, sf); }

YrkStatus yrksFIR_Direct_32f_I(f32* x, int n, const f32* taps, int len, f32* line, int* at)            { return stateless<FIR_32f>(inPlace, x, x, n, taps, len, line, at); }
YrkStatus yrksFIR_Direct_32fc_I(f32c* x, int n, const f32c* taps, int len, f32c* line, int* at)        { return stateless<FIR_32fc>(inPlace, x, x, n, taps, len, line, at); }
YrkStatus yrksFIR_Direct_64f_I(f64* x, int n, const f64* taps, int len, f64* line, int* at)            { return stateless<FIR_64f>(inPlace, x, x, n, taps, len, line, at); }
YrkStatus yrksFIR_Direct_64fc_I(f64c* x, int n, const f64c* taps, int len, f64c* line, int* at)        { return stateless<FIR_64fc>(inPlace, x, x, n, taps, len, line, at); }
YrkStatus yrksFIR_Direct_16s_ISfs(s16* x, int n, const s16* taps, int len, s16* line, int* at, int sf) { return statelessQ15(x, x, n, taps, len, line, at, sf); }
