// Cascades in direct form I: the state of a section is its last two inputs and outputs.
#include "group.h"
#include "kernels.h"

namespace yrk::iir {
namespace {

// Of one section, or of one in each lane.
template <class V>
struct History {
    // historyOf lays this struct over the delay line, so the order of the members is the layout of
    // the stored state.
    V x2, x1, y2, y1;

    V step(const Section<V>& taps, V x)
    {
        return push(x, (((taps.b0 * x + taps.b1 * x1) + taps.b2 * x2) - taps.a1 * y1) - taps.a2 * y2);
    }
    // Apart from step, for perSample_DF1, which gets its y in another way.
    V push(V x, V y)
    {
        x2 = std::exchange(x1, x);
        y2 = std::exchange(y1, y);
        return y;
    }
};

History<f32>& historyOf(Record<f32>& record, int s) { return ((History<f32>*)record.pDlyLine)[s]; }
// The f64 history has an array of its own, because pDlyLine holds the two values per section that
// transposeDlyLine derives from it.
History<f64>& historyOf(Record<f64>& record, int s) { return ((History<f64>*)record.pDlyLineDF1)[s]; }

void ownsIIRSection_DF1_32f(const f32* src, f32* dst, int len, Record<f32>& record, int s)
{
    const Section<f32> taps = sectionOf(record, s);
    History<f32> history = historyOf(record, s);
    for (int i = 0; i < len; ++i) write(dst + i, history.step(taps, read(src + i)));
    historyOf(record, s) = history;
}

// Up to four sections, one in a lane and each two samples behind the one before it: its input is then that one's y2,
// which has had time to arrive. Single sections get ahead at the start, and catch up at the end.
void inLanes(const f32* src, f32* dst, int len, Record<f32>& record, int first, int count)
{
    using V = Narrow<f32>;
    // With four sections the last lane runs 6 samples behind the first. Sections 0, 1 and 2
    // therefore do 6, 4 and 2 samples alone beforehand. len must be at least lead.
    const int lead = 2 * (count - 1);
    for (int k = 0; k < count - 1; ++k) ownsIIRSection_DF1_32f(k ? dst : src, dst, lead - 2 * k, record, first + k);

    // Lanes from count on keep zero taps, and their results are not read.
    Section<f32> sections[4] = {};
    History<f32> histories[4] = {};
    for (int k = 0; k < count; ++k) {
        sections[k] = sectionOf(record, first + k);
        histories[k] = historyOf(record, first + k);
    }
    const auto lanes = [](const auto& all, auto field) {
        return V{all[0].*field, all[1].*field, all[2].*field, all[3].*field};
    };
    using S = Section<f32>;
    using H = History<f32>;
    const Section<V> taps{lanes(sections, &S::b0), lanes(sections, &S::b1), lanes(sections, &S::b2),
                          lanes(sections, &S::a1), lanes(sections, &S::a2)};
    History<V> history{lanes(histories, &H::x2), lanes(histories, &H::x1), lanes(histories, &H::y2),
                       lanes(histories, &H::y1)};

    const __m128i lastLane = _mm_set1_epi32(count - 1);
    for (int i = lead; i < len; ++i) {
        // Before the step, y2 of lane k - 1 is its output of two rounds ago, for the very sample
        // that lane k takes now. Lane 0 gets the new input instead.
        const V handedOn = arranged(history.y2, [](int lane) { return lane ? lane - 1 : 0; });
        const V y = history.step(taps, _mm_move_ss(handedOn, V{read(src + i)}));
        write(dst + i - lead, V(_mm_permutevar_ps(y, lastLane))[0]);
    }

    const History<V> last = history;
    for (int k = 0; k < count; ++k) historyOf(record, first + k) = {last.x2[k], last.x1[k], last.y2[k], last.y1[k]};
    // Section k still lacks its last 2 * k samples. The first two of its inputs are the last
    // outputs of lane k - 1; the others were put in dst when section k - 1 caught up, so the order
    // must be ascending.
    for (int k = 1; k < count; ++k) {
        f32* waiting = dst + len - 2 * k;
        write(waiting, last.y2[k - 1]);
        write(waiting + 1, last.y1[k - 1]);
        ownsIIRSection_DF1_32f(waiting, waiting, 2 * k, record, first + k);
    }
}

} // namespace

void ownsIIR_BiQuad_DF1_32f(const f32* src, f32* dst, int len, Record<f32>& record)
{
    constexpr int shortestInLanes = 16;
    // From the second round on the sections work in place on dst. Six sections go as 4 and 2, five
    // as 4 and 1.
    for (int s = 0, count; s < record.numBq; s += count, src = dst) {
        count = len < shortestInLanes ? 1 : std::min(record.numBq - s, 4);
        if (count > 1) inLanes(src, dst, len, record, s, count);
        else ownsIIRSection_DF1_32f(src, dst, len, record, s);
    }
}

// Turns the history into what it adds to the next two outputs. With b1 = 2, b2 = 1, no feedback,
// x1 = 3 and x2 = 5 the values are 11 and 3.
void transposeDlyLine(Record<f64>& record)
{
    for (int s = 0; s < record.numBq; ++s) {
        const auto [b0, b1, b2, a1, a2] = sectionOf(record, s);
        const auto [x2, x1, y2, y1] = historyOf(record, s);
        record.pDlyLine[2 * s] = ((b2 * x2 + b1 * x1) - a2 * y2) - a1 * y1;
        record.pDlyLine[2 * s + 1] = b2 * x1 - a2 * y1;
    }
}

void perSample_DF1(const f64* src, f64* dst, int n, Record<f64>& record)
{
    for (int i = 0; i < n; ++i) {
        f64 x = read(src + i);
        for (int s = 0; s < record.numBq; ++s) {
            // The output comes from the transposed state, so transposeDlyLine must have run
            // before. The push keeps the history in step, from which the next call derives that
            // state again.
            const f64 y = ownsIIROne_BiQuad<f64, false>(x, sectionOf(record, s), record.pDlyLine + 2 * s);
            x = historyOf(record, s).push(x, y);
        }
        write(dst + i, x);
    }
}

} // namespace yrk::iir
