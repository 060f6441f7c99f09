/* Bitwise logic and shifts. */
#ifndef YRKS_LOGIC_H
#define YRKS_LOGIC_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* pDst[i] = pSrc1[i] & pSrc2[i], with | and with ^. */
YrkStatus yrksAnd_8u(const uint8_t* pSrc1, const uint8_t* pSrc2, uint8_t* pDst, int len);
/* pSrcDst is both the second operand and the destination, so its old elements are lost: 0x0F in
   pSrc and 0x3C in pSrcDst leave 0x0C there. */
YrkStatus yrksAnd_8u_I(const uint8_t* pSrc, uint8_t* pSrcDst, int len);
YrkStatus yrksAnd_16u(const uint16_t* pSrc1, const uint16_t* pSrc2, uint16_t* pDst, int len);
YrkStatus yrksAnd_16u_I(const uint16_t* pSrc, uint16_t* pSrcDst, int len);
/* Signed vectors can go through these forms with a pointer cast, since a bitwise result does not
   depend on how the sign bit is read. */
YrkStatus yrksAnd_32u(const uint32_t* pSrc1, const uint32_t* pSrc2, uint32_t* pDst, int len);
YrkStatus yrksAnd_32u_I(const uint32_t* pSrc, uint32_t* pSrcDst, int len);
YrkStatus yrksOr_8u(const uint8_t* pSrc1, const uint8_t* pSrc2, uint8_t* pDst, int len);
YrkStatus yrksOr_8u_I(const uint8_t* pSrc, uint8_t* pSrcDst, int len);
YrkStatus yrksOr_16u(const uint16_t* pSrc1, const uint16_t* pSrc2, uint16_t* pDst, int len);
YrkStatus yrksOr_16u_I(const uint16_t* pSrc, uint16_t* pSrcDst, int len);
YrkStatus yrksOr_32u(const uint32_t* pSrc1, const uint32_t* pSrc2, uint32_t* pDst, int len);
YrkStatus yrksOr_32u_I(const uint32_t* pSrc, uint32_t* pSrcDst, int len);
YrkStatus yrksXor_8u(const uint8_t* pSrc1, const uint8_t* pSrc2, uint8_t* pDst, int len);
/* Applying the same pSrc a second time restores pSrcDst: 0x3C ^ 0x0F gives 0x33, and 0x33 ^ 0x0F
   gives 0x3C again. */
YrkStatus yrksXor_8u_I(const uint8_t* pSrc, uint8_t* pSrcDst, int len);
YrkStatus yrksXor_16u(const uint16_t* pSrc1, const uint16_t* pSrc2, uint16_t* pDst, int len);
YrkStatus yrksXor_16u_I(const uint16_t* pSrc, uint16_t* pSrcDst, int len);
YrkStatus yrksXor_32u(const uint32_t* pSrc1, const uint32_t* pSrc2, uint32_t* pDst, int len);
YrkStatus yrksXor_32u_I(const uint32_t* pSrc, uint32_t* pSrcDst, int len);

/* pDst[i] = pSrc[i] & value, with | and with ^. */
YrkStatus yrksAndC_8u(const uint8_t* pSrc, uint8_t value, uint8_t* pDst, int len);
/* The in-place forms take the constant first, ahead of the vector. A wider argument is cut to the
   parameter's type at the call: 0x1FF arrives as 0xFF, which leaves each element as it was. */
YrkStatus yrksAndC_8u_I(uint8_t value, uint8_t* pSrcDst, int len);
YrkStatus yrksAndC_16u(const uint16_t* pSrc, uint16_t value, uint16_t* pDst, int len);
YrkStatus yrksAndC_16u_I(uint16_t value, uint16_t* pSrcDst, int len);
YrkStatus yrksAndC_32u(const uint32_t* pSrc, uint32_t value, uint32_t* pDst, int len);
YrkStatus yrksAndC_32u_I(uint32_t value, uint32_t* pSrcDst, int len);
YrkStatus yrksOrC_8u(const uint8_t* pSrc, uint8_t value, uint8_t* pDst, int len);
YrkStatus yrksOrC_8u_I(uint8_t value, uint8_t* pSrcDst, int len);
YrkStatus yrksOrC_16u(const uint16_t* pSrc, uint16_t value, uint16_t* pDst, int len);
YrkStatus yrksOrC_16u_I(uint16_t value, uint16_t* pSrcDst, int len);
YrkStatus yrksOrC_32u(const uint32_t* pSrc, uint32_t value, uint32_t* pDst, int len);
YrkStatus yrksOrC_32u_I(uint32_t value, uint32_t* pSrcDst, int len);
YrkStatus yrksXorC_8u(const uint8_t* pSrc, uint8_t value, uint8_t* pDst, int len);
/* The value 0xFF flips every bit, which is what yrksNot_8u_I does; 0 changes nothing. */
YrkStatus yrksXorC_8u_I(uint8_t value, uint8_t* pSrcDst, int len);
YrkStatus yrksXorC_16u(const uint16_t* pSrc, uint16_t value, uint16_t* pDst, int len);
YrkStatus yrksXorC_16u_I(uint16_t value, uint16_t* pSrcDst, int len);
YrkStatus yrksXorC_32u(const uint32_t* pSrc, uint32_t value, uint32_t* pDst, int len);
YrkStatus yrksXorC_32u_I(uint32_t value, uint32_t* pSrcDst, int len);

