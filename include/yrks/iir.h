/* Recursive (IIR) filters and their design.

   A filter of order N computes a0 y[n] = b0 x[n] + ... + bN x[n-N] - a1 y[n-1] - ... - aN y[n-N]. Its taps are given as
   the 2N + 2 values b0..bN, a0..aN. A cascade (BiQuad) runs the signal through Q sections of order 2, the first one
   first, and takes the 6Q values b0, b1, b2, a0, a1, a2 of one section after the other.

   In a name the type before the underscore is that of the taps, and the one behind it that of the samples; one type
   stands for both. All arithmetic is in the precision of the taps, 32s and 32sc taps counting as 32f and 32fc. No
   function starts threads, and a record serves one call at a time. A record of another type gives yrkStsWrongState,
   which is tested after pointers and length. */
#ifndef YRKS_IIR_H
#define YRKS_IIR_H

#include "types.h"

/* State records: made, passed on and freed by the operations below. They point into themselves and can't be copied. */
typedef struct YrksIIRState_32f YrksIIRState_32f;
typedef struct YrksIIRState_32fc YrksIIRState_32fc;
typedef struct YrksIIRState32f_16s YrksIIRState32f_16s;
typedef struct YrksIIRState32fc_16sc YrksIIRState32fc_16sc;
typedef struct YrksIIRState32s_16s YrksIIRState32s_16s;
typedef struct YrksIIRState32sc_16sc YrksIIRState32sc_16sc;
typedef struct YrksIIRState_64f YrksIIRState_64f;
typedef struct YrksIIRState_64fc YrksIIRState_64fc;
typedef struct YrksIIRState64f_32f YrksIIRState64f_32f;
typedef struct YrksIIRState64fc_32fc YrksIIRState64fc_32fc;
typedef struct YrksIIRState64f_32s YrksIIRState64f_32s;
typedef struct YrksIIRState64fc_32sc YrksIIRState64fc_32sc;
typedef struct YrksIIRState64f_16s YrksIIRState64f_16s;
typedef struct YrksIIRState64fc_16sc YrksIIRState64fc_16sc;
typedef struct YrksIIRSparseState_32f YrksIIRSparseState_32f;

typedef int YrksIIRDesignFamily;
enum {
    yrksDesignButterworth = 0,
    yrksDesignChebyshev1 = 1 /* even ripple in the pass band */
};

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* The bytes of a record, for a buffer at any address. count is the order N, or the number of sections Q. One below 1,
   or so large that the size exceeds 2^31 - 1, gives yrkStsBadFilterOrder, here and wherever a record is made. */
YrkStatus yrksIIRGetStateSize_32f(int count, int* pSize);
YrkStatus yrksIIRGetStateSize_BiQuad_32f(int count, int* pSize);
YrkStatus yrksIIRGetStateSize_BiQuad_DF1_32f(int count, int* pSize);
YrkStatus yrksIIRGetStateSize32f_16s(int count, int* pSize);
YrkStatus yrksIIRGetStateSize32f_BiQuad_16s(int count, int* pSize);
YrkStatus yrksIIRGetStateSize32s_16s(int count, int* pSize);
YrkStatus yrksIIRGetStateSize32s_16s32f(int count, int* pSize);
YrkStatus yrksIIRGetStateSize32s_BiQuad_16s(int count, int* pSize);
YrkStatus yrksIIRGetStateSize32s_BiQuad_16s32f(int count, int* pSize);
YrkStatus yrksIIRGetStateSize_32fc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize_BiQuad_32fc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize32fc_16sc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize32fc_BiQuad_16sc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize32sc_16sc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize32sc_16sc32fc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize32sc_BiQuad_16sc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize32sc_BiQuad_16sc32fc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize_64f(int count, int* pSize);
YrkStatus yrksIIRGetStateSize_BiQuad_64f(int count, int* pSize);
YrkStatus yrksIIRGetStateSize64f_32f(int count, int* pSize);
YrkStatus yrksIIRGetStateSize64f_BiQuad_32f(int count, int* pSize);
YrkStatus yrksIIRGetStateSize64f_32s(int count, int* pSize);
YrkStatus yrksIIRGetStateSize64f_BiQuad_32s(int count, int* pSize);
YrkStatus yrksIIRGetStateSize64f_BiQuad_DF1_32s(int count, int* pSize);
YrkStatus yrksIIRGetStateSize64f_16s(int count, int* pSize);
YrkStatus yrksIIRGetStateSize64f_BiQuad_16s(int count, int* pSize);
YrkStatus yrksIIRGetStateSize_64fc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize_BiQuad_64fc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize64fc_32fc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize64fc_BiQuad_32fc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize64fc_32sc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize64fc_BiQuad_32sc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize64fc_16sc(int count, int* pSize);
YrkStatus yrksIIRGetStateSize64fc_BiQuad_16sc(int count, int* pSize);

