/* Version, memory, data movement and conversion. */
#ifndef YRKS_FRAME_H
#define YRKS_FRAME_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* The library's version: the same constant record on every call. */
const YrkVersionRecord* yrksGetLibVersion(void);

/* A block for len elements, aligned for vector work; null when len is below 1 or there is no memory. yrksFree releases
   it. */
uint8_t* yrksMalloc_8u(int len);
int8_t* yrksMalloc_8s(int len);
Yrk8sc* yrksMalloc_8sc(int len);
int16_t* yrksMalloc_16s(int len);
uint16_t* yrksMalloc_16u(int len);
Yrk16sc* yrksMalloc_16sc(int len);
float* yrksMalloc_32f(int len);
int32_t* yrksMalloc_32s(int len);
uint32_t* yrksMalloc_32u(int len);
Yrk32fc* yrksMalloc_32fc(int len);
Yrk32sc* yrksMalloc_32sc(int len);
double* yrksMalloc_64f(int len);
int64_t* yrksMalloc_64s(int len);
Yrk64fc* yrksMalloc_64fc(int len);
Yrk64sc* yrksMalloc_64sc(int len);
void yrksFree(void* ptr);

/* pDst[i] = 0. */
YrkStatus yrksZero_8u(uint8_t* pDst, int len);
YrkStatus yrksZero_16s(int16_t* pDst, int len);
YrkStatus yrksZero_16sc(Yrk16sc* pDst, int len);
YrkStatus yrksZero_32f(float* pDst, int len);
YrkStatus yrksZero_32s(int32_t* pDst, int len);
YrkStatus yrksZero_32fc(Yrk32fc* pDst, int len);
YrkStatus yrksZero_32sc(Yrk32sc* pDst, int len);
YrkStatus yrksZero_64f(double* pDst, int len);
YrkStatus yrksZero_64s(int64_t* pDst, int len);
YrkStatus yrksZero_64fc(Yrk64fc* pDst, int len);
YrkStatus yrksZero_64sc(Yrk64sc* pDst, int len);

/* pDst[i] = val. */
YrkStatus yrksSet_8u(uint8_t val, uint8_t* pDst, int len);
YrkStatus yrksSet_16s(int16_t val, int16_t* pDst, int len);
YrkStatus yrksSet_16sc(Yrk16sc val, Yrk16sc* pDst, int len);
YrkStatus yrksSet_32f(float val, float* pDst, int len);
YrkStatus yrksSet_32s(int32_t val, int32_t* pDst, int len);
YrkStatus yrksSet_32fc(Yrk32fc val, Yrk32fc* pDst, int len);
YrkStatus yrksSet_32sc(Yrk32sc val, Yrk32sc* pDst, int len);
YrkStatus yrksSet_64f(double val, double* pDst, int len);
YrkStatus yrksSet_64s(int64_t val, int64_t* pDst, int len);
YrkStatus yrksSet_64fc(Yrk64fc val, Yrk64fc* pDst, int len);
YrkStatus yrksSet_64sc(Yrk64sc val, Yrk64sc* pDst, int len);

/* Copies len bits between vectors that don't overlap. Offsets count from the most significant bit of the first byte,
   modulo 8. Bits around the field are kept. */
YrkStatus yrksCopy_1u(const uint8_t* pSrc, int srcBitOffset, uint8_t* pDst, int dstBitOffset, int len);

/* pDst[i] = pSrc[i], between vectors that don't overlap. */
YrkStatus yrksCopy_8u(const uint8_t* pSrc, uint8_t* pDst, int len);
YrkStatus yrksCopy_16s(const int16_t* pSrc, int16_t* pDst, int len);
YrkStatus yrksCopy_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len);
YrkStatus yrksCopy_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksCopy_32s(const int32_t* pSrc, int32_t* pDst, int len);
YrkStatus yrksCopy_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksCopy_32sc(const Yrk32sc* pSrc, Yrk32sc* pDst, int len);
YrkStatus yrksCopy_64f(const double* pSrc, double* pDst, int len);
YrkStatus yrksCopy_64s(const int64_t* pSrc, int64_t* pDst, int len);
YrkStatus yrksCopy_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len);
YrkStatus yrksCopy_64sc(const Yrk64sc* pSrc, Yrk64sc* pDst, int len);

