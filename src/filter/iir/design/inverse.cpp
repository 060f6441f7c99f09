// The inverse as the transposed cofactors over the determinant.
#include <cmath>
#include <cstddef>
#include <initializer_list>
#include <limits>
#include <utility>

#include "matrix.h"

namespace yrk::iir {
namespace {

// Inverts a matrix by way of determinants: first that of the whole matrix, so that a singular one
// is refused before dst is touched, then one for each element. Each elimination destroys its
// input, so the source is copied into scratch anew before it. NaN counts as negligible, since the
// comparison is negated.
bool isNegligible(double x) { return !(std::fabs(x) > std::numeric_limits<double>::epsilon()); }

// By elimination, which destroys the matrix; 0 once a pivot is negligible.
double determinant(Rows a, bool pivoting)
{
    // An empty matrix keeps this 1, which n == 1 relies on: the minor of [4] is empty, and the
    // inverse is 1 / 4.
    double product = 1;
    for (int k = 0; k < a.n; ++k) {
        int largest = k;
        for (int j = k + 1; pivoting && j < a.n; ++j)
            if (std::fabs(a[k][j]) > std::fabs(a[k][largest])) largest = j;
        const double pivot = a[k][largest];
        if (isNegligible(pivot)) return 0;
        // Exchanging two columns flips the sign. The rows above k are finished and can stay as
        // they are.
        if (largest != k) {
            for (int i = k; i < a.n; ++i) std::swap(a[i][k], a[i][largest]);
            product = -product;
        }
        product *= pivot;
        for (int j = k; j < a.n; ++j) a[k][j] /= pivot;
        for (int i = k + 1; i < a.n; ++i) {
            const double factor = a[i][k];
            for (int j = k; j < a.n; ++j) a[i][j] -= factor * a[k][j];
        }
    }
    return product;
}

} // namespace

YrkStatus ownsMatrixInverse_64f(const double* src, int srcStride1, int srcStride2, double* scratch, double* dst,
                                int dstStride1, int dstStride2, int n)
{
    if (!src || !dst || !scratch) return yrkStsNullPointer;
    if (n < 1) return yrkStsBadLength;
    for (int stride : {srcStride1, srcStride2, dstStride1, dstStride2})
        if (stride <= 0 || stride % sizeof(double) != 0) return yrkStsBadStride;

    // The source without a row and a column; n for none.
    const auto without = [=](int row, int column) {
        const Rows minor{scratch, row < n ? n - 1 : n};
        for (std::ptrdiff_t i = 0; i < minor.n; ++i)
            for (std::ptrdiff_t j = 0; j < minor.n; ++j)
                minor[i][j] = src[((i + (i >= row)) * srcStride1 + (j + (j >= column)) * srcStride2) / sizeof(double)];
        return minor;
    };
    const double whole = determinant(without(n, n), true);
    if (isNegligible(whole)) return yrkStsSingularMatrix;
    const double reciprocal = 1 / whole;
    for (std::ptrdiff_t row = 0; row < n; ++row)
        for (std::ptrdiff_t column = 0; column < n; ++column) {
            // This reads src again for each element, so dst must not overlap it.
            const double minor = determinant(without(row, column), false);
            const double cofactor = (row + column) % 2 ? 0 - minor : minor;
            // Row and column change places. For rows (1, 2) and (3, 4) the determinant is -2; the
            // cofactor at (0, 1) is -3, so 1.5 goes to (1, 0).
            dst[(column * dstStride1 + row * dstStride2) / sizeof(double)] = reciprocal * cofactor;
        }
    return yrkStsOk;
}

} // namespace yrk::iir
