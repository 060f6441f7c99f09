// Stateless filtering of blocks whose taps are wider than their samples. Every form has its own order of additions,
// which callers may rely on to the bit. Lanes are outputs, so that each of them keeps it.
#include "one_sample.h"
#include "rounding.h"

using namespace yrk;

namespace {

using std::ptrdiff_t;

template <class Tap>
using Sums = Vec<Wrapping<Tap>>;

// The terms of some registers of outputs, from the oldest sample on: samples(k) meets the k-th tap from the end.
template <class Tap, class Samples>
struct Terms {
    using V = Sums<Tap>;
    using Outputs = std::invoke_result_t<Samples, ptrdiff_t>;

    Samples samples;
    const Tap* lastTap;
    ptrdiff_t count;

    // With the terms first, first + step, ... below end. A complex one is x * re(h) + i * x * im(h): its two halves are
    // added in turn, unless it is formed whole.
    template <bool whole = false>
    Outputs added(Outputs sums, ptrdiff_t first, ptrdiff_t end, int step = 1) const
    {
        for (ptrdiff_t k = first; k < end; k += step) {
            const auto* tap = (const Element<V>*)(lastTap - k);
            // For real taps the offset is 0, so im just repeats re and goes unused; for complex
            // ones it is 1, the imaginary part.
            const V re = repeat<V>(tap), im = repeat<V>(tap + partsOf<Tap> - 1);
            const auto plusTerm = [=](V sum, V x) {
                // Swapping the parts of x and negating the first product multiplies by i: x = 1 +
                // 2i with im(h) = 3 gives (2, 1) * (-3, 3) = -6 + 3i. In floating point, adding a
                // finished term and adding its halves in turn can round differently, so the choice
                // of whole is part of the result.
                if constexpr (partsOf<Tap> == 1) return sum + x * re;
                else if constexpr (isInteger<Tap>) return sum + x * re + swapParts(x) * V{-im[0], im[0], -im[0], im[0]};
                else if constexpr (whole) return sum + subAdd(x * re, swapParts(x) * im);
                else return subAdd(sum + x * re, swapParts(x) * im);
            };
            sums = piecewise(plusTerm, sums, samples(k));
        }
        return sums;
    }

    Outputs oneAtATime() const { return added(Outputs(), 0, count); }

