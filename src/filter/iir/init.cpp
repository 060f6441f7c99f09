// Records begin, in the caller's memory or in a block of their own, and end.
#include "integer_taps.h"

using namespace yrk;
using namespace yrk::iir;

namespace {

// In the buffer, or without one in a block that is allocated for it.
template <class State, class T, class Delay>
YrkStatus ownsIIRInit(Form form, State** state, const T* taps, int count, const Delay* dlyLine, u8* buffer, int size)
{
    // With a buffer no bytes are asked for. Without one this holds the record's block, which goes
    // when own does unless keep() is reached first.
    Scratch own(buffer ? 0 : size);
    if (!own) return yrkStsNoMemory;
    // A caller's buffer may begin at any address, so the record starts at a boundary inside it and
    // *state may differ from buffer. The room for that shift is part of size, through withSlack.
    // An allocated block is used from its first byte, which lets release free it by the record's
    // address.
    Record<T>& record = *layOutRecord<T>(State::kind(form), count, buffer ? alignUp(buffer) : own.bytes());
    // Has to follow layOutRecord, which overwrites the whole record and leaves isAlloc at 0.
    // release goes by this flag when it decides whether to free.
    record.isAlloc = !buffer;
    // A null dlyLine is no error: it gives a delay line of zeros. The type of dlyLine picks the
    // overload, so s32 values go to the one for Record<f64>.
    ownsIIRSetDlyLine(record, dlyLine);
    const YrkStatus status = ownsIIRSetTaps(taps, record);
    // Refused taps show only now, when the record is already laid out. An allocated block is then
    // dropped and *state becomes null. In a buffer the record stays reachable through *state, but
    // with id 0, which State::is rejects for every form, so checkState answers yrkStsWrongState.
    if (status == yrkStsOk) own.keep();
    else record.id = 0;
    *state = status == yrkStsOk || buffer ? (State*)&record : nullptr;
    return status;
}

// Common path of init and initAlloc. Given is the type of the caller's taps and Delay that of the
// delay line; both may differ from State::Tap, in which the record computes. A null buffer means
// allocate.
template <class State, class Given, class Delay>
YrkStatus make(Form form, State** state, const Given* taps, int count, const Delay* dlyLine, u8* buffer, int tapsFactor)
{
    using T = typename State::Tap;
    if (!state || !taps) return yrkStsNullPointer;
    // A count below 1 and one whose record is too large for an int both give 0. This has to come
    // before withFloatTaps, which multiplies count by up to 12 in int.
    const int size = ownsIIRGetStateSize<T>(State::kind(form), count);
    if (size == 0) return yrkStsBadFilterOrder;
    // The record is made inside this callback because the float copy in withFloatTaps lives only
    // while the callback runs.
    const auto from = [=](const T* floats) { return ownsIIRInit(form, state, floats, count, dlyLine, buffer, size); };
    // Taps of type T go straight through and tapsFactor is ignored. Others become floats first:
    // three complex sections take 6 * 3 * 2 = 36 numbers, a real filter of order 3 takes 2 * 3 + 2
    // = 8.
    if constexpr (std::is_same_v<Given, T>) return from(taps);
    else return withFloatTaps(taps, form, count, tapsFactor, from);
}

// A null buffer is reported here, since make would take it as a request to allocate. The buffer
// must hold the bytes that ownsIIRGetStateSize gives for the same kind and count, as its length is
// not passed along.
YrkStatus init(Form form, auto** state, auto* taps, int count, auto* dlyLine, u8* buffer, int tapsFactor = 0)
{
    return buffer ? make(form, state, taps, count, dlyLine, buffer, tapsFactor) : yrkStsNullPointer;
}

// On success the block belongs to the caller, who hands it back through release.
YrkStatus initAlloc(Form form, auto** state, auto* taps, int count, auto* dlyLine, int tapsFactor = 0)
{
    return make(form, state, taps, count, dlyLine, nullptr, tapsFactor);
}

// Takes records of either origin. One in a caller's buffer is left as it is, id included, and the
// answer is still yrkStsOk. Null and an id that the State doesn't know are turned away before
// isAlloc is read.
YrkStatus release(auto* state)
{
    const YrkStatus status = checkState(state);
    if (status == yrkStsOk && state->isAlloc) yrkFree(state);
    return status;
}

} // namespace

