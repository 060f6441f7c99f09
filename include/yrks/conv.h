/* Convolution and correlation. A destination may not overlap a source.

   A sum holds the terms whose two factors both exist. Short sums are formed term by term, in any order: each is right
   to the rounding of its own terms, an infinity or NaN reaches only the sums that hold it, and nothing is allocated.
   But a single NaN can make a float correlation up to 30 times as slow.

   Where it pays, yrksConv, yrksAutoCorr and yrksCrossCorr go through the FFT instead, but never with a source or a
   number of lags below 64 (complex: 16). The error of every output then goes with the product of the two sources'
   norms, so the small sums at the ends are less exact than their terms, and an infinity or NaN may spoil all outputs.
   Such a call allocates one block. If there is no memory for it, a long call gives yrkStsNoMemory and any other is
   summed term by term; each family tells what a long call is. A long call gives yrkStsBadOrder where it is beyond the
   transforms, whose longest has M = 2^27 points (64f and 64fc: 2^26).

   The _16s_Sfs forms compute in single precision. They multiply the sums by 2^-scaleFactor, round halves to even and
   saturate, and only their long calls may take the FFT: on 100,000 samples, yrksAutoCorr_16s_Sfs takes 30 times as long
   for 855 lags as for 856.

   A null pointer gives yrkStsNullPointer, and after that a length below 1 yrkStsBadLength. */
#ifndef YRKS_CONV_H
#define YRKS_CONV_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* pDst[n] = sum of pSrc1[k] * pSrc2[n - k], for the src1Len + src2Len - 1 outputs; more than 2^31 - 1 of them give
   yrkStsBadLength. A call is long from 512 outputs on if both sources have 64 samples. The outputs then have to fit
   into M, or, where one source is at least three times as long as the other, the shorter one into M / 4. From 20,000 to
   100,000 outputs on the FFT's blocks are shared among threads, with the same results for any number of them. */
YrkStatus yrksConv_32f(const float* pSrc1, int src1Len, const float* pSrc2, int src2Len, float* pDst);
YrkStatus yrksConv_64f(const double* pSrc1, int src1Len, const double* pSrc2, int src2Len, double* pDst);
YrkStatus yrksConv_16s_Sfs(const int16_t* pSrc1, int src1Len, const int16_t* pSrc2, int src2Len, int16_t* pDst,
                           int scaleFactor);

/* The outputs bias to bias + dstLen - 1 of a convolution, 0 where it has none. pSrc2 points to sample number bias of
   the second source, which therefore begins bias samples in front of it, or behind it where bias is negative: pDst[n] =
   sum of pSrc1[k] * pSrc2[n - k] over -bias <= n - k < src2Len - bias. Always term by term, in the order of k. With the
   shorter source first a call is up to 9 times as fast. */
YrkStatus yrksConvBiased_32f(const float* pSrc1, int src1Len, const float* pSrc2, int src2Len, float* pDst, int dstLen,
                             int bias);

/* pDst[n] = sum of pSrc1[k] * pSrc2[(n - k) mod N], for vectors of N = 4 or 8 elements. Floats are added in the same
   order in every release. The 16s form is unlike the others of its name: its sum wraps at 32 bits, a positive
   scaleFactor shifts it right without rounding (by 31 places at the most), a negative one shifts it left and loses the
   top bits, and the result is saturated. */
YrkStatus yrksConvCyclic4x4_32f32fc(const float* pSrc1, const Yrk32fc* pSrc2, Yrk32fc* pDst);
YrkStatus yrksConvCyclic8x8_32f(const float* pSrc1, const float* pSrc2, float* pDst);
YrkStatus yrksConvCyclic8x8_16s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int16_t* pDst, int scaleFactor);

/* pDst[n] = sum of pSrc[k + n] * conj(pSrc[k]) for the lags n below dstLen; from srcLen on they are 0. NormA multiplies
   by 1 / srcLen, a factor of single precision in the 64f and 64fc forms too. NormB divides lag n by srcLen - n. A call
   is long from 856 computed lags on (32fc: 152, 64fc: 368); the source then has to fit into M / 2. */
