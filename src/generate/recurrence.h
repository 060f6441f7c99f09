// Sinusoids without a cosine for every sample: x(n + k) = 2 cos(k w) x(n) - x(n - k), whatever the amplitude and phase.
#pragma once

#include <numbers>

#include "common/vector.h"

namespace yrk::generate {

constexpr f64 pi = std::numbers::pi, twoPi = 2 * pi;

// N numbers at the front of a register that may have room for more: after each sum or product of 8 bytes alone, newer
// compilers clear what lies behind them.
template <class T, int N>
using Leading = Numbers<T, N == 1 ? 1 : std::max(N, 16 / int(sizeof(T)))>;

// Each step waits for the product and the difference of the one before, so both terms stay in registers.
template <class T, int N>
struct Recurrence {
    static constexpr int stride = N;
    Leading<T, N> now, next, factor;

    Recurrence() = default;
    // From the first 2 N values.
    Recurrence(const f64* seeds, f64 twiceCosine) : Recurrence(seeds, twiceCosine, std::make_index_sequence<N>()) {}

    Leading<T, N> step() { return std::exchange(now, std::exchange(next, factor * next - now)); }

private:
    template <std::size_t... i>
    Recurrence(const f64* seeds, f64 twiceCosine, std::index_sequence<i...>)
        : now{T(seeds[i])...}, next{T(seeds[N + i])...}, factor{(void(i), T(twiceCosine))...}
    {
    }
};

// Carries the first two samples of x on to its end, one sample of so many Parts at a time.
template <int Parts = 1, int N>
void continueSinusoid(f64 (&x)[N], f64 twiceCosine)
{
#pragma GCC unroll 16
    for (int i = 2 * Parts; i < N; ++i) x[i] = twiceCosine * x[i - Parts] - x[i - 2 * Parts];
}

// The next N values of a sequence that steps by fewer.
template <int N, class Sequence>
[[gnu::always_inline]] inline auto take(Sequence& sequence)
{
    if constexpr (N == Sequence::stride) {
        const auto numbers = sequence.step();
        if constexpr (laneCount<decltype(numbers)> == N) return numbers;
        else return lowerHalf(numbers);
    } else {
        const auto first = take<N / 2>(sequence);
        return concatenated(first, take<N / 2>(sequence));
    }
}

} // namespace yrk::generate
