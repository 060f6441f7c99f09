// Sums of two vectors, and of a vector and a constant.
#include "yrks/arith.h"

#include "frame/block.h"
#include "sums.h"

using namespace yrk;

namespace {

// Adds two vectors, or a constant to a vector, for integers, floating-point numbers and complex
// numbers. The entry points hold no loops: they pair an operation with a driver such as
// elementwise or scaled, pass on length, destination and sources, and return the driver's status.
// A constant takes the place of the second source through constant(). Integer sums without a scale
// factor are widened or saturated, while the _Sfs and _ISfs forms scale them by a power of two.
// Only 64-bit integers and real floating-point constants need the helpers below, for their special
// cases.
constexpr auto sum_8u16u = [](auto a, auto b) { return convert<u16>(exactSum(a, b)); };
// The sum of two s16 lies between -65536 and 65534, so f32 with its 24 significant bits holds it
// without rounding.
constexpr auto sum_16s32f = [](auto a, auto b) { return convert<f32>(exactSum(a, b)); };
// Only a is 16 bits wide and has to be widened; b is the s32 accumulator. The sum can still leave
// the 32-bit range, so it saturates: 2147483647 + 1 stays 2147483647.
constexpr auto sum_16s32s = [](auto a, auto b) { return piecewise(saturatedSum, convert<s32>(a), b); };
// An unsigned sum wraps around exactly when it comes out below either operand: 4294967295 + 2
// gives 1, which is less than a, so the result is UINT32_MAX. A sum of just 4294967295 hasn't
// wrapped and is kept.
constexpr auto sum_32u = [](u32 a, u32 b) { return a + b < a ? UINT32_MAX : a + b; };

// From factor 64 on the sums are zeros, also where the rule would leave a 1.
YrkStatus add_64s(const s64* a, const s64* b, s64* dst, int len, int scaleFactor)
{
    // The one sum this concerns at factor 64 is that of two smallest numbers: -2^63 - 2^63 =
    // -2^64, which would scale to -1.
    if (scaleFactor >= 64) return zeroVector(len, dst, a, b);
    // Widening x makes the whole addition 128 bits wide. In 64 bits it could overflow before the
    // scaling brings it back into range: twice 2^63 - 1 is 2^64 - 2, and with factor 1 the result
    // is 2^63 - 1 again.
    return scaled_64s([](s64 x, s64 y) { return __int128(x) + y; }, scaleFactor, len, dst, a, b);
}

// A real zero isn't added: every element keeps its bits, those of -0 and NaN included.
template <class T, class C>
YrkStatus plus(C val, int len, T* dst, const T* src)
{
    // The test is on the type of the constant, so complex constants skip the shortcut, also when
    // both their parts are 0.
    if constexpr (std::is_floating_point_v<C>) {
        // True for -0 as well. Adding +0 would turn -0 into +0 when rounding to nearest. A NaN
        // constant compares unequal and goes on to the sum.
        if (val == 0) return copyVector(len, dst, src);
    }
    return elementwise(sum, len, dst, src, constant(val));
}

} // namespace

// clang-format off
YrkStatus yrksAdd_8u16u(const u8* a, const u8* b, u16* dst, int len)    { return elementwise(sum_8u16u, len, dst, a, b); }
YrkStatus yrksAdd_16s32f(const s16* a, const s16* b, f32* dst, int len) { return elementwise(sum_16s32f, len, dst, a, b); }
// The order of the sources matters here: sum_16s32s widens its first operand, so the s16 vector
// must come before the accumulator.
YrkStatus yrksAdd_16s32s_I(const s16* src, s32* srcDst, int len)        { return elementwise(sum_16s32s, len, srcDst, src, srcDst); }
YrkStatus yrksAdd_16s(const s16* a, const s16* b, s16* dst, int len)    { return elementwise(saturatedSum, len, dst, a, b); }
YrkStatus yrksAdd_16s_I(const s16* src, s16* srcDst, int len)           { return elementwise(saturatedSum, len, srcDst, src, srcDst); }
YrkStatus yrksAdd_16u(const u16* a, const u16* b, u16* dst, int len)    { return elementwise(saturatedSum, len, dst, a, b); }
// sum_32u takes single numbers, not vectors, hence oneByOne.
YrkStatus yrksAdd_32u(const u32* a, const u32* b, u32* dst, int len)    { return oneByOne(sum_32u, len, dst, a, b); }

