// What the tests of the elementary functions share: samples, errors in the last place, tables of exact cases.
#pragma once

#include <bit>
#include <numbers>

#include "support/control.h"
#include "support/elementwise.h"
#include "support/rounding.h"

using Real = long double;
constexpr Real pi = std::numbers::pi_v<Real>;
constexpr unsigned roundings[] = {toNearest, down, up, towardZero};

template <class T>
constexpr T inf = std::numeric_limits<T>::infinity();

// The factors from first to last, and the far ones.
inline std::vector<int> factors(int first, int last)
{
    std::vector<int> all = {INT32_MIN, -1100, -128, 127, 1100, INT32_MAX};
    for (int sf = first; sf <= last; ++sf) all.push_back(sf);
    return all;
}

inline Real roundedAs(unsigned rounding, Real x)
{
    return rounding == toNearest ? std::rint(x)
           : rounding == down    ? std::floor(x)
           : rounding == up      ? std::ceil(x)
                                 : std::trunc(x);
}

// The root of x times 2^-scaleFactor, halves to even, decided by integers alone.
template <class T>
T scaledRoot(int64_t x, int scaleFactor)
{
    using Wide = unsigned __int128;
    constexpr T largest = std::numeric_limits<T>::max();
    if (x <= 0 || scaleFactor > 33) return 0;
    const Real estimate = scaledBy(std::sqrt(Real(x)), scaleFactor);
    if (estimate >= largest) return largest;
    const Wide radicand = Wide(x) << (2 + 2 * std::max(-scaleFactor, 0));
    for (Wide y = std::max<Real>(estimate - 2, 0);; ++y) {
        const Wide half = (2 * y + 1) * (2 * y + 1) << 2 * std::max(scaleFactor, 0);
        if (radicand < half || (radicand == half && y % 2 == 0) || y == Wide(largest)) return T(y);
    }
}

// --- Samples ---------------------------------------------------------------------------------------------------------

template <class T>
std::vector<T> between(double first, double last, int count = 20000, int seed = 1)
{
    std::mt19937_64 random(seed);
    std::uniform_real_distribution<double> uniform(first, last);
    std::vector<T> values(count);
    for (T& x : values) x = T(uniform(random));
    return values;
}

// Finite numbers of every size and both signs.
template <class T>
std::vector<T> allOver(int count = 20000, int seed = 1)
{
    std::mt19937_64 random(seed);
    std::vector<T> values;
    while (int(values.size()) < count) {
        const uint64_t bits = random();
        T x;
        std::memcpy(&x, &bits, sizeof x);
        if constexpr (std::is_integral_v<T>) values.push_back(x >> random() % (8 * sizeof x));
        else if (std::isfinite(x)) values.push_back(x);
    }
    return values;
}

template <class T>
std::vector<T> everyValue()
{
    std::vector<T> values;
    for (int x = std::numeric_limits<T>::min(); x <= std::numeric_limits<T>::max(); ++x) values.push_back(T(x));
    return values;
}

template <class T>
std::vector<T> operator+(std::vector<T> a, const std::vector<T>& b)
{
    a.insert(a.end(), b.begin(), b.end());
    return a;
}

template <class C>
std::vector<C> complexOf(const std::vector<PartOf<C>>& re, const std::vector<PartOf<C>>& im)
{
    std::vector<C> values;
    for (std::size_t i = 0; i < re.size(); ++i) values.push_back({re[i], im[i]});
    return values;
}
template <class C>
std::vector<C> complexEdges()
{
    const auto [re, im] = cross(edges<PartOf<C>>(), edges<PartOf<C>>());
    return complexOf<C>(re, im);
}
template <class C>
std::vector<C> complexAllOver(int count = 20000)
{
    return complexOf<C>(allOver<PartOf<C>>(count, 1), allOver<PartOf<C>>(count, 2));
}
template <class C>
std::vector<C> complexWithin(double bound, int count = 20000)
{
    return complexOf<C>(between<PartOf<C>>(-bound, bound, count, 1), between<PartOf<C>>(-bound, bound, count, 2));
}

// Parts of a like size, which is any that the type has.
template <class C>
std::vector<C> complexOfEverySize()
{
    using Range = std::numeric_limits<PartOf<C>>;
    constexpr int first = Range::min_exponent - Range::digits;
    std::vector<C> values = complexWithin<C>(1);
    int turn = 0;
    for (C& z : values) {
        const int exponent = first + turn++ % (Range::max_exponent - first + 1);
        z = {std::ldexp(z.re, exponent), std::ldexp(z.im, exponent)};
    }
    return values;
}

// --- Running and judging ---------------------------------------------------------------------------------------------

template <class D, class... S>
using Operation = std::type_identity_t<std::function<YrkStatus(const S*..., D*, int)>>;

// What an operation writes under a control word.
template <class D, class S>
std::vector<D> resultsOf(const Operation<D, S>& operation, const std::vector<S>& src, unsigned control = toNearest)
{
    std::vector<D> dst(src.size());
    const Under under(control);
    EXPECT_GE(operation(src.data(), dst.data(), int(src.size())), yrkStsOk);
    return dst;
}

// An operation on two vectors of parts, as one on complex numbers.
template <class C, class F>
auto onParts(F operation)
{
    return [=](const C* src, auto* dst, int len) {
        std::vector<PartOf<C>> re, im;
        for (int i = 0; i < len; ++i) re.push_back(src[i].re), im.push_back(src[i].im);
        return operation(re.data(), im.data(), dst, len);
    };
}

