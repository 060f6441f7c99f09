// Quotients of floating-point numbers: of two vectors, of which the first one is the divisor, and of a vector and a
// constant.
#include "yrks/arith.h"

#include <bit>
#include <cmath>

#include "div.h"

using namespace yrk;

namespace {

// Where neither v nor 1 / v leaves the normal range. Some modes make the largest number of an overflow, and 0 of a
// denormal number.
template <class V>
auto isInvertible(V v)
{
    constexpr auto least = std::numeric_limits<Element<V>>::min();
    return (magnitude(v) >= least) & (magnitude(v) <= 1 / least);
}

// --- Real numbers -------------------------------------------------------------------------------------------------

// A zero divisor, whatever its sign, gives an infinity with the sign of the dividend.
constexpr auto quotient_32f = [](bool& zeroDivisor, Vec<f32> a, Vec<f32> b) {
    using V = Vec<f32>;
    const V quotient = a / b;
    if (!any(b == 0)) [[likely]]
        return quotient;
    zeroDivisor = true;
    const V atZero = a > 0 ? broadcast<V>(INFINITY) : a < 0 ? broadcast<V>(-INFINITY) : broadcast<V>(NAN);
    return b == 0 ? atZero : quotient;
};
constexpr auto div_32f = warning<yrkWrnZeroDivisor>(quotient_32f);

constexpr auto quotient_64f = [](bool& zeroDivisor, Vec<f64> a, Vec<f64> b) {
    if (!any(b == 0)) [[likely]]
        return a / b;
    zeroDivisor = true;
    return a / (b == 0 ? broadcast<Vec<f64>>(NAN) : b);
};

// To the nearest number that ends with two zero bits. A zero keeps its sign.
Vec<f64> shortened(Vec<f64> v)
{
    const auto lastBits = broadcast<Vec<f64>>(std::bit_cast<f64>(u64(3)));
    return clearBits(v - (clearBits(v, lastBits) - v), lastBits);
}

using Eight = Halves<Vec<f64>>;

// The reciprocals of eight divisors, with one division for every four. Eight that can't share divisions get no numbers.
Eight reciprocals_64f(Eight b)
{
    using V = Vec<f64>;
    const V pairs = b.lo * b.hi, others = reversed<2>(pairs), fours = pairs * others;
    V ofPairs = others * (1 / fours);
    if (!every(isWithin(magnitude(pairs), 0x1p-500, 0x1p500)) && !every(isInvertible(pairs) & isInvertible(fours)))
        [[unlikely]]
        ofPairs = broadcast<V>(NAN);
    return {b.hi * ofPairs, b.lo * ofPairs};
}

// What isn't finite, or wouldn't be any more, gets a division of its own: a denormal divisor has no reciprocal.
[[gnu::noinline]] Eight carefulQuotients_64f(bool& zeroDivisor, const f64* dividends, const f64* divisors)
{
    const Eight a = load<Eight>(dividends), b = load<Eight>(divisors), reciprocals = reciprocals_64f(b);
    if (std::isnan(reciprocals.lo[0]))
        return {quotient_64f(zeroDivisor, a.lo, b.lo), quotient_64f(zeroDivisor, a.hi, b.hi)};
    const f64 last = std::bit_cast<f64>(0x7FEFFFFFFFFFFFFD);
    return piecewise([=](auto v, auto x, auto y) { return magnitude(v) <= last ? shortened(v) : x / y; },
                     reciprocals * a, a, b);
}

[[gnu::noinline]] YrkStatus eights_64f(std::ptrdiff_t n, f64* dst, const f64* a, const f64* b)
{
    bool zeroDivisor = false;
    // Products with reciprocals aren't good to the last bit, and are shortened for that.
    const auto divide = [&](std::ptrdiff_t i, Eight reciprocals) {
        const Eight quotients = reciprocals * load<Eight>(a + i);
        if (every(magnitude(quotients.lo) + magnitude(quotients.hi) < 0x1p1023)) [[likely]]
            store(dst + i, Eight{shortened(quotients.lo), shortened(quotients.hi)});
        else store(dst + i, carefulQuotients_64f(zeroDivisor, a + i, b + i));
    };
    if (n <= 32) {
        for (std::ptrdiff_t i = 0; i < n; i += 8) divide(i, reciprocals_64f(load<Eight>(b + i)));
        return zeroDivisor ? yrkWrnZeroDivisor : yrkStsOk;
    }
    // Long vectors in two passes: in one, the steps wait for each other so long that the processor runs out of work.
    constexpr std::ptrdiff_t atOnce = 128;
    alignas(64) f64 reciprocals[atOnce];
    for (std::ptrdiff_t first = 0; first < n; first += atOnce) {
        const std::ptrdiff_t end = std::min(first + atOnce, n);
        for (std::ptrdiff_t i = first; i < end; i += 8)
            store(reciprocals + i - first, reciprocals_64f(load<Eight>(b + i)));
        for (std::ptrdiff_t i = first; i < end; i += 8) divide(i, load<Eight>(reciprocals + i - first));
    }
    return zeroDivisor ? yrkWrnZeroDivisor : yrkStsOk;
}

constexpr auto div_64f = [](std::ptrdiff_t n, f64* dst, const f64* a, const f64* b) {
    return divideInGroups(eights_64f, 8, warning<yrkWrnZeroDivisor>(quotient_64f), std::uintptr_t(dst) % 16 >= 8, n,
                          dst, a, b);
};

// --- Complex numbers: a * conj(b) / |b|^2 -------------------------------------------------------------------------

// Where neither a square nor its reciprocal is lost in any mode.
template <class V>
auto isSoundDivisor(V square)
{
    using Range = std::numeric_limits<Element<V>>;
    return isWithin(square, Range::min() / Range::epsilon(), 1 / Range::min());
}

// reciprocal() makes 1 / |b|^2 of the parts of b, which it may scale.
template <class V, class F>
Halves<V> complexQuotient(Halves<V> a, Halves<V> b, F reciprocal)
{
    const V aRe = everySecondByHalves<0>(a.lo, a.hi), aIm = everySecondByHalves<1>(a.lo, a.hi);
    V re = everySecondByHalves<0>(b.lo, b.hi), im = everySecondByHalves<1>(b.lo, b.hi);
    const V factor = reciprocal(re, im);
    return interleavedByHalves((aRe * re + aIm * im) * factor, (aIm * re - aRe * im) * factor);
}

// A divisor whose square won't do is brought near 1 first. One with a square of 0 counts as 0.
template <class V>
V carefulReciprocal(bool& zeroDivisor, V& re, V& im)
{
    const V square = re * re + im * im;
    zeroDivisor |= any(square == 0);
    const V leadingBit = keepBits(maximum(magnitude(re), magnitude(im)), broadcast<V>(INFINITY));
    const V unit = (isSoundDivisor(square) | (square == 0)) ? broadcast<V>(1) : 1 / leadingBit;
    re *= unit;
    im *= unit;
    return square == 0 ? broadcast<V>(NAN) : unit / (re * re + im * im);
}

constexpr auto quotients_32fc = [](bool& zeroDivisor, Halves<Vec<f32>> a, Halves<Vec<f32>> b) {
    return complexQuotient(a, b, [&](auto& re, auto& im) {
        const Vec<f32> square = re * re + im * im;
        return every(isSoundDivisor(square)) ? 1 / square : carefulReciprocal(zeroDivisor, re, im);
    });
};
constexpr auto div_32fc = warning<yrkWrnZeroDivisor, 2, 2>(quotients_32fc);

// One division for every two quotients. Only the last of an odd number has one for itself.
constexpr auto quotients_64fc = [](bool& zeroDivisor, Halves<Vec<f64>> a, Halves<Vec<f64>> b) {
    return complexQuotient(a, b, [&](auto& re, auto& im) {
        const Vec<f64> square = re * re + im * im, other = reversed<2>(square), pair = square * other;
        const Vec<f64> reciprocal = other * (1 / pair);
        if (every((square > 0x1p-500) & (square < 0x1p500))) [[likely]]
            return reciprocal;
        const auto usable = isInvertible(pair) & isSoundDivisor(square);
        const Vec<f64> careful = carefulReciprocal(zeroDivisor, re, im);
        return usable ? reciprocal : careful;
    });
};
constexpr auto quotient_64fc = [](bool& zeroDivisor, Halves<Vec<f64>> a, Halves<Vec<f64>> b) {
    return complexQuotient(a, b, [&](auto& re, auto& im) { return carefulReciprocal(zeroDivisor, re, im); });
};
constexpr auto div_64fc = [](std::ptrdiff_t n, f64c* dst, const f64c* a, const f64c* b) {
    return divideInGroups(warning<yrkWrnZeroDivisor, 4, 2>(quotients_64fc), 2,
                          warning<yrkWrnZeroDivisor, 2, 2>(quotient_64fc), 0, n, dst, a, b);
};

// --- Constants ----------------------------------------------------------------------------------------------------

// Times the reciprocal, where there is one.
template <class T, class MulC>
YrkStatus divC(const T* src, T val, T* dst, int len, MulC mulC)
{
    if (val == 0) return refuse(yrkStsZeroDivisor, len, dst, src);
    if (!hasReciprocal(val)) return elementwise([](auto x, auto y) { return x / y; }, len, dst, src, constant(val));
    return mulC(src, 1 / val, dst, len);
}

template <class C, class MulC>
YrkStatus divComplexC(const C* src, C val, C* dst, int len, MulC mulC)
{
    const auto square = [&] { return val.re * val.re + val.im * val.im; };
    if (square() == 0) return refuse(yrkStsZeroDivisor, len, dst, src);
    Part<C> unit = 1;
    if (!isSoundDivisor(square()) && std::isfinite(val.re) && std::isfinite(val.im)) {
        // Not a denormal number, which some callers have the processor take for 0.
        const int largest = std::numeric_limits<Part<C>>::max_exponent - 2;
        unit = std::ldexp(unit, -std::min(std::ilogb(std::max(std::abs(val.re), std::abs(val.im))), largest));
        val = {val.re * unit, val.im * unit};
    }
    const Part<C> factor = unit / square();
    return mulC(src, {val.re * factor, 0 - factor * val.im}, dst, len);
}

} // namespace

