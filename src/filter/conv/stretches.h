// Long correlations term by term. A running sum loses what its terms are too small for: after 10^7 of them a float is
// off by one per cent. So stretches of the terms are summed from zero, and then their sums.
#pragma once

#include "arith/sums.h"
#include "sums.h"

namespace yrk {

constexpr std::ptrdiff_t mostAtOnce = 4096; // terms

// compute(sums, dst) forms the sums of one stretch. All begin with an even tap.
template <class Sample, class T = FloatOf<Sample>>
void inStretches(const Sums<Sample>& sums, T* dst, auto compute)
{
    using std::ptrdiff_t;
    constexpr ptrdiff_t outputs = 3072 / sizeof(T);
    if (std::min(sums.terms().size(), sums.signal.len) <= mostAtOnce) return compute(sums, dst);
    for (ptrdiff_t j = 0; j < sums.count; j += outputs) {
        const Sums<Sample> slice = sums.slice(j, std::min(outputs, sums.count - j));
        const Range terms = slice.terms();
        std::memset(dst + j, 0, slice.count * sizeof(T));
        for (ptrdiff_t k = terms.begin & ~1; k < terms.end; k += mostAtOnce) {
            const Sums<Sample> some = slice.only({k, std::min(k + mostAtOnce, terms.end)});
            alignas(32) T part[outputs];
            const Range met = zeroOutside({1 - some.taps.len, some.signal.len}, some.first, some.count, part);
            compute(some.slice(met.begin, met.size()), part + met.begin);
            forEach(sum, slice.count * partsOf<T>, parts(dst + j), parts(dst + j), parts(part));
        }
    }
}

} // namespace yrk
