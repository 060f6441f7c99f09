/* What yrks takes from its surroundings. The library finds these three functions in libyrkcore.so.1, so a program with
   an allocator or a thread budget of its own can put another library of that name in its place. */
#ifndef YRKCORE_H
#define YRKCORE_H

#include <stdint.h>

#ifdef __cplusplus
extern "C" {
#endif
#pragma GCC visibility push(default)

/* A block of at least that many bytes on a 64-byte boundary, or null. */
void* yrkMalloc(uint64_t bytes);

/* Releases a block of yrkMalloc; null is ignored. */
void yrkFree(void* block);

/* How many threads one call may use, at least 1. */
int ownGetNumThreads(void);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
