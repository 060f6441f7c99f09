// A bitonic network that sorts the keys of up to 16 registers.
//
// Key number lane * Registers + r lies in register r. Neighbours are thus in different registers, and most comparisons
// are a minimum and a maximum of whole registers, with no lane moved.
#pragma once

#include "common/vector.h"

namespace yrk {

// The pairs that Batcher's odd-even merge sort compares, in order.
template <int N>
struct Comparators {
    int count = 0;
    int low[N * 4] = {}, high[N * 4] = {};

    constexpr Comparators()
    {
        for (int run = 1; run < N; run *= 2)
            for (int gap = run; gap > 0; gap /= 2)
                for (int i = gap % run; i + gap < N; ++i)
                    if ((i - gap % run) / gap % 2 == 0 && i / (2 * run) == (i + gap) / (2 * run))
                        low[count] = i, high[count++] = i + gap;
    }
};

template <class V, int Registers>
class Network {
public:
    [[gnu::flatten, gnu::noinline]] static void sort(Element<V>* keys)
    {
        V v[Registers];
#pragma GCC unroll 16
        for (int r = 0; r < Registers; ++r) v[r] = load<V>(keys + r * lanes);
        static constexpr Comparators<Registers> pairs;
#pragma GCC unroll 64
        for (int k = 0; k < pairs.count; ++k) order(v[pairs.low[k]], v[pairs.high[k]]);
        merge<2>(v);
        transpose<Registers>(v);
#pragma GCC unroll 16
        for (int r = 0; r < Registers; ++r) store(keys + r * lanes, v[r]);
    }

private:
    static constexpr int lanes = laneCount<V>;

    static void order(V& a, V& b)
    {
        const V low = minimum(a, b);
        b = maximum(a, b);
        a = low;
    }

    // Lane i goes to lane i ^ Bits.
    template <int Bits>
    static V crossed(V v)
    {
        return arranged(v, [](int i) { return i ^ Bits; });
    }
    // b in the lanes whose number has the bit, a in the others.
    template <int Bit>
    static V blended(V a, V b)
    {
        return arranged(a, b, [](int i) { return i & Bit ? i + lanes : i; });
    }

    template <int Gap>
    static V orderedWithin(V v)
    {
        if constexpr (Gap == 0) {
            return v;
        } else {
            V other = crossed<Gap>(v);
            order(v, other);
            return orderedWithin<Gap / 2>(blended<Gap>(v, other));
        }
    }

    // Two sorted runs of Width / 2 lanes become one, and so on up to all lanes. Each key meets its mirror image in the
    // other run, and then the keys at half the distance, again and again.
    template <int Width>
    static void merge(V (&v)[Registers])
    {
#pragma GCC unroll 8
        for (int r = 0; r < Registers / 2; ++r) {
            V low = v[r], high = crossed<Width - 1>(v[Registers - 1 - r]);
            order(low, high);
            v[r] = orderedWithin<Width / 4>(blended<Width / 2>(low, high));
            v[Registers - 1 - r] = orderedWithin<Width / 4>(crossed<Width - 1>(blended<Width / 2>(high, low)));
        }
        orderRegisters<Registers / 2>(v);
        if constexpr (Width < lanes) merge<2 * Width>(v);
    }

    // Half by half, so that the second half of the registers may rest in memory meanwhile.
    template <int Gap>
    static void orderRegisters(V* v)
    {
#pragma GCC unroll 8
        for (int r = 0; r < Gap; ++r) order(v[r], v[r + Gap]);
        if constexpr (Gap > 1) orderRegisters<Gap / 2>(v), orderRegisters<Gap / 2>(v + Gap);
    }

    // Into the order of memory: each interleaving moves one bit of a key's place from the register to the lane.
    template <int Left>
    static void transpose(V (&v)[Registers])
    {
        Halves<V> pairs[Registers / 2];
#pragma GCC unroll 8
        for (int r = 0; r < Registers / 2; ++r) pairs[r] = interleaved(v[r], v[r + Registers / 2]);
#pragma GCC unroll 8
        for (int r = 0; r < Registers / 2; ++r) v[2 * r] = pairs[r].lo, v[2 * r + 1] = pairs[r].hi;
        if constexpr (Left > 2) transpose<Left / 2>(v);
    }
};

} // namespace yrk
