// Recursive filters against plain loops in transposed direct form II, which know their size at compile time and keep
// their state in registers.
#include <cmath>
#include <complex>
#include <deque>

#include <liquid/liquid.h>

#include "bench.h"

using namespace bench;

namespace {

// Tells the library's complex structures from real numbers by their member re. std::complex has no
// such public member and is not matched.
template <class T>
concept Complex = requires(T x)
{
    x.re;
};

// With these three operators step() can be written once for real and complex samples.
template <Complex T>
T operator+(T a, T b)
{
    return {a.re + b.re, a.im + b.im};
}
template <Complex T>
T operator-(T a, T b)
{
    return {a.re - b.re, a.im - b.im};
}
template <Complex T>
T operator*(T a, T b)
{
    return {a.re * b.re - a.im * b.im, a.re * b.im + a.im * b.re};
}

// count Butterworth filters of an order in a row. Complex ones are shifted off the frequency 0.
template <class T>
std::vector<T> lowpass(int order, int count, double cutoff = 0.2)
{
    // A section takes 2 * order + 2 values: order + 1 of the numerator, then order + 1 of the
    // denominator.
    std::vector<double> one(2 * order + 2);
    std::vector<T> taps;
    for (int s = 0; s < count; ++s) {
        // Each section gets a cutoff a tenth of the first one higher, so that the sections differ:
        // 0.2, 0.22, 0.24 and so on.
        yrksIIRGenLowpass_64f(cutoff * (1 + 0.1 * s), 0, order, one.data(), yrksDesignButterworth);
        for (int k = 0; k < 2 * order + 2; ++k) {
            // Turning coefficient k by 0.3 * k radians moves the whole response by 0.3 radians per
            // sample. The count starts again at the denominator: for order 2 the angles are 0,
            // 0.3, 0.6, 0, 0.3, 0.6, so the leading denominator value stays real.
            const double angle = 0.3 * (k % (order + 1));
            if constexpr (Complex<T>)
                taps.push_back({float(one[k] * std::cos(angle)), float(one[k] * std::sin(angle))});
            else taps.push_back(one[k]);
        }
    }
    return taps;
}

// Takes one sample through all sections. The denominator's a[0] is not read, so the taps must be
// normalized to a[0] = 1. order must be at least 1, and d holds order values for each section.
template <class T>
T step(T x, const T* taps, int order, int count, T* d)
{
    for (int s = 0; s < count; ++s, taps += 2 * order + 2, d += order) {
        const T *b = taps, *a = taps + order + 1, y = b[0] * x + d[0];
        // Goes upwards because d[k] has to be read before the next round overwrites it. For order
        // 2: d[0] = b[1] * x - a[1] * y + d[1], and the line below sets d[1] = b[2] * x - a[2] *
        // y.
        for (int k = 1; k < order; ++k) d[k - 1] = b[k] * x - a[k] * y + d[k];
        d[order - 1] = b[order] * x - a[order] * y;
        // The output of this section is the input of the next.
        x = y;
    }
    return x;
}

// The rival loop. order and count are template arguments and flatten inlines step(), so its inner
// loops have constant bounds.
template <class T, int order, int count>
struct Loop {
    // Copies without a check: values must hold no more than count * (2 * order + 2) entries, as
    // lowpass() with the same order and count returns.
    explicit Loop(const std::vector<T>& values) { std::copy(values.begin(), values.end(), taps); }

    template <class S>
    [[gnu::noinline, gnu::flatten]] void operator()(const S* src, S* dst, int len)
    {
        // Works on a local copy, which a store through dst can't alias; otherwise the compiler
        // might have to reload taps and state after each output.
        Loop own = *this;
        for (int i = 0; i < len; ++i) {
            const T y = step(T(src[i]), own.taps, order, count, own.d);
            // Integer outputs are rounded to the nearest and then limited to the range of S.
            if constexpr (std::is_integral_v<S>) dst[i] = clamped<S>(std::lrint(y));
            else dst[i] = S(y);
        }
        // Only the state goes back, for the next block to go on from; the taps have not changed.
        std::copy_n(own.d, order * count, d);
    }

