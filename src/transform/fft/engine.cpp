// The radix engine, one point at a time for now.
#include "butterfly.h"
#include "fft.h"
#include "plan.h"

namespace yrk {

namespace {

template <class T>
Lanes<T, 1> one(T x)
{
    return Lanes<T, 1>{x};
}

template <bool inverse, bool addFirst, int radix, class T>
const T* stage(Points<T>* x, std::size_t n, std::size_t span, const T* twiddles)
{
    constexpr int reversed[2][8] = {{0, 2, 1, 3}, {0, 4, 2, 6, 1, 5, 3, 7}};
    const std::size_t lanes = std::min<std::size_t>(span, registerLanes<T>);
    for (std::size_t group = 0; group < n; group += radix * span)
        for (std::size_t k = 0; k < span; ++k) {
            const T* chunk = twiddles + k / lanes * lanes * 2 * (radix - 1) + k % lanes;
            Points<Lanes<T, 1>> u[radix];
            for (int j = 0; j < radix; ++j) {
                const Points<T> p = x[group + j * span + k];
                u[j] = {one(p.re), one(p.im)};
                const T* w = chunk + 2 * lanes * (reversed[radix == 8][j] - 1);
                if (j && span > 1) u[j] = turned<inverse>(u[j], one(w[0]), one(w[lanes]));
            }
            if constexpr (radix == 8) transform<inverse, addFirst>(u);
            else transform<inverse>(u);
            for (int j = 0; j < radix; ++j) x[group + j * span + k] = {u[j].re[0], u[j].im[0]};
        }
    return twiddles + (span > 1 ? 2 * (radix - 1) * span : 0);
}

template <bool inverse, bool addFirst, class T>
void stages(Points<T>* x, std::size_t n, const T* twiddles)
{
    const Plan plan = planOf<T>(__builtin_ctzll(n));
    std::size_t span = 1;
    for (int i = 0; i < plan.stages; span <<= plan.bits[i++]) {
        if (plan.bits[i] == 2) twiddles = stage<inverse, false, 4>(x, n, span, twiddles);
        else if (span == 1) twiddles = stage<inverse, addFirst, 8>(x, n, span, twiddles);
        else twiddles = stage<inverse, false, 8>(x, n, span, twiddles);
    }
}

template <class P, class T>
void put(P data, std::size_t i, Points<T> p)
{
    if constexpr (requires { data.parts; }) {
        data.parts[2 * i] = p.re;
        data.parts[2 * i + 1] = p.im;
    } else {
        data.re[i] = p.re;
        data.im[i] = p.im;
    }
}

template <class P>
auto get(P data, std::size_t i)
{
    using T = std::remove_const_t<typename P::Real>;
    if constexpr (requires { data.parts; }) return Points<T>{data.parts[2 * i], data.parts[2 * i + 1]};
    else return Points<T>{data.re[i], data.im[i]};
}

} // namespace

template <bool inverse, template <class> class Data, class T>
void ownsFFTMid(Data<const T> src, Data<T> dst, int n, const T* twiddles, const u32* bitRev, T* work)
{
    auto* x = (Points<T>*)work;
    constexpr int second[] = {0, 2, 1, 3};
    for (int i = 0; i < n; ++i) x[i] = get(src, second[i & 3] * (n / 4) + bitRev[i / 4] / 2);
    stages<inverse, sizeof(T) == 8 && std::is_same_v<Data<T>, Interleaved<T>>>(x, n, twiddles);
    for (int i = 0; i < n; ++i) put(dst, i, x[i]);
}

template <bool inverse, class T>
void ownsFFTPass(Interleaved<T> data, std::size_t n, const T* twiddles, T* work, bool splitBlocks)
{
    auto* x = (Points<T>*)work;
    for (std::size_t i = 0; i < n; ++i) x[i] = get(data, i);
    stages<inverse, sizeof(T) == 8>(x, n, twiddles);
    constexpr int run = registerLanes<T>;
    for (std::size_t i = 0; i < n; ++i) {
        T* p = data.parts + (splitBlocks ? i / run * run * 2 + i % run : 2 * i);
        p[0] = x[i].re;
        p[splitBlocks ? run : 1] = x[i].im;
    }
}

template <bool inverse, class T>
void ownsFFTPass(Split<T> data, std::size_t n, const T* twiddles, T* work)
{
    auto* x = (Points<T>*)work;
    for (std::size_t i = 0; i < n; ++i) x[i] = get(data, i);
    stages<inverse, sizeof(T) == 8>(x, n, twiddles);
    for (std::size_t i = 0; i < n; ++i) put(data, i, x[i]);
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
template void ownsFFTPass<false>(Interleaved<f32>, std::size_t, const f32*, f32*, bool);
template void ownsFFTPass<true>(Interleaved<f32>, std::size_t, const f32*, f32*, bool);
template void ownsFFTPass<false>(Interleaved<f64>, std::size_t, const f64*, f64*, bool);
template void ownsFFTPass<true>(Interleaved<f64>, std::size_t, const f64*, f64*, bool);
template void ownsFFTPass<false>(Split<f32>, std::size_t, const f32*, f32*);
template void ownsFFTPass<true>(Split<f32>, std::size_t, const f32*, f32*);
template void ownsFFTPass<false>(Split<f64>, std::size_t, const f64*, f64*);
template void ownsFFTPass<true>(Split<f64>, std::size_t, const f64*, f64*);
// clang-format on

} // namespace yrk
