// Lanes are outputs and taps are broadcast. A processor multiplies faster than it loads from odd addresses, so every
// register of samples serves two registers of sums: a unit. Six units fill the register file.
#include "sliding_sum.h"

#include <array>

namespace yrk {

namespace {

using std::ptrdiff_t;

constexpr int mostUnits = 6;

// What stays the same along a call, counted in parts of samples.
template <class T>
struct Terms {
    using R = Part<T>;
    using V = Vec<R>;
    static constexpr int lanes = registerLanes<R>;
    static constexpr int unitWidth = isComplex<T> ? lanes : 2 * lanes;

    Terms(const R* taps, ptrdiff_t count, Walk walk)
        : taps(taps), count(count), signalStep(walk.signal * partsOf<T>), tapStep(walk.taps * partsOf<T>),
          conjugateTaps(walk.conjugateTaps), continues(walk.continues)
    {
    }

    const R* taps;
    ptrdiff_t count, signalStep, tapStep;
    bool conjugateTaps, continues;

    // x * h = x * re(h) + i * x * im(h)
    V joined(V byReal, V byImaginary) const
    {
        return subAdd(byReal, flipBits(swapParts(byImaginary), broadcast<V>(conjugateTaps ? R(-0.0) : R(0))));
    }
};

// Units lie side by side, but for the last one: it begins at last, and may overlap its neighbour.
template <int units, int width>
ptrdiff_t placeOf(int unit, ptrdiff_t last)
{
    return unit == units - 1 ? last : unit * width;
}

// A real unit is two neighbouring registers of outputs. One of them meets the samples a register's worth of terms after
// the other, so it trails by as many taps.
template <int units, class T>
[[gnu::always_inline]] inline void realUnits(const Terms<T>& terms, const T* x, T* dst, ptrdiff_t last)
{
    using V = Vec<T>;
    constexpr int lanes = registerLanes<T>;
    const auto place = [=](int unit) { return placeOf<units, 2 * lanes>(unit, last); };
    const ptrdiff_t leads = terms.signalStep > 0 ? 0 : lanes, trails = lanes - leads;
    const ptrdiff_t apart = std::min<ptrdiff_t>(terms.count, lanes);
    V leading[units] = {}, trailing[units] = {};
    if (terms.continues)
        unrolled<0, units - 1>([&](int i) {
            leading[i] = load<V>(dst + leads + place(i));
            trailing[i] = load<V>(dst + trails + place(i));
        });
    const T *p = x + leads, *leadingTap = terms.taps, *trailingTap = terms.taps;
    const auto alone = [&](V(&sums)[units], const T*& tap) {
#pragma GCC unroll 1
        for (ptrdiff_t k = apart; k > 0; --k, p += terms.signalStep, tap += terms.tapStep) {
            const V h = repeat<V>(tap);
            unrolled<0, units - 1>([&](int i) { sums[i] += load<V>(p + place(i)) * h; });
        }
    };
    alone(leading, leadingTap);
    p = x + trails;
    for (ptrdiff_t k = terms.count - apart; k > 0; --k) {
        const V g = repeat<V>(leadingTap), h = repeat<V>(trailingTap);
        unrolled<0, units - 1>([&](int i) {
            const V samples = inRegister(load<V>(p + place(i)));
            leading[i] += samples * g;
            trailing[i] += samples * h;
        });
        p += terms.signalStep, leadingTap += terms.tapStep, trailingTap += terms.tapStep;
    }
    alone(trailing, trailingTap);
    unrolled<0, units - 1>([&](int i) {
        store(dst + leads + place(i), leading[i]);
        store(dst + trails + place(i), trailing[i]);
    });
}

// Registers of outputs that share no loads with each other: get(p, i) and put(i, sums) stand for the i-th.
template <int registers, class T, class R>
[[gnu::always_inline]] inline void separately(const Terms<T>& terms, const R* x, const R* dst, auto get, auto put)
{
    using V = Vec<R>;
    V byReal[registers] = {}, byImaginary[registers] = {};
    if (terms.continues) unrolled<0, registers - 1>([&](int i) { byReal[i] = get(dst, i); });
    const R* tap = terms.taps;
    for (ptrdiff_t k = terms.count; k > 0; --k, x += terms.signalStep, tap += terms.tapStep) {
        const V re = repeat<V>(tap), im = repeat<V>(tap + isComplex<T>);
        unrolled<0, registers - 1>([&](int i) {
            const V v = inRegister(get(x, i));
            byReal[i] += v * re;
            if constexpr (isComplex<T>) byImaginary[i] += v * im;
        });
    }
    unrolled<0, registers - 1>(
        [&](int i) { put(i, isComplex<T> ? terms.joined(byReal[i], byImaginary[i]) : byReal[i]); });
}

template <int registers, class T, class R>
[[gnu::always_inline]] inline void wholeRegisters(const Terms<T>& terms, const R* x, R* dst, ptrdiff_t last)
{
    const auto place = [=](int i) { return placeOf<registers, registerLanes<R>>(i, last); };
    separately<registers>(
        terms, x, dst, [=](const R* p, int i) { return load<Vec<R>>(p + place(i)); },
        [=](int i, Vec<R> sums) { store(dst + place(i), sums); });
}

// A complex unit is one register of outputs, with its two kinds of sums.
template <int units, class T, class R>
[[gnu::always_inline]] inline void group(const Terms<T>& terms, const R* x, R* dst, ptrdiff_t last)
{
    if constexpr (isComplex<T>) wholeRegisters<units>(terms, x, dst, last);
    else realUnits<units>(terms, x, dst, last);
}

// --- Runs of n parts -------------------------------------------------------------------------------------------------
// Each is a function of its own: a short call would otherwise wait for the addresses of all of them to be worked out.

template <int units, class T, class R = Part<T>>
[[gnu::flatten]] void runOfUnits(const R* x, const R* taps, ptrdiff_t count, R* dst, ptrdiff_t n, Walk walk)
{
    group<units>(Terms<T>(taps, count, walk), x, dst, n - Terms<T>::unitWidth);
}

template <int registers, class T, class R = Part<T>>
[[gnu::flatten]] void runOfRegisters(const R* x, const R* taps, ptrdiff_t count, R* dst, ptrdiff_t n, Walk walk)
{
    wholeRegisters<registers>(Terms<T>(taps, count, walk), x, dst, n - registerLanes<R>);
}

template <class T, class R = Part<T>>
[[gnu::flatten, gnu::noinline]] void runInOneRegister(const R* x, const R* taps, ptrdiff_t count, R* dst, ptrdiff_t n,
                                                      Walk walk)
{
    separately<1>(
        Terms<T>(taps, count, walk), x, dst, [mask = firstLanes<R>(n)](const R* p, int) { return loadWhere(mask, p); },
        [=](int, Vec<R> sums) { storeFirst(dst, sums, n); });
}

// Up to one group.
template <class T, class R = Part<T>>
void shortRun(const R* x, const R* taps, ptrdiff_t count, R* dst, ptrdiff_t n, Walk walk)
{
    constexpr int lanes = registerLanes<R>, width = Terms<T>::unitWidth;
    if (n < lanes) return runInOneRegister<T>(x, taps, count, dst, n, walk);
    static constexpr std::array ofRegisters{runOfRegisters<1, T>, runOfRegisters<2, T>, runOfRegisters<3, T>,
                                            runOfRegisters<4, T>, runOfRegisters<5, T>, runOfRegisters<6, T>};
    if constexpr (!isComplex<T>) {
        // Few taps leave little to share, and one loop is over sooner than three.
        static constexpr std::array ofUnits{runOfUnits<2, T>, runOfUnits<3, T>, runOfUnits<4, T>, runOfUnits<5, T>,
                                            runOfUnits<6, T>};
        if (n > (count > 2 * lanes ? 2 : 6) * lanes) return ofUnits[(n - 1) / width - 1](x, taps, count, dst, n, walk);
    }
    ofRegisters[(n - 1) / lanes](x, taps, count, dst, n, walk);
}

template <class T, class R = Part<T>>
[[gnu::flatten, gnu::noinline]] void longRun(const R* x, const R* taps, ptrdiff_t count, R* dst, ptrdiff_t n, Walk walk)
{
    constexpr int width = Terms<T>::unitWidth, whole = mostUnits * width;
    const Terms<T> terms(taps, count, walk);
    // One or two units at the end would wait for their own sums: the last group leaves them two of its own.
    for (; n > whole + 2 * width; n -= whole, x += whole, dst += whole) group<mostUnits>(terms, x, dst, whole - width);
    const ptrdiff_t piece = n > whole ? 4 * width : 0;
    if (piece > 0) shortRun<T>(x, taps, count, dst, piece, walk);
    shortRun<T>(x + piece, taps, count, dst + piece, n - piece, walk);
}

} // namespace

template <class T>
void slidingSum(const T* x, const T* taps, ptrdiff_t tapCount, T* dst, ptrdiff_t n, Walk walk)
{
    n *= partsOf<T>;
    if (n > mostUnits * Terms<T>::unitWidth) longRun<T>(parts(x), parts(taps), tapCount, parts(dst), n, walk);
    else if (n > 0) shortRun<T>(parts(x), parts(taps), tapCount, parts(dst), n, walk);
}

template void slidingSum(const f32*, const f32*, ptrdiff_t, f32*, ptrdiff_t, Walk);
template void slidingSum(const f64*, const f64*, ptrdiff_t, f64*, ptrdiff_t, Walk);
template void slidingSum(const f32c*, const f32c*, ptrdiff_t, f32c*, ptrdiff_t, Walk);
template void slidingSum(const f64c*, const f64c*, ptrdiff_t, f64c*, ptrdiff_t, Walk);

} // namespace yrk
