// Long work, split over threads.
#pragma once

#include <atomic>

#include "control_word.h"
#include "elementwise.h"

namespace yrk {

// The same source from its element i on.
template <class T>
const T* from(const T* src, std::ptrdiff_t i)
{
    return src + i;
}
template <class T, int Run>
Constant<T, Run> from(const Constant<T, Run>& src, std::ptrdiff_t)
{
    return src;
}

// How many threads this call may use: the core's ceiling, or OpenMP's setting for this thread where that is less.
int availableThreads();

// How many threads to start for two or more shares of work, of some 50 microseconds each.
int threadsForShares(s64 shares);

void runParts(int threads, std::ptrdiff_t parts, void (*call)(const void*, std::ptrdiff_t), const void* work);

// work(part) for the parts 0 to parts - 1, on at most that many threads and under the caller's control word.
// A thread takes the next part that is left, so one that comes late finds its work done. One thread or one part stays
// with the caller.
template <class Work>
void inParallel(int threads, std::ptrdiff_t parts, const Work& work)
{
    const auto call = [](const void* f, std::ptrdiff_t part) { (*(const Work*)f)(part); };
    runParts(threads, parts, call, &work);
}

template <class Kernel, class D, class... S>
[[gnu::noinline]] YrkStatus onThreads(int threads, Kernel kernel, std::ptrdiff_t len, D* dst, S... src)
{
    const int parts = std::min(threads, availableThreads());
    if (parts < 2 || len < parts) return kernel(len, dst, src...);
    std::atomic<YrkStatus> status = yrkStsOk;
    inParallel(parts, parts, [&](std::ptrdiff_t part) {
        const std::ptrdiff_t size = len / parts, first = part * size, count = part == parts - 1 ? len - first : size;
        const YrkStatus met = kernel(count, dst + first, from(src, first)...);
        if (met != yrkStsOk) status = met;
    });
    return status;
}

// A whole operation: the checks, then kernel(len, dst, src...). From forkFrom elements on it runs on that many threads
// at once, each time on an equal part of the vectors and under the caller's rounding; a warning of any part is the
// answer.
//
// Two threads that are awake pay from some 10 microseconds of work on. One that sleeps takes 100 to come, and one whose
// core is busy may take milliseconds.
template <class Kernel, class D, class... S>
[[gnu::flatten]] YrkStatus threaded(int threads, int forkFrom, Kernel kernel, int len, D* dst, S... src)
{
    const YrkStatus status = checkVectors(len, dst, src...);
    if (status != yrkStsOk) return status;
    return len < forkFrom ? kernel(len, dst, src...) : onThreads(threads, kernel, len, dst, src...);
}

} // namespace yrk
