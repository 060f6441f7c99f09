/* Sorting. Keys are moved bit for bit. No sort allocates memory, and none takes more than some len * log(len) steps,
   whatever the keys. */
#ifndef YRKS_SORT_H
#define YRKS_SORT_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* Sorts by comparing. +0 and -0 are equal keys. NaNs go behind all numbers, in both directions. Where +0 and -0
   both occur, floats take 2 to 5 times as long as elsewhere, and 64 or fewer up to 20 times. */
YrkStatus yrksSortAscend_8u_I(uint8_t* pSrcDst, int len);
YrkStatus yrksSortDescend_8u_I(uint8_t* pSrcDst, int len);
YrkStatus yrksSortAscend_16s_I(int16_t* pSrcDst, int len);
YrkStatus yrksSortDescend_16s_I(int16_t* pSrcDst, int len);
YrkStatus yrksSortAscend_16u_I(uint16_t* pSrcDst, int len);
YrkStatus yrksSortDescend_16u_I(uint16_t* pSrcDst, int len);
YrkStatus yrksSortAscend_32s_I(int32_t* pSrcDst, int len);
YrkStatus yrksSortDescend_32s_I(int32_t* pSrcDst, int len);
YrkStatus yrksSortAscend_32f_I(float* pSrcDst, int len);
YrkStatus yrksSortDescend_32f_I(float* pSrcDst, int len);
YrkStatus yrksSortAscend_64f_I(double* pSrcDst, int len);
YrkStatus yrksSortDescend_64f_I(double* pSrcDst, int len);

/* The same, and pDstIdx[k] is where the key now at k has come from. These sorts are not stable: equal keys come in an
   order that is the same for the same input, but not that of the input. They also cost time: up to 32 keys take up to 9
   times as long as distinct ones, more of them up to 5 times. */
YrkStatus yrksSortIndexAscend_8u_I(uint8_t* pSrcDst, int* pDstIdx, int len);
YrkStatus yrksSortIndexDescend_8u_I(uint8_t* pSrcDst, int* pDstIdx, int len);
YrkStatus yrksSortIndexAscend_16s_I(int16_t* pSrcDst, int* pDstIdx, int len);
YrkStatus yrksSortIndexDescend_16s_I(int16_t* pSrcDst, int* pDstIdx, int len);
YrkStatus yrksSortIndexAscend_16u_I(uint16_t* pSrcDst, int* pDstIdx, int len);
YrkStatus yrksSortIndexDescend_16u_I(uint16_t* pSrcDst, int* pDstIdx, int len);
YrkStatus yrksSortIndexAscend_32s_I(int32_t* pSrcDst, int* pDstIdx, int len);
YrkStatus yrksSortIndexDescend_32s_I(int32_t* pSrcDst, int* pDstIdx, int len);
YrkStatus yrksSortIndexAscend_32f_I(float* pSrcDst, int* pDstIdx, int len);
YrkStatus yrksSortIndexDescend_32f_I(float* pSrcDst, int* pDstIdx, int len);
YrkStatus yrksSortIndexAscend_64f_I(double* pSrcDst, int* pDstIdx, int len);
YrkStatus yrksSortIndexDescend_64f_I(double* pSrcDst, int* pDstIdx, int len);

/* Sorts by digits, in time proportional to len. pBuffer is work space for len keys; the 8u forms never use it, but
   refuse a null pointer all the same. Floating-point keys ascend from NaNs with a sign bit over -Inf, -0, +0 and +Inf
   to NaNs without one, and descend in exactly the opposite order. 64 floats with a NaN among them take 30 times as long
   as without, and long vectors of regular keys, such as multiples of 3, up to 5 times as long as random ones. From 2^19
   keys of 32 or 64 bits on they work on two threads, where the core library allows as many. Random floats then take 0.4
   to 0.8 times as long as with yrksSortAscend; on one thread, or up to some 100,000 keys, little is gained. */
