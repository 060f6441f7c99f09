// A call on a multi-rate record: its samples are brought to the kernel, and the kernel's sums to the output stage.
#include "multirate.h"

#include "arguments.h"
#include "filter/fir/rounding.h"
#include "filter/threads.h"
#include "kernels.h"
#include "staging.h"
#include "tail.h"

namespace yrk {

namespace {

using std::ptrdiff_t;

// Everything is counted in parts of samples, from the call's first.
template <class State>
class Call {
    using Tap = typename State::Tap;
    using Data = typename State::Data;
    using T = Part<Tap>;
    using Sample = Part<Data>;
    using Sum = SumOf<T>;
    static constexpr int run = partsOf<Data>;
    // Where the caller's samples already have the kernel's type, it can read them in place, and
    // likewise write its sums straight to dst. With s16 taps, s16 samples are read in place, but
    // the s32 sums have to be staged.
    static constexpr bool readsSource = std::is_same_v<Sample, T>, writesDestination = std::is_same_v<Sample, Sum>;
    // Only floating taps with integer data have a tail, whose outputs go through a stage of their
    // own.
    static constexpr bool hasTail = !isInteger<Tap> && isInteger<Data>;

public:
    // Products are formed in ptrdiff_t, as numIters times a factor may exceed an int. Members are
    // initialised in the order of their declaration: staging needs table, and tailFrom needs
    // outputs.
    Call(State& record, const Data* src, Data* dst, int numIters, int scaleFactor)
        : record(record), table(record.polyphase), staging(table), src(parts(src)), dst(parts(dst)),
          inputs(ptrdiff_t(numIters) * record.downFactor * run), outputs(ptrdiff_t(numIters) * record.upFactor * run),
          tailFrom(hasTail ? outputs - tailOf(record, numIters) * record.upFactor * run : outputs),
          periods(divideUp(numIters, table.iterations)), scaleFactor(scaleFactor)
    {
    }

    void filter() const
    {
        if constexpr (readsSource) {
            // All but the ends of the call is read where it lies, in whole blocks of the kernel.
            const ptrdiff_t block = periodsAtOnce * table.inputs;
            // The periods whose whole reach lies in the source, rounded inwards to whole blocks.
            // With start -30, reach 32, 2 inputs a period, 100 in all and blocks of 8 periods,
            // period 16 is the first, beginning at 2, and 47 the last, ending at 96.
            const ptrdiff_t inSource = std::min(inputs, inputs + table.inputs - table.start - table.reach);
            const ptrdiff_t first = divideUp(-table.start, block) * periodsAtOnce,
                            last = inSource / block * periodsAtOnce;
            if (first < last) {
                inPieces(staging, 0, first);
                onThreads(first, last);
                inPieces(staging, last, periods);
            } else {
                inPieces(staging, 0, periods);
            }
        } else {
            onThreads(0, periods);
        }
        // This comes last, since samples() reads the old delay line until the final piece is done.
        updateDelayLine();
    }

private:
    void onThreads(ptrdiff_t first, ptrdiff_t last) const
    {
        const int threads = threadsFor<Tap>(outputs * record.dlyLen * run);
        if (threads < 2) return inPieces(staging, first, last);

        // Samples that are read where they lie need no staging. For the others a thread has only its stack, so pieces
        // shrink to fit, as far as the number of threads makes up for a kernel on fewer periods.
        Staging<T> own = staging;
        while (!readsSource && !own.fitsOnStack()) {
            // When all threads together would hold less than one full block, a single thread with
            // full pieces takes over. For 4 threads and blocks of 8, pieces may shrink from 8 to 4
            // and to 2, but not to 1.
            if (own.periods / 2 * threads < periodsAtOnce) return inPieces(staging, first, last);
            own = Staging<T>(table, own.periods / 2);
        }
        // More shares than threads: one that comes late holds nobody up.
        const ptrdiff_t share = divideUp(last - first, 4 * threads * periodsAtOnce) * periodsAtOnce;
        // 1000 periods on 4 threads in blocks of 8 make shares of 64: 15 full ones and a last one
        // of 40.
        inParallel(threads, divideUp(last - first, share),
                   [&](ptrdiff_t i) { inPieces(own, first + i * share, std::min(first + (i + 1) * share, last)); });
    }

