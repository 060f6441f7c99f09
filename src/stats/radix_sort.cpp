// Radix sorts: stable passes over the digits of the keys, from the lowest to the highest.
#include "yrks/sort.h"

#include <new>
#include <tuple>

#include "common/parallel.h"
#include "common/record.h"
#include "quicksort.h"

using namespace yrk;

namespace {

// --- Digits ----------------------------------------------------------------------------------------------------------

// Keys move as words with their own bits. Their digits are those of their ordinal, an unsigned number that rises in the
// wanted order.
template <class T>
class Digits {
public:
    using Word =
        std::conditional_t<sizeof(T) == 1, u8,
                           std::conditional_t<sizeof(T) == 2, u16, std::conditional_t<sizeof(T) == 4, u32, u64>>>;
    static constexpr int bits = sizeof(T) < 4 ? 8 : 11, count = sizeof(T) < 4 ? sizeof(T) : sizeof(T) / 4 * 3;

    explicit Digits(SortDirection direction)
        : flipped((std::is_signed_v<T> ? sign : 0) ^ (direction == descending ? -1 : 0))
    {
    }

    Word ordinal(Word key) const
    {
        // Negative floats fall as their bits rise.
        if constexpr (std::is_floating_point_v<T>)
            key ^= Word(std::make_signed_t<Word>(key) >> (8 * sizeof key - 1)) >> 1;
        return key ^ flipped;
    }

    // 11, 11 and 10 bits of every 32.
    static constexpr int shift(int digit) { return digit / 3 * 32 + digit % 3 * bits; }
    static constexpr int values(int digit) { return 1 << (bits - (digit % 3 == 2)); }
    static constexpr int firstCounter(int digit)
    {
        return digit == 0 ? 0 : firstCounter(digit - 1) + values(digit - 1);
    }
    u32 operator()(Word key, int digit) const { return ordinal(key) >> shift(digit) & (values(digit) - 1); }

private:
    static constexpr Word sign = Word(1) << (8 * sizeof(T) - 1);
    Word flipped;
};

// How often each value of each digit occurs.
template <class T>
class Histogram {
public:
    // Counts key(first) to key(end - 1).
    [[gnu::flatten]] void fill(Digits<T> digits, auto key, std::ptrdiff_t first, std::ptrdiff_t end)
    {
        std::memset(counters, 0, sizeof counters);
#pragma GCC unroll 2
        for (std::ptrdiff_t i = first; i < end; ++i) {
            const auto word = key(i);
            unrolled<0, Digits<T>::count - 1>([&](int digit) { ++of(digit)[digits(word, digit)]; });
        }
    }
    void add(const Histogram& other)
    {
        for (std::size_t i = 0; i < std::size(counters); ++i) counters[i] += other.counters[i];
    }

    // A bit for each digit that needs a pass: one in which the keys differ.
    unsigned passes(Digits<T> digits, auto anyKey, u32 len)
    {
        unsigned needed = 0;
        for (int digit = 0; digit < Digits<T>::count; ++digit)
            needed |= (of(digit)[digits(anyKey, digit)] != len) << digit;
        return needed;
    }

    // Keys like 0, 1, 2, ... make runs of equal lengths. Where these are multiples of half a page, all runs fill the
    // same few sets of the cache, and most stores miss it. Few keys or runs do no harm.
    bool isCrowded(u32 len) const
    {
        constexpr u32 halfPage = 2048 / sizeof(T);
        if (len < 1 << 16) return false;
        u64 crowded = 0;
        for (u32 run : counters) crowded += run % halfPage ? 0 : std::min(run, len / 32);
        return crowded > len / 4;
    }

    // Turns the counts of a digit into the places where its values begin.
    u32* starts(int digit)
    {
        u32* const table = of(digit);
        Vec<u32> total{};
        for (int i = 0; i < Digits<T>::values(digit); i += 4) {
            const Vec<u32> counts = load<Vec<u32>>(table + i), sums = runningSums(counts);
            store(table + i, total + sums - counts);
            total += sums[3];
        }
        return table;
    }

private:
    u32* of(int digit) { return counters + Digits<T>::firstCounter(digit); }

