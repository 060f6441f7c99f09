/*
 * Holds the auto- and cross-correlation routines to sums computed term by term in long double.
 * Fixed and seeded random shapes go through adapters that run each routine on guarded buffers, and
 * the outputs are then compared with a tolerance that grows with the magnitudes summed, or exactly
 * where the arithmetic must be exact. Further tests refuse memory or read core::askedFor to see
 * whether a call tried the FFT, and so pin down where it starts and what happens when it cannot. A
 * last group models how 16-bit cross-correlation reads -32768 at odd places.
 */
#include "reference.h"

namespace {

using Shorts = std::vector<int16_t>;

// --- Autocorrelation -------------------------------------------------------------------------------------------------

template <class T>
std::vector<T> autocorrelated(auto operation, const std::vector<T>& x, int count)
{
    // The source is passed twice because outputsOf watches two inputs; the second copy is ignored.
    return outputsOf<T>(x, x, count, [&](T* src, T*, T* dst) { return operation(src, x.size(), dst, count); });
}

template <class T, class F>
void expectAutocorrelations(F plain, F normA, F normB, double amplitude = 1, int scaleFactor = 0)
{
    std::vector<std::pair<int, int>> shapes{
        {160, 13},    {240, 11},   {300, 300},  {2048, 47},  {2500, 1},    {2500, 63},   {1024, 512}, {1024, 1030},
        {1025, 1024}, {1193, 856}, {1194, 856}, {1500, 855}, {100000, 13}, {100000, 40}, {9000, 70},  {9000, 900}};
    // Counts above the length ask for lags without terms, whose expected size is 0, so nothing but
    // an exact zero passes.
    for (int len = 1; len <= 70; ++len)
        for (int count : {1, 5, 6, 17, 80}) shapes.push_back({len, count});
    for (int count = 1; count <= 50; ++count) shapes.push_back({131 + count % 7, count});
    for (const auto& shape : shapes) {
        const int len = shape.first, count = shape.second;
        SCOPED_TRACE(testing::Message() << count << " lags of " << len);
        const auto x = noise<T>(len, amplitude);
        const auto sums = correlations(x, x, 0, count);
        const long double norms = normsForFFT(x, x, count);
        // The size is raised to the FFT norm before it is scaled, so that the tolerance shrinks
        // with the normalised result. That is why expectNear gets norms of 0 here: the unscaled
        // norm would make its bound far too wide.
        const auto expectTimes = [&](F operation, auto factor) {
            auto scaled = sums;
            // Lags from len on stay exact zeros, and stopping here also keeps normB from dividing
            // by zero at n == len.
            for (int n = 0; n < std::min(len, count); ++n) {
                scaled[n].value *= factor(n);
                scaled[n].size = std::max(scaled[n].size, norms) * factor(n);
            }
            expectNear(autocorrelated(operation, x, count), scaled, 0, scaleFactor);
        };
        expectTimes(plain, [](int) { return 1.0L; });
        // The reciprocal is rounded to float for double data too. For len 3 it differs from 1/3 by
        // about 1e-8, far more than the double tolerance lets pass.
        expectTimes(normA, [&](int) -> long double { return 1 / float(len); });
        expectTimes(normB, [&](int n) { return 1.0L / (len - n); });
        // A failed ASSERT leaves expectNear alone, so the loop has to stop itself after the first
        // bad shape.
        if (testing::Test::HasFailure()) return;
    }
}

TEST(AutoCorr, IsTheDefinedSumOnEveryPath)
{
    expectAutocorrelations<float>(yrksAutoCorr_32f, yrksAutoCorr_NormA_32f, yrksAutoCorr_NormB_32f);
    expectAutocorrelations<double>(yrksAutoCorr_64f, yrksAutoCorr_NormA_64f, yrksAutoCorr_NormB_64f);
    expectAutocorrelations<Yrk32fc>(yrksAutoCorr_32fc, yrksAutoCorr_NormA_32fc, yrksAutoCorr_NormB_32fc);
    expectAutocorrelations<Yrk64fc>(yrksAutoCorr_64fc, yrksAutoCorr_NormA_64fc, yrksAutoCorr_NormB_64fc);
    // With 12 a single full-scale product, 32767 * 32767 / 4096 = 262128, already saturates; with
    // 21 it gives about 512 and sums of several terms stay in range.
    for (int sf : {12, 21})
        expectAutocorrelations<int16_t>(with(yrksAutoCorr_16s_Sfs, sf), with(yrksAutoCorr_NormA_16s_Sfs, sf),
                                        with(yrksAutoCorr_NormB_16s_Sfs, sf), 32767, sf);
}

// The rounding of equal terms always goes the same way.
TEST(AutoCorr, TransformsOfManyStretchesDoNotAddUpTheirRounding)
{
    const std::vector<float> x(1000000, 0.3f), lags = autocorrelated(yrksAutoCorr_32f, x, 512);
    for (int n = 0; n < 512; ++n) ASSERT_NEAR(lags[n] / (double(x[0]) * x[0] * (1000000 - n)), 1, 1e-6) << "lag " << n;
}

TEST(AutoCorr, LongSumsOf16BitsKeepTheirAccuracy)
{
    // A float total near 1e12 moves in steps of 65536, so adding terms of 1002001 one by one to it
    // would lose about 2% of each.
    const Shorts x(1000000, 1001); // the sum is 29862.03 * 2^25
    EXPECT_NEAR(autocorrelated(with(yrksAutoCorr_16s_Sfs, 25), x, 7)[0], 29862, 1);
}

TEST(AutoCorr, AClippedSignalHasAPositiveEnergy)
{
    // Two products of -32768 with itself make 2^31, one more than a signed 32-bit sum can hold.
    // The energy here is 44023349249, or about 20992 after scaling by 2^21.
    Shorts x(41, -32768);
    x[20] = 32767;
    expectNear(autocorrelated(with(yrksAutoCorr_16s_Sfs, 21), x, 41), correlations(x, x, 0, 41), 0, 21);
}

TEST(AutoCorr, PairsOfProductsAreExact)
{
    // At lag 4, 32767 * 32765 - 32766 * 32766: as floats the two products are the same.
    const Shorts y{32767, -32766, 0, 0, 32765, 32766, 0, 0};
    EXPECT_EQ(autocorrelated(with(yrksAutoCorr_16s_Sfs, 0), y, 6)[4], -1);
}

TEST(AutoCorr, Refusals)
{
    std::vector<float> x = noise<float>(4000), dst(5000, 7);
    Yrk64fc c[1];
    int16_t s[1];
    // The length is bad as well, so this also fixes that pointers are checked first.
    EXPECT_EQ(yrksAutoCorr_32f(nullptr, 0, dst.data(), 1), yrkStsNullPointer);
    EXPECT_EQ(yrksAutoCorr_NormB_16s_Sfs(s, 1, nullptr, 1, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksAutoCorr_NormA_32f(x.data(), 0, dst.data(), 1), yrkStsBadLength);
    EXPECT_EQ(yrksAutoCorr_32f(x.data(), 1, dst.data(), 0), yrkStsBadLength);
    // One sample fewer passes this check and gets as far as asking for memory, as the call with 1
    // << 26 below shows.
    EXPECT_EQ(yrksAutoCorr_32f(x.data(), (1 << 26) + 1, dst.data(), 856), yrkStsBadOrder);
    EXPECT_EQ(yrksAutoCorr_64fc(c, (1 << 25) + 1, c, 368), yrkStsBadOrder);
    const OutOfMemory outOfMemory;
    EXPECT_EQ(yrksAutoCorr_32f(x.data(), 1 << 26, dst.data(), 856), yrkStsNoMemory);
    EXPECT_EQ(yrksAutoCorr_32f(x.data(), 4000, dst.data(), 5000), yrkStsNoMemory);
    EXPECT_EQ(dst, std::vector<float>(5000, 7));
    // With memory still refused, 855 lags must succeed, and within the tolerance of direct sums
    // since the norm is 0.
    expectNear(autocorrelated(yrksAutoCorr_32f, x, 855), correlations(x, x, 0, 855), 0);
}

// --- Cross-correlation -----------------------------------------------------------------------------------------------

struct Window {
    // Covers the lags lowLag to lowLag + count - 1. A sum has terms when -xLen < lag < yLen; the
    // others are expected to be 0.
    int xLen, yLen, count, lowLag;
};
std::ostream& operator<<(std::ostream& out, Window w)
{
    return out << w.xLen << " with " << w.yLen << ", " << w.count << " lags from " << w.lowLag;
}

std::vector<Window> windows()
{
    // 5000 with 700 from -5010 has 11 empty lags before the first overlap at -4999 and 10 after
    // the last at 699. The windows at INT32_MAX have lags that do not fit an int.
    std::vector<Window> all{
        {1000, 1000, 383, 0},     {1000, 1000, 600, -300}, {400, 1000, 1399, -399},    {1024, 1024, 2047, -1023},
        {5000, 700, 5720, -5010}, {300, 9000, 5000, 3700}, {9000, 300, 900, -8990},    {3000, 3000, 700, 2300},
        {3000, 3000, 700, -2999}, {2100, 2300, 13, -5},    {160, 287, 128, 0},         {20, 3000, 3100, -50},
        {3000, 20, 3100, -3050},  {5, 5, 9, INT32_MAX},    {5, 5, 9, INT32_MIN},       {5, 5, 9, INT32_MAX - 4},
        {100000, 99000, 40, -20}, {9000, 9500, 700, -300}, {30000, 9000, 2000, -21500}};
    std::mt19937 random(1);
    for (int i = 0; i < 1500; ++i) {
        const int most = i % 3 ? 24 : 200, xLen = random() % most + 1, yLen = random() % most + 1;
        // lowLag runs from -xLen - 4 to yLen + 3, so a window may start before the first overlap
        // or after the last one.
        all.push_back({xLen, yLen, int(random() % (2 * most) + 1), int(random() % (xLen + yLen + 8)) - xLen - 4});
    }
    return all;
}

template <class D, class T>
std::vector<D> correlated(auto operation, const std::vector<T>& x, const std::vector<T>& y, int count, int lowLag)
{
    return outputsOf<D>(x, y, count,
                        [&](T* a, T* b, D* dst) { return operation(a, x.size(), b, y.size(), dst, count, lowLag); });
}

template <class T>
void expectCorrelations(auto operation, double amplitude = 1, int scaleFactor = 0)
{
    for (Window w : windows()) {
        SCOPED_TRACE(w);
        const auto x = noise<T>(w.xLen, amplitude), y = noise<T>(w.yLen, amplitude);
        ASSERT_NO_FATAL_FAILURE(expectNear(correlated<T>(operation, x, y, w.count, w.lowLag),
                                           correlations(x, y, w.lowLag, w.count), normsForFFT(x, y, w.count),
                                           scaleFactor));
    }
}

TEST(CrossCorr, IsTheDefinedSumOnEveryPath)
{
    expectCorrelations<float>(yrksCrossCorr_32f);
    expectCorrelations<double>(yrksCrossCorr_64f);
    expectCorrelations<Yrk32fc>(yrksCrossCorr_32fc);
    expectCorrelations<Yrk64fc>(yrksCrossCorr_64fc);
    expectCorrelations<int16_t>(with(yrksCrossCorr_16s_Sfs, 17), 32767, 17);
}

TEST(CrossCorr, SumsOf64BitsAreExact)
{
    for (Window w : windows()) {
        // Odd counts use the lowest sample throughout, where each product is 2^30 and two of them
        // already overflow 32 bits.
        const bool clipped = w.count % 2;
        const Shorts x = clipped ? Shorts(w.xLen, -32768) : noise<int16_t>(w.xLen, 32767);
        const Shorts y = clipped ? Shorts(w.yLen, -32768) : noise<int16_t>(w.yLen, 32767);
        const auto results = correlated<int64_t>(yrksCrossCorr_16s64s, x, y, w.count, w.lowLag);
        for (int n = 0; n < w.count; ++n)
            ASSERT_EQ(results[n], correlation(x, y, long(w.lowLag) + n).value.real()) << w;
    }
}

template <class T>
void expectConfined(auto operation, T notFinite)
{
    // In the last window y.back() enters the sums from lag 4903 on, since 4903 + 4096 = 8999, and
    // y.front() enters none. A result must be non-finite exactly where the reference is.
    for (Window w : {Window{9, 4, 12, -8},
                     {40, 60, 99, -39},
                     {200, 200, 13, -3},
                     {200, 200, 3, -1},
                     {1500, 15, 1514, -1499},
                     {4097, 9000, 50, 4880}})
        for (int where = 0; where < 4; ++where) {
            SCOPED_TRACE(w);
            auto x = noise<T>(w.xLen), y = noise<T>(w.yLen);
            (where == 0 ? x.front() : where == 1 ? x.back() : where == 2 ? y.front() : y.back()) = notFinite;
            expectNear(correlated<T>(operation, x, y, w.count, w.lowLag), correlations(x, y, w.lowLag, w.count), 0);
        }
}

TEST(CrossCorr, WhatIsNotFiniteReachesOnlyItsOwnSums)
{
    // An FFT would spread one infinity over a whole stretch of outputs, so memory is refused to
    // keep the calls to direct sums.
    const OutOfMemory termByTerm;
    expectConfined<float>(yrksCrossCorr_32f, INFINITY);
    expectConfined<Yrk64fc>(yrksCrossCorr_64fc, {1, NAN});
}

// The FFT would be faster here, but its rounding would show.
TEST(Correlation, OnlyLongCallsOn16BitsTakeTheFFT)
{
    const Shorts x(3000, 1);
    Shorts dst(856);
    const OutOfMemory outOfMemory;
    // Must be cleared before the two shorter calls and read before the longer ones, which do ask
    // for memory and fail without falling back.
    core::askedFor = 0;
    EXPECT_EQ(yrksAutoCorr_16s_Sfs(x.data(), 3000, dst.data(), 855, 0), yrkStsOk);
    EXPECT_EQ(yrksCrossCorr_16s_Sfs(x.data(), 3000, x.data(), 1500, dst.data(), 767, 0, 0), yrkStsOk);
    EXPECT_EQ(core::askedFor, 0u);
    EXPECT_EQ(yrksAutoCorr_16s_Sfs(x.data(), 3000, dst.data(), 856, 0), yrkStsNoMemory);
    EXPECT_EQ(yrksCrossCorr_16s_Sfs(x.data(), 3000, x.data(), 1500, dst.data(), 768, 0, 0), yrkStsNoMemory);
}

// Whether a lag reads -32768 as -32767. A run of lags with a shrinking overlap is walked from its longest one; it turns
// to floats when it gets short before it has reached a boundary of four outputs.
bool isRaised(Window w, int lag)
{
    // The window is cut to the lags that have terms. The addition is done in int, so this must not
    // be called for windows near INT32_MAX.
    const int first = std::max(w.lowLag, 1 - w.xLen), last = std::min(w.lowLag + w.count, w.yLen) - 1;
    // Up to headLast the overlap is xLen + lag, from tailFirst on it is yLen - lag, and both
    // shrink away from the middle. Between them it is the whole shorter vector, and such lags are
    // always raised.
    const int headLast = std::min({-1, w.yLen - w.xLen - 1, last}), tailFirst = std::max({0, w.yLen - w.xLen, first});
    const bool head = lag <= headLast;
    if (!head && lag < tailFirst) return true;
    // With 8 samples each and 9 lags from -1, the tail starts at lag 0. Lags 0 and 1 are raised
    // with overlaps of 8 and 7; lag 2 has 6 terms before any boundary is met, so it and all later
    // lags are not.
    for (int m = head ? headLast : tailFirst;; m += head ? -1 : 1) {
        if ((head ? w.xLen + m : w.yLen - m) < 7 || (head ? m - first : last - m) + 1 < 6) return false;
        // A boundary reached in time settles all the lags beyond it. The head is walked downwards,
        // so there the outputs still to come, m - first + 1, must be a multiple of four.
        if (m == lag || (m - first + head) % 4 == 0) return true;
    }
}

TEST(CrossCorr, TheLowestSampleAtOddPlacesCountsOneMore)
{
    std::vector<Window> some = windows();
    std::erase_if(some, [](Window w) { return std::max(w.xLen, w.yLen) > 24; });
    some.push_back({5000, 5000, 14, -7}); // the sample lies in the second stretch
    for (Window w : some) {
        for (bool inX : {true, false}) {
            // One such sample against ones: each sum is that sample, or 0.
            Shorts x(w.xLen, !inX), y(w.yLen, inX), &spiked = inX ? x : y;
            // The count moves the place about and keeps it within the vector: 20 samples and 12
            // lags give place 7, 13 lags give place 6.
            const int place = spiked.size() - 1 - w.count % spiked.size();
            spiked[place] = -32768;
            const auto results = correlated<int16_t>(with(yrksCrossCorr_16s_Sfs, 0), x, y, w.count, w.lowLag);
            for (int n = 0; n < w.count; ++n) {
                const long lag = long(w.lowLag) + n, sum = correlation(x, y, lag).value.real();
                // At lags from 0 on x is read from its first sample, at negative ones y is, so an
                // odd place counts in that vector alone. Testing the sum first also keeps isRaised
                // away from windows whose lags would overflow it.
                const bool raised = sum != 0 && place % 2 && inX == (lag >= 0) && isRaised(w, lag);
                ASSERT_EQ(results[n], sum + raised) << w << ", lag " << lag;
            }
        }
    }
}

TEST(CrossCorr, Refusals)
{
    std::vector<float> x = noise<float>(3000), dst(4000, 7);
    const float* p = x.data();
    int16_t s[1];
    int64_t sum;
    EXPECT_EQ(yrksCrossCorr_32f(p, 0, nullptr, 1, dst.data(), 1, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksCrossCorr_16s64s(nullptr, 1, s, 1, &sum, 1, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksCrossCorr_16s_Sfs(s, 1, s, 1, nullptr, 1, 0, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksCrossCorr_32f(p, 1, p, 0, dst.data(), 1, 0), yrkStsBadLength);
    EXPECT_EQ(yrksCrossCorr_32f(p, 1, p, 1, dst.data(), 0, 0), yrkStsBadLength);
    EXPECT_EQ(yrksCrossCorr_32f(p, INT32_MAX, p, INT32_MAX, dst.data(), 384, 0), yrkStsBadOrder);
    EXPECT_EQ(yrksCrossCorr_16s_Sfs(s, 1 << 27, s, 1 << 20, s, 1 << 20, 0, 0), yrkStsBadOrder);
    const OutOfMemory outOfMemory;
    // Lags -3009 to -3000 have no terms. Their ten zeros are written before memory is asked for,
    // and the other outputs stay untouched.
    EXPECT_EQ(yrksCrossCorr_32f(p, 3000, p, 3000, dst.data(), 4000, -3009), yrkStsNoMemory);
    for (int n = 0; n < 4000; ++n) ASSERT_EQ(dst[n], n < 10 ? 0 : 7);
    const auto c = noise<Yrk64fc>(5000);
    // Unlike the call above, this one must fall back to direct sums when its request fails; the
    // counter proves that there was a request.
    core::askedFor = 0;
    expectNear(correlated<Yrk64fc>(yrksCrossCorr_64fc, c, c, 511, -200), correlations(c, c, -200, 511), 0);
    EXPECT_GT(core::askedFor, 0u) << "the FFT was not even tried";
}

} // namespace
