// Multi-rate filters without a record.
#include <climits>

#include "model.h"

using namespace model;

namespace {

// What a call needs besides its vectors. The pointers carry no type, so they must point to the tap
// and data types of the form they are given to. Both factors default to 0, which lets the refusal
// tests leave them out.
struct Arguments {
    int numIters;
    void* taps;
    Shape shape;
    void* delayLine;
    int scaleFactor = 0, tapsFactor = 0;
};

// One filter with its C types hidden behind void*, so that a single test body can run them all;
// taps and data tell the body which vectors to build.
struct Form {
    std::string name;
    Type taps, data;
    std::function<YrkStatus(Arguments, void* src, void* dst)> filter;
    std::function<YrkStatus(Arguments, void* srcDst)> filterInPlace;
};
std::ostream& operator<<(std::ostream& out, const Form& form) { return out << form.name; }

template <class Data, class Tap, class... More>
Form form(const char* name, YrkStatus (*filter)(const Data*, Data*, int, const Tap*, More...), auto filterInPlace)
{
    // Data and Tap are deduced from the filter that is not in place, and the same casts then serve
    // both. The pack holds src and dst for one and srcDst alone for the other.
    const auto call = [](auto f, Arguments a, auto... vectors) {
        const auto with = [&, s = a.shape](auto... factor) {
            return withOptional(a.scaleFactor, f, (Data*)vectors..., a.numIters, (Tap*)a.taps, s.tapsLen, factor...,
                                s.up, s.upPhase, s.down, s.downPhase, (Data*)a.delayLine);
        };
        // Integer taps have a factor of their own, passed right after their length. For other taps
        // the pack stays empty and tapsFactor is dropped.
        if constexpr (typeOf<Tap>().isInteger) return with(a.tapsFactor);
        else return with();
    };
    return {name, typeOf<Tap>(), typeOf<Data>(), [=](auto... x) { return call(filter, x...); },
            [=](auto... x) { return call(filterInPlace, x...); }};
}

// The first column also names the test instances, so its entries must stay unique and hold only
// letters, digits and underscores.
const Form forms[] = {
    form("_Direct_32f", yrksFIRMR_Direct_32f, yrksFIRMR_Direct_32f_I),
    form("_Direct_32fc", yrksFIRMR_Direct_32fc, yrksFIRMR_Direct_32fc_I),
    form("_Direct_64f", yrksFIRMR_Direct_64f, yrksFIRMR_Direct_64f_I),
    form("_Direct_64fc", yrksFIRMR_Direct_64fc, yrksFIRMR_Direct_64fc_I),
    form("64f_Direct_32f", yrksFIRMR64f_Direct_32f, yrksFIRMR64f_Direct_32f_I),
    form("64fc_Direct_32fc", yrksFIRMR64fc_Direct_32fc, yrksFIRMR64fc_Direct_32fc_I),
    form("32f_Direct_16s", yrksFIRMR32f_Direct_16s_Sfs, yrksFIRMR32f_Direct_16s_ISfs),
    form("32fc_Direct_16sc", yrksFIRMR32fc_Direct_16sc_Sfs, yrksFIRMR32fc_Direct_16sc_ISfs),
    form("64f_Direct_16s", yrksFIRMR64f_Direct_16s_Sfs, yrksFIRMR64f_Direct_16s_ISfs),
    form("64fc_Direct_16sc", yrksFIRMR64fc_Direct_16sc_Sfs, yrksFIRMR64fc_Direct_16sc_ISfs),
    form("64f_Direct_32s", yrksFIRMR64f_Direct_32s_Sfs, yrksFIRMR64f_Direct_32s_ISfs),
    form("64fc_Direct_32sc", yrksFIRMR64fc_Direct_32sc_Sfs, yrksFIRMR64fc_Direct_32sc_ISfs),
    form("32s_Direct_16s", yrksFIRMR32s_Direct_16s_Sfs, yrksFIRMR32s_Direct_16s_ISfs),
    form("32sc_Direct_16sc", yrksFIRMR32sc_Direct_16sc_Sfs, yrksFIRMR32sc_Direct_16sc_ISfs),
};

class MultiRateStateless : public testing::TestWithParam<Form> {
protected:
    const Form& form = GetParam();

