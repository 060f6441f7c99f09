// Filtering blocks through a record of any form.
#include "filter/fir/multirate/multirate.h"
#include "rounding.h"
#include "single_rate.h"
#include "yrks/frame.h"

using namespace yrk;

namespace {

// What becomes of the sums of a kind.
template <class State>
auto storeOf(const State& record, int scaleFactor)
{
    using Sum = SumOf<typename State::Tap>;
    using Data = typename State::Data;
    // Makes a store out of a library conversion, with its trailing arguments bound. The
    // conversions count scalars, so 100 complex values are passed as 200, with both parts
    // converted alike.
    const auto converted = [](auto convert, auto... how) {
        return [=](const Sum* sums, Data* dst, std::ptrdiff_t count) {
            convert(parts(sums), parts(dst), int(count * partsOf<Data>), how...);
        };
    };
    // The cases are tried in this order. Sums that already have the type of the data need no
    // conversion, and neither these nor f32 data use scaleFactor. Only integer data that round to
    // even reach the last two conversions, chosen by the type of the sum: f32 sums go to s16, f64
    // sums to s32.
    if constexpr (std::is_same_v<Sum, Data>) return AsTheyAre{};
    else if constexpr (std::is_same_v<Data, f32>) return converted(yrksConvert_64f32f); // clamps, unlike that of 32fc
    else if constexpr (ruleOf<FIRForm::blocks, GivenTap<State>, Data>() != OutputRule::toEven)
        return through(outputOf<FIRForm::blocks>(record, scaleFactor));
    else if constexpr (std::is_same_v<Part<Sum>, f32>)
        return converted(yrksConvert_32f16s_Sfs, yrkRoundNearestEven, scaleFactor);
    else return converted(yrksConvert_64f32s_Sfs, yrkRoundNearestEven, scaleFactor);
}

// Both filter and filterInPlace end here, but the two yrksFIR_32s functions below call it
// directly, which is why it makes the checks itself.
template <class State, class Data>
[[gnu::noinline]] YrkStatus filterSingleRate(const Data* src, Data* dst, int n, State* record, int scaleFactor)
{
    const YrkStatus status = checkVectors(n, record, src, dst);
    if (status != yrkStsOk) return status;
    // A record built for another form is refused before anything is written, as the single-rate
    // kernel would read its fields by the wrong rules.
    if (record->idCtx != State::singleRate) return yrkStsWrongState;
    ownsFIRSR(*record, src, dst, n, storeOf(*record, scaleFactor));
    return yrkStsOk;
}

template <class State, class Data>
YrkStatus filter(const Data* src, Data* dst, int n, State* record, int scaleFactor = 0)
{
    // The record is among the pointers checked, so this has to come before idCtx is read.
    const YrkStatus status = checkVectors(n, record, src, dst);
    if (status != yrkStsOk) return status;
    // A change of rate has a path of its own, which is given scaleFactor rather than a store.
    if (record->idCtx == State::multiRate) return ownsFIRMR(*record, src, dst, n, scaleFactor);
    // Kinds whose stream is 0 have no streaming form. As the test is made at compile time, the
    // calls inside are not compiled for them.
    if constexpr (State::stream != 0) {
        if (record->idCtx == State::multiRateStream) return filterMultiRateStream(*record, src, dst, n, scaleFactor);
        if (record->idCtx == State::stream) {
            // Only the taps of the record are passed on, not its delay line, so this call leaves
            // no past in the record for the next one.
            filterWindows(src, record->pTaps, record->tapsLen, dst, n, storeOf(*record, scaleFactor));
            return yrkStsOk;
        }
    }
    // An idCtx that matched none of the forms above ends here too, and comes back as
    // yrkStsWrongState unless it is singleRate.
    return filterSingleRate(src, dst, n, record, scaleFactor);
}

template <class State, class Data>
YrkStatus filterInPlace(Data* srcDst, int n, State* record, int scaleFactor = 0)
{
    const YrkStatus status = checkVectors(n, record, srcDst);
    if (status != yrkStsOk) return status;
    // A change of rate makes the counts of inputs and outputs differ, so outputs could overwrite
    // inputs that are still to be read. This form therefore goes to a routine of its own.
    if (record->idCtx == State::multiRate) return filterMultiRateInPlace(*record, srcDst, n, scaleFactor);
    // The streaming forms that filter accepts are not tested for here, so their records get
    // yrkStsWrongState.
    return filterSingleRate(srcDst, srcDst, n, record, scaleFactor);
}

} // namespace

