// Multi-rate filters against polyphase loops: one dot product for each output, over the taps of its phase.
#include <complex> // before the rivals' headers, which take their complex type from it

#include <liquid/liquid.h>
#include <volk/volk.h>

// VOLK's kernel headers compile an implementation only under its macro, so this has to stand
// before the two includes for the _u_avx kernels called further down to exist.
#define LV_HAVE_AVX 1
#include <volk/volk_16i_s32f_convert_32f.h>
#include <volk/volk_32f_s32f_convert_16i.h>

#include <cmath>

#include "filter/dot.h"

using namespace bench;

namespace {

// One set-up: up outputs for down inputs. samples is the input of one call and has to be a
// multiple of down, or iterations() drops the rest. That is why 160/147 runs on 4704 samples: 32
// iterations, 5120 outputs.
struct Case {
    int up, down, tapsLen;
    double goal;
    int samples = 4096;

    int iterations() const { return samples / down; }
    int outputs() const { return iterations() * up; }
    // Taps of one phase, rounded up, which is also the number of old samples a window can reach:
    // 3840 taps at up = 160 give 24.
    int delayed() const { return (tapsLen + up - 1) / up; }
    std::string name(const std::string& ours, const char* rival) const
    {
        return ours + " " + std::to_string(up) + "/" + std::to_string(down) + ", " + std::to_string(tapsLen) + " / " +
               rival;
    }
};

// The delay line and the block lie in one buffer; the places of windows and rows are worked out beforehand.
template <class T>
class Polyphase {
public:
    // len is declared before rows and buffer, so it is ready when their sizes are worked out from
    // it.
    explicit Polyphase(Case c) : c(c), len(c.delayed()), rows(c.up * len), buffer(len + c.samples)
    {
        // Output m of an iteration ends at input m * down / up; the 1 is there because a window of
        // len samples ending at block()[0] starts at buffer + 1. For 3/2 the newest inputs are 0,
        // 0 and 1, so the windows start at 1, 1 and 2.
        for (int m = 0; m < c.up; ++m) firsts.push_back(m * c.down / c.up + 1);
    }
    // New samples go behind the len delayed ones. A caller that converts its input can write here
    // directly and then call the filter that takes no source.
    T* block() { return buffer + len; }

    // product(output, samples, taps, len)
    template <class Out, class Product>
    [[gnu::noinline]] void filter(Out* dst, Product product)
    {
        const int up = c.up, down = c.down, n = len, iterations = c.iterations();
        const T *x = buffer, *taps = rows;
        // The last window ends at most at input samples - 1, since (up - 1) * down / up is less
        // than down.
        for (int i = 0; i < iterations; ++i, x += down)
            for (int m = 0; m < up; ++m) product(dst++, x + firsts[m], taps + m * n, n);
        // Keeps the newest len samples as the past of the next block. With 4100 taps and 4096
        // samples the two ranges overlap, so memcpy would not do.
        std::memmove(buffer, buffer + c.samples, len * sizeof(T));
    }
    template <class Product>
    void filter(const T* src, T* dst, Product product)
    {
        std::memcpy(block(), src, c.samples * sizeof(T));
        filter(dst, product);
    }

private:
    Case c;
    int len;
    Samples<T> rows, buffer;
    std::vector<int> firsts;
};

const auto loop = []<class T>(T* y, const T* x, const T* h, int n) {
    T sum = 0;
#pragma omp simd reduction(+ : sum)
    for (int k = 0; k < n; ++k) sum += x[k] * h[k];
    *y = sum;
};

// Ours with its record and vectors; a call filters one block.
template <class Tap, class Data, class State>
struct Ours {
    // Integer taps need a call with one more argument, the 0 after the length. The branch is
    // chosen at compile time because the other call would not fit the signature of initAlloc.
    Ours(Case c, auto initAlloc, YrkStatus (*free)(State*))
        : c(c), taps(c.tapsLen), src(c.samples), dst(c.outputs()), free(free)
    {
        if constexpr (std::is_integral_v<Tap>) initAlloc(&state, taps, c.tapsLen, 0, c.up, 0, c.down, 0, nullptr);
        else initAlloc(&state, taps, c.tapsLen, c.up, 0, c.down, 0, nullptr);
    }
    // free is the member given to the constructor, not the function of the C library. The record
    // belongs to this object, so pass it by reference.
    ~Ours() { free(state); }
    auto call(auto filter, auto... scaleFactor)
    {
        // The function gets the number of iterations, not of samples. The closure holds a pointer
        // to this object and must not outlive it; the record carries over from one call to the
        // next.
        return [=, this, n = c.iterations()] { filter(src, dst, n, state, scaleFactor...); };
    }

