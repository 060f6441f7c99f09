// G.711: samples of 16 bits as bytes of a sign, a segment of 3 bits and a step within it of 4.
#include "common/elementwise.h"
#include "yrks/frame.h"

using namespace yrk;

namespace {

// --- Bytes to samples ---------------------------------------------------------------------------------------------

Vec<u8> segmentOf(Vec<u8> code) { return (Vec<u8>)((Vec<u16>)code >> 4) & 7; }
Vec<u8> stepOf(Vec<u8> code) { return code & 15; }

// The value that belongs to each segment.
Vec<u8> choose(Vec<u8> values, Vec<u8> segment) { return (Vec<u8>)_mm_shuffle_epi8((__m128i)values, (__m128i)segment); }

// magnitude(place, width) of the steps, negative where the code's highest bit is set.
template <class Magnitude>
Halves<Vec<s16>> expand(Vec<u8> code, Vec<u8> place, Vec<u8> width, Magnitude magnitude)
{
    const auto withSign = [=](Vec<s16> code, Vec<s16> place, Vec<s16> width) {
        const Vec<s16> sign = code >> 15;
        return (magnitude(place, width) ^ sign) - sign;
    };
    return piecewise(withSign, convert<s16>((Vec<s8>)code), convert<s16>(place), convert<s16>(width));
}

constexpr auto fromALaw = [](Vec<u8> byte) {
    const Vec<u8> code = byte ^ 0xD5, segment = segmentOf(code);
    const Vec<u8> place = 2 * stepOf(code) + choose(Vec<u8>{1, 33, 33, 33, 33, 33, 33, 33}, segment);
    const Vec<u8> width = choose(Vec<u8>{1, 1, 2, 4, 8, 16, 32, 64}, segment);
    return expand(code, place, width, [](auto place, auto width) { return 8 * place * width; });
};

constexpr auto fromMuLaw = [](Vec<u8> byte) {
    const Vec<u8> code = ~byte;
    const Vec<u8> width = choose(Vec<u8>{1, 2, 4, 8, 16, 32, 64, 128}, segmentOf(code));
    return expand(code, 2 * stepOf(code) + 33, width, [](auto place, auto width) { return 4 * place * width - 132; });
};

// To [-1, 1).
constexpr auto toFraction = [](Halves<Vec<s16>> samples) {
    return piecewise([](Vec<f32> v) { return v * 0x1p-15f; }, convert<f32>(samples));
};
constexpr auto fractionFromALaw = [](Vec<u8> byte) { return toFraction(fromALaw(byte)); };
constexpr auto fractionFromMuLaw = [](Vec<u8> byte) { return toFraction(fromMuLaw(byte)); };

// --- Samples to bytes ---------------------------------------------------------------------------------------------

Vec<s16> sampleOf(Vec<s16> x) { return x; }
Vec<s16> sampleOf(Vec<f32> x)
{
    const Vec<f32> number = x == x ? 32768 * x : Vec<f32>{};
    const Vec<f32> held = minimum(maximum(number, broadcast<Vec<f32>>(-32768)), broadcast<Vec<f32>>(32767));
    return saturate<s16>(truncate(held + (held < 0 ? broadcast<Vec<f32>>(-0.5f) : broadcast<Vec<f32>>(0.5f))));
}

// All bits set where x is negative, or not a number.
Vec<s16> negative(Vec<s16> x) { return x >> 15; }
Vec<s16> negative(Vec<f32> x) { return saturate<s16>(truncate(x >= 0 ? Vec<f32>{} : broadcast<Vec<f32>>(-1))); }

// Of a magnitude from 32 to 8191, the segment and the step: the place of its first bit and the four bits behind it,
// which is how a floating-point number begins.
Vec<s16> codeOf(Vec<s16> magnitude)
{
    const auto [low, high] = halves<s16>(convert<f32>(magnitude));
    return (everySecond<1>(low, high) >> 3) - (131 << 4);
}

constexpr auto toALaw = [](auto v) {
    const auto encode = [](auto x) {
        const Vec<s16> sample = sampleOf(x), magnitude = (sample >> 3) ^ (sample >> 15);
        // The first segment's steps are as wide as the second's.
        const Vec<s16> code = minimum(magnitude >> 1, codeOf(maximum(magnitude, broadcast<Vec<s16>>(32))));
        return code ^ 0x55 ^ (~negative(sample) & 0x80);
    };
    return saturate<u8>(piecewise(encode, v));
};

// The sign is that of the source, also where the sample is rounded to zero.
constexpr auto toMuLaw = [](auto v) {
    const auto encode = [](auto x) {
        const Vec<s16> sample = sampleOf(x), magnitude = ((sample ^ (sample >> 15)) >> 2) + 33;
        const Vec<s16> code = codeOf(minimum(magnitude, broadcast<Vec<s16>>(8191)));
        return (143 - code) | (~negative(x) & 0x80);
    };
    return saturate<u8>(piecewise(encode, v));
};

// --- From one law to the other -------------------------------------------------------------------------------------

struct Table {
    u8 bytes[256];
};

// The sign stays. The laws' codes mean about the same, but where one is finer its neighbours share a code of the other.
constexpr Table muLawBytes = [] {
    Table table{};
    for (int byte = 0; byte < 256; ++byte) {
        const int m = (byte ^ 0x55) & 0x7F;
        const int code = m < 8    ? 2 * m + 1
                         : m < 24 ? m + 8
                         : m < 32 ? 32 + (m - 24) / 2
                         : m < 44 ? m + 4
                         : m < 48 ? 48 + (m - 44) / 2
                         : m < 62 ? m + 2
                         : m < 64 ? 64
                         : m < 79 ? m + 1
                         : m < 81 ? 80
                                  : m;
        table.bytes[byte] = u8((byte & 0x80) | (code ^ 0x7F));
    }
    return table;
}();
constexpr Table aLawBytes = [] {
    Table table{};
    for (int byte = 0; byte < 256; ++byte) {
        const int m = ~byte & 0x7F;
        const int code = m < 16   ? m / 2
                         : m < 32 ? m - 8
                         : m < 36 ? 24 + 2 * (m - 32)
                         : m < 48 ? m - 4
                         : m < 50 ? 45 + 2 * (m - 48)
                         : m < 64 ? m - 2
                         : m < 65 ? 63
                         : m < 80 ? m - 1
                         : m < 81 ? 79
                                  : m;
        table.bytes[byte] = u8((byte & 0x80) | (code ^ 0x55));
    }
    return table;
}();

constexpr auto aLawToMuLaw = [](u8 byte) { return muLawBytes.bytes[byte]; };
constexpr auto muLawToALaw = [](u8 byte) { return aLawBytes.bytes[byte]; };

} // namespace

