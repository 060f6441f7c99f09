// Pre-emphasis and frequency demodulation.
#include "generate/generated.h"

namespace {

// Expects each element less val times the input before it, with 0 before the first. As the
// function works in place, it must keep the old input: 10, 10, 10 with 0.5 gives 10, 5, 5, whereas
// using the outputs would give 10, 5, 7.5.
template <class T>
void expectPreemphasis(YrkStatus (*preemphasize)(T*, int, float))
{
    for (unsigned control : {toNearest, down}) {
        for (float val : {0.5f, 0.97f, -1e30f}) {
            for (int len : lengths) {
                const auto x = noise<T>(len);
                Guarded<T> y(x, nextPlace());
                // Has to stay in scope until the function is called, so that it and the expected
                // values are computed under the same rounding.
                const Under mode(control);
                std::vector<T> expected;
                for (int n = 0; n < len; ++n) {
                    // By itself: within the difference clang negates a factor, and so rounds the other way.
                    const float product = val * (n > 0 ? x[n - 1] : 0);
                    expected.push_back(inCurrentMode<T>(x[n] - product));
                }
                ASSERT_EQ(preemphasize(y.data(), len, val), yrkStsOk);
                ASSERT_TRUE(y.intact());
                ASSERT_TRUE(identical(y.values(), expected));
            }
        }
    }
    T x;
    // With both arguments wrong, the pointer is reported before the length.
    EXPECT_EQ(preemphasize(nullptr, 0, 1), yrkStsNullPointer);
    EXPECT_EQ(preemphasize(&x, 0, 1), yrkStsBadLength);
}

TEST(Preemphasis, SubtractsTheInputBefore)
{
    expectPreemphasis(yrksPreemphasize_16s);
    expectPreemphasis(yrksPreemphasize_32f);
}

// The model: the angle from one number to the next, with pi as 32768. It is the angle of a + bi,
// the product of now and the conjugate of before.
int16_t phaseStep(Yrk16sc before, Yrk16sc now)
{
    // Needs 64 bits: with all parts -32768, a is 2^31.
    const int64_t a = int64_t(before.re) * now.re + before.im * now.im,
                  b = int64_t(before.re) * now.im - before.im * now.re;
    const bool swapped = std::abs(a) < std::abs(b);
    // The smaller over the larger keeps t within 0 to 1. If both are 0 the divisor is 1, and the
    // angle becomes 0.
    const float t = swapped ? float(std::abs(a)) / float(std::abs(b)) : float(std::abs(b)) / float(a ? std::abs(a) : 1);
    const float s = t * t, p = (((0.008561189f * s + 0.28050455f) * s + 1.120234f) * s + 1) * t;
    float angle = p / (((0.04901759f * s + 0.565031f) * s + 1.4535671f) * s + 1);
    // Undoes the exchange first, then mirrors for a negative a; the sign of b comes last.
    if (swapped) angle = 1.5707964f - angle;
    if (a < 0) angle = 3.1415927f - angle;
    const float v = 10430.378f * (b < 0 ? -angle : angle);
    // Guards the model itself: the approximation may be off by a hundredth of a unit at most.
    EXPECT_NEAR(v, std::atan2(b, a) * 32768 / pi, 0.01);
    return saturated<int16_t>(v < 0 ? v - 0.5f : v + 0.5f);
}

// In calls of all lengths, with the destination apart and in place of either source.
void expectDemodulated(const std::vector<Yrk16sc>& signal)
{
    // Carries the last number of a call over to the next, so the signal may be cut anywhere. It
    // starts as the first number, which therefore has no step of its own.
    Yrk16sc delay = signal[0];
    for (std::size_t first = 1, call = 0; first < signal.size(); ++call) {
        const int len = int(std::min<std::size_t>(lengths[call % lengths.size()], signal.size() - first));
        std::vector<int16_t> re, im, expected;
        for (const std::size_t end = first + len; first < end; ++first) {
            re.push_back(signal[first].re);
            im.push_back(signal[first].im);
            expected.push_back(phaseStep(signal[first - 1], signal[first]));
        }
        Guarded<int16_t> vectors[] = {{re, nextPlace()}, {im, nextPlace()}, {re, nextPlace()}};
        // The quotient shifts the choice whenever the lengths start over. If their count were a
        // multiple of 3, call % 3 alone would give a length the same destination each time.
        Guarded<int16_t>& dst = vectors[(call + call / lengths.size()) % 3];
        ASSERT_EQ(yrksDemodulateFM_CToR_16s(vectors[0].data(), vectors[1].data(), dst.data(), len, &delay), yrkStsOk);
        ASSERT_TRUE(dst.intact() && same(delay, signal[first - 1]));
        ASSERT_TRUE(identical(dst.values(), expected));
    }
}

TEST(Demodulation, GivesTheStepsInPhase)
{
    std::vector<Yrk16sc> points, signal;
    for (int16_t re : {-32768, -32767, -1000, -1, 0, 1, 1000, 32767}) {
        for (int16_t im : {-32768, -1000, -1, 0, 1, 707, 32767}) points.push_back({re, im});
    }
    for (Yrk16sc a : points) {
        // Puts each pair of points side by side, so each step from one point to another occurs,
        // including those from or to zero.
        for (Yrk16sc b : points) signal.insert(signal.end(), {a, b});
    }
    const auto parts = noise<int16_t>(200'000);
    for (std::size_t i = 0; i < parts.size(); i += 2) signal.push_back({parts[i], parts[i + 1]});
    expectDemodulated(signal);
}

TEST(Demodulation, KnownValuesAndChecks)
{
    const int16_t re[] = {0, 1000, -1000, 1000, -1000}, im[] = {1000, 0, 0, 0, -1};
    Yrk16sc delay{1000, 0};
    // A half turn is 32768 and saturates to 32767, in either direction, as b is 0. The last step
    // is just short of a negative half turn: -32768 + 10.4, rounded to -32758.
    EXPECT_EQ(generated<int16_t>(5, [&](int16_t* dst) { return yrksDemodulateFM_CToR_16s(re, im, dst, 5, &delay); }),
              (std::vector<int16_t>{16384, -16384, 32767, 32767, -32758}));
    int16_t y;
    EXPECT_EQ(yrksDemodulateFM_CToR_16s(nullptr, im, &y, 0, &delay), yrkStsNullPointer);
    EXPECT_EQ(yrksDemodulateFM_CToR_16s(re, nullptr, &y, 0, &delay), yrkStsNullPointer);
    EXPECT_EQ(yrksDemodulateFM_CToR_16s(re, im, nullptr, 0, &delay), yrkStsNullPointer);
    EXPECT_EQ(yrksDemodulateFM_CToR_16s(re, im, &y, 0, nullptr), yrkStsNullPointer);
    EXPECT_EQ(yrksDemodulateFM_CToR_16s(re, im, &y, 0, &delay), yrkStsBadLength);
    // The refused calls have left the last number of the successful one in place.
    EXPECT_TRUE(same(delay, {-1000, -1}));
}

} // namespace
