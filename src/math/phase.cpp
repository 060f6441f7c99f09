// Phases of complex numbers, alone and with their magnitudes.
#include "yrks/polar.h"

#include <cmath>
#include <numbers>

#include "angle.h"
#include "common/scale.h"
#include "flags.h"
#include "loop.h"

using namespace yrk;

namespace {

// The parts of a block as floating point of type T.
template <class T, class Z>
auto partsAs(Z z)
{
    // Packed 16-bit pairs are first split into sign-extended 32-bit parts. The inner call then
    // gets a Complex and takes the other branch, so the recursion is one level deep.
    if constexpr (inHalves<Z>) return partsAs<T>(unpacked(z));
    else return Complex{convert<T>(z.re), convert<T>(z.im)};
}

// --- Floating-point results -----------------------------------------------------------------------------------------

template <class T>
struct Phase {
    using V = Vec<T>;
    // The limits of ordinary(): for f32 low is 2^-102 and high is just under 2^126. They leave
    // room at both ends for the scaling in careful().
    static constexpr T low = std::numeric_limits<T>::min() * 0x1p24f, high = std::numeric_limits<T>::max() / 4;
    // Three quarters of pi are worked out in long double and rounded to T once; 3 * pi / 4 in T
    // would start from a pi already rounded.
    static constexpr T pi = std::numbers::pi_v<T>, threeQuarters = T(3 * std::numbers::pi_v<long double> / 4);

    // Both comparisons are false for a NaN, and infinity fails the second, so neither counts as
    // ordinary. Only re has a lower limit; im may be 0.
    static auto ordinary(auto re, auto im) { return (magnitude(re) > low) & (magnitude(re) + magnitude(im) < high); }
    static auto plain(auto re, auto im)
    {
        // angle() works on magnitudes and is told apart whether re is negative, which gives a
        // phase from 0 to pi; the sign of im is put on last. For re = im = -1 that is 3 pi / 4,
        // then -3 pi / 4.
        return timesSignOf(im, magnitude(angle(magnitude(re), magnitude(im), re < T(0))));
    }

