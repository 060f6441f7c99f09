// The transforms of small lengths, written for two or four complex numbers at a time.
#pragma once

#include "small.h"

namespace yrk {

// --- Vectors of complex numbers: real and imaginary parts in turn
// -----------------------------------------------------

template <class T>
using Pair = Lanes<T, 4>;
template <class T>
using Quad = Lanes<T, 8>;

// One complex number, moved as a whole.
template <class T>
using Whole = std::conditional_t<sizeof(T) == 4, f64, Lanes<f64, 2>>;

// Each f64 here is only a carrier for the bits of one complex f32 number. It is moved and never
// calculated with, as its value as a double means nothing.
inline Pair<f32> joined(f64 lo, f64 hi) { return (Pair<f32>)Lanes<f64, 2>{lo, hi}; }
// The intrinsic takes the upper half first, hence the reversed arguments.
inline Pair<f64> joined(Lanes<f64, 2> lo, Lanes<f64, 2> hi) { return _mm256_set_m128d(hi, lo); }
inline f64 low(Pair<f32> v) { return ((Lanes<f64, 2>)v)[0]; }
inline f64 high(Pair<f32> v) { return ((Lanes<f64, 2>)v)[1]; }
inline Lanes<f64, 2> low(Pair<f64> v) { return _mm256_castpd256_pd128(v); }
inline Lanes<f64, 2> high(Pair<f64> v) { return _mm256_extractf128_pd(v, 1); }

inline Quad<f32> joined(Pair<f32> lo, Pair<f32> hi) { return _mm256_set_m128(hi, lo); }
inline Quad<f64> joined(Pair<f64> lo, Pair<f64> hi) { return {lo, hi}; }
inline Pair<f32> low(Quad<f32> v) { return _mm256_castps256_ps128(v); }
inline Pair<f32> high(Quad<f32> v) { return _mm256_extractf128_ps(v, 1); }
inline Pair<f64> low(Quad<f64> v) { return v.lo; }
inline Pair<f64> high(Quad<f64> v) { return v.hi; }

// Four complex f64 numbers are held as two halves, so these operators work half by half and let
// the butterflies below be written once for both widths.
template <class H>
Two<H> operator+(Two<H> a, Two<H> b)
{
    return {a.lo + b.lo, a.hi + b.hi};
}
template <class H>
Two<H> operator-(Two<H> a, Two<H> b)
{
    return {a.lo - b.lo, a.hi - b.hi};
}
template <class H>
Two<H> operator*(Two<H> a, Two<H> b)
{
    return {a.lo * b.lo, a.hi * b.hi};
}
template <class H>
Two<H> operator*(Two<H> a, Element<H> b)
{
    return {a.lo * b, a.hi * b};
}
inline Lanes<f32, 4> swapParts(Lanes<f32, 4> v) { return __builtin_shufflevector(v, v, 1, 0, 3, 2); }
template <class H>
Two<H> swapParts(Two<H> v)
{
    return {swapParts(v.lo), swapParts(v.hi)};
}

// Flips the sign of each lane where signs holds -0. and leaves it where signs holds 0. The
// exclusive or touches the sign bit alone, so zeros change sign too, which subtracting from 0
// would not achieve.
template <class V>
V flipSigns(V v, V signs)
{
    if constexpr (isTwo<V>) {
        return {flipSigns(v.lo, signs.lo), flipSigns(v.hi, signs.hi)};
    } else {
        typedef s64 Bits __attribute__((vector_size(sizeof(V))));
        return (V)((Bits)v ^ (Bits)signs);
    }
}

// The sum of the two numbers, and their difference.
template <class V>
V crossed(V v)
{
    // For v = (a, b) this is (a, -b) + (b, a) = (a + b, a - b). The constant has four lanes, so V
    // must hold exactly two complex numbers.
    return flipSigns(v, V{0, 0, -0., -0.}) + __builtin_shufflevector(v, v, 2, 3, 0, 1);
}

// --- Memory
// ----------------------------------------------------------------------------------------------------------- n points
// of each kind, of a transform in either direction

template <class T>
Whole<T> whole(const T* p)
{
    return read((const Whole<T>*)p);
}

// Number i of a transform's source.
template <bool inverse, int n, class T>
Pair<T> pair(Interleaved<const T> src, int i, int j)
{
    return joined(whole(src.parts + 2 * i), whole(src.parts + 2 * j));
}
template <bool inverse, int n, class T>
Pair<T> pair(Split<const T> src, int i, int j)
{
    return Pair<T>{read(src.re + i), read(src.im + i), read(src.re + j), read(src.im + j)};
}
// Bins above the middle are the conjugates of those below.
template <bool inverse, int n, class T>
Pair<T> pair(const T* src, int i, int j)
{
    if constexpr (!inverse) {
        // A forward transform of a plain array reads real samples, an inverse one reads bins. This
        // is why inverse and n are parameters even of the overloads that ignore them.
        return Pair<T>{read(src + i), 0, read(src + j), 0};
    } else {
        const auto re = [=](int k) {
            // R0 stands at 0 and R(n/2) at 1; bin k and bin n - k share one place. With n = 6, bin
            // 4 gives 2 * min(4, 2) = 4, the place of R2.
            return read(src + (k == 0 ? 0 : 2 * k == n ? 1 : 2 * std::min(k, n - k) - n % 2));
        };
        const auto im = [=](int k) {
            // Bins 0 and n / 2 are real and have no imaginary part in memory; the value after them
            // belongs to something else.
            if (k == 0 || 2 * k == n) return T(0);
            const T x = read(src + 2 * std::min(k, n - k) - n % 2 + 1);
            return 2 * k > n ? -x : x;
        };
        return Pair<T>{re(i), im(i), re(j), im(j)};
    }
}

template <bool inverse, int n, class T>
void put(Interleaved<T> dst, int i, Whole<T> x)
{
    write((Whole<T>*)(dst.parts + 2 * i), x);
}
template <bool inverse, int n>
void put(Split<f32> dst, int i, f64 x)
{
    // Seen as four f32 lanes, the carrier shows the real part in lane 0 and the imaginary part in
    // lane 1.
    const auto v = (Lanes<f32, 4>)Lanes<f64, 2>{x, 0};
    write(dst.re + i, v[0]);
    write(dst.im + i, v[1]);
}
template <bool inverse, int n>
void put(Split<f64> dst, int i, Lanes<f64, 2> x)
{
    write(dst.re + i, x[0]);
    write(dst.im + i, x[1]);
}
template <bool inverse, int n, class T>
void put(T* dst, int i, Whole<T> x)
{
    const auto re = [=] {
        if constexpr (sizeof(T) == 4) return ((Lanes<f32, 4>)Lanes<f64, 2>{x, 0})[0];
        else return x[0];
    };
    if (inverse) write(dst + i, re());
    else if (i == 0) write(dst, re());
    else if (2 * i == n) write(dst + 1, re());
    else if (2 * i < n) write((Whole<T>*)(dst + 2 * i - n % 2), x);
}

template <bool inverse, int n, class T, template <class> class Points>
Quad<T> quad(Points<const T> src, int i)
{
    // Only interleaved points have four numbers lying ready in one stretch; other layouts are
    // gathered in pairs. Either way the numbers are i to i + 3 in order.
    if constexpr (std::is_same_v<Points<T>, Interleaved<T>>) return load<Quad<T>>(src.parts + 2 * i);
    else return joined(pair<inverse, n>(src, i, i + 1), pair<inverse, n>(src, i + 2, i + 3));
}

// --- Roots of unity: e^(2 pi i t / n)
// -----------------------------------------------------------------------------------

struct Root {
    f64 re, im;
};

// Only the lengths specialized below have real values. Another n would compile and yield zeros, so
// a new length needs its table here first. Lengths 8 and 16 use the table of 32 with wider steps.
template <int n>
constexpr Root roots[n / 2 + 1] = {};

template <>
constexpr Root roots<3>[] = {{1, 0}, {-0.5, 0.8660254037844386}};
template <>
constexpr Root roots<5>[] = {
    {1, 0}, {0.30901699437494745, 0.9510565162951535}, {-0.8090169943749473, 0.5877852522924732}};
template <>
constexpr Root roots<7>[] = {{1, 0},
                             {0.6234898018587336, 0.7818314824680298},
                             {-0.22252093395631434, 0.9749279121818236},
                             {-0.900968867902419, 0.43388373911755823}};
template <>
constexpr Root roots<9>[] = {{1, 0},
                             {0.766044443118978, 0.6427876096865394},
                             {0.17364817766693036, 0.984807753012208},
                             {-0.5, 0.8660254037844386},
                             {-0.9396926207859084, 0.3420201433256687}};
template <>
constexpr Root roots<11>[] = {{1, 0},
                              {0.8412535328311812, 0.5406408174555976},
                              {0.41541501300188644, 0.9096319953545183},
                              {-0.142314838273285, 0.9898214418809328},
                              {-0.654860733945285, 0.7557495743542583},
                              {-0.9594929736144974, 0.28173255684142967}};
template <>
constexpr Root roots<13>[] = {{1, 0},
                              {0.8854560256532099, 0.4647231720437685},
                              {0.5680647467311559, 0.8229838658936564},
                              {0.120536680255323, 0.992708874098054},
                              {-0.35460488704253545, 0.9350162426854148},
                              {-0.7485107481711012, 0.6631226582407952},
                              {-0.970941817426052, 0.23931566428755768}};
template <>
constexpr Root roots<32>[] = {{1, 0},
                              {0.9807852804032304, 0.19509032201612828},
                              {0.9238795325112867, 0.3826834323650898},
                              {0.8314696123025452, 0.5555702330196022},
                              {0.7071067811865476, 0.7071067811865476},
                              {0.5555702330196022, 0.8314696123025452},
                              {0.3826834323650898, 0.9238795325112867},
                              {0.19509032201612828, 0.9807852804032304},
                              {0, 1},
                              {-0.19509032201612828, 0.9807852804032304},
                              {-0.3826834323650898, 0.9238795325112867},
                              {-0.5555702330196022, 0.8314696123025452},
                              {-0.7071067811865476, 0.7071067811865476},
                              {-0.8314696123025452, 0.5555702330196022},
                              {-0.9238795325112867, 0.3826834323650898},
                              {-0.9807852804032304, 0.19509032201612828},
                              {-1, 0}};

template <int n>
constexpr Root root(int t)
{
    // Products such as j * k run past n and are brought back here; t must not be negative, as %
    // would keep its sign. The lower half plane is the mirror of the table: for n = 9 and t = 7 it
    // is entry 2 with its imaginary part negated.
    t %= n;
    if (2 * t <= n) return roots<n>[t];
    return {roots<n>[n - t].re, -roots<n>[n - t].im};
}

// --- Butterflies
// ------------------------------------------------------------------------------------------------------

// Times i, or -i in a forward transform.
template <bool inverse, class V>
V turned(V v)
{
    // i * (a + bi) is (-b, a) and -i * (a + bi) is (b, -a). So after the parts are swapped, the
    // inverse flips the first lane of each number and the forward transform the second.
    constexpr Element<V> re = inverse ? -0. : 0., im = inverse ? 0. : -0.;
    if constexpr (isTwo<V>) return {turned<inverse>(v.lo), turned<inverse>(v.hi)};
    else if constexpr (laneCount<V> == 4) return flipSigns(swapParts(v), V{re, im, re, im});
    else return flipSigns(swapParts(v), V{re, im, re, im, re, im, re, im});
}

// Results replace the inputs in natural order, x1 being bin 1. Each lane pair is a transform of
// its own, so a Quad runs four at once, with no multiplication at all.
template <bool inverse, class V>
void transform4(V& x0, V& x1, V& x2, V& x3)
{
    const V a = x0 + x2, b = x0 - x2, c = x1 + x3, d = turned<inverse>(x1 - x3);
    x0 = a + c;
    x1 = b + d;
    x2 = a - c;
    x3 = b - d;
}

// Transforms of odd length, one in every number of the vectors.
template <bool inverse, int n, class V>
void transformOdd(V (&x)[n])
{
    using T = Element<V>;
    // Members j and n - j have conjugate roots, so their sum needs only cosines and their
    // difference only sines. That halves the multiplications, and bins k and n - k share them.
    constexpr int m = n / 2;
    // Saved before the loop turns x[0] into bin 0, since the other bins start from the input
    // value.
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
            const T c = T(root<n>(j * k).re), s = inverse ? -T(root<n>(j * k).im) : T(root<n>(j * k).im);
            a += sum[j] * c;
            // With its parts already swapped, the difference times (s, -s) is the difference times
            // -i * s, the sine term of a forward transform. The inverse comes from the opposite s.
            const V product = difference[j] * V{s, -s, s, -s};
            b = j == 1 ? product : b + product;
        }
        x[k] = a + b;
        x[n - k] = a - b;
    }
}

