// The rule of the conversions from floating point to integers of up to 32 bits.
#pragma once

#include "common/scale.h"

namespace yrk {

// 2^-scaleFactor as a number of type T: 0 or infinite where T has no such number.
template <class T>
T powerFor(int scaleFactor)
{
    using Range = std::numeric_limits<T>;
    constexpr int smallest = Range::min_exponent - 1;
    const auto power = [](int exponent) {
        if constexpr (sizeof(T) == 4) return powerOfTwo_32f(exponent);
        else return powerOfTwo_64f(exponent);
    };
    if (scaleFactor >= Range::digits - smallest) return 0;
    const int exponent = -std::max(scaleFactor, -Range::max_exponent);
    return power(std::max(exponent, smallest)) * power(std::min(exponent - smallest, 0));
}

// x * power as an integer, rounded in the mode and clamped to its type. Where the result needsNearest, the processor
// has to round to nearest.
template <class From, class To, int mode>
class Rounded {
    using V = Vec<From>;
    template <class F, class T>
    static constexpr bool is = std::is_same_v<From, F>&& std::is_same_v<To, T>;

    // The largest number that both types have.
    static constexpr From largest = is<f32, s32> ? 0x7FFFFF80 : std::numeric_limits<To>::max();

    // What is not a number keeps these of its bits: it counts as 0, as infinity, or as the infinity of its sign. In two
    // modes an element that is none gives 0, but from 64f to 16s.
    static constexpr From infinity = std::numeric_limits<From>::infinity();
    static constexpr From leftOfNaN = is<f32, u16> ? 0 : is<f32, s32> ? -infinity : infinity;
    static constexpr bool zeroForNaN = mode != yrkRoundHalfAway && !is<f64, s16>;

    // Zeros stay zeros when the power is infinite.
    V scaled(V x) const
    {
        if constexpr (zeroForNaN) return keepBits(x * power, numbersButZero(x));
        else return x == 0 ? 0 : keepBits(x * power, setBits((V)(x == x), all<V>(leftOfNaN)));
    }

    // An infinity times 0 is still not a number: the first bound takes its place.
    static V clamped(V y)
    {
        const V most = all<V>(largest), least = all<V>(std::numeric_limits<To>::min());
        return leftOfNaN > 0 ? maximum(minimum(y, most), least) : minimum(maximum(y, least), most);
    }

    // The sum is rounded as the caller has it, so what lies next to a half may become 1. Only from 32f to 32s all
    // results are exact: in round-to-nearest, the number below a half is the right one to add.
    static V awayFromZero(V y)
    {
        const V sign = keepBits(y, all<V>(-0.0)), half = all<V>(is<f32, s32> ? 0x1.fffffep-2 : 0.5);
        return flipBits(flipBits(y, sign) + half, sign);
    }

    static auto whole(V y)
    {
        if constexpr (mode == yrkRoundNearestEven) return round(y);
        else if constexpr (mode == yrkRoundTowardZero) return truncate(y);
        else return truncate(awayFromZero(y));
    }

public:
    static constexpr bool needsNearest = mode == yrkRoundNearestEven || (is<f32, s32> && mode == yrkRoundHalfAway);

    From power;

    auto operator()(auto x) const
    {
        const auto integers = [this](V v) {
            if constexpr (is<f32, s32>) {
                // Samples seldom reach the end of 32 bits, and clamping them takes as long as all the rest. Exponents
                // alone are compared: what is not a number would raise a flag.
                if (every(keepBits(v * power, all<V>(infinity)) < 0x1p31f)) [[likely]]
                    return whole(v * power);
            }
            const V y = scaled(v);
            const auto k = whole(clamped(y));
            if constexpr (!is<f32, s32>) return k;
            else return halves<s32>(y > largest ? all<V>(std::bit_cast<f32>(INT32_MAX)) : (V)joined(k));
        };
        return saturate<To>(piecewise(integers, x));
    }
};

} // namespace yrk
