// The cosine transforms against their definition, in records and buffers of just the sizes that are told.
#include <array>

#include "support/core.h"
#include "support/elementwise.h"
#include "support/noise.h"
#include "support/rounding.h"

namespace {

// The operations on one kind of record. Scale is the scale factor's type, where there is one.
template <class StateType, class T, bool inverse, class... Scale>
struct Kind {
    using State = StateType;
    using Sample = T;
    static constexpr bool isInverse = inverse;

    // The three sizes come back in the order that Sizes keeps: record, initialisation's area, work
    // buffer.
    YrkStatus (*getSize)(int, YrkAccuracyHint, int*, int*, int*);
    YrkStatus (*init)(State**, int, YrkAccuracyHint, uint8_t*, uint8_t*);
    YrkStatus (*initAlloc)(State**, int, YrkAccuracyHint);
    YrkStatus (*free)(State*);
    YrkStatus (*getBufSize)(const State*, int*);
    YrkStatus (*apart)(const T*, T*, const State*, Scale..., uint8_t*);
    YrkStatus (*inPlace)(T*, const State*, Scale..., uint8_t*);

    // Equal pointers choose the in-place function, so two null pointers reach that one as well.
    // For the floating-point kinds Scale is an empty pack: the factor vanishes from the call and
    // is ignored.
    YrkStatus run(const T* src, T* dst, const State* state, uint8_t* buffer, [[maybe_unused]] int factor = 0) const
    {
        return src == dst ? inPlace(dst, state, Scale(factor)..., buffer)
                          : apart(src, dst, state, Scale(factor)..., buffer);
    }
};

// clang-format off
const Kind<YrksDCTFwdState_16s, int16_t, false, int> fwd16s{yrksDCTFwdGetSize_16s, yrksDCTFwdInit_16s, yrksDCTFwdInitAlloc_16s, yrksDCTFwdFree_16s, yrksDCTFwdGetBufSize_16s, yrksDCTFwd_16s_Sfs, yrksDCTFwd_16s_ISfs};
const Kind<YrksDCTInvState_16s, int16_t, true, int> inv16s{yrksDCTInvGetSize_16s, yrksDCTInvInit_16s, yrksDCTInvInitAlloc_16s, yrksDCTInvFree_16s, yrksDCTInvGetBufSize_16s, yrksDCTInv_16s_Sfs, yrksDCTInv_16s_ISfs};
const Kind<YrksDCTFwdState_32f, float, false> fwd32f{yrksDCTFwdGetSize_32f, yrksDCTFwdInit_32f, yrksDCTFwdInitAlloc_32f, yrksDCTFwdFree_32f, yrksDCTFwdGetBufSize_32f, yrksDCTFwd_32f, yrksDCTFwd_32f_I};
const Kind<YrksDCTInvState_32f, float, true> inv32f{yrksDCTInvGetSize_32f, yrksDCTInvInit_32f, yrksDCTInvInitAlloc_32f, yrksDCTInvFree_32f, yrksDCTInvGetBufSize_32f, yrksDCTInv_32f, yrksDCTInv_32f_I};
const Kind<YrksDCTFwdState_64f, double, false> fwd64f{yrksDCTFwdGetSize_64f, yrksDCTFwdInit_64f, yrksDCTFwdInitAlloc_64f, yrksDCTFwdFree_64f, yrksDCTFwdGetBufSize_64f, yrksDCTFwd_64f, yrksDCTFwd_64f_I};
const Kind<YrksDCTInvState_64f, double, true> inv64f{yrksDCTInvGetSize_64f, yrksDCTInvInit_64f, yrksDCTInvInitAlloc_64f, yrksDCTInvFree_64f, yrksDCTInvGetBufSize_64f, yrksDCTInv_64f, yrksDCTInv_64f_I};
// clang-format on

void forFloats(auto test) { test(fwd32f), test(inv32f), test(fwd64f), test(inv64f); }
// StatusesInTheirOrder collects one identifier per kind and compares the list with 19 to 24, so it
// depends on this order.
void forEveryKind(auto test) { test(fwd16s), test(inv16s), forFloats(test); }

using Sizes = std::array<int, 3>; // of the record, the initialisation's area and the work buffer

// Asks with the default hint, while transformed() makes its record with yrkHintAccurate: the sizes
// have to be enough for that too.
Sizes sizesOf(const auto& kind, int len)
{
    Sizes sizes = {};
    EXPECT_EQ(kind.getSize(len, yrkHintDefault, &sizes[0], &sizes[1], &sizes[2]), yrkStsOk) << len;
    return sizes;
}

// Neither the making of the record nor the transform may allocate. In place, it has to give the same bits.
template <class K, class T>
std::vector<T> transformed(const K& kind, const std::vector<T>& x, int factor = 0)
{
    // Static, so that the places go on changing from call to call instead of starting again with
    // the same two.
    static Places places;
    const int len = int(x.size());
    const auto [specSize, initSize, workSize] = sizesOf(kind, len);
    // These end 31 bytes before the forbidden page, at an address that is 1 modulo 32. An area of
    // 224 bytes thus also starts at 1 modulo 32, and whatever the library aligns inside must still
    // fit the size that it told.
    Guarded<uint8_t> spec(specSize, {true, 31}), init(initSize, {true, 31}), work(workSize, {true, 31});
    Guarded<T> src(x, places()), dst(len, places());
    // Where the told size is 0, a null pointer has to do, both here and for the initialisation's
    // area below.
    uint8_t* buffer = workSize ? work.data() : nullptr;
    typename K::State* state = nullptr;
    // No valid size, so a getBufSize that answers yrkStsOk without writing anything is noticed.
    int told = -1;

    // Holds until the function returns. The vectors here don't come from yrkMalloc, so only the
    // library is affected.
    const OutOfMemory noneNeeded;
    EXPECT_EQ(kind.init(&state, len, yrkHintAccurate, spec.data(), initSize ? init.data() : nullptr), yrkStsOk);
    EXPECT_EQ(kind.getBufSize(state, &told), yrkStsOk);
    EXPECT_EQ(told, workSize);
    // The order matters: the first run must leave src as it was, because the second one takes it
    // as its input and writes over it.
    EXPECT_EQ(kind.run(src.data(), dst.data(), state, buffer, factor), yrkStsOk);
    EXPECT_TRUE(src.values() == x);
    EXPECT_EQ(kind.run(src.data(), src.data(), state, buffer, factor), yrkStsOk);

    EXPECT_TRUE(src.values() == dst.values()) << len;
    EXPECT_TRUE(spec.intact() && init.intact() && work.intact() && src.intact() && dst.intact()) << len;
    return dst.values();
}

// The transform written as a plain sum in long double, at len steps for each result. The cosines
// come from a table of one full turn in 4 * len steps.
class Definition {
public:
    explicit Definition(int len) : len(len), cosines(4 * len)
    {
        // Only the first quarter turn is computed, and the rest follows by symmetry. For len 2, m
        // = 1 gives 0.7071 for entries 1 and 7 and -0.7071 for 3 and 5. The remainder brings the
        // mirror image of m = 0 back from 4 * len to entry 0.
        for (int m = 0; m <= len; ++m) {
            const long double c = std::cos(M_PIl * m / (2 * len));
            cosines[m] = cosines[(4 * len - m) % (4 * len)] = c;
            cosines[2 * len - m] = cosines[2 * len + m] = -c;
        }
    }
    // With these scales the matrix is orthonormal, so the inverse is its transpose and only i and
    // j change roles. For len 2, {3, 1} becomes {2.828, 1.414}, and the inverse leads back to {3,
    // 1}.
    long double result(int64_t i, const auto& x, bool inverse) const
    {
        const long double scale0 = std::sqrt(1.0L / len), scale1 = std::sqrt(2.0L / len);
        long double sum = 0;
        for (int64_t j = 0; j < len; ++j) {
            const int64_t k = inverse ? j : i, n = inverse ? i : j;
            // The product needs 64 bits: for len 699051 it reaches about 9.8e11. Since the cosine
            // repeats after 4 * len steps, the remainder finds the same value in the table without
            // any loss.
            sum += (k ? scale1 : scale0) * x[j] * cosines[(2 * n + 1) * k % (4 * len)];
        }
        return sum;
    }

private:
    int len;
    std::vector<long double> cosines;
};

// Each of so many results is right within a few roundings of a typical one, and their mean square within fewer.
void expectExact(int len, int results)
{
    const Definition definition(len);
    forFloats([&]<class K>(const K& kind) {
        using T = typename K::Sample;
        // Even noise up to sqrt(3) has a mean square of 1, and an orthonormal transform keeps
        // that. A typical result is therefore about 1, which lets the error below be counted in
        // epsilons without dividing by the result.
        const std::vector<T> x = noise<T>(len, std::sqrt(3)), y = transformed(kind, x);
        double squares = 0;
        for (int j = 0; j < results; ++j) {
            // Spreads the checks from the first to the last element. With 17 results of 65538, j =
            // 16 gives 65537; with as many results as elements, i is j. The max avoids a division
            // by zero for a single result.
            const int i = int(int64_t(j) * (len - 1) / std::max(results - 1, 1));
            const double error =
                double(y[i] - definition.result(i, x, K::isInverse)) / std::numeric_limits<T>::epsilon();
            // A failure leaves only the lambda, so the kinds that follow are still tested.
            ASSERT_LT(std::abs(error), 12) << i << " of " << len << ", " << typeid(K).name();
            squares += error * error;
        }
        EXPECT_LT(std::sqrt(squares / results), len <= 100 ? 1.8 : 3.5) << len << ", " << typeid(K).name();
    });
}

TEST(DCT, EveryShortLength)
{
    // Stops at the first length that fails, since its neighbours would probably repeat the same
    // messages.
    for (int len = 1; len <= 180 && !HasFailure(); ++len) expectExact(len, len);
}

// Those at which a convolution just fits its FFT, or just doesn't, among them.
TEST(DCT, LongerLengths)
{
    for (int len : {254, 255, 256, 257, 258, 341, 343, 512, 683, 685, 1000, 1009, 1024, 2048}) expectExact(len, len);
}

// Here the FFT of half the points needs more work memory than that of all, and then it changes its method.
TEST(DCT, LengthsOfLargeFFTs)
{
    // Only 17 results each, because the definition takes len steps for every one of them.
    for (int len : {65538, 65539, 131072, 131074, 524288, 699051}) expectExact(len, 17);
}

// --- The last bit of 2, 4 and 8 samples ------------------------------------------------------------------------------

template <class T>
struct Stated {
    // Floats get their own literals instead of converted doubles, so that each type's constants
    // are fixed to the last bit.
    static constexpr T pick(float single, double twice) { return sizeof(T) == 4 ? single : T(twice); }
    static constexpr T K2 = pick(0.70710677f, 0.7071067811865476), root2 = pick(1.4142135f, 1.4142135623730951);
    static constexpr T C = pick(0.6532815f, 0.6532814824381883), S = pick(0.27059805f, 0.2705980500730985);
    static constexpr T K0 = pick(0.35355338f, 0.3535533905932738), half = 0.5;
    static constexpr T C1 = pick(0.34675997f, 0.3467599613305369), S1 = pick(0.068974845f, 0.06897484482073576);
    static constexpr T C2 = pick(0.46193975f, 0.46193976625564337), S2 = pick(0.19134171f, 0.1913417161825449);
    static constexpr T C3 = pick(0.2939689f, 0.2939689006048397), S3 = pick(0.19642374f, 0.1964237395967756);

