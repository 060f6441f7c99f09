// Tones: bit for bit against models of their recurrences, and against the cosine for what those may drift.
#include "generated.h"

namespace {

// Compares tones with models that repeat the library's arithmetic, and with the cosine where
// repeated steps could drift. Functions with a floating-point phase go through expectTone(), which
// picks accurateModel() or fastModel() by the hint and checks the phase that is handed back for
// the next call. The Q15 functions are compared with exactTone(), which computes each sample from
// its position, so a stream must give the same samples however it is divided.
template <class T, class Real>
using Tone = YrkStatus (*)(T*, int, PartOf<T>, Real, Real*, YrkAccuracyHint);

template <class T>
Parts<T> accurateModel(int len, double magn, double w, double phase)
{
    // From a = 2 cos(w) follows b = 2 cos(2w), the factor for steps of two samples.
    const double a = 2 * std::cos(w), b = a * a - 2;
    std::vector<double> y(len * partsOf<T>);
    for (int i = 0; i < int(y.size()); ++i) {
        const int n = i / partsOf<T>;
        // Complex samples lie interleaved, with the cosine in the even parts and the sine in the
        // odd ones.
        if (n < 2) y[i] = magn * (i % partsOf<T> ? std::sin(phase + n * w) : std::cos(phase + n * w));
        else if (partsOf<T> == 2 || n < 4) y[i] = a * y[i - partsOf<T>] - y[i - 2 * partsOf<T>];
        else y[i] = b * y[i - 2] - y[i - 4];
    }
    Parts<T> samples;
    // Conversion comes after the recurrence, so its rounding doesn't feed back into later samples.
    for (double v : y) samples.push_back(saturated<PartOf<T>>(v));
    return samples;
}

template <class T, class Real>
Parts<T> fastModel(int len, double magn, double w, double phase)
{
    // The number k is how many samples fit into a group of lanes: 8 for real and 4 for complex
    // tones in single precision, 4 and 2 in double.
    const int block = sizeof(Real) == 8 ? 2048 : 1024, lanes = sizeof(Real) == 8 ? 4 : 8, k = lanes / partsOf<T>;
    // Doubling the angle maps a factor f to f * f - 2. So t - 2 belongs to 2w, fourfold to 4w and
    // its own double to 8w, whichever matches k.
    const double a = 2 * std::cos(w), t = a * a, fourfold = t * (t - 4) + 2;
    const Real factor = k == 2 ? t - 2 : k == 4 ? fourfold : fourfold * fourfold - 2;
    std::vector<double> y(len * partsOf<T>);
    Parts<T> samples;
    for (int i = 0; i < int(y.size()); ++i) {
        const int n = i / partsOf<T>;
        // A block starts again from sine and cosine, which bounds the drift to the length of a
        // block.
        if (n % block < 2) y[i] = magn * (i % partsOf<T> ? std::sin(n * w + phase) : std::cos(n * w + phase));
        else if (n % block < 2 * k) y[i] = a * y[i - partsOf<T>] - y[i - 2 * partsOf<T>];
        else y[i] = factor * Real(y[i - lanes]) - Real(y[i - 2 * lanes]);
        // The first two groups of a block are converted by saturated(), the rest in the current
        // rounding mode.
        samples.push_back(n % block < 2 * k ? saturated<PartOf<T>>(y[i]) : inCurrentMode<PartOf<T>>(y[i]));
    }
    return samples;
}

template <class T, class Real>
void expectTone(Tone<T, Real> tone)
{
    const PartOf<T> magn = 32767;
    const Real start = 0.7;
    const auto run = [&](int len, Real freq, YrkAccuracyHint hint, Place place = nextPlace()) {
        Real phase = start;
        const auto y = generated<T>(
            len, [&](T* dst) { return tone(dst, len, magn, freq, &phase, hint); }, place);
        // The remainder is the distance to the nearest whole turn, so a phase just above 0 and one
        // just below 2 pi both count as close.
        EXPECT_NEAR(std::remainder(double(phase) - start - 2 * pi * freq * len, 2 * pi), 0,
                    sizeof phase == 4 ? 3e-7 : 1e-9);
        EXPECT_TRUE(phase >= 0 && phase < 2 * pi);
        return y;
    };
    for (Real freq : {0.0, 0.0624, 0.4871 * partsOf<T>}) {
        std::vector<int> all = lengths;
        // These lengths end at or just past the start of a block, or of its steps by groups: 7 *
        // 1024 + 16 leaves exactly two groups of eight samples, 2048 + 17 one sample more.
        all.insert(all.end(), {1024, 1025, 2048 + 17, 7 * 2048 + 9, 7 * 1024 + 16, 65536});
        for (int len : all) {
            const double w = freq * (2 * pi);
            // Even lengths pass the hint 0 and odd ones 2, and both have to give the accurate
            // tone.
            ASSERT_TRUE(identical(run(len, freq, len % 2 * 2), accurateModel<T>(len, magn, w, start)));
            ASSERT_TRUE(identical(run(len, freq, yrkHintFast), fastModel<T, Real>(len, magn, w, start)));
        }
    }

    // Past the cache, and long enough to drift where there are few cycles.
    const int len = (4 << 20) / sizeof(T) + 3003;
    const Real slow = 1e-6;
    const double w = slow * (2 * pi);
    EXPECT_TRUE(identical(run(len, slow, yrkHintFast, {false, 16}), fastModel<T, Real>(len, magn, w, start)));
    // Taking pi / 2 off the angle turns the cosine into the sine for imaginary parts.
    const auto truth = [&](int i) { return magn * std::cos(w * (i / partsOf<T>)+start - i % partsOf<T> * pi / 2); };
    // Allows for the conversion alone: up to 1 for integers, and half the spacing of floats near
    // 32767, about 0.00098. The term added below is for drift.
    const double conversion = isInteger<T> ? 1 : sizeof(Real) == 4 ? 1e-3 : 0;
    EXPECT_LE(largestError(run(len, slow, yrkHintAccurate, {false, 16}), truth), conversion + 1e-9 * magn);

    T x{};
    Real phase = -1;
    // Later arguments stay bad as earlier ones are mended, so the statuses fix the order of the
    // checks: phase pointer, magnitude, frequency, phase, destination, length.
    EXPECT_EQ(tone(nullptr, 0, 0, -1, nullptr, 0), yrkStsNullPointer);
    EXPECT_EQ(tone(nullptr, 0, 0, -1, &phase, 0), yrkStsBadToneMagn);
    EXPECT_EQ(tone(nullptr, 0, 1, -0.1, &phase, 0), yrkStsBadToneFreq);
    EXPECT_EQ(tone(nullptr, 0, 1, 0.5 * partsOf<T>, &phase, 0), yrkStsBadToneFreq);
    EXPECT_EQ(tone(nullptr, 0, 1, 0.1, &phase, 0), yrkStsBadTonePhase);
    EXPECT_EQ(tone(nullptr, 0, 1, 0.1, &(phase = 2 * pi), 0), yrkStsBadTonePhase);
    EXPECT_EQ(tone(nullptr, 0, 1, 0.1, &(phase = 1), 0), yrkStsNullPointer);
    EXPECT_EQ(tone(&x, 0, 1, 0.1, &phase, 0), yrkStsBadLength);
    // Calls that fail leave the phase as it was.
    EXPECT_EQ(phase, 1);
    for (int hint : {0, 1}) generated<T>(50, [&](T* dst) { return tone(dst, 50, 1, NAN, &phase, hint); });
}

TEST(Tone, FollowsItsRecurrences)
{
    expectTone(yrksTone_Direct_16s);
    expectTone(yrksTone_Direct_16sc);
    expectTone(yrksTone_Direct_32f);
    expectTone(yrksTone_Direct_32fc);
    expectTone(yrksTone_Direct_64f);
    expectTone(yrksTone_Direct_64fc);
}

TEST(Tone, HandsBackZeroForAPhaseThatRoundsToAPeriod)
{
    // The new phase, about 6.28318529, is still below 2 pi, but the nearest float is 6.28318548,
    // which the next call would refuse. So 0 has to come back.
    float x, phase = std::nextafter(float(2 * pi), 0.f);
    ASSERT_EQ(yrksTone_Direct_32f(&x, 1, 1, 4.5e-8f, &phase, yrkHintDefault), yrkStsOk);
    EXPECT_EQ(phase, 0);
}

std::vector<int16_t> exactTone(int len, int magn, int freq, int phase, int64_t first = 0)
{
    std::vector<int16_t> y;
    for (int64_t n = first; n < first + len; ++n) {
        // The frequency is a whole number of 1 / 32768 cycles, so the tone repeats after 32768
        // samples and the reduction is exact.
        const double turned = double(n < 1 << 24 ? n : n % 32768); // far on the angles would be coarse
        const double v = magn * std::cos(phase / 32768.0 + freq / 32768.0 * (2 * pi) * turned);
        y.push_back(int16_t(v < 0 ? v - 0.5 : v + 0.5));
    }
    return y;
}

TEST(ToneQ15, IsTheRoundedCosine)
{
    const struct {
        int16_t magn, freq;
        // A frequency of 5461 is just under a sixth of a cycle, so with a magn of 1 some samples
        // lie close to a half, where rounding is most delicate.
        int phase;
    } cases[] = {{32767, 1, 0}, {32767, 16383, 205886}, {1, 5461, 0}, {12345, 4096, 17}, {100, 0, 99999}};
    for (const auto& c : cases) {
        for (int len : {1, 15, 16, 23, 64, 71, 129, 40000}) {
            const auto stateless = [&](int16_t* dst) {
                return yrksToneQ15_Direct_16s(dst, len, c.magn, c.freq, c.phase);
            };
            ASSERT_TRUE(identical(generated<int16_t>(len, stateless), exactTone(len, c.magn, c.freq, c.phase)));
        }
        Room<YrksToneState_16s> room(yrksToneGetStateSizeQ15_16s, 48);
        ASSERT_EQ(yrksToneInitQ15_16s(room.state(), c.magn, c.freq, c.phase), yrkStsOk);
        // The record lies in memory of the test, and the stream below shows that it still works
        // from sample 0 after this call.
        EXPECT_EQ(yrksToneFree(room.state()), yrkStsOk);
        EXPECT_TRUE(
            identical(streamed(yrksToneQ15_16s, room.state(), {5, 7, 300}), exactTone(312, c.magn, c.freq, c.phase)));
    }
}

TEST(ToneQ15, IsTheSameHoweverFarItGoesAndHoweverItIsDivided)
{
    Room<YrksToneState_16s> room(yrksToneGetStateSizeQ15_16s, 48);
    ASSERT_EQ(yrksToneInitQ15_16s(room.state(), 32767, 16383, 99), yrkStsOk);
    streamed(yrksToneQ15_16s, room.state(), {1});
    for (const int32_t counter : {(1 << 24) - 5000, INT32_MAX - 5000}) {
        // Overwrites the counter inside the record, so the stream goes on as if that many samples
        // had been taken. The first call of 6001 then crosses 2^24 or the largest int32_t, and the
        // model counts on in 64 bits.
        std::memcpy(room.data() + 32, &counter, 4);
        EXPECT_TRUE(identical(streamed(yrksToneQ15_16s, room.state(), {6001, 40000, 40000}),
                              exactTone(86001, 32767, 16383, 99, counter)));
    }
}

TEST(ToneQ15, ChecksItsArguments)
{
    const struct {
        int16_t magn, freq;
        int phase;
        YrkStatus status;
    } cases[] = {{0, -1, -1, yrkStsBadToneMagn},
                 {1, -1, -1, yrkStsBadToneFreq},
                 {1, 16384, -1, yrkStsBadToneFreq},
                 {1, 0, -1, yrkStsBadTonePhase},
                 {1, 0, 205887, yrkStsBadTonePhase}};
    Room<YrksToneState_16s> room(yrksToneGetStateSizeQ15_16s, 48);
    YrksToneState_16s* state = nullptr;
    int16_t x;
    for (const auto& c : cases) {
        EXPECT_EQ(yrksToneInitQ15_16s(room.state(), c.magn, c.freq, c.phase), c.status);
        EXPECT_EQ(yrksToneInitAllocQ15_16s(&state, c.magn, c.freq, c.phase), c.status);
        EXPECT_EQ(yrksToneQ15_Direct_16s(&x, 1, c.magn, c.freq, c.phase), c.status);
    }
    // Pointers come before the values, and so does the length below, whereas the tones with a
    // floating-point phase look at it last.
    EXPECT_EQ(yrksToneInitQ15_16s(nullptr, 0, 0, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksToneQ15_Direct_16s(nullptr, 0, 0, 0, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksToneQ15_Direct_16s(&x, 0, 0, 0, 0), yrkStsBadLength);
    expectLifecycle([](auto p) { return yrksToneInitAllocQ15_16s(p, 1, 2, 3); }, yrksToneQ15_16s, yrksToneFree);
}

} // namespace
