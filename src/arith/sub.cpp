// Differences of two vectors, and of a vector and a constant. The second source is the left operand.
#include "yrks/arith.h"

#include "frame/block.h"
#include "sums.h"

using namespace yrk;

namespace {

// Subtracts element by element, in place or into a separate destination. In yrksSub the first
// argument is subtracted from the second, yrksSubC takes the constant from the vector, and
// yrksSubCRev takes the vector from the constant. Each entry point puts the left operand first
// among the sources it hands on, so the order of the arguments there decides the sign. A constant
// travels as an object that stands in for a vector. Floating-point and plainly saturating forms go
// to elementwise, those with sf to scaled, and two complex vectors first pass the length check in
// sums.h.
constexpr auto difference_16s32f = [](auto a, auto b) { return convert<f32>(exactDifference(a, b)); };

// A real zero isn't subtracted: every element keeps its bits, those of -0 and NaN included.
template <class T, class C>
YrkStatus minus(C val, int len, T* dst, const T* src)
{
    // A complex constant is a struct, so this is false for it and even 0 + 0i is subtracted like
    // other values.
    if constexpr (std::is_floating_point_v<C>) {
        // -0 compares equal to 0 and is caught too. Subtracting it would lose a sign: in
        // round-to-nearest, -0 - (-0) gives +0. A NaN constant compares unequal and goes on to the
        // subtraction.
        if (val == 0) return copyVector(len, dst, src);
    }
    // The constant is never null, so the check covers dst and src only. It comes second, which
    // makes this src - val.
    return elementwise(difference, len, dst, src, constant(val));
}

} // namespace

// clang-format off
YrkStatus yrksSub_16s(const s16* b, const s16* a, s16* dst, int len)    { return elementwise(saturatedDifference, len, dst, a, b); }
// srcDst is both destination and left operand, so this is srcDst - src; with the last two
// arguments swapped the sign would turn.
YrkStatus yrksSub_16s_I(const s16* src, s16* srcDst, int len)           { return elementwise(saturatedDifference, len, srcDst, srcDst, src); }
// Two s16 differ by 65535 at the most, as in -32768 - 32767 = -65535. An f32 holds integers
// exactly up to 2^24, so the conversion doesn't round.
YrkStatus yrksSub_16s32f(const s16* b, const s16* a, f32* dst, int len) { return elementwise(difference_16s32f, len, dst, a, b); }

// Difference offers scaled the same subtraction twice, clamped and exact. sf moves from last
// argument to first on the way.
YrkStatus yrksSub_8u_Sfs(const u8* b, const u8* a, u8* dst, int len, int sf)         { return scaled<Difference>(sf, len, dst, a, b); }
YrkStatus yrksSub_16u_Sfs(const u16* b, const u16* a, u16* dst, int len, int sf)     { return scaled<Difference>(sf, len, dst, a, b); }
YrkStatus yrksSub_16s_Sfs(const s16* b, const s16* a, s16* dst, int len, int sf)     { return scaled<Difference>(sf, len, dst, a, b); }
YrkStatus yrksSub_32s_Sfs(const s32* b, const s32* a, s32* dst, int len, int sf)     { return scaled<Difference>(sf, len, dst, a, b); }
// Here a bad length counts before a null pointer, unlike in the real forms. A len above 1073741823
// is refused too, since twice that many parts would not fit an int; a null pointer is reported
// first in that case.
YrkStatus yrksSub_16sc_Sfs(const s16c* b, const s16c* a, s16c* dst, int len, int sf) { return scaledComplexPairs<Difference>(sf, len, dst, a, b); }
YrkStatus yrksSub_32sc_Sfs(const s32c* b, const s32c* a, s32c* dst, int len, int sf) { return scaledComplexPairs<Difference>(sf, len, dst, a, b); }
YrkStatus yrksSub_8u_ISfs(const u8* src, u8* srcDst, int len, int sf)                { return scaled<Difference>(sf, len, srcDst, srcDst, src); }
YrkStatus yrksSub_16u_ISfs(const u16* src, u16* srcDst, int len, int sf)             { return scaled<Difference>(sf, len, srcDst, srcDst, src); }
YrkStatus yrksSub_16s_ISfs(const s16* src, s16* srcDst, int len, int sf)             { return scaled<Difference>(sf, len, srcDst, srcDst, src); }
YrkStatus yrksSub_32s_ISfs(const s32* src, s32* srcDst, int len, int sf)             { return scaled<Difference>(sf, len, srcDst, srcDst, src); }
YrkStatus yrksSub_16sc_ISfs(const s16c* src, s16c* srcDst, int len, int sf)          { return scaledComplexPairs<Difference>(sf, len, srcDst, srcDst, src); }
YrkStatus yrksSub_32sc_ISfs(const s32c* src, s32c* srcDst, int len, int sf)          { return scaledComplexPairs<Difference>(sf, len, srcDst, srcDst, src); }

