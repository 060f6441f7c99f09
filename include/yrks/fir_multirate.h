/* Multi-rate FIR filters: up-sampling, filtering and down-sampling in one step.

   With the taps h[0] to h[tapsLen - 1], and a signal u that holds sample n of the input at u[upFactor * n + upPhase]
   and zeros between,

       output m = sum of h[k] * u[downFactor * m + downPhase - k].

   Complex taps are not conjugated. Calls work in iterations: each takes downFactor samples and gives upFactor outputs.
   Keep samples that don't fill an iteration for the next call. The delay line is the L = ceil(tapsLen / upFactor)
   samples before a call, listed newest first, so consecutive calls filter one signal. Source and destination may not
   overlap; a vector that is filtered in place needs room for the larger of its input and its output.

   To change the rate by upFactor / downFactor, design a lowpass (fir_design.h) whose edge lies a little below 0.5 over
   the larger factor, and multiply its taps by upFactor: the zeros in u take that much of the gain. With phases of 0
   these symmetric taps delay the signal by (tapsLen - 1) / 2 / upFactor input samples.

   After the pointers these are tested, in this order: a tapsLen below 1 gives yrkStsBadTapsLength, a factor below 1
   yrkStsBadMRFactor, a phase outside [0, factor) yrkStsBadMRPhase. */
#ifndef YRKS_FIR_MULTIRATE_H
#define YRKS_FIR_MULTIRATE_H

#include "fir.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* Records with floating-point taps. yrksFIRMRInitAlloc allocates one; or yrksFIRMRGetStateSize tells its bytes and
   yrksFIRMRInit lays it out in a buffer at any address. A null pDlyLine stands for zeros. The operations of fir.h
   filter with it (yrksFIR_32f and its siblings, whose numIters then counts iterations), read and replace its taps and
   its delay line, and free it. A record of more than 2^31 - 1 bytes gives yrkStsBadTapsLength, from yrksFIRMRInitAlloc
   yrkStsNoMemory. With that status *ppState becomes null where the taps are real, and else stays as it was.

   With both factors 1, the kinds with real taps and 64fc_32sc are the single-rate records of fir.h in every respect.

   Products and sums have the precision of the taps, in an order that is the library's choice. Float outputs are not
   clamped. Integer outputs are the sums times 2^-scaleFactor, saturated, and rounded as the processor is set, except in
   the tail of a call, where halves go away from zero. The tail is the last numIters % 4 iterations, and in a call that
   is long beside the delay line the four before them as well: exact halves can depend on how a signal is cut into
   calls. A sample that is not finite can spoil a few outputs beside those that it belongs to, but none once it has left
   the delay line.

   Calls of some 4 million products run on several threads, with the same bits as on one. Where samples are narrower
   than the taps, a delay line or a factor in the thousands can keep a call on one thread.

   Filtering allocates nothing, but for a copy of the input in place where upFactor is above downFactor or above 4096;
   yrkStsNoMemory, with nothing written, says that there is no room for it or that it would pass 2^31 - 1 samples. Other
   calls in place are cut into calls of 4096 / upFactor iterations. */
