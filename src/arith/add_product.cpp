// Products added into an accumulator.
#include "yrks/arith.h"

#include "common/control_word.h"
#include "common/scale.h"

using namespace yrk;

namespace {

constexpr auto addProduct = [](auto a, auto b, auto d) { return a * b + d; };

// The product of a complex pair goes into the accumulator term by term, or as a whole.
constexpr auto addTerms = [](auto a, auto b, auto d) {
    return subAdd(d + a * realTwice(b), swapParts(a) * imagTwice(b));
};
constexpr auto addWhole = [](auto a, auto b, auto d) {
    return d + subAdd(a * realTwice(b), swapParts(a) * imagTwice(b));
};

// The two orders can differ in the last bit, and which one an element gets is part of the operation: whole products in
// the blocks of four from the accumulator's first 16-byte boundary on, unless the sources stand on one there too.
YrkStatus addProduct_32fc(const f32c* a, const f32c* b, f32c* dst, int len)
{
    const YrkStatus status = checkVectors(len, a, b, dst);
    if (status != yrkStsOk) return status;
    const auto standsOn = [](int boundary, const void* p) { return std::uintptr_t(p) % boundary == 0; };
    const int head = standsOn(8, dst) && !standsOn(16, dst);
    const int blocks = len < 5 ? 0 : (len - head) / 4 * 4;
    const bool aligned = standsOn(8, dst) && standsOn(16, a + head) && standsOn(16, b + head);
    const auto add = [=](auto f, int from, int count) {
        if (count > 0) elementwise<2>(f, count, dst + from, a + from, b + from, dst + from);
    };
    if (aligned || blocks == 0) {
        add(addTerms, 0, len);
    } else {
        add(addTerms, 0, head);
        add(addWhole, head, blocks);
        add(addTerms, head + blocks, len - head - blocks);
    }
    return yrkStsOk;
}

struct AddProduct {
    static constexpr bool exactFillsItsType = true;

    static auto exact(Vec<s16> a, Vec<s16> b, Vec<s16> d)
    {
        return piecewise([](auto product, auto x) { return product + x; }, exactProduct(a, b), convert<s32>(d));
    }
    static auto clamped(Vec<s16> a, Vec<s16> b, Vec<s16> d) { return saturate<s16>(exact(a, b, d)); }

    static auto exact(Vec<s16> a, Vec<s16> b, Halves<Vec<s32>> d)
    {
        return piecewise([](auto product, auto x) { return product + x; }, convert<f64>(exactProduct(a, b)),
                         convert<f64>(d));
    }
    static auto clamped(Vec<s16> a, Vec<s16> b, Halves<Vec<s32>> d)
    {
        return piecewise([](auto product, auto x) { return addSaturated(product, x); }, exactProduct(a, b), d);
    }
};

// In double precision throughout: beyond 53 bits the sum is rounded before it is scaled. From factor 63 on the results
// are zeros, also where the rule would leave a 1.
YrkStatus addProduct_32s(const s32* a, const s32* b, s32* dst, int len, int scaleFactor)
{
    const f64 factor = scaleFactor > 62 ? 0 : powerOfTwo_64f(-std::max(scaleFactor, -31));
    const auto add = [=](auto x, auto y, auto d) {
        return saturate<s32>(roundEven((convert<f64>(x) * convert<f64>(y) + convert<f64>(d)) * factor));
    };
    return underRounding(roundToNearest, [=] { return elementwise(add, len, dst, a, b, dst); });
}

} // namespace

// clang-format off
YrkStatus yrksAddProductC_32f(const f32* src, f32 val, f32* srcDst, int len)       { return oneByOne([=](f32 x, f32 d) { return val * x + d; }, len, srcDst, src, srcDst); }
YrkStatus yrksAddProduct_32f(const f32* a, const f32* b, f32* srcDst, int len)     { return oneByOne(addProduct, len, srcDst, a, b, srcDst); }
YrkStatus yrksAddProduct_64f(const f64* a, const f64* b, f64* srcDst, int len)     { return oneByOne(addProduct, len, srcDst, a, b, srcDst); }
YrkStatus yrksAddProduct_32fc(const f32c* a, const f32c* b, f32c* srcDst, int len) { return addProduct_32fc(a, b, srcDst, len); }
YrkStatus yrksAddProduct_64fc(const f64c* a, const f64c* b, f64c* srcDst, int len) { return elementwise(addTerms, len, srcDst, a, b, srcDst); }

YrkStatus yrksAddProduct_16s_Sfs(const s16* a, const s16* b, s16* srcDst, int len, int sf)    { return scaled<AddProduct>(sf, len, srcDst, a, b, srcDst); }
YrkStatus yrksAddProduct_16s32s_Sfs(const s16* a, const s16* b, s32* srcDst, int len, int sf) { return scaled<AddProduct>(sf, len, srcDst, a, b, srcDst); }
YrkStatus yrksAddProduct_32s_Sfs(const s32* a, const s32* b, s32* srcDst, int len, int sf)    { return addProduct_32s(a, b, srcDst, len, sf); }
