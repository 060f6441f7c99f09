// Fourier transforms of integer data.
#include "fft_records.h"

namespace {

// std::nearbyint follows the current rounding mode, by default halves to even. Clamping comes
// before the cast, since converting a double outside the range of T is undefined: 40000.0 becomes
// 32767 for int16_t.
template <class T>
T rounded(double x)
{
    return T(
        std::clamp(std::nearbyint(x), double(std::numeric_limits<T>::min()), double(std::numeric_limits<T>::max())));
}

// Interleaves the numbers as real, imaginary, real and so on, which is the layout the tests cast
// to the complex types. n numbers give 2 * n values.
template <class T>
std::vector<T> parts(const Numbers& x)
{
    std::vector<T> values;
    for (auto v : x) {
        values.push_back(rounded<T>(v.real()));
        values.push_back(rounded<T>(v.imag()));
    }
    return values;
}

// Results may round the other way: what is exact is tested below.
template <class T>
void expectNear(const std::vector<T>& expected, const std::vector<T>& actual)
{
    // actual may be longer than expected, and the surplus isn't compared. Stopping here keeps the
    // loop from reading past a shorter one.
    ASSERT_GE(actual.size(), expected.size());
    for (std::size_t i = 0; i < expected.size(); ++i) ASSERT_NEAR(expected[i], actual[i], 1) << i;
}

// The length is 2^order, and results are multiplied by 2^-scaleFactor on top of what flag asks
// for.
struct Case {
    int order, flag, hint, scaleFactor;
};
// Negative factors enlarge the results, so full-range input runs into saturation there. Order 0
// has a single point, for which the transform itself changes nothing and only the scaling is left.
const Case cases[] = {
    {0, yrkScaleNone, 0, 0},    {0, yrkScaleFwdByN, 2, 1},  {1, yrkScaleFwdByN, 0, 0},   {1, yrkScaleBySqrtN, 1, -1},
    {2, yrkScaleNone, 0, 2},    {2, yrkScaleInvByN, 2, 1},  {3, yrkScaleBySqrtN, 0, 1},  {3, yrkScaleInvByN, 1, 3},
    {3, yrkScaleBySqrtN, 2, 0}, {4, yrkScaleFwdByN, 0, 1},  {5, yrkScaleBySqrtN, 0, 0},  {6, yrkScaleInvByN, 0, 4},
    {7, yrkScaleNone, 0, 7},    {9, yrkScaleFwdByN, 0, -1}, {11, yrkScaleBySqrtN, 0, 0},
};

// Runs each case through four calls in each direction: interleaved and split, each out of place
// and in place. The first of each pair is compared with a reference in doubles, the second with
// the first, so a difference between the layouts is still allowed within the tolerance.
template <class T, class C, class Whole, class Parts>
void expectComplex(const Kind<Whole>& whole, auto fwd, auto fwdInPlace, auto inv, auto invInPlace,
                   const Kind<Parts>& split, auto splitFwd, auto splitFwdInPlace, auto splitInv, auto splitInvInPlace)
{
    Places places;
    for (const auto [order, flag, hint, sf] : cases)
        for (int direction : {-1, 1}) {
            SCOPED_TRACE(std::to_string(order) + (direction < 0 ? " forward" : " inverse"));
            const std::size_t n = std::size_t(1) << order;
            const std::vector<T> x = parts<T>(randomNumbers(order, std::numeric_limits<T>::max()));
            Numbers exact(n);
            // The reference starts from the integers in x, not from the random numbers they were
            // rounded from, so that rounding doesn't count as an error of the transform.
            for (std::size_t i = 0; i < n; ++i) exact[i] = {double(x[2 * i]), double(x[2 * i + 1])};
            exact = transformed(exact, direction);
            // std::ldexp multiplies the scale of the flag by 2^-sf: a factor of 1/8 with sf = 3
            // makes 1/64. Scaling in doubles before parts rounds means a single rounding at the
            // end.
            for (auto& v : exact) v *= std::ldexp(scaleOf(flag, direction, order), -sf);
            const std::vector<T> expected = parts<T>(exact);

            Record<Whole> record(whole, order, flag, hint, places());
            Guarded<T> src(x, places()), dst(2 * n, places());
            EXPECT_EQ((direction < 0 ? fwd : inv)((const C*)src.data(), (C*)dst.data(), record, sf, record.buffer()),
                      yrkStsOk);
            EXPECT_TRUE(src.intact() && dst.intact() && src.values() == x);
            expectNear(expected, dst.values());
            // In place and with a null buffer the result must match the one above exactly, not
            // just within 1.
            EXPECT_EQ((direction < 0 ? fwdInPlace : invInPlace)((C*)src.data(), record, sf, nullptr), yrkStsOk);
            EXPECT_EQ(src.values(), dst.values());

            // The same samples in two arrays, one for each part, so that the reference can be used
            // again.
            std::vector<T> re, im;
            for (std::size_t i = 0; i < n; ++i) {
                re.push_back(x[2 * i]);
                im.push_back(x[2 * i + 1]);
            }
            Record<Parts> splitRecord(split, order, flag, hint, places());
            Guarded<T> srcRe(re, places()), srcIm(im, places()), dstRe(n, places()), dstIm(n, places());
            EXPECT_EQ((direction < 0 ? splitFwd : splitInv)(srcRe.data(), srcIm.data(), dstRe.data(), dstIm.data(),
                                                            splitRecord, sf, splitRecord.buffer()),
                      yrkStsOk);
            EXPECT_TRUE(dstRe.intact() && dstIm.intact() && srcRe.values() == re && srcIm.values() == im);
            // This overwrites the sources, which is why they are checked for being untouched just
            // before.
            EXPECT_EQ((direction < 0 ? splitFwdInPlace : splitInvInPlace)(srcRe.data(), srcIm.data(), splitRecord, sf,
                                                                          nullptr),
                      yrkStsOk);
            EXPECT_EQ(srcRe.values(), dstRe.values());
            EXPECT_EQ(srcIm.values(), dstIm.values());
            // re and im are reused for the output here and joined again, because expected is
            // interleaved.
            re = dstRe.values();
            im = dstIm.values();
            std::vector<T> joined;
            for (std::size_t i = 0; i < n; ++i) joined.insert(joined.end(), {re[i], im[i]});
            expectNear(expected, joined);
        }
}

TEST(FFTOfIntegers, TransformsComplexNumbers)
{
    expectComplex<int16_t, Yrk16sc>(c16sc, yrksFFTFwd_CToC_16sc_Sfs, yrksFFTFwd_CToC_16sc_ISfs,
                                    yrksFFTInv_CToC_16sc_Sfs, yrksFFTInv_CToC_16sc_ISfs, c16s, yrksFFTFwd_CToC_16s_Sfs,
                                    yrksFFTFwd_CToC_16s_ISfs, yrksFFTInv_CToC_16s_Sfs, yrksFFTInv_CToC_16s_ISfs);
    expectComplex<int32_t, Yrk32sc>(c32sc, yrksFFTFwd_CToC_32sc_Sfs, yrksFFTFwd_CToC_32sc_ISfs,
                                    yrksFFTInv_CToC_32sc_Sfs, yrksFFTInv_CToC_32sc_ISfs, c32s, yrksFFTFwd_CToC_32s_Sfs,
                                    yrksFFTFwd_CToC_32s_ISfs, yrksFFTInv_CToC_32s_Sfs, yrksFFTInv_CToC_32s_ISfs);
}

// --- Real data -----------------------------------------------------------------------------------------------------

// The bins that a packed spectrum stands for. Its imaginary parts that are always zero aren't read.
template <class T>
Numbers unpacked(const std::vector<T>& spectrum, std::size_t n, Packing packing)
{
    Numbers bins(n);
    bins[0] = double(spectrum[0]);
    // Bin n / 2 is real and sits at the end in ccs and pack, but at index 1 in perm. For n = 8
    // that is index 8, 7 and 1.
    if (n > 1) bins[n / 2] = double(spectrum[packing == ccs ? n : packing == pack ? n - 1 : 1]);
    for (std::size_t k = 1; k < n / 2; ++k) {
        // pack leaves out the zero imaginary part of bin 0, so its later bins start one place
        // earlier: bin 3 is at 5 and 6 there, but at 6 and 7 in the other two packings.
        const T* bin = &spectrum[2 * k - (packing == pack)];
        bins[k] = {double(bin[0]), double(bin[1])};
        // The upper half isn't stored, since the spectrum of real samples is conjugate symmetric.
        bins[n - k] = std::conj(bins[k]);
    }
    return bins;
}

// Checks one direction out of place against expected and then in place against that result. It
// serves both directions, so either x or expected may be the longer one.
template <class From, class To, class State>
void expectResult(auto f, auto inPlace, Record<State>& record, int sf, const std::vector<From>& x,
                  const std::vector<To>& expected)
{
    Places places;
    Guarded<From> src(x, places());
    Guarded<To> dst(expected.size(), places());
    EXPECT_EQ(f(src.data(), dst.data(), record, sf, record.buffer()), yrkStsOk);
    EXPECT_TRUE(src.intact() && dst.intact() && src.values() == x);
    expectNear(expected, dst.values());
    // The branch is dropped when the types differ, so inPlace may then be nullptr, as it is for
    // 16-bit samples with 32-bit spectra.
    if constexpr (std::is_same_v<From, To>) {
        std::vector<To> both = x;
        // In place one array has to hold the input and the output. A ccs spectrum has two values
        // more than there are samples, so 8 samples need room for 10.
        both.resize(std::max(x.size(), expected.size()));
        Guarded<To> srcDst(both, places());
        EXPECT_EQ(inPlace(srcDst.data(), record, sf, nullptr), yrkStsOk);
        EXPECT_TRUE(srcDst.intact());
        both = srcDst.values();
        // After an inverse from ccs the array is longer than the samples, and what is left behind
        // them is no part of the result.
        both.resize(expected.size());
        EXPECT_EQ(both, dst.values());
    }
}

// Samples of type I, spectra of type O.
template <class I, class O, class State>
void expectReal(const Kind<State>& kind, Packing packing, auto fwd, auto fwdInPlace, auto inv, auto invInPlace)
{
    // Each case is tested forward on random samples and then, independently, backward on a random
    // spectrum. An error in one direction therefore can't be cancelled by the other.
    for (const auto [order, flag, hint, sf] : cases) {
        SCOPED_TRACE(std::to_string(order) + " packing " + std::to_string(packing));
        Record<State> record(kind, order, flag, hint);
        // order, flag and sf are copied by name because structured bindings can't be captured
        // directly before C++20.
        const auto scaled = [&, order = order, flag = flag, sf = sf](Numbers x, int direction) {
            x = transformed(x, direction);
            for (auto& v : x) v *= std::ldexp(scaleOf(flag, direction, order), -sf);
            return x;
        };
        std::vector<I> samples, expectedSamples;
        std::vector<O> spectrum, expectedSpectrum;
        Numbers x;
        for (auto v : randomNumbers(order, std::numeric_limits<I>::max())) {
            // x takes the rounded sample, so the reference sees the same input as the transform.
            samples.push_back(rounded<I>(v.real()));
            x.push_back(double(samples.back()));
        }
        for (double v : packed(scaled(x, -1), packing)) expectedSpectrum.push_back(rounded<O>(v));
        expectResult(fwd, fwdInPlace, record, sf, samples, expectedSpectrum);

        // packed keeps only what a real signal needs, and unpacked rebuilds the symmetric rest. So
        // these random values are a valid spectrum although they came from no samples.
        for (double v : packed(randomNumbers(order, std::numeric_limits<O>::max()), packing))
            spectrum.push_back(rounded<O>(v));
        // These are the imaginary parts of bin 0 and bin n / 2, which unpacked ignores. Setting
        // them to the maximum would spoil the result of an inverse that read them.
        if (packing == ccs) spectrum[1] = spectrum.back() = std::numeric_limits<O>::max();
        for (auto v : scaled(unpacked(spectrum, x.size(), packing), 1)) expectedSamples.push_back(rounded<I>(v.real()));
        expectResult(inv, invInPlace, record, sf, spectrum, expectedSamples);
    }
}

TEST(FFTOfIntegers, TransformsRealNumbers)
{
    // clang-format off
    expectReal<int16_t, int16_t>(r16s, ccs, yrksFFTFwd_RToCCS_16s_Sfs, yrksFFTFwd_RToCCS_16s_ISfs, yrksFFTInv_CCSToR_16s_Sfs, yrksFFTInv_CCSToR_16s_ISfs);
    expectReal<int16_t, int16_t>(r16s, pack, yrksFFTFwd_RToPack_16s_Sfs, yrksFFTFwd_RToPack_16s_ISfs, yrksFFTInv_PackToR_16s_Sfs, yrksFFTInv_PackToR_16s_ISfs);
    expectReal<int16_t, int16_t>(r16s, perm, yrksFFTFwd_RToPerm_16s_Sfs, yrksFFTFwd_RToPerm_16s_ISfs, yrksFFTInv_PermToR_16s_Sfs, yrksFFTInv_PermToR_16s_ISfs);
    expectReal<int32_t, int32_t>(r32s, ccs, yrksFFTFwd_RToCCS_32s_Sfs, yrksFFTFwd_RToCCS_32s_ISfs, yrksFFTInv_CCSToR_32s_Sfs, yrksFFTInv_CCSToR_32s_ISfs);
    expectReal<int32_t, int32_t>(r32s, pack, yrksFFTFwd_RToPack_32s_Sfs, yrksFFTFwd_RToPack_32s_ISfs, yrksFFTInv_PackToR_32s_Sfs, yrksFFTInv_PackToR_32s_ISfs);
    expectReal<int32_t, int32_t>(r32s, perm, yrksFFTFwd_RToPerm_32s_Sfs, yrksFFTFwd_RToPerm_32s_ISfs, yrksFFTInv_PermToR_32s_Sfs, yrksFFTInv_PermToR_32s_ISfs);
    // Samples and spectrum have elements of different size here, so there are no functions that
    // work in place.
    expectReal<int16_t, int32_t>(r16s32s, ccs, yrksFFTFwd_RToCCS_16s32s_Sfs, nullptr, yrksFFTInv_CCSToR_32s16s_Sfs, nullptr);
    // clang-format on
}

// --- To the bit ----------------------------------------------------------------------------------------------------

TEST(FFTOfIntegers, RoundsHalvesUpInFixedPoint)
{
    using Points = std::vector<int16_t>;
    // Halves go up, toward positive infinity: 1 / 2 gives 1 but -1 / 2 gives 0, and with a factor
    // of 1, 3 gives 2 but -3 gives -1. 30000 + 30000 saturates at 32767, and the extreme factors
    // end in saturation or zero. The impulse of 16384 over the root of 8 is 5792.6, so 5793.
    struct {
        int order, flag, scaleFactor;
        Points x, expected;
    } cases[] = {
        {1, yrkScaleNone, 0, {30000, 0, 30000, 0}, {32767, 0, 0, 0}},
        {1, yrkScaleFwdByN, 0, {1, 0, 0, 0}, {1, 0, 1, 0}},
        {1, yrkScaleFwdByN, 0, {-1, 0, 0, 0}, {0, 0, 0, 0}},
        {0, yrkScaleNone, 1, {3, -3}, {2, -1}},
        {0, yrkScaleNone, INT32_MIN, {3, -3}, {32767, -32768}},
        {2, yrkScaleFwdByN, INT32_MAX, {9999, 9999, 9999, 9999, 9999, 9999, 9999, 9999}, Points(8)},
        {3, yrkScaleBySqrtN, 0, {16384}, {5793, 0, 5793, 0, 5793, 0, 5793, 0, 5793, 0, 5793, 0, 5793, 0, 5793, 0}},
    };
    for (auto& [order, flag, sf, x, expected] : cases) {
        Record<YrksFFTState_C_16sc> record(c16sc, order, flag);
        // Short inputs are filled up with zeros to the length of the result: {16384} becomes 8
        // points with one nonzero part.
        x.resize(expected.size());
        EXPECT_EQ(yrksFFTFwd_CToC_16sc_ISfs((Yrk16sc*)x.data(), record, sf, nullptr), yrkStsOk);
        EXPECT_EQ(x, expected);
    }

    // The sums of a real spectrum need more than 32 bits.
    for (int flag : {yrkScaleInvByN, yrkScaleBySqrtN}) {
        // Before scaling, sample 1 adds up to about 316433. Even an eighth of that, 39554, is
        // above 32767, so it must saturate under both flags, whereas a sum that wrapped around
        // would come out elsewhere.
        int16_t x[] = {32767, -32768, 32767, -32768, 0, -32768, -32768, -32768};
        Record<YrksFFTState_R_16s> record(r16s, 3, flag);
        EXPECT_EQ(yrksFFTInv_PermToR_16s_ISfs(x, record, 0, nullptr), yrkStsOk);
        EXPECT_EQ(x[1], 32767);
    }
}

// Scaled up, results show what is cut off on the way to them.
TEST(FFTOfIntegers, KeepsTheBitsOfFixedPoint)
{
    using Points = std::vector<int16_t>;
    // The factor -5 multiplies by 32. The real parts add up to 15 and the imaginary ones to -4,
    // which gives the 480 and -128 of bin 0. The real part of bin 1, -3348, is no multiple of 32,
    // so fractions must survive until the scaling.
    Points x = {-92, 124, -103, -119, -32, 49, -27, -33, 14, 112, 94, 66, 79, -86, 82, -117};
    Record complex(c16sc, 3, yrkScaleNone, yrkHintFast);
    EXPECT_EQ(yrksFFTFwd_CToC_16sc_ISfs((Yrk16sc*)x.data(), complex, -5, nullptr), yrkStsOk);
    EXPECT_EQ(x, (Points{480, -128, -3348, 4773, -896, 10784, -8006, 9843, -2464, 12864, 5204, 3099, -7104, 6688, -7418,
                         -16178}));

    // The samples add up to -81, and -81 * 32 over the root of 8 is -916.4, hence -916. With
    // alternating signs they add up to 1, which gives the 11 at index 1, where perm keeps bin n /
    // 2.
    x = {78, -80, 71, 104, -102, -11, -87, -54};
    Record forward(r16s, 3, yrkScaleBySqrtN);
    EXPECT_EQ(yrksFFTFwd_RToPerm_16s_ISfs(x.data(), forward, -5, nullptr), yrkStsOk);
    EXPECT_EQ(x, (Points{-916, 11, 220, -2500, -91, 1595, 3852, 1076}));

    // Sample 0 is the sum of the two real bins and twice the real parts of the others: 35 + 71 + 2
    // * (45 - 33 + 110) = 350, times 32 is 11200.
    x = {35, 71, 45, -24, -33, 65, 110, 24};
    Record inverse(r16s, 3, yrkScaleNone);
    EXPECT_EQ(yrksFFTInv_PermToR_16s_ISfs(x.data(), inverse, -5, nullptr), yrkStsOk);
    EXPECT_EQ(x, (Points{11200, -8253, 8576, 5950, -8640, -2370, 2432, 66}));
}

TEST(FFTOfIntegers, RoundsHalvesToEvenInFloatingPoint)
{
    // Half of 1 goes to 0 and half of 3 to 2, the even neighbours. With the same input and flag
    // but no hint given, the fixed-point test above expects 1 for the first.
    int16_t x[] = {1, 0, 0, 0}, y[] = {3, 0, 0, 0};
    Record<YrksFFTState_C_16sc> record(c16sc, 1, yrkScaleFwdByN, yrkHintAccurate);
    EXPECT_EQ(yrksFFTFwd_CToC_16sc_ISfs((Yrk16sc*)x, record, 0, nullptr), yrkStsOk);
    EXPECT_EQ(yrksFFTFwd_CToC_16sc_ISfs((Yrk16sc*)y, record, 0, nullptr), yrkStsOk);
    EXPECT_EQ(x[0], 0);
    EXPECT_EQ(y[0], 2);

    // 32-bit data round this way without a hint: both parts of bin 0 are halves, 0.5 and 1.5.
    Yrk32sc z[] = {{1, 3}, {0, 0}};
    Record longs(c32sc, 1, yrkScaleFwdByN);
    EXPECT_EQ(yrksFFTFwd_CToC_32sc_ISfs(z, longs, 0, nullptr), yrkStsOk);
    EXPECT_EQ(z[0].re, 0);
    EXPECT_EQ(z[0].im, 2);

    const int16_t samples[] = {2, 1};
    // Two samples make a ccs spectrum of n + 2 = 4 values. Bin 0 is (2 + 1) / 2 = 1.5 and goes to
    // 2; bin 1, at index 2, is (2 - 1) / 2 = 0.5 and goes to 0.
    int32_t bins[4];
    Record mixed(r16s32s, 1, yrkScaleFwdByN);
    EXPECT_EQ(yrksFFTFwd_RToCCS_16s32s_Sfs(samples, bins, mixed, 0, nullptr), yrkStsOk);
    EXPECT_EQ(bins[0], 2);
    EXPECT_EQ(bins[2], 0);
}

} // namespace
