/* Addition, subtraction, multiplication and division. */
#ifndef YRKS_ARITH_H
#define YRKS_ARITH_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* pDst[i] = pSrc1[i] + pSrc2[i]. */
YrkStatus yrksAdd_8u_Sfs(const uint8_t* pSrc1, const uint8_t* pSrc2, uint8_t* pDst, int len, int scaleFactor);
/* The scale factor is what keeps large sums apart: 200 + 100 with factor 0 saturates to 255, with
   factor 1 it gives 150. */
YrkStatus yrksAdd_8u_ISfs(const uint8_t* pSrc, uint8_t* pSrcDst, int len, int scaleFactor);
/* Two bytes add up to 510 at most, which 16 bits hold, so this form needs no scale factor and
   can't overflow. */
YrkStatus yrksAdd_8u16u(const uint8_t* pSrc1, const uint8_t* pSrc2, uint16_t* pDst, int len);
/* Saturation is promised for the Sfs forms. Where 30000 + 10000 has to end at 32767, call
   yrksAdd_16s_Sfs with a scale factor of 0. */
YrkStatus yrksAdd_16s(const int16_t* pSrc1, const int16_t* pSrc2, int16_t* pDst, int len);
YrkStatus yrksAdd_16s_I(const int16_t* pSrc, int16_t* pSrcDst, int len);
/* Halves go to the even neighbour: with factor 1, 3 + 2 gives 2.5 and so 2, while 3 + 4 gives 3.5
   and so 4. Averages made this way don't drift upward. */
YrkStatus yrksAdd_16s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksAdd_16s_ISfs(const int16_t* pSrc, int16_t* pSrcDst, int len, int scaleFactor);
/* Real and imaginary parts are added, scaled and saturated each for itself: (3, -4) + (1, 2) with
   factor 1 gives (2, -1). One part may saturate while the other doesn't, which turns the angle of
   the number. */
YrkStatus yrksAdd_16sc_Sfs(const Yrk16sc* pSrc1, const Yrk16sc* pSrc2, Yrk16sc* pDst, int len, int scaleFactor);
YrkStatus yrksAdd_16sc_ISfs(const Yrk16sc* pSrc, Yrk16sc* pSrcDst, int len, int scaleFactor);
/* Sums lie between -65536 and 65534, and a float holds such integers exactly, so nothing is
   rounded. */
YrkStatus yrksAdd_16s32f(const int16_t* pSrc1, const int16_t* pSrc2, float* pDst, int len);
/* Meant for adding many short vectors into a wide one. Starting from zeros, 65536 calls can't
   overflow, as 65536 * -32768 is just the lowest 32-bit integer; after that the caller has to
   watch the range. */
YrkStatus yrksAdd_16s32s_I(const int16_t* pSrc, int32_t* pSrcDst, int len);
YrkStatus yrksAdd_16u(const uint16_t* pSrc1, const uint16_t* pSrc2, uint16_t* pDst, int len);
YrkStatus yrksAdd_16u_Sfs(const uint16_t* pSrc1, const uint16_t* pSrc2, uint16_t* pDst, int len, int scaleFactor);
YrkStatus yrksAdd_16u_ISfs(const uint16_t* pSrc, uint16_t* pSrcDst, int len, int scaleFactor);
/* The exact sum may need 33 bits. With factor 1 the sum of two largest values, 4294967294, comes
   back as 2147483647; with factor 0 it reaches the same value by saturation. */
