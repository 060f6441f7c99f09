// And, or, exclusive or and not. Bits know no elements: all widths go through the 32-byte registers of floats.
#include "yrks/logic.h"

#include <bit>

#include "frame/block.h"

using namespace yrk;

namespace {

// The operation travels as a template argument, so the choice among the three is settled at
// instantiation and no loop has to branch on it at run time.
enum Operation { And, Or, Xor };

// The lanes are floats in type only. They are combined as bit patterns, so 0xFFFFFFFF, which would
// be a NaN as a number, is as good an operand as any other.
template <Operation operation>
constexpr auto combined = [](Vec<f32> a, Vec<f32> b) {
    return operation == And ? keepBits(a, b) : operation == Or ? setBits(a, b) : flipBits(a, b);
};

// The second operand is a vector, or a constant that repeats every four bytes.
template <Operation operation, class B>
[[gnu::noinline]] YrkStatus combineBytes(std::ptrdiff_t bytes, f32* dst, const f32* a, B b)
{
    // Here go the bytes past the last whole group of four: with bytes = 11 the loop starts at 11 &
    // ~3 = 8 and handles 8, 9 and 10. They do not overlap what forEach() writes below, so dst may
    // be the same vector as an operand.
    for (std::ptrdiff_t i = bytes & ~3; i < bytes; ++i) {
        const u8 x = ((const u8*)a)[i];
        u8 y;
        // Picks the byte of the constant that belongs at position i, lowest byte first as x86
        // stores it: for 0x12345678 and i % 4 == 1 the shift by 8 leaves 0x56 in the low byte, and
        // the assignment to u8 drops the rest. As i starts at a multiple of 4, the pattern stays
        // in step with the whole groups.
        if constexpr (StandIn<B>) y = std::bit_cast<u32>(b.values[0]) >> i % 4 * 8;
        else y = ((const u8*)b)[i];
        ((u8*)dst)[i] = operation == And ? x & y : operation == Or ? x | y : x ^ y;
    }
    // The division drops the bytes already done above: 11 bytes leave 2 groups of four.
    forEach(combined<operation>, bytes / 4, dst, a, b);
    return yrkStsOk;
}

// After the casts the element type no longer matters, so the three widths share one combineBytes()
// for each operation.
template <Operation operation, class T>
YrkStatus withVector(const T* a, const T* b, T* dst, int len)
{
    // combineBytes() checks nothing itself, so any status but zero has to leave here, before a
    // pointer is read.
    if (const YrkStatus status = checkVectors(len, dst, a, b)) return status;
    // The length turns from elements into bytes: 5 elements of 16 bits are 10 bytes, two whole
    // groups and a tail of 2.
    return combineBytes<operation>(len * sizeof(T), (f32*)dst, (const f32*)a, (const f32*)b);
}

// std::type_identity_t keeps value out of the deduction: T comes from the pointers alone and the
// constant is converted to it. Without it the int -1 that the Not functions pass would contradict
// T.
template <Operation operation, class T>
YrkStatus withConstant(const T* src, std::type_identity_t<T> value, T* dst, int len)
{
    // With 0 there is nothing to combine: And gives zeros everywhere, Or and Xor give back the
    // source. This comes ahead of checkVectors(), so the status is whatever the called function
    // returns.
    if (value == 0) return operation == And ? zeroVector(len, dst, src) : copyVector(len, dst, src);
    if (const YrkStatus status = checkVectors(len, dst, src)) return status;
    // Copies the value into every element of a 32-bit word. The factor is 0x01010101 for u8,
    // 0x00010001 for u16 and 1 for u32, so the byte 0xAB becomes 0xABABABAB. The product never
    // exceeds UINT32_MAX.
    const u32 repeated = value * (UINT32_MAX / std::numeric_limits<T>::max());
    // std::bit_cast keeps the pattern, where a conversion to f32 would change the bits. The tail
    // loop of combineBytes() casts it back in the same way.
    return combineBytes<operation>(len * sizeof(T), (f32*)dst, (const f32*)src, constant(std::bit_cast<f32>(repeated)));
}

} // namespace

// clang-format off
YrkStatus yrksAnd_8u(const u8* a, const u8* b, u8* dst, int len)     { return withVector<And>(a, b, dst, len); }
YrkStatus yrksAnd_16u(const u16* a, const u16* b, u16* dst, int len) { return withVector<And>(a, b, dst, len); }
YrkStatus yrksAnd_32u(const u32* a, const u32* b, u32* dst, int len) { return withVector<And>(a, b, dst, len); }
// In place, srcDst is both the second operand and the destination.
YrkStatus yrksAnd_8u_I(const u8* src, u8* srcDst, int len)           { return yrksAnd_8u(src, srcDst, srcDst, len); }
YrkStatus yrksAnd_16u_I(const u16* src, u16* srcDst, int len)        { return yrksAnd_16u(src, srcDst, srcDst, len); }
YrkStatus yrksAnd_32u_I(const u32* src, u32* srcDst, int len)        { return yrksAnd_32u(src, srcDst, srcDst, len); }

