// Hard-coded transforms of 1 to 16 and of 32 points.
//
// They check nothing and don't divide by the length. The destination may be the source, vectors may lie at any address,
// and neither changes a bit of the result.
#pragma once

#include "common/vector.h"
#include "transform/points.h"

namespace yrk {

template <template <class> class Points, class T>
struct SmallTransforms {
    struct Kernel {
        void (*plain)(Points<const T> src, Points<T> dst);
        void (*scaled)(Points<const T> src, Points<T> dst, T factor); // every result times a factor
    };
    // Forward ones in row 0, inverse ones in row 1.
    static const Kernel byLength[2][17]; // 1 to 16
    static const Kernel byOrder[2][6];   // 0 to 5
};

extern template struct SmallTransforms<Interleaved, f32>;
extern template struct SmallTransforms<Interleaved, f64>;
extern template struct SmallTransforms<Split, f32>;
extern template struct SmallTransforms<Split, f64>;
extern template struct SmallTransforms<Reals, f32>;
extern template struct SmallTransforms<Reals, f64>;

} // namespace yrk
