// Blocks of samples through a record, and several channels through a record each.
#include "kernels.h"

using namespace yrk;
using namespace yrk::iir;

namespace {

// Checks the arguments of the public filter functions and leads their samples to the kernel that
// suits the record. A single signal goes through filter to run, which picks the path by the form
// of the record. Several channels go through filterChannels, one after the other or, for f32
// biquads that don't disturb each other, two or four at a time. The filter's memory stays in the
// records, so a signal can be continued with the next call.
template <class T, class Sample>
void run(const Sample* src, Sample* dst, int len, Record<T>& record, int scaleFactor)
{
    if (record.form == biquadsDF1) {
        if constexpr (std::is_same_v<T, f32> && std::is_same_v<Sample, f32>)
            return ownsIIR_BiQuad_DF1_32f(src, dst, len, record);
        // The common path below works on pDlyLine, which has to be derived from the history before
        // the first sample.
        if constexpr (std::is_same_v<T, f64>) transposeDlyLine(record);
    }
    ownsIIRChunked(src, dst, len, record, scaleFactor);
}

// T of run is deduced from the record behind state, so the type of the arithmetic can differ from
// that of the samples.
template <class Sample>
YrkStatus filter(const Sample* src, Sample* dst, int len, auto* state, int scaleFactor = 0)
{
    // This has to come first, since isValid is called through the state pointer.
    const YrkStatus status = checkVectors(len, state, src, dst);
    if (status != yrkStsOk) return status;
    if (!state->isValid()) return yrkStsWrongState;
    run(src, dst, len, *state, scaleFactor);
    return yrkStsOk;
}

// --- Channels --------------------------------------------------------------------------------------------------------

template <class State, class Sample = typename State::Sample>
struct Channels {
    // Each array has count entries, one per channel. The struct only borrows them.
    const Sample* const* src;
    Sample* const* dst;
    State* const* states;
    int len, count;

    // All are of the kind of the first.
    YrkStatus check(int c) const
    {
        // The null check has to precede the look at the id. states[0] is not checked for c > 0, so
        // the caller must have done that.
        if (!states[c] || !src[c] || !dst[c]) return yrkStsNullPointer;
        return states[c]->id == states[0]->id ? yrkStsOk : yrkStsWrongState;
    }

