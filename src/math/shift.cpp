// Shifts by a constant count.
#include "yrks/logic.h"

#include "frame/block.h"

using namespace yrk;

namespace {

// The processor shifts no bytes: pairs of them are shifted, and the bits that went over to the neighbour cleared.
template <class T, class Shift>
YrkStatus shifted(Shift shift, const T* src, int count, T* dst, int len)
{
    constexpr int width = sizeof(T) * 8;
    // This has to come before the cap below, which bounds the count only from above: a negative
    // count would reach the shift itself, where it is undefined.
    if (count < 0) return refuse(yrkStsNegativeShift, len, dst, src);
    if (count == 0) return copyVector(len, dst, src);
    // Unsigned elements lose all their bits here. Signed ones go on, because a right shift must
    // still leave copies of their sign.
    if (count >= width && std::is_unsigned_v<T>) return zeroVector(len, dst, src);
    // The cap matters for signed elements: s16 values shifted right by 20 are shifted by 15, so 5
    // gives 0 and -5 gives -1. Bytes shifted left by 1: 0x80 and 0x01 form the pair 0x0180, which
    // becomes 0x0300, and the mask 0xFE leaves 0x00 and 0x02.
    const auto rule = [=, by = std::min(count, width - 1)](Vec<T> x) {
        if constexpr (width == 8) return (Vec<T>)shift((Vec<u16>)x, by) & u8(shift(0xFF, by));
        else return shift(x, by);
    };
    return elementwise(rule, len, dst, src);
}

template <class T>
YrkStatus shiftedLeft(const T* src, int count, T* dst, int len)
{
    using Unsigned = std::make_unsigned_t<T>;
    // As unsigned, signed vectors also become zero for counts from the width up. As s32, a count
    // of 40 would be capped at 31 and leave the lowest bit on top.
    return shifted([](auto x, int by) { return x << by; }, (const Unsigned*)src, count, (Unsigned*)dst, len);
}

template <class T>
YrkStatus shiftedRight(const T* src, int count, T* dst, int len)
{
    // T stays signed where it was, so the sign bit fills in and results round down: -5 >> 1 is -3.
    // Unsigned elements are filled with zeros.
    return shifted([](auto x, int by) { return x >> by; }, src, count, dst, len);
}

} // namespace

// clang-format off
YrkStatus yrksLShiftC_8u(const u8* src, int count, u8* dst, int len)    { return shiftedLeft(src, count, dst, len); }
YrkStatus yrksLShiftC_16u(const u16* src, int count, u16* dst, int len) { return shiftedLeft(src, count, dst, len); }
YrkStatus yrksLShiftC_32s(const s32* src, int count, s32* dst, int len) { return shiftedLeft(src, count, dst, len); }
YrkStatus yrksLShiftC_16s(const s16* src, int count, s16* dst, int len) { return shiftedLeft(src, count, dst, len); }
// In place, the count comes before the vector, so the arguments change places in the call.
YrkStatus yrksLShiftC_8u_I(int count, u8* srcDst, int len)              { return yrksLShiftC_8u(srcDst, count, srcDst, len); }
YrkStatus yrksLShiftC_16u_I(int count, u16* srcDst, int len)            { return yrksLShiftC_16u(srcDst, count, srcDst, len); }
YrkStatus yrksLShiftC_32s_I(int count, s32* srcDst, int len)            { return yrksLShiftC_32s(srcDst, count, srcDst, len); }
YrkStatus yrksLShiftC_16s_I(int count, s16* srcDst, int len)            { return yrksLShiftC_16s(srcDst, count, srcDst, len); }

YrkStatus yrksRShiftC_8u(const u8* src, int count, u8* dst, int len)    { return shiftedRight(src, count, dst, len); }
YrkStatus yrksRShiftC_16u(const u16* src, int count, u16* dst, int len) { return shiftedRight(src, count, dst, len); }
YrkStatus yrksRShiftC_16s(const s16* src, int count, s16* dst, int len) { return shiftedRight(src, count, dst, len); }
YrkStatus yrksRShiftC_32s(const s32* src, int count, s32* dst, int len) { return shiftedRight(src, count, dst, len); }
YrkStatus yrksRShiftC_8u_I(int count, u8* srcDst, int len)              { return yrksRShiftC_8u(srcDst, count, srcDst, len); }
YrkStatus yrksRShiftC_16u_I(int count, u16* srcDst, int len)            { return yrksRShiftC_16u(srcDst, count, srcDst, len); }
YrkStatus yrksRShiftC_16s_I(int count, s16* srcDst, int len)            { return yrksRShiftC_16s(srcDst, count, srcDst, len); }
YrkStatus yrksRShiftC_32s_I(int count, s32* srcDst, int len)            { return yrksRShiftC_32s(srcDst, count, srcDst, len); }
