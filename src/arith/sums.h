// What addition and subtraction share.
#pragma once

#include "common/scale.h"

namespace yrk {

struct Sum {
    static auto clamped(auto a, auto b) { return addSaturated(a, b); }
    static auto exact(auto a, auto b) { return exactSum(a, b); }
};

struct Difference {
    static auto clamped(auto a, auto b) { return subSaturated(a, b); }
    static auto exact(auto a, auto b) { return exactDifference(a, b); }
};

constexpr auto sum = [](auto a, auto b) { return a + b; };
constexpr auto difference = [](auto a, auto b) { return a - b; };
constexpr auto saturatedSum = [](auto a, auto b) { return addSaturated(a, b); };
constexpr auto saturatedDifference = [](auto a, auto b) { return subSaturated(a, b); };

// Two complex vectors have their length tested before their pointers. They count as real ones of twice the length,
// which has to be an int as well.
template <class... S>
YrkStatus checkComplexPairs(int len, const S*... vectors)
{
    if (len < 1) return yrkStsBadLength;
    return len <= INT32_MAX / 2 ? yrkStsOk : refuse(yrkStsBadLength, len, vectors...);
}

template <class F, class D, class... S>
YrkStatus complexPairs(F f, int len, D* dst, const S*... src)
{
    const YrkStatus status = checkComplexPairs(len, dst, src...);
    return status == yrkStsOk ? elementwise(f, len, dst, src...) : status;
}

template <class Operation, class D, class... S>
YrkStatus scaledComplexPairs(int scaleFactor, int len, D* dst, const S*... src)
{
    const YrkStatus status = checkComplexPairs(len, dst, src...);
    return status == yrkStsOk ? scaled<Operation>(scaleFactor, len, dst, src...) : status;
}

} // namespace yrk
