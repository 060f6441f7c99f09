// Linear convolution: all of it, or a window.
#include <climits>

#include "by_fft.h"
#include "filter/threads.h"
#include "yrks/conv.h"

using namespace yrk;

namespace {

template <class Sample>
YrkStatus convolve(const Sample* a, int aLen, const Sample* b, int bLen, Sample* dst, int scaleFactor = 0)
{
    using T = FloatOf<Sample>;
    const YrkStatus status = checkVectors(std::min(aLen, bLen), a, b, dst);
    if (status != yrkStsOk) return status;
    // Widened before the addition, which could overflow an int. Two sources of 2^30 samples give
    // exactly INT_MAX outputs and pass; with one sample more the call is refused.
    const s64 count = s64(aLen) + bLen - 1;
    if (count > INT_MAX) return yrkStsBadLength;
    // Convolution is symmetric, so the shorter source can serve as the taps. The test of bLen and
    // the arguments of exceedsTransforms below rely on this order.
    if (aLen < bLen) std::swap(a, b), std::swap(aLen, bLen);
    const Sums<Sample> sums{convolving, {b, bLen}, {a, aLen}, 0, count};

    // Fewer outputs never go through the FFT: it wouldn't pay, and its rounding would show in 16-bit ones.
    if (count >= 512 && bLen >= leastForFFT<T>) {
        if (exceedsTransforms<T>(bLen, aLen)) return yrkStsBadOrder;
        // Once the FFT is the cheaper way, want of memory is an error: the direct sums don't step
        // in.
        const FFTPlan plan = cheapestPlan(sums);
        if (plan.cost < directCost(sums))
            return sumsByFFT(sums, plan, threadsFor<T>(s64(plan.cost)), dst, scaleFactor) ? yrkStsOk : yrkStsNoMemory;
    }
    if constexpr (std::is_same_v<Sample, s16>) throughFloats(sums, dst, scaleFactor, directSums<s16>);
    else directSums(sums, dst);
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksConv_32f(const f32* a, int aLen, const f32* b, int bLen, f32* dst)             { return convolve(a, aLen, b, bLen, dst); }
YrkStatus yrksConv_64f(const f64* a, int aLen, const f64* b, int bLen, f64* dst)             { return convolve(a, aLen, b, bLen, dst); }
YrkStatus yrksConv_16s_Sfs(const s16* a, int aLen, const s16* b, int bLen, s16* dst, int sf) { return convolve(a, aLen, b, bLen, dst, sf); }
// clang-format on

YrkStatus yrksConvBiased_32f(const f32* a, int aLen, const f32* atBias, int bLen, f32* dst, int dstLen, int bias)
{
    const YrkStatus status = checkVectors(std::min({aLen, bLen, dstLen}), a, atBias, dst);
    if (status != yrkStsOk) return status;
    // The range counts from dst, so bias is added to get the place in the full convolution. With
    // lengths 4 and 3, bias -2 and dstLen 10, dst[2] to dst[7] are summed and the rest is zeroed.
    const Range outputs = zeroOutside({0, s64(aLen) + bLen - 1}, bias, dstLen, dst);
    // atBias - bias has to be the first sample of the second source. The sums are direct whatever
    // the lengths.
    if (outputs.size() > 0)
        directSums<f32>({convolving, {a, aLen}, {atBias - bias, bLen}, bias + outputs.begin, outputs.size()},
                        dst + outputs.begin);
    return yrkStsOk;
}
