// The radix engine.
//
// Between the first stage and the last, points stand in blocks: as many real parts as a register holds, then as many
// imaginary ones, their lanes as apart() leaves them. They begin in bit-reversed order: point i of the source belongs at
// the place that the bits of i say when read backwards.
#include "apart.h"
#include "fft.h"
#include "plan.h"

namespace yrk {

namespace {

template <class T>
constexpr int lanes = registerLanes<T>;

// The compiler would rather read a vector again for each use, but loads are what a stage waits for.
template <class V>
V loadOnce(const Element<V>* p)
{
    V v = load<V>(p);
    asm("" : "+x"(v));
    return v;
}

// --- Results ----------------------------------------------------------------------------------------------------------

template <class T>
void put(Interleaved<T> dst, std::size_t i, Points<Vec<T>> x)
{
    store(dst.parts + 2 * i, together(x));
}

template <class T>
void put(Split<T> dst, std::size_t i, Points<Vec<T>> x)
{
    store(dst.re + i, inOrder(x.re));
    store(dst.im + i, inOrder(x.im));
}

// --- Sources ----------------------------------------------------------------------------------------------------------

template <class T, class V = Vec<std::remove_const_t<T>>>
Pairs<V> pairsAt(Interleaved<T> src, std::size_t i)
{
    return {load<V>(src.parts + 2 * i)};
}
template <class T, class V = Vec<std::remove_const_t<T>>>
Pairs<V> pairsAt(Split<T> src, std::size_t i)
{
    constexpr int half = laneCount<V> / 2;
    const auto [a, b] = together(Points<V>{repeat<V, half>(src.re + i), repeat<V, half>(src.im + i)});
    return {splice(a, b)};
}

template <class T>
Interleaved<T> from(Interleaved<T> data, std::size_t i)
{
    return {data.parts + 2 * i};
}
template <class T>
Split<T> from(Split<T> data, std::size_t i)
{
    return {data.re + i, data.im + i};
}

// f(0) to f(count - 1) in straight-line code.
template <int count>
void each(auto f)
{
    [=]<int... i>(std::integer_sequence<int, i...>) { (f(i), ...); }(std::make_integer_sequence<int, count>());
}

// The legs of a first butterfly, for as many neighbouring points at once as a register holds. Their places are far apart:
// the second point belongs half the way behind the first, the next two a quarter behind these, and those of the second
// register still half as far. A source is told the place of the first point, which register, and how many places further
// on the butterfly is.
template <class Data>
struct NaturalOrder {
    Data data;
    std::size_t n;
    const u32* bitRev;

    template <int radix>
    void getLegs(std::size_t place, int second, int further, auto& legs) const
    {
        constexpr int reversed[] = {0, 4, 2, 6, 1, 5, 3, 7}, points = lanes<typename Data::Real> / 2;
        const Data begin = from(data, bitRev[place / 4] / 2 + second * points + reversed[further / 4] * (n / 32));
        for (int i = 0; i < radix; ++i) legs[i] = pairsAt(begin, reversed[i] * (n / 8));
    }
};
template <class Data>
struct BitReversed {
    Data data;
    std::size_t n;

