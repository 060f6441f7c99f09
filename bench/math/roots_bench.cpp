// Roots, magnitudes and powers against VOLK's AVX and SSE kernels, the C library and plain loops.
#include <complex> // before VOLK's headers, which take their complex type from it

#include <volk/volk.h>

// VOLK's kernel headers define just the variants whose macro is set, so both must come before the
// includes. The kernels are then called by name, without VOLK's choice at run time.
#define LV_HAVE_AVX 1
#define LV_HAVE_SSE3 1
#include <volk/volk_16ic_magnitude_16i.h>
#include <volk/volk_16ic_s32f_magnitude_32f.h>
#include <volk/volk_32f_sqrt_32f.h>
#include <volk/volk_32fc_magnitude_32f.h>
#include <volk/volk_32fc_magnitude_squared_32f.h>

#include "versus.h"

using namespace bench;

// Outside the unnamed namespace because functions_bench.cpp calls it too, through the declaration
// in versus.h. The cast relies on Yrk32fc being a pair of floats, real part first, and the _a_
// kernel needs both pointers aligned to 32 bytes.
void magnitudesByVolk(const Yrk32fc* src, float* dst, int len)
{
    volk_32fc_magnitude_32f_a_avx(dst, (const lv_32fc_t*)src, len);
}

namespace {

const Group roots("math roots", [] {
    versus<float>("Sqrt_32f / VOLK", 1024, 0.95, 0, 1000, yrksSqrt_32f,
                  [](const float* src, float* dst, int len) { volk_32f_sqrt_32f_a_avx(dst, src, len); });
    versus<double>("Sqrt_64f", 1024, 0.95, 0, 1000, yrksSqrt_64f, plainLoop([](double x) { return std::sqrt(x); }));
    versus<Yrk32fc>("Sqrt_32fc / csqrtf", 1024, 18, -100, 100, yrksSqrt_32fc, plainLoop([](Yrk32fc z) {
                        const std::complex<float> root = std::sqrt(std::complex(z.re, z.im));
                        return Yrk32fc{root.real(), root.imag()};
                    }));
    // Adding 0.5 before the cut to an integer rounds to nearest: the root of 7 is 2.65, and 3.15
    // becomes 3. The max keeps negative numbers away from the root.
    versus<int16_t>("Sqrt_16s_Sfs, factor 0", 1024, 1.7, 0, 32767, with(yrksSqrt_16s_Sfs, 0),
                    plainLoop([](int16_t x) { return int16_t(std::sqrt(float(std::max<int>(x, 0))) + 0.5f); }));
});

const Group magnitudes("math magnitudes", [] {
    // The longer length is the one measured on threads further down, but versus holds both sides
    // to one thread here.
    for (int len : {1024, 1000000})
        versus<Yrk32fc, float>("Magnitude_32fc / VOLK", len, 0.95, -100, 100, yrksMagnitude_32fc, magnitudesByVolk);
    versus<Yrk16sc, float>("Magnitude_16sc32f / VOLK", 1024, 3.5, -20000, 20000, yrksMagnitude_16sc32f,
                           [](const Yrk16sc* src, float* dst, int len) {
                               // The scalar 1 leaves the magnitudes unscaled.
                               volk_16ic_s32f_magnitude_32f_a_sse3(dst, (const lv_16sc_t*)src, 1, len);
                           });
    // Parts of up to 20000 bound the magnitude by 20000 * 1.414 = 28284, which fits 16 bits. Parts
    // over the full range could reach about 46341.
    versus<Yrk16sc, int16_t>("Magnitude_16sc_Sfs, factor 0 / VOLK", 1024, 3.5, -20000, 20000,
                             with(yrksMagnitude_16sc_Sfs, 0), [](const Yrk16sc* src, int16_t* dst, int len) {
                                 volk_16ic_magnitude_16i_a_sse3(dst, (const lv_16sc_t*)src, len);
                             });
    versus<Yrk32fc, float>("PowerSpectr_32fc / VOLK", 1024, 1.3, -100, 100, yrksPowerSpectr_32fc,
                           [](const Yrk32fc* src, float* dst, int len) {
                               volk_32fc_magnitude_squared_32f_a_avx(dst, (const lv_32fc_t*)src, len);
                           });
});

// At the length from which it forks, an operation must gain by its second thread.
template <class S, class D = S>
void forked(const std::string& name, int len, auto operation)
{
    // Built on compare directly, since versus would hold both sides to one thread. Numbers from 1
    // up give the roots no negative input, in integer types too.
    Between<S> src(1, 100, len);
    Samples<D> dst(len);
    // The unary plus turns the sample vectors into plain pointers, from which a generic operation
    // can deduce its types.
    const auto run = [&] { operation(+src, +dst, len); };
    compare(name + " / one thread", len, run, onOneThread(run), 1);
}

const Group threads("math threads", [] {
    forked<float>("Sqrt_32f", 1000000, yrksSqrt_32f);
    forked<double>("Sqrt_64f", 300000, yrksSqrt_64f);
    forked<Yrk32fc>("Sqrt_32fc", 300000, yrksSqrt_32fc);
    forked<Yrk64fc>("Sqrt_64fc", 100000, yrksSqrt_64fc);
    forked<int16_t>("Sqrt_16s_Sfs", 1000000, with(yrksSqrt_16s_Sfs, 0));
    forked<int64_t>("Sqrt_64s_Sfs", 100000, with(yrksSqrt_64s_Sfs, 0));
    forked<Yrk32fc, float>("Magnitude_32fc", 1000000, yrksMagnitude_32fc);
    forked<Yrk64fc, double>("Magnitude_64fc", 300000, yrksMagnitude_64fc);
    forked<float>("Threshold_LTInv_32f", 1000000, with(yrksThreshold_LTInv_32f, 2));
    forked<Yrk32fc>("Threshold_LTInv_32fc", 300000, with(yrksThreshold_LTInv_32fc, 2));
});

} // namespace
