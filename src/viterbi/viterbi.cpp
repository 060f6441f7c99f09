// The work of a Viterbi decoder on one symbol of a four-dimensional trellis code.
#include "yrks/viterbi.h"

#include "common/elementwise.h"

using namespace yrk;

namespace {

// The layouts of the caller's tables. Every field is unsigned.
struct Point {
    u16 distance, code;
};
struct Branch {
    u16 label, metric;
};

// --- The nearest point of every subset -------------------------------------------------------------------------------

constexpr int spacing = 256;

// Where the point of each code lies, in lattice steps from the reference point. Codes k and k + 4 of the ring, from 4
// on, belong to one subset.
constexpr struct {
    int column, row;
} steps[12] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}, {0, 2}, {1, 2}, {2, 1}, {1, -1}, {2, 0}, {-1, 0}, {0, -1}, {-1, 1}};

// One coordinate of a received point.
struct Axis {
    int beyond, reference; // the lattice coordinate at or below it, and how far it lies beyond that

    explicit Axis(int x) : beyond((x + spacing / 2) & (spacing - 1)), reference(x - beyond) {}
    int cell(int step) const { return ((reference - spacing / 2) / spacing + 2 + step) & 3; }
    int distance(int step) const { return (step * spacing - beyond) * (step * spacing - beyond) >> 4; }
};

// --- The best pair of points of every four-dimensional subset --------------------------------------------------------

struct Candidate {
    int label, metric;
};

// Of equals the earlier one.
Candidate better(Candidate earlier, Candidate later) { return later.metric < earlier.metric ? later : earlier; }

template <int Subsets>
class Pairs {
public:
    explicit Pairs(const Point* points) : points(points) {}

    // Pair u, or its twin half way round the subsets of both points where that is nearer.
    Candidate best(int u) const
    {
        const int first = u / 4, second = (u + first) % 4;
        return better(pair(first, second), pair(first ^ Subsets / 2, second ^ Subsets / 2));
    }

private:
    Candidate pair(int first, int second) const
    {
        const Point a = read(points + first), b = read(points + 8 + second);
        return {u8(a.code) | u8(b.code) << 8, a.distance + b.distance};
    }

    const Point* points;
};

// --- Add, compare, select --------------------------------------------------------------------------------------------

struct Trellis {
    const u16* metrics;
    const u8* nextStates;
    u16* accum;
    const Branch* branches;
    u32* path;

    static int branchOf(int state, int k) { return 2 * k + state % 2; }
    void record(int next, int state, int branch) const
    {
        write(path + next, read(branches + branch).label | u32(state) << 16);
    }

    // Any number of states, whose branches may lead beyond that number.
    void stepInOrder(int states) const
    {
        for (int state = 0; state < states; ++state) {
            for (int k = 0; k < 16; ++k) {
                const int next = nextStates[16 * std::ptrdiff_t(state) + k], branch = branchOf(state, k);
                const int candidate = read(metrics + state) + read(branches + branch).metric;
                if (candidate >= read(accum + next)) continue;
                write(accum + next, u16(candidate));
                record(next, state, branch);
            }
        }
    }

    // A key holds a metric above the order of its arrival, which is the state plus 1 and the branch. The least key wins
    // without a jump, the earliest of equal metrics, and what the accumulator held has arrived first of all.
    static constexpr int stateShift = 5, metricShift = 12;

    template <int States>
    void stepByKeys() const
    {
        constexpr int fan = States / 4;
        u32 keys[256], ofBranch[2 * fan]; // room for whatever a byte names
        for (int j = 0; j < 2 * fan; ++j) ofBranch[j] = read(branches + j).metric << metricShift | j;
        const auto ofState = [this](int state) {
            return u32(read(metrics + state) << metricShift | (state + 1) << stateShift);
        };

        // The first four of 32 states reach every state once, in a fixed pattern, and replace what was there.
        constexpr int fixed = States == 32 ? 4 : 0;
        if constexpr (fixed > 0) {
            static constexpr u8 pattern[fixed][fan] = {{0, 4, 9, 13, 2, 6, 11, 15},
                                                       {16, 20, 25, 29, 18, 22, 27, 31},
                                                       {1, 5, 8, 12, 3, 7, 10, 14},
                                                       {17, 21, 24, 28, 19, 23, 26, 30}};
            for (int state = 0; state < fixed; ++state) {
                for (int k = 0; k < fan; ++k) {
                    const u32 key = ofState(state) + ofBranch[branchOf(state, k)], order = key % (1 << metricShift);
                    keys[pattern[state][k]] = std::min(key, 0xFFFFu << metricShift | order);
                }
            }
        } else {
            for (int next = 0; next < States; ++next) keys[next] = read(accum + next) << metricShift;
        }

        for (int state = fixed; state < States; ++state) {
            const u32 base = ofState(state);
            const u32* const ofParity = ofBranch + state % 2;
            unrolled<0, fan - 1>([&](int k) {
                u32& key = keys[nextStates[fan * state + k]];
                key = std::min(key, base + ofParity[2 * k]);
            });
        }

        for (int next = 0; next < States; ++next) {
            const int order = keys[next] % (1 << metricShift);
            write(accum + next, u16(keys[next] >> metricShift));
            if (order != 0) record(next, (order >> stateShift) - 1, order % (1 << stateShift));
        }
    }
};

} // namespace

