// Squares: the products of a vector with itself.
#include "yrks/math.h"

#include "common/elementwise.h"
#include "yrks/arith.h"

using namespace yrk;

namespace {

// It works on one element or a whole register alike. A product too large for the type becomes
// infinity, and a NaN stays a NaN.
constexpr auto square = [](auto x) { return x * x; };
// The square of the complex number, not of its magnitude: 3 + 4i gives -7 + 24i, where the squared
// magnitude would be 25.
constexpr auto complexSquare = [](auto z) { return complexProduct(z, z); };

} // namespace

// clang-format off
YrkStatus yrksSqr_32f(const f32* src, f32* dst, int len)    { return elementwise(square, len, dst, src); }
YrkStatus yrksSqr_64f(const f64* src, f64* dst, int len)    { return elementwise(square, len, dst, src); }
YrkStatus yrksSqr_32fc(const f32c* src, f32c* dst, int len) { return elementwise(complexSquare, len, dst, src); }
YrkStatus yrksSqr_64fc(const f64c* src, f64c* dst, int len) { return elementwise(complexSquare, len, dst, src); }
// In place, source and destination are the same pointer, and the status is that of the call with
// two vectors.
YrkStatus yrksSqr_32f_I(f32* srcDst, int len)               { return yrksSqr_32f(srcDst, srcDst, len); }
YrkStatus yrksSqr_64f_I(f64* srcDst, int len)               { return yrksSqr_64f(srcDst, srcDst, len); }
YrkStatus yrksSqr_32fc_I(f32c* srcDst, int len)             { return yrksSqr_32fc(srcDst, srcDst, len); }
YrkStatus yrksSqr_64fc_I(f64c* srcDst, int len)             { return yrksSqr_64fc(srcDst, srcDst, len); }

// The integer squares pass src as both factors, so scaling, rounding and the handling of bad
// arguments are those of the multiplication, and a change there changes these as well.
YrkStatus yrksSqr_8u_Sfs(const u8* src, u8* dst, int len, int sf)       { return yrksMul_8u_Sfs(src, src, dst, len, sf); }
YrkStatus yrksSqr_16u_Sfs(const u16* src, u16* dst, int len, int sf)    { return yrksMul_16u_Sfs(src, src, dst, len, sf); }
YrkStatus yrksSqr_16s_Sfs(const s16* src, s16* dst, int len, int sf)    { return yrksMul_16s_Sfs(src, src, dst, len, sf); }
YrkStatus yrksSqr_16sc_Sfs(const s16c* src, s16c* dst, int len, int sf) { return yrksMul_16sc_Sfs(src, src, dst, len, sf); }
// Here both factors and the result end up as one vector in the multiplication.
YrkStatus yrksSqr_8u_ISfs(u8* srcDst, int len, int sf)                  { return yrksSqr_8u_Sfs(srcDst, srcDst, len, sf); }
YrkStatus yrksSqr_16u_ISfs(u16* srcDst, int len, int sf)                { return yrksSqr_16u_Sfs(srcDst, srcDst, len, sf); }
YrkStatus yrksSqr_16s_ISfs(s16* srcDst, int len, int sf)                { return yrksSqr_16s_Sfs(srcDst, srcDst, len, sf); }
YrkStatus yrksSqr_16sc_ISfs(s16c* srcDst, int len, int sf)              { return yrksSqr_16sc_Sfs(srcDst, srcDst, len, sf); }
