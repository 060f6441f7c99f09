// Arctangents.
#include "yrks/math.h"

#include <cmath>
#include <numbers>

#include "angle.h"
#include "loop.h"

using namespace yrk;

namespace {

// Takes arctan x as the angle of the point (1, |x|), with the sign of x put back; zeros,
// denormals, infinities and NaNs don't count as ordinary and are settled in careful.
template <class T>
struct Arctangent {
    using V = Vec<T>;
    // Below it the result is +0.
    static constexpr T least = sizeof(T) == 4 ? 0x1p-149 : 0x1p-1042;

    static auto ordinary(auto x) { return isNormalAndPositive(magnitude(x)); }

    template <class W>
    static W plain(W x)
    {
        // For x = -2, angle finds q = 1/2 and n = 2, which gives -(pi/2 - arctan 1/2).
        return timesSignOf(x, angle(broadcast<W>(1), magnitude(x)));
    }

    // A signalling NaN counts as an infinity.
    [[gnu::noinline]] static V careful(V x)
    {
        const V a = magnitude(x);
        const auto finite = a < infinityOf<V>;
        const V others = timesSignOf(x, choose(hasQuietBit(x), NAN, std::numbers::pi_v<T> / 2));
        // Infinities and NaNs pass through plain as 0. Where the processor reads denormals as
        // zero, 0 >= least holds, so a > 0 is needed too; -0 gives +0.
        return choose(finite, where((a >= least) & (a > 0), plain(where(finite, x))), others);
    }
};

template <class T>
constexpr auto arctan = kernelOf<registerLanes<T>, 4 * registerLanes<T>>([](auto x) {
    return evaluate(Arctangent<T>(), x);
});

} // namespace

// clang-format off
YrkStatus yrksArctan_32f(const f32* src, f32* dst, int len) { return checked(arctan<f32>, len, dst, src); }
YrkStatus yrksArctan_64f(const f64* src, f64* dst, int len) { return checked(arctan<f64>, len, dst, src); }
YrkStatus yrksArctan_32f_I(f32* srcDst, int len)            { return yrksArctan_32f(srcDst, srcDst, len); }
YrkStatus yrksArctan_64f_I(f64* srcDst, int len)            { return yrksArctan_64f(srcDst, srcDst, len); }
