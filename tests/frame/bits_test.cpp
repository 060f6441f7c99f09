// Strings of bits.
#include <gtest/gtest.h>

#include <random>

#include "support/guarded.h"
#include "support/repeated.h"
#include "yrks.h"

namespace {

// The highest bit of a byte comes first, so bit n of the string is bit 7 - n % 8 of byte n / 8:
// 0xA0 gives 1, 0, 1 and five zeros.
std::vector<bool> toBits(const std::vector<uint8_t>& bytes)
{
    std::vector<bool> bits;
    for (int byte : bytes) {
        for (int i = 7; i >= 0; --i) bits.push_back(byte >> i & 1);
    }
    return bits;
}

std::vector<uint8_t> randomBytes(int len)
{
    // Static, so that later calls go on in the sequence; otherwise a source and a destination of
    // equal size would hold the same bytes, and a copy that did nothing would pass.
    static std::mt19937 random(1);
    std::vector<uint8_t> bytes(len);
    for (uint8_t& byte : bytes) byte = uint8_t(random());
    return bytes;
}

// Only the bytes that hold the fields are there to be read and written.
TEST(Bits, AreCopiedBetweenAnyOffsets)
{
    Places places;
    for (int len : {1, 3, 7, 8, 9, 15, 16, 17, 63, 64, 65, 71, 72, 73, 130, 256, 257, 1000}) {
        for (int from = 0; from < 8; ++from) {
            for (int to = 0; to < 8; ++to) {
                // Rounded up to whole bytes: 3 bits from offset 7 take (7 + 3 + 7) / 8 = 2 bytes.
                Guarded<uint8_t> src(randomBytes((from + len + 7) / 8), places());
                Guarded<uint8_t> dst(randomBytes((to + len + 7) / 8), places());
                const std::vector<bool> field = toBits(src.values());
                // Starts from what dst holds, so the bits before and after the field in its first
                // and last byte have to survive.
                std::vector<bool> expected = toBits(dst.values());
                std::copy_n(field.begin() + from, len, expected.begin() + to);
                // Of an offset only the place in a byte counts.
                ASSERT_EQ(yrksCopy_1u(src.data(), from + 8, dst.data(), to + 80, len), yrkStsOk);
                ASSERT_TRUE(dst.intact());
                ASSERT_EQ(toBits(dst.values()), expected) << len << " bits from " << from << " to " << to;
            }
        }
    }

    uint8_t byte = 0;
    // Null pointers are reported ahead of a bad length or offset, as these calls have all of them
    // wrong at once.
    EXPECT_EQ(yrksCopy_1u(nullptr, -1, &byte, 0, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksCopy_1u(&byte, -1, nullptr, 0, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksCopy_1u(&byte, 0, &byte, 0, 0), yrkStsBadLength);
    EXPECT_EQ(yrksCopy_1u(&byte, -1, &byte, 0, 1), yrkStsBadLength);
    EXPECT_EQ(yrksCopy_1u(&byte, 0, &byte, -1, 1), yrkStsBadLength);
}

TEST(Bits, OfCodesArePacked)
{
    std::mt19937 random(1);
    Places places;
    for (int longest : {0, 1, 5, 12, 32, 40}) {
        for (int len : {1, 2, 3, 10, 300}) {
            for (int offset = 0; offset < 8; ++offset) {
                std::vector<uint32_t> codes(len);
                std::vector<int> lengths(len);
                std::vector<bool> packed;
                YrkStatus status = yrkStsOk;
                for (int i = 0; i < len; ++i) {
                    codes[i] = random();
                    // Gives lengths from longest down to -1. With longest 40 some exceed the 32
                    // bits of a code, and with 0 no code has any bits.
                    lengths[i] = longest - int(random() % (longest + 2));
                    // A single length out of range is enough for the warning. The call still packs
                    // everything, taking a negative length as 0 and one above 32 as 32.
                    if (lengths[i] < 0 || lengths[i] > 32) status = yrkWrnCodeLengthClamped;
                    // The low bits of a code go in, highest first: code 6 with length 3 adds 1, 1,
                    // 0. Bits above the length are ignored.
                    for (int bit = std::min(lengths[i], 32) - 1; bit >= 0; --bit) packed.push_back(codes[i] >> bit & 1);
                }
                // When nothing is packed at offset 0, this buffer has no bytes at all.
                Guarded<uint8_t> dst(randomBytes(int(offset + packed.size() + 7) / 8), places());
                std::vector<bool> expected = toBits(dst.values());
                std::copy(packed.begin(), packed.end(), expected.begin() + offset);

                // Starts at -1 because 0 is a count the call may rightly write.
                int written = -1;
                ASSERT_EQ(yrksPackBits_32u8u(codes.data(), lengths.data(), len, dst.data(), offset + 16, &written),
                          status);
                ASSERT_EQ(written, int(packed.size()));
                ASSERT_TRUE(dst.intact());
                ASSERT_EQ(toBits(dst.values()), expected) << len << " codes at " << offset;
            }
        }
    }

    // More bits than an int counts.
    const int len = 1 << 26;
    // 2^26 codes of 32 bits make 2^31 bits, one more than INT32_MAX. The count written then stays
    // at INT32_MAX, while the status is still yrkStsOk.
    Repeated<int> lengths(len);
    Repeated<uint32_t> codes(len), stream(len);
    // Filling one period sets the lengths throughout, as the memory repeats.
    std::fill_n(lengths.data(), lengths.period / sizeof(int), 32);
    int written = 0;
    EXPECT_EQ(yrksPackBits_32u8u(codes.data(), lengths.data(), len, (uint8_t*)stream.data(), 0, &written), yrkStsOk);
    EXPECT_EQ(written, INT32_MAX);

    uint32_t code = 0;
    int length = 1;
    uint8_t dst = 0;
    EXPECT_EQ(yrksPackBits_32u8u(nullptr, &length, 0, &dst, 0, &written), yrkStsNullPointer);
    EXPECT_EQ(yrksPackBits_32u8u(&code, nullptr, 0, &dst, 0, &written), yrkStsNullPointer);
    EXPECT_EQ(yrksPackBits_32u8u(&code, &length, 0, nullptr, 0, &written), yrkStsNullPointer);
    EXPECT_EQ(yrksPackBits_32u8u(&code, &length, 0, &dst, 0, nullptr), yrkStsNullPointer);
    // With the pointers in order, the length of 0 is what gets refused; the next call does the
    // same for a negative offset.
    EXPECT_EQ(yrksPackBits_32u8u(&code, &length, 0, &dst, 0, &written), yrkStsBadLength);
    EXPECT_EQ(yrksPackBits_32u8u(&code, &length, 1, &dst, -1, &written), yrkStsBadLength);
}

} // namespace
