// Absolute values.
#include "support/elementwise.h"

namespace {

template <class T>
void expectMagnitudes(auto abs, auto absInPlace)
{
    const auto magnitude = [](T x) {
        // The minimum is set apart because its magnitude doesn't fit: abs(-32768) is 32768 as an
        // int and would wrap back to -32768 in int16_t, and for INT32_MIN std::abs itself
        // overflows.
        return x == std::numeric_limits<T>::min() ? std::numeric_limits<T>::max() : T(std::abs(x));
    };
    expectElementwise<T>(abs, magnitude, edges<T>());
    expectElementwise<T>(inPlace{absInPlace}, magnitude, edges<T>());
}

// Only the sign may change, in a NaN or a denormal number as well: the elements count as plain bits.
template <class Float, class Bits>
void expectClearedSigns(auto abs, auto absInPlace)
{
    // The left shift pushes the sign out of the unsigned pattern, and the right one brings in a
    // zero: 0x80000001 becomes 2, then 1.
    const auto cleared = [](Bits x) -> Bits { return x << 1 >> 1; };
    std::vector<Bits> patterns = edges<Bits>();
    Bits signalling = 0;
    const Float infinity = -std::numeric_limits<Float>::infinity();
    std::memcpy(&signalling, &infinity, sizeof infinity);
    // The list is evaluated from left to right and copies its elements, so it holds the infinity
    // first and then the next pattern, 0xff800001 in single precision: a NaN whose quiet bit is
    // clear.
    patterns.insert(patterns.end(), {signalling, ++signalling});
    expectElementwise<Bits>([=](auto* src, auto* dst, int len) { return abs((const Float*)src, (Float*)dst, len); },
                            cleared, patterns);
    expectElementwise<Bits>(inPlace{[=](auto* srcDst, int len) { return absInPlace((Float*)srcDst, len); }}, cleared,
                            patterns);
}

TEST(Abs, SaturatesIntegersAndClearsSigns)
{
    expectMagnitudes<int16_t>(yrksAbs_16s, yrksAbs_16s_I);
    expectMagnitudes<int32_t>(yrksAbs_32s, yrksAbs_32s_I);
    expectClearedSigns<float, uint32_t>(yrksAbs_32f, yrksAbs_32f_I);
    expectClearedSigns<double, uint64_t>(yrksAbs_64f, yrksAbs_64f_I);
}

} // namespace
