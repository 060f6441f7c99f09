// Spectra of real signals, expanded from their packed halves.
#include "support/elementwise.h"

namespace {

enum Layout { ccs, pack, perm };

// All bins of a packed spectrum, by the definition of the layouts.
template <class C, class Real = decltype(C::re)>
std::vector<C> expanded(const std::vector<Real>& packed, int len, Layout layout, bool inPlace)
{
    const bool even = len % 2 == 0;
    const auto bin = [&](int k) -> C {
        // Pairs for bins 0 to len / 2, with the imaginary parts of the real bins taken as stored
        // and not forced to 0.
        if (layout == ccs) return {packed[2 * k], packed[2 * k + 1]};
        if (k == 0) return {packed[0], 0};
        // Bin len / 2 of an even length is real, so one number is stored: at the end in pack,
        // right after bin 0 in perm.
        if (even && k == len / 2) return {packed[layout == perm ? 1 : len - 1], 0};
        // For length 4, pack holds re0, re1, im1, re2 and perm holds re0, re2, re1, im1, so bin 1
        // starts at 1 or at 2. For odd lengths perm is the same as pack.
        const int at = layout == perm && even ? 2 * k : 2 * k - 1;
        return {packed[at], packed[at + 1]};
    };
    const auto negative = [&](Real x) -> Real {
        // -INT16_MIN doesn't fit, so it saturates.
        if constexpr (std::is_integral_v<Real>) return x == INT16_MIN ? INT16_MAX : -x;
        else return inPlace && (layout == pack || (layout == perm && !even)) ? 0 - x : -x;
    };
    std::vector<C> bins(len);
    for (int k = 0; k <= len / 2; ++k) bins[k] = bin(k);
    // Mirrors the first half with the imaginary sign turned. It stops before bin len / 2 of an
    // even length, which is its own mirror: length 4 fills only bin 3, length 5 bins 4 and 3.
    for (int k = 1; k <= (len - 1) / 2; ++k) bins[len - k] = {bins[k].re, negative(bins[k].im)};
    return bins;
}

template <class C, class S>
void expectExpanded(Layout layout, YrkStatus (*outOfPlace)(const S*, C*, int), YrkStatus (*inPlace)(C*, int))
{
    using Real = decltype(C::re);
    Places places;
    const auto check = [&](Guarded<C>& dst, const std::vector<Real>& packed, int len, bool inPlace) {
        const std::vector<C> expected = expanded<C>(packed, len, layout, inPlace), bins = dst.values();
        ASSERT_TRUE(dst.intact());
        for (int k = 0; k < len; ++k) {
            ASSERT_TRUE(same(bins[k], expected[k])) << "bin " << k << " of " << len << " is " << show(bins[k])
                                                    << ", not " << show(expected[k]) << (inPlace ? ", in place" : "");
        }
    };
    for (int len : lengths) {
        // ccs needs len / 2 + 1 pairs, so lengths 4 and 5 both take 6 numbers.
        const int packedLen = layout == ccs ? len / 2 * 2 + 2 : len;
        const std::vector<Real> packed = taken(edges<Real>(), len, packedLen);
        Guarded<Real> src(packed, places());
        Guarded<C> dst(len, places());
        ASSERT_EQ(outOfPlace((const S*)src.data(), dst.data(), len), yrkStsOk);
        check(dst, packed, len, false);

        Guarded<C> both(std::max(len, packedLen / 2), places());
        // In place, the packed numbers lie at the start of the buffer that the bins will fill.
        std::memcpy((void*)both.data(), packed.data(), packedLen * sizeof(Real));
        ASSERT_EQ(inPlace(both.data(), len), yrkStsOk);
        check(both, packed, len, true);
    }
    S src[4] = {};
    C dst[4];
    // A length of 0 is wrong as well, so these calls also show that pointers are checked first.
    EXPECT_EQ(outOfPlace(nullptr, dst, 0), yrkStsNullPointer);
    EXPECT_EQ(outOfPlace(src, nullptr, 0), yrkStsNullPointer);
    EXPECT_EQ(inPlace(nullptr, 0), yrkStsNullPointer);
    for (int len : {0, -1, -2, INT32_MIN}) {
        EXPECT_EQ(outOfPlace(src, dst, len), yrkStsBadLength);
        EXPECT_EQ(inPlace(dst, len), yrkStsBadLength);
    }
}

TEST(PackedSpectra, AreExpanded)
{
    expectExpanded(ccs, yrksConjCcs_16sc, yrksConjCcs_16sc_I);
    expectExpanded(ccs, yrksConjCcs_32fc, yrksConjCcs_32fc_I);
    expectExpanded(ccs, yrksConjCcs_64fc, yrksConjCcs_64fc_I);
    expectExpanded(pack, yrksConjPack_16sc, yrksConjPack_16sc_I);
    expectExpanded(pack, yrksConjPack_32fc, yrksConjPack_32fc_I);
    expectExpanded(pack, yrksConjPack_64fc, yrksConjPack_64fc_I);
    expectExpanded(perm, yrksConjPerm_16sc, yrksConjPerm_16sc_I);
    expectExpanded(perm, yrksConjPerm_32fc, yrksConjPerm_32fc_I);
    expectExpanded(perm, yrksConjPerm_64fc, yrksConjPerm_64fc_I);
}

} // namespace
