// Convolution and correlation on one thread: short sums against the fastest of plain loops and a dot product for each
// output, long ones against FFTW at its best length.
#define LV_HAVE_AVX 1
#include <immintrin.h>
#include <volk/volk.h>
#include <volk/volk_32f_x2_dot_prod_32f.h>
#include <volk/volk_32fc_x2_conjugate_dot_prod_32fc.h>

#include <bit>
#include <cmath>

#include "filter/by_fftw.h"

using namespace bench;

namespace {

using ComplexFloat = std::complex<float>;

// --- Term by term ----------------------------------------------------------------------------------------------------

// dst[j] = sum of h[k] * x[j + k * step], a block of sums at a time.
template <int step, int bytes, class T>
[[gnu::noinline]] void byBlocks(const T* x, const T* h, int taps, T* dst, int n)
{
    constexpr int block = bytes / sizeof(T);
    for (int j = 0; j < n; j += block) {
        // The last block moves back to end at n and computes some outputs twice: for n = 100 and
        // blocks of 8, j = 96 becomes first = 92. This needs n >= block, which forLoops checks,
        // and sums that go to dst by assignment, not by addition.
        const int first = std::min(j, n - block);
        T sums[block] = {};
        for (long k = 0; k < taps; ++k)
#pragma omp simd
            for (int i = 0; i < block; ++i) sums[i] += h[k] * x[first + i + k * step];
        std::copy_n(sums, block, dst + first);
    }
}

// The same, a tap at a time.
template <int step, class T>
[[gnu::noinline]] void byTaps(const T* __restrict x, const T* __restrict h, int taps, T* __restrict dst, int n)
{
    // Each tap adds to all outputs in turn, so they have to start from zero. Unlike byBlocks, this
    // works for any n.
    std::fill_n(dst, n, T());
    for (long k = 0; k < taps; ++k)
        for (int j = 0; j < n; ++j) dst[j] += h[k] * x[j + k * step];
}

// visit(loop) for each of them that can serve n outputs.
template <int step, class T>
void forLoops(int n, auto visit)
{
    visit(byTaps<step, T>);
    // A block must fit into the n outputs. 13 floats are 52 bytes, which allows the blocks of 32
    // bytes but not those of 256; the latter begin at 64 floats.
    if (n * sizeof(T) >= 32) visit(byBlocks<step, 32, T>);
    if (n * sizeof(T) >= 256) visit(byBlocks<step, 256, T>);
}

// Sum is the type that the loops add in. Where it differs from T, the rival converts its source,
// taps and results as part of its run.
template <class T, class Sum = T>
void shortConvolutions(const std::string& name, auto conv)
{
    for (auto [len, taps] : {std::pair{4096, 8}, {4096, 16}, {4096, 32}, {256, 16}}) {
        const int n = len + taps - 1;
        Samples<T> x(len), h(taps), dst(n);
        // In front of the signal lie taps zeros and behind it taps - 1, as taps + len + taps - 1
        // is n + taps. With step -1 the loops read from taps - 1 before the first sample to taps -
        // 1 past the last.
        Samples<Sum> padded(n + taps), wideTaps(taps), sums(n);
        std::fill_n((Sum*)padded, n + taps, 0);
        Contest contest;
        forLoops<-1, Sum>(n, [&, len = len, taps = taps](auto loop) {
            contest.against([&] { conv((T*)x, len, (T*)h, taps, (T*)dst); },
                            [&] {
                                // Only the samples are written again on each run; the zeros around
                                // them stay from the fill above.
                                std::copy_n((T*)x, len, padded + taps);
                                if constexpr (std::is_same_v<T, Sum>) {
                                    loop(padded + taps, h, taps, dst, n);
                                } else {
                                    std::copy_n((T*)h, taps, (Sum*)wideTaps);
                                    loop(padded + taps, wideTaps, taps, sums, n);
                                    // The factor 20 is the one that the caller gives to
                                    // yrksConv_16s_Sfs, so both sides scale alike.
                                    yrksConvert_32f16s_Sfs(sums, dst, n, yrkRoundNearestEven, 20);
                                }
                            });
        });
        contest.report(name + " by " + std::to_string(taps), len, len > 256 ? 1.3 : 1.2);
    }
}

// Lags from 0 on, of sources of one length.
void fewLags(int len, int lags)
{
    // The loops run over all len terms for each lag and so read up to lags - 1 samples past the
    // source. The zeros at the end of padded make those terms vanish.
    Samples<float> x(len), y(len), padded(len + lags), dst(lags);
    std::fill_n((float*)padded, len + lags, 0);
    const auto row = [&](const std::string& name, float* second, auto ours) {
        Contest contest;
        contest.against(ours, [&] {
            // Lag j has only len - j terms inside the source, so the dot product needs no padding:
            // with 160 samples, lag 127 takes 33 terms.
            for (int j = 0; j < lags; ++j) volk_32f_x2_dot_prod_32f_u_avx(dst + j, x, second + j, len - j);
        });
        forLoops<1, float>(lags, [&](auto loop) {
            contest.against(ours, [&] { std::copy_n(second, len, (float*)padded), loop(padded, x, len, dst, lags); });
        });
        contest.report(name + ", " + std::to_string(lags) + " lags", len, 1.3);
    };
    // An autocorrelation is the same row with x as its own second source, so the rivals' code
    // serves both.
    row("AutoCorr_32f", x, [&] { yrksAutoCorr_32f(x, len, dst, lags); });
    row("CrossCorr_32f", y, [&] { yrksCrossCorr_32f(x, len, y, len, dst, lags, 0); });
}

// Reads len + lags - 1 samples of y, with no check of its own.
[[gnu::noinline]] void exactLoop(const int16_t* x, int len, const int16_t* y, int64_t* dst, int lags)
{
    for (int j = 0; j < lags; ++j) {
        int64_t sum = 0;
        // One product of two 16-bit samples is at most 2^30 and fits an int, but a few of them
        // together may not, hence the 64-bit sum.
        for (long k = 0; k < len; ++k) sum += x[k] * y[j + k];
        dst[j] = sum;
    }
}

// A lag more costs little.
template <class T>
void againstFewerLags(const std::string& name, int lags, auto correlate)
{
    // Both runs share x and dst; the second leaves the last output untouched. The lag counts used
    // below, 8 and 4, are thus set against 7 and 3.
    Samples<T> x(1024), dst(lags);
    compare(
        name + ", " + std::to_string(lags) + " lags, against one less", 1024, [&] { correlate(x, 1024, dst, lags); },
        [&] { correlate(x, 1024, dst, lags - 1); }, 0.75);
}

const Group direct("conv direct", [] {
    shortConvolutions<float>("Conv_32f", yrksConv_32f);
    shortConvolutions<double>("Conv_64f", yrksConv_64f);
    shortConvolutions<int16_t, float>("Conv_16s_Sfs", with(yrksConv_16s_Sfs, 20));
    for (auto [len, lags] : {std::pair{160, 13}, {240, 17}, {2048, 13}, {512, 32}, {2048, 48}, {160, 128}, {2048, 128}})
        fewLags(len, lags);
    againstFewerLags<Yrk32fc>("AutoCorr_32fc", 8, yrksAutoCorr_32fc);
    againstFewerLags<Yrk64fc>("AutoCorr_64fc", 4, yrksAutoCorr_64fc);

    // The last of 256 lags reads b from 255 to 318, so 256 + 64 - 1 = 319 samples are needed.
    Samples<Yrk32fc> a(64), b(319), sums(256);
    compare(
        "CrossCorr_32fc, 256 lags", 64, [&] { yrksCrossCorr_32fc(a, 64, b, 319, sums, 256, 0); },
        [&] {
            // VOLK conjugates its second input, so a is passed there and b, which moves with the
            // lag, goes first.
            for (int j = 0; j < 256; ++j)
                volk_32fc_x2_conjugate_dot_prod_32fc_u_avx((lv_32fc_t*)(sums + j), (lv_32fc_t*)(b + j),
                                                           (lv_32fc_t*)(a + 0), 64);
        },
        2.4);
    // As above, 128 lags of 160 samples reach 128 + 160 - 1 = 287 samples of y.
    Samples<int16_t> x(160), y(287);
    Samples<int64_t> exact(128);
    compare(
        "CrossCorr_16s64s, 128 lags", 160, [&] { yrksCrossCorr_16s64s(x, 160, y, 287, exact, 128, 0); },
        [&] { exactLoop(x, 160, y, exact, 128); }, 2.4);
    // The 16-bit results go into the front of the buffer for 64-bit ones, which has room to spare.
    // The rival is still the exact loop, without any scaling.
    compare(
        "CrossCorr_16s_Sfs, 128 lags", 160,
        [&] { yrksCrossCorr_16s_Sfs(x, 160, y, 287, (int16_t*)(exact + 0), 128, 0, 20); },
        [&] { exactLoop(x, 160, y, exact, 128); }, 2.4);

    for (auto [n, taps, goal] : {std::tuple{40, 11, 1.1}, {80, 31, 1.3}}) {
        Samples<float> h(taps), signal(n + taps - 1), dst(n);
        Contest contest;
        forLoops<-1, float>(n, [&, n = n, taps = taps](auto loop) {
            contest.against([&] { yrksConvBiased_32f(h, taps, signal + taps - 1, n + taps - 1, dst, n, taps - 1); },
                            [&] { loop(signal + taps - 1, h, taps, dst, n); });
        });
        contest.report("ConvBiased_32f by " + std::to_string(taps), n, goal);
    }
});

// --- Through the FFT -------------------------------------------------------------------------------------------------

// ours(x, h, dst) gives all outputs.
template <class T>
void longSums(const std::string& name, int len, int taps, bool correlates, double goal, auto ours)
{
    Samples<T> x(len), h(taps), dst(len + taps - 1);
    // Lengths are powers of two, from at least twice the taps up to one that holds all outputs,
    // but at most 16 times the shortest. For 4096 samples by 64 taps that gives 128 to 2048,
    // though single is 8192. Twice the taps also ensures that overlap-save moves on by more than
    // taps outputs per block.
    const int single = std::bit_ceil(unsigned(len + taps - 1)), shortest = std::bit_ceil(2u * taps);
    Contest contest;
    for (int n = shortest; n <= std::min(single, 16 * shortest); n *= 2) {
        // Plans are made here, outside the two functions that compete.
        ByFFTW<T> rival(n);
        contest.against([&] { ours((T*)x, (T*)h, (T*)dst); },
                        [&] { rival.convolve(x, len, h, taps, dst, correlates); });
    }
    contest.report(name + " by " + std::to_string(taps), len, goal);
}

void convolution(int len, int taps, double goal)
{
    longSums<float>("Conv_32f", len, taps, false, goal,
                    [=](auto x, auto h, auto dst) { yrksConv_32f(x, len, h, taps, dst); });
}

void crossCorrelation(int len, int taps, double goal)
{
    // The taps are the first source and the lowest lag is 1 - taps, so that output 0 pairs the
    // last tap with the first sample. ByFFTW::convolve puts its correlations in the same order.
    longSums<float>("CrossCorr_32f", len, taps, true, goal, [=](auto x, auto h, auto dst) {
        yrksCrossCorr_32f(h, taps, x, len, dst, len + taps - 1, 1 - taps);
    });
}

void autocorrelation(int len, int lags, double goal)
{
    Samples<float> x(len), dst(lags);
    // Twice the length leaves room for any lags up to len without wrapping round, which
    // autocorrelate relies on. It stays 2 * len even when fewer lags are asked for.
    ByFFTW<float> rival(2 * len);
    compare(
        "AutoCorr_32f, " + std::to_string(lags) + " lags", len, [&] { yrksAutoCorr_32f(x, len, dst, lags); },
        [&] { rival.autocorrelate(x, len, dst, lags); }, goal);
}

// A long source should take no more time than its quarters do.
void againstQuarters(int len, int lags)
{
    Samples<float> x(len), y(len), dst(lags);
    const auto row = [&](const std::string& name, auto correlate) {
        compare(
            name + ", " + std::to_string(lags) + " lags, against quarters", len, [&] { correlate(0, len); },
            [&] {
                // The quarters are separate correlations that overwrite each other's dst, not
                // parts added up to the long result, so this compares time only. The step len / 4
                // takes len to be a multiple of 4.
                for (int first = 0; first < len; first += len / 4) correlate(first, len / 4);
            });
    };
    row("AutoCorr_32f", [&](int first, int n) { yrksAutoCorr_32f(x + first, n, dst, lags); });
    row("CrossCorr_32f", [&](int first, int n) { yrksCrossCorr_32f(x + first, n, y + first, n, dst, lags, 0); });
}

// Nor should it get slower to correlate because some samples are missing.
template <class T>
void againstMoreSamples(const std::string& name, auto correlate)
{
    // One buffer of 4200 samples serves both runs, and the shorter one just stops at 4096.
    Samples<T> x(4200), dst(100);
    compare(
        name + ", 100 lags, against 4200 samples", 4096, [&] { correlate(x, 4096, dst); },
        [&] { correlate(x, 4200, dst); });
}

const Group byFFT("conv fft", [] {
    const OneThread alone;
    for (int len : {1 << 16, 1 << 20})
        for (int taps : {64, 256, 1024}) convolution(len, taps, 1.35);
    convolution(4096, 64, 1.1);
    longSums<double>("Conv_64f", 1 << 16, 256, false, 1.1,
                     [](auto x, auto h, auto dst) { yrksConv_64f(x, 1 << 16, h, 256, dst); });
    // 128 taps give (1 << 15) + 127 outputs from lag -127 on. The casts pass the same memory to
    // the library as its own complex type.
    longSums<ComplexFloat>("CrossCorr_32fc", 1 << 15, 128, true, 1.1, [](auto x, auto h, auto dst) {
        yrksCrossCorr_32fc((Yrk32fc*)h, 128, (Yrk32fc*)x, 1 << 15, (Yrk32fc*)dst, (1 << 15) + 127, -127);
    });
    for (int len : {1024, 4096, 16384}) {
        // With as many taps as samples, single and shortest in longSums are equal, so FFTW runs at
        // one length only: 2048 for 1024 samples.
        convolution(len, len, 1);
        autocorrelation(len, len, 1);
        crossCorrelation(len, len, 1);
    }
    autocorrelation(1024, 512, 0.8);
    crossCorrelation(1 << 16, 256, 1.35);
    for (int len : {1 << 20, 1 << 22}) againstQuarters(len, 512);
    againstMoreSamples<float>("AutoCorr_32f", [](float* x, int n, float* dst) { yrksAutoCorr_32f(x, n, dst, 100); });
    againstMoreSamples<Yrk64fc>("CrossCorr_64fc",
                                [](Yrk64fc* x, int n, Yrk64fc* dst) { yrksCrossCorr_64fc(x, n, x, n, dst, 100, 0); });
});

const Group threads("conv threads", [] {
    for (int len : {1 << 18, 1 << 20, 1 << 22}) {
        Samples<float> x(len), h(256), dst(len + 255);
        // The same call runs on both sides, and only the wrapper onOneThread sets them apart. So
        // no OneThread may be alive in this group.
        const auto convolve = [&] { yrksConv_32f(x, len, h, 256, dst); };
        compare("Conv_32f by 256, against one thread", len, convolve, onOneThread(convolve));
    }
});

} // namespace
