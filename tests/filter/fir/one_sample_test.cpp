// Filtering sample by sample: what becomes of the sums. The tests of blocks mix these forms with theirs at every
// length.
#include <climits>

#include "stateless_forms.h"
#include "support/control.h"

using namespace fir;

namespace {

TEST(FIROne, RecordsRoundAsTheCallerDoesAndTheStatelessFormsAwayFromZero)
{
    const Signal x = {5, -5, 7, 1};
    // The products are 2.5, -2.5, 3.5 and 0.5. Halves go to the even neighbour here and away from
    // zero in the stateless form.
    EXPECT_EQ(Filter<K32f_16s>({0.5}).oneByOne(x), (Signal{2, -2, 4, 0}));
    EXPECT_EQ(S32f_16s({0.5}).oneByOne(x), (Signal{3, -3, 4, 1}));
    // The largest float below one half. Adding 0.5 and cutting off would give 1, since the float
    // sum rounds up to 1.
    EXPECT_EQ(S32f_16s({0.49999997}).oneByOne({1, -1}), (Signal{0, 0}));
    // In force until the end of the test: 1.25 becomes 2 and -1.25 becomes -1 in the record, while
    // the stateless form still gives 1 and -1.
    const Under upward(up);
    EXPECT_EQ(Filter<K64f_32s>({0.25}).oneByOne(x), (Signal{2, -1, 2, 1}));
    EXPECT_EQ(S64f_32s({0.25}).oneByOne(x), (Signal{1, -1, 2, 0}));
}

TEST(FIROne, EveryScaleFactorIsAPowerOfTwo)
{
    const struct {
        // The result is tap * 2^-scaleFactor: 3 * 2^126 by 127 is 1.5 and rounds to 2, and 3 *
        // 2^-149 by -150 is 6. Several of these powers are no normal floats, or no floats at all.
        // The sample 0 that follows must stay 0, which an infinite scale would turn into NAN.
        double tap;
        int scaleFactor;
        double ofOne;
    } cases[] = {{0x3p126, 127, 2}, {0x1p127, 129, 0},     {0x3p-149, -150, 6},
                 {1, 128, 0},       {-1, INT_MIN, -32768}, {0x1p127, INT_MAX, 0}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.scaleFactor);
        EXPECT_EQ(Filter<K32f_16s>({c.tap}).oneByOne({1, 0}, c.scaleFactor), (Signal{c.ofOne, 0}));
        EXPECT_EQ(Filter<K64f_16s>({c.tap}).block({1, 0}, c.scaleFactor), (Signal{c.ofOne, 0}));
        EXPECT_EQ(S32f_16s({c.tap}).oneByOne({1, 0}, c.scaleFactor), (Signal{c.ofOne, 0}));
        EXPECT_EQ(S32f_16s({c.tap}).inBlock({1, 0}, c.scaleFactor), (Signal{c.ofOne, 0}));
    }
    EXPECT_EQ(Filter<K64f_32s>({0x1p-1074}).oneByOne({3, 0}, -1076), (Signal{12, 0}));
}

TEST(FIROne, SumsBeyondTheRange)
{
    EXPECT_EQ(Filter<K64f_32s>({1e300}).oneByOne({1, -1}), (Signal{INT_MAX, INT_MIN}));
    EXPECT_EQ(S64f_32s({0x1p31}).oneByOne({1, -2}), (Signal{INT_MAX, INT_MIN}));
    EXPECT_EQ(Filter<K64f_32f>({1e300}).oneByOne({-1}), Signal{-INFINITY});
    // NAN becomes the largest value in a record but 0 in the stateless form.
    EXPECT_EQ(Filter<K32f_16s>({NAN}).oneByOne({1}), Signal{32767});
    EXPECT_EQ(S64f_16s({NAN}).oneByOne({1}), Signal{0});
}

TEST(FIROne, ASampleThatHasLeftTheWindowHasNoEffect)
{
    for (int len = 1; len <= 44; ++len) {
        const Signal taps(len, 1), ones(len, 1);
        Filter<K_32f> filter(taps);
        S_32f stateless(taps);
        // NAN and INFINITY would stay forever in a running sum. After len ones they are out of the
        // window, and the last output must be exactly len.
        filter.oneByOne({NAN});
        stateless.oneByOne({INFINITY});
        EXPECT_EQ(filter.oneByOne(ones).back(), Value(len));
        EXPECT_EQ(stateless.oneByOne(ones).back(), Value(len));
    }
}

TEST(FIROne, Q15TapsAreUsedAsTheyAre)
{
    EXPECT_EQ(S_16s({16384}).oneByOne({3, 5, -3}), (Signal{2, 2, -2}));
    EXPECT_EQ(S_16s({16384}).oneByOne({3, 1}, -15, true), (Signal{32767, 16384}));
    // The sums are 2^30 and 2^31. The first gives 0.5 and rounds to 0; the second wraps in 32 bits
    // to -2^31 and gives -1.
    EXPECT_EQ(S_16s({-32768, -32768}).oneByOne({-32768, -32768}, INT_MAX), (Signal{0, -1})); // by 31 places
    for (int len : {2, 9, 10, 50}) {
        Signal taps = noise(len, 32767, false);
        // This tap has no positive counterpart in 16 bits. Records halve their taps for it; here
        // it must count in full.
        taps[1] = -32768;
        Signal x = noise(3 * len, 300, false);
        S_16s filter(taps, slice(x, 0, len));
        EXPECT_EQ(filter.oneByOne(slice(x, len, 2 * len)),
                  stored<int16_t>(filtered(taps, x, len, 2 * len), 15, toEven));
    }
}

} // namespace
