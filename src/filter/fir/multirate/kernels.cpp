// Several periods go side by side, each with its own register of sums, and share every load of taps.
#include "kernels.h"

#include <numeric>

namespace yrk {

namespace {

using std::ptrdiff_t;

// Integers add up in a type whose overflow is defined, for their sums may wrap.
template <class T>
using Sums = Vec<Wrapping<T>>;

template <class V>
auto products(V samples, V taps)
{
    // Two neighbouring products come added, one 32-bit lane for each pair of samples. Where all
    // four factors are -32768 they make 2^31, which fits u32 but not s32.
    if constexpr (std::is_same_v<V, Vec<s16>>) return (Vec<u32>)pairProducts(samples, taps);
    else return samples * taps;
}

// --- Columns: lanes are consecutive outputs --------------------------------------------------------------------------

template <int periods, class T>
void byColumns(const Polyphase<T> table, const T* x, SumOf<T>* dst)
{
    constexpr int depth = Polyphase<T>::depth;
    const T* taps = table.pPolyTaps;
    for (ptrdiff_t group = 0; group < table.groups; ++group) {
        Sums<T> sums[periods] = {};
        const T* p = x + table.pPhaseIdx[group];
        // Each lane of a register of taps belongs to another output, so the same depth samples are
        // repeated across a register. window has to be a multiple of depth, or p would step past
        // end.
        for (const T* end = p + table.window; p != end; p += depth, taps += registerLanes<T>) {
            const Vec<T> column = load<Vec<T>>(taps);
            unrolled<0, periods - 1>(
                [&](int i) { sums[i] += products(repeat<Vec<T>, depth>(p + i * table.inputs), column); });
        }
        // Whole registers are stored, so firstOutput has to keep them within the period's outputs:
        // behind these lie sums that earlier groups have stored for the next period.
        SumOf<T>* first = dst + table.firstOutput(group);
        unrolled<0, periods - 1>([&](int i) { store(first + i * table.outputs, (Vec<SumOf<T>>)sums[i]); });
    }
}

// --- Rows: lanes are consecutive taps --------------------------------------------------------------------------------

// Lane i is the sum of the lanes of v[i].
template <class V>
V acrossEach(const V* v)
{
    // pairs adds neighbours: (1, 2, 3, 4) and (5, 6, 7, 8) give (3, 7, 11, 15), and a second round
    // leaves one total for each register. v has to hold as many registers as V has lanes.
    constexpr auto pairs = [](V a, V b) { return everySecondByHalves<0>(a, b) + everySecondByHalves<1>(a, b); };
    constexpr auto inEachHalf = [=](const V* w) {
        if constexpr (sizeof(Element<V>) == 8) return pairs(w[0], w[1]);
        else return pairs(pairs(w[0], w[1]), pairs(w[2], w[3]));
    };
    if constexpr (sizeof(V) == 16) {
        return inEachHalf(v);
    } else {
        const Halves<V> both = byHalves(inEachHalf(v), inEachHalf(v + laneCount<V> / 2));
        return both.lo + both.hi;
    }
}

constexpr int registersAtOnce = 4;

// Adds the products of registersAtOnce registers of a row. Where periods are a power of two apart, a later one reads
// the very samples that an earlier one needs next: they are loaded once for all that meet them.
template <int stride, class T>
void addSharingLoads(Sums<T> (&sums)[periodsAtOnce], const T* x, const T* row)
{
    // Loads are step apart, so that they hit the start of every register of every period. With a
    // stride and a width of 8, the load at x + 8 serves register 1 of period 0 and register 0 of
    // period 1.
    constexpr int width = registerLanes<T>, step = std::gcd(stride, width);
    asm("" : "+r"(x)); // or the compiler carries samples from call to call, in registers that the sums need
    Vec<T> taps[registersAtOnce];
    unrolled<0, registersAtOnce - 1>([&](int j) { taps[j] = load<Vec<T>>(row + j * width); });
    unrolled<0, ((periodsAtOnce - 1) * stride + (registersAtOnce - 1) * width) / step>([&](int place) {
        const Vec<T> samples = inRegister(load<Vec<T>>(x + place * step));
        unrolled<0, registersAtOnce - 1>([&](int j) {
            // Where a period has to begin for these samples to meet register j of the taps; often
            // none does. Each sum gets its registers in rising order of j, as in the plain loop of
            // byRows, and the bits of a floating sum depend on that order.
            const int offset = place * step - j * width;
            if (offset >= 0 && offset % stride == 0 && offset / stride < periodsAtOnce)
                sums[offset / stride] = inRegister(sums[offset / stride] + products(samples, taps[j]));
        });
    });
}

// A stride other than 0 is the table's number of inputs.
template <int periods, int stride, class T>
void byRows(const Polyphase<T> table, const T* x, SumOf<T>* dst)
{
    constexpr int width = registerLanes<T>, lanes = Polyphase<T>::lanes;
    const ptrdiff_t inputs = stride ? stride : table.inputs;
    const T* row = table.pPolyTaps;
    for (ptrdiff_t output = 0; output < table.outputs; ++output) {
        // Longer than a small number of periods needs: acrossEach reads a full set of registers,
        // and the spare ones are zero.
        Sums<T> sums[periodsAtOnce] = {};
        const T *p = x + table.pPhaseIdx[output], *end = p + table.window;
        if constexpr (stride > 0) {
            constexpr int many = registersAtOnce * width;
            for (; end - p >= many; p += many, row += many) addSharingLoads<stride>(sums, p, row);
        }
        for (; p != end; p += width, row += width) {
            const Vec<T> taps = load<Vec<T>>(row);
            unrolled<0, periods - 1>([&](int i) { sums[i] += products(load<Vec<T>>(p + i * inputs), taps); });
        }
        unrolled<0, (periods - 1) / lanes>([&](int k) {
            const auto totals = (Vec<SumOf<T>>)acrossEach(sums + k * lanes);
            // With one output per period the totals are neighbours in dst and go as one register.
            // Otherwise each is written into its own period, and only as many as there are
            // periods.
            if (periods >= lanes && table.outputs == 1) return store(dst + k * lanes, totals);
            unrolled<0, std::min(periods, lanes) - 1>(
                [&](int i) { write(dst + (k * lanes + i) * table.outputs + output, SumOf<T>(totals[i])); });
        });
    }
}

// --- A call ----------------------------------------------------------------------------------------------------------

template <int atOnce, int stride, bool inColumns, class T>
[[gnu::flatten, gnu::noinline]] void sumBlocks(const Polyphase<T>& shared, const T* x, ptrdiff_t blocks, SumOf<T>* sums)
{
    const Polyphase<T> table = shared; // which no store can change
    for (; blocks > 0; --blocks, x += atOnce * table.inputs, sums += atOnce * table.outputs) {
        if constexpr (inColumns) byColumns<atOnce>(table, x, sums);
        else byRows<atOnce, stride>(table, x, sums);
    }
}

template <int atOnce, class T>
auto kernelFor(const Polyphase<T>& table)
{
    if (table.inColumns) return sumBlocks<atOnce, 0, true, T>;
    if constexpr (atOnce == periodsAtOnce) {
        // Other distances, and tables that do not share loads, end at stride 0, which takes
        // table.inputs at run time.
        switch (table.sharesLoads() ? table.inputs : 0) {
        case 2:
            return sumBlocks<atOnce, 2, false, T>;
        case 4:
            return sumBlocks<atOnce, 4, false, T>;
        case 8:
            return sumBlocks<atOnce, 8, false, T>;
        case 16:
            return sumBlocks<atOnce, 16, false, T>;
        }
    }
    return sumBlocks<atOnce, 0, false, T>;
}

template <int atOnce, class T>
void sumInBlocksOf(const Polyphase<T>& table, const T* x, ptrdiff_t periods, SumOf<T>* sums)
{
    // If periodsAtOnce is 8, 13 periods go as blocks of 8, 4 and 1. The halving ends at 1, where
    // none can be left over.
    const ptrdiff_t blocks = periods / atOnce, done = blocks * atOnce;
    if (blocks > 0) kernelFor<atOnce>(table)(table, x, blocks, sums);
    if constexpr (atOnce > 1)
        if (done < periods)
            sumInBlocksOf<atOnce / 2>(table, x + done * table.inputs, periods - done, sums + done * table.outputs);
}

} // namespace

template <class T>
void sumPeriods(const Polyphase<T>& table, const T* x, ptrdiff_t periods, SumOf<T>* sums)
{
    sumInBlocksOf<periodsAtOnce>(table, x, periods, sums);
}

// The body is not in the header, so each type that callers use has to be named here.
template void sumPeriods(const Polyphase<f32>&, const f32*, ptrdiff_t, f32*);
template void sumPeriods(const Polyphase<f64>&, const f64*, ptrdiff_t, f64*);
template void sumPeriods(const Polyphase<s16>&, const s16*, ptrdiff_t, s32*);

} // namespace yrk
