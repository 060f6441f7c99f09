// Filtering sample by sample, with a record and without.
#include "one_sample.h"

#include "rounding.h"

using namespace yrk;

namespace {

// The oldest sample leaves the register, and x enters at its end.
template <class V, class Sample>
V shiftedIn(V v, Sample x)
{
    // A complex sample is two lanes wide, and both have to move together.
    constexpr int run = partsOf<Sample>;
    // x fills the whole register, so whichever copy the shuffles below reach is the right one.
    const V next = repeat<V, run>(parts(&x));
    // For 16 bytes, one shift across the pair does it: eight s16 lanes 0 to 7 become 1 to 7 and x.
    // The byte shift of 32-byte registers can't cross their halves, so the other branch first
    // builds the upper half of v followed by x. Each half then takes its lanes from v and from
    // that: f64 lanes a b c d become b c d x.
    if constexpr (sizeof(V) == 16) return (V)_mm_alignr_epi8((__m128i)next, (__m128i)v, sizeof x);
    else
        return arrangedByHalves(v, (V)_mm256_permute2f128_ps((__m256)v, (__m256)next, 0x21),
                                [](int i) { return i + run; });
}

// One step on a record, whose delay line holds samples already converted to the type of the taps.
// src comes by value, so dst may be the variable it was read from.
template <class State, class Data = typename State::Data>
[[gnu::flatten]] YrkStatus filterOne(Data src, Data* dst, State* record, int scaleFactor = 0)
{
    using Tap = typename State::Tap;
    // Comes before any access to the record, so a refused call leaves the record and dst as they
    // were.
    const YrkStatus status = checkForm<Takes::singleRate>(record, dst);
    if (status != yrkStsOk) return status;
    Tap* line = (Tap*)record->pDlyLine;
    const Tap x = as<Tap>(src);
    const int tapsLen = record->tapsLen, index = record->dlyIndex;
    // The line is held twice, so the past needs no wrap. With 4 taps and index 2 it is line[3] to
    // line[5], the last two being the second copies of places 0 and 1. Place 2 holds the sample
    // that has just left the window. The taps of a record lie reversed, so the last one meets x.
    // The third argument says that the copy of the newest samples ends where the line begins.
    const auto sum = windowSum<TapOrder::reversed>(x, line + index + 1, parts(line), record->pTaps, tapsLen);
    // Keeps the copy of the newest samples in step with the line, as the next call takes its last
    // register of the past from there. It must follow windowSum, which still needs the copy
    // without x. A change to one of the two stores needs the same change to the other.
    store(record->newest(), shiftedIn(load<Vec<Part<Tap>>>(record->newest()), x));
    // Overwrites the oldest sample in both halves. With 4 taps, index 3 is followed by 0.
    record->dlyIndex = pushSample(x, line, index, tapsLen);
    storeOutput(outputOf<FIRForm::singleSamples>(*record, scaleFactor), sum, dst);
    return yrkStsOk;
}

// One step on the caller's own state: a line of 2 * tapsLen samples in the type of the data, and
// the index into it. Both must be handed back unchanged for the next sample. The forms with and
// without a separate destination share an instance for the same types.
template <class Data, class Tap>
[[gnu::flatten, gnu::noinline]] YrkStatus stateless(const Data* src, Data* dst, const Tap* taps, int tapsLen,
                                                    Data* line, int* index, int scaleFactor = 0, int tapsFactor = 0)
{
    // src isn't tested, since it is either the address of an entry point's parameter or dst
    // itself. A null line is noticed only after a tapsLen below 1. A refused call changes neither
    // line nor index.
    const YrkStatus status = dst ? checkFilter(taps, tapsLen, line, index) : yrkStsNullPointer;
    if (status != yrkStsOk) return status;
    // The sample is read before dst is written, which is what lets both be the same. The taps are
    // in natural order here, so taps[0] meets the new sample.
    const auto sum = ownsFIROneDirect(read(src), taps, tapsLen, line, index);
    storeOutput(outputOf<FIRForm::stateless, Tap, Data>(scaleFactor, tapsFactor), sum, dst);
    return yrkStsOk;
}

// These test all their pointers first.
YrkStatus statelessQ15(const s16* src, s16* dst, const s16* taps, int tapsLen, s16* line, int* index, int scaleFactor)
{
    // With a null line and a tapsLen of 0, stateless alone would answer yrkStsBadTapsLength, but
    // this answers yrkStsNullPointer. The taps have a fixed factor of -15 instead of one from the
    // caller: in Q15 a tap of 16384 is 0.5.
    return line && index ? stateless(src, dst, taps, tapsLen, line, index, scaleFactor, -15) : yrkStsNullPointer;
}

} // namespace

