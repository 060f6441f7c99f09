// Reading and replacing the taps and the delay line of a record.
#include <cmath>

#include "contents.h"

using namespace yrk;

namespace {

// The record keeps its taps last first, so copying them reversed restores the caller's order. With
// complex taps convertPart gets the real and imaginary parts one by one, which is why a function
// of one scalar serves both kinds.
template <Takes takes = Takes::withDelayLine, class State, class Given, class F = decltype(same)>
YrkStatus getTaps(const State* record, Given* taps, F convertPart = same)
{
    const YrkStatus status = checkForm<takes>(record, taps);
    // The record's fields are read only once the form is known to be right. On any other status
    // the caller's array stays untouched.
    if (status == yrkStsOk) copyReversed(record->pTaps, taps, record->tapsLen, convertPart);
    return status;
}

// Integer taps mean little without their factor, so both come back together: a tap t stands for t
// * 2^factor. With a factor of -2, a tap of 3 is 0.75.
template <Takes takes = Takes::withDelayLine, class State, class Given>
YrkStatus getIntegerTaps(const State* record, Given* taps, int* factor)
{
    // The factor's pointer is tested before anything is copied, so a null one leaves taps
    // unwritten too.
    const YrkStatus status = factor ? getTaps<takes>(record, taps) : yrkStsNullPointer;
    if (status == yrkStsOk) *factor = record->tapsFactor;
    return status;
}

template <class State, class Given>
YrkStatus getTapsAsFloats(const State* record, Given* taps)
{
    // The lambda holds the pointer and reads tapsFactor only when a tap is converted, which is
    // after getTaps has checked the record. Reading the factor ahead of the call would dereference
    // a null record. A tap of 16384 with factor -15 gives 0.5. An s16 fits an f32 exactly, so the
    // scaling starts from the exact tap.
    return getTaps(record, taps, [=](s16 tap) { return std::ldexp(f32(tap), record->tapsFactor); });
}

// What 32 bits don't hold gives their smallest number.
constexpr auto truncated = [](f64 tap) { return truncate(broadcast<Vec<f64>>(tap))[0]; };

// The factor matters for integer taps that come with one; the entries without such an argument
// leave it at 0. As the record and the taps are checked before setTaps runs, a refused call leaves
// the old taps in force.
template <Takes takes = Takes::withDelayLine, class State, class Given>
YrkStatus replaceTaps(State* record, const Given* taps, int factor = 0)
{
    const YrkStatus status = checkForm<takes>(record, taps);
    if (status == yrkStsOk) setTaps(*record, taps, factor);
    return status;
}

// All that a delay line holds came as Data, so nothing is lost on the way back.
template <class State, class Data>
YrkStatus getDelayLine(const State* record, Data* line)
{
    const YrkStatus status = checkForm(record, line);
    if (status != yrkStsOk) return status;
    // The two forms store the line differently. A multi-rate record holds samples in the caller's
    // type from the front of pDlyLine. A single-rate one holds them converted to Tap, and its
    // current window starts at dlyIndex: with dlyIndex 5 and dlyLen 4, entries 8, 7, 6, 5 go out
    // in that order. Reading with the wrong type or without the index would give other samples.
    if (record->isMultiRate()) copyReversed((const Data*)record->pDlyLine, line, record->dlyLen);
    else copyReversed((const typename State::Tap*)record->pDlyLine + record->dlyIndex, line, record->dlyLen);
    return yrkStsOk;
}

// Unlike getDelayLine, this checks the record alone. A null line is therefore not refused here but
// handed on to setDelayLine, which has to deal with it.
template <class State, class Data>
YrkStatus replaceDelayLine(State* record, const Data* line)
{
    const YrkStatus status = checkForm(record);
    if (status == yrkStsOk) setDelayLine(*record, line);
    return status;
}

} // namespace

