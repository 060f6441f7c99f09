// How the forms of FIR filters make integers of their sums: one table, on whose every entry callers count.
#pragma once

#include "filter/output.h"
#include "record.h"

namespace yrk {

enum class FIRForm { stateless, singleSamples, blocks, multiRate, multiRateTail, multiRateStream };

enum class OutputRule {
    none, // floats are stored as they are
    // Floating-point sums times 2^-scaleFactor, rounded to nearest with halves to even or away from zero, or as the
    // caller has set the processor.
    toEven,
    halfAway,
    callers,
    // Integer sums times 2^(tapsFactor - scaleFactor), by any number of places or by up to 31, with halves to even or
    // in the mode of the record.
    shifted,
    held,
    heldInMode
};

// The blocks of 16s taps without a record count as 32s taps: they go through such a record.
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
        /* multiRateTail   */ {halfAway, halfAway, halfAway, none,       none},
        /* multiRateStream */ {none,     none,     none,     heldInMode, none},
    };
    // clang-format on
    constexpr bool wideTap = sizeof(Part<Tap>) > sizeof(f32), wideSample = sizeof(Part<Sample>) > sizeof(s16);
    if (std::is_floating_point_v<Part<Sample>>) return none;
    return rules[int(form)][isInteger<Tap> ? (std::is_same_v<Tap, s16> ? 3 : 4) : wideTap + wideSample];
}

// The output stage of a form. There is none for toEven, which the library's conversions do.
template <FIRForm form, class Tap, class Sample>
auto outputOf(int scaleFactor, [[maybe_unused]] s64 tapsFactor, [[maybe_unused]] YrkRoundMode mode = {})
{
    using R = Part<Tap>;
    using To = Part<Sample>;
    constexpr OutputRule rule = ruleOf<form, Tap, Sample>();
    static_assert(rule != OutputRule::toEven);
    if constexpr (rule == OutputRule::none) return PlainOutput<To>{};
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
