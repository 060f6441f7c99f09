// The processor multiplies pairs of neighbours and adds each pair up. A register of samples therefore goes into two
// registers of sums, whose lanes take turns in the output: even and odd outputs, or real and imaginary parts.
#include "integer_sum.h"

#include "one_sample.h"

namespace yrk {

namespace {

using std::ptrdiff_t;
using V = Vec<s16>;
constexpr int lanes = registerLanes<s16>;

// Two neighbours in all lanes. As a float they are spread by the load itself; integers would take a shuffle.
V pairAt(const s16* p) { return (V)_mm_set1_ps(read((const f32*)p)); }

template <int registers>
struct Sums {
    Vec<u32> first[registers] = {}, second[registers] = {};

    void add(const s16* x, V byFirst, V bySecond)
    {
        unrolled<0, registers - 1>([&](int i) {
            const V samples = inRegister(load<V>(x + i * lanes));
            first[i] += (Vec<u32>)pairProducts(samples, byFirst);
            second[i] += (Vec<u32>)pairProducts(samples, bySecond);
        });
    }
    void storeTo(s32* dst) const
    {
        unrolled<0, registers - 1>([&](int i) { store((u32*)dst + i * lanes, interleaved(first[i], second[i])); });
    }
};

// The samples from k on meet the taps k and k + 1 for the even outputs, and k - 1 and k for the odd ones. Zeros stand
// in for the taps beyond the ends.
template <int registers>
void group(const s16* x, const s16* taps, ptrdiff_t tapCount, s32* dst)
{
    const auto beforeZero = [=](ptrdiff_t k) { return (V)broadcast<Vec<u32>>(u16(read(taps + k))); };
    const auto afterZero = [=](ptrdiff_t k) { return (V)((Vec<u32>)beforeZero(k) << 16); };
    const ptrdiff_t last = tapCount - 1;
    Sums<registers> sums;
    sums.add(x, last > 0 ? pairAt(taps) : beforeZero(0), afterZero(0));
    for (ptrdiff_t k = 2; k < last; k += 2) sums.add(x + k, pairAt(taps + k), pairAt(taps + k - 1));
    if (last % 2 == 1) sums.add(x + last, V{}, afterZero(last));
    else if (last > 0) sums.add(x + last, beforeZero(last), pairAt(taps + last - 1));
    sums.storeTo(dst);
}

// A sample meets (re, -im) of a tap for the real part, and (im, re) for the imaginary one.
template <int registers>
void group(const s16c* x, const s16c* taps, ptrdiff_t tapCount, s32c* dst)
{
    Sums<registers> sums;
    for (ptrdiff_t k = 0; k < tapCount; ++k) {
        const V tap = pairAt(parts(taps + k));
        sums.add(parts(x + k), tap * V{1, -1, 1, -1, 1, -1, 1, -1}, swapParts(tap));
    }
    sums.storeTo(parts(dst));
}

template <class T>
[[gnu::flatten]] void inGroups(const T* x, const T* taps, ptrdiff_t tapCount, SumOf<T>* dst, ptrdiff_t n)
{
    constexpr int width = lanes / partsOf<T>, registers = 6;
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
