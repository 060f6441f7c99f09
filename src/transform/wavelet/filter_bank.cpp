// Two-channel filter banks: analysis into a low and a high band of half the rate, and synthesis from them.
//
// An output is summed in the same order whether it is computed alone or in a register, from the delay line or from the
// caller's samples. So results don't depend on how a signal is cut into calls.
#include "record.h"

#include "yrks/frame.h"

using namespace yrk;

namespace {

using V = Vec<f32>;
constexpr int lanes = waveletLanes;

// Calls block<registers>(i) for outputs i on, up to count: many registers at a time to keep the adders busy, then
// single ones, of which the last ends with the outputs.
template <int most = 4, class Block>
void inRegisters(std::ptrdiff_t count, Block block)
{
    std::ptrdiff_t i = 0;
    for (; i + most * lanes <= count; i += most * lanes) block.template operator()<most>(i);
    for (; i < count; i += lanes) block.template operator()<1>(std::min(i, count - lanes));
}

// Four taps are too few to pay for a loop over them. This stands in for such a channel, and lets them stay in
// registers.
struct FourTaps {
    static constexpr int pairs = 2;
    static constexpr bool firstIsFiller = false, lastIsFiller = false;
    f32 taps[4];

    static bool fits(const WaveletChannel& c) { return c.pairs == pairs && !c.firstIsFiller && !c.lastIsFiller; }
    explicit FourTaps(const WaveletChannel& c) { std::copy_n(c.taps, 4, taps); }
};

// --- Analysis --------------------------------------------------------------------------------------------------------

// dst[i] = the sum of taps[k] * src[2 i + k]. Neighbouring lanes sum the even and the odd taps of one output.
template <class Channel>
WHOLE void decimate(const Channel channel, const f32* src, f32* dst, std::ptrdiff_t count)
{
    const f32* taps = channel.taps;
    if (count < lanes) {
        for (std::ptrdiff_t i = 0; i < count; ++i, src += 2) {
            f32 even = (channel.firstIsFiller ? 0 : read(src)) * taps[0], odd = read(src + 1) * taps[1];
            for (int k = 2; k < 2 * channel.pairs; k += 2) {
                even += read(src + k) * taps[k];
                odd += read(src + k + 1) * taps[k + 1];
            }
            write(dst + i, even + odd);
        }
        return;
    }
    const s32 realTaps[] = {channel.firstIsFiller ? 0 : -1, -1};
    const V first = repeat<V, 2>(taps), meetsFirst = repeat<V, 2>((const f32*)realTaps);
    inRegisters(count, [=]<int registers>(std::ptrdiff_t i) {
        const f32* x = src + 2 * i;
        V sums[2 * registers];
        unrolled<0, 2 * registers - 1>([&](int r) { sums[r] = keepBits(load<V>(x + r * lanes), meetsFirst) * first; });
        for (std::ptrdiff_t k = 2; k < 2 * channel.pairs; k += 2) {
            const V pair = repeat<V, 2>(taps + k);
            unrolled<0, 2 * registers - 1>([&](int r) { sums[r] += load<V>(x + k + r * lanes) * pair; });
        }
        unrolled<0, registers - 1>([&](int r) {
            const V a = sums[2 * r], b = sums[2 * r + 1];
            store(dst + i + r * lanes, everySecond<0>(a, b) + everySecond<1>(a, b));
        });
    });
}

void ownsWTFwdChannel_32f(WaveletChannel& channel, const f32* src, f32* dst, std::ptrdiff_t count)
{
    SlidingLine& line = channel.line;
    const std::ptrdiff_t head = std::min<std::ptrdiff_t>(count, alignUp((line.past + 1) / 2, lanes));
    const auto filter = [&](const f32* from, std::ptrdiff_t first, std::ptrdiff_t end) {
        if (FourTaps::fits(channel)) decimate(FourTaps(channel), from, dst + first, end - first);
        else decimate(channel, from, dst + first, end - first);
    };
    if (head > 0) filter(line.join(src, 2 * head), 0, head);
    if (count > head) filter(src + 2 * head - line.past, head, count);
    line.advance(src, 2 * count);
}

// --- Synthesis -------------------------------------------------------------------------------------------------------

// A channel, and the sample that meets its first pair of taps in the first outputs.
template <class Channel>
struct Band {
    Channel channel;
    const f32* src;
};

// The sums of the even and the odd outputs for one sample (W is f32) or a few registers of them.
template <class W, int count>
struct Interpolated {
    W even[count], odd[count];

