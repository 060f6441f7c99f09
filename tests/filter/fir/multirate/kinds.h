// The kinds of multi-rate records behind one interface, and a record beside its model.
#pragma once

#include "model.h"

namespace model {

// Hides the types of one family of library functions behind void pointers and a Shape, so that one
// test body can run for every family. The template kind() fills an entry with casts around the
// typed functions, and the table kinds holds the entries. A Record takes an entry, lays out the
// library's state in its own buffer and keeps the taps and delay line of the model next to it. A
// test then makes the same call on both, filter() or filterInPlace() for the library and
// expected() for the model. Each expected() moves the model's delay line on, so the calls have to
// stay in step.
struct Kind {
    std::string name;
    Type taps, data; // as they are given
    // Tells how the record computes, not what it is given: it is also true for kinds that take
    // floating-point taps and quantise them.
    bool holdsIntegers;
    YrkStatus (*getStateSize)(int tapsLen, int up, int down, int* size);
    std::function<YrkStatus(void** state, void* taps, Shape, int tapsFactor, void* line, void* buffer)> init;
    std::function<YrkStatus(void** state, void* taps, Shape, int tapsFactor, void* line)> initAlloc;
    std::function<YrkStatus(void* src, void* dst, int numIters, void* state, int scaleFactor)> filter;
    std::function<YrkStatus(void* srcDst, int numIters, void* state, int scaleFactor)> filterInPlace;
    std::function<YrkStatus(void* taps, void* state, int tapsFactor)> setTaps;
    std::function<YrkStatus(void* state, void* line)> getDlyLine;
    std::function<YrkStatus(void* state)> free;

    bool quantises() const { return holdsIntegers && !taps.isInteger; }
    // Only floating-point sums that end as integer samples have a rounding that can differ between
    // the body of a call and its end.
    bool hasTail() const { return !holdsIntegers && data.isInteger; }
    // These kinds build a single-rate record when both factors are 1.
    bool fallsBack() const { return !holdsIntegers && (taps.parts == 1 || name == "64fc_32sc"); }
};
inline std::ostream& operator<<(std::ostream& out, const Kind& kind) { return out << kind.name; }

// State, Tap and Data are deduced from the signatures of initAlloc and getDlyLine, the two
// parameters that are typed function pointers. The others are auto, so a function of another
// family fails to compile only where the casts do not suit it.
template <class State, class Tap, class Data, class... More>
Kind kind(std::string name, auto getStateSize, auto init, YrkStatus (*initAlloc)(State**, const Tap*, More...),
          auto filter, auto filterInPlace, auto setTaps, YrkStatus (*getDlyLine)(const State*, Data*), auto free)
{
    // Serves both builders: init passes a buffer at the end, while for initAlloc the pack is
    // empty.
    const auto build = [](auto builder, void** state, void* taps, Shape s, int factor, void* line, auto... buffer) {
        const auto call = [&](auto... own) {
            return builder((State**)state, (Tap*)taps, s.tapsLen, own..., s.up, s.upPhase, s.down, s.downPhase,
                           (Data*)line, (uint8_t*)buffer...);
        };
        // Only builders with integer taps have a parameter for the factor. The branch is constexpr
        // because the other call would not compile.
        if constexpr (typeOf<Tap>().isInteger) return call(factor);
        else return call();
    };
    // The values follow the order of the members of Kind. The test for "32s" finds the kinds whose
    // taps are given as floats but held as integers.
    return {
        name,
        typeOf<Tap>(),
        typeOf<Data>(),
        typeOf<Tap>().isInteger || name.starts_with("32s"),
        getStateSize,
        [=](auto... x) { return build(init, x...); },
        [=](auto... x) { return build(initAlloc, x...); },
        [=](void* src, void* dst, int n, void* state, int sf) {
            return withOptional(sf, filter, (Data*)src, (Data*)dst, n, (State*)state);
        },
        [=](void* srcDst, int n, void* state, int sf) {
            return withOptional(sf, filterInPlace, (Data*)srcDst, n, (State*)state);
        },
        [=](void* taps, void* state, int factor) { return withOptional(factor, setTaps, (Tap*)taps, (State*)state); },
        [=](void* state, void* line) { return getDlyLine((State*)state, (Data*)line); },
        [=](void* state) { return free((State*)state); }};
}

// Defined in records_test.cpp, which has to be linked with every test that uses the table.
extern const std::vector<Kind> kinds;

// The name has to stand in the table, since the result of the search is dereferenced at once.
inline const Kind& kindNamed(std::string_view name)
{
    return *std::find_if(kinds.begin(), kinds.end(), [&](const Kind& kind) { return kind.name == name; });
}

// How many of a call's last outputs round halves away from zero.
inline long tailOutputs(const Kind& kind, Shape s, long numIters)
{
    const long reach = s.tapsLen + 3l * s.down, cycle = 4l * s.up, outputs = numIters * s.up;
    // The quotient is rounded as the taps are. For 9 taps, up 2 and down 7 it is 9 / 30: as a
    // float slightly above 0.3 and so direct, as a double equal to 0.3 and so not.
    const double share = precisionOf(kind.taps)(double(s.tapsLen) / reach);
    const bool isReal = kind.taps.parts == 1, isDirect = isReal && share > (s.up == 1 ? 0.5 : 0.3);
    long buffered = 0, head = (s.delayed() + s.down - 1) / s.down * s.up;
    while (buffered <= (isDirect ? (reach + s.up - 1) / s.up : s.delayed())) buffered += 4 * s.down;
    // The head grows by whole iterations until its outputs fill whole cycles.
    for (++buffered; head % cycle != 0; head += s.up) buffered += s.down;
    const bool decimates = isReal && !isDirect && s.up == 1;
    // A call this short is buffered as a whole. With 9 taps at down 3, buffered is 16, so 5
    // iterations still fit and leave 5 % 4 = 1 output in the tail.
    if (numIters * s.down + decimates <= buffered) return outputs % cycle;
    // With 12 taps, up 3, down 2 and 102 samples the head is 12 of 153 outputs. The other 141
    // leave 141 % 12 = 9, and one more cycle makes 21.
    const long rest = outputs - head;
    return rest % cycle + (rest >= cycle ? cycle : 0);
}

// A record in a guarded buffer that was full of what is not a number, and what its calls have to give.
class Record {
public:
    Record(const Kind& kind, Shape shape, const Signal& taps, const Signal& delayLine, int tapsFactor = 0)
        : kind(kind), shape(shape), taps(taps), delayLine(delayLine), tapsFactor(tapsFactor),
          buffer(typeOf<char>(), size())
    {
        std::memset(buffer.data(), 0xFF, size());
        Vector given(kind.taps, taps), line(kind.data, delayLine);
        EXPECT_EQ(kind.init(&state, given.data(), shape, tapsFactor, delayLine.empty() ? nullptr : line.data(),
                            buffer.data()),
                  yrkStsOk);
        // Zeros stand in for a delay line that was not given, as for a null pointer in the
        // library. The member needs this-> because the parameter has the same name.
        this->delayLine.resize(shape.delayed());
    }

