#include "parallel.h"

#include <sched.h>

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

} // namespace

Team::Team() : callersCore(sched_getcpu()) {}

void Team::join()
{
    if (omp_get_thread_num() != 0 && sched_getcpu() == callersCore) moveAwayFrom(callersCore);
    ++joined;
}

// The caller yields only now that its work is done: on a busy machine its core may go to another program.
void Team::leave() const
{
    if (omp_get_thread_num() != 0) return;
    while (joined < omp_get_num_threads()) sched_yield();
}

} // namespace yrk
