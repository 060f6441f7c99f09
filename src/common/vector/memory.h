// Loads, stores and broadcasts. Vectors may lie at any address.
#pragma once

#include <bit>

#include "lanes.h"

namespace yrk {

template <class V>
V load(const Element<V>* p)
{
    if constexpr (inHalves<V>) {
        return {load<decltype(V::lo)>(p), load<decltype(V::hi)>(p + laneCount<V> / 2)};
    } else {
        V v;
        std::memcpy(&v, p, sizeof v);
        return v;
    }
}

// For a vector that is used more than once. The compiler would rather read it again for each use, even where loads are
// what the work waits for.
template <class V>
V inRegister(V v)
{
    asm("" : "+x"(v));
    return v;
}

template <class V>
void store(Element<V>* p, V v)
{
    if constexpr (inHalves<V>) {
        store(p, v.lo);
        store(p + laneCount<V> / 2, v.hi);
    } else {
        std::memcpy(p, &v, sizeof v);
    }
}

// One element. Unless the pointer is one to bytes, clang takes the alignment of its type for granted.
template <class T>
T read(const T* p)
{
    T x;
    std::memcpy(&x, (const char*)p, sizeof x);
    return x;
}

template <class T>
void write(T* p, T x)
{
    std::memcpy((char*)p, &x, sizeof x);
}

// All bits set in the first count lanes of a register, 0 <= count <= its lanes.
template <class T>
Vec<T> firstLanes(std::ptrdiff_t count)
{
    alignas(64) static constexpr s32 ramp[16] = {-1, -1, -1, -1, -1, -1, -1, -1};
    return load<Vec<T>>((const T*)(ramp + 8) - count);
}

// The lanes of a mask, and 0 in the others, whose elements are not read.
inline Vec<f32> loadWhere(Vec<f32> mask, const f32* p) { return _mm256_maskload_ps(p, (__m256i)mask); }
inline Vec<f64> loadWhere(Vec<f64> mask, const f64* p) { return _mm256_maskload_pd(p, (__m256i)mask); }

// The first count lanes, fewer than all. Not by a masked store, which some processors take dozens of cycles for.
template <class V>
void storeFirst(Element<V>* p, V v, std::ptrdiff_t count)
{
    int done = 0;
    unrolled<1, std::countr_zero(unsigned(laneCount<V>))>([&](int halved) {
        const int piece = laneCount<V> >> halved;
        if (!(count & piece)) return;
        std::memcpy(p + done, (const Element<V>*)&v + done, piece * sizeof *p);
        done += piece;
    });
}

// Past the cache, to an address aligned to the register; ends with a streamFence().
template <class V>
void stream(Element<V>* p, V v)
{
    if constexpr (inHalves<V>) {
        stream(p, v.lo);
        stream(p + laneCount<V> / 2, v.hi);
    } else if constexpr (sizeof v == 32) {
        _mm256_stream_si256((__m256i*)p, (__m256i)v);
    } else {
        _mm_stream_si128((__m128i*)p, (__m128i)v);
    }
}

inline void streamFence() { _mm_sfence(); }

// Every lane, or every run of lanes, holds the elements at p.
template <class V, int Run = 1>
V repeat(const Element<V>* p)
{
    constexpr int bytes = Run * sizeof(Element<V>);
    if constexpr (bytes == sizeof(V)) {
        return load<V>(p);
    } else if constexpr (inHalves<V>) {
        auto half = repeat<decltype(V::lo), Run>(p);
        return {half, half};
    } else if constexpr (bytes == 16) {
        // Not in one read: it would wait for the two parts of a constant to reach memory.
        f64 first, second;
        std::memcpy(&first, p, 8);
        std::memcpy(&second, (const char*)p + 8, 8);
        return (V)_mm256_blend_pd(_mm256_set1_pd(first), _mm256_set1_pd(second), 0b1010);
    } else {
        using Word = std::conditional_t<bytes == 8, s64,
                                        std::conditional_t<bytes == 4, s32, std::conditional_t<bytes == 2, s16, s8>>>;
        Word w;
        std::memcpy(&w, p, bytes);
        if constexpr (sizeof(V) == 32 && bytes == 8) return (V)_mm256_set1_epi64x(w);
        else if constexpr (sizeof(V) == 32) return (V)_mm256_set1_epi32(w);
        else if constexpr (bytes == 8) return (V)_mm_set1_epi64x(w);
        else if constexpr (bytes == 4) return (V)_mm_set1_epi32(w);
        else if constexpr (bytes == 2) return (V)_mm_set1_epi16(w);
        else return (V)_mm_set1_epi8(w);
    }
}

// 16 bytes in both halves.
inline Vec<f32> inBothHalves(const f32* p) { return _mm256_broadcast_ps((const __m128*)p); }
inline Vec<f64> inBothHalves(const f64* p) { return _mm256_broadcast_pd((const __m128d*)p); }

// Half as many elements as there are lanes, each in two lanes side by side.
template <class V>
V loadTwice(const Element<V>* p)
{
    if constexpr (inHalves<V>) {
        return {loadTwice<decltype(V::lo)>(p), loadTwice<decltype(V::hi)>(p + laneCount<V> / 4)};
    } else if constexpr (std::is_same_v<V, Vec<f32>>) {
        return _mm256_permutevar_ps(inBothHalves(p), _mm256_setr_epi32(0, 0, 1, 1, 2, 2, 3, 3));
    } else if constexpr (std::is_same_v<V, Vec<f64>>) {
        return _mm256_permute_pd(inBothHalves(p), 0b1100);
    } else {
        static_assert(sizeof(V) == 16 && (laneCount<V> == 4 || laneCount<V> == 8));
        const __m128i half = _mm_loadl_epi64((const __m128i*)p);
        return (V)(laneCount<V> == 4 ? _mm_unpacklo_epi32(half, half) : _mm_unpacklo_epi16(half, half));
    }
}

// Integers of 8 or 16 bits into lanes of 32.
template <class V, class T>
V loadWidened(const T* p)
{
    if constexpr (inHalves<V>) {
        return {loadWidened<decltype(V::lo)>(p), loadWidened<decltype(V::hi)>(p + laneCount<V> / 2)};
    } else {
        const __m128i four =
            sizeof(T) == 1 ? _mm_cvtsi32_si128(read((const s32*)p)) : _mm_loadl_epi64((const __m128i*)p);
        if constexpr (std::is_same_v<T, u8>) return (V)_mm_cvtepu8_epi32(four);
        else if constexpr (std::is_same_v<T, s8>) return (V)_mm_cvtepi8_epi32(four);
        else if constexpr (std::is_same_v<T, u16>) return (V)_mm_cvtepu16_epi32(four);
        else return (V)_mm_cvtepi16_epi32(four);
    }
}

template <class V>
V broadcast(Element<V> x)
{
    return repeat<V>(&x);
}

} // namespace yrk
