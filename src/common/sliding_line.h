// The delay line of filters that reach far back.
#pragma once

#include "vector/lanes.h"

namespace yrk {

// The past samples, oldest first. Short calls put theirs behind them: the line moves on in its room, and back only when
// it has to, so that a call doesn't pay for the length of the line.
struct SlidingLine {
    f32* room; // for twice the past samples, or for these and the most that join puts behind them if that is more
    s32 past, moved;

    f32* oldest() const { return room + moved; }

    // Puts the first samples of a call behind the past ones, and tells where the oldest of these is.
    f32* join(const f32* src, std::ptrdiff_t count)
    {
        if (moved > 0 && moved + count > past) {
            std::memmove(room, oldest(), past * sizeof(f32));
            moved = 0;
        }
        std::memcpy(oldest() + past, src, count * sizeof(f32));
        return oldest();
    }

    // The samples of a call become past ones. Where they are no more than these, join has taken them all, and src may
    // have been overwritten since.
    void advance(const f32* src, std::ptrdiff_t count)
    {
        if (count <= past) {
            moved += count;
        } else {
            std::memcpy(room, src + count - past, past * sizeof(f32));
            moved = 0;
        }
    }
};

} // namespace yrk
