/* Windows: pDst[n] = pSrc[n] * w(n) for n from 0 to len - 1. Both parts of a complex element take the same weight.

   Windows are symmetric, w(n) = w(len - 1 - n), so their period is len - 1. They are computed on every call: to use one
   many times, window a vector of ones once and multiply by that. Nothing is allocated.

   The middle element of an odd length has the weight 1 and keeps its bits, unless the window says otherwise. The ends
   are multiplied like the rest: under a weight of 0 a negative element gives -0, an infinite one NaN. Weights are in
   double precision for 64f and 64fc, else in single. 16-bit results are rounded as the processor is set to (to nearest,
   ties to even, unless the caller changed that) and saturated.

   A len below 3 gives yrkStsBadLength, unless the window says otherwise. */
#ifndef YRKS_WINDOW_H
#define YRKS_WINDOW_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* w(n) = 2 n / (len - 1) up to the middle. A len of 3 writes +0 to the ends.

   The weights are running sums. In single precision they are up to 4e-6 off at 1,024 elements and 2.5e-4 at 65,536,
   which is 8 units of a 16-bit result; longer windows take products, and don't drift. */
YrkStatus yrksWinBartlett_16s(const int16_t* pSrc, int16_t* pDst, int len);
YrkStatus yrksWinBartlett_16s_I(int16_t* pSrcDst, int len);
YrkStatus yrksWinBartlett_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len);
YrkStatus yrksWinBartlett_16sc_I(Yrk16sc* pSrcDst, int len);
YrkStatus yrksWinBartlett_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksWinBartlett_32f_I(float* pSrcDst, int len);
YrkStatus yrksWinBartlett_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksWinBartlett_32fc_I(Yrk32fc* pSrcDst, int len);
YrkStatus yrksWinBartlett_64f(const double* pSrc, double* pDst, int len);
YrkStatus yrksWinBartlett_64f_I(double* pSrcDst, int len);
YrkStatus yrksWinBartlett_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len);
YrkStatus yrksWinBartlett_64fc_I(Yrk64fc* pSrcDst, int len);

/* The next windows are made of c(n) = cos(2 pi n / (len - 1)), which comes from a recurrence. Its error is 3e-12 at
   1,024 elements and about 1e-8 at the most, near 65,536. Weights in single precision add their own rounding, up to
   1e-7 with Blackman's standard alpha, and 16-bit results are up to 2.2 units off. */

/* w(n) = 0.54 - 0.46 c(n). */
YrkStatus yrksWinHamming_16s(const int16_t* pSrc, int16_t* pDst, int len);
YrkStatus yrksWinHamming_16s_I(int16_t* pSrcDst, int len);
YrkStatus yrksWinHamming_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len);
YrkStatus yrksWinHamming_16sc_I(Yrk16sc* pSrcDst, int len);
YrkStatus yrksWinHamming_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksWinHamming_32f_I(float* pSrcDst, int len);
YrkStatus yrksWinHamming_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksWinHamming_32fc_I(Yrk32fc* pSrcDst, int len);
YrkStatus yrksWinHamming_64f(const double* pSrc, double* pDst, int len);
YrkStatus yrksWinHamming_64f_I(double* pSrcDst, int len);
YrkStatus yrksWinHamming_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len);
YrkStatus yrksWinHamming_64fc_I(Yrk64fc* pSrcDst, int len);

/* w(n) = 0.5 - 0.5 c(n). A len of 3 writes +0 to the ends, but 64f and 64fc multiply them by 0. */
YrkStatus yrksWinHann_16s(const int16_t* pSrc, int16_t* pDst, int len);
YrkStatus yrksWinHann_16s_I(int16_t* pSrcDst, int len);
YrkStatus yrksWinHann_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len);
YrkStatus yrksWinHann_16sc_I(Yrk16sc* pSrcDst, int len);
YrkStatus yrksWinHann_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksWinHann_32f_I(float* pSrcDst, int len);
YrkStatus yrksWinHann_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksWinHann_32fc_I(Yrk32fc* pSrcDst, int len);
YrkStatus yrksWinHann_64f(const double* pSrc, double* pDst, int len);
YrkStatus yrksWinHann_64f_I(double* pSrcDst, int len);
YrkStatus yrksWinHann_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len);
YrkStatus yrksWinHann_64fc_I(Yrk64fc* pSrcDst, int len);

/* w(n) = (alpha + 1) / 2 - 0.5 c(n) - alpha / 2 c(2 n), for any alpha. A len of 3 writes +0 to the ends. A 16-bit
   result that is not a number becomes 32767. */
YrkStatus yrksWinBlackman_16s(const int16_t* pSrc, int16_t* pDst, int len, float alpha);
YrkStatus yrksWinBlackman_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, float alpha);
YrkStatus yrksWinBlackman_32f(const float* pSrc, float* pDst, int len, float alpha);
YrkStatus yrksWinBlackman_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len, float alpha);
YrkStatus yrksWinBlackman_64f(const double* pSrc, double* pDst, int len, double alpha);
YrkStatus yrksWinBlackman_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len, double alpha);
YrkStatus yrksWinBlackman_16s_I(int16_t* pSrcDst, int len, float alpha);
YrkStatus yrksWinBlackman_16sc_I(Yrk16sc* pSrcDst, int len, float alpha);
YrkStatus yrksWinBlackman_32f_I(float* pSrcDst, int len, float alpha);
YrkStatus yrksWinBlackman_32fc_I(Yrk32fc* pSrcDst, int len, float alpha);
YrkStatus yrksWinBlackman_64f_I(double* pSrcDst, int len, double alpha);
YrkStatus yrksWinBlackman_64fc_I(Yrk64fc* pSrcDst, int len, double alpha);

