// The pass keeps columns 0 to radix / 2, one behind the other in the work buffer, and each is transformed as a complex
// signal. Point t of column c is then bin radix t + c, and the conjugate of point rows - t is bin radix t - c.
#include "odd_real.h"

#include "radices.h"

namespace yrk::dft {

namespace {

// A short signal is done in one pass, whose radix is its length.
constexpr int longestInOnePass = 64;

// Estimates one column on the scale of costOfPasses, so that cheapestRadix can add and compare the
// results. What is neither factored nor small is priced by the square of its rows. A small column
// of 9 rows costs 200 + 30 * 9 = 470.
template <class T>
Cost costOfColumn(int rows)
{
    const Method method = methodOf(rows);
    if (method == Method::factored) return costOfPasses<T>(rows);
    return 200 + (method == Method::small ? 30 * rows : 8 * rows * rows / registerLanes<T>);
}

// Tries the odd divisors of n as radix. A length above 64 needs one up to largestFactor that
// leaves at least registerLanes rows: without it the result is 0, by which ownsDFTInitRealFactors
// would divide.
template <class T>
int cheapestRadix(int n)
{
    if (n <= longestInOnePass) return n;
    int best = 0;
    Cost least = std::numeric_limits<Cost>::max();
    for (int radix = 3; radix <= largestFactor && n / radix >= registerLanes<T>; radix += 2) {
        if (n % radix != 0) continue;
        const int half = radix / 2, rows = n / radix;
        const Cost pass = divideUp(rows, registerLanes<T>) * costOfAnyRadix(radix);
        // Larger radices are taken to have a dearer first pass still, so the search ends once that
        // pass alone exceeds the best total.
        if (pass > least) break;
        // Only half + 1 columns are transformed: for n = 105 and radix 5, 3 columns of 21 rows.
        const Cost cost = pass + (half + 1) * costOfColumn<T>(rows);
        if (cost < least) least = cost, best = radix;
    }
    return best;
}

// Each column is transformed in place, and one aligned scratch area behind the last column serves
// them in turn.
template <class T>
void transformColumns(const RealPass<T>& pass, const ComplexPlan<T>& columns, bool inverse, T* work)
{
    const Index values = 2 * pass.rows;
    T* const end = work + (pass.matrix.half + 1) * values;
    for (T* column = work; column < end; column += values) columns.run(inverse, column, column, alignUp(end));
}

template <class T>
WHOLE void ownsDFTFwdRealFirst(const RealPass<T>& pass, const T* src, T* work)
{
    using V = Vec<T>;
    const AnyRadix<T> radix(pass.matrix);
    const Index rows = pass.rows;
    Blocks<const T> twiddles{pass.twiddles};
    forRegisters<registerLanes<T>>(rows, [&](Index row) {
        const auto leg = [&](int j) { return load<V>(src + row + j * rows); };
        const auto pair = [&](int j) { return Halves{leg(j) + leg(radix.size - j), leg(j) - leg(radix.size - j)}; };
        const V sum = radix.sumPairs(leg(0), pair, [&](int c, V re, V im) {
            const Complex<V> w = at(twiddles, (c - 1) * registerLanes<T>), x = twiddled<fwd>({re, im}, w.re, w.im);
            store(work + 2 * (c * rows + row), interleaved(x.re, x.im));
        });
        // Column 0 is a plain sum of real samples, so it has no imaginary part and takes no
        // twiddle factor.
        store(work + 2 * row, interleaved(sum, V{}));
        // Each register of rows has its own block of factors, so this step has to match the order
        // in which ownsDFTInitRealFactors writes them.
        twiddles = from(twiddles, radix.matrix.half * registerLanes<T>);
    });
}

template <class T>
WHOLE void ownsDFTInvRealLast(const RealPass<T>& pass, const T* work, T* dst)
{
    using V = Vec<T>;
    const AnyRadix<T> radix(pass.matrix);
    const Index rows = pass.rows;
    Blocks<const T> twiddles{pass.twiddles};
    forRegisters<registerLanes<T>>(rows, [&](Index row) {
        const auto column = [&](int c) {
            const auto [a, b] = load<Halves<V>>(work + 2 * (c * rows + row));
            return deinterleaved(a, b, true);
        };
        const auto pair = [&](int c) {
            const Complex<V> w = at(twiddles, (c - 1) * registerLanes<T>), x = twiddled<inv>(column(c), w.re, w.im);
            // Columns c and radix - c are conjugates, so their sum is twice the real part and
            // their difference holds twice the imaginary part. That replaces the columns that
            // aren't kept.
            return Halves{x.re + x.re, x.im + x.im};
        };
        // Rows of samples j and radix - j differ just in the sign of the sines, so one sum yields
        // both. The value returned is for j = 0.
        store(dst + row, radix.sumPairs(column(0).re, pair, [&](int j, V cosines, V sines) {
            store(dst + row + j * rows, cosines + sines);
            store(dst + row + (radix.size - j) * rows, cosines - sines);
        }));
        twiddles = from(twiddles, radix.matrix.half * registerLanes<T>);
    });
}

// f(place of a bin in Perm, place of its point among the columns, whether that is its conjugate) for all but bin 0.
template <class T>
void forBins(const RealPass<T>& pass, auto f)
{
    const Index radix = pass.radix, half = radix / 2, rows = pass.rows;
    // In Perm the real part of bin k is at place 2 k - 1, after the single value of bin 0. These
    // bins are point 0 of their columns.
    for (Index c = 1; c <= half; ++c) f(2 * c - 1, 2 * c * rows, false);
    for (Index t = 1; t <= rows / 2; ++t) {
        const Index centre = 2 * radix * t - 1;
        f(centre, 2 * t, false);
        // With radix 5, 21 rows, t = 1 and c = 2, centre is 9. Bin 7 is at place 13 and comes from
        // offset 86. Bin 3 is at place 5 and comes from offset 124, which holds bin 102 = 105 - 3,
        // its conjugate.
        for (Index c = 1; c <= half; ++c) {
            f(centre + 2 * c, 2 * (c * rows + t), false);
            f(centre - 2 * c, 2 * (c * rows + rows - t), true);
        }
    }
}

} // namespace

template <class T>
YrkStatus ownsDFTInitRealFactors(RealPass<T>& pass, ComplexPlan<T>& columns, int n, Roots<T> roots, Tables& tables)
{
    constexpr int width = registerLanes<T>;
    const int radix = cheapestRadix<T>(n), rows = n / radix;
    pass = {radix, rows, nullptr, {}};
    if (!ownsDFTInitDirect(pass.matrix, radix, roots.every(rows), tables)) return yrkStsNoMemory;
    // A single row needs neither twiddle factors nor a plan for columns, and both transforms test
    // for it before they use them.
    if (rows == 1) return yrkStsOk;
    // Each row has radix / 2 factors of two parts, which makes radix - 1 values. The rows are
    // rounded up because the last register is stored whole.
    T* w = tables.allocate<T>(alignUp(rows, width) * (radix - 1));
    if (!w) return yrkStsNoMemory;
    pass.twiddles = w;
    // The same walk over the rows as in the passes gives each register the roots of its own rows,
    // wherever the last one starts.
    forRegisters<width>(rows, [&](Index row) {
        for (int c = 1; c <= radix / 2; ++c, w += 2 * width)
            for (int i = 0; i < width; ++i) w[i] = roots[c * (row + i)].re, w[width + i] = roots[c * (row + i)].im;
    });
    // Every radix-th root of length n is a root of length rows.
    return columns.init(rows, roots.every(radix), tables);
}

template <class T>
void ownsDFTFactorFwd_RToPerm(const RealPass<T>& pass, const ComplexPlan<T>& columns, const T* src, T* dst, T* work)
{
    if (pass.rows == 1) return ownsDFTDirectFwd_RToPerm(pass.matrix, src, dst);
    ownsDFTFwdRealFirst(pass, src, work);
    transformColumns(pass, columns, fwd, work);
    // By now src has been read in full, which is what lets dst be the same array.
    write(dst, work[0]);
    forBins(pass, [=](Index bin, Index point, bool isConjugate) {
        const auto x = load<OnePoint<T>>(work + point);
        store(dst + bin, isConjugate ? conjugate(x) : x);
    });
}

template <class T>
void ownsDFTFactorInv_PermToR(const RealPass<T>& pass, const ComplexPlan<T>& columns, const T* src, T* dst, T* work)
{
    if (pass.rows == 1) return ownsDFTDirectInv_PermToR(pass.matrix, src, dst);
    store(work, OnePoint<T>{read(src), 0});
    forBins(pass, [=](Index bin, Index point, bool isConjugate) {
        const auto x = load<OnePoint<T>>(src + bin);
        store(work + point, isConjugate ? conjugate(x) : x);
    });
    // forBins fills column 0 only up to point rows / 2. The column belongs to a real signal, so
    // the rest are conjugates: with 21 rows, point 20 comes from point 1. They have to be there
    // before the columns are transformed.
    for (Index t = 1, rows = pass.rows; t <= rows / 2; ++t)
        store(work + 2 * (rows - t), conjugate(load<OnePoint<T>>(work + 2 * t)));
    transformColumns(pass, columns, inv, work);
    ownsDFTInvRealLast(pass, work, dst);
}

// The templates are defined in this file, so any further type needs its own lines here.
template YrkStatus ownsDFTInitRealFactors(RealPass<f32>&, ComplexPlan<f32>&, int, Roots<f32>, Tables&);
template YrkStatus ownsDFTInitRealFactors(RealPass<f64>&, ComplexPlan<f64>&, int, Roots<f64>, Tables&);
template void ownsDFTFactorFwd_RToPerm(const RealPass<f32>&, const ComplexPlan<f32>&, const f32*, f32*, f32*);
template void ownsDFTFactorFwd_RToPerm(const RealPass<f64>&, const ComplexPlan<f64>&, const f64*, f64*, f64*);
template void ownsDFTFactorInv_PermToR(const RealPass<f32>&, const ComplexPlan<f32>&, const f32*, f32*, f32*);
template void ownsDFTFactorInv_PermToR(const RealPass<f64>&, const ComplexPlan<f64>&, const f64*, f64*, f64*);

} // namespace yrk::dft
