// The windows of Hamming, Hann and Blackman. Each is a function of one term c(n) = A cos(n d), d = 2 pi / (len - 1),
// and one recurrence gives the terms of all.
#include "yrks/window.h"

#include "generate/recurrence.h"
#include "window.h"

namespace yrk::window {
namespace {

// --- Shapes: from terms to weights -----------------------------------------------------------------------------------

// How the recurrence of a form runs: by how many terms it steps, and after how many it starts anew. Terms for 16-bit
// samples are in single precision, and need that often; all others only in long windows.
struct Pace {
    // Each restart given here and in the shapes is a multiple of its stride, so that a run ends on
    // a whole stride.
    int stride, restart = 1024;
};

// A shape gives the weights of a step's terms. The 16-bit samples behind the last whole stride are its leftovers.
template <class T>
struct RaisedCosine {
    static constexpr Pace pace = std::is_same_v<T, s16>    ? Pace{4, 176}
                                 : std::is_same_v<T, s16c> ? Pace{2, 88}
                                                           : Pace{partsOf<T> == 1 ? 2 : 1};
    // The amplitude is already in the terms when they arrive; the level is what they are
    // subtracted from. Hamming's 0.46 and 0.54 give 0.54 - 0.46 = 0.08 at the ends and 0.54 + 0.46
    // = 1 in the middle.
    f64 amplitude, level;

    template <class V>
    Vec<Weight<T>> weights(V c) const
    {
        // The difference is taken in the type of the terms and converted only afterwards, so terms
        // in double are not rounded before the subtraction.
        return convert<Weight<T>>(broadcast<V>(Element<V>(level)) - c);
    }
    // The level is a double, so c is widened and this weight is formed in double, while the same
    // sample in a whole stride gets a weight subtracted in single precision. The last bit may
    // differ between the two.
    s16 leftover(s16 x, f32 c) const { return weighted(x, level - c); }
};

// With h = cos(n d) / 2, the cosine of twice the angle is 8 h^2 - 1.
template <class V, class W>
V blackmanWeights(V h, W alpha)
{
    // This is 0.5 + alpha / 2 - cos(n d) / 2 - alpha / 2 * cos(2 n d), written with h alone. At
    // the ends h = 0.5 gives 0.5 + alpha - 0.5 - alpha = 0, in the middle h = -0.5 gives 1, both
    // for any alpha.
    return (W(0.5) + alpha - h) + h * h * (-4 * alpha);
}

template <class T>
struct Blackman {
    static constexpr Pace pace = std::is_same_v<T, s16>    ? Pace{4, 120}
                                 : std::is_same_v<T, s16c> ? Pace{2, 56}
                                                           : Pace{std::is_same_v<T, f64> ? 2 : 1};
    // Makes the terms cos(n d) / 2, the h that blackmanWeights expects.
    static constexpr f64 amplitude = 0.5;
    Weight<T> alpha;

    // Unlike in RaisedCosine the terms are converted first, so the polynomial is evaluated in the
    // type of the weights.
    Vec<Weight<T>> weights(auto h) const { return blackmanWeights(convert<Weight<T>>(h), alpha); }
    // The explicit f64 arguments widen h and alpha, so weight and product are formed in double.
    // The product is then rounded twice, to f32 and from there to 16 bits.
    s16 leftover(s16 x, f32 h) const { return roundedTo<s16>(f32(x * blackmanWeights<f64, f64>(h, alpha))); }
};

// For 16-bit real samples only. Its terms start anew after every 16, far more often than those of
// the unscaled shapes.
struct ScaledBlackman {
    static constexpr Pace pace{4, 16};
    static constexpr f64 amplitude = 0.5;
    f32 alpha, scale;

