// Thresholds of complex numbers, decided on their squared magnitudes.
#include "yrks/threshold.h"

#include <cmath>

#include "complex_range.h"
#include "frame/block.h"
#include "integer_root.h"

using namespace yrk;

namespace {

// Which of the squares of 16-bit pairs lie beyond the level's. One less than a square fits a signed lane.
template <YrkCmpOp relation>
Vec<s32> beyond_16sc(Vec<s32> pairs, s32 levelSquared)
{
    // The sum for (-32768, -32768) is 2^31, which a signed lane would read as negative; less one
    // it is 2147483647. The subtraction is unsigned because a sum of 0 has to wrap, to a pattern
    // that reads as -1 and still sorts below the other sums.
    const auto lessOne = (Vec<s32>)((Vec<u32>)sumOfSquares_16s(pairs) - 1);
    // The level's square is lowered by the same one. At level 0 it becomes -1, so nothing is less
    // and whatever is not zero is greater.
    return relation == yrkCmpLess ? lessOne < levelSquared - 1 : lessOne > levelSquared - 1;
}

// --- Scaled to the level --------------------------------------------------------------------------------------------

template <YrkCmpOp relation, class T>
struct ToLevel {
    using V = Vec<T>;
    static constexpr bool less = relation == yrkCmpLess;

    // A level whose square won't do sends elements the careful way, but for those that plainly stay. Next to a small
    // one, an element that has lost a part of its own square may pass for less, but not for greater.
    explicit ToLevel(T level) : level(level), square(level * level), bound(square)
    {
        using Range = std::numeric_limits<T>;
        if (less && square < Range::min()) {
            // A float level of 1e-20 has a denormal square, 1e-40. The bound rises to about 1e-31,
            // where denormal losses no longer matter: elements from there on stay, and smaller
            // ones fail the divisor test of operator() and are left to careful, except zero, whose
            // divisor is 1.
            bound = Range::min() / Range::epsilon();
            square = 0;
        } else if (!(less ? square < Range::max() : isSoundSquare(square))) {
            // The condition is negated so that a NaN level comes here too. Comparisons with a NaN
            // bound fail, so no element stays at once. For a large level under greater, squares up
            // to half the largest number still stay.
            bound = less || square < 1 ? NAN : Range::max() / 2;
            // A NaN square makes the ratios NaN, so the ratio test below fails and careful
            // decides, unless the whole register stays.
            square = NAN;
        }
    }

    Complex<V> operator()(Complex<V> z) const
    {
        const V m = z.re * z.re + z.im * z.im;
        // NaN satisfies neither comparison, so an element with a NaN part does not stay here and
        // is left to careful.
        const auto stays = less ? m >= bound : m <= bound;
        if (every(stays)) return z;
        // Zero has no direction to scale along, so under less it is set apart and becomes (level,
        // 0). Under greater it is never cut off, and the mask is empty.
        const auto zero = less ? (z.re == 0) & (z.im == 0) : Bits<V>{};
        // Lanes that stay or are zero divide by 1, which keeps out a division by zero and passes
        // the divisor test below. Elsewhere the factor is level / |z|: at level 10, (3, 4) has m =
        // 25, ratio 4 and factor 2, and becomes (6, 8).
        const V divisor = choose(stays | zero, 1, m), ratio = square / divisor, factor = squareRoot(ratio);
        const Complex result{choose(stays, z.re, choose(zero, level, z.re * factor)),
                             choose(stays, z.im, z.im * factor)};
        // The other bounds follow from the level's.
        using Range = std::numeric_limits<T>;
        // Under less, m must be large enough not to have lost denormal parts, and the ratio must
        // not have overflowed. Under greater it is m that may overflow and the ratio that may
        // become denormal. NaN fails either way.
        const auto sound = less ? (divisor >= Range::min() / Range::epsilon()) & (ratio < Range::max())
                                : (divisor < Range::max()) & (ratio >= Range::min());
        return unlessExtreme(sound, result, z, *this);
    }

    // The same decision for one element, with the squares formed in the wider type and the result
    // narrowed last. It has to agree with operator() on what stays, since the elements of one
    // register may be divided between the two.
    Complex<T> careful(Complex<T> z) const
    {
        // Under less a NaN in one part spreads to both; under greater the element is returned as
        // it is.
        if (std::isnan(z.re) || std::isnan(z.im)) return less ? Complex{z.re + z.im, z.re + z.im} : z;
        if (less && z.re == 0 && z.im == 0) return {level, z.im};
        const Wider<T> m = squaredMagnitude(z), limit = Wider<T>(level) * level;
        // Negated, so that a NaN level leaves the element alone.
        if (!(less ? m < limit : m > limit)) return z;
        const Complex<T> along = std::isinf(m) ? directionOfInfinite(z) : z;
        // The length is taken from along and not from m, because along may have replaced z.
        const Wider<T> factor = level / std::sqrt(squaredMagnitude(along));
        return {T(along.re * factor), T(along.im * factor)};
    }

