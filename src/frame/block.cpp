// Zeros, fills, copies and moves.
//
// Small blocks are done in the call itself, large ones past the cache. In between the C library's copy can't be beaten,
// with the wider registers that it finds in some processors.
#include "block.h"

#include "yrks/frame.h"

namespace yrk {

namespace {

// Measured: from these sizes on the way past the cache is faster, and the C library at filling with one byte.
constexpr std::size_t streamCopyFrom = 16 << 20, streamFillFrom = 96 << 20;
// This applies to one-byte values alone. As it lies below streamFillFrom, such a fill never gets
// as far as the streaming loop.
constexpr std::size_t libraryFillFrom = 1 << 20;

// A block of up to 256 bytes is two pieces of a size, one at each end, which may overlap. Calls work(piece) with such a
// piece; leaves larger blocks alone.
template <class Work>
[[gnu::always_inline]] inline bool inTwoPieces(std::size_t bytes, Work work)
{
    // Each piece is at least half as long as the block, so two of them leave no gap: 11 bytes are
    // covered by bytes 0 to 7 and 3 to 10. For 0 bytes work isn't called, but the block counts as
    // done.
    if (bytes < 16) {
        if (bytes >= 8) work(Lanes<u8, 8>{});
        else if (bytes >= 4) work(Lanes<u8, 4>{});
        else if (bytes >= 2) work(Lanes<u8, 2>{});
        else if (bytes == 1) work(Lanes<u8, 1>{});
    } else if (bytes <= 32) work(Lanes<u8, 16>{});
    else if (bytes <= 64) work(Lanes<f32, 8>{});
    else if (bytes <= 128) work(Lanes<f32, 16>{});
    else if (bytes <= 256) work(Lanes<f32, 32>{});
    else return false;
    return true;
}

// V may be one register or a group of them; the cast only gives load its element type. Callers
// pass byte addresses of any alignment.
template <class V>
V loadBytes(const char* p)
{
    return load<V>((const Element<V>*)p);
}
template <class V>
void storeBytes(char* p, V v)
{
    store((Element<V>*)p, v);
}

// A value over and over.
template <class T>
Vec<f32> pattern(T val)
{
    // A byte is doubled twice: 0xAB becomes 0xABAB, then 0xABABABAB. The cast of a 16-bit value to
    // u16 keeps a negative one's sign bits out of the upper half. Wider values are repeated in
    // units of 32 bits.
    if constexpr (sizeof(T) == 1) return pattern(u16(val * 0x101));
    else if constexpr (sizeof(T) == 2) return pattern(u16(val) * 0x10001u);
    else return repeat<Vec<f32>, sizeof(T) / 4>((const f32*)&val);
}

// bytes has to be a multiple of sizeof(T), or what is placed from the end would hold the pattern
// out of step. A one-byte value fits any size.
template <class T>
[[gnu::always_inline]] inline void fill(T val, void* destination, std::size_t bytes)
{
    const auto dst = (char*)destination;
    const Vec<f32> values = pattern(val);
    // The pattern's first bytes, as many as v holds, so that pieces shorter than the pattern work
    // as well.
    const auto part = [=](auto v) {
        std::memcpy(&v, &values, sizeof v);
        return v;
    };
    const auto fillEnds = [=](auto piece) {
        piece = piecewise(part, piece);
        storeBytes(dst, piece);
        storeBytes(dst + bytes - sizeof piece, piece);
    };
    if (inTwoPieces(bytes, fillEnds)) return;
    // Zeros of every type arrive as u8, so large ones take this way too.
    if constexpr (sizeof(T) == 1) {
        if (bytes >= libraryFillFrom) return void(std::memset(dst, val, bytes));
    }
    const Halves block{Halves{values, values}, Halves{values, values}};
    // More than 256 bytes are left here, so last can't wrap around. toBoundary is the distance
    // from dst to the next multiple of the vector's size, 0 if dst is one.
    const std::size_t toBoundary = -(std::uintptr_t)dst % sizeof values, last = bytes - sizeof block;
    storeBytes(dst, values);
    // The store above covers whatever lies in front of i. Starting at the boundary is only right
    // if a whole element starts there: for an f64c 8 bytes past a 32-byte boundary the distance is
    // 24, in the middle of the second element, so i becomes 32 and stays unaligned.
    std::size_t i = toBoundary % sizeof(T) == 0 ? toBoundary : sizeof values;
    // Streaming stores need aligned addresses; without a usable boundary even a huge block goes
    // through the ordinary loop.
    if (bytes >= streamFillFrom && i == toBoundary) {
        for (; i < last; i += sizeof block) stream((f32*)(dst + i), block);
        // Streaming stores are weakly ordered, and the fence puts them before any later store. The
        // next loop then finds i at last or beyond and does nothing.
        streamFence();
    }
    // Stopping at last keeps every block inside the destination, and the final store covers the
    // rest by overlapping. With 300 aligned bytes and blocks of 128, last is 172: blocks go to 0
    // and 128, then one to 172.
    for (; i < last; i += sizeof block) storeBytes(dst + i, block);
    storeBytes(dst + last, block);
}

template <class Val, class T>
YrkStatus fillVector(Val val, int len, T* dst)
{
    // The size comes from T, not from Val, which is a single byte for zeros. len is widened before
    // the multiplication, so the product can't overflow an int.
    const YrkStatus status = checkVectors(len, dst);
    if (status == yrkStsOk) fill(val, dst, std::size_t(len) * sizeof(T));
    return status;
}

[[gnu::noinline]] void moveLarge(const char* src, char* dst, std::size_t bytes)
{
    // The loop below stores each block before it loads the next, which could destroy source bytes
    // still to be read if the two overlap.
    const bool apart = src + bytes <= dst || dst + bytes <= src;
    if (!apart) return void(std::memmove(dst, src, bytes));
    using Block = Lanes<f32, 32>;
    const std::size_t last = bytes - sizeof(Block);
    storeBytes(dst, loadBytes<Block>(src));
    // The first block, stored unaligned, covers the bytes up to the boundary. Only dst gets
    // aligned, as streaming demands; src is read at whatever address results.
    for (std::size_t i = -(std::uintptr_t)dst % sizeof(Vec<f32>); i < last; i += sizeof(Block)) {
        stream((f32*)(dst + i), loadBytes<Block>(src + i));
    }
    streamFence();
    // At most one block is left, and this one ends exactly with the data.
    storeBytes(dst + last, loadBytes<Block>(src + last));
}

[[gnu::always_inline]] inline void move(const void* source, void* destination, std::size_t bytes)
{
    const auto src = (const char*)source;
    const auto dst = (char*)destination;
    const auto moveEnds = [=](auto type) {
        using Piece = decltype(type);
        const std::size_t last = bytes - sizeof(Piece);
        // Both pieces are loaded before either is stored, which is what makes overlapping source
        // and destination work for small blocks.
        const auto a = loadBytes<Piece>(src), b = loadBytes<Piece>(src + last);
        storeBytes(dst, a);
        storeBytes(dst + last, b);
    };
    if (inTwoPieces(bytes, moveEnds)) return;
    if (bytes < streamCopyFrom) std::memmove(dst, src, bytes);
    else moveLarge(src, dst, bytes);
}

template <class T>
YrkStatus moveVector(const T* src, T* dst, int len)
{
    const YrkStatus status = checkVectors(len, src, dst);
    // A move onto itself still has its arguments checked, but touches no memory.
    if (status == yrkStsOk && src != dst) move(src, dst, std::size_t(len) * sizeof(T));
    return status;
}

} // namespace

// Neither of these two checks its pointers, and a size of 0 does nothing.
void ownsZero_8u(void* dst, std::size_t bytes) { fill(u8(0), dst, bytes); }
void ownsMove_8u(const void* src, void* dst, std::size_t bytes) { move(src, dst, bytes); }

} // namespace yrk

