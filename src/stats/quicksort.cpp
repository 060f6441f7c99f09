#include "quicksort.h"

#include "extrema.h"
#include "frame/block.h"
#include "network.h"
#include "partition.h"

namespace yrk {

namespace {

template <class T>
class Quicksort {
public:
    Quicksort(T* keys, std::ptrdiff_t len) : end(keys + len), len(len) {}

    void sort(T* first, std::ptrdiff_t n, int depthLeft) const
    {
        while (n > 16 * registerLanes<T>) {
            if (depthLeft-- == 0) return heapsort<ascending>(Keys<T, false>{first}, 0, n);
            const T pivot = pivotOf(first, n);
            std::ptrdiff_t done = partition<false>(first, n, pivot);
            // With no key below it the pivot is the smallest, and all its equals are in place once they are in front.
            if (done == 0) done = partition<true>(first, n, pivot);
            else sort(first, done, depthLeft);
            first += done, n -= done;
        }
        if (n > 1) byNetwork<2>(first, n);
    }

private:
    // The network is filled up with the segment's neighbours. No key of one segment lies above one of the next, so all
    // stay in their own.
    template <int Registers>
    void byNetwork(T* first, std::ptrdiff_t n) const
    {
        using Range = std::numeric_limits<T>;
        constexpr std::ptrdiff_t size = Registers * registerLanes<T>;
        if constexpr (Registers < 16)
            if (n > size) return byNetwork<2 * Registers>(first, n);
        if (len >= size) return Network<Vec<T>, Registers>::sort(std::min(first, end - size));
        T padded[size];
        for (T& key : padded) key = Range::has_infinity ? Range::infinity() : Range::max();
        std::memcpy(padded, first, n * sizeof(T));
        Network<Vec<T>, Registers>::sort(padded);
        std::memcpy(first, padded, n * sizeof(T));
    }

    T* end;
    std::ptrdiff_t len;
};

} // namespace

template <class T>
void quicksort(T* keys, std::ptrdiff_t len, SortDirection direction)
{
    Quicksort(keys, len).sort(keys, len, 2 * std::bit_width(u64(len)));
    if (direction == descending) flip(keys, len);
}

// Bytes are counted, unless they are so few that the 256 counters would take longer than sorting them as words.
template <>
void quicksort(u8* keys, std::ptrdiff_t len, SortDirection direction)
{
    constexpr int few = 600;
    if (len <= few) {
        s16 words[few];
        std::copy_n(keys, len, words);
        quicksort(words, len, direction);
        std::copy_n(words, len, keys);
        return;
    }
    u32 counts[256] = {};
#pragma GCC unroll 4
    for (std::ptrdiff_t i = 0; i < len; ++i) ++counts[keys[i]];
    for (int k = 0; k < 256; ++k) {
        const u8 value = direction == ascending ? k : 255 - k;
        keys = std::fill_n(keys, counts[value], value);
    }
}

template <class T>
Oddities odditiesOf(const T* keys, std::ptrdiff_t len)
{
    using V = Vec<T>;
    struct Seen {
        V notANumber, minusZero, plusZero;
    };
    const auto look = [](V x) { return Seen{(V)(x != x), keepBits((V)(x == 0), x), clearBits((V)(x == 0), x)}; };
    const auto either = [](Seen a, Seen b) {
        return Seen{setBits(a.notANumber, b.notANumber), setBits(a.minusZero, b.minusZero),
                    setBits(a.plusZero, b.plusZero)};
    };
    const Seen seen = candidates(either, look, len, keys);
    return {signBits(seen.notANumber) != 0, signBits(seen.minusZero) && signBits(seen.plusZero)};
}

template void quicksort(s16*, std::ptrdiff_t, SortDirection);
template void quicksort(u16*, std::ptrdiff_t, SortDirection);
template void quicksort(s32*, std::ptrdiff_t, SortDirection);
template void quicksort(f32*, std::ptrdiff_t, SortDirection);
template void quicksort(f64*, std::ptrdiff_t, SortDirection);
template Oddities odditiesOf(const f32*, std::ptrdiff_t);
template Oddities odditiesOf(const f64*, std::ptrdiff_t);

} // namespace yrk