    // Consecutive calls, every second in place; draw(type, len) gives taps and samples.
    void expectCalls(Shape s, const std::vector<int>& lengths, auto draw, int scaleFactor, int tapsFactor = 0) const
    {
        const Signal h = draw(form.taps, s.tapsLen);
        Signal past = draw(form.data, s.delayed());
        Vector taps(form.taps, h), line(form.data, past);
        // The second precision is that of the taps only for integer data; floating data takes
        // doubles there.
        const Sums sums = {precisionOf(form.taps), form.data.isInteger ? precisionOf(form.taps) : doubles};
        // Widened to long before the subtraction, because 0 - INT_MIN does not fit an int. It
        // gives 2147483648, which is then held to 31.
        const long exponent =
            form.taps.isInteger ? std::clamp(long(tapsFactor) - scaleFactor, -31l, 31l) : -long(scaleFactor);
        bool inPlace = false;
        for (int numIters : lengths) {
            const Signal x = draw(form.data, numIters * s.down);
            // past goes in as the history before the call and is compared with the delay line
            // after it. Neither is drawn anew between calls, so a wrong line also spoils the sums
            // of the next call.
            Signal expected = sums.ofCall(s, h, past, x);
            for (Number& y : expected)
                y = output(y, form.taps, form.data, exponent, form.taps.isInteger ? toEven : halfAway);
            // In place, the results may outnumber the samples: with up 3 and down 2, four
            // iterations read 8 and write 12. The source therefore gets room for the larger count.
            Vector src(form.data, x, inPlace ? expected.size() : 0), dst(form.data, expected.size());
            const Arguments arguments = {numIters, taps.data(), s, line.data(), scaleFactor, tapsFactor};
            // A failed ASSERT leaves only this function, so the caller's loop still goes on to its
            // next shape.
            ASSERT_EQ(inPlace ? form.filterInPlace(arguments, src.data())
                              : form.filter(arguments, src.data(), dst.data()),
                      yrkStsOk);
            ASSERT_TRUE(equal((inPlace ? src : dst).values(expected.size()), expected)) << s << ", " << scaleFactor;
            ASSERT_TRUE(equal(line.values(past.size()), past)) << s;
            inPlace = !inPlace;
        }
    }
};
INSTANTIATE_TEST_SUITE_P(Forms, MultiRateStateless, testing::ValuesIn(forms),
                         [](const auto& test) { return test.param.name; });

TEST_P(MultiRateStateless, AddsFromTheNewestSampleOnInItsPrecisions)
{
    const int scaleFactor = form.taps.isInteger ? 16 : 2;
    for (Shape s : shapes) expectCalls(s, {1, 3, 8, 2, 75, 300}, noise, scaleFactor);
    // Without a change of rate, and with more samples in reach than the stack has room for.
    for (Shape s : {Shape{1, 1, 0, 1, 0}, {13, 1, 0, 1, 0}, {9000, 1, 0, 2, 1}, {30, 2, 1, 700, 3}})
        expectCalls(s, {2, 19}, noise, scaleFactor);
}

TEST_P(MultiRateStateless, RoundsAndSaturatesWithEveryFactor)
{
    const auto small = [](Type type, std::size_t len) { return wholeNumbers(type, len, 99); };
    // The pairs reach both ends of the clamp and also cancel: INT_MAX with INT_MAX gives exponent
    // 0, INT_MIN with INT_MAX gives -31 or 31 depending on which is which. For taps that are not
    // integers, tapsFactor changes neither the call nor the expectation.
    for (int factor : {0, 1, 2, -3, -19, -31, -32, -128, 31, 32, 127, 128, INT_MAX, INT_MIN})
        for (int tapsFactor : {0, -1, INT_MAX, INT_MIN})
            expectCalls({7, 3, 1, 2, 0}, {19, 3}, small, factor, tapsFactor);
}

TEST_P(MultiRateStateless, RefusesArgumentsInOrder)
{
    const Signal values = wholeNumbers(form.data, 3, 99);
    Vector vector(form.data, values), taps(form.taps, Signal(4)), line(form.data, values);
    void *v = vector.data(), *h = taps.data();
    const auto expect = [&](Arguments arguments, YrkStatus status) {
        EXPECT_EQ(form.filter(arguments, v, v), status);
        EXPECT_EQ(form.filterInPlace(arguments, v), status);
    };
    const Shape worst = refusedShapes[0].first, good = {4, 2, 0, 3, 0};
    // Each call is wrong in several ways at once, and the status shows which check comes first.
    // The order is: vectors, length, taps, shape, delay line, memory.
    EXPECT_EQ(form.filter({0, h, worst, v}, nullptr, v), yrkStsNullPointer);
    EXPECT_EQ(form.filter({0, h, worst, v}, v, nullptr), yrkStsNullPointer);
    EXPECT_EQ(form.filterInPlace({0, h, worst, v}, nullptr), yrkStsNullPointer);
    expect({0, nullptr, worst, nullptr}, yrkStsBadLength);
    expect({1, nullptr, worst, line.data()}, yrkStsNullPointer);
    for (const auto& [s, status] : refusedShapes) expect({1, h, s, nullptr}, status);
    expect({1, h, good, nullptr}, yrkStsNullPointer);
    // 715827883 iterations of 3 samples make 2147483649, just beyond an int. This is answered as a
    // lack of memory, not as a bad length.
    EXPECT_EQ(form.filterInPlace({INT_MAX / 3 + 1, h, good, line.data()}, v), yrkStsNoMemory);
    // Lasts to the end of the test. Even one iteration in place needs memory, so it must fail
    // before it writes to the vector or the line, as the last two checks confirm.
    const OutOfMemory outOfMemory;
    EXPECT_EQ(form.filterInPlace({1, h, good, line.data()}, v), yrkStsNoMemory);
    EXPECT_TRUE(equal(vector.values(3), values));
    EXPECT_TRUE(equal(line.values(3), values));
}

} // namespace
