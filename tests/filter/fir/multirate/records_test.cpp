// Building the records.
#include <climits>

#include "kinds.h"

// Defines the table that all multi-rate tests share and checks how records are built: which
// arguments are refused and in what order, how large a record is, who releases its memory and how
// integer taps are held. An entry lists the functions of one family in the order that kind()
// expects. Entries that end in 32f or 32fc after integer types have their own functions for sizes,
// building and taps, but filter, read the delay line and free through those of the kind with
// integer taps. Most tests loop over the whole table and name the kind in a trace, so a new entry
// is tested by being added here.
const std::vector<model::Kind> model::kinds = {
    kind("_32f", yrksFIRMRGetStateSize_32f, yrksFIRMRInit_32f, yrksFIRMRInitAlloc_32f, yrksFIR_32f, yrksFIR_32f_I,
         yrksFIRSetTaps_32f, yrksFIRGetDlyLine_32f, yrksFIRFree_32f),
    kind("32f_16s", yrksFIRMRGetStateSize32f_16s, yrksFIRMRInit32f_16s, yrksFIRMRInitAlloc32f_16s, yrksFIR32f_16s_Sfs,
         yrksFIR32f_16s_ISfs, yrksFIRSetTaps32f_16s, yrksFIRGetDlyLine32f_16s, yrksFIRFree32f_16s),
    kind("_32fc", yrksFIRMRGetStateSize_32fc, yrksFIRMRInit_32fc, yrksFIRMRInitAlloc_32fc, yrksFIR_32fc, yrksFIR_32fc_I,
         yrksFIRSetTaps_32fc, yrksFIRGetDlyLine_32fc, yrksFIRFree_32fc),
    kind("32fc_16sc", yrksFIRMRGetStateSize32fc_16sc, yrksFIRMRInit32fc_16sc, yrksFIRMRInitAlloc32fc_16sc,
         yrksFIR32fc_16sc_Sfs, yrksFIR32fc_16sc_ISfs, yrksFIRSetTaps32fc_16sc, yrksFIRGetDlyLine32fc_16sc,
         yrksFIRFree32fc_16sc),
    kind("_64f", yrksFIRMRGetStateSize_64f, yrksFIRMRInit_64f, yrksFIRMRInitAlloc_64f, yrksFIR_64f, yrksFIR_64f_I,
         yrksFIRSetTaps_64f, yrksFIRGetDlyLine_64f, yrksFIRFree_64f),
    kind("64f_32f", yrksFIRMRGetStateSize64f_32f, yrksFIRMRInit64f_32f, yrksFIRMRInitAlloc64f_32f, yrksFIR64f_32f,
         yrksFIR64f_32f_I, yrksFIRSetTaps64f_32f, yrksFIRGetDlyLine64f_32f, yrksFIRFree64f_32f),
    kind("64f_32s", yrksFIRMRGetStateSize64f_32s, yrksFIRMRInit64f_32s, yrksFIRMRInitAlloc64f_32s, yrksFIR64f_32s_Sfs,
         yrksFIR64f_32s_ISfs, yrksFIRSetTaps64f_32s, yrksFIRGetDlyLine64f_32s, yrksFIRFree64f_32s),
    kind("64f_16s", yrksFIRMRGetStateSize64f_16s, yrksFIRMRInit64f_16s, yrksFIRMRInitAlloc64f_16s, yrksFIR64f_16s_Sfs,
         yrksFIR64f_16s_ISfs, yrksFIRSetTaps64f_16s, yrksFIRGetDlyLine64f_16s, yrksFIRFree64f_16s),
    kind("_64fc", yrksFIRMRGetStateSize_64fc, yrksFIRMRInit_64fc, yrksFIRMRInitAlloc_64fc, yrksFIR_64fc, yrksFIR_64fc_I,
         yrksFIRSetTaps_64fc, yrksFIRGetDlyLine_64fc, yrksFIRFree_64fc),
    kind("64fc_32fc", yrksFIRMRGetStateSize64fc_32fc, yrksFIRMRInit64fc_32fc, yrksFIRMRInitAlloc64fc_32fc,
         yrksFIR64fc_32fc, yrksFIR64fc_32fc_I, yrksFIRSetTaps64fc_32fc, yrksFIRGetDlyLine64fc_32fc,
         yrksFIRFree64fc_32fc),
    kind("64fc_32sc", yrksFIRMRGetStateSize64fc_32sc, yrksFIRMRInit64fc_32sc, yrksFIRMRInitAlloc64fc_32sc,
         yrksFIR64fc_32sc_Sfs, yrksFIR64fc_32sc_ISfs, yrksFIRSetTaps64fc_32sc, yrksFIRGetDlyLine64fc_32sc,
         yrksFIRFree64fc_32sc),
    kind("64fc_16sc", yrksFIRMRGetStateSize64fc_16sc, yrksFIRMRInit64fc_16sc, yrksFIRMRInitAlloc64fc_16sc,
         yrksFIR64fc_16sc_Sfs, yrksFIR64fc_16sc_ISfs, yrksFIRSetTaps64fc_16sc, yrksFIRGetDlyLine64fc_16sc,
         yrksFIRFree64fc_16sc),
    kind("_16s", yrksFIRMRGetStateSize_16s, yrksFIRMRInit_16s, yrksFIRMRInitAlloc_16s, yrksFIR_16s_Sfs,
         yrksFIR_16s_ISfs, yrksFIRSetTaps_16s, yrksFIRGetDlyLine_16s, yrksFIRFree_16s),
    kind("32s_16s", yrksFIRMRGetStateSize32s_16s, yrksFIRMRInit32s_16s, yrksFIRMRInitAlloc32s_16s, yrksFIR32s_16s_Sfs,
         yrksFIR32s_16s_ISfs, yrksFIRSetTaps32s_16s, yrksFIRGetDlyLine32s_16s, yrksFIRFree32s_16s),
    kind("32s_16s32f", yrksFIRMRGetStateSize32s_16s32f, yrksFIRMRInit32s_16s32f, yrksFIRMRInitAlloc32s_16s32f,
         yrksFIR32s_16s_Sfs, yrksFIR32s_16s_ISfs, yrksFIRSetTaps32s_16s32f, yrksFIRGetDlyLine32s_16s,
         yrksFIRFree32s_16s),
    kind("32sc_16sc", yrksFIRMRGetStateSize32sc_16sc, yrksFIRMRInit32sc_16sc, yrksFIRMRInitAlloc32sc_16sc,
         yrksFIR32sc_16sc_Sfs, yrksFIR32sc_16sc_ISfs, yrksFIRSetTaps32sc_16sc, yrksFIRGetDlyLine32sc_16sc,
         yrksFIRFree32sc_16sc),
    kind("32sc_16sc32fc", yrksFIRMRGetStateSize32sc_16sc32fc, yrksFIRMRInit32sc_16sc32fc,
         yrksFIRMRInitAlloc32sc_16sc32fc, yrksFIR32sc_16sc_Sfs, yrksFIR32sc_16sc_ISfs, yrksFIRSetTaps32sc_16sc32fc,
         yrksFIRGetDlyLine32sc_16sc, yrksFIRFree32sc_16sc),
};

