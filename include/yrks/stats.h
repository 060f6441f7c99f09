/* What a vector comes to: sums, means, deviations, extrema, norms, dot products, counts and searches.

   Floating-point sums are kept in several partial sums, in a fixed order that depends on the length and on how far the
   vectors lie past a multiple of 16 bytes. The last bits of sums, means, deviations, norms, dot products and running
   averages may therefore differ between copies of the same data, but never between two calls or two processors.
   Nothing is rescaled on the way: sums may overflow to infinity, and squares may underflow.

   Every scale factor is accepted, and zero stays zero. "Rounded as the processor is set" is to nearest with ties to
   even, unless the caller has chosen another rounding. No function here allocates memory or starts a thread. */
#ifndef YRKS_STATS_H
#define YRKS_STATS_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* The exact sum of the elements, scaled and saturated. Sums of 16-bit elements are rounded as the processor is set,
   that of 32s always to nearest with ties to even. */
YrkStatus yrksSum_16s32s_Sfs(const int16_t* pSrc, int len, int32_t* pSum, int scaleFactor);
YrkStatus yrksSum_16s_Sfs(const int16_t* pSrc, int len, int16_t* pSum, int scaleFactor);
YrkStatus yrksSum_16sc32sc_Sfs(const Yrk16sc* pSrc, int len, Yrk32sc* pSum, int scaleFactor);
YrkStatus yrksSum_16sc_Sfs(const Yrk16sc* pSrc, int len, Yrk16sc* pSum, int scaleFactor);
YrkStatus yrksSum_32s_Sfs(const int32_t* pSrc, int len, int32_t* pSum, int scaleFactor);

/* The sum of the elements, formed in double precision. With yrkHintFast, and with no other hint, blocks of 32,768
   floats are summed in single precision, where they may overflow. */
YrkStatus yrksSum_32f(const float* pSrc, int len, float* pSum, YrkAccuracyHint hint);
YrkStatus yrksSum_32fc(const Yrk32fc* pSrc, int len, Yrk32fc* pSum, YrkAccuracyHint hint);
YrkStatus yrksSum_64f(const double* pSrc, int len, double* pSum);
YrkStatus yrksSum_64fc(const Yrk64fc* pSrc, int len, Yrk64fc* pSum);

/* The exact sum divided by len, scaled, rounded as the processor is set, and saturated. */
YrkStatus yrksMean_16s_Sfs(const int16_t* pSrc, int len, int16_t* pMean, int scaleFactor);
YrkStatus yrksMean_16sc_Sfs(const Yrk16sc* pSrc, int len, Yrk16sc* pMean, int scaleFactor);

/* The same, with ties to even. A positive factor rounds twice: the mean becomes a whole number, which is then shifted
   with ties away from zero. Factors from -1 to -31 also shift the whole number, if the sum needs more than 32 bits. */
YrkStatus yrksMean_32s_Sfs(const int32_t* pSrc, int len, int32_t* pMean, int scaleFactor);

/* The sum, as yrksSum forms it, divided by len. yrksMean_32f rounds the sum to single precision first, unless it lies
   beyond the largest float; yrksMean_64fc multiplies by 1.0 / len. */
YrkStatus yrksMean_32f(const float* pSrc, int len, float* pMean, YrkAccuracyHint hint);
YrkStatus yrksMean_32fc(const Yrk32fc* pSrc, int len, Yrk32fc* pMean, YrkAccuracyHint hint);
YrkStatus yrksMean_64f(const double* pSrc, int len, double* pMean);
YrkStatus yrksMean_64fc(const Yrk64fc* pSrc, int len, Yrk64fc* pMean);

/* The sample standard deviation, sqrt(sum of (x - mean)^2 / (len - 1)), and the mean; a len below 2 gives
   yrkStsBadLength. Both come from one pass in double precision, whatever the hint. Where that pass cancels, overflows
   or underflows, the deviation is computed again with care. A NaN or an infinity among the elements makes it NaN.
   Integer results are scaled, rounded as the processor is set, and saturated. */
