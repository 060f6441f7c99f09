/* The work of a soft-decision Viterbi decoder on one symbol of a four-dimensional trellis code. A symbol is two points
   of a square lattice at the odd multiples of 128. For each, call GetVarPoint on both points, then BuildSymblTable,
   CalcStates and UpdatePathMetrics. All tables are the caller's, and so is the traceback.

       numStates     subsets   entries of pBranch   branches of a state
       16            4         8                    4
       32            8         16                   8
       64 or other   8         32                   16

   Begin with a pPathMetric of 0 for the states that the code may start in and 65535 for the others, and with a pAccum
   of 65535. Every symbol takes numStates entries of pPathTable, from an offset of its own on. To trace back, begin with
   *pMinState of the last symbol. Entry offset + state holds the codes of a symbol's two points in its low 16 bits, and
   the state before it in the high ones. Codes count from *pRefPoint, so keep that of every point.

   Only pointers are tested; the contents of the tables are trusted. Distances, metrics and labels are unsigned. */
#ifndef YRKS_VITERBI_H
#define YRKS_VITERBI_H

#include "types.h"

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* Finds the nearest point of every subset to *pSrc. *pRefPoint becomes the lattice point at or below *pSrc on both
   axes. pDist[subset] gets the distance, dx^2 / 16 + dy^2 / 16 with each term truncated, in its low 16 bits, and the
   code of the point in its high ones. Codes name points by their steps of 256 from *pRefPoint:

       code   0   1   2   3   4   5   6   7   8   9  10  11
       re     0   1   1   0   0   1   2   1   2  -1   0  -1
       im     0   0   1   1   2   2   1  -1   0   0  -1   1

   pSubsetTable[column + 4 * row] holds the subset of a lattice point in its low 2 or 3 bits. Columns and rows count
   from -384 and repeat every 1024. The four points of any square belong to four subsets, and points that lie two steps
   apart on both axes to one. */
YrkStatus yrksGetVarPointDV_16sc(const Yrk16sc* pSrc, Yrk16sc* pRefPoint, int32_t* pDist, const uint8_t* pSubsetTable,
                                 int numStates);

/* Finds the nearest pair of points of every four-dimensional subset. pDist holds the table of the first point from
   entry 0 on, that of the second from entry 8 on. pBranch[i].re becomes the label, the code of the first point plus 256
   times that of the second, and pBranch[i].im the metric, the sum of their distances.

   Number u stands for the subsets (u / 4, (u + u / 4) mod 4) and then for the pair that lies half the number of subsets
   further in both. Entry i is the best of u = i ^ mask. With 32 states u is 16 more from entry 8 on, and u ^ 8 is tried
   before u. The first of equal pairs wins. Bits of mask beyond the entries are ignored. */
YrkStatus yrksBuildSymblTableDV4D_16sc(const int32_t* pDist, Yrk16sc* pBranch, int numStates, int mask);

/* Adds, compares and selects, for the states s in ascending order. Branch k leads to n = pNextState[branches * s + k]
   and carries pBranch[2 * k + s % 2]. Where pPathMetric[s] plus its metric is less than pAccum[n], it becomes
   pAccum[n], and pPathTable[offset + n] its label plus 65536 * s. Sums don't wrap: one of 65535 or more never wins.
   With 16 states the branches of a state lead to different ones. A numStates below 1 does nothing.

   With 32 states the first four replace all of pAccum without comparing, by 65535 at most, and ignore their rows of
   pNextState for these:

       0:  0  4  9 13  2  6 11 15      1: 16 20 25 29 18 22 27 31
       2:  1  5  8 12  3  7 10 14      3: 17 21 24 28 19 23 26 30 */
YrkStatus yrksCalcStatesDV_16sc(const uint16_t* pPathMetric, const uint8_t* pNextState, uint16_t* pAccum,
                                const Yrk16sc* pBranch, uint32_t* pPathTable, int numStates, int offset);

/* *pMinMetric becomes the least entry of pAccum, and *pMinState the lowest state that has it. pPathMetric[s] becomes
   pAccum[s] less that, and pAccum[s] 65535. Any numStates but 16 and 32 works on 64 entries. */
YrkStatus yrksUpdatePathMetricsDV_16u(uint16_t* pAccum, uint16_t* pMinMetric, uint8_t* pMinState, uint16_t* pPathMetric,
                                      int numStates);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
