// Kernels that answer for the processor's exception flags.
#pragma once

#include "common/control_word.h"

namespace yrk {

// Where one of the tested flags is set afterwards, the cleared ones are cleared, whoever set them.
template <class Kernel>
constexpr auto clearingFlags(unsigned tested, unsigned cleared, Kernel kernel)
{
    return [=](auto... arguments) {
        const auto result = outOfLine([&] { return kernel(arguments...); });
        const unsigned word = _mm_getcsr();
        if (word & tested) _mm_setcsr(word & ~cleared);
        return result;
    };
}

// The caller gets back the word as it was, but without the cleared flags.
template <class Kernel>
constexpr auto restoringFlags(unsigned cleared, Kernel kernel)
{
    return
        [=](auto... arguments) { return thenRestoring(_mm_getcsr() & ~cleared, [&] { return kernel(arguments...); }); };
}

// Runs with the given exceptions masked, and leaves no trace in the word but of the flags that may stay.
template <class Kernel>
constexpr auto quietly(unsigned masks, unsigned mayStay, Kernel kernel)
{
    return [=](auto... arguments) {
        const unsigned callers = _mm_getcsr();
        if (masks & ~callers) _mm_setcsr(callers | masks);
        const auto result = outOfLine([&] { return kernel(arguments...); });
        const unsigned word = _mm_getcsr();
        if ((word ^ callers) & ~mayStay) _mm_setcsr(callers | (word & mayStay));
        return result;
    };
}

} // namespace yrk
