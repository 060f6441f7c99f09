// Saturating and converting operations against loops that are written by hand for one type, one scale factor and whole
// registers, without checks.
#include <immintrin.h>

#include "bench.h"

using namespace bench;

namespace {

// Loads and stores accept any address, as the blocks also read from the middle of a register's
// width, such as src + 4.
__m128i get(const void* p) { return _mm_loadu_si128((const __m128i*)p); }
void put(void* p, __m128i v) { _mm_storeu_si128((__m128i*)p, v); }
__m128i low(__m256i v) { return _mm256_castsi256_si128(v); }
__m128i high(__m256i v) { return _mm256_extractf128_si256(v, 1); }

// What ours(src..., dst, len) does against block(dst, src...) for every so many elements. The general code may take a
// fifth more.
template <int elements, class D, class... S>
void byHand(const std::string& name, auto ours, auto block)
{
    // Kept out of line, so that the compiler can't specialize the loop for the lengths and arrays
    // of its caller.
    const auto loop = [block](D * dst, int len, const S*... src) __attribute__((noinline))
    {
        // Whole blocks only: len must be a multiple of elements, or the last block would run past
        // len. 16, 1024 and 1000000 are multiples of 4, 8 and 16.
        for (std::ptrdiff_t i = 0; i < len; i += elements) block(dst + i, src + i...);
    };
    for (int len : {16, 1024, 1000000}) {
        Samples<D> dst(len), same(len);
        const auto run = [&](Samples<S>&&... src) {
            compare(
                name + " (AVX)", len, [&] { ours((const S*)src..., (D*)dst, len); }, [&] { loop(dst, len, src...); },
                0.8);
            // measure ends each run with the rival, so dst now holds the loop's results, and ours
            // go to a second array. The comparison is by bytes, so for floats even 0 and -0 would
            // count as different.
            ours((const S*)src..., (D*)same, len);
            if (std::memcmp(dst, same, len * sizeof(D)) != 0) std::printf("    but the results differ\n");
        };
        run(Samples<S>(len)...);
    }
}

// An eighth, with halves to even.
__m128i eighth_16s(__m128i v)
{
    // Bit 3 tells whether the quotient rounded down is odd. Adding 3, and 1 more if it is, sends
    // 12 to 16 >> 3 = 2 and 20 to 23 >> 3 = 2. The additions wrap, so v must leave room for 4
    // more.
    const __m128i odd = _mm_srli_epi16(v, 3) & _mm_set1_epi16(1);
    return _mm_srai_epi16(_mm_add_epi16(_mm_add_epi16(v, _mm_set1_epi16(3)), odd), 3);
}
__m128i eighth_32s(__m128i v)
{
    // As for 16 bits, with the same need for room: sums of two 16-bit values have plenty, and the
    // conversion from 32s clamps beforehand.
    const __m128i odd = _mm_srli_epi32(v, 3) & _mm_set1_epi32(1);
    return _mm_srai_epi32(_mm_add_epi32(_mm_add_epi32(v, _mm_set1_epi32(3)), odd), 3);
}

const Group sums("Add Sub by hand", [] {
    byHand<8, int16_t, int16_t, int16_t>("yrksAdd_16s", yrksAdd_16s,
                                         [](auto* dst, auto* a, auto* b) { put(dst, _mm_adds_epi16(get(a), get(b))); });
    byHand<16, uint8_t, uint8_t, uint8_t>("yrksSub_8u_Sfs", with(yrksSub_8u_Sfs, 0),
                                          [](auto* dst, auto* a, auto* b) { put(dst, _mm_subs_epu8(get(b), get(a))); });
    // ~b is the room left above b. Limiting a to it makes the sum stop at UINT32_MAX: for b =
    // 4294967290 the room is 5, so a = 9 gives 4294967295.
    byHand<4, uint32_t, uint32_t, uint32_t>("yrksAdd_32u", yrksAdd_32u, [](auto* dst, auto* a, auto* b) {
        put(dst, _mm_add_epi32(_mm_min_epu32(get(a), ~get(b)), get(b)));
    });
    byHand<4, int32_t, int32_t, int32_t>("yrksAdd_32s_Sfs", with(yrksAdd_32s_Sfs, 0), [](auto* dst, auto* a, auto* b) {
        const __m128i x = get(a), y = get(b), sum = _mm_add_epi32(x, y);
        // The sum has overflowed where its sign differs from both operands' signs. The bound
        // follows the sign of x: 0 ^ INT32_MAX is INT32_MAX, and -1 ^ INT32_MAX is INT32_MIN.
        const __m128i bound = _mm_srai_epi32(x, 31) ^ _mm_set1_epi32(INT32_MAX), overflow = (x ^ sum) & (y ^ sum);
        // The blend looks at the top bit of each lane, so the other bits of overflow don't matter.
        put(dst, (__m128i)_mm_blendv_ps((__m128)sum, (__m128)bound, (__m128)overflow));
    });
    byHand<16, uint8_t, uint8_t, uint8_t>(
        "yrksAdd_8u_Sfs by 3", with(yrksAdd_8u_Sfs, 3), [](auto* dst, auto* a, auto* b) {
            // Interleaved neighbours a and b are multiplied by 1 and added, which widens the sum
            // to 16 bits in one step; it is at most 510.
            const auto sum = [](__m128i pairs) { return eighth_16s(_mm_maddubs_epi16(pairs, _mm_set1_epi8(1))); };
            put(dst, _mm_packus_epi16(sum(_mm_unpacklo_epi8(get(a), get(b))), sum(_mm_unpackhi_epi8(get(a), get(b)))));
        });
    byHand<8, int16_t, int16_t, int16_t>(
        "yrksAdd_16s_Sfs by 3", with(yrksAdd_16s_Sfs, 3), [](auto* dst, auto* a, auto* b) {
            const auto sum = [](__m128i pairs) { return eighth_32s(_mm_madd_epi16(pairs, _mm_set1_epi16(1))); };
            // The low and the high halves are unpacked and packed in the same order, so the
            // elements return to their places.
            put(dst, _mm_packs_epi32(sum(_mm_unpacklo_epi16(get(a), get(b))), sum(_mm_unpackhi_epi16(get(a), get(b)))));
        });
    byHand<8, int16_t, int16_t, int16_t>(
        "yrksAdd_16s_Sfs by -3", with(yrksAdd_16s_Sfs, -3), [](auto* dst, auto* a, auto* b) {
            // The pairs are summed and multiplied by 8 at once, in 32 bits: 30000 and 30000 give
            // 480000, which the packing clamps to 32767.
            const auto sum = [](__m128i pairs) { return _mm_madd_epi16(pairs, _mm_set1_epi16(8)); };
            put(dst, _mm_packs_epi32(sum(_mm_unpacklo_epi16(get(a), get(b))), sum(_mm_unpackhi_epi16(get(a), get(b)))));
        });
    byHand<4, int32_t, int32_t, int32_t>(
        "yrksAdd_32s_Sfs by 3", with(yrksAdd_32s_Sfs, 3), [](auto* dst, auto* a, auto* b) {
            // Doubles hold the sum and its eighth exactly, and the conversion rounds halves to
            // even in the default mode. An eighth of the sum is within 2^29, so nothing needs
            // clamping.
            put(dst, _mm256_cvtpd_epi32((_mm256_cvtepi32_pd(get(a)) + _mm256_cvtepi32_pd(get(b))) * 0.125));
        });
});

// Eight floats times an eighth, rounded. What is not a number gives 0.
__m256i whole(const float* src, float least, float most)
{
    const __m256 x = _mm256_loadu_ps(src), y = _mm256_and_ps(x * 0.125f, _mm256_cmp_ps(x, x, _CMP_ORD_Q));
    // Clamped before the conversion, which turns anything out of range into INT32_MIN, even large
    // positive values. The mask has to come earlier still, since the minimum would turn a NaN into
    // most.
    return _mm256_cvtps_epi32(_mm256_max_ps(_mm256_min_ps(y, _mm256_set1_ps(most)), _mm256_set1_ps(least)));
}
__m128i whole_16s(const float* src, float least, float most)
{
    const __m256i v = whole(src, least, most);
    return _mm_packs_epi32(low(v), high(v));
}

__m256 floats(const int16_t* src)
{
    // Reads 8 bytes, just the four values that are widened.
    const auto four = [](const int16_t* p) { return _mm_cvtepi16_epi32(_mm_loadl_epi64((const __m128i*)p)); };
    // The first argument becomes the upper half, hence src + 4 before src.
    return _mm256_cvtepi32_ps(_mm256_set_m128i(four(src + 4), four(src)));
}

const Group conversions("Convert by hand", [] {
    byHand<8, int16_t, float>("yrksConvert_32f16s_Sfs", with(yrksConvert_32f16s_Sfs, 1, 3),
                              [](auto* dst, auto* src) { put(dst, whole_16s(src, INT16_MIN, INT16_MAX)); });
    byHand<16, uint8_t, float>("yrksConvert_32f8u_Sfs", with(yrksConvert_32f8u_Sfs, 1, 3), [](auto* dst, auto* src) {
        put(dst, _mm_packus_epi16(whole_16s(src, 0, 255), whole_16s(src + 8, 0, 255)));
    });
    byHand<8, int32_t, float>("yrksConvert_32f32s_Sfs", with(yrksConvert_32f32s_Sfs, 1, 3), [](auto* dst, auto* src) {
        const __m256 x = _mm256_loadu_ps(src), y = _mm256_and_ps(x * 0.125f, _mm256_cmp_ps(x, x, _CMP_ORD_Q));
        // INT32_MAX has no exact float, so clamping to it wouldn't work. From 2^31 on the
        // conversion gives 0x80000000, and flipping every bit of such a lane makes it INT32_MAX.
        // Below -2^31 the same pattern is already the right bound.
        const __m256 above = _mm256_cmp_ps(y, _mm256_set1_ps(0x1p31f), _CMP_GE_OQ);
        _mm256_storeu_ps((float*)dst, _mm256_xor_ps((__m256)_mm256_cvtps_epi32(y), above));
    });
    byHand<4, int32_t, double>("yrksConvert_64f32s_Sfs", with(yrksConvert_64f32s_Sfs, 1, 3), [](auto* dst, auto* src) {
        const __m256d x = _mm256_loadu_pd(src), y = _mm256_and_pd(x * 0.125, _mm256_cmp_pd(x, x, _CMP_ORD_Q));
        // A double holds INT32_MAX exactly, so a minimum is enough at the top. Below the range the
        // conversion itself gives INT32_MIN.
        put(dst, _mm256_cvtpd_epi32(_mm256_min_pd(y, _mm256_set1_pd(INT32_MAX))));
    });
    byHand<4, float, double>("yrksConvert_64f32f", yrksConvert_64f32f, [](auto* dst, auto* src) {
        const __m256d largest = _mm256_set1_pd(3.402823466e+38);
        // Limited while still double, because the conversion would turn larger values into
        // infinity.
        _mm_storeu_ps(dst, _mm256_cvtpd_ps(_mm256_max_pd(_mm256_min_pd(_mm256_loadu_pd(src), largest), -largest)));
    });
    byHand<8, float, int16_t>("yrksConvert_16s32f", yrksConvert_16s32f,
                              [](auto* dst, auto* src) { _mm256_storeu_ps(dst, floats(src)); });
    byHand<8, float, int16_t>("yrksConvert_16s32f_Sfs", with(yrksConvert_16s32f_Sfs, 3),
                              [](auto* dst, auto* src) { _mm256_storeu_ps(dst, floats(src) * 0.125f); });
    byHand<8, float, uint8_t>("yrksConvert_8u32f", yrksConvert_8u32f, [](auto* dst, auto* src) {
        const auto four = [](const uint8_t* p) { return _mm_cvtepu8_epi32(_mm_loadu_si32(p)); };
        _mm256_storeu_ps(dst, _mm256_cvtepi32_ps(_mm256_set_m128i(four(src + 4), four(src))));
    });
    byHand<8, int16_t, int32_t>("yrksConvert_32s16s", yrksConvert_32s16s,
                                [](auto* dst, auto* src) { put(dst, _mm_packs_epi32(get(src), get(src + 4))); });
    byHand<8, int16_t, int32_t>("yrksConvert_32s16s_Sfs by 3", with(yrksConvert_32s16s_Sfs, 3),
                                [](auto* dst, auto* src) {
                                    // Clamped first: the rounding needs room.
                                    const auto four = [](const int32_t* p) {
                                        // The bound changes no result, as an eighth of 2^30 is
                                        // still far above 32767. Without it, adding up to 4 near
                                        // INT32_MAX would wrap to a negative value. The negative
                                        // end needs no bound, since the rounding moves away from
                                        // it.
                                        return eighth_32s(_mm_min_epi32(get(p), _mm_set1_epi32(1 << 30)));
                                    };
                                    put(dst, _mm_packs_epi32(four(src), four(src + 4)));
                                });
});

} // namespace
