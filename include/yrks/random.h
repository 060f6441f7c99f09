/* Pseudo-random samples for test signals and noise; not for cryptography. Equal seeds give equal sequences, and no
   parameter is tested.

   A record carries one sequence through any number of calls. InitAlloc allocates it and Free releases it. Init lays it
   out in *pSize bytes of the caller's, at any address; such a record must never be passed to Free. What is no record of
   the function's kind gives yrkStsWrongState, after pointers and len.

   The _Direct forms seed the generator from *pSeed on every call, and leave a new seed there: two calls give other
   samples than one of both lengths. A chain of such calls repeats itself within some 250,000 of them, from some seeds
   after a dozen, and chains from different seeds run into each other. A stream needs a record, or one long call. */
#ifndef YRKS_RANDOM_H
#define YRKS_RANDOM_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* Evenly distributed between low and high, in either order. Integers are truncated toward zero: the limit further from
   zero hardly occurs, 0 is twice as likely as its neighbours in a range across it, and one sample in 2^32 can lie one
   below low. */
typedef struct YrksRandUniformState_8u YrksRandUniformState_8u;
typedef struct YrksRandUniformState_16s YrksRandUniformState_16s;
typedef struct YrksRandUniformState_32f YrksRandUniformState_32f;
YrkStatus yrksRandUniformGetSize_16s(int* pSize);
YrkStatus yrksRandUniformInit_16s(YrksRandUniformState_16s* pState, int16_t low, int16_t high, uint32_t seed);
YrkStatus yrksRandUniformInitAlloc_8u(YrksRandUniformState_8u** ppState, uint8_t low, uint8_t high, uint32_t seed);
YrkStatus yrksRandUniformInitAlloc_16s(YrksRandUniformState_16s** ppState, int16_t low, int16_t high, uint32_t seed);
YrkStatus yrksRandUniformInitAlloc_32f(YrksRandUniformState_32f** ppState, float low, float high, uint32_t seed);
YrkStatus yrksRandUniform_8u(uint8_t* pDst, int len, YrksRandUniformState_8u* pState);
YrkStatus yrksRandUniform_16s(int16_t* pDst, int len, YrksRandUniformState_16s* pState);
YrkStatus yrksRandUniform_32f(float* pDst, int len, YrksRandUniformState_32f* pState);
YrkStatus yrksRandUniformFree_8u(YrksRandUniformState_8u* pState);
YrkStatus yrksRandUniformFree_16s(YrksRandUniformState_16s* pState);
YrkStatus yrksRandUniformFree_32f(YrksRandUniformState_32f* pState);

/* The same from a seed. 16s is rounded to nearest, but the last sample of an odd len is truncated. */
YrkStatus yrksRandUniform_Direct_16s(int16_t* pDst, int len, int16_t low, int16_t high, uint32_t* pSeed);
YrkStatus yrksRandUniform_Direct_32f(float* pDst, int len, float low, float high, uint32_t* pSeed);
YrkStatus yrksRandUniform_Direct_64f(double* pDst, int len, double low, double high, uint32_t* pSeed);

/* Normally distributed. Integers are truncated toward zero and saturated. Samples come in pairs, and a record keeps the
   second one for the next call. */
typedef struct YrksRandGaussState_8u YrksRandGaussState_8u;
typedef struct YrksRandGaussState_16s YrksRandGaussState_16s;
typedef struct YrksRandGaussState_32f YrksRandGaussState_32f;
YrkStatus yrksRandGaussGetSize_16s(int* pSize);
YrkStatus yrksRandGaussInit_16s(YrksRandGaussState_16s* pState, int16_t mean, int16_t stdDev, uint32_t seed);
YrkStatus yrksRandGaussInitAlloc_8u(YrksRandGaussState_8u** ppState, uint8_t mean, uint8_t stdDev, uint32_t seed);
YrkStatus yrksRandGaussInitAlloc_16s(YrksRandGaussState_16s** ppState, int16_t mean, int16_t stdDev, uint32_t seed);
YrkStatus yrksRandGaussInitAlloc_32f(YrksRandGaussState_32f** ppState, float mean, float stdDev, uint32_t seed);
YrkStatus yrksRandGauss_8u(uint8_t* pDst, int len, YrksRandGaussState_8u* pState);
YrkStatus yrksRandGauss_16s(int16_t* pDst, int len, YrksRandGaussState_16s* pState);
YrkStatus yrksRandGauss_32f(float* pDst, int len, YrksRandGaussState_32f* pState);
YrkStatus yrksRandGaussFree_8u(YrksRandGaussState_8u* pState);
YrkStatus yrksRandGaussFree_16s(YrksRandGaussState_16s* pState);
YrkStatus yrksRandGaussFree_32f(YrksRandGaussState_32f* pState);

/* The same from a seed. */
YrkStatus yrksRandGauss_Direct_16s(int16_t* pDst, int len, int16_t mean, int16_t stdDev, uint32_t* pSeed);
YrkStatus yrksRandGauss_Direct_32f(float* pDst, int len, float mean, float stdDev, uint32_t* pSeed);
YrkStatus yrksRandGauss_Direct_64f(double* pDst, int len, double mean, double stdDev, uint32_t* pSeed);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
