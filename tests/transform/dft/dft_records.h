// What the tests of the transforms of any length share: records with a buffer of just the size that is told, calls on
// guarded vectors, and the transform by its definition.
#pragma once

#include <gtest/gtest.h>

#include <climits>
#include <cmath>
#include <complex>
#include <map>
#include <random>

#include "support/core.h"
#include "support/guarded.h"
#include "yrks.h"

// --- Records ---------------------------------------------------------------------------------------------------------

template <class State>
struct Kind {
    YrkStatus (*initAlloc)(State**, int, int, YrkAccuracyHint);
    YrkStatus (*getBufSize)(const State*, int*);
    YrkStatus (*free)(State*);
};
template <class State, class... Rest>
Kind(YrkStatus (*)(State**, int, int, YrkAccuracyHint), Rest...) -> Kind<State>;

// clang-format off
inline const Kind c32fc{yrksDFTInitAlloc_C_32fc, yrksDFTGetBufSize_C_32fc, yrksDFTFree_C_32fc};
inline const Kind c32f{yrksDFTInitAlloc_C_32f, yrksDFTGetBufSize_C_32f, yrksDFTFree_C_32f};
inline const Kind r32f{yrksDFTInitAlloc_R_32f, yrksDFTGetBufSize_R_32f, yrksDFTFree_R_32f};
inline const Kind c64fc{yrksDFTInitAlloc_C_64fc, yrksDFTGetBufSize_C_64fc, yrksDFTFree_C_64fc};
inline const Kind c64f{yrksDFTInitAlloc_C_64f, yrksDFTGetBufSize_C_64f, yrksDFTFree_C_64f};
inline const Kind r64f{yrksDFTInitAlloc_R_64f, yrksDFTGetBufSize_R_64f, yrksDFTFree_R_64f};
inline const Kind c16sc{yrksDFTInitAlloc_C_16sc, yrksDFTGetBufSize_C_16sc, yrksDFTFree_C_16sc};
inline const Kind c16s{yrksDFTInitAlloc_C_16s, yrksDFTGetBufSize_C_16s, yrksDFTFree_C_16s};
inline const Kind r16s{yrksDFTInitAlloc_R_16s, yrksDFTGetBufSize_R_16s, yrksDFTFree_R_16s};
// clang-format on

template <class State>
class Record {
public:
    Record(const Kind<State>& kind, int len, int flag = yrkScaleNone) : kind(kind)
    {
        EXPECT_EQ(kind.initAlloc(&state, len, flag, yrkHintDefault), yrkStsOk);
        EXPECT_EQ(kind.getBufSize(state, &bufSize), yrkStsOk);
    }
    Record(const Record&) = delete;
    ~Record() { EXPECT_EQ(kind.free(state), yrkStsOk); }

    const Kind<State>& kind;
    State* state = nullptr;
    int bufSize = -1;
};

// What making a record refuses, and that it leaves nothing behind wherever the memory runs out.
template <class State>
void checkLifecycle(const Kind<State>& kind, int lastOrder)
{
    State* const untouched = (State*)&kind;
    State* state = untouched;
    const int before = core::blocks;
    EXPECT_EQ(kind.initAlloc(nullptr, 0, 3, 0), yrkStsNullPointer);
    EXPECT_EQ(kind.initAlloc(&state, 0, 3, 0), yrkStsBadLength);
    EXPECT_EQ(kind.initAlloc(&state, INT_MAX, 3, 0), yrkStsBadScaling);
    EXPECT_EQ(kind.initAlloc(&state, 2, 0, 0), yrkStsBadScaling);
    EXPECT_EQ(kind.initAlloc(&state, 2 << lastOrder, yrkScaleNone, 0), yrkStsBadOrder);
    EXPECT_EQ(kind.initAlloc(&state, (1 << lastOrder) + 2, yrkScaleNone, 0), yrkStsBadLength);
    EXPECT_EQ(kind.initAlloc(&state, lastOrder == 27 ? 67108879 : 33554467, yrkScaleNone, 0), yrkStsBadLength);
    core::outOfMemory = true;
    EXPECT_EQ(kind.initAlloc(&state, 5, 3, 0), yrkStsNoMemory);
    core::outOfMemory = false;
    for (int len : {5, 37, 45, 1000, 4096, 181, 362, 1020, 17 * 15 * 19, 17 * 19 * 60}) {
        for (int allowed = 0; allowed < 30 && state == untouched; ++allowed) {
            EXPECT_EQ(core::blocks, before) << len;
            core::mostBlocks = before + allowed;
            const YrkStatus status = kind.initAlloc(&state, len, yrkScaleNone, 0);
            core::mostBlocks = INT_MAX;
            EXPECT_EQ(status, state == untouched ? yrkStsNoMemory : yrkStsOk);
        }
        ASSERT_NE(state, untouched);
        const int blocks = core::blocks - before;
        EXPECT_EQ(kind.free(std::exchange(state, untouched)), yrkStsOk);
        EXPECT_EQ(kind.initAlloc(&state, len, yrkScaleNone, 0), yrkStsOk);
        EXPECT_EQ(core::blocks - before, blocks) << "a part of the record of " << len << " was left out";
        EXPECT_EQ(kind.getBufSize(state, nullptr), yrkStsNullPointer);
        EXPECT_EQ(kind.free(std::exchange(state, untouched)), yrkStsOk);
    }
    EXPECT_EQ(core::blocks, before);

    int size = -1;
    uint32_t other[64] = {4};
    EXPECT_EQ(kind.getBufSize(nullptr, &size), yrkStsNullPointer);
    EXPECT_EQ(kind.getBufSize((State*)other, &size), yrkStsWrongState);
    EXPECT_EQ(size, -1);
    EXPECT_EQ(kind.free(nullptr), yrkStsNullPointer);
    EXPECT_EQ(kind.free((State*)other), yrkStsWrongState);
}

