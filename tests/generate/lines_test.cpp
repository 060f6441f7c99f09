// Jaehne's chirp, ramps and slopes.
#include "generated.h"

namespace {

// Compares chirps, ramps and slopes from the library, sample by sample, with vectors computed
// here. The expect templates take a library function, let generated() run it on guarded memory and
// compare what it wrote with a formula or, for slopes, with slopeModel(), which cuts off the parts
// beyond the limits and leaves the rest to sums(). Slopes depend on where the destination lies as
// well as on their parameters, so library and model get the same address. Refused arguments go
// through expectChecks().
template <class T, class... Parameter>
void expectChecks(YrkStatus (*generate)(T*, int, Parameter...))
{
    T x;
    // The other arguments are -1 and the length is 0, so the status shows that the null pointer is
    // looked at first.
    EXPECT_EQ(generate(nullptr, 0, Parameter(-1)...), yrkStsNullPointer);
    // With a valid pointer the length comes next, before a magnitude of -1 is judged.
    EXPECT_EQ(generate(&x, 0, Parameter(-1)...), yrkStsBadLength);
}

template <class T>
void expectJaehne(YrkStatus (*jaehne)(T*, int, T))
{
    // Lengths of 3 and 12 meet both peaks, which an unsigned type of the largest magn has no room for.
    for (T magn : {T(0), T(101), std::numeric_limits<T>::max()}) {
        for (int len : lengths) {
            std::vector<double> v;
            for (int n = 0; n < len; ++n) v.push_back(std::sin(pi / 2 / len * n * n) * magn);
            // An unsigned type can't hold the negative half, so the wave is halved and lifted
            // until its least sample is 0. The halves are rounded before the subtraction: for a
            // length of 8 and a magn of 200, sample 1 is 19.5 and becomes 20, the least is -98,
            // and the result is 118.
            if (std::is_unsigned_v<T>) {
                const double least = std::round(*std::min_element(v.begin(), v.end()) / 2);
                for (double& x : v) x = std::round(x / 2) - least;
            }
            std::vector<T> expected;
            for (double x : v) expected.push_back(halfAway<T>(x));
            ASSERT_TRUE(identical(generated<T>(len, with(jaehne, len, magn)), expected));
        }
    }
    expectChecks(jaehne);
    T x;
    // T(-1) is the largest value of an unsigned type and thus a valid magnitude there.
    EXPECT_EQ(jaehne(&x, 1, T(-1)), std::is_signed_v<T> ? yrkStsNegativeMagnitude : yrkStsOk);
}

TEST(Jaehne, IsAChirp)
{
    expectJaehne(yrksVectorJaehne_8u);
    expectJaehne(yrksVectorJaehne_8s);
    expectJaehne(yrksVectorJaehne_16u);
    expectJaehne(yrksVectorJaehne_16s);
    expectJaehne(yrksVectorJaehne_32u);
    expectJaehne(yrksVectorJaehne_32s);
    expectJaehne(yrksVectorJaehne_32f);
    expectJaehne(yrksVectorJaehne_64f);
    EXPECT_EQ(generated<uint8_t>(8, with(yrksVectorJaehne_8u, 8, 200)),
              (std::vector<uint8_t>{98, 118, 169, 196, 98, 0, 169, 78}));
    // The first sample has to be 0 even here, although the model's product sin(0) * NAN would not
    // be a number.
    EXPECT_EQ(generated<float>(1, with(yrksVectorJaehne_32f, 1, NAN))[0], 0);
}

struct Line {
    double offset, slope;
};

// Through both limits of a type in both directions, along halves, and beyond the limits throughout.
template <class T>
std::vector<Line> lines()
{
    // For uint8_t the rising line from -1.3 * range passes 0 between samples 18 and 19 and 255
    // between 32 and 33. The offset 0.49999997 guards against rounding by adding 0.5 in single
    // precision, where the sum would already become 1.
    const double range = std::is_integral_v<T> ? std::numeric_limits<T>::max() : 1000;
    return {{0.1, 0.1},
            {-7.5, 0.5},
            {2.5, 0},
            {-2.5, 0},
            {0.49999997, 1e-9},
            {-1.3 * range, range / 14.1},
            {1.2 * range, -range / 333},
            {2 * range, 1},
            {-2 * range, -1},
            {3 * range, 0}};
}

template <class T>
void expectRamp(YrkStatus (*ramp)(T*, int, float, float))
{
    auto all = lines<T>();
    // From sample 2 on these slopes exceed the range of a float, so the line becomes infinite and
    // has to end at a limit of an integer type.
    all.insert(all.end(), {{1, -3e38}, {1, 3e38}});
    for (Line line : all) {
        for (int len : lengths) {
            const float offset = line.offset, slope = line.slope;
            std::vector<T> expected;
            // Product and sum are taken in float even where T is double, since the ramp is defined
            // in single precision.
            for (int n = 0; n < len; ++n) expected.push_back(halfAway<T>(offset + slope * float(n)));
            ASSERT_TRUE(identical(generated<T>(len, with(ramp, len, offset, slope)), expected))
                << offset << " " << slope;
        }
    }
    // No particular samples are expected for an offset that is not a number, just success and
    // intact guards.
    generated<T>(40, with(ramp, 40, NAN, 1));
    expectChecks(ramp);
}

TEST(Ramp, IsALineInSinglePrecision)
{
    expectRamp(yrksVectorRamp_8u);
    expectRamp(yrksVectorRamp_8s);
    expectRamp(yrksVectorRamp_16u);
    expectRamp(yrksVectorRamp_16s);
    expectRamp(yrksVectorRamp_32u);
    expectRamp(yrksVectorRamp_32s);
    expectRamp(yrksVectorRamp_32f);
    expectRamp(yrksVectorRamp_64f);
}

TEST(Ramp, CountsBeyondWhatAFloatCan)
{
    // Beyond 2^24 a float can't hold odd numbers, so the positions 2^24 + 1, + 2 and + 3 become
    // 2^24, + 2 and + 4, and the samples there are 0, 2 and 4. A ramp that counted in integers
    // would fail here.
    const int from = 1 << 24, len = from + 100;
    const auto y = generated<uint8_t>(len, with(yrksVectorRamp_8u, len, -from, 1));
    for (int n = from - 9; n < len; ++n) ASSERT_EQ(y[n], std::max(0.f, float(n) - from));
}

// The running sums of count elements, of which the first lies at an address.
template <class T, class W>
std::vector<T> sums(int count, int address, W start, W s)
{
    // The sums run in lanes of 16 bytes, q elements of W in each. For unsigned types of 16 and 32
    // bits the sums are kept lower by half the range, and the bias is added back after rounding;
    // the subtraction itself can cost low bits of start, so it belongs to the model.
    const int q = 16 / sizeof(W);
    const double bias = std::is_unsigned_v<T> && sizeof(T) > 1 ? std::numeric_limits<T>::max() / 2 + 1 : 0;
    const W o = start - W(bias);
    std::vector<W> l(4 * q), v;
    for (int j = 0; j < q; ++j) l[j] = j * s;
    // Single steps lead up to the first address that is a multiple of 16: int16_t at address 2
    // takes seven. An element whose address never gets there, such as a double at 4, takes this
    // path to the end. Doubles use multiples of s here, other types add s repeatedly, which rounds
    // differently.
    for (int k = 1; int(v.size()) < count && (address + v.size() * sizeof(T)) % 16 != 0; ++k) {
        v.push_back(l[0] + o);
        for (int j = 0; j < q; ++j) l[j] = std::is_same_v<T, double> ? (k + j) * s : l[j] + s;
    }
    for (int j = q; j < 4 * q; ++j) l[j] = l[j - q] + q * s;
    // The offset joins the lanes after the single steps, because up to here they hold distances
    // from the start.
    for (W& x : l) x += o;
    while (int(v.size()) + 4 * q <= count) {
        for (W& x : l) v.push_back(x), x += 4 * q * s;
    }
    // What is left of the last batch goes on from lane 0 in steps of s.
    for (; int(v.size()) < count; l[0] += s) v.push_back(l[0]);
    std::vector<T> y;
    for (W x : v) y.push_back(std::is_integral_v<T> ? saturated<T>(std::nearbyint(double(x)) + bias) : T(x));
    return y;
}

template <class T, class W>
std::vector<T> slopeModel(int len, int address, W offset, W s)
{
    if (std::is_floating_point_v<T>) return sums<T>(len, address, offset, s);
    // A level line is rounded half away from zero, unlike the sums, which follow the current
    // rounding mode.
    if (s == 0) return std::vector<T>(len, halfAway<T>(offset));
    T from = std::numeric_limits<T>::min(), to = std::numeric_limits<T>::max();
    if (s < 0) std::swap(from, to);
    // The number of samples up to the one that reaches a level. With offset -10 and slope 2 the
    // level 0 gives 1 + 10 * 0.5 = 6, so six samples are the lower limit and the sums start at -10
    // + 6 * 2 = 2.
    const auto index = [&](W level) { return int(std::clamp<float>(1 + (level - offset) * float(1 / s), 0, len)); };
    // An index of 0 for the far limit means that the line starts beyond it and moves away. Then
    // nothing is cut off at the end and saturation sets the samples. The minimum keeps end - h
    // from being negative.
    const int end = index(to) > 0 ? index(to) : len, h = std::min(index(from), end);
    std::vector<T> y(h, from);
    // The sums start at sample h, so their alignment counts from its address and not from that of
    // the vector.
    for (T x : sums<T>(end - h, address + h * sizeof(T), offset + h * s, s)) y.push_back(x);
    y.resize(len, to);
    return y;
}

template <class T, class W>
void expectSlope(YrkStatus (*slope)(T*, int, W, W))
{
    for (Line line : lines<T>()) {
        for (int len : {1, 5, 16, 39, 1000}) {
            for (int address : {0, 1, 2, 4, 8, 12, 24}) {
                const W offset = line.offset, s = line.slope;
                ASSERT_TRUE(identical(generated<T>(len, with(slope, len, offset, s), {false, address}),
                                      slopeModel<T>(len, address, offset, s)))
                    << offset << " " << s << " at " << address;
            }
        }
    }

    // The longest vector of sums, and one that is computed from its positions.
    const W offset = -3.3, s = std::is_integral_v<T> ? std::numeric_limits<T>::max() / 60000.7 : 0.1;
    EXPECT_TRUE(
        identical(generated<T>(65536, with(slope, 65536, offset, s), {false, 0}), slopeModel<T>(65536, 0, offset, s)));
    std::vector<T> expected;
    for (int n = 0; n < 65537; ++n) expected.push_back(inCurrentMode<T>(offset + double(s) * n));
    // With parameters of 8 bytes the running sums go on past 65536 samples, so the expectation
    // from positions is replaced.
    if (sizeof(W) == 8) expected = slopeModel<T>(65537, 0, offset, s);
    EXPECT_TRUE(identical(generated<T>(65537, with(slope, 65537, offset, s), {false, 0}), expected));

    if constexpr (std::is_integral_v<T>) {
        using Range = std::numeric_limits<T>;
        const auto three = [&](W from, W by) { return generated<T>(3, with(slope, 3, from, by)); };
        EXPECT_EQ(three(100, 1e30), (std::vector<T>{100, Range::max(), Range::max()}));
        EXPECT_EQ(three(100, -INFINITY), (std::vector<T>{100, Range::min(), Range::min()}));
        // Crossings at 0 times infinity, and at 2^31.
        EXPECT_EQ(three(Range::max(), 1e-42), std::vector<T>(3, Range::max()));
        EXPECT_EQ(three(W(Range::max()) - 1, 0x1p-31), std::vector<T>(3, Range::max() - 1));
        // These have to succeed within their guards, whatever they write.
        three(NAN, 0), three(1, NAN);
    }
    expectChecks(slope);
}

TEST(Slope, IsALineOfRunningSums)
{
    expectSlope(yrksVectorSlope_8u);
    expectSlope(yrksVectorSlope_8s);
    expectSlope(yrksVectorSlope_16u);
    expectSlope(yrksVectorSlope_16s);
    expectSlope(yrksVectorSlope_32u);
    expectSlope(yrksVectorSlope_32s);
    expectSlope(yrksVectorSlope_32f);
    expectSlope(yrksVectorSlope_64f);
    // The sums 0.5, 1.5 and 2.5 are rounded half to even.
    EXPECT_EQ(generated<int16_t>(3, with(yrksVectorSlope_16s, 3, 0.5f, 1)), (std::vector<int16_t>{0, 2, 2}));
    EXPECT_EQ(generated<uint8_t>(8, with(yrksVectorSlope_8u, 8, -10, 2)),
              (std::vector<uint8_t>{0, 0, 0, 0, 0, 0, 2, 4}));
}

TEST(Slope, Of32BitsRoundsInTheCallersModeAndRaisesNoFlag)
{
    int32_t x[20];
    uint32_t y[20];
    const Under mode(up);
    // The register holds the rounding mode as well as the sticky exception flags, so it is read
    // after the mode is set. Rounding 0.1 is inexact and would leave a flag if the library did not
    // keep it from showing.
    const unsigned before = _mm_getcsr();
    yrksVectorSlope_32s(x, 20, 0.1, 3);
    yrksVectorSlope_32u(y, 20, 0.1, 3);
    EXPECT_EQ(_mm_getcsr(), before);
    for (int n = 0; n < 20; ++n) EXPECT_TRUE(x[n] == 3 * n + 1 && y[n] == 3u * n + 1) << n;
}

} // namespace
