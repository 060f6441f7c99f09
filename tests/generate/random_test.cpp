// Random samples against a generator that takes one step at a time, and against their distributions.
#include "generated.h"

namespace {

// Checks random samples in two ways: one by one against Model, which draws a word at a time, and
// by the largest gap between their sorted values and the distribution they should have. Records
// carry their state from call to call, so expectStream() cuts one model sequence into uneven
// calls. Functions without a record start afresh from a seed and hand back a new one, so
// expectStateless() takes the next model from the seed that the last call left.
struct Model {
    uint32_t x1, x2 = 69069 * x1 + 1013904243, x3 = 69069 * x2 + 1013904243, l = 1131199209, borrow = 1;

    int32_t word()
    {
        l = 69069 * l + 1013904243;
        // All of this wraps at 2^32. The borrow is the top bit of the difference, and taking 18
        // more then reduces it modulo 2^32 - 18: 5 - 7 gives 2^32 - 2 and then 2^32 - 20.
        uint32_t t = x2 - x3 - borrow;
        borrow = t >> 31;
        if (borrow) t -= 18;
        // The oldest value is overwritten first; in another order a value would be lost. The
        // newest one, x1, is what the functions without a record return as their seed.
        x3 = x2, x2 = x1, x1 = t;
        return int32_t(t + l);
    }

    // The first so many are rounded.
    template <class T>
    std::vector<T> uniform(int len, T low, T high, int rounded = 0)
    {
        std::vector<T> y;
        for (int i = 0; i < len; ++i) {
            // A word lies within 2^31 of zero, so its product with the factor spans about -0.5 to
            // 0.5 and v spreads around the middle of the limits. Limits in reverse order just
            // mirror it. Integers of 8 and 16 bits are promoted to int, so their sum and
            // difference don't wrap.
            const double v = (low + high) * 0.5 + (high - low) * 2.3283064365387e-10 * word();
            y.push_back(i < rounded ? inCurrentMode<T>(v) : saturated<T>(v));
        }
        return y;
    }

