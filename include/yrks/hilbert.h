/* The analytic signal of N real samples: their spectrum with its positive frequencies doubled, the negative ones
   cleared, and 0 and N / 2 kept. Its real parts are the samples, its imaginary parts their Hilbert transform; a cosine
   of a whole number of periods gets the sine. The samples count as one period of a signal. */
#ifndef YRKS_HILBERT_H
#define YRKS_HILBERT_H

#include "types.h"

/* State records: made, passed on and freed by the operations below. */
typedef struct YrksHilbertState_32f32fc YrksHilbertState_32f32fc;
typedef struct YrksHilbertState_16s32fc YrksHilbertState_16s32fc;
typedef struct YrksHilbertState_16s16sc YrksHilbertState_16s16sc;

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* A record serves one length and one form. The limits and statuses of yrksDFTInitAlloc_C_32fc (dft.h) hold here too, as
   does what makes a length fast. The hint changes nothing. An InitAlloc that fails stores nothing. */
YrkStatus yrksHilbertInitAlloc_32f32fc(YrksHilbertState_32f32fc** ppState, int len, YrkAccuracyHint hint);
YrkStatus yrksHilbertInitAlloc_16s32fc(YrksHilbertState_16s32fc** ppState, int len, YrkAccuracyHint hint);
YrkStatus yrksHilbertInitAlloc_16s16sc(YrksHilbertState_16s16sc** ppState, int len, YrkAccuracyHint hint);
YrkStatus yrksHilbertFree_32f32fc(YrksHilbertState_32f32fc* pState);
YrkStatus yrksHilbertFree_16s32fc(YrksHilbertState_16s32fc* pState);
YrkStatus yrksHilbertFree_16s16sc(YrksHilbertState_16s16sc* pState);

/* N elements are read and N written. A 16s source may overlap the destination, a 32f one may not. All pointers are
   tested before the record's kind. Transforms only read their record: any number of threads may share it. Each call
   takes scratch memory, of 4 N bytes and the real Fourier transform's work buffer (for 16s at least 8 N together). Up
   to 20 KB of it, which is N = 2048 at a power of two, lie on the stack; more is allocated, with yrkStsNoMemory where
   it can't be.

   All forms compute in single precision. The 16sc one scales both parts, rounds them with halves to even and saturates
   them; only at the lengths 1 and 2 it cuts them toward zero instead. */
YrkStatus yrksHilbert_32f32fc(const float* pSrc, Yrk32fc* pDst, const YrksHilbertState_32f32fc* pState);
YrkStatus yrksHilbert_16s32fc(const int16_t* pSrc, Yrk32fc* pDst, const YrksHilbertState_16s32fc* pState);
YrkStatus yrksHilbert_16s16sc_Sfs(const int16_t* pSrc, Yrk16sc* pDst, const YrksHilbertState_16s16sc* pState,
                                  int scaleFactor);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