YrkStatus yrksStdDev_16s32s_Sfs(const int16_t* pSrc, int len, int32_t* pStdDev, int scaleFactor);
YrkStatus yrksStdDev_16s_Sfs(const int16_t* pSrc, int len, int16_t* pStdDev, int scaleFactor);
YrkStatus yrksStdDev_32f(const float* pSrc, int len, float* pStdDev, YrkAccuracyHint hint);
YrkStatus yrksStdDev_64f(const double* pSrc, int len, double* pStdDev);
YrkStatus yrksMeanStdDev_16s32s_Sfs(const int16_t* pSrc, int len, int32_t* pMean, int32_t* pStdDev, int scaleFactor);
YrkStatus yrksMeanStdDev_16s_Sfs(const int16_t* pSrc, int len, int16_t* pMean, int16_t* pStdDev, int scaleFactor);
YrkStatus yrksMeanStdDev_32f(const float* pSrc, int len, float* pMean, float* pStdDev, YrkAccuracyHint hint);
YrkStatus yrksMeanStdDev_64f(const double* pSrc, int len, double* pMean, double* pStdDev);

/* The largest and the smallest element. Where +0 and -0 tie, either may be given; with a NaN among the elements the
   result is unspecified. */
YrkStatus yrksMax_16s(const int16_t* pSrc, int len, int16_t* pMax);
YrkStatus yrksMax_32s(const int32_t* pSrc, int len, int32_t* pMax);
YrkStatus yrksMax_32f(const float* pSrc, int len, float* pMax);
YrkStatus yrksMax_64f(const double* pSrc, int len, double* pMax);
YrkStatus yrksMin_16s(const int16_t* pSrc, int len, int16_t* pMin);
YrkStatus yrksMin_32s(const int32_t* pSrc, int len, int32_t* pMin);
YrkStatus yrksMin_32f(const float* pSrc, int len, float* pMin);
YrkStatus yrksMin_64f(const double* pSrc, int len, double* pMin);
YrkStatus yrksMinMax_8u(const uint8_t* pSrc, int len, uint8_t* pMin, uint8_t* pMax);
YrkStatus yrksMinMax_16u(const uint16_t* pSrc, int len, uint16_t* pMin, uint16_t* pMax);
YrkStatus yrksMinMax_16s(const int16_t* pSrc, int len, int16_t* pMin, int16_t* pMax);
YrkStatus yrksMinMax_32u(const uint32_t* pSrc, int len, uint32_t* pMin, uint32_t* pMax);
YrkStatus yrksMinMax_32s(const int32_t* pSrc, int len, int32_t* pMin, int32_t* pMax);
YrkStatus yrksMinMax_32f(const float* pSrc, int len, float* pMin, float* pMax);
YrkStatus yrksMinMax_64f(const double* pSrc, int len, double* pMin, double* pMax);

/* The largest and the smallest magnitude. That of the most negative integer is the most positive one. */
YrkStatus yrksMaxAbs_16s(const int16_t* pSrc, int len, int16_t* pMaxAbs);
YrkStatus yrksMaxAbs_32s(const int32_t* pSrc, int len, int32_t* pMaxAbs);
YrkStatus yrksMinAbs_16s(const int16_t* pSrc, int len, int16_t* pMinAbs);
YrkStatus yrksMinAbs_32s(const int32_t* pSrc, int len, int32_t* pMinAbs);

/* The same, and the lowest index at which the value occurs; +0 and -0 are one value. pIndx may be null. With a NaN
   among the elements the index still points at the value, or is 0 if the value is NaN. */
YrkStatus yrksMaxIndx_16s(const int16_t* pSrc, int len, int16_t* pMax, int* pIndx);
YrkStatus yrksMinIndx_16s(const int16_t* pSrc, int len, int16_t* pMin, int* pIndx);
YrkStatus yrksMaxIndx_32f(const float* pSrc, int len, float* pMax, int* pIndx);
YrkStatus yrksMinIndx_32f(const float* pSrc, int len, float* pMin, int* pIndx);
YrkStatus yrksMaxIndx_64f(const double* pSrc, int len, double* pMax, int* pIndx);
YrkStatus yrksMinIndx_64f(const double* pSrc, int len, double* pMin, int* pIndx);
YrkStatus yrksMaxIndx_32s(const int32_t* pSrc, int len, int32_t* pMax, int* pIndx);
YrkStatus yrksMinIndx_32s(const int32_t* pSrc, int len, int32_t* pMin, int* pIndx);
YrkStatus yrksMaxAbsIndx_16s(const int16_t* pSrc, int len, int16_t* pMaxAbs, int* pIndx);
YrkStatus yrksMaxAbsIndx_32s(const int32_t* pSrc, int len, int32_t* pMaxAbs, int* pIndx);
YrkStatus yrksMinAbsIndx_16s(const int16_t* pSrc, int len, int16_t* pMinAbs, int* pIndx);
YrkStatus yrksMinAbsIndx_32s(const int32_t* pSrc, int len, int32_t* pMinAbs, int* pIndx);