YrkStatus yrksSub_32f(const f32* b, const f32* a, f32* dst, int len)     { return elementwise(difference, len, dst, a, b); }
// In place this relies on forEach computing the last block before it writes. With 10 elements and
// 8 lanes, the blocks are 0 to 7 and 2 to 9: were the second one loaded after the first was
// stored, elements 2 to 7 would have src subtracted twice.
YrkStatus yrksSub_32f_I(const f32* src, f32* srcDst, int len)            { return elementwise(difference, len, srcDst, srcDst, src); }
YrkStatus yrksSub_64f(const f64* b, const f64* a, f64* dst, int len)     { return elementwise(difference, len, dst, a, b); }
YrkStatus yrksSub_64f_I(const f64* src, f64* srcDst, int len)            { return elementwise(difference, len, srcDst, srcDst, src); }
// Real and imaginary parts are subtracted independently, so the real difference serves: 5 complex
// numbers are 10 floats to the loop.
YrkStatus yrksSub_32fc(const f32c* b, const f32c* a, f32c* dst, int len) { return complexPairs(difference, len, dst, a, b); }
YrkStatus yrksSub_32fc_I(const f32c* src, f32c* srcDst, int len)         { return complexPairs(difference, len, srcDst, srcDst, src); }
YrkStatus yrksSub_64fc(const f64c* b, const f64c* a, f64c* dst, int len) { return complexPairs(difference, len, dst, a, b); }
YrkStatus yrksSub_64fc_I(const f64c* src, f64c* srcDst, int len)         { return complexPairs(difference, len, srcDst, srcDst, src); }

