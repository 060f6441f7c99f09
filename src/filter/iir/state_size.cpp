// The bytes that a record needs.
#include "record.h"

using namespace yrk;
using namespace yrk::iir;

namespace {

template <class State>
YrkStatus getStateSize(Form form, int count, int* size)
{
    if (!size) return yrkStsNullPointer;
    const int bytes = ownsIIRGetStateSize<typename State::Tap>(State::kind(form), count);
    if (bytes == 0) return yrkStsBadFilterOrder;
    *size = bytes;
    return yrkStsOk;
}

} // namespace

YrkStatus yrksIIRGetStateSize_32f(int count, int* pSize)
{
    return getStateSize<YrksIIRState_32f>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize_BiQuad_32f(int count, int* pSize)
{
    return getStateSize<YrksIIRState_32f>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize_BiQuad_DF1_32f(int count, int* pSize)
{
    return getStateSize<YrksIIRState_32f>(biquadsDF1, count, pSize);
}
YrkStatus yrksIIRGetStateSize32f_16s(int count, int* pSize)
{
    return getStateSize<YrksIIRState32f_16s>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize32f_BiQuad_16s(int count, int* pSize)
{
    return getStateSize<YrksIIRState32f_16s>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize32s_16s(int count, int* pSize)
{
    return getStateSize<YrksIIRState32s_16s>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize32s_16s32f(int count, int* pSize)
{
    return getStateSize<YrksIIRState32s_16s>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize32s_BiQuad_16s(int count, int* pSize)
{
    return getStateSize<YrksIIRState32s_16s>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize32s_BiQuad_16s32f(int count, int* pSize)
{
    return getStateSize<YrksIIRState32s_16s>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize_32fc(int count, int* pSize)
{
    return getStateSize<YrksIIRState_32fc>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize_BiQuad_32fc(int count, int* pSize)
{
    return getStateSize<YrksIIRState_32fc>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize32fc_16sc(int count, int* pSize)
{
    return getStateSize<YrksIIRState32fc_16sc>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize32fc_BiQuad_16sc(int count, int* pSize)
{
    return getStateSize<YrksIIRState32fc_16sc>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize32sc_16sc(int count, int* pSize)
{
    return getStateSize<YrksIIRState32sc_16sc>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize32sc_16sc32fc(int count, int* pSize)
{
    return getStateSize<YrksIIRState32sc_16sc>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize32sc_BiQuad_16sc(int count, int* pSize)
{
    return getStateSize<YrksIIRState32sc_16sc>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize32sc_BiQuad_16sc32fc(int count, int* pSize)
{
    return getStateSize<YrksIIRState32sc_16sc>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize_64f(int count, int* pSize)
{
    return getStateSize<YrksIIRState_64f>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize_BiQuad_64f(int count, int* pSize)
{
    return getStateSize<YrksIIRState_64f>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize64f_32f(int count, int* pSize)
{
    return getStateSize<YrksIIRState64f_32f>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize64f_BiQuad_32f(int count, int* pSize)
{
    return getStateSize<YrksIIRState64f_32f>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize64f_32s(int count, int* pSize)
{
    return getStateSize<YrksIIRState64f_32s>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize64f_BiQuad_32s(int count, int* pSize)
{
    return getStateSize<YrksIIRState64f_32s>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize64f_BiQuad_DF1_32s(int count, int* pSize)
{
    return getStateSize<YrksIIRState64f_32s>(biquadsDF1, count, pSize);
}
YrkStatus yrksIIRGetStateSize64f_16s(int count, int* pSize)
{
    return getStateSize<YrksIIRState64f_16s>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize64f_BiQuad_16s(int count, int* pSize)
{
    return getStateSize<YrksIIRState64f_16s>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize_64fc(int count, int* pSize)
{
    return getStateSize<YrksIIRState_64fc>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize_BiQuad_64fc(int count, int* pSize)
{
    return getStateSize<YrksIIRState_64fc>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize64fc_32fc(int count, int* pSize)
{
    return getStateSize<YrksIIRState64fc_32fc>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize64fc_BiQuad_32fc(int count, int* pSize)
{
    return getStateSize<YrksIIRState64fc_32fc>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize64fc_32sc(int count, int* pSize)
{
    return getStateSize<YrksIIRState64fc_32sc>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize64fc_BiQuad_32sc(int count, int* pSize)
{
    return getStateSize<YrksIIRState64fc_32sc>(biquads, count, pSize);
}
YrkStatus yrksIIRGetStateSize64fc_16sc(int count, int* pSize)
{
    return getStateSize<YrksIIRState64fc_16sc>(arbitraryOrder, count, pSize);
}
YrkStatus yrksIIRGetStateSize64fc_BiQuad_16sc(int count, int* pSize)
{
    return getStateSize<YrksIIRState64fc_16sc>(biquads, count, pSize);
}
