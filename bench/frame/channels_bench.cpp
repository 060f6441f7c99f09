// Channels into frames and back.
#include <cmath>
#include <memory>

#include "bench.h"

using namespace bench;

namespace {

// Times the merging of separate float channels into interleaved frames, and the scaled splitting
// of 16 and 24 bit frames back into float channels, against plain loops. Each mix of channel count
// and length gets its own planes and frame buffers, which the closures given to compare hold by
// reference. The length passed on counts frames, not single samples.
const Group channels("Join Split", [] {
    const auto join = [](const float* const* src, int nCh, int len, int16_t* dst) __attribute__((noinline))
    {
        for (int i = 0; i < len; ++i) {
            for (int c = 0; c < nCh; ++c) {
                // Clamping comes before the cast, which would otherwise wrap: 40000 gives 32767.
                // In the default rounding mode lrint takes halves to the even neighbour, so 2.5
                // gives 2.
                dst[i * nCh + c] = int16_t(std::lrint(std::min(std::max(src[c][i], -32768.0f), 32767.0f)));
            }
        }
    };
    const auto split16 = [](const int16_t* src, float* const* dst, int nCh, int len) __attribute__((noinline))
    {
        for (int c = 0; c < nCh; ++c) {
            // The factor is about 1 / 32767.5 and the offset half of it, which maps -32768 to -1
            // and 32767 to 1, while 0 lands near 0.000015.
            for (int i = 0; i < len; ++i) dst[c][i] = float(src[i * nCh + c]) * 0x1.0001p-15f + 0x1.0001p-16f;
        }
    };
    const auto split24 = [](const uint8_t* src, float* const* dst, int nCh, int len) __attribute__((noinline))
    {
        for (int c = 0; c < nCh; ++c) {
            for (int i = 0; i < len; ++i) {
                const uint8_t* p = src + 3 * (i * nCh + c);
                // Only the top byte is signed: ff ff ff is -65536 + 65280 + 255 = -1. The sum is
                // scaled in double and narrowed last.
                dst[c][i] = float((int8_t(p[2]) * 65536 + p[1] * 256 + p[0]) * 0x1p-23 + 0x1p-24);
            }
        }
    };
    for (int nCh : {1, 2, 3, 4, 6, 8, 16}) {
        for (int len : {16, 1024, 100000}) {
            // Owns the planes that list points into, so it has to outlive the calls.
            std::vector<std::unique_ptr<Samples<float>>> planes;
            std::vector<float*> list;
            for (int c = 0; c < nCh; ++c) {
                planes.push_back(std::make_unique<Samples<float>>(len));
                list.push_back(*planes.back());
            }
            Samples<int16_t> frames16(nCh * len);
            Samples<uint8_t> frames24(3 * nCh * len);
            const std::string by = " by " + std::to_string(nCh);
            compare(
                "yrksJoin_32f16s" + by, len, [&] { yrksJoin_32f16s_D2L(list.data(), nCh, len, frames16); },
                [&] { join(list.data(), nCh, len, frames16); });
            compare(
                "yrksSplitScaled_16s32f" + by, len,
                [&] { yrksSplitScaled_16s32f_D2L(frames16, list.data(), nCh, len); },
                [&] { split16(frames16, list.data(), nCh, len); });
            compare(
                "yrksSplitScaled_24s32f" + by, len,
                [&] { yrksSplitScaled_24s32f_D2L(frames24, list.data(), nCh, len); },
                [&] { split24(frames24, list.data(), nCh, len); });
        }
    }
});

} // namespace
