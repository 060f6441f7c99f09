// Sine, twiddle, bit-reversal and split tables.
#include <array>
#include <cmath>

#include "apart.h"
#include "fft.h"
#include "plan.h"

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

template <class T>
T* nextBoundary(T* p)
{
    return (T*)((std::uintptr_t(p) + 31) & ~std::uintptr_t(31));
}

} // namespace

template <class T>
const T* ownsFFTSinTab1024()
{
    return sines<T>.data();
}

template <class T>
T* ownsFFTInitSinTab(int order, T* dst)
{
    const std::ptrdiff_t quarter = (std::ptrdiff_t(1) << order) / 4;
    if (order <= 10) {
        for (std::ptrdiff_t i = 0; i < quarter; ++i) dst[i] = sines<T>[i << (10 - order)];
        dst[quarter] = 1;
    } else {
        const f64 step = 6.283185307179586 / f64(4 * quarter);
        for (std::ptrdiff_t i = 0; i <= quarter; ++i)
            dst[i] = T(i <= quarter / 2 ? std::sin(f64(i) * step) : std::cos(f64(quarter - i) * step));
    }
    return nextBoundary(dst + quarter + 1);
}

u32* ownsFFTInitBitRevTab(int order, u32* dst)
{
    if (order < 2) return dst;
    const u32 count = (1u << order) / 4;
    u32 reversed = 0;
    for (u32 j = 0; j < count; ++j) {
        dst[j] = 2 * reversed;
        u32 bit = count / 2;
        for (; bit & reversed; bit /= 2) reversed -= bit;
        reversed += bit;
    }
    dst[count] = 0;
    return nextBoundary(dst + count + 1);
}

template <class T>
T* ownsFFTInitTwiddles(int order, const T* q, int qOrder, T* dst)
{
    if (order <= 3) return dst;
    T* p = dst;
    const Plan plan = planOf<T>(order);
    for (int done = plan.bits[0], i = 1; i < plan.stages; done += plan.bits[i++]) {
        const int radix = 1 << plan.bits[i], span = 1 << done, lanes = std::min(span, registerLanes<T>);
        for (int k = 0; k < span; k += lanes)
            for (int r = 1; r < radix; ++r, p += 2 * lanes)
                for (int lane = 0; lane < lanes; ++lane) {
                    const auto w = twiddle(std::size_t(r) * (k + lane), done + plan.bits[i], q, qOrder);
                    p[lane] = w.re;
                    p[lane + lanes] = w.im;
                }
    }
    return nextBoundary(dst + (std::size_t(2) << order));
}

// Writes entries 1 to 2^order / 4 of a split table as the split steps hold them.
template <class T>
T* splitTable(int order, T* dst, auto entry)
{
    constexpr int lanes = registerLanes<T>;
    const std::size_t quarter = (std::size_t(1) << order) / 4;
    for (std::size_t k = 1; k <= quarter; k += lanes, dst += 2 * lanes) {
        Twiddle<T> group[lanes];
        for (int i = 0; i < lanes; ++i) group[i] = entry(k + i);
        const auto w = apart(load<Vec<T>>(&group[0].re), load<Vec<T>>(&group[lanes / 2].re));
        store(dst, w.re);
        store(dst + lanes, w.im);
    }
    return nextBoundary(dst);
}

template <class T>
T* ownsFFTInitRealFwdTab(int order, const T* q, int qOrder, T* dst)
{
    return splitTable(order, dst, [=](std::size_t k) -> Twiddle<T> {
        const auto w = twiddle(k, order, q, qOrder);
        return {T(0.5) * w.re, T(0.5 + 0.5 * w.im)};
    });
}

template <class T>
T* ownsFFTInitRealInvTab(int order, const T* q, int qOrder, T* dst)
{
    return splitTable(order, dst, [=](std::size_t k) { return twiddle(k, order, q, qOrder); });
}

// clang-format off
template const f32* ownsFFTSinTab1024<f32>();
template const f64* ownsFFTSinTab1024<f64>();
template f32* ownsFFTInitSinTab<f32>(int, f32*);
template f64* ownsFFTInitSinTab<f64>(int, f64*);
template f32* ownsFFTInitTwiddles<f32>(int, const f32*, int, f32*);
template f64* ownsFFTInitTwiddles<f64>(int, const f64*, int, f64*);
template f32* ownsFFTInitRealFwdTab<f32>(int, const f32*, int, f32*);
template f64* ownsFFTInitRealFwdTab<f64>(int, const f64*, int, f64*);
template f32* ownsFFTInitRealInvTab<f32>(int, const f32*, int, f32*);
template f64* ownsFFTInitRealInvTab<f64>(int, const f64*, int, f64*);
// clang-format on

} // namespace yrk
