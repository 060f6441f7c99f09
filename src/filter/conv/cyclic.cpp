// Cyclic convolutions of four and of eight samples.
#include "filter/output.h"
#include "yrks/conv.h"

using namespace yrk;

namespace {

// The products of x[k] in the lower half of the outputs, and those of x[k + length / 2] in the upper half: both meet
// the same elements of h. An element is a run of lanes, in x as in h.
template <int k, int run>
Vec<f32> products(Vec<f32> x, Vec<f32> h)
{
    return arranged(x, [](int i) { return (k * run + i / 4 * 4) % 8; }) *
           arranged(h, [](int i) { return (i % 4 + 8 - k * run) % 8; });
}

// Lane n is h[(n - k) mod 8].
template <int k>
Vec<s16> rotated(Vec<s16> h)
{
    return arranged(h, [](int n) { return (n + 8 - k) % 8; });
}

template <int k>
auto wrappingProducts(const s16* x, Vec<s16> h)
{
    return convert<u32>(weightedSum(rotated<k>(h), rotated<k + 1>(h), read(x + k), read(x + k + 1)));
}

} // namespace

YrkStatus yrksConvCyclic4x4_32f32fc(const f32* a, const f32c* b, f32c* dst)
{
    if (!a || !b || !dst) return yrkStsNullPointer;
    const auto x = loadTwice<Vec<f32>>(a), h = load<Vec<f32>>(parts(b));
    store(parts(dst), products<0, 2>(x, h) + products<2, 2>(x, h) + products<1, 2>(x, h) + products<3, 2>(x, h));
    return yrkStsOk;
}

YrkStatus yrksConvCyclic8x8_32f(const f32* a, const f32* b, f32* dst)
{
    if (!a || !b || !dst) return yrkStsNullPointer;
    const auto x = load<Vec<f32>>(a), h = load<Vec<f32>>(b);
    store(dst, (products<0, 1>(x, h) + products<1, 1>(x, h)) + (products<5, 1>(x, h) + products<4, 1>(x, h)) +
                   (products<3, 1>(x, h) + products<2, 1>(x, h)) + (products<7, 1>(x, h) + products<6, 1>(x, h)));
    return yrkStsOk;
}

YrkStatus yrksConvCyclic8x8_16s_Sfs(const s16* x, const s16* b, s16* dst, int scaleFactor)
{
    if (!x || !b || !dst) return yrkStsNullPointer;
    const auto h = load<Vec<s16>>(b);
    const auto sums =
        wrappingProducts<0>(x, h) + wrappingProducts<2>(x, h) + wrappingProducts<4>(x, h) + wrappingProducts<6>(x, h);
    store(dst, ShiftedOutput(-s64(std::min(scaleFactor, 31)), yrkRoundTowardZero)(convert<s32>(sums)));
    return yrkStsOk;
}
