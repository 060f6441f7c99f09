// Sorts: by comparing, with indices, and by digits.
#include <numeric>

#include "reduction.h"
#include "support/core.h"
#include "support/small_stack.h"

namespace {

// This compares bytes, not values: 0.0 and -0.0 count as different here, while a NaN matches
// itself if sign and payload agree.
template <class T>
bool sameBits(const Vector<T>& a, const Vector<T>& b)
{
    return a.size() == b.size() && std::memcmp(a.data(), b.data(), a.size() * sizeof(T)) == 0;
}

Vector<int> upTo(int len)
{
    Vector<int> all(len);
    std::iota(all.begin(), all.end(), 0);
    return all;
}

template <class T>
Vector<T> listed(const Vector<T>& keys, const Vector<int>& indices)
{
    Vector<T> list;
    // at() throws for an index outside the keys, so a wrong index from a sort ends the test
    // instead of reading past the vector.
    for (int k : indices) list.push_back(keys.at(k));
    return list;
}

// Keys of many shapes and lengths. Floats come with one zero and with both, and with NaN if that is wanted.
template <class T>
void forAllKeys(bool withNaN, std::function<void(const Vector<T>&)> check)
{
    // Default-seeded on each call, so the keys drawn directly from this generator are the same
    // from run to run.
    std::mt19937 random;
    Vector<T> special = edges<T>();
    if constexpr (std::is_floating_point_v<T>) {
        // x != x holds for NaN alone, so the other branch removes just the NaNs from the edge
        // values.
        if (withNaN) special.insert(special.end(), {-T(NAN), T(std::nan("1")), T(std::nanf("7"))});
        else std::erase_if(special, [](T x) { return x != x; });
    }
    Vector<int> all = lengths;
    all.insert(all.end(), {96, 97, 128, 129, 257, 600, 601, 5003});
    for (int len : all) {
        // Small moduli force many equal keys. The factor 2048 leaves the low 11 bits zero: 8-bit
        // keys all become 0, and 16-bit keys keep 32 different values. The product of a negative
        // number and 0 gives floats a -0.0 among the 0.0. T(-i) wraps for unsigned types, so 0 is
        // followed by falling large keys. The last shape rises and falls: for length 8 it is 0 1 2
        // 3 4 3 2 1.
        const std::function<T(int)> shapes[] = {[&](int) { return randomVector<T>(1)[0]; },
                                                [&](int) { return special[random() % special.size()]; },
                                                [&](int) { return T(random() % 3); },
                                                [&](int) { return T(random() % 101); },
                                                [&](int) { return T(random() % 101 * 2048); },
                                                [&](int) { return T(T(int(random() % 5) - 2) * T(random() % 2)); },
                                                [](int) { return std::numeric_limits<T>::max(); },
                                                [](int i) { return T(i); },
                                                [](int i) { return T(-i); },
                                                [=](int i) { return T(std::min(i, len - i)); }};
        for (const auto& shape : shapes) {
            Vector<T> keys(len);
            for (int i = 0; i < len; ++i) keys[i] = shape(i);
            SCOPED_TRACE(testing::Message() << len << " keys of " << sizeof(T) << " bytes, shape " << &shape - shapes);
            check(keys);
            // A failed ASSERT only leaves the function it stands in, so the loops have to stop
            // themselves.
            if (testing::Test::HasFatalFailure()) return;
        }
    }
}

// The quicksort whose order of equal keys callers know, step by step. It sorts a list of indices: greater(a, b) is
// about the keys that these stand for.
struct Steps {
    // Only this function knows the keys, so the same steps can run on fixed keys or on keys that
    // are made up during the comparisons.
    std::function<bool(int, int)> greater;
    // lastExtreme decides which of several equal extremes the selection of short ranges takes: the
    // last one if set, else the first. floats chooses the partition.
    bool descending, floats, lastExtreme;
    Vector<int> x;

    // True if a has to stand behind b. It is strict: for equal keys it is false both ways, and the
    // tests for "not after" below therefore pass over equal keys.
    bool after(int a, int b) const { return descending ? greater(b, a) : greater(a, b); }
    void order(int i, int j)
    {
        if (after(x[i], x[j])) std::swap(x[i], x[j]);
    }