// One transform of odd length, with members j and n - j in x[j]; the first stands in x[0] alone.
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
        // The lower half is now the sum of the two members, and the upper half their difference
        // with parts swapped, ready for the sines.
        folded[j] = __builtin_shufflevector(both, both, 0, 1, 3, 2);
        x[0] += folded[j];
    }
#pragma GCC unroll 8
    for (int k = 1; k <= m; ++k) {
        V sum = first;
#pragma GCC unroll 8
        for (int j = 1; j <= m; ++j) {
            const T c = T(root<n>(j * k).re), s = inverse ? -T(root<n>(j * k).im) : T(root<n>(j * k).im);
            // One multiplication serves both halves: cosines on the sum below, sines on the
            // difference above. Crossing the halves afterwards gives bins k and n - k together.
            sum += folded[j] * V{c, c, s, -s};
        }
        x[k] = crossed(sum);
    }
}

// --- Kernels
// ----------------------------------------------------------------------------------------------------------

template <int n, int... factors>
constexpr bool isOneOf = ((n == factors) || ...);

// Times the roots t * i of unity, i the number's place.
template <bool inverse, int n, class V>
V twiddled(V v, int start, int step)
{
    using T = Element<V>;
    // Number i is multiplied by the root with index start + i * step, conjugated in a forward
    // transform. A step of 0 gives the same root to all numbers.
    const auto re = [=](int i) { return T(root<n>(start + i * step).re); };
    const auto im = [=](int i) { return inverse ? -T(root<n>(start + i * step).im) : T(root<n>(start + i * step).im); };
    if constexpr (isTwo<V>) {
        // The upper half begins with number 2, so its start lies two steps further on.
        return {twiddled<inverse, n>(v.lo, start, step), twiddled<inverse, n>(v.hi, start + 2 * step, step)};
    } else if constexpr (laneCount<V> == 4) {
        return v * V{re(0), re(0), re(1), re(1)} + swapParts(v) * V{im(0), -im(0), im(1), -im(1)};
    } else {
        return v * V{re(0), re(0), re(1), re(1), re(2), re(2), re(3), re(3)} +
               swapParts(v) * V{im(0), -im(0), im(1), -im(1), im(2), -im(2), im(3), -im(3)};
    }
}