// clang-format off
YrkStatus yrksFIROne_32f(f32 src, f32* dst, FIR_32f* rec)                         { return filterOne(src, dst, rec); }
YrkStatus yrksFIROne_32fc(f32c src, f32c* dst, FIR_32fc* rec)                     { return filterOne(src, dst, rec); }
YrkStatus yrksFIROne_64f(f64 src, f64* dst, FIR_64f* rec)                         { return filterOne(src, dst, rec); }
YrkStatus yrksFIROne_64fc(f64c src, f64c* dst, FIR_64fc* rec)                     { return filterOne(src, dst, rec); }
// The record's line holds doubles here, because filterOne widens the sample before storing it.
YrkStatus yrksFIROne64f_32f(f32 src, f32* dst, FIR64f_32f* rec)                   { return filterOne(src, dst, rec); }
YrkStatus yrksFIROne64fc_32fc(f32c src, f32c* dst, FIR64fc_32fc* rec)             { return filterOne(src, dst, rec); }
YrkStatus yrksFIROne32f_16s_Sfs(s16 src, s16* dst, FIR32f_16s* rec, int sf)       { return filterOne(src, dst, rec, sf); }
YrkStatus yrksFIROne32fc_16sc_Sfs(s16c src, s16c* dst, FIR32fc_16sc* rec, int sf) { return filterOne(src, dst, rec, sf); }
YrkStatus yrksFIROne64f_16s_Sfs(s16 src, s16* dst, FIR64f_16s* rec, int sf)       { return filterOne(src, dst, rec, sf); }
YrkStatus yrksFIROne64fc_16sc_Sfs(s16c src, s16c* dst, FIR64fc_16sc* rec, int sf) { return filterOne(src, dst, rec, sf); }
YrkStatus yrksFIROne64f_32s_Sfs(s32 src, s32* dst, FIR64f_32s* rec, int sf)       { return filterOne(src, dst, rec, sf); }
// Takes the same record as the form above and does the same.
YrkStatus yrksFIROne_32s_Sfs(s32 src, s32* dst, FIR64f_32s* rec, int sf)          { return filterOne(src, dst, rec, sf); }
YrkStatus yrksFIROne64fc_32sc_Sfs(s32c src, s32c* dst, FIR64fc_32sc* rec, int sf) { return filterOne(src, dst, rec, sf); }
YrkStatus yrksFIROne_16s_Sfs(s16 src, s16* dst, FIR_16s* rec, int sf)             { return filterOne(src, dst, rec, sf); }
YrkStatus yrksFIROne32s_16s_Sfs(s16 src, s16* dst, FIR32s_16s* rec, int sf)       { return filterOne(src, dst, rec, sf); }
YrkStatus yrksFIROne32sc_16sc_Sfs(s16c src, s16c* dst, FIR32sc_16sc* rec, int sf) { return filterOne(src, dst, rec, sf); }

// src is a parameter, so its address is valid for the whole call and never null.
YrkStatus yrksFIROne_Direct_32f(f32 src, f32* dst, const f32* taps, int len, f32* line, int* at)                              { return stateless(&src, dst, taps, len, line, at); }
YrkStatus yrksFIROne_Direct_32fc(f32c src, f32c* dst, const f32c* taps, int len, f32c* line, int* at)                         { return stateless(&src, dst, taps, len, line, at); }
YrkStatus yrksFIROne_Direct_64f(f64 src, f64* dst, const f64* taps, int len, f64* line, int* at)                              { return stateless(&src, dst, taps, len, line, at); }
YrkStatus yrksFIROne_Direct_64fc(f64c src, f64c* dst, const f64c* taps, int len, f64c* line, int* at)                         { return stateless(&src, dst, taps, len, line, at); }
// Unlike the form with a record, this keeps the line in f32, the type of the samples.
YrkStatus yrksFIROne64f_Direct_32f(f32 src, f32* dst, const f64* taps, int len, f32* line, int* at)                           { return stateless(&src, dst, taps, len, line, at); }
YrkStatus yrksFIROne64fc_Direct_32fc(f32c src, f32c* dst, const f64c* taps, int len, f32c* line, int* at)                     { return stateless(&src, dst, taps, len, line, at); }
YrkStatus yrksFIROne32f_Direct_16s_Sfs(s16 src, s16* dst, const f32* taps, int len, s16* line, int* at, int sf)               { return stateless(&src, dst, taps, len, line, at, sf); }
YrkStatus yrksFIROne32fc_Direct_16sc_Sfs(s16c src, s16c* dst, const f32c* taps, int len, s16c* line, int* at, int sf)         { return stateless(&src, dst, taps, len, line, at, sf); }
YrkStatus yrksFIROne64f_Direct_16s_Sfs(s16 src, s16* dst, const f64* taps, int len, s16* line, int* at, int sf)               { return stateless(&src, dst, taps, len, line, at, sf); }
YrkStatus yrksFIROne64fc_Direct_16sc_Sfs(s16c src, s16c* dst, const f64c* taps, int len, s16c* line, int* at, int sf)         { return stateless(&src, dst, taps, len, line, at, sf); }
YrkStatus yrksFIROne64f_Direct_32s_Sfs(s32 src, s32* dst, const f64* taps, int len, s32* line, int* at, int sf)               { return stateless(&src, dst, taps, len, line, at, sf); }
YrkStatus yrksFIROne64fc_Direct_32sc_Sfs(s32c src, s32c* dst, const f64c* taps, int len, s32c* line, int* at, int sf)         { return stateless(&src, dst, taps, len, line, at, sf); }
// tf comes before the line in the signature but last in the call, behind sf.
YrkStatus yrksFIROne32s_Direct_16s_Sfs(s16 src, s16* dst, const s32* taps, int len, int tf, s16* line, int* at, int sf)       { return stateless(&src, dst, taps, len, line, at, sf, tf); }
YrkStatus yrksFIROne32sc_Direct_16sc_Sfs(s16c src, s16c* dst, const s32c* taps, int len, int tf, s16c* line, int* at, int sf) { return stateless(&src, dst, taps, len, line, at, sf, tf); }
// Has no tf, as statelessQ15 fixes the factor of the taps.
YrkStatus yrksFIROne_Direct_16s_Sfs(s16 src, s16* dst, const s16* taps, int len, s16* line, int* at, int sf)                  { return statelessQ15(&src, dst, taps, len, line, at, sf); }