    std::pair<int, int> integerPartition(int lo, int mid, int hi)
    {
        // One extra exchange before the median is taken. Ascending, the larger of the first two
        // goes to lo; descending, the larger of the last two goes to hi. It changes which keys
        // become candidates, and so the final order of equal keys.
        if (!descending && greater(x[lo + 1], x[lo])) std::swap(x[lo], x[lo + 1]);
        if (descending && greater(x[hi - 1], x[hi])) std::swap(x[hi - 1], x[hi]);
        // Sorts the three candidates and leaves the median at mid. Ascending keys 5, 3, 4 at lo,
        // mid, hi give s = 3 and l = 5, then 3 at lo with t = 4, then 4 at mid and 5 at hi. The
        // pairs hold copies, so assigning to x doesn't disturb values still to be read.
        const auto [s, l] = after(x[lo], x[mid]) ? std::pair(x[mid], x[lo]) : std::pair(x[lo], x[mid]);
        int t;
        std::tie(x[lo], t) = after(s, x[hi]) ? std::pair(x[hi], s) : std::pair(s, x[hi]);
        std::tie(x[mid], x[hi]) = after(l, t) ? std::pair(t, l) : std::pair(l, t);
        // The pivot is kept as an index into the keys, not as a position in x, so it stays the
        // same when an exchange moves it.
        const int p = x[mid];
        int i = lo + 1, j = hi;
        // The exchange runs only between rounds. It leaves i and j in place, but the next round
        // steps over both, since each now holds a key of its own side. The scans can't cross, so
        // they end with i == j.
        for (;; std::swap(x[i], x[j])) {
            while (i < j && !after(x[i], p)) ++i;
            while (j > i && after(x[j], p)) --j;
            if (i == j) break;
        }
        // Keys equal to the pivot directly below i are already in their final place and are left
        // out of the lower range. If all keys are equal, i reaches hi and e falls to lo, so both
        // ranges hold one element.
        int e = i - 1;
        while (e > lo && !after(p, x[e])) --e;
        return {e, i};
    }

    std::pair<int, int> floatPartition(int lo, int mid, int hi)
    {
        // The first two exchanges bring the extreme to hi, the third orders the other two; the
        // median ends at mid. Another order of these calls could leave equal keys elsewhere.
        order(lo, hi), order(mid, hi), order(lo, mid);
        const int p = x[mid];
        int i = lo + 1, j = hi;
        // Here the exchange also steps past both elements, so i can end one above j. That is why
        // the loop stops at i >= j, and why two more scans follow: i goes down to the last key
        // that belongs before the pivot, j up to the first that belongs behind it, within lo and
        // hi.
        for (;; std::swap(x[i++], x[j--])) {
            while (i < j && !after(x[i], p)) ++i;
            while (j > i && after(x[j], p)) --j;
            if (i >= j) break;
        }
        while (i > lo && !after(p, x[i])) --i;
        while (j < hi && !after(x[j], p)) ++j;
        return {i, j};
    }

    // Gives the deepest nesting of partitions.
    int sort(int lo, int hi)
    {
        // Ranges of ten or more are partitioned, shorter ones are sorted by selection. An empty
        // range, with hi below lo, falls through to 0.
        if (hi - lo >= 9) {
            // For an even count this is the upper of the two middle positions: 5 for the range 0
            // to 9.
            const int mid = lo + (hi - lo + 1) / 2;
            const auto [e, s] = floats ? floatPartition(lo, mid, hi) : integerPartition(lo, mid, hi);
            return 1 + std::max(sort(lo, e), sort(s, hi));
        }
        // Each pass puts the extreme of lo..h at h. Ascending keys 2, 1, 2 end as indices 1, 0, 2
        // when the last extreme is taken, but as 1, 2, 0 when the first is.
        for (int h = hi; h > lo; --h) {
            int kept = lo;
            for (int i = lo + 1; i <= h; ++i)
                if (lastExtreme ? !after(x[kept], x[i]) : after(x[i], x[kept])) kept = i;
            std::swap(x[kept], x[h]);
        }
        return 0;
    }
};

template <class T>
struct Comparing {
    YrkStatus (*plain)(T*, int);
    YrkStatus (*indexed)(T*, int*, int);
    bool descending;

