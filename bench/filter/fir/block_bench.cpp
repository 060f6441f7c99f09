// Single-rate FIR filters against the faster of two plain loops, and against overlap-save on FFTW at its best length.
#include <cmath>

#include "bench.h"
#include "filter/by_fftw.h"

using namespace bench;

namespace {

enum Rival { loop, fftw };

// The goal goes to the report as it is. Cases for the loops need a len that is a multiple of the
// group in overSums.
struct Case {
    int tapsLen, len;
    Rival rival;
    double goal;
};

// --- The rivals: their source has the past samples in front of it ----------------------------------------------------

struct Complex32s {
    // Holds sums of products of 16-bit complex samples; its parts have the same names as those of
    // the library's types, which addProduct and partsOf look for.
    int re, im;
};
template <class T>
void addProduct(T& sum, auto x, auto h)
{
    // Plain numbers, structs with re and im, and std::complex each take their own branch. Complex
    // products are spelled out in parts, since the operator of std::complex may add checks for
    // infinities and NaN that would slow the rival down.
    if constexpr (std::is_arithmetic_v<T>) sum += x * h;
    else if constexpr (requires { sum.re; })
        sum = {sum.re + x.re * h.re - x.im * h.im, sum.im + x.re * h.im + x.im * h.re};
    else sum += T(x.real() * h.real() - x.imag() * h.imag(), x.real() * h.imag() + x.imag() * h.real());
}

// The lengths are multiples of a group.
template <class T, class Sum>
[[gnu::noinline]] void overSums(const T* x, const T* taps, int tapsLen, Sum* dst, int len)
{
    // A group is 256 bytes of sums: 64 for float or int, 32 for double. There is no loop for a
    // remainder, so any other len would write past dst.
    constexpr int group = 256 / sizeof(Sum);
    for (long first = 0; first < len; first += group) {
        Sum sums[group] = {};
        for (long k = 0; k < tapsLen; ++k)
            for (long i = 0; i < group; ++i) addProduct(sums[i], x[first + k + i], taps[k]);
        std::copy_n(sums, group, dst + first);
    }
}

// The compiler makes good vectors of complex floats only as runs of parts, times each part of a tap.
template <class T>
requires(!std::is_arithmetic_v<T> && std::is_floating_point_v<typename T::value_type>)
    [[gnu::noinline]] void overSums(const T* x, const T* taps, int tapsLen, T* dst, int len)
{
    using R = typename T::value_type;
    // The group counts parts, not samples: 32 floats are 16 complex numbers, hence the step of
    // group / 2 below.
    constexpr int group = 128 / sizeof(R);
    for (long first = 0; first < len; first += group / 2) {
        // Products with the real and the imaginary part of the taps are summed apart, so that the
        // inner loop does the same to every part and needs no shuffling.
        R byRe[group] = {}, byIm[group] = {};
        for (long k = 0; k < tapsLen; ++k) {
            const R *parts = (const R*)(x + first + k), re = taps[k].real(), im = taps[k].imag();
            for (long i = 0; i < group; ++i) byRe[i] += parts[i] * re, byIm[i] += parts[i] * im;
        }
        R* to = (R*)(dst + first);
        // Only here do the two sums meet. For x = 1 + 2i and a tap 3 + 4i, byRe holds 3, 6 and
        // byIm holds 4, 8, which gives 3 - 8 = -5 and 6 + 4 = 10.
        for (long i = 0; i < group; i += 2) to[i] = byRe[i] - byIm[i + 1], to[i + 1] = byRe[i + 1] + byIm[i];
    }
}

// Finishes one output before the next, where overSums works on a group at once. Which of the two
// is faster depends on the taps and the length, so both race.
template <class T, class Sum>
[[gnu::noinline]] void overTaps(const T* x, const T* taps, int tapsLen, Sum* dst, int len)
{
    for (long i = 0; i < len; ++i) {
        Sum sum = {};
        for (long k = 0; k < tapsLen; ++k) addProduct(sum, x[i + k], taps[k]);
        dst[i] = sum;
    }
}

template <class From, class To>
[[gnu::noinline]] void convertParts(const From* src, To* dst, long n)
{
    for (long i = 0; i < n; ++i) {
        // Sums in int and in floating point are both scaled down by 2^20 on the way to integers,
        // the latter by multiplying, rounding and clamping. Towards floating point, values are
        // only cast.
        if constexpr (std::is_same_v<From, int>) dst[i] = scaled<To>(src[i], 20);
        else if constexpr (std::is_integral_v<To>) dst[i] = clamped<To>(int(std::nearbyint(src[i] * From(0x1p-20))));
        else dst[i] = To(src[i]);
    }
}

template <class T>
auto partsOf(T* p)
{
    // Complex types become runs of their parts, real first, so that convertParts needs to know
    // plain numbers only.
    if constexpr (requires { p->re; }) return &p->re;
    else if constexpr (requires { p->real(); }) return (typename T::value_type*)p;
    else return p;
}

// Held is the type that the rival filters in. Of samples of that type it pays only for copying the first few behind
// its delay line; others are converted on the way in and out.
template <class Held, class Sum, class Data>
void against(const std::string& name, Case c, auto ours)
{
    // An output needs tapsLen - 1 samples before its own. They lie at the front of line, and the
    // new block follows them at line + past.
    const int past = c.tapsLen - 1;
    Samples<Data> src(c.len), dst(c.len);
    Samples<Held> taps(c.tapsLen), line(past + c.len);
    Samples<Sum> sums(c.len);
    Contest contest;
    const auto race = [&](auto filter) {
        // The count is in parts: 4096 complex samples make 8192.
        const long n = c.len * sizeof(Data) / sizeof(*partsOf(+src));
        const auto theirs = [&] {
            // Sizes are compared, not types, because Held may be std::complex where Data is the
            // library's struct of the same layout.
            if constexpr (sizeof(Held) != sizeof(Data)) convertParts(partsOf(+src), partsOf(line + past), n);
            else std::memcpy((void*)(line + past), src, std::min(c.len, 256) * sizeof(Held));
            filter();
            if constexpr (sizeof(Sum) != sizeof(Data)) convertParts(partsOf(+sums), partsOf(+dst), n);
            // The last samples become the past of the next block. With 1024 taps and 256 samples
            // the two ranges overlap, so this has to be memmove.
            std::memmove((void*)line, line + c.len, past * sizeof(Held));
        };
        contest.against([&] { ours(+src, +dst, c.len); }, theirs);
    };
    if (c.rival == loop) {
        race([&] { overSums(+line, +taps, c.tapsLen, +sums, c.len); });
        race([&] { overTaps(+line, +taps, c.tapsLen, +sums, c.len); });
    } else if constexpr (std::is_same_v<Held, Sum>) {
        const int shortest = std::bit_ceil(unsigned(c.tapsLen + 1));
        // The shortest length exceeds the taps, and the longest is the first that holds past and
        // block together, or 32 times the shortest. 255 taps and 256 samples give 256 and 512, as
        // 512 already covers 254 + 256.
        for (int n = shortest; n <= 32 * shortest && n / 2 < past + c.len; n *= 2) {
            ByFFTW<Held> rival(n);
            rival.keep(taps, c.tapsLen);
            race([&] { rival.filter(line + past, past, sums, c.len); });
        }
    }
    contest.report(name + ", " + std::to_string(c.tapsLen) + " taps / " + (c.rival == loop ? "loop" : "FFTW"), c.len,
                   c.goal);
}

// --- Ours ------------------------------------------------------------------------------------------------------------

template <class Held, class Sum = Held, class State, class Tap, class Data, class... Factor>
void withRecord(const char* name, YrkStatus (*filter)(const Data*, Data*, int, State*, Factor...), auto init,
                YrkStatus (*free)(State*), Tap, std::initializer_list<Case> cases)
{
    for (Case c : cases) {
        // The unnamed argument of type Tap only tells which type the taps have, as that can't be
        // deduced from init.
        Samples<Tap> taps(c.tapsLen);
        State* state;
        // The initialisers for integer taps take one more argument, a scale factor, before the
        // delay line. A Sum that differs from Held marks them.
        if constexpr (std::is_same_v<Held, Sum>) init(&state, taps, c.tapsLen, nullptr);
        else init(&state, taps, c.tapsLen, 0, nullptr);
        // Factor is deduced from the filter's signature: empty for filters without scaling, else
        // one factor of 20, the power of two that convertParts divides by.
        against<Held, Sum, Data>(name, c,
                                 [=](Data* src, Data* dst, int len) { filter(src, dst, len, state, Factor(20)...); });
        // The state is used by all races in against, so it goes only after that has returned.
        free(state);
    }
}

template <class Held, class Sum = Held, class Tap, class Data, class... Factor>
void stateless(const char* name, YrkStatus (*filter)(const Data*, Data*, int, const Tap*, int, Data*, int*, Factor...),
               Case c)
{
    Samples<Tap> taps(c.tapsLen);
    // These filters keep their past in memory of the caller: twice the taps, and an index that
    // carries over from call to call. Hence the lambda below captures by reference.
    Samples<Data> line(2 * c.tapsLen);
    int index = 0;
    against<Held, Sum, Data>(name, c, [&](Data* src, Data* dst, int len) {
        filter(src, dst, len, taps, c.tapsLen, line, &index, Factor(5)...);
    });
}

// A filter may take twice as long as one of half its taps.
template <class Tap, class Data, class... Factor>
void againstHalf(const std::string& name,
                 YrkStatus (*filter)(const Data*, Data*, int, const Tap*, int, Data*, int*, Factor...), int tapsLen)
{
    constexpr int len = 1024;
    Samples<Tap> taps(tapsLen);
    Samples<Data> line(2 * tapsLen), src(len), dst(len);
    const auto run = [&](int count) {
        // Each run starts at index 0 again, since an index left by the full filter could lie
        // beyond what half the taps allow.
        int index = 0;
        filter(src, dst, len, taps, count, line, &index, Factor(5)...);
    };
    compare(
        name + ", " + std::to_string(tapsLen) + " taps / twice half", len, [&] { run(tapsLen); },
        [&] { run(tapsLen / 2), run(tapsLen / 2); }, 0.9);
}

// 2^20, not 10^6, and so a multiple of every group in the loops.
constexpr int million = 1 << 20;
using std::complex;

const Group floats("FIR blocks of floats", [] {
    const OneThread alone;
    withRecord<float>("yrksFIR_32f", yrksFIR_32f, yrksFIRInitAlloc_32f, yrksFIRFree_32f, float{},
                      {{8, 64, loop, 1.0},
                       {32, 64, loop, 1.25},
                       {128, 64, loop, 1.4},
                       {16, 256, loop, 1.4},
                       {8, 4096, loop, 1.6},
                       {32, 4096, loop, 1.6},
                       {32, million, loop, 1.6},
                       {63, 4096, fftw, 1.2},
                       {64, 4096, fftw, 1.25},
                       {128, 4096, fftw, 1.4},
                       {255, 256, fftw, 1.35},
                       {1024, million, fftw, 1.4},
                       {4096, million, fftw, 1.4},
                       {255, 65536, fftw, 0.95},
                       {1024, 256, fftw, 0.65},
                       {4096, 4096, fftw, 0.65}});
    withRecord<complex<float>>("yrksFIR_32fc", yrksFIR_32fc, yrksFIRInitAlloc_32fc, yrksFIRFree_32fc, Yrk32fc{},
                               {{8, 4096, loop, 1.7},
                                {16, 4096, fftw, 1.05},
                                {64, 4096, fftw, 1.05},
                                {1024, million, fftw, 1.0},
                                {32, 64, fftw, 0.95},
                                {255, 65536, fftw, 0.8}});
    withRecord<double>("yrksFIR_64f", yrksFIR_64f, yrksFIRInitAlloc_64f, yrksFIRFree_64f, double{},
                       {{8, 4096, loop, 2.0}, {32, 256, loop, 1.4}, {32, 4096, fftw, 1.5}, {256, 65536, fftw, 1.0}});
    withRecord<complex<double>>("yrksFIR_64fc", yrksFIR_64fc, yrksFIRInitAlloc_64fc, yrksFIRFree_64fc, Yrk64fc{},
                                {{16, 1024, fftw, 1.05}});

    // This filter gets no delay line: its source itself starts with the 31 past samples. It
    // therefore reads samples and ignores the source that against offers.
    Samples<float> taps(32), samples(31 + 4096);
    YrksFIRStreamState_32f* stream;
    yrksFIRStreamInitAlloc_32f(&stream, taps, 32);
    against<float, float, float>("yrksFIR_32f stream", {32, 4096, loop, 1.6},
                                 [&](float*, float* dst, int len) { yrksFIR_32f(samples, dst, len, stream); });
    yrksFIRFree_32f(stream);
});

const Group narrower("FIR blocks of narrower samples", [] {
    const OneThread alone;
    withRecord<float>("yrksFIR32f_16s_Sfs", yrksFIR32f_16s_Sfs, yrksFIRInitAlloc32f_16s, yrksFIRFree32f_16s, float{},
                      {{32, 4096, fftw, 1.7}, {256, 65536, fftw, 1.3}});
    withRecord<complex<float>>("yrksFIR32fc_16sc_Sfs", yrksFIR32fc_16sc_Sfs, yrksFIRInitAlloc32fc_16sc,
                               yrksFIRFree32fc_16sc, Yrk32fc{}, {{12, 4096, loop, 4.5}});
    withRecord<double>("yrksFIR64f_16s_Sfs", yrksFIR64f_16s_Sfs, yrksFIRInitAlloc64f_16s, yrksFIRFree64f_16s, double{},
                       {{32, 4096, fftw, 1.3}});
    withRecord<double>("yrksFIR64f_32f", yrksFIR64f_32f, yrksFIRInitAlloc64f_32f, yrksFIRFree64f_32f, double{},
                       {{32, 4096, fftw, 1.3}});
    // Here samples stay in 16 bits and sums are int, so the rival converts only its results.
    withRecord<int16_t, int>("yrksFIR_16s_Sfs", yrksFIR_16s_Sfs, yrksFIRInitAlloc_16s, yrksFIRFree_16s, int16_t{},
                             {{16, 256, loop, 2.1}, {32, 4096, loop, 1.9}, {128, 4096, loop, 1.6}});
    withRecord<int16_t, int>("yrksFIR32s_16s_Sfs", yrksFIR32s_16s_Sfs, yrksFIRInitAlloc32s_16s, yrksFIRFree32s_16s,
                             int32_t{}, {{64, 4096, loop, 1.6}});
    withRecord<Yrk16sc, Complex32s>("yrksFIR32sc_16sc_Sfs", yrksFIR32sc_16sc_Sfs, yrksFIRInitAlloc32sc_16sc,
                                    yrksFIRFree32sc_16sc, Yrk32sc{}, {{32, 4096, loop, 1.9}});
});

const Group withoutRecord("FIR blocks without a record", [] {
    stateless<float>("yrksFIR_Direct_32f", yrksFIR_Direct_32f, {32, 1024, loop, 1.5});
    stateless<float>("yrksFIR_Direct_32f", yrksFIR_Direct_32f, {128, 256, loop, 1.0});
    stateless<int16_t, int>("yrksFIR_Direct_16s_Sfs", yrksFIR_Direct_16s_Sfs, {32, 1024, loop, 1.5});
    stateless<float>("yrksFIR32f_Direct_16s_Sfs", yrksFIR32f_Direct_16s_Sfs, {32, 1024, loop, 2.0});
    stateless<double>("yrksFIR64f_Direct_32f", yrksFIR64f_Direct_32f, {8, 8192, loop, 0.25});
    againstHalf("yrksFIR32f_Direct_16s_Sfs", yrksFIR32f_Direct_16s_Sfs, 4096);
    againstHalf("yrksFIR64fc_Direct_32fc", yrksFIR64fc_Direct_32fc, 1024);
});

// Against the same filter out of place, on one thread. The taps pass the signal on, so that it stays in range.
const Group variants("FIR blocks in place and on threads", [] {
    const auto versus = [](const std::string& name, int tapsLen, int len, double goal, auto variant) {
        // The vector starts as zeros, so with taps[0] = 1 the output equals the input.
        std::vector<float> taps(tapsLen);
        taps[0] = 1;
        Samples<float> src(len), dst(len);
        YrksFIRState_32f* state;
        yrksFIRInitAlloc_32f(&state, taps.data(), tapsLen, nullptr);
        // Both sides work on one state and one pair of buffers, so each starts with the past that
        // the other left.
        const auto plain = onOneThread([&] { yrksFIR_32f(src, dst, len, state); });
        compare(
            name + ", " + std::to_string(tapsLen) + " taps", len, [&] { variant(+src, +dst, len, state); }, plain,
            goal);
        yrksFIRFree_32f(state);
    };
    // Ignores the source and filters dst, which holds the output of earlier runs. That works
    // repeatedly only because the taps leave the signal as it is.
    const auto inPlace = onOneThread([](float*, float* x, int len, auto* state) { yrksFIR_32f_I(x, len, state); });
    versus("yrksFIR_32f_I / out of place", 32, 4096, 0.85, inPlace);
    versus("yrksFIR_32f_I / out of place", 4096, 65536, 0.9, inPlace);
    // The filter is passed without onOneThread here, unlike inPlace above, so only plain is held
    // to one thread.
    for (int tapsLen : {32, 1024})
        for (int len : {1 << 17, million}) versus("yrksFIR_32f on threads / on one", tapsLen, len, 0.95, yrksFIR_32f);
});

} // namespace
