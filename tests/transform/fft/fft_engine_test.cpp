// Callers count on the same bits whichever way a transform takes. That rests on one order of operations, which is
// written here once more, a number at a time.
#include "fft_records.h"

namespace {

template <class T>
using Complex = std::complex<T>;

// a - ib, or a + ib
template <class T>
Complex<T> minusI(bool inverse, Complex<T> a, Complex<T> b)
{
    // Multiplying by i only swaps the parts and flips a sign, so this costs one rounded sum in
    // each part. The butterflies pass !inverse to get the opposite sign for their mirrored
    // outputs.
    return inverse ? Complex<T>{a.real() - b.imag(), a.imag() + b.real()}
                   : Complex<T>{a.real() + b.imag(), a.imag() - b.real()};
}

// Products are rounded before they are added.
template <class T>
Complex<T> times(bool inverse, Complex<T> a, Complex<T> w)
{
    // The inverse uses the conjugate root. Only the sign of the sine changes, so one table serves
    // both directions.
    const T im = inverse ? -w.imag() : w.imag();
    return {a.real() * w.real() - a.imag() * im, a.imag() * w.real() + a.real() * im};
}

// Takes samples in the bit-reversed order 0, 2, 1, 3 and leaves the bins in natural order. a and b
// are the two-point transform of the even samples, c and d that of the odd ones.
template <class T>
void butterfly4(bool inverse, Complex<T>* u)
{
    const Complex<T> a = u[0] + u[1], b = u[0] - u[1], c = u[2] + u[3], d = u[2] - u[3];
    u[0] = a + c;
    u[1] = minusI(inverse, b, d);
    u[2] = a - c;
    u[3] = minusI(!inverse, b, d);
}

// Joins two four-point butterflies, one over the even samples and one over the odd, by turns of 0,
// 1, 2 and 3 eighths. The samples come in the order 0, 4, 2, 6, 1, 5, 3, 7.
template <class T>
void butterfly8(bool inverse, bool addFirst, Complex<T>* u)
{
    // Each constant lies one unit beside the number nearest to the root of 1/2, the float above it
    // and the double below. Computing it with std::sqrt would change the last bits of results.
    const T c = sizeof(T) == 4 ? T(0x1.6a09e8p-1f) : T(0x1.6a09e667f3bccp-1);
    const auto eighthTurn = [&](bool inverse, Complex<T> a) {
        // c * (re + im) and c * re + c * im can differ in the last bit, and addFirst chooses
        // between them.
        return addFirst ? c * minusI(inverse, a, a) : minusI(inverse, c * a, c * a);
    };
    butterfly4(inverse, u);
    butterfly4(inverse, u + 4);
    // Three eighths of a turn one way are minus one eighth the other way. So u[7] is turned with
    // !inverse, and the last pair below subtracts where the others add.
    const Complex<T> f[] = {u[4], eighthTurn(inverse, u[5]), u[6], eighthTurn(!inverse, u[7])};
    const Complex<T> e[] = {u[0], u[1], u[2], u[3]};
    u[0] = e[0] + f[0], u[4] = e[0] - f[0];
    u[1] = e[1] + f[1], u[5] = e[1] - f[1];
    u[2] = minusI(inverse, e[2], f[2]), u[6] = minusI(!inverse, e[2], f[2]);
    u[3] = e[3] - f[3], u[7] = e[3] + f[3];
}

// The sines of a quarter turn in 2^order steps to a whole one: rounded once up to order 10, beyond by way of doubles.
template <class T>
std::vector<T> sines(int order)
{
    // The table includes both ends, n / 4 + 1 entries: order 4 gives the sines of 0, 22.5, 45,
    // 67.5 and 90 degrees. root needs the last one to read cosines backwards from it.
    const std::size_t n = std::size_t(1) << order;
    std::vector<T> table;
    for (std::size_t i = 0; i <= n / 4; ++i) {
        // Long tables multiply i by this rounded step, which is part of what fixes their bits.
        // Past an eighth of a turn they take the cosine of the complement, so the last entry is
        // cos(0), exactly 1.
        const double step = 2 * M_PI / double(n);
        if (order <= 10) table.push_back(T(sinl(2 * M_PIl * i / n)));
        else table.push_back(T(i <= n / 8 ? sin(double(i) * step) : cos(double(n / 4 - i) * step)));
    }
    return table;
}

// exp(-2 pi i a / length)
template <class T>
Complex<T> root(const std::vector<T>& sines, std::size_t a, std::size_t length)
{
    // Only a quarter turn is stored, so the rest is had by swapping and negating. With a table of
    // order 6, length 16 and a = 5: quarter is 4, step 4 and b 1, so sine is that of 22.5 degrees.
    // 5 / 4 = 1 then selects {-sine, -cosine}, which is 112.5 degrees. a must be below length.
    const std::size_t quarter = length / 4, step = (sines.size() - 1) / quarter, b = a % quarter;
    const T sine = sines[b * step], cosine = sines[(quarter - b) * step];
    const Complex<T> turned[] = {{cosine, -sine}, {-sine, -cosine}, {-cosine, sine}, {sine, cosine}};
    return turned[a / quarter];
}

// The stages are radices, with a bar where the result is scaled.
template <class T>
Numbers computed(const Numbers& x, int order, bool inverse, const char* stages, bool addFirst)
{
    const std::size_t n = x.size();
    const std::vector<T> table = sines<T>(order);
    std::vector<Complex<T>> y(n);
    // j is i with its bits reversed, counted up by carrying from the top bit down: for n = 8 it
    // runs 0, 4, 2, 6, 1, 5, 3, 7. After the last i, bit has become 0, which ends the inner loop.
    for (std::size_t i = 0, j = 0; i < n; ++i) {
        y[j] = Complex<T>(x[i]);
        std::size_t bit = n / 2;
        for (; j & bit; bit /= 2) j -= bit;
        j += bit;
    }
    const T scale = T(1 / std::sqrt(double(n)));
    // span is the length of the transforms finished so far, and each stage joins radix of them
    // into one. The digits in stages must multiply to n for the result to be complete.
    std::size_t span = 1;
    for (const char* stage = stages; *stage; ++stage) {
        // The place of the scaling shows in the bits: 448884|44 rounds the scaled values before
        // its last two stages.
        if (*stage == '|') {
            for (auto& v : y) v *= scale;
            continue;
        }
        const std::size_t radix = *stage - '0';
        for (std::size_t group = 0; group < n; group += radix * span)
            for (std::size_t k = group; k < group + span; ++k) {
                Complex<T> u[8];
                for (std::size_t leg = 0; leg < radix; ++leg) {
                    // The strings give the legs in bit-reversed order, matching the reordered
                    // input. In radix 4, leg 1 holds the transform of samples 2, 6, 10 and so on,
                    // so it turns by twice the offset k - group.
                    const std::size_t power = (radix == 4 ? "\0\2\1\3" : "\0\4\2\6\1\5\3\7")[leg] * (k - group);
                    u[leg] = y[k + leg * span];
                    // Leg 0 needs no turn, and in the first stage the offset is 0 for the other
                    // legs too.
                    if (leg == 0 || span == 1) continue;
                    const Complex<T> w = root(table, power, radix * span);
                    // An eighth of a turn comes last in a short transform.
                    const T size = n == 16 && std::abs(w.real()) == std::abs(w.imag()) ? w.real() : 1;
                    // For such a root the parts of w / size are 1 or -1, so the product is a bare
                    // sum and a single multiplication follows it. Otherwise size is 1 and changes
                    // nothing.
                    u[leg] = size * times(inverse, u[leg], w / size);
                }
                // Adding first is confined to the first stage; later eight-point butterflies
                // multiply before they add.
                if (radix == 4) butterfly4(inverse, u);
                else butterfly8(inverse, addFirst && span == 1, u);
                for (std::size_t leg = 0; leg < radix; ++leg) y[k + leg * span] = u[leg];
            }
        span *= radix;
    }
    return Numbers(y.begin(), y.end());
}

// The record scales by the root of n, as the bar in the stages does. ASSERT_TRUE leaves only this
// function, so the caller has to ask for fatal failures itself.
template <class C, class T, class State>
void expectBits(const Kind<State>& kind, auto interleaved, const Numbers& x, const Numbers& expected, int order)
{
    Record<State> record(kind, order, yrkScaleBySqrtN);
    std::vector<C> src(x.size()), dst(x.size());
    for (std::size_t i = 0; i < x.size(); ++i) src[i] = {T(x[i].real()), T(x[i].imag())};
    interleaved(src.data(), dst.data(), record, record.buffer());
    for (std::size_t i = 0; i < x.size(); ++i)
        ASSERT_TRUE(dst[i].re == expected[i].real() && dst[i].im == expected[i].imag()) << "bin " << i;
}
template <class T, class State>
void expectSplitBits(const Kind<State>& kind, auto split, const Numbers& x, const Numbers& expected, int order)
{
    Record<State> record(kind, order, yrkScaleBySqrtN);
    std::vector<T> re, im;
    for (auto v : x) re.push_back(T(v.real())), im.push_back(T(v.imag()));
    // Source and destination are the same arrays, so the transform in place is held to these bits.
    split(re.data(), im.data(), re.data(), im.data(), record, record.buffer());
    for (std::size_t i = 0; i < x.size(); ++i)
        ASSERT_TRUE(re[i] == expected[i].real() && im[i] == expected[i].imag()) << "bin " << i;
}

TEST(FFT, ComputesEveryBitInOneWay)
{
    // single lists the stages for floats, twice those for doubles. Their product is 2^order:
    // 4888|88 is 4 * 8^5 = 2^17. In the cases up to order 16 the scaling comes last.
    const struct {
        int order;
        const char *single, *twice;
    } cases[] = {
        {4, "44|", "44|"},           {6, "444|", "88|"},
        {7, "448|", "844|"},         {8, "4444|", "488|"},
        {9, "4484|", "888|"},        {10, "4488|", "8844|"},
        {11, "44844|", "4888|"},     {12, "44884|", "8888|"},
        {13, "44888|", "88844|"},    {14, "448844|", "88884|"},
        {15, "448884|", "88888|"},   {16, "448888|", "888844|"},
        {17, "4488844|", "4888|88"}, {19, "448884|44", "88844|88"},
    };
    for (auto [order, single, twice] : cases)
        for (bool inverse : {false, true}) {
            SCOPED_TRACE(std::to_string(order) + (inverse ? " inverse" : " forward"));
            Numbers x = randomNumbers(order);
            // Rounding the input to float lets both precisions start from the same numbers.
            for (auto& v : x) v = std::complex<float>(v);
            const Numbers floats = computed<float>(x, order, inverse, single, false);
            const Numbers doubles = computed<double>(x, order, inverse, twice, true);
            // Below order 17 split doubles multiply before they add, unlike interleaved ones; from
            // 17 on both must give the same bits.
            const Numbers split = order < 17 ? computed<double>(x, order, inverse, twice, false) : doubles;
            expectBits<Yrk32fc, float>(c32fc, inverse ? yrksFFTInv_CToC_32fc : yrksFFTFwd_CToC_32fc, x, floats, order);
            expectBits<Yrk64fc, double>(c64fc, inverse ? yrksFFTInv_CToC_64fc : yrksFFTFwd_CToC_64fc, x, doubles,
                                        order);
            expectSplitBits<float>(c32f, inverse ? yrksFFTInv_CToC_32f : yrksFFTFwd_CToC_32f, x, floats, order);
            expectSplitBits<double>(c64f, inverse ? yrksFFTInv_CToC_64f : yrksFFTFwd_CToC_64f, x, split, order);
            if (HasFatalFailure()) return;
        }
}

// Real transforms go through complex ones of half the length, whose bins are paired with those as far from the end.
template <class T, class C>
void expectPairedBins(const auto& real, const auto& complex, auto fwd, auto inv, auto complexFwd, auto complexInv,
                      int order)
{
    const std::size_t n = std::size_t(1) << order;
    Record reals(real, order, yrkScaleNone);
    Record points(complex, order - 1, yrkScaleNone);
    const std::vector<T> table = sines<T>(order);
    std::vector<T> x, bins(n), y(n);
    for (auto v : randomNumbers(order)) x.push_back(T(v.real()));
    const auto foldEnds = [](std::vector<T>& v) {
        const T a = v[0], b = v[1];
        v[0] = a + b, v[1] = a - b;
    };

    // The n reals are read as n / 2 points, even samples as real parts and odd ones as imaginary
    // parts. Bin 0 then holds the sum of each kind, which foldEnds turns into bins 0 and n / 2 of
    // the reals, stored side by side.
    complexFwd((const C*)x.data(), (C*)bins.data(), points, points.buffer());
    foldEnds(bins);
    // Bin n / 4 is its own partner and only needs to be conjugated.
    bins[n / 2 + 1] = -bins[n / 2 + 1];
    for (std::size_t k = 1; k < n / 4; ++k) {
        const Complex<T> w = root(table, k, n);
        // The halving is folded into the factors: (a + c) / 2 - sin * (a - c) / 2 is computed as c
        // + (1 - sin) / 2 * (a - c). That is the same number, but rounded differently.
        const T cosine = w.real() / 2, sine = T(0.5) + w.imag() / 2;
        T &a = bins[2 * k], &b = bins[2 * k + 1], &c = bins[n - 2 * k], &d = bins[n - 2 * k + 1];
        const T u = cosine * (b + d) + sine * (a - c), v = sine * (b + d) - cosine * (a - c);
        // The tuple on the right holds copies, so the four new values are computed from the old
        // ones before any is overwritten.
        std::tie(a, b, c, d) = std::tuple(c + u, v - d, a - u, v - b);
    }
    fwd(x.data(), y.data(), reals, reals.buffer());
    EXPECT_TRUE(y == bins);

    // This has to run first, because the steps below turn bins into the input of the half-length
    // transform.
    inv(bins.data(), y.data(), reals, reals.buffer());
    foldEnds(bins);
    // Unscaled, the inverse gives n times the samples, but one of half the length only n / 2
    // times. So its bins go in doubled: the middle one by this factor, the pairs below by leaving
    // out the halving.
    bins[n / 2] *= 2, bins[n / 2 + 1] *= -2;
    for (std::size_t k = 1; k < n / 4; ++k) {
        const Complex<T> w = root(table, k, n);
        T &a = bins[2 * k], &b = bins[2 * k + 1], &c = bins[n - 2 * k], &d = bins[n - 2 * k + 1];
        const T u = w.imag() * (a - c) - w.real() * (b + d), v = w.imag() * (b + d) + w.real() * (a - c);
        std::tie(a, b, c, d) = std::tuple((a + c) + u, (b - d) + v, (a + c) - u, v - (b - d));
    }
    complexInv((const C*)bins.data(), (C*)x.data(), points, points.buffer());
    EXPECT_TRUE(y == x);
}

TEST(FFT, PairsTheBinsOfRealsInOneWay)
{
    for (int order = 6; order <= 10; ++order) {
        SCOPED_TRACE(order);
        expectPairedBins<float, Yrk32fc>(r32f, c32fc, yrksFFTFwd_RToPerm_32f, yrksFFTInv_PermToR_32f,
                                         yrksFFTFwd_CToC_32fc, yrksFFTInv_CToC_32fc, order);
        expectPairedBins<double, Yrk64fc>(r64f, c64fc, yrksFFTFwd_RToPerm_64f, yrksFFTInv_PermToR_64f,
                                          yrksFFTFwd_CToC_64fc, yrksFFTInv_CToC_64fc, order);
    }
}

// Sums that are not part of the result may not overflow on the way to it.
TEST(FFT, KeepsLargeNumbersFinite)
{
    const auto expectBins = [](int order, int flag, std::vector<float> x, float first, float middle) {
        SCOPED_TRACE(order);
        Record record(r32f, order, flag);
        ASSERT_EQ(yrksFFTFwd_RToPerm_32f_I(x.data(), record, record.buffer()), yrkStsOk);
        EXPECT_EQ(x[0], first);
        EXPECT_EQ(x[x.size() / 2], middle);
        for (float v : x) EXPECT_TRUE(std::isfinite(v));
    };
    // 3e38 is close to the largest float, about 3.4e38, so doubling a bin on the way would give
    // infinity. The 16 nonzero samples of alternating add up to 1.92e38 in the imaginary part of
    // bin 8, which is finite but can't be doubled either.
    std::vector<float> impulse(8), alternating(32);
    impulse[0] = 3e38f;
    for (int i = 1; i < 32; i += 2) alternating[i] = i % 4 == 1 ? 1.2e37f : -1.2e37f;
    expectBins(3, yrkScaleNone, impulse, 3e38f, 3e38f);
    expectBins(5, yrkScaleNone, alternating, 0, 0);
    // Four samples of 1e38 already add up to more than a float holds, so dividing only after the
    // sums would be too late.
    for (int order : {2, 3, 4}) expectBins(order, yrkScaleFwdByN, std::vector<float>(1 << order, 1e38f), 1e38f, 0);
}

// The longest are only looked at here and there.
template <class C>
void expectTurns(const auto& kind, auto inPlace, int order)
{
    const std::size_t n = std::size_t(1) << order, place = n / 3;
    Record record(kind, order, yrkScaleFwdByN);
    std::vector<C> x(n);
    // An impulse of n, divided by n, gives bins of magnitude 1, so the fixed tolerance below suits
    // each order.
    x[place].re = n;
    ASSERT_EQ(inPlace(x.data(), record, record.buffer()), yrkStsOk);
    for (std::size_t k = 0; k < n; k += 997) {
        // Reducing place * k modulo n in integers is exact and keeps the angle within one turn,
        // where a huge angle would lose its low bits.
        const auto expected = std::polar(1.0, -2 * M_PI * double(place * k % n) / double(n));
        ASSERT_NEAR(x[k].re, expected.real(), 1e-6) << k;
        ASSERT_NEAR(x[k].im, expected.imag(), 1e-6) << k;
    }
}

TEST(FFT, TurnsAnImpulseIntoAWave)
{
    expectTurns<Yrk32fc>(c32fc, yrksFFTFwd_CToC_32fc_I, 23);
    expectTurns<Yrk64fc>(c64fc, yrksFFTFwd_CToC_64fc_I, 25); // whose rows are matrices again
}

TEST(FFT, LeavesABufferAloneThatItDoesntNeed)
{
    alignas(32) Yrk32fc src[64] = {{1, 2}}, dst[64];
    Record record(c32fc, 6, yrkScaleNone);
    // The work area, as long as sizesOf reports it, gets a pattern that must survive. The buffer
    // is still passed to the transform, so any use that changes it would show.
    const std::vector<uint8_t> pattern(sizesOf(c32fc, 6).work, 0x5a);
    std::copy(pattern.begin(), pattern.end(), record.buffer());
    yrksFFTFwd_CToC_32fc(src, dst, record, record.buffer());
    EXPECT_TRUE(std::equal(pattern.begin(), pattern.end(), record.buffer()));
}

} // namespace
