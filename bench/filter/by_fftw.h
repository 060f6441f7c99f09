// Convolution, correlation and filtering as a user of FFTW would write them, with plans and buffers made beforehand.
#pragma once

#include <complex>

#include "transform/fftw.h"

namespace bench {

// T is float or double, or a std::complex of them.
template <class T>
class ByFFTW {
    using Real = decltype(std::real(T()));
    using W = std::conditional_t<std::is_same_v<Real, double>, Double, Single>;
    using Complex = typename W::Complex;
    static constexpr bool isComplex = !std::is_floating_point_v<T>;

public:
    // A real transform of n samples has n / 2 + 1 bins, 9 for n = 16, and each takes two Reals.
    explicit ByFFTW(int n) : n(n), bins(isComplex ? n : n / 2 + 1), block(n), spectrum(2 * bins), kept(2 * bins)
    {
        // Planning with FFTW_MEASURE overwrites the arrays, so it comes before any data. The plans
        // stay tied to these buffers.
        Complex* s = (Complex*)+spectrum;
        if constexpr (isComplex) {
            forward = W::planComplex(n, (Complex*)+block, s, FFTW_FORWARD, FFTW_MEASURE);
            inverse = W::planComplex(n, s, (Complex*)+block, FFTW_BACKWARD, FFTW_MEASURE);
        } else {
            forward = W::planReal(n, block, s, FFTW_MEASURE);
            inverse = W::planSamples(n, s, block, FFTW_MEASURE);
        }
    }
    ~ByFFTW() { W::end(forward), W::end(inverse); }

    // All outputs, in one block where they fit and else by overlap-save. A correlation has h as its first source.
    void convolve(const T* x, int xLen, const T* h, int hLen, T* dst, bool correlates)
    {
        // For n = 1024, xLen = 1000 and hLen = 100 there are 1099 outputs: too many for one block,
        // so each gives 1024 - 99 = 925, and two are needed.
        const int count = xLen + hLen - 1, overlap = n >= count ? 0 : hLen - 1;
        // Must precede the loop: it uses the same block and spectrum, and leaves its result in
        // kept.
        keep(h, hLen, correlates);
        for (int first = 0; first < count; first += n - overlap) {
            // A correlation begins hLen - 1 samples before x and has its valid outputs at the
            // start of the block; a convolution has them after the overlap.
            transform(x, xLen, first - (correlates ? hLen - 1 : overlap));
            multiply(spectrum, kept, bins);
            W::run(inverse);
            std::copy_n(block + (correlates ? 0 : overlap), std::min(n - overlap, count - first), dst + first);
        }
    }

    void keep(const T* h, int hLen, bool conjugated = false)
    {
        transform(h, hLen, 0);
        // FFTW doesn't normalize: forward and inverse together multiply by n. The factor is put
        // into the taps once, so the blocks needn't be scaled.
        const Real re = Real(1) / n, im = conjugated ? -re : re;
        for (int i = 0; i < 2 * bins; i += 2) kept[i] = spectrum[i] * re, kept[i + 1] = spectrum[i + 1] * im;
    }

    // By the taps that were kept; the samples from x - past on exist.
    void filter(const T* x, int past, T* dst, int count)
    {
        // n must exceed past, or the loop wouldn't advance. The first past outputs of a block are
        // wrapped around and dropped.
        for (int first = 0; first < count; first += n - past) {
            transform(x - past, past + count, first);
            multiply(spectrum, kept, bins);
            W::run(inverse);
            std::copy_n(block + past, std::min(n - past, count - first), dst + first);
        }
    }

    void autocorrelate(const T* x, int len, T* dst, int lags)
    {
        transform(x, len, 0);
        Real *s = spectrum, scale = Real(1) / n;
        // The squared magnitudes are the spectrum of the autocorrelation. It is circular, so n
        // must be at least len + lags - 1 to keep the lags apart.
        for (int i = 0; i < 2 * bins; i += 2) s[i] = (s[i] * s[i] + s[i + 1] * s[i + 1]) * scale, s[i + 1] = 0;
        W::run(inverse);
        std::copy_n((T*)block, lags, dst);
    }

private:
    void transform(const T* x, int len, int first)
    {
        // Positions outside x become zeros. In the example of convolve, the first block starts at
        // -99 and gets 99 zeros ahead of 925 samples; the second starts at 826 and has 174
        // samples, then zeros.
        const int begin = std::max(0, -first), end = std::min(n, len - first);
        std::fill_n((T*)block, begin, T());
        std::copy(x + (first + begin), x + (first + end), block + begin);
        std::fill(block + end, block + n, T());
        W::run(forward);
    }

    static void multiply(Real* __restrict a, const Real* __restrict b, long count)
    {
        for (long i = 0; i < 2 * count; i += 2) {
            // Both parts are computed before a[i] is overwritten, as the imaginary part needs its
            // old value.
            const Real re = a[i] * b[i] - a[i + 1] * b[i + 1], im = a[i] * b[i + 1] + a[i + 1] * b[i];
            a[i] = re, a[i + 1] = im;
        }
    }

    // Declared ahead of the buffers, because members are initialized in this order and bins gives
    // their sizes.
    int n, bins;
    Samples<T> block;
    Samples<Real> spectrum, kept;
    typename W::Plan forward, inverse;
};

} // namespace bench
