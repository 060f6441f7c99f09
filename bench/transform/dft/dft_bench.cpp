// Fourier transforms of any length against FFTW's, out of place on one thread, and single bins against the recurrence.
#include <malloc.h>

#include <cmath>
#include <utility>

#include "transform/fftw.h"
#include "transform/kind.h"

using namespace bench;

namespace {

// clang-format off
const Kind c32fc{yrksDFTInitAlloc_C_32fc, yrksDFTGetBufSize_C_32fc, yrksDFTFree_C_32fc};
// Takes real and imaginary parts in arrays of their own. Kind's deduction guide finds State from
// the first function pointer.
const Kind c32f{yrksDFTInitAlloc_C_32f, yrksDFTGetBufSize_C_32f, yrksDFTFree_C_32f};
// One kind of record serves the CCS, Pack and Perm layouts below, and the inverse as well.
const Kind r32f{yrksDFTInitAlloc_R_32f, yrksDFTGetBufSize_R_32f, yrksDFTFree_R_32f};
const Kind c64fc{yrksDFTInitAlloc_C_64fc, yrksDFTGetBufSize_C_64fc, yrksDFTFree_C_64fc};
const Kind r64f{yrksDFTInitAlloc_R_64f, yrksDFTGetBufSize_R_64f, yrksDFTFree_R_64f};
const Kind c16sc{yrksDFTInitAlloc_C_16sc, yrksDFTGetBufSize_C_16sc, yrksDFTFree_C_16sc};
const Kind outOrd{yrksDFTOutOrdInitAlloc_C_32fc, yrksDFTOutOrdGetBufSize_C_32fc, yrksDFTOutOrdFree_C_32fc};
// clang-format on

using Goals = std::initializer_list<std::pair<int, double>>;
// Selects the rival's plan in timeCalls: the first two are complex transforms with exponent sign
// -1 or 1, toSpectrum goes from reals to half a spectrum, and toSamples goes back.
enum Rival { forward, backward, toSpectrum, toSamples };

// ours(n, src, dst, record, buffer) gets vectors with room for n points of the rival's precision.
template <class W, Rival rival, class State>
void timeCalls(const char* name, const Kind<State>& kind, auto ours, Goals goals)
{
    using Complex = typename W::Complex;
    using T = std::remove_extent_t<Complex>;
    for (const auto& goal : goals) {
        const int n = goal.first;
        // Room for n complex points also holds the half spectrum of a real transform, which has n
        // / 2 + 1 bins: for n = 20 that is 11 bins or 22 numbers, out of 40.
        Samples<T> src(2 * n), dst(2 * n), other(2 * n);
        // These are views, not copies: in is the memory of src, so both sides read the same
        // numbers.
        Complex *in = (Complex*)(T*)src, *out = (Complex*)(T*)other;
        // Since rival is a template argument, the choice is fixed for each instantiation.
        // FFTW_PRESERVE_INPUT matters for toSamples, because FFTW's complex-to-real transforms may
        // otherwise destroy their input, and src is read again by each later run of either side.
        const auto plan =
            owned<W>(rival == toSpectrum  ? W::planReal(n, src, out, FFTW_MEASURE)
                     : rival == toSamples ? W::planSamples(n, in, other, FFTW_MEASURE | FFTW_PRESERVE_INPUT)
                                          : W::planComplex(n, in, out, rival == forward ? -1 : 1, FFTW_MEASURE));
        std::copy_n((T*)Samples<T>(2 * n), 2 * n, (T*)src); // planning overwrites it
        // The record and buffer live only as long as this callback, so the whole comparison runs
        // inside it.
        kind.withRecord(n, [&](const State* record, uint8_t* buffer) {
            compare(
                name, n, [&] { ours(n, (T*)src, (T*)dst, record, buffer); }, [&] { W::run(plan.get()); }, goal.second);
        });
    }
}
template <class W, Rival rival, class State, class S>
void time(const char* name, const Kind<State>& kind, YrkStatus (*transform)(const S*, S*, const State*, uint8_t*),
          Goals goals)
{
    // Adapts a plain transform to timeCalls: the length is dropped, since the record was made for
    // it, and the pointers are cast to the transform's own element type.
    timeCalls<W, rival>(
        name, kind, [=](int, auto* src, auto* dst, auto... rest) { transform((S*)src, (S*)dst, rest...); }, goals);
}

// clang-format off
const Group complexFloats("DFT 32fc", [] {
    // The first row has lengths whose prime factors are at most 7, such as 4410 = 2 * 3^2 * 5 *
    // 7^2. The second has large factors: 17, 127, 1009 and 10007 are prime, 226 = 2 * 113, 298 = 2
    // * 149 and 2431 = 11 * 13 * 17.
    time<Single, forward>("yrksDFTFwd_CToC_32fc", c32fc, yrksDFTFwd_CToC_32fc,
        {{12, 1.5}, {60, 1.5}, {100, 1.3}, {240, 1}, {600, 1.3}, {1000, 1.3}, {1536, 1.2}, {4410, 2}, {48000, 1.2},
         {17, 2}, {127, 1.8}, {226, 1.9}, {298, 1}, {1009, 4}, {2431, 3.5}, {10007, 1.7}});
    time<Single, backward>("yrksDFTInv_CToC_32fc", c32fc, yrksDFTInv_CToC_32fc, {{960, 1.2}});
});
const Group million("DFT of a million", [] {
    time<Single, forward>("yrksDFTFwd_CToC_32fc", c32fc, yrksDFTFwd_CToC_32fc, {{1000000, 2}});
});
const Group complexDoubles("DFT 64fc", [] {
    time<Double, forward>("yrksDFTFwd_CToC_64fc", c64fc, yrksDFTFwd_CToC_64fc,
        {{120, 1}, {360, 1.1}, {1200, 1.05}, {3000, 1.05}, {10000, 1.15}, {100000, 1.15}, {97, 2}, {1009, 2.2}});
});
const Group reals("DFT real", [] {
    // 1125 and 1009 are odd, so their half spectrum has no bin at half the sampling rate.
    time<Single, toSpectrum>("yrksDFTFwd_RToCCS_32f", r32f, yrksDFTFwd_RToCCS_32f,
        {{20, 0.75}, {120, 1.5}, {480, 1.5}, {960, 1.5}, {1920, 1.5}, {44100, 2}, {1125, 3.5}, {1009, 4}});
    time<Double, toSpectrum>("yrksDFTFwd_RToCCS_64f", r64f, yrksDFTFwd_RToCCS_64f,
        {{1000, 1.15}, {10000, 1.15}, {48000, 1.15}, {11025, 2.3}});
});
const Group outOfOrder("DFT out of order", [] {
    // The rival's plan is the ordinary one, so FFTW still delivers its bins in order.
    time<Single, forward>("yrksDFTOutOrdFwd_CToC_32fc", outOrd, yrksDFTOutOrdFwd_CToC_32fc, {{10000, 1.05}, {44100, 1.4}});
    time<Single, backward>("yrksDFTOutOrdInv_CToC_32fc", outOrd, yrksDFTOutOrdInv_CToC_32fc, {{10000, 0.95}});
});
// Split and 16-bit data meet a rival that has interleaved floats.
const Group forms("DFT other forms", [] {
    time<Single, toSpectrum>("yrksDFTFwd_RToPack_32f", r32f, yrksDFTFwd_RToPack_32f, {{960, 0.95}});
    time<Single, toSpectrum>("yrksDFTFwd_RToPerm_32f", r32f, yrksDFTFwd_RToPerm_32f, {{960, 0.95}});
    time<Single, toSamples>("yrksDFTInv_CCSToR_32f", r32f, yrksDFTInv_CCSToR_32f, {{960, 0.95}, {1125, 0.95}});
    // Splits each vector of 2n floats in the middle: for n = 1000 the real parts start at 0 and
    // the imaginary parts at 1000.
    timeCalls<Single, forward>("yrksDFTFwd_CToC_32f", c32f, [](int n, float* src, float* dst, auto... rest) {
        yrksDFTFwd_CToC_32f(src, src + n, dst, dst + n, rest...);
    }, {{1000, 0.8}});
    // A point of two 16-bit parts takes 4 bytes, so 1000 of them fill half of the 8000 bytes that
    // timeCalls provides.
    timeCalls<Single, forward>("yrksDFTFwd_CToC_16sc_Sfs", c16sc, [](int, float* src, float* dst, auto* record, auto* buffer) {
        yrksDFTFwd_CToC_16sc_Sfs((Yrk16sc*)src, (Yrk16sc*)dst, record, 5, buffer);
    }, {{1000, 0.8}});
});
// clang-format on

template <class State>
void timeCreation(const char* name, const Kind<State>& kind, int n, auto theirs)
{
    const auto ours = [&] {
        State* record = nullptr;
        kind.initAlloc(&record, n, yrkScaleNone, yrkHintDefault);
        kind.free(record);
    };
    compare(name, n, ours, theirs, 2);
}

const Group creation("DFT records", [] {
    // Or the time would be that of fresh pages.
    mallopt(M_TRIM_THRESHOLD, 1 << 28);
    // Blocks below 32 MiB now come from the heap instead of mappings of their own, and up to 256
    // MiB of free memory at its top stays with the process. Both settings hold for the whole
    // process, so groups that run later have them too.
    mallopt(M_MMAP_THRESHOLD, 1 << 25);
    // Plans made earlier with FFTW_MEASURE leave wisdom behind, which would shorten the planning
    // that is timed here.
    fftwf_forget_wisdom();
    fftw_forget_wisdom();
    // Sized for the largest case: 48000 reals give 24001 bins, or 48002 doubles. The float plans
    // for 1000 and 1009 points borrow the same memory, and FFTW_ESTIMATE leaves the arrays
    // untouched.
    Samples<double> src(48000), dst(48002);
    for (int n : {1000, 1009}) {
        timeCreation("yrksDFTInitAlloc_C_32fc and Free", c32fc, n, [&] {
            Single::end(Single::planComplex(n, (Single::Complex*)(double*)src, (Single::Complex*)(double*)dst,
                                            FFTW_FORWARD, FFTW_ESTIMATE));
        });
    }
    timeCreation("yrksDFTInitAlloc_R_64f and Free", r64f, 48000,
                 [&] { Double::end(Double::planReal(48000, src, (Double::Complex*)(double*)dst, FFTW_ESTIMATE)); });
});

template <class W, class Wider, class State, class N>
void compareErrors(const char* name, const Kind<State>& kind,
                   YrkStatus (*transform)(const N*, N*, const State*, uint8_t*))
{
    // Covers primes (127, 149, 179, 1009, 10007), powers of odd primes (3125 = 5^5, 6561 = 3^8,
    // 14641 = 11^4, 22201 = 149^2) and mixed products, since the error depends on how a length is
    // factored.
    for (int n : {60, 127, 149, 179, 1000, 1009, 1125, 2431, 3125, 6561, 10007, 14641, 22201, 44100, 48000}) {
        kind.withRecord(n, [&](const State* record, uint8_t* buffer) {
            // Binding the record and buffer leaves a callable of source and destination, as
            // reportError expects. N is spelled out because it cannot be deduced there.
            reportError<W, Wider, N>(name, n, with(transform, record, buffer));
        });
    }
}

const Group errors("DFT errors", [] {
    compareErrors<Single, Double>("yrksDFTFwd_CToC_32fc error", c32fc, yrksDFTFwd_CToC_32fc);
    compareErrors<Double, Extended>("yrksDFTFwd_CToC_64fc error", c64fc, yrksDFTFwd_CToC_64fc);
    compareErrors<Single, Double>("yrksDFTFwd_RToCCS_32f error", r32f, yrksDFTFwd_RToCCS_32f);
    compareErrors<Double, Extended>("yrksDFTFwd_RToCCS_64f error", r64f, yrksDFTFwd_RToCCS_64f);
});

// --- Single bins -----------------------------------------------------------------------------------------------------

// The second-order recurrence in one pass, for each frequency and each part of the samples.
template <int bins, int parts, class S, class T>
[[gnu::noinline]] void recurrence(const S* x, int len, T* result, const T* freq)
{
    T c[bins], s[bins], s1[bins][parts] = {}, s2[bins][parts] = {};
    // Frequencies are in cycles per sample: 0.087 becomes an angle of about 0.547 radians.
    for (int k = 0; k < bins; ++k) c[k] = T(std::cos(2 * M_PI * freq[k])), s[k] = T(std::sin(2 * M_PI * freq[k]));
    // std::exchange stores the new state in s1 and hands back the old one, which becomes s2. The
    // new value is computed from both old states before either changes.
    for (int n = 0; n < len; ++n)
        for (int k = 0; k < bins; ++k)
            for (int p = 0; p < parts; ++p)
                s2[k][p] = std::exchange(s1[k][p], 2 * c[k] * s1[k][p] + (x[parts * n + p] - s2[k][p]));
    // Forms s1 * e^(iw) - s2, with w the angle, which is the sum of x[n] * e^(iw(len - n)). A
    // single real sample x leaves s1 = x and s2 = 0, hence (c * x, s * x).
    for (int k = 0; k < bins; ++k) {
        // With one part the imaginary terms drop out. The index parts - 1 keeps the unused operand
        // inside the array in that case.
        result[2 * k] = c[k] * s1[k][0] - s2[k][0] - (parts == 2 ? s[k] * s1[k][parts - 1] : 0);
        result[2 * k + 1] = s[k] * s1[k][0] + (parts == 2 ? c[k] * s1[k][parts - 1] - s2[k][parts - 1] : 0);
    }
}

template <int bins, int parts, class S, class T>
void timeBins(const char* name, int len, double goal, auto ours)
{
    Samples<S> x(parts * len);
    Samples<T> result(2 * bins), freq(2);
    // Both frequencies are set in any case, but with one bin only the first is read.
    freq[0] = T(0.087), freq[1] = T(0.151);
    compare(
        name, len, [&] { ours((S*)x, len, (T*)result, (T*)freq); },
        [&] { recurrence<bins, parts>((S*)x, len, (T*)result, (T*)freq); }, goal);
}

// clang-format off
const Group goertzel("Goertzel", [] {
    for (auto [len, goal] : {std::pair{205, 4.5}, {4096, 22.}})
        timeBins<1, 1, float, float>("yrksGoertz_32f", len, goal, [](auto* x, int n, auto* y, auto* f) { yrksGoertz_32f(x, n, (Yrk32fc*)y, *f); });
    timeBins<1, 1, double, double>("yrksGoertz_64f", 4096, 20, [](auto* x, int n, auto* y, auto* f) { yrksGoertz_64f(x, n, (Yrk64fc*)y, *f); });
    timeBins<1, 1, int16_t, float>("yrksGoertz_16s_Sfs", 1024, 10, [](auto* x, int n, auto* y, auto* f) { yrksGoertz_16s_Sfs(x, n, (Yrk16sc*)y, *f, 10); });
    // Two bins of complex samples: x holds 2048 floats, and the function gets the pointer to both
    // frequencies rather than the first value.
    timeBins<2, 2, float, float>("yrksGoertzTwo_32fc", 1024, 6, [](auto* x, int n, auto* y, auto* f) { yrksGoertzTwo_32fc((Yrk32fc*)x, n, (Yrk32fc*)y, f); });
});
// clang-format on

const Group constants("Goertzel of a constant", [] {
    // Over 1024 samples, 1/8 and 1/16 make 128 and 64 whole turns, so the sum of a constant
    // cancels there, while 0.087 makes 89.088. Both sides run the same function on the same
    // samples, so only the frequency can make their times differ.
    const std::vector<Yrk32fc> x(1024, {1, 1});
    const auto at = [&](float freq) {
        // freq is copied because the returned lambda outlives this call; x may be held by
        // reference, as it lasts until the group ends.
        return [&x, freq] {
            Yrk32fc bin;
            yrksGoertz_32fc(x.data(), 1024, &bin, freq);
        };
    };
    for (int period : {8, 16})
        compare("yrksGoertz_32fc at 1/" + std::to_string(period) + ", against 0.087", 1024, at(1.f / float(period)),
                at(0.087f), 0.9);
});

} // namespace
