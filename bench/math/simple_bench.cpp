// Squares, thresholds, logic and shifts against plain loops.
#include <cmath>

#include "versus.h"

using namespace bench;

namespace {

const Group squares("math squares", [] {
    // Taken through variable so that the plain loops can't be compiled for known constants.
    const int sf = variable(15);
    const float offset = variable(2.0f), divisor = variable(3.0f);
    versus<float>("Sqr_32f", 1024, 1.1, -100, 100, yrksSqr_32f, plainLoop([](float x) { return x * x; }));
    // Taking x as int forms the square in 32 bits. The extreme, 32768 squared, is 2^30, and over
    // 2^15 that is 32768, one more than int16_t holds.
    versus<int16_t>("Sqr_16s_Sfs, factor 15", 1024, 1.3, -32768, 32767, with(yrksSqr_16s_Sfs, sf),
                    plainLoop([=](int x) { return scaled<int16_t>(x * x, sf); }));
    // Unsigned 32 bits hold the square of any uint16_t, where int would overflow from 46341 on.
    // With numbers up to 500 the data has both kinds of result: 255 squared is 65025 and fits, 256
    // squared is 65536 and gets clamped.
    versus<uint16_t>("Sqr_16u_Sfs, factor 0", 1024, 1, 0, 500, with(yrksSqr_16u_Sfs, 0),
                     plainLoop([](uint32_t x) { return clamped<uint16_t>(x * x); }));
    // The reciprocal is computed once, when the lambda is made, so the loop multiplies and doesn't
    // divide.
    versus<float>("Normalize_32f", 1024, 1.1, -100, 100, with(yrksNormalize_32f, offset, divisor),
                  plainLoop([=, reciprocal = 1 / divisor](float x) { return (x - offset) * reciprocal; }));
});

const Group thresholds("math thresholds", [] {
    const float low = variable(-50.0f), high = variable(50.0f);
    for (const auto& [len, goal] : {std::pair{1024, 1.1}, {1000000, 0.95}})
        versus<float>("Threshold_LT_32f", len, goal, -100, 100, with(yrksThreshold_LT_32f, low),
                      plainLoop([=](float x) { return x > low ? x : low; }));
    versus<float>("Threshold_LTValGTVal_32f", 1024, 1.6, -100, 100,
                  with(yrksThreshold_LTValGTVal_32f, low, -1, high, 1), plainLoop([=](float x) {
                      return x < low ? -1 : x > high ? 1 : x;
                  }));
    // Numbers beyond the level are shortened to it and keep their direction: 60 + 80i has the
    // square 10000, above 2500, so the factor 50 / 100 gives 30 + 40i.
    for (const auto& [len, goal] : {std::pair{16, 3.0}, {1024, 1.5}})
        versus<Yrk32fc>("Threshold_GT_32fc", len, goal, -100, 100, with(yrksThreshold_GT_32fc, high),
                        plainLoop([=](Yrk32fc z) {
                            const float square = z.re * z.re + z.im * z.im;
                            const float factor = square > high * high ? high / std::sqrt(square) : 1;
                            return Yrk32fc{z.re * factor, z.im * factor};
                        }));
    // Levels whose squares leave the range, against ordinary ones that nothing reaches either.
    versus<Yrk32fc>("Threshold_LT_32fc, level 1e-20 / 1e-18", 1024, 0.95, -100, 100,
                    with(yrksThreshold_LT_32fc, 1e-20f), with(yrksThreshold_LT_32fc, 1e-18f));
    // A range from 0 to 0 fills the source with zeros, so here each element lies below the level.
    // The square of 1e-20 is subnormal in float, that of 1e-15 is not.
    versus<Yrk32fc>("Threshold_LT_32fc of silence, level 1e-20 / 1e-15", 1024, 0.95, 0, 0,
                    with(yrksThreshold_LT_32fc, 1e-20f), with(yrksThreshold_LT_32fc, 1e-15f));
    versus<Yrk32fc>("Threshold_GT_32fc, level 3e38 / 1e18", 1024, 0.95, -100, 100, with(yrksThreshold_GT_32fc, 3e38f),
                    with(yrksThreshold_GT_32fc, 1e18f));
    // Magnitudes below the level are raised to it before the division: 20 gives 1 / 50, -80 gives
    // -1 / 80, and 0 gives 1 / 50 with no division by zero.
    versus<float>("Threshold_LTInv_32f", 1024, 0.95, -100, 100, with(yrksThreshold_LTInv_32f, high),
                  plainLoop([=](float x) { return std::copysign(1 / std::max(high, std::abs(x)), x); }));
});

const Group bits("math logic shifts", [] {
    const int count = variable(3);
    // These functions take their constant between src and dst, so it is put in there.
    const auto withConstant = [=](auto f) { return [=](auto* src, auto* dst, int len) { f(src, count, dst, len); }; };
    versus<uint8_t>(
        "And_8u", 4096, 0.95, 0, 255, [](auto* src, auto* dst, int len) { yrksAnd_8u(src, src + len, dst, len); },
        [](auto* src, auto* dst, int len) {
            for (int i = 0; i < len; ++i) dst[i] = src[i] & src[len + i];
        });
    versus<uint8_t>("XorC_8u", 4096, 1.1, 0, 255, withConstant(yrksXorC_8u),
                    plainLoop([=](uint8_t x) { return x ^ count; }));
    // The shift is done in int and the store keeps the low 8 bits: 200 << 3 = 1600 becomes 64.
    versus<uint8_t>("LShiftC_8u", 4096, 5, 0, 255, withConstant(yrksLShiftC_8u),
                    plainLoop([=](uint8_t x) { return x << count; }));
    versus<int16_t>("RShiftC_16s", 4096, 2.5, -32768, 32767, withConstant(yrksRShiftC_16s),
                    plainLoop([=](int16_t x) { return x >> count; }));
});

} // namespace
