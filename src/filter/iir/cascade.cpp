// A chunk through a cascade of biquad sections.
//
// A section waits for each group of outputs before it can form the next, so speed comes from running sections that
// don't wait for each other: those of different channels, or later sections some groups behind earlier ones. All
// sections have their groups at the same places, and no schedule changes a bit.
#include "kernels.h"
#include "recursion.h"

namespace yrk::iir {
namespace {

// One section over one chunk: two outputs from the delay line, groups, single outputs, and the new delay line.
template <class T>
struct Job {
    const Record<T>* record;
    int section;
    Group<T> x, y; // end with the last two inputs and outputs

    // Replaces the chunk's first two samples with their outputs.
    void begin(T& first, T& second)
    {
        const auto [b0, b1, b2, a1, a2] = sectionOf(*record, section);
        const T* d = record->pDlyLine + 2 * section;
        const T y0 = d[0] + b0 * first, y1 = ((d[1] - a1 * y0) + b1 * first) + b0 * second;
        x = groupOfPast<T>([&](int j) { return j % 2 ? second : first; });
        y = groupOfPast<T>([&](int j) { return j % 2 ? y1 : y0; });
        first = y0;
        second = y1;
    }

    // The n samples behind the last group.
    void end(const T* src, T* dst, int n) const
    {
        const auto [b0, b1, b2, a1, a2] = sectionOf(*record, section);
        const T a[] = {a1, a2};
        T x2 = pastOf(x, 2), x1 = pastOf(x, 1), y2 = pastOf(y, 2), y1 = pastOf(y, 1);
#pragma GCC unroll 1
        for (int i = 0; i < n; ++i) {
            const T in = read(src + i);
            const T out = nextOutput(
                a, 2, [&](int j) { return j == 1 ? y1 : y2; }, (b2 * x2 + b1 * x1) + b0 * in);
            write(dst + i, out);
            x2 = std::exchange(x1, in);
            y2 = std::exchange(y1, out);
        }
        T* d = record->pDlyLine + 2 * section;
        d[0] = (b2 * x2 + b1 * x1) - (a2 * y2 + a1 * y1);
        d[1] = b2 * x1 - a2 * y1;
        if constexpr (std::is_same_v<T, f64>)
            if (record->form == biquadsDF1) store(record->pDlyLineDF1 + 4 * section, Vec<f64>{x2, x1, y2, y1});
    }

    Narrow<T> numerator(int i) const { return loadPiece(record->pNumBlock + section * Blocks<T>::numerator(2), i); }
    Narrow<T> feedback(int i) const { return loadPiece(record->pFbBlock + section * Blocks<T>::feedback(2), i); }
};

// A job in registers, or two of them side by side.
template <class T, int sides>
class Stage {
    using V = std::conditional_t<sides == 2, Wide<T>, Narrow<T>>;

public:
    // f of the only one, or of both.
    template <class X, class F>
    static auto gather(const X& left, const X& right, F f)
    {
        if constexpr (sides == 2) return concatenated(f(left), f(right));
        else return f(left);
    }

    void take(const Job<T>& left, const Job<T>& right)
    {
        unrolled<0, numeratorPieces - 1>(
            [&](int i) { numerator[i] = gather(left, right, [=](auto& job) { return job.numerator(i); }); });
        unrolled<0, feedbackPieces - 1>(
            [&](int i) { feedback[i] = gather(left, right, [=](auto& job) { return job.feedback(i); }); });
        x = gather(left, right, [](auto& job) { return job.x; });
        y = gather(left, right, [](auto& job) { return job.y; });
    }

    void giveBack(Job<T>& left, Job<T>& right) const
    {
        right.x = sideOf<1>(x), right.y = sideOf<1>(y);
        left.x = sideOf<0>(x), left.y = sideOf<0>(y);
    }

