// The analytic signal against the circular convolution that defines it.
#include "support/core.h"
#include "support/elementwise.h"
#include "support/noise.h"
#include "support/rounding.h"

namespace {

template <class StateType, class S, class D, class... Scale>
struct Form {
    using State = StateType;
    using Source = S;
    using Result = D;

    YrkStatus (*initAlloc)(State**, int, YrkAccuracyHint);
    YrkStatus (*free)(State*);
    YrkStatus (*transform)(const S*, D*, const State*, Scale...);

    YrkStatus run(const S* src, D* dst, const State* state, [[maybe_unused]] int factor = 0) const
    {
        // Scale is empty for the forms without a factor, so nothing is added to the call and
        // factor goes unused. With Scale as int, the factor becomes the fourth argument.
        return transform(src, dst, state, Scale(factor)...);
    }
    std::vector<D> operator()(const std::vector<S>& x, int factor = 0) const
    {
        // Shared by all calls on forms of the same type, so it carries on from one call to the
        // next.
        static Places places;
        State* state = nullptr;
        Guarded<S> src(x, places());
        Guarded<D> dst(x.size(), places());
        EXPECT_EQ(initAlloc(&state, int(x.size()), yrkHintFast), yrkStsOk);
        EXPECT_EQ(run(src.data(), dst.data(), state, factor), yrkStsOk);
        // Checks that the source is unchanged and that nothing was written around the destination.
        EXPECT_TRUE(src.values() == x && dst.intact());
        EXPECT_EQ(free(state), yrkStsOk);
        // Counts all blocks, not just this record's, so no other record may be held while this
        // runs.
        EXPECT_EQ(core::blocks, 0);
        return dst.values();
    }
};

// clang-format off
const Form<YrksHilbertState_32f32fc, float, Yrk32fc> floats{yrksHilbertInitAlloc_32f32fc, yrksHilbertFree_32f32fc, yrksHilbert_32f32fc};
const Form<YrksHilbertState_16s32fc, int16_t, Yrk32fc> widening{yrksHilbertInitAlloc_16s32fc, yrksHilbertFree_16s32fc, yrksHilbert_16s32fc};
const Form<YrksHilbertState_16s16sc, int16_t, Yrk16sc, int> integers{yrksHilbertInitAlloc_16s16sc, yrksHilbertFree_16s16sc, yrksHilbert_16s16sc_Sfs};
// clang-format on

void forEveryForm(auto test) { test(floats), test(widening), test(integers); }

// The impulse response is 2 / N times the sum of the sines of all positive frequencies.
std::vector<double> hilbertTransform(const std::vector<int16_t>& x)
{
    const int n = int(x.size());
    std::vector<double> sines(n), response(n), y(n);
    // One period of the sine is enough, as k * m is reduced modulo n: for n = 8, k = 3 and m = 5,
    // 15 becomes 7.
    for (int m = 0; m < n; ++m) sines[m] = std::sin(2 * M_PI * m / n);
    // Frequency 0 and, for even n, n / 2 are left out. For n = 4 only k = 1 remains, giving the
    // response 0, 0.5, 0, -0.5; for n of 1 or 2 nothing remains and the transform is zero.
    for (int m = 0; m < n; ++m)
        for (int k = 1; 2 * k < n; ++k) response[m] += 2 * sines[k * m % n] / n;
    // Adding n keeps the index from going negative, since m is less than n.
    for (int i = 0; i < n; ++i)
        for (int m = 0; m < n; ++m) y[i] += response[m] * x[(i - m + n) % n];
    return y;
}

TEST(Hilbert, GivesTheSamplesAndTheirTransform)
{
    std::vector<int> all = lengths;
    all.insert(all.end(), {256, 314, 513, 1009, 2048, 3000, 4096});
    for (int len : all) {
        const std::vector<int16_t> x = noise<int16_t>(len, 32768);
        const std::vector<double> expected = hilbertTransform(x);
        const std::vector<Yrk32fc> y = floats({x.begin(), x.end()}), widened = widening(x);
        for (int i = 0; i < len; ++i) {
            // The real part is the sample itself and has to be exact, as float holds every 16-bit
            // integer.
            ASSERT_EQ(y[i].re, x[i]) << i << " of " << len;
            // At lengths 1 and 2 the imaginary part has to be exactly zero. Otherwise about 0.033
            // is allowed for samples of up to 32768.
            ASSERT_NEAR(y[i].im, expected[i], len <= 2 ? 0 : 32768 * 1e-6) << i << " of " << len;
            ASSERT_TRUE(same(widened[i], y[i])) << i << " of " << len;
        }
    }
}

TEST(Hilbert, IntegersAreRoundedToEvenButAtTheTwoShortestLengths)
{
    for (int len : {1, 2, 3, 4, 37, 513, 514, 1100})
        for (int factor : {INT32_MIN, -2, 0, 1, 3, 16, INT32_MAX}) {
            std::vector<int16_t> x = noise<int16_t>(len, 32768);
            x.back() = 0;
            // Set after the back, so that at length 1, where both are the same sample, -7 is what
            // stays. With factor 1 it becomes -3.5, a tie.
            x.front() = -7;
            const auto rounded = [=](double part) {
                // Clamping keeps the negation of INT32_MIN from overflowing. It changes no result:
                // at 200 either way, a nonzero part has long been rounded to 0 or gone out of
                // range.
                const double scaled = std::ldexp(part, -std::clamp(factor, -200, 200));
                return len <= 2 ? saturated<int16_t>(scaled) : inCurrentMode<int16_t>(scaled);
            };
            // The unscaled result in floats is the reference, so only the scaling and rounding are
            // tested here.
            const std::vector<Yrk32fc> exact = widening(x);
            const std::vector<Yrk16sc> y = integers(x, factor);
            for (int i = 0; i < len; ++i)
                ASSERT_TRUE(same(y[i], Yrk16sc{rounded(exact[i].re), rounded(exact[i].im)}))
                    << i << " of " << len << " at " << factor << " is " << show(y[i]);
        }
}

TEST(Hilbert, IntegersMayLieAnywhereInTheDestination)
{
    const auto check = []<class F>(const F& form, int len, int at) {
        const std::vector<int16_t> x = noise<int16_t>(len, 32768);
        // Computed with separate vectors, before this test makes a record of its own, because the
        // call expects no block to be left.
        const auto expected = form(x);
        std::vector<typename F::Result> y(len);
        // The samples lie inside the destination, at its start or len / 2 samples in. Even with 4
        // bytes per result there is room for 2 * len samples, and 1.5 * len are needed at most.
        int16_t* src = (int16_t*)y.data() + at;
        std::memcpy(src, x.data(), len * sizeof x[0]);
        typename F::State* state = nullptr;
        ASSERT_EQ(form.initAlloc(&state, len, 0), yrkStsOk);
        EXPECT_EQ(form.run(src, y.data(), state), yrkStsOk);
        EXPECT_EQ(std::memcmp(y.data(), expected.data(), len * sizeof y[0]), 0) << len << " at " << at;
        form.free(state);
    };
    for (int len : {12, 1100, 1 << 19}) // the last one has a work buffer that is smaller than the samples
        for (int at : {0, len / 2}) check(widening, len, at), check(integers, len, at);
}

TEST(Hilbert, StatusesInTheirOrder)
{
    std::vector<uint32_t> identifiers;
    forEveryForm([&]<class F>(const F& form) {
        typename F::State* state = nullptr;
        typename F::Source x[4] = {};
        typename F::Result y[4];
        EXPECT_EQ(form.initAlloc(nullptr, 0, 0), yrkStsNullPointer);
        EXPECT_EQ(form.initAlloc(&state, 0, 0), yrkStsBadLength);
        // A power of two that is too long is reported as a bad order, the other lengths here as
        // bad lengths.
        EXPECT_EQ(form.initAlloc(&state, 1 << 28, 0), yrkStsBadOrder);
        EXPECT_EQ(form.initAlloc(&state, INT32_MAX, 0), yrkStsBadLength);
        EXPECT_EQ(form.initAlloc(&state, 2 * 33554467, 0), yrkStsBadLength); // a prime
        EXPECT_TRUE(!state && core::blocks == 0);

        // An unknown hint is no error.
        ASSERT_EQ(form.initAlloc(&state, 4, 77), yrkStsOk);
        // The record starts with its identifier. Flipping the two low bits turns 0x434D4145 into
        // 0x434D4146, which belongs to the next form; flipping them again restores it.
        identifiers.push_back(*(uint32_t*)state);
        *(uint32_t*)state ^= 3;
        // The identifier is wrong during these calls, so null pointers are reported ahead of it.
        EXPECT_EQ(form.run(nullptr, y, state), yrkStsNullPointer);
        EXPECT_EQ(form.run(x, nullptr, state), yrkStsNullPointer);
        EXPECT_EQ(form.run(x, y, nullptr), yrkStsNullPointer);
        EXPECT_EQ(form.run(x, y, state), yrkStsWrongState);
        // The refused record must stay allocated, as it is restored and freed below.
        EXPECT_EQ(form.free(state), yrkStsWrongState);
        *(uint32_t*)state ^= 3;
        EXPECT_EQ(form.free(nullptr), yrkStsNullPointer);
        EXPECT_EQ(form.free(state), yrkStsOk);
    });
    EXPECT_EQ(identifiers, (std::vector<uint32_t>{0x434D4145, 0x434D4146, 0x434D4147}));
}

TEST(Hilbert, WithoutMemory)
{
    forEveryForm([]<class F>(const F& form) {
        for (int len : {2, 2048, 5000}) {
            typename F::State* state = nullptr;
            // Allows one block more on each round, so each allocation in turn is the one that
            // fails, until all succeed. Every failure has to release what came before it.
            for (core::mostBlocks = 0; form.initAlloc(&state, len, 0) == yrkStsNoMemory; ++core::mostBlocks)
                EXPECT_TRUE(!state && core::blocks == 0);
            // The loop ends with the limit just high enough for one record, so it is lifted again.
            core::mostBlocks = INT32_MAX;
            ASSERT_NE(state, nullptr);

            const std::vector<typename F::Source> x(len, 1);
            std::vector<typename F::Result> y(len);
            const OutOfMemory outOfMemory;
            EXPECT_EQ(form.run(x.data(), y.data(), state), len <= 2048 ? yrkStsOk : yrkStsNoMemory);
            // The destination starts as zeros. A transform that ran gives the sample 1, one that
            // failed must have left the 0.
            EXPECT_EQ(y[0].re, len <= 2048);
            form.free(state);
        }
    });
}

// A record of such a length would take gigabytes; its second field is the length, its third the work buffer's size.
TEST(Hilbert, ScratchSizeDoesNotWrap)
{
    YrksHilbertState_16s16sc* state = nullptr;
    ASSERT_EQ(integers.initAlloc(&state, 4, 0), yrkStsOk);
    ((int*)state)[1] = 1 << 30;
    ((int*)state)[2] = 64;
    int16_t x = 0;
    Yrk16sc y;
    // Comes after initAlloc, which needs memory itself. A single sample is enough below, as the
    // call has to fail before it reads any.
    const OutOfMemory outOfMemory;
    EXPECT_EQ(integers.run(&x, &y, state), yrkStsNoMemory);
    // The size has to be computed in more than 32 bits: 2^30 values of 4 bytes are 4294967296
    // bytes, which would wrap to 0.
    EXPECT_GT(core::askedFor, UINT32_MAX);
    integers.free(state);
}

} // namespace