// clang-format off
YrkStatus yrksIIRInit_32f(IIR_32f** rec, const f32* taps, int count, const f32* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf); }
// count is the number of sections, not the order. The caller gives six taps for each, of which
// pTaps keeps five once they are divided by a0.
YrkStatus yrksIIRInit_BiQuad_32f(IIR_32f** rec, const f32* taps, int count, const f32* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf); }
// The record holds only taps and a delay line of four values per section: three sections give 15
// taps and 12 values. yrksIIROne_32f refuses it with yrkStsWrongState.
YrkStatus yrksIIRInit_BiQuad_DF1_32f(IIR_32f** rec, const f32* taps, int count, const f32* line, u8* buf)
    { return init(biquadsDF1, rec, taps, count, line, buf); }
// The delay line is in the type of the taps, not of the samples, so line holds floats although the
// signal is 16-bit.
YrkStatus yrksIIRInit32f_16s(IIR32f_16s** rec, const f32* taps, int count, const f32* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit32f_BiQuad_16s(IIR32f_16s** rec, const f32* taps, int count, const f32* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit32s_16s(IIR32s_16s** rec, const s32* taps, int count, int tf, const f32* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf, tf); }
// Makes the same type of record under the same id as yrksIIRInit32s_16s, only the taps need no
// conversion. One yrksIIRFree32s_16s therefore serves both.
YrkStatus yrksIIRInit32s_16s32f(IIR32s_16s** rec, const f32* taps, int count, const f32* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit32s_BiQuad_16s(IIR32s_16s** rec, const s32* taps, int count, int tf, const f32* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf, tf); }
YrkStatus yrksIIRInit32s_BiQuad_16s32f(IIR32s_16s** rec, const f32* taps, int count, const f32* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit_32fc(IIR_32fc** rec, const f32c* taps, int count, const f32c* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit_BiQuad_32fc(IIR_32fc** rec, const f32c* taps, int count, const f32c* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit32fc_16sc(IIR32fc_16sc** rec, const f32c* taps, int count, const f32c* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit32fc_BiQuad_16sc(IIR32fc_16sc** rec, const f32c* taps, int count, const f32c* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit32sc_16sc(IIR32sc_16sc** rec, const s32c* taps, int count, int tf, const f32c* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf, tf); }
YrkStatus yrksIIRInit32sc_16sc32fc(IIR32sc_16sc** rec, const f32c* taps, int count, const f32c* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit32sc_BiQuad_16sc(IIR32sc_16sc** rec, const s32c* taps, int count, int tf, const f32c* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf, tf); }
YrkStatus yrksIIRInit32sc_BiQuad_16sc32fc(IIR32sc_16sc** rec, const f32c* taps, int count, const f32c* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit_64f(IIR_64f** rec, const f64* taps, int count, const f64* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit_BiQuad_64f(IIR_64f** rec, const f64* taps, int count, const f64* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit64f_32f(IIR64f_32f** rec, const f64* taps, int count, const f64* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit64f_BiQuad_32f(IIR64f_32f** rec, const f64* taps, int count, const f64* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit64f_32s(IIR64f_32s** rec, const f64* taps, int count, const f64* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit64f_BiQuad_32s(IIR64f_32s** rec, const f64* taps, int count, const f64* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit64f_BiQuad_DF1_32s(IIR64f_32s** rec, const f64* taps, int count, const s32* line, u8* buf)
    { return init(biquadsDF1, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit64f_16s(IIR64f_16s** rec, const f64* taps, int count, const f64* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit64f_BiQuad_16s(IIR64f_16s** rec, const f64* taps, int count, const f64* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit_64fc(IIR_64fc** rec, const f64c* taps, int count, const f64c* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit_BiQuad_64fc(IIR_64fc** rec, const f64c* taps, int count, const f64c* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit64fc_32fc(IIR64fc_32fc** rec, const f64c* taps, int count, const f64c* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit64fc_BiQuad_32fc(IIR64fc_32fc** rec, const f64c* taps, int count, const f64c* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit64fc_32sc(IIR64fc_32sc** rec, const f64c* taps, int count, const f64c* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit64fc_BiQuad_32sc(IIR64fc_32sc** rec, const f64c* taps, int count, const f64c* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit64fc_16sc(IIR64fc_16sc** rec, const f64c* taps, int count, const f64c* line, u8* buf)
    { return init(arbitraryOrder, rec, taps, count, line, buf); }
YrkStatus yrksIIRInit64fc_BiQuad_16sc(IIR64fc_16sc** rec, const f64c* taps, int count, const f64c* line, u8* buf)
    { return init(biquads, rec, taps, count, line, buf); }

// The yrksIIRInitAlloc functions follow the same path as those above, but without a buffer.
// Refused taps leave null in *rec, so there is nothing to free.
YrkStatus yrksIIRInitAlloc_32f(IIR_32f** rec, const f32* taps, int count, const f32* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc_BiQuad_32f(IIR_32f** rec, const f32* taps, int count, const f32* line)
    { return initAlloc(biquads, rec, taps, count, line); }
// Besides IIR64f_32s this is the one record type with an id for biquadsDF1. With another type kind
// would give id 0, and the record would never pass checkState.
YrkStatus yrksIIRInitAlloc_BiQuad_DF1_32f(IIR_32f** rec, const f32* taps, int count, const f32* line)
    { return initAlloc(biquadsDF1, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc32f_16s(IIR32f_16s** rec, const f32* taps, int count, const f32* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc32f_BiQuad_16s(IIR32f_16s** rec, const f32* taps, int count, const f32* line)
    { return initAlloc(biquads, rec, taps, count, line); }
// Two blocks are needed for a while, the float copy of the taps and the record, and a lack of
// either gives yrkStsNoMemory. Only the record outlives the call.
YrkStatus yrksIIRInitAlloc32s_16s(IIR32s_16s** rec, const s32* taps, int count, int tf, const f32* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line, tf); }
YrkStatus yrksIIRInitAlloc32s_16s32f(IIR32s_16s** rec, const f32* taps, int count, const f32* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc32s_BiQuad_16s(IIR32s_16s** rec, const s32* taps, int count, int tf, const f32* line)
    { return initAlloc(biquads, rec, taps, count, line, tf); }
YrkStatus yrksIIRInitAlloc32s_BiQuad_16s32f(IIR32s_16s** rec, const f32* taps, int count, const f32* line)
    { return initAlloc(biquads, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc_32fc(IIR_32fc** rec, const f32c* taps, int count, const f32c* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc_BiQuad_32fc(IIR_32fc** rec, const f32c* taps, int count, const f32c* line)
    { return initAlloc(biquads, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc32fc_16sc(IIR32fc_16sc** rec, const f32c* taps, int count, const f32c* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc32fc_BiQuad_16sc(IIR32fc_16sc** rec, const f32c* taps, int count, const f32c* line)
    { return initAlloc(biquads, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc32sc_16sc(IIR32sc_16sc** rec, const s32c* taps, int count, int tf, const f32c* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line, tf); }
YrkStatus yrksIIRInitAlloc32sc_16sc32fc(IIR32sc_16sc** rec, const f32c* taps, int count, const f32c* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc32sc_BiQuad_16sc(IIR32sc_16sc** rec, const s32c* taps, int count, int tf, const f32c* line)
    { return initAlloc(biquads, rec, taps, count, line, tf); }
YrkStatus yrksIIRInitAlloc32sc_BiQuad_16sc32fc(IIR32sc_16sc** rec, const f32c* taps, int count, const f32c* line)
    { return initAlloc(biquads, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc_64f(IIR_64f** rec, const f64* taps, int count, const f64* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc_BiQuad_64f(IIR_64f** rec, const f64* taps, int count, const f64* line)
    { return initAlloc(biquads, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc64f_32f(IIR64f_32f** rec, const f64* taps, int count, const f64* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc64f_BiQuad_32f(IIR64f_32f** rec, const f64* taps, int count, const f64* line)
    { return initAlloc(biquads, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc64f_32s(IIR64f_32s** rec, const f64* taps, int count, const f64* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc64f_BiQuad_32s(IIR64f_32s** rec, const f64* taps, int count, const f64* line)
    { return initAlloc(biquads, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc64f_BiQuad_DF1_32s(IIR64f_32s** rec, const f64* taps, int count, const s32* line)
    { return initAlloc(biquadsDF1, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc64f_16s(IIR64f_16s** rec, const f64* taps, int count, const f64* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc64f_BiQuad_16s(IIR64f_16s** rec, const f64* taps, int count, const f64* line)
    { return initAlloc(biquads, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc_64fc(IIR_64fc** rec, const f64c* taps, int count, const f64c* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc_BiQuad_64fc(IIR_64fc** rec, const f64c* taps, int count, const f64c* line)
    { return initAlloc(biquads, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc64fc_32fc(IIR64fc_32fc** rec, const f64c* taps, int count, const f64c* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc64fc_BiQuad_32fc(IIR64fc_32fc** rec, const f64c* taps, int count, const f64c* line)
    { return initAlloc(biquads, rec, taps, count, line); }
// The samples are integers but the taps are doubles, so there is no tf: only integer taps come
// with a scale.
YrkStatus yrksIIRInitAlloc64fc_32sc(IIR64fc_32sc** rec, const f64c* taps, int count, const f64c* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc64fc_BiQuad_32sc(IIR64fc_32sc** rec, const f64c* taps, int count, const f64c* line)
    { return initAlloc(biquads, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc64fc_16sc(IIR64fc_16sc** rec, const f64c* taps, int count, const f64c* line)
    { return initAlloc(arbitraryOrder, rec, taps, count, line); }
YrkStatus yrksIIRInitAlloc64fc_BiQuad_16sc(IIR64fc_16sc** rec, const f64c* taps, int count, const f64c* line)
    { return initAlloc(biquads, rec, taps, count, line); }

// Each yrksIIRFree function accepts only the ids of its own record type. IIR32f_16s and IIR32s_16s
// both compute with f32 taps, yet the function of one answers yrkStsWrongState for records of the
// other.
YrkStatus yrksIIRFree_32f(IIR_32f* rec)           { return release(rec); }
YrkStatus yrksIIRFree_32fc(IIR_32fc* rec)         { return release(rec); }
YrkStatus yrksIIRFree32f_16s(IIR32f_16s* rec)     { return release(rec); }
YrkStatus yrksIIRFree32fc_16sc(IIR32fc_16sc* rec) { return release(rec); }
YrkStatus yrksIIRFree32s_16s(IIR32s_16s* rec)     { return release(rec); }
YrkStatus yrksIIRFree32sc_16sc(IIR32sc_16sc* rec) { return release(rec); }
YrkStatus yrksIIRFree_64f(IIR_64f* rec)           { return release(rec); }
YrkStatus yrksIIRFree_64fc(IIR_64fc* rec)         { return release(rec); }
YrkStatus yrksIIRFree64f_32f(IIR64f_32f* rec)     { return release(rec); }
YrkStatus yrksIIRFree64fc_32fc(IIR64fc_32fc* rec) { return release(rec); }
// Accepts three ids, the third for direct form I, so such records need no function of their own.
YrkStatus yrksIIRFree64f_32s(IIR64f_32s* rec)     { return release(rec); }
YrkStatus yrksIIRFree64fc_32sc(IIR64fc_32sc* rec) { return release(rec); }
YrkStatus yrksIIRFree64f_16s(IIR64f_16s* rec)     { return release(rec); }
YrkStatus yrksIIRFree64fc_16sc(IIR64fc_16sc* rec) { return release(rec); }
