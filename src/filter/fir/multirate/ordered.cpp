/*
 * Sums one phase of a multi-rate filter for many iterations at once, each lane holding another
 * iteration's output. sumSideBySide locates the window's first sample in the planes and cuts the
 * iterations into blocks; sumRegisters then walks the terms in the filter's order, one tap against
 * whole registers of samples.
 */
#include "ordered.h"

namespace yrk {

namespace {

using std::ptrdiff_t;

// A register of samples times one tap.
template <class V, class Tap>
V timesTap(V x, Tap tap)
{
    using T = Element<V>;
    // For x = a + bi and a tap c + di the products hold ac, bc and bd, ad; subtracting, then
    // adding gives ac - bd, bc + ad.
    if constexpr (partsOf<Tap> == 1) return x * T(tap);
    else if constexpr (std::is_floating_point_v<T>) return subAdd(x * tap.re, swapParts(x) * tap.im);
    else return x * T(tap.re) + swapParts(x) * T(tap.im) * V{T(-1), 1, T(-1), 1};
}

template <int registers, class Sum, class Tap>
[[gnu::flatten]] void sumRegisters(const OrderedFilter<Tap>& filter, Window window, Planes<Factor<Tap>> planes,
                                   ptrdiff_t plane, ptrdiff_t at, Sum* dst)
{
    using P = Wrapping<Tap>;
    using S = Wrapping<Sum>;
    constexpr int width = registerLanes<P>;
    // From term to term the samples come from the next plane, and behind the last plane from the next place.
    const ptrdiff_t direction = filter.order == Order::newestFirst ? -1 : 1;
    // With 3 planes, pitch 10 and the oldest first, at runs 0, 10, 20, then 30 + 1 - 30 = 1: the
    // first plane again, one place on.
    const ptrdiff_t toNextPlane = direction * planes.pitch, toNextPlace = direction - planes.count * toNextPlane;
    ptrdiff_t planesLeft = direction > 0 ? planes.count - plane : plane + 1;

    Lanes<S, width> sums[registers] = {};
    for (ptrdiff_t j = 0, tap = window.firstTap; j < window.count; ++j, tap += filter.upFactor) {
        const Tap h = read(filter.taps + tap);
        const P* x = (const P*)(planes.samples + at);
        unrolled<0, registers - 1>(
            [&](int i) { sums[i] = sums[i] + convert<S>(timesTap(load<Vec<P>>(x + i * width), h)); });
        at += toNextPlane;
        if (--planesLeft == 0) at += toNextPlace, planesLeft = planes.count;
    }
    unrolled<0, registers - 1>([&](int i) { store((S*)dst + i * width, sums[i]); });
}

} // namespace

template <class Sum, class Tap>
void sumSideBySide(const OrderedFilter<Tap>& filter, Window window, Planes<Factor<Tap>> planes, ptrdiff_t iterations,
                   Sum* sums)
{
    using Wide = Factor<Tap>;
    constexpr int lanes = registerLanes<Part<Wide>> / partsOf<Wide>;
    constexpr int most = 8 * sizeof(Wide) / sizeof(Sum); // eight registers of sums
    const ptrdiff_t first = filter.order == Order::newestFirst ? window.newest : window.oldest();
    // With 3 planes and pitch 10, sample 7 is at place 2 of plane 1, so at is 12; the next
    // iteration's sample 10 follows at 13.
    const ptrdiff_t plane = first % planes.count, at = plane * planes.pitch + first / planes.count;
    ptrdiff_t i = 0;
    for (; i + most * lanes <= iterations; i += most * lanes)
        sumRegisters<most>(filter, window, planes, plane, at + i, sums + i);
    // Writes whole registers, so iterations must be a multiple of lanes, as OrderedCall makes
    // them.
    for (; i < iterations; i += lanes) sumRegisters<1>(filter, window, planes, plane, at + i, sums + i);
}

// The definition is visible only here: another pairing of taps and sums needs its own line to
// link.
template void sumSideBySide(const OrderedFilter<f32>&, Window, Planes<f32>, ptrdiff_t, f32*);
template void sumSideBySide(const OrderedFilter<f32>&, Window, Planes<f32>, ptrdiff_t, f64*);
template void sumSideBySide(const OrderedFilter<f64>&, Window, Planes<f64>, ptrdiff_t, f64*);
template void sumSideBySide(const OrderedFilter<s16>&, Window, Planes<s32>, ptrdiff_t, s32*);
template void sumSideBySide(const OrderedFilter<s32>&, Window, Planes<s32>, ptrdiff_t, s32*);
template void sumSideBySide(const OrderedFilter<f32c>&, Window, Planes<f32c>, ptrdiff_t, f32c*);
template void sumSideBySide(const OrderedFilter<f32c>&, Window, Planes<f32c>, ptrdiff_t, f64c*);
template void sumSideBySide(const OrderedFilter<f64c>&, Window, Planes<f64c>, ptrdiff_t, f64c*);
template void sumSideBySide(const OrderedFilter<s32c>&, Window, Planes<s32c>, ptrdiff_t, s32c*);

} // namespace yrk