using namespace yrk;

// clang-format off
YrkStatus yrksZero_8u(u8* dst, int len)     { return fillVector(u8(0), len, dst); }
// One zero byte serves all types, since integer zeros and +0.0 consist of zero bits alone.
YrkStatus yrksZero_16s(s16* dst, int len)   { return fillVector(u8(0), len, dst); }
YrkStatus yrksZero_16sc(s16c* dst, int len) { return fillVector(u8(0), len, dst); }
YrkStatus yrksZero_32f(f32* dst, int len)   { return fillVector(u8(0), len, dst); }
YrkStatus yrksZero_32s(s32* dst, int len)   { return fillVector(u8(0), len, dst); }
YrkStatus yrksZero_32fc(f32c* dst, int len) { return fillVector(u8(0), len, dst); }
YrkStatus yrksZero_32sc(s32c* dst, int len) { return fillVector(u8(0), len, dst); }
YrkStatus yrksZero_64f(f64* dst, int len)   { return fillVector(u8(0), len, dst); }
YrkStatus yrksZero_64s(s64* dst, int len)   { return fillVector(u8(0), len, dst); }
YrkStatus yrksZero_64fc(f64c* dst, int len) { return fillVector(u8(0), len, dst); }
YrkStatus yrksZero_64sc(s64c* dst, int len) { return fillVector(u8(0), len, dst); }