    explicit Interpolated(f32 zero)
    {
        unrolled<0, count - 1>([&](int r) { even[r] = odd[r] = zero - W{}; });
    }

    static W samplesAt(const f32* p)
    {
        if constexpr (std::is_same_v<W, f32>) return read(p);
        else return load<W>(p);
    }

    // Adds taps[2 k] * src[i - k] to the even outputs, and taps[2 k + 1] * src[i - k] to the odd ones.
    void add(const auto& band, std::ptrdiff_t i)
    {
        const auto& channel = band.channel;
        const auto step = [&](std::ptrdiff_t k, bool toEven, bool toOdd) {
            const f32 evenTap = channel.taps[2 * k], oddTap = channel.taps[2 * k + 1];
            unrolled<0, count - 1>([&](int r) {
                const W x = inRegister(samplesAt(band.src + i - k + r * lanes));
                if (toEven) even[r] += x * evenTap;
                if (toOdd) odd[r] += x * oddTap;
            });
        };
        const int end = channel.pairs - channel.lastIsFiller;
        if (channel.firstIsFiller) step(0, false, true);
        for (std::ptrdiff_t k = channel.firstIsFiller; k < end; ++k) step(k, true, true);
        if (channel.lastIsFiller) step(end, true, false);
    }
};

// Two outputs for each of count samples of both bands.
template <class Channel>
WHOLE void interpolate(const Band<Channel> low, const Band<Channel> high, f32* dst, std::ptrdiff_t count)
{
    constexpr bool fourTaps = std::is_same_v<Channel, FourTaps>;
    // What adds -0 the compiler leaves out. Other channels may have no tap for an output, which is +0 then.
    constexpr f32 zero = fourTaps ? -0.0f : 0.0f;
    if (count < lanes) {
        for (std::ptrdiff_t i = 0; i < count; ++i) {
            Interpolated<f32, 1> sums(zero);
            sums.add(low, i);
            sums.add(high, i);
            write(dst + 2 * i, sums.even[0]);
            write(dst + 2 * i + 1, sums.odd[0]);
        }
        return;
    }
    constexpr int most = fourTaps ? 1 : 4; // the taps of both bands take half of all registers
    inRegisters<most>(count, [=]<int registers>(std::ptrdiff_t i) {
        Interpolated<V, registers> sums(zero);
        sums.add(low, i);
        sums.add(high, i);
        unrolled<0, registers - 1>(
            [&](int r) { store(dst + 2 * (i + r * lanes), interleaved(sums.even[r], sums.odd[r])); });
    });
}

// A channel's input to a call: the head lies behind the past samples in its line, the rest where the caller has it.
class Input {
public:
    Input(WaveletChannel& channel, const f32* src, std::ptrdiff_t count)
        : head(std::min<std::ptrdiff_t>(count, alignUp(channel.line.past, lanes))), channel(channel), src(src),
          joined(channel.line.join(src, head) + channel.line.past), delay(channel.line.past - (channel.pairs - 1))
    {
    }
    template <class Channel>
    Band<Channel> from(std::ptrdiff_t i) const
    {
        return {Channel(channel), (i < head ? joined : src) + i - delay};
    }

