// What state records of every kind share: their layout in memory, their identifier, their end, and scratch memory.
//
// A type of record tells its identifier as the constant kind, and a record holds it in its first field, id.
#pragma once

#include <climits>

#include "elementwise.h"
#include "yrkcore.h"

namespace yrk {

// --- Layout ----------------------------------------------------------------------------------------------------------

// Records, their tables and work buffers begin on a boundary. The caller's memory may not, which is why every size that
// is told leaves room to get there.
constexpr int boundary = 32;
constexpr int cacheLine = 64;

constexpr std::size_t alignUp(std::size_t bytes, std::size_t to = boundary) { return (bytes + to - 1) / to * to; }
template <class T>
T* alignUp(T* p, std::size_t to = boundary)
{
    return (T*)alignUp((std::size_t)p, to);
}

inline std::size_t withSlack(std::size_t size) { return size > 0 ? size + boundary : 0; }

// Hands out the areas of a block, one behind the other. Without a block it only counts them: a size query and an
// initialisation that run the same function on a Layout can't disagree. Areas are aligned as far as the block is.
class Layout {
public:
    explicit Layout(void* block = nullptr) : block((u8*)block) {}

    // Room for count elements; null while only counting.
    template <class T>
    T* take(u64 count, std::size_t alignment = boundary)
    {
        const u64 start = alignUp(end, alignment);
        end = std::min(start + std::min(count, tooMuch) * sizeof(T), tooMuch);
        return block ? (T*)(block + start) : nullptr;
    }

    u64 bytes() const { return end; }
    // Whether the int that tells callers a size can hold it, with some more bytes for aligning.
    bool fits(int slack = 0) const { return end + slack <= INT_MAX; }

private:
    static constexpr u64 tooMuch = u64(1) << 48; // no address space has it; the count stays there instead of wrapping
    u8* block;
    u64 end = 0;
};

// An allocated record that layOut(layout) makes, taking its header first; null without memory, or from 2^31 bytes on.
template <class State>
State* allocateLaidOut(auto layOut)
{
    Layout counting;
    layOut(counting);
    State* record = counting.fits() ? (State*)yrkMalloc(counting.bytes()) : nullptr;
    if (Layout layout(record); record) *record = layOut(layout);
    return record;
}

// --- Scratch memory --------------------------------------------------------------------------------------------------

// A block from the core library that releases itself. One of no bytes needs no memory.
class Scratch {
public:
    explicit Scratch(u64 bytes) : block(bytes > 0 ? (u8*)yrkMalloc(bytes) : nullptr), failed(bytes > 0 && !block) {}
    Scratch(const Scratch&) = delete;
    ~Scratch()
    {
        if (block) yrkFree(block);
    }

    explicit operator bool() const { return !failed; }
    u8* bytes() const { return block; }
    template <class T>
    T* as() const
    {
        return (T*)block;
    }
    // For a record that is complete: the block is no longer released here.
    u8* keep() { return std::exchange(block, nullptr); }

private:
    u8* block;
    bool failed;
};

// Runs an operation with the caller's work buffer, or with one that is allocated for it.
template <class Operation>
YrkStatus withWorkBuffer(int size, u8* buffer, Operation operation)
{
    const Scratch own(buffer ? 0 : size);
    if (!own) return yrkStsNoMemory;
    operation(buffer ? alignUp(buffer) : own.bytes());
    return yrkStsOk;
}

// --- Operations on a record ------------------------------------------------------------------------------------------

// The record's pointer, its identifier, then the pointers to the data: the order of the transforms.
template <class State, class... Data>
YrkStatus checkRecord(const State* record, const Data&... data)
{
    if (!record) return yrkStsNullPointer;
    if (record->id != State::kind) return yrkStsWrongState;
    return (isNull(data) || ...) ? yrkStsNullPointer : yrkStsOk;
}

// Makes a record in a block of its own: init(block, temporary) lays it out there, and stores it at result.
template <class State, class Init>
YrkStatus allocateAndInit(State** result, u64 size, u64 temporarySize, Init init)
{
    Scratch block(size);
    if (!block) return yrkStsNoMemory;
    const Scratch temporary(temporarySize);
    if (!temporary) return yrkStsNoMemory;
    const YrkStatus status = init(block.bytes(), temporary.bytes());
    if (status != yrkStsOk) return status;
    (*result)->allocatedHere = 1;
    block.keep();
    return yrkStsOk;
}

// Ends a record, and releases it where it was allocatedHere.
template <class State>
YrkStatus freeRecord(State* record)
{
    const YrkStatus status = checkRecord(record);
    if (status != yrkStsOk) return status;
    record->id = 0;
    if (record->allocatedHere) yrkFree(record);
    return yrkStsOk;
}

// The bytes of a work buffer at any address, for a record whose workSize is that of an aligned one.
template <class State>
YrkStatus getBufSize(const State* record, int* size)
{
    const YrkStatus status = size ? checkRecord(record) : yrkStsNullPointer;
    if (status == yrkStsOk) *size = int(withSlack(record->workSize));
    return status;
}

} // namespace yrk
