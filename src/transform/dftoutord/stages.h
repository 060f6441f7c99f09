// The kernels of the levels. Each precision instantiates them in a file of its own.
#pragma once

#include "levels.h"
#include "transform/dft/radix/radices.h"

namespace yrk::dft {

// Forward the twiddle factors come before the butterfly. The inverse undoes that, by a forward butterfly whose results
// it counts backwards.
template <bool inverse, bool isTop, class R, class T>
WHOLE void ownsDFTOutOrdStage(const Level<T>& level, Index span, Index first, Index count, const T* src, T* dst)
{
    constexpr int points = registerPoints<T>;
    const R radix(level.matrix);
    const auto place = [](int k) { return R::most == largestFactor ? k : placeOfResult(k, R::most); };
    const Complex<T>* w = level.twiddles + first * (radix.size - 1) * points;
    const auto twiddled = [&](int j, Vec<T> x) {
        return isTop || j == 0 ? x : timesPoints<inverse>(x, w + (j - 1) * points);
    };
    const Index last = span - points;
    const bool overwrites = src == dst && span % points != 0;
    Interleaved<const T> in{src};
    Interleaved<T> out{dst};
    for (; count > 0; --count) {
        // The last register overlaps the one before: its legs are kept, and put back when its turn comes.
        Vec<T> kept[R::most];
        if (overwrites)
            for (int j = 0; j < radix.size; ++j) kept[j] = pointsAt(in, last + j * span);
        forRegisters<points>(span, [&](Index i) {
            if (overwrites && i == last)
                for (int j = 0; j < radix.size; ++j) putPoints(out, last + j * span, kept[j]);
            if constexpr (inverse) {
                radix([&](int k) { return pointsAt(in, i + place(k) * span); },
                      [&](int k, Vec<T> x) {
                          const int j = k == 0 ? 0 : radix.size - k;
                          putPoints(out, i + j * span, twiddled(j, x));
                      });
            } else {
                radix([&](int j) { return twiddled(j, pointsAt(in, i + j * span)); },
                      [&](int k, Vec<T> x) { putPoints(out, i + place(k) * span, x); });
            }
        });
        in = from(in, radix.size * span);
        out = from(out, radix.size * span);
        if (!isTop) w += (radix.size - 1) * points;
    }
}

template <bool inverse, class T>
void runBlocks(const Level<T>& level, Index span, Index first, Index count, const T* src, T* dst)
{
    using Kernel = decltype(&runBlocks<inverse, T>);
    static constexpr ByRadix<T, Kernel> below([]<class R> { return ownsDFTOutOrdStage<inverse, false, R, T>; });
    static constexpr ByRadix<T, Kernel> top([]<class R>() -> Kernel {
        if constexpr (R::isOddPrime) return ownsDFTOutOrdStage<inverse, true, R, T>;
        else return nullptr;
    });
    (level.twiddles ? below : top)[level.radix](level, span, first, count, src, dst);
}

} // namespace yrk::dft
