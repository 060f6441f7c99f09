/* Fast Fourier transforms of N = 2^order points. Forward, X[k] is the sum of x[n] e^(-2 pi i n k / N), with the bins in
   natural order; the inverse has the other sign. The record's flag, a YrkTransformScaling, says which of them is then
   multiplied by 1 / N, or both by 1 / sqrt(N). */
#ifndef YRKS_FFT_H
#define YRKS_FFT_H

#include "types.h"

/* State records: made, passed on and freed by the operations below. */
typedef struct YrksFFTState_C_32fc YrksFFTState_C_32fc;
typedef struct YrksFFTState_C_32f YrksFFTState_C_32f;
typedef struct YrksFFTState_R_32f YrksFFTState_R_32f;
typedef struct YrksFFTState_C_64fc YrksFFTState_C_64fc;
typedef struct YrksFFTState_C_64f YrksFFTState_C_64f;
typedef struct YrksFFTState_R_64f YrksFFTState_R_64f;
typedef struct YrksFFTState_C_16sc YrksFFTState_C_16sc;
typedef struct YrksFFTState_C_16s YrksFFTState_C_16s;
typedef struct YrksFFTState_R_16s YrksFFTState_R_16s;
typedef struct YrksFFTState_C_32sc YrksFFTState_C_32sc;
typedef struct YrksFFTState_C_32s YrksFFTState_C_32s;
typedef struct YrksFFTState_R_32s YrksFFTState_R_32s;
typedef struct YrksFFTState_R_16s32s YrksFFTState_R_16s32s;

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* A record serves both directions of one order and form: C for complex data, R for real. order is from 0 to 27 (for
   64f, 64fc, 32s and 32sc data to 26), or yrkStsBadOrder; a bad flag gives yrkStsBadScaling; hint counts for 16-bit
   data only, see below.

   It is made in one of two ways: yrksFFTInitAlloc allocates it; or yrksFFTGetSize tells the bytes of the record area
   (pMemSpec), of an area that only the initialisation needs (pMemInit), and of the work buffer of a transform, and
   yrksFFTInit lays the record out in the caller's memory, which holds no record any more if that fails. Only a refused
   order of floating-point data leaves the memory as it was. Areas may lie at any address, and one of no bytes may be
   null. yrksFFTGetBufSize tells the work buffer's bytes again. yrksFFTFree ends a record of either making.

   Transforms test the record (yrkStsWrongState for one of another kind) before the vectors, and only read it: any
   number of threads may share it, each with a work buffer of its own. Every transform may run in place, not only the
   forms with an I. */
YrkStatus yrksFFTGetSize_C_32fc(int order, int flag, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize,
                                int* pBufSize);
YrkStatus yrksFFTInit_C_32fc(YrksFFTState_C_32fc** ppSpec, int order, int flag, YrkAccuracyHint hint, uint8_t* pMemSpec,
                             uint8_t* pMemInit);
YrkStatus yrksFFTInitAlloc_C_32fc(YrksFFTState_C_32fc** ppSpec, int order, int flag, YrkAccuracyHint hint);
YrkStatus yrksFFTFree_C_32fc(YrksFFTState_C_32fc* pSpec);
YrkStatus yrksFFTGetBufSize_C_32fc(const YrksFFTState_C_32fc* pSpec, int* pBufSize);
YrkStatus yrksFFTGetSize_C_32f(int order, int flag, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize,
                               int* pBufSize);
YrkStatus yrksFFTInit_C_32f(YrksFFTState_C_32f** ppSpec, int order, int flag, YrkAccuracyHint hint, uint8_t* pMemSpec,
                            uint8_t* pMemInit);
YrkStatus yrksFFTInitAlloc_C_32f(YrksFFTState_C_32f** ppSpec, int order, int flag, YrkAccuracyHint hint);
YrkStatus yrksFFTFree_C_32f(YrksFFTState_C_32f* pSpec);
YrkStatus yrksFFTGetBufSize_C_32f(const YrksFFTState_C_32f* pSpec, int* pBufSize);
YrkStatus yrksFFTGetSize_R_32f(int order, int flag, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize,
                               int* pBufSize);
