// The transform of a vector at single frequencies: the sum of x_n w^n with w = e^(-2 pi i f).
//
// Every lane sums up numbers of its own, be they real samples or the parts of complex ones. Blocks of eight registers
// are taken from the end: each register is turned by a fixed rotation, and the lanes take one Horner step for all.
#include <cmath>

#include "common/elementwise.h"
#include "transform/integers.h"
#include "transform/twiddle.h"
#include "yrks/dft.h"

using namespace yrk;

namespace {

using Number = Complex<f64>;

Number times(Number a, Number b) { return twiddled<fwd>(a, b.re, b.im); }

// e^(-2 pi i turns)
Number rotation(f64 turns)
{
    const f64 angle = (turns - std::floor(turns + 0.5)) * 6.283185307179586;
    return {std::cos(angle), -std::sin(angle)};
}

// Of count numbers, in runs of one for real samples or two for complex ones.
template <class T, int run, class S>
WHOLE Number sumOfPowers(const S* src, std::ptrdiff_t count, f64 freq, Number w)
{
    using V = Vec<T>;
    constexpr int width = registerLanes<T>, samples = width / run, block = 8 * width;

    Number powers[9] = {{1, 0}, w};
    for (int reached = 1; reached < samples; reached *= 2) powers[1] = times(powers[1], powers[1]);
    unrolled<2, 8>([&](int r) { powers[r] = times(powers[r / 2], powers[r - r / 2]); });
    // The error of the step grows with every block, and a product of doubles has too much of it for doubles.
    if constexpr (sizeof(T) == 8) powers[8] = rotation(freq * (8 * samples));
    Complex<V> turns[9];
    unrolled<1, 8>([&](int r) { turns[r] = {broadcast<V>(T(powers[r].re)), broadcast<V>(T(powers[r].im))}; });

    const auto sumOfBlock = [&](const S* numbers) {
        const auto at = [=](int r) { return inRegister(convert<T>(load<Lanes<S, width>>(numbers + r * width))); };
        Complex<V> sum = turns[1] * at(1);
        unrolled<2, 7>([&](int r) { sum = sum + turns[r] * at(r); });
        return Complex<V>{sum.re + at(0), sum.im};
    };
    std::ptrdiff_t i = count / block * block;
    Complex<V> sum = {};
    if (i < count) {
        S rest[block] = {};
        std::memcpy(rest, src + i, (count - i) * sizeof(S));
        sum = sumOfBlock(rest);
    }
    while ((i -= block) >= 0) sum = twiddled<fwd>(sum, turns[8].re, turns[8].im) + sumOfBlock(src + i);

    Number sums[samples];
    unrolled<0, samples - 1>([&](int k) {
        sums[k] = {sum.re[run * k], sum.im[run * k]};
        if constexpr (run == 2) sums[k] = minusI<inv>(sums[k], Number{sum.re[2 * k + 1], sum.im[2 * k + 1]});
    });
#pragma GCC unroll 3
    for (int left = samples / 2; left > 0; left /= 2, w = times(w, w))
        for (int k = 0; k < left; ++k) sums[k] = sums[2 * k] + times(sums[2 * k + 1], w);
    return sums[0];
}

// The sum of w^n from first to below end, by doubling: a quotient would lose all digits where w is near 1.
Number geometricSum(Number w, int first, int end)
{
    Number sum = {0, 0}, run = {1, 0}, power = w; // run is the sum up to power
    for (int count = end - first; count > 0; count /= 2) {
        if (count % 2 == 1) sum = run + times(sum, power);
        run = run + times(run, power);
        power = times(power, power);
    }
    for (int n = 0; n < first; ++n) sum = times(sum, w);
    return sum;
}

template <class S, class T>
Complex<T> ownsGoertz(const S* src, int len, T freq)
{
    constexpr int run = partsOf<S>;
    const Number w = rotation(freq);
    Number sum = sumOfPowers<T, run>(parts(src), std::ptrdiff_t(len) * run, freq, w);
    if constexpr (sizeof(T) == 8) {
        const long double turns = (long double)freq * len;
        sum = times(sum, rotation(f64(std::floor(f64(turns)) - turns)));
    } else if constexpr (run == 1) {
        // Callers know real samples to carry this imaginary part, all but the first few.
        const int first = len % (std::is_integral_v<S> ? 4 : 2);
        sum = minusI<inv>(sum, geometricSum(w, first, len) * f64(1.0e-7f));
    }
    return {T(sum.re), T(sum.im)};
}

template <int bins, class S, class D, class T>
YrkStatus run(const S* src, int len, D* dst, const T* freq, int sf = 0)
{
    const YrkStatus status = checkVectors(len, dst, src, freq);
    if (status != yrkStsOk) return status;
    for (int k = 0; k < bins; ++k)
        if (!(read(freq + k) >= 0 && read(freq + k) < 1)) return yrkStsBadRelFreq;
    T results[2 * bins];
    for (int k = 0; k < bins; ++k) {
        const Complex<T> bin = ownsGoertz(src, len, read(freq + k));
        results[2 * k] = bin.re, results[2 * k + 1] = bin.im;
    }
    if constexpr (std::is_same_v<D, s16c>) narrow(results, parts(dst), 2 * bins, std::clamp(sf, -127, 126));
    else std::memcpy(dst, results, sizeof results);
    return yrkStsOk;
}

template <int bins>
YrkStatus runQ15(const s16c* src, int len, s16c* dst, const s16* q, int sf)
{
    if (!q) return yrkStsNullPointer;
    f32 freq[bins];
    for (int k = 0; k < bins; ++k) {
        freq[k] = read(q + k) * 0x1p-15f;
        if (freq[k] < 0) return yrkStsBadRelFreq;
    }
    return run<bins>(src, len, dst, freq, sf);
}

} // namespace

