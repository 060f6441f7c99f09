// Triangle waves: bit for bit against models of their two methods, and against the wave itself.
#include "generated.h"

namespace {

// Checks triangle waves against the wave itself and against two ways to compute it: byIncrements()
// adds a step to the last sample and folds at the peaks, byPhases() works out each sample from a
// running phase. A period falls from magn to -magn while the phase is below a and rises for the
// remaining b, and a + b is 2 pi. model() chooses between the two by type and frequency and merges
// real and imaginary parts; the Q15 tests use the increments directly.
struct Wave {
    double magn, freq, asym;
    double a = pi + asym, b = pi - asym;

    double at(double phase) const
    {
        phase = std::fmod(phase, 2 * pi);
        // The quotient runs from 0 to 2 along the falling edge, so with asym 0 a phase of pi / 2
        // gives 0. If a is 0 the first branch is not taken and nothing is divided by it.
        return phase < a ? magn * (1 - (phase + phase) / a) : magn * ((phase - a) * 2 / b - 1);
    }

    std::vector<double> byIncrements(int len, double phase) const
    {
        // A sample advances the phase by 2 pi * freq, and an edge covers 2 * magn over a or b,
        // which gives these steps.
        const double k4 = magn * (4 * pi), down = (0 - freq * k4) / a, up = freq * k4 / b;
        double v = at(phase), step = phase < a ? down : up;
        std::vector<double> y;
        for (int n = 0; n < len; ++n) {
            y.push_back(v);
            v += step;
            if (step > 0 && v > magn) {
                // The overshoot past the peak continues on the falling edge, scaled by b / a. With
                // magn 1 and asym 0, a value of 1.4 becomes 2 - 1.4 = 0.6. The grouping of the
                // terms matters, because another one could change the last bits.
                const double c = (magn - -b / a * magn) + v * (-b / a);
                // Below -magn the whole falling edge fits into one step. The wave is then still
                // rising, one period further on, so a period's worth of rise is taken off and the
                // direction stays.
                if (c < -magn) v -= k4 / b;
                else v = c, step = down;
            } else if (step < 0 && v < -magn) {
                // The same at the lower peak, with the edges exchanged.
                const double c = (-a / b * magn - magn) + v * (-a / b);
                if (c > magn) v += k4 / a;
                else v = c, step = up;
            }
        }
        return y;
    }

