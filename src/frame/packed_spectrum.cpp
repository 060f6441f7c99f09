// The whole spectrum of a real signal from its packed half: a bin and the one as far from the end are conjugates.
#include "block.h"
#include "common/sources.h"
#include "yrks/frame.h"

using namespace yrk;

namespace {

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
    constexpr int perJump = std::is_same_v<C, f64c> ? 2 : 4; // in place, four registers of doubles are slower
    const int count = (len - 1) / 2;
    if (count > 0) elementwise<perJump>(conj, count, spectrum + len - count, reversed(bins, count));
}

template <class C>
YrkStatus fromCcs(const C* src, C* dst, int len)
{
    const YrkStatus status = checkVectors(len, src, dst);
    if (status != yrkStsOk) return status;
    copyVector(len / 2 + 1, dst, src);
    mirror(conjugate, src + 1, dst, len);
    return status;
}

// Where the middle bin of an even length stands.
enum Layout { middleLast, middleSecond };

// The first bin is real, and so is the middle one; the others stand together. dst may be the same vector.
template <class T, class C>
YrkStatus fromReals(Layout layout, const T* src, C* dst, int len)
{
    const YrkStatus status = checkVectors(len, src, dst);
    if (status != yrkStsOk) return status;
    const bool even = len % 2 == 0, second = even && layout == middleSecond;
    const T* const others = src + (second ? 2 : 1);
    const C first{read(src), 0}, middle{read(second ? src + 1 : src + len - 1), 0};
    ownsMove_8u(others, dst + 1, std::size_t(len - 1) / 2 * sizeof(C));
    write(dst, first);
    if (even) write(dst + len / 2, middle);
    if (src != parts(dst)) mirror(conjugate, (const C*)others, dst, len);
    else if (second) mirror(conjugate, dst + 1, dst, len);
    else mirror(conjByDifference, dst + 1, dst, len);
    return status;
}

} // namespace

// clang-format off
YrkStatus yrksConjCcs_16sc(const s16c* src, s16c* dst, int len) { return fromCcs(src, dst, len); }
YrkStatus yrksConjCcs_32fc(const f32c* src, f32c* dst, int len) { return fromCcs(src, dst, len); }
YrkStatus yrksConjCcs_64fc(const f64c* src, f64c* dst, int len) { return fromCcs(src, dst, len); }
YrkStatus yrksConjPack_16sc(const s16* src, s16c* dst, int len) { return fromReals(middleLast, src, dst, len); }
YrkStatus yrksConjPack_32fc(const f32* src, f32c* dst, int len) { return fromReals(middleLast, src, dst, len); }
YrkStatus yrksConjPack_64fc(const f64* src, f64c* dst, int len) { return fromReals(middleLast, src, dst, len); }
YrkStatus yrksConjPerm_16sc(const s16* src, s16c* dst, int len) { return fromReals(middleSecond, src, dst, len); }
YrkStatus yrksConjPerm_32fc(const f32* src, f32c* dst, int len) { return fromReals(middleSecond, src, dst, len); }
YrkStatus yrksConjPerm_64fc(const f64* src, f64c* dst, int len) { return fromReals(middleSecond, src, dst, len); }
YrkStatus yrksConjCcs_16sc_I(s16c* srcDst, int len)             { return fromCcs(srcDst, srcDst, len); }
YrkStatus yrksConjCcs_32fc_I(f32c* srcDst, int len)             { return fromCcs(srcDst, srcDst, len); }
YrkStatus yrksConjCcs_64fc_I(f64c* srcDst, int len)             { return fromCcs(srcDst, srcDst, len); }
YrkStatus yrksConjPack_16sc_I(s16c* srcDst, int len)            { return fromReals(middleLast, parts(srcDst), srcDst, len); }
YrkStatus yrksConjPack_32fc_I(f32c* srcDst, int len)            { return fromReals(middleLast, parts(srcDst), srcDst, len); }
YrkStatus yrksConjPack_64fc_I(f64c* srcDst, int len)            { return fromReals(middleLast, parts(srcDst), srcDst, len); }
YrkStatus yrksConjPerm_16sc_I(s16c* srcDst, int len)            { return fromReals(middleSecond, parts(srcDst), srcDst, len); }
YrkStatus yrksConjPerm_32fc_I(f32c* srcDst, int len)            { return fromReals(middleSecond, parts(srcDst), srcDst, len); }
YrkStatus yrksConjPerm_64fc_I(f64c* srcDst, int len)            { return fromReals(middleSecond, parts(srcDst), srcDst, len); }
