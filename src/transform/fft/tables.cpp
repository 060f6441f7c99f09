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
// precision that rounds to the same floats as sineOfStep() does. A pass over the table serves count values of b.
template <int count>
void sinesByAddition(std::ptrdiff_t quarter, f32* dst)
{
    const std::ptrdiff_t between = quarter / 256;
    for (std::ptrdiff_t first = 0; first < between; first += count) {
        f64 sinB[count], cosB[count];
        for (int b = 0; b < count; ++b) {
            sinB[b] = sineOfStep(first + b, quarter);
            cosB[b] = sineOfStep(quarter - first - b, quarter);
        }
        constexpr int lanes = std::min(count, 4);
        using V = Lanes<f64, lanes>;
        for (int a = 0; a < 256; ++a)
            for (int b = 0; b < count; b += lanes) {
                const V sum = sines<f64>[a] * load<V>(cosB + b) + sines<f64>[256 - a] * load<V>(sinB + b);
                store(dst + a * between + first + b, __builtin_convertvector(sum, decltype(Lanes<f32, lanes>())));
            }
    }
    dst[quarter] = 1;
}

} // namespace

template <class T>
void ownsFFTInitSinTab(int order, T* dst)
{
    const std::ptrdiff_t quarter = (std::ptrdiff_t(1) << order) / 4;
    if constexpr (sizeof(T) == 4) {
        if (order >= 15) return sinesByAddition<32>(quarter, dst); // whole lines of the cache
        if (order >= 12) return sinesByAddition<4>(quarter, dst);
        if (order == 11) return sinesByAddition<2>(quarter, dst);
    }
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
    using V = Vec<T>;
    using Index = std::ptrdiff_t;
    static constexpr int lanes = registerLanes<T>;

public:
    Twiddles(Form form, int order, const T* q, int qOrder)
        : inOrder(form == Form::split), quarterOrder(order - 2), stride(qOrder - order), q(q)
    {
    }

    // use(register) for count twiddles from a on, step apart, in the lanes in which the kernels hold them.
    void forRegisters(Index a, Index step, Index count, auto use) const
    {
        for (const Index end = a + count * step; a < end;) {
            const Index turns = quadrant(a),
                        lastInside = std::min(end - 1, (turns + 1) << quarterOrder) - (lanes - 1) * step;
            if (a > lastInside) {
                use(acrossQuadrants(a, step));
                a += lanes * step;
                continue;
            }
            const Index apart = step << stride;
            for (Index sine = placeOf(a), cosine = quarter() - sine; a <= lastInside; a += lanes * step) {
                use(turned(turns, fromTable<1>(q + sine, apart), fromTable<-1>(q + cosine, apart)));
                sine += lanes * apart, cosine -= lanes * apart;
            }
        }
    }

private:
    // A quadrant ends with its last angle.
    Index quadrant(Index a) const { return std::max<Index>(a - 1, 0) >> quarterOrder; }
    // Places in the table: of the angle within its quadrant, and of a quarter of a turn.
    Index placeOf(Index a) const { return (a - (quadrant(a) << quarterOrder)) << stride; }
    Index quarter() const { return Index(1) << (quarterOrder + stride); }

    static Complex<V> turned(Index turns, V sin, V cos)
    {
        if (turns == 0) return {cos, 0 - sin};
        if (turns == 1) return {0 - sin, 0 - cos};
        if (turns == 2) return {0 - cos, sin};
        return {sin, cos};
    }

    // Without a branch: the cosine of an angle is, but for its sign, the sine of its distance from a right angle.
    Complex<V> acrossQuadrants(Index a, Index step) const
    {
        const Index right = Index(1) << quarterOrder;
        const auto distance = [&](int i) { return std::abs(((a + i * step) & (2 * right - 1)) - right) << stride; };
        const V cos = gathered([&](int i) { return q[distance(i)]; });
        const V sin = gathered([&](int i) { return q[quarter() - distance(i)]; });
        const V ahead = gathered([](int i) { return T(i); }) * T(step);
        const auto beyond = [&](int turns) { return ahead > T(turns * right - a); };
        return {beyond(3) ? cos : beyond(1) ? 0 - cos : cos, beyond(2) ? sin : 0 - sin};
    }

    // Unless the points are split, the two middle quarters of the lanes have changed places: see deinterleaved().
    static constexpr int exchanged(int lane) { return lane * 4 / lanes % 3 ? lane ^ (lanes / 4 * 3) : lane; }

    V gathered(auto element) const
    {
        const auto from = [&]<int... i>(std::integer_sequence<int, i...>)
        {
            return inOrder ? V{element(i)...} : V{element(exchanged(i))...};
        };
        return from(std::make_integer_sequence<int, lanes>());
    }

    template <int direction>
    V fromTable(const T* p, Index apart) const
    {
        if (apart > 1) {
            // One pointer that walks: left to itself, the compiler keeps one for each lane, on the stack.
            T elements[lanes];
            unrolled<0, lanes - 1>([&](int i) {
                if (i > 0) p += apart * direction;
                asm("" : "+r"(p));
                elements[i] = *p;
            });
            return gathered([&](int i) { return elements[i]; });
        }
        const V v = direction > 0 ? load<V>(p) : reversed<1>(load<V>(p + 1 - lanes));
        if (inOrder) return v;
        const auto [lower, upper] = byHalves(v, v);
        return (V)_mm256_shuffle_pd((__m256d)lower, (__m256d)upper, 0b1100);
    }

    bool inOrder;
    int quarterOrder, stride;
    const T* q;
};

// The twiddles of count butterflies from the i-th on: for each register of them, those of one leg after the other.
template <class T>
[[gnu::flatten]] T* putLegTwiddles(T* dst, Twiddles<T> twiddles, std::size_t i, std::size_t count, int bits)
{
    constexpr int reversed[] = {0, 4, 2, 6, 1, 5, 3, 7}; // three bits read backwards
    const std::size_t legs = (1 << bits) - 1;
    for (std::size_t leg = 0; leg < legs; ++leg) {
        const std::size_t power = reversed[leg + 1] >> (3 - bits);
        std::size_t place = leg * registerLanes<T>;
        twiddles.forRegisters(power * i, power, count, [&](Complex<Vec<T>> w) {
            put(Blocks<T>{dst}, std::exchange(place, place + legs * registerLanes<T>), w);
        });
    }
    return dst + 2 * legs * count;
}

} // namespace

template <class T>
void ownsFFTInitTwiddles(Form form, int order, const T* q, int qOrder, T* dst)
{
    const Plan plan = planOf<T>(order);
    for (int stage = 1; stage < plan.stages; ++stage) {
        const int reached = plan.orders[stage], before = plan.orders[stage - 1];
        dst = putLegTwiddles(dst, Twiddles(form, reached, q, qOrder), 0, 1 << before, reached - before);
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
                dst = putLegTwiddles(dst, Twiddles(form, reached, q, qOrder), (row << rowOrder) + first,
                                     columnsAtOnce<T>, bits);
        }
}

namespace {

// Entries 1 to 2^order / 4 of a real transform's table, from their twiddles.
template <class T>
[[gnu::flatten]] void realTable(int order, const T* q, int qOrder, T* dst, auto entry)
{
    std::size_t k = 0;
    Twiddles(Form::real, order, q, qOrder).forRegisters(1, 1, (1 << order) / 4, [&](Complex<Vec<T>> w) {
        put(Blocks<T>{dst}, std::exchange(k, k + registerLanes<T>), entry(w));
    });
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
