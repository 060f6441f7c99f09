// Extremes, where they are, and their orders.
#include "reduction.h"

namespace {

// Strict, so that an equal candidate does not replace an earlier one; the index of the first
// occurrence depends on this.
template <class T>
using Better = bool (*)(T, T);

constexpr auto above = [](auto a, auto b) { return a > b; };
constexpr auto below = [](auto a, auto b) { return a < b; };

// The magnitude is taken in double, where that of -32768 exists, and then capped to the range of
// T. So -32768 and 32767 have the same key, 32767, and the first of them wins.
template <class T>
T keyOf(T x, bool magnitude)
{
    return magnitude ? T(std::min<double>(std::abs(double(x)), std::numeric_limits<T>::max())) : x;
}

// One extreme, sought by two forms of an operation: one that gives the value and one that gives
// its index too. Both are compared with the plain search in indexIn.
template <class T>
struct Search {
    std::function<YrkStatus(const T*, int, T*)> plain;
    std::function<YrkStatus(const T*, int, T*, int*)> indexed;
    Better<T> better;
    bool ofMagnitudes = false;

    // Begins with element 0 and moves on only for a strictly better key, so a vector of equal
    // elements gives 0. The elements must not be empty if the result is to be used as an index.
    int indexIn(const Vector<T>& x) const
    {
        int best = 0;
        for (int i = 0; i < int(x.size()); ++i)
            if (better(keyOf(x[i], ofMagnitudes), keyOf(x[best], ofMagnitudes))) best = i;
        return best;
    }

    void expectRight() const
    {
        T value;
        int index;
        // The expected value is the key, not the element: for magnitudes the operation has to give
        // 32767 where it finds -32768.
        const auto extreme = [&](const Placed<T>& x) { return keyOf(x[indexIn(x)], ofMagnitudes); };
        const Reduction<T, T> values[] = {{plain, extreme}, {with(indexed, &index), extreme}};
        // The index takes the place of the result here. A null index is refused by the wrapper
        // itself, since expectExtreme also runs the indexed form with a null index and expects
        // success.
        const Reduction<int, T> indices{
            [&](const T* src, int len, int* at) { return at ? indexed(src, len, &value, at) : yrkStsNullPointer; },
            [&](const Placed<T>& x) { return indexIn(x); }};
        values[0].expectEverywhere(), values[1].expectEverywhere(), indices.expectEverywhere();

        // The extreme at each place of several blocks, and again further on.
        for (int at = 0; at < 1030; ++at) {
            Placed<T> x{Vector<T>(1030, 50), at % 16};
            // Two equal extremes among elements of 50, of which the first must be reported. The
            // second follows 1, 301 or 601 places later, but no further than the last element: for
            // at = 4 it is at 305.
            x[at] = x[std::min(at + 1 + at % 3 * 300, 1029)] = better(1, 0) ? 51 : 49;
            values[0].expectOn(x), values[1].expectOn(x), indices.expectOn(x);
        }
        if constexpr (std::is_floating_point_v<T>) expectSpecialValues();
    }

