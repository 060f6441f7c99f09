// Cube roots.
#include "yrks/math.h"

#include "common/scale.h"
#include "flags.h"
#include "loop.h"

using namespace yrk;

namespace {

// Of normal positive numbers. The bits of a float are nearly its logarithm, so a third of them, with two thirds of the
// exponent's bias put back, is the root to 3 percent. Each of Newton's steps squares that error.
template <class V>
V cubeRoot(V a)
{
    const auto third = [](Vec<f32> v) {
        return (Vec<f32>)_mm256_cvttps_epi32(_mm256_cvtepi32_ps((__m256i)v) * (1.0f / 3) + 709958130.0f);
    };
    V y = piecewise(third, a);
    unrolled<1, 3>([&](int) { y = y + (a / (y * y) - y) * (1.0f / 3); });
    return y;
}

struct CubeRoot {
    static auto ordinary(auto x) { return isNormalAndPositive(magnitude(x)); }
    static auto plain(auto x) { return timesSignOf(x, cubeRoot(magnitude(x))); }
    [[gnu::noinline]] static Vec<f32> careful(Vec<f32> x)
    {
        const auto tiny = magnitude(x) < std::numeric_limits<f32>::min(), finite = magnitude(x) < infinityOf<Vec<f32>>;
        return choose(tiny, 0, choose(finite, plain(choose(finite & ~tiny, x, 1)), x));
    }
};

template <class F>
constexpr auto kernel(F rule)
{
    return clearingFlags(mxcsrInvalid | mxcsrUnderflow, mxcsrInvalid | mxcsrUnderflow, kernelOf<8, 32>(rule));
}

constexpr auto cubeRoot_32f = kernel([](auto x) { return evaluate(CubeRoot(), x); });

auto cubeRoot_32s16s(int scaleFactor)
{
    const f32 factor = scaleFactor > 126 ? 0 : powerOfTwo_32f(-std::max(scaleFactor, -16));
    return kernel([=](auto elements) {
        const auto x = convert<f32>(elements), a = magnitude(x);
        return roundedTo<s16>(timesSignOf(x, where(a > 0.0f, cubeRoot(atLeast(a, 1)) * factor)));
    });
}

} // namespace

// clang-format off
YrkStatus yrksCubrt_32f(const f32* src, f32* dst, int len)                { return checked(cubeRoot_32f, len, dst, src); }
YrkStatus yrksCubrt_32s16s_Sfs(const s32* src, s16* dst, int len, int sf) { return checked(cubeRoot_32s16s(sf), len, dst, src); }
