// The floating-point transforms of any length and their records.
#include "dft_records.h"

namespace {

// clang-format off
struct Single {
    using T = float;
    static constexpr auto &interleaved = c32fc; static constexpr auto &split = c32f; static constexpr auto &real = r32f;
    // Index 0 is forward and 1 inverse, here and in onParts, so that the tests can pick a
    // direction with an int.
    static constexpr std::array onPoints = {yrksDFTFwd_CToC_32fc, yrksDFTInv_CToC_32fc};
    static constexpr std::array onParts = {yrksDFTFwd_CToC_32f, yrksDFTInv_CToC_32f};
    // The order is that of Packing, whose values index both this array and toSamples.
    static constexpr std::array toSpectrum = {yrksDFTFwd_RToCCS_32f, yrksDFTFwd_RToPack_32f, yrksDFTFwd_RToPerm_32f};
    static constexpr std::array toSamples = {yrksDFTInv_CCSToR_32f, yrksDFTInv_PackToR_32f, yrksDFTInv_PermToR_32f};
};
struct Double {
    using T = double;
    static constexpr auto &interleaved = c64fc; static constexpr auto &split = c64f; static constexpr auto &real = r64f;
    static constexpr std::array onPoints = {yrksDFTFwd_CToC_64fc, yrksDFTInv_CToC_64fc};
    static constexpr std::array onParts = {yrksDFTFwd_CToC_64f, yrksDFTInv_CToC_64f};
    static constexpr std::array toSpectrum = {yrksDFTFwd_RToCCS_64f, yrksDFTFwd_RToPack_64f, yrksDFTFwd_RToPerm_64f};
    static constexpr std::array toSamples = {yrksDFTInv_CCSToR_64f, yrksDFTInv_PackToR_64f, yrksDFTInv_PermToR_64f};
};
// clang-format on

template <class>
struct DFT : testing::Test {
};
using Precisions = testing::Types<Single, Double>;
TYPED_TEST_SUITE(DFT, Precisions);

// Every length up to the first ones of the chirp-z method, then every radix in the middle of three passes, large
// factors in each place, and many passes. 1208 is the first of the chirp-z method where 2 n divides some k^2.
const std::vector<int> allLengths = [] {
    std::vector<int> all;
    for (int n = 1; n <= 200; ++n) all.push_back(n);
    for (int radix = 6; radix <= 15; ++radix) all.push_back(radix * radix * radix);
    for (int n : {257,  298,  302,  362,  447,  453,  578,  596,  604,  867,  894,   1009,  1024,  1125,  1208, 1536,
                  2001, 2431, 2511, 3125, 4100, 4410, 4913, 6561, 8000, 8192, 11025, 12288, 15028, 22201, 48000})
        all.push_back(n);
    return all;
}();

// One or two of each method.
constexpr int someLengths[] = {17, 18, 21, 22, 34, 60, 149, 151, 165, 179, 181, 302, 1000, 1001};
// yrkScaleNone is left to the plain results that these are compared with. In each direction, one
// of the two flags by N must change nothing.
constexpr int flags[] = {yrkScaleFwdByN, yrkScaleInvByN, yrkScaleBySqrtN};

enum Packing { ccs, pack, perm };

// Lays out bins 0 to n / 2 of the spectrum of real samples, given with the parts in turn; further
// bins are ignored. For n = 4, ccs is r0 0 r1 i1 r2 0, pack is r0 r1 i1 r2 and perm is r0 r2 r1
// i1. For odd n, pack and perm agree.
template <class T>
std::vector<T> packed(const std::vector<T>& bins, int n, int packing)
{
    std::vector<T> values(bins.begin(), bins.begin() + n / 2 * 2 + 2);
    values[1] = 0;
    if (n % 2 == 0) values.back() = 0;
    if (packing == ccs) return values;
    values.erase(values.begin() + 1);
    // This drops the last zero of an even n, from 5 values to 4 for n = 4. An odd n already has n
    // values here.
    values.resize(n);
    if (packing == perm && n % 2 == 0) std::rotate(values.begin() + 1, values.end() - 1, values.end());
    return values;
}

// Keeps bin 0 and swaps bin k with bin n - k, so that 0 1 2 3 becomes 0 3 2 1. This turns a
// forward spectrum into the unscaled inverse transform of the same points.
template <class T>
std::vector<T> backwards(std::vector<T> x)
{
    std::reverse((std::complex<T>*)x.data() + 1, (std::complex<T>*)x.data() + x.size() / 2);
    return x;
}

TYPED_TEST(DFT, ComplexTransformsFollowTheDefinition)
{
    using P = TypeParam;
    for (int n : allLengths) {
        SCOPED_TRACE(n);
        const Record record(P::interleaved, n);
        const Record split(P::split, n);
        // The seed is the count and the values are drawn as floats, so these are the very numbers
        // that spectrumOfRandom transforms, in either precision.
        const auto x = randomValues<typename P::T>(2 * n);
        const std::vector<Exact>& exact = spectrumOfRandom(n, false);
        // These lengths may round differently for split data. The others must give the same values
        // in both layouts.
        const bool isHardCoded = n <= 16 || (n & (n - 1)) == 0;
        for (int inverse : {0, 1}) {
            const auto y = resultOf(P::onPoints[inverse], record, x, 2 * n);
            const auto fromParts = resultOf(P::onParts[inverse], split, x, 2 * n);
            EXPECT_LE(errorOf(y, inverse ? backwards(exact) : exact), allowedError(n));
            EXPECT_LE(errorOf(fromParts, inverse ? backwards(exact) : exact), allowedError(n));
            EXPECT_TRUE(isHardCoded || fromParts == y);
        }
    }
}

// The inverse equals the forward transform with input and output conjugated, and also the one with
// its bins reversed. The largest prime factor decides which must hold without any rounding
// difference: 18 is held to the first, 302 with its factor 151 to the second, and the prime 17 to
// both.
TYPED_TEST(DFT, TheInverseMirrorsTheForwardTransformExactly)
{
    using P = TypeParam;
    for (int n : someLengths) {
        const Record record(P::interleaved, n);
        const auto x = randomValues<typename P::T>(2 * n), y = resultOf(P::onPoints[1], record, x, 2 * n);
        const int prime = largestPrimeOf(n);
        EXPECT_TRUE(prime > 150 || y == conjugated(resultOf(P::onPoints[0], record, conjugated(x), 2 * n))) << n;
        EXPECT_TRUE(prime < std::min(n, 150) || y == backwards(resultOf(P::onPoints[0], record, x, 2 * n))) << n;
    }
}

TYPED_TEST(DFT, RealTransformsFollowTheDefinitionInEveryPacking)
{
    using P = TypeParam;
    using T = typename P::T;
    for (int n : allLengths) {
        SCOPED_TRACE(n);
        const Record record(P::real, n);
        const auto x = randomValues<T>(n), bins = resultOf(P::toSpectrum[ccs], record, x, n / 2 * 2 + 2);
        const auto exact = packed(spectrumOfRandom(n, true), n, ccs);
        EXPECT_LE(errorOf(bins, exact), allowedError(n));
        // packed only clears the imaginary parts that must vanish, so equality means that the
        // transform wrote exact zeros there.
        EXPECT_TRUE(bins == packed(bins, n, ccs)) << "zeros";

        std::vector<T> given(exact.begin(), exact.end());
        // The inverse has to ignore this value and the infinity below; reading either would show
        // in the samples.
        given[1] = 1e9;
        if (n % 2 == 0) given.back() = INFINITY;
        const auto samples = resultOf(P::toSamples[ccs], record, given, n);
        // Unscaled, the way back returns n times the samples. The spectrum was itself rounded to T
        // first, which adds a little error.
        EXPECT_LE(errorOf(samples, x, n), allowedError(n) + 0.3);
        for (int packing : {pack, perm}) {
            EXPECT_TRUE(resultOf(P::toSpectrum[packing], record, x, n) == packed(bins, n, packing));
            EXPECT_TRUE(resultOf(P::toSamples[packing], record, packed(given, n, packing), n) == samples);
        }
    }
}

TYPED_TEST(DFT, AScaledResultIsTheUnscaledOneTimesTheScale)
{
    using P = TypeParam;
    // With exactly set, the error must be 0: the result equals the plain one multiplied
    // afterwards. Otherwise 4 units of T's rounding are allowed.
    const auto check = [](const auto& kind, auto transform, bool inverse, int n, int count, bool exactly) {
        const auto x = randomValues<typename P::T>(count), plain = resultOf(transform, Record(kind, n), x, count);
        for (int flag : flags) {
            const auto y = resultOf(transform, Record(kind, n, flag), x, count);
            EXPECT_LE(errorOf(y, scaled(plain, flag, inverse, n)), exactly ? 0 : 4) << n << " with flag " << flag;
        }
    };
    const auto checkAll = [&](int n, bool exactly) {
        for (int inverse : {0, 1}) {
            check(P::interleaved, P::onPoints[inverse], inverse, n, 2 * n, exactly);
            check(P::split, P::onParts[inverse], inverse, n, 2 * n, exactly);
            check(P::real, inverse ? P::toSamples[pack] : P::toSpectrum[pack], inverse, n, n, exactly);
        }
    };
    for (int n : someLengths) checkAll(n, true);
    // These are lengths up to 16 and powers of two, the ones that isHardCoded picks out above.
    for (int n : {1, 2, 7, 12, 32, 128}) checkAll(n, false);
}

TYPED_TEST(DFT, RefusedCallsWriteNothing)
{
    using P = TypeParam;
    for (auto transform : P::onPoints) checkRefusals(transform, P::interleaved);
    for (auto transform : P::toSpectrum) checkRefusals(transform, P::real);
    for (auto transform : P::toSamples) checkRefusals(transform, P::real);
    // checkRefusals fits signatures with one source and one destination, so the split ones are
    // called here, with each of their four pointers null in turn.
    const Record record(P::split, 3);
    typename P::T v[3] = {};
    for (int null = 0; null < 4; ++null) {
        const auto at = [&](int place) { return place == null ? nullptr : v; };
        EXPECT_EQ(P::onParts[null % 2](at(0), at(1), at(2), at(3), record.state, nullptr), yrkStsNullPointer);
    }
}

TEST(DFTRecords, PowersOfTwoAreTheFFTs)
{
    for (int order : {5, 6, 11}) {
        const int n = 1 << order;
        YrksFFTState_C_32fc* complex;
        YrksFFTState_R_64f* real;
        ASSERT_EQ(yrksFFTInitAlloc_C_32fc(&complex, order, yrkScaleBySqrtN, 0), yrkStsOk);
        ASSERT_EQ(yrksFFTInitAlloc_R_64f(&real, order, yrkScaleBySqrtN, 0), yrkStsOk);
        auto points = randomValues<float>(2 * n);
        auto samples = randomValues<double>(n);
        const Record record(c32fc, n, yrkScaleBySqrtN);
        const auto fromPoints = resultOf(yrksDFTInv_CToC_32fc, record, points, 2 * n);
        const auto fromSamples = resultOf(yrksDFTFwd_RToPack_64f, Record(r64f, n, yrkScaleBySqrtN), samples, n);
        // The FFTs work in place and overwrite their input, so both DFT results have to be taken
        // before.
        yrksFFTInv_CToC_32fc_I((Yrk32fc*)points.data(), complex, nullptr);
        yrksFFTFwd_RToPack_64f_I(samples.data(), real, nullptr);
        EXPECT_TRUE(fromPoints == points && fromSamples == samples) << n;
        int size;
        yrksFFTGetBufSize_C_32fc(complex, &size);
        EXPECT_EQ(record.bufSize, size);
        yrksFFTFree_C_32fc(complex);
        yrksFFTFree_R_64f(real);
    }
}

TEST(DFTRecords, BufferSizes)
{
    // The points of a length with factors come with room for one above 11: for four or two columns of it where the
    // factors behind it make whole registers.
    const struct {
        // Sizes in bytes. For 104 = 8 * 13, four columns of 13 points in single precision and two
        // in double give the 52 and 26 extra points. An even real length is sized by half as many
        // complex points, 9 for 18.
        int len, complex32, complex64, real32, real64;
    } cases[] = {
        {16, 0, 0, 0, 0},
        {17, 8 * 17 + 32, 16 * 17 + 32, 4 * 17 + 32, 8 * 17 + 32},
        {18, 8 * 18 + 64, 16 * 18 + 64, 8 * 9 + 64, 16 * 9 + 64},
        {22, 8 * 22 + 64, 16 * 22 + 64, 8 * 11 + 32, 16 * 11 + 32},
        {26, 8 * (26 + 13) + 64, 16 * (26 + 26) + 64, 8 * 13 + 32, 16 * 13 + 32},
        {169, 8 * 182 + 64, 16 * 182 + 64, 8 * 182 + 64, 16 * 182 + 64},
        {179, 2 * (8 * 512 + 32), 2 * (16 * 512 + 32), 4 * 179 + 32, 8 * 179 + 32},
        {302, 2 * (8 * 1024 + 32), 2 * (16 * 1024 + 32), 2 * (8 * 512 + 32), 2 * (16 * 512 + 32)},
        {104, 8 * (104 + 52) + 64, 16 * (104 + 26) + 64, 8 * (52 + 52) + 64, 16 * (52 + 26) + 64},
        {4100, 8 * (4100 + 164) + 64, 16 * (4100 + 82) + 64, 8 * (2050 + 41) + 64, 16 * (2050 + 82) + 64},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.len);
        EXPECT_EQ(Record(c32fc, c.len).bufSize, c.complex32);
        EXPECT_EQ(Record(c32f, c.len).bufSize, c.complex32);
        EXPECT_EQ(Record(c64fc, c.len).bufSize, c.complex64);
        EXPECT_EQ(Record(c64f, c.len).bufSize, c.complex64);
        EXPECT_EQ(Record(r32f, c.len).bufSize, c.real32);
        EXPECT_EQ(Record(r64f, c.len).bufSize, c.real64);
        // The 16-bit records need the single-precision buffer plus 8 bytes per complex point or 4
        // per real sample, and a fixed rest. For 16 complex points that makes 0 + 128 + 32 = 160
        // bytes, though the float record needs none.
        EXPECT_EQ(Record(c16sc, c.len).bufSize, c.complex32 + 8 * c.len + 32);
        EXPECT_EQ(Record(c16s, c.len).bufSize, c.complex32 + 8 * c.len + 32);
        EXPECT_EQ(Record(r16s, c.len).bufSize, c.real32 + 4 * c.len + 40);
    }
}

TEST(DFTRecords, AreMadeWholeOrNotAtAll)
{
    // The kinds differ in type, so a fold over a tuple takes the place of a loop. The number sets
    // the lengths to refuse: 2 to the 28th with 27, and 2 to the 27th with 26.
    std::apply([](auto&... kind) { (checkLifecycle(kind, 27), ...); }, std::tie(c32fc, c32f, r32f, c16sc, c16s, r16s));
    std::apply([](auto&... kind) { (checkLifecycle(kind, 26), ...); }, std::tie(c64fc, c64f, r64f));
}

} // namespace
