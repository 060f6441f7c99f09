// Multi-rate filters without a record: the caller keeps the taps and the delay line.
#include "yrks/fir_multirate.h"

#include "filter/copy_reversed.h"
#include "filter/fir/rounding.h"
#include "ordered.h"

using namespace yrk;

namespace {

// Floats are added up in doubles, unless the outputs are integers.
template <class Tap, class Data>
using StatelessSum = std::conditional_t<isInteger<Data>, Tap, std::conditional_t<isComplex<Tap>, f64c, f64>>;

// The arguments of one call, gathered so that the entry points below share the same checks and the
// same run. It owns nothing: taps and delay line stay the caller's, and what outlives a call is
// only what run leaves in the delay line. Called with three arguments it filters from src to dst,
// with two in place. filter() fills the fields by position, so their order matters.
template <class Tap, class Data>
struct Filter {
    const Tap* taps;
    int tapsLen;
    Rates rates;
    // Holds tapsLen / upFactor samples, rounded up, the newest first: 7 taps at upFactor 2 need 4.
    // A call that passes the checks leaves it ready for the next one, so a signal may be cut into
    // several calls.
    Data* delayLine;
    // Both stay zero for floating-point samples. Only the forms with integer taps pass a
    // tapsFactor.
    int scaleFactor = 0, tapsFactor = 0;

    // src and dst must not overlap here, because run reads the end of src once more after the
    // outputs are written.
    YrkStatus operator()(const Data* src, Data* dst, int numIters) const
    {
        const YrkStatus status = check(src, dst, numIters);
        if (status == yrkStsOk) run(src, dst, numIters);
        return status;
    }

    // Inputs and outputs advance at different rates: with upFactor 3 and downFactor 1 an iteration
    // takes one sample and gives three, so outputs would run over samples that are still to be
    // read. Hence run reads from a copy, and srcDst must have room for the larger of the two
    // counts.
    YrkStatus operator()(Data* srcDst, int numIters) const
    {
        const YrkStatus status = check(srcDst, srcDst, numIters);
        if (status != yrkStsOk) return status;
        // numIters is widened before the product, which can exceed an int. What fromCopyOf returns
        // is the status of the call.
        return fromCopyOf(srcDst, s64(numIters) * rates.downFactor,
                          [&](const Data* copy) { run(copy, srcDst, numIters); });
    }

private:
    // The order decides which status a call with several bad arguments gets: a null delay line
    // beside a refused tapsLen is answered with the status of the tapsLen. Nothing is written
    // until all tests have passed.
    YrkStatus check(const Data* src, const Data* dst, int numIters) const
    {
        if (const YrkStatus status = checkVectors(numIters, src, dst)) return status;
        if (!taps) return yrkStsNullPointer;
        if (const YrkStatus status = checkTapsAndRates(tapsLen, rates)) return status;
        return delayLine ? yrkStsOk : yrkStsNullPointer;
    }

    // The outputs come first and the delay line is renewed after them, since they still need the
    // old samples that the renewal pushes out.
    [[gnu::noinline]] void run(const Data* src, Data* dst, int numIters) const
    {
        // The phases count only through their difference, which places the first output: downPhase
        // 2 and upPhase 1 give 1. It is negative when upPhase is the larger.
        const OrderedFilter<Tap> filter{taps,           tapsLen,          Order::newestFirst,
                                        rates.upFactor, rates.downFactor, rates.downPhase - rates.upPhase};
        using Sum = StatelessSum<Tap, Data>;
        filterInOrder<Sum>(filter, delayLine, src, dst, numIters,
                           outputOf<FIRForm::stateless, Sum, Data>(scaleFactor, tapsFactor));

        // With 7 taps, upFactor 2 and downFactor 3, one iteration has 3 inputs for a line of 4:
        // all 3 are fresh and one old sample stays. Two iterations have 6 inputs, so the last 4 of
        // them replace the whole line.
        const s64 inputs = s64(numIters) * rates.downFactor, len = divideUp(tapsLen, rates.upFactor);
        const s64 fresh = std::min(inputs, len);
        // Has to run before the copy, which overwrites the front. The oldest samples drop off the
        // end. The ranges overlap when more stays than is fresh: in a line of 4 with 1 fresh
        // sample, places 0 to 2 move to 1 to 3. Zero bytes move when the line is replaced whole.
        std::memmove(delayLine + fresh, delayLine, (len - fresh) * sizeof(Data));
        // Turned round, so that the last input lands in delayLine[0]. The count fits in an int,
        // since it is at most len, which is no more than tapsLen.
        copyReversed(src + inputs - fresh, delayLine, int(fresh));
    }
};

// Deduces both types from the pointers, so the entry points needn't name them. Data comes from the
// delay line, and the samples must have that same type.
template <class Tap, class Data>
Filter<Tap, Data> filter(const Tap* taps, int len, Rates rates, Data* line, int scaleFactor = 0, int tapsFactor = 0)
{
    return {taps, len, rates, line, scaleFactor, tapsFactor};
}

} // namespace

