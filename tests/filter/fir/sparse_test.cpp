// The sparse FIR filter.
#include "single_rate_kinds.h"

using namespace fir;

namespace {

// Compares exactly with a plain loop in float, so the order of addition counts as well as the
// values.
TEST(FIRSparse, SumsFromTheLargestPositionInCallsOfAnyLength)
{
    for (const std::vector<int32_t>& positions : {std::vector{0}, {1}, {0, 4}, {3, 4, 17, 90, 91, 200}}) {
        // The positions ascend, so the last one is the largest and tells how many past samples are
        // needed.
        const int count = int(positions.size()), order = positions.back();
        Signal x = noise(order + 1500, 1000, false);
        // Sevenths aren't exact in float, so sums taken in another order would round differently
        // and be noticed.
        for (Value& v : x) v /= 7;
        // The case with two taps starts without a delay line below, which must act like a past of
        // zeros.
        if (count == 2) std::fill_n(x.begin(), order, 0);
        const std::vector<float> taps = as<float>(noise(count, 1000, false)), samples = as<float>(x);
        // The samples before the first output, newest first: samples[order - 1] down to
        // samples[0].
        const std::vector<float> line(samples.rend() - order, samples.rend());

        int size = 0;
        // An order of 0 is refused, so the single tap at position 0 asks for 1.
        ASSERT_EQ(yrksFIRSparseGetStateSize_32f(count, std::max(order, 1), &size), yrkStsOk);
        Guarded<uint8_t> memory(size, places());
        YrksFIRSparseState_32f* state;
        ASSERT_EQ(yrksFIRSparseInit_32f(&state, taps.data(), positions.data(), count,
                                        count == 2 ? nullptr : line.data(), memory.data()),
                  yrkStsOk);
        int at = order;
        // The lengths add up to 1453, within the 1500 samples that follow the past.
        for (int n : {1, 3, 1, 7, 8, 70, 64, 77, 200, 2, 201, 9, 600, 150, 60}) {
            std::vector<float> expected(n);
            for (int i = 0; i < n; ++i)
                for (int k = count - 1; k >= 0; --k) expected[i] += taps[k] * samples[at + i - positions[k]];
            const auto call = [&](float* src, float* dst) { return yrksFIRSparse_32f(src, dst, n, state); };
            // For the order 200, the call of 200 runs in place and that of 201 doesn't.
            const bool inPlace = n <= order; // forbidden, but programs do it
            ASSERT_TRUE(agree(watched<float>(slice(x, at, n), n, inPlace, call), valuesOf(expected)))
                << order << ", " << n;
            at += n;
        }
        EXPECT_TRUE(memory.intact());
    }
}

TEST(FIRSparse, SizesAndRefusals)
{
    int small = 0, large = 0;
    ASSERT_EQ(yrksFIRSparseGetStateSize_32f(1, 1, &small), yrkStsOk);
    ASSERT_EQ(yrksFIRSparseGetStateSize_32f(5, 101, &large), yrkStsOk);
    EXPECT_EQ(small, 128);
    EXPECT_EQ(large, 1024);
    // The null pointer is reported ahead of the bad count and order.
    EXPECT_EQ(yrksFIRSparseGetStateSize_32f(0, 0, nullptr), yrkStsNullPointer);
    for (auto [count, order] : {std::pair{0, 1}, {1, 0}, {1, 1 << 28}, {1 << 27, 1}})
        EXPECT_EQ(yrksFIRSparseGetStateSize_32f(count, order, &small), yrkStsBadTapsLength);

    float x[3] = {};
    // One byte is enough, because each of these calls must be refused before it writes a record.
    uint8_t byte;
    YrksFIRSparseState_32f* state = nullptr;
    const auto init = [&](std::vector<int32_t> positions, int count) {
        return yrksFIRSparseInit_32f(&state, x, positions.data(), count, nullptr, &byte);
    };
    EXPECT_EQ(yrksFIRSparseInit_32f(&state, x, nullptr, 0, nullptr, &byte), yrkStsNullPointer);
    EXPECT_EQ(init({0}, 0), yrkStsBadTapsLength);
    EXPECT_EQ(init({0}, 1 << 27), yrkStsBadTapsLength);
    EXPECT_EQ(init({0, INT32_MAX}, 2), yrkStsBadTapsLength);
    // Positions have to ascend strictly, so a duplicate is refused, as is a negative one below.
    EXPECT_EQ(init({0, 3, 3}, 3), yrkStsBadSparsePositions);
    EXPECT_EQ(init({-1, 2}, 2), yrkStsBadSparsePositions);
    // None of the refused calls may have set the state.
    EXPECT_EQ(state, nullptr);
    EXPECT_EQ(yrksFIRSparse_32f(x, x + 1, 0, nullptr), yrkStsNullPointer);
    // The length is checked before the record is read; the byte only supplies an address that
    // isn't null.
    EXPECT_EQ(yrksFIRSparse_32f(x, x + 1, 0, (YrksFIRSparseState_32f*)&byte), yrkStsBadLength);
}

} // namespace
