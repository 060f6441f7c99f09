// Convolution and correlation as a user of FFTW would write them, with plans and buffers made beforehand.
#pragma once

#include <fftw3.h>

#include <complex>

#include "bench.h"

namespace bench {

// T is float, double or std::complex<float>.
template <class T>
class ByFFTW {
    static constexpr bool isDouble = std::is_same_v<T, double>, isComplex = !std::is_floating_point_v<T>;
    using Real = std::conditional_t<isDouble, double, float>;
    using Plan = std::conditional_t<isDouble, fftw_plan, fftwf_plan>;

public:
    // A real transform keeps only bins 0 to n / 2, as the others are their conjugates: n = 8 needs
    // 5 bins, so 10 parts. A complex one needs all n.
    explicit ByFFTW(int n) : n(n), bins(isComplex ? n : n / 2 + 1), block(n), spectrum(2 * bins), kept(2 * bins)
    {
        // FFTW_MEASURE overwrites the arrays while it tries plans, so both plans are made before
        // any data goes in.
        Real* s = spectrum;
        if constexpr (isDouble) {
            forward = fftw_plan_dft_r2c_1d(n, block, (fftw_complex*)s, FFTW_MEASURE);
            inverse = fftw_plan_dft_c2r_1d(n, (fftw_complex*)s, block, FFTW_MEASURE);
        } else if constexpr (isComplex) {
            forward = fftwf_plan_dft_1d(n, (fftwf_complex*)(T*)block, (fftwf_complex*)s, FFTW_FORWARD, FFTW_MEASURE);
            inverse = fftwf_plan_dft_1d(n, (fftwf_complex*)s, (fftwf_complex*)(T*)block, FFTW_BACKWARD, FFTW_MEASURE);
        } else {
            forward = fftwf_plan_dft_r2c_1d(n, block, (fftwf_complex*)s, FFTW_MEASURE);
            inverse = fftwf_plan_dft_c2r_1d(n, (fftwf_complex*)s, block, FFTW_MEASURE);
        }
    }
    ~ByFFTW()
    {
        for (Plan plan : {forward, inverse}) {
            if constexpr (isDouble) fftw_destroy_plan(plan);
            else fftwf_destroy_plan(plan);
        }
    }

    // All outputs, in one block where they fit and else by overlap-save. A correlation has h as its first source.
    void convolve(const T* x, int xLen, const T* h, int hLen, T* dst, bool correlates)
    {
        // Where n holds the whole result, one pass does. Otherwise hLen - 1 outputs of each block
        // are spoiled by wrapping round, and n must exceed hLen - 1 or first would not advance.
        const int count = xLen + hLen - 1, overlap = n >= count ? 0 : hLen - 1;
        transform(h, hLen, 0);
        // Conjugating the spectrum of h turns the product into a correlation. FFTW's inverse
        // doesn't divide by n, so the factor goes in here, once for all blocks.
        const Real re = Real(1) / n, im = correlates ? -re : re;
        for (int i = 0; i < 2 * bins; i += 2) kept[i] = spectrum[i] * re, kept[i + 1] = spectrum[i + 1] * im;
        for (int first = 0; first < count; first += n - overlap) {
            // A correlation reads hLen - 1 samples ahead of each output. Starting that much
            // earlier even without overlap puts zeros where those reads wrap round.
            transform(x, xLen, first - (correlates ? hLen - 1 : overlap));
            multiply(spectrum, kept, bins);
            run(inverse);
            std::copy_n(block + (correlates ? 0 : overlap), std::min(n - overlap, count - first), dst + first);
        }
    }

    // Needs n >= len + lags - 1, or the far lags would wrap round into the near ones.
    void autocorrelate(const T* x, int len, T* dst, int lags)
    {
        transform(x, len, 0);
        Real *s = spectrum, scale = Real(1) / n;
        for (int i = 0; i < 2 * bins; i += 2) s[i] = (s[i] * s[i] + s[i + 1] * s[i + 1]) * scale, s[i + 1] = 0;
        run(inverse);
        std::copy_n((T*)block, lags, dst);
    }

private:
    static void run(Plan plan)
    {
        if constexpr (isDouble) fftw_execute(plan);
        else fftwf_execute(plan);
    }

    void transform(const T* x, int len, int first)
    {
        // The block covers x from first to first + n, and what lies before or after the source
        // becomes zeros. With first = -3, begin is 3 and x[0] lands in block[3].
        const int begin = std::max(0, -first), end = std::min(n, len - first);
        std::fill_n((T*)block, begin, T());
        std::copy(x + (first + begin), x + (first + end), block + begin);
        std::fill(block + end, block + n, T());
        run(forward);
    }

    static void multiply(Real* __restrict a, const Real* __restrict b, long count)
    {
        for (long i = 0; i < 2 * count; i += 2) {
            const Real re = a[i] * b[i] - a[i + 1] * b[i + 1], im = a[i] * b[i + 1] + a[i + 1] * b[i];
            a[i] = re, a[i + 1] = im;
        }
    }

    int n, bins;
    Samples<T> block;
    Samples<Real> spectrum, kept;
    Plan forward, inverse;
};

} // namespace bench
