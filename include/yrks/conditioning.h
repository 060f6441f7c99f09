/* Front ends of speech and radio receivers: pre-emphasis and frequency demodulation. */
#ifndef YRKS_CONDITIONING_H
#define YRKS_CONDITIONING_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* y[n] = x[n] - val * x[n - 1] in place, in single precision. Nothing is carried over: every call starts from
   x[-1] = 0. 16s is rounded as the processor is set to (to nearest, ties to even, unless the caller changed that) and
   saturated. */
YrkStatus yrksPreemphasize_32f(float* pSrcDst, int len, float val);
YrkStatus yrksPreemphasize_16s(int16_t* pSrcDst, int len, float val);

/* pDst[n] is the step in phase from sample n - 1 of a complex signal to sample n, with 32768 for pi radians, rounded
   half away from zero. A step of pi gives 32767, and one from or to a sample of 0 gives 0. *pDlyPoint is the sample
   before the first, and becomes the last, so that a signal may be cut anywhere. pDst may be one of the sources. */
YrkStatus yrksDemodulateFM_CToR_16s(const int16_t* pSrcRe, const int16_t* pSrcIm, int16_t* pDst, int len,
                                    Yrk16sc* pDlyPoint);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
