// Single-rate records: their sizes, their life, their taps and their delay line.
#include <climits>

#include "filter/fir/single_rate_kinds.h"

using namespace fir;

namespace {

// Holds nothing itself: each test takes its types and functions from the kind K.
template <class K>
struct FIRRecord : testing::Test {
};
TYPED_TEST_SUITE(FIRRecord, Kinds);

TYPED_TEST(FIRRecord, HoldsAndReplacesTapsAndDelayLine)
{
    using K = TypeParam;
    constexpr bool complex = Complex<typename K::Tap>;
    for (int len : {1, 2, 9, 70}) {
        // Small taps and samples, complex only where the tap type is, because noise shapes the
        // values that the record must give back exactly.
        const Signal taps = noise(len, 3, complex), past = noise(len, 100, complex);
        Filter<K> filter(taps, past);
        EXPECT_EQ(filter.taps(), taps);
        EXPECT_EQ(filter.past(), past);

        // Off the start of the line, and long enough for the FFT.
        filter.oneByOne(noise(3, 100, complex));
        // The first len values are the new past, the next 2 go in one by one and the last 598 as a
        // block, so both paths must continue from the same line.
        const Signal other = noise(len, 3, complex), x = noise(len + 600, 100, complex);
        ASSERT_EQ(K::setTaps(as<typename K::Tap>(other).data(), filter.state), yrkStsOk);
        // The delay line is handed over newest sample first, hence the reversal.
        ASSERT_EQ(K::setDelayLine(filter.state, as<typename K::Data>(backwards(slice(x, 0, len))).data()), yrkStsOk);
        EXPECT_EQ(filter.taps(), other);
        EXPECT_TRUE(agree(filter.oneByOne(slice(x, len, 2)), filtered(other, x, len, 2)));
        // The looser tolerance allows for the rounding errors of the FFT.
        EXPECT_TRUE(agree(filter.block(slice(x, len + 2, 598)), filtered(other, x, len + 2, 598), 0.01));

        // Null is a valid delay line and clears it, so the single 1 fed below meets only the first
        // tap.
        ASSERT_EQ(K::setDelayLine(filter.state, nullptr), yrkStsOk);
        EXPECT_EQ(filter.past(), Signal(len));
        EXPECT_EQ(K::free(filter.state), yrkStsOk);
        EXPECT_TRUE(agree(filter.oneByOne({1}), {other[0]})) << "the caller's record outlives Free";
    }
}

TYPED_TEST(FIRRecord, IsAllocatedWholeOrNotAtAll)
{
    using K = TypeParam;
    using Data = typename K::Data;
    const Signal taps = noise(70, 3, Complex<Data>), x = noise(1070, 100, Complex<Data>);
    const auto h = as<typename K::Tap>(taps);
    typename K::State* state = nullptr;
    // A plain flag with no guard, so it must be reset before anything else allocates.
    core::outOfMemory = true;
    EXPECT_EQ(K::initAlloc(&state, h.data(), 70, nullptr), yrkStsNoMemory);
    core::outOfMemory = false;
    // With no buffer from the caller, a huge length is reported as a lack of memory; init answers
    // the same length with yrkStsBadTapsLength.
    EXPECT_EQ(K::initAlloc(&state, h.data(), INT_MAX, nullptr), yrkStsNoMemory);
    EXPECT_EQ(state, nullptr);

    ASSERT_EQ(K::initAlloc(&state, h.data(), 70, as<Data>(backwards(slice(x, 0, 70))).data()), yrkStsOk);
    const auto call = [&](Data* src, Data* dst) { return K::filter(src, dst, 1000, state); };
    EXPECT_TRUE(agree(watched<Data>(slice(x, 70, 1000), 1000, false, call), filtered(taps, x, 70, 1000), 0.01));
    EXPECT_EQ(K::free(state), yrkStsOk);
    EXPECT_EQ(core::blocks, 0);
}

TYPED_TEST(FIRRecord, ChecksPointersThenLengthThenKind)
{
    using K = TypeParam;
    typename K::Tap tap{};
    typename K::Data x{};
    typename K::State* state = nullptr;
    uint8_t byte = 0;
    int number = 7;
    // Length 0 is wrong in all of these calls, so the null pointer has to be found first.
    EXPECT_EQ(K::getStateSize(0, nullptr), yrkStsNullPointer);
    EXPECT_EQ(K::init(nullptr, &tap, 0, &x, &byte), yrkStsNullPointer);
    EXPECT_EQ(K::init(&state, nullptr, 0, &x, &byte), yrkStsNullPointer);
    EXPECT_EQ(K::init(&state, &tap, 0, &x, nullptr), yrkStsNullPointer);
    EXPECT_EQ(K::initAlloc(nullptr, &tap, 0, &x), yrkStsNullPointer);
    EXPECT_EQ(K::initAlloc(&state, nullptr, 0, &x), yrkStsNullPointer);
    EXPECT_EQ(K::initAlloc(&state, &tap, 0, &x), yrkStsBadTapsLength);
    for (int len : {0, INT_MIN, 1 << 28, INT_MAX}) {
        EXPECT_EQ(K::getStateSize(len, &number), yrkStsBadTapsLength);
        EXPECT_EQ(K::init(&state, &tap, len, &x, &byte), yrkStsBadTapsLength);
    }
    EXPECT_EQ(state, nullptr);

    using Other = std::conditional_t<std::is_same_v<K, K_32f>, K32f_16s, K_32f>;
    Filter<Other> other({1});
    auto* foreign = (typename K::State*)other.state;
    // The other arguments are good here, so the status can come only from the record.
    for (const auto& [record, status] : {std::pair{state, yrkStsNullPointer}, {foreign, yrkStsWrongState}}) {
        EXPECT_EQ(K::free(record), status);
        EXPECT_EQ(K::getTaps(record, &tap, &number), status);
        EXPECT_EQ(K::setTaps(&tap, record), status);
        EXPECT_EQ(K::getDelayLine(record, &x), status);
        EXPECT_EQ(K::setDelayLine(record, nullptr), status);
        EXPECT_EQ(K::filterOne(x, &x, record), status);
        EXPECT_EQ(K::filter(&x, &x, 1, record), status);
        EXPECT_EQ(K::filterInPlace(&x, 1, record), status);
    }
    // With the foreign record still passed, null pointers and then length 0 are reported ahead of
    // the wrong kind.
    EXPECT_EQ(K::getTaps(foreign, nullptr, &number), yrkStsNullPointer);
    EXPECT_EQ(K::setTaps(nullptr, foreign), yrkStsNullPointer);
    EXPECT_EQ(K::getDelayLine(foreign, nullptr), yrkStsNullPointer);
    EXPECT_EQ(K::filterOne(x, nullptr, foreign), yrkStsNullPointer);
    EXPECT_EQ(K::filter(nullptr, &x, 0, foreign), yrkStsNullPointer);
    EXPECT_EQ(K::filter(&x, nullptr, 0, foreign), yrkStsNullPointer);
    EXPECT_EQ(K::filterInPlace(nullptr, 0, foreign), yrkStsNullPointer);
    EXPECT_EQ(K::filter(&x, &x, 0, foreign), yrkStsBadLength);
    EXPECT_EQ(K::filterInPlace(&x, 0, foreign), yrkStsBadLength);
    // Refused queries leave the caller's number as it was.
    EXPECT_EQ(number, 7);
}

int sizeOf(auto getStateSize, int tapsLen)
{
    int size = 0;
    EXPECT_EQ(getStateSize(tapsLen, &size), yrkStsOk);
    return size;
}

// Callers may have kept sizes: they follow these formulas, but for a constant.
TEST(FIRRecordSize, FollowsItsFormula)
{
    // Up to the next multiple of 16: 17 becomes 32, and 16 stays.
    const auto r16 = [](long x) { return (x + 15) & ~15; };
    // Bytes for the transformed taps and their work space, or 0 below from taps. The order is the
    // smallest, from 3 up, whose half length exceeds t: 63 taps take 128 points, 64 take 256. Each
    // thread needs its own work area and buffer, and one more buffer comes on top.
    const auto image = [](auto getSize, long from, long sample, long t, long nt) -> long {
        int order = 3, record = 0, init = 0, work = 0;
        while (1 << (order - 1) <= t) ++order;
        getSize(order, yrkScaleInvByN, 0, &record, &init, &work);
        return t < from ? 0 : record + init + nt * work + (nt + 1) * (sample << order);
    };
    // Checks that every query follows the formula for all lengths and thread counts with the same
    // constant, and that the queries of one group agree with each other.
    const auto follows = [](auto formula, auto... queries) {
        for (auto query : {queries...}) {
            const WithThreads one(1);
            // Measured once, at one tap and one thread. For the first formula below that is the
            // size less 256 + 64 + 16 + 32 + 16 = 384.
            const long constant = sizeOf(query, 1) - formula(1, 1);
            for (int nt : {1, 2, 9}) {
                core::threads = nt;
                // Mostly pairs around powers of two, where roundings, FFT orders and the
                // thresholds of the image change.
                for (int t : {1, 2, 3, 8, 9, 15, 16, 31, 32, 63, 64, 127, 128, 5001, 1 << 17}) {
                    EXPECT_EQ(sizeOf(query, t), formula(t, nt) + constant) << t << " taps, " << nt << " threads";
                    EXPECT_EQ(sizeOf(query, t), sizeOf(*std::begin({queries...}), t));
                }
            }
        }
    };
    follows(
        [&](long t, long nt) {
            return 32 * ((t + 14) & ~7) + 64 * t + r16(4 * t) + ((4 * nt + 31) & ~31) + 16 * nt +
                   image(yrksFFTGetSize_R_32f, 64, 4, t, nt);
        },
        yrksFIRGetStateSize_32f, yrksFIRGetStateSize32f_16s, yrksFIRStreamGetStateSize_32f);
    follows(
        [&](long t, long nt) {
            return 13 * r16(8 * t) + r16(24 * t + 32) + r16(4 * nt) + 64 * nt +
                   image(yrksFFTGetSize_C_32fc, 16, 8, t, nt);
        },
        yrksFIRGetStateSize_32fc, yrksFIRGetStateSize32fc_16sc);
    follows(
        [&](long t, long nt) {
            return 16 * ((t + 2) & ~1) + r16(24 * t + 32) + 2 * r16(8 * t) + r16(4 * nt) + 16 * nt +
                   image(yrksFFTGetSize_R_64f, 64, 8, t, nt);
        },
        yrksFIRGetStateSize_64f, yrksFIRGetStateSize64f_32f, yrksFIRGetStateSize64f_32s, yrksFIRGetStateSize64f_16s);
    follows([&](long t, long nt) { return 96 * t + r16(4 * nt) + image(yrksFFTGetSize_C_64fc, 32, 16, t, nt); },
            yrksFIRGetStateSize_64fc, yrksFIRGetStateSize64fc_32fc, yrksFIRGetStateSize64fc_32sc,
            yrksFIRGetStateSize64fc_16sc);
    // No image from here on: these kinds grow only by their taps and, in this one, by 16 bytes for
    // each thread.
    follows([&](long t, long nt) { return 3 * r16(8 * t) + r16(24 * t + 32) + 16 * nt; }, yrksFIRGetStateSize_32s);
    const auto rows = [&](long t) { return r16(2 * (((t + 11) & ~7) + 2 * t + 4)) + 8 * ((t + 11) & ~7); };
    // The thread count is left unnamed because it must make no difference to these sizes.
    follows([&](long t, long) { return r16(4 * t) + rows(t); }, yrksFIRGetStateSize32s_16s,
            yrksFIRGetStateSize32s_16s32f);
    follows([&](long t, long) { return r16(2 * t) + rows(t); }, yrksFIRGetStateSize_16s);
    follows([&](long t, long) { return r16(8 * t) + r16(12 * t + 16) + 16 * t; }, yrksFIRGetStateSize32sc_16sc,
            yrksFIRGetStateSize32sc_16sc32fc);
    follows([&](long t, long) { return r16(2 * t); }, yrksFIRStreamGetStateSize_16s);
}

TEST(FIRRecordSize, LeavesOutAnImageThatWouldNotFit)
{
    constexpr int taps = 20'000'000;
    // Without an image the formula is 32 + 64 + 4 = 100 bytes a tap, or 2.0e9 here, which fits an
    // int. Two buffers of 2^26 floats would add 536870912 bytes and exceed it. The tolerance
    // covers roundings, threads and the constant.
    EXPECT_NEAR(sizeOf(yrksFIRGetStateSize_32f, taps), 100.0 * taps, 20'000);
}

// A forked child has one thread, and may lay a record out in what its parent was told.
TEST(FIRRecordSize, IsNoLargerWithFewerThreads)
{
    const auto sizeWith = [](int threads, auto query, int taps) {
        const WithThreads count(threads);
        return sizeOf(query, taps);
    };
    for (auto query : {yrksFIRGetStateSize_32f, yrksFIRGetStateSize_32fc, yrksFIRGetStateSize_64fc}) {
        // Neighbouring counts are compared, which orders the whole range. Leaving the image out at
        // some higher count would make the size drop and fail here.
        for (int taps = 1 << 17; taps <= 1 << 23; taps *= 2)
            for (int threads = 2; threads <= 64; ++threads)
                ASSERT_LE(sizeWith(threads - 1, query, taps), sizeWith(threads, query, taps)) << taps << " taps";
    }
    // Around the last length at which an image fits, where a few bytes for each thread decide.
    int last = 1 << 23;
    // Searches by halving steps for the last length with an image, at most 2^24 - 1. More than 101
    // bytes a tap means that one is included, since the rest takes about 100.
    for (int step = last / 2; step > 0; step /= 2)
        if (sizeWith(1, yrksFIRGetStateSize_32f, last + step) > 101.0 * (last + step)) last += step;
    for (int taps = last - 20; taps <= last + 1; ++taps)
        EXPECT_LE(sizeWith(1, yrksFIRGetStateSize_32f, taps), sizeWith(64, yrksFIRGetStateSize_32f, taps));
}

// Through a builder and through a setter.
template <class K>
void expectHeld(const Signal& given, int factor, const Signal& held, int heldFactor)
{
    using Whole =
        std::conditional_t<K::hasFactor, K, std::conditional_t<Complex<typename K::Tap>, K32sc_16sc, K32s_16s>>;
    // The second filter starts with taps of 1, so the setter has to replace both taps and factor.
    Filter<K> built(given, {}, factor), set(Signal(given.size(), 1));
    ASSERT_EQ(K::setTaps(as<typename K::Tap>(given).data(), set.state, factor), yrkStsOk);
    for (auto* state : {built.state, set.state}) {
        std::vector<typename Whole::Tap> taps(given.size());
        // Reads the integers as they are held, through a kind whose getter also returns a factor.
        // This overwrites factor, so the setter must have used it before.
        ASSERT_EQ(Whole::getTaps(state, taps.data(), &factor), yrkStsOk);
        EXPECT_EQ(valuesOf(taps), held);
        EXPECT_EQ(factor, heldFactor);
    }
}

TEST(FIRTaps, IntegersAreFittedInto16Bits)
{
    // Taps are shifted right together until they fit, rounding down, and the factor grows by the
    // same count: 40000 becomes 20000 and -3 becomes -2.
    expectHeld<K32s_16s>({40000, -3}, 0, {20000, -2}, 1);
    expectHeld<K32s_16s>({32766}, 2, {32766}, 2);
    // For 32-bit taps the limit is 32766, so 32767 is shifted once more. The 16-bit kind at the
    // end keeps it.
    expectHeld<K32s_16s>({32767}, 2, {16383}, 3);
    expectHeld<K32s_16s>({-65533}, 0, {-32767}, 1);
    expectHeld<K32s_16s>({INT_MIN, 1 << 17}, 0, {-16384, 1}, 17);
    // 65535 needs two shifts, which would take the factor to INT_MAX + 1; it stops at INT_MAX.
    expectHeld<K32s_16s>({65535}, INT_MAX - 1, {16383}, INT_MAX);
    // The largest part, real or imaginary, decides for all: two shifts, and the factor goes from
    // -4 to -2.
    expectHeld<K32sc_16sc>({{5, 65535}, {-8, 0}}, -4, {{1, 16383}, {-2, 0}}, -2);
    expectHeld<K_16s>({-32768, 5}, 0, {-16384, 2}, 1);
    expectHeld<K_16s>({-32767, 32767}, 3, {-32767, 32767}, 3);
}

TEST(FIRTaps, FloatsAreQuantised)
{
    // A float tap is held as tap * 2^-factor, with the factor as low as the largest tap allows: 1
    // is 16384 * 2^-14.
    expectHeld<K32s_16s32f>({1}, 0, {16384}, -14);
    expectHeld<K32s_16s32f>({0.75, -0.25}, 0, {24576, -8192}, -15);
    expectHeld<K32s_16s32f>({32767, 2.5, -2.5, 0.49999997}, 0, {32767, 3, -3, 0}, 0);
    expectHeld<K32s_16s32f>({16383}, 0, {32766}, -1);
    expectHeld<K32s_16s32f>({65534}, 0, {32767}, 1);
    // With factor 1 this would be 32767.5 and round to 32768, which is too large. Factor 2 gives
    // 16383.75, held as 16384.
    expectHeld<K32s_16s32f>({65535}, 0, {16384}, 2);
    expectHeld<K32s_16s32f>({0, 0}, 0, {0, 0}, -32);
    // The factor stays within -32 and 32. At 32, 2^33 is held as 2, larger values stop at 32767 or
    // -32767, and NAN becomes 0.
    expectHeld<K32s_16s32f>({NAN, -INFINITY, 1e30, 0x1p33}, 0, {0, -32767, 32767, 2}, 32);
    expectHeld<K32sc_16sc32fc>({{0.25, -1}}, 0, {{4096, -16384}}, -14);
}

TEST(FIRTaps, ComeBackInOtherTypes)
{
    float single[2];
    // The temporary filter lives until the end of the call, so its state is still valid there. 3 *
    // 2^-140 is below the normal floats and must not be lost.
    ASSERT_EQ(yrksFIRGetTaps32s_16s32f(Filter<K32s_16s>({3, 0}, {}, -140).state, single), yrkStsOk);
    EXPECT_EQ(single[0], 0x3p-140f);
    ASSERT_EQ(yrksFIRGetTaps32s_16s32f(Filter<K32s_16s>({3, 0}, {}, 500).state, single), yrkStsOk);
    // 2^500 is beyond a float, yet the tap 0 must come back as 0 and not as NAN.
    EXPECT_TRUE(std::isinf(single[0]) && single[1] == 0);

    std::vector<int32_t> whole(3);
    ASSERT_EQ(yrksFIRGetTaps_32s(Filter<K64f_32s>({0.7, -1.5, 3e9}).state, whole.data()), yrkStsOk);
    // Fractions are cut off toward zero, unlike in the filters, and 3e9 does not fit and becomes
    // INT_MIN.
    EXPECT_EQ(whole, (std::vector{0, -1, INT_MIN}));
}

} // namespace