    template <class T>
    std::vector<T> gauss(int len, T mean, T stdDev)
    {
        std::vector<T> y;
        while (int(y.size()) < len) {
            // The polar method: a point in the square is kept if it lies inside the unit circle
            // and isn't its centre, where the logarithm has no finite value. A point that is
            // turned down has still used up two words, which the library has to match.
            const double u1 = word() * 4.656612873077e-10, u2 = word() * 4.656612873077e-10, s = u1 * u1 + u2 * u2;
            if (s >= 1 || s == 0) continue;
            // The second coordinate gives the first sample of the pair.
            for (double u : {u2, u1}) {
                const double deviation = stdDev * std::sqrt(-2 * std::log(s) / s) * u;
                // For float the deviation is rounded before the mean is added, so the sum is one
                // in single precision; other types add in double and convert once.
                y.push_back(std::is_same_v<T, float> ? T(mean + float(deviation)) : saturated<T>(mean + deviation));
            }
        }
        // An odd length drops half of the last pair, but its words stay drawn, and the seed that
        // comes back reflects both.
        y.resize(len);
        return y;
    }
};

// Every call ends somewhere else in a pair and in a batch.
template <class T, class State>
void expectStream(YrkStatus (*generate)(T*, int, State*), State* state, const std::vector<T>& expected)
{
    // The lengths have to add up to streamLength, or identical() fails on the sizes.
    EXPECT_TRUE(identical(streamed(generate, state, {1, 1, 1, 2, 7, 256, 257, 16, 255, 3, 1201}), expected));
}
constexpr int streamLength = 2000;

template <class T, class State>
void expectRecord(YrkStatus (*initAlloc)(State**, T, T, uint32_t), YrkStatus (*generate)(T*, int, State*),
                  YrkStatus (*release)(State*), std::type_identity_t<T> a, std::type_identity_t<T> b, auto model)
{
    for (uint32_t seed : {0u, 0xDEADBEEF}) {
        State* state = nullptr;
        ASSERT_EQ(initAlloc(&state, a, b, seed), yrkStsOk);
        // The model is taken by value, so each seed starts from a fresh one.
        expectStream(generate, state, model(Model{seed}, a, b));
        release(state);
    }
    expectLifecycle(with(initAlloc, a, b, 1), generate, release);
}

template <class T>
void expectStateless(YrkStatus (*stateless)(T*, int, T, T, uint32_t*), std::type_identity_t<T> a,
                     std::type_identity_t<T> b, auto samples)
{
    uint32_t seed = 0;
    for (int len : lengths) {
        Model model{seed};
        // The model has copied the seed already, so it doesn't matter that the call changes it
        // while the arguments are evaluated.
        ASSERT_TRUE(identical(generated<T>(len, with(stateless, len, a, b, &seed)), samples(model, len, a, b)));
        // The samplers take the model by reference, which is why its x1 has moved on here.
        ASSERT_EQ(seed, model.x1);
    }
    T x;
    EXPECT_EQ(stateless(nullptr, 0, a, b, &seed), yrkStsNullPointer);
    EXPECT_EQ(stateless(&x, 0, a, b, nullptr), yrkStsNullPointer);
    EXPECT_EQ(stateless(&x, 0, a, b, &seed), yrkStsBadLength);
}

TEST(Random, UniformRecords)
{
    const auto model = [](Model m, auto low, auto high) { return m.uniform(streamLength, low, high); };
    // The lower limit exceeds the upper one on purpose.
    expectRecord(yrksRandUniformInitAlloc_8u, yrksRandUniform_8u, yrksRandUniformFree_8u, 255, 3, model);
    expectRecord(yrksRandUniformInitAlloc_16s, yrksRandUniform_16s, yrksRandUniformFree_16s, -32768, 32767, model);
    expectRecord(yrksRandUniformInitAlloc_32f, yrksRandUniform_32f, yrksRandUniformFree_32f, -0.1f, 77.7f, model);

    Room<YrksRandUniformState_16s> room(yrksRandUniformGetSize_16s, 56);
    EXPECT_EQ(yrksRandUniformInit_16s(nullptr, 100, 200, 5), yrkStsNullPointer);
    ASSERT_EQ(yrksRandUniformInit_16s(room.state(), 100, 200, 5), yrkStsOk);
    expectStream(yrksRandUniform_16s, room.state(), Model{5}.uniform<int16_t>(streamLength, 100, 200));
    int16_t x;
    // A record of uniform samples must be told from one of Gaussian samples, even behind a cast
    // pointer.
    EXPECT_EQ(yrksRandGauss_16s(&x, 1, (YrksRandGaussState_16s*)room.state()), yrkStsWrongState);
}

TEST(Random, GaussianRecords)
{
    const auto model = [](Model m, auto mean, auto stdDev) { return m.gauss(streamLength, mean, stdDev); };
    // The deviation is wide enough for samples to pass both ends of uint8_t, so clipping is tested
    // as well.
    expectRecord(yrksRandGaussInitAlloc_8u, yrksRandGauss_8u, yrksRandGaussFree_8u, 130, 150, model);
    expectRecord(yrksRandGaussInitAlloc_16s, yrksRandGauss_16s, yrksRandGaussFree_16s, -100, 30000, model);
    expectRecord(yrksRandGaussInitAlloc_32f, yrksRandGauss_32f, yrksRandGaussFree_32f, 0.3f, 1.7f, model);

    Room<YrksRandGaussState_16s> room(yrksRandGaussGetSize_16s, 64);
    EXPECT_EQ(yrksRandGaussInit_16s(nullptr, 7, -50, 5), yrkStsNullPointer);
    // A negative deviation is accepted and turns the signs around.
    ASSERT_EQ(yrksRandGaussInit_16s(room.state(), 7, -50, 5), yrkStsOk);
    expectStream(yrksRandGauss_16s, room.state(), Model{5}.gauss<int16_t>(streamLength, 7, -50));
}

TEST(Random, FromASeed)
{
    // Samples made in pairs are rounded in the current mode, while a single one left at the end is
    // not: of 7 samples, 6 are rounded.
    const auto uniform = [](Model& m, int len, auto low, auto high) { return m.uniform(len, low, high, len / 2 * 2); };
    expectStateless(yrksRandUniform_Direct_16s, -1000, 32767, uniform);
    expectStateless(yrksRandUniform_Direct_32f, 0.1f, 1e5f, uniform);
    expectStateless(yrksRandUniform_Direct_64f, 0.1, -3, uniform);
    const auto gauss = [](Model& m, int len, auto mean, auto stdDev) { return m.gauss(len, mean, stdDev); };
    expectStateless(yrksRandGauss_Direct_16s, 5, 20000, gauss);
    expectStateless(yrksRandGauss_Direct_32f, 0.1f, 3.3f, gauss);
    expectStateless(yrksRandGauss_Direct_64f, 0.1, 3.3, gauss);
}

// The largest gap between the share of the samples below a value and what the distribution has there. By chance it
// passes 2 / sqrt(n) less than one time in a thousand.
template <class T>
void expectDistribution(YrkStatus (*stateless)(T*, int, T, T, uint32_t*), T a, T b, auto shareBelow)
{
    const int len = 40000;
    uint32_t seed = 1;
    auto y = generated<T>(len, with(stateless, len, a, b, &seed));
    std::sort(y.begin(), y.end());
    std::vector<double> shares;
    // After sorting, the share at index i should be near i / len. The bound of 0.01 is 2 /
    // sqrt(40000), and with a fixed seed the outcome doesn't vary between runs.
    for (T x : y) shares.push_back(shareBelow(x));
    EXPECT_LT(largestError(shares, [=](int i) { return double(i) / len; }), 0.01) << a << " " << b;
}

template <class T>
void expectUniformAtAnyLimits(YrkStatus (*stateless)(T*, int, T, T, uint32_t*))
{
    // From -most to most the width itself overflows T, so a generator that forms high - low
    // directly would fail. The expected share halves its terms for the same reason.
    const T most = std::numeric_limits<T>::max();
    for (unsigned rounding : {toNearest, towardZero})
        for (T low : {-most, most / 2, T(0)}) {
            const Under under(rounding); // where an overflow is no infinity
            expectDistribution(stateless, low, most,
                               [=](double x) { return (x / 2 - low / 2.0) / (most / 2.0 - low / 2.0); });
        }
}

TEST(Random, HasItsDistribution)
{
    expectUniformAtAnyLimits(yrksRandUniform_Direct_32f);
    expectUniformAtAnyLimits(yrksRandUniform_Direct_64f);
    // The normal distribution with mean 3 and deviation 2: half of the samples lie below 3 and
    // about 0.841 below 5.
    expectDistribution(yrksRandGauss_Direct_64f, 3.0, 2.0,
                       [](double x) { return std::erfc((3 - x) / std::sqrt(8)) / 2; });
}

} // namespace
