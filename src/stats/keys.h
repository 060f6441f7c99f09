// What the sorts share: keys at any address, the two directions, and heapsort for where quicksort goes wrong.
#pragma once

#include "common/elementwise.h"

namespace yrk {

enum SortDirection { ascending, descending };

// Whether a belongs strictly before b; numbers or lanes of them.
template <SortDirection direction>
auto before(auto a, auto b)
{
    if constexpr (direction == ascending) return a < b;
    else return a > b;
}

template <class T>
void exchange(T* a, T* b)
{
    const T x = read(a), y = read(b);
    write(a, y);
    write(b, x);
}

// Keys, and the indices that move with them if there are any.
template <class T, bool Indexed>
struct Keys {
    using Key = T;
    static constexpr bool indexed = Indexed;

    T* keys;
    int* indices = nullptr;

    T operator[](std::ptrdiff_t i) const { return read(keys + i); }
    void exchange(std::ptrdiff_t i, std::ptrdiff_t j) const
    {
        yrk::exchange(keys + i, keys + j);
        if constexpr (Indexed) yrk::exchange(indices + i, indices + j);
    }
};

// Sorts the n elements from first on.
template <SortDirection direction, class Elements>
[[gnu::cold]] void heapsort(Elements x, std::ptrdiff_t first, std::ptrdiff_t n)
{
    const auto sink = [&](std::ptrdiff_t parent, std::ptrdiff_t end) {
        for (std::ptrdiff_t child; (child = 2 * parent + 1) < end; parent = child) {
            child += child + 1 < end && before<direction>(x[first + child], x[first + child + 1]);
            if (!before<direction>(x[first + parent], x[first + child])) return;
            x.exchange(first + parent, first + child);
        }
    };
    for (std::ptrdiff_t parent = n / 2; parent-- > 0;) sink(parent, n);
    while (--n > 0) {
        x.exchange(first, first + n);
        sink(0, n);
    }
}

} // namespace yrk
