// The mixed-radix method: one self-sorting pass for each radix, back and forth between two vectors.
//
// Before a pass the points are rows of `columns`, and each column is a transform of radix * rows points that is still
// to be done. The pass takes its legs `rows` rows apart, and sets their twiddled results side by side: it leaves `rows`
// rows of radix * columns. The first pass finds one column, the last one leaves one row, and that is in natural order.
#pragma once

#include "transform/dft/factors.h"
#include "transform/dft/tables.h"
#include "transform/points.h"

namespace yrk::dft {

template <class T>
struct Pass {
    int radix, columns, rows;
    const Complex<T>* twiddles; // of the results from 1 on: row by row, in the first pass by registers of rows
    Matrix<T> matrix;           // of a radix without a butterfly of its own
};

template <class T>
struct Passes {
    int count;
    Pass<T> list[mostFactors];
};

// For a length above 16 that has factors. False where there is no memory.
template <class T>
bool ownsDFTInitFactors(Passes<T>& passes, int n, Roots<T> roots, Tables& tables);

// What that length takes.
template <class T>
Cost costOfPasses(int n);

// The transform times a factor. The work buffer holds as many points, and dst may be src.
template <template <class> class Points, class T>
void ownsDFTFactor(const Passes<T>& passes, bool inverse, T factor, Points<const T> src, Points<T> dst, T* work);

} // namespace yrk::dft
