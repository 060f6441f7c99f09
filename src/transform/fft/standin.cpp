// Until src/arith has them.
#include "common/vector.h"
#include "yrks/arith.h"

using namespace yrk;

// Works in place. A factor of 1 leaves the array unread, and a length of zero or less does
// nothing; both still report success.
template <class T>
static YrkStatus mulC(T val, T* srcDst, int len)
{
    if (val != 1)
        for (int i = 0; i < len; ++i) srcDst[i] *= val;
    return yrkStsOk;
}

YrkStatus yrksMulC_32f_I(f32 val, f32* srcDst, int len) { return mulC(val, srcDst, len); }
YrkStatus yrksMulC_64f_I(f64 val, f64* srcDst, int len) { return mulC(val, srcDst, len); }

// And src/frame these.
#include <cmath>

#include "yrks/frame.h"

// Floats hold integers exactly only up to 2^24, so s32 to f32 may round: 16777217 becomes
// 16777216. The other two conversions are exact.
template <class T, class D>
static YrkStatus widen(const T* src, D* dst, int len)
{
    for (int i = 0; i < len; ++i) dst[i] = D(src[i]);
    return yrkStsOk;
}
template <class T, class D>
static YrkStatus narrow(const T* src, D* dst, int len, int sf)
{
    for (int i = 0; i < len; ++i) {
        // Divides by 2^sf, then rounds in the current floating-point mode, by default to even on
        // ties: with sf = 1, 5 gives 2 and 7 gives 4.
        const f64 x = std::nearbyint(std::ldexp(f64(src[i]), -sf));
        // Clamping precedes the cast, which is undefined out of range: 70000 becomes 32767 as s16.
        // It is done in f64 because f32 cannot hold 2147483647.
        dst[i] = D(std::clamp<f64>(x, std::numeric_limits<D>::min(), std::numeric_limits<D>::max()));
    }
    return yrkStsOk;
}
YrkStatus yrksConvert_16s32f(const s16* src, f32* dst, int len) { return widen(src, dst, len); }
YrkStatus yrksConvert_32s32f(const s32* src, f32* dst, int len) { return widen(src, dst, len); }
YrkStatus yrksConvert_32s64f(const s32* src, f64* dst, int len) { return widen(src, dst, len); }
YrkStatus yrksConvert_32f16s_Sfs(const f32* src, s16* dst, int len, int, int sf) { return narrow(src, dst, len, sf); }
YrkStatus yrksConvert_32f32s_Sfs(const f32* src, s32* dst, int len, int, int sf) { return narrow(src, dst, len, sf); }
YrkStatus yrksConvert_64f32s_Sfs(const f64* src, s32* dst, int len, int, int sf) { return narrow(src, dst, len, sf); }
