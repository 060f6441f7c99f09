// The stages of a transform of 2^order points.
#pragma once

#include "common/vector.h"

namespace yrk {

// Of the bits that are left, a stage takes three wherever that leaves none of a single one.
constexpr int stageBits(int left) { return left == 2 || left == 4 ? 2 : 3; }

struct Plan {
    int stages = 0;
    int orders[8] = {}; // that each stage reaches
};

// Transforms of floats begin with two stages of radix 4, which count as one.
template <class T>
constexpr Plan planOf(int order)
{
    Plan plan;
    int done = sizeof(T) == 4 ? 4 : order == 8 || order == 11 ? 2 : 3;
    for (plan.orders[plan.stages++] = done; done < order; plan.orders[plan.stages++] = done)
        done += stageBits(order - done);
    return plan;
}

// A transform beyond this order is a matrix of 2^rowBits rows. They are transforms of their own; the remaining stages
// combine them, on a few columns at once.
template <class T>
constexpr int lastWholeOrder = sizeof(T) == 4 ? 17 : 16;
template <class T>
constexpr int rowBits(int order)
{
    if constexpr (sizeof(T) == 4) return order < 20 ? 4 : order < 23 ? 6 : 8;
    else return order < 22 ? 6 : 8;
}
template <class T>
constexpr int columnsAtOnce = 256 / sizeof(T);

} // namespace yrk
