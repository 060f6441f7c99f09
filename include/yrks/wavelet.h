/* Wavelet transforms of one level: the Haar transform, and filter banks of two channels with the caller's taps.
   Forward, a signal is split into a low and a high band of half its rate; the inverse joins them. No destination may
   overlap another vector of its call. Only yrksWTFwdInitAlloc and yrksWTInvInitAlloc allocate memory. */
#ifndef YRKS_WAVELET_H
#define YRKS_WAVELET_H

#include "types.h"

/* State records: made, passed on and freed by the operations below. */
typedef struct YrksWTFwdState_32f YrksWTFwdState_32f;
typedef struct YrksWTFwdState_8u32f YrksWTFwdState_8u32f;
typedef struct YrksWTFwdState_8s32f YrksWTFwdState_8s32f;
typedef struct YrksWTFwdState_16u32f YrksWTFwdState_16u32f;
typedef struct YrksWTFwdState_16s32f YrksWTFwdState_16s32f;
typedef struct YrksWTInvState_32f YrksWTInvState_32f;
typedef struct YrksWTInvState_32f8u YrksWTInvState_32f8u;
typedef struct YrksWTInvState_32f8s YrksWTInvState_32f8s;
typedef struct YrksWTInvState_32f16u YrksWTInvState_32f16u;
typedef struct YrksWTInvState_32f16s YrksWTInvState_32f16s;

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* The Haar transform of len samples. Each pair a, b gives low = (a + b) / 2 and high = (b - a) / 2; floating point
   computes high first, and low as a + high. The last sample of an odd length goes to the low band as it is: that band
   has (len + 1) / 2 elements, the high one len / 2.

   Integer results are exact, then multiplied by 2^-scaleFactor, rounded with halves to even and saturated. Pairs of 32s
   and 64s, whose width is W, have two exceptions:
   - With factor 0, where a is one of the two smallest numbers and b one of the two largest, low is 0 and high the
     largest number.
   - With factor W - 1 halves are rounded up. */
YrkStatus yrksWTHaarFwd_8s(const int8_t* pSrc, int len, int8_t* pDstLow, int8_t* pDstHigh);
YrkStatus yrksWTHaarFwd_16s(const int16_t* pSrc, int len, int16_t* pDstLow, int16_t* pDstHigh);
YrkStatus yrksWTHaarFwd_32s(const int32_t* pSrc, int len, int32_t* pDstLow, int32_t* pDstHigh);
YrkStatus yrksWTHaarFwd_64s(const int64_t* pSrc, int len, int64_t* pDstLow, int64_t* pDstHigh);
YrkStatus yrksWTHaarFwd_32f(const float* pSrc, int len, float* pDstLow, float* pDstHigh);
YrkStatus yrksWTHaarFwd_64f(const double* pSrc, int len, double* pDstLow, double* pDstHigh);
YrkStatus yrksWTHaarFwd_8s_Sfs(const int8_t* pSrc, int len, int8_t* pDstLow, int8_t* pDstHigh, int scaleFactor);
YrkStatus yrksWTHaarFwd_16s_Sfs(const int16_t* pSrc, int len, int16_t* pDstLow, int16_t* pDstHigh, int scaleFactor);
YrkStatus yrksWTHaarFwd_32s_Sfs(const int32_t* pSrc, int len, int32_t* pDstLow, int32_t* pDstHigh, int scaleFactor);
YrkStatus yrksWTHaarFwd_64s_Sfs(const int64_t* pSrc, int len, int64_t* pDstLow, int64_t* pDstHigh, int scaleFactor);

/* Back to len samples: a = low - high, b = low + high. Integers come back unchanged with factor -1 forward and 1 here,
   if nothing saturates in between; with factor 0 in both, pairs with an odd sum don't. The exceptions of 32s and 64s:
   - With factor 1, where low is one of the two largest numbers and high one of the two smallest, a is the largest
     number and b is 0.
   - With factor W the halves of pairs are rounded up. */
