// Several channels in one call give what they give one after the other.
#include <deque>

#include "filters.h"

namespace {

// Channel c reads the vector at src[c] of one signal, writes that at dst[c], and uses record number record[c].
struct Plan {
    const char* name;
    // sections has an entry for each record; record, src and dst have one for each channel. The
    // offsets count samples from the start of the signal.
    std::vector<int> sections, record, src, dst;
};

TEST(IIRChannels, FloatsComeOutAsIfFilteredOneAfterTheOther)
{
    for (int len : {3, 13, 70, 1030, 2100}) {
        const auto at = [=](std::vector<int> places) {
            for (int& place : places) place *= len;
            return places;
        };
        const std::vector<int> seven{0, 1, 2, 3, 4, 5, 6}, four{0, 1, 2, 3};
        // Channels may share a source, a record or samples, and the result must still be that of
        // filtering them in order. In "a chain" each channel after the first reads what the one
        // before wrote. In "a source written later" the second channel writes samples 0 to len - 1
        // and the first reads from len - 1 on, so that one sample must be read before it is
        // overwritten. The overlapping destinations share sample 3 * len - 1, where the second
        // channel's value must stand.
        const Plan plans[] = {
            {"four, two and one", std::vector(7, 3), seven, at(seven), at({7, 8, 9, 10, 11, 12, 13})},
            {"in place", std::vector(7, 4), seven, at(seven), at(seven)},
            {"one source", {1, 1, 1, 1}, four, at({0, 0, 0, 0}), at({1, 2, 3, 4})},
            {"other lengths", {2, 2, 3, 1}, four, at(four), at(four)},
            {"one without margin", {2, 2, -2, 2}, four, at(four), at(four)},
            {"a record twice", {2, 2, 2}, {0, 1, 0, 2}, at(four), at(four)},
            {"a chain", {2, 2, 2, 2}, four, at(four), at({1, 2, 3, 4})},
            {"a source written later", {2, 2}, {0, 1}, {len - 1, 3 * len}, {4 * len, 0}},
            {"destinations that overlap", {2, 2}, {0, 1}, at({0, 1}), {2 * len, 3 * len - 1}},
        };
        for (const Plan& plan : plans) {
            SCOPED_TRACE(testing::Message() << plan.name << ", " << len);
            std::deque<Filter<float, float>> together, apart;
            for (int count : plan.sections) {
                auto taps = tameTaps<float>(cascade, std::abs(count));
                // Feedback taps a0, 0, a0 put the poles of the first section at i and -i, on the
                // unit circle, so its response doesn't fade.
                if (count < 0) taps.a(0, 1) = 0, taps.a(0, 2) = taps.a(0, 0);
                together.emplace_back(api_32f, taps, noise<float>(taps.delays()));
                // Both sets must start from the same delay lines, so this copy is taken before
                // either has filtered.
                apart.emplace_back(api_32f, taps, together.back().dlyLine());
            }
            auto wanted = noise<float>(14 * len);
            Guarded<float> signal(wanted, places());
            std::vector<float*> src, dst;
            std::vector<YrksIIRState_32f*> states;
            for (std::size_t c = 0; c < plan.record.size(); ++c) {
                src.push_back(signal.data() + plan.src[c]);
                dst.push_back(signal.data() + plan.dst[c]);
                states.push_back((YrksIIRState_32f*)together[plan.record[c]].state);
                // The reference runs one channel at a time on wanted itself, so shared samples and
                // records settle in channel order.
                api_32f.block(&wanted[plan.src[c]], &wanted[plan.dst[c]], len, apart[plan.record[c]].state, 0);
            }
            ASSERT_EQ(src == dst ? yrksIIR_32f_IP(dst.data(), len, states.size(), states.data())
                                 : yrksIIR_32f_P(src.data(), dst.data(), len, states.size(), states.data()),
                      yrkStsOk);
            // Comparing all 14 vectors also catches writes outside the destinations.
            EXPECT_TRUE(same(signal.values(), wanted));
            EXPECT_TRUE(signal.intact());
            for (std::size_t i = 0; i < apart.size(); ++i) EXPECT_TRUE(same(together[i].dlyLine(), apart[i].dlyLine()));
        }
    }
}

TEST(IIRChannels, FloatsStopAtTheFirstChannelThatIsRefused)
{
    // b is 2, 0, 0 and a is 1, 0, 0: a gain of 2 without memory. Ones that have become twos show
    // which channels were filtered.
    const float twice[] = {2, 0, 0, 1, 0, 0};
    YrksIIRState_32f *first, *second, *df1, *arbitrary;
    ASSERT_EQ(yrksIIRInitAlloc_BiQuad_32f(&first, twice, 1, nullptr), yrkStsOk);
    ASSERT_EQ(yrksIIRInitAlloc_BiQuad_32f(&second, twice, 1, nullptr), yrkStsOk);
    ASSERT_EQ(yrksIIRInitAlloc_BiQuad_DF1_32f(&df1, twice, 1, nullptr), yrkStsOk);
    ASSERT_EQ(yrksIIRInitAlloc_32f(&arbitrary, twice, 2, nullptr), yrkStsOk);
    // Channels before the refused one are filtered and stay so, and the rest keep their ones. DF1
    // records are accepted together, but not behind the two BiQuad records. The length is checked
    // before the count.
    const struct {
        std::vector<YrksIIRState_32f*> states;
        int len, count;
        YrkStatus status;
        int filtered;
    } cases[] = {{{df1, df1, df1}, 8, 3, yrkStsOk, 3},
                 {{first, second, df1}, 8, 3, yrkStsWrongState, 2},
                 {{first, nullptr, second}, 8, 3, yrkStsNullPointer, 1},
                 {{nullptr}, 8, 1, yrkStsNullPointer, 0},
                 {{arbitrary}, 8, 1, yrkStsWrongState, 0},
                 {{nullptr}, 8, 0, yrkStsBadChannelCount, 0},
                 {{nullptr}, 0, 0, yrkStsBadLength, 0}};
    for (const auto& c : cases) {
        std::vector<float> x(24, 1), wanted = x;
        std::fill_n(wanted.begin(), 8 * c.filtered, 2);
        float* channels[] = {&x[0], &x[8], &x[16]};
        EXPECT_EQ(yrksIIR_32f_IP(channels, c.len, c.count, c.states.data()), c.status);
        EXPECT_EQ(x, wanted);
    }
    float* none = nullptr;
    EXPECT_EQ(yrksIIR_32f_IP(&none, 1, 1, &first), yrkStsNullPointer);
    // A null array is reported ahead of a length and count of 0.
    EXPECT_EQ(yrksIIR_32f_IP(nullptr, 0, 0, &first), yrkStsNullPointer);
    EXPECT_EQ(yrksIIR_32f_IP(&none, 0, 0, nullptr), yrkStsNullPointer);
    for (YrksIIRState_32f* state : {first, second, df1, arbitrary}) yrksIIRFree_32f(state);
}

TEST(IIRChannels, IntegersHaveAScaleFactorEach)
{
    using State = YrksIIRState64f_32s;
    for (Form form : {arbitraryOrder, cascade}) {
        const auto taps = tameTaps<double>(form, 3);
        Filter left(api64f_32s, taps), right(api64f_32s, taps), apart(api64f_32s, taps);
        Filter stranger(api64f_32s, tameTaps<double>(Form(!form), 1));
        State* states[] = {(State*)left.state, (State*)right.state, (State*)stranger.state};
        const int scaleFactors[] = {0, -4, 0};
        const auto x = noise<int32_t>(1100);
        auto a = x, b = x, c = x;
        const int32_t* src[] = {x.data(), x.data(), x.data()};
        int32_t* dst[] = {a.data(), b.data(), c.data()};

        // stranger has the other form, so the call stops at the third channel with the first two
        // done, and c stays equal to x.
        EXPECT_EQ(yrksIIR64f_32s_PSfs(src, dst, 1100, 3, states, scaleFactors), yrkStsWrongState);
        EXPECT_TRUE(same(a, apart(x)));
        EXPECT_TRUE(same(b, Filter(api64f_32s, taps)(x, false, -4)));
        EXPECT_TRUE(same(c, x));
        // apart has already filtered x, as left has. This must run before the call in place
        // overwrites a.
        const auto again = apart(a);
        EXPECT_EQ(yrksIIR64f_32s_IPSfs(dst, 1100, 2, states, scaleFactors), yrkStsOk);
        EXPECT_TRUE(same(a, again));

        // There is no state to read here, and a count of 0 gives yrkStsWrongState, where the 32f
        // call gives yrkStsBadChannelCount.
        Guarded<State*> noStates(0, {true, 0});
        EXPECT_EQ(yrksIIR64f_32s_IPSfs(dst, 1, 0, noStates.data(), scaleFactors), yrkStsWrongState);
        EXPECT_EQ(yrksIIR64f_32s_IPSfs(dst, 0, 0, states, scaleFactors), yrkStsBadLength);
        EXPECT_EQ(yrksIIR64f_32s_IPSfs(dst, 0, 0, states, nullptr), yrkStsNullPointer);
        dst[1] = nullptr;
        EXPECT_EQ(yrksIIR64f_32s_PSfs(src, dst, 1, 2, states, scaleFactors), yrkStsNullPointer);
    }
}

} // namespace