// clang-format off
YrkStatus yrksDiv_32f(const f32* b, const f32* a, f32* dst, int len)     { return threaded(2, forkFrom, div_32f, len, dst, a, b); }
YrkStatus yrksDiv_64f(const f64* b, const f64* a, f64* dst, int len)     { return threaded(2, forkFrom, div_64f, len, dst, a, b); }
YrkStatus yrksDiv_32fc(const f32c* b, const f32c* a, f32c* dst, int len) { return threaded(2, forkFrom, div_32fc, len, dst, a, b); }
YrkStatus yrksDiv_64fc(const f64c* b, const f64c* a, f64c* dst, int len) { return threaded(2, forkFrom, div_64fc, len, dst, a, b); }
YrkStatus yrksDivCRev_32f(const f32* src, f32 val, f32* dst, int len)    { return threaded(2, forkFrom, div_32f, len, dst, constant(val), src); }

YrkStatus yrksDiv_32f_I(const f32* src, f32* srcDst, int len)    { return yrksDiv_32f(src, srcDst, srcDst, len); }
YrkStatus yrksDiv_64f_I(const f64* src, f64* srcDst, int len)    { return yrksDiv_64f(src, srcDst, srcDst, len); }
YrkStatus yrksDiv_32fc_I(const f32c* src, f32c* srcDst, int len) { return yrksDiv_32fc(src, srcDst, srcDst, len); }
YrkStatus yrksDiv_64fc_I(const f64c* src, f64c* srcDst, int len) { return yrksDiv_64fc(src, srcDst, srcDst, len); }
YrkStatus yrksDivCRev_32f_I(f32 val, f32* srcDst, int len)       { return yrksDivCRev_32f(srcDst, val, srcDst, len); }