    std::vector<double> byPhases(int len, double phase, double advance) const
    {
        std::vector<double> y;
        for (int n = 0; n < len; ++n, phase += advance) {
            // One subtraction is enough, since callers start below 4 pi and advance by less than 2
            // pi.
            if (phase > 2 * pi) phase -= 2 * pi;
            // At phase a both formulas give -magn, and at 2 pi the second returns to magn.
            y.push_back(phase <= a ? -2 * magn / a * phase + magn : 2 * magn / b * phase - magn * (2 * pi + a) / b);
        }
        return y;
    }
};

template <class T>
Parts<T> model(const Wave& wave, int len, double phase)
{
    const bool complex = partsOf<T> == 2;
    // The imaginary part starts in the middle of the rising edge, a + b / 2, so for phase 0 it
    // begins at 0 and rises, as a sine does beside a cosine.
    const double w = wave.freq * (2 * pi), imaginary = phase + (2 * pi + wave.a) / 2;
    std::vector<std::vector<double>> strands{wave.byIncrements(len, phase)};
    if (complex) strands.push_back(wave.byIncrements(len, std::fmod(imaginary, 2 * pi)));
    // From these frequencies on, doubles are computed from phases. A real wave is then split into
    // even and odd samples, both advancing by two samples at a time; a complex one keeps a strand
    // for each part.
    if (std::is_same_v<PartOf<T>, double> && wave.freq >= (complex ? 0.11 : 0.14)) {
        const double advance = complex ? w : 2 * w;
        strands = {wave.byPhases(len, phase, advance), wave.byPhases(len, complex ? imaginary : phase + w, advance)};
    }
    Parts<T> y(len * partsOf<T>);
    for (std::size_t i = 0; i < y.size(); ++i)
        y[i] = saturated<PartOf<T>>(strands[i % strands.size()][i / strands.size()]);
    return y;
}

template <class T, class Real>
void expectTriangle(YrkStatus (*triangle)(T*, int, PartOf<T>, Real, Real, Real*))
{
    const PartOf<T> magn = 32767;
    // The pairs 0.109 and 0.11, and 0.139 and 0.14, lie on either side of the switch between the
    // methods for complex and real doubles.
    for (Real freq : {0.0, 0.003, 0.109, 0.11, 0.139, 0.14, 0.497}) {
        for (Real asym : {0.0, 0.9, -3.0, 3.0}) {
            for (auto [len, start] : {std::pair<int, Real>{1, 0}, {2, 6}, {1001, 0}, {500, 4.1}}) {
                const Wave wave{double(magn), freq, asym};
                Real phase = start;
                const auto y =
                    generated<T>(len, [&, len = len](T* dst) { return triangle(dst, len, magn, freq, asym, &phase); });
                ASSERT_TRUE(identical(y, model<T>(wave, len, start))) << freq << " " << asym;
                const auto truth = [&, start = start](int i) {
                    return wave.at(start + 2 * pi * freq * (i / partsOf<T>)+i % partsOf<T> * (3 * pi + asym) / 2);
                };
                // Conversion to an integer may cut off almost 1, and near 32767 floats are about
                // 0.002 apart.
                ASSERT_LE(largestError(y, truth), isInteger<T> ? 1.001 : 2e-3);
                ASSERT_NEAR(std::remainder(double(phase) - start - 2 * pi * freq * len, 2 * pi), 0, 3e-7);
            }
        }
    }

    T x{};
    Real phase = -1;
    // The order of the checks is phase pointer, magnitude, frequency, asymmetry, phase,
    // destination and length, with later arguments left bad until their turn.
    EXPECT_EQ(triangle(nullptr, 0, 0, -1, 4, nullptr), yrkStsNullPointer);
    EXPECT_EQ(triangle(nullptr, 0, 0, -1, 4, &phase), yrkStsBadTriangleMagn);
    for (Real freq : {-0.1, 0.5}) EXPECT_EQ(triangle(nullptr, 0, 1, freq, 4, &phase), yrkStsBadTriangleFreq);
    // As a float, -pi is about -3.14159274 and lies just beyond the lower limit. The double -pi is
    // accepted, as the sawtooth test needs.
    for (Real asym : {Real(pi), Real(float(-pi))})
        EXPECT_EQ(triangle(nullptr, 0, 1, 0, asym, &phase), yrkStsBadTriangleAsym);
    EXPECT_EQ(triangle(nullptr, 0, 1, 0, 0, &phase), yrkStsBadTrianglePhase);
    EXPECT_EQ(triangle(nullptr, 0, 1, 0, 0, &(phase = 2 * pi)), yrkStsBadTrianglePhase);
    EXPECT_EQ(triangle(nullptr, 0, 1, 0.1, 0, &(phase = 1)), yrkStsNullPointer);
    EXPECT_EQ(triangle(&x, 0, 1, 0.1, 0, &phase), yrkStsBadLength);
    EXPECT_EQ(phase, 1);
    // Not a number passes the checks, and the call still has to succeed and stay inside its
    // guards.
    generated<T>(9, [&](T* dst) { return triangle(dst, 9, 1, NAN, NAN, &phase); });
}

TEST(Triangle, FollowsTheWave)
{
    expectTriangle(yrksTriangle_Direct_16s);
    expectTriangle(yrksTriangle_Direct_16sc);
    expectTriangle(yrksTriangle_Direct_32f);
    expectTriangle(yrksTriangle_Direct_32fc);
    expectTriangle(yrksTriangle_Direct_64f);
    expectTriangle(yrksTriangle_Direct_64fc);
}

TEST(Triangle, WithoutAFallingEdgeIsASawtooth)
{
    // Both models divide by a, which is 0 for this asymmetry, so the samples are compared with a
    // formula for the sawtooth.
    for (double freq : {0.0, 0.01234567, 0.31234567}) {
        double phase = 0;
        const auto y = generated<double>(
            999, [&](double* dst) { return yrksTriangle_Direct_64f(dst, 999, 1, freq, -pi, &phase); });
        EXPECT_LE(largestError(y, [&](int n) { return 2 * std::fmod(freq * n, 1) - 1; }), 1e-11) << freq;
    }
}

TEST(TriangleQ15, TruncatesStatelessAndRoundsAsAStream)
{
    for (auto [freq, asym] : {std::pair<int16_t, int>{77, 30000}, {16383, -102943}, {16000, 102943}}) {
        // The starting phase is just short of a period, so the wave is close to its upper peak and
        // folds within the first samples. The asymmetries of 102943 leave one of the edges almost
        // no width.
        const auto values = Wave{30001, freq / 32768.0, asym / 32768.0}.byIncrements(1000, 205886 / 32768.0);
        std::vector<int16_t> truncated, rounded;
        // The cast cuts towards zero: -2.7 is -2 from the stateless function but -3 from the
        // stream.
        for (double v : values) truncated.push_back(int16_t(v)), rounded.push_back(halfAway<int16_t>(v));
        const auto stateless = with(yrksTriangleQ15_Direct_16s, 1000, 30001, freq, 205886, asym);
        EXPECT_TRUE(identical(generated<int16_t>(1000, stateless), truncated));

        Room<YrksTriangleState_16s> room(yrksTriangleGetStateSizeQ15_16s, 136);
        ASSERT_EQ(yrksTriangleInitQ15_16s(room.state(), 30001, freq, 205886, asym), yrkStsOk);
        // As the stream below shows, the record in the test's own memory can still be used after
        // this.
        EXPECT_EQ(yrksTriangleFree(room.state()), yrkStsOk);
        EXPECT_TRUE(identical(streamed(yrksTriangleQ15_16s, room.state(), {1, 1, 2, 333, 663}), rounded));
    }
}

TEST(TriangleQ15, ChecksItsArguments)
{
    // The rows mend one argument after another. Here the phase is judged before the asymmetry, the
    // reverse of the functions with floating-point parameters.
    const struct {
        int16_t magn, freq;
        int phase, asym;
        YrkStatus status;
    } cases[] = {{0, -1, -1, 102944, yrkStsBadTriangleMagn},     {1, -1, -1, 102944, yrkStsBadTriangleFreq},
                 {1, 16384, -1, 102944, yrkStsBadTriangleFreq},  {1, 0, -1, 102944, yrkStsBadTrianglePhase},
                 {1, 0, 205887, 102944, yrkStsBadTrianglePhase}, {1, 0, 0, 102944, yrkStsBadTriangleAsym},
                 {1, 0, 0, -102944, yrkStsBadTriangleAsym}};
    Room<YrksTriangleState_16s> room(yrksTriangleGetStateSizeQ15_16s, 136);
    YrksTriangleState_16s* state = nullptr;
    int16_t x;
    for (const auto& c : cases) {
        EXPECT_EQ(yrksTriangleInitQ15_16s(room.state(), c.magn, c.freq, c.phase, c.asym), c.status);
        EXPECT_EQ(yrksTriangleInitAllocQ15_16s(&state, c.magn, c.freq, c.phase, c.asym), c.status);
        EXPECT_EQ(yrksTriangleQ15_Direct_16s(&x, 1, c.magn, c.freq, c.phase, c.asym), c.status);
    }
    // Null pointers and a length of 0 are reported ahead of the magn of 0 that these calls also
    // pass.
    EXPECT_EQ(yrksTriangleInitQ15_16s(nullptr, 0, 0, 0, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksTriangleQ15_Direct_16s(nullptr, 0, 0, 0, 0, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksTriangleQ15_Direct_16s(&x, 0, 0, 0, 0, 0), yrkStsBadLength);
    expectLifecycle([](auto p) { return yrksTriangleInitAllocQ15_16s(p, 1, 2, 3, 4); }, yrksTriangleQ15_16s,
                    yrksTriangleFree);
}

} // namespace
