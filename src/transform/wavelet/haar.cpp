// One level of the Haar transform.
//
// Both directions apply one butterfly, the sum and the difference of p and q. Forward, these are the second and the
// first sample of a pair, and the results are halved; back, they are the low and the high band.
#include "yrks/wavelet.h"

#include "arith/sums.h"
#include "transform/blocks.h"

using namespace yrk;

namespace {

template <class V>
struct Butterfly {
    V sum, difference;
};
template <class V>
Butterfly(V, V) -> Butterfly<V>;

// --- The loops -------------------------------------------------------------------------------------------------------

// The first and the second samples of a register of pairs, by the fewest shuffles.
template <class T, class V = Vec<T>>
Halves<V> pairsAt(const T* p)
{
    constexpr int lanes = registerLanes<T>;
    if constexpr (sizeof(V) == 32) {
        const auto twoHalves = [=](int i) { return splice(inBothHalves(p + i), inBothHalves(p + i + lanes)); };
        const auto [first, second] = deinterleaved(twoHalves(0), twoHalves(lanes / 2));
        return {first, second};
    } else {
        const auto sorted = [=](int i) {
            return (Vec<s64>)arranged(load<V>(p + i), [](int lane) { return 2 * lane % lanes + 2 * lane / lanes; });
        };
        const auto [first, second] = interleaved(sorted(0), sorted(lanes));
        return {(V)first, (V)second};
    }
}

// A register of pairs at a time; the last one ends with the vectors. Too few for that go one by one.
template <class T, class F>
[[gnu::flatten]] void analysePairs(F butterfly, std::ptrdiff_t pairs, const T* src, T* low, T* high)
{
    using V = Vec<T>;
    constexpr int lanes = registerLanes<T>;
    if (pairs < lanes) {
#pragma GCC unroll 1
        for (std::ptrdiff_t i = 0; i < pairs; ++i) {
            const auto [sum, difference] = butterfly(repeat<V>(src + 2 * i + 1), repeat<V>(src + 2 * i));
            write(low + i, sum[0]);
            write(high + i, difference[0]);
        }
        return;
    }
    const auto block = [=](std::ptrdiff_t i) {
        const auto [first, second] = pairsAt(src + 2 * i);
        const auto [sum, difference] = butterfly(second, first);
        store(low + i, sum);
        store(high + i, difference);
    };
#pragma GCC unroll 2
    for (std::ptrdiff_t i = 0; i < pairs - lanes; i += lanes) block(i);
    block(pairs - lanes);
}

template <class T, class F>
[[gnu::flatten]] void synthesisePairs(F butterfly, std::ptrdiff_t pairs, T* dst, const T* low, const T* high)
{
    using V = Vec<T>;
    constexpr int lanes = registerLanes<T>;
    if (pairs < lanes) {
#pragma GCC unroll 1
        for (std::ptrdiff_t i = 0; i < pairs; ++i) {
            const auto [sum, difference] = butterfly(repeat<V>(low + i), repeat<V>(high + i));
            write(dst + 2 * i, difference[0]);
            write(dst + 2 * i + 1, sum[0]);
        }
        return;
    }
    const auto block = [=](std::ptrdiff_t i) {
        const auto [sum, difference] = butterfly(inRegister(load<V>(low + i)), inRegister(load<V>(high + i)));
        store(dst + 2 * i, interleaved(difference, sum));
    };
    for (std::ptrdiff_t i = 0; i < pairs - lanes; i += lanes) block(i);
    block(pairs - lanes);
}

// --- Integers --------------------------------------------------------------------------------------------------------

// Half the sum and half the difference, rounded down, without leaving the lanes' width.
template <class V>
Butterfly<V> halvedDown(V p, V q)
{
    const V half = (p ^ q) >> 1;
    return {(p & q) + half, half - (~p & q)};
}

// The same with halves to even. Only a difference from end to end of the range can overflow. In the wide types it gives
// fixed results, as do its three neighbours.
constexpr auto halved = []<class V>(V p, V q) -> Butterfly<V> {
    const auto [sum, difference] = halvedDown(p, q);
    const V tie = (p ^ q) & 1;
    if constexpr (sizeof(Element<V>) <= 2) {
        return {sum + (sum & tie), addSaturated(difference, difference & tie)};
    } else {
        constexpr auto largest = std::numeric_limits<Element<V>>::max();
        const V extreme = (p >> 1) - (q >> 1) == largest; // all bits set
        return {(sum + (sum & tie)) & ~extreme, (difference + (difference & tie & ~extreme)) | (extreme & largest)};
    }
};

// A wide type shifted by its whole width: -1, 0 or 1, and halves go up.
constexpr auto shiftedByWidth = []<class V>(V p, V q) -> Butterfly<V> {
    const auto rounded = [](V half) { return ((half >> (8 * sizeof(Element<V>) - 2)) + 1) >> 1; };
    const auto [sum, difference] = halvedDown(p, q);
    return {rounded(sum), rounded(difference)};
};

// Hands use() the butterfly that multiplies by 2^-shift as all integer arithmetic does.
template <class T>
void withScaledButterfly(int shift, auto use)
{
    using V = Vec<T>;
    if constexpr (std::is_same_v<T, s64>) {
        withScaleRule_64s(shift, [=](auto rule) {
            use([=](V p, V q) {
                const __int128 first = p[0], second = p[1];
                return Butterfly{V{rule(first + q[0]), rule(second + q[1])},
                                 V{rule(first - q[0]), rule(second - q[1])}};
            });
        });
    } else {
        withScaleRule<T>(shift, [=](auto rule) {
            use([=](V p, V q) { return Butterfly{rule(Sum{}, p, q), rule(Difference{}, p, q)}; });
        });
    }
}

template <class T>
T scaledSample(T x, int scaleFactor)
{
    withScaledButterfly<T>(scaleFactor, [&](auto butterfly) { x = butterfly(Vec<T>{x}, Vec<T>{}).sum[0]; });
    return x;
}

// --- The operations --------------------------------------------------------------------------------------------------

// The vectors that a direction reads are const.
template <bool inverse, class Signal, class Band>
YrkStatus haar(Signal* signal, Band* low, Band* high, int len, int scaleFactor = 0)
{
    using T = std::remove_const_t<Signal>;
    const YrkStatus status = checkVectors(len, signal, low, high);
    if (status != yrkStsOk) return status;

    const auto allPairs = [=](auto butterfly) {
        if constexpr (inverse) synthesisePairs(butterfly, len / 2, signal, low, high);
        else analysePairs(butterfly, len / 2, signal, low, high);
    };
    if constexpr (std::is_integral_v<T>) {
        const int shift = std::min(scaleFactor, INT32_MAX - 1) + !inverse;
        if (shift == 1) allPairs(halved);
        else if (sizeof(T) >= 4 && shift == 8 * sizeof(T)) allPairs(shiftedByWidth);
        else withScaledButterfly<T>(shift, allPairs);
    } else if constexpr (inverse) {
        allPairs([](auto l, auto h) { return Butterfly{h + l, l - h}; });
    } else {
        allPairs([](auto second, auto first) {
            const auto h = (second - first) * T(0.5);
            return Butterfly{first + h, h};
        });
    }

    if (len % 2) {
        T unpaired = read(inverse ? low + len / 2 : signal + len - 1);
        if constexpr (std::is_integral_v<T>) unpaired = scaledSample(unpaired, scaleFactor);
        if constexpr (inverse) write(signal + len - 1, unpaired);
        else write(low + len / 2, unpaired);
    }
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksWTHaarFwd_8s(const s8* src, int len, s8* low, s8* high)                 { return haar<fwd>(src, low, high, len); }
YrkStatus yrksWTHaarFwd_16s(const s16* src, int len, s16* low, s16* high)             { return haar<fwd>(src, low, high, len); }
YrkStatus yrksWTHaarFwd_32s(const s32* src, int len, s32* low, s32* high)             { return haar<fwd>(src, low, high, len); }
YrkStatus yrksWTHaarFwd_64s(const s64* src, int len, s64* low, s64* high)             { return haar<fwd>(src, low, high, len); }
YrkStatus yrksWTHaarFwd_32f(const f32* src, int len, f32* low, f32* high)             { return haar<fwd>(src, low, high, len); }
YrkStatus yrksWTHaarFwd_64f(const f64* src, int len, f64* low, f64* high)             { return haar<fwd>(src, low, high, len); }
YrkStatus yrksWTHaarFwd_8s_Sfs(const s8* src, int len, s8* low, s8* high, int sf)     { return haar<fwd>(src, low, high, len, sf); }
YrkStatus yrksWTHaarFwd_16s_Sfs(const s16* src, int len, s16* low, s16* high, int sf) { return haar<fwd>(src, low, high, len, sf); }
YrkStatus yrksWTHaarFwd_32s_Sfs(const s32* src, int len, s32* low, s32* high, int sf) { return haar<fwd>(src, low, high, len, sf); }
YrkStatus yrksWTHaarFwd_64s_Sfs(const s64* src, int len, s64* low, s64* high, int sf) { return haar<fwd>(src, low, high, len, sf); }

YrkStatus yrksWTHaarInv_8s(const s8* low, const s8* high, s8* dst, int len)                 { return haar<inv>(dst, low, high, len); }
YrkStatus yrksWTHaarInv_16s(const s16* low, const s16* high, s16* dst, int len)             { return haar<inv>(dst, low, high, len); }
YrkStatus yrksWTHaarInv_32s(const s32* low, const s32* high, s32* dst, int len)             { return haar<inv>(dst, low, high, len); }
YrkStatus yrksWTHaarInv_64s(const s64* low, const s64* high, s64* dst, int len)             { return haar<inv>(dst, low, high, len); }
YrkStatus yrksWTHaarInv_32f(const f32* low, const f32* high, f32* dst, int len)             { return haar<inv>(dst, low, high, len); }
YrkStatus yrksWTHaarInv_64f(const f64* low, const f64* high, f64* dst, int len)             { return haar<inv>(dst, low, high, len); }
YrkStatus yrksWTHaarInv_8s_Sfs(const s8* low, const s8* high, s8* dst, int len, int sf)     { return haar<inv>(dst, low, high, len, sf); }
YrkStatus yrksWTHaarInv_16s_Sfs(const s16* low, const s16* high, s16* dst, int len, int sf) { return haar<inv>(dst, low, high, len, sf); }
YrkStatus yrksWTHaarInv_32s_Sfs(const s32* low, const s32* high, s32* dst, int len, int sf) { return haar<inv>(dst, low, high, len, sf); }
YrkStatus yrksWTHaarInv_64s_Sfs(const s64* low, const s64* high, s64* dst, int len, int sf) { return haar<inv>(dst, low, high, len, sf); }
