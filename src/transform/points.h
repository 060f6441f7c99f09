// What the transforms work on, as the callers hold it. A kernel takes Points<const T> as its source and Points<T> as
// its destination.
#pragma once

// Every kernel is one function without calls. Only for the sanitizers that is too much to look through.
#ifdef __SANITIZE_ADDRESS__
#define WHOLE
#else
#define WHOLE [[gnu::flatten]]
#endif

namespace yrk {

constexpr bool fwd = false, inv = true; // the values of a template parameter called inverse

// Complex points: parts in turn, or the real and the imaginary ones in a vector each.
template <class T>
struct Interleaved {
    using Real = T;
    T* parts;
};
template <class T>
struct Split {
    using Real = T;
    T *re, *im;
};

template <class T>
bool isNull(Interleaved<T> points)
{
    return !points.parts;
}
template <class T>
bool isNull(Split<T> points)
{
    return !points.re || !points.im;
}

// Real samples, or their spectrum in as many values: R0, R(n/2) where n is even, and then R1, I1, R2, I2, ...
template <class T>
using Reals = T*;

} // namespace yrk
