// Thresholds of real numbers.
#include "yrks/threshold.h"

#include "common/elementwise.h"

using namespace yrk;

namespace {

// Of an element and a level that are equal, or unordered, these give the level.
constexpr auto raised = [](auto x, auto level) { return maximum(x, level); };
// With a level of 3, 5 becomes 3 and 2 stays. The level has to be the second argument: a NaN among
// the elements becomes the level only in this order.
constexpr auto lowered = [](auto x, auto level) { return minimum(x, level); };

// Elements equal to the level stay. The floating-point test is turned round so that a NaN, for
// which each comparison fails, gets the value: with level 2 and value 0, 1 gives 0, 2 stays 2 and
// NaN gives 0. Writing it as x < level would let NaNs through. Integers have no such case and use
// the direct test.
constexpr auto valueBelow = []<class V>(V x, V level, V value) {
    if constexpr (std::is_integral_v<Element<V>>) return x < level ? value : x;
    else return level <= x ? x : value;
};
// Unlike in valueBelow, a NaN stays here, since x > level fails for it. An element equal to the
// level stays too.
constexpr auto valueAbove = [](auto x, auto level, auto value) { return x > level ? value : x; };
// Both tests look at the original element, so a replacement is never compared with the other
// level. With low 0 and its value 10, high 5 and its value -1, the element -3 gives 10, whereas
// two passes in a row would turn that 10 into -1. A NaN fails the test against high and gets
// lowValue from valueBelow.
constexpr auto valuesOutside = [](auto x, auto low, auto lowValue, auto high, auto highValue) {
    return x > high ? highValue : valueBelow(x, low, lowValue);
};

// Moves elements away from zero until their magnitude is at least the level, keeping their side:
// with level 5, -3 gives -5, 3 gives 5 and -9 stays. An integer 0 counts as positive and gives 5.
// In floating point the sign bit decides, so -0.0 gives -5 and 0.0 gives 5.
constexpr auto raisedAbs = []<class V>(V x, V level) {
    // Negative elements are compared with -level rather than negated themselves, because the
    // lowest integer has no positive counterpart: -32768 simply stays. Negating the level can't
    // overflow, as byAbs lets no negative one through. The floating-point branch takes the
    // magnitude of the level as well, since -0.0 passes that test and its sign bit would end up in
    // positive results.
    if constexpr (std::is_integral_v<Element<V>>) return x < 0 ? minimum(x, -level) : maximum(x, level);
    else return setBits(maximum(magnitude(x), magnitude(level)), keepBits(x, broadcast<V>(-0.0)));
};
// Limits elements to the range from -level to level: with level 5, -9 gives -5, 9 gives 5 and 3
// stays. A NaN becomes level in the minimum, and the maximum then leaves it. 0 - level instead of
// -level makes the lower bound for level 0.0 a positive zero under the usual rounding, so negative
// elements don't come out as -0.0.
constexpr auto loweredAbs = [](auto x, auto level) { return maximum(minimum(x, level), 0 - level); };

// The settings reach the rule after the element and in the order given, so each caller must list
// them as the rule's parameters stand. Kept out of line, one body for a rule and element type
// serves several callers: yrksThreshold_LT_16s and byRelation share the one for raised.
template <class Rule, class T, class... Settings>
[[gnu::noinline]] YrkStatus threshold(Rule rule, const T* src, T* dst, int len, Settings... settings)
{
    return elementwise(rule, len, dst, src, constant(settings)...);
}

// The relation names the elements that are replaced, not those that are kept: yrkCmpLess raises
// what lies below the level, and yrkCmpGreater lowers what lies above it.
template <class T>
YrkStatus byRelation(const T* src, T* dst, int len, T level, YrkCmpOp relation)
{
    if (relation == yrkCmpLess) return threshold(raised, src, dst, len, level);
    if (relation == yrkCmpGreater) return threshold(lowered, src, dst, len, level);
    // Relations that include equality end here too, though replacing an equal element by the level
    // would change nothing.
    return refuse(yrkStsOutOfRange, len, dst, src);
}

template <class T>
YrkStatus bothSides(const T* src, T* dst, int len, T levelLT, T valueLT, T levelGT, T valueGT)
{
    // Crossed levels would make the ranges overlap: with 5 below and 3 above, a 4 would belong to
    // both. Equal levels are allowed, and then only elements equal to them stay. A NaN as a level
    // passes, because the comparison fails.
    if (levelLT > levelGT) return refuse(yrkStsBadLevels, len, dst, src);
    return threshold(valuesOutside, src, dst, len, levelLT, valueLT, levelGT, valueGT);
}

// Shared by both rules on magnitudes, which rely on a level that isn't negative: raisedAbs would
// otherwise push elements to the wrong side, and loweredAbs would have its bounds crossed.
template <class Rule, class T>
YrkStatus byAbs(Rule rule, const T* src, T* dst, int len, T level)
{
    // Level 0 is valid: for integers, raisedAbs then changes nothing and loweredAbs turns all
    // elements into 0. For floating point, -0.0 and NaN pass as well.
    return level < 0 ? refuse(yrkStsNegativeLevel, len, dst, src) : threshold(rule, src, dst, len, level);
}

} // namespace

