// Counts, the search for nearest entries, and window sums.
#include "reduction.h"

namespace {

// The reference counts in half crossings, since by yrkZCSignDiff a step onto or off zero is worth
// half of one: 1, 0, -1 makes two halves, so one crossing. By yrkZCProduct the same three elements
// give none, as both products are zero.
template <class T>
void expectCrossings(YrkStatus (*operation)(const T*, int, float*, YrkZeroCrossingType))
{
    for (YrkZeroCrossingType type : {yrkZCProduct, yrkZCSignBit, yrkZCSignDiff}) {
        const auto reference = [=](const Placed<T>& x) {
            const auto sign = [](T v) { return (v > 0) - (v < 0); };
            int halves = 0;
            for (int i = 1; i < x.len(); ++i) {
                // In float a tiny negative product can underflow to -0, which is not below zero
                // and so doesn't count.
                if (type == yrkZCProduct) halves += 2 * (x[i - 1] * x[i] < 0);
                else if (type == yrkZCSignBit) halves += 2 * (std::signbit(x[i - 1]) != std::signbit(x[i]));
                else halves += std::abs(sign(x[i - 1]) - sign(x[i]));
            }
            // Integer input drops an odd half: 1, 0 gives 0 for int16_t but 0.5 for float.
            return std::is_integral_v<T> ? halves / 2 : halves * 0.5f;
        };
        const Reduction<float, T> test{with(operation, type), reference};
        test.expectEverywhere();

        const auto [first, second] = cross(edges<T>(), edges<T>());
        Vector<T> pairs;
        // Each pair is laid out side by side, so that its two values meet as neighbours.
        for (std::size_t i = 0; i < first.size(); ++i) pairs.insert(pairs.end(), {first[i], second[i]});
        for (int len : lengths) test.expectOn({taken(pairs, 29 * len, len), len % 16});
        test.expectOn({taken(Vector<T>{1, -1}, 0, (1 << 18) + 1), 0});
    }
    const T x[2] = {};
    float result;
    for (int type : {-1, 3}) EXPECT_EQ(operation(x, 2, &result, type), yrkStsBadCrossingType);
    // The length is tested before the type, as both are wrong here.
    EXPECT_EQ(operation(x, -5, &result, 7), yrkStsBadLength);
}

TEST(ZeroCrossing, CountsByEachType)
{
    expectCrossings(yrksZeroCrossing_16s32f);
    expectCrossings(yrksZeroCrossing_32f);
}

TEST(CountInRange, LeavesOutTheBounds)
{
    // Both bounds are exclusive, so the widest range still leaves out the two extreme values, and
    // the reversed one must count nothing.
    for (auto [low, high] : {std::pair(INT32_MIN, INT32_MAX), {-9000000, 200000000}, {5, -5}}) {
        // The bounds are copied into new names because a lambda can't capture structured bindings
        // before C++20.
        const auto reference = [low = low, high = high](const Placed<int32_t>& x) {
            return int(std::count_if(x.begin(), x.end(), [&](int32_t v) { return low < v && v < high; }));
        };
        Reduction<int, int32_t>{with(yrksCountInRange_32s, low, high), reference}.expectEverywhere();
    }
}

// The search by halves, which also says what an unsorted table gives.
int nearest(int v, const Vector<uint16_t>& t)
{
    // These returns settle values at or beyond the ends, and make sure that t[p + 1] exists below.
    // The table may not be empty.
    if (t.size() == 1 || v <= t[0]) return 0;
    if (v >= t.back()) return t.size() - 1;
    int p = 0;
    // In a sorted table t[p] <= v < t[p + m] holds at each turn. For 25 among 10, 20, 30, 40, p
    // becomes 1, then m becomes 1; the distances are both 5, so index 1 stays, while 26 would give
    // 2. Among equal inner entries the last is found: 5 in 1, 5, 5, 9 gives index 2.
    for (int m = t.size() - 1; m > 1;) {
        const int h = m / 2;
        if (v < t[p + h]) m = h;
        else p += h, m -= h;
    }
    return p + (v - t[p] > t[p + 1] - v);
}

TEST(FindNearest, TakesTheLowerOfTwoAsNear)
{
    Places places;
    for (int tableLen : lengths) {
        for (int kind = 0; kind < 3; ++kind) {
            const int len = 200 + tableLen % 4;
            Vector<uint16_t> table = randomVector<uint16_t>(tableLen), values = randomVector<uint16_t>(len);
            // A narrow range has repeated entries and ties.
            for (auto* v : {&table, &values})
                for (uint16_t& x : *v) x = kind == 1 ? x % 61 : x;
            // Kind 2 stays unsorted, so there the library has to take the same halving steps as
            // nearest() to agree with it.
            if (kind < 2) std::sort(table.begin(), table.end());
            Guarded<uint16_t> guardedTable(table, places()), src(values, places()), entries(len, places());
            Guarded<int> indices(len, places());
            ASSERT_EQ(
                yrksFindNearest_16u(src.data(), entries.data(), indices.data(), len, guardedTable.data(), tableLen),
                yrkStsOk);
            ASSERT_TRUE(entries.intact() && indices.intact());
            for (int i = 0; i < len; ++i) {
                uint16_t entry;
                int index;
                // The single search must give the same index and entry as the vector one for each
                // value.
                ASSERT_EQ(yrksFindNearestOne_16u(values[i], &entry, &index, guardedTable.data(), tableLen), yrkStsOk);
                const std::pair expected(nearest(values[i], table), table[nearest(values[i], table)]);
                ASSERT_EQ(std::pair(index, entry), expected) << values[i] << " among " << tableLen;
                ASSERT_EQ(std::pair(indices.values()[i], entries.values()[i]), expected);
            }
        }
    }
    uint16_t x = 0;
    int index;
    EXPECT_EQ(yrksFindNearest_16u(&x, &x, nullptr, 0, &x, 1), yrkStsNullPointer);
    EXPECT_EQ(yrksFindNearest_16u(&x, &x, &index, 0, &x, 1), yrkStsBadLength);
    EXPECT_EQ(yrksFindNearestOne_16u(x, &x, &index, nullptr, 1), yrkStsNullPointer);
    EXPECT_EQ(yrksFindNearestOne_16u(x, &x, &index, &x, 0), yrkStsBadLength);
}

// Every output needs a full window, so x holds width - 1 elements more than dst.
template <class T>
void expectWindowSums(YrkStatus (*operation)(const T*, float*, int, int), const Vector<T>& x, int width)
{
    static Places places;
    const int len = x.size() - width + 1;
    Guarded<float> dst(len, places());
    // The temporary copy of x lives until the end of this full expression, so it outlasts the
    // call.
    ASSERT_EQ(operation(Guarded<T>(x, places()).data(), dst.data(), len, width), yrkStsOk);
    ASSERT_TRUE(dst.intact());
    // before[i] is the exact sum of the first i elements, so a window is one 64-bit difference,
    // rounded once on conversion to float. For 1, 2, 3 and width 2 the sums 0, 1, 3, 6 give 3 and
    // 5.
    Vector<int64_t> before{0};
    for (T element : x) before.push_back(before.back() + element);
    Vector<float> expected(len);
    for (int i = 0; i < len; ++i) expected[i] = before[i + width] - before[i];
    ASSERT_EQ(dst.values(), expected) << "width " << width;
}

TEST(SumWindow, IsExactHoweverLoudItHasBeen)
{
    for (int len : lengths) {
        for (int width : {1, 2, 7, 64, 3001}) {
            expectWindowSums(yrksSumWindow_8u32f, randomVector<uint8_t>(len + width - 1), width);
            expectWindowSums(yrksSumWindow_16s32f, randomVector<int16_t>(len + width - 1), width);
        }
    }
    // 65536 elements of -32768 make exactly -2^31, the least 32-bit integer; one more goes beyond
    // it.
    for (int width : {65536, 65537, 70000}) {
        for (int16_t loud : {INT16_MIN, INT16_MAX}) {
            Vector<int16_t> thenSilent(width + 20, loud);
            // The added zeros fill the last 21 windows completely, so any rounding error carried
            // over from the loud part would show as a nonzero sum.
            thenSilent.resize(2 * width + 40);
            expectWindowSums(yrksSumWindow_16s32f, thenSilent, width);
        }
    }
    // A window sums to 8500000 * 255 = 2167500000, more than a signed 32-bit integer holds.
    expectWindowSums(yrksSumWindow_8u32f, Vector<uint8_t>(8'500'020, 255), 8'500'000);

    const int16_t x = 1;
    float sum = 5;
    EXPECT_EQ(yrksSumWindow_16s32f(nullptr, &sum, 0, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksSumWindow_16s32f(&x, nullptr, 0, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksSumWindow_16s32f(&x, &sum, 0, 0), yrkStsBadWindowLength);
    // Unlike a zero width, a zero length is accepted, and nothing is written: sum keeps its 5.
    EXPECT_EQ(yrksSumWindow_16s32f(&x, &sum, 0, 1), yrkStsOk);
    EXPECT_EQ(sum, 5);
}

} // namespace
