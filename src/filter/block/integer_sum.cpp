// The processor multiplies pairs of neighbours and adds each pair up. A register of samples therefore goes into two
// registers of sums, whose lanes take turns in the output: even and odd outputs, or real and imaginary parts.
#include "integer_sum.h"

#include "filter/fir/one_sample.h"

namespace yrk {

namespace {

using std::ptrdiff_t;
using V = Vec<s16>;
constexpr int lanes = registerLanes<s16>;

template <int registers>
struct Sums {
    Vec<u32> first[registers] = {}, second[registers] = {};

    void add(const s16* x, V byFirst, const s16* y, V bySecond)
    {
        unrolled<0, registers - 1>([&](int i) {
            first[i] += (Vec<u32>)pairProducts(load<V>(x + i * lanes), byFirst);
            second[i] += (Vec<u32>)pairProducts(load<V>(y + i * lanes), bySecond);
        });
    }
    void storeTo(s32* dst) const
    {
        unrolled<0, registers - 1>([&](int i) { store((u32*)dst + i * lanes, interleaved(first[i], second[i])); });
    }
};

// A pair of taps meets the samples from k on for the even outputs, and those from k + 1 on for the odd ones.
template <int registers>
void group(const s16* x, const s16* taps, ptrdiff_t tapCount, s32* dst)
{
    Sums<registers> sums;
    ptrdiff_t k = 0;
    for (; k + 2 <= tapCount; k += 2) {
        const V pair = repeat<V, 2>(taps + k);
        sums.add(x + k, pair, x + k + 1, pair);
    }
    if (k < tapCount) {
        const Vec<u32> alone = broadcast<Vec<u32>>(u16(read(taps + k)));
        sums.add(x + k, (V)alone, x + k, (V)(alone << 16));
    }
    sums.storeTo(dst);
}

// A sample meets (re, -im) of a tap for the real part, and (im, re) for the imaginary one.
template <int registers>
void group(const s16c* x, const s16c* taps, ptrdiff_t tapCount, s32c* dst)
{
    Sums<registers> sums;
    for (ptrdiff_t k = 0; k < tapCount; ++k) {
        const V tap = repeat<V, 2>(parts(taps + k));
        sums.add(parts(x + k), tap * V{1, -1, 1, -1, 1, -1, 1, -1}, parts(x + k),
                 arranged(tap, [](int i) { return i ^ 1; }));
    }
    sums.storeTo(parts(dst));
}

template <class T>
[[gnu::flatten]] void inGroups(const T* x, const T* taps, ptrdiff_t tapCount, SumOf<T>* dst, ptrdiff_t n)
{
    constexpr int width = lanes / partsOf<T>, registers = 4;
    ptrdiff_t j = 0;
    if (n < width) {
        for (const T* newest = x + tapCount - 1; j < n; ++j)
            dst[j] = windowSum<TapOrder::reversed>(read(newest + j), x + j, parts(newest + j), taps, tapCount);
    }
    for (; j + registers * width <= n; j += registers * width) group<registers>(x + j, taps, tapCount, dst + j);
    // The last register may overlap the one before it.
    for (; j < n; j += width) group<1>(x + std::min(j, n - width), taps, tapCount, dst + std::min(j, n - width));
}

} // namespace

void slidingSum(const s16* x, const s16* taps, ptrdiff_t tapCount, s32* dst, ptrdiff_t n)
{
    inGroups(x, taps, tapCount, dst, n);
}

void slidingSum(const s16c* x, const s16c* taps, ptrdiff_t tapCount, s32c* dst, ptrdiff_t n)
{
    inGroups(x, taps, tapCount, dst, n);
}

} // namespace yrk
