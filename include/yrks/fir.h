/* Filters with a finite impulse response (FIR), at a single rate:

       y[n] = h[0] x[n] + h[1] x[n - 1] + ... + h[T - 1] x[n - T + 1]

   The T = tapsLen taps are always given h[0] first. Complex taps are not conjugated. A name tells the type of the taps,
   then that of the samples where it differs: yrksFIR32f_16s_Sfs has float taps for 16-bit samples. Sums are formed in
   the precision of the taps.

   A filter lives in a record, which holds its taps and its delay line, the last T samples: one signal may be cut into
   calls anywhere. The _Direct forms have no record; the caller keeps the delay line. A record serves one call at a
   time.

   Integer taps stand for tap * 2^tapsFactor. Their products are added in 32 bits, which wrap; the sum is multiplied by
   2^(tapsFactor - scaleFactor) and saturated. To the right that shift rounds halves to even; to the left it loses the
   top bits, before the saturation. It is held to 31 places, unless an operation says otherwise.

   A tapsLen below 1 gives yrkStsBadTapsLength, a record of another kind yrkStsWrongState. */
#ifndef YRKS_FIR_H
#define YRKS_FIR_H

#include "types.h"

/* State records. A kind is named by the type of its taps, then by that of its samples where it differs. */
typedef struct YrksFIRState_32f YrksFIRState_32f;
typedef struct YrksFIRState32f_16s YrksFIRState32f_16s;
typedef struct YrksFIRState_32fc YrksFIRState_32fc;
typedef struct YrksFIRState32fc_16sc YrksFIRState32fc_16sc;
typedef struct YrksFIRState_64f YrksFIRState_64f;
typedef struct YrksFIRState64f_32f YrksFIRState64f_32f;
typedef struct YrksFIRState64f_32s YrksFIRState64f_32s;
typedef struct YrksFIRState64f_16s YrksFIRState64f_16s;
typedef struct YrksFIRState_64fc YrksFIRState_64fc;
typedef struct YrksFIRState64fc_32fc YrksFIRState64fc_32fc;
typedef struct YrksFIRState64fc_32sc YrksFIRState64fc_32sc;
typedef struct YrksFIRState64fc_16sc YrksFIRState64fc_16sc;
typedef struct YrksFIRState_16s YrksFIRState_16s;
typedef struct YrksFIRState32s_16s YrksFIRState32s_16s;
typedef struct YrksFIRState32sc_16sc YrksFIRState32sc_16sc;

/* The multi-rate and stream records of a kind go through the same operations, so they are the same type. */
typedef YrksFIRState_32f YrksFIRMRState_32f;
typedef YrksFIRState32f_16s YrksFIRMRState32f_16s;
typedef YrksFIRState_32fc YrksFIRMRState_32fc;
typedef YrksFIRState32fc_16sc YrksFIRMRState32fc_16sc;
typedef YrksFIRState_64f YrksFIRMRState_64f;
typedef YrksFIRState64f_32f YrksFIRMRState64f_32f;
typedef YrksFIRState64f_32s YrksFIRMRState64f_32s;
typedef YrksFIRState64f_16s YrksFIRMRState64f_16s;
typedef YrksFIRState_64fc YrksFIRMRState_64fc;
typedef YrksFIRState64fc_32fc YrksFIRMRState64fc_32fc;
typedef YrksFIRState64fc_32sc YrksFIRMRState64fc_32sc;
typedef YrksFIRState64fc_16sc YrksFIRMRState64fc_16sc;
typedef YrksFIRState_16s YrksFIRMRState_16s;
typedef YrksFIRState32s_16s YrksFIRMRState32s_16s;
typedef YrksFIRState32sc_16sc YrksFIRMRState32sc_16sc;
typedef YrksFIRState_32f YrksFIRStreamState_32f;
typedef YrksFIRState_32f YrksFIRMRStreamState_32f;
typedef YrksFIRState_16s YrksFIRStreamState_16s;
typedef YrksFIRState_16s YrksFIRMRStreamState_16s;

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* --- Making and ending a record ----------------------------------------------------------------------------------- */

/* yrksFIRInit lays a record out in pBuffer, at any address, which holds the bytes that yrksFIRGetStateSize tells and
   may not move afterwards; yrksFIRInitAlloc allocates it. The size grows with the core library's number of threads. A
   record of 2^31 bytes or more gives yrkStsBadTapsLength, or yrkStsNoMemory where it would be allocated; one for which
   there is room only without the FFT does without it. *ppState is written only on success.

   pDlyLine lists T past samples, newest first: pDlyLine[k] is x[-1 - k]. The last of them is held, but enters no
   output. Null stands for zeros. Taps and samples are copied.

   Integer taps are fitted into 16 bits: all are shifted right, and the factor raised, until no magnitude is above
   32766; 16s taps are halved if one of them is -32768. The shift rounds down, so that a long highpass passes some of a
   constant: up to 1.4% with 1,023 taps. The forms that end in 32f or 32fc make such a record from floats, with the
   factor from -32 to 32 that fills 16 bits best; they round halves away from zero, hold what is still too large as
   +-32767, and NaN as 0. The _32s forms hold their taps as doubles, without a factor.

   Taps that fill 16 bits leave their sums little room: a lowpass of gain 1 wraps from an output of 16,384 on if its
   edge is at 0.1, of 8,192 at 0.05, and of 2,048 at 0.01. A 32f_16s record never does, and one of 16s taps in Q15 only
   where the output would exceed 65,535. */
