// Fourier transforms of floating-point data, and the records of every kind.
#include <utility>

#include "fft_records.h"

namespace {

TEST(FFTRecords, HaveTheSizesThatCallersKnow)
{
    // Each row holds the sizes of the record, the temporary buffer and the work buffer. They are
    // written out as plain numbers, so a change in the layout of a record shows here even if every
    // transform still gives the right result.
    const std::pair<Sizes, Sizes> cases[] = {
        {sizesOf(c32fc, 0), {168, 0, 0}},
        {sizesOf(c32fc, 5), {168, 0, 0}},
        {sizesOf(c32fc, 6), {832, 0, 544}},
        {sizesOf(c32fc, 10), {9472, 0, 8224}},
        {sizesOf(c32fc, 11), {18688, 2112, 16416}},
        {sizesOf(c32fc, 17), {1179904, 131136, 1048608}},
        {sizesOf(c32fc, 18), {2490624, 262208, 131104}},
        {sizesOf(c32f, 19), {4980992, 524352, 262176}},
        {sizesOf(c32fc, 26), {606208256, 67108928, 131104}},
        {sizesOf(c32fc, 27), {1212416256, 134217792, 262176}},
        {sizesOf(c64fc, 6), {1344, 0, 1056}},
        {sizesOf(c64fc, 16), {1114368, 131136, 1048608}},
        {sizesOf(c64f, 17), {2261248, 262208, 32800}},
        {sizesOf(c64fc, 18), {4522240, 524352, 65568}},
        {sizesOf(c64fc, 25), {572555520, 67108928, 131104}},
        {sizesOf(c64fc, 26), {1145110784, 134217792, 131104}},
        {sizesOf(r32f, 4), {168, 0, 0}},
        {sizesOf(r32f, 5), {320, 0, 0}},
        {sizesOf(r32f, 6), {448, 0, 0}},
        {sizesOf(r32f, 7), {1344, 0, 544}},
        {sizesOf(r32f, 11), {17664, 2112, 8224}},
        {sizesOf(r64f, 5), {168, 0, 0}},
        {sizesOf(r64f, 6), {704, 0, 0}},
        {sizesOf(r64f, 7), {2368, 0, 1056}},
        {sizesOf(r64f, 17), {2162944, 262208, 1048608}},
        {sizesOf(c16sc, 0), {104, 0, 0}},
        {sizesOf(c16sc, 3), {224, 64, 96}},
        {sizesOf(c16s, 3), {224, 64, 128}},
        {sizesOf(r16s, 3), {256, 64, 72}},
        {sizesOf(c16sc, 3, yrkHintAccurate), {296, 32, 96}},
        {sizesOf(c32sc, 6), {1408, 0, 2112}},
        {sizesOf(r16s32s, 11), {17728, 2144, 16456}},
    };
    // The known size of the record is printed to tell which row failed.
    for (const auto& [told, known] : cases) EXPECT_TRUE(told == known) << known.spec;
}

// What every kind refuses, in the order in which it looks. limit is the largest order.
template <class State>
void expectRefusals(const Kind<State>& kind, int limit)
{
    SCOPED_TRACE(limit);
    int size[3];
    // Orders -1 and 31 are refused before the pointers are looked at. An order just above the
    // limit passes that first look and is refused last, after the pointers and the flag: 3 is no
    // flag, 8 is one.
    EXPECT_EQ(kind.getSize(-1, 3, 0, nullptr, nullptr, nullptr), yrkStsBadOrder);
    EXPECT_EQ(kind.getSize(31, 3, 0, nullptr, nullptr, nullptr), yrkStsBadOrder);
    EXPECT_EQ(kind.getSize(limit + 1, 3, 0, &size[0], nullptr, &size[2]), yrkStsNullPointer);
    EXPECT_EQ(kind.getSize(limit + 1, 3, 0, &size[0], &size[1], &size[2]), yrkStsBadScaling);
    EXPECT_EQ(kind.getSize(limit + 1, 8, 0, &size[0], &size[1], &size[2]), yrkStsBadOrder);

    // At order 12 each kind needs a temporary buffer, which the case with a null pointer for it
    // below depends on.
    const Sizes sizes = sizesOf(kind, 12);
    std::vector<uint8_t> memory(sizes.spec, 1), temporary(sizes.init);
    State* spec = nullptr;
    // Here the pointer that receives the record is looked at first, then the order, and the memory
    // before the flag.
    EXPECT_EQ(kind.init(nullptr, -1, 3, 0, nullptr, nullptr), yrkStsNullPointer);
    EXPECT_EQ(kind.init(&spec, -1, 3, 0, nullptr, nullptr), yrkStsBadOrder);
    EXPECT_EQ(kind.init(&spec, 12, 3, 0, nullptr, nullptr), yrkStsNullPointer);
    EXPECT_EQ(kind.init(&spec, limit + 1, 8, 0, memory.data(), temporary.data()), yrkStsBadOrder);
    // The refusals so far must not have stored anything in the caller's pointer.
    EXPECT_EQ(spec, nullptr);

    // What a failed initialisation leaves behind can't be used.
    auto* place = (State*)((uintptr_t(memory.data()) + 31) & ~uintptr_t(31));
    // The record is expected at the first multiple of 32 in the memory, which is what place holds:
    // from 0x1010, adding 31 gives 0x102F and clearing the low five bits gives 0x1020. spec stays
    // null after a failure, so the record can only be looked at through place.
    EXPECT_EQ(kind.init(&spec, 12, 3, 0, memory.data(), temporary.data()), yrkStsBadScaling);
    EXPECT_EQ(kind.getBufSize(place, size), yrkStsWrongState);
    // The flag is good this time, so the call gets as far as the missing temporary buffer.
    EXPECT_EQ(kind.init(&spec, 12, 1, 0, memory.data(), nullptr), yrkStsNullPointer);
    EXPECT_EQ(kind.getBufSize(place, size), yrkStsWrongState);
    EXPECT_EQ(spec, nullptr);

    EXPECT_EQ(kind.initAlloc(nullptr, 12, 8, 0), yrkStsNullPointer);
    EXPECT_EQ(kind.initAlloc(&spec, limit + 1, 8, 0), yrkStsBadOrder);
    EXPECT_EQ(kind.initAlloc(&spec, 3, 0, 0), yrkStsBadScaling);
    // No room for the record, or none for what its initialisation needs.
    for (int blocks : {0, 1}) {
        // With 0 blocks the first allocation fails, with 1 the second. The old limit is put back
        // right after the call, so that a failed check can't leave later tests without memory.
        const int most = std::exchange(core::mostBlocks, blocks);
        EXPECT_EQ(kind.initAlloc(&spec, 12, 8, 0), yrkStsNoMemory);
        core::mostBlocks = most;
        // When the second allocation fails, the first block has to be given back too.
        EXPECT_EQ(core::blocks, 0);
    }

    ASSERT_EQ(kind.initAlloc(&spec, 12, 8, 0), yrkStsOk);
    // Only the record itself may remain; the temporary buffer has to be gone by now.
    EXPECT_EQ(core::blocks, 1);
    EXPECT_EQ(kind.getBufSize(spec, nullptr), yrkStsNullPointer);
    EXPECT_EQ(kind.free(spec), yrkStsOk);
    EXPECT_EQ(core::blocks, 0);
    EXPECT_EQ(kind.free(nullptr), yrkStsNullPointer);

    // The second free has to read the record again, so this one lies in the caller's memory, which
    // outlives the first free. A record from initAlloc would already have been released.
    ASSERT_EQ(kind.init(&spec, 12, 8, 0, memory.data(), temporary.data()), yrkStsOk);
    EXPECT_EQ(kind.free(spec), yrkStsOk);
    EXPECT_EQ(kind.free(spec), yrkStsWrongState);
}

TEST(FFTRecords, RefuseWhatTheyCantDo)
{
    expectRefusals(c32fc, 27);
    expectRefusals(c32f, 27);
    expectRefusals(r32f, 27);
    expectRefusals(c64fc, 26);
    expectRefusals(c64f, 26);
    expectRefusals(r64f, 26);
    expectRefusals(c16sc, 27);
    expectRefusals(c16s, 27);
    expectRefusals(r16s, 27);
    expectRefusals(c32sc, 26);
    expectRefusals(c32s, 26);
    expectRefusals(r32s, 26);
    expectRefusals(r16s32s, 27);
}

TEST(FFTRecords, Of16BitsWantAnInitBufferFromOrder1On)
{
    // The memory is measured for order 1 and used for order 0 as well, so the record of order 0
    // must not be larger.
    std::vector<uint8_t> memory(sizesOf(c16sc, 1).spec);
    YrksFFTState_C_16sc* spec = nullptr;
    EXPECT_EQ(c16sc.init(&spec, 1, yrkScaleNone, yrkHintDefault, memory.data(), nullptr), yrkStsNullPointer);
    // At order 0 the size of the temporary buffer is 0, so null is accepted.
    EXPECT_EQ(c16sc.init(&spec, 0, yrkScaleNone, yrkHintDefault, memory.data(), nullptr), yrkStsOk);
}

TEST(FFTRecords, AreNotTakenForOneAnother)
{
    // Calls use with each kind and its place in the list. The fold over the comma runs from left
    // to right and the count starts anew in each call, so equal numbers in the outer and the inner
    // walk mean the same kind.
    const auto withEachKind = [](auto use) {
        int number = 0;
        const auto expand = [&](const auto&... kinds) { (use(kinds, number++), ...); };
        expand(c32fc, c32f, r32f, c64fc, c64f, r64f, c16sc, c16s, r16s, c32sc, c32s, r32s, r16s32s);
    };
    withEachKind([&]<class State>(const Kind<State>& kind, int number) {
        Record<State> record(kind, 4, yrkScaleNone);
        // Going through a pointer to void lets the same address be passed as a record of any other
        // kind.
        const void* spec = (const State*)record;
        withEachKind([&]<class Other>(const Kind<Other>& other, int otherNumber) {
            int size;
            // Of the 13 * 13 pairs only the 13 with equal numbers may be accepted. getBufSize
            // suits this because it needs nothing but the record.
            EXPECT_EQ(other.getBufSize((const Other*)spec, &size), number == otherNumber ? yrkStsOk : yrkStsWrongState)
                << number << " as " << otherNumber;
        });
    });
}

// --- Complex data --------------------------------------------------------------------------------------------------

Places places;

template <class C>
std::vector<C> interleaved(const Numbers& x)
{
    std::vector<C> values;
    // The casts are needed because braces don't allow narrowing from double. This is where values
    // are rounded to the precision under test.
    for (auto v : x) values.push_back({decltype(C::re)(v.real()), decltype(C::re)(v.imag())});
    return values;
}
template <class C>
Numbers numbers(const std::vector<C>& values)
{
    Numbers x;
    // Going back to double loses nothing for float or double parts, so equality of Numbers is
    // equality of the original values.
    for (C v : values) x.push_back({v.re, v.im});
    return x;
}

// The overloads of apply are told apart by the signature of f alone, so a test can hand any
// transform and a record to the same call. This one is for interleaved data with a separate
// destination.
template <class C, class State>
Numbers apply(YrkStatus (*f)(const C*, C*, const State*, uint8_t*), Record<State>& record, const Numbers& x)
{
    const std::vector<C> values = interleaved<C>(x);
    Guarded<C> src(values, places()), dst(x.size(), places());
    EXPECT_EQ(f(src.data(), dst.data(), record, record.buffer()), yrkStsOk);
    EXPECT_TRUE(src.intact() && dst.intact());
    // The source must come out unchanged. It is compared with the rounded values and not with x,
    // which may hold more digits than C.
    EXPECT_EQ(numbers(src.values()), numbers(values));
    return numbers(dst.values());
}
template <class C, class State>
Numbers apply(YrkStatus (*f)(C*, const State*, uint8_t*), Record<State>& record, const Numbers& x)
{
    Guarded<C> srcDst(interleaved<C>(x), places());
    EXPECT_EQ(f(srcDst.data(), record, record.buffer()), yrkStsOk);
    EXPECT_TRUE(srcDst.intact());
    return numbers(srcDst.values());
}

// Four vectors, the first two of which hold the source. The results go to two of them.
template <class T>
struct Vectors {
    // Each vector gets a place of its own, so the four need not be aligned alike.
    Guarded<T> vectors[4];
    explicit Vectors(const Numbers& x)
        : vectors{{x.size(), places()}, {x.size(), places()}, {x.size(), places()}, {x.size(), places()}}
    {
        std::vector<T> re, im;
        for (auto v : x) {
            re.push_back(T(v.real()));
            im.push_back(T(v.imag()));
        }
        // Copying bytes asks for no alignment of the destination. The cast to void makes plain
        // that no objects of type T are assigned.
        std::memcpy((void*)vectors[0].data(), re.data(), re.size() * sizeof(T));
        std::memcpy((void*)vectors[1].data(), im.data(), im.size() * sizeof(T));
    }
    T* operator[](int i) { return vectors[i].data(); }
    Numbers results(int re, int im)
    {
        Numbers x;
        const std::vector<T> a = vectors[re].values(), b = vectors[im].values();
        for (std::size_t i = 0; i < a.size(); ++i) x.push_back({a[i], b[i]});
        // All four are checked, including those that this call had no reason to touch.
        for (auto& v : vectors) EXPECT_TRUE(v.intact());
        return x;
    }
};

template <class T, class State>
Numbers apply(YrkStatus (*f)(const T*, const T*, T*, T*, const State*, uint8_t*), Record<State>& record,
              const Numbers& x, int re = 2, int im = 3)
{
    Vectors<T> v(x);
    // re and im may name vectors 0 and 1, which hold the source, so the results can overwrite what
    // is being read. Without them the results go to 2 and 3, apart from the source.
    EXPECT_EQ(f(v[0], v[1], v[re], v[im], record, record.buffer()), yrkStsOk);
    return v.results(re, im);
}
// Like the interleaved form with a separate destination, this one takes two vectors, a record and
// a buffer. The missing const on the first vector keeps the two overloads apart.
template <class T, class State>
Numbers apply(YrkStatus (*f)(T*, T*, const State*, uint8_t*), Record<State>& record, const Numbers& x)
{
    Vectors<T> v(x);
    EXPECT_EQ(f(v[0], v[1], record, record.buffer()), yrkStsOk);
    return v.results(0, 1);
}

// Orders around every change of method, and a flag for each, so that all the flags meet all the methods.
const int orders[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 17, 18};
int flagOf(int order)
{
    // Order 5 gives yrkScaleBySqrtN, 6 yrkScaleFwdByN and 7 yrkScaleInvByN. A record with
    // yrkScaleFwdByN leaves the inverse unscaled and the other way round, so running both
    // directions covers both cases.
    return (const int[]){yrkScaleNone, yrkScaleBySqrtN, yrkScaleFwdByN, yrkScaleInvByN}[order % 4];
}

// A transform and its form in place. Both have to give the same, wherever the vectors lie.
template <class State>
Numbers expectTransform(const Kind<State>& kind, auto f, auto inPlace, const Numbers& x, const Numbers& expected,
                        int order, double tolerance)
{
    Record<State> record(kind, order, flagOf(order), yrkHintDefault, places());
    const Numbers y = apply(f, record, x);
    EXPECT_LT(distance(expected, y), tolerance);
    // This asks for equality, not closeness, so the tolerance above holds for the form in place
    // too. apply makes new vectors from x each time, and the same record serves both calls.
    EXPECT_TRUE(apply(inPlace, record, x) == y);
    return y;
}

TEST(FFT, TransformsComplexNumbers)
{
    for (int order : orders)
        for (int direction : {-1, 1}) {
            SCOPED_TRACE(std::to_string(order) + (direction < 0 ? " forward" : " inverse"));
            const bool forward = direction < 0;
            // The numbers are rounded to float first, so all four kinds get exactly the same input
            // and the expected values, computed in double, belong to that input.
            const Numbers x = numbers(interleaved<Yrk32fc>(randomNumbers(order)));
            Numbers expected = transformed(x, direction);
            for (auto& v : expected) v *= scaleOf(flagOf(order), direction, order);
            // Picks the pair of functions for the direction, so that the calls below can name all
            // four. The tolerance is relative to the size of the whole vector, not to each number.
            const auto run = [&](const auto& kind, auto fwd, auto inv, auto fwdInPlace, auto invInPlace,
                                 double tolerance) {
                return expectTransform(kind, forward ? fwd : inv, forward ? fwdInPlace : invInPlace, x, expected, order,
                                       tolerance);
            };
            const Numbers y32fc = run(c32fc, yrksFFTFwd_CToC_32fc, yrksFFTInv_CToC_32fc, yrksFFTFwd_CToC_32fc_I,
                                      yrksFFTInv_CToC_32fc_I, 3e-7);
            const Numbers y32f =
                run(c32f, yrksFFTFwd_CToC_32f, yrksFFTInv_CToC_32f, yrksFFTFwd_CToC_32f_I, yrksFFTInv_CToC_32f_I, 3e-7);
            const Numbers y64fc = run(c64fc, yrksFFTFwd_CToC_64fc, yrksFFTInv_CToC_64fc, yrksFFTFwd_CToC_64fc_I,
                                      yrksFFTInv_CToC_64fc_I, 2e-15);
            const Numbers y64f = run(c64f, yrksFFTFwd_CToC_64f, yrksFFTInv_CToC_64f, yrksFFTFwd_CToC_64f_I,
                                     yrksFFTInv_CToC_64f_I, 2e-15);
            // From order 6 on, split and interleaved floats have to agree exactly. Below that each
            // is only held to its tolerance.
            EXPECT_TRUE(order < 6 || y32f == y32fc);
            // For doubles, exact agreement is asked at orders 5, 8, 11, 17 and 18 of the list and
            // at no others.
            EXPECT_TRUE((order != 5 && order != 8 && order != 11 && order < 17) || y64f == y64fc);
        }
}

TEST(FFT, TakesEitherSourceForADestination)
{
    for (int order : {0, 1, 3, 5, 7, 17, 18}) {
        SCOPED_TRACE(order);
        const Numbers x = randomNumbers(order);
        // Vectors 0 and 1 hold the real and imaginary parts of the source. The results must be the
        // same as with separate destinations, whichever of the two they overwrite.
        const auto expectSame = [&](const auto& kind, auto f) {
            Record record(kind, order, yrkScaleNone);
            const Numbers apart = apply(f, record, x);
            // Here the parts change places: the real results land on the imaginary source and the
            // imaginary ones on the real. A transform that stored one part before it had read the
            // other would fail.
            EXPECT_TRUE(apply(f, record, x, 1, 0) == apart);
            EXPECT_TRUE(apply(f, record, x, 1, 3) == apart);
            EXPECT_TRUE(apply(f, record, x, 2, 0) == apart);
            EXPECT_TRUE(apply(f, record, x, 0, 3) == apart);
            EXPECT_TRUE(apply(f, record, x, 2, 1) == apart);
        };
        expectSame(c32f, yrksFFTFwd_CToC_32f);
        expectSame(c64f, yrksFFTInv_CToC_64f);
    }
}

// --- Real data -----------------------------------------------------------------------------------------------------

template <class T, class State>
void expectReal(const Kind<State>& kind, YrkStatus (*f)(const T*, T*, const State*, uint8_t*),
                YrkStatus (*inPlace)(T*, const State*, uint8_t*), const std::vector<T>& src,
                const std::vector<T>& expected, int order)
{
    Record<State> record(kind, order, flagOf(order), yrkHintDefault, places());
    Guarded<T> from(src, places()), to(expected.size(), places());
    EXPECT_EQ(f(from.data(), to.data(), record, record.buffer()), yrkStsOk);
    EXPECT_TRUE(from.intact() && to.intact());
    // Compared as bytes because a CCS source holds NaN, which is not equal to itself.
    EXPECT_EQ(std::memcmp(from.values().data(), src.data(), src.size() * sizeof(T)), 0);
    EXPECT_LT(distance(expected, to.values()), sizeof(T) == 4 ? 4e-7 : 3e-15);

    std::vector<T> both = src;
    // In place, one vector has to hold both source and result, so it takes the longer length. With
    // 8 samples CCS needs 10 values, forward for the result and inverse for the source.
    both.resize(std::max(src.size(), expected.size()));
    Guarded<T> srcDst(both, places());
    EXPECT_EQ(inPlace(srcDst.data(), record, record.buffer()), yrkStsOk);
    EXPECT_TRUE(srcDst.intact());
    both = srcDst.values();
    // After a CCS inverse the vector is longer than the result; what remains at its end is not
    // compared.
    both.resize(expected.size());
    EXPECT_TRUE(both == to.values());
}

template <class T, class State>
void expectPacking(const Kind<State>& kind, auto fwd, auto fwdInPlace, auto inv, auto invInPlace, Packing packing,
                   const Numbers& x, const Numbers& bins, int order)
{
    SCOPED_TRACE(std::to_string(order) + (packing == ccs ? " CCS" : packing == pack ? " Pack" : " Perm"));
    std::vector<T> samples, spectrum;
    for (auto v : x) samples.push_back(T(v.real()));
    for (double v : packed(bins, packing)) spectrum.push_back(T(v));
    std::vector<T> expected = spectrum;
    // Only the expected values are scaled. spectrum stays unscaled, as it is the source of the
    // inverse below.
    for (T& v : expected) v *= T(scaleOf(flagOf(order), -1, order));
    expectReal<T>(kind, fwd, fwdInPlace, samples, expected, order);

    // The parts that are always zero aren't read.
    if (packing == ccs) spectrum[1] = spectrum.back() = NAN;
    // An unscaled inverse of the unscaled bins gives N times the samples, to which the factor of
    // the record is applied. Order 3 has yrkScaleInvByN, so 8 * 1/8 = 1 gives the samples back;
    // order 2 has yrkScaleFwdByN, so they come out 4 times as large.
    for (T& v : samples) v *= T(double(x.size()) * scaleOf(flagOf(order), 1, order));
    expectReal<T>(kind, inv, invInPlace, spectrum, samples, order);
}

TEST(FFT, TransformsRealNumbers)
{
    for (int order : {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 18, 19}) {
        Numbers x = randomNumbers(order);
        // Keeps a real part that float holds exactly and sets the imaginary part to zero, so both
        // precisions start from the same signal.
        for (auto& v : x) v = float(v.real());
        const Numbers bins = transformed(x, -1);
        // clang-format off
        expectPacking<float>(r32f, yrksFFTFwd_RToPerm_32f, yrksFFTFwd_RToPerm_32f_I, yrksFFTInv_PermToR_32f, yrksFFTInv_PermToR_32f_I, perm, x, bins, order);
        expectPacking<double>(r64f, yrksFFTFwd_RToPerm_64f, yrksFFTFwd_RToPerm_64f_I, yrksFFTInv_PermToR_64f, yrksFFTInv_PermToR_64f_I, perm, x, bins, order);
        // Orders 18 and 19 are tested in the Perm layout only.
        if (order > 12) continue;
        expectPacking<float>(r32f, yrksFFTFwd_RToCCS_32f, yrksFFTFwd_RToCCS_32f_I, yrksFFTInv_CCSToR_32f, yrksFFTInv_CCSToR_32f_I, ccs, x, bins, order);
        expectPacking<double>(r64f, yrksFFTFwd_RToCCS_64f, yrksFFTFwd_RToCCS_64f_I, yrksFFTInv_CCSToR_64f, yrksFFTInv_CCSToR_64f_I, ccs, x, bins, order);
        expectPacking<float>(r32f, yrksFFTFwd_RToPack_32f, yrksFFTFwd_RToPack_32f_I, yrksFFTInv_PackToR_32f, yrksFFTInv_PackToR_32f_I, pack, x, bins, order);
        expectPacking<double>(r64f, yrksFFTFwd_RToPack_64f, yrksFFTFwd_RToPack_64f_I, yrksFFTInv_PackToR_64f, yrksFFTInv_PackToR_64f_I, pack, x, bins, order);
        // clang-format on
    }
}

// --- What transforms refuse ----------------------------------------------------------------------------------------

TEST(FFT, LooksAtTheRecordFirst)
{
    Record<YrksFFTState_C_32fc> record(c32fc, 6, yrkScaleNone);
    const YrksFFTState_C_32fc* spec = record;
    // The same address under two other types. The calls with these must stop at the record, before
    // they use anything that differs between the kinds.
    const auto* split = (const YrksFFTState_C_32f*)spec;
    const auto* real = (const YrksFFTState_R_32f*)spec;
    std::vector<Yrk32fc> x(64);
    float re[64] = {}, im[64] = {};
    EXPECT_EQ(yrksFFTFwd_CToC_32fc(nullptr, nullptr, nullptr, nullptr), yrkStsNullPointer);
    // The vectors are null as well, yet the state is what gets reported, so the record is looked
    // at before them.
    EXPECT_EQ(yrksFFTFwd_CToC_32f(nullptr, nullptr, nullptr, nullptr, split, nullptr), yrkStsWrongState);
    EXPECT_EQ(yrksFFTInv_PermToR_32f_I(nullptr, real, nullptr), yrkStsWrongState);
    EXPECT_EQ(yrksFFTFwd_CToC_32fc(x.data(), nullptr, spec, nullptr), yrkStsNullPointer);
    EXPECT_EQ(yrksFFTInv_CToC_32fc_I(nullptr, spec, nullptr), yrkStsNullPointer);
    Record<YrksFFTState_C_32f> other(c32f, 6, yrkScaleNone);
    // One missing vector is enough to be refused, be it a destination as here or a source as
    // below.
    EXPECT_EQ(yrksFFTFwd_CToC_32f(re, im, re, nullptr, other, nullptr), yrkStsNullPointer);
    EXPECT_EQ(yrksFFTFwd_CToC_32f(nullptr, im, re, im, other, nullptr), yrkStsNullPointer);
}

TEST(FFT, AllocatesABufferWhereItIsGivenNone)
{
    std::vector<float> re(64, 1), im(64, 2);
    const std::vector<float> ones = re, twos = im;
    // Both records are made while there is still memory. Order 5 works without a buffer and order
    // 6 needs one.
    Record<YrksFFTState_C_32f> small(c32f, 5, yrkScaleNone), larger(c32f, 6, yrkScaleNone);
    core::outOfMemory = true;
    // The destinations are the sources with their parts exchanged, so anything written before the
    // failure would show in the next line.
    EXPECT_EQ(yrksFFTFwd_CToC_32f(re.data(), im.data(), im.data(), re.data(), larger, nullptr), yrkStsNoMemory);
    EXPECT_TRUE(re == ones && im == twos);
    // Succeeds with no memory to be had, so it can't have asked for any. It uses the first 32 of
    // the 64 values.
    EXPECT_EQ(yrksFFTFwd_CToC_32f_I(re.data(), im.data(), small, nullptr), yrkStsOk);
    core::outOfMemory = false;
    const int blocks = core::blocks;
    EXPECT_EQ(yrksFFTFwd_CToC_32f_I(re.data(), im.data(), larger, nullptr), yrkStsOk);
    // The buffer that the transform allocated for itself has to be released before it returns.
    EXPECT_EQ(core::blocks, blocks);
}

} // namespace
