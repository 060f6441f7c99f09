// The bytes that a record needs.
#include "record.h"

using namespace yrk;
using namespace yrk::iir;

namespace {

// Tells a caller how many bytes to set aside for a filter's record. Each entry point fixes a
// record type and a form, and getStateSize turns them into the tap type and the kind that the size
// is worked out from. The count means the order for arbitraryOrder and the number of sections for
// the biquad forms. Nothing is kept between calls, and the one thing written is the caller's size,
// on success alone.
template <class State>
YrkStatus getStateSize(Form form, int count, int* size)
{
    // Tested before the count, so a null pointer is what gets reported when both are wrong.
    if (!size) return yrkStsNullPointer;
    // Records that share a tap type can still differ in kind, which is why the kind comes from
    // State and not from the form alone.
    const int bytes = ownsIIRGetStateSize<typename State::Tap>(State::kind(form), count);
    // A size of 0 stands for a count that no record can be made for. The caller's size is left as
    // it was then.
    if (bytes == 0) return yrkStsBadFilterOrder;
    *size = bytes;
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksIIRGetStateSize_32f(int count, int* size)                 { return getStateSize<IIR_32f>(arbitraryOrder, count, size); }
YrkStatus yrksIIRGetStateSize_BiQuad_32f(int count, int* size)          { return getStateSize<IIR_32f>(biquads, count, size); }
// The same record type as for the other biquads, with only the form changed. Ask with the form
// that the filter will have, as the form goes into the size.
YrkStatus yrksIIRGetStateSize_BiQuad_DF1_32f(int count, int* size)      { return getStateSize<IIR_32f>(biquadsDF1, count, size); }
YrkStatus yrksIIRGetStateSize32f_16s(int count, int* size)              { return getStateSize<IIR32f_16s>(arbitraryOrder, count, size); }
YrkStatus yrksIIRGetStateSize32f_BiQuad_16s(int count, int* size)       { return getStateSize<IIR32f_16s>(biquads, count, size); }
YrkStatus yrksIIRGetStateSize32s_16s(int count, int* size)              { return getStateSize<IIR32s_16s>(arbitraryOrder, count, size); }
// The same request as for integer taps. Those are turned into floats before they are stored, so
// the record is the same whichever taps fill it.
YrkStatus yrksIIRGetStateSize32s_16s32f(int count, int* size)           { return getStateSize<IIR32s_16s>(arbitraryOrder, count, size); }
YrkStatus yrksIIRGetStateSize32s_BiQuad_16s(int count, int* size)       { return getStateSize<IIR32s_16s>(biquads, count, size); }
YrkStatus yrksIIRGetStateSize32s_BiQuad_16s32f(int count, int* size)    { return getStateSize<IIR32s_16s>(biquads, count, size); }
// For complex filters the count is still in whole taps or sections, not in real and imaginary
// parts.
YrkStatus yrksIIRGetStateSize_32fc(int count, int* size)                { return getStateSize<IIR_32fc>(arbitraryOrder, count, size); }
YrkStatus yrksIIRGetStateSize_BiQuad_32fc(int count, int* size)         { return getStateSize<IIR_32fc>(biquads, count, size); }
YrkStatus yrksIIRGetStateSize32fc_16sc(int count, int* size)            { return getStateSize<IIR32fc_16sc>(arbitraryOrder, count, size); }
YrkStatus yrksIIRGetStateSize32fc_BiQuad_16sc(int count, int* size)     { return getStateSize<IIR32fc_16sc>(biquads, count, size); }
YrkStatus yrksIIRGetStateSize32sc_16sc(int count, int* size)            { return getStateSize<IIR32sc_16sc>(arbitraryOrder, count, size); }
// Again one record for two kinds of taps, here complex: the size doesn't depend on which of them
// will be set.
YrkStatus yrksIIRGetStateSize32sc_16sc32fc(int count, int* size)        { return getStateSize<IIR32sc_16sc>(arbitraryOrder, count, size); }
YrkStatus yrksIIRGetStateSize32sc_BiQuad_16sc(int count, int* size)     { return getStateSize<IIR32sc_16sc>(biquads, count, size); }
YrkStatus yrksIIRGetStateSize32sc_BiQuad_16sc32fc(int count, int* size) { return getStateSize<IIR32sc_16sc>(biquads, count, size); }
YrkStatus yrksIIRGetStateSize_64f(int count, int* size)                 { return getStateSize<IIR_64f>(arbitraryOrder, count, size); }
YrkStatus yrksIIRGetStateSize_BiQuad_64f(int count, int* size)          { return getStateSize<IIR_64f>(biquads, count, size); }
// The name gives the taps first and the samples second: double taps over single-precision samples.
YrkStatus yrksIIRGetStateSize64f_32f(int count, int* size)              { return getStateSize<IIR64f_32f>(arbitraryOrder, count, size); }
YrkStatus yrksIIRGetStateSize64f_BiQuad_32f(int count, int* size)       { return getStateSize<IIR64f_32f>(biquads, count, size); }
YrkStatus yrksIIRGetStateSize64f_32s(int count, int* size)              { return getStateSize<IIR64f_32s>(arbitraryOrder, count, size); }
YrkStatus yrksIIRGetStateSize64f_BiQuad_32s(int count, int* size)       { return getStateSize<IIR64f_32s>(biquads, count, size); }
YrkStatus yrksIIRGetStateSize64f_BiQuad_DF1_32s(int count, int* size)   { return getStateSize<IIR64f_32s>(biquadsDF1, count, size); }
YrkStatus yrksIIRGetStateSize64f_16s(int count, int* size)              { return getStateSize<IIR64f_16s>(arbitraryOrder, count, size); }
YrkStatus yrksIIRGetStateSize64f_BiQuad_16s(int count, int* size)       { return getStateSize<IIR64f_16s>(biquads, count, size); }
YrkStatus yrksIIRGetStateSize_64fc(int count, int* size)                { return getStateSize<IIR_64fc>(arbitraryOrder, count, size); }
YrkStatus yrksIIRGetStateSize_BiQuad_64fc(int count, int* size)         { return getStateSize<IIR_64fc>(biquads, count, size); }
YrkStatus yrksIIRGetStateSize64fc_32fc(int count, int* size)            { return getStateSize<IIR64fc_32fc>(arbitraryOrder, count, size); }
YrkStatus yrksIIRGetStateSize64fc_BiQuad_32fc(int count, int* size)     { return getStateSize<IIR64fc_32fc>(biquads, count, size); }
YrkStatus yrksIIRGetStateSize64fc_32sc(int count, int* size)            { return getStateSize<IIR64fc_32sc>(arbitraryOrder, count, size); }
YrkStatus yrksIIRGetStateSize64fc_BiQuad_32sc(int count, int* size)     { return getStateSize<IIR64fc_32sc>(biquads, count, size); }
YrkStatus yrksIIRGetStateSize64fc_16sc(int count, int* size)            { return getStateSize<IIR64fc_16sc>(arbitraryOrder, count, size); }
YrkStatus yrksIIRGetStateSize64fc_BiQuad_16sc(int count, int* size)     { return getStateSize<IIR64fc_16sc>(biquads, count, size); }