YrkStatus yrksAdd_32s_Sfs(const int32_t* pSrc1, const int32_t* pSrc2, int32_t* pDst, int len, int scaleFactor);
YrkStatus yrksAdd_32s_ISfs(const int32_t* pSrc, int32_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksAdd_32sc_Sfs(const Yrk32sc* pSrc1, const Yrk32sc* pSrc2, Yrk32sc* pDst, int len, int scaleFactor);
YrkStatus yrksAdd_32sc_ISfs(const Yrk32sc* pSrc, Yrk32sc* pSrcDst, int len, int scaleFactor);
YrkStatus yrksAdd_32u(const uint32_t* pSrc1, const uint32_t* pSrc2, uint32_t* pDst, int len);
/* This type has no in-place form of its own, but pDst may be the very same vector as pSrc1 or
   pSrc2. */
YrkStatus yrksAdd_64s_Sfs(const int64_t* pSrc1, const int64_t* pSrc2, int64_t* pDst, int len, int scaleFactor);
/* Floating-point sums have no scale factor and aren't held to a bound: 3e38 + 3e38 becomes
   infinity. */
YrkStatus yrksAdd_32f(const float* pSrc1, const float* pSrc2, float* pDst, int len);
YrkStatus yrksAdd_32f_I(const float* pSrc, float* pSrcDst, int len);
YrkStatus yrksAdd_64f(const double* pSrc1, const double* pSrc2, double* pDst, int len);
YrkStatus yrksAdd_64f_I(const double* pSrc, double* pSrcDst, int len);
YrkStatus yrksAdd_32fc(const Yrk32fc* pSrc1, const Yrk32fc* pSrc2, Yrk32fc* pDst, int len);
YrkStatus yrksAdd_32fc_I(const Yrk32fc* pSrc, Yrk32fc* pSrcDst, int len);
YrkStatus yrksAdd_64fc(const Yrk64fc* pSrc1, const Yrk64fc* pSrc2, Yrk64fc* pDst, int len);
YrkStatus yrksAdd_64fc_I(const Yrk64fc* pSrc, Yrk64fc* pSrcDst, int len);

/* pDst[i] = pSrc[i] + val. */
YrkStatus yrksAddC_8u_ISfs(uint8_t val, uint8_t* pSrcDst, int len, int scaleFactor);
/* The constant comes after the source here, but first in the in-place forms. Being unsigned it can
   only raise a value; to lower one, use yrksSubC. By the rule for scale factors a negative one
   enlarges: (10 + 5) with factor -1 gives 30. */
YrkStatus yrksAddC_8u_Sfs(const uint8_t* pSrc, uint8_t val, uint8_t* pDst, int len, int scaleFactor);
YrkStatus yrksAddC_16u_ISfs(uint16_t val, uint16_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksAddC_16u_Sfs(const uint16_t* pSrc, uint16_t val, uint16_t* pDst, int len, int scaleFactor);
YrkStatus yrksAddC_16s_ISfs(int16_t val, int16_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksAddC_16s_Sfs(const int16_t* pSrc, int16_t val, int16_t* pDst, int len, int scaleFactor);
/* The constant has a part for each part of the samples, so one call can shift both by different
   amounts; an im of 0 leaves the imaginary parts to the scale factor alone. */
YrkStatus yrksAddC_16sc_ISfs(Yrk16sc val, Yrk16sc* pSrcDst, int len, int scaleFactor);
YrkStatus yrksAddC_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc val, Yrk16sc* pDst, int len, int scaleFactor);
YrkStatus yrksAddC_32s_ISfs(int32_t val, int32_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksAddC_32s_Sfs(const int32_t* pSrc, int32_t val, int32_t* pDst, int len, int scaleFactor);
YrkStatus yrksAddC_32sc_ISfs(Yrk32sc val, Yrk32sc* pSrcDst, int len, int scaleFactor);
YrkStatus yrksAddC_32sc_Sfs(const Yrk32sc* pSrc, Yrk32sc val, Yrk32sc* pDst, int len, int scaleFactor);
YrkStatus yrksAddC_16s_I(int16_t val, int16_t* pSrcDst, int len);
YrkStatus yrksAddC_32f(const float* pSrc, float val, float* pDst, int len);
YrkStatus yrksAddC_32f_I(float val, float* pSrcDst, int len);
YrkStatus yrksAddC_64f(const double* pSrc, double val, double* pDst, int len);
YrkStatus yrksAddC_64f_I(double val, double* pSrcDst, int len);
YrkStatus yrksAddC_32fc(const Yrk32fc* pSrc, Yrk32fc val, Yrk32fc* pDst, int len);
YrkStatus yrksAddC_32fc_I(Yrk32fc val, Yrk32fc* pSrcDst, int len);
YrkStatus yrksAddC_64fc(const Yrk64fc* pSrc, Yrk64fc val, Yrk64fc* pDst, int len);
YrkStatus yrksAddC_64fc_I(Yrk64fc val, Yrk64fc* pSrcDst, int len);

/* pDst[i] = pSrc2[i] - pSrc1[i]; in place pSrcDst[i] - pSrc[i]. */
YrkStatus yrksSub_8u_Sfs(const uint8_t* pSrc1, const uint8_t* pSrc2, uint8_t* pDst, int len, int scaleFactor);
/* What is subtracted comes first and the vector to change second. An unsigned result can't go
   below 0: 5 in pSrcDst less 20 in pSrc gives 0. */
YrkStatus yrksSub_8u_ISfs(const uint8_t* pSrc, uint8_t* pSrcDst, int len, int scaleFactor);
/* The order is the reverse of how a difference is written: pSrc1 = 3 and pSrc2 = 10 give 7. To get
   a - b, pass b first; swapped arguments compile just as well and turn the sign. */
YrkStatus yrksSub_16s(const int16_t* pSrc1, const int16_t* pSrc2, int16_t* pDst, int len);
YrkStatus yrksSub_16s_I(const int16_t* pSrc, int16_t* pSrcDst, int len);
/* A difference may need 17 bits. 32767 - (-32768) is 65535, which factor 1 makes 32767.5; that
   rounds to the even 32768 and then saturates to 32767. */
YrkStatus yrksSub_16s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksSub_16s_ISfs(const int16_t* pSrc, int16_t* pSrcDst, int len, int scaleFactor);
/* Differences stay within 65535 either way, so a float holds them exactly. */
YrkStatus yrksSub_16s32f(const int16_t* pSrc1, const int16_t* pSrc2, float* pDst, int len);
/* Wherever pSrc1 is larger the result is 0, whatever the scale factor. For the distance between
   two unsigned vectors, one call in each order gives the two halves, of which one is 0 at each
   element. */
YrkStatus yrksSub_16u_Sfs(const uint16_t* pSrc1, const uint16_t* pSrc2, uint16_t* pDst, int len, int scaleFactor);
YrkStatus yrksSub_16u_ISfs(const uint16_t* pSrc, uint16_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSub_32s_Sfs(const int32_t* pSrc1, const int32_t* pSrc2, int32_t* pDst, int len, int scaleFactor);
YrkStatus yrksSub_32s_ISfs(const int32_t* pSrc, int32_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSub_16sc_Sfs(const Yrk16sc* pSrc1, const Yrk16sc* pSrc2, Yrk16sc* pDst, int len, int scaleFactor);
YrkStatus yrksSub_16sc_ISfs(const Yrk16sc* pSrc, Yrk16sc* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSub_32sc_Sfs(const Yrk32sc* pSrc1, const Yrk32sc* pSrc2, Yrk32sc* pDst, int len, int scaleFactor);
YrkStatus yrksSub_32sc_ISfs(const Yrk32sc* pSrc, Yrk32sc* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSub_32f(const float* pSrc1, const float* pSrc2, float* pDst, int len);
YrkStatus yrksSub_32f_I(const float* pSrc, float* pSrcDst, int len);
YrkStatus yrksSub_64f(const double* pSrc1, const double* pSrc2, double* pDst, int len);
YrkStatus yrksSub_64f_I(const double* pSrc, double* pSrcDst, int len);
/* Here too the first vector is taken from the second, part by part: pSrc1 = (1, 2) and pSrc2 = (5,
   1) give (4, -1). */
YrkStatus yrksSub_32fc(const Yrk32fc* pSrc1, const Yrk32fc* pSrc2, Yrk32fc* pDst, int len);
YrkStatus yrksSub_32fc_I(const Yrk32fc* pSrc, Yrk32fc* pSrcDst, int len);
YrkStatus yrksSub_64fc(const Yrk64fc* pSrc1, const Yrk64fc* pSrc2, Yrk64fc* pDst, int len);
YrkStatus yrksSub_64fc_I(const Yrk64fc* pSrc, Yrk64fc* pSrcDst, int len);

/* pDst[i] = pSrc[i] - val. */
YrkStatus yrksSubC_8u_Sfs(const uint8_t* pSrc, uint8_t val, uint8_t* pDst, int len, int scaleFactor);
/* Values below val end at 0, so this takes away a floor: with val 16 and factor 0, 10 gives 0 and
   20 gives 4. */
YrkStatus yrksSubC_8u_ISfs(uint8_t val, uint8_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSubC_16u_Sfs(const uint16_t* pSrc, uint16_t val, uint16_t* pDst, int len, int scaleFactor);
YrkStatus yrksSubC_16u_ISfs(uint16_t val, uint16_t* pSrcDst, int len, int scaleFactor);
/* This isn't quite yrksAddC with -val, because 32768 is no 16-bit integer. With val -32768 a
   sample of 0 gives 32768, which saturates to 32767 at factor 0. */
YrkStatus yrksSubC_16s_Sfs(const int16_t* pSrc, int16_t val, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksSubC_16s_ISfs(int16_t val, int16_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSubC_16s_I(int16_t val, int16_t* pSrcDst, int len);
YrkStatus yrksSubC_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc val, Yrk16sc* pDst, int len, int scaleFactor);
YrkStatus yrksSubC_16sc_ISfs(Yrk16sc val, Yrk16sc* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSubC_32s_Sfs(const int32_t* pSrc, int32_t val, int32_t* pDst, int len, int scaleFactor);
YrkStatus yrksSubC_32s_ISfs(int32_t val, int32_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSubC_32sc_Sfs(const Yrk32sc* pSrc, Yrk32sc val, Yrk32sc* pDst, int len, int scaleFactor);
YrkStatus yrksSubC_32sc_ISfs(Yrk32sc val, Yrk32sc* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSubC_32f(const float* pSrc, float val, float* pDst, int len);
YrkStatus yrksSubC_32f_I(float val, float* pSrcDst, int len);
YrkStatus yrksSubC_32fc(const Yrk32fc* pSrc, Yrk32fc val, Yrk32fc* pDst, int len);
YrkStatus yrksSubC_32fc_I(Yrk32fc val, Yrk32fc* pSrcDst, int len);
YrkStatus yrksSubC_64f(const double* pSrc, double val, double* pDst, int len);
YrkStatus yrksSubC_64f_I(double val, double* pSrcDst, int len);
YrkStatus yrksSubC_64fc(const Yrk64fc* pSrc, Yrk64fc val, Yrk64fc* pDst, int len);
YrkStatus yrksSubC_64fc_I(Yrk64fc val, Yrk64fc* pSrcDst, int len);

/* pDst[i] = val - pSrc[i]. */
YrkStatus yrksSubCRev_8u_Sfs(const uint8_t* pSrc, uint8_t val, uint8_t* pDst, int len, int scaleFactor);
/* With val 255 and factor 0 this inverts a vector: 40 becomes 215, and no element saturates. With
   a smaller val, elements above it give 0. */
YrkStatus yrksSubCRev_8u_ISfs(uint8_t val, uint8_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSubCRev_16u_Sfs(const uint16_t* pSrc, uint16_t val, uint16_t* pDst, int len, int scaleFactor);
YrkStatus yrksSubCRev_16u_ISfs(uint16_t val, uint16_t* pSrcDst, int len, int scaleFactor);
/* With val 0 and factor 0 this negates. -32768 has no positive counterpart and saturates to 32767,
   so negating twice doesn't bring it back. */
YrkStatus yrksSubCRev_16s_Sfs(const int16_t* pSrc, int16_t val, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksSubCRev_16s_ISfs(int16_t val, int16_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSubCRev_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc val, Yrk16sc* pDst, int len, int scaleFactor);
YrkStatus yrksSubCRev_16sc_ISfs(Yrk16sc val, Yrk16sc* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSubCRev_32s_Sfs(const int32_t* pSrc, int32_t val, int32_t* pDst, int len, int scaleFactor);
YrkStatus yrksSubCRev_32s_ISfs(int32_t val, int32_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSubCRev_32sc_Sfs(const Yrk32sc* pSrc, Yrk32sc val, Yrk32sc* pDst, int len, int scaleFactor);
YrkStatus yrksSubCRev_32sc_ISfs(Yrk32sc val, Yrk32sc* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSubCRev_32f(const float* pSrc, float val, float* pDst, int len);
YrkStatus yrksSubCRev_32f_I(float val, float* pSrcDst, int len);
/* A val of (0, 0) turns the sign of both parts, which isn't the conjugate: (3, 4) becomes (-3,
   -4). */
YrkStatus yrksSubCRev_32fc(const Yrk32fc* pSrc, Yrk32fc val, Yrk32fc* pDst, int len);
YrkStatus yrksSubCRev_32fc_I(Yrk32fc val, Yrk32fc* pSrcDst, int len);
YrkStatus yrksSubCRev_64f(const double* pSrc, double val, double* pDst, int len);
YrkStatus yrksSubCRev_64f_I(double val, double* pSrcDst, int len);
YrkStatus yrksSubCRev_64fc(const Yrk64fc* pSrc, Yrk64fc val, Yrk64fc* pDst, int len);
YrkStatus yrksSubCRev_64fc_I(Yrk64fc val, Yrk64fc* pSrcDst, int len);

/* pSrcDst[i] += pSrc1[i] * pSrc2[i], or pSrc[i] * val. A scale factor is for the whole sum. The 32s form computes in
   double precision. The real floating-point forms go element by element, so their vectors may overlap. The last bit
   of the 32fc form depends on the vectors' addresses modulo 16. */
YrkStatus yrksAddProductC_32f(const float* pSrc, float val, float* pSrcDst, int len);
/* Partial overlap is an exception to the library's rule, made for the real floating-point forms.
   For the complex and integer forms below, pSrcDst has to be a vector of its own or the very same
   as a source of its type. */
YrkStatus yrksAddProduct_32f(const float* pSrc1, const float* pSrc2, float* pSrcDst, int len);
YrkStatus yrksAddProduct_64f(const double* pSrc1, const double* pSrc2, double* pSrcDst, int len);
/* Equal data at other addresses may differ in the last bit. Compare results with a tolerance, or
   keep the vectors at the same offsets from a 16-byte boundary where runs have to agree bit for
   bit. */
YrkStatus yrksAddProduct_32fc(const Yrk32fc* pSrc1, const Yrk32fc* pSrc2, Yrk32fc* pSrcDst, int len);
YrkStatus yrksAddProduct_64fc(const Yrk64fc* pSrc1, const Yrk64fc* pSrc2, Yrk64fc* pSrcDst, int len);
/* The old content of pSrcDst is scaled as well: 100 + 20 * 30 with factor 2 gives 700 / 4 = 175,
   not 100 + 150. When products are summed over several calls, any factor but 0 therefore changes
   the earlier ones again with each call. */
YrkStatus yrksAddProduct_16s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int16_t* pSrcDst, int len,
                                 int scaleFactor);
/* One product can be as large as 2^30, from -32768 * -32768, so two of these already saturate an
   accumulator that began at 0 with factor 0. */
YrkStatus yrksAddProduct_16s32s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int32_t* pSrcDst, int len,
                                    int scaleFactor);
/* A double holds 53 bits. 2147483647 squared is 2^62 - 2^32 + 1, and the final 1 is lost before
   the scaling; smaller products, below 2^53, are exact. */
YrkStatus yrksAddProduct_32s_Sfs(const int32_t* pSrc1, const int32_t* pSrc2, int32_t* pSrcDst, int len,
                                 int scaleFactor);

/* pDst[i] = |pSrc[i]|; the most negative integer gives the largest. */
YrkStatus yrksAbs_16s(const int16_t* pSrc, int16_t* pDst, int len);
/* -32768 becomes 32767, one less than its true magnitude, so afterwards it can't be told from a
   sample that was -32767 or 32767. */
YrkStatus yrksAbs_16s_I(int16_t* pSrcDst, int len);
YrkStatus yrksAbs_32s(const int32_t* pSrc, int32_t* pDst, int len);
YrkStatus yrksAbs_32s_I(int32_t* pSrcDst, int len);
YrkStatus yrksAbs_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksAbs_32f_I(float* pSrcDst, int len);
YrkStatus yrksAbs_64f(const double* pSrc, double* pDst, int len);
YrkStatus yrksAbs_64f_I(double* pSrcDst, int len);

/* pDst[i] = pSrc1[i] * pSrc2[i]. The 32s form computes in double precision: a product beyond 53 bits is rounded before
   it is scaled. The Low form keeps the low 32 bits of the shifted product. */
YrkStatus yrksMul_32f(const float* pSrc1, const float* pSrc2, float* pDst, int len);
YrkStatus yrksMul_32f_I(const float* pSrc, float* pSrcDst, int len);
YrkStatus yrksMul_64f(const double* pSrc1, const double* pSrc2, double* pDst, int len);
YrkStatus yrksMul_64f_I(const double* pSrc, double* pSrcDst, int len);
/* This is the complex product, not one of parts: (1, 2) * (3, 4) is (3 - 8, 4 + 6) = (-5, 10). */
YrkStatus yrksMul_32fc(const Yrk32fc* pSrc1, const Yrk32fc* pSrc2, Yrk32fc* pDst, int len);
YrkStatus yrksMul_32fc_I(const Yrk32fc* pSrc, Yrk32fc* pSrcDst, int len);
YrkStatus yrksMul_64fc(const Yrk64fc* pSrc1, const Yrk64fc* pSrc2, Yrk64fc* pDst, int len);
YrkStatus yrksMul_64fc_I(const Yrk64fc* pSrc, Yrk64fc* pSrcDst, int len);
/* The real vector comes first. It has len floats where the complex one has len pairs, and each
   float multiplies both parts of its pair: 0.5 * (2, -4) gives (1, -2). */
YrkStatus yrksMul_32f32fc(const float* pSrc1, const Yrk32fc* pSrc2, Yrk32fc* pDst, int len);
YrkStatus yrksMul_32f32fc_I(const float* pSrc, Yrk32fc* pSrcDst, int len);
YrkStatus yrksMul_16s(const int16_t* pSrc1, const int16_t* pSrc2, int16_t* pDst, int len);
YrkStatus yrksMul_16s_I(const int16_t* pSrc, int16_t* pSrcDst, int len);
/* With factor 15 this multiplies fractions stored as value * 32768: 16384 * 16384 gives 8192, that
   is 0.5 * 0.5 = 0.25. Only -32768 * -32768 then leaves the range, and it saturates to 32767. */
YrkStatus yrksMul_16s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksMul_16s_ISfs(const int16_t* pSrc, int16_t* pSrcDst, int len, int scaleFactor);
/* The largest product, 2^30, fits in 32 bits, so a factor of 0 gives exact results without
   saturation. */
YrkStatus yrksMul_16s32s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int32_t* pDst, int len, int scaleFactor);
/* Products may have more than the 24 bits of a float: 32767 * 32767 = 1073676289 is stored as
   1073676288. Use the 16s32s form for exact ones. */
YrkStatus yrksMul_16s32f(const int16_t* pSrc1, const int16_t* pSrc2, float* pDst, int len);
/* Each part is a sum of two products and may reach 2^31: (-32768, -32768) squared has that as its
   imaginary part. Factor 15 makes it 65536, which saturates; factor 17 brings it to 16384. */
YrkStatus yrksMul_16sc_Sfs(const Yrk16sc* pSrc1, const Yrk16sc* pSrc2, Yrk16sc* pDst, int len, int scaleFactor);
YrkStatus yrksMul_16sc_ISfs(const Yrk16sc* pSrc, Yrk16sc* pSrcDst, int len, int scaleFactor);
/* 255 * 255 = 65025 fits in 16 bits, so there is nothing to scale. */
YrkStatus yrksMul_8u16u(const uint8_t* pSrc1, const uint8_t* pSrc2, uint16_t* pDst, int len);
/* With a factor of 8, 255 isn't quite a gain of one: 255 * 255 / 256 rounds to 254. */
YrkStatus yrksMul_8u_ISfs(const uint8_t* pSrc, uint8_t* pSrcDst, int len, int sf);
YrkStatus yrksMul_8u_Sfs(const uint8_t* pSrc1, const uint8_t* pSrc2, uint8_t* pDst, int len, int sf);
YrkStatus yrksMul_16u_ISfs(const uint16_t* pSrc, uint16_t* pSrcDst, int len, int sf);
YrkStatus yrksMul_16u_Sfs(const uint16_t* pSrc1, const uint16_t* pSrc2, uint16_t* pDst, int len, int sf);
/* The unsigned vector comes first, the signed one second, and the result is signed. With factor 16
   the first acts as a gain below one: 32768 * 1000 gives 500. */
YrkStatus yrksMul_16u16s_Sfs(const uint16_t* pSrc1, const int16_t* pSrc2, int16_t* pDst, int len, int sf);
YrkStatus yrksMul_32s_ISfs(const int32_t* pSrc, int32_t* pSrcDst, int len, int sf);
YrkStatus yrksMul_32s_Sfs(const int32_t* pSrc1, const int32_t* pSrc2, int32_t* pDst, int len, int sf);
YrkStatus yrksMul_32sc_ISfs(const Yrk32sc* pSrc, Yrk32sc* pSrcDst, int len, int sf);
YrkStatus yrksMul_32sc_Sfs(const Yrk32sc* pSrc1, const Yrk32sc* pSrc2, Yrk32sc* pDst, int len, int sf);
YrkStatus yrksMul_32s32sc_ISfs(const int32_t* pSrc, Yrk32sc* pSrcDst, int len, int sf);
/* The real factor multiplies both parts, so the angle stays the same but for rounding and
   saturation. */
YrkStatus yrksMul_32s32sc_Sfs(const int32_t* pSrc1, const Yrk32sc* pSrc2, Yrk32sc* pDst, int len, int sf);
/* Upper bits are dropped rather than saturated: 65536 * 65536 with factor 0 gives 0 here, where
   yrksMul_32s_Sfs gives 2147483647. */
YrkStatus yrksMul_Low_32s_Sfs(const int32_t* pSrc1, const int32_t* pSrc2, int32_t* pDst, int len, int sf);

/* pDst[i] = pSrc[i] * val. The Low form follows the processor's rounding mode, and what 32 bits can't hold gives
   -32768. */
YrkStatus yrksMulC_32f(const float* pSrc, float val, float* pDst, int len);
YrkStatus yrksMulC_32f_I(float val, float* pSrcDst, int len);
YrkStatus yrksMulC_64f(const double* pSrc, double val, double* pDst, int len);
YrkStatus yrksMulC_64f_I(double val, double* pSrcDst, int len);
/* A complex constant turns as well as scales: with val (0, 1), (3, 4) becomes (-4, 3), a quarter
   turn. */
YrkStatus yrksMulC_32fc(const Yrk32fc* pSrc, Yrk32fc val, Yrk32fc* pDst, int len);
YrkStatus yrksMulC_32fc_I(Yrk32fc val, Yrk32fc* pSrcDst, int len);
YrkStatus yrksMulC_64fc(const Yrk64fc* pSrc, Yrk64fc val, Yrk64fc* pDst, int len);
YrkStatus yrksMulC_64fc_I(Yrk64fc val, Yrk64fc* pSrcDst, int len);
/* The float product is scaled, rounded and saturated like an integer result: 3 * 0.5 with factor 0
   gives 2, and 40000 gives 32767. */
YrkStatus yrksMulC_32f16s_Sfs(const float* pSrc, float val, int16_t* pDst, int len, int scaleFactor);
/* Beyond 32 bits the sign is lost: a product of 3e9 gives -32768, where the form above gives
   32767. A half such as 2.5 gives 2 in the default rounding mode and 3 when the mode is upward. */
YrkStatus yrksMulC_Low_32f16s(const float* pSrc, float val, int16_t* pDst, int len);
YrkStatus yrksMulC_16s_I(int16_t val, int16_t* pSrcDst, int len);
/* Constant and factor together make a fraction: val 3 with factor 1 is a gain of 1.5, so 5 becomes
   7.5 and rounds to 8. */
YrkStatus yrksMulC_16s_ISfs(int16_t val, int16_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksMulC_16s_Sfs(const int16_t* pSrc, int16_t val, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksMulC_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc val, Yrk16sc* pDst, int len, int scaleFactor);
YrkStatus yrksMulC_16sc_ISfs(Yrk16sc val, Yrk16sc* pSrcDst, int len, int scaleFactor);
YrkStatus yrksMulC_8u_ISfs(uint8_t val, uint8_t* pSrcDst, int len, int sf);
YrkStatus yrksMulC_8u_Sfs(const uint8_t* pSrc, uint8_t val, uint8_t* pDst, int len, int sf);
YrkStatus yrksMulC_16u_ISfs(uint16_t val, uint16_t* pSrcDst, int len, int sf);
YrkStatus yrksMulC_16u_Sfs(const uint16_t* pSrc, uint16_t val, uint16_t* pDst, int len, int sf);
YrkStatus yrksMulC_32s_ISfs(int32_t val, int32_t* pSrcDst, int len, int sf);
YrkStatus yrksMulC_32s_Sfs(const int32_t* pSrc, int32_t val, int32_t* pDst, int len, int sf);
YrkStatus yrksMulC_32sc_ISfs(Yrk32sc val, Yrk32sc* pSrcDst, int len, int sf);
YrkStatus yrksMulC_32sc_Sfs(const Yrk32sc* pSrc, Yrk32sc val, Yrk32sc* pDst, int len, int sf);
YrkStatus yrksMulC_64s_ISfs(int64_t val, int64_t* pSrcDst, int len, int sf);
/* A double constant can be a fraction by itself, with no scale factor: 0.5 * 7 = 3.5 becomes 4. */
YrkStatus yrksMulC_64f64s_ISfs(double val, int64_t* pSrcDst, int len, int sf);

/* The product of two packed spectra of real signals of len samples, in the layouts that yrksConjPack and yrksConjPerm
   read. PackConj multiplies by the conjugate of pSrcDst. The integer forms round toward minus infinity. */
YrkStatus yrksMulPack_32f(const float* pSrc1, const float* pSrc2, float* pDst, int len);
/* Multiplying spectra is circular convolution in time. For an ordinary one, pad both signals with
   zeros to at least the sum of their lengths less 1 before the transform. Both operands need the
   same len and the same layout; Pack and Perm don't mix. */
YrkStatus yrksMulPack_32f_I(const float* pSrc, float* pSrcDst, int len);
YrkStatus yrksMulPack_64f(const double* pSrc1, const double* pSrc2, double* pDst, int len);
YrkStatus yrksMulPack_64f_I(const double* pSrc, double* pSrcDst, int len);
/* Unlike the Sfs rule elsewhere, halves aren't rounded to even: a result of 7 with factor 1 gives
   3 rather than 4, and -1 gives -1 rather than 0. */
YrkStatus yrksMulPack_16s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksMulPack_16s_ISfs(const int16_t* pSrc, int16_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksMulPerm_32f(const float* pSrc1, const float* pSrc2, float* pDst, int len);
YrkStatus yrksMulPerm_32f_I(const float* pSrc, float* pSrcDst, int len);
YrkStatus yrksMulPerm_64f(const double* pSrc1, const double* pSrc2, double* pDst, int len);
YrkStatus yrksMulPerm_64f_I(const double* pSrc, double* pSrcDst, int len);
YrkStatus yrksMulPerm_16s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksMulPerm_16s_ISfs(const int16_t* pSrc, int16_t* pSrcDst, int len, int scaleFactor);
/* It matters which spectrum is in pSrcDst, for that one is conjugated and then overwritten.
   Exchanging the two gives the conjugate product, which in time is the correlation reversed. */
YrkStatus yrksMulPackConj_32f_I(const float* pSrc, float* pSrcDst, int len);
YrkStatus yrksMulPackConj_64f_I(const double* pSrc, double* pSrcDst, int len);

/* pDst[i] = pSrc2[i] / pSrc1[i]; in place pSrcDst[i] / pSrc[i]. A zero divisor gives yrkWrnZeroDivisor; its element
   becomes an infinity or NaN, or the bound of the integer type on the dividend's side (0 for 0/0 and for complex
   integers). Integers round in the processor's current mode, the Round forms by rndMode.
   Complex quotients begin with a product of both elements, which may leave the range where the quotient doesn't. With
   denormals flushed, a divisor below 1.1e-19 (64fc: 1.5e-154) counts as 0, and one in the top three octaves of the
   range can make 0 or NaN of them. The same holds for yrksDivC, which loses digits from 2e31 (64fc: 1e292) on.
   Vectors of 1,000,000 elements and more take two threads, in the Round forms up to four.
   The 64f, 64fc and 32s16s forms share divisions between neighbours: last bits, and with 32s16s halves, depend on
   those, on whether the vector is split over threads, and but for 64fc on the address of the destination. */
YrkStatus yrksDiv_32f(const float* pSrc1, const float* pSrc2, float* pDst, int len);
/* The divisor comes first, and the dividend is what gets replaced: pSrc = 4 and pSrcDst = 10 give
   2.5. */
YrkStatus yrksDiv_32f_I(const float* pSrc, float* pSrcDst, int len);
/* An element divided alone and the same one inside a vector may differ in the last bits, so don't
   test these results for exact equality. */
YrkStatus yrksDiv_64f(const double* pSrc1, const double* pSrc2, double* pDst, int len);
YrkStatus yrksDiv_64f_I(const double* pSrc, double* pSrcDst, int len);
/* With elements near 1e20 the first product is about 1e40, beyond a float's range, though the
   quotient is near 1. Scale such vectors down first, or use the 64fc form. */
YrkStatus yrksDiv_32fc(const Yrk32fc* pSrc1, const Yrk32fc* pSrc2, Yrk32fc* pDst, int len);
YrkStatus yrksDiv_32fc_I(const Yrk32fc* pSrc, Yrk32fc* pSrcDst, int len);
YrkStatus yrksDiv_64fc(const Yrk64fc* pSrc1, const Yrk64fc* pSrc2, Yrk64fc* pDst, int len);
YrkStatus yrksDiv_64fc_I(const Yrk64fc* pSrc, Yrk64fc* pSrcDst, int len);
/* Both rndMode and scaleFactor are passed as numbers, with the mode first; the Round forms don't
   look to the processor's mode for their rounding. */
YrkStatus yrksDiv_Round_16s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int16_t* pDst, int len,
                                YrkRoundMode rndMode, int scaleFactor);
YrkStatus yrksDiv_Round_16s_ISfs(const int16_t* pSrc, int16_t* pSrcDst, int len, YrkRoundMode rndMode, int scaleFactor);
YrkStatus yrksDiv_Round_16u_Sfs(const uint16_t* pSrc1, const uint16_t* pSrc2, uint16_t* pDst, int len,
                                YrkRoundMode rndMode, int scaleFactor);
YrkStatus yrksDiv_Round_16u_ISfs(const uint16_t* pSrc, uint16_t* pSrcDst, int len, YrkRoundMode rndMode,
                                 int scaleFactor);
YrkStatus yrksDiv_Round_8u_Sfs(const uint8_t* pSrc1, const uint8_t* pSrc2, uint8_t* pDst, int len, YrkRoundMode rndMode,
                               int scaleFactor);
YrkStatus yrksDiv_Round_8u_ISfs(const uint8_t* pSrc, uint8_t* pSrcDst, int len, YrkRoundMode rndMode, int scaleFactor);
YrkStatus yrksDiv_8u_Sfs(const uint8_t* pSrc1, const uint8_t* pSrc2, uint8_t* pDst, int len, int sf);
/* Zero divisors follow the sign of the dividend: 5 / 0 gives 32767, -5 / 0 gives -32768 and 0 / 0
   gives 0. The status is a warning, and the other elements are still computed. */
YrkStatus yrksDiv_16s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int16_t* pDst, int len, int sf);
YrkStatus yrksDiv_16u_Sfs(const uint16_t* pSrc1, const uint16_t* pSrc2, uint16_t* pDst, int len, int sf);
YrkStatus yrksDiv_16u_ISfs(const uint16_t* pSrc, uint16_t* pSrcDst, int len, int sf);
YrkStatus yrksDiv_16sc_Sfs(const Yrk16sc* pSrc1, const Yrk16sc* pSrc2, Yrk16sc* pDst, int len, int sf);
/* -2147483648 / -1 is one more than the type holds and with factor 0 saturates to 2147483647. */
YrkStatus yrksDiv_32s_Sfs(const int32_t* pSrc1, const int32_t* pSrc2, int32_t* pDst, int len, int sf);
/* The 16-bit divisors come first, then the 32-bit dividends. A quotient such as 5 / 2 may come out
   as 2 or 3 according to its neighbours. */
YrkStatus yrksDiv_32s16s_Sfs(const int16_t* pSrc1, const int32_t* pSrc2, int16_t* pDst, int len, int sf);
YrkStatus yrksDiv_8u_ISfs(const uint8_t* pSrc, uint8_t* pSrcDst, int len, int sf);
YrkStatus yrksDiv_16s_ISfs(const int16_t* pSrc, int16_t* pSrcDst, int len, int sf);
YrkStatus yrksDiv_16sc_ISfs(const Yrk16sc* pSrc, Yrk16sc* pSrcDst, int len, int sf);
YrkStatus yrksDiv_32s_ISfs(const int32_t* pSrc, int32_t* pSrcDst, int len, int sf);

/* pDst[i] = pSrc[i] / val, by way of the reciprocal: 75 / 30 may give 3. Integers but 64s round in the processor's
   current mode. A zero val gives yrkStsZeroDivisor, and so does a complex one whose square is 0 in its type; the 64s
   form saturates instead and gives yrkWrnZeroDivisor. */
YrkStatus yrksDivC_32f(const float* pSrc, float val, float* pDst, int len);
/* A zero val is an error found before the work, so pSrcDst stays as it was; yrksDiv in contrast
   writes its results and warns. */
YrkStatus yrksDivC_32f_I(float val, float* pSrcDst, int len);
YrkStatus yrksDivC_64f(const double* pSrc, double val, double* pDst, int len);
YrkStatus yrksDivC_64f_I(double val, double* pSrcDst, int len);
/* A val of (1e-30, 0) is refused though it isn't zero: its square, 1e-60, is 0 as a float. */
YrkStatus yrksDivC_32fc(const Yrk32fc* pSrc, Yrk32fc val, Yrk32fc* pDst, int len);
YrkStatus yrksDivC_32fc_I(Yrk32fc val, Yrk32fc* pSrcDst, int len);
YrkStatus yrksDivC_64fc(const Yrk64fc* pSrc, Yrk64fc val, Yrk64fc* pDst, int len);
YrkStatus yrksDivC_64fc_I(Yrk64fc val, Yrk64fc* pSrcDst, int len);
YrkStatus yrksDivC_8u_Sfs(const uint8_t* pSrc, uint8_t val, uint8_t* pDst, int len, int sf);
/* Going by the reciprocal, a quotient that should be an exact half may fall to either side of it,
   so don't count on halves to even here. */
YrkStatus yrksDivC_16s_Sfs(const int16_t* pSrc, int16_t val, int16_t* pDst, int len, int sf);
YrkStatus yrksDivC_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc val, Yrk16sc* pDst, int len, int sf);
YrkStatus yrksDivC_16u_Sfs(const uint16_t* pSrc, uint16_t val, uint16_t* pDst, int len, int sf);
YrkStatus yrksDivC_16u_ISfs(uint16_t val, uint16_t* pSrcDst, int len, int sf);
/* Here a zero val isn't an error: the vector is overwritten with saturated values, and the status
   is a positive warning that a test for failure lets pass. */
YrkStatus yrksDivC_64s_ISfs(int64_t val, int64_t* pSrcDst, int len, int sf);
YrkStatus yrksDivC_8u_ISfs(uint8_t val, uint8_t* pSrcDst, int len, int sf);
YrkStatus yrksDivC_16s_ISfs(int16_t val, int16_t* pSrcDst, int len, int sf);
YrkStatus yrksDivC_16sc_ISfs(Yrk16sc val, Yrk16sc* pSrcDst, int len, int sf);

/* pDst[i] = val / pSrc[i], with zero divisors as in yrksDiv. */
YrkStatus yrksDivCRev_32f(const float* pSrc, float val, float* pDst, int len);
/* With val 1 this takes reciprocals in place: 4 becomes 0.25, and a 0 becomes an infinity with a
   warning. */
YrkStatus yrksDivCRev_32f_I(float val, float* pSrcDst, int len);
/* No scale factor, so the fraction is lost: 1000 / 3 gives 333 in the default mode. A zero element
   gives 65535, or 0 if val is 0 too. */
YrkStatus yrksDivCRev_16u(const uint16_t* pSrc, uint16_t val, uint16_t* pDst, int len);
YrkStatus yrksDivCRev_16u_I(uint16_t val, uint16_t* pSrcDst, int len);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