YrkStatus yrksFFTInit_R_32f(YrksFFTState_R_32f** ppSpec, int order, int flag, YrkAccuracyHint hint, uint8_t* pMemSpec,
                            uint8_t* pMemInit);
YrkStatus yrksFFTInitAlloc_R_32f(YrksFFTState_R_32f** ppSpec, int order, int flag, YrkAccuracyHint hint);
YrkStatus yrksFFTFree_R_32f(YrksFFTState_R_32f* pSpec);
YrkStatus yrksFFTGetBufSize_R_32f(const YrksFFTState_R_32f* pSpec, int* pBufSize);
YrkStatus yrksFFTGetSize_C_64fc(int order, int flag, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize,
                                int* pBufSize);
YrkStatus yrksFFTInit_C_64fc(YrksFFTState_C_64fc** ppSpec, int order, int flag, YrkAccuracyHint hint, uint8_t* pMemSpec,
                             uint8_t* pMemInit);
YrkStatus yrksFFTInitAlloc_C_64fc(YrksFFTState_C_64fc** ppSpec, int order, int flag, YrkAccuracyHint hint);
YrkStatus yrksFFTFree_C_64fc(YrksFFTState_C_64fc* pSpec);
YrkStatus yrksFFTGetBufSize_C_64fc(const YrksFFTState_C_64fc* pSpec, int* pBufSize);
YrkStatus yrksFFTGetSize_C_64f(int order, int flag, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize,
                               int* pBufSize);
YrkStatus yrksFFTInit_C_64f(YrksFFTState_C_64f** ppSpec, int order, int flag, YrkAccuracyHint hint, uint8_t* pMemSpec,
                            uint8_t* pMemInit);
YrkStatus yrksFFTInitAlloc_C_64f(YrksFFTState_C_64f** ppSpec, int order, int flag, YrkAccuracyHint hint);
YrkStatus yrksFFTFree_C_64f(YrksFFTState_C_64f* pSpec);
YrkStatus yrksFFTGetBufSize_C_64f(const YrksFFTState_C_64f* pSpec, int* pBufSize);
YrkStatus yrksFFTGetSize_R_64f(int order, int flag, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize,
                               int* pBufSize);
YrkStatus yrksFFTInit_R_64f(YrksFFTState_R_64f** ppSpec, int order, int flag, YrkAccuracyHint hint, uint8_t* pMemSpec,
                            uint8_t* pMemInit);
YrkStatus yrksFFTInitAlloc_R_64f(YrksFFTState_R_64f** ppSpec, int order, int flag, YrkAccuracyHint hint);
YrkStatus yrksFFTFree_R_64f(YrksFFTState_R_64f* pSpec);
YrkStatus yrksFFTGetBufSize_R_64f(const YrksFFTState_R_64f* pSpec, int* pBufSize);

/* N complex numbers, interleaved or as two vectors. Here and below pBuffer is a work buffer, or null: the transform
   then allocates one where it needs one, and gives yrkStsNoMemory where it can't. */
