// The triangular window: w(n) = n s, with s = 2 / (len - 1).
#include "yrks/window.h"

#include "generate/recurrence.h"
#include "window.h"

namespace yrk::window {
namespace {

// The weights as sums: each block is the one before it, and as many times s as it has lanes.
template <class T>
class Sums {
    using W = Weight<T>;

public:
    // The number of weights in 16 bytes, each counted once for every part of an element: real f32
    // gives 16 / (4 * 1) = 4, complex f64 gives 16 / (8 * 2) = 1.
    static constexpr int stride = 16 / (sizeof(W) * partsOf<T>);

    Sums(int len, W s) : half(len / 2), s(s), increment(stride * s)
    {
        // With len = 9 and a stride of 4, s is 0.25, so the lanes start as 0, 0.25, 0.5, 0.75 and
        // the increment is 1. A stride of 1 needs no start, since its first weight is the zero
        // already there.
        if constexpr (stride > 1) lanes = countingFrom<Leading<W, stride>>(0) * s;
    }

    Leading<W, stride> step() { return std::exchange(lanes, lanes + increment); }

    int begin(int) const { return half; }
    // The index goes unused because the weights come from the running sum: calls must follow each
    // other from the outer end inwards, with none skipped or repeated.
    Vec<W> next(int) { return take<windowStep<T>>(*this); }
    auto rest(int n)
    {
        Vec<W> weights = next(n);
        // These forms go on by single steps behind their last four weights.
        if constexpr (std::is_same_v<W, f32> && !std::is_same_v<T, s16c>) {
            // With half = 7 and n = 0 this replaces weights 5 and 6, each by the one before it
            // plus s. Where half is a multiple of 4 the loop does not run.
            for (int k = half / 4 * 4 - n + 1; k < half - n; ++k) weights[k] = weights[k - 1] + s;
        }
        return [=](auto x, int k) { return weighted(x, weights[k]); };
    }

private:
    int half;
    W s, increment;
    Leading<W, stride> lanes{};
};

// The weights as products, where sums in single precision would drift.
struct Products {
    int half;
    f32 s;

    int begin(int) const { return half; }
    // Each weight is a single product of its own index, so rounding errors do not pile up and no
    // call depends on an earlier one.
    Vec<f32> next(int n) const { return convert<f32>(countingFrom<Lanes<s32, 8>>(n)) * s; }
    auto rest(int n) const
    {
        return [weights = next(n)](auto x, int k) { return weighted(x, weights[k]); };
    }
};

template <class T>
[[gnu::noinline]] YrkStatus bartlett(const T* src, T* dst, int len)
{
    if (const YrkStatus status = checkWindow(src, dst, len)) return status;
    // For three elements s is 1 and the weights are 0, 1, 0.
    if (len == 3) return middleOfThree(src, dst);
    const auto s = Weight<T>(2.0 / (len - 1));
    if constexpr (std::is_same_v<Weight<T>, f32>) {
        if (len > longestDrift) return fromBothEnds(src, dst, len, Products{len / 2, s});
    }
    return fromBothEnds(src, dst, len, Sums<T>(len, s));
}

} // namespace
} // namespace yrk::window

using namespace yrk;
using namespace yrk::window;

// clang-format off
YrkStatus yrksWinBartlett_16s(const s16* src, s16* dst, int len)    { return bartlett(src, dst, len); }
YrkStatus yrksWinBartlett_16s_I(s16* srcDst, int len)               { return bartlett(srcDst, srcDst, len); }
YrkStatus yrksWinBartlett_16sc(const s16c* src, s16c* dst, int len) { return bartlett(src, dst, len); }
YrkStatus yrksWinBartlett_16sc_I(s16c* srcDst, int len)             { return bartlett(srcDst, srcDst, len); }
YrkStatus yrksWinBartlett_32f(const f32* src, f32* dst, int len)    { return bartlett(src, dst, len); }
YrkStatus yrksWinBartlett_32f_I(f32* srcDst, int len)               { return bartlett(srcDst, srcDst, len); }
YrkStatus yrksWinBartlett_32fc(const f32c* src, f32c* dst, int len) { return bartlett(src, dst, len); }
YrkStatus yrksWinBartlett_32fc_I(f32c* srcDst, int len)             { return bartlett(srcDst, srcDst, len); }
YrkStatus yrksWinBartlett_64f(const f64* src, f64* dst, int len)    { return bartlett(src, dst, len); }
YrkStatus yrksWinBartlett_64f_I(f64* srcDst, int len)               { return bartlett(srcDst, srcDst, len); }
YrkStatus yrksWinBartlett_64fc(const f64c* src, f64c* dst, int len) { return bartlett(src, dst, len); }
YrkStatus yrksWinBartlett_64fc_I(f64c* srcDst, int len)             { return bartlett(srcDst, srcDst, len); }
