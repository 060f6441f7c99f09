// Filtering sample by sample, adaptive and sparse filters, against VOLK's dot product, liquid-dsp and plain loops.
#include <complex> // before the rivals' headers, which take their complex type from it

#include <liquid/liquid.h>

#include "filter/dot.h"

// A mark that liquid-dsp 1.5 meant for its neighbour lies on eqlms_rrrf_push.
#pragma GCC diagnostic ignored "-Wdeprecated-declarations"

using namespace bench;

namespace {

constexpr int len = 1024;

std::string named(const char* ours, int tapsLen, const char* rival)
{
    return std::string(ours) + ", " + std::to_string(tapsLen) + " taps / " + rival;
}

// Taps, a doubled delay line and a signal.
template <class T>
struct Filter {
    // The source has tapsLen samples more than the len that are filtered, because the adaptive
    // filters below read a whole window and a reference from it.
    explicit Filter(int tapsLen) : tapsLen(tapsLen), taps(tapsLen), line(2 * tapsLen), src(len + tapsLen), dst(len) {}

    // Each sample is stored twice, tapsLen apart, so that a contiguous window with the oldest
    // first always starts at line + index. With 4 taps and index 1, x goes to line[1] and line[5],
    // index becomes 2 and the window is line[2] to line[5], ending in x.
    const T* push(T x)
    {
        line[index] = line[index + tapsLen] = x;
        index = index + 1 == tapsLen ? 0 : index + 1;
        return line + index;
    }
    [[gnu::noinline]] void step(T x, T* y) { dot(y, push(x), +taps, tapsLen); }
    auto eachSample(auto f)
    {
        // The function is copied but the filter is held by pointer, so the filter must outlive the
        // loop.
        return [=, this] {
            for (int i = 0; i < len; ++i) f(src[i], dst + i);
        };
    }
    void against(const char* name, double goal, auto ours)
    {
        compare(named(name, tapsLen, std::is_integral_v<T> ? "loop" : "VOLK"), len, eachSample(ours),
                eachSample([this](T x, T* y) { step(x, y); }), goal);
    }

