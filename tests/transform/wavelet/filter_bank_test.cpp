// The filter banks against their equations. Samples and taps are small multiples of a half, so that every sum is exact.
#include <numeric>

#include "support/core.h"
#include "support/elementwise.h"
#include "support/repeated.h"
#include "support/rounding.h"

namespace {

using Floats = std::vector<float>;

// The offset shifts the taps against the signal: a larger one reaches further back, and -1 lets an
// analysis filter use the second sample of the current pair.
struct Filter {
    Floats taps;
    int offset;
};

// The operations on one kind of record; T is the type of the undivided signal.
template <class StateType, class T, bool inverse>
struct Kind {
    using State = StateType;
    using Sample = T;
    static constexpr bool isSynthesis = inverse;

    YrkStatus (*initAlloc)(State**, const float*, int, int, const float*, int, int);
    YrkStatus (*free)(State*);
    YrkStatus (*get)(const State*, float*, float*);
    YrkStatus (*set)(State*, const float*, const float*);
    // Analysis takes the signal and then the bands, synthesis the bands, the length and then the
    // signal. The type has to follow inverse for the functions in kinds to fit.
    std::conditional_t<inverse, YrkStatus (*)(const float*, const float*, int, T*, State*),
                       YrkStatus (*)(const T*, float*, float*, int, State*)>
        filter;

    // Gives both directions one order of arguments. len counts pairs: the signal holds 2 * len
    // samples and each band len.
    YrkStatus run(State* state, T* signal, float* low, float* high, int len) const
    {
        if constexpr (inverse) return filter(low, high, len, signal, state);
        else return filter(signal, low, high, len, state);
    }
    State* make(const Filter& low, const Filter& high) const
    {
        // These copies of the taps go out of scope on return, so a record that merely kept
        // pointers to them would fail in the calls that follow.
        Guarded<float> l(low.taps, {true, 1}), h(high.taps, {false, 2});
        State* state = nullptr;
        EXPECT_EQ(
            initAlloc(&state, l.data(), int(low.taps.size()), low.offset, h.data(), int(high.taps.size()), high.offset),
            yrkStsOk);
        return state;
    }
};

// clang-format off
const std::tuple kinds{
    Kind<YrksWTFwdState_32f, float, false>{yrksWTFwdInitAlloc_32f, yrksWTFwdFree_32f, yrksWTFwdGetDlyLine_32f, yrksWTFwdSetDlyLine_32f, yrksWTFwd_32f},
    Kind<YrksWTFwdState_8u32f, uint8_t, false>{yrksWTFwdInitAlloc_8u32f, yrksWTFwdFree_8u32f, yrksWTFwdGetDlyLine_8u32f, yrksWTFwdSetDlyLine_8u32f, yrksWTFwd_8u32f},
    Kind<YrksWTFwdState_8s32f, int8_t, false>{yrksWTFwdInitAlloc_8s32f, yrksWTFwdFree_8s32f, yrksWTFwdGetDlyLine_8s32f, yrksWTFwdSetDlyLine_8s32f, yrksWTFwd_8s32f},
    Kind<YrksWTFwdState_16u32f, uint16_t, false>{yrksWTFwdInitAlloc_16u32f, yrksWTFwdFree_16u32f, yrksWTFwdGetDlyLine_16u32f, yrksWTFwdSetDlyLine_16u32f, yrksWTFwd_16u32f},
    Kind<YrksWTFwdState_16s32f, int16_t, false>{yrksWTFwdInitAlloc_16s32f, yrksWTFwdFree_16s32f, yrksWTFwdGetDlyLine_16s32f, yrksWTFwdSetDlyLine_16s32f, yrksWTFwd_16s32f},
    Kind<YrksWTInvState_32f, float, true>{yrksWTInvInitAlloc_32f, yrksWTInvFree_32f, yrksWTInvGetDlyLine_32f, yrksWTInvSetDlyLine_32f, yrksWTInv_32f},
    Kind<YrksWTInvState_32f8u, uint8_t, true>{yrksWTInvInitAlloc_32f8u, yrksWTInvFree_32f8u, yrksWTInvGetDlyLine_32f8u, yrksWTInvSetDlyLine_32f8u, yrksWTInv_32f8u},
    Kind<YrksWTInvState_32f8s, int8_t, true>{yrksWTInvInitAlloc_32f8s, yrksWTInvFree_32f8s, yrksWTInvGetDlyLine_32f8s, yrksWTInvSetDlyLine_32f8s, yrksWTInv_32f8s},
    Kind<YrksWTInvState_32f16u, uint16_t, true>{yrksWTInvInitAlloc_32f16u, yrksWTInvFree_32f16u, yrksWTInvGetDlyLine_32f16u, yrksWTInvSetDlyLine_32f16u, yrksWTInv_32f16u},
    Kind<YrksWTInvState_32f16s, int16_t, true>{yrksWTInvInitAlloc_32f16s, yrksWTInvFree_32f16s, yrksWTInvGetDlyLine_32f16s, yrksWTInvSetDlyLine_32f16s, yrksWTInv_32f16s}};
// clang-format on

const auto& analysis = std::get<0>(kinds);
// Tests pick kinds by position: indices 0 to 4 are analysis, 5 to 9 synthesis. Reordering the
// tuple breaks these picks and the list of identifiers at the end.
const auto& synthesis = std::get<5>(kinds);

// The fold over the comma runs the test on the kinds strictly in the order of the tuple.
void forEveryKind(auto test)
{
    std::apply([&](const auto&... kind) { (test(kind), ...); }, kinds);
}

// Shared by all the tests here, so the numbers that a test draws depend on which tests ran before
// it.
std::mt19937 generator(1);

Floats halves(std::size_t len, int largest)
{
    Floats x(len);
    x.reserve(1); // an empty one has an address too
    // The remainder lies in 0 to 4 * largest, so the result runs from -largest to largest in steps
    // of a half: nine values from -2 to 2 for largest = 2. The cast to int comes before the
    // subtraction to keep negative numbers.
    for (float& v : x) v = float(int(generator() % (4 * largest + 1)) - 2 * largest) / 2;
    return x;
}

// A channel by its equation, with all the samples that it was ever given.
struct Channel {
    Filter filter;
    bool isSynthesis;
    // Starts as zeros, like the delay line of a new record. The initializer calls delayLen(),
    // which reads filter and isSynthesis, so those two must stay declared above.
    Floats samples = Floats(delayLen());