YrkStatus yrksFFTFwd_CToC_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, const YrksFFTState_C_32fc* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, const YrksFFTState_C_32fc* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_CToC_32fc_I(Yrk32fc* pSrcDst, const YrksFFTState_C_32fc* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_32fc_I(Yrk32fc* pSrcDst, const YrksFFTState_C_32fc* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_CToC_32f(const float* pSrcRe, const float* pSrcIm, float* pDstRe, float* pDstIm,
                              const YrksFFTState_C_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_32f(const float* pSrcRe, const float* pSrcIm, float* pDstRe, float* pDstIm,
                              const YrksFFTState_C_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_CToC_32f_I(float* pSrcDstRe, float* pSrcDstIm, const YrksFFTState_C_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_32f_I(float* pSrcDstRe, float* pSrcDstIm, const YrksFFTState_C_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_CToC_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, const YrksFFTState_C_64fc* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, const YrksFFTState_C_64fc* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_CToC_64fc_I(Yrk64fc* pSrcDst, const YrksFFTState_C_64fc* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_64fc_I(Yrk64fc* pSrcDst, const YrksFFTState_C_64fc* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_CToC_64f(const double* pSrcRe, const double* pSrcIm, double* pDstRe, double* pDstIm,
                              const YrksFFTState_C_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_64f(const double* pSrcRe, const double* pSrcIm, double* pDstRe, double* pDstIm,
                              const YrksFFTState_C_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_CToC_64f_I(double* pSrcDstRe, double* pSrcDstIm, const YrksFFTState_C_64f* pSpec,
                                uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_64f_I(double* pSrcDstRe, double* pSrcDstIm, const YrksFFTState_C_64f* pSpec,
                                uint8_t* pBuffer);

/* N real samples and their packed spectra, whose bins above N/2 are the conjugates of those below:
     CCS   R0, 0, R1, I1, ..., R(N/2), 0: N + 2 values (2 at order 0), for which a vector in place needs room too
     Pack  R0, R1, I1, ..., R(N/2): N values
     Perm  R0, R(N/2), R1, I1, ...: N values */
YrkStatus yrksFFTFwd_RToCCS_32f(const float* pSrc, float* pDst, const YrksFFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPack_32f(const float* pSrc, float* pDst, const YrksFFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPerm_32f(const float* pSrc, float* pDst, const YrksFFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToCCS_64f(const double* pSrc, double* pDst, const YrksFFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPack_64f(const double* pSrc, double* pDst, const YrksFFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPerm_64f(const double* pSrc, double* pDst, const YrksFFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CCSToR_32f(const float* pSrc, float* pDst, const YrksFFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_PackToR_32f(const float* pSrc, float* pDst, const YrksFFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_PermToR_32f(const float* pSrc, float* pDst, const YrksFFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CCSToR_64f(const double* pSrc, double* pDst, const YrksFFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_PackToR_64f(const double* pSrc, double* pDst, const YrksFFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_PermToR_64f(const double* pSrc, double* pDst, const YrksFFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToCCS_32f_I(float* pSrcDst, const YrksFFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPack_32f_I(float* pSrcDst, const YrksFFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPerm_32f_I(float* pSrcDst, const YrksFFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CCSToR_32f_I(float* pSrcDst, const YrksFFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_PackToR_32f_I(float* pSrcDst, const YrksFFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_PermToR_32f_I(float* pSrcDst, const YrksFFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToCCS_64f_I(double* pSrcDst, const YrksFFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPack_64f_I(double* pSrcDst, const YrksFFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPerm_64f_I(double* pSrcDst, const YrksFFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CCSToR_64f_I(double* pSrcDst, const YrksFFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_PackToR_64f_I(double* pSrcDst, const YrksFFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksFFTInv_PermToR_64f_I(double* pSrcDst, const YrksFFTState_R_64f* pSpec, uint8_t* pBuffer);

/* Records for integer data. The sizes of 16-bit records depend on the hint: yrksFFTInit has to get the one that
   yrksFFTGetSize got. */
YrkStatus yrksFFTGetSize_C_16sc(int order, int flag, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize,
                                int* pBufSize);
YrkStatus yrksFFTInit_C_16sc(YrksFFTState_C_16sc** ppSpec, int order, int flag, YrkAccuracyHint hint, uint8_t* pMemSpec,
                             uint8_t* pMemInit);
YrkStatus yrksFFTInitAlloc_C_16sc(YrksFFTState_C_16sc** ppSpec, int order, int flag, YrkAccuracyHint hint);
YrkStatus yrksFFTGetBufSize_C_16sc(const YrksFFTState_C_16sc* pSpec, int* pBufSize);
YrkStatus yrksFFTFree_C_16sc(YrksFFTState_C_16sc* pSpec);
YrkStatus yrksFFTGetSize_C_16s(int order, int flag, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize,
                               int* pBufSize);
YrkStatus yrksFFTInit_C_16s(YrksFFTState_C_16s** ppSpec, int order, int flag, YrkAccuracyHint hint, uint8_t* pMemSpec,
                            uint8_t* pMemInit);
YrkStatus yrksFFTInitAlloc_C_16s(YrksFFTState_C_16s** ppSpec, int order, int flag, YrkAccuracyHint hint);
YrkStatus yrksFFTGetBufSize_C_16s(const YrksFFTState_C_16s* pSpec, int* pBufSize);
YrkStatus yrksFFTFree_C_16s(YrksFFTState_C_16s* pSpec);
YrkStatus yrksFFTGetSize_R_16s(int order, int flag, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize,
                               int* pBufSize);
YrkStatus yrksFFTInit_R_16s(YrksFFTState_R_16s** ppSpec, int order, int flag, YrkAccuracyHint hint, uint8_t* pMemSpec,
                            uint8_t* pMemInit);
YrkStatus yrksFFTInitAlloc_R_16s(YrksFFTState_R_16s** ppSpec, int order, int flag, YrkAccuracyHint hint);
YrkStatus yrksFFTGetBufSize_R_16s(const YrksFFTState_R_16s* pSpec, int* pBufSize);
YrkStatus yrksFFTFree_R_16s(YrksFFTState_R_16s* pSpec);
YrkStatus yrksFFTGetSize_C_32sc(int order, int flag, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize,
                                int* pBufSize);
YrkStatus yrksFFTInit_C_32sc(YrksFFTState_C_32sc** ppSpec, int order, int flag, YrkAccuracyHint hint, uint8_t* pMemSpec,
                             uint8_t* pMemInit);
YrkStatus yrksFFTInitAlloc_C_32sc(YrksFFTState_C_32sc** ppSpec, int order, int flag, YrkAccuracyHint hint);
YrkStatus yrksFFTGetBufSize_C_32sc(const YrksFFTState_C_32sc* pSpec, int* pBufSize);
YrkStatus yrksFFTFree_C_32sc(YrksFFTState_C_32sc* pSpec);
YrkStatus yrksFFTGetSize_C_32s(int order, int flag, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize,
                               int* pBufSize);
YrkStatus yrksFFTInit_C_32s(YrksFFTState_C_32s** ppSpec, int order, int flag, YrkAccuracyHint hint, uint8_t* pMemSpec,
                            uint8_t* pMemInit);
YrkStatus yrksFFTInitAlloc_C_32s(YrksFFTState_C_32s** ppSpec, int order, int flag, YrkAccuracyHint hint);
YrkStatus yrksFFTGetBufSize_C_32s(const YrksFFTState_C_32s* pSpec, int* pBufSize);
YrkStatus yrksFFTFree_C_32s(YrksFFTState_C_32s* pSpec);
YrkStatus yrksFFTGetSize_R_32s(int order, int flag, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize,
                               int* pBufSize);
YrkStatus yrksFFTInit_R_32s(YrksFFTState_R_32s** ppSpec, int order, int flag, YrkAccuracyHint hint, uint8_t* pMemSpec,
                            uint8_t* pMemInit);
YrkStatus yrksFFTInitAlloc_R_32s(YrksFFTState_R_32s** ppSpec, int order, int flag, YrkAccuracyHint hint);
YrkStatus yrksFFTGetBufSize_R_32s(const YrksFFTState_R_32s* pSpec, int* pBufSize);
YrkStatus yrksFFTFree_R_32s(YrksFFTState_R_32s* pSpec);
YrkStatus yrksFFTGetSize_R_16s32s(int order, int flag, YrkAccuracyHint hint, int* pSpecSize, int* pSpecBufferSize,
                                  int* pBufSize);
YrkStatus yrksFFTInit_R_16s32s(YrksFFTState_R_16s32s** ppSpec, int order, int flag, YrkAccuracyHint hint,
                               uint8_t* pMemSpec, uint8_t* pMemInit);
YrkStatus yrksFFTInitAlloc_R_16s32s(YrksFFTState_R_16s32s** ppSpec, int order, int flag, YrkAccuracyHint hint);
YrkStatus yrksFFTGetBufSize_R_16s32s(const YrksFFTState_R_16s32s* pSpec, int* pBufSize);
YrkStatus yrksFFTFree_R_16s32s(YrksFFTState_R_16s32s* pSpec);

/* Integer data: the results are multiplied by 2^-scaleFactor, rounded and saturated. An unscaled spectrum can grow up
   to N times, with complex data 1.3 N times, and saturates without a warning. A scaleFactor of order, with complex data
   of order + 1, always prevents that.

   Up to order 3, 16-bit data are transformed in fixed point, which rounds halves up, unless the record was made with
   yrkHintAccurate. Otherwise they are transformed in single precision, in the 16s32s and 32s16s forms too, and 32-bit
   data in double precision. */
YrkStatus yrksFFTFwd_CToC_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, const YrksFFTState_C_16sc* pSpec,
                                   int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, const YrksFFTState_C_16sc* pSpec,
                                   int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_CToC_16sc_ISfs(Yrk16sc* pSrcDst, const YrksFFTState_C_16sc* pSpec, int scaleFactor,
                                    uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_16sc_ISfs(Yrk16sc* pSrcDst, const YrksFFTState_C_16sc* pSpec, int scaleFactor,
                                    uint8_t* pBuffer);
YrkStatus yrksFFTFwd_CToC_16s_Sfs(const int16_t* pSrcRe, const int16_t* pSrcIm, int16_t* pDstRe, int16_t* pDstIm,
                                  const YrksFFTState_C_16s* pSpec, int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_16s_Sfs(const int16_t* pSrcRe, const int16_t* pSrcIm, int16_t* pDstRe, int16_t* pDstIm,
                                  const YrksFFTState_C_16s* pSpec, int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_CToC_16s_ISfs(int16_t* pSrcDstRe, int16_t* pSrcDstIm, const YrksFFTState_C_16s* pSpec,
                                   int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_16s_ISfs(int16_t* pSrcDstRe, int16_t* pSrcDstIm, const YrksFFTState_C_16s* pSpec,
                                   int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToCCS_16s_Sfs(const int16_t* pSrc, int16_t* pDst, const YrksFFTState_R_16s* pSpec,
                                    int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPack_16s_Sfs(const int16_t* pSrc, int16_t* pDst, const YrksFFTState_R_16s* pSpec,
                                     int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPerm_16s_Sfs(const int16_t* pSrc, int16_t* pDst, const YrksFFTState_R_16s* pSpec,
                                     int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CCSToR_16s_Sfs(const int16_t* pSrc, int16_t* pDst, const YrksFFTState_R_16s* pSpec,
                                    int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTInv_PackToR_16s_Sfs(const int16_t* pSrc, int16_t* pDst, const YrksFFTState_R_16s* pSpec,
                                     int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTInv_PermToR_16s_Sfs(const int16_t* pSrc, int16_t* pDst, const YrksFFTState_R_16s* pSpec,
                                     int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToCCS_16s_ISfs(int16_t* pSrcDst, const YrksFFTState_R_16s* pSpec, int scaleFactor,
                                     uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPack_16s_ISfs(int16_t* pSrcDst, const YrksFFTState_R_16s* pSpec, int scaleFactor,
                                      uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPerm_16s_ISfs(int16_t* pSrcDst, const YrksFFTState_R_16s* pSpec, int scaleFactor,
                                      uint8_t* pBuffer);
YrkStatus yrksFFTInv_CCSToR_16s_ISfs(int16_t* pSrcDst, const YrksFFTState_R_16s* pSpec, int scaleFactor,
                                     uint8_t* pBuffer);
YrkStatus yrksFFTInv_PackToR_16s_ISfs(int16_t* pSrcDst, const YrksFFTState_R_16s* pSpec, int scaleFactor,
                                      uint8_t* pBuffer);
YrkStatus yrksFFTInv_PermToR_16s_ISfs(int16_t* pSrcDst, const YrksFFTState_R_16s* pSpec, int scaleFactor,
                                      uint8_t* pBuffer);
YrkStatus yrksFFTFwd_CToC_32sc_Sfs(const Yrk32sc* pSrc, Yrk32sc* pDst, const YrksFFTState_C_32sc* pSpec,
                                   int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_32sc_Sfs(const Yrk32sc* pSrc, Yrk32sc* pDst, const YrksFFTState_C_32sc* pSpec,
                                   int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_CToC_32sc_ISfs(Yrk32sc* pSrcDst, const YrksFFTState_C_32sc* pSpec, int scaleFactor,
                                    uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_32sc_ISfs(Yrk32sc* pSrcDst, const YrksFFTState_C_32sc* pSpec, int scaleFactor,
                                    uint8_t* pBuffer);
YrkStatus yrksFFTFwd_CToC_32s_Sfs(const int32_t* pSrcRe, const int32_t* pSrcIm, int32_t* pDstRe, int32_t* pDstIm,
                                  const YrksFFTState_C_32s* pSpec, int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_32s_Sfs(const int32_t* pSrcRe, const int32_t* pSrcIm, int32_t* pDstRe, int32_t* pDstIm,
                                  const YrksFFTState_C_32s* pSpec, int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_CToC_32s_ISfs(int32_t* pSrcDstRe, int32_t* pSrcDstIm, const YrksFFTState_C_32s* pSpec,
                                   int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CToC_32s_ISfs(int32_t* pSrcDstRe, int32_t* pSrcDstIm, const YrksFFTState_C_32s* pSpec,
                                   int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToCCS_32s_Sfs(const int32_t* pSrc, int32_t* pDst, const YrksFFTState_R_32s* pSpec,
                                    int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPack_32s_Sfs(const int32_t* pSrc, int32_t* pDst, const YrksFFTState_R_32s* pSpec,
                                     int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPerm_32s_Sfs(const int32_t* pSrc, int32_t* pDst, const YrksFFTState_R_32s* pSpec,
                                     int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CCSToR_32s_Sfs(const int32_t* pSrc, int32_t* pDst, const YrksFFTState_R_32s* pSpec,
                                    int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTInv_PackToR_32s_Sfs(const int32_t* pSrc, int32_t* pDst, const YrksFFTState_R_32s* pSpec,
                                     int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTInv_PermToR_32s_Sfs(const int32_t* pSrc, int32_t* pDst, const YrksFFTState_R_32s* pSpec,
                                     int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToCCS_32s_ISfs(int32_t* pSrcDst, const YrksFFTState_R_32s* pSpec, int scaleFactor,
                                     uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPack_32s_ISfs(int32_t* pSrcDst, const YrksFFTState_R_32s* pSpec, int scaleFactor,
                                      uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToPerm_32s_ISfs(int32_t* pSrcDst, const YrksFFTState_R_32s* pSpec, int scaleFactor,
                                      uint8_t* pBuffer);
YrkStatus yrksFFTInv_CCSToR_32s_ISfs(int32_t* pSrcDst, const YrksFFTState_R_32s* pSpec, int scaleFactor,
                                     uint8_t* pBuffer);
YrkStatus yrksFFTInv_PackToR_32s_ISfs(int32_t* pSrcDst, const YrksFFTState_R_32s* pSpec, int scaleFactor,
                                      uint8_t* pBuffer);
YrkStatus yrksFFTInv_PermToR_32s_ISfs(int32_t* pSrcDst, const YrksFFTState_R_32s* pSpec, int scaleFactor,
                                      uint8_t* pBuffer);
YrkStatus yrksFFTFwd_RToCCS_16s32s_Sfs(const int16_t* pSrc, int32_t* pDst, const YrksFFTState_R_16s32s* pSpec,
                                       int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksFFTInv_CCSToR_32s16s_Sfs(const int32_t* pSrc, int16_t* pDst, const YrksFFTState_R_16s32s* pSpec,
                                       int scaleFactor, uint8_t* pBuffer);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
