// Multiplication.
#include "bench.h"

using namespace bench;

namespace {

// What a user's loop does to complex numbers, in the type that the product needs.
template <class Wide = void, class T>
T complexProduct(T a, T b)
{
    using W = std::conditional_t<std::is_void_v<Wide>, decltype(a.re), Wide>;
    return {decltype(a.re)(W(a.re) * b.re - W(a.im) * b.im), decltype(a.re)(W(a.re) * b.im + W(a.im) * b.re)};
}

// For a constant that comes between the source and the destination, as in yrksMulC.
template <class F, class C, class... Last>
auto times(F f, C val, Last... last)
{
    return [=](auto* src, auto* dst, int len) { return f(src, val, dst, len, last...); };
}
template <class F, class C, class... Last>
auto timesInPlace(F f, C val, Last... last)
{
    return [=](auto*, auto* dst, int len) { return f(val, dst, len, last...); };
}

const Group floats("Mul float", [] {
    const volatile float someValue = 1.5f;
    const float val = someValue;
    const Yrk32fc complexVal = {val, 0.5f * val};
    const Yrk64fc complexVal64 = {val, 0.5 * val};
    elementwise<float, float, float>("yrksMul_32f", yrksMul_32f, [](float a, float b) { return a * b; });
    elementwise<double, double, double>("yrksMul_64f", yrksMul_64f, [](double a, double b) { return a * b; });
    elementwise<float, float>("yrksMulC_32f", times(yrksMulC_32f, val), [=](float a) { return a * val; });
    elementwise<double, double>("yrksMulC_64f", times(yrksMulC_64f, double(val)), [=](double a) { return a * val; });
    elementwise<Yrk32fc, Yrk32fc, Yrk32fc>("yrksMul_32fc", yrksMul_32fc,
                                           [](auto a, auto b) { return complexProduct(a, b); });
    elementwise<Yrk64fc, Yrk64fc, Yrk64fc>("yrksMul_64fc", yrksMul_64fc,
                                           [](auto a, auto b) { return complexProduct(a, b); });
    elementwise<Yrk32fc, Yrk32fc>("yrksMulC_32fc", times(yrksMulC_32fc, complexVal),
                                  [=](auto a) { return complexProduct(a, complexVal); });
    elementwise<Yrk64fc, Yrk64fc>("yrksMulC_64fc", times(yrksMulC_64fc, complexVal64),
                                  [=](auto a) { return complexProduct(a, complexVal64); });
    elementwise<Yrk32fc, float, Yrk32fc>("yrksMul_32f32fc", yrksMul_32f32fc, [](float a, Yrk32fc b) {
        return Yrk32fc{a * b.re, a * b.im};
    });
});

} // namespace