    // Every case is computed for all lanes and the right one chosen lane by lane, so the order of
    // the choices at the end matters: the last one overrides the rest.
    [[gnu::noinline]] static V careful(V re, V im)
    {
        const V x = magnitude(re), y = magnitude(im), larger = maximum(x, y);
        // Only lanes with a nonzero finite re and a finite im can go through angle(). The others
        // are handed 1 and 0 in their place, and their results are replaced below.
        const auto usable = (x > 0) & (x < infinityOf<V>)&(y < infinityOf<V>);
        // Scaling both parts by the same power of two leaves their ratio, and so the angle, as it
        // is. In f32 two parts of 2^-140 become 2^-76, clear of the subnormals, and an eighth
        // keeps the sum of two very large parts finite.
        const V unit = choose(larger <= low, 0x1p64, choose(x + y >= high, 0.125, 1));
        const V computed = magnitude(angle(choose(usable, x * unit, 1), where(usable, y * unit), re < 0));

        // On the imaginary axis and at infinity.
        const V atInfinity = choose(y == infinityOf<V>, choose(re < 0, threeQuarters, pi / 4), where(re < 0, pi));
        // For an infinite re this takes 0, pi, or an odd multiple of pi / 4 if im is infinite too.
        // What remains is re = 0 or only im infinite, and both lie at pi / 2.
        const V fixed = choose(x == infinityOf<V>, atInfinity, pi / 2);
        // Here the result is 0 without the sign of im: at the origin, whatever signs the two zeros
        // have, and at positive infinity with a finite im.
        const auto unsigned0 = (larger == 0) | ((re == infinityOf<V>)&(y < infinityOf<V>));
        const V numbers = choose(unsigned0, 0, timesSignOf(im, choose(usable, computed, fixed)));

        // In f32 a NaN from the input is passed on, that of re before that of im; f64 always
        // returns the same NAN.
        const V others = inFloats<V> ? choose(x == x, y, x) : spread<V>(NAN);
        // A NaN is unequal to itself, so this test finds it in either part, and whatever was
        // worked out for such a lane is dropped.
        return choose((x == x) & (y == y), numbers, others);
    }
};

template <class T, class Source>
YrkStatus phases(unsigned tested, int len, T* dst, Source src)
{
    const auto rule = [](auto z) {
        const auto [re, im] = partsAs<T>(z);
        return evaluate(Phase<T>(), re, im);
    };
    // The flags in tested are always among those cleared; invalid and underflow are cleared even
    // where they are not tested.
    const unsigned cleared = tested | mxcsrInvalid | mxcsrUnderflow;
    return checked(clearingFlags(tested, cleared, kernelOf<registerLanes<T>, 4 * registerLanes<T>>(rule)), len, dst,
                   src);
}

// The quotient of two nonzero 16-bit parts is at least 1/32768, far from underflow, so the invalid
// flag is the only one tested here.
YrkStatus phases_16s32f(int len, f32* dst, auto src) { return phases(mxcsrInvalid, len, dst, src); }
YrkStatus phases_32f(int len, f32* dst, auto src) { return phases(mxcsrInvalid | mxcsrUnderflow, len, dst, src); }
YrkStatus phases_64f(int len, f64* dst, auto src) { return phases(mxcsrDenormal | mxcsrUnderflow, len, dst, src); }

// --- Integer results ------------------------------------------------------------------------------------------------

// Integers need no care but at 0, which is moved a little way along the real axis.
template <class T>
auto phaseOfIntegers(auto z)
{
    const auto [re, im] = partsAs<T>(z);
    // A nonzero integer is at least 1, so only re = 0 is changed. With im = 5 the phase then
    // misses pi / 2 by 2^-28 / 5, less than f32 can show there, and at the origin im = 0 still
    // gives 0.
    constexpr T little = sizeof(T) == 4 ? 0x1p-28 : 0x1p-60;
    return timesSignOf(im, angle(atLeast(magnitude(re), little), magnitude(im), re < T(0)));
}

// For results from -3 to 3 a straight line over each quadrant is angle enough.
Vec<f32> pseudoAngle(Complex<Vec<f32>> z)
{
    // t runs from 1 to -1 as the phase goes from 0 to pi / 2, and from 1 to -1 again up to pi. The
    // lower limit of 1 matters only at the origin, where it avoids 0 / 0.
    const Vec<f32> x = magnitude(z.re), y = magnitude(z.im), t = timesSignOf(z.re, x - y) / atLeast(x + y, 1);
    // The centre of the quadrant less t eighths of a turn. For 3 + 4i, t is -1/7 and p about 0.90,
    // where the true angle is 0.93; both round to 1.
    const Vec<f32> p = choose(z.re < 0, Phase<f32>::threeQuarters, Phase<f32>::pi / 4) - t * (Phase<f32>::pi / 4);
    // On the imaginary axis the rounded result is put in directly: 2 for pi / 2, and 0 at the
    // origin.
    return timesSignOf(z.im, choose(x == 0, where(y > 0, 2), p));
}

// Below this factor the phases are worked out in double precision.
template <class D>
constexpr int finestInFloats = sizeof(D) == 2 ? -28 : -20;

template <class D>
constexpr auto integerPhases(int scaleFactor)
{
    return [=](std::ptrdiff_t n, D* dst, auto src) {
        if (scaleFactor == 0)
            return kernelOf<8>([](auto z) { return roundedTo<D>(pseudoAngle(partsAs<f32>(z))); })(n, dst, src);
        // Above 2 every phase rounds to 0, as pi / 8 is only 0.39; with 2, pi / 4 is 0.79 and
        // still rounds to 1.
        const f32 factor = scaleFactor > 2 ? 0 : powerOfTwo_32f(-scaleFactor);
        return kernelOf<8, 32>([=](auto z) { return roundedTo<D>(phaseOfIntegers<f32>(z) * factor); })(n, dst, src);
    };
}

// Halves go away from zero, whatever the caller's rounding. From 2^64 on the smallest phase saturates.
template <class D, class Source>
YrkStatus finePhases(int len, D* dst, Source src, int scaleFactor)
{
    const auto rule = [factor = powerOfTwo_64f(-std::max(scaleFactor, -64))](auto z) {
        auto phase = phaseOfIntegers<f64>(z);
        // For 16-bit results the phase is first rounded to f32, so that what gets scaled is a
        // value f32 can hold.
        if constexpr (sizeof(D) == 2) phase = convert<f64>(convert<f32>(phase));
        // Half is added to the magnitude and the sign put back after, so 2.5 goes to 3 and -2.5 to
        // -3.
        return saturate<D>(timesSignOf(phase, magnitude(phase) * factor + 0.5));
    };
    return inNearest([=] { return checked(kernelOf<8>(rule), len, dst, src); });
}

template <class D, class Source>
YrkStatus scaledPhases(int len, D* dst, Source src, int scaleFactor)
{
    // Single precision has 24 bits, too few for the finest scales: s32 results change over at
    // scaleFactor -21, s16 results at -29. This also bounds the power of two that integerPhases()
    // forms.
    if (scaleFactor < finestInFloats<D>) return finePhases(len, dst, src, scaleFactor);
    const auto kernel = integerPhases<D>(scaleFactor);
    constexpr unsigned tested = mxcsrInvalid | mxcsrDenormal;
    // Only the 32-bit results run with the flags cleared; the 16-bit kernel runs as it is.
    if constexpr (sizeof(D) == 2) return checked(kernel, len, dst, src);
    else return checked(clearingFlags(tested, tested | mxcsrUnderflow, kernel), len, dst, src);
}

// --- With the magnitudes --------------------------------------------------------------------------------------------

// The phases are written even where the magnitudes are refused.
template <class F, class T, class... S>
YrkStatus toPolar(F magnitudes, F phases, int len, T* magn, T* phase, const S*... src)
{
    // The phases are computed from src after the magnitudes have been written, so magn must not
    // share memory with src. If both calls return something other than yrkStsOk, the status of the
    // magnitudes wins.
    const YrkStatus first = magnitudes(src..., magn, len), second = phases(src..., phase, len);
    return first != yrkStsOk ? first : second;
}

} // namespace

