// Kaiser's window: w(n) = I0(alpha sqrt(n (len - 1 - n))) / I0(beta), with beta = alpha (len - 1) / 2.
#include "yrks/window.h"

#include "bessel.h"
#include "window.h"

namespace yrk::window {
namespace {

// Up to this beta single precision holds both e^beta and 1 / I0(beta).
constexpr f64 mostForSingle = 88;

template <class T>
class Kaiser {
    using W = Weight<T>;
    static constexpr bool inDouble = std::is_same_v<W, f64>;
    // Must stay a multiple of windowStep, since evaluate stores whole steps even where fewer
    // weights are asked for.
    static constexpr int batch = 128;

public:
    // The weights from inLanes on are evaluated singly, in double precision.
    Kaiser(int len, f64 alpha, f64 beta, int inLanes)
        : len(len), inLanes(inLanes), alpha(alpha), beta(beta),
          gain(1 / (inDouble ? bessel<fineFitForGain>(beta) : bessel<coarseFit>(beta)))
    {
    }

    int begin(int n)
    {
        // With half a window of 200 the first call evaluates 128 weights and the second, at n =
        // 128, the remaining 72.
        evaluate(n, std::min(batch, len / 2 - n));
        return batch;
    }
    // Reads only the batch that begin evaluated last: n = 136 finds its weight at index 8.
    Vec<W> next(int n) const { return load<Vec<W>>(weights + n % batch); }
    auto rest(int n) const
    {
        // One weight is enough, for at most one element of a half lies beyond inLanes. Real forms
        // whose blocks do not meet have len % 8 below 4, so half % 4 is 0 or 1; complex ones leave
        // half % 2.
        const f64 pair = inLanes < len / 2 ? singly(inLanes) : 0;
        return [=, this](auto x, int k) {
            return n + k < inLanes ? weighted(x, weights[n % batch + k]) : halfAwayTo<decltype(x)>(x * pair);
        };
    }

    // Overwrites the start of the batch, so it may be called only when both halves are done.
    W middle()
    {
        evaluate(len / 2, 1);
        return weights[0];
    }

private:
    // The product is formed in 64 bits: n = 50000 with len = 100001 gives 2.5e9, too much for an
    // int.
    f64 singly(int n) const { return bessel<coarseFit>(alpha * std::sqrt(f64(s64(n) * (len - 1 - n)))) * gain; }

    void evaluate(int first, int count)
    {
        // Only 16-bit forms can get here with a beta above 88 and single-precision weights, as f32
        // forms are refused beyond 38.
        if constexpr (inDouble) evaluate<fineFit, f64>(first, count);
        else if (isInteger<T> && beta > mostForSingle) evaluate<coarseFit, f64>(first, count);
        else evaluate<coarseFit, f32>(first, count);
    }

    // The roots come first, in a loop of their own: behind each the chain of operations would be too long to overlap
    // with the next.
    template <const auto& fit, class Precision>
    void evaluate(int first, int count)
    {
        using V = Lanes<Precision, windowStep<T>>;
        Precision x[batch];
        const auto last = Precision(len) - 1;
        const auto argument = [&](auto n) {
            n = minimum(n, broadcast<decltype(n)>(last)); // lanes beyond a short window have no root
            return Precision(alpha) * squareRoot((last - n) * n);
        };
        for (int i = 0; i < count; i += windowStep<T>) {
            store(x + i, piecewise(argument, convert<Precision>(countingFrom<Lanes<s32, windowStep<T>>>(first + i))));
        }
        // At n = 0 the argument is 0 and I0 is 1, so the outermost weight is the gain itself, 1 /
        // I0(beta).
        const auto weight = [g = Precision(gain)](auto v) { return bessel<fit>(v) * g; };
        for (int i = 0; i < count; i += windowStep<T>)
            store(weights + i, convert<W>(piecewise(weight, load<V>(x + i))));
    }

