// The loop of the costly functions. Unlike forEach() it takes the elements in their order, a short vector costs it one
// block, and complex numbers come as their two parts, whether they lie in one vector or in two.
#pragma once

#include "common/parallel.h"
#include "side_by_side.h"

namespace yrk {

// Complex numbers in two vectors.
template <class T>
struct SplitVector {
    T *re, *im;

    bool isNull() const { return !re || !im; }
    SplitVector operator+(std::ptrdiff_t i) const { return {re + i, im + i}; }
    friend SplitVector from(SplitVector vector, std::ptrdiff_t i) { return vector + i; }
};
template <class T>
SplitVector(T*, T*) -> SplitVector<T>;

// Complex numbers of 16-bit parts stay together, one to a lane of 32 bits: that is how the processor squares them.
template <class V>
Complex<V> unpacked(V pairs)
{
    return {piecewise([](auto v) { return (Vec<s32>)((Vec<u32>)v << 16) >> 16; }, pairs),
            piecewise([](auto v) { return v >> 16; }, pairs)};
}
inline Halves<Vec<s32>> packed(Vec<s16> re, Vec<s16> im)
{
    const Halves pairs = interleaved(re, im);
    return {(Vec<s32>)pairs.lo, (Vec<s32>)pairs.hi};
}
template <class H>
auto packed(Halves<H> re, Halves<H> im)
{
    return Halves{packed(re.lo, im.lo), packed(re.hi, im.hi)};
}

// --- Blocks of N elements -------------------------------------------------------------------------------------------

template <class V>
Complex<V> loadParts(const Element<V>* p)
{
    if constexpr (inHalves<V>) {
        using H = decltype(V::lo);
        const Complex<H> lo = loadParts<H>(p), hi = loadParts<H>(p + laneCount<V>);
        return {{lo.re, hi.re}, {lo.im, hi.im}};
    } else {
        // Read in pieces of 16 bytes, the parts need no shuffle across the halves of a register.
        const auto pieces = [p](int i) {
            const __m128i* piece = (const __m128i*)p + i;
            if constexpr (sizeof(V) == 16) return (V)_mm_loadu_si128(piece);
            else return (V)_mm256_loadu2_m128i(piece + 2, piece);
        };
        const V a = pieces(0), b = pieces(1);
        return {everySecondByHalves<0>(a, b), everySecondByHalves<1>(a, b)};
    }
}

template <int N, class T>
auto loadBlock(const T* src)
{
    if constexpr (partsOf<T> == 1) return load<Lanes<T, N>>(src);
    else if constexpr (std::is_same_v<T, s16c>) return load<Lanes<s32, N>>((const s32*)src);
    else return loadParts<Lanes<Part<T>, N>>(parts(src));
}
template <int N, class T>
auto loadBlock(SplitVector<const T> src)
{
    if constexpr (std::is_same_v<T, s16>) return packed(loadBlock<N>(src.re), loadBlock<N>(src.im));
    else return Complex{loadBlock<N>(src.re), loadBlock<N>(src.im)};
}

template <class T, class V>
void storeBlock(T* dst, V v)
{
    store((Element<V>*)dst, v);
}
template <class T, class V>
void storeBlock(T* dst, Complex<V> z)
{
    store(parts(dst), piecewise([](auto re, auto im) { return interleaved(re, im); }, z.re, z.im));
}
template <class T, class V>
void storeBlock(SplitVector<T> dst, Complex<V> z)
{
    store(dst.re, z.re);
    store(dst.im, z.im);
}

// The last N of n elements. Where there are fewer, the last one fills the block.
template <int N, class T>
auto loadLast(const T* src, std::ptrdiff_t n)
{
    if (n >= N) return loadBlock<N>(src + n - N);
    T few[N];
    for (int i = 0; i < N; ++i) few[i] = read(src + std::min<std::ptrdiff_t>(i, n - 1));
    return loadBlock<N>((const T*)few);
}
template <int N, class T>
auto loadLast(SplitVector<const T> src, std::ptrdiff_t n)
{
    if constexpr (std::is_same_v<T, s16>) return packed(loadLast<N>(src.re, n), loadLast<N>(src.im, n));
    else return Complex{loadLast<N>(src.re, n), loadLast<N>(src.im, n)};
}

// The first n of a block's N elements.
template <int N, class T, class Block>
void storeFew(T* dst, Block block, std::ptrdiff_t n)
{
    T few[N];
    storeBlock(few, block);
    std::memcpy(dst, few, n * sizeof(T));
}
template <int N, class T, class V>
void storeFew(SplitVector<T> dst, Complex<V> z, std::ptrdiff_t n)
{
    storeFew<N>(dst.re, z.re, n);
    storeFew<N>(dst.im, z.im, n);
}

// --- The loop -------------------------------------------------------------------------------------------------------

// dst[i] = f(src[i]...) for n elements, in blocks of Wide and then of Narrow ones. The last block ends with the vector;
// it is read before anything is written, so a destination may be the same vector as a source. f has often just been
// made, and a copy would wait for it.
template <int Narrow, int Wide = Narrow, class F, class D, class... S>
[[gnu::flatten]] void inOrder(const F& f, std::ptrdiff_t n, D dst, S... src)
{
    const auto run = [&](auto... last) {
        std::ptrdiff_t i = 0;
        for (; i + Wide <= n; i += Wide) storeBlock(dst + i, f(loadBlock<Wide>(src + i)...));
#pragma GCC unroll 1
        for (; i < n; i += Narrow) {
            const auto result = f((Wide > Narrow && i + Narrow <= n ? loadBlock<Narrow>(src + i) : last)...);
            if (n < Narrow) return storeFew<Narrow>(dst, result, n);
            storeBlock(dst + std::min(i, n - Narrow), result);
        }
    };
    run(loadLast<Narrow>(src, n)...);
}

// A kernel for vectors from an f for blocks; for the second kind f takes a status first, and may leave a warning there.
template <int Narrow, int Wide = Narrow, class F>
constexpr auto kernelOf(F f)
{
    return [=](std::ptrdiff_t n, auto dst, auto... src) {
        inOrder<Narrow, Wide>(f, n, dst, src...);
        return YrkStatus(yrkStsOk);
    };
}
template <int Narrow, int Wide = Narrow, class F>
constexpr auto warningKernelOf(F f)
{
    return [=](std::ptrdiff_t n, auto dst, auto... src) {
        YrkStatus status = yrkStsOk;
        inOrder<Narrow, Wide>([&](auto... x) { return f(status, x...); }, n, dst, src...);
        return status;
    };
}

// A whole operation: the checks, then the kernel.
template <class Kernel, class D, class... S>
YrkStatus checked(Kernel kernel, int len, D dst, S... src)
{
    const YrkStatus status = checkVectors(len, dst, src...);
    return status == yrkStsOk ? kernel(len, dst, src...) : status;
}

// Two threads pay once one would work for some 150 microseconds: a thread that sleeps takes 100 to come. The lengths
// are for elements that take a fifth of a nanosecond, for those that take a half, and for those that take two.
constexpr int forkLightFrom = 1000000, forkMediumFrom = 300000, forkHeavyFrom = 100000;

} // namespace yrk
