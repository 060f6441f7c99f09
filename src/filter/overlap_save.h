// Convolution through the FFT, block by block. It allocates and decides nothing: records, areas and the number of
// threads are the caller's. T is f32, f64, f32c or f64c; real data need a real record, complex data an interleaved one.
#pragma once

#include "common/parallel.h"
#include "common/record.h"
#include "transform/fft/convolution.h"

namespace yrk {

// Turns the first tapCount elements of an area of the transform's length, the taps in their natural order, into their
// spectrum. It takes the factor 1 / length where the record doesn't scale, which saves every block a pass: so prefer
// yrkScaleNone to yrkScaleInvByN. Work buffers, here and below, are of the size that the FFT tells, at any address.
template <class T>
void makeTapsSpectrum(const FFTRecord<Part<T>>& fft, T* taps, std::ptrdiff_t tapCount, u8* work);

template <class T>
struct OverlapSave {
    const FFTRecord<Part<T>>* fft;
    const T* spectrum;
    std::ptrdiff_t overlap; // samples in front of a block's first output: one less than there are taps
    T* areas;               // of the transform's length, one for each thread, back to back
    u8* work;               // one buffer for each thread
    std::size_t workStride;

    std::ptrdiff_t length() const { return std::ptrdiff_t(1) << fft->order; }
    std::ptrdiff_t step() const { return length() - overlap; }
    std::ptrdiff_t blocksFor(std::ptrdiff_t n) const { return divideUp(n, step()); }

    // The outputs 0 to n - 1 from the samples -overlap to n - 1. Their bits don't depend on threads or inPlace.
    //
    // fetch(first, count, room) tells where count samples from first on are: in the source, or in room, where it has
    // put them. put(first, count, sums) stores outputs. Threads call both at once. With inPlace, output i may take the
    // place of sample i; the overlap may then be half a block at the most.
    template <class Fetch, class Put>
    void run(std::ptrdiff_t n, int threads, bool inPlace, const Fetch& fetch, const Put& put) const
    {
        const std::ptrdiff_t blocks = blocksFor(n), ranges = std::min<std::ptrdiff_t>(threads, blocks);
        const auto startOf = [&](std::ptrdiff_t range) { return std::min(n, blocks * range / ranges * step()); };
        const auto copy = [&](std::ptrdiff_t first, std::ptrdiff_t count, T* room) {
            const T* samples = count > 0 ? fetch(first, count, room) : room;
            if (samples != room) std::memcpy(room, samples, count * sizeof(T));
        };
        // In place, a block's overlap waits at the front of the area, where the block before it has no outputs.
        if (inPlace)
            for (std::ptrdiff_t range = 0; range < ranges; ++range)
                copy(startOf(range) - overlap, overlap, areas + range * length());
        inParallel(threads, ranges, [&](std::ptrdiff_t range) {
            T* area = areas + range * length();
            u8* buffer = work + range * workStride;
            // Processors fetch ahead past the end of an area, and take from a neighbour what it is working on. For
            // short blocks that halves the speed, so they move to the thread's stack.
            alignas(cacheLine) u8 own[33 << 10];
            if (ranges > 1 && length() * sizeof(T) + workStride <= sizeof own) {
                area = (T*)std::memcpy(own, area, inPlace ? overlap * sizeof(T) : 0);
                buffer = (u8*)(area + length());
            }
            for (std::ptrdiff_t first = startOf(range), end = startOf(range + 1); first < end; first += step()) {
                const std::ptrdiff_t count = std::min(step(), end - first);
                const T* block = area;
                if (inPlace) copy(first, count, area + overlap);
                else if (count < step()) copy(first - overlap, overlap + count, area);
                else block = fetch(first - overlap, length(), area);
                if (count < step()) std::memset(area + overlap + count, 0, (step() - count) * sizeof(T));
                cyclicConvolution(*fft, spectrum, block, area, buffer);
                if (inPlace && first + count < end) copy(first + count - overlap, overlap, area);
                put(first, count, (const T*)area + overlap);
            }
        });
    }
};

} // namespace yrk