/* A record in pBuf, which has that size. pDlyLine is the first state, as for yrksIIRSetDlyLine: null means zeros.

   The taps are copied and divided by a0. An a0 of zero gives yrkStsZeroDivisor, and so does a b0 of zero in a section,
   except with _BiQuad_DF1_32f; the buffer then holds no record. An a0 that is not a number is accepted.

   Integer taps stand for tap * 2^-tapsFactor, with tapsFactor held to -96..126. They are converted in memory that is
   allocated for the call, or yrkStsNoMemory. The names that end in 16s32f and 16sc32fc make the same records from
   floats.

   DF1 cascades are in direct form I: their state is their last inputs and outputs, which stays meaningful when the taps
   change. */
YrkStatus yrksIIRInit_32f(YrksIIRState_32f** ppState, const float* pTaps, int count, const float* pDlyLine,
                          uint8_t* pBuf);
YrkStatus yrksIIRInit_BiQuad_32f(YrksIIRState_32f** ppState, const float* pTaps, int count, const float* pDlyLine,
                                 uint8_t* pBuf);
YrkStatus yrksIIRInit_BiQuad_DF1_32f(YrksIIRState_32f** ppState, const float* pTaps, int count, const float* pDlyLine,
                                     uint8_t* pBuf);
YrkStatus yrksIIRInit32f_16s(YrksIIRState32f_16s** ppState, const float* pTaps, int count, const float* pDlyLine,
                             uint8_t* pBuf);
YrkStatus yrksIIRInit32f_BiQuad_16s(YrksIIRState32f_16s** ppState, const float* pTaps, int count, const float* pDlyLine,
                                    uint8_t* pBuf);