YrkStatus yrksFIRMRGetStateSize_32f(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit_32f(YrksFIRMRState_32f** ppState, const float* pTaps, int tapsLen, int upFactor, int upPhase,
                            int downFactor, int downPhase, const float* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc_32f(YrksFIRMRState_32f** ppState, const float* pTaps, int tapsLen, int upFactor,
                                 int upPhase, int downFactor, int downPhase, const float* pDlyLine);
YrkStatus yrksFIRMRGetStateSize32f_16s(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit32f_16s(YrksFIRMRState32f_16s** ppState, const float* pTaps, int tapsLen, int upFactor,
                               int upPhase, int downFactor, int downPhase, const int16_t* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc32f_16s(YrksFIRMRState32f_16s** ppState, const float* pTaps, int tapsLen, int upFactor,
                                    int upPhase, int downFactor, int downPhase, const int16_t* pDlyLine);
YrkStatus yrksFIRMRGetStateSize_32fc(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit_32fc(YrksFIRMRState_32fc** ppState, const Yrk32fc* pTaps, int tapsLen, int upFactor,
                             int upPhase, int downFactor, int downPhase, const Yrk32fc* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc_32fc(YrksFIRMRState_32fc** ppState, const Yrk32fc* pTaps, int tapsLen, int upFactor,
                                  int upPhase, int downFactor, int downPhase, const Yrk32fc* pDlyLine);
YrkStatus yrksFIRMRGetStateSize32fc_16sc(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit32fc_16sc(YrksFIRMRState32fc_16sc** ppState, const Yrk32fc* pTaps, int tapsLen, int upFactor,
                                 int upPhase, int downFactor, int downPhase, const Yrk16sc* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc32fc_16sc(YrksFIRMRState32fc_16sc** ppState, const Yrk32fc* pTaps, int tapsLen,
                                      int upFactor, int upPhase, int downFactor, int downPhase,
                                      const Yrk16sc* pDlyLine);
YrkStatus yrksFIRMRGetStateSize_64f(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit_64f(YrksFIRMRState_64f** ppState, const double* pTaps, int tapsLen, int upFactor, int upPhase,
                            int downFactor, int downPhase, const double* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc_64f(YrksFIRMRState_64f** ppState, const double* pTaps, int tapsLen, int upFactor,
                                 int upPhase, int downFactor, int downPhase, const double* pDlyLine);
YrkStatus yrksFIRMRGetStateSize64f_32f(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit64f_32f(YrksFIRMRState64f_32f** ppState, const double* pTaps, int tapsLen, int upFactor,
                               int upPhase, int downFactor, int downPhase, const float* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc64f_32f(YrksFIRMRState64f_32f** ppState, const double* pTaps, int tapsLen, int upFactor,
                                    int upPhase, int downFactor, int downPhase, const float* pDlyLine);
YrkStatus yrksFIRMRGetStateSize64f_32s(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit64f_32s(YrksFIRMRState64f_32s** ppState, const double* pTaps, int tapsLen, int upFactor,
                               int upPhase, int downFactor, int downPhase, const int32_t* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc64f_32s(YrksFIRMRState64f_32s** ppState, const double* pTaps, int tapsLen, int upFactor,
                                    int upPhase, int downFactor, int downPhase, const int32_t* pDlyLine);
YrkStatus yrksFIRMRGetStateSize64f_16s(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit64f_16s(YrksFIRMRState64f_16s** ppState, const double* pTaps, int tapsLen, int upFactor,
                               int upPhase, int downFactor, int downPhase, const int16_t* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc64f_16s(YrksFIRMRState64f_16s** ppState, const double* pTaps, int tapsLen, int upFactor,
                                    int upPhase, int downFactor, int downPhase, const int16_t* pDlyLine);
YrkStatus yrksFIRMRGetStateSize_64fc(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit_64fc(YrksFIRMRState_64fc** ppState, const Yrk64fc* pTaps, int tapsLen, int upFactor,
                             int upPhase, int downFactor, int downPhase, const Yrk64fc* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc_64fc(YrksFIRMRState_64fc** ppState, const Yrk64fc* pTaps, int tapsLen, int upFactor,
                                  int upPhase, int downFactor, int downPhase, const Yrk64fc* pDlyLine);
YrkStatus yrksFIRMRGetStateSize64fc_32fc(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit64fc_32fc(YrksFIRMRState64fc_32fc** ppState, const Yrk64fc* pTaps, int tapsLen, int upFactor,
                                 int upPhase, int downFactor, int downPhase, const Yrk32fc* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc64fc_32fc(YrksFIRMRState64fc_32fc** ppState, const Yrk64fc* pTaps, int tapsLen,
                                      int upFactor, int upPhase, int downFactor, int downPhase,
                                      const Yrk32fc* pDlyLine);
YrkStatus yrksFIRMRGetStateSize64fc_32sc(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit64fc_32sc(YrksFIRMRState64fc_32sc** ppState, const Yrk64fc* pTaps, int tapsLen, int upFactor,
                                 int upPhase, int downFactor, int downPhase, const Yrk32sc* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc64fc_32sc(YrksFIRMRState64fc_32sc** ppState, const Yrk64fc* pTaps, int tapsLen,
                                      int upFactor, int upPhase, int downFactor, int downPhase,
                                      const Yrk32sc* pDlyLine);
YrkStatus yrksFIRMRGetStateSize64fc_16sc(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit64fc_16sc(YrksFIRMRState64fc_16sc** ppState, const Yrk64fc* pTaps, int tapsLen, int upFactor,
                                 int upPhase, int downFactor, int downPhase, const Yrk16sc* pDlyLine, uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc64fc_16sc(YrksFIRMRState64fc_16sc** ppState, const Yrk64fc* pTaps, int tapsLen,
                                      int upFactor, int upPhase, int downFactor, int downPhase,
                                      const Yrk16sc* pDlyLine);

/* Records with integer taps, for 16-bit samples. A tap q stands for q * 2^tapsFactor, and is held in 16 bits: taps of
   32 bits move right until no magnitude is above 32766, and one 16-bit tap of -32768 halves all. The forms that end in
   32f and 32fc quantise floats, which can end one step coarser than in a single-rate record; their yrksFIRMRInitAlloc
   tests tapsLen and the factors before the pointers.

   Sums wrap at 32 bits. They are shifted by tapsFactor - scaleFactor and saturated: to the right halves round to even,
   to the left the top bits are lost. With 16-bit taps the shift is held to 31 places; with the others one of 32 or more
   gives 0. These records filter on the calling thread, and in place always from a copy of the input. */
YrkStatus yrksFIRMRGetStateSize_16s(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit_16s(YrksFIRMRState_16s** ppState, const int16_t* pTaps, int tapsLen, int tapsFactor,
                            int upFactor, int upPhase, int downFactor, int downPhase, const int16_t* pDlyLine,
                            uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc_16s(YrksFIRMRState_16s** ppState, const int16_t* pTaps, int tapsLen, int tapsFactor,
                                 int upFactor, int upPhase, int downFactor, int downPhase, const int16_t* pDlyLine);
YrkStatus yrksFIRMRGetStateSize32s_16s(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit32s_16s(YrksFIRMRState32s_16s** ppState, const int32_t* pTaps, int tapsLen, int tapsFactor,
                               int upFactor, int upPhase, int downFactor, int downPhase, const int16_t* pDlyLine,
                               uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc32s_16s(YrksFIRMRState32s_16s** ppState, const int32_t* pTaps, int tapsLen, int tapsFactor,
                                    int upFactor, int upPhase, int downFactor, int downPhase, const int16_t* pDlyLine);
YrkStatus yrksFIRMRGetStateSize32s_16s32f(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit32s_16s32f(YrksFIRMRState32s_16s** ppState, const float* pTaps, int tapsLen, int upFactor,
                                  int upPhase, int downFactor, int downPhase, const int16_t* pDlyLine,
                                  uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc32s_16s32f(YrksFIRMRState32s_16s** ppState, const float* pTaps, int tapsLen, int upFactor,
                                       int upPhase, int downFactor, int downPhase, const int16_t* pDlyLine);
YrkStatus yrksFIRMRGetStateSize32sc_16sc(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit32sc_16sc(YrksFIRMRState32sc_16sc** ppState, const Yrk32sc* pTaps, int tapsLen, int tapsFactor,
                                 int upFactor, int upPhase, int downFactor, int downPhase, const Yrk16sc* pDlyLine,
                                 uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc32sc_16sc(YrksFIRMRState32sc_16sc** ppState, const Yrk32sc* pTaps, int tapsLen,
                                      int tapsFactor, int upFactor, int upPhase, int downFactor, int downPhase,
                                      const Yrk16sc* pDlyLine);
YrkStatus yrksFIRMRGetStateSize32sc_16sc32fc(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRInit32sc_16sc32fc(YrksFIRMRState32sc_16sc** ppState, const Yrk32fc* pTaps, int tapsLen, int upFactor,
                                     int upPhase, int downFactor, int downPhase, const Yrk16sc* pDlyLine,
                                     uint8_t* pBuffer);
YrkStatus yrksFIRMRInitAlloc32sc_16sc32fc(YrksFIRMRState32sc_16sc** ppState, const Yrk32fc* pTaps, int tapsLen,
                                          int upFactor, int upPhase, int downFactor, int downPhase,
                                          const Yrk16sc* pDlyLine);

/* Streams: records without a delay line, for yrksFIR_32f and yrksFIR_16s_Sfs but not for their forms in place. The
   source brings its own past, and every call starts anew from the phases:

       output m = sum of h[k] * u[downFactor * m + downPhase + tapsLen - 1 - k].

   A call writes numIters * upFactor outputs, and reads the source up to the last sample that these sums meet:
   numIters * downFactor + L samples are always enough. The signal goes on with a call whose source begins
   numIters * downFactor samples further. Sums run from the oldest sample to the newest. A call doesn't change the
   record, so threads may share one, and it starts none of its own.

   Taps and sums of 16 bits are as above, but shifts to the right round by roundMode, of which yrkRoundTowardZero rounds
   down; another value than the three gives yrkStsBadRoundMode, after all other tests. The size of a 32f stream is that
   of a single-rate record, and its query tests no factors. */
YrkStatus yrksFIRMRStreamGetStateSize_32f(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRStreamInit_32f(YrksFIRMRStreamState_32f** ppState, const float* pTaps, int tapsLen, int upFactor,
                                  int upPhase, int downFactor, int downPhase, uint8_t* pBuffer);
YrkStatus yrksFIRMRStreamInitAlloc_32f(YrksFIRMRStreamState_32f** ppState, const float* pTaps, int tapsLen,
                                       int upFactor, int upPhase, int downFactor, int downPhase);
YrkStatus yrksFIRMRStreamGetStateSize_16s(int tapsLen, int upFactor, int downFactor, int* pSize);
YrkStatus yrksFIRMRStreamInit_16s(YrksFIRMRStreamState_16s** ppState, const int16_t* pTaps, int tapsLen, int tapsFactor,
                                  int upFactor, int upPhase, int downFactor, int downPhase, YrkRoundMode roundMode,
                                  uint8_t* pBuffer);
YrkStatus yrksFIRMRStreamInitAlloc_16s(YrksFIRMRStreamState_16s** ppState, const int16_t* pTaps, int tapsLen,
                                       int tapsFactor, int upFactor, int upPhase, int downFactor, int downPhase,
                                       YrkRoundMode roundMode);

/* Without a record: the caller keeps the taps and the delay line of L samples, which every call brings up to date. The
   vectors and numIters are tested first, then pTaps, the filter as above, and last pDlyLine. In place they allocate a
   copy of the input, with yrkStsNoMemory as above.

   Every sum runs from the newest sample to the oldest, so its bits don't depend on how a signal is cut into calls.
   Products have the precision of the taps; float outputs are added up in doubles, integer ones in the precision of the
   taps. With floating-point taps, integer outputs are the sums times 2^-scaleFactor, saturated, with halves rounded
   away from zero. Integer taps count with all their 32 bits; their sums wrap, and are shifted by tapsFactor -
   scaleFactor, held to 31 places, as those of records are.

   They compute the outputs of 8 iterations at once, of 4 with 32fc, 64f and 32s taps, of 2 with 64fc and 32sc taps.
   Shorter calls go output by output, and so do filters whose delay line and the samples of those iterations take more
   than 32 KB in the type of the taps: some 8,000 samples of 32f, or 2,000 of 64fc. An output then takes 2 to 25 times
   as long, and a record is the better choice. */
YrkStatus yrksFIRMR_Direct_32f(const float* pSrc, float* pDst, int numIters, const float* pTaps, int tapsLen,
                               int upFactor, int upPhase, int downFactor, int downPhase, float* pDlyLine);
YrkStatus yrksFIRMR_Direct_32f_I(float* pSrcDst, int numIters, const float* pTaps, int tapsLen, int upFactor,
                                 int upPhase, int downFactor, int downPhase, float* pDlyLine);
YrkStatus yrksFIRMR_Direct_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int numIters, const Yrk32fc* pTaps, int tapsLen,
                                int upFactor, int upPhase, int downFactor, int downPhase, Yrk32fc* pDlyLine);
YrkStatus yrksFIRMR_Direct_32fc_I(Yrk32fc* pSrcDst, int numIters, const Yrk32fc* pTaps, int tapsLen, int upFactor,
                                  int upPhase, int downFactor, int downPhase, Yrk32fc* pDlyLine);
YrkStatus yrksFIRMR_Direct_64f(const double* pSrc, double* pDst, int numIters, const double* pTaps, int tapsLen,
                               int upFactor, int upPhase, int downFactor, int downPhase, double* pDlyLine);
YrkStatus yrksFIRMR_Direct_64f_I(double* pSrcDst, int numIters, const double* pTaps, int tapsLen, int upFactor,
                                 int upPhase, int downFactor, int downPhase, double* pDlyLine);
YrkStatus yrksFIRMR_Direct_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int numIters, const Yrk64fc* pTaps, int tapsLen,
                                int upFactor, int upPhase, int downFactor, int downPhase, Yrk64fc* pDlyLine);
YrkStatus yrksFIRMR_Direct_64fc_I(Yrk64fc* pSrcDst, int numIters, const Yrk64fc* pTaps, int tapsLen, int upFactor,
                                  int upPhase, int downFactor, int downPhase, Yrk64fc* pDlyLine);
YrkStatus yrksFIRMR64f_Direct_32f(const float* pSrc, float* pDst, int numIters, const double* pTaps, int tapsLen,
                                  int upFactor, int upPhase, int downFactor, int downPhase, float* pDlyLine);
YrkStatus yrksFIRMR64f_Direct_32f_I(float* pSrcDst, int numIters, const double* pTaps, int tapsLen, int upFactor,
                                    int upPhase, int downFactor, int downPhase, float* pDlyLine);
YrkStatus yrksFIRMR64fc_Direct_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int numIters, const Yrk64fc* pTaps, int tapsLen,
                                    int upFactor, int upPhase, int downFactor, int downPhase, Yrk32fc* pDlyLine);
YrkStatus yrksFIRMR64fc_Direct_32fc_I(Yrk32fc* pSrcDst, int numIters, const Yrk64fc* pTaps, int tapsLen, int upFactor,
                                      int upPhase, int downFactor, int downPhase, Yrk32fc* pDlyLine);
YrkStatus yrksFIRMR32f_Direct_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int numIters, const float* pTaps, int tapsLen,
                                      int upFactor, int upPhase, int downFactor, int downPhase, int16_t* pDlyLine,
                                      int scaleFactor);
YrkStatus yrksFIRMR32f_Direct_16s_ISfs(int16_t* pSrcDst, int numIters, const float* pTaps, int tapsLen, int upFactor,
                                       int upPhase, int downFactor, int downPhase, int16_t* pDlyLine, int scaleFactor);
YrkStatus yrksFIRMR32fc_Direct_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int numIters, const Yrk32fc* pTaps,
                                        int tapsLen, int upFactor, int upPhase, int downFactor, int downPhase,
                                        Yrk16sc* pDlyLine, int scaleFactor);
YrkStatus yrksFIRMR32fc_Direct_16sc_ISfs(Yrk16sc* pSrcDst, int numIters, const Yrk32fc* pTaps, int tapsLen,
                                         int upFactor, int upPhase, int downFactor, int downPhase, Yrk16sc* pDlyLine,
                                         int scaleFactor);
YrkStatus yrksFIRMR64f_Direct_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int numIters, const double* pTaps,
                                      int tapsLen, int upFactor, int upPhase, int downFactor, int downPhase,
                                      int16_t* pDlyLine, int scaleFactor);
YrkStatus yrksFIRMR64f_Direct_16s_ISfs(int16_t* pSrcDst, int numIters, const double* pTaps, int tapsLen, int upFactor,
                                       int upPhase, int downFactor, int downPhase, int16_t* pDlyLine, int scaleFactor);
YrkStatus yrksFIRMR64fc_Direct_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int numIters, const Yrk64fc* pTaps,
                                        int tapsLen, int upFactor, int upPhase, int downFactor, int downPhase,
                                        Yrk16sc* pDlyLine, int scaleFactor);
YrkStatus yrksFIRMR64fc_Direct_16sc_ISfs(Yrk16sc* pSrcDst, int numIters, const Yrk64fc* pTaps, int tapsLen,
                                         int upFactor, int upPhase, int downFactor, int downPhase, Yrk16sc* pDlyLine,
                                         int scaleFactor);
YrkStatus yrksFIRMR64f_Direct_32s_Sfs(const int32_t* pSrc, int32_t* pDst, int numIters, const double* pTaps,
                                      int tapsLen, int upFactor, int upPhase, int downFactor, int downPhase,
                                      int32_t* pDlyLine, int scaleFactor);
YrkStatus yrksFIRMR64f_Direct_32s_ISfs(int32_t* pSrcDst, int numIters, const double* pTaps, int tapsLen, int upFactor,
                                       int upPhase, int downFactor, int downPhase, int32_t* pDlyLine, int scaleFactor);
YrkStatus yrksFIRMR64fc_Direct_32sc_Sfs(const Yrk32sc* pSrc, Yrk32sc* pDst, int numIters, const Yrk64fc* pTaps,
                                        int tapsLen, int upFactor, int upPhase, int downFactor, int downPhase,
                                        Yrk32sc* pDlyLine, int scaleFactor);
YrkStatus yrksFIRMR64fc_Direct_32sc_ISfs(Yrk32sc* pSrcDst, int numIters, const Yrk64fc* pTaps, int tapsLen,
                                         int upFactor, int upPhase, int downFactor, int downPhase, Yrk32sc* pDlyLine,
                                         int scaleFactor);
YrkStatus yrksFIRMR32s_Direct_16s_Sfs(const int16_t* pSrc, int16_t* pDst, int numIters, const int32_t* pTaps,
                                      int tapsLen, int tapsFactor, int upFactor, int upPhase, int downFactor,
                                      int downPhase, int16_t* pDlyLine, int scaleFactor);
YrkStatus yrksFIRMR32s_Direct_16s_ISfs(int16_t* pSrcDst, int numIters, const int32_t* pTaps, int tapsLen,
                                       int tapsFactor, int upFactor, int upPhase, int downFactor, int downPhase,
                                       int16_t* pDlyLine, int scaleFactor);
YrkStatus yrksFIRMR32sc_Direct_16sc_Sfs(const Yrk16sc* pSrc, Yrk16sc* pDst, int numIters, const Yrk32sc* pTaps,
                                        int tapsLen, int tapsFactor, int upFactor, int upPhase, int downFactor,
                                        int downPhase, Yrk16sc* pDlyLine, int scaleFactor);
YrkStatus yrksFIRMR32sc_Direct_16sc_ISfs(Yrk16sc* pSrcDst, int numIters, const Yrk32sc* pTaps, int tapsLen,
                                         int tapsFactor, int upFactor, int upPhase, int downFactor, int downPhase,
                                         Yrk16sc* pDlyLine, int scaleFactor);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
