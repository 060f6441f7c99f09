// Measures our functions against what a user would write or call instead, both in the same run, and prints how many
// times as fast ours are.
#pragma once

#include <omp.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <functional>
#include <limits>
#include <random>
#include <string>
#include <vector>

#include "yrks.h"

namespace bench {

// A group of measurements, run when the name matches what the command line asks for.
struct Group {
    Group(const char* name, std::function<void()> run) { all().push_back({name, std::move(run)}); }
    static std::vector<std::pair<std::string, std::function<void()>>>& all()
    {
        static std::vector<std::pair<std::string, std::function<void()>>> groups;
        return groups;
    }
};

// Nanoseconds of one call, the best of many runs of each taken in turn, so that both meet the same machine.
template <class Ours, class Theirs>
std::pair<double, double> measure(Ours ours, Theirs theirs)
{
    using Clock = std::chrono::steady_clock;
    const auto time = [](auto& f, int calls) {
        const auto start = Clock::now();
        for (int i = 0; i < calls; ++i) f();
        return std::chrono::duration<double, std::nano>(Clock::now() - start).count() / calls;
    };
    int calls = 1;
    while (std::min(time(ours, calls), time(ours, calls)) * calls < 20e3) calls *= 2;
    double a = 1e99, b = 1e99, spent = 0;
    for (int run = 0; run < 200 && (run < 7 || spent < 30e6); ++run) {
        const double x = time(ours, calls), y = time(theirs, calls);
        a = std::min(a, x);
        b = std::min(b, y);
        spent += (x + y) * calls;
    }
    return {a, b};
}

struct Row {
    std::string name;
    std::size_t size;
    double ratio, goal;
};
inline std::vector<Row> rows;

// One line of the table. A ratio below its goal is marked, and counts in the program's summary.
inline void report(const std::string& name, std::size_t size, double ours, double theirs, double goal)
{
    const double ratio = theirs / ours;
    rows.push_back({name, size, ratio, goal});
    std::printf("%-52s %9zu %12.1f ns %12.1f ns %7.2f %7.2f%s\n", name.c_str(), size, ours, theirs, ratio, goal,
                ratio < goal ? "  <" : "");
}

template <class Ours, class Theirs>
void compare(const std::string& name, std::size_t size, Ours ours, Theirs theirs, double goal = 0.95)
{
    const auto [a, b] = measure(ours, theirs);
    report(name, size, a, b, goal);
}

// The row of the rival that comes closest.
class Contest {
public:
    void against(auto ours, auto theirs)
    {
        const auto times = measure(ours, theirs);
        if (times.second / times.first < closest.second / closest.first) closest = times;
    }
    void report(const std::string& name, int size, double goal) const
    {
        bench::report(name, size, closest.first, closest.second, goal);
    }

private:
    std::pair<double, double> closest{1, 1e99};
};

// A vector on a 64-byte boundary, with random values that keep away from the special ones.
template <class T>
class Samples {
public:
    explicit Samples(std::size_t len) : values((T*)std::aligned_alloc(64, (len * sizeof(T) + 127) / 64 * 64))
    {
        std::mt19937 random(1);
        for (std::size_t i = 0; i < len; ++i) values[i] = sample(random);
    }
    Samples(const Samples&) = delete;
    ~Samples() { std::free(values); }
    operator T*() { return values; }

private:
    static T sample(std::mt19937& random)
    {
        if constexpr (requires(T x) { x.re; }) {
            T x;
            x.re = decltype(x.re)(random() % 30000 + 1);
            x.im = decltype(x.im)(random() % 30000 + 1);
            return x;
        } else {
            return T(random() % 30000 + 1);
        }
    }
    T* values;
};

// A caller's levels and counts are variables: the compiler may not fold them into a rival's loop.
template <class T>
T variable(T value)
{
    const volatile T hidden = value;
    return hidden;
}

// Keeps the library's calls on one thread for a while.
class OneThread {
public:
    OneThread() { omp_set_num_threads(1); }
    ~OneThread() { omp_set_num_threads(before); }

private:
    int before = omp_get_max_threads();
};

auto onOneThread(auto f)
{
    return [=](auto... arguments) {
        const OneThread alone;
        f(arguments...);
    };
}

// A function with its last arguments set.
template <class F, class... Last>
auto with(F f, Last... last)
{
    return [=](auto... first) { return f(first..., last...); };
}

// What a user's loop would do to an integer result.
template <class T, class Exact>
T clamped(Exact x)
{
    const Exact largest = std::numeric_limits<T>::max(), smallest = std::numeric_limits<T>::min();
    const Exact atMost = x > largest ? largest : x;
    return T(atMost < smallest ? smallest : atMost);
}
template <class T, class Exact>
T scaled(Exact x, int sf)
{
    return clamped<T>(sf > 0 ? (x + (Exact(1) << (sf - 1)) - 1 + ((x >> sf) & 1)) >> sf : x * (Exact(1) << -sf));
}

// What ours(src..., dst, len) does against a loop over element(src...), left to the compiler.
template <class D, class... S, class Ours, class Element>
void elementwise(const std::string& name, Ours ours, Element element)
{
    const auto loop = [element](D * dst, int len, const S*... src) __attribute__((noinline))
    {
        for (int i = 0; i < len; ++i) dst[i] = element(src[i]...);
    };
    for (int len : {16, 1024, 1000000}) {
        Samples<D> dst(len);
        const auto run = [&](Samples<S>&&... src) {
            compare(
                name, len, [&] { ours((const S*)src..., (D*)dst, len); }, [&] { loop(dst, len, src...); });
        };
        run(Samples<S>(len)...);
    }
}

} // namespace bench