YrkStatus yrksAdd_8u_Sfs(const u8* a, const u8* b, u8* dst, int len, int sf)         { return scaled<Sum>(sf, len, dst, a, b); }
YrkStatus yrksAdd_16u_Sfs(const u16* a, const u16* b, u16* dst, int len, int sf)     { return scaled<Sum>(sf, len, dst, a, b); }
YrkStatus yrksAdd_16s_Sfs(const s16* a, const s16* b, s16* dst, int len, int sf)     { return scaled<Sum>(sf, len, dst, a, b); }
YrkStatus yrksAdd_32s_Sfs(const s32* a, const s32* b, s32* dst, int len, int sf)     { return scaled<Sum>(sf, len, dst, a, b); }
// Real and imaginary parts are added independently, so the Sum of the real types serves complex
// elements too.
YrkStatus yrksAdd_16sc_Sfs(const s16c* a, const s16c* b, s16c* dst, int len, int sf) { return scaledComplexPairs<Sum>(sf, len, dst, a, b); }
YrkStatus yrksAdd_32sc_Sfs(const s32c* a, const s32c* b, s32c* dst, int len, int sf) { return scaledComplexPairs<Sum>(sf, len, dst, a, b); }
// The exact sum of two s64 needs 65 bits, which is why this type goes through add_64s.
YrkStatus yrksAdd_64s_Sfs(const s64* a, const s64* b, s64* dst, int len, int sf)     { return add_64s(a, b, dst, len, sf); }
// In the in-place forms srcDst is the second source and the destination at once.
YrkStatus yrksAdd_8u_ISfs(const u8* src, u8* srcDst, int len, int sf)                { return scaled<Sum>(sf, len, srcDst, src, srcDst); }
YrkStatus yrksAdd_16u_ISfs(const u16* src, u16* srcDst, int len, int sf)             { return scaled<Sum>(sf, len, srcDst, src, srcDst); }
YrkStatus yrksAdd_16s_ISfs(const s16* src, s16* srcDst, int len, int sf)             { return scaled<Sum>(sf, len, srcDst, src, srcDst); }
YrkStatus yrksAdd_32s_ISfs(const s32* src, s32* srcDst, int len, int sf)             { return scaled<Sum>(sf, len, srcDst, src, srcDst); }
YrkStatus yrksAdd_16sc_ISfs(const s16c* src, s16c* srcDst, int len, int sf)          { return scaledComplexPairs<Sum>(sf, len, srcDst, src, srcDst); }
YrkStatus yrksAdd_32sc_ISfs(const s32c* src, s32c* srcDst, int len, int sf)          { return scaledComplexPairs<Sum>(sf, len, srcDst, src, srcDst); }

YrkStatus yrksAdd_32f(const f32* a, const f32* b, f32* dst, int len)     { return elementwise(sum, len, dst, a, b); }
YrkStatus yrksAdd_32f_I(const f32* src, f32* srcDst, int len)            { return elementwise(sum, len, srcDst, src, srcDst); }
YrkStatus yrksAdd_64f(const f64* a, const f64* b, f64* dst, int len)     { return elementwise(sum, len, dst, a, b); }
YrkStatus yrksAdd_64f_I(const f64* src, f64* srcDst, int len)            { return elementwise(sum, len, srcDst, src, srcDst); }
YrkStatus yrksAdd_32fc(const f32c* a, const f32c* b, f32c* dst, int len) { return complexPairs(sum, len, dst, a, b); }
YrkStatus yrksAdd_32fc_I(const f32c* src, f32c* srcDst, int len)         { return complexPairs(sum, len, srcDst, src, srcDst); }
YrkStatus yrksAdd_64fc(const f64c* a, const f64c* b, f64c* dst, int len) { return complexPairs(sum, len, dst, a, b); }
YrkStatus yrksAdd_64fc_I(const f64c* src, f64c* srcDst, int len)         { return complexPairs(sum, len, srcDst, src, srcDst); }

