// Dot products: exact for 16 bits, and in the order of their partial sums for all others.
#include "reduction.h"
#include "support/scale.h"

namespace {

// The reference sums the products in int64_t, without conjugation, and stored() puts each part of
// the result through store, dropping the imaginary sum where R is real. Even 200003 terms of 2^31,
// from the longest case of expectLong, stay below 2^49, so no bit is lost before store.
template <class R, class A, class B>
Reduction<R, A, B> exactly(auto operation, auto store)
{
    return {operation, [=](const Placed<A>& a, const Placed<B>& b) {
                int64_t real = 0, imaginary = 0;
                for (int i = 0; i < a.len(); ++i) {
                    real += int64_t(re(a[i])) * re(b[i]) - int64_t(im(a[i])) * im(b[i]);
                    // Widened before the multiplication: with all four parts at -32768, two
                    // products of 2^30 add up to 2^31, one more than int can hold.
                    imaginary += int64_t(re(a[i])) * im(b[i]) + int64_t(im(a[i])) * re(b[i]);
                }
                return stored<R>(real, imaginary, store);
            }};
}

template <class A, class B, class R>
void expectExact(YrkStatus (*operation)(const A*, const B*, int, R*))
{
    const auto test = exactly<R, A, B>(operation, std::identity{});
    test.expectEverywhere();
    test.expectLong();
}
template <class A, class B, class R>
void expectExact(YrkStatus (*operation)(const A*, const B*, int, R*, int))
{
    for (int sf : scaleFactors) {
        SCOPED_TRACE(sf);
        // Factors above 31 are expected to give what 31 gives, so 32, 40 and INT32_MAX share one
        // reference.
        const auto store = [=](int64_t x) { return scaledExactly<PartOf<R>>(x, std::min(sf, 31)); };
        exactly<R, A, B>(with(operation, sf), store).expectEverywhere();
    }
}

TEST(DotProd, IsExactFor16Bits)
{
    // The signature of each operation picks the overload of expectExact: a trailing int means a
    // scale factor, and the operation is then tried with all of scaleFactors.
    const auto all = [](auto... operation) { (expectExact(operation), ...); };
    all(yrksDotProd_16s64s, yrksDotProd_16s32f, yrksDotProd_16s_Sfs, yrksDotProd_16s32s_Sfs);
    all(yrksDotProd_16sc64sc, yrksDotProd_16sc32fc, yrksDotProd_16sc_Sfs, yrksDotProd_16sc32sc_Sfs);
    all(yrksDotProd_16s16sc64sc, yrksDotProd_16s16sc32fc, yrksDotProd_16s16sc_Sfs, yrksDotProd_16s16sc32sc_Sfs);
}

// How the products of a real vector with another, or with one part of another, are summed in the precision T.
template <class T>
using Order = T (*)(Routed<T> s, int offsetA, int offsetB);

template <class T, class A, class B>
std::pair<T, T> inOrder(Order<T> order, const Placed<A>& a, const Placed<B>& b)
{
    // The order runs once for each part of b on its own copy of the terms. For a real b the second
    // sum is dropped later, in stored(). The products are rounded to T before the order sees them.
    const auto sum = [&](auto part) {
        return order(routed<T>(a.len(), [&](int i) { return T(a[i]) * T(part(b[i])); }), a.offset, b.offset);
    };
    return {sum(re<B>), sum(im<B>)};
}

// Complex by complex: four sums in each of two lanes, of which the order fills one or both.
template <class T, class A>
std::pair<T, T> complexInOrder(const Placed<A>& a, const Placed<A>& b)
{
    const auto sums = [&](auto x, auto y) {
        auto s = routed<T>(a.len(), [&](int i) { return T(x(a[i])) * T(y(b[i])); });
        // In double this branch is skipped, so all terms go to lane 0 and lane 1 adds zero at the
        // end.
        if (std::is_same_v<T, float>) {
            // One element goes ahead alone if neither vector is aligned and one of them is 8 bytes
            // past a boundary: offsets 8 and 4 do this, 0 and 8 or 4 and 12 do not.
            if (a.offset && b.offset && (a.offset == 8 || b.offset == 8)) s.once({0});
            s.repeat({0, 1});
        }
        s.repeat({0});
        return s;
    };
    const auto rr = sums(re<A>, re<A>), ri = sums(re<A>, im<A>), ir = sums(im<A>, re<A>), ii = sums(im<A>, im<A>);
    // The four products are joined within a lane first, and the lanes last; another grouping could
    // round differently.
    return {(rr.p[0] - ii.p[0]) + (rr.p[1] - ii.p[1]), (ri.p[0] + ir.p[0]) + (ri.p[1] + ir.p[1])};
}

template <class A, class B, class R>
void expectSums(YrkStatus (*operation)(const A*, const B*, int, R*), auto sums)
{
    const auto reference = [=](const Placed<A>& a, const Placed<B>& b) {
        double real = 0, imaginary = 0;
        const auto add = [&](const Placed<A>& a, const Placed<B>& b) {
            const auto [re, im] = sums(a, b);
            real += re, imaginary += im;
        };
        // Stretches are summed in the operation's own order and added up in double. 65536 elements
        // fill a multiple of 16 bytes whatever their size, so the next stretch begins at the same
        // offset, as the references assume.
        forEachStretch(add, a, b);
        return stored<R>(real, imaginary, std::identity{});
    };
    const Reduction<R, A, B> test{operation, reference};
    test.expectEverywhere();
    // Of the lengths in expectLong, 65537 leaves a second stretch of a single element.
    if (std::is_same_v<PartOf<R>, float>) test.expectLong();
}

// T must be named by the caller: a lambda converts to the function pointer Order<T> only when T
// need not be deduced from it.
template <class T>
auto by(Order<T> order)
{
    return [=](const auto& a, const auto& b) { return inOrder(order, a, b); };
}

// The rest goes to the first of four sums.
template <class T>
T foldOfFour(Routed<T>& s)
{
    s.repeat({0});
    return (s.p[0] + s.p[2]) + (s.p[1] + s.p[3]);
}

TEST(DotProd, KeepsTheOrderOfRealSums)
{
    expectSums(yrksDotProd_32f, by<float>([](Routed<float> s, int a, int b) {
                   const bool few = s.left() < 16;
                   // Short vectors, and those not aligned to whole floats, use two sums. An odd
                   // last term goes to sum 1 if there were fewer than 16 terms, else to sum 0.
                   if (few || a % 4 || b % 4) {
                       s.repeat({0, 1});
                       s.once({few ? 1 : 0});
                       return s.p[1] + s.p[0];
                   }
                   // Single terms until b is aligned, with a moving along. Offsets 4 and 8 take
                   // two and leave 12 and 0; offsets 12 and 12 take one and leave both aligned.
                   if (a && b)
                       for (; b; a = (a + 4) % 16, b = (b + 4) % 16) s.once({0});
                   // Twelves are taken only while 16 terms are left. With 32 terms, a at 4 and b
                   // at 0, four go first, then twice twelve, and the last four go in pairs to sums
                   // 0 and 1.
                   if (a || b) s.once(inTurn(4)), s.repeat(inTurn(12), 16);
                   else s.repeat(inTurn(16));
                   s.repeat({0, 1});
                   s.once({0});
                   const auto l = [&](int k) { return (s.p[k] + s.p[k + 4]) + (s.p[k + 8] + s.p[k + 12]); };
                   return (l(1) + l(3)) + (l(0) + l(2));
               }));
    expectSums(yrksDotProd_32f64f, by<double>([](Routed<double> s, int, int) {
                   s.repeat(inTurn(8));
                   s.once(inTurn(4));
                   // Up to three last terms gather in sum 15, which the groups before leave at
                   // zero, and join sum 4 in one addition. Adding them to sum 4 one by one could
                   // round differently.
                   s.repeat({15});
                   s.p[4] += s.p[15];
                   return ((s.p[0] + s.p[4]) + (s.p[1] + s.p[5])) + ((s.p[2] + s.p[6]) + (s.p[3] + s.p[7]));
               }));
    expectSums(yrksDotProd_64f, by<double>([](Routed<double> s, int a, int b) {
                   if (a % 8 == 0 || b % 8 == 0) {
                       // The offset that is a multiple of 8 decides, b's if both are. If it is 8,
                       // one term goes alone and both offsets move on by 8 modulo 16: 0 and 8
                       // become 8 and 0, which then leads to groups of six.
                       if ((b % 8 == 0 ? b : a) == 8) s.once({0}), a ^= 8, b ^= 8;
                       if (a || b) s.repeat(inTurn(6));
                       else s.repeat(inTurn(8)), s.repeat({0, 1});
                   }
                   s.repeat({0});
                   return ((s.p[0] + s.p[2]) + (s.p[4] + s.p[6])) + ((s.p[1] + s.p[3]) + (s.p[5] + s.p[7]));
               }));
}

TEST(DotProd, KeepsTheOrderOfComplexSums)
{
    expectSums(yrksDotProd_32fc, complexInOrder<float, Yrk32fc>);
    expectSums(yrksDotProd_32fc64fc, complexInOrder<double, Yrk32fc>);
    expectSums(yrksDotProd_64fc, complexInOrder<double, Yrk64fc>);
    expectSums(yrksDotProd_32f32fc, by<float>([](Routed<float> s, int a, int b) {
                   if (b == 8) s.once({0});
                   // Twelve terms go three times round the four sums. Six go to 0, 1, 2, 3, 0, 1
                   // and the next six begin at 0 again, so sums 0 and 1 get twice as many as 2 and
                   // 3.
                   s.repeat(inTurn(b == 0 || (b == 8 && a % 4 == 0) ? 12 : 6, 4));
                   return foldOfFour(s);
               }));
    expectSums(yrksDotProd_32f32fc64fc, by<double>([](Routed<double> s, int a, int) {
                   if (a % 8 == 4) s.once({0});
                   s.repeat({0, 1, 0, 1});
                   s.repeat({1});
                   return s.p[0] + s.p[1];
               }));
    expectSums(yrksDotProd_64f64fc, by<double>([](Routed<double> s, int, int b) {
                   // With b unaligned, threes go to sums 2, 3, 2 and sum 1 stays zero; what is
                   // left, at most two terms, goes to sum 0.
                   s.repeat(b ? Vector<int>{2, 3, 2} : inTurn(4));
                   s.repeat({0});
                   return (s.p[0] + s.p[1]) + (s.p[2] + s.p[3]);
               }));
}

TEST(DotProd, LongSumsInSinglePrecisionKeepTheirAccuracy)
{
    // The square of 0.1 + 0.2i is -0.03 + 0.04i, which times ten million gives -300000 and 400000.
    // One running float would fail: near 300000 its steps are 1/32, so that adding 0.04 would add
    // 0.03125.
    const Vector<Yrk32fc> x(10'000'000, {0.1f, 0.2f});
    Yrk32fc sum;
    ASSERT_EQ(yrksDotProd_32fc(x.data(), x.data(), int(x.size()), &sum), yrkStsOk);
    EXPECT_NEAR(sum.re, -300000, 30);
    EXPECT_NEAR(sum.im, 400000, 40);
}

// The caller rounds upward here, which must not show.
template <class A, class B, class R>
void expectScaledSums(YrkStatus (*operation)(const A*, const B*, int, R*, int), auto sums)
{
    const auto at = [=](int sf) {
        const auto upward = [=](auto... arguments) {
            // Lives for the call alone, so the reference adds up its sums outside of it.
            const Under control(up);
            return operation(arguments..., sf);
        };
        // The clamp keeps the negation of INT32_MIN from overflowing. At -31 a sum of 1 is already
        // 2^31, past the range, so lower factors change nothing.
        const auto store = [=](double x) { return inCurrentMode<int32_t>(std::ldexp(x, -std::clamp(sf, -31, 93))); };
        return Reduction<R, A, B>{upward, [=](const Placed<A>& a, const Placed<B>& b) {
                                      const auto [real, imaginary] = sums(a, b);
                                      return stored<R>(real, imaginary, store);
                                  }};
    };
    for (int sf : {INT32_MIN, 0, 20, 34, 60, INT32_MAX}) at(sf).expectEverywhere();

    // The order only shows where nothing but rounding errors is left: the second half undoes the first.
    for (int half : {3, 4, 7, 10, 21, 3000}) {
        for (int offset : {0, 1, 6}) {
            Placed<A> a{randomVector<A>(half), offset};
            Placed<B> b{randomVector<B>(half), 0};
            for (int i = 0; i < half; ++i) {
                // Setting the lowest bit rules out INT32_MIN, whose negation would overflow: it
                // becomes -2147483647. The loop ends at half, so the elements appended here are
                // not visited.
                if constexpr (Complex<B>) b[i].re |= 1, b[i].im |= 1, b.push_back({-b[i].re, -b[i].im});
                else b[i] |= 1, b.push_back(-b[i]);
                a.push_back(a[i]);
            }
            at(0).expectOn(a, b);
        }
    }
}

TEST(DotProd, Sums32BitIntegersAsDoubles)
{
    expectScaledSums(yrksDotProd_32sc_Sfs, complexInOrder<double, Yrk32sc>);
    expectScaledSums(yrksDotProd_32s_Sfs, by<double>([](Routed<double> s, int, int) {
                         // Sixes are taken while twelve terms are left: of 18 terms two sixes go
                         // round the sums, and foldOfFour sends the last six to sum 0.
                         s.repeat(inTurn(6, 4), 12);
                         return foldOfFour(s);
                     }));
    expectScaledSums(yrksDotProd_32s32sc_Sfs, by<double>([](Routed<double> s, int, int) {
                         s.repeat(inTurn(4, 2), 8);
                         return foldOfFour(s);
                     }));
    // Single terms until the 16-bit vector is aligned, five of them from offset 6. An odd offset
    // never gets there, so the loop ends when once() runs out of terms, and all are in sum 0.
    expectScaledSums(yrksDotProd_16s32s32s_Sfs, by<double>([](Routed<double> s, int a, int) {
                         while (a % 16 && s.once({0})) a += 2;
                         s.repeat(inTurn(8, 4));
                         return foldOfFour(s);
                     }));
}

} // namespace
