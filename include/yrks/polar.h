/* Complex numbers in polar form: magnitudes, powers, phases, and the way back. The numbers come in one vector, or as
   their real parts in pSrcRe and their imaginary parts in pSrcIm. Phases are in radians.

   Every scale factor is valid. Where an integer is said to follow the caller's rounding, that is the processor's
   current one. Nothing here allocates; the magnitudes use two threads for vectors of 300,000 to 1,000,000 elements and
   more. */
#ifndef YRKS_POLAR_H
#define YRKS_POLAR_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* The correctly rounded root of re^2 + im^2, which is formed in the destination's precision (of integers exactly, then
   rounded) and not rescaled: (1e20, 0) gives +Inf in floats. */
YrkStatus yrksMagnitude_16s32f(const int16_t* pSrcRe, const int16_t* pSrcIm, float* pDst, int len);
YrkStatus yrksMagnitude_16sc32f(const Yrk16sc* pSrc, float* pDst, int len);
YrkStatus yrksMagnitude_32f(const float* pSrcRe, const float* pSrcIm, float* pDst, int len);
YrkStatus yrksMagnitude_32fc(const Yrk32fc* pSrc, float* pDst, int len);
YrkStatus yrksMagnitude_64f(const double* pSrcRe, const double* pSrcIm, double* pDst, int len);
YrkStatus yrksMagnitude_64fc(const Yrk64fc* pSrc, double* pDst, int len);

