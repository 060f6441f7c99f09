// The kinds of single-rate FIR filters behind one interface, and what their outputs should be.
#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <complex>
#include <limits>
#include <random>
#include <vector>

#include "support/arguments.h"
#include "support/core.h"
#include "support/guarded.h"
#include "support/samples.h"
#include "yrks.h"

namespace fir {

// --- Signals, of whatever type, as complex doubles -------------------------------------------------------------------

using Value = std::complex<double>;
using Signal = std::vector<Value>;

// For an integer T the cast cuts toward zero and is undefined out of range, so the values must
// already be whole numbers that fit. For a real T the imaginary part is dropped.
template <class T>
std::vector<T> as(const Signal& signal)
{
    std::vector<T> samples;
    for (Value v : signal) {
        if constexpr (Complex<T>) samples.push_back({PartOf<T>(v.real()), PartOf<T>(v.imag())});
        else samples.push_back(T(v.real()));
    }
    return samples;
}
// The way back from as(). as() followed by this one yields a signal rounded to the precision of T,
// which expectations need when they must start from the very values that a filter is given.
template <class T>
Signal valuesOf(const std::vector<T>& samples)
{
    Signal signal;
    for (T x : samples) signal.emplace_back(re(x), im(x));
    return signal;
}

// Whole numbers, small enough for sums of their products to be exact in every precision.
inline Signal noise(std::size_t len, int largest, bool complex)
{
    // One generator serves all calls in the program, so the numbers depend on which calls came
    // before. A test that runs alone sees other signals than in a full run, and expectations have
    // to be computed from the signal and not written down.
    static std::mt19937 random(1);
    // With largest = 3 the remainder is 0 to 6 and the result -3 to 3. The remainder is unsigned,
    // so it has to become an int before the subtraction can go below zero.
    const auto next = [&] { return double(int(random() % (2 * largest + 1)) - largest); };
    Signal signal(len);
    // A braced list is evaluated from left to right, so the real part is drawn first. A real
    // signal draws one number per value, a complex one two.
    for (Value& v : signal) v = {next(), complex ? next() : 0};
    return signal;
}

// A copy, not a view; first + len must not exceed x.size().
inline Signal slice(const Signal& x, std::size_t first, std::size_t len) { return {&x[first], &x[first] + len}; }
// Turns oldest first into newest first, and back.
inline Signal backwards(const Signal& x) { return {x.rbegin(), x.rend()}; }

// The exact outputs for the samples from first on.
inline Signal filtered(const Signal& taps, const Signal& x, std::size_t first, std::size_t len)
{
    // The sums start from zero. taps[0] meets the newest sample, so first must be at least
    // taps.size() - 1, or the index into x wraps below zero. Taps {1, 10, 100} and x = {1, 2, 3}
    // give 3 + 20 + 100 = 123 for first = 2.
    Signal y(len);
    for (std::size_t i = 0; i < len; ++i)
        for (std::size_t k = 0; k < taps.size(); ++k) y[i] += taps[k] * x[first + i - k];
    return y;
}

// How a result halfway between two whole numbers is rounded: 2.5 becomes 2 with toEven and 3 with
// awayFromZero.
enum Halves { toEven, awayFromZero };

// What sums become in a type of samples.
template <class Data>
Signal stored(Signal sums, int scaleFactor, Halves halves)
{
    // Sums for floating-point samples pass through unchanged, without scaling or rounding to Data.
    if constexpr (isInteger<Data>) {
        using Range = std::numeric_limits<PartOf<Data>>;
        const auto whole = [=](double sum) {
            // Scaling by a power of two in double keeps the halves exact, so the choice of
            // rounding below is made on the true value. A positive scaleFactor divides: a sum of 5
            // with factor 1 is 2.5.
            const double v = std::ldexp(sum, -scaleFactor);
            // nearbyint() follows the current rounding mode, which is to even by default. Clamping
            // comes after rounding and saturates: 40000 becomes 32767 for 16-bit samples.
            return std::clamp<double>(halves == toEven ? std::nearbyint(v) : std::round(v), Range::min(), Range::max());
        };
        for (Value& v : sums) v = {whole(v.real()), whole(v.imag())};
    }
    return sums;
}

// Both parts of each value may be off by the tolerance; the default of 0 asks for exact equality.
// The message names the first value that differs.
inline testing::AssertionResult agree(const Signal& got, const Signal& expected, double tolerance = 0)
{
    // Comes first because the loop indexes both signals by the length of got.
    if (got.size() != expected.size()) return testing::AssertionFailure() << "the lengths differ";
    for (std::size_t i = 0; i < got.size(); ++i) {
        const Value error = got[i] - expected[i];
        // Written as a negated <= so that NaN counts as a difference; with a plain > it would
        // pass. Infinities differ as well, even from themselves, since their difference is NaN.
        if (!(std::abs(error.real()) <= tolerance && std::abs(error.imag()) <= tolerance))
            return testing::AssertionFailure() << "at " << i << ": " << got[i] << " for " << expected[i];
    }
    return testing::AssertionSuccess();
}

// Being inline, it is one object for all files that include this header. It is called anew for
// each guarded vector that isn't given a place explicitly.
inline Places places;

// Runs call(src, dst) on watched vectors; in place they are the same.
template <class Data>
Signal watched(const Signal& x, std::size_t outputs, bool inPlace, auto call)
{
    // dst is made in both modes and has to stay intact even if the call works in place and gets no
    // pointer to it.
    Guarded<Data> src(as<Data>(x), places()), dst(outputs, places());
    // In place, the result has the length of x and outputs plays no part, so callers pass x.size()
    // for it.
    Guarded<Data>& out = inPlace ? src : dst;
    EXPECT_EQ(call(src.data(), out.data()), yrkStsOk);
    EXPECT_TRUE(src.intact() && dst.intact());
    // Out of place, the source must still hold the same bytes as a fresh conversion of x. In place
    // it has been overwritten by the results, so there is nothing to compare.
    EXPECT_TRUE(inPlace || std::memcmp(src.data(), as<Data>(x).data(), x.size() * sizeof(Data)) == 0);
    // Copies the results out before both vectors go away.
    return valuesOf(out.values());
}

// --- The kinds -------------------------------------------------------------------------------------------------------

template <class StateType, class TapType, class DataType, auto size, auto initF, auto allocF, auto release, auto get,
          auto set, auto getLine, auto setLine, auto block, auto blockInPlace, auto one>
struct Kind {
    using State = StateType;
    using Tap = TapType;
    using Data = DataType;
    // Not constexpr: g++ 16 warns of a lambda that does nothing but call such a pointer.
    static inline const auto getStateSize = size;
    // The counterpart of initAlloc(). Filter keeps its record in memory of its own and doesn't
    // call this.
    static inline const auto free = release;
    static inline const auto getDelayLine = getLine;
    static inline const auto setDelayLine = setLine;
    // Found from the signature: if the function that sets taps accepts an int after the state, the
    // kind has a factor for its taps. The wrappers below choose their argument lists by this.
    static constexpr bool hasFactor = std::is_invocable_v<decltype(set), Tap*, State*, int>;
    // Decided by the state and not by the taps, because some kinds convert their taps. K32s_16s32f
    // takes float taps but has an integer state, so this is true; K_32s takes integer taps but
    // runs on the state of K64f_32s, so it is false.
    static constexpr bool hasIntegerSums = std::is_same_v<State, YrksFIRState_16s> ||
                                           std::is_same_v<State, YrksFIRState32s_16s> ||
                                           std::is_same_v<State, YrksFIRState32sc_16sc>;
    // True to its name, this is about blocks only and promises nothing for filterOne(). Of the
    // kinds below, K64f_16s and K64fc_16sc, with taps of doubles and 16-bit samples, round halves
    // away from zero; the rest get toEven.
    static constexpr Halves blockHalves = sizeof(PartOf<Tap>) == 8 && sizeof(PartOf<Data>) == 2 ? awayFromZero : toEven;

