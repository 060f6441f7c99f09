// The two ends of a filter: samples are widened to the type of its sums, and an output stage turns sums into samples.
//
// A stage takes one or two registers of sums and gives as many lanes of its Result. Complex sums go part by part.
#pragma once

#include "common/scale.h"
#include "common/sources.h"

namespace yrk {

// --- In --------------------------------------------------------------------------------------------------------------

// n samples, real or complex, in a type that holds them exactly. n may be 0.
template <class From, class To>
void widenSamples(const From* src, To* dst, std::ptrdiff_t n)
{
    constexpr auto exactly = [](auto v) { return convert<Part<To>>(v); };
    if constexpr (std::is_same_v<From, To>) std::memmove(dst, src, n * sizeof(To));
    else if constexpr (sizeof(Part<From>) == 2) forEach(exactly, n * partsOf<To>, parts(dst), widened(parts(src)));
    else forEach(exactly, n * partsOf<To>, parts(dst), parts(src));
}

// --- Out: the stages -------------------------------------------------------------------------------------------------

// Sums as they are, or doubles rounded to floats.
template <class To>
struct PlainOutput {
    using Result = To;

    template <class V>
    auto operator()(V sums) const
    {
        if constexpr (std::is_same_v<V, Vec<f64>> && std::is_same_v<To, f32>)
            return (Lanes<f32, 4>)_mm256_cvtpd_ps(sums);
        else return convert<To>(sums);
    }
};

enum class Rounding {
    callers, // as the processor is set; a sum that is no number gives the largest result
    halfAway // to nearest, halves away from zero; a sum that is no number gives 0
};

// Floating-point sums times 2^-scaleFactor, rounded and saturated.
template <class Sum, class To, Rounding rounding>
struct RoundedOutput {
    using Result = To;

    // No one number reaches from the smallest sums to the largest results, so the power comes in two factors.
    Sum first, second;

    static RoundedOutput scaledBy(int scaleFactor)
    {
        constexpr int most = std::numeric_limits<Sum>::max_exponent - 2;
        const int whole = std::clamp(scaleFactor, -2 * most, 2 * most), part = std::clamp(whole, -most, most);
        return {powerOfTwo<Sum>(-part), powerOfTwo<Sum>(part - whole)};
    }

    template <class V>
    auto operator()(V sums) const
    {
        return narrowed<To>(piecewise([this](Vec<Sum> v) { return whole(v * first * second); }, sums));
    }

private:
    static auto whole(Vec<Sum> v)
    {
        using V = Vec<Sum>;
        static_assert(sizeof(To) < sizeof(Sum), "the ends of the range have to be exact");
        if constexpr (rounding == Rounding::halfAway) v = keepBits(v, (V)(v == v));
        v = withinRangeOf<To>(v);
        if constexpr (rounding == Rounding::callers) return round(v);
        // Adding a half to a float would round; twice its fraction is exact, and reaches 1 where it should.
        else if constexpr (sizeof(Sum) == 4) return truncate(wholePart(v + v) - wholePart(v));
        else return truncate(v + setBits(broadcast<V>(0.5), keepBits(v, broadcast<V>(-0.0))));
    }
};

// Integer sums times 2^shift, saturated. A left shift loses the top bits; from 32 places on, to either side, nothing is
// left. To the right it rounds in the mode, in which yrkRoundTowardZero rounds down.
class ShiftedOutput {
public:
    using Result = s16;

    explicit ShiftedOutput(s64 shift, YrkRoundMode mode = yrkRoundNearestEven)
        : shift(int(std::clamp<s64>(shift, -32, 32))), mode(mode)
    {
    }
    // One whose shift is held to 31 places.
    static ShiftedOutput held(s64 shift, YrkRoundMode mode = yrkRoundNearestEven)
    {
        return ShiftedOutput(std::clamp<s64>(shift, -31, 31), mode);
    }

    // Hands use() a stage for just this shift and mode. A loop inside it chooses once, and makes its constants once.
    template <class Use>
    auto chosen(Use use) const
    {
        const auto by = [=](auto f) { return use([=](auto sums) { return narrowed<s16>(piecewise(f, sums)); }); };
        if (shift >= 0)
            return by([n = _mm_cvtsi32_si128(shift)](Vec<s32> v) { return (Vec<s32>)_mm_sll_epi32((__m128i)v, n); });
        if (mode == yrkRoundNearestEven) return by(RoundedShift<s32, true>(-shift));
        if (mode == yrkRoundHalfAway) return by(RoundedShift<s32, true, yrkRoundHalfAway>(-shift));
        return by([n = -shift](Vec<s32> v) { return v >> n; });
    }

    template <class V>
    auto operator()(V sums) const
    {
        return chosen([=](auto stage) { return stage(sums); });
    }

private:
    int shift;
    YrkRoundMode mode;
};

// --- Out: through a stage --------------------------------------------------------------------------------------------

// n sums, real or complex. n may be 0.
template <class Stage, class Sum, class Sample>
void storeOutputs(Stage stage, const Sum* sums, Sample* dst, std::ptrdiff_t n)
{
    const auto storeBy = [=](auto f) { forEach(f, n * partsOf<Sample>, parts(dst), parts(sums)); };
    if constexpr (std::is_same_v<Stage, ShiftedOutput>) stage.chosen(storeBy);
    else storeBy(stage);
}

template <class Stage, class Sum, class Sample>
void storeOutput(const Stage& stage, Sum sum, Sample* dst)
{
    if constexpr (std::is_same_v<Sum, Sample> && std::is_same_v<Stage, PlainOutput<Part<Sum>>>) {
        write(dst, sum);
    } else {
        const auto result = stage(repeat<Vec<Part<Sum>>, partsOf<Sum>>(parts(&sum)));
        std::memcpy(dst, &result, sizeof *dst);
    }
}

// The stage for floating-point sums and samples of a type: floats have no scale factor.
template <class Sum, class Sample, Rounding rounding>
auto outputFor(int scaleFactor)
{
    if constexpr (std::is_floating_point_v<Part<Sample>>) return PlainOutput<Part<Sample>>{};
    else return RoundedOutput<Part<Sum>, Part<Sample>, rounding>::scaledBy(scaleFactor);
}

} // namespace yrk
