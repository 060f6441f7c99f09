// Tests of operations that turn a vector round.
#pragma once

#include "elementwise.h"

// Turns the result back, so that it can be compared with the source element by element.
template <class Operation>
struct flippedBack {
    static constexpr bool isInPlace = true; // or at least not meant to work over its source
    Operation operation;

    template <class S, class D>
    YrkStatus operator()(const S* src, D* dst, int len) const
    {
        const YrkStatus status = operation(src, dst, len);
        if (status != yrkStsOk) return status;
        std::vector<D> flipped(len);
        std::memcpy((void*)flipped.data(), dst, len * sizeof *dst);
        std::reverse(flipped.begin(), flipped.end());
        std::memcpy((void*)dst, flipped.data(), len * sizeof *dst);
        return status;
    }
};
template <class Operation>
flippedBack(Operation) -> flippedBack<Operation>;
