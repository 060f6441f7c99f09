// The filter with few taps at any delays.
#include "filters.h"

namespace {

using Positions = std::vector<int32_t>;

TEST(IIRSparse, GivesTheBitsOfItsEquationHoweverTheSignalIsDivided)
{
    const std::pair<Positions, Positions> cases[] = {
        {{0}, {1}},         {{0, 3, 7}, {2, 5}},       {{2}, {3, 40}},         {{0, 1}, {4, 9}}, {{5, 60}, {7, 8}},
        {{0, 35}, {8, 11}}, {{0, 1, 2}, {31, 32, 70}}, {{0, 113}, {225, 556}}, {{1}, {32}},      {{3, 18}, {2, 7}}};
    for (const auto& [pb, pa] : cases)
        for (bool atRest : {true, false}) {
            // Positions rise, so the last one on each side tells how far back the filter reaches.
            const int nB = pb.size(), nA = pa.size(), orderB = pb.back(), orderA = pa.back();
            const auto taps = noise<float>(nB + nA, 0.3), start = noise<float>(orderB + orderA, atRest ? 0 : 1);
            Positions positions = pb;
            positions.insert(positions.end(), pa.begin(), pa.end());
            int size = 0;
            ASSERT_EQ(yrksIIRSparseGetStateSize_32f(nB, nA, orderB, orderA, &size), yrkStsOk);
            // For one tap on each side with orders 0 and 1 this is 64 + 16 + 80 = 160 bytes.
            EXPECT_EQ(size, 32 * ((nB + 3) / 4 + (nA + 3) / 4) + (orderB + orderA + 2) / 2 * 16 + 80);
            Guarded<uint8_t> buffer(size, places());
            Guarded<float> givenTaps(taps, places()), givenStart(start, places());
            Guarded<int32_t> givenPositions(positions, places());
            YrksIIRSparseState_32f* state;
            ASSERT_EQ(yrksIIRSparseInit_32f(&state, givenTaps.data(), givenPositions.data(), nB, nA,
                                            atRest ? nullptr : givenStart.data(), buffer.data()),
                      yrkStsOk);

            // The start holds the past inputs and then the past outputs, each newest first. With
            // orders 2 and 3, start[0] is x[-1] and start[2] is y[-1]. Reversing both puts the
            // newest at the back, where new samples are appended.
            std::vector<float> xs(start.rend() - orderB, start.rend()), ys(start.rbegin(), start.rbegin() + orderA);
            // The lengths lie on and just past both orders, besides some that are no multiple of
            // four and a long one. The state carries on from one call to the next.
            for (int len : {1, 5, 7, 6, 13, std::max(orderB, 1), orderB + 1, orderA, orderA + 1, 45, 1500, 2}) {
                const auto x = noise<float>(len, 1);
                for (float sample : x) {
                    xs.push_back(sample);
                    float sum = 0;
                    // The order of the additions decides the bits: inputs from the last position
                    // to the first, then outputs likewise. The new input is already in xs, so
                    // position 0 means the present sample, while ys lacks the present output and
                    // its positions start at 1. Feedback is added, not subtracted.
                    for (int i = nB - 1; i >= 0; --i) sum += taps[i] * xs.end()[-1 - pb[i]];
                    for (int k = nA - 1; k >= 0; --k) sum += taps[nB + k] * ys.end()[-pa[k]];
                    ys.push_back(sum);
                }
                const bool inPlace = len <= orderB; // forbidden, but programs do it
                const auto y =
                    throughGuarded(x, inPlace, [&](auto... v) { return yrksIIRSparse_32f(v..., len, state); });
                ASSERT_TRUE(same(y, {ys.end() - len, ys.end()})) << "feedback from " << pa[0];
            }
            EXPECT_TRUE(buffer.intact());
        }
}

TEST(IIRSparse, RefusesCountsPositionsAndSizesThatAnIntCantTell)
{
    // 2^27 taps on each side take 2^30 bytes each, one too many for an int together. With orders 0
    // and 2^28 - 20 the size would be exactly 2^31; one less drops a whole 16 bytes and fits.
    const struct {
        int nB, nA, orderB, orderA;
        YrkStatus status;
    } sizes[] = {{0, 1, -1, 1, yrkStsBadFilterOrder},
                 {1, -1, 1, 1, yrkStsBadFilterOrder},
                 {1 << 27, 1 << 27, 1, 1, yrkStsBadFilterOrder},
                 {1, 1, -1, 1, yrkStsBadSparsePositions},
                 {1, 1, 1, -1, yrkStsBadSparsePositions},
                 {1, 1, INT32_MAX, INT32_MAX, yrkStsBadSparsePositions},
                 {1, 1, 0, (1 << 28) - 20, yrkStsBadSparsePositions},
                 {1, 1, 0, (1 << 28) - 21, yrkStsOk},
                 {1, 0, 0, 0, yrkStsOk}};
    for (const auto& c : sizes) {
        int size = -1;
        EXPECT_EQ(yrksIIRSparseGetStateSize_32f(c.nB, c.nA, c.orderB, c.orderA, &size), c.status) << &c - sizes;
        EXPECT_EQ(size > 0, c.status == yrkStsOk);
    }
    EXPECT_EQ(yrksIIRSparseGetStateSize_32f(0, 0, 0, 0, nullptr), yrkStsNullPointer);

    float taps[4] = {};
    const int32_t good[] = {0, 1, 1, 2};
    uint8_t buffer[256];
    YrksIIRSparseState_32f* state = nullptr;
    // In turn: a negative position, a repeated one, feedback from the present output, a negative
    // and a falling feedback position, and one too far back for the size.
    for (const Positions& bad :
         {Positions{-1, 1, 1, 2}, {1, 1, 1, 2}, {0, 1, 0, 2}, {0, 1, -3, 2}, {0, 1, 2, 1}, {0, 1, 1, 1 << 28}})
        EXPECT_EQ(yrksIIRSparseInit_32f(&state, taps, bad.data(), 2, 2, nullptr, buffer), yrkStsBadSparsePositions);
    // Init wants at least one tap on each side, although the size is told for a filter without
    // feedback.
    for (auto [nB, nA] : {std::pair{0, 1}, {1, 0}, {INT32_MAX, INT32_MAX}})
        EXPECT_EQ(yrksIIRSparseInit_32f(&state, taps, good, nB, nA, nullptr, buffer), yrkStsBadFilterOrder);
    EXPECT_EQ(yrksIIRSparseInit_32f(nullptr, taps, good, 0, 0, nullptr, buffer), yrkStsNullPointer);
    EXPECT_EQ(yrksIIRSparseInit_32f(&state, nullptr, good, 0, 0, nullptr, buffer), yrkStsNullPointer);
    EXPECT_EQ(yrksIIRSparseInit_32f(&state, taps, nullptr, 0, 0, nullptr, buffer), yrkStsNullPointer);
    EXPECT_EQ(yrksIIRSparseInit_32f(&state, taps, good, 0, 0, nullptr, nullptr), yrkStsNullPointer);
    // The refused calls have left state null, and that is reported before the length of 0.
    EXPECT_EQ(yrksIIRSparse_32f(taps, taps + 1, 0, state), yrkStsNullPointer);
    ASSERT_EQ(yrksIIRSparseInit_32f(&state, taps, good, 2, 2, nullptr, buffer), yrkStsOk);
    EXPECT_EQ(yrksIIRSparse_32f(taps, taps + 1, 0, state), yrkStsBadLength);
}

} // namespace