YrkStatus yrksSubC_8u_Sfs(const u8* src, u8 val, u8* dst, int len, int sf)         { return scaled<Difference>(sf, len, dst, src, constant(val)); }
YrkStatus yrksSubC_16u_Sfs(const u16* src, u16 val, u16* dst, int len, int sf)     { return scaled<Difference>(sf, len, dst, src, constant(val)); }
YrkStatus yrksSubC_16s_Sfs(const s16* src, s16 val, s16* dst, int len, int sf)     { return scaled<Difference>(sf, len, dst, src, constant(val)); }
YrkStatus yrksSubC_32s_Sfs(const s32* src, s32 val, s32* dst, int len, int sf)     { return scaled<Difference>(sf, len, dst, src, constant(val)); }
// Not scaledComplexPairs, which takes pointers only and can't be given a constant. The constant
// repeats its two parts across the lanes, {3, -4} as 3, -4, 3, -4, so that each part meets its own
// kind.
YrkStatus yrksSubC_16sc_Sfs(const s16c* src, s16c val, s16c* dst, int len, int sf) { return scaled<Difference>(sf, len, dst, src, constant(val)); }
YrkStatus yrksSubC_32sc_Sfs(const s32c* src, s32c val, s32c* dst, int len, int sf) { return scaled<Difference>(sf, len, dst, src, constant(val)); }
YrkStatus yrksSubC_8u_ISfs(u8 val, u8* srcDst, int len, int sf)                    { return scaled<Difference>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksSubC_16u_ISfs(u16 val, u16* srcDst, int len, int sf)                 { return scaled<Difference>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksSubC_16s_ISfs(s16 val, s16* srcDst, int len, int sf)                 { return scaled<Difference>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksSubC_32s_ISfs(s32 val, s32* srcDst, int len, int sf)                 { return scaled<Difference>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksSubC_16sc_ISfs(s16c val, s16c* srcDst, int len, int sf)              { return scaled<Difference>(sf, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksSubC_32sc_ISfs(s32c val, s32c* srcDst, int len, int sf)              { return scaled<Difference>(sf, len, srcDst, srcDst, constant(val)); }
// Without sf the result saturates: -32768 - 1 stays -32768.
YrkStatus yrksSubC_16s_I(s16 val, s16* srcDst, int len)                            { return elementwise(saturatedDifference, len, srcDst, srcDst, constant(val)); }

YrkStatus yrksSubC_32f(const f32* src, f32 val, f32* dst, int len)     { return minus(val, len, dst, src); }
// With val 0 this copies the vector onto itself.
YrkStatus yrksSubC_32f_I(f32 val, f32* srcDst, int len)                { return minus(val, len, srcDst, srcDst); }
YrkStatus yrksSubC_64f(const f64* src, f64 val, f64* dst, int len)     { return minus(val, len, dst, src); }
YrkStatus yrksSubC_64f_I(f64 val, f64* srcDst, int len)                { return minus(val, len, srcDst, srcDst); }
// This reaches elementwise without checkComplexPairs: null pointers are reported before a bad
// length, and the limit of half an int doesn't apply.
YrkStatus yrksSubC_64fc(const f64c* src, f64c val, f64c* dst, int len) { return minus(val, len, dst, src); }
YrkStatus yrksSubC_64fc_I(f64c val, f64c* srcDst, int len)             { return minus(val, len, srcDst, srcDst); }
// As sums: a loop of these differences would be just longer than a cache line, and take twice the time.
YrkStatus yrksSubC_32fc(const f32c* src, f32c val, f32c* dst, int len) { return yrksAddC_32fc(src, {-val.re, -val.im}, dst, len); }
// The minus signs must stay negations. Written as 0 - val, a zero part would become +0 rather than
// -0, and an element of -0 would then come out as +0 in round-to-nearest.
YrkStatus yrksSubC_32fc_I(f32c val, f32c* srcDst, int len)             { return yrksAddC_32fc_I({-val.re, -val.im}, srcDst, len); }

// From here on the constant is the left operand: val - src.
YrkStatus yrksSubCRev_8u_Sfs(const u8* src, u8 val, u8* dst, int len, int sf)         { return scaled<Difference>(sf, len, dst, constant(val), src); }
YrkStatus yrksSubCRev_16u_Sfs(const u16* src, u16 val, u16* dst, int len, int sf)     { return scaled<Difference>(sf, len, dst, constant(val), src); }
YrkStatus yrksSubCRev_16s_Sfs(const s16* src, s16 val, s16* dst, int len, int sf)     { return scaled<Difference>(sf, len, dst, constant(val), src); }
YrkStatus yrksSubCRev_32s_Sfs(const s32* src, s32 val, s32* dst, int len, int sf)     { return scaled<Difference>(sf, len, dst, constant(val), src); }
YrkStatus yrksSubCRev_16sc_Sfs(const s16c* src, s16c val, s16c* dst, int len, int sf) { return scaled<Difference>(sf, len, dst, constant(val), src); }
YrkStatus yrksSubCRev_32sc_Sfs(const s32c* src, s32c val, s32c* dst, int len, int sf) { return scaled<Difference>(sf, len, dst, constant(val), src); }
// srcDst comes last as well as first: it is what gets subtracted, and what is overwritten.
YrkStatus yrksSubCRev_8u_ISfs(u8 val, u8* srcDst, int len, int sf)                    { return scaled<Difference>(sf, len, srcDst, constant(val), srcDst); }
YrkStatus yrksSubCRev_16u_ISfs(u16 val, u16* srcDst, int len, int sf)                 { return scaled<Difference>(sf, len, srcDst, constant(val), srcDst); }
YrkStatus yrksSubCRev_16s_ISfs(s16 val, s16* srcDst, int len, int sf)                 { return scaled<Difference>(sf, len, srcDst, constant(val), srcDst); }
YrkStatus yrksSubCRev_32s_ISfs(s32 val, s32* srcDst, int len, int sf)                 { return scaled<Difference>(sf, len, srcDst, constant(val), srcDst); }
YrkStatus yrksSubCRev_16sc_ISfs(s16c val, s16c* srcDst, int len, int sf)              { return scaled<Difference>(sf, len, srcDst, constant(val), srcDst); }
YrkStatus yrksSubCRev_32sc_ISfs(s32c val, s32c* srcDst, int len, int sf)              { return scaled<Difference>(sf, len, srcDst, constant(val), srcDst); }

// No shortcut for a zero constant as in minus: 0 - x is not a copy of x.
YrkStatus yrksSubCRev_32f(const f32* src, f32 val, f32* dst, int len)     { return elementwise(difference, len, dst, constant(val), src); }
YrkStatus yrksSubCRev_32f_I(f32 val, f32* srcDst, int len)                { return elementwise(difference, len, srcDst, constant(val), srcDst); }
YrkStatus yrksSubCRev_64f(const f64* src, f64 val, f64* dst, int len)     { return elementwise(difference, len, dst, constant(val), src); }
YrkStatus yrksSubCRev_64f_I(f64 val, f64* srcDst, int len)                { return elementwise(difference, len, srcDst, constant(val), srcDst); }
// elementwise directly, as complexPairs takes only pointers. Both parts are reversed: {1, 2} - {3,
// 5} gives {-2, -3}.
YrkStatus yrksSubCRev_32fc(const f32c* src, f32c val, f32c* dst, int len) { return elementwise(difference, len, dst, constant(val), src); }
YrkStatus yrksSubCRev_32fc_I(f32c val, f32c* srcDst, int len)             { return elementwise(difference, len, srcDst, constant(val), srcDst); }
YrkStatus yrksSubCRev_64fc(const f64c* src, f64c val, f64c* dst, int len) { return elementwise(difference, len, dst, constant(val), src); }
// A vector shorter than a block is done one complex number at a time. With 4 lanes and len 1, n is
// 2: the pair is repeated across the lanes, and only its 16 bytes are written back.
YrkStatus yrksSubCRev_64fc_I(f64c val, f64c* srcDst, int len)             { return elementwise(difference, len, srcDst, constant(val), srcDst); }
