// The sliding sum of 16-bit samples and taps.
#pragma once

#include "common/elementwise.h"

namespace yrk {

// dst[j] = sum of taps[k] * x[j + k] over k < tapCount, for j < n, wrapping at 32 bits. Nothing is read but the terms.
// The imaginary part of a tap may not be -32768.
void slidingSum(const s16* x, const s16* taps, std::ptrdiff_t tapCount, s32* dst, std::ptrdiff_t n);
void slidingSum(const s16c* x, const s16c* taps, std::ptrdiff_t tapCount, s32c* dst, std::ptrdiff_t n);

} // namespace yrk
