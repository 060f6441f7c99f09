// Vectors whose surroundings are watched. They lie between two pages that nobody may touch, with their first or their
// last byte at most a few bytes away from one. What lies between is filled with a pattern that intact() looks for, and
// closed to reads as well where the address sanitizer is at work.
#pragma once

#include <sanitizer/asan_interface.h>
#include <sys/mman.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <map>
#include <new>
#include <utility>
#include <vector>

// The tests are compiled once and linked twice: only beside the sanitized library do these exist.
#pragma weak __asan_poison_memory_region
#pragma weak __asan_unpoison_memory_region
inline void closeToReads(const void* begin, const void* end)
{
    if (__asan_poison_memory_region) __asan_poison_memory_region(begin, (const char*)end - (const char*)begin);
}
inline void openToReads(const void* begin, const void* end)
{
    if (__asan_unpoison_memory_region) __asan_unpoison_memory_region(begin, (const char*)end - (const char*)begin);
}

// How far a vector lies from which of the two pages.
struct Place {
    bool atEnd;
    int distance;
};

// One place after the other, so that vectors meet at all their distances from a boundary.
class Places {
public:
    Place operator()() { return {++turn % 2 == 0, 13 * turn % 32}; }

private:
    int turn = 0;
};

// Lengths around the blocks that kernels work in, and one of many blocks.
inline const std::vector<int> lengths = [] {
    std::vector<int> all;
    for (int len = 1; len <= 40; ++len) all.push_back(len);
    for (int len : {63, 64, 65, 127, 1000}) all.push_back(len);
    return all;
}();

template <class T>
class Guarded {
public:
    Guarded(std::size_t len, Place place) : len(len)
    {
        const std::size_t room = (len * sizeof(T) + 64 + page - 1) / page * page;
        begin = guardedPages(room);
        end = begin + room;
        std::memset(begin, pattern, room);
        first = place.atEnd ? end - place.distance - len * sizeof(T) : begin + place.distance;
        closeToReads(begin, first);
        closeToReads(last(), end);
    }
    Guarded(const std::vector<T>& values, Place place) : Guarded(values.size(), place)
    {
        std::memcpy(first, values.data(), len * sizeof(T));
    }
    Guarded(const Guarded&) = delete;
    ~Guarded()
    {
        openToReads(begin, end);
        unused()[end - begin].push_back(begin);
    }

    T* data() { return (T*)first; }

    std::vector<T> values() const
    {
        std::vector<T> copy(len);
        std::memcpy((void*)copy.data(), first, len * sizeof(T));
        return copy;
    }

    // Whether nothing outside the vector was written.
    bool intact()
    {
        openToReads(begin, end);
        const auto untouched = [](char c) { return c == pattern; };
        return std::all_of(begin, first, untouched) && std::all_of(last(), end, untouched);
    }

private:
    char* last() const { return first + len * sizeof(T); }

    // Pages of earlier vectors, by their size: mapping them anew would take most of the tests' time.
    static std::map<std::size_t, std::vector<char*>>& unused()
    {
        static std::map<std::size_t, std::vector<char*>> pages;
        return pages;
    }
    static char* guardedPages(std::size_t room)
    {
        std::vector<char*>& pages = unused()[room];
        if (pages.empty()) {
            void* map = mmap(nullptr, room + 2 * page, PROT_NONE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
            if (map == MAP_FAILED || mprotect((char*)map + page, room, PROT_READ | PROT_WRITE)) throw std::bad_alloc();
            pages.push_back((char*)map + page);
        }
        char* taken = pages.back();
        pages.pop_back();
        return taken;
    }

    static constexpr std::size_t page = 4096;
    static constexpr char pattern = 0x5B;
    std::size_t len;
    char *begin, *end, *first;
};