    // clang-format off
    static std::vector<T> forward(const std::vector<T>& x)
    {
        // The test asks for equality, so the grouping of the sums and the order of the products
        // are part of the expectation: a rearrangement that is equal on paper may round
        // differently. For four samples, {1, 2, 3, 4} gives about {5, -2.2304, 0, -0.1585}.
        if (x.size() == 1) return {x[0]};
        if (x.size() == 2) return {K2 * x[0] + K2 * x[1], K2 * x[0] - K2 * x[1]};
        if (x.size() == 4)
            return {((x[0] + x[3]) + (x[1] + x[2])) * half, C * (x[0] - x[3]) + S * (x[1] - x[2]),
                    ((x[0] + x[3]) - (x[1] + x[2])) * half, S * (x[0] - x[3]) - C * (x[1] - x[2])};
        // Sums of mirrored samples lead to the results of even index, their differences to those
        // of odd index.
        const auto a = [&](int j) { return x[j] + x[7 - j]; };
        const auto b = [&](int j) { return x[j] - x[7 - j]; };
        const T e0 = a(0) + a(3), e1 = a(0) - a(3), e2 = a(1) + a(2), e3 = a(1) - a(2);
        const T p = root2 * b(0), q = root2 * b(3), r1 = b(1) + b(2), r2 = b(1) - b(2);
        const T u1 = p + r1, u2 = p - r1, u3 = q + r2, u4 = q - r2;
        return {(e0 + e2) * K0, u1 * C1 + u3 * S1, e1 * C2 + e3 * S2, u2 * C3 - u4 * S3,
                (e0 - e2) * K0, u2 * S3 + u4 * C3, e1 * S2 - e3 * C2, u1 * S1 - u3 * C1};
    }
    static std::vector<T> inverse(const std::vector<T>& y)
    {
        // For one or two samples the matrix is symmetric as well as orthonormal, so the transform
        // is its own inverse.
        if (y.size() <= 2) return forward(y);
        if (y.size() == 4) {
            // p0 and p1 come from the even coefficients, u1 and u2 from the odd ones. Mirrored
            // outputs use the same pair with opposite signs: {5, -2.2304, 0, -0.1585} gives p0 =
            // 2.5 and u1 = -1.5, thus 1 at the front and 4 at the end.
            const T p0 = (y[0] + y[2]) * half, p1 = (y[0] - y[2]) * half, u1 = C * y[1] + S * y[3], u2 = S * y[1] - C * y[3];
            return {p0 + u1, p1 + u2, p1 - u2, p0 - u1};
        }
        const T A1 = y[1] * C1 + y[7] * S1, A2 = y[1] * S1 - y[7] * C1, A3 = y[5] * S3 + y[3] * C3, A4 = y[5] * C3 - y[3] * S3;
        const T Q = (A1 + A3) * root2, R = (A2 + A4) * root2, U = (A1 - A3) + (A2 - A4), V = (A1 - A3) - (A2 - A4);
        const T F0 = (y[0] + y[4]) * K0, F1 = (y[0] - y[4]) * K0, H0 = y[2] * C2 + y[6] * S2, H1 = y[2] * S2 - y[6] * C2;
        const T G0 = F0 + H0, G1 = F1 + H1, G2 = F1 - H1, G3 = F0 - H0;
        // Q, U, V and R carry the odd coefficients, G0 to G3 the even ones. Outputs j and 7 - j
        // are the sum and the difference of the same two values.
        return {Q + G0, U + G1, V + G2, R + G3, G3 - R, G2 - V, G1 - U, G0 - Q};
    }
    // clang-format on
};

TEST(DCT, ShortestLengthsKeepTheirLastBit)
{
    forFloats([]<class K>(const K& kind) {
        using T = typename K::Sample;
        // Each of the four lengths divides 200, so the pieces use every value once and never wrap
        // round.
        const std::vector<T> values = noise<T>(200);
        for (int len : {1, 2, 4, 8})
            for (int first = 0; first < 200; first += len) {
                const std::vector<T> x = taken(values, first, len);
                ASSERT_EQ(transformed(kind, x), K::isInverse ? Stated<T>::inverse(x) : Stated<T>::forward(x));
            }
    });
}

// --- Integers --------------------------------------------------------------------------------------------------------

TEST(DCT, IntegersAreFloatsScaledRoundedAndSaturated)
{
    // The integer transform has to equal the float one of the same samples, multiplied by
    // 2^-factor, rounded in the current mode and saturated. Length 1 is missing from the loop
    // because it rounds halves differently, as the table below shows.
    const auto expect = [](const auto& kind, const auto& floats) {
        for (int len : {2, 4, 7, 16, 64, 101, 102, 1024})
            for (int factor : {INT32_MIN, -3, 0, 1, 6, 200}) {
                const std::vector<int16_t> x = noise<int16_t>(len, 32767), silence(len);
                std::vector<int16_t> expected;
                // Bounding the factor avoids negating INT32_MIN, which would overflow. 2^200 is
                // enough in its place: even the smallest float, 2^-149, becomes 2^51 and
                // saturates, while zero stays zero.
                for (double y : transformed(floats, std::vector<float>(x.begin(), x.end())))
                    expected.push_back(inCurrentMode<int16_t>(std::ldexp(y, -std::max(factor, -200))));
                EXPECT_EQ(transformed(kind, x, factor), expected) << len << " at " << factor;
                EXPECT_EQ(transformed(kind, silence, factor), silence);
            }
        using Samples = std::vector<int16_t>;
        // Sample, factor and result for a single sample, which is only scaled. Halves go upwards
        // here: 1 / 2 gives 1 and 3 / 2 gives 2, but -1 / 2 gives 0 and -3 / 2 gives -1. Large
        // negative factors saturate, except that zero remains zero.
        const int ofOne[][3] = {{1, 1, 1},       {3, 1, 2},   {-1, 1, 0},        {-3, 1, -1},      {-32768, 16, 0},
                                {1, -16, 32767}, {5, -2, 20}, {0, INT32_MIN, 0}, {-1, -99, -32768}};
        for (const auto& [x, factor, y] : ofOne) EXPECT_EQ(transformed(kind, Samples{int16_t(x)}, factor)[0], y) << x;
    };
    expect(fwd16s, fwd32f);
    expect(inv16s, inv32f);
}

// --- Records ---------------------------------------------------------------------------------------------------------

Sizes fftSizes(auto getSize, int order)
{
    Sizes sizes = {};
    getSize(order, yrkScaleNone, yrkHintDefault, &sizes[0], &sizes[1], &sizes[2]);
    return sizes;
}

TEST(DCT, Sizes)
{
    // Where these short lengths need a buffer, it is one float or double per sample and 32 bytes
    // more: 3 * 4 + 32 = 44 for three floats, and 2 * 4 + 32 = 40 for two 16-bit samples, which
    // are worked on as floats.
    EXPECT_EQ(sizesOf(fwd32f, 8), (Sizes{152, 0, 0}));
    EXPECT_EQ(sizesOf(inv32f, 16), (Sizes{224, 0, 96}));
    EXPECT_EQ(sizesOf(fwd32f, 3), (Sizes{224, 0, 44}));
    EXPECT_EQ(sizesOf(fwd32f, 100), (Sizes{1760, 0, 432}));
    EXPECT_EQ(sizesOf(inv64f, 8), (Sizes{160, 0, 0}));
    EXPECT_EQ(sizesOf(fwd64f, 32), (Sizes{416, 0, 288}));
    EXPECT_EQ(sizesOf(fwd64f, 12), (Sizes{544, 0, 128}));
    EXPECT_EQ(sizesOf(fwd16s, 1), (Sizes{64, 0, 0}));
    EXPECT_EQ(sizesOf(inv16s, 2), (Sizes{216, 0, 40}));

    // An area that the FFT doesn't need stays at 0 instead of growing to 32 bytes.
    const auto slack = [](int size) { return size ? size + 32 : 0; };
    // r is the size of a real sample in bytes. A power of two, n, goes by the real FFT of 2 * n
    // points, other lengths by the complex one. For order 8 and floats, n is 128 and other is 101:
    // the record takes cs + 8 * (256 + 303) + 160 = cs + 4632 bytes, the buffer cw + 2080.
    const auto expectByFFT = [&](const auto& kind, int r, auto real, auto complex) {
        for (int order : {7, 8, 11, 17, 18, 24}) {
            const int n = 1 << (order - 1), other = n - 27;
            const auto [s, i, w] = fftSizes(real, order);
            EXPECT_EQ(sizesOf(kind, n), (Sizes{s + 2 * r * n + 160, slack(i), w + 2 * r * n + 32}));
            // Up to length 100 other sizes hold, such as the fixed ones above. Order 7 gives 37
            // and is left out; order 8 gives 101, the first length beyond.
            if (other <= 100) continue;
            const auto [cs, ci, cw] = fftSizes(complex, order);
            EXPECT_EQ(sizesOf(kind, other),
                      (Sizes{cs + 2 * r * (2 * n + 3 * other) + 160, slack(std::max(ci, cw)), cw + 4 * r * n + 32}));
        }
    };
    expectByFFT(fwd32f, 4, yrksFFTGetSize_R_32f, yrksFFTGetSize_C_32fc);
    expectByFFT(inv64f, 8, yrksFFTGetSize_R_64f, yrksFFTGetSize_C_64fc);
    const Sizes floats = sizesOf(fwd32f, 1000);
    // The 16-bit record adds 64 bytes to the float one, and the buffer has room for 1000 floats
    // and 32 bytes: 4032.
    EXPECT_EQ(sizesOf(fwd16s, 1000), (Sizes{floats[0] + 64, floats[1], floats[2] + 4032}));
}

TEST(DCT, LengthsBeyondTheFFTOrAnIntAreRefusedBeforeAnythingIsWritten)
{
    forEveryKind([]<class K>(const K& kind) {
        // Powers of two are accepted up to this length, others only below half of it. For floats
        // 2^26 passes, but 2^25 + 1 is refused.
        const int longest = sizeof(typename K::Sample) == 8 ? 1 << 25 : 1 << 26;
        // A size that had wrapped round to a negative number would fail here.
        EXPECT_GT(sizesOf(kind, longest)[0], longest);
        EXPECT_GT(sizesOf(kind, longest / 2 - 1)[0], longest);
        for (int len : {longest / 2 + 1, longest - 1, longest + 1, 2 * longest, 1 << 30, INT32_MAX}) {
            Sizes sizes = {};
            typename K::State* state = nullptr;
            // An empty vector right at the forbidden page: its pointer isn't null, yet touching a
            // single byte there ends the test.
            Guarded<uint8_t> nothing(0, {true, 0});
            EXPECT_EQ(kind.getSize(len, 0, &sizes[0], &sizes[1], &sizes[2]), yrkStsBadOrder) << len;
            EXPECT_EQ(kind.init(&state, len, 0, nothing.data(), nothing.data()), yrkStsBadOrder);
            EXPECT_EQ(kind.initAlloc(&state, len, 0), yrkStsBadOrder);
            EXPECT_TRUE(sizes == Sizes{} && !state);
        }
    });
}

TEST(DCT, StatusesInTheirOrder)
{
    std::vector<uint32_t> identifiers;
    forEveryKind([&]<class K>(const K& kind) {
        using State = typename K::State;
        alignas(32) static uint8_t memory[1 << 17];
        typename K::Sample x[101] = {};
        State* state = nullptr;
        int size;
        // Most of these calls have more than one fault, and the status tells which is looked for
        // first. Here a length below 1 comes before null pointers, but in the next line a null
        // pointer comes before a length that is too large.
        EXPECT_EQ(kind.getSize(0, 0, nullptr, nullptr, nullptr), yrkStsBadLength);
        EXPECT_EQ(kind.getSize(INT32_MAX, 0, nullptr, &size, &size), yrkStsNullPointer);
        EXPECT_EQ(kind.getSize(1, 0, &size, nullptr, &size), yrkStsNullPointer);
        EXPECT_EQ(kind.getSize(1, 0, &size, &size, nullptr), yrkStsNullPointer);
        // Unlike getSize, init looks at the pointer to the state first, then for a length below 1,
        // then at the memory, and last for a length that is too large.
        EXPECT_EQ(kind.init(nullptr, 0, 0, memory, memory), yrkStsNullPointer);
        EXPECT_EQ(kind.init(&state, 0, 0, nullptr, memory), yrkStsBadLength);
        EXPECT_EQ(kind.init(&state, INT32_MAX, 0, nullptr, memory), yrkStsNullPointer);
        EXPECT_EQ(kind.initAlloc(nullptr, 0, 0), yrkStsNullPointer);
        EXPECT_EQ(kind.initAlloc(&state, -1, 0), yrkStsBadLength);

        // Only long FFTs can't be made without the initialisation's area.
        ASSERT_EQ(kind.init(&state, 511, 0, memory, nullptr), yrkStsOk);
        // The record begins with a 32-bit identifier that differs between the kinds; the list is
        // compared after the last of them.
        identifiers.push_back(*(uint32_t*)state);
        for (int len : {513, 1024}) {
            // The failing call works on the memory that holds the record of length 511. It must
            // return no state, and the old record must no longer be accepted.
            State* other = nullptr;
            EXPECT_EQ(kind.init(&other, len, 0, memory, nullptr), yrkStsNullPointer);
            EXPECT_EQ(other, nullptr);
            EXPECT_EQ(kind.getBufSize(state, &size), yrkStsWrongState);
        }

        ASSERT_EQ(kind.init(&state, 101, 0, memory, nullptr), yrkStsOk);
        EXPECT_EQ(kind.run(x, x, nullptr, nullptr), yrkStsNullPointer);
        EXPECT_EQ(kind.run(nullptr, x, state, nullptr), yrkStsNullPointer);
        EXPECT_EQ(kind.run(x, nullptr, state, nullptr), yrkStsNullPointer);
        EXPECT_EQ(kind.getBufSize(state, nullptr), yrkStsNullPointer);
        EXPECT_EQ(kind.free(nullptr), yrkStsNullPointer);
        // This record lies in the static array, so free may only make it invalid and not release
        // it. That is also why the array can still be read by the second free, which has to refuse
        // it.
        EXPECT_EQ(kind.free(state), yrkStsOk);
        EXPECT_EQ(kind.free(state), yrkStsWrongState);
        // The record is checked before the samples: with a valid one, null samples gave
        // yrkStsNullPointer above.
        EXPECT_EQ(kind.run(nullptr, nullptr, state, nullptr), yrkStsWrongState);
    });
    EXPECT_EQ(identifiers, (std::vector<uint32_t>{19, 20, 21, 22, 23, 24}));
}

TEST(DCT, AllocatesItsOwnMemoryAndGivesItBack)
{
    forEveryKind([]<class K>(const K& kind) {
        using T = typename K::Sample;
        typename K::State* state = nullptr;
        // With no block allowed the first allocation fails, with one allowed a later one. Both
        // times the state has to stay null and whatever was allocated has to be given back.
        for (int blocks : {0, 1}) {
            core::mostBlocks = blocks;
            EXPECT_EQ(kind.initAlloc(&state, 1000, 0), yrkStsNoMemory);
            EXPECT_TRUE(!state && core::blocks == 0);
        }
        // The limit is global, so it has to be lifted for the lengths below and for later tests.
        core::mostBlocks = INT32_MAX;
        for (int len : {1, 8, 32, 50, 64, 1000}) {
            const std::vector<T> x = noise<T>(len, 1000);
            std::vector<T> y = x;
            ASSERT_EQ(kind.initAlloc(&state, len, 0), yrkStsOk);
            // Without a buffer the transform allocates one itself at these lengths. When that
            // fails it must not have touched y, because the next run starts from the same samples
            // and is compared with a fresh transform of x.
            if (len >= 64) {
                const OutOfMemory outOfMemory;
                EXPECT_EQ(kind.run(y.data(), y.data(), state, nullptr), yrkStsNoMemory);
            }
            EXPECT_EQ(kind.run(y.data(), y.data(), state, nullptr), yrkStsOk);
            EXPECT_EQ(y, transformed(kind, x));
            EXPECT_EQ(kind.free(state), yrkStsOk);
            // Both the record and any buffer that the run allocated must be gone before the next
            // length.
            EXPECT_EQ(core::blocks, 0);
        }
    });
}

} // namespace
