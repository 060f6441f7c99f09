// Multi-rate filters by their definition, on numbers of one type for all: complex doubles, which hold every tap and
// every sample exactly.
#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <complex>
#include <functional>
#include <random>

#include "support/arguments.h"
#include "support/core.h"
#include "support/guarded.h"
#include "support/samples.h"
#include "yrks.h"

namespace model {

using Number = std::complex<double>;
using Signal = std::vector<Number>;

// --- The library's types ---------------------------------------------------------------------------------------------

struct Type {
    // The size of a part is in bytes. A complex type has two parts, a real one has one.
    int partSize, parts;
    bool isInteger;

    int size() const { return partSize * parts; }
    // For signed integers only: two bytes give 2^15 - 1 = 32767, and the least value is one
    // further from zero.
    double largest() const { return std::ldexp(1, 8 * partSize - 1) - 1; }
};

// Describes a type by its parts, so a complex of two floats gives {4, 2, false}.
template <class T>
constexpr Type typeOf()
{
    return {sizeof(PartOf<T>), Complex<T> ? 2 : 1, isInteger<T>};
}

// A guarded vector of one of them, each at another address.
class Vector {
public:
    Vector(Type type, std::size_t len) : type(type), bytes(len * type.size(), places()) {}
    // Elements past the given values, up to room, are not written here.
    Vector(Type type, const Signal& values, std::size_t room = 0) : Vector(type, std::max(values.size(), room))
    {
        eachPart(values.size(), [&](auto part, char* at, std::size_t i, int k) {
            part = k == 0 ? values[i].real() : values[i].imag();
            // Parts are copied as bytes because the address of a char vector need not suit their
            // alignment.
            std::memcpy(at, &part, sizeof part);
        });
    }
    // Every vector checks its guards when it ends, so a write outside its bounds is reported by
    // the test that made it.
    ~Vector() { EXPECT_TRUE(bytes.intact()); }

    void* data() { return bytes.data(); }
    Signal values(std::size_t len)
    {
        Signal result(len);
        eachPart(len, [&](auto part, char* at, std::size_t i, int k) {
            std::memcpy(&part, at, sizeof part);
            k == 0 ? result[i].real(part) : result[i].imag(part);
        });
        return result;
    }

private:
    // Calls f for each part with a variable of the part's own type, which f uses both to choose
    // the conversion and as scratch. There is no branch for parts of one byte, so vectors of char
    // are for data() only.
    void eachPart(std::size_t len, auto f)
    {
        const auto as = [&](auto part) {
            for (std::size_t i = 0; i < len; ++i)
                for (int k = 0; k < type.parts; ++k) f(part, bytes.data() + i * type.size() + k * sizeof part, i, k);
        };
        if (type.isInteger) type.partSize == 2 ? as(int16_t{}) : as(int32_t{});
        else type.partSize == 4 ? as(float{}) : as(double{});
    }

    static inline Places places;
    Type type;
    Guarded<char> bytes;
};

// The default seed gives the same sequence in every run. All tests draw from it in turn, so the
// numbers a test gets depend on the tests that ran before it.
inline std::mt19937 generator;

inline Signal drawn(Type type, std::size_t len, auto draw)
{
    Signal values(len);
    // Braces evaluate from left to right, so the real part is drawn first. A real type draws once
    // and keeps an imaginary part of 0.
    for (Number& x : values) x = {draw(), type.parts == 2 ? draw() : 0};
    return values;
}
inline Signal wholeNumbers(Type type, std::size_t len, double most)
{
    return drawn(type, len, [=] { return double(std::uniform_int_distribution<long>(-most, most)(generator)); });
}
// All digits in use.
inline Signal noise(Type type, std::size_t len)
{
    if (type.isInteger) return wholeNumbers(type, len, type.largest());
    return drawn(type, len, [=] {
        // The value is rounded to a float here so that the model computes with exactly the number
        // that the library is given.
        const double x = std::uniform_real_distribution<double>(-1, 1)(generator);
        return type.partSize == 4 ? float(x) : x;
    });
}

// Compares exactly and reports the first difference. NaN differs from everything, itself included,
// while 0 and -0 are equal.
inline testing::AssertionResult equal(const Signal& got, const Signal& expected)
{
    if (got.size() != expected.size()) return testing::AssertionFailure() << "lengths differ";
    for (std::size_t i = 0; i < got.size(); ++i)
        if (got[i] != expected[i])
            return testing::AssertionFailure()
                   << i << " of " << got.size() << ": " << got[i] << ", not " << expected[i];
    return testing::AssertionSuccess();
}

// --- Filters ---------------------------------------------------------------------------------------------------------

struct Shape {
    int tapsLen, up, upPhase, down, downPhase;

