// Objects that show vectors to elementwise() in another order or width.
#pragma once

#include "elementwise.h"

namespace yrk {

// The rule of operations that change nothing but the order.
constexpr auto same = [](auto v) { return v; };

// From the last element to the first.
template <class T, int Run>
struct Reversed {
    using Element = T;
    static constexpr int run = Run;

    const T* begin;
    std::ptrdiff_t len;

    bool isNull() const { return !begin; }
    template <class V>
    V block(std::ptrdiff_t i) const
    {
        return reversed<Run>(load<V>(begin + len - i - laneCount<V>));
    }
    template <class V>
    V single(std::ptrdiff_t i) const
    {
        return repeat<V, Run>(begin + len - i - Run);
    }
};
template <class T>
Reversed<Part<T>, partsOf<T>> reversed(const T* vector, int len)
{
    return {parts(vector), std::ptrdiff_t(len) * partsOf<T>};
}

// Narrow integers as ones of 32 bits. The processor widens them faster on their way from memory than in a register.
template <class T>
struct Widened {
    using Element = s32;
    static constexpr int run = 1;

    const T* begin;

    bool isNull() const { return !begin; }
    template <class V>
    V block(std::ptrdiff_t i) const
    {
        return loadWidened<V>(begin + i);
    }
    template <class V>
    V single(std::ptrdiff_t i) const
    {
        return broadcast<V>(read(begin + i));
    }
};
template <class T>
Widened<T> widened(const T* vector)
{
    return {vector};
}

// A real vector beside complex ones: each of its elements meets both parts of theirs.
template <class T>
struct ForBothParts {
    using Element = T;
    static constexpr int run = 2;

    const T* begin;

    bool isNull() const { return !begin; }
    template <class V>
    V block(std::ptrdiff_t i) const
    {
        // Counted in bytes, so that the halving cancels and all sources share one index.
        return loadTwice<V>((const T*)((const u8*)begin + i * std::ptrdiff_t(sizeof(T)) / 2));
    }
    template <class V>
    V single(std::ptrdiff_t i) const
    {
        return repeat<V>(begin + i / 2);
    }
};
template <class T>
ForBothParts<T> forBothParts(const T* vector)
{
    return {vector};
}

// The real or the imaginary parts of a complex vector.
template <class T, int Imaginary>
struct PartsOnly {
    using Element = T;
    static constexpr int run = 1;

    const T* begin;

    bool isNull() const { return !begin; }
    template <class V>
    V block(std::ptrdiff_t i) const
    {
        const T* src = begin + 2 * i;
        const V a = load<V>(src), b = load<V>(src + laneCount<V>);
        // Registers of 32 bytes are used twice, to exchange their halves.
        if constexpr (sizeof(V) == 32) return everySecond<Imaginary>(inRegister(a), inRegister(b));
        else return everySecond<Imaginary>(a, b);
    }
    template <class V>
    V single(std::ptrdiff_t i) const
    {
        return repeat<V>(begin + 2 * i + Imaginary);
    }
};
template <class T>
PartsOnly<Part<T>, 0> realParts(const T* vector)
{
    return {parts(vector)};
}
template <class T>
PartsOnly<Part<T>, 1> imaginaryParts(const T* vector)
{
    return {parts(vector)};
}

// Complex numbers from two sources of parts.
template <class Re, class Im>
struct Joined {
    using Element = typename SourceTraits<Re>::Element;
    static constexpr int run = 2;

    Re re;
    Im im;

    bool isNull() const { return yrk::isNull(re) || yrk::isNull(im); }
    template <class V>
    V block(std::ptrdiff_t i) const
    {
        using Half = decltype(V::lo);
        return interleaved(blockAt<Half>(re, i / 2), blockAt<Half>(im, i / 2));
    }
    template <class V>
    V single(std::ptrdiff_t i) const
    {
        using Half = decltype(V::lo);
        return interleaved(runAt<Half, 1>(re, i / 2), runAt<Half, 1>(im, i / 2));
    }
};
template <class Re, class Im>
Joined(Re, Im) -> Joined<Re, Im>;
template <class Re, class Im>
constexpr int blockOf<Joined<Re, Im>> = 2 * blockOf<Re>;

} // namespace yrk
