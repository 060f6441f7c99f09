#include "yrkcore.h"

#include <omp.h>
#include <pthread.h>
#include <stdlib.h>
#include <sys/single_threaded.h>

#include <algorithm>
#include <atomic>

namespace {

int mostThreads = 1;
std::atomic<bool> hadThreads;

// At once, not with the first call: the program may fork before that, with OpenMP threads of its own.
[[gnu::constructor]] void countThreads()
{
    const auto beforeFork = [] { hadThreads = !__libc_single_threaded; };
    const auto inChild = [] {
        if (hadThreads) mostThreads = 1;
    };
    if (pthread_atfork(beforeFork, nullptr, inChild) == 0)
        mostThreads = std::max(1, std::min(omp_get_max_threads(), omp_get_thread_limit()));
}

} // namespace

void* yrkMalloc(uint64_t bytes)
{
    constexpr uint64_t alignment = 64;
    if (bytes > PTRDIFF_MAX - alignment) return nullptr;
    return aligned_alloc(alignment, (bytes + alignment - 1) / alignment * alignment);
}

void yrkFree(void* block) { free(block); }

int ownGetNumThreads() { return mostThreads; }
