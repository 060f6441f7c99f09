// Strings of bits, the most significant bit of each byte first.
#include "yrks/frame.h"

#include "common/elementwise.h"

using namespace yrk;

namespace {

// A field of up to 8 bits, in the highest bits of the result; only the bytes that hold it are read.
u8 bitsAt(const u8* src, int offset, int count)
{
    const int two = src[0] << 8 | (offset + count > 8 ? src[1] : 0);
    return u8(two << offset >> 8);
}

// Into a byte, whose other bits stay.
void setBits(u8* dst, int offset, int count, u8 bits)
{
    const int field = (0xFF00 >> count & 0xFF) >> offset;
    *dst = u8((*dst & ~field) | (bits >> offset & field));
}

void copyBits(const u8* src, int srcOffset, u8* dst, int dstOffset, int len)
{
    const int head = std::min(len, -dstOffset & 7);
    if (head > 0) {
        setBits(dst++, dstOffset, head, bitsAt(src, srcOffset, head));
        len -= head;
        src += (srcOffset + head) / 8;
        srcOffset = (srcOffset + head) % 8;
    }
    const int bytes = len / 8;
    const auto fromFirst = broadcast<Vec<u8>>(u8(0xFF << srcOffset));
    const auto joined = [=](Vec<u8> first, Vec<u8> next) {
        const auto high = (Vec<u8>)((Vec<u16>)first << srcOffset), low = (Vec<u8>)((Vec<u16>)next >> (8 - srcOffset));
        return (high & fromFirst) | (low & ~fromFirst);
    };
    forEach(joined, bytes, dst, src, src + (srcOffset > 0));
    src += bytes;
    dst += bytes;
    len %= 8;
    if (len > 0) setBits(dst, 0, len, bitsAt(src, srcOffset, len));
}

YrkStatus packBits(const u32* codes, const int* lengths, int len, u8* dst, int offset, int* writtenBits)
{
    YrkStatus status = yrkStsOk;
    const u8* const begin = dst;
    // The bits that are not written yet, the first of them highest. The bits in front of the codes belong to them.
    u64 pending = offset > 0 ? u64(dst[0] >> (8 - offset)) << (64 - offset) : 0;
    unsigned count = offset;
    for (std::ptrdiff_t i = 0; i < len;) {
        // Every code writes a whole word, of which the next one overwrites what isn't full: there has to be room for
        // it.
        constexpr int codesAtOnce = 128;
        u8 stream[4 * codesAtOnce + 8];
        u8* end = stream;
        for (const std::ptrdiff_t next = std::min<std::ptrdiff_t>(len, i + codesAtOnce); i < next; ++i) {
            int length = read(lengths + i);
            if (u32(length) > 32) [[unlikely]] {
                length = length < 0 ? 0 : 32;
                status = yrkWrnCodeLengthClamped;
            }
            pending |= u64(read(codes + i)) << (63 - length) << 1 >> count;
            count += length;
            write((u64*)end, __builtin_bswap64(pending));
            end += count / 8;
            pending <<= count / 8 * 8;
            count %= 8;
        }
        std::memcpy(dst, stream, end - stream);
        dst += end - stream;
    }
    const s64 total = 8 * (dst - begin) + count - offset;
    if (count > 0 && total > 0) setBits(dst, 0, count, u8(pending >> 56));
    *writtenBits = int(std::min<s64>(total, INT32_MAX));
    return status;
}

} // namespace

YrkStatus yrksCopy_1u(const u8* src, int srcBitOffset, u8* dst, int dstBitOffset, int len)
{
    if (!src || !dst) return yrkStsNullPointer;
    if (len < 1 || srcBitOffset < 0 || dstBitOffset < 0) return yrkStsBadLength;
    copyBits(src, srcBitOffset % 8, dst, dstBitOffset % 8, len);
    return yrkStsOk;
}

YrkStatus yrksPackBits_32u8u(const u32* src, const int* lengths, int len, u8* dst, int dstBitOffset, int* writtenBits)
{
    if (!src || !lengths || !dst || !writtenBits) return yrkStsNullPointer;
    if (len < 1 || dstBitOffset < 0) return yrkStsBadLength;
    return packBits(src, lengths, len, dst, dstBitOffset % 8, writtenBits);
}
