/* FIR filters that adapt their taps to the least mean squares (LMS) of an error.

   Their delay lines are circular and run oldest first: the element at the index is the oldest sample, the next to be
   replaced. A tapsLen below 1 gives yrkStsBadLength here. Free takes null, and tests no identifier. */
#ifndef YRKS_FIR_ADAPTIVE_H
#define YRKS_FIR_ADAPTIVE_H

#include "types.h"

typedef struct YrksFIRLMSState_32f YrksFIRLMSState_32f;
typedef struct YrksFIRLMSState32f_16s YrksFIRLMSState32f_16s;
typedef struct YrksFIRLMSMRState32s_16s YrksFIRLMSMRState32s_16s;
typedef struct YrksFIRLMSMRState32sc_16sc YrksFIRLMSMRState32sc_16sc;

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* --- Adapting after every sample ---------------------------------------------------------------------------------- */

/* For every sample, in single precision:

       y[n] = h[0] x[n] + ... + h[T - 1] x[n - T + 1]        h[k] += 2 mu (ref[n] - y[n]) x[n - k]

   16-bit outputs are rounded as the processor is set (halves to even, unless the caller changed it) and saturated; the
   error comes from the sum before that.

   Begin with a mu of 0.1 / (T P), where P is the mean square of x at its loudest. A few times as much can end in NaN,
   with status 0.

   A record is made from T = tapsLen taps, h[0] first, and a line of T samples with its index; null stands for zeros. An
   index outside 0 to T - 1 gives yrkStsBadDelayIndex. After a block the index is 0. */
YrkStatus yrksFIRLMSInitAlloc_32f(YrksFIRLMSState_32f** ppState, const float* pTaps, int tapsLen, const float* pDlyLine,
                                  int dlyLineIndex);
YrkStatus yrksFIRLMSInitAlloc32f_16s(YrksFIRLMSState32f_16s** ppState, const float* pTaps, int tapsLen,
                                     const int16_t* pDlyLine, int dlyLineIndex);
YrkStatus yrksFIRLMSFree_32f(YrksFIRLMSState_32f* pState);
YrkStatus yrksFIRLMSFree32f_16s(YrksFIRLMSState32f_16s* pState);
YrkStatus yrksFIRLMSGetTaps_32f(const YrksFIRLMSState_32f* pState, float* pTaps);
YrkStatus yrksFIRLMSGetTaps32f_16s(const YrksFIRLMSState32f_16s* pState, float* pTaps);
YrkStatus yrksFIRLMSGetDlyLine_32f(const YrksFIRLMSState_32f* pState, float* pDlyLine, int* pDlyLineIndex);
YrkStatus yrksFIRLMSGetDlyLine32f_16s(const YrksFIRLMSState32f_16s* pState, int16_t* pDlyLine, int* pDlyLineIndex);
YrkStatus yrksFIRLMSSetDlyLine_32f(YrksFIRLMSState_32f* pState, const float* pDlyLine, int dlyLineIndex);
YrkStatus yrksFIRLMSSetDlyLine32f_16s(YrksFIRLMSState32f_16s* pState, const int16_t* pDlyLine, int dlyLineIndex);

/* pDst may not overlap pSrc. Nothing is allocated. */
YrkStatus yrksFIRLMS_32f(const float* pSrc, const float* pRef, float* pDst, int len, float mu,
                         YrksFIRLMSState_32f* pState);
YrkStatus yrksFIRLMS32f_16s(const int16_t* pSrc, const int16_t* pRef, int16_t* pDst, int len, float mu,
                            YrksFIRLMSState32f_16s* pState);

/* One sample without a record. These taps are reversed: pTaps[T - 1] meets the new sample. pDlyLine has 2 T samples,
   the line twice; begin with zeros and index 0. */
YrkStatus yrksFIRLMSOne_Direct_32f(float src, float refVal, float* pDstVal, float* pTaps, int tapsLen, float mu,
                                   float* pDlyLine, int* pDlyLineIndex);
YrkStatus yrksFIRLMSOne_Direct32f_16s(int16_t src, int16_t refVal, int16_t* pDstVal, float* pTaps, int tapsLen,
                                      float mu, int16_t* pDlyLine, int* pDlyLineIndex);

/* The same with taps and muQ15 that count 2^-15 each, in double precision, and with the step divided by the energy of
   the T samples: h[k] += mu (ref[n] - y[n]) x[n - k] / energy. Taps are rounded as outputs are, and saturate. A window
   of zeros gives 0 and leaves them.

   Set muQ15 to 0 while x pauses: divided by so little energy, noise would ruin the taps. Changes of less than half a
   unit are lost, so the error stays at some 0.06 T / muQ15 of x: 2% with 128 taps and a mu of 0.01. */
YrkStatus yrksFIRLMSOne_DirectQ15_16s(int16_t src, int16_t refVal, int16_t* pDstVal, int32_t* pTaps, int tapsLen,
                                      int32_t muQ15, int16_t* pDlyLine, int* pDlyLineIndex);

/* --- Step by step, in fixed point --------------------------------------------------------------------------------- */

