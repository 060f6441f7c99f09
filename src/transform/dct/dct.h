// The parts of the cosine transform, and the record that carries their tables.
//
// Forward, y[k] = c(k) times the sum of x[n] cos(pi (2 n + 1) k / 2 N), with c(0) = sqrt(1 / N) and c(k) = sqrt(2 / N).
// That matrix is orthogonal: every method of the inverse is the forward one transposed. All of them read their whole
// source before they write.
#pragma once

#include "transform/fft/fft.h"

namespace yrk {

enum class DCTMethod {
    hardCoded, // 1, 2, 4, 8 (small.h)
    matrix,    // 16, 32 (small.h)
    fft,       // longer powers of two (fourier.cpp)
    direct,    // other lengths up to longestDirectDCT (direct.cpp)
    chirp      // all others (fourier.cpp)
};
constexpr int longestDirectDCT = 100;

template <class T>
struct DCTRecord {
    u32 id; // the kind of record; 0 once it has ended or when it was never completed
    s32 len;
    s32 workSize; // bytes of work buffer that callers are asked for
    s32 allocatedHere;
    DCTMethod method;
    f64 scale0, scale1; // c(0) and c(k)
    T* table;           // cosines of the direct method, weights of those that run an FFT
    T *chirp, *filter;
    const FFTRecord<T>* fft; // of complex points
};

// --- The direct method (direct.cpp) ----------------------------------------------------------------------------------

// The table takes 4 len values in whole registers, and up to one register more.
template <bool inverse, class T>
void ownsDCTInitDirect(DCTRecord<T>& record);
template <bool inverse, class T>
void ownsDCTDirect(const DCTRecord<T>& record, const T* src, T* dst);

// --- The methods that run an FFT (fourier.cpp) -----------------------------------------------------------------------

int fftOrderOfDCT(int len, DCTMethod method);

// With the record's FFT made. The fft method's table takes 2 len values. The chirp method has as many points at filter
// as the FFT, and 6 len values at table to share out.
template <bool inverse, class T>
void ownsDCTInitFourier(DCTRecord<T>& record);
// The work buffer holds the FFT's points, then the FFT's own work buffer.
template <bool inverse, class T>
void ownsDCTFourier(const DCTRecord<T>& record, const T* src, T* dst, T* work);

} // namespace yrk