// clang-format off
YrkStatus yrksFIRGetTaps_32f(const FIR_32f* rec, f32* taps)                     { return getTaps(rec, taps); }
// The sample type plays no part in reading taps: they are f32 here just as in the all-float
// record. It counts for the delay line functions further down.
YrkStatus yrksFIRGetTaps32f_16s(const FIR32f_16s* rec, f32* taps)               { return getTaps(rec, taps); }
YrkStatus yrksFIRGetTaps_32fc(const FIR_32fc* rec, f32c* taps)                  { return getTaps(rec, taps); }
YrkStatus yrksFIRGetTaps32fc_16sc(const FIR32fc_16sc* rec, f32c* taps)          { return getTaps(rec, taps); }
YrkStatus yrksFIRGetTaps_64f(const FIR_64f* rec, f64* taps)                     { return getTaps(rec, taps); }
YrkStatus yrksFIRGetTaps64f_32f(const FIR64f_32f* rec, f64* taps)               { return getTaps(rec, taps); }
YrkStatus yrksFIRGetTaps64f_32s(const FIR64f_32s* rec, f64* taps)               { return getTaps(rec, taps); }
YrkStatus yrksFIRGetTaps64f_16s(const FIR64f_16s* rec, f64* taps)               { return getTaps(rec, taps); }
YrkStatus yrksFIRGetTaps_64fc(const FIR_64fc* rec, f64c* taps)                  { return getTaps(rec, taps); }
YrkStatus yrksFIRGetTaps64fc_32fc(const FIR64fc_32fc* rec, f64c* taps)          { return getTaps(rec, taps); }
YrkStatus yrksFIRGetTaps64fc_32sc(const FIR64fc_32sc* rec, f64c* taps)          { return getTaps(rec, taps); }
YrkStatus yrksFIRGetTaps64fc_16sc(const FIR64fc_16sc* rec, f64c* taps)          { return getTaps(rec, taps); }
// The record holds these taps as doubles, so they are cut toward zero on the way out: 2.75 gives 2
// and -2.75 gives -2. Taps that were set as s32 come back unchanged, since a double holds each s32
// exactly. Takes::singleRate narrows the accepted forms, as in yrksFIRSetTaps_32s.
YrkStatus yrksFIRGetTaps_32s(const FIR64f_32s* rec, s32* taps)                  { return getTaps<Takes::singleRate>(rec, taps, truncated); }
YrkStatus yrksFIRGetTaps32s_16s(const FIR32s_16s* rec, s32* taps, int* tf)      { return getIntegerTaps(rec, taps, tf); }
YrkStatus yrksFIRGetTaps32sc_16sc(const FIR32sc_16sc* rec, s32c* taps, int* tf) { return getIntegerTaps(rec, taps, tf); }
// Takes::all, which release in builder.cpp uses as well, also lets in stream records, which have
// no delay line. The setter for the same record keeps the narrower default.
YrkStatus yrksFIRGetTaps_16s(const FIR_16s* rec, s16* taps, int* tf)            { return getIntegerTaps<Takes::all>(rec, taps, tf); }
// The same record as in yrksFIRGetTaps32s_16s, but with the factor already multiplied in, so there
// is none to return.
YrkStatus yrksFIRGetTaps32s_16s32f(const FIR32s_16s* rec, f32* taps)            { return getTapsAsFloats(rec, taps); }
YrkStatus yrksFIRGetTaps32sc_16sc32fc(const FIR32sc_16sc* rec, f32c* taps)      { return getTapsAsFloats(rec, taps); }

YrkStatus yrksFIRSetTaps_32f(const f32* taps, FIR_32f* rec)                    { return replaceTaps(rec, taps); }
YrkStatus yrksFIRSetTaps32f_16s(const f32* taps, FIR32f_16s* rec)              { return replaceTaps(rec, taps); }
YrkStatus yrksFIRSetTaps_32fc(const f32c* taps, FIR_32fc* rec)                 { return replaceTaps(rec, taps); }
YrkStatus yrksFIRSetTaps32fc_16sc(const f32c* taps, FIR32fc_16sc* rec)         { return replaceTaps(rec, taps); }
YrkStatus yrksFIRSetTaps_64f(const f64* taps, FIR_64f* rec)                    { return replaceTaps(rec, taps); }
YrkStatus yrksFIRSetTaps64f_32f(const f64* taps, FIR64f_32f* rec)              { return replaceTaps(rec, taps); }
// Takes the same record type as yrksFIRSetTaps_32s, but doubles with their fractions, and with the
// default choice of forms.
YrkStatus yrksFIRSetTaps64f_32s(const f64* taps, FIR64f_32s* rec)              { return replaceTaps(rec, taps); }
YrkStatus yrksFIRSetTaps64f_16s(const f64* taps, FIR64f_16s* rec)              { return replaceTaps(rec, taps); }
YrkStatus yrksFIRSetTaps_64fc(const f64c* taps, FIR_64fc* rec)                 { return replaceTaps(rec, taps); }
YrkStatus yrksFIRSetTaps64fc_32fc(const f64c* taps, FIR64fc_32fc* rec)         { return replaceTaps(rec, taps); }
YrkStatus yrksFIRSetTaps64fc_32sc(const f64c* taps, FIR64fc_32sc* rec)         { return replaceTaps(rec, taps); }
YrkStatus yrksFIRSetTaps64fc_16sc(const f64c* taps, FIR64fc_16sc* rec)         { return replaceTaps(rec, taps); }
YrkStatus yrksFIRSetTaps_32s(const s32* taps, FIR64f_32s* rec)                 { return replaceTaps<Takes::singleRate>(rec, taps); }
// Taps and factor are replaced together. Passing new taps with the factor of the old ones would
// scale the filter's output by a power of two.
YrkStatus yrksFIRSetTaps32s_16s(const s32* taps, FIR32s_16s* rec, int tf)      { return replaceTaps(rec, taps, tf); }
YrkStatus yrksFIRSetTaps32sc_16sc(const s32c* taps, FIR32sc_16sc* rec, int tf) { return replaceTaps(rec, taps, tf); }
YrkStatus yrksFIRSetTaps_16s(const s16* taps, FIR_16s* rec, int tf)            { return replaceTaps(rec, taps, tf); }
// Float taps bring no factor of their own, so setTaps gets 0 along with them and can tell this
// case by the type of the taps.
YrkStatus yrksFIRSetTaps32s_16s32f(const f32* taps, FIR32s_16s* rec)           { return replaceTaps(rec, taps); }
YrkStatus yrksFIRSetTaps32sc_16sc32fc(const f32c* taps, FIR32sc_16sc* rec)     { return replaceTaps(rec, taps); }