    const std::ptrdiff_t head;

private:
    const WaveletChannel& channel;
    const f32 *src, *joined;
    std::ptrdiff_t delay;
};

void synthesiseFloats(WaveletRecord& record, const f32* srcLow, const f32* srcHigh, f32* dst, std::ptrdiff_t count)
{
    const Input low(record.low, srcLow, count), high(record.high, srcHigh, count);
    std::ptrdiff_t done = 0;
    for (const std::ptrdiff_t end : {std::min(low.head, high.head), std::max(low.head, high.head), count}) {
        if (end == done) continue;
        if (FourTaps::fits(record.low) && FourTaps::fits(record.high))
            interpolate(low.from<FourTaps>(done), high.from<FourTaps>(done), dst + 2 * done, end - done);
        else interpolate(low.from<WaveletChannel>(done), high.from<WaveletChannel>(done), dst + 2 * done, end - done);
        done = end;
    }
    record.low.line.advance(srcLow, count);
    record.high.line.advance(srcHigh, count);
}

// --- The operations --------------------------------------------------------------------------------------------------

// Integers pass through a buffer of floats, so many pairs of them at a time.
constexpr int pairsAtOnce = 512;

template <class State, class T>
YrkStatus analyse(State* record, const T* src, f32* low, f32* high, int count,
                  YrkStatus (*widen)(const T*, f32*, int) = nullptr)
{
    if (const YrkStatus status = checkWaveletRecord(record, src, low, high)) return status;
    if (count < 1) return yrkStsBadLength;
    const auto bothChannels = [=](const f32* samples, std::ptrdiff_t first, int n) {
        ownsWTFwdChannel_32f(record->low, samples, low + first, n);
        ownsWTFwdChannel_32f(record->high, samples, high + first, n);
    };
    if constexpr (std::is_same_v<T, f32>) {
        bothChannels(src, 0, count);
    } else {
        alignas(64) f32 samples[2 * pairsAtOnce];
        for (std::ptrdiff_t i = 0; i < count; i += pairsAtOnce) {
            const int n = std::min(count - int(i), pairsAtOnce);
            widen(src + 2 * i, samples, 2 * n);
            bothChannels(samples, i, n);
        }
    }
    return yrkStsOk;
}

template <class State, class T>
YrkStatus synthesise(State* record, const f32* low, const f32* high, int count, T* dst,
                     YrkStatus (*narrow)(const f32*, T*, int, YrkRoundMode, int) = nullptr)
{
    if (const YrkStatus status = checkWaveletRecord(record, low, high)) return status;
    if (count < 1) return yrkStsBadLength;
    if (!dst) return yrkStsNullPointer;
    if constexpr (std::is_same_v<T, f32>) {
        synthesiseFloats(*record, low, high, dst, count);
    } else {
        alignas(64) f32 samples[2 * pairsAtOnce];
        for (std::ptrdiff_t i = 0; i < count; i += pairsAtOnce) {
            const int n = std::min(count - int(i), pairsAtOnce);
            synthesiseFloats(*record, low + i, high + i, samples, n);
            narrow(samples, dst + 2 * i, 2 * n, yrkRoundNearestEven, 0);
        }
    }
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksWTFwd_32f(const f32* src, f32* low, f32* high, int len, YrksWTFwdState_32f* rec)       { return analyse(rec, src, low, high, len); }
YrkStatus yrksWTFwd_8u32f(const u8* src, f32* low, f32* high, int len, YrksWTFwdState_8u32f* rec)    { return analyse(rec, src, low, high, len, yrksConvert_8u32f); }
YrkStatus yrksWTFwd_8s32f(const s8* src, f32* low, f32* high, int len, YrksWTFwdState_8s32f* rec)    { return analyse(rec, src, low, high, len, yrksConvert_8s32f); }
YrkStatus yrksWTFwd_16u32f(const u16* src, f32* low, f32* high, int len, YrksWTFwdState_16u32f* rec) { return analyse(rec, src, low, high, len, yrksConvert_16u32f); }
YrkStatus yrksWTFwd_16s32f(const s16* src, f32* low, f32* high, int len, YrksWTFwdState_16s32f* rec) { return analyse(rec, src, low, high, len, yrksConvert_16s32f); }

YrkStatus yrksWTInv_32f(const f32* low, const f32* high, int len, f32* dst, YrksWTInvState_32f* rec)       { return synthesise(rec, low, high, len, dst); }
YrkStatus yrksWTInv_32f8u(const f32* low, const f32* high, int len, u8* dst, YrksWTInvState_32f8u* rec)    { return synthesise(rec, low, high, len, dst, yrksConvert_32f8u_Sfs); }
YrkStatus yrksWTInv_32f8s(const f32* low, const f32* high, int len, s8* dst, YrksWTInvState_32f8s* rec)    { return synthesise(rec, low, high, len, dst, yrksConvert_32f8s_Sfs); }
YrkStatus yrksWTInv_32f16u(const f32* low, const f32* high, int len, u16* dst, YrksWTInvState_32f16u* rec) { return synthesise(rec, low, high, len, dst, yrksConvert_32f16u_Sfs); }
YrkStatus yrksWTInv_32f16s(const f32* low, const f32* high, int len, s16* dst, YrksWTInvState_32f16s* rec) { return synthesise(rec, low, high, len, dst, yrksConvert_32f16s_Sfs); }
