// Filters without a record: 16-bit taps whose a0 is a power of two, and a delay line of the caller's.
#include <cmath>

#include "kernels.h"

using namespace yrk;
using namespace yrk::iir;

namespace {

// count filters of one order in a row: one of any order, or sections of order 2.
struct Cascade {
    // Each filter has b0..bN and then a0..aN, so a section of order 2 takes 6 elements, and a0 of
    // the second section is taps[9].
    const s16* taps;
    int order, count;
    s32* dlyLine;

    // Widened before the sum and the product, so that a huge order can't overflow an int.
    std::ptrdiff_t length() const { return 2 * (std::ptrdiff_t(order) + 1); }
    s16 b(int s, int k) const { return read(taps + s * length() + k); }
    s16 a(int s, int k) const { return read(taps + s * length() + order + 1 + k); }
    // The place of a0 holds the exponent of its power of two, not its value: 3 there means a
    // division by 8.
    int exponent(int s) const { return a(s, 0); }
    s32* d(int s, int k) const { return dlyLine + std::ptrdiff_t(s) * order + k; }

    YrkStatus check(auto*... vectors) const
    {
        // A bad order wins over a null pointer. The exponents may be read only after this has
        // passed.
        if (order < 1 || count < 1) return yrkStsBadFilterOrder;
        return !taps || !dlyLine || (!vectors || ...) ? yrkStsNullPointer : yrkStsOk;
    }
    YrkStatus checkExponents() const
    {
        for (int s = 0; s < count; ++s)
            if (exponent(s) < 0) return yrkStsBadTapScale;
        return yrkStsOk;
    }
};

// --- One sample: integers that wrap ----------------------------------------------------------------------------------

u32 shiftedToNearestEven(u32 sum, int shift)
{
    // A shift of 0 has no half to add, and shift - 1 would be negative below.
    if (shift == 0) return sum;
    // The quotient is at most a half in size here, which rounds to 0. C++ leaves such a shift
    // undefined.
    if (shift >= 32) return 0;
    // Adds just under a half, and one more if the quotient is odd, so ties go to even. By a shift
    // of 2, 6 becomes 8 >> 2 = 2, and 10 becomes 11 >> 2 = 2. The cast makes the shift keep the
    // sign.
    return s32(sum + (sum >> shift & 1) + (u32(1) << (shift - 1)) - 1) >> shift;
}

YrkStatus filterOne(s16 src, s16* dst, const Cascade& filter)
{
    YrkStatus status = filter.check(dst);
    if (status == yrkStsOk) status = filter.checkExponents();
    if (status != yrkStsOk) return status;
    // Unsigned from here on, as signed sums that overflow would be undefined.
    u32 x = src;
    for (int s = 0; s < filter.count; ++s) {
        const u32 y = shiftedToNearestEven(filter.b(s, 0) * x + read(filter.d(s, 0)), filter.exponent(s));
        for (int k = 1; k <= filter.order; ++k) {
            const u32 later = k < filter.order ? read(filter.d(s, k)) : 0;
            // Slot k - 1 is written after slot k was read, so the line moves up in place. Its
            // values keep the scale of the taps: only y is shifted.
            write(filter.d(s, k - 1), s32(filter.b(s, k) * x - filter.a(s, k) * y + later));
        }
        // The next section gets all 32 bits; only the last result is narrowed to 16.
        x = y;
    }
    write(dst, narrowed<s16>(s32(x)));
    return yrkStsOk;
}

YrkStatus filterOne(s16* srcDst, const Cascade& filter)
{
    // The sample has to be read before the other checks, so here a null pointer wins over a bad
    // order.
    return srcDst ? filterOne(read(srcDst), srcDst, filter) : yrkStsNullPointer;
}

// --- Blocks: floats, in a record that lasts for the call -------------------------------------------------------------

// 2^exponent, and with a sign of -1 its reciprocal.
f32 unitOf(const Cascade& filter, int s, int sign = 1)
{
    // The limit of 126 keeps both the power and its reciprocal normal floats.
    return powerOfTwo_32f(sign * std::min(filter.exponent(s), 126));
}

void fillRecord(Record<f32>& record, const Cascade& filter)
{
    f32 *taps = record.pTaps, *d = record.pDlyLine;
    for (int s = 0; s < filter.count; ++s) {
        const f32 unit = unitOf(filter, s, -1);
        // a0 itself isn't stored, as the division makes it 1. With an exponent of 3, a tap of 12
        // becomes 1.5 and a delay of 20 becomes 2.5.
        for (int k = 0; k <= filter.order; ++k) *taps++ = filter.b(s, k) * unit;
        for (int k = 1; k <= filter.order; ++k) *taps++ = filter.a(s, k) * unit;
        for (int k = 0; k < filter.order; ++k) *d++ = f32(read(filter.d(s, k))) * unit;
    }
}

// Cascades round halves to even, the others away from zero.
s32 wholeDelay(f64 value, Form form)
{
    if (std::isnan(value)) return 0;
    return form == biquads ? truncatedTo<s32>(roundEven(broadcast<Vec<f64>>(value))[0]) : halfAwayTo<s32>(value);
}

YrkStatus filterBlock(const s16* src, s16* dst, int len, Form form, const Cascade& filter)
{
    YrkStatus status = filter.check(src, dst);
    // One filter reports a bad exponent before a bad length. A cascade reports it only after its
    // size and memory have been settled.
    if (status == yrkStsOk && form == arbitraryOrder) status = filter.checkExponents();
    if (status != yrkStsOk) return status;
    if (len < 1) return yrkStsBadLength;

    const Kind kind = IIR32f_16s::kind(form);
    const int count = form == biquads ? filter.count : filter.order, size = ownsIIRGetStateSize<f32>(kind, count);
    if (size == 0) return yrkStsBadFilterOrder;
    const Scratch block(size - boundary);
    if (!block) return yrkStsNoMemory;
    if (status = filter.checkExponents(); status != yrkStsOk) return status;

    Record<f32>& record = *layOutRecord<f32>(kind, count, block.bytes());
    fillRecord(record, filter);
    // Building them can take longer than filtering a short call, which has no use for them.
    if (!runsPerSample(record, std::min(len, chunkLength)))
        buildBlocks(record, form == biquads ? LookAhead::factored : LookAhead::termByTerm);
    ownsIIRChunked(src, dst, len, record, 0);
    const f32* d = record.pDlyLine;
    // Multiplies the scale back in, so 2.5 is 20 again with an exponent of 3. The caller's line is
    // written only here, so an early error leaves it alone.
    for (int s = 0; s < filter.count; ++s)
        for (int k = 0; k < filter.order; ++k) write(filter.d(s, k), wholeDelay(*d++ * unitOf(filter, s), form));
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksIIR_Direct_16s(const s16* src, s16* dst, int len, const s16* taps, int order, s32* line)
    { return filterBlock(src, dst, len, arbitraryOrder, {taps, order, 1, line}); }
YrkStatus yrksIIR_Direct_16s_I(s16* x, int len, const s16* taps, int order, s32* line)
    { return filterBlock(x, x, len, arbitraryOrder, {taps, order, 1, line}); }
// Sections have order 2, so numBq of them read 6 * numBq taps and keep 2 * numBq delays.
YrkStatus yrksIIR_BiQuadDirect_16s(const s16* src, s16* dst, int len, const s16* taps, int numBq, s32* line)
    { return filterBlock(src, dst, len, biquads, {taps, 2, numBq, line}); }
YrkStatus yrksIIR_BiQuadDirect_16s_I(s16* x, int len, const s16* taps, int numBq, s32* line)
    { return filterBlock(x, x, len, biquads, {taps, 2, numBq, line}); }

YrkStatus yrksIIROne_Direct_16s(s16 src, s16* dst, const s16* taps, int order, s32* line)       { return filterOne(src, dst, {taps, order, 1, line}); }
YrkStatus yrksIIROne_Direct_16s_I(s16* x, const s16* taps, int order, s32* line)                { return filterOne(x, {taps, order, 1, line}); }
YrkStatus yrksIIROne_BiQuadDirect_16s(s16 src, s16* dst, const s16* taps, int numBq, s32* line) { return filterOne(src, dst, {taps, 2, numBq, line}); }
YrkStatus yrksIIROne_BiQuadDirect_16s_I(s16* x, const s16* taps, int numBq, s32* line)          { return filterOne(x, {taps, 2, numBq, line}); }