    T level, square, bound; // an element stays whose square is not beyond the bound
};

// The parts are rounded away from the side that is cut off. What is added keeps a product that should be a whole number
// from becoming its neighbour.
template <YrkCmpOp relation>
struct ToLevel<relation, s16> {
    static constexpr f64 addend = relation == yrkCmpLess ? 0.9999999999582077 : 1.25e-11;

    // The product is formed in int, where even 32767 squared, 1073676289, fits.
    explicit ToLevel(s16 level) : level(level), square(level * level) {}

    Eight operator()(Eight z) const
    {
        const Eight beyond = piecewise([this](auto pairs) { return beyond_16sc<relation>(pairs, square); }, z);
        if (!any(beyond)) return z;
        // The signed sum for (-32768, -32768) reads as -2^31, and magnitude turns it into 2^31. A
        // sum of 0 is raised to 1 to keep the quotient finite; what it yields is discarded below.
        const auto factor = squareRoot(f64(square) / atLeast(magnitude(convert<f64>(sumOfSquares_16s(z))), 1));
        const auto scaled = [&](Eight part) {
            const auto c = convert<f64>(part);
            // Truncation goes toward zero and so treats both signs alike. At level 10 under less,
            // (1, 1) has factor 7.07 and becomes (8, 8), whose square is 128; under greater, (20,
            // 20) has factor 0.354 and becomes (7, 7), whose square is 98.
            return saturate<s16>(truncate(timesSignOf(c, magnitude(c) * factor + addend)));
        };
        const auto [re, im] = unpacked(z);
        const auto chosen = [this](auto replaced, auto pairs, auto moved) {
            // Both parts are tested as one s32, so 0 means that both are zero. The level is not
            // negative, so as an s32 it holds itself in the low half and 0 in the high one, which
            // is (level, 0).
            return replaced ? (pairs == 0 ? broadcast<Vec<s32>>(level) : moved) : pairs;
        };
        return piecewise(chosen, beyond, z, packed(scaled(re), scaled(im)));
    }

    s32 level, square;
};

template <YrkCmpOp relation, class C>
[[gnu::noinline]] YrkStatus toLevel(const C* src, C* dst, int len, Part<C> level)
{
    if (level < 0) return refuse(yrkStsNegativeLevel, len, dst, src);
    // No magnitude is less than 0, and what is greater than 0 is cut down to it. The kernels
    // therefore never meet a level of 0.
    if (level == 0) return relation == yrkCmpLess ? copyVector(len, dst, src) : zeroVector(len, dst, src);
    return checked(kernelOf<registerLanes<Part<C>>>(ToLevel<relation, Part<C>>(level)), len, dst, src);
}

template <class C>
YrkStatus byRelation(const C* src, C* dst, int len, Part<C> level, YrkCmpOp relation)
{
    // The relation known at run time becomes a template argument. Any but these two is refused
    // before the level is looked at, so it decides the status when both are bad.
    if (relation == yrkCmpLess) return toLevel<yrkCmpLess>(src, dst, len, level);
    if (relation == yrkCmpGreater) return toLevel<yrkCmpGreater>(src, dst, len, level);
    return refuse(yrkStsOutOfRange, len, dst, src);
}

// --- Replaced by a value --------------------------------------------------------------------------------------------

template <YrkCmpOp relation, class C>
YrkStatus toValue(const C* src, C* dst, int len, Part<C> level, C value)
{
    // Level 0 is not cut short as in toLevel: the rule runs and leaves zeros alone.
    if (level < 0) return refuse(yrkStsNegativeLevel, len, dst, src);
    const auto rule = [square = level * level]<class V>(V z, V replacement) {
        if constexpr (std::is_same_v<C, s16c>) {
            // The two parts are chosen as one s32 lane, so they cannot come from different
            // sources.
            return (V)(beyond_16sc<relation>((Vec<s32>)z, square) ? (Vec<s32>)replacement : (Vec<s32>)z);
        } else {
            // With the parts swapped, both lanes of an element hold the same sum, and both take
            // the same side.
            const V m = z * z + swapParts(z * z);
            // A NaN square fails either comparison: under less the element stays, under greater it
            // is replaced.
            return relation == yrkCmpLess ? choose(m < square, replacement, z) : choose(m <= square, z, replacement);
        }
    };
    return elementwise(rule, len, dst, src, constant(value));
}

} // namespace

