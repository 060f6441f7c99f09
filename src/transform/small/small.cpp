#include "kernels.h"

namespace yrk {

template <template <class> class Points, class T, bool inverse, int n>
constexpr typename SmallTransforms<Points, T>::Kernel kernel = {plain<inverse, n, Points, T>, scaled<inverse, n, Points, T>};

#define ROW(inverse, ...) {__VA_ARGS__}
// clang-format off
#define KERNEL(inverse, n) {plain<inverse, n, Points, T>, scaled<inverse, n, Points, T>}

template <template <class> class Points, class T>
const typename SmallTransforms<Points, T>::Kernel SmallTransforms<Points, T>::byLength[2][17] = {
    {{}, KERNEL(false, 1), KERNEL(false, 2), KERNEL(false, 3), KERNEL(false, 4), KERNEL(false, 5), KERNEL(false, 6), KERNEL(false, 7), KERNEL(false, 8), KERNEL(false, 9), KERNEL(false, 10), KERNEL(false, 11), KERNEL(false, 12), KERNEL(false, 13), KERNEL(false, 14), KERNEL(false, 15), KERNEL(false, 16)},
    {{}, KERNEL(true, 1), KERNEL(true, 2), KERNEL(true, 3), KERNEL(true, 4), KERNEL(true, 5), KERNEL(true, 6), KERNEL(true, 7), KERNEL(true, 8), KERNEL(true, 9), KERNEL(true, 10), KERNEL(true, 11), KERNEL(true, 12), KERNEL(true, 13), KERNEL(true, 14), KERNEL(true, 15), KERNEL(true, 16)}};

template <template <class> class Points, class T>
const typename SmallTransforms<Points, T>::Kernel SmallTransforms<Points, T>::byOrder[2][6] = {
    {KERNEL(false, 1), KERNEL(false, 2), KERNEL(false, 4), KERNEL(false, 8), KERNEL(false, 16), KERNEL(false, 32)},
    {KERNEL(true, 1), KERNEL(true, 2), KERNEL(true, 4), KERNEL(true, 8), KERNEL(true, 16), KERNEL(true, 32)}};

template struct SmallTransforms<Interleaved, f32>;
template struct SmallTransforms<Interleaved, f64>;
template struct SmallTransforms<Split, f32>;
template struct SmallTransforms<Split, f64>;
template struct SmallTransforms<Reals, f32>;
template struct SmallTransforms<Reals, f64>;

} // namespace yrk