    // The keys that the plain sort leaves, and the indices that the other one does.
    std::pair<Vector<T>, Vector<int>> run(const Vector<T>& keys, unsigned control) const
    {
        static Places places;
        const int len = keys.size();
        Guarded<T> first(keys, places()), second(keys, places());
        Guarded<int> indices(len, places());
        const Under under(control);
        // EXPECT and not ASSERT, because ASSERT returns without a value and this function has to
        // give one.
        EXPECT_EQ(plain(first.data(), len), yrkStsOk);
        EXPECT_EQ(indexed(second.data(), indices.data(), len), yrkStsOk);
        EXPECT_TRUE(first.intact() && second.intact() && indices.intact());
        // Ties the two sorts together: the second leaves its own keys in exactly the order that
        // its indices state, down to the sign of zeros.
        EXPECT_TRUE(sameBits(second.values(), listed(keys, indices.values())));
        return {first.values(), indices.values()};
    }

    void expectTheSteps(const Vector<T>& keys) const
    {
        // Odd and even lengths run under different control settings, and the same steps must
        // explain both results.
        const auto [sorted, indices] = run(keys, keys.size() % 2 ? noDenormals : toNearest);
        for (bool withIndices : {false, true}) {
            // The plain sort is modelled with the first extreme and the indexed one with the last,
            // hence withIndices for lastExtreme.
            Steps steps{[&](int a, int b) { return keys[a] > keys[b]; }, descending, std::is_floating_point_v<T>,
                        withIndices, upTo(keys.size())};
            const int depth = steps.sort(0, keys.size() - 1);
            // Without indices, the order of equal keys shows only where their bits differ, as with
            // 0.0 and -0.0. With indices each exchange of equal keys shows, but the steps are
            // binding only up to a depth of 128.
            if (!withIndices) ASSERT_TRUE(sameBits(sorted, listed(keys, steps.x)));
            else if (depth <= 128) ASSERT_EQ(indices, steps.x);
            else expectAnyOrder(keys);
        }
    }

    // Where the order of equal keys is open: the same keys, the numbers sorted, NaN behind them.
    void expectAnyOrder(const Vector<T>& keys) const
    {
        auto [sorted, indices] = run(keys, toNearest);
        // A strict order with NaN at the end in both directions: a number precedes NaN, and NaN
        // precedes nothing. For integers only the last comparison matters.
        const auto inOrder = [&](T a, T b) { return a == a && (b != b || (descending ? a > b : a < b)); };
        ASSERT_TRUE(std::ranges::is_sorted(sorted, inOrder) && std::ranges::is_sorted(listed(keys, indices), inOrder));
        // Once sorted, the indices must be 0, 1, 2 and so on, which rules out one that is missing
        // or doubled.
        std::ranges::sort(indices);
        ASSERT_EQ(indices, upTo(keys.size()));
        // Any consistent order by bytes will do here. It only lines up both vectors, to show that
        // no key was lost or altered, NaN payloads and signs of zero included.
        const auto byBits = [](T a, T b) { return std::memcmp(&a, &b, sizeof a) < 0; };
        Vector<T> given = keys;
        std::ranges::sort(given, byBits), std::ranges::sort(sorted, byBits);
        ASSERT_TRUE(sameBits(given, sorted));
    }

