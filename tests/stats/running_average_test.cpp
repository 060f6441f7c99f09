// Running averages.
#include "reduction.h"

namespace {

using Update = YrkStatus (*)(const int16_t*, int, int32_t*, int, int16_t, YrkAccuracyHint);

// Runs one update on a guarded copy of the state and returns the new state. Input and state lie at
// the same offset but at opposite ends of their guarded memory, so one argument varies the
// alignment of both.
int32_t updated(Update update, int32_t state, const Vector<int16_t>& x, int offset, int shift, int alpha, int hint)
{
    Guarded<int32_t> guarded(Vector<int32_t>{state}, {true, offset});
    EXPECT_EQ(update(Guarded<int16_t>(x, {false, offset}).data(), x.size(), guarded.data(), shift, alpha, hint),
              yrkStsOk);
    EXPECT_TRUE(guarded.intact());
    return guarded.values()[0];
}

// Most weights carry any state off to its limits. This one stays within them: each input is the one that brings it back
// to near zero, as far as an input can.
TEST(RunningAverage, FollowsTheRecurrence)
{
    std::mt19937 random;
    for (int len : lengths) {
        for (int alpha : {-300, -180, -7, -6, -2, -1, 0, 1, 2, 3, 8, 9, 181, 182}) {
            for (int hint : {yrkHintDefault, yrkHintFast}) {
                // Only while all terms are exact does the order not matter.
                const double growth = std::pow(std::abs(alpha) + 1, std::min(len, 8));
                // Bounds the terms by the growth over one block, of at most eight samples, against
                // the 24 bits of float or the 53 of double. Weight 8 over eight samples gives 9^8
                // * 1000, about 4.3e10: skipped for the fast hint, kept for the default.
                if (growth * 1000 > (hint == yrkHintFast ? 0x1p24 : 0x1p53)) continue;
                const int64_t start = random() % 9;
                int64_t linear = start, power = start;
                Vector<int16_t> x(len), roots(len);
                for (int i = 0; i < len; ++i) {
                    // Solves alpha * linear + (1 - alpha) * u = 0 for u: weight 3 and state 4 give
                    // u = 6, and 12 - 2 * 6 = 0. Rounding u leaves a state of at most |alpha - 1|
                    // / 2. Weights of -1, 0 and 1 do not magnify the state, so any small input
                    // will do.
                    const int u =
                        std::abs(alpha) > 1 ? std::lround(alpha * linear / (alpha - 1.0)) : random() % 99 - 50;
                    // The shift by 2 must drop the random low bits again and give back u, for
                    // negative samples too: 4 * -1 + 3 = -1, and -1 >> 2 = -1.
                    x[i] = 4 * u + random() % 4;
                    linear = alpha * linear + (1 - alpha) * u;
                    roots[i] = random() % 15 - 7;
                    // The power form has no such steering, so its state stops being followed at
                    // 2^40, long before int64_t could overflow. Such cases are skipped below.
                    if (std::abs(power) < 1ll << 40) power = alpha * power + (1 - alpha) * (roots[i] * roots[i] >> 1);
                }
                SCOPED_TRACE(testing::Message() << len << " samples, weight " << alpha << ", hint " << hint);
                const int offset = random() % 16;
                ASSERT_EQ(updated(yrksUpdateLinear_16s32s_I, start, x, offset, 2, alpha, hint), linear);
                if (std::abs(power) >= 1 << 23) continue;
                ASSERT_EQ(updated(yrksUpdatePower_16s32s_I, start, roots, offset, 1, alpha, hint), power);
            }
        }
    }
}

// One block of each routine, with every rounding spelt out. b is the second part of the state of the double power form.
template <class T>
T block(bool linear, T y, T& b, int alpha, const int* u, int n)
{
    // Powers are rounded to T once, from long double. p joins two samples exactly in int before
    // its one rounding, whereas t is rounded after every multiplication.
    const auto a = [=](int k) { return T(std::pow((long double)alpha, k)); };
    const auto p = [=](int k) { return T(alpha * (1 - alpha) * u[2 * k] + (1 - alpha) * u[2 * k + 1]); };
    const auto t = [=](int i) { return a(n - 1 - i) * T(1 - alpha) * T(u[i]); };
    const bool single = sizeof(T) == 4;
    if (n == 1) return y * a(1) + t(0);
    if (linear && n == 2) return y * a(2) + p(0);
    // Float multiplies the state by the fourth power at once, double twice by the square, which
    // may round differently.
    if (linear && n == 4) return ((single ? y * a(4) : y * a(2) * a(2)) + p(0) * a(2)) + p(1);
    if (linear) return (y * a(8) + (p(0) * a(6) + p(2) * a(2))) + (p(1) * a(4) + p(3));
    if (single && n == 2) return (y * a(2) + t(0)) + t(1);
    if (single && n == 4) return (y * a(4) + (t(0) + t(2))) + (t(1) + t(3));
    if (single) return (y * a(8) + ((t(0) + t(4)) + (t(2) + t(6)))) + ((t(1) + t(5)) + (t(3) + t(7)));
    // In double, blocks of two and four add the terms of odd samples to b and those of even
    // samples to y. The caller has already multiplied b by the weight's power, and adds the two
    // parts at the end.
    if (n == 2) return b += t(1), y * a(2) + t(0);
    if (n == 4) return b += t(1) + t(3), y * a(4) + (t(0) + t(2));
    return ((t(1) + t(3)) + (t(5) + t(7))) + ((y * a(8) + (t(0) + t(2))) + (t(4) + t(6)));
}

// A state equal to a constant input would stay for ever: all that moves it is rounding, which the weight magnifies.
template <class T>
void expectRoundings(bool linear, int alpha)
{
    for (int len = 1; len < 20; ++len) {
        for (int offset = 0; offset < 16; ++offset) {
            Vector<int16_t> x(len, randomVector<int16_t>(1)[0]);
            // Weight -1 magnifies nothing, so a constant input would show no rounding; varied
            // samples take its place.
            if (alpha == -1) x = randomVector<int16_t>(len);
            Vector<int> u;
            for (int sample : x) u.push_back(linear ? sample : sample * sample);
            T y = u[0], b = 0;
            bool head = true;
            for (int i = 0, n; i < len; i += n) {
                // Single samples until the address reaches a multiple of 16 bytes, not counting an
                // odd byte: three from offset 10, two from 13. Once false, head stays false.
                head &= ((offset + 2 * i) & 14) != 0;
                // The largest power of two that still fits, up to 8: 15 samples go as 8, 4, 2 and
                // 1.
                n = head ? 1 : std::bit_floor(unsigned(std::min(len - i, 8)));
                // Must come before block(), which adds terms that already carry their own weights.
                b *= std::pow(alpha, n);
                y = block(linear, y, b, alpha, &u[i], n);
            }
            // 2147483520 is the largest float below 2^31; INT32_MAX itself has no float.
            const double expected =
                std::nearbyint(std::clamp<double>(b + y, INT32_MIN, sizeof(T) == 4 ? 2147483520 : INT32_MAX));
            const Update update = linear ? yrksUpdateLinear_16s32s_I : yrksUpdatePower_16s32s_I;
            ASSERT_EQ(updated(update, u[0], x, offset, 0, alpha, sizeof(T) == 4), expected)
                << len << " at " << offset << ", weight " << alpha;
        }
    }
}

TEST(RunningAverage, RoundsBlockByBlock)
{
    for (bool linear : {true, false}) {
        for (int alpha : {-6, -3, -1, 3, 5, 7}) expectRoundings<float>(linear, alpha);
        for (int alpha : {-37, -11, 13, 51, 91}) expectRoundings<double>(linear, alpha);
    }
}

// Beyond -180 and 181 blocks of four begin with the first sample at any address. Again only rounding moves the state.
TEST(RunningAverage, RoundsLargeWeightsInBlocksOfFour)
{
    for (int alpha : {-32767, -20011, -1001, -181, 182, 701, 5001, 15013, 30001}) {
        const double a = alpha, a2 = a * a, c0 = 1 - a, c1 = c0 * a, c2 = a * c1, c3 = a * c2;
        for (int len = 1; len < 9; ++len) {
            for (int16_t u : randomVector<int16_t>(16)) {
                double y = u;
                // The terms are added in the order 3, 0, 2, 1, and another order could round
                // differently. A length of 7 takes this step once, then the pair, then the single
                // sample.
                for (int i = 0; i < len / 4; ++i) y = (((y * (a2 * a2) + c3 * u) + c0 * u) + c2 * u) + c1 * u;
                if (len & 2) y = (y * a2 + c1 * u) + c0 * u;
                if (len & 1) y = c0 * u + a * y;
                // The hint varies with the length but must not matter for these weights. The
                // expected value needs no rounding, as whole weights and samples leave y whole.
                ASSERT_EQ(updated(yrksUpdateLinear_16s32s_I, u, Vector<int16_t>(len, u), u & 15, 0, alpha, len % 3),
                          std::clamp<double>(y, INT32_MIN, INT32_MAX))
                    << len << " times " << u << ", weight " << alpha;
            }
        }
    }
}

TEST(RunningAverage, EndsAtTheLimitsOfItsRoutine)
{
    const Update linear = yrksUpdateLinear_16s32s_I, power = yrksUpdatePower_16s32s_I;
    const Vector<int16_t> silence(40);
    // With silent input the state is just multiplied by the weight 40 times. The limit it ends at
    // tells the precision: 2147483520 for float, INT32_MAX for double. For the linear form the
    // fast hint gives float at weight 8, but double from 9.
    EXPECT_EQ(updated(linear, 1, silence, 0, 0, 8, yrkHintFast), 2147483520);
    EXPECT_EQ(updated(power, 1, silence, 0, 0, 300, yrkHintFast), 2147483520);
    for (int alpha : {9, 182}) {
        EXPECT_EQ(updated(linear, 1, silence, 0, 0, alpha, yrkHintFast), INT32_MAX);
        EXPECT_EQ(updated(linear, -1, silence, 0, 0, alpha, yrkHintFast), INT32_MIN);
    }
    // An infinite state keeps its sign, or changes it with every sample.
    EXPECT_EQ(updated(linear, 1, Vector<int16_t>(200), 0, 0, -32768, yrkHintDefault), INT32_MAX);
    EXPECT_EQ(updated(linear, 1, Vector<int16_t>(201), 0, 0, -32768, yrkHintDefault), INT32_MIN);
    // The state and the terms overflow to opposite infinities.
    EXPECT_EQ(updated(power, 1 << 30, Vector<int16_t>(8, 30000), 0, 0, 30000, yrkHintFast), 2147483520);

    // With weight 0 the new state is the shifted sample itself: -32768 >> 20 is -1, and a negative
    // shift counts as none. In the power form 2^30 >> 40 is 0, which leaves 3 * 5 = 15.
    EXPECT_EQ(updated(linear, 0, {-32768}, 0, 20, 0, yrkHintDefault), -1);
    EXPECT_EQ(updated(linear, 0, {77}, 0, -3, 0, yrkHintDefault), 77);
    EXPECT_EQ(updated(power, 5, {-32768}, 0, 40, 3, yrkHintDefault), 15);
    // The reference can stay empty, as expectRefusals does not call it. The state stands in the
    // place of the result and must come through each refusal unchanged.
    for (Update update : {linear, power}) Reduction<int32_t, int16_t>{with(update, 0, 2, 0), {}}.expectRefusals(1);
}

} // namespace