    int tapsLen, index = 0;
    Samples<T> taps, line, src, dst;
};

const Group single("FIR one sample", [] {
    for (auto [tapsLen, goal] : {std::pair{32, 2.0}, {256, 0.9}}) {
        Filter<float> f(tapsLen);
        YrksFIRState_32f* state;
        yrksFIRInitAlloc_32f(&state, f.taps, tapsLen, nullptr);
        // Ours is called with a sample and a place for its output, so with has to supply only what
        // comes after these.
        f.against("yrksFIROne_32f", goal, with(yrksFIROne_32f, state));
        firfilt_rrrf rival = firfilt_rrrf_create(f.taps, tapsLen);
        compare(named("yrksFIROne_32f", tapsLen, "liquid"), len, f.eachSample(with(yrksFIROne_32f, state)),
                f.eachSample([=](float x, float* y) {
                    firfilt_rrrf_push(rival, x);
                    firfilt_rrrf_execute(rival, y);
                }));
        firfilt_rrrf_destroy(rival);
        yrksFIRFree_32f(state);
    }
    Filter<float> real(64);
    // The library's filter and the rival's push work on the same delay line and index, each going
    // on where the other stopped.
    real.against("yrksFIROne_Direct_32f", 1.2, with(yrksFIROne_Direct_32f, +real.taps, 64, +real.line, &real.index));

    Filter<Yrk32fc> complex(64);
    YrksFIRState_32fc* ofComplex;
    yrksFIRInitAlloc_32fc(&ofComplex, complex.taps, 64, nullptr);
    complex.against("yrksFIROne_32fc", 1.2, with(yrksFIROne_32fc, ofComplex));
    yrksFIRFree_32fc(ofComplex);

    Filter<int16_t> whole(64);
    YrksFIRState_16s* ofWhole;
    yrksFIRInitAlloc_16s(&ofWhole, whole.taps, 64, 0, nullptr);
    // The factor 15 is the one that dot uses for 16-bit samples.
    whole.against("yrksFIROne_16s_Sfs", 1.7, with(yrksFIROne_16s_Sfs, ofWhole, 15));
    yrksFIRFree_16s(ofWhole);
});

// Small enough for the filters to stay stable on these samples.
constexpr float mu = 1e-13f;

// The output comes from the taps before their update, and the error ref - y then moves each tap in
// proportion to its sample. The taps may not overlap the window or y.
void adapt(const float* window, float ref, float* y, float* __restrict taps, int tapsLen)
{
    dot(y, window, taps, tapsLen);
    const float step = (ref - *y) * 2 * mu;
    for (int k = 0; k < tapsLen; ++k) taps[k] += window[k] * step;
}

const Group adaptive("FIR adaptive", [] {
    for (int tapsLen : {32, 256, 1024}) {
        Filter<float> f(tapsLen);
        YrksFIRLMSState_32f* state;
        yrksFIRLMSInitAlloc_32f(&state, f.taps, tapsLen, nullptr, 0);
        // The reference is the sample after the newest in the window, so the filter learns to
        // predict. For the rival that is src[i + tapsLen], the last of which is the final sample
        // of src.
        const auto ours = [&] { yrksFIRLMS_32f(f.src, f.src + 1, f.dst, len, mu, state); };
        const auto byVolk = [&] {
            for (int i = 0; i < len; ++i) adapt(f.src + i, f.src[i + tapsLen], f.dst + i, f.taps, f.tapsLen);
        };
        compare(named("yrksFIRLMS_32f", tapsLen, "VOLK"), len, ours, byVolk, 1.2);
        eqlms_rrrf rival = eqlms_rrrf_create(f.taps, tapsLen);
        // This rival and the single-step filters below aim at a constant 1000 instead of a signal.
        compare(named("yrksFIRLMS_32f", tapsLen, "liquid"), len, ours, f.eachSample([=](float x, float* y) {
            eqlms_rrrf_push(rival, x);
            eqlms_rrrf_execute(rival, y);
            eqlms_rrrf_step(rival, 1000, *y);
        }));
        eqlms_rrrf_destroy(rival);
        yrksFIRLMSFree_32f(state);
    }
    Filter<float> f(128);
    compare(named("yrksFIRLMSOne_Direct_32f", 128, "VOLK"), len, f.eachSample([&](float x, float* y) {
        yrksFIRLMSOne_Direct_32f(x, 1000, y, f.taps, 128, mu, f.line, &f.index);
    }),
            f.eachSample([&](float x, float* y) { adapt(f.push(x), 1000, y, f.taps, f.tapsLen); }), 1.2);

    YrksFIRLMSMRState32s_16s* steps[2];
    // Entry i takes every (i + 1)th sample, so output(1) is the filter with step 2.
    for (int i : {0, 1}) yrksFIRLMSMRInitAlloc32s_16s(&steps[i], nullptr, 128, nullptr, 0, i + 1, 0, 0);
    // Each closure keeps its own y and writes to it, hence mutable.
    const auto output = [&](int i) { return [=, y = 0]() mutable { yrksFIRLMSMROneVal32s_16s(1, &y, steps[i]); }; };
    compare("yrksFIRLMSMROneVal32s_16s, 128 taps, step 2 / 1", 1, output(1), output(0));
    for (auto* state : steps) yrksFIRLMSMRFree32s_16s(state);
});

[[gnu::noinline]] void tapByTap(const float* x, const float* taps, const std::vector<int32_t>& positions,
                                float* __restrict dst, int n)
{
    std::fill_n(dst, n, 0);
    for (std::size_t k = 0; k < positions.size(); ++k) {
        // Reads x from positions[k] samples back, so the largest position must lie within the
        // memory in front of x.
        const float tap = taps[k], *delayed = x - positions[k];
        for (int i = 0; i < n; ++i) dst[i] += tap * delayed[i];
    }
}

const Group sparse("FIR sparse", [] {
    for (auto [count, order, goal] : {std::tuple{8, 1000, 3.3}, {32, 2000, 4.0}}) {
        constexpr int n = 4096;
        std::vector<int32_t> positions;
        // Spreads the taps evenly from 0 to order, both included: 8 taps over 1000 give 0, 142,
        // 285 and so on up to 1000. A count of 1 would divide by zero.
        for (int k = 0; k < count; ++k) positions.push_back(k * order / (count - 1));
        Samples<float> taps(count), src(n), line(order + n), dst(n);
        int size;
        yrksFIRSparseGetStateSize_32f(count, order, &size);
        // The state is built inside this memory, which has to last as long as the state is used;
        // nothing else is freed.
        Samples<uint8_t> memory(size);
        YrksFIRSparseState_32f* state;
        yrksFIRSparseInit_32f(&state, taps, positions.data(), count, nullptr, memory);
        const auto theirs = [&, order = order] {
            std::copy_n(+src, n, line + order);
            tapByTap(line + order, taps, positions, dst, n);
            // Keeps the last order samples as the past of the next run. The ranges don't overlap,
            // as order is below n.
            std::copy_n(line + n, order, +line);
        };
        compare(
            named("yrksFIRSparse_32f", count, "loop"), n, [&] { yrksFIRSparse_32f(src, dst, n, state); }, theirs, goal);
    }
});

} // namespace
