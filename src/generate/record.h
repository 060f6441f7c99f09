// The records of generators lie where the caller puts them, odd addresses included: they are read and written whole,
// and worked on in a copy.
#pragma once

#include "common/checks.h"
#include "common/vector.h"
#include "yrks/frame.h"

namespace yrk::generate {

template <class State>
YrkStatus checkKind(const State* record)
{
    if (!record) return yrkStsNullPointer;
    return read((const u32*)record) == State::kind ? yrkStsOk : yrkStsWrongState;
}

template <class State>
YrkStatus tellSize(int* size)
{
    static_assert(sizeof(State) <= State::size);
    if (!size) return yrkStsNullPointer;
    write(size, State::size);
    return yrkStsOk;
}

// Puts a record at the caller's address, or into a block from the allocation entry of its samples.
template <class State>
YrkStatus place(const State& record, State* where)
{
    if (!where) return yrkStsNullPointer;
    write(where, record);
    return yrkStsOk;
}
template <class State, class Allocate>
YrkStatus place(State record, State** where, Allocate allocate)
{
    if (!where) return yrkStsNullPointer;
    const auto block = (State*)allocate(State::size);
    if (!block) return yrkStsNoMemory;
    if constexpr (requires { record.allocatedHere; }) record.allocatedHere = 1;
    write(block, record);
    write(where, block);
    return yrkStsOk;
}

// Runs generate(copy) to fill dst, and keeps what that made of the copy.
template <class State, class Generate>
YrkStatus continueStream(const void* dst, int len, State* record, Generate generate)
{
    if (const YrkStatus status = checkVectors(len, dst, record)) return status;
    if (const YrkStatus status = checkKind(record)) return status;
    State copy = read(record);
    generate(copy);
    write(record, copy);
    return yrkStsOk;
}

// A record in the caller's memory stays usable. Those that can't tell where they lie are always released.
template <class State>
YrkStatus release(State* record)
{
    if (const YrkStatus status = checkKind(record)) return status;
    if constexpr (requires { record->allocatedHere; }) {
        if (read(record).allocatedHere != 1) return yrkStsOk;
    }
    yrksFree(record);
    return yrkStsOk;
}

} // namespace yrk::generate
