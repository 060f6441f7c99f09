// What the tests of generators share with those of windows, sampling, conditioning and the Viterbi steps. Their models
// work on the parts of samples, one at a time.
#pragma once

#include <numbers>

#include "support/control.h"
#include "support/core.h"
#include "support/elementwise.h"
#include "support/rounding.h"

constexpr double pi = std::numbers::pi;

template <class T>
constexpr int partsOf = sizeof(T) / sizeof(PartOf<T>);
template <class T>
using Parts = std::vector<PartOf<T>>;

inline Place nextPlace()
{
    static Places places;
    return places();
}

// The parts that fill(dst) writes to a guarded vector of len elements.
template <class T>
Parts<T> generated(int len, auto fill, Place place = nextPlace())
{
    Guarded<PartOf<T>> dst(std::size_t(len) * partsOf<T>, place);
    EXPECT_EQ(fill((T*)dst.data()), yrkStsOk);
    EXPECT_TRUE(dst.intact());
    return dst.values();
}

template <class P>
testing::AssertionResult identical(const std::vector<P>& got, const std::vector<P>& expected)
{
    if (got.size() != expected.size()) return testing::AssertionFailure() << got.size() << " of " << expected.size();
    for (std::size_t i = 0; i < got.size(); ++i) {
        if (same(got[i], expected[i])) continue;
        return testing::AssertionFailure() << "part " << i << " of " << got.size() << " is " << show(got[i]) << ", not "
                                           << show(expected[i]) << ", off by " << double(got[i]) - expected[i];
    }
    return testing::AssertionSuccess();
}

// The largest distance from truth(i); not a number if any is none.
template <class P>
double largestError(const std::vector<P>& got, auto truth)
{
    double largest = 0;
    for (std::size_t i = 0; i < got.size(); ++i) {
        const double error = std::abs(double(got[i]) - double(truth(i)));
        if (std::isnan(error)) return error;
        largest = std::max(largest, error);
    }
    return largest;
}

template <class P>
std::vector<P> noise(std::size_t count)
{
    std::mt19937 random(count);
    std::vector<P> values(count);
    for (P& x : values) x = P(std::is_integral_v<P> ? int16_t(random()) : int16_t(random()) / 7.0);
    return values;
}

// One stream from calls of these lengths.
template <class T, class State>
Parts<T> streamed(YrkStatus (*generate)(T*, int, State*), State* state, std::initializer_list<int> calls)
{
    Parts<T> all;
    for (int len : calls) {
        for (auto x : generated<T>(len, [&](T* dst) { return generate(dst, len, state); })) all.push_back(x);
    }
    return all;
}

// A record from initAlloc(&state) holds one block until it is released, and there is none without memory.
template <class T, class State>
void expectLifecycle(auto initAlloc, YrkStatus (*generate)(T*, int, State*), YrkStatus (*release)(State*))
{
    const int blocks = core::blocks;
    State* state = nullptr;
    EXPECT_EQ(initAlloc((State**)nullptr), yrkStsNullPointer);
    core::outOfMemory = true;
    EXPECT_EQ(initAlloc(&state), yrkStsNoMemory);
    core::outOfMemory = false;
    EXPECT_EQ(state, nullptr);
    ASSERT_EQ(initAlloc(&state), yrkStsOk);
    EXPECT_EQ(core::blocks, blocks + 1);

    T sample{};
    Guarded<uint32_t> other(std::vector<uint32_t>{34}, {true, 0});
    const auto stranger = (State*)other.data();
    EXPECT_EQ(generate(nullptr, 0, state), yrkStsNullPointer);
    EXPECT_EQ(generate(&sample, 0, nullptr), yrkStsNullPointer);
    EXPECT_EQ(generate(&sample, 0, stranger), yrkStsBadLength);
    EXPECT_EQ(generate(&sample, 1, stranger), yrkStsWrongState);
    EXPECT_EQ(release(nullptr), yrkStsNullPointer);
    EXPECT_EQ(release(stranger), yrkStsWrongState);
    EXPECT_EQ(release(state), yrkStsOk);
    EXPECT_EQ(core::blocks, blocks);
}

// Memory for a record, at an odd address, of the size that the query tells.
template <class State>
struct Room : Guarded<char> {
    Room(YrkStatus (*getSize)(int*), int expected) : Guarded(expected, {true, 1})
    {
        int size = 0;
        EXPECT_EQ(getSize(nullptr), yrkStsNullPointer);
        EXPECT_EQ(getSize(&size), yrkStsOk);
        EXPECT_EQ(size, expected);
    }
    ~Room() { EXPECT_TRUE(intact()); }
    State* state() { return (State*)data(); }
};
