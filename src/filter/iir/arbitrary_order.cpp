// A chunk through a filter of arbitrary order N. The first N outputs use up the delay line, sample by sample. The
// others need none: a pass forms their numerator sums, and the recursion resolves them in groups. The delay line is
// then rebuilt from the last N inputs and outputs.
#include "kernels.h"
#include "recursion.h"

namespace yrk::iir {
namespace {

// The sum of the terms s(0) to s(order), the oldest input first. The brackets are part of the result.
template <class Term>
auto numeratorSum(int order, Term s)
{
    if (order == 1) return s(0) + s(1);
    if (order == 2) return (s(0) + s(1)) + s(2);
    const auto four = [=](int m) { return (s(m) + s(m + 1)) + (s(m + 3) + s(m + 2)); };
    auto sum = four(0);
    int m = 4;
    for (; m + 3 <= order; m += 4) sum = sum + four(m);
    if (m == order) return sum + s(m);
    if (m + 1 == order) return sum + (s(m) + s(m + 1));
    if (m + 2 == order) return (sum + s(m + 2)) + (s(m) + s(m + 1));
    return sum;
}

// pWork[i] = b0 x[i+N] + ... + bN x[i], for count outputs.
template <class T>
void ownsIIRNumerator(const T* x, int count, int order, const Record<T>& record)
{
    constexpr int lanes = 2 * pieceLength<T>;
    const T *b = record.pTaps, *block = record.pNumBlock;
    T* w = record.pWork;
    const auto numerator = [=](int i) { return inBothHalves(parts(block + i * pieceLength<T>)); };
    const auto sums = [=](int i) {
        return numeratorSum(order,
                            [=](int m) { return timesTap<T>(numerator, order - m, load<Wide<T>>(parts(x + i + m))); });
    };
    // From order 4 on, the outputs that fill no group add their terms one by one.
    const int bracketed = order < 4 ? count : count - count % groupLength<T>;
    int i = 0;
    if (bracketed >= lanes) {
        for (; i < bracketed - lanes; i += lanes) store(parts(w + i), sums(i));
        store(parts(w + bracketed - lanes), sums(bracketed - lanes));
        i = bracketed;
    }
    // So short a chunk has order 1 or 2, where brackets change nothing.
#pragma GCC unroll 1
    for (; i < count; ++i) {
        T sum = b[order] * read(x + i);
        for (int m = 1; m <= order; ++m) sum = sum + b[order - m] * read(x + i + m);
        w[i] = sum;
    }
}

// count outputs from y on, behind the first N.
template <int spelt, bool longer, class T>
void ownsIIRRecursion(T* y, int count, int order, const Record<T>& record)
{
    const T *w = record.pWork, *block = record.pFbBlock, *a = record.pTaps + order + 1;
    const auto feedback = [=](int i) { return loadPiece(block, i); };
    Group<T> last = groupOfPast<T>([=](int j) { return j <= spelt ? read(y - j) : T{}; });
    int i = 0;
    for (; i + groupLength<T> <= count; i += groupLength<T>) {
        last = nextGroup<spelt, longer>(feedback, last, loadGroup(w + i), y + i, order);
        storeGroup(y + i, last);
    }
#pragma GCC unroll 1
    for (; i < count; ++i)
        write(y + i, nextOutput(
                         a, order, [=](int j) { return read(y + i - j); }, w[i]));
}

// d[i] = combine(d[i], tap(i+j) * end[-j]) for the last N samples before end, the oldest first.
template <class T, class Combine>
void addToDlyLine(T* d, const T* taps, int order, const T* end, Combine combine)
{
#pragma GCC unroll 8
    for (int j = order; j >= 1; --j) {
        const T sample = read(end - j);
        for (int i = 0; i + j <= order; ++i) d[i] = combine(d[i], taps[i + j] * sample);
    }
}

template <class T>
void perSample(const T* src, T* dst, int n, const T* taps, int order, T* d)
{
    for (int i = 0; i < n; ++i) write(dst + i, ownsIIROne(read(src + i), taps, order, d));
}

// A low order is fixed at compile time, which keeps its delay line in registers. 0 stands for the others.
template <int fixed, class T>
[[gnu::flatten, gnu::noinline]] void filterChunk(const T* src, T* dst, int n, Record<T>& record)
{
    const int order = fixed ? fixed : record.order;
    const T* taps = record.pTaps;
    T copy[fixed + 1] = {};
    T* d = fixed ? copy : record.pDlyLine;
    for (int i = 0; i < fixed; ++i) copy[i] = record.pDlyLine[i];

    if (runsPerSample(record, n)) {
        perSample(src, dst, n, taps, order, d);
    } else {
        const int count = n - order;
        ownsIIRNumerator(src, count, order, record);
        perSample(src, dst, order, taps, order, d);
        for (int i = 0; i < order; ++i) d[i] = {};
        addToDlyLine(d, taps, order, src + n, [](T sum, T term) { return sum + term; });
        if constexpr (fixed) ownsIIRRecursion<fixed, false>(dst + order, count, order, record);
        else if (order % 4 == 1) ownsIIRRecursion<5, true>(dst + order, count, order, record);
        else if (order % 4 == 2) ownsIIRRecursion<6, true>(dst + order, count, order, record);
        else if (order % 4 == 3) ownsIIRRecursion<7, true>(dst + order, count, order, record);
        else ownsIIRRecursion<8, true>(dst + order, count, order, record);
        addToDlyLine(d, taps + order, order, dst + n, [](T sum, T term) { return sum - term; });
    }
    for (int i = 0; i < fixed; ++i) record.pDlyLine[i] = copy[i];
}

// Eight outputs in a step, from ten inputs and the two outputs before them. n is at least 3.
[[gnu::flatten]] void ownsIIROrder2_32f(const f32* src, f32* dst, int n, Record<f32>& record)
{
    using V = Vec<f32>;
    const auto [b0, b1, b2, a1, a2] = sectionOf(record, 0);
    f32 d[] = {record.pDlyLine[0], record.pDlyLine[1], 0};
    // Inputs are carried along: in place they are overwritten by the time they are needed again.
    f32 x2 = read(src), x1 = read(src + 1);
    f32 y2 = ownsIIROne(x2, record.pTaps, 2, d), y1 = ownsIIROne(x1, record.pTaps, 2, d);
    write(dst, y2);
    write(dst + 1, y1);

    const f32* block = record.pFbBlock;
    const auto times = [=](int row, V v) { return load<V>(block + 8 * row) * v; };
    V inputs[] = {broadcast<V>(x2), broadcast<V>(x1)}, outputs[] = {broadcast<V>(y2), broadcast<V>(y1)};
    int t = 2;
    for (; t + 8 <= n; t += 8) {
        const auto x = [=](int row) { return repeat<V>(src + t - 2 + row); };
        const auto pair = [=](int row) { return times(row, x(row)) + times(row + 1, x(row + 1)); };
        const V early = ((times(0, inputs[0]) + times(1, inputs[1])) + pair(2)) + (pair(4) + pair(6));
        const V y = early + ((times(10, outputs[0]) + times(11, outputs[1])) + pair(8));
        inputs[0] = x(8);
        inputs[1] = x(9);
        store(dst + t, y);
        const V upper = byHalves(y, y).hi;
        outputs[0] = laneAllOver(upper, 2);
        outputs[1] = laneAllOver(upper, 3);
    }
    x2 = inputs[0][0], x1 = inputs[1][0], y2 = outputs[0][0], y1 = outputs[1][0];
#pragma GCC unroll 1
    for (; t < n; ++t) {
        const f32 x = read(src + t), y = (((b2 * x2 + b1 * x1) + b0 * x) - a1 * y1) - a2 * y2;
        write(dst + t, y);
        x2 = std::exchange(x1, x);
        y2 = std::exchange(y1, y);
    }
    record.pDlyLine[0] = ((b2 * x2 + b1 * x1) - a2 * y2) - a1 * y1;
    record.pDlyLine[1] = b2 * x1 - a2 * y1;
}

} // namespace

template <class T>
void ownsIIRBlock(const T* src, T* dst, int n, Record<T>& record)
{
    if constexpr (std::is_same_v<T, f32>)
        if (hasOrder2Block(record.id, record.order) && n > 2 && !record.perSample)
            return ownsIIROrder2_32f(src, dst, n, record);

    // As many orders as leave room in the registers for their delay line.
    constexpr int mostFixed = isComplex<T> ? 4 : 8;
    [&]<int... fixed>(std::integer_sequence<int, fixed...>)
    {
        static constexpr void (*byOrder[])(const T*, T*, int, Record<T>&) = {filterChunk<fixed, T>...};
        byOrder[record.order <= mostFixed ? record.order : 0](src, dst, n, record);
    }
    (std::make_integer_sequence<int, mostFixed + 1>{});
}

template void ownsIIRBlock(const f32*, f32*, int, Record<f32>&);
template void ownsIIRBlock(const f32c*, f32c*, int, Record<f32c>&);
template void ownsIIRBlock(const f64*, f64*, int, Record<f64>&);
template void ownsIIRBlock(const f64c*, f64c*, int, Record<f64c>&);

} // namespace yrk::iir
