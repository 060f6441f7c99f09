// Division, alone and on two threads.
#include <omp.h>

#include "bench.h"

using namespace bench;

namespace {

// Integers are rounded to nearest, as ours are.
constexpr auto quotient = [](int b, int a) { return b == 0 ? 255 : (a + b / 2) / b; };
// The numerator is a times the conjugate of b: 7 + 1i by 2 + 1i gives 15 / 5 = 3 and -5 / 5 = -1.
// For 16-bit parts the sums are formed in int, and samples of 1 to 30000 keep them within 1.8e9.
// An integer b must not be zero.
constexpr auto complexQuotient = [](auto b, auto a) {
    const auto square = b.re * b.re + b.im * b.im;
    return decltype(a){decltype(a.re)((a.re * b.re + a.im * b.im) / square),
                       decltype(a.im)((a.im * b.re - a.re * b.im) / square)};
};

// A division by val, which the compiler doesn't know.
template <class T>
void byConstant(const std::string& name, auto divC, auto... sf)
{
    // With a visible 7 the compiler could replace the rival's integer division by a multiplication
    // and a shift.
    const T val = variable<T>(7);
    const auto divide = [=](auto* src, auto* dst, int len) { divC(src, val, dst, len, sf...); };
    elementwise<T, T>(name, divide, [=](T x) { return T(x / val); });
}

// Neighbours share divisions, from the first element on or from the second: that depends on the destination's address.
void neighbours(int len, double goal)
{
    const auto loop = [](const double* b, const double* a, double* dst, int len) __attribute__((noinline))
    {
        for (int i = 0; i < len; ++i) dst[i] = a[i] / b[i];
    };
    // One element more, so that the shifted destination still has room for len results.
    Samples<double> b(len), a(len), vector(len + 1);
    for (int first : {0, 1}) {
        // Samples start on a 64-byte boundary, so this address is a multiple of 16 for first = 0
        // and 8 bytes past one for first = 1.
        double* dst = vector + first;
        compare(
            first ? "yrksDiv_64f, to an odd place" : "yrksDiv_64f", len, [&] { yrksDiv_64f(b, a, dst, len); },
            [&] { loop(b, a, dst, len); }, goal);
    }
}

const Group divisions("Div", [] {
    elementwise<float, float, float>("yrksDiv_32f", yrksDiv_32f, [](float b, float a) { return a / b; });
    // The goal is the loop's time over ours: at 16 elements ours may take twice as long before the
    // row is marked.
    for (const auto& [len, goal] : {std::pair{16, 0.5}, {1024, 0.9}, {1000000, 0.9}}) neighbours(len, goal);
    elementwise<Yrk32fc, Yrk32fc, Yrk32fc>("yrksDiv_32fc", yrksDiv_32fc, complexQuotient);
    elementwise<Yrk64fc, Yrk64fc, Yrk64fc>("yrksDiv_64fc", yrksDiv_64fc, complexQuotient);
    byConstant<float>("yrksDivC_32f", yrksDivC_32f);
    byConstant<double>("yrksDivC_64f", yrksDivC_64f);

    // Bytes are samples cut to 8 bits, so a divisor can be 0 here, as 256 becomes 0; quotient then
    // gives 255. The wider types keep 1 to 30000.
    elementwise<uint8_t, uint8_t, uint8_t>("yrksDiv_8u_Sfs", with(yrksDiv_8u_Sfs, 0), quotient);
    elementwise<uint16_t, uint16_t, uint16_t>("yrksDiv_16u_Sfs", with(yrksDiv_16u_Sfs, 0), quotient);
    elementwise<int16_t, int16_t, int16_t>("yrksDiv_16s_Sfs", with(yrksDiv_16s_Sfs, 0), quotient);
    elementwise<int32_t, int32_t, int32_t>("yrksDiv_32s_Sfs", with(yrksDiv_32s_Sfs, 0), quotient);
    // The destination's type comes first, then the divisor's and the dividend's.
    elementwise<int16_t, int16_t, int32_t>("yrksDiv_32s16s_Sfs", with(yrksDiv_32s16s_Sfs, 0), quotient);
    elementwise<Yrk16sc, Yrk16sc, Yrk16sc>("yrksDiv_16sc_Sfs", with(yrksDiv_16sc_Sfs, 0), complexQuotient);
    elementwise<int16_t, int16_t, int16_t>("yrksDiv_Round_16s_Sfs", with(yrksDiv_Round_16s_Sfs, yrkRoundHalfAway, 0),
                                           quotient);
    byConstant<uint8_t>("yrksDivC_8u_Sfs", yrksDivC_8u_Sfs, 0);
    byConstant<int16_t>("yrksDivC_16s_Sfs", yrksDivC_16s_Sfs, 0);
});

// Two threads against one.
template <class... T>
void onThreads(const std::string& name, auto divide)
{
    const int len = 1000000;
    const auto run = [&](Samples<T>&&... vectors) {
        const auto on = [&](int threads) {
            // Set within the timed call, because measure alternates between both sides and each
            // needs its own count.
            omp_set_num_threads(threads);
            divide((T*)vectors..., len);
        };
        // Both sides are the same function, so the ratio is the gain from the second thread.
        compare(
            name + " threads", len, [&] { on(2); }, [&] { on(1); });
    };
    run(Samples<T>(len)...);
}

const Group threads("Div threads", [] {
    onThreads<float, float, float>("yrksDiv_32f", yrksDiv_32f);
    onThreads<double, double, double>("yrksDiv_64f", yrksDiv_64f);
    onThreads<Yrk32fc, Yrk32fc, Yrk32fc>("yrksDiv_32fc", yrksDiv_32fc);
    onThreads<Yrk64fc, Yrk64fc, Yrk64fc>("yrksDiv_64fc", yrksDiv_64fc);
    onThreads<uint8_t, uint8_t, uint8_t>("yrksDiv_8u_Sfs", with(yrksDiv_8u_Sfs, 0));
    onThreads<int16_t, int16_t, int16_t>("yrksDiv_16s_Sfs", with(yrksDiv_16s_Sfs, 0));
    onThreads<int32_t, int32_t, int32_t>("yrksDiv_32s_Sfs", with(yrksDiv_32s_Sfs, 0));
    // Here the types follow the call: divisor, dividend, destination.
    onThreads<int16_t, int32_t, int16_t>("yrksDiv_32s16s_Sfs", with(yrksDiv_32s16s_Sfs, 0));
    onThreads<Yrk16sc, Yrk16sc, Yrk16sc>("yrksDiv_16sc_Sfs", with(yrksDiv_16sc_Sfs, 0));
    onThreads<int16_t, int16_t, int16_t>("yrksDiv_Round_16s_Sfs", with(yrksDiv_Round_16s_Sfs, yrkRoundHalfAway, 0));
    onThreads<uint8_t, uint8_t>("yrksDivC_8u_Sfs",
                                [](auto* src, auto* dst, int len) { yrksDivC_8u_Sfs(src, 7, dst, len, 0); });
    // The count outlives this group; without this line, later groups would run with what the last
    // measurement left.
    omp_set_num_threads(omp_get_num_procs());
});

} // namespace
