#include "small.h"

#include "complex.h"
#include "roots.h"

namespace yrk {

namespace {

// --- Butterflies ------------------------------------------------------------------------------------------------------

// Number i times e^(2 pi i (first + step i) / n), the angle negative in a forward transform.
template <bool inverse, int n, class V>
V twiddled(V v, int first, int step)
{
    using T = Element<V>;
    const auto re = [=](int i) { return T(root<n>(first + step * i).re); };
    const auto im = [=](int i) { return T(inverse ? -root<n>(first + step * i).im : root<n>(first + step * i).im); };
    if constexpr (isTwo<V>) {
        return {twiddled<inverse, n>(v.lo, first, step), twiddled<inverse, n>(v.hi, first + 2 * step, step)};
    } else if constexpr (laneCount<V> == 4) {
        return v * V{re(0), re(0), re(1), re(1)} + swapParts(v) * V{im(0), -im(0), im(1), -im(1)};
    } else {
        return v * V{re(0), re(0), re(1), re(1), re(2), re(2), re(3), re(3)} +
               swapParts(v) * V{im(0), -im(0), im(1), -im(1), im(2), -im(2), im(3), -im(3)};
    }
}

// A transform of length 4 in every number of the vectors.
template <bool inverse, class V>
void transform4(V& x0, V& x1, V& x2, V& x3)
{
    const V a = x0 + x2, b = x0 - x2, c = x1 + x3, d = turned<inverse>(x1 - x3);
    x0 = a + c;
    x1 = b + d;
    x2 = a - c;
    x3 = b - d;
}

// One of odd length in every number.
template <bool inverse, int n, class V>
void transformOdd(V (&x)[n])
{
    using T = Element<V>;
    constexpr int m = n / 2;
    const V first = x[0];
    V sum[m + 1], difference[m + 1];
#pragma GCC unroll 8
    for (int j = 1; j <= m; ++j) {
        sum[j] = x[j] + x[n - j];
        difference[j] = swapParts(x[j] - x[n - j]);
        x[0] += sum[j];
    }
#pragma GCC unroll 8
    for (int k = 1; k <= m; ++k) {
        V a = first, b;
#pragma GCC unroll 8
        for (int j = 1; j <= m; ++j) {
            const T c = T(root<n>(j * k).re), s = T(inverse ? -root<n>(j * k).im : root<n>(j * k).im);
            a += sum[j] * c;
            const V product = difference[j] * V{s, -s, s, -s};
            b = j == 1 ? product : b + product;
        }
        x[k] = a + b;
        x[n - k] = a - b;
    }
}

// One transform of odd length, whose members j and n - j share a vector. The first stands alone.
template <bool inverse, int n, class V>
void transformFolded(V (&x)[n / 2 + 1])
{
    using T = Element<V>;
    constexpr int m = n / 2;
    const V first = x[0];
    V folded[m + 1];
#pragma GCC unroll 8
    for (int j = 1; j <= m; ++j) {
        const V both = crossed(x[j]);
        folded[j] = __builtin_shufflevector(both, both, 0, 1, 3, 2);
        x[0] += folded[j];
    }
#pragma GCC unroll 8
    for (int k = 1; k <= m; ++k) {
        V sum = first;
#pragma GCC unroll 8
        for (int j = 1; j <= m; ++j) {
            const T c = T(root<n>(j * k).re), s = T(inverse ? -root<n>(j * k).im : root<n>(j * k).im);
            sum += folded[j] * V{c, c, s, -s};
        }
        x[k] = crossed(sum);
    }
}

// --- Powers of two: n complex points in order ---------------------------------------------------------------------------

template <class V>
void transpose(V& a, V& b, V& c, V& d)
{
    const V ab0 = evens(a, b), ab1 = odds(a, b), cd0 = evens(c, d), cd1 = odds(c, d);
    a = lows(ab0, cd0);
    b = lows(ab1, cd1);
    c = highs(ab0, cd0);
    d = highs(ab1, cd1);
}

template <bool inverse, class V>
void transform(V (&x)[1])
{
    const auto sum = low(x[0]) + high(x[0]), difference = low(x[0]) - high(x[0]);
    const auto a = evens(sum, difference), b = odds(sum, difference);
    const auto c = __builtin_shufflevector(b, turned<inverse>(b), 0, 1, 6, 7);
    x[0] = joined(a + c, a - c);
}

template <bool inverse, class V>
void transform(V (&x)[2])
{
    const V sum = x[0] + x[1], difference = x[0] - x[1];
    const V a = lows(sum, difference), b = highs(sum, difference);
    const V c = joined(low(b), turned<inverse>(high(b)));
    const V p = lows(a + c, a - c), q = highs(a + c, a - c);
    const V even = evens(p, q), odd = twiddled<inverse, 32>(odds(p, q), 0, 4);
    x[0] = even + odd;
    x[1] = even - odd;
}

template <bool inverse, class V>
void transform(V (&x)[4])
{
    transform4<inverse>(x[0], x[1], x[2], x[3]);
#pragma GCC unroll 8
    for (int k = 1; k < 4; ++k) x[k] = twiddled<inverse, 32>(x[k], 0, 2 * k);
    transpose(x[0], x[1], x[2], x[3]);
    transform4<inverse>(x[0], x[1], x[2], x[3]);
}

template <bool inverse, class V>
void transform8(V (&x)[8])
{
    if constexpr (isTwo<V>) {
        decltype(V::lo) lo[8] = {x[0].lo, x[1].lo, x[2].lo, x[3].lo, x[4].lo, x[5].lo, x[6].lo, x[7].lo};
        decltype(V::lo) hi[8] = {x[0].hi, x[1].hi, x[2].hi, x[3].hi, x[4].hi, x[5].hi, x[6].hi, x[7].hi};
        transform8<inverse>(lo);
        transform8<inverse>(hi);
#pragma GCC unroll 8
        for (int k = 0; k < 8; ++k) x[k] = {lo[k], hi[k]};
    } else {
        transform4<inverse>(x[0], x[2], x[4], x[6]);
        transform4<inverse>(x[1], x[3], x[5], x[7]);
        const V even[4] = {x[0], x[2], x[4], x[6]};
        const V odd[4] = {x[1], twiddled<inverse, 32>(x[3], 4, 0), turned<inverse>(x[5]), twiddled<inverse, 32>(x[7], 12, 0)};
#pragma GCC unroll 8
        for (int k = 0; k < 4; ++k) {
            x[k] = even[k] + odd[k];
            x[k + 4] = even[k] - odd[k];
        }
    }
}

template <bool inverse, class V>
void transform(V (&x)[8])
{
#pragma GCC unroll 8
    for (int h = 0; h < 2; ++h) {
        transform4<inverse>(x[h], x[h + 2], x[h + 4], x[h + 6]);
#pragma GCC unroll 8
        for (int k = 1; k < 4; ++k) x[h + 2 * k] = twiddled<inverse, 32>(x[h + 2 * k], 4 * h * k, k);
        transpose(x[h], x[h + 2], x[h + 4], x[h + 6]);
    }
    V y[8] = {x[0], x[2], x[4], x[6], x[1], x[3], x[5], x[7]};
    transform8<inverse>(y);
#pragma GCC unroll 8
    for (int k = 0; k < 8; ++k) x[k] = y[k];
}

// Between the spectrum of n reals and that of the n / 2 complex numbers that they are in pairs.
template <bool inverse, int n, class V>
void split(V (&x)[n / 8])
{
    constexpr int blocks = n / 8;
    V y[blocks];
#pragma GCC unroll 8
    for (int i = 0; i < blocks; ++i) {
        const V mirrored = conjugate(reversed(x[(blocks - i) % blocks], x[blocks - 1 - i]));
        const V sum = x[i] + mirrored, difference = x[i] - mirrored;
        y[i] = sum + twiddled<inverse, 32>(difference, 8 + 4 * i * (32 / n), 32 / n);
        if (!inverse) y[i] = y[i] * Element<V>(0.5);
    }
    // Bins 0 and n / 2 are real and share the first place.
    const auto first = low(x[0]), ends = conjugate(first) + swapParts(first);
    y[0] = joined(__builtin_shufflevector(ends, low(y[0]), 0, 1, 6, 7), high(y[0]));
#pragma GCC unroll 8
    for (int i = 0; i < blocks; ++i) x[i] = y[i];
}

// --- Memory -----------------------------------------------------------------------------------------------------------

template <class T>
Quad<T> four(Interleaved<const T> src, int i)
{
    return load<Quad<T>>(src.parts + 2 * i);
}
inline Quad<f32> four(Split<const f32> src, int i)
{
    const auto re = load<Lanes<f32, 4>>(src.re + i), im = load<Lanes<f32, 4>>(src.im + i);
    return joined(_mm_unpacklo_ps(re, im), _mm_unpackhi_ps(re, im));
}
inline Quad<f64> four(Split<const f64> src, int i)
{
    const auto re = load<Lanes<f64, 4>>(src.re + i), im = load<Lanes<f64, 4>>(src.im + i);
    const Pair<f64> a = _mm256_unpacklo_pd(re, im), b = _mm256_unpackhi_pd(re, im);
    return {evens(a, b), odds(a, b)};
}

template <class T>
void putFour(Interleaved<T> dst, int i, Quad<T> v)
{
    store(dst.parts + 2 * i, v);
}
inline void putFour(Split<f32> dst, int i, Quad<f32> v)
{
    store(dst.re + i, __builtin_shufflevector(low(v), high(v), 0, 2, 4, 6));
    store(dst.im + i, __builtin_shufflevector(low(v), high(v), 1, 3, 5, 7));
}
inline void putFour(Split<f64> dst, int i, Quad<f64> v)
{
    const Pair<f64> a = evens(v.lo, v.hi), b = odds(v.lo, v.hi);
    store(dst.re + i, (Pair<f64>)_mm256_unpacklo_pd(a, b));
    store(dst.im + i, (Pair<f64>)_mm256_unpackhi_pd(a, b));
}

// One complex number, moved as a whole.
template <class T>
using Whole = std::conditional_t<sizeof(T) == 4, f64, Lanes<f64, 2>>;

inline Pair<f32> joined(f64 lo, f64 hi) { return (Pair<f32>)Lanes<f64, 2>{lo, hi}; }
inline Pair<f64> joined(Lanes<f64, 2> lo, Lanes<f64, 2> hi) { return _mm256_set_m128d(hi, lo); }

template <class T>
Whole<T> whole(const T* p)
{
    Whole<T> x;
    std::memcpy(&x, p, sizeof x);
    return x;
}
inline f64 whole(f32 re, f32 im) { return ((Lanes<f64, 2>)Lanes<f32, 4>{re, im})[0]; }
inline Lanes<f64, 2> whole(f64 re, f64 im) { return Lanes<f64, 2>{re, im}; }

// Numbers i and j of the source of a transform.
template <bool inverse, int n, class T>
Pair<T> two(Interleaved<const T> src, int i, int j)
{
    return joined(whole(src.parts + 2 * i), whole(src.parts + 2 * j));
}
template <bool inverse, int n, class T>
Pair<T> two(Split<const T> src, int i, int j)
{
    return Pair<T>{read(src.re + i), read(src.im + i), read(src.re + j), read(src.im + j)};
}
template <bool inverse, int n, class T>
Pair<T> two(const T* src, int i, int j)
{
    if constexpr (!inverse) {
        return Pair<T>{read(src + i), 0, read(src + j), 0};
    } else {
        // Bins above the middle are the conjugates of those below.
        const auto bin = [=](int k) {
            if (k == 0) return whole(read(src), T(0));
            if (2 * k == n) return whole(read(src + 1), T(0));
            return whole(src + 2 * std::min(k, n - k) - n % 2);
        };
        const auto sign = [](int k) { return 2 * k > n ? -0. : 0.; };
        return flipSigns(joined(bin(i), bin(j)), 0., sign(i), 0., sign(j));
    }
}

// The number at a place of a pair becomes number i of the result.
template <bool inverse, int n, int place, class T>
void put(Interleaved<T> dst, int i, Pair<T> v)
{
    const auto x = __builtin_shufflevector(v, v, 2 * place, 2 * place + 1);
    std::memcpy(dst.parts + 2 * i, &x, sizeof x);
}
template <bool inverse, int n, int place, class T>
void put(Split<T> dst, int i, Pair<T> v)
{
    write(dst.re + i, v[2 * place]);
    write(dst.im + i, v[2 * place + 1]);
}
template <bool inverse, int n, int place, class T>
void put(T* dst, int i, Pair<T> v)
{
    if (inverse) write(dst + i, v[2 * place]);
    else if (i == 0) write(dst, v[2 * place]);
    else if (2 * i == n) write(dst + 1, v[2 * place]);
    else if (2 * i < n) put<inverse, n, place>(Interleaved<T>{dst - n % 2}, i, v);
}

// --- Kernels ----------------------------------------------------------------------------------------------------------

template <int n, int... lengths>
constexpr bool isOneOf = ((n == lengths) || ...);

template <bool inverse, int n, template <class> class Points, class T>
[[gnu::flatten]] void scaled(Points<const T> src, Points<T> dst, T factor)
{
    using V = Pair<T>;
    constexpr bool real = std::is_same_v<Points<T>, T*>;
    const auto get = [&](int i, int j) { return two<inverse, n>(src, i % n, j % n); };
    const auto set = [&](int i, int j, V v) {
        v *= factor;
        put<inverse, n, 0>(dst, i % n, v);
        put<inverse, n, 1>(dst, j % n, v);
    };
    const auto getAlone = [&](int i) { return __builtin_shufflevector(get(i, i), V{}, 0, 1, 4, 5); };
    const auto setAlone = [&](int i, V v) { put<inverse, n, 0>(dst, i % n, v * factor); };

    if constexpr (n == 1) {
        setAlone(0, get(0, 0));
    } else if constexpr (isOneOf<n, 3, 5, 7, 11, 13>) {
        V x[n / 2 + 1] = {getAlone(0)};
#pragma GCC unroll 8
        for (int j = 1; j <= n / 2; ++j) x[j] = get(j, n - j);
        transformFolded<inverse, n>(x);
        setAlone(0, x[0]);
#pragma GCC unroll 8
        for (int k = 1; k <= n / 2; ++k) set(k, n - k, x[k]);
    } else if constexpr (isOneOf<n, 2, 6, 10, 14>) {
        constexpr int m = n / 2;
        V x[m];
#pragma GCC unroll 8
        for (int j = 0; j < m; ++j) x[j] = get(2 * j, m + 2 * j);
        if constexpr (m > 1) transformOdd<inverse, m>(x);
#pragma GCC unroll 8
        for (int k = 0; k < m; ++k) set(k % 2 ? k + m : k, k % 2 ? k : k + m, crossed(x[k]));
    } else if constexpr (n == 12 || (n == 4 && real)) {
        constexpr int m = n / 4;
        V x[m], y[m];
#pragma GCC unroll 8
        for (int j = 0; j < m; ++j) x[j] = get(4 * j, 2 * m + 4 * j), y[j] = get(m + 4 * j, 3 * m + 4 * j);
        if constexpr (m > 1) transformOdd<inverse, m>(x), transformOdd<inverse, m>(y);
#pragma GCC unroll 8
        for (int k = 0; k < m; ++k) {
            const V a = crossed(x[k]), b = crossed(y[k]);
            const V c = __builtin_shufflevector(b, turned<inverse>(b), 0, 1, 6, 7);
            set(4 * k, 4 * k + m * m, a + c);
            set(4 * k + 2 * m * m, 4 * k + 3 * m * m, a - c);
        }
    } else if constexpr (isOneOf<n, 9, 15>) {
        constexpr int m = n / 3;
        V x[m], y[m];
        const int start = m == 3 ? 1 : m;
#pragma GCC unroll 8
        for (int j = 0; j < m; ++j) x[j] = getAlone(3 * j), y[j] = get(start + 3 * j, 2 * start + 3 * j);
        transformOdd<inverse, m>(x);
        transformOdd<inverse, m>(y);
        if constexpr (m == 3) y[1] = twiddled<inverse, 9>(y[1], 1, 1), y[2] = twiddled<inverse, 9>(y[2], 2, 2);
#pragma GCC unroll 8
        for (int k = 0; k < m; ++k) {
            V row[2] = {x[k], y[k]};
            transformFolded<inverse, 3>(row);
            const int first = m == 3 ? k : 6 * k, step = m == 3 ? 3 : 10;
            setAlone(first, row[0]);
            set(first + step, first + 2 * step, row[1]);
        }
    } else if constexpr (real) {
        Quad<T> x[n / 8];
#pragma GCC unroll 8
        for (int i = 0; i < n / 8; ++i) x[i] = load<Quad<T>>(src + 8 * i);
        if constexpr (inverse) split<inverse, n>(x);
        transform<inverse>(x);
        if constexpr (!inverse) split<inverse, n>(x);
#pragma GCC unroll 8
        for (int i = 0; i < n / 8; ++i) store(dst + 8 * i, x[i] * factor);
    } else {
        Quad<T> x[n / 4];
#pragma GCC unroll 8
        for (int i = 0; i < n / 4; ++i) x[i] = four(src, 4 * i);
        transform<inverse>(x);
#pragma GCC unroll 8
        for (int i = 0; i < n / 4; ++i) putFour(dst, 4 * i, x[i] * factor);
    }
}

template <bool inverse, int n, template <class> class Points, class T>
[[gnu::flatten]] void plain(Points<const T> src, Points<T> dst)
{
    scaled<inverse, n, Points, T>(src, dst, T(1));
}

} // namespace

// clang-format off
#define KERNEL(inverse, n) {plain<inverse, n, Points, T>, scaled<inverse, n, Points, T>}

template <template <class> class Points, class T>
const typename SmallTransforms<Points, T>::Kernel SmallTransforms<Points, T>::byLength[2][17] = {
    {{}, KERNEL(false, 1), KERNEL(false, 2), KERNEL(false, 3), KERNEL(false, 4), KERNEL(false, 5), KERNEL(false, 6), KERNEL(false, 7), KERNEL(false, 8), KERNEL(false, 9), KERNEL(false, 10), KERNEL(false, 11), KERNEL(false, 12), KERNEL(false, 13), KERNEL(false, 14), KERNEL(false, 15), KERNEL(false, 16)},
    {{}, KERNEL(true, 1), KERNEL(true, 2), KERNEL(true, 3), KERNEL(true, 4), KERNEL(true, 5), KERNEL(true, 6), KERNEL(true, 7), KERNEL(true, 8), KERNEL(true, 9), KERNEL(true, 10), KERNEL(true, 11), KERNEL(true, 12), KERNEL(true, 13), KERNEL(true, 14), KERNEL(true, 15), KERNEL(true, 16)}};

template <template <class> class Points, class T>
const typename SmallTransforms<Points, T>::Kernel SmallTransforms<Points, T>::byOrder[2][6] = {
    {KERNEL(false, 1), KERNEL(false, 2), KERNEL(false, 4), KERNEL(false, 8), KERNEL(false, 16), KERNEL(false, 32)},
    {KERNEL(true, 1), KERNEL(true, 2), KERNEL(true, 4), KERNEL(true, 8), KERNEL(true, 16), KERNEL(true, 32)}};

template struct SmallTransforms<Interleaved, f32>;
template struct SmallTransforms<Interleaved, f64>;
template struct SmallTransforms<Split, f32>;
template struct SmallTransforms<Split, f64>;
template struct SmallTransforms<Reals, f32>;
template struct SmallTransforms<Reals, f64>;

} // namespace yrk
