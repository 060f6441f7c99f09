/*
 * Checks full, windowed and cyclic convolutions of floats, and some of doubles and 16-bit
 * integers, mostly on noise. Full convolutions are compared with reference sums within a tolerance
 * that grows with the norms of the inputs, while windowed and cyclic ones must match sums built
 * here in the same order of additions. The test of threads sets the shared core::threads and
 * core::mostBytes and reads core::askedFor; it lifts the memory limit again but leaves two threads
 * set for what runs after it.
 */
#include "reference.h"
#include "support/control.h"

namespace {

// Runs conv for all of its outputs, one fewer than the two lengths together. The sources mustn't
// both be empty, as the unsigned length would wrap around.
template <class T>
std::vector<T> convolved(auto conv, const std::vector<T>& a, const std::vector<T>& b)
{
    return outputsOf<T>(a, b, a.size() + b.size() - 1,
                        [&](T* x, T* y, T* dst) { return conv(x, a.size(), y, b.size(), dst); });
}

// Short ones, pieces on the stack, a middle from the source, one transform, and blocks.
std::vector<std::pair<int, int>> shapes()
{
    std::vector<std::pair<int, int>> all{{256, 16},  {17, 1600},   {4097, 1},  {63, 3300},  {250, 250},   {449, 64},
                                         {700, 700}, {1024, 1025}, {300, 899}, {4097, 200}, {1300, 9000}, {20000, 130}};
    // Odd lengths go first and even ones second, so the shorter source is found in either place.
    for (int a = 1; a <= 130; ++a)
        for (int b : {1, 2, 7, 8, 9, 17, 50}) all.push_back(a % 2 ? std::pair{a, b} : std::pair{b, a});
    return all;
}

template <class T>
void expectConvolutions(auto conv, double amplitude = 1, int scaleFactor = 0)
{
    for (auto [aLen, bLen] : shapes()) {
        SCOPED_TRACE(testing::Message() << aLen << " by " << bLen);
        const auto a = noise<T>(aLen, amplitude), b = noise<T>(bLen, amplitude);
        const auto sums = convolution(a, b);
        // A fatal failure in the helper ends only the helper; the macro makes it end this loop
        // too, at the first shape that fails.
        ASSERT_NO_FATAL_FAILURE(expectNear(convolved(conv, a, b), sums, normsForFFT(a, b, sums.size()), scaleFactor));
    }
}

TEST(Conv, IsTheDefinedSumOnEveryPath)
{
    expectConvolutions<float>(yrksConv_32f);
    expectConvolutions<double>(yrksConv_64f);
    // Products of full-range numbers come near 2^30, so a factor of 17 brings each down to about
    // 2^13 and leaves room for sums. With an amplitude of 30 below, a product of 900 is instead
    // scaled up to 3600.
    expectConvolutions<int16_t>(with(yrksConv_16s_Sfs, 17), 32767, 17);
    expectConvolutions<int16_t>(with(yrksConv_16s_Sfs, -2), 30, -2);
}

TEST(Conv, IntegersRoundHalvesToEvenUnderAnyRounding)
{
    // Convolving with a single 1 leaves x as it is, so only the scaling shows: 1.5 and 2.5 both
    // become 2, and 16383.5 becomes 16384.
    const std::vector<int16_t> x{3, 5, -3, -5, 32767, -32768}, halved{2, 2, -2, -2, 16384, -16384};
    for (unsigned control : {toNearest, down, up}) {
        const Under under(control);
        EXPECT_EQ(convolved(with(yrksConv_16s_Sfs, 1), x, {1}), halved);
    }
}

// A transform would spread one infinity or NaN over all its outputs. By the definition it reaches
// only the sums that contain it: at the front of 9 elements, with 3 in the other source, outputs 0
// to 2 of 11.
TEST(Conv, WhatIsNotFiniteReachesOnlyItsOwnSums)
{
    for (auto [aLen, bLen] : {std::pair{9, 3}, {100, 40}, {200, 200}, {2000, 21}})
        for (float special : {INFINITY, NAN})
            for (int where = 0; where < 4; ++where) {
                auto a = noise<float>(aLen), b = noise<float>(bLen);
                (where == 0 ? a.front() : where == 1 ? a.back() : where == 2 ? b.front() : b[bLen / 2]) = special;
                expectNear(convolved(yrksConv_32f, a, b), convolution(a, b), 0);
            }
}

TEST(Conv, ThreadsAndTheirMemoryDontChangeTheResults)
{
    const auto a = noise<float>(1 << 20), b = noise<float>(100);
    // Results are compared for equality, so work done on another thread has to round upwards as
    // well, or last bits would differ.
    const Under under(up);
    core::threads = 1;
    const auto alone = convolved(yrksConv_32f, a, b);
    const std::size_t forOne = core::askedFor;
    for (int threads : {-1, 0, 3, INT32_MAX, 2}) {
        core::threads = threads;
        EXPECT_TRUE(convolved(yrksConv_32f, a, b) == alone) << threads;
        // Counts of -1 and 0 work as one thread does and ask for no more memory.
        EXPECT_EQ(core::askedFor > forOne, threads > 1);
    }
    // Allows just what one thread needed, so a call set to five has to make do with less and still
    // give the same results.
    core::threads = 5, core::mostBytes = forOne;
    EXPECT_TRUE(convolved(yrksConv_32f, a, b) == alone) << "with memory for one thread";
    core::threads = 2, core::mostBytes = SIZE_MAX;

    // So far the results were compared only with each other. Correlating with b reversed is the
    // same sum, with the lag less 99 as b has 100 elements, and shows that they are right.
    const std::vector<float> backwards(b.rbegin(), b.rend());
    for (long n = 0; n < long(alone.size()); n += 997)
        ASSERT_NEAR(alone[n], correlation(backwards, a, n - 99).value.real(), 1e-4) << n;
}

TEST(Conv, Refusals)
{
    // The sevens show at the end that no refused call wrote to dst.
    std::vector<float> v(40000), dst(v.size(), 7);
    double d[1];
    int16_t s[1];
    EXPECT_EQ(yrksConv_32f(nullptr, 0, v.data(), 1, dst.data()), yrkStsNullPointer);
    EXPECT_EQ(yrksConv_64f(d, 1, nullptr, 0, d), yrkStsNullPointer);
    EXPECT_EQ(yrksConv_16s_Sfs(s, 1, s, 1, nullptr, 0), yrkStsNullPointer);
    // The pairs around 2^26 and 2^25 lie on both sides of a limit: one element more is a bad
    // order, while those at the limit get as far as asking for memory. Most lengths exceed the
    // vectors, so a refusal must come before any access.
    const std::tuple<int, int, YrkStatus> cases[] = {{0, 1, yrkStsBadLength},
                                                     {1, -1, yrkStsBadLength},
                                                     {INT32_MAX, 2, yrkStsBadLength},
                                                     {(1 << 26) + 1, (1 << 26) + 1, yrkStsBadOrder},
                                                     {(1 << 25) + 1, 1 << 30, yrkStsBadOrder},
                                                     {1 << 26, (1 << 26) + 1, yrkStsNoMemory},
                                                     {1 << 25, 1 << 30, yrkStsNoMemory},
                                                     {30000, 1000, yrkStsNoMemory}};
    const OutOfMemory outOfMemory;
    for (auto [aLen, bLen, status] : cases)
        EXPECT_EQ(yrksConv_32f(v.data(), aLen, v.data(), bLen, dst.data()), status) << aLen << " by " << bLen;
    // Doubles have a lower limit: floats of about these lengths got as far as the allocation.
    EXPECT_EQ(yrksConv_64f(d, 1 << 26, d, 1 << 26, d), yrkStsBadOrder);
    EXPECT_EQ(dst, std::vector<float>(v.size(), 7));
    // Succeeds even without memory, since a second source this short needs none.
    EXPECT_EQ(yrksConv_32f(v.data(), 30000, v.data(), 63, dst.data()), yrkStsOk);
}

// --- A window --------------------------------------------------------------------------------------------------------

TEST(ConvBiased, IsTheRunningSumInTheOrderOfTheFirstSource)
{
    // Each row is the two lengths, the number of outputs and the bias. The extreme biases lie
    // wholly outside the convolution, where the sums are 0.
    std::vector<std::array<int, 4>> cases{{4, 45, 41, 4},       {11, 50, 40, 10},      {31, 110, 80, 30},
                                          {60, 60, 60, 0},      {164, 164, 164, 0},    {2500, 3000, 700, 2200},
                                          {2500, 7, 2600, -9},  {30, 2000, 2100, -20}, {1100, 1200, 13, 1090},
                                          {5, 5, 9, INT32_MAX}, {5, 5, 9, INT32_MIN},  {5000, 5000, 4, 4998}};
    // Lengths 10 and 29 have outputs 0 to 37, so these windows start before, within and past them.
    for (int bias = -12; bias < 45; ++bias)
        for (int count : {1, 7, 11, 33}) cases.push_back({10, 29, count, bias});
    for (const auto& c : cases)
        for (bool finite : {true, false}) {
            const int aLen = c[0], bLen = c[1], count = c[2], bias = c[3];
            auto a = noise<float>(aLen), b = noise<float>(bLen);
            // Shows up elements beyond b that are taken as zeros rather than left out: infinity
            // times 0 is NaN.
            if (!finite) a[aLen / 2] = INFINITY;
            const auto results = outputsOf<float>(a, b, count, [&](float* x, float* y, float* dst) {
                // The function expects its second source already moved by the bias. That address
                // may lie far outside the array, so it is computed as an integer, and in long, as
                // 4 times the bias may not fit an int.
                return yrksConvBiased_32f(x, aLen, (float*)(uintptr_t(y) + 4L * bias), bLen, dst, count, bias);
            });
            for (long n = 0; n < count; ++n) {
                // Added in float and by rising k, since another order would round differently and
                // the results must be the same.
                float sum = 0;
                for (long k = 0; k < aLen; ++k)
                    if (long i = n + bias - k; i >= 0 && i < bLen) sum += a[k] * b[i];
                ASSERT_TRUE(same(results[n], sum)) << aLen << " by " << bLen << " from " << bias << ", output " << n;
            }
        }
    float v[1];
    EXPECT_EQ(yrksConvBiased_32f(v, 0, nullptr, 1, v, 1, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksConvBiased_32f(v, 1, v, 0, v, 1, 0), yrkStsBadLength);
    EXPECT_EQ(yrksConvBiased_32f(v, 1, v, 1, v, 0, 0), yrkStsBadLength);
}

// --- Cyclic ----------------------------------------------------------------------------------------------------------

TEST(ConvCyclic, FloatsAreAddedInTheirOrder)
{
    for (int round = 0; round < 50; ++round) {
        const auto x = noise<float>(8), h = noise<float>(8);
        const auto eight = outputsOf<float>(x, h, 8, yrksConvCyclic8x8_32f);
        const auto four = outputsOf<float>({x.begin(), x.begin() + 4}, h, 8, [](float* a, float* b, float* dst) {
            return yrksConvCyclic4x4_32f32fc(a, (Yrk32fc*)b, (Yrk32fc*)dst);
        });
        for (int n = 0; n < 8; ++n) {
            // Adding 8 keeps the index from going negative, as n - k is at least -7.
            const auto p = [&](int k) { return x[k] * h[(n - k + 8) % 8]; };
            // The parentheses belong to the expected result: float addition isn't associative, and
            // the comparison is exact.
            EXPECT_EQ(eight[n], n < 4 ? p(0) + p(1) + (p(5) + p(4)) + (p(3) + p(2)) + (p(7) + p(6))
                                      : p(4) + p(5) + (p(1) + p(0)) + (p(7) + p(6)) + (p(3) + p(2)));
            // h is read as four complex numbers, so a step of one in k moves by two floats.
            const auto q = [&](int k) { return x[k] * h[(n - 2 * k + 8) % 8]; };
            EXPECT_EQ(four[n], n < 4 ? q(0) + q(2) + q(1) + q(3) : q(2) + q(0) + q(3) + q(1));
        }
    }
}

TEST(ConvCyclic, IntegersWrapAndAreShiftedWithoutRounding)
{
    // The lowest value overflows on purpose: eight products of 2^30 make 2^33, which wraps to 0 in
    // 32 bits.
    const std::vector<int16_t> lowest(8, -32768), impulse{0, 1, 0, 0, 0, 0, 0, 0};
    for (const auto& x : {lowest, impulse, noise<int16_t>(8, 32767), noise<int16_t>(8, 9)})
        for (const auto& h : {lowest, noise<int16_t>(8, 32767), noise<int16_t>(8, 9)})
            for (int sf : {INT32_MIN, -32, -31, -12, 0, 1, 16, 31, 32, INT32_MAX}) {
                const auto results = outputsOf<int16_t>(x, h, 8, with(yrksConvCyclic8x8_16s_Sfs, sf));
                for (int n = 0; n < 8; ++n) {
                    // Unsigned, because a signed sum mustn't overflow in C++.
                    uint32_t sum = 0;
                    for (int k = 0; k < 8; ++k) sum += x[k] * h[(n - k + 8) % 8];
                    // A right shift rounds down, so -1 stays -1 however far it goes. A left shift
                    // drops the high bits: by 31, an odd sum becomes -2^31 and an even one 0. The
                    // test against -32 also keeps INT32_MIN from being negated.
                    const int32_t v = sf >= 0 ? int32_t(sum) >> std::min(sf, 31) : sf > -32 ? int32_t(sum << -sf) : 0;
                    ASSERT_EQ(results[n], std::clamp(v, -32768, 32767)) << sf;
                }
            }
}

TEST(ConvCyclic, RefusesNullPointers)
{
    float v[8];
    Yrk32fc c[4];
    int16_t s[8];
    for (int null = 0; null < 3; ++null) {
        // Makes just one argument null in each round, so each pointer's check is tried by itself.
        const auto at = [=](int place, auto* p) { return place == null ? nullptr : p; };
        EXPECT_EQ(yrksConvCyclic4x4_32f32fc(at(0, v), at(1, c), at(2, c)), yrkStsNullPointer);
        EXPECT_EQ(yrksConvCyclic8x8_32f(at(0, v), at(1, v), at(2, v)), yrkStsNullPointer);
        EXPECT_EQ(yrksConvCyclic8x8_16s_Sfs(at(0, s), at(1, s), at(2, s), 0), yrkStsNullPointer);
    }
}

} // namespace
