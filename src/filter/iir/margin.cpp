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

// The least magnitude of a real section's denominator on the unit circle. A change by as much brings a pole onto the
// circle, or moves a resonance by its own width. Without a resonance between them that least is at 1 or -1.
f64 leastOnCircle(f64 a1, f64 a2)
{
    const f64 atEnds = std::min(1 - a2, 1 + a2 - a1);
    const bool resonates = a2 > 0 && a1 * (1 + a2) < 4 * a2;
    return resonates ? std::min(atEnds, (1 - a2) * std::sqrt(1 - a1 * a1 / (4 * a2))) : atEnds;
}

template <class T>
bool isReal(T x)
{
    if constexpr (isComplex<T>) return x.im == 0;
    else return true;
}

} // namespace

template <class T>
f64 shareOfMargin(const T* a, int order, f64 farthestWeights)
{
    if (order >= firstOrderWithoutLookAhead) return 0;
    // In single precision the errors of higher orders show long before a pole leaves the circle.
    const f64 roundings = order > 2 && sizeof(Part<T>) == 4 ? 32 : 4;
    const f64 error = roundings * f64(std::numeric_limits<Part<T>>::epsilon()) * (1 + farthestWeights);
    // The powers of a single pole inside the circle stay inside, however they round.
    if (!isComplex<T> && order == 1) return 0;
    // On complex samples, too, real taps are a real section: one for each part.
    if (order == 2 && isReal(a[0]) && isReal(a[1])) {
        const f64 margin = leastOnCircle(std::fabs(*parts(a)), *parts(a + 1));
        return error < margin ? error / margin : INFINITY;
    }
    const auto eitherWay = [=](int changed, auto change) {
        return staysStable(a, order, changed, change) && staysStable(a, order, changed, -change);
    };
    // A change that meets a resonance at a right angle leaves it as wide as it was, so there is a second one.
    const auto survives = [=](f64 change) {
        if constexpr (isComplex<T>)
            return eitherWay(order - 1, LongComplex{change, 0}) && eitherWay(order - 1, LongComplex{0, change});
        else return eitherWay(order - 1, (long double)change) && eitherWay(order - 2, (long double)change);
    };
    // Only sections with complex taps need more than a yes or no, and the next power of two will do.
    for (f64 share = order == 2 ? 0x1p-12 : 1; share <= 1; share *= 2)
        if (survives(error / share)) return share;
    return INFINITY;
}

template f64 shareOfMargin(const f32*, int, f64);
template f64 shareOfMargin(const f32c*, int, f64);
template f64 shareOfMargin(const f64*, int, f64);
template f64 shareOfMargin(const f64c*, int, f64);

} // namespace yrk::iir
