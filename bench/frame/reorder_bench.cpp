// Flips and byte swaps.
#include "bench.h"

using namespace bench;

namespace {

// Times reversal and byte swapping against plain loops, std::reverse and the compiler's bswap
// builtins. Each flip is measured from src to dst and then in place on dst, which is turned round
// again by every call. The 24 bit swap has no builtin or integer type, so it gets a struct of
// three bytes and its own loop.
template <class T>
void flip(const char* name, YrkStatus (*outOfPlace)(const T*, T*, int), YrkStatus (*inPlace)(T*, int))
{
    const auto loop = [](const T* src, T* dst, int len) __attribute__((noinline))
    {
        for (int i = 0; i < len; ++i) dst[i] = src[len - 1 - i];
    };
    const auto reverse = [](T * srcDst, int len) __attribute__((noinline)) { std::reverse(srcDst, srcDst + len); };
    for (int len : {16, 1024, 1000000}) {
        Samples<T> src(len), dst(len);
        compare(
            name, len, [&] { outOfPlace(src, dst, len); }, [&] { loop(src, dst, len); });
        compare(
            std::string(name) + "_I", len, [&] { inPlace(dst, len); }, [&] { reverse(dst, len); });
    }
}

const Group flips("Flip", [] {
    flip("yrksFlip_8u", yrksFlip_8u, yrksFlip_8u_I);
    flip("yrksFlip_16u", yrksFlip_16u, yrksFlip_16u_I);
    flip("yrksFlip_32f", yrksFlip_32f, yrksFlip_32f_I);
    flip("yrksFlip_32fc", yrksFlip_32fc, yrksFlip_32fc_I);
    flip("yrksFlip_64f", yrksFlip_64f, yrksFlip_64f_I);
    flip("yrksFlip_64fc", yrksFlip_64fc, yrksFlip_64fc_I);
});

const Group swaps("SwapBytes", [] {
    elementwise<uint16_t, uint16_t>("yrksSwapBytes_16u", yrksSwapBytes_16u,
                                    [](uint16_t x) { return __builtin_bswap16(x); });
    elementwise<uint32_t, uint32_t>("yrksSwapBytes_32u", yrksSwapBytes_32u,
                                    [](uint32_t x) { return __builtin_bswap32(x); });
    elementwise<uint64_t, uint64_t>("yrksSwapBytes_64u", yrksSwapBytes_64u,
                                    [](uint64_t x) { return __builtin_bswap64(x); });
    // Has size 3 and alignment 1, so a byte buffer can be cast to an array of these; len counts
    // triples, and the buffers hold 3 * len bytes.
    struct Three {
        uint8_t bytes[3];
    };
    const auto loop = [](const Three* src, Three* dst, int len) __attribute__((noinline))
    {
        // The braces build a whole temporary before anything is stored, which is what lets the
        // in-place row below pass the same pointer as src and dst.
        for (int i = 0; i < len; ++i) dst[i] = {src[i].bytes[2], src[i].bytes[1], src[i].bytes[0]};
    };
    for (int len : {16, 1024, 1000000}) {
        Samples<uint8_t> src(3 * len), dst(3 * len);
        compare(
            "yrksSwapBytes_24u", len, [&] { yrksSwapBytes_24u(src, dst, len); },
            [&] { loop((Three*)+src, (Three*)+dst, len); });
        compare(
            "yrksSwapBytes_24u_I", len, [&] { yrksSwapBytes_24u_I(dst, len); },
            [&] { loop((Three*)+dst, (Three*)+dst, len); });
    }
});

} // namespace
