// What the tests of the Fourier transforms share: records in memory of just the sizes that are told, and transforms to
// compare with.
#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <complex>
#include <random>

#include "support/core.h"
#include "support/guarded.h"
#include "yrks.h"

using Numbers = std::vector<std::complex<double>>;

// The operations on one kind of record.
template <class State>
struct Kind {
    // The three pointers receive the sizes of the record, of the temporary buffer for init and of
    // the work buffer, in that order.
    YrkStatus (*getSize)(int, int, YrkAccuracyHint, int*, int*, int*);
    YrkStatus (*init)(State**, int, int, YrkAccuracyHint, uint8_t*, uint8_t*);
    YrkStatus (*initAlloc)(State**, int, int, YrkAccuracyHint);
    YrkStatus (*free)(State*);
    YrkStatus (*getBufSize)(const State*, int*);
};
// State is read from the third function, the one that allocates. The others are checked against it
// when the members are initialised, so a function of another kind in the list doesn't compile.
template <class GetSize, class Init, class State, class... Rest>
Kind(GetSize, Init, YrkStatus (*)(State**, int, int, YrkAccuracyHint), Rest...) -> Kind<State>;

// clang-format off
inline const Kind c32fc{yrksFFTGetSize_C_32fc, yrksFFTInit_C_32fc, yrksFFTInitAlloc_C_32fc, yrksFFTFree_C_32fc, yrksFFTGetBufSize_C_32fc};
inline const Kind c32f{yrksFFTGetSize_C_32f, yrksFFTInit_C_32f, yrksFFTInitAlloc_C_32f, yrksFFTFree_C_32f, yrksFFTGetBufSize_C_32f};
inline const Kind r32f{yrksFFTGetSize_R_32f, yrksFFTInit_R_32f, yrksFFTInitAlloc_R_32f, yrksFFTFree_R_32f, yrksFFTGetBufSize_R_32f};
inline const Kind c64fc{yrksFFTGetSize_C_64fc, yrksFFTInit_C_64fc, yrksFFTInitAlloc_C_64fc, yrksFFTFree_C_64fc, yrksFFTGetBufSize_C_64fc};
inline const Kind c64f{yrksFFTGetSize_C_64f, yrksFFTInit_C_64f, yrksFFTInitAlloc_C_64f, yrksFFTFree_C_64f, yrksFFTGetBufSize_C_64f};
inline const Kind r64f{yrksFFTGetSize_R_64f, yrksFFTInit_R_64f, yrksFFTInitAlloc_R_64f, yrksFFTFree_R_64f, yrksFFTGetBufSize_R_64f};
inline const Kind c16sc{yrksFFTGetSize_C_16sc, yrksFFTInit_C_16sc, yrksFFTInitAlloc_C_16sc, yrksFFTFree_C_16sc, yrksFFTGetBufSize_C_16sc};
inline const Kind c16s{yrksFFTGetSize_C_16s, yrksFFTInit_C_16s, yrksFFTInitAlloc_C_16s, yrksFFTFree_C_16s, yrksFFTGetBufSize_C_16s};
inline const Kind r16s{yrksFFTGetSize_R_16s, yrksFFTInit_R_16s, yrksFFTInitAlloc_R_16s, yrksFFTFree_R_16s, yrksFFTGetBufSize_R_16s};
inline const Kind c32sc{yrksFFTGetSize_C_32sc, yrksFFTInit_C_32sc, yrksFFTInitAlloc_C_32sc, yrksFFTFree_C_32sc, yrksFFTGetBufSize_C_32sc};
inline const Kind c32s{yrksFFTGetSize_C_32s, yrksFFTInit_C_32s, yrksFFTInitAlloc_C_32s, yrksFFTFree_C_32s, yrksFFTGetBufSize_C_32s};
inline const Kind r32s{yrksFFTGetSize_R_32s, yrksFFTInit_R_32s, yrksFFTInitAlloc_R_32s, yrksFFTFree_R_32s, yrksFFTGetBufSize_R_32s};
inline const Kind r16s32s{yrksFFTGetSize_R_16s32s, yrksFFTInit_R_16s32s, yrksFFTInitAlloc_R_16s32s, yrksFFTFree_R_16s32s, yrksFFTGetBufSize_R_16s32s};
// clang-format on

struct Sizes {
    // A size that getSize leaves unwritten stays -1 and can't pass for a real one, not even for 0.
    int spec = -1, init = -1, work = -1;
    bool operator==(const Sizes&) const = default;
};

template <class State>
Sizes sizesOf(const Kind<State>& kind, int order, int hint = yrkHintDefault)
{
    Sizes sizes;
    // The sizes are asked for with yrkScaleNone whatever flag the record gets later, so Record
    // relies on them not depending on the flag.
    EXPECT_EQ(kind.getSize(order, yrkScaleNone, hint, &sizes.spec, &sizes.init, &sizes.work), yrkStsOk);
    return sizes;
}

