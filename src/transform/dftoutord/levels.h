// The transform between natural and digit-reversed order, in place: a level of butterflies for each factor, or for two.
//
// The legs of a level lie `span` points apart, in blocks of radix * span points. All butterflies of a block have the
// same twiddle factors. The forward transform runs from the level of one block down to that of span 1.
#pragma once

#include "transform/dft/factors.h"
#include "transform/dft/registers.h"

namespace yrk::dft {

template <class T>
struct Level {
    int radix, span;
    const Complex<T>* twiddles; // a register for each leg from 1 on, block by block; the top level has none
    Matrix<T> matrix;           // of a radix without a butterfly of its own
};

// The lowest levels have too short a span for a register. They run on a transposed copy, where each lane holds a strand
// of its own: the points of one block of the highest of them.
template <class T>
struct Levels {
    int len, count; // none where the order is natural
    int lowest, strand;
    Level<T> list[mostFactors]; // from span 1 up
};

constexpr int longestStrand = 3 * largestFactor;

// False where there is no memory.
template <class T>
bool ownsDFTOutOrdInit(Levels<T>& levels, int n, const Factors& factors, Roots<T> roots, Tables& tables);

// Unscaled; dst may be src.
template <class T>
void ownsDFTOutOrdFwd(const Levels<T>& levels, const T* src, T* dst);
template <class T>
void ownsDFTOutOrdInv(const Levels<T>& levels, const T* src, T* dst);

// The butterflies of some blocks of a level, from the first on, which is where the vectors begin (stages.h).
template <bool inverse, class T>
void runBlocks(const Level<T>& level, Index span, Index first, Index count, const T* src, T* dst);

// Two neighbouring factors make one level where their product has a butterfly. Which the lower one is follows from the
// order of the factors: 2, then 4, then the odd ones.
constexpr int lowerFactor(int radix)
{
    return radix > 20 ? radix : radix % 4 == 0 && radix != 8 ? 4 : radix % 2 == 0 ? 2 : radix % 3 == 0 ? 3 : radix;
}
// The leg that result k of a level's butterfly goes to: its two digits change places.
constexpr int placeOfResult(int k, int radix)
{
    const int lower = lowerFactor(radix), upper = radix / lower;
    return k / upper + lower * (k % upper);
}

} // namespace yrk::dft
