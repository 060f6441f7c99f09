// Multiplication.
#include "bench.h"

using namespace bench;

namespace {

// A function whose constant comes between the source and the destination.
template <class F, class C, class... Last>
auto times(F f, C val, Last... last)
{
    // The constant and the last arguments are copied into the result: times(f, val, 12) calls
    // f(src, val, dst, len, 12).
    return [=](auto* src, auto* dst, int len) { return f(src, val, dst, len, last...); };
}

// What a user's loop does to complex numbers, with the parts of the product in a type that holds them.
template <class Exact, class C>
auto complexParts(C a, C b)
{
    // One factor is converted before multiplying, so products and sums are formed in Exact: (1 +
    // 2i) * (3 + 4i) gives 3 - 8 = -5 and 4 + 6 = 10.
    return std::pair{Exact(a.re) * b.re - Exact(a.im) * b.im, Exact(a.re) * b.im + Exact(a.im) * b.re};
}
// The parts' own type serves as Exact, which suits floating point, where nothing has to be
// clamped.
const auto complexProduct = [](auto a, auto b) {
    const auto [re, im] = complexParts<decltype(a.re)>(a, b);
    return decltype(a){re, im};
};
// The scale factor is applied to the finished sums, so each part is rounded and clamped once.
// Rounding the two products separately could give another result.
template <class Exact, class C>
C scaledProduct(C a, C b, int sf)
{
    // Exact has to be wider than the parts: the callers take int for 16 bits and int64_t for 32.
    const auto [re, im] = complexParts<Exact>(a, b);
    return {scaled<decltype(a.re)>(re, sf), scaled<decltype(a.re)>(im, sf)};
}

// 32 bits hold the product, and what is shifted left may be clamped before.
uint16_t scaledProduct_16u(uint32_t a, uint32_t b, int sf)
{
    // Before a left shift, clamping loses nothing, since a product above 65535 ends up clamped
    // anyway: 300 * 300 = 90000 becomes 65535, then 262140 for sf = -2, then 65535 again. The
    // shifted value stays within 32 bits down to sf = -16.
    return scaled<uint16_t>(sf < 0 ? std::min<uint32_t>(a * b, UINT16_MAX) : a * b, sf);
}

// A constant that the compiler doesn't know, as the library doesn't.
const volatile int someNumber = 1234;

const Group floats("Mul", [] {
    // Reading the volatile once into a plain constant keeps the rivals' loops from loading it
    // again for every element, which would also stop them from being vectorized.
    const float val = float(someNumber);
    const Yrk32fc val_32fc = {val, -val};
    const Yrk64fc val_64fc = {val, -val};
    elementwise<float, float, float>("yrksMul_32f", yrksMul_32f, [](float a, float b) { return a * b; });
    elementwise<double, double, double>("yrksMul_64f", yrksMul_64f, [](double a, double b) { return a * b; });
    elementwise<Yrk32fc, Yrk32fc, Yrk32fc>("yrksMul_32fc", yrksMul_32fc, complexProduct);
    elementwise<Yrk64fc, Yrk64fc, Yrk64fc>("yrksMul_64fc", yrksMul_64fc, complexProduct);
    // The types are the destination's, then the sources' in the order of the call. A real factor
    // needs two multiplications per element instead of a full complex product.
    elementwise<Yrk32fc, float, Yrk32fc>("yrksMul_32f32fc", yrksMul_32f32fc, [](float a, Yrk32fc b) {
        return Yrk32fc{a * b.re, a * b.im};
    });
    elementwise<float, float>("yrksMulC_32f", times(yrksMulC_32f, val), [=](float a) { return a * val; });
    elementwise<double, double>("yrksMulC_64f", times(yrksMulC_64f, val), [=](double a) { return a * val; });
    elementwise<Yrk32fc, Yrk32fc>("yrksMulC_32fc", times(yrksMulC_32fc, val_32fc),
                                  [=](Yrk32fc a) { return complexProduct(a, val_32fc); });
    elementwise<Yrk64fc, Yrk64fc>("yrksMulC_64fc", times(yrksMulC_64fc, val_64fc),
                                  [=](Yrk64fc a) { return complexProduct(a, val_64fc); });
    // Scale factor 12 divides by 4096, which the rival folds into its constant, leaving one
    // multiplication per element. It clamps before the cast, because converting a float outside
    // the range of int16_t is undefined.
    elementwise<int16_t, float>("yrksMulC_32f16s_Sfs", times(yrksMulC_32f16s_Sfs, val, 12), [=](float a) {
        const float x = a * (val / 4096);
        return int16_t(std::min(std::max(x, -32768.0f), 32767.0f));
    });
    // The product is exact in int and is rounded once, on conversion: 30000 * 30000 is beyond the
    // 24 bits up to which float holds every integer.
    elementwise<float, int16_t, int16_t>("yrksMul_16s32f", yrksMul_16s32f, [](int a, int b) { return float(a * b); });
    // No clamping is needed: 255 * 255 = 65025 fits 16 bits.
    elementwise<uint16_t, uint8_t, uint8_t>("yrksMul_8u16u", yrksMul_8u16u,
                                            [](int a, int b) { return uint16_t(a * b); });
});

const Group integers("Mul integers", [] {
    const int val = someNumber;
    const Yrk16sc val_16sc = {int16_t(val), int16_t(-val)};
    const Yrk32sc val_32sc = {val, -val};
    // The constant takes 51 bits, so that products leave 64 bits too: from a sample of 6798 on
    // they pass INT64_MAX.
    const int64_t val_64s = int64_t(val) << 40;
    // 0 keeps the product, 5 divides by 32 and -2 multiplies by 4. Halves go to even in scaled:
    // for sf = 5, 48 gives (48 + 15 + 1) >> 5 = 2 and 80 gives (80 + 15 + 0) >> 5 = 2.
    for (int sf : {0, 5, -2}) {
        const std::string by = " by " + std::to_string(sf);
        elementwise<uint8_t, uint8_t, uint8_t>("yrksMul_8u_Sfs" + by, with(yrksMul_8u_Sfs, sf),
                                               [=](int a, int b) { return scaled<uint8_t>(a * b, sf); });
        // The 16-bit values become uint32_t on the way into scaledProduct_16u. Multiplied
        // directly, they would be promoted to int, which 65535 * 65535 overflows.
        elementwise<uint16_t, uint16_t, uint16_t>("yrksMul_16u_Sfs" + by, with(yrksMul_16u_Sfs, sf),
                                                  [=](uint16_t a, uint16_t b) { return scaledProduct_16u(a, b, sf); });
        elementwise<int16_t, int16_t, int16_t>("yrksMul_16s_Sfs" + by, with(yrksMul_16s_Sfs, sf),
                                               [=](int a, int b) { return scaled<int16_t>(a * b, sf); });
        // int just holds the mixed product: 65535 * -32768 is -2147450880.
        elementwise<int16_t, uint16_t, int16_t>("yrksMul_16u16s_Sfs" + by, with(yrksMul_16u16s_Sfs, sf),
                                                [=](int a, int b) { return scaled<int16_t>(a * b, sf); });
        // The product itself fits 32 bits, but for sf = -2 it is multiplied by 4 before it is
        // clamped: 900000000 becomes 3600000000, which needs int64_t.
        elementwise<int32_t, int16_t, int16_t>("yrksMul_16s32s_Sfs" + by, with(yrksMul_16s32s_Sfs, sf),
                                               [=](int64_t a, int64_t b) { return scaled<int32_t>(a * b, sf); });
        elementwise<int32_t, int32_t, int32_t>("yrksMul_32s_Sfs" + by, with(yrksMul_32s_Sfs, sf),
                                               [=](int64_t a, int64_t b) { return scaled<int32_t>(a * b, sf); });
        // Neither rounded nor clamped: the cast keeps the low 32 bits of the shifted product. For
        // sf = -2, 30000 * 30000 gives 3600000000, which wraps to -694967296.
        elementwise<int32_t, int32_t, int32_t>(
            "yrksMul_Low_32s_Sfs" + by, with(yrksMul_Low_32s_Sfs, sf),
            [=](int64_t a, int64_t b) { return int32_t(sf < 0 ? a * b << -sf : a * b >> sf); });
        elementwise<Yrk16sc, Yrk16sc, Yrk16sc>("yrksMul_16sc_Sfs" + by, with(yrksMul_16sc_Sfs, sf),
                                               [=](Yrk16sc a, Yrk16sc b) { return scaledProduct<int>(a, b, sf); });
        elementwise<Yrk32sc, Yrk32sc, Yrk32sc>("yrksMul_32sc_Sfs" + by, with(yrksMul_32sc_Sfs, sf),
                                               [=](Yrk32sc a, Yrk32sc b) { return scaledProduct<int64_t>(a, b, sf); });
        elementwise<uint16_t, uint16_t>("yrksMulC_16u_Sfs" + by, times(yrksMulC_16u_Sfs, uint16_t(val), sf),
                                        [=](uint16_t a) { return scaledProduct_16u(a, val, sf); });
        elementwise<int16_t, int16_t>("yrksMulC_16s_Sfs" + by, times(yrksMulC_16s_Sfs, int16_t(val), sf),
                                      [=](int a) { return scaled<int16_t>(a * val, sf); });
        elementwise<Yrk16sc, Yrk16sc>("yrksMulC_16sc_Sfs" + by, times(yrksMulC_16sc_Sfs, val_16sc, sf),
                                      [=](Yrk16sc a) { return scaledProduct<int>(a, val_16sc, sf); });
        elementwise<int32_t, int32_t>("yrksMulC_32s_Sfs" + by, times(yrksMulC_32s_Sfs, val, sf),
                                      [=](int64_t a) { return scaled<int32_t>(a * val, sf); });
        elementwise<Yrk32sc, Yrk32sc>("yrksMulC_32sc_Sfs" + by, times(yrksMulC_32sc_Sfs, val_32sc, sf),
                                      [=](Yrk32sc a) { return scaledProduct<int64_t>(a, val_32sc, sf); });
        // This function works in place, so the source is ignored and dst is both input and output;
        // a repeated call goes on from the result of the one before. The rival multiplies in 128
        // bits to clamp a product that has left 64.
        elementwise<int64_t, int64_t>(
            "yrksMulC_64s_ISfs" + by,
            [=](auto*, auto* srcDst, int len) { yrksMulC_64s_ISfs(val_64s, srcDst, len, sf); },
            [=](__int128 a) { return scaled<int64_t>(a * val_64s, sf); });
    }
});

// Spectra of even length.
template <class T>
void comparePacked(const std::string& name, auto ours, int firstBin, auto product, auto complexProduct)
{
    // For even len, two elements are real bins and the others are pairs of real and imaginary
    // part. With firstBin = 1 the real ones are the first and the last, with firstBin = 2 the
    // first two.
    const auto loop = [=](const T* a, const T* b, T* dst, int len) __attribute__((noinline))
    {
        const int lastReal = firstBin == 2 ? 1 : len - 1;
        dst[0] = product(a[0], b[0]);
        dst[lastReal] = product(a[lastReal], b[lastReal]);
        // For len = 16 this takes seven pairs: from 1 to 14 with firstBin = 1, and from 2 to 15
        // with firstBin = 2. An odd len would break the pairing.
        for (int i = firstBin; i < len - 1; i += 2) complexProduct(a + i, b + i, dst + i);
    };
    for (int len : {16, 1024, 1000000}) {
        Samples<T> a(len), b(len), dst(len);
        // The casts matter: what with() returns takes its arguments by value, and Samples can't be
        // copied.
        compare(
            name, len, [&] { ours((const T*)a, (const T*)b, (T*)dst, len); }, [&] { loop(a, b, dst, len); });
    }
}

const Group packed("MulPack MulPerm", [] {
    const auto product = [](auto a, auto b) { return a * b; };
    // dst must be apart from a and b, since dst[0] is written before a[0] and b[0] are read again.
    const auto complexProduct = [](auto* a, auto* b, auto* dst) {
        dst[0] = a[0] * b[0] - a[1] * b[1];
        dst[1] = a[0] * b[1] + a[1] * b[0];
    };
    comparePacked<float>("yrksMulPack_32f", yrksMulPack_32f, 1, product, complexProduct);
    comparePacked<double>("yrksMulPack_64f", yrksMulPack_64f, 1, product, complexProduct);
    comparePacked<float>("yrksMulPerm_32f", yrksMulPerm_32f, 2, product, complexProduct);
    comparePacked<double>("yrksMulPerm_64f", yrksMulPerm_64f, 2, product, complexProduct);
    // Applied to the whole sum, in int, and clamped after the shift: 1000 * 1000 gives 31250,
    // while 30000 * 30000 gives 28125000 and so 32767.
    const auto down = [](int x) { return clamped<int16_t>(x >> 5); };
    comparePacked<int16_t>(
        "yrksMulPerm_16s_Sfs", with(yrksMulPerm_16s_Sfs, 5), 2, [=](int a, int b) { return down(a * b); },
        [=](auto* a, auto* b, auto* dst) {
            dst[0] = down(a[0] * b[0] - a[1] * b[1]);
            dst[1] = down(a[0] * b[1] + a[1] * b[0]);
        });
});

} // namespace
