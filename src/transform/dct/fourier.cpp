// Cosine transforms by way of a Fourier transform.
//
// Let v be the even samples, and behind them the odd ones in reverse, and V[k] the sum of v[n] e^(2 pi i n k / N). Then
//   U[k] = y[k] + i y[N - k] = c(k) e^(pi i k / 2 N) V[k].
// For an even length, v is transformed as M = N / 2 complex points, and U[k] = A[k] Z[k] + B[k] conj(Z[M - k]) of their
// bins Z. An odd length takes the first half of the bins of v itself, and U[k] = A[k] Z[k].
//
// Where the P points are no power of two, their transform is a convolution: with the chirp h[j] = e^(pi i j^2 / P),
// Z[k] = h[k] times the sum of z[j] h[j] conj(h[k - j]). The outer h[k] is part of A and B.
#include "dct.h"

#include "common/sources.h"
#include "transform/fft/convolution.h"
#include "transform/twiddle.h"

namespace yrk {

namespace {

using std::ptrdiff_t;

ptrdiff_t pointsOf(int len) { return len % 2 ? len : len / 2; }
ptrdiff_t binsOf(int len) { return (len + 1) / 2; }

// --- The order of the samples ----------------------------------------------------------------------------------------

template <class T>
WHOLE void reorder(const T* x, T* v, ptrdiff_t len)
{
    constexpr int lanes = registerLanes<T>;
    forRegisters<lanes>(len / 2, [=](ptrdiff_t i) {
        const auto a = loadOnce<Vec<T>>(x + 2 * i), b = loadOnce<Vec<T>>(x + 2 * i + lanes);
        store(v + i, everySecond<0>(a, b));
        store(v + len - lanes - i, reversed<1>(everySecond<1>(a, b)));
    });
    if (len % 2) v[len / 2] = read(x + len - 1);
}

template <class T>
WHOLE void restoreOrder(const T* v, T* x, ptrdiff_t len)
{
    constexpr int lanes = registerLanes<T>;
    forRegisters<lanes>(len / 2, [=](ptrdiff_t i) {
        store(x + 2 * i, interleaved(loadOnce<Vec<T>>(v + i), reversed<1>(load<Vec<T>>(v + len - lanes - i))));
    });
    if (len % 2) write(x + len - 1, v[len / 2]);
}

// --- Between bins and coefficients -----------------------------------------------------------------------------------

// A register from p on, upward (1) or downward (-1).
template <int way, class T>
Vec<T> loadGoing(const T* p)
{
    return way > 0 ? load<Vec<T>>(p) : reversed<1>(load<Vec<T>>(p + 1 - registerLanes<T>));
}
template <int way, class T>
void storeGoing(T* p, Vec<T> v)
{
    if (way > 0) store(p, v);
    else store(p + 1 - registerLanes<T>, reversed<1>(v));
}

// The numbers U, a register of them from k on in either way.
template <class T, class V = Vec<std::remove_const_t<T>>>
struct Coefficients {
    T* y;
    ptrdiff_t len;

    template <int way>
    Complex<V> get(ptrdiff_t k) const
    {
        return {loadGoing<way>(y + k), loadGoing<-way>(y + len - k)};
    }
    template <int way>
    void put(ptrdiff_t k, Complex<V> u) const
    {
        storeGoing<way>(y + k, u.re);
        storeGoing<-way>(y + len - k, u.im);
    }
};

// The same for Z.
template <class T, class V = Vec<T>>
struct Bins {
    static constexpr int lanes = laneCount<V>;
    T* parts;

