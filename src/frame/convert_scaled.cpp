// Integers times 2^-scaleFactor, into floating point and into narrower integers.
#include "common/scale.h"
#include "common/sources.h"
#include "yrks/frame.h"

using namespace yrk;

namespace {

// The powers end where a product might not be a normal number.
template <class T>
constexpr auto times(T power)
{
    return [=](auto v) { return piecewise([=](Vec<T> x) { return x * power; }, convert<T>(v)); };
}
template <class S>
constexpr auto times_32f(int scaleFactor)
{
    return times(powerOfTwo_32f(-std::clamp(scaleFactor, int(sizeof(S)) * 8 - 128, 126)));
}
template <class S>
constexpr auto times_64f(int scaleFactor)
{
    return times(powerOfTwo_64f(-std::clamp(scaleFactor, int(sizeof(S)) * 8 - 1024, 1022)));
}

// The same on a register of 32-bit integers that was read as floats. As integers it would come in two halves, only to
// be joined again.
constexpr auto wholeTimes_32f(int scaleFactor)
{
    return [f = times_32f<s32>(scaleFactor)](Vec<f32> v) { return f(halves<s32>((__m256i)v)); };
}

template <class T>
struct Narrowed {
    static constexpr bool exactFillsItsType = true;
    static auto exact(auto v) { return v; }
    static auto clamped(auto v) { return saturate<T>(v); }
};

struct Narrowed_8s : Narrowed<s8> {
    static auto exact(auto v) { return convert<s32>(v); }
};

template <class Operation, class D, class S>
YrkStatus rounded(const S* src, D* dst, int len, int mode, int scaleFactor)
{
    if (mode == yrkRoundNearestEven) return scaled<Operation>(scaleFactor, len, dst, src);
    if (mode == yrkRoundTowardZero) return scaled<Operation, yrkRoundTowardZero>(scaleFactor, len, dst, src);
    return scaled<Operation, yrkRoundHalfAway>(scaleFactor, len, dst, src);
}

} // namespace

// clang-format off
YrkStatus yrksConvert_16s32f_Sfs(const s16* src, f32* dst, int len, int sf) { return elementwise(times_32f<s16>(sf), len, dst, widened(src)); }
YrkStatus yrksConvert_16s64f_Sfs(const s16* src, f64* dst, int len, int sf) { return elementwise(times_64f<s16>(sf), len, dst, widened(src)); }
YrkStatus yrksConvert_32s32f_Sfs(const s32* src, f32* dst, int len, int sf) { return elementwise(wholeTimes_32f(sf), len, dst, (const f32*)src); }
YrkStatus yrksConvert_32s64f_Sfs(const s32* src, f64* dst, int len, int sf) { return elementwise(times_64f<s32>(sf), len, dst, src); }

// Factors beyond the width of a type act as the largest below it, which leaves a 1 of the largest numbers.
YrkStatus yrksConvert_16s8s_Sfs(const s16* src, s8* dst, int len, YrkRoundMode mode, int sf)   { return rounded<Narrowed_8s>(src, dst, len, mode, std::min(sf, 31)); }
YrkStatus yrksConvert_32s16s_Sfs(const s32* src, s16* dst, int len, int sf)                    { return scaled<Narrowed<s16>>(std::min(sf, 31), len, dst, src); }
YrkStatus yrksConvert_64s32s_Sfs(const s64* src, s32* dst, int len, YrkRoundMode mode, int sf) { return rounded<Narrowed<s32>>(src, dst, len, mode, std::min(sf, 63)); }
