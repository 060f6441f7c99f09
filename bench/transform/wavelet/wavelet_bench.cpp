// The Haar transform and the filter banks against plain loops, which the compiler vectorises.
#include "bench.h"

using namespace bench;

namespace {

// Times the Haar transform, the wavelet filter banks and the effect of long filter offsets. The
// Haar and bank timings run forward first and then inverse over the same band arrays, with
// templated loops as rivals that see their type or number of taps at compile time. The banks'
// arrays carry extra samples in front, because the rival loops read backwards past the start of
// their block. The offset timing has no loop as its rival: it sets two records of the library
// against each other.
constexpr int len = 2048;

// Takes each pair to half its sum and half its difference: 1 and 4 give low 2.5 and high 1.5.
// Samples of int16_t are promoted to int before they are added, so the sum cannot overflow. With
// an odd n the last sample is left out.
template <class T>
[[gnu::noinline]] void haarForward(const T* __restrict x, int n, T* __restrict low, T* __restrict high)
{
    for (int i = 0; i < n / 2; ++i) {
        const T a = x[2 * i], b = x[2 * i + 1];
        if constexpr (std::is_integral_v<T>) {
            low[i] = scaled<T>(a + b, 1);
            high[i] = scaled<T>(b - a, 1);
        } else {
            high[i] = (b - a) * T(0.5);
            low[i] = a + high[i];
        }
    }
}

template <class T>
[[gnu::noinline]] void haarInverse(const T* __restrict low, const T* __restrict high, T* __restrict x, int n)
{
    for (int i = 0; i < n / 2; ++i) {
        if constexpr (std::is_integral_v<T>) {
            // The sum or difference of two 16-bit values can leave their range, as 32767 -
            // (-32768) = 65535 does, so it is clamped before it is stored.
            x[2 * i] = clamped<T>(low[i] - high[i]);
            x[2 * i + 1] = clamped<T>(low[i] + high[i]);
        } else {
            // Undoes the forward step: low 2.5 and high 1.5 give back 1 and 4.
            x[2 * i] = low[i] - high[i];
            x[2 * i + 1] = low[i] + high[i];
        }
    }
}

template <class T>
void timeHaar(const std::string& type, auto forward, double forwardGoal, auto inverse, double inverseGoal)
{
    Samples<T> x(len), low(len / 2), high(len / 2);
    compare(
        "yrksWTHaarFwd_" + type, len, [&] { forward(x, len, low, high); }, [&] { haarForward<T>(x, len, low, high); },
        forwardGoal);
    compare(
        "yrksWTHaarInv_" + type, len, [&] { inverse(low, high, x, len); }, [&] { haarInverse<T>(low, high, x, len); },
        inverseGoal);
}

// The rivals know their number of taps, and find the past samples in front of their sources.
template <int taps>
[[gnu::noinline]] void analyse(const float* __restrict x, const float* __restrict t, float* __restrict low,
                               float* __restrict high, int count)
{
    // Filters and keeps every second output. The low filter's taps come first in t, and the high
    // filter's follow from t[taps]. At m = 0 the loop reads back to x[-(taps - 1)].
    for (int m = 0; m < count; ++m) {
        float l = t[0] * x[2 * m], h = t[taps] * x[2 * m];
#pragma GCC unroll 32
        for (int j = 1; j < taps; ++j) {
            l += t[j] * x[2 * m - j];
            h += t[taps + j] * x[2 * m - j];
        }
        low[m] = l;
        high[m] = h;
    }
}

template <int taps>
[[gnu::noinline]] void synthesise(const float* __restrict low, const float* __restrict high, const float* __restrict t,
                                  float* __restrict x, int count)
{
    // Each band sample stands for two outputs, so even outputs use the even taps and odd outputs
    // the odd ones. This needs an even number of taps. At m = 0 the loop reads back to low[-(taps
    // / 2 - 1)].
    for (int m = 0; m < count; ++m) {
        float even = t[0] * low[m] + t[taps] * high[m], odd = t[1] * low[m] + t[taps + 1] * high[m];
#pragma GCC unroll 32
        for (int j = 1; j < taps / 2; ++j) {
            even += t[2 * j] * low[m - j] + t[taps + 2 * j] * high[m - j];
            odd += t[2 * j + 1] * low[m - j] + t[taps + 2 * j + 1] * high[m - j];
        }
        x[2 * m] = even;
        x[2 * m + 1] = odd;
    }
}

template <int taps>
void timeBanks(double synthesisGoal)
{
    // The history must cover taps - 1 samples, which is 19 for the longest filter timed here.
    constexpr int past = 32, count = len / 2;
    Samples<float> t(2 * taps), signal(past + len), lowBand(past + count), highBand(past + count), joined(len);
    // The pointers start behind the history, so that negative indices stay inside the arrays.
    float *x = signal + past, *low = lowBand + past, *high = highBand + past;
    const std::string withTaps = ", " + std::to_string(taps) + " taps";

    YrksWTFwdState_32f* analysis;
    // One array holds both filters, the high one from t + taps; the zeros are their offsets.
    yrksWTFwdInitAlloc_32f(&analysis, t, taps, 0, t + taps, taps, 0);
    compare(
        "yrksWTFwd_32f" + withTaps, len, [&] { yrksWTFwd_32f(x, low, high, count, analysis); },
        [&] { analyse<taps>(x, t, low, high, count); }, 1.3);
    yrksWTFwdFree_32f(analysis);

    YrksWTInvState_32f* synthesis;
    yrksWTInvInitAlloc_32f(&synthesis, t, taps, 0, t + taps, taps, 0);
    compare(
        "yrksWTInv_32f" + withTaps, len, [&] { yrksWTInv_32f(low, high, count, joined, synthesis); },
        [&] { synthesise<taps>(low, high, t, joined, count); }, synthesisGoal);
    yrksWTInvFree_32f(synthesis);
}

// Short blocks, with a long delay against a short one.
void timeOffsets()
{
    // Each call handles only 128 samples, far fewer than the long offset, so a cost that grows
    // with the offset would stand out.
    constexpr int count = 64, offsets[] = {48000, 100};
    Samples<float> taps(4), signal(2 * count), low(count), high(count);
    // Index 0 has the offset of 48000 and index 1 that of 100; all else is the same.
    YrksWTFwdState_32f* analyses[2];
    YrksWTInvState_32f* syntheses[2];
    for (int i : {0, 1}) {
        yrksWTFwdInitAlloc_32f(&analyses[i], taps, 4, offsets[i], taps, 4, offsets[i]);
        yrksWTInvInitAlloc_32f(&syntheses[i], taps, 4, offsets[i], taps, 4, offsets[i]);
    }
    // The index is copied into the returned lambda, as the parameter is gone by the time it runs.
    const auto forward = [&](int i) { return [&, i] { yrksWTFwd_32f(signal, low, high, count, analyses[i]); }; };
    const auto inverse = [&](int i) { return [&, i] { yrksWTInv_32f(low, high, count, signal, syntheses[i]); }; };
    compare("yrksWTFwd_32f, offset 48000 / 100", 2 * count, forward(0), forward(1), 0.5);
    compare("yrksWTInv_32f, offset 48000 / 100", 2 * count, inverse(0), inverse(1), 0.5);
    for (int i : {0, 1}) {
        yrksWTFwdFree_32f(analyses[i]);
        yrksWTInvFree_32f(syntheses[i]);
    }
}

const Group haar("Haar", [] {
    timeHaar<float>("32f", yrksWTHaarFwd_32f, 1.25, yrksWTHaarInv_32f, 1);
    timeHaar<int16_t>("16s", yrksWTHaarFwd_16s, 3, yrksWTHaarInv_16s, 3);
});

// The tap counts are even, as synthesise needs, and short enough for the history in timeBanks.
const Group banks("wavelet filter banks", [] {
    timeBanks<4>(0.9);
    timeBanks<8>(1);
    timeBanks<20>(1.15);
    timeOffsets();
});

} // namespace
