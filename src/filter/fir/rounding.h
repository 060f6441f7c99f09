// How the forms of FIR filters make integers of their sums: one table, on whose every entry callers count.
#pragma once

#include "filter/fir/record/record.h"
#include "filter/output.h"

namespace yrk {

enum class FIRForm { stateless, singleSamples, blocks, multiRate, multiRateTail, multiRateStream };

enum class OutputRule {
    noForm, // there is none with these types
    floats, // are stored as they are

    // Floating-point sums times 2^-scaleFactor are rounded
    toEven,   // to nearest, halves to even
    halfAway, // to nearest, halves away from zero
    callers,  // as the caller has set the processor

    // Integer sums times 2^(tapsFactor - scaleFactor) are shifted
    shifted,   // by any number of places, halves to even
    held,      // by up to 31 places, halves to even
    heldInMode // by up to 31 places, in the rounding mode of the record
};

// Stateless blocks with 16s taps are no stateless form here: they go through a record of those with 32s taps.
template <FIRForm form, class Tap, class Sample>
constexpr OutputRule ruleOf()
{
    using enum OutputRule;
    // clang-format off
    constexpr OutputRule rules[][5] = {
        // taps                32f       64f       64f       16s         32s
        // samples             16 bits   16 bits   32 bits   16 bits     16 bits
        /* stateless       */ {halfAway, halfAway, halfAway, held,       held},
        /* singleSamples   */ {callers,  callers,  callers,  held,       held},
        /* blocks          */ {toEven,   halfAway, toEven,   heldInMode, shifted},
        /* multiRate       */ {callers,  callers,  callers,  held,       shifted},
        /* multiRateTail   */ {halfAway, halfAway, halfAway, noForm,     noForm},
        /* multiRateStream */ {noForm,   noForm,   noForm,   heldInMode, noForm},
    };
    // clang-format on
    constexpr bool wideTap = sizeof(Part<Tap>) > sizeof(f32), wideSample = sizeof(Part<Sample>) > sizeof(s16);
    if (std::is_floating_point_v<Part<Sample>>) return floats;
    return rules[int(form)][isInteger<Tap> ? (std::is_same_v<Tap, s16> ? 3 : 4) : wideTap + wideSample];
}

// The output stage of a form. There is none for toEven, which the library's conversions do.
template <FIRForm form, class Tap, class Sample>
auto outputOf(int scaleFactor, [[maybe_unused]] s64 tapsFactor, [[maybe_unused]] YrkRoundMode mode = {})
{
    using R = Part<Tap>;
    using To = Part<Sample>;
    constexpr OutputRule rule = ruleOf<form, Tap, Sample>();
    static_assert(rule != OutputRule::noForm && rule != OutputRule::toEven);
    if constexpr (rule == OutputRule::floats) return PlainOutput<To>{};
    else if constexpr (rule == OutputRule::halfAway)
        return RoundedOutput<R, To, Rounding::halfAway>::scaledBy(scaleFactor);
    else if constexpr (rule == OutputRule::callers)
        return RoundedOutput<R, To, Rounding::callers>::scaledBy(scaleFactor);
    else if constexpr (rule == OutputRule::shifted) return ShiftedOutput(tapsFactor - scaleFactor);
    else if constexpr (rule == OutputRule::held) return ShiftedOutput::held(tapsFactor - scaleFactor);
    else return ShiftedOutput::held(tapsFactor - scaleFactor, mode);
}

// Records hold all integer taps in 16 bits, but go by the type that they were given.
template <class State>
using GivenTap =
    std::conditional_t<isInteger<typename State::Tap> && !std::is_same_v<State, FIR_16s>, s32, typename State::Tap>;

template <FIRForm form, class State>
auto outputOf(const State& record, int scaleFactor)
{
    return outputOf<form, GivenTap<State>, typename State::Data>(scaleFactor, record.tapsFactor, record.roundMode);
}

} // namespace yrk
