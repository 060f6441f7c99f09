// Triangle waves. A period begins at the peak, falls for pi + asym radians and rises for pi - asym.
#include "yrks/generate.h"

#include "phase.h"
#include "record.h"
#include "samples.h"

namespace yrk::generate {

// The wave by increments: what overshoots a peak is reflected onto the other edge, as offset + value * factor. Where it
// overshoots that edge as well, it wraps by a period and stays on its own. Packed to be a part of the record.
struct [[gnu::packed]] Triangle {
    // The change from one sample to the next on each edge. With magn 100, freq 0.01 and asym 0
    // these are -4 and 4.
    f64 fallingStep, risingStep;
    // Factors and offsets are named after the edge that is entered, not the one that is left. The
    // factor is the ratio of the two slopes, negative because the direction changes.
    f64 fallingFactor, risingFactor;
    // What a whole period amounts to on the line of one edge: 400 for magn 100 and asym 0.
    f64 risingWrap, fallingWrap;
    f64 fallingOffset, risingOffset;
    // The value is that of the next sample, not of the last one written.
    f64 step, value;
    s32 rising;

    // Needs asym below pi, since it divides by rise, and a phase within one period, since the line
    // of the rising edge would go on above magn.
    static Triangle at(f64 phase, f64 magn, f64 freq, f64 asym)
    {
        const f64 fall = pi + asym, rise = pi - asym, span = magn * (2 * twoPi);
        Triangle t{};
        t.risingStep = freq * span / rise;
        t.risingWrap = span / rise;
        t.risingFactor = (0 - fall) / rise;
        t.risingOffset = t.risingFactor * magn - magn;
        // With asym at -pi there is no falling edge to divide by. Its step, wrap and factor stay
        // 0, and the infinite offset makes turn() take the wrap, here 2 magn, each time.
        if (fall == 0) {
            t.fallingOffset = -std::numeric_limits<f64>::infinity(); // a sawtooth: every overshoot wraps
        } else {
            t.fallingStep = (0 - freq * span) / fall;
            t.fallingWrap = span / fall;
            t.fallingFactor = (0 - rise) / fall;
            t.fallingOffset = magn - t.fallingFactor * magn;
        }
        // The falling line runs from magn at phase 0 to -magn at fall, the rising one from there
        // back to magn at 2 pi. With asym 0, a phase of pi / 2 gives 0.
        t.value = fall > phase ? magn * (1 - (phase + phase) / fall) : magn * ((phase - fall) * 2 / rise - 1);
        t.step = fall > phase ? t.fallingStep : t.risingStep;
        // A freq of 0 counts as falling on either edge, which does no harm: the value never moves,
        // so no peak is passed.
        t.rising = t.step > 0;
        return t;
    }

