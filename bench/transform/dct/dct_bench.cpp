// Cosine transforms against FFTW's, out of place on one thread. FFTW leaves its results unscaled.
#include <fftw3.h>

#include "bench.h"

using namespace bench;

namespace {

// Times forward and inverse cosine transforms of floats and doubles against FFTW plans of the
// matching kind. Each Ours gathers the calls of one transform, and timeLengths takes it through a
// list of lengths with goals. For each length it makes the record, asks that record for the size
// of the work buffer, plans the rival, compares both on the same source, and frees the plan and
// then the record. The group at the end picks the lengths.
template <class State, class T>
struct Ours {
    const char* name;
    // One field serves float and double, because FFTW's r2r kinds are the same enumeration in each
    // precision.
    fftw_r2r_kind kind;
    YrkStatus (*initAlloc)(State**, int, YrkAccuracyHint);
    YrkStatus (*getBufSize)(const State*, int*);
    YrkStatus (*free)(State*);
    YrkStatus (*transform)(const T*, T*, const State*, uint8_t*);
};

// clang-format off
constexpr Ours<YrksDCTFwdState_32f, float> fwd32f{"yrksDCTFwd_32f", FFTW_REDFT10, yrksDCTFwdInitAlloc_32f, yrksDCTFwdGetBufSize_32f, yrksDCTFwdFree_32f, yrksDCTFwd_32f};
constexpr Ours<YrksDCTInvState_32f, float> inv32f{"yrksDCTInv_32f", FFTW_REDFT01, yrksDCTInvInitAlloc_32f, yrksDCTInvGetBufSize_32f, yrksDCTInvFree_32f, yrksDCTInv_32f};
constexpr Ours<YrksDCTFwdState_64f, double> fwd64f{"yrksDCTFwd_64f", FFTW_REDFT10, yrksDCTFwdInitAlloc_64f, yrksDCTFwdGetBufSize_64f, yrksDCTFwdFree_64f, yrksDCTFwd_64f};
constexpr Ours<YrksDCTInvState_64f, double> inv64f{"yrksDCTInv_64f", FFTW_REDFT01, yrksDCTInvInitAlloc_64f, yrksDCTInvGetBufSize_64f, yrksDCTInvFree_64f, yrksDCTInv_64f};
// clang-format on

template <class State, class T>
void timeLengths(const Ours<State, T>& ours, std::initializer_list<std::pair<int, double>> goals)
{
    for (const auto& [len, goal] : goals) {
        State* record = nullptr;
        int size = 0;
        ours.initAlloc(&record, len, yrkHintDefault);
        ours.getBufSize(record, &size);
        Samples<uint8_t> buffer(size);
        Samples<T> src(len), dst(len), other(len);
        // The init-captures copy the structured bindings into plain variables, which the language
        // required before C++20 for a lambda to use them.
        const auto against = [&, len = len, goal = goal](auto makePlan, auto run, auto end) {
            const auto plan = makePlan(len, src, other, ours.kind, FFTW_MEASURE);
            std::copy_n((T*)Samples<T>(len), len, (T*)src); // planning overwrites it
            compare(
                ours.name, len, [&] { ours.transform(src, dst, record, buffer); }, [&] { run(plan); }, goal);
            end(plan);
        };
        // The choice must be made at compile time: the fftwf_ planner takes float pointers and the
        // fftw_ planner double ones, so the other branch would not compile.
        if constexpr (sizeof(T) == 4) against(fftwf_plan_r2r_1d, fftwf_execute, fftwf_destroy_plan);
        else against(fftw_plan_r2r_1d, fftw_execute, fftw_destroy_plan);
        // The timed lambda reads the record, so it is freed only after the comparison.
        ours.free(record);
    }
}

const Group transforms("DCT", [] {
    const auto singles = [](const auto& ours) {
        timeLengths(ours, {{8, 1}, {16, 5}, {32, 4}, {64, 4}, {256, 5}, {1024, 5}, {4096, 5}, {16384, 5}});
        timeLengths(ours, {{13, 1.1}, {40, 1.5}, {100, 0.55}, {480, 1.6}, {1000, 1.6}, {1009, 4}});
    };
    singles(fwd32f);
    singles(inv32f);
    timeLengths(fwd64f, {{20, 0.8}, {27, 1.2}, {32, 3}, {40, 1}, {42, 0.8}, {100, 0.5}, {1024, 3}});
    timeLengths(inv64f, {{20, 0.8}, {27, 1.2}, {32, 3}, {40, 1}, {42, 0.8}, {100, 0.5}, {1024, 3}});
});

} // namespace
