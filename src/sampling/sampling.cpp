// Changes of the sampling rate by a whole factor, without a filter. Samples are moved bit for bit, so all types of one
// size are one type here.
#include "yrks/sampling.h"

#include "common/sources.h"
#include "frame/block.h"

using namespace yrk;

namespace {

// Thus s16c shares the code of f32, and f32c that of f64. The types s16 and f64c remain
// themselves, and f64c, not being arithmetic, takes the plain loops below.
template <class T>
using Moved = std::conditional_t<sizeof(T) == 4, f32, std::conditional_t<sizeof(T) == 8, f64, T>>;

YrkStatus checkSampling(const void* src, int len, const void* dst, const int* dstLen, int factor, const int* phase)
{
    // This check comes first because phase is read through its pointer further down.
    if (const YrkStatus status = checkVectors(len, src, dst, dstLen, phase)) return status;
    // Phases run from 0 to factor - 1, a range that is empty for a factor below 1.
    if (factor < 1) return yrkStsBadSampleFactor;
    return read(phase) < 0 || read(phase) >= factor ? yrkStsBadSamplePhase : yrkStsOk;
}

// Every factor-th of len elements, which are count.
template <class T>
void pick(const T* src, std::ptrdiff_t len, T* dst, std::ptrdiff_t count, std::ptrdiff_t factor)
{
    // Counts the elements written. Each stage goes on where the one before it stopped.
    std::ptrdiff_t k = 0;
    if constexpr (std::is_arithmetic_v<T>) {
        constexpr int lanes = 16 / sizeof(T);
        // Takes the first element of each pair. Of 5 elements this writes numbers 0 and 2, and the
        // last loop copies number 4, which has no partner.
        if (factor == 2) forEach(same, k = len / 2, dst, PartsOnly<T, 0>{src});
        // A register at a time: stores are scarcer than loads.
        for (; k + lanes <= count; k += lanes) {
            // The pack i gathers the elements at from, from + factor and so on into one register.
            // The highest index read is at most (count - 1) * factor, which lies within len.
            [ =, from = src + k * factor ]<int... i>(std::integer_sequence<int, i...>)
            {
                store(dst + k, Lanes<T, lanes>{read(from + i * factor)...});
            }
            (std::make_integer_sequence<int, lanes>());
        }
    }
    // The remainder, or the whole of it for a type that is not arithmetic.
    for (; k < count; ++k) write(dst + k, read(src + k * factor));
}

template <class T>
void spread(const T* src, std::ptrdiff_t len, T* dst, std::ptrdiff_t factor, int phase)
{
    if constexpr (std::is_arithmetic_v<T>) {
        // Samples and zeros alternate. Phase 0 puts the sample first; phase 1, on the next line,
        // puts the zero first.
        if (factor == 2 && phase == 0) return forEach(same, 2 * len, dst, Joined{src, constant(T(0))});
        if (factor == 2) return forEach(same, 2 * len, dst, Joined{constant(T(0)), src});
    }
    // In pieces, so that the zeros are still in the cache when the samples land among them.
    const std::ptrdiff_t piece = 16384 / (factor * sizeof(T)) + 1;
    // A piece is about 16 KB of output: floats at factor 4 go 1025 at a time. The one added keeps
    // the step above 0 when a single group is larger than that.
    for (std::ptrdiff_t first = 0; first < len; first += piece) {
        const std::ptrdiff_t end = std::min(len, first + piece);
        // The zeros must be written before the samples, as they cover the samples' places too.
        ownsZero_8u(dst + first * factor, (end - first) * factor * sizeof(T));
#pragma GCC unroll 4
        // The phase is below the factor, so a sample lands within its own group.
        for (std::ptrdiff_t i = first; i < end; ++i) write(dst + i * factor + phase, read(src + i));
    }
}

template <class T>
YrkStatus down(const T* src, int len, T* dst, int* dstLen, int factor, int* phase)
{
    if (const YrkStatus status = checkSampling(src, len, dst, dstLen, factor, phase)) return status;
    // Rounded up, because a group that is cut short still gives its first element. 10 elements at
    // factor 4 and phase 1 give 3, from indices 1, 5 and 9. A phase at or past the end gives none.
    const s64 first = read(phase), count = divideUp(len - first, factor);
    // Factor 1 admits only phase 0, which makes this a plain copy.
    if (factor == 1) copyVector(len, dst, src);
    else if (count > 0) pick((const Moved<T>*)src + first, len - first, (Moved<T>*)dst, count, factor);
    write(dstLen, int(count));
    // The distance from the end of this block to the next element due, here 1 + 3 * 4 - 10 = 3.
    // Passed on with the following block, it continues the sequence as if the two were one.
    write(phase, int(first + count * factor - len));
    return yrkStsOk;
}

template <class T>
YrkStatus up(const T* src, int len, T* dst, int* dstLen, int factor, int* phase)
{
    if (const YrkStatus status = checkSampling(src, len, dst, dstLen, factor, phase)) return status;
    // Multiplied in 64 bits and tested before anything is written: 2^30 elements at factor 2 are
    // refused.
    if (s64(len) * factor > INT32_MAX) return yrkStsBadLength;
    if (factor == 1) copyVector(len, dst, src);
    else spread((const Moved<T>*)src, len, (Moved<T>*)dst, factor, read(phase));
    write(dstLen, len * factor);
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksSampleDown_16s(const s16* src, int len, s16* dst, int* dstLen, int factor, int* phase)    { return down(src, len, dst, dstLen, factor, phase); }
YrkStatus yrksSampleDown_16sc(const s16c* src, int len, s16c* dst, int* dstLen, int factor, int* phase) { return down(src, len, dst, dstLen, factor, phase); }
YrkStatus yrksSampleDown_32f(const f32* src, int len, f32* dst, int* dstLen, int factor, int* phase)    { return down(src, len, dst, dstLen, factor, phase); }
YrkStatus yrksSampleDown_32fc(const f32c* src, int len, f32c* dst, int* dstLen, int factor, int* phase) { return down(src, len, dst, dstLen, factor, phase); }
YrkStatus yrksSampleDown_64f(const f64* src, int len, f64* dst, int* dstLen, int factor, int* phase)    { return down(src, len, dst, dstLen, factor, phase); }
YrkStatus yrksSampleDown_64fc(const f64c* src, int len, f64c* dst, int* dstLen, int factor, int* phase) { return down(src, len, dst, dstLen, factor, phase); }

YrkStatus yrksSampleUp_16s(const s16* src, int len, s16* dst, int* dstLen, int factor, int* phase)    { return up(src, len, dst, dstLen, factor, phase); }
YrkStatus yrksSampleUp_16sc(const s16c* src, int len, s16c* dst, int* dstLen, int factor, int* phase) { return up(src, len, dst, dstLen, factor, phase); }
YrkStatus yrksSampleUp_32f(const f32* src, int len, f32* dst, int* dstLen, int factor, int* phase)    { return up(src, len, dst, dstLen, factor, phase); }
YrkStatus yrksSampleUp_32fc(const f32c* src, int len, f32c* dst, int* dstLen, int factor, int* phase) { return up(src, len, dst, dstLen, factor, phase); }
YrkStatus yrksSampleUp_64f(const f64* src, int len, f64* dst, int* dstLen, int factor, int* phase)    { return up(src, len, dst, dstLen, factor, phase); }
YrkStatus yrksSampleUp_64fc(const f64c* src, int len, f64c* dst, int* dstLen, int factor, int* phase) { return up(src, len, dst, dstLen, factor, phase); }
