// Channels, each a vector of its own, into frames of integer samples and back.
#include "common/control_word.h"
#include "common/sources.h"
#include "yrks/frame.h"

using namespace yrk;

namespace {

// --- The rules for samples ----------------------------------------------------------------------------------------

constexpr auto toInteger = [](Vec<f32> v) { return saturate<s16>(saturate<s32>(roundEven(v))); };

// What is not a number counts as 1.
template <class V>
V fraction(V v)
{
    // The minimum has to be the inner step: it settles NaN at 1 before the maximum with -1 could
    // meet it.
    return maximum(minimum(v, broadcast<V>(1)), broadcast<V>(-1));
}

// The half makes the ends of the range meet: 1 gives 32767 and -1 gives -32768. 0 gives -0.5,
// which rounds to the even 0.
constexpr auto to16Bits = [](Vec<f32> v) { return toInteger(fraction(v) * 32767.5f - 0.5f); };
// The inverse, (v + 0.5) / 32767.5 with rounded constants: 32767 comes out at about 1 and -32768
// at about -1, while 0 becomes a small positive number.
constexpr auto from16Bits = [](Vec<s16> v) { return convert<f32>(v) * 0x1.0001p-15f + 0x1.0001p-16f; };

// As with 16 bits, -1 and 1 give the ends, -8388608 and 8388607. f64 holds the product of two
// 24-bit significands exactly, which f32 could not. The value is whole before truncate, which just
// changes its type.
constexpr auto to24Bits = [](Vec<f32> v) {
    return truncate(piecewise([](Vec<f64> v) { return roundEven(v * 8388607.5 - 0.5); }, convert<f64>(fraction(v))));
};
// (v + 0.5) / 8388607.5, computed in f64 and rounded to f32 only at the end.
constexpr auto from24Bits = [](Halves<Vec<s32>> v) {
    const auto scale = [](Vec<f64> v) { return v * 1.19209296656209e-07 + 5.96046483281045e-08; };
    return convert<f32>(piecewise(scale, convert<f64>(v)));
};

// --- Tiles of eight frames and up to four channels -----------------------------------------------------------------

// The bytes of two frames' samples, four each, in the lower places.
Halves<Vec<u8>> bytesOf(Vec<s16> v) { return {(Vec<u8>)v, (Vec<u8>)_mm_unpackhi_epi64((__m128i)v, (__m128i)v)}; }
Halves<Vec<u8>> bytesOf(Halves<Vec<s32>> v)
{
    // Takes bytes 0 1 2, 4 5 6, 8 9 10 and 12 13 14, dropping the highest of each sample. The
    // remainder only keeps the last four indices in range; those bytes are never written out.
    return piecewise([](auto v) { return arranged((Vec<u8>)v, [](int i) { return (i / 3 * 4 + i % 3) % 16; }); }, v);
}

template <int Size>
auto samplesOf(Vec<u8> first, Vec<u8> second)
{
    // Three bytes go to the upper ones of four, where a shift finds the sign.
    const auto widen = [](auto v) {
        // The source bytes are 0 0 1 2, then 3 3 4 5 and so on. The doubled byte just fills the
        // lowest place and is shifted out: 00 00 80 becomes -8388608.
        return (Vec<s32>)arranged(v, [](int i) { return i / 4 * 3 + std::max(i % 4 - 1, 0); }) >> 8;
    };
    if constexpr (Size == 2) return (Vec<s16>)_mm_unpacklo_epi64((__m128i)first, (__m128i)second);
    else return Halves{widen(first), widen(second)};
}

// Some bytes as a number: put together in registers, since a vector would have to wait for them to reach memory.
template <int Count>
u64 bytesAt(const u8* p)
{
    // Reads no byte beyond Count, so the last frame can end where its buffer ends. Six bytes are a
    // u32 with a u16 above it; from eight on only the first eight are read, and the caller fetches
    // the others.
    if constexpr (Count >= 8) return read((const u64*)p);
    else if constexpr (Count >= 4) return read((const u32*)p) | bytesAt<Count - 4>(p + 4) << 32;
    else if constexpr (Count >= 2) return read((const u16*)p) | bytesAt<Count - 2>(p + 2) << 16;
    else if constexpr (Count == 1) return *p;
    else return 0;
}

template <int Size, int Channels, class F>
void joinTile(F rule, const f32* const* src, std::ptrdiff_t i, u8* frame, std::ptrdiff_t frameSize)
{
    // Missing channels stay zero for the transposition. After it v[k] holds frame k in its lower
    // half and frame k + 4 in its upper one, hence the two addresses in the loop.
    Vec<f32> v[4] = {};
    for (int k = 0; k < Channels; ++k) v[k] = load<Vec<f32>>(src[k] + i);
    transpose(v);
    for (int k = 0; k < 4; ++k, frame += frameSize) {
        const Halves<Vec<u8>> bytes = bytesOf(rule(v[k]));
        // Exactly the tile's own channels are written, so neighbouring channels and the memory
        // behind the last frame stay as they are.
        std::memcpy(frame, &bytes.lo, Channels * Size);
        std::memcpy(frame + 4 * frameSize, &bytes.hi, Channels * Size);
    }
}

template <int Size, int Channels, class F>
void splitTile(F rule, const u8* frame, std::ptrdiff_t frameSize, f32* const* dst, std::ptrdiff_t i)
{
    // A tile of four 24-bit channels has 12 bytes a frame: 8 go to the lower half and 4 to the
    // upper. Up to 8 bytes, the second call reads nothing.
    const auto bytes = [](const u8* frame) {
        constexpr int count = Channels * Size;
        return (Vec<u8>)Vec<u64>{bytesAt<count>(frame), bytesAt<std::max(count - 8, 0)>(frame + 8)};
    };
    Vec<f32> v[4];
    for (int k = 0; k < 4; ++k, frame += frameSize) {
        v[k] = rule(samplesOf<Size>(bytes(frame), bytes(frame + 4 * frameSize)));
    }
    transpose(v);
    for (int k = 0; k < Channels; ++k) store(dst[k] + i, v[k]);
}

// Calls tile(width, frame, channel) for the tiles of at least eight frames; the last ones overlap their neighbours.
template <class Tile>
void forTiles(std::ptrdiff_t nCh, std::ptrdiff_t len, Tile tile)
{
    // len has to be at least 8 and nCh at least width. With 11 frames and 5 channels the tiles
    // start at frames 0 and 3 and at channels 0 and 1. What overlaps is converted twice, so the
    // output must not overwrite the source.
    const auto ofWidth = [=](auto width) {
        for (std::ptrdiff_t frame = 0; frame < len; frame += 8) {
            for (std::ptrdiff_t channel = 0; channel < nCh; channel += width) {
                tile(width, std::min(frame, len - 8), std::min(channel, nCh - width));
            }
        }
    };
    // The width is passed as a type, so that tile can use it as a template argument.
    if (nCh == 1) ofWidth(std::integral_constant<int, 1>{});
    else if (nCh == 2) ofWidth(std::integral_constant<int, 2>{});
    else if (nCh == 3) ofWidth(std::integral_constant<int, 3>{});
    else ofWidth(std::integral_constant<int, 4>{});
}

// --- The whole ----------------------------------------------------------------------------------------------------

template <class T>
YrkStatus checkChannels(const void* frames, int nCh, int len, T* const* channels)
{
    if (!frames) return yrkStsNullPointer;
    // The counts are checked before the list of channels, because nCh says how many of its
    // pointers may be read.
    if (nCh < 1 || len < 1) return yrkStsBadLength;
    const auto isThere = [](T* channel) { return channel != nullptr; };
    return channels && std::all_of(channels, channels + nCh, isThere) ? yrkStsOk : yrkStsNullPointer;
}

template <int Size, class F>
YrkStatus join(F rule, const f32* const* src, int nCh, int len, void* dst)
{
    const YrkStatus status = checkChannels(dst, nCh, len, src);
    if (status != yrkStsOk) return status;
    if constexpr (Size == 2) {
        const auto wide = [=](auto v) { return piecewise(rule, v); };
        // Two channels are pairs like complex numbers, and the rule goes over each half of a wider
        // group.
        if (nCh == 1) return elementwise(rule, len, (s16*)dst, src[0]);
        if (nCh == 2) return elementwise(wide, len, (s16c*)dst, Joined{src[0], src[1]});
    }
    // Widened first, so that neither this product nor the offsets made from it overflow an int.
    const std::ptrdiff_t frameSize = std::ptrdiff_t(nCh) * Size;
    const auto at = [=](std::ptrdiff_t frame, std::ptrdiff_t channel) {
        return (u8*)dst + frame * frameSize + channel * Size;
    };
    if (len >= 8) {
        forTiles(nCh, len, [=](auto width, std::ptrdiff_t frame, std::ptrdiff_t channel) {
            joinTile<Size, width>(rule, src + channel, frame, at(frame, channel), frameSize);
        });
    } else {
        // Too short for a tile: each sample fills a vector by itself, goes through the same rule,
        // and only its first Size bytes are kept.
        for (int channel = 0; channel < nCh; ++channel) {
            for (int frame = 0; frame < len; ++frame) {
                const auto bytes = bytesOf(rule(repeat<Vec<f32>>(src[channel] + frame)));
                std::memcpy(at(frame, channel), &bytes, Size);
            }
        }
    }
    return status;
}

template <int Size, class F>
YrkStatus split(F rule, const void* src, f32* const* dst, int nCh, int len)
{
    const YrkStatus status = checkChannels(src, nCh, len, dst);
    if (status != yrkStsOk) return status;
    if constexpr (Size == 2) {
        if (nCh == 1) return elementwise(rule, len, dst[0], (const s16*)src);
        if (nCh == 2) {
            // One pass for each channel, both over the same pairs.
            elementwise(rule, len, dst[0], realParts((const s16c*)src));
            return elementwise(rule, len, dst[1], imaginaryParts((const s16c*)src));
        }
    }
    const std::ptrdiff_t frameSize = std::ptrdiff_t(nCh) * Size;
    const auto at = [=](std::ptrdiff_t frame, std::ptrdiff_t channel) {
        return (const u8*)src + frame * frameSize + channel * Size;
    };
    if (len >= 8) {
        forTiles(nCh, len, [=](auto width, std::ptrdiff_t frame, std::ptrdiff_t channel) {
            splitTile<Size, width>(rule, at(frame, channel), frameSize, dst + channel, frame);
        });
    } else {
        for (int channel = 0; channel < nCh; ++channel) {
            for (int frame = 0; frame < len; ++frame) {
                // The sample's bytes are passed for both halves, but only the first element of the
                // result is used.
                const auto bytes = (Vec<u8>)Vec<u64>{bytesAt<Size>(at(frame, channel))};
                write(dst[channel] + frame, rule(samplesOf<Size>(bytes, bytes))[0]);
            }
        }
    }
    return status;
}

} // namespace

// clang-format off
YrkStatus yrksJoin_32f16s_D2L(const f32* const* src, int nCh, int len, s16* dst)        { return inNearest([=] { return join<2>(toInteger, src, nCh, len, dst); }); }
// The joins round, so they run within inNearest; the splits only scale and are called directly.
YrkStatus yrksJoinScaled_32f16s_D2L(const f32* const* src, int nCh, int len, s16* dst)  { return inNearest([=] { return join<2>(to16Bits, src, nCh, len, dst); }); }
YrkStatus yrksJoinScaled_32f24s_D2L(const f32* const* src, int nCh, int len, u8* dst)   { return inNearest([=] { return join<3>(to24Bits, src, nCh, len, dst); }); }
YrkStatus yrksSplitScaled_16s32f_D2L(const s16* src, f32* const* dst, int nCh, int len) { return split<2>(from16Bits, src, dst, nCh, len); }
YrkStatus yrksSplitScaled_24s32f_D2L(const u8* src, f32* const* dst, int nCh, int len)  { return split<3>(from24Bits, src, dst, nCh, len); }
