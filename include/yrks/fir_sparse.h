/* FIR filters with few taps over a long response, such as a model of echoes:

       y[n] = pNZTaps[0] x[n - pNZTapPos[0]] + pNZTaps[1] x[n - pNZTapPos[1]] + ...

   The sum is formed in single precision, from the largest position to the smallest. */
#ifndef YRKS_FIR_SPARSE_H
#define YRKS_FIR_SPARSE_H

#include "types.h"

typedef struct YrksFIRSparseState_32f YrksFIRSparseState_32f;

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* The bytes of a record. order is the largest position, and at least 1. A count or an order below 1, or a record of
   2^31 bytes or more, gives yrkStsBadTapsLength. */
YrkStatus yrksFIRSparseGetStateSize_32f(int nzTapsLen, int order, int* pSize);

/* Lays the record out in pBuffer, at any address; it needs no release. Positions begin at 0 or above and rise, or the
   answer is yrkStsBadSparsePositions. pDlyLine lists as many past samples as the largest position says, newest first;
   null stands for zeros. */
YrkStatus yrksFIRSparseInit_32f(YrksFIRSparseState_32f** ppState, const float* pNZTaps, const int32_t* pNZTapPos,
                                int nzTapsLen, const float* pDlyLine, uint8_t* pBuffer);

/* The next len samples of the signal. pSrc and pDst may not overlap. The record has no identifier, so one of another
   kind isn't noticed. */
YrkStatus yrksFIRSparse_32f(const float* pSrc, float* pDst, int len, YrksFIRSparseState_32f* pState);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
