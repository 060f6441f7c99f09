// The coefficient blocks of a record, derived from its taps.
//
// With c = -a the recursion is y[n] = w[n] + c1 y[n-1] + ... + cN y[n-N]. Put into itself, it gives the four outputs
// from n on in terms of the N before them: y[n-1-i] enters y[n+j] with the look-ahead coefficient gj(i), and the
// numerator sum w[n] with hj = g(j-1)(0).
#include <cmath>

#include "margin.h"
#include "scalars.h"

namespace yrk::iir {
namespace {

// Fills a block from its start, with elements or with single parts of them.
template <class T>
class Writer {
public:
    explicit Writer(T* block) : next(parts(block)) {}

    template <class... X>
    void put(X... x)
    {
        ((std::memcpy(next, &x, sizeof x), next += sizeof x / sizeof *next), ...);
    }

    // The factors of the real and of the imaginary part of what a complex double multiplies.
    void quad(T z) { put(z, z.im, z.re); }

    void tapRow(T b)
    {
        if constexpr (std::is_same_v<T, f64c>) {
            quad(b);
        } else if constexpr (isComplex<T>) {
            // The factors of four samples as they are, and with their parts exchanged.
            for (int i = 0; i < 4; ++i) put(b.re, b.re);
            for (int i = 0; i < 4; ++i) put(-b.im, b.im);
        } else {
            for (int i = 0; i < Blocks<T>::tapRow; ++i) put(b);
        }
    }

    void feedbackRow(T g0, T g1, T g2, T g3)
    {
        if constexpr (std::is_same_v<T, f64c>) {
            // A group has two outputs, and half of the row stays empty.
            quad(g0), quad(g1);
            next += 8;
        } else {
            put(g0, g1, g2, g3);
            if constexpr (isComplex<T>) put(timesI(g0), timesI(g1), timesI(g2), timesI(g3));
        }
    }

private:
    Part<T>* next;
};

template <class T>
struct LookAheadRow {
    T g0, g1, g2, g3;
};

// a holds a1..aN.
template <class T>
LookAheadRow<T> lookAheadRow(const T* a, int order, int i, LookAhead rule)
{
    const auto c = [=](int k) { return k <= order ? -a[k - 1] : T{}; };
    const T g0 = c(i + 1);
    const T g1 = c(1) * g0 + c(i + 2);
    const T g2 = rule == LookAhead::factored && i == 0 ? (c(2) + g1) * c(1) : (c(1) * g1 + c(2) * g0) + c(i + 3);
    return {g0, g1, g2, ((c(1) * g2 + c(2) * g1) + c(3) * g0) + c(i + 4)};
}

// The blocks of one filter or section; the share of its margin that they take up.
template <class T>
f64 buildLookAhead(const T* taps, int order, T* numeratorBlock, T* feedbackBlock, LookAhead rule)
{
    Writer numerator(numeratorBlock), feedback(feedbackBlock);
    for (int k = 0; k <= order; ++k) numerator.tapRow(taps[k]);

    const T* a = taps + order + 1;
    f64 farthestWeights = 0;
    for (int i = 0; i < order; ++i) {
        const auto [g0, g1, g2, g3] = lookAheadRow(a, order, i, rule);
        feedback.feedbackRow(g0, g1, g2, g3);
        if constexpr (isComplex<T>) farthestWeights += std::sqrt(norm(as<f64c>(g3)));
        else farthestWeights += std::fabs(g3);
    }
    if constexpr (Blocks<T>::tailRows > 0) {
        // A complex sum is added to its own output as it is, which is cheaper than a product.
        T zero{}, own{};
        if constexpr (!isComplex<T>) own = 1;
        const auto [h1, h2, h3, h4] = lookAheadRow(a, order, 0, rule);
        feedback.feedbackRow(own, h1, h2, h3);
        feedback.feedbackRow(zero, own, h1, h2);
        feedback.feedbackRow(zero, zero, own, h1);
    }
    return shareOfMargin(a, order, farthestWeights);
}

// Row r is the response of the recursion, over eight outputs, to x[n-2+r] for r up to 9, to y[n-2] and to y[n-1].
void ownsIIRBuildOrder2Block_32f(Section<f32> taps, f32* block)
{
    const f32 b[] = {taps.b0, taps.b1, taps.b2}, c1 = -taps.a1, c2 = -taps.a2;
    std::fill_n(block, order2BlockLength, 0.0f);
    for (int j = 0; j < 8; ++j)
        for (int k = 0; k <= 2; ++k) block[8 * (j + 2 - k) + j] = b[k];
    block[8 * 10] = c2;
    block[8 * 11] = c1;
    block[8 * 11 + 1] = c2;
    for (f32* row = block; row < block + 8 * 12; row += 8) {
        row[1] += c1 * row[0];
        for (int j = 2; j < 8; ++j) row[j] = (row[j] + c1 * row[j - 1]) + c2 * row[j - 2];
    }
}

} // namespace

template <class T>
[[gnu::flatten]] void buildBlocks(Record<T>& record, LookAhead rule)
{
    using B = Blocks<T>;
    if (!record.pFbBlock) return;
    if (record.form == arbitraryOrder) {
        record.perSample = buildLookAhead(record.pTaps, record.order, record.pNumBlock, record.pFbBlock, rule) > 1;
        // That has settled the margin; the weights of eight outputs now replace those of four.
        if constexpr (std::is_same_v<T, f32>)
            if (hasOrder2Block(record.id, record.order))
                ownsIIRBuildOrder2Block_32f(sectionOf(record, 0), record.pFbBlock);
        return;
    }
    f64 share = 0;
    for (int s = 0; s < record.numBq; ++s)
        share += buildLookAhead(record.pTaps + 5 * s, 2, record.pNumBlock + s * B::numerator(2),
                                record.pFbBlock + s * B::feedback(2), rule);
    record.perSample = share > 1;
}

template void buildBlocks(Record<f32>&, LookAhead);
template void buildBlocks(Record<f32c>&, LookAhead);
template void buildBlocks(Record<f64>&, LookAhead);
template void buildBlocks(Record<f64c>&, LookAhead);

} // namespace yrk::iir