    void expectRight() const
    {
        // The steps are followed without NaN, for which "greater" is no order. With NaN only the
        // looser check applies.
        forAllKeys<T>(false, [&](const Vector<T>& keys) { expectTheSteps(keys); });
        if (std::is_floating_point_v<T>) forAllKeys<T>(true, [&](const Vector<T>& keys) { expectAnyOrder(keys); });
        T key = 0;
        int index;
        // A null pointer is reported before a bad length: with both wrong, the status is the one
        // for the pointer.
        EXPECT_EQ(plain(nullptr, 0), yrkStsNullPointer);
        EXPECT_EQ(plain(&key, 0), yrkStsBadLength);
        EXPECT_EQ(indexed(nullptr, &index, 0), yrkStsNullPointer);
        EXPECT_EQ(indexed(&key, nullptr, 0), yrkStsNullPointer);
        EXPECT_EQ(indexed(&key, &index, -1), yrkStsBadLength);
    }
};

// T is deduced from the first function alone. The others convert to the pointer types in
// Comparing, so one for another key type doesn't compile.
template <class T>
void expectComparing(YrkStatus (*ascend)(T*, int), auto descend, auto indexAscend, auto indexDescend)
{
    Comparing<T>{ascend, indexAscend, false}.expectRight();
    Comparing<T>{descend, indexDescend, true}.expectRight();
}

TEST(Sort, LeavesEqualKeysWhereItsStepsPutThem)
{
    expectComparing(yrksSortAscend_8u_I, yrksSortDescend_8u_I, yrksSortIndexAscend_8u_I, yrksSortIndexDescend_8u_I);
    expectComparing(yrksSortAscend_16s_I, yrksSortDescend_16s_I, yrksSortIndexAscend_16s_I, yrksSortIndexDescend_16s_I);
    expectComparing(yrksSortAscend_16u_I, yrksSortDescend_16u_I, yrksSortIndexAscend_16u_I, yrksSortIndexDescend_16u_I);
    expectComparing(yrksSortAscend_32s_I, yrksSortDescend_32s_I, yrksSortIndexAscend_32s_I, yrksSortIndexDescend_32s_I);
    expectComparing(yrksSortAscend_32f_I, yrksSortDescend_32f_I, yrksSortIndexAscend_32f_I, yrksSortIndexDescend_32f_I);
    expectComparing(yrksSortAscend_64f_I, yrksSortDescend_64f_I, yrksSortIndexAscend_64f_I, yrksSortIndexDescend_64f_I);

    const Comparing<int16_t> down{yrksSortDescend_16s_I, yrksSortIndexDescend_16s_I, true};
    // By selection of the last smallest key: 3 goes to the end, giving 0 1 2 4 3, then 1 changes
    // places with 4, giving 0 4 2 1 3. The rest are equal and stay.
    EXPECT_EQ(down.run({2, 1, 2, 1, 2}, toNearest).second, (Vector<int>{0, 4, 2, 1, 3}));
    const Comparing<float> rising{yrksSortAscend_32f_I, yrksSortIndexAscend_32f_I, false};
    EXPECT_TRUE(sameBits(rising.run({0.0f, -0.0f, 0.0f}, toNearest).first, {-0.0f, 0.0f, 0.0f}));
}

// Keys get their values only when the steps compare them, always so that the pivot is among the smallest.
TEST(Sort, IsNotQuadraticOnCraftedKeys)
{
    constexpr int len = 3000;
    Vector<float> keys(len, len);
    int next = 0, candidate = 0;
    // A key equal to len is still open. When two open keys meet, one is fixed to the next number,
    // preferably the candidate, which is the key last seen open and so likely the pivot. Fixed
    // numbers only grow and stay below len, so earlier answers remain true.
    const auto adversary = [&](int a, int b) {
        if (keys[a] == len && keys[b] == len) keys[a == candidate ? a : b] = next++;
        candidate = keys[a] == len ? a : keys[b] == len ? b : candidate;
        return keys[a] > keys[b];
    };
    // Steps copies the function, but it captures by reference, so the numbers it hands out remain
    // in keys for the sorts below.
    ASSERT_GT((Steps{adversary, false, true, true, upTo(len)}.sort(0, len - 1)), len / 4);

    // Heapsort takes over, which shows in where it leaves the keys that are equal.
    for (float& key : keys) key = std::min(key, 2000.0f);
    Steps steps{[&](int a, int b) { return keys[a] > keys[b]; }, false, true, true, upTo(len)};
    // Above the depth of 128 the indexed sort is no longer bound to the steps. At most 2000 keys
    // lie below the cap, so at least 1000 are equal and can reveal another algorithm.
    ASSERT_GT(steps.sort(0, len - 1), 128);
    const Comparing<float> sorts{yrksSortAscend_32f_I, yrksSortIndexAscend_32f_I, false};
    sorts.expectAnyOrder(keys);
    EXPECT_NE(sorts.run(keys, toNearest).second, steps.x);
}

// --- By digits -------------------------------------------------------------------------------------------------------

template <class T>
struct ByDigits {
    YrkStatus (*sort)(T*, T*, int);
    // Takes the distance between keys in bytes, then the indices and a spare array of the same
    // length. It may be null, and the checks of indices are then skipped.
    YrkStatus (*list)(const T*, int, int*, int*, int);
    bool descending;