/* pDst[i] = ~pSrc[i]. */
YrkStatus yrksNot_8u(const uint8_t* pSrc, uint8_t* pDst, int len);
YrkStatus yrksNot_8u_I(uint8_t* pSrcDst, int len);
/* The complement is kept to the element's 16 bits, although C promotes the operand of ~ to int:
   0x00FF gives 0xFF00. */
YrkStatus yrksNot_16u(const uint16_t* pSrc, uint16_t* pDst, int len);
YrkStatus yrksNot_16u_I(uint16_t* pSrcDst, int len);
YrkStatus yrksNot_32u(const uint32_t* pSrc, uint32_t* pDst, int len);
YrkStatus yrksNot_32u_I(uint32_t* pSrcDst, int len);

/* pDst[i] = pSrc[i] << count. Bits that are shifted out are lost: nothing saturates, and a count of the element's width
   or more gives 0. A negative count gives yrkStsNegativeShift. */
YrkStatus yrksLShiftC_8u(const uint8_t* pSrc, int count, uint8_t* pDst, int len);
YrkStatus yrksLShiftC_16u(const uint16_t* pSrc, int count, uint16_t* pDst, int len);
/* The sign bit gets no special care: 1073741824 shifted by 1 gives -2147483648. A count of 32 is
   valid here, while the plain C operator leaves it undefined. */
YrkStatus yrksLShiftC_32s(const int32_t* pSrc, int count, int32_t* pDst, int len);
/* count and len are both int, so the compiler accepts them in swapped order without an error. */
YrkStatus yrksLShiftC_8u_I(int count, uint8_t* pSrcDst, int len);
YrkStatus yrksLShiftC_16u_I(int count, uint16_t* pSrcDst, int len);
YrkStatus yrksLShiftC_32s_I(int count, int32_t* pSrcDst, int len);
/* A shift can change the sign, as only the low 16 bits stay: 3 shifted by 15 is 0x18000, which
   leaves 0x8000, or -32768. */
YrkStatus yrksLShiftC_16s(const int16_t* pSrc, int count, int16_t* pDst, int len);
YrkStatus yrksLShiftC_16s_I(int count, int16_t* pSrcDst, int len);

/* pDst[i] = pSrc[i] >> count, which for signed elements rounds down and fills with the sign: a count of their width or
   more gives -1 or 0. A negative count gives yrkStsNegativeShift. */
YrkStatus yrksRShiftC_8u(const uint8_t* pSrc, int count, uint8_t* pDst, int len);
/* Unsigned elements are filled with zeros from the left: 0x8000 shifted by 15 gives 1, and by 16
   gives 0. */
YrkStatus yrksRShiftC_16u(const uint16_t* pSrc, int count, uint16_t* pDst, int len);
YrkStatus yrksRShiftC_8u_I(int count, uint8_t* pSrcDst, int len);
YrkStatus yrksRShiftC_16u_I(int count, uint16_t* pSrcDst, int len);
/* This differs from a C division by a power of two, which rounds towards zero: -5 shifted by 1
   gives -3, but -5 / 2 is -2. */
YrkStatus yrksRShiftC_16s(const int16_t* pSrc, int count, int16_t* pDst, int len);
YrkStatus yrksRShiftC_32s(const int32_t* pSrc, int count, int32_t* pDst, int len);
YrkStatus yrksRShiftC_16s_I(int count, int16_t* pSrcDst, int len);
/* After yrksLShiftC_32s_I with the same count, this extends the sign of a low bit field: with 24,
   0x80 becomes 0x80000000 and then -128. */
YrkStatus yrksRShiftC_32s_I(int count, int32_t* pSrcDst, int len);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
