// Bitwise logic and shifts.
#include "support/elementwise.h"

namespace {

// An operation with one more argument behind its source, and its twin in place, which takes that first.
template <class T>
void expectWithArgument(auto operation, auto overwriting, auto argument, auto rule)
{
    // Integer promotion makes the rule work on a wider type; the cast drops the bits that do not
    // fit an element.
    const auto reference = [=](T x) { return T(rule(x, argument)); };
    expectElementwise<T>([=](const T* src, T* dst, int len) { return operation(src, argument, dst, len); }, reference,
                         edges<T>());
    // Here the argument comes before the vector, unlike in the call above, so the lambda restores
    // the shape that inPlace expects.
    expectElementwise<T>(inPlace{[=](T* srcDst, int len) { return overwriting(argument, srcDst, len); }}, reference,
                         edges<T>());
}

template <class T>
void expectLogic(auto rule, auto ofVectors, auto ofVectorsInPlace, auto ofConstant, auto ofConstantInPlace)
{
    // Crossing the edges brings different values together, since equal operands could not tell an
    // AND from an OR.
    const auto [a, b] = cross(edges<T>(), edges<T>());
    expectElementwise<T>(ofVectors, rule, a, b);
    expectElementwise<T>(inPlace{ofVectorsInPlace}, rule, a, b);
    // The last has the bits of a signalling NaN.
    for (T value : {T(0), T(-1), T(0x7F81A50F)}) expectWithArgument<T>(ofConstant, ofConstantInPlace, value, rule);
}

template <class T>
void expectComplements(auto complement, auto complementInPlace)
{
    // bit_not<T> returns T, so the ones that promotion puts above a narrow element are cut off
    // again.
    expectElementwise<T>(complement, std::bit_not<T>(), edges<T>());
    expectElementwise<T>(inPlace{complementInPlace}, std::bit_not<T>(), edges<T>());
}

TEST(Logic, WorksBitByBit)
{
    expectLogic<uint8_t>(std::bit_and(), yrksAnd_8u, yrksAnd_8u_I, yrksAndC_8u, yrksAndC_8u_I);
    expectLogic<uint16_t>(std::bit_and(), yrksAnd_16u, yrksAnd_16u_I, yrksAndC_16u, yrksAndC_16u_I);
    expectLogic<uint32_t>(std::bit_and(), yrksAnd_32u, yrksAnd_32u_I, yrksAndC_32u, yrksAndC_32u_I);
    expectLogic<uint8_t>(std::bit_or(), yrksOr_8u, yrksOr_8u_I, yrksOrC_8u, yrksOrC_8u_I);
    expectLogic<uint16_t>(std::bit_or(), yrksOr_16u, yrksOr_16u_I, yrksOrC_16u, yrksOrC_16u_I);
    expectLogic<uint32_t>(std::bit_or(), yrksOr_32u, yrksOr_32u_I, yrksOrC_32u, yrksOrC_32u_I);
    expectLogic<uint8_t>(std::bit_xor(), yrksXor_8u, yrksXor_8u_I, yrksXorC_8u, yrksXorC_8u_I);
    expectLogic<uint16_t>(std::bit_xor(), yrksXor_16u, yrksXor_16u_I, yrksXorC_16u, yrksXorC_16u_I);
    expectLogic<uint32_t>(std::bit_xor(), yrksXor_32u, yrksXor_32u_I, yrksXorC_32u, yrksXorC_32u_I);
    expectComplements<uint8_t>(yrksNot_8u, yrksNot_8u_I);
    expectComplements<uint16_t>(yrksNot_16u, yrksNot_16u_I);
    expectComplements<uint32_t>(yrksNot_32u, yrksNot_32u_I);
}

template <class T>
void expectShifts(auto left, auto leftInPlace, auto right, auto rightInPlace)
{
    constexpr int width = 8 * sizeof(T);
    // From the width on, no original bit may stay in place. 256 has an empty low byte, so a count
    // cut to 8 bits would wrongly shift by 0.
    for (int count : {0, 1, 4, width - 1, width, 256, INT32_MAX}) {
        // Clamping to 32 keeps the 64-bit shift defined and still pushes out every bit of the
        // widest element: at INT32_MAX the low 32 bits are 0.
        expectWithArgument<T>(left, leftInPlace, count, [](int64_t x, int by) { return x << std::min(by, 32); });
        // Widening to int64_t keeps the sign, so a negative element ends at -1 and any other at 0.
        expectWithArgument<T>(right, rightInPlace, count, [](int64_t x, int by) { return x >> std::min(by, 32); });
    }
    T x = 6;
    // These calls fix the order of the checks: null pointer first, then length, then negative
    // count. The last line confirms that none of them wrote to x.
    EXPECT_EQ(left(&x, -1, &x, 1), yrkStsNegativeShift);
    EXPECT_EQ(rightInPlace(INT32_MIN, &x, 1), yrkStsNegativeShift);
    EXPECT_EQ(right(nullptr, -1, &x, 0), yrkStsNullPointer);
    EXPECT_EQ(leftInPlace(-1, &x, 0), yrkStsBadLength);
    EXPECT_EQ(x, 6);
}

TEST(Shift, LosesTheBitsThatLeaveAnElement)
{
    expectShifts<uint8_t>(yrksLShiftC_8u, yrksLShiftC_8u_I, yrksRShiftC_8u, yrksRShiftC_8u_I);
    expectShifts<uint16_t>(yrksLShiftC_16u, yrksLShiftC_16u_I, yrksRShiftC_16u, yrksRShiftC_16u_I);
    // Signed elements need their own instances because a right shift fills with the sign: -32768
    // by 15 gives -1, while the same bits unsigned give 1.
    expectShifts<int16_t>(yrksLShiftC_16s, yrksLShiftC_16s_I, yrksRShiftC_16s, yrksRShiftC_16s_I);
    expectShifts<int32_t>(yrksLShiftC_32s, yrksLShiftC_32s_I, yrksRShiftC_32s, yrksRShiftC_32s_I);
}

} // namespace