// clang-format off
YrkStatus yrksFIR_32f(const f32* src, f32* dst, int n, FIR_32f* rec)                         { return filter(src, dst, n, rec); }
YrkStatus yrksFIR_64f(const f64* src, f64* dst, int n, FIR_64f* rec)                         { return filter(src, dst, n, rec); }
YrkStatus yrksFIR_32fc(const f32c* src, f32c* dst, int n, FIR_32fc* rec)                     { return filter(src, dst, n, rec); }
YrkStatus yrksFIR_64fc(const f64c* src, f64c* dst, int n, FIR_64fc* rec)                     { return filter(src, dst, n, rec); }
YrkStatus yrksFIR32f_16s_Sfs(const s16* src, s16* dst, int n, FIR32f_16s* rec, int sf)       { return filter(src, dst, n, rec, sf); }
YrkStatus yrksFIR32fc_16sc_Sfs(const s16c* src, s16c* dst, int n, FIR32fc_16sc* rec, int sf) { return filter(src, dst, n, rec, sf); }
YrkStatus yrksFIR_16s_Sfs(const s16* src, s16* dst, int n, FIR_16s* rec, int sf)             { return filter(src, dst, n, rec, sf); }
YrkStatus yrksFIR64f_16s_Sfs(const s16* src, s16* dst, int n, FIR64f_16s* rec, int sf)       { return filter(src, dst, n, rec, sf); }
YrkStatus yrksFIR64f_32f(const f32* src, f32* dst, int n, FIR64f_32f* rec)                   { return filter(src, dst, n, rec); }
YrkStatus yrksFIR64f_32s_Sfs(const s32* src, s32* dst, int n, FIR64f_32s* rec, int sf)       { return filter(src, dst, n, rec, sf); }
// Takes the same type of record as yrksFIR64f_32s_Sfs but skips the choice of forms: a multi-rate
// record, which is dispatched there, gives yrkStsWrongState here.
YrkStatus yrksFIR_32s_Sfs(const s32* src, s32* dst, int n, FIR64f_32s* rec, int sf)          { return filterSingleRate(src, dst, n, rec, sf); }
YrkStatus yrksFIR64fc_16sc_Sfs(const s16c* src, s16c* dst, int n, FIR64fc_16sc* rec, int sf) { return filter(src, dst, n, rec, sf); }
YrkStatus yrksFIR64fc_32fc(const f32c* src, f32c* dst, int n, FIR64fc_32fc* rec)             { return filter(src, dst, n, rec); }
YrkStatus yrksFIR64fc_32sc_Sfs(const s32c* src, s32c* dst, int n, FIR64fc_32sc* rec, int sf) { return filter(src, dst, n, rec, sf); }
YrkStatus yrksFIR32s_16s_Sfs(const s16* src, s16* dst, int n, FIR32s_16s* rec, int sf)       { return filter(src, dst, n, rec, sf); }
YrkStatus yrksFIR32sc_16sc_Sfs(const s16c* src, s16c* dst, int n, FIR32sc_16sc* rec, int sf) { return filter(src, dst, n, rec, sf); }

YrkStatus yrksFIR_32f_I(f32* x, int n, FIR_32f* rec)                       { return filterInPlace(x, n, rec); }
YrkStatus yrksFIR_64f_I(f64* x, int n, FIR_64f* rec)                       { return filterInPlace(x, n, rec); }
YrkStatus yrksFIR_32fc_I(f32c* x, int n, FIR_32fc* rec)                    { return filterInPlace(x, n, rec); }
YrkStatus yrksFIR_64fc_I(f64c* x, int n, FIR_64fc* rec)                    { return filterInPlace(x, n, rec); }
YrkStatus yrksFIR32f_16s_ISfs(s16* x, int n, FIR32f_16s* rec, int sf)      { return filterInPlace(x, n, rec, sf); }
YrkStatus yrksFIR32fc_16sc_ISfs(s16c* x, int n, FIR32fc_16sc* rec, int sf) { return filterInPlace(x, n, rec, sf); }
YrkStatus yrksFIR_16s_ISfs(s16* x, int n, FIR_16s* rec, int sf)            { return filterInPlace(x, n, rec, sf); }
YrkStatus yrksFIR64f_16s_ISfs(s16* x, int n, FIR64f_16s* rec, int sf)      { return filterInPlace(x, n, rec, sf); }
YrkStatus yrksFIR64f_32f_I(f32* x, int n, FIR64f_32f* rec)                 { return filterInPlace(x, n, rec); }
YrkStatus yrksFIR64f_32s_ISfs(s32* x, int n, FIR64f_32s* rec, int sf)      { return filterInPlace(x, n, rec, sf); }
// As with yrksFIR_32s_Sfs, only a single-rate record is accepted.
YrkStatus yrksFIR_32s_ISfs(s32* x, int n, FIR64f_32s* rec, int sf)         { return filterSingleRate(x, x, n, rec, sf); }
YrkStatus yrksFIR64fc_16sc_ISfs(s16c* x, int n, FIR64fc_16sc* rec, int sf) { return filterInPlace(x, n, rec, sf); }
YrkStatus yrksFIR64fc_32fc_I(f32c* x, int n, FIR64fc_32fc* rec)            { return filterInPlace(x, n, rec); }
YrkStatus yrksFIR64fc_32sc_ISfs(s32c* x, int n, FIR64fc_32sc* rec, int sf) { return filterInPlace(x, n, rec, sf); }
YrkStatus yrksFIR32s_16s_ISfs(s16* x, int n, FIR32s_16s* rec, int sf)      { return filterInPlace(x, n, rec, sf); }
YrkStatus yrksFIR32sc_16sc_ISfs(s16c* x, int n, FIR32sc_16sc* rec, int sf) { return filterInPlace(x, n, rec, sf); }
