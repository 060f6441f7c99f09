// Small dense matrices, row after row.
#pragma once

#include "yrks/types.h"

namespace yrk::iir {

// The inverse of an n by n matrix whose element (i, j) lies i * stride1 + j * stride2 bytes from its start; scratch has
// room for n * n values. A pivot or a determinant of at most 2^-52 counts as singular. A failure writes nothing to dst.
YrkStatus ownsMatrixInverse_64f(const double* src, int srcStride1, int srcStride2, double* scratch, double* dst,
                                int dstStride1, int dstStride2, int n);

// All eigenvalues of a, which is destroyed. A conjugate pair has its positive imaginary part second. The status is
// yrkStsSingularMatrix if the iteration doesn't settle.
YrkStatus ownsMatrixEigenvalues_64f(double* a, int n, double* re, double* im);

// The rows of a matrix without gaps.
struct Rows {
    double* first;
    int n;

    double* operator[](int i) const { return first + i * n; }
};

} // namespace yrk::iir
