// The transforms whose spectrum may be in digit-reversed order.
#include "transform/dft/dft_records.h"

namespace {

// The three functions fix the state type, so Record and the checks below take matching calls to
// create, size and free a state from one object.
const Kind outOrd32{yrksDFTOutOrdInitAlloc_C_32fc, yrksDFTOutOrdGetBufSize_C_32fc, yrksDFTOutOrdFree_C_32fc};
const Kind outOrd64{yrksDFTOutOrdInitAlloc_C_64fc, yrksDFTOutOrdGetBufSize_C_64fc, yrksDFTOutOrdFree_C_64fc};

// Splits position into digits from the first factor on and builds bin with the first digit
// weighing most. With factors 2 and 3, positions 0 to 5 hold bins 0, 3, 1, 4, 2, 5: position 3 has
// the digits 1 and 1, which give 1 * 3 + 1 = 4. The position must be below the product of the
// factors.
int binAt(int position, const std::vector<int>& factors)
{
    int bin = 0;
    for (int factor : factors) {
        bin = bin * factor + position % factor;
        position /= factor;
    }
    return bin;
}

// Every pair of factors that shares a level, short and ragged spans, and large primes high and low.
const std::vector<int> factorLists[] = {{3, 23, 29},
                                        {2, 7, 11, 13},
                                        {4, 3, 5, 5, 7},
                                        {17, 127},
                                        {11, 13, 17},
                                        {5, 7, 11, 13},
                                        {2, 4, 4, 4, 4, 4, 3},
                                        {4, 4, 5, 5, 5, 5},
                                        {2, 3, 5, 7, 11, 13},
                                        {3, 3, 3, 3, 3, 3, 3, 3},
                                        {2, 5, 5, 5, 5, 5},
                                        {2, 11, 17, 17},
                                        {3, 7, 17, 19},
                                        {3, 3, 3, 5, 7, 7},
                                        {4, 4, 4, 5, 17},
                                        {2, 53, 59},
                                        {4, 13, 149},
                                        {2, 7, 19, 19},
                                        {71, 73},
                                        {4, 3, 3, 5, 5, 7, 7}};

// The exact spectrum, put in the order of binAt, is the reference for forward and the input of
// inverse.
template <class T, class State>
void checkReversed(const Kind<State>& kind, auto forward, auto inverse, int longestInOrder)
{
    for (const std::vector<int>& factors : factorLists) {
        int n = 1;
        for (int factor : factors) n *= factor;
        // Lengths up to the limit keep the natural order. 2001 = 3 * 23 * 29 is checked for
        // floats, whose limit is 2000, and skipped for doubles with 5000.
        if (n <= longestInOrder) continue;
        SCOPED_TRACE(n);
        const std::vector<Exact>& bins = spectrumOfRandom(n, false);
        std::vector<Exact> exact;
        // i / 2 is the position, and i % 2 chooses the real or the imaginary part.
        for (int i = 0; i < 2 * n; ++i) exact.push_back(bins[2 * binAt(i / 2, factors) + i % 2]);

        const Record record(kind, n);
        // The last factor decides the size, so the order within a list matters: 29 with floats
        // takes 29 * 2 * 4 + 64 = 296 bytes, and 11 or less takes none.
        EXPECT_EQ(record.bufSize, factors.back() > 11 ? factors.back() * 2 * int(sizeof(T)) + 64 : 0);
        const std::vector<T> x = randomValues<T>(2 * n), given(exact.begin(), exact.end());
        const auto spectrum = resultOf(forward, record, x, 2 * n), back = resultOf(inverse, record, given, 2 * n);
        EXPECT_LE(errorOf(spectrum, exact), allowedError(n));
        // Without scaling the inverse gives n times x. Its input was rounded to T beforehand,
        // which adds an error of its own, hence the wider bound.
        EXPECT_LE(errorOf(back, x, n), allowedError(n) + 0.3);

        // The remainder picks flag 1, 2 or 4: 2001 gets 1, 2002 gets 2 and 2159 gets 4. A scaled
        // transform must equal the plain one scaled afterwards, with no tolerance.
        const int flag = 1 << n % 3;
        const Record scaling(kind, n, flag);
        EXPECT_TRUE(resultOf(forward, scaling, x, 2 * n) == scaled(spectrum, flag, false, n));
        EXPECT_TRUE(resultOf(inverse, scaling, given, 2 * n) == scaled(back, flag, true, n));
    }
}

TEST(DFTOutOrd, LongLengthsWithFactorsAreInDigitReversedOrder)
{
    checkReversed<float>(outOrd32, yrksDFTOutOrdFwd_CToC_32fc, yrksDFTOutOrdInv_CToC_32fc, 2000);
    checkReversed<double>(outOrd64, yrksDFTOutOrdFwd_CToC_64fc, yrksDFTOutOrdInv_CToC_64fc, 5000);
}

TEST(DFTOutOrd, AllOthersAreTheOrdinaryTransform)
{
    const auto check = [](auto x, int n, const auto& kind, auto transform, const auto& plainKind, auto plain) {
        const Record record(kind, n, yrkScaleInvByN);
        const Record ordinary(plainKind, n, yrkScaleInvByN);
        EXPECT_EQ(record.bufSize, ordinary.bufSize) << n;
        EXPECT_TRUE(resultOf(transform, record, x, 2 * n) == resultOf(plain, ordinary, x, 2 * n)) << n;
    };
    // Length alone doesn't bring the other order: 8192 is a power of two, 2003 is a prime and 6040
    // has the factor 151. 2000 is the limit itself and still in order.
    for (int n : {1, 16, 17, 32, 151, 2000, 2003, 8192, 151 * 40}) {
        check(randomValues<float>(2 * n), n, outOrd32, yrksDFTOutOrdFwd_CToC_32fc, c32fc, yrksDFTFwd_CToC_32fc);
        check(randomValues<float>(2 * n), n, outOrd32, yrksDFTOutOrdInv_CToC_32fc, c32fc, yrksDFTInv_CToC_32fc);
    }
    // 2001 is reordered for floats but not for doubles.
    for (int n : {12, 149, 2001, 5000, 5003}) {
        check(randomValues<double>(2 * n), n, outOrd64, yrksDFTOutOrdFwd_CToC_64fc, c64fc, yrksDFTFwd_CToC_64fc);
        check(randomValues<double>(2 * n), n, outOrd64, yrksDFTOutOrdInv_CToC_64fc, c64fc, yrksDFTInv_CToC_64fc);
    }
}

TEST(DFTOutOrd, RecordsAndRefusals)
{
    checkLifecycle(outOrd32, 27);
    checkLifecycle(outOrd64, 26);
    checkRefusals(yrksDFTOutOrdFwd_CToC_32fc, outOrd32);
    checkRefusals(yrksDFTOutOrdInv_CToC_64fc, outOrd64);

    const Record ordinary(c32fc, 4);
    const Record outOfOrder(outOrd32, 2100);
    Yrk32fc x[4] = {};
    // The cast hides the foreign record from the compiler, so the function has to recognise it at
    // run time. In the next call x has 4 points but the record stands for 2100, so the refusal
    // must come before any data are touched.
    EXPECT_EQ(yrksDFTOutOrdFwd_CToC_32fc(x, x, (YrksDFTOutOrdState_C_32fc*)ordinary.state, nullptr), yrkStsWrongState);
    EXPECT_EQ(yrksDFTFwd_CToC_32fc(x, x, (YrksDFTState_C_32fc*)outOfOrder.state, nullptr), yrkStsWrongState);
    EXPECT_EQ(yrksDFTOutOrdInv_CToC_32fc(nullptr, x, outOfOrder.state, nullptr), yrkStsNullPointer);
}

} // namespace