/* Both extremes with their indices. No pointer may be null. */
YrkStatus yrksMinMaxIndx_8u(const uint8_t* pSrc, int len, uint8_t* pMin, int* pMinIndx, uint8_t* pMax, int* pMaxIndx);
YrkStatus yrksMinMaxIndx_16u(const uint16_t* pSrc, int len, uint16_t* pMin, int* pMinIndx, uint16_t* pMax,
                             int* pMaxIndx);
YrkStatus yrksMinMaxIndx_16s(const int16_t* pSrc, int len, int16_t* pMin, int* pMinIndx, int16_t* pMax, int* pMaxIndx);
YrkStatus yrksMinMaxIndx_32f(const float* pSrc, int len, float* pMin, int* pMinIndx, float* pMax, int* pMaxIndx);
YrkStatus yrksMinMaxIndx_64f(const double* pSrc, int len, double* pMin, int* pMinIndx, double* pMax, int* pMaxIndx);
YrkStatus yrksMinMaxIndx_32s(const int32_t* pSrc, int len, int32_t* pMin, int* pMinIndx, int32_t* pMax, int* pMaxIndx);
YrkStatus yrksMinMaxIndx_32u(const uint32_t* pSrc, int len, uint32_t* pMin, int* pMinIndx, uint32_t* pMax,
                             int* pMaxIndx);

/* pSrcDst[i] becomes pSrc[i] where that is larger, or smaller. It stays where the two are equal or one is NaN. */
YrkStatus yrksMaxEvery_8u_I(const uint8_t* pSrc, uint8_t* pSrcDst, int len);
YrkStatus yrksMaxEvery_16u_I(const uint16_t* pSrc, uint16_t* pSrcDst, int len);
YrkStatus yrksMaxEvery_16s_I(const int16_t* pSrc, int16_t* pSrcDst, int len);
YrkStatus yrksMaxEvery_32s_I(const int32_t* pSrc, int32_t* pSrcDst, int len);
YrkStatus yrksMaxEvery_32f_I(const float* pSrc, float* pSrcDst, int len);
YrkStatus yrksMinEvery_8u_I(const uint8_t* pSrc, uint8_t* pSrcDst, int len);
YrkStatus yrksMinEvery_16u_I(const uint16_t* pSrc, uint16_t* pSrcDst, int len);
YrkStatus yrksMinEvery_16s_I(const int16_t* pSrc, int16_t* pSrcDst, int len);
YrkStatus yrksMinEvery_32s_I(const int32_t* pSrc, int32_t* pSrcDst, int len);
YrkStatus yrksMinEvery_32f_I(const float* pSrc, float* pSrcDst, int len);
YrkStatus yrksMinEvery_64f_I(const double* pSrc, double* pSrcDst, int len);

/* How many bits the largest magnitude m needs: the order with 2^(order - 1) <= m < 2^order, or 0 if all elements are
   zero. -32768 has order 16. Denormal numbers have -126 or -1022. Infinities and NaNs are passed over, with
   yrkWrnSpecialValuesSkipped. The length is tested before the pointers. The floating-point forms leave the processor's
   invalid-operation flag clear, even if the caller had raised it. */
YrkStatus yrksMaxOrder_16s(const int16_t* pSrc, int len, int* pOrder);
YrkStatus yrksMaxOrder_32s(const int32_t* pSrc, int len, int* pOrder);
YrkStatus yrksMaxOrder_32f(const float* pSrc, int len, int* pOrder);
YrkStatus yrksMaxOrder_64f(const double* pSrc, int len, int* pOrder);

/* Norms of pSrc, or of pSrc1 - pSrc2. Those of 16s are exact until they are stored: -32768 has the magnitude 32768, and
   the scaled forms truncate and saturate. The others compute in the precision of their source, also where the result
   is a double. Floats are summed in blocks of 65,536 elements, and the sums of these in double precision.

   The infinity norm is the largest magnitude. With a NaN among the elements it is unspecified. */
YrkStatus yrksNorm_Inf_16s32f(const int16_t* pSrc, int len, float* pNorm);
YrkStatus yrksNormDiff_Inf_16s32f(const int16_t* pSrc1, const int16_t* pSrc2, int len, float* pNorm);
YrkStatus yrksNorm_Inf_16s32s_Sfs(const int16_t* pSrc, int len, int32_t* pNorm, int scaleFactor);
YrkStatus yrksNormDiff_Inf_16s32s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int len, int32_t* pNorm,
                                      int scaleFactor);
