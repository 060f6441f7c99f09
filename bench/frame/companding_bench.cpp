// G.711, against loops that look bytes up in tables and that find the segment by its first bit.
#include "bench.h"

using namespace bench;

namespace {

// Times the G.711 conversions against a table of the 256 mu-law values and an encoder that
// computes its byte. The table is filled before the group below it is constructed. The A-law rows
// use the same table and encoder, so there only times can be compared, not outputs.
const std::vector<int16_t> muLawValues = [] {
    std::vector<int16_t> values(256);
    for (int i = 0; i < 256; ++i) {
        const int t = (8 * (~i & 15) + 132) << (~i >> 4 & 7);
        values[i] = int16_t(i & 0x80 ? t - 132 : 132 - t);
    }
    return values;
}();

uint8_t muLawByte(int x)
{
    // Adding 33 keeps clz away from zero and the cap holds segment within 1 to 8. For 1000, m is
    // 283 and segment 4, which gives 0xCE, and the table turns that into 988.
    const int m = std::min(((x >= 0 ? x : ~x) >> 2) + 33, 8191), segment = 27 - __builtin_clz(m);
    return uint8_t((8 - segment) << 4 | (15 - (m >> segment & 15)) | (x >= 0 ? 0x80 : 0));
}

const Group companding("Law", [] {
    const int16_t* values = muLawValues.data();
    elementwise<int16_t, uint8_t>("yrksMuLawToLin_8u16s", yrksMuLawToLin_8u16s, [=](uint8_t x) { return values[x]; });
    elementwise<int16_t, uint8_t>("yrksALawToLin_8u16s", yrksALawToLin_8u16s, [=](uint8_t x) { return values[x]; });
    elementwise<float, uint8_t>("yrksMuLawToLin_8u32f", yrksMuLawToLin_8u32f,
                                [=](uint8_t x) { return float(values[x]) / 32768; });
    elementwise<uint8_t, int16_t>("yrksLinToMuLaw_16s8u", yrksLinToMuLaw_16s8u, muLawByte);
    elementwise<uint8_t, int16_t>("yrksLinToALaw_16s8u", yrksLinToALaw_16s8u, muLawByte);
    elementwise<uint8_t, float>("yrksLinToMuLaw_32f8u", yrksLinToMuLaw_32f8u, [](float x) {
        // Adding a signed half before truncation rounds halves away from zero; 32767.5 still
        // truncates to 32767.
        return muLawByte(int(std::min(std::max(32768 * x, -32768.0f), 32767.0f) + (x < 0 ? -0.5f : 0.5f)));
    });
    elementwise<uint8_t, uint8_t>("yrksALawToMuLaw_8u", yrksALawToMuLaw_8u,
                                  [=](uint8_t x) { return uint8_t(values[x]); });
});

} // namespace