    u32 counters[Digits<T>::firstCounter(Digits<T>::count)];
};

// pass(digit) for each bit that is set, with the digit as a constant.
template <int Count>
void forEachPass(unsigned passes, auto pass)
{
    if constexpr (Count > 1) forEachPass<Count - 1>(passes, pass);
    if (passes >> (Count - 1) & 1) pass(std::integral_constant<int, Count - 1>{});
}

// --- Keys ------------------------------------------------------------------------------------------------------------

// Comparing mixes +0 and -0, but leaves them side by side.
template <class T>
void sortBothZeros(T* keys, std::ptrdiff_t len, SortDirection direction)
{
    const T first = direction == ascending ? -0.0 : 0.0;
    std::ptrdiff_t firsts = 0;
    for (std::ptrdiff_t i = 0; i < len; ++i)
        firsts += read(keys + i) == 0 && std::signbit(read(keys + i)) == std::signbit(first);
    quicksort(keys, len, direction);
    for (std::ptrdiff_t i = 0; i < len; ++i)
        if (read(keys + i) == 0) write(keys + i, firsts-- > 0 ? first : -first);
}

// The vector quicksort, unless there are NaNs.
template <class T>
bool sortedByComparing(T* keys, std::ptrdiff_t len, SortDirection direction)
{
    bool sorted = true;
    if constexpr (std::is_same_v<T, u32>) {
        const auto flipSigns = [=] { forEach([](Vec<u32> x) { return x ^ 0x80000000; }, len, keys, keys); };
        flipSigns();
        quicksort((s32*)keys, len, direction);
        flipSigns();
    } else if constexpr (std::is_integral_v<T>) {
        quicksort(keys, len, direction);
    } else {
        seeingDenormals<T>([&] {
            const Oddities found = odditiesOf(keys, len);
            if (found.notANumber) sorted = false;
            else if (found.bothZeros) sortBothZeros(keys, len, direction);
            else quicksort(keys, len, direction);
        });
    }
    return sorted;
}

template <class T>
class RadixSort {
public:
    using Word = typename Digits<T>::Word;

    RadixSort(T* keys, T* buffer, std::ptrdiff_t len, SortDirection direction)
        : direction(direction), digits(direction), from((Word*)keys), to((Word*)buffer), len(len)
    {
    }

    [[gnu::noinline]] void run(bool twoThreads)
    {
        Word* const keys = from;
        const auto key = [keys](std::ptrdiff_t i) { return read(keys + i); };
        Histogram<T> histogram;
        if (twoThreads) {
            // The stack has no room for a second one, and the buffer is free as yet.
            auto* second = new (alignUp(to, cacheLine)) Histogram<T>;
            inParallel(2, 2, [&](std::ptrdiff_t half) {
                (half ? second : &histogram)->fill(digits, key, half * len / 2, (half + 1) * len / 2);
            });
            histogram.add(*second);
        } else {
            histogram.fill(digits, key, 0, len);
        }

        if (histogram.isCrowded(len) && sortedByComparing((T*)keys, len, direction)) return;
        forEachPass<Digits<T>::count>(histogram.passes(digits, key(0), len), [&](auto digit) {
            u32* const starts = histogram.starts(digit);
            if (twoThreads) scatterFromBothEnds(digit, starts);
            else scatter<+1>(digit, starts, 0, len);
            std::swap(from, to);
        });
        if (from == keys) return;
        const int pieces = 1 + twoThreads;
        inParallel(pieces, pieces, [&](std::ptrdiff_t piece) {
            const std::ptrdiff_t first = piece * len / pieces, end = (piece + 1) * len / pieces;
            std::memcpy(keys + first, from + first, (end - first) * sizeof(Word));
        });
    }

private:
    // So many keys from first on, each to the next place for its digit; forward, or backward from the end of each run.
    template <int Step>
    void scatter(auto digit, u32* places, std::ptrdiff_t first, std::ptrdiff_t n) const
    {
        const auto [digitOf, src, dst] = std::tuple(digits, from + first, to);
#pragma GCC unroll 4
        for (std::ptrdiff_t i = 0; i < n; ++i) {
            const Word key = read(src + Step * i);
            u32& place = places[digitOf(key, digit)];
            write(dst + (Step > 0 ? place++ : --place), key);
        }
    }

