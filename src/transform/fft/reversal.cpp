// Bit reversal of long vectors: element i goes to where the bits of i say, read backwards.
//
// Of an index, the first bits count as a row, the last ones as a column, and those between as a tile. Reversal takes
// each tile to another one and exchanges its rows and columns; a tile fits the first cache however long the vector is.
#include <array>

#include "fft.h"
#include "frame/block.h"
#include "transform/blocks.h"

namespace yrk {

namespace {

constexpr u32 reversed(u32 x, int bits)
{
    u32 r = 0;
    for (int i = 0; i < bits; ++i) r |= (x >> i & 1) << (bits - 1 - i);
    return r;
}

// An interleaved point moves as a whole.
using f32Point = f64;
using f64Point = Lanes<f64, 2>;

template <class E>
constexpr int sideBits = sizeof(E) == 16 ? 5 : 6;
template <class E>
constexpr int side = 1 << sideBits<E>;
template <class E>
constexpr auto reversedInTile = [] {
    std::array<u8, side<E>> table{};
    for (int i = 0; i < side<E>; ++i) table[i] = u8(reversed(i, sideBits<E>));
    return table;
}();

// Turns a tile over, its rows some elements apart, in squares of 4 by 4.
template <class E>
void turn(const E* src, std::size_t srcStride, E* dst, std::size_t dstStride)
{
    constexpr auto& at = reversedInTile<E>;
    for (int column = 0; column < side<E>; column += 4)
        for (int row = 0; row < side<E>; row += 4) {
            const auto from = [&](int i) { return src + column + at[row + i] * srcStride; };
            const auto to = [&](int i) { return dst + row + at[column + i] * dstStride; };
            if constexpr (sizeof(E) == 16) {
                for (int i = 0; i < 4; ++i)
                    for (int j = 0; j < 4; ++j) store((f64*)(to(j) + i), load<E>((const f64*)(from(i) + j)));
            } else {
                Lanes<E, 4> v[4];
                for (int i = 0; i < 4; ++i) v[i] = load<Lanes<E, 4>>(from(i));
                transpose(v);
                for (int i = 0; i < 4; ++i) store(to(i), v[i]);
            }
        }
}

template <class E>
void reverse(const E* src, E* dst, int order, u8* work)
{
    const int tileBits = order - 2 * sideBits<E>;
    const std::size_t stride = (std::size_t(1) << order) / side<E>;
    E* tile = (E*)work;
    for (u32 i = 0; i < 1u << tileBits; ++i) {
        const u32 j = reversed(i, tileBits);
        if (src == dst && i > j) continue; // exchanged before
        for (int row = 0; row < side<E>; ++row)
            ownsCopy_8u(src + j * side<E> + row * stride, tile + row * side<E>, side<E> * sizeof(E));
        if (src == dst && i < j) turn(src + i * side<E>, stride, dst + j * side<E>, stride);
        turn(tile, side<E>, dst + i * side<E>, stride);
    }
}

} // namespace

void ownsFFTBitRev(Interleaved<const f32> src, Interleaved<f32> dst, int order, u8* work)
{
    reverse((const f32Point*)src.parts, (f32Point*)dst.parts, order, work);
}
void ownsFFTBitRev(Interleaved<const f64> src, Interleaved<f64> dst, int order, u8* work)
{
    reverse((const f64Point*)src.parts, (f64Point*)dst.parts, order, work);
}
void ownsFFTBitRev(Split<const f32> src, Split<f32> dst, int order, u8* work)
{
    reverse(src.re, dst.re, order, work);
    reverse(src.im, dst.im, order, work);
}
void ownsFFTBitRev(Split<const f64> src, Split<f64> dst, int order, u8* work)
{
    reverse(src.re, dst.re, order, work);
    reverse(src.im, dst.im, order, work);
}

} // namespace yrk
