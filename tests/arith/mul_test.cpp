// Multiplication.
#include "support/elementwise.h"
#include "support/scale.h"

namespace {

// An operation with a constant between the source and the destination, or before the vector that it writes over.
auto times(auto operation, auto val, auto... last)
{
    return [=](auto* src, auto* dst, int len) { return operation(src, val, dst, len, last...); };
}
auto timesInPlace(auto operation, auto val, auto... last)
{
    return inPlace{[=](auto* srcDst, int len) { return operation(val, srcDst, len, last...); }};
}

template <class T>
auto complexNumbers()
{
    using C = std::conditional_t<std::is_same_v<T, float>, Yrk32fc, Yrk64fc>;
    const auto [re, im] = cross(edges<T>(), edges<T>());
    std::vector<C> numbers(re.size());
    for (std::size_t i = 0; i < re.size(); ++i) numbers[i] = {re[i], im[i]};
    return numbers;
}

// Each product rounded, then their sum: infinities aren't recovered.
template <class C>
C complexProduct(C a, C b)
{
    using T = decltype(a.re);
    volatile T rr = a.re * b.re, ii = a.im * b.im, ri = a.re * b.im, ir = a.im * b.re;
    return {rr - ii, ri + ir};
}

template <class T>
void expectRealProducts(auto mul, auto mulInPlace, auto mulC, auto mulCInPlace)
{
    const auto [a, b] = cross(edges<T>(), edges<T>());
    const auto product = [](T x, T y) { return x * y; };
    expectElementwise<T>(mul, product, a, b);
    expectElementwise<T>(inPlace{mulInPlace}, product, a, b);
    for (T val : edges<T>()) {
        SCOPED_TRACE(val);
        // 1 keeps and 0 clears whatever is there.
        const auto expected = [=](T x) { return val == 1 ? x : val == 0 ? 0 : x * val; };
        expectElementwise<T>(times(mulC, val), expected, edges<T>());
        expectElementwise<T>(timesInPlace(mulCInPlace, val), expected, edges<T>());
    }
}

template <class T>
void expectComplexProducts(auto mul, auto mulInPlace, auto mulC, auto mulCInPlace)
{
    const auto a = complexNumbers<T>();
    using C = typename decltype(a)::value_type;
    auto b = a;
    std::shuffle(b.begin(), b.end(), std::mt19937(1));
    const auto product = [](C x, C y) { return complexProduct(x, y); };
    expectElementwise<C>(mul, product, a, b);
    expectElementwise<C>(inPlace{mulInPlace}, product, a, b);
    for (C val : {C{1, 0}, C{0, 0}, C{T(0.1), T(-3)}, C{std::numeric_limits<T>::infinity(), 1}}) {
        SCOPED_TRACE(show(val));
        const auto expected = [=](C x) { return complexProduct(x, val); };
        expectElementwise<C>(times(mulC, val), expected, a);
        expectElementwise<C>(timesInPlace(mulCInPlace, val), expected, a);
    }
}

TEST(Mul, FollowsFloatingPoint)
{
    expectRealProducts<float>(yrksMul_32f, yrksMul_32f_I, yrksMulC_32f, yrksMulC_32f_I);
    expectRealProducts<double>(yrksMul_64f, yrksMul_64f_I, yrksMulC_64f, yrksMulC_64f_I);
    expectComplexProducts<float>(yrksMul_32fc, yrksMul_32fc_I, yrksMulC_32fc, yrksMulC_32fc_I);
    expectComplexProducts<double>(yrksMul_64fc, yrksMul_64fc_I, yrksMulC_64fc, yrksMulC_64fc_I);

    const auto numbers = complexNumbers<float>();
    const auto [factors, _] = cross(edges<float>(), std::vector<int>(7));
    const auto bothParts = [](float x, Yrk32fc y) { return Yrk32fc{x * y.re, x * y.im}; };
    expectElementwise<Yrk32fc>(yrksMul_32f32fc, bothParts, factors, numbers);
    expectElementwise<Yrk32fc>(inPlace{yrksMul_32f32fc_I}, bothParts, factors, numbers);
}

TEST(Mul, Of64BitsByAConstant)
{
    for (int64_t val :
         {int64_t(0), int64_t(1), int64_t(-1), int64_t(3), int64_t(145295143558111), INT64_MAX, INT64_MIN}) {
        for (int sf : {0, 1, 2, 62, 63, 64, 65, 126, 127, INT32_MAX, -1, -62, -63, INT32_MIN}) {
            SCOPED_TRACE(std::to_string(val) + " scaled by " + std::to_string(sf));
            const auto expected = [=](int64_t x) { return scaledExactly<int64_t>(__int128(x) * val, sf); };
            expectElementwise<int64_t>(timesInPlace(yrksMulC_64s_ISfs, val, sf), expected, edges<int64_t>());
        }
    }
}

} // namespace