    // One thread fills each run from its start with keys of the first half, the other from its end with those of the
    // second. They meet without knowing where, the pass is stable, and nothing is left to merge.
    void scatterFromBothEnds(auto digit, u32* starts) const
    {
        constexpr int values = Digits<T>::values(digit);
        u32 ends[values];
        std::copy(starts + 1, starts + values, ends);
        ends[values - 1] = len;
        inParallel(2, 2, [&](std::ptrdiff_t half) {
            if (half == 0) scatter<+1>(digit, starts, 0, len / 2);
            else scatter<-1>(digit, ends, len - 1, len - len / 2);
        });
    }

    SortDirection direction;
    Digits<T> digits;
    Word *from, *to;
    std::ptrdiff_t len;
};

// Below this the counters cost more than comparing does. Floats are compared in registers twice as wide.
template <class T>
constexpr int radixFrom = std::is_integral_v<T> ? 4096
                          : sizeof(T) == 4      ? 16384
                                                : 65536;
// Every pass waits for both threads, which fetch each other's keys.
constexpr int forkFrom = 1 << 19;

template <class T>
YrkStatus radixSort(SortDirection direction, T* keys, T* buffer, int len)
{
    static_assert(forkFrom * sizeof(T) >= sizeof(Histogram<T>) + cacheLine);
    const YrkStatus status = checkVectors(len, keys, buffer);
    if (status != yrkStsOk) return status;
    if constexpr (sizeof(T) == 1) quicksort(keys, len, direction);
    else if (len >= radixFrom<T> || !sortedByComparing(keys, len, direction))
        RadixSort(keys, buffer, len, direction).run(sizeof(T) >= 4 && len >= forkFrom && availableThreads() > 1);
    return yrkStsOk;
}

// --- Indices ---------------------------------------------------------------------------------------------------------

// A few keys go where as many are before them, which takes less than to clear the counters.
template <class T>
constexpr int fewKeys = sizeof(T) < 4 ? 16 * sizeof(T) : 96;

[[gnu::noinline]] void listByRank(const s32* ordinals, int* indices, int len)
{
    for (int i = 0; i < len; ++i) {
        int rank = 0;
        for (int j = 0; j < len; ++j) rank += (ordinals[j] < ordinals[i]) | ((ordinals[j] == ordinals[i]) & (j < i));
        write(indices + rank, i);
    }
}

template <class T>
YrkStatus radixSortIndex(SortDirection direction, const T* src, int stride, int* indices, int* spare, int len)
{
    if (stride < int(sizeof(T))) return refuse(yrkStsBadLength, len, src, indices, spare);
    const YrkStatus status = checkVectors(len, src, indices, spare);
    if (status != yrkStsOk) return status;

    const Digits<T> digits(direction);
    const auto key = [=](std::ptrdiff_t i) {
        return read((const typename Digits<T>::Word*)((const char*)src + i * stride));
    };
    if (len <= fewKeys<T>) {
        s32 ordinals[fewKeys<T>];
        for (int i = 0; i < len; ++i) ordinals[i] = digits.ordinal(key(i)) ^ 0x80000000;
        listByRank(ordinals, indices, len);
        return yrkStsOk;
    }
    Histogram<T> histogram;
    histogram.fill(digits, key, 0, len);
    // One pass at the least has to write the indices, and the last one ends in the caller's list.
    const unsigned passes = std::max(histogram.passes(digits, key(0), len), 1u);
    const int* from = nullptr;
    int* to = std::popcount(passes) % 2 ? indices : spare;
    forEachPass<Digits<T>::count>(passes, [&](auto digit) {
        const auto scatter = [=, places = histogram.starts(digit)](auto index) {
#pragma GCC unroll 4
            for (std::ptrdiff_t i = 0; i < len; ++i) {
                const int k = index(i);
                write(to + places[digits(key(k), digit)]++, k);
            }
        };
        if (from) scatter([=](std::ptrdiff_t i) { return read(from + i); });
        else scatter(std::identity{});
        from = std::exchange(to, to == indices ? spare : indices);
    });
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksSortRadixAscend_8u_I(u8* keys, u8* buffer, int len)     { return radixSort(ascending, keys, buffer, len); }
YrkStatus yrksSortRadixAscend_16s_I(s16* keys, s16* buffer, int len)  { return radixSort(ascending, keys, buffer, len); }
YrkStatus yrksSortRadixAscend_16u_I(u16* keys, u16* buffer, int len)  { return radixSort(ascending, keys, buffer, len); }
YrkStatus yrksSortRadixAscend_32s_I(s32* keys, s32* buffer, int len)  { return radixSort(ascending, keys, buffer, len); }
YrkStatus yrksSortRadixAscend_32u_I(u32* keys, u32* buffer, int len)  { return radixSort(ascending, keys, buffer, len); }
YrkStatus yrksSortRadixAscend_32f_I(f32* keys, f32* buffer, int len)  { return radixSort(ascending, keys, buffer, len); }
YrkStatus yrksSortRadixAscend_64f_I(f64* keys, f64* buffer, int len)  { return radixSort(ascending, keys, buffer, len); }
YrkStatus yrksSortRadixDescend_8u_I(u8* keys, u8* buffer, int len)    { return radixSort(descending, keys, buffer, len); }
YrkStatus yrksSortRadixDescend_16s_I(s16* keys, s16* buffer, int len) { return radixSort(descending, keys, buffer, len); }
YrkStatus yrksSortRadixDescend_16u_I(u16* keys, u16* buffer, int len) { return radixSort(descending, keys, buffer, len); }
YrkStatus yrksSortRadixDescend_32s_I(s32* keys, s32* buffer, int len) { return radixSort(descending, keys, buffer, len); }
YrkStatus yrksSortRadixDescend_32u_I(u32* keys, u32* buffer, int len) { return radixSort(descending, keys, buffer, len); }
YrkStatus yrksSortRadixDescend_32f_I(f32* keys, f32* buffer, int len) { return radixSort(descending, keys, buffer, len); }
YrkStatus yrksSortRadixDescend_64f_I(f64* keys, f64* buffer, int len) { return radixSort(descending, keys, buffer, len); }

YrkStatus yrksSortRadixIndexAscend_8u(const u8* src, int stride, int* indices, int* spare, int len)    { return radixSortIndex(ascending, src, stride, indices, spare, len); }
YrkStatus yrksSortRadixIndexAscend_16s(const s16* src, int stride, int* indices, int* spare, int len)  { return radixSortIndex(ascending, src, stride, indices, spare, len); }
YrkStatus yrksSortRadixIndexAscend_16u(const u16* src, int stride, int* indices, int* spare, int len)  { return radixSortIndex(ascending, src, stride, indices, spare, len); }
YrkStatus yrksSortRadixIndexAscend_32s(const s32* src, int stride, int* indices, int* spare, int len)  { return radixSortIndex(ascending, src, stride, indices, spare, len); }
YrkStatus yrksSortRadixIndexAscend_32u(const u32* src, int stride, int* indices, int* spare, int len)  { return radixSortIndex(ascending, src, stride, indices, spare, len); }
YrkStatus yrksSortRadixIndexAscend_32f(const f32* src, int stride, int* indices, int* spare, int len)  { return radixSortIndex(ascending, src, stride, indices, spare, len); }
YrkStatus yrksSortRadixIndexDescend_8u(const u8* src, int stride, int* indices, int* spare, int len)   { return radixSortIndex(descending, src, stride, indices, spare, len); }
YrkStatus yrksSortRadixIndexDescend_16s(const s16* src, int stride, int* indices, int* spare, int len) { return radixSortIndex(descending, src, stride, indices, spare, len); }
YrkStatus yrksSortRadixIndexDescend_16u(const u16* src, int stride, int* indices, int* spare, int len) { return radixSortIndex(descending, src, stride, indices, spare, len); }
YrkStatus yrksSortRadixIndexDescend_32s(const s32* src, int stride, int* indices, int* spare, int len) { return radixSortIndex(descending, src, stride, indices, spare, len); }
YrkStatus yrksSortRadixIndexDescend_32u(const u32* src, int stride, int* indices, int* spare, int len) { return radixSortIndex(descending, src, stride, indices, spare, len); }
YrkStatus yrksSortRadixIndexDescend_32f(const f32* src, int stride, int* indices, int* spare, int len) { return radixSortIndex(descending, src, stride, indices, spare, len); }
