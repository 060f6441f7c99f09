/* Discrete cosine transforms of any length N. Forward (the DCT-II) and inverse (the DCT-III) are
     y[k] = c(k) times the sum over n of x[n] cos(pi (2 n + 1) k / 2 N),
     x[n] = the sum over k of c(k) y[k] cos(pi (2 n + 1) k / 2 N),
   with c(0) = sqrt(1 / N) and c(k) = sqrt(2 / N) for all others: both keep a vector's energy, and one undoes the other.
   Powers of two are the fastest lengths; above 100, even ones are up to twice as fast as odd ones. Lengths 1, 2, 4 and
   8 give the same bits in every release. */
#ifndef YRKS_DCT_H
#define YRKS_DCT_H

#include "types.h"

/* State records: made, passed on and freed by the operations below. */
typedef struct YrksDCTFwdState_16s YrksDCTFwdState_16s;
typedef struct YrksDCTFwdState_32f YrksDCTFwdState_32f;
typedef struct YrksDCTFwdState_64f YrksDCTFwdState_64f;
typedef struct YrksDCTInvState_16s YrksDCTInvState_16s;
typedef struct YrksDCTInvState_32f YrksDCTInvState_32f;
typedef struct YrksDCTInvState_64f YrksDCTInvState_64f;

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* A record serves one length, direction and type; the hint changes nothing. It is made in one of two ways: InitAlloc
   allocates it; or GetSize tells the bytes of the record area, of an area that only the initialisation needs, and of
   the work buffer of a transform, and Init lays the record out in the caller's memory. Areas may lie at any address,
   and one of no bytes may be null. None of the three stores a result when it fails.

   GetSize tests len before its pointers. A power of two may be up to 2^26 (for 64f 2^25); other lengths have to be
   below half of that. A longer one gives yrkStsBadOrder. */
YrkStatus yrksDCTFwdGetSize_16s(int len, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize, int* pBufSize);
YrkStatus yrksDCTFwdGetSize_32f(int len, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize, int* pBufSize);
YrkStatus yrksDCTFwdGetSize_64f(int len, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize, int* pBufSize);
YrkStatus yrksDCTInvGetSize_16s(int len, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize, int* pBufSize);
YrkStatus yrksDCTInvGetSize_32f(int len, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize, int* pBufSize);
YrkStatus yrksDCTInvGetSize_64f(int len, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize, int* pBufSize);
YrkStatus yrksDCTFwdInit_16s(YrksDCTFwdState_16s** ppState, int len, YrkAccuracyHint hint, uint8_t* pMemSpec,
                             uint8_t* pMemInit);
YrkStatus yrksDCTFwdInit_32f(YrksDCTFwdState_32f** ppState, int len, YrkAccuracyHint hint, uint8_t* pMemSpec,
                             uint8_t* pMemInit);
YrkStatus yrksDCTFwdInit_64f(YrksDCTFwdState_64f** ppState, int len, YrkAccuracyHint hint, uint8_t* pMemSpec,
                             uint8_t* pMemInit);
YrkStatus yrksDCTInvInit_16s(YrksDCTInvState_16s** ppState, int len, YrkAccuracyHint hint, uint8_t* pMemSpec,
                             uint8_t* pMemInit);
YrkStatus yrksDCTInvInit_32f(YrksDCTInvState_32f** ppState, int len, YrkAccuracyHint hint, uint8_t* pMemSpec,
                             uint8_t* pMemInit);
YrkStatus yrksDCTInvInit_64f(YrksDCTInvState_64f** ppState, int len, YrkAccuracyHint hint, uint8_t* pMemSpec,
                             uint8_t* pMemInit);
YrkStatus yrksDCTFwdInitAlloc_16s(YrksDCTFwdState_16s** ppState, int len, YrkAccuracyHint hint);
YrkStatus yrksDCTFwdInitAlloc_32f(YrksDCTFwdState_32f** ppState, int len, YrkAccuracyHint hint);
YrkStatus yrksDCTFwdInitAlloc_64f(YrksDCTFwdState_64f** ppState, int len, YrkAccuracyHint hint);
YrkStatus yrksDCTInvInitAlloc_16s(YrksDCTInvState_16s** ppState, int len, YrkAccuracyHint hint);
YrkStatus yrksDCTInvInitAlloc_32f(YrksDCTInvState_32f** ppState, int len, YrkAccuracyHint hint);
YrkStatus yrksDCTInvInitAlloc_64f(YrksDCTInvState_64f** ppState, int len, YrkAccuracyHint hint);

