// Random numbers against the standard library and liquid-dsp.
#include <complex> // before the rival's header, which takes its complex type from it

#include <liquid/liquid.h>

#include "versus.h"

using namespace bench;

namespace {

// Times the library's uniform and Gaussian generators against standard distributions over mt19937
// and against liquid's randnf. Through versus, both sides fill 4096 values per call and ignore the
// source. The pair 0 and 1000 is the range for uniform numbers, the mean and deviation for
// Gaussian ones.
template <class T>
void random(const std::string& name, double goal, YrkStatus (*ours)(T*, int, T, T, uint32_t*), auto distribution)
{
    // Seed and engine live outside the closures, so successive calls continue the sequences.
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
    // randnf keeps its own state, so the engine is ignored.
    random("yrksRandGauss_Direct_32f / liquid", 6, yrksRandGauss_Direct_32f, [](auto&) { return 1000 * randnf(); });
});

} // namespace
