// Spectra of real signals, expanded from their packed halves.
#include "bench.h"

using namespace bench;

namespace {

// Times the expansion of half a spectrum into all len bins against loops that mirror bin k,
// conjugated, to len - k. In the Ccs layout the half is len / 2 + 1 complex values, in the Pack
// layout len floats.
const Group spectra("ConjCcs ConjPack ConjPerm", [] {
    const auto fromCcs = [](const Yrk32fc* src, Yrk32fc* dst, int len) __attribute__((noinline))
    {
        for (int k = 0; k <= len / 2; ++k) dst[k] = src[k];
        for (int k = 1; k <= (len - 1) / 2; ++k) dst[len - k] = {src[k].re, -src[k].im};
    };
    const auto fromPack = [](const float* src, Yrk32fc* dst, int len) __attribute__((noinline))
    {
        dst[0] = {src[0], 0};
        for (int k = 1; k <= (len - 1) / 2; ++k) {
            dst[k] = {src[2 * k - 1], src[2 * k]};
            dst[len - k] = {src[2 * k - 1], -src[2 * k]};
        }
        // Bin 0 and, for even lengths, the middle bin are real and stored without an imaginary
        // part: for 16, bin 8 is src[15].
        if (len % 2 == 0) dst[len / 2] = {src[len - 1], 0};
    };
    for (int len : {16, 1024, 1000000}) {
        Samples<Yrk32fc> src(len), dst(len);
        compare(
            "yrksConjCcs_32fc", len, [&] { yrksConjCcs_32fc(src, dst, len); }, [&] { fromCcs(src, dst, len); });
        compare(
            "yrksConjPack_32fc", len, [&] { yrksConjPack_32fc((float*)+src, dst, len); },
            [&] { fromPack((float*)+src, dst, len); });
    }
});

} // namespace
