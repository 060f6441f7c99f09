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

// Aligned by hand, the offset in the byte in front: the C library's aligned_alloc gives the ends of its block away, so
// that the next request of the same size finds it too small once the program has put something there.
void* yrkMalloc(uint64_t bytes)
{
    constexpr uint64_t alignment = 64;
    if (bytes > PTRDIFF_MAX - alignment) return nullptr;
    const auto block = static_cast<unsigned char*>(malloc(bytes + alignment));
    if (!block) return nullptr;
    const auto offset = alignment - reinterpret_cast<uintptr_t>(block) % alignment;
    block[offset - 1] = offset;
    return block + offset;
}

void yrkFree(void* block)
{
    const auto aligned = static_cast<unsigned char*>(block);
    if (aligned) free(aligned - aligned[-1]);
}

int ownGetNumThreads() { return mostThreads; }
