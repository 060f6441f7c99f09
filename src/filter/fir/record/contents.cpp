/*
 * Brings a caller's taps into the form in which a record holds them, then rebuilds what the
 * filters derive from them. For 16-bit records, integers are shifted right and floats scaled by a
 * power of two until they fit, and tapsFactor keeps the exponent; floating-point records just take
 * the taps reversed. The polyphase table and the spectrum are made from pTaps, so pTaps has to be
 * final first.
 */
#include "contents.h"

#include <climits>
#include <cmath>

#include "filter/overlap_save.h"
#include "polyphase.h"

namespace yrk {

namespace {

// The places by which integers have to move right until no magnitude is above the limit.
template <class T>
int fittingShift(const T* values, std::ptrdiff_t n, s64 limit)
{
    // In 64 bits even the magnitude of the lowest s32 exists.
    s64 largest = 0;
    for (std::ptrdiff_t i = 0; i < n; ++i) largest = std::max(largest, std::abs(s64(read(values + i))));
    int shift = 0;
    while (largest >> shift > limit) ++shift;
    return shift;
}

// No held tap is -32768, whose negative 16 bits don't have. Taps of 32 bits stay one further below.
template <class Given>
constexpr s64 fittingLimit = sizeof(Part<Given>) == 2 ? 32767 : 32766;

template <class Tap, class Given>
void fitTaps(FIRRecord<Tap>& record, const Given* taps, int factor)
{
    // Shifting right rounds down: -65533 >> 1 is -32767, although 65533 >> 1 is 32766. With a
    // limit of 32767 for 32-bit taps, -65535 would become -32768.
    const int shift = fittingShift(parts(taps), std::ptrdiff_t(record.tapsLen) * partsOf<Tap>, fittingLimit<Given>);
    copyReversed(taps, record.pTaps, record.tapsLen, [=](s32 tap) { return tap >> shift; });
    record.tapsFactor = int(std::min<s64>(s64(factor) + shift, INT_MAX));
}

// The exponent, from -32 to 32, of the unit in which floats fill 16 bits best.
int quantisingExponent(const f32* values, std::ptrdiff_t n)
{
    f32 largest = 0;
    // With largest as its first argument, std::max passes over NaN.
    for (std::ptrdiff_t i = 0; i < n; ++i) largest = std::max(largest, std::abs(read(values + i)));
    int exponent = 0;
    if (largest > 32767) {
        for (; exponent < 32 && largest > 32767; ++exponent) largest /= 2;
    } else {
        // A largest tap of 1 doubles up to 16384, which gives -14; taps that are all zero run on
        // to -32.
        for (; exponent > -32 && 2 * largest < 32767; --exponent) largest *= 2;
    }
    return exponent;
}

template <class Tap, class Given>
void quantiseTaps(FIRRecord<Tap>& record, const Given* taps)
{
    const std::ptrdiff_t n = std::ptrdiff_t(record.tapsLen) * partsOf<Tap>;
    record.tapsFactor = quantisingExponent(parts(taps), n);
    copyReversed(taps, record.pTaps, record.tapsLen, [unit = powerOfTwo_32f(-record.tapsFactor)](f32 tap) {
        // The clamp matters for taps that 32 halvings don't bring into range, infinities among
        // them.
        return std::isnan(tap) ? 0 : halfAwayTo<s32>(f64(std::clamp(tap * unit, -32767.f, 32767.f)));
    });
    if (!record.isMultiRate()) return;
    // These go on as if they had been given in 32 bits.
    s16* held = parts(record.pTaps);
    // A largest magnitude of 32767 is above this limit: then all taps are halved, and the factor
    // grows by one.
    const int shift = fittingShift(held, n, fittingLimit<s32>);
    for (std::ptrdiff_t i = 0; i < n; ++i) held[i] >>= shift;
    record.tapsFactor += shift;
}

} // namespace

template <class Tap, class Given>
void setTaps(FIRRecord<Tap>& record, const Given* taps, [[maybe_unused]] int factor)
{
    if constexpr (!isInteger<Tap>) copyReversed(taps, record.pTaps, record.tapsLen);
    else if constexpr (isInteger<Given>) fitTaps(record, taps, factor);
    else quantiseTaps(record, taps);

    if (record.isMultiRate()) fillPolyphaseTaps(record);
    if constexpr (!isInteger<Tap>) {
        if (record.fftLen < 1) return;
        // Reversing the reversed taps puts h[0] first again, now in the record's own type.
        copyReversed(record.pTaps, record.pTapsSpec, record.tapsLen);
        makeTapsSpectrum(*record.pFFTSpec, record.pTapsSpec, record.tapsLen, record.pFFTWork);
    }
}

template void setTaps(FIRRecord<f32>&, const f32*, int);
template void setTaps(FIRRecord<f32c>&, const f32c*, int);
template void setTaps(FIRRecord<f64>&, const f64*, int);
template void setTaps(FIRRecord<f64>&, const s32*, int);
template void setTaps(FIRRecord<f64c>&, const f64c*, int);
template void setTaps(FIRRecord<s16>&, const s16*, int);
template void setTaps(FIRRecord<s16>&, const s32*, int);
template void setTaps(FIRRecord<s16>&, const f32*, int);
template void setTaps(FIRRecord<s16c>&, const s32c*, int);
template void setTaps(FIRRecord<s16c>&, const f32c*, int);

} // namespace yrk
