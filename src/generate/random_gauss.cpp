// Normally distributed samples by the polar method: a point (u1, u2) drawn evenly from the unit disc, with
// s = u1^2 + u2^2 and f = sqrt(-2 ln s / s), gives the two samples f u2 and f u1.
#include "yrks/random.h"

#include "random_words.h"
#include "record.h"
#include "samples.h"

namespace yrk::generate {

template <class T, u32 Kind, int Size = 64>
struct GaussRecord {
    static constexpr u32 kind = Kind;
    static constexpr int size = Size;

    u32 id, seed;
    T mean, stdDev;
    RandomWords source;
    s32 needsPair = 1;
    f64 factor = 0, pending = 0; // f and u1 of a pair whose second sample is still to come
};

namespace {

// A batch of points of the disc.
class Pairs {
public:
    static constexpr int most = RandomWords::batch / 2;

    // Draws so many points of the square, and keeps those in the disc.
    Pairs(RandomWords& source, int tries)
    {
        constexpr f64 perWord = 4.656612873077e-10; // a hair below 2^-31
        s32 words[RandomWords::batch];
        source.draw(words, 2 * tries);
        f64 squares[most + lanes];
        int kept = 0;
        for (int i = 0; i < tries; ++i) {
            const f64 u1 = words[2 * i] * perWord, u2 = words[2 * i + 1] * perWord, s = u1 * u1 + u2 * u2;
            first[kept] = u2;
            second[kept] = u1;
            squares[kept] = s;
            kept += (s < 1) & (s > 0); // a jump here would be foreseen wrongly one time in five
        }
        count = kept;
        for (int i = 0; i < kept; ++i) factors[i] = std::log(squares[i]);

        // The last register is filled up with something harmless.
        store(squares + kept, broadcast<V>(1));
        for (f64* values : {first, second, factors}) store(values + kept, V{});
        for (int i = 0; i < kept; i += lanes) {
            store(factors + i, squareRoot(-2.0 * load<V>(factors + i) / load<V>(squares + i)));
        }
    }

    // Both samples of each pair, around a mean of 0.
    void deviations(f64 (&dst)[2 * most], f64 stdDev) const
    {
        for (int i = 0; i < count; i += lanes) {
            const V scale = stdDev * load<V>(factors + i);
            store(dst + 2 * i, interleaved(scale * load<V>(first + i), scale * load<V>(second + i)));
        }
    }

    using V = Vec<f64>;
    static constexpr int lanes = laneCount<V>;

    int count;
    f64 first[most + lanes], second[most + lanes], factors[most + lanes];
};

// Floats take their mean in single precision.
template <class T, class V>
auto around(T mean, V deviation)
{
    if constexpr (std::is_same_v<T, f32>) return roundedTo<f32>(deviation) + mean;
    else return truncatedTo<T>(piecewise([=](auto v) { return f64(mean) + v; }, deviation));
}

template <class T, class Record>
void fill(T* dst, int len, Record& r)
{
    int done = 0;
    if (!r.needsPair) write(dst + done++, around(r.mean, r.stdDev * r.factor * r.pending));
    r.needsPair = 1;
    while (done < len) {
        // No more than are still wanted, or the generator would run ahead.
        const Pairs pairs(r.source, std::min(Pairs::most, (len - done - 1) / 2 + 1));
        f64 deviations[2 * Pairs::most];
        pairs.deviations(deviations, r.stdDev);
        const int count = std::min(2 * pairs.count, len - done);
        forEach([mean = r.mean](auto v) { return around(mean, v); }, count, dst + done, +deviations);
        done += count;
        if (count % 2 == 1) {
            r.needsPair = 0;
            r.factor = pairs.factors[count / 2];
            r.pending = pairs.second[count / 2];
        }
    }
}

template <class State, class T>
State record(T mean, T stdDev, u32 seed)
{
    return {{State::kind, seed, mean, stdDev, RandomWords(seed)}};
}

template <class State, class T>
YrkStatus init(State* state, T mean, T stdDev, u32 seed)
{
    return place(record<State>(mean, stdDev, seed), state);
}

template <class State, class T>
YrkStatus initAlloc(State** state, T mean, T stdDev, u32 seed, T* allocate(int))
{
    return place(record<State>(mean, stdDev, seed), state, allocate);
}

template <class T, class State>
YrkStatus gauss(T* dst, int len, State* state)
{
    return continueStream(dst, len, state, [=](State& s) { fill(dst, len, s); });
}

template <class T>
YrkStatus stateless(T* dst, int len, T mean, T stdDev, u32* seed)
{
    if (const YrkStatus status = checkVectors(len, dst, seed)) return status;
    GaussRecord<T, 0> once{0, 0, mean, stdDev, RandomWords(read(seed))};
    fill(dst, len, once);
    write(seed, once.source.nextSeed());
    return yrkStsOk;
}

} // namespace
} // namespace yrk::generate

using namespace yrk;
using namespace yrk::generate;

// clang-format off
struct YrksRandGaussState_8u : GaussRecord<u8, 38> {};
struct YrksRandGaussState_16s : GaussRecord<s16, 39> {};
struct YrksRandGaussState_32f : GaussRecord<f32, 40, 72> {};

YrkStatus yrksRandGaussGetSize_16s(int* size) { return tellSize<YrksRandGaussState_16s>(size); }
YrkStatus yrksRandGaussInit_16s(YrksRandGaussState_16s* state, s16 mean, s16 stdDev, u32 seed) { return init(state, mean, stdDev, seed); }

YrkStatus yrksRandGaussInitAlloc_8u(YrksRandGaussState_8u** state, u8 mean, u8 stdDev, u32 seed)     { return initAlloc(state, mean, stdDev, seed, yrksMalloc_8u); }
YrkStatus yrksRandGaussInitAlloc_16s(YrksRandGaussState_16s** state, s16 mean, s16 stdDev, u32 seed) { return initAlloc(state, mean, stdDev, seed, yrksMalloc_16s); }
YrkStatus yrksRandGaussInitAlloc_32f(YrksRandGaussState_32f** state, f32 mean, f32 stdDev, u32 seed) { return initAlloc(state, mean, stdDev, seed, yrksMalloc_32f); }

YrkStatus yrksRandGauss_8u(u8* dst, int len, YrksRandGaussState_8u* state)    { return gauss(dst, len, state); }
YrkStatus yrksRandGauss_16s(s16* dst, int len, YrksRandGaussState_16s* state) { return gauss(dst, len, state); }
YrkStatus yrksRandGauss_32f(f32* dst, int len, YrksRandGaussState_32f* state) { return gauss(dst, len, state); }

YrkStatus yrksRandGaussFree_8u(YrksRandGaussState_8u* state)   { return release(state); }
YrkStatus yrksRandGaussFree_16s(YrksRandGaussState_16s* state) { return release(state); }
YrkStatus yrksRandGaussFree_32f(YrksRandGaussState_32f* state) { return release(state); }

YrkStatus yrksRandGauss_Direct_16s(s16* dst, int len, s16 mean, s16 stdDev, u32* seed) { return stateless(dst, len, mean, stdDev, seed); }
YrkStatus yrksRandGauss_Direct_32f(f32* dst, int len, f32 mean, f32 stdDev, u32* seed) { return stateless(dst, len, mean, stdDev, seed); }
YrkStatus yrksRandGauss_Direct_64f(f64* dst, int len, f64 mean, f64 stdDev, u32* seed) { return stateless(dst, len, mean, stdDev, seed); }