YrkStatus yrksSet_8u(u8 val, u8* dst, int len)       { return fillVector(val, len, dst); }
YrkStatus yrksSet_16s(s16 val, s16* dst, int len)    { return fillVector(val, len, dst); }
YrkStatus yrksSet_16sc(s16c val, s16c* dst, int len) { return fillVector(val, len, dst); }
YrkStatus yrksSet_32f(f32 val, f32* dst, int len)    { return fillVector(val, len, dst); }
YrkStatus yrksSet_32s(s32 val, s32* dst, int len)    { return fillVector(val, len, dst); }
YrkStatus yrksSet_32fc(f32c val, f32c* dst, int len) { return fillVector(val, len, dst); }
YrkStatus yrksSet_32sc(s32c val, s32c* dst, int len) { return fillVector(val, len, dst); }
YrkStatus yrksSet_64f(f64 val, f64* dst, int len)    { return fillVector(val, len, dst); }
YrkStatus yrksSet_64s(s64 val, s64* dst, int len)    { return fillVector(val, len, dst); }
YrkStatus yrksSet_64fc(f64c val, f64c* dst, int len) { return fillVector(val, len, dst); }
YrkStatus yrksSet_64sc(s64c val, s64c* dst, int len) { return fillVector(val, len, dst); }

// These share their code with the moves below, so overlapping vectors work here too.
YrkStatus yrksCopy_8u(const u8* src, u8* dst, int len)       { return moveVector(src, dst, len); }
YrkStatus yrksCopy_16s(const s16* src, s16* dst, int len)    { return moveVector(src, dst, len); }
YrkStatus yrksCopy_16sc(const s16c* src, s16c* dst, int len) { return moveVector(src, dst, len); }
YrkStatus yrksCopy_32f(const f32* src, f32* dst, int len)    { return moveVector(src, dst, len); }
YrkStatus yrksCopy_32s(const s32* src, s32* dst, int len)    { return moveVector(src, dst, len); }
YrkStatus yrksCopy_32fc(const f32c* src, f32c* dst, int len) { return moveVector(src, dst, len); }
YrkStatus yrksCopy_32sc(const s32c* src, s32c* dst, int len) { return moveVector(src, dst, len); }
YrkStatus yrksCopy_64f(const f64* src, f64* dst, int len)    { return moveVector(src, dst, len); }
YrkStatus yrksCopy_64s(const s64* src, s64* dst, int len)    { return moveVector(src, dst, len); }
YrkStatus yrksCopy_64fc(const f64c* src, f64c* dst, int len) { return moveVector(src, dst, len); }
YrkStatus yrksCopy_64sc(const s64c* src, s64c* dst, int len) { return moveVector(src, dst, len); }

YrkStatus yrksMove_8u(const u8* src, u8* dst, int len)       { return moveVector(src, dst, len); }
YrkStatus yrksMove_16s(const s16* src, s16* dst, int len)    { return moveVector(src, dst, len); }
YrkStatus yrksMove_16sc(const s16c* src, s16c* dst, int len) { return moveVector(src, dst, len); }
YrkStatus yrksMove_32f(const f32* src, f32* dst, int len)    { return moveVector(src, dst, len); }
YrkStatus yrksMove_32s(const s32* src, s32* dst, int len)    { return moveVector(src, dst, len); }
YrkStatus yrksMove_32fc(const f32c* src, f32c* dst, int len) { return moveVector(src, dst, len); }
YrkStatus yrksMove_32sc(const s32c* src, s32c* dst, int len) { return moveVector(src, dst, len); }
YrkStatus yrksMove_64f(const f64* src, f64* dst, int len)    { return moveVector(src, dst, len); }
YrkStatus yrksMove_64s(const s64* src, s64* dst, int len)    { return moveVector(src, dst, len); }
YrkStatus yrksMove_64fc(const f64c* src, f64c* dst, int len) { return moveVector(src, dst, len); }
YrkStatus yrksMove_64sc(const s64c* src, s64c* dst, int len) { return moveVector(src, dst, len); }
