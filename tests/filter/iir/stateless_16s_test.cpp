// Filters without a record.
#include "filters.h"
#include "support/core.h"

namespace {

using Samples = std::vector<int16_t>;
using Delays = std::vector<int32_t>;

// Equal pointers select the function that works in place, so callers choose it by what they pass.
YrkStatus block(Form form, const int16_t* src, int16_t* dst, int len, const int16_t* taps, int count, int32_t* d)
{
    if (src == dst)
        return (form == cascade ? yrksIIR_BiQuadDirect_16s_I : yrksIIR_Direct_16s_I)(dst, len, taps, count, d);
    return (form == cascade ? yrksIIR_BiQuadDirect_16s : yrksIIR_Direct_16s)(src, dst, len, taps, count, d);
}

YrkStatus one(Form form, int16_t x, int16_t* y, const int16_t* taps, int count, int32_t* d)
{
    return (form == cascade ? yrksIIROne_BiQuadDirect_16s : yrksIIROne_Direct_16s)(x, y, taps, count, d);
}

// In 64 bits, cut back to 32 after every sum.
int16_t wrappingStep(Taps<int16_t> taps, Delays& d, int64_t x)
{
    const int order = taps.order();
    for (int s = 0; s < taps.sections(); ++s) {
        // The place of a0 holds an exponent e here: the section's output is its sum divided by
        // 2^e.
        const int e = taps.a(s, 0);
        const int64_t sum = int32_t(taps.b(s, 0) * x + d[s * order]);
        // Rounds halves to even by adding half less one, plus the lowest bit that will remain.
        // With e = 1 a sum of 3 becomes (3 + 1 + 1 - 1) >> 1 = 2, and 5 becomes (5 + 0 + 1 - 1) >>
        // 1 = 2. The cases 0 and from 32 up are kept apart because the shifts don't work for them.
        const int64_t y = e == 0 ? sum : e >= 32 ? 0 : int32_t(sum + (sum >> e & 1) + (1ll << (e - 1)) - 1) >> e;
        // Delays keep the scale of the sum, before the shift, and each reads its neighbour's old
        // value, so k must rise.
        for (int k = 1; k <= order; ++k)
            d[s * order + k - 1] = int32_t(taps.b(s, k) * x - taps.a(s, k) * y + (k < order ? d[s * order + k] : 0));
        // The next section gets this output without saturation; the clamp comes after the last
        // one.
        x = y;
    }
    return int16_t(std::clamp<int64_t>(x, INT16_MIN, INT16_MAX));
}

TEST(IIRStateless, SingleSamplesWrapAndOnlyTheOutputSaturates)
{
    for (Form form : {arbitraryOrder, cascade})
        for (int count : {1, 2, 5})
            for (int16_t e : {0, 1, 15, 17, 31, 32, 32767}) {
                Taps<int16_t> taps{form, count, noise<int16_t>(form == cascade ? 6 * count : 2 * count + 2, 32768)};
                // Random exponents could be negative, which is refused. The first section gets the
                // case under test and the others 16.
                for (int s = 0; s < taps.sections(); ++s) taps.a(s, 0) = s == 0 ? e : 16;
                // Close to the limits of 32 bits, so that the sums do wrap.
                Delays wanted = noise<int32_t>(taps.delays(), 2e9);
                Guarded<int16_t> values(taps.values, places());
                Guarded<int32_t> d(wanted, places());
                const auto inPlace = form == cascade ? yrksIIROne_BiQuadDirect_16s_I : yrksIIROne_Direct_16s_I;
                for (int16_t x : noise<int16_t>(50, 32768)) {
                    int16_t y = x;
                    // Odd samples go through the function that works in place and even ones
                    // through the other, both on the same delay line.
                    ASSERT_EQ(x % 2 ? inPlace(&y, values.data(), count, d.data())
                                    : one(form, x, &y, values.data(), count, d.data()),
                              yrkStsOk);
                    ASSERT_EQ(y, wrappingStep(taps, wanted, x)) << form << ", " << count << ", " << e;
                    ASSERT_EQ(d.values(), wanted);
                }
                EXPECT_TRUE(d.intact());
            }

    // Halves the input, so each odd sample is a tie and has to go to the even neighbour.
    const int16_t half[] = {1, 0, 1, 0};
    for (auto [x, wanted] : {std::pair{3, 2}, {5, 2}, {-3, -2}, {-1, 0}}) {
        int16_t y;
        int32_t d = 0;
        EXPECT_EQ(yrksIIROne_Direct_16s(x, &y, half, 1, &d), yrkStsOk);
        EXPECT_EQ(y, wanted);
    }
}

TEST(IIRStateless, BlocksGiveTheBitsOfTheFilterInFloats)
{
    for (Form form : {arbitraryOrder, cascade})
        for (int count : {1, 2, 3, 6, 9}) {
            auto floats = tameTaps<float>(form, count);
            Taps<int16_t> taps{form, count, converted<int16_t>(floats.values, 4096)};
            taps.b(0, 0) = count == 3 ? 0 : taps.b(0, 0);
            // Taken back from the rounded integers, so the model filters with the very taps that
            // the functions get.
            floats.values = converted<float>(taps.values);
            const auto unit = [&](int i) { return std::ldexp(1.0f, taps.a(i / taps.order(), 0)); };
            // Sets the exponent and its power of two together: 14, or 13 in odd sections of short
            // cascades. Before rounding, the feedback taps of a section add up to at most 0.6 * 3
            // * 4096, about 7373, which is below 2^13, so the filter stays stable.
            for (int s = 0; s < taps.sections(); ++s) floats.a(s, 0) = 1 << (taps.a(s, 0) = 14 - s % 2 * (count < 6));
            Guarded<int16_t> values(taps.values, places());
            Guarded<int32_t> d(noise<int32_t>(taps.delays(), 1e8), places());
            // 4 * count is the longest block that still runs sample by sample, and one more is the
            // shortest with look-ahead. 1025 leaves a chunk of a single sample.
            for (int len : {1, 4 * count, 4 * count + 1, 100, 1025, 2222}) {
                SCOPED_TRACE(testing::Message() << form << ", " << count << ", " << len);
                Model<float> model(floats);
                model.factored = form == cascade;
                Delays wanted = d.values();
                // The integer delays are in units of 2^-e of their section, so the model starts
                // where the last call stopped.
                for (int i = 0; i < taps.delays(); ++i) model.d[i] = float(wanted[i]) / unit(i);
                const Samples x = noise<int16_t>(len, 20000);
                const Samples y = throughGuarded(
                    x, len % 2, [&](auto... v) { return block(form, v..., len, values.data(), count, d.data()); });
                ASSERT_EQ(y, converted<int16_t>(model.inBlocks(converted<float>(x))));
                // Ties in the delay line go to the even neighbour in a cascade, but away from zero
                // at arbitrary order. Both saturate.
                for (int i = 0; i < taps.delays(); ++i)
                    wanted[i] =
                        from<int32_t>(form == cascade ? model.d[i] * unit(i) : std::round(model.d[i] * unit(i)));
                ASSERT_EQ(d.values(), wanted);
                EXPECT_TRUE(d.intact());
                EXPECT_EQ(core::blocks, 0);
            }
        }
}

TEST(IIRStateless, CascadesRoundTheirLookAheadInTheirOwnWay)
{
    const Samples x = noise<int16_t>(200, 20000);
    // Counts the taps for which the two ways of rounding give different delay lines. Without any,
    // the comparison above would prove nothing.
    int telling = 0;
    for (int16_t a1 = -30001; a1 < -29000; a1 += 50) {
        const int16_t taps[] = {1001, 0, 0, 14, a1, 15555};
        Model factored(tapsOf<float>(cascade, {1001, 0, 0, 16384, double(a1), 15555})), plain = factored;
        factored.factored = true;
        factored.inBlocks(converted<float>(x));
        plain.inBlocks(converted<float>(x));
        Samples y = x;
        Delays d(2);
        EXPECT_EQ(yrksIIR_BiQuadDirect_16s_I(y.data(), y.size(), taps, 1, d.data()), yrkStsOk);
        EXPECT_EQ(d, converted<int32_t>(factored.d, 16384));
        telling += d != converted<int32_t>(plain.d, 16384);
    }
    EXPECT_GT(telling, 0);
}

TEST(IIRStateless, BlocksWriteTheDelayLineBackRoundedAndSaturated)
{
    const struct {
        Samples taps;
        int16_t x;
        int len;
        int32_t before, arbitraryOrder, cascade;
    } cases[] = {
        {{1, 0, 0, 1, -1, 0}, 5, 1, 0, 3, 2},
        {{1, 0, 0, 1, -1, 0}, -5, 1, 0, -3, -2},
        {{0, 0, 0, 0, -2, 0}, 0, 1, 1 << 30, INT32_MAX, INT32_MAX},
        {{0, 0, 0, 0, 4, 0}, 0, 1, 1 << 30, INT32_MIN, INT32_MIN},
        {{1, 0, 0, 0, 32767, 0}, 1, 100, 0, 0, 0}, // grows until it is no number
        {{0, 3, 0, 32767, 0, 0}, 7, 1, 0, 21, 21},
    };
    for (const auto& c : cases)
        for (Form form : {arbitraryOrder, cascade}) {
            Samples x(c.len, c.x);
            int32_t d[] = {c.before, 0};
            EXPECT_EQ(block(form, x.data(), x.data(), c.len, c.taps.data(), form == cascade ? 1 : 2, d), yrkStsOk);
            EXPECT_EQ(d[0], form == cascade ? c.cascade : c.arbitraryOrder) << &c - cases;
        }
}

TEST(IIRStateless, BlocksWithoutAMarginRunSampleBySample)
{
    // An oscillator.
    const int16_t taps[] = {3001, 0, 0, 14, -30011, 16384};
    const Samples x = noise<int16_t>(1000, 100);
    for (Form form : {arbitraryOrder, cascade}) {
        Samples y(1000);
        int32_t d[2] = {};
        EXPECT_EQ(block(form, x.data(), y.data(), 1000, taps, form == cascade ? 1 : 2, d), yrkStsOk);
        // a2 equals 2^14, so the poles lie on the circle itself. The expected output comes from
        // oneByOne, although 1000 samples would be enough for the look-ahead.
        Model model(tapsOf<float>(form, {3001, 0, 0, 16384, -30011, 16384}));
        EXPECT_EQ(y, converted<int16_t>(model.oneByOne(converted<float>(x))));
        EXPECT_NEAR(d[0], model.d[0] * 16384.0, 0.5);
    }
}

TEST(IIRStateless, EachFormHasItsOrderOfTests)
{
    // At order 2 the exponent is the fourth value; a cascade has another as the tenth. So
    // secondBad is wrong for two sections only, and at order 2 it is a valid filter.
    const int16_t good[] = {1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0}, bad[] = {1, 0, 0, -1, 0, 0};
    const int16_t secondBad[] = {1, 0, 0, 0, 1, 0, 1, 0, 0, -1, 0, 0}, x = 1;
    int16_t y = 7;
    int32_t d[] = {1, 2, 3, 4};
    for (Form form : {arbitraryOrder, cascade}) {
        // All arguments are wrong at once, and the count is reported first. The calls after it fix
        // one fault at a time: pointers, then length and exponent, whose order depends on the
        // form.
        EXPECT_EQ(block(form, nullptr, &y, 0, nullptr, 0, nullptr), yrkStsBadFilterOrder);
        EXPECT_EQ(one(form, x, nullptr, nullptr, 0, nullptr), yrkStsBadFilterOrder);
        for (YrkStatus status :
             {block(form, nullptr, &y, 0, bad, 2, d), block(form, &x, nullptr, 0, bad, 2, d),
              block(form, &x, &y, 0, nullptr, 2, d), block(form, &x, &y, 0, bad, 2, nullptr),
              one(form, x, nullptr, bad, 2, d), one(form, x, &y, nullptr, 2, d), one(form, x, &y, bad, 2, nullptr)})
            EXPECT_EQ(status, yrkStsNullPointer);
        EXPECT_EQ(block(form, &x, &y, 0, good, 2, d), yrkStsBadLength);
        EXPECT_EQ(block(form, &x, &y, 0, bad, 2, d), form == cascade ? yrkStsBadLength : yrkStsBadTapScale);
        EXPECT_EQ(one(form, x, &y, form == cascade ? secondBad : bad, 2, d), yrkStsBadTapScale);
        const OutOfMemory outOfMemory;
        // A cascade asks for its memory before it looks at the exponents, so the bad one is not
        // noticed until memory is there again below.
        EXPECT_EQ(block(form, &x, &y, 1, secondBad, 2, d), yrkStsNoMemory);
        EXPECT_EQ(core::askedFor, form == cascade ? 8712u : 8504u);
    }
    EXPECT_EQ(block(cascade, &x, &y, 1, secondBad, 2, d), yrkStsBadTapScale);
    EXPECT_EQ(block(cascade, &x, &y, 1, good, INT32_MAX, d), yrkStsBadFilterOrder);
    // Of these taps only the exponent is read.
    const int tooHigh = 50'000'000;
    // The exponent of this order is at index tooHigh + 1, so the array can end there, and calloc
    // makes it 0, a valid one.
    const std::unique_ptr<int16_t, void (*)(void*)> many((int16_t*)std::calloc(tooHigh + 2, 2), std::free);
    EXPECT_EQ(block(arbitraryOrder, &x, &y, 1, many.get(), tooHigh, d), yrkStsBadFilterOrder);
    // Working in place, the single-sample functions test the sample pointer before the count,
    // unlike the others above.
    EXPECT_EQ(yrksIIROne_Direct_16s_I(nullptr, good, 0, d), yrkStsNullPointer);
    EXPECT_EQ(yrksIIROne_BiQuadDirect_16s_I(nullptr, good, 0, d), yrkStsNullPointer);
    // None of the refused calls has touched the output or the delay line.
    EXPECT_EQ(y, 7);
    EXPECT_EQ(Delays(d, d + 4), (Delays{1, 2, 3, 4}));
    EXPECT_EQ(core::blocks, 0);
}

} // namespace