    Signal filter(const Signal& input, int scaleFactor)
    {
        // The input has to be whole periods of down samples; a remainder would be dropped.
        const int numIters = input.size() / shape.down, outputs = numIters * shape.up;
        Vector src(kind.data, input), dst(kind.data, outputs);
        // Declared after both vectors, it covers the library's call, which has to succeed without
        // allocating.
        const OutOfMemory noneNeeded;
        EXPECT_EQ(kind.filter(src.data(), dst.data(), numIters, state, scaleFactor), yrkStsOk);
        return dst.values(outputs);
    }
    Signal filterInPlace(const Signal& input, int scaleFactor)
    {
        const int numIters = input.size() / shape.down, outputs = numIters * shape.up;
        // There is room for the outputs too, which outnumber the samples where up is larger than
        // down.
        Vector srcDst(kind.data, input, outputs);
        EXPECT_EQ(kind.filterInPlace(srcDst.data(), numIters, state, scaleFactor), yrkStsOk);
        return srcDst.values(outputs);
    }
    Signal heldDelayLine()
    {
        Vector line(kind.data, shape.delayed());
        EXPECT_EQ(kind.getDlyLine(state, line.data()), yrkStsOk);
        return line.values(shape.delayed());
    }

    // Right for floating-point taps only where no sum rounds.
    Signal expected(const Signal& input, int scaleFactor, Rounding callers = toEven)
    {
        const Precision precision = kind.holdsIntegers ? wrapped : doubles;
        Signal y = Sums{precision, precision}.ofCall(shape, taps, delayLine, input);
        const std::size_t tail = kind.hasTail() ? tailOutputs(kind, shape, input.size() / shape.down) : 0;
        // In long, since the difference of two extreme ints does not fit an int.
        long exponent = long(tapsFactor) - scaleFactor;
        if (kind.name == "_16s") exponent = std::clamp(exponent, -31l, 31l);
        // The type only tells output() whether sums are integers, and kinds that hold integers
        // have integer samples too.
        const Type held = kind.holdsIntegers ? kind.data : kind.taps;
        for (std::size_t m = 0; m < y.size(); ++m)
            y[m] = output(y[m], held, kind.data, exponent, m + tail < y.size() ? callers : halfAway);
        return y;
    }

    const Kind& kind;
    Shape shape;
    Signal taps, delayLine;
    int tapsFactor;
    void* state = nullptr;

private:
    int size() const
    {
        int bytes = 0;
        EXPECT_EQ(kind.getStateSize(shape.tapsLen, shape.up, shape.down, &bytes), yrkStsOk);
        return bytes;
    }

    // Has to stay below kind and shape: members are initialised in this order, and size() reads
    // both.
    Vector buffer;
};

} // namespace model
