// Cascades whose state is their last inputs and outputs.
#include "filters.h"
#include "support/core.h"

namespace {

// history holds x[n-2], x[n-1], y[n-2], y[n-1] of each section.
template <class T>
std::vector<T> directFormI(Taps<T> taps, std::vector<T>& history, std::vector<T> signal)
{
    // Sections run one after the other over the whole signal. The signal is a copy that each
    // section overwrites for the next, while history belongs to the caller and is carried on into
    // the next call.
    for (int s = 0; s < taps.count; ++s) {
        const T r = 1 / taps.a(s, 0);
        T* h = &history[4 * s];
        for (T& x : signal) {
            // Each tap is scaled by r before it meets a sample, and the products add from left to
            // right. The test of floats compares bits, so neither the grouping nor the order may
            // change.
            const T y = taps.b(s, 0) * r * x + taps.b(s, 1) * r * h[1] + taps.b(s, 2) * r * h[0] -
                        taps.a(s, 1) * r * h[3] - taps.a(s, 2) * r * h[2];
            // The newer value moves to the older slot as the new one takes its place. x refers
            // into signal, so the input has to be stored here before y overwrites it.
            h[0] = std::exchange(h[1], x);
            h[2] = std::exchange(h[3], y);
            x = y;
        }
    }
    return signal;
}

TEST(IIRDirectFormI, FloatsGiveTheBitsOfTheEquationAtAnyLength)
{
    for (int count = 1; count <= 9; ++count) {
        auto taps = tameTaps<float>(cascade, count);
        // A section with b0 = 0 has to be accepted as well. The index is in range for each count:
        // section 0 of 1, section 4 of 9.
        taps.b(count / 2, 0) = 0;
        auto history = noise<float>(4 * count);
        int size = 0;
        ASSERT_EQ(yrksIIRGetStateSize_BiQuad_DF1_32f(count, &size), yrkStsOk);
        // The first term rounds 20 bytes a section up to a multiple of 16. One section takes 32 +
        // 16 + 128 = 176 bytes.
        EXPECT_EQ(size, (20 * count + 15) / 16 * 16 + 16 * count + 128);
        Guarded<uint8_t> buffer(size, places());
        YrksIIRState_32f* state;
        ASSERT_EQ(yrksIIRInit_BiQuad_DF1_32f(&state, taps.values.data(), count, history.data(), buffer.data()),
                  yrkStsOk);
        for (int len : lengths) {
            SCOPED_TRACE(testing::Message() << count << " sections, " << len << " samples");
            const auto x = noise<float>(len);
            const auto y = throughGuarded(x, len % 2, [&](auto... v) { return yrksIIR_32f(v..., len, state); });
            // This advances history too, so it has to come before the delay line is compared with
            // it.
            ASSERT_TRUE(same(y, directFormI(taps, history, x)));
            std::vector<float> line(4 * count);
            EXPECT_EQ(yrksIIRGetDlyLine_32f(state, line.data()), yrkStsOk);
            ASSERT_TRUE(same(line, history));
            // New taps leave the history alone: the next length goes on from it in the record as
            // in the model.
            taps = tameTaps<float>(cascade, count);
            ASSERT_EQ(yrksIIRSetTaps_32f(taps.values.data(), state), yrkStsOk);
        }
        EXPECT_TRUE(buffer.intact());
    }
}

TEST(IIRDirectFormI, DoublesContinueFromTheirHistoryAlsoWithNewTaps)
{
    for (int count : {1, 2, 5}) {
        auto taps = tameTaps<double>(cascade, count);
        auto line = noise<int32_t>(4 * count, 1e6);
        auto history = converted<double>(line);
        int size = 0;
        ASSERT_EQ(yrksIIRGetStateSize64f_BiQuad_DF1_32s(count, &size), yrkStsOk);
        // One section takes 48 + 48 + 8 * 2080 + 128 = 16864 bytes.
        EXPECT_EQ(size, (40 * count + 15) / 16 * 16 + 48 * count + 8 * (32 * count + 2048) + 128);
        Guarded<uint8_t> buffer(size, places());
        YrksIIRState64f_32s* state;
        ASSERT_EQ(yrksIIRInit64f_BiQuad_DF1_32s(&state, taps.values.data(), count, line.data(), buffer.data()),
                  yrkStsOk);
        for (int len : {1, 4 * count, 4 * count + 1, 1025, 1, 2100, 3}) {
            SCOPED_TRACE(testing::Message() << count << " sections, " << len << " samples");
            const auto x = noise<int32_t>(len, 1e6);
            const auto y =
                throughGuarded(x, len % 2, [&](auto... v) { return yrksIIR64f_32s_Sfs(v..., len, state, -3); });
            // The scale factor -3 multiplies the outputs by 2^3, hence the 8.
            ASSERT_TRUE(near(y, converted<int32_t>(directFormI(taps, history, converted<double>(x)), 8), 1));
            EXPECT_EQ(yrksIIRGetDlyLine64f_DF1_32s(state, line.data()), yrkStsOk);
            // The line is read as rounded integers but the model's history is not rounded, which
            // accounts for a half. The rest is room for arithmetic error.
            ASSERT_TRUE(near(converted<double>(line), history, 0.5001));
            taps = tameTaps<double>(cascade, count);
            ASSERT_EQ(yrksIIRSetTaps64f_32s(taps.values.data(), state), yrkStsOk);
        }
        EXPECT_TRUE(buffer.intact());
    }
}

// Two terms of 2^60 cancel, and swallow what was added to one of them before.
TEST(IIRDirectFormI, ShortCallsOfDoublesAddInAFixedOrder)
{
    // EXPECT is used because ASSERT cannot stand in a function that returns a value. In the first
    // case below the input is 0, so the 2 comes from the history alone. In the second the outputs
    // are 1 + 1 = 2 and then (1 + 2^60) - 2^59 * 2 = 0.
    const auto outputs = [](std::vector<double> taps, std::vector<int32_t> history, std::vector<int32_t> x) {
        YrksIIRState64f_32s* state;
        EXPECT_EQ(yrksIIRInitAlloc64f_BiQuad_DF1_32s(&state, taps.data(), 1, history.data()), yrkStsOk);
        EXPECT_EQ(yrksIIR64f_32s_ISfs(x.data(), x.size(), state, 0), yrkStsOk);
        EXPECT_EQ(yrksIIRFree64f_32s(state), yrkStsOk);
        return x;
    };
    // From the history: ((b2 x2 + b1 x1) - a2 y2) - a1 y1 keeps the 2 and loses the 1.
    EXPECT_EQ(outputs({1, 1, 0x1p60, 1, -2, 0x1p60}, {1, 1, 1, 1}, {0}), std::vector{2});
    // From sample to sample: (b1 x + d1) - a1 y loses b1 x, which the other cascades of doubles keep.
    EXPECT_EQ(outputs({1, 1, 0x1p60, 1, 0x1p59, 0}, {0, 1, 0, 0}, {1, 0}), (std::vector{2, 0}));
}

TEST(IIRDirectFormI, TheHistoryOfDoublesLeavesRoundedAndSaturated)
{
    const double taps[] = {2.5, 0, 0, 1, 0, 0}, withoutB0[] = {0, 1, 0, 1, 0, 0};
    YrksIIRState64f_32s* state;
    ASSERT_EQ(yrksIIRInitAlloc64f_BiQuad_DF1_32s(&state, taps, 1, nullptr), yrkStsOk);
    const auto after = [&](int32_t x) {
        std::vector<int32_t> line(4);
        EXPECT_EQ(yrksIIR64f_32s_ISfs(&x, 1, state, 0), yrkStsOk);
        EXPECT_EQ(yrksIIRGetDlyLine64f_DF1_32s(state, line.data()), yrkStsOk);
        return line;
    };
    // The output 2.5 is a tie and goes to the even 2. Further down 7.5 goes to 8 and -2.5 to -2.
    EXPECT_EQ(after(1), (std::vector{0, 1, 0, 2}));
    // 2.5 * 2^30 is beyond 32 bits, so the newest output is held at the maximum.
    EXPECT_EQ(after(1 << 30), (std::vector{1, 1 << 30, 2, INT32_MAX}));
    const int32_t given[] = {1, 2, 3, 4};
    EXPECT_EQ(yrksIIRSetDlyLine64f_DF1_32s(state, given), yrkStsOk);
    EXPECT_EQ(after(-1), (std::vector{2, -1, 4, -2}));
    EXPECT_EQ(yrksIIRSetDlyLine64f_DF1_32s(state, nullptr), yrkStsOk);
    // A null line has cleared the history, so no trace of the given values is left.
    EXPECT_EQ(after(3), (std::vector{0, 3, 0, 8}));
    EXPECT_EQ(yrksIIRSetTaps64f_32s(withoutB0, state), yrkStsZeroDivisor);
    EXPECT_EQ(yrksIIRFree64f_32s(state), yrkStsOk);
}

TEST(IIRDirectFormI, OperationsOfTheOtherFormsRefuseIt)
{
    const auto doubles = tameTaps<double>(cascade, 1);
    YrksIIRState64f_32s* wide;
    YrksIIRState_32f* narrow;
    ASSERT_EQ(yrksIIRInitAlloc64f_BiQuad_DF1_32s(&wide, doubles.values.data(), 1, nullptr), yrkStsOk);
    ASSERT_EQ(yrksIIRInitAlloc_BiQuad_DF1_32f(&narrow, converted<float>(doubles.values).data(), 1, nullptr), yrkStsOk);
    EXPECT_EQ(*(uint32_t*)narrow, 0x49493239u);
    EXPECT_EQ(*(uint32_t*)wide, 0x49493330u);
    Filter transposed(api64f_32s, doubles);
    // The C type is the same as that of wide, so only a check at run time can tell the two forms
    // apart.
    auto* other = (YrksIIRState64f_32s*)transposed.state;
    float y;
    double line[4];
    int32_t integers[4];
    for (YrkStatus status :
         {yrksIIROne_32f(1, &y, narrow), yrksIIROne64f_32s_Sfs(1, integers, wide, 0),
          yrksIIRGetDlyLine64f_32s(wide, line), yrksIIRSetDlyLine64f_32s(wide, nullptr),
          yrksIIRGetDlyLine64f_DF1_32s(other, integers), yrksIIRSetDlyLine64f_DF1_32s(other, nullptr)})
        EXPECT_EQ(status, yrkStsWrongState);
    EXPECT_EQ(yrksIIRFree_32f(narrow), yrkStsOk);
    EXPECT_EQ(yrksIIRFree64f_32s(wide), yrkStsOk);
    // transposed is still alive here, but its record lies in a buffer of its own.
    EXPECT_EQ(core::blocks, 0);
}

} // namespace
