// The adaptive filters.
#include <climits>

#include "single_rate_kinds.h"

using namespace fir;

namespace {

// Gathers the functions of one data type under common names, so that the typed tests can call them
// through K.
template <class StateType, class DataType, auto initF, auto freeF, auto tapsF, auto getF, auto setF, auto blockF,
          auto oneF>
struct LMSKind {
    using State = StateType;
    using Data = DataType;
    // Not constexpr: g++ 16 warns of a lambda that does nothing but call such a pointer.
    static inline const auto init = initF;
    static inline const auto free = freeF;
    static inline const auto getTaps = tapsF;
    static inline const auto getLine = getF;
    static inline const auto setLine = setF;
    static inline const auto block = blockF;
    static inline const auto one = oneF;
};
using LMSKinds = testing::Types<
    LMSKind<YrksFIRLMSState_32f, float, yrksFIRLMSInitAlloc_32f, yrksFIRLMSFree_32f, yrksFIRLMSGetTaps_32f,
            yrksFIRLMSGetDlyLine_32f, yrksFIRLMSSetDlyLine_32f, yrksFIRLMS_32f, yrksFIRLMSOne_Direct_32f>,
    LMSKind<YrksFIRLMSState32f_16s, int16_t, yrksFIRLMSInitAlloc32f_16s, yrksFIRLMSFree32f_16s,
            yrksFIRLMSGetTaps32f_16s, yrksFIRLMSGetDlyLine32f_16s, yrksFIRLMSSetDlyLine32f_16s, yrksFIRLMS32f_16s,
            yrksFIRLMSOne_Direct32f_16s>>;

template <class K>
struct LMS : testing::Test {
};
TYPED_TEST_SUITE(LMS, LMSKinds);

TYPED_TEST(LMS, BlocksAndSingleSamplesFollowTheRule)
{
    using K = TypeParam;
    using Data = typename K::Data;
    for (int len : {1, 3, 8, 45, 56, 2100}) {
        SCOPED_TRACE(len);
        const int total = 2700, index = len / 3;
        // The energy of the line grows with its length, so the step is divided by len to keep the
        // adaptation slow and stable.
        const float mu = 1e-5f / len;
        const Signal x = noise(len + total, 100, false), ref = noise(total, 1000, false), start = noise(len, 3, false);
        Signal taps = start, sums, circle = slice(x, 0, len);
        // The reference rule: each output uses the taps as they were before its own sample adapts
        // them, then tap k moves by 2 * mu * error * x[len + i - k].
        for (int i = 0; i < total; ++i) {
            sums.push_back(filtered(taps, x, len + i, 1)[0]);
            for (int k = 0; k < len; ++k) taps[k] += 2.0 * mu * (ref[i] - sums[i]) * x[len + i - k];
        }
        // Puts the oldest sample at index, where the filter expects it. For len 3 and index 1 the
        // line x0 x1 x2 becomes x2 x0 x1.
        std::rotate(circle.begin(), circle.end() - index, circle.end());

        typename K::State* state;
        ASSERT_EQ(K::init(&state, as<float>(start).data(), len, as<Data>(circle).data(), index), yrkStsOk);
        Signal y;
        // The sizes add up to total, and taps and line must carry over from one block to the next.
        for (int n : {2, 1, 2500, 197}) {
            Guarded<Data> wanted(as<Data>(slice(ref, y.size(), n)), places());
            const auto call = [&](Data* src, Data* dst) { return K::block(src, wanted.data(), dst, n, mu, state); };
            for (Value v : watched<Data>(slice(x, len + y.size(), n), n, false, call)) y.push_back(v);
        }
        EXPECT_TRUE(agree(y, sums, isInteger<Data> ? 0.55 : 0.05));
        const Signal adapted = watched<float>({0}, len, false, [&](float*, float* h) { return K::getTaps(state, h); });
        EXPECT_TRUE(agree(adapted, taps, 1e-3));
        int at = -1;
        EXPECT_EQ(watched<Data>({0}, len, false, [&](Data*, Data* line) { return K::getLine(state, line, &at); }),
                  slice(x, total, len));
        // The line comes back with its oldest sample first, whatever index it was set with.
        EXPECT_EQ(at, 0);
        EXPECT_EQ(K::free(state), yrkStsOk);

        // The direct form keeps its line twice in a row, so that len neighbouring samples can be
        // read from any index.
        circle.resize(2 * len);
        std::copy_n(circle.begin(), len, circle.begin() + len);
        Guarded<Data> line(as<Data>(circle), places());
        // The direct form holds its taps in reverse order, hence the second reversal before they
        // are compared below.
        Guarded<float> own(as<float>(backwards(start)), places());
        at = index;
        for (int i = 0; i < total; ++i) {
            Data out;
            ASSERT_EQ(K::one(Data(x[len + i].real()), Data(ref[i].real()), &out, own.data(), len, mu, line.data(), &at),
                      yrkStsOk);
            // One sample at a time must give the very same bits as the blocks, so there is no
            // tolerance here or for the final taps.
            ASSERT_EQ(Value(out), y[i]);
        }
        EXPECT_EQ(backwards(valuesOf(own.values())), adapted);
        EXPECT_TRUE(line.intact() && own.intact());
    }
    EXPECT_EQ(core::blocks, 0);
}

TYPED_TEST(LMS, LinesAndRefusals)
{
    using K = TypeParam;
    using Line = std::vector<typename K::Data>;
    typename K::State* state = nullptr;
    EXPECT_EQ(K::init(nullptr, nullptr, 0, nullptr, 0), yrkStsNullPointer);
    EXPECT_EQ(K::init(&state, nullptr, 0, nullptr, 0), yrkStsBadLength);
    // An index must be below the length, so 3 is one too many for three taps.
    EXPECT_EQ(K::init(&state, nullptr, 3, nullptr, 3), yrkStsBadDelayIndex);
    EXPECT_EQ(K::init(&state, nullptr, INT_MAX, nullptr, 0), yrkStsNoMemory);
    EXPECT_EQ(state, nullptr);

    // Without taps or a line both start as zeros, yet the given index is kept.
    ASSERT_EQ(K::init(&state, nullptr, 3, nullptr, 2), yrkStsOk);
    Line line = {1, 2, 3}, got(3, 7);
    std::vector<float> taps(3, 7);
    int at = 0;
    EXPECT_EQ(K::getTaps(state, taps.data()), yrkStsOk);
    EXPECT_EQ(K::getLine(state, got.data(), &at), yrkStsOk);
    EXPECT_TRUE(taps == std::vector<float>(3) && got == Line(3) && at == 2);
    EXPECT_EQ(K::setLine(state, line.data(), 1), yrkStsOk);
    // The index is checked even when there is no line to copy, and the refused call leaves the
    // line of the call before in place.
    EXPECT_EQ(K::setLine(state, nullptr, -1), yrkStsBadDelayIndex);
    EXPECT_EQ(K::getLine(state, got.data(), &at), yrkStsOk);
    EXPECT_TRUE(got == line && at == 1);

    Filter<K_32f> other({1});
    // A state of another filter kind. The calls below also fix the order of the checks: pointers,
    // then the length, then the kind of state, and the index last.
    auto* foreign = (typename K::State*)other.state;
    auto* x = line.data();
    EXPECT_EQ(K::getTaps(foreign, nullptr), yrkStsNullPointer);
    EXPECT_EQ(K::getTaps(foreign, taps.data()), yrkStsWrongState);
    EXPECT_EQ(K::getLine(foreign, x, nullptr), yrkStsNullPointer);
    EXPECT_EQ(K::setLine(foreign, x, -1), yrkStsWrongState);
    EXPECT_EQ(K::block(x, nullptr, x, 0, 0, foreign), yrkStsNullPointer);
    EXPECT_EQ(K::block(x, x, x, 0, 0, foreign), yrkStsBadLength);
    EXPECT_EQ(K::block(x, x, x, 1, 0, foreign), yrkStsWrongState);
    EXPECT_EQ(K::one(0, 0, x, taps.data(), 0, 0, nullptr, &at), yrkStsNullPointer);
    EXPECT_EQ(K::one(0, 0, x, taps.data(), 0, 0, x, &at), yrkStsBadLength);
    // The index is still 1 from getLine above, out of range for a single tap.
    EXPECT_EQ(K::one(0, 0, x, taps.data(), 1, 0, x, &at), yrkStsBadDelayIndex);
    EXPECT_EQ(K::free(state), yrkStsOk);
    EXPECT_EQ(K::free(nullptr), yrkStsOk);
}

TEST(LMS, TheErrorComesFromTheUnroundedSum)
{
    // Halves go to the even neighbour, so 2.5 gives 2 and 3.5 gives 4; the other two saturate, 3e9
    // from beyond 32 bits.
    for (auto [tap, output] : {std::pair{2.5f, 2}, {3.5f, 4}, {-40000.f, -32768}, {3e9f, 32767}}) {
        float h = tap;
        int16_t line[2] = {}, y = 0;
        int index = 0;
        ASSERT_EQ(yrksFIRLMSOne_Direct32f_16s(1, 10, &y, &h, 1, 0.25f, line, &index), yrkStsOk);
        EXPECT_EQ(y, output);
        // A tap of 2.5 becomes 2.5 + 7.5 * 0.5 = 6.25. An error taken from the rounded output 2
        // would give 6.5.
        EXPECT_EQ(h, tap + (10 - tap) * 0.5f);
    }
}

TEST(LMS, Q15StepsAreNormalisedAndSaturate)
{
    for (int len : {1, 3, 4, 21}) {
        for (int32_t mu : {9000, INT_MAX}) {
            std::vector<int32_t> expected = as<int32_t>(noise(len, 40000, false));
            Guarded<int32_t> taps(expected, places());
            Guarded<int16_t> line(std::vector<int16_t>(2 * len), places());
            Signal x = noise(len + 60, 3000, false);
            // The first two windows are all zeros. Their energy is 0, so the taps must stay as
            // they are instead of being divided by it.
            std::fill_n(x.begin(), len + 2, 0);
            int index = 0;
            for (int i = 0; i < 60; ++i) {
                // The window runs from the oldest sample to the newest, which is the one passed
                // in, so expected holds the taps in reverse order.
                const Value* window = &x[i + 1];
                // Wraps on purpose to get references of both signs: 33 * 1013 = 33429 becomes
                // -32107.
                const int16_t ref = int16_t(i * 1013);
                double y = 0, energy = 0;
                for (int k = 0; k < len; ++k)
                    y += expected[k] * window[k].real() / 32768, energy += std::norm(window[k]);
                for (int k = 0; k < len && energy > 0; ++k) {
                    // The order of these operations matters, because the taps are compared exactly
                    // and another grouping could round differently.
                    const double tap = expected[k] + window[k].real() * (mu * (ref - y) * (1 / energy));
                    expected[k] = as<int32_t>(stored<int32_t>({tap}, 0, toEven))[0];
                }
                int16_t out = 77;
                ASSERT_EQ(yrksFIRLMSOne_DirectQ15_16s(int16_t(window[len - 1].real()), ref, &out, taps.data(), len, mu,
                                                      line.data(), &index),
                          yrkStsOk);
                ASSERT_EQ(Value(out), stored<int16_t>({y}, 0, toEven)[0]);
                ASSERT_EQ(taps.values(), expected);
            }
            EXPECT_TRUE(taps.intact() && line.intact());
        }
    }
}

// --- Step by step ----------------------------------------------------------------------------------------------------

template <class StateType, class TapType, class DataType, auto... f>
struct SteppedKind {
    using State = StateType;
    using Tap = TapType;
    using Data = DataType;
    // The tests unpack this tuple by position, so each kind must list its functions in the order
    // of the names used there.
    static constexpr std::tuple operations{f...};
};
using SteppedKinds = testing::Types<
    SteppedKind<YrksFIRLMSMRState32s_16s, int32_t, int16_t, yrksFIRLMSMRInitAlloc32s_16s, yrksFIRLMSMRFree32s_16s,
                yrksFIRLMSMRGetTaps32s_16s, yrksFIRLMSMRSetTaps32s_16s, yrksFIRLMSMRGetDlyLine32s_16s,
                yrksFIRLMSMRSetDlyLine32s_16s, yrksFIRLMSMRGetDlyVal32s_16s, yrksFIRLMSMRPutVal32s_16s,
                yrksFIRLMSMROne32s_16s, yrksFIRLMSMROneVal32s_16s, yrksFIRLMSMRSetMu32s_16s,
                yrksFIRLMSMRUpdateTaps32s_16s>,
    SteppedKind<YrksFIRLMSMRState32sc_16sc, Yrk32sc, Yrk16sc, yrksFIRLMSMRInitAlloc32sc_16sc, yrksFIRLMSMRFree32sc_16sc,
                yrksFIRLMSMRGetTaps32sc_16sc, yrksFIRLMSMRSetTaps32sc_16sc, yrksFIRLMSMRGetDlyLine32sc_16sc,
                yrksFIRLMSMRSetDlyLine32sc_16sc, yrksFIRLMSMRGetDlyVal32sc_16sc, yrksFIRLMSMRPutVal32sc_16sc,
                yrksFIRLMSMROne32sc_16sc, yrksFIRLMSMROneVal32sc_16sc, yrksFIRLMSMRSetMu32sc_16sc,
                yrksFIRLMSMRUpdateTaps32sc_16sc>>;

template <class K>
struct SteppedLMS : testing::Test {
};
TYPED_TEST_SUITE(SteppedLMS, SteppedKinds);

// Keeps the low 32 bits, so 2^31 becomes -2^31. It goes through 64 bits because converting a
// double straight to an int it does not fit is undefined.
Value wrapped(Value v) { return {double(int32_t(int64_t(v.real()))), double(int32_t(int64_t(v.imag())))}; }
// An arithmetic right shift of each part, rounding towards minus infinity: -1 shifted by 16 stays
// -1.
Value shifted(Value v, int places)
{
    return {std::floor(std::ldexp(v.real(), -places)), std::floor(std::ldexp(v.imag(), -places))};
}

TYPED_TEST(SteppedLMS, OutputsAndAdaptationsMeetTheirSamples)
{
    using Tap = typename TypeParam::Tap;
    using Data = typename TypeParam::Data;
    constexpr bool complex = Complex<Tap>;
    const auto [init, free, getTaps, setTaps, getLine, setLine, getSample, put, one, oneVal, setMu, update] =
        TypeParam::operations;
    for (auto [len, step, delay] : {std::tuple{1, 1, 0}, {3, 2, 1}, {21, 1, 5}, {9, 3, 0}}) {
        // The line holds the span of the taps plus the delay of the adaptation: 3 taps with step 2
        // and delay 1 need 7 samples.
        const int lineLen = len * step + delay;
        Signal taps = noise(len, 1'000'000'000, complex), x = noise(lineLen + 80, 32767, complex);
        x[lineLen] = {-32768, complex ? -32768.0 : 0};
        typename TypeParam::State* state;
        ASSERT_EQ(init(&state, as<Tap>(taps).data(), len, as<Data>(slice(x, 0, lineLen)).data(), 0, step, delay, 1),
                  yrkStsOk);
        int mu = 1;
        for (int n = lineLen; n < lineLen + 80; ++n) {
            std::vector<Tap> y(1), held(len);
            const Data sample = as<Data>({x[n]})[0];
            // Alternates the two ways to feed a sample, which must give the same outputs and leave
            // the same state.
            ASSERT_EQ(n % 2 ? put(sample, state) | one(y.data(), state) : oneVal(sample, y.data(), state), yrkStsOk);
            Value sum = 0;
            // The upper 16 bits of each tap take part in the output, while the adaptation below
            // works on all 32.
            for (int k = 0; k < len; ++k) sum += shifted(taps[k], 16) * x[n - k * step];
            ASSERT_EQ(valuesOf(y)[0], wrapped(sum));

            // The first error's rounding term would wrap. The second, times an odd mu, lies half way between two steps.
            const Value error = n == lineLen ? INT_MAX : n == lineLen + 1 ? 16384 : noise(1, 1'000'000, complex)[0];
            ASSERT_EQ(update(as<Tap>({error})[0], state), yrkStsOk);
            // The rounding term is added after the wrap, so INT_MAX gives 65536 and not a negative
            // step. An error of 16384 with mu 3 is 1.5 steps and rounds up to 2.
            const Value e = shifted(wrapped(error * double(mu)) + Value(16384, 16384), 15);
            // The adaptation uses samples that are delay places older than those just filtered.
            for (int k = 0; k < len; ++k) taps[k] = wrapped(taps[k] + e * std::conj(x[n - k * step - delay]));
            ASSERT_EQ(getTaps(state, held.data()), yrkStsOk);
            ASSERT_EQ(valuesOf(held), taps);
            // The new mu is always odd and takes effect at the next update, as this one has
            // already used the old value.
            ASSERT_EQ(setMu(state, mu = n * 101 | 1), yrkStsOk);

            for (int index = 0; index <= lineLen; ++index) {
                std::vector<Data> got(1);
                ASSERT_EQ(getSample(state, got.data(), index), yrkStsOk);
                // Index 0 is the oldest sample under the taps and (len - 1) * step the newest;
                // beyond that the indexes wrap to the delayed ones. With 7 samples, 3 taps and
                // step 2, index 4 has age 0, index 5 age 6, and index 7 equals index 0.
                ASSERT_EQ(valuesOf(got)[0], x[n - ((len - 1) * step - index + lineLen) % lineLen]);
            }
        }
        EXPECT_EQ(free(state), yrkStsOk);
    }
    EXPECT_EQ(core::blocks, 0);
}

TYPED_TEST(SteppedLMS, ContentsAndRefusals)
{
    using Tap = typename TypeParam::Tap;
    using Data = typename TypeParam::Data;
    const auto [init, free, getTaps, setTaps, getLine, setLine, getSample, put, one, oneVal, setMu, update] =
        TypeParam::operations;
    Filter<K_32f> other({1});
    auto *const foreign = (typename TypeParam::State*)other.state, *state = foreign;
    EXPECT_EQ(init(nullptr, nullptr, 0, nullptr, 0, 1, 0, 0), yrkStsNullPointer);
    // Each row is length, index, step and delay. In the fifth the index equals the line length 2 *
    // 2 + 1, and in the last the product 2^32 does not fit an int.
    const int bad[][4] = {{0, 0, 1, 1},  {1, 0, 0, 1}, {3, 0, 1, -1},
                          {2, -1, 1, 0}, {2, 5, 2, 1}, {1 << 16, 0, 1 << 16, 1}};
    for (const auto& [len, index, step, delay] : bad)
        EXPECT_EQ(init(&state, nullptr, len, nullptr, index, step, delay, 0), yrkStsBadLength);
    // Bad arguments leave the caller's pointer alone, whereas a failed allocation below sets it to
    // null.
    EXPECT_EQ(state, foreign);
    core::outOfMemory = true;
    EXPECT_EQ(init(&state, nullptr, 1, nullptr, 0, 1, 0, 0), yrkStsNoMemory);
    core::outOfMemory = false;
    EXPECT_EQ(state, nullptr);

    ASSERT_EQ(init(&state, nullptr, 2, nullptr, 2, 1, 1, 0), yrkStsOk);
    std::vector<Tap> taps = as<Tap>({1 << 16, 10 << 16}), y(1);
    std::vector<Data> line = as<Data>({1, 2, 3});
    int at = 0;
    EXPECT_EQ(setTaps(state, taps.data()) | setLine(state, line.data(), 1) | one(y.data(), state), yrkStsOk);
    // With the oldest sample at index 1 the newest is 1 and the one before it 3, so the sum is 1 *
    // 1 + 10 * 3.
    EXPECT_EQ(valuesOf(y)[0], Value(31));
    EXPECT_EQ(setLine(state, nullptr, 3), yrkStsBadLength);
    EXPECT_EQ(put(Data{}, state) | getLine(state, line.data(), &at), yrkStsOk);
    // The new 0 took the place of the oldest sample, 2, and the index moved on by one.
    EXPECT_TRUE(valuesOf(line) == (Signal{1, 0, 3}) && at == 2);
    EXPECT_EQ(setTaps(state, nullptr) | getTaps(state, taps.data()), yrkStsOk);
    EXPECT_EQ(valuesOf(taps), Signal(2));
    for (int index : {-1, 4}) EXPECT_EQ(getSample(state, line.data(), index), yrkStsOutOfRange);

    for (YrkStatus status :
         {getTaps(foreign, nullptr), getLine(foreign, line.data(), nullptr), getSample(foreign, nullptr, 0),
          one(nullptr, foreign), oneVal({}, nullptr, foreign), put({}, nullptr)})
        EXPECT_EQ(status, yrkStsNullPointer);
    // The kind of state is checked before indexes, so the -1 values here do not show.
    for (YrkStatus status :
         {getTaps(foreign, y.data()), setTaps(foreign, nullptr), getLine(foreign, line.data(), &at),
          setLine(foreign, nullptr, -1), getSample(foreign, line.data(), -1), put({}, foreign), one(y.data(), foreign),
          oneVal({}, y.data(), foreign), setMu(foreign, 0), update({}, foreign)})
        EXPECT_EQ(status, yrkStsWrongState);
    EXPECT_EQ(free(state) | free(nullptr), yrkStsOk);
}

TEST(SteppedLMS, TheRecordsOwnTapsAreReversed)
{
    int32_t taps[] = {1, 2}, *own = nullptr;
    YrksFIRLMSMRState32s_16s* state;
    ASSERT_EQ(yrksFIRLMSMRInitAlloc32s_16s(&state, taps, 2, nullptr, 0, 1, 0, 0), yrkStsOk);
    EXPECT_EQ(yrksFIRLMSMRGetTapsPointer32s_16s(state, nullptr), yrkStsNullPointer);
    ASSERT_EQ(yrksFIRLMSMRGetTapsPointer32s_16s(state, &own), yrkStsOk);
    // Writes straight into the state's own taps. The first one there is the last of the caller's,
    // so 2 + 5 turns up in taps[1]. The pointer belongs to the state and ends with it.
    own[0] += 5;
    ASSERT_EQ(yrksFIRLMSMRGetTaps32s_16s(state, taps), yrkStsOk);
    EXPECT_TRUE(taps[0] == 1 && taps[1] == 7);
    yrksFIRLMSMRFree32s_16s(state);
}

} // namespace
