// The root of an integer, times 2^-scaleFactor, rounded with halves to even: exact, in any rounding of the processor.
#pragma once

#include "common/scale.h"
#include "side_by_side.h"

namespace yrk {

using Eight = Halves<Vec<s32>>;

// re^2 + im^2 of 16-bit pairs. It reaches 2^31: the lanes count as unsigned.
auto sumOfSquares_16s(auto pairs)
{
    return piecewise([](Vec<s32> v) { return pairProducts((Vec<s16>)v, (Vec<s16>)v); }, pairs);
}
auto sumAsFloats(auto sums) { return magnitude(convert<f32>(sums)); }

// For integers up to 2^31, eight at a time. Results are exact up to 2^16, and no less than that beyond.
class IntegerRoot {
public:
    explicit IntegerRoot(int scaleFactor)
    {
        const int sf = std::clamp(scaleFactor, -16, 17);
        factor = powerOfTwo_32f(-sf);
        // At the two ends the estimate decides alone: what the test adds up stays at 0.
        left = sf == -16 || sf == 17 ? 32 : 2 * std::max(-sf, 0);
        right = sf == -16 || sf == 17 ? 32 : 2 * std::max(sf, 0);
        odd = sf > 0 && sf < 17;
        quarter = odd ? 1u << (right - 2) : 0;
    }

    // Floats alone are enough for roots below 2^10 of integers of 16 bits: these keep their distance from the halves
    // that they don't hit.
    Eight ofSmall(Eight x) const { return truncate(roundEven(squareRoot(convert<f32>(x)) * factor)); }

    // The estimate is off by less than 2^-22 of itself: it decides, unless it lies that near a half.
    Eight operator()(Eight x) const
    {
        const Vec<f32> estimate = atMost(squareRoot(sumAsFloats(x)) * factor, 0x1p16f), nearest = roundEven(estimate);
        if (every(magnitude(estimate - nearest) < 0.5f - estimate * 0x1p-22f)) [[likely]]
            return truncate(nearest);
        return piecewise([this](auto radicand, auto y) { return corrected(radicand, y); }, x, truncate(estimate));
    }

private:
    // The estimate's whole part y, and one more where the radicand lies beyond (y + 1/2)^2 4^scaleFactor. The two are
    // so near each other that 32 bits hold their difference, however often they wrap around themselves.
    Vec<s32> corrected(Vec<s32> radicand, Vec<s32> whole) const
    {
        const auto y = (Vec<u32>)whole;
        const Vec<u32> excess = shifted((Vec<u32>)radicand, left) + (y & odd) - shifted(y * y + y, right);
        return whole - ((Vec<s32>)(excess - quarter) > 0);
    }

    // By 32 it gives 0.
    static Vec<u32> shifted(Vec<u32> v, int count)
    {
        return (Vec<u32>)_mm_sll_epi32((__m128i)v, _mm_cvtsi32_si128(count));
    }

    f32 factor;
    int left, right;
    u32 odd, quarter;
};

} // namespace yrk