YrkStatus yrksGetVarPointDV_16sc(const s16c* src, s16c* refPoint, s32* dist, const u8* subsetTable, int numStates)
{
    if (!src || !refPoint || !dist || !subsetTable) return yrkStsNullPointer;
    const Axis x(read(src).re), y(read(src).im);
    write(refPoint, {s16(x.reference), s16(y.reference)});
    const auto point = [&](int code) {
        return Point{u16(x.distance(steps[code].column) + y.distance(steps[code].row)), u16(code)};
    };
    const auto entry = [&](int code) {
        const int subset = subsetTable[x.cell(steps[code].column) + 4 * y.cell(steps[code].row)];
        return (Point*)dist + (subset & (numStates == 16 ? 3 : 7));
    };
    unrolled<0, 3>([&](int code) { write(entry(code), point(code)); });
    if (numStates == 16) return yrkStsOk;
    unrolled<4, 7>([&](int code) {
        const Point a = point(code), b = point(code + 4);
        write(entry(code == 6 ? 10 : code), a.distance < b.distance ? a : b); // filed by the cells of codes 4, 5, 10, 7
    });
    return yrkStsOk;
}

YrkStatus yrksBuildSymblTableDV4D_16sc(const s32* dist, s16c* branches, int numStates, int mask)
{
    if (!dist || !branches) return yrkStsNullPointer;
    const auto build = [=](int entries, auto best) {
        for (int i = 0; i < entries; ++i) {
            const Candidate chosen = best(i, i ^ (mask & (entries - 1)));
            write((Branch*)branches + i, {u16(chosen.label), u16(chosen.metric)});
        }
    };
    const Pairs<4> ofFour((const Point*)dist);
    const Pairs<8> ofEight((const Point*)dist);
    if (numStates == 16) {
        build(8, [&](int, int u) { return ofFour.best(u); });
    } else if (numStates == 32) {
        build(16, [&](int i, int u) {
            u += i < 8 ? 0 : 16;
            return better(ofEight.best(u ^ 8), ofEight.best(u));
        });
    } else {
        build(32, [&](int, int u) { return ofEight.best(u); });
    }
    return yrkStsOk;
}

YrkStatus yrksCalcStatesDV_16sc(const u16* pathMetric, const u8* nextState, u16* accum, const s16c* branches,
                                u32* pathTable, int numStates, int offset)
{
    if (!pathMetric || !nextState || !accum || !branches || !pathTable) return yrkStsNullPointer;
    const Trellis trellis{pathMetric, nextState, accum, (const Branch*)branches, pathTable + offset};
    if (numStates == 16) trellis.stepByKeys<16>();
    else if (numStates == 32) trellis.stepByKeys<32>();
    else if (numStates == 64) trellis.stepByKeys<64>();
    else trellis.stepInOrder(numStates);
    return yrkStsOk;
}

YrkStatus yrksUpdatePathMetricsDV_16u(u16* accum, u16* minMetric, u8* minState, u16* pathMetric, int numStates)
{
    if (!accum || !minMetric || !minState || !pathMetric) return yrkStsNullPointer;
    using V = Vec<u16>;
    const int states = numStates == 16 || numStates == 32 ? numStates : 64;
    u32 best = UINT32_MAX; // the metric above its state
    for (int i = 0; i < states; i += laneCount<V>) {
        const u32 laneAboveLeast = _mm_cvtsi128_si32(_mm_minpos_epu16((__m128i)load<V>(accum + i)));
        best = std::min(best, std::rotl(laneAboveLeast, 16) + i);
    }
    const u16 least = u16(best >> 16);
    for (int i = 0; i < states; i += laneCount<V>) {
        store(pathMetric + i, load<V>(accum + i) - least);
        store(accum + i, broadcast<V>(0xFFFF));
    }
    write(minMetric, least);
    *minState = u8(best);
    return yrkStsOk;
}
