// Random numbers, sampling, the front ends of receivers and the trellis, against the standard library, plain loops,
// VOLK and liquid-dsp.
#include <complex> // before the rivals' headers, which take their complex type from it

#include <immintrin.h>
#include <liquid/liquid.h>
#include <volk/volk.h>

// Times random numbers, sampling by a factor, pre-emphasis, FM demodulation and a Viterbi step
// against the standard library, plain loops, VOLK and liquid-dsp. Most groups go through versus,
// which gives both sides a source and a destination with room for 3 * len samples; the trellis
// keeps its own state and calls compare directly. Several rows rely on that extra room or work in
// place, so lengths and factors can't be changed freely. The macro has to stand before the kernel
// header, which compiles its SSE version only when it is set.
#define LV_HAVE_SSE 1
#include <volk/volk_32fc_deinterleave_real_32f.h>

#include <cmath>
#include <utility>

#include "versus.h"

// The C library's vector atan2f, eight lanes, y first. It has to be declared by hand to be called
// by name, and needs libmvec at link time.
extern "C" __m256 _ZGVcN8vv_atan2f(__m256, __m256);

using namespace bench;

namespace {

template <class T>
void random(const std::string& name, double goal, YrkStatus (*ours)(T*, int, T, T, uint32_t*), auto distribution)
{
    // Both generators keep their state from call to call, so no call repeats the numbers of the
    // one before.
    uint32_t seed = 1;
    std::mt19937 engine(1);
    versus<T>(
        name, 4096, goal, [&](T*, T* dst, int len) { ours(dst, len, 0, 1000, &seed); },
        [&](T*, T* dst, int len) { std::generate_n(dst, len, [&] { return distribution(engine); }); });
}

const Group randomNumbers("Rand", [] {
    random("yrksRandUniform_Direct_32f / mt19937", 1.6, yrksRandUniform_Direct_32f,
           std::uniform_real_distribution<float>(0, 1000));
    random("yrksRandUniform_Direct_16s / mt19937", 1.8, yrksRandUniform_Direct_16s,
           std::uniform_int_distribution<int16_t>(0, 1000));
    random("yrksRandGauss_Direct_32f / mt19937", 1.5, yrksRandGauss_Direct_32f,
           std::normal_distribution<float>(0, 1000));
    random("yrksRandGauss_Direct_64f / mt19937", 2.2, yrksRandGauss_Direct_64f,
           std::normal_distribution<double>(0, 1000));
    random("yrksRandGauss_Direct_32f / liquid", 6, yrksRandGauss_Direct_32f, [](auto&) { return 1000 * randnf(); });
});

// Adapts a sampling function to (src, dst, len), where len counts source samples. When sampling
// up, the factor may be at most 3, as dst has room for 3 * len.
template <class T>
auto byFactor(YrkStatus (*ours)(const T*, int, T*, int*, int, int*), int factor)
{
    return [=](T* src, T* dst, int len) {
        // The phase starts at 0 in each call, so calls don't depend on each other; the count
        // written is discarded.
        int written, phase = 0;
        ours(src, len, dst, &written, factor, &phase);
    };
}

// The loops don't know their factor either.
const Group sampling("Sample", [] {
    const auto down = [](int known) {
        return [factor = variable(known)](auto* src, auto* dst, int len) {
            // Keeps samples 0, factor, 2 * factor and so on, rounding the count up: 4096 by 3
            // gives 1366.
            for (int i = 0; i < len; i += factor) *dst++ = src[i];
        };
    };
    const auto up = [](int known) {
        return [factor = variable(known)](auto* src, auto* dst, int len) {
            // Clears the whole output first, so that the loop has to place only one sample in
            // every factor.
            std::memset(dst, 0, sizeof *dst * len * factor);
            for (long i = 0; i < len; ++i) dst[i * factor] = src[i];
        };
    };
    versus<float>(
        "yrksSampleDown_32f by 2 / VOLK", 4096, 1, byFactor(yrksSampleDown_32f, 2),
        [](float* src, float* dst, int len) { volk_32fc_deinterleave_real_32f_a_sse(dst, (lv_32fc_t*)src, len / 2); });
    versus<int16_t>("yrksSampleDown_16s by 2", 4096, 4.5, byFactor(yrksSampleDown_16s, 2), down(2));
    versus<float>("yrksSampleDown_32f by 3", 4096, 1.4, byFactor(yrksSampleDown_32f, 3), down(3));
    versus<float>("yrksSampleUp_32f by 2", 2048, 2.3, byFactor(yrksSampleUp_32f, 2), up(2));
    versus<int16_t>("yrksSampleUp_16s by 3", 2048, 1, byFactor(yrksSampleUp_16s, 3), up(3));
});

// Of the pre-emphasis: so weak that the samples stay in range, however often they pass.
constexpr float weight = 1e-9f;

const Group receivers("Preemphasize and DemodulateFM", [] {
    const auto loop = []<class T>(T*, T* x, int len) {
        // Runs backwards because it works in place: x[n - 1] must still hold its old value when
        // x[n] is computed. The first sample has no predecessor and stays as it is.
        for (int n = len - 1; n > 0; --n) {
            const float y = x[n] - weight * x[n - 1];
            if constexpr (std::is_integral_v<T>) x[n] = clamped<T>(int(std::nearbyint(y)));
            else x[n] = y;
        }
    };
    versus<float>(
        "yrksPreemphasize_32f", 4096, 1.4, [](auto, auto x, int len) { yrksPreemphasize_32f(x, len, weight); }, loop);
    versus<int16_t>(
        "yrksPreemphasize_16s", 4096, 2, [](auto, auto x, int len) { yrksPreemphasize_16s(x, len, weight); }, loop);

    const auto demodulate = [](int16_t* src, int16_t* dst, int len) {
        Yrk16sc before{1, 0};
        // The real parts are the first len samples of src, the imaginary parts the next len. The
        // sample before the first is set anew in each call, at angle 0.
        yrksDemodulateFM_CToR_16s(src, src + len, dst, len, &before);
    };
    versus<int16_t>("yrksDemodulateFM_CToR_16s / vector atan2f", 4096, 2.6, demodulate,
                    [](int16_t* re, int16_t* dst, int len) {
                        const int16_t* im = re + len;
                        for (int n = 0; n < len; n += 8, re += 8, im += 8) {
                            alignas(32) float x[8], y[8];
#pragma omp simd
                            for (int i = 0; i < 8; ++i) {
                                // The next sample times the conjugate of this one, whose angle is
                                // the phase step. The products are formed in float because two of
                                // -32768 squared add up to 2^31, too much for int. At the end,
                                // re[i + 1] and im[i + 1] read one past their halves, which still
                                // lies within the source.
                                x[i] = float(re[i + 1]) * re[i] + float(im[i + 1]) * im[i];
                                y[i] = float(im[i + 1]) * re[i] - float(re[i + 1]) * im[i];
                            }
                            // 10430.378 is 32768 / pi, so a half turn becomes 32768, which the
                            // clamp below brings down to 32767.
                            _mm256_store_ps(x, _ZGVcN8vv_atan2f(_mm256_load_ps(y), _mm256_load_ps(x)) * 10430.378f);
#pragma omp simd
                            for (int i = 0; i < 8; ++i) dst[n + i] = clamped<int16_t>(int(std::nearbyint(x[i])));
                        }
                    });
    // Stays alive until versus has returned and is shared by all its calls. It works on complex
    // floats, so it gets its own signal and output in place of the vectors from versus.
    freqdem rival = freqdem_create(0.5f);
    Samples<Yrk32fc> signal(4096);
    Samples<float> steps(4096);
    versus<int16_t>("yrksDemodulateFM_CToR_16s / liquid", 4096, 15, demodulate, [&](auto, auto, int len) {
        freqdem_demodulate_block(rival, (liquid_float_complex*)+signal, len, steps);
    });
    freqdem_destroy(rival);
});

// One symbol after the other, with branch metrics that differ, or the loop's jumps would be learnt.
const Group trellis("Viterbi", [] {
    for (auto [states, goal] : {std::pair{16, 1.1}, {64, 2.2}}) {
        constexpr int symbols = 1024;
        const int count = states, branches = count / 4;
        std::vector<uint8_t> next(count * branches);
        // The xor permutes k within a block of branches states, so targets stay below count and
        // each state is entered by as many edges as there are branches. With 16 states, s = 5
        // leads to 5, 4, 7 and 6.
        for (int s = 0; s < count; ++s)
            for (int k = 0; k < branches; ++k) next[s * branches + k] = uint8_t(s % 4 * branches + (k ^ s / 4));
        Samples<Yrk16sc> metrics(32 * symbols);
        // Leaves costs of at most 2048 in magnitude, small against the 16 bit path metrics.
        for (int i = 0; i < 32 * symbols; ++i) metrics[i].im /= 16;
        // 65535 marks a state not reached yet, so the first cheaper path takes it.
        std::vector<uint16_t> path(count), accumulated(count, 65535);
        std::vector<uint32_t> table(count);
        uint16_t least;
        uint8_t best;
        const auto ours = [&] {
            for (int i = 0; i < symbols; ++i) {
                yrksCalcStatesDV_16sc(path.data(), next.data(), accumulated.data(), metrics + 32 * i, table.data(),
                                      count, 0);
                yrksUpdatePathMetricsDV_16u(accumulated.data(), &least, &best, path.data(), count);
            }
        };
        const auto loops = [&] {
            for (int i = 0; i < symbols; ++i) {
                for (int s = 0; s < count; ++s) {
                    for (int k = 0; k < branches; ++k) {
                        const Yrk16sc branch = metrics[32 * i + 2 * k + s % 2];
                        const int to = next[s * branches + k], metric = path[s] + branch.im;
                        // The strict comparison lets the first of equal paths win. The table entry
                        // has the state left behind from bit 16 up, with branch.re added.
                        if (metric < accumulated[to])
                            accumulated[to] = uint16_t(metric), table[to] = branch.re + (s << 16);
                    }
                }
                best = uint8_t(std::min_element(accumulated.begin(), accumulated.end()) - accumulated.begin());
                least = accumulated[best];
                // Resets accumulated for the next symbol, so least has to be read before.
                // Subtracting it brings the best path back to 0; otherwise costs near 2000 would
                // pass 65535 long before 1024 symbols are done.
                for (int s = 0; s < count; ++s) path[s] = uint16_t(std::exchange(accumulated[s], 65535) - least);
            }
        };
        // The length is the number of symbols, not of states or branches.
        compare("yrksCalcStatesDV_16sc with update, " + std::to_string(count) + " states", symbols, ours, loops, goal);
    }
});

} // namespace