    // The scale is part of the weight, so a sample is multiplied and rounded once. Weights may
    // therefore lie far above 1.
    auto weights(auto h) const { return blackmanWeights(h, alpha) * scale; }
    s16 leftover(s16 x, f32 h) const { return weighted(x, weights(h)); }
};

// --- The source of weights -------------------------------------------------------------------------------------------

template <class T, class Shape>
class Cosines {
    static constexpr int stride = Shape::pace.stride;

public:
    // For len = 23 and a stride of 4, half the window is 11 and inStrides is 8. Floating-point
    // forms up to longestDrift get a run as long as that limit and so never start anew. The factor
    // is 2 cos(stride d), because c(n + stride) = 2 cos(stride d) c(n) - c(n - stride).
    Cosines(int len, Shape shape)
        : shape(shape), inStrides(len / 2 / stride * stride),
          run(isInteger<T> || len > longestDrift ? Shape::pace.restart : longestDrift), d(twoPi / (len - 1)),
          cosine(std::cos(d)), factor(2 * (stride == 1 ? cosine : std::cos(stride * d)))
    {
    }

    // Must come before the first next or rest, since the terms are empty until they are seeded.
    // From inStrides on nothing is seeded and the recurrence carries on from where it stands.
    int begin(int n)
    {
        // The first two terms are known without another cosine: A cos(0) = A, and A cos(d).
        if (n == 0) seed<0>(shape.amplitude, shape.amplitude * cosine);
        else if (n < inStrides) seed<early>(exact(n - early), exact(n - early + 1)); // leftovers never start anew
        return run;
    }
    // The index is ignored: each call takes the terms that follow those of the call before.
    Vec<Weight<T>> next(int) { return shape.weights(take<windowStep<T>>(terms)); }
    auto rest(int n)
    {
        const auto c = take<windowStep<T>>(terms);
        const auto inLanes = [weights = shape.weights(c)](auto x, int k) { return weighted(x, weights[k]); };
        // Integer forms decide for each element. With len = 23 and a stride of 4, elements 0 to 7
        // use the lane weights and 8, 9 and 10 go through leftover. The lambda keeps a pointer to
        // this source, which must outlive it.
        if constexpr (!isInteger<T>) return inLanes;
        else return [=, this](s16 x, int k) { return n + k < inStrides ? inLanes(x, k) : shape.leftover(x, c[k]); };
    }

private:
    // Real 16-bit forms start anew from the term before the run.
    static constexpr int early = std::is_same_v<T, s16>;

    // A cosine of its own, free of the error the recurrence has gathered; this is what a new start
    // is for.
    f64 exact(int n) const { return shape.amplitude * std::cos(n * d); }

    // Takes two neighbouring terms, of which the first belongs Skipped places before the element
    // where the run begins.
    template <int Skipped>
    void seed(f64 first, f64 second)
    {
        // The recurrence needs two whole strides to go on from. With a stride of 4 and one term
        // skipped that makes 9 terms, with a stride of 1 and none skipped just the two given ones.
        f64 c[Skipped + 2 * stride] = {first, second};
        // Single steps use 2 cos(d); the wider factor applies only once both strides are filled.
        continueSinusoid(c, 2 * cosine);
        // Drops the skipped term, so that the next term taken is the one for the run's first
        // element.
        terms = {c + Skipped, factor};
    }

