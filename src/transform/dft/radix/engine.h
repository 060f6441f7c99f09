// The kernels of the passes and what runs them. Each kind of points instantiates this in a file of its own, which
// spreads the time to compile them.
//
// There are forward passes only: the inverse transform is the conjugate of the conjugate's forward one.
#pragma once

#include "passes.h"
#include "radices.h"

namespace yrk::dft {

// The signs to flip for a conjugate, or none.
template <class T>
Vec<T> conjugating(bool inverse)
{
    static constexpr T signs[2][2] = {{0, 0}, {0, -0.}};
    return everywhere(signs[inverse]);
}

// With one column, the lanes hold neighbouring rows, and the results are transposed.
template <class R, class Src, class T>
WHOLE void ownsDFTFirst(const Pass<T>& pass, Src src, Interleaved<T> dst, bool inverse)
{
    constexpr int points = registerPoints<T>;
    const Vec<T> signs = conjugating<T>(inverse);
    const R radix(pass.matrix);
    const Index rows = pass.rows;
    const Complex<T>* w = pass.twiddles;
    if constexpr (R::most >= points) {
        // Fewer rows than lanes come with room around them.
        forRegisters<points>(std::max<Index>(rows, points), [&](Index row) {
            Vec<T> results[R::most];
            radix([&](int j) { return flipBits(pointsAt(src, row + j * rows), signs); },
                  [&](int k, Vec<T> x) { results[k] = k == 0 ? x : timesPoints(x, w + (k - 1) * points); });
            w += (radix.size - 1) * points;
#pragma GCC unroll 10
            for (int next = 0; next < radix.size; next += points) {
                const int k = std::min(next, radix.size - points);
                Vec<T> square[points];
                unrolled<0, points - 1>([&](int i) { square[i] = results[k + i]; });
                transposePoints(square);
                unrolled<0, points - 1>([&](int i) { putPoints(dst, (row + i) * radix.size + k, square[i]); });
            }
        });
    }
}

template <class R, class Src, class Dst, class T>
WHOLE void ownsDFTStage(const Pass<T>& pass, Src src, Dst dst)
{
    const R radix(pass.matrix);
    const Index columns = pass.columns, legs = columns * pass.rows;
    const Complex<T>* w = pass.twiddles;
    for (int rows = pass.rows; rows > 0; --rows) {
        forRegisters<registerPoints<T>>(columns, [&](Index i) {
            radix([&](int j) { return pointsAt(src, i + j * legs); },
                  [&](int k, Vec<T> x) { putPoints(dst, i + k * columns, k == 0 ? x : timesPoint(x, w[k - 1])); });
        });
        src = from(src, columns);
        dst = from(dst, radix.size * columns);
        w += radix.size - 1;
    }
}

// With one row, the twiddle factors are 1 and the results go where the legs were.
template <class R, class Dst, class T>
WHOLE void ownsDFTLast(const Pass<T>& pass, Interleaved<const T> src, Dst dst, bool inverse, T factor)
{
    const Vec<T> factors = flipBits(broadcast<Vec<T>>(factor), conjugating<T>(inverse));
    const R radix(pass.matrix);
    const Index columns = pass.columns;
    forRegisters<registerPoints<T>>(columns, [&](Index i) {
        radix([&](int j) { return pointsAt(src, i + j * columns); },
              [&](int k, Vec<T> x) { putPoints(dst, i + k * columns, x * factors); });
    });
}

// --- The kernel of a pass --------------------------------------------------------------------------------------------

template <class Src, class T>
void runFirst(const Pass<T>& pass, Src src, Interleaved<T> dst, bool inverse)
{
    static constexpr ByRadix<T, void (*)(const Pass<T>&, Src, Interleaved<T>, bool)> kernels(
        []<class R> { return ownsDFTFirst<R, Src, T>; });
    kernels[pass.radix](pass, src, dst, inverse);
}

template <class Src, class Dst, class T>
void runStage(const Pass<T>& pass, Src src, Dst dst)
{
    static constexpr ByRadix<T, void (*)(const Pass<T>&, Src, Dst)> kernels(
        []<class R> { return ownsDFTStage<R, Src, Dst, T>; });
    kernels[pass.radix](pass, src, dst);
}

template <class Dst, class T>
void runLast(const Pass<T>& pass, Interleaved<const T> src, Dst dst, bool inverse, T factor)
{
    static constexpr ByRadix<T, void (*)(const Pass<T>&, Interleaved<const T>, Dst, bool, T)> kernels(
        []<class R> { return ownsDFTLast<R, Dst, T>; });
    kernels[pass.radix](pass, src, dst, inverse, factor);
}

// --- The transform ---------------------------------------------------------------------------------------------------

// Twice or three times a radix has too few rows to fill a register: the first pass runs over both ends, so it runs on
// the stack.
template <template <class> class Points, class T>
[[gnu::noinline]] void runNarrow(const Pass<T>* pass, Points<const T> src, Points<T> dst, bool inverse, T factor)
{
    const int n = pass->radix * pass->rows;
    Vec<T> in[largestFactor], out[largestFactor];
    Points<T> padded;
    if constexpr (std::is_same_v<Points<T>, Split<T>>) padded = {(T*)in, (T*)in + n + registerPoints<T>};
    else padded = {(T*)in};
    putPoints(padded, n, Vec<T>{});
    forRegisters<registerPoints<T>>(n, [&](Index i) { putPoints(padded, i, pointsAt(src, i)); });
    runFirst(pass[0], readOnly(padded), Interleaved<T>{(T*)out}, inverse);
    runLast(pass[1], Interleaved<const T>{(T*)out}, dst, inverse, factor);
}

template <template <class> class Points, class T>
void ownsDFTFactor(const Passes<T>& passes, bool inverse, T factor, Points<const T> src, Points<T> dst, T* work)
{
    const Pass<T>*pass = passes.list, *last = pass + passes.count - 1;
    if (pass->rows < registerPoints<T>) return runNarrow(pass, src, dst, inverse, factor);

    // An odd number of passes begins in the destination, where that is free.
    constexpr bool isInterleaved = std::is_same_v<Points<T>, Interleaved<T>>;
    const Interleaved<T> buffer{work};
    Interleaved<T> first = buffer;
    if constexpr (isInterleaved) {
        if (passes.count % 2 == 1 && src.parts != dst.parts) first = dst;
    }
    runFirst(*pass, src, first, inverse);
    bool inBuffer = first.parts == work;
    for (++pass; pass < last; ++pass, inBuffer = !inBuffer) {
        if (inBuffer) runStage(*pass, readOnly(buffer), dst);
        else runStage(*pass, readOnly(dst), buffer);
    }
    if (!inBuffer) {
        // The last pass can run in place, unless its last register overlaps.
        if constexpr (isInterleaved) {
            if (last->columns % registerPoints<T> == 0) return runLast(*last, readOnly(dst), dst, inverse, factor);
        }
        copyPoints(readOnly(dst), buffer, last->radix * last->columns);
    }
    runLast(*last, readOnly(buffer), dst, inverse, factor);
}

} // namespace yrk::dft
