// What all windows share: a weight is computed once, and serves an element at the front and its mirror at the back.
#pragma once

#include "generate/samples.h"

namespace yrk::window {

using namespace generate; // windows are made of the same sums and recurrences as signals

template <class T>
using Weight = std::conditional_t<std::is_same_v<Part<T>, f64>, f64, f32>;

// So many elements are weighted at a time, at each end.
template <class T>
constexpr int windowStep = registerLanes<Weight<T>>;

template <Single P, Single W>
P weighted(P x, W weight)
{
    return roundedTo<P>(W(x) * weight);
}

// A step's worth of elements.
template <class T>
void weigh(const T* src, T* dst, Vec<Weight<T>> weights)
{
    using P = Part<T>;
    const auto x = convert<Weight<T>>(load<Lanes<P, windowStep<T> * partsOf<T>>>(parts(src)));
    if constexpr (partsOf<T> == 1) store(dst, roundedTo<P>(x * weights));
    else store(parts(dst), roundedTo<P>(x * interleaved(weights, weights)));
}

// One element, by a function of its parts.
template <class T, class F>
void weighOne(const T* src, T* dst, F f)
{
    for (int i = 0; i < partsOf<T>; ++i) write(parts(dst) + i, f(read(parts(src) + i)));
}

// Weights the first and the last len / 2 elements, and copies the middle one of an odd length. The source of weights
// has
//   begin(n)  which prepares a run of them from n on, and tells its length: a multiple of the step
//   next(n)   the weights of the step from n on
//   rest(n)   for a last step that is not whole, an f(x, k) that weights a part x of element n + k
template <class T, class Source>
[[gnu::flatten]] YrkStatus fromBothEnds(const T* src, T* dst, int len, Source source)
{
    constexpr int step = windowStep<T>;
    const std::ptrdiff_t half = len / 2;
    std::ptrdiff_t n = 0;
    for (std::ptrdiff_t end = 0; end < half;) {
        end = std::min<std::ptrdiff_t>(half, n + source.begin(int(n)));
        for (; n + step <= end; n += step) {
            const Vec<Weight<T>> weights = source.next(int(n));
            weigh(src + n, dst + n, weights);
            weigh(src + (len - step - n), dst + (len - step - n), reversed<1>(weights));
        }
    }
    if (n < half) {
        const auto rest = source.rest(int(n));
        for (int k = 0; n + k < half; ++k) {
            for (std::ptrdiff_t i : {n + k, len - 1 - n - k})
                weighOne(src + i, dst + i, [&](auto x) { return rest(x, k); });
        }
    }
    if (len % 2 == 1 && src != dst) write(dst + half, read(src + half));
    return yrkStsOk;
}

// For all windows but Kaiser's.
inline YrkStatus checkWindow(const void* src, const void* dst, int len)
{
    return !src || !dst ? yrkStsNullPointer : len < 3 ? yrkStsBadLength : yrkStsOk;
}

// The shortest window that falls to zero: its ends are written, not multiplied.
template <class T>
YrkStatus middleOfThree(const T* src, T* dst)
{
    write(dst, T{});
    write(dst + 1, read(src + 1));
    write(dst + 2, T{});
    return yrkStsOk;
}

} // namespace yrk::window
