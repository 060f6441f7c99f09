// A block of samples through a single-rate record: by the sliding sum, or by overlap-save where that is less work.
//
// The samples are of any type that widens to the record's. A store(sums, dst, count) turns sums into samples again.
#pragma once

#include "filter/fir/record/contents.h"
#include "filter/overlap_save.h"
#include "filter/sliding_sum.h"
#include "filter/threads.h"
#include "integer_sum.h"

namespace yrk {

// --- What work costs, in real multiply-adds of the sliding sum -------------------------------------------------------

template <class Tap>
s64 directCost(s64 tapsLen, s64 n)
{
    return tapsLen * n * partsOf<Tap> * partsOf<Tap>;
}

// Loading and storing a sample counts as eight taps more.
template <class Tap>
int threadsForDirect(s64 tapsLen, s64 n)
{
    return threadsFor<Tap>(directCost<Tap>(tapsLen + 8, n));
}

// Two transforms, the product between them, and the copying. For convolutions, transformCost in conv/by_fft.cpp
// estimates the same.
template <class Tap>
s64 blockCost(s64 fftLen)
{
    return fftLen * std::countr_zero(u64(fftLen)) * (partsOf<Tap> == 1 ? 46 : 85) / 10;
}

// How many of the first n outputs are cheaper by FFT: none, those of the whole blocks, or all.
template <class Tap>
std::ptrdiff_t outputsByFFT(int tapsLen, int fftLen, int n)
{
    const int step = fftLen - (tapsLen - 1);
    if (fftLen < 1 || directCost<Tap>(tapsLen, std::min(step, n)) <= blockCost<Tap>(fftLen)) return 0;
    return directCost<Tap>(tapsLen, n % step) > blockCost<Tap>(fftLen) ? n : n - n % step;
}

// --- The direct path -------------------------------------------------------------------------------------------------

// The store of sums that are samples already.
struct AsTheyAre {
    template <class T>
    void operator()(const T* sums, T* dst, std::ptrdiff_t count) const
    {
        std::memcpy(dst, sums, count * sizeof(T));
    }
};

// So many samples are widened, summed and stored at a time: they stay in the first cache, and fill the kernel's groups.
template <class Tap>
constexpr std::ptrdiff_t pieceLen = 6144 / sizeof(SumOf<Tap>);

// n outputs whose windows all lie at x, with reversed taps.
template <class Tap, class Data, class Store>
void filterWindows(const Tap* x, const Tap* taps, int tapsLen, Data* dst, std::ptrdiff_t n, const Store& store)
{
    if constexpr (std::is_same_v<Store, AsTheyAre>) {
        slidingSum(x, taps, tapsLen, dst, n);
    } else {
        alignas(64) SumOf<Tap> sums[pieceLen<Tap>];
        for (std::ptrdiff_t done = 0; done < n; done += pieceLen<Tap>) {
            const std::ptrdiff_t count = std::min(pieceLen<Tap>, n - done);
            slidingSum(x + done, taps, tapsLen, sums, count);
            store(sums, dst + done, count);
        }
    }
}

// Filters through a delay line at the front of a buffer, behind which there is room for a piece of the signal.
// Inlined, like its caller: their many arguments would cost a short call a tenth of its time.
template <class Tap, class Data, class Store>
[[gnu::always_inline]] inline void filterThrough(Tap* line, std::ptrdiff_t room, const Tap* taps, int tapsLen,
                                                 const Data* src, Data* dst, std::ptrdiff_t n, const Store& store)
{
    // Samples that need no widening and aren't overwritten are filtered where they lie, once the windows are past the
    // delay line. For a few that saves less than a second start of the kernel costs.
    const std::ptrdiff_t head = alignUp(tapsLen, pieceLen<Tap> / 16);
    const bool inSource = std::is_same_v<Tap, Data> && src != dst && n > head + pieceLen<Tap> / 4;
    const std::ptrdiff_t copied = inSource ? head : n;
    for (std::ptrdiff_t done = 0, count; done < copied; done += count) {
        count = std::min({copied - done, room, pieceLen<Tap>});
        widenSamples(src + done, line + tapsLen, count);
        filterWindows(line + 1, taps, tapsLen, dst + done, count, store);
        std::memmove(line, line + count, tapsLen * sizeof(Tap));
    }
    if constexpr (std::is_same_v<Tap, Data>) {
        if (!inSource) return;
        filterWindows(src + head - (tapsLen - 1), taps, tapsLen, dst + head, n - head, store);
        std::memcpy(line, src + n - tapsLen, tapsLen * sizeof(Tap));
    }
}

// Every thread gets a part of the signal and a part of the record's buffer, with a delay line of its own. Those are
// filled first: in place the thread before it will write over their samples.
template <class Tap, class Data, class Store>
[[gnu::always_inline]] inline void filterDirectly(FIRRecord<Tap>& record, const Data* src, Data* dst, std::ptrdiff_t n,
                                                  const Store& store)
{
    Tap* line = (Tap*)record.pDlyLine;
    const int tapsLen = record.tapsLen;
    std::ptrdiff_t parts = threadsForDirect<Tap>(tapsLen, n);
    if (parts > 1) parts = std::min({parts, record.dlyRoom / (tapsLen + pieceLen<Tap> / 4), n / tapsLen});
    if (parts < 2) return filterThrough(line, record.dlyRoom - tapsLen, record.pTaps, tapsLen, src, dst, n, store);

    const std::ptrdiff_t pitch = record.dlyRoom / parts;
    const auto startOf = [=](std::ptrdiff_t part) { return n * part / parts; };
    for (std::ptrdiff_t part = 1; part < parts; ++part)
        widenSamples(src + startOf(part) - tapsLen, line + part * pitch, tapsLen);
    inParallel(int(parts), parts, [&](std::ptrdiff_t part) {
        const std::ptrdiff_t first = startOf(part);
        filterThrough(line + part * pitch, pitch - tapsLen, record.pTaps, tapsLen, src + first, dst + first,
                      startOf(part + 1) - first, store);
    });
    std::memcpy(line, line + (parts - 1) * pitch, tapsLen * sizeof(Tap));
}

// --- The FFT path ----------------------------------------------------------------------------------------------------

template <class Tap, class Data, class Store>
void fftFIRSR(FIRRecord<Tap>& record, const Data* src, Data* dst, std::ptrdiff_t n, const Store& store)
{
    const std::ptrdiff_t tapsLen = record.tapsLen;
    Tap *line = (Tap*)record.pDlyLine, *nextLine = line + tapsLen;
    // The samples before the source's first are the delay line's.
    const auto gather = [=](std::ptrdiff_t first, std::ptrdiff_t count, Tap* room) {
        const std::ptrdiff_t past = std::clamp<std::ptrdiff_t>(-first, 0, count);
        if (past > 0) std::memcpy(room, line + tapsLen + first, past * sizeof(Tap));
        if (past < count) widenSamples(src + (first + past), room + past, count - past);
        return room;
    };
    const auto fetch = [=](std::ptrdiff_t first, std::ptrdiff_t count, Tap* room) -> const Tap* {
        if constexpr (std::is_same_v<Tap, Data>)
            if (first >= 0) return src + first;
        return gather(first, count, room);
    };
    const auto put = [&](std::ptrdiff_t first, std::ptrdiff_t count, const Tap* sums) {
        store(sums, dst + first, count);
    };

    const OverlapSave<Tap> blocks{record.pFFTSpec,    record.pTapsSpec, tapsLen - 1,
                                  record.pThreadData, record.pFFTWork,  std::size_t(record.fftWorkSize)};
    const int threads = threadsFor<Tap>(blocks.blocksFor(n) * blockCost<Tap>(record.fftLen));
    gather(n - tapsLen, tapsLen, nextLine);
    blocks.run(n, std::min(threads, record.numThreads), src == dst, fetch, put);
    std::memcpy(line, nextLine, tapsLen * sizeof(Tap));
}

// --- Both ------------------------------------------------------------------------------------------------------------

// dst may be src.
template <class Tap, class Data, class Store>
void ownsFIRSR(FIRRecord<Tap>& record, const Data* src, Data* dst, int n, const Store& store)
{
    Tap* line = (Tap*)record.pDlyLine;
    if (record.dlyIndex > 0) std::memmove(line, line + std::exchange(record.dlyIndex, 0), record.tapsLen * sizeof(Tap));
    std::ptrdiff_t done = 0;
    if constexpr (!isInteger<Tap>) {
        done = outputsByFFT<Tap>(record.tapsLen, record.fftLen, n);
        if (done > 0) fftFIRSR(record, src, dst, done, store);
    }
    if (done < n) filterDirectly(record, src + done, dst + done, n - done, store);
    noteNewest(record);
}

// The store that sends sums through an output stage.
template <class Stage>
auto through(Stage stage)
{
    return [=](const auto* sums, auto* dst, std::ptrdiff_t count) { storeOutputs(stage, sums, dst, count); };
}

} // namespace yrk
