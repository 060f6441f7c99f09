// Sorts that compare, without and with indices.
#include "yrks/sort.h"

#include "exchange_sort.h"
#include "quicksort.h"

using namespace yrk;

namespace {

// Moves what is not a number to the end, and counts the rest.
std::ptrdiff_t numbersFirst(auto x, std::ptrdiff_t len)
{
    // Going backward, whatever lies between i and len has been tested and is a number, so the
    // exchange brings a tested element to i and it needn't be looked at again. From {NaN, 3, NaN,
    // 1}, i = 2 gives {NaN, 3, 1, NaN} and i = 0 gives {1, 3, NaN, NaN}, with 2 returned.
    for (std::ptrdiff_t i = len; i-- > 0;)
        if (x[i] != x[i]) x.exchange(i, --len);
    return len;
}

// Takes quicksort only where every correct order gives the same bytes. Otherwise the places of
// equal keys show in the result, and ExchangeSort decides them. What is not a number ends up last
// in both directions, as it is moved away before the direction matters.
template <SortDirection direction, class Elements>
void sortElements(Elements x, std::ptrdiff_t len)
{
    constexpr bool floats = std::is_floating_point_v<typename Elements::Key>;
    // Equal integers can't be told apart, but their indices can.
    bool unique = !Elements::indexed;
    if constexpr (floats) {
        const Oddities found = odditiesOf(x.keys, len);
        if (found.notANumber) len = numbersFirst(x, len);
        // -0 and +0 compare equal and yet differ in their bits, so an array with both has more
        // than one sorted order.
        unique &= !found.bothZeros;
    }
    // Taking out what is not a number can leave nothing to sort, even from a long array.
    if (len < 2) return;
    // quicksort gets the bare keys and would leave indices behind; indexed elements never come
    // here, since unique starts as false for them. For plain integers it stays true, so they need
    // no ExchangeSort at all.
    if (unique) quicksort(x.keys, len, direction);
    else if constexpr (floats || Elements::indexed) ExchangeSort<direction, Elements>(x, len).sort(0, len - 1);
}

template <SortDirection direction, class T>
YrkStatus sort(T* keys, int len)
{
    const YrkStatus status = checkVectors(len, keys);
    // Where denormals count as zeros, different tiny keys would compare equal and could stay out
    // of order, so the whole sort runs inside this call.
    if (status == yrkStsOk) seeingDenormals<T>([=] { sortElements<direction>(Keys<T, false>{keys}, len); });
    return status;
}

template <SortDirection direction, class T>
YrkStatus sort(T* keys, int* indices, int len)
{
    const YrkStatus status = checkVectors(len, keys, indices);
    if (status != yrkStsOk) return status;
    // The indices are only output: what the caller had there is lost, though not before the
    // arguments have passed the test. Each index then travels with its key, so ascending {30, 10,
    // 20} gives the keys {10, 20, 30} and the indices {1, 2, 0}.
    for (int i = 0; i < len; ++i) write(indices + i, i);
    seeingDenormals<T>([=] { sortElements<direction>(Keys<T, true>{keys, indices}, len); });
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksSortAscend_8u_I(u8* keys, int len)    { return sort<ascending>(keys, len); }
YrkStatus yrksSortAscend_16s_I(s16* keys, int len)  { return sort<ascending>(keys, len); }
YrkStatus yrksSortAscend_16u_I(u16* keys, int len)  { return sort<ascending>(keys, len); }
YrkStatus yrksSortAscend_32s_I(s32* keys, int len)  { return sort<ascending>(keys, len); }
YrkStatus yrksSortAscend_32f_I(f32* keys, int len)  { return sort<ascending>(keys, len); }
YrkStatus yrksSortAscend_64f_I(f64* keys, int len)  { return sort<ascending>(keys, len); }
YrkStatus yrksSortDescend_8u_I(u8* keys, int len)   { return sort<descending>(keys, len); }
YrkStatus yrksSortDescend_16s_I(s16* keys, int len) { return sort<descending>(keys, len); }
YrkStatus yrksSortDescend_16u_I(u16* keys, int len) { return sort<descending>(keys, len); }
YrkStatus yrksSortDescend_32s_I(s32* keys, int len) { return sort<descending>(keys, len); }
YrkStatus yrksSortDescend_32f_I(f32* keys, int len) { return sort<descending>(keys, len); }
YrkStatus yrksSortDescend_64f_I(f64* keys, int len) { return sort<descending>(keys, len); }

YrkStatus yrksSortIndexAscend_8u_I(u8* keys, int* indices, int len)    { return sort<ascending>(keys, indices, len); }
YrkStatus yrksSortIndexAscend_16s_I(s16* keys, int* indices, int len)  { return sort<ascending>(keys, indices, len); }
YrkStatus yrksSortIndexAscend_16u_I(u16* keys, int* indices, int len)  { return sort<ascending>(keys, indices, len); }
YrkStatus yrksSortIndexAscend_32s_I(s32* keys, int* indices, int len)  { return sort<ascending>(keys, indices, len); }
YrkStatus yrksSortIndexAscend_32f_I(f32* keys, int* indices, int len)  { return sort<ascending>(keys, indices, len); }
YrkStatus yrksSortIndexAscend_64f_I(f64* keys, int* indices, int len)  { return sort<ascending>(keys, indices, len); }
YrkStatus yrksSortIndexDescend_8u_I(u8* keys, int* indices, int len)   { return sort<descending>(keys, indices, len); }
YrkStatus yrksSortIndexDescend_16s_I(s16* keys, int* indices, int len) { return sort<descending>(keys, indices, len); }
YrkStatus yrksSortIndexDescend_16u_I(u16* keys, int* indices, int len) { return sort<descending>(keys, indices, len); }
YrkStatus yrksSortIndexDescend_32s_I(s32* keys, int* indices, int len) { return sort<descending>(keys, indices, len); }
YrkStatus yrksSortIndexDescend_32f_I(f32* keys, int* indices, int len) { return sort<descending>(keys, indices, len); }
YrkStatus yrksSortIndexDescend_64f_I(f64* keys, int* indices, int len) { return sort<descending>(keys, indices, len); }
