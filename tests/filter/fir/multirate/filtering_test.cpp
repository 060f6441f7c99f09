// Filtering through multi-rate records.
#include <climits>
#include <numeric>

#pragma GCC diagnostic ignored "-Wpsabi" // only the fields of a record are used
#include "filter/fir/record/record.h"
#include "kinds.h"
#include "support/control.h"

using namespace model;

namespace {

// Floating-point sums of these are exact in any order, and every second is a half once it is scaled. Integer sums wrap.
class MultiRate : public testing::TestWithParam<Kind> {
protected:
    // GetParam() refers to the parameter that GoogleTest keeps, so the records that a test builds
    // may refer to this kind for as long as they live.
    const Kind& kind = GetParam();
    // One integer product may reach 32766 * 32767, which a factor of 16 brings down to about
    // 16383, within a 16-bit sample.
    const int scaleFactor = kind.holdsIntegers ? 16 : 1;

    // Integer taps stop at 32766 because expected() filters with the taps as given, and a 32s_16s
    // record holds 32767 halved, as 16383.
    Signal taps(Shape s) const { return wholeNumbers(kind.taps, s.tapsLen, kind.holdsIntegers ? 32766 : 9); }
    Signal samples(long len) const { return wholeNumbers(kind.data, len, kind.holdsIntegers ? 32767 : 99); }
    Record record(Shape s) const { return {kind, s, taps(s), samples(s.delayed())}; }