    Vector<int> stableOrder(const Vector<T>& keys) const
    {
        const auto less = [](T a, T b) {
            // A total order in which -0.0 comes before 0.0 and NaN goes to either end by its sign,
            // so that different bit patterns never tie.
            if constexpr (std::is_floating_point_v<T>) return std::strong_order(a, b) < 0;
            else return a < b;
        };
        Vector<int> indices = upTo(keys.size());
        // Descending swaps the arguments instead of reversing the result, which would reverse
        // equal keys too: for 1, 2, 1 it gives 1 0 2, not 1 2 0.
        std::ranges::stable_sort(
            indices, [&](int a, int b) { return descending ? less(keys[b], keys[a]) : less(keys[a], keys[b]); });
        return indices;
    }

    void expectOn(const Vector<T>& keys) const
    {
        static Places places;
        const int len = keys.size();
        const Vector<int> order = stableOrder(keys);
        Guarded<T> sorted(keys, places()), buffer(len, places());
        const Under under(len % 2 ? noDenormals : toNearest);
        ASSERT_EQ(sort(sorted.data(), buffer.data(), len), yrkStsOk);
        ASSERT_TRUE(sorted.intact() && buffer.intact() && sameBits(sorted.values(), listed(keys, order)));
        if (!list) return;

        // Leaves 0, 5 or 10 bytes between keys. Seven 4-byte keys have a stride of 9, so most of
        // them are not aligned.
        const int stride = sizeof(T) + len % 3 * 5;
        // The last record has no padding, so the array ends right behind the last key.
        Guarded<char> records((len - 1) * stride + sizeof(T), places());
        for (int i = 0; i < len; ++i) std::memcpy(records.data() + i * stride, &keys[i], sizeof(T));
        Guarded<int> indices(len, places()), spare(len, places());
        ASSERT_EQ(list((const T*)records.data(), stride, indices.data(), spare.data(), len), yrkStsOk);
        ASSERT_TRUE(indices.intact() && spare.intact());
        ASSERT_EQ(indices.values(), order);
    }

