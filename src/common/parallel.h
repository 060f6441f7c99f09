// Long element-wise work, split over threads.
#pragma once

#include <omp.h>

#include <atomic>

#include "elementwise.h"
#include "rounding.h"
#include "yrkcore.h"

namespace yrk {

// The same source from its element i on.
template <class T>
const T* from(std::ptrdiff_t i, const T* src)
{
    return src + i;
}
template <class T, int Run>
Constant<T, Run> from(std::ptrdiff_t, const Constant<T, Run>& src)
{
    return src;
}

// The system may wake a sleeping thread on the core of the one that wakes it. OpenMP's threads wait for each other
// without giving up their core, so the two would then take turns of several milliseconds. Every thread of a parallel
// region joins first and leaves last: the caller makes way for those that are late, and they move off its core.
class Team {
public:
    Team();
    void join();
    void leave() const;

private:
    int callersCore;
    std::atomic<int> joined = 0;
};

template <class Kernel, class D, class... S>
[[gnu::noinline]] YrkStatus onThreads(int threads, Kernel kernel, std::ptrdiff_t len, D* dst, S... src)
{
    const int available = ownGetNumThreads();
    if (available < 2 || len < available) return kernel(len, dst, src...);
    const unsigned callers = _mm_getcsr();
    YrkStatus status = yrkStsOk;
    Team team;
#pragma omp parallel num_threads(std::min(threads, available))
    {
        team.join();
        const std::ptrdiff_t parts = omp_get_num_threads(), size = len / parts;
        // A thread takes the next part that is left: one that comes late finds its work done.
#pragma omp for schedule(dynamic) nowait
        for (std::ptrdiff_t part = 0; part < parts; ++part) {
            const std::ptrdiff_t first = part * size, count = part == parts - 1 ? len - first : size;
            const unsigned own = ownSetMxcsrBits(callers, mxcsrControl);
            const YrkStatus met = runApart([&] { return kernel(count, dst + first, from(first, src)...); });
            ownSetMxcsrBits(own, mxcsrControl);
            if (met != yrkStsOk) {
#pragma omp atomic write
                status = met;
            }
        }
        team.leave();
    }
    return status;
}

// A whole operation: the checks, then kernel(len, dst, src...). From forkFrom elements on it runs on that many threads
// at once, each time on an equal part of the vectors and under the caller's rounding; a warning of any part is the
// answer.
//
// Two threads that are awake pay from some 10 microseconds of work on. One that sleeps takes 100 to come, and one whose
// core is busy may take milliseconds.
template <class Kernel, class D, class... S>
[[gnu::flatten]] YrkStatus split(int threads, int forkFrom, Kernel kernel, int len, D* dst, S... src)
{
    const YrkStatus status = checkVectors(len, dst, src...);
    if (status != yrkStsOk) return status;
    return len < forkFrom ? kernel(len, dst, src...) : onThreads(threads, kernel, len, dst, src...);
}

} // namespace yrk
