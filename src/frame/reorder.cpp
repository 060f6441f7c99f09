// Vectors from back to front, and elements byte by byte.
#include "common/in_eights.h"
#include "common/sources.h"
#include "yrks/frame.h"

using namespace yrk;

namespace {

// The source is read from its end while dst is written from its start, so this works only for
// separate vectors. flipInPlace handles a single one.
template <class T>
YrkStatus flip(const T* src, T* dst, int len)
{
    return elementwise(same, len, dst, reversed(src, len));
}

// From both ends towards the middle.
template <class T>
YrkStatus flipInPlace(T* srcDst, int len)
{
    const YrkStatus status = checkVectors(len, srcDst);
    if (status != yrkStsOk) return status;
    using V = Vec<Part<T>>;
    // A complex element has two parts, and reversed<run> keeps them in order while the elements
    // change places.
    constexpr int run = partsOf<T>, block = laneCount<V>;
    Part<T>* const front = parts(srcDst);
    // Counted in parts and in 64 bits, as twice a large len would not fit an int.
    const std::ptrdiff_t n = std::ptrdiff_t(len) * run;
    std::ptrdiff_t i = 0;
    // The two blocks may overlap in the middle. Both are loaded before either is stored, and where
    // they overlap both stores write the same values. With 24 bytes and blocks of 16, bytes 0 to
    // 15 and 8 to 23 are exchanged at once, and byte 8 gets the old byte 15 from both.
    for (Part<T>* back = front + n - block; 2 * i <= n - block; i += block, back -= block) {
        const V first = load<V>(front + i), last = load<V>(back);
        store(front + i, reversed<run>(last));
        store(back, reversed<run>(first));
    }
    // From parts back to elements. Fewer than a block are left in the middle, and the central one
    // of an odd len stays where it is.
    for (i /= run; i < len / 2; ++i) {
        const T first = read(srcDst + i), last = read(srcDst + len - 1 - i);
        write(srcDst + i, last);
        write(srcDst + len - 1 - i, first);
    }
    return yrkStsOk;
}

constexpr auto swapBytes = [](auto v) {
    // Sizes are powers of two, so the exclusive or mirrors a byte's place within its element: with
    // size 4, byte 5 comes from 5 ^ 3 = 6.
    constexpr int size = sizeof(Element<decltype(v)>);
    return (decltype(v))arranged((Vec<u8>)v, [](int i) { return i ^ (size - 1); });
};

// Of elements of three bytes, the one that goes to byte i.
constexpr int swapped(int i) { return i / 3 * 3 + 2 - i % 3; }

// Eight of them, in two registers that share the middle ones.
constexpr auto swapBytes_24u = [](const u8* src) {
    // Bytes 0 to 15 and 8 to 23, so nothing behind the 24 bytes is read.
    const Vec<u8> first = load<Vec<u8>>(src), last = load<Vec<u8>>(src + 8);
    // Byte 15 comes from byte 17, which only the second register has, at 9. Of hi only the lower
    // eight bytes count.
    return Halves{arranged(first, last, [](int i) { return i < 15 ? swapped(i) : 16 + swapped(i) - 8; }),
                  arranged(last, [](int i) { return swapped(16 + i % 8) - 8; })};
};

// Past the cache, where sixteen elements fill three registers. Those before and behind are done as short vectors are.
[[gnu::noinline]] YrkStatus streamSwapped_24u(const u8* src, u8* dst, int len)
{
    if (!src || !dst) return yrkStsNullPointer;
    // Done ahead for the elements before the first aligned address.
    inEights<3, 3>(swapBytes_24u, 16, dst, src);
    // Steps of 3 meet a multiple of 16 after 45 bytes at most, within the 48 just written.
    std::ptrdiff_t at = 0;
    while (std::uintptr_t(dst + at) % 16 != 0) at += 3;
    // The loop stops at or behind this offset and never writes past the end; the last call covers
    // the rest, partly a second time.
    const std::ptrdiff_t last = 3 * std::ptrdiff_t(len - 16);
    for (; at < last; at += 48) {
        const auto a = swapBytes_24u(src + at), b = swapBytes_24u(src + at + 24);
        stream(dst + at, a.lo);
        // Joins bytes 16 to 23 of a with the first eight of b.
        stream(dst + at + 16, arranged(a.hi, b.lo, [](int i) { return i < 8 ? i : i + 8; }));
        stream(dst + at + 32, arranged(b.lo, b.hi, [](int i) { return i + 8; }));
    }
    // Streamed stores are weakly ordered; the fence puts them before all later ones.
    streamFence();
    return inEights<3, 3>(swapBytes_24u, 16, dst + last, src + last);
}

YrkStatus swapped_24u(const u8* src, u8* dst, int len)
{
    // Streaming writes some elements twice from src, which in place would swap them back.
    if (len >= streamFromBytes / 3 && src != dst) [[unlikely]]
        return streamSwapped_24u(src, dst, len);
    return inEights<3, 3>(swapBytes_24u, len, dst, src);
}

} // namespace

// clang-format off
YrkStatus yrksFlip_8u(const u8* src, u8* dst, int len)       { return flip(src, dst, len); }
YrkStatus yrksFlip_16u(const u16* src, u16* dst, int len)    { return flip(src, dst, len); }
YrkStatus yrksFlip_32f(const f32* src, f32* dst, int len)    { return flip(src, dst, len); }
YrkStatus yrksFlip_32fc(const f32c* src, f32c* dst, int len) { return flip(src, dst, len); }
YrkStatus yrksFlip_64f(const f64* src, f64* dst, int len)    { return flip(src, dst, len); }
YrkStatus yrksFlip_64fc(const f64c* src, f64c* dst, int len) { return flip(src, dst, len); }

YrkStatus yrksFlip_8u_I(u8* srcDst, int len)     { return flipInPlace(srcDst, len); }
YrkStatus yrksFlip_16u_I(u16* srcDst, int len)   { return flipInPlace(srcDst, len); }
YrkStatus yrksFlip_32f_I(f32* srcDst, int len)   { return flipInPlace(srcDst, len); }
YrkStatus yrksFlip_32fc_I(f32c* srcDst, int len) { return flipInPlace(srcDst, len); }
YrkStatus yrksFlip_64f_I(f64* srcDst, int len)   { return flipInPlace(srcDst, len); }
YrkStatus yrksFlip_64fc_I(f64c* srcDst, int len) { return flipInPlace(srcDst, len); }

YrkStatus yrksSwapBytes_16u(const u16* src, u16* dst, int len) { return elementwise(swapBytes, len, dst, src); }
YrkStatus yrksSwapBytes_32u(const u32* src, u32* dst, int len) { return elementwise(swapBytes, len, dst, src); }
YrkStatus yrksSwapBytes_64u(const u64* src, u64* dst, int len) { return elementwise(swapBytes, len, dst, src); }
YrkStatus yrksSwapBytes_24u(const u8* src, u8* dst, int len)   { return swapped_24u(src, dst, len); }
YrkStatus yrksSwapBytes_16u_I(u16* srcDst, int len)            { return elementwise(swapBytes, len, srcDst, srcDst); }
YrkStatus yrksSwapBytes_32u_I(u32* srcDst, int len)            { return elementwise(swapBytes, len, srcDst, srcDst); }
YrkStatus yrksSwapBytes_64u_I(u64* srcDst, int len)            { return elementwise(swapBytes, len, srcDst, srcDst); }
YrkStatus yrksSwapBytes_24u_I(u8* srcDst, int len)             { return inEights<3, 3>(swapBytes_24u, len, srcDst, srcDst); }
