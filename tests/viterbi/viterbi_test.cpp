// The steps of a Viterbi decoder, each against a search that tries everything in order.
#include "generate/generated.h"

namespace {

// A partition into 8 subsets whose low two bits are one into 4, with other bits that mean nothing.
const std::vector<uint8_t> subsets{0xF0, 1, 4, 5, 3, 2, 0x87, 6, 4, 5, 0, 9, 7, 6, 3, 2};

// Points lie at 128 plus multiples of 256, and the table repeats every four of them both ways:
// -128 gives column 1, 128 gives 2, and 640 gives 1024 >> 8 & 3 = 0. The remainder drops the bits
// without meaning, so 0x87 is subset 7 of 8 or 3 of 4.
int subsetAt(int x, int y, int count) { return subsets[((x + 384) >> 8 & 3) + 4 * ((y + 384) >> 8 & 3)] % count; }

TEST(Viterbi, FindsTheNearestPointOfEverySubset)
{
    // Offsets from (gx, gy) in units of 256, indexed by the code that the result carries. The
    // first four are the square around the input; the other eight lie around that square and count
    // only with 8 subsets.
    const int columns[] = {0, 1, 1, 0, 0, 1, 2, 1, 2, -1, 0, -1}, rows[] = {0, 0, 1, 1, 2, 2, 1, -1, 0, 0, -1, 1};
    std::vector<int16_t> coordinates = noise<int16_t>(20);
    coordinates.insert(coordinates.end(), {0, 128, 383, -129, -32768, 32767});
    for (int states : {16, 32, 64}) {
        for (int16_t x : coordinates) {
            for (int16_t y : coordinates) {
                const int count = states == 16 ? 4 : 8;
                // The grid point at or below the input. floor matters left of 128: 0 gives -128,
                // where truncation would give 128.
                const int gx = int(std::floor((x - 128) / 256.0)) * 256 + 128,
                          gy = int(std::floor((y - 128) / 256.0)) * 256 + 128;
                std::vector<int32_t> expected(count, 0xFFFF);
                for (int code = 0; code < (count == 4 ? 4 : 12); ++code) {
                    const int px = gx + 256 * columns[code], py = gy + 256 * rows[code];
                    // Each square is divided on its own, so there are two truncations. An offset
                    // is at most 512, worth 16384, so the sum stays clear of the code in the upper
                    // half.
                    const int distance = (px - x) * (px - x) / 16 + (py - y) * (py - y) / 16;
                    int32_t& best = expected[subsetAt(px, py, count)];
                    // With <= the later code wins a tie; the mask keeps the code out of the
                    // comparison.
                    if (distance <= (best & 0xFFFF)) best = distance | code << 16;
                }
                Guarded<Yrk16sc> src({{x, y}}, nextPlace()), reference(1, nextPlace());
                Guarded<uint8_t> table(subsets, nextPlace());
                const auto search = [&](int32_t* dist) {
                    return yrksGetVarPointDV_16sc(src.data(), reference.data(), dist, table.data(), states);
                };
                ASSERT_EQ(generated<int32_t>(count, search), expected) << x << " " << y;
                // The reference wraps to 16 bits: x = -32768 gives gx = -32896, stored as 32640.
                ASSERT_TRUE(same(reference.values()[0], {int16_t(gx), int16_t(gy)}));
            }
        }
    }
}

// The pairs (a, b) that compete for branch i, in the order that settles ties; a indexes the first
// eight distances and b the second eight. With 16 states and mask 0, i = 5 gives h = 1 and q = 2,
// so (1, 2), then (3, 0). With 32 states, i = 9 gives c = 25, and u = 17 and 25 make (4, 1), (0,
// 5), (6, 3), (2, 7).
std::vector<std::pair<int, int>> candidates(int states, int i, int mask)
{
    // The 16 depends on i before masking, so the mask cannot move a branch into the other half.
    const int c = (i ^ mask) + (states == 32 && i >= 8 ? 16 : 0);
    std::vector<std::pair<int, int>> pairs;
    for (int u : states == 32 ? std::vector{c ^ 8, c} : std::vector{c}) {
        const int h = u / 4, q = (u + h) % 4;
        pairs.push_back({h, q});
        pairs.push_back(states == 16 ? std::pair{(h + 2) % 4, (q + 2) % 4} : std::pair{(h + 4) % 8, q + 4});
    }
    return pairs;
}

TEST(Viterbi, BuildsTheBranchesFromTheBestPairs)
{
    std::mt19937 random(1);
    for (auto [states, entries] : {std::pair{16, 8}, {32, 16}, {64, 32}, {0, 32}}) {
        for (int mask = -3; mask < 70; ++mask) {
            // Few distances, so that pairs tie; the codes tell them apart.
            std::vector<int32_t> dist;
            // The codes have a 1 in their upper byte that must not reach the label, which is built
            // from the low bytes 0xE0 + a and 0xE8 + b.
            for (int i = 0; i < 16; ++i) dist.push_back(random() % 3 * 8192 | (0x1E0 + i) << 16);
            std::vector<int16_t> expected;
            for (int i = 0; i < entries; ++i) {
                int label = 0, metric = INT32_MAX;
                // Only the low bits of the mask count: with 8 entries, -3 & 7 = 5.
                for (auto [a, b] : candidates(states, i, mask & (entries - 1))) {
                    const int sum = (dist[a] & 0xFFFF) + (dist[8 + b] & 0xFFFF);
                    if (sum < metric) metric = sum, label = (0xE0 + a) + 256 * (0xE8 + b);
                }
                expected.insert(expected.end(), {int16_t(label), int16_t(metric)});
            }
            Guarded<int32_t> src(dist, nextPlace());
            const auto build = [&, n = states](Yrk16sc* branches) {
                return yrksBuildSymblTableDV4D_16sc(src.data(), branches, n, mask);
            };
            ASSERT_EQ(generated<Yrk16sc>(entries, build), expected) << states << " " << mask;
        }
    }
}

TEST(Viterbi, KeepsTheFirstOfTheBestBranches)
{
    // With 32 states, the targets of the 32 branches that leave the first four states. They are a
    // permutation of 0 to 31, so each target gets its first value from exactly one of them.
    const int pattern[] = {0, 4, 9, 13, 2, 6, 11, 15, 16, 20, 25, 29, 18, 22, 27, 31,
                           1, 5, 8, 12, 3, 7, 10, 14, 17, 21, 24, 28, 19, 23, 26, 30};
    std::mt19937 random(2);
    // Ties, sums beyond 16 bits, metrics with their top bit set, and states that nothing reaches.
    const auto metric = [&](int trial) {
        return uint16_t(trial % 2 ? random() % 4 : random() % 4 ? 0xFFFF - random() % 2 * 0x7FFF : 0);
    };
    for (int states : {16, 32, 64, 8, 100, 0, -5}) {
        for (int trial = 0; trial < 40; ++trial) {
            const int fan = states == 16 ? 4 : states == 32 ? 8 : 16, offset = 3;
            // One source at least keeps the buffers filled when states is 0 or negative and no
            // branch is followed. The counts 8 and 100 may lead to any of 200 targets.
            const int sources = std::max(states, 1), targets = states == 4 * fan ? states : 200;
            std::vector<uint16_t> metrics(sources), accum(targets);
            std::vector<uint8_t> next(sources * fan);
            std::vector<Yrk16sc> branches(2 * fan);
            std::vector<uint32_t> path(offset + targets, 0xABCDEF);
            for (auto& m : metrics) m = metric(trial);
            for (auto& m : accum) m = metric(trial);
            for (auto& b : branches) b = {int16_t(random()), int16_t(metric(trial))};
            for (int i = 0; i < sources * fan; ++i) next[i] = random() % (targets / 4) * 4 + i % 4;
            Guarded<uint16_t> ourMetrics(metrics, nextPlace()), ourAccum(accum, nextPlace());
            Guarded<uint8_t> ourNext(next, nextPlace());
            Guarded<Yrk16sc> ourBranches(branches, nextPlace());
            Guarded<uint32_t> ourPath(path, nextPlace());

            for (int i = 0; i < states * fan; ++i) {
                // These branches ignore both next and the old accum and store without a
                // comparison. The later ones must beat what they left.
                const bool fixed = states == 32 && i < 32;
                const int s = i / fan, n = fixed ? pattern[i] : next[i];
                const Yrk16sc branch = branches[2 * (i % fan) + s % 2];
                // The metric is unsigned and the sum wider than 16 bits, so 0x8000 + 0x8000 =
                // 65536 loses every comparison instead of wrapping to 0. Only the fixed branches
                // can store such a sum, as 0xFFFF.
                const int sum = metrics[s] + uint16_t(branch.im);
                if (fixed || sum < accum[n])
                    accum[n] = std::min(sum, 0xFFFF), path[offset + n] = uint16_t(branch.re) + 65536 * s;
            }
            ASSERT_EQ(yrksCalcStatesDV_16sc(ourMetrics.data(), ourNext.data(), ourAccum.data(), ourBranches.data(),
                                            ourPath.data(), states, offset),
                      yrkStsOk);
            ASSERT_TRUE(ourAccum.intact() && ourPath.intact());
            ASSERT_EQ(ourAccum.values(), accum) << states;
            ASSERT_EQ(ourPath.values(), path) << states;
        }
    }
}

TEST(Viterbi, TakesTheLeastMetricOffAll)
{
    std::mt19937 random(3);
    for (auto [states, entries] : {std::pair{16, 16}, {32, 32}, {64, 64}, {8, 64}}) {
        for (int trial = 0; trial < 50; ++trial) {
            std::vector<uint16_t> accum(entries), expected;
            // The values straddle 32768, where a signed comparison would find the wrong least, and
            // are few enough to tie. Trial 0 has nothing but 0xFFFF.
            for (auto& m : accum) m = trial == 0 ? 0xFFFF : 32760 + random() % 20;
            const auto least = std::min_element(accum.begin(), accum.end());
            for (auto m : accum) expected.push_back(m - *least);
            Guarded<uint16_t> ours(accum, nextPlace()), metric(1, nextPlace());
            uint8_t state;
            const auto update = [&, n = states](uint16_t* dst) {
                return yrksUpdatePathMetricsDV_16u(ours.data(), metric.data(), &state, dst, n);
            };
            ASSERT_EQ(generated<uint16_t>(entries, update), expected);
            // min_element returns the first of equal values, so the lowest state must win a tie.
            ASSERT_TRUE(metric.values()[0] == *least && state == least - accum.begin());
            // The call must leave its input filled with 0xFFFF, which any smaller sum of a branch
            // then beats.
            ASSERT_TRUE(ours.intact() && ours.values() == std::vector<uint16_t>(entries, 0xFFFF));
        }
    }
}

// Stands for any pointer.
struct Argument {
    void* p;
    // C++ does not convert void* to other pointer types by itself, so the template takes whatever
    // type the parameter asks for.
    template <class T>
    operator T*() const
    {
        return (T*)p;
    }
};

TEST(Viterbi, RefusesEveryNullPointer)
{
    int64_t room[1] = {};
    for (int missing = 0; missing < 5; ++missing) {
        // One pointer is null in each call. The remainder wraps missing into the pointers that a
        // function has: with 4 of them, missing = 4 tests the first again.
        const auto p = [&](int i, int of) { return Argument{i == missing % of ? nullptr : room}; };
        EXPECT_EQ(yrksGetVarPointDV_16sc(p(0, 4), p(1, 4), p(2, 4), p(3, 4), 16), yrkStsNullPointer);
        EXPECT_EQ(yrksBuildSymblTableDV4D_16sc(p(0, 2), p(1, 2), 16, 0), yrkStsNullPointer);
        EXPECT_EQ(yrksCalcStatesDV_16sc(p(0, 5), p(1, 5), p(2, 5), p(3, 5), p(4, 5), 16, 0), yrkStsNullPointer);
        EXPECT_EQ(yrksUpdatePathMetricsDV_16u(p(0, 4), p(1, 4), p(2, 4), p(3, 4), 16), yrkStsNullPointer);
    }
}

} // namespace
