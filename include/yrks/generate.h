/* Generators of tones, triangle waves, chirps and straight lines. Only InitAlloc allocates. A parameter that is not a
   number passes the tests; the integers that come of it mean nothing. */
#ifndef YRKS_GENERATE_H
#define YRKS_GENERATE_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* --- Tones ------------------------------------------------------------------------------------------------------ */

/* pDst[n] = magn cos(2 pi rFreq n + phase); complex forms have the sine as their imaginary part. *pPhase is the phase
   of the first sample, and becomes that of the sample behind the last, so that the next call goes on with the tone. The
   amplitude holds over any number of calls, but the phase is rounded in each: after 10^8 samples a float one was seen
   0.15 radians off in calls of 64, and 0.01 in calls of 1,000; a double one 5e-8.

   Tested in this order: pPhase; magn > 0 (yrkStsBadToneMagn); 0 <= rFreq < 0.5, or < 1 for complex forms
   (yrkStsBadToneFreq); 0 <= phase < 2 pi (yrkStsBadTonePhase); pDst; len.

   Samples come from a recurrence in double precision; 16-bit ones are truncated. It is up to 4e-7 of magn off, at
   frequencies next to a multiple of 1/4 and a len near 65,536; the rounding of the angle adds about 1e-15 len.

   With yrkHintFast the recurrence runs in wider lanes, of single precision but for 64f and 64fc. Single precision is up
   to 1e-3 of magn off at frequencies close to a multiple of 1/16, and for complex forms 4e-3 close to one of 1/8; from
   0.005 away on it is within 1e-4. 16-bit samples are rounded but for the first few of every 1,024. 64f and 64fc lose
   accuracy with the length at such frequencies: up to 2e-12 len of magn.

   The recurrence can overflow where magn is above half of its precision's largest number: 9e307, but 1.7e38 for 32f
   and 32fc with yrkHintFast. */
YrkStatus yrksTone_Direct_16s(int16_t* pDst, int len, int16_t magn, float rFreq, float* pPhase, YrkAccuracyHint hint);
YrkStatus yrksTone_Direct_32f(float* pDst, int len, float magn, float rFreq, float* pPhase, YrkAccuracyHint hint);
YrkStatus yrksTone_Direct_64f(double* pDst, int len, double magn, double rFreq, double* pPhase, YrkAccuracyHint hint);
YrkStatus yrksTone_Direct_16sc(Yrk16sc* pDst, int len, int16_t magn, float rFreq, float* pPhase, YrkAccuracyHint hint);
YrkStatus yrksTone_Direct_32fc(Yrk32fc* pDst, int len, float magn, float rFreq, float* pPhase, YrkAccuracyHint hint);
YrkStatus yrksTone_Direct_64fc(Yrk64fc* pDst, int len, double magn, double rFreq, double* pPhase, YrkAccuracyHint hint);

/* pDst[n] = magn cos(2 pi n rFreqQ15 / 32768 + phaseQ15 / 32768), rounded half away from zero, without any drift.

   After pointers and len, tested in this order: magn > 0 (yrkStsBadToneMagn); rFreqQ15 from 0 to 16383
   (yrkStsBadToneFreq); phaseQ15 from 0 to 205886 (yrkStsBadTonePhase). */
YrkStatus yrksToneQ15_Direct_16s(int16_t* pDst, int len, int16_t magn, int16_t rFreqQ15, int phaseQ15);

/* The same as a stream: every call of yrksToneQ15_16s goes on where the last one ended. Init lays the record out in
   *pSize bytes of the caller's, at any address. Free releases a record from InitAlloc, and leaves one from Init alone.
   What is no such record gives yrkStsWrongState, after pointers and len. */
typedef struct YrksToneState_16s YrksToneState_16s;
YrkStatus yrksToneGetStateSizeQ15_16s(int* pSize);
YrkStatus yrksToneInitQ15_16s(YrksToneState_16s* pState, int16_t magn, int16_t rFreqQ15, int phaseQ15);
YrkStatus yrksToneInitAllocQ15_16s(YrksToneState_16s** ppState, int16_t magn, int16_t rFreqQ15, int phaseQ15);
YrkStatus yrksToneQ15_16s(int16_t* pDst, int len, YrksToneState_16s* pState);
YrkStatus yrksToneFree(YrksToneState_16s* pState);

/* --- Triangles -------------------------------------------------------------------------------------------------- */

/* A wave that falls from magn at phase 0 to -magn at phase pi + asym, and rises to magn again at 2 pi; the phase grows
   by 2 pi rFreq with every sample. An asym of -pi makes a sawtooth. The imaginary part of a complex form is the same
   wave (3 pi + asym) / 2 ahead. 16-bit samples are truncated. *pPhase is the phase of the first sample, and becomes
   that of the sample behind the last; it drifts as a tone's does. 64f and 64fc overflow with a magn above 1.4e307, and
   the sooner the steeper an edge is.

   Tested in this order: pPhase; magn > 0 (yrkStsBadTriangleMagn); 0 <= rFreq < 0.5 (yrkStsBadTriangleFreq);
   -pi <= asym < pi (yrkStsBadTriangleAsym; the float nearest to -pi lies below it); 0 <= phase < 2 pi
   (yrkStsBadTrianglePhase); pDst; len. */
