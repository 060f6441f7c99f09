// The scale-factor rule of integer arithmetic: the exact result of an operation times 2^-scaleFactor, rounded to the
// nearest whole number with ties to even, clamped to the range of the destination.
#pragma once

#include <bit>
#include <limits>

#include "elementwise.h"

namespace yrk {

constexpr bool isRoundMode(YrkRoundMode mode) { return mode >= yrkRoundTowardZero && mode <= yrkRoundHalfAway; }

// 2^exponent, for the exponents of normal numbers.
constexpr f32 powerOfTwo_32f(int exponent) { return std::bit_cast<f32>((127 + exponent) << 23); }
constexpr f64 powerOfTwo_64f(int exponent) { return std::bit_cast<f64>(s64(1023 + exponent) << 52); }
template <class T>
constexpr T powerOfTwo(int exponent)
{
    if constexpr (sizeof(T) == 4) return powerOfTwo_32f(exponent);
    else return powerOfTwo_64f(exponent);
}

// 2^-scaleFactor as a number of type T: 0 or infinite where T has no such number.
template <class T>
T powerFor(int scaleFactor)
{
    using Range = std::numeric_limits<T>;
    constexpr int smallest = Range::min_exponent - 1;
    if (scaleFactor >= Range::digits - smallest) return 0;
    const int exponent = -std::max(scaleFactor, -Range::max_exponent);
    return powerOfTwo<T>(std::max(exponent, smallest)) * powerOfTwo<T>(std::min(exponent - smallest, 0));
}

// Times 2^-shift, rounded, in which halves go to even unless the mode says otherwise. An integer needs a bit to spare,
// unless it Fills its type, which costs a little more. From the type's width on every result is 0; the other modes need
// smaller shifts.
template <class W, bool Fills = false, int mode = yrkRoundNearestEven>
class RoundedShift {
public:
    explicit RoundedShift(int shift) : shift(std::min(shift, width - 1))
    {
        half = Fills && shift >= width ? 0 : W(1) << (this->shift - 1);
        below = half == 0 ? 0 : half - 1 + half;
    }
    auto operator()(Vec<W> v) const
    {
        // What is true is -1.
        const Vec<W> whole = v >> shift, odd = whole & 1, negative = (Vec<W>)(v < 0);
        if constexpr (mode == yrkRoundTowardZero) return whole - (Vec<W>)((v & below) > (below & ~negative));
        else if constexpr (mode == yrkRoundHalfAway) return whole - (Vec<W>)((v & below) > half - 1 - negative);
        else {
            static_assert(mode == yrkRoundNearestEven);
            if constexpr (Fills || width == 64) return whole - (Vec<W>)((v & below) > half - odd);
            else return (v + W(half - 1) + odd) >> shift;
        }
    }

private:
    static constexpr int width = sizeof(W) * 8;
    int shift;
    W half, below;
};
// Doubles stand in for integers of 33 bits: only a shift by 1 can leave more than 32 bits hold.
template <bool Fills>
class RoundedShift<f64, Fills, yrkRoundNearestEven> {
public:
    explicit RoundedShift(int shift) : mayOverflow(shift == 1), factor(powerOfTwo_64f(-std::min(shift, 1022))) {}
    Vec<s32> operator()(Vec<f64> v) const
    {
        const Vec<f64> whole = roundEven(v * factor);
        return truncate(mayOverflow ? within_32s(whole) : whole);
    }

private:
    bool mayOverflow;
    f64 factor;
};

// v * 2^shift, clamped.
template <class V>
V shiftLeftSaturated(V v, int shift)
{
    using T = Element<V>;
    using Range = std::numeric_limits<T>;
    constexpr int width = sizeof(T) * 8;
    const T largest = s64(Range::max()) >> std::min(shift, width);
    const T smallest = s64(Range::min()) >> std::min(shift, width);
    const V shifted = maximum(v, broadcast<V>(smallest)) << std::min(shift, width - 1);
    return v > largest ? broadcast<V>(Range::max()) : shifted;
}

// Hands use() the rule for a scale factor and results of type T: rule(operation, x...) is the operation on lanes,
// scaled. The operation offers itself twice: clamped to the type of the elements, and exact, in a wider type.
template <class T, int mode = yrkRoundNearestEven, class Use>
[[gnu::always_inline]] inline auto withScaleRule(int scaleFactor, Use use)
{
    if (scaleFactor == 0) return use([]<class Operation>(Operation, auto... x) { return Operation::clamped(x...); });
    if (scaleFactor > 0) {
        return use([=]<class Operation>(Operation, auto... x) {
            const auto exact = Operation::exact(x...);
            constexpr bool fills = requires { Operation::exactFillsItsType; };
            return saturate<T>(piecewise(RoundedShift<Element<decltype(exact)>, fills, mode>(scaleFactor), exact));
        });
    }
    // A clamped result may be shifted in place of the exact one: what was clamped is clamped again.
    return use([shift = std::min(-(scaleFactor + 1), 63) + 1]<class Operation>(Operation, auto... x) {
        return piecewise([=](auto v) { return shiftLeftSaturated(v, shift); }, Operation::clamped(x...));
    });
}

// dst[i] = the operation on src[i]..., scaled.
template <class Operation, int mode = yrkRoundNearestEven, class D, class... S>
YrkStatus scaled(int scaleFactor, int len, D* dst, const S&... src)
{
    return withScaleRule<Part<D>, mode>(scaleFactor, [&](auto rule) {
        return elementwise([=](auto... x) { return rule(Operation{}, x...); }, len, dst, src...);
    });
}

// The same for 64-bit results, one by one: the rule takes the exact result, a __int128.
template <class Use>
[[gnu::always_inline]] inline auto withScaleRule_64s(int scaleFactor, Use use)
{
    using Range = std::numeric_limits<s64>;
    if (scaleFactor == 0)
        return use([](__int128 x) {
            return x > Range::max() ? Range::max() : x < Range::min() ? Range::min() : s64(x);
        });
    if (scaleFactor > 0) {
        const int shift = std::min(scaleFactor, 127);
        const __int128 belowHalf = ((__int128)1 << (shift - 1)) - 1;
        // Words are shifted, not 128 bits at once: that is slow by a count that isn't known.
        if (shift < 64) {
            return use([=](__int128 x) {
                x += belowHalf + ((u64(x) >> shift) & 1);
                const s64 high = x >> 64, whole = s64(u64(high) << 1 << (63 - shift) | u64(x) >> shift);
                return high >> shift == whole >> 63 ? whole : (high >> 63) ^ Range::max();
            });
        }
        return use([=](__int128 x) {
            return s64((x + belowHalf + (s64(x >> 64) >> (shift - 64) & 1)) >> 64) >> (shift - 64);
        });
    }
    return use([shift = std::min(-(scaleFactor + 1), 62) + 1](__int128 x) {
        if (x > Range::max() >> shift) return Range::max();
        if (x < Range::min() >> shift) return Range::min();
        return s64(u64(x) << shift);
    });
}

template <class Exact, class... S>
YrkStatus scaled_64s(Exact exact, int scaleFactor, int len, s64* dst, const S*... src)
{
    return withScaleRule_64s(scaleFactor, [=](auto rule) {
        return oneByOne([=](auto... x) { return rule(exact(x...)); }, len, dst, src...);
    });
}

} // namespace yrk