// clang-format off
YrkStatus yrksFIRMR_Direct_32f(const f32* src, f32* dst, int n, const f32* taps, int len, int u, int pu, int d, int pd, f32* line)
    { return filter(taps, len, {u, pu, d, pd}, line)(src, dst, n); }
// The braces fill Rates by position, and four ints in a wrong order would still compile. Leaving
// out dst is what picks the overload that works in place.
YrkStatus yrksFIRMR_Direct_32f_I(f32* srcDst, int n, const f32* taps, int len, int u, int pu, int d, int pd, f32* line)
    { return filter(taps, len, {u, pu, d, pd}, line)(srcDst, n); }
YrkStatus yrksFIRMR_Direct_32fc(const f32c* src, f32c* dst, int n, const f32c* taps, int len, int u, int pu, int d, int pd, f32c* line)
    { return filter(taps, len, {u, pu, d, pd}, line)(src, dst, n); }
YrkStatus yrksFIRMR_Direct_32fc_I(f32c* srcDst, int n, const f32c* taps, int len, int u, int pu, int d, int pd, f32c* line)
    { return filter(taps, len, {u, pu, d, pd}, line)(srcDst, n); }
YrkStatus yrksFIRMR_Direct_64f(const f64* src, f64* dst, int n, const f64* taps, int len, int u, int pu, int d, int pd, f64* line)
    { return filter(taps, len, {u, pu, d, pd}, line)(src, dst, n); }
YrkStatus yrksFIRMR_Direct_64f_I(f64* srcDst, int n, const f64* taps, int len, int u, int pu, int d, int pd, f64* line)
    { return filter(taps, len, {u, pu, d, pd}, line)(srcDst, n); }
YrkStatus yrksFIRMR_Direct_64fc(const f64c* src, f64c* dst, int n, const f64c* taps, int len, int u, int pu, int d, int pd, f64c* line)
    { return filter(taps, len, {u, pu, d, pd}, line)(src, dst, n); }
YrkStatus yrksFIRMR_Direct_64fc_I(f64c* srcDst, int n, const f64c* taps, int len, int u, int pu, int d, int pd, f64c* line)
    { return filter(taps, len, {u, pu, d, pd}, line)(srcDst, n); }
// Only the taps are doubles here: the delay line keeps the type of the samples.
YrkStatus yrksFIRMR64f_Direct_32f(const f32* src, f32* dst, int n, const f64* taps, int len, int u, int pu, int d, int pd, f32* line)
    { return filter(taps, len, {u, pu, d, pd}, line)(src, dst, n); }
YrkStatus yrksFIRMR64f_Direct_32f_I(f32* srcDst, int n, const f64* taps, int len, int u, int pu, int d, int pd, f32* line)
    { return filter(taps, len, {u, pu, d, pd}, line)(srcDst, n); }
YrkStatus yrksFIRMR64fc_Direct_32fc(const f32c* src, f32c* dst, int n, const f64c* taps, int len, int u, int pu, int d, int pd, f32c* line)
    { return filter(taps, len, {u, pu, d, pd}, line)(src, dst, n); }
