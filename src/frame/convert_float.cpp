// Floating point times 2^-scaleFactor to integers: rounded as the mode says, clamped to the type.
#include "convert.h"

#include "common/rounding.h"
#include "common/scale.h"
#include "rounded.h"
#include "yrks/frame.h"

using namespace yrk;

namespace {

template <int mode, class From, class To>
YrkStatus roundedIn(From power, int len, To* dst, const From* src)
{
    const Rounded<From, To, mode> rounded{power};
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

// NaN gives the smallest number, as does what lies below the range.
YrkStatus rounded_64s(int scaleFactor, int len, s64* dst, const f64* src, int mode)
{
    using V = Vec<f64>;
    const f64 power = powerFor<f64>(scaleFactor);
    if (power == 0) {
        // Times 0, infinities would be no numbers.
        const auto zeroOrSmallest = [](V x) { return halves<s64>(keepBits((V)(x != x), all<V>(-0.0))); };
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
    return in([](V y) { return y + setBits(all<V>(0.5), keepBits(y, all<V>(-0.0))); });
}

} // namespace

void yrk::ownsConvert_64f32s_Sfs(const f64* src, s32* dst, int count, int nearest, int scaleFactor)
{
    yrksConvert_64f32s_Sfs(src, dst, count, nearest ? yrkRoundNearestEven : yrkRoundTowardZero, scaleFactor);
}

// clang-format off
YrkStatus yrksConvert_32f8s_Sfs(const f32* src, s8* dst, int len, YrkRoundMode mode, int sf)   { return rounded(powerFor<f32>(sf), len, dst, src, mode); }
YrkStatus yrksConvert_32f8u_Sfs(const f32* src, u8* dst, int len, YrkRoundMode mode, int sf)   { return rounded(powerFor<f32>(sf), len, dst, src, mode); }
YrkStatus yrksConvert_32f16s_Sfs(const f32* src, s16* dst, int len, YrkRoundMode mode, int sf) { return rounded(powerFor<f32>(sf), len, dst, src, mode); }
YrkStatus yrksConvert_32f16u_Sfs(const f32* src, u16* dst, int len, YrkRoundMode mode, int sf) { return rounded(powerFor<f32>(sf), len, dst, src, mode); }
YrkStatus yrksConvert_32f32s_Sfs(const f32* src, s32* dst, int len, YrkRoundMode mode, int sf) { return rounded(powerFor<f32>(sf), len, dst, src, mode); }
YrkStatus yrksConvert_64f16s_Sfs(const f64* src, s16* dst, int len, YrkRoundMode mode, int sf) { return rounded(powerFor<f64>(std::clamp(sf, -1008, 1022)), len, dst, src, mode); }
YrkStatus yrksConvert_64f32s_Sfs(const f64* src, s32* dst, int len, YrkRoundMode mode, int sf) { return rounded<f64>(powerFor<f32>(sf), len, dst, src, mode); }
YrkStatus yrksConvert_64f64s_Sfs(const f64* src, s64* dst, int len, YrkRoundMode mode, int sf) { return rounded_64s(sf, len, dst, src, mode); }
