// The designs against their closed form, and the matrix kernels behind them.
#include <gtest/gtest.h>

#include <cmath>
#include <complex>

#include "filter/iir/design/matrix.h"
#include "support/guarded.h"
#include "yrks.h"

using namespace yrk::iir;

namespace {

using Values = std::vector<double>;
using Z = std::complex<long double>;

// The poles of the prototype, mapped one by one. A ripple of 0 stands for Butterworth.
Values closedForm(bool high, double cutoff, double ripple, int order)
{
    // t is the cutoff as the bilinear transform warps it. passing is the z at which the filter
    // passes, 1 for a lowpass and -1 for a highpass; the zeros lie at -passing.
    const long double pi = std::acos(-1.0L), t = std::tan(pi * cutoff), passing = high ? -1 : 1;
    // A ripple of 0 divides by zero here and makes mu infinite, but mu is then not used.
    const long double mu = std::asinh(1 / std::sqrt(std::pow(10.0L, ripple / 10) - 1)) / order;
    std::vector<Z> a(order + 1), b(order + 1);
    a[0] = 1;
    // At even orders a Chebyshev response is at the bottom of its ripple at z = passing, hence the
    // lower gain.
    b[0] = order % 2 ? 1 : std::pow(10.0L, -ripple / 20);
    for (int k = 0; k < order; ++k) {
        Z p = std::polar(1.0L, pi * (2 * k + 1 + order) / (2 * order));
        if (ripple > 0) p = {p.real() * std::sinh(mu), p.imag() * std::cosh(mu)};
        const Z root = high ? (p + t) / (p - t) : (1.0L + t * p) / (1.0L - t * p);
        // Multiplies a by 1 - root / z and b by 1 + passing / z. i runs down so that entry i - 1
        // still has its old value.
        for (int i = order; i > 0; --i) a[i] -= root * a[i - 1], b[i] += passing * b[i - 1];
        // Brings the gain of this factor at z = passing to 1. For a lowpass of order 1 at cutoff
        // 0.25, t is 1, p is -1 and root is 0, so b becomes 0.5, 0.5 and a stays 1, 0.
        for (Z& tap : b) tap *= (1.0L - root * passing) / 2.0L;
    }
    Values taps;
    for (const auto& side : {b, a})
        for (Z tap : side) taps.push_back(tap.real());
    return taps;
}

TEST(IIRDesign, AgreesWithTheClosedForm)
{
    Places places;
    for (bool high : {false, true})
        for (double ripple : {0.0, 0.001, 0.5, 3.0, 29.0})
            for (double cutoff : {1e-6, 0.01, 0.1, 0.25, 0.33, 0.49, 0.4994, 0.4999})
                for (int order = 1; order <= 12; ++order) {
                    SCOPED_TRACE(testing::Message() << high << ", " << ripple << ", " << cutoff << ", " << order);
                    Guarded<double> taps(2 * order + 2, places());
                    const auto family = ripple > 0 ? yrksDesignChebyshev1 : yrksDesignButterworth;
                    const auto design = high ? yrksIIRGenHighpass_64f : yrksIIRGenLowpass_64f;
                    // Butterworth gets NAN as its ripple, which must not influence the taps or the
                    // status.
                    ASSERT_EQ(design(cutoff, ripple > 0 ? ripple : NAN, order, taps.data(), family), yrkStsOk);
                    const Values got = taps.values(), wanted = closedForm(high, cutoff, ripple, order);
                    double tolerance = 2e-12; // of the binomial coefficient
                    // The tolerance grows with the binomial coefficients, at order 4 by 1, 4, 6,
                    // 4, 1. It is updated before k is incremented.
                    for (int k = 0; k <= order; tolerance *= double(order - k) / (k + 1), ++k) {
                        ASSERT_NEAR(got[k], wanted[k], tolerance);
                        ASSERT_NEAR(got[order + 1 + k], wanted[order + 1 + k], tolerance);
                    }
                    EXPECT_EQ(got[order + 1], 1);
                    EXPECT_TRUE(taps.intact());
                }
}

TEST(IIRDesign, RefusesWhatItCantDesignAndWritesNothing)
{
    // Cases with several bad values pin the order of the checks: cutoff, order, family, ripple.
    // 1e-20 is above 0, but 10^(ripple / 10) rounds to 1 in double, which leaves no ripple to
    // design for.
    const struct {
        double cutoff, ripple;
        int order, family;
        YrkStatus status;
    } cases[] = {{0, 0, 0, 7, yrkStsBadCutoffFreq},        {0.5, 1, 3, 0, yrkStsBadCutoffFreq},
                 {NAN, 1, 3, 0, yrkStsBadCutoffFreq},      {0.1, 0, 0, 1, yrkStsBadDesignOrder},
                 {0.1, 1, 13, 7, yrkStsBadDesignOrder},    {0.1, 0, 3, 1, yrkStsBadRipple},
                 {0.1, 29.0000001, 3, 1, yrkStsBadRipple}, {0.1, NAN, 3, 1, yrkStsBadRipple},
                 {0.1, 1e-20, 3, 1, yrkStsBadRipple},      {0.1, -1, 3, 2, yrkStsOutOfRange}};
    for (const auto design : {yrksIIRGenLowpass_64f, yrksIIRGenHighpass_64f}) {
        EXPECT_EQ(design(0, 0, 0, nullptr, 7), yrkStsNullPointer);
        Values taps(28, 7);
        for (const auto& c : cases) EXPECT_EQ(design(c.cutoff, c.ripple, c.order, taps.data(), c.family), c.status);
        EXPECT_EQ(taps, Values(28, 7));
    }
}

TEST(Matrices, Inverse)
{
    // The third matrix has a zero in its corner, so elimination without an exchange of rows would
    // fail. The last two have an inverse on paper but must be refused; the diagonal of 1e-6 has
    // determinant 1e-18.
    const std::pair<Values, Values> cases[] = {{{4}, {0.25}},
                                               {{2, 1, 1, 1}, {1, -1, -1, 2}},
                                               {{0, 1, 2, 0}, {0, 0.5, 1, 0}},
                                               {{0x1p-52}, {}},
                                               {{1e-6, 0, 0, 0, 1e-6, 0, 0, 0, 1e-6}, {}}};
    double scratch[9];
    for (const auto& [matrix, wanted] : cases) {
        const int n = std::sqrt(matrix.size());
        Values got(matrix.size(), 7);
        // Columns first on both sides transposes twice.
        EXPECT_EQ(ownsMatrixInverse_64f(matrix.data(), 8, 8 * n, scratch, got.data(), 8, 8 * n, n),
                  wanted.empty() ? yrkStsSingularMatrix : yrkStsOk);
        EXPECT_EQ(got, wanted.empty() ? Values(matrix.size(), 7) : wanted);
    }
    double x = 1;
    EXPECT_EQ(ownsMatrixInverse_64f(&x, 0, 0, nullptr, &x, 0, 0, 0), yrkStsNullPointer);
    EXPECT_EQ(ownsMatrixInverse_64f(&x, 0, 0, scratch, &x, 0, 0, 0), yrkStsBadLength);
    EXPECT_EQ(ownsMatrixInverse_64f(&x, 8, 12, scratch, &x, 8, 8, 1), yrkStsBadStride);
    EXPECT_EQ(ownsMatrixInverse_64f(&x, 8, 8, scratch, &x, 8, 0, 1), yrkStsBadStride);
}

TEST(Matrices, EigenvaluesAreFoundOrTheSearchEnds)
{
    // turn is a rotation by 90 degrees with eigenvalues i and -i; the third entries of re and im
    // must stay 0. full is the companion matrix of (x - 1)(x - 2)(x - 3).
    Values re(3), im(3), turn{0, -1, 1, 0}, full{6, -11, 6, 1, 0, 0, 0, 1, 0};
    EXPECT_EQ(ownsMatrixEigenvalues_64f(turn.data(), 2, re.data(), im.data()), yrkStsOk);
    EXPECT_EQ(re, Values(3));
    EXPECT_EQ(im, (Values{-1, 1, 0}));
    EXPECT_EQ(ownsMatrixEigenvalues_64f(full.data(), 3, re.data(), im.data()), yrkStsOk);
    std::sort(re.begin(), re.end());
    for (int i = 0; i < 3; ++i) EXPECT_NEAR(re[i], i + 1, 1e-12);
    EXPECT_EQ(im, Values(3));
    // The first is a cyclic permutation: being orthogonal, it comes out of an unshifted QR step
    // unchanged but for signs, so the search needs a limit. NaN never converges either.
    for (Values endless : {Values{0, 0, 1, 1, 0, 0, 0, 1, 0}, Values(9, NAN)})
        EXPECT_EQ(ownsMatrixEigenvalues_64f(endless.data(), 3, re.data(), im.data()), yrkStsSingularMatrix);
}

} // namespace
