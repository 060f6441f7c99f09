// The trellis against plain loops.
#include <utility>

#include "bench.h"

using namespace bench;

namespace {

// One symbol after the other, with branch metrics that differ, or the loop's jumps would be learnt.
const Group trellis("Viterbi", [] {
    for (auto [states, goal] : {std::pair{16, 1.1}, {64, 2.2}}) {
        constexpr int symbols = 1024;
        // Each state has a quarter as many branches as there are states: 4 of 16, or 16 of 64.
        const int count = states, branches = count / 4;
        std::vector<uint8_t> next(count * branches);
        // States that agree in s % 4 share a block of targets, and the exclusive or permutes them
        // within it. With 16 states, s = 6 and k = 1 lead to 2 * 4 + (1 ^ 1) = 8.
        for (int s = 0; s < count; ++s)
            for (int k = 0; k < branches; ++k) next[s * branches + k] = uint8_t(s % 4 * branches + (k ^ s / 4));
        Samples<Yrk16sc> metrics(32 * symbols);
        // Only im is added to the path metrics; re just goes into the table.
        for (int i = 0; i < 32 * symbols; ++i) metrics[i].im /= 16;
        // 65535 marks a target as not reached yet, so a smaller metric replaces it.
        std::vector<uint16_t> path(count), accumulated(count, 65535);
        std::vector<uint32_t> table(count);
        uint16_t least;
        uint8_t best;
        const auto ours = [&] {
            for (int i = 0; i < symbols; ++i) {
                yrksCalcStatesDV_16sc(path.data(), next.data(), accumulated.data(), metrics + 32 * i, table.data(),
                                      count, 0);
                yrksUpdatePathMetricsDV_16u(accumulated.data(), &least, &best, path.data(), count);
            }
        };
        const auto loops = [&] {
            for (int i = 0; i < symbols; ++i) {
                for (int s = 0; s < count; ++s) {
                    for (int k = 0; k < branches; ++k) {
                        // With 16 branches the index runs up to 2 * 15 + 1 = 31, which is why each
                        // symbol has 32 entries.
                        const Yrk16sc branch = metrics[32 * i + 2 * k + s % 2];
                        const int to = next[s * branches + k], metric = path[s] + branch.im;
                        // Being strict, this keeps the earliest state on a tie. The table entry
                        // holds that state above the low 16 bits: s = 3 with re = 5 gives 196613.
                        if (metric < accumulated[to])
                            accumulated[to] = uint16_t(metric), table[to] = branch.re + (s << 16);
                    }
                }
                best = uint8_t(std::min_element(accumulated.begin(), accumulated.end()) - accumulated.begin());
                least = accumulated[best];
                // Subtracting the least keeps the metrics from growing symbol by symbol, and the
                // reset prepares the next one. least must be read before this.
                for (int s = 0; s < count; ++s) path[s] = uint16_t(std::exchange(accumulated[s], 65535) - least);
            }
        };
        compare("yrksCalcStatesDV_16sc with update, " + std::to_string(count) + " states", symbols, ours, loops, goal);
    }
});

} // namespace