    Group<T, V> step(Group<T, V> in)
    {
        const auto past = delayed(std::exchange(x, in), in);
        const auto times = [&](int k, V samples) {
            return timesTap<T>([&](int i) { return numerator[i]; }, k, samples);
        };
        const auto w = byPieces<T>([&](int p) {
            return (times(2, past.second.piece[p]) + times(1, past.first.piece[p])) + times(0, in.piece[p]);
        });
        return y = nextGroup<2>([&](int i) { return feedback[i]; }, y, w);
    }

private:
    static constexpr int numeratorPieces = Blocks<T>::numerator(2) / pieceLength<T>;
    static constexpr int feedbackPieces = Blocks<T>::feedback(2) / pieceLength<T>;
    V numerator[numeratorPieces], feedback[feedbackPieces];
    Group<T, V> x, y;
};

// The jobs of depth sections in a row, which hand their samples on in registers.
template <class T, int depth>
struct Strand {
    Job<T> jobs[depth];
    const T* src; // of the next sample
    T* dst;

    void begin(const Record<T>& record, int firstSection, const T* input, T* output)
    {
        T first = read(input), second = read(input + 1);
        unrolled<0, depth - 1>([&](int k) {
            jobs[k].record = &record;
            jobs[k].section = firstSection + k;
            jobs[k].begin(first, second);
        });
        write(output, first);
        write(output + 1, second);
        src = input + 2;
        dst = output + 2;
    }