// The constant has the type of the elements and isn't scaled beforehand: the factor applies to the
// sum.
YrkStatus yrksAddC_8u_Sfs(const u8* src, u8 val, u8* dst, int len, int sf)         { return scaled<Sum>(sf, len, dst, src, constant(val)); }
YrkStatus yrksAddC_16u_Sfs(const u16* src, u16 val, u16* dst, int len, int sf)     { return scaled<Sum>(sf, len, dst, src, constant(val)); }
YrkStatus yrksAddC_16s_Sfs(const s16* src, s16 val, s16* dst, int len, int sf)     { return scaled<Sum>(sf, len, dst, src, constant(val)); }
YrkStatus yrksAddC_32s_Sfs(const s32* src, s32 val, s32* dst, int len, int sf)     { return scaled<Sum>(sf, len, dst, src, constant(val)); }
YrkStatus yrksAddC_16sc_Sfs(const s16c* src, s16c val, s16c* dst, int len, int sf) { return scaled<Sum>(sf, len, dst, src, constant(val)); }
YrkStatus yrksAddC_32sc_Sfs(const s32c* src, s32c val, s32c* dst, int len, int sf) { return scaled<Sum>(sf, len, dst, src, constant(val)); }
// With constants, the in-place forms take val before the vector, but the driver still gets the
// vector as first source.
YrkStatus yrksAddC_8u_ISfs(u8 val, u8* srcDst, int len, int sf)                    { return scaled<Sum>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksAddC_16u_ISfs(u16 val, u16* srcDst, int len, int sf)                 { return scaled<Sum>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksAddC_16s_ISfs(s16 val, s16* srcDst, int len, int sf)                 { return scaled<Sum>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksAddC_32s_ISfs(s32 val, s32* srcDst, int len, int sf)                 { return scaled<Sum>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksAddC_16sc_ISfs(s16c val, s16c* srcDst, int len, int sf)              { return scaled<Sum>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksAddC_32sc_ISfs(s32c val, s32c* srcDst, int len, int sf)              { return scaled<Sum>(sf, len, srcDst, srcDst, constant(val)); }
// The only integer form with a constant and no scale factor. It saturates: 32000 + 1000 gives
// 32767.
YrkStatus yrksAddC_16s_I(s16 val, s16* srcDst, int len)                            { return elementwise(saturatedSum, len, srcDst, srcDst, constant(val)); }

// Goes through plus rather than straight to elementwise, so that a val of 0 makes this a plain
// copy.
YrkStatus yrksAddC_32f(const f32* src, f32 val, f32* dst, int len)     { return plus(val, len, dst, src); }
YrkStatus yrksAddC_32f_I(f32 val, f32* srcDst, int len)                { return plus(val, len, srcDst, srcDst); }
YrkStatus yrksAddC_64f(const f64* src, f64 val, f64* dst, int len)     { return plus(val, len, dst, src); }
YrkStatus yrksAddC_64f_I(f64 val, f64* srcDst, int len)                { return plus(val, len, srcDst, srcDst); }
// A complex zero is really added, unlike a real one: a part that is -0 becomes +0 under a +0 when
// rounding to nearest.
YrkStatus yrksAddC_32fc(const f32c* src, f32c val, f32c* dst, int len) { return plus(val, len, dst, src); }
YrkStatus yrksAddC_32fc_I(f32c val, f32c* srcDst, int len)             { return plus(val, len, srcDst, srcDst); }
YrkStatus yrksAddC_64fc(const f64c* src, f64c val, f64c* dst, int len) { return plus(val, len, dst, src); }
YrkStatus yrksAddC_64fc_I(f64c val, f64c* srcDst, int len)             { return plus(val, len, srcDst, srcDst); }