// A record and a work buffer, each at some distance from a boundary.
template <class State>
class Record {
public:
    Record(const Kind<State>& kind, int order, int flag, int hint = yrkHintDefault, Place place = {true, 5})
        : kind(kind), sizes(sizesOf(kind, order, hint)), memory(sizes.spec, place), work(sizes.work, place)
    {
        // This buffer ends with the constructor, so the record must not need it afterwards.
        Guarded<uint8_t> temporary(sizes.init, place);
        // A size of 0 goes with a null pointer: init has to accept null where getSize asked for
        // nothing.
        EXPECT_EQ(kind.init(&spec, order, flag, hint, memory.data(), sizes.init ? temporary.data() : nullptr),
                  yrkStsOk);
        EXPECT_TRUE(temporary.intact());
        int again = -1;
        EXPECT_EQ(kind.getBufSize(spec, &again), yrkStsOk);
        EXPECT_EQ(again, sizes.work);
    }
    ~Record()
    {
        // Freeing comes before the checks of the guards, so they also cover what it writes.
        EXPECT_EQ(kind.free(spec), yrkStsOk);
        EXPECT_TRUE(memory.intact());
        EXPECT_TRUE(work.intact());
    }
    operator const State*() const { return spec; }
    // Null where the size is 0, so the transforms run there without any buffer.
    uint8_t* buffer() { return sizes.work ? work.data() : nullptr; }

private:
    const Kind<State>& kind;
    // Has to stand before the buffers: members are initialised in the order of their declaration,
    // and the buffers take their lengths from here.
    Sizes sizes;
    Guarded<uint8_t> memory, work;
    State* spec = nullptr;
};

inline Numbers randomNumbers(int order, double size = 1)
{
    // The order is the seed, so equal arguments give equal numbers in each call.
    std::mt19937 random(order);
    std::uniform_real_distribution<double> uniform(-size, size);
    Numbers x(std::size_t(1) << order);
    // Braces evaluate from left to right, so the real part is drawn first.
    for (auto& value : x) value = {uniform(random), uniform(random)};
    return x;
}

// The transform by its definition, halved until one number is left; of all roots of unity of some order.
inline Numbers transformed(const Numbers& x, const Numbers& roots)
{
    // The length has to be a power of two, and the number of roots a multiple of it.
    const std::size_t n = x.size();
    if (n == 1) return x;
    Numbers even(n / 2), odd(n / 2), result(n);
    for (std::size_t i = 0; i < n / 2; ++i) {
        even[i] = x[2 * i];
        odd[i] = x[2 * i + 1];
    }
    even = transformed(even, roots);
    odd = transformed(odd, roots);
    for (std::size_t k = 0; k < n / 2; ++k) {
        // One table serves all depths by larger steps. With 8 roots and n = 4, k = 1 takes
        // roots[2], a quarter turn.
        const auto turned = odd[k] * roots[k * (roots.size() / n)];
        result[k] = even[k] + turned;
        // The root for k + n / 2 is the negative of the one for k, hence the minus.
        result[k + n / 2] = even[k] - turned;
    }
    return result;
}

// direction is -1 forward, 1 inverse.
inline Numbers transformed(const Numbers& x, int direction)
{
    Numbers roots;
    for (std::size_t i = 0; i < x.size(); ++i)
        roots.push_back(std::polar(1.0, direction * 2 * M_PI * double(i) / double(x.size())));
    return transformed(x, roots);
}

// What a record with that flag multiplies by.
inline double scaleOf(int flag, int direction, int order)
{
    if (flag == yrkScaleBySqrtN) return std::pow(2.0, -order / 2.0);
    // With order 3, yrkScaleFwdByN gives 1/8 forward and 1 inverse.
    return flag == (direction < 0 ? yrkScaleFwdByN : yrkScaleInvByN) ? std::pow(2.0, -order) : 1;
}

// The distance of two vectors, relative to their size.
template <class A, class B>
double distance(const std::vector<A>& expected, const std::vector<B>& actual)
{
    double difference = 0, size = 0;
    for (std::size_t i = 0; i < expected.size(); ++i) {
        difference += std::norm(expected[i] - A(actual[i]));
        size += std::norm(expected[i]);
    }
    // If all expected values are zero this is NaN or infinite, which fails a comparison with a
    // tolerance.
    return std::sqrt(difference / size);
}

// The bins of a real signal in one of their layouts.
enum Packing { ccs, pack, perm };

inline std::vector<double> packed(const Numbers& bins, Packing packing)
{
    const std::size_t n = bins.size();
    // Bins above n / 2 are conjugates of those below and are left out. For n = 4, ccs is R0 0 R1
    // I1 R2 0, pack is R0 R1 I1 R2 and perm is R0 R2 R1 I1. For n = 1 this is the first bin again,
    // so the lines below skip it.
    const double last = bins[n / 2].real();
    std::vector<double> values = {bins[0].real()};
    if (packing == ccs) values.push_back(0);
    if (packing == perm && n > 1) values.push_back(last);
    for (std::size_t k = 1; k < n / 2; ++k) values.insert(values.end(), {bins[k].real(), bins[k].imag()});
    if (packing != perm && n > 1) values.push_back(last);
    if (packing == ccs && n > 1) values.push_back(0);
    return values;
}
