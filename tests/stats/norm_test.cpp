// Norms of vectors and of their differences.
#include "reduction.h"

namespace {

// reference() takes the elements of one vector, or the differences of two: exact for integers, rounded for floats.
template <class S, class R, class... Last>
void expectNorms(YrkStatus (*norm)(const S*, int, R*, Last...),
                 YrkStatus (*normDiff)(const S*, const S*, int, R*, Last...), auto reference, Last... last)
{
    using E = std::conditional_t<std::is_integral_v<S>, int64_t, S>;
    // Differences of 16-bit integers are kept in int64_t, as 32767 - (-32768) = 65535 would not
    // fit; floats are subtracted, and rounded, in their own type. The result keeps the offset of
    // the first vector, which alone decides the order of the sums below.
    const auto ofDifference = [=](const Placed<S>& a, const Placed<S>& b) {
        Placed<E> e{{}, a.offset};
        for (int i = 0; i < a.len(); ++i)
            e.push_back(stored<E>(re(a[i]) - re(b[i]), im(a[i]) - im(b[i]), std::identity{}));
        return R(reference(e));
    };
    // The norm of one vector is checked as that of its difference from zeros, which changes no
    // element.
    const Reduction<R, S> one{with(norm, last...), [=](const Placed<S>& x) {
                                  return ofDifference(x, {Vector<S>(x.len()), 0});
                              }};
    const Reduction<R, S, S> two{with(normDiff, last...), ofDifference};
    one.expectEverywhere();
    two.expectEverywhere();
    // An empty pack gives false, so norms without a scale factor are also tried on long vectors.
    // So are the scaled ones when the factor is 0.
    const bool isScaled = ((last != 0) || ...);
    if (!isScaled) one.expectLong(), two.expectLong();
}

constexpr auto power = [](auto x) { return re(x) * re(x) + im(x) * im(x); };
// For complex elements the root is taken in the precision of the parts, so this is also where a
// magnitude is rounded.
constexpr auto size = []<class T>(T x) {
    if constexpr (Complex<T>) return std::sqrt(power(x));
    else return std::abs(x);
};

constexpr auto largest = [](const auto& e) {
    decltype(size(e[0])) most = 0;
    for (auto x : e) most = std::max(most, size(x));
    return most;
};

// Even 200003 squares of 65535 add up to less than 2^50, so int64_t holds the sum and a later
// conversion to double is exact.
auto exactSumOf(auto f)
{
    return
        [=](const Placed<int64_t>& e) { return std::transform_reduce(e.begin(), e.end(), int64_t(0), std::plus{}, f); };
}
auto rootOf(auto sum)
{
    return [=](const auto& e) { return std::sqrt(sum(e)); };
}

template <class R>
auto truncated(auto norm, int sf)
{
    return [=](const Placed<int64_t>& e) { return saturated<R>(scaledBy(norm(e), sf)); };
}

TEST(Norm, Of16BitsIsExactAndTruncated)
{
    const auto l1 = exactSumOf(size);
    const auto squares = exactSumOf(power);
    expectNorms(yrksNorm_Inf_16s32f, yrksNormDiff_Inf_16s32f, largest);
    expectNorms(yrksNorm_L1_16s32f, yrksNormDiff_L1_16s32f, l1);
    expectNorms(yrksNorm_L2_16s32f, yrksNormDiff_L2_16s32f, rootOf(squares));
    for (int sf : {INT32_MIN, -45, -30, -15, 0, 1, 33, 64, INT32_MAX}) {
        SCOPED_TRACE(sf);
        // The factor is given twice, to the reference and to the operation, and must be the same
        // in both.
        expectNorms(yrksNorm_Inf_16s32s_Sfs, yrksNormDiff_Inf_16s32s_Sfs, truncated<int32_t>(largest, sf), sf);
        expectNorms(yrksNorm_L1_16s32s_Sfs, yrksNormDiff_L1_16s32s_Sfs, truncated<int32_t>(l1, sf), sf);
        expectNorms(yrksNorm_L1_16s64s_Sfs, yrksNormDiff_L1_16s64s_Sfs, truncated<int64_t>(l1, sf), sf);
        expectNorms(yrksNorm_L2_16s32s_Sfs, yrksNormDiff_L2_16s32s_Sfs, truncated<int32_t>(rootOf(squares), sf), sf);
        expectNorms(yrksNorm_L2Sqr_16s64s_Sfs, yrksNormDiff_L2Sqr_16s64s_Sfs, truncated<int64_t>(squares, sf), sf);
    }
    // A zero norm has to stay zero even under the most extreme factor, instead of reaching a
    // limit.
    EXPECT_EQ(resultOf(yrksNorm_L1_16s64s_Sfs, {0, 0}, INT32_MIN), 0);
    EXPECT_EQ(resultOf(yrksNorm_L2_16s32s_Sfs, {0, 0}, INT32_MIN), 0);
}

TEST(Norm, InfinityIsTheLargestMagnitude)
{
    expectNorms(yrksNorm_Inf_32f, yrksNormDiff_Inf_32f, largest);
    expectNorms(yrksNorm_Inf_64f, yrksNormDiff_Inf_64f, largest);
    expectNorms(yrksNorm_Inf_32fc32f, yrksNormDiff_Inf_32fc32f, largest);
    expectNorms(yrksNorm_Inf_64fc64f, yrksNormDiff_Inf_64fc64f, largest);
}

auto realSumOf(auto f)
{
    return [=]<class T>(const Placed<T>& e) {
        auto s = routed<T>(e.len(), [&](int i) { return f(e[i]); });
        // Elements before the next multiple of 16 bytes: three floats at offset 4, one double at
        // offset 8, and none where the offset is no multiple of the element size.
        const int head = e.offset && e.offset % sizeof(T) == 0 ? (16 - e.offset) / sizeof(T) : 0;
        // The head alternates between sums 0 and 1, and is left out if nothing would follow it.
        if (e.len() > head) s.once(inTurn(head, 2));
        s.repeat(inTurn(32 / sizeof(T)));
        // Fewer than a whole group are left, so one round of 4, 2 and 1 takes them all: seven
        // floats go to sums 0 to 3, then 0 and 1, then 0.
        for (int n : {4, 2, 1}) s.once(inTurn(n));
        return ((s.p[0] + s.p[4]) + (s.p[2] + s.p[6])) + ((s.p[1] + s.p[5]) + (s.p[3] + s.p[7]));
    };
}

auto complexSumOf(auto f)
{
    return [=]<class C>(const Placed<C>& e) {
        auto s = routed<PartOf<C>>(e.len(), [&](int i) { return f(e[i]); });
        s.repeat(inTurn(32 / sizeof(C)));
        s.repeat({0});
        // Widened before these additions, so for single precision only the four partial sums are
        // rounded to float.
        return (double(s.p[1]) + s.p[3]) + (double(s.p[0]) + s.p[2]);
    };
}

double squaredParts(const Placed<Yrk32fc>& e)
{
    // The complex vector is read as twice as many floats, real parts at even places and imaginary
    // parts at odd ones.
    auto s = routed<float>(2 * e.len(), [&](int i) { return power(i % 2 ? e[i / 2].im : e[i / 2].re); });
    s.repeat(inTurn(8));
    // The number of floats left is even: real parts go to sum 0 and imaginary parts to sum 4.
    // Those two sums meet in q, still in float, before anything is widened to double.
    s.repeat({0, 4});
    const auto q = [&](int k) { return double(s.p[k + 4] + s.p[k]); };
    return (q(1) + q(3)) + (q(0) + q(2));
}

auto inStretches(auto sum)
{
    return [=](const auto& e) {
        double total = 0;
        forEachStretch([&](const auto& part) { total += sum(part); }, e);
        // Back to the type of a single sum, so that rootOf takes its root in float where the sums
        // are floats.
        return decltype(sum(e))(total);
    };
}

TEST(Norm, KeepsTheOrderOfItsSums)
{
    expectNorms(yrksNorm_L1_32f, yrksNormDiff_L1_32f, inStretches(realSumOf(size)));
    // The forms on double vectors run through in one series, while those on float vectors start
    // new sums every 65536 elements.
    expectNorms(yrksNorm_L1_64f, yrksNormDiff_L1_64f, realSumOf(size));
    expectNorms(yrksNorm_L1_32fc64f, yrksNormDiff_L1_32fc64f, inStretches(complexSumOf(size)));
    expectNorms(yrksNorm_L1_64fc64f, yrksNormDiff_L1_64fc64f, complexSumOf(size));
    expectNorms(yrksNorm_L2_32f, yrksNormDiff_L2_32f, rootOf(inStretches(realSumOf(power))));
    expectNorms(yrksNorm_L2_64f, yrksNormDiff_L2_64f, rootOf(realSumOf(power)));
    expectNorms(yrksNorm_L2_32fc64f, yrksNormDiff_L2_32fc64f, rootOf(inStretches(squaredParts)));
    expectNorms(yrksNorm_L2_64fc64f, yrksNormDiff_L2_64fc64f, rootOf(complexSumOf(power)));
}

} // namespace
