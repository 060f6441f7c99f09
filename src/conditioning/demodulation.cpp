// Frequency demodulation: the angle of a + i b, which is a sample times the conjugate of the one before.
#include "yrks/conditioning.h"

#include "common/checks.h"
#include "common/vector.h"
#include "math/side_by_side.h"

using namespace yrk;

namespace {

constexpr int lanes = registerLanes<s16>, batch = 128;

// An angle as the tangent of its distance from the nearest axis, and the way back from there.
struct Folded {
    Vec<f32> tangent;
    Vec<f32> swapped, left, below; // all bits set where |a| < |b|, where a < 0, and where b < 0
};

Vec<f32> asMask(Halves<Vec<s32>> v) { return (Vec<f32>)joined(v); }

// With masks that come from memory, g++ would do the blend of choose() lane by lane.
Vec<f32> bitwiseChoice(Vec<f32> mask, Vec<f32> a, Vec<f32> b) { return setBits(keepBits(a, mask), clearBits(b, mask)); }

Folded fold(Vec<s16> re, Vec<s16> im, Vec<s16> reBefore, Vec<s16> imBefore)
{
    // Only four values of -32768 make a wrap. Then b is 0, and any positive a has the same angle.
    const auto sums = [](auto now, auto before) {
        const Vec<s32> sum = pairProducts(now, before);
        return sum ^ (sum == INT32_MIN);
    };
    const auto a = piecewise(sums, interleaved(re, im), interleaved(reBefore, imBefore));
    const auto b = exactProduct(reBefore, im) - exactProduct(imBefore, re);
    const auto size = [](auto v) { return (Vec<s32>)_mm_abs_epi32((__m128i)v); };
    const auto negative = [](auto v) { return v >> 31; };
    const auto x = piecewise(size, a), y = piecewise(size, b);
    const Vec<f32> p = convert<f32>(x), q = convert<f32>(y);
    return {minimum(p, q) / maximum(maximum(p, q), broadcast<Vec<f32>>(1)), asMask(piecewise(std::less<>(), x, y)),
            asMask(piecewise(negative, a)), asMask(piecewise(negative, b))};
}

// Within 2e-7 for t from 0 to 1.
Vec<f32> arctangent(Vec<f32> t)
{
    const Vec<f32> s = t * t;
    return polynomial(s, {1.0f, 1.120234f, 0.28050455f, 0.008561189f}) * t /
           polynomial(s, {1.0f, 1.4535671f, 0.565031f, 0.04901759f});
}

// In units of pi / 32768, halves away from zero.
Vec<s16> unfold(const Folded& f)
{
    Vec<f32> angle = arctangent(f.tangent);
    angle = bitwiseChoice(f.swapped, 1.5707964f - angle, angle);
    angle = bitwiseChoice(f.left, 3.1415927f - angle, angle);
    const Vec<f32> sign = keepBits(f.below, broadcast<Vec<f32>>(-0.0f));
    return saturate<s16>(truncate(10430.378f * flipBits(angle, sign) + flipBits(broadcast<Vec<f32>>(0.5f), sign)));
}

// One part of the signal, a register at a time.
struct Stream {
    Vec<s16> now, before{};

    // From the next count elements, of which there may be fewer than lanes.
    void advance(const s16* src, std::ptrdiff_t count)
    {
        const Vec<s16> last = now;
        if (count >= lanes) [[likely]] {
            now = load<Vec<s16>>(src);
        } else {
            s16 few[lanes] = {};
            for (int i = 0; i < count; ++i) few[i] = read(src + i);
            now = load<Vec<s16>>(few);
        }
        before = arranged(last, now, [](int i) { return lanes - 1 + i; });
    }
};

} // namespace

YrkStatus yrksDemodulateFM_CToR_16s(const s16* srcRe, const s16* srcIm, s16* dst, int len, s16c* delayPoint)
{
    if (const YrkStatus status = checkVectors(len, srcRe, srcIm, dst, delayPoint)) return status;
    Stream re{broadcast<Vec<s16>>(read(delayPoint).re)}, im{broadcast<Vec<s16>>(read(delayPoint).im)};
    write(delayPoint, {read(srcRe + len - 1), read(srcIm + len - 1)}); // now, since dst may be a source

    // Two passes: with both divisions in one, the chain would be too long to overlap with the next.
    for (std::ptrdiff_t first = 0; first < len; first += batch) {
        const std::ptrdiff_t end = std::min<std::ptrdiff_t>(len, first + batch);
        Folded angles[batch / lanes];
        Folded* next = angles;
        for (std::ptrdiff_t n = first; n < end; n += lanes) {
            re.advance(srcRe + n, end - n);
            im.advance(srcIm + n, end - n);
            *next++ = fold(re.now, im.now, re.before, im.before);
        }
        next = angles;
        std::ptrdiff_t n = first;
        for (; n + lanes <= end; n += lanes) store(dst + n, unfold(*next++));
        if (n < end) storeFirst(dst + n, unfold(*next), end - n);
    }
    return yrkStsOk;
}
