// The whole spectrum of a real signal from its packed half: a bin and the one as far from the end are conjugates.
#include "block.h"
#include "common/sources.h"
#include "yrks/frame.h"

using namespace yrk;

namespace {

constexpr auto conj = [](auto v) { return conjugate(v); };

// Its zeros come out positive.
constexpr auto conjByDifference = [](auto v) {
    using V = decltype(v);
    if constexpr (std::is_integral_v<Element<V>>) return conjugate(v);
    else return arranged(v, V{} - v, [](int i) { return i % 2 ? i + laneCount<V> : i; });
};

// The bins from 1 on that have an image are given; it goes to the end of the spectrum.
template <class F, class C>
void mirror(F conj, const C* bins, C* spectrum, int len)
{
    const int count = (len - 1) / 2;
    if (count > 0) elementwise(conj, count, spectrum + len - count, reversed(bins, count));
}

template <class C>
YrkStatus fromCcs(const C* src, C* dst, int len)
{
    const YrkStatus status = checkVectors(len, src, dst);
    if (status != yrkStsOk) return status;
    copyVector(len / 2 + 1, dst, src);
    mirror(conj, src + 1, dst, len);
    return status;
}

// The first bin is real, and so is the middle one of an even length, which stands at src[middle]. The others stand
// together from src[pairs] on. dst may be the same vector.
template <class T, class C>
YrkStatus fromReals(const T* src, C* dst, int len, int middle, int pairs)
{
    const YrkStatus status = checkVectors(len, src, dst);
    if (status != yrkStsOk) return status;
    const C first{read(src), 0}, center{read(src + middle), 0};
    ownsMove_8u(src + pairs, dst + 1, std::size_t(len - 1) / 2 * sizeof(C));
    write(dst, first);
    if (len % 2 == 0) write(dst + len / 2, center);
    if (src != parts(dst)) mirror(conj, (const C*)(src + pairs), dst, len);
    else if (pairs == 2) mirror(conj, dst + 1, dst, len);
    else mirror(conjByDifference, dst + 1, dst, len);
    return status;
}

template <class T, class C>
YrkStatus fromPack(const T* src, C* dst, int len)
{
    return fromReals(src, dst, len, len - 1, 1);
}
template <class T, class C>
YrkStatus fromPerm(const T* src, C* dst, int len)
{
    return len % 2 == 0 ? fromReals(src, dst, len, 1, 2) : fromPack(src, dst, len);
}

} // namespace

// clang-format off
YrkStatus yrksConjCcs_16sc(const s16c* src, s16c* dst, int len) { return fromCcs(src, dst, len); }
YrkStatus yrksConjCcs_32fc(const f32c* src, f32c* dst, int len) { return fromCcs(src, dst, len); }
YrkStatus yrksConjCcs_64fc(const f64c* src, f64c* dst, int len) { return fromCcs(src, dst, len); }
YrkStatus yrksConjPack_16sc(const s16* src, s16c* dst, int len) { return fromPack(src, dst, len); }
YrkStatus yrksConjPack_32fc(const f32* src, f32c* dst, int len) { return fromPack(src, dst, len); }
YrkStatus yrksConjPack_64fc(const f64* src, f64c* dst, int len) { return fromPack(src, dst, len); }
YrkStatus yrksConjPerm_16sc(const s16* src, s16c* dst, int len) { return fromPerm(src, dst, len); }
YrkStatus yrksConjPerm_32fc(const f32* src, f32c* dst, int len) { return fromPerm(src, dst, len); }
YrkStatus yrksConjPerm_64fc(const f64* src, f64c* dst, int len) { return fromPerm(src, dst, len); }
YrkStatus yrksConjCcs_16sc_I(s16c* srcDst, int len)             { return fromCcs(srcDst, srcDst, len); }
YrkStatus yrksConjCcs_32fc_I(f32c* srcDst, int len)             { return fromCcs(srcDst, srcDst, len); }
YrkStatus yrksConjCcs_64fc_I(f64c* srcDst, int len)             { return fromCcs(srcDst, srcDst, len); }
YrkStatus yrksConjPack_16sc_I(s16c* srcDst, int len)            { return fromPack(parts(srcDst), srcDst, len); }
YrkStatus yrksConjPack_32fc_I(f32c* srcDst, int len)            { return fromPack(parts(srcDst), srcDst, len); }
YrkStatus yrksConjPack_64fc_I(f64c* srcDst, int len)            { return fromPack(parts(srcDst), srcDst, len); }
YrkStatus yrksConjPerm_16sc_I(s16c* srcDst, int len)            { return fromPerm(parts(srcDst), srcDst, len); }
YrkStatus yrksConjPerm_32fc_I(f32c* srcDst, int len)            { return fromPerm(parts(srcDst), srcDst, len); }
YrkStatus yrksConjPerm_64fc_I(f64c* srcDst, int len)            { return fromPerm(parts(srcDst), srcDst, len); }
