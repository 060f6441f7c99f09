// The direct form of every floating-point filter, convolution and correlation: taps that slide along a signal.
//
// It computes outputs whose terms all exist. Edges, delay lines and narrower samples are the caller's: it widens a
// piece of the signal first, and turns the sums into samples afterwards.
#pragma once

#include "common/elementwise.h"

namespace yrk {

// Which sample and which tap make the next term of a sum: a step is 1 or -1.
struct Walk {
    s8 signal = 1, taps = 1;
    bool conjugateTaps = false;
    bool continues = false; // the sums start from what dst holds, not from 0
};

// dst[j] = sum of taps[k * walk.taps] * x[j + k * walk.signal] over k < tapCount, for j < n; tapCount > 0, n >= 0. T is
// f32, f64, f32c or f64c. A filter passes its oldest sample and its reversed taps, or its last tap and Walk{1, -1}.
//
// Every output is one running sum that starts from 0 at k = 0 (complex: one of the samples times the taps' real parts
// and one times their imaginary parts, joined at the end), so its bits depend neither on its place in the call nor on
// an address. Nothing is read but the terms. dst may not overlap x or the taps.
template <class T>
void slidingSum(const T* x, const T* taps, std::ptrdiff_t tapCount, T* dst, std::ptrdiff_t n, Walk walk = {});

} // namespace yrk
