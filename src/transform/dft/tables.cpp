// Roots of unity, and the matrix of a directly summed transform.
#include "tables.h"

#include "transform/roots.h"

namespace yrk::dft {

// Only what no symmetry gives is computed.
template <class T>
void ownsDFTTwiddles(std::size_t n, Complex<T>* w)
{
    std::size_t k = 0;
    // Computes an eighth of the circle if four divides n, a quarter if only two does, and else a
    // half. The loops below mirror entries already filled: for n = 12 roots 0 and 1 are computed,
    // 2 and 3 come from 1 and 0, 4 to 6 from 2 to 0, and 7 to 11 from 5 to 1.
    for (; k <= n / (n % 4 == 0 ? 8 : n % 2 == 0 ? 4 : 2); ++k) {
        const Root computed = rootOfUnity(k, n);
        w[k] = {T(computed.re), T(-computed.im)};
    }
    for (; k <= n / 4; ++k) w[k] = {-w[n / 4 - k].im, -w[n / 4 - k].re};
    for (; k <= n / 2; ++k) w[k] = {-w[n / 2 - k].re, w[n / 2 - k].im};
    for (; k < n; ++k) w[k] = {w[n - k].re, -w[n - k].im};
}

template <class T>
bool ownsDFTInitDirect(Matrix<T>& matrix, int n, Roots<T> roots, Tables& tables)
{
    const int half = n / 2, places = int(alignUp(half, matrix.panelBins));
    Complex<T>* weights = tables.allocate<Complex<T>>(places * half);
    if (!weights) return false;
    matrix = {weights, half};
    for (int place = 0; place < places; ++place) {
        Complex<T>* column = weights + (matrix.column(place) - weights);
        // With half = 6, places 4 to 7 hold bins 3 to 6. Below four bins k can pass half, and the
        // remainder keeps it a valid root.
        const int k = (matrix.binAt(place & -4) + place % 4) % n;
        for (int row = 0, power = k; row < half; ++row) {
            column[row * matrix.panelBins] = roots[power];
            // Keeps j k modulo n without multiplying: n = 7 and k = 3 give 3, 6, 2.
            power += power + k < n ? k : k - n;
        }
    }
    return true;
}

template void ownsDFTTwiddles(std::size_t, Complex<f32>*);
template void ownsDFTTwiddles(std::size_t, Complex<f64>*);
template bool ownsDFTInitDirect(Matrix<f32>&, int, Roots<f32>, Tables&);
template bool ownsDFTInitDirect(Matrix<f64>&, int, Roots<f64>, Tables&);

} // namespace yrk::dft