    // The terms of whole blocks go to the partial sums in turn; join makes one of those, and the rest follows.
    Outputs inBlocks(int partials, int block, auto join) const
    {
        // Only whole blocks go through the partial sums: 13 terms in blocks of 8 leave terms 8 to
        // 12 to be added to the joined sum one by one, complex ones by halves. With fewer terms
        // than a block the partial sums stay zero and the terms are added in turn.
        const ptrdiff_t end = count / block * block;
        return added(join([&](int i) { return added<true>(Outputs(), i, end, partials); }), end, count);
    }
};

// --- The orders ------------------------------------------------------------------------------------------------------

constexpr auto inTurn = [](auto terms) { return terms.oneAtATime(); };

// Partial sum i takes terms i, i + 8, i + 16 and so on. The brackets fix how rounding falls, so
// rearranging them can change the last bits.
constexpr auto eightByEight = [](auto terms) {
    return terms.inBlocks(8, 8,
                          [](auto s) { return ((s(0) + s(4)) + (s(1) + s(5))) + ((s(2) + s(6)) + (s(3) + s(7))); });
};

// There are four partial sums whatever the block, which only decides where the tail starts. With
// 12 taps fourBy<4> puts the 12 terms into them, three each, while fourBy<8> puts in 8 and adds
// the last 4 in turn.
template <int block>
constexpr auto fourBy =
    [](auto terms) { return terms.inBlocks(4, block, [](auto s) { return (s(0) + s(2)) + (s(1) + s(3)); }); };

// One output, in an order that follows the address of its window: blocks of 16 terms begin on a 32-byte boundary.
template <class Sample>
f64 sumByAddress(const Sample* window, const f64* taps, ptrdiff_t tapsLen)
{
    using V = Vec<f64>;
    // One by one: vectors of terms would wait for the sample that was just stored.
    const auto term = [=](ptrdiff_t k) { return inRegister(f64(read(window + k)) * read(taps + tapsLen - 1 - k)); };
    // Four terms at once. The taps are loaded from the lowest of the four and reversed, so that
    // sample k meets tap tapsLen - 1 - k: with 16 taps and k = 0, taps 12 to 15 are turned into
    // 15, 14, 13, 12.
    const auto terms = [=](ptrdiff_t k) {
        return loadAs<V>(window + k) * reversed<1>(load<V>(taps + tapsLen - 4 - k));
    };
    // The count of 4-byte samples before the next 32-byte boundary: an address 20 past one is 12
    // bytes short of the next, so 3 samples. A window off a 4-byte step cannot meet the boundary,
    // and one too short for a block of 16 after the lead gains nothing from it; both are summed
    // term by term.
    const ptrdiff_t lead = -(std::uintptr_t)window % 32 / 4;
    f64 sum = 0;
    ptrdiff_t k = 0;
    if ((std::uintptr_t)window % 4 == 0 && tapsLen >= lead + 16) {
        for (; k < lead; ++k) sum += term(k);
        // The sum of the lead starts off lane 0 of a, so it is rounded together with the terms of
        // that lane and not added at the end.
        V a = {sum, 0, 0, 0}, b = {};
        for (; k + 16 <= tapsLen; k += 16) {
            a = a + terms(k) + terms(k + 8);
            b = b + terms(k + 4) + terms(k + 12);
        }
        sum = sumOfLanes(a + b);
    }
    for (; k < tapsLen; ++k) sum += term(k);
    return sum;
}
// A tag rather than a function: this order needs the address of the window, which Terms does not
// carry, so the walks recognise it by type.
constexpr struct ByAddress {
} byAddress;

// --- The walks -------------------------------------------------------------------------------------------------------

template <class Order, class Stage, class Data, class Tap>
void sampleBySample(Order order, Stage stage, const Data* src, Data* dst, int n, const Tap* taps, int tapsLen,
                    Data* line, int* index)
{
    using V = Sums<Tap>;
    // Each sample is read and pushed before its output is stored, so src and dst may be the same.
    for (ptrdiff_t i = 0; i < n; ++i) {
        *index = pushSample(read(src + i), line, *index, tapsLen);
        const Data* window = line + *index;
        if constexpr (std::is_same_v<Order, ByAddress>) {
            storeOutput(stage, sumByAddress(window, taps, tapsLen), dst + i);
        } else {
            // One sample fills the register, so its lanes compute the same output and the first is
            // stored. That keeps the order of additions that byPieces has.
            const auto samples = [=](ptrdiff_t k) {
                const Tap x = as<Tap>(read(window + k));
                return repeat<V, partsOf<Tap>>((const Element<V>*)&x);
            };
            const V sums = order(Terms<Tap, decltype(samples)>{samples, taps + tapsLen - 1, tapsLen});
            storeOutput(stage, read((const Tap*)&sums), dst + i);
        }
    }
}

// Samples in the type of the taps that fit the stack. The past of a filter with more than mostTaps would fill a piece.
template <class Tap>
constexpr int pieceLen = (32 << 10) / sizeof(Tap);
template <class Tap>
constexpr int mostTaps = (30 << 10) / sizeof(Tap);

// The sums take the place of the oldest samples, which no later output needs.
template <class Order, class Stage, class Data, class Tap>
[[gnu::flatten]] void byPieces(Order order, Stage stage, const Data* src, Data* dst, int n, const Tap* taps,
                               int tapsLen, Data* line, int* index)
{
    using R = Wrapping<Tap>;
    using V = Lanes<R, 4 * registerLanes<R>>;
    constexpr int width = sizeof(V) / sizeof(Tap);
    // Whole registers of outputs, with one more register of room for the zeros behind the samples.
    // As room is a multiple of width, only the last piece can store sums beyond count, over
    // samples that no further piece needs.
    const int past = tapsLen - 1, room = (pieceLen<Tap> - past - width) / width * width;
    Tap piece[pieceLen<Tap>];
    widenSamples(pastOf(line, *index, tapsLen), piece, past);

    // The line is brought up to date first, as in place the outputs will overwrite src. Samples
    // that would be pushed out again only move the index: n = 10, 4 taps and index 1 skip 6, so at
    // starts from 7 % 4 = 3.
    const int skipped = std::max(n - tapsLen, 0);
    int at = int((s64(*index) + skipped) % tapsLen);
    for (int i = skipped; i < n; ++i) at = pushSample(read(src + i), line, at, tapsLen);
    *index = at;

    for (ptrdiff_t done = 0; done < n; done += room) {
        const ptrdiff_t count = std::min<ptrdiff_t>(room, n - done);
        widenSamples(src + done, piece + past, count);
        // The last register of windows can reach beyond the samples. The zeros give it defined
        // values, and its surplus outputs do not go to dst.
        store((R*)(piece + past + count), V{});
        for (Tap* window = piece; window < piece + count; window += width) {
            const auto samples = [=](ptrdiff_t k) { return load<V>((const R*)(window + k)); };
            store((R*)window, order(Terms<Tap, decltype(samples)>{samples, taps + past, tapsLen}));
        }
        storeOutputs(stage, piece, dst + done, count);
        // The newest samples become the past of the next piece. The ranges can overlap when count
        // is less than past.
        std::memmove(piece, piece + count, past * sizeof(Tap));
    }
}

template <class Order, class Data, class Tap>
[[gnu::noinline]] YrkStatus stateless(Order order, const Data* src, Data* dst, int n, const Tap* taps, int tapsLen,
                                      Data* line, int* index, int scaleFactor = 0, int tapsFactor = 0)
{
    YrkStatus status = checkVectors(n, src, dst);
    if (status == yrkStsOk) status = checkFilter(taps, tapsLen, line, index);
    if (status != yrkStsOk) return status;
    const auto stage = outputOf<FIRForm::stateless, Tap, Data>(scaleFactor, tapsFactor);
    // Pieces would move the windows to other addresses, and with them the order of additions.
    if constexpr (!std::is_same_v<Order, ByAddress>) {
        if (n > 2 && tapsLen <= mostTaps<Tap>) {
            byPieces(order, stage, src, dst, n, taps, tapsLen, line, index);
            return yrkStsOk;
        }
    }
    sampleBySample(order, stage, src, dst, n, taps, tapsLen, line, index);
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksFIR32f_Direct_16s_Sfs(const s16* src, s16* dst, int n, const f32* taps, int len, s16* line, int* at, int sf)               { return stateless(eightByEight, src, dst, n, taps, len, line, at, sf); }
YrkStatus yrksFIR32fc_Direct_16sc_Sfs(const s16c* src, s16c* dst, int n, const f32c* taps, int len, s16c* line, int* at, int sf)         { return stateless(inTurn, src, dst, n, taps, len, line, at, sf); }
// tf stands before the line here but goes last to stateless, behind sf.
YrkStatus yrksFIR32s_Direct_16s_Sfs(const s16* src, s16* dst, int n, const s32* taps, int len, int tf, s16* line, int* at, int sf)       { return stateless(inTurn, src, dst, n, taps, len, line, at, sf, tf); }
YrkStatus yrksFIR32sc_Direct_16sc_Sfs(const s16c* src, s16c* dst, int n, const s32c* taps, int len, int tf, s16c* line, int* at, int sf) { return stateless(inTurn, src, dst, n, taps, len, line, at, sf, tf); }
YrkStatus yrksFIR64f_Direct_16s_Sfs(const s16* src, s16* dst, int n, const f64* taps, int len, s16* line, int* at, int sf)               { return stateless(fourBy<8>, src, dst, n, taps, len, line, at, sf); }
YrkStatus yrksFIR64f_Direct_32f(const f32* src, f32* dst, int n, const f64* taps, int len, f32* line, int* at)                           { return stateless(byAddress, src, dst, n, taps, len, line, at); }
YrkStatus yrksFIR64f_Direct_32s_Sfs(const s32* src, s32* dst, int n, const f64* taps, int len, s32* line, int* at, int sf)               { return stateless(byAddress, src, dst, n, taps, len, line, at, sf); }
YrkStatus yrksFIR64fc_Direct_16sc_Sfs(const s16c* src, s16c* dst, int n, const f64c* taps, int len, s16c* line, int* at, int sf)         { return stateless(inTurn, src, dst, n, taps, len, line, at, sf); }
YrkStatus yrksFIR64fc_Direct_32fc(const f32c* src, f32c* dst, int n, const f64c* taps, int len, f32c* line, int* at)                     { return stateless(fourBy<4>, src, dst, n, taps, len, line, at); }
YrkStatus yrksFIR64fc_Direct_32sc_Sfs(const s32c* src, s32c* dst, int n, const f64c* taps, int len, s32c* line, int* at, int sf)         { return stateless(fourBy<4>, src, dst, n, taps, len, line, at, sf); }

// Each form in place names the same order of additions as its twin above.
YrkStatus yrksFIR32f_Direct_16s_ISfs(s16* x, int n, const f32* taps, int len, s16* line, int* at, int sf)              { return stateless(eightByEight, x, x, n, taps, len, line, at, sf); }
YrkStatus yrksFIR32fc_Direct_16sc_ISfs(s16c* x, int n, const f32c* taps, int len, s16c* line, int* at, int sf)         { return stateless(inTurn, x, x, n, taps, len, line, at, sf); }
YrkStatus yrksFIR32s_Direct_16s_ISfs(s16* x, int n, const s32* taps, int len, int tf, s16* line, int* at, int sf)      { return stateless(inTurn, x, x, n, taps, len, line, at, sf, tf); }
YrkStatus yrksFIR32sc_Direct_16sc_ISfs(s16c* x, int n, const s32c* taps, int len, int tf, s16c* line, int* at, int sf) { return stateless(inTurn, x, x, n, taps, len, line, at, sf, tf); }
YrkStatus yrksFIR64f_Direct_16s_ISfs(s16* x, int n, const f64* taps, int len, s16* line, int* at, int sf)              { return stateless(fourBy<8>, x, x, n, taps, len, line, at, sf); }
YrkStatus yrksFIR64f_Direct_32f_I(f32* x, int n, const f64* taps, int len, f32* line, int* at)                         { return stateless(byAddress, x, x, n, taps, len, line, at); }
YrkStatus yrksFIR64f_Direct_32s_ISfs(s32* x, int n, const f64* taps, int len, s32* line, int* at, int sf)              { return stateless(byAddress, x, x, n, taps, len, line, at, sf); }
YrkStatus yrksFIR64fc_Direct_16sc_ISfs(s16c* x, int n, const f64c* taps, int len, s16c* line, int* at, int sf)         { return stateless(inTurn, x, x, n, taps, len, line, at, sf); }
YrkStatus yrksFIR64fc_Direct_32fc_I(f32c* x, int n, const f64c* taps, int len, f32c* line, int* at)                    { return stateless(fourBy<4>, x, x, n, taps, len, line, at); }
YrkStatus yrksFIR64fc_Direct_32sc_ISfs(s32c* x, int n, const f64c* taps, int len, s32c* line, int* at, int sf)         { return stateless(fourBy<4>, x, x, n, taps, len, line, at, sf); }