    [[gnu::noinline]] void inPieces(const Staging<T>& piece, ptrdiff_t first, ptrdiff_t last) const
    {
        alignas(64) u8 onStack[Staging<T>::mostOnStack];
        u8* const memory = piece.fitsOnStack() ? onStack : record.pStaging;
        for (ptrdiff_t period = first; period < last; period += piece.periods) {
            const ptrdiff_t count = std::min(piece.periods, last - period);
            const ptrdiff_t begin = table.start + period * table.inputs;
            // Neighbouring periods overlap in what they read, so count of them need (count - 1) *
            // table.inputs + table.reach parts, not count times the reach.
            const T* x = samples(begin, begin + (count - 1) * table.inputs + table.reach, (T*)memory);
            const ptrdiff_t from = period * table.outputs, to = from + count * table.outputs;
            // A last period that is cut short would write past dst, so its sums go to the staging
            // memory, and storeSums drops what lies beyond outputs.
            if (writesDestination && to <= outputs) {
                sumPeriods(table, x, count, (Sum*)(dst + from));
            } else {
                Sum* sums = (Sum*)(memory + piece.sumsFrom);
                sumPeriods(table, x, count, sums);
                storeSums(sums, from, std::min(to, outputs));
            }
        }
    }

    // The delay line, the source and zeros, as one signal.
    const T* samples(ptrdiff_t begin, ptrdiff_t end, T* staged) const
    {
        if (readsSource && begin >= 0 && end <= inputs) return (const T*)(src + begin);
        // For begin -3, end 13 and 8 inputs: 3 parts come from the end of the delay line, 8 from
        // the source, and 5 are zeros. Clamping leaves a stretch empty where the range does not
        // touch it.
        const ptrdiff_t sourceFrom = std::clamp<ptrdiff_t>(0, begin, end), zerosFrom = std::clamp(inputs, begin, end);
        if (begin < sourceFrom) widenSamples(delayLine() + delayed() + begin, staged, sourceFrom - begin);
        if (sourceFrom < zerosFrom)
            widenSamples(src + sourceFrom, staged + (sourceFrom - begin), zerosFrom - sourceFrom);
        if (zerosFrom < end) std::memset(staged + (zerosFrom - begin), 0, (end - zerosFrom) * sizeof(T));
        return staged;
    }

    void storeSums(const Sum* sums, ptrdiff_t from, ptrdiff_t to) const
    {
        // The tail may begin inside a piece: from 0 to 96 with tailFrom 90, 90 outputs go through
        // the first stage and 6 through the second. Elsewhere one of the two gets nothing.
        const ptrdiff_t tail = hasTail ? std::clamp(tailFrom, from, to) : to;
        storeOutputs(outputOf<FIRForm::multiRate>(record, scaleFactor), sums, dst + from, tail - from);
        if constexpr (hasTail)
            storeOutputs(outputOf<FIRForm::multiRateTail>(record, scaleFactor), sums + (tail - from), dst + tail,
                         to - tail);
    }

    void updateDelayLine() const
    {
        // The line is not circular but runs from the oldest sample on. With 10 parts delayed and 4
        // inputs, 6 move to the front and 4 follow; with 10 inputs or more only the last 10 are
        // copied. The move comes first, or the fresh parts would overwrite some that are to be
        // kept.
        const ptrdiff_t fresh = std::min(inputs, delayed()), kept = delayed() - fresh;
        if (kept > 0) std::memmove(delayLine(), delayLine() + fresh, kept * sizeof(Sample));
        std::memcpy(delayLine() + kept, src + inputs - fresh, fresh * sizeof(Sample));
    }

    Sample* delayLine() const { return (Sample*)record.pDlyLine; }
    ptrdiff_t delayed() const { return ptrdiff_t(record.dlyLen) * run; }

