// G.711.
#include <numeric>

#include "support/elementwise.h"

namespace {

int16_t aLawValue(uint8_t byte)
{
    // The XOR restores the alternate bits that A-law inverts. What is left is a sign bit, three
    // bits of segment and four of step.
    const int b = byte ^ 0x55, segment = b >> 4 & 7, step = b & 15;
    // Gives the middle of a step: 0xD5 is step 0 of segment 0 and yields 8, while 0x2A is the last
    // step of segment 7 and yields -(504 << 6) = -32256.
    const int magnitude = segment == 0 ? 16 * step + 8 : (16 * step + 264) << (segment - 1);
    return int16_t(b & 0x80 ? magnitude : -magnitude);
}

int16_t muLawValue(uint8_t byte)
{
    // All bits of a mu-law byte are inverted. 0xFF becomes 0, so t is 132 and the value 0; 0x00
    // becomes 0xFF, so t is 252 << 7 = 32256 and the value -32124.
    const int b = ~byte & 0xFF, t = (8 * (b & 15) + 132) << (b >> 4 & 7);
    return int16_t(b & 0x80 ? 132 - t : t - 132);
}

uint8_t aLawByte(int16_t x)
{
    // Negative values are mirrored by -v - 1, so -1 shares magnitude 0 with 0 and p never exceeds
    // 4095.
    const int v = x >> 3, p = v >= 0 ? v : -v - 1;
    // Finds the first segment whose upper limit (31, 63, 127 and so on to 4095) holds p.
    int segment = 0;
    while (p > (256 << segment >> 3) - 1) ++segment;
    // Segments 0 and 1 have steps of equal width, hence the max. For x = 1000, p is 125, the
    // segment 2 and the step 15, which makes 0x2F and, after the XOR, 0xFA.
    return uint8_t((segment << 4 | (p >> std::max(segment, 1) & 15)) ^ (v >= 0 ? 0xD5 : 0x55));
}

// The sign comes separately, because a small negative float rounds to sample 0 and still has to
// give a negative byte.
uint8_t muLawByte(int16_t x, bool positive)
{
    // Without the limit, 32767 would give 8224 and a ninth segment, making 8 - segment negative.
    const int m = std::min(((x >= 0 ? x : ~x) >> 2) + 33, 8191);
    int segment = 1;
    for (int high = m >> 6; high > 0; high /= 2) ++segment;
    return uint8_t((8 - segment) << 4 | (15 - (m >> segment & 15)) | (positive ? 0x80 : 0));
}

int16_t sampleOf(float x)
{
    const float y = 32768 * x;
    if (std::isnan(y)) return 0;
    // Adding half and cutting off rounds ties away from zero: -2.5 gives -3.
    return int16_t(y > 32767 ? 32767 : y < -32768 ? -32768 : y < 0 ? y - 0.5f : y + 0.5f);
}

template <class T>
std::vector<T> allValues()
{
    std::vector<T> values(std::size_t(1) << 8 * sizeof(T));
    std::iota(values.begin(), values.end(), std::numeric_limits<T>::min());
    return values;
}

// Every value in one call, and some of them for all lengths and places.
template <class D, class S>
void expectCompanded(YrkStatus (*operation)(const S*, D*, int), auto reference, const std::vector<S>& values)
{
    std::vector<D> results(values.size());
    ASSERT_EQ(operation(values.data(), results.data(), int(values.size())), yrkStsOk);
    for (std::size_t i = 0; i < values.size(); ++i) ASSERT_EQ(results[i], reference(values[i])) << show(values[i]);
    expectElementwise<D>(operation, reference, values);
}

TEST(Companding, ExpandsAndCompresses)
{
    expectCompanded<int16_t>(yrksALawToLin_8u16s, aLawValue, allValues<uint8_t>());
    expectCompanded<int16_t>(yrksMuLawToLin_8u16s, muLawValue, allValues<uint8_t>());
    expectCompanded<float>(
        yrksALawToLin_8u32f, [](uint8_t byte) { return aLawValue(byte) / 32768.0f; }, allValues<uint8_t>());
    expectCompanded<float>(
        yrksMuLawToLin_8u32f, [](uint8_t byte) { return muLawValue(byte) / 32768.0f; }, allValues<uint8_t>());
    expectCompanded<uint8_t>(yrksLinToALaw_16s8u, aLawByte, allValues<int16_t>());
    expectCompanded<uint8_t>(
        yrksLinToMuLaw_16s8u, [](int16_t x) { return muLawByte(x, x >= 0); }, allValues<int16_t>());

    std::vector<float> numbers = edges<float>();
    // Steps of half a sample, so every other number is a tie, going slightly past -1 and 1.
    for (int i = -66000; i <= 66000; ++i) numbers.push_back(float(i) / 65536);
    // Nearer to 0 than to -1, but subtracting 0.5 in float rounds to -1, so the expected sample is
    // -1.
    numbers.push_back(-0.49999997f / 32768);
    expectCompanded<uint8_t>(
        yrksLinToALaw_32f8u, [](float x) { return aLawByte(sampleOf(x)); }, numbers);
    expectCompanded<uint8_t>(
        yrksLinToMuLaw_32f8u, [](float x) { return muLawByte(sampleOf(x), x >= 0); }, numbers);
}

// The tables of G.711 for this mostly do what expanding and compressing would; some entries are a step off.
TEST(Companding, ChangesTheLaw)
{
    // Toggled undoes the inverted bits of A-law, so that neighbouring steps differ by one. As no
    // entry may be off by more, stepsOff counts the entries that differ.
    const auto expect = [](auto change, auto viaSamples, int toggled, int stepsOff) {
        for (int i = 0; i < 256; ++i) {
            const uint8_t src = uint8_t(i);
            uint8_t dst;
            ASSERT_EQ(change(&src, &dst, 1), yrkStsOk);
            EXPECT_EQ(dst & 0x80, src & 0x80);
            const int difference = std::abs(((dst ^ toggled) & 0x7F) - ((viaSamples(src) ^ toggled) & 0x7F));
            EXPECT_LE(difference, 1) << i;
            stepsOff -= difference;
        }
        EXPECT_EQ(stepsOff, 0);
    };
    expect(
        yrksALawToMuLaw_8u, [](uint8_t byte) { return muLawByte(aLawValue(byte), true); }, 0, 32);
    expect(
        yrksMuLawToALaw_8u, [](uint8_t byte) { return aLawByte(muLawValue(byte)); }, 0x55, 43);
    const uint8_t aLaw[] = {0xD5, 0x9A}, muLaw[] = {0xAF, 0xCF, 0xAE};
    // The fourth shows a step off: mu-law 0xCF expands to 924, which would compress to 0xF9, but
    // 0xF8 is wanted.
    const uint8_t expected[] = {0xFE, 0xAF, 0x9A, 0xF8, 0x84};
    uint8_t changed[5];
    yrksALawToMuLaw_8u(aLaw, changed, 2);
    yrksMuLawToALaw_8u(muLaw, changed + 2, 3);
    for (int i = 0; i < 5; ++i) EXPECT_EQ(changed[i], expected[i]) << i;
    EXPECT_EQ(yrksALawToMuLaw_8u(nullptr, changed, 1), yrkStsNullPointer);
    EXPECT_EQ(yrksMuLawToALaw_8u(muLaw, changed, 0), yrkStsBadLength);
}

} // namespace
