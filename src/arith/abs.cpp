// Absolute values.
#include "yrks/arith.h"

#include <limits>

#include "common/elementwise.h"

using namespace yrk;

namespace {

// Replaces the elements of a vector by their absolute values, for 16-bit and 32-bit integers and
// for floating-point numbers. One generic operation serves all four types, chosen by the element
// type at compile time, and elementwise applies it along the vector. Integer results saturate.
constexpr auto absolute = [](auto v) {
    using T = Element<decltype(v)>;
    if constexpr (std::is_floating_point_v<T>) {
        return magnitude(v);
    } else {
        // The smallest number has no positive counterpart.
        const auto atLeast = maximum(v, broadcast<decltype(v)>(-std::numeric_limits<T>::max()));
        // For s16, -32768 has been raised to -32767 by now and comes out as 32767. Negated
        // directly, it wouldn't fit its type.
        return atLeast < 0 ? -atLeast : atLeast;
    }
};

} // namespace

// clang-format off
YrkStatus yrksAbs_16s(const s16* src, s16* dst, int len) { return elementwise(absolute, len, dst, src); }
YrkStatus yrksAbs_32s(const s32* src, s32* dst, int len) { return elementwise(absolute, len, dst, src); }
YrkStatus yrksAbs_32f(const f32* src, f32* dst, int len) { return elementwise(absolute, len, dst, src); }
YrkStatus yrksAbs_64f(const f64* src, f64* dst, int len) { return elementwise(absolute, len, dst, src); }
YrkStatus yrksAbs_16s_I(s16* srcDst, int len)            { return elementwise(absolute, len, srcDst, srcDst); }
YrkStatus yrksAbs_32s_I(s32* srcDst, int len)            { return elementwise(absolute, len, srcDst, srcDst); }
YrkStatus yrksAbs_32f_I(f32* srcDst, int len)            { return elementwise(absolute, len, srcDst, srcDst); }
YrkStatus yrksAbs_64f_I(f64* srcDst, int len)            { return elementwise(absolute, len, srcDst, srcDst); }