YrkStatus yrksNorm_Inf_32f(const float* pSrc, int len, float* pNorm);
YrkStatus yrksNormDiff_Inf_32f(const float* pSrc1, const float* pSrc2, int len, float* pNorm);
YrkStatus yrksNorm_Inf_64f(const double* pSrc, int len, double* pNorm);
YrkStatus yrksNormDiff_Inf_64f(const double* pSrc1, const double* pSrc2, int len, double* pNorm);
YrkStatus yrksNorm_Inf_32fc32f(const Yrk32fc* pSrc, int len, float* pNorm);
YrkStatus yrksNormDiff_Inf_32fc32f(const Yrk32fc* pSrc1, const Yrk32fc* pSrc2, int len, float* pNorm);
YrkStatus yrksNorm_Inf_64fc64f(const Yrk64fc* pSrc, int len, double* pNorm);
YrkStatus yrksNormDiff_Inf_64fc64f(const Yrk64fc* pSrc1, const Yrk64fc* pSrc2, int len, double* pNorm);

/* The sum of the magnitudes. */
YrkStatus yrksNorm_L1_16s32f(const int16_t* pSrc, int len, float* pNorm);
YrkStatus yrksNormDiff_L1_16s32f(const int16_t* pSrc1, const int16_t* pSrc2, int len, float* pNorm);
YrkStatus yrksNorm_L1_16s32s_Sfs(const int16_t* pSrc, int len, int32_t* pNorm, int scaleFactor);
YrkStatus yrksNormDiff_L1_16s32s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int len, int32_t* pNorm,
                                     int scaleFactor);
YrkStatus yrksNorm_L1_16s64s_Sfs(const int16_t* pSrc, int len, int64_t* pNorm, int scaleFactor);
YrkStatus yrksNormDiff_L1_16s64s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int len, int64_t* pNorm,
                                     int scaleFactor);
YrkStatus yrksNorm_L1_32f(const float* pSrc, int len, float* pNorm);
YrkStatus yrksNormDiff_L1_32f(const float* pSrc1, const float* pSrc2, int len, float* pNorm);
YrkStatus yrksNorm_L1_64f(const double* pSrc, int len, double* pNorm);
YrkStatus yrksNormDiff_L1_64f(const double* pSrc1, const double* pSrc2, int len, double* pNorm);
YrkStatus yrksNorm_L1_32fc64f(const Yrk32fc* pSrc, int len, double* pNorm);
YrkStatus yrksNormDiff_L1_32fc64f(const Yrk32fc* pSrc1, const Yrk32fc* pSrc2, int len, double* pNorm);
YrkStatus yrksNorm_L1_64fc64f(const Yrk64fc* pSrc, int len, double* pNorm);
YrkStatus yrksNormDiff_L1_64fc64f(const Yrk64fc* pSrc1, const Yrk64fc* pSrc2, int len, double* pNorm);

/* The square root of the sum of the squared magnitudes; L2Sqr is that sum itself. */
YrkStatus yrksNorm_L2_16s32f(const int16_t* pSrc, int len, float* pNorm);
YrkStatus yrksNormDiff_L2_16s32f(const int16_t* pSrc1, const int16_t* pSrc2, int len, float* pNorm);
YrkStatus yrksNorm_L2_16s32s_Sfs(const int16_t* pSrc, int len, int32_t* pNorm, int scaleFactor);
YrkStatus yrksNormDiff_L2_16s32s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int len, int32_t* pNorm,
                                     int scaleFactor);
YrkStatus yrksNorm_L2Sqr_16s64s_Sfs(const int16_t* pSrc, int len, int64_t* pNorm, int scaleFactor);
YrkStatus yrksNormDiff_L2Sqr_16s64s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int len, int64_t* pNorm,
                                        int scaleFactor);
