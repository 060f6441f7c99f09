// The rule of the conversions from floating point to integers of up to 32 bits.
#pragma once

#include "common/scale.h"

namespace yrk {

// x * power as an integer, rounded in the mode and clamped to its type. Where the result needsNearest, the processor
// has to round to nearest.
template <class From, class To, int mode>
class ToInteger {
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
        else return x == 0 ? 0 : keepBits(x * power, setBits((V)(x == x), broadcast<V>(leftOfNaN)));
    }

    // An infinity times 0 is still not a number: the first bound takes its place.
    static V clamped(V y)
    {
        const V most = broadcast<V>(largest), least = broadcast<V>(std::numeric_limits<To>::min());
        return leftOfNaN > 0 ? maximum(minimum(y, most), least) : minimum(maximum(y, least), most);
    }

    // The sum is rounded as the caller has it, so what lies next to a half may become 1. Only from 32f to 32s all
    // results are exact: in round-to-nearest, the number below a half is the right one to add.
    static V awayFromZero(V y)
    {
        const V sign = keepBits(y, broadcast<V>(-0.0)), half = broadcast<V>(is<f32, s32> ? 0x1.fffffep-2 : 0.5);
        return flipBits(flipBits(y, sign) + half, sign);
    }

    static auto whole(V y)
    {
        if constexpr (mode == yrkRoundNearestEven) return round(y);
        else if constexpr (mode == yrkRoundTowardZero) return truncate(y);
        else {
            static_assert(mode == yrkRoundHalfAway);
            return truncate(awayFromZero(y));
        }
    }

public:
    static constexpr bool needsNearest = mode == yrkRoundNearestEven || (is<f32, s32> && mode == yrkRoundHalfAway);

    From power;

    auto operator()(auto x) const
    {
        const auto integers = [this](V v) {
            if constexpr (is<f32, s32> || is<f32, s16>) {
                // Samples seldom reach the end of 32 bits, and clamping them takes as long as all the rest. Exponents
                // alone are compared: what is not a number would raise a flag.
                if (every(keepBits(v * power, broadcast<V>(infinity)) < (is<f32, s32> ? 0x1p31f : 0x1p30f))) [[likely]]
                    return whole(v * power);
            }
            const V y = scaled(v);
            const auto k = whole(clamped(y));
            if constexpr (!is<f32, s32>) return k;
            else return halves<s32>(y > largest ? broadcast<V>(std::bit_cast<f32>(INT32_MAX)) : (V)joined(k));
        };
        return saturate<To>(piecewise(integers, x));
    }
};

} // namespace yrk
