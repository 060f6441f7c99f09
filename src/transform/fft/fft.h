// The parts of the fast Fourier transform, and the record that carries their tables.
//
// A transform of 2^order complex points is hard-coded for the small orders. The engine computes those above as a whole,
// and the large ones in parts that fit the cache. A real transform is a complex one of half the length, unless it is
// small.
#pragma once

#include "transform/packing.h"
#include "transform/points.h"

namespace yrk {

constexpr int lastSmallOrder = 5;
template <class T>
constexpr int lastSmallRealOrder = sizeof(T) == 4 ? 4 : 5;

// The data that a record is for.
enum class Form { interleaved, split, real };

template <class T>
struct FFTRecord {
    u32 id; // the kind of record; 0 once it has ended or when it was never completed
    s32 order;
    s32 fwdScaled, invScaled; // whether a direction multiplies by scale
    T scale;
    s32 hint;
    s32 workSize; // bytes of work buffer that a transform needs
    s32 allocatedHere;
    const u32* bitRevTable;
    const T* twiddleTable;
    const T *realFwdTable, *realInvTable;
    const T* levelTables[2]; // of a large order's matrix, and of its rows where they are matrices again
};

// --- Transforms by a record (complex.cpp, real.cpp) ----------------------------------------------------------------

// Of 2^order complex points, beyond the small orders; multiplied by the record's scale where it says so.
template <bool inverse, template <class> class Points, class T>
void ownsFFT(const FFTRecord<T>& record, int order, Points<const T> src, Points<T> dst, u8* work);

// Of a real record's samples, and back.
template <class T>
void ownsFFTRealFwd(const FFTRecord<T>& record, Packing packing, const T* src, T* dst, u8* work);
template <class T>
void ownsFFTRealInv(const FFTRecord<T>& record, Packing packing, const T* src, T* dst, u8* work);

// --- Bit reversal of long vectors (reversal.cpp) -------------------------------------------------------------------

void ownsFFTBitRev(Interleaved<const f32> src, Interleaved<f32> dst, int order, u8* work);
void ownsFFTBitRev(Interleaved<const f64> src, Interleaved<f64> dst, int order, u8* work);
void ownsFFTBitRev(Split<const f32> src, Split<f32> dst, int order, u8* work);
void ownsFFTBitRev(Split<const f64> src, Split<f64> dst, int order, u8* work);

// --- Large orders (large.cpp) --------------------------------------------------------------------------------------

template <bool inverse, template <class> class Points, class T>
void ownsFFTLarge(const FFTRecord<T>& record, int order, Points<const T> src, Points<T> dst, u8* work);

// --- Tables (tables.cpp) -------------------------------------------------------------------------------------------
// Twiddles come from a quarter-wave sine table q, which holds sin(2 pi i / 2^qOrder) for i = 0 to 2^qOrder / 4.

template <class T>
const T* ownsFFTSinTab1024(); // of order 10, constant
template <class T>
void ownsFFTInitSinTab(int order, T* dst);
// Entry j is for the point that belongs at place 4 j: where its parts begin in interleaved data. A 0 ends the table.
void ownsFFTInitBitRevTab(int order, u32* dst);
template <class T>
void ownsFFTInitTwiddles(Form form, int order, const T* q, int qOrder, T* dst);
template <class T>
void ownsFFTInitColumnTwiddles(Form form, int order, const T* q, int qOrder, T* dst);
template <class T>
void ownsFFTInitRealFwdTab(int order, const T* q, int qOrder, T* dst);
template <class T>
void ownsFFTInitRealInvTab(int order, const T* q, int qOrder, T* dst);

// --- Engine (engine.cpp) -------------------------------------------------------------------------------------------
// Unscaled transforms of n points. Work buffers stand on a 32-byte boundary and hold n points. The result doesn't
// depend on where the data lie.

// Natural order in and out; dst may be src.
template <bool inverse, template <class> class Points, class T>
void ownsFFTMid(Points<const T> src, Points<T> dst, int n, const T* twiddles, const u32* bitRev, T* work);

// In place, on points in bit-reversed order. Interleaved ones come out in the layout of blocks.h.
template <bool inverse, class T>
void ownsFFTPass(Interleaved<T> data, std::size_t n, const T* twiddles, T* work);
template <bool inverse, class T>
void ownsFFTPass(Split<T> data, std::size_t n, const T* twiddles, T* work);

} // namespace yrk
