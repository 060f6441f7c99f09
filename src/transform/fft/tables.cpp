// Sine, twiddle and bit-reversal tables, and those of real transforms.
#include <array>
#include <cmath>

#include "fft.h"
#include "plan.h"
#include "transform/blocks.h"

namespace yrk {

namespace {

// The sine of i / 1024 turns, for i up to a quarter of a turn, from its series in twice the precision of a double.
constexpr __float128 sineOf(int i)
{
    constexpr __float128 pi = 0x1.921fb54442d18p1 + __float128(0x1.1a62633145c07p-53);
    const bool nearQuarter = i > 128;
    const __float128 x = pi / 512 * (nearQuarter ? 256 - i : i);
    __float128 term = nearQuarter ? 1 : x, sum = 0;
    for (int n = nearQuarter ? 1 : 2; n < 34; n += 2) {
        sum += term;
        term *= -x * x / (n * (n + 1));
    }
    return sum;
}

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

template <class T>
void ownsFFTInitSinTab(int order, T* dst)
{
    const std::ptrdiff_t quarter = (std::ptrdiff_t(1) << order) / 4;
    const f64 step = 6.283185307179586 / f64(4 * quarter);
    for (std::ptrdiff_t i = 0; i <= quarter; ++i)
        dst[i] = T(i <= quarter / 2 ? std::sin(f64(i) * step) : std::cos(f64(quarter - i) * step));
}

void ownsFFTInitBitRevTab(int order, u32* dst)
{
    const u32 count = (1u << order) / 4;
    dst[0] = 0;
    for (u32 j = 1; j < count; ++j) dst[j] = dst[j / 2] / 2 + j % 2 * count;
    dst[count] = 0;
}

namespace {

// exp(-2 pi i a / 2^order) for a below 2^order. A zero is +0.
template <class T>
Complex<T> twiddle(std::size_t a, int order, const T* q, int qOrder)
{
    const std::size_t quarter = (std::size_t(1) << order) / 4;
    const int stride = qOrder - order;
    const auto sine = [&](std::size_t i) { return q[i << stride]; };
    if (a <= quarter) return {sine(quarter - a), 0 - sine(a)};
    if (a <= 2 * quarter) return {0 - sine(a - quarter), 0 - sine(2 * quarter - a)};
    if (a <= 3 * quarter) return {0 - sine(3 * quarter - a), sine(a - 2 * quarter)};
    return {sine(a - 3 * quarter), sine(4 * quarter - a)};
}

// Writes a register's lanes as the kernels hold them: the real parts, then the imaginary ones.
template <class T>
T* putTwiddles(T* dst, Form form, auto twiddleOfLane)
{
    constexpr int lanes = registerLanes<T>;
    Complex<T> w[lanes];
    for (int i = 0; i < lanes; ++i) w[i] = twiddleOfLane(i);
    put(Blocks<T>{dst}, 0, deinterleaved(load<Vec<T>>(&w[0].re), load<Vec<T>>(&w[lanes / 2].re), form == Form::split));
    return dst + 2 * lanes;
}

// The twiddles of one butterfly's legs.
template <class T>
T* putLegTwiddles(T* dst, Form form, std::size_t i, int bits, int order, const T* q, int qOrder)
{
    constexpr int reversed[] = {0, 4, 2, 6, 1, 5, 3, 7}; // three bits read backwards
    for (int leg = 1; leg < 1 << bits; ++leg) {
        const std::size_t power = reversed[leg] >> (3 - bits);
        dst = putTwiddles(dst, form, [&](int lane) { return twiddle(power * (i + lane), order, q, qOrder); });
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

// Entries 1 to 2^order / 4 of a real transform's table.
template <class T>
void realTable(int order, T* dst, auto entry)
{
    const std::size_t quarter = (std::size_t(1) << order) / 4;
    for (std::size_t k = 1; k <= quarter; k += registerLanes<T>)
        dst = putTwiddles(dst, Form::real, [&](int lane) { return entry(k + lane); });
}

} // namespace

template <class T>
void ownsFFTInitRealFwdTab(int order, const T* q, int qOrder, T* dst)
{
    realTable(order, dst, [=](std::size_t k) -> Complex<T> {
        const auto w = twiddle(k, order, q, qOrder);
        return {T(0.5) * w.re, T(0.5 + 0.5 * w.im)};
    });
}

template <class T>
void ownsFFTInitRealInvTab(int order, const T* q, int qOrder, T* dst)
{
    realTable(order, dst, [=](std::size_t k) { return twiddle(k, order, q, qOrder); });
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
