// Tones by recurrence. The accurate and the fast way differ in the lanes that they step by, and in the blocks after
// which they start anew from the cosine itself.
#include "yrks/generate.h"

#include "phase.h"
#include "samples.h"

namespace yrk::generate {
namespace {

// Samples of type T from a recurrence in N lanes of a Precision. Complex samples take two lanes each.
template <class T, class Precision, int N>
class Tone {
    using P = Part<T>;
    static constexpr bool accurate = N == 2;
    static constexpr int step = std::is_same_v<Precision, f32> ? 16 : 8; // parts

public:
    Tone(f64 magn, f64 w, f64 phase, int block)
        : magn(magn), w(w), phase(phase), twiceCosine(2 * std::cos(w)), block(block)
    {
    }

    [[gnu::noinline]] void fill(T* dst, int len) const
    {
        const bool pastCache = len >= streamFromBytes / std::ptrdiff_t(sizeof(T)) && (std::uintptr_t)dst % 16 == 0;
        std::ptrdiff_t n = 0;
        if (pastCache) {
            for (; n + 4 * block <= len; n += 4 * block) blocks<4, true>(dst, n, block);
            streamFence();
        }
        for (; n + 4 * block <= len; n += 4 * block) blocks<4>(dst, n, block);
        for (; n + 2 * block <= len; n += 2 * block) blocks<2>(dst, n, block);
        for (; n < len; n += block) blocks<1>(dst, n, std::min(block, len - n));
    }

private:
    // One recurrence leaves the processor waiting, so Count blocks of count samples each run side by side.
    template <int Count, bool pastCache = false>
    [[gnu::noinline, gnu::flatten]] void blocks(T* vector, std::ptrdiff_t first, std::ptrdiff_t count) const
    {
        P* const dst = parts(vector + first);
        const std::ptrdiff_t n = count * partsOf<T>, apart = block * partsOf<T>;
        f64 seeds[Count][2 * N];
        for (int b = 0; b < Count; ++b) seed(seeds[b], first + b * block);
        Recurrence<Precision, N> runs[Count];
        unrolled<0, Count - 1>([&](int b) { runs[b] = {seeds[b], factor()}; });

        std::ptrdiff_t i = 0;
        for (; i + step <= n; i += step) {
            unrolled<0, Count - 1>([&](int b) {
                const auto v = samples(take<step>(runs[b]));
                if constexpr (pastCache) streamBy16(dst + b * apart + i, v);
                else store(dst + b * apart + i, v);
            });
        }
        if (i < n) storeFirst(dst + i, samples(take<step>(runs[0])), n - i); // only a block by itself is short

        // The seeds are samples too, and were computed in double precision.
        if constexpr (std::is_integral_v<P> && !accurate) {
            for (int b = 0; b < Count; ++b) {
                const auto head = samples(load<Lanes<f64, step>>(seeds[b]));
                if (n < step) storeFirst(dst, head, n);
                else store(dst + b * apart, head);
            }
        }
    }

    template <class V>
    static Lanes<P, laneCount<V>> samples(V v)
    {
        if constexpr (std::is_same_v<Element<V>, f64>) return truncatedTo<P>(v);
        else return roundedTo<P>(v);
    }

    // The lanes of a recurrence can't shift to a boundary of 32 bytes, and most long vectors lie on one of 16.
    template <class V>
    static void streamBy16(P* p, V v)
    {
        if constexpr (inHalves<V>) {
            streamBy16(p, v.lo);
            streamBy16(p + laneCount<V> / 2, v.hi);
        } else if constexpr (sizeof v == 32) {
            stream((u8*)p, halves<u8>(v));
        } else {
            stream(p, v);
        }
    }

    // The first values of the block that begins with sample n.
    void seed(f64 (&x)[2 * N], std::ptrdiff_t n) const
    {
        // Two large angles that are rounded apart would give the recurrence a wrong frequency to start from.
        const f64 start = !accurate ? f64(n) * w + phase : n == 0 ? phase : phaseAfter<f64>(n, w, phase);
        const f64 angles[] = {start, accurate ? start + w : f64(n + 1) * w + phase};
        for (int i = 0; i < 2; ++i) {
            x[i * partsOf<T>] = magn * std::cos(angles[i]);
            // Kept from the compiler's sincos, whose last bit may differ.
            if constexpr (isComplex<T>) x[2 * i + 1] = magn * std::sin(inRegister(angles[i]));
        }
        continueSinusoid<partsOf<T>>(x, twiceCosine);
    }

    // 2 cos(k w) for the k samples in the lanes.
    f64 factor() const
    {
        constexpr int k = N / partsOf<T>;
        const f64 square = twiceCosine * twiceCosine, fourfold = square * (square - 4) + 2;
        return k == 1 ? twiceCosine : k == 2 ? square - 2 : k == 4 ? fourfold : fourfold * fourfold - 2;
    }

    f64 magn, w, phase, twiceCosine;
    std::ptrdiff_t block;
};

template <class T, class Real>
YrkStatus tone(T* dst, int len, f64 magn, Real freq, Real* pPhase, YrkAccuracyHint hint)
{
    if (!pPhase) return yrkStsNullPointer;
    const f64 phase = read(pPhase), w = freq * twoPi;
    if (magn <= 0) return yrkStsBadToneMagn;
    if (freq < 0 || freq >= 0.5 * partsOf<T>) return yrkStsBadToneFreq;
    if (outsidePeriod(phase)) return yrkStsBadTonePhase;
    if (const YrkStatus status = checkVectors(len, dst)) return status;

    write(pPhase, phaseAfter<Real>(len, w, phase));
    if (hint == yrkHintFast) Tone<T, Real, registerLanes<Real>>(magn, w, phase, 256 * sizeof(Real)).fill(dst, len);
    else Tone<T, f64, 2>(magn, w, phase, len > longestDrift ? 1024 : len).fill(dst, len);
    return yrkStsOk;
}

} // namespace
} // namespace yrk::generate

using namespace yrk;
using namespace yrk::generate;

// clang-format off
YrkStatus yrksTone_Direct_16s(s16* dst, int len, s16 magn, f32 freq, f32* phase, YrkAccuracyHint hint)   { return tone(dst, len, magn, freq, phase, hint); }
YrkStatus yrksTone_Direct_32f(f32* dst, int len, f32 magn, f32 freq, f32* phase, YrkAccuracyHint hint)   { return tone(dst, len, magn, freq, phase, hint); }
YrkStatus yrksTone_Direct_64f(f64* dst, int len, f64 magn, f64 freq, f64* phase, YrkAccuracyHint hint)   { return tone(dst, len, magn, freq, phase, hint); }
YrkStatus yrksTone_Direct_16sc(s16c* dst, int len, s16 magn, f32 freq, f32* phase, YrkAccuracyHint hint) { return tone(dst, len, magn, freq, phase, hint); }
YrkStatus yrksTone_Direct_32fc(f32c* dst, int len, f32 magn, f32 freq, f32* phase, YrkAccuracyHint hint) { return tone(dst, len, magn, freq, phase, hint); }
YrkStatus yrksTone_Direct_64fc(f64c* dst, int len, f64 magn, f64 freq, f64* phase, YrkAccuracyHint hint) { return tone(dst, len, magn, freq, phase, hint); }
