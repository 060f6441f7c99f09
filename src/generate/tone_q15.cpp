// Tones with Q15 parameters. Sample n is magn cos(phase + w n), rounded half away from zero, however it is come by.
#include "yrks/generate.h"

#include "phase.h"
#include "record.h"
#include "samples.h"

using namespace yrk;

struct YrksToneState_16s {
    static constexpr u32 kind = 0x434D4148;
    static constexpr int size = 48;

    u32 id = kind;
    f64 magn = 0, freq = 0, phase = 0;
    s32 counter = 0, allocatedHere = 0, started = 0;
};

namespace yrk::generate {
namespace {

class ExactTone {
public:
    explicit ExactTone(const YrksToneState_16s& tone) : magn(tone.magn), w(tone.freq * twoPi), phase(tone.phase) {}

    // A counter with the same angles that stays within 32 bits.
    static s32 counterFor(s64 n) { return s32(n < farOn ? n : farOn + n % 32768); }

    // The samples from first on.
    void fill(s16* dst, int len, s64 first) const
    {
        std::ptrdiff_t i = 0;
        if (len >= 2 * group) {
            const Turns turns(w, std::min(len, run));
            while (len - i >= group) {
                const int count = int(std::min<std::ptrdiff_t>(run, len - i)) / group * group;
                turned(dst + i, count, first + i, turns);
                i += count;
            }
        }
        singly(dst + i, int(len - i), first + i);
    }

private:
    static constexpr int run = 64, group = 8;
    static constexpr s64 farOn = 1 << 24;

    // cos(k w) and sin(k w) for the samples of a run.
    struct Turns {
        f64 cosines[run], sines[run];

        Turns(f64 w, int count)
        {
            cosines[0] = 1;
            sines[0] = 0;
            // Each round doubles what is known, by turning it on by the angle that follows it.
            const f64 cosine = std::cos(w), sine = std::sin(w);
            for (int known = 1; known < count; known *= 2) {
                const f64 c = cosines[known - 1] * cosine - sines[known - 1] * sine;
                const f64 s = sines[known - 1] * cosine + cosines[known - 1] * sine;
                for (int k = 0; k < known; ++k) {
                    cosines[known + k] = cosines[k] * c - sines[k] * s;
                    sines[known + k] = sines[k] * c + cosines[k] * s;
                }
            }
        }
    };

    // Every such tone repeats after 2^15 samples, and far on its angles would be too coarse for turned().
    f64 angle(s64 n) const { return phase + w * f64(n < farOn ? n : n % 32768); }

    void singly(s16* dst, int count, s64 first) const
    {
        for (int k = 0; k < count; ++k) write(dst + k, halfAwayTo<s16>(magn * std::cos(angle(first + k))));
    }

    // cos(a + k w) = cos a cos k w - sin a sin k w. That is off by the roundings of the angles and of the table at
    // most, which only matters next to a half: groups with such a value are done again.
    void turned(s16* dst, int count, s64 first, const Turns& turns) const
    {
        using V = Lanes<f64, group>;
        const f64 a = angle(first), re = magn * std::cos(a), im = magn * std::sin(a);
        const f64 safe = 0.5 - magn * ((a + 256) * 5e-16 + 1e-13);
        for (int k = 0; k < count; k += group) {
            const V v = load<V>(turns.cosines + k) * re - load<V>(turns.sines + k) * im;
            const V whole{roundEven(v.lo), roundEven(v.hi)}, rest = v - whole;
            if (every(maximum(magnitude(rest.lo), magnitude(rest.hi)) < safe))
                store(dst + k, saturate<s16>(truncate(whole)));
            else singly(dst + k, group, first + k);
        }
    }

    f64 magn, w, phase;
};

// Checks the parameters, and hands a fresh record of them to use().
template <class Use>
YrkStatus withTone(s16 magn, s16 freqQ15, int phaseQ15, Use use)
{
    if (magn <= 0) return yrkStsBadToneMagn;
    if (freqQ15 < 0 || freqQ15 > mostFreqQ15) return yrkStsBadToneFreq;
    if (phaseQ15 < 0 || phaseQ15 > mostPhaseQ15) return yrkStsBadTonePhase;
    return use(YrksToneState_16s{.magn = f64(magn), .freq = fromQ15(freqQ15), .phase = fromQ15(phaseQ15)});
}

} // namespace
} // namespace yrk::generate

using namespace yrk::generate;

YrkStatus yrksToneGetStateSizeQ15_16s(int* size) { return tellSize<YrksToneState_16s>(size); }
YrkStatus yrksToneFree(YrksToneState_16s* state) { return release(state); }

YrkStatus yrksToneInitQ15_16s(YrksToneState_16s* state, s16 magn, s16 freqQ15, int phaseQ15)
{
    if (!state) return yrkStsNullPointer;
    return withTone(magn, freqQ15, phaseQ15, [=](auto tone) { return place(tone, state); });
}

YrkStatus yrksToneInitAllocQ15_16s(YrksToneState_16s** state, s16 magn, s16 freqQ15, int phaseQ15)
{
    if (!state) return yrkStsNullPointer;
    return withTone(magn, freqQ15, phaseQ15, [=](auto tone) { return place(tone, state, yrksMalloc_16s); });
}

YrkStatus yrksToneQ15_16s(s16* dst, int len, YrksToneState_16s* state)
{
    return continueStream(dst, len, state, [=](YrksToneState_16s& tone) {
        const s64 first = tone.started ? tone.counter : 0, end = first + len;
        ExactTone(tone).fill(dst, len, first);
        tone.counter = ExactTone::counterFor(end);
        tone.started = 1;
    });
}

YrkStatus yrksToneQ15_Direct_16s(s16* dst, int len, s16 magn, s16 freqQ15, int phaseQ15)
{
    if (const YrkStatus status = checkVectors(len, dst)) return status;
    return withTone(magn, freqQ15, phaseQ15, [=](auto tone) {
        ExactTone(tone).fill(dst, len, 0);
        return yrkStsOk;
    });
}