    Shape shape;
    int inStrides, run;
    // Keep this order: cosine is initialised from d, and factor from both.
    f64 d, cosine, factor;
    Recurrence<std::conditional_t<isInteger<T>, f32, f64>, stride> terms{};
};

// The callers have checked the length before they come here, which the division by len - 1 in
// Cosines relies on.
template <class T, class Shape>
[[gnu::noinline]] YrkStatus cosineWindow(const T* src, T* dst, int len, Shape shape)
{
    return fromBothEnds(src, dst, len, Cosines<T, Shape>(len, shape));
}

// --- Operations ------------------------------------------------------------------------------------------------------

template <class T>
YrkStatus hamming(const T* src, T* dst, int len)
{
    // Three elements get no shortcut here, because Hamming's ends weigh 0.08 and not 0.
    if (const YrkStatus status = checkWindow(src, dst, len)) return status;
    return cosineWindow(src, dst, len, RaisedCosine<T>{0.46, 0.54});
}

template <class T>
YrkStatus hann(const T* src, T* dst, int len)
{
    if (const YrkStatus status = checkWindow(src, dst, len)) return status;
    // Three weights are 0, 1, 0. Forms in double take the general way even then.
    if (len == 3 && !std::is_same_v<Part<T>, f64>) return middleOfThree(src, dst);
    return cosineWindow(src, dst, len, RaisedCosine<T>{0.5, 0.5});
}

template <class T>
YrkStatus blackman(const T* src, T* dst, int len, f64 alpha)
{
    if (const YrkStatus status = checkWindow(src, dst, len)) return status;
    // The ends weigh 0 and the middle 1 whatever alpha is, so alpha plays no part for three
    // elements.
    if (len == 3) return middleOfThree(src, dst);
    return cosineWindow(src, dst, len, Blackman<T>{Weight<T>(alpha)});
}

template <class T>
YrkStatus blackmanStd(const T* src, T* dst, int len)
{
    // The constant is rounded to the type of the weights first, so single-precision forms use the
    // same alpha as a caller who passes -0.16f.
    return blackman(src, dst, len, Weight<T>(-0.16));
}

template <class T>
YrkStatus blackmanOpt(const T* src, T* dst, int len)
{
    // Tested before the cosine is used: len = 3 would divide by cos(pi / 2), which is practically
    // zero, and len = 1 by zero itself. A short length is thus reported ahead of whatever
    // checkWindow finds.
    if (len < 4) return yrkStsBadLength;
    const f64 root = 0.5 / std::cos(pi / (len - 1));
    // Alpha is -0.25 / cos^2(pi / (len - 1)): for len = 4 the cosine is 0.5, the root 1 and alpha
    // -1, and for long windows alpha approaches -0.25.
    return blackman(src, dst, len, -(root * root));
}

// Works in place only, and multiplies the window by 2^-scaleFactor: a factor of 1 halves the
// results, -1 doubles them.
YrkStatus blackmanScaled(s16* srcDst, int len, f32 alpha, int scaleFactor)
{
    if (const YrkStatus status = checkWindow(srcDst, srcDst, len)) return status;
    // This much saturates all but zeros, which an infinite scale would not leave alone.
    const f64 scale = std::ldexp(1.0, -std::max(scaleFactor, -100));
    s16* const middle = srcDst + len / 2;
    // Returns from within, so that the middle is not scaled a second time below.
    if (len == 3) {
        write(middle, halfAwayTo<s16>(read(middle) * scale));
        return middleOfThree(srcDst, srcDst);
    }
    // The middle of an odd window has weight 1, which leaves only the scale to apply. For len = 7
    // that is element 3, while the weights of the halves cover elements 0 to 2 and their mirror
    // images.
    if (len % 2 == 1) write(middle, weighted(read(middle), f32(scale)));
    return cosineWindow(srcDst, srcDst, len, ScaledBlackman{alpha, f32(scale)});
}

} // namespace
} // namespace yrk::window

using namespace yrk;
using namespace yrk::window;

// clang-format off
YrkStatus yrksWinHamming_16s(const s16* src, s16* dst, int len)    { return hamming(src, dst, len); }
// The in-place forms pass one buffer as both source and target.
YrkStatus yrksWinHamming_16s_I(s16* srcDst, int len)               { return hamming(srcDst, srcDst, len); }
YrkStatus yrksWinHamming_16sc(const s16c* src, s16c* dst, int len) { return hamming(src, dst, len); }
YrkStatus yrksWinHamming_16sc_I(s16c* srcDst, int len)             { return hamming(srcDst, srcDst, len); }
YrkStatus yrksWinHamming_32f(const f32* src, f32* dst, int len)    { return hamming(src, dst, len); }
YrkStatus yrksWinHamming_32f_I(f32* srcDst, int len)               { return hamming(srcDst, srcDst, len); }
YrkStatus yrksWinHamming_32fc(const f32c* src, f32c* dst, int len) { return hamming(src, dst, len); }
YrkStatus yrksWinHamming_32fc_I(f32c* srcDst, int len)             { return hamming(srcDst, srcDst, len); }
YrkStatus yrksWinHamming_64f(const f64* src, f64* dst, int len)    { return hamming(src, dst, len); }
YrkStatus yrksWinHamming_64f_I(f64* srcDst, int len)               { return hamming(srcDst, srcDst, len); }
YrkStatus yrksWinHamming_64fc(const f64c* src, f64c* dst, int len) { return hamming(src, dst, len); }
YrkStatus yrksWinHamming_64fc_I(f64c* srcDst, int len)             { return hamming(srcDst, srcDst, len); }