    // The factor stands between the length and the delay line. Kinds without one ignore it. The
    // choice has to be if constexpr, as the branch with the wrong number of arguments wouldn't
    // compile.
    static YrkStatus init(State** state, const Tap* taps, int len, const Data* line, uint8_t* buffer, int factor = 0)
    {
        if constexpr (hasFactor) return initF(state, taps, len, factor, line, buffer);
        else return initF(state, taps, len, line, buffer);
    }
    static YrkStatus initAlloc(State** state, const Tap* taps, int len, const Data* line, int factor = 0)
    {
        if constexpr (hasFactor) return allocF(state, taps, len, factor, line);
        else return allocF(state, taps, len, line);
    }
    // For kinds without a factor *factor isn't touched, so callers mustn't read it unless
    // hasFactor is true.
    static YrkStatus getTaps(const State* state, Tap* taps, int* factor)
    {
        if constexpr (hasFactor) return get(state, taps, factor);
        else return get(state, taps);
    }
    static YrkStatus setTaps(const Tap* taps, State* state, int factor = 0)
    {
        // The factor is handed over apart from the regular arguments, so that one body serves
        // functions with and without it.
        return withOptional(factor, set, taps, state);
    }
    // The scale factor sf goes through withOptional() too, which lets tests pass one whatever the
    // kind. The two wrappers below do the same.
    static YrkStatus filter(const Data* src, Data* dst, int n, State* state, int sf = 0)
    {
        return withOptional(sf, block, src, dst, n, state);
    }
    static YrkStatus filterInPlace(Data* x, int n, State* state, int sf = 0)
    {
        return withOptional(sf, blockInPlace, x, n, state);
    }
    static YrkStatus filterOne(Data x, Data* dst, State* state, int sf = 0)
    {
        return withOptional(sf, one, x, dst, state);
    }
};

using K_32f = Kind<YrksFIRState_32f, float, float, yrksFIRGetStateSize_32f, yrksFIRInit_32f, yrksFIRInitAlloc_32f,
                   yrksFIRFree_32f, yrksFIRGetTaps_32f, yrksFIRSetTaps_32f, yrksFIRGetDlyLine_32f,
                   yrksFIRSetDlyLine_32f, yrksFIR_32f, yrksFIR_32f_I, yrksFIROne_32f>;
using K32f_16s =
    Kind<YrksFIRState32f_16s, float, int16_t, yrksFIRGetStateSize32f_16s, yrksFIRInit32f_16s, yrksFIRInitAlloc32f_16s,
         yrksFIRFree32f_16s, yrksFIRGetTaps32f_16s, yrksFIRSetTaps32f_16s, yrksFIRGetDlyLine32f_16s,
         yrksFIRSetDlyLine32f_16s, yrksFIR32f_16s_Sfs, yrksFIR32f_16s_ISfs, yrksFIROne32f_16s_Sfs>;
using K_32fc = Kind<YrksFIRState_32fc, Yrk32fc, Yrk32fc, yrksFIRGetStateSize_32fc, yrksFIRInit_32fc,
                    yrksFIRInitAlloc_32fc, yrksFIRFree_32fc, yrksFIRGetTaps_32fc, yrksFIRSetTaps_32fc,
                    yrksFIRGetDlyLine_32fc, yrksFIRSetDlyLine_32fc, yrksFIR_32fc, yrksFIR_32fc_I, yrksFIROne_32fc>;
using K32fc_16sc = Kind<YrksFIRState32fc_16sc, Yrk32fc, Yrk16sc, yrksFIRGetStateSize32fc_16sc, yrksFIRInit32fc_16sc,
                        yrksFIRInitAlloc32fc_16sc, yrksFIRFree32fc_16sc, yrksFIRGetTaps32fc_16sc,
                        yrksFIRSetTaps32fc_16sc, yrksFIRGetDlyLine32fc_16sc, yrksFIRSetDlyLine32fc_16sc,
                        yrksFIR32fc_16sc_Sfs, yrksFIR32fc_16sc_ISfs, yrksFIROne32fc_16sc_Sfs>;
using K_64f = Kind<YrksFIRState_64f, double, double, yrksFIRGetStateSize_64f, yrksFIRInit_64f, yrksFIRInitAlloc_64f,
                   yrksFIRFree_64f, yrksFIRGetTaps_64f, yrksFIRSetTaps_64f, yrksFIRGetDlyLine_64f,
                   yrksFIRSetDlyLine_64f, yrksFIR_64f, yrksFIR_64f_I, yrksFIROne_64f>;
using K64f_32f =
    Kind<YrksFIRState64f_32f, double, float, yrksFIRGetStateSize64f_32f, yrksFIRInit64f_32f, yrksFIRInitAlloc64f_32f,
         yrksFIRFree64f_32f, yrksFIRGetTaps64f_32f, yrksFIRSetTaps64f_32f, yrksFIRGetDlyLine64f_32f,
         yrksFIRSetDlyLine64f_32f, yrksFIR64f_32f, yrksFIR64f_32f_I, yrksFIROne64f_32f>;
using K64f_32s =
    Kind<YrksFIRState64f_32s, double, int32_t, yrksFIRGetStateSize64f_32s, yrksFIRInit64f_32s, yrksFIRInitAlloc64f_32s,
         yrksFIRFree64f_32s, yrksFIRGetTaps64f_32s, yrksFIRSetTaps64f_32s, yrksFIRGetDlyLine64f_32s,
         yrksFIRSetDlyLine64f_32s, yrksFIR64f_32s_Sfs, yrksFIR64f_32s_ISfs, yrksFIROne64f_32s_Sfs>;
using K64f_16s =
    Kind<YrksFIRState64f_16s, double, int16_t, yrksFIRGetStateSize64f_16s, yrksFIRInit64f_16s, yrksFIRInitAlloc64f_16s,
         yrksFIRFree64f_16s, yrksFIRGetTaps64f_16s, yrksFIRSetTaps64f_16s, yrksFIRGetDlyLine64f_16s,
         yrksFIRSetDlyLine64f_16s, yrksFIR64f_16s_Sfs, yrksFIR64f_16s_ISfs, yrksFIROne64f_16s_Sfs>;
using K_64fc = Kind<YrksFIRState_64fc, Yrk64fc, Yrk64fc, yrksFIRGetStateSize_64fc, yrksFIRInit_64fc,
                    yrksFIRInitAlloc_64fc, yrksFIRFree_64fc, yrksFIRGetTaps_64fc, yrksFIRSetTaps_64fc,
                    yrksFIRGetDlyLine_64fc, yrksFIRSetDlyLine_64fc, yrksFIR_64fc, yrksFIR_64fc_I, yrksFIROne_64fc>;
using K64fc_32fc = Kind<YrksFIRState64fc_32fc, Yrk64fc, Yrk32fc, yrksFIRGetStateSize64fc_32fc, yrksFIRInit64fc_32fc,
                        yrksFIRInitAlloc64fc_32fc, yrksFIRFree64fc_32fc, yrksFIRGetTaps64fc_32fc,
                        yrksFIRSetTaps64fc_32fc, yrksFIRGetDlyLine64fc_32fc, yrksFIRSetDlyLine64fc_32fc,
                        yrksFIR64fc_32fc, yrksFIR64fc_32fc_I, yrksFIROne64fc_32fc>;
using K64fc_32sc = Kind<YrksFIRState64fc_32sc, Yrk64fc, Yrk32sc, yrksFIRGetStateSize64fc_32sc, yrksFIRInit64fc_32sc,
                        yrksFIRInitAlloc64fc_32sc, yrksFIRFree64fc_32sc, yrksFIRGetTaps64fc_32sc,
                        yrksFIRSetTaps64fc_32sc, yrksFIRGetDlyLine64fc_32sc, yrksFIRSetDlyLine64fc_32sc,
                        yrksFIR64fc_32sc_Sfs, yrksFIR64fc_32sc_ISfs, yrksFIROne64fc_32sc_Sfs>;
using K64fc_16sc = Kind<YrksFIRState64fc_16sc, Yrk64fc, Yrk16sc, yrksFIRGetStateSize64fc_16sc, yrksFIRInit64fc_16sc,
                        yrksFIRInitAlloc64fc_16sc, yrksFIRFree64fc_16sc, yrksFIRGetTaps64fc_16sc,
                        yrksFIRSetTaps64fc_16sc, yrksFIRGetDlyLine64fc_16sc, yrksFIRSetDlyLine64fc_16sc,
                        yrksFIR64fc_16sc_Sfs, yrksFIR64fc_16sc_ISfs, yrksFIROne64fc_16sc_Sfs>;
using K_16s = Kind<YrksFIRState_16s, int16_t, int16_t, yrksFIRGetStateSize_16s, yrksFIRInit_16s, yrksFIRInitAlloc_16s,
                   yrksFIRFree_16s, yrksFIRGetTaps_16s, yrksFIRSetTaps_16s, yrksFIRGetDlyLine_16s,
                   yrksFIRSetDlyLine_16s, yrksFIR_16s_Sfs, yrksFIR_16s_ISfs, yrksFIROne_16s_Sfs>;
using K32s_16s =
    Kind<YrksFIRState32s_16s, int32_t, int16_t, yrksFIRGetStateSize32s_16s, yrksFIRInit32s_16s, yrksFIRInitAlloc32s_16s,
         yrksFIRFree32s_16s, yrksFIRGetTaps32s_16s, yrksFIRSetTaps32s_16s, yrksFIRGetDlyLine32s_16s,
         yrksFIRSetDlyLine32s_16s, yrksFIR32s_16s_Sfs, yrksFIR32s_16s_ISfs, yrksFIROne32s_16s_Sfs>;
using K32sc_16sc = Kind<YrksFIRState32sc_16sc, Yrk32sc, Yrk16sc, yrksFIRGetStateSize32sc_16sc, yrksFIRInit32sc_16sc,
                        yrksFIRInitAlloc32sc_16sc, yrksFIRFree32sc_16sc, yrksFIRGetTaps32sc_16sc,
                        yrksFIRSetTaps32sc_16sc, yrksFIRGetDlyLine32sc_16sc, yrksFIRSetDlyLine32sc_16sc,
                        yrksFIR32sc_16sc_Sfs, yrksFIR32sc_16sc_ISfs, yrksFIROne32sc_16sc_Sfs>;
using K_32s =
    Kind<YrksFIRState64f_32s, int32_t, int32_t, yrksFIRGetStateSize_32s, yrksFIRInit_32s, yrksFIRInitAlloc_32s,
         yrksFIRFree_32s, yrksFIRGetTaps_32s, yrksFIRSetTaps_32s, yrksFIRGetDlyLine64f_32s, yrksFIRSetDlyLine64f_32s,
         yrksFIR_32s_Sfs, yrksFIR_32s_ISfs, yrksFIROne_32s_Sfs>;
using K32s_16s32f = Kind<YrksFIRState32s_16s, float, int16_t, yrksFIRGetStateSize32s_16s32f, yrksFIRInit32s_16s32f,
                         yrksFIRInitAlloc32s_16s32f, yrksFIRFree32s_16s, yrksFIRGetTaps32s_16s32f,
                         yrksFIRSetTaps32s_16s32f, yrksFIRGetDlyLine32s_16s, yrksFIRSetDlyLine32s_16s,
                         yrksFIR32s_16s_Sfs, yrksFIR32s_16s_ISfs, yrksFIROne32s_16s_Sfs>;
using K32sc_16sc32fc =
    Kind<YrksFIRState32sc_16sc, Yrk32fc, Yrk16sc, yrksFIRGetStateSize32sc_16sc32fc, yrksFIRInit32sc_16sc32fc,
         yrksFIRInitAlloc32sc_16sc32fc, yrksFIRFree32sc_16sc, yrksFIRGetTaps32sc_16sc32fc, yrksFIRSetTaps32sc_16sc32fc,
         yrksFIRGetDlyLine32sc_16sc, yrksFIRSetDlyLine32sc_16sc, yrksFIR32sc_16sc_Sfs, yrksFIR32sc_16sc_ISfs,
         yrksFIROne32sc_16sc_Sfs>;

using Kinds =
    testing::Types<K_32f, K32f_16s, K_32fc, K32fc_16sc, K_64f, K64f_32f, K64f_32s, K64f_16s, K_64fc, K64fc_32fc,
                   K64fc_32sc, K64fc_16sc, K_16s, K32s_16s, K32sc_16sc, K_32s, K32s_16s32f, K32sc_16sc32fc>;

// A record in watched memory of just its size, which is full of what is no number. The past is given oldest first.
template <class K>
class Filter {
public:
    using Tap = typename K::Tap;
    using Data = typename K::Data;

