// Kaiser's window against the power series of I0.
#include "windowed.h"

namespace {

double bessel(double x)
{
    double sum = 1;
    for (double k = 1, term = 1; term > 1e-18 * sum; ++k) sum += term *= x * x / (4 * k * k);
    return sum;
}

double weight(int n, int len, double alpha)
{
    return bessel(alpha * std::sqrt(double(n) * (len - 1 - n))) / bessel(alpha * (len - 1) / 2);
}

// Relative to the weight. An argument in single precision is off by its last bits, and e^x by x times as much.
template <class T>
double tolerance(double beta)
{
    return std::is_same_v<PartOf<T>, double> ? 1.4e-5 + 6e-8 * beta : 1.2e-6 + 2.5e-7 * beta;
}

template <class T>
void expectWeights(const Window<T>& window, int len, double alpha)
{
    const auto x = noise<PartOf<T>>(len * partsOf<T>);
    for (const auto& y : {window.apart(x), window.over(x)}) {
        for (int i = 0; i < len * partsOf<T>; ++i) {
            const double truth = x[i] * weight(i / partsOf<T>, len, std::abs(alpha));
            const double allowed = std::abs(truth) * tolerance<T>(std::abs(alpha) * (len - 1) / 2);
            ASSERT_NEAR(y[i], truth, allowed + 0.5 * isInteger<T>) << i << " of " << len << ", " << alpha;
        }
    }
    const auto flat = window.apart(Parts<T>(x.size(), 30000));
    ASSERT_TRUE(std::equal(flat.begin(), flat.end(), flat.rbegin())) << len;
}

// with(alpha) is the window, for an alpha that Q15 holds.
template <class T>
void expectKaiser(auto with, double mostBeta)
{
    for (int len : lengths) {
        for (double beta : {2.0, -8.6, 37.0, 87.0, 90.0, 290.0}) {
            const double alpha = std::round(32768 * 2 * beta / std::max(len - 1, 1)) / 32768;
            if (beta < mostBeta) expectWeights<T>(with(alpha), len, alpha);
        }
        const auto x = noise<PartOf<T>>(len * partsOf<T>);
        ASSERT_TRUE(identical(with(0).apart(x), x));
    }
    expectWeights<T>(with(0x1p-13), 100'001, 0x1p-13); // n (len - 1 - n) passes 2^31

    const int longest = int(2 * mostBeta) + 1;
    expectWeights<T>(with(1), longest, 1);
    std::vector<T> x(longest + 1);
    EXPECT_EQ(with(-1).inPlace(x.data(), longest + 1), yrkStsKaiserOverflow);
    with(60000).expectChecks(1);
}

template <class T>
void expectKaiser(YrkStatus (*outOfPlace)(const T*, T*, int, float), YrkStatus (*inPlace)(T*, int, float), double most)
{
    expectKaiser<T>([=](double alpha) { return Window(outOfPlace, inPlace, float(alpha)); }, most);
}
template <class T>
void expectKaiser(YrkStatus (*outOfPlace)(const T*, T*, int, int), YrkStatus (*inPlace)(T*, int, int))
{
    expectKaiser<T>([=](double alpha) { return Window(outOfPlace, inPlace, int(alpha * 32768)); }, 308);
}

TEST(Kaiser, FollowsTheBesselFunction)
{
    expectKaiser(yrksWinKaiser_16s, yrksWinKaiser_16s_I, 308);
    expectKaiser(yrksWinKaiser_16sc, yrksWinKaiser_16sc_I, 308);
    expectKaiser(yrksWinKaiser_32f, yrksWinKaiser_32f_I, 38);
    expectKaiser(yrksWinKaiser_32fc, yrksWinKaiser_32fc_I, 38);
    expectKaiser(yrksWinKaiser_64f, yrksWinKaiser_64f_I, 308);
    expectKaiser(yrksWinKaiser_64fc, yrksWinKaiser_64fc_I, 308);
    expectKaiser(yrksWinKaiserQ15_16s, yrksWinKaiserQ15_16s_I);
    expectKaiser(yrksWinKaiserQ15_16sc, yrksWinKaiserQ15_16sc_I);
}

// The fits are too coarse to show a slip in the exponential or in a late digit. These weights are the fits' own,
// evaluated with 50 digits.
TEST(Kaiser, FollowsItsFitsToDoublePrecision)
{
    const struct {
        float alpha;
        int n;
        double weight;
    } cases[] = {{0.375, 9, 0.98409251064400057},  {0.4375, 5, 0.601831457653794}, {0.4375, 8, 0.92556059008447622},
                 {0.875, 2, 0.039437715847030549}, {3, 4, 0.0027743327607568355},  {30, 7, 1.0210881175863374e-6}};
    for (const auto& c : cases) {
        const auto w = Window(yrksWinKaiser_64f, yrksWinKaiser_64f_I, c.alpha).apart(std::vector<double>(21, 1));
        EXPECT_NEAR(w[c.n] / c.weight, 1, 1e-15 + 3e-15 * c.alpha) << c.alpha << " " << c.n;
    }
}

// Single precision follows the rounding mode, the innermost pair rounds half away from zero, and a copy keeps its
// value. Weights that are not a number tell the first two from the third.
TEST(Kaiser, LeavesTheInnermostElementsToOtherRules)
{
    const auto roundedUp = [](const auto& y) { return std::count(y.begin(), y.end(), 1); };
    const Window real(yrksWinKaiser_16s, yrksWinKaiser_16s_I, 6.f);
    const Window complex(yrksWinKaiser_16sc, yrksWinKaiser_16sc_I, 6.f);
    const auto middleIsCopied = [](const auto& y) { return !std::isnan(y[y.size() / 2]); };
    const Window realNaN(yrksWinKaiser_32f, yrksWinKaiser_32f_I, NAN);
    const Window complexNaN(yrksWinKaiser_32fc, yrksWinKaiser_32fc_I, NAN);
    const Under mode(down);
    for (int len = 8; len < 24; len += 2) {
        // Weights of the innermost pair lie between a half and 1.
        const std::vector<int16_t> ones(len, 1), complexOnes(2 * len, 1);
        EXPECT_EQ(roundedUp(real.over(ones)), len % 8 == 2 ? 2 : 0) << len;
        EXPECT_EQ(roundedUp(complex.apart(complexOnes)), len % 4 == 2 ? 4 : 0) << len;
        EXPECT_EQ(roundedUp(complex.over(complexOnes)), 0) << len;
    }
    for (int len = 1; len < 24; len += 2) {
        const std::vector<float> ones(len, 1), complexOnes(2 * len, 1);
        EXPECT_EQ(middleIsCopied(realNaN.apart(ones)), len % 8 < 4) << len;
        EXPECT_TRUE(middleIsCopied(complexNaN.apart(complexOnes))) << len;
        EXPECT_EQ(middleIsCopied(complexNaN.over(complexOnes)), len == 3 || len % 4 == 1) << len;
    }
}

} // namespace
