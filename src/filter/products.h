// Products of samples and taps, and the types that they are summed in.
#pragma once

#include "common/elementwise.h"

namespace yrk {

// What the products of taps and samples are added up in. Integer sums wrap.
template <class Tap>
using SumOf = std::conditional_t<!isInteger<Tap>, Tap, std::conditional_t<isComplex<Tap>, s32c, s32>>;

// What the parts of sums are computed in: integers are unsigned, so that they may wrap.
template <class Tap>
using Wrapping = std::conditional_t<isInteger<Tap>, u32, Part<Tap>>;

// The product is formed in the precision of the tap.
template <class Sum, class Sample, class Tap>
Sum plusProduct(Sum sum, Sample x, Tap h)
{
    using P = Wrapping<Tap>;
    using S = Wrapping<Sum>;
    if constexpr (isComplex<Tap>) {
        return {Part<Sum>(S(sum.re) + (P(x.re) * P(h.re) - P(x.im) * P(h.im))),
                Part<Sum>(S(sum.im) + (P(x.re) * P(h.im) + P(x.im) * P(h.re)))};
    } else {
        return Sum(S(sum) + P(x) * P(h));
    }
}

} // namespace yrk
