// Dot products in floating point, those of 32-bit integers among them.
#include "yrks/stats.h"

#include "common/control_word.h"
#include "partial_sums.h"
#include "result.h"

using namespace yrk;

namespace {

// --- Terms, in the precision T ---------------------------------------------------------------------------------------

template <class T>
auto products(std::ptrdiff_t len, const auto* a, const auto* b)
{
    // Both factors are converted before they are multiplied. The product of two f32 is therefore
    // exact in f64, while that of two s32 can need up to 63 bits and may be rounded.
    return Terms(len, [=]<int N>(Count<N>, std::ptrdiff_t i) { return loadAs<T, N>(a + i) * loadAs<T, N>(b + i); });
}

// Each of N elements in two lanes.
template <class T, int N, class S>
Lanes<T, 2 * N> twiceAs(const S* p)
{
    // A single element is read by itself, so nothing behind it is touched.
    if constexpr (N == 1) {
        return Lanes<T, 2>{T(read(p)), T(read(p))};
    } else if constexpr (std::is_same_v<T, S>) {
        return loadTwice<Lanes<T, 2 * N>>(p);
    } else {
        // The doubling happens in S, before the conversion: (x0, x1) becomes (x0, x0, x1, x1).
        // These four lanes suit N = 2 only.
        const Lanes<S, 4> twice = loadTwice<Lanes<S, 4>>(p);
        return loadAs<T, 4>((const S*)&twice);
    }
}

// Two to an element: the parts of the product.
template <class T>
auto realByComplex(std::ptrdiff_t len, const auto* a, const auto* b)
{
    // Element i gives a * re and a * im in neighbouring lanes, so real sums gather in the even
    // lanes and imaginary ones in the odd.
    return Terms(
        len, [=]<int N>(Count<N>, std::ptrdiff_t i) { return twiceAs<T, N>(a + i) * loadAs<T, 2 * N>(parts(b + i)); });
}

// Four to an element: re * re, re * im, im * re, im * im.
template <class T>
auto crossProducts(std::ptrdiff_t len, const auto* a, const auto* b)
{
    return Terms(len, [=]<int N>(Count<N>, std::ptrdiff_t i) {
        const Lanes<T, 2 * N> y = loadAs<T, 2 * N>(parts(b + i));
        const auto x = twiceAs<T, 2 * N>(parts(a + i));
        // Two f32c are repeated as whole 64-bit units, giving (r0, i0, r0, i0, r1, i1, r1, i1) to
        // match x. The f64 type only moves them, and no arithmetic is done in it. This branch
        // holds for T = f32 alone.
        if constexpr (N == 2) return x * (Vec<f32>)loadTwice<Vec<f64>>((const f64*)(b + i));
        else if constexpr (sizeof y == 16) return x * _mm256_set_m128d(y, y);
        else return x * __builtin_shufflevector(y, y, 0, 1, 0, 1);
    });
}

// The complex number that sums of those stand for.
template <class V>
auto fromCrossProducts(V sums)
{
    // For (1 + 2i)(3 + 4i) the four sums are 3, 4, 6, 8, which give 3 - 8 = -5 and 4 + 6 = 10. The
    // subtraction waits until the terms are summed.
    return Lanes<Element<V>, 2>{sums[0] - sums[3], sums[1] + sums[2]};
}

// --- Kernels ---------------------------------------------------------------------------------------------------------

f32 ownsDotProd_32f(std::ptrdiff_t len, const f32* a, const f32* b)
{
    auto terms = products<f32>(len, a, b);
    // From an address that isn't a multiple of 4, whole elements never lead to an aligned one, so
    // such vectors take the simple path like the short ones.
    if (len < 16 || past(4, a) || past(4, b)) [[unlikely]] {
        Lanes<f32, 2> sums{};
        terms.addBlocks<2>(sums);
        if (!terms.left()) return sumOfLanes(sums);
        const f32 last = terms.take<1>();
        // The last term joins the second sum in a short vector and the first sum in a longer one.
        // The two groupings may round differently.
        return len < 16 ? sums[0] + (sums[1] + last) : (sums[0] + last) + sums[1];
    }
    Lanes<f32, 16> sums{};
    // With both addresses off a multiple of 16, single terms are taken until b stands at one. If a
    // was off by as much, it is aligned then too.
    if (past(16, a) && past(16, b)) [[unlikely]]
        terms.addSingly(sums, headLength(b));
    if (past(16, a) == past(16, b)) [[likely]] {
        terms.addBlocks<16>(sums);
    } else {
        terms.addOnce<4>(sums);
        Lanes<f32, 4> third{};
        // A round takes 12 terms but asks for 16, so at least 4 are left for the pairs below.
        while (terms.left() >= 16) {
            sums.lo += terms.take<8>();
            third += terms.take<4>();
        }
        // The third group of partial sums joins the upper eight lanes before everything is folded.
        addToFirst(sums.hi, third);
    }
    terms.addBlocks<2>(sums);
    terms.addOnce<1>(sums);
    return sumOfLanes(foldedByHalves<4>(sums));
}

f64 ownsDotProd_32f64f(std::ptrdiff_t len, const f32* a, const f32* b)
{
    auto terms = products<f64>(len, a, b);
    Lanes<f64, 8> sums{};
    terms.addBlocks<8>(sums);
    terms.addOnce<4>(sums);
    // The last terms, three at most, are summed among themselves before they join the others.
    f64 rest = 0;
    terms.addBlocks<1>(rest);
    addToFirst(sums.hi, rest);
    return foldedByHalves<1>(folded<4>(sums));
}

f64 ownsDotProd_64f(std::ptrdiff_t len, const f64* a, const f64* b)
{
    auto terms = products<f64>(len, a, b);
    Lanes<f64, 8> sums{};
    // The address of b decides how to start, unless b isn't even at a multiple of 8; then that of
    // a does.
    const f64* leading = past(8, b) ? a : b;
    if (past(16, leading) == 8) terms.addOnce<1>(sums);
    // Eight at a time needs both addresses equally far past a multiple of 16. Otherwise rounds of
    // six are taken, and if neither address is a multiple of 8, both branches are skipped and the
    // single terms at the end do all the work.
    if (past(8, leading) == 0 && past(16, a) == past(16, b)) {
        terms.addBlocks<8>(sums);
        terms.addBlocks<2>(sums);
    } else if (past(8, leading) == 0) {
        Lanes<f64, 2> third{};
        while (terms.left() >= 6) {
            sums.lo += terms.take<4>();
            third += terms.take<2>();
        }
        addToFirst(sums.hi, third);
    }
    terms.addBlocks<1>(sums);
    return sumOfLanes(foldedByHalves<2>(sums));
}

Lanes<f32, 2> ownsDotProd_32fc(std::ptrdiff_t len, const f32c* a, const f32c* b)
{
    auto terms = crossProducts<f32>(len, a, b);
    Vec<f32> sums{};
    // One element is 8 bytes, so it brings an address to a multiple of 16 only if that was a
    // multiple of 8 before. At least one of the two has to be.
    if (past(16, a) && past(16, b) && !(past(8, a) && past(8, b))) terms.addOnce<1>(sums);
    terms.addBlocks<2, 2>(sums);
    terms.addOnce<2, 1>(sums);
    // Each half holds its own four sums of cross products. Both are made complex first and added
    // afterwards.
    return fromCrossProducts(lowerHalf(sums)) + fromCrossProducts(upperHalf(sums));
}

// One element at a time goes into a single set of four sums, so the additions keep the order of
// the vector. The same lambda serves f32c, f64c and s32c, and works in f64 for each.
constexpr auto complexInOrder = [](std::ptrdiff_t len, const auto* a, const auto* b) {
    Vec<f64> sums{};
    crossProducts<f64>(len, a, b).template addBlocks<1>(sums);
    return fromCrossProducts(sums);
};

Lanes<f32, 2> ownsDotProd_32f32fc(std::ptrdiff_t len, const f32* a, const f32c* b)
{
    auto terms = realByComplex<f32>(len, a, b);
    Vec<f32> sums{};
    if (past(16, b) == 8) terms.addOnce<1>(sums);
    // past() still sees the address that the caller gave. A b that was 8 past a multiple of 16 has
    // been moved to one by the single element above, and so counts as well if a is at a multiple
    // of 4.
    if (past(16, b) == 0 || (past(8, b) == 0 && past(4, a) == 0)) terms.addBlocks<4, 4, 4>(sums);
    else terms.addBlocks<4, 2>(sums);
    terms.addBlocks<1>(sums);
    return folded<2>(sums);
}

Lanes<f64, 2> ownsDotProd_32f32fc64fc(std::ptrdiff_t len, const f32* a, const f32c* b)
{
    auto terms = realByComplex<f64>(len, a, b);
    Vec<f64> sums{};
    if (past(8, a) == 4) terms.addOnce<1>(sums);
    terms.addBlocks<2, 2>(sums);
    // The remaining elements go to the upper half alone, and the halves are added last.
    Lanes<f64, 2> second = upperHalf(sums);
    terms.addBlocks<1>(second);
    return lowerHalf(sums) + second;
}

Lanes<f64, 2> ownsDotProd_64f64fc(std::ptrdiff_t len, const f64* a, const f64c* b)
{
    auto terms = realByComplex<f64>(len, a, b);
    Lanes<f64, 8> sums{};
    // Four elements fill all eight lanes. From other addresses, the blocks go to the upper four
    // lanes only.
    if (past(16, b) == 0) terms.addBlocks<4>(sums);
    else terms.addBlocks<2, 1>(sums.hi);
    terms.addBlocks<1>(sums);
    return foldedByHalves<2>(sums);
}

f64 ownsDotProd_32s(std::ptrdiff_t len, const s32* a, const s32* b)
{
    // A product can reach 2^62, but doubles hold every integer only up to 2^53. Large totals are
    // therefore rounded, and depend on the order of the additions.
    auto terms = products<f64>(len, a, b);
    Vec<f64> sums{};
    terms.addBlocks<4, 2>(sums, 6);
    terms.addBlocks<1>(sums);
    return sumOfLanes(sums);
}

Lanes<f64, 2> ownsDotProd_32s32sc(std::ptrdiff_t len, const s32* a, const s32c* b)
{
    auto terms = realByComplex<f64>(len, a, b);
    Vec<f64> sums{};
    terms.addBlocks<2, 2>(sums, 4);
    terms.addBlocks<1>(sums);
    return folded<2>(sums);
}

f64 ownsDotProd_16s32s(std::ptrdiff_t len, const s16* a, const s32* b)
{
    auto terms = products<f64>(len, a, b);
    Vec<f64> sums{};
    // At an odd address no number of 2-byte elements leads to alignment, so all terms are taken
    // singly and the blocks below find nothing left.
    terms.addSingly(sums, past(2, a) ? len : headLength(a));
    terms.addBlocks<4, 4>(sums);
    terms.addBlocks<1>(sums);
    return sumOfLanes(sums);
}

// Integers don't follow the caller's rounding, although doubles do their work.
YrkStatus throughDoubles(auto kernel, int scaleFactor, int len, auto* dp, const auto* a, const auto* b)
{
    // The kernel and the scaling both run inside this call, so both round to nearest. Scale
    // factors outside the bounds act as the nearer bound: 100 as 93, and -40 as -31.
    return inNearest(
        [=] { return reduced(kernel, scaledAndRounded<s32>(std::clamp(scaleFactor, -31, 93)), len, dp, a, b); });
}

} // namespace

