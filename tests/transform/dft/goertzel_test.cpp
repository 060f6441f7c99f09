// The transforms at single frequencies.
#include <climits>

#include "dft_records.h"
#include "support/control.h"
#include "support/samples.h"

namespace {

using Bin = std::complex<Exact>;

// Real samples from the first tinted one on carry an imaginary part.
template <class T>
Bin definition(const std::vector<T>& x, int len, Exact freq, int firstTinted)
{
    // More entries than len mean interleaved complex samples, otherwise real ones. For doubles the
    // phase counts from the end, so the last sample turns by n - len = -1 step: with freq 0.25 and
    // len 1 the bin is the sample times i, where floats and 16-bit integers give the sample
    // itself.
    Bin sum;
    for (int n = 0; n < len; ++n) {
        const Bin z = int(x.size()) > len ? Bin(x[2 * n], x[2 * n + 1]) : Bin(x[n], n >= firstTinted ? 1.0e-7f : 0);
        sum += z * std::polar(1.0L, -2 * M_PIl * freq * (sizeof(T) == 8 ? n - len : n));
    }
    return sum;
}

// Makes one call on guarded arrays and returns the parts of its bins. The length follows from the
// types: 10 floats passed to a function of Yrk32fc count as 5 points. A bad status is recorded but
// doesn't stop the call chain, so values come back even then.
template <class T, class S, class D, class... Arguments>
std::vector<PartOf<D>> binsOf(YrkStatus (*goertzel)(const S*, int, D*, Arguments...), const std::vector<T>& x, int bins,
                              auto... arguments)
{
    Guarded<T> src(x, places());
    Guarded<PartOf<D>> dst(2 * bins, places());
    EXPECT_EQ(goertzel((S*)src.data(), int(x.size() * sizeof(T) / sizeof(S)), (D*)dst.data(), arguments...), yrkStsOk);
    EXPECT_TRUE(dst.intact());
    return dst.values();
}

// Holds one against definition and two against one; parts is 1 for real samples and 2 for complex
// ones.
template <class T>
void checkFloats(auto one, auto two, int parts)
{
    std::vector<int> all = lengths;
    all.insert(all.end(), {128, 129, 205, 4096});
    for (int len : all) {
        const std::vector<T> x = randomValues<T>(parts * len);
        for (T freq : {T(0), T(0.001), T(0.1), T(0.25), T(0.5), T(0.77), std::nextafter(T(1), T(0))}) {
            const auto bin = binsOf(one, x, 1, freq), other = binsOf(one, x, 1, T(0.3));
            // For floats an odd length leaves the first sample without the tint, and an even
            // length tints them all. Passing len, as for doubles, tints none. Complex samples
            // ignore this argument.
            const Exact error =
                std::abs(Bin(bin[0], bin[1]) - definition(x, len, freq, sizeof(T) == 4 ? len % 2 : len));
            // The bound grows faster than the square root of the length: at 4096 points this
            // factor is 66 for floats and 582 for doubles.
            const double growth = sizeof(T) == 4 ? 2 + len / 64. : 6 + std::min(len, 32) * 2 + len / 8.;
            EXPECT_LE(error, std::numeric_limits<T>::epsilon() * std::sqrt(len) * growth) << len << " at " << freq;
            // Two frequencies in one call must give the same numbers as two single calls, so there
            // is no tolerance here.
            Guarded<T> both({freq, T(0.3)}, places());
            EXPECT_EQ(binsOf(two, x, 2, both.data()), (std::vector{bin[0], bin[1], other[0], other[1]}));
        }
    }
}

TEST(Goertzel, FloatsFollowTheDefinitionOfTheirPrecision)
{
    checkFloats<float>(yrksGoertz_32f, yrksGoertzTwo_32f, 1);
    checkFloats<float>(yrksGoertz_32fc, yrksGoertzTwo_32fc, 2);
    checkFloats<double>(yrksGoertz_64f, yrksGoertzTwo_64f, 1);
    checkFloats<double>(yrksGoertz_64fc, yrksGoertzTwo_64fc, 2);
}

TEST(Goertzel, OneFloatComesBackAsItIs)
{
    // The first sample isn't turned at any frequency, and with len % 2 = 1 it has no tint either,
    // so the imaginary part must be zero.
    EXPECT_EQ(binsOf(yrksGoertz_32f, std::vector{0.1f}, 1, 0.37f), (std::vector{0.1f, 0.f}));
    EXPECT_EQ(binsOf(yrksGoertz_32fc, std::vector{0.1f, -3e30f}, 1, 0.37f), (std::vector{0.1f, -3e30f}));
}

TEST(Goertzel, ALongToneStaysWithinItsBound)
{
    constexpr int len = 1000000;
    constexpr float freq = 0.123f;
    std::vector<float> x;
    // The tone turns against the transform, so each term is close to 1 and the bin close to len +
    // 0i. The bound allows a distance of 1000 in a million.
    for (int n = 0; n < len; ++n)
        x.insert(x.end(), {float(std::cos(2 * M_PI * freq * n)), float(std::sin(2 * M_PI * freq * n))});
    const auto bin = binsOf(yrksGoertz_32fc, x, 1, freq);
    EXPECT_LE(std::hypot(bin[0] - len, bin[1]), 0.001 * len);
}

TEST(Goertzel, SilenceShowsTheImaginaryPartOfRealSamples)
{
    for (int len : {1, 2, 3, 4, 5, 6, 7, 70, 203}) {
        for (float freq : {0.f, 0.01f, 0.4f}) {
            const std::vector<float> zeros(len);
            const auto bin = binsOf(yrksGoertz_32f, zeros, 1, freq);
            EXPECT_LE(std::abs(Bin(bin[0], bin[1]) - definition(zeros, len, freq, len % 2)), 1e-11) << len;
            // The factor -30 multiplies by 2^30, which makes each tinted sample worth about 107.
            // Here the first len % 4 samples stay plain: of 7 samples 4 count, about 429 at
            // frequency 0. Rounding both parts can be off by 0.707 together, hence 0.72.
            const auto shown = binsOf(yrksGoertz_16s_Sfs, std::vector<int16_t>(len), 1, freq, -30);
            EXPECT_LE(std::abs(Bin(shown[0], shown[1]) - definition(zeros, len, freq, len % 4) * 0x1p30L), 0.72) << len;
        }
    }
}

// They would take many times as long as others.
TEST(Goertzel, PeriodicSignalsMakeNoDenormalProducts)
{
    constexpr unsigned denormals = 0x12; // taken or made
    std::vector<float> constant(4096, 1.f), tone;
    for (int n = 0; n < 4096; ++n) tone.push_back(float(std::cos(M_PI / 4 * n)));
    for (const auto& x : {constant, tone})
        for (int k = 0; k < 64; ++k) {
            Yrk32fc bin;
            const float freq = float(k) / 64;
            // The exception flags in MXCSR stay set once raised, so each frequency has to start
            // afresh, or one hit would fail the later ones too.
            const Under clearFlags(toNearest);
            yrksGoertz_32f(x.data(), 4096, &bin, freq);
            yrksGoertz_32fc((const Yrk32fc*)x.data(), 2048, &bin, freq);
            EXPECT_EQ(_mm_getcsr() & denormals, 0) << k;
        }
}

TEST(Goertzel, IntegersAreScaledRoundedAndSaturated)
{
    using Integers = std::vector<int16_t>;
    // Dividing these by 32768 is exact in float, so the Q15 functions and the float ones get the
    // same frequency and must agree exactly.
    const int16_t q[] = {1234, 32767};
    const float freq[] = {q[0] / 32768.f, q[1] / 32768.f};
    for (int len : lengths) {
        const Integers x = randomValues<int16_t>(2 * len, 32767), reals(x.begin(), x.begin() + len);
        const Integers bins = binsOf(yrksGoertzTwo_16sc_Sfs, x, 2, freq, 6);
        EXPECT_EQ(binsOf(yrksGoertzTwoQ15_16sc_Sfs, x, 2, q, 6), bins);
        for (int k : {0, 1}) {
            const Integers bin = {bins[2 * k], bins[2 * k + 1]},
                           real = binsOf(yrksGoertz_16s_Sfs, reals, 1, freq[k], 6);
            // Factor 6 divides by 64. Half a unit in each part makes 0.707, and the rest of the
            // bound is left for the arithmetic.
            EXPECT_LE(std::abs(Bin(bin[0], bin[1]) - definition(x, len, freq[k], len) / 64.L), 0.73) << len;
            EXPECT_LE(std::abs(Bin(real[0], real[1]) - definition(reals, len, freq[k], len) / 64.L), 0.73) << len;
            EXPECT_EQ(binsOf(yrksGoertz_16sc_Sfs, x, 1, freq[k], 6), bin);
            EXPECT_EQ(binsOf(yrksGoertzQ15_16sc_Sfs, x, 1, q[k], 6), bin);
        }
    }
    for (Control control : {toNearest, up, down}) {
        const Under under(control);
        // 2.5 and -1.5 go to the even neighbours 2 and -2, whatever rounding mode the caller has
        // set. The extreme factors below end in 0 or in saturation, while an exact 0 stays 0.
        EXPECT_EQ(binsOf(yrksGoertz_16sc_Sfs, Integers{5, -3}, 1, 0.2f, 1), (Integers{2, -2}));
        EXPECT_EQ(binsOf(yrksGoertz_16sc_Sfs, Integers{5, -3}, 1, 0.2f, INT_MAX), (Integers{0, 0}));
        EXPECT_EQ(binsOf(yrksGoertz_16sc_Sfs, Integers{0, -3}, 1, 0.2f, INT_MIN), (Integers{0, -32768}));
    }
}

TEST(Goertzel, RefusesInItsOrderAndWritesNothing)
{
    const float x[] = {1, 2};
    const double wide[] = {1, 2};
    Yrk32fc bins[2] = {{7, 7}, {7, 7}};
    Yrk64fc wideBins[2];
    // Arguments that are wrong in several ways at once show the order of the checks: pointers,
    // then length, then frequency.
    EXPECT_EQ(yrksGoertz_32f(nullptr, 0, bins, -1), yrkStsNullPointer);
    EXPECT_EQ(yrksGoertz_32f(x, 0, nullptr, -1), yrkStsNullPointer);
    EXPECT_EQ(yrksGoertzTwo_32f(x, 0, bins, nullptr), yrkStsNullPointer);
    EXPECT_EQ(yrksGoertz_32f(x, 0, bins, -1), yrkStsBadLength);
    // The accepted range runs from 0 up to but not including 1. NAN needs care, since it passes a
    // check written as freq < 0 || freq >= 1.
    for (float bad : {-1e-30f, 1.f, INFINITY, NAN}) {
        const float first[] = {bad, 0}, second[] = {0, bad};
        EXPECT_EQ(yrksGoertz_32f(x, 2, bins, bad), yrkStsBadRelFreq);
        EXPECT_EQ(yrksGoertz_64f(wide, 2, wideBins, bad), yrkStsBadRelFreq);
        EXPECT_EQ(yrksGoertzTwo_32f(x, 2, bins, first), yrkStsBadRelFreq);
        EXPECT_EQ(yrksGoertzTwo_32f(x, 2, bins, second), yrkStsBadRelFreq);
    }
    EXPECT_TRUE(bins[0].re == 7 && bins[1].im == 7);
    // Negative zero compares equal to zero and is accepted, unlike the tiny negative number above.
    EXPECT_EQ(yrksGoertz_32f(x, 2, bins, -0.f), yrkStsOk);

    const int16_t good[] = {0, 1}, bad[] = {0, -1};
    // The Q15 functions look at the frequency before the other pointers, so -1 wins over null
    // arrays and a zero length. A null list of frequencies still has to be caught before it is
    // read.
    EXPECT_EQ(yrksGoertzQ15_16sc_Sfs(nullptr, 0, nullptr, -1, 0), yrkStsBadRelFreq);
    EXPECT_EQ(yrksGoertzTwoQ15_16sc_Sfs(nullptr, 0, nullptr, bad, 0), yrkStsBadRelFreq);
    EXPECT_EQ(yrksGoertzTwoQ15_16sc_Sfs(nullptr, 0, nullptr, good, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksGoertzTwoQ15_16sc_Sfs(nullptr, 0, nullptr, nullptr, 0), yrkStsNullPointer);
}

} // namespace