    void expectSpecialValues() const
    {
        T value;
        int index;
        for (int len : {3, 9, 100, 1100}) {
            for (int at : {0, 1, len / 2, len - 1}) {
                Vector<T> x = randomVector<T>(len);
                x[at] = NAN;
                ASSERT_EQ(indexed(Guarded<T>(x, {true, 0}).data(), len, &value, &index), yrkStsOk);
                // Either the result is NaN with index 0, or the index leads to an element equal to
                // the value. An index that pointed at the NaN beside an ordinary value would fail,
                // as NaN equals nothing.
                EXPECT_TRUE(std::isnan(value) ? index == 0 : x.at(index) == value) << len << ", NaN at " << at;
            }
            // The two zeros compare equal, so neither sign may win over the other. Element 0 is
            // worse than any zero, element 1 is a zero of one sign and the rest have the other
            // sign: index 1 is right for both extremes.
            for (T zero : {T(0), -T(0)}) {
                Vector<T> x(len, -zero);
                x[0] = better(1, 0) ? -1 : 1, x[1] = zero;
                indexed(x.data(), len, &value, &index);
                EXPECT_EQ(index, 1);
            }
        }
    }
};

template <class T>
void expectExtreme(YrkStatus (*plain)(const T*, int, T*), YrkStatus (*indexed)(const T*, int, T*, int*),
                   std::type_identity_t<Better<T>> better, bool ofMagnitudes = false)
{
    Search<T>{plain, indexed, better, ofMagnitudes}.expectRight();
    // The same search again, with the value-only form replaced by the indexed one without an
    // index.
    Search<T>{with(indexed, nullptr), indexed, better, ofMagnitudes}.expectRight();
}

TEST(Extrema, AreFoundWhereTheyFirstOccur)
{
    expectExtreme(yrksMax_16s, yrksMaxIndx_16s, above);
    expectExtreme(yrksMax_32s, yrksMaxIndx_32s, above);
    expectExtreme(yrksMax_32f, yrksMaxIndx_32f, above);
    expectExtreme(yrksMax_64f, yrksMaxIndx_64f, above);
    expectExtreme(yrksMin_16s, yrksMinIndx_16s, below);
    expectExtreme(yrksMin_32s, yrksMinIndx_32s, below);
    expectExtreme(yrksMin_32f, yrksMinIndx_32f, below);
    expectExtreme(yrksMin_64f, yrksMinIndx_64f, below);
    expectExtreme(yrksMaxAbs_16s, yrksMaxAbsIndx_16s, above, true);
    expectExtreme(yrksMaxAbs_32s, yrksMaxAbsIndx_32s, above, true);
    expectExtreme(yrksMinAbs_16s, yrksMinAbsIndx_16s, below, true);
    expectExtreme(yrksMinAbs_32s, yrksMinAbsIndx_32s, below, true);
}

// Each search watches one of the two extremes while the other goes to other and otherIndex. The
// minimum comes first in the argument list, so with() can bind what follows it; for the maximum,
// lambdas move its pointers to the end.
template <class T>
void expectBoth(YrkStatus (*plain)(const T*, int, T*, T*), YrkStatus (*indexed)(const T*, int, T*, int*, T*, int*))
{
    T other;
    int otherIndex;
    Search<T>{with(plain, &other), with(indexed, &other, &otherIndex), below}.expectRight();
    Search<T>{[&](const T* src, int len, T* max) { return plain(src, len, &other, max); },
              [&](const T* src, int len, T* max, int* at) { return indexed(src, len, &other, &otherIndex, max, at); },
              above}
        .expectRight();
    // Unlike in the forms for a single extreme, neither index may be null here.
    EXPECT_EQ(indexed(&other, 1, &other, nullptr, &other, &otherIndex), yrkStsNullPointer);
    EXPECT_EQ(indexed(&other, 1, &other, &otherIndex, &other, nullptr), yrkStsNullPointer);
}

TEST(Extrema, AreFoundTogether)
{
    expectBoth(yrksMinMax_8u, yrksMinMaxIndx_8u);
    expectBoth(yrksMinMax_16u, yrksMinMaxIndx_16u);
    expectBoth(yrksMinMax_16s, yrksMinMaxIndx_16s);
    expectBoth(yrksMinMax_32u, yrksMinMaxIndx_32u);
    expectBoth(yrksMinMax_32s, yrksMinMaxIndx_32s);
    expectBoth(yrksMinMax_32f, yrksMinMaxIndx_32f);
    expectBoth(yrksMinMax_64f, yrksMinMaxIndx_64f);
}

template <class T>
void expectEvery(YrkStatus (*operation)(const T*, T*, int), std::type_identity_t<Better<T>> better)
{
    // All pairs of edge values are tried. A comparison with NaN is false, so NaN over 3 leaves 3
    // and 3 over NaN leaves NaN; zeros of opposite sign leave the destination as well.
    const auto [src, dst] = cross(edges<T>(), edges<T>());
    expectElementwise<T>(
        inPlace{operation}, [=](T x, T kept) { return better(x, kept) ? x : kept; }, src, dst);
}

TEST(Extrema, OfEveryPairKeepTheDestinationInDoubt)
{
    const auto all = [](auto better, auto... operation) { (expectEvery(operation, better), ...); };
    all(above, yrksMaxEvery_8u_I, yrksMaxEvery_16u_I, yrksMaxEvery_16s_I, yrksMaxEvery_32s_I, yrksMaxEvery_32f_I);
    all(below, yrksMinEvery_8u_I, yrksMinEvery_16u_I, yrksMinEvery_16s_I, yrksMinEvery_32s_I, yrksMinEvery_32f_I,
        yrksMinEvery_64f_I);
}

// Each of the edge values among zeros and among ones, with and without a NaN beside it.
template <class T>
void expectOrders(YrkStatus (*maxOrder)(const T*, int, int*))
{
    Places places;
    int turn = 0, order = 0;
    for (int len : lengths) {
        for (T x : edges<T>()) {
            Vector<T> src(len, ++turn % 2);
            // For integers quiet_NaN() is zero, so this changes nothing of note there. The edge
            // value is written afterwards and may replace the NaN, which is why special is worked
            // out from the finished vector.
            if (turn % 3 == 0) src[len / 2] = std::numeric_limits<T>::quiet_NaN();
            src[turn % len] = x;
            double largest = 0;
            bool special = false;
            for (double element : src) {
                if (std::isfinite(element)) largest = std::max(largest, std::abs(element));
                else special = true;
            }
            // The exponent plus one counts the bits: 5 gives 3, and -32768 gives 16. Subnormal
            // floats all give -126, one below the order of the smallest normal number, and a
            // vector without a finite nonzero element gives 0.
            const int expected =
                largest ? std::max(std::ilogb(largest) + 1, std::numeric_limits<T>::min_exponent - 1) : 0;

            // Bit 0 of MXCSR is the sticky flag for invalid operations. Raised beforehand, it
            // shows what the call does to it: the integer forms must leave it up, the
            // floating-point forms must return with it down.
            _mm_setcsr(_mm_getcsr() | 1);
            ASSERT_EQ(maxOrder(Guarded<T>(src, places()).data(), len, &order),
                      special ? yrkWrnSpecialValuesSkipped : yrkStsOk);
            ASSERT_EQ(_mm_getcsr() & 1, std::is_integral_v<T>);
            ASSERT_EQ(order, expected) << show(x) << " among " << len;
        }
    }
    const T one = 1;
    // The length is judged before the pointers here, whereas expectRefusals wants a null pointer
    // reported even at length 0.
    EXPECT_EQ(maxOrder(nullptr, 0, nullptr), yrkStsBadLength);
    EXPECT_EQ(maxOrder(nullptr, 1, &order), yrkStsNullPointer);
    EXPECT_EQ(maxOrder(&one, 1, nullptr), yrkStsNullPointer);
}

TEST(MaxOrder, CountsTheBitsOfTheLargestFiniteMagnitude)
{
    expectOrders(yrksMaxOrder_16s);
    expectOrders(yrksMaxOrder_32s);
    expectOrders(yrksMaxOrder_32f);
    expectOrders(yrksMaxOrder_64f);
}

} // namespace
