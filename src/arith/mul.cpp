// Products of two vectors, and of a vector and a constant.
#include "yrks/arith.h"

#include "common/scale.h"
#include "frame/block.h"

using namespace yrk;

namespace {

constexpr auto product = [](auto a, auto b) { return a * b; };

// A real 1 keeps the bits of every element, a real 0 clears them: infinities and NaN included.
template <class T>
YrkStatus times(T val, int len, T* dst, const T* src)
{
    if (val == 1) return copyVector(len, dst, src);
    if (val == 0) return zeroVector(len, dst, src);
    return elementwise(product, len, dst, src, constant(val));
}

YrkStatus mulC_64s(s64 val, s64* srcDst, int len, int scaleFactor)
{
    return scaled_64s([=](s64 x) { return __int128(x) * val; }, scaleFactor, len, srcDst, srcDst);
}

} // namespace

// clang-format off
YrkStatus yrksMul_32f(const f32* a, const f32* b, f32* dst, int len)       { return elementwise(product, len, dst, a, b); }
YrkStatus yrksMul_32f_I(const f32* src, f32* srcDst, int len)              { return elementwise(product, len, srcDst, src, srcDst); }
YrkStatus yrksMul_64f(const f64* a, const f64* b, f64* dst, int len)       { return elementwise(product, len, dst, a, b); }
YrkStatus yrksMul_64f_I(const f64* src, f64* srcDst, int len)              { return elementwise(product, len, srcDst, src, srcDst); }
YrkStatus yrksMul_32fc(const f32c* a, const f32c* b, f32c* dst, int len)   { return elementwise(complexProduct, len, dst, a, b); }
YrkStatus yrksMul_32fc_I(const f32c* src, f32c* srcDst, int len)           { return elementwise(complexProduct, len, srcDst, src, srcDst); }
YrkStatus yrksMul_64fc(const f64c* a, const f64c* b, f64c* dst, int len)   { return elementwise(complexProduct, len, dst, a, b); }
YrkStatus yrksMul_64fc_I(const f64c* src, f64c* srcDst, int len)           { return elementwise(complexProduct, len, srcDst, src, srcDst); }
YrkStatus yrksMul_32f32fc(const f32* a, const f32c* b, f32c* dst, int len) { return elementwise(product, len, dst, forBothParts(a), b); }
YrkStatus yrksMul_32f32fc_I(const f32* src, f32c* srcDst, int len)         { return elementwise(product, len, srcDst, forBothParts(src), srcDst); }

YrkStatus yrksMulC_32f(const f32* src, f32 val, f32* dst, int len)     { return times(val, len, dst, src); }
YrkStatus yrksMulC_32f_I(f32 val, f32* srcDst, int len)                { return times(val, len, srcDst, srcDst); }
YrkStatus yrksMulC_64f(const f64* src, f64 val, f64* dst, int len)     { return times(val, len, dst, src); }
YrkStatus yrksMulC_64f_I(f64 val, f64* srcDst, int len)                { return times(val, len, srcDst, srcDst); }
YrkStatus yrksMulC_32fc(const f32c* src, f32c val, f32c* dst, int len) { return elementwise(complexProduct, len, dst, src, constant(val)); }
YrkStatus yrksMulC_32fc_I(f32c val, f32c* srcDst, int len)             { return elementwise(complexProduct, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksMulC_64fc(const f64c* src, f64c val, f64c* dst, int len) { return elementwise(complexProduct, len, dst, src, constant(val)); }
YrkStatus yrksMulC_64fc_I(f64c val, f64c* srcDst, int len)             { return elementwise(complexProduct, len, srcDst, srcDst, constant(val)); }
YrkStatus yrksMulC_64s_ISfs(s64 val, s64* srcDst, int len, int sf) { return mulC_64s(val, srcDst, len, sf); }
