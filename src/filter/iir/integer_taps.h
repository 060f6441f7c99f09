// Taps that are given as integers and a power of two.
#pragma once

#include "record.h"
#include "yrks/frame.h"

namespace yrk::iir {

// use(the same taps in single precision).
template <class Integer, class Use>
YrkStatus withFloatTaps(const Integer* taps, Form form, int count, int tapsFactor, Use use)
{
    const int numbers = (form == arbitraryOrder ? 2 * count + 2 : 6 * count) * partsOf<Integer>;
    const Scratch floats(numbers * sizeof(f32));
    if (!floats) return yrkStsNoMemory;
    yrksConvert_32s32f_Sfs(parts(taps), floats.as<f32>(), numbers, tapsFactor);
    return use(floats.as<std::conditional_t<isComplex<Integer>, f32c, f32>>());
}

} // namespace yrk::iir
