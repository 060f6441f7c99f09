// Zeros, fills, copies and moves.
#include "support/elementwise.h"
#include "support/repeated.h"

namespace {

template <class T>
void expectFilled(YrkStatus (*zero)(T*, int), YrkStatus (*set)(T, T*, int), T val)
{
    Places places;
    // Takes any fill of the form (dst, len), so zero and set share the same checks of status,
    // guards and values.
    const auto expect = [&](int len, T expected, auto fill) {
        Guarded<T> dst(len, places());
        ASSERT_EQ(fill(dst.data(), len), yrkStsOk);
        ASSERT_TRUE(dst.intact()) << len;
        for (T x : dst.values()) ASSERT_TRUE(same(x, expected)) << show(x) << " for " << show(expected) << ", " << len;
    };
    for (int len : lengths) {
        expect(len, T{}, zero);
        // Binds the value, which set takes first, to bring set into the form of zero.
        expect(len, val, [=](T* dst, int len) { return set(val, dst, len); });
    }

    T dst{};
    EXPECT_EQ(zero(nullptr, 0), yrkStsNullPointer);
    EXPECT_EQ(set(val, nullptr, 0), yrkStsNullPointer);
    // INT32_MIN is the length whose size in bytes would wrap to 0 in 32 bits for types of two
    // bytes or more, so it has to be refused before any such product is used.
    for (int len : {0, -1, INT32_MIN}) {
        EXPECT_EQ(zero(&dst, len), yrkStsBadLength);
        EXPECT_EQ(set(val, &dst, len), yrkStsBadLength);
    }
}

TEST(Blocks, AreFilled)
{
    expectFilled<uint8_t>(yrksZero_8u, yrksSet_8u, 0xA1);
    expectFilled<int16_t>(yrksZero_16s, yrksSet_16s, -0x1234);
    // The two parts of a complex value differ, so a fill that begins with the wrong part, or
    // repeats just one of them, is noticed.
    expectFilled<Yrk16sc>(yrksZero_16sc, yrksSet_16sc, {1, -2});
    expectFilled<float>(yrksZero_32f, yrksSet_32f, -1.5f);
    expectFilled<int32_t>(yrksZero_32s, yrksSet_32s, -0x12345678);
    expectFilled<Yrk32fc>(yrksZero_32fc, yrksSet_32fc, {1.25f, -2.5f});
    expectFilled<Yrk32sc>(yrksZero_32sc, yrksSet_32sc, {3, -4});
    expectFilled<double>(yrksZero_64f, yrksSet_64f, 0.1);
    expectFilled<int64_t>(yrksZero_64s, yrksSet_64s, -0x123456789ABCDEF0);
    expectFilled<Yrk64fc>(yrksZero_64fc, yrksSet_64fc, {0.1, -0.2});
    expectFilled<Yrk64sc>(yrksZero_64sc, yrksSet_64sc, {5, -6});
}

TEST(Blocks, ThatNoCacheHoldsAreFilledPastIt)
{
    for (Place place : {Place{true, 0}, {true, 4}, {true, 3}}) {
        // 25 * 2^20 floats are 100 MiB.
        const int len = 25 << 20;
        Guarded<float> dst(len, place);
        ASSERT_EQ(yrksSet_32f(1.5f, dst.data(), len), yrkStsOk);
        EXPECT_TRUE(dst.intact());
        EXPECT_TRUE(dst.values() == std::vector(len, 1.5f));
    }
}

template <class T>
void expectCopied(YrkStatus (*copy)(const T*, T*, int), YrkStatus (*move)(const T*, T*, int))
{
    std::vector<T> values(1000);
    // Sets the bytes rather than the numbers, so that a copy has to keep whatever bit patterns
    // result. Byte 50 is 2500 / 7 = 357, cut to 101.
    for (std::size_t i = 0; i < sizeof(T) * values.size(); ++i) ((uint8_t*)values.data())[i] = uint8_t(i * i / 7);
    // On separate buffers a move has to do just what a copy does, so both go through the same
    // check with the identity as reference.
    for (auto operation : {copy, move}) {
        expectElementwise<T>(
            operation, [](T x) { return x; }, values);
    }
}

TEST(Blocks, AreCopied)
{
    expectCopied(yrksCopy_8u, yrksMove_8u);
    expectCopied(yrksCopy_16s, yrksMove_16s);
    expectCopied(yrksCopy_16sc, yrksMove_16sc);
    expectCopied(yrksCopy_32f, yrksMove_32f);
    expectCopied(yrksCopy_32s, yrksMove_32s);
    expectCopied(yrksCopy_32fc, yrksMove_32fc);
    expectCopied(yrksCopy_32sc, yrksMove_32sc);
    expectCopied(yrksCopy_64f, yrksMove_64f);
    expectCopied(yrksCopy_64s, yrksMove_64s);
    expectCopied(yrksCopy_64fc, yrksMove_64fc);
    expectCopied(yrksCopy_64sc, yrksMove_64sc);
}

TEST(Blocks, MayOverlapWhenMoved)
{
    const auto expect = [](int len, int from, int to) {
        // One of from and to is 0 in the calls below, so this is just enough for the farther of
        // the two fields.
        std::vector<uint8_t> bytes(len + std::max(from, to));
        // Takes bits 24 to 31 of the product, also where size_t has 64 bits, as the cast drops the
        // rest. Neighbours differ widely (byte 0 is 0, byte 1 is 0x9E), so a move that is off by
        // one shows.
        for (std::size_t i = 0; i < bytes.size(); ++i) bytes[i] = uint8_t(i * 2654435761u >> 24);
        std::vector<uint8_t> expected = bytes;
        // Reads from bytes and writes to another vector, so overlap can't disturb it. It has to
        // come before the move, which changes bytes.
        std::copy_n(bytes.begin() + from, len, expected.begin() + to);
        ASSERT_EQ(yrksMove_8u(bytes.data() + from, bytes.data() + to, len), yrkStsOk);
        ASSERT_EQ(bytes, expected) << len << " bytes from " << from << " to " << to;
    };
    for (int len = 1; len <= 600; ++len) {
        // Lengths up to 600 against these distances give fields that overlap, that just touch (200
        // and 200) and that lie apart.
        for (int distance : {1, 3, 8, 31, 64, 200}) {
            // Moving up, an ascending copy would overwrite source bytes before reading them;
            // moving down, a descending one would.
            expect(len, 0, distance);
            expect(len, distance, 0);
        }
    }
    static const uint8_t readOnly[100] = {};
    // Moving a block onto itself must not write, since a constant array may lie in memory that
    // can't be written.
    EXPECT_EQ(yrksMove_8u(readOnly, (uint8_t*)readOnly, 100), yrkStsOk);
    // Past the cache, where that is allowed.
    const int large = 17 << 20;
    // Nearly complete overlap, an overlap of a single byte, fields that touch, and a gap of three
    // bytes.
    for (int distance : {1, 77, large - 1, large, large + 3}) {
        expect(large, 0, distance);
        expect(large, distance, 0);
    }
}

TEST(Blocks, MayHaveMoreBytesThanAnIntCounts)
{
    const int len = (1 << 29) + 1; // 8 bytes, when counted in 32 bits
    // One element more than len, because the move below reads len elements from the second one on.
    Repeated<double> dst(len + 1);
    const auto holds = [&](double value) {
        // Looking at one period is enough, since the whole length repeats it.
        return std::all_of(dst.data(), dst.data() + dst.period / sizeof(double), [=](double x) { return x == value; });
    };
    EXPECT_EQ(yrksSet_64f(1.5, dst.data(), len), yrkStsOk);
    EXPECT_TRUE(holds(1.5));
    // A move of just the 8 bytes that a 32-bit count leaves would keep this 2 where it is. The
    // full move brings the 1.5 from the next element here.
    dst.data()[10000] = 2;
    EXPECT_EQ(yrksMove_64f(dst.data() + 1, dst.data(), len), yrkStsOk);
    EXPECT_EQ(dst.data()[10000], 1.5);
    EXPECT_EQ(yrksZero_64f(dst.data(), len), yrkStsOk);
    EXPECT_TRUE(holds(0));
}

} // namespace
