// Median filters against a plain loop for three samples, and against two heaps for more.
#include "bench.h"

using namespace bench;

namespace {

// The usual running median: the greater half of the window is a heap at the places above 0, the lesser half one at
// those below, and each sample knows its place.
template <class T>
class RunningMedian {
public:
    // mask must be odd: slots points to the middle of room, so that the places -half to half are
    // valid, -2 to 2 for mask 5.
    explicit RunningMedian(int mask) : half(mask / 2), values(mask), places(mask), room(mask), slots(room.data() + half)
    {
    }

    [[gnu::noinline]] void filter(const T* src, T* dst, int len)
    {
        const int mask = values.size();
        // The window starts full of the first sample, which stands for the samples before the
        // block.
        for (int i = 0; i < mask; ++i) values[i] = src[0], places[i] = i - half, slots[i - half] = i;
        // The first half steps only load samples and write nothing. With mask 5, the window holds
        // src[0] three times, src[1] and src[2] when dst[0] is written.
        for (int i = -half, oldest = 0; i < len; ++i, oldest = oldest + 1 == mask ? 0 : oldest + 1) {
            // Past the end, the last sample repeats.
            values[oldest] = src[std::min(i + half, len - 1)];
            const int place = places[oldest];
            if (place > 0) restore<1>(place);
            else if (place < 0) restore<-1>(-place);
            else down<1>(0), down<-1>(0);
            if (i >= 0) dst[i] = values[slots[0]];
        }
    }

private:
    template <int side>
    bool before(int i, int j) const
    {
        // The comparison is strict, so equal samples are not swapped.
        return side > 0 ? values[slots[i]] < values[slots[j]] : values[slots[-j]] < values[slots[-i]];
    }
    template <int side>
    bool rises(int i)
    {
        if (!before<side>(i, i / 2)) return false;
        std::swap(slots[side * i], slots[side * (i / 2)]);
        // places must stay the inverse of slots, or the next replacement would look in the wrong
        // place.
        places[slots[side * i]] = side * i, places[slots[side * (i / 2)]] = side * (i / 2);
        return true;
    }
    template <int side>
    void down(int i)
    {
        // Place 0, the median, is the root of both heaps and has one child in each, at 1. Below
        // that, the children of i are 2i and 2i + 1.
        for (i = std::max(1, 2 * i); i <= half; i *= 2) {
            if (i > 1 && i < half && before<side>(i + 1, i)) ++i;
            if (!rises<side>(i)) break;
        }
    }
    template <int side>
    void restore(int place)
    {
        // A sample that never rose may have to sink. One that reached 0 is the new median and may
        // still belong in the other heap.
        int i = place;
        while (i > 0 && rises<side>(i)) i /= 2;
        if (i == place) down<side>(i);
        else if (i == 0) down<-side>(0);
    }

    int half;
    std::vector<T> values;
    std::vector<int> places, room;
    int* slots;
};

// Too many samples for the processor to learn the branches of the heaps by heart.
constexpr int len = 1 << 16;

template <class T>
void againstHeaps(const std::string& type, YrkStatus (*filter)(const T*, T*, int, int), int mask, double goal)
{
    Samples<T> src(len), ours(len), theirs(len);
    RunningMedian<T> heaps(mask);
    compare(
        "FilterMedian_" + type + ", mask " + std::to_string(mask), len, [&] { filter(src, ours, len, mask); },
        [&] { heaps.filter(src, theirs, len); }, goal);
    // The comparison is bitwise, so even 0 and -0 would count as different.
    if (std::memcmp(ours, theirs, len * sizeof(T)) != 0) std::puts("  the results differ");
}

[[gnu::noinline]] void mediansOfThree(const float* __restrict x, float* __restrict dst, int n)
{
    const auto least = [](float a, float b) { return a < b ? a : b; };
    const auto most = [](float a, float b) { return a > b ? a : b; };
    dst[0] = x[0], dst[n - 1] = x[n - 1];
    // For 5, 1, 3: the greater of 1 and 3 is 3, and the lesser of 5 and 3 is 3.
    for (int i = 1; i < n - 1; ++i) dst[i] = least(most(x[i - 1], x[i]), most(least(x[i - 1], x[i]), x[i + 1]));
}

const Group median("median", [] {
    Samples<float> src(4096), dst(4096);
    compare(
        "FilterMedian_32f, mask 3", 4096, [&] { yrksFilterMedian_32f(src, dst, 4096, 3); },
        [&] { mediansOfThree(src, dst, 4096); }, 1.1);
    for (auto [mask, goal] :
         {std::pair{5, 90.0}, {7, 55}, {9, 45}, {11, 20}, {31, 13}, {101, 5}, {401, 1}, {1001, 0.7}})
        againstHeaps("32f", yrksFilterMedian_32f, mask, goal);
    againstHeaps("16s", yrksFilterMedian_16s, 5, 90);
    againstHeaps("16s", yrksFilterMedian_16s, 21, 15);
    againstHeaps("8u", yrksFilterMedian_8u, 9, 120);
    againstHeaps("32s", yrksFilterMedian_32s, 5, 45);
    againstHeaps("64f", yrksFilterMedian_64f, 5, 45);
});

} // namespace