// --- Calls -----------------------------------------------------------------------------------------------------------

inline Places places;

// Runs call(buffer), with the caller's buffer and no other memory, or without one.
inline void withBuffer(int size, bool given, auto call)
{
    Guarded<uint8_t> buffer(size, places());
    const int before = core::blocks;
    core::outOfMemory = given || size == 0;
    EXPECT_EQ(call(given ? buffer.data() : nullptr), yrkStsOk);
    core::outOfMemory = false;
    EXPECT_EQ(core::blocks, before);
    EXPECT_TRUE(buffer.intact());
}

// The count values that a transform makes of x. It runs out of place with a buffer, and in place without, to the same
// effect.
template <class T, class S, class State, class... Scale>
std::vector<T> resultOf(YrkStatus (*transform)(const S*, S*, const State*, Scale...), const Record<State>& record,
                        const std::vector<T>& x, std::size_t count, auto... sf)
{
    Guarded<T> src(x, places()), dst(count, places());
    withBuffer(record.bufSize, true,
               [&](uint8_t* buffer) { return transform((S*)src.data(), (S*)dst.data(), record.state, sf..., buffer); });
    EXPECT_TRUE(src.values() == x && src.intact() && dst.intact());

    std::vector<T> values = x;
    values.resize(std::max(count, x.size()));
    Guarded<T> both(values, places());
    withBuffer(record.bufSize, false, [&](uint8_t* buffer) {
        return transform((S*)both.data(), (S*)both.data(), record.state, sf..., buffer);
    });
    values = both.values();
    values.resize(count);
    EXPECT_TRUE(values == dst.values() && both.intact()) << "in place";
    return values;
}

// The same for split data, given and returned with the parts in turn. In place, the parts also change their vectors.
template <class T, class State, class... Scale>
std::vector<T> resultOf(YrkStatus (*transform)(const T*, const T*, T*, T*, const State*, Scale...),
                        const Record<State>& record, const std::vector<T>& x, std::size_t count, auto... sf)
{
    const std::size_t n = count / 2;
    std::vector<T> parts[2], results[3];
    for (std::size_t i = 0; i < count; ++i) parts[i % 2].push_back(x[i]);
    for (int way = 0; way < 3; ++way) {
        Guarded<T> re(parts[0], places()), im(parts[1], places()), a(n, places()), b(n, places());
        Guarded<T>&toRe = way == 0 ? a : way == 1 ? re : im, &toIm = way == 0 ? b : way == 1 ? im : re;
        withBuffer(record.bufSize, way != 1, [&](uint8_t* buffer) {
            return transform(re.data(), im.data(), toRe.data(), toIm.data(), record.state, sf..., buffer);
        });
        const std::vector<T> reals = toRe.values(), imaginaries = toIm.values();
        for (std::size_t i = 0; i < n; ++i) results[way].insert(results[way].end(), {reals[i], imaginaries[i]});
        EXPECT_TRUE(toRe.intact() && toIm.intact() && results[way] == results[0]) << "way " << way;
    }
    return results[0];
}

