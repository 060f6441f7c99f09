// Prime lengths are summed up directly; the others are made of transforms of 2 to 8 points, side by side in vectors.
// Everything is loaded before anything is stored.
#include "small.h"

#include "access.h"
#include "transform/butterfly.h"

namespace yrk {

namespace {

// A scaled transform multiplies once, at a step that depends on its kind: each rounds in a way of its own. The other
// factors are 1, and the compiler leaves them out.
template <class T>
struct Factors {
    T sums;  // the sums and differences of points that it begins with
    T inner; // what stands between its two steps
    T results;
};

// --- Parts -----------------------------------------------------------------------------------------------------------

// The second half of a transform of 4 points on two vectors: from (x0 + x2, x0 - x2) and (x1 + x3, x1 - x3) to the
// results 0, 1 and 2, 3.
template <bool inverse, class V>
void finish4(V& a, V& b)
{
    const auto upper = [](int lane) { return lane >= laneCount<V> / 2 && lane % 2 != inverse; };
    const V c = negated(swapUpperParts(b), upper);
    b = a - c;
    a = a + c;
}

// A transform of odd length with points j and n - j in one vector, and the first one in the lower half of its own.
template <bool inverse, int n, class V>
void transformFolded(V (&x)[n / 2 + 1], Element<V> factor)
{
    V folded[n / 2 + 1] = {picked<0, 3>(x[0], V{}) * factor};
    unrolled<1, n / 2>([&](int j) { folded[j] = swapUpperParts(crossed(x[j]) * factor); });
    sumFolded<inverse, n>(folded, x);
    unrolled<1, n / 2>([&](int k) { x[k] = crossed(x[k]); });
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
    put(dst, i % n, lowerHalf(v * factor));
    put(dst, j % n, upperHalf(v * factor));
}

// 3, 5, 7, 11 and 13
template <bool inverse, int n, class Src, class Dst, class T>
void transformPrime(Src src, Dst dst, Factors<T> factors)
{
    TwoPoints<T> x[n / 2 + 1];
    unrolled<0, n / 2>([&](int j) { x[j] = getTwo<n>(src, j, n - j); });
    transformFolded<inverse, n>(x, factors.sums);
    put(dst, 0, lowerHalf(x[0] * factors.results));
    unrolled<1, n / 2>([&](int k) { putTwo<n>(dst, k, n - k, x[k], factors.results); });
}

// 2, 6, 10 and 14
template <bool inverse, int n, class Src, class Dst, class T>
void transformTwiceOdd(Src src, Dst dst, Factors<T> factors)
{
    constexpr int m = n / 2;
    TwoPoints<T> x[m];
    unrolled<0, m - 1>([&](int j) { x[j] = getTwo<n>(src, 2 * j, 2 * j + m); });
    transformOdd<inverse, m>(x, factors.sums);
    unrolled<0, m - 1>([&](int k) {
        const int first = (m + 1) * k;
        putTwo<n>(dst, first, first + m, crossed(x[k] * factors.inner), factors.results);
    });
}

// 12
template <bool inverse, int n, class Src, class Dst, class T>
void transformFourTimesOdd(Src src, Dst dst, Factors<T> factors)
{
    constexpr int m = n / 4;
    TwoPoints<T> x[m], y[m];
    unrolled<0, m - 1>([&](int j) {
        x[j] = getTwo<n>(src, 4 * j, 4 * j + 2 * m);
        y[j] = getTwo<n>(src, 4 * j + m, 4 * j + 3 * m);
    });
    transformOdd<inverse, m>(x, factors.sums);
    transformOdd<inverse, m>(y, factors.sums);
    unrolled<0, m - 1>([&](int k) {
        TwoPoints<T> a = crossed(x[k]), b = crossed(y[k]);
        finish4<inverse>(a, b);
        const int first = 4 * k, step = m * m;
        putTwo<n>(dst, first, first + step, a, factors.results);
        putTwo<n>(dst, first + 2 * step, first + 3 * step, b, factors.results);
    });
}

// 15, and 9 = 3 * 3, which does need the factors
template <bool inverse, int n, class Src, class Dst, class T>
void transformThriceOdd(Src src, Dst dst, Factors<T> factors)
{
    constexpr int m = n / 3;
    constexpr bool coprime = m != 3;
    constexpr int column = coprime ? m : 1;
    TwoPoints<T> x[m], y[m];
    unrolled<0, m - 1>([&](int j) {
        x[j] = getTwo<n>(src, 3 * j, 3 * j);
        y[j] = getTwo<n>(src, 3 * j + column, 3 * j + 2 * column);
    });
    transformOdd<inverse, m>(x, factors.sums);
    transformOdd<inverse, m>(y, factors.sums);
    unrolled<0, m - 1>([&](int k) {
        TwoPoints<T> row[] = {x[k], coprime || k == 0 ? y[k] : twiddled<inverse, 9>(y[k], k, k)};
        transformFolded<inverse, 3>(row, 1);
        const int first = coprime ? 6 * k : k, step = coprime ? 10 : 3;
        put(dst, first % n, lowerHalf(row[0] * factors.results));
        putTwo<n>(dst, first + step, first + 2 * step, row[1], factors.results);
    });
}

// --- Powers of two: numbers in order, four to a vector ---------------------------------------------------------------

// Number k times e^(-2 pi i step k / 16). At odd eighths of a turn the parts are added before they are multiplied.
template <bool inverse, class V>
V sixteenths(V v, int step)
{
    return twiddled<inverse, 32>(v, 0, 2 * step,
                                 [=](int lane) { return lane / 2 * step % 4 == 2 ? root<32>(4).re : 1; });
}

template <bool inverse, class V>
void transformInOrder(V (&x)[1], Element<V> factor = 1)
{
    const auto sum = (lowerHalf(x[0]) + upperHalf(x[0])) * factor,
               difference = (lowerHalf(x[0]) - upperHalf(x[0])) * factor;
    auto a = picked<0, 2>(sum, difference), b = picked<1, 3>(sum, difference);
    finish4<inverse>(a, b);
    x[0] = concatenated(a, b);
}

template <bool inverse, class V>
void transformInOrder(V (&x)[2], Element<V> factor = 1)
{
    // Those of the even and of the odd points, side by side.
    const V sum = (x[0] + x[1]) * factor, difference = (x[0] - x[1]) * factor;
    V a = picked<0, 1, 4, 5>(sum, difference), b = picked<2, 3, 6, 7>(sum, difference);
    finish4<inverse>(a, b);
    const V even = picked<0, 2, 4, 6>(a, b), odd = sixteenths<inverse>(picked<1, 3, 5, 7>(a, b), 2);
    x[0] = even + odd;
    x[1] = even - odd;
}

template <bool inverse, class V>
void transformInOrder(V (&x)[4])
{
    transform4<inverse>(x[0], x[1], x[2], x[3]);
    unrolled<1, 3>([&](int i) { x[i] = sixteenths<inverse>(x[i], i); });
    transpose(x[0], x[1], x[2], x[3]);
    transform4<inverse>(x[0], x[1], x[2], x[3]);
}

// Four columns of 32 points: a transform of 4 down each, its twiddle factors, and its results in a vector of their own.
template <bool inverse, int first, class V>
void transformColumns(V& x0, V& x1, V& x2, V& x3)
{
    transform4<inverse>(x0, x1, x2, x3);
    x1 = twiddled<inverse, 32>(x1, first, 1);
    x2 = twiddled<inverse, 32>(x2, 2 * first, 2);
    x3 = twiddled<inverse, 32>(x3, 3 * first, 3);
    transpose(x0, x1, x2, x3);
}

template <bool inverse, bool addFirst, class V>
void transformInOrder(V (&x)[8])
{
    transformColumns<inverse, 0>(x[0], x[2], x[4], x[6]);
    transformColumns<inverse, 4>(x[1], x[3], x[5], x[7]);
    V even[] = {x[0], x[4], x[1], x[5]}, odd[] = {x[2], x[6], x[3], x[7]};
    transform4<inverse>(even[0], even[1], even[2], even[3]);
    transform4<inverse>(odd[0], odd[1], odd[2], odd[3]);
    if constexpr (addFirst) {
        const auto eighth = Element<V>(root<32>(4).re);
        odd[1] = (odd[1] + quarterTurn<inverse>(odd[1])) * eighth;
        odd[3] = (quarterTurn<inverse>(odd[3]) - odd[3]) * eighth;
    } else {
        odd[1] = twiddled<inverse, 32>(odd[1], 4, 0);
        odd[3] = twiddled<inverse, 32>(odd[3], 12, 0);
    }
    odd[2] = quarterTurn<inverse>(odd[2]);
    unrolled<0, 3>([&](int k) {
        x[k] = even[k] + odd[k];
        x[k + 4] = even[k] - odd[k];
    });
}

template <bool inverse, int n, class Src, class Dst, class T>
void transformPowerOfTwo(Src src, Dst dst, Factors<T> factors)
{
    FourPoints<T> x[n / 4];
    unrolled<0, n / 4 - 1>([&](int i) { x[i] = four(src, 4 * i); });
    if constexpr (n == 32) transformInOrder<inverse, std::is_same_v<Src, Split<const f32>>>(x);
    else if constexpr (n == 16) transformInOrder<inverse>(x);
    else transformInOrder<inverse>(x, factors.sums);
    unrolled<0, n / 4 - 1>([&](int i) { putFour(dst, 4 * i, x[i] * factors.results); });
}

// --- Powers of two, on reals -----------------------------------------------------------------------------------------
// The spectrum of n samples is n / 2 numbers, of which the first holds the two real bins. Its even bins are the
// spectrum of the sums of samples half the way apart. The differences make a complex number two by two, whose transform
// is every fourth bin from the first on; in the upper half these are the conjugates of the odd bins that are left.

constexpr auto imaginary = [](int lane) { return lane % 2 == 1; };
constexpr auto lastImaginary = [](int lane) { return lane % 4 == 3; };

// 4 samples
template <class V>
V spectrum(V x, Element<V> factor)
{
    const V v = crossed(x) * factor;
    const V second = negated(arranged(v, V{}, [](int i) { return i < 2 ? 1 : 4; }), [](int i) { return i == 1; });
    return negated(arranged(v, [](int i) { return i < 2 ? 0 : i; }) + second, lastImaginary);
}
template <class V>
V samples(V bins, Element<V> factor)
{
    const V second = negated(arranged(bins, [](int i) { return std::max(i, 1); }), [](int i) { return i == 1; });
    const V v = (arranged(bins, [](int i) { return i < 2 ? 0 : i; }) + second) * factor;
    return crossed(negated(v, lastImaginary));
}

// 8
template <class V>
void spectrum(V (&x)[1], Element<V> factor)
{
    const auto sum = (lowerHalf(x[0]) + upperHalf(x[0])) * factor,
               difference = (lowerHalf(x[0]) - upperHalf(x[0])) * factor;
    const auto numbers = negated(arranged(difference, [](int i) { return i / 2 + i % 2 * 2; }), imaginary);
    const auto odd = negated(crossed(sixteenths<false>(numbers, 2)), lastImaginary), even = spectrum(sum, 1);
    x[0] = concatenated(picked<0, 2>(even, odd), picked<1, 3>(even, odd));
}
template <class V>
void samples(V (&x)[1], Element<V> factor)
{
    const auto even = picked<0, 2>(lowerHalf(x[0]), upperHalf(x[0])),
               odd = picked<1, 3>(lowerHalf(x[0]), upperHalf(x[0]));
    const auto numbers = sixteenths<true>(crossed(negated(odd, lastImaginary)) * factor, 2);
    const auto parts =
        negated(arranged(numbers, [](int i) { return i / 2 + i % 2 * 2; }), [](int i) { return i >= 2; });
    const auto sum = samples(even, factor), difference = parts + parts;
    x[0] = concatenated(sum + difference, sum - difference);
}

// 16 and 32
template <int count, class V>
void spectrum(V (&x)[count], Element<V> factor)
{
    constexpr int half = count / 2;
    V even[half], difference[half], odd[half];
    unrolled<0, half - 1>([&](int i) {
        even[i] = (x[i] + x[i + half]) * factor;
        difference[i] = (x[i] - x[i + half]) * factor;
    });
    if constexpr (count == 2) {
        odd[0] = sixteenths<false>(fromParts(lowerHalf(difference[0]), -upperHalf(difference[0])), 1);
        transformInOrder<false>(odd);
        odd[0] = picked<0, 3, 1, 2>(odd[0], odd[0]);
    } else {
        odd[0] = twiddled<false, 32>(fromParts(lowerHalf(difference[0]), -lowerHalf(difference[1])), 0, 1);
        odd[1] = twiddled<false, 32>(fromParts(upperHalf(difference[0]), -upperHalf(difference[1])), 4, 1);
        transformInOrder<false>(odd);
        const V bins = picked<0, 7, 1, 6>(odd[0], odd[1]);
        odd[1] = picked<2, 5, 3, 4>(odd[0], odd[1]);
        odd[0] = bins;
    }
    spectrum(even, 1);
    unrolled<0, half - 1>([&](int i) {
        const V bins = negated(odd[i], lastImaginary);
        x[2 * i] = picked<0, 4, 1, 5>(even[i], bins);
        x[2 * i + 1] = picked<2, 6, 3, 7>(even[i], bins);
    });
}
template <int count, class V>
void samples(V (&x)[count], Element<V> factor)
{
    constexpr int half = count / 2;
    V even[half], odd[half], difference[half];
    unrolled<0, half - 1>([&](int i) {
        even[i] = picked<0, 2, 4, 6>(x[2 * i], x[2 * i + 1]);
        odd[i] = negated(picked<1, 3, 5, 7>(x[2 * i], x[2 * i + 1]), lastImaginary);
    });
    if constexpr (count == 2) {
        odd[0] = picked<0, 2, 3, 1>(odd[0], odd[0]);
        transformInOrder<true>(odd, factor);
        odd[0] = sixteenths<true>(odd[0], 1);
        difference[0] = concatenated(realParts(odd[0]), -imaginaryParts(odd[0]));
    } else {
        const V numbers = picked<0, 2, 4, 6>(odd[0], odd[1]);
        odd[1] = picked<7, 5, 3, 1>(odd[0], odd[1]);
        odd[0] = numbers;
        transformInOrder<true>(odd, factor);
        odd[0] = twiddled<true, 32>(odd[0], 0, 1);
        odd[1] = twiddled<true, 32>(odd[1], 4, 1);
        difference[0] = concatenated(realParts(odd[0]), realParts(odd[1]));
        difference[1] = concatenated(-imaginaryParts(odd[0]), -imaginaryParts(odd[1]));
    }
    samples(even, factor);
    unrolled<0, half - 1>([&](int i) {
        const V twice = difference[i] + difference[i];
        x[i] = even[i] + twice;
        x[i + half] = even[i] - twice;
    });
}

template <bool inverse, int n, class T>
void transformReals(const T* src, T* dst, Factors<T> factors)
{
    if constexpr (n == 4) {
        const auto x = load<TwoPoints<T>>(src);
        store(dst, inverse ? samples(x, factors.sums) : spectrum(x, factors.sums));
    } else {
        FourPoints<T> x[n / 8];
        unrolled<0, n / 8 - 1>([&](int i) { x[i] = load<FourPoints<T>>(src + 8 * i); });
        if constexpr (inverse) samples(x, factors.sums);
        else spectrum(x, factors.sums);
        unrolled<0, n / 8 - 1>([&](int i) { store(dst + 8 * i, x[i]); });
    }
}

// --- Kernels ---------------------------------------------------------------------------------------------------------

template <bool inverse, int n, class Src, class Dst, class T>
void transform(Src src, Dst dst, Factors<T> factors)
{
    if constexpr (n == 1) put(dst, 0, lowerHalf(two(src, 0, 0) * factors.results));
    else if constexpr (n % 4 == 0) transformFourTimesOdd<inverse, n>(src, dst, factors);
    else if constexpr (n % 2 == 0) transformTwiceOdd<inverse, n>(src, dst, factors);
    else if constexpr (n == 9 || n == 15) transformThriceOdd<inverse, n>(src, dst, factors);
    else transformPrime<inverse, n>(src, dst, factors);
}

template <bool inverse, int n, template <class> class Points, class T>
WHOLE void run(Points<const T> src, Points<T> dst, Factors<T> factors)
{
    constexpr bool isPowerOfTwo = n >= 4 && (n & (n - 1)) == 0;
    if constexpr (!std::is_pointer_v<Points<T>>) {
        if constexpr (isPowerOfTwo) transformPowerOfTwo<inverse, n>(src, dst, factors);
        else transform<inverse, n>(src, dst, factors);
    } else if constexpr (isPowerOfTwo) {
        transformReals<inverse, n>(src, dst, factors);
    } else if constexpr (inverse) {
        transform<inverse, n>(Bins<n, const T>{src}, Samples<T>{dst}, factors);
    } else {
        transform<inverse, n>(Samples<const T>{src}, Bins<n, T>{dst}, factors);
    }
}

template <bool inverse, int n, template <class> class Points, class T>
WHOLE void ownsDFTLen(Points<const T> src, Points<T> dst)
{
    run<inverse, n, Points, T>(src, dst, {1, 1, 1});
}

template <bool inverse, int n, template <class> class Points, class T>
WHOLE void ownsDFTLenScale(Points<const T> src, Points<T> dst, T factor)
{
    constexpr bool interleaved = std::is_same_v<Points<T>, Interleaved<T>>, split = std::is_same_v<Points<T>, Split<T>>;
    constexpr bool inner = interleaved && sizeof(T) == 4 && (n == 6 || n == 10 || n == 14);
    constexpr bool results = n <= 2 || interleaved || (split && (n >= 16 || (n == 8 && sizeof(T) == 4)));
    if constexpr (inner) run<inverse, n, Points, T>(src, dst, {1, factor, 1});
    else if constexpr (results) run<inverse, n, Points, T>(src, dst, {1, 1, factor});
    else run<inverse, n, Points, T>(src, dst, {factor, 1, 1});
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