/* pDst[i] = pSrc[i], between vectors that may overlap. */
YrkStatus yrksMove_8u(const uint8_t* pSrc, uint8_t* pDst, int len);
YrkStatus yrksMove_16s(const int16_t* pSrc, int16_t* pDst, int len);
YrkStatus yrksMove_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len);
YrkStatus yrksMove_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksMove_32s(const int32_t* pSrc, int32_t* pDst, int len);
YrkStatus yrksMove_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksMove_32sc(const Yrk32sc* pSrc, Yrk32sc* pDst, int len);
YrkStatus yrksMove_64f(const double* pSrc, double* pDst, int len);
YrkStatus yrksMove_64s(const int64_t* pSrc, int64_t* pDst, int len);
YrkStatus yrksMove_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len);
YrkStatus yrksMove_64sc(const Yrk64sc* pSrc, Yrk64sc* pDst, int len);

/* Packs len codes into a continuous bit stream: of pSrc[i] its pLengths[i] lowest bits, the highest of them first.
   pWrittenBits receives the number of code bits, at most INT32_MAX. A length outside 0 to 32 is clamped and gives
   yrkWrnCodeLengthClamped. dstBitOffset and the bits around the stream are as in yrksCopy_1u. */
YrkStatus yrksPackBits_32u8u(const uint32_t* pSrc, const int* pLengths, int len, uint8_t* pDst, int dstBitOffset,
                             int* pWrittenBits);

/* The vector from its last element to its first. Only the forms in place write over their source. */
YrkStatus yrksFlip_8u(const uint8_t* pSrc, uint8_t* pDst, int len);
YrkStatus yrksFlip_8u_I(uint8_t* pSrcDst, int len);
YrkStatus yrksFlip_16u(const uint16_t* pSrc, uint16_t* pDst, int len);
YrkStatus yrksFlip_16u_I(uint16_t* pSrcDst, int len);
YrkStatus yrksFlip_32f(const float* pSrc, float* pDst, int len);
YrkStatus yrksFlip_32f_I(float* pSrcDst, int len);
YrkStatus yrksFlip_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksFlip_32fc_I(Yrk32fc* pSrcDst, int len);
YrkStatus yrksFlip_64f(const double* pSrc, double* pDst, int len);
YrkStatus yrksFlip_64f_I(double* pSrcDst, int len);
YrkStatus yrksFlip_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len);
YrkStatus yrksFlip_64fc_I(Yrk64fc* pSrcDst, int len);

/* The bytes of every element in reverse order. */
YrkStatus yrksSwapBytes_16u(const uint16_t* pSrc, uint16_t* pDst, int len);
YrkStatus yrksSwapBytes_16u_I(uint16_t* pSrcDst, int len);
YrkStatus yrksSwapBytes_24u(const uint8_t* pSrc, uint8_t* pDst, int len);
YrkStatus yrksSwapBytes_24u_I(uint8_t* pSrcDst, int len);
YrkStatus yrksSwapBytes_32u(const uint32_t* pSrc, uint32_t* pDst, int len);
YrkStatus yrksSwapBytes_32u_I(uint32_t* pSrcDst, int len);
YrkStatus yrksSwapBytes_64u(const uint64_t* pSrc, uint64_t* pDst, int len);
YrkStatus yrksSwapBytes_64u_I(uint64_t* pSrcDst, int len);

/* The complex conjugate; ConjFlip gives it from the last element to the first, into a vector that doesn't overlap the
   source. Integer parts saturate. */
YrkStatus yrksConj_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len);
YrkStatus yrksConj_16sc_I(Yrk16sc* pSrcDst, int len);
YrkStatus yrksConj_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksConj_32fc_I(Yrk32fc* pSrcDst, int len);
YrkStatus yrksConj_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len);
YrkStatus yrksConj_64fc_I(Yrk64fc* pSrcDst, int len);
YrkStatus yrksConjFlip_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len);
YrkStatus yrksConjFlip_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksConjFlip_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len);

