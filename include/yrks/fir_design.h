/* Taps for the FIR filters of fir.h, by the window method. */
#ifndef YRKS_FIR_DESIGN_H
#define YRKS_FIR_DESIGN_H

#include "types.h"

/* The window on the ideal response; any other value means none. Blackman's is that of yrksWinBlackmanOpt_64f. */
typedef int YrkFIRWinType;
enum { yrkWinBartlett = 0, yrkWinBlackman = 1, yrkWinHamming = 2, yrkWinHann = 3 };

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* tapsLen taps, at least 5, of a filter with linear phase: it delays by (tapsLen - 1) / 2 samples. Frequencies are
   fractions of the sampling rate, strictly between 0 and 0.5; the gain at an edge is about one half. The taps are
   symmetric, but for a highpass of even length, whose taps are antisymmetric.

   Where normalize isn't 0 the gain is made 1: at frequency 0 (lowpass, bandstop), at 0.5 (highpass), or in the middle
   of the band (bandpass). Taps that have no gain there stay as they are.

   A bad frequency, or edges that don't rise, give yrkStsBadLength. Lack of memory for half as many doubles as there are
   taps, for each edge, gives yrkStsNullPointer. */
YrkStatus yrksFIRGenLowpass_64f(double rFreq, double* pTaps, int tapsLen, YrkFIRWinType winType, int normalize);
YrkStatus yrksFIRGenHighpass_64f(double rFreq, double* pTaps, int tapsLen, YrkFIRWinType winType, int normalize);
YrkStatus yrksFIRGenBandpass_64f(double rLowFreq, double rHighFreq, double* pTaps, int tapsLen, YrkFIRWinType winType,
                                 int normalize);
YrkStatus yrksFIRGenBandstop_64f(double rLowFreq, double rHighFreq, double* pTaps, int tapsLen, YrkFIRWinType winType,
                                 int normalize);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
