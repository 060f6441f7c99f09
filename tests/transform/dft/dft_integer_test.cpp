// The 16-bit transforms of any length.
#include <climits>

#include "dft_records.h"
#include "support/control.h"
#include "support/rounding.h"

namespace {

using Integers = std::vector<int16_t>;

// The float transform is the reference: its results for the same samples and flag, times 2 to the
// power of -sf, are converted to 16 bits and must equal the integer results exactly. The
// transform's signature picks the overload of resultOf.
template <class State, class FloatState>
void checkAgainstFloats(const Kind<State>& kind, auto transform, const Kind<FloatState>& floatKind, auto floatTransform,
                        int n, int inputs, int outputs)
{
    const Integers x = randomValues<int16_t>(inputs, 32767);
    // sf counts halvings on top of the flag's own scale: 2 divides by 4, and -1 doubles.
    for (auto [flag, sf] : {std::pair{yrkScaleNone, 2}, {yrkScaleBySqrtN, 0}, {yrkScaleFwdByN, -1}}) {
        Integers expected;
        for (float v :
             resultOf(floatTransform, Record(floatKind, n, flag), std::vector<float>(x.begin(), x.end()), outputs))
            expected.push_back(inCurrentMode<int16_t>(std::ldexp(v, -sf)));
        EXPECT_TRUE(resultOf(transform, Record(kind, n, flag), x, outputs, sf) == expected) << n << ", flag " << flag;
    }
}

TEST(DFTInteger, IsTheFloatTransformConverted)
{
    for (int n : {2, 3, 16, 17, 18, 32, 45, 64, 105, 181, 302, 1000}) {
        // CCS holds n / 2 + 1 bins of two values, so 18 values for 16 samples as for 17.
        const int ccs = n / 2 * 2 + 2;
        checkAgainstFloats(c16sc, yrksDFTFwd_CToC_16sc_Sfs, c32fc, yrksDFTFwd_CToC_32fc, n, 2 * n, 2 * n);
        checkAgainstFloats(c16sc, yrksDFTInv_CToC_16sc_Sfs, c32fc, yrksDFTInv_CToC_32fc, n, 2 * n, 2 * n);
        checkAgainstFloats(c16s, yrksDFTFwd_CToC_16s_Sfs, c32f, yrksDFTFwd_CToC_32f, n, 2 * n, 2 * n);
        checkAgainstFloats(c16s, yrksDFTInv_CToC_16s_Sfs, c32f, yrksDFTInv_CToC_32f, n, 2 * n, 2 * n);
        checkAgainstFloats(r16s, yrksDFTFwd_RToCCS_16s_Sfs, r32f, yrksDFTFwd_RToCCS_32f, n, n, ccs);
        checkAgainstFloats(r16s, yrksDFTFwd_RToPack_16s_Sfs, r32f, yrksDFTFwd_RToPack_32f, n, n, n);
        checkAgainstFloats(r16s, yrksDFTFwd_RToPerm_16s_Sfs, r32f, yrksDFTFwd_RToPerm_32f, n, n, n);
        checkAgainstFloats(r16s, yrksDFTInv_CCSToR_16s_Sfs, r32f, yrksDFTInv_CCSToR_32f, n, ccs, n);
        checkAgainstFloats(r16s, yrksDFTInv_PackToR_16s_Sfs, r32f, yrksDFTInv_PackToR_32f, n, n, n);
        checkAgainstFloats(r16s, yrksDFTInv_PermToR_16s_Sfs, r32f, yrksDFTInv_PermToR_32f, n, n, n);
    }
}

// A transform of length 1 is the identity, so only the shift by sf remains. Halves go up: with sf
// 1, 0.5 becomes 1 and -1.5 becomes -1. Results beyond 16 bits saturate, as 20000 * 2 does at
// 32767.
TEST(DFTInteger, OneSampleIsShiftedWithHalvesUpByAnyFactor)
{
    const Record complex(c16sc, 1, 3); // any flag will do
    const Record split(c16s, 1, 0);
    const Record real(r16s, 1, -1);
    EXPECT_EQ(complex.bufSize + split.bufSize + real.bufSize, 0);
    const struct {
        int sf;
        Integers x, expected;
    } cases[] = {{0, {7, -32768}, {7, -32768}},         {1, {1, -3}, {1, -1}},         {-1, {20000, -5}, {32767, -10}},
                 {-20, {4096, -4096}, {32767, -32768}}, {32, {32767, -32768}, {0, 0}}, {INT_MAX, {-1, 1}, {0, 0}},
                 {INT_MIN, {-1, 0}, {-32768, 0}}};
    for (const auto& [sf, x, expected] : cases) {
        SCOPED_TRACE(sf);
        EXPECT_EQ(resultOf(yrksDFTFwd_CToC_16sc_Sfs, complex, x, 2, sf), expected);
        EXPECT_EQ(resultOf(yrksDFTInv_CToC_16s_Sfs, split, x, 2, sf), expected);
        EXPECT_EQ(resultOf(yrksDFTFwd_RToCCS_16s_Sfs, real, Integers{x[0]}, 2, sf), (Integers{expected[0], 0}));
        // The source holds the real part alone, so the call must do without the imaginary zero
        // that CCS has behind it.
        EXPECT_EQ(resultOf(yrksDFTInv_CCSToR_16s_Sfs, real, Integers{x[1]}, 1, sf), Integers{expected[1]});
    }
}

TEST(DFTInteger, LongerOnesRoundHalvesToEvenInEveryMode)
{
    const Record record(r16s, 2);
    for (Control control : {toNearest, up, down, towardZero}) {
        const Under under(control);
        // The sum 3 and the difference 1 are halved to 1.5 and 0.5. To even gives 2 and 0, whereas
        // rounding up would make the second 1, and down or toward zero would make the first 1.
        EXPECT_EQ(resultOf(yrksDFTFwd_RToPerm_16s_Sfs, record, Integers{2, 1}, 2, 1), (Integers{2, 0}));
    }
}

TEST(DFTInteger, RefusedCallsWriteNothing)
{
    // The 0 is sf, which these signatures take just before the buffer.
    checkRefusals(yrksDFTInv_CToC_16sc_Sfs, c16sc, 0);
    checkRefusals(yrksDFTFwd_RToPack_16s_Sfs, r16s, 0);
    checkRefusals(yrksDFTInv_CCSToR_16s_Sfs, r16s, 0);
}

} // namespace
