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

using Number = OnePoint<f64>;

Number timesI(Number a) { return _mm_addsub_pd(Number{}, Number{a[1], a[0]}); }
Number times(Number a, Number b) { return _mm_addsub_pd(a * b[0], Number{a[1], a[0]} * b[1]); }

// e^(-2 pi i turns)
Number rotation(f64 turns)
{
    const f64 angle = (turns - std::floor(turns + 0.5)) * 6.283185307179586;
    return Number{std::cos(angle), -std::sin(angle)};
}

// Fewer numbers than a register holds, and zeros behind them.
template <class T>
Vec<T> firstNumbers(const T* src, int count)
{
    return loadWhere(firstLanes<T>(count), src);
}
Vec<f32> firstNumbers(const s16* src, int count)
{
    s16 numbers[8] = {};
#pragma GCC unroll 7
    for (int i = 0; i < std::min(count, 7); ++i) numbers[i] = read(src + i);
    return convert<f32>(load<Vec<s16>>(numbers));
}

// The lower half of the lanes plus w times the upper half, in doubles.
auto halved(Complex<Vec<f64>> x, Number w)
{
    const Complex<Number> lower = {lowerHalf(x.re), lowerHalf(x.im)}, upper = {upperHalf(x.re), upperHalf(x.im)};
    return lower + twiddled<fwd>(upper, Number{w[0], w[0]}, Number{w[1], w[1]});
}
auto halved(Complex<Vec<f32>> x, Number w)
{
    using V = Vec<f64>;
    const Halves<V> re = convert<f64>(x.re), im = convert<f64>(x.im);
    return Complex<V>{re.lo, im.lo} + twiddled<fwd>({re.hi, im.hi}, broadcast<V>(w[0]), broadcast<V>(w[1]));
}

// Of count numbers, in runs of one for real samples or two for complex ones.
template <class T, int run, class S>
WHOLE Number sumOfPowers(const S* src, std::ptrdiff_t count, f64 freq, Number w)
{
    using V = Vec<T>;
    constexpr int width = registerLanes<T>, block = 8 * width;

    // The rotations between numbers 2 and 4 places apart, and between registers.
    const Number by2 = run == 2 ? w : times(w, w), by4 = times(by2, by2);
    const Number byOne = width == 4 ? by4 : times(by4, by4), byTwo = times(byOne, byOne), byFour = times(byTwo, byTwo);
    // The error of the step grows with every block, and a product of doubles has too much of it for doubles.
    const Number byBlock = sizeof(T) == 8 ? rotation(freq * (block / run)) : times(byFour, byFour);
    // Rounding leaves a quarter turn a trace of its other part, which would make denormal products. No other rotation
    // by a float frequency comes as near to one.
    const auto part = [=](f64 x) { return sizeof(T) == 4 && std::abs(x) < 1e-7 * freq ? 0 : T(x); };
    const auto inLanes = [=](Number z) { return Complex<V>{broadcast<V>(part(z[0])), broadcast<V>(part(z[1]))}; };
    const Complex<V> turns[] = {inLanes(byOne), inLanes(byTwo), inLanes(times(byOne, byTwo))};
    const Complex<V> toMiddle = inLanes(byFour), step = inLanes(byBlock);

    const auto whole = [=](std::ptrdiff_t i) { return inRegister(convert<T>(load<Lanes<S, width>>(src + i))); };
    const auto sumOfBlock = [&](auto numbers) {
        // Seen from register 4, those on either side have conjugate rotations: all fit the processor's registers.
        const auto pair = [&](int distance) {
            const V above = numbers((4 + distance) * width), below = numbers((4 - distance) * width);
            return Complex<V>{(above + below) * turns[distance - 1].re, (above - below) * turns[distance - 1].im};
        };
        const Complex<V> pairs = pair(1) + pair(2) + pair(3);
        const Complex<V> sum = twiddled<fwd>({pairs.re + numbers(4 * width), pairs.im}, toMiddle.re, toMiddle.im);
        return Complex<V>{sum.re + numbers(0), sum.im};
    };
    std::ptrdiff_t i = count / block * block;
    Complex<V> sum = {};
    if (const int rest = int(count - i); rest > 0) {
        const V last = firstNumbers(src + count - rest % width, rest % width);
        sum = sumOfBlock([&](int k) { return k + width <= rest ? whole(i + k) : k < rest ? last : V{}; });
    }
    while ((i -= block) >= 0)
        sum = twiddled<fwd>(sum, step.re, step.im) + sumOfBlock([&](int k) { return whole(i + k); });

    Complex<Number> two;
    if constexpr (width == 8) two = halved(halved(sum, by4), by2);
    else two = halved(sum, by2);
    const Number first = {two.re[0], two.im[0]}, second = {two.re[1], two.im[1]};
    return first + (run == 2 ? timesI(second) : times(second, w));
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
Number ownsGoertz(const S* src, int len, T freq)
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
        sum = sum + timesI(geometricSum(w, first, len) * f64(1.0e-7f));
    }
    return sum;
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
        const Number bin = ownsGoertz(src, len, read(freq + k));
        results[2 * k] = T(bin[0]), results[2 * k + 1] = T(bin[1]);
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