    template <int radix>
    void getLegs(std::size_t place, int second, int further, auto& legs) const
    {
        const Data begin = from(data, place + further + second * (n / lanes<typename Data::Real>));
        const auto row = [&](int i, int quarters) { return pairsAt(begin, i + quarters * (n / 4)).parts; };
        if constexpr (lanes<typename Data::Real> == 8) {
            const auto whole = [](Vec<f32> v) { return (Vec<f64>)v; };
            const auto [a, b] = together(Points<Vec<f64>>{whole(row(0, 0)), whole(row(0, 2))});
            const auto [c, d] = together(Points<Vec<f64>>{whole(row(0, 1)), whole(row(0, 3))});
            legs[0] = {(Vec<f32>)lowHalves(a, c)};
            legs[1] = {(Vec<f32>)lowHalves(b, d)};
            legs[2] = {(Vec<f32>)highHalves(a, c)};
            legs[3] = {(Vec<f32>)highHalves(b, d)};
        } else {
            for (int i = 0; i < radix; i += 2) {
                legs[i] = {lowHalves(row(i, 0), row(i, 2))};
                legs[i + 1] = {highHalves(row(i, 0), row(i, 2))};
            }
        }
    }
};

// --- Stages -----------------------------------------------------------------------------------------------------------

template <bool inverse, int radix, bool addFirst, class Source>
[[gnu::flatten]] void firstStage(const Source& source, f64* x, std::size_t n)
{
    for (std::size_t place = 0; place < n / 4; place += radix)
        each<2>([&](int second) {
            Pairs<Vec<f64>> legs[radix], u[radix];
            source.template getLegs<radix>(place, second, 0, legs);
            butterfly<inverse, radix, addFirst>([&](int i) { return legs[i]; }, [&](int k, auto v) { u[k] = v; });
            for (int k = 0; k < radix; k += 4) {
                const auto a = u[k].parts, b = u[k + 1].parts, c = u[k + 2].parts, d = u[k + 3].parts;
                const std::size_t i = place + second * (n / 4) + k;
                put(Blocks<f64>{x}, i, apart(lowHalves(a, b), lowHalves(c, d)));
                put(Blocks<f64>{x}, i + n / 2, apart(highHalves(a, b), highHalves(c, d)));
            }
        });
}

// The powers 0 to 3 of exp(-2 pi i / 16), of its square and of its cube, each for two lanes.
constexpr f32 cos1 = 0x1.d906bcp-1f, cos2 = 0x1.6a09e6p-1f, cos3 = 0x1.87de2ap-2f;
constexpr Points<Vec<f32>> sixteenth[] = {
    {{1, 1, cos1, cos1, cos2, cos2, cos3, cos3}, {0, 0, -cos3, -cos3, -cos2, -cos2, -cos1, -cos1}},
    {{1, 1, cos2, cos2, 0, 0, -cos2, -cos2}, {0, 0, -cos2, -cos2, -1, -1, -cos2, -cos2}},
    {{1, 1, cos3, cos3, -cos2, -cos2, -cos1, -cos1}, {0, 0, -cos1, -cos1, -cos2, -cos2, cos3, cos3}},
};

// Two stages of radix 4. Between them, results 0 to 3 of two neighbouring points share a register, and of these
// registers the real one stands at the place of the first point, the imaginary one at that of the second, half the way
// further.
template <bool inverse, int registers, class Source>
[[gnu::flatten]] void firstStages(const Source& source, f32* x, std::size_t n)
{
    for (std::size_t place = 0; place < n / 4 / registers; place += 16)
        each<4 * registers>([&](int i) {
            const int second = i % registers, further = i / registers * 4;
            Pairs<Vec<f32>> legs[4], u[4];
            source.template getLegs<4>(place, second, further, legs);
            butterfly<inverse, 4>([&](int j) { return legs[j]; }, [&](int k, auto v) { u[k] = v; });
            const auto a = apart(lowHalves(u[0].parts, u[2].parts), lowHalves(u[1].parts, u[3].parts));
            const auto b = apart(highHalves(u[0].parts, u[2].parts), highHalves(u[1].parts, u[3].parts));
            f32* p = x + 2 * (place + second * (n / 8) + further);
            store(p, a.re);
            store(p + n, a.im);
            store(p + n / 2, b.re);
            store(p + n / 2 + n, b.im);
        });
    for (f32 *p = x, *q = x + n; p != x + n; p += 32, q += 32) {
        Points<Vec<f32>> u[4];
        const auto leg = [=](int i) {
            const Points<Vec<f32>> v = {loadOnce<Vec<f32>>(p + 8 * i), loadOnce<Vec<f32>>(q + 8 * i)};
            constexpr int power[] = {0, 2, 1, 3};
            return i ? turned<inverse>(v, sixteenth[power[i] - 1].re, sixteenth[power[i] - 1].im) : v;
        };
        butterfly<inverse, 4>(leg, [&](int k, auto v) { u[k] = v; });
        for (int k = 0; k < 4; k += 2) {
            const auto re = apart(u[k].re, u[k + 1].re), im = apart(u[k].im, u[k + 1].im);
            put(Blocks<f32>{p}, 4 * k, {re.re, im.re});
            put(Blocks<f32>{q}, 4 * k, {re.im, im.im});
        }
    }
}

// Turns transforms of span points into transforms of radix times as many.
template <bool inverse, int radix, class Result, class T>
[[gnu::flatten]] void combine(const T* x, Result result, std::size_t n, std::size_t span, const T* twiddles)
{
    using V = Vec<T>;
    for (std::size_t group = 0; group < n; group += radix * span) {
        const T* w = twiddles;
        for (std::size_t i = group; i < group + span; i += lanes<T>, w += 2 * lanes<T> * (radix - 1)) {
            const auto leg = [=](int j) {
                const T* p = x + 2 * (i + j * span);
                const Points<V> u = {loadOnce<V>(p), loadOnce<V>(p + lanes<T>)};
                if (j == 0) return u;
                const T* q = w + 2 * lanes<T> * (j - 1);
                return turned<inverse>(u, loadOnce<V>(q), load<V>(q + lanes<T>));
            };
            butterfly<inverse, radix>(leg, [=](int k, auto u) { put(result, i + k * span, u); });
        }
    }
}

template <class T>
struct Work {
    T* x;
    std::size_t n;
    const Plan& plan;
    const T* twiddles; // of the stages after the first, one behind the other
};

template <bool inverse, class Result, class T>
void runStage(const Work<T>& work, int stage, const T* x, Result result, std::size_t n)
{
    const std::size_t first = std::size_t(1) << work.plan.orders[0], span = std::size_t(1) << work.plan.orders[stage - 1];
    const T* w = work.twiddles + 2 * (span - first);
    if (work.plan.orders[stage] - work.plan.orders[stage - 1] == 2) combine<inverse, 4>(x, result, n, span, w);
    else combine<inverse, 8>(x, result, n, span, w);
}

// As many points as stay in the first cache while they go through several stages.
template <class T>
constexpr std::size_t cachedPoints = 8192 / sizeof(T);

// Runs the stages up to one on n points.
template <bool inverse, class T>
void runStages(const Work<T>& work, int last, T* x, std::size_t n)
{
    if (last == 0) return;
    const std::size_t span = std::size_t(1) << work.plan.orders[last - 1];
    const std::size_t part = std::min(n, std::max(span, cachedPoints<T>));
    for (std::size_t i = 0; i < n; i += part) runStages<inverse>(work, last - 1, x + 2 * i, part);
    runStage<inverse>(work, last, x, Blocks<T>{x}, n);
}

template <bool inverse, bool addFirst, class Source, class Result, class T>
void transform(const Source& source, Result result, const Work<T>& work)
{
    if constexpr (sizeof(T) == 4) {
        // The shortest has too few points to fill two registers.
        if (work.n == 64) firstStages<inverse, 1>(source, work.x, work.n);
        else firstStages<inverse, 2>(source, work.x, work.n);
    }
    else if (work.plan.orders[0] == 2) firstStage<inverse, 4, addFirst>(source, work.x, work.n);
    else firstStage<inverse, 8, addFirst>(source, work.x, work.n);
    const int last = work.plan.stages - 1;
    runStages<inverse>(work, last - 1, work.x, work.n);
    runStage<inverse>(work, last, work.x, result, work.n);
}

} // namespace

template <bool inverse, template <class> class Data, class T>
void ownsFFTMid(Data<const T> src, Data<T> dst, int n, const T* twiddles, const u32* bitRev, T* work)
{
    constexpr bool interleaved = std::is_same_v<Data<T>, Interleaved<T>>;
    T* x = work;
    if constexpr (interleaved) {
        if (src.parts != dst.parts) x = dst.parts;
    }
    transform<inverse, interleaved>(NaturalOrder<Data<const T>>{src, std::size_t(n), bitRev}, dst,
                                    Work<T>{x, std::size_t(n), plans<T>[__builtin_ctz(n)], twiddles});
}

template <bool inverse, class T>
void ownsFFTPass(Interleaved<T> data, std::size_t n, const T* twiddles, T*)
{
    transform<inverse, true>(BitReversed<Interleaved<T>>{data, n}, Blocks<T>{data.parts},
                             Work<T>{data.parts, n, plans<T>[__builtin_ctzll(n)], twiddles});
}

template <bool inverse, class T>
void ownsFFTPass(Split<T> data, std::size_t n, const T* twiddles, T* work)
{
    transform<inverse, true>(BitReversed<Split<T>>{data, n}, data,
                             Work<T>{work, n, plans<T>[__builtin_ctzll(n)], twiddles});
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
