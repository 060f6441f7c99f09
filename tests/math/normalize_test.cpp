// Normalisation.
#include "functions.h"

namespace {

// Checks that normalisation subtracts an offset and multiplies by the reciprocal of the divisor,
// for real and complex elements. Floating results are compared with that very formula; integer
// results are also scaled, rounded and saturated. Both tests also cover refused divisors and the
// effect of the control word.
template <class C>
void expectNormalized(auto real, auto complex)
{
    using T = PartOf<C>;
    const T least = std::numeric_limits<T>::min();
    for (T vDiv : {T(3), -least, inf<T>, quietNaN<T>}) {
        const auto rule = [=](T x, T vSub) { return (x - vSub) * (1 / vDiv); };
        expectElementwise<T>(with(real, T(0.25), vDiv), with(rule, T(0.25)), edges<T>());
        // The two parts have different offsets, so mixing them up would show.
        expectElementwise<C>(
            with(complex, C{1, -7}, vDiv),
            [=](C z) {
                return C{rule(z.re, 1), rule(z.im, -7)};
            },
            complexEdges<C>());
    }
    T x = 5;
    C z = {5, 5};
    // A denormal divisor is refused like zero, but a bad length is reported first.
    for (T vDiv : {T(0), -least / 2}) {
        EXPECT_EQ(real(&x, &x, 1, 1, vDiv), yrkStsZeroDivisor);
        EXPECT_EQ(complex(&z, &z, 1, z, vDiv), yrkStsZeroDivisor);
        EXPECT_EQ(real(&x, &x, 0, 1, vDiv), yrkStsBadLength);
    }
    EXPECT_TRUE(x == 5 && z.re == 5);
    {
        const Under control(noDenormals); // the reciprocal would be one
        const T largest = std::numeric_limits<T>::max();
        // Half the largest number over the largest must still give 0.5, though a reciprocal
        // flushed to 0 would give 0.
        EXPECT_EQ(real(&largest, &x, 1, largest / 2, largest), yrkStsOk);
    }
    EXPECT_EQ(x, T(0.5));
}

TEST(Normalize, MultipliesByTheReciprocal)
{
    expectNormalized<Yrk32fc>(yrksNormalize_32f, yrksNormalize_32fc);
    expectNormalized<Yrk64fc>(yrksNormalize_64f, yrksNormalize_64fc);
}

TEST(Normalize, OfIntegersRoundsAndSaturatesAtEveryFactor)
{
    for (int sf : factors(-1, 1) + std::vector{-47, -31, 9}) {
        for (int vDiv : {1, 2, -3, INT32_MAX}) {
            const auto rule = [=](int16_t x, int vSub) {
                // The difference may leave 16 bits: 32767 + 32768 = 65535, which a float holds
                // exactly and which saturates to 32767 for divisor 1.
                return saturated<int16_t>(std::rint(scaledBy(float(x - vSub) * (1 / float(vDiv)), sf)));
            };
            expectElementwise<int16_t>(with(yrksNormalize_16s_Sfs, -32768, vDiv, sf), with(rule, -32768),
                                       edges<int16_t>());
            expectElementwise<Yrk16sc>(
                with(yrksNormalize_16sc_Sfs, Yrk16sc{2, 32767}, vDiv, sf),
                [=](Yrk16sc z) {
                    return Yrk16sc{rule(z.re, 2), rule(z.im, 32767)};
                },
                complexEdges<Yrk16sc>());
        }
    }
    // Rounding follows the control word: 1.75 gives 1 and -1.25 gives -2.
    expectCases<int16_t, int16_t>(with(yrksNormalize_16s_Sfs, 0, 4, 0), {{7, 1}, {-5, -2}}, {down});
    // At factor 127 the result is 0 in all roundings, even where rounding down would give -1.
    expectCases<int16_t, int16_t>(with(yrksNormalize_16s_Sfs, 0, 1, 127), {{7, 0}, {-7, 0}});
    int16_t x = 10;
    EXPECT_EQ(yrksNormalize_16s_Sfs(&x, &x, 1, 0, 0, 0), yrkStsZeroDivisor);
    // The call clears invalid, keeps overflow and does not report that 10 / 3 was inexact.
    EXPECT_EQ(flagsAfter(invalid | overflow, [&] { yrksNormalize_16s_Sfs(&x, &x, 1, 0, 3, 0); }), overflow);
    EXPECT_EQ(x, 3);
}

} // namespace