YrkStatus yrksNorm_L2_32f(const float* pSrc, int len, float* pNorm);
YrkStatus yrksNormDiff_L2_32f(const float* pSrc1, const float* pSrc2, int len, float* pNorm);
YrkStatus yrksNorm_L2_64f(const double* pSrc, int len, double* pNorm);
YrkStatus yrksNormDiff_L2_64f(const double* pSrc1, const double* pSrc2, int len, double* pNorm);
YrkStatus yrksNorm_L2_32fc64f(const Yrk32fc* pSrc, int len, double* pNorm);
YrkStatus yrksNormDiff_L2_32fc64f(const Yrk32fc* pSrc1, const Yrk32fc* pSrc2, int len, double* pNorm);
YrkStatus yrksNorm_L2_64fc64f(const Yrk64fc* pSrc, int len, double* pNorm);
YrkStatus yrksNormDiff_L2_64fc64f(const Yrk64fc* pSrc1, const Yrk64fc* pSrc2, int len, double* pNorm);

/* The sum of pSrc1[i] * pSrc2[i], in the precision of the result; floats are summed in blocks, as in norms. Nothing is
   conjugated. */
YrkStatus yrksDotProd_32f(const float* pSrc1, const float* pSrc2, int len, float* pDp);
YrkStatus yrksDotProd_32fc(const Yrk32fc* pSrc1, const Yrk32fc* pSrc2, int len, Yrk32fc* pDp);
YrkStatus yrksDotProd_32f32fc(const float* pSrc1, const Yrk32fc* pSrc2, int len, Yrk32fc* pDp);
YrkStatus yrksDotProd_32f64f(const float* pSrc1, const float* pSrc2, int len, double* pDp);
YrkStatus yrksDotProd_32fc64fc(const Yrk32fc* pSrc1, const Yrk32fc* pSrc2, int len, Yrk64fc* pDp);
YrkStatus yrksDotProd_32f32fc64fc(const float* pSrc1, const Yrk32fc* pSrc2, int len, Yrk64fc* pDp);
YrkStatus yrksDotProd_64f(const double* pSrc1, const double* pSrc2, int len, double* pDp);
YrkStatus yrksDotProd_64fc(const Yrk64fc* pSrc1, const Yrk64fc* pSrc2, int len, Yrk64fc* pDp);
YrkStatus yrksDotProd_64f64fc(const double* pSrc1, const Yrk64fc* pSrc2, int len, Yrk64fc* pDp);

/* The same, exact until it is stored. The scaled forms shift right by 31 places at most: a sum of 2^40 at factor 40
   gives 512. */
YrkStatus yrksDotProd_16s64s(const int16_t* pSrc1, const int16_t* pSrc2, int len, int64_t* pDp);
YrkStatus yrksDotProd_16s32f(const int16_t* pSrc1, const int16_t* pSrc2, int len, float* pDp);
YrkStatus yrksDotProd_16s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int len, int16_t* pDp, int scaleFactor);
YrkStatus yrksDotProd_16s32s_Sfs(const int16_t* pSrc1, const int16_t* pSrc2, int len, int32_t* pDp, int scaleFactor);
YrkStatus yrksDotProd_16sc64sc(const Yrk16sc* pSrc1, const Yrk16sc* pSrc2, int len, Yrk64sc* pDp);
YrkStatus yrksDotProd_16sc32fc(const Yrk16sc* pSrc1, const Yrk16sc* pSrc2, int len, Yrk32fc* pDp);
YrkStatus yrksDotProd_16sc_Sfs(const Yrk16sc* pSrc1, const Yrk16sc* pSrc2, int len, Yrk16sc* pDp, int scaleFactor);
YrkStatus yrksDotProd_16sc32sc_Sfs(const Yrk16sc* pSrc1, const Yrk16sc* pSrc2, int len, Yrk32sc* pDp, int scaleFactor);
YrkStatus yrksDotProd_16s16sc64sc(const int16_t* pSrc1, const Yrk16sc* pSrc2, int len, Yrk64sc* pDp);
YrkStatus yrksDotProd_16s16sc32fc(const int16_t* pSrc1, const Yrk16sc* pSrc2, int len, Yrk32fc* pDp);
YrkStatus yrksDotProd_16s16sc_Sfs(const int16_t* pSrc1, const Yrk16sc* pSrc2, int len, Yrk16sc* pDp, int scaleFactor);
YrkStatus yrksDotProd_16s16sc32sc_Sfs(const int16_t* pSrc1, const Yrk16sc* pSrc2, int len, Yrk32sc* pDp,
                                      int scaleFactor);