YrkStatus yrksFIRGetStateSize_32f(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize32f_16s(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize_32fc(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize32fc_16sc(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize_64f(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize64f_32f(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize64f_32s(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize64f_16s(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize_64fc(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize64fc_32fc(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize64fc_32sc(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize64fc_16sc(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize32s_16s(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize32s_16s32f(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize32sc_16sc(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize32sc_16sc32fc(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize_16s(int tapsLen, int* pSize);
YrkStatus yrksFIRGetStateSize_32s(int tapsLen, int* pSize);

YrkStatus yrksFIRInit_32f(YrksFIRState_32f** ppState, const float* pTaps, int tapsLen, const float* pDlyLine,
                          uint8_t* pBuffer);
YrkStatus yrksFIRInit32f_16s(YrksFIRState32f_16s** ppState, const float* pTaps, int tapsLen, const int16_t* pDlyLine,
                             uint8_t* pBuffer);
YrkStatus yrksFIRInit_32fc(YrksFIRState_32fc** ppState, const Yrk32fc* pTaps, int tapsLen, const Yrk32fc* pDlyLine,
                           uint8_t* pBuffer);
YrkStatus yrksFIRInit32fc_16sc(YrksFIRState32fc_16sc** ppState, const Yrk32fc* pTaps, int tapsLen,
                               const Yrk16sc* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRInit_64f(YrksFIRState_64f** ppState, const double* pTaps, int tapsLen, const double* pDlyLine,
                          uint8_t* pBuffer);
YrkStatus yrksFIRInit64f_32f(YrksFIRState64f_32f** ppState, const double* pTaps, int tapsLen, const float* pDlyLine,
                             uint8_t* pBuffer);
YrkStatus yrksFIRInit64f_32s(YrksFIRState64f_32s** ppState, const double* pTaps, int tapsLen, const int32_t* pDlyLine,
                             uint8_t* pBuffer);
YrkStatus yrksFIRInit64f_16s(YrksFIRState64f_16s** ppState, const double* pTaps, int tapsLen, const int16_t* pDlyLine,
                             uint8_t* pBuffer);
YrkStatus yrksFIRInit_64fc(YrksFIRState_64fc** ppState, const Yrk64fc* pTaps, int tapsLen, const Yrk64fc* pDlyLine,
                           uint8_t* pBuffer);
YrkStatus yrksFIRInit64fc_32fc(YrksFIRState64fc_32fc** ppState, const Yrk64fc* pTaps, int tapsLen,
                               const Yrk32fc* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRInit64fc_32sc(YrksFIRState64fc_32sc** ppState, const Yrk64fc* pTaps, int tapsLen,
                               const Yrk32sc* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRInit64fc_16sc(YrksFIRState64fc_16sc** ppState, const Yrk64fc* pTaps, int tapsLen,
                               const Yrk16sc* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRInit32s_16s(YrksFIRState32s_16s** ppState, const int32_t* pTaps, int tapsLen, int tapsFactor,
                             const int16_t* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRInit32sc_16sc(YrksFIRState32sc_16sc** ppState, const Yrk32sc* pTaps, int tapsLen, int tapsFactor,
                               const Yrk16sc* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRInit_16s(YrksFIRState_16s** ppState, const int16_t* pTaps, int tapsLen, int tapsFactor,
                          const int16_t* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRInit32s_16s32f(YrksFIRState32s_16s** ppState, const float* pTaps, int tapsLen, const int16_t* pDlyLine,
                                uint8_t* pBuffer);
YrkStatus yrksFIRInit32sc_16sc32fc(YrksFIRState32sc_16sc** ppState, const Yrk32fc* pTaps, int tapsLen,
                                   const Yrk16sc* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRInit_32s(YrksFIRState64f_32s** ppState, const int32_t* pTaps, int tapsLen, const int32_t* pDlyLine,
                          uint8_t* pBuffer);

YrkStatus yrksFIRInitAlloc_32f(YrksFIRState_32f** ppState, const float* pTaps, int tapsLen, const float* pDlyLine);
YrkStatus yrksFIRInitAlloc32f_16s(YrksFIRState32f_16s** ppState, const float* pTaps, int tapsLen,
                                  const int16_t* pDlyLine);
YrkStatus yrksFIRInitAlloc_32fc(YrksFIRState_32fc** ppState, const Yrk32fc* pTaps, int tapsLen,
                                const Yrk32fc* pDlyLine);
YrkStatus yrksFIRInitAlloc32fc_16sc(YrksFIRState32fc_16sc** ppState, const Yrk32fc* pTaps, int tapsLen,
                                    const Yrk16sc* pDlyLine);
YrkStatus yrksFIRInitAlloc_64f(YrksFIRState_64f** ppState, const double* pTaps, int tapsLen, const double* pDlyLine);
YrkStatus yrksFIRInitAlloc64f_32f(YrksFIRState64f_32f** ppState, const double* pTaps, int tapsLen,
                                  const float* pDlyLine);
YrkStatus yrksFIRInitAlloc64f_32s(YrksFIRState64f_32s** ppState, const double* pTaps, int tapsLen,
                                  const int32_t* pDlyLine);
YrkStatus yrksFIRInitAlloc64f_16s(YrksFIRState64f_16s** ppState, const double* pTaps, int tapsLen,
                                  const int16_t* pDlyLine);
YrkStatus yrksFIRInitAlloc_64fc(YrksFIRState_64fc** ppState, const Yrk64fc* pTaps, int tapsLen,
                                const Yrk64fc* pDlyLine);
YrkStatus yrksFIRInitAlloc64fc_32fc(YrksFIRState64fc_32fc** ppState, const Yrk64fc* pTaps, int tapsLen,
                                    const Yrk32fc* pDlyLine);
YrkStatus yrksFIRInitAlloc64fc_32sc(YrksFIRState64fc_32sc** ppState, const Yrk64fc* pTaps, int tapsLen,
                                    const Yrk32sc* pDlyLine);
YrkStatus yrksFIRInitAlloc64fc_16sc(YrksFIRState64fc_16sc** ppState, const Yrk64fc* pTaps, int tapsLen,
                                    const Yrk16sc* pDlyLine);
YrkStatus yrksFIRInitAlloc32s_16s(YrksFIRState32s_16s** ppState, const int32_t* pTaps, int tapsLen, int tapsFactor,
                                  const int16_t* pDlyLine);
YrkStatus yrksFIRInitAlloc32s_16s32f(YrksFIRState32s_16s** ppState, const float* pTaps, int tapsLen,
                                     const int16_t* pDlyLine);
YrkStatus yrksFIRInitAlloc32sc_16sc(YrksFIRState32sc_16sc** ppState, const Yrk32sc* pTaps, int tapsLen, int tapsFactor,
                                    const Yrk16sc* pDlyLine);
YrkStatus yrksFIRInitAlloc32sc_16sc32fc(YrksFIRState32sc_16sc** ppState, const Yrk32fc* pTaps, int tapsLen,
                                        const Yrk16sc* pDlyLine);
YrkStatus yrksFIRInitAlloc_16s(YrksFIRState_16s** ppState, const int16_t* pTaps, int tapsLen, int tapsFactor,
                               const int16_t* pDlyLine);
YrkStatus yrksFIRInitAlloc_32s(YrksFIRState64f_32s** ppState, const int32_t* pTaps, int tapsLen,
                               const int32_t* pDlyLine);

/* A stream record has no delay line: its source begins with the T - 1 samples before the first new one. Filtering only
   reads it, so threads may share it. roundMode says how 16-bit sums are shifted right; yrkRoundTowardZero rounds down
   here, toward minus infinity, and what is no mode gives yrkStsBadRoundMode. */
YrkStatus yrksFIRStreamGetStateSize_32f(int tapsLen, int* pSize);
YrkStatus yrksFIRStreamGetStateSize_16s(int tapsLen, int* pSize);
YrkStatus yrksFIRStreamInit_32f(YrksFIRStreamState_32f** ppState, const float* pTaps, int tapsLen, uint8_t* pBuffer);
YrkStatus yrksFIRStreamInit_16s(YrksFIRStreamState_16s** ppState, const int16_t* pTaps, int tapsLen, int tapsFactor,
                                YrkRoundMode roundMode, uint8_t* pBuffer);
YrkStatus yrksFIRStreamInitAlloc_32f(YrksFIRStreamState_32f** ppState, const float* pTaps, int tapsLen);
YrkStatus yrksFIRStreamInitAlloc_16s(YrksFIRStreamState_16s** ppState, const int16_t* pTaps, int tapsLen,
                                     int tapsFactor, YrkRoundMode roundMode);

/* Releases an allocated record of the kind, single-rate, multi-rate or stream; yrksFIRFree_32s takes only single-rate
   ones. A record in the caller's memory stays as it is. */
YrkStatus yrksFIRFree_32f(YrksFIRState_32f* pState);
YrkStatus yrksFIRFree32f_16s(YrksFIRState32f_16s* pState);
YrkStatus yrksFIRFree_32fc(YrksFIRState_32fc* pState);
YrkStatus yrksFIRFree32fc_16sc(YrksFIRState32fc_16sc* pState);
YrkStatus yrksFIRFree_64f(YrksFIRState_64f* pState);
YrkStatus yrksFIRFree64f_32f(YrksFIRState64f_32f* pState);
YrkStatus yrksFIRFree64f_32s(YrksFIRState64f_32s* pState);
YrkStatus yrksFIRFree64f_16s(YrksFIRState64f_16s* pState);
YrkStatus yrksFIRFree_32s(YrksFIRState64f_32s* pState);
YrkStatus yrksFIRFree_64fc(YrksFIRState_64fc* pState);
YrkStatus yrksFIRFree64fc_32fc(YrksFIRState64fc_32fc* pState);
YrkStatus yrksFIRFree64fc_32sc(YrksFIRState64fc_32sc* pState);
YrkStatus yrksFIRFree64fc_16sc(YrksFIRState64fc_16sc* pState);
YrkStatus yrksFIRFree32s_16s(YrksFIRState32s_16s* pState);
YrkStatus yrksFIRFree32sc_16sc(YrksFIRState32sc_16sc* pState);
YrkStatus yrksFIRFree_16s(YrksFIRState_16s* pState);

/* --- Filtering blocks --------------------------------------------------------------------------------------------- */

/* What numIters counts depends on the record:

       single-rate   numIters samples in, numIters out
       stream        numIters + T - 1 in, numIters out
       multi-rate    numIters * downFactor in, numIters * upFactor out: see fir_multirate.h

   pSrc and pDst may not overlap. The in-place forms refuse stream records, and yrksFIR_32s_Sfs and _ISfs multi-rate
   ones. Filtering through a single-rate or stream record allocates nothing.

   Long float filters (from 64 taps, 32fc from 16, 64fc from 32, and those of yrksFIRInitAlloc_32s from 32) go through
   the FFT where the call is long enough for that to pay. The rounding error then goes with the largest samples of a
   block of 2 T to 4 T, so another split into calls gives the same outputs only to rounding; a NaN or infinity spoils
   whole blocks until it has left the delay line. Otherwise an output is one running sum from its oldest sample on, and
   its bits depend on nothing but its window.

   Calls with float taps use several threads, with the same results, from 2 to 4 million real products on (64f taps:
   half as many), and through the FFT from 30,000 to 100,000 outputs on. Those with a stream record never do.

   Single-rate results become samples so:

       32f and 32fc taps on 16 bits, 64f and 64fc taps on 32 bits   rounded with halves to even, saturated
       64f and 64fc taps on 16 bits                                 with halves away from zero, saturated; NaN gives 0
       yrksFIR64f_32f                                               clamped to the largest float, NaN too
       yrksFIR64fc_32fc                                             rounded, and may become infinite
       32s and 32sc taps on 16 bits                                 a shift of 32 places or more gives 0

   The first line goes through yrksConvert_32f16s_Sfs or _64f32s_Sfs, whose 2^-scaleFactor is a float even for 64f
   taps: keep scaleFactor within -127 to 126 there. Those of the second line take any factor. */
YrkStatus yrksFIR_32f(const float* pSrc, float* pDst, int numIters, YrksFIRState_32f* pState);
YrkStatus yrksFIR_32f_I(float* pSrcDst, int numIters, YrksFIRState_32f* pState);
YrkStatus yrksFIR_64f(const double* pSrc, double* pDst, int numIters, YrksFIRState_64f* pState);
YrkStatus yrksFIR_64f_I(double* pSrcDst, int numIters, YrksFIRState_64f* pState);
YrkStatus yrksFIR_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int numIters, YrksFIRState_32fc* pState);
YrkStatus yrksFIR_32fc_I(Yrk32fc* pSrcDst, int numIters, YrksFIRState_32fc* pState);
YrkStatus yrksFIR_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int numIters, YrksFIRState_64fc* pState);
YrkStatus yrksFIR_64fc_I(Yrk64fc* pSrcDst, int numIters, YrksFIRState_64fc* pState);
YrkStatus yrksFIR32f_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int numIters, YrksFIRState32f_16s* pState,
                             int scaleFactor);
YrkStatus yrksFIR32f_16s_ISfs(int16_t* pSrcDst, int numIters, YrksFIRState32f_16s* pState, int scaleFactor);
YrkStatus yrksFIR32fc_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int numIters, YrksFIRState32fc_16sc* pState,
                               int scaleFactor);
YrkStatus yrksFIR32fc_16sc_ISfs(Yrk16sc* pSrcDst, int numIters, YrksFIRState32fc_16sc* pState, int scaleFactor);
YrkStatus yrksFIR_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int numIters, YrksFIRState_16s* pState, int scaleFactor);
YrkStatus yrksFIR_16s_ISfs(int16_t* pSrcDst, int numIters, YrksFIRState_16s* pState, int scaleFactor);
YrkStatus yrksFIR64f_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int numIters, YrksFIRState64f_16s* pState,
                             int scaleFactor);
YrkStatus yrksFIR64f_16s_ISfs(int16_t* pSrcDst, int numIters, YrksFIRState64f_16s* pState, int scaleFactor);
YrkStatus yrksFIR64f_32f(const float* pSrc, float* pDst, int numIters, YrksFIRState64f_32f* pState);
YrkStatus yrksFIR64f_32f_I(float* pSrcDst, int numIters, YrksFIRState64f_32f* pState);
YrkStatus yrksFIR64f_32s_Sfs(const int32_t* pSrc, int32_t* pDst, int numIters, YrksFIRState64f_32s* pState,
                             int scaleFactor);
YrkStatus yrksFIR64f_32s_ISfs(int32_t* pSrcDst, int numIters, YrksFIRState64f_32s* pState, int scaleFactor);
YrkStatus yrksFIR_32s_Sfs(const int32_t* pSrc, int32_t* pDst, int numIters, YrksFIRState64f_32s* pState,
                          int scaleFactor);
YrkStatus yrksFIR_32s_ISfs(int32_t* pSrcDst, int numIters, YrksFIRState64f_32s* pState, int scaleFactor);
YrkStatus yrksFIR64fc_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int numIters, YrksFIRState64fc_16sc* pState,
                               int scaleFactor);
YrkStatus yrksFIR64fc_16sc_ISfs(Yrk16sc* pSrcDst, int numIters, YrksFIRState64fc_16sc* pState, int scaleFactor);
YrkStatus yrksFIR64fc_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int numIters, YrksFIRState64fc_32fc* pState);
YrkStatus yrksFIR64fc_32fc_I(Yrk32fc* pSrcDst, int numIters, YrksFIRState64fc_32fc* pState);
YrkStatus yrksFIR64fc_32sc_Sfs(const Yrk32sc* pSrc, Yrk32sc* pDst, int numIters, YrksFIRState64fc_32sc* pState,
                               int scaleFactor);
YrkStatus yrksFIR64fc_32sc_ISfs(Yrk32sc* pSrcDst, int numIters, YrksFIRState64fc_32sc* pState, int scaleFactor);
YrkStatus yrksFIR32s_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int numIters, YrksFIRState32s_16s* pState,
                             int scaleFactor);
YrkStatus yrksFIR32s_16s_ISfs(int16_t* pSrcDst, int numIters, YrksFIRState32s_16s* pState, int scaleFactor);
YrkStatus yrksFIR32sc_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int numIters, YrksFIRState32sc_16sc* pState,
                               int scaleFactor);
YrkStatus yrksFIR32sc_16sc_ISfs(Yrk16sc* pSrcDst, int numIters, YrksFIRState32sc_16sc* pState, int scaleFactor);

/* --- Filtering one sample ----------------------------------------------------------------------------------------- */

/* Through a single-rate record, in any mixture with blocks. Integer results of float taps are rounded as the processor
   is set (halves to even, unless the caller changed it) and saturated; NaN gives an end of the range. Sums are formed
   in another order than those of blocks, so with float taps their last bits differ. */
YrkStatus yrksFIROne_32f(float src, float* pDst, YrksFIRState_32f* pState);
YrkStatus yrksFIROne_32fc(Yrk32fc src, Yrk32fc* pDst, YrksFIRState_32fc* pState);
YrkStatus yrksFIROne_64f(double src, double* pDst, YrksFIRState_64f* pState);
YrkStatus yrksFIROne_64fc(Yrk64fc src, Yrk64fc* pDst, YrksFIRState_64fc* pState);
YrkStatus yrksFIROne64f_32f(float src, float* pDst, YrksFIRState64f_32f* pState);
YrkStatus yrksFIROne64fc_32fc(Yrk32fc src, Yrk32fc* pDst, YrksFIRState64fc_32fc* pState);
YrkStatus yrksFIROne32f_16s_Sfs(int16_t src, int16_t* pDst, YrksFIRState32f_16s* pState, int scaleFactor);
YrkStatus yrksFIROne32fc_16sc_Sfs(Yrk16sc src, Yrk16sc* pDst, YrksFIRState32fc_16sc* pState, int scaleFactor);
YrkStatus yrksFIROne64f_16s_Sfs(int16_t src, int16_t* pDst, YrksFIRState64f_16s* pState, int scaleFactor);
YrkStatus yrksFIROne64fc_16sc_Sfs(Yrk16sc src, Yrk16sc* pDst, YrksFIRState64fc_16sc* pState, int scaleFactor);
YrkStatus yrksFIROne64f_32s_Sfs(int32_t src, int32_t* pDst, YrksFIRState64f_32s* pState, int scaleFactor);
YrkStatus yrksFIROne_32s_Sfs(int32_t src, int32_t* pDst, YrksFIRState64f_32s* pState, int scaleFactor);
YrkStatus yrksFIROne64fc_32sc_Sfs(Yrk32sc src, Yrk32sc* pDst, YrksFIRState64fc_32sc* pState, int scaleFactor);
YrkStatus yrksFIROne_16s_Sfs(int16_t src, int16_t* pDst, YrksFIRState_16s* pState, int scaleFactor);
YrkStatus yrksFIROne32s_16s_Sfs(int16_t src, int16_t* pDst, YrksFIRState32s_16s* pState, int scaleFactor);
YrkStatus yrksFIROne32sc_16sc_Sfs(Yrk16sc src, Yrk16sc* pDst, YrksFIRState32sc_16sc* pState, int scaleFactor);

/* --- Taps and delay line of a record ------------------------------------------------------------------------------ */

/* The record's T taps, of single-rate and multi-rate records (the _32s forms: single-rate; yrksFIRGetTaps_16s reads
   streams too). New taps are fitted as by yrksFIRInit, and the signal goes on with them. Integer taps come back as they
   are held, with their factor, or as floats. yrksFIRGetTaps_32s truncates toward zero. */
YrkStatus yrksFIRGetTaps_32f(const YrksFIRState_32f* pState, float* pTaps);
YrkStatus yrksFIRGetTaps32f_16s(const YrksFIRState32f_16s* pState, float* pTaps);
YrkStatus yrksFIRGetTaps_32fc(const YrksFIRState_32fc* pState, Yrk32fc* pTaps);
YrkStatus yrksFIRGetTaps32fc_16sc(const YrksFIRState32fc_16sc* pState, Yrk32fc* pTaps);
YrkStatus yrksFIRGetTaps_64f(const YrksFIRState_64f* pState, double* pTaps);
YrkStatus yrksFIRGetTaps64f_32f(const YrksFIRState64f_32f* pState, double* pTaps);
YrkStatus yrksFIRGetTaps64f_32s(const YrksFIRState64f_32s* pState, double* pTaps);
YrkStatus yrksFIRGetTaps64f_16s(const YrksFIRState64f_16s* pState, double* pTaps);
YrkStatus yrksFIRGetTaps_64fc(const YrksFIRState_64fc* pState, Yrk64fc* pTaps);
YrkStatus yrksFIRGetTaps64fc_32fc(const YrksFIRState64fc_32fc* pState, Yrk64fc* pTaps);
YrkStatus yrksFIRGetTaps64fc_32sc(const YrksFIRState64fc_32sc* pState, Yrk64fc* pTaps);
YrkStatus yrksFIRGetTaps64fc_16sc(const YrksFIRState64fc_16sc* pState, Yrk64fc* pTaps);
YrkStatus yrksFIRGetTaps_32s(const YrksFIRState64f_32s* pState, int32_t* pTaps);
YrkStatus yrksFIRGetTaps32s_16s(const YrksFIRState32s_16s* pState, int32_t* pTaps, int* pTapsFactor);
YrkStatus yrksFIRGetTaps32sc_16sc(const YrksFIRState32sc_16sc* pState, Yrk32sc* pTaps, int* pTapsFactor);
YrkStatus yrksFIRGetTaps_16s(const YrksFIRState_16s* pState, int16_t* pTaps, int* pTapsFactor);
YrkStatus yrksFIRGetTaps32s_16s32f(const YrksFIRState32s_16s* pState, float* pTaps);
YrkStatus yrksFIRGetTaps32sc_16sc32fc(const YrksFIRState32sc_16sc* pState, Yrk32fc* pTaps);

YrkStatus yrksFIRSetTaps_32f(const float* pTaps, YrksFIRState_32f* pState);
YrkStatus yrksFIRSetTaps32f_16s(const float* pTaps, YrksFIRState32f_16s* pState);
YrkStatus yrksFIRSetTaps_32fc(const Yrk32fc* pTaps, YrksFIRState_32fc* pState);
YrkStatus yrksFIRSetTaps32fc_16sc(const Yrk32fc* pTaps, YrksFIRState32fc_16sc* pState);
YrkStatus yrksFIRSetTaps_64f(const double* pTaps, YrksFIRState_64f* pState);
YrkStatus yrksFIRSetTaps64f_32f(const double* pTaps, YrksFIRState64f_32f* pState);
YrkStatus yrksFIRSetTaps64f_32s(const double* pTaps, YrksFIRState64f_32s* pState);
YrkStatus yrksFIRSetTaps64f_16s(const double* pTaps, YrksFIRState64f_16s* pState);
YrkStatus yrksFIRSetTaps_64fc(const Yrk64fc* pTaps, YrksFIRState_64fc* pState);
YrkStatus yrksFIRSetTaps64fc_32fc(const Yrk64fc* pTaps, YrksFIRState64fc_32fc* pState);
YrkStatus yrksFIRSetTaps64fc_32sc(const Yrk64fc* pTaps, YrksFIRState64fc_32sc* pState);
YrkStatus yrksFIRSetTaps64fc_16sc(const Yrk64fc* pTaps, YrksFIRState64fc_16sc* pState);
YrkStatus yrksFIRSetTaps_32s(const int32_t* pTaps, YrksFIRState64f_32s* pState);
YrkStatus yrksFIRSetTaps32s_16s(const int32_t* pTaps, YrksFIRState32s_16s* pState, int tapsFactor);
YrkStatus yrksFIRSetTaps32sc_16sc(const Yrk32sc* pTaps, YrksFIRState32sc_16sc* pState, int tapsFactor);
YrkStatus yrksFIRSetTaps_16s(const int16_t* pTaps, YrksFIRState_16s* pState, int tapsFactor);
YrkStatus yrksFIRSetTaps32s_16s32f(const float* pTaps, YrksFIRState32s_16s* pState);
YrkStatus yrksFIRSetTaps32sc_16sc32fc(const Yrk32fc* pTaps, YrksFIRState32sc_16sc* pState);

/* The past samples, newest first: T of a single-rate record, T / upFactor rounded up of a multi-rate one. Null sets
   zeros. */
YrkStatus yrksFIRGetDlyLine_32f(const YrksFIRState_32f* pState, float* pDlyLine);
YrkStatus yrksFIRGetDlyLine_32fc(const YrksFIRState_32fc* pState, Yrk32fc* pDlyLine);
YrkStatus yrksFIRGetDlyLine_64f(const YrksFIRState_64f* pState, double* pDlyLine);
YrkStatus yrksFIRGetDlyLine_64fc(const YrksFIRState_64fc* pState, Yrk64fc* pDlyLine);
YrkStatus yrksFIRGetDlyLine32f_16s(const YrksFIRState32f_16s* pState, int16_t* pDlyLine);
YrkStatus yrksFIRGetDlyLine32fc_16sc(const YrksFIRState32fc_16sc* pState, Yrk16sc* pDlyLine);
YrkStatus yrksFIRGetDlyLine64f_16s(const YrksFIRState64f_16s* pState, int16_t* pDlyLine);
YrkStatus yrksFIRGetDlyLine64f_32f(const YrksFIRState64f_32f* pState, float* pDlyLine);
YrkStatus yrksFIRGetDlyLine64f_32s(const YrksFIRState64f_32s* pState, int32_t* pDlyLine);
YrkStatus yrksFIRGetDlyLine64fc_16sc(const YrksFIRState64fc_16sc* pState, Yrk16sc* pDlyLine);
YrkStatus yrksFIRGetDlyLine64fc_32fc(const YrksFIRState64fc_32fc* pState, Yrk32fc* pDlyLine);
YrkStatus yrksFIRGetDlyLine64fc_32sc(const YrksFIRState64fc_32sc* pState, Yrk32sc* pDlyLine);
YrkStatus yrksFIRGetDlyLine32s_16s(const YrksFIRState32s_16s* pState, int16_t* pDlyLine);
YrkStatus yrksFIRGetDlyLine32sc_16sc(const YrksFIRState32sc_16sc* pState, Yrk16sc* pDlyLine);
YrkStatus yrksFIRGetDlyLine_16s(const YrksFIRState_16s* pState, int16_t* pDlyLine);

YrkStatus yrksFIRSetDlyLine_32f(YrksFIRState_32f* pState, const float* pDlyLine);
YrkStatus yrksFIRSetDlyLine_32fc(YrksFIRState_32fc* pState, const Yrk32fc* pDlyLine);
YrkStatus yrksFIRSetDlyLine_64f(YrksFIRState_64f* pState, const double* pDlyLine);
YrkStatus yrksFIRSetDlyLine_64fc(YrksFIRState_64fc* pState, const Yrk64fc* pDlyLine);
YrkStatus yrksFIRSetDlyLine32f_16s(YrksFIRState32f_16s* pState, const int16_t* pDlyLine);
YrkStatus yrksFIRSetDlyLine32fc_16sc(YrksFIRState32fc_16sc* pState, const Yrk16sc* pDlyLine);
YrkStatus yrksFIRSetDlyLine64f_16s(YrksFIRState64f_16s* pState, const int16_t* pDlyLine);
YrkStatus yrksFIRSetDlyLine64f_32f(YrksFIRState64f_32f* pState, const float* pDlyLine);
YrkStatus yrksFIRSetDlyLine64f_32s(YrksFIRState64f_32s* pState, const int32_t* pDlyLine);
YrkStatus yrksFIRSetDlyLine64fc_16sc(YrksFIRState64fc_16sc* pState, const Yrk16sc* pDlyLine);
YrkStatus yrksFIRSetDlyLine64fc_32fc(YrksFIRState64fc_32fc* pState, const Yrk32fc* pDlyLine);
YrkStatus yrksFIRSetDlyLine64fc_32sc(YrksFIRState64fc_32sc* pState, const Yrk32sc* pDlyLine);
YrkStatus yrksFIRSetDlyLine32s_16s(YrksFIRState32s_16s* pState, const int16_t* pDlyLine);
YrkStatus yrksFIRSetDlyLine32sc_16sc(YrksFIRState32sc_16sc* pState, const Yrk16sc* pDlyLine);
YrkStatus yrksFIRSetDlyLine_16s(YrksFIRState_16s* pState, const int16_t* pDlyLine);

/* --- Without a record --------------------------------------------------------------------------------------------- */

/* pDlyLine has 2 T samples: a circular line, held twice. The T from *pDlyLineIndex on are the last inputs, oldest
   first. Begin with 2 T zeros and index 0, or with T past samples, oldest first, and index 0; then hand line and index
   on from call to call, of one sample or of a block. An index outside 0 to T - 1 gives yrkStsBadDelayIndex.

   Integer results of float taps are rounded with halves away from zero and saturated; NaN gives 0. 32s taps are used as
   they are, and their products wrap. 16s taps are Q15 numbers: their tapsFactor is -15. */
YrkStatus yrksFIROne_Direct_32f(float src, float* pDst, const float* pTaps, int tapsLen, float* pDlyLine,
                                int* pDlyLineIndex);
YrkStatus yrksFIROne_Direct_32f_I(float* pSrcDst, const float* pTaps, int tapsLen, float* pDlyLine, int* pDlyLineIndex);
YrkStatus yrksFIROne_Direct_32fc(Yrk32fc src, Yrk32fc* pDst, const Yrk32fc* pTaps, int tapsLen, Yrk32fc* pDlyLine,
                                 int* pDlyLineIndex);
YrkStatus yrksFIROne_Direct_32fc_I(Yrk32fc* pSrcDst, const Yrk32fc* pTaps, int tapsLen, Yrk32fc* pDlyLine,
                                   int* pDlyLineIndex);
YrkStatus yrksFIROne_Direct_64f(double src, double* pDst, const double* pTaps, int tapsLen, double* pDlyLine,
                                int* pDlyLineIndex);
YrkStatus yrksFIROne_Direct_64f_I(double* pSrcDst, const double* pTaps, int tapsLen, double* pDlyLine,
                                  int* pDlyLineIndex);
YrkStatus yrksFIROne_Direct_64fc(Yrk64fc src, Yrk64fc* pDst, const Yrk64fc* pTaps, int tapsLen, Yrk64fc* pDlyLine,
                                 int* pDlyLineIndex);
YrkStatus yrksFIROne_Direct_64fc_I(Yrk64fc* pSrcDst, const Yrk64fc* pTaps, int tapsLen, Yrk64fc* pDlyLine,
                                   int* pDlyLineIndex);
YrkStatus yrksFIROne64f_Direct_32f(float src, float* pDst, const double* pTaps, int tapsLen, float* pDlyLine,
                                   int* pDlyLineIndex);
YrkStatus yrksFIROne64f_Direct_32f_I(float* pSrcDst, const double* pTaps, int tapsLen, float* pDlyLine,
                                     int* pDlyLineIndex);
YrkStatus yrksFIROne64fc_Direct_32fc(Yrk32fc src, Yrk32fc* pDst, const Yrk64fc* pTaps, int tapsLen, Yrk32fc* pDlyLine,
                                     int* pDlyLineIndex);
YrkStatus yrksFIROne64fc_Direct_32fc_I(Yrk32fc* pSrcDst, const Yrk64fc* pTaps, int tapsLen, Yrk32fc* pDlyLine,
                                       int* pDlyLineIndex);
YrkStatus yrksFIROne32f_Direct_16s_Sfs(int16_t src, int16_t* pDst, const float* pTaps, int tapsLen, int16_t* pDlyLine,
                                       int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne32f_Direct_16s_ISfs(int16_t* pSrcDst, const float* pTaps, int tapsLen, int16_t* pDlyLine,
                                        int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne32fc_Direct_16sc_Sfs(Yrk16sc src, Yrk16sc* pDst, const Yrk32fc* pTaps, int tapsLen,
                                         Yrk16sc* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne32fc_Direct_16sc_ISfs(Yrk16sc* pSrcDst, const Yrk32fc* pTaps, int tapsLen, Yrk16sc* pDlyLine,
                                          int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne64f_Direct_16s_Sfs(int16_t src, int16_t* pDst, const double* pTaps, int tapsLen, int16_t* pDlyLine,
                                       int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne64f_Direct_16s_ISfs(int16_t* pSrcDst, const double* pTaps, int tapsLen, int16_t* pDlyLine,
                                        int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne64fc_Direct_16sc_Sfs(Yrk16sc src, Yrk16sc* pDst, const Yrk64fc* pTaps, int tapsLen,
                                         Yrk16sc* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne64fc_Direct_16sc_ISfs(Yrk16sc* pSrcDst, const Yrk64fc* pTaps, int tapsLen, Yrk16sc* pDlyLine,
                                          int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne64f_Direct_32s_Sfs(int32_t src, int32_t* pDst, const double* pTaps, int tapsLen, int32_t* pDlyLine,
                                       int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne64f_Direct_32s_ISfs(int32_t* pSrcDst, const double* pTaps, int tapsLen, int32_t* pDlyLine,
                                        int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne64fc_Direct_32sc_Sfs(Yrk32sc src, Yrk32sc* pDst, const Yrk64fc* pTaps, int tapsLen,
                                         Yrk32sc* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne64fc_Direct_32sc_ISfs(Yrk32sc* pSrcDst, const Yrk64fc* pTaps, int tapsLen, Yrk32sc* pDlyLine,
                                          int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne32s_Direct_16s_Sfs(int16_t src, int16_t* pDst, const int32_t* pTaps, int tapsLen, int tapsFactor,
                                       int16_t* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne32s_Direct_16s_ISfs(int16_t* pSrcDst, const int32_t* pTaps, int tapsLen, int tapsFactor,
                                        int16_t* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne32sc_Direct_16sc_Sfs(Yrk16sc src, Yrk16sc* pDst, const Yrk32sc* pTaps, int tapsLen, int tapsFactor,
                                         Yrk16sc* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne32sc_Direct_16sc_ISfs(Yrk16sc* pSrcDst, const Yrk32sc* pTaps, int tapsLen, int tapsFactor,
                                          Yrk16sc* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne_Direct_16s_Sfs(int16_t src, int16_t* pDst, const int16_t* pTaps, int tapsLen, int16_t* pDlyLine,
                                    int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIROne_Direct_16s_ISfs(int16_t* pSrcDst, const int16_t* pTaps, int tapsLen, int16_t* pDlyLine,
                                     int* pDlyLineIndex, int scaleFactor);

/* Blocks; pSrc and pDst may not overlap. In place, and from 64 taps on (32fc and 64f: 32, 64fc: 16), these make a
   record for the call, and may give yrkStsNoMemory: a filter that runs for long is better off with its own. The index
   that a block leaves depends on such things too, but not on the release.

   From that many taps on, yrksFIR_Direct_64f and _64fc make none for a call that is no longer than the filter, but go
   sample by sample. With 200 taps that takes 3 to 4 times as long as a call of one sample more, with 1,000 taps 10 to
   15 times. */
YrkStatus yrksFIR_Direct_32f(const float* pSrc, float* pDst, int numIters, const float* pTaps, int tapsLen,
                             float* pDlyLine, int* pDlyLineIndex);
YrkStatus yrksFIR_Direct_32f_I(float* pSrcDst, int numIters, const float* pTaps, int tapsLen, float* pDlyLine,
                               int* pDlyLineIndex);
YrkStatus yrksFIR_Direct_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int numIters, const Yrk32fc* pTaps, int tapsLen,
                              Yrk32fc* pDlyLine, int* pDlyLineIndex);
YrkStatus yrksFIR_Direct_32fc_I(Yrk32fc* pSrcDst, int numIters, const Yrk32fc* pTaps, int tapsLen, Yrk32fc* pDlyLine,
                                int* pDlyLineIndex);
YrkStatus yrksFIR_Direct_64f(const double* pSrc, double* pDst, int numIters, const double* pTaps, int tapsLen,
                             double* pDlyLine, int* pDlyLineIndex);
YrkStatus yrksFIR_Direct_64f_I(double* pSrcDst, int numIters, const double* pTaps, int tapsLen, double* pDlyLine,
                               int* pDlyLineIndex);
YrkStatus yrksFIR_Direct_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int numIters, const Yrk64fc* pTaps, int tapsLen,
                              Yrk64fc* pDlyLine, int* pDlyLineIndex);
YrkStatus yrksFIR_Direct_64fc_I(Yrk64fc* pSrcDst, int numIters, const Yrk64fc* pTaps, int tapsLen, Yrk64fc* pDlyLine,
                                int* pDlyLineIndex);

/* These two are like no others. Their line is the T samples from *pDlyLineIndex on, newest first, and they leave it at
   index 0, so it can't be shared with the other forms. They take -32768 as a tap, give 0 from a shift of 32 places on,
   and allocate. */
YrkStatus yrksFIR_Direct_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int numIters, const int16_t* pTaps, int tapsLen,
                                 int16_t* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR_Direct_16s_ISfs(int16_t* pSrcDst, int numIters, const int16_t* pTaps, int tapsLen, int16_t* pDlyLine,
                                  int* pDlyLineIndex, int scaleFactor);

/* These allocate nothing, and give the same bits in every release, however a signal is cut into calls. With 64f taps on
   32f and 32s samples the last bits depend on the address of the delay line, and long blocks take 6 to 10 times as long
   as through a record (1,000 taps: 40 times).

   The others slow down by a factor of 5 to 30 once the taps exceed 30 KB, which are 7,680 taps of 32f and 32s, 3,840 of
   32fc, 32sc and 64f, and 1,920 of 64fc. Longer filters should have a record. */
YrkStatus yrksFIR32f_Direct_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int numIters, const float* pTaps, int tapsLen,
                                    int16_t* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR32f_Direct_16s_ISfs(int16_t* pSrcDst, int numIters, const float* pTaps, int tapsLen, int16_t* pDlyLine,
                                     int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR32fc_Direct_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int numIters, const Yrk32fc* pTaps,
                                      int tapsLen, Yrk16sc* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR32fc_Direct_16sc_ISfs(Yrk16sc* pSrcDst, int numIters, const Yrk32fc* pTaps, int tapsLen,
                                       Yrk16sc* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR32s_Direct_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int numIters, const int32_t* pTaps, int tapsLen,
                                    int tapsFactor, int16_t* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR32s_Direct_16s_ISfs(int16_t* pSrcDst, int numIters, const int32_t* pTaps, int tapsLen, int tapsFactor,
                                     int16_t* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR32sc_Direct_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int numIters, const Yrk32sc* pTaps,
                                      int tapsLen, int tapsFactor, Yrk16sc* pDlyLine, int* pDlyLineIndex,
                                      int scaleFactor);
YrkStatus yrksFIR32sc_Direct_16sc_ISfs(Yrk16sc* pSrcDst, int numIters, const Yrk32sc* pTaps, int tapsLen,
                                       int tapsFactor, Yrk16sc* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR64f_Direct_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int numIters, const double* pTaps, int tapsLen,
                                    int16_t* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR64f_Direct_16s_ISfs(int16_t* pSrcDst, int numIters, const double* pTaps, int tapsLen,
                                     int16_t* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR64f_Direct_32f(const float* pSrc, float* pDst, int numIters, const double* pTaps, int tapsLen,
                                float* pDlyLine, int* pDlyLineIndex);
YrkStatus yrksFIR64f_Direct_32f_I(float* pSrcDst, int numIters, const double* pTaps, int tapsLen, float* pDlyLine,
                                  int* pDlyLineIndex);
YrkStatus yrksFIR64f_Direct_32s_Sfs(const int32_t* pSrc, int32_t* pDst, int numIters, const double* pTaps, int tapsLen,
                                    int32_t* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR64f_Direct_32s_ISfs(int32_t* pSrcDst, int numIters, const double* pTaps, int tapsLen,
                                     int32_t* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR64fc_Direct_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int numIters, const Yrk64fc* pTaps,
                                      int tapsLen, Yrk16sc* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR64fc_Direct_16sc_ISfs(Yrk16sc* pSrcDst, int numIters, const Yrk64fc* pTaps, int tapsLen,
                                       Yrk16sc* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR64fc_Direct_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int numIters, const Yrk64fc* pTaps, int tapsLen,
                                  Yrk32fc* pDlyLine, int* pDlyLineIndex);
YrkStatus yrksFIR64fc_Direct_32fc_I(Yrk32fc* pSrcDst, int numIters, const Yrk64fc* pTaps, int tapsLen,
                                    Yrk32fc* pDlyLine, int* pDlyLineIndex);
YrkStatus yrksFIR64fc_Direct_32sc_Sfs(const Yrk32sc* pSrc, Yrk32sc* pDst, int numIters, const Yrk64fc* pTaps,
                                      int tapsLen, Yrk32sc* pDlyLine, int* pDlyLineIndex, int scaleFactor);
YrkStatus yrksFIR64fc_Direct_32sc_ISfs(Yrk32sc* pSrcDst, int numIters, const Yrk64fc* pTaps, int tapsLen,
                                       Yrk32sc* pDlyLine, int* pDlyLineIndex, int scaleFactor);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
