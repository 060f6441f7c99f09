// Magnitudes, powers, arctangents, phases, and the way back.
#include "functions.h"

namespace {

// The cast makes the sum 64 bits wide, though each product fits an int: {-32768, -32768} gives
// 2^30 + 2^30 = 2^31, one more than an int holds.
int64_t sumOfSquares(Yrk16sc z) { return int64_t(z.re) * z.re + z.im * z.im; }

template <class C>
std::vector<C> samples()
{
    return mixed(complexWithin<C>(30000), complexEdges<C>());
}

// --- Magnitudes and powers -------------------------------------------------------------------------------------------

template <class D, class C>
void expectBothForms(auto split, auto joined, const std::type_identity_t<std::function<D(C)>>& reference)
{
    expectExactly<D>(joined, samples<C>(), toNearest, reference);
    expectSplitLikeJoined<D>(split, joined, samples<C>());
}

TEST(Magnitude, IsTheRootOfThePowerWhichIsNotRescaled)
{
    const auto power = [](auto z) { return z.re * z.re + z.im * z.im; };
    // The root of the sum as the element's own type rounded it. Parts of 1e30f have squares beyond
    // float, so the magnitude expected is infinity, not 1.4e30.
    const auto magnitude = [=](auto z) { return std::sqrt(power(z)); };
    expectBothForms<float, Yrk32fc>(yrksPowerSpectr_32f, yrksPowerSpectr_32fc, power);
    expectBothForms<double, Yrk64fc>(yrksPowerSpectr_64f, yrksPowerSpectr_64fc, power);
    expectBothForms<float, Yrk16sc>(yrksPowerSpectr_16s32f, yrksPowerSpectr_16sc32f, sumOfSquares);
    expectBothForms<float, Yrk32fc>(yrksMagnitude_32f, yrksMagnitude_32fc, magnitude);
    expectBothForms<double, Yrk64fc>(yrksMagnitude_64f, yrksMagnitude_64fc, magnitude);
    expectBothForms<float, Yrk16sc>(yrksMagnitude_16s32f, yrksMagnitude_16sc32f,
                                    [](Yrk16sc z) { return std::sqrt(float(sumOfSquares(z))); });
    expectElementwise<double>(
        yrksMagSquared_32fc64f,
        [=](Yrk32fc z) {
            // Widened before squaring: a float's 24 bits squared need 48, which a double's 53
            // hold, so only the sum rounds, and 1e30f squared does not overflow.
            return power(Yrk64fc{z.re, z.im});
        },
        samples<Yrk32fc>());
}

TEST(Magnitude, OfIntegersRoundsToEvenAndTheirPowerTruncates)
{
    const auto z = complexEdges<Yrk16sc>() + complexAllOver<Yrk16sc>(5000) + complexWithin<Yrk16sc>(32767, 5000);
    const auto wide = complexEdges<Yrk32sc>() + complexAllOver<Yrk32sc>(500);
    // Squares of 32-bit parts go up to 2^62 and two of them to 2^63, one past int64_t, so the sum
    // is taken in double and rounds to its 53 bits.
    const auto power = [](Yrk32sc z) { return double(z.re) * z.re + double(z.im) * z.im; };
    for (int sf : factors(-33, 65)) {
        SCOPED_TRACE(sf);
        for (unsigned rounding : {toNearest, sf % 2 ? up : down}) {
            expectExactly<int16_t>(with(yrksMagnitude_16sc_Sfs, sf), z, rounding,
                                   [=](Yrk16sc z) { return scaledRoot<int16_t>(sumOfSquares(z), sf); });
            expectExactly<int32_t>(with(yrksMagnitude_32sc_Sfs, sf), wide, rounding, [=](Yrk32sc z) {
                return saturated<int32_t>(std::rint(scaledBy(std::sqrt(power(z)), sf)));
            });
        }
        expectExactly<int16_t>(with(yrksPowerSpectr_16sc_Sfs, sf), z, toNearest,
                               [=](Yrk16sc z) { return saturated<int16_t>(scaledBy(sumOfSquares(z), sf)); });
        expectExactly<int32_t>(with(yrksMagSquared_32sc32s_Sfs, sf), wide, toNearest,
                               [=](Yrk32sc z) { return saturated<int32_t>(scaledBy(power(z), sf)); });
    }
    expectSplitLikeJoined<int16_t>(with(yrksMagnitude_16s_Sfs, 1), with(yrksMagnitude_16sc_Sfs, 1), z);
    expectSplitLikeJoined<int16_t>(with(yrksPowerSpectr_16s_Sfs, 9), with(yrksPowerSpectr_16sc_Sfs, 9), z);
    expectSameAnywhere<int32_t>(with(yrksMagnitude_32sc_Sfs, 1), wide);
    expectSameAnywhere<int32_t>(with(yrksMagSquared_32sc32s_Sfs, 20), wide);
}

// --- Angles ----------------------------------------------------------------------------------------------------------

template <class T>
void expectArctangents(auto arctan, auto arctanInPlace)
{
    // Below 2^-1042 a double's arctangent counts as 0. For float the cut touches only zeros, as
    // the least denormal float is 2^-149.
    const auto exact = [](T x) { return std::abs(x) < 0x1p-1042 ? 0 : std::atan(Real(x)); };
    expectWithin<T>(2, arctan, allOver<T>() + between<T>(-3, 3), exact);
    // The sign survives for infinities and quiet NaNs but not for zero: -0.0 gives 0. A quiet NaN
    // loses its payload, and a signalling one is expected to give pi / 2 with its own sign.
    expectCases<T, T>(arctan, {{0, 0},
                               {-0.0, 0},
                               {-inf<T>, T(-pi / 2)},
                               {withPayload<T>, NAN},
                               {-withPayload<T>, -NAN},
                               {signallingNaN<T>, T(pi / 2)},
                               {-signallingNaN<T>, T(-pi / 2)}});
    expectCases<T, T>(arctan, {{1, T(pi / 4)}}, {toNearest});
    expectSameAnywhere<T>(arctan, mixed(between<T>(-3, 3), edges<T>()), arctanInPlace);
}

TEST(Arctan, IsWithinTwoUnits)
{
    expectArctangents<float>(yrksArctan_32f, yrksArctan_32f_I);
    expectArctangents<double>(yrksArctan_64f, yrksArctan_64f_I);
    expectCases<double, double>(yrksArctan_64f, {{-0x1p-1043, 0}, {-0x1p-1042, -0x1p-1042}}, {toNearest});
}

// The test for zeros comes first because atan2 heeds their signs: atan2(0, -0.0) is pi and
// atan2(-0.0, -0.0) is -pi, where the phase wanted is 0. Other elements keep atan2's answer, so
// {5, -0.0} gives -0.0.
constexpr auto phaseOf = [](auto z) { return z.re == 0 && z.im == 0 ? 0 : std::atan2(Real(z.im), Real(z.re)); };

template <class C>
void expectPhases(auto split, auto joined)
{
    using T = PartOf<C>;
    expectWithin<T>(2, joined, complexWithin<C>(10) + complexAllOver<C>() + complexOfEverySize<C>(), phaseOf);
    // In single precision a NaN part hands on its payload without its sign; in double the result
    // is plain NAN. Halving and quartering half only changes the exponent, so those expected
    // values round no further.
    const T half = pi, tiny = std::numeric_limits<T>::denorm_min(), nan = sizeof(T) == 4 ? withPayload<T> : NAN;
    expectCases<T, C>(joined, {{{0, 0}, 0},
                               {{-0.0, 0}, 0},
                               {{-0.0, -0.0}, 0},
                               {{-0.0, 3}, half / 2},
                               {{0, -inf<T>}, -half / 2},
                               {{5, 0}, 0},
                               {{5, -0.0}, -0.0},
                               {{-5, inf<T>}, half / 2},
                               {{inf<T>, -5}, 0},
                               {{-inf<T>, -5}, -half},
                               {{inf<T>, -inf<T>}, -half / 4},
                               {{-inf<T>, inf<T>}, T(3 * pi / 4)},
                               {{-withPayload<T>, NAN}, nan},
                               {{0, -withPayload<T>}, nan},
                               {{inf<T>, withPayload<T>}, nan}});
    expectCases<T, C>(joined,
                      {{{-5, 0}, half}, {{-5, -0.0}, -half}, {{tiny, tiny}, half / 4}, {{tiny, 1e30f}, half / 2}},
                      {toNearest});
    expectSplitLikeJoined<T>(split, joined, samples<C>());
}

TEST(Phase, IsWithinTwoUnitsAtEverySize)
{
    expectPhases<Yrk32fc>(yrksPhase_32f, yrksPhase_32fc);
    expectPhases<Yrk64fc>(yrksPhase_64f, yrksPhase_64fc);
    expectWithin<float>(2, yrksPhase_16sc32f, samples<Yrk16sc>() + complexAllOver<Yrk16sc>(), phaseOf);
    expectSplitLikeJoined<float>(yrksPhase_16s32f, yrksPhase_16sc32f, samples<Yrk16sc>());
}

TEST(Phase, ClearsFlagsWhoeverSetThem)
{
    const auto after = []<class C, class T>(unsigned before, YrkStatus phase(const C*, T*, int)) {
        const C z = {2, 1};
        T y;
        return flagsAfter(before, [&] { phase(&z, &y, 1); }) & ~inexact;
    };
    EXPECT_EQ(after(underflow, yrksPhase_16sc32f), underflow);
    // The same underflow that stayed when it was the only flag goes once invalid and denormal are
    // set beside it. Of the three only denormal is left.
    EXPECT_EQ(after(invalid | underflow | denormal, yrksPhase_16sc32f), denormal);
    EXPECT_EQ(after(underflow | denormal, yrksPhase_32fc), denormal);
    EXPECT_EQ(after(invalid, yrksPhase_64fc), invalid);
    EXPECT_EQ(after(invalid | denormal | overflow, yrksPhase_64fc), overflow);
    EXPECT_EQ(after(
                  denormal | underflow,
                  +[](const Yrk32sc* z, int32_t* y, int len) { return yrksPhase_32sc_Sfs(z, y, len, 0); }),
              0u);
}

template <class C>
void expectIntegerPhases(auto phase, int finestInFloats)
{
    using T = PartOf<C>;
    // The three points added tell the straight line of factor 0 from the true angle. {2, 1} has
    // 0.52 by the line and 0.46 by atan2, {1, 15} has 1.47 and 1.504, {-10, 7} has 2.49 and 2.53,
    // so toNearest gives 1, 1, 2 against 0, 2, 3.
    const auto z = complexEdges<C>() + complexAllOver<C>(1000) + std::vector<C>{{2, 1}, {1, 15}, {-10, 7}};
    for (int sf : factors(-66, 4)) {
        SCOPED_TRACE(sf);
        for (unsigned rounding : {toNearest, towardZero}) {
            expectEach<T>(with(phase, sf), z, rounding, [=](C z, T y) {
                // Phases reach pi at most, and at factor 3 that is 0.39, which becomes 0 in both
                // modes tried. At factor 2 it is 0.79 and still rounds to 1.
                Real angle = sf > 2 ? 0 : scaledBy(phaseOf(z), sf);
                if (sf == 0) {
                    // The angle grows linearly with |im| / (|re| + |im|) from 0 to pi / 2, is
                    // mirrored to pi - share for a negative re, and takes its sign from im.
                    // Elements with re = 0 are set apart as 2 or 0, which also covers the origin,
                    // where share is 0 / 0.
                    const Real share = pi / 2 * std::abs(Real(z.im)) / (std::abs(Real(z.re)) + std::abs(Real(z.im)));
                    angle = std::copysign(z.re == 0 ? 2 * (z.im != 0) : z.re > 0 ? share : pi - share, z.im);
                }
                const bool fine = sf < finestInFloats;
                // The 2 for re = 0 must come out exactly even toward zero, where pi / 2 = 1.57
                // would be cut to 1, so its margin is 0. Elsewhere the margin is relative, and
                // narrower for 32-bit results at factors below finestInFloats.
                const Real error =
                    sf == 0 && z.re == 0 ? 0 : std::abs(angle) * (fine && sizeof(T) == 4 ? 0x1p-50 : 0x1p-21);
                // Below finestInFloats halves go away from zero whatever the mode; from there on
                // the caller's rounding counts. Both ends of the margin are rounded, so an angle
                // close to a half may go either way.
                const auto end = [&](Real x) { return saturated<T>(fine ? std::round(x) : roundedAs(rounding, x)); };
                return y >= end(angle - error) && y <= end(angle + error);
            });
        }
    }
}

TEST(Phase, OfIntegersIsScaledOrAtFactor0AStraightLine)
{
    expectIntegerPhases<Yrk16sc>(yrksPhase_16sc_Sfs, -28);
    expectIntegerPhases<Yrk32sc>(yrksPhase_32sc_Sfs, -20);
    for (int sf : {-29, -13, 0, 3}) {
        expectSplitLikeJoined<int16_t>(with(yrksPhase_16s_Sfs, sf), with(yrksPhase_16sc_Sfs, sf), samples<Yrk16sc>());
        expectSameAnywhere<int32_t>(with(yrksPhase_32sc_Sfs, sf), samples<Yrk32sc>());
    }
}

// --- Both ------------------------------------------------------------------------------------------------------------

template <class C>
void expectTwoCalls(auto toPolar, auto magnitude, auto phase, bool phasesAlone = true)
{
    using T = PartOf<C>;
    const std::vector<C> z = complexWithin<C>(1000, 37);
    const std::vector<T> none(37), magnitudes = resultsOf<T>(magnitude, z), phases = resultsOf<T>(phase, z);
    const auto expect = [&](bool withMagn, bool withPhase, int len, YrkStatus status, auto& expectedMagn,
                            auto& expectedPhase) {
        std::vector<T> m(37), p(37);
        EXPECT_EQ(toPolar(z.data(), withMagn ? m.data() : nullptr, withPhase ? p.data() : nullptr, len), status);
        EXPECT_EQ(m, expectedMagn);
        EXPECT_EQ(p, expectedPhase);
    };
    expect(true, true, 37, yrkStsOk, magnitudes, phases);
    // The magnitudes are written although the null phase pointer is reported, so a call that
    // returns an error can still have stored half its results.
    expect(true, false, 37, yrkStsNullPointer, magnitudes, none);
    expect(false, true, 37, yrkStsNullPointer, none, phasesAlone ? phases : none);
    // The phase pointer is null here too, yet the status speaks of the length: it is checked
    // first.
    expect(true, false, 0, yrkStsBadLength, none, none);
}

TEST(CartToPolar, IsMagnitudeAndThenPhase)
{
    const auto split = [](auto toPolar) {
        return [=]<class C, class T>(const C* z, T* magn, T* phase, int len) {
            // onParts is told 37 elements even when len is 0, and the length it passes on is
            // ignored; the len under test goes straight to toPolar, which gets to judge it.
            return onParts<C>([=](const T* re, const T* im, T* dst, int) { return toPolar(re, im, dst, phase, len); })(
                z, magn, 37);
        };
    };
    expectTwoCalls<Yrk32fc>(yrksCartToPolar_32fc, yrksMagnitude_32fc, yrksPhase_32fc);
    expectTwoCalls<Yrk64fc>(yrksCartToPolar_64fc, yrksMagnitude_64fc, yrksPhase_64fc);
    expectTwoCalls<Yrk32fc>(split(yrksCartToPolar_32f), yrksMagnitude_32fc, yrksPhase_32fc);
    expectTwoCalls<Yrk64fc>(split(yrksCartToPolar_64f), yrksMagnitude_64fc, yrksPhase_64fc);
    // Phases at -13 fit 16 bits, as pi * 2^13 is 25736; at -14 they would not. The final false
    // says that this form writes no phases when the magnitude pointer is null.
    expectTwoCalls<Yrk16sc>(with(yrksCartToPolar_16sc_Sfs, -2, -13), with(yrksMagnitude_16sc_Sfs, -2),
                            with(yrksPhase_16sc_Sfs, -13), false);
}

// --- The way back ----------------------------------------------------------------------------------------------------

// Step by step, with the constants by their bits.
template <class C>
C fromPolar(PartOf<C> m, PartOf<C> p)
{
    using T = PartOf<C>;
    const auto numbers = [](std::vector<uint32_t> single, std::vector<uint64_t> wide) {
        std::vector<T> values(sizeof(T) == 4 ? single.size() : wide.size());
        std::memcpy(values.data(), sizeof(T) == 4 ? (void*)single.data() : wide.data(), values.size() * sizeof(T));
        return values;
    };
    static const T inverse = numbers({0x3EA2F983}, {0x3FD45F306DC9C883})[0];
    static const auto partsOfPi =
        numbers({0x40490000, 0x3A7DA000, 0x34222000, 0x2CB40000, 0x284234C4},
                {0x4009220000000000, 0xBEE2AEEF48000000, 0xBD3CF72CEC000000, 0xBB6CCEBD04000000});
    static const auto terms = numbers({0x36307FA3, 0xB94FD5B1, 0x3C08880A, 0xBE2AAAAA},
                                      {0x3DE546B224E379BC, 0xBE5AE1A119FE1562, 0x3EC71DD6BFFCE700, 0xBF2A019FF79C1C14,
                                       0x3F81111110EA21C3, 0xBFC5555555552107});
    // Takes n multiples of pi off p, part by part. Each subtraction rounds, so the parts must be
    // taken in this order to get the same bits. For the cosine n ends in a half.
    const auto reduced = [&](T n) {
        T r = p;
        for (T part : partsOfPi) r -= n * part;
        return r;
    };
    const auto sine = [&](T r) {
        T q = 0;
        for (T term : terms) q = q * (r * r) + term;
        return r + r * r * r * q;
    };
    // n is the nearest multiple of pi and t the one toward zero. For p = 3 they are 1 and 0: the
    // cosine comes from the sine of |3 - pi / 2| = 1.429, which is 0.98999, the sine from that of
    // 3 - pi = -0.1416, which is -0.1411, and the odd n turns both signs. lrint goes by the
    // rounding in force, so n is the nearest only under toNearest.
    const int n = std::lrint(p * inverse), t = int(p * inverse);
    const T sign = n % 2 ? -1 : 1;
    return {sign * sine(std::abs(reduced(t + (p < 0 ? -0.5 : 0.5)))) * m, sign * sine(reduced(n)) * m};
}

template <class C>
void expectCartesian(auto split, auto joined, Real error)
{
    using T = PartOf<C>;
    const auto m = between<T>(-100, 100, 999, 3),
               p = between<T>(-2000, 2000, 500) + between<T>(-7, 7, 497) + std::vector<T>{0, T(pi)};
    expectElementwise<C>(joined, fromPolar<C>, m, p);
    std::vector<T> other(1000);
    expectElementwise<T>([&](auto* m, auto* p, T* re, int len) { return split(m, p, re, other.data(), len); },
                         [](T m, T p) { return fromPolar<C>(m, p).re; }, m, p);
    expectElementwise<T>([&](auto* m, auto* p, T* im, int len) { return split(m, p, other.data(), im, len); },
                         [](T m, T p) { return fromPolar<C>(m, p).im; }, m, p);

    const std::vector<T> ones(p.size(), 1);
    const auto onUnitCircle = [&](const T* phases, C* dst, int len) { return joined(ones.data(), phases, dst, len); };
    for (unsigned rounding : roundings) {
        // With magnitudes of 1 the results are plain cosines and sines. They are held to std::cos
        // and std::sin by absolute error, with four times the margin outside toNearest.
        expectEach<C>(onUnitCircle, p, rounding, [=](Real p, C z) {
            return std::max(std::abs(z.re - std::cos(p)), std::abs(z.im - std::sin(p))) <=
                   (rounding == toNearest ? error : 4 * error);
        });
    }
    EXPECT_TRUE(same(resultsOf<C>(onUnitCircle, std::vector<T>{NAN})[0], C{NAN, NAN}));
    C z;
    EXPECT_EQ(flagsAfter(denormal | underflow | overflow, [&] { joined(m.data(), p.data(), &z, 1); }), overflow);
}

TEST(PolarToCart, TakesItsStepsBitForBit)
{
    expectCartesian<Yrk32fc>(yrksPolarToCart_32f, yrksPolarToCart_32fc, 1.4e-7);
    expectCartesian<Yrk64fc>(yrksPolarToCart_64f, yrksPolarToCart_64fc, 2.5e-13);
}

template <class C, class Working>
void expectFixedPoint(auto toCart)
{
    using T = PartOf<C>;
    constexpr int most = std::numeric_limits<T>::digits;
    // pi is added as a fixed-point phase with most - 2 fractional bits, the most that leave room
    // for the 3 before its point: for 16 bits that is 25735.
    const auto [m, q] = cross(edges<T>(), edges<T>() + std::vector<T>{T(std::ldexp(pi, most - 2))});
    const auto at = [=](int point) {
        return [=](const T* m, const T* q, C* dst, int len) { return toCart(m, q, point, dst, len); };
    };
    for (int point : {0, 7, most - 2, most}) {
        const auto reference = [=](T m, T q) {
            const Working z = fromPolar<Working>(m, std::ldexp(q, -point));
            return C{saturated<T>(std::rint(z.re)), saturated<T>(std::rint(z.im))};
        };
        expectElementwise<C>(at(point), reference, m, q);
    }

    // 1000 (cos 3, sin 3) is (-989.99, 141.12).
    const T magn = 1000, phase = 3;
    C z;
    for (int point : {-1, most + 1}) EXPECT_EQ(at(point)(&magn, &phase, &z, 1), yrkStsBadLength);
    EXPECT_EQ(at(-1)(&magn, nullptr, &z, 1), yrkStsNullPointer);
    // The last step to integers goes by the caller's rounding: toward zero gives -989, where
    // toNearest would give -990.
    const Under under(towardZero);
    at(0)(&magn, &phase, &z, 1);
    EXPECT_TRUE(same(z, C{-989, 141})) << show(z);
}

TEST(PolarToCart, OfIntegersRoundsAndSaturates)
{
    expectFixedPoint<Yrk16sc, Yrk32fc>(yrksPolarToCart_16sc);
    expectFixedPoint<Yrk32sc, Yrk64fc>(yrksPolarToCart_32sc);
    const auto [m, q] = cross(edges<int16_t>(), edges<int16_t>());
    for (auto [magnSf, phaseSf] : {std::pair(0, 0), {1, 13}, {-3, INT32_MIN}, {INT32_MIN, INT32_MAX}, {40, 2}}) {
        // Factors beyond 31 either way count as 31, so {40, 2} scales the magnitudes by 2^-31 and
        // gives zeros. Clamping first also keeps -a from overflowing for INT32_MIN.
        const auto reference = [a = std::clamp(magnSf, -31, 31), b = std::clamp(phaseSf, -31, 31)](int16_t m,
                                                                                                   int16_t q) {
            const double length = std::ldexp(m, -a), p = std::ldexp(q, -b);
            return Yrk16sc{saturated<int16_t>(std::round(length * std::cos(p))),
                           saturated<int16_t>(std::round(length * std::sin(p)))};
        };
        expectElementwise<Yrk16sc>(with(yrksPolarToCart_16sc_Sfs, magnSf, phaseSf), reference, m, q);
    }
}

} // namespace
