// Channels into frames and back.
#include <numeric>

#include "support/control.h"
#include "support/elementwise.h"

namespace {

// A 24-bit sample, low byte first. Made of bytes alone, it has no padding, so an array of them can
// be passed on as the packed bytes that the 24s functions take.
struct Int24 {
    uint8_t bytes[3];
    // Keeps the low 24 bits: -2 becomes FE FF FF.
    Int24(int value = 0) : bytes{uint8_t(value), uint8_t(value >> 8), uint8_t(value >> 16)} {}
    // Only the top byte is read as signed and carries the sign: FE FF FF gives -65536 + 65280 +
    // 254 = -2.
    operator int() const { return int8_t(bytes[2]) * 65536 + bytes[1] * 256 + bytes[0]; }
};

// Limits to -1..1. A NaN fails the comparison and so comes out as 1.
double fraction(float x) { return x < 1 ? std::max(x, -1.0f) : 1; }

// A NaN ends up as 32767 here too. nearbyint follows the current rounding mode, so this and the
// two functions below are references only while that is to nearest, where 2.5 gives 2.
int16_t toInteger(float x) { return int16_t(x < 32767 ? std::nearbyint(std::max(x, -32768.0f)) : 32767); }
// Spreads -1..1 over the whole range: 1 gives 32767, -1 gives -32768, and 0 gives -0.5, a tie that
// goes to 0.
int16_t to16Bits(float x) { return toInteger(float(fraction(x)) * 32767.5f - 0.5f); }
// Computed in double, which holds the product exactly; a float would round it before nearbyint
// does.
Int24 to24Bits(float x) { return int(std::nearbyint(fraction(x) * 8388607.5 - 0.5)); }
// Undoes to16Bits: about (x + 0.5) / 32767.5, so 32767 comes back as 1 and -32768 as -1.
float from16Bits(int16_t x) { return x * 0x1.0001p-15f + 0x1.0001p-16f; }
float from24Bits(Int24 x) { return float(int(x) * 1.19209296656209e-07 + 5.96046483281045e-08); }

// Every shape of frames and channels, in places that are watched: join writes frames by toFrame, split channels by
// toChannel, unless it is missing.
template <class Sample>
void expectOrder(auto join, auto toFrame, auto split, auto toChannel)
{
    std::vector<float> numbers = edges<float>();
    // The first series runs from about -1.29 to 1.26 and the second from -40020 to 39019.5, so
    // each passes both limits of the conversion it suits.
    for (int i = -40; i < 40; ++i) numbers.push_back(float(i) / 31), numbers.push_back(float(i) * 1000.5f);
    Places places;
    for (int nCh = 1; nCh <= 12; ++nCh) {
        for (int len : {1, 2, 7, 8, 9, 15, 16, 17, 40, 100}) {
            // The buffers are held by pointer, so they stay where list points while this vector
            // grows.
            std::vector<std::unique_ptr<Guarded<float>>> channels;
            std::vector<float*> list;
            for (int c = 0; c < nCh; ++c) {
                // Channels start at different numbers, so that mixing them up shows.
                channels.push_back(std::make_unique<Guarded<float>>(taken(numbers, c * 17 + len, len), places()));
                list.push_back(channels.back()->data());
            }
            Guarded<Sample> frames(nCh * len, places());
            ASSERT_EQ(join(list.data(), nCh, len, frames.data()), yrkStsOk);
            ASSERT_TRUE(frames.intact());
            const std::vector<Sample> samples = frames.values();
            for (int c = 0; c < nCh; ++c) {
                const std::vector<float> channel = channels[c]->values();
                for (int i = 0; i < len; ++i) {
                    // Sample i of channel c lies at i * nCh + c: with 3 channels, frame 2 of
                    // channel 1 is sample 7.
                    ASSERT_EQ(int(samples[i * nCh + c]), int(toFrame(channel[i])))
                        << channel[i] << " of frame " << i << " of " << len << ", channel " << c << " of " << nCh;
                }
            }
            // Dropped at compile time when split is nullptr, as calling that would not compile.
            if constexpr (!std::is_null_pointer_v<decltype(split)>) {
                // Overwrites the channels that join has read, so this has to follow the comparison
                // above.
                ASSERT_EQ(split(frames.data(), list.data(), nCh, len), yrkStsOk);
                for (int c = 0; c < nCh; ++c) {
                    ASSERT_TRUE(channels[c]->intact());
                    const std::vector<float> channel = channels[c]->values();
                    for (int i = 0; i < len; ++i) {
                        ASSERT_EQ(channel[i], toChannel(samples[i * nCh + c]))
                            << "frame " << i << " of " << len << ", channel " << c << " of " << nCh;
                    }
                }
            }
        }
    }

    float number = 0;
    float* list[] = {&number, nullptr};
    Sample frames[2];
    // The calls below fix the order of checks: frames first, then the counts, then the list, then
    // its entries. The null second entry counts with two channels and is ignored with one.
    const auto expect = [&](YrkStatus status, Sample* frames, float** list, int nCh, int len) {
        EXPECT_EQ(join(list, nCh, len, frames), status);
        if constexpr (!std::is_null_pointer_v<decltype(split)>) {
            EXPECT_EQ(split(frames, list, nCh, len), status);
        }
    };
    expect(yrkStsNullPointer, nullptr, list, 0, 0);
    expect(yrkStsBadLength, frames, nullptr, 0, 1);
    expect(yrkStsBadLength, frames, nullptr, 1, 0);
    expect(yrkStsNullPointer, frames, nullptr, 1, 1);
    expect(yrkStsNullPointer, frames, list, 2, 1);
    expect(yrkStsOk, frames, list, 1, 1);
}

const auto join24 = [](auto* list, int nCh, int len, Int24* dst) {
    return yrksJoinScaled_32f24s_D2L(list, nCh, len, (uint8_t*)dst);
};
const auto split24 = [](const Int24* src, auto* list, int nCh, int len) {
    return yrksSplitScaled_24s32f_D2L((const uint8_t*)src, list, nCh, len);
};

TEST(Channels, AreJoinedAndSplit)
{
    expectOrder<int16_t>(yrksJoin_32f16s_D2L, toInteger, nullptr, nullptr);
    expectOrder<int16_t>(yrksJoinScaled_32f16s_D2L, to16Bits, yrksSplitScaled_16s32f_D2L, from16Bits);
    expectOrder<Int24>(join24, to24Bits, split24, from24Bits);
}

// Also where the caller rounds otherwise: joining always rounds to nearest.
template <class Sample>
void expectUnchanged(const std::vector<Sample>& samples, auto split, auto join)
{
    const int len = int(samples.size()) / 4;
    std::vector<float> numbers(samples.size());
    float* const list[] = {&numbers[0], &numbers[len], &numbers[2 * len], &numbers[3 * len]};
    ASSERT_EQ(split(samples.data(), list, 4, len), yrkStsOk);
    // The lowest and highest sample have to land exactly on -1 and 1.
    EXPECT_EQ(*std::min_element(numbers.begin(), numbers.end()), -1);
    EXPECT_EQ(*std::max_element(numbers.begin(), numbers.end()), 1);
    for (Control mode : {towardZero, up, toNearest}) {
        std::vector<Sample> again(samples.size());
        const Under control(mode);
        ASSERT_EQ(join(list, 4, len, again.data()), yrkStsOk);
        ASSERT_TRUE(std::memcmp(samples.data(), again.data(), samples.size() * sizeof(Sample)) == 0) << mode;
    }
}

TEST(Channels, ComeBackUnchanged)
{
    std::vector<int16_t> all16(1 << 16);
    std::iota(all16.begin(), all16.end(), INT16_MIN);
    expectUnchanged(all16, yrksSplitScaled_16s32f_D2L, yrksJoinScaled_32f16s_D2L);
    std::vector<Int24> all24(1 << 24);
    // Values from 2^23 up stand for the negative samples: 0x800000 reads back as -8388608.
    for (int i = 0; i < 1 << 24; ++i) all24[i] = i;
    expectUnchanged(all24, split24, join24);
}

TEST(Channels, AreJoinedToNearestInEveryMode)
{
    // -1e-30, scaled and less 0.5, is -0.5 to nearest, a tie that goes to 0; rounding down at each
    // step would give -1. Unscaled, 2.7 has to give 3 even where the caller rounds toward zero.
    float numbers[] = {0.3f, -1e-23f, -1e-30f, 2.7f, -2.5f};
    float* const list[] = {numbers};
    // The last argument only names the sample type.
    const auto expectSame = [&]<class Sample>(auto join, auto toFrame, Sample) {
        for (Control mode : {down, up, towardZero}) {
            Sample samples[5];
            {
                // This scope ends before toFrame runs, because the reference itself needs rounding
                // to nearest.
                const Under control(mode);
                ASSERT_EQ(join(list, 1, 5, samples), yrkStsOk);
            }
            for (int i = 0; i < 5; ++i) EXPECT_EQ(int(samples[i]), int(toFrame(numbers[i]))) << mode << " " << i;
        }
    };
    expectSame(yrksJoin_32f16s_D2L, toInteger, int16_t());
    expectSame(yrksJoinScaled_32f16s_D2L, to16Bits, int16_t());
    expectSame(join24, to24Bits, Int24());
}

} // namespace
