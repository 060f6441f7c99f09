// The group of samples that a step of the recursion resolves, in registers.
//
// A group is cut into pieces of 16 bytes, and nothing here moves data between the halves of a register. So a register
// of 16 bytes holds a piece of one filter, and one of 32 bytes the same piece of two filters that run side by side.
#pragma once

#include "record.h"

namespace yrk::iir {

template <class T>
using Narrow = Lanes<Part<T>, 16 / sizeof(Part<T>)>;
template <class T>
using Wide = Vec<Part<T>>;

template <class T>
constexpr int pieceLength = 16 / sizeof(T);
template <class T>
constexpr int piecesOfGroup = groupLength<T> / pieceLength<T>;

template <class T, class V = Narrow<T>>
struct Group {
    V piece[piecesOfGroup<T>];
};

// The group whose pieces are f(0) and on, the numbers being compile-time constants.
template <class T, class F>
auto byPieces(F f)
{
    using V = decltype(f(std::integral_constant<int, 0>{}));
    return [&]<int... p>(std::integer_sequence<int, p...>)
    {
        return Group<T, V>{f(std::integral_constant<int, p>{})...};
    }
    (std::make_integer_sequence<int, piecesOfGroup<T>>{});
}

// --- In and out ------------------------------------------------------------------------------------------------------

template <class T>
Narrow<T> loadPiece(const T* block, int i)
{
    return load<Narrow<T>>(parts(block + i * pieceLength<T>));
}

template <class T>
Group<T> loadGroup(const T* samples)
{
    return byPieces<T>([=](int p) { return loadPiece(samples, p); });
}

template <class T>
void storeGroup(T* samples, Group<T> group)
{
    for (int p = 0; p < piecesOfGroup<T>; ++p) store(parts(samples + p * pieceLength<T>), group.piece[p]);
}

// The group that ends with past(1), after past(2) and so on.
template <class T, class Past>
Group<T> groupOfPast(Past past)
{
    return byPieces<T>([=](int p) {
        const auto at = [=](int i) { return past(groupLength<T> - p * pieceLength<T> - i); };
        if constexpr (std::is_same_v<T, f32>) return Narrow<T>{at(0), at(1), at(2), at(3)};
        else if constexpr (std::is_same_v<T, f64>) return Narrow<T>{at(0), at(1)};
        else if constexpr (std::is_same_v<T, f32c>) return Narrow<T>{at(0).re, at(0).im, at(1).re, at(1).im};
        else return Narrow<T>{at(0).re, at(0).im};
    });
}

// And back: the j-th sample from the end.
template <class T>
T pastOf(Group<T> group, int j)
{
    const Narrow<T> piece = group.piece[(groupLength<T> - j) / pieceLength<T>];
    const int i = (groupLength<T> - j) % pieceLength<T>;
    if constexpr (isComplex<T>) return {piece[2 * i], piece[2 * i + 1]};
    else return piece[i];
}

// --- Two filters side by side ----------------------------------------------------------------------------------------

using yrk::concatenated;
template <class T>
Group<T, Wide<T>> concatenated(Group<T> a, Group<T> b)
{
    return byPieces<T>([&](int p) { return concatenated(a.piece[p], b.piece[p]); });
}

template <int side, class T, class V>
Group<T> sideOf(Group<T, V> group)
{
    return byPieces<T>([&](int p) -> Narrow<T> {
        if constexpr (sizeof(V) == 16) return group.piece[p];
        else return halfOf<side>(group.piece[p]);
    });
}

// --- Moving samples --------------------------------------------------------------------------------------------------

// The group one and two samples earlier, given the one before it.
template <class T, class V>
std::pair<Group<T, V>, Group<T, V>> delayed(Group<T, V> before, Group<T, V> x)
{
    constexpr auto straddling = [](V a, V b) {
        return arrangedByHalves(a, b, [](int i) { return i + 8 / int(sizeof(Element<V>)); });
    };
    if constexpr (pieceLength<T> == 4) {
        const V byTwo = straddling(before.piece[0], x.piece[0]);
        return {{arrangedByHalves(byTwo, x.piece[0], [](int i) { return i < 2 ? i + 1 : i + 3; })}, {byTwo}};
    } else if constexpr (pieceLength<T> == 2) {
        return {{straddling(before.piece[1], x.piece[0]), straddling(x.piece[0], x.piece[1])},
                {before.piece[1], x.piece[0]}};
    } else {
        return {{before.piece[1], x.piece[0]}, before};
    }
}

// Lane i of each half all over that half. i is known at compile time once this is inlined.
template <class V>
V laneAllOver(V v, int i)
{
    if constexpr (sizeof(Element<V>) == 4) {
        if (i == 3) return arrangedByHalves(v, v, [](int) { return 3; });
        if (i == 2) return arrangedByHalves(v, v, [](int) { return 2; });
    }
    return i == 1 ? arrangedByHalves(v, v, [](int) { return 1; }) : arrangedByHalves(v, v, [](int) { return 0; });
}

// One sample in all lanes, part by part.
template <class T, class V>
struct Spread {
    V part[partsOf<T>];
};

template <class T, class V>
Spread<T, V> spread(Group<T, V> group, int i)
{
    const V piece = group.piece[i / pieceLength<T>];
    const int lane = i % pieceLength<T> * partsOf<T>;
    if constexpr (isComplex<T>) return {laneAllOver(piece, lane), laneAllOver(piece, lane + 1)};
    else return {laneAllOver(piece, lane)};
}

template <class T, class V>
Spread<T, V> spread(const T* sample)
{
    const auto all = [](Part<T> x) { return laneAllOver(V{x}, 0); };
    if constexpr (isComplex<T>) return {all(read(parts(sample))), all(read(parts(sample) + 1))};
    else return {all(read(sample))};
}

// --- Products with the rows of a block, whose pieces are block(0) and on ---------------------------------------------

// A quad times the real and the imaginary parts of complex doubles.
template <class V, class Block>
V timesQuad(Block block, int first, V re, V im)
{
    if constexpr (sizeof(V) == 16) return _mm_addsub_pd(block(first) * re, block(first + 1) * im);
    else return subAdd(block(first) * re, block(first + 1) * im);
}

// Tap k times every sample of a register.
template <class T, class V, class Block>
V timesTap(Block numerator, int k, V x)
{
    const int row = k * (Blocks<T>::tapRow / pieceLength<T>);
    if constexpr (std::is_same_v<T, f64c>) return timesQuad(numerator, row, laneAllOver(x, 0), laneAllOver(x, 1));
    else if constexpr (isComplex<T>) return numerator(row) * x + numerator(row + 2) * swapParts(x);
    else return numerator(row) * x;
}

// What a sample adds to piece p of a group through row i of the feedback block.
template <class T, class V, class Block>
V timesRow(Block feedback, int i, int p, Spread<T, V> x)
{
    const int row = i * (Blocks<T>::feedbackRow / pieceLength<T>);
    if constexpr (std::is_same_v<T, f64c>) return timesQuad(feedback, row + 2 * p, x.part[0], x.part[1]);
    else if constexpr (isComplex<T>) return feedback(row + p) * x.part[0] + feedback(row + 2 + p) * x.part[1];
    else return feedback(row + p) * x.part[0];
}

} // namespace yrk::iir
