// State records: their types, and what makes and ends those of every kind.
#pragma once

#include "plan.h"
#include "radix/odd_real.h"
#include "yrks/dft.h"

namespace yrk::dft {

// Of lengths that are no power of two.
template <class T>
constexpr int longest = (1 << ComplexFFT<T>::maxOrder) - 1;

// Whether n complex points need the chirp-z method, and that an FFT longer than there are.
template <class T>
bool isBeyondChirpZ(int n)
{
    return n > longest<T> / 2 && n <= longest<T> && methodOf(n) == Method::chirpZ;
}

template <class T>
struct Record {
    u32 id;
    s32 len;
    s32 fwdScaled, invScaled;
    T scale;
    s32 bufSize; // with the slack for aligning
    Method method;
    FFTRecord<T>* fft;                // of a power of two
    const T *realFwdTab, *realInvTab; // the split steps of an even real length
    RealPass<T> realPass;             // of an odd one with factors
    ComplexPlan<T> plan;              // of the length, of half an even real one, or of the columns of a real pass
    Tables tables;
};

// They fill the plan and the size of the work buffer, for lengths that are neither small nor a power of two.
template <class T>
YrkStatus planComplex(Record<T>& record);
template <class T>
YrkStatus planReal(Record<T>& record);

// A kind of record has an id, a way to fill its fields and a way to release what they own.
template <class FFT, u32 number>
struct FloatState : Record<typename FFT::Real> {
    using Real = typename FFT::Real;
    static constexpr u32 kind = number;

    YrkStatus init(int flag, int hint, auto planOthers)
    {
        const int n = this->len;
        if (!isScaling(flag)) return yrkStsBadScaling;
        setScaling(*this, flag, n);
        if (n <= longestSmall) return yrkStsOk;
        if ((n & (n - 1)) != 0) return n <= longest<Real> ? planOthers(*this) : yrkStsBadLength;
        FFT* inner;
        const YrkStatus status = allocateRecord(&inner, __builtin_ctz(n), flag, hint);
        if (status != yrkStsOk) return status;
        this->method = Method::powerOfTwo;
        this->fft = inner;
        return yrk::getBufSize(inner, &this->bufSize);
    }
    YrkStatus init(int flag, int hint) { return init(flag, hint, FFT::isReal ? planReal<Real> : planComplex<Real>); }

    void release()
    {
        freeRecord(static_cast<FFT*>(this->fft));
        freeRecord(this->plan.chirpZ.fft);
        this->tables.release();
    }
};

// --- The operations --------------------------------------------------------------------------------------------------

template <class State>
YrkStatus destroy(State* record)
{
    const YrkStatus status = checkRecord(record);
    if (status != yrkStsOk) return status;
    record->release();
    record->id = 0;
    yrkFree(record);
    return yrkStsOk;
}

template <class State>
YrkStatus create(State** ppSpec, int len, int flag, int hint)
{
    if (!ppSpec) return yrkStsNullPointer;
    if (len < 1) return yrkStsBadLength;
    auto* record = (State*)yrkMalloc(sizeof(State));
    if (!record) return yrkStsNoMemory;
    ownsZero_8u(record, sizeof(State));
    record->id = State::kind;
    record->len = len;
    const YrkStatus status = record->init(flag, hint);
    if (status == yrkStsOk) *ppSpec = record;
    else destroy(record);
    return status;
}

template <class State>
YrkStatus tellBufSize(const State* record, int* size)
{
    const YrkStatus status = size ? checkRecord(record) : yrkStsNullPointer;
    if (status == yrkStsOk) *size = record->bufSize;
    return status;
}

} // namespace yrk::dft

// clang-format off
struct YrksDFTState_C_32fc : yrk::dft::FloatState<YrksFFTState_C_32fc, 13> {};
struct YrksDFTState_C_32f : yrk::dft::FloatState<YrksFFTState_C_32f, 14> {};
struct YrksDFTState_R_32f : yrk::dft::FloatState<YrksFFTState_R_32f, 15> {};
struct YrksDFTState_C_64fc : yrk::dft::FloatState<YrksFFTState_C_64fc, 16> {};
struct YrksDFTState_C_64f : yrk::dft::FloatState<YrksFFTState_C_64f, 17> {};
struct YrksDFTState_R_64f : yrk::dft::FloatState<YrksFFTState_R_64f, 18> {};
// clang-format on

namespace yrk::dft {

using DFT_C_32fc = YrksDFTState_C_32fc;
using DFT_C_32f = YrksDFTState_C_32f;
using DFT_R_32f = YrksDFTState_R_32f;
using DFT_C_64fc = YrksDFTState_C_64fc;
using DFT_C_64f = YrksDFTState_C_64f;
using DFT_R_64f = YrksDFTState_R_64f;

} // namespace yrk::dft
