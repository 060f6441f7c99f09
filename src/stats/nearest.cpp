// The nearest entry of an ascending table.
#include "yrks/stats.h"

#include "common/checks.h"
#include "common/vector.h"

using namespace yrk;

namespace {

// Binary searches for N values side by side, since each step of one waits for a load. All take as many steps as the
// longest may, and none branches: one that has ended stays where it is.
template <int N>
[[gnu::flatten]] void findNearest(const u16* values, u16* entries, int* indices, const u16* table, int tableLen)
{
    const auto entry = [=](std::size_t k) -> int { return read(table + k); };
    const u32 last = tableLen - 1;
    int value[N];
    u32 low[N], high[N];
    unrolled<0, N - 1>([&](int k) { value[k] = read(values + k), low[k] = 0, high[k] = last; });
    for (u32 span = last; span > 1; span -= span / 2) {
        unrolled<0, N - 1>([&](int k) {
            const u32 middle = (low[k] + high[k]) / 2;
            // With a mask, since a compiler may turn a choice into a branch.
            const u32 below = (value[k] - entry(middle)) >> 31;
            high[k] ^= (high[k] ^ middle) & below;
            low[k] = middle ^ ((middle ^ low[k]) & below);
        });
    }
    unrolled<0, N - 1>([&](int k) {
        const u32 nearer = low[k] + (value[k] - entry(low[k]) > entry(high[k]) - value[k]);
        const u32 index = (value[k] >= entry(last) ? last : nearer) & -u32(value[k] > entry(0));
        write(entries + k, u16(entry(index)));
        write(indices + k, int(index));
    });
}

} // namespace

YrkStatus yrksFindNearest_16u(const u16* values, u16* entries, int* indices, int len, const u16* table, int tableLen)
{
    const YrkStatus status = checkVectors(std::min(len, tableLen), values, entries, indices, table);
    if (status != yrkStsOk) return status;
    std::ptrdiff_t i = 0;
    for (; i + 4 <= len; i += 4) findNearest<4>(values + i, entries + i, indices + i, table, tableLen);
    for (; i < len; ++i) findNearest<1>(values + i, entries + i, indices + i, table, tableLen);
    return yrkStsOk;
}

YrkStatus yrksFindNearestOne_16u(u16 value, u16* entry, int* index, const u16* table, int tableLen)
{
    return yrksFindNearest_16u(&value, entry, index, 1, table, tableLen);
}
