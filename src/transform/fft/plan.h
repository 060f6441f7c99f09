// The stages of a transform: how many bits of the index each takes, in the order in which they run.
#pragma once

#include "common/vector.h"

namespace yrk {

struct Plan {
    int stages = 0;
    int bits[8] = {};
};

// Stages of radix 8 wherever the remaining bits allow it without one of radix 2.
template <class T>
constexpr Plan planOf(int order)
{
    Plan plan;
    const auto add = [&](int bits) {
        plan.bits[plan.stages++] = bits;
        order -= bits;
    };
    if constexpr (sizeof(T) == 4) {
        add(2);
        add(2);
    } else {
        add(order == 8 || order == 11 || order == 4 ? 2 : 3);
    }
    while (order > 0) add(order == 2 || order == 4 ? 2 : 3);
    return plan;
}

} // namespace yrk