// clang-format off
YrkStatus yrksThreshold_LT_16s(const s16* src, s16* dst, int len, s16 level) { return threshold(raised, src, dst, len, level); }
// Floating-point NaNs come out as the level here and in the GT form, so a result holds one only
// where the level is a NaN itself.
YrkStatus yrksThreshold_LT_32f(const f32* src, f32* dst, int len, f32 level) { return threshold(raised, src, dst, len, level); }
YrkStatus yrksThreshold_LT_64f(const f64* src, f64* dst, int len, f64 level) { return threshold(raised, src, dst, len, level); }
YrkStatus yrksThreshold_LT_32s(const s32* src, s32* dst, int len, s32 level) { return threshold(raised, src, dst, len, level); }
// The in-place forms hand over one pointer as source and destination, which works because each
// result depends only on the element at its own place.
YrkStatus yrksThreshold_LT_16s_I(s16* srcDst, int len, s16 level)            { return yrksThreshold_LT_16s(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_LT_32f_I(f32* srcDst, int len, f32 level)            { return yrksThreshold_LT_32f(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_LT_64f_I(f64* srcDst, int len, f64 level)            { return yrksThreshold_LT_64f(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_LT_32s_I(s32* srcDst, int len, s32 level)            { return yrksThreshold_LT_32s(srcDst, srcDst, len, level); }

YrkStatus yrksThreshold_GT_16s(const s16* src, s16* dst, int len, s16 level) { return threshold(lowered, src, dst, len, level); }
YrkStatus yrksThreshold_GT_32f(const f32* src, f32* dst, int len, f32 level) { return threshold(lowered, src, dst, len, level); }
YrkStatus yrksThreshold_GT_64f(const f64* src, f64* dst, int len, f64 level) { return threshold(lowered, src, dst, len, level); }
YrkStatus yrksThreshold_GT_32s(const s32* src, s32* dst, int len, s32 level) { return threshold(lowered, src, dst, len, level); }
YrkStatus yrksThreshold_GT_16s_I(s16* srcDst, int len, s16 level)            { return yrksThreshold_GT_16s(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_GT_32f_I(f32* srcDst, int len, f32 level)            { return yrksThreshold_GT_32f(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_GT_64f_I(f64* srcDst, int len, f64 level)            { return yrksThreshold_GT_64f(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_GT_32s_I(s32* srcDst, int len, s32 level)            { return yrksThreshold_GT_32s(srcDst, srcDst, len, level); }

// With yrkCmpLess or yrkCmpGreater these give the same results as the LT and GT functions above.
YrkStatus yrksThreshold_16s(const s16* src, s16* dst, int len, s16 level, YrkCmpOp relation) { return byRelation(src, dst, len, level, relation); }
YrkStatus yrksThreshold_32f(const f32* src, f32* dst, int len, f32 level, YrkCmpOp relation) { return byRelation(src, dst, len, level, relation); }
YrkStatus yrksThreshold_64f(const f64* src, f64* dst, int len, f64 level, YrkCmpOp relation) { return byRelation(src, dst, len, level, relation); }
YrkStatus yrksThreshold_16s_I(s16* srcDst, int len, s16 level, YrkCmpOp relation)            { return yrksThreshold_16s(srcDst, srcDst, len, level, relation); }
YrkStatus yrksThreshold_32f_I(f32* srcDst, int len, f32 level, YrkCmpOp relation)            { return yrksThreshold_32f(srcDst, srcDst, len, level, relation); }
YrkStatus yrksThreshold_64f_I(f64* srcDst, int len, f64 level, YrkCmpOp relation)            { return yrksThreshold_64f(srcDst, srcDst, len, level, relation); }

// The value needn't be the level, nor lie on either side of it: level 10 and value 0 clear
// everything below 10.
YrkStatus yrksThreshold_LTVal_16s(const s16* src, s16* dst, int len, s16 level, s16 value) { return threshold(valueBelow, src, dst, len, level, value); }
YrkStatus yrksThreshold_LTVal_32f(const f32* src, f32* dst, int len, f32 level, f32 value) { return threshold(valueBelow, src, dst, len, level, value); }
YrkStatus yrksThreshold_LTVal_64f(const f64* src, f64* dst, int len, f64 level, f64 value) { return threshold(valueBelow, src, dst, len, level, value); }
YrkStatus yrksThreshold_LTVal_16s_I(s16* srcDst, int len, s16 level, s16 value)            { return yrksThreshold_LTVal_16s(srcDst, srcDst, len, level, value); }
YrkStatus yrksThreshold_LTVal_32f_I(f32* srcDst, int len, f32 level, f32 value)            { return yrksThreshold_LTVal_32f(srcDst, srcDst, len, level, value); }
YrkStatus yrksThreshold_LTVal_64f_I(f64* srcDst, int len, f64 level, f64 value)            { return yrksThreshold_LTVal_64f(srcDst, srcDst, len, level, value); }

// Floating-point NaNs stay in this family, while the LTVal functions replace them.
YrkStatus yrksThreshold_GTVal_16s(const s16* src, s16* dst, int len, s16 level, s16 value) { return threshold(valueAbove, src, dst, len, level, value); }
YrkStatus yrksThreshold_GTVal_32f(const f32* src, f32* dst, int len, f32 level, f32 value) { return threshold(valueAbove, src, dst, len, level, value); }
YrkStatus yrksThreshold_GTVal_64f(const f64* src, f64* dst, int len, f64 level, f64 value) { return threshold(valueAbove, src, dst, len, level, value); }
YrkStatus yrksThreshold_GTVal_16s_I(s16* srcDst, int len, s16 level, s16 value)            { return yrksThreshold_GTVal_16s(srcDst, srcDst, len, level, value); }
YrkStatus yrksThreshold_GTVal_32f_I(f32* srcDst, int len, f32 level, f32 value)            { return yrksThreshold_GTVal_32f(srcDst, srcDst, len, level, value); }
YrkStatus yrksThreshold_GTVal_64f_I(f64* srcDst, int len, f64 level, f64 value)            { return yrksThreshold_GTVal_64f(srcDst, srcDst, len, level, value); }

// The arguments come as level and value for the lower side, then for the upper one, the order in
// which valuesOutside takes them. All four have the same type, so a mix-up would compile without
// complaint.
YrkStatus yrksThreshold_LTValGTVal_16s(const s16* src, s16* dst, int len, s16 levelLT, s16 valueLT, s16 levelGT, s16 valueGT) { return bothSides(src, dst, len, levelLT, valueLT, levelGT, valueGT); }
YrkStatus yrksThreshold_LTValGTVal_32s(const s32* src, s32* dst, int len, s32 levelLT, s32 valueLT, s32 levelGT, s32 valueGT) { return bothSides(src, dst, len, levelLT, valueLT, levelGT, valueGT); }
YrkStatus yrksThreshold_LTValGTVal_32f(const f32* src, f32* dst, int len, f32 levelLT, f32 valueLT, f32 levelGT, f32 valueGT) { return bothSides(src, dst, len, levelLT, valueLT, levelGT, valueGT); }
YrkStatus yrksThreshold_LTValGTVal_64f(const f64* src, f64* dst, int len, f64 levelLT, f64 valueLT, f64 levelGT, f64 valueGT) { return bothSides(src, dst, len, levelLT, valueLT, levelGT, valueGT); }
YrkStatus yrksThreshold_LTValGTVal_16s_I(s16* srcDst, int len, s16 levelLT, s16 valueLT, s16 levelGT, s16 valueGT)            { return yrksThreshold_LTValGTVal_16s(srcDst, srcDst, len, levelLT, valueLT, levelGT, valueGT); }
YrkStatus yrksThreshold_LTValGTVal_32s_I(s32* srcDst, int len, s32 levelLT, s32 valueLT, s32 levelGT, s32 valueGT)            { return yrksThreshold_LTValGTVal_32s(srcDst, srcDst, len, levelLT, valueLT, levelGT, valueGT); }
YrkStatus yrksThreshold_LTValGTVal_32f_I(f32* srcDst, int len, f32 levelLT, f32 valueLT, f32 levelGT, f32 valueGT)            { return yrksThreshold_LTValGTVal_32f(srcDst, srcDst, len, levelLT, valueLT, levelGT, valueGT); }
YrkStatus yrksThreshold_LTValGTVal_64f_I(f64* srcDst, int len, f64 levelLT, f64 valueLT, f64 levelGT, f64 valueGT)            { return yrksThreshold_LTValGTVal_64f(srcDst, srcDst, len, levelLT, valueLT, levelGT, valueGT); }

// Elements nearer to zero than the level are moved out to it; the others keep their value.
YrkStatus yrksThreshold_LTAbs_16s(const s16* src, s16* dst, int len, s16 level) { return byAbs(raisedAbs, src, dst, len, level); }
YrkStatus yrksThreshold_LTAbs_32s(const s32* src, s32* dst, int len, s32 level) { return byAbs(raisedAbs, src, dst, len, level); }
YrkStatus yrksThreshold_LTAbs_32f(const f32* src, f32* dst, int len, f32 level) { return byAbs(raisedAbs, src, dst, len, level); }
YrkStatus yrksThreshold_LTAbs_64f(const f64* src, f64* dst, int len, f64 level) { return byAbs(raisedAbs, src, dst, len, level); }
YrkStatus yrksThreshold_LTAbs_16s_I(s16* srcDst, int len, s16 level)            { return yrksThreshold_LTAbs_16s(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_LTAbs_32s_I(s32* srcDst, int len, s32 level)            { return yrksThreshold_LTAbs_32s(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_LTAbs_32f_I(f32* srcDst, int len, f32 level)            { return yrksThreshold_LTAbs_32f(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_LTAbs_64f_I(f64* srcDst, int len, f64 level)            { return yrksThreshold_LTAbs_64f(srcDst, srcDst, len, level); }

// Elements farther from zero than the level are brought back to it on their own side, so the
// results of integers lie between -level and level.
YrkStatus yrksThreshold_GTAbs_16s(const s16* src, s16* dst, int len, s16 level) { return byAbs(loweredAbs, src, dst, len, level); }
YrkStatus yrksThreshold_GTAbs_32s(const s32* src, s32* dst, int len, s32 level) { return byAbs(loweredAbs, src, dst, len, level); }
YrkStatus yrksThreshold_GTAbs_32f(const f32* src, f32* dst, int len, f32 level) { return byAbs(loweredAbs, src, dst, len, level); }
YrkStatus yrksThreshold_GTAbs_64f(const f64* src, f64* dst, int len, f64 level) { return byAbs(loweredAbs, src, dst, len, level); }
YrkStatus yrksThreshold_GTAbs_16s_I(s16* srcDst, int len, s16 level)            { return yrksThreshold_GTAbs_16s(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_GTAbs_32s_I(s32* srcDst, int len, s32 level)            { return yrksThreshold_GTAbs_32s(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_GTAbs_32f_I(f32* srcDst, int len, f32 level)            { return yrksThreshold_GTAbs_32f(srcDst, srcDst, len, level); }
YrkStatus yrksThreshold_GTAbs_64f_I(f64* srcDst, int len, f64 level)            { return yrksThreshold_GTAbs_64f(srcDst, srcDst, len, level); }