    // Synthesis takes the offset without its sign, so -1 acts as 1 there; analysis keeps the sign.
    int offset() const { return isSynthesis ? std::abs(filter.offset) : filter.offset; }
    // How many earlier inputs the equation can reach. 7 taps at 2 need 7 + 2 - 1 = 8 samples in
    // analysis and 4 of a band in synthesis, where only every second position holds one. One tap
    // at -1 would give -1, hence the maximum with 0.
    int delayLen() const { return std::max(int(filter.taps.size()) + offset() - 1, 0) / (isSynthesis ? 2 : 1); }
    Floats delayLine() const { return {samples.end() - delayLen(), samples.end()}; }

    Floats operator()(const Floats& input)
    {
        // Index of the first new sample. What stands before it is the history, at least delayLen()
        // long, so the negative positions below still fall inside the vector.
        const int first = int(samples.size());
        samples.insert(samples.end(), input.begin(), input.end());
        Floats y(isSynthesis ? 2 * input.size() : input.size() / 2);
        for (int n = 0; n < int(y.size()); ++n)
            for (int k = 0; k < int(filter.taps.size()); ++k) {
                // Analysis moves on by two samples for each output. Synthesis acts as if zeros
                // stood between the band samples, so odd positions add nothing and even ones are
                // halved: at = -4 reads the second sample before this call.
                const int at = (isSynthesis ? n : 2 * n) - offset() - k;
                if (!isSynthesis) y[n] += filter.taps[k] * samples.at(first + at);
                else if (at % 2 == 0) y[n] += filter.taps[k] * samples.at(first + at / 2);
            }
        return y;
    }
};

// Calls of some lengths in a row, first from the zeros of a new record and then from delay lines that were set.
template <class K>
void expectStream(const K& kind, const Filter& lowFilter, const Filter& highFilter, std::initializer_list<int> calls)
{
    using T = typename K::Sample;
    SCOPED_TRACE(testing::Message() << lowFilter.taps.size() << " taps at " << lowFilter.offset << ", "
                                    << highFilter.taps.size() << " at " << highFilter.offset);
    static Places places;
    auto* state = kind.make(lowFilter, highFilter);
    // These models run in step with the record: every call of the bank must be matched by exactly
    // one call of each, or their histories drift apart.
    Channel low{lowFilter, K::isSynthesis}, high{highFilter, K::isSynthesis};
    const OutOfMemory noneNeeded;
    for (int round = 0; round < 2; ++round) {
        for (int len : calls) {
            if constexpr (K::isSynthesis) {
                const Floats l = halves(len, sizeof(T) == 1 ? 20 : 5000), h = halves(len, 20), a = low(l), b = high(h);
                std::vector<T> expected;
                // The channels are added as floats and converted once; converting each by itself
                // could round or saturate differently.
                for (int i = 0; i < 2 * len; ++i) expected.push_back(inCurrentMode<T>(a[i] + b[i]));
                Guarded<float> srcLow(l, places()), srcHigh(h, places());
                Guarded<T> dst(2 * len, places());
                EXPECT_EQ(kind.run(state, dst.data(), srcLow.data(), srcHigh.data(), len), yrkStsOk);
                EXPECT_TRUE(dst.values() == expected && dst.intact()) << len;
            } else {
                std::vector<T> x(2 * len);
                // Through int16_t the 8-bit types get the low byte, uint16_t its full range and
                // float whole numbers. Even 41 taps of 2 on 32768 sum to 2,686,976, which counted
                // in quarters is still below 2^24, so a float holds it exactly.
                for (T& v : x) v = T(int16_t(generator()));
                Guarded<T> src(x, places());
                Guarded<float> l(len, places()), h(len, places());
                EXPECT_EQ(kind.run(state, src.data(), l.data(), h.data(), len), yrkStsOk);
                // The model has to stand left of the &&, because its call also appends x to the
                // history, whatever the guards say.
                EXPECT_TRUE(l.values() == low({x.begin(), x.end()}) && l.intact()) << len;
                EXPECT_TRUE(h.values() == high({x.begin(), x.end()}) && h.intact()) << len;
            }
            Guarded<float> l(low.delayLen(), places()), h(high.delayLen(), places());
            EXPECT_EQ(kind.get(state, l.data(), h.data()), yrkStsOk);
            EXPECT_TRUE(l.intact() && h.intact());
            // Checked after each call and not just at the end, so that a wrong delay line shows at
            // the length that caused it.
            EXPECT_TRUE(low.delayLen() == 0 || l.values() == low.delayLine()) << len;
            EXPECT_TRUE(high.delayLen() == 0 || h.values() == high.delayLine()) << len;
        }
        // The whole history can be replaced by delayLen() samples since the equation reaches no
        // further back. Model and record get the same ones, and the second round goes on from
        // there.
        low.samples = halves(low.delayLen(), 100);
        high.samples = halves(high.delayLen(), 100);
        Guarded<float> l(low.samples, places()), h(high.samples, places());
        EXPECT_EQ(kind.set(state, l.data(), h.data()), yrkStsOk);
    }
    EXPECT_EQ(kind.free(state), yrkStsOk);
    // Holds only if free gave back all that initAlloc took and no other record is alive at this
    // point.
    EXPECT_EQ(core::blocks, 0);
}

TEST(FilterBank, EveryShapeOfChannel)
{
    std::vector<Filter> filters;
    for (int taps : {1, 2, 3, 4, 5, 6, 9, 20, 41})
        for (int offset : {-1, 0, 1, 2, 3, 16, 75}) filters.push_back({halves(taps, 2), offset});
    // Each of the 63 filters meets itself and one drawn at random, so channels with equal and with
    // different delays both occur without trying all pairs.
    for (const Filter& low : filters)
        for (const Filter& high : {low, filters[generator() % filters.size()]}) {
            expectStream(analysis, low, high, {1, 3, 100, 7, 8, 9, 2, 45, 64, 5});
            expectStream(synthesis, low, high, {1, 3, 100, 7, 8, 9, 2, 45, 64, 5});
            // Stops at the first pair that fails, as the remaining ones would mostly repeat the
            // message.
            if (HasFailure()) return;
        }
}

TEST(FilterBank, EveryTypeAcrossItsBlocks)
{
    forEveryKind([](const auto& kind) {
        expectStream(kind, {{2, -1.5, 2, 0.5, 2, 2, -2}, 2}, {halves(4, 2), -1}, {5, 512, 513, 1024, 1100});
        // The delay is longer than a call: 3 + 1500 - 1 = 1502 samples against the 1200 that 600
        // pairs bring, or 751 of a band against 600. So part of the old delay line must survive
        // the first two calls.
        expectStream(kind, {halves(3, 2), 1500}, {halves(6, 2), 0}, {600, 1, 1100});
    });
}

// All outputs of a bank for a signal, or for the two halves of x as bands, in calls of a length.
template <class K>
Floats filtered(const K& kind, const Filter& filter, Floats x, int step)
{
    const int count = int(x.size()) / 2;
    Floats y(x.size());
    // The bands lie one after the other, low in the first count elements and high in the rest. x
    // is taken by value, so either vector can be bound to a reference that is not const.
    Floats &signal = K::isSynthesis ? y : x, &bands = K::isSynthesis ? x : y;
    auto* state = kind.make(filter, filter);
    // The last call takes what is left: 300 pairs in steps of 13 are 23 calls of 13 and one of 1.
    for (int i = 0; i < count; i += step)
        kind.run(state, &signal[2 * i], &bands[i], &bands[count + i], std::min(step, count - i));
    kind.free(state);
    return y;
}

TEST(FilterBank, RoundsAlikeHoweverTheSignalIsCut)
{
    const auto inexact = [](int len) {
        Floats x(len);
        for (float& v : x) v = std::uniform_real_distribution<float>(-1, 1)(generator);
        return x;
    };
    // 300 pairs, so the step of 300 below is a single call. With inexact numbers the order of
    // additions shows in the last bits, so equality demands the same order wherever the cuts fall.
    const Floats x = inexact(600);
    for (int taps : {2, 4, 7, 20})
        for (int offset : {0, 3})
            for (int step : {1, 5, 13, 50}) {
                const Filter filter{inexact(taps), offset};
                EXPECT_EQ(filtered(analysis, filter, x, step), filtered(analysis, filter, x, 300));
                EXPECT_EQ(filtered(synthesis, filter, x, step), filtered(synthesis, filter, x, 300));
            }
}

TEST(FilterBank, AnInfinityReachesOnlyTheSumsThatHoldIt)
{
    for (int taps : {1, 3, 4, 5})
        for (int offset : {-1, 0, 1})
            for (int step : {1, 100})
                for (int at : {50, 51}) {
                    const Filter filter{Floats(taps, 1), offset};
                    Floats x(200, 1);
                    // An infinity times a zero is not a number and equals nothing, so a sum that
                    // takes this sample in with a zero weight fails the comparison. Both an even
                    // and an odd position are tried.
                    x[at] = INFINITY;
                    const Floats bands = filtered(analysis, filter, x, step);
                    EXPECT_EQ(Floats(bands.begin(), bands.begin() + 100), (Channel{filter, false}(x)));

                    // In synthesis the infinity lies in the low band, the first 100 elements,
                    // while the high band is all ones.
                    Floats sum = Channel{filter, true}({x.begin(), x.begin() + 100});
                    const Floats high = Channel{filter, true}(Floats(100, 1));
                    for (int i = 0; i < 200; ++i) sum[i] += high[i];
                    EXPECT_EQ(filtered(synthesis, filter, x, step), sum);
                }
}

TEST(FilterBank, ServesMoreSamplesThanAnIntCounts)
{
    if (__asan_poison_memory_region) GTEST_SKIP() << "too slow beside the sanitizers";
    // The length itself fits an int, but the signal has 2^31 + 6 samples, so positions in it do
    // not. That is also why the size is computed in std::size_t.
    constexpr int len = (1 << 30) + 3;
    Repeated<int8_t> signal(2 * std::size_t(len));
    Repeated<float> band(len);
    std::iota(signal.data(), signal.data() + 6, 1);
    float low[2], high[2];

    const auto& forward = std::get<2>(kinds);
    auto* analyser = forward.make({{1}, 2}, {{1}, 0});
    EXPECT_EQ(forward.run(analyser, signal.data(), band.data(), band.data(), len), yrkStsOk);
    forward.get(analyser, low, high);
    // One tap at offset 2 keeps two samples, the last ones of the signal. They read 5 and 6
    // although only the first six elements were written, so this relies on the memory repeating.
    EXPECT_EQ(Floats(low, low + 2), (Floats{5, 6}));
    forward.free(analyser);

    const auto& inverse = std::get<7>(kinds);
    auto* synthesiser = inverse.make({{1}, 0}, {{2}, 1});
    EXPECT_EQ(inverse.run(synthesiser, signal.data(), band.data(), band.data(), len), yrkStsOk);
    // Each band sample b gives b through the tap 1 at offset 0 and 2b right after it through the
    // tap 2 at offset 1. So 1, 3 and 5, the even samples left by the analysis, become 1, 2, 3, 6,
    // 5, 10.
    EXPECT_EQ(std::vector<int>(signal.data(), signal.data() + 6), (std::vector{1, 2, 3, 6, 5, 10}));
    inverse.free(synthesiser);
}

TEST(FilterBank, InitAllocTestsInOrderAndLeavesNothingBehind)
{
    forEveryKind([]<class K>(const K& kind) {
        const float taps[] = {1};
        // Serves as a mark that is neither null nor a record: refused arguments must leave the
        // pointer as it was.
        auto* const untouched = (typename K::State*)taps;
        auto* state = untouched;
        EXPECT_EQ(kind.initAlloc(nullptr, taps, 0, 0, taps, 1, 0), yrkStsNullPointer);
        EXPECT_EQ(kind.initAlloc(&state, nullptr, 0, 0, taps, 1, 0), yrkStsNullPointer);
        // These calls have several faults at once, and the status tells which is tested first: the
        // low taps and their length, then the high taps and theirs, and the offsets last.
        EXPECT_EQ(kind.initAlloc(&state, taps, 0, -2, nullptr, 1, 0), yrkStsBadLength);
        EXPECT_EQ(kind.initAlloc(&state, taps, 1, -2, nullptr, 0, 0), yrkStsNullPointer);
        EXPECT_EQ(kind.initAlloc(&state, taps, 1, -2, taps, 0, 0), yrkStsBadLength);
        EXPECT_EQ(kind.initAlloc(&state, taps, 1, -2, taps, 1, 0), yrkStsBadWaveletOffset);
        EXPECT_EQ(kind.initAlloc(&state, taps, 1, 0, taps, 1, -2), yrkStsBadWaveletOffset);
        EXPECT_EQ(state, untouched);

        // The last one would fit, if there were memory.
        for (auto [len, offset] : {std::pair{1 << 30, 0}, {1, 1 << 30}, {INT32_MAX, INT32_MAX}, {1, 0}}) {
            core::outOfMemory = len == 1 && offset == 0;
            // Set anew each time, so that the null seen below was written by this very call. Lack
            // of memory clears the pointer, unlike a bad argument.
            state = untouched;
            EXPECT_EQ(kind.initAlloc(&state, taps, 1, 0, taps, len, offset), yrkStsNoMemory);
            EXPECT_EQ(state, nullptr);
        }
        core::outOfMemory = false;
        EXPECT_EQ(core::blocks, 0);
    });
}

TEST(FilterBank, OperationsTestTheRecordFirst)
{
    std::vector<uint32_t> identifiers;
    forEveryKind([&]<class K>(const K& kind) {
        using State = typename K::State;
        State* state = kind.make({{1}, 0}, {{1}, 0});
        // The record begins with a 32-bit identifier, which the rest of this test copies and
        // alters.
        identifiers.push_back(*(uint32_t*)state);
        const auto expectRefused = [&](void* record, YrkStatus status) {
            // All other arguments are bad as well, so the status shows that the record is tested
            // before them.
            EXPECT_EQ(kind.run((State*)record, nullptr, nullptr, nullptr, 0), status);
            EXPECT_EQ(kind.get((State*)record, nullptr, nullptr), status);
            EXPECT_EQ(kind.set((State*)record, nullptr, nullptr), status);
            EXPECT_EQ(kind.free((State*)record), status);
        };
        expectRefused(nullptr, yrkStsNullPointer);
        // The identifier alone, followed by zeros, must not pass for a record.
        uint64_t zeroed[32] = {identifiers.back()};
        expectRefused(zeroed, yrkStsWrongState);
        *(uint32_t*)state ^= 1;
        // With its lowest bit flipped 42 becomes 43, the identifier of the next kind, and this
        // must be refused too. It is flipped back afterwards, or the final free would refuse the
        // record.
        expectRefused(state, yrkStsWrongState);
        *(uint32_t*)state ^= 1;

        typename K::Sample x[2] = {};
        float y[1] = {};
        EXPECT_EQ(kind.run(state, x, nullptr, y, 0), yrkStsNullPointer);
        EXPECT_EQ(kind.run(state, x, y, nullptr, 0), yrkStsNullPointer);
        EXPECT_EQ(kind.run(state, nullptr, y, y, 1), yrkStsNullPointer);
        // The directions differ here: synthesis tests the length before the signal pointer,
        // analysis tests all its pointers first.
        EXPECT_EQ(kind.run(state, nullptr, y, y, 0), K::isSynthesis ? yrkStsBadLength : yrkStsNullPointer);
        EXPECT_EQ(kind.run(state, x, y, y, -1), yrkStsBadLength);
        EXPECT_EQ(kind.get(state, y, nullptr), yrkStsNullPointer);
        EXPECT_EQ(kind.set(state, nullptr, y), yrkStsNullPointer);
        EXPECT_EQ(kind.free(state), yrkStsOk);
    });
    EXPECT_EQ(identifiers, (std::vector<uint32_t>{41, 42, 43, 44, 45, 50, 51, 52, 53, 54}));
}

} // namespace
