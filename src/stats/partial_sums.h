// Floating-point reductions. Their last bits depend on which partial sum each term joins and on how the partial sums
// are folded, and callers compare results bit for bit: a kernel spells both out, in the words of this file.
#pragma once

#include "common/elementwise.h"

namespace yrk {

// Tells a term how many elements it is asked for.
template <int N>
using Count = std::integral_constant<int, N>;

// How far an address lies past a multiple of so many bytes.
inline int past(int bytes, const void* p) { return (std::uintptr_t)p % bytes; }

// How many elements lie before the next multiple of 16 bytes, with the address rounded down to a whole element.
template <class T>
int headLength(const T* p)
{
    constexpr int size = sizeof(T), lanes = 16 / size;
    return (lanes - past(16, p) / size) % lanes;
}

// Adds terms to as many of the first partial sums.
template <class Sums, class Terms>
void addToFirst(Sums& sums, Terms terms)
{
    if constexpr (std::is_same_v<Sums, Terms>) sums = sums + terms;
    else if constexpr (inHalves<Sums>) addToFirst(sums.lo, terms);
    // The others get +0, which changes no sum that began at +0.
    else if constexpr (std::is_floating_point_v<Terms>) sums += Sums{terms};
    else if constexpr (laneCount<Terms> == 2) sums += Sums{terms[0], terms[1]};
    else sums += (Sums)_mm256_zextps128_ps256(terms);
}

// The terms of a reduction, handed out from first to last. term(Count<N>, i) gives those of the N elements from i on,
// one to a lane, or more where an element has several.
template <class Term>
class Terms {
public:
    Terms(std::ptrdiff_t len, Term term) : term(term), end(len) {}

    std::ptrdiff_t left() const { return end - next; }

    template <int N>
    auto take()
    {
        next += N;
        return term(Count<N>{}, next - N);
    }

    // Groups of these sizes in turn, each where it fits.
    template <int... N>
    void addOnce(auto& sums)
    {
        ((left() >= N ? addToFirst(sums, take<N>()) : void()), ...);
    }

    // Blocks made of groups of these sizes, while a block and the reserve are left.
    template <int... N>
    void addBlocks(auto& sums, std::ptrdiff_t reserve = 0)
    {
        for (const std::ptrdiff_t last = end - (N + ...) - reserve; next <= last;) (addToFirst(sums, take<N>()), ...);
    }

    // So many single elements, or all that are left.
    void addSingly(auto& sums, std::ptrdiff_t count) { addBlocks<1>(sums, left() - std::min(count, left())); }

private:
    Term term;
    std::ptrdiff_t next = 0, end;
};

// The elements themselves, as numbers of type T.
template <class T>
auto elementsAs(std::ptrdiff_t len, const auto* src)
{
    return Terms(len, [=]<int N>(Count<N>, std::ptrdiff_t i) { return loadAs<T, N>(src + i); });
}

// (s0 + s1) + (s2 + s3), where each of the four is N lanes wide: the halves are folded by themselves first.
template <int N>
auto foldedByHalves(auto sums)
{
    return folded<N>(lowerHalf(sums)) + folded<N>(upperHalf(sums));
}

// --- Long vectors ----------------------------------------------------------------------------------------------------

// A sum, or the two of a complex one, in another precision.
template <class To>
To convertedSum(auto sum)
{
    if constexpr (std::is_floating_point_v<To>) return sum;
    else return __builtin_convertvector(sum, To);
}

// The longest vector that is summed in single precision alone. Such a sum loses what its terms are too small for: some
// per cent of it after 10^7 of them.
constexpr std::ptrdiff_t longestInSingles = 65536;

template <auto& sum, class... S>
[[gnu::noinline]] auto sumOfStretches(std::ptrdiff_t len, const S*... src)
{
    using Total = decltype(sum(len, src...));
    Numbers<f64, laneCount<Total>> total{};
    for (std::ptrdiff_t i = 0; i < len; i += longestInSingles)
        total += convertedSum<decltype(total)>(sum(std::min(len - i, longestInSingles), (src + i)...));
    return convertedSum<Total>(total);
}

// The kernel `sum` for any length: longer vectors are summed in stretches, and these sums in doubles. All stretches lie
// alike past a multiple of 16 bytes.
template <auto& sum>
constexpr auto forAnyLength = [](std::ptrdiff_t len, const auto*... src) {
    if (len > longestInSingles) [[unlikely]]
        return sumOfStretches<sum>(len, src...);
    return sum(len, src...);
};

} // namespace yrk
