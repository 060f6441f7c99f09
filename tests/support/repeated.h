// Vectors too large for the machine: the same megabyte over and over.
#pragma once

#include <sys/mman.h>
#include <unistd.h>

#include <cstddef>
#include <new>

template <class T>
class Repeated {
public:
    static constexpr std::size_t period = 1 << 20;

    explicit Repeated(std::size_t len) : size((len * sizeof(T) + period - 1) / period * period)
    {
        const int file = memfd_create("repeated", 0);
        begin = (char*)mmap(nullptr, size, PROT_NONE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
        bool mapped = begin != MAP_FAILED && ftruncate(file, period) == 0;
        const int flags = MAP_SHARED | MAP_FIXED | MAP_POPULATE; // page by page it would take most of the tests' time
        for (std::size_t at = 0; mapped && at < size; at += period) {
            mapped = mmap(begin + at, period, PROT_READ | PROT_WRITE, flags, file, 0) != MAP_FAILED;
        }
        close(file);
        if (!mapped) throw std::bad_alloc();
    }
    Repeated(const Repeated&) = delete;
    ~Repeated() { munmap(begin, size); }

    T* data() { return (T*)begin; }

private:
    std::size_t size;
    char* begin;
};
