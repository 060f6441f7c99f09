// Hard-coded transforms of 1 to 16 and of 32 points.
//
// They check nothing and don't divide by the length. Vectors may lie at any address, the destination over the source as
// well: neither changes a bit of the result.
#pragma once

#include <array>

#include "transform/points.h"

namespace yrk {

template <template <class> class Points, class T>
struct SmallTransforms {
    struct Kernel {
        void (*plain)(Points<const T> src, Points<T> dst);
        void (*scaled)(Points<const T> src, Points<T> dst, T factor); // every result times a factor
    };
    // Forward ones in row 0, inverse ones in row 1.
    static const std::array<Kernel, 16> byLength[2]; // of length i + 1
    static const std::array<Kernel, 6> byOrder[2];   // of 2^i points
};

extern template struct SmallTransforms<Interleaved, float>;
extern template struct SmallTransforms<Interleaved, double>;
extern template struct SmallTransforms<Split, float>;
extern template struct SmallTransforms<Split, double>;
extern template struct SmallTransforms<Reals, float>;
extern template struct SmallTransforms<Reals, double>;

} // namespace yrk
