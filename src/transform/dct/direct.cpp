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

// Up to 15 doubles, by a table of all 4 N cosines. put(i, sums) gets the results from i on.
template <bool inverse>
void sumByLookUp(const DCTRecord<f64>& record, const f64* pairs, auto put)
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
        put(4 * r, sums);
    }
}

// --- More doubles, by eights -----------------------------------------------------------------------------------------
// Each lane has an angle phi, and sums up v[j] e^(i (2 j + 1) phi). Eight values, a[m] = v[8 r + m] and
// b[m] = v[8 r - 1 - m] with m from 0 to 3, come to e^(16 i r phi) times the sum of
//   (a[m] + b[m]) cos((2 m + 1) phi) + i (a[m] - b[m]) sin((2 m + 1) phi),
// so a lane needs no more than a few constants. If the signs of v alternate, a + b and a - b change places, and then
// the signs alternate with m. An angle serves two results, forward k and N - k, inverse n and N - 1 - n.

constexpr int shortestByEights = 17; // fewer are as fast by the table, and more exact
constexpr int mostEights = 7;

// Of a + b, then of a - b: pairs with their first value again behind them, so that lanes in turn can start with either.
using Eight = f64[2][4][3];

struct Turns {
    Complex<V> odd[4]; // by phi, 3 phi, 5 phi and 7 phi
    Complex<V> onward; // by 16 phi
};

// The angles count pi / 2 N: 1, 2, 3, ... up to N / 2 forward, 1, 3, 5, ... up to N inverse.
template <bool inverse>
int anglesIn(int len)
{
    return (len + inverse) / 2;
}

// The table has rows of as many cosines and sines in turn, and no room for those of 7 phi.
Turns loadTurns(const f64* table, int angles)
{
    const auto row = [=](int i) { return load<V>(table + i * angles); };
    const Complex<V> one{row(0), row(1)}, three{row(2), row(3)}, five{row(4), row(5)};
    const Complex<V> two = twiddled<inv>(three, one.re, one.im), seven = twiddled<fwd>(five, two.re, two.im);
    return {{one, three, five, seven}, {row(6), row(7)}};
}

template <bool inverse, bool alternating = false>
Complex<V> sumEights(const Eight* eights, int count, int first, const Turns& turns)
{
    const auto lanes = [=](const f64* pair) {
        return inverse ? broadcast<V>(pair[first]) : inBothHalves(pair + first);
    };
    Complex<V> sum = {};
    for (const Eight* eight = eights + count; eight-- != eights;) {
        const auto term = [&](int m) -> Complex<V> {
            return {lanes((*eight)[alternating][m]) * turns.odd[m].re,
                    lanes((*eight)[!alternating][m]) * turns.odd[m].im};
        };
        const auto two = [&](int m) { return alternating ? term(m) - term(m + 1) : term(m) + term(m + 1); };
        sum = twiddled<fwd>(sum, turns.onward.re, turns.onward.im) + (two(0) + two(2));
    }
    return sum;
}

// From pairs with zeros around them. Returns the sum of all first values.
f64 foldEights(const f64* v, int count, Eight* eights)
{
    f64 total = 0;
    for (int r = 0; r < count; ++r) {
        for (int m = 0; m < 4; ++m) {
            const auto a = load<Pair>(v + 2 * (8 * r + m)), b = load<Pair>(v + 2 * (8 * r - 1 - m));
            const Pair folded[] = {a + b, a - b};
            for (int i : {0, 1}) store(eights[r][i][m], folded[i]), eights[r][i][m][2] = folded[i][0];
        }
        const auto& sums = eights[r][0];
        total += (sums[0][0] + sums[1][0]) + (sums[2][0] + sums[3][0]);
    }
    return total;
}

template <bool inverse>
void sumByEights(const DCTRecord<f64>& record, const f64* pairs, auto put)
{
    const int len = record.len, inPairs = (len + 1) / 2, count = divideUp(inPairs + 4, 8);
    // The inverse pairs an odd coefficient with the next even one, which is phi further on.
    f64 values[16 * mostEights] = {};
    std::copy_n(pairs, 2 * inPairs, values + 8 - inverse);
    Eight eights[mostEights];
    const f64 total = foldEights(values + 8, count, eights);

    const int angles = anglesIn<inverse>(len);
    if (!inverse) put(0, V{total}); // the other lanes are written over
    for (int done = 0; done < angles; done += 4) {
        const int i = std::min(done, angles - 4); // the last registers may overlap
        const Turns turns = loadTurns(record.table + i, angles);
        if constexpr (inverse) {
            const Complex<V> odd = sumEights<inverse>(eights, count, 0, turns);
            const Complex<V> even = sumEights<inverse>(eights, count, 1, turns);
            const auto [a, b] = interleaved(twiddled<fwd>(even, turns.odd[0].re, turns.odd[0].im).re, odd.re);
            put(2 * i, a);
            put(2 * i + 4, b);
        } else {
            // cos((2 j + 1) (N - k) pi / 2 N) is (-1)^j sin((2 j + 1) k pi / 2 N).
            const int k = i + 1;
            put(k, sumEights<inverse>(eights, count, k % 2, turns).re);
            put(len - k - 3, reversed<1>(sumEights<inverse, true>(eights, count, (len - k) % 2, turns).im));
        }
    }
}

template <bool inverse>
void sumAll(const DCTRecord<f64>& record, const f64* pairs, auto put)
{
    if (record.len < shortestByEights) sumByLookUp<inverse>(record, pairs, put);
    else sumByEights<inverse>(record, pairs, put);
}

// --- Floats ----------------------------------------------------------------------------------------------------------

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
            put(4 * (done + r), table[r].cosOfFirst * (b0[r] - before));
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
        if (record.len < shortestByEights) {
            for (int m = 0; m < period; ++m) record.table[m] = rootOfUnity(m, period).re;
            return;
        }
        const int angles = anglesIn<inverse>(record.len);
        for (int i = 0; i < angles; ++i)
            for (int row = 0; row < 8; row += 2) {
                const Root root = rootOfUnity((inverse ? 2 * i + 1 : i + 1) * (row < 6 ? row + 1 : 16), period);
                record.table[row * angles + i] = root.re;
                record.table[(row + 1) * angles + i] = root.im;
            }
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
        sumAll<inverse>(record, pairs, [=](int i, V sums) {
            const auto x = __builtin_convertvector(subAdd(sums, swapParts(sums)), Lanes<T, 4>);
            store(dst + len - 2 - i / 2, __builtin_shufflevector(x, x, 2, 0));
            store(dst + i / 2, __builtin_shufflevector(x, x, 1, 3));
        });
    } else {
        for (int j = 0; j < half; ++j) store(pairs + 2 * j, Pair{at(j) + at(len - 1 - j), at(j) - at(len - 1 - j)});
        if (len % 2) store(pairs + 2 * half, Pair{at(half), 0});
        sumAll<inverse>(record, pairs, [=](int i, V sums) {
            const auto y =
                __builtin_convertvector(sums * V{i == 0 ? scale0 : scale1, scale1, scale1, scale1}, Lanes<T, 4>);
            if (i + 4 <= len) store(dst + i, y);
            else storeFirst(dst + i, y, len % 4);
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
