// Sizes, the beginning and end of records, their taps and delay lines.
#include <set>

#include "filters.h"
#include "support/control.h"
#include "support/core.h"

namespace {

// For example, 33 bytes become 48 when rounded to 16.
int64_t roundedUp(int64_t bytes, int to) { return (bytes + to - 1) / to * to; }

// Counts in 64 bits, so that sizes past INT32_MAX can still be compared. For float taps and
// samples at order 2 it gives 32 + 16 + 96 + 1166 * 4 + 32 = 4840 bytes.
template <class T, class S>
int64_t sizeOf(Form form, int64_t n)
{
    // Samples of another type than the taps take a second buffer of 1024 elements.
    const int64_t size = sizeof(T), buffers = std::is_same_v<T, S> ? 1 : 2, to = std::is_same_v<T, Yrk32fc> ? 32 : 16;
    const bool sections = form == cascade;
    int64_t elements = 1024 * buffers;
    if (std::is_same_v<T, float>) elements += sections ? 40 * n + 10 : n == 2 && buffers == 1 ? 142 : 8 * n + 26;
    if (std::is_same_v<T, Yrk32fc>) elements += sections ? 148 * n + 4 : 20 * n + 50;
    if (std::is_same_v<T, double>) elements += sections ? 32 * n : 6 * n + 14;
    if (std::is_same_v<T, Yrk64fc>) elements += sections ? 64 * n : 14 * n + 10 + n * buffers;
    return roundedUp((sections ? 5 * n : 2 * n + 1) * size, to) + roundedUp((sections ? 2 * n : n + 1) * size, to) +
           96 + elements * size + 32;
}

TEST(IIRRecords, SizesAreToldUpToWhatAnIntHolds)
{
    forEveryKind([](const auto& api, Form form) {
        using T = TapOf<decltype(api)>;
        const auto wanted = sizeOf<T, SampleOf<decltype(api)>>;
        int largest = 0, size = 0;
        // Builds the largest count that fits bit by bit, from 2^30 down, keeping each step whose
        // size still fits an int. This relies on the size growing with the count near that limit.
        for (int step = 1 << 30; step > 0; step /= 2) largest += wanted(form, largest + step) <= INT32_MAX ? step : 0;
        for (int count : {1, 2, 3, 4, 5, 1000, largest}) {
            EXPECT_EQ(api.getSize(form, count, &size), yrkStsOk);
            EXPECT_EQ(size, wanted(form, count)) << count;
        }
        // One tap and one byte are far too little for any filter, so a bad count has to be refused
        // before taps are read or the buffer is written.
        const T tap{};
        uint8_t buffer;
        void* state = &buffer;
        for (int count : {0, INT32_MIN, largest + 1, INT32_MAX}) {
            EXPECT_EQ(api.getSize(form, count, &size), yrkStsBadFilterOrder);
            EXPECT_EQ(api.init(form, &state, &tap, count, nullptr, &buffer), yrkStsBadFilterOrder);
            EXPECT_EQ(api.initAlloc(form, &state, &tap, count, nullptr), yrkStsBadFilterOrder);
        }
        // The count of 0 is wrong as well, which shows that null pointers are reported before a
        // bad order.
        EXPECT_EQ(api.getSize(form, 0, nullptr), yrkStsNullPointer);
        EXPECT_EQ(api.init(form, nullptr, &tap, 0, nullptr, &buffer), yrkStsNullPointer);
        EXPECT_EQ(api.init(form, &state, nullptr, 0, nullptr, &buffer), yrkStsNullPointer);
        EXPECT_EQ(api.init(form, &state, &tap, 0, nullptr, nullptr), yrkStsNullPointer);
        EXPECT_EQ(api.initAlloc(form, nullptr, &tap, 0, nullptr), yrkStsNullPointer);
        EXPECT_EQ(api.initAlloc(form, &state, nullptr, 0, nullptr), yrkStsNullPointer);
        // Still the size from the last good call: the refusals since then have not written to it.
        EXPECT_EQ(size, wanted(form, largest));
        EXPECT_EQ(state, &buffer);
    });
}

TEST(IIRRecords, OnlyAnAllocatedRecordIsReleased)
{
    forEveryKind([](const auto& api, Form form) {
        using T = TapOf<decltype(api)>;
        using S = SampleOf<decltype(api)>;
        const auto taps = tameTaps<T>(form, 3);
        const auto start = noise<T>(taps.delays());
        void* state = nullptr;
        core::outOfMemory = true;
        EXPECT_EQ(api.initAlloc(form, &state, taps.values.data(), 3, start.data()), yrkStsNoMemory);
        core::outOfMemory = false;
        ASSERT_EQ(api.initAlloc(form, &state, taps.values.data(), 3, start.data()), yrkStsOk);
        // The allocation asks for exactly the bytes that getSize tells, so both ways of making a
        // record share one layout.
        EXPECT_EQ(int64_t(core::askedFor), (sizeOf<T, S>(form, 3)));

        Filter inBuffer(api, taps, start);
        EXPECT_EQ(std::uintptr_t(inBuffer.state) % 32, 0u);
        // Freeing a record that lies in the caller's buffer succeeds but does nothing to it; the
        // filter is still run two lines below.
        EXPECT_EQ(api.free(inBuffer.state), yrkStsOk);
        auto x = noise<S>(1100);
        const auto wanted = inBuffer(x);
        // 1100 samples are more than one chunk of 1024, so the delay line has to carry over inside
        // the call. Both records began with the same taps and start, hence the same bits.
        EXPECT_EQ(api.inPlace(x.data(), x.size(), state, 0), yrkStsOk);
        EXPECT_TRUE(same(x, wanted));
        // The block of the allocated record is still held, and freeing the other record has not
        // changed the count.
        EXPECT_EQ(core::blocks, 1);
        EXPECT_EQ(api.free(state), yrkStsOk);
        EXPECT_EQ(core::blocks, 0);
        EXPECT_EQ(api.free(nullptr), yrkStsNullPointer);
    });
}

TEST(IIRRecords, EveryKindHasItsIdentifierAndNoOtherTypeTakesIt)
{
    // Counts the kinds in the order in which forEveryKind visits them, so reordering that list
    // changes the identifiers expected here.
    int number = 0;
    forEveryKind([&](const auto& api, Form form) {
        using T = TapOf<decltype(api)>;
        const auto taps = tameTaps<T>(form, 1);
        ++number;
        // The tens go into the second lowest byte and the units into the lowest: number 12 gives
        // 0x49493132.
        const auto idOf = [](int n) { return uint32_t(0x49493030 + n / 10 * 0x100 + n % 10); };
        EXPECT_EQ(*(uint32_t*)Filter(api, taps).state, idOf(number));

        T values[2] = {};
        SampleOf<decltype(api)> x{};
        std::set<uint32_t> strangers{0};
        // Identifiers come in pairs, 1 with 2, 3 with 4 and so on, and the pair of the kind under
        // test is left out. For number 3 neither 3 nor 4 counts as a stranger.
        for (int other = 1; other <= 28; ++other)
            if ((other + 1) / 2 != (number + 1) / 2) strangers.insert(idOf(other));
        for (uint32_t id : strangers) {
            // Nothing but the identifier may be read.
            Guarded<uint32_t> record({id, 0}, {true, 0});
            for (YrkStatus status : {api.free(record.data()), api.setTaps(taps.values.data(), record.data()),
                                     api.getDlyLine(record.data(), values), api.setDlyLine(record.data(), values),
                                     api.one(x, &x, record.data(), 0), api.inPlace(&x, 1, record.data(), 0)})
                EXPECT_EQ(status, yrkStsWrongState);
        }
    });
}

TEST(IIRRecords, NewTapsKeepTheDelayLineAndASavedOneContinuesExactly)
{
    forEveryKind([](const auto& api, Form form) {
        using T = TapOf<decltype(api)>;
        const auto taps = tameTaps<T>(form, 2);
        const auto x = noise<SampleOf<decltype(api)>>(50);
        // The two filters start with different delay lines, and one also with different taps, so
        // they can agree later only if setTaps and setDlyLine each do their part.
        Filter changed(api, tameTaps<T>(form, 2)), restored(api, taps, noise<T>(taps.delays()));
        changed(x);
        Guarded<T> saved(changed.dlyLine(), places());
        EXPECT_EQ(api.setTaps(taps.values.data(), changed.state), yrkStsOk);
        EXPECT_EQ(api.setDlyLine(restored.state, saved.data()), yrkStsOk);
        EXPECT_TRUE(same(changed(x), restored(x)));
        // A null delay line sets the record back to rest, like a filter made without a start.
        EXPECT_EQ(api.setDlyLine(changed.state, nullptr), yrkStsOk);
        EXPECT_TRUE(same(changed(x), Filter(api, taps)(x)));

        for (YrkStatus status : {api.setTaps(nullptr, changed.state), api.setTaps(taps.values.data(), nullptr),
                                 api.getDlyLine(changed.state, nullptr), api.getDlyLine(nullptr, saved.data()),
                                 api.setDlyLine(nullptr, saved.data())})
            EXPECT_EQ(status, yrkStsNullPointer);
    });
}

TEST(IIRRecords, RefusedTapsMakeNoRecordAndChangeNone)
{
    forEveryKind([](const auto& api, Form form) {
        using T = TapOf<decltype(api)>;
        const auto good = tameTaps<T>(form, 2);
        const auto x = noise<SampleOf<decltype(api)>>(4);
        for (bool inNumerator : {false, true}) {
            // A negative zero has to be recognised as zero too. It sits in the last section, so a
            // check that stops after the first one would miss it.
            auto bad = tameTaps<T>(form, 2);
            (inNumerator ? bad.b(bad.sections() - 1, 0) : bad.a(bad.sections() - 1, 0)) = from<T>(-0.0);
            Filter filter(api, good);
            // A zero b0 is refused in a cascade but is an ordinary tap at arbitrary order.
            if (inNumerator && form == arbitraryOrder) {
                EXPECT_EQ(api.setTaps(bad.values.data(), filter.state), yrkStsOk);
                continue;
            }
            EXPECT_EQ(api.setTaps(bad.values.data(), filter.state), yrkStsZeroDivisor);
            // The refused call must leave the old taps and the delay line at rest, or the output
            // would differ from that of a new filter.
            EXPECT_TRUE(same(filter(x), Filter(api, good)(x)));

            // Starts as something other than null, so the test below can tell that a failed
            // initAlloc clears it.
            void* state = &filter;
            EXPECT_EQ(api.initAlloc(form, &state, bad.values.data(), 2, nullptr), yrkStsZeroDivisor);
            EXPECT_EQ(state, nullptr);
            EXPECT_EQ(core::blocks, 0);
            // Here init works on the memory of a live record. After the failure that memory no
            // longer passes for a record, which the next line checks.
            EXPECT_EQ(api.init(form, &state, bad.values.data(), 2, nullptr, (uint8_t*)filter.state), yrkStsZeroDivisor);
            EXPECT_EQ(api.setDlyLine(filter.state, nullptr), yrkStsWrongState);
        }
    });
}

// Multiplying all taps by one factor changes nothing once they are divided by a0. Powers of two
// also scale without rounding, so any larger difference comes from the division itself.
template <class T>
void expectScaleOfTapsIsLost(const Api<T, T>& api, double scale)
{
    for (Form form : {arbitraryOrder, cascade}) {
        const auto taps = tameTaps<T>(form, 2);
        const auto x = noise<T>(40, 1), wanted = Filter(api, taps)(x);
        for (double factor : {scale, 1 / scale})
            for (unsigned rounding : {toNearest, towardZero}) {
                const Under under(rounding); // where an overflow is no infinity
                // The wanted output was calculated in the usual rounding mode, so a few roundings
                // of difference are allowed, measured against input parts of at most 1.
                EXPECT_TRUE(near(Filter(api, {form, 2, converted<T>(taps.values, factor)})(x), wanted,
                                 30 * std::numeric_limits<PartOf<T>>::epsilon()));
            }
    }
}

TEST(IIRRecords, ComplexTapsMayBeTooLargeOrSmallToSquare)
{
    // In single precision the square of 2^100 overflows and that of 2^-100 becomes zero. With 2^70
    // the square still overflows, but 2^-140 survives as a subnormal number with few bits left.
    // The two scales in double do the same at its limits.
    expectScaleOfTapsIsLost(api_32fc, 0x1p100);
    expectScaleOfTapsIsLost(api_32fc, 0x1p70);
    expectScaleOfTapsIsLost(api_64fc, 0x1p900);
    expectScaleOfTapsIsLost(api_64fc, 0x1p530);
}

template <class Integer, class State, class T, class S>
void expectIntegerTaps(const Api<T, S>& api, Form form, auto getSize, auto init, auto initAlloc,
                       YrkStatus (*setTaps)(const Integer*, State*, int))
{
    const auto integers = converted<Integer>(tameTaps<T>(form, 3).values, 1 << 20);
    // Made from the rounded integers and not from the tame taps, so both filters have the same
    // coefficients. The integers stay below 2^24, so a float holds them exactly.
    const Taps<T> floats{form, 3, converted<T>(integers, 0x1p-20)};
    const auto start = noise<T>(floats.delays());
    const auto x = noise<S>(100), wanted = Filter(api, floats, start)(x);
    Guarded<Integer> taps(integers, places());
    int size = 0;
    ASSERT_EQ(getSize(3, &size), yrkStsOk);
    EXPECT_EQ(size, (sizeOf<T, S>(form, 3)));

    std::vector<uint8_t> buffer(size);
    Filter other(api, tameTaps<T>(form, 3), start);
    State *laidOut = nullptr, *allocated = nullptr, *changed = (State*)other.state;
    // Even with a buffer from the caller, init needs memory while it turns the integers into
    // floats, and so does setTaps.
    core::outOfMemory = true;
    EXPECT_EQ(init(&laidOut, taps.data(), 3, 20, start.data(), buffer.data()), yrkStsNoMemory);
    EXPECT_EQ(setTaps(taps.data(), changed, 20), yrkStsNoMemory);
    // Memory is still refused here, so this status shows that the identifier is checked before any
    // is asked for.
    Guarded<uint32_t> stranger({0x49493035, 0}, {true, 0});
    EXPECT_EQ(setTaps(taps.data(), (State*)stranger.data(), 20), yrkStsWrongState);
    core::outOfMemory = false;
    // One block is not enough for initAlloc, which wants a second beside the record.
    core::mostBlocks = 1;
    EXPECT_EQ(initAlloc(&allocated, taps.data(), 3, 20, start.data()), yrkStsNoMemory);
    core::mostBlocks = INT32_MAX;
    EXPECT_EQ(initAlloc(&allocated, taps.data(), INT32_MAX, 20, start.data()), yrkStsBadFilterOrder);

    ASSERT_EQ(init(&laidOut, taps.data(), 3, 20, start.data(), buffer.data()), yrkStsOk);
    ASSERT_EQ(initAlloc(&allocated, taps.data(), 3, 20, start.data()), yrkStsOk);
    ASSERT_EQ(setTaps(taps.data(), changed, 20), yrkStsOk);
    // The changed record got its start when it was made, and setTaps kept it, so all three
    // continue from the same delay line. Free accepts each of them, though just one was allocated.
    for (State* state : {laidOut, allocated, changed}) {
        auto y = x;
        EXPECT_EQ(api.inPlace(y.data(), y.size(), state, 0), yrkStsOk);
        EXPECT_TRUE(same(y, wanted));
        EXPECT_EQ(api.free(state), yrkStsOk);
    }
    EXPECT_EQ(core::blocks, 0);
}

TEST(IIRRecords, IntegerTapsMakeTheRecordsOfTheirFloats)
{
    // setTaps is the same function for both forms, as the record itself knows which one it holds.
    expectIntegerTaps(api32s_16s, arbitraryOrder, yrksIIRGetStateSize32s_16s, yrksIIRInit32s_16s,
                      yrksIIRInitAlloc32s_16s, yrksIIRSetTaps32s_16s);
    expectIntegerTaps(api32s_16s, cascade, yrksIIRGetStateSize32s_BiQuad_16s, yrksIIRInit32s_BiQuad_16s,
                      yrksIIRInitAlloc32s_BiQuad_16s, yrksIIRSetTaps32s_16s);
    expectIntegerTaps(api32sc_16sc, arbitraryOrder, yrksIIRGetStateSize32sc_16sc, yrksIIRInit32sc_16sc,
                      yrksIIRInitAlloc32sc_16sc, yrksIIRSetTaps32sc_16sc);
    expectIntegerTaps(api32sc_16sc, cascade, yrksIIRGetStateSize32sc_BiQuad_16sc, yrksIIRInit32sc_BiQuad_16sc,
                      yrksIIRInitAlloc32sc_BiQuad_16sc, yrksIIRSetTaps32sc_16sc);
}

} // namespace