YrkStatus yrksWinHann_16s(const s16* src, s16* dst, int len)    { return hann(src, dst, len); }
YrkStatus yrksWinHann_16s_I(s16* srcDst, int len)               { return hann(srcDst, srcDst, len); }
YrkStatus yrksWinHann_16sc(const s16c* src, s16c* dst, int len) { return hann(src, dst, len); }
YrkStatus yrksWinHann_16sc_I(s16c* srcDst, int len)             { return hann(srcDst, srcDst, len); }
YrkStatus yrksWinHann_32f(const f32* src, f32* dst, int len)    { return hann(src, dst, len); }
YrkStatus yrksWinHann_32f_I(f32* srcDst, int len)               { return hann(srcDst, srcDst, len); }
YrkStatus yrksWinHann_32fc(const f32c* src, f32c* dst, int len) { return hann(src, dst, len); }
YrkStatus yrksWinHann_32fc_I(f32c* srcDst, int len)             { return hann(srcDst, srcDst, len); }
YrkStatus yrksWinHann_64f(const f64* src, f64* dst, int len)    { return hann(src, dst, len); }
YrkStatus yrksWinHann_64f_I(f64* srcDst, int len)               { return hann(srcDst, srcDst, len); }
YrkStatus yrksWinHann_64fc(const f64c* src, f64c* dst, int len) { return hann(src, dst, len); }
YrkStatus yrksWinHann_64fc_I(f64c* srcDst, int len)             { return hann(srcDst, srcDst, len); }

YrkStatus yrksWinBlackman_16s(const s16* src, s16* dst, int len, f32 alpha)    { return blackman(src, dst, len, alpha); }
YrkStatus yrksWinBlackman_16sc(const s16c* src, s16c* dst, int len, f32 alpha) { return blackman(src, dst, len, alpha); }
YrkStatus yrksWinBlackman_32f(const f32* src, f32* dst, int len, f32 alpha)    { return blackman(src, dst, len, alpha); }
YrkStatus yrksWinBlackman_32fc(const f32c* src, f32c* dst, int len, f32 alpha) { return blackman(src, dst, len, alpha); }
// The double forms take alpha in double, the others in single precision.
YrkStatus yrksWinBlackman_64f(const f64* src, f64* dst, int len, f64 alpha)    { return blackman(src, dst, len, alpha); }
YrkStatus yrksWinBlackman_64fc(const f64c* src, f64c* dst, int len, f64 alpha) { return blackman(src, dst, len, alpha); }
YrkStatus yrksWinBlackman_16s_I(s16* srcDst, int len, f32 alpha)               { return blackman(srcDst, srcDst, len, alpha); }
YrkStatus yrksWinBlackman_16sc_I(s16c* srcDst, int len, f32 alpha)             { return blackman(srcDst, srcDst, len, alpha); }
YrkStatus yrksWinBlackman_32f_I(f32* srcDst, int len, f32 alpha)               { return blackman(srcDst, srcDst, len, alpha); }
YrkStatus yrksWinBlackman_32fc_I(f32c* srcDst, int len, f32 alpha)             { return blackman(srcDst, srcDst, len, alpha); }
YrkStatus yrksWinBlackman_64f_I(f64* srcDst, int len, f64 alpha)               { return blackman(srcDst, srcDst, len, alpha); }
YrkStatus yrksWinBlackman_64fc_I(f64c* srcDst, int len, f64 alpha)             { return blackman(srcDst, srcDst, len, alpha); }