    // Writes sample(value) to every Stride-th of n places.
    template <int Stride = 1, class P, class Sample>
    void fill(P* dst, std::ptrdiff_t n, f64 magn, Sample sample)
    {
        Triangle t = *this; // in registers, whatever dst points at
        std::ptrdiff_t i = 0;
        // Stays on one edge and tests only the peak ahead. True means that the value has passed it
        // and must be turned before it is written; false means that all n are written.
        const auto reaches = [&](auto beyond) {
            while (i < n) {
                write(dst + Stride * i++, sample(t.value));
                t.value += t.step;
                if (beyond()) [[unlikely]]
                    return true;
            }
            return false;
        };
        // If the last step passes a peak, the value is still turned before the loop ends, so a
        // later call can begin by writing it.
        while (t.rising ? reaches([&] { return t.value > magn; }) : reaches([&] { return t.value < -magn; }))
            t.turn(magn);
        *this = t;
    }

private:
    // With magn 100 and asym 0, a rising 103 becomes 200 - 103 = 97 and falls from there. With
    // asym -pi / 2 the falling edge is three times as steep: a rising 180 would become 400 - 540 =
    // -140, below the other peak, so it wraps to 180 - 266.67 = -86.67 and keeps rising.
    void turn(f64 magn)
    {
        const f64 reflected = rising ? fallingOffset + value * fallingFactor : risingOffset + value * risingFactor;
        if (rising ? reflected < -magn : reflected > magn) {
            value = rising ? value - risingWrap : value + fallingWrap;
        } else {
            value = reflected;
            rising = !rising;
            step = rising ? risingStep : fallingStep;
        }
    }
};

namespace {

// The wave as two straight lines over the phase, two phases at a time. At high frequencies this beats the increments,
// which turn every few samples.
void ownsTriangleFromPhase_64f(f64* dst, std::ptrdiff_t n, f64 magn, f64 asym, Lanes<f64, 2> phases, f64 advance)
{
    const f64 fall = pi + asym, rise = pi - asym;
    // This line passes through -magn at fall and magn at 2 pi.
    const f64 risingSlope = (magn + magn) / rise, risingStart = (0 - magn * (twoPi + fall)) / rise;
    const bool sawtooth = fall == 0;
    // A sawtooth uses the rising line on both sides. That avoids a division by zero, and a phase
    // of exactly 0, which is not above fall, still gets the right line.
    const f64 fallingSlope = sawtooth ? risingSlope : (0 - (magn + magn)) / fall;
    const f64 fallingStart = sawtooth ? risingStart : magn;
    const auto next = [&] {
        // One subtraction is enough, because advance is less than 2 pi for every freq below 0.5.
        const Lanes<f64, 2> at = phases > twoPi ? phases - twoPi : phases;
        phases = at + advance;
        return at > fall ? risingSlope * at + risingStart : fallingSlope * at + fallingStart;
    };
    for (std::ptrdiff_t i = 0; i + 2 <= n; i += 2) store(dst + i, next());
    // An odd n occurs only with real samples, and the second lane is then dropped.
    if (n % 2 == 1) write(dst + n - 1, next()[0]);
}

// Every check comes before the first write, so a call that fails leaves the caller's phase alone.
// On success the phase is moved on by len samples, ready for the next call.
template <class T, class Real>
YrkStatus triangle(T* dst, int len, f64 magn, Real freq, f64 asym, Real* pPhase)
{
    if (!pPhase) return yrkStsNullPointer;
    const f64 phase = read(pPhase), w = freq * twoPi;
    if (magn <= 0) return yrkStsBadTriangleMagn;
    if (freq < 0 || freq >= 0.5) return yrkStsBadTriangleFreq;
    // At pi the rising edge would have no width, and its slope is a division by that width. At -pi
    // the wave is a sawtooth.
    if (asym < -pi || asym >= pi) return yrkStsBadTriangleAsym;
    if (outsidePeriod(phase)) return yrkStsBadTrianglePhase;
    if (const YrkStatus status = checkVectors(len, dst)) return status;

    write(pPhase, phaseAfter<Real>(len, w, phase));
    // The imaginary part is ahead by fall + rise / 2, so it starts in the middle of the rising
    // edge when the real part is at its peak. For asym 0 that is 3 pi / 2, as a sine is to a
    // cosine.
    const f64 imaginary = phase + (twoPi + (pi + asym)) / 2;
    if constexpr (std::is_same_v<Real, f64>) {
        if (freq >= (isComplex<T> ? 0.11 : 0.14)) {
            // The lanes are the two parts of one complex sample, which move on by w, or two
            // neighbouring real samples, which move on by 2 w.
            const Lanes<f64, 2> phases{phase, isComplex<T> ? imaginary : phase + w};
            ownsTriangleFromPhase_64f(parts(dst), std::ptrdiff_t(len) * partsOf<T>, magn, asym, phases,
                                      isComplex<T> ? w : 2 * w);
            return yrkStsOk;
        }
    }
    const f64 starts[] = {phase, imaginary >= twoPi ? imaginary - twoPi : imaginary};
    // Complex samples take two passes, each over every second number: real parts at 0, 2, 4,
    // imaginary ones at 1, 3, 5.
    for (int part = 0; part < partsOf<T>; ++part) {
        Triangle wave = Triangle::at(starts[part], magn, freq, asym);
        wave.fill<partsOf<T>>(parts(dst) + part, len, magn, [](f64 v) { return truncatedTo<Part<T>>(v); });
    }
    return yrkStsOk;
}

} // namespace
} // namespace yrk::generate

using namespace yrk;
using namespace yrk::generate;

struct YrksTriangleState_16s {
    static constexpr u32 kind = 0x434D4149;
    static constexpr int size = 136;

    // First in the record, where checkKind() looks for it.
    u32 id;
    f64 magn, freq, phase, asym;
    Triangle wave{}; // set up by the first call
    // place() sets allocatedHere only for a block it allocated itself, and release() leaves other
    // records alone.
    s32 allocatedHere = 0, started = 0;
};