YrkStatus yrksAutoCorr_32f(const float* pSrc, int srcLen, float* pDst, int dstLen);
YrkStatus yrksAutoCorr_NormA_32f(const float* pSrc, int srcLen, float* pDst, int dstLen);
YrkStatus yrksAutoCorr_NormB_32f(const float* pSrc, int srcLen, float* pDst, int dstLen);
YrkStatus yrksAutoCorr_64f(const double* pSrc, int srcLen, double* pDst, int dstLen);
YrkStatus yrksAutoCorr_NormA_64f(const double* pSrc, int srcLen, double* pDst, int dstLen);
YrkStatus yrksAutoCorr_NormB_64f(const double* pSrc, int srcLen, double* pDst, int dstLen);
YrkStatus yrksAutoCorr_32fc(const Yrk32fc* pSrc, int srcLen, Yrk32fc* pDst, int dstLen);
YrkStatus yrksAutoCorr_NormA_32fc(const Yrk32fc* pSrc, int srcLen, Yrk32fc* pDst, int dstLen);
YrkStatus yrksAutoCorr_NormB_32fc(const Yrk32fc* pSrc, int srcLen, Yrk32fc* pDst, int dstLen);
YrkStatus yrksAutoCorr_64fc(const Yrk64fc* pSrc, int srcLen, Yrk64fc* pDst, int dstLen);
YrkStatus yrksAutoCorr_NormA_64fc(const Yrk64fc* pSrc, int srcLen, Yrk64fc* pDst, int dstLen);
YrkStatus yrksAutoCorr_NormB_64fc(const Yrk64fc* pSrc, int srcLen, Yrk64fc* pDst, int dstLen);
YrkStatus yrksAutoCorr_16s_Sfs(const int16_t* pSrc, int srcLen, int16_t* pDst, int dstLen, int scaleFactor);
YrkStatus yrksAutoCorr_NormA_16s_Sfs(const int16_t* pSrc, int srcLen, int16_t* pDst, int dstLen, int scaleFactor);
YrkStatus yrksAutoCorr_NormB_16s_Sfs(const int16_t* pSrc, int srcLen, int16_t* pDst, int dstLen, int scaleFactor);

/* pDst[n] = sum of conj(pSrc1[k]) * pSrc2[k + lowLag + n] for n below dstLen and any lowLag. Lags at which the sources
   don't overlap are 0, and are written even if the call then fails. It is long where the number of the other lags,
   times the shorter length and over the longer one, reaches 384 (32fc: 256, 64f and 64fc: 512). The limits of yrksConv
   then hold; in the _16s_Sfs form src1Len + src2Len - 1 has to fit into M.

   In a call that isn't long, yrksCrossCorr_16s_Sfs reads -32768 as -32767 at the odd places of pSrc2 for negative lags,
   and of pSrc1 for the others. Exempt are short runs of lags at which neither source lies inside the other, or only
   just: runs of fewer than 6 lags or with fewer than 7 terms, and the outer lags of those with up to 3 more.
   yrksCrossCorr_16s64s is exact, and never takes the FFT. */
YrkStatus yrksCrossCorr_32f(const float* pSrc1, int src1Len, const float* pSrc2, int src2Len, float* pDst, int dstLen,
                            int lowLag);
YrkStatus yrksCrossCorr_64f(const double* pSrc1, int src1Len, const double* pSrc2, int src2Len, double* pDst,
                            int dstLen, int lowLag);
YrkStatus yrksCrossCorr_32fc(const Yrk32fc* pSrc1, int src1Len, const Yrk32fc* pSrc2, int src2Len, Yrk32fc* pDst,
                             int dstLen, int lowLag);
YrkStatus yrksCrossCorr_64fc(const Yrk64fc* pSrc1, int src1Len, const Yrk64fc* pSrc2, int src2Len, Yrk64fc* pDst,
                             int dstLen, int lowLag);
YrkStatus yrksCrossCorr_16s_Sfs(const int16_t* pSrc1, int src1Len, const int16_t* pSrc2, int src2Len, int16_t* pDst,
                                int dstLen, int lowLag, int scaleFactor);
YrkStatus yrksCrossCorr_16s64s(const int16_t* pSrc1, int src1Len, const int16_t* pSrc2, int src2Len, int64_t* pDst,
                               int dstLen, int lowLag);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
