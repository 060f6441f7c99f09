// The mixed-radix method for real signals of odd length.
#pragma once

#include "transform/dft/plan.h"

namespace yrk::dft {

// A first pass on the samples, of whose columns the upper half are the conjugates of the lower half.
template <class T>
struct RealPass {
    int radix, rows;
    const T* twiddles; // of the columns from 1 on, by registers of rows with their parts apart
    Matrix<T> matrix;
};

// The pass for a length with factors, and the plan of its columns.
template <class T>
YrkStatus ownsDFTInitRealFactors(RealPass<T>& pass, ComplexPlan<T>& columns, int n, Roots<T> roots, Tables& tables);

// Unscaled. The work buffer holds twice the samples, and dst may be src.
template <class T>
void ownsDFTFactorFwd_RToPerm(const RealPass<T>& pass, const ComplexPlan<T>& columns, const T* src, T* dst, T* work);
template <class T>
void ownsDFTFactorInv_PermToR(const RealPass<T>& pass, const ComplexPlan<T>& columns, const T* src, T* dst, T* work);

} // namespace yrk::dft