YrkStatus yrksIIRInit32s_16s(YrksIIRState32s_16s** ppState, const int32_t* pTaps, int count, int tapsFactor,
                             const float* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit32s_16s32f(YrksIIRState32s_16s** ppState, const float* pTaps, int count, const float* pDlyLine,
                                uint8_t* pBuf);
YrkStatus yrksIIRInit32s_BiQuad_16s(YrksIIRState32s_16s** ppState, const int32_t* pTaps, int count, int tapsFactor,
                                    const float* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit32s_BiQuad_16s32f(YrksIIRState32s_16s** ppState, const float* pTaps, int count,
                                       const float* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit_32fc(YrksIIRState_32fc** ppState, const Yrk32fc* pTaps, int count, const Yrk32fc* pDlyLine,
                           uint8_t* pBuf);
YrkStatus yrksIIRInit_BiQuad_32fc(YrksIIRState_32fc** ppState, const Yrk32fc* pTaps, int count, const Yrk32fc* pDlyLine,
                                  uint8_t* pBuf);
YrkStatus yrksIIRInit32fc_16sc(YrksIIRState32fc_16sc** ppState, const Yrk32fc* pTaps, int count,
                               const Yrk32fc* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit32fc_BiQuad_16sc(YrksIIRState32fc_16sc** ppState, const Yrk32fc* pTaps, int count,
                                      const Yrk32fc* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit32sc_16sc(YrksIIRState32sc_16sc** ppState, const Yrk32sc* pTaps, int count, int tapsFactor,
                               const Yrk32fc* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit32sc_16sc32fc(YrksIIRState32sc_16sc** ppState, const Yrk32fc* pTaps, int count,
                                   const Yrk32fc* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit32sc_BiQuad_16sc(YrksIIRState32sc_16sc** ppState, const Yrk32sc* pTaps, int count, int tapsFactor,
                                      const Yrk32fc* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit32sc_BiQuad_16sc32fc(YrksIIRState32sc_16sc** ppState, const Yrk32fc* pTaps, int count,
                                          const Yrk32fc* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit_64f(YrksIIRState_64f** ppState, const double* pTaps, int count, const double* pDlyLine,
                          uint8_t* pBuf);
YrkStatus yrksIIRInit_BiQuad_64f(YrksIIRState_64f** ppState, const double* pTaps, int count, const double* pDlyLine,
                                 uint8_t* pBuf);
YrkStatus yrksIIRInit64f_32f(YrksIIRState64f_32f** ppState, const double* pTaps, int count, const double* pDlyLine,
                             uint8_t* pBuf);
YrkStatus yrksIIRInit64f_BiQuad_32f(YrksIIRState64f_32f** ppState, const double* pTaps, int count,
                                    const double* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit64f_32s(YrksIIRState64f_32s** ppState, const double* pTaps, int count, const double* pDlyLine,
                             uint8_t* pBuf);
YrkStatus yrksIIRInit64f_BiQuad_32s(YrksIIRState64f_32s** ppState, const double* pTaps, int count,
                                    const double* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit64f_BiQuad_DF1_32s(YrksIIRState64f_32s** ppState, const double* pTaps, int count,
                                        const int32_t* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit64f_16s(YrksIIRState64f_16s** ppState, const double* pTaps, int count, const double* pDlyLine,
                             uint8_t* pBuf);
YrkStatus yrksIIRInit64f_BiQuad_16s(YrksIIRState64f_16s** ppState, const double* pTaps, int count,
                                    const double* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit_64fc(YrksIIRState_64fc** ppState, const Yrk64fc* pTaps, int count, const Yrk64fc* pDlyLine,
                           uint8_t* pBuf);
YrkStatus yrksIIRInit_BiQuad_64fc(YrksIIRState_64fc** ppState, const Yrk64fc* pTaps, int count, const Yrk64fc* pDlyLine,
                                  uint8_t* pBuf);
YrkStatus yrksIIRInit64fc_32fc(YrksIIRState64fc_32fc** ppState, const Yrk64fc* pTaps, int count,
                               const Yrk64fc* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit64fc_BiQuad_32fc(YrksIIRState64fc_32fc** ppState, const Yrk64fc* pTaps, int count,
                                      const Yrk64fc* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit64fc_32sc(YrksIIRState64fc_32sc** ppState, const Yrk64fc* pTaps, int count,
                               const Yrk64fc* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit64fc_BiQuad_32sc(YrksIIRState64fc_32sc** ppState, const Yrk64fc* pTaps, int count,
                                      const Yrk64fc* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit64fc_16sc(YrksIIRState64fc_16sc** ppState, const Yrk64fc* pTaps, int count,
                               const Yrk64fc* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRInit64fc_BiQuad_16sc(YrksIIRState64fc_16sc** ppState, const Yrk64fc* pTaps, int count,
                                      const Yrk64fc* pDlyLine, uint8_t* pBuf);

/* The same in allocated memory, or yrkStsNoMemory. Taps that are refused leave null in *ppState. */
YrkStatus yrksIIRInitAlloc_32f(YrksIIRState_32f** ppState, const float* pTaps, int count, const float* pDlyLine);
YrkStatus yrksIIRInitAlloc_BiQuad_32f(YrksIIRState_32f** ppState, const float* pTaps, int count, const float* pDlyLine);
YrkStatus yrksIIRInitAlloc_BiQuad_DF1_32f(YrksIIRState_32f** ppState, const float* pTaps, int count,
                                          const float* pDlyLine);
YrkStatus yrksIIRInitAlloc32f_16s(YrksIIRState32f_16s** ppState, const float* pTaps, int count, const float* pDlyLine);
YrkStatus yrksIIRInitAlloc32f_BiQuad_16s(YrksIIRState32f_16s** ppState, const float* pTaps, int count,
                                         const float* pDlyLine);
YrkStatus yrksIIRInitAlloc32s_16s(YrksIIRState32s_16s** ppState, const int32_t* pTaps, int count, int tapsFactor,
                                  const float* pDlyLine);
YrkStatus yrksIIRInitAlloc32s_16s32f(YrksIIRState32s_16s** ppState, const float* pTaps, int count,
                                     const float* pDlyLine);
YrkStatus yrksIIRInitAlloc32s_BiQuad_16s(YrksIIRState32s_16s** ppState, const int32_t* pTaps, int count, int tapsFactor,
                                         const float* pDlyLine);
YrkStatus yrksIIRInitAlloc32s_BiQuad_16s32f(YrksIIRState32s_16s** ppState, const float* pTaps, int count,
                                            const float* pDlyLine);
YrkStatus yrksIIRInitAlloc_32fc(YrksIIRState_32fc** ppState, const Yrk32fc* pTaps, int count, const Yrk32fc* pDlyLine);
YrkStatus yrksIIRInitAlloc_BiQuad_32fc(YrksIIRState_32fc** ppState, const Yrk32fc* pTaps, int count,
                                       const Yrk32fc* pDlyLine);
YrkStatus yrksIIRInitAlloc32fc_16sc(YrksIIRState32fc_16sc** ppState, const Yrk32fc* pTaps, int count,
                                    const Yrk32fc* pDlyLine);
YrkStatus yrksIIRInitAlloc32fc_BiQuad_16sc(YrksIIRState32fc_16sc** ppState, const Yrk32fc* pTaps, int count,
                                           const Yrk32fc* pDlyLine);
YrkStatus yrksIIRInitAlloc32sc_16sc(YrksIIRState32sc_16sc** ppState, const Yrk32sc* pTaps, int count, int tapsFactor,
                                    const Yrk32fc* pDlyLine);
YrkStatus yrksIIRInitAlloc32sc_16sc32fc(YrksIIRState32sc_16sc** ppState, const Yrk32fc* pTaps, int count,
                                        const Yrk32fc* pDlyLine);
YrkStatus yrksIIRInitAlloc32sc_BiQuad_16sc(YrksIIRState32sc_16sc** ppState, const Yrk32sc* pTaps, int count,
                                           int tapsFactor, const Yrk32fc* pDlyLine);
YrkStatus yrksIIRInitAlloc32sc_BiQuad_16sc32fc(YrksIIRState32sc_16sc** ppState, const Yrk32fc* pTaps, int count,
                                               const Yrk32fc* pDlyLine);
YrkStatus yrksIIRInitAlloc_64f(YrksIIRState_64f** ppState, const double* pTaps, int count, const double* pDlyLine);
YrkStatus yrksIIRInitAlloc_BiQuad_64f(YrksIIRState_64f** ppState, const double* pTaps, int count,
                                      const double* pDlyLine);
YrkStatus yrksIIRInitAlloc64f_32f(YrksIIRState64f_32f** ppState, const double* pTaps, int count,
                                  const double* pDlyLine);
YrkStatus yrksIIRInitAlloc64f_BiQuad_32f(YrksIIRState64f_32f** ppState, const double* pTaps, int count,
                                         const double* pDlyLine);
YrkStatus yrksIIRInitAlloc64f_32s(YrksIIRState64f_32s** ppState, const double* pTaps, int count,
                                  const double* pDlyLine);
YrkStatus yrksIIRInitAlloc64f_BiQuad_32s(YrksIIRState64f_32s** ppState, const double* pTaps, int count,
                                         const double* pDlyLine);
YrkStatus yrksIIRInitAlloc64f_BiQuad_DF1_32s(YrksIIRState64f_32s** ppState, const double* pTaps, int count,
                                             const int32_t* pDlyLine);
YrkStatus yrksIIRInitAlloc64f_16s(YrksIIRState64f_16s** ppState, const double* pTaps, int count,
                                  const double* pDlyLine);
YrkStatus yrksIIRInitAlloc64f_BiQuad_16s(YrksIIRState64f_16s** ppState, const double* pTaps, int count,
                                         const double* pDlyLine);
YrkStatus yrksIIRInitAlloc_64fc(YrksIIRState_64fc** ppState, const Yrk64fc* pTaps, int count, const Yrk64fc* pDlyLine);
YrkStatus yrksIIRInitAlloc_BiQuad_64fc(YrksIIRState_64fc** ppState, const Yrk64fc* pTaps, int count,
                                       const Yrk64fc* pDlyLine);
YrkStatus yrksIIRInitAlloc64fc_32fc(YrksIIRState64fc_32fc** ppState, const Yrk64fc* pTaps, int count,
                                    const Yrk64fc* pDlyLine);
YrkStatus yrksIIRInitAlloc64fc_BiQuad_32fc(YrksIIRState64fc_32fc** ppState, const Yrk64fc* pTaps, int count,
                                           const Yrk64fc* pDlyLine);
YrkStatus yrksIIRInitAlloc64fc_32sc(YrksIIRState64fc_32sc** ppState, const Yrk64fc* pTaps, int count,
                                    const Yrk64fc* pDlyLine);
YrkStatus yrksIIRInitAlloc64fc_BiQuad_32sc(YrksIIRState64fc_32sc** ppState, const Yrk64fc* pTaps, int count,
                                           const Yrk64fc* pDlyLine);
YrkStatus yrksIIRInitAlloc64fc_16sc(YrksIIRState64fc_16sc** ppState, const Yrk64fc* pTaps, int count,
                                    const Yrk64fc* pDlyLine);
YrkStatus yrksIIRInitAlloc64fc_BiQuad_16sc(YrksIIRState64fc_16sc** ppState, const Yrk64fc* pTaps, int count,
                                           const Yrk64fc* pDlyLine);

/* Releases an allocated record. One in the caller's memory is left as it is. */
YrkStatus yrksIIRFree_32f(YrksIIRState_32f* pState);
YrkStatus yrksIIRFree_32fc(YrksIIRState_32fc* pState);
YrkStatus yrksIIRFree32f_16s(YrksIIRState32f_16s* pState);
YrkStatus yrksIIRFree32fc_16sc(YrksIIRState32fc_16sc* pState);
YrkStatus yrksIIRFree32s_16s(YrksIIRState32s_16s* pState);
YrkStatus yrksIIRFree32sc_16sc(YrksIIRState32sc_16sc* pState);
YrkStatus yrksIIRFree_64f(YrksIIRState_64f* pState);
YrkStatus yrksIIRFree_64fc(YrksIIRState_64fc* pState);
YrkStatus yrksIIRFree64f_32f(YrksIIRState64f_32f* pState);
YrkStatus yrksIIRFree64fc_32fc(YrksIIRState64fc_32fc* pState);
YrkStatus yrksIIRFree64f_32s(YrksIIRState64f_32s* pState);
YrkStatus yrksIIRFree64fc_32sc(YrksIIRState64fc_32sc* pState);
YrkStatus yrksIIRFree64f_16s(YrksIIRState64f_16s* pState);
YrkStatus yrksIIRFree64fc_16sc(YrksIIRState64fc_16sc* pState);

/* As many new taps as the record was made with, under the same rules. The delay line stays. Taps that are refused
   change nothing. */
YrkStatus yrksIIRSetTaps_32f(const float* pTaps, YrksIIRState_32f* pState);
YrkStatus yrksIIRSetTaps32f_16s(const float* pTaps, YrksIIRState32f_16s* pState);
YrkStatus yrksIIRSetTaps32s_16s(const int32_t* pTaps, YrksIIRState32s_16s* pState, int tapsFactor);
YrkStatus yrksIIRSetTaps32s_16s32f(const float* pTaps, YrksIIRState32s_16s* pState);
YrkStatus yrksIIRSetTaps_32fc(const Yrk32fc* pTaps, YrksIIRState_32fc* pState);
YrkStatus yrksIIRSetTaps32fc_16sc(const Yrk32fc* pTaps, YrksIIRState32fc_16sc* pState);
YrkStatus yrksIIRSetTaps32sc_16sc(const Yrk32sc* pTaps, YrksIIRState32sc_16sc* pState, int tapsFactor);
YrkStatus yrksIIRSetTaps32sc_16sc32fc(const Yrk32fc* pTaps, YrksIIRState32sc_16sc* pState);
YrkStatus yrksIIRSetTaps_64f(const double* pTaps, YrksIIRState_64f* pState);
YrkStatus yrksIIRSetTaps64f_32f(const double* pTaps, YrksIIRState64f_32f* pState);
YrkStatus yrksIIRSetTaps64f_32s(const double* pTaps, YrksIIRState64f_32s* pState);
YrkStatus yrksIIRSetTaps64f_16s(const double* pTaps, YrksIIRState64f_16s* pState);
YrkStatus yrksIIRSetTaps_64fc(const Yrk64fc* pTaps, YrksIIRState_64fc* pState);
YrkStatus yrksIIRSetTaps64fc_32fc(const Yrk64fc* pTaps, YrksIIRState64fc_32fc* pState);
YrkStatus yrksIIRSetTaps64fc_32sc(const Yrk64fc* pTaps, YrksIIRState64fc_32sc* pState);
YrkStatus yrksIIRSetTaps64fc_16sc(const Yrk64fc* pTaps, YrksIIRState64fc_16sc* pState);

/* The delay line, with the taps divided by a0 and n the last sample that was filtered:
   - order N: the N values d[k] = sum over m > k of b[m] x[n+1+k-m] - a[m] y[n+1+k-m] (transposed direct form II);
   - a cascade: those two values for each section, 2Q in all;
   - a DF1 cascade: x[n-1], x[n], y[n-1], y[n] of each section, 4Q in all.
   A record with the same taps continues exactly from a line that was saved. The exception is 64f_BiQuad_DF1_32s, whose
   line goes through the 64f_DF1_32s functions only: on its way out it is rounded (halves to even) and saturated. */
YrkStatus yrksIIRGetDlyLine_32f(const YrksIIRState_32f* pState, float* pDlyLine);
YrkStatus yrksIIRGetDlyLine_32fc(const YrksIIRState_32fc* pState, Yrk32fc* pDlyLine);
YrkStatus yrksIIRGetDlyLine32f_16s(const YrksIIRState32f_16s* pState, float* pDlyLine);
YrkStatus yrksIIRGetDlyLine32fc_16sc(const YrksIIRState32fc_16sc* pState, Yrk32fc* pDlyLine);
YrkStatus yrksIIRGetDlyLine32s_16s(const YrksIIRState32s_16s* pState, float* pDlyLine);
YrkStatus yrksIIRGetDlyLine32sc_16sc(const YrksIIRState32sc_16sc* pState, Yrk32fc* pDlyLine);
YrkStatus yrksIIRGetDlyLine_64f(const YrksIIRState_64f* pState, double* pDlyLine);
YrkStatus yrksIIRGetDlyLine_64fc(const YrksIIRState_64fc* pState, Yrk64fc* pDlyLine);
YrkStatus yrksIIRGetDlyLine64f_32f(const YrksIIRState64f_32f* pState, double* pDlyLine);
YrkStatus yrksIIRGetDlyLine64fc_32fc(const YrksIIRState64fc_32fc* pState, Yrk64fc* pDlyLine);
YrkStatus yrksIIRGetDlyLine64f_32s(const YrksIIRState64f_32s* pState, double* pDlyLine);
YrkStatus yrksIIRGetDlyLine64f_DF1_32s(const YrksIIRState64f_32s* pState, int32_t* pDlyLine);
YrkStatus yrksIIRGetDlyLine64fc_32sc(const YrksIIRState64fc_32sc* pState, Yrk64fc* pDlyLine);
YrkStatus yrksIIRGetDlyLine64f_16s(const YrksIIRState64f_16s* pState, double* pDlyLine);
YrkStatus yrksIIRGetDlyLine64fc_16sc(const YrksIIRState64fc_16sc* pState, Yrk64fc* pDlyLine);

/* Null clears it. */
YrkStatus yrksIIRSetDlyLine_32f(YrksIIRState_32f* pState, const float* pDlyLine);
YrkStatus yrksIIRSetDlyLine_32fc(YrksIIRState_32fc* pState, const Yrk32fc* pDlyLine);
YrkStatus yrksIIRSetDlyLine32f_16s(YrksIIRState32f_16s* pState, const float* pDlyLine);
YrkStatus yrksIIRSetDlyLine32fc_16sc(YrksIIRState32fc_16sc* pState, const Yrk32fc* pDlyLine);
YrkStatus yrksIIRSetDlyLine32s_16s(YrksIIRState32s_16s* pState, const float* pDlyLine);
YrkStatus yrksIIRSetDlyLine32sc_16sc(YrksIIRState32sc_16sc* pState, const Yrk32fc* pDlyLine);
YrkStatus yrksIIRSetDlyLine_64f(YrksIIRState_64f* pState, const double* pDlyLine);
YrkStatus yrksIIRSetDlyLine_64fc(YrksIIRState_64fc* pState, const Yrk64fc* pDlyLine);
YrkStatus yrksIIRSetDlyLine64f_32f(YrksIIRState64f_32f* pState, const double* pDlyLine);
YrkStatus yrksIIRSetDlyLine64fc_32fc(YrksIIRState64fc_32fc* pState, const Yrk64fc* pDlyLine);
YrkStatus yrksIIRSetDlyLine64f_32s(YrksIIRState64f_32s* pState, const double* pDlyLine);
YrkStatus yrksIIRSetDlyLine64f_DF1_32s(YrksIIRState64f_32s* pState, const int32_t* pDlyLine);
YrkStatus yrksIIRSetDlyLine64fc_32sc(YrksIIRState64fc_32sc* pState, const Yrk64fc* pDlyLine);
YrkStatus yrksIIRSetDlyLine64f_16s(YrksIIRState64f_16s* pState, const double* pDlyLine);
YrkStatus yrksIIRSetDlyLine64fc_16sc(YrksIIRState64fc_16sc* pState, const Yrk64fc* pDlyLine);

/* Filters len samples and advances the delay line, so that the next call continues the signal. Nothing is allocated.
   The results are the same at any address, and in place: pDst may be pSrc, but must not overlap it otherwise.

   Integer outputs are multiplied by 2^-scaleFactor, saturated, and rounded in the processor's current mode; what is not
   a number gives the largest value. The scale factor is held to -127..127, with 64f and 64fc taps to -1023..1023, and
   at the upper end the multiplier is 0. Scaling, rounding and saturation never feed back into the filter.

   Signals are cut into chunks of 1,024 samples. A chunk of more than 4N or 4Q samples is computed several outputs at a
   time (so is one of more than 2 with 32f of order 2; no chunk with _BiQuad_DF1_32f). This has consequences:
   - The last bits of the outputs depend on how the signal is divided among calls. With 32f taps the same calls give the
     same bits in every release.
   - An input that is not finite may turn up to 3 earlier outputs into NaN, up to 7 with 32f of order 2.
   - In 32f long calls err some 3 times as much as single samples, for a tenth of the filters over 12 times. With narrow
     filters and high orders they are off by up to 7% of the peak, where single samples are off by 0.1%. With 64f taps
     of arbitrary order the error can grow a thousandfold, to some percent too.
   - A filter that this could make unstable always runs sample by sample, which takes about three times as long. So does
     a cascade or 32f filter whose error would grow beyond that, such as a 32f notch at 50 Hz of 48 kHz with Q 30, two
     band-passes in a row at 40 Hz with Q 5, or a Chebyshev low-pass of order 8 at 0.13. So does a filter with poles on
     or outside the circle, unless real and of order 1. Some of these are off by far more than 7%.

   The cure for narrow filters is a cascade with 64f taps. yrksIIR64f_32f keeps float samples, gives them right to 1e-7
   of the peak, and runs that notch in half the time of 32f. _BiQuad_DF1_32f is about as accurate as single samples. But
   float taps themselves are too coarse for the narrowest filters: ten of those band-passes in a row are 3% off in every
   32f form, and a low-pass at 20 Hz of 192 kHz with Q 10 by over half the peak. */
YrkStatus yrksIIR_32f(const float* pSrc, float* pDst, int len, YrksIIRState_32f* pState);
YrkStatus yrksIIR_32f_I(float* pSrcDst, int len, YrksIIRState_32f* pState);
YrkStatus yrksIIR_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len, YrksIIRState_32fc* pState);
YrkStatus yrksIIR_32fc_I(Yrk32fc* pSrcDst, int len, YrksIIRState_32fc* pState);
YrkStatus yrksIIR_64f(const double* pSrc, double* pDst, int len, YrksIIRState_64f* pState);
YrkStatus yrksIIR_64f_I(double* pSrcDst, int len, YrksIIRState_64f* pState);
YrkStatus yrksIIR64f_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int len, YrksIIRState64f_16s* pState, int scaleFactor);
YrkStatus yrksIIR64f_16s_ISfs(int16_t* pSrcDst, int len, YrksIIRState64f_16s* pState, int scaleFactor);
YrkStatus yrksIIR64f_32f(const float* pSrc, float* pDst, int len, YrksIIRState64f_32f* pState);
YrkStatus yrksIIR64f_32f_I(float* pSrcDst, int len, YrksIIRState64f_32f* pState);
YrkStatus yrksIIR64f_32s_Sfs(const int32_t* pSrc, int32_t* pDst, int len, YrksIIRState64f_32s* pState, int scaleFactor);
YrkStatus yrksIIR64f_32s_ISfs(int32_t* pSrcDst, int len, YrksIIRState64f_32s* pState, int scaleFactor);
YrkStatus yrksIIR_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len, YrksIIRState_64fc* pState);
YrkStatus yrksIIR_64fc_I(Yrk64fc* pSrcDst, int len, YrksIIRState_64fc* pState);
YrkStatus yrksIIR64fc_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len, YrksIIRState64fc_32fc* pState);
YrkStatus yrksIIR64fc_32fc_I(Yrk32fc* pSrcDst, int len, YrksIIRState64fc_32fc* pState);
YrkStatus yrksIIR64fc_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, YrksIIRState64fc_16sc* pState,
                               int scaleFactor);
YrkStatus yrksIIR64fc_16sc_ISfs(Yrk16sc* pSrcDst, int len, YrksIIRState64fc_16sc* pState, int scaleFactor);
YrkStatus yrksIIR64fc_32sc_Sfs(const Yrk32sc* pSrc, Yrk32sc* pDst, int len, YrksIIRState64fc_32sc* pState,
                               int scaleFactor);
YrkStatus yrksIIR64fc_32sc_ISfs(Yrk32sc* pSrcDst, int len, YrksIIRState64fc_32sc* pState, int scaleFactor);
YrkStatus yrksIIR32f_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int len, YrksIIRState32f_16s* pState, int scaleFactor);
YrkStatus yrksIIR32f_16s_ISfs(int16_t* pSrcDst, int len, YrksIIRState32f_16s* pState, int scaleFactor);
YrkStatus yrksIIR32s_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int len, YrksIIRState32s_16s* pState, int scaleFactor);
YrkStatus yrksIIR32s_16s_ISfs(int16_t* pSrcDst, int len, YrksIIRState32s_16s* pState, int scaleFactor);
YrkStatus yrksIIR32fc_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, YrksIIRState32fc_16sc* pState,
                               int scaleFactor);
YrkStatus yrksIIR32fc_16sc_ISfs(Yrk16sc* pSrcDst, int len, YrksIIRState32fc_16sc* pState, int scaleFactor);
YrkStatus yrksIIR32sc_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, YrksIIRState32sc_16sc* pState,
                               int scaleFactor);
YrkStatus yrksIIR32sc_16sc_ISfs(Yrk16sc* pSrcDst, int len, YrksIIRState32sc_16sc* pState, int scaleFactor);

/* Several channels of len samples, each with its own record and scale factor, as if filtered one after the other: a
   record that is listed twice carries its state from one channel into the other. All records are of the kind of the
   first, and those of 32f are cascades, or yrkStsWrongState. A call that fails at a channel has filtered those before
   it. nChannels below 1 gives yrkStsBadChannelCount with 32f, and yrkStsWrongState with 32s. */
YrkStatus yrksIIR_32f_P(const float* const* ppSrc, float* const* ppDst, int len, int nChannels,
                        YrksIIRState_32f* const* ppState);
YrkStatus yrksIIR_32f_IP(float* const* ppSrcDst, int len, int nChannels, YrksIIRState_32f* const* ppState);
YrkStatus yrksIIR64f_32s_PSfs(const int32_t* const* ppSrc, int32_t* const* ppDst, int len, int nChannels,
                              YrksIIRState64f_32s* const* ppState, const int* pScaleFactor);
YrkStatus yrksIIR64f_32s_IPSfs(int32_t* const* ppSrcDst, int len, int nChannels, YrksIIRState64f_32s* const* ppState,
                               const int* pScaleFactor);

/* One sample, scaled and rounded alike. Such calls and those for blocks may alternate. Not for DF1 cascades. */
YrkStatus yrksIIROne_32f(float src, float* pDstVal, YrksIIRState_32f* pState);
YrkStatus yrksIIROne_32fc(Yrk32fc src, Yrk32fc* pDstVal, YrksIIRState_32fc* pState);
YrkStatus yrksIIROne32f_16s_Sfs(int16_t src, int16_t* pDstVal, YrksIIRState32f_16s* pState, int scaleFactor);
YrkStatus yrksIIROne32s_16s_Sfs(int16_t src, int16_t* pDstVal, YrksIIRState32s_16s* pState, int scaleFactor);
YrkStatus yrksIIROne32fc_16sc_Sfs(Yrk16sc src, Yrk16sc* pDstVal, YrksIIRState32fc_16sc* pState, int scaleFactor);
YrkStatus yrksIIROne32sc_16sc_Sfs(Yrk16sc src, Yrk16sc* pDstVal, YrksIIRState32sc_16sc* pState, int scaleFactor);
YrkStatus yrksIIROne_64f(double src, double* pDstVal, YrksIIRState_64f* pState);
YrkStatus yrksIIROne_64fc(Yrk64fc src, Yrk64fc* pDstVal, YrksIIRState_64fc* pState);
YrkStatus yrksIIROne64f_32f(float src, float* pDstVal, YrksIIRState64f_32f* pState);
YrkStatus yrksIIROne64f_32s_Sfs(int32_t src, int32_t* pDstVal, YrksIIRState64f_32s* pState, int scaleFactor);
YrkStatus yrksIIROne64f_16s_Sfs(int16_t src, int16_t* pDstVal, YrksIIRState64f_16s* pState, int scaleFactor);
YrkStatus yrksIIROne64fc_32fc(Yrk32fc src, Yrk32fc* pDstVal, YrksIIRState64fc_32fc* pState);
YrkStatus yrksIIROne64fc_32sc_Sfs(Yrk32sc src, Yrk32sc* pDstVal, YrksIIRState64fc_32sc* pState, int scaleFactor);
YrkStatus yrksIIROne64fc_16sc_Sfs(Yrk16sc src, Yrk16sc* pDstVal, YrksIIRState64fc_16sc* pState, int scaleFactor);

/* Filters without a record. In the place of each a0 stands an exponent e, for a0 = 2^e; a negative one gives
   yrkStsBadTapScale. b0 may be zero. pDlyLine holds the N or 2Q values described above, times 2^e; zeros are the state
   of rest. An order or numBq below 1 gives yrkStsBadFilterOrder.

   Blocks are filtered as by yrksIIR32f_16s_Sfs, with a record that is allocated for the call, or yrkStsNoMemory. An
   exponent above 126 counts as 126. With arbitrary order a call of more than 4N samples has a start-up time that grows
   with N, 1.5 us for order 16. The delay line is written back rounded and saturated: halves go away from zero with
   arbitrary order and to even in a cascade, and what is not a number becomes 0. Tests come in the order count,
   pointers, exponent, length; in a cascade the exponents come last. */
YrkStatus yrksIIR_Direct_16s(const int16_t* pSrc, int16_t* pDst, int len, const int16_t* pTaps, int order,
                             int32_t* pDlyLine);
YrkStatus yrksIIR_Direct_16s_I(int16_t* pSrcDst, int len, const int16_t* pTaps, int order, int32_t* pDlyLine);
YrkStatus yrksIIR_BiQuadDirect_16s(const int16_t* pSrc, int16_t* pDst, int len, const int16_t* pTaps, int numBq,
                                   int32_t* pDlyLine);
YrkStatus yrksIIR_BiQuadDirect_16s_I(int16_t* pSrcDst, int len, const int16_t* pTaps, int numBq, int32_t* pDlyLine);

/* Single samples are filtered in 32-bit integers, which wrap, so they differ from blocks by more than the last bit.
   Each sum is shifted right by e, halves to even, and gives 0 from e = 32 on; only the final output is saturated. The
   rounded outputs are fed back: a low-pass with a low cut-off can stay hundreds of units off for ever, in silence too.
   Blocks don't. */
YrkStatus yrksIIROne_Direct_16s(int16_t src, int16_t* pDstVal, const int16_t* pTaps, int order, int32_t* pDlyLine);
YrkStatus yrksIIROne_Direct_16s_I(int16_t* pSrcDstVal, const int16_t* pTaps, int order, int32_t* pDlyLine);
YrkStatus yrksIIROne_BiQuadDirect_16s(int16_t src, int16_t* pDstVal, const int16_t* pTaps, int numBq,
                                      int32_t* pDlyLine);
YrkStatus yrksIIROne_BiQuadDirect_16s_I(int16_t* pSrcDstVal, const int16_t* pTaps, int numBq, int32_t* pDlyLine);

/* A filter with few taps at any delays: y[n] = sum of b[i] x[n - pb[i]] + sum of a[k] y[n - pa[k]]. The feedback terms
   are ADDED. The outputs don't depend on how the signal is divided among calls.

   pTaps holds the nB taps b, then the nA taps a, and pTapPos their positions in the same order. Positions rise
   strictly, pb from 0 and pa from 1 at the least, or yrkStsBadSparsePositions; orderB and orderA are the largest. nB
   and nA are at least 1, or yrkStsBadFilterOrder, though the size is also told for an nA of 0. A size beyond 2^31 - 1
   gives yrkStsBadFilterOrder if the taps alone need that much, and else yrkStsBadSparsePositions. pDlyLine is null for
   zeros, or holds x[-1] to x[-orderB], then y[-1] to y[-orderA].

   The record lies in pBuf and needs no freeing. pSrc and pDst must not overlap. */
YrkStatus yrksIIRSparseGetStateSize_32f(int nB, int nA, int orderB, int orderA, int* pStateSize);
YrkStatus yrksIIRSparseInit_32f(YrksIIRSparseState_32f** ppState, const float* pTaps, const int32_t* pTapPos, int nB,
                                int nA, const float* pDlyLine, uint8_t* pBuf);
YrkStatus yrksIIRSparse_32f(const float* pSrc, float* pDst, int len, YrksIIRSparseState_32f* pState);

/* Designs a filter of order 1 to 12 (or yrkStsBadDesignOrder) and writes its 2 * order + 2 taps, with a0 = 1. rFreq is
   the cut-off over the sampling rate, strictly between 0 and 0.5 (yrkStsBadCutoffFreq): there a Butterworth filter is
   3 dB down, and a Chebyshev filter leaves its ripple. rp, for Chebyshev only, is that ripple in decibels, above 0 and
   at most 29 (yrkStsBadRipple). The largest gain is 1. An unknown family gives yrkStsOutOfRange, and a computation that
   breaks down yrkStsSingularMatrix.

   Doubles can't hold the denominator of a high order at an extreme cut-off, such as order 8 at 0.001 or order 12 at
   0.01: those taps are useless, although the status is yrkStsOk.

   Floats hold far less. From these cut-offs on, a 32f record is right to 1% of the peak (long calls to 5%):

       order                  2        3       4       6      8      12
       Butterworth            0.0008   0.006   0.015   0.04   0.07   0.12
       Chebyshev of 0.5 dB    0.0008   0.006   0.02    0.06   0.11   0.2

   At half of them order 12 grows without limit, at a tenth order 3, again with yrkStsOk. Cut-offs have to keep as far
   from 0.5, and high-passes have much the same limits. Within these, yrksIIR64f_32f is right to 1e-7. */
YrkStatus yrksIIRGenLowpass_64f(double rFreq, double rp, int order, double* pTaps, YrksIIRDesignFamily family);
YrkStatus yrksIIRGenHighpass_64f(double rFreq, double rp, int order, double* pTaps, YrksIIRDesignFamily family);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
