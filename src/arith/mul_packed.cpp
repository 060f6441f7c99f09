// Products of the spectra of real signals, bin by bin in the packed layouts.
#include "yrks/arith.h"

#include "common/scale.h"

using namespace yrk;

namespace {

constexpr auto product = [](auto a, auto b) { return a * b; };
constexpr auto conjugateProduct = [](auto a, auto b) {
    return subAdd(a * realTwice(b), -(swapParts(a) * imagTwice(b)));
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
enum class Layout { Pack, Perm };

template <class T>
YrkStatus mulBins(Layout layout, auto realProduct, auto complexProduct, int len, T* dst, const T* a, const T* b)
{
    const YrkStatus status = checkVectors(len, dst, a, b);
    if (status != yrkStsOk) return status;
    const bool even = len % 2 == 0;
    const auto real = [&](int i) { forEach(realProduct, 1, dst + i, a + i, b + i); };
    real(0);
    if (even) real(layout == Layout::Pack ? len - 1 : 1);
    const int first = even && layout == Layout::Perm ? 2 : 1;
    forEach<2>(complexProduct, (len - 1) / 2 * 2, dst + first, a + first, b + first);
    return yrkStsOk;
}

template <class T>
YrkStatus mulPack(int len, T* dst, const T* a, const T* b)
{
    return mulBins(Layout::Pack, product, complexProduct, len, dst, a, b);
}
template <class T>
YrkStatus mulPackConj(int len, T* dst, const T* a, const T* b)
{
    return mulBins(Layout::Pack, product, conjugateProduct, len, dst, a, b);
}
template <class T>
YrkStatus mulPerm(int len, T* dst, const T* a, const T* b)
{
    return mulBins(Layout::Perm, product, complexProduct, len, dst, a, b);
}
YrkStatus mul_16s(Layout layout, int scaleFactor, int len, s16* dst, const s16* a, const s16* b)
{
    return mulBins(layout, scaledDown(product, scaleFactor), scaledDown(complexProduct, scaleFactor), len, dst, a, b);
}

} // namespace

// clang-format off
YrkStatus yrksMulPack_32f(const f32* a, const f32* b, f32* dst, int len)             { return mulPack(len, dst, a, b); }
YrkStatus yrksMulPack_32f_I(const f32* src, f32* srcDst, int len)                    { return mulPack(len, srcDst, src, srcDst); }
YrkStatus yrksMulPack_64f(const f64* a, const f64* b, f64* dst, int len)             { return mulPack(len, dst, a, b); }
YrkStatus yrksMulPack_64f_I(const f64* src, f64* srcDst, int len)                    { return mulPack(len, srcDst, src, srcDst); }
YrkStatus yrksMulPackConj_32f_I(const f32* src, f32* srcDst, int len)                { return mulPackConj(len, srcDst, src, srcDst); }
YrkStatus yrksMulPackConj_64f_I(const f64* src, f64* srcDst, int len)                { return mulPackConj(len, srcDst, src, srcDst); }
YrkStatus yrksMulPerm_32f(const f32* a, const f32* b, f32* dst, int len)             { return mulPerm(len, dst, a, b); }
YrkStatus yrksMulPerm_32f_I(const f32* src, f32* srcDst, int len)                    { return mulPerm(len, srcDst, src, srcDst); }
YrkStatus yrksMulPerm_64f(const f64* a, const f64* b, f64* dst, int len)             { return mulPerm(len, dst, a, b); }
YrkStatus yrksMulPerm_64f_I(const f64* src, f64* srcDst, int len)                    { return mulPerm(len, srcDst, src, srcDst); }
YrkStatus yrksMulPack_16s_Sfs(const s16* a, const s16* b, s16* dst, int len, int sf) { return mul_16s(Layout::Pack, sf, len, dst, a, b); }
YrkStatus yrksMulPack_16s_ISfs(const s16* src, s16* srcDst, int len, int sf)         { return mul_16s(Layout::Pack, sf, len, srcDst, src, srcDst); }
YrkStatus yrksMulPerm_16s_Sfs(const s16* a, const s16* b, s16* dst, int len, int sf) { return mul_16s(Layout::Perm, sf, len, dst, a, b); }
YrkStatus yrksMulPerm_16s_ISfs(const s16* src, s16* srcDst, int len, int sf)         { return mul_16s(Layout::Perm, sf, len, srcDst, src, srcDst); }