    int len, inLanes;
    f64 alpha, beta, gain;
    W weights[batch];
};

// Single precision goes by blocks of four real elements, or two complex ones, from both ends. Where the last blocks
// reach the middle they weight it too; where they don't, one pair of elements may be left.
template <class T>
bool blocksMeet(int len, bool inPlace)
{
    if (std::is_same_v<Weight<T>, f64>) return false;
    // Real: len = 13 leaves 5 elements between the first two blocks, enough to meet, but len = 10
    // leaves 2, a single pair. Complex: len = 6 meets in place, and otherwise leaves one pair.
    return partsOf<T> == 1 ? len % 8 >= 4 : inPlace && len > 4 && len % 4 >= 2;
}

template <class T>
[[gnu::noinline]] YrkStatus kaiser(const T* src, T* dst, int len, f64 alpha, f64 beta)
{
    constexpr f64 mostBeta = std::is_same_v<Part<T>, f32> ? 38 : 308;
    if (const YrkStatus status = checkVectors(len, src, dst)) return status;
    // Tested in double from alpha, not from beta, which the f32 overload has already rounded.
    if (alpha * (len - 1) * 0.5 > mostBeta) return yrkStsKaiserOverflow;

    const int half = len / 2;
    const bool meet = blocksMeet<T>(len, src == dst);
    // Without meeting blocks the lanes stop at whole blocks: a half of 5 gives 4, for real and
    // complex elements alike.
    Kaiser<T> source(len, alpha, beta, meet || std::is_same_v<Weight<T>, f64> ? half : half - half % (4 / partsOf<T>));
    // Passed by reference because the source carries its batch of weights and is used again below.
    fromBothEnds<T, Kaiser<T>&>(src, dst, len, source);
    // The middle gets its computed weight, which the fits bring near 1 but not surely to it. It is
    // read from dst, after the halves are done.
    if (meet && len % 2 == 1)
        weighOne(dst + half, dst + half, [w = source.middle()](auto x) { return weighted(x, w); });
    return yrkStsOk;
}

template <class T>
YrkStatus kaiser(const T* src, T* dst, int len, f32 alpha)
{
    // A negative alpha counts as its magnitude. The length is still unchecked here, and s64 keeps
    // len - 1 from overflowing.
    return kaiser(src, dst, len, std::abs(alpha), std::abs(alpha * f32(s64(len) - 1) * 0.5));
}

template <class T>
YrkStatus kaiserQ15(const T* src, T* dst, int len, int alphaQ15)
{
    const f64 alpha = std::abs(fromQ15(alphaQ15));
    // Subtracting 1.0 moves the length to double, so this cannot overflow either.
    return kaiser(src, dst, len, alpha, alpha * (len - 1.0) * 0.5);
}

} // namespace
} // namespace yrk::window

using namespace yrk;
using namespace yrk::window;

// clang-format off
YrkStatus yrksWinKaiser_16s(const s16* src, s16* dst, int len, f32 alpha)    { return kaiser(src, dst, len, alpha); }
YrkStatus yrksWinKaiser_16s_I(s16* srcDst, int len, f32 alpha)               { return kaiser(srcDst, srcDst, len, alpha); }
YrkStatus yrksWinKaiser_16sc(const s16c* src, s16c* dst, int len, f32 alpha) { return kaiser(src, dst, len, alpha); }
YrkStatus yrksWinKaiser_16sc_I(s16c* srcDst, int len, f32 alpha)             { return kaiser(srcDst, srcDst, len, alpha); }
YrkStatus yrksWinKaiser_32f(const f32* src, f32* dst, int len, f32 alpha)    { return kaiser(src, dst, len, alpha); }
YrkStatus yrksWinKaiser_32f_I(f32* srcDst, int len, f32 alpha)               { return kaiser(srcDst, srcDst, len, alpha); }
YrkStatus yrksWinKaiser_32fc(const f32c* src, f32c* dst, int len, f32 alpha) { return kaiser(src, dst, len, alpha); }
YrkStatus yrksWinKaiser_32fc_I(f32c* srcDst, int len, f32 alpha)             { return kaiser(srcDst, srcDst, len, alpha); }
YrkStatus yrksWinKaiser_64f(const f64* src, f64* dst, int len, f32 alpha)    { return kaiser(src, dst, len, alpha); }
YrkStatus yrksWinKaiser_64f_I(f64* srcDst, int len, f32 alpha)               { return kaiser(srcDst, srcDst, len, alpha); }
YrkStatus yrksWinKaiser_64fc(const f64c* src, f64c* dst, int len, f32 alpha) { return kaiser(src, dst, len, alpha); }
YrkStatus yrksWinKaiser_64fc_I(f64c* srcDst, int len, f32 alpha)             { return kaiser(srcDst, srcDst, len, alpha); }

YrkStatus yrksWinKaiserQ15_16s(const s16* src, s16* dst, int len, int alphaQ15)    { return kaiserQ15(src, dst, len, alphaQ15); }
YrkStatus yrksWinKaiserQ15_16s_I(s16* srcDst, int len, int alphaQ15)               { return kaiserQ15(srcDst, srcDst, len, alphaQ15); }
YrkStatus yrksWinKaiserQ15_16sc(const s16c* src, s16c* dst, int len, int alphaQ15) { return kaiserQ15(src, dst, len, alphaQ15); }
YrkStatus yrksWinKaiserQ15_16sc_I(s16c* srcDst, int len, int alphaQ15)             { return kaiserQ15(srcDst, srcDst, len, alphaQ15); }