// Every element against judge(element, result).
template <class D, class S>
void expectEach(const Operation<D, S>& operation, const std::vector<S>& src, unsigned control,
                const std::type_identity_t<std::function<bool(S, D)>>& judge)
{
    const std::vector<D> dst = resultsOf<D>(operation, src, control);
    for (std::size_t i = 0; i < src.size(); ++i) {
        ASSERT_TRUE(judge(src[i], dst[i])) << show(src[i]) << " gives " << show(dst[i]) << " under control " << control;
    }
}

template <class D, class S>
void expectExactly(const Operation<D, S>& operation, const std::vector<S>& src, unsigned control,
                   const std::type_identity_t<std::function<D(S)>>& reference)
{
    expectEach<D>(operation, src, control, [&](S x, D result) { return same(result, reference(x)); });
}

// In units in the last place of a number of that size.
template <class T>
Real ulps(T result, Real exact, Real size)
{
    using Range = std::numeric_limits<T>;
    if (result == T(exact) && std::isinf(result)) return 0;
    return std::abs(result - exact) /
           std::ldexp(Real(Range::epsilon()), std::max(std::ilogb(size), Range::min_exponent - 1));
}

// Within so many units to nearest, and within 8 in the other roundings.
template <class D, class S>
void expectWithin(Real bound, const Operation<D, S>& operation, const std::vector<S>& src,
                  const std::type_identity_t<std::function<Real(S)>>& exact)
{
    for (unsigned rounding : roundings) {
        expectEach<D>(operation, src, rounding, [&](S x, D result) {
            const Real y = exact(x);
            return ulps(result, y, y) <= (rounding == toNearest ? bound : 8);
        });
    }
}

// Bit for bit in every rounding, those of a NaN too.
template <class D, class S>
void expectCases(const Operation<D, S>& operation, const std::vector<std::pair<S, D>>& cases,
                 std::vector<unsigned> controls = {toNearest, down, up, towardZero})
{
    for (unsigned control : controls) {
        for (auto [x, y] : cases) {
            const D result = resultsOf<D>(operation, std::vector<S>(5, x), control)[2];
            EXPECT_EQ(std::memcmp(&result, &y, sizeof y), 0)
                << show(x) << " gives " << show(result) << ", not " << show(y) << ", under control " << control;
        }
    }
}

inline auto ignoringWarnings(auto operation)
{
    return [=](auto... arguments) { return std::min<YrkStatus>(operation(arguments...), yrkStsOk); };
}

// An element gets what it gets among its likes, at any length and address, beside any others and in place; nothing
// around the vectors is touched, and bad arguments are refused.
template <class D, class S>
void expectSameAnywhere(const Operation<D, S>& operation, const std::vector<S>& src,
                        const std::type_identity_t<std::function<YrkStatus(S*, int)>>& overwriting = {})
{
    const auto alone = [&](S x) { return resultsOf<D>(operation, std::vector<S>(4, x))[0]; };
    expectElementwise<D>(ignoringWarnings(operation), alone, src);
    if constexpr (std::is_same_v<D, S>) {
        if (overwriting) expectElementwise<D>(inPlace{ignoringWarnings(overwriting)}, alone, src);
    }
}

// The same for two vectors of parts, against the operation on one of complex numbers.
template <class D, class C>
void expectSplitLikeJoined(const Operation<D, PartOf<C>, PartOf<C>>& split, const Operation<D, C>& joined,
                           const std::vector<C>& src)
{
    std::vector<PartOf<C>> re, im;
    for (C z : src) re.push_back(z.re), im.push_back(z.im);
    const auto alone = [&](PartOf<C> x, PartOf<C> y) { return resultsOf<D>(joined, std::vector<C>{{x, y}})[0]; };
    expectElementwise<D>(split, alone, re, im);
    expectSameAnywhere<D>(joined, src);
}

// Runs of ordinary elements, long enough for whole blocks of them, between runs of others.
template <class T>
std::vector<T> mixed(const std::vector<T>& ordinary, const std::vector<T>& others)
{
    std::vector<T> values;
    for (std::size_t i = 0; i < others.size(); ++i) {
        values.push_back(others[i]);
        if (i % 8 == 7) values = values + taken(ordinary, values.size(), 45);
    }
    return values;
}

// --- Not numbers, and flags ------------------------------------------------------------------------------------------

template <class T>
constexpr T quietNaN = std::numeric_limits<T>::quiet_NaN();
template <class T>
constexpr T signallingNaN = std::numeric_limits<T>::signaling_NaN();
template <class T>
constexpr T withPayload = [] {
    if constexpr (sizeof(T) == 4) return std::bit_cast<T>(0x7FC01234);
    else return std::bit_cast<T>(0x7FF8000000001234);
}();

enum Flag : unsigned {
    invalid = 1,
    denormal = 2,
    zeroDivide = 4,
    overflow = 8,
    underflow = 16,
    inexact = 32,
    allFlags = 63
};

// The flags after a call that found some set.
inline unsigned flagsAfter(unsigned before, const std::function<void()>& call, unsigned masks = 0x1F80)
{
    const unsigned callers = _mm_getcsr();
    _mm_setcsr(masks | before);
    call();
    const unsigned after = _mm_getcsr();
    _mm_setcsr(callers);
    EXPECT_EQ(after & ~allFlags, masks);
    return after & allFlags;
}
