// Single samples and blocks through records of every type.
#include "filters.h"
#include "support/control.h"
#include "support/core.h"

namespace {

// Every order with code of its own and every remainder beyond; every mix of passes over the sections.
std::vector<int> countsOf(Form form)
{
    // For a cascade the count is the number of sections, otherwise it is the order: 2 means two
    // sections of order 2 in one case and a single recurrence of order 2 in the other.
    if (form == cascade) return {1, 2, 3, 4, 5, 7, 8};
    return {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 21};
}

// From the longest call that runs sample by sample on, then around the lags between sections and the end of a chunk.
std::vector<int> lengthsFor(int count)
{
    std::vector<int> all{1, 2, 3};
    // For a count of 2 these are the lengths 8 to 20. The tests keep one filter through the whole
    // list, so each length starts from the state that the one before it left.
    for (int len = 4 * count; len <= 4 * count + 12; ++len) all.push_back(len);
    for (int len : {64, 131, 1025, 2100}) all.push_back(len);
    return all;
}

TEST(IIR, SingleSamplesAndShortCallsGiveTheBitsOfTheRecurrence)
{
    // A failing ASSERT returns from this lambda alone, so the remaining kinds are still tried.
    forEveryKind([](const auto& api, Form form) {
        using T = TapOf<decltype(api)>;
        using S = SampleOf<decltype(api)>;
        for (int count : countsOf(form)) {
            SCOPED_TRACE(count);
            const Taps<T> taps = tameTaps<T>(form, count);
            Model<T> model(taps, noise<T>(taps.delays()));
            Filter filter(api, taps, model.d);
            // Each call moves model.d on just as the filter moves its own state, so both have to
            // see the same samples in the same order. The 8 is 2^3 for the scale factor -3, which
            // floats ignore.
            const auto wanted = [&](const auto& x) {
                return converted<S>(model.oneByOne(converted<T>(x)), isInteger<S> ? 8 : 1);
            };
            // Six taps mean either order 2 or one section. At order 2 the usual 4 * count would be
            // 8 samples and fill a block of eight, so only 2 are taken there. One section stays at
            // 4.
            const bool inEights = std::is_same_v<S, float> && std::is_same_v<T, float> && taps.values.size() == 6;
            for (bool inPlace : {false, true}) {
                const auto x = noise<S>(20), few = noise<S>(inEights && form != cascade ? 2 : 4 * count);
                ASSERT_TRUE(same(filter.oneByOne(x, -3), wanted(x)));
                ASSERT_TRUE(same(filter(few, inPlace, -3), wanted(few)));
                ASSERT_TRUE(same(filter.dlyLine(), model.d));
            }
        }
    });
}

TEST(IIR, BlocksContinueTheFilterAndAreTheSameInPlace)
{
    forEveryKind([](const auto& api, Form form) {
        using T = TapOf<decltype(api)>;
        using S = SampleOf<decltype(api)>;
        // 1e5 epsilons are about 0.012 for float and 2.2e-11 for double. Integers are compared
        // after rounding, where 1.5 admits a difference of one but not of two.
        const double inTaps = 1e5 * std::numeric_limits<PartOf<T>>::epsilon();
        const double inSamples = isInteger<S> ? 1.5 : 1e5 * std::numeric_limits<PartOf<S>>::epsilon();
        for (int count : countsOf(form)) {
            const Taps<T> taps = tameTaps<T>(form, count);
            Model<T> model(taps, noise<T>(taps.delays()));
            Filter apart(api, taps, model.d), inPlace(api, taps, model.d);
            // Reset after both records are made, so that the check after the loop covers only
            // filtering and reading the delay line, which must not ask for memory.
            core::askedFor = 0;
            for (int len : lengthsFor(count)) {
                SCOPED_TRACE(testing::Message() << count << ", " << len << " samples");
                const auto x = noise<S>(len), y = apart(x, false, -2);
                // Blocks take other steps than the recurrence, so they only have to come close to
                // it. The filter in place must match the other one in every bit.
                ASSERT_TRUE(near(y, converted<S>(model.oneByOne(converted<T>(x)), isInteger<S> ? 4 : 1), inSamples));
                ASSERT_TRUE(near(apart.dlyLine(), model.d, inTaps));
                ASSERT_TRUE(same(inPlace(x, true, -2), y));
                ASSERT_TRUE(same(inPlace.dlyLine(), apart.dlyLine()));
            }
            EXPECT_EQ(core::askedFor, 0u);
        }
    });
}

template <class T, class S>
void expectBitsOfTheLookAhead(const Api<T, S>& api)
{
    for (Form form : {arbitraryOrder, cascade})
        for (int count : countsOf(form)) {
            Taps<T> taps = tameTaps<T>(form, count);
            // Complex numerators may add in any order: two terms leave no choice.
            if constexpr (Complex<T>)
                for (int s = 0; s < taps.sections(); ++s)
                    for (int k = 1; k < taps.order(); ++k) taps.b(s, k) = {};
            Model<T> model(taps, noise<T>(taps.delays()));
            // Of the four kinds tested this way only _32f has float samples. 16-bit samples do
            // without the blocks of eight even where their taps are float.
            model.eightAtOrder2 = std::is_same_v<S, float>;
            Filter filter(api, taps, model.d);
            for (int len : lengthsFor(count)) {
                SCOPED_TRACE(testing::Message() << api.name << ", form " << form << ", " << count << ", " << len);
                const auto x = noise<S>(len);
                ASSERT_TRUE(same(filter(x), converted<S>(model.inBlocks(converted<T>(x)))));
                ASSERT_TRUE(same(filter.dlyLine(), model.d));
            }
        }
}

TEST(IIR, BlocksInSinglePrecisionHaveFixedBits)
{
    expectBitsOfTheLookAhead(api_32f);
    expectBitsOfTheLookAhead(api32f_16s);
    expectBitsOfTheLookAhead(api_32fc);
    expectBitsOfTheLookAhead(api32fc_16sc);
}

TEST(IIR, TheLongestFiltersWithAndWithoutLookAhead)
{
    for (Form form : {arbitraryOrder, cascade})
        for (int count : {255, 256}) {
            const auto taps = tameTaps<float>(form, count);
            // 1030 samples are more than 4 * 256 = 1024, so neither order runs sample by sample
            // merely because the call is short.
            const auto x = noise<float>(1030);
            EXPECT_TRUE(same(Filter(api_32f, taps)(x), Model(taps).inBlocks(x))) << count;
        }
}

TEST(IIR, IntegerOutputsAreScaledSaturatedAndRoundedInTheCallersMode)
{
    forEveryKind([](const auto& api, Form form) {
        using T = TapOf<decltype(api)>;
        using S = SampleOf<decltype(api)>;
        if constexpr (isInteger<S>) {
            // The largest power of two is 2^127 in float and 2^1023 in double. Samples reach 303,
            // less than 2^9, so a gain of 2^(most - 10) keeps the unscaled outputs below 2^(most -
            // 1).
            const int most = sizeof(PartOf<T>) == 4 ? 127 : 1023;
            // From a scale factor of most on, the factor counts as zero. Gain and factor would
            // otherwise leave 2^-10, which rounding up turns into 1. At the other end INT32_MIN
            // acts like -most: 2^(1 - most) * 2^most = 2.
            const struct {
                double gain;
                int scaleFactor;
                double factor;
            } cases[] = {{1, 1, 0.5},
                         {1, -26, 0x1p26},
                         {std::ldexp(1, most - 10), most - 1, 0x1p-9},
                         {std::ldexp(1, most - 10), most, 0},
                         {1, INT32_MAX, 0},
                         {std::ldexp(1, 1 - most), -most, 2},
                         {std::ldexp(1, 1 - most), INT32_MIN, 2},
                         {NAN, 0, NAN}};
            std::vector<S> x;
            // Odd values among the samples give exact ties when halved. Times 2^26, the real parts
            // from 36 on exceed even 32 bits.
            for (int i = -300; i <= 300; i += 7) x.push_back(from<S>({double(i), double(3 - i)}));
            for (const auto& c : cases)
                for (Control control : {toNearest, down, up, towardZero}) {
                    SCOPED_TRACE(testing::Message() << c.scaleFactor << " under " << control);
                    // The record is made before the rounding mode changes, so only the filtering
                    // and the wanted values run under it.
                    Filter filter(api, tapsOf<T>(form, {c.gain, 0, 0, 1, 0, 0}));
                    const Under under(control);
                    const auto wanted = converted<S>(x, c.factor);
                    EXPECT_TRUE(same(filter(x, false, c.scaleFactor), wanted));
                    // All taps but b0 and a0 are zero, so nothing carries over from the block and
                    // the same outputs are due again.
                    EXPECT_TRUE(same(filter.oneByOne(x, c.scaleFactor), wanted));
                }
        }
    });
}

TEST(IIR, AnOutputThatOverflowsItsTypeLeavesTheStateFinite)
{
    // y[n] = 1e40 x[n] + 0.5 y[n-1] settles at 2e40, beyond the 3.4e38 of a float. The delay line
    // then holds 0.5 * 2e40 = 1e40. It would be infinite if the converted output were fed back.
    const auto taps = tapsOf<Yrk64fc>(arbitraryOrder, {1e40, 0, 1, -0.5});
    Filter filter(api64fc_32fc, taps);
    EXPECT_EQ(filter(std::vector<Yrk32fc>(100, {1, 0})).back().re, INFINITY);
    EXPECT_TRUE(near(filter.dlyLine(), {{1e40, 0}}, 1e26));
}

// --- Poles next to the circle ----------------------------------------------------------------------------------------

std::vector<double> lowpass(int order, double cutoff, double ripple)
{
    // order + 1 taps of the numerator come first, then as many of the denominator. A ripple of 0
    // selects Butterworth.
    std::vector<double> taps(2 * order + 2);
    const auto family = ripple > 0 ? yrksDesignChebyshev1 : yrksDesignButterworth;
    EXPECT_EQ(yrksIIRGenLowpass_64f(cutoff, ripple, order, taps.data(), family), yrkStsOk);
    return taps;
}

std::vector<double> notch(double frequency, double q)
{
    // The zeros lie on the circle and the poles at radius sqrt((1 - width) / (1 + width)). For 50
    // / 48000 and q = 30 the width is about 0.00011 and the radius 0.99989. A higher q moves the
    // poles closer to the circle.
    const double turn = 2 * M_PI * frequency, width = std::sin(turn) / (2 * q);
    return {1, -2 * std::cos(turn), 1, 1 + width, -2 * std::cos(turn), 1 - width};
}

// Filter and model both start from zeros. 3000 samples are long enough for blocks at the counts
// used here, so equal bits with oneByOne show that the taps have kept the look-ahead off.
template <class T, class S>
void expectSampleBySample(const Api<T, S>& api, const Taps<T>& taps)
{
    SCOPED_TRACE(testing::Message() << api.name << ", form " << taps.form << ", " << taps.count);
    const auto x = noise<S>(3000);
    EXPECT_TRUE(same(Filter(api, taps)(x), converted<S>(Model(taps).oneByOne(converted<T>(x)))));
}

TEST(IIR, FiltersThatTheLookAheadWouldSpoilRunSampleBySample)
{
    expectSampleBySample(api_32f, tapsOf<float>(arbitraryOrder, lowpass(5, 0.02, 1)));
    expectSampleBySample(api32f_16s, tapsOf<float>(arbitraryOrder, lowpass(6, 0.02, 0)));
    expectSampleBySample(api_32f, tapsOf<float>(arbitraryOrder, lowpass(2, 0.0002, 0)));
    expectSampleBySample(api_32fc, tapsOf<Yrk32fc>(arbitraryOrder, lowpass(5, 0.02, 1)));
    // Doubles get a cutoff of 0.001 where floats had 0.02.
    expectSampleBySample(api_64f, tapsOf<double>(arbitraryOrder, lowpass(6, 0.001, 1)));
    expectSampleBySample(api_64fc, tapsOf<Yrk64fc>(arbitraryOrder, lowpass(6, 0.001, 1)));
    // The only pole is -a1, 2e-7 inside the circle, once on the real and once on the imaginary
    // axis.
    for (Yrk32fc a1 : {Yrk32fc{-0.9999998f, 0}, {0, 0.9999998f}})
        expectSampleBySample(api_32fc, {arbitraryOrder, 1, {{1, 0}, {0, 0}, {1, 0}, a1}});
    // The poles are 0.999999 and 0.5, with the sum 1.499999 and the product 0.4999995.
    expectSampleBySample(api_32f, {arbitraryOrder, 2, {1, 0, 0, 1, -1.499999f, 0.4999995f}});
    // These poles lie just outside the circle, at radius sqrt(1.01) or about 1.005. Over 3000
    // samples that is growth by some three million, which a float still holds.
    expectSampleBySample(api_32f, {arbitraryOrder, 2, {1, 0, 0, 1, 2.00996f, 1.01f}});

    // It would leave them stable, but off by up to 14%.
    for (const auto& values : {lowpass(8, 0.13, 0.5), lowpass(6, 0.1, 1)}) {
        expectSampleBySample(api_32f, tapsOf<float>(arbitraryOrder, values));
        expectSampleBySample(api_32fc, tapsOf<Yrk32fc>(arbitraryOrder, values));
    }
    // Resonances near a quarter of the sampling rate. One suffers from the last tap's error, two from that before it.
    expectSampleBySample(api_32f, {arbitraryOrder, 4, {1, 0, 0, 0, 0, 1, 0, 0.499995f, 0, -0.4999975f}});
    // This is (z^2 + 0.9999)(z^2 + 0.02 z + 0.9999): two resonances of radius 0.99995, one at a
    // quarter of the rate and one just above it.
    expectSampleBySample(api_32f, {arbitraryOrder, 4, {1, 0, 0, 0, 0, 1, 0.02f, 1.9998f, 0.019998f, 0.9998f}});

    // It would move a resonance by its own width.
    for (Form form : {arbitraryOrder, cascade}) {
        expectSampleBySample(api_32f, tapsOf<float>(form, notch(50.0 / 48000, 30)));
        expectSampleBySample(api_64f, tapsOf<double>(form, notch(1e-6, 1e5)));
    }

    // One section is enough, wherever it stands.
    const auto narrow = converted<float>(lowpass(2, 0.0002, 0));
    for (int s = 0; s < 3; ++s) {
        auto taps = tameTaps<float>(cascade, 3);
        // The six taps of a section lie side by side from b0 on, so this replaces the whole
        // section.
        std::copy(narrow.begin(), narrow.end(), &taps.b(s, 0));
        expectSampleBySample(api_32f, taps);
    }

    // The errors of sections add up. A single one of these has the margin.
    auto twice = notch(40.0 / 48000, 5);
    // The bound is fixed at 6 because the vector grows in the loop. The result is two equal
    // sections.
    for (int k = 0; k < 6; ++k) twice.push_back(twice[k]);
    expectSampleBySample(api_32f, tapsOf<float>(cascade, twice));
    expectSampleBySample(api_32fc, tapsOf<Yrk32fc>(cascade, twice));
}

TEST(IIR, NarrowFiltersWithAMarginKeepTheLookAheadOrGetItBack)
{
    std::vector<double> highpass(6);
    ASSERT_EQ(yrksIIRGenHighpass_64f(20.0 / 48000, 0, 2, highpass.data(), yrksDesignButterworth), yrkStsOk);
    const auto x = noise<float>(1000);
    for (const auto& values : {notch(50.0 / 48000, 3), notch(40.0 / 48000, 5), notch(22.0 / 48000, 0.51), highpass}) {
        const auto taps = tapsOf<float>(cascade, values);
        // The filter starts with taps that force it to run sample by sample, and setTaps has to
        // judge the new ones afresh. It is told no count, so both sets need to be one section.
        Filter filter(api_32f, tapsOf<float>(cascade, lowpass(2, 0.0002, 0)));
        ASSERT_EQ(api_32f.setTaps(taps.values.data(), filter.state), yrkStsOk);
        EXPECT_TRUE(same(filter(x), Model(taps).inBlocks(x)));
    }
    // The first is y[n] = x[n] + y[n-1], with its pole at exactly 1. The second keeps its blocks
    // at a ripple of 0.5, while the same design with a ripple of 1 loses them in the test before.
    for (const auto& values : {std::vector<double>{1, 0, 1, -1}, lowpass(6, 0.1, 0.5), lowpass(8, 0.2, 1)}) {
        const auto taps = tapsOf<float>(arbitraryOrder, values);
        EXPECT_TRUE(same(Filter(api_32f, taps)(x), Model(taps).inBlocks(x))) << taps.count;
    }
    // Poles on one side of the circle only.
    const Taps<Yrk32fc> oneSided{
        arbitraryOrder, 3, {{1, 0}, {0, 0}, {0, 0}, {0, 0}, {1, 0}, {-1.5f, -1.5f}, {0, 1.5f}, {0.25f, -0.25f}}};
    // The denominator above is (z - p)^3 with p = 0.5 + 0.5i: 3p = 1.5 + 1.5i, 3p^2 = 1.5i and p^3
    // = -0.25 + 0.25i.
    const auto z = noise<Yrk32fc>(1000);
    EXPECT_TRUE(same(Filter(api_32fc, oneSided)(z), Model(oneSided).inBlocks(z)));
    const auto wide = tameTaps<Yrk32fc>(cascade, 12);
    EXPECT_TRUE(same(Filter(api_32fc, wide)(z), Model(wide).inBlocks(z)));
    // Wide sections leave the margin to a narrow one.
    const auto narrow = converted<float>(notch(40.0 / 48000, 5));
    auto taps = tameTaps<float>(cascade, 10);
    std::copy(narrow.begin(), narrow.end(), &taps.b(3, 0));
    EXPECT_TRUE(same(Filter(api_32f, taps)(x), Model(taps).inBlocks(x)));
    // That holds for complex samples too, where this one takes up more than half of the margin.
    auto two = notch(40.0 / 48000, 5);
    // The poles of this second section have radius sqrt(0.1), about 0.32, far from the circle.
    two.insert(two.end(), {1, 0, 0, 1, -0.5, 0.1});
    const auto realTaps = tapsOf<Yrk32fc>(cascade, two);
    EXPECT_TRUE(same(Filter(api_32fc, realTaps)(z), Model(realTaps).inBlocks(z)));
}

// --- Arguments -------------------------------------------------------------------------------------------------------

TEST(IIR, FilteringTestsPointersThenTheLengthThenTheRecord)
{
    forEveryKind([](const auto& api, Form form) {
        using S = SampleOf<decltype(api)>;
        Filter filter(api, tameTaps<TapOf<decltype(api)>>(form, 1));
        // This word starts no record. Together with a length of 0 it shows the order of the tests:
        // a null pointer is reported although both others are wrong, the length although the
        // record is.
        uint32_t stranger = 0;
        const auto given = noise<S>(1);
        auto y = given;
        const S x{};
        EXPECT_EQ(api.block(nullptr, y.data(), 0, &stranger, 0), yrkStsNullPointer);
        EXPECT_EQ(api.block(&x, nullptr, 0, &stranger, 0), yrkStsNullPointer);
        EXPECT_EQ(api.block(&x, y.data(), 0, nullptr, 0), yrkStsNullPointer);
        EXPECT_EQ(api.block(&x, y.data(), 0, &stranger, 0), yrkStsBadLength);
        EXPECT_EQ(api.inPlace(nullptr, 1, filter.state, 0), yrkStsNullPointer);
        EXPECT_EQ(api.inPlace(y.data(), -1, filter.state, 0), yrkStsBadLength);
        EXPECT_EQ(api.one(x, nullptr, filter.state, 0), yrkStsNullPointer);
        EXPECT_EQ(api.one(x, y.data(), nullptr, 0), yrkStsNullPointer);
        // None of the refused calls may have written an output.
        EXPECT_TRUE(same(y, given));
    });
}

} // namespace