    T taps[count * (2 * order + 2)], d[order * count] = {};
};

// The functions of a type of record.
template <class State, class T, class S, class... ScaleFactor>
struct Type {
    const char* name;
    // The call for biquads and the one for an arbitrary order share this signature. The int is the
    // number of sections for the first and the order for the second.
    YrkStatus (*initAlloc)(State**, const T*, int, const T*);
    YrkStatus (*filter)(const S*, S*, int, State*, ScaleFactor...);
    YrkStatus (*free)(State*);
};
// Lets Type{...} work out its arguments from the function pointers. ScaleFactor is empty, or int
// for a function that takes a scale factor.
template <class State, class T, class S, class... ScaleFactor>
Type(const char*, YrkStatus (*)(State**, const T*, int, const T*),
     YrkStatus (*)(const S*, S*, int, State*, ScaleFactor...), YrkStatus (*)(State*))
    -> Type<State, T, S, ScaleFactor...>;

// size is what initAlloc gets and has to agree with the template arguments: sections() passes
// count with order 2, ofOrder() passes order with a count of 1.
template <int order, int count, class State, class T, class S, class... ScaleFactor>
void row(Type<State, T, S, ScaleFactor...> type, int size, int len, double goal, double cutoff)
{
    const auto taps = lowpass<T>(order, count, cutoff);
    Samples<S> src(len), dst(len);
    Loop<T, order, count> loop(taps);
    State* state;
    type.initAlloc(&state, taps.data(), size, nullptr);
    compare(
        type.name + std::to_string(size), len, [&] { type.filter(src, dst, len, state, ScaleFactor{}...); },
        [&] { loop((const S*)src, (S*)dst, len); }, goal);
    // Only after compare, whose closure still uses the record.
    type.free(state);
}
template <int count>
void sections(auto type, int len, double goal, double cutoff = 0.2)
{
    row<2, count>(type, count, len, goal, cutoff);
}
template <int order>
void ofOrder(auto type, int len, double goal)
{
    row<order, 1>(type, order, len, goal, 0.2);
}

const Group cascades("IIR cascades", [] {
    const Type floats{"yrksIIR_32f, sections: ", yrksIIRInitAlloc_BiQuad_32f, yrksIIR_32f, yrksIIRFree_32f};
    sections<1>(floats, 1024, 3.3);
    sections<2>(floats, 1024, 3.3);
    sections<3>(floats, 1024, 0.95);
    sections<4>(floats, 1024, 2.6);
    sections<8>(floats, 1024, 3.0);
    sections<1>(floats, 64, 2.7);
    sections<2>(floats, 64, 2.3);
    sections<4>(floats, 64, 1.6);
    sections<8>(floats, 64, 1.8);
    sections<2>(floats, 100000, 3.3);
    sections<8>(floats, 100000, 3.0);
    // The same functions with other taps: a cutoff of 0.0002 puts the poles just inside the unit
    // circle.
    sections<2>(Type{"yrksIIR_32f without margin, sections: ", floats.initAlloc, floats.filter, floats.free}, 1024, 1.1,
                0.0002);
    // Only the initialization differs; filter and free are those of the other float records. The
    // rival stays in transposed form II.
    sections<4>(
        Type{"yrksIIR_32f in direct form I, sections: ", yrksIIRInitAlloc_BiQuad_DF1_32f, floats.filter, floats.free},
        1024, 1.3);

    const Type doubles{"yrksIIR_64f, sections: ", yrksIIRInitAlloc_BiQuad_64f, yrksIIR_64f, yrksIIRFree_64f};
    sections<1>(doubles, 1024, 3.0);
    sections<2>(doubles, 1024, 2.9);
    sections<4>(doubles, 1024, 2.0);
    sections<8>(doubles, 1024, 2.3);
    sections<4>(doubles, 64, 1.4);
    sections<4>(doubles, 100000, 2.0);
    // Taps are double and samples float, so the rival too computes in double and rounds to float
    // at the end.
    sections<4>(Type{"yrksIIR64f_32f, sections: ", yrksIIRInitAlloc64f_BiQuad_32f, yrksIIR64f_32f, yrksIIRFree64f_32f},
                1024, 1.8);

    const Type complex{"yrksIIR_32fc, sections: ", yrksIIRInitAlloc_BiQuad_32fc, yrksIIR_32fc, yrksIIRFree_32fc};
    sections<1>(complex, 1024, 1.8);
    sections<4>(complex, 1024, 3.2);
    const Type wide{"yrksIIR_64fc, sections: ", yrksIIRInitAlloc_BiQuad_64fc, yrksIIR_64fc, yrksIIRFree_64fc};
    sections<1>(wide, 1024, 0.95);
    sections<4>(wide, 1024, 0.95);
    // Float taps on 16-bit samples: the rival goes through the rounding branch of Loop.
    const Type shorts{"yrksIIR32f_16s_Sfs, sections: ", yrksIIRInitAlloc32f_BiQuad_16s, yrksIIR32f_16s_Sfs,
                      yrksIIRFree32f_16s};
    sections<1>(shorts, 1024, 3.0);
    sections<4>(shorts, 1024, 2.9);
});

// Stereo may go through as complex numbers. It should take no longer than its channels do one by one.
const Group stereo("IIR stereo", [] {
    constexpr int len = 1024, count = 3;
    const auto taps = lowpass<float>(2, count, 0.003);
    std::vector<Yrk32fc> realTaps;
    // Taps without an imaginary part don't mix re and im, so a complex filter treats left and
    // right as two separate real channels.
    for (float tap : taps) realTaps.push_back({tap, 0});
    // Room for len complex samples or, for the rival, for two channels of len samples one behind
    // the other.
    Samples<float> src(2 * len), dst(2 * len);
    YrksIIRState_32fc* both;
    YrksIIRState_32f* each;
    yrksIIRInitAlloc_BiQuad_32fc(&both, realTaps.data(), count, nullptr);
    yrksIIRInitAlloc_BiQuad_32f(&each, taps.data(), count, nullptr);
    compare(
        "yrksIIR_32fc with real taps / twice yrksIIR_32f", len,
        [&] { yrksIIR_32fc((Yrk32fc*)+src, (Yrk32fc*)+dst, len, both); },
        [&] { yrksIIR_32f(src, dst, len, each), yrksIIR_32f(src + len, dst + len, len, each); }, 0.9);
    yrksIIRFree_32fc(both);
    yrksIIRFree_32f(each);
});

const Group orders("IIR arbitrary order", [] {
    const Type floats{"yrksIIR_32f, order ", yrksIIRInitAlloc_32f, yrksIIR_32f, yrksIIRFree_32f};
    ofOrder<1>(floats, 1024, 2.7);
    ofOrder<2>(floats, 1024, 3.4);
    ofOrder<4>(floats, 1024, 2.0);
    ofOrder<8>(floats, 1024, 1.8);
    ofOrder<12>(floats, 1024, 0.95);
    ofOrder<2>(floats, 64, 2.2);
    ofOrder<8>(floats, 64, 1.5);
    ofOrder<4>(floats, 100000, 2.0);
    const Type doubles{"yrksIIR_64f, order ", yrksIIRInitAlloc_64f, yrksIIR_64f, yrksIIRFree_64f};
    ofOrder<1>(doubles, 1024, 2.8);
    ofOrder<2>(doubles, 1024, 2.0);
    ofOrder<4>(doubles, 1024, 1.5);
    ofOrder<8>(doubles, 1024, 1.5);
    ofOrder<4>(Type{"yrksIIR_32fc, order ", yrksIIRInitAlloc_32fc, yrksIIR_32fc, yrksIIRFree_32fc}, 1024, 2.2);
    const Type wide{"yrksIIR_64fc, order ", yrksIIRInitAlloc_64fc, yrksIIR_64fc, yrksIIRFree_64fc};
    ofOrder<2>(wide, 1024, 0.95);
    ofOrder<4>(wide, 1024, 0.95);
});

template <int count>
void channelsOf(int channels, int len, double goal)
{
    const auto taps = lowpass<float>(2, count);
    // A deque leaves its elements in place as it grows, so the pointers collected in src and dst
    // stay valid.
    std::deque<Samples<float>> vectors;
    std::vector<float*> src, dst;
    std::vector<YrksIIRState_32f*> states(channels);
    // One copy of the loop for each channel, because a Loop holds the state of its channel.
    std::vector loops(channels, Loop<float, 2, count>(taps));
    for (auto& state : states) {
        src.push_back(vectors.emplace_back(len));
        dst.push_back(vectors.emplace_back(len));
        yrksIIRInitAlloc_BiQuad_32f(&state, taps.data(), count, nullptr);
    }
    compare(
        "yrksIIR_32f_P, " + std::to_string(channels) + " channels, sections: " + std::to_string(count), len,
        [&] { yrksIIR_32f_P(src.data(), dst.data(), len, channels, states.data()); },
        [&] {
            // The channels go one after the other here, while the call above gets them all at
            // once.
            for (int c = 0; c < channels; ++c) loops[c](src[c], dst[c], len);
        },
        goal);
    for (auto state : states) yrksIIRFree_32f(state);
}

const Group channels("IIR channels", [] {
    channelsOf<2>(2, 1024, 3.5);
    channelsOf<1>(8, 1024, 8);
    channelsOf<4>(8, 256, 2.5);
});

// Calls that the compiler can't see into, as those into a library.
float (*volatile oneSection)(float, const float*, int, float*) = [](float x, const float* taps, int count, float* d) {
    // The order is the constant 2; only the number of sections is unknown to the compiler.
    return step(x, taps, 2, count, d);
};
// The other way round: one section whose order arrives as an argument.
float (*volatile oneOfOrder)(float, const float*, int, float*) = [](float x, const float* taps, int order, float* d) {
    return step(x, taps, order, 1, d);
};

const Group singleSamples("IIROne", [] {
    constexpr int len = 256;
    Samples<float> src(len), dst(len);
    for (bool cascade : {true, false}) {
        // Four sections or order 8. The titles below spell these numbers out and must change with
        // them.
        const int size = cascade ? 4 : 8;
        const auto taps = cascade ? lowpass<float>(2, size) : lowpass<float>(size, 1);
        const auto theirs = cascade ? oneSection : oneOfOrder;
        // Enough for both: 4 sections with 2 values each, or 1 section with 8.
        float d[8] = {};
        YrksIIRState_32f* state;
        (cascade ? yrksIIRInitAlloc_BiQuad_32f : yrksIIRInitAlloc_32f)(&state, taps.data(), size, nullptr);
        compare(
            cascade ? "yrksIIROne_32f, sections: 4" : "yrksIIROne_32f, order 8", len,
            [&] {
                for (int i = 0; i < len; ++i) yrksIIROne_32f(src[i], dst + i, state);
            },
            [&] {
                for (int i = 0; i < len; ++i) dst[i] = theirs(src[i], taps.data(), size, d);
            },
            1.0);
        yrksIIRFree_32f(state);
    }
});

const Group stateless("IIR stateless", [] {
    constexpr int len = 1024;
    const auto floats = lowpass<float>(2, 2);
    int16_t taps[12];
    // Fixed point with 14 fractional bits. The places of a[0], 3 and 9, hold the 14 itself, as
    // a[0] is 1 anyway. Coefficients must stay below 2, since 2 * 2^14 = 32768 no longer fits 16
    // bits.
    for (int k = 0; k < 12; ++k) taps[k] = k % 6 == 3 ? 14 : std::lrint(floats[k] * (1 << 14));
    int32_t d[4] = {};
    Samples<int16_t> src(len), dst(len);
    Loop<float, 2, 2> loop(floats);
    compare(
        "yrksIIR_BiQuadDirect_16s, sections: 2", len, [&] { yrksIIR_BiQuadDirect_16s(src, dst, len, taps, 2, d); },
        [&] { loop((const int16_t*)src, (int16_t*)dst, len); }, 2.8);

    // What the caller of a short block would do instead.
    constexpr int order = 16;
    // The numerator takes the places 0 to 16, so the 14 goes to place 17. All other coefficients
    // are 0: the output is 8000 / 2^14 of the current sample plus 4000 / 2^14 of the one before,
    // but the functions are still told order 16.
    int16_t longer[2 * order + 2] = {8000, 4000};
    longer[order + 1] = 14;
    // Each side has its own delay line, so neither continues from the other's state.
    int32_t inBlocks[order] = {}, oneByOne[order] = {};
    compare(
        "yrksIIR_Direct_16s, order 16, against single samples", 16,
        [&] { yrksIIR_Direct_16s(src, dst, 16, longer, order, inBlocks); },
        [&] {
            for (int i = 0; i < 16; ++i) yrksIIROne_Direct_16s(src[i], dst + i, longer, order, oneByOne);
        },
        1.0);
});

// One output after the other; x and y have their past in front of them.
[[gnu::noinline]] void sparseLoop(const float* x, float* y, int len, const float* taps, const int32_t* positions)
{
    // The feedback is added, not subtracted. With the first positions below, y[i] = 0.5 x[i] + 0.3
    // x[i - 113] + 0.4 y[i - 225] - 0.2 y[i - 556]. Outputs must be made in order, since later
    // ones read them.
    for (int i = 0; i < len; ++i) {
        float sum = taps[0] * x[i - positions[0]] + taps[1] * x[i - positions[1]] + taps[2] * y[i - positions[2]] +
                    taps[3] * y[i - positions[3]];
        asm("" : "+x"(sum)); // keeps the loop scalar
        y[i] = sum;
    }
}

// The record lies inside buffer, so there is nothing else to free. A copy's state would still
// point into the buffer of the original.
struct SparseFilter {
    SparseFilter(const float* taps, const int32_t* positions)
    {
        int size;
        // The size depends on the longest delay of each half, so positions must have the greater
        // one last in both pairs.
        yrksIIRSparseGetStateSize_32f(2, 2, positions[1], positions[3], &size);
        buffer.resize(size);
        yrksIIRSparseInit_32f(&state, taps, positions, 2, 2, nullptr, buffer.data());
    }
    std::vector<uint8_t> buffer;
    YrksIIRSparseState_32f* state;
};

const Group sparse("IIRSparse", [] {
    // past must be at least the longest delay, 556, as the loop reads that far in front of the
    // block.
    constexpr int len = 1024, past = 560;
    const float taps[] = {0.5f, 0.3f, 0.4f, -0.2f};
    static int32_t positions[] = {0, 113, 225, 556};
    const SparseFilter filter(taps, positions);
    Samples<float> src(past + len), dst(past + len);
    compare(
        "yrksIIRSparse_32f", len, [&] { yrksIIRSparse_32f(src + past, dst + past, len, filter.state); },
        [&] { sparseLoop(src + past, dst + past, len, taps, positions); }, 3.8);

    // All delays of late are 480 times those of early. Blocks of 64 are shorter than the shortest
    // feedback, 75, so no output depends on another of its own block.
    const int32_t early[] = {0, 100, 75, 100}, late[] = {0, 48000, 36000, 48000};
    const SparseFilter shortEcho(taps, early), longEcho(taps, late);
    const auto block = [&](const SparseFilter& f) { return [&] { yrksIIRSparse_32f(src, dst, 64, f.state); }; };
    compare("yrksIIRSparse_32f, delay 48000 / 100", 64, block(longEcho), block(shortEcho), 0.5);
});

// Their sections come as all numerators and all denominators.
template <class Theirs, class State, class T>
void againstLiquid(Type<State, T, T> type, auto create, auto execute, auto destroy, double goal)
{
    constexpr int len = 1024, count = 4;
    const auto taps = lowpass<T>(2, count);
    std::vector<T> b, a;
    // Of each six taps the first three go to b and the rest to a: the second section's numerator,
    // taps 6 to 8, lands in b[3] to b[5].
    for (int k = 0; k < 6 * count; ++k) (k % 6 < 3 ? b : a).push_back(taps[k]);
    // The casts rely on both complex types being two floats in a row, re first.
    const auto theirs = create((Theirs*)b.data(), (Theirs*)a.data(), count);
    State* state;
    type.initAlloc(&state, taps.data(), count, nullptr);
    Samples<T> src(len), dst(len);
    compare(
        type.name, len, [&] { type.filter(src, dst, len, state); },
        [&] { execute(theirs, (Theirs*)(T*)src, len, (Theirs*)(T*)dst); }, goal);
    type.free(state);
    destroy(theirs);
}

const Group liquid("IIR against liquid-dsp", [] {
    againstLiquid<float>(Type{"yrksIIR_32f, sections: 4", yrksIIRInitAlloc_BiQuad_32f, yrksIIR_32f, yrksIIRFree_32f},
                         iirfilt_rrrf_create_sos, iirfilt_rrrf_execute_block, iirfilt_rrrf_destroy, 8);
    againstLiquid<std::complex<float>>(
        Type{"yrksIIR_32fc, sections: 4", yrksIIRInitAlloc_BiQuad_32fc, yrksIIR_32fc, yrksIIRFree_32fc},
        iirfilt_cccf_create_sos, iirfilt_cccf_execute_block, iirfilt_cccf_destroy, 19);
});

} // namespace
