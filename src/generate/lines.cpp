// Straight lines, offset + slope n: the ramp element by element, the slope by running sums.
#include "yrks/generate.h"

#include "common/control_word.h"
#include "recurrence.h"
#include "samples.h"
#include "yrks/frame.h"

namespace yrk::generate {
namespace {

// A source for forEach whose element i is i. A counter in floating point would go wrong from 2^24 on.
struct Positions {
    using Element = s32;
    static constexpr int run = 1;

    template <class V>
    V block(std::ptrdiff_t i) const
    {
        return countingFrom<V>(s32(i));
    }
    template <class V>
    V single(std::ptrdiff_t i) const
    {
        return broadcast<V>(s32(i));
    }
};

// The processor converts to signed integers. For 16u and 32u it is given values less a bias, half their range.
template <class T>
using Converted = std::conditional_t<std::is_same_v<T, u16>, s16, std::conditional_t<std::is_same_v<T, u32>, s32, T>>;

template <class T>
constexpr f64 bias = std::is_same_v<T, Converted<T>> ? 0 : -f64(std::numeric_limits<Converted<T>>::min());

// From values less the bias.
template <class T, class V>
auto samples(V v)
{
    const auto whole = roundedTo<Converted<T>>(v);
    if constexpr (bias<T> == 0) return whole;
    else if constexpr (Single<V>) return T(T(whole) + T(bias<T>));
    else return piecewise([](auto x) { return (Vec<T>)x + T(bias<T>); }, whole);
}

template <class T, class V>
V lessBias(V v)
{
    if constexpr (bias<T> == 0) return v;
    else if constexpr (Single<V>) return v - V(bias<T>);
    else return v - broadcast<V>(bias<T>);
}

// --- Ramp ------------------------------------------------------------------------------------------------------------

// Twice the fraction reaches 1 from a half on, and the sum is exact.
template <class T>
Vec<f32> truncatesHalfAway(Vec<f32> v)
{
    v = withinRangeOf<T>(v);
    return v + (v - wholePart(v));
}

template <class T>
YrkStatus ramp(T* dst, int len, f32 offset, f32 slope)
{
    if (const YrkStatus status = checkVectors(len, dst)) return status;
    const auto line = [=](auto n) {
        const auto r = piecewise([=](auto x) { return offset + slope * x; }, convert<f32>(n));
        if constexpr (std::is_floating_point_v<T>) return convert<T>(r);
        else if constexpr (sizeof(T) == 4)
            return samples<T>(lessBias<T>(convert<f64>(wholePart(truncatesHalfAway<T>(r)))));
        else return narrowed<T>(piecewise([](auto x) { return truncate(truncatesHalfAway<T>(x)); }, r));
    };
    forEach<1, registerLanes<T> == 4 ? 2 : 1>(line, len, dst, Positions{});
    return yrkStsOk;
}

// --- Slope -----------------------------------------------------------------------------------------------------------

// The sums: single elements up to an address that is a multiple of 16, blocks of four quarters of 16 bytes of W each,
// and single elements again.
template <class T, class W>
void ownsVectorSlope(T* dst, std::ptrdiff_t count, W start, W slope)
{
    constexpr int quarter = 16 / sizeof(W), block = 4 * quarter;
    using Quarter = Lanes<W, quarter>;
    start = lessBias<T>(start);
    Quarter rise = countingFrom<Quarter>(0) * slope;
    std::ptrdiff_t i = 0;
    while (i < count && (std::uintptr_t)(dst + i) % 16 != 0) {
        write(dst + i++, samples<T>(rise[0] + start));
        rise = std::is_same_v<T, f64> ? countingFrom<Quarter>(W(i)) * slope : rise + slope;
    }
    const W byQuarter = quarter * slope, byBlock = block * slope;
    const Quarter second = rise + byQuarter, third = second + byQuarter;
    Halves values{concatenated(rise, second) + start, concatenated(third, third + byQuarter) + start};
    for (; i + block <= count; i += block) {
        store(dst + i, samples<T>(values));
        values = {values.lo + byBlock, values.hi + byBlock};
    }
    for (W value = values.lo[0]; i < count; value += slope) write(dst + i++, samples<T>(value));
}

// Where sums in single precision would drift or stand still.
template <class T>
void byFormula(T* dst, int len, f64 offset, f64 slope)
{
    const auto line = [=](auto n) { return lessBias<T>(offset + slope * n); };
    forEach([=](auto n) { return samples<T>(piecewise(line, convert<f64>(n))); }, len, dst, Positions{});
}

template <class T>
void set(T value, T* dst, int len)
{
    if constexpr (sizeof(T) == 1) yrksSet_8u(u8(value), (u8*)dst, len);
    else if constexpr (sizeof(T) == 2) yrksSet_16s(s16(value), (s16*)dst, len);
    else yrksSet_32s(s32(value), (s32*)dst, len);
}

// The first element behind the point where the line meets a level.
template <class W>
int crossing(W level, W offset, f32 perUnit)
{
    const auto position = f32(1 + (level - offset) * perUnit);
    return position >= 0x1p31f ? INT32_MAX : position > 0 ? int(position) : 0;
}

// What lies beyond the range of T is not summed but set.
template <class T, class W>
void withinLimits(T* dst, int len, W offset, W slope)
{
    using Range = std::numeric_limits<T>;
    const T before = slope > 0 ? Range::min() : Range::max(), behind = slope > 0 ? Range::max() : Range::min();
    const auto perUnit = f32(1 / slope);
    const int leaves = crossing<W>(behind, offset, perUnit), end = leaves > 0 ? std::min(leaves, len) : len;
    const int enters = std::min(crossing<W>(before, offset, perUnit), end);
    if (end < len) set(behind, dst + end, len - end);
    if (enters > 0) {
        set(before, dst, enters);
        write(dst, samples<T>(lessBias<T>(offset))); // a steep line is taken to cross right behind its offset
    }
    ownsVectorSlope(dst + enters, end - enters, enters > 0 ? offset + W(enters) * slope : offset, slope);
}

template <class T, class W>
YrkStatus line(T* dst, int len, W offset, W slope)
{
    if (const YrkStatus status = checkVectors(len, dst)) return status;
    if constexpr (std::is_integral_v<T>) {
        if (slope == 0) return set(halfAwayTo<T>(offset), dst, len), yrkStsOk;
    }
    if constexpr (std::is_same_v<W, f32>) {
        if (len > longestDrift && std::isfinite(slope)) return byFormula(dst, len, offset, slope), yrkStsOk;
    }
    if constexpr (std::is_integral_v<T>) withinLimits(dst, len, offset, slope);
    else ownsVectorSlope(dst, len, offset, slope);
    return yrkStsOk;
}

template <class T>
YrkStatus lineKeepingFlags(T* dst, int len, f64 offset, f64 slope)
{
    return thenRestoring(_mm_getcsr(), [=] { return line(dst, len, offset, slope); });
}

} // namespace
} // namespace yrk::generate

