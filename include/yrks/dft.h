/* Discrete Fourier transforms of any length, in natural and in digit-reversed order, and at single frequencies. */
#ifndef YRKS_DFT_H
#define YRKS_DFT_H

#include "types.h"

/* State records: made, passed on and freed by the operations below. */
typedef struct YrksDFTState_C_32fc YrksDFTState_C_32fc;
typedef struct YrksDFTState_C_32f YrksDFTState_C_32f;
typedef struct YrksDFTState_R_32f YrksDFTState_R_32f;
typedef struct YrksDFTState_C_64fc YrksDFTState_C_64fc;
typedef struct YrksDFTState_C_64f YrksDFTState_C_64f;
typedef struct YrksDFTState_R_64f YrksDFTState_R_64f;
typedef struct YrksDFTState_C_16sc YrksDFTState_C_16sc;
typedef struct YrksDFTState_C_16s YrksDFTState_C_16s;
typedef struct YrksDFTState_R_16s YrksDFTState_R_16s;
typedef struct YrksDFTOutOrdState_C_32fc YrksDFTOutOrdState_C_32fc;
typedef struct YrksDFTOutOrdState_C_64fc YrksDFTOutOrdState_C_64fc;

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* Records of transforms of N = len points. Forward, X[k] is the sum of x[n] e^(-2 pi i n k / N); the inverse has the
   other sign. flag, a YrkTransformScaling, says which of them is then multiplied by 1 / N, or both by 1 / sqrt(N). The
   hint changes nothing. Lengths made of small primes are the fastest; one with a prime factor above 150 takes as long
   as two transforms of two to four times its length.

   A power of two may be up to 2^27 (for 64-bit data 2^26), and a longer one gives yrkStsBadOrder. Other lengths have to
   be below that, and below half of it if they have a prime factor above 150, unless they are even and the data real; a
   longer one gives yrkStsBadLength. yrksDFTInitAlloc tests ppSpec and that len is positive, allocates the record, and
   only then tests flag (yrkStsBadScaling) and these limits. If it fails, it keeps no memory and leaves *ppSpec alone.

   yrksDFTGetBufSize tells the bytes of a work buffer at any address; add nothing to them, they may be close to the
   limit of an int. A transform that gets null for pBuffer allocates one unless that size is 0, and gives yrkStsNoMemory
   where it can't. With a buffer it allocates nothing. Transforms test the record (yrkStsWrongState for one of another
   kind) before the vectors, and only read it: any number of threads may share it. They may run in place. Their results
   don't depend on that, on addresses or on the buffer. */
YrkStatus yrksDFTInitAlloc_C_32fc(YrksDFTState_C_32fc** ppSpec, int len, int flag, YrkAccuracyHint hint);
YrkStatus yrksDFTGetBufSize_C_32fc(const YrksDFTState_C_32fc* pSpec, int* pBufSize);
YrkStatus yrksDFTFree_C_32fc(YrksDFTState_C_32fc* pSpec);
YrkStatus yrksDFTInitAlloc_C_32f(YrksDFTState_C_32f** ppSpec, int len, int flag, YrkAccuracyHint hint);
YrkStatus yrksDFTGetBufSize_C_32f(const YrksDFTState_C_32f* pSpec, int* pBufSize);
YrkStatus yrksDFTFree_C_32f(YrksDFTState_C_32f* pSpec);
YrkStatus yrksDFTInitAlloc_R_32f(YrksDFTState_R_32f** ppSpec, int len, int flag, YrkAccuracyHint hint);
YrkStatus yrksDFTGetBufSize_R_32f(const YrksDFTState_R_32f* pSpec, int* pBufSize);
YrkStatus yrksDFTFree_R_32f(YrksDFTState_R_32f* pSpec);
YrkStatus yrksDFTInitAlloc_C_64fc(YrksDFTState_C_64fc** ppSpec, int len, int flag, YrkAccuracyHint hint);
YrkStatus yrksDFTGetBufSize_C_64fc(const YrksDFTState_C_64fc* pSpec, int* pBufSize);
YrkStatus yrksDFTFree_C_64fc(YrksDFTState_C_64fc* pSpec);
YrkStatus yrksDFTInitAlloc_C_64f(YrksDFTState_C_64f** ppSpec, int len, int flag, YrkAccuracyHint hint);
YrkStatus yrksDFTGetBufSize_C_64f(const YrksDFTState_C_64f* pSpec, int* pBufSize);
YrkStatus yrksDFTFree_C_64f(YrksDFTState_C_64f* pSpec);
YrkStatus yrksDFTInitAlloc_R_64f(YrksDFTState_R_64f** ppSpec, int len, int flag, YrkAccuracyHint hint);
YrkStatus yrksDFTGetBufSize_R_64f(const YrksDFTState_R_64f* pSpec, int* pBufSize);
YrkStatus yrksDFTFree_R_64f(YrksDFTState_R_64f* pSpec);

