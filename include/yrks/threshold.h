/* Thresholds: elements beyond a level are brought to it or replaced. LT acts on those less than the level, GT on those
   greater.

   Complex elements are compared by their magnitude. Wherever magnitudes are compared, a level below 0 gives
   yrkStsNegativeLevel. Nothing here allocates. */
#ifndef YRKS_THRESHOLD_H
#define YRKS_THRESHOLD_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

typedef int YrkCmpOp;
enum { yrkCmpLess = 0, yrkCmpGreater = 4 };

/* LT: pDst[i] = max(pSrc[i], level). GT: pDst[i] = min(pSrc[i], level). A NaN becomes the level, and an equal element
   takes the level's bits, the sign of a zero too. */
YrkStatus yrksThreshold_LT_16s(const int16_t* pSrc, int16_t* pDst, int len, int16_t level);
YrkStatus yrksThreshold_LT_16s_I(int16_t* pSrcDst, int len, int16_t level);
YrkStatus yrksThreshold_LT_32f(const float* pSrc, float* pDst, int len, float level);
YrkStatus yrksThreshold_LT_32f_I(float* pSrcDst, int len, float level);
YrkStatus yrksThreshold_LT_64f(const double* pSrc, double* pDst, int len, double level);
YrkStatus yrksThreshold_LT_64f_I(double* pSrcDst, int len, double level);
YrkStatus yrksThreshold_GT_16s(const int16_t* pSrc, int16_t* pDst, int len, int16_t level);
YrkStatus yrksThreshold_GT_16s_I(int16_t* pSrcDst, int len, int16_t level);
YrkStatus yrksThreshold_GT_32f(const float* pSrc, float* pDst, int len, float level);
YrkStatus yrksThreshold_GT_32f_I(float* pSrcDst, int len, float level);
YrkStatus yrksThreshold_GT_64f(const double* pSrc, double* pDst, int len, double level);
YrkStatus yrksThreshold_GT_64f_I(double* pSrcDst, int len, double level);
YrkStatus yrksThreshold_LT_32s(const int32_t* pSrc, int32_t* pDst, int len, int32_t level);
YrkStatus yrksThreshold_LT_32s_I(int32_t* pSrcDst, int len, int32_t level);
YrkStatus yrksThreshold_GT_32s(const int32_t* pSrc, int32_t* pDst, int len, int32_t level);
YrkStatus yrksThreshold_GT_32s_I(int32_t* pSrcDst, int len, int32_t level);

/* An element beyond the level is scaled to that magnitude and keeps its phase; 0 becomes (level, 0). This holds for all
   finite elements and levels, however large or small. Integer parts are rounded so that they no longer lie beyond: for
   LT away from zero, for GT toward it. An element with a NaN gets it in both parts from LT, and is kept by GT. */
YrkStatus yrksThreshold_LT_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, int16_t level);
YrkStatus yrksThreshold_LT_16sc_I(Yrk16sc* pSrcDst, int len, int16_t level);
YrkStatus yrksThreshold_LT_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len, float level);
YrkStatus yrksThreshold_LT_32fc_I(Yrk32fc* pSrcDst, int len, float level);
YrkStatus yrksThreshold_LT_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len, double level);
YrkStatus yrksThreshold_LT_64fc_I(Yrk64fc* pSrcDst, int len, double level);
YrkStatus yrksThreshold_GT_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, int16_t level);
YrkStatus yrksThreshold_GT_16sc_I(Yrk16sc* pSrcDst, int len, int16_t level);
YrkStatus yrksThreshold_GT_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len, float level);
YrkStatus yrksThreshold_GT_32fc_I(Yrk32fc* pSrcDst, int len, float level);
YrkStatus yrksThreshold_GT_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len, double level);
YrkStatus yrksThreshold_GT_64fc_I(Yrk64fc* pSrcDst, int len, double level);

