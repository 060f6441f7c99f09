// The integers behind all random samples: the sum of a subtract-with-borrow generator with lags 2 and 3, and a linear
// congruential one.
#pragma once

#include "common/vector.h"

namespace yrk::generate {

constexpr u32 congruentialFactor = 69069;
constexpr u32 congruentialStep(u32 x) { return congruentialFactor * x + 1013904243; }

// k + 1 steps of the congruential generator in one: x factor[k] + addend[k].
struct Jumps {
    static constexpr int most = 8;
    u32 factor[most]{congruentialFactor}, addend[most]{congruentialStep(0)};

    constexpr Jumps()
    {
        for (int k = 1; k < most; ++k) {
            factor[k] = congruentialFactor * factor[k - 1];
            addend[k] = congruentialStep(addend[k - 1]);
        }
    }
};

class RandomWords {
public:
    static constexpr int batch = 256;

    RandomWords() = default;
    explicit RandomWords(u32 seed)
        : congruential(1131199209), x1(seed), x2(congruentialStep(x1)), x3(congruentialStep(x2)), borrow(~0u)
    {
    }

    // What goes on where no record does.
    u32 nextSeed() const { return x1; }

    // The next count words, from 1 to a batch. What lies behind them is overwritten.
    void draw(s32 (&words)[batch], int count)
    {
        u32 a = x1, b = x2, c = x3, carried = borrow;
#pragma GCC unroll 6
        for (int i = 0; i < count; ++i) {
            const u32 difference = b - c + carried;
            carried = u32(s32(difference) >> 31);
            c = std::exchange(b, std::exchange(a, difference - (carried & 18)));
            words[i] = s32(a);
        }
        x1 = a, x2 = b, x3 = c, borrow = carried;

        static constexpr Jumps jumps;
        using V = Lanes<u32, Jumps::most>;
        V lanes = load<V>(jumps.factor) * congruential + load<V>(jumps.addend);
        for (int i = 0; i < count; i += Jumps::most) {
            store((u32*)words + i, load<V>((u32*)words + i) + lanes);
            lanes = lanes * jumps.factor[Jumps::most - 1] + broadcast<V>(jumps.addend[Jumps::most - 1]);
        }
        congruential = u32(words[count - 1]) - x1;
    }

private:
    u32 congruential, x1, x2, x3, borrow; // x1 is the newest; the borrow is 0 or -1
};

} // namespace yrk::generate