YrkStatus yrksWinBlackmanStd_16s(const s16* src, s16* dst, int len)    { return blackmanStd(src, dst, len); }
YrkStatus yrksWinBlackmanStd_16sc(const s16c* src, s16c* dst, int len) { return blackmanStd(src, dst, len); }
YrkStatus yrksWinBlackmanStd_32f(const f32* src, f32* dst, int len)    { return blackmanStd(src, dst, len); }
YrkStatus yrksWinBlackmanStd_32fc(const f32c* src, f32c* dst, int len) { return blackmanStd(src, dst, len); }
YrkStatus yrksWinBlackmanStd_64f(const f64* src, f64* dst, int len)    { return blackmanStd(src, dst, len); }
YrkStatus yrksWinBlackmanStd_64fc(const f64c* src, f64c* dst, int len) { return blackmanStd(src, dst, len); }
YrkStatus yrksWinBlackmanStd_16s_I(s16* srcDst, int len)               { return blackmanStd(srcDst, srcDst, len); }
YrkStatus yrksWinBlackmanStd_16sc_I(s16c* srcDst, int len)             { return blackmanStd(srcDst, srcDst, len); }
YrkStatus yrksWinBlackmanStd_32f_I(f32* srcDst, int len)               { return blackmanStd(srcDst, srcDst, len); }
YrkStatus yrksWinBlackmanStd_32fc_I(f32c* srcDst, int len)             { return blackmanStd(srcDst, srcDst, len); }
YrkStatus yrksWinBlackmanStd_64f_I(f64* srcDst, int len)               { return blackmanStd(srcDst, srcDst, len); }
YrkStatus yrksWinBlackmanStd_64fc_I(f64c* srcDst, int len)             { return blackmanStd(srcDst, srcDst, len); }

YrkStatus yrksWinBlackmanOpt_16s(const s16* src, s16* dst, int len)    { return blackmanOpt(src, dst, len); }
YrkStatus yrksWinBlackmanOpt_16sc(const s16c* src, s16c* dst, int len) { return blackmanOpt(src, dst, len); }
YrkStatus yrksWinBlackmanOpt_32f(const f32* src, f32* dst, int len)    { return blackmanOpt(src, dst, len); }
YrkStatus yrksWinBlackmanOpt_32fc(const f32c* src, f32c* dst, int len) { return blackmanOpt(src, dst, len); }
YrkStatus yrksWinBlackmanOpt_64f(const f64* src, f64* dst, int len)    { return blackmanOpt(src, dst, len); }
YrkStatus yrksWinBlackmanOpt_64fc(const f64c* src, f64c* dst, int len) { return blackmanOpt(src, dst, len); }
YrkStatus yrksWinBlackmanOpt_16s_I(s16* srcDst, int len)               { return blackmanOpt(srcDst, srcDst, len); }
YrkStatus yrksWinBlackmanOpt_16sc_I(s16c* srcDst, int len)             { return blackmanOpt(srcDst, srcDst, len); }
YrkStatus yrksWinBlackmanOpt_32f_I(f32* srcDst, int len)               { return blackmanOpt(srcDst, srcDst, len); }
YrkStatus yrksWinBlackmanOpt_32fc_I(f32c* srcDst, int len)             { return blackmanOpt(srcDst, srcDst, len); }
YrkStatus yrksWinBlackmanOpt_64f_I(f64* srcDst, int len)               { return blackmanOpt(srcDst, srcDst, len); }
YrkStatus yrksWinBlackmanOpt_64fc_I(f64c* srcDst, int len)             { return blackmanOpt(srcDst, srcDst, len); }

// Here alpha is an integer with 15 fractional bits: -5243 is -5243 / 32768, about -0.16.
YrkStatus yrksWinBlackmanQ15_16s(const s16* src, s16* dst, int len, int alphaQ15)    { return blackman(src, dst, len, fromQ15(alphaQ15)); }
YrkStatus yrksWinBlackmanQ15_16sc(const s16c* src, s16c* dst, int len, int alphaQ15) { return blackman(src, dst, len, fromQ15(alphaQ15)); }
YrkStatus yrksWinBlackmanQ15_16s_I(s16* srcDst, int len, int alphaQ15)               { return blackman(srcDst, srcDst, len, fromQ15(alphaQ15)); }
YrkStatus yrksWinBlackmanQ15_16sc_I(s16c* srcDst, int len, int alphaQ15)             { return blackman(srcDst, srcDst, len, fromQ15(alphaQ15)); }
YrkStatus yrksWinBlackmanQ15_16s_ISfs(s16* srcDst, int len, int alphaQ15, int sf)    { return blackmanScaled(srcDst, len, f32(fromQ15(alphaQ15)), sf); }
