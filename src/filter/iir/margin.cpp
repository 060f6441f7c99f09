#include "margin.h"

#include <cmath>

#include "scalars.h"

namespace yrk::iir {
namespace {

struct LongComplex {
    long double re, im;
};

// Whether all roots of the denominator lie inside the unit circle once a[changed] has moved by change. The step-down
// recursion lowers the order one by one; the last coefficient of every order must have a magnitude below 1.
template <class Long, class T>
bool staysStable(const T* taps, int order, int changed, Long change)
{
    Long a[firstOrderWithoutLookAhead];
    for (int k = 0; k < order; ++k) a[k] = k == changed ? as<Long>(taps[k]) + change : as<Long>(taps[k]);
    for (int last = order - 1; last >= 0; --last) {
        const Long reflection = a[last];
        if (!(norm(reflection) < 1)) return false;
        Long gain{};
        *parts(&gain) = 1 / (1 - norm(reflection));
        for (int i = 0, j = last - 1; i <= j; ++i, --j) {
            const Long front = a[i], back = a[j];
            a[i] = (front - reflection * conjugated(back)) * gain;
            a[j] = (back - reflection * conjugated(front)) * gain;
        }
    }
    return true;
}

// The denominator's least magnitude on the unit circle must exceed the margin too, or a resonance moves by its own
// width. Without a resonance between them that least is at 1 or -1, where stability asks for the same.
bool sectionHasMargin(f64 a1, f64 a2, f64 margin)
{
    const bool resonates = a2 > 0 && a1 * (1 + a2) < 4 * a2;
    return std::fabs(a2) + margin < 1 && a1 + margin < 1 + a2 &&
           (!resonates || (1 - a2) * std::sqrt(1 - a1 * a1 / (4 * a2)) > margin);
}

} // namespace

template <class T>
bool hasMargin(const T* a, int order, f64 farthestWeights)
{
    if (order >= firstOrderWithoutLookAhead) return true;
    const f64 margin = 4 * f64(std::numeric_limits<Part<T>>::epsilon()) * (1 + farthestWeights);
    const auto eitherWay = [=](int changed, auto change) {
        return staysStable(a, order, changed, change) && staysStable(a, order, changed, -change);
    };
    if constexpr (isComplex<T>) {
        return eitherWay(order - 1, LongComplex{margin, 0}) && eitherWay(order - 1, LongComplex{0, margin});
    } else {
        // The powers of a single pole inside the circle stay inside, however they round.
        if (order == 1) return true;
        if (order == 2) return sectionHasMargin(std::fabs(a[0]), a[1], margin);
        return eitherWay(order - 1, (long double)margin) && eitherWay(order - 2, (long double)margin);
    }
}

template bool hasMargin(const f32*, int, f64);
template bool hasMargin(const f32c*, int, f64);
template bool hasMargin(const f64*, int, f64);
template bool hasMargin(const f64c*, int, f64);

} // namespace yrk::iir
