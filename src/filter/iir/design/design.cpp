// Butterworth and Chebyshev filters. The poles of an analog prototype become a state matrix, which is moved to the
// cut-off and made digital by the bilinear transformation; its eigenvalues are the roots of the denominator.
#include "yrks/iir.h"

#include <cmath>
#include <numbers>

#include "filter/iir/scalars.h"
#include "matrix.h"

namespace yrk::iir {
namespace {

constexpr int mostOrder = 12;
constexpr f64 mostRipple = 29;
constexpr f64 pi = std::numbers::pi;

enum Band { lowpass, highpass };

struct Matrix {
    int n;
    f64 values[mostOrder * mostOrder] = {};

    f64* operator[](int i) { return values + i * n; }
};

YrkStatus invert(Matrix& a)
{
    Matrix source = a, scratch{a.n};
    const int row = a.n * sizeof(f64);
    return ownsMatrixInverse_64f(source[0], row, sizeof(f64), scratch[0], a[0], row, sizeof(f64), a.n);
}

// --- The prototype ---------------------------------------------------------------------------------------------------

// Poles k and order - 1 - k are conjugates, and the middle one of an odd order is real.
f64c onLeftHalfCircle(int k, int order)
{
    const f64 angle = ((2 * k + 1) * pi) / (2 * order) + pi / 2;
    return {std::cos(angle), std::sin(angle)};
}

void ownsIIRButterworthPoles_64f(int order, f64c* poles)
{
    poles[order / 2] = {-1, 0};
    for (int k = 0; k < order / 2; ++k) {
        poles[k] = onLeftHalfCircle(k, order);
        poles[order - 1 - k] = {poles[k].re, -poles[k].im};
    }
}

f64 rippleFactor(f64 decibels) { return std::sqrt(std::pow(10.0, decibels * 0.1) - 1); }

void ownsIIRChebyshev1Poles_64f(int order, f64 decibels, f64c* poles)
{
    const f64 v = 1 / rippleFactor(decibels), mu = std::log(v + std::sqrt(v * v + 1)) / order;
    for (int k = 0; k < order; ++k) {
        const f64c onCircle = onLeftHalfCircle(k, order);
        poles[k] = {onCircle.re * std::sinh(mu), onCircle.im * std::cosh(mu)};
    }
}

// A chain of blocks down the diagonal, each fed by the one before: the real pole, then the pairs from the left.
Matrix ownsIIRPolesToStateSpace_64f(int order, const f64c* poles)
{
    Matrix a{order};
    int row = order % 2;
    if (row) a[0][0] = poles[order / 2].re;
    f64 coupling = 1;
    for (int k = order / 2 - 1; k >= 0; --k, row += 2) {
        const f64c one = poles[k], other = poles[order - 1 - k];
        const f64 product = (one * other).re, radius = std::sqrt(product);
        a[row][row] = one.re + other.re;
        a[row][row + 1] = -(1 / radius) * product;
        a[row + 1][row] = radius;
        if (row > 0) a[row][row - 1] = coupling;
        coupling = 1 / radius;
    }
    return a;
}

// --- The digital filter ----------------------------------------------------------------------------------------------

constexpr f64 samplingRate = 2;

// (I - hA)^-1 (I + hA), h being half a sample's time.
YrkStatus ownsIIRBilinearStateSpace_64f(Matrix& a)
{
    constexpr f64 h = 0.5 / samplingRate;
    Matrix ahead{a.n}, back{a.n};
    for (int i = 0; i < a.n; ++i)
        for (int j = 0; j < a.n; ++j) {
            ahead[i][j] = (i == j) + a[i][j] * h;
            back[i][j] = (i == j) - a[i][j] * h;
        }
    if (const YrkStatus status = invert(back); status != yrkStsOk) return status;
    a = {a.n};
    for (int i = 0; i < a.n; ++i)
        for (int k = 0; k < a.n; ++k)
            for (int j = 0; j < a.n; ++j) a[i][j] += back[i][k] * ahead[k][j];
    return yrkStsOk;
}

// Evens out each row with its column by a power of two, which leaves the eigenvalues exactly as they are. The error of
// their search grows with the largest element, and the chain of a high-pass makes some thousands of times too large.
void balance(Matrix& a)
{
    for (bool changed = true; std::exchange(changed, false);)
        for (int i = 0; i < a.n; ++i) {
            f64 row = 0, column = 0;
            for (int j = 0; j < a.n; ++j)
                if (j != i) row += std::fabs(a[i][j]), column += std::fabs(a[j][i]);
            if (!std::isnormal(row) || !std::isnormal(column)) continue;
            const f64 factor = std::ldexp(1.0, (std::ilogb(row) - std::ilogb(column)) / 2);
            if (row / factor + column * factor >= 0.95 * (row + column)) continue;
            for (int j = 0; j < a.n; ++j)
                if (j != i) a[i][j] /= factor, a[j][i] *= factor;
            changed = true;
        }
}

// The product of 1 - root(j) z^-1, which is real.
template <class Root>
void expand(int order, Root root, f64* coefficients)
{
    f64c c[mostOrder + 1] = {{1, 0}};
    for (int j = 0; j < order; ++j)
        for (int i = j; i >= 0; --i) c[i + 1] = c[i + 1] - root(j) * c[i];
    for (int k = 0; k <= order; ++k) coefficients[k] = c[k].re;
}

// For z of 1 or -1.
f64 valueAt(f64 z, const f64* coefficients, int order)
{
    f64 sum = 0;
    for (int k = 0; k <= order; ++k) sum += (k % 2 ? z : 1) * coefficients[k];
    return sum;
}

YrkStatus design(Band band, f64 cutoff, f64 ripple, int order, f64* taps, YrksIIRDesignFamily family)
{
    const bool chebyshev = family == yrksDesignChebyshev1;
    if (!taps) return yrkStsNullPointer;
    if (!(cutoff > 0 && cutoff < 0.5)) return yrkStsBadCutoffFreq;
    if (order < 1 || order > mostOrder) return yrkStsBadDesignOrder;
    if (chebyshev && !(ripple > 0 && ripple <= mostRipple && rippleFactor(ripple) > 0)) return yrkStsBadRipple;
    if (!chebyshev && family != yrksDesignButterworth) return yrkStsOutOfRange;

    f64c poles[mostOrder];
    if (chebyshev) ownsIIRChebyshev1Poles_64f(order, ripple, poles);
    else ownsIIRButterworthPoles_64f(order, poles);
    Matrix state = ownsIIRPolesToStateSpace_64f(order, poles);
    if (band == highpass && invert(state) != yrkStsOk) return yrkStsSingularMatrix;
    const f64 warpedCutoff = std::tan(cutoff * pi) * (2 * samplingRate);
    for (f64& value : state.values) value *= warpedCutoff;
    if (ownsIIRBilinearStateSpace_64f(state) != yrkStsOk) return yrkStsSingularMatrix;
    balance(state);
    f64 re[mostOrder], im[mostOrder];
    if (ownsMatrixEigenvalues_64f(state[0], order, re, im) != yrkStsOk) return yrkStsSingularMatrix;

    // All zeros lie opposite the middle of the pass band, where an even Chebyshev filter is at the foot of its ripple.
    const f64 passing = band == lowpass ? 1 : -1;
    const f64 gain = chebyshev && order % 2 == 0 ? std::pow(10.0, -ripple / 20) : 1;
    f64 b[mostOrder + 1], a[mostOrder + 1];
    const auto pole = [&](int j) { return f64c{re[order - 1 - j], im[order - 1 - j]}; };
    const auto zero = [=](int) { return f64c{-passing, 0}; };
    expand(order, pole, a);
    expand(order, zero, b);
    const f64 wanted = gain * valueAt(passing, a, order), unscaled = valueAt(passing, b, order);
    for (int k = 0; k <= order; ++k) {
        write(taps + k, b[k] * wanted / unscaled);
        write(taps + order + 1 + k, a[k]);
    }
    return yrkStsOk;
}

} // namespace
} // namespace yrk::iir

using namespace yrk::iir;

YrkStatus yrksIIRGenLowpass_64f(double rFreq, double rp, int order, double* pTaps, YrksIIRDesignFamily family)
{
    return design(lowpass, rFreq, rp, order, pTaps, family);
}
YrkStatus yrksIIRGenHighpass_64f(double rFreq, double rp, int order, double* pTaps, YrksIIRDesignFamily family)
{
    return design(highpass, rFreq, rp, order, pTaps, family);
}
