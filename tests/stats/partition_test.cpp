// The vector quicksort on keys that are made to defeat its own pivots.
#include <gtest/gtest.h>

#include <numeric>

#include "stats/partition.h"
#include "support/guarded.h"
#include "yrks/sort.h"

namespace {

// All keys begin large, and tell their place. One that would be the pivot becomes small instead, until the pivot is:
// each partition then splits off a few keys only. That goes on for twice as deep as the sort lets it.
template <class T>
void expectSortedPastTheDepthLimit(YrkStatus (*sort)(T*, int))
{
    constexpr int len = 3000, large = 10000;
    std::vector<T> keys(len);
    std::iota(keys.begin(), keys.end(), T(large));
    std::vector<T> moved = keys;
    T *first = moved.data(), *const end = first + len, next = 0;
    for (int depth = 0; depth < 48; ++depth) {
        T pivot;
        while ((pivot = yrk::pivotOf(first, end - first)) >= large)
            keys[int(pivot) - large] = *std::find(first, end, pivot) = next++;
        const std::ptrdiff_t below = yrk::partition<false>(first, end - first, pivot);
        first += below > 0 ? below : yrk::partition<true>(first, end - first, pivot);
        ASSERT_GT(end - first, len / 2);
    }

    Guarded<T> sorted(keys, {true, 0});
    ASSERT_EQ(sort(sorted.data(), len), yrkStsOk);
    std::ranges::sort(keys);
    EXPECT_EQ(sorted.values(), keys);
    EXPECT_TRUE(sorted.intact());
}

TEST(Sort, FinishesWhatItsPivotsFailToSplit)
{
    expectSortedPastTheDepthLimit(yrksSortAscend_16s_I);
    expectSortedPastTheDepthLimit(yrksSortAscend_32f_I);
    expectSortedPastTheDepthLimit(yrksSortAscend_64f_I);
}

} // namespace
