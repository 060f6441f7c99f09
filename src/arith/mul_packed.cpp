// Products of the spectra of real signals, bin by bin in the packed layouts.
#include "yrks/arith.h"

#include "common/scale.h"

using namespace yrk;

namespace {

// Not by a minus sign: a compiler may move that to a factor, which shows where products are rounded up or down.
constexpr auto conjugateProduct = [](auto a, auto b) {
    return a * realTwice(b) + conjugate(swapParts(a) * imagTwice(b));
};

// The product in double precision, which holds it exactly, times 2^-scaleFactor and rounded down.
auto scaledDown(auto product, int scaleFactor)
{
    const f64 factor = powerOfTwo_64f(-std::clamp(scaleFactor, -32, 64));
    return [=](auto a, auto b) {
        return saturate<s16>(piecewise([=](auto x, auto y) { return roundDown(product(x, y) * factor); },
                                       convert<f64>(a), convert<f64>(b)));
    };
}

// A spectrum begins with a real bin. One of even length has another, which ends Pack and is the second element of Perm.
enum Layout { Pack, Perm };

template <class T>
YrkStatus mulBins(Layout layout, auto multiply, auto multiplyComplex, int len, T* dst, const T* a, const T* b)
{
    const YrkStatus status = checkVectors(len, dst, a, b);
    if (status != yrkStsOk) return status;
    const bool even = len % 2 == 0;
    const auto real = [&](int i) { forEach(multiply, 1, dst + i, a + i, b + i); };
    real(0);
    if (even) real(layout == Pack ? len - 1 : 1);
    const int first = even && layout == Perm ? 2 : 1;
    forEach<2>(multiplyComplex, (len - 1) / 2 * 2, dst + first, a + first, b + first);
    return yrkStsOk;
}

YrkStatus mulScaledBins(Layout layout, int scaleFactor, int len, s16* dst, const s16* a, const s16* b)
{
    return mulBins(layout, scaledDown(product, scaleFactor), scaledDown(complexProduct, scaleFactor), len, dst, a, b);
}

} // namespace

// clang-format off
YrkStatus yrksMulPack_32f(const f32* a, const f32* b, f32* dst, int len) { return mulBins(Pack, product, complexProduct, len, dst, a, b); }
YrkStatus yrksMulPack_32f_I(const f32* src, f32* srcDst, int len)        { return mulBins(Pack, product, complexProduct, len, srcDst, src, srcDst); }
YrkStatus yrksMulPack_64f(const f64* a, const f64* b, f64* dst, int len) { return mulBins(Pack, product, complexProduct, len, dst, a, b); }
YrkStatus yrksMulPack_64f_I(const f64* src, f64* srcDst, int len)        { return mulBins(Pack, product, complexProduct, len, srcDst, src, srcDst); }
YrkStatus yrksMulPackConj_32f_I(const f32* src, f32* srcDst, int len)    { return mulBins(Pack, product, conjugateProduct, len, srcDst, src, srcDst); }
YrkStatus yrksMulPackConj_64f_I(const f64* src, f64* srcDst, int len)    { return mulBins(Pack, product, conjugateProduct, len, srcDst, src, srcDst); }
YrkStatus yrksMulPerm_32f(const f32* a, const f32* b, f32* dst, int len) { return mulBins(Perm, product, complexProduct, len, dst, a, b); }
YrkStatus yrksMulPerm_32f_I(const f32* src, f32* srcDst, int len)        { return mulBins(Perm, product, complexProduct, len, srcDst, src, srcDst); }
YrkStatus yrksMulPerm_64f(const f64* a, const f64* b, f64* dst, int len) { return mulBins(Perm, product, complexProduct, len, dst, a, b); }
YrkStatus yrksMulPerm_64f_I(const f64* src, f64* srcDst, int len)        { return mulBins(Perm, product, complexProduct, len, srcDst, src, srcDst); }

YrkStatus yrksMulPack_16s_Sfs(const s16* a, const s16* b, s16* dst, int len, int sf) { return mulScaledBins(Pack, sf, len, dst, a, b); }
YrkStatus yrksMulPack_16s_ISfs(const s16* src, s16* srcDst, int len, int sf)         { return mulScaledBins(Pack, sf, len, srcDst, src, srcDst); }
YrkStatus yrksMulPerm_16s_Sfs(const s16* a, const s16* b, s16* dst, int len, int sf) { return mulScaledBins(Perm, sf, len, dst, a, b); }
YrkStatus yrksMulPerm_16s_ISfs(const s16* src, s16* srcDst, int len, int sf)         { return mulScaledBins(Perm, sf, len, srcDst, src, srcDst); }
