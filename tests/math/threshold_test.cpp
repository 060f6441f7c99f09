// Thresholds.
#include <complex>

#include "functions.h"

namespace {

// A threshold and its twin in place.
template <class T, class... Settings>
struct Forms {
    YrkStatus (*apart)(const T*, T*, int, Settings...);
    YrkStatus (*overwriting)(T*, int, Settings...);

    void expect(const std::function<T(T)>& reference, Settings... settings) const
    {
        std::vector<T> x;
        // {3, 4} and {-4, 3} have a magnitude of exactly 5, so a level of 5 shows what happens to
        // an element equal to it.
        if constexpr (Complex<T>)
            x = mixed(complexWithin<T>(8, 500), complexEdges<T>()) + std::vector<T>{{3, 4}, {-4, 3}};
        else x = edges<T>();
        expectElementwise<T>(with(apart, settings...), reference, x);
        expectElementwise<T>(inPlace{with(overwriting, settings...)}, reference, x);
    }

    // The same as another operation gives.
    void expectLike(const Operation<T, T>& other, Settings... settings) const
    {
        // Each element goes through the other operation alone, so a result may depend neither on
        // its neighbours nor on its place in the vector.
        expect([&](T x) { return resultsOf<T>(other, std::vector{x})[0]; }, settings...);
    }