YrkStatus yrksFIRMR64fc_Direct_32fc_I(f32c* srcDst, int n, const f64c* taps, int len, int u, int pu, int d, int pd, f32c* line)
    { return filter(taps, len, {u, pu, d, pd}, line)(srcDst, n); }
// For integer samples StatelessSum is the type of the taps, so these add up in f32, and the 64f
// forms for the same samples in f64.
YrkStatus yrksFIRMR32f_Direct_16s_Sfs(const s16* src, s16* dst, int n, const f32* taps, int len, int u, int pu, int d, int pd, s16* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf)(src, dst, n); }
YrkStatus yrksFIRMR32f_Direct_16s_ISfs(s16* srcDst, int n, const f32* taps, int len, int u, int pu, int d, int pd, s16* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf)(srcDst, n); }
YrkStatus yrksFIRMR32fc_Direct_16sc_Sfs(const s16c* src, s16c* dst, int n, const f32c* taps, int len, int u, int pu, int d, int pd, s16c* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf)(src, dst, n); }
YrkStatus yrksFIRMR32fc_Direct_16sc_ISfs(s16c* srcDst, int n, const f32c* taps, int len, int u, int pu, int d, int pd, s16c* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf)(srcDst, n); }
YrkStatus yrksFIRMR64f_Direct_16s_Sfs(const s16* src, s16* dst, int n, const f64* taps, int len, int u, int pu, int d, int pd, s16* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf)(src, dst, n); }
YrkStatus yrksFIRMR64f_Direct_16s_ISfs(s16* srcDst, int n, const f64* taps, int len, int u, int pu, int d, int pd, s16* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf)(srcDst, n); }
YrkStatus yrksFIRMR64fc_Direct_16sc_Sfs(const s16c* src, s16c* dst, int n, const f64c* taps, int len, int u, int pu, int d, int pd, s16c* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf)(src, dst, n); }
YrkStatus yrksFIRMR64fc_Direct_16sc_ISfs(s16c* srcDst, int n, const f64c* taps, int len, int u, int pu, int d, int pd, s16c* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf)(srcDst, n); }
YrkStatus yrksFIRMR64f_Direct_32s_Sfs(const s32* src, s32* dst, int n, const f64* taps, int len, int u, int pu, int d, int pd, s32* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf)(src, dst, n); }
YrkStatus yrksFIRMR64f_Direct_32s_ISfs(s32* srcDst, int n, const f64* taps, int len, int u, int pu, int d, int pd, s32* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf)(srcDst, n); }
YrkStatus yrksFIRMR64fc_Direct_32sc_Sfs(const s32c* src, s32c* dst, int n, const f64c* taps, int len, int u, int pu, int d, int pd, s32c* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf)(src, dst, n); }
YrkStatus yrksFIRMR64fc_Direct_32sc_ISfs(s32c* srcDst, int n, const f64c* taps, int len, int u, int pu, int d, int pd, s32c* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf)(srcDst, n); }
// tf stands before the rates in the signature but after sf in the call to filter(). Both are ints,
// so a swap would go unnoticed by the compiler.
YrkStatus yrksFIRMR32s_Direct_16s_Sfs(const s16* src, s16* dst, int n, const s32* taps, int len, int tf, int u, int pu, int d, int pd, s16* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf, tf)(src, dst, n); }
YrkStatus yrksFIRMR32s_Direct_16s_ISfs(s16* srcDst, int n, const s32* taps, int len, int tf, int u, int pu, int d, int pd, s16* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf, tf)(srcDst, n); }
YrkStatus yrksFIRMR32sc_Direct_16sc_Sfs(const s16c* src, s16c* dst, int n, const s32c* taps, int len, int tf, int u, int pu, int d, int pd, s16c* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf, tf)(src, dst, n); }
YrkStatus yrksFIRMR32sc_Direct_16sc_ISfs(s16c* srcDst, int n, const s32c* taps, int len, int tf, int u, int pu, int d, int pd, s16c* line, int sf)
    { return filter(taps, len, {u, pu, d, pd}, line, sf, tf)(srcDst, n); }
// clang-format on