using namespace model;

namespace {

// A failed call is reported and gives 0 or whatever it stored, so the comparison that follows
// still runs.
int sizeOf(const Kind& kind, int tapsLen, int up, int down)
{
    int size = 0;
    EXPECT_EQ(kind.getStateSize(tapsLen, up, down, &size), yrkStsOk);
    return size;
}

// An address that no builder would return and that is not null, so a pointer left alone can be
// told from one that was cleared. It is never dereferenced.
void* const untouched = (void*)16;

// Each refused shape also has faults that rank later, so the status shows which check comes first.
TEST(MultiRateRecords, RefuseArgumentsInOrder)
{
    for (const Kind& kind : kinds) {
        SCOPED_TRACE(kind);
        // One byte is enough since no record may be built, and the guards around it reveal a
        // builder that writes before it has checked its arguments.
        Vector taps(kind.taps, Signal(4)), buffer(typeOf<char>(), 1);
        void* state = untouched;
        int size = -1;
        const Shape worst = refusedShapes[0].first, good = {4, 2, 0, 3, 0};
        // A null pointer outranks even a shape in which everything is wrong.
        EXPECT_EQ(kind.getStateSize(0, 0, 0, nullptr), yrkStsNullPointer);
        EXPECT_EQ(kind.init(nullptr, taps.data(), worst, 0, nullptr, buffer.data()), yrkStsNullPointer);
        EXPECT_EQ(kind.init(&state, nullptr, worst, 0, nullptr, buffer.data()), yrkStsNullPointer);
        EXPECT_EQ(kind.init(&state, taps.data(), worst, 0, nullptr, nullptr), yrkStsNullPointer);
        // The shape is valid here because the rank of null pointers against faults of the shape
        // differs between kinds in initAlloc.
        EXPECT_EQ(kind.initAlloc(nullptr, taps.data(), good, 0, nullptr), yrkStsNullPointer);
        for (const auto& [s, status] : refusedShapes) {
            EXPECT_EQ(kind.init(&state, taps.data(), s, 0, nullptr, buffer.data()), status) << s;
            EXPECT_EQ(kind.initAlloc(&state, taps.data(), s, 0, nullptr), status) << s;
            // The function for the size gets no phases, so it cannot report a bad one.
            const bool sizeFails = status != yrkStsBadMRPhase;
            // Kinds that quantise ask for the size before they look at the taps, so faults in the
            // length or the factors win over the null pointer. Phases are checked later, so with a
            // bad phase alone every kind reports the null pointer.
            EXPECT_EQ(kind.initAlloc(&state, nullptr, s, 0, nullptr),
                      kind.quantises() && sizeFails ? status : yrkStsNullPointer);
            if (!sizeFails) continue;
            EXPECT_EQ(kind.getStateSize(s.tapsLen, s.up, s.down, &size), status) << s;
        }
        // None of the refusals above may have stored anything.
        EXPECT_EQ(state, untouched);
        EXPECT_EQ(size, -1);
    }
}

TEST(MultiRateRecords, SayWhenThereIsNoRoom)
{
    for (const Kind& kind : kinds) {
        SCOPED_TRACE(kind);
        // There are only four taps, far fewer than the shapes below claim, so a builder has to
        // refuse before it reads them.
        Vector taps(kind.taps, Signal(4)), buffer(typeOf<char>(), 1);
        // On failure, initAlloc clears the pointer for real floating-point taps and leaves it
        // alone for the other kinds.
        void* const afterwards = !kind.holdsIntegers && kind.taps.parts == 1 ? nullptr : untouched;
        // Each shape needs more bytes than an int can count. In the last, 2^29 taps of four bytes
        // are 2^31 bytes by themselves.
        for (Shape s : {Shape{INT_MAX, 2, 0, 1, 0},
                        {4, INT_MAX, 0, 1, 0},
                        {4, 1, 0, INT_MAX, 0},
                        {INT_MAX, INT_MAX, 0, INT_MAX, 0},
                        {1 << 29, 1, 0, 2, 0}}) {
            void* state = untouched;
            int size;
            EXPECT_EQ(kind.getStateSize(s.tapsLen, s.up, s.down, &size), yrkStsBadTapsLength) << s;
            EXPECT_EQ(kind.init(&state, taps.data(), s, 0, nullptr, buffer.data()), yrkStsBadTapsLength) << s;
            // The same excess that init reports as a bad length is a lack of memory to initAlloc.
            EXPECT_EQ(kind.initAlloc(&state, taps.data(), s, 0, nullptr), yrkStsNoMemory) << s;
            EXPECT_EQ(state, afterwards);
        }
        // From here on a shape of modest size fails as well, for want of memory alone.
        const OutOfMemory outOfMemory;
        void* state = untouched;
        EXPECT_EQ(kind.initAlloc(&state, taps.data(), {4, 2, 0, 3, 0}, 0, nullptr), yrkStsNoMemory);
        EXPECT_EQ(state, afterwards);
    }
}

TEST(MultiRateRecords, AllocatedOnesFilterAlikeAndAreReleased)
{
    for (const Kind& kind : kinds) {
        // The second shape changes no rate, so kinds that fall back are tested with their
        // single-rate records too.
        for (Shape s : {Shape{20, 3, 1, 2, 1}, {20, 1, 0, 1, 0}}) {
            SCOPED_TRACE(testing::Message() << kind << ", " << s);
            const Signal h = noise(kind.taps, s.tapsLen), past = noise(kind.data, s.delayed()),
                         x = noise(kind.data, 60);
            // Both start alike in the caller's buffer. The second then gets the state that
            // initAlloc returns, while its buffer stays behind unused.
            Record laidOut(kind, s, h, past, -3), allocated(kind, s, h, past, -3);
            Vector taps(kind.taps, h), line(kind.data, past);
            const int blocks = core::blocks;
            ASSERT_EQ(kind.initAlloc(&allocated.state, taps.data(), s, -3, line.data()), yrkStsOk);
            const int scaleFactor = kind.taps.isInteger ? 13 : 2;
            EXPECT_TRUE(equal(allocated.filter(x, scaleFactor), laidOut.filter(x, scaleFactor)));
            EXPECT_EQ(kind.free(laidOut.state), yrkStsOk);
            // Freeing a record in the caller's buffer must release nothing, so the one block of
            // the allocated record is still counted.
            EXPECT_EQ(core::blocks, blocks + 1);
            EXPECT_EQ(kind.free(allocated.state), yrkStsOk);
            EXPECT_EQ(core::blocks, blocks);
        }
    }
}

// The first four bytes of a state identify its kind of record, and the size has to agree with that
// of the single-rate function as well.
TEST(MultiRateRecords, AreSingleRateOnesWhereNoRateChanges)
{
    const std::map<std::string, std::pair<YrkStatus (*)(int, int*), uint32_t>> singleRate = {
        {"_32f", {yrksFIRGetStateSize_32f, 0x46493031}},          {"32f_16s", {yrksFIRGetStateSize32f_16s, 0x46493035}},
        {"_64f", {yrksFIRGetStateSize_64f, 0x46493133}},          {"64f_32f", {yrksFIRGetStateSize64f_32f, 0x46493137}},
        {"64f_32s", {yrksFIRGetStateSize64f_32s, 0x46493231}},    {"64f_16s", {yrksFIRGetStateSize64f_16s, 0x46493235}},
        {"64fc_32sc", {yrksFIRGetStateSize64fc_32sc, 0x46493232}}};
    for (const Kind& kind : kinds) {
        SCOPED_TRACE(kind);
        // The record is a temporary, so the id is read before its buffer ends with the expression.
        const auto idAt = [&](int up) { return *(uint32_t*)Record(kind, {100, up, 0, 1, 0}, Signal(100), {}).state; };
        if (!kind.fallsBack()) {
            // For kinds without a single-rate form the id is the same whether a rate changes or
            // not.
            EXPECT_EQ(idAt(1), idAt(2));
            continue;
        }
        // The map has to cover exactly the kinds for which fallsBack() is true, since at() throws
        // for a missing name.
        const auto [getStateSize, id] = singleRate.at(kind.name);
        int size;
        ASSERT_EQ(getStateSize(100, &size), yrkStsOk);
        EXPECT_EQ(sizeOf(kind, 100, 1, 1), size);
        EXPECT_EQ(idAt(1), id);
    }
}

TEST(MultiRateRecords, WithOneTypeOfTapsHaveOneSize)
{
    for (const Kind& kind : kinds) {
        if (kind.holdsIntegers) continue;
        // Finds the kind whose samples have the type of the taps, so 64fc_16sc is compared with
        // _64fc. The size may depend on the taps and the shape but not on the samples.
        const Kind& plain =
            kindNamed(std::string(kind.taps.partSize == 4 ? "_32f" : "_64f") + (kind.taps.parts == 2 ? "c" : ""));
        for (Shape s : shapes)
            ASSERT_EQ(sizeOf(kind, s.tapsLen, s.up, s.down), sizeOf(plain, s.tapsLen, s.up, s.down))
                << kind << ", " << s;
    }
}

TEST(MultiRateRecords, SizesOfWideIntegerTapsFollowTheirFormulas)
{
    const auto upTo = [](long x, long step) { return (x + step - 1) / step * step; };
    // For 9 real taps, up 2 and down 7: l = 5, c = 28, w = 30, steps = 48 and w8 = 30. The sum is
    // 48 + 48 + 960 + 240 + 80 = 1376 bytes. The terms are long, as are the parameters.
    const auto formula = [&](bool isComplex, long t, long u, long d) {
        const long l = (t + u - 1) / u, c = upTo(l + 1, 4 * d), w = upTo(t + 3 * d, u), steps = upTo(16 * u + 4, 16);
        const long w8 = std::max(w, u * upTo(l, 8)), w4 = std::max(w, u * upTo(l, 4));
        return isComplex ? upTo(8 * t, 16) + steps + 64 * w4 + upTo(4 * (l + c + 2), 16)
                         : upTo(4 * t, 16) + steps + 32 * w8 + upTo(8 * w8, 16) + upTo(2 * (l + c + 2), 16);
    };
    for (bool isComplex : {false, true}) {
        const Kind &whole = kindNamed(isComplex ? "32sc_16sc" : "32s_16s"),
                   &quantised = kindNamed(isComplex ? "32sc_16sc32fc" : "32s_16s32f");
        // What does not depend on the shape is measured once at the smallest shape, so the test
        // fixes how sizes grow and not the constant part.
        const long constant = sizeOf(whole, 1, 1, 1) - formula(isComplex, 1, 1, 1);
        for (int t : {1, 2, 9, 64, 1001, 30000, 1000000})
            for (int u : {1, 2, 3, 5, 13, 160, 1281, 50001})
                for (int d : {1, 2, 7, 147, 700, 3000, 100000}) {
                    ASSERT_EQ(sizeOf(whole, t, u, d), formula(isComplex, t, u, d) + constant)
                        << t << " " << u << " " << d;
                    // A record that quantises needs room for the taps as given and 16 bytes more:
                    // with 9 float taps 9 * 4 + 16 = 52.
                    ASSERT_EQ(sizeOf(quantised, t, u, d), sizeOf(whole, t, u, d) + t * quantised.taps.size() + 16);
                }
    }
}

TEST(MultiRateRecords, FitAndQuantiseTheirTaps)
{
    struct Case {
        const char* kind;
        Signal given, held;
        int factor;
    };
    // Held taps are rounded down, not to the nearest: 32767 / 2 becomes 16383 and -2.5 becomes -3.
    // The factor is the shift that makes the largest part fit. As 1 * 2^15 would not fit 16 bits,
    // 1 is held as 2^14, while 0.75 can be held as 24576.
    const Case cases[] = {{"_16s", {-32767, 5}, {-32767, 5}, 0},
                          {"_16s", {-32768, 5}, {-16384, 2}, 1},
                          {"32s_16s", {32766, -3}, {32766, -3}, 0},
                          {"32s_16s", {32767, -3}, {16383, -2}, 1},
                          {"32s_16s", {INT_MIN, 1 << 20}, {-16384, 8}, 17},
                          {"32sc_16sc", {{3, 40000}, -3}, {{1, 20000}, -2}, 1},
                          {"32s_16s32f", {1, -2.5 / 16384}, {16384, -3}, -14},
                          {"32s_16s32f", {32767, 5}, {16383, 2}, 1},
                          {"32sc_16sc32fc", {{0.25, -0.75}, 0.5}, {{8192, -24576}, 16384}, -15}};
    for (const Case& c : cases) {
        // At up 2 a single sample of 1 meets one tap per output, so the two outputs are the two
        // taps. The scale factor cancels the shift of the fit, and the held values appear
        // unchanged.
        Record record(kindNamed(c.kind), {2, 2, 0, 1, 0}, c.given, {});
        EXPECT_TRUE(equal(record.filter({1}, c.factor), c.held)) << c.kind << " " << c.given[0];
    }
}

} // namespace
