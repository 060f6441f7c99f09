// Tests of operations that compute element i of a destination from the elements i of their sources, against a plain
// function of single elements.
#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <limits>
#include <random>
#include <tuple>

#include "arguments.h"
#include "guarded.h"
#include "samples.h"
#include "yrks.h"

// The same bits, or both not a number.
template <class T>
bool same(T a, T b)
{
    if constexpr (std::is_floating_point_v<T>) {
        if (std::isnan(a) && std::isnan(b)) return true;
    }
    if constexpr (Complex<T>) return same(a.re, b.re) && same(a.im, b.im);
    else return std::memcmp(&a, &b, sizeof a) == 0;
}

template <class T>
std::string show(T x)
{
    if constexpr (Complex<T>) return "(" + show(x.re) + ", " + show(x.im) + ")";
    else if constexpr (std::is_floating_point_v<T>) return testing::PrintToString(x);
    else return std::to_string(x);
}

// Numbers at the ends of a type's range and around zero, with some from all over it.
template <class T>
std::vector<T> edges()
{
    using Range = std::numeric_limits<T>;
    std::vector<T> values;
    std::mt19937_64 random(sizeof(T));
    if constexpr (std::is_floating_point_v<T>) {
        const T inf = Range::infinity();
        values = {T(0),
                  T(-0.0),
                  T(1),
                  T(-1),
                  T(0.5),
                  T(-2.5),
                  Range::min(),
                  Range::max(),
                  -Range::max(),
                  Range::denorm_min(),
                  inf,
                  -inf,
                  Range::quiet_NaN()};
        for (int i = 0; i < 8; ++i) values.push_back(std::ldexp(T(random() % 2001) - 1000, int(random() % 40) - 30));
    } else {
        for (int i = 0; i < 4; ++i) {
            for (T value : {T(Range::min() + i), T(Range::max() - i), T(i), T(-i)}) values.push_back(value);
        }
        for (T value : {T(Range::max() / 2), T(Range::max() / 2 + 1), T(Range::min() / 2)}) values.push_back(value);
        for (int i = 0; i < 8; ++i) values.push_back(T(random()));
    }
    return values;
}

// Every element of the one with every element of the other, as two columns.
template <class A, class B>
std::pair<std::vector<A>, std::vector<B>> cross(const std::vector<A>& a, const std::vector<B>& b)
{
    std::pair<std::vector<A>, std::vector<B>> columns;
    for (A x : a) {
        for (B y : b) columns.first.push_back(x), columns.second.push_back(y);
    }
    return columns;
}

// len elements of a column, begun again where it ends.
template <class T>
std::vector<T> taken(const std::vector<T>& column, std::size_t from, int len)
{
    std::vector<T> values(len);
    for (int i = 0; i < len; ++i) values[i] = column[(from + i) % column.size()];
    return values;
}

// Lets an operation that writes over its last vector pass for one with a destination of its own.
template <class Operation>
struct inPlace {
    static constexpr bool isInPlace = true;
    Operation operation;

    template <class D>
    static D* copied(const D* last, D* dst, int len)
    {
        if (last && dst && len > 0) std::memmove((void*)dst, last, len * sizeof *dst);
        return last ? dst : nullptr;
    }
    YrkStatus operator()(auto* last, auto* dst, int len) const { return operation(copied(last, dst, len), len); }
    YrkStatus operator()(auto* a, auto* last, auto* dst, int len) const
    {
        return operation(a, copied(last, dst, len), len);
    }
    YrkStatus operator()(auto* a, auto* b, auto* last, auto* dst, int len) const
    {
        return operation(a, b, copied(last, dst, len), len);
    }
};

template <class Operation>
inPlace(Operation) -> inPlace<Operation>;

