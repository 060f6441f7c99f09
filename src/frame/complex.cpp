// Complex vectors: conjugated, taken apart and put together.
#include "common/sources.h"
#include "yrks/frame.h"

using namespace yrk;

namespace {

// Splitting works on whole blocks of registerLanes<T> complex numbers. A length that isn't a
// multiple of the block is finished by one more block that ends exactly at len and may overlap the
// one before, so no scalar loop is needed for the tail.
template <class C, class T>
YrkStatus split(const C* src, T* re, T* im, int len)
{
    const YrkStatus status = checkVectors(len, src, re, im);
    if (status != yrkStsOk) return status;
    constexpr int block = registerLanes<T>;
    // The overlapping last block needs at least one full block, or it would start before src.
    // Shorter vectors take two elementwise passes instead, one for each part.
    if (len < block) {
        elementwise(same, len, re, realParts(src));
        return elementwise(same, len, im, imaginaryParts(src));
    }
    // One block of complex numbers fills two registers, a with the first half and b with the
    // second, parts alternating. The even positions of both make a register of real parts and the
    // odd ones a register of imaginary parts.
    const auto splitBlock = [=](std::ptrdiff_t i) {
        const auto a = load<Vec<T>>(parts(src + i)), b = load<Vec<T>>(parts(src + i) + block);
        store(re + i, everySecond<0>(a, b));
        store(im + i, everySecond<1>(a, b));
    };
    // With blocks of 8 and len 20 the loop runs at 0 and 8, and the last call at 12 writes 12 to
    // 15 a second time with the same values. With len 8 the loop doesn't run at all. The second
    // reading relies on re and im not having overwritten that piece of src.
    for (std::ptrdiff_t i = 0; i < len - block; i += block) splitBlock(i);
    splitBlock(len - block);
    return yrkStsOk;
}

// Of the two parts one may be missing.
template <class T, class C>
YrkStatus join(const T* re, const T* im, C* dst, int len)
{
    // Only dst is checked here, because a null re or im is allowed and picks one of the branches
    // below.
    const YrkStatus status = checkVectors(len, dst);
    if (status != yrkStsOk) return status;
    // A constant source of zeros takes the place of the missing part, so dst[i] becomes (0, im[i])
    // here and (re[i], 0) in the next branch.
    if (!re) return elementwise(same, len, dst, Joined{constant(T(0)), im});
    if (!im) return elementwise(same, len, dst, Joined{re, constant(T(0))});
    return elementwise(same, len, dst, Joined{re, im});
}

} // namespace

// clang-format off
YrkStatus yrksConj_16sc(const s16c* src, s16c* dst, int len)     { return elementwise(conjugate, len, dst, src); }
YrkStatus yrksConj_32fc(const f32c* src, f32c* dst, int len)     { return elementwise(conjugate, len, dst, src); }
YrkStatus yrksConj_64fc(const f64c* src, f64c* dst, int len)     { return elementwise(conjugate, len, dst, src); }
// Element i comes from src[len - 1 - i]: 1+2i, 3+4i turns into 3-4i, 1-2i.
YrkStatus yrksConjFlip_16sc(const s16c* src, s16c* dst, int len) { return elementwise(conjugate, len, dst, reversed(src, len)); }
YrkStatus yrksConjFlip_32fc(const f32c* src, f32c* dst, int len) { return elementwise(conjugate, len, dst, reversed(src, len)); }
YrkStatus yrksConjFlip_64fc(const f64c* src, f64c* dst, int len) { return elementwise(conjugate, len, dst, reversed(src, len)); }
// Source and destination may be the same vector because each result depends only on the element at
// its own index.
YrkStatus yrksConj_16sc_I(s16c* srcDst, int len)                 { return elementwise(conjugate, len, srcDst, srcDst); }
YrkStatus yrksConj_32fc_I(f32c* srcDst, int len)                 { return elementwise(conjugate, len, srcDst, srcDst); }
YrkStatus yrksConj_64fc_I(f64c* srcDst, int len)                 { return elementwise(conjugate, len, srcDst, srcDst); }

YrkStatus yrksReal_16sc(const s16c* src, s16* dst, int len) { return elementwise(same, len, dst, realParts(src)); }
YrkStatus yrksReal_32fc(const f32c* src, f32* dst, int len) { return elementwise(same, len, dst, realParts(src)); }
YrkStatus yrksReal_64fc(const f64c* src, f64* dst, int len) { return elementwise(same, len, dst, realParts(src)); }
YrkStatus yrksImag_16sc(const s16c* src, s16* dst, int len) { return elementwise(same, len, dst, imaginaryParts(src)); }
YrkStatus yrksImag_32fc(const f32c* src, f32* dst, int len) { return elementwise(same, len, dst, imaginaryParts(src)); }
YrkStatus yrksImag_64fc(const f64c* src, f64* dst, int len) { return elementwise(same, len, dst, imaginaryParts(src)); }

YrkStatus yrksCplxToReal_16sc(const s16c* src, s16* re, s16* im, int len)      { return split(src, re, im, len); }
YrkStatus yrksCplxToReal_32fc(const f32c* src, f32* re, f32* im, int len)      { return split(src, re, im, len); }
YrkStatus yrksCplxToReal_64fc(const f64c* src, f64* re, f64* im, int len)      { return split(src, re, im, len); }
YrkStatus yrksRealToCplx_16s(const s16* re, const s16* im, s16c* dst, int len) { return join(re, im, dst, len); }
YrkStatus yrksRealToCplx_32f(const f32* re, const f32* im, f32c* dst, int len) { return join(re, im, dst, len); }
YrkStatus yrksRealToCplx_64f(const f64* re, const f64* im, f64c* dst, int len) { return join(re, im, dst, len); }