// clang-format off
YrkStatus yrksALawToLin_8u16s(const u8* src, s16* dst, int len)  { return elementwise(fromALaw, len, dst, src); }
YrkStatus yrksMuLawToLin_8u16s(const u8* src, s16* dst, int len) { return elementwise(fromMuLaw, len, dst, src); }
YrkStatus yrksALawToLin_8u32f(const u8* src, f32* dst, int len)  { return elementwise(fractionFromALaw, len, dst, src); }
YrkStatus yrksMuLawToLin_8u32f(const u8* src, f32* dst, int len) { return elementwise(fractionFromMuLaw, len, dst, src); }
YrkStatus yrksLinToALaw_16s8u(const s16* src, u8* dst, int len)  { return elementwise(toALaw, len, dst, src); }
YrkStatus yrksLinToALaw_32f8u(const f32* src, u8* dst, int len)  { return elementwise(toALaw, len, dst, src); }
YrkStatus yrksLinToMuLaw_16s8u(const s16* src, u8* dst, int len) { return elementwise(toMuLaw, len, dst, src); }
YrkStatus yrksLinToMuLaw_32f8u(const f32* src, u8* dst, int len) { return elementwise(toMuLaw, len, dst, src); }
YrkStatus yrksALawToMuLaw_8u(const u8* src, u8* dst, int len)    { return oneByOne(aLawToMuLaw, len, dst, src); }
YrkStatus yrksMuLawToALaw_8u(const u8* src, u8* dst, int len)    { return oneByOne(muLawToALaw, len, dst, src); }
