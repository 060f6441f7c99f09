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

/* The sum of pSrc1[i] * pSrc2[i], in the precision of the result. Nothing is conjugated. */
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

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
