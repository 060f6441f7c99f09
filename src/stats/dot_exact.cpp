// Dot products of 16-bit vectors, which are exact until they are stored.
#include "yrks/stats.h"

#include "common/sources.h"
#include "exact_sums.h"
#include "result.h"

using namespace yrk;

namespace {

// Sums products of 16-bit vectors, real or complex, without rounding. Each rule struct turns a
// register from both sources into 32-bit terms and turns the sum of a stretch of them into s64
// totals, while exactTotal() runs the loop over the elements. The kernels pick a rule and bring
// their sources to a common element count. The entry points hand a kernel to reduced(), with a
// shift where the result is scaled.
struct Products {
    static WideSum terms(Vec<s16> a, Vec<s16> b) { return widePairs(pairProducts(a, b)); }
    static s64 total(WideSum sum) { return totalOf(sum); }
};

struct RealByComplexProducts {
    // With a as (x0, x0, x1, x1) and b as (r0, i0, r1, i1), the pairs become x0 * r0 + x1 * r1 and
    // x0 * i0 + x1 * i1.
    static WideSum terms(Vec<s16> a, Vec<s16> b) { return Products::terms(partsInPairs(a), partsInPairs(b)); }
    static Vec<s64> total(WideSum sum)
    {
        // Folding to two lanes adds even lanes to even and odd to odd, so real and imaginary sums
        // stay apart.
        const auto wrapped = folded<2>(sum.lo), upper = folded<2>(sum.hi);
        return Vec<s64>{totalOf(wrapped[0], upper[0]), totalOf(wrapped[1], upper[1])};
    }
};

struct ComplexProducts {
    static Halves<WideSum> terms(Vec<s16> a, Vec<s16> b)
    {
        // -32768 has no negative, but a complement, which is the negative less 1.
        const Vec<s16> conjugate = b ^ Vec<s16>{0, -1, 0, -1, 0, -1, 0, -1};
        // The complement of b.im makes the pair too small by a.im, which the shift fetches from
        // the upper half of each 32-bit lane. For (1 + 2i)(3 + 4i) that is 3 + 2 * -5 = -7, and -7
        // + 2 = -5. The addition is unsigned because the pair may have wrapped at 2^31.
        const auto re = (Vec<u32>)pairProducts(a, conjugate) + (Vec<u32>)((Vec<s32>)a >> 16);
        // The corrected real part stays within 32 signed bits, so wide() will do. The imaginary
        // part can reach 2^31, when all four parts are -32768, and needs widePairs().
        return {wide((Vec<s32>)re), widePairs(pairProducts(a, swapParts(b)))};
    }
    static Vec<s64> total(Halves<WideSum> sum) { return Vec<s64>{totalOf(sum.lo), totalOf(sum.hi)}; }
};

s64 ownsDotProd_16s64s(std::ptrdiff_t len, const s16* a, const s16* b) { return exactTotal<Products>(len, a, b); }

[[gnu::noinline]] Vec<s64> ownsDotProd_16sc64sc(std::ptrdiff_t len, const s16c* a, const s16c* b)
{
    // The count is in parts, two to a complex number, and the run of 2 keeps them together when
    // the vector is shorter than a register.
    return exactTotal<ComplexProducts, 2>(2 * len, parts(a), parts(b));
}

[[gnu::noinline]] Vec<s64> ownsDotProd_16s16sc64sc(std::ptrdiff_t len, const s16* a, const s16c* b)
{
    // Each real element is given twice, so that both sources have 2 * len elements.
    return exactTotal<RealByComplexProducts, 2>(2 * len, forBothParts(a), parts(b));
}

// These shift right by 31 places at most.
template <class T>
auto shifted(int scaleFactor)
{
    // Only the upper end is bounded here: 40 acts as 31, and a negative factor passes unchanged.
    return shiftedToEven<T>(std::min(scaleFactor, 31));
}

} // namespace

// clang-format off
YrkStatus yrksDotProd_16s64s(const s16* a, const s16* b, int len, s64* dp)             { return reduced(ownsDotProd_16s64s, len, dp, a, b); }
YrkStatus yrksDotProd_16s32f(const s16* a, const s16* b, int len, f32* dp)             { return reduced(ownsDotProd_16s64s, len, dp, a, b); }
YrkStatus yrksDotProd_16s_Sfs(const s16* a, const s16* b, int len, s16* dp, int sf)    { return reduced(ownsDotProd_16s64s, shifted<s16>(sf), len, dp, a, b); }
YrkStatus yrksDotProd_16s32s_Sfs(const s16* a, const s16* b, int len, s32* dp, int sf) { return reduced(ownsDotProd_16s64s, shifted<s32>(sf), len, dp, a, b); }

// Neither vector is conjugated.
YrkStatus yrksDotProd_16sc64sc(const s16c* a, const s16c* b, int len, s64c* dp)             { return reduced(ownsDotProd_16sc64sc, len, dp, a, b); }
YrkStatus yrksDotProd_16sc32fc(const s16c* a, const s16c* b, int len, f32c* dp)             { return reduced(ownsDotProd_16sc64sc, len, dp, a, b); }
YrkStatus yrksDotProd_16sc_Sfs(const s16c* a, const s16c* b, int len, s16c* dp, int sf)     { return reduced(ownsDotProd_16sc64sc, shifted<s16>(sf), len, dp, a, b); }
YrkStatus yrksDotProd_16sc32sc_Sfs(const s16c* a, const s16c* b, int len, s32c* dp, int sf) { return reduced(ownsDotProd_16sc64sc, shifted<s32>(sf), len, dp, a, b); }

YrkStatus yrksDotProd_16s16sc64sc(const s16* a, const s16c* b, int len, s64c* dp)             { return reduced(ownsDotProd_16s16sc64sc, len, dp, a, b); }
YrkStatus yrksDotProd_16s16sc32fc(const s16* a, const s16c* b, int len, f32c* dp)             { return reduced(ownsDotProd_16s16sc64sc, len, dp, a, b); }
YrkStatus yrksDotProd_16s16sc_Sfs(const s16* a, const s16c* b, int len, s16c* dp, int sf)     { return reduced(ownsDotProd_16s16sc64sc, shifted<s16>(sf), len, dp, a, b); }
YrkStatus yrksDotProd_16s16sc32sc_Sfs(const s16* a, const s16c* b, int len, s32c* dp, int sf) { return reduced(ownsDotProd_16s16sc64sc, shifted<s32>(sf), len, dp, a, b); }
