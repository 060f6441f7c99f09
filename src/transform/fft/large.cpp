// Transforms of the large orders.
//
// Behind the bit reversal of the whole vector its points count as a matrix. Each row is transformed by itself while it
// stays in the cache. The stages that are left combine the rows; they run in the work buffer, on a few columns at a
// time.
#include "apart.h"
#include "plan.h"
#include "record.h"

namespace yrk {

namespace {

// --- The columns
// ------------------------------------------------------------------------------------------------------

// Some neighbouring columns of a matrix.
template <class Data>
struct Columns {
    Data points;
    std::size_t first, stride;
};

// One stage on as many columns as a block has, of rows that span rows lie between. Gives the twiddles of the next one.
template <bool inverse, int bits, class From, class To, class T>
[[gnu::flatten]] const T* combine(Columns<From> from, Columns<To> to, int rows, int span, const T* twiddles)
{
    constexpr int radix = 1 << bits, lanes = registerLanes<T>;
    const T* w = twiddles;
    for (int group = 0; group < rows; group += radix * span) {
        w = twiddles;
        for (int row = group; row < group + span; ++row)
            for (int column = 0; column < blockColumns<T>; column += lanes) {
                const auto place = [&](auto side, int leg) {
                    return side.first + (row + leg * span) * side.stride + column;
                };
                const auto leg = [&](int i) {
                    const Points<Vec<T>> x = at(from.points, place(from, i));
                    if (i == 0) return x;
                    const Points<Vec<T>> turn = at(Blocks<const T>{w}, (i - 1) * lanes);
                    return turned<inverse>(x, turn.re, turn.im);
                };
                butterfly<inverse, radix>(leg, [&](int i, auto x) { put(to.points, place(to, i), x); });
                w += 2 * lanes * (radix - 1);
            }
    }
    return w;
}

template <bool inverse, class Rows, class Result, class T>
void combineRows(Rows data, Result result, int order, const T* twiddles, T* work)
{
    const int bits = rowBits<T>(order), rows = 1 << bits;
    const std::size_t length = std::size_t(1) << (order - bits);
    const Columns<Blocks<T>> buffer = {{work}, 0, blockColumns<T>};
    for (std::size_t column = 0; column < length; column += blockColumns<T>) {
        int done = 0;
        const auto stage = [&](auto from, auto to) {
            const int next = stageBits(bits - done);
            twiddles = next == 2 ? combine<inverse, 2>(from, to, rows, 1 << done, twiddles)
                                 : combine<inverse, 3>(from, to, rows, 1 << done, twiddles);
            done += next;
        };
        stage(Columns<Rows>{data, column, length}, buffer);
        while (done + stageBits(bits - done) < bits) stage(buffer, buffer);
        stage(buffer, Columns<Result>{result, column, length});
    }
}

// --- The rows
// ---------------------------------------------------------------------------------------------------------

template <class T>
Blocks<T> rowsOf(Interleaved<T> data)
{
    return {data.parts};
}
template <class T>
Split<T> rowsOf(Split<T> data)
{
    return data;
}
// On points in bit-reversed order. A row that is too long to be transformed as a whole is a matrix again.
template <bool inverse, template <class> class Points, class Result, class T>
void transformMatrix(const FFTRecord<T>& record, int order, Points<T> data, Result result, const T* const* columnTables,
                     T* work)
{
    const int rowOrder = order - rowBits<T>(order);
    const std::size_t length = std::size_t(1) << rowOrder;
    for (std::size_t first = 0; first >> order == 0; first += length) {
        const Points<T> row = from(data, first);
        if (rowOrder > lastWholeOrder<T>) {
            transformMatrix<inverse>(record, rowOrder, row, rowsOf(row), columnTables + 1, work);
        } else {
            ownsFFTPass<inverse>(row, length, record.twiddleTable, work);
            if (isScaled<inverse>(record)) scale(record.scale, row, int(length));
        }
    }
    combineRows<inverse>(rowsOf(data), result, order, *columnTables, work);
}

} // namespace

template <bool inverse, template <class> class Points, class T>
void ownsFFTLarge(const FFTRecord<T>& record, int order, Points<const T> src, Points<T> dst, u8* work)
{
    ownsFFTBitRev(src, dst, order, work);
    transformMatrix<inverse>(record, order, dst, dst, record.levelTables, (T*)work);
}

// clang-format off
template void ownsFFTLarge<false>(const FFTRecord<f32>&, int, Interleaved<const f32>, Interleaved<f32>, u8*);
template void ownsFFTLarge<true>(const FFTRecord<f32>&, int, Interleaved<const f32>, Interleaved<f32>, u8*);
template void ownsFFTLarge<false>(const FFTRecord<f64>&, int, Interleaved<const f64>, Interleaved<f64>, u8*);
template void ownsFFTLarge<true>(const FFTRecord<f64>&, int, Interleaved<const f64>, Interleaved<f64>, u8*);
template void ownsFFTLarge<false>(const FFTRecord<f32>&, int, Split<const f32>, Split<f32>, u8*);
template void ownsFFTLarge<true>(const FFTRecord<f32>&, int, Split<const f32>, Split<f32>, u8*);
template void ownsFFTLarge<false>(const FFTRecord<f64>&, int, Split<const f64>, Split<f64>, u8*);
template void ownsFFTLarge<true>(const FFTRecord<f64>&, int, Split<const f64>, Split<f64>, u8*);
// clang-format on

} // namespace yrk