    // The number of samples that the taps span, tapsLen / up rounded up: 20 taps at up 3 need 19 /
    // 3 + 1 = 7.
    int delayed() const { return (tapsLen - 1) / up + 1; }
};
inline std::ostream& operator<<(std::ostream& out, Shape s)
{
    return out << s.tapsLen << " taps, up " << s.up << " at " << s.upPhase << ", down " << s.down << " at "
               << s.downPhase;
}

// Decimators at every stride that kernels tell apart, interpolators, resamplers, factors with a common divisor, outputs
// that no tap reaches and samples that no tap meets; each with the phases at both ends.
inline const std::vector<Shape> shapes = [] {
    const int filters[][3] = {{1, 1, 2},  {5, 1, 2},   {71, 1, 2}, {9, 1, 3},   {50, 1, 3},   {67, 1, 4},
                              {75, 1, 8}, {40, 1, 16}, {3, 1, 9},  {33, 2, 1},  {17, 3, 1},   {64, 4, 1},
                              {50, 7, 1}, {3, 8, 1},   {29, 3, 2}, {9, 2, 7},   {2, 5, 2},    {48, 2, 15},
                              {31, 6, 4}, {20, 3, 3},  {7, 3, 40}, {90, 33, 5}, {200, 21, 20}};
    std::vector<Shape> all;
    for (const auto& [tapsLen, up, down] : filters) {
        // One shape has the last phase for up and the first for down, the next one the reverse.
        // {29, 3, 2} gives phases 2 and 0, then 0 and 1.
        all.push_back({tapsLen, up, up - 1, down, 0});
        all.push_back({tapsLen, up, 0, down, down - 1});
    }
    return all;
}();

// What a result of an operation is held as.
using Precision = double (*)(double);
inline double doubles(double x) { return x; }
inline double floats(double x) { return float(x); }
// Keeps the low 32 bits as a signed number, so 2^31 becomes -2^31. The value has to fit 64 bits
// first.
inline double wrapped(double x) { return int32_t(int64_t(x)); }
inline Precision precisionOf(Type type) { return type.isInteger ? wrapped : type.partSize == 4 ? floats : doubles; }

inline Number eachPart(Number x, auto f) { return {f(x.real()), f(x.imag())}; }

struct Sums {
    Precision ofProducts, ofSums;
    bool oldestFirst = false;

    // The sum of h[k] * u[place - k], where u[up * n] = x[n] and zeros lie between.
    Number at(long place, const Signal& h, const Signal& x, int up) const
    {
        std::vector<long> terms;
        // Other taps meet zeros. At place 10 and up 3 the taps 1, 4 and 7 meet samples 3, 2 and 1.
        // With 3 taps at up 8, places with a remainder of 3 or more have no terms and give 0.
        for (long k = place % up; k < long(h.size()); k += up) terms.push_back(k);
        if (oldestFirst) std::reverse(terms.begin(), terms.end());
        Number sum;
        for (long k : terms) {
            const Number a = x.at((place - k) / up), b = h[k];
            const Precision p = ofProducts;
            // Each product and each sum within the complex product is rounded or wrapped by
            // itself. Real numbers take the same path with imaginary parts of 0.
            const Number product = {p(p(a.real() * b.real()) - p(a.imag() * b.imag())),
                                    p(p(a.real() * b.imag()) + p(a.imag() * b.real()))};
            sum = eachPart(sum + product, ofSums);
        }
        return sum;
    }

    // Those of a call; the delay line, newest first, is brought up to date.
    Signal ofCall(Shape s, const Signal& h, Signal& delayLine, const Signal& input) const
    {
        // The delay line is reversed so that x runs from the oldest sample to the newest, with the
        // input behind it.
        Signal x(delayLine.rbegin(), delayLine.rend()), sums;
        x.insert(x.end(), input.begin(), input.end());
        // With 20 taps, up 3 at 1 and down 2 at 1, the places start at 7 * 3 - 1 + 1 = 21 and go
        // on by 2. Place 21 has sample 7 as its newest, the first of the input.
        for (long m = 0; m < long(input.size()) / s.down * s.up; ++m)
            sums.push_back(at(long(s.delayed()) * s.up - s.upPhase + s.downPhase + m * s.down, h, x, s.up));
        // If the input is shorter than the delay line, the rest is filled from the samples that
        // were held before.
        std::copy_n(x.rbegin(), delayLine.size(), delayLine.begin());
        return sums;
    }
};

using Rounding = double (*)(double);
// 2.5 gives 2 and 3.5 gives 4. Unlike nearbyint, remainder does not depend on the current rounding
// mode.
inline double toEven(double x) { return x - std::remainder(x, 1); }
inline double halfAway(double x) { return std::round(x); }
inline double downward(double x) { return std::floor(x); }

// A sum times 2^exponent as a sample.
inline Number output(Number sum, Type taps, Type data, long exponent, Rounding rounding)
{
    return eachPart(sum, [=](double x) {
        // Floating-point samples ignore the exponent and are only rounded to their own precision.
        if (!data.isInteger) return precisionOf(data)(x);
        // The clamp keeps ldexp finite and its exponent within an int, since the difference of two
        // factors can come near 2^32.
        x = std::ldexp(x, std::clamp(exponent, -500l, 500l));
        // A shift to the left wraps at 32 bits before it saturates. A sum of 3 at exponent 31
        // leaves 2^31, which wraps to -2^31 and ends as the least sample. fmod comes first because
        // the product may not fit 64 bits.
        if (taps.isInteger && exponent > 0) x = wrapped(std::fmod(x, 0x1p32));
        // Rounding precedes the clamp, so 32767.5 rounds to 32768 and ends as 32767.
        return std::clamp(rounding(x), -data.largest() - 1, data.largest());
    });
}

// --- Arguments that are refused --------------------------------------------------------------------------------------

// Each has the faults that are tested later as well.
inline const std::pair<Shape, YrkStatus> refusedShapes[] = {
    {{0, 0, -1, 0, -1}, yrkStsBadTapsLength}, {{4, 0, -1, 2, -1}, yrkStsBadMRFactor},
    {{4, 2, 2, 0, 0}, yrkStsBadMRFactor},     {{4, 2, 2, 3, 0}, yrkStsBadMRPhase},
    {{4, 2, -1, 3, 0}, yrkStsBadMRPhase},     {{4, 2, 0, 3, 3}, yrkStsBadMRPhase},
    {{4, 2, 0, 3, -1}, yrkStsBadMRPhase},     {{4, 1, 1, 1, 0}, yrkStsBadMRPhase}};

} // namespace model
