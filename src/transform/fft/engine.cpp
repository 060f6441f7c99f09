// The radix engine.
//
// Between the first stage and the last, points stand in blocks: as many real parts as a register holds, then as many
// imaginary ones, their lanes in the order that blocks.h tells. They begin in bit-reversed order: point i of the source
// belongs at the place that the bits of i say when read backwards.
#include "fft.h"
#include "plan.h"
#include "transform/butterfly.h"

namespace yrk {

namespace {

// --- Sources -------------------------------------------------------------------------------------------------------

template <class T, class V = Vec<std::remove_const_t<T>>>
InterleavedLanes<V> interleavedAt(Interleaved<T> src, std::size_t i)
{
    return {load<V>(src.parts + 2 * i)};
}
template <class T, class V = Vec<std::remove_const_t<T>>>
InterleavedLanes<V> interleavedAt(Split<T> src, std::size_t i)
{
    constexpr int half = laneCount<V> / 2;
    const auto [a, b] = interleavedByHalves(Complex<V>{repeat<V, half>(src.re + i), repeat<V, half>(src.im + i)});
    return {splice(a, b)};
}

// A source gives the legs of a few first butterflies at once: each leg is a register of neighbouring points, one for
// every butterfly. These have places far apart: the second half the way behind the first, the next two a quarter behind
// these. A source is told the first one's.
template <class Data>
struct NaturalOrder {
    Data data;
    const u32* bitRev;

    Data leg(int i, std::size_t place, std::size_t n) const
    {
        constexpr int reversed[] = {0, 4, 2, 6, 1, 5, 3, 7};
        return from(data, bitRev[place / 4] / 2 + reversed[i] * (n / 8));
    }
    template <int radix>
    void getLegs(std::size_t place, std::size_t n, auto& legs) const
    {
        for (int i = 0; i < radix; ++i) legs[i] = interleavedAt(leg(i, place, n), 0);
    }
};
template <class Data>
struct BitReversed {
    Data data;