// clang-format off
YrkStatus yrksThreshold_LT_16sc(const s16c* src, s16c* dst, int len, s16 level) { return toLevel<yrkCmpLess>(src, dst, len, level); }
YrkStatus yrksThreshold_LT_32fc(const f32c* src, f32c* dst, int len, f32 level) { return toLevel<yrkCmpLess>(src, dst, len, level); }
YrkStatus yrksThreshold_LT_64fc(const f64c* src, f64c* dst, int len, f64 level) { return toLevel<yrkCmpLess>(src, dst, len, level); }
// An element's result depends on that element alone, so one vector can serve as source and
// destination.
YrkStatus yrksThreshold_LT_16sc_I(s16c* srcDst, int len, s16 level)             { return yrksThreshold_LT_16sc(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_LT_32fc_I(f32c* srcDst, int len, f32 level)             { return yrksThreshold_LT_32fc(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_LT_64fc_I(f64c* srcDst, int len, f64 level)             { return yrksThreshold_LT_64fc(srcDst, srcDst, len, level); }

YrkStatus yrksThreshold_GT_16sc(const s16c* src, s16c* dst, int len, s16 level) { return toLevel<yrkCmpGreater>(src, dst, len, level); }
YrkStatus yrksThreshold_GT_32fc(const f32c* src, f32c* dst, int len, f32 level) { return toLevel<yrkCmpGreater>(src, dst, len, level); }
YrkStatus yrksThreshold_GT_64fc(const f64c* src, f64c* dst, int len, f64 level) { return toLevel<yrkCmpGreater>(src, dst, len, level); }
YrkStatus yrksThreshold_GT_16sc_I(s16c* srcDst, int len, s16 level)             { return yrksThreshold_GT_16sc(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_GT_32fc_I(f32c* srcDst, int len, f32 level)             { return yrksThreshold_GT_32fc(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_GT_64fc_I(f64c* srcDst, int len, f64 level)             { return yrksThreshold_GT_64fc(srcDst, srcDst, len, level); }

YrkStatus yrksThreshold_16sc(const s16c* src, s16c* dst, int len, s16 level, YrkCmpOp relation) { return byRelation(src, dst, len, level, relation); }
YrkStatus yrksThreshold_32fc(const f32c* src, f32c* dst, int len, f32 level, YrkCmpOp relation) { return byRelation(src, dst, len, level, relation); }
YrkStatus yrksThreshold_64fc(const f64c* src, f64c* dst, int len, f64 level, YrkCmpOp relation) { return byRelation(src, dst, len, level, relation); }
YrkStatus yrksThreshold_16sc_I(s16c* srcDst, int len, s16 level, YrkCmpOp relation)             { return yrksThreshold_16sc(srcDst, srcDst, len, level, relation); }
YrkStatus yrksThreshold_32fc_I(f32c* srcDst, int len, f32 level, YrkCmpOp relation)             { return yrksThreshold_32fc(srcDst, srcDst, len, level, relation); }
YrkStatus yrksThreshold_64fc_I(f64c* srcDst, int len, f64 level, YrkCmpOp relation)             { return yrksThreshold_64fc(srcDst, srcDst, len, level, relation); }

// The value is stored as given; its own magnitude is not compared with the level.
YrkStatus yrksThreshold_LTVal_16sc(const s16c* src, s16c* dst, int len, s16 level, s16c value) { return toValue<yrkCmpLess>(src, dst, len, level, value); }
YrkStatus yrksThreshold_LTVal_32fc(const f32c* src, f32c* dst, int len, f32 level, f32c value) { return toValue<yrkCmpLess>(src, dst, len, level, value); }
YrkStatus yrksThreshold_LTVal_64fc(const f64c* src, f64c* dst, int len, f64 level, f64c value) { return toValue<yrkCmpLess>(src, dst, len, level, value); }
YrkStatus yrksThreshold_LTVal_16sc_I(s16c* srcDst, int len, s16 level, s16c value)             { return yrksThreshold_LTVal_16sc(srcDst, srcDst, len, level, value); }
YrkStatus yrksThreshold_LTVal_32fc_I(f32c* srcDst, int len, f32 level, f32c value)             { return yrksThreshold_LTVal_32fc(srcDst, srcDst, len, level, value); }
YrkStatus yrksThreshold_LTVal_64fc_I(f64c* srcDst, int len, f64 level, f64c value)             { return yrksThreshold_LTVal_64fc(srcDst, srcDst, len, level, value); }

YrkStatus yrksThreshold_GTVal_16sc(const s16c* src, s16c* dst, int len, s16 level, s16c value) { return toValue<yrkCmpGreater>(src, dst, len, level, value); }
YrkStatus yrksThreshold_GTVal_32fc(const f32c* src, f32c* dst, int len, f32 level, f32c value) { return toValue<yrkCmpGreater>(src, dst, len, level, value); }
YrkStatus yrksThreshold_GTVal_64fc(const f64c* src, f64c* dst, int len, f64 level, f64c value) { return toValue<yrkCmpGreater>(src, dst, len, level, value); }
YrkStatus yrksThreshold_GTVal_16sc_I(s16c* srcDst, int len, s16 level, s16c value)             { return yrksThreshold_GTVal_16sc(srcDst, srcDst, len, level, value); }
YrkStatus yrksThreshold_GTVal_32fc_I(f32c* srcDst, int len, f32 level, f32c value)             { return yrksThreshold_GTVal_32fc(srcDst, srcDst, len, level, value); }
YrkStatus yrksThreshold_GTVal_64fc_I(f64c* srcDst, int len, f64 level, f64c value)             { return yrksThreshold_GTVal_64fc(srcDst, srcDst, len, level, value); }
