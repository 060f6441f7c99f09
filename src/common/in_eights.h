// The loop for samples of sizes that no lanes have.
#pragma once

#include "checks.h"
#include "vector/lanes.h"

namespace yrk {

// Eight samples at a time, of From and To bytes each: f takes their address and gives what to write. What is left over
// behind the last whole eight is done with the last eight of all.
template <int From, int To, class F>
YrkStatus inEights(F f, int len, void* dst, const void* src)
{
    const YrkStatus status = checkVectors(len, dst, src);
    if (status != yrkStsOk) return status;
    const auto at = [=](std::ptrdiff_t i) { return f((const u8*)src + i * From); };
    const auto put = [=](std::ptrdiff_t i, auto eight) {
        u8* const to = (u8*)dst + i * To;
        if constexpr (inHalves<decltype(eight)>) {
            // Copied as one, they would first have to reach memory.
            std::memcpy(to, &eight.lo, 16);
            std::memcpy(to + 16, &eight.hi, 8 * To - 16);
        } else {
            std::memcpy(to, &eight, 8 * To);
        }
    };
    if (len < 8) {
        u8 few[8 * From] = {};
        std::memcpy(few, src, std::size_t(len) * From);
        const auto eight = f(few);
        std::memcpy(dst, &eight, std::size_t(len) * To);
        return yrkStsOk;
    }
    const auto last = at(len - 8);
    for (std::ptrdiff_t i = 0; i < len - 8; i += 8) put(i, at(i));
    put(len - 8, last);
    return yrkStsOk;
}

} // namespace yrk