    const State& record;
    const Polyphase<T>& table;
    const Staging<T> staging;
    const Sample* src;
    Sample* dst;
    ptrdiff_t inputs, outputs, tailFrom;
    ptrdiff_t periods; // the last may be cut short
    int scaleFactor;
};

template <class Tap>
bool hasBadMode(const FIRRecord<Tap>& record)
{
    return hasMode<Tap> && (record.mrMode < yrkFIRMRDir || record.mrMode > yrkFIRMRIdx);
}

} // namespace

// Leaves the delay line ready for the next call, so calls in a row filter one signal. src and dst
// may not overlap here; filterMultiRateInPlace is for that.
template <class State>
[[gnu::noinline]] YrkStatus ownsFIRMR(State& record, const typename State::Data* src, typename State::Data* dst,
                                      int numIters, int scaleFactor)
{
    if (hasBadMode(record)) return yrkStsWrongState;
    Call<State>(record, src, dst, numIters, scaleFactor).filter();
    return yrkStsOk;
}

template <class State>
YrkStatus filterMultiRateInPlace(State& record, typename State::Data* srcDst, int numIters, int scaleFactor)
{
    using Data = typename State::Data;
    // Checked here too, since the statuses of the calls below are dropped.
    if (hasBadMode(record)) return yrkStsWrongState;
    const s64 up = record.upFactor, down = record.downFactor;
    if (!record.pWork) {
        return fromCopyOf(srcDst, numIters * down,
                          [&](const Data* copy) { ownsFIRMR(record, copy, srcDst, numIters, scaleFactor); });
    }
    // Each pass is a call of its own, with its own tail.
    for (s64 done = 0, pass = inPlaceOutputs / up; done < numIters; done += pass) {
        const int count = int(std::min(pass, numIters - done));
        // Outputs go to pWork first, as they would overwrite samples of the same pass. At up 2 and
        // down 3, a pass of 100 has read 300 samples before it writes 200. On this path up may not
        // exceed down, or samples of later passes would be lost.
        ownsFIRMR(record, srcDst + done * down, (Data*)record.pWork, count, scaleFactor);
        std::memcpy(srcDst + done * up, record.pWork, count * up * sizeof(Data));
    }
    return yrkStsOk;
}

// Instantiated for each record type, as the bodies are not in a header.
template YrkStatus ownsFIRMR(FIR_32f&, const f32*, f32*, int, int);
template YrkStatus ownsFIRMR(FIR32f_16s&, const s16*, s16*, int, int);
template YrkStatus ownsFIRMR(FIR_32fc&, const f32c*, f32c*, int, int);
template YrkStatus ownsFIRMR(FIR32fc_16sc&, const s16c*, s16c*, int, int);
template YrkStatus ownsFIRMR(FIR_64f&, const f64*, f64*, int, int);
template YrkStatus ownsFIRMR(FIR64f_32f&, const f32*, f32*, int, int);
template YrkStatus ownsFIRMR(FIR64f_32s&, const s32*, s32*, int, int);
template YrkStatus ownsFIRMR(FIR64f_16s&, const s16*, s16*, int, int);
template YrkStatus ownsFIRMR(FIR_64fc&, const f64c*, f64c*, int, int);
template YrkStatus ownsFIRMR(FIR64fc_32fc&, const f32c*, f32c*, int, int);
template YrkStatus ownsFIRMR(FIR64fc_32sc&, const s32c*, s32c*, int, int);
template YrkStatus ownsFIRMR(FIR64fc_16sc&, const s16c*, s16c*, int, int);
template YrkStatus ownsFIRMR(FIR_16s&, const s16*, s16*, int, int);
template YrkStatus ownsFIRMR(FIR32s_16s&, const s16*, s16*, int, int);
template YrkStatus ownsFIRMR(FIR32sc_16sc&, const s16c*, s16c*, int, int);

template YrkStatus filterMultiRateInPlace(FIR_32f&, f32*, int, int);
template YrkStatus filterMultiRateInPlace(FIR32f_16s&, s16*, int, int);
template YrkStatus filterMultiRateInPlace(FIR_32fc&, f32c*, int, int);
template YrkStatus filterMultiRateInPlace(FIR32fc_16sc&, s16c*, int, int);
template YrkStatus filterMultiRateInPlace(FIR_64f&, f64*, int, int);
template YrkStatus filterMultiRateInPlace(FIR64f_32f&, f32*, int, int);
template YrkStatus filterMultiRateInPlace(FIR64f_32s&, s32*, int, int);
template YrkStatus filterMultiRateInPlace(FIR64f_16s&, s16*, int, int);
template YrkStatus filterMultiRateInPlace(FIR_64fc&, f64c*, int, int);
template YrkStatus filterMultiRateInPlace(FIR64fc_32fc&, f32c*, int, int);
template YrkStatus filterMultiRateInPlace(FIR64fc_32sc&, s32c*, int, int);
template YrkStatus filterMultiRateInPlace(FIR64fc_16sc&, s16c*, int, int);
template YrkStatus filterMultiRateInPlace(FIR_16s&, s16*, int, int);
template YrkStatus filterMultiRateInPlace(FIR32s_16s&, s16*, int, int);
template YrkStatus filterMultiRateInPlace(FIR32sc_16sc&, s16c*, int, int);

} // namespace yrk
