#include "parallel.h"

#include <omp.h>
#include <sched.h>

#include "yrkcore.h"

namespace yrk {

namespace {

// Forbidding a core for a moment is the only way to leave it. Where there is no other, that is refused.
void moveAwayFrom(int core)
{
    cpu_set_t allowed;
    if (sched_getaffinity(0, sizeof allowed, &allowed) != 0) return;
    cpu_set_t others = allowed;
    CPU_CLR(core, &others);
    if (sched_setaffinity(0, sizeof others, &others) == 0) sched_setaffinity(0, sizeof allowed, &allowed);
}

// The system may wake a sleeping thread on the core of the one that wakes it. OpenMP's threads wait for each other
// without giving up their core, so the two would then take turns of several milliseconds. Every thread of a parallel
// region joins first and leaves last: the caller makes way for those that are late, and they move off its core.
class Team {
public:
    void join()
    {
        if (omp_get_thread_num() != 0 && sched_getcpu() == callersCore) moveAwayFrom(callersCore);
        ++joined;
    }
    // The caller yields only now that its work is done: on a busy machine its core may go to another program.
    void leave() const
    {
        if (omp_get_thread_num() != 0) return;
        while (joined < omp_get_num_threads()) sched_yield();
    }

private:
    int callersCore = sched_getcpu();
    std::atomic<int> joined = 0;
};

} // namespace

int availableThreads() { return std::max(1, std::min(ownGetNumThreads(), omp_get_max_threads())); }

// A thread that finds no free core holds the others up for milliseconds, and few machines are wholly idle. So half the
// cores are left alone, unless one thread would take that long as well.
int threadsForShares(s64 shares)
{
    const int available = availableThreads();
    if (shares < 200 && available > 2) shares = std::min<s64>(shares, std::max(2, omp_get_num_procs() / 2));
    return int(std::min<s64>(shares, available));
}

void runParts(int threads, std::ptrdiff_t parts, void (*call)(const void*, std::ptrdiff_t), const void* work)
{
    if (threads < 2 || parts < 2) {
        for (std::ptrdiff_t part = 0; part < parts; ++part) call(work, part);
        return;
    }
    const unsigned callers = _mm_getcsr();
    Team team;
#pragma omp parallel num_threads(int(std::min <std::ptrdiff_t>(threads, parts)))
    {
        team.join();
        const unsigned own = ownSetMxcsrBits(callers, mxcsrControl);
#pragma omp for schedule(dynamic) nowait
        for (std::ptrdiff_t part = 0; part < parts; ++part) call(work, part);
        ownSetMxcsrBits(own, mxcsrControl);
        team.leave();
    }
}

} // namespace yrk