YrkStatus yrksCartToPolar_16sc_Sfs(const s16c* src, s16* magn, s16* phase, int len, int magnSf, int phaseSf)
{
    const YrkStatus status = yrksMagnitude_16sc_Sfs(src, magn, len, magnSf);
    // Unlike toPolar(), this stops at any status of the magnitudes but yrkStsOk and leaves phase
    // unwritten.
    return status != yrkStsOk ? status : yrksPhase_16sc_Sfs(src, phase, len, phaseSf);
}

// clang-format off
YrkStatus yrksCartToPolar_32f(const f32* re, const f32* im, f32* magn, f32* phase, int len) { return toPolar(yrksMagnitude_32f, yrksPhase_32f, len, magn, phase, re, im); }
YrkStatus yrksCartToPolar_64f(const f64* re, const f64* im, f64* magn, f64* phase, int len) { return toPolar(yrksMagnitude_64f, yrksPhase_64f, len, magn, phase, re, im); }
YrkStatus yrksCartToPolar_32fc(const f32c* src, f32* magn, f32* phase, int len)             { return toPolar(yrksMagnitude_32fc, yrksPhase_32fc, len, magn, phase, src); }
YrkStatus yrksCartToPolar_64fc(const f64c* src, f64* magn, f64* phase, int len)             { return toPolar(yrksMagnitude_64fc, yrksPhase_64fc, len, magn, phase, src); }

YrkStatus yrksPhase_32f(const f32* re, const f32* im, f32* dst, int len)             { return phases_32f(len, dst, SplitVector{re, im}); }
YrkStatus yrksPhase_64f(const f64* re, const f64* im, f64* dst, int len)             { return phases_64f(len, dst, SplitVector{re, im}); }
YrkStatus yrksPhase_16s32f(const s16* re, const s16* im, f32* dst, int len)          { return phases_16s32f(len, dst, SplitVector{re, im}); }
YrkStatus yrksPhase_16s_Sfs(const s16* re, const s16* im, s16* dst, int len, int sf) { return scaledPhases(len, dst, SplitVector{re, im}, sf); }
YrkStatus yrksPhase_32fc(const f32c* src, f32* dst, int len)                         { return phases_32f(len, dst, src); }
YrkStatus yrksPhase_64fc(const f64c* src, f64* dst, int len)                         { return phases_64f(len, dst, src); }
YrkStatus yrksPhase_16sc32f(const s16c* src, f32* dst, int len)                      { return phases_16s32f(len, dst, src); }
YrkStatus yrksPhase_16sc_Sfs(const s16c* src, s16* dst, int len, int sf)             { return scaledPhases(len, dst, src, sf); }
// D is s32 here, which selects the change to double precision at -21 and the kernel with cleared
// flags.
YrkStatus yrksPhase_32sc_Sfs(const s32c* src, s32* dst, int len, int sf)             { return scaledPhases(len, dst, src, sf); }
