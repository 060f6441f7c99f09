// The windows of Bartlett, Hamming, Hann and Blackman: bit for bit against models of their sums and recurrences, and
// against their formulas for what those may drift.
#include "windowed.h"

namespace {

template <class T>
using Weight = std::conditional_t<std::is_same_v<PartOf<T>, double>, double, float>;

// Every remainder, around the points where recurrences start anew, and the longest that never does.
const std::vector<int> windowLengths = [] {
    // A restart at element r needs r plus a stride within the half. So {4, 176} first restarts at
    // len = 360, inside the range 351 to 363, and {2, 56} at len = 116, inside 111 to 123.
    std::vector<int> all{1000, 1023, 4099, 65536};
    for (int len = 4; len <= 45; ++len) all.push_back(len);
    for (int half : {56, 88, 120, 176}) {
        for (int len = 2 * half - 1; len <= 2 * half + 11; ++len) all.push_back(len);
    }
    return all;
}();

// model(len) gives an f(n, x): what becomes of a part x of element n, or of its mirror.
template <class T>
void expectModel(const Window<T>& window, auto model)
{
    for (int len : windowLengths) {
        const auto x = noise<PartOf<T>>(len * partsOf<T>);
        const auto f = model(len);
        auto expected = x;
        for (int i = 0; i < len * partsOf<T>; ++i) {
            // Both halves share the weight of n, counted from the nearer end. The middle of an odd
            // length has n = len / 2 and must come out as a copy.
            const int n = std::min(i / partsOf<T>, len - 1 - i / partsOf<T>);
            if (n < len / 2) expected[i] = f(n, x[i]);
        }
        ASSERT_TRUE(identical(window.apart(x), expected));
        ASSERT_TRUE(identical(window.over(x), expected));
    }
}

template <class T>
void expectFormula(const Window<T>& window, int len, double tolerance, auto formula)
{
    const PartOf<T> full = isInteger<T> ? 32767 : 1;
    const auto truth = [&](std::size_t i) { return full * formula(double(i / partsOf<T>) / (len - 1)); };
    EXPECT_LE(largestError(window.apart(Parts<T>(len * partsOf<T>, full)), truth), tolerance) << len;
}

template <class T>
void expectEndsOfThreeCleared(const Window<T>& window)
{
    // The negative input tells a cleared end, which is +0, from a product with a zero weight,
    // which is -0 in floating point.
    Parts<T> x(3 * partsOf<T>, -5), expected(x.size());
    std::fill_n(expected.begin() + partsOf<T>, partsOf<T>, -5);
    EXPECT_TRUE(identical(window.apart(x), expected));
    EXPECT_TRUE(identical(window.over(x), expected));
}

constexpr int longWindow = 300'007;

// Rounding depends on the order of the additions, so the model takes each weight from the one
// lanes before it. With endsBySingleSteps the weights past len / 8 * 4 grow one step at a time:
// for len = 23 and 4 lanes, 9 and 10 follow from their neighbours, while 8 still comes from 4.
template <class T>
void expectBartlett(const Window<T>& window, int lanes, bool endsBySingleSteps)
{
    expectModel(window, [=](int len) {
        const Weight<T> s = 2.0 / (len - 1);
        std::vector<Weight<T>> w(len / 2);
        for (int n = 0; n < len / 2; ++n) {
            if (endsBySingleSteps && n > len / 8 * 4) w[n] = w[n - 1] + s;
            else w[n] = n < lanes ? n * s : w[n - lanes] + lanes * s;
        }
        return [=](int n, auto x) { return inCurrentMode<PartOf<T>>(x * w[n]); };
    });
    expectFormula(window, longWindow, isInteger<T> ? 0.51 : 2e-7, [](double t) { return 1 - std::abs(2 * t - 1); });
    expectEndsOfThreeCleared(window);
    window.expectChecks(3);
}

TEST(Window, Bartlett)
{
    expectBartlett(Window(yrksWinBartlett_16s, yrksWinBartlett_16s_I), 4, true);
    expectBartlett(Window(yrksWinBartlett_16sc, yrksWinBartlett_16sc_I), 2, false);
    expectBartlett(Window(yrksWinBartlett_32f, yrksWinBartlett_32f_I), 4, true);
    expectBartlett(Window(yrksWinBartlett_32fc, yrksWinBartlett_32fc_I), 2, true);
    expectBartlett(Window(yrksWinBartlett_64f, yrksWinBartlett_64f_I), 2, false);
    expectBartlett(Window(yrksWinBartlett_64fc, yrksWinBartlett_64fc_I), 1, false);
}

// stride is the distance between the terms that a recurrence combines, and restart the spacing of
// the elements where it is seeded anew. The default leaves only the seeding at 0.
struct Pace {
    int stride, restart = INT32_MAX;
};

// A cos(n d) for the first half of a window.
template <class T>
auto terms(int len, double a, Pace pace)
{
    using Term = std::conditional_t<isInteger<T>, float, double>;
    const int m = pace.stride;
    const double d = 2 * pi / (len - 1);
    // For the identity cos(n d) = 2 cos(m d) cos((n - m) d) - cos((n - 2m) d), which lets m
    // sequences run side by side.
    const Term factor = 2 * std::cos(2 * m * pi / (len - 1));
    // Seeds are written 2 * m at a time even where less of the half is left; the spare room takes
    // the excess.
    std::vector<Term> c(len / 2 + 2 * m);
    for (int n = 0; n < len / 2;) {
        if (n == 0 || (n % pace.restart == 0 && n + m <= len / 2)) {
            // With a stride of 4, a later restart takes its cosines at n - 1 and n and drops the
            // first, which is why one seed more than 2 * m is made. Starting at n would change the
            // last bits of the seeds.
            const int early = n > 0 && m == 4;
            std::vector<double> seeds{a * std::cos((n - early) * d), a * std::cos((n - early + 1) * d)};
            for (int j = 2; j < 2 * m + 1; ++j) seeds.push_back(2 * std::cos(d) * seeds[j - 1] - seeds[j - 2]);
            for (int j = 0; j < 2 * m; ++j) c[n++] = Term(seeds[j + early]);
        } else {
            c[n] = factor * c[n - m] - c[n - 2 * m];
            ++n;
        }
    }
    return c;
}

// The 16-bit forms keep their pace at any length, and the others start anew in long windows.
template <class T>
constexpr double longTolerance = isInteger<T>             ? 2
                                 : sizeof(PartOf<T>) == 4 ? 2e-7
                                                          : 1e-9;

template <class T>
void expectRaisedCosine(const Window<T>& window, double a, double b, Pace pace)
{
    expectModel(window, [=](int len) {
        return [=, c = terms<T>(len, a, pace)](int n, auto x) {
            // Floating-point forms subtract in double and round the weight before the product.
            // Integer forms subtract in single precision, except past the last whole stride: len =
            // 45 with a stride of 4 has a half of 22, so 20 and 21 are done in double.
            if constexpr (!isInteger<T>) return x * PartOf<T>(b - c[n]);
            else if (n >= len / 2 / pace.stride * pace.stride) return inCurrentMode<int16_t>(x * (b - c[n]));
            else return inCurrentMode<int16_t>(x * (float(b) - c[n]));
        };
    });
    expectFormula(window, longWindow, longTolerance<T>, [=](double t) { return b - a * std::cos(2 * pi * t); });
    // The weights of three elements are b - a, 1 and b - a. Hann in double multiplies its ends by
    // zero instead of clearing them, so a negative input gives -0 and only the formula fits.
    if (a == b && !std::is_same_v<PartOf<T>, double>) expectEndsOfThreeCleared(window);
    else expectFormula(window, 3, isInteger<T> ? 0.5 : 1e-8, [=](double t) { return t == 0.5 ? 1 : b - a; });
    window.expectChecks(3);
}

TEST(Window, Hamming)
{
    expectRaisedCosine(Window(yrksWinHamming_16s, yrksWinHamming_16s_I), 0.46, 0.54, {4, 176});
    // A complex element has two parts, so stride and restart are half those of the real form.
    expectRaisedCosine(Window(yrksWinHamming_16sc, yrksWinHamming_16sc_I), 0.46, 0.54, {2, 88});
    expectRaisedCosine(Window(yrksWinHamming_32f, yrksWinHamming_32f_I), 0.46, 0.54, {2});
    expectRaisedCosine(Window(yrksWinHamming_32fc, yrksWinHamming_32fc_I), 0.46, 0.54, {1});
    expectRaisedCosine(Window(yrksWinHamming_64f, yrksWinHamming_64f_I), 0.46, 0.54, {2});
    expectRaisedCosine(Window(yrksWinHamming_64fc, yrksWinHamming_64fc_I), 0.46, 0.54, {1});
}

TEST(Window, Hann)
{
    expectRaisedCosine(Window(yrksWinHann_16s, yrksWinHann_16s_I), 0.5, 0.5, {4, 176});
    expectRaisedCosine(Window(yrksWinHann_16sc, yrksWinHann_16sc_I), 0.5, 0.5, {2, 88});
    expectRaisedCosine(Window(yrksWinHann_32f, yrksWinHann_32f_I), 0.5, 0.5, {2});
    expectRaisedCosine(Window(yrksWinHann_32fc, yrksWinHann_32fc_I), 0.5, 0.5, {1});
    expectRaisedCosine(Window(yrksWinHann_64f, yrksWinHann_64f_I), 0.5, 0.5, {2});
    expectRaisedCosine(Window(yrksWinHann_64fc, yrksWinHann_64fc_I), 0.5, 0.5, {1});
}

// h is cos(n d) / 2, so the weight equals 0.5 + alpha / 2 - cos(n d) / 2 - alpha / 2 * cos(2 n d);
// an alpha of -0.16 gives the familiar 0.42, 0.5 and 0.08. The brackets fix the order of rounding,
// and regrouping them would break the match bit for bit.
template <class W>
W blackmanWeight(W h, W alpha)
{
    return ((W(0.5) + alpha) - h) + h * h * (-4 * alpha);
}

template <class T>
void expectBlackmanModel(const Window<T>& window, Pace pace, auto alphaOf)
{
    expectModel(window, [=](int len) {
        return [=, alpha = Weight<T>(alphaOf(len)), h = terms<T>(len, 0.5, pace)](int n, auto x) {
            if (isInteger<T> && n >= len / 2 / pace.stride * pace.stride) {
                // Past the last whole stride the weight is in double, and the product is rounded
                // twice: to float, then to an integer.
                return inCurrentMode<PartOf<T>>(float(x * blackmanWeight<double>(h[n], alpha)));
            }
            return inCurrentMode<PartOf<T>>(x * blackmanWeight<Weight<T>>(h[n], alpha));
        };
    });
}

// An alpha of 1 has weights above 1, where integers saturate.
template <class T>
void expectBlackman(const Window<T>& ofOne, const Window<T>& standard, const Window<T>& optimal, Pace pace)
{
    // The weight peaks at h = -1/8 with 1.5 + 0.125 - 0.0625 = 1.5625, so inputs beyond about
    // 20971 can saturate.
    expectBlackmanModel(ofOne, pace, [](int) { return 1.0; });
    expectBlackmanModel(standard, pace, [](int) { return -0.16; });
    // This alpha makes the weight of element 1 zero, like that of element 0. It depends on the
    // length and has no finite value for three elements, where the cosine is 0, so 4 is the
    // shortest length.
    expectBlackmanModel(optimal, pace, [](int len) { return -std::pow(0.5 / std::cos(pi / (len - 1)), 2); });
    expectFormula(standard, longWindow, longTolerance<T>,
                  [](double t) { return 0.42 - 0.5 * std::cos(2 * pi * t) + 0.08 * std::cos(4 * pi * t); });
    for (const auto& window : {ofOne, standard}) {
        expectEndsOfThreeCleared(window);
        window.expectChecks(3);
    }
    // Here a bad length is reported even when the pointer is null.
    optimal.expectChecks(4, yrkStsBadLength);
}

TEST(Window, Blackman)
{
    expectBlackman(Window(yrksWinBlackman_16s, yrksWinBlackman_16s_I, 1.f),
                   Window(yrksWinBlackmanStd_16s, yrksWinBlackmanStd_16s_I),
                   Window(yrksWinBlackmanOpt_16s, yrksWinBlackmanOpt_16s_I), {4, 120});
    expectBlackman(Window(yrksWinBlackman_16sc, yrksWinBlackman_16sc_I, 1.f),
                   Window(yrksWinBlackmanStd_16sc, yrksWinBlackmanStd_16sc_I),
                   Window(yrksWinBlackmanOpt_16sc, yrksWinBlackmanOpt_16sc_I), {2, 56});
    expectBlackman(Window(yrksWinBlackman_32f, yrksWinBlackman_32f_I, 1.f),
                   Window(yrksWinBlackmanStd_32f, yrksWinBlackmanStd_32f_I),
                   Window(yrksWinBlackmanOpt_32f, yrksWinBlackmanOpt_32f_I), {1});
    expectBlackman(Window(yrksWinBlackman_32fc, yrksWinBlackman_32fc_I, 1.f),
                   Window(yrksWinBlackmanStd_32fc, yrksWinBlackmanStd_32fc_I),
                   Window(yrksWinBlackmanOpt_32fc, yrksWinBlackmanOpt_32fc_I), {1});
    expectBlackman(Window(yrksWinBlackman_64f, yrksWinBlackman_64f_I, 1.0),
                   Window(yrksWinBlackmanStd_64f, yrksWinBlackmanStd_64f_I),
                   Window(yrksWinBlackmanOpt_64f, yrksWinBlackmanOpt_64f_I), {2});
    expectBlackman(Window(yrksWinBlackman_64fc, yrksWinBlackman_64fc_I, 1.0),
                   Window(yrksWinBlackmanStd_64fc, yrksWinBlackmanStd_64fc_I),
                   Window(yrksWinBlackmanOpt_64fc, yrksWinBlackmanOpt_64fc_I), {1});

    // This is -5243 / 32768, which a float holds exactly.
    const auto alpha = [](int) { return -0.160003662109375; };
    expectBlackmanModel(Window(yrksWinBlackmanQ15_16s, yrksWinBlackmanQ15_16s_I, -5243), {4, 120}, alpha);
    expectBlackmanModel(Window(yrksWinBlackmanQ15_16sc, yrksWinBlackmanQ15_16sc_I, -5243), {2, 56}, alpha);
}

using Shorts = std::vector<int16_t>;

Shorts scaledBlackman(const Shorts& x, int scaleFactor)
{
    Guarded<int16_t> y(x, nextPlace());
    EXPECT_EQ(yrksWinBlackmanQ15_16s_ISfs(y.data(), int(x.size()), -8192, scaleFactor), yrkStsOk);
    EXPECT_TRUE(y.intact());
    return y.values();
}

TEST(Window, BlackmanScalesEveryElement)
{
    for (int scaleFactor : {-1, 0, 3}) {
        for (int len : windowLengths) {
            const Shorts x = noise<int16_t>(len);
            const auto h = terms<int16_t>(len, 0.5, {4, 16});
            Shorts expected(len);
            for (int i = 0; i < len; ++i) {
                // The middle has weight 1 but is scaled like the rest, not copied. The -0.25 is
                // -8192 in Q15, and a scaleFactor of 3 divides by 8 while -1 doubles.
                const float w = 2 * i + 1 == len ? 1 : blackmanWeight(h[std::min(i, len - 1 - i)], -0.25f);
                expected[i] = inCurrentMode<int16_t>(x[i] * std::ldexp(w, -scaleFactor));
            }
            ASSERT_TRUE(identical(scaledBlackman(x, scaleFactor), expected));
        }
    }
    // Halves follow different rules: -2.5 becomes -3 in three elements, while 2.5 becomes the even
    // 2 in five.
    EXPECT_EQ(scaledBlackman({9, -5, 9}, 1), (Shorts{0, -3, 0}));
    EXPECT_EQ(scaledBlackman({0, 0, 5, 0, 0}, 1), (Shorts{0, 0, 2, 0, 0}));
    EXPECT_EQ(scaledBlackman({9, 9, 9, 9, 9}, INT32_MAX), Shorts(5));
    // 2^128 is already beyond float, yet a zero input or weight must give 0, not the NaN of zero
    // times infinity. INT32_MIN also has no negative in an int.
    for (int scaleFactor : {-128, -2000, INT32_MIN}) {
        EXPECT_EQ(scaledBlackman(Shorts(43), scaleFactor), Shorts(43));
        EXPECT_EQ(scaledBlackman(Shorts(3), scaleFactor), Shorts(3));
        EXPECT_EQ(scaledBlackman({7, 1, -1, 0, 7}, scaleFactor), (Shorts{0, 32767, -32768, 0, 0}));
    }
    int16_t x[2] = {};
    EXPECT_EQ(yrksWinBlackmanQ15_16s_ISfs(nullptr, 2, 0, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksWinBlackmanQ15_16s_ISfs(x, 2, 0, 0), yrkStsBadLength);
}

TEST(Window, KnownValues)
{
    using Doubles = std::vector<double>;
    // Element 2 has weight 0.5, and its 16383.5 goes to the even 16384.
    EXPECT_EQ(Window(yrksWinHann_16s, yrksWinHann_16s_I).over(Shorts(9, 32767)),
              (Shorts{0, 4799, 16384, 27968, 32767, 27968, 16384, 4799, 0}));
    EXPECT_TRUE(identical(Window(yrksWinHann_64f, yrksWinHann_64f_I).over({-5, 2, NAN}), {-0.0, 2, NAN}));
    // For four elements alpha is -1, and both h = 0.5 and h = -0.25 then give a weight of 0.
    EXPECT_EQ(Window(yrksWinBlackmanOpt_64f, yrksWinBlackmanOpt_64f_I).over({1, 1, 1, 1}), Doubles(4));
    // In the first element 0.34 - 0.5 + 0.16 leaves a rounding error, as the ends are not cleared
    // at this length.
    EXPECT_EQ(Window(yrksWinBlackmanStd_64f, yrksWinBlackmanStd_64f_I).over({1, 1, 1, 0, 0}),
              (Doubles{-2.7755575615628914e-17, 0.3399999999999999, 1, 0, 0}));
    // A product that is not a number becomes 32767 whatever the sign of the input. The even length
    // leaves no middle to copy.
    EXPECT_EQ(Window(yrksWinBlackman_16s, yrksWinBlackman_16s_I, NAN).over(Shorts(30, -1)), Shorts(30, 32767));
}

TEST(Window, RoundsInTheCallersMode)
{
    // Weights of n / 16 are exact.
    const Window window(yrksWinBartlett_16s, yrksWinBartlett_16s_I);
    // The inner products are 1.5 and 2.5: to even both give 2, and upward they give 2 and 3.
    EXPECT_EQ(window.over({1, 3, 7, 5, 2}), (Shorts{0, 2, 7, 2, 0}));
    const Under mode(up);
    EXPECT_EQ(window.over({1, 3, 7, 5, 2}), (Shorts{0, 2, 7, 3, 0}));
    Shorts expected(33, 1);
    expected.front() = expected.back() = 0;
    // Weights from 1/16 to 15/16 all round up to 1; only the ends, with weight 0, stay 0.
    EXPECT_EQ(window.over(Shorts(33, 1)), expected);
}

} // namespace
