// Prime lengths are summed up directly; the others are made of transforms of 2 to 8 points, side by side in vectors.
// Everything is loaded before anything is stored.
#include "small.h"

#include "access.h"
#include "roots.h"

namespace yrk {

namespace {

// --- Parts -----------------------------------------------------------------------------------------------------------

// Number k of the vector times scale * e^(-2 pi i (first + step k) / n), or its conjugate in an inverse transform.
template <bool inverse, int n, class V>
V twiddled(V v, int first, int step, f64 scale = 1)
{
    const auto re = [=](int lane) { return scale * root<n>(first + lane / 2 * step).re; };
    const auto im = [=](int lane) {
        const f64 x = scale * root<n>(first + lane / 2 * step).im;
        return lane % 2 == inverse ? x : -x;
    };
    return v * lanes<V>(re) + swapParts(v) * lanes<V>(im);
}

// A quarter of a turn.
template <bool inverse, class V>
V turned(V v)
{
    return negated(swapParts(v), [](int lane) { return lane % 2 != inverse; });
}

// Transforms of 4 points with one point in each vector, as many as it holds numbers.
template <bool inverse, class V>
void transform4(V& x0, V& x1, V& x2, V& x3)
{
    const V a = x0 + x2, b = x0 - x2, c = x1 + x3, d = turned<inverse>(x1 - x3);
    x0 = a + c;
    x1 = b + d;
    x2 = a - c;
    x3 = b - d;
}

// The second half of one on two vectors: from (x0 + x2, x0 - x2) and (x1 + x3, x1 - x3) to the results 0, 1 and 2, 3.
template <bool inverse, class V>
void finish4(V& a, V& b)
{
    const auto upper = [](int lane) { return lane >= laneCount<V> / 2 && lane % 2 != inverse; };
    const V c = negated(swapUpperParts(b), upper);
    b = a - c;
    a = a + c;
}

// The sums of a transform of odd length. The lower half of folded[j] holds the sum of points j and n - j, the upper
// half their difference with its parts swapped; folded[0] is the first point and zeros. What comes out are the cosine
// sum and the sine sum of results k and n - k.
template <bool inverse, int n, class V>
void sumFolded(const V (&folded)[n / 2 + 1], V (&sums)[n / 2 + 1])
{
    sums[0] = folded[0];
    unrolled<1, n / 2>([&](int k) {
        sums[0] = sums[0] + folded[k];
        sums[k] = folded[0];
        unrolled<1, n / 2>([&](int j) {
            const auto weight = [=](int lane) {
                const Root w = root<n>(j * k);
                return lane < laneCount<V> / 2 ? w.re : lane % 2 == inverse ? w.im : -w.im;
            };
            sums[k] = sums[k] + folded[j] * lanes<V>(weight);
        });
    });
}

// A transform of odd length with points j and n - j in one vector, and the first one in the lower half of its own.
template <bool inverse, int n, class V>
void transformFolded(V (&x)[n / 2 + 1])
{
    V folded[n / 2 + 1] = {picked<0, 3>(x[0], V{})};
    unrolled<1, n / 2>([&](int j) { folded[j] = swapUpperParts(crossed(x[j])); });
    sumFolded<inverse, n>(folded, x);
    unrolled<1, n / 2>([&](int k) { x[k] = crossed(x[k]); });
}

// Two of them side by side, with one point of each in a vector. What adds -0 the compiler leaves out.
template <bool inverse, int n, class V>
void transformOdd(V (&x)[n])
{
    Two<V> folded[n / 2 + 1] = {{x[0], -V{}}}, sums[n / 2 + 1];
    unrolled<1, n / 2>([&](int j) { folded[j] = {x[j] + x[n - j], swapParts(x[j] - x[n - j])}; });
    sumFolded<inverse, n>(folded, sums);
    x[0] = sums[0].lo;
    unrolled<1, n / 2>([&](int k) {
        x[k] = sums[k].lo + sums[k].hi;
        x[n - k] = sums[k].lo - sums[k].hi;
    });
}

// --- Lengths with an odd factor --------------------------------------------------------------------------------------
// Factors without a common divisor need no twiddle factors where the points are taken in the right order: around the
// circle, in steps of one factor within the transforms of the other.

template <int n, class Src>
auto getTwo(Src src, int i, int j)
{
    return two(src, i % n, j % n);
}
template <int n, class Dst, class V, class T>
void putTwo(Dst dst, int i, int j, V v, T factor)
{
    put(dst, i % n, low(v * factor));
    put(dst, j % n, high(v * factor));
}

// 3, 5, 7, 11 and 13
template <bool inverse, int n, class Src, class Dst, class T>
void transformPrime(Src src, Dst dst, T factor)
{
    Pair<T> x[n / 2 + 1];
    unrolled<0, n / 2>([&](int j) { x[j] = getTwo<n>(src, j, n - j); });
    transformFolded<inverse, n>(x);
    put(dst, 0, low(x[0] * factor));
    unrolled<1, n / 2>([&](int k) { putTwo<n>(dst, k, n - k, x[k], factor); });
}

// 2, 6, 10 and 14
template <bool inverse, int n, class Src, class Dst, class T>
void transformTwiceOdd(Src src, Dst dst, T factor)
{
    constexpr int m = n / 2;
    Pair<T> x[m];
    unrolled<0, m - 1>([&](int j) { x[j] = getTwo<n>(src, 2 * j, 2 * j + m); });
    transformOdd<inverse, m>(x);
    unrolled<0, m - 1>([&](int k) {
        const int first = (m + 1) * k;
        putTwo<n>(dst, first, first + m, crossed(x[k]), factor);
    });
}

// 4 and 12
template <bool inverse, int n, class Src, class Dst, class T>
void transformFourTimesOdd(Src src, Dst dst, T factor)
{
    constexpr int m = n / 4;
    Pair<T> x[m], y[m];
    unrolled<0, m - 1>([&](int j) {
        x[j] = getTwo<n>(src, 4 * j, 4 * j + 2 * m);
        y[j] = getTwo<n>(src, 4 * j + m, 4 * j + 3 * m);
    });
    transformOdd<inverse, m>(x);
    transformOdd<inverse, m>(y);
    unrolled<0, m - 1>([&](int k) {
        Pair<T> a = crossed(x[k]), b = crossed(y[k]);
        finish4<inverse>(a, b);
        const int first = 4 * k, step = m * m;
        putTwo<n>(dst, first, first + step, a, factor);
        putTwo<n>(dst, first + 2 * step, first + 3 * step, b, factor);
    });
}

// 15, and 9 = 3 * 3, which does need the factors
template <bool inverse, int n, class Src, class Dst, class T>
void transformThriceOdd(Src src, Dst dst, T factor)
{
    constexpr int m = n / 3;
    constexpr bool coprime = m != 3;
    constexpr int column = coprime ? m : 1;
    Pair<T> x[m], y[m];
    unrolled<0, m - 1>([&](int j) {
        x[j] = getTwo<n>(src, 3 * j, 3 * j);
        y[j] = getTwo<n>(src, 3 * j + column, 3 * j + 2 * column);
    });
    transformOdd<inverse, m>(x);
    transformOdd<inverse, m>(y);
    unrolled<0, m - 1>([&](int k) {
        Pair<T> row[] = {x[k], coprime || k == 0 ? y[k] : twiddled<inverse, 9>(y[k], k, k)};
        transformFolded<inverse, 3>(row);
        const int first = coprime ? 6 * k : k, step = coprime ? 10 : 3;
        put(dst, first % n, low(row[0] * factor));
        putTwo<n>(dst, first + step, first + 2 * step, row[1], factor);
    });
}

// --- Powers of two: numbers in order, four to a vector ---------------------------------------------------------------

template <class V>
void transpose(V& a, V& b, V& c, V& d)
{
    const V ab0 = picked<0, 4, 2, 6>(a, b), ab1 = picked<1, 5, 3, 7>(a, b);
    const V cd0 = picked<0, 4, 2, 6>(c, d), cd1 = picked<1, 5, 3, 7>(c, d);
    a = picked<0, 1, 4, 5>(ab0, cd0);
    b = picked<0, 1, 4, 5>(ab1, cd1);
    c = picked<2, 3, 6, 7>(ab0, cd0);
    d = picked<2, 3, 6, 7>(ab1, cd1);
}

template <bool inverse, class V>
void transformInOrder(V (&x)[1])
{
    const auto sum = low(x[0]) + high(x[0]), difference = low(x[0]) - high(x[0]);
    auto a = picked<0, 2>(sum, difference), b = picked<1, 3>(sum, difference);
    finish4<inverse>(a, b);
    x[0] = joined(a, b);
}

template <bool inverse, class V>
void transformInOrder(V (&x)[2])
{
    // Those of the even and of the odd points, side by side.
    const V sum = x[0] + x[1], difference = x[0] - x[1];
    V a = picked<0, 1, 4, 5>(sum, difference), b = picked<2, 3, 6, 7>(sum, difference);
    finish4<inverse>(a, b);
    const V even = picked<0, 2, 4, 6>(a, b), odd = twiddled<inverse, 32>(picked<1, 3, 5, 7>(a, b), 0, 4);
    x[0] = even + odd;
    x[1] = even - odd;
}

// The first step of longer ones: a transform of 4 down each column, its twiddle factors, and its results in a vector of
// their own.
template <bool inverse, int first, int step, class V>
void transformColumns(V& x0, V& x1, V& x2, V& x3)
{
    transform4<inverse>(x0, x1, x2, x3);
    x1 = twiddled<inverse, 32>(x1, first, step);
    x2 = twiddled<inverse, 32>(x2, 2 * first, 2 * step);
    x3 = twiddled<inverse, 32>(x3, 3 * first, 3 * step);
    transpose(x0, x1, x2, x3);
}

template <bool inverse, class V>
void transformInOrder(V (&x)[4])
{
    transformColumns<inverse, 0, 2>(x[0], x[1], x[2], x[3]);
    transform4<inverse>(x[0], x[1], x[2], x[3]);
}

template <bool inverse, class V>
void transformInOrder(V (&x)[8])
{
    transformColumns<inverse, 0, 1>(x[0], x[2], x[4], x[6]);
    transformColumns<inverse, 4, 1>(x[1], x[3], x[5], x[7]);
    V even[] = {x[0], x[4], x[1], x[5]}, odd[] = {x[2], x[6], x[3], x[7]};
    transform4<inverse>(even[0], even[1], even[2], even[3]);
    transform4<inverse>(odd[0], odd[1], odd[2], odd[3]);
    odd[1] = twiddled<inverse, 32>(odd[1], 4, 0);
    odd[2] = turned<inverse>(odd[2]);
    odd[3] = twiddled<inverse, 32>(odd[3], 12, 0);
    unrolled<0, 3>([&](int k) {
        x[k] = even[k] + odd[k];
        x[k + 4] = even[k] - odd[k];
    });
}

// From the spectrum of the complex numbers z that 2 m reals make in pairs to that of the reals,
//     x(k) = (z(k) + z*(m - k)) / 2 - i e^(-pi i k / m) (z(k) - z*(m - k)) / 2,
// and back by the same sums, not halved, with i in place of -i.
template <bool inverse, int count, class V>
void split(V (&x)[count])
{
    const auto imaginary = [](int lane) { return lane % 2 == 1; };
    V y[count];
    unrolled<0, count - 1>([&](int i) {
        const V mirrored = negated(picked<0, 7, 6, 5>(x[(count - i) % count], x[count - 1 - i]), imaginary);
        const V sum = x[i] + mirrored, difference = x[i] - mirrored;
        const f64 scale = inverse ? 1 : 0.5;
        y[i] = sum * Element<V>(scale) + twiddled<inverse, 32>(difference, 8 + 16 / count * i, 4 / count, scale);
    });
    // The first bin and the middle one are real and share a place.
    const auto first = low(x[0]), ends = negated(first, imaginary) + swapParts(first);
    y[0] = joined(picked<0, 3>(ends, low(y[0])), high(y[0]));
    unrolled<0, count - 1>([&](int i) { x[i] = y[i]; });
}

template <bool inverse, int n, bool real = false, class Src, class Dst, class T>
WHOLE void transformPowerOfTwo(Src src, Dst dst, T factor)
{
    Quad<T> x[n / 4];
    unrolled<0, n / 4 - 1>([&](int i) { x[i] = four(src, 4 * i); });
    if constexpr (real && inverse) split<inverse>(x);
    transformInOrder<inverse>(x);
    if constexpr (real && !inverse) split<inverse>(x);
    unrolled<0, n / 4 - 1>([&](int i) { putFour(dst, 4 * i, x[i] * factor); });
}

// --- Kernels ---------------------------------------------------------------------------------------------------------

template <bool inverse, int n, class Src, class Dst, class T>
void transform(Src src, Dst dst, T factor)
{
    if constexpr (n == 1) put(dst, 0, low(two(src, 0, 0) * factor));
    else if constexpr (n % 4 == 0) transformFourTimesOdd<inverse, n>(src, dst, factor);
    else if constexpr (n % 2 == 0) transformTwiceOdd<inverse, n>(src, dst, factor);
    else if constexpr (n == 9 || n == 15) transformThriceOdd<inverse, n>(src, dst, factor);
    else transformPrime<inverse, n>(src, dst, factor);
}

template <bool inverse, int n, template <class> class Points, class T>
WHOLE void ownsDFTLenScale(Points<const T> src, Points<T> dst, T factor)
{
    constexpr bool powerOfTwo = (n & (n - 1)) == 0;
    if constexpr (!std::is_pointer_v<Points<T>>) {
        if constexpr (powerOfTwo && n >= 4) transformPowerOfTwo<inverse, n>(src, dst, factor);
        else transform<inverse, n>(src, dst, factor);
    } else if constexpr (powerOfTwo && n >= 8) {
        transformPowerOfTwo<inverse, n / 2, true>(Interleaved<const T>{src}, Interleaved<T>{dst}, factor);
    } else if constexpr (inverse) {
        transform<inverse, n>(Bins<n, const T>{src}, Samples<T>{dst}, factor);
    } else {
        transform<inverse, n>(Samples<const T>{src}, Bins<n, T>{dst}, factor);
    }
}

template <bool inverse, int n, template <class> class Points, class T>
WHOLE void ownsDFTLen(Points<const T> src, Points<T> dst)
{
    ownsDFTLenScale<inverse, n, Points, T>(src, dst, 1);
}

template <bool inverse, template <class> class Points, class T, int... n>
constexpr std::array<typename SmallTransforms<Points, T>::Kernel, sizeof...(n)> kernels = {
    {{ownsDFTLen<inverse, n, Points, T>, ownsDFTLenScale<inverse, n, Points, T>}...}};

} // namespace

template <template <class> class Points, class T>
const std::array<typename SmallTransforms<Points, T>::Kernel, 16> SmallTransforms<Points, T>::byLength[2] = {
    kernels<false, Points, T, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16>,
    kernels<true, Points, T, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16>};

template <template <class> class Points, class T>
const std::array<typename SmallTransforms<Points, T>::Kernel, 6> SmallTransforms<Points, T>::byOrder[2] = {
    kernels<false, Points, T, 1, 2, 4, 8, 16, 32>, kernels<true, Points, T, 1, 2, 4, 8, 16, 32>};

template struct SmallTransforms<Interleaved, f32>;
template struct SmallTransforms<Interleaved, f64>;
template struct SmallTransforms<Split, f32>;
template struct SmallTransforms<Split, f64>;
template struct SmallTransforms<Reals, f32>;
template struct SmallTransforms<Reals, f64>;

} // namespace yrk