    template <int radix>
    void getLegs(std::size_t place, std::size_t n, auto& legs) const
    {
        const auto row = [&](int i, int quarters) { return interleavedAt(data, place + i + quarters * (n / 4)).parts; };
        if constexpr (std::is_same_v<decltype(row(0, 0)), Vec<f32>>) {
            const auto whole = [](Vec<f32> v) { return (Vec<f64>)v; };
            const auto [a, b] = interleavedByHalves(Complex<Vec<f64>>{whole(row(0, 0)), whole(row(0, 2))});
            const auto [c, d] = interleavedByHalves(Complex<Vec<f64>>{whole(row(0, 1)), whole(row(0, 3))});
            const auto even = byHalves(a, c), odd = byHalves(b, d);
            legs[0] = {(Vec<f32>)even.lo};
            legs[1] = {(Vec<f32>)odd.lo};
            legs[2] = {(Vec<f32>)even.hi};
            legs[3] = {(Vec<f32>)odd.hi};
        } else {
            for (int i = 0; i < radix; i += 2) {
                const auto [even, odd] = byHalves(row(i, 0), row(i, 2));
                legs[i] = {even};
                legs[i + 1] = {odd};
            }
        }
    }
};

template <class Source>
constexpr bool isSplit = false;
template <template <class> class Order, class T>
constexpr bool isSplit<Order<Split<T>>> = true;

// --- Stages --------------------------------------------------------------------------------------------------------

// Split points in natural order fill a register with each part of a leg, as the later stages have them. All that is
// left to do is to bring the results of a point together.
template <bool inverse, int radix, class T>
void splitButterfly(const NaturalOrder<Split<const T>>& source, std::size_t place, std::size_t n,
                    Complex<Vec<T>> (&u)[radix])
{
    const auto leg = [&](int i) {
        const Split<const T> p = source.leg(i, place, n);
        return Complex<Vec<T>>{loadOnce<Vec<T>>(p.re), loadOnce<Vec<T>>(p.im)};
    };
    butterfly<inverse, radix>(leg, [&](int k, auto v) { u[k] = v; });
}

template <bool inverse, int radix>
WHOLE void firstStage(const NaturalOrder<Split<const f64>>& given, f64* x, std::size_t n)
{
    const auto source = given; // which stores to x can't change
    for (std::size_t place = 0; place < n / 4; place += radix) {
        Complex<Vec<f64>> u[radix];
        splitButterfly<inverse>(source, place, n, u);
        for (int k = 0; k < radix; k += 4) {
            Vec<f64> re[] = {u[k].re, u[k + 1].re, u[k + 2].re, u[k + 3].re};
            Vec<f64> im[] = {u[k].im, u[k + 1].im, u[k + 2].im, u[k + 3].im};
            transpose(re);
            transpose(im);
            constexpr int quarters[] = {0, 2, 1, 3};
            for (int i = 0; i < 4; ++i) put(Blocks<f64>{x}, place + k + quarters[i] * (n / 4), {re[i], im[i]});
        }
    }
}

// Results 0 and 2 of two butterflies, and results 1 and 3: each half of a register belongs to one butterfly.
struct EvenAndOdd {
    Complex<Vec<f64>> even, odd;
};
EvenAndOdd sorted(Radix4Results<InterleavedLanes<Vec<f64>>> u)
{
    return {deinterleaved(u.x0.parts, u.x2.parts), deinterleaved(u.x1.parts, u.x3.parts)};
}

// Two butterflies of radix 8 on parts in turn; their eighths of a turn add before they multiply. The parts come apart
// before the last step, whose turns then need no shuffles of their own: shuffles hold up the additions.
template <bool inverse>
Halves<EvenAndOdd> interleavedButterfly(auto leg)
{
    constexpr Vec<f64> signs = {1, -1, 1, -1};
    const auto o = radix4<inverse>(leg, 4);
    const auto o13 = sorted(o).odd, f13 = minusI<inverse>(o13, o13 * signs) * (signs * rootHalf<f64>);
    Complex<Vec<f64>> f02 = {arrangedByHalves(o.x0.parts, o.x2.parts, [](int i) { return i ? 3 : 0; }),
                             arrangedByHalves(o.x0.parts, o.x2.parts, [](int i) { return i ? 2 : 1; })};
    (inverse ? f02.re : f02.im) *= signs;
    const auto [e02, e13] = sorted(radix4<inverse>(leg, 0));
    return {{e02 + f02, e13 + f13}, {e02 - f02, e13 - f13}};
}

// Two registers at a time use up the cache lines of interleaved points.
template <bool inverse, int radix, class Source>
WHOLE void firstStage(const Source& given, f64* x, std::size_t n)
{
    const Source source = given; // which stores to x can't change
    const auto putFour = [=](std::size_t place, EvenAndOdd u) {
        const auto join = [](auto even, auto odd) {
            return isSplit<Source> ? interleaved(even, odd) : byHalves(even, odd);
        };
        const auto re = join(u.even.re, u.odd.re), im = join(u.even.im, u.odd.im);
        put(Blocks<f64>{x}, place, {re.lo, im.lo});
        put(Blocks<f64>{x}, place + n / 2, {re.hi, im.hi});
    };
    for (std::size_t row = 0; row < n / 4; row += radix)
        unrolled<0, 1>([&](int second) {
            const std::size_t place = row + second * (n / 4);
            InterleavedLanes<Vec<f64>> legs[radix];
            source.template getLegs<radix>(place, n, legs);
            const auto leg = [&](int i) { return legs[i]; };
            if constexpr (radix == 4) {
                putFour(place, sorted(radix4<inverse>(leg, 0)));
            } else {
                const auto [first, last] = interleavedButterfly<inverse>(leg);
                putFour(place, first);
                putFour(place + 4, last);
            }
        });
}

// Floats begin with two stages of radix 4. Between them, results 0 to 3 of two neighbouring points share a register,
// and of these registers the real one stands at the place of the first point, the imaginary one at that of the second,
// half the way further.
template <bool inverse, int registers, class Source>
WHOLE void firstOfTwo(const Source& given, f32* x, std::size_t n)
{
    const Source source = given; // which stores to x can't change
    for (std::size_t row = 0; row < n / 4 / registers; row += 16)
        unrolled<0, 4 * registers - 1>([&](int i) {
            const std::size_t place = row + i / registers * 4 + i % registers * (n / 8);
            InterleavedLanes<Vec<f32>> legs[4], u[4];
            source.template getLegs<4>(place, n, legs);
            butterfly<inverse, 4>([&](int j) { return legs[j]; }, [&](int k, auto v) { u[k] = v; });
            const auto even = byHalves(u[0].parts, u[2].parts), odd = byHalves(u[1].parts, u[3].parts);
            const auto a = deinterleaved(even.lo, odd.lo), b = deinterleaved(even.hi, odd.hi);
            f32* p = x + 2 * place;
            store(p, a.re);
            store(p + n, a.im);
            store(p + n / 2, b.re);
            store(p + n / 2 + n, b.im);
        });
}
template <bool inverse, int>
WHOLE void firstOfTwo(const NaturalOrder<Split<const f32>>& given, f32* x, std::size_t n)
{
    const auto source = given; // which stores to x can't change
    for (std::size_t place = 0; place < n / 8; place += 4) {
        Complex<Vec<f32>> u[4];
        splitButterfly<inverse>(source, place, n, u);
        Vec<f64> re[4], im[4]; // two neighbouring points in each element
        for (int k = 0; k < 4; ++k) {
            re[k] = (Vec<f64>)u[k].re;
            im[k] = (Vec<f64>)u[k].im;
        }
        transpose(re);
        transpose(im);
        constexpr int quarters[] = {0, 2, 1, 3};
        for (int i = 0; i < 4; ++i) {
            f32* p = x + 2 * place + quarters[i] * (n / 4);
            store(p, (Vec<f32>)re[i]);
            store(p + n, (Vec<f32>)im[i]);
        }
    }
}

// The second stage's twiddles: the powers 0 to 3 of the square of exp(-2 pi i / 16), of itself and of its cube, each in
// two lanes.
constexpr f32 cos1 = 0x1.d906bcp-1f, cos2 = 0x1.6a09e6p-1f, cos3 = 0x1.87de2ap-2f;
constexpr Complex<Vec<f32>> legTwiddles[] = {
    {{1, 1, cos2, cos2, 0, 0, -cos2, -cos2}, {0, 0, -cos2, -cos2, -1, -1, -cos2, -cos2}},
    {{1, 1, cos1, cos1, cos2, cos2, cos3, cos3}, {0, 0, -cos3, -cos3, -cos2, -cos2, -cos1, -cos1}},
    {{1, 1, cos3, cos3, -cos2, -cos2, -cos1, -cos1}, {0, 0, -cos1, -cos1, -cos2, -cos2, cos3, cos3}},
};

template <bool inverse, bool split>
WHOLE void secondOfTwo(f32* x, std::size_t n)
{
    for (f32 *p = x, *q = x + n; p != x + n; p += 32, q += 32) {
        Complex<Vec<f32>> u[4];
        const auto leg = [=](int i) {
            const Complex<Vec<f32>> v = {loadOnce<Vec<f32>>(p + 8 * i), loadOnce<Vec<f32>>(q + 8 * i)};
            return i ? twiddled<inverse>(v, legTwiddles[i - 1].re, legTwiddles[i - 1].im) : v;
        };
        butterfly<inverse, 4>(leg, [&](int k, auto v) { u[k] = v; });
        for (int k = 0; k < 4; k += 2) {
            const auto re = deinterleaved(u[k].re, u[k + 1].re, split), im = deinterleaved(u[k].im, u[k + 1].im, split);
            put(Blocks<f32>{p}, 4 * k, {re.re, im.re});
            put(Blocks<f32>{q}, 4 * k, {re.im, im.im});
        }
    }
}

template <bool inverse, class Source, class T>
void runFirstStage(const Plan& plan, const Source& source, T* x, std::size_t n)
{
    if constexpr (sizeof(T) == 4) {
        // The shortest has too few points to fill two registers.
        if (n == 64) firstOfTwo<inverse, 1>(source, x, n);
        else firstOfTwo<inverse, 2>(source, x, n);
        secondOfTwo<inverse, isSplit<Source>>(x, n);
    } else {
        if (plan.orders[0] == 2) firstStage<inverse, 4>(source, x, n);
        else firstStage<inverse, 8>(source, x, n);
    }
}

// Turns transforms of span points into transforms of radix times as many.
template <bool inverse, int radix, class Result, class T>
WHOLE void runStage(const T* x, Result result, std::size_t n, std::size_t span, const T* twiddles)
{
    for (std::size_t group = 0; group < n; group += radix * span)
        combine<inverse, radix>(Blocks<const T>{x + 2 * group}, span, from(result, group), span, span, twiddles);
}

// A stage after the first. The twiddles of all of them stand one behind the other.
template <bool inverse, class Result, class T>
void runStage(const Plan& plan, int stage, const T* x, Result result, std::size_t n, const T* twiddles)
{
    const std::size_t first = std::size_t(1) << plan.orders[0], span = std::size_t(1) << plan.orders[stage - 1];
    const T* w = twiddles + 2 * (span - first);
    if (plan.orders[stage] - plan.orders[stage - 1] == 2) runStage<inverse, 4>(x, result, n, span, w);
    else runStage<inverse, 8>(x, result, n, span, w);
}

// --- Transforms ----------------------------------------------------------------------------------------------------

// Short ones are compiled for their length: what it takes to find the points would cost up to a tenth of their time.
template <int order, bool inverse, class Source, class Result, class T>
WHOLE void transformShort(const Source& source, Result result, T* x, const T* twiddles)
{
    constexpr Plan plan = planOf<T>(order);
    constexpr std::size_t n = 1 << order;
    constexpr int last = plan.stages - 1;
    runFirstStage<inverse>(plan, source, x, n);
    unrolled<1, last - 1>([&](int i) { runStage<inverse>(plan, i, x, Blocks<T>{x}, n, twiddles); });
    runStage<inverse>(plan, last, x, result, n, twiddles);
}

// Long ones go through the stages in parts that stay in the first cache, as far as that is possible.
template <bool inverse, class Source, class Result, class T>
void transformLong(int order, const Source& source, Result result, T* x, const T* twiddles)
{
    constexpr int partOrder = sizeof(T) == 4 ? 11 : 10;
    const Plan plan = planOf<T>(order);
    const std::size_t n = std::size_t(1) << order, part = std::min<std::size_t>(n, 1 << partOrder);
    const int last = plan.stages - 1;
    int stage = 1;
    while (stage < last && plan.orders[stage] <= partOrder) ++stage;
    runFirstStage<inverse>(plan, source, x, n);
    for (T* p = x; p != x + 2 * n; p += 2 * part)
        for (int i = 1; i < stage; ++i) runStage<inverse>(plan, i, p, Blocks<T>{p}, part, twiddles);
    for (; stage < last; ++stage) runStage<inverse>(plan, stage, x, Blocks<T>{x}, n, twiddles);
    runStage<inverse>(plan, last, x, result, n, twiddles);
}

// The stages run in the result itself, unless its registers would straddle cache lines.
template <class T>
T* roomOf(Interleaved<T> result, T* work)
{
    return std::uintptr_t(result.parts) % sizeof(Vec<T>) == 0 ? result.parts : work;
}

} // namespace

template <bool inverse, template <class> class Points, class T>
void ownsFFTMid(Points<const T> src, Points<T> dst, int n, const T* twiddles, const u32* bitRev, T* work)
{
    const NaturalOrder<Points<const T>> source = {src, bitRev};
    T* x = work;
    if constexpr (std::is_same_v<Points<T>, Interleaved<T>>) {
        if (src.parts != dst.parts) x = roomOf(dst, work);
    }
    switch (n) {
    case 64:
        return transformShort<6, inverse>(source, dst, x, twiddles);
    case 128:
        return transformShort<7, inverse>(source, dst, x, twiddles);
    case 256:
        return transformShort<8, inverse>(source, dst, x, twiddles);
    case 512:
        return transformShort<9, inverse>(source, dst, x, twiddles);
    case 1024:
        return transformShort<10, inverse>(source, dst, x, twiddles);
    case 2048:
        return transformShort<11, inverse>(source, dst, x, twiddles);
    default:
        return transformLong<inverse>(__builtin_ctz(n), source, dst, x, twiddles);
    }
}

template <bool inverse, class T>
void ownsFFTPass(Interleaved<T> data, std::size_t n, const T* twiddles, T* work)
{
    transformLong<inverse>(__builtin_ctzll(n), BitReversed<Interleaved<T>>{data}, Blocks<T>{data.parts},
                           roomOf(data, work), twiddles);
}

template <bool inverse, class T>
void ownsFFTPass(Split<T> data, std::size_t n, const T* twiddles, T* work)
{
    transformLong<inverse>(__builtin_ctzll(n), BitReversed<Split<T>>{data}, data, work, twiddles);
}

// clang-format off
template void ownsFFTMid<false>(Interleaved<const f32>, Interleaved<f32>, int, const f32*, const u32*, f32*);
template void ownsFFTMid<true>(Interleaved<const f32>, Interleaved<f32>, int, const f32*, const u32*, f32*);
template void ownsFFTMid<false>(Interleaved<const f64>, Interleaved<f64>, int, const f64*, const u32*, f64*);
template void ownsFFTMid<true>(Interleaved<const f64>, Interleaved<f64>, int, const f64*, const u32*, f64*);
template void ownsFFTMid<false>(Split<const f32>, Split<f32>, int, const f32*, const u32*, f32*);
template void ownsFFTMid<true>(Split<const f32>, Split<f32>, int, const f32*, const u32*, f32*);
template void ownsFFTMid<false>(Split<const f64>, Split<f64>, int, const f64*, const u32*, f64*);
template void ownsFFTMid<true>(Split<const f64>, Split<f64>, int, const f64*, const u32*, f64*);
template void ownsFFTPass<false>(Interleaved<f32>, std::size_t, const f32*, f32*);
template void ownsFFTPass<true>(Interleaved<f32>, std::size_t, const f32*, f32*);
template void ownsFFTPass<false>(Interleaved<f64>, std::size_t, const f64*, f64*);
template void ownsFFTPass<true>(Interleaved<f64>, std::size_t, const f64*, f64*);
template void ownsFFTPass<false>(Split<f32>, std::size_t, const f32*, f32*);
template void ownsFFTPass<true>(Split<f32>, std::size_t, const f32*, f32*);
template void ownsFFTPass<false>(Split<f64>, std::size_t, const f64*, f64*);
template void ownsFFTPass<true>(Split<f64>, std::size_t, const f64*, f64*);
// clang-format on

} // namespace yrk
