/* Median filters: they remove impulses and keep steps. */
#ifndef YRKS_MEDIAN_H
#define YRKS_MEDIAN_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* pDst[i] is the median of the maskSize samples around pSrc[i]; the source goes on with its first and its last sample.
   An even maskSize acts as the odd one below it and gives yrkWrnMaskReduced, one below 1 gives yrkStsBadLength.

   Masks from 11 on allocate one block. Without memory, and for masks above 2^30 - 8, the answer is yrkStsNoMemory and
   the destination holds the unfiltered source; one or two samples are their own medians and never fail. A window with a
   NaN has no particular median, and either of +0 and -0 may stand for the other. */
YrkStatus yrksFilterMedian_8u(const uint8_t* pSrc, uint8_t* pDst, int len, int maskSize);
YrkStatus yrksFilterMedian_16s(const int16_t* pSrc, int16_t* pDst, int len, int maskSize);
YrkStatus yrksFilterMedian_32s(const int32_t* pSrc, int32_t* pDst, int len, int maskSize);
YrkStatus yrksFilterMedian_32f(const float* pSrc, float* pDst, int len, int maskSize);
YrkStatus yrksFilterMedian_64f(const double* pSrc, double* pDst, int len, int maskSize);
YrkStatus yrksFilterMedian_8u_I(uint8_t* pSrcDst, int len, int maskSize);
YrkStatus yrksFilterMedian_16s_I(int16_t* pSrcDst, int len, int maskSize);
YrkStatus yrksFilterMedian_32s_I(int32_t* pSrcDst, int len, int maskSize);
YrkStatus yrksFilterMedian_32f_I(float* pSrcDst, int len, int maskSize);
YrkStatus yrksFilterMedian_64f_I(double* pSrcDst, int len, int maskSize);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
