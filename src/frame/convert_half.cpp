// Half precision: a sign, 5 bits of exponent and 10 of fraction.
#include "common/control_word.h"
#include "common/scale.h"
#include "to_integer.h"
#include "yrks/frame.h"

using namespace yrk;

namespace {

using V = Vec<f32>;

constexpr f32 infinity = std::numeric_limits<f32>::infinity();

// For a magnitude m, m + max(m, 2^-14) is a single with the fields of the half, 13 bits more of fraction and another
// bias of the exponent: normal halves have 2m there, denormal ones count on from 2^-14. So no denormal single turns up,
// which would take the processor a hundred times as long. When the sum is 2^15 times as large, the biases differ by one
// bit above those of the half.

struct Half {
    V sign, fields;

    explicit Half(Vec<u16> h)
    {
        const V wide = (V)joined(piecewise([](Vec<s32> x) { return x << 13; }, convert<s32>((Vec<s16>)h)));
        sign = keepBits(wide, broadcast<V>(-0.0f));
        fields = keepBits(wide, broadcast<V>(std::bit_cast<f32>(0x0FFFE000)));
    }
    V magnitude() const
    {
        const V sum = setBits(fields, broadcast<V>(2)), special = keepBits((V)(sum >= 0x1p32f), broadcast<V>(infinity));
        return (setBits(sum, special) - maximum(sum * 0.5f, broadcast<V>(2))) * 0x1p-15f;
    }
};

// A half that would be a denormal single gives 0 where the caller has denormals be zeros.
constexpr auto toSingle = [](Vec<u16> h) {
    const Half half(h);
    return setBits(keepBits(half.magnitude(), (V)(half.fields != 0)), half.sign);
};

// Larger numbers round to infinity, whose fields are those of 2^16.
Vec<u16> fieldsNearest(V m)
{
    const V capped = minimum(broadcast<V>(0x1p16f), m), sum = capped + maximum(broadcast<V>(0x1p-14f), capped);
    const auto fields = [](Vec<u32> x) { return (Vec<s32>)RoundedShift<u32>(13)(x) - (113 << 10); };
    return (Vec<u16>)saturate<s16>(piecewise(fields, halves<u32>(sum)));
}

// Larger numbers give the largest half. Cut to a multiple of the smallest one, m makes an exact sum.
Vec<u16> fieldsTowardZero(V m)
{
    const V capped = m == infinity ? m : minimum(broadcast<V>(65504), m), cut = wholePart(capped * 0x1p24f) * 0x1p-9f;
    const auto fields = [](Vec<s32> x) { return x >> 13 & 0x7FFF; };
    return (Vec<u16>)saturate<s16>(piecewise(fields, halves<s32>(cut + maximum(broadcast<V>(2), cut))));
}

template <int mode>
constexpr auto toHalf = [](auto x) {
    const V v = convert<f32>(x), sign = keepBits(v, broadcast<V>(-0.0f)), magnitude = flipBits(v, sign);
    const Vec<u16> fields = mode == yrkRoundNearestEven ? fieldsNearest(magnitude) : fieldsTowardZero(magnitude);
    return fields | (Vec<u16>)saturate<s16>(halves<s32>(sign));
};

// Half precision offers two modes: f is called with one of them.
template <class F>
YrkStatus inMode(int mode, F f, int len, const void* dst, const void* src)
{
    const YrkStatus status = checkVectors(len, dst, src);
    if (status != yrkStsOk) return status;
    if (mode == yrkRoundHalfAway) return yrkStsBadRoundMode;
    if (mode != yrkRoundNearestEven) return f(std::integral_constant<int, yrkRoundTowardZero>());
    return inNearest([=] { return f(std::integral_constant<int, yrkRoundNearestEven>()); });
}

template <class T>
YrkStatus toHalves(const T* src, Yrk16f* dst, int len, int mode)
{
    const auto convert = [=](auto mode) { return elementwise(toHalf<mode>, len, dst, src); };
    return inMode(mode, convert, len, dst, src);
}

// The flags that singles raise stay only with a caller who rounds as the mode does and flushes nothing to zero.
YrkStatus singlesToHalves(const f32* src, Yrk16f* dst, int len, int mode)
{
    const unsigned callers = _mm_getcsr(), rounding = mode == yrkRoundNearestEven ? roundToNearest : roundTowardZero;
    if ((callers & (mxcsrRounding | mxcsrFlushToZero)) == rounding) return toHalves(src, dst, len, mode);
    return thenRestoring(callers, [&] { return toHalves(src, dst, len, mode); });
}

YrkStatus fromHalves(const Yrk16f* src, s16* dst, int len, int mode, int scaleFactor)
{
    const f32 power = powerOfTwo_32f(-std::clamp(scaleFactor, -64, 64));
    const auto convert = [=](auto mode) {
        const auto rounded = [=](Vec<u16> h) {
            const Half half(h);
            return ToInteger<f32, s16, mode>{power}(setBits(half.magnitude(), half.sign));
        };
        return elementwise(rounded, len, dst, src);
    };
    return inMode(mode, convert, len, dst, src);
}

} // namespace

// clang-format off
YrkStatus yrksConvert_16f32f(const Yrk16f* src, f32* dst, int len)                                { return elementwise(toSingle, len, dst, src); }
YrkStatus yrksConvert_32f16f(const f32* src, Yrk16f* dst, int len, YrkRoundMode mode)             { return singlesToHalves(src, dst, len, mode); }
YrkStatus yrksConvert_16s16f(const s16* src, Yrk16f* dst, int len, YrkRoundMode mode)             { return toHalves(src, dst, len, mode); }
YrkStatus yrksConvert_16f16s_Sfs(const Yrk16f* src, s16* dst, int len, YrkRoundMode mode, int sf) { return fromHalves(src, dst, len, mode, sf); }