    void expectRight() const
    {
        forAllKeys<T>(true, [&](const Vector<T>& keys) { expectOn(keys); });
        T key = 0;
        int index;
        EXPECT_EQ(sort(nullptr, &key, 0), yrkStsNullPointer);
        EXPECT_EQ(sort(&key, nullptr, 0), yrkStsNullPointer);
        EXPECT_EQ(sort(&key, &key, 0), yrkStsBadLength);
        if (!list) return;
        EXPECT_EQ(list(nullptr, 0, &index, &index, 0), yrkStsNullPointer);
        EXPECT_EQ(list(&key, 0, nullptr, &index, 0), yrkStsNullPointer);
        EXPECT_EQ(list(&key, 8, &index, nullptr, 1), yrkStsNullPointer);
        EXPECT_EQ(list(&key, 8, &index, &index, 0), yrkStsBadLength);
        // A stride must be at least the size of a key. For 8-bit keys the last value is 0 once
        // more.
        for (int stride : {-8, 0, int(sizeof key - 1)})
            EXPECT_EQ(list(&key, stride, &index, &index, 1), yrkStsBadLength);
    }
};

// The index functions are plain auto so that nullptr can be passed; T could not be deduced from
// it.
template <class T>
void expectByDigits(YrkStatus (*ascend)(T*, T*, int), auto descend, auto indexAscend, auto indexDescend)
{
    ByDigits<T>{ascend, indexAscend, false}.expectRight();
    ByDigits<T>{descend, indexDescend, true}.expectRight();
}

TEST(SortRadix, OrdersAllBitPatternsAndIsStable)
{
    expectByDigits(yrksSortRadixAscend_8u_I, yrksSortRadixDescend_8u_I, yrksSortRadixIndexAscend_8u,
                   yrksSortRadixIndexDescend_8u);
    expectByDigits(yrksSortRadixAscend_16s_I, yrksSortRadixDescend_16s_I, yrksSortRadixIndexAscend_16s,
                   yrksSortRadixIndexDescend_16s);
    expectByDigits(yrksSortRadixAscend_16u_I, yrksSortRadixDescend_16u_I, yrksSortRadixIndexAscend_16u,
                   yrksSortRadixIndexDescend_16u);
    expectByDigits(yrksSortRadixAscend_32s_I, yrksSortRadixDescend_32s_I, yrksSortRadixIndexAscend_32s,
                   yrksSortRadixIndexDescend_32s);
    expectByDigits(yrksSortRadixAscend_32u_I, yrksSortRadixDescend_32u_I, yrksSortRadixIndexAscend_32u,
                   yrksSortRadixIndexDescend_32u);
    expectByDigits(yrksSortRadixAscend_32f_I, yrksSortRadixDescend_32f_I, yrksSortRadixIndexAscend_32f,
                   yrksSortRadixIndexDescend_32f);
    expectByDigits(yrksSortRadixAscend_64f_I, yrksSortRadixDescend_64f_I, nullptr, nullptr);
}

// Their digits fill runs of equal lengths, which the sorts treat apart.
TEST(SortRadix, SortsRegularKeys)
{
    const auto expectOn = []<class T>(const ByDigits<T>& sorts) {
        Vector<T> keys(1 << 16);
        // 1021 is odd, so the products modulo 65536 take each 16-bit value once, and the largest
        // still fits an int. int16_t wraps the upper half to negative keys.
        for (int i = 0; i < int(keys.size()); ++i) keys[i] = T(i * 1021 % (1 << 16));
        sorts.expectOn(keys);
        for (float special : {-0.0f, -NAN}) {
            if (std::is_integral_v<T>) continue;
            // Two equal special keys break the regular counts and also test stability, since index
            // 1000 must stay ahead of 2000.
            keys[1000] = keys[2000] = T(special);
            sorts.expectOn(keys);
        }
    };
    expectOn(ByDigits<int16_t>{yrksSortRadixAscend_16s_I, yrksSortRadixIndexAscend_16s, false});
    expectOn(ByDigits<int32_t>{yrksSortRadixAscend_32s_I, yrksSortRadixIndexAscend_32s, false});
    expectOn(ByDigits<uint32_t>{yrksSortRadixDescend_32u_I, yrksSortRadixIndexDescend_32u, true});
    expectOn(ByDigits<float>{yrksSortRadixAscend_32f_I, yrksSortRadixIndexAscend_32f, false});
    expectOn(ByDigits<double>{yrksSortRadixDescend_64f_I, nullptr, true});
}

constexpr int longEnoughForThreads = (1 << 19) + 3;

TEST(SortRadix, GivesTheSameOnTwoThreads)
{
    for (int threads : {1, 2}) {
        const WithThreads count(threads);
        // Both thread counts are held against the same stable reference, not against each other.
        // The odd length selects noDenormals in expectOn, the even one for doubles toNearest.
        ByDigits<float>{yrksSortRadixAscend_32f_I, nullptr, false}.expectOn(randomVector<float>(longEnoughForThreads));
        ByDigits<uint32_t>{yrksSortRadixDescend_32u_I, nullptr, true}.expectOn(
            randomVector<uint32_t>(longEnoughForThreads));
        ByDigits<double>{yrksSortRadixDescend_64f_I, nullptr, true}.expectOn(
            randomVector<double>(longEnoughForThreads + 1));
    }
}

// The counters of 64-bit keys are the largest thing that any sort keeps on the stack.
TEST(SortRadix, RunsOnASmallStack)
{
    Vector<double> keys = randomVector<double>(longEnoughForThreads), buffer = keys, regular = keys;
    // Filled from the back, so the keys fall from the length minus one to 0.
    std::iota(regular.rbegin(), regular.rend(), 0);
    const WithThreads two(2);
    onSmallStack([&] {
        for (auto* each : {&keys, &regular}) {
            yrksSortRadixAscend_64f_I(each->data(), buffer.data(), each->size());
            EXPECT_TRUE(std::ranges::is_sorted(*each));
        }
    });
}

} // namespace
