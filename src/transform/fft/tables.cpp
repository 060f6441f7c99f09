// Sine, twiddle and bit-reversal tables, and those of real transforms.
#include <array>
#include <cmath>

#include "fft.h"
#include "plan.h"
#include "transform/blocks.h"
#include "transform/sine_series.h"

namespace yrk {

namespace {

template <class T>
constexpr auto sines = [] {
    std::array<T, 257> table{};
    for (int i = 0; i < 257; ++i) table[i] = T(sineOf(i));
    return table;
}();

} // namespace

template <class T>
const T* ownsFFTSinTab1024()
{
    return sines<T>.data();
}

namespace {

f64 sineOfStep(std::ptrdiff_t i, std::ptrdiff_t quarter)
{
    const f64 step = 6.283185307179586 / f64(4 * quarter);
    return i <= quarter / 2 ? std::sin(f64(i) * step) : std::cos(f64(quarter - i) * step);
}

// sin(a + b) = sin a cos b + cos a sin b, with a from the constant table and b less than one of its steps. In double
// precision that rounds to the same floats as sineOfStep() does.
void sinesByAddition(std::ptrdiff_t quarter, f32* dst)
{
    constexpr std::ptrdiff_t atOnce = 64;
    const std::ptrdiff_t between = quarter / 256, count = std::min(between, atOnce);
    for (std::ptrdiff_t first = 0; first < between; first += count) {
        f64 sinB[atOnce], cosB[atOnce];
        for (int b = 0; b < count; ++b) {
            sinB[b] = sineOfStep(first + b, quarter);
            cosB[b] = sineOfStep(quarter - first - b, quarter);
        }
        // Two at a time: order 11 has no more.
        using Two = Lanes<f64, 2>;
        for (int a = 0; a < 256; ++a)
            for (int b = 0; b < count; b += 2) {
                const Two sum = sines<f64>[a] * load<Two>(cosB + b) + sines<f64>[256 - a] * load<Two>(sinB + b);
                store(dst + a * between + first + b, __builtin_convertvector(sum, Lanes<f32, 2>));
            }
    }
    dst[quarter] = 1;
}

} // namespace

template <class T>
void ownsFFTInitSinTab(int order, T* dst)
{
    const std::ptrdiff_t quarter = (std::ptrdiff_t(1) << order) / 4;
    if constexpr (sizeof(T) == 4)
        if (order > 10) return sinesByAddition(quarter, dst);
    for (std::ptrdiff_t i = 0; i <= quarter; ++i) dst[i] = T(sineOfStep(i, quarter));
}

void ownsFFTInitBitRevTab(int order, u32* dst)
{
    const u32 count = (1u << order) / 4;
    dst[0] = 0;
    for (std::size_t done = 1; done < count; done *= 2)
        std::transform(dst, dst + done, dst + done, [bit = count / u32(done)](u32 j) { return j + bit; });
    dst[count] = 0;
}

namespace {

// The twiddles exp(-2 pi i a / 2^order) for a below 2^order, from a table of sines. A zero is +0.
template <class T>
class Twiddles {
public:
    Twiddles(int order, const T* q, int qOrder) : q(q), order(order), stride(qOrder - order) {}

    // Those of first, first + step, and so on, in the lanes in which the kernels of a form hold them.
    Complex<Vec<T>> inLanes(Form form, std::ptrdiff_t first, std::ptrdiff_t step) const
    {
        const auto gathered = [=](auto element) {
            return form == Form::split ? inOrder<true>(element) : inOrder<false>(element);
        };
        if (quadrant(first) != quadrant(first + (lanes - 1) * step)) [[unlikely]]
            return {gathered([&](int i) { return single(first + i * step).re; }),
                    gathered([&](int i) { return single(first + i * step).im; })};
        return inQuadrant(first, [&](const T* sine, int direction) {
            return gathered([=, apart = direction * step << stride](int i) { return sine[i * apart]; });
        });
    }

private:
    static constexpr int lanes = registerLanes<T>;

    // Unless the points are split, the two middle quarters of the lanes have changed places: see deinterleaved().
    template <bool split>
    static Vec<T> inOrder(auto element)
    {
        constexpr int quarter = lanes / 4, from[] = {0, split ? 1 : 2, split ? 2 : 1, 3};
        return [&]<int... i>(std::integer_sequence<int, i...>)
        {
            return Vec<T>{element(from[i / quarter] * quarter + i % quarter)...};
        }
        (std::make_integer_sequence<int, lanes>());
    }

    // One ends with its last angle.
    std::ptrdiff_t quadrant(std::ptrdiff_t a) const { return std::max<std::ptrdiff_t>(a - 1, 0) >> (order - 2); }