namespace {

// Checks the parameters, and hands a fresh record of them to use().
template <class Use>
YrkStatus withTriangle(s16 magn, s16 freqQ15, int phaseQ15, int asymQ15, Use use)
{
    if (magn <= 0) return yrkStsBadTriangleMagn;
    if (freqQ15 < 0 || freqQ15 > mostFreqQ15) return yrkStsBadTriangleFreq;
    if (phaseQ15 < 0 || phaseQ15 > mostPhaseQ15) return yrkStsBadTrianglePhase;
    if (asymQ15 < -piQ15 || asymQ15 > piQ15) return yrkStsBadTriangleAsym;
    using State = YrksTriangleState_16s;
    // Q15 numbers are divided by 2^15, so a freqQ15 of 8192 is 0.25. The wave and both flags keep
    // their defaults.
    return use(State{State::kind, f64(magn), fromQ15(freqQ15), fromQ15(phaseQ15), fromQ15(asymQ15)});
}

} // namespace

YrkStatus yrksTriangleGetStateSizeQ15_16s(int* size) { return tellSize<YrksTriangleState_16s>(size); }
YrkStatus yrksTriangleFree(YrksTriangleState_16s* state) { return release(state); }

YrkStatus yrksTriangleInitQ15_16s(YrksTriangleState_16s* state, s16 magn, s16 freqQ15, int phaseQ15, int asymQ15)
{
    // Checked ahead of the parameters, so a null state is reported even if they are bad too.
    if (!state) return yrkStsNullPointer;
    return withTriangle(magn, freqQ15, phaseQ15, asymQ15, [=](auto t) { return place(t, state); });
}

YrkStatus yrksTriangleInitAllocQ15_16s(YrksTriangleState_16s** state, s16 magn, s16 freqQ15, int phaseQ15, int asymQ15)
{
    if (!state) return yrkStsNullPointer;
    return withTriangle(magn, freqQ15, phaseQ15, asymQ15, [=](auto t) { return place(t, state, yrksMalloc_16s); });
}

YrkStatus yrksTriangleQ15_16s(s16* dst, int len, YrksTriangleState_16s* state)
{
    return continueStream(dst, len, state, [=](YrksTriangleState_16s& t) {
        // Later calls go on from the wave; t.phase remains the phase at the start.
        if (!t.started) t.wave = Triangle::at(t.phase, t.magn, t.freq, t.asym);
        t.wave.fill(dst, len, t.magn, [](f64 v) { return halfAwayTo<s16>(v); });
        t.started = 1;
    });
}

YrkStatus yrksTriangleQ15_Direct_16s(s16* dst, int len, s16 magn, s16 freqQ15, int phaseQ15, int asymQ15)
{
    if (const YrkStatus status = checkVectors(len, dst)) return status;
    return withTriangle(magn, freqQ15, phaseQ15, asymQ15, [=](auto t) {
        // A local copy, so the advanced phase is discarded. With f32 here the samples come from
        // the increments, and are truncated where the call with a state rounds half away from
        // zero: 2.7 gives 2, not 3.
        auto phase = f32(t.phase);
        return triangle(dst, len, t.magn, f32(t.freq), t.asym, &phase);
    });
}

// clang-format off
YrkStatus yrksTriangle_Direct_16s(s16* dst, int len, s16 magn, f32 freq, f32 asym, f32* phase)   { return triangle(dst, len, magn, freq, asym, phase); }
YrkStatus yrksTriangle_Direct_32f(f32* dst, int len, f32 magn, f32 freq, f32 asym, f32* phase)   { return triangle(dst, len, magn, freq, asym, phase); }
// Only this entry and the complex one in f64 can switch to computing from the phase at high
// frequencies.
YrkStatus yrksTriangle_Direct_64f(f64* dst, int len, f64 magn, f64 freq, f64 asym, f64* phase)   { return triangle(dst, len, magn, freq, asym, phase); }
YrkStatus yrksTriangle_Direct_16sc(s16c* dst, int len, s16 magn, f32 freq, f32 asym, f32* phase) { return triangle(dst, len, magn, freq, asym, phase); }
YrkStatus yrksTriangle_Direct_32fc(f32c* dst, int len, f32 magn, f32 freq, f32 asym, f32* phase) { return triangle(dst, len, magn, freq, asym, phase); }
YrkStatus yrksTriangle_Direct_64fc(f64c* dst, int len, f64 magn, f64 freq, f64 asym, f64* phase) { return triangle(dst, len, magn, freq, asym, phase); }