YrkStatus yrksWTHaarInv_8s(const int8_t* pSrcLow, const int8_t* pSrcHigh, int8_t* pDst, int len);
YrkStatus yrksWTHaarInv_16s(const int16_t* pSrcLow, const int16_t* pSrcHigh, int16_t* pDst, int len);
YrkStatus yrksWTHaarInv_32s(const int32_t* pSrcLow, const int32_t* pSrcHigh, int32_t* pDst, int len);
YrkStatus yrksWTHaarInv_64s(const int64_t* pSrcLow, const int64_t* pSrcHigh, int64_t* pDst, int len);
YrkStatus yrksWTHaarInv_32f(const float* pSrcLow, const float* pSrcHigh, float* pDst, int len);
YrkStatus yrksWTHaarInv_64f(const double* pSrcLow, const double* pSrcHigh, double* pDst, int len);
YrkStatus yrksWTHaarInv_8s_Sfs(const int8_t* pSrcLow, const int8_t* pSrcHigh, int8_t* pDst, int len, int scaleFactor);
YrkStatus yrksWTHaarInv_16s_Sfs(const int16_t* pSrcLow, const int16_t* pSrcHigh, int16_t* pDst, int len,
                                int scaleFactor);
YrkStatus yrksWTHaarInv_32s_Sfs(const int32_t* pSrcLow, const int32_t* pSrcHigh, int32_t* pDst, int len,
                                int scaleFactor);
YrkStatus yrksWTHaarInv_64s_Sfs(const int64_t* pSrcLow, const int64_t* pSrcHigh, int64_t* pDst, int len,
                                int scaleFactor);

/* Records of filter banks: Fwd for analysis, Inv for synthesis. Each channel has its own taps, which are copied, and
   its own offset, a delay of -1 or more samples at the full rate. Its delay line begins as zeros.

   The tests, in their order: ppState and pTapsLow, lenLow, pTapsHigh, lenHigh, then the offsets
   (yrkStsBadWaveletOffset). They store nothing. yrkStsNoMemory stores a null pointer; it is also the answer where the
   record would take 2 GB or more. */
YrkStatus yrksWTFwdInitAlloc_32f(YrksWTFwdState_32f** ppState, const float* pTapsLow, int lenLow, int offsLow,
                                 const float* pTapsHigh, int lenHigh, int offsHigh);
YrkStatus yrksWTFwdInitAlloc_8u32f(YrksWTFwdState_8u32f** ppState, const float* pTapsLow, int lenLow, int offsLow,
                                   const float* pTapsHigh, int lenHigh, int offsHigh);
YrkStatus yrksWTFwdInitAlloc_8s32f(YrksWTFwdState_8s32f** ppState, const float* pTapsLow, int lenLow, int offsLow,
                                   const float* pTapsHigh, int lenHigh, int offsHigh);
YrkStatus yrksWTFwdInitAlloc_16u32f(YrksWTFwdState_16u32f** ppState, const float* pTapsLow, int lenLow, int offsLow,
                                    const float* pTapsHigh, int lenHigh, int offsHigh);
YrkStatus yrksWTFwdInitAlloc_16s32f(YrksWTFwdState_16s32f** ppState, const float* pTapsLow, int lenLow, int offsLow,
                                    const float* pTapsHigh, int lenHigh, int offsHigh);
YrkStatus yrksWTInvInitAlloc_32f(YrksWTInvState_32f** ppState, const float* pTapsLow, int lenLow, int offsLow,
                                 const float* pTapsHigh, int lenHigh, int offsHigh);
YrkStatus yrksWTInvInitAlloc_32f8u(YrksWTInvState_32f8u** ppState, const float* pTapsLow, int lenLow, int offsLow,
                                   const float* pTapsHigh, int lenHigh, int offsHigh);
YrkStatus yrksWTInvInitAlloc_32f8s(YrksWTInvState_32f8s** ppState, const float* pTapsLow, int lenLow, int offsLow,
                                   const float* pTapsHigh, int lenHigh, int offsHigh);
