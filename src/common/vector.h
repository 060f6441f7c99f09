// The vocabulary of the kernels: the compiler's vector types at the widths that AVX has, and names for what
// operators can't say.
//
// Lanes<T, N> holds N elements. Where they fill a register it is the compiler's own vector type; where they need
// more it is Two halves, and every operation applies to each. A rule written for Lanes serves sources and
// destinations of different widths without a word about registers.
#pragma once

#include <immintrin.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <limits>
#include <type_traits>
#include <utility>

#include "yrks/types.h"

namespace yrk {

using u8 = std::uint8_t;
using s8 = std::int8_t;
using u16 = std::uint16_t;
using s16 = std::int16_t;
using u32 = std::uint32_t;
using s32 = std::int32_t;
using u64 = std::uint64_t;
using s64 = std::int64_t;
using f32 = float;
using f64 = double;
using s16c = Yrk16sc;
using s32c = Yrk32sc;
using s64c = Yrk64sc;
using f32c = Yrk32fc;
using f64c = Yrk64fc;

// AVX has integer arithmetic on 16 bytes and floating point on 32.
template <class T>
constexpr int registerLanes = (std::is_floating_point_v<T> ? 32 : 16) / int(sizeof(T));

template <class H>
struct Two {
    H lo, hi;
};
template <class H>
Two(H, H) -> Two<H>;

template <class T, int N>
struct LanesType {
    static auto choose()
    {
        if constexpr (N <= registerLanes<T>) {
            typedef T V __attribute__((vector_size(N * sizeof(T))));
            return V{};
        } else {
            return Two<typename LanesType<T, N / 2>::type>{};
        }
    }
    using type = decltype(choose());
};

template <class T, int N>
using Lanes = typename LanesType<T, N>::type;

template <class T>
using Vec = Lanes<T, registerLanes<T>>;

template <class V>
struct Shape {
    using Element = std::remove_cvref_t<decltype(V{}[0])>;
    static constexpr int lanes = sizeof(V) / sizeof(Element);
};
template <class H>
struct Shape<Two<H>> {
    using Element = typename Shape<H>::Element;
    static constexpr int lanes = 2 * Shape<H>::lanes;
};

template <class V>
using Element = typename Shape<std::remove_cv_t<V>>::Element;

template <class V>
constexpr int laneCount = Shape<std::remove_cv_t<V>>::lanes;

// Two registers of 16 bytes as one of 32, and back.
template <class H>
__m256i joined(Two<H> v)
{
    return _mm256_set_m128i((__m128i)v.hi, (__m128i)v.lo);
}
template <class T, class V>
Two<Vec<T>> halves(V v)
{
    return {(Vec<T>)_mm256_castsi256_si128((__m256i)v), (Vec<T>)_mm256_extractf128_si256((__m256i)v, 1)};
}

template <class X>
constexpr bool isTwo = false;
template <class H>
constexpr bool isTwo<Two<H>> = true;

// Applies f register by register; an operand that is a plain number or a single register serves them all.
template <class F, class... X>
auto piecewise(F f, X... x)
{
    if constexpr ((isTwo<X> || ...)) {
        constexpr auto low = [](auto v) {
            if constexpr (isTwo<decltype(v)>) return v.lo;
            else return v;
        };
        constexpr auto high = [](auto v) {
            if constexpr (isTwo<decltype(v)>) return v.hi;
            else return v;
        };
        return Two{piecewise(f, low(x)...), piecewise(f, high(x)...)};
    } else {
        return f(x...);
    }
}

// Two halves add, subtract and multiply as one vector does.
template <class H>
Two<H> operator+(Two<H> a, Two<H> b)
{
    return {a.lo + b.lo, a.hi + b.hi};
}
template <class H>
Two<H> operator-(Two<H> a, Two<H> b)
{
    return {a.lo - b.lo, a.hi - b.hi};
}
template <class H>
Two<H> operator*(Two<H> a, Two<H> b)
{
    return {a.lo * b.lo, a.hi * b.hi};
}
template <class H>
Two<H> operator*(Two<H> a, Element<H> b)
{
    return {a.lo * b, a.hi * b};
}

// f(first) to f(last) in straight-line code.
template <int first, int last, class F>
void unrolled(F f)
{
    [=]<int... i>(std::integer_sequence<int, i...>) { (f(first + i), ...); }
    (std::make_integer_sequence<int, last - first + 1>());
}

// --- Memory: vectors may lie at any address ---------------------------------------------------------------------

template <class V>
V load(const Element<V>* p)
{
    if constexpr (isTwo<V>) {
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
    if constexpr (isTwo<V>) {
        store(p, v.lo);
        store(p + laneCount<V> / 2, v.hi);
    } else {
        std::memcpy(p, &v, sizeof v);
    }
}

template <class T>
T read(const T* p)
{
    T x;
    std::memcpy(&x, p, sizeof x);
    return x;
}

template <class T>
void write(T* p, T x)
{
    std::memcpy(p, &x, sizeof x);
}

// Past the cache, to an address aligned to the register; ends with a streamFence().
template <class V>
void stream(Element<V>* p, V v)
{
    if constexpr (isTwo<V>) {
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
    } else if constexpr (isTwo<V>) {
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

// Half as many elements as there are lanes, each in two lanes side by side.
template <class V>
V loadTwice(const Element<V>* p)
{
    if constexpr (isTwo<V>) {
        return {loadTwice<decltype(V::lo)>(p), loadTwice<decltype(V::hi)>(p + laneCount<V> / 4)};
    } else if constexpr (std::is_same_v<V, Vec<f32>>) {
        return _mm256_permutevar_ps(_mm256_broadcast_ps((const __m128*)p), _mm256_setr_epi32(0, 0, 1, 1, 2, 2, 3, 3));
    } else {
        static_assert(std::is_same_v<V, Vec<s32>>);
        const __m128i half = _mm_loadl_epi64((const __m128i*)p);
        return (V)_mm_unpacklo_epi32(half, half);
    }
}

// Integers of 8 or 16 bits into lanes of 32.
template <class V, class T>
V loadWidened(const T* p)
{
    if constexpr (isTwo<V>) {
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
V all(Element<V> x)
{
    return repeat<V>(&x);
}

// --- Order --------------------------------------------------------------------------------------------------------

// Lane i is the one of number from(i) of a and b, b counting on from a.
template <class V, class From>
V arranged(V a, V b, From)
{
    return [=]<int... I>(std::integer_sequence<int, I...>) { return __builtin_shufflevector(a, b, From{}(I)...); }
    (std::make_integer_sequence<int, laneCount<V>>{});
}
template <class V, class From>
V arranged(V v, From from)
{
    return arranged(v, v, from);
}

// The same for every 16 bytes by themselves, which is what AVX is good at.
template <class V, class From>
V arrangedByHalves(V a, V b, From)
{
    constexpr int half = 16 / sizeof(Element<V>);
    return arranged(a, b, [](int i) {
        const int from = From{}(i % half);
        return i / half * half + from % half + from / half * laneCount<V>;
    });
}

// The lower halves of a and b, and the upper ones.
template <class V>
Two<V> byHalves(V a, V b)
{
    if constexpr (sizeof(V) == 16) {
        return {a, b};
    } else {
        return {(V)_mm256_permute2f128_ps((__m256)a, (__m256)b, 0x20),
                (V)_mm256_permute2f128_ps((__m256)a, (__m256)b, 0x31)};
    }
}

// From the last run of lanes to the first.
template <int Run, class V>
V reversed(V v)
{
    return arranged(v, [](int i) { return laneCount<V> - Run - i / Run * Run + i % Run; });
}

// Lanes of a and b in turn, by halves.
template <class V>
Two<V> interleavedByHalves(V a, V b)
{
    constexpr int half = 16 / sizeof(Element<V>);
    return {arrangedByHalves(a, b, [](int i) { return i / 2 + i % 2 * half; }),
            arrangedByHalves(a, b, [](int i) { return (half + i) / 2 + i % 2 * half; })};
}
// The same from end to end: the parts of complex numbers.
template <class V>
Two<V> interleaved(V a, V b)
{
    const Two<V> v = interleavedByHalves(a, b);
    return byHalves(v.lo, v.hi);
}

// Lane i of vector k becomes lane k of vector i, by halves.
inline void transpose(Vec<f32> (&v)[4])
{
    const auto even = interleavedByHalves(v[0], v[2]), odd = interleavedByHalves(v[1], v[3]);
    const auto first = interleavedByHalves(even.lo, odd.lo), last = interleavedByHalves(even.hi, odd.hi);
    v[0] = first.lo;
    v[1] = first.hi;
    v[2] = last.lo;
    v[3] = last.hi;
}

// The even lanes of a and b, or the odd ones, by halves and from end to end.
template <int Odd, class V>
V everySecondByHalves(V a, V b)
{
    return arrangedByHalves(a, b, [](int i) { return 2 * i + Odd; });
}
template <int Odd, class V>
V everySecond(V a, V b)
{
    const Two<V> from = byHalves(a, b);
    return everySecondByHalves<Odd>(from.lo, from.hi);
}

// Whether a comparison holds in any lane, or in every one.
template <class V>
bool any(V mask)
{
    if constexpr (sizeof mask == 32) return !_mm256_testz_si256((__m256i)mask, (__m256i)mask);
    else return !_mm_testz_si128((__m128i)mask, (__m128i)mask);
}
template <class V>
bool every(V mask)
{
    static_assert(sizeof mask == 32);
    return _mm256_movemask_ps((__m256)mask) == 0xFF;
}

// --- Arithmetic that operators can't say ------------------------------------------------------------------------

// The smaller and the larger; where one is not a number, b.
template <class V>
V minimum(V a, V b)
{
    if constexpr (isTwo<V>) return {minimum(a.lo, b.lo), minimum(a.hi, b.hi)};
    else if constexpr (std::is_same_v<V, Vec<f32>>) return _mm256_min_ps(a, b);
    else if constexpr (std::is_same_v<V, Vec<f64>>) return _mm256_min_pd(a, b);
    else return a < b ? a : b;
}
template <class V>
V maximum(V a, V b)
{
    if constexpr (isTwo<V>) return {maximum(a.lo, b.lo), maximum(a.hi, b.hi)};
    else if constexpr (std::is_same_v<V, Vec<f32>>) return _mm256_max_ps(a, b);
    else if constexpr (std::is_same_v<V, Vec<f64>>) return _mm256_max_pd(a, b);
    else return a > b ? a : b;
}

// Sums and differences clamped to the range of the type.
inline Vec<u8> addSaturated(Vec<u8> a, Vec<u8> b) { return (Vec<u8>)_mm_adds_epu8((__m128i)a, (__m128i)b); }
inline Vec<s16> addSaturated(Vec<s16> a, Vec<s16> b) { return (Vec<s16>)_mm_adds_epi16((__m128i)a, (__m128i)b); }
inline Vec<u16> addSaturated(Vec<u16> a, Vec<u16> b) { return (Vec<u16>)_mm_adds_epu16((__m128i)a, (__m128i)b); }
inline Vec<u8> subSaturated(Vec<u8> a, Vec<u8> b) { return (Vec<u8>)_mm_subs_epu8((__m128i)a, (__m128i)b); }
inline Vec<s16> subSaturated(Vec<s16> a, Vec<s16> b) { return (Vec<s16>)_mm_subs_epi16((__m128i)a, (__m128i)b); }
inline Vec<u16> subSaturated(Vec<u16> a, Vec<u16> b) { return (Vec<u16>)_mm_subs_epu16((__m128i)a, (__m128i)b); }

inline Vec<s32> clampSum(Vec<s32> sum, Vec<s32> overflow, Vec<s32> sign)
{
    const Vec<s32> bound = (sign >> 31) ^ INT32_MAX;
    return (Vec<s32>)_mm_blendv_ps((__m128)sum, (__m128)bound, (__m128)overflow);
}
inline Vec<s32> addSaturated(Vec<s32> a, Vec<s32> b)
{
    const auto sum = (Vec<s32>)_mm_add_epi32((__m128i)a, (__m128i)b);
    return clampSum(sum, (a ^ sum) & (b ^ sum), a);
}
inline Vec<s32> subSaturated(Vec<s32> a, Vec<s32> b)
{
    const auto difference = (Vec<s32>)_mm_sub_epi32((__m128i)a, (__m128i)b);
    return clampSum(difference, (a ^ b) & (a ^ difference), a);
}

// The end of the type's range on the side of each element; of 0 it is 0.
template <class V>
V outermost(V v)
{
    using Range = std::numeric_limits<Element<V>>;
    return v == 0 ? v : v > 0 ? all<V>(Range::max()) : all<V>(Range::min());
}

// Floating-point lanes bit by bit: no arithmetic that a NaN or a denormal could notice. A comparison has all bits set
// where it holds.
template <class V>
using Bits = decltype(V{} == V{});

template <class V>
V keepBits(V v, V bits)
{
    return (V)((Bits<V>)v & (Bits<V>)bits);
}
template <class V>
V clearBits(V v, V bits)
{
    return (V)((Bits<V>)v & ~(Bits<V>)bits);
}
template <class V>
V setBits(V v, V bits)
{
    return (V)((Bits<V>)v | (Bits<V>)bits);
}
template <class V>
V flipBits(V v, V bits)
{
    return (V)((Bits<V>)v ^ (Bits<V>)bits);
}

template <class V>
V magnitude(V v)
{
    return clearBits(v, all<V>(Element<V>(-0.0)));
}

// Where v is a number other than 0.
inline Vec<f32> numbersButZero(Vec<f32> v) { return _mm256_cmp_ps(v, Vec<f32>{}, _CMP_NEQ_OQ); }
inline Vec<f64> numbersButZero(Vec<f64> v) { return _mm256_cmp_pd(v, Vec<f64>{}, _CMP_NEQ_OQ); }

// To the nearest whole number, ties to even, whatever the processor's rounding control says.
inline Vec<f32> roundEven(Vec<f32> v) { return _mm256_round_ps(v, _MM_FROUND_TO_NEAREST_INT | _MM_FROUND_NO_EXC); }
inline Vec<f64> roundEven(Vec<f64> v) { return _mm256_round_pd(v, _MM_FROUND_TO_NEAREST_INT | _MM_FROUND_NO_EXC); }
inline Vec<f32> roundDown(Vec<f32> v) { return _mm256_floor_ps(v); }
inline Vec<f64> roundDown(Vec<f64> v) { return _mm256_floor_pd(v); }
inline Vec<f32> roundUp(Vec<f32> v) { return _mm256_ceil_ps(v); }
inline Vec<f64> roundUp(Vec<f64> v) { return _mm256_ceil_pd(v); }
inline Vec<f32> wholePart(Vec<f32> v) { return _mm256_round_ps(v, _MM_FROUND_TO_ZERO | _MM_FROUND_NO_EXC); }

// --- Complex numbers: the even lanes hold real parts, the odd ones imaginary parts --------------------------------

inline Vec<f32> realTwice(Vec<f32> v) { return _mm256_moveldup_ps(v); }
inline Vec<f64> realTwice(Vec<f64> v) { return _mm256_movedup_pd(v); }
inline Vec<f32> imagTwice(Vec<f32> v) { return _mm256_movehdup_ps(v); }
inline Vec<f64> imagTwice(Vec<f64> v) { return _mm256_permute_pd(v, 0b1111); }
inline Vec<f32> swapParts(Vec<f32> v) { return _mm256_permute_ps(v, 0b10110001); }
inline Vec<f64> swapParts(Vec<f64> v) { return _mm256_permute_pd(v, 0b0101); }

// The difference of the real parts, the sum of the imaginary ones.
inline Vec<f32> subAdd(Vec<f32> a, Vec<f32> b) { return _mm256_addsub_ps(a, b); }
inline Vec<f64> subAdd(Vec<f64> a, Vec<f64> b) { return _mm256_addsub_pd(a, b); }

constexpr auto product = [](auto a, auto b) { return a * b; };
constexpr auto complexProduct = [](auto a, auto b) {
    b = inRegister(b);
    return subAdd(a * realTwice(b), swapParts(a) * imagTwice(b));
};

constexpr auto conjugate = [](auto v) {
    using V = decltype(v);
    using T = Element<V>;
    if constexpr (std::is_floating_point_v<T>) {
        const T sign[] = {0, T(-0.0)};
        return flipBits(v, repeat<V, 2>(sign));
    } else {
        // The complement and one more, which may saturate.
        const T complement[] = {0, -1};
        const V imaginary = repeat<V, 2>(complement);
        return subSaturated(v ^ imaginary, imaginary);
    }
};

// --- Conversion -------------------------------------------------------------------------------------------------

// Integers of twice the width, which hold the values of signed and unsigned sources alike.
inline Two<Vec<s16>> widen(Vec<u8> v)
{
    return {(Vec<s16>)_mm_cvtepu8_epi16((__m128i)v), (Vec<s16>)_mm_unpackhi_epi8((__m128i)v, __m128i{})};
}
inline Two<Vec<s16>> widen(Vec<s8> v)
{
    return {(Vec<s16>)_mm_cvtepi8_epi16((__m128i)v), (Vec<s16>)_mm_unpackhi_epi8((__m128i)v, (__m128i)v) >> 8};
}
inline Two<Vec<s32>> widen(Vec<u16> v)
{
    return {(Vec<s32>)_mm_cvtepu16_epi32((__m128i)v), (Vec<s32>)_mm_unpackhi_epi16((__m128i)v, __m128i{})};
}
inline Two<Vec<s32>> widen(Vec<s16> v)
{
    return {(Vec<s32>)_mm_cvtepi16_epi32((__m128i)v), (Vec<s32>)_mm_unpackhi_epi16((__m128i)v, (__m128i)v) >> 16};
}

// As many lanes of another type, with the values kept: exact but for s32 and f64 to f32 and s64 to f64, which round in
// the processor's current mode.
template <class To, class V>
Lanes<To, laneCount<V>> convert(V v)
{
    using From = Element<V>;
    using Result = Lanes<To, laneCount<V>>;
    if constexpr (std::is_same_v<To, From>) {
        return v;
    } else if constexpr (std::is_integral_v<To> && std::is_integral_v<From> && sizeof(To) == sizeof(From)) {
        return piecewise([](auto x) { return (Vec<To>)x; }, v);
    } else if constexpr (std::is_integral_v<From> && sizeof(From) < (std::is_integral_v<To> ? sizeof(To) : 4)) {
        return convert<To>(piecewise([](auto x) { return widen(x); }, v));
    } else if constexpr (std::is_same_v<V, Vec<s32>> && std::is_same_v<To, f64>) {
        return _mm256_cvtepi32_pd((__m128i)v);
    } else if constexpr (std::is_same_v<V, Two<Vec<s32>>> && std::is_same_v<To, f32>) {
        return _mm256_cvtepi32_ps(joined(v));
    } else if constexpr (std::is_same_v<V, Two<Vec<s64>>> && std::is_same_v<To, f64>) {
        // The upper halves count 2^32 each. The lower ones are the last bits of 2^52 + lower. What is subtracted is
        // their negative: a difference of equals may be -0.
        const auto upper = (__m128i)_mm_shuffle_ps((__m128)v.lo, (__m128)v.hi, 0b11011101);
        const Vec<f64> base = all<Vec<f64>>(0x1p52);
        const auto baseAndLower = (Vec<f64>)_mm256_blend_ps((__m256)joined(v), (__m256)base, 0b10101010);
        return (Vec<f64>)_mm256_cvtepi32_pd(upper) * 0x1p32 - (base - baseAndLower);
    } else if constexpr (std::is_same_v<V, Vec<f32>> && std::is_same_v<To, f64>) {
        return {_mm256_cvtps_pd(_mm256_castps256_ps128(v)), _mm256_cvtps_pd(_mm256_extractf128_ps(v, 1))};
    } else if constexpr (std::is_same_v<V, Two<Vec<f64>>> && std::is_same_v<To, f32>) {
        return _mm256_set_m128(_mm256_cvtpd_ps(v.hi), _mm256_cvtpd_ps(v.lo));
    } else {
        return Result{convert<To>(v.lo), convert<To>(v.hi)};
    }
}

// Whole numbers toward zero; what the type can't hold, NaN included, gives its smallest value.
inline Two<Vec<s32>> truncate(Vec<f32> v) { return halves<s32>(_mm256_cvttps_epi32(v)); }
inline Vec<s32> truncate(Vec<f64> v) { return (Vec<s32>)_mm256_cvttpd_epi32(v); }
inline Two<Vec<s64>> truncate_64s(Vec<f64> v)
{
    const auto first = [](__m128d pair) { return _mm_cvttsd_si64(pair); };
    const __m128d lo = _mm256_castpd256_pd128(v), hi = _mm256_extractf128_pd(v, 1);
    return {Vec<s64>{first(lo), first(_mm_unpackhi_pd(lo, lo))}, Vec<s64>{first(hi), first(_mm_unpackhi_pd(hi, hi))}};
}

// The same in the processor's current rounding mode.
inline Two<Vec<s32>> round(Vec<f32> v) { return halves<s32>(_mm256_cvtps_epi32(v)); }
inline Vec<s32> round(Vec<f64> v) { return (Vec<s32>)_mm256_cvtpd_epi32(v); }

template <class H>
auto truncate(Two<H> v)
{
    return Two{truncate(v.lo), truncate(v.hi)};
}

// --- Exact results, in lanes of a type that holds them with a bit to spare ------------------------------------------

template <class T>
using Exact = std::conditional_t<sizeof(T) == 1, s16, std::conditional_t<sizeof(T) == 2, s32, f64>>;

// a[i] * p + b[i] * q
inline Two<Vec<s32>> weightedSum(Vec<s16> a, Vec<s16> b, s16 p, s16 q)
{
    const auto weights = (__m128i)Vec<s16>{p, q, p, q, p, q, p, q};
    return {(Vec<s32>)_mm_madd_epi16(_mm_unpacklo_epi16((__m128i)a, (__m128i)b), weights),
            (Vec<s32>)_mm_madd_epi16(_mm_unpackhi_epi16((__m128i)a, (__m128i)b), weights)};
}

template <class V>
auto exactSum(V a, V b)
{
    using Wide = Exact<Element<V>>;
    if constexpr (std::is_same_v<V, Vec<s16>>) return weightedSum(a, b, 1, 1);
    else return piecewise([](auto x, auto y) { return x + y; }, convert<Wide>(a), convert<Wide>(b));
}
template <class V>
auto exactDifference(V a, V b)
{
    using Wide = Exact<Element<V>>;
    if constexpr (std::is_same_v<V, Vec<s16>>) return weightedSum(a, b, 1, -1);
    else return piecewise([](auto x, auto y) { return x - y; }, convert<Wide>(a), convert<Wide>(b));
}

inline Two<Vec<s32>> exactProduct(Vec<s16> a, Vec<s16> b)
{
    const __m128i low = _mm_mullo_epi16((__m128i)a, (__m128i)b), high = _mm_mulhi_epi16((__m128i)a, (__m128i)b);
    return {(Vec<s32>)_mm_unpacklo_epi16(low, high), (Vec<s32>)_mm_unpackhi_epi16(low, high)};
}
inline Two<Vec<s32>> exactProduct(Vec<u16> a, Vec<s16> b)
{
    // An a from 2^15 on is multiplied as a - 2^16, which leaves b short in the upper half.
    const __m128i low = _mm_mullo_epi16((__m128i)a, (__m128i)b), high = _mm_mulhi_epi16((__m128i)a, (__m128i)b);
    const __m128i exact = _mm_add_epi16(high, _mm_srai_epi16((__m128i)a, 15) & (__m128i)b);
    return {(Vec<s32>)_mm_unpacklo_epi16(low, exact), (Vec<s32>)_mm_unpackhi_epi16(low, exact)};
}
inline Two<Vec<f64>> exactProduct(Vec<u16> a, Vec<u16> b)
{
    return piecewise(product, convert<f64>(a), convert<f64>(b));
}
inline Two<Two<Vec<s32>>> exactProduct(Vec<u8> a, Vec<u8> b)
{
    return convert<s32>(piecewise(product, convert<u16>(a), convert<u16>(b)));
}

// The processor multiplies the even elements of 32 bits.
inline Vec<s64> evenProduct(Vec<s32> a, Vec<s32> b) { return (Vec<s64>)_mm_mul_epi32((__m128i)a, (__m128i)b); }
inline Vec<s32> oddAsEven(Vec<s32> v) { return (Vec<s32>)_mm_srli_epi64((__m128i)v, 32); }
inline Two<Vec<s64>> alternate(Vec<s64> even, Vec<s64> odd)
{
    return {(Vec<s64>)_mm_unpacklo_epi64((__m128i)even, (__m128i)odd),
            (Vec<s64>)_mm_unpackhi_epi64((__m128i)even, (__m128i)odd)};
}
inline Two<Vec<s64>> exactProduct(Vec<s32> a, Vec<s32> b)
{
    return alternate(evenProduct(a, b), evenProduct(oddAsEven(a), oddAsEven(b)));
}

// Complex products. Only an imaginary part with all four factors at the smallest number, 2^31 or 2^63, doesn't fit: it
// is the largest then, which no scaling tells from it.
inline Two<Vec<s32>> exactComplexProduct(Vec<s16> a, Vec<s16> b)
{
    // The smallest number has no negative, but every number has a complement, which is the negative less 1.
    const auto x = (__m128i)a, y = (__m128i)b;
    const __m128i swapped = _mm_or_si128(_mm_slli_epi32(y, 16), _mm_srli_epi32(y, 16));
    const __m128i conjugate = y ^ _mm_set1_epi32((int)0xFFFF0000);
    const __m128i re = _mm_add_epi32(_mm_madd_epi16(x, conjugate), _mm_srai_epi32(x, 16));
    const __m128i im = _mm_madd_epi16(x, swapped);
    const __m128i held = _mm_add_epi32(im, _mm_cmpeq_epi32(im, _mm_set1_epi32(INT32_MIN)));
    return {(Vec<s32>)_mm_unpacklo_epi32(re, held), (Vec<s32>)_mm_unpackhi_epi32(re, held)};
}
inline Two<Vec<s64>> exactComplexProduct(Vec<s32> a, Vec<s32> b)
{
    const Vec<s32> aIm = oddAsEven(a), bIm = oddAsEven(b);
    const Vec<s64> re = evenProduct(a, b) - evenProduct(aIm, bIm);
    const auto im = (Vec<s64>)_mm_add_epi64((__m128i)evenProduct(a, bIm), (__m128i)evenProduct(aIm, b));
    return alternate(re, (Vec<s64>)_mm_add_epi64((__m128i)im, (__m128i)(im == INT64_MIN)));
}

// --- Narrowing: clamped to the range of the type --------------------------------------------------------------------

// Clamped to what 32 bits hold: the conversion would give the smallest number for all else, but raise a flag, which
// some callers have the processor take for an error. What is not a number becomes the largest.
inline Vec<f32> within_32s(Vec<f32> v)
{
    return maximum(minimum(v, all<Vec<f32>>(0x7FFFFF80)), all<Vec<f32>>(INT32_MIN));
}
inline Vec<f64> within_32s(Vec<f64> v)
{
    return maximum(minimum(v, all<Vec<f64>>(INT32_MAX)), all<Vec<f64>>(INT32_MIN));
}

template <class To>
Two<Vec<s32>> saturate(Vec<f32> v)
{
    static_assert(std::is_same_v<To, s32>);
    return truncate(within_32s(v));
}
template <class To>
Vec<s32> saturate(Vec<f64> v)
{
    static_assert(std::is_same_v<To, s32>);
    return truncate(within_32s(v));
}
template <class To>
Vec<s32> saturate(Two<Vec<s64>> v)
{
    static_assert(std::is_same_v<To, s32>);
    const auto lo = (__m128)v.lo, hi = (__m128)v.hi;
    const auto low = (Vec<s32>)_mm_shuffle_ps(lo, hi, 0b10001000), high = (Vec<s32>)_mm_shuffle_ps(lo, hi, 0b11011101);
    return (low >> 31) == high ? low : (high >> 31) ^ INT32_MAX;
}
template <class To>
Vec<s32> saturate(Vec<s32> v)
{
    static_assert(std::is_same_v<To, s32>);
    return v;
}
template <class To>
auto saturate(Two<Vec<s32>> v)
{
    if constexpr (std::is_same_v<To, s32>) return v;
    else if constexpr (std::is_same_v<To, s16>) return (Vec<s16>)_mm_packs_epi32((__m128i)v.lo, (__m128i)v.hi);
    else return (Vec<u16>)_mm_packus_epi32((__m128i)v.lo, (__m128i)v.hi);
}
template <class To>
Lanes<To, 8> saturate(Two<Vec<f64>> v)
{
    const Two exact{saturate<s32>(v.lo), saturate<s32>(v.hi)};
    return saturate<To>(exact);
}
template <class To>
Vec<To> saturate(Two<Vec<s16>> v)
{
    if constexpr (std::is_same_v<To, s8>) return (Vec<s8>)_mm_packs_epi16((__m128i)v.lo, (__m128i)v.hi);
    else return (Vec<u8>)_mm_packus_epi16((__m128i)v.lo, (__m128i)v.hi);
}
template <class To>
Vec<To> saturate(Two<Two<Vec<s32>>> v)
{
    return saturate<To>(Two{saturate<s16>(v.lo), saturate<s16>(v.hi)});
}

} // namespace yrk
