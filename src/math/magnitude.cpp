// Magnitudes of complex numbers and their squares.
#include "yrks/polar.h"

#include "integer_root.h"
#include "loop.h"

using namespace yrk;

namespace {

// --- Floating-point results -----------------------------------------------------------------------------------------

constexpr auto power = []<class Z>(Z z) {
    // Pairs of 16-bit parts arrive packed in 32-bit lanes, in two halves, and are squared and
    // added as integers before they become floats. Everything else arrives as a Complex with its
    // parts apart.
    if constexpr (inHalves<Z>) return sumAsFloats(sumOfSquares_16s(z));
    else return z.re * z.re + z.im * z.im;
};
// Widens before squaring. The square of the largest f32 is near 2^256, far beyond f32 but well
// within f64, and two squares of 32-bit integers add up to at most 2^63.
constexpr auto power_64f = [](auto z) { return power(Complex{convert<f64>(z.re), convert<f64>(z.im)}); };

template <class T, class Source>
YrkStatus powers(int len, T* dst, Source src)
{
    // The block size follows the type of the result, not of the source: two registers of T at a
    // time, then one.
    return checked(kernelOf<registerLanes<T>, 2 * registerLanes<T>>(power), len, dst, src);
}

template <class T, class Source>
YrkStatus magnitudes(int len, T* dst, Source src)
{
    // The same power as in powers(), with a root on top, so both accept the same kinds of source.
    constexpr auto kernel = kernelOf<registerLanes<T>>([](auto z) { return squareRoot(power(z)); });
    // The length from which the work is divided depends on the result: 1000000 elements for f32,
    // 300000 for f64, whose roots take longer.
    return threaded(2, sizeof(T) == 4 ? forkLightFrom : forkMediumFrom, kernel, len, dst, src);
}

// --- Integer results ------------------------------------------------------------------------------------------------

template <class Source>
YrkStatus powers_16s(int len, s16* dst, Source src, int scaleFactor)
{
    // At most one of the two shifts is other than 0: scaleFactor 3 gives right = 3 and left = 0,
    // while -2 gives right = 0 and left = 2. The right shift needs no upper limit, as
    // _mm_srl_epi32 yields 0 for counts above 31.
    const __m128i right = _mm_cvtsi32_si128(std::max(scaleFactor, 0));
    // Fifteen places are enough: the smallest sum that is not 0 then becomes 32768, which already
    // saturates.
    const int left = -std::clamp(scaleFactor, -15, 0);
    // Two parts of -32768 add up to 2^31, which is negative as an s32, hence the logical shift and
    // the unsigned minimum.
    const auto scaled = [=](Vec<s32> sum) {
        // The limit comes before the left shift, so that the shift cannot overflow: 32767 << 15 is
        // still below 2^31. Bits shifted out to the right are dropped: the parts 3 and 4 give 25,
        // and with scaleFactor 3 the result is 3.
        return (Vec<s32>)minimum((Vec<u32>)_mm_srl_epi32((__m128i)sum, right), broadcast<Vec<u32>>(INT16_MAX)) << left;
    };
    // Brings what the left shift raised above 32767 back to that limit.
    return checked(kernelOf<8>([=](auto z) { return saturate<s16>(piecewise(scaled, sumOfSquares_16s(z))); }), len, dst,
                   src);
}

template <class Source>
YrkStatus magnitudes_16s(int len, s16* dst, Source src, int scaleFactor)
{
    // The IntegerRoot is made once from scaleFactor and captured, so the blocks share it.
    const auto rule = [root = IntegerRoot(scaleFactor)](auto z) { return saturate<s16>(root(sumOfSquares_16s(z))); };
    return threaded(2, forkLightFrom, kernelOf<8>(rule), len, dst, src);
}

YrkStatus powers_32s(int len, s32* dst, const s32c* src, int scaleFactor)
{
    // Beyond these limits nothing changes. At -31 a sum of 1 becomes 2^31 and saturates; at 64
    // even the largest sum, 2^63, comes down to 0.5.
    const f64 factor = powerOfTwo_64f(-std::clamp(scaleFactor, -31, 64));
    return checked(kernelOf<4>([=](auto z) { return saturate<s32>(power_64f(z) * factor); }), len, dst, src);
}

YrkStatus magnitudes_32s(int len, s32* dst, const s32c* src, int scaleFactor)
{
    // The upper limit is lower than in powers_32s() because the root is at most 2^31.5: times
    // 2^-33 that is about 0.35, which rounds to 0. With 32 it would be about 0.71 and round to 1.
    const f64 factor = powerOfTwo_64f(-std::clamp(scaleFactor, -31, 33));
    // The factor is applied after the root, so scaleFactor counts powers of two of the magnitude,
    // not of its square.
    const auto kernel = kernelOf<4>([=](auto z) { return roundedTo<s32>(squareRoot(power_64f(z)) * factor); });
    // Within each thread: one that is started meanwhile keeps the rounding for good.
    const auto toNearest = [=](auto... vectors) {
        // The rounding is set once around the whole loop, not for each block.
        return underRounding(roundToNearest, [=] { return kernel(vectors...); });
    };
    return threaded(2, forkMediumFrom, toNearest, len, dst, src);
}

} // namespace

