// One loop for everything that computes element i of a destination from the elements i of its sources.
#pragma once

#include "checks.h"
#include "parts.h"
#include "vector.h"

namespace yrk {

// --- Sources: vectors, and objects that stand in for one ----------------------------------------------------------

// The same Run elements over and over: a number, or the two parts of a complex one. Other objects that offer as much
// are in sources.h.
template <class T, int Run>
struct Constant {
    using Element = T;
    static constexpr int run = Run; // so many elements belong together

    T values[Run];

    bool isNull() const { return false; }
    // The elements from i on, as many as V has lanes.
    template <class V>
    V block(std::ptrdiff_t) const
    {
        return repeat<V, Run>(values);
    }
    // One run of them, in every place of the lanes.
    template <class V>
    V single(std::ptrdiff_t) const
    {
        return repeat<V, Run>(values);
    }
};

inline Constant<u8, 1> constant(u8 v) { return {v}; }
inline Constant<u16, 1> constant(u16 v) { return {v}; }
inline Constant<s16, 1> constant(s16 v) { return {v}; }
inline Constant<s32, 1> constant(s32 v) { return {v}; }
inline Constant<f32, 1> constant(f32 v) { return {v}; }
inline Constant<f64, 1> constant(f64 v) { return {v}; }
inline Constant<s16, 2> constant(Yrk16sc v) { return {v.re, v.im}; }
inline Constant<s32, 2> constant(Yrk32sc v) { return {v.re, v.im}; }
inline Constant<f32, 2> constant(Yrk32fc v) { return {v.re, v.im}; }
inline Constant<f64, 2> constant(Yrk64fc v) { return {v.re, v.im}; }

template <class Source>
struct SourceTraits : Source {
};
template <class T>
struct SourceTraits<const T*> {
    using Element = T;
    static constexpr int run = 1;
};
template <class T>
struct SourceTraits<T*> : SourceTraits<const T*> {
};

// How many elements a source likes to be asked for at once.
template <class Source>
constexpr int blockOf = registerLanes<typename SourceTraits<Source>::Element>;

template <class V, class T>
V blockAt(const T* src, std::ptrdiff_t i)
{
    return load<V>(src + i);
}
template <class V, StandIn S>
V blockAt(const S& src, std::ptrdiff_t i)
{
    return src.template block<V>(i);
}

template <class V, int Run, class T>
V runAt(const T* src, std::ptrdiff_t i)
{
    return repeat<V, Run>(src + i);
}
template <class V, int Run, StandIn S>
V runAt(const S& src, std::ptrdiff_t i)
{
    return src.template single<V>(i);
}

template <class T>
bool sameVector(const T* src, const void* dst)
{
    return src == dst;
}
bool sameVector(const StandIn auto&, const void*) { return false; }

auto parts(const StandIn auto& source) { return source; }

// --- The loop -----------------------------------------------------------------------------------------------------

// From this size on a destination that is no source is written past the cache: it wouldn't stay there anyway.
constexpr std::ptrdiff_t streamFromBytes = 4 << 20;

// dst[i] = f(src[i]...) for n elements, f taking and giving Lanes. Where even and odd lanes are treated differently, as
// the parts of complex numbers are, a Run of 2 keeps them apart; n is then even. f works on as many Registers of the
// widest type at a time. Loops of complex floats do so PerJump times between two jumps.
//
// What is left over behind the last whole block is done as one more block that ends with the vector. It is computed
// before anything is written, so a destination may be the same vector as a source.
template <int Run = 1, int Registers = 1, int PerJump = 4, class F, class D, class... S>
[[gnu::flatten]] void forEach(F f, std::ptrdiff_t n, D* dst, S... src)
{
    constexpr int run = std::max({Run, SourceTraits<S>::run...});
    constexpr int block = Registers * std::max({registerLanes<D>, blockOf<S>...});
    const auto at = [&](std::ptrdiff_t i) {
        return f(blockAt<Lanes<typename SourceTraits<S>::Element, block>>(src, i)...);
    };
    if (n < block) {
#pragma GCC unroll 1
        for (std::ptrdiff_t i = 0; i < n; i += run) {
            const auto result = f(runAt<Lanes<typename SourceTraits<S>::Element, block>, run>(src, i)...);
            std::memcpy(dst + i, &result, run * sizeof(D));
        }
        return;
    }
    const std::ptrdiff_t end = n - block;
    const auto last = at(end);
    const std::size_t toBoundary = -(std::uintptr_t)dst % sizeof(Vec<D>);
    if (n >= streamFromBytes / std::ptrdiff_t(sizeof(D)) && !(sameVector(src, dst) || ...) &&
        toBoundary % (run * sizeof(D)) == 0) [[unlikely]] {
        store(dst, at(0));
        for (std::ptrdiff_t i = toBoundary / sizeof(D); i < end; i += block) stream(dst + i, at(i));
        streamFence();
    } else {
        std::ptrdiff_t i = 0;
        // A processor jumps once a cycle at the most, and may store two registers in that time. Two products of complex
        // floats take about a cache line of code, and loops that are just longer run at half the speed: so it is four,
        // but where a caller found two to be faster.
        if constexpr (block == registerLanes<D>) {
            constexpr int perJump = run > 1 && std::is_floating_point_v<D> ? PerJump : 2;
            for (; i < end - (perJump - 1) * block; i += perJump * block)
                unrolled<0, perJump - 1>([&](int k) { store(dst + i + k * block, at(i + k * block)); });
        }
        for (; i < end; i += block) store(dst + i, at(i));
    }
    store(dst + end, last);
}

// --- Whole operations -----------------------------------------------------------------------------------------------

template <int PerJump = 4, class F, class D, class... S>
YrkStatus elementwise(F f, int len, D* dst, const S&... src)
{
    YrkStatus status = checkVectors(len, dst, src...);
    if (status == yrkStsOk)
        forEach<partsOf<D>, 1, PerJump>(f, std::ptrdiff_t(len) * partsOf<D>, parts(dst), parts(src)...);
    return status;
}

// A kernel for vectors from an f for lanes, which sets a flag, its first argument, where it meets a special case. The
// kernel answers with the warning then.
template <YrkStatus Warning, int Run = 1, int Registers = 1, class F>
constexpr auto warning(F f)
{
    return [=]<class D>(std::ptrdiff_t n, D* dst, auto... src) -> YrkStatus {
        bool met = false;
        forEach<std::max(Run, partsOf<D>), Registers>([&](auto... x) { return f(met, x...); }, n * partsOf<D>,
                                                      parts(dst), parts(src)...);
        return met ? Warning : yrkStsOk;
    };
}

// The same with an f on single elements, in order, for what the compiler vectorises as well as we do or what AVX has no
// vectors for. An element sees what the ones before it wrote.
template <class F, class D, class... S>
YrkStatus oneByOne(F f, int len, D* dst, const S*... src)
{
    YrkStatus status = checkVectors(len, dst, src...);
    if (status == yrkStsOk) {
        for (std::ptrdiff_t i = 0; i < len; ++i) write(dst + i, D(f(read(src + i)...)));
    }
    return status;
}

} // namespace yrk
