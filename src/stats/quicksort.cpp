#include "quicksort.h"

#include "extrema.h"
#include "network.h"
#include "yrks/frame.h"

namespace yrk {

namespace {

// --- Partition -------------------------------------------------------------------------------------------------------

// For each mask of lanes, the byte shuffle that brings those lanes to the front and the others to the back.
template <int Bytes>
struct Shuffles {
    static constexpr int lanes = 16 / Bytes;
    alignas(16) u8 bytes[1 << lanes][16] = {};

    constexpr Shuffles()
    {
        for (int mask = 0; mask < 1 << lanes; ++mask) {
            int next = 0;
            for (int wanted : {1, 0})
                for (int byte = 0; byte < 16; ++byte)
                    if ((mask >> byte / Bytes & 1) == wanted) bytes[mask][next++] = byte;
        }
    }
};
template <int Bytes>
constexpr Shuffles<Bytes> shuffles;

// Moves the keys below the pivot to the front, or those up to it, and counts them. There are at least 16 registers.
//
// A register is shuffled and then stored whole at both ends of a gap, of which each keeps its own lanes. The gap is
// made by setting eight registers aside at each end; reading on at the end that has less room keeps both wide enough.
template <bool WithPivot, class T>
[[gnu::flatten]] std::ptrdiff_t partition(T* keys, std::ptrdiff_t n, T pivot)
{
    constexpr int lanes = 16 / sizeof(T), block = 8 * lanes;
    using V = Lanes<T, lanes>;
    const auto inFront = [=](auto x) { return WithPivot ? x <= pivot : x < pivot; };
    T *front = keys, *back = keys + n;
    const auto place = [&](V v) {
        const unsigned mask = signBits(inFront(v));
        const std::ptrdiff_t count = std::popcount(mask);
        v = (V)_mm_shuffle_epi8((__m128i)v, (__m128i)load<Vec<u8>>(shuffles<sizeof(T)>.bytes[mask]));
        store(front, v);
        store(back - lanes, v);
        front += count;
        back += count - lanes;
    };
    const auto placeBlock = [&](const T* from) {
        V v[8];
        unrolled<0, 7>([&](int k) { v[k] = load<V>(from + k * lanes); });
        unrolled<0, 7>([&](int k) { place(v[k]); });
    };

    T aside[2][block];
    const T *unread = keys + block, *unreadEnd = keys + n - block;
    std::memcpy(aside[0], keys, sizeof aside[0]);
    std::memcpy(aside[1], unreadEnd, sizeof aside[1]);
    for (int odd = n % lanes; odd > 0; --odd) {
        const T x = read(unread++);
        write(front, x);
        write(back - 1, x);
        front += inFront(x);
        back += inFront(x) - 1;
    }
    for (int odd = n / lanes % 8; odd > 0; --odd, unread += lanes) place(load<V>(unread));
    while (unread != unreadEnd) {
        if (unread - front <= block) placeBlock(unread), unread += block;
        else placeBlock(unreadEnd -= block);
    }
    for (const T* from : aside) placeBlock(from);
    return front - keys;
}

// A median of medians of 27 keys from all over the segment.
template <class T>
T pivotOf(const T* keys, std::ptrdiff_t n)
{
    const auto median = [](auto a, auto b, auto c) { return maximum(minimum(a, b), minimum(maximum(a, b), c)); };
    const std::ptrdiff_t step = (n - registerLanes<T>) / 8;
    const auto at = [=](int k) { return load<Vec<T>>(keys + k * step); };
    const auto third = [=](int k) { return median(at(k), at(k + 3), at(k + 6)); };
    const Vec<T> v = median(third(0), third(1), third(2));
    return median(v[0], v[1], v[registerLanes<T> - 1]);
}

// --- The sort --------------------------------------------------------------------------------------------------------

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

void flip(u16* keys, int len) { yrksFlip_16u_I(keys, len); }
void flip(s16* keys, int len) { yrksFlip_16u_I((u16*)keys, len); }
void flip(f32* keys, int len) { yrksFlip_32f_I(keys, len); }
void flip(s32* keys, int len) { yrksFlip_32f_I((f32*)keys, len); }
void flip(f64* keys, int len) { yrksFlip_64f_I(keys, len); }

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
    constexpr int few = 512;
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