YrkStatus yrksTriangle_Direct_16s(int16_t* pDst, int len, int16_t magn, float rFreq, float asym, float* pPhase);
YrkStatus yrksTriangle_Direct_32f(float* pDst, int len, float magn, float rFreq, float asym, float* pPhase);
YrkStatus yrksTriangle_Direct_64f(double* pDst, int len, double magn, double rFreq, double asym, double* pPhase);
YrkStatus yrksTriangle_Direct_16sc(Yrk16sc* pDst, int len, int16_t magn, float rFreq, float asym, float* pPhase);
YrkStatus yrksTriangle_Direct_32fc(Yrk32fc* pDst, int len, float magn, float rFreq, float asym, float* pPhase);
YrkStatus yrksTriangle_Direct_64fc(Yrk64fc* pDst, int len, double magn, double rFreq, double asym, double* pPhase);

/* The same with parameters in units of 1 / 32768. After pointers and len, tested in this order: magn > 0; rFreqQ15 from
   0 to 16383; phaseQ15 from 0 to 205886; asymQ15 from -102943 to 102943. */
YrkStatus yrksTriangleQ15_Direct_16s(int16_t* pDst, int len, int16_t magn, int16_t rFreqQ15, int phaseQ15, int asymQ15);

/* The same as a stream, whose samples are rounded half away from zero. The record is handled like that of a tone. */
typedef struct YrksTriangleState_16s YrksTriangleState_16s;
YrkStatus yrksTriangleGetStateSizeQ15_16s(int* pSize);
YrkStatus yrksTriangleInitQ15_16s(YrksTriangleState_16s* pState, int16_t magn, int16_t rFreqQ15, int phaseQ15,
                                  int asymQ15);
YrkStatus yrksTriangleInitAllocQ15_16s(YrksTriangleState_16s** ppState, int16_t magn, int16_t rFreqQ15, int phaseQ15,
                                       int asymQ15);
YrkStatus yrksTriangleQ15_16s(int16_t* pDst, int len, YrksTriangleState_16s* pState);
YrkStatus yrksTriangleFree(YrksTriangleState_16s* pState);

/* --- Chirps and lines ------------------------------------------------------------------------------------------- */

/* Jaehne's chirp, pDst[n] = magn sin(pi n^2 / (2 len)): its frequency rises from 0 to half the sampling rate. Integers
   are rounded half away from zero. Unsigned forms take magn / 2 as the amplitude, and are shifted up until their least
   element is 0. A negative magn gives yrkStsNegativeMagnitude. */
YrkStatus yrksVectorJaehne_8u(uint8_t* pDst, int len, uint8_t magn);
YrkStatus yrksVectorJaehne_8s(int8_t* pDst, int len, int8_t magn);
YrkStatus yrksVectorJaehne_16u(uint16_t* pDst, int len, uint16_t magn);
YrkStatus yrksVectorJaehne_16s(int16_t* pDst, int len, int16_t magn);
YrkStatus yrksVectorJaehne_32u(uint32_t* pDst, int len, uint32_t magn);
YrkStatus yrksVectorJaehne_32s(int32_t* pDst, int len, int32_t magn);
YrkStatus yrksVectorJaehne_32f(float* pDst, int len, float magn);
YrkStatus yrksVectorJaehne_64f(double* pDst, int len, double magn);

/* pDst[n] = offset + slope * n, computed in single precision for every type, 64f too. Integers are rounded half away
   from zero and saturated. */
YrkStatus yrksVectorRamp_8u(uint8_t* pDst, int len, float offset, float slope);
YrkStatus yrksVectorRamp_8s(int8_t* pDst, int len, float offset, float slope);
YrkStatus yrksVectorRamp_16u(uint16_t* pDst, int len, float offset, float slope);
YrkStatus yrksVectorRamp_16s(int16_t* pDst, int len, float offset, float slope);
YrkStatus yrksVectorRamp_32u(uint32_t* pDst, int len, float offset, float slope);
YrkStatus yrksVectorRamp_32s(int32_t* pDst, int len, float offset, float slope);
YrkStatus yrksVectorRamp_32f(float* pDst, int len, float offset, float slope);
YrkStatus yrksVectorRamp_64f(double* pDst, int len, float offset, float slope);

/* The same line as running sums in the precision of the parameters. Their last bits depend on the address of pDst
   modulo 16, and they drift: 16s by about 4 units at 65,536 elements. Longer vectors with float parameters are computed
   element by element in double precision, and don't drift.

   Integers are saturated, and rounded as the processor is set to (to nearest, ties to even, unless the caller changed
   that); with a slope of 0 half away from zero. 32u and 32s leave the processor's floating-point flags as they were. */
YrkStatus yrksVectorSlope_8u(uint8_t* pDst, int len, float offset, float slope);
YrkStatus yrksVectorSlope_8s(int8_t* pDst, int len, float offset, float slope);
YrkStatus yrksVectorSlope_16u(uint16_t* pDst, int len, float offset, float slope);
YrkStatus yrksVectorSlope_16s(int16_t* pDst, int len, float offset, float slope);
YrkStatus yrksVectorSlope_32f(float* pDst, int len, float offset, float slope);
YrkStatus yrksVectorSlope_32u(uint32_t* pDst, int len, double offset, double slope);
YrkStatus yrksVectorSlope_32s(int32_t* pDst, int len, double offset, double slope);
YrkStatus yrksVectorSlope_64f(double* pDst, int len, double offset, double slope);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
