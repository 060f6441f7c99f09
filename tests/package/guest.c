/* The library in a host that forks and unloads, with the real core library.
   guest LIBRARY */
#include <dlfcn.h>
#include <stdio.h>
#include <stdlib.h>
#include <string.h>
#include <sys/wait.h>
#include <unistd.h>

enum { len = 1 << 22 }; /* long enough for threads */
static float divisors[len], dividends[len], quotients[len];

#define CHECK(condition)                                                                                               \
    if (!(condition)) fprintf(stderr, "guest.c:%d: not %s\n", __LINE__, #condition), exit(1)

static int divides(void* library)
{
    int (*divide)(const float*, const float*, float*, int) = dlsym(library, "yrksDiv_32f");
    for (int i = 0; i < len; ++i) divisors[i] = 4, dividends[i] = i, quotients[i] = -1;
    if (divide(divisors, dividends, quotients, len) != 0) return 0;
    for (int i = 0; i < len; ++i)
        if (quotients[i] != i / 4.f) return 0;
    return 1;
}

/* The heap doesn't grow where the host keeps something small at each turn, of whatever size. */
static int reusesMemory(void* library)
{
    void* (*allocate)(int) = dlsym(library, "yrksMalloc_8u");
    void (*release)(void*) = dlsym(library, "yrksFree");
    const char* end = sbrk(0);
    for (int i = 0; i < 1600; ++i) {
        void* block = allocate(1000000);
        if (!block || !malloc(i / 100 * 16)) return 0;
        release(block);
    }
    return (char*)sbrk(0) - end < 50000000;
}

/* What is written to the last byte of a block doesn't reach the next one: free() would notice. */
static int givesWholeBlocks(void* library)
{
    void* (*allocate)(size_t) = dlsym(library, "yrkMalloc");
    void (*release)(void*) = dlsym(library, "yrkFree");
    char* blocks[64];
    for (int i = 0; i < 64; ++i) blocks[i] = allocate(i + 1);
    for (int i = 0; i < 64; ++i) {
        if ((size_t)blocks[i] % 64 != 0) return 0;
        memset(blocks[i], 1, i + 1);
        release(blocks[i]);
    }
    release(NULL);
    return !allocate(-1);
}

static unsigned arithmeticMode(void) { return __builtin_ia32_stmxcsr() & ~0x3fu; } /* without what has happened */

static int threads(void* library) { return ((int (*)(void))dlsym(library, "ownGetNumThreads"))(); }

static int childDivides(void* library, int withThreads)
{
    const pid_t child = fork();
    if (child == 0) {
        alarm(20);
        _exit(!divides(library) || threads(library) != withThreads);
    }
    int status;
    return waitpid(child, &status, 0) == child && status == 0;
}

int main(int argc, char** argv)
{
    setenv("OMP_NUM_THREADS", "3", 1);
    setenv("OMP_WAIT_POLICY", "active", 1); /* so that threads are in the runtime's code when it would be unmapped */
    const unsigned before = arithmeticMode();
    void* library = dlopen(argv[argc - 1], RTLD_NOW);
    CHECK(library);
    CHECK(arithmeticMode() == before); /* denormals are not flushed */
    CHECK(reusesMemory(library));
    CHECK(givesWholeBlocks(library));

    /* Sizes of records go by this count. */
    void (*setThreads)(int) = dlsym(library, "omp_set_num_threads");
    setThreads(1);
    CHECK(threads(library) == 3);
    CHECK(divides(library));
    setThreads(7);
    CHECK(threads(library) == 3);

    CHECK(childDivides(library, 3)); /* no thread has started so far */
    CHECK(divides(library));
    CHECK(childDivides(library, 1));

    CHECK(divides(library));
    CHECK(dlclose(library) == 0);
    usleep(200000);
    return 0;
}