    void end(int n) const
    {
        unrolled<0, depth - 1>([&](int k) { jobs[k].end(k == 0 ? src : dst, dst, n); });
    }
};

// The next groups of 1, 2 or 4 strands, in one loop.
template <int count, class T, int depth>
void runGroups(Strand<T, depth>* strands, int groups)
{
    constexpr int sides = std::min(count, 2), registers = count / sides;
    Stage<T, sides> stages[registers][depth];
    const auto left = [=](int r) -> auto& { return strands[r * sides]; };
    const auto right = [=](int r) -> auto& { return strands[r * sides + sides - 1]; };
    const auto everyStage = [&](auto f) {
        unrolled<0, registers * depth - 1>([&](int i) {
            const int r = i / depth, k = i % depth;
            f(stages[r][k], left(r).jobs[k], right(r).jobs[k]);
        });
    };

    everyStage([](auto& stage, auto&... jobs) { stage.take(jobs...); });
    const std::ptrdiff_t n = groups * groupLength<T>;
    const auto input = [=](int r, std::ptrdiff_t t) {
        return Stage<T, sides>::gather(left(r), right(r), [=](auto& strand) { return loadGroup(strand.src + t); });
    };
    const auto output = [=](int r, std::ptrdiff_t t, auto group) {
        storeGroup(left(r).dst + t, sideOf<0>(group));
        if constexpr (sides == 2) storeGroup(right(r).dst + t, sideOf<1>(group));
    };
    if constexpr (depth == 1) {
        for (std::ptrdiff_t t = 0; t < n; t += groupLength<T>)
            unrolled<0, registers - 1>([&](int r) { output(r, t, stages[r][0].step(input(r, t))); });
    } else if (n > 0) {
        // The second stage takes what the first gave a turn before, so that it needn't wait.
        static_assert(depth == 2 && registers == 1);
        auto& [first, second] = stages[0];
        auto between = first.step(input(0, 0));
        for (std::ptrdiff_t t = groupLength<T>; t < n; t += groupLength<T>)
            output(0, t - groupLength<T>, second.step(std::exchange(between, first.step(input(0, t)))));
        output(0, n - groupLength<T>, second.step(between));
    }
    everyStage([](auto& stage, auto&... jobs) { stage.giveBack(jobs...); });
    unrolled<0, count - 1>([=](int i) { strands[i].src += n, strands[i].dst += n; });
}

// depth sections of each of count channels, from the given one on.
template <int count, int depth, class T>
[[gnu::flatten, gnu::noinline]] void inStep(const T* const* src, T* const* dst, int n, Record<T>* const* records,
                                            int section)
{
    Strand<T, depth> strands[count];
    unrolled<0, count - 1>([&](int c) { strands[c].begin(*records[c], section, src[c], dst[c]); });
    runGroups<count>(strands, (n - 2) / groupLength<T>);
    unrolled<0, count - 1>([&](int c) { strands[c].end((n - 2) % groupLength<T>); });
}

// Twice depth sections of one channel. The later ones follow so many groups behind that what they load was stored
// long enough ago.
template <int depth, class T>
[[gnu::flatten, gnu::noinline]] void staggered(const T* src, T* dst, int n, const Record<T>& record, int section)
{
    const int groups = (n - 2) / groupLength<T>, lag = std::min(groups, 5);
    Strand<T, depth> strands[2];
    strands[0].begin(record, section, src, dst);
    strands[1].begin(record, section + depth, dst, dst);
    runGroups<1>(strands, lag);
    runGroups<2>(strands, groups - lag);
    runGroups<1>(strands + 1, lag);
    unrolled<0, 1>([&](int i) { strands[i].end((n - 2) % groupLength<T>); });
}

// count sections sample by sample, with their delay lines in registers.
template <int count, class T>
[[gnu::flatten, gnu::noinline]] void perSample(const T* src, T* dst, int n, Record<T>& record, int section)
{
    Section<T> taps[count];
    T d[2 * count];
    T* kept = record.pDlyLine + 2 * section;
    unrolled<0, count - 1>([&](int k) { taps[k] = sectionOf(record, section + k); });
    unrolled<0, 2 * count - 1>([&](int k) { d[k] = kept[k]; });
    for (int i = 0; i < n; ++i) {
        T x = read(src + i);
        unrolled<0, count - 1>([&](int k) { x = ownsIIROne_BiQuad(x, taps[k], d + 2 * k); });
        write(dst + i, x);
    }
    unrolled<0, 2 * count - 1>([&](int k) { kept[k] = d[k]; });
}

} // namespace

template <class T>
void ownsIIRBlock_BiQuad(const T* src, T* dst, int n, Record<T>& record)
{
    const int sections = record.numBq;
    int s = 0;
    if (runsPerSample(record, n)) {
        if constexpr (std::is_same_v<T, f64>)
            if (record.form == biquadsDF1) return perSample_DF1(src, dst, n, record);
        for (; s + 2 <= sections; s += 2, src = dst) perSample<2>(src, dst, n, record, s);
        if (s < sections) perSample<1>(src, dst, n, record, s);
        return;
    }
    // Two complex sections keep the processor busy as it is.
    if constexpr (!isComplex<T>)
        for (; s + 4 <= sections; s += 4, src = dst) staggered<2>(src, dst, n, record, s);
    for (; s + 2 <= sections; s += 2, src = dst) staggered<1>(src, dst, n, record, s);
    Record<T>* const only = &record;
    if (s < sections) inStep<1, 1>(&src, &dst, n, &only, s);
}

template <int channels>
void ownsIIRBlock_Channels_32f(const f32* const* src, f32* const* dst, int n, Record<f32>* const* records)
{
    constexpr int depth = 4 / channels;
    const int sections = records[0]->numBq;
    int s = 0;
    for (; s + depth <= sections; s += depth, src = dst) inStep<channels, depth>(src, dst, n, records, s);
    if (s < sections) inStep<channels, 1>(src, dst, n, records, s);
}

template void ownsIIRBlock_BiQuad(const f32*, f32*, int, Record<f32>&);
template void ownsIIRBlock_BiQuad(const f32c*, f32c*, int, Record<f32c>&);
template void ownsIIRBlock_BiQuad(const f64*, f64*, int, Record<f64>&);
template void ownsIIRBlock_BiQuad(const f64c*, f64c*, int, Record<f64c>&);
template void ownsIIRBlock_Channels_32f<2>(const f32* const*, f32* const*, int, Record<f32>* const*);
template void ownsIIRBlock_Channels_32f<4>(const f32* const*, f32* const*, int, Record<f32>* const*);

} // namespace yrk::iir