// clang-format off
YrkStatus yrksDotProd_32f(const f32* a, const f32* b, int len, f32* dp)           { return reduced(forAnyLength<ownsDotProd_32f>, len, dp, a, b); }
YrkStatus yrksDotProd_32f64f(const f32* a, const f32* b, int len, f64* dp)        { return reduced(ownsDotProd_32f64f, len, dp, a, b); }
YrkStatus yrksDotProd_64f(const f64* a, const f64* b, int len, f64* dp)           { return reduced(ownsDotProd_64f, len, dp, a, b); }
YrkStatus yrksDotProd_32fc(const f32c* a, const f32c* b, int len, f32c* dp)       { return reduced(forAnyLength<ownsDotProd_32fc>, len, dp, a, b); }
YrkStatus yrksDotProd_32fc64fc(const f32c* a, const f32c* b, int len, f64c* dp)   { return reduced(complexInOrder, len, dp, a, b); }
YrkStatus yrksDotProd_64fc(const f64c* a, const f64c* b, int len, f64c* dp)       { return reduced(complexInOrder, len, dp, a, b); }
YrkStatus yrksDotProd_32f32fc(const f32* a, const f32c* b, int len, f32c* dp)     { return reduced(forAnyLength<ownsDotProd_32f32fc>, len, dp, a, b); }
YrkStatus yrksDotProd_32f32fc64fc(const f32* a, const f32c* b, int len, f64c* dp) { return reduced(ownsDotProd_32f32fc64fc, len, dp, a, b); }
YrkStatus yrksDotProd_64f64fc(const f64* a, const f64c* b, int len, f64c* dp)     { return reduced(ownsDotProd_64f64fc, len, dp, a, b); }

// The kernels never see sf: it applies to the total and not to single products.
YrkStatus yrksDotProd_32s_Sfs(const s32* a, const s32* b, int len, s32* dp, int sf)       { return throughDoubles(ownsDotProd_32s, sf, len, dp, a, b); }
YrkStatus yrksDotProd_32sc_Sfs(const s32c* a, const s32c* b, int len, s32c* dp, int sf)   { return throughDoubles(complexInOrder, sf, len, dp, a, b); }
YrkStatus yrksDotProd_32s32sc_Sfs(const s32* a, const s32c* b, int len, s32c* dp, int sf) { return throughDoubles(ownsDotProd_32s32sc, sf, len, dp, a, b); }
YrkStatus yrksDotProd_16s32s32s_Sfs(const s16* a, const s32* b, int len, s32* dp, int sf) { return throughDoubles(ownsDotProd_16s32s, sf, len, dp, a, b); }