YrkStatus yrksWTInvInitAlloc_32f16u(YrksWTInvState_32f16u** ppState, const float* pTapsLow, int lenLow, int offsLow,
                                    const float* pTapsHigh, int lenHigh, int offsHigh);
YrkStatus yrksWTInvInitAlloc_32f16s(YrksWTInvState_32f16s** ppState, const float* pTapsLow, int lenLow, int offsLow,
                                    const float* pTapsHigh, int lenHigh, int offsHigh);

/* These and all operations below test the record first: yrkStsWrongState tells of one of another kind. */
YrkStatus yrksWTFwdFree_32f(YrksWTFwdState_32f* pState);
YrkStatus yrksWTFwdFree_8u32f(YrksWTFwdState_8u32f* pState);
YrkStatus yrksWTFwdFree_8s32f(YrksWTFwdState_8s32f* pState);
YrkStatus yrksWTFwdFree_16u32f(YrksWTFwdState_16u32f* pState);
YrkStatus yrksWTFwdFree_16s32f(YrksWTFwdState_16s32f* pState);
YrkStatus yrksWTInvFree_32f(YrksWTInvState_32f* pState);
YrkStatus yrksWTInvFree_32f8u(YrksWTInvState_32f8u* pState);
YrkStatus yrksWTInvFree_32f8s(YrksWTInvState_32f8s* pState);
YrkStatus yrksWTInvFree_32f16u(YrksWTInvState_32f16u* pState);
YrkStatus yrksWTInvFree_32f16s(YrksWTInvState_32f16s* pState);

/* A channel's delay line is the last samples that it was given, the oldest first, as floats whatever the record's type.
   With len taps it has
     analysis:  len + offs - 1 elements, and none where that is -1;
     synthesis: (len + offs - 1) / 2 elements, rounded down, and len / 2 where offs is -1.
   Neither pointer may be null, even for a line of no elements. */
YrkStatus yrksWTFwdGetDlyLine_32f(const YrksWTFwdState_32f* pState, float* pDlyLow, float* pDlyHigh);
YrkStatus yrksWTFwdGetDlyLine_8u32f(const YrksWTFwdState_8u32f* pState, float* pDlyLow, float* pDlyHigh);
YrkStatus yrksWTFwdGetDlyLine_8s32f(const YrksWTFwdState_8s32f* pState, float* pDlyLow, float* pDlyHigh);
YrkStatus yrksWTFwdGetDlyLine_16u32f(const YrksWTFwdState_16u32f* pState, float* pDlyLow, float* pDlyHigh);
YrkStatus yrksWTFwdGetDlyLine_16s32f(const YrksWTFwdState_16s32f* pState, float* pDlyLow, float* pDlyHigh);
YrkStatus yrksWTInvGetDlyLine_32f(const YrksWTInvState_32f* pState, float* pDlyLow, float* pDlyHigh);
YrkStatus yrksWTInvGetDlyLine_32f8u(const YrksWTInvState_32f8u* pState, float* pDlyLow, float* pDlyHigh);
YrkStatus yrksWTInvGetDlyLine_32f8s(const YrksWTInvState_32f8s* pState, float* pDlyLow, float* pDlyHigh);
YrkStatus yrksWTInvGetDlyLine_32f16u(const YrksWTInvState_32f16u* pState, float* pDlyLow, float* pDlyHigh);
YrkStatus yrksWTInvGetDlyLine_32f16s(const YrksWTInvState_32f16s* pState, float* pDlyLow, float* pDlyHigh);
YrkStatus yrksWTFwdSetDlyLine_32f(YrksWTFwdState_32f* pState, const float* pDlyLow, const float* pDlyHigh);
YrkStatus yrksWTFwdSetDlyLine_8u32f(YrksWTFwdState_8u32f* pState, const float* pDlyLow, const float* pDlyHigh);
YrkStatus yrksWTFwdSetDlyLine_8s32f(YrksWTFwdState_8s32f* pState, const float* pDlyLow, const float* pDlyHigh);
YrkStatus yrksWTFwdSetDlyLine_16u32f(YrksWTFwdState_16u32f* pState, const float* pDlyLow, const float* pDlyHigh);
YrkStatus yrksWTFwdSetDlyLine_16s32f(YrksWTFwdState_16s32f* pState, const float* pDlyLow, const float* pDlyHigh);
YrkStatus yrksWTInvSetDlyLine_32f(YrksWTInvState_32f* pState, const float* pDlyLow, const float* pDlyHigh);
YrkStatus yrksWTInvSetDlyLine_32f8u(YrksWTInvState_32f8u* pState, const float* pDlyLow, const float* pDlyHigh);
YrkStatus yrksWTInvSetDlyLine_32f8s(YrksWTInvState_32f8s* pState, const float* pDlyLow, const float* pDlyHigh);
YrkStatus yrksWTInvSetDlyLine_32f16u(YrksWTInvState_32f16u* pState, const float* pDlyLow, const float* pDlyHigh);
YrkStatus yrksWTInvSetDlyLine_32f16s(YrksWTInvState_32f16s* pState, const float* pDlyLow, const float* pDlyHigh);