// The record is tested before the vectors, and a call that fails writes nothing.
template <class S, class State, class... Scale>
void checkRefusals(YrkStatus (*transform)(const S*, S*, const State*, Scale...), const Kind<State>& kind, auto... sf)
{
    const Record record(kind, 18);
    const uint32_t other[64] = {4};
    S values[20], before[20];
    for (std::size_t i = 0; i < sizeof values; ++i) ((char*)values)[i] = ((char*)before)[i] = char(i % 59);
    EXPECT_EQ(transform(values, values, nullptr, sf..., nullptr), yrkStsNullPointer);
    EXPECT_EQ(transform(nullptr, nullptr, (const State*)other, sf..., nullptr), yrkStsWrongState);
    EXPECT_EQ(transform(nullptr, values, record.state, sf..., nullptr), yrkStsNullPointer);
    EXPECT_EQ(transform(values, nullptr, record.state, sf..., nullptr), yrkStsNullPointer);
    core::outOfMemory = true;
    EXPECT_EQ(transform(values, values, record.state, sf..., nullptr), yrkStsNoMemory);
    core::outOfMemory = false;
    EXPECT_EQ(std::memcmp(values, before, sizeof values), 0);
}

// --- The definition --------------------------------------------------------------------------------------------------

using Exact = long double;
using Numbers = std::vector<std::complex<Exact>>;

// Floats all of them, so that both precisions can take the same.
template <class T>
std::vector<T> randomValues(std::size_t count, float size = 1)
{
    std::mt19937 random(count);
    std::vector<T> x(count);
    for (T& value : x) value = T(std::uniform_real_distribution<float>(-size, size)(random));
    return x;
}

// The sums of the definition, gathered by the smallest factor of the length.
inline Numbers transformed(const Numbers& x, const Numbers& roots)
{
    const std::size_t n = x.size();
    if (n == 1) return x;
    std::size_t factor = 2;
    while (n % factor != 0) ++factor;
    Numbers result(n), part(n / factor);
    for (std::size_t j = 0; j < factor; ++j) {
        for (std::size_t i = 0; i < part.size(); ++i) part[i] = x[i * factor + j];
        part = transformed(part, roots);
        for (std::size_t k = 0; k < n; ++k) result[k] += part[k % part.size()] * roots[j * k % n * (roots.size() / n)];
    }
    return result;
}

// The forward transform of n random points or real samples, with the parts in turn.
inline const std::vector<Exact>& spectrumOfRandom(int n, bool isReal)
{
    static std::map<std::pair<int, bool>, std::vector<Exact>> known;
    std::vector<Exact>& spectrum = known[{n, isReal}];
    if (!spectrum.empty()) return spectrum;
    const std::vector<Exact> values = randomValues<Exact>(isReal ? n : 2 * n);
    Numbers x, roots;
    for (int i = 0; i < n; ++i) {
        x.push_back(isReal ? values[i] : std::complex(values[2 * i], values[2 * i + 1]));
        roots.push_back(std::polar(1.0L, -2 * M_PIl * i / n));
    }
    for (const auto& bin : transformed(x, roots)) spectrum.insert(spectrum.end(), {bin.real(), bin.imag()});
    return spectrum;
}

// The distance from factor times the exact values, relative to their size and in units of T's rounding.
template <class T, class E>
double errorOf(const std::vector<T>& actual, const std::vector<E>& exact, Exact factor = 1)
{
    Exact wrong = 0, all = 0;
    for (std::size_t i = 0; i < exact.size(); ++i) {
        const Exact value = exact[i] * factor, difference = actual.at(i) - value;
        wrong += difference * difference;
        all += value * value;
    }
    return double(std::sqrt(wrong / all)) / (std::numeric_limits<T>::epsilon() / 2);
}

inline int largestPrimeOf(int n)
{
    for (int d = 2; d * d <= n; ++d)
        if (n % d == 0) return largestPrimeOf(n / d);
    return n;
}

// What good transforms reach, with some room for the luck of short ones. Large primes are long sums or convolutions.
inline double allowedError(int n)
{
    const int prime = largestPrimeOf(n);
    return 0.7 + std::sqrt(std::log2(n)) * (prime > 150 ? 1.5 : prime > 40 ? 1.2 : 0.8);
}

template <class T>
std::vector<T> conjugated(std::vector<T> x)
{
    for (std::size_t i = 1; i < x.size(); i += 2) x[i] = -x[i];
    return x;
}

// The values times what a record with that flag multiplies by.
template <class T>
std::vector<T> scaled(std::vector<T> x, int flag, bool inverse, int n)
{
    const bool byLength = flag == (inverse ? yrkScaleInvByN : yrkScaleFwdByN);
    const T scale = flag == yrkScaleBySqrtN ? T(1 / std::sqrt(double(n))) : byLength ? 1 / T(n) : 1;
    for (T& value : x) value *= scale;
    return x;
}
