// Zeros, fills, copies and moves.
#include "bench.h"

using namespace bench;

namespace {

// Times yrksZero_8u, yrksCopy_8u and yrksMove_8u against memset, memcpy and memmove, then the
// yrksSet functions against a plain loop. The first group goes through four pairs of byte offsets
// and for each doubles the length from 16 bytes to 64 MiB; the second takes three fixed lengths
// per sample type. Both hand compare two closures that work on the same buffers.
const Group blocks("Zero Copy Move", [] {
    // The 64 spare bytes make room for the offsets: 40 + (64 << 20) still ends inside the buffer.
    Samples<uint8_t> source((64 << 20) + 64), destination((64 << 20) + 64);
    struct {
        const char* name;
        int from, to;
    } const places[] = {{"", 0, 0}, {" from 3", 3, 0}, {" to 5", 0, 5}, {" from 40 to 8", 40, 8}};
    for (const auto& place : places) {
        const uint8_t* src = source + place.from;
        uint8_t* dst = destination + place.to;
        const auto all = [&](std::string name, auto ours, auto theirs) {
            name += place.name;
            for (int len = 16; len <= 64 << 20; len *= 2) {
                compare(
                    name, len, [&] { ours(len); }, [&] { theirs(len); });
            }
        };
        all(
            "yrksZero_8u", [&](int len) { yrksZero_8u(dst, len); }, [&](int len) { memset(dst, 0, len); });
        all(
            "yrksCopy_8u", [&](int len) { yrksCopy_8u(src, dst, len); }, [&](int len) { memcpy(dst, src, len); });
        all(
            "yrksMove_8u", [&](int len) { yrksMove_8u(src, dst, len); }, [&](int len) { memmove(dst, src, len); });
    }
});

template <class T>
void fill(const char* name, YrkStatus (*set)(T, T*, int), T val)
{
    const auto loop = [](T val, T * dst, int len) __attribute__((noinline))
    {
        for (int i = 0; i < len; ++i) dst[i] = val;
    };
    for (int len : {16, 1024, 1000000}) {
        Samples<T> dst(len);
        compare(
            name, len, [&] { set(val, dst, len); }, [&] { loop(val, dst, len); });
    }
}

const Group fills("Set", [] {
    // The type is spelled out because deduction would find int in the 3 but uint8_t in the
    // function pointer.
    fill<uint8_t>("yrksSet_8u", yrksSet_8u, 3);
    fill<int16_t>("yrksSet_16s", yrksSet_16s, 3);
    fill<float>("yrksSet_32f", yrksSet_32f, 3);
    fill<double>("yrksSet_64f", yrksSet_64f, 3);
    fill<Yrk64fc>("yrksSet_64fc", yrksSet_64fc, {1, 2});
});

} // namespace
