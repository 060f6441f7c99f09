/*
 * Chooses the shape of a multi-rate record's tap table and fills it. planPolyphase needs only the
 * number of taps and the factors: it draws up one plan in columns and one in rows, and returns the
 * one with the lower estimated cost. fillPolyphaseTaps works from pTaps and the phases, so a
 * change of either calls for a new fill, which also sets start and reach.
 */
#include "polyphase.h"

#include "record.h"

namespace yrk {

using std::ptrdiff_t;

template <class T>
Polyphase<T> planPolyphase(s64 tapsLen, s64 upFactor, s64 downFactor, int run)
{
    constexpr int lanes = Polyphase<T>::lanes, depth = Polyphase<T>::depth;
    // The most parts of samples that so many consecutive outputs reach.
    const auto reachOf = [=](s64 outputs) { return divideUp(tapsLen + (outputs - 1) * downFactor, upFactor) * run; };
    const auto periodOf = [=](bool inColumns, int iterations, s64 window) {
        Polyphase<T> table = {};
        table.inColumns = inColumns;
        table.iterations = iterations;
        table.inputs = iterations * downFactor * run;
        table.outputs = iterations * upFactor * run;
        table.groups = inColumns ? divideUp(table.outputs, lanes) : table.outputs;
        table.window = window;
        return table;
    };

    // The shortest period that fills its registers, or nearly.
    int iterations = 1;
    while ((-iterations * upFactor * run & (lanes - 1)) * 16 > iterations * upFactor * run) iterations *= 2;
    // With 8 lanes, real taps and an upFactor of 3, iterations is 8 by now: 24 outputs in three
    // full registers. Rounding a window up adds places whose taps are 0.
    const auto columns = periodOf(true, iterations, divideUp(reachOf(lanes / run), depth) * depth);
    const auto rows = periodOf(false, 1, divideUp(reachOf(1), registerLanes<T>) * registerLanes<T>);

    // As measured, for each output and in the time of a multiplication in a column. A row still has to be added across,
    // and its sum put in place.
    const double byColumns = double(columns.window) / depth * columns.groups / columns.outputs;
    // For 16 real f32 taps, 8 lanes and an upFactor of 1, a downFactor of 1 costs 23 / 8 = 2.9 by
    // columns and 2 + 1.5 by rows. A downFactor of 4 costs 44 / 8 = 5.5 against 0.8 * 2 + 1.5 =
    // 3.1, so rows win.
    const double perRegister = rows.sharesLoads() || isInteger<T> ? 0.8 : 1;
    const double byRows = perRegister * rows.window / registerLanes<T> + (rows.outputs == 1 ? 1.5 : 2.5);
    return byColumns < byRows ? columns : rows;
}

template <class Tap>
void fillPolyphaseTaps(FIRRecord<Tap>& record)
{
    using T = Part<Tap>;
    constexpr int run = partsOf<Tap>, lanes = Polyphase<T>::lanes, depth = Polyphase<T>::depth;
    Polyphase<T>& table = record.polyphase;
    if (!table.pPolyTaps) return;

    // On the up-sampled axis, from the call's first sample: where an output's window begins.
    const auto beginOf = [&](s64 output) {
        // With five taps and both phases 0, output 0 begins at -4; for an upFactor of 2 its oldest
        // sample is then -2, in the delay line.
        return record.downPhase + output / run * record.downFactor - record.upPhase - (record.tapsLen - 1);
    };
    const auto tapBetween = [&](s64 output, s64 sample, int part) -> T {
        const s64 i = sample * record.upFactor - beginOf(output);
        // A column's outputs share one window, so each has places there that its own taps don't
        // reach.
        if (i < 0 || i >= record.tapsLen) return 0;
        const T* tap = parts(record.pTaps + i);
        // This negation is why setTaps keeps -32768 out of 16-bit taps.
        return part == output % run ? tap[0] : part == 0 ? tap[1] : -tap[1];
    };

    table.start = divideUp(beginOf(0), record.upFactor) * run;
    T* taps = table.pPolyTaps;
    for (ptrdiff_t group = 0; group < table.groups; ++group) {
        const s64 output = table.firstOutput(group), oldest = divideUp(beginOf(output), record.upFactor);
        table.pPhaseIdx[group] = s32(oldest * run - table.start);
        // In columns, a lane's depth taps lie side by side: for s16, parts 0 and 1 for the first
        // output, then the same two for the next.
        for (ptrdiff_t j = 0; j < table.window; j += depth)
            for (int lane = 0; lane < (table.inColumns ? lanes : 1); ++lane)
                for (ptrdiff_t k = j; k < j + depth; ++k)
                    *taps++ = tapBetween(output + lane, oldest + k / run, k % run);
    }
    // Windows are equally long and their beginnings never go back, so the last one ends furthest.
    table.reach = table.pPhaseIdx[table.groups - 1] + table.window;
}

template Polyphase<f32> planPolyphase(s64, s64, s64, int);
template Polyphase<f64> planPolyphase(s64, s64, s64, int);
template Polyphase<s16> planPolyphase(s64, s64, s64, int);

template void fillPolyphaseTaps(FIRRecord<f32>&);
template void fillPolyphaseTaps(FIRRecord<f32c>&);
template void fillPolyphaseTaps(FIRRecord<f64>&);
template void fillPolyphaseTaps(FIRRecord<f64c>&);
template void fillPolyphaseTaps(FIRRecord<s16>&);
template void fillPolyphaseTaps(FIRRecord<s16c>&);

} // namespace yrk
