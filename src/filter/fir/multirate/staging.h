// Memory between the caller's vectors and a kernel: for samples that have to be widened, or joined to the delay line,
// and for sums that have yet to become outputs.
#pragma once

#include <bit>

#include "filter/fir/record/record.h"

namespace yrk {

// A call goes through it in pieces of whole periods.
template <class T>
struct Staging {
    static constexpr std::ptrdiff_t mostOnStack = 40 << 10;

    std::ptrdiff_t periods;         // of a piece
    std::ptrdiff_t sumsFrom, bytes; // the samples come first

    explicit Staging(const Polyphase<T>& table) : Staging(table, fastestPiece(table)) {}
    Staging(const Polyphase<T>& table, std::ptrdiff_t periods)
        : periods(periods), sumsFrom(alignUp((periods * table.inputs + table.window) * sizeof(T))),
          bytes(sumsFrom + periods * table.outputs * sizeof(SumOf<T>))
    {
    }

    bool fitsOnStack() const { return bytes <= mostOnStack; }

private:
    // Samples and sums stay in the first cache. A shift is as good as a division here, and short calls would notice
    // that.
    static std::ptrdiff_t fastestPiece(const Polyphase<T>& table)
    {
        const int longer = std::bit_width(std::size_t(std::max(table.inputs, table.outputs) - 1));
        return std::max<std::ptrdiff_t>(periodsAtOnce, s64(1024) >> longer);
    }
};

// A multi-rate record filters in place through this many samples of its pWork.
constexpr int inPlaceOutputs = 4096;

} // namespace yrk
