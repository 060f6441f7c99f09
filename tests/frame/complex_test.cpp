// Complex vectors: conjugated, taken apart and put together.
#include "support/flipped.h"
#include "support/repeated.h"

namespace {

template <class T>
std::vector<T> complexEdges()
{
    std::vector<T> numbers;
    const auto [re, im] = cross(edges<decltype(T::re)>(), edges<decltype(T::re)>());
    for (std::size_t i = 0; i < re.size(); ++i) numbers.push_back({re[i], im[i]});
    return numbers;
}

template <class T>
void expectConjugated(auto conj, auto conjInPlace, auto conjFlip)
{
    const auto conjugate = [](T x) {
        // -32768 has no opposite in 16 bits and becomes 32767. For floating point the sign itself
        // is turned, which also makes -0 of 0.
        if constexpr (std::is_integral_v<decltype(x.im)>) x.im = x.im == INT16_MIN ? INT16_MAX : -x.im;
        else x.im = std::copysign(x.im, std::signbit(x.im) ? 1 : -1);
        return x;
    };
    expectElementwise<T>(conj, conjugate, complexEdges<T>());
    // The wrappers let the in-place and the reversing form be checked against the same reference
    // as the plain one.
    expectElementwise<T>(inPlace{conjInPlace}, conjugate, complexEdges<T>());
    expectElementwise<T>(flippedBack{conjFlip}, conjugate, complexEdges<T>());
}

TEST(ComplexVectors, AreConjugated)
{
    expectConjugated<Yrk16sc>(yrksConj_16sc, yrksConj_16sc_I, yrksConjFlip_16sc);
    expectConjugated<Yrk32fc>(yrksConj_32fc, yrksConj_32fc_I, yrksConjFlip_32fc);
    expectConjugated<Yrk64fc>(yrksConj_64fc, yrksConj_64fc_I, yrksConjFlip_64fc);

    // A NaN keeps all but its sign.
    const uint32_t bits[] = {0x7FA12345, 0x7FA12345};
    uint32_t result[2];
    yrksConj_32fc((const Yrk32fc*)bits, (Yrk32fc*)result, 1);
    EXPECT_EQ(result[0], 0x7FA12345);
    EXPECT_EQ(result[1], 0xFFA12345);
}

template <class T, class Real = decltype(T::re)>
void expectParts(auto real, auto imag, auto split, auto join)
{
    const std::vector<T> numbers = complexEdges<T>();
    const auto re = [](T x) { return x.re; };
    const auto im = [](T x) { return x.im; };
    expectElementwise<Real>(real, re, numbers);
    expectElementwise<Real>(imag, im, numbers);
    // Takes the part that is not being looked at, so it has to hold the longest vector tried.
    std::vector<Real> other(2000);
    // split has two outputs but expectElementwise follows one, so it runs once for each part.
    expectElementwise<Real>([&](auto* src, auto* dst, int len) { return split(src, dst, other.data(), len); }, re,
                            numbers);
    expectElementwise<Real>([&](auto* src, auto* dst, int len) { return split(src, other.data(), dst, len); }, im,
                            numbers);

    Places places;
    for (int len : lengths) {
        // 1 leaves out the real parts and 2 the imaginary ones; zeros have to take their place.
        for (int missing = 0; missing < 3; ++missing) {
            // The parts start at different edges, so swapping them shows.
            Guarded<Real> a(taken(edges<Real>(), 0, len), places()), b(taken(edges<Real>(), 5, len), places());
            Guarded<T> dst(len, places());
            ASSERT_EQ(join(missing == 1 ? nullptr : a.data(), missing == 2 ? nullptr : b.data(), dst.data(), len),
                      yrkStsOk);
            ASSERT_TRUE(dst.intact());
            for (int i = 0; i < len; ++i) {
                const T expected = {missing == 1 ? Real(0) : a.values()[i], missing == 2 ? Real(0) : b.values()[i]};
                ASSERT_TRUE(same(dst.values()[i], expected)) << i << " of " << len << ": " << show(dst.values()[i]);
            }
        }
    }
    const Real* none = nullptr;
    T dst;
    // A null dst is reported first, then the length. With both in order, two missing parts are
    // refused, although either one alone may be missing.
    EXPECT_EQ(join(none, none, nullptr, 0), yrkStsNullPointer);
    EXPECT_EQ(join(none, none, &dst, 0), yrkStsBadLength);
    EXPECT_EQ(join(none, none, &dst, 4), yrkStsNullPointer);
}

TEST(ComplexVectors, AreTakenApartAndPutTogether)
{
    expectParts<Yrk16sc>(yrksReal_16sc, yrksImag_16sc, yrksCplxToReal_16sc, yrksRealToCplx_16s);
    expectParts<Yrk32fc>(yrksReal_32fc, yrksImag_32fc, yrksCplxToReal_32fc, yrksRealToCplx_32f);
    expectParts<Yrk64fc>(yrksReal_64fc, yrksImag_64fc, yrksCplxToReal_64fc, yrksRealToCplx_64f);
}

TEST(ComplexVectors, MayHaveMorePartsThanAnIntCounts)
{
    // 2^30 numbers have 2^31 parts, one more than INT32_MAX, and 2^32 bytes, which 32 bits would
    // count as 0.
    const int len = 1 << 30;
    Repeated<Yrk16sc> src(len), dst(len);
    const std::size_t period = src.period / sizeof(Yrk16sc);
    // One period filled is the whole source filled, and the check below likewise needs to read
    // only one period of dst.
    std::fill_n(src.data(), period, Yrk16sc{1, 1});
    ASSERT_EQ(yrksConj_16sc(src.data(), dst.data(), len), yrkStsOk);
    EXPECT_TRUE(std::all_of(dst.data(), dst.data() + period, [](Yrk16sc x) { return x.re == 1 && x.im == -1; }));
}

} // namespace