    // sinesFrom(p, direction) reads the table from p on, where it goes up or down as the angle grows.
    auto inQuadrant(std::ptrdiff_t a, auto sinesFrom) const
    {
        const std::ptrdiff_t turns = quadrant(a), quarter = std::ptrdiff_t(1) << (order - 2),
                             rest = a - turns * quarter;
        const auto sin = sinesFrom(q + (rest << stride), 1), cos = sinesFrom(q + ((quarter - rest) << stride), -1);
        using Result = Complex<std::remove_const_t<decltype(sin)>>;
        if (turns == 0) return Result{cos, 0 - sin};
        if (turns == 1) return Result{0 - sin, 0 - cos};
        if (turns == 2) return Result{0 - cos, sin};
        return Result{sin, cos};
    }

    Complex<T> single(std::ptrdiff_t a) const
    {
        return inQuadrant(a, [](const T* sine, int) { return *sine; });
    }

    const T* q;
    int order, stride;
};

// The twiddles of one butterfly's legs.
template <class T>
[[gnu::flatten]] T* putLegTwiddles(T* dst, Form form, std::size_t i, int bits, int order, const T* q, int qOrder)
{
    constexpr int reversed[] = {0, 4, 2, 6, 1, 5, 3, 7}; // three bits read backwards
    for (int leg = 1; leg < 1 << bits; ++leg, dst += 2 * registerLanes<T>) {
        const std::size_t power = reversed[leg] >> (3 - bits);
        put(Blocks<T>{dst}, 0, Twiddles(order, q, qOrder).inLanes(form, power * i, power));
    }
    return dst;
}

} // namespace

template <class T>
void ownsFFTInitTwiddles(Form form, int order, const T* q, int qOrder, T* dst)
{
    const Plan plan = planOf<T>(order);
    for (int stage = 1; stage < plan.stages; ++stage) {
        const int reached = plan.orders[stage], before = plan.orders[stage - 1];
        for (int i = 0; i < 1 << before; i += registerLanes<T>)
            dst = putLegTwiddles(dst, form, i, reached - before, reached, q, qOrder);
    }
}

// What the stages that combine the rows of a matrix read, in their order: for a few columns at once.
template <class T>
void ownsFFTInitColumnTwiddles(Form form, int order, const T* q, int qOrder, T* dst)
{
    const int rowOrder = order - rowBits<T>(order);
    for (std::size_t first = 0; first >> rowOrder == 0; first += columnsAtOnce<T>)
        for (int reached = rowOrder; reached < order;) {
            const std::size_t rows = std::size_t(1) << (reached - rowOrder);
            const int bits = stageBits(order - reached);
            reached += bits;
            for (std::size_t row = 0; row < rows; ++row)
                for (std::size_t i = first; i < first + columnsAtOnce<T>; i += registerLanes<T>)
                    dst = putLegTwiddles(dst, form, (row << rowOrder) + i, bits, reached, q, qOrder);
        }
}

namespace {

// Entries 1 to 2^order / 4 of a real transform's table, from their twiddles.
template <class T>
[[gnu::flatten]] void realTable(int order, const T* q, int qOrder, T* dst, auto entry)
{
    const std::size_t quarter = (std::size_t(1) << order) / 4;
    for (std::size_t k = 0; k < quarter; k += registerLanes<T>)
        put(Blocks<T>{dst}, k, entry(Twiddles(order, q, qOrder).inLanes(Form::real, k + 1, 1)));
}

} // namespace

template <class T>
void ownsFFTInitRealFwdTab(int order, const T* q, int qOrder, T* dst)
{
    realTable(order, q, qOrder, dst, [](auto w) { return decltype(w){T(0.5) * w.re, T(0.5) + T(0.5) * w.im}; });
}

template <class T>
void ownsFFTInitRealInvTab(int order, const T* q, int qOrder, T* dst)
{
    realTable(order, q, qOrder, dst, [](auto w) { return w; });
}

// clang-format off
template const f32* ownsFFTSinTab1024<f32>();
template const f64* ownsFFTSinTab1024<f64>();
template void ownsFFTInitSinTab<f32>(int, f32*);
template void ownsFFTInitSinTab<f64>(int, f64*);
template void ownsFFTInitTwiddles<f32>(Form, int, const f32*, int, f32*);
template void ownsFFTInitTwiddles<f64>(Form, int, const f64*, int, f64*);
template void ownsFFTInitColumnTwiddles<f32>(Form, int, const f32*, int, f32*);
template void ownsFFTInitColumnTwiddles<f64>(Form, int, const f64*, int, f64*);
template void ownsFFTInitRealFwdTab<f32>(int, const f32*, int, f32*);
template void ownsFFTInitRealFwdTab<f64>(int, const f64*, int, f64*);
template void ownsFFTInitRealInvTab<f32>(int, const f32*, int, f32*);
template void ownsFFTInitRealInvTab<f64>(int, const f64*, int, f64*);
// clang-format on

} // namespace yrk
