// Cosine transforms of short lengths as sums, in double precision.
//
// Even coefficients depend on the sums x[j] + x[N - 1 - j] alone, odd ones on the differences. So pairs of values go in
// and come out: a sum and a difference, or an even and an odd coefficient. A register sums two pairs of results.
#include "dct.h"

#include "transform/twiddle.h"

namespace yrk {

namespace {

using V = Vec<f64>;
using Pair = Lanes<f64, 2>;

// Result i is the sum of cos(first + j step) times the value of its parity in pair j. Angles count pi / 2 N.
struct Angles {
    int first, step;
};
template <bool inverse>
Angles anglesOf(int i)
{
    if constexpr (inverse) return {i % 2 * i, 2 * (i | 1)};
    else return {i, 2 * i};
}

// For doubles, by a table of all 4 N cosines. put(r, sums) gets the results from 4 r on.
template <bool inverse>
void sumAll(const DCTRecord<f64>& record, const f64* pairs, auto put)
{
    const int len = record.len, period = 4 * len;
    const f64* cosines = record.table;
    for (int r = 0; r < divideUp(len, 4); ++r) {
        Angles angles[4];
        unrolled<0, 3>([&](int lane) { angles[lane] = anglesOf<inverse>(4 * r + lane); });
        const auto next = [&](int lane) {
            auto& [angle, step] = angles[lane];
            const f64 cosine = cosines[angle];
            angle = int(std::min<u32>(angle + step, angle + step - period));
            return cosine;
        };
        V sums = {};
        for (int j = 0; j < (len + 1) / 2; ++j)
            sums += inBothHalves(pairs + 2 * j) * V{next(0), next(1), next(2), next(3)};
        put(r, sums);
    }
}

// Walking a table doesn't vectorise, and floats leave doubles enough bits to do without. With the recurrence
//   b[j] = value[j] + 2 cos(step) b[j + 1] - b[j + 2]
// the sum is cos(first) b[0] - cos(first - step) b[1]. The table holds two of these factors; the third is one of them.
struct Recurrence {
    V twiceCosOfStep, cosOfFirst;
};

// Some registers side by side, since each step waits for the one before; then fewer, for the rest.
template <bool inverse, int together = 5>
void sumAll(const DCTRecord<f32>& record, const f64* pairs, auto put, int done = 0)
{
    const int len = record.len;
    for (; done + together <= divideUp(len, 4); done += together) {
        const Recurrence* table = (const Recurrence*)record.table + done;
        V b0[together], b1[together] = {};
        int j = (len - 1) / 2;
        unrolled<0, together - 1>([&](int r) { b0[r] = inBothHalves(pairs + 2 * j); });
        while (--j >= 0) {
            const V values = inBothHalves(pairs + 2 * j);
            unrolled<0, together - 1>(
                [&](int r) { b1[r] = std::exchange(b0[r], (values - b1[r]) + table[r].twiceCosOfStep * b0[r]); });
        }
        unrolled<0, together - 1>([&](int r) {
            // first is half the step, but 0 in the even lanes of the inverse.
            const V before = inverse ? _mm256_blend_pd(table[r].twiceCosOfStep * b1[r] * 0.5, b1[r], 0b1010) : b1[r];
            put(done + r, table[r].cosOfFirst * (b0[r] - before));
        });
    }
    if constexpr (together > 1) sumAll<inverse, together - 1>(record, pairs, put, done);
}

} // namespace

template <bool inverse, class T>
void ownsDCTInitDirect(DCTRecord<T>& record)
{
    const int period = 4 * record.len;
    if constexpr (std::is_same_v<T, f64>) {
        for (int m = 0; m < period; ++m) record.table[m] = rootOfUnity(m, period).re;
    } else {
        auto* table = (Recurrence*)record.table;
        for (int i = 0; i < 4 * divideUp(record.len, 4); ++i) {
            const auto [first, step] = anglesOf<inverse>(i);
            table[i / 4].twiceCosOfStep[i % 4] = 2 * rootOfUnity(step, period).re;
            table[i / 4].cosOfFirst[i % 4] = rootOfUnity(first, period).re;
        }
    }
}

template <bool inverse, class T>
WHOLE void ownsDCTDirect(const DCTRecord<T>& record, const T* src, T* dst)
{
    const int len = record.len, half = len / 2;
    const f64 scale0 = record.scale0, scale1 = record.scale1;
    const auto at = [=](int i) -> f64 { return read(src + i); };
    alignas(32) f64 pairs[longestDirectDCT];
    if constexpr (inverse) {
        store(pairs, Pair{at(0) * scale0, at(1) * scale1});
        for (int j = 1; j < half; ++j) store(pairs + 2 * j, Pair{at(2 * j), at(2 * j + 1)} * scale1);
        if (len % 2) store(pairs + 2 * half, Pair{at(len - 1) * scale1, 0});
        // The last register may go beyond the middle, where the sums are just as right.
        sumAll<inverse>(record, pairs, [=](int r, V sums) {
            const auto x = __builtin_convertvector(subAdd(sums, swapParts(sums)), Lanes<T, 4>);
            store(dst + len - 2 - 2 * r, __builtin_shufflevector(x, x, 2, 0));
            store(dst + 2 * r, __builtin_shufflevector(x, x, 1, 3));
        });
    } else {
        for (int j = 0; j < half; ++j) store(pairs + 2 * j, Pair{at(j) + at(len - 1 - j), at(j) - at(len - 1 - j)});
        if (len % 2) store(pairs + 2 * half, Pair{at(half), 0});
        sumAll<inverse>(record, pairs, [=](int r, V sums) {
            const auto y =
                __builtin_convertvector(sums * V{r == 0 ? scale0 : scale1, scale1, scale1, scale1}, Lanes<T, 4>);
            if (4 * r + 4 <= len) store(dst + 4 * r, y);
            else storeFirst(dst + 4 * r, y, len % 4);
        });
    }
}

template void ownsDCTInitDirect<fwd>(DCTRecord<f32>&);
template void ownsDCTInitDirect<inv>(DCTRecord<f32>&);
template void ownsDCTInitDirect<fwd>(DCTRecord<f64>&);
template void ownsDCTInitDirect<inv>(DCTRecord<f64>&);
template void ownsDCTDirect<fwd>(const DCTRecord<f32>&, const f32*, f32*);
template void ownsDCTDirect<inv>(const DCTRecord<f32>&, const f32*, f32*);
template void ownsDCTDirect<fwd>(const DCTRecord<f64>&, const f64*, f64*);
template void ownsDCTDirect<inv>(const DCTRecord<f64>&, const f64*, f64*);

} // namespace yrk