// clang-format off
YrkStatus yrksGoertz_32f(const f32* src, int len, f32c* dst, f32 freq)                  { return run<1>(src, len, dst, &freq); }
YrkStatus yrksGoertz_32fc(const f32c* src, int len, f32c* dst, f32 freq)                { return run<1>(src, len, dst, &freq); }
YrkStatus yrksGoertz_64f(const f64* src, int len, f64c* dst, f64 freq)                  { return run<1>(src, len, dst, &freq); }
YrkStatus yrksGoertz_64fc(const f64c* src, int len, f64c* dst, f64 freq)                { return run<1>(src, len, dst, &freq); }
YrkStatus yrksGoertz_16s_Sfs(const s16* src, int len, s16c* dst, f32 freq, int sf)      { return run<1>(src, len, dst, &freq, sf); }
YrkStatus yrksGoertz_16sc_Sfs(const s16c* src, int len, s16c* dst, f32 freq, int sf)    { return run<1>(src, len, dst, &freq, sf); }
YrkStatus yrksGoertzQ15_16sc_Sfs(const s16c* src, int len, s16c* dst, s16 freq, int sf) { return runQ15<1>(src, len, dst, &freq, sf); }

YrkStatus yrksGoertzTwo_32f(const f32* src, int len, f32c* dst, const f32* freq)                  { return run<2>(src, len, dst, freq); }
YrkStatus yrksGoertzTwo_32fc(const f32c* src, int len, f32c* dst, const f32* freq)                { return run<2>(src, len, dst, freq); }
YrkStatus yrksGoertzTwo_64f(const f64* src, int len, f64c* dst, const f64* freq)                  { return run<2>(src, len, dst, freq); }
YrkStatus yrksGoertzTwo_64fc(const f64c* src, int len, f64c* dst, const f64* freq)                { return run<2>(src, len, dst, freq); }
YrkStatus yrksGoertzTwo_16sc_Sfs(const s16c* src, int len, s16c* dst, const f32* freq, int sf)    { return run<2>(src, len, dst, freq, sf); }
YrkStatus yrksGoertzTwoQ15_16sc_Sfs(const s16c* src, int len, s16c* dst, const s16* freq, int sf) { return runQ15<2>(src, len, dst, freq, sf); }
