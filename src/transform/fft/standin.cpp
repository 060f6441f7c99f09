// Until src/arith has them.
#include "common/vector.h"
#include "yrks/arith.h"

using namespace yrk;

template <class T>
static YrkStatus mulC(T val, T* srcDst, int len)
{
    if (val != 1)
        for (int i = 0; i < len; ++i) srcDst[i] *= val;
    return yrkStsOk;
}

YrkStatus yrksMulC_32f_I(f32 val, f32* srcDst, int len) { return mulC(val, srcDst, len); }
YrkStatus yrksMulC_64f_I(f64 val, f64* srcDst, int len) { return mulC(val, srcDst, len); }
