// Samples of 24 bits, packed in three bytes each.
#include "common/control_word.h"
#include "common/in_eights.h"
#include "common/scale.h"
#include "yrks/frame.h"

using namespace yrk;

namespace {

// The signed bounds are -8388608 and 8388607, the unsigned one is 16777215. Singles hold all three
// exactly, which narrowed_32f relies on.
constexpr int least_24s = -(1 << 23), most_24s = (1 << 23) - 1, most_24u = (1 << 24) - 1;

// Each sample goes to the upper bytes of a lane, and down from there with its sign or with zeros.
template <class T>
constexpr auto unpacked = [](const u8* src) {
    // An index of -1 makes a zero byte, so each sample lands in bytes 1 to 3 of its lane. Bytes 01
    // 02 03 become 0x03020100, and the shift by 8 leaves 0x030201. For FF FF FF the signed shift
    // gives -1, the unsigned one 0xFFFFFF.
    const __m128i first = _mm_setr_epi8(-1, 0, 1, 2, -1, 3, 4, 5, -1, 6, 7, 8, -1, 9, 10, 11);
    // The second load starts at byte 8, not 12, so that eight samples read exactly their 24 bytes
    // and nothing behind them. Sample 4, at byte 12, is therefore found at index 4.
    const __m128i last = _mm_setr_epi8(-1, 4, 5, 6, -1, 7, 8, 9, -1, 10, 11, 12, -1, 13, 14, 15);
    return Halves{(Vec<T>)_mm_shuffle_epi8((__m128i)load<Vec<u8>>(src), first) >> 8,
                  (Vec<T>)_mm_shuffle_epi8((__m128i)load<Vec<u8>>(src + 8), last) >> 8};
};

// The lower three bytes of every lane, in the first 24 of the result.
Halves<Vec<u8>> packed(auto v)
{
    // The four lanes of lo fill bytes 0 to 11 and leave the upper four zero for the bytes of hi.
    const __m128i first = _mm_setr_epi8(0, 1, 2, 4, 5, 6, 8, 9, 10, 12, 13, 14, -1, -1, -1, -1);
    // Sample 5 is cut by the register boundary: its lowest byte, index 4, ends the first register,
    // and its other two begin the second through the mask below.
    const __m128i next = _mm_setr_epi8(-1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, 0, 1, 2, 4);
    const __m128i last = _mm_setr_epi8(5, 6, 8, 9, 10, 12, 13, 14, -1, -1, -1, -1, -1, -1, -1, -1);
    const auto lo = (__m128i)v.lo, hi = (__m128i)v.hi;
    // The two shuffles can be combined with a plain or, since each has zeros where the other has
    // data.
    return {(Vec<u8>)(_mm_shuffle_epi8(lo, first) | _mm_shuffle_epi8(hi, next)), (Vec<u8>)_mm_shuffle_epi8(hi, last)};
}

template <class T>
YrkStatus widened(const u8* src, T* dst, int len)
{
    return inEights<3, 4>(unpacked<T>, len, dst, src);
}
template <class T>
YrkStatus widened_32f(const u8* src, f32* dst, int len)
{
    // The way through s32 is right for unsigned samples too, as they stay below 2^24. Every 24-bit
    // value fits a single exactly, so nothing is rounded.
    return inEights<3, 4>([](const u8* eight) { return convert<f32>(convert<s32>(unpacked<T>(eight))); }, len, dst,
                          src);
}

template <class T>
YrkStatus narrowed(const T* src, u8* dst, int len, int scaleFactor)
{
    // Clamping comes after scaling, so that a large number which the scale brings into range keeps
    // its value. Unsigned lanes need no lower bound.
    const auto scaledBy = [=](auto scale) {
        const auto clamped = [=](Vec<T> v) {
            if constexpr (std::is_signed_v<T>)
                return maximum(minimum(scale(v), broadcast<Vec<T>>(most_24s)), broadcast<Vec<T>>(least_24s));
            else return minimum(scale(v), broadcast<Vec<T>>(most_24u));
        };
        const auto eight = [=](const u8* p) { return packed(piecewise(clamped, load<Lanes<T, 8>>((const T*)p))); };
        return inEights<4, 3>(eight, len, dst, src);
    };
    if (scaleFactor == 0) return scaledBy([](Vec<T> v) { return v; });
    // The cap keeps the shift count below the 32 bits of a lane.
    if (scaleFactor > 0) return scaledBy(RoundedShift<T, true>(std::min(scaleFactor, 31)));
    // A factor of -3 shifts left by 3, and anything below -31 acts as -31. The shift has to
    // saturate: 2^22 shifted by 10 would otherwise wrap to 0 and pass the clamp, instead of ending
    // at the bound.
    return scaledBy([shift = -std::max(scaleFactor, -31)](Vec<T> v) { return shiftLeftSaturated(v, shift); });
}

template <int least, int most>
YrkStatus narrowed_32f(const f32* src, u8* dst, int len, int scaleFactor)
{
    using V = Vec<f32>;
    // Factor 127 has a denormal power, which must not depend on how the caller has the processor treat such numbers.
    const f32 power = scaleFactor < 127 ? powerOfTwo_32f(-std::max(scaleFactor, -127)) : 0x1p-127f;
    // The bounds are whole numbers, so rounding after the clamp can't leave the range again, and
    // the integers fit their lanes.
    const auto eight = [=](const u8* p) {
        return packed(round(minimum(maximum(load<V>((const f32*)p) * power, broadcast<V>(least)), broadcast<V>(most))));
    };
    // Rounding to nearest is set around the whole run, so the result doesn't follow the caller's
    // mode: 5 with factor 1 is 2.5 and gives 2.
    return inNearest([=] { return inEights<4, 3>(eight, len, dst, src); });
}

} // namespace

// clang-format off
YrkStatus yrksConvert_24s32s(const u8* src, s32* dst, int len)             { return widened(src, dst, len); }
YrkStatus yrksConvert_24u32u(const u8* src, u32* dst, int len)             { return widened(src, dst, len); }
// The type of dst doesn't tell whether the samples have a sign, so it is named here.
YrkStatus yrksConvert_24s32f(const u8* src, f32* dst, int len)             { return widened_32f<s32>(src, dst, len); }
YrkStatus yrksConvert_24u32f(const u8* src, f32* dst, int len)             { return widened_32f<u32>(src, dst, len); }
YrkStatus yrksConvert_32s24s_Sfs(const s32* src, u8* dst, int len, int sf) { return narrowed(src, dst, len, sf); }
YrkStatus yrksConvert_32u24u_Sfs(const u32* src, u8* dst, int len, int sf) { return narrowed(src, dst, len, sf); }
YrkStatus yrksConvert_32f24s_Sfs(const f32* src, u8* dst, int len, int sf) { return narrowed_32f<least_24s, most_24s>(src, dst, len, sf); }
YrkStatus yrksConvert_32f24u_Sfs(const f32* src, u8* dst, int len, int sf) { return narrowed_32f<0, most_24u>(src, dst, len, sf); }