/* The magnitude times 2^-scaleFactor, halves to even in any rounding: exact for 16 bits, in double precision for 32. */
YrkStatus yrksMagnitude_16s_Sfs(const int16_t* pSrcRe, const int16_t* pSrcIm, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksMagnitude_16sc_Sfs(const Yrk16sc* pSrc, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksMagnitude_32sc_Sfs(const Yrk32sc* pSrc, int32_t* pDst, int len, int scaleFactor);

/* re^2 + im^2, formed as for the magnitudes. Integer results are truncated, not rounded. */
YrkStatus yrksMagSquared_32fc64f(const Yrk32fc* pSrc, double* pDst, int len);
YrkStatus yrksMagSquared_32sc32s_Sfs(const Yrk32sc* pSrc, int32_t* pDst, int len, int scaleFactor);
YrkStatus yrksPowerSpectr_16s32f(const int16_t* pSrcRe, const int16_t* pSrcIm, float* pDst, int len);
YrkStatus yrksPowerSpectr_16s_Sfs(const int16_t* pSrcRe, const int16_t* pSrcIm, int16_t* pDst, int len,
                                  int scaleFactor);
YrkStatus yrksPowerSpectr_16sc32f(const Yrk16sc* pSrc, float* pDst, int len);
YrkStatus yrksPowerSpectr_16sc_Sfs(const Yrk16sc* pSrc, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksPowerSpectr_32f(const float* pSrcRe, const float* pSrcIm, float* pDst, int len);
YrkStatus yrksPowerSpectr_32fc(const Yrk32fc* pSrc, float* pDst, int len);
YrkStatus yrksPowerSpectr_64f(const double* pSrcRe, const double* pSrcIm, double* pDst, int len);
YrkStatus yrksPowerSpectr_64fc(const Yrk64fc* pSrc, double* pDst, int len);

/* atan2(im, re), from -pi to pi, within 2 ulp (8 in other roundings than to nearest). A zero gives +0 whatever its
   signs, and so does a real part of +Inf with a finite imaginary one; otherwise the result has the sign bit of the
   imaginary part. The invalid-operation and underflow flags may be cleared, whoever set them, and for doubles the flag
   for denormal operands. */
YrkStatus yrksPhase_16s32f(const int16_t* pSrcRe, const int16_t* pSrcIm, float* pDst, int len);
YrkStatus yrksPhase_16sc32f(const Yrk16sc* pSrc, float* pDst, int len);
YrkStatus yrksPhase_32f(const float* pSrcRe, const float* pSrcIm, float* pDst, int len);
YrkStatus yrksPhase_32fc(const Yrk32fc* pSrc, float* pDst, int len);
YrkStatus yrksPhase_64f(const double* pSrcRe, const double* pSrcIm, double* pDst, int len);
YrkStatus yrksPhase_64fc(const Yrk64fc* pSrc, double* pDst, int len);

/* The phase times 2^-scaleFactor. It is worked out in single precision and follows the caller's rounding; below factor
   -28 (for 32 bits: -20) in double precision with halves away from zero. From factor 3 on all results are 0.
   Factor 0 takes an angle that runs straight over each quadrant and is up to 0.072 off: (2, 1) gives 1.
   The 32-bit form may clear the flags for invalid operations, denormal operands and underflow. */
YrkStatus yrksPhase_16s_Sfs(const int16_t* pSrcRe, const int16_t* pSrcIm, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksPhase_16sc_Sfs(const Yrk16sc* pSrc, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksPhase_32sc_Sfs(const Yrk32sc* pSrc, int32_t* pDst, int len, int scaleFactor);

/* yrksMagnitude and then yrksPhase, each with its own tests, so the magnitudes may not be written over a source. The
   first error is the answer. With a null pDstPhase the magnitudes are written all the same, and with a null pDstMagn
   the floating-point phases. */
YrkStatus yrksCartToPolar_32f(const float* pSrcRe, const float* pSrcIm, float* pDstMagn, float* pDstPhase, int len);
YrkStatus yrksCartToPolar_32fc(const Yrk32fc* pSrc, float* pDstMagn, float* pDstPhase, int len);
YrkStatus yrksCartToPolar_64f(const double* pSrcRe, const double* pSrcIm, double* pDstMagn, double* pDstPhase, int len);
YrkStatus yrksCartToPolar_64fc(const Yrk64fc* pSrc, double* pDstMagn, double* pDstPhase, int len);
YrkStatus yrksCartToPolar_16sc_Sfs(const Yrk16sc* pSrc, int16_t* pDstMagn, int16_t* pDstPhase, int len,
                                   int magnScaleFactor, int phaseScaleFactor);

/* re = magn * cos(phase), im = magn * sin(phase). Sine and cosine are good to 1.6e-7 in floats, for phases up to 10,000
   (phase 0 gives magn * 0.99999994), and to 2.5e-13 in doubles, up to 1e9. But right next to its zeros the cosine can
   have the wrong sign: at the float phase 4085.6416 it is 3.6e-4 in place of -3.6e-4. Larger phases lose accuracy. In
   floats nothing of it is left from 1e7 on, and near 1e9 results can exceed the magnitude 1e13 times: bring such phases
   near 0 first. The exception flags stay as they were, but those for denormal operands and underflow are cleared. */
YrkStatus yrksPolarToCart_32f(const float* pSrcMagn, const float* pSrcPhase, float* pDstRe, float* pDstIm, int len);
YrkStatus yrksPolarToCart_64f(const double* pSrcMagn, const double* pSrcPhase, double* pDstRe, double* pDstIm, int len);
YrkStatus yrksPolarToCart_32fc(const float* pSrcMagn, const float* pSrcPhase, Yrk32fc* pDst, int len);
YrkStatus yrksPolarToCart_64fc(const double* pSrcMagn, const double* pSrcPhase, Yrk64fc* pDst, int len);

/* The same for the phases pSrcPhase[i] * 2^-phaseFixedPoint, in single precision for 16 bits and in double for 32. The
   parts follow the caller's rounding and saturate. A fixed point outside 0 to 15, or 0 to 31, gives yrkStsBadLength. */
YrkStatus yrksPolarToCart_16sc(const int16_t* pSrcMagn, const int16_t* pSrcPhase, int phaseFixedPoint, Yrk16sc* pDst,
                               int len);
YrkStatus yrksPolarToCart_32sc(const int32_t* pSrcMagn, const int32_t* pSrcPhase, int phaseFixedPoint, Yrk32sc* pDst,
                               int len);

/* The same for the magnitudes times 2^-magnScaleFactor and the phases times 2^-phaseScaleFactor, with the C library's
   sine and cosine; halves go away from zero. Factors beyond 31 either way count as 31. This undoes
   yrksCartToPolar_16sc_Sfs only with both factors negated. */
YrkStatus yrksPolarToCart_16sc_Sfs(const int16_t* pSrcMagn, const int16_t* pSrcPhase, Yrk16sc* pDst, int len,
                                   int magnScaleFactor, int phaseScaleFactor);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
