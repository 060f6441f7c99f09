// Strings of bits.
#include "bench.h"

using namespace bench;

namespace {

const Group bits("Bits", [] {
    for (int len : {16, 1024, 1000000}) {
        // One byte more than the output, because the last shifted byte takes its low bits from
        // src[len].
        Samples<uint8_t> src(len + 1), dst(len);
        const auto shift = [](const uint8_t* src, uint8_t* dst, int by, int len) __attribute__((noinline))
        {
            for (int i = 0; i < len; ++i) dst[i] = uint8_t(src[i] << by | src[i + 1] >> (8 - by));
        };
        const int by = variable(3);
        compare(
            "yrksCopy_1u, bytes", len, [&] { yrksCopy_1u(src, by, dst, 0, 8 * len); },
            [&] { shift(src, dst, by, len); });

        Samples<uint32_t> codes(len);
        Samples<int> lengths(len);
        // A code has at most 16 bits, so four bytes for each leave room for the extra byte that
        // pack writes at the end.
        Samples<uint32_t> stream(len);
        for (int i = 0; i < len; ++i) lengths[i] %= 17;
        const auto pack = [](const uint32_t* codes, const int* lengths, uint8_t* dst, int len) __attribute__((noinline))
        {
            uint64_t pending = 0;
            int count = 0;
            for (int i = 0; i < len; ++i) {
                // Fewer than 8 bits are left over from before, so at most 23 matter; older ones
                // drop out at the top.
                pending = pending << lengths[i] | (codes[i] & ((1u << lengths[i]) - 1));
                // With 3 bits waiting, a code of 7 makes 10: one byte goes out and 2 bits stay.
                for (count += lengths[i]; count >= 8; count -= 8) *dst++ = uint8_t(pending >> (count - 8));
            }
            *dst = uint8_t(pending << (8 - count));
        };
        int written;
        compare(
            "yrksPackBits_32u8u", len, [&] { yrksPackBits_32u8u(codes, lengths, len, (uint8_t*)+stream, 0, &written); },
            [&] { pack(codes, lengths, (uint8_t*)+stream, len); });
    }
});

} // namespace