YrkStatus yrksSortRadixAscend_8u_I(uint8_t* pSrcDst, uint8_t* pBuffer, int len);
YrkStatus yrksSortRadixDescend_8u_I(uint8_t* pSrcDst, uint8_t* pBuffer, int len);
YrkStatus yrksSortRadixAscend_16s_I(int16_t* pSrcDst, int16_t* pBuffer, int len);
YrkStatus yrksSortRadixDescend_16s_I(int16_t* pSrcDst, int16_t* pBuffer, int len);
YrkStatus yrksSortRadixAscend_16u_I(uint16_t* pSrcDst, uint16_t* pBuffer, int len);
YrkStatus yrksSortRadixDescend_16u_I(uint16_t* pSrcDst, uint16_t* pBuffer, int len);
YrkStatus yrksSortRadixAscend_32s_I(int32_t* pSrcDst, int32_t* pBuffer, int len);
YrkStatus yrksSortRadixDescend_32s_I(int32_t* pSrcDst, int32_t* pBuffer, int len);
YrkStatus yrksSortRadixAscend_32u_I(uint32_t* pSrcDst, uint32_t* pBuffer, int len);
YrkStatus yrksSortRadixDescend_32u_I(uint32_t* pSrcDst, uint32_t* pBuffer, int len);
YrkStatus yrksSortRadixAscend_32f_I(float* pSrcDst, float* pBuffer, int len);
YrkStatus yrksSortRadixDescend_32f_I(float* pSrcDst, float* pBuffer, int len);
YrkStatus yrksSortRadixAscend_64f_I(double* pSrcDst, double* pBuffer, int len);
YrkStatus yrksSortRadixDescend_64f_I(double* pSrcDst, double* pBuffer, int len);

/* Lists in pDstIdx the indices of the keys in that order, equal keys by rising index; the keys stay where they are. Key
   k lies k * srcStrideBytes bytes behind pSrc; a stride below the size of a key gives yrkStsBadLength. pTmpIdx is work
   space for len indices, which the 8u forms need and never use. Long vectors of regular keys, such as 0, 1, 2 and so
   on to 2^20, take up to 8 times as long as random ones. */
YrkStatus yrksSortRadixIndexAscend_8u(const uint8_t* pSrc, int srcStrideBytes, int* pDstIdx, int* pTmpIdx, int len);
YrkStatus yrksSortRadixIndexDescend_8u(const uint8_t* pSrc, int srcStrideBytes, int* pDstIdx, int* pTmpIdx, int len);
YrkStatus yrksSortRadixIndexAscend_16s(const int16_t* pSrc, int srcStrideBytes, int* pDstIdx, int* pTmpIdx, int len);
YrkStatus yrksSortRadixIndexDescend_16s(const int16_t* pSrc, int srcStrideBytes, int* pDstIdx, int* pTmpIdx, int len);
YrkStatus yrksSortRadixIndexAscend_16u(const uint16_t* pSrc, int srcStrideBytes, int* pDstIdx, int* pTmpIdx, int len);
YrkStatus yrksSortRadixIndexDescend_16u(const uint16_t* pSrc, int srcStrideBytes, int* pDstIdx, int* pTmpIdx, int len);
YrkStatus yrksSortRadixIndexAscend_32s(const int32_t* pSrc, int srcStrideBytes, int* pDstIdx, int* pTmpIdx, int len);
YrkStatus yrksSortRadixIndexDescend_32s(const int32_t* pSrc, int srcStrideBytes, int* pDstIdx, int* pTmpIdx, int len);
YrkStatus yrksSortRadixIndexAscend_32u(const uint32_t* pSrc, int srcStrideBytes, int* pDstIdx, int* pTmpIdx, int len);
YrkStatus yrksSortRadixIndexDescend_32u(const uint32_t* pSrc, int srcStrideBytes, int* pDstIdx, int* pTmpIdx, int len);
YrkStatus yrksSortRadixIndexAscend_32f(const float* pSrc, int srcStrideBytes, int* pDstIdx, int* pTmpIdx, int len);
YrkStatus yrksSortRadixIndexDescend_32f(const float* pSrc, int srcStrideBytes, int* pDstIdx, int* pTmpIdx, int len);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
