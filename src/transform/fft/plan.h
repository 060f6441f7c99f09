// The stages of a transform of 2^order points.
#pragma once

#include <array>

#include "common/vector.h"

namespace yrk {

struct Plan {
    int stages = 0;
    int orders[8] = {}; // that each stage reaches
};

// Stages of radix 8 wherever that leaves none of radix 2. Transforms of floats begin with two of radix 4, which count as
// one.
template <class T>
constexpr Plan planOf(int order)
{
    Plan plan;
    int done = sizeof(T) == 4 ? 4 : order == 8 || order == 11 ? 2 : 3;
    for (plan.orders[plan.stages++] = done; done < order; plan.orders[plan.stages++] = done) {
        const int left = order - done;
        done += left == 2 || left == 4 ? 2 : 3;
    }
    return plan;
}

// Those of all orders up to the last that is transformed as a whole.
template <class T>
constexpr auto plans = []<int... order>(std::integer_sequence<int, order...>) {
    return std::array{planOf<T>(order)...};
}(std::make_integer_sequence<int, 18>());

} // namespace yrk