/* LT or GT as the relation says. Another relation gives yrkStsOutOfRange, before the level is tested. */
YrkStatus yrksThreshold_16s(const int16_t* pSrc, int16_t* pDst, int len, int16_t level, YrkCmpOp relation);
YrkStatus yrksThreshold_16s_I(int16_t* pSrcDst, int len, int16_t level, YrkCmpOp relation);
YrkStatus yrksThreshold_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, int16_t level, YrkCmpOp relation);
YrkStatus yrksThreshold_16sc_I(Yrk16sc* pSrcDst, int len, int16_t level, YrkCmpOp relation);
YrkStatus yrksThreshold_32f(const float* pSrc, float* pDst, int len, float level, YrkCmpOp relation);
YrkStatus yrksThreshold_32f_I(float* pSrcDst, int len, float level, YrkCmpOp relation);
YrkStatus yrksThreshold_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len, float level, YrkCmpOp relation);
YrkStatus yrksThreshold_32fc_I(Yrk32fc* pSrcDst, int len, float level, YrkCmpOp relation);
YrkStatus yrksThreshold_64f(const double* pSrc, double* pDst, int len, double level, YrkCmpOp relation);
YrkStatus yrksThreshold_64f_I(double* pSrcDst, int len, double level, YrkCmpOp relation);
YrkStatus yrksThreshold_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len, double level, YrkCmpOp relation);
YrkStatus yrksThreshold_64fc_I(Yrk64fc* pSrcDst, int len, double level, YrkCmpOp relation);

/* An element beyond the level becomes the value. A NaN is replaced by LTVal and kept by GTVal. */
YrkStatus yrksThreshold_LTVal_16s(const int16_t* pSrc, int16_t* pDst, int len, int16_t level, int16_t value);
YrkStatus yrksThreshold_LTVal_16s_I(int16_t* pSrcDst, int len, int16_t level, int16_t value);
YrkStatus yrksThreshold_LTVal_32f(const float* pSrc, float* pDst, int len, float level, float value);
YrkStatus yrksThreshold_LTVal_32f_I(float* pSrcDst, int len, float level, float value);
YrkStatus yrksThreshold_LTVal_64f(const double* pSrc, double* pDst, int len, double level, double value);
YrkStatus yrksThreshold_LTVal_64f_I(double* pSrcDst, int len, double level, double value);
YrkStatus yrksThreshold_GTVal_16s(const int16_t* pSrc, int16_t* pDst, int len, int16_t level, int16_t value);
YrkStatus yrksThreshold_GTVal_16s_I(int16_t* pSrcDst, int len, int16_t level, int16_t value);
YrkStatus yrksThreshold_GTVal_32f(const float* pSrc, float* pDst, int len, float level, float value);
YrkStatus yrksThreshold_GTVal_32f_I(float* pSrcDst, int len, float level, float value);
YrkStatus yrksThreshold_GTVal_64f(const double* pSrc, double* pDst, int len, double level, double value);
YrkStatus yrksThreshold_GTVal_64f_I(double* pSrcDst, int len, double level, double value);

/* The same by re^2 + im^2 against level^2, exact for integers and otherwise in the elements' precision without
   rescaling: squares may overflow or vanish. An element with a NaN is kept by LTVal and replaced by GTVal. */
YrkStatus yrksThreshold_LTVal_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, int16_t level, Yrk16sc value);
YrkStatus yrksThreshold_LTVal_16sc_I(Yrk16sc* pSrcDst, int len, int16_t level, Yrk16sc value);
YrkStatus yrksThreshold_LTVal_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len, float level, Yrk32fc value);
YrkStatus yrksThreshold_LTVal_32fc_I(Yrk32fc* pSrcDst, int len, float level, Yrk32fc value);
YrkStatus yrksThreshold_LTVal_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len, double level, Yrk64fc value);
YrkStatus yrksThreshold_LTVal_64fc_I(Yrk64fc* pSrcDst, int len, double level, Yrk64fc value);
YrkStatus yrksThreshold_GTVal_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len, int16_t level, Yrk16sc value);
YrkStatus yrksThreshold_GTVal_16sc_I(Yrk16sc* pSrcDst, int len, int16_t level, Yrk16sc value);
YrkStatus yrksThreshold_GTVal_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len, float level, Yrk32fc value);
YrkStatus yrksThreshold_GTVal_32fc_I(Yrk32fc* pSrcDst, int len, float level, Yrk32fc value);
YrkStatus yrksThreshold_GTVal_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len, double level, Yrk64fc value);
YrkStatus yrksThreshold_GTVal_64fc_I(Yrk64fc* pSrcDst, int len, double level, Yrk64fc value);

/* Elements less than levelLT, and NaN, become valueLT, those greater than levelGT valueGT. levelLT > levelGT gives
   yrkStsBadLevels. */
YrkStatus yrksThreshold_LTValGTVal_16s(const int16_t* pSrc, int16_t* pDst, int len, int16_t levelLT, int16_t valueLT,
                                       int16_t levelGT, int16_t valueGT);
YrkStatus yrksThreshold_LTValGTVal_16s_I(int16_t* pSrcDst, int len, int16_t levelLT, int16_t valueLT, int16_t levelGT,
                                         int16_t valueGT);