inline void transpose(Quad<f32>& a, Quad<f32>& b, Quad<f32>& c, Quad<f32>& d)
{
    using V = Vec<f64>;
    // A complex f32 number moves as one f64. The unpacking gives a0 b0 a2 b2 and a1 b1 a3 b3, and
    // the permutes then join the matching halves with those of c and d: a becomes a0 b0 c0 d0.
    const V ab0 = _mm256_unpacklo_pd((V)a, (V)b), ab1 = _mm256_unpackhi_pd((V)a, (V)b);
    const V cd0 = _mm256_unpacklo_pd((V)c, (V)d), cd1 = _mm256_unpackhi_pd((V)c, (V)d);
    a = (Quad<f32>)_mm256_permute2f128_pd(ab0, cd0, 0x20);
    b = (Quad<f32>)_mm256_permute2f128_pd(ab1, cd1, 0x20);
    c = (Quad<f32>)_mm256_permute2f128_pd(ab0, cd0, 0x31);
    d = (Quad<f32>)_mm256_permute2f128_pd(ab1, cd1, 0x31);
}
inline void transpose(Quad<f64>& a, Quad<f64>& b, Quad<f64>& c, Quad<f64>& d)
{
    const auto lows = [](Pair<f64> x, Pair<f64> y) { return (Pair<f64>)_mm256_permute2f128_pd(x, y, 0x20); };
    const auto highs = [](Pair<f64> x, Pair<f64> y) { return (Pair<f64>)_mm256_permute2f128_pd(x, y, 0x31); };
    // All four results are formed before any argument is overwritten, since each row draws on all
    // four inputs.
    const Quad<f64> r0 = {lows(a.lo, b.lo), lows(c.lo, d.lo)}, r1 = {highs(a.lo, b.lo), highs(c.lo, d.lo)};
    const Quad<f64> r2 = {lows(a.hi, b.hi), lows(c.hi, d.hi)}, r3 = {highs(a.hi, b.hi), highs(c.hi, d.hi)};
    a = r0, b = r1, c = r2, d = r3;
}