/* Free ends a record of either making. GetBufSize tells the work buffer's bytes again. */
YrkStatus yrksDCTFwdFree_16s(YrksDCTFwdState_16s* pState);
YrkStatus yrksDCTFwdFree_32f(YrksDCTFwdState_32f* pState);
YrkStatus yrksDCTFwdFree_64f(YrksDCTFwdState_64f* pState);
YrkStatus yrksDCTInvFree_16s(YrksDCTInvState_16s* pState);
YrkStatus yrksDCTInvFree_32f(YrksDCTInvState_32f* pState);
YrkStatus yrksDCTInvFree_64f(YrksDCTInvState_64f* pState);
YrkStatus yrksDCTFwdGetBufSize_16s(const YrksDCTFwdState_16s* pState, int* pBufSize);
YrkStatus yrksDCTFwdGetBufSize_32f(const YrksDCTFwdState_32f* pState, int* pBufSize);
YrkStatus yrksDCTFwdGetBufSize_64f(const YrksDCTFwdState_64f* pState, int* pBufSize);
YrkStatus yrksDCTInvGetBufSize_16s(const YrksDCTInvState_16s* pState, int* pBufSize);
YrkStatus yrksDCTInvGetBufSize_32f(const YrksDCTInvState_32f* pState, int* pBufSize);
YrkStatus yrksDCTInvGetBufSize_64f(const YrksDCTInvState_64f* pState, int* pBufSize);

/* N elements are read and N written. pBuffer is a work buffer, or null: the transform then allocates one where it needs
   one, and gives yrkStsNoMemory where it can't. The record is tested before the vectors. Transforms only read it: any
   number of threads may share it, each with a work buffer of its own.

   The 16s forms compute in single precision, then scale, round with halves to even, and saturate. Only at length 1 are
   halves rounded up. */
YrkStatus yrksDCTFwd_32f(const float* pSrc, float* pDst, const YrksDCTFwdState_32f* pState, uint8_t* pBuffer);
YrkStatus yrksDCTFwd_32f_I(float* pSrcDst, const YrksDCTFwdState_32f* pState, uint8_t* pBuffer);
YrkStatus yrksDCTFwd_64f(const double* pSrc, double* pDst, const YrksDCTFwdState_64f* pState, uint8_t* pBuffer);
YrkStatus yrksDCTFwd_64f_I(double* pSrcDst, const YrksDCTFwdState_64f* pState, uint8_t* pBuffer);
YrkStatus yrksDCTFwd_16s_Sfs(const int16_t* pSrc, int16_t* pDst, const YrksDCTFwdState_16s* pState, int scaleFactor,
                             uint8_t* pBuffer);
YrkStatus yrksDCTFwd_16s_ISfs(int16_t* pSrcDst, const YrksDCTFwdState_16s* pState, int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksDCTInv_32f(const float* pSrc, float* pDst, const YrksDCTInvState_32f* pState, uint8_t* pBuffer);
YrkStatus yrksDCTInv_32f_I(float* pSrcDst, const YrksDCTInvState_32f* pState, uint8_t* pBuffer);
YrkStatus yrksDCTInv_64f(const double* pSrc, double* pDst, const YrksDCTInvState_64f* pState, uint8_t* pBuffer);
YrkStatus yrksDCTInv_64f_I(double* pSrcDst, const YrksDCTInvState_64f* pState, uint8_t* pBuffer);
YrkStatus yrksDCTInv_16s_Sfs(const int16_t* pSrc, int16_t* pDst, const YrksDCTInvState_16s* pState, int scaleFactor,
                             uint8_t* pBuffer);
YrkStatus yrksDCTInv_16s_ISfs(int16_t* pSrcDst, const YrksDCTInvState_16s* pState, int scaleFactor, uint8_t* pBuffer);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