    // An empty past means a null delay line. The members are initialized in the order of their
    // declaration, so tapsLen is ready when sizeFor() needs it.
    explicit Filter(const Signal& taps, const Signal& past = {}, int factor = 0)
        : tapsLen(int(taps.size())), memory(std::vector<uint8_t>(sizeFor(tapsLen), 0xFF), places())
    {
        // The taps and the line live only until the constructor ends. A state that kept pointers
        // to them, instead of copies, would read dead memory in later calls.
        Guarded<Tap> h(as<Tap>(taps), places());
        // The library takes the line newest first, hence the reversal. Without a past, one zero
        // merely gives the vector something to hold, and the call below gets nullptr.
        Guarded<Data> line(as<Data>(past.empty() ? Signal(1) : backwards(past)), places());
        EXPECT_EQ(K::init(&state, h.data(), tapsLen, past.empty() ? nullptr : line.data(), memory.data(), factor),
                  yrkStsOk);
    }
    // Checked at the end, so that it covers the initialization and all calls made on the state.
    ~Filter() { EXPECT_TRUE(memory.intact()); }

    // Successive calls continue each other, as the state carries the past from one to the next.
    Signal block(const Signal& x, int scaleFactor = 0, bool inPlace = false)
    {
        return watched<Data>(x, x.size(), inPlace, [&](Data* src, Data* dst) {
            const int n = int(x.size());
            // The in-place call gets dst, which watched() has made the same as the source.
            return inPlace ? K::filterInPlace(dst, n, state, scaleFactor) : K::filter(src, dst, n, state, scaleFactor);
        });
    }
    Signal oneByOne(const Signal& x, int scaleFactor = 0)
    {
        // The samples come from a fresh conversion of x, not from the watched source, and each
        // output goes one place further.
        return watched<Data>(x, x.size(), false, [&](Data*, Data* dst) {
            YrkStatus status = yrkStsOk;
            // Or-ing keeps a failure visible after later successes, so one check in watched() is
            // enough for all samples.
            for (Data sample : as<Data>(x)) status |= K::filterOne(sample, dst++, state, scaleFactor);
            return status;
        });
    }
    // Reads the line back and turns it to oldest first, the order in which the constructor takes
    // it. The source {0} is a dummy, for only the destination is used.
    Signal past()
    {
        return backwards(
            watched<Data>({0}, tapsLen, false, [&](Data*, Data* line) { return K::getDelayLine(state, line); }));
    }
    Signal taps()
    {
        // Takes the factor that some kinds report and is then dropped. It may stay uninitialized,
        // so its value mustn't be used.
        int factor;
        return watched<Tap>({0}, tapsLen, false, [&](Tap*, Tap* taps) { return K::getTaps(state, taps, &factor); });
    }

    // Set by the constructor. Public, so that tests can pass it to functions of K that have no
    // wrapper here.
    typename K::State* state = nullptr;

private:
    // Static, as it runs while the members are still being initialized. If the query fails, the
    // size stays 0 and the failure is recorded.
    static int sizeFor(int tapsLen)
    {
        int size = 0;
        EXPECT_EQ(K::getStateSize(tapsLen, &size), yrkStsOk);
        return size;
    }

    // Must stay declared before memory, whose size is computed from it.
    int tapsLen;
    Guarded<uint8_t> memory;
};

} // namespace fir