using namespace yrk;
using namespace yrk::generate;

// clang-format off
YrkStatus yrksVectorRamp_8u(u8* dst, int len, f32 offset, f32 slope)   { return ramp(dst, len, offset, slope); }
YrkStatus yrksVectorRamp_8s(s8* dst, int len, f32 offset, f32 slope)   { return ramp(dst, len, offset, slope); }
YrkStatus yrksVectorRamp_16u(u16* dst, int len, f32 offset, f32 slope) { return ramp(dst, len, offset, slope); }
YrkStatus yrksVectorRamp_16s(s16* dst, int len, f32 offset, f32 slope) { return ramp(dst, len, offset, slope); }
YrkStatus yrksVectorRamp_32u(u32* dst, int len, f32 offset, f32 slope) { return ramp(dst, len, offset, slope); }
YrkStatus yrksVectorRamp_32s(s32* dst, int len, f32 offset, f32 slope) { return ramp(dst, len, offset, slope); }
YrkStatus yrksVectorRamp_32f(f32* dst, int len, f32 offset, f32 slope) { return ramp(dst, len, offset, slope); }
YrkStatus yrksVectorRamp_64f(f64* dst, int len, f32 offset, f32 slope) { return ramp(dst, len, offset, slope); }

YrkStatus yrksVectorSlope_8u(u8* dst, int len, f32 offset, f32 slope)   { return line(dst, len, offset, slope); }
YrkStatus yrksVectorSlope_8s(s8* dst, int len, f32 offset, f32 slope)   { return line(dst, len, offset, slope); }
YrkStatus yrksVectorSlope_16u(u16* dst, int len, f32 offset, f32 slope) { return line(dst, len, offset, slope); }
YrkStatus yrksVectorSlope_16s(s16* dst, int len, f32 offset, f32 slope) { return line(dst, len, offset, slope); }
YrkStatus yrksVectorSlope_32f(f32* dst, int len, f32 offset, f32 slope) { return line(dst, len, offset, slope); }
YrkStatus yrksVectorSlope_32u(u32* dst, int len, f64 offset, f64 slope) { return lineKeepingFlags(dst, len, offset, slope); }
YrkStatus yrksVectorSlope_32s(s32* dst, int len, f64 offset, f64 slope) { return lineKeepingFlags(dst, len, offset, slope); }
YrkStatus yrksVectorSlope_64f(f64* dst, int len, f64 offset, f64 slope) { return line(dst, len, offset, slope); }