YrkStatus yrksFIRGetDlyLine_32f(const FIR_32f* rec, f32* line)            { return getDelayLine(rec, line); }
YrkStatus yrksFIRGetDlyLine_32fc(const FIR_32fc* rec, f32c* line)         { return getDelayLine(rec, line); }
YrkStatus yrksFIRGetDlyLine_64f(const FIR_64f* rec, f64* line)            { return getDelayLine(rec, line); }
YrkStatus yrksFIRGetDlyLine_64fc(const FIR_64fc* rec, f64c* line)         { return getDelayLine(rec, line); }
// The caller gets s16 samples although a single-rate record of this type keeps its line as f32.
// The type of the array decides Data, and with it how a multi-rate line is read.
YrkStatus yrksFIRGetDlyLine32f_16s(const FIR32f_16s* rec, s16* line)      { return getDelayLine(rec, line); }
YrkStatus yrksFIRGetDlyLine32fc_16sc(const FIR32fc_16sc* rec, s16c* line) { return getDelayLine(rec, line); }
YrkStatus yrksFIRGetDlyLine64f_16s(const FIR64f_16s* rec, s16* line)      { return getDelayLine(rec, line); }
YrkStatus yrksFIRGetDlyLine64f_32f(const FIR64f_32f* rec, f32* line)      { return getDelayLine(rec, line); }
YrkStatus yrksFIRGetDlyLine64f_32s(const FIR64f_32s* rec, s32* line)      { return getDelayLine(rec, line); }
YrkStatus yrksFIRGetDlyLine64fc_16sc(const FIR64fc_16sc* rec, s16c* line) { return getDelayLine(rec, line); }
YrkStatus yrksFIRGetDlyLine64fc_32fc(const FIR64fc_32fc* rec, f32c* line) { return getDelayLine(rec, line); }
YrkStatus yrksFIRGetDlyLine64fc_32sc(const FIR64fc_32sc* rec, s32c* line) { return getDelayLine(rec, line); }
YrkStatus yrksFIRGetDlyLine32s_16s(const FIR32s_16s* rec, s16* line)      { return getDelayLine(rec, line); }
YrkStatus yrksFIRGetDlyLine32sc_16sc(const FIR32sc_16sc* rec, s16c* line) { return getDelayLine(rec, line); }
YrkStatus yrksFIRGetDlyLine_16s(const FIR_16s* rec, s16* line)            { return getDelayLine(rec, line); }

YrkStatus yrksFIRSetDlyLine_32f(FIR_32f* rec, const f32* line)            { return replaceDelayLine(rec, line); }
YrkStatus yrksFIRSetDlyLine_32fc(FIR_32fc* rec, const f32c* line)         { return replaceDelayLine(rec, line); }
YrkStatus yrksFIRSetDlyLine_64f(FIR_64f* rec, const f64* line)            { return replaceDelayLine(rec, line); }
YrkStatus yrksFIRSetDlyLine_64fc(FIR_64fc* rec, const f64c* line)         { return replaceDelayLine(rec, line); }
YrkStatus yrksFIRSetDlyLine32f_16s(FIR32f_16s* rec, const s16* line)      { return replaceDelayLine(rec, line); }
YrkStatus yrksFIRSetDlyLine32fc_16sc(FIR32fc_16sc* rec, const s16c* line) { return replaceDelayLine(rec, line); }
YrkStatus yrksFIRSetDlyLine64f_16s(FIR64f_16s* rec, const s16* line)      { return replaceDelayLine(rec, line); }
YrkStatus yrksFIRSetDlyLine64f_32f(FIR64f_32f* rec, const f32* line)      { return replaceDelayLine(rec, line); }
// A single-rate record stores these samples as doubles, which hold each s32 exactly, so the getter
// returns the very numbers given here.
YrkStatus yrksFIRSetDlyLine64f_32s(FIR64f_32s* rec, const s32* line)      { return replaceDelayLine(rec, line); }
YrkStatus yrksFIRSetDlyLine64fc_16sc(FIR64fc_16sc* rec, const s16c* line) { return replaceDelayLine(rec, line); }
YrkStatus yrksFIRSetDlyLine64fc_32fc(FIR64fc_32fc* rec, const f32c* line) { return replaceDelayLine(rec, line); }
YrkStatus yrksFIRSetDlyLine64fc_32sc(FIR64fc_32sc* rec, const s32c* line) { return replaceDelayLine(rec, line); }
YrkStatus yrksFIRSetDlyLine32s_16s(FIR32s_16s* rec, const s16* line)      { return replaceDelayLine(rec, line); }
YrkStatus yrksFIRSetDlyLine32sc_16sc(FIR32sc_16sc* rec, const s16c* line) { return replaceDelayLine(rec, line); }
YrkStatus yrksFIRSetDlyLine_16s(FIR_16s* rec, const s16* line)            { return replaceDelayLine(rec, line); }