    void expectRefused(YrkStatus error, Settings... settings) const
    {
        T x = {}, y = {};
        std::memset(&y, 1, sizeof y);
        EXPECT_EQ(apart(&y, &x, 1, settings...), error);
        EXPECT_EQ(overwriting(&x, 1, settings...), error);
        // The settings are as bad here as above, but the pointer is checked before them; the next
        // line shows the same for the length.
        EXPECT_EQ(apart(nullptr, &x, 0, settings...), yrkStsNullPointer);
        EXPECT_EQ(overwriting(&x, 0, settings...), yrkStsBadLength);
        EXPECT_TRUE(same(x, T{}));
    }
};
template <class T, class... Settings>
Forms(YrkStatus (*)(const T*, T*, int, Settings...), YrkStatus (*)(T*, int, Settings...)) -> Forms<T, Settings...>;

// --- Real numbers ----------------------------------------------------------------------------------------------------

template <class T>
void expectLimits(Forms<T, T> lt, Forms<T, T> gt, Forms<T, T> ltAbs, Forms<T, T> gtAbs)
{
    for (T level : {T(-2), T(-0.0), T(0), T(2), std::numeric_limits<T>::max()}) {
        // NaN, for which x > level is false, becomes the level. So does an x equal to it, which
        // tells for -0.0 at level 0: the zero returned is the level's.
        lt.expect([=](T x) { return x > level ? x : level; }, level);
        gt.expect([=](T x) { return x < level ? x : level; }, level);
        // -0.0 is not below 0 and goes on. Only the negative levels are left out, which the forms
        // by absolute value refuse.
        if (level < 0) continue;
        // double has room for the absolute value of INT32_MIN, int has not. The level takes the
        // sign bit of x, so -NAN at level 0 gives -0.0.
        ltAbs.expect([=](T x) { return std::abs(double(x)) > level ? x : T(std::copysign(level, x)); }, level);
        gtAbs.expect(
            [=](T x) {
                // Level 0 gives a positive 0 for each element, whatever sign x or the level has.
                // Otherwise NaN becomes the positive level, as it is neither smaller than the
                // level nor below 0.
                return level == 0 ? T(0) : std::abs(double(x)) < level ? x : x < 0 ? T(-level) : level;
            },
            level);
    }
    ltAbs.expectRefused(yrkStsNegativeLevel, -1);
    gtAbs.expectRefused(yrkStsNegativeLevel, -1);
}

TEST(Threshold, LimitsElementsOrTheirAbsoluteValues)
{
    expectLimits<int16_t>(
        {yrksThreshold_LT_16s, yrksThreshold_LT_16s_I}, {yrksThreshold_GT_16s, yrksThreshold_GT_16s_I},
        {yrksThreshold_LTAbs_16s, yrksThreshold_LTAbs_16s_I}, {yrksThreshold_GTAbs_16s, yrksThreshold_GTAbs_16s_I});
    expectLimits<int32_t>(
        {yrksThreshold_LT_32s, yrksThreshold_LT_32s_I}, {yrksThreshold_GT_32s, yrksThreshold_GT_32s_I},
        {yrksThreshold_LTAbs_32s, yrksThreshold_LTAbs_32s_I}, {yrksThreshold_GTAbs_32s, yrksThreshold_GTAbs_32s_I});
    expectLimits<float>({yrksThreshold_LT_32f, yrksThreshold_LT_32f_I}, {yrksThreshold_GT_32f, yrksThreshold_GT_32f_I},
                        {yrksThreshold_LTAbs_32f, yrksThreshold_LTAbs_32f_I},
                        {yrksThreshold_GTAbs_32f, yrksThreshold_GTAbs_32f_I});
    expectLimits<double>({yrksThreshold_LT_64f, yrksThreshold_LT_64f_I}, {yrksThreshold_GT_64f, yrksThreshold_GT_64f_I},
                         {yrksThreshold_LTAbs_64f, yrksThreshold_LTAbs_64f_I},
                         {yrksThreshold_GTAbs_64f, yrksThreshold_GTAbs_64f_I});
    expectCases<float, float>(with(yrksThreshold_LT_32f, withPayload<float>),
                              {{1, withPayload<float>}, {NAN, withPayload<float>}});
    expectCases<float, float>(with(yrksThreshold_LTAbs_32f, 0.0f), {{-NAN, -0.0f}});
}

template <class T, class Level>
void expectRelations(Forms<T, Level, YrkCmpOp> generic, auto lt, auto gt)
{
    generic.expectLike(with(lt, Level(2)), 2, yrkCmpLess);
    generic.expectLike(with(gt, Level(2)), 2, yrkCmpGreater);
    // The level of -1 is also wrong for complex elements, and yet the relation is what is
    // reported: it is checked first.
    generic.expectRefused(yrkStsOutOfRange, -1, 1);
    if (Complex<T>) generic.expectRefused(yrkStsNegativeLevel, -1, yrkCmpGreater);
}

TEST(Threshold, GoesByItsRelation)
{
    expectRelations(Forms{yrksThreshold_16s, yrksThreshold_16s_I}, yrksThreshold_LT_16s, yrksThreshold_GT_16s);
    expectRelations(Forms{yrksThreshold_32f, yrksThreshold_32f_I}, yrksThreshold_LT_32f, yrksThreshold_GT_32f);
    expectRelations(Forms{yrksThreshold_64f, yrksThreshold_64f_I}, yrksThreshold_LT_64f, yrksThreshold_GT_64f);
    expectRelations(Forms{yrksThreshold_16sc, yrksThreshold_16sc_I}, yrksThreshold_LT_16sc, yrksThreshold_GT_16sc);
    expectRelations(Forms{yrksThreshold_32fc, yrksThreshold_32fc_I}, yrksThreshold_LT_32fc, yrksThreshold_GT_32fc);
    expectRelations(Forms{yrksThreshold_64fc, yrksThreshold_64fc_I}, yrksThreshold_LT_64fc, yrksThreshold_GT_64fc);
}

template <class T>
void expectValues(Forms<T, T, T> lt, Forms<T, T, T> gt)
{
    // NaN is not >= 1 and is replaced, but on the next line it is not > 1 and stays. 1 itself is
    // kept by both.
    lt.expect([](T x) { return x >= 1 ? x : T(9); }, 1, 9);
    gt.expect([](T x) { return x > 1 ? T(-9) : x; }, 1, -9);
}

template <class T>
void expectBothSides(Forms<T, T, T, T, T> both)
{
    // Equal levels are allowed. Each element is judged once, by what it was: one below low becomes
    // 100 and stays so, though 100 is above the upper level of 1. NaN counts as below low.
    for (T low : {-1, 1})
        both.expect([=](T x) { return !(x >= low) ? T(100) : x > 1 ? T(-100) : x; }, low, 100, 1, -100);
    both.expectRefused(yrkStsBadLevels, 11, 1, 10, 1);
}

TEST(Threshold, ReplacesElementsByValues)
{
    expectValues<int16_t>({yrksThreshold_LTVal_16s, yrksThreshold_LTVal_16s_I},
                          {yrksThreshold_GTVal_16s, yrksThreshold_GTVal_16s_I});
    expectValues<float>({yrksThreshold_LTVal_32f, yrksThreshold_LTVal_32f_I},
                        {yrksThreshold_GTVal_32f, yrksThreshold_GTVal_32f_I});
    expectValues<double>({yrksThreshold_LTVal_64f, yrksThreshold_LTVal_64f_I},
                         {yrksThreshold_GTVal_64f, yrksThreshold_GTVal_64f_I});
    expectBothSides<int16_t>({yrksThreshold_LTValGTVal_16s, yrksThreshold_LTValGTVal_16s_I});
    expectBothSides<int32_t>({yrksThreshold_LTValGTVal_32s, yrksThreshold_LTValGTVal_32s_I});
    expectBothSides<float>({yrksThreshold_LTValGTVal_32f, yrksThreshold_LTValGTVal_32f_I});
    expectBothSides<double>({yrksThreshold_LTValGTVal_64f, yrksThreshold_LTValGTVal_64f_I});
}

// --- Complex numbers -------------------------------------------------------------------------------------------------

template <class C>
auto power(C z)
{
    // In int the squares of {-32768, -32768} would add up to 2^31 and overflow. Floating-point
    // squares keep their type, so here they may become infinite or vanish.
    if constexpr (std::is_same_v<C, Yrk16sc>) return int64_t(z.re) * z.re + z.im * z.im;
    else return z.re * z.re + z.im * z.im;
}

template <class C>
void expectComplexValues(Forms<C, PartOf<C>, C> lt, Forms<C, PartOf<C>, C> gt)
{
    const C value = {7, -9};
    for (PartOf<C> level : {PartOf<C>(0), PartOf<C>(5), std::numeric_limits<PartOf<C>>::max()}) {
        // The square of the greatest floating-point level is infinite: lt then replaces every
        // element whose power is finite, and gt only those whose power is NaN.
        lt.expect([=](C z) { return power(z) < level * level ? value : z; }, level, value);
        gt.expect([=](C z) { return power(z) <= level * level ? z : value; }, level, value);
    }
    lt.expectRefused(yrkStsNegativeLevel, -1, value);
    gt.expectRefused(yrkStsNegativeLevel, -1, value);
}

TEST(ComplexThreshold, ReplacesElementsByTheirSquaredMagnitude)
{
    expectComplexValues<Yrk16sc>({yrksThreshold_LTVal_16sc, yrksThreshold_LTVal_16sc_I},
                                 {yrksThreshold_GTVal_16sc, yrksThreshold_GTVal_16sc_I});
    expectComplexValues<Yrk32fc>({yrksThreshold_LTVal_32fc, yrksThreshold_LTVal_32fc_I},
                                 {yrksThreshold_GTVal_32fc, yrksThreshold_GTVal_32fc_I});
    expectComplexValues<Yrk64fc>({yrksThreshold_LTVal_64fc, yrksThreshold_LTVal_64fc_I},
                                 {yrksThreshold_GTVal_64fc, yrksThreshold_GTVal_64fc_I});
}

TEST(ComplexThreshold, RoundsIntegersAwayFromTheSideThatIsCutOff)
{
    for (int16_t level : {0, 5, 7, 1000, 32767}) {
        const auto scaled = [=](Yrk16sc z, double addend) {
            const double factor = std::sqrt(double(level * level) / power(z));
            // The addend decides which way the cut to int16_t goes. Just below 1, it rounds
            // magnitudes up: {1, -1} at level 10 is 7.07 and becomes {8, -8}, while {3, 4} doubles
            // exactly to {6, 8}. The tiny one lets them be cut down, but lifts a whole number
            // computed a little low: {-32768, -32768} at level 7 is 4.95 and becomes {-4, -4}.
            const auto part = [=](int c) { return int16_t(std::copysign(std::abs(c) * factor + addend, c)); };
            return power(z) == 0 ? Yrk16sc{level, 0} : Yrk16sc{part(z.re), part(z.im)};
        };
        Forms{yrksThreshold_LT_16sc, yrksThreshold_LT_16sc_I}.expect(
            [=](Yrk16sc z) { return power(z) < level * level ? scaled(z, 0.9999999999582077) : z; }, level);
        Forms{yrksThreshold_GT_16sc, yrksThreshold_GT_16sc_I}.expect(
            [=](Yrk16sc z) { return power(z) > level * level ? scaled(z, 1.25e-11) : z; }, level);
    }
    expectCases<Yrk16sc, Yrk16sc>(with(yrksThreshold_LT_16sc, 10), {{{3, 4}, {6, 8}}, {{1, -1}, {8, -8}}});
    expectCases<Yrk16sc, Yrk16sc>(with(yrksThreshold_GT_16sc, 7), {{{100, 0}, {7, 0}}, {{-32768, -32768}, {-4, -4}}});
}

template <class C>
std::vector<C> ofEverySize()
{
    std::vector<C> z = complexWithin<C>(4, 3000) + complexAllOver<C>(3000) + taken(complexOfEverySize<C>(), 0, 5000);
    // Zeros have no direction, and the references divide by the magnitude.
    std::erase_if(z, [](C x) { return x.re == 0 && x.im == 0; });
    return z;
}

template <class T>
std::vector<T> levelsOfEverySize()
{
    using Range = std::numeric_limits<T>;
    // In order: a denormal level, a normal one whose square is denormal, one with a normal square,
    // 2, one with a square still finite, and one whose square overflows.
    return {Range::min() / 64,
            std::sqrt(Range::min()) / 100,
            std::sqrt(Range::min()) * 100,
            2,
            std::sqrt(Range::max()) / 100,
            Range::max() / 2};
}

template <class C>
bool isNear(C y, std::complex<Real> exact)
{
    // Both parts are measured in units of the whole magnitude, so a part that is small beside the
    // other may be off by more of its own units.
    return ulps(y.re, exact.real(), std::abs(exact)) <= 4 && ulps(y.im, exact.imag(), std::abs(exact)) <= 4;
}

// exact(element, level) in the other roundings, and with denormal numbers taken for 0: squares that overflow or vanish
// look different there.
template <class C>
void expectNearUnderAnyControl(Forms<C, PartOf<C>> forms, auto exact)
{
    using Range = std::numeric_limits<PartOf<C>>;
    constexpr Real least = Range::min();
    std::vector<C> elements = ofEverySize<C>();
    // Under noDenormals a part below the least normal number would count as 0 and change the exact
    // answer, so such elements are left out here, and such levels in the loop.
    std::erase_if(elements, [=](C z) { return std::min(std::abs(z.re), std::abs(z.im)) < least; });
    for (unsigned control : {down, up, towardZero, noDenormals}) {
        for (PartOf<C> level : levelsOfEverySize<PartOf<C>>()) {
            if (level < least) continue;
            SCOPED_TRACE(level);
            expectEach<C>(with(forms.apart, level), elements, control, [=](C z, C y) {
                const std::complex<Real> expected = exact(std::complex<Real>(z.re, z.im), level);
                const Real error = std::abs(std::complex<Real>(y.re, y.im) - expected);
                return error <= 8 * Range::epsilon() * std::abs(expected) + 2 * least;
            });
        }
    }
}

template <class C>
void expectScaled(Forms<C, PartOf<C>> lt, Forms<C, PartOf<C>> gt)
{
    using T = PartOf<C>;
    using Range = std::numeric_limits<T>;
    // A sum of squares below min / epsilon, 2^-103 for float, may contain a denormal square that
    // has lost bits and still matters. From there up, a denormal square is less than one epsilon
    // of the sum.
    const auto sound = [](T square) { return square >= Range::min() / Range::epsilon() && square < Range::max(); };
    for (T level : levelsOfEverySize<T>()) {
        SCOPED_TRACE(level);
        for (bool less : {true, false}) {
            expectEach<C>(with((less ? lt : gt).apart, level), ofEverySize<C>(), toNearest, [=](C z, C y) {
                const std::complex<Real> x(z.re, z.im);
                if (less ? std::abs(x) >= level : std::abs(x) <= level) return same(y, z);
                const T ratio = level * level / power(z), factor = std::sqrt(ratio);
                // Where the squares are sound the result must match the plain formula bit for bit;
                // elsewhere it need only be near the exact value. For lt the square of the level
                // need only be normal.
                const bool plainLevel = less ? std::isnormal(level * level) : sound(level * level);
                const bool plain = plainLevel && sound(power(z)) && std::isnormal(ratio);
                return plain ? same(y, C{z.re * factor, z.im * factor}) : isNear(y, x * (level / std::abs(x)));
            });
        }
    }
    using Exact = std::complex<Real>;
    expectNearUnderAnyControl(lt, [](Exact x, Real level) { return x * std::max<Real>(1, level / std::abs(x)); });
    expectNearUnderAnyControl(gt, [](Exact x, Real level) { return x * std::min<Real>(1, level / std::abs(x)); });
    {
        // The smaller part has a denormal square, which counts all the same.
        const T level = 2 * std::sqrt(Range::min());
        // In units of Range::min() the squares are 3.24 and 0.9, and the level's is 4. Without the
        // smaller one z would pass as shorter than the level and stay as it is; with it the sum is
        // 4.14 and z is scaled down to the level.
        C z = {T(0.9) * level, T(0.475) * level};
        {
            const Under control(noDenormals);
            EXPECT_EQ(gt.overwriting(&z, 1, level), yrkStsOk);
        }
        EXPECT_NEAR(std::hypot(z.re / level, z.im / level), 1, 1e-6);
    }
    lt.expectLike(with(lt.apart, T(5)), 5);
    gt.expectLike(with(gt.apart, T(5)), 5);
    // A level of -0.0 counts as 0, not as negative, and changes nothing. At level 0 gt turns the
    // elements into positive zeros.
    lt.expect([](C z) { return z; }, -0.0);
    gt.expect([](C) { return C{0, 0}; }, 0);
    lt.expectRefused(yrkStsNegativeLevel, -1);
    for (T level : levelsOfEverySize<T>()) {
        // A zero has no direction and becomes the level on the real axis. A NaN in one part
        // spreads to both under lt, while gt leaves such an element as it is.
        expectCases<C, C>(with(lt.apart, level),
                          {{{-0.0, -0.0}, {level, -0.0}}, {{NAN, 1}, {NAN, NAN}}, {{INFINITY, 1}, {INFINITY, 1}}});
        expectCases<C, C>(with(gt.apart, level),
                          {{{0, -0.0}, {0, -0.0}}, {{NAN, 9}, {NAN, 9}}, {{-INFINITY, 1}, {-level, 0}}});
    }
}

TEST(ComplexThreshold, ScalesElementsOfEverySizeToLevelsOfEverySize)
{
    expectScaled<Yrk32fc>({yrksThreshold_LT_32fc, yrksThreshold_LT_32fc_I},
                          {yrksThreshold_GT_32fc, yrksThreshold_GT_32fc_I});
    expectScaled<Yrk64fc>({yrksThreshold_LT_64fc, yrksThreshold_LT_64fc_I},
                          {yrksThreshold_GT_64fc, yrksThreshold_GT_64fc_I});
}

// --- Inverses --------------------------------------------------------------------------------------------------------

template <class T>
void expectRealInverses(Forms<T, T> inverse)
{
    // NaN fails the comparison and so gives the inverse of the level, with the sign of the NaN.
    for (T level : levelsOfEverySize<T>())
        inverse.expect([=](T x) { return 1 / std::copysign(std::abs(x) > level ? std::abs(x) : level, x); }, level);
    const auto warns = [](auto operation) {
        return warnsOf([](T x) { return x == 0; }, yrkWrnInverseOfZero, operation);
    };
    const auto x = mixed(allOver<T>(200), edges<T>());
    expectElementwise<T>(
        warns(with(inverse.apart, T(0))), [](T x) { return 1 / x; }, x);
    expectElementwise<T>(
        inPlace{warns(with(inverse.overwriting, T(-0.0)))}, [](T x) { return 1 / x; }, x);
    inverse.expectRefused(yrkStsNegativeLevel, -1);

    T few[] = {0, 3, std::numeric_limits<T>::denorm_min()};
    const unsigned flags = flagsAfter(
        underflow, [&] { inverse.overwriting(few, 3, 0); }, 0);
    // 1 / 0 and the overflow of 1 / denorm_min must leave no flags behind, only the underflow set
    // before. float must not show inexact either; in double it is masked out.
    EXPECT_EQ(sizeof(T) == 4 ? flags : flags & ~inexact, underflow);
}

TEST(InverseThreshold, GivesEveryRealElementItsOwnReciprocal)
{
    expectRealInverses<float>({yrksThreshold_LTInv_32f, yrksThreshold_LTInv_32f_I});
    expectRealInverses<double>({yrksThreshold_LTInv_64f, yrksThreshold_LTInv_64f_I});
}

template <class C>
void expectComplexInverses(Forms<C, PartOf<C>> inverse)
{
    using T = PartOf<C>;
    const auto exact = [](std::complex<Real> x, Real level) {
        // Equals 1 / x from the level up, and below it has the magnitude 1 / level in the
        // direction of 1 / x: {0, 1} at level 2 gives {0, -0.5}.
        return std::conj(x) / (std::abs(x) * std::max(std::abs(x), level));
    };
    for (T level : levelsOfEverySize<T>() + std::vector<T>{0}) {
        SCOPED_TRACE(level);
        expectEach<C>(with(inverse.apart, level), ofEverySize<C>(), toNearest, [=](C z, C y) {
            return isNear(y, exact({z.re, z.im}, level));
        });
    }
    expectNearUnderAnyControl(inverse, exact);
    inverse.expectLike(with(inverse.apart, T(2)), 2);
    // The operation's own answers for single elements serve as the reference here: this checks the
    // warning and the independence from neighbours, not the values.
    const auto alone = [&](C z) { return resultsOf<C>(with(inverse.apart, T(0)), std::vector{z})[0]; };
    expectElementwise<C>(
        warnsOf([](C z) { return z.re == 0 && z.im == 0; }, yrkWrnInverseOfZero, with(inverse.apart, T(0))), alone,
        complexEdges<C>());
    expectCases<C, C>(with(inverse.apart, T(0)), {{{0, 0}, {INFINITY, 0}}, {{-0.0, -0.0}, {-INFINITY, 0}}});
    // The two precisions differ on {-0.0, 0}: float gives -0.5, keeping the sign of the real part,
    // and double gives 0.5.
    expectCases<C, C>(with(inverse.apart, T(2)),
                      {{{0, -0.0}, {0.5, 0}},
                       {{-0.0, 0}, {sizeof(T) == 4 ? -0.5 : 0.5, 0}},
                       {{4, 0}, {0.25, 0}},
                       {{0, 1}, {0, -0.5}},
                       {{INFINITY, 0}, {0, 0}}},
                      {toNearest});
    expectExactly<C>(with(inverse.apart, T(2)), std::vector<C>{{NAN, 1}, {0, NAN}}, toNearest, [](C) {
        return C{NAN, NAN};
    });
    inverse.expectRefused(yrkStsNegativeLevel, -1);
}

TEST(InverseThreshold, InvertsComplexElementsOfEverySize)
{
    expectComplexInverses<Yrk32fc>({yrksThreshold_LTInv_32fc, yrksThreshold_LTInv_32fc_I});
    expectComplexInverses<Yrk64fc>({yrksThreshold_LTInv_64fc, yrksThreshold_LTInv_64fc_I});
}

} // namespace
