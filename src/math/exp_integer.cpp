// Exponentials of integers. For any scale factor only a few dozen elements have a result between 0 and the largest
// number: a call works these out once and looks its elements up.
#include "yrks/math.h"

#include <array>
#include <cmath>

#include "common/scale.h"
#include "logarithm.h"

using namespace yrk;

namespace {

// e^x with 113 bits, for the compiler alone.
constexpr __float128 powerOfE(int x)
{
    __float128 e = 1, power = 1;
    for (int k = 32; k > 0; --k) e = 1 + e / k;
    for (int k = 0; k < (x < 0 ? -x : x); ++k) power *= e;
    return x < 0 ? 1 / power : power;
}

// Enough for all results at the scale factors from -64 to 64.
constexpr int firstPower = -48, lastPower = 92;
constexpr auto powers = [] {
    std::array<f64, lastPower - firstPower + 1> table{};
    for (int x = firstPower; x <= lastPower; ++x) table[x - firstPower] = f64(powerOfE(x));
    return table;
}();

// Rounded to whole numbers, as far as 64 bits go.
constexpr auto wholePowers = [] {
    std::array<u64, 45> table{};
    for (int x = 0; x < 45; ++x) table[x] = u64(powerOfE(x) + 0.5);
    return table;
}();

// e^x * 2^-scaleFactor
f64 scaledPower(s64 x, int scaleFactor)
{
    if (x >= firstPower && x <= lastPower) return powers[x - firstPower] * powerOfTwo_64f(-scaleFactor);
    // Either factor may leave the range while their product doesn't. The first difference is exact in 64 bits.
    const long double factor = scaleFactor;
    return f64(std::exp((x - factor * ln2High<f64>)-factor * ln2Low<f64>));
}

template <class T>
T rounded(s64 x, int scaleFactor)
{
    return T(std::min<f64>(scaledPower(x, scaleFactor) + 0.5, std::numeric_limits<T>::max()));
}

// The factors 1 and -1 halve and double the rounded power; the others but 0 truncate.
s64 exp_64s(s64 x, int scaleFactor)
{
    if (scaleFactor < -1 || scaleFactor > 1) {
        const f64 power = scaledPower(x, scaleFactor);
        return power < 0x1p63 ? s64(power) : INT64_MAX;
    }
    if (x < 0) return x == -1 && scaleFactor == -1;
    if (x > 43 + scaleFactor) return INT64_MAX;
    const u64 whole = wholePowers[x];
    return scaleFactor == 0 ? whole : scaleFactor > 0 ? (whole + 1) / 2 : 2 * whole;
}

template <class T, T result(s64, int)>
YrkStatus exponentials(const T* src, T* dst, int len, int scaleFactor)
{
    // At the first the power is 1/4 at the most, at the last it is beyond the range.
    constexpr int count = int((std::numeric_limits<T>::digits + 2) * std::numbers::ln2) + 3;
    const s64 first = s64(std::floor((scaleFactor - 2.0) * std::numbers::ln2)), last = first + count - 1;
    if (len < count)
        return oneByOne([=](s64 x) { return result(std::clamp(x, first, last), scaleFactor); }, len, dst, src);
    T row[count];
    for (int i = 0; i < count; ++i) row[i] = result(first + i, scaleFactor);
    return oneByOne([=, &row](s64 x) { return row[std::min(std::max(x, first), last) - first]; }, len, dst, src);
}

} // namespace

// clang-format off
YrkStatus yrksExp_16s_Sfs(const s16* src, s16* dst, int len, int sf) { return exponentials<s16, rounded<s16>>(src, dst, len, sf); }
YrkStatus yrksExp_32s_Sfs(const s32* src, s32* dst, int len, int sf) { return exponentials<s32, rounded<s32>>(src, dst, len, sf); }
YrkStatus yrksExp_64s_Sfs(const s64* src, s64* dst, int len, int sf) { return exponentials<s64, exp_64s>(src, dst, len, sf); }
YrkStatus yrksExp_16s_ISfs(s16* srcDst, int len, int sf)             { return yrksExp_16s_Sfs(srcDst, srcDst, len, sf); }
YrkStatus yrksExp_32s_ISfs(s32* srcDst, int len, int sf)             { return yrksExp_32s_Sfs(srcDst, srcDst, len, sf); }
YrkStatus yrksExp_64s_ISfs(s64* srcDst, int len, int sf)             { return yrksExp_64s_Sfs(srcDst, srcDst, len, sf); }