/* The same in double precision, always rounded to nearest. Factors below -31 count as -31, those above 93 as 93. */
YrkStatus yrksDotProd_16s32s32s_Sfs(const int16_t* pSrc1, const int32_t* pSrc2, int len, int32_t* pDp, int scaleFactor);
YrkStatus yrksDotProd_32s_Sfs(const int32_t* pSrc1, const int32_t* pSrc2, int len, int32_t* pDp, int scaleFactor);
YrkStatus yrksDotProd_32sc_Sfs(const Yrk32sc* pSrc1, const Yrk32sc* pSrc2, int len, Yrk32sc* pDp, int scaleFactor);
YrkStatus yrksDotProd_32s32sc_Sfs(const int32_t* pSrc1, const Yrk32sc* pSrc2, int len, Yrk32sc* pDp, int scaleFactor);

/* What counts as a zero crossing between two neighbours. */
typedef int YrkZeroCrossingType;
enum {
    yrkZCProduct = 0, /* their product is negative; for floats, without underflowing to zero */
    yrkZCSignBit = 1, /* their sign bits differ, as those of +0 and -0 do */
    yrkZCSignDiff = 2 /* their signs differ; a step to or from zero or NaN counts half */
};

/* The number of crossings; for 16s a half that is left over is dropped. Another type gives yrkStsBadCrossingType. */
YrkStatus yrksZeroCrossing_16s32f(const int16_t* pSrc, int len, float* pValZC, YrkZeroCrossingType zcType);
YrkStatus yrksZeroCrossing_32f(const float* pSrc, int len, float* pValZC, YrkZeroCrossingType zcType);

/* Running averages: for each sample x in turn, state = alpha * state + (1 - alpha) * u. The linear form takes
   u = x >> srcShiftRight, with the shift held to 0..15; the power form takes u = x * x >> srcShiftRight, with 0..31.
   pSrcDst is the one state. The weight is a whole number, so every weight but -1, 0 and 1 runs away, and rounding
   errors with it.

   The state is a double during the call. With yrkHintFast it is a float, in the linear form only for weights from -6 to
   8. In the end it is rounded as the processor is set and saturated, a float at 2147483520; a state that has become NaN
   gives the upper limit. The linear form with a weight outside -180..181 truncates. Samples are taken in blocks, whose
   additions have the same order in every release. */
YrkStatus yrksUpdateLinear_16s32s_I(const int16_t* pSrc, int len, int32_t* pSrcDst, int srcShiftRight, int16_t alpha,
                                    YrkAccuracyHint hint);
YrkStatus yrksUpdatePower_16s32s_I(const int16_t* pSrc, int len, int32_t* pSrcDst, int srcShiftRight, int16_t alpha,
                                   YrkAccuracyHint hint);

/* Cauchy's function of robust estimation, 0.5 * ln(1 + (x / C)^2), in place of each element x; its derivative
   x / (C^2 + x^2); and that with the second derivative (C^2 - x^2) / (C^2 + x^2)^2 in pDD2. A C of 0 or less gives
   yrkStsBadCauchyParam; a NaN passes. Where (x / C)^2 overflows the function is infinite; where C^2 + x^2 does, the
   derivatives of a finite x are 0. For a C below 2^-63 all three are computed in double precision; for others the
   function is 0 where x is below 2.4e-4 C, and coarse just above. */
YrkStatus yrksCauchy_32f_I(float* pSrcDst, int len, float C);
YrkStatus yrksCauchyD_32f_I(float* pSrcDst, int len, float C);
YrkStatus yrksCauchyDD2_32f_I(float* pSrcDst, float* pDD2, int len, float C);

/* How many elements lie strictly between the bounds. */
YrkStatus yrksCountInRange_32s(const int32_t* pSrc, int len, int* pCounts, int32_t lowerBound, int32_t upperBound);

/* The entry of an ascending table that is nearest to each value, and its index. Of two that are as near the lower one
   is taken. A tblLen below 1 gives yrkStsBadLength. */
YrkStatus yrksFindNearestOne_16u(uint16_t inpVal, uint16_t* pOutVal, int* pOutIndex, const uint16_t* pTable,
                                 int tblLen);
YrkStatus yrksFindNearest_16u(const uint16_t* pVals, uint16_t* pOutVals, int* pOutIndexes, int len,
                              const uint16_t* pTable, int tblLen);

/* pDst[i] = pSrc[i] + ... + pSrc[i + width - 1], exact until it is stored; len + width - 1 elements are read. A width
   below 1 gives yrkStsBadWindowLength. A len below 1 succeeds and does nothing. */
YrkStatus yrksSumWindow_8u32f(const uint8_t* pSrc, float* pDst, int len, int width);
YrkStatus yrksSumWindow_16s32f(const int16_t* pSrc, float* pDst, int len, int width);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