YrkStatus yrksOr_8u(const u8* a, const u8* b, u8* dst, int len)     { return withVector<Or>(a, b, dst, len); }
YrkStatus yrksOr_16u(const u16* a, const u16* b, u16* dst, int len) { return withVector<Or>(a, b, dst, len); }
YrkStatus yrksOr_32u(const u32* a, const u32* b, u32* dst, int len) { return withVector<Or>(a, b, dst, len); }
YrkStatus yrksOr_8u_I(const u8* src, u8* srcDst, int len)           { return yrksOr_8u(src, srcDst, srcDst, len); }
YrkStatus yrksOr_16u_I(const u16* src, u16* srcDst, int len)        { return yrksOr_16u(src, srcDst, srcDst, len); }
YrkStatus yrksOr_32u_I(const u32* src, u32* srcDst, int len)        { return yrksOr_32u(src, srcDst, srcDst, len); }

YrkStatus yrksXor_8u(const u8* a, const u8* b, u8* dst, int len)     { return withVector<Xor>(a, b, dst, len); }
YrkStatus yrksXor_16u(const u16* a, const u16* b, u16* dst, int len) { return withVector<Xor>(a, b, dst, len); }
YrkStatus yrksXor_32u(const u32* a, const u32* b, u32* dst, int len) { return withVector<Xor>(a, b, dst, len); }
YrkStatus yrksXor_8u_I(const u8* src, u8* srcDst, int len)           { return yrksXor_8u(src, srcDst, srcDst, len); }
YrkStatus yrksXor_16u_I(const u16* src, u16* srcDst, int len)        { return yrksXor_16u(src, srcDst, srcDst, len); }
YrkStatus yrksXor_32u_I(const u32* src, u32* srcDst, int len)        { return yrksXor_32u(src, srcDst, srcDst, len); }

YrkStatus yrksAndC_8u(const u8* src, u8 value, u8* dst, int len)     { return withConstant<And>(src, value, dst, len); }
YrkStatus yrksAndC_16u(const u16* src, u16 value, u16* dst, int len) { return withConstant<And>(src, value, dst, len); }
YrkStatus yrksAndC_32u(const u32* src, u32 value, u32* dst, int len) { return withConstant<And>(src, value, dst, len); }
// In place, srcDst is both source and destination, and value moves to the front of the parameters.
YrkStatus yrksAndC_8u_I(u8 value, u8* srcDst, int len)               { return yrksAndC_8u(srcDst, value, srcDst, len); }
YrkStatus yrksAndC_16u_I(u16 value, u16* srcDst, int len)            { return yrksAndC_16u(srcDst, value, srcDst, len); }
YrkStatus yrksAndC_32u_I(u32 value, u32* srcDst, int len)            { return yrksAndC_32u(srcDst, value, srcDst, len); }

YrkStatus yrksOrC_8u(const u8* src, u8 value, u8* dst, int len)     { return withConstant<Or>(src, value, dst, len); }
YrkStatus yrksOrC_16u(const u16* src, u16 value, u16* dst, int len) { return withConstant<Or>(src, value, dst, len); }
YrkStatus yrksOrC_32u(const u32* src, u32 value, u32* dst, int len) { return withConstant<Or>(src, value, dst, len); }
YrkStatus yrksOrC_8u_I(u8 value, u8* srcDst, int len)               { return yrksOrC_8u(srcDst, value, srcDst, len); }
YrkStatus yrksOrC_16u_I(u16 value, u16* srcDst, int len)            { return yrksOrC_16u(srcDst, value, srcDst, len); }
YrkStatus yrksOrC_32u_I(u32 value, u32* srcDst, int len)            { return yrksOrC_32u(srcDst, value, srcDst, len); }

YrkStatus yrksXorC_8u(const u8* src, u8 value, u8* dst, int len)     { return withConstant<Xor>(src, value, dst, len); }
YrkStatus yrksXorC_16u(const u16* src, u16 value, u16* dst, int len) { return withConstant<Xor>(src, value, dst, len); }
YrkStatus yrksXorC_32u(const u32* src, u32 value, u32* dst, int len) { return withConstant<Xor>(src, value, dst, len); }
YrkStatus yrksXorC_8u_I(u8 value, u8* srcDst, int len)               { return yrksXorC_8u(srcDst, value, srcDst, len); }
YrkStatus yrksXorC_16u_I(u16 value, u16* srcDst, int len)            { return yrksXorC_16u(srcDst, value, srcDst, len); }
YrkStatus yrksXorC_32u_I(u32 value, u32* srcDst, int len)            { return yrksXorC_32u(srcDst, value, srcDst, len); }

// Exclusive or with ones in every bit inverts: -1 becomes 0xFF as a u8, and 0x0F turns into 0xF0.
// As the converted value is never 0, the shortcut in withConstant() is not taken.
YrkStatus yrksNot_8u(const u8* src, u8* dst, int len)    { return withConstant<Xor>(src, -1, dst, len); }
YrkStatus yrksNot_16u(const u16* src, u16* dst, int len) { return withConstant<Xor>(src, -1, dst, len); }
YrkStatus yrksNot_32u(const u32* src, u32* dst, int len) { return withConstant<Xor>(src, -1, dst, len); }
YrkStatus yrksNot_8u_I(u8* srcDst, int len)              { return yrksNot_8u(srcDst, srcDst, len); }
YrkStatus yrksNot_16u_I(u16* srcDst, int len)            { return yrksNot_16u(srcDst, srcDst, len); }
YrkStatus yrksNot_32u_I(u32* srcDst, int len)            { return yrksNot_32u(srcDst, srcDst, len); }