    bool overlap(const Sample* a, const Sample* b) const
    {
        // As integers, because < on pointers into different arrays has no specified result. The
        // braces make minmax return values and not references to temporaries.
        const auto [low, high] = std::minmax({std::uintptr_t(a), std::uintptr_t(b)});
        // With 4 samples of f32 a block has 16 bytes: starts 12 bytes apart overlap, starts 16
        // bytes apart don't.
        return high - low < len * sizeof(Sample);
    }
    // Two channels with one state would have to take turns with its history. Sources may overlap
    // each other, as they are only read, and a channel may work in place.
    bool areIndependent(int c, int d) const
    {
        return states[c] != states[d] && !overlap(dst[c], dst[d]) && !overlap(dst[c], src[d]) &&
               !overlap(src[c], dst[d]);
    }
};

// How many channels from the first on give side by side what they give one after the other: 1, 2 or 4.
int abreast(const Channels<IIR_32f>& channels, int first)
{
    const auto joins = [&](int c) {
        // The bound comes first, as check reads the arrays at c. A channel that fails merely ends
        // the group; filterChannels reports its status when it gets there.
        if (c == channels.count || channels.check(c) != yrkStsOk) return false;
        const Record<f32>& record = *channels.states[c];
        // The channels go through their sections in lockstep, so all need as many as the first.
        if (record.form != biquads || record.perSample || record.numBq != channels.states[first]->numBq) return false;
        // Each newcomer is compared with all members so far, which makes every pair in the group
        // independent.
        for (int before = first; before < c; ++before)
            if (!channels.areIndependent(before, c)) return false;
        return true;
    };
    int count = 0;
    while (count < 4 && joins(first + count)) ++count;
    // Three channels are cut to two, and the third begins the next group: seven that fit together
    // go as 4, 2 and 1. A first channel that doesn't qualify gives 0 here and runs alone.
    return count == 4 ? 4 : count >= 2 ? 2 : 1;
}

template <int count>
void runAbreast(const Channels<IIR_32f>& channels, int first)
{
    // Each chunk starts at sample at and has n samples; the records carry the state from one chunk
    // to the next.
    inChunks(channels.len, [&](std::ptrdiff_t at, int n) {
        const f32* src[count];
        f32* dst[count];
        Record<f32>* records[count];
        for (int c = 0; c < count; ++c) {
            src[c] = channels.src[first + c] + at;
            dst[c] = channels.dst[first + c] + at;
            records[c] = channels.states[first + c];
        }
        // Only the first record is asked. abreast has seen to it that the others have the same
        // form and number of sections, and perSample unset.
        if (!runsPerSample(*records[0], n)) return ownsIIRBlock_Channels_32f<count>(src, dst, n, records);
        for (int c = 0; c < count; ++c) ownsIIRBlock_BiQuad(src[c], dst[c], n, *records[c]);
    });
}

YrkStatus filterChannels(const f32* const* src, f32* const* dst, int len, int count, IIR_32f* const* states)
{
    YrkStatus status = checkVectors(len, states, src, dst);
    if (status != yrkStsOk) return status;
    if (count < 1) return yrkStsBadChannelCount;
    // states[0] may be read only once count is known to be at least 1. Every later check compares
    // with its id.
    if (!states[0]) return yrkStsNullPointer;
    if (!states[0]->is(biquads) && !states[0]->is(biquadsDF1)) return yrkStsWrongState;
    const Channels<IIR_32f> channels{src, dst, states, len, count};
    for (int c = 0, taken; c < count; c += taken) {
        // Channels are checked as their turn comes, so on a failure those before it are already
        // filtered and their states advanced.
        if (status = channels.check(c); status != yrkStsOk) return status;
        taken = abreast(channels, c);
        // The width is a template argument, hence one call for each value that abreast can return.
        if (taken == 4) runAbreast<4>(channels, c);
        else if (taken == 2) runAbreast<2>(channels, c);
        else run(src[c], dst[c], len, *states[c], 0);
    }
    return yrkStsOk;
}

YrkStatus filterChannels(const s32* const* src, s32* const* dst, int len, int count, IIR64f_32s* const* states,
                         const int* scaleFactors)
{
    YrkStatus status = checkVectors(len, states, src, dst, scaleFactors);
    if (status != yrkStsOk) return status;
    if (count < 1) return yrkStsWrongState;
    if (status = checkState(states[0]); status != yrkStsOk) return status;
    const Channels<IIR64f_32s> channels{src, dst, states, len, count};
    // These channels always go one by one, each with its own scale factor. As above, a failure
    // leaves the earlier channels filtered.
    for (int c = 0; c < count; ++c) {
        if (status = channels.check(c); status != yrkStsOk) return status;
        run(src[c], dst[c], len, *states[c], read(scaleFactors + c));
    }
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksIIR_32f(const f32* src, f32* dst, int len, IIR_32f* rec)                         { return filter(src, dst, len, rec); }
// The _I forms pass one buffer as source and destination, so every kernel behind filter must read
// a sample before it overwrites it.
YrkStatus yrksIIR_32f_I(f32* x, int len, IIR_32f* rec)                                         { return filter(x, x, len, rec); }
YrkStatus yrksIIR_32fc(const f32c* src, f32c* dst, int len, IIR_32fc* rec)                     { return filter(src, dst, len, rec); }
YrkStatus yrksIIR_32fc_I(f32c* x, int len, IIR_32fc* rec)                                      { return filter(x, x, len, rec); }
YrkStatus yrksIIR_64f(const f64* src, f64* dst, int len, IIR_64f* rec)                         { return filter(src, dst, len, rec); }
YrkStatus yrksIIR_64f_I(f64* x, int len, IIR_64f* rec)                                         { return filter(x, x, len, rec); }
// The forms with sf hand it on to the kernels; the others leave it at 0.
YrkStatus yrksIIR64f_16s_Sfs(const s16* src, s16* dst, int len, IIR64f_16s* rec, int sf)       { return filter(src, dst, len, rec, sf); }
YrkStatus yrksIIR64f_16s_ISfs(s16* x, int len, IIR64f_16s* rec, int sf)                        { return filter(x, x, len, rec, sf); }
YrkStatus yrksIIR64f_32f(const f32* src, f32* dst, int len, IIR64f_32f* rec)                   { return filter(src, dst, len, rec); }
YrkStatus yrksIIR64f_32f_I(f32* x, int len, IIR64f_32f* rec)                                   { return filter(x, x, len, rec); }
YrkStatus yrksIIR64f_32s_Sfs(const s32* src, s32* dst, int len, IIR64f_32s* rec, int sf)       { return filter(src, dst, len, rec, sf); }
YrkStatus yrksIIR64f_32s_ISfs(s32* x, int len, IIR64f_32s* rec, int sf)                        { return filter(x, x, len, rec, sf); }
YrkStatus yrksIIR_64fc(const f64c* src, f64c* dst, int len, IIR_64fc* rec)                     { return filter(src, dst, len, rec); }
YrkStatus yrksIIR_64fc_I(f64c* x, int len, IIR_64fc* rec)                                      { return filter(x, x, len, rec); }
YrkStatus yrksIIR64fc_32fc(const f32c* src, f32c* dst, int len, IIR64fc_32fc* rec)             { return filter(src, dst, len, rec); }
YrkStatus yrksIIR64fc_32fc_I(f32c* x, int len, IIR64fc_32fc* rec)                              { return filter(x, x, len, rec); }
YrkStatus yrksIIR64fc_16sc_Sfs(const s16c* src, s16c* dst, int len, IIR64fc_16sc* rec, int sf) { return filter(src, dst, len, rec, sf); }
YrkStatus yrksIIR64fc_16sc_ISfs(s16c* x, int len, IIR64fc_16sc* rec, int sf)                   { return filter(x, x, len, rec, sf); }
YrkStatus yrksIIR64fc_32sc_Sfs(const s32c* src, s32c* dst, int len, IIR64fc_32sc* rec, int sf) { return filter(src, dst, len, rec, sf); }
YrkStatus yrksIIR64fc_32sc_ISfs(s32c* x, int len, IIR64fc_32sc* rec, int sf)                   { return filter(x, x, len, rec, sf); }
YrkStatus yrksIIR32f_16s_Sfs(const s16* src, s16* dst, int len, IIR32f_16s* rec, int sf)       { return filter(src, dst, len, rec, sf); }
YrkStatus yrksIIR32f_16s_ISfs(s16* x, int len, IIR32f_16s* rec, int sf)                        { return filter(x, x, len, rec, sf); }
YrkStatus yrksIIR32s_16s_Sfs(const s16* src, s16* dst, int len, IIR32s_16s* rec, int sf)       { return filter(src, dst, len, rec, sf); }
YrkStatus yrksIIR32s_16s_ISfs(s16* x, int len, IIR32s_16s* rec, int sf)                        { return filter(x, x, len, rec, sf); }
YrkStatus yrksIIR32fc_16sc_Sfs(const s16c* src, s16c* dst, int len, IIR32fc_16sc* rec, int sf) { return filter(src, dst, len, rec, sf); }
YrkStatus yrksIIR32fc_16sc_ISfs(s16c* x, int len, IIR32fc_16sc* rec, int sf)                   { return filter(x, x, len, rec, sf); }
YrkStatus yrksIIR32sc_16sc_Sfs(const s16c* src, s16c* dst, int len, IIR32sc_16sc* rec, int sf) { return filter(src, dst, len, rec, sf); }
YrkStatus yrksIIR32sc_16sc_ISfs(s16c* x, int len, IIR32sc_16sc* rec, int sf)                   { return filter(x, x, len, rec, sf); }

YrkStatus yrksIIR_32f_P(const f32* const* src, f32* const* dst, int len, int nChannels, IIR_32f* const* rec)
    { return filterChannels(src, dst, len, nChannels, rec); }
// In place, areIndependent still compares only different channels, so separate buffers can run
// side by side.
YrkStatus yrksIIR_32f_IP(f32* const* x, int len, int nChannels, IIR_32f* const* rec)
    { return filterChannels(x, x, len, nChannels, rec); }
// sf points to one scale factor per channel, not to a common one.
YrkStatus yrksIIR64f_32s_PSfs(const s32* const* src, s32* const* dst, int len, int nChannels, IIR64f_32s* const* rec, const int* sf)
    { return filterChannels(src, dst, len, nChannels, rec, sf); }
YrkStatus yrksIIR64f_32s_IPSfs(s32* const* x, int len, int nChannels, IIR64f_32s* const* rec, const int* sf)
    { return filterChannels(x, x, len, nChannels, rec, sf); }
