// One step of the vector quicksort: the choice of a pivot, and the partition around it.
#pragma once

#include "common/elementwise.h"

namespace yrk {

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

} // namespace yrk
