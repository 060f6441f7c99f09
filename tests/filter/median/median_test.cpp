/*
 * Compares the running median filters, out of place and in place, with a median found by sorting
 * out each window separately. The checks of medians go through filtered, which runs both forms on
 * guarded buffers, wants the same output from them and returns it for comparison with medianAt. An
 * even mask has to give a warning and act as the odd one below it. The other tests cover NaN,
 * masks longer than the vector, more than 2 GB of data, and refusals.
 */
#include "filter/conv/reference.h"
#include "support/repeated.h"

namespace {

template <class T>
T medianAt(const std::vector<T>& x, long i, int mask)
{
    std::vector<T> window(mask);
    // Positions outside the vector take its first or last sample: with i = 0 and mask 5 the window
    // is x[0], x[0], x[0], x[1], x[2]. An empty x has no sample to repeat.
    for (int k = 0; k < mask; ++k) window[k] = x[std::clamp<long>(i - mask / 2 + k, 0, x.size() - 1)];
    std::nth_element(window.begin(), window.begin() + mask / 2, window.end());
    return window[mask / 2];
}

// Out of place, which has to be the same as in place.
template <class T>
std::vector<T> filtered(auto filter, auto filterInPlace, const std::vector<T>& x, int mask)
{
    static Places places;
    Guarded<T> src(x, places()), dst(x.size(), places()), both(x, places());
    const YrkStatus status = mask % 2 ? yrkStsOk : yrkWrnMaskReduced;
    EXPECT_EQ(filter(src.data(), dst.data(), x.size(), mask), status);
    EXPECT_EQ(filterInPlace(both.data(), x.size(), mask), status);
    EXPECT_TRUE(src.intact() && dst.intact() && both.intact());
    EXPECT_TRUE(std::ranges::equal(src.values(), x, same<T>));
    EXPECT_TRUE(std::ranges::equal(both.values(), dst.values(), same<T>));
    EXPECT_EQ(core::blocks, 0);
    return dst.values();
}

template <class T>
void expectMedians(YrkStatus (*filter)(const T*, T*, int, int), YrkStatus (*filterInPlace)(T*, int, int))
{
    std::vector<std::pair<int, int>> shapes{{4096, 11}, {16384, 13},  {2000, 101},
                                            {700, 301}, {1500, 1201}, {400, 1001}};
    for (int len : lengths)
        for (int mask : {1, 2, 3, 4, 5, 7, 9, 10, 11, 12, 21, 45}) shapes.push_back({len, mask});
    std::vector<T> extremes = edges<T>();
    // A NaN is unequal to itself and would leave nth_element without a valid order; for integers
    // nothing is removed.
    std::erase_if(extremes, [](T v) { return v != v; });
    std::mt19937 random(1);
    int round = 0;
    for (auto [len, mask] : shapes) {
        // Noise, the ends of the range with many equals, or slopes.
        std::vector<T> x(len);
        // Twelve masks against a cycle of five kinds: from one length to the next, a mask moves on
        // by two kinds.
        const int kind = round++ % 5;
        for (int i = 0; i < len; ++i)
            x[i] = kind < 3    ? T(int(random()))
                   : kind == 3 ? extremes[random() % extremes.size()]
                               : T(std::abs(i % 200 - 100));
        const auto results = filtered(filter, filterInPlace, x, mask);
        // An even mask goes down by one and an odd one stays: 10 gives 9, 11 gives 11.
        for (int i = 0; i < len; ++i)
            ASSERT_EQ(results[i], medianAt(x, i, (mask - 1) | 1))
                << "sample " << i << " of " << len << ", mask " << mask;
    }
}

TEST(Median, IsTheMiddleOfEachWindow)
{
    expectMedians(yrksFilterMedian_8u, yrksFilterMedian_8u_I);
    expectMedians(yrksFilterMedian_16s, yrksFilterMedian_16s_I);
    expectMedians(yrksFilterMedian_32s, yrksFilterMedian_32s_I);
    expectMedians(yrksFilterMedian_32f, yrksFilterMedian_32f_I);
    expectMedians(yrksFilterMedian_64f, yrksFilterMedian_64f_I);
}

TEST(Median, RecoversFromNaN)
{
    auto x = noise<float>(5000);
    x[0] = x[700] = x[701] = NAN;
    for (int mask : {3, 9, 11, 101, 1501}) {
        const auto results = filtered(yrksFilterMedian_32f, yrksFilterMedian_32f_I, x, mask);
        // The last NaN is at 701, so the first window free of it is centred at 702 + mask / 2: for
        // mask 3 at 703, spanning 702 to 704.
        for (int i = 702 + mask / 2; i < 5000; i += 3) ASSERT_EQ(results[i], medianAt(x, i, mask)) << mask;
    }
}

TEST(Median, AHugeMaskTakesNoLongerThanTheVectorNeeds)
{
    const auto x = noise<int32_t>(200000, 1e9);
    const auto results = filtered(yrksFilterMedian_32s, yrksFilterMedian_32s_I, x, (1 << 30) - 9);
    // Mask 500001 stands in for the huge one. Both windows cover the vector from each of these
    // samples, and widening further adds first and last samples in pairs. The 199998 others are
    // less than half the window, so the median lies between those two and stays put.
    for (int i : {0, 1, 77777, 199999}) EXPECT_EQ(results[i], medianAt(x, i, 500001));
}

TEST(Median, CopiesMoreThan2GB)
{
    constexpr int len = (1 << 28) + 1;
    Repeated<double> src(len), dst(len);
    src.data()[5] = 1;
    EXPECT_EQ(yrksFilterMedian_64f(src.data(), dst.data(), len, 1), yrkStsOk);
    EXPECT_EQ(dst.data()[5], 1);
}

TEST(Median, Refusals)
{
    const std::vector<int32_t> x{1, 9, 2, 8, 3, 7, 4, 6};
    std::vector<int32_t> dst(8);
    EXPECT_EQ(yrksFilterMedian_32s(nullptr, dst.data(), 0, 3), yrkStsNullPointer);
    EXPECT_EQ(yrksFilterMedian_32s(x.data(), nullptr, 8, 3), yrkStsNullPointer);
    EXPECT_EQ(yrksFilterMedian_8u_I(nullptr, 8, 3), yrkStsNullPointer);
    EXPECT_EQ(yrksFilterMedian_32s(x.data(), dst.data(), 0, 3), yrkStsBadLength);
    EXPECT_EQ(yrksFilterMedian_32s(x.data(), dst.data(), 8, 0), yrkStsBadLength);
    EXPECT_EQ(dst, std::vector<int32_t>(8));
    // Just two more than the huge mask accepted above. The source is still copied to dst.
    EXPECT_EQ(yrksFilterMedian_32s(x.data(), dst.data(), 8, (1 << 30) - 7), yrkStsNoMemory);
    EXPECT_EQ(dst, x);

    const OutOfMemory outOfMemory;
    // Mask 9 needs no memory that can run out. It also changes dst, whose second sample becomes 2
    // instead of 9, so the comparison with x below proves that the failing call copied.
    EXPECT_EQ(yrksFilterMedian_32s(x.data(), dst.data(), 8, 10), yrkWrnMaskReduced);
    EXPECT_EQ(yrksFilterMedian_32s(x.data(), dst.data(), 8, 11), yrkStsNoMemory);
    EXPECT_EQ(dst, x);
    EXPECT_EQ(yrksFilterMedian_32s_I(dst.data(), 2, INT32_MAX), yrkStsOk);
    float three[] = {1, 3, 2};
    // Around the 3, the window holds equally many ones and twos, which leaves a 2 in the middle.
    EXPECT_EQ(yrksFilterMedian_32f_I(three, 3, INT32_MAX), yrkStsOk);
    EXPECT_EQ(three[1], 2);
}

} // namespace
