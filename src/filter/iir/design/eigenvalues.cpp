// Eigenvalues of a real matrix: it is brought to Hessenberg form, then double-shift QR steps split blocks of one or
// two rows off its lower end.
#include <algorithm>
#include <cmath>

#include "matrix.h"

namespace yrk::iir {
namespace {

using std::fabs;

constexpr double tolerance = 5e-14;
constexpr int mostSteps = 300; // no design takes more than a few dozen

// Zeros below the subdiagonal, in whose places the multipliers stay.
void reduceToHessenberg(Rows a)
{
    for (int m = 1; m < a.n - 1; ++m) {
        int largest = m;
        for (int i = m + 1; i < a.n; ++i)
            if (fabs(a[i][m - 1]) > fabs(a[largest][m - 1])) largest = i;
        for (int j = m - 1; j < a.n; ++j) std::swap(a[largest][j], a[m][j]);
        for (int i = 0; i < a.n; ++i) std::swap(a[i][largest], a[i][m]);
        const double pivot = a[m][m - 1];
        if (pivot == 0) continue;
        for (int i = m + 1; i < a.n; ++i) {
            if (a[i][m - 1] == 0) continue;
            const double factor = a[i][m - 1] /= pivot;
            for (int j = m; j < a.n; ++j) a[i][j] -= factor * a[m][j];
            for (int j = 0; j < a.n; ++j) a[j][m] += factor * a[j][i];
        }
    }
}

double normOf(Rows a)
{
    double sum = fabs(a[0][0]);
    for (int i = 1; i < a.n; ++i)
        for (int j = i - 1; j < a.n; ++j) sum += fabs(a[i][j]);
    return sum;
}

// The first row of the block that ends with last: left of it the subdiagonal is negligible.
int blockStart(Rows a, int last, double norm)
{
    for (int row = last; row > 0; --row) {
        const double scale = fabs(a[0][0]) + fabs(a[row - 1][row - 1]);
        if (fabs(a[row][row - 1]) <= tolerance * (scale == 0 ? norm : scale)) return row;
    }
    return 0;
}

// The two eigenvalues of the block from row i on.
void solvePair(Rows a, int i, double* re, double* im)
{
    const double corner = a[i + 1][i + 1], cross = a[i + 1][i] * a[i][i + 1];
    const double half = 0.5 * (a[i][i] - corner), discriminant = cross + half * half,
                 root = std::sqrt(fabs(discriminant));
    if (discriminant >= 0) {
        const double farther = half < 0 ? half - root : half + root;
        re[i] = corner + farther;
        re[i + 1] = farther != 0 ? corner - cross / farther : re[i];
        im[i] = im[i + 1] = 0;
    } else {
        re[i] = re[i + 1] = corner + half;
        im[i] = -root;
        im[i + 1] = root;
    }
}

// Three elements of a column, which a reflection turns into one.
struct Column {
    double p, q, r;

    double normalise()
    {
        const double scale = fabs(p) + fabs(q) + fabs(r);
        if (scale != 0) p /= scale, q /= scale, r /= scale;
        return scale;
    }
};

// The first column of (A - s1)(A - s2) from row m on; the shifts are the eigenvalues of the last two rows.
Column shiftedColumn(Rows a, int m, int last)
{
    const double r = a[last][last] - a[m][m], s = a[last - 1][last - 1] - a[m][m];
    const double cross = a[last][last - 1] * a[last - 1][last];
    Column column{(r * s - cross) / a[m + 1][m] + a[m][m + 1], a[m + 1][m + 1] - a[m][m] - r - s, a[m + 2][m + 1]};
    column.normalise();
    return column;
}

// Reflects rows and columns k to k + 2 of the block, as far as it has them. length is the column's, with its sign.
void reflect(Rows a, int first, int last, int k, Column column, double length)
{
    const bool three = k + 2 <= last;
    const double p = column.p + length, q = column.q / p, r = column.r / p;
    const double x = p / length, y = column.q / length, z = column.r / length;
    for (int j = k; j <= last; ++j) {
        double sum = a[k][j] + q * a[k + 1][j];
        if (three) {
            sum += r * a[k + 2][j];
            a[k + 2][j] -= sum * z;
        }
        a[k + 1][j] -= sum * y;
        a[k][j] -= sum * x;
    }
    for (int i = first; i <= std::min(last, k + 3); ++i) {
        double sum = x * a[i][k] + y * a[i][k + 1];
        if (three) {
            sum += z * a[i][k + 2];
            a[i][k + 2] -= sum * r;
        }
        a[i][k + 1] -= sum * q;
        a[i][k] -= sum;
    }
}

// The shifts raise a bulge below the subdiagonal, which reflections chase out of the block.
void doubleShiftStep(Rows a, int first, int last)
{
    // It may start further down, where it leaves the rows above nearly alone.
    int m = last - 2;
    Column column = shiftedColumn(a, m, last);
    while (m > first) {
        const double diagonal = fabs(a[m - 1][m - 1]) + fabs(a[m][m]) + fabs(a[m + 1][m + 1]);
        if (fabs(a[m][m - 1]) * (fabs(column.q) + fabs(column.r)) <= tolerance * fabs(column.p) * diagonal) break;
        column = shiftedColumn(a, --m, last);
    }
    for (int i = m + 2; i <= last; ++i) {
        a[i][i - 2] = 0;
        if (i > m + 2) a[i][i - 3] = 0;
    }
    for (int k = m; k < last; ++k) {
        double scale = 0;
        if (k > m) {
            column = {a[k][k - 1], a[k + 1][k - 1], k + 2 <= last ? a[k + 2][k - 1] : 0};
            scale = column.normalise();
        }
        const double size = std::sqrt(column.p * column.p + column.q * column.q + column.r * column.r);
        const double length = column.p < 0 ? -size : size;
        if (length == 0) continue;
        if (k > m) a[k][k - 1] = -length * scale;
        else if (m > first) a[k][k - 1] = -a[k][k - 1];
        reflect(a, first, last, k, column, length);
    }
}

} // namespace

YrkStatus ownsMatrixEigenvalues_64f(double* matrix, int n, double* re, double* im)
{
    if (n < 1) return yrkStsOk;
    const Rows a{matrix, n};
    reduceToHessenberg(a);
    const double norm = normOf(a);
    for (int last = n - 1, steps = 0; last >= 0;) {
        const int first = blockStart(a, last, norm);
        if (first == last) {
            re[last] = a[last][last];
            im[last] = 0;
            last -= 1;
        } else if (first == last - 1) {
            solvePair(a, first, re, im);
            last -= 2;
        } else {
            if (++steps > mostSteps) return yrkStsSingularMatrix;
            doubleShiftStep(a, first, last);
        }
    }
    return yrkStsOk;
}

} // namespace yrk::iir
