// Fixed-point transforms.
//
// The input is widened by as many bits as it can grow, so that the results keep their fractions until they are stored.
#include "fixed.h"

namespace yrk {

namespace {

struct Point {
    s64 re, im;
    Point operator+(Point b) const { return {re + b.re, im + b.im}; }
    Point operator-(Point b) const { return {re - b.re, im - b.im}; }
};

Point minusI(Point a) { return {a.im, -a.re}; }

constexpr s64 rootHalf = 11585; // times 2^14

s64 timesRootHalf(s64 v) { return (v * rootHalf + 8192) >> 14; }

void transform4(Point (&x)[4])
{
    const Point a = x[0] + x[2], b = x[0] - x[2], c = x[1] + x[3], d = minusI(x[1] - x[3]);
    x[0] = a + c;
    x[1] = b + d;
    x[2] = a - c;
    x[3] = b - d;
}

// The forward transform of 1, 2, 4 or 8 points.
void transform(Point* x, int n)
{
    if (n == 2) {
        const Point a = x[0], b = x[1];
        x[0] = a + b;
        x[1] = a - b;
    } else if (n == 4) {
        transform4(*(Point(*)[4])x);
    } else if (n == 8) {
        Point even[4] = {x[0], x[2], x[4], x[6]}, odd[4] = {x[1], x[3], x[5], x[7]};
        const Point a = odd[0] - odd[2], b = odd[1] - odd[3];
        transform4(even);
        transform4(odd);
        odd[1] = {timesRootHalf(a.im + b.im + a.re - b.re), timesRootHalf(a.im - b.im - a.re - b.re)};
        odd[2] = minusI(odd[2]);
        odd[3] = {timesRootHalf(a.im + b.im - a.re + b.re), timesRootHalf(-a.re - b.re - a.im + b.im)};
        for (int k = 0; k < 4; ++k) {
            x[k] = even[k] + odd[k];
            x[k + 4] = even[k] - odd[k];
        }
    }
}

// The steps between the bins of n points and those of 2 n real samples; bin 0 is the caller's. Backwards they give
// twice the points' bins, in reverse order: their forward transform is then the inverse one.
void splitForward(Point* x, int n)
{
    if (n == 4) {
        const Point a = x[1], b = x[3];
        const s64 re = (a.re + b.re) >> 1, im = (a.im - b.im) >> 1;
        const s64 u = (a.re - b.re) >> 1, v = -((a.im + b.im) >> 1);
        x[1] = {re - timesRootHalf(u + v), im - timesRootHalf(u - v)};
        x[3] = {re + timesRootHalf(u + v), -(im + timesRootHalf(u - v))};
    }
    if (n > 1) x[n / 2].im = -x[n / 2].im;
}
void splitInverse(Point* x, int n)
{
    if (n == 4) {
        const Point a = x[1], b = x[3], sum = a + b, difference = a - b;
        const s64 u = timesRootHalf(-difference.re - sum.im), v = timesRootHalf(difference.re - sum.im);
        x[1] = {sum.re - u, v - difference.im};
        x[3] = {sum.re + u, v + difference.im};
    }
    if (n > 1) x[n / 2] = {2 * x[n / 2].re, -2 * x[n / 2].im};
}

void foldFirst(Point& x) { x = {x.re + x.im, x.re - x.im}; }

void turnAll(Point* x, int n)
{
    const auto byRootHalf = [](s64 v) { return v * rootHalf >> 14; }; // rounded down
    for (int i = 0; i < n; ++i) x[i] = {byRootHalf(x[i].re), byRootHalf(x[i].im)};
}

Point at(Interleaved<const s16> src, int i) { return {read(src.parts + 2 * i), read(src.parts + 2 * i + 1)}; }
Point at(Split<const s16> src, int i) { return {read(src.re + i), read(src.im + i)}; }
void put(Interleaved<s16> dst, int i, Point x, s64 shift)
{
    ownsFFTStore_32s16s_Sfs(&x.re, dst.parts + 2 * i, 2, shift);
}
void put(Split<s16> dst, int i, Point x, s64 shift)
{
    ownsFFTStore_32s16s_Sfs(&x.re, dst.re + i, 1, shift);
    ownsFFTStore_32s16s_Sfs(&x.im, dst.im + i, 1, shift);
}

// The results of transform on the points of src, widened by some bits.
template <template <class> class Points>
void run(int n, int widening, FixedScale scale, Points<const s16> src, Points<s16> dst, auto transform)
{
    Point x[8];
    if (n < 1) __builtin_unreachable(); // else g++ 14 warns of an x[0] that nothing was written to
    for (int i = 0; i < n; ++i) {
        const Point value = at(src, i);
        x[i] = {value.re * (s64(1) << widening), value.im * (s64(1) << widening)};
    }
    transform(x, n);
    if (scale.rootHalf) turnAll(x, n);
    for (int i = 0; i < n; ++i) put(dst, i, x[i], scale.shift + widening);
}

// Samples are transformed as half as many points; a single one is its own spectrum.
template <class Transform>
void runReal(int order, FixedScale scale, const s16* src, s16* dst, Transform transform)
{
    if (order == 0) ownsFFTStore_32s16s_Sfs(src, dst, 1, scale.shift);
    else run(1 << (order - 1), 16 - order, scale, Interleaved<const s16>{src}, Interleaved<s16>{dst}, transform);
}

} // namespace

template <bool inverse, template <class> class Points>
void ownsFFTFixed(int order, FixedScale scale, Points<const s16> src, Points<s16> dst)
{
    run(1 << order, 15 - order, scale, src, dst, [](Point* x, int n) {
        if (inverse) std::reverse(x + 1, x + n);
        transform(x, n);
    });
}

void ownsFFTFixedFwd(int order, FixedScale scale, const s16* src, s16* dst)
{
    runReal(order, scale, src, dst, [](Point* x, int n) {
        transform(x, n);
        splitForward(x, n);
        foldFirst(x[0]);
    });
}
void ownsFFTFixedInv(int order, FixedScale scale, const s16* src, s16* dst)
{
    runReal(order, scale, src, dst, [](Point* x, int n) {
        foldFirst(x[0]);
        splitInverse(x, n);
        transform(x, n);
    });
}

template void ownsFFTFixed<false>(int, FixedScale, Interleaved<const s16>, Interleaved<s16>);
template void ownsFFTFixed<true>(int, FixedScale, Interleaved<const s16>, Interleaved<s16>);
template void ownsFFTFixed<false>(int, FixedScale, Split<const s16>, Split<s16>);
template void ownsFFTFixed<true>(int, FixedScale, Split<const s16>, Split<s16>);

} // namespace yrk
