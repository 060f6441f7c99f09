// The calling thread's SSE control and status word, for kernels that depend on a rounding control.
#pragma once

#include <immintrin.h>

namespace yrk {

constexpr unsigned mxcsrControl = 0xFFC0; // all but the flags
constexpr unsigned mxcsrRounding = 0x6000;
constexpr unsigned mxcsrFlushToZero = 0x8000, mxcsrDenormalsAreZero = 0x40;
constexpr unsigned mxcsrMasks = 0x1F80; // of the exceptions, whose flags are these:
constexpr unsigned mxcsrInvalid = 1, mxcsrDenormal = 2, mxcsrZeroDivide = 4, mxcsrOverflow = 8;
constexpr unsigned mxcsrUnderflow = 0x10, mxcsrInexact = 0x20;
constexpr unsigned roundToNearest = 0, roundTowardZero = 0x6000;

// Whether the processor rounds to nearest: only then do the two go apart. Reading the control word instead would take
// longer than many a short vector.
inline bool roundsToNearest()
{
    const __m128 rounded = _mm_round_ps(_mm_setr_ps(0.25f, 0.75f, 0, 0), _MM_FROUND_CUR_DIRECTION | _MM_FROUND_NO_EXC);
    return rounded[0] != rounded[1];
}

// Each gives back the word as it was.
inline unsigned ownSetMxcsrBits(unsigned value, unsigned mask)
{
    const unsigned word = _mm_getcsr();
    _mm_setcsr((word & ~mask) | (value & mask));
    return word;
}
inline unsigned ownSetRoundingControl(unsigned control)
{
    const unsigned word = _mm_getcsr();
    if ((word & mxcsrRounding) != control) _mm_setcsr((word & ~mxcsrRounding) | control);
    return word;
}

inline void ownRestoreMxcsr(unsigned word) { _mm_setcsr(word); }

// Arithmetic may not cross a change of the control word, and the compiler knows of no reason why it shouldn't: what
// runs between setting and restoring it runs in here.
template <class Kernel>
[[gnu::noinline]] auto outOfLine(const Kernel& kernel)
{
    return kernel();
}

// Runs the kernel, then puts back a whole word: the flags that the kernel raised are dropped.
template <class Kernel>
auto thenRestoring(unsigned word, const Kernel& kernel)
{
    auto result = outOfLine(kernel);
    ownRestoreMxcsr(word);
    return result;
}

// Runs the kernel under a rounding control and puts back the caller's; the flags that the kernel raised stay.
template <class Kernel>
auto underRounding(unsigned control, const Kernel& kernel)
{
    if (control == roundToNearest && roundsToNearest()) return outOfLine(kernel);
    const unsigned callers = ownSetRoundingControl(control) & mxcsrRounding;
    auto result = outOfLine(kernel);
    ownSetRoundingControl(callers);
    return result;
}

// The same in round-to-nearest, but a caller with another rounding gets back the whole word, without the flags that the
// kernel raised.
template <class Kernel>
auto inNearest(Kernel kernel)
{
    if (roundsToNearest()) [[likely]]
        return kernel();
    const unsigned callers = ownSetRoundingControl(roundToNearest);
    return thenRestoring(callers, [=] { return kernel(); }); // a copy, or the kernel would always be laid out in memory
}

} // namespace yrk
