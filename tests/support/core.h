// The core library as the tests want it: these stand in for those of libyrkcore.so, since the program comes first when
// the loader looks for a function.
#pragma once

#include <cstddef>
#include <utility>

namespace core {

extern bool outOfMemory;      // yrkMalloc answers null
extern int mostBlocks;        // and so it does while this many are allocated
extern std::size_t mostBytes; // and for a larger block
extern int threads;           // what ownGetNumThreads answers
extern std::size_t askedFor;  // the bytes of the last yrkMalloc
extern int blocks;            // allocated and not yet freed

} // namespace core

// yrkMalloc answers null for a while.
class OutOfMemory {
public:
    OutOfMemory() : before(std::exchange(core::outOfMemory, true)) {}
    OutOfMemory(const OutOfMemory&) = delete;
    ~OutOfMemory() { core::outOfMemory = before; }

private:
    bool before;
};

// The core library reports this many threads for a while.
class WithThreads {
public:
    explicit WithThreads(int threads) : before(std::exchange(core::threads, threads)) {}
    WithThreads(const WithThreads&) = delete;
    ~WithThreads() { core::threads = before; }

private:
    int before;
};