/* Analysis: reads 2 dstLen samples x, and writes dstLen elements y of each band,
     y[m] = the sum over j of taps[j] x[2 m - offs - j],
   where what lies before x[0] comes from the delay line. An offset of -1 advances the signal by one sample.

   Sums are formed in single precision. A signal gives the same bits however it is cut into calls. A call changes its
   record, which one thread at a time may use. */
YrkStatus yrksWTFwd_32f(const float* pSrc, float* pDstLow, float* pDstHigh, int dstLen, YrksWTFwdState_32f* pState);
YrkStatus yrksWTFwd_8u32f(const uint8_t* pSrc, float* pDstLow, float* pDstHigh, int dstLen,
                          YrksWTFwdState_8u32f* pState);
YrkStatus yrksWTFwd_8s32f(const int8_t* pSrc, float* pDstLow, float* pDstHigh, int dstLen,
                          YrksWTFwdState_8s32f* pState);
YrkStatus yrksWTFwd_16u32f(const uint16_t* pSrc, float* pDstLow, float* pDstHigh, int dstLen,
                           YrksWTFwdState_16u32f* pState);
YrkStatus yrksWTFwd_16s32f(const int16_t* pSrc, float* pDstLow, float* pDstHigh, int dstLen,
                           YrksWTFwdState_16s32f* pState);

/* Synthesis: reads srcLen elements x of each band, and writes 2 srcLen samples. These are the sums of both channels'
     w[n] = the sum of taps[k] x[(n - offs - k) / 2] over the k that make n - offs - k even.
   An offset of -1 acts as +1. Integers are rounded with halves to even, and saturated. srcLen is tested before pDst.
   Sums and records are treated as in analysis.

   Orthogonal filters with L taps, reversed for synthesis, give the signal back L - 1 samples late, and later by both
   offsets. In a tree, where further banks delay the low band by d elements, add 2 d to the high channel's offset. */
YrkStatus yrksWTInv_32f(const float* pSrcLow, const float* pSrcHigh, int srcLen, float* pDst,
                        YrksWTInvState_32f* pState);
YrkStatus yrksWTInv_32f8u(const float* pSrcLow, const float* pSrcHigh, int srcLen, uint8_t* pDst,
                          YrksWTInvState_32f8u* pState);
YrkStatus yrksWTInv_32f8s(const float* pSrcLow, const float* pSrcHigh, int srcLen, int8_t* pDst,
                          YrksWTInvState_32f8s* pState);
YrkStatus yrksWTInv_32f16u(const float* pSrcLow, const float* pSrcHigh, int srcLen, uint16_t* pDst,
                           YrksWTInvState_32f16u* pState);
YrkStatus yrksWTInv_32f16s(const float* pSrcLow, const float* pSrcHigh, int srcLen, int16_t* pDst,
                           YrksWTInvState_32f16s* pState);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