/* The real parts, the imaginary parts, or both as two vectors. */
YrkStatus yrksReal_16sc(const Yrk16sc* pSrc, int16_t* pDst, int len);
YrkStatus yrksReal_32fc(const Yrk32fc* pSrc, float* pDst, int len);
YrkStatus yrksReal_64fc(const Yrk64fc* pSrc, double* pDst, int len);
YrkStatus yrksImag_16sc(const Yrk16sc* pSrc, int16_t* pDst, int len);
YrkStatus yrksImag_32fc(const Yrk32fc* pSrc, float* pDst, int len);
YrkStatus yrksImag_64fc(const Yrk64fc* pSrc, double* pDst, int len);
YrkStatus yrksCplxToReal_16sc(const Yrk16sc* pSrc, int16_t* pDstRe, int16_t* pDstIm, int len);
YrkStatus yrksCplxToReal_32fc(const Yrk32fc* pSrc, float* pDstRe, float* pDstIm, int len);
YrkStatus yrksCplxToReal_64fc(const Yrk64fc* pSrc, double* pDstRe, double* pDstIm, int len);

/* A complex vector from its parts. One of the two may be null and counts as zeros. */
YrkStatus yrksRealToCplx_16s(const int16_t* pSrcRe, const int16_t* pSrcIm, Yrk16sc* pDst, int len);
YrkStatus yrksRealToCplx_32f(const float* pSrcRe, const float* pSrcIm, Yrk32fc* pDst, int len);
YrkStatus yrksRealToCplx_64f(const double* pSrcRe, const double* pSrcIm, Yrk64fc* pDst, int len);

/* All len bins of the spectrum of a real signal of len samples, from its packed half: CCS holds the bins 0 to len/2 as
   complex numbers, Pack R0, R1, I1, R2, I2, ... with R(len/2) last for even len, Perm the same with R(len/2) behind
   R0. In place, the packed half stands at the start of the vector. */