/* The caller stores every sample, asks for an output when it wants one, and adapts when it knows an error. With
   S = tapsStep, D = updateDly, and x[n] the newest sample:

       output        y = sum of (h[k] >> 16) x[n - k S]
       adaptation    h[k] += e conj(x[n - k S - D]), where e = (mu errVal + 16384) >> 15

   So an error adapts with the samples of its own output if D samples were stored since. Products and sums wrap at 32
   bits; nothing saturates.

   Taps are given h[0] first. The line has L = tapsLen S + D samples. Null stands for zeros. S below 1, D below 0, L
   above 2^31 - 1 or an index outside 0 to L - 1 give yrkStsBadLength. Without memory *ppState becomes null. */
YrkStatus yrksFIRLMSMRInitAlloc32s_16s(YrksFIRLMSMRState32s_16s** ppState, const int32_t* pTaps, int tapsLen,
                                       const int16_t* pDlyLine, int dlyLineIndex, int tapsStep, int updateDly, int mu);
YrkStatus yrksFIRLMSMRFree32s_16s(YrksFIRLMSMRState32s_16s* pState);
YrkStatus yrksFIRLMSMRGetTaps32s_16s(const YrksFIRLMSMRState32s_16s* pState, int32_t* pTaps);
YrkStatus yrksFIRLMSMRSetTaps32s_16s(YrksFIRLMSMRState32s_16s* pState, const int32_t* pTaps);
YrkStatus yrksFIRLMSMRGetDlyLine32s_16s(const YrksFIRLMSMRState32s_16s* pState, int16_t* pDlyLine, int* pDlyLineIndex);
YrkStatus yrksFIRLMSMRSetDlyLine32s_16s(YrksFIRLMSMRState32s_16s* pState, const int16_t* pDlyLine, int dlyLineIndex);
YrkStatus yrksFIRLMSMRSetMu32s_16s(YrksFIRLMSMRState32s_16s* pState, int mu);
YrkStatus yrksFIRLMSMRInitAlloc32sc_16sc(YrksFIRLMSMRState32sc_16sc** ppState, const Yrk32sc* pTaps, int tapsLen,
                                         const Yrk16sc* pDlyLine, int dlyLineIndex, int tapsStep, int updateDly,
                                         int mu);
YrkStatus yrksFIRLMSMRFree32sc_16sc(YrksFIRLMSMRState32sc_16sc* pState);
YrkStatus yrksFIRLMSMRGetTaps32sc_16sc(const YrksFIRLMSMRState32sc_16sc* pState, Yrk32sc* pTaps);
YrkStatus yrksFIRLMSMRSetTaps32sc_16sc(YrksFIRLMSMRState32sc_16sc* pState, const Yrk32sc* pTaps);
YrkStatus yrksFIRLMSMRGetDlyLine32sc_16sc(const YrksFIRLMSMRState32sc_16sc* pState, Yrk16sc* pDlyLine,
                                          int* pDlyLineIndex);
YrkStatus yrksFIRLMSMRSetDlyLine32sc_16sc(YrksFIRLMSMRState32sc_16sc* pState, const Yrk16sc* pDlyLine,
                                          int dlyLineIndex);
YrkStatus yrksFIRLMSMRSetMu32sc_16sc(YrksFIRLMSMRState32sc_16sc* pState, int mu);

/* The record's own taps, to read and to change. They are reversed: h[0] is the last. */
YrkStatus yrksFIRLMSMRGetTapsPointer32s_16s(YrksFIRLMSMRState32s_16s* pState, int32_t** ppTaps);

/* x[n - (tapsLen - 1) S + index], counting on from the newest sample to the oldest. An index outside 0 to L gives
   yrkStsOutOfRange. */
YrkStatus yrksFIRLMSMRGetDlyVal32s_16s(const YrksFIRLMSMRState32s_16s* pState, int16_t* pVal, int index);
YrkStatus yrksFIRLMSMRGetDlyVal32sc_16sc(const YrksFIRLMSMRState32sc_16sc* pState, Yrk16sc* pVal, int index);

/* PutVal stores a sample, One gives an output, OneVal does both. */
YrkStatus yrksFIRLMSMRPutVal32s_16s(int16_t val, YrksFIRLMSMRState32s_16s* pState);
YrkStatus yrksFIRLMSMROne32s_16s(int32_t* pVal, const YrksFIRLMSMRState32s_16s* pState);
YrkStatus yrksFIRLMSMROneVal32s_16s(int16_t val, int32_t* pVal, YrksFIRLMSMRState32s_16s* pState);
YrkStatus yrksFIRLMSMRUpdateTaps32s_16s(int32_t errVal, YrksFIRLMSMRState32s_16s* pState);
YrkStatus yrksFIRLMSMRPutVal32sc_16sc(Yrk16sc val, YrksFIRLMSMRState32sc_16sc* pState);
YrkStatus yrksFIRLMSMROne32sc_16sc(Yrk32sc* pVal, const YrksFIRLMSMRState32sc_16sc* pState);
YrkStatus yrksFIRLMSMROneVal32sc_16sc(Yrk16sc val, Yrk32sc* pVal, YrksFIRLMSMRState32sc_16sc* pState);
YrkStatus yrksFIRLMSMRUpdateTaps32sc_16sc(Yrk32sc errVal, YrksFIRLMSMRState32sc_16sc* pState);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
