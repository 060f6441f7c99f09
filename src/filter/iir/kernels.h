// Blocks of samples through a record. The kernels know the type of the taps only; dst may be src.
#pragma once

#include "steps.h"

namespace yrk::iir {

// A chunk too short to pay for the look-ahead's start and end runs sample by sample.
template <class T>
bool runsPerSample(const Record<T>& record, int n)
{
    return record.perSample || n <= 4 * (record.form == arbitraryOrder ? record.order : record.numBq);
}

// One chunk.
template <class T>
void ownsIIRBlock(const T* src, T* dst, int n, Record<T>& record);
template <class T>
void ownsIIRBlock_BiQuad(const T* src, T* dst, int n, Record<T>& record);

// One chunk of 2 or 4 channels side by side. Their cascades are of one length, none runs sample by sample, and none
// writes what another uses.
template <int channels>
void ownsIIRBlock_Channels_32f(const f32* const* src, f32* const* dst, int n, Record<f32>* const* records);

// Any length.
void ownsIIR_BiQuad_DF1_32f(const f32* src, f32* dst, int len, Record<f32>& record);

// Doubles in direct form I run as a transposed cascade, whose delay line is derived before the first chunk.
void transposeDlyLine(Record<f64>& record);
void perSample_DF1(const f64* src, f64* dst, int n, Record<f64>& record);

// f(first sample, count) for every chunk.
template <class F>
void inChunks(int len, F f)
{
    for (std::ptrdiff_t at = 0; at < len; at += chunkLength) f(at, int(std::min<s64>(len - at, chunkLength)));
}

// Any length, any type of samples.
template <class T, class Sample>
void ownsIIRChunked(const Sample* src, Sample* dst, int len, Record<T>& record, int scaleFactor)
{
    const auto block = record.form == arbitraryOrder ? ownsIIRBlock<T> : ownsIIRBlock_BiQuad<T>;
    inChunks(len, [&](std::ptrdiff_t at, int n) {
        if constexpr (std::is_same_v<T, Sample>) {
            block(src + at, dst + at, n, record);
        } else {
            widenSamples(src + at, record.pConv, n);
            block(record.pConv, record.pConv, n, record);
            storeOutputs(outputStage<T, Sample>(scaleFactor), record.pConv, dst + at, n);
        }
    });
}

} // namespace yrk::iir