/* The same with alpha = -0.16. */
YrkStatus yrksWinBlackmanStd_16s(const int16_t* pSrc, int16_t* pDst, int len);
YrkStatus yrksWinBlackmanStd_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len);
YrkStatus yrksWinBlackmanStd_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksWinBlackmanStd_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksWinBlackmanStd_64f(const double* pSrc, double* pDst, int len);
YrkStatus yrksWinBlackmanStd_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len);
YrkStatus yrksWinBlackmanStd_16s_I(int16_t* pSrcDst, int len);
YrkStatus yrksWinBlackmanStd_16sc_I(Yrk16sc* pSrcDst, int len);
YrkStatus yrksWinBlackmanStd_32f_I(float* pSrcDst, int len);
YrkStatus yrksWinBlackmanStd_32fc_I(Yrk32fc* pSrcDst, int len);
YrkStatus yrksWinBlackmanStd_64f_I(double* pSrcDst, int len);
YrkStatus yrksWinBlackmanStd_64fc_I(Yrk64fc* pSrcDst, int len);

/* The same with alpha = -(0.5 / cos(pi / (len - 1)))^2. A len below 4 gives yrkStsBadLength, and is tested before the
   pointers. */
YrkStatus yrksWinBlackmanOpt_16s(const int16_t* pSrc, int16_t* pDst, int len);
YrkStatus yrksWinBlackmanOpt_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len);
YrkStatus yrksWinBlackmanOpt_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksWinBlackmanOpt_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksWinBlackmanOpt_64f(const double* pSrc, double* pDst, int len);
YrkStatus yrksWinBlackmanOpt_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len);
YrkStatus yrksWinBlackmanOpt_16s_I(int16_t* pSrcDst, int len);
YrkStatus yrksWinBlackmanOpt_16sc_I(Yrk16sc* pSrcDst, int len);
YrkStatus yrksWinBlackmanOpt_32f_I(float* pSrcDst, int len);
YrkStatus yrksWinBlackmanOpt_32fc_I(Yrk32fc* pSrcDst, int len);
YrkStatus yrksWinBlackmanOpt_64f_I(double* pSrcDst, int len);
YrkStatus yrksWinBlackmanOpt_64fc_I(Yrk64fc* pSrcDst, int len);

/* The same with alpha = alphaQ15 / 32768. The scaled form scales the middle element too, and rounds it half away from
   zero where len is 3. */
YrkStatus yrksWinBlackmanQ15_16s(const int16_t* pSrc, int16_t* pDst, int len, int alphaQ15);
YrkStatus yrksWinBlackmanQ15_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, int alphaQ15);
YrkStatus yrksWinBlackmanQ15_16s_I(int16_t* pSrcDst, int len, int alphaQ15);
YrkStatus yrksWinBlackmanQ15_16sc_I(Yrk16sc* pSrcDst, int len, int alphaQ15);
YrkStatus yrksWinBlackmanQ15_16s_ISfs(int16_t* pSrcDst, int len, int alphaQ15, int scaleFactor);

/* w(n) = I0(alpha sqrt(n (len - 1 - n))) / I0(beta), with the modified Bessel function I0 and
   beta = |alpha| (len - 1) / 2. Mind that the parameter is alpha, not beta: pass 2 beta / (len - 1).

   Any len from 1 on will do. A beta above 308, or above 38 for 32f and 32fc, gives yrkStsKaiserOverflow.

   I0 is a polynomial fit. The weights of 64f and 64fc are up to 1.6e-5 off, which is worse than those of 32f and 32fc:
   2e-6 up to a beta of 12, and 7e-6 beyond. 16-bit results are up to 1 unit off. All forms but 64f and 64fc may
   multiply the middle element by its computed weight, which is 1 to that accuracy. They may also compute the innermost
   pair in double precision, and round it half away from zero: for complex elements that can depend on whether pSrc is
   pDst. */
YrkStatus yrksWinKaiser_16s(const int16_t* pSrc, int16_t* pDst, int len, float alpha);
YrkStatus yrksWinKaiser_16s_I(int16_t* pSrcDst, int len, float alpha);
YrkStatus yrksWinKaiser_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, float alpha);
YrkStatus yrksWinKaiser_16sc_I(Yrk16sc* pSrcDst, int len, float alpha);
YrkStatus yrksWinKaiser_32f(const float* pSrc, float* pDst, int len, float alpha);
YrkStatus yrksWinKaiser_32f_I(float* pSrcDst, int len, float alpha);
YrkStatus yrksWinKaiser_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len, float alpha);
YrkStatus yrksWinKaiser_32fc_I(Yrk32fc* pSrcDst, int len, float alpha);
YrkStatus yrksWinKaiser_64f(const double* pSrc, double* pDst, int len, float alpha);
YrkStatus yrksWinKaiser_64f_I(double* pSrcDst, int len, float alpha);
YrkStatus yrksWinKaiser_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len, float alpha);
YrkStatus yrksWinKaiser_64fc_I(Yrk64fc* pSrcDst, int len, float alpha);

/* The same with alpha = alphaQ15 / 32768. */
YrkStatus yrksWinKaiserQ15_16s(const int16_t* pSrc, int16_t* pDst, int len, int alphaQ15);
YrkStatus yrksWinKaiserQ15_16s_I(int16_t* pSrcDst, int len, int alphaQ15);
YrkStatus yrksWinKaiserQ15_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, int alphaQ15);
YrkStatus yrksWinKaiserQ15_16sc_I(Yrk16sc* pSrcDst, int len, int alphaQ15);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