    Case c;
    Samples<Tap> taps;
    Samples<Data> src, dst;
    State* state;
    YrkStatus (*free)(State*);
};

void againstLiquid(Ours<float, float, YrksFIRMRState_32f>& ours)
{
    const Case c = ours.c;
    // iterations() suits all three kinds of rival: it counts the outputs of the decimator, the
    // inputs of the interpolator and the blocks of the resampler.
    const auto against = [&](auto rival, auto execute, auto destroy) {
        compare(c.name("FIR_32f", "liquid"), c.samples, ours.call(yrksFIR_32f),
                [&] { execute(rival, ours.src, c.iterations(), ours.dst); });
        destroy(rival);
    };
    // The resampler takes half the length of a phase: 96 taps at 3/2 make phases of 32, so it gets
    // 16, and 2 * 3 * 16 is 96 again.
    if (c.up == 1)
        against(firdecim_rrrf_create(c.down, ours.taps, c.tapsLen), firdecim_rrrf_execute_block, firdecim_rrrf_destroy);
    else if (c.down == 1)
        against(firinterp_rrrf_create(c.up, ours.taps, c.tapsLen), firinterp_rrrf_execute_block,
                firinterp_rrrf_destroy);
    else
        against(rresamp_rrrf_create(c.up, c.down, c.delayed() / 2, ours.taps), rresamp_rrrf_execute_block,
                rresamp_rrrf_destroy);
}

const Group floats("multirate 32f", [] {
    const OneThread alone;
    // The first element names its type so that the braces after it can be read as Case too.
    for (Case c : {Case{1, 2, 32, 2.5},
                   {1, 2, 128, 2.0},
                   {1, 4, 64, 1.9},
                   {1, 8, 128, 1.6},
                   {2, 1, 64, 2.6},
                   {4, 1, 64, 4.0},
                   {3, 2, 96, 2.6},
                   {160, 147, 3840, 4.0, 4704},
                   {1, 4, 64, 1.5, 256},
                   {2, 1, 64, 2.3, 256}}) {
        Ours<float, float, YrksFIRMRState_32f> ours(c, yrksFIRMRInitAlloc_32f, yrksFIRFree_32f);
        Polyphase<float> rival(c);
        compare(
            c.name("FIR_32f", "VOLK"), c.samples, ours.call(yrksFIR_32f),
            [&] { rival.filter(ours.src, ours.dst, dot); }, c.goal);
        againstLiquid(ours);
    }
});

const Group others("multirate types", [] {
    const OneThread alone;
    for (Case c : {Case{1, 4, 64, 1.6}, {1, 8, 128, 1.6}, {4, 1, 64, 2.0}}) {
        Ours<Yrk32fc, Yrk32fc, YrksFIRMRState_32fc> ours(c, yrksFIRMRInitAlloc_32fc, yrksFIRFree_32fc);
        Polyphase<Yrk32fc> rival(c);
        compare(
            c.name("FIR_32fc", "VOLK"), c.samples, ours.call(yrksFIR_32fc),
            [&] { rival.filter(ours.src, ours.dst, dot); }, c.goal);
    }
    for (Case c : {Case{1, 2, 64, 1.9}, {2, 1, 64, 2.4}, {160, 147, 3840, 2.4, 4704}}) {
        Ours<double, double, YrksFIRMRState_64f> ours(c, yrksFIRMRInitAlloc_64f, yrksFIRFree_64f);
        Polyphase<double> rival(c);
        compare(
            c.name("FIR_64f", "loop"), c.samples, ours.call(yrksFIR_64f),
            [&] { rival.filter(ours.src, ours.dst, loop); }, c.goal);
    }
    for (Case c : {Case{1, 2, 64, 2.3}, {160, 147, 3840, 4.5, 4704}}) {
        Ours<float, int16_t, YrksFIRMRState32f_16s> ours(c, yrksFIRMRInitAlloc32f_16s, yrksFIRFree32f_16s);
        Polyphase<float> rival(c);
        Samples<float> sums(c.outputs());
        Contest contest;
        // Ours meets both products in the same contest, so the report comes after the second race.
        const auto race = [&](auto product) {
            contest.against(ours.call(yrksFIR32f_16s_Sfs, 20), [&] {
                // Converts straight into the delay line, which saves the rival the copy of the
                // other filter overload. The scale of 1 leaves the values as they are.
                volk_16i_s32f_convert_32f_u_avx(rival.block(), ours.src, 1, c.samples);
                rival.filter((float*)sums, product);
                // The factor 2^-20 does for the rival what the scale factor 20 does for ours.
                volk_32f_s32f_convert_16i_u_avx(ours.dst, sums, 0x1p-20f, c.outputs());
            });
        };
        race(dot);
        race(loop);
        contest.report(c.name("FIR32f_16s_Sfs", "VOLK or loop"), c.samples, c.goal);
    }
    for (Case c : {Case{1, 2, 64, 1.7}, {2, 1, 64, 2.0}}) {
        Ours<int16_t, int16_t, YrksFIRMRState_16s> ours(c, yrksFIRMRInitAlloc_16s, yrksFIRFree_16s);
        Polyphase<int16_t> rival(c);
        compare(
            c.name("FIR_16s_Sfs", "loop"), c.samples, ours.call(yrksFIR_16s_Sfs, 15),
            [&] { rival.filter(ours.src, ours.dst, dot); }, c.goal);
    }
});

// From the newest sample on, in double precision.
const auto inOrder = []<class T>(T* y, const T* x, const T* h, int n) {
    // The window lies in order of time, so the newest sample is x[n - 1] and the loop counts down.
    if constexpr (std::is_same_v<T, float>) {
        double sum = 0;
        for (int k = n - 1; k >= 0; --k) sum += x[k] * h[k];
        *y = float(sum);
    } else {
        double re = 0, im = 0;
        for (int k = n - 1; k >= 0; --k) {
            re += x[k].re * h[k].re - x[k].im * h[k].im;
            im += x[k].re * h[k].im + x[k].im * h[k].re;
        }
        *y = {float(re), float(im)};
    }
};

template <class T>
void againstScalarLoop(const char* name, auto filter, std::initializer_list<Case> cases)
{
    for (Case c : cases) {
        // These functions keep no record: taps, rates and delay line are passed with each call.
        // The line needs delayed() samples and, being made once per case, carries the past between
        // calls.
        Samples<T> taps(c.tapsLen), line(c.delayed()), src(c.samples), dst(c.outputs());
        Polyphase<T> rival(c);
        compare(
            c.name(name, "scalar loop"), c.samples,
            [&] { filter(src, dst, c.iterations(), taps, c.tapsLen, c.up, 0, c.down, 0, line); },
            [&] { rival.filter(src, dst, inOrder); }, c.goal);
    }
}

const Group stateless("multirate stateless", [] {
    againstScalarLoop<float>("FIRMR_Direct_32f", yrksFIRMR_Direct_32f, {{1, 4, 64, 2.0}, {3, 2, 96, 1.8}});
    // Too many samples in reach, or too few iterations, for several outputs at a time.
    againstScalarLoop<Yrk32fc>("FIRMR_Direct_32fc", yrksFIRMR_Direct_32fc,
                               {{1, 4, 4100, 0.75}, {160, 147, 3840, 0.75, 3 * 147}});
});

// No length may be slower for them.
const Group threads("multirate threads", [] {
    for (int samples : {1 << 15, 1 << 17, 1 << 18, 1 << 20}) {
        const Case c = {3, 2, 96, 0.95, samples};
        Ours<float, float, YrksFIRMRState_32f> ours(c, yrksFIRMRInitAlloc_32f, yrksFIRFree_32f);
        // Both sides use the same function, record and vectors, so the threads are what differs.
        compare(c.name("FIR_32f", "one thread"), samples, ours.call(yrksFIR_32f), onOneThread(ours.call(yrksFIR_32f)));
    }
});

} // namespace
