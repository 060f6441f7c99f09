// Running averages, y = alpha * y + (1 - alpha) * u, taken in blocks so that the state waits for one product per block:
// after n terms it is alpha^n * y + the sum of c[n - 1 - i] * u[i], with c[k] = alpha^k * (1 - alpha). Most weights
// magnify rounding errors, so the order of every addition shows in the result.
#include "yrks/stats.h"

#include <array>

#include "partial_sums.h"
#include "result.h"

using namespace yrk;

namespace {

template <std::size_t N>
using Block = std::array<s32, N>;

template <class T>
struct Weights {
    explicit Weights(int alpha) : a(alpha), a2(a * a), a4(a2 * a2), a8(a4 * a4)
    {
        c[0] = 1 - alpha;
        for (int k = 1; k < 8; ++k) c[k] = c[k - 1] * a;
    }
    T a, a2, a4, a8, c[8];
};

// The largest float below 2^31 is the limit of floats, and NaN goes to the upper limit.
template <class T>
s32 roundedState(T y)
{
    return roundedTo<s32>(minimum(y, T(sizeof(T) == 4 ? 0x7FFFFF80 : INT32_MAX)));
}

// Weights from -180 to 181, whose pairs of terms are exact in 32 bits.
template <class T>
struct Linear : Weights<T> {
    using Weights<T>::a, Weights<T>::a2, Weights<T>::a4, Weights<T>::a8, Weights<T>::c;
    Linear(s32 state, int alpha) : Weights<T>(alpha), alpha(alpha), y(state) {}

    template <std::size_t N>
    void add(Block<N> u)
    {
        const auto p = [&](int k) { return T(alpha * (1 - alpha) * u[2 * k] + (1 - alpha) * u[2 * k + 1]); };
        if constexpr (N == 1) y = y * a + c[0] * u[0];
        else if constexpr (N == 2) y = y * a2 + p(0);
        else if constexpr (N == 4) y = ((sizeof(T) == 4 ? y * a4 : y * a2 * a2) + p(0) * a2) + p(1);
        else y = (y * a8 + (p(0) * (a4 * a2) + p(2) * a2)) + (p(1) * a4 + p(3));
    }
    s32 state() const { return roundedState(y); }

    int alpha;
    T y;
};

struct SinglePower : Weights<f32> {
    SinglePower(s32 state, int alpha) : Weights(alpha), y(state) {}

    template <std::size_t N>
    void add(Block<N> u)
    {
        const auto t = [&](int i) { return c[N - 1 - i] * u[i]; };
        if constexpr (N == 1) y = y * a + t(0);
        else if constexpr (N == 2) y = (y * a2 + t(0)) + t(1);
        else if constexpr (N == 4) y = (y * a4 + (t(0) + t(2))) + (t(1) + t(3));
        else y = (y * a8 + ((t(0) + t(4)) + (t(2) + t(6)))) + ((t(1) + t(5)) + (t(3) + t(7)));
    }
    s32 state() const { return roundedState(y); }

    f32 y;
};

// The short blocks keep their odd terms in a second part of the state. They come after all the long ones.
struct DoublePower : Weights<f64> {
    DoublePower(s32 state, int alpha) : Weights(alpha), y(state) {}

    template <std::size_t N>
    void add(Block<N> u)
    {
        const auto t = [&](int i) { return c[N - 1 - i] * u[i]; };
        if constexpr (N == 1) y = y * a + t(0), odd *= a;
        else if constexpr (N == 2) y = y * a2 + t(0), odd = odd * a2 + t(1);
        else if constexpr (N == 4) y = y * a4 + (t(0) + t(2)), odd = odd * a4 + (t(1) + t(3));
        else y = ((t(1) + t(3)) + (t(5) + t(7))) + ((y * a8 + (t(0) + t(2))) + (t(4) + t(6)));
    }
    s32 state() const { return roundedState(odd + y); }

    f64 y, odd = 0;
};

// Single samples up to a multiple of 16 bytes, then blocks.
template <class Average, class Term>
s32 inBlocks(Average average, Terms<Term> terms, const s16* src)
{
    for (int head = headLength(src); head > 0 && terms.left(); --head) average.add(terms.template take<1>());
    while (terms.left() >= 8) average.add(terms.template take<8>());
    if (terms.left() >= 4) average.add(terms.template take<4>());
    if (terms.left() >= 2) average.add(terms.template take<2>());
    if (terms.left()) average.add(terms.template take<1>());
    return average.state();
}

template <class Term>
s32 linearWithLargeWeight(f64 y, int alpha, Terms<Term> terms)
{
    const auto [a, a2, a4, a8, c] = Weights<f64>(alpha);
    while (terms.left() >= 4) {
        const Block<4> u = terms.template take<4>();
        y = (((y * a4 + c[3] * u[0]) + c[0] * u[3]) + c[2] * u[1]) + c[1] * u[2];
    }
    if (terms.left() >= 2) {
        const Block<2> u = terms.template take<2>();
        y = (y * a2 + c[1] * u[0]) + c[0] * u[1];
    }
    if (terms.left()) y = c[0] * terms.template take<1>()[0] + a * y;
    return s32(minimum<f64>(maximum<f64>(y, INT32_MIN), INT32_MAX));
}

auto inputs(int len, const s16* src, auto ofSample)
{
    return Terms(len, [=]<int N>(Count<N>, std::ptrdiff_t i) {
        Block<N> u;
        for (int k = 0; k < N; ++k) u[k] = ofSample(read(src + i + k));
        return u;
    });
}

} // namespace

YrkStatus yrksUpdateLinear_16s32s_I(const s16* src, int len, s32* state, int shift, s16 alpha, YrkAccuracyHint hint)
{
    const auto update = [=](int, const s16*) {
        const auto terms = inputs(len, src, [by = std::clamp(shift, 0, 15)](s32 x) { return x >> by; });
        const s32 y = read(state);
        if (alpha < -180 || alpha > 181) return linearWithLargeWeight(y, alpha, terms);
        // Floats hold all powers of these weights.
        if (hint == yrkHintFast && alpha >= -6 && alpha <= 8) return inBlocks(Linear<f32>(y, alpha), terms, src);
        return inBlocks(Linear<f64>(y, alpha), terms, src);
    };
    return reduced(update, len, state, src);
}

YrkStatus yrksUpdatePower_16s32s_I(const s16* src, int len, s32* state, int shift, s16 alpha, YrkAccuracyHint hint)
{
    const auto update = [=](int, const s16*) {
        const auto terms = inputs(len, src, [by = std::clamp(shift, 0, 31)](s32 x) { return x * x >> by; });
        if (hint == yrkHintFast) return inBlocks(SinglePower(read(state), alpha), terms, src);
        return inBlocks(DoublePower(read(state), alpha), terms, src);
    };
    return reduced(update, len, state, src);
}
