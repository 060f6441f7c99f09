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

template <class T>
void comparePacked(const std::string& name, auto ours, int firstComplex, auto real, auto complex)
{
    const auto loop = [=](const T* a, const T* b, T* dst, int len) __attribute__((noinline))
    {
        dst[0] = real(a[0], b[0]);
        dst[firstComplex == 2 ? 1 : len - 1] = real(a[1], b[1]);
        for (int i = firstComplex; i < len - 1; i += 2) complex(a + i, b + i, dst + i);
    };
    for (int len : {16, 1024, 1000000}) {
        Samples<T> a(len), b(len), dst(len);
        compare(
            name, len, [&] { ours((const T*)a, (const T*)b, (T*)dst, len); }, [&] { loop(a, b, dst, len); });
    }
}

const Group packed("MulPack MulPerm", [] {
    const auto real = [](auto a, auto b) { return a * b; };
    const auto complex = [](auto* a, auto* b, auto* dst) {
        dst[0] = a[0] * b[0] - a[1] * b[1];
        dst[1] = a[0] * b[1] + a[1] * b[0];
    };
    const auto conjugate = [](auto* a, auto* b, auto* dst) {
        const auto re = a[0] * b[0] + a[1] * b[1];
        dst[1] = a[1] * b[0] - a[0] * b[1];
        dst[0] = re;
    };
    comparePacked<float>("yrksMulPack_32f", yrksMulPack_32f, 1, real, complex);
    comparePacked<float>("yrksMulPerm_32f", yrksMulPerm_32f, 2, real, complex);
    comparePacked<double>("yrksMulPerm_64f", yrksMulPerm_64f, 2, real, complex);
    comparePacked<float>("yrksMulPackConj_32f_I", [](auto* a, auto*, auto* dst, int len) { yrksMulPackConj_32f_I(a, dst, len);}, 1, real, conjugate);
    const auto down = [](int x) { return clamped<int16_t>(x >> 5); };
    const auto real16 = [=](int a, int b) { return down(a * b); };
    const auto complex16 = [=](auto* a, auto* b, auto* dst) {
        dst[0] = down(a[0] * b[0] - a[1] * b[1]);
        dst[1] = down(a[0] * b[1] + a[1] * b[0]);
    };
    comparePacked<int16_t>("yrksMulPerm_16s_Sfs", with(yrksMulPerm_16s_Sfs, 5), 2, real16, complex16);
});

template <class T, class C>
C scaledComplexProduct(C a, C b, int sf)
{
    const int64_t re = int64_t(a.re) * b.re - int64_t(a.im) * b.im, im = int64_t(a.re) * b.im + int64_t(a.im) * b.re;
    return {scaled<T>(re, sf), scaled<T>(im, sf)};
}

const Group integers("Mul integers", [] {
    for (int sf : {0, 5, 70, -2}) {
        const std::string by = " by " + std::to_string(sf);
        elementwise<uint8_t, uint8_t, uint8_t>("yrksMul_8u_Sfs" + by, with(yrksMul_8u_Sfs, sf),
                                               [=](int a, int b) { return scaled<uint8_t>(a * b, sf); });
        elementwise<int16_t, int16_t, int16_t>("yrksMul_16s_Sfs" + by, with(yrksMul_16s_Sfs, sf),
                                               [=](int a, int b) { return scaled<int16_t>(a * b, sf); });
        elementwise<uint16_t, uint16_t, uint16_t>("yrksMul_16u_Sfs" + by, with(yrksMul_16u_Sfs, sf),
                                               [=](int64_t a, int64_t b) { return scaled<uint16_t>(a * b, sf); });
        const volatile int someInteger = 12345;
        const int val = someInteger;
        elementwise<int32_t, int32_t>("yrksMulC_32s_Sfs" + by, times(yrksMulC_32s_Sfs, val, sf),
                                               [=](int64_t a) { return scaled<int32_t>(a * val, sf); });
        const Yrk16sc val16 = {int16_t(val), -7};
        elementwise<Yrk16sc, Yrk16sc, Yrk16sc>("yrksMul_16sc_Sfs" + by, with(yrksMul_16sc_Sfs, sf),
                                               [=](Yrk16sc a, Yrk16sc b) { return scaledComplexProduct<int16_t>(a, b, sf); });
        elementwise<Yrk16sc, Yrk16sc>("yrksMulC_16sc_Sfs" + by, times(yrksMulC_16sc_Sfs, val16, sf),
                                               [=](Yrk16sc a) { return scaledComplexProduct<int16_t>(a, val16, sf); });
        elementwise<Yrk32sc, Yrk32sc, Yrk32sc>("yrksMul_32sc_Sfs" + by, with(yrksMul_32sc_Sfs, sf),
                                               [=](Yrk32sc a, Yrk32sc b) { return scaledComplexProduct<int32_t>(a, b, sf); });
        const int64_t val64 = int64_t(val) << 30;
        elementwise<int64_t, int64_t>("yrksMulC_64s_ISfs" + by, timesInPlace(yrksMulC_64s_ISfs, val64, sf),
                                               [=](__int128 a) { return scaled<int64_t>(a * val64, sf); });
    }
});

} // namespace