/* Complex data, interleaved or as two vectors, of which each destination may be either source. */
YrkStatus yrksDFTFwd_CToC_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, const YrksDFTState_C_32fc* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTInv_CToC_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, const YrksDFTState_C_32fc* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTFwd_CToC_32f(const float* pSrcRe, const float* pSrcIm, float* pDstRe, float* pDstIm,
                              const YrksDFTState_C_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTInv_CToC_32f(const float* pSrcRe, const float* pSrcIm, float* pDstRe, float* pDstIm,
                              const YrksDFTState_C_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTFwd_CToC_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, const YrksDFTState_C_64fc* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTInv_CToC_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, const YrksDFTState_C_64fc* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTFwd_CToC_64f(const double* pSrcRe, const double* pSrcIm, double* pDstRe, double* pDstIm,
                              const YrksDFTState_C_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTInv_CToC_64f(const double* pSrcRe, const double* pSrcIm, double* pDstRe, double* pDstIm,
                              const YrksDFTState_C_64f* pSpec, uint8_t* pBuffer);

/* Real data and its packed spectra, whose bins above N/2 are the conjugates of those below:
     CCS   R0, 0, R1, I1, ..., for even N then R(N/2), 0: N + 2 values for even N, N + 1 for odd N
     Pack  R0, R1, I1, ..., for even N then R(N/2): N values
     Perm  R0, for even N then R(N/2), R1, I1, ...: N values
   The inverse transforms ignore what stands in the places of the zeros. */
YrkStatus yrksDFTFwd_RToCCS_32f(const float* pSrc, float* pDst, const YrksDFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTFwd_RToPack_32f(const float* pSrc, float* pDst, const YrksDFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTFwd_RToPerm_32f(const float* pSrc, float* pDst, const YrksDFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTInv_CCSToR_32f(const float* pSrc, float* pDst, const YrksDFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTInv_PackToR_32f(const float* pSrc, float* pDst, const YrksDFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTInv_PermToR_32f(const float* pSrc, float* pDst, const YrksDFTState_R_32f* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTFwd_RToCCS_64f(const double* pSrc, double* pDst, const YrksDFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTFwd_RToPack_64f(const double* pSrc, double* pDst, const YrksDFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTFwd_RToPerm_64f(const double* pSrc, double* pDst, const YrksDFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTInv_CCSToR_64f(const double* pSrc, double* pDst, const YrksDFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTInv_PackToR_64f(const double* pSrc, double* pDst, const YrksDFTState_R_64f* pSpec, uint8_t* pBuffer);
YrkStatus yrksDFTInv_PermToR_64f(const double* pSrc, double* pDst, const YrksDFTState_R_64f* pSpec, uint8_t* pBuffer);

/* 16-bit data: the transform of 32f data, scaled as the record says, then multiplied by 2^-scaleFactor, rounded with
   halves to even whatever the processor's rounding mode, and saturated. Length 1 is an exception: its record accepts
   any flag, and it rounds halves up. */
YrkStatus yrksDFTInitAlloc_C_16sc(YrksDFTState_C_16sc** ppSpec, int len, int flag, YrkAccuracyHint hint);
YrkStatus yrksDFTGetBufSize_C_16sc(const YrksDFTState_C_16sc* pSpec, int* pBufSize);
YrkStatus yrksDFTFree_C_16sc(YrksDFTState_C_16sc* pSpec);
YrkStatus yrksDFTInitAlloc_C_16s(YrksDFTState_C_16s** ppSpec, int len, int flag, YrkAccuracyHint hint);
YrkStatus yrksDFTGetBufSize_C_16s(const YrksDFTState_C_16s* pSpec, int* pBufSize);
YrkStatus yrksDFTFree_C_16s(YrksDFTState_C_16s* pSpec);
YrkStatus yrksDFTInitAlloc_R_16s(YrksDFTState_R_16s** ppSpec, int len, int flag, YrkAccuracyHint hint);
YrkStatus yrksDFTGetBufSize_R_16s(const YrksDFTState_R_16s* pSpec, int* pBufSize);
YrkStatus yrksDFTFree_R_16s(YrksDFTState_R_16s* pSpec);
YrkStatus yrksDFTFwd_CToC_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, const YrksDFTState_C_16sc* pSpec,
                                   int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksDFTInv_CToC_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, const YrksDFTState_C_16sc* pSpec,
                                   int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksDFTFwd_CToC_16s_Sfs(const int16_t* pSrcRe, const int16_t* pSrcIm, int16_t* pDstRe, int16_t* pDstIm,
                                  const YrksDFTState_C_16s* pSpec, int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksDFTInv_CToC_16s_Sfs(const int16_t* pSrcRe, const int16_t* pSrcIm, int16_t* pDstRe, int16_t* pDstIm,
                                  const YrksDFTState_C_16s* pSpec, int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksDFTFwd_RToCCS_16s_Sfs(const int16_t* pSrc, int16_t* pDst, const YrksDFTState_R_16s* pSpec,
                                    int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksDFTFwd_RToPack_16s_Sfs(const int16_t* pSrc, int16_t* pDst, const YrksDFTState_R_16s* pSpec,
                                     int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksDFTFwd_RToPerm_16s_Sfs(const int16_t* pSrc, int16_t* pDst, const YrksDFTState_R_16s* pSpec,
                                     int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksDFTInv_CCSToR_16s_Sfs(const int16_t* pSrc, int16_t* pDst, const YrksDFTState_R_16s* pSpec,
                                    int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksDFTInv_PackToR_16s_Sfs(const int16_t* pSrc, int16_t* pDst, const YrksDFTState_R_16s* pSpec,
                                     int scaleFactor, uint8_t* pBuffer);
YrkStatus yrksDFTInv_PermToR_16s_Sfs(const int16_t* pSrc, int16_t* pDst, const YrksDFTState_R_16s* pSpec,
                                     int scaleFactor, uint8_t* pBuffer);

/* Out-of-order transforms, for those who only multiply spectra and transform them back. Records, limits, statuses and
   scaling are as above.

   The spectrum is in digit-reversed order only if N is above 2000 (32fc) or 5000 (64fc), no power of two, and without a
   prime factor above 150; only then next to no work buffer is needed. Otherwise it is in natural order and the very
   result of yrksDFTFwd, so the two precisions can differ. Write N as f0 f1 ... fT: a 2 if one is left over, the 4s,
   then the odd primes in ascending order. Position d0 + f0 (d1 + f1 (d2 + ...)) then holds bin
   dT + fT (... + f2 (d1 + f1 d0)). The inverse reads the same order. */
YrkStatus yrksDFTOutOrdInitAlloc_C_32fc(YrksDFTOutOrdState_C_32fc** ppState, int len, YrkTransformScaling flag,
                                        YrkAccuracyHint hint);
YrkStatus yrksDFTOutOrdGetBufSize_C_32fc(const YrksDFTOutOrdState_C_32fc* pState, int* pBufSize);
YrkStatus yrksDFTOutOrdFree_C_32fc(YrksDFTOutOrdState_C_32fc* pState);
YrkStatus yrksDFTOutOrdInitAlloc_C_64fc(YrksDFTOutOrdState_C_64fc** ppState, int len, YrkTransformScaling flag,
                                        YrkAccuracyHint hint);
YrkStatus yrksDFTOutOrdGetBufSize_C_64fc(const YrksDFTOutOrdState_C_64fc* pState, int* pBufSize);
YrkStatus yrksDFTOutOrdFree_C_64fc(YrksDFTOutOrdState_C_64fc* pState);
YrkStatus yrksDFTOutOrdFwd_CToC_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, const YrksDFTOutOrdState_C_32fc* pState,
                                     uint8_t* pBuffer);
YrkStatus yrksDFTOutOrdInv_CToC_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, const YrksDFTOutOrdState_C_32fc* pState,
                                     uint8_t* pBuffer);
YrkStatus yrksDFTOutOrdFwd_CToC_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, const YrksDFTOutOrdState_C_64fc* pState,
                                     uint8_t* pBuffer);
YrkStatus yrksDFTOutOrdInv_CToC_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, const YrksDFTOutOrdState_C_64fc* pState,
                                     uint8_t* pBuffer);

/* The transform at one relative frequency f, or at two (pFreq and pResult then hold two values), without a record.
   f = k / N gives bin k. After the pointers and len, f is tested to lie in [0, 1): anything else, NaN too, gives
   yrkStsBadRelFreq. A Q15 frequency q stands for q / 32768, and is tested first, before pSrc, pResult and len.

   16-bit and 32-bit data give the sum of x[n] e^(-2 pi i f n), computed in floats: its error grows with the length.
   64-bit data give that sum times e^(2 pi i f N), as the classic Goertzel recurrence does. 16-bit results are
   multiplied by 2^-scaleFactor (from -127 to 126; beyond, it counts as those), rounded with halves to even, and
   saturated.

   Real 32f and 16s samples count as if their imaginary part were 1.0e-7, all but the first N mod 2 (32f) or N mod 4
   (16s) of them. So silence does not give zero, and a very negative scaleFactor shows that in yrksGoertz_16s_Sfs. */
YrkStatus yrksGoertz_32f(const float* pSrc, int len, Yrk32fc* pResult, float freq);
YrkStatus yrksGoertz_32fc(const Yrk32fc* pSrc, int len, Yrk32fc* pResult, float freq);
YrkStatus yrksGoertz_64f(const double* pSrc, int len, Yrk64fc* pResult, double freq);
YrkStatus yrksGoertz_64fc(const Yrk64fc* pSrc, int len, Yrk64fc* pResult, double freq);
YrkStatus yrksGoertz_16s_Sfs(const int16_t* pSrc, int len, Yrk16sc* pResult, float freq, int scaleFactor);
YrkStatus yrksGoertz_16sc_Sfs(const Yrk16sc* pSrc, int len, Yrk16sc* pResult, float freq, int scaleFactor);
YrkStatus yrksGoertzQ15_16sc_Sfs(const Yrk16sc* pSrc, int len, Yrk16sc* pResult, int16_t freq, int scaleFactor);
YrkStatus yrksGoertzTwo_32f(const float* pSrc, int len, Yrk32fc* pResult, const float* pFreq);
YrkStatus yrksGoertzTwo_32fc(const Yrk32fc* pSrc, int len, Yrk32fc* pResult, const float* pFreq);
YrkStatus yrksGoertzTwo_64f(const double* pSrc, int len, Yrk64fc* pResult, const double* pFreq);
YrkStatus yrksGoertzTwo_64fc(const Yrk64fc* pSrc, int len, Yrk64fc* pResult, const double* pFreq);
YrkStatus yrksGoertzTwo_16sc_Sfs(const Yrk16sc* pSrc, int len, Yrk16sc* pResult, const float* pFreq, int scaleFactor);
YrkStatus yrksGoertzTwoQ15_16sc_Sfs(const Yrk16sc* pSrc, int len, Yrk16sc* pResult, const int16_t* pFreq,
                                    int scaleFactor);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
