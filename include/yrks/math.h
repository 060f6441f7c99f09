/* Elementary functions: squares, roots, exponentials, logarithms, the arctangent, normalisation.

   Errors are given in units in the last place (ulp) of the exact result, for rounding to nearest; in the processor's
   other roundings they stay within 8. A result depends neither on its neighbours nor, unless it is the C library's, on
   the processor. Every scale factor is valid. Where an integer is said to follow the caller's rounding, that is the
   processor's current one. Nothing here allocates; the square roots use two threads for vectors of 100,000 to 1,000,000
   elements and more. */
#ifndef YRKS_MATH_H
#define YRKS_MATH_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* pDst[i] = pSrc[i] * pSrc[i], just as yrksMul gives it. */
YrkStatus yrksSqr_8u_Sfs(const uint8_t* pSrc, uint8_t* pDst, int len, int scaleFactor);
YrkStatus yrksSqr_8u_ISfs(uint8_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSqr_16u_Sfs(const uint16_t* pSrc, uint16_t* pDst, int len, int scaleFactor);
YrkStatus yrksSqr_16u_ISfs(uint16_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSqr_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksSqr_16s_ISfs(int16_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSqr_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, int scaleFactor);
YrkStatus yrksSqr_16sc_ISfs(Yrk16sc* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSqr_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksSqr_32f_I(float* pSrcDst, int len);
YrkStatus yrksSqr_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksSqr_32fc_I(Yrk32fc* pSrcDst, int len);
YrkStatus yrksSqr_64f(const double* pSrc, double* pDst, int len);
YrkStatus yrksSqr_64f_I(double* pSrcDst, int len);
YrkStatus yrksSqr_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len);
YrkStatus yrksSqr_64fc_I(Yrk64fc* pSrcDst, int len);

/* The square root, correctly rounded. A negative element gives a NaN and yrkWrnSqrtOfNegative; -0 gives -0. The
   invalid-operation flag stays as it was, and yrksSqrt_32f neither traps nor raises any flag but that for inexact
   results. */
YrkStatus yrksSqrt_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksSqrt_32f_I(float* pSrcDst, int len);
YrkStatus yrksSqrt_64f(const double* pSrc, double* pDst, int len);
YrkStatus yrksSqrt_64f_I(double* pSrcDst, int len);

/* The principal root of any finite element, each part within 3 ulp: the real part is never negative, the imaginary one
   only where the element's is below 0. */
YrkStatus yrksSqrt_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksSqrt_32fc_I(Yrk32fc* pSrcDst, int len);
YrkStatus yrksSqrt_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len);
YrkStatus yrksSqrt_64fc_I(Yrk64fc* pSrcDst, int len);

/* The exact root times 2^-scaleFactor, halves to even in any rounding. A negative element gives 0 and
   yrkWrnSqrtOfNegative. A narrower destination may begin where the source does. */
YrkStatus yrksSqrt_8u_Sfs(const uint8_t* pSrc, uint8_t* pDst, int len, int scaleFactor);
YrkStatus yrksSqrt_8u_ISfs(uint8_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSqrt_16u_Sfs(const uint16_t* pSrc, uint16_t* pDst, int len, int scaleFactor);
YrkStatus yrksSqrt_16u_ISfs(uint16_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSqrt_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksSqrt_16s_ISfs(int16_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksSqrt_32s16s_Sfs(const int32_t* pSrc, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksSqrt_64s16s_Sfs(const int64_t* pSrc, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksSqrt_64s_Sfs(const int64_t* pSrc, int64_t* pDst, int len, int scaleFactor);
YrkStatus yrksSqrt_64s_ISfs(int64_t* pSrcDst, int len, int scaleFactor);

/* The principal root times 2^-scaleFactor. The magnitudes of its parts follow the caller's rounding. */
YrkStatus yrksSqrt_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, int scaleFactor);
YrkStatus yrksSqrt_16sc_ISfs(Yrk16sc* pSrcDst, int len, int scaleFactor);

/* The cube root, within 2 ulp. Zeros and denormal numbers give +0, infinities and NaN stay. The integers follow the
   caller's rounding. Both clear the invalid-operation and underflow flags, whoever set them. */
YrkStatus yrksCubrt_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksCubrt_32s16s_Sfs(const int32_t* pSrc, int16_t* pDst, int len, int scaleFactor);

/* e^x, within 1 ulp. There are no denormal results: +0 comes from -87.336502 down, and for doubles from
   -708.39599609375. Only double results of vectors shorter than 4 are the C library's, denormal ones included.
   A signalling NaN counts as the infinity of its sign, except that a negative one stays a NaN in yrksExp_32f and that
   yrksExp_32f64f keeps every NaN. yrksExp_32f clears all exception flags but that for inexact results, whoever set
   them. */
YrkStatus yrksExp_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksExp_32f_I(float* pSrcDst, int len);
YrkStatus yrksExp_64f(const double* pSrc, double* pDst, int len);
YrkStatus yrksExp_64f_I(double* pSrcDst, int len);
YrkStatus yrksExp_32f64f(const float* pSrc, double* pDst, int len);

/* e^x * 2^-scaleFactor, halves rounded up. */
YrkStatus yrksExp_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksExp_16s_ISfs(int16_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrksExp_32s_Sfs(const int32_t* pSrc, int32_t* pDst, int len, int scaleFactor);
YrkStatus yrksExp_32s_ISfs(int32_t* pSrcDst, int len, int scaleFactor);

/* At factor 0, e^x rounded to nearest, exactly. The factor 1 halves that rounded value (upward) and -1 doubles it, so
   x = 1 gives 2 and 6. At other factors the product is formed in double precision and truncated. */
YrkStatus yrksExp_64s_Sfs(const int64_t* pSrc, int64_t* pDst, int len, int scaleFactor);
YrkStatus yrksExp_64s_ISfs(int64_t* pSrcDst, int len, int scaleFactor);

/* ln x, within 1 ulp, of denormal numbers too. +0 gives -Inf; whatever has its sign bit set, -0 and a NaN included,
   counts as negative and gives a NaN. The first of these in the vector names the warning: yrkWrnLogOfZero or
   yrkWrnLogOfNegative. */
YrkStatus yrksLn_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksLn_32f_I(float* pSrcDst, int len);
YrkStatus yrksLn_64f(const double* pSrc, double* pDst, int len);
YrkStatus yrksLn_64f_I(double* pSrcDst, int len);
YrkStatus yrksLn_64f32f(const double* pSrc, float* pDst, int len);

/* ln x * 2^-scaleFactor. An element below 1 gives the smallest number of the destination, and the warnings as above.
   The factors from -13 to -1 work in single precision and follow the caller's rounding; the others round the exact
   value to nearest. */
YrkStatus yrksLn_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksLn_16s_ISfs(int16_t* pSrcDst, int len, int scaleFactor);

/* The same for ln x and for 10 log10 x of 32-bit elements, but a factor from 0 on rounds first and then shifts right:
   ln 3 gives 0 at factor 1. Negative factors work in single precision, follow the caller's rounding (for 16-bit results
   down to -14), and saturate at 2147483520. */
YrkStatus yrksLn_32s16s_Sfs(const int32_t* pSrc, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksLn_32s_Sfs(const int32_t* pSrc, int32_t* pDst, int len, int scaleFactor);
YrkStatus yrksLn_32s_ISfs(int32_t* pSrcDst, int len, int scaleFactor);
YrkStatus yrks10Log10_32s_Sfs(const int32_t* pSrc, int32_t* pDst, int len, int scaleFactor);
YrkStatus yrks10Log10_32s_ISfs(int32_t* pSrcDst, int len, int scaleFactor);

/* *pSum = the sum of ln pSrc[i], worked out in double precision. The first element that is +0, has its sign bit set or
   is another NaN ends it: with -Inf and yrkWrnLogOfZero, with a NaN and yrkWrnLogOfNegative, or with a NaN and
   yrkStsOk. */
YrkStatus yrksSumLn_32f(const float* pSrc, int len, float* pSum);
YrkStatus yrksSumLn_32f64f(const float* pSrc, int len, double* pSum);
YrkStatus yrksSumLn_64f(const double* pSrc, int len, double* pSum);
YrkStatus yrksSumLn_16s32f(const int16_t* pSrc, int len, float* pSum);

/* The arctangent, within 2 ulp. -0 gives +0, and so do doubles below 2^-1042. A signalling NaN gives pi/2 with its
   sign. */
YrkStatus yrksArctan_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksArctan_32f_I(float* pSrcDst, int len);
YrkStatus yrksArctan_64f(const double* pSrc, double* pDst, int len);
YrkStatus yrksArctan_64f_I(double* pSrcDst, int len);

/* pDst[i] = (pSrc[i] - vSub) * (1 / vDiv): the reciprocal is rounded, so this is not always the rounded quotient.
   A vDiv that is 0 or denormal gives yrkStsZeroDivisor. The integers are worked out in single precision and follow the
   caller's rounding; they leave the exception flags as they were, but clear that for invalid operations. */
YrkStatus yrksNormalize_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int len, int16_t vSub, int vDiv, int scaleFactor);
YrkStatus yrksNormalize_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, Yrk16sc vSub, int vDiv, int scaleFactor);
YrkStatus yrksNormalize_32f(const float* pSrc, float* pDst, int len, float vSub, float vDiv);
YrkStatus yrksNormalize_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len, Yrk32fc vSub, float vDiv);
YrkStatus yrksNormalize_64f(const double* pSrc, double* pDst, int len, double vSub, double vDiv);
YrkStatus yrksNormalize_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len, Yrk64fc vSub, double vDiv);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
