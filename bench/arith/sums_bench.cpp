// Addition and subtraction.
#include "bench.h"

using namespace bench;

namespace {

const Group sums("Add Sub", [] {
    // The parameters are int so that the sum is exact before it is clamped: 30000 + 30000 gives
    // 32767.
    elementwise<int16_t, int16_t, int16_t>("yrksAdd_16s", yrksAdd_16s,
                                           [](int a, int b) { return clamped<int16_t>(a + b); });
    // The first source is subtracted from the second, and what falls below zero becomes 0: a = 200
    // and b = 50 give 0.
    elementwise<uint8_t, uint8_t, uint8_t>("yrksSub_8u_Sfs", with(yrksSub_8u_Sfs, 0),
                                           [](int a, int b) { return clamped<uint8_t>(b - a); });
    elementwise<int32_t, int32_t, int32_t>("yrksAdd_32s_Sfs", with(yrksAdd_32s_Sfs, 0),
                                           [](int64_t a, int64_t b) { return clamped<int32_t>(a + b); });
    // An eighth and eight times the sum. Halves go to even: 12 gives (12 + 3 + 1) >> 3 = 2, and 20
    // gives (20 + 3 + 0) >> 3 = 2.
    for (int sf : {3, -3}) {
        const std::string by = " by " + std::to_string(sf);
        elementwise<int16_t, int16_t, int16_t>("yrksAdd_16s_Sfs" + by, with(yrksAdd_16s_Sfs, sf),
                                               [=](int a, int b) { return scaled<int16_t>(a + b, sf); });
        elementwise<uint8_t, uint8_t, uint8_t>("yrksAdd_8u_Sfs" + by, with(yrksAdd_8u_Sfs, sf),
                                               [=](int a, int b) { return scaled<uint8_t>(a + b, sf); });
        elementwise<int32_t, int32_t, int32_t>("yrksAdd_32s_Sfs" + by, with(yrksAdd_32s_Sfs, sf),
                                               [=](int64_t a, int64_t b) { return scaled<int32_t>(a + b, sf); });
        // The sum of two 64-bit values can take 65 bits, and sf = -3 adds three more before
        // clamping.
        elementwise<int64_t, int64_t, int64_t>("yrksAdd_64s_Sfs" + by, with(yrksAdd_64s_Sfs, sf),
                                               [=](__int128 a, __int128 b) { return scaled<int64_t>(a + b, sf); });
    }
    // The sum is at most 2^33 - 2, so the conversion to int64_t keeps its value.
    elementwise<uint32_t, uint32_t, uint32_t>("yrksAdd_32u", yrksAdd_32u,
                                              [](uint64_t a, uint64_t b) { return clamped<uint32_t>(int64_t(a + b)); });
    // Sums of 16-bit values stay far below 2^24, so float holds them exactly.
    elementwise<float, int16_t, int16_t>("yrksAdd_16s32f", yrksAdd_16s32f, [](int a, int b) { return float(a + b); });
    elementwise<float, float, float>("yrksAdd_32f", yrksAdd_32f, [](float a, float b) { return a + b; });
    elementwise<double, double, double>("yrksSub_64f", yrksSub_64f, [](double a, double b) { return b - a; });
    elementwise<float, float>(
        "yrksAddC_32f", [](auto* src, auto* dst, int len) { yrksAddC_32f(src, 1.5f, dst, len); },
        [](float a) { return a + 1.5f; });
});

} // namespace