YrkStatus yrksThreshold_LTValGTVal_32s(const int32_t* pSrc, int32_t* pDst, int len, int32_t levelLT, int32_t valueLT,
                                       int32_t levelGT, int32_t valueGT);
YrkStatus yrksThreshold_LTValGTVal_32s_I(int32_t* pSrcDst, int len, int32_t levelLT, int32_t valueLT, int32_t levelGT,
                                         int32_t valueGT);
YrkStatus yrksThreshold_LTValGTVal_32f(const float* pSrc, float* pDst, int len, float levelLT, float valueLT,
                                       float levelGT, float valueGT);
YrkStatus yrksThreshold_LTValGTVal_32f_I(float* pSrcDst, int len, float levelLT, float valueLT, float levelGT,
                                         float valueGT);
YrkStatus yrksThreshold_LTValGTVal_64f(const double* pSrc, double* pDst, int len, double levelLT, double valueLT,
                                       double levelGT, double valueGT);
YrkStatus yrksThreshold_LTValGTVal_64f_I(double* pSrcDst, int len, double levelLT, double valueLT, double levelGT,
                                         double valueGT);

/* An element whose absolute value lies beyond the level becomes the level with the element's sign. A NaN becomes the
   level, in LTAbs with its own sign bit. GTAbs at level 0 writes +0. */
YrkStatus yrksThreshold_LTAbs_16s(const int16_t* pSrc, int16_t* pDst, int len, int16_t level);
YrkStatus yrksThreshold_LTAbs_16s_I(int16_t* pSrcDst, int len, int16_t level);
YrkStatus yrksThreshold_LTAbs_32s(const int32_t* pSrc, int32_t* pDst, int len, int32_t level);
YrkStatus yrksThreshold_LTAbs_32s_I(int32_t* pSrcDst, int len, int32_t level);
YrkStatus yrksThreshold_LTAbs_32f(const float* pSrc, float* pDst, int len, float level);
YrkStatus yrksThreshold_LTAbs_32f_I(float* pSrcDst, int len, float level);
YrkStatus yrksThreshold_LTAbs_64f(const double* pSrc, double* pDst, int len, double level);
YrkStatus yrksThreshold_LTAbs_64f_I(double* pSrcDst, int len, double level);
YrkStatus yrksThreshold_GTAbs_16s(const int16_t* pSrc, int16_t* pDst, int len, int16_t level);
YrkStatus yrksThreshold_GTAbs_16s_I(int16_t* pSrcDst, int len, int16_t level);
YrkStatus yrksThreshold_GTAbs_32s(const int32_t* pSrc, int32_t* pDst, int len, int32_t level);
YrkStatus yrksThreshold_GTAbs_32s_I(int32_t* pSrcDst, int len, int32_t level);
YrkStatus yrksThreshold_GTAbs_32f(const float* pSrc, float* pDst, int len, float level);
YrkStatus yrksThreshold_GTAbs_32f_I(float* pSrcDst, int len, float level);
YrkStatus yrksThreshold_GTAbs_64f(const double* pSrc, double* pDst, int len, double level);
YrkStatus yrksThreshold_GTAbs_64f_I(double* pSrcDst, int len, double level);

/* The reciprocal of the element after its magnitude was raised to at least the level. Real results are correctly
   rounded, complex ones within a few units in the last place of their magnitude, for all finite elements.
   A zero gives 1 / level with its sign, which for 32fc is that of the real part; 64fc gives +1 / level. At level 0 a
   zero gives an infinity with that sign, and yrkWrnInverseOfZero. A real NaN counts as below a level other than 0.
   The real forms don't trap and leave the exception flags as they were, but for inexact results in 64f. Vectors of
   300,000 to 1,000,000 elements and more take two threads. */
YrkStatus yrksThreshold_LTInv_32f(const float* pSrc, float* pDst, int len, float level);
YrkStatus yrksThreshold_LTInv_32f_I(float* pSrcDst, int len, float level);
YrkStatus yrksThreshold_LTInv_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len, float level);
YrkStatus yrksThreshold_LTInv_32fc_I(Yrk32fc* pSrcDst, int len, float level);
YrkStatus yrksThreshold_LTInv_64f(const double* pSrc, double* pDst, int len, double level);
YrkStatus yrksThreshold_LTInv_64f_I(double* pSrcDst, int len, double level);
YrkStatus yrksThreshold_LTInv_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len, double level);
YrkStatus yrksThreshold_LTInv_64fc_I(Yrk64fc* pSrcDst, int len, double level);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
