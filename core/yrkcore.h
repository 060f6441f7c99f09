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

/* The most threads that one call may use, at least 1; a call takes fewer where OpenMP's setting for its thread says so.
   Records of filters are sized by this count, so it is the same for all threads and never rises within a process. In a
   forked child of a process with threads it has to be 1: OpenMP would wait there for threads that are gone.

   Ours is OpenMP's setting at the time when the library is loaded, and it learns only of forks after that: a program
   with OpenMP threads of its own loads it before it forks. */
int ownGetNumThreads(void);

#pragma GCC visibility pop
#ifdef __cplusplus
}
#endif

#endif
