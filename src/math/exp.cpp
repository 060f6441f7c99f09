// Exponentials of floating-point numbers.
#include "yrks/math.h"

#include <cmath>

#include "flags.h"
#include "logarithm.h"
#include "loop.h"

using namespace yrk;

namespace {

template <class T>
struct Exponential {
    using V = Vec<T>;
    // Results would be denormal from the first down, and are too large above the second.
    static constexpr T lowest = sizeof(T) == 4 ? -87.336502f : -708.39599609375;
    static constexpr T highest = sizeof(T) == 4 ? 88.72283f : 709.782712893384;

    static auto ordinary(auto x) { return magnitude(x) < -lowest; }

    // e^x = 2^k e^r with r = x - k ln 2, of which the larger part is exact and is added last.
    static auto exponentFor(auto x) { return roundEven(x * std::numbers::log2e_v<T>); }
    template <class W>
    static W mantissaFor(W x, W k)
    {
        const W high = x - k * ln2High<T>, low = k * -ln2Low<T>, r = high + low;
        W p;
        if constexpr (inFloats<W>) {
            p = polynomial(r, {0.49999994f, 0.16666521f, 0.041668277f, 0.008368686f, 0.0013819801f});
        } else {
            p = polynomialInPairs(r,
                                  {0.5000000000000011, 0.16666666666666452, 0.04166666666652796, 0.008333333333476358,
                                   0.0013888888944026184, 0.0001984126953677718, 2.4801492766744152e-05,
                                   2.7557564409794622e-06, 2.7630355742386793e-07, 2.5005977097515467e-08});
        }
        return (high + (r * r * p + low)) + T(1);
    }

    static auto plain(auto x)
    {
        const auto k = exponentFor(x);
        return mantissaFor(x, k) * twoToThe(k);
    }

    [[gnu::noinline]] static V careful(V x)
    {
        // The largest results need a power of two beyond the range: it is applied in two steps.
        const V within = atLeast(atMost(x, highest), lowest), k = exponentFor(within), first = where(k > 0, 1);
        const V y = mantissaFor(within, k) * twoToThe(first) * twoToThe(k - first);
        const V numbers = choose(x > highest, INFINITY, where(x > lowest, y));
        // A signalling NaN counts as the infinity of its sign, except for the negative one of floats.
        const auto positive = timesSignOf(x, broadcast<V>(1)) > 0;
        const V others = inFloats<V>
                             ? choose(positive, choose(hasQuietBit(x), NAN, INFINITY), setBits(x, spread<V>(NAN)))
                             : choose(hasQuietBit(x), -NAN, where(positive, INFINITY));
        return choose(x == x, numbers, others);
    }
};

constexpr unsigned allButInexact = mxcsrInvalid | mxcsrDenormal | mxcsrZeroDivide | mxcsrOverflow | mxcsrUnderflow;
constexpr auto exp_32f = clearingFlags(allButInexact, allButInexact,
                                       kernelOf<8, 32>([](auto x) { return evaluate(Exponential<f32>(), x); }));

template <class T>
YrkStatus exp_64f(const T* src, f64* dst, int len)
{
    if (len < 4) return oneByOne([](f64 x) { return std::exp(x); }, len, dst, src);
    const auto rule = [](auto x) { return evaluate(Exponential<f64>(), convert<f64>(x)); };
    return checked(kernelOf<registerLanes<T>, 16>(rule), len, dst, src);
}

} // namespace

// clang-format off
YrkStatus yrksExp_32f(const f32* src, f32* dst, int len)    { return checked(exp_32f, len, dst, src); }
YrkStatus yrksExp_64f(const f64* src, f64* dst, int len)    { return exp_64f(src, dst, len); }
YrkStatus yrksExp_32f64f(const f32* src, f64* dst, int len) { return exp_64f(src, dst, len); }
YrkStatus yrksExp_32f_I(f32* srcDst, int len)               { return yrksExp_32f(srcDst, srcDst, len); }
YrkStatus yrksExp_64f_I(f64* srcDst, int len)               { return yrksExp_64f(srcDst, srcDst, len); }
