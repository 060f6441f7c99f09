// Multi-rate streams.
#include <climits>

#include "model.h"

using namespace model;

namespace {

constexpr Type floatType = typeOf<float>(), shortType = typeOf<int16_t>();

// Where the newest end of the taps lies for an output, counted in upsampled steps with sample i at
// i * up. The tapsLen - 1 puts the whole window of the first output ahead of the start, since a
// stream has no past. With 4 taps, up 2, down 3 and no phases, outputs 0 and 1 lie at 3 and 6. The
// result may be negative when upPhase is large.
long placeOf(Shape s, long output) { return s.downPhase + output * s.down + s.tapsLen - 1 - s.upPhase; }

// Up to the last sample that a tap meets.
long samplesRead(Shape s, int numIters)
{
    // The remainder is the first tap that falls on a sample; if it is not below tapsLen, this
    // output meets none and the one before is tried. Places grow with m, so the first hit from the
    // end is the furthest. For the shape above, one iteration ends at place 6 and reads 6 / 2 + 1
    // = 4 samples.
    for (long m = long(numIters) * s.up - 1; m >= 0; --m)
        if ((placeOf(s, m) + s.up) % s.up < s.tapsLen) return placeOf(s, m) / s.up + 1;
    return 0;
}

Signal sumsOf(Type type, Shape s, const Signal& h, Signal x, int numIters)
{
    x.insert(x.begin(), NAN); // keeps places above 0, and is met by no tap
    Signal sums;
    // The added s.up makes up for the sample put in front, which moves all others by one sample,
    // or up places. Should a tap ever reach that NAN, the sum becomes NAN and the comparison
    // fails.
    for (long m = 0; m < long(numIters) * s.up; ++m)
        sums.push_back(Sums{precisionOf(type), precisionOf(type), true}.at(placeOf(s, m) + s.up, h, x, s.up));
    return sums;
}

// Runs the stream over a source of just the samples given and returns what the last call wrote. It
// returns a value, so it has to use EXPECT, as ASSERT needs a void function.
Signal filtered_32f(Shape s, const Signal& h, const Signal& x, int numIters)
{
    int size;
    EXPECT_EQ(yrksFIRMRStreamGetStateSize_32f(s.tapsLen, s.up, s.down, &size), yrkStsOk);
    Vector buffer(typeOf<char>(), size), taps(floatType, h), src(floatType, x), dst(floatType, numIters * s.up);
    YrksFIRMRStreamState_32f* state;
    EXPECT_EQ(yrksFIRMRStreamInit_32f(&state, (float*)taps.data(), s.tapsLen, s.up, s.upPhase, s.down, s.downPhase,
                                      (uint8_t*)buffer.data()),
              yrkStsOk);
    // Both calls read the same source from its start. The results of the second are returned, so
    // anything the first left behind in the state would show.
    for (int call = 0; call < 2; ++call)
        EXPECT_EQ(yrksFIR_32f((float*)src.data(), (float*)dst.data(), numIters, state), yrkStsOk);
    return dst.values(numIters * s.up);
}

TEST(MultiRateStreams, AddFloatsFromTheOldestSampleOn)
{
    const auto expect = [](Shape s, int numIters) {
        const Signal h = noise(floatType, s.tapsLen), x = noise(floatType, samplesRead(s, numIters));
        EXPECT_TRUE(equal(filtered_32f(s, h, x, numIters), sumsOf(floatType, s, h, x, numIters))) << s;
    };
    for (Shape s : shapes)
        for (int numIters : {1, 7, 8, 75, 600}) expect(s, numIters);
    expect({100, 1, 0, 1, 0}, 1000);
    // The last of the 1099450 outputs lies at place 2198901003, while 2^31 is 2147483648.
    expect({3000, 1999, 3, 2000, 7}, 550); // places beyond 2^31
}

TEST(MultiRateStreams, KeepWhatIsNoNumberToItsOwnOutputs)
{
    for (Shape s : shapes) {
        const Signal h = noise(floatType, s.tapsLen);
        Signal x = noise(floatType, samplesRead(s, 43));
        // The last sample is one that a tap meets, so at least one output has to be NAN. Only the
        // position of the NANs is compared below, not the values of the other outputs.
        x[x.size() / 2] = x.back() = NAN;
        const Signal y = filtered_32f(s, h, x, 43), expected = sumsOf(floatType, s, h, x, 43);
        for (std::size_t m = 0; m < y.size(); ++m)
            ASSERT_EQ(std::isnan(y[m].real()), std::isnan(expected[m].real())) << s;
    }
}

TEST(MultiRateStreams, ShiftIntegersInTheirMode)
{
    // Indexed by the mode itself, so the order must follow the values of the enum. The mode toward
    // zero is matched with the model's downward.
    const Rounding roundings[] = {downward, toEven, halfAway};
    for (Shape s : shapes) {
        for (YrkRoundMode mode : {yrkRoundTowardZero, yrkRoundNearestEven, yrkRoundHalfAway}) {
            // With tapsFactor -2 these give shifts of -2, -16, -42 held to -31, 3, and 2147483646
            // held to 31.
            for (auto [most, scaleFactor] : {std::pair{20, 0}, {32767, 14}, {32767, 40}, {20, -5}, {20, INT_MIN}}) {
                const int numIters = 39, outputs = numIters * s.up, tapsFactor = -2;
                const Signal h = wholeNumbers(shortType, s.tapsLen, most),
                             x = wholeNumbers(shortType, samplesRead(s, numIters), most);
                int size;
                ASSERT_EQ(yrksFIRMRStreamGetStateSize_16s(s.tapsLen, s.up, s.down, &size), yrkStsOk);
                Vector buffer(typeOf<char>(), size), taps(shortType, h), src(shortType, x), dst(shortType, outputs);
                YrksFIRMRStreamState_16s* state;
                ASSERT_EQ(yrksFIRMRStreamInit_16s(&state, (int16_t*)taps.data(), s.tapsLen, tapsFactor, s.up, s.upPhase,
                                                  s.down, s.downPhase, mode, (uint8_t*)buffer.data()),
                          yrkStsOk);
                ASSERT_EQ(yrksFIR_16s_Sfs((int16_t*)src.data(), (int16_t*)dst.data(), numIters, state, scaleFactor),
                          yrkStsOk);
                Signal expected = sumsOf(shortType, s, h, x, numIters);
                const long shift = std::clamp(long(tapsFactor) - scaleFactor, -31l, 31l);
                for (Number& y : expected) y = output(y, shortType, shortType, shift, roundings[mode]);
                ASSERT_TRUE(equal(dst.values(outputs), expected)) << s << ", mode " << mode << ", " << scaleFactor;
            }
        }
    }
}

TEST(MultiRateStreams, AreAllocatedAndReleased)
{
    const int blocks = core::blocks;
    const float floatTaps[] = {1, 2};
    const int16_t shortTaps[] = {-32768, 5}, one = 1;
    float floats[2] = {3};
    int16_t shorts[2];
    YrksFIRMRStreamState_32f* ofFloats = nullptr;
    YrksFIRMRStreamState_16s* ofShorts = nullptr;
    {
        // The guard has a scope of its own, because the allocations after it have to succeed.
        const OutOfMemory outOfMemory;
        EXPECT_EQ(yrksFIRMRStreamInitAlloc_32f(&ofFloats, floatTaps, 2, 2, 1, 1, 0), yrkStsNoMemory);
        EXPECT_EQ(yrksFIRMRStreamInitAlloc_16s(&ofShorts, shortTaps, 2, 0, 2, 1, 1, 0, 0), yrkStsNoMemory);
    }
    ASSERT_EQ(yrksFIRMRStreamInitAlloc_32f(&ofFloats, floatTaps, 2, 2, 1, 1, 0), yrkStsOk);
    ASSERT_EQ(yrksFIRMRStreamInitAlloc_16s(&ofShorts, shortTaps, 2, 0, 2, 1, 1, 0, 0), yrkStsOk);
    // A stream has no form in place, and its state is refused there although the plain filters
    // below accept it.
    EXPECT_EQ(yrksFIR_32f_I(floats, 1, ofFloats), yrkStsWrongState);
    EXPECT_EQ(yrksFIR_16s_ISfs(shorts, 1, ofShorts, 0), yrkStsWrongState);
    ASSERT_EQ(yrksFIR_32f(floatTaps + 1, floats, 1, ofFloats), yrkStsOk);
    ASSERT_EQ(yrksFIR_16s_Sfs(&one, shorts, 1, ofShorts, 0), yrkStsOk);
    // One sample gives two outputs, one for each tap: 2 * 1 and 2 * 2. The short -32768 makes all
    // taps be halved and their factor raised by one, so 5 is held as 2 and comes out as 4.
    EXPECT_EQ(std::tuple(floats[0], floats[1], shorts[0], shorts[1]), std::tuple(2, 4, -32768, 4));
    EXPECT_EQ(yrksFIRFree_32f(ofFloats), yrkStsOk);
    EXPECT_EQ(yrksFIRFree_16s(ofShorts), yrkStsOk);
    EXPECT_EQ(core::blocks, blocks);
}

TEST(MultiRateStreams, RefuseArgumentsInOrder)
{
    const float floatTaps[4] = {};
    const int16_t shortTaps[4] = {};
    uint8_t buffer[1];
    YrksFIRMRStreamState_32f* f = nullptr;
    YrksFIRMRStreamState_16s* i = nullptr;
    // Mode 3 is invalid as well, yet the status of the shape wins. The buffer of one byte is
    // enough because a refused call does not get as far as laying out a state.
    for (const auto& [s, status] : refusedShapes) {
        const auto [t, u, pu, d, pd] = s;
        EXPECT_EQ(yrksFIRMRStreamInit_32f(&f, floatTaps, t, u, pu, d, pd, buffer), status);
        EXPECT_EQ(yrksFIRMRStreamInitAlloc_32f(&f, floatTaps, t, u, pu, d, pd), status);
        EXPECT_EQ(yrksFIRMRStreamInit_16s(&i, shortTaps, t, 0, u, pu, d, pd, 3, buffer), status);
        EXPECT_EQ(yrksFIRMRStreamInitAlloc_16s(&i, shortTaps, t, 0, u, pu, d, pd, 3), status);
    }
    // Here the shape is all zeros, so the null pointer must be noticed before it. The two calls
    // with a good shape then show that the mode is checked last.
    EXPECT_EQ(yrksFIRMRStreamInit_32f(&f, floatTaps, 0, 0, 0, 0, 0, nullptr), yrkStsNullPointer);
    EXPECT_EQ(yrksFIRMRStreamInitAlloc_32f(&f, nullptr, 0, 0, 0, 0, 0), yrkStsNullPointer);
    EXPECT_EQ(yrksFIRMRStreamInit_16s(nullptr, shortTaps, 0, 0, 0, 0, 0, 0, 3, buffer), yrkStsNullPointer);
    EXPECT_EQ(yrksFIRMRStreamInit_16s(&i, shortTaps, 4, 0, 2, 0, 3, 0, 3, buffer), yrkStsBadRoundMode);
    EXPECT_EQ(yrksFIRMRStreamInitAlloc_16s(&i, shortTaps, 4, 0, 2, 0, 3, 0, -1), yrkStsBadRoundMode);
    EXPECT_FALSE(f || i);

    int size, singleRate;
    EXPECT_EQ(yrksFIRMRStreamGetStateSize_16s(4, 0, 1, &size), yrkStsBadMRFactor);
    // The float query ignores both factors, even 0, and answers as for a single rate, whereas the
    // query for shorts refuses up 0.
    ASSERT_EQ(yrksFIRMRStreamGetStateSize_32f(100, 0, 0, &size), yrkStsOk);
    ASSERT_EQ(yrksFIRGetStateSize_32f(100, &singleRate), yrkStsOk);
    EXPECT_EQ(size, singleRate);
}

} // namespace
