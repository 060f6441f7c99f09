/* Changes of the sampling rate by a whole factor, without any filter. Samples are moved bit for bit; pSrc and pDst may
   not overlap. *pDstLen becomes the number of elements written.

   After pointers and len, tested in this order: factor >= 1 (yrkStsBadSampleFactor); 0 <= *pPhase < factor
   (yrkStsBadSamplePhase). */
#ifndef YRKS_SAMPLING_H
#define YRKS_SAMPLING_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* pDst[k] = pSrc[*pPhase + k * factor] as far as pSrc reaches: len / factor elements rounded up at most, and maybe
   none. *pPhase becomes the phase of the next block, so that a signal may be cut anywhere. */
YrkStatus yrksSampleDown_16s(const int16_t* pSrc, int len, int16_t* pDst, int* pDstLen, int factor, int* pPhase);
YrkStatus yrksSampleDown_16sc(const Yrk16sc* pSrc, int len, Yrk16sc* pDst, int* pDstLen, int factor, int* pPhase);
YrkStatus yrksSampleDown_32f(const float* pSrc, int len, float* pDst, int* pDstLen, int factor, int* pPhase);
YrkStatus yrksSampleDown_32fc(const Yrk32fc* pSrc, int len, Yrk32fc* pDst, int* pDstLen, int factor, int* pPhase);
YrkStatus yrksSampleDown_64f(const double* pSrc, int len, double* pDst, int* pDstLen, int factor, int* pPhase);
YrkStatus yrksSampleDown_64fc(const Yrk64fc* pSrc, int len, Yrk64fc* pDst, int* pDstLen, int factor, int* pPhase);

/* factor * len elements, of which pDst[*pPhase + i * factor] = pSrc[i] and all others are 0. *pPhase is only read. More
   elements than an int can count give yrkStsBadLength, after the other tests. */
YrkStatus yrksSampleUp_16s(const int16_t* pSrc, int len, int16_t* pDst, int* pDstLen, int factor, int* pPhase);
YrkStatus yrksSampleUp_16sc(const Yrk16sc* pSrc, int len, Yrk16sc* pDst, int* pDstLen, int factor, int* pPhase);
YrkStatus yrksSampleUp_32f(const float* pSrc, int len, float* pDst, int* pDstLen, int factor, int* pPhase);
YrkStatus yrksSampleUp_32fc(const Yrk32fc* pSrc, int len, Yrk32fc* pDst, int* pDstLen, int factor, int* pPhase);
YrkStatus yrksSampleUp_64f(const double* pSrc, int len, double* pDst, int* pDstLen, int factor, int* pPhase);
YrkStatus yrksSampleUp_64fc(const Yrk64fc* pSrc, int len, Yrk64fc* pDst, int* pDstLen, int factor, int* pPhase);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
