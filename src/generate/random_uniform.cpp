// Samples that are evenly distributed between two limits.
#include "yrks/random.h"

#include "random_words.h"
#include "record.h"
#include "samples.h"

namespace yrk::generate {

// A sample is mean + scale * word.
struct Uniform {
    // Words are signed and start at -2^31, so mean is the midpoint of the limits and scale is
    // their distance divided by about 2^32. For limits 0 and 10, a word of -2^30 gives 5 - 2.5.
    f64 mean, scale;
    RandomWords source;

    // Equal limits give a scale of 0, so that every sample is the mean. Limits in falling order
    // give a negative scale, which mirrors the same interval.
    template <class T>
    static Uniform between(T low, T high, u32 seed)
    {
        constexpr f64 perWord = 2.3283064365387e-10; // a hair above 2^-32
        // Finite limits may have a sum or a difference that is not. Some roundings make the largest number of it.
        const auto sum = low + high, span = high - low;
        // The f64 limits -1e308 and 1e308 have an infinite difference, but their halves differ by
        // 1e308, and doubling perWord makes up for the halving. Limits of 8 or 16 bits are added
        // as int and always go the plain way.
        const auto overflows = []<class N>(N x) { return std::abs(x) >= std::numeric_limits<N>::max(); };
        return {overflows(sum) ? low * 0.5 + high * 0.5 : sum * 0.5,
                overflows(span) ? (high * 0.5 - low * 0.5) * (2 * perWord) : span * perWord, RandomWords(seed)};
    }

    // Takes exactly len words from the source, so 300 samples followed by 200 equal 500 drawn at
    // once. A len of 0 leaves the source as it was.
    template <bool Rounded = false, class T>
    void fill(T* dst, std::ptrdiff_t len)
    {
        const auto samples = [m = mean, k = scale](auto words) {
            const auto v = piecewise([=](auto r) { return m + k * r; }, convert<f64>(words));
            if constexpr (Rounded) return roundedTo<T>(v);
            else return truncatedTo<T>(v);
        };
        for (std::ptrdiff_t i = 0; i < len; i += RandomWords::batch) {
            const int count = int(std::min<std::ptrdiff_t>(RandomWords::batch, len - i));
            // A whole batch even for a short rest, since draw() stores in eights: asked for 44
            // words, it writes 48.
            s32 words[RandomWords::batch];
            source.draw(words, count);
            forEach(samples, count, dst + i, +words);
        }
    }
};

template <class T, u32 Kind>
struct UniformRecord {
    // Differs by sample type, so that an entry given the record of another type returns
    // yrkStsWrongState.
    static constexpr u32 kind = Kind;
    static constexpr int size = 56;

    // The id must stay first, because checkKind() reads the first u32 of the record. Sampling goes
    // by uniform alone; the seed and the limits are kept as they were given.
    u32 id, seed;
    T low, high;
    Uniform uniform;
};

namespace {

template <class State, class T>
State record(T low, T high, u32 seed)
{
    return {{State::kind, seed, low, high, Uniform::between(low, high, seed)}};
}

template <class State, class T>
YrkStatus init(State* state, T low, T high, u32 seed)
{
    return place(record<State>(low, high, seed), state);
}

template <class State, class T>
YrkStatus initAlloc(State** state, T low, T high, u32 seed, T* allocate(int))
{
    // If allocate returns null, the caller's pointer is not written.
    return place(record<State>(low, high, seed), state, allocate);
}

// Integers are all truncated here: limits 0 and 10 give at most 9, as the largest word lands just
// below 10.
template <class T, class State>
YrkStatus uniform(T* dst, int len, State* state)
{
    return continueStream(dst, len, state, [=](State& s) { s.uniform.fill(dst, len); });
}

// Each call starts a new generator from the seed, so two calls of 100 samples don't add up to one
// of 200.
template <class T>
YrkStatus stateless(T* dst, int len, T low, T high, u32* seed)
{
    if (const YrkStatus status = checkVectors(len, dst, seed)) return status;
    Uniform samples = Uniform::between(low, high, read(seed));
    // Integers are rounded in pairs, and one that is left over is truncated.
    const int inPairs = std::is_integral_v<T> ? len / 2 * 2 : 0;
    if constexpr (std::is_integral_v<T>) samples.fill<true>(dst, inPairs);
    // Goes on from the same source. Of 5 integers, 4 were rounded and this adds 1; floating-point
    // samples all come from here.
    samples.fill(dst + inPairs, len - inPairs);
    // Has to follow both fills, as drawing moves the seed on.
    write(seed, samples.source.nextSeed());
    return yrkStsOk;
}

} // namespace
} // namespace yrk::generate

using namespace yrk;
using namespace yrk::generate;

// clang-format off
struct YrksRandUniformState_8u : UniformRecord<u8, 35> {};
struct YrksRandUniformState_16s : UniformRecord<s16, 36> {};
struct YrksRandUniformState_32f : UniformRecord<f32, 37> {};

YrkStatus yrksRandUniformGetSize_16s(int* size) { return tellSize<YrksRandUniformState_16s>(size); }
YrkStatus yrksRandUniformInit_16s(YrksRandUniformState_16s* state, s16 low, s16 high, u32 seed) { return init(state, low, high, seed); }

YrkStatus yrksRandUniformInitAlloc_8u(YrksRandUniformState_8u** state, u8 low, u8 high, u32 seed)     { return initAlloc(state, low, high, seed, yrksMalloc_8u); }
YrkStatus yrksRandUniformInitAlloc_16s(YrksRandUniformState_16s** state, s16 low, s16 high, u32 seed) { return initAlloc(state, low, high, seed, yrksMalloc_16s); }
YrkStatus yrksRandUniformInitAlloc_32f(YrksRandUniformState_32f** state, f32 low, f32 high, u32 seed) { return initAlloc(state, low, high, seed, yrksMalloc_32f); }

YrkStatus yrksRandUniform_8u(u8* dst, int len, YrksRandUniformState_8u* state)    { return uniform(dst, len, state); }
YrkStatus yrksRandUniform_16s(s16* dst, int len, YrksRandUniformState_16s* state) { return uniform(dst, len, state); }
YrkStatus yrksRandUniform_32f(f32* dst, int len, YrksRandUniformState_32f* state) { return uniform(dst, len, state); }

// These records have no allocatedHere, so release() frees the address whenever the kind fits. They
// have to come from InitAlloc.
YrkStatus yrksRandUniformFree_8u(YrksRandUniformState_8u* state)   { return release(state); }
YrkStatus yrksRandUniformFree_16s(YrksRandUniformState_16s* state) { return release(state); }
YrkStatus yrksRandUniformFree_32f(YrksRandUniformState_32f* state) { return release(state); }

YrkStatus yrksRandUniform_Direct_16s(s16* dst, int len, s16 low, s16 high, u32* seed) { return stateless(dst, len, low, high, seed); }
YrkStatus yrksRandUniform_Direct_32f(f32* dst, int len, f32 low, f32 high, u32* seed) { return stateless(dst, len, low, high, seed); }
YrkStatus yrksRandUniform_Direct_64f(f64* dst, int len, f64 low, f64 high, u32* seed) { return stateless(dst, len, low, high, seed); }
