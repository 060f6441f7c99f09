// The six kinds of record.
#pragma once

#include "common/record.h"
#include "dct.h"
#include "yrks/dct.h"

namespace yrk {

template <class T, u32 identifier, bool inverse>
struct FloatDCTState : DCTRecord<T> {
    using Real = T;
    static constexpr u32 kind = identifier;
    static constexpr bool isInverse = inverse;
};

// Integers are transformed as floats, by a record that lies behind this one.
template <class Floats, u32 identifier>
struct IntegerDCTState {
    using Inner = Floats;
    static constexpr u32 kind = identifier;

    u32 id;
    s32 len;
    s32 workSize;
    s32 allocatedHere;
    Inner* inner; // null at length 1
};

template <class State>
concept ForIntegers = requires
{
    typename State::Inner;
};

} // namespace yrk

// clang-format off
struct YrksDCTFwdState_32f : yrk::FloatDCTState<float, 21, yrk::fwd> {};
struct YrksDCTInvState_32f : yrk::FloatDCTState<float, 22, yrk::inv> {};
struct YrksDCTFwdState_64f : yrk::FloatDCTState<double, 23, yrk::fwd> {};
struct YrksDCTInvState_64f : yrk::FloatDCTState<double, 24, yrk::inv> {};
struct YrksDCTFwdState_16s : yrk::IntegerDCTState<YrksDCTFwdState_32f, 19> {};
struct YrksDCTInvState_16s : yrk::IntegerDCTState<YrksDCTInvState_32f, 20> {};
// clang-format on
