// Square roots of integers, real and complex, with a scale factor.
#include "yrks/math.h"

#include <cmath>

#include "frame/block.h"
#include "integer_root.h"
#include "loop.h"

using namespace yrk;

namespace {

// Narrower results may be written over their source, but not by two threads: the second would overtake the first.
template <class D, class S>
int forkUnlessOverwritten(int forkFrom, const D* dst, const S* src)
{
    return sizeof(D) < sizeof(S) && sameVector(src, dst) ? INT32_MAX : forkFrom;
}

// --- Up to 32 bits --------------------------------------------------------------------------------------------------

template <class D, class S, class Root>
YrkStatus roots(Root root, int len, D* dst, const S* src)
{
    const auto rule = [=]<class V>(YrkStatus& status, V x) {
        if constexpr (std::is_signed_v<S>) {
            if (any(x < S(0))) [[unlikely]] {
                status = yrkWrnSqrtOfNegative;
                x = maximum(x, V{});
            }
        }
        if constexpr (sizeof(S) == 1) return saturate<D>(Halves{root(convert<s32>(x).lo), root(convert<s32>(x).hi)});
        else return saturate<D>(root(convert<s32>(x)));
    };
    const int forkFrom = forkUnlessOverwritten(forkLightFrom, dst, src);
    return threaded(2, forkFrom, warningKernelOf<registerLanes<D>>(rule), len, dst, src);
}

template <class T>
YrkStatus smallRoots(const T* src, T* dst, int len, int scaleFactor)
{
    return roots([root = IntegerRoot(scaleFactor)](auto x) { return root.ofSmall(x); }, len, dst, src);
}

template <class T>
YrkStatus roots_16(const T* src, T* dst, int len, int scaleFactor)
{
    return scaleFactor >= -2 ? smallRoots(src, dst, len, scaleFactor) : roots(IntegerRoot(scaleFactor), len, dst, src);
}

// --- 64 bits, one by one --------------------------------------------------------------------------------------------

// As IntegerRoot, for a factor from -63 to 33; a result beyond 2^63 comes as that.
u64 root_64s(s64 x, int scaleFactor)
{
    const f64 estimate = std::sqrt(f64(x)) * powerOfTwo_64f(-scaleFactor);
    if (scaleFactor > 0) {
        const u64 y = s64(estimate), half = (2 * y + 1) << (scaleFactor - 1);
        return scaleFactor > 32 ? 0 : y + (x + (y & 1) > half * half);
    }
    using u128 = unsigned __int128;
    if (int(std::bit_width(u64(x))) > 126 + 2 * scaleFactor) return u64(1) << 63;
    const u128 radicand = u128(x) << -2 * scaleFactor;
    u64 y = u64(estimate);
    // Where doubles run out of bits, a step of Newton's brings the rest.
    if (estimate > 0x1p48) y += s64(std::floor(f64(s64((radicand - u128(y) * y) >> 17)) * 0x1p16 / estimate));
    return y + (radicand > u128(y) * y + y);
}

template <class D>
YrkStatus roots_64s(const s64* src, D* dst, int len, int scaleFactor)
{
    const auto kernel = [sf = std::clamp(scaleFactor, -63, 33)](std::ptrdiff_t n, D* results, const s64* elements) {
        s64 signs = 0;
        for (std::ptrdiff_t i = 0; i < n; ++i) {
            const s64 x = read(elements + i);
            signs |= x;
            write(results + i, D(std::min<u64>(root_64s(std::max<s64>(x, 0), sf), std::numeric_limits<D>::max())));
        }
        return YrkStatus(signs < 0 ? yrkWrnSqrtOfNegative : yrkStsOk);
    };
    return threaded(2, forkUnlessOverwritten(forkHeavyFrom, dst, src), kernel, len, dst, src);
}

// --- Complex: the parts are the roots of (|z| + re) / 2 and of (|z| - re) / 2 ---------------------------------------

Eight withSignOf(Eight im, Eight u, Eight v)
{
    const Eight signedV = piecewise([](auto sign, auto part) { return sign < 0 ? -part : part; }, im, v);
    return packed(saturate<s16>(u), saturate<s16>(signedV));
}

// Unscaled and to nearest, a part changes only where the number under its root passes a whole number and a quarter. So
// that may be rounded up and |z| to nearest, and floats will do.
constexpr auto complexRootUnscaled = [](Eight z) {
    const auto [re, im] = unpacked(z);
    const Eight length = IntegerRoot(0)(sumOfSquares_16s(z));
    const auto part = [](Eight twice) {
        return round(squareRoot(convert<f32>(piecewise([](auto v) { return (v + 1) >> 1; }, twice))));
    };
    return withSignOf(im, part(length + re), part(length - re));
};

YrkStatus roots_16sc(const s16c* src, s16c* dst, int len, int scaleFactor)
{
    if (scaleFactor > 8) return zeroVector(len, dst, src);
    if (scaleFactor == 0 && roundsToNearest())
        return threaded(2, forkMediumFrom, kernelOf<8>(complexRootUnscaled), len, dst, src);
    const auto rule = [factor = powerOfTwo_64f(-2 * std::max(scaleFactor, -24) - 1)](Eight z) {
        const auto [re, im] = unpacked(z);
        const auto length = squareRoot(magnitude(convert<f64>(sumOfSquares_16s(z)))), x = convert<f64>(re);
        return withSignOf(im, roundedTo<s32>(squareRoot((length + x) * factor)),
                          roundedTo<s32>(squareRoot((length - x) * factor)));
    };
    return threaded(2, forkHeavyFrom, kernelOf<8>(rule), len, dst, src);
}

} // namespace

// clang-format off
YrkStatus yrksSqrt_8u_Sfs(const u8* src, u8* dst, int len, int sf)       { return smallRoots(src, dst, len, sf); }
YrkStatus yrksSqrt_16u_Sfs(const u16* src, u16* dst, int len, int sf)    { return roots_16(src, dst, len, sf); }
YrkStatus yrksSqrt_16s_Sfs(const s16* src, s16* dst, int len, int sf)    { return roots_16(src, dst, len, sf); }
YrkStatus yrksSqrt_16sc_Sfs(const s16c* src, s16c* dst, int len, int sf) { return roots_16sc(src, dst, len, sf); }
YrkStatus yrksSqrt_32s16s_Sfs(const s32* src, s16* dst, int len, int sf) { return roots(IntegerRoot(sf), len, dst, src); }
YrkStatus yrksSqrt_64s16s_Sfs(const s64* src, s16* dst, int len, int sf) { return roots_64s(src, dst, len, sf); }
YrkStatus yrksSqrt_64s_Sfs(const s64* src, s64* dst, int len, int sf)    { return roots_64s(src, dst, len, sf); }
YrkStatus yrksSqrt_8u_ISfs(u8* srcDst, int len, int sf)                  { return yrksSqrt_8u_Sfs(srcDst, srcDst, len, sf); }
YrkStatus yrksSqrt_16u_ISfs(u16* srcDst, int len, int sf)                { return yrksSqrt_16u_Sfs(srcDst, srcDst, len, sf); }
YrkStatus yrksSqrt_16s_ISfs(s16* srcDst, int len, int sf)                { return yrksSqrt_16s_Sfs(srcDst, srcDst, len, sf); }
YrkStatus yrksSqrt_16sc_ISfs(s16c* srcDst, int len, int sf)              { return yrksSqrt_16sc_Sfs(srcDst, srcDst, len, sf); }
YrkStatus yrksSqrt_64s_ISfs(s64* srcDst, int len, int sf)                { return yrksSqrt_64s_Sfs(srcDst, srcDst, len, sf); }