// Lets an operation that warns of special elements in its first vector pass for one that answers yrkStsOk, provided
// that it warns when there are some and only then.
template <class Special, class Operation>
auto warnsOf(Special special, YrkStatus warning, Operation operation)
{
    return [=]<class T>(T* first, auto... others) -> YrkStatus {
        const int len = std::get<sizeof...(others) - 1>(std::tuple(others...));
        bool met = false;
        for (int i = 0; first && i < len; ++i) {
            std::remove_const_t<T> x;
            std::memcpy(&x, first + i, sizeof x);
            met |= special(x);
        }
        const YrkStatus status = operation(first, others...);
        if (status != yrkStsOk && status != warning) return status;
        return status == (met ? warning : yrkStsOk) ? yrkStsOk : yrkStsWrongState;
    };
}

// An operation on vectors, what it should do to single elements, and the columns that its sources are taken from. All
// operations of the same types share this code: a copy for each would take minutes to compile.
template <class D, class... S>
struct ElementwiseCase {
    std::function<YrkStatus(const S*..., D*, int)> operation;
    std::function<D(S...)> reference;
    std::tuple<const std::vector<S>&...> columns;

    // Runs it on the elements from `from` on. The destination is the source of number `over`; for -1 it is another
    // vector.
    void run(int len, int over, std::size_t from, Places& places) const
    {
        const auto on = [&](Guarded<S>&&... src) {
            Guarded<D> own(len, places());
            Guarded<D>* dst = &own;
            int index = 0;
            const auto choose = [&](auto& source) {
                if constexpr (std::is_same_v<Guarded<D>&, decltype(source)>) {
                    if (index == over) dst = &source;
                }
                ++index;
            };
            (choose(src), ...);
            ASSERT_EQ(operation(src.data()..., dst->data(), len), yrkStsOk);
            ASSERT_TRUE((src.intact() && ...) && own.intact()) << "length " << len;
            compare(dst->values(), from);
        };
        std::apply([&](auto&... column) { on(Guarded<S>(taken(column, from, len), places())...); }, columns);
    }

    void compare(const std::vector<D>& results, std::size_t from) const
    {
        for (std::size_t i = 0; i < results.size(); ++i) {
            const auto check = [&](S... x) {
                const D expected = reference(x...);
                ASSERT_TRUE(same(results[i], expected))
                    << "element " << i << " of " << results.size() << " is " << show(results[i]) << ", not "
                    << show(expected) << ", from" << ((" " + show(x)) + ...);
            };
            std::apply([&](auto&... column) { check(column[(from + i) % column.size()]...); }, columns);
            if (testing::Test::HasFatalFailure()) return;
        }
    }
};

// What operation(src..., dst, len) writes against reference(src...) of single elements: for every length and many
// places, into a vector of its own and over each source of its type. Then its answers to null pointers and lengths
// below 1.
template <class D, class Operation, class Reference, class... S>
void expectElementwise(Operation operation, Reference reference, const std::vector<S>&... columns)
{
    const ElementwiseCase<D, S...> test{operation, reference, {columns...}};
    constexpr int sources = requires { Operation::isInPlace; }
    ? 0 : sizeof...(S);
    std::size_t from = 0;
    Places places;
    for (int len : lengths) {
        for (int over = -1; over < sources; ++over, from += len) {
            test.run(len, over, from, places);
            if (testing::Test::HasFatalFailure()) return;
        }
    }

    D dst{};
    const auto status = [&](int null, int len) {
        int index = 0;
        const auto unless = [&](auto* p) { return index++ == null ? nullptr : p; };
        const std::tuple vectors{unless(columns.data())..., unless(&dst)};
        return std::apply([&](auto... p) { return test.operation(p..., len); }, vectors);
    };
    for (int null = 0; null <= int(sizeof...(S)); ++null) EXPECT_EQ(status(null, 1), yrkStsNullPointer) << null;
    for (int len : {0, -1, INT32_MIN}) EXPECT_EQ(status(-1, len), yrkStsBadLength) << len;
}
