// Flips and byte swaps.
#include "support/flipped.h"

namespace {

template <class T>
void expectFlipped(YrkStatus (*outOfPlace)(const T*, T*, int), YrkStatus (*inPlace_)(T*, int))
{
    std::vector<T> values(1001);
    for (std::size_t i = 0; i < values.size(); ++i) {
        // The two parts differ, so swapping them within an element would show.
        if constexpr (Complex<T>) values[i] = {PartOf<T>(i), PartOf<T>(-1.0 - i)};
        else values[i] = T(i * 7);
    }
    // The expected function is the identity, so restoring the order is the task of flippedBack.
    const auto same = [](T x) { return x; };
    expectElementwise<T>(flippedBack{outOfPlace}, same, values);
    expectElementwise<T>(flippedBack{inPlace{inPlace_}}, same, values);
}

TEST(Order, IsTurnedRound)
{
    expectFlipped(yrksFlip_8u, yrksFlip_8u_I);
    expectFlipped(yrksFlip_16u, yrksFlip_16u_I);
    expectFlipped(yrksFlip_32f, yrksFlip_32f_I);
    expectFlipped(yrksFlip_32fc, yrksFlip_32fc_I);
    expectFlipped(yrksFlip_64f, yrksFlip_64f_I);
    expectFlipped(yrksFlip_64fc, yrksFlip_64fc_I);
}

struct Three {
    // A byte array gives the type a size of 3 with no padding, so a vector of them is packed.
    uint8_t bytes[3];
};

template <class T>
void expectSwapped(auto outOfPlace, auto inPlace_)
{
    std::vector<T> values(1001);
    // 37 is odd, so 256 bytes in a row all differ. No element reads the same backwards, and an
    // unswapped one can't pass.
    for (std::size_t i = 0; i < values.size() * sizeof(T); ++i) ((uint8_t*)values.data())[i] = uint8_t(i * 37);
    const auto swapped = [](T x) {
        // Reverses the bytes of the local copy, whatever T is.
        std::reverse((uint8_t*)&x, (uint8_t*)(&x + 1));
        return x;
    };
    expectElementwise<T>(outOfPlace, swapped, values);
    expectElementwise<T>(inPlace{inPlace_}, swapped, values);
}

std::string show(Three x) { return testing::PrintToString(x.bytes); }

TEST(Order, OfBytesIsTurnedRound)
{
    expectSwapped<uint16_t>(yrksSwapBytes_16u, yrksSwapBytes_16u_I);
    expectSwapped<uint32_t>(yrksSwapBytes_32u, yrksSwapBytes_32u_I);
    expectSwapped<uint64_t>(yrksSwapBytes_64u, yrksSwapBytes_64u_I);
    // The functions for three bytes take byte pointers, but len still counts elements.
    expectSwapped<Three>(
        [](auto* src, auto* dst, int len) { return yrksSwapBytes_24u((uint8_t*)src, (uint8_t*)dst, len); },
        [](auto* srcDst, int len) { return yrksSwapBytes_24u_I((uint8_t*)srcDst, len); });
}

TEST(Order, OfThreeBytesIsTurnedRoundPastTheCache)
{
    // A fixed seed gives the same bytes on each run.
    std::mt19937 random(1);
    for (int distance : {0, 1, 3, 14}) {
        std::vector<uint8_t> bytes(3 * (1'500'000 + distance));
        for (uint8_t& byte : bytes) byte = uint8_t(random());
        const int len = int(bytes.size() / 3);
        // src has to be filled before the loop below turns bytes into the expected result.
        Guarded<uint8_t> src(bytes, {true, 0}), dst(bytes.size(), {false, distance});
        // Only the outer two bytes trade places; the middle one stays.
        for (int i = 0; i < len; ++i) std::swap(bytes[3 * i], bytes[3 * i + 2]);
        ASSERT_EQ(yrksSwapBytes_24u(src.data(), dst.data(), len), yrkStsOk);
        EXPECT_TRUE(dst.intact() && dst.values() == bytes) << distance;
        // The same pointer for both operands swaps in place. This overwrites src, so it has to
        // follow the call that reads it into dst.
        ASSERT_EQ(yrksSwapBytes_24u(src.data(), src.data(), len), yrkStsOk);
        EXPECT_TRUE(src.values() == bytes);
        EXPECT_EQ(yrksSwapBytes_24u(nullptr, dst.data(), len), yrkStsNullPointer);
    }
}

} // namespace
