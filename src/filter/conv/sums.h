// What convolution and correlation both come down to: a run of sums over the terms that exist.
#pragma once

#include "filter/output.h"
#include "yrks/frame.h"

namespace yrk {

// 16-bit samples are summed as floats.
template <class Sample>
using FloatOf = std::conditional_t<std::is_same_v<Sample, s16>, f32, Sample>;

// A vector that goes on with zeros on both sides.
template <class Sample>
struct ZeroExtended {
    const Sample* samples;
    std::ptrdiff_t len;

    bool holds(std::ptrdiff_t first, std::ptrdiff_t count) const { return first >= 0 && first + count <= len; }

    template <class T>
    void copy(std::ptrdiff_t first, std::ptrdiff_t count, T* to) const
    {
        const std::ptrdiff_t begin = std::clamp<std::ptrdiff_t>(-first, 0, count);
        const std::ptrdiff_t end = std::clamp(len - first, begin, count);
        if (begin > 0) std::memset(to, 0, begin * sizeof(T));
        if (end > begin) widenSamples(samples + (first + begin), to + begin, end - begin);
        if (count > end) std::memset(to + end, 0, (count - end) * sizeof(T));
    }
    // Where these samples are: in the vector, or else in room.
    template <class T>
    const T* fetch(std::ptrdiff_t first, std::ptrdiff_t count, T* room) const
    {
        if constexpr (std::is_same_v<T, Sample>)
            if (holds(first, count)) return samples + first;
        copy(first, count, room);
        return room;
    }
};

struct Range {
    std::ptrdiff_t begin, end;
    std::ptrdiff_t size() const { return end - begin; }
};

// Which way the signal is walked. A correlation also conjugates its taps.
enum Direction { convolving = -1, correlating = 1 };

// Output j < count is the sum of taps[k] * signal[first + j + k * direction]. Each has at least one term.
template <class Sample>
struct Sums {
    Direction direction;
    ZeroExtended<Sample> taps, signal;
    std::ptrdiff_t first, count;

    Sums slice(std::ptrdiff_t j, std::ptrdiff_t n) const { return {direction, taps, signal, first + j, n}; }
    // What these taps add to the sums. Outputs may lack terms then.
    Sums only(Range some) const
    {
        return {direction, {taps.samples + some.begin, some.size()}, signal, first + some.begin * direction, count};
    }

    // The k that any of the outputs has a term for.
    Range terms() const
    {
        const Range met = direction == correlating ? Range{1 - first - count, signal.len - first}
                                                   : Range{first + 1 - signal.len, first + count};
        return {std::max<std::ptrdiff_t>(met.begin, 0), std::min(met.end, taps.len)};
    }
    // The outputs that have a term for every tap; the range may be empty.
    Range complete() const
    {
        const std::ptrdiff_t start = (direction == correlating ? 0 : taps.len - 1) - first;
        const std::ptrdiff_t begin = std::clamp<std::ptrdiff_t>(start, 0, count);
        return {begin, std::clamp(start + signal.len - taps.len + 1, begin, count)};
    }
};

// Of a window of count outputs that begins at position first, those outside the positions that have terms are set to
// zero. The answer is the others.
template <class T>
Range zeroOutside(Range withTerms, std::ptrdiff_t first, std::ptrdiff_t count, T* dst)
{
    const std::ptrdiff_t begin = std::clamp<std::ptrdiff_t>(withTerms.begin - first, 0, count);
    const std::ptrdiff_t end = std::clamp(withTerms.end - first, begin, count);
    if (begin > 0) std::memset(dst, 0, begin * sizeof(T));
    if (count > end) std::memset(dst + end, 0, (count - end) * sizeof(T));
    return {begin, end};
}

// Sums as samples. Only 16-bit ones have a scale factor.
template <class Sample>
void storeSums(const FloatOf<Sample>* sums, Sample* dst, std::ptrdiff_t n, [[maybe_unused]] int scaleFactor)
{
    if constexpr (std::is_same_v<Sample, s16>)
        yrksConvert_32f16s_Sfs(sums, dst, int(n), yrkRoundNearestEven, scaleFactor);
    else std::memcpy(dst, sums, n * sizeof(Sample));
}

// 16-bit outputs from compute(slice, floats), a piece at a time.
void throughFloats(const Sums<s16>& sums, s16* dst, int scaleFactor, auto compute)
{
    constexpr std::ptrdiff_t piece = 1536;
    alignas(32) f32 floats[piece];
    for (std::ptrdiff_t j = 0; j < sums.count; j += piece) {
        const Sums<s16> slice = sums.slice(j, std::min(piece, sums.count - j));
        compute(slice, floats);
        storeSums(floats, dst + j, slice.count, scaleFactor);
    }
}

// --- Term by term (direct.cpp, pairs.cpp). Nothing is allocated. -----------------------------------------------------

// In a convolution every output is one running sum in the order of the taps.
template <class Sample>
void directSums(const Sums<Sample>& sums, FloatOf<Sample>* dst);

// A correlation in which the products of the taps 2 i and 2 i + 1 are added exactly before they become a float.
enum class OddTaps { asTheyAre, raised }; // raised: -32768 counts as -32767
void pairedSums(const Sums<s16>& sums, f32* dst, OddTaps oddTaps);

} // namespace yrk
