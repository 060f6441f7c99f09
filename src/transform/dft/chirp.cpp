// With 2 j k = j^2 + k^2 - (k - j)^2 and the chirp c, bin k is c_k times the sum over j of (x_j c_j) conj(c_(k - j)).
#include "chirp.h"

#include <bit>

#include "registers.h"
#include "transform/fft/convolution.h"

namespace yrk::dft {

namespace {

// clang-format off
void ownsConj(const f32c* src, f32c* dst, int n)             { yrksConj_32fc(src, dst, n); }
void ownsConj(const f64c* src, f64c* dst, int n)             { yrksConj_64fc(src, dst, n); }
void ownsMul(const f32c* a, const f32c* b, f32c* dst, int n) { yrksMul_32fc(a, b, dst, n); }
void ownsMul(const f64c* a, const f64c* b, f64c* dst, int n) { yrksMul_64fc(a, b, dst, n); }
// clang-format on

// From the points at the start of the work buffer, which are multiplied by the chirp already, to the sums.
template <class T>
void convolve(const ChirpZ<T>& plan, T* work)
{
    convolvePadded(*plan.fft, parts(plan.spectrum), work, plan.len);
}

} // namespace

// The chirp's exponent k^2 / (2n) has period 2n in k^2, so the roots of length 2n hold every value
// needed, and chirp[k] is the root at k^2 mod 2n.
template <class T>
YrkStatus ownsDFTInitChirpZ(ChirpZ<T>& plan, int n, Roots<T> roots, Tables& tables)
{
    using Number = typename ChirpZ<T>::Number;
    // The offsets k - j run from -(n - 1) to n - 1, so the circle needs at least 2n - 1 points to
    // keep them apart. For n = 11, bit_width(20) is 5 and m is 32, enough for the 21 offsets.
    const int order = std::bit_width(2u * n - 2), m = 1 << order;
    Number *chirp = tables.allocate<Number>(n), *spectrum = tables.allocate<Number>(m);
    if (!chirp || !spectrum) return yrkStsNoMemory;
    plan = {n, m, chirp, spectrum, nullptr};
    // Adding 2k + 1 leads from k^2 to the next square. Both terms are below 2n, so one subtraction
    // reduces the sum, and k * k is never formed, which could overflow. For n = 5 the places are
    // 0, 1, 4, 9, 6.
    for (int k = 0, square = 0; k < n; ++k) {
        chirp[k] = {roots[square].re, roots[square].im};
        square += 2 * k + 1;
        if (square >= 2 * n) square -= 2 * n;
    }
    ownsConj(chirp, spectrum, n);
    ownsZero_8u(spectrum + n, (m - n) * sizeof(Number));
    // The chirp is even, so offset -j takes the value of j, at place m - j. With n = 11 and m =
    // 32, places 22 to 31 mirror 10 down to 1, and 11 to 21 stay zero.
    std::reverse_copy(spectrum + 1, spectrum + n, spectrum + m - n + 1);

    const YrkStatus status = allocateRecord(&plan.fft, order, yrkScaleNone, yrkHintDefault);
    if (status != yrkStsOk) return status;
    return withWorkBuffer(plan.fft->workSize, nullptr, [&](u8* work) {
        complexTransform<fwd>(*plan.fft, order, Interleaved<T>{parts(spectrum)}, work);
        // The record is unscaled, so the factor 1 / m of the convolution is put into the spectrum
        // once, here.
        scale(1 / T(m), parts(spectrum), 2 * m);
    });
}

template <class T>
void ownsDFTChirpZ(const ChirpZ<T>& plan, bool inverse, Interleaved<const T> src, Interleaved<T> dst, T* work)
{
    using Number = typename ChirpZ<T>::Number;
    ownsMul(plan.chirp, (const Number*)src.parts, (Number*)work, plan.len);
    convolve(plan, work);
    ownsMul(plan.chirp, (const Number*)work, (Number*)dst.parts, plan.len);
    // Inverse bin k is forward bin n - k. Bin 0 stays, and for n = 5 bins 1 and 4 change places,
    // as do 2 and 3.
    if (inverse) flip((Number*)dst.parts + 1, plan.len - 1);
}

template <class T>
void ownsDFTChirpZFwd_RToPerm(const ChirpZ<T>& plan, const T* src, T* dst, T* work)
{
    using Number = typename ChirpZ<T>::Number;
    forRegisters<registerLanes<T>>(plan.len, [=, chirp = parts(plan.chirp)](Index i) {
        const auto x = load<Vec<T>>(src + i);
        store(work + 2 * i, interleaved(x, x) * load<Halves<Vec<T>>>(chirp + 2 * i));
    });
    convolve(plan, work);
    // Bin 0 of real samples is real, so one number is stored. The n / 2 pairs behind it fill the
    // other n - 1 places, as n is odd.
    write(dst, work[0]);
    ownsMul(plan.chirp + 1, (const Number*)work + 1, (Number*)(dst + 1), plan.len / 2);
}

// The samples are the real parts of the forward transform of the spectrum's conjugate.
template <class T>
void ownsDFTChirpZInv_PermToR(const ChirpZ<T>& plan, const T* src, T* dst, T* work)
{
    using Number = typename ChirpZ<T>::Number;
    const int n = plan.len;
    work[0] = read(src), work[1] = 0;
    // Bin n - k is the conjugate of bin k, so in the conjugated spectrum the upper half holds the
    // given bins unchanged, in descending order.
    forRegisters<registerPoints<T>>(n / 2, [=](Index k) {
        const auto bins = load<Vec<T>>(src + 1 + 2 * k);
        store(work + 2 * (k + 1), conjugate(bins));
        store(work + 2 * (n - k - registerPoints<T>), reversed<2>(bins));
    });
    ownsMul(plan.chirp, (const Number*)work, (Number*)work, n);
    convolve(plan, work);
    // Only the real part of each product with the chirp is formed, re * re - im * im, since the
    // samples are real.
    forRegisters<registerLanes<T>>(n, [=, chirp = parts(plan.chirp)](Index i) {
        const auto [a, b] = load<Halves<Vec<T>>>(work + 2 * i) * load<Halves<Vec<T>>>(chirp + 2 * i);
        store(dst + i, everySecond<0>(a, b) - everySecond<1>(a, b));
    });
}

template YrkStatus ownsDFTInitChirpZ(ChirpZ<f32>&, int, Roots<f32>, Tables&);
template YrkStatus ownsDFTInitChirpZ(ChirpZ<f64>&, int, Roots<f64>, Tables&);
template void ownsDFTChirpZ(const ChirpZ<f32>&, bool, Interleaved<const f32>, Interleaved<f32>, f32*);
template void ownsDFTChirpZ(const ChirpZ<f64>&, bool, Interleaved<const f64>, Interleaved<f64>, f64*);
template void ownsDFTChirpZFwd_RToPerm(const ChirpZ<f32>&, const f32*, f32*, f32*);
template void ownsDFTChirpZFwd_RToPerm(const ChirpZ<f64>&, const f64*, f64*, f64*);
template void ownsDFTChirpZInv_PermToR(const ChirpZ<f32>&, const f32*, f32*, f32*);
template void ownsDFTChirpZInv_PermToR(const ChirpZ<f64>&, const f64*, f64*, f64*);

} // namespace yrk::dft
