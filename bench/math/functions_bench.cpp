// Exponentials, logarithms and angles against the AVX forms of SLEEF and the SSE forms of the C library's.
#include <immintrin.h>
#include <sleef.h>

#include "versus.h"

using namespace bench;

// Names from the vector ABI: b stands for SSE, N for unmasked, then the number of lanes, and v for
// a vector argument. Declared by hand, they can be called directly on registers.
extern "C" __m128d _ZGVbN2v_exp(__m128d);
extern "C" __m128 _ZGVbN4v_cbrtf(__m128);

namespace {

// Makes a (src, dst, len) loop of a function on one register. The step follows from V and T: 32 /
// 4 = 8 floats for __m256, 16 / 4 = 4 for __m128. There is no loop for a tail, so len must be a
// multiple of the step, and both pointers must be aligned for V.
template <class R, class V>
auto byRegisters(R (*f)(V))
{
    return [=]<class T>(const T* src, T* dst, int len) {
        for (int i = 0; i < len; i += sizeof(V) / sizeof(T)) *(V*)(dst + i) = f(*(const V*)(src + i));
    };
}

// _mm256_set_m128i takes the upper half first; swapping the two would exchange elements 0 to 3
// with 4 to 7.
__m256 floats(__m128i lower, __m128i upper) { return _mm256_cvtepi32_ps(_mm256_set_m128i(upper, lower)); }

// Rounds to nearest even in the default mode, so 2.5 gives 2, and saturates, so 40000 gives 32767.
// Packing the two 128-bit halves keeps the elements in order. dst must be aligned to 16 bytes.
void storeRounded(int16_t* dst, __m256 v)
{
    const __m256i whole = _mm256_cvtps_epi32(v);
    *(__m128i*)dst = _mm_packs_epi32(_mm256_castsi256_si128(whole), _mm256_extractf128_si256(whole, 1));
}

const Group exponentials("math exp ln", [] {
    for (const auto& [len, goal] : {std::pair{24, 1.0}, {64, 1.4}, {1024, 1.7}, {1000000, 1.7}})
        versus<float>("Exp_32f / SLEEF u10", len, goal, -20, 20, yrksExp_32f, byRegisters(Sleef_expf8_u10avx));
    versus<double>("Exp_64f / libmvec", 1024, 1.3, -20, 20, yrksExp_64f, byRegisters(_ZGVbN2v_exp));
    for (const auto& [len, goal] : {std::pair{64, 1.4}, {1024, 1.6}})
        versus<float>("Ln_32f / SLEEF u35", len, goal, 0.01, 1000, yrksLn_32f, byRegisters(Sleef_logf8_u35avx));
    versus<double>("Ln_64f / SLEEF u35", 1024, 1.4, 0.01, 1000, yrksLn_64f, byRegisters(Sleef_logd4_u35avx));
    // The rival multiplies by 2^10 = 1024 to match factor -10. The largest result, ln 32767 =
    // 10.4, becomes about 10650 and fits 16 bits.
    versus<int16_t>("Ln_16s_Sfs, factor -10 / SLEEF u35", 1024, 1.7, 1, 32767, with(yrksLn_16s_Sfs, -10),
                    [](const int16_t* src, int16_t* dst, int len) {
                        for (int i = 0; i < len; i += 8) {
                            const __m128i x = *(const __m128i*)(src + i);
                            // The widening reads just the low four numbers, so the upper four are
                            // shifted down for the second half.
                            const __m256 v = floats(_mm_cvtepi16_epi32(x), _mm_cvtepi16_epi32(_mm_srli_si128(x, 8)));
                            storeRounded(dst + i, Sleef_logf8_u35avx(v) * 1024);
                        }
                    });
    versus<float>(
        "SumLn_32f / SLEEF u35", 1024, 5, 0.01, 1000,
        [](const float* src, float* sum, int len) { yrksSumLn_32f(src, len, sum); },
        [](const float* src, float* sums, int len) {
            // Eight sums run side by side and are stored as they are, which takes eight floats of
            // dst where our side writes one total.
            __m256 sum = {};
            for (int i = 0; i < len; i += 8) sum += Sleef_logf8_u35avx(*(const __m256*)(src + i));
            *(__m256*)sums = sum;
        });
    versus<float>("Cubrt_32f / libmvec", 1024, 2.5, -1000, 1000, yrksCubrt_32f, byRegisters(_ZGVbN4v_cbrtf));
});

// Each of a and b gets its halves from elements four apart: a holds 0, 1, 4, 5 and b holds 2, 3,
// 6, 7. The shuffles work within 128-bit halves, so this makes the real parts (0x88) and the
// imaginary ones (0xDD) come out in order 0 to 7. len must be a multiple of 8.
void phasesBySleef(const Yrk32fc* src, float* dst, int len)
{
    for (int i = 0; i < len; i += 8) {
        const float* z = &src[i].re;
        const __m256 a = _mm256_loadu2_m128(z + 8, z), b = _mm256_loadu2_m128(z + 12, z + 4);
        *(__m256*)(dst + i) = Sleef_atan2f8_u35avx(_mm256_shuffle_ps(a, b, 0xDD), _mm256_shuffle_ps(a, b, 0x88));
    }
}

// Magnitudes and phases lie one behind the other, and so do the real and the imaginary parts.
template <class T, class Pair, class V>
void toCart(const std::string& name, double goal, auto ours, Pair (*sincos)(V))
{
    versus<T>(
        name, 1024, goal, -3.14, 3.14,
        [=](const T* src, T* dst, int len) { ours(src, src + len, dst, dst + len, len); },
        [=](const T* src, T* dst, int len) {
            for (int i = 0; i < len; i += sizeof(V) / sizeof(T)) {
                // SLEEF returns the sine first and the cosine second.
                const auto [sine, cosine] = sincos(*(const V*)(src + len + i));
                const V magnitude = *(const V*)(src + i);
                *(V*)(dst + i) = magnitude * cosine;
                *(V*)(dst + len + i) = magnitude * sine;
            }
        });
}

const Group angles("math angles", [] {
    versus<float>("Arctan_32f / SLEEF u35", 1024, 1.05, -4, 4, yrksArctan_32f, byRegisters(Sleef_atanf8_u35avx));
    versus<double>("Arctan_64f / SLEEF u35", 1024, 1.15, -4, 4, yrksArctan_64f, byRegisters(Sleef_atand4_u35avx));
    versus<Yrk32fc, float>("Phase_32fc / SLEEF u35", 1024, 1.15, -100, 100, yrksPhase_32fc, phasesBySleef);
    versus<double>(
        "Phase_64f / SLEEF u35", 1024, 1.2, -100, 100,
        [](const double* src, double* dst, int len) { yrksPhase_64f(src, src + len, dst, len); },
        [](const double* src, double* dst, int len) {
            // The imaginary parts, len elements behind the real ones, go first into atan2.
            for (int i = 0; i < len; i += 4)
                *(__m256d*)(dst + i) =
                    Sleef_atan2d4_u35avx(*(const __m256d*)(src + len + i), *(const __m256d*)(src + i));
        });
    versus<Yrk16sc, int16_t>(
        "Phase_16sc_Sfs, factor -13 / SLEEF u35", 1024, 1.3, -32768, 32767, with(yrksPhase_16sc_Sfs, -13),
        [](const Yrk16sc* src, int16_t* dst, int len) {
            // The real part is the low half of each 32 bits. Shifting it up and back down extends
            // its sign: 0x0005FFFF gives re = -1 and im = 5.
            const auto re = [](__m128i z) { return _mm_srai_epi32(_mm_slli_epi32(z, 16), 16); };
            const auto im = [](__m128i z) { return _mm_srai_epi32(z, 16); };
            for (int i = 0; i < len; i += 8) {
                const __m128i a = *(const __m128i*)(src + i), b = *(const __m128i*)(src + i + 4);
                // 8192 = 2^13 matches factor -13. A phase of pi becomes about 25736, so nothing
                // saturates.
                storeRounded(dst + i, Sleef_atan2f8_u35avx(floats(im(a), im(b)), floats(re(a), re(b))) * 8192);
            }
        });
    versus<Yrk32fc, float>(
        "CartToPolar_32fc / VOLK and SLEEF u35", 1024, 1.1, -100, 100,
        [](const Yrk32fc* src, float* dst, int len) { yrksCartToPolar_32fc(src, dst, dst + len, len); },
        [](const Yrk32fc* src, float* dst, int len) {
            magnitudesByVolk(src, dst, len);
            phasesBySleef(src, dst + len, len);
        });
    toCart<float>("PolarToCart_32f / SLEEF u35", 1.2, yrksPolarToCart_32f, Sleef_sincosf8_u35avx);
    toCart<double>("PolarToCart_64f / SLEEF u35", 1.45, yrksPolarToCart_64f, Sleef_sincosd4_u35avx);
});

} // namespace
