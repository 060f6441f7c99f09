// Up- and down-sampling.
#include "generate/generated.h"
#include "support/repeated.h"

namespace {

template <class T>
using Sampling = YrkStatus (*)(const T*, int, T*, int*, int, int*);

// Samples are compared as bytes, and any bytes are samples.
using Bytes = std::vector<uint8_t>;

// The phase comes by value, so the sampler updates a local copy and the caller can go on using its
// own. With nothing expected, only the length, the phase and the guards are checked.
template <class T>
void expectCall(Sampling<T> sample, const Bytes& x, int factor, int phase, const Bytes& expected, int nextPhase)
{
    Guarded<uint8_t> src(x, nextPlace()), dst(expected.size(), nextPlace());
    // No length is negative, so a call that leaves dstLen unwritten can't pass.
    int dstLen = -1;
    ASSERT_EQ(sample((T*)src.data(), int(x.size() / sizeof(T)), (T*)dst.data(), &dstLen, factor, &phase), yrkStsOk);
    ASSERT_EQ(dstLen * sizeof(T), expected.size());
    ASSERT_EQ(phase, nextPhase);
    ASSERT_TRUE(dst.intact() && (expected.empty() || dst.values() == expected))
        << x.size() / sizeof(T) << " by " << factor;
}

// Takes each sampler's expected output from plain loops over bytes, then tries the order of the
// argument checks.
template <class T>
void expectSampling(Sampling<T> down, Sampling<T> up)
{
    std::vector<int> all = lengths;
    all.push_back(8193);
    for (int len : all) {
        const Bytes x = noise<uint8_t>(len * sizeof(T));
        for (auto [factor, phase] : {std::pair{1, 0}, {2, 0}, {2, 1}, {3, 1}, {7, 0}, {7, 6}}) {
            Bytes fewer, more(x.size() * factor);
            int n = phase;
            // On leaving the loop n is the first index not taken, so n - len is the phase for a
            // following block. With len 5, factor 3 and phase 1 it takes 1 and 4, stops at 7 and
            // expects phase 2.
            for (; n < len; n += factor) fewer.insert(fewer.end(), &x[n * sizeof(T)], &x[n * sizeof(T)] + sizeof(T));
            expectCall(down, x, factor, phase, fewer, n - len);
            // The other samples of more stay zero from its construction, and the phase is expected
            // back unchanged.
            for (n = 0; n < len; ++n)
                std::memcpy(&more[(n * factor + phase) * sizeof(T)], &x[n * sizeof(T)], sizeof(T));
            expectCall(up, x, factor, phase, more, phase);
        }
    }
    const Bytes three(3 * sizeof(T), 7);
    // Only index 2 is taken. The next would be 2 + INT32_MAX, which doesn't fit an int, though the
    // phase left after three samples, INT32_MAX - 1, does.
    expectCall(down, three, INT32_MAX, 2, Bytes(sizeof(T), 7), INT32_MAX - 1);

    T x[2] = {};
    int dstLen = 5, phase = 2, negative = -1;
    // Each call also has a fault that is tested later, which fixes the order: pointers, length,
    // factor, phase. A phase must be below its factor, so 2 is refused with factor 2.
    for (auto sample : {down, up}) {
        EXPECT_EQ(sample(nullptr, 0, x, &dstLen, 0, &phase), yrkStsNullPointer);
        EXPECT_EQ(sample(x, 0, nullptr, &dstLen, 0, &phase), yrkStsNullPointer);
        EXPECT_EQ(sample(x, 0, x, nullptr, 0, &phase), yrkStsNullPointer);
        EXPECT_EQ(sample(x, 0, x, &dstLen, 0, nullptr), yrkStsNullPointer);
        EXPECT_EQ(sample(x, 0, x, &dstLen, 0, &phase), yrkStsBadLength);
        EXPECT_EQ(sample(x, 1, x, &dstLen, 0, &phase), yrkStsBadSampleFactor);
        EXPECT_EQ(sample(x, INT32_MAX, x, &dstLen, 2, &phase), yrkStsBadSamplePhase);
        EXPECT_EQ(sample(x, 1, x, &dstLen, 2, &negative), yrkStsBadSamplePhase);
    }
    // The result would have 2 * 2^30 = 2^31 samples, one more than an int can count.
    EXPECT_EQ(up(x, 2, x, &dstLen, 1 << 30, &phase), yrkStsBadLength);
    EXPECT_TRUE(dstLen == 5 && phase == 2);
}

TEST(Sampling, MovesSamplesBitForBit)
{
    expectSampling(yrksSampleDown_16s, yrksSampleUp_16s);
    expectSampling(yrksSampleDown_16sc, yrksSampleUp_16sc);
    expectSampling(yrksSampleDown_32f, yrksSampleUp_32f);
    expectSampling(yrksSampleDown_32fc, yrksSampleUp_32fc);
    expectSampling(yrksSampleDown_64f, yrksSampleUp_64f);
    expectSampling(yrksSampleDown_64fc, yrksSampleUp_64fc);
}

TEST(Sampling, StepsPastTheEndOfTheLongestVector)
{
    Repeated<int16_t> x(INT32_MAX);
    const int factor = (1 << 27) + 1;
    std::vector<int16_t> y(16), expected(16);
    // The last index is 5 + 15 * factor = 2013265940. One more step gives 2147483669, past the
    // range of int and 22 beyond the end, hence the final phase.
    for (int k = 0; k < 16; ++k) x.data()[5 + k * factor] = expected[k] = int16_t(k + 1);
    int dstLen, phase = 5;
    ASSERT_EQ(yrksSampleDown_16s(x.data(), INT32_MAX, y.data(), &dstLen, factor, &phase), yrkStsOk);
    EXPECT_TRUE(y == expected && dstLen == 16 && phase == 22);
}

} // namespace
