// (x - vSub) / vDiv, by way of the reciprocal where there is one.
#include "yrks/math.h"

#include <cmath>

#include "common/scale.h"
#include "flags.h"
#include "side_by_side.h"

using namespace yrk;

namespace {

// For complex T the offset is complex but the divisor is real, so one vDiv serves both parts.
template <class T>
YrkStatus normalize(const T* src, T* dst, int len, T vSub, Part<T> vDiv)
{
    // Refuses subnormal divisors along with 0: for f32 anything below 2^-126 in magnitude. A NaN
    // compares false and goes on into the arithmetic.
    if (std::abs(vDiv) < std::numeric_limits<Part<T>>::min()) return refuse(yrkStsZeroDivisor, len, dst, src);
    if (!hasReciprocal(vDiv))
        return elementwise([=](auto x, auto offset) { return (x - offset) / vDiv; }, len, dst, src, constant(vSub));
    // One division here replaces one for each element; the rule then only subtracts and
    // multiplies.
    const auto rule = [reciprocal = 1 / vDiv](auto x, auto offset) { return (x - offset) * reciprocal; };
    return elementwise<2>(rule, len, dst, src, constant(vSub));
}

template <class T>
YrkStatus normalize_16s(const T* src, T* dst, int len, T vSub, int vDiv, int scaleFactor)
{
    if (vDiv == 0) return refuse(yrkStsZeroDivisor, len, dst, src);
    // The checks come before the lambda below is run, so a refused call does not get as far as the
    // arithmetic.
    if (const YrkStatus status = checkVectors(len, dst, src)) return status;
    // restoringFlags() only wraps the lambda; the empty parentheses at its end run it.
    return restoringFlags(mxcsrInvalid, [=] {
        // From 2^48 on the smallest quotient saturates.
        const f32 reciprocal = 1 / f32(vDiv),
                  factor = scaleFactor > 126 ? 0 : powerOfTwo_32f(-std::max(scaleFactor, -48));
        // The difference of two 16-bit values can need 17 bits, as 32767 - (-32768) = 65535 does,
        // and f32 holds it exactly. With x = 100, vSub = 10, vDiv = 3 and scaleFactor = 1 the
        // result is 90 / 3 / 2 = 15.
        const auto rule = [=](Vec<s16> x, Vec<s16> offset) {
            return roundedTo<s16>(convert<f32>(exactDifference(x, offset)) * reciprocal * factor);
        };
        return elementwise(rule, len, dst, src, constant(vSub));
    })();
}

} // namespace

// clang-format off
YrkStatus yrksNormalize_32f(const f32* src, f32* dst, int len, f32 vSub, f32 vDiv)                 { return normalize(src, dst, len, vSub, vDiv); }
YrkStatus yrksNormalize_64f(const f64* src, f64* dst, int len, f64 vSub, f64 vDiv)                 { return normalize(src, dst, len, vSub, vDiv); }
YrkStatus yrksNormalize_32fc(const f32c* src, f32c* dst, int len, f32c vSub, f32 vDiv)             { return normalize(src, dst, len, vSub, vDiv); }
YrkStatus yrksNormalize_64fc(const f64c* src, f64c* dst, int len, f64c vSub, f64 vDiv)             { return normalize(src, dst, len, vSub, vDiv); }
YrkStatus yrksNormalize_16s_Sfs(const s16* src, s16* dst, int len, s16 vSub, int vDiv, int sf)     { return normalize_16s(src, dst, len, vSub, vDiv, sf); }
YrkStatus yrksNormalize_16sc_Sfs(const s16c* src, s16c* dst, int len, s16c vSub, int vDiv, int sf) { return normalize_16s(src, dst, len, vSub, vDiv, sf); }
