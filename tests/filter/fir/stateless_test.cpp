// Stateless filtering of blocks, and of single samples between them.
#include <climits>

#include "stateless_forms.h"
#include "support/small_stack.h"

using namespace fir;

namespace {

// Empty, as it only carries the type parameter. GoogleTest registers the typed tests as
// FIRStateless/0 and so on, which keeps them apart from the plain tests named FIRStateless.
template <class S>
struct FIRStateless : testing::Test {
};
TYPED_TEST_SUITE(FIRStateless, StatelessForms);

// Every path has to leave a line that every other one reads.
TYPED_TEST(FIRStateless, CallsContinueEachOther)
{
    using S = TypeParam;
    using Data = typename S::Data;
    // Forms with taps and samples of one type may take a path with rounding errors, so they get a
    // tolerance below.
    constexpr bool mayUseFFT = std::is_same_v<typename S::Tap, Data>;
    // The lengths add up to 6371, within the 6400 samples after the past. They mix blocks shorter
    // than, as long as and longer than the filters.
    const int calls[] = {1, 7, 3, 2, 8, 70, 33, 16, 1, 97, 65, 4, 40, 193, 2, 1, 4500, 3, 5, 2, 9, 1300, 9};
    for (int len : {1, 2, 3, 5, 8, 9, 15, 16, 23, 31, 32, 41, 63, 64, 200, 2100}) {
        SCOPED_TRACE(len);
        const Signal taps = noise(len, 3, Complex<Data>), x = noise(len + 6400, 100, Complex<Data>);
        S filter(taps, slice(x, 0, len));
        int at = len, turn = len;
        for (int n : calls) {
            // Keeps the longest filter affordable: 4500 samples become 562 for 2100 taps.
            if (len > 1000 && n > 100) n /= 8;
            // The scale factor runs through -3 to 3 and the way through 0 to 4. Since 7 and 5 have
            // no common divisor, the pairs repeat only after 35 calls, and starting from len
            // shifts them for each filter.
            const int sf = turn % 7 - 3, way = turn++ % 5;
            const Signal in = slice(x, at, n);
            // Ways 0 and 2 are blocks, 1 a block in place, 3 single samples, 4 single samples in
            // place.
            const Signal y = way < 3 ? filter.inBlock(in, sf, way == 1) : filter.oneByOne(in, sf, way == 4);
            // Forms with integer taps round halves to even, the others away from zero. The sums
            // themselves are exact: at most 2100 * 3 * 100 for real signals, far below 2^24.
            const Signal expected =
                stored<Data>(filtered(taps, x, at, n), sf, isInteger<typename S::Tap> ? toEven : awayFromZero);
            // The tolerance is for blocks with at least 16 taps. Shorter filters and single
            // samples have to be exact in every form.
            EXPECT_TRUE(agree(y, expected, mayUseFFT && len >= 16 && way < 3 ? 0.02 : 0))
                << n << " samples, way " << way;
            at += n;
            const Signal line = valuesOf(filter.line.values());
            // The window of the last len samples, oldest first, starts at the index.
            ASSERT_EQ(slice(line, filter.index, len), slice(x, at - len, len));
            // The entries before the index are repeated len places further on, which is what keeps
            // the window in one piece wherever it starts. These two checks stop the test, since
            // later calls would only repeat the failure.
            ASSERT_EQ(slice(line, 0, filter.index), slice(line, len, filter.index));
        }
    }
}

// Wider taps than samples go through a piece of the stack, in which the longest leave little room for new samples.
TYPED_TEST(FIRStateless, LongFiltersFitTheStack)
{
    using S = TypeParam;
    using Data = typename S::Data;
    for (int bytes : {30 << 10, 32 << 10}) {
        // The taps fill 30 or 32 KiB whatever their type: 7680 or 8192 floats, 3840 or 4096
        // doubles.
        const int len = bytes / sizeof(typename S::Tap);
        const Signal taps = noise(len, 3, Complex<Data>), x = noise(len + 600, 100, Complex<Data>);
        const Signal expected =
            stored<Data>(filtered(taps, x, len, 600), 3, isInteger<typename S::Tap> ? toEven : awayFromZero);
        const bool mayUseFFT = std::is_same_v<typename S::Tap, Data>;
        EXPECT_TRUE(agree(S(taps, slice(x, 0, len)).inBlock(slice(x, len, 600), 3), expected, mayUseFFT ? 0.02 : 0))
            << len;
    }
}

TEST(FIRStateless, RunsOnASmallStack)
{
    // With one tap and two or three samples, a large need for stack couldn't come from the
    // lengths, only from working areas of fixed size.
    onSmallStack([] {
        const double tap = 1;
        int16_t x[3] = {}, y[3], line[2] = {};
        int index = 0;
        EXPECT_EQ(yrksFIR64f_Direct_16s_Sfs(x, y, 3, &tap, 1, line, &index, 0), yrkStsOk);
        const Yrk64fc unit{1, 0};
        Yrk64fc z[2] = {}, filtered[2], past{};
        EXPECT_EQ(yrksFIRMR_Direct_64fc(z, filtered, 2, &unit, 1, 1, 0, 1, 0, &past), yrkStsOk);
    });
}

// Each call has several bad arguments at once, and the status tells which check comes first.
TYPED_TEST(FIRStateless, ChecksInOrder)
{
    using S = TypeParam;
    using Statuses = std::vector<YrkStatus>;
    typename S::Data x[2] = {};
    const typename S::Tap tap{};
    // Already out of range for one tap, where only 0 is valid, so the null checks below are seen
    // to come before that of the index.
    int index = 1;
    EXPECT_EQ(S::statuses(nullptr, &tap, 0, x, &index, 0), Statuses(4, yrkStsNullPointer));
    // Without taps, the forms for one sample report the null pointer, but the block forms look at
    // n first. With n = 1, below, all four agree.
    EXPECT_EQ(S::statuses(x, nullptr, 0, x, &index, 0),
              (Statuses{yrkStsNullPointer, yrkStsNullPointer, yrkStsBadLength, yrkStsBadLength}));
    EXPECT_EQ(S::statuses(x, nullptr, 0, x, &index), Statuses(4, yrkStsNullPointer));
    // The number of taps is checked before the line and the index are.
    EXPECT_EQ(S::statuses(x, &tap, 0, nullptr, nullptr), Statuses(4, yrkStsBadTapsLength));
    EXPECT_EQ(S::statuses(x, &tap, 1, nullptr, &index), Statuses(4, yrkStsNullPointer));
    EXPECT_EQ(S::statuses(x, &tap, 1, x, nullptr), Statuses(4, yrkStsNullPointer));
    // The index is assigned before its address is passed. Both neighbours of the only valid index
    // are refused.
    for (int bad : {1, -1}) EXPECT_EQ(S::statuses(x, &tap, 1, x, &(index = bad)), Statuses(4, yrkStsBadDelayIndex));
}

// From index 2, and without memory: the index that is left, or the status.
template <class T>
int indexAfter(auto filter, int tapsLen, int n)
{
    // Allocated before outOfMemory exists, so that only the filter has to do without memory.
    // tapsLen must exceed 2 for the index to be valid.
    std::vector<T> taps(tapsLen), line(2 * tapsLen), src(n), dst(n);
    int index = 2;
    const OutOfMemory outOfMemory;
    const YrkStatus status = filter(src.data(), dst.data(), n, taps.data(), tapsLen, line.data(), &index);
    // A call that fails must leave the index as it was.
    EXPECT_TRUE(status == yrkStsOk || index == 2);
    return status == yrkStsOk ? index : status;
}

TEST(FIRStateless, TheIndexShowsThePath)
{
    // Fewer samples than taps advance the index by n around the line: (2 + 4) % 5 = 1. At least as
    // many, as in the next line, leave it at tapsLen - 1.
    EXPECT_EQ(indexAfter<float>(yrksFIR_Direct_32f, 5, 4), 1);
    EXPECT_EQ(indexAfter<float>(yrksFIR_Direct_32f, 5, 5), 4);
    EXPECT_EQ(indexAfter<float>(yrksFIR_Direct_32f, 63, 100), 62);
    // From 64 real float taps on, even one sample needs memory; 63 get by without. For complex
    // floats the bound is 32 taps.
    EXPECT_EQ(indexAfter<float>(yrksFIR_Direct_32f, 64, 1), yrkStsNoMemory);
    EXPECT_EQ(indexAfter<Yrk32fc>(yrksFIR_Direct_32fc, 31, 1), 3);
    EXPECT_EQ(indexAfter<Yrk32fc>(yrksFIR_Direct_32fc, 32, 1), yrkStsNoMemory);
    EXPECT_EQ(indexAfter<double>(yrksFIR_Direct_64f, 31, 31), 30);
    // In double the block counts too: with 32 taps, 32 samples go around the line once, (2 + 32) %
    // 32 = 2, and need no memory, while 33 do. Complex doubles change over in the same way at 16
    // taps.
    EXPECT_EQ(indexAfter<double>(yrksFIR_Direct_64f, 32, 32), 2);
    EXPECT_EQ(indexAfter<double>(yrksFIR_Direct_64f, 32, 33), yrkStsNoMemory);
    EXPECT_EQ(indexAfter<Yrk64fc>(yrksFIR_Direct_64fc, 15, 16), 14);
    EXPECT_EQ(indexAfter<Yrk64fc>(yrksFIR_Direct_64fc, 16, 15), 1);
    EXPECT_EQ(indexAfter<Yrk64fc>(yrksFIR_Direct_64fc, 16, 17), yrkStsNoMemory);

    S_32f inPlace({1, 2, 3});
    inPlace.index = 1;
    // Four samples through three taps in place leave the index at 1, where either pattern above
    // would give 2.
    inPlace.inBlock({1, 2, 3, 4}, 0, true);
    EXPECT_EQ(inPlace.index, 1);
    EXPECT_EQ(core::blocks, 0);
}

TEST(FIRStateless, ALineMayEndWithItsLastIndex)
{
    const auto run = [](auto filter, bool inPlace) {
        // With three taps and index 2, the two past samples that still count are at 0 and 1. The
        // 77s fill all other entries, including the second copy, and would show in the outputs if
        // read: 3 + 10 * 2 + 100 * 1 = 123, then 4 + 10 * 3 + 100 * 2 = 234.
        filter.index = 2;
        EXPECT_EQ(filter.inBlock({3, 4}, 0, inPlace), (Signal{123, 234}));
    };
    for (bool inPlace : {false, true}) {
        run(S_32f({1, 10, 100}, {1, 2, 77, 77, 77, 77}), inPlace);
        run(S32f_16s({1, 10, 100}, {1, 2, 77, 77, 77, 77}), inPlace);
    }
}

TEST(FIRStateless, ShortTapsGoOnThreads)
{
    const WithThreads many(7);
    // 30 taps stay below the length from which floats need memory, so the result must be exact,
    // also where the parts of different threads meet.
    const Signal taps = noise(30, 3, false), x = noise(400'030, 100, false);
    EXPECT_TRUE(agree(S_32f(taps, slice(x, 0, 30)).inBlock(slice(x, 30, 400'000)), filtered(taps, x, 30, 400'000)));
}

// --- The orders of addition, written out for one window --------------------------------------------------------------

template <class R>
using Window = std::vector<std::complex<R>>; // of samples, oldest first, or of the taps that they meet

template <class R>
std::complex<R> inTurn(const Window<R>& x, const Window<R>& h, std::complex<R> sum, std::size_t from, std::size_t to)
{
    // The second product is added to the sum after the first, with a rounding of its own. Forming
    // x[k] * h[k] beforehand would round differently. For real signals the imaginary parts are
    // zero and change nothing.
    for (std::size_t k = from; k < to; ++k) {
        sum = {sum.real() + x[k].real() * h[k].real() - x[k].imag() * h[k].imag(),
               sum.imag() + x[k].imag() * h[k].real() + x[k].real() * h[k].imag()};
    }
    return sum;
}

// Term k of the whole blocks from lead on goes to partial sum k mod count.
template <class R>
std::complex<R> inBlocks(const Window<R>& x, const Window<R>& h, int count, std::size_t block, std::size_t lead,
                         auto join)
{
    // Without room for the lead and one whole block, all terms are added in turn.
    if (x.size() < lead + block) return inTurn<R>(x, h, 0, 0, x.size());
    // The sum of the lead goes into the first partial sum; the others start from zero.
    std::complex<R> s[8] = {inTurn<R>(x, h, 0, 0, lead)};
    // The end of the last whole block: 21 terms with no lead and blocks of 8 give 16, and the
    // terms 16 to 20 are added in turn after the partial sums are joined.
    const std::size_t end = x.size() - (x.size() - lead) % block;
    for (std::size_t k = lead; k < end; ++k) s[(k - lead) % count] += x[k] * h[k];
    return inTurn<R>(x, h, join(s), end, x.size());
}

// Large taps that cancel leave a result that consists of the rounding errors, which tell every order from the others.
// Two orders often round alike on one set of taps, so there are many.
template <class S>
void expectOrder(auto sum)
{
    using Data = typename S::Data;
    using R = PartOf<typename S::Tap>;
    for (int len = 3; len < 100; ++len) {
        const bool inPlace = len % 3 == 0;
        Signal taps = noise(len, 1 << 30, Complex<Data>), x(len + 40, Complex<Data> ? Value(12345, -777) : 12345);
        Value total = 0;
        // Each tap is scaled before it is added to the total. The third makes the taps inexact, so
        // that their products round in the precision of R.
        for (Value& tap : taps) total += tap *= std::numeric_limits<R>::digits == 24 ? 0x1p-20 / 3 : 0x1p9 / 3;
        // Makes the taps cancel. As all samples are equal, the true output is close to zero and
        // only rounding errors remain.
        taps[len / 2] -= total;
        // Rounds the taps to their own type, so that the expectation is computed from what the
        // filter gets.
        taps = valuesOf(as<typename S::Tap>(taps));
        for (int distance : {0, 2}) {
            // The place varies for the line only, as the order of some forms depends on its
            // address.
            S filter(taps, slice(x, 0, len), {false, distance});
            Signal expected;
            for (int i = 1; i <= 40; ++i) {
                // Where the window of output i starts in the line, since the index moves by one
                // per sample and wraps at len.
                const auto address = std::uintptr_t(filter.line.data() + i % len);
                expected.push_back(sum(Window<R>(&x[i], &x[i] + len), Window<R>(taps.rbegin(), taps.rend()), address));
            }
            // The factor -8 multiplies by 256, which lifts the tiny errors into the range of whole
            // numbers for integer samples. Other samples are only rounded to their type.
            expected = valuesOf(as<Data>(stored<Data>(expected, -8, awayFromZero)));
            Signal y = filter.inBlock(slice(x, len, 39), -8, inPlace);
            // The last output comes from a block of one sample, so that short calls are held to
            // the same order.
            y.push_back(filter.inBlock({x.back()}, -8, inPlace)[0]);
            EXPECT_TRUE(agree(y, expected)) << len << " taps";
        }
    }
}

TEST(FIRStateless, MixedFormsAddInTheirOwnOrder)
{
    const auto plain = [](const auto& x, const auto& h, std::uintptr_t) { return inTurn(x, h, {}, 0, x.size()); };
    // Four partial sums, joined crosswise. Blocks of 8 differ from blocks of 4 only in how many
    // terms are left to add in turn at the end.
    const auto fours = [](std::size_t block) {
        return [=](const auto& x, const auto& h, std::uintptr_t) {
            return inBlocks(x, h, 4, block, 0, [](auto* s) { return (s[0] + s[2]) + (s[1] + s[3]); });
        };
    };
    // The lead reaches to the next multiple of 32 bytes, in samples of 4 bytes: an address of 20
    // modulo 32 gives 12 / 4 = 3. If the address isn't a multiple of 4 no lead can get there, and
    // 1000, longer than any window here, makes all terms be added in turn.
    const auto byAddress = [](const auto& x, const auto& h, std::uintptr_t address) {
        return inBlocks(x, h, 8, 16, address % 4 ? 1000 : -address % 32 / 4,
                        [](auto* s) { return ((s[0] + s[4]) + (s[2] + s[6])) + ((s[1] + s[5]) + (s[3] + s[7])); });
    };
    // Eight partial sums as in byAddress, but joined in another order and without a lead.
    expectOrder<S32f_16s>([](const auto& x, const auto& h, std::uintptr_t) {
        return inBlocks(x, h, 8, 8, 0,
                        [](auto* s) { return ((s[0] + s[4]) + (s[1] + s[5])) + ((s[2] + s[6]) + (s[3] + s[7])); });
    });
    expectOrder<S32fc_16sc>(plain);
    expectOrder<S64fc_16sc>(plain);
    expectOrder<S64f_16s>(fours(8));
    expectOrder<S64fc_32fc>(fours(4));
    expectOrder<S64fc_32sc>(fours(4));
    expectOrder<S64f_32f>(byAddress);
    expectOrder<S64f_32s>(byAddress);
}

TEST(FIRStateless, EveryScaleFactorCountsInFull)
{
    // 3 * 2^126 / 2^127 = 1.5, which rounds to 2. The scale 2^-127 is below the normal floats, so
    // it mustn't be lost on the way.
    EXPECT_EQ(S32f_16s({0x1p126}).inBlock({3, -3, 0}, 127), (Signal{2, -2, 0}));
    EXPECT_EQ(S32f_16s({0x1p-140}).inBlock({3, -3, 0}, -141), (Signal{6, -6, 0}));
    // A factor that can't be negated in an int. Anything but zero saturates by its sign, and zero
    // stays zero.
    EXPECT_EQ(S32f_16s({1}).inBlock({3, -3, 0}, INT_MIN), (Signal{32767, -32768, 0}));
    EXPECT_EQ(S64f_32s({0x1p127}).inBlock({3, -3, 0}, 128), (Signal{2, -2, 0}));
}

TEST(FIRStateless, WideIntegerTapsWrapAndTheirShiftIsHeld)
{
    S32s_16s real({0x40000001});
    // 4 * 0x40000001 is 2^32 + 4 and wraps to 4. 2 * 0x40000001 wraps to a large negative number,
    // which then saturates.
    EXPECT_EQ(real.inBlock({4, 2}), (Signal{4, -32768}));
    real.tapsFactor = INT_MIN;
    // The results are those of a right shift by 31: 0x40000001 / 2^31 is just over a half and
    // becomes 1, and the wrapped second sum is just above -1 and becomes -1.
    EXPECT_EQ(real.inBlock({1, 2}, 5), (Signal{1, -1}));
    EXPECT_EQ(real.oneByOne({1, 2}, 5), (Signal{1, -1}));
    S32sc_16sc complex(Signal{Value(0, INT_MAX)});
    complex.tapsFactor = -20;
    // A negative factor for the taps shifts right: INT_MAX / 2^20 is just under 2048 and rounds up
    // to it. The second sample is i, and i * i turns the sign.
    EXPECT_EQ(complex.inBlock({{1, 0}, {0, 1}}), (Signal{{0, 2048}, {-2048, 0}}));
}

TEST(FIRStateless, Q15BlocksHaveTheirLineNewestFirst)
{
    for (bool inPlace : {false, true}) {
        Signal taps = noise(21, 32767, false);
        // noise() reaches only -32767, so the lowest value is put in by hand, twice in a row.
        taps[4] = taps[5] = -32768;
        const Signal x = noise(5021, 300, false);
        Signal line = backwards(slice(x, 0, 21));
        // Three entries that mustn't be read, as the index set below points behind them.
        line.insert(line.begin(), 3, 77);
        S_16s filter(taps, line);
        filter.index = 3;
        // Q15 products carry 15 extra bits, so the scale factor 0 means a shift by 15, and -2 in
        // the next call one by 13.
        EXPECT_TRUE(
            agree(filter.inBlock(slice(x, 21, 5), 0, inPlace), stored<int16_t>(filtered(taps, x, 21, 5), 15, toEven)));
        // The block has moved the line back to its start, and the next call continues from there.
        EXPECT_EQ(filter.index, 0);
        EXPECT_TRUE(agree(filter.inBlock(slice(x, 26, 4995), -2, inPlace),
                          stored<int16_t>(filtered(taps, x, 26, 4995), 13, toEven)));
        EXPECT_EQ(slice(valuesOf(filter.line.values()), 0, 21), backwards(slice(x, 5000, 21)));
    }
    // One product shifted by 15 gives 32766. Two exceed the range after the shift and saturate.
    // Three exceed 32 bits, wrap to a negative sum and end at -32768.
    EXPECT_EQ(S_16s(Signal(3, 32767)).inBlock(Signal(3, 32767)), (Signal{32766, 32767, -32768}));
    // The shift is 15 + 17 = 32 here, which leaves less than a half of either sum, so both outputs
    // are zero.
    EXPECT_EQ(S_16s(Signal(2, 32767)).inBlock(Signal(2, 32767), 17), Signal(2));
    EXPECT_EQ(core::blocks, 0);

    int16_t x = 0;
    int index = 1;
    EXPECT_EQ(S_16s::statuses(&x, &x, 0, nullptr, &index, 0), std::vector<YrkStatus>(4, yrkStsNullPointer));
    EXPECT_EQ(S_16s::statuses(&x, &x, 1, &x, &index), std::vector<YrkStatus>(4, yrkStsBadDelayIndex));
    EXPECT_EQ(yrksFIR_Direct_16s_Sfs(&x, &x, 0, &x, 0, &x, &index, 0), yrkStsBadLength);
    // The length alone must lead to the refusal, as the line and the taps have only one entry
    // behind their pointers.
    EXPECT_EQ(yrksFIR_Direct_16s_Sfs(&x, &x, 1, &x, INT_MAX, &x, &index, 0), yrkStsNoMemory);
}

} // namespace
