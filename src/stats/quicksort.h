// The vector quicksort. It serves wherever keys that compare equal have the same bits, so that there is only one
// result.
#pragma once

#include "common/control_word.h"
#include "keys.h"

namespace yrk {

// For 8u, 16s, 16u, 32s, 32f and 64f. Floats must have a unique order, and denormal ones must be seen.
template <class T>
void quicksort(T* keys, std::ptrdiff_t len, SortDirection direction);
template <>
void quicksort(u8* keys, std::ptrdiff_t len, SortDirection direction);

struct Oddities {
    bool notANumber, bothZeros;
};
// What keeps floats from having a unique order.
template <class T>
Oddities odditiesOf(const T* keys, std::ptrdiff_t len);

// A caller may have denormal numbers read as zeros: they would all be equal then, and a minimum would lose their bits.
template <class T>
void seeingDenormals(const auto& sort)
{
    const unsigned word = std::is_floating_point_v<T> ? _mm_getcsr() : 0;
    if (word & mxcsrDenormalsAreZero) ownSetMxcsrBits(0, mxcsrDenormalsAreZero);
    outOfLine(sort);
    if (word & mxcsrDenormalsAreZero) ownRestoreMxcsr(word);
}

} // namespace yrk
