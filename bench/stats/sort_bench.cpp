// Sorting against Highway's vqsort, held to the instructions that we have, and against the standard library.
#include <hwy/contrib/sort/vqsort.h>
#include <hwy/targets.h>

#include <numeric>

#include "bench.h"

using namespace bench;

namespace {

// Every call of (keys, len) gets other keys, or the processor would learn its jumps. Both sides pay for copying them.
template <class T>
void versus(const std::string& name, int len, double goal, auto ours, auto theirs)
{
    // The pool holds about 2^21 keys at any length: 20971 sets of 100, but just 2 sets of a
    // million, the least that still lets the keys change between calls.
    const int sets = std::max(2, (1 << 21) / len);
    std::vector<T> pool(std::size_t(sets) * len);
    std::mt19937_64 random(1);
    // Integers take raw random bits and so cover their whole range, negative ones included.
    // Floating-point keys are normally distributed around 0.
    for (T& key : pool) key = std::is_integral_v<T> ? T(random()) : T(std::normal_distribution<double>()(random));
    Samples<T> keys(len);
    int turn = 0;
    const auto call = [&](auto sort) {
        return [&, sort] {
            // Sorting is in place, so without a fresh copy the next call would get sorted keys.
            // Both sides share turn, which walks through the sets and wraps round to the first.
            std::copy_n(&pool[std::size_t(++turn % sets) * len], len, +keys);
            sort(+keys, len);
        };
    };
    compare(name, len, call(ours), call(theirs), goal);
}

template <class T>
void againstVqsort(const std::string& name, int len, double goal, auto ours)
{
    const OneThread alone;
    // vqsort picks its instructions at run time, and this takes AVX2 and the named AVX-512 sets
    // out of the choice. The setting is global to Highway and outlasts this call.
    hwy::DisableTargets(HWY_AVX2 | HWY_AVX3 | HWY_AVX3_DL);
    const hwy::Sorter sorter;
    versus<T>(name + " / vqsort", len, goal, ours, [&](T* keys, int n) { sorter(keys, n, hwy::SortAscending()); });
}

// Lends the sort a buffer of doubles as its work space, so a buffer of n doubles serves n keys of
// up to 8 bytes. Just the pointer is kept: the buffer must outlive the returned function.
template <class T>
auto withBuffer(YrkStatus (*sort)(T*, T*, int), Samples<double>& buffer)
{
    return [sort, room = (T*)+buffer](T* keys, int len) { sort(keys, room, len); };
}

constexpr int million = 1 << 20;

const Group plain("Sort", [] {
    for (auto [len, goal] : {std::pair{100, 6.0}, {4096, 2.1}, {million, 2.1}})
        againstVqsort<float>("yrksSortAscend_32f_I", len, goal, yrksSortAscend_32f_I);
    againstVqsort<double>("yrksSortAscend_64f_I", 65536, 1.5, yrksSortAscend_64f_I);
    againstVqsort<int32_t>("yrksSortAscend_32s_I", 65536, 1.7, yrksSortAscend_32s_I);
    againstVqsort<int16_t>("yrksSortAscend_16s_I", 4096, 6, yrksSortAscend_16s_I);

    Samples<int> order(65536);
    std::vector<std::pair<float, int>> pairs(65536);
    // Ties each key to its place, sorts by key alone and splits the pairs again, so both keys and
    // order are overwritten. The 65536 elements of order and pairs bound the lengths below.
    const auto ofPairs = [&](float* keys, int len) {
        for (int i = 0; i < len; ++i) pairs[i] = {keys[i], i};
        std::sort(pairs.begin(), pairs.begin() + len, [](auto a, auto b) { return a.first < b.first; });
        for (int i = 0; i < len; ++i) std::tie(keys[i], order[i]) = pairs[i];
    };
    for (auto [len, goal] : {std::pair{256, 2.0}, {65536, 2.6}})
        versus<float>(
            "yrksSortIndexAscend_32f_I / std::sort", len, goal,
            [&](float* keys, int n) { yrksSortIndexAscend_32f_I(keys, order, n); }, ofPairs);
});

const Group radix("SortRadix", [] {
    Samples<double> buffer(million);
    const auto floats = withBuffer(yrksSortRadixAscend_32f_I, buffer);
    for (auto [len, goal] : {std::pair{100, 4.0}, {65536, 3.2}, {million, 3.2}})
        againstVqsort<float>("yrksSortRadixAscend_32f_I", len, goal, floats);
    againstVqsort<double>("yrksSortRadixAscend_64f_I", 65536, 2, withBuffer(yrksSortRadixAscend_64f_I, buffer));
    againstVqsort<int16_t>("yrksSortRadixAscend_16s_I", 65536, 14, withBuffer(yrksSortRadixAscend_16s_I, buffer));

    Samples<int> order(65536), spare(65536);
    // Sorts the places and leaves the keys where they are: keys 3, 1, 2 give the order 1, 2, 0.
    // Equal keys keep their places in rising order.
    const auto stable = [&](float* keys, int len) {
        std::iota(+order, order + len, 0);
        std::stable_sort(+order, order + len, [=](int a, int b) { return keys[a] < keys[b]; });
    };
    versus<float>(
        "yrksSortRadixIndexAscend_32f / std::stable_sort", 65536, 14,
        [&](float* keys, int len) { yrksSortRadixIndexAscend_32f(keys, sizeof *keys, order, spare, len); }, stable);

    // The same sort on both sides, with the right one held to a single thread.
    for (int len : {million / 8, million / 2, million})
        versus<float>("yrksSortRadixAscend_32f_I on threads / on one", len, 0.95, floats, onOneThread(floats));

    // Keys that once were slow, against ordinary ones.
    const auto againstUsual = [&]<class T>(const std::string& name, auto sort, std::vector<T> odd, std::vector<T> usual,
                                           double goal) {
        std::vector<T> keys(odd.size());
        // Copies the keys inside the timed call, so each run starts from the given order and not
        // from the last result. Both vectors must be equally long and no longer than buffer.
        const auto sorting = [&](const std::vector<T>& given) {
            return [&] {
                keys = given;
                sort(keys.data(), (T*)+buffer, int(keys.size()));
            };
        };
        compare(name, odd.size(), sorting(odd), sorting(usual), goal);
    };
    std::mt19937 random(1);
    std::vector<int32_t> rising(million), any(million);
    std::iota(rising.begin(), rising.end(), 0);
    for (int32_t& key : any) key = random();
    // The goal of 0.5 lets rising keys take up to twice as long as random ones.
    againstUsual("yrksSortRadixAscend_32s_I, 0, 1, 2, ... / random", onOneThread(yrksSortRadixAscend_32s_I), rising,
                 any, 0.5);
    // Every odd place holds +0. The two vectors differ in element 1 alone, which is -0 in one of
    // them: equal to +0 in comparisons, but with another sign bit.
    std::vector<float> oneZero(64);
    for (int i = 0; i < 64; i += 2) oneZero[i] = float(random());
    std::vector<float> bothZeros = oneZero;
    bothZeros[1] = -0.0f;
    againstUsual("yrksSortRadixAscend_32f_I, both zeros / one", yrksSortRadixAscend_32f_I, bothZeros, oneZero, 0.33);
});

} // namespace
