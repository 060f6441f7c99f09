// How many threads a filter's work repays. Its cost is counted in real multiply-adds.
#pragma once

#include "common/parallel.h"

namespace yrk {

// A thread has to get some 50 microseconds of work to be worth waking.
template <class Tap>
int threadsFor(s64 cost)
{
    const s64 shares = isInteger<Tap> ? 0 : cost / ((8 << 20) / s64(sizeof(Part<Tap>)));
    return shares < 2 ? 1 : threadsForShares(shares);
}

} // namespace yrk