YrkStatus yrksConjCcs_16sc(const Yrk16sc* pSrc, Yrk16sc* pDst, int len);
YrkStatus yrksConjCcs_16sc_I(Yrk16sc* pSrcDst, int len);
YrkStatus yrksConjCcs_32fc(const Yrk32fc* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksConjCcs_32fc_I(Yrk32fc* pSrcDst, int len);
YrkStatus yrksConjCcs_64fc(const Yrk64fc* pSrc, Yrk64fc* pDst, int len);
YrkStatus yrksConjCcs_64fc_I(Yrk64fc* pSrcDst, int len);
YrkStatus yrksConjPack_16sc(const int16_t* pSrc, Yrk16sc* pDst, int len);
YrkStatus yrksConjPack_16sc_I(Yrk16sc* pSrcDst, int len);
YrkStatus yrksConjPack_32fc(const float* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksConjPack_32fc_I(Yrk32fc* pSrcDst, int len);
YrkStatus yrksConjPack_64fc(const double* pSrc, Yrk64fc* pDst, int len);
YrkStatus yrksConjPack_64fc_I(Yrk64fc* pSrcDst, int len);
YrkStatus yrksConjPerm_16sc(const int16_t* pSrc, Yrk16sc* pDst, int len);
YrkStatus yrksConjPerm_16sc_I(Yrk16sc* pSrcDst, int len);
YrkStatus yrksConjPerm_32fc(const float* pSrc, Yrk32fc* pDst, int len);
YrkStatus yrksConjPerm_32fc_I(Yrk32fc* pSrcDst, int len);
YrkStatus yrksConjPerm_64fc(const double* pSrc, Yrk64fc* pDst, int len);
YrkStatus yrksConjPerm_64fc_I(Yrk64fc* pSrcDst, int len);

/* G.711: A-law and mu-law bytes to linear samples (the float forms to [-1, 1)) and back, and from one law to the
   other. */
YrkStatus yrksALawToLin_8u16s(const uint8_t* pSrc, int16_t* pDst, int len);
YrkStatus yrksALawToLin_8u32f(const uint8_t* pSrc, float* pDst, int len);
YrkStatus yrksMuLawToLin_8u16s(const uint8_t* pSrc, int16_t* pDst, int len);
YrkStatus yrksMuLawToLin_8u32f(const uint8_t* pSrc, float* pDst, int len);
YrkStatus yrksALawToMuLaw_8u(const uint8_t* pSrc, uint8_t* pDst, int len);
YrkStatus yrksMuLawToALaw_8u(const uint8_t* pSrc, uint8_t* pDst, int len);
YrkStatus yrksLinToALaw_16s8u(const int16_t* pSrc, uint8_t* pDst, int len);
YrkStatus yrksLinToALaw_32f8u(const float* pSrc, uint8_t* pDst, int len);
YrkStatus yrksLinToMuLaw_16s8u(const int16_t* pSrc, uint8_t* pDst, int len);
YrkStatus yrksLinToMuLaw_32f8u(const float* pSrc, uint8_t* pDst, int len);

/* Floating point to integers: pSrc[i] * 2^-scaleFactor, rounded by rndMode and saturated. A rndMode other than 0 and 1
   rounds halves away from zero. NaN gives 0 in modes 0 and 1 from 32f and to 32s. Otherwise it gives the largest
   number; but 0 in 16u, the smallest in 64s, and that of its sign from 32f to 32s. */
YrkStatus yrksConvert_32f8s_Sfs(const float* pSrc, int8_t* pDst, int len, YrkRoundMode rndMode, int scaleFactor);
YrkStatus yrksConvert_32f8u_Sfs(const float* pSrc, uint8_t* pDst, int len, YrkRoundMode rndMode, int scaleFactor);
YrkStatus yrksConvert_32f16s_Sfs(const float* pSrc, int16_t* pDst, int len, YrkRoundMode rndMode, int scaleFactor);
YrkStatus yrksConvert_32f16u_Sfs(const float* pSrc, uint16_t* pDst, int len, YrkRoundMode rndMode, int scaleFactor);
YrkStatus yrksConvert_32f32s_Sfs(const float* pSrc, int32_t* pDst, int len, YrkRoundMode rndMode, int scaleFactor);
YrkStatus yrksConvert_64f16s_Sfs(const double* pSrc, int16_t* pDst, int len, YrkRoundMode rndMode, int scaleFactor);
YrkStatus yrksConvert_64f32s_Sfs(const double* pSrc, int32_t* pDst, int len, YrkRoundMode rndMode, int scaleFactor);
YrkStatus yrksConvert_64f64s_Sfs(const double* pSrc, int64_t* pDst, int len, YrkRoundMode rndMode, int scaleFactor);

/* Plain conversions. What the destination can't hold exactly is rounded in the processor's current mode; 32s16s and
   64f32f saturate. */
YrkStatus yrksConvert_8s16s(const int8_t* pSrc, int16_t* pDst, int len);
YrkStatus yrksConvert_16s32s(const int16_t* pSrc, int32_t* pDst, int len);
YrkStatus yrksConvert_32s16s(const int32_t* pSrc, int16_t* pDst, int len);
YrkStatus yrksConvert_8u32f(const uint8_t* pSrc, float* pDst, int len);
YrkStatus yrksConvert_8s32f(const int8_t* pSrc, float* pDst, int len);
YrkStatus yrksConvert_16s32f(const int16_t* pSrc, float* pDst, int len);
YrkStatus yrksConvert_16u32f(const uint16_t* pSrc, float* pDst, int len);
YrkStatus yrksConvert_32s32f(const int32_t* pSrc, float* pDst, int len);
YrkStatus yrksConvert_32s64f(const int32_t* pSrc, double* pDst, int len);
YrkStatus yrksConvert_64s64f(const int64_t* pSrc, double* pDst, int len);
YrkStatus yrksConvert_32f64f(const float* pSrc, double* pDst, int len);
YrkStatus yrksConvert_64f32f(const double* pSrc, float* pDst, int len);

/* Integers times 2^-scaleFactor. Into narrower integers the result is rounded (by rndMode, or halves to even) and
   saturated; a scaleFactor above 31 acts as 31, from 64s one above 63 as 63. Into floating point only a 32s to 32f is
   rounded; scale factors that would leave the normal numbers act as the last that doesn't. */
YrkStatus yrksConvert_16s32f_Sfs(const int16_t* pSrc, float* pDst, int len, int scaleFactor);
YrkStatus yrksConvert_16s64f_Sfs(const int16_t* pSrc, double* pDst, int len, int scaleFactor);
YrkStatus yrksConvert_32s32f_Sfs(const int32_t* pSrc, float* pDst, int len, int scaleFactor);
YrkStatus yrksConvert_32s64f_Sfs(const int32_t* pSrc, double* pDst, int len, int scaleFactor);
YrkStatus yrksConvert_16s8s_Sfs(const int16_t* pSrc, int8_t* pDst, int len, YrkRoundMode rndMode, int scaleFactor);
YrkStatus yrksConvert_32s16s_Sfs(const int32_t* pSrc, int16_t* pDst, int len, int scaleFactor);
YrkStatus yrksConvert_64s32s_Sfs(const int64_t* pSrc, int32_t* pDst, int len, YrkRoundMode rndMode, int scaleFactor);

/* Half precision. These offer yrkRoundNearestEven and yrkRoundTowardZero; yrkRoundHalfAway gives yrkStsBadRoundMode. */
YrkStatus yrksConvert_16f32f(const Yrk16f* pSrc, float* pDst, int len);
YrkStatus yrksConvert_32f16f(const float* pSrc, Yrk16f* pDst, int len, YrkRoundMode rndMode);
YrkStatus yrksConvert_16s16f(const int16_t* pSrc, Yrk16f* pDst, int len, YrkRoundMode rndMode);
YrkStatus yrksConvert_16f16s_Sfs(const Yrk16f* pSrc, int16_t* pDst, int len, YrkRoundMode rndMode, int scaleFactor);

/* 24-bit samples, packed in three bytes each, least significant first. Narrowing multiplies by 2^-scaleFactor, rounds
   halves to even and saturates; a scaleFactor above 31 acts as 31, from 32f one above 127 as 127. */
YrkStatus yrksConvert_24s32s(const uint8_t* pSrc, int32_t* pDst, int len);
YrkStatus yrksConvert_24s32f(const uint8_t* pSrc, float* pDst, int len);
YrkStatus yrksConvert_24u32u(const uint8_t* pSrc, uint32_t* pDst, int len);
YrkStatus yrksConvert_24u32f(const uint8_t* pSrc, float* pDst, int len);
YrkStatus yrksConvert_32s24s_Sfs(const int32_t* pSrc, uint8_t* pDst, int len, int scaleFactor);
YrkStatus yrksConvert_32u24u_Sfs(const uint32_t* pSrc, uint8_t* pDst, int len, int scaleFactor);
YrkStatus yrksConvert_32f24s_Sfs(const float* pSrc, uint8_t* pDst, int len, int scaleFactor);
YrkStatus yrksConvert_32f24u_Sfs(const float* pSrc, uint8_t* pDst, int len, int scaleFactor);

/* Interleaves nCh channels of len samples, each a vector of its own, into frames. Samples are rounded with halves to
   even, in any rounding of the caller's, and saturated; a NaN gives the largest integer. The Scaled forms write
   x * 32767.5 - 0.5, or x * 8388607.5 - 0.5 for 24 bits. This maps [-1, 1] to the full range of the integers, and 0 to
   0. An nCh below 1 gives yrkStsBadLength. */
YrkStatus yrksJoin_32f16s_D2L(const float* const* pSrcList, int nCh, int len, int16_t* pDst);
YrkStatus yrksJoinScaled_32f16s_D2L(const float* const* pSrcList, int nCh, int len, int16_t* pDst);
YrkStatus yrksJoinScaled_32f24s_D2L(const float* const* pSrcList, int nCh, int len, uint8_t* pDst);

/* Frames back into one vector for each channel: (n + 0.5) / 32767.5, or (n + 0.5) / 8388607.5 for 24 bits. This maps
   the full range of the integers to [-1, 1], and joining again gives the same integers. But 0 does not become 0:
   silence gains an offset of half a step, 1.5e-5 or 6e-8. The results follow the caller's rounding.

   To split or join stereo of 16 bits unchanged, take yrksCplxToReal_16sc and yrksRealToCplx_16s. */
YrkStatus yrksSplitScaled_16s32f_D2L(const int16_t* pSrc, float* const* pDstList, int nCh, int len);
YrkStatus yrksSplitScaled_24s32f_D2L(const uint8_t* pSrc, float* const* pDstList, int nCh, int len);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
