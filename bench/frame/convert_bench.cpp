// Conversions between sample types.
#include <complex> // before VOLK's headers, which take their complex type from it

#include <volk/volk.h>

// Times conversions between integer, half, float, double and packed 24 bit samples against the
// loops a user might write, and two of them against VOLK's AVX kernels. Small factories build the
// scalar side: rounded scales, rounds and clamps, times only scales, and onBytes adapts functions
// that take raw bytes to arrays of Packed. In the elementwise calls the result type comes first
// and the source second, the reverse of the order in the function names. The macro has to precede
// the kernel headers, which leave out their AVX code without it.
#define LV_HAVE_AVX 1
#include <volk/volk_16i_s32f_convert_32f.h>
#include <volk/volk_32f_s32f_convert_16i.h>

#include <bit>
#include <cmath>

#include "bench.h"

using namespace bench;

namespace {

// What a user's loop would do: the scale in a factor, the rounding to the nearest whole number, clamps.
template <class To>
auto rounded(double power)
{
    // From is the type of the argument, so float samples are scaled and rounded in float and
    // doubles in double.
    return [=](auto x) {
        using From = decltype(x);
        constexpr To largest = std::numeric_limits<To>::max(), smallest = std::numeric_limits<To>::min();
        const From y = std::rint(x * From(power));
        // A narrower To has limits that are exact in From, so clamping before the cast is enough:
        // 300000 * 0.125 = 37500 gives 32767. At equal size the upper limit rounds up, for int32_t
        // in float to 2147483648, which the cast couldn't take, so a comparison decides there.
        if constexpr (sizeof(To) < sizeof(From)) return To(std::max(std::min(y, From(largest)), From(smallest)));
        else return y >= From(largest) ? largest : y < From(smallest) ? smallest : To(y);
    };
}

// Half precision by its bits, as it is commonly done: only the exponent's bias differs.
const auto fromHalf = [](uint16_t half) {
    // Shifting by 13 lines up the exponent and mantissa fields, and 2^112 makes up for the biases,
    // 127 - 15. So 0x3C00 becomes 2^-112 and then 1. Subnormal halves come out right too: 0x0001
    // gives 2^-24.
    const float x = std::bit_cast<float>((half & 0x7FFFu) << 13) * 0x1p112f;
    // The top exponent, 31, arrives here as 65536 or more. Setting all the float's exponent bits
    // makes it infinity, or NaN where mantissa bits are set.
    return std::bit_cast<float>(std::bit_cast<uint32_t>(x) | (x >= 65536 ? 0x7F800000u : 0) | (half & 0x8000u) << 16);
};
const auto toHalf = [](float x) {
    // Capping at 65536 makes larger values end as 0x7C00, infinity, instead of running over into
    // the sign bit.
    const uint32_t bits = std::bit_cast<uint32_t>(std::min(std::abs(x), 65536.0f) * 0x1p-112f);
    // Rounds to nearest, ties to even: a remainder of 4096 plus 4095 stays below 8192, and only an
    // odd last bit adds the 1 that carries. A carry out of the mantissa correctly raises the
    // exponent.
    return uint16_t((bits + 0xFFF + (bits >> 13 & 1)) >> 13 | (std::bit_cast<uint32_t>(x) >> 16 & 0x8000));
};

// Three bytes with the lowest first. Size 3 and alignment 1 let an array of these overlay a packed
// 24 bit stream.
struct Packed {
    uint8_t bytes[3];
    // Keeps the low 24 bits only, so the value has to be in range already; clamped24 sees to that.
    explicit Packed(int32_t x) : bytes{uint8_t(x), uint8_t(x >> 8), uint8_t(x >> 16)} {}
    // The bytes go to the top of the word, so that shifting back extends the sign: ff ff ff gives
    // -1.
    int32_t value() const { return (bytes[0] << 8 | bytes[1] << 16 | bytes[2] << 24) >> 8; }
};

Packed clamped24(int64_t x) { return Packed(x > 8388607 ? 8388607 : x < -8388608 ? -8388608 : int32_t(x)); }

// The functions take bytes.
auto onBytes(auto convert, auto... last)
{
    // The type of dst tells the direction. The extra arguments are passed only when packing; when
    // unpacking they are dropped. With if constexpr the branch that doesn't fit convert's
    // signature isn't compiled.
    return [=](auto* src, auto* dst, int len) {
        if constexpr (std::is_same_v<decltype(dst), Packed*>) convert(src, (uint8_t*)dst, len, last...);
        else convert((const uint8_t*)src, dst, len);
    };
}

const Group conversions("Convert", [] {
    // A scale factor of 3 means division by 2^3, hence the 0.125 on the other side.
    elementwise<int8_t, float>("yrksConvert_32f8s_Sfs", with(yrksConvert_32f8s_Sfs, 1, 3), rounded<int8_t>(0.125));
    elementwise<uint8_t, float>("yrksConvert_32f8u_Sfs", with(yrksConvert_32f8u_Sfs, 1, 3), rounded<uint8_t>(0.125));
    elementwise<int16_t, float>("yrksConvert_32f16s_Sfs", with(yrksConvert_32f16s_Sfs, 1, 3), rounded<int16_t>(0.125));
    elementwise<uint16_t, float>("yrksConvert_32f16u_Sfs", with(yrksConvert_32f16u_Sfs, 1, 3),
                                 rounded<uint16_t>(0.125));
    elementwise<int32_t, float>("yrksConvert_32f32s_Sfs", with(yrksConvert_32f32s_Sfs, 1, 3), rounded<int32_t>(0.125));
    elementwise<int16_t, double>("yrksConvert_64f16s_Sfs", with(yrksConvert_64f16s_Sfs, 1, 3), rounded<int16_t>(0.125));
    elementwise<int32_t, double>("yrksConvert_64f32s_Sfs", with(yrksConvert_64f32s_Sfs, 1, 3), rounded<int32_t>(0.125));
    elementwise<int64_t, double>("yrksConvert_64f64s_Sfs", with(yrksConvert_64f64s_Sfs, 1, 3), rounded<int64_t>(0.125));

    const auto plain = [](auto x) { return x; };
    elementwise<int16_t, int8_t>("yrksConvert_8s16s", yrksConvert_8s16s, plain);
    elementwise<int32_t, int16_t>("yrksConvert_16s32s", yrksConvert_16s32s, plain);
    elementwise<int16_t, int32_t>("yrksConvert_32s16s", yrksConvert_32s16s,
                                  [](int32_t x) { return clamped<int16_t>(x); });
    elementwise<float, uint8_t>("yrksConvert_8u32f", yrksConvert_8u32f, plain);
    elementwise<float, int8_t>("yrksConvert_8s32f", yrksConvert_8s32f, plain);
    elementwise<float, int16_t>("yrksConvert_16s32f", yrksConvert_16s32f, plain);
    elementwise<float, uint16_t>("yrksConvert_16u32f", yrksConvert_16u32f, plain);
    elementwise<float, int32_t>("yrksConvert_32s32f", yrksConvert_32s32f, plain);
    elementwise<double, int32_t>("yrksConvert_32s64f", yrksConvert_32s64f, plain);
    elementwise<double, int64_t>("yrksConvert_64s64f", yrksConvert_64s64f, plain);
    elementwise<double, float>("yrksConvert_32f64f", yrksConvert_32f64f, plain);
    elementwise<float, double>("yrksConvert_64f32f", yrksConvert_64f32f, [](double x) {
        // Just under the largest float and rounded to it by the cast, so 1e300 ends there and not
        // at infinity.
        const double largest = 3.402823466e+38;
        return float(std::max(std::min(x, largest), -largest));
    });

    // The factor's type sets the precision: 0.125f keeps 16 and 32 bit integers in float, 0.125
    // takes them to double.
    const auto times = [](auto power) { return [=](auto x) { return x * power; }; };
    elementwise<float, int16_t>("yrksConvert_16s32f_Sfs", with(yrksConvert_16s32f_Sfs, 3), times(0.125f));
    elementwise<double, int16_t>("yrksConvert_16s64f_Sfs", with(yrksConvert_16s64f_Sfs, 3), times(0.125));
    elementwise<float, int32_t>("yrksConvert_32s32f_Sfs", with(yrksConvert_32s32f_Sfs, 3), times(0.125f));
    elementwise<double, int32_t>("yrksConvert_32s64f_Sfs", with(yrksConvert_32s64f_Sfs, 3), times(0.125));
    // Both directions: 3 divides by 8, -3 multiplies by 8 and so can leave the target's range.
    for (int sf : {3, -3}) {
        const std::string by = " by " + std::to_string(sf);
        elementwise<int8_t, int16_t>("yrksConvert_16s8s_Sfs" + by, with(yrksConvert_16s8s_Sfs, 1, sf),
                                     [=](int x) { return scaled<int8_t>(x, sf); });
        elementwise<int16_t, int32_t>("yrksConvert_32s16s_Sfs" + by, with(yrksConvert_32s16s_Sfs, sf),
                                      [=](int64_t x) { return scaled<int16_t>(x, sf); });
        elementwise<int32_t, int64_t>("yrksConvert_64s32s_Sfs" + by, with(yrksConvert_64s32s_Sfs, 1, sf),
                                      [=](int64_t x) { return scaled<int32_t>(x, sf); });
    }

    elementwise<float, uint16_t>("yrksConvert_16f32f", yrksConvert_16f32f, fromHalf);
    // These two rows share name and rival; only the last argument differs.
    elementwise<uint16_t, float>("yrksConvert_32f16f", with(yrksConvert_32f16f, 1), toHalf);
    elementwise<uint16_t, float>("yrksConvert_32f16f", with(yrksConvert_32f16f, 0), toHalf);
    elementwise<uint16_t, int16_t>("yrksConvert_16s16f", with(yrksConvert_16s16f, 1), [](int x) { return toHalf(x); });
    // The largest finite half, 65504, scales to 8188, so only infinities reach the clamp.
    elementwise<int16_t, uint16_t>("yrksConvert_16f16s_Sfs", with(yrksConvert_16f16s_Sfs, 1, 3),
                                   [](uint16_t x) { return rounded<int16_t>(0.125)(fromHalf(x)); });

    elementwise<int32_t, Packed>("yrksConvert_24s32s", onBytes(yrksConvert_24s32s), [](Packed x) { return x.value(); });
    elementwise<float, Packed>("yrksConvert_24s32f", onBytes(yrksConvert_24s32f), [](Packed x) { return x.value(); });
    for (int sf : {0, 3, -3}) {
        // Scaled in 64 bits first, since an int32_t times 8 needs up to 35 bits, then clamped to
        // 24.
        elementwise<Packed, int32_t>("yrksConvert_32s24s_Sfs by " + std::to_string(sf),
                                     onBytes(yrksConvert_32s24s_Sfs, sf),
                                     [=](int64_t x) { return clamped24(scaled<int64_t>(x, sf)); });
    }
    // Two clamps in turn: 1e12 is first held at 2147483647, which makes the cast valid, and then
    // at 8388607.
    elementwise<Packed, float>("yrksConvert_32f24s_Sfs", onBytes(yrksConvert_32f24s_Sfs, 3),
                               [](float x) { return clamped24(rounded<int32_t>(0.125)(x)); });
});

// The two that audio programs call most.
const Group audio("Convert against VOLK", [] {
    // VOLK takes the destination first and a plain factor where the other side has a scale factor.
    // Naming the _u_avx kernels bypasses its dispatcher and allows unaligned vectors.
    for (int len : {1024, 4096, 1 << 20}) {
        Samples<float> floats(len);
        Samples<int16_t> shorts(len);
        compare(
            "yrksConvert_32f16s_Sfs / VOLK", len,
            [&] { yrksConvert_32f16s_Sfs(floats, shorts, len, yrkRoundNearestEven, 3); },
            [&] { volk_32f_s32f_convert_16i_u_avx(shorts, floats, 0.125f, len); });
        compare(
            "yrksConvert_16s32f / VOLK", len, [&] { yrksConvert_16s32f(shorts, floats, len); },
            [&] { volk_16i_s32f_convert_32f_u_avx(floats, shorts, 1, len); });
    }
});

} // namespace
