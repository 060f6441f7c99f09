#include "core.h"

#include <omp.h>

#include <climits>
#include <cstdlib>

#include "yrkcore.h"

namespace core {

bool outOfMemory = false;
int mostBlocks = INT_MAX;
std::size_t mostBytes = SIZE_MAX;
int threads = 2;
std::size_t askedFor = 0;
int blocks = 0;

// Calls take the smaller of that count and OpenMP's, which would depend on the machine.
[[gnu::constructor]] static void allowManyThreads() { omp_set_num_threads(1024); }

} // namespace core

void* yrkMalloc(uint64_t bytes)
{
    core::askedFor = bytes;
    if (core::outOfMemory || core::blocks >= core::mostBlocks || bytes > core::mostBytes) return nullptr;
    ++core::blocks;
    return std::aligned_alloc(64, (bytes + 63) / 64 * 64);
}

void yrkFree(void* block)
{
    core::blocks -= block != nullptr;
    std::free(block);
}

int ownGetNumThreads() { return core::threads; }
