// One scan for everything that looks for an extreme: a key of each element, and a choice between two keys.
#pragma once

#include "common/sources.h"

namespace yrk {

constexpr auto larger = [](auto a, auto b) { return maximum(a, b); };
constexpr auto smaller = [](auto a, auto b) { return minimum(a, b); };

// Unsigned, so that the most negative integer has one too.
inline Vec<u16> wholeMagnitude(Vec<s16> x) { return (Vec<u16>)_mm_abs_epi16((__m128i)x); }
inline Vec<u32> wholeMagnitude(Vec<s32> x) { return (Vec<u32>)_mm_abs_epi32((__m128i)x); }

// A register of keys among which is the one to be picked from all n. key() takes a register from each source; Run
// elements belong together. Four registers run side by side, and the last block overlaps those before it.
template <int Run = 1, class Pick, class Key, class... T>
[[gnu::flatten]] auto candidates(Pick pick, Key key, std::ptrdiff_t n, const T*... src)
{
    using V = Vec<std::common_type_t<T...>>;
    constexpr int lanes = laneCount<V>;
    if (n < lanes) {
        auto best = key(repeat<V, Run>(src)...);
        for (std::ptrdiff_t i = Run; i < n; i += Run) best = pick(best, key(repeat<V, Run>(src + i)...));
        return best;
    }
    const auto at = [&](std::ptrdiff_t i) { return key(load<V>(src + i)...); };
    auto a = at(n - lanes), b = a, c = a, d = a;
    std::ptrdiff_t i = 0;
    for (; i <= n - 4 * lanes; i += 4 * lanes) {
        a = pick(a, at(i));
        b = pick(b, at(i + lanes));
        c = pick(c, at(i + 2 * lanes));
        d = pick(d, at(i + 3 * lanes));
    }
    for (; i < n - lanes; i += lanes) a = pick(a, at(i));
    return pick(pick(a, b), pick(c, d));
}

template <int Run = 1, class Pick, class Key, class... T>
auto extreme(Pick pick, Key key, std::ptrdiff_t n, const T*... src)
{
    return folded<1>(candidates<Run>(pick, key, n, src...), pick);
}

// The smallest element and the largest.
template <class T>
Halves<T> extremes(const T* src, std::ptrdiff_t n)
{
    const auto twice = [](Vec<T> v) { return v = inRegister(v), Halves{v, v}; };
    const auto outer = [](auto a, auto b) { return Halves{minimum(a.lo, b.lo), maximum(a.hi, b.hi)}; };
    const Halves both = candidates(outer, twice, n, src);
    return {folded<1>(both.lo, smaller), folded<1>(both.hi, larger)};
}

} // namespace yrk
