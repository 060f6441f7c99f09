// Transforms of the large orders.
//
// Behind the bit reversal of the whole vector its points count as a matrix. Each row is transformed by itself while it
// stays in the cache. The stages that are left combine the rows; they run in the work buffer, on a few columns at a
// time.
#include "front.h"
#include "plan.h"
#include "transform/butterfly.h"

namespace yrk {

namespace {

// --- The columns ---------------------------------------------------------------------------------------------------

// Some neighbouring columns of a matrix whose rows lie some points apart.
template <class Data>
struct Columns {
    Data points;
    std::size_t stride;
};

// One stage, on rows whose legs lie span rows apart. Gives the twiddles of the next stage.
template <bool inverse, int radix, class Source, class Result, class T>
WHOLE const T* combineRows(Columns<Source> src, Columns<Result> dst, int rows, int span, const T* twiddles)
{
    const T* w = twiddles;
    for (int group = 0; group < rows; group += radix * span) {
        w = twiddles;
        for (int row = group; row < group + span; ++row)
            w = combine<inverse, radix>(from(src.points, row * src.stride), span * src.stride,
                                        from(dst.points, row * dst.stride), span * dst.stride, columnsAtOnce<T>, w);
    }
    return w;
}

template <bool inverse, class Rows, class Result, class T>
void transformColumns(Rows data, Result result, int order, const T* twiddles, T* work)
{
    const int bits = rowBits<T>(order);
    const std::size_t length = std::size_t(1) << (order - bits);
    const Columns<Blocks<T>> buffer = {{work}, columnsAtOnce<T>};
    for (std::size_t first = 0; first < length; first += columnsAtOnce<T>) {
        int done = 0;
        const auto stage = [&](auto src, auto dst) {
            const int next = stageBits(bits - done), span = 1 << done;
            twiddles = next == 2 ? combineRows<inverse, 4>(src, dst, 1 << bits, span, twiddles)
                                 : combineRows<inverse, 8>(src, dst, 1 << bits, span, twiddles);
            done += next;
        };
        stage(Columns<Rows>{from(data, first), length}, buffer);
        while (done + stageBits(bits - done) < bits) stage(buffer, buffer);
        stage(buffer, Columns<Result>{from(result, first), length});
    }
}

// --- The rows ------------------------------------------------------------------------------------------------------

// Rows as ownsFFTPass leaves them.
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
void transformMatrix(const FFTRecord<T>& record, int order, Points<T> data, Result result, const T* const* levelTables,
                     T* work)
{
    const int rowOrder = order - rowBits<T>(order);
    const std::size_t length = std::size_t(1) << rowOrder;
    for (std::size_t first = 0; first >> order == 0; first += length) {
        const Points<T> row = from(data, first);
        if (rowOrder > lastWholeOrder<T>) {
            transformMatrix<inverse>(record, rowOrder, row, rowsOf(row), levelTables + 1, work);
        } else {
            ownsFFTPass<inverse>(row, length, record.twiddleTable, work);
            scaleResult<inverse>(record, row, int(length));
        }
    }
    transformColumns<inverse>(rowsOf(data), result, order, *levelTables, work);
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