// clang-format off
YrkStatus yrksMagnitude_32f(const f32* re, const f32* im, f32* dst, int len)             { return magnitudes(len, dst, SplitVector{re, im}); }
YrkStatus yrksMagnitude_64f(const f64* re, const f64* im, f64* dst, int len)             { return magnitudes(len, dst, SplitVector{re, im}); }
// Separate 16-bit parts are interleaved by loadBlock(), so from there on they take the same path
// as s16c.
YrkStatus yrksMagnitude_16s32f(const s16* re, const s16* im, f32* dst, int len)          { return magnitudes(len, dst, SplitVector{re, im}); }
YrkStatus yrksMagnitude_16s_Sfs(const s16* re, const s16* im, s16* dst, int len, int sf) { return magnitudes_16s(len, dst, SplitVector{re, im}, sf); }
YrkStatus yrksMagnitude_32fc(const f32c* src, f32* dst, int len)                         { return magnitudes(len, dst, src); }
YrkStatus yrksMagnitude_64fc(const f64c* src, f64* dst, int len)                         { return magnitudes(len, dst, src); }
YrkStatus yrksMagnitude_16sc32f(const s16c* src, f32* dst, int len)                      { return magnitudes(len, dst, src); }
YrkStatus yrksMagnitude_16sc_Sfs(const s16c* src, s16* dst, int len, int sf)             { return magnitudes_16s(len, dst, src, sf); }
YrkStatus yrksMagnitude_32sc_Sfs(const s32c* src, s32* dst, int len, int sf)             { return magnitudes_32s(len, dst, src, sf); }

YrkStatus yrksPowerSpectr_32f(const f32* re, const f32* im, f32* dst, int len)             { return powers(len, dst, SplitVector{re, im}); }
YrkStatus yrksPowerSpectr_64f(const f64* re, const f64* im, f64* dst, int len)             { return powers(len, dst, SplitVector{re, im}); }
YrkStatus yrksPowerSpectr_16s32f(const s16* re, const s16* im, f32* dst, int len)          { return powers(len, dst, SplitVector{re, im}); }
YrkStatus yrksPowerSpectr_16s_Sfs(const s16* re, const s16* im, s16* dst, int len, int sf) { return powers_16s(len, dst, SplitVector{re, im}, sf); }
YrkStatus yrksPowerSpectr_32fc(const f32c* src, f32* dst, int len)                         { return powers(len, dst, src); }
YrkStatus yrksPowerSpectr_64fc(const f64c* src, f64* dst, int len)                         { return powers(len, dst, src); }
YrkStatus yrksPowerSpectr_16sc32f(const s16c* src, f32* dst, int len)                      { return powers(len, dst, src); }
YrkStatus yrksPowerSpectr_16sc_Sfs(const s16c* src, s16* dst, int len, int sf)             { return powers_16s(len, dst, src, sf); }
// Unlike the f32 results of powers(), these squares are formed in f64, so they neither overflow
// nor vanish for finite f32 input.
YrkStatus yrksMagSquared_32fc64f(const f32c* src, f64* dst, int len)                       { return checked(kernelOf<8>(power_64f), len, dst, src); }
YrkStatus yrksMagSquared_32sc32s_Sfs(const s32c* src, s32* dst, int len, int sf)           { return powers_32s(len, dst, src, sf); }
