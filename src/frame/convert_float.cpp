// Floating point times 2^-scaleFactor to integers: rounded as the mode says, clamped to the type.
#include "common/control_word.h"
#include "common/scale.h"
#include "to_integer.h"
#include "yrks/frame.h"

using namespace yrk;

namespace {

template <int mode, class From, class To>
YrkStatus roundedIn(From power, int len, To* dst, const From* src)
{
    const ToInteger<From, To, mode> rounded{power};
    if constexpr (rounded.needsNearest) return inNearest([=] { return elementwise(rounded, len, dst, src); });
    else return elementwise(rounded, len, dst, src);
}

template <class From, class To>
YrkStatus rounded(From power, int len, To* dst, const From* src, int mode)
{
    if (mode == yrkRoundNearestEven) return roundedIn<yrkRoundNearestEven>(power, len, dst, src);
    if (mode == yrkRoundTowardZero) return roundedIn<yrkRoundTowardZero>(power, len, dst, src);
    return roundedIn<yrkRoundHalfAway>(power, len, dst, src);
}

// Whether halves go away from zero exactly, where others add a half in the caller's rounding.
template <class From, class To>
constexpr bool exactHalves(int mode)
{
    return std::is_same_v<From, f32> && std::is_same_v<To, s32> && mode != yrkRoundNearestEven &&
           mode != yrkRoundTowardZero;
}

// The caller gets back the whole word if an operation was invalid, or if the mode has a rounding that isn't the
// caller's. Under such a rounding denormals count as the numbers that they are.
template <class From, class To>
[[gnu::noinline]] YrkStatus roundedMindingWord(From power, int len, To* dst, const From* src, int mode)
{
    const auto kernel = [&] { return rounded(power, len, dst, src, mode); };
    const unsigned callers = _mm_getcsr(), rounding = callers & mxcsrRounding;
    if (exactHalves<From, To>(mode) ? rounding != roundTowardZero
                                    : mode == yrkRoundNearestEven && rounding != roundToNearest) {
        if (callers & mxcsrDenormalsAreZero) ownSetMxcsrBits(0, mxcsrDenormalsAreZero);
        return thenRestoring(callers, kernel);
    }
    const YrkStatus status = outOfLine(kernel);
    if (_mm_getcsr() & ~callers & mxcsrInvalid) ownRestoreMxcsr(callers);
    return status;
}

// With a power in single precision. Reading the control word takes longer than many a short vector, so the common cases
// do without: only at the ends of the range do denormals matter, or 0 and infinity meet in a product.
template <class From, class To>
YrkStatus scaledBySingle(int scaleFactor, int len, To* dst, const From* src, int mode)
{
    if (scaleFactor < -125 || scaleFactor > 126 || exactHalves<From, To>(mode)) [[unlikely]]
        return roundedMindingWord<From>(powerFor<f32>(scaleFactor), len, dst, src, mode);
    return rounded<From>(powerOfTwo_32f(-scaleFactor), len, dst, src, mode);
}

// NaN gives the smallest number, as does what lies below the range.
YrkStatus rounded_64s(int scaleFactor, int len, s64* dst, const f64* src, int mode)
{
    using V = Vec<f64>;
    const f64 power = powerFor<f64>(scaleFactor);
    if (power == 0) {
        // Times 0, infinities would be no numbers.
        const auto zeroOrSmallest = [](V x) { return halves<s64>(keepBits((V)(x != x), broadcast<V>(-0.0))); };
        return elementwise(zeroOrSmallest, len, dst, src);
    }
    const auto in = [=](auto rounding) {
        const auto rounded = [=](V x) {
            const V y = rounding(x == 0 ? 0 : x * power);
            return piecewise([](auto k, auto above) { return k ^ above; }, truncate_64s(y), halves<s64>(y >= 0x1p63));
        };
        return elementwise(rounded, len, dst, src);
    };
    if (mode == yrkRoundNearestEven) return in([](V y) { return roundEven(y); });
    if (mode == yrkRoundTowardZero) return in([](V y) { return y; });
    return in([](V y) { return y + setBits(broadcast<V>(0.5), keepBits(y, broadcast<V>(-0.0))); });
}

} // namespace

// clang-format off
YrkStatus yrksConvert_32f8s_Sfs(const f32* src, s8* dst, int len, YrkRoundMode mode, int sf)   { return scaledBySingle(sf, len, dst, src, mode); }
YrkStatus yrksConvert_32f8u_Sfs(const f32* src, u8* dst, int len, YrkRoundMode mode, int sf)   { return scaledBySingle(sf, len, dst, src, mode); }
YrkStatus yrksConvert_32f16s_Sfs(const f32* src, s16* dst, int len, YrkRoundMode mode, int sf) { return scaledBySingle(sf, len, dst, src, mode); }
YrkStatus yrksConvert_32f16u_Sfs(const f32* src, u16* dst, int len, YrkRoundMode mode, int sf) { return scaledBySingle(sf, len, dst, src, mode); }
YrkStatus yrksConvert_32f32s_Sfs(const f32* src, s32* dst, int len, YrkRoundMode mode, int sf) { return scaledBySingle(sf, len, dst, src, mode); }
YrkStatus yrksConvert_64f16s_Sfs(const f64* src, s16* dst, int len, YrkRoundMode mode, int sf) { return rounded(powerFor<f64>(std::clamp(sf, -1008, 1022)), len, dst, src, mode); }
YrkStatus yrksConvert_64f32s_Sfs(const f64* src, s32* dst, int len, YrkRoundMode mode, int sf) { return scaledBySingle(sf, len, dst, src, mode); }
YrkStatus yrksConvert_64f64s_Sfs(const f64* src, s64* dst, int len, YrkRoundMode mode, int sf) { return rounded_64s(sf, len, dst, src, mode); }
