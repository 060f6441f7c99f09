// Conversions without a scale factor or a rounding mode.
#include "common/sources.h"
#include "yrks/frame.h"

using namespace yrk;

namespace {

template <class To>
constexpr auto to = [](auto v) { return convert<To>(v); };

// Singles have 24 bits of precision, so larger integers may be rounded: 16777217 gives 16777216 in
// rounding to nearest. The doubles of the next line hold every s32 exactly.
constexpr auto single_32s = [](s32 x) { return f32(x); };
constexpr auto double_32s = [](s32 x) { return f64(x); };

// Numbers outside the range stop at its ends: 40000 gives 32767.
constexpr auto saturated_16s = [](auto v) { return saturate<s16>(v); };

// The bound lies a little below the largest single, so that nothing overflows. It also stands in for what is not a
// number.
constexpr auto clamped_32f = [](auto v) {
    // In rounding to nearest the bound itself still converts to the largest single, as it lies far
    // less than half a step below it. So 1e300 and infinity both give that number.
    constexpr f64 largest = 3.402823466e+38;
    // The clamp has to happen while the numbers are doubles; after the conversion an overflow
    // would already be infinity.
    return convert<f32>(piecewise(
        [](Vec<f64> x) { return maximum(minimum(x, broadcast<Vec<f64>>(largest)), broadcast<Vec<f64>>(-largest)); },
        v));
};

} // namespace

// clang-format off
YrkStatus yrksConvert_8s16s(const s8* src, s16* dst, int len)   { return elementwise(to<s16>, len, dst, src); }
YrkStatus yrksConvert_16s32s(const s16* src, s32* dst, int len) { return elementwise(to<s32>, len, dst, src); }
YrkStatus yrksConvert_32s16s(const s32* src, s16* dst, int len) { return elementwise(saturated_16s, len, dst, src); }
// Integers of 8 and 16 bits fit a single exactly, so these four conversions don't depend on the
// rounding mode.
YrkStatus yrksConvert_8u32f(const u8* src, f32* dst, int len)   { return elementwise(to<f32>, len, dst, widened(src)); }
YrkStatus yrksConvert_8s32f(const s8* src, f32* dst, int len)   { return elementwise(to<f32>, len, dst, widened(src)); }
YrkStatus yrksConvert_16s32f(const s16* src, f32* dst, int len) { return elementwise(to<f32>, len, dst, widened(src)); }
YrkStatus yrksConvert_16u32f(const u16* src, f32* dst, int len) { return elementwise(to<f32>, len, dst, widened(src)); }
YrkStatus yrksConvert_32s32f(const s32* src, f32* dst, int len) { return oneByOne(single_32s, len, dst, src); }
YrkStatus yrksConvert_32s64f(const s32* src, f64* dst, int len) { return oneByOne(double_32s, len, dst, src); }
// Beyond 2^53 in magnitude not every integer has a double, so large ones may be rounded.
YrkStatus yrksConvert_64s64f(const s64* src, f64* dst, int len) { return elementwise(to<f64>, len, dst, src); }
YrkStatus yrksConvert_32f64f(const f32* src, f64* dst, int len) { return elementwise(to<f64>, len, dst, src); }
YrkStatus yrksConvert_64f32f(const f64* src, f32* dst, int len) { return elementwise(clamped_32f, len, dst, src); }