    template <int way>
    Complex<V> get(ptrdiff_t k) const
    {
        const T* p = parts + 2 * (way > 0 ? k : k + 1 - lanes);
        const Complex<V> z = deinterleaved(loadOnce<V>(p), loadOnce<V>(p + lanes), true);
        return way > 0 ? z : Complex<V>{reversed<1>(z.re), reversed<1>(z.im)};
    }
    template <int way>
    void put(ptrdiff_t k, Complex<V> z) const
    {
        if (way > 0) store(parts + 2 * k, interleaved(z.re, z.im));
        else store(parts + 2 * (k + 1 - lanes), interleaved(reversed<1>(z.re), reversed<1>(z.im)));
    }
};

// to[k] = A[k] from[k] + B[k] conj(from[half - k]) for 0 < k < half, from both ends inward; the last registers overlap.
// The inverse has the same form.
template <class T>
WHOLE void weighBothEnds(const auto from, const auto to, ptrdiff_t half, const T* table)
{
    constexpr int lanes = registerLanes<T>;
    Blocks<const T> weights = {table};
    for (ptrdiff_t k = 1; 2 * k <= half; k += lanes, weights = yrk::from(weights, 4 * lanes)) {
        const auto weighted = [=](auto own, auto mirrored, int first) {
            const auto a = at(weights, first), b = at(weights, first + lanes);
            return twiddled<fwd>(a, own.re, own.im) + twiddled<inv>(b, mirrored.re, mirrored.im);
        };
        const auto up = from.template get<1>(k), down = from.template get<-1>(half - k);
        to.template put<1>(k, weighted(up, down, 0));
        to.template put<-1>(half - k, weighted(down, up, 2 * lanes));
    }
}

// to[k] = A[k] from[k] for 0 < k <= half.
template <class T>
WHOLE void weighOneEnd(const auto from, const auto to, ptrdiff_t half, T* table)
{
    forRegisters<registerLanes<T>>(half, [=](ptrdiff_t i) {
        const auto a = Bins<T>{table}.template get<1>(i + 1);
        to.template put<1>(i + 1, twiddled<fwd>(from.template get<1>(i + 1), a.re, a.im));
    });
}

template <class T>
void weigh(const DCTRecord<T>& record, auto from, auto to)
{
    if (record.len % 2) weighOneEnd(from, to, record.len / 2, record.table);
    else weighBothEnds<T>(from, to, record.len / 2, record.table);
}

// --- Tables ----------------------------------------------------------------------------------------------------------
// Those of the inverse hold the conjugates.

using Number = Complex<f64>;

Number times(Number a, Number b) { return twiddled<fwd>(a, b.re, b.im); }
Number conjugatedIf(bool inverse, Number a) { return inverse ? conjugated(a) : a; }
Number chirpAt(s64 j, s64 points) { return rootOfUnity(j * j % (2 * points), 2 * points); }

template <class T>
void putNumber(T* parts, ptrdiff_t i, Number a)
{
    parts[2 * i] = T(a.re);
    parts[2 * i + 1] = T(a.im);
}

// Of a power of two of values, to well below their precision.
template <class T>
long double energyOf(const T* values, ptrdiff_t count)
{
    if (count > 256) return energyOf(values, count / 2) + energyOf(values + count / 2, count / 2);
    long double sum = 0;
    for (int i = 0; i < count; ++i) sum += (long double)values[i] * values[i];
    return sum;
}

// The room of the tables that are made later serves as the FFT's work buffer.
template <bool inverse, class T>
void makeFilter(DCTRecord<T>& record)
{
    const FFTRecord<T>& fft = *record.fft;
    const ptrdiff_t all = ptrdiff_t(1) << fft.order, points = pointsOf(record.len);
    ownsZero_8u(record.filter, 2 * all * sizeof(T));
    for (ptrdiff_t j = 0; j < points; ++j) {
        const Number tap = conjugated(chirpAt(j, points)) * (1.0 / f64(all));
        if (j < binsOf(record.len)) putNumber(record.filter, j, tap);
        if (j > 0) putNumber(record.filter, all - j, tap);
    }
    const long double exact = energyOf(record.filter, 2 * all) * all;
    complexTransform<fwd>(fft, fft.order, Interleaved<T>{record.filter}, (u8*)record.table);
    // Rounded constants leave an FFT a gain that is not quite right, and a convolution meets it three times.
    const T excess = T(1.5 * (energyOf(record.filter, 2 * all) / exact - 1));
    const auto corrected = [=](Vec<T> v) { return inverse ? conjugate(v - v * excess) : v - v * excess; };
    forEach<2>(corrected, 2 * all, record.filter, record.filter);
}

template <bool inverse, class T>
void makeWeights(DCTRecord<T>& record)
{
    constexpr int lanes = registerLanes<T>;
    const s64 len = record.len, half = len / 2;
    const auto chirp = [&](s64 k) { return record.chirp ? chirpAt(k, pointsOf(record.len)) : Number{1, 0}; };
    const auto weight = [&](s64 k) { return rootOfUnity(k, 4 * len) * record.scale1; };
    if (len % 2) {
        for (s64 k = 0; k <= half; ++k) putNumber(record.table, k, conjugatedIf(inverse, times(weight(k), chirp(k))));
        return;
    }
    // V[k] = (1 - i w) / 2 Z[k] + (1 + i w) / 2 conj(Z[M - k]), where w = e^(2 pi i k / N).
    const auto split = [&](s64 k) { return rootOfUnity(5 * k + len, 4 * len) * record.scale1; }; // i w times the weight
    const auto a = [&](s64 k) { return conjugatedIf(inverse, times((weight(k) - split(k)) * 0.5, chirp(k))); };
    const auto b = [&](s64 k) {
        if (inverse) k = half - k;
        return times((weight(k) + split(k)) * 0.5, conjugated(chirp(half - k)));
    };
    T* block = record.table;
    for (s64 k = 1; 2 * k <= half; k += lanes, block += 8 * lanes)
        for (int lane = 0; lane < lanes; ++lane) {
            const s64 up = k + lane, down = half - up;
            const Number weights[] = {a(up), b(up), a(down), b(down)};
            for (int i = 0; i < 4; ++i) {
                block[2 * i * lanes + lane] = T(weights[i].re);
                block[(2 * i + 1) * lanes + lane] = T(weights[i].im);
            }
        }
}

} // namespace

int fftOrderOfDCT(int len, DCTMethod method)
{
    const ptrdiff_t needed = method == DCTMethod::chirp ? pointsOf(len) + binsOf(len) - 1 : pointsOf(len);
    return std::bit_width(u64(needed - 1));
}

template <bool inverse, class T>
void ownsDCTInitFourier(DCTRecord<T>& record)
{
    if (record.method == DCTMethod::chirp) {
        makeFilter<inverse>(record);
        const ptrdiff_t points = pointsOf(record.len);
        record.chirp = record.table;
        record.table = alignUp(record.chirp + 2 * points);
        for (ptrdiff_t j = 0; j < points; ++j) putNumber(record.chirp, j, conjugatedIf(inverse, chirpAt(j, points)));
    }
    makeWeights<inverse>(record);
}

// --- The transforms --------------------------------------------------------------------------------------------------

template <bool inverse, class T>
void ownsDCTFourier(const DCTRecord<T>& record, const T* src, T* dst, T* z)
{
    const FFTRecord<T>& fft = *record.fft;
    const ptrdiff_t len = record.len, half = len / 2, points = pointsOf(record.len);
    const bool isOdd = len % 2;
    const T scale = T(record.scale0);
    T* const end = z + (ptrdiff_t(2) << fft.order);
    // Real points lie at the end of the room for the complex ones, which need no more than the first one's place.
    T* const v = isOdd ? end - len : z;

    if constexpr (inverse) {
        const T first = read(src), middle = isOdd ? 0 : read(src + half);
        z[0] = (first + middle) * scale;
        z[1] = isOdd ? 0 : (first - middle) * scale;
        weigh(record, Coefficients<const T>{src, len}, Bins<T>{z});
        if (record.chirp) {
            convolvePadded(fft, record.filter, z, int(binsOf(record.len)));
            forEach<2>(complexProduct, 2 * points, z, z, record.chirp);
            if (isOdd) forEach(same, len, v, PartsOnly<T, 0>{z});
        } else {
            complexTransform<fwd>(fft, fft.order, Interleaved<T>{z}, (u8*)end);
        }
        restoreOrder(v, dst, len);
    } else {
        reorder(src, v, len);
        if (record.chirp) {
            if (isOdd) forEach<2>(product, 2 * points, z, forBothParts(v), record.chirp);
            else forEach<2>(complexProduct, 2 * points, z, z, record.chirp);
            convolvePadded(fft, record.filter, z, int(points));
        } else {
            complexTransform<inv>(fft, fft.order, Interleaved<T>{z}, (u8*)end);
        }
        weigh(record, Bins<T>{z}, Coefficients<T>{dst, len});
        write(dst, (isOdd ? z[0] : z[0] + z[1]) * scale);
        if (!isOdd) write(dst + half, (z[0] - z[1]) * scale);
    }
}

template void ownsDCTInitFourier<fwd>(DCTRecord<f32>&);
template void ownsDCTInitFourier<inv>(DCTRecord<f32>&);
template void ownsDCTInitFourier<fwd>(DCTRecord<f64>&);
template void ownsDCTInitFourier<inv>(DCTRecord<f64>&);
template void ownsDCTFourier<fwd>(const DCTRecord<f32>&, const f32*, f32*, f32*);
template void ownsDCTFourier<inv>(const DCTRecord<f32>&, const f32*, f32*, f32*);
template void ownsDCTFourier<fwd>(const DCTRecord<f64>&, const f64*, f64*, f64*);
template void ownsDCTFourier<inv>(const DCTRecord<f64>&, const f64*, f64*, f64*);

} // namespace yrk
