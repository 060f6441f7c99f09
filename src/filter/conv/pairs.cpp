// Correlations of 16-bit samples by the processor's sum of two products. A pair of taps is broadcast; the samples from
// j on then give the even ones of eight outputs, and those from j + 1 on the odd ones.
#include "stretches.h"

namespace yrk {

namespace {

using std::ptrdiff_t;
using Floats = Lanes<f32, 4>;

constexpr int eight = registerLanes<s16>, mostEights = 4;
constexpr ptrdiff_t pieceTaps = 512;

Floats pairSums(const s16* x, Vec<s16> pair) { return _mm_cvtepi32_ps((__m128i)pairProducts(load<Vec<s16>>(x), pair)); }

template <int eights>
[[gnu::flatten]] void someOutputs(const Sums<s16>& sums, f32* dst, OddTaps oddTaps)
{
    alignas(32) s16 signalRoom[eights * eight + pieceTaps], tapsRoom[pieceTaps];
    Floats even[eights] = {}, odd[eights] = {};
    const Range terms = sums.terms();
    for (ptrdiff_t k = terms.begin & ~1; k < terms.end; k += pieceTaps) {
        const ptrdiff_t count = std::min(pieceTaps, (terms.end - k + 1) & ~1);
        const s16* x = sums.signal.fetch(sums.first + k, eights * eight + count - 1, signalRoom);
        const s16* taps = sums.taps.fetch(k, count, tapsRoom);
        for (const s16* end = taps + count; taps < end; taps += 2, x += 2) {
            const auto add = [&](auto sumsAt) {
                unrolled<0, eights - 1>([&](int i) {
                    even[i] += sumsAt(x + eight * i);
                    odd[i] += sumsAt(x + eight * i + 1);
                });
            };
            Vec<s16> pair = repeat<Vec<s16>, 2>(taps);
            if (read(taps + 1) == INT16_MIN) [[unlikely]] {
                if (oddTaps == OddTaps::raised) {
                    pair += Vec<s16>{0, 1, 0, 1, 0, 1, 0, 1};
                } else if (read(taps) == INT16_MIN) {
                    // The only pair whose sum can reach 2^31, which would wrap.
                    add([](const s16* p) { return pairSums(p, broadcast<Vec<s16>>(-1)) * 32768; });
                    continue;
                }
            }
            add([=](const s16* p) { return pairSums(p, pair); });
        }
    }
    f32 outputs[eights * eight];
    unrolled<0, eights - 1>([&](int i) { store(outputs + eight * i, interleaved(even[i], odd[i])); });
    std::memcpy(dst, outputs, sums.count * sizeof(f32));
}

} // namespace

void pairedSums(const Sums<s16>& sums, f32* dst, OddTaps oddTaps)
{
    static constexpr decltype(&pairedSums) kernels[] = {someOutputs<1>, someOutputs<2>, someOutputs<3>, someOutputs<4>};
    inStretches(sums, dst, [=](const Sums<s16>& some, f32* to) {
        for (ptrdiff_t j = 0; j < some.count; j += mostEights * eight) {
            const ptrdiff_t n = std::min<ptrdiff_t>(mostEights * eight, some.count - j);
            kernels[(n - 1) / eight](some.slice(j, n), to + j, oddTaps);
        }
    });
}

} // namespace yrk
