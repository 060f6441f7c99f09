// Cross-correlation over a window of lags.
#include "by_fft.h"
#include "yrks/conv.h"
#include "yrks/stats.h"

using namespace yrk;

namespace {

using std::ptrdiff_t;

// The lags of a call at which the sources overlap.
template <class Sample, class Result = Sample>
struct Window {
    ZeroExtended<Sample> x, y;
    Range lags;
    Result* dst;

    ptrdiff_t shorter() const { return std::min(x.len, y.len); }
    ptrdiff_t longer() const { return std::max(x.len, y.len); }
    Window only(Range some) const { return {x, y, some, dst + (some.begin - lags.begin)}; }

    // With x as the taps. With y they are the same sums from the last to the first, and conjugated.
    Sums<Sample> sums(bool mirrored) const
    {
        if (mirrored) return {correlating, y, x, 1 - lags.end, lags.size()};
        return {correlating, x, y, lags.begin, lags.size()};
    }

    // Whether the window is long for the ratio of the lengths. Then sources that the FFT can't take are refused, and so
    // is a call without memory.
    bool isLong() const
    {
        constexpr f32 least = sizeof(Part<Sample>) == 8 ? 512 : isComplex<Sample> ? 256 : 384;
        return f32(lags.size()) * f32(shorter()) / f32(longer()) >= least;
    }
};

template <class Sample, class Result>
YrkStatus overWindow(const Sample* x, int xLen, const Sample* y, int yLen, Result* dst, int dstLen, s64 lowLag,
                     auto compute)
{
    const YrkStatus status = checkVectors(std::min({xLen, yLen, dstLen}), x, y, dst);
    if (status != yrkStsOk) return status;
    const Range outputs = zeroOutside({1 - xLen, yLen}, lowLag, dstLen, dst);
    if (outputs.size() == 0) return yrkStsOk;
    return compute(Window<Sample, Result>{
        {x, xLen}, {y, yLen}, {lowLag + outputs.begin, lowLag + outputs.end}, dst + outputs.begin});
}

template <class T>
void mirror(T* lags, int n)
{
    flip(lags, n);
    if constexpr (isComplex<T>) elementwise(conjugate, n, lags, lags);
}

// --- Floating point --------------------------------------------------------------------------------------------------

template <class T>
YrkStatus floatLags(const Window<T>& window)
{
    const bool mirrored = window.x.len > window.y.len, isLong = window.isLong();
    if (isLong && exceedsTransforms<T>(window.shorter(), window.longer())) return yrkStsBadOrder;
    const Sums<T> sums = window.sums(mirrored);
    bool done = false;
    if (std::min(window.shorter(), sums.count) >= leastForFFT<T>) {
        const FFTPlan plan = cheapestPlan(sums);
        if (plan.cost < directCost(sums)) {
            done = sumsByFFT(sums, plan, 1, window.dst, 0);
            if (!done && isLong) return yrkStsNoMemory;
        }
    }
    if (!done) directSums(sums, window.dst);
    if (mirrored) mirror(window.dst, int(sums.count));
    return yrkStsOk;
}

// --- 16 bits, scaled -------------------------------------------------------------------------------------------------

// Products are added exactly in pairs, and -32768 at the odd places of the taps then counts as -32767. But towards
// either end of the lags the overlap shrinks, and where little of it is left the sums are plain floats, which keep
// -32768. Callers can tell the difference, so these borders are part of the result:
//
//      begin       low        growsTo       shrinksFrom     high        end
//        |      overlap grows    |    is whole   |         shrinks       |
//        |  floats  |               sums in pairs             |  floats  |
//
// Either slope is walked outwards from the whole overlap: its first lag has that many terms, and each further one has
// one less. A lag goes in pairs if it has at least 7 terms and, with itself, 6 lags are left. That is only asked up to
// the next boundary of four outputs: if the answer is still yes there, the slope goes in pairs to its end.
ptrdiff_t lagsInPairs(ptrdiff_t terms, ptrdiff_t lags, ptrdiff_t toBoundary)
{
    const ptrdiff_t longEnough = std::max<ptrdiff_t>(0, std::min(terms - 6, lags - 5));
    return longEnough > toBoundary ? lags : longEnough;
}

void directLags(const Window<s16>& window, int scaleFactor)
{
    const auto [begin, end] = window.lags;
    // From lag 0 to this one, or from this one to 0, the shorter source lies inside the longer one.
    const ptrdiff_t excess = window.y.len - window.x.len;
    const ptrdiff_t growsTo = std::clamp(std::min<ptrdiff_t>(0, excess), begin, end);
    const ptrdiff_t shrinksFrom = std::clamp(std::max<ptrdiff_t>(0, excess), begin, end);
    // Boundaries are counted from begin: a walk down meets the one below growsTo, a walk up the one above shrinksFrom.
    const ptrdiff_t down = (growsTo - begin) & 3, up = (begin - shrinksFrom) & 3;
    const ptrdiff_t low = growsTo - lagsInPairs(window.x.len + growsTo - 1, growsTo - begin, down);
    const ptrdiff_t high = shrinksFrom + lagsInPairs(window.y.len - shrinksFrom, end - shrinksFrom, up);

    // The taps are y at the negative lags and x at the others.
    const auto compute = [&](Range lags, auto kernel) {
        if (lags.size() == 0) return;
        const Window<s16> some = window.only(lags);
        throughFloats(some.sums(lags.begin < 0), some.dst, scaleFactor, kernel);
        if (lags.begin < 0) mirror(some.dst, int(lags.size()));
    };
    const auto inPairs = [](const Sums<s16>& sums, f32* dst) { pairedSums(sums, dst, OddTaps::raised); };
    const ptrdiff_t zero = std::clamp<ptrdiff_t>(0, low, high);
    compute({begin, low}, directSums<s16>);
    compute({low, zero}, inPairs);
    compute({zero, high}, inPairs);
    compute({high, end}, directSums<s16>);
}

YrkStatus scaledLags(const Window<s16>& window, int scaleFactor)
{
    if (!window.isLong()) return directLags(window, scaleFactor), yrkStsOk;
    if (window.x.len + window.y.len - 1 > 1 << R_32f::maxOrder) return yrkStsBadOrder;
    const bool mirrored = window.x.len > window.y.len;
    const Sums<s16> sums = window.sums(mirrored);
    if (!sumsByFFT(sums, cheapestPlan(sums), 1, window.dst, scaleFactor)) return yrkStsNoMemory;
    if (mirrored) mirror(window.dst, int(sums.count));
    return yrkStsOk;
}

// --- 16 bits, exact --------------------------------------------------------------------------------------------------

YrkStatus exactLags(const Window<s16, s64>& window)
{
    const Sums<s16> sums = window.sums(false);
    for (ptrdiff_t j = 0; j < sums.count; ++j) {
        const Range terms = sums.slice(j, 1).terms();
        yrksDotProd_16s64s(window.x.samples + terms.begin, window.y.samples + (sums.first + j + terms.begin),
                           int(terms.size()), window.dst + j);
    }
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksCrossCorr_32f(const f32* x, int xLen, const f32* y, int yLen, f32* dst, int n, int lowLag)     { return overWindow(x, xLen, y, yLen, dst, n, lowLag, floatLags<f32>); }
YrkStatus yrksCrossCorr_64f(const f64* x, int xLen, const f64* y, int yLen, f64* dst, int n, int lowLag)     { return overWindow(x, xLen, y, yLen, dst, n, lowLag, floatLags<f64>); }
YrkStatus yrksCrossCorr_32fc(const f32c* x, int xLen, const f32c* y, int yLen, f32c* dst, int n, int lowLag) { return overWindow(x, xLen, y, yLen, dst, n, lowLag, floatLags<f32c>); }
YrkStatus yrksCrossCorr_64fc(const f64c* x, int xLen, const f64c* y, int yLen, f64c* dst, int n, int lowLag) { return overWindow(x, xLen, y, yLen, dst, n, lowLag, floatLags<f64c>); }
YrkStatus yrksCrossCorr_16s64s(const s16* x, int xLen, const s16* y, int yLen, s64* dst, int n, int lowLag)  { return overWindow(x, xLen, y, yLen, dst, n, lowLag, exactLags); }
// clang-format on

YrkStatus yrksCrossCorr_16s_Sfs(const s16* x, int xLen, const s16* y, int yLen, s16* dst, int n, int lowLag, int sf)
{
    return overWindow(x, xLen, y, yLen, dst, n, lowLag, [=](const auto& window) { return scaledLags(window, sf); });
}