YrkStatus yrksDivC_32f(const f32* src, f32 val, f32* dst, int len)     { return divC(src, val, dst, len, yrksMulC_32f); }
YrkStatus yrksDivC_32f_I(f32 val, f32* srcDst, int len)                { return divC(srcDst, val, srcDst, len, yrksMulC_32f); }
YrkStatus yrksDivC_64f(const f64* src, f64 val, f64* dst, int len)     { return divC(src, val, dst, len, yrksMulC_64f); }
YrkStatus yrksDivC_64f_I(f64 val, f64* srcDst, int len)                { return divC(srcDst, val, srcDst, len, yrksMulC_64f); }
YrkStatus yrksDivC_32fc(const f32c* src, f32c val, f32c* dst, int len) { return divComplexC(src, val, dst, len, yrksMulC_32fc); }
YrkStatus yrksDivC_32fc_I(f32c val, f32c* srcDst, int len)             { return divComplexC(srcDst, val, srcDst, len, yrksMulC_32fc); }
YrkStatus yrksDivC_64fc(const f64c* src, f64c val, f64c* dst, int len) { return divComplexC(src, val, dst, len, yrksMulC_64fc); }
YrkStatus yrksDivC_64fc_I(f64c val, f64c* srcDst, int len)             { return divComplexC(srcDst, val, srcDst, len, yrksMulC_64fc); }
