// Autocorrelation, plain and normalised.
#include "by_fft.h"
#include "yrks/conv.h"

using namespace yrk;

namespace {

// What a lag is divided by: normA takes the length of the source for every lag, normB the number
// of terms in that lag. With 10 samples, lag 3 is divided by 10 or by 7.
enum Norm { plain, normA, normB };

// From this many lags on a source that the FFT can't take is refused, and so is a call without memory. With fewer the
// FFT is only a short cut, and one that 16-bit samples don't take: its rounding would show.
template <class T>
constexpr int manyLags = partsOf<T> == 1             ? 856
                         : sizeof(T) == sizeof(f32c) ? 152
                                                     : 368;

// The numbers of terms of the lags, for each of their parts.
template <int Run>
struct TermCounts {
    using Element = s32;
    static constexpr int run = Run;

    int len;

    // All parts of a lag have to get the same count, so i / Run picks the lag, and i has to be at
    // the start of one. With len 10, Run 2 and i 4 the four lanes are 8, 8, 7, 7.
    template <class V>
    V block(std::ptrdiff_t i) const
    {
        if constexpr (inHalves<V>) return {block<decltype(V::lo)>(i), block<decltype(V::hi)>(i + laneCount<V> / 2)};
        else return int(len - i / Run) - V{0, 1, 2, 3} / Run;
    }
    template <class V>
    V single(std::ptrdiff_t i) const
    {
        return broadcast<V>(int(len - i / Run));
    }
};

// Works in place, part by part. count must not exceed len: the last possible lag, len - 1, still
// has one term, so normB never divides by zero.
template <class T, class R = Part<T>>
void normalise(Norm norm, int len, T* lags, std::ptrdiff_t count)
{
    const auto divided = [](auto sums, auto terms) { return sums / convert<R>(terms); };
    R* p = parts(lags);
    if (norm == normA) forEach([factor = R(1 / f32(len))](auto v) { return v * factor; }, count * partsOf<T>, p, p);
    if (norm == normB) forEach(divided, count * partsOf<T>, p, p, TermCounts<partsOf<T>>{len});
}

template <class Sample>
YrkStatus autocorrelate(Norm norm, const Sample* src, int len, Sample* dst, int dstLen, int scaleFactor = 0)
{
    using T = FloatOf<Sample>;
    const YrkStatus status = checkVectors(std::min(len, dstLen), src, dst);
    if (status != yrkStsOk) return status;
    const int lags = std::min(len, dstLen);
    // The source is both taps and signal, from lag 0 on. Beyond lag len - 1 nothing overlaps: with
    // 4 samples and dstLen 10, four lags are summed and finish zeroes the other six.
    const Sums<Sample> sums{correlating, {src, len}, {src, len}, 0, lags};
    const bool many = lags >= manyLags<T>;
    // Up to half the longest transform, len + lags - 1 still fits into one, as lags is at most
    // len. So a call with many lags that gets past here has a plan, and takes it whatever the
    // cost.
    if (many && len > 1 << (FFTStateFor<T>::maxOrder - 1)) return yrkStsBadOrder;

    // Both the FFT and the direct sums end here. Normalising comes first, while the sums are still
    // floating point; storeSums then brings them to the type of dst. Direct floating-point sums
    // are already in dst and need no copy.
    const auto finish = [&](T* results) {
        normalise(norm, len, results, lags);
        if ((void*)results != dst) storeSums(results, dst, lags, scaleFactor);
        zeroOutside({0, lags}, 0, dstLen, dst);
    };
    if (many || (!isInteger<Sample> && lags >= leastForFFT<T>)) {
        const FFTPlan plan = autocorrelationPlan(sums);
        if (many || plan.cost < directCost(sums)) {
            // Without memory finish doesn't run, so dst is still untouched and a call with few
            // lags can go on to the direct sums.
            if (autocorrelationByFFT(sums, plan, finish)) return yrkStsOk;
            if (many) return yrkStsNoMemory;
        }
    }
    if constexpr (isInteger<Sample>) {
        // Calls with many lags have returned by now, so lags is below the size of this array.
        f32 results[manyLags<T>];
        // Decided once for the whole call: 7 samples and 6 lags go in pairs, 7 samples and 5 lags
        // don't.
        if (len < 7 || lags < 6) directSums(sums, results);
        else pairedSums(sums, results, OddTaps::asTheyAre);
        finish(results);
    } else {
        directSums(sums, dst);
        finish(dst);
    }
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksAutoCorr_32f(const f32* src, int len, f32* dst, int dstLen)                   { return autocorrelate(plain, src, len, dst, dstLen); }
YrkStatus yrksAutoCorr_NormA_32f(const f32* src, int len, f32* dst, int dstLen)             { return autocorrelate(normA, src, len, dst, dstLen); }
YrkStatus yrksAutoCorr_NormB_32f(const f32* src, int len, f32* dst, int dstLen)             { return autocorrelate(normB, src, len, dst, dstLen); }
YrkStatus yrksAutoCorr_64f(const f64* src, int len, f64* dst, int dstLen)                   { return autocorrelate(plain, src, len, dst, dstLen); }
YrkStatus yrksAutoCorr_NormA_64f(const f64* src, int len, f64* dst, int dstLen)             { return autocorrelate(normA, src, len, dst, dstLen); }
YrkStatus yrksAutoCorr_NormB_64f(const f64* src, int len, f64* dst, int dstLen)             { return autocorrelate(normB, src, len, dst, dstLen); }
YrkStatus yrksAutoCorr_32fc(const f32c* src, int len, f32c* dst, int dstLen)                { return autocorrelate(plain, src, len, dst, dstLen); }
YrkStatus yrksAutoCorr_NormA_32fc(const f32c* src, int len, f32c* dst, int dstLen)          { return autocorrelate(normA, src, len, dst, dstLen); }
YrkStatus yrksAutoCorr_NormB_32fc(const f32c* src, int len, f32c* dst, int dstLen)          { return autocorrelate(normB, src, len, dst, dstLen); }
YrkStatus yrksAutoCorr_64fc(const f64c* src, int len, f64c* dst, int dstLen)                { return autocorrelate(plain, src, len, dst, dstLen); }
YrkStatus yrksAutoCorr_NormA_64fc(const f64c* src, int len, f64c* dst, int dstLen)          { return autocorrelate(normA, src, len, dst, dstLen); }
YrkStatus yrksAutoCorr_NormB_64fc(const f64c* src, int len, f64c* dst, int dstLen)          { return autocorrelate(normB, src, len, dst, dstLen); }
YrkStatus yrksAutoCorr_16s_Sfs(const s16* src, int len, s16* dst, int dstLen, int sf)       { return autocorrelate(plain, src, len, dst, dstLen, sf); }
YrkStatus yrksAutoCorr_NormA_16s_Sfs(const s16* src, int len, s16* dst, int dstLen, int sf) { return autocorrelate(normA, src, len, dst, dstLen, sf); }
YrkStatus yrksAutoCorr_NormB_16s_Sfs(const s16* src, int len, s16* dst, int dstLen, int sf) { return autocorrelate(normB, src, len, dst, dstLen, sf); }
