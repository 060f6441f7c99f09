// The checks that every operation makes first.
#pragma once

#include <type_traits>

#include "yrks/types.h"

namespace yrk {

// An object in place of a vector, as elementwise.h has them.
template <class S>
concept StandIn = std::is_class_v<S>;

template <class T>
bool isNull(const T* vector)
{
    return !vector;
}
bool isNull(const StandIn auto& source) { return source.isNull(); }

template <class... S>
YrkStatus checkVectors(int len, const S&... vectors)
{
    if ((isNull(vectors) || ...)) return yrkStsNullPointer;
    if (len < 1) return yrkStsBadLength;
    return yrkStsOk;
}

// The answer to an error of the operation's own, which counts after those.
template <class... S>
YrkStatus refuse(YrkStatus error, int len, const S&... vectors)
{
    const YrkStatus status = checkVectors(len, vectors...);
    return status == yrkStsOk ? error : status;
}

} // namespace yrk