// x is source and destination at once, so the test of dst also catches a null x before it is read.
YrkStatus yrksFIROne_Direct_32f_I(f32* x, const f32* taps, int len, f32* line, int* at)                            { return stateless(x, x, taps, len, line, at); }
YrkStatus yrksFIROne_Direct_32fc_I(f32c* x, const f32c* taps, int len, f32c* line, int* at)                        { return stateless(x, x, taps, len, line, at); }
YrkStatus yrksFIROne_Direct_64f_I(f64* x, const f64* taps, int len, f64* line, int* at)                            { return stateless(x, x, taps, len, line, at); }
YrkStatus yrksFIROne_Direct_64fc_I(f64c* x, const f64c* taps, int len, f64c* line, int* at)                        { return stateless(x, x, taps, len, line, at); }
YrkStatus yrksFIROne64f_Direct_32f_I(f32* x, const f64* taps, int len, f32* line, int* at)                         { return stateless(x, x, taps, len, line, at); }
YrkStatus yrksFIROne64fc_Direct_32fc_I(f32c* x, const f64c* taps, int len, f32c* line, int* at)                    { return stateless(x, x, taps, len, line, at); }
YrkStatus yrksFIROne32f_Direct_16s_ISfs(s16* x, const f32* taps, int len, s16* line, int* at, int sf)              { return stateless(x, x, taps, len, line, at, sf); }
YrkStatus yrksFIROne32fc_Direct_16sc_ISfs(s16c* x, const f32c* taps, int len, s16c* line, int* at, int sf)         { return stateless(x, x, taps, len, line, at, sf); }
YrkStatus yrksFIROne64f_Direct_16s_ISfs(s16* x, const f64* taps, int len, s16* line, int* at, int sf)              { return stateless(x, x, taps, len, line, at, sf); }
YrkStatus yrksFIROne64fc_Direct_16sc_ISfs(s16c* x, const f64c* taps, int len, s16c* line, int* at, int sf)         { return stateless(x, x, taps, len, line, at, sf); }
YrkStatus yrksFIROne64f_Direct_32s_ISfs(s32* x, const f64* taps, int len, s32* line, int* at, int sf)              { return stateless(x, x, taps, len, line, at, sf); }
YrkStatus yrksFIROne64fc_Direct_32sc_ISfs(s32c* x, const f64c* taps, int len, s32c* line, int* at, int sf)         { return stateless(x, x, taps, len, line, at, sf); }
YrkStatus yrksFIROne32s_Direct_16s_ISfs(s16* x, const s32* taps, int len, int tf, s16* line, int* at, int sf)      { return stateless(x, x, taps, len, line, at, sf, tf); }
YrkStatus yrksFIROne32sc_Direct_16sc_ISfs(s16c* x, const s32c* taps, int len, int tf, s16c* line, int* at, int sf) { return stateless(x, x, taps, len, line, at, sf, tf); }
// Goes through statelessQ15 too, so it reports null pointers ahead of a bad length, as the form
// with a separate dst does.
YrkStatus yrksFIROne_Direct_16s_ISfs(s16* x, const s16* taps, int len, s16* line, int* at, int sf)                 { return statelessQ15(x, x, taps, len, line, at, sf); }
