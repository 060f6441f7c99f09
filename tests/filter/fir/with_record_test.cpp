// Blocks through single-rate and stream records.
#include <cfloat>
#include <climits>

#include "single_rate_kinds.h"
#include "support/control.h"

using namespace fir;

namespace {

template <class K>
struct FIRBlock : testing::Test {
};
TYPED_TEST_SUITE(FIRBlock, Kinds);

// One signal in calls of many lengths: out of place, in place and sample by sample in turn.
TYPED_TEST(FIRBlock, CallsContinueEachOther)
{
    using K = TypeParam;
    using Data = typename K::Data;
    // The lengths add up to 6853, so the walk, which starts after the first len samples, stays
    // within the len + 6900 samples of x.
    const int calls[] = {1, 7, 3, 2, 8, 70, 33, 16, 1, 97, 95, 4, 450, 193, 2, 1700, 3300, 5, 257, 600, 9};
    const OutOfMemory noneNeeded;
    for (int len : {1, 2, 3, 4, 5, 8, 9, 10, 15, 17, 31, 42, 63, 64, 130, 300}) {
        SCOPED_TRACE(len);
        const Signal taps = noise(len, 3, Complex<Data>), x = noise(len + 6900, 100, Complex<Data>);
        // Rounded after an FFT, a half may go either way.
        const bool exact = K::hasIntegerSums || len < 16 || (len < 64 && !Complex<Data>);
        Filter<K> filter(taps, slice(x, 0, len));
        int at = len, turn = 0;
        for (int n : calls) {
            // sf is computed before way increments turn. Kinds with integer sums get -2 to 2, the
            // others 0 to 4, or -8 to -4 in the call of 95. With one tap that call is turn 10: sf
            // is 11 % 5 - 8 = -7 without integer sums, and way is 1, in place.
            const int sf = (turn + len) % 5 - (K::hasIntegerSums ? 2 : 0) - (n == 95 ? 8 : 0) * !K::hasIntegerSums,
                      way = turn++ % 3;
            const Signal in = slice(x, at, n), sums = filtered(taps, x, at, n);
            if (way == 2) {
                EXPECT_TRUE(agree(filter.oneByOne(in, sf), stored<Data>(sums, sf, toEven))) << n << " samples";
            } else {
                const double tolerance = exact || n < 9              ? 0
                                         : isInteger<Data>           ? 1
                                         : sizeof(PartOf<Data>) == 4 ? 0.01
                                                                     : 1e-10;
                EXPECT_TRUE(agree(filter.block(in, sf, way == 1), stored<Data>(sums, sf, K::blockHalves), tolerance))
                    << n << " samples";
            }
            at += n;
            // The line must hold the newest len samples after a call of any length. With 300 taps,
            // a call of 1 sample keeps 299 old ones.
            EXPECT_EQ(filter.past(), slice(x, at - len, len));
        }
    }
}

// Inexact sums, under a rounding that the threads have to take over.
TYPED_TEST(FIRBlock, ThreadsAndWorkingInPlaceChangeNoBit)
{
    using K = TypeParam;
    using Data = typename K::Data;
    for (int len : {13, 200, 2100}) {
        if (isInteger<typename K::Tap> && len > 200) break; // for the FFT blocks that fit no stack
        const int n = (Complex<Data> ? 75'000 : 250'000) + len;
        Signal taps = noise(len, 100, Complex<Data>);
        // Division by 701 makes the sums inexact, so a changed order of additions or a missed
        // rounding mode can show in the last bits.
        if (!isInteger<typename K::Tap>)
            for (Value& tap : taps) tap /= 701;
        const Signal x = noise(n, 300, Complex<Data>), past = noise(len, 300, Complex<Data>);
        const auto run = [&](int threadsAtInit, int threadsAtCall, bool inPlace) {
            const WithThreads count(threadsAtInit);
            Filter<K> filter(taps, past);
            core::threads = threadsAtCall;
            // Constructed after the filter, so initialisation runs in the earlier mode and just
            // the call rounds downward.
            const Under downward(down);
            const Signal y = filter.block(x, 3, inPlace);
            EXPECT_EQ(filter.past(), slice(x, n - len, len));
            return y;
        };
        const Signal alone = run(1, 1, false);
        EXPECT_TRUE(agree(run(7, 7, false), alone));
        EXPECT_TRUE(agree(run(7, 7, true), alone));
        EXPECT_TRUE(agree(run(2, 7, true), alone));
    }
}

TEST(FIRBlock, DirectOutputsDependOnlyOnTheirWindows)
{
    for (int len : {3, 20, 63}) {
        Signal taps = noise(len, 1000, false), x = noise(3000, 1000, false);
        for (Value& v : x) v /= 7;
        // The infinity lies in the windows of outputs 1500 to 1500 + len - 1, which the comparison
        // skips. It must not reach the others, as it would through an FFT.
        x[1500] = INFINITY;
        const std::vector<float> h = as<float>(taps), samples = as<float>(x);
        std::vector<float> expected(3000);
        // Float addition depends on order, so this adds from the oldest sample to the newest.
        // Early outputs leave out what lies before the signal.
        for (int i = 0; i < 3000; ++i)
            for (int k = std::min(i, len - 1); k >= 0; --k) expected[i] += h[k] * samples[i - k];

        Filter<K_32f> filter(taps);
        Signal y;
        // The calls cover all 3000 samples. y.size() is read before the outputs of a call are
        // appended, so it marks where the slice begins.
        for (int n : {5, 1, 700, 94, 2200})
            for (Value v : filter.block(slice(x, y.size(), n), 0, n == 94)) y.push_back(v);
        for (int i = 0; i < 3000; ++i)
            if (i < 1500 || i >= 1500 + len) {
                ASSERT_EQ(y[i].real(), expected[i]) << len << " taps, at " << i;
            }
    }
}

TEST(FIRBlock, AfterANaNHasLeftTheLineTheFFTIsCleanAgain)
{
    Filter<K_32f> filter(Signal(100, 1));
    Signal x(1000, 1);
    // The line of 100 keeps x[900] to x[999], so this NaN has just left it. The second block sees
    // ones alone and must give 100, though an FFT over older input would spread the NaN.
    x[899] = NAN;
    filter.block(x);
    EXPECT_TRUE(agree(filter.block(Signal(1000, 1)), Signal(1000, 100), 1e-3));
}

TEST(FIRBlock, LongFiltersWithoutAnImageGoDirectly)
{
    const WithThreads many(7);
    const Signal taps = noise(3000, 3, false), x = noise(13'000, 100, false);
    EXPECT_TRUE(agree(Filter<K_32s>(taps, slice(x, 0, 3000)).block(slice(x, 3000, 10'000), 0, true),
                      filtered(taps, x, 3000, 10'000)));
}

TEST(FIRBlock, FloatSumsBecomeSamplesByTheRuleOfTheirKind)
{
    // Out of range, a real float result stops at FLT_MAX, which NaN becomes too, while the complex
    // kind below goes to infinity.
    EXPECT_EQ(Filter<K64f_32f>({1e300}).block({1, -1, NAN}), (Signal{FLT_MAX, -FLT_MAX, FLT_MAX}));
    EXPECT_EQ(Filter<K64fc_32fc>({1e300}).block({{1, -1}}), (Signal{{INFINITY, -INFINITY}}));
    EXPECT_EQ(Filter<K64f_16s>({NAN}).block({1}), Signal{0});
    EXPECT_EQ(Filter<K64f_32s>({3e9}).block({1, -1}), (Signal{INT_MAX, INT_MIN}));
    // 5 * 2^127 / 2^128 is 2.5 and becomes 3: halves go away from zero in this kind.
    EXPECT_EQ(Filter<K64f_16s>({0x1p127}).block({5, -5}, 128), (Signal{3, -3}));
    EXPECT_EQ(Filter<K64fc_16sc>({0x1p-130}).block({{5, -5}}, -129), (Signal{{3, -3}}));
    // Rounded upward, 0.25, 2.5 and -0.75 would be 1, 3 and 0. The nearest integers are wanted
    // instead, with 2.5 going to the even 2.
    const Under upward(up);
    EXPECT_EQ(Filter<K32f_16s>({0.25}).block({1, 10, -3}), (Signal{0, 2, -1}));
    EXPECT_EQ(Filter<K64f_32s>({0.25}).block({1, 10, -3}), (Signal{0, 2, -1}));
}

TEST(FIRBlock, IntegerSumsWrapAndTheirShiftIsHeldOnlyFor16sTaps)
{
    // One product is 1073643522. Two make 2147287044, which still fits 32 bits; three make
    // 3220930566, which wraps to -1074036730. Shifted by 16 these give 16383, 32765 and -16388.
    const Signal taps(3, 32766), x(20, 32767);
    // The shift to the right is scaleFactor - tapsFactor. For -1 and 31 it is 32: held at 31 it
    // rounds the wrapped sum, about -0.5001, to -1, and unheld it gives 0. A shift of 30 to the
    // left keeps the lowest two bits: 2 becomes -2^31, stored as -32768, and 0 stays 0.
    const struct {
        int tapsFactor, scaleFactor;
        Signal held, unheld; // the first three outputs
    } cases[] = {
        {0, 16, {16383, 32765, -16388}, {16383, 32765, -16388}},
        {0, 20, {1024, 2048, -1024}, {1024, 2048, -1024}}, // the rounding term doesn't wrap
        {-1, 30, {0, 1, -1}, {0, 1, -1}},
        {-1, 31, {0, 1, -1}, {0, 0, 0}},
        {INT_MIN, 1, {0, 1, -1}, {0, 0, 0}},
        {30, 0, {-32768, 0, -32768}, {-32768, 0, -32768}},
        {INT_MAX, -1, {0, 0, 0}, {0, 0, 0}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.tapsFactor << ", " << c.scaleFactor);
        EXPECT_EQ(slice(Filter<K_16s>(taps, {}, c.tapsFactor).block(x, c.scaleFactor), 0, 3), c.held);
        EXPECT_EQ(slice(Filter<K_16s>(taps, {}, c.tapsFactor).oneByOne(x, c.scaleFactor), 0, 3), c.held);
        // With 32s taps the call decides: sample by sample the shift is held as for 16s taps, in
        // blocks it is not.
        EXPECT_EQ(slice(Filter<K32s_16s>(taps, {}, c.tapsFactor).oneByOne(x, c.scaleFactor), 0, 3), c.held);
        EXPECT_EQ(slice(Filter<K32s_16s>(taps, {}, c.tapsFactor).block(x, c.scaleFactor), 0, 3), c.unheld);
        EXPECT_EQ(slice(Filter<K32sc_16sc>(taps, {}, c.tapsFactor).block(x, c.scaleFactor), 0, 3), c.unheld);
    }
    EXPECT_EQ(Filter<K_16s>({1}, {}, 40).block({1, 2}), (Signal{-32768, 0}));
    EXPECT_EQ(Filter<K32s_16s>({1}, {}, 40).block({1, 2}), (Signal{0, 0}));
}

TEST(FIRStream, FloatsAreSummedFromTheOldestSampleAtAnyLength)
{
    for (int len : {1, 7, 300}) {
        // A stream call has no past to draw on, so the source holds len - 1 samples more than
        // there are outputs.
        Signal x = noise(2000 + len - 1, 1000, false);
        for (Value& v : x) v /= 7;
        const std::vector<float> taps = as<float>(noise(len, 1000, false)), samples = as<float>(x);
        std::vector<float> expected(2000);
        for (int i = 0; i < 2000; ++i)
            for (int k = 0; k < len; ++k) expected[i] += taps[len - 1 - k] * samples[i + k];

        int size = 0;
        ASSERT_EQ(yrksFIRStreamGetStateSize_32f(len, &size), yrkStsOk);
        Guarded<uint8_t> memory(size, places());
        YrksFIRStreamState_32f *own, *allocated;
        ASSERT_EQ(yrksFIRStreamInit_32f(&own, taps.data(), len, memory.data()), yrkStsOk);
        ASSERT_EQ(yrksFIRStreamInitAlloc_32f(&allocated, taps.data(), len), yrkStsOk);
        // One record lives in the caller's memory, the other was allocated. Free must accept both,
        // leaving the guarded memory intact and no block behind.
        for (auto* state : {own, allocated}) {
            const auto call = [&](float* src, float* dst) { return yrksFIR_32f(src, dst, 2000, state); };
            EXPECT_TRUE(agree(watched<float>(x, 2000, false, call), valuesOf(expected)));
            float y = 0;
            EXPECT_EQ(yrksFIR_32f_I(&y, 1, state), yrkStsWrongState);
            EXPECT_EQ(yrksFIROne_32f(0, &y, state), yrkStsWrongState);
            EXPECT_EQ(yrksFIRGetTaps_32f(state, &y), yrkStsWrongState);
            EXPECT_EQ(yrksFIRSetDlyLine_32f(state, nullptr), yrkStsWrongState);
            EXPECT_EQ(yrksFIRFree_32f(state), yrkStsOk);
        }
        EXPECT_TRUE(memory.intact());
        EXPECT_EQ(core::blocks, 0);
    }
}

Signal streamed(const Signal& taps, const Signal& x, YrkRoundMode mode, int scaleFactor)
{
    const int len = int(taps.size()), n = int(x.size()) - len + 1;
    int size = 0;
    EXPECT_EQ(yrksFIRStreamGetStateSize_16s(len, &size), yrkStsOk);
    Guarded<uint8_t> memory(size, places());
    YrksFIRStreamState_16s* state;
    // The converted taps are a temporary that is gone after this statement, while the record is
    // used in the next one, so Init has to copy them.
    EXPECT_EQ(yrksFIRStreamInit_16s(&state, as<int16_t>(taps).data(), len, 0, mode, memory.data()), yrkStsOk);
    const Signal y = watched<int16_t>(
        x, n, false, [&](auto* src, auto* dst) { return yrksFIR_16s_Sfs(src, dst, n, state, scaleFactor); });
    EXPECT_TRUE(memory.intact());
    return y;
}

TEST(FIRStream, IntegersRoundInTheModeOfTheRecord)
{
    const Signal x = {-5, -3, -1, 1, 3, 5};
    // The halves are -2.5 to 2.5. This mode is expected to round down: -2.5 gives -3 and 0.5 gives
    // 0.
    EXPECT_EQ(streamed({1}, x, yrkRoundTowardZero, 1), (Signal{-3, -2, -1, 0, 1, 2}));
    EXPECT_EQ(streamed({1}, x, yrkRoundNearestEven, 1), (Signal{-2, -2, 0, 0, 2, 2}));
    EXPECT_EQ(streamed({1}, x, yrkRoundHalfAway, 1), (Signal{-3, -2, -1, 1, 2, 3}));
    EXPECT_EQ(streamed({1}, x, yrkRoundHalfAway, 31), Signal(6));
    for (int len : {1, 2, 7, 12}) {
        for (int n : lengths) {
            const Signal taps = noise(len, 300, false), y = noise(n + len - 1, 32767, false);
            ASSERT_EQ(streamed(taps, y, yrkRoundHalfAway, 8),
                      stored<int16_t>(filtered(taps, y, len - 1, n), 8, awayFromZero));
        }
    }
}

TEST(FIRStream, IntegerRecordsShowTheirTapsAndNothingElse)
{
    int16_t taps[] = {-32768, 5};
    int factor = 0;
    uint8_t byte;
    YrksFIRStreamState_16s* state = nullptr;
    // These calls have several bad arguments at once and pin the order of the checks: pointers,
    // then length, then mode. A single byte is no room for a record, so refusal must come before
    // one is written.
    EXPECT_EQ(yrksFIRStreamInit_16s(&state, taps, 2, 0, 3, nullptr), yrkStsNullPointer);
    EXPECT_EQ(yrksFIRStreamInit_16s(&state, taps, 0, 0, 3, &byte), yrkStsBadTapsLength);
    EXPECT_EQ(yrksFIRStreamInit_16s(&state, taps, 2, 0, 3, &byte), yrkStsBadRoundMode);
    EXPECT_EQ(yrksFIRStreamInitAlloc_16s(&state, taps, 2, 0, -1), yrkStsBadRoundMode);
    EXPECT_EQ(state, nullptr);
    ASSERT_EQ(yrksFIRStreamInitAlloc_16s(&state, taps, 2, 4, yrkRoundNearestEven), yrkStsOk);
    EXPECT_EQ(yrksFIRGetTaps_16s(state, taps, nullptr), yrkStsNullPointer);
    EXPECT_EQ(yrksFIRGetTaps_16s(state, taps, &factor), yrkStsOk);
    // The record shows its taps halved and the factor raised from 4 to 5. -32768 keeps its value
    // that way, while 5 loses its lowest bit and becomes 2.
    EXPECT_TRUE(taps[0] == -16384 && taps[1] == 2 && factor == 5);
    EXPECT_EQ(yrksFIRSetTaps_16s(taps, state, 0), yrkStsWrongState);
    EXPECT_EQ(yrksFIRGetDlyLine_16s(state, taps), yrkStsWrongState);
    EXPECT_EQ(yrksFIR_16s_ISfs(taps, 1, state, 0), yrkStsWrongState);
    EXPECT_EQ(yrksFIRFree_16s(state), yrkStsOk);
    EXPECT_EQ(core::blocks, 0);
}

} // namespace