// Every branch reads its whole source before the first write, so src and dst may be the same
// memory. Keep that order when changing a branch.
template <bool inverse, int n, template <class> class Points, class T>
[[gnu::flatten]] void scaled(Points<const T> src, Points<T> dst, T factor)
{
    using V = Pair<T>;
    // Indices are reduced modulo n here and in set, so the branches can use the plain index
    // formulas of their factorizations.
    const auto at = [&](int i, int j) { return pair<inverse, n>(src, i % n, j % n); };
    const auto set = [&](int i, int j, V v) {
        v *= factor;
        put<inverse, n>(dst, i % n, low(v));
        put<inverse, n>(dst, j % n, high(v));
    };
    // Number i with zeros beside it, as transformFolded needs for its first member.
    const auto alone = [&](int i) {
        const V v = at(i, i);
        return __builtin_shufflevector(v, V{}, 0, 1, 4, 5);
    };
    const auto setAlone = [&](int i, V v) { put<inverse, n>(dst, i, low(v * factor)); };

    if constexpr (n == 1) {
        setAlone(0, at(0, 0));
    } else if constexpr (isOneOf<n, 3, 5, 7, 11, 13>) {
        V x[n / 2 + 1] = {alone(0)};
#pragma GCC unroll 8
        for (int j = 1; j <= n / 2; ++j) x[j] = at(j, n - j);
        transformFolded<inverse, n>(x);
        setAlone(0, x[0]);
#pragma GCC unroll 8
        for (int k = 1; k <= n / 2; ++k) set(k, n - k, x[k]);
    } else if constexpr (isOneOf<n, 2, 6, 10, 14>) {
        // As 2 and the odd m share no factor, choosing inputs 2 * j + m * h modulo n splits the
        // transform into lengths m and 2 with no roots between them. For n = 6 the pairs are (0,
        // 3), (2, 5) and (4, 1).
        constexpr int m = n / 2;
        V x[m];
#pragma GCC unroll 8
        for (int j = 0; j < m; ++j) x[j] = at(2 * j, m + 2 * j);
        if constexpr (m > 1) transformOdd<inverse, m>(x);
#pragma GCC unroll 8
        // The sum belongs to the even bin that equals k modulo m, the difference to the odd one.
        // For n = 6 and k = 1 these are bins 4 and 1.
        for (int k = 0; k < m; ++k) set(k % 2 ? k + m : k, k % 2 ? k : k + m, crossed(x[k]));
    } else if constexpr (isOneOf<n, 4, 12>) {
        constexpr int m = n / 4;
        V x[m], y[m];
#pragma GCC unroll 8
        // The same splitting by 4 and m: x takes the quarters 0 and 2, y the quarters 1 and 3.
        for (int j = 0; j < m; ++j) x[j] = at(4 * j, 2 * m + 4 * j), y[j] = at(m + 4 * j, 3 * m + 4 * j);
        if constexpr (m > 1) transformOdd<inverse, m>(x), transformOdd<inverse, m>(y);
#pragma GCC unroll 8
        for (int k = 0; k < m; ++k) {
            const V a = crossed(x[k]), b = crossed(y[k]);
            // Finishes a transform of length 4 within pairs: only the difference of quarters 1 and
            // 3 is turned, their sum stays. The set calls then place bins by their remainders; for
            // n = 12 and k = 1 they are 4, 1, 10 and 7.
            const V c = __builtin_shufflevector(b, turned<inverse>(b), 0, 1, 6, 7);
            set(4 * k, 4 * k + m * m, a + c);
            set(4 * k + 2 * m * m, 4 * k + 3 * m * m, a - c);
        }
    } else if constexpr (isOneOf<n, 9, 15>) {
        constexpr int m = n / 3;
        V x[m], y[m];
        // For 15 the factors 3 and 5 share nothing and the inputs 3 * j + 5 * h need no roots. For
        // 9 the inputs are 3 * j + h, and the roots must follow.
        const int start = m == 3 ? 1 : m;
#pragma GCC unroll 8
        for (int j = 0; j < m; ++j) x[j] = alone(3 * j), y[j] = at(start + 3 * j, 2 * start + 3 * j);
        transformOdd<inverse, m>(x);
        transformOdd<inverse, m>(y);
        // Row k holds members 1 and 2, which take the ninth roots k and 2 * k. Row 0 and all of x
        // would be multiplied by 1.
        if constexpr (m == 3) y[1] = twiddled<inverse, 9>(y[1], 1, 1), y[2] = twiddled<inverse, 9>(y[2], 2, 2);
#pragma GCC unroll 8
        for (int k = 0; k < m; ++k) {
            V row[2] = {x[k], y[k]};
            transformFolded<inverse, 3>(row);
            // Length 15 places bins by remainders modulo 5 and 3: k = 3 gives 18, 28 and 38, that
            // is bins 3, 13 and 8.
            const int first = m == 3 ? k : 6 * k, step = m == 3 ? 3 : 10;
            // setAlone does not reduce its index, so it is done here.
            setAlone(first % n, row[0]);
            set(first + step, first + 2 * step, row[1]);
        }
    } else if constexpr (n == 8) {
        V x[4];
#pragma GCC unroll 8
        // Even inputs go to the lower halves and odd ones to the upper, so one transform4 does
        // both transforms of length 4. The odd results then take the eighth roots, which are every
        // fourth of 32.
        for (int j = 0; j < 4; ++j) x[j] = at(2 * j, 2 * j + 1);
        transform4<inverse>(x[0], x[1], x[2], x[3]);
#pragma GCC unroll 8
        for (int k = 0; k < 4; ++k) set(k, k + 4, crossed(k ? twiddled<inverse, 32>(x[k], 0, 4 * k) : x[k]));
    } else {
        using Q = Quad<T>;
        const auto setFour = [&](int i, Q v) {
            if constexpr (std::is_same_v<Points<T>, Interleaved<T>>) {
                // The factor is applied here for the whole vector; the other branch leaves it to
                // set, so no value is scaled twice.
                store(dst.parts + 2 * i, v * factor);
            } else {
                set(i, i + 1, low(v));
                set(i + 2, i + 3, high(v));
            }
        };
        const auto get = [&](int i) { return quad<inverse, n, T, Points>(src, i); };
        if constexpr (n == 16) {
            Q x[4] = {get(0), get(4), get(8), get(12)};
            transform4<inverse>(x[0], x[1], x[2], x[3]);
#pragma GCC unroll 8
            // Column i of row k takes the root i * k of 16, which is 2 * i * k of 32. The
            // transpose then brings the columns into vectors for the second pass, whose results
            // come out in order.
            for (int k = 1; k < 4; ++k) x[k] = twiddled<inverse, 32>(x[k], 0, 2 * k);
            transpose(x[0], x[1], x[2], x[3]);
            transform4<inverse>(x[0], x[1], x[2], x[3]);
#pragma GCC unroll 8
            for (int k = 0; k < 4; ++k) setFour(4 * k, x[k]);
        } else {
            Q y[8];
#pragma GCC unroll 8
            for (int h = 0; h < 2; ++h) {
                // Each half of y treats four of the eight columns: vector h covers columns 4 * h
                // to 4 * h + 3, so its roots start at 4 * h * k.
                Q* x = y + 4 * h;
#pragma GCC unroll 8
                for (int j = 0; j < 4; ++j) x[j] = get(8 * j + 4 * h);
                transform4<inverse>(x[0], x[1], x[2], x[3]);
#pragma GCC unroll 8
                for (int k = 1; k < 4; ++k) x[k] = twiddled<inverse, 32>(x[k], 4 * h * k, k);
                transpose(x[0], x[1], x[2], x[3]);
            }
            // The eight transposed columns need a transform of length 8, done as two of length 4
            // over the even and the odd ones and joined by the loop below.
            transform4<inverse>(y[0], y[2], y[4], y[6]);
            transform4<inverse>(y[1], y[3], y[5], y[7]);
#pragma GCC unroll 8
            for (int k = 0; k < 4; ++k) {
                // The odd part takes the eighth root k. For k = 0 that is 1 and for k = 2 a
                // quarter turn, so neither needs a multiplication.
                const Q odd = k == 0   ? y[1]
                              : k == 2 ? turned<inverse>(y[5])
                                       : twiddled<inverse, 32>(y[2 * k + 1], 4 * k, 0);
                setFour(4 * k, y[2 * k] + odd);
                setFour(4 * k + 16, y[2 * k] - odd);
            }
        }
    }
}

template <bool inverse, int n, template <class> class Points, class T>
[[gnu::flatten]] void plain(Points<const T> src, Points<T> dst)
{
    // The factor 1 leaves the results as they are, so both entry points share one set of formulas.
    scaled<inverse, n, Points, T>(src, dst, T(1));
}

} // namespace yrk
