// Tests of operations that reduce vectors to one result.
#pragma once

#include <bit>
#include <numeric>

#include "support/control.h"
#include "support/elementwise.h"
#include "support/rounding.h"

template <class T>
using Vector = std::vector<T>;

// The result from its parts, each of which goes through store.
template <class R>
R stored(auto real, auto imaginary, auto store)
{
    if constexpr (Complex<R>) return {PartOf<R>(store(real)), PartOf<R>(store(imaginary))};
    else return store(real);
}

// Integers of all sizes, a good many at the ends of their range; floats whose sums depend on the order.
template <class T>
T randomSample(std::mt19937_64& random)
{
    using Range = std::numeric_limits<T>;
    if constexpr (Complex<T>) return {randomSample<PartOf<T>>(random), randomSample<PartOf<T>>(random)};
    else if constexpr (std::is_integral_v<T>)
        return random() % 4 ? T(random()) >> random() % 4 * 3 : random() % 2 ? Range::min() : Range::max();
    else return std::ldexp(T(int64_t(random())), int(random() % 8) - 64);
}

template <class T>
Vector<T> randomVector(std::size_t len)
{
    static std::mt19937_64 random(sizeof(T));
    Vector<T> values(len);
    for (T& x : values) x = randomSample<T>(random);
    return values;
}

// A vector as a reference sees it: its elements, and how far it lies past a multiple of 16 bytes.
template <class T>
struct Placed : Vector<T> {
    int offset;
    int len() const { return this->size(); }
};

template <class R, class... S>
struct Reduction {
    std::function<YrkStatus(const S*..., int, R*)> operation;
    std::function<R(const Placed<S>&...)> reference;

    void expectOn(const Placed<S>&... values) const
    {
        const int len = (values.len(), ...);
        static Places places;
        // As near to the first guard page, or to the second, as the offset allows.
        const auto placeOf = [&]<class T>(const Placed<T>& v) {
            const bool atEnd = (len + v.offset / 4) % 2;
            return Place{atEnd, atEnd ? int(-(v.offset + len * sizeof(T)) % 16) : v.offset};
        };
        const auto on = [&](Guarded<S>&&... src) {
            Guarded<R> result(1, places());
            ASSERT_EQ(operation(src.data()..., len, result.data()), yrkStsOk);
            ASSERT_TRUE(result.intact());
            const R got = result.values()[0], expected = reference(values...);
            ASSERT_TRUE(same(got, expected)) << show(got) << ", not " << show(expected) << ", length " << len
                                             << ", offsets" << ((" " + show(values.offset)) + ...);
        };
        on(Guarded<S>(values, placeOf(values))...);
    }

    void expectRefusals(int shortest) const
    {
        const std::tuple<Vector<S>...> sources{Vector<S>(2)...};
        const R before = randomVector<R>(1)[0];
        R result = before;
        const auto status = [&](int null, int len) {
            int index = 0;
            const auto unless = [&](auto* p) { return index++ == null ? nullptr : p; };
            const auto all = [&](auto&... src) { return std::tuple{unless(src.data())..., len, unless(&result)}; };
            return std::apply(operation, std::apply(all, sources));
        };
        for (int null = 0; null <= int(sizeof...(S)); ++null) EXPECT_EQ(status(null, 0), yrkStsNullPointer) << null;
        for (int len : {shortest - 1, -1, INT32_MIN}) EXPECT_EQ(status(-1, len), yrkStsBadLength) << len;
        EXPECT_TRUE(same(result, before));
    }

    // Random data of every length at every kind of alignment, and the errors.
    void expectEverywhere(int shortest = 1) const
    {
        for (int len : lengths) {
            if (len < shortest) continue;
            for (int first : {0, 1, 2, 4, 6, 8, 12, 13}) {
                for (int second : {0, 3, 4, 8, 12}) {
                    const auto at = [&](auto... offset) { expectOn(Placed<S>{randomVector<S>(len), offset}...); };
                    if constexpr (sizeof...(S) == 1) at(first);
                    else at(first, second);
                    if (testing::Test::HasFatalFailure()) return;
                    if (sizeof...(S) == 1) break;
                }
            }
        }
        expectRefusals(shortest);
    }

    // Long vectors, random and of each end of the range, where lanes of 32 bits would overflow.
    void expectLong() const
    {
        const auto filled = []<class T>(T, int len, int kind) {
            const auto end = [&]<class P>(P) {
                return kind ? std::numeric_limits<P>::max() : std::numeric_limits<P>::lowest();
            };
            if constexpr (Complex<T>) return Placed<T>{Vector<T>(len, {end(T{}.re), end(T{}.re)}), 2};
            else return Placed<T>{Vector<T>(len, end(T{})), 2};
        };
        for (int len : {65536, 65537, 200003}) {
            expectOn(Placed<S>{randomVector<S>(len), len % 3 * 4}...);
            const auto of = [&](auto... kind) { expectOn(filled(S{}, len, kind)...); };
            if constexpr (sizeof...(S) == 1) of(0), of(1);
            else of(0, 0), of(0, 1), of(1, 0);
        }
    }
};

// What an operation gives for these elements.
template <class R, class S, class... Last>
R resultOf(YrkStatus (*operation)(const S*, int, R*, Last...), std::type_identity_t<Vector<S>> src,
           std::type_identity_t<Last>... last)
{
    R result{};
    EXPECT_EQ(operation(src.data(), src.size(), &result, last...), yrkStsOk);
    return result;
}

constexpr int scaleFactors[] = {INT32_MIN, -64, -32, -31, -15, -3, 0, 1, 7, 20, 31, 32, 40, 63, 64, 100, INT32_MAX};

// Partial sums as plainly as they can be kept: the terms go out one by one, each to the sum that is named for it.
template <class T>
struct Routed {
    Vector<T> terms;
    T p[16] = {};
    int next = 0;

    int left() const { return terms.size() - next; }
    // The next terms to these sums, if there are enough.
    bool once(const Vector<int>& sums, int needed = 0)
    {
        if (left() < std::max<int>(sums.size(), needed)) return false;
        for (int k : sums) p[k] += terms[next++];
        return true;
    }
    void repeat(const Vector<int>& sums, int needed = 0)
    {
        while (once(sums, needed)) {
        }
    }
};

// Long sums in single precision are made of those of 65,536 elements at a time.
template <class... S>
void forEachStretch(auto add, const Placed<S>&... x)
{
    constexpr int most = 65536;
    const int len = (x.len(), ...);
    for (int i = 0; i < len; i += most)
        add(Placed<S>{{x.begin() + i, x.begin() + std::min(i + most, len)}, x.offset}...);
}

// 0, 1, ..., begun again at the period.
inline Vector<int> inTurn(int count, int period = 16)
{
    Vector<int> sums(count);
    for (int k = 0; k < count; ++k) sums[k] = k % period;
    return sums;
}

template <class T>
Routed<T> routed(int len, auto term)
{
    Routed<T> sums;
    for (int i = 0; i < len; ++i) sums.terms.push_back(term(i));
    return sums;
}