    // One record serves all the lengths, so each call starts from the delay line that the last one
    // left. expected() carries the model's delay line along in the same steps. filter() changes
    // only the library's state and expected() only the model's, so the two may be evaluated in
    // either order.
    void expectCalls(Shape s, const std::vector<int>& lengths) const
    {
        Record r = record(s);
        for (int numIters : lengths) {
            const Signal x = samples(long(numIters) * s.down);
            ASSERT_TRUE(equal(r.filter(x, scaleFactor), r.expected(x, scaleFactor))) << s << ", " << numIters;
            ASSERT_TRUE(equal(r.heldDelayLine(), r.delayLine)) << s << ", " << numIters;
        }
    }
};

class MultiRateFloatTaps : public MultiRate {};
class MultiRateFloatSamples : public MultiRate {};
class MultiRateTail : public MultiRate {};

// GoogleTest evaluates this generator when InitGoogleTest registers the tests, not during static
// initialisation, so the table in records_test.cpp is complete by then. ValuesIn copies the
// vector, which ends with this function.
auto kindsThat(bool (*qualify)(const Kind&))
{
    std::vector<Kind> some;
    std::copy_if(kinds.begin(), kinds.end(), back_inserter(some), qualify);
    return testing::ValuesIn(some);
}
// The model multiplies by the taps as given, so kinds that turn floating-point taps into integers
// are left out here.
bool keepTheirTaps(const Kind& kind) { return !kind.quantises(); }
bool holdFloats(const Kind& kind) { return !kind.holdsIntegers; }
bool filterFloats(const Kind& kind) { return !kind.data.isInteger; }
bool haveATail(const Kind& kind) { return kind.hasTail(); }

// The suffix of each test is what operator<< prints for its Kind, so names in the table have to be
// unique and made of letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Kinds, MultiRate, kindsThat(keepTheirTaps), testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Kinds, MultiRateFloatTaps, kindsThat(holdFloats), testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Kinds, MultiRateFloatSamples, kindsThat(filterFloats), testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Kinds, MultiRateTail, kindsThat(haveATail), testing::PrintToStringParamName());

TEST_P(MultiRate, CallsContinueOneSignal)
{
    for (Shape s : shapes) expectCalls(s, {1, 2, 3, 4, 5, 8, 15, 16, 31, 64, 1, 203});
    for (Shape s : {Shape{30, 1, 0, 2, 1}, {30, 3, 1, 2, 0}, {30, 2, 1, 15, 3}}) expectCalls(s, {2501, 2048});
    // With both factors 1, a kind that falls back builds a single-rate record, so only the others
    // take this shape here.
    if (!kind.fallsBack()) expectCalls({13, 1, 0, 1, 0}, {1, 4, 30, 2500});
}

TEST_P(MultiRateTail, TheTailBeginsWhereTheCallsLengthSays)
{
    // Every length from 1 to 48 passes the point where a call is long enough to leave its buffered
    // part. The four repeats draw new samples and go on from the delay line of the round before.
    std::vector<int> lengths(48);
    std::iota(lengths.begin(), lengths.end(), 1);
    // In every mode, and at both sides of the share of taps from which a decimator is direct.
    for (Shape s : {Shape{9, 1, 0, 3, 0},
                    {10, 1, 0, 3, 0},
                    {9, 2, 0, 7, 0},
                    {27, 2, 0, 21, 0},
                    {6, 1, 0, 2, 0},
                    {7, 1, 0, 2, 0},
                    {40, 1, 0, 2, 1},
                    {31, 4, 0, 1, 0},
                    {1, 9, 0, 1, 0},
                    {45, 3, 0, 4, 0}})
        for (int repeat = 0; repeat < 4; ++repeat) expectCalls(s, lengths);
}

TEST_P(MultiRate, WindowsAndPeriodsMayBeLargerThanTheStack)
{
    expectCalls({21000, 1, 0, 3, 1}, {1, 20});
    expectCalls({9000, 3001, 7, 2, 1}, {1, 19});
    expectCalls({10, 2, 1, 3001, 5}, {1, 27});
}

TEST_P(MultiRate, ScalesAndSaturatesWithEveryFactor)
{
    const Shape s = {12, 3, 0, 2, 0};
    for (int tapsFactor : {0, INT_MAX, INT_MIN}) {
        // Kinds that hold floating-point taps take no factor for them, so their three rounds
        // differ only in the numbers drawn. The empty delay line makes init get a null pointer and
        // the model start from zeros.
        Record r(kind, s, taps(s), {}, kind.holdsIntegers ? tapsFactor : 0);
        for (int factor : {0, -1, -5, -22, -31, -32, -40, -128, 7, 31, 32, 40, 128, INT_MAX, INT_MIN}) {
            const Signal x = samples(46);
            ASSERT_TRUE(equal(r.filter(x, factor), r.expected(x, factor))) << tapsFactor << ", " << factor;
        }
    }
}

TEST_P(MultiRateFloatTaps, SumsHaveThePrecisionOfTheTaps)
{
    // Only the last digit of the large taps is left of a steady signal.
    const double large = kind.taps.partSize == 4 ? 0x1p21 : 0x1p50;
    // The delay line holds 3 like the signal, so both taps meet a 3 from the first output on: 3 *
    // (large + 1) - 3 * large = 3. For double taps the first product needs 52 bits, so sums held
    // as floats would lose the 3.
    Record r(kind, {2, 1, 0, 2, 0}, {large + 1, -large}, {3, 3});
    EXPECT_TRUE(equal(r.filter(Signal(100, 3), 0), Signal(50, 3)));
}

TEST_P(MultiRateTail, RoundsAsTheCallerDoesBeforeTheTail)
{
    // Here 51 iterations give 153 outputs, of which the last 21 are the tail. A sum of 3 becomes
    // 0.75, which is 0 before the tail and 1 within it.
    Record r = record({12, 3, 0, 2, 0});
    // The model is evaluated before the rounding mode changes, and takes the caller's mode as a
    // function instead.
    const Signal x = samples(102), expected = r.expected(x, 2, downward);
    const Under rounding(down);
    EXPECT_TRUE(equal(r.filter(x, 2), expected));
}

TEST_P(MultiRateFloatTaps, ThreadsChangeNoBit)
{
    // The periods of the third have to be staged in smaller pieces, and the window of the last fits no stack.
    const std::pair<Shape, int> cases[] = {{{1024, 1, 0, 2, 1}, 11003},
                                           {{2000, 3, 1, 2, 0}, 5503},
                                           {{60000, 1280, 9, 147, 2}, 75},
                                           {{11000, 1, 0, 2, 1}, 403}};
    for (const auto& [s, numIters] : cases) {
        const Signal h = noise(kind.taps, s.tapsLen), x = noise(kind.data, numIters * s.down);
        // Each run builds its own record from zeros, so only the number of threads differs. Sums
        // of noise are inexact, so a thread that did not round upward like its caller would show
        // in the last bits.
        const auto on = [&, s = s](int threads) {
            const WithThreads count(threads);
            const Under rounding(up);
            return Record(kind, s, h, {}).filter(x, 8);
        };
        const Signal alone = on(1);
        EXPECT_TRUE(equal(on(2), alone)) << s;
        EXPECT_TRUE(equal(on(5), alone)) << s;
    }
}

TEST_P(MultiRateFloatSamples, WhatIsNoNumberLeavesWithTheDelayLine)
{
    for (Shape s : shapes) {
        Record r = record(s);
        // The length is the delay line rounded up to whole periods, such as 6 samples for 5
        // delayed ones at down 2. That replaces every held sample, so the model can skip the call
        // with NAN and still agree afterwards.
        const Signal clean = samples((s.delayed() + s.down - 1) / s.down * s.down);
        r.filter(Signal(40 * s.down, NAN), 0);
        r.filter(clean, 0);
        r.expected(clean, 0);
        for (int numIters : {1, 4, 20}) {
            const Signal x = samples(numIters * s.down);
            ASSERT_TRUE(equal(r.filter(x, 0), r.expected(x, 0))) << s;
        }
    }
}

TEST_P(MultiRate, NewTapsContinueTheSignal)
{
    for (Shape s : {Shape{29, 3, 2, 2, 1}, {40, 1, 0, 4, 3}}) {
        Record r = record(s);
        // The assignment gives the model the same taps as the library. The delay line stays as it
        // is on both sides, so the first outputs combine new taps with old samples.
        Vector fresh(kind.taps, r.taps = taps(s));
        r.tapsFactor = kind.holdsIntegers ? -2 : 0;
        ASSERT_EQ(kind.setTaps(fresh.data(), r.state, r.tapsFactor), yrkStsOk);
        const Signal x = samples(30 * s.down);
        EXPECT_TRUE(equal(r.filter(x, scaleFactor), r.expected(x, scaleFactor))) << s;
    }
}

TEST_P(MultiRate, InPlaceGoesInPassesOrFromACopy)
{
    const std::pair<Shape, int> cases[] = {{{20, 1, 0, 2, 1}, 4101},
                                           {{20, 3, 1, 3, 2}, 2800},
                                           {{20, 3, 0, 2, 1}, 1401},
                                           {{9000, 4096, 0, 4097, 0}, 3},
                                           {{9000, 4097, 5, 4097, 0}, 5}};
    for (const auto& [s, numIters] : cases) {
        Record r = record(s);
        // A copy is needed where outputs would overtake the samples still to be read, and where
        // one period passes 4096 outputs. Integer kinds take one in every case.
        const bool copies = kind.holdsIntegers || s.up > s.down || s.up > 4096;
        const Signal x = samples(numIters * s.down);
        Signal expected;
        // A pass counts as a call of its own, since the tail depends on a call's length. At up 3
        // and down 3, 2800 iterations go as 1365, 1365 and 70.
        for (int done = 0, pass = copies ? numIters : 4096 / s.up; done < numIters; done += pass) {
            const Signal y = r.expected(
                {x.begin() + done * s.down, x.begin() + std::min(done + pass, numIters) * s.down}, scaleFactor);
            expected.insert(expected.end(), y.begin(), y.end());
        }
        if (copies) {
            Vector srcDst(kind.data, x);
            // At down 1 the count below would itself overflow an int. At down 2 it is 2^30, whose
            // samples pass INT_MAX.
            if (s.down > 1) {
                EXPECT_EQ(kind.filterInPlace(srcDst.data(), INT_MAX / s.down + 1, r.state, 0), yrkStsNoMemory);
            }
            const OutOfMemory outOfMemory;
            // A refused call must leave the samples and also the delay line alone, because the
            // same record is compared with the model from its first sample below.
            EXPECT_EQ(kind.filterInPlace(srcDst.data(), numIters, r.state, 0), yrkStsNoMemory);
            EXPECT_TRUE(equal(srcDst.values(x.size()), x));
        }
        const int blocks = core::blocks;
        // Passes have to do without memory, so it is withheld from them. The flag is global and is
        // reset by hand, which works because a failed EXPECT, unlike an ASSERT, does not leave the
        // function.
        core::outOfMemory = !copies;
        EXPECT_TRUE(equal(r.filterInPlace(x, scaleFactor), expected)) << s;
        core::outOfMemory = false;
        EXPECT_EQ(core::blocks, blocks);
    }
}

TEST(MultiRateFloats, OverflowToInfinity)
{
    for (const char* name : {"64f_32f", "64fc_32fc"}) {
        // At up 2 each output meets one tap, so the single sample 1 yields 1e39 and -1e39, both
        // beyond the range of a float.
        Record r(kindNamed(name), {2, 2, 0, 1, 0}, {1e39, -1e39}, {});
        EXPECT_TRUE(equal(r.filter({1}, 0), {INFINITY, -INFINITY}));
    }
}

TEST(MultiRateRecords, WithADamagedModeAreRefused)
{
    const Kind& kind = kindNamed("_32f");
    Record r(kind, {2, 1, 0, 2, 0}, {1, 1}, {});
    ((yrk::FIR_32f*)r.state)->mrMode = yrk::YrkFIRMRMode(4);
    // The 7 shows whether a refused call wrote to its destination.
    Vector src(kind.data, {1, 2}), dst(kind.data, Signal{7});
    EXPECT_EQ(kind.filter(src.data(), dst.data(), 1, r.state, 0), yrkStsWrongState);
    EXPECT_EQ(kind.filterInPlace(src.data(), 1, r.state, 0), yrkStsWrongState);
    EXPECT_TRUE(equal(src.values(2), {1, 2}));
    EXPECT_TRUE(equal(dst.values(1), {7}));
}

// numIters * upFactor * downFactor passes 2^31.
TEST(MultiRateRecords, CountPlacesInSixtyFourBits)
{
    const Kind& kind = kindNamed("_32f");
    Record r(kind, {3000, 1999, 3, 2000, 7}, wholeNumbers(kind.taps, 3000, 9), {});
    // 550 * 1999 * 2000 is 2198900000, just above 2^31. An output meets at most two taps, so its
    // sum stays exact in a float.
    const Signal x = wholeNumbers(kind.data, 550 * 2000, 99);
    EXPECT_TRUE(equal(r.filter(x, 0), r.expected(x, 0)));
}

} // namespace
