#include "yrkcore.h"

#include <omp.h>
#include <stdlib.h>

void* yrkMalloc(uint64_t bytes)
{
    constexpr uint64_t alignment = 64;
    if (bytes > PTRDIFF_MAX - alignment) return nullptr;
    return aligned_alloc(alignment, (bytes + alignment - 1) / alignment * alignment);
}

void yrkFree(void* block) { free(block); }

int ownGetNumThreads()
{
    int threads = omp_get_max_threads();
    int limit = omp_get_thread_limit();
    if (threads > limit) threads = limit;
    return threads < 1 ? 1 : threads;
}
