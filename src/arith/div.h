// What the divisions share.
#pragma once

#include "common/parallel.h"
#include "common/scale.h"

namespace yrk {

// Vectors long enough for two threads. Below, a thread that sleeps or whose core is busy may cost more than it brings.
constexpr int forkFrom = 1000000;

// Quotients that are formed in groups of a size, beginning with element `head`, and one by one where no group fits. The
// results of the two differ.
template <class Group, class Single, class T, class A>
YrkStatus divideInGroups(Group group, int size, Single single, std::ptrdiff_t head, std::ptrdiff_t n, T* dst,
                         const A* a, const T* b)
{
    const std::ptrdiff_t first = std::min(head, n), last = first + (n - first) / size * size;
    const auto divide = [=](auto kernel, std::ptrdiff_t begin, std::ptrdiff_t end) {
        return begin == end ? yrkStsOk : kernel(end - begin, dst + begin, a + begin, b + begin);
    };
    return std::max({divide(single, 0, first), divide(group, first, last), divide(single, last, n)});
}

} // namespace yrk
