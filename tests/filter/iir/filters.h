// The fourteen types of record behind one face, and a filter that is called through guarded vectors.
#pragma once

#include <gtest/gtest.h>

#include <functional>

#include "model.h"
#include "support/arguments.h"
#include "support/guarded.h"
#include "yrks.h"

// The three functions that differ between the two forms; the other functions serve both. init
// builds the record in bytes of the caller, whose number getSize tells, while initAlloc takes no
// buffer and its record goes back through free.
template <class State, class T>
struct Maker {
    YrkStatus (*getSize)(int, int*);
    YrkStatus (*init)(State**, const T*, int, const T*, uint8_t*);
    YrkStatus (*initAlloc)(State**, const T*, int, const T*);
};

// Records are void*, and floats ignore the scale factor.
template <class T, class S>
struct Api {
    using Tap = T;
    using Sample = S;

    const char* name;
    // Only the makers take the form. Later calls get nothing but the record, which has to know its
    // form and count itself.
    std::function<YrkStatus(Form, int, int*)> getSize;
    std::function<YrkStatus(Form, void**, const T*, int, const T*, uint8_t*)> init;
    std::function<YrkStatus(Form, void**, const T*, int, const T*)> initAlloc;
    std::function<YrkStatus(void*)> free;
    std::function<YrkStatus(const T*, void*)> setTaps;
    // The caller provides room for the whole delay line, as no length is passed.
    std::function<YrkStatus(void*, T*)> getDlyLine;
    std::function<YrkStatus(void*, const T*)> setDlyLine;
    // The last int of this and the next two is the scale factor.
    std::function<YrkStatus(S, S*, void*, int)> one;
    std::function<YrkStatus(const S*, S*, int, void*, int)> block;
    std::function<YrkStatus(S*, int, void*, int)> inPlace;
};

// T, S and State are given explicitly by the callers, which lets them write each Maker as a plain
// list in braces. The functions after the makers have types of their own, with or without a scale
// factor, and so are left to auto.
template <class T, class S, class State>
Api<T, S> apiOf(const char* name, Maker<State, T> arbitrary, Maker<State, T> cascade, auto free, auto setTaps,
                auto getDlyLine, auto setDlyLine, auto one, auto block, auto inPlace)
{
    // The parameter cascade hides the enumerator of that name, so the form is compared with
    // arbitraryOrder and anything else gets the cascade.
    const auto maker = [=](Form form) { return form == arbitraryOrder ? arbitrary : cascade; };
    // The values fill the members of Api by position, so their order has to follow the
    // declaration. The lambdas capture by value because they outlive this call. They cast void*
    // back to State*, so the compiler cannot notice a record that is handed to the wrong Api.
    // withOptional bridges the functions with a trailing scale factor and those without.
    return {
        name,
        [=](Form form, auto... x) { return maker(form).getSize(x...); },
        [=](Form form, void** state, auto... x) { return maker(form).init((State**)state, x...); },
        [=](Form form, void** state, auto... x) { return maker(form).initAlloc((State**)state, x...); },
        [=](void* state) { return free((State*)state); },
        [=](const T* taps, void* state) { return setTaps(taps, (State*)state); },
        [=](void* state, T* values) { return getDlyLine((State*)state, values); },
        [=](void* state, const T* values) { return setDlyLine((State*)state, values); },
        [=](S x, S* y, void* state, int sf) { return withOptional(sf, one, x, y, (State*)state); },
        [=](const S* x, S* y, int n, void* state, int sf) { return withOptional(sf, block, x, y, n, (State*)state); },
        [=](S* x, int n, void* state, int sf) { return withOptional(sf, inPlace, x, n, (State*)state); }};
}

// Inline variables are one object for all files that include this. Filter keeps a reference to
// such an object, so it has to outlive the filter.
inline const Api<float, float> api_32f = apiOf<float, float, YrksIIRState_32f>(
    "_32f", {yrksIIRGetStateSize_32f, yrksIIRInit_32f, yrksIIRInitAlloc_32f},
    {yrksIIRGetStateSize_BiQuad_32f, yrksIIRInit_BiQuad_32f, yrksIIRInitAlloc_BiQuad_32f}, yrksIIRFree_32f,
    yrksIIRSetTaps_32f, yrksIIRGetDlyLine_32f, yrksIIRSetDlyLine_32f, yrksIIROne_32f, yrksIIR_32f, yrksIIR_32f_I);
inline const Api<Yrk32fc, Yrk32fc> api_32fc = apiOf<Yrk32fc, Yrk32fc, YrksIIRState_32fc>(
    "_32fc", {yrksIIRGetStateSize_32fc, yrksIIRInit_32fc, yrksIIRInitAlloc_32fc},
    {yrksIIRGetStateSize_BiQuad_32fc, yrksIIRInit_BiQuad_32fc, yrksIIRInitAlloc_BiQuad_32fc}, yrksIIRFree_32fc,
    yrksIIRSetTaps_32fc, yrksIIRGetDlyLine_32fc, yrksIIRSetDlyLine_32fc, yrksIIROne_32fc, yrksIIR_32fc, yrksIIR_32fc_I);
// The first type is that of the taps and the delay line, the second that of the samples.
inline const Api<float, int16_t> api32f_16s = apiOf<float, int16_t, YrksIIRState32f_16s>(
    "32f_16s", {yrksIIRGetStateSize32f_16s, yrksIIRInit32f_16s, yrksIIRInitAlloc32f_16s},
    {yrksIIRGetStateSize32f_BiQuad_16s, yrksIIRInit32f_BiQuad_16s, yrksIIRInitAlloc32f_BiQuad_16s}, yrksIIRFree32f_16s,
    yrksIIRSetTaps32f_16s, yrksIIRGetDlyLine32f_16s, yrksIIRSetDlyLine32f_16s, yrksIIROne32f_16s_Sfs,
    yrksIIR32f_16s_Sfs, yrksIIR32f_16s_ISfs);
inline const Api<Yrk32fc, Yrk16sc> api32fc_16sc = apiOf<Yrk32fc, Yrk16sc, YrksIIRState32fc_16sc>(
    "32fc_16sc", {yrksIIRGetStateSize32fc_16sc, yrksIIRInit32fc_16sc, yrksIIRInitAlloc32fc_16sc},
    {yrksIIRGetStateSize32fc_BiQuad_16sc, yrksIIRInit32fc_BiQuad_16sc, yrksIIRInitAlloc32fc_BiQuad_16sc},
    yrksIIRFree32fc_16sc, yrksIIRSetTaps32fc_16sc, yrksIIRGetDlyLine32fc_16sc, yrksIIRSetDlyLine32fc_16sc,
    yrksIIROne32fc_16sc_Sfs, yrksIIR32fc_16sc_Sfs, yrksIIR32fc_16sc_ISfs);
// Taps and delay line pass as float here in spite of the 32s in the name. T and S are the same as
// for 32f_16s, and only the State and its functions differ.
inline const Api<float, int16_t> api32s_16s = apiOf<float, int16_t, YrksIIRState32s_16s>(
    "32s_16s", {yrksIIRGetStateSize32s_16s32f, yrksIIRInit32s_16s32f, yrksIIRInitAlloc32s_16s32f},
    {yrksIIRGetStateSize32s_BiQuad_16s32f, yrksIIRInit32s_BiQuad_16s32f, yrksIIRInitAlloc32s_BiQuad_16s32f},
    yrksIIRFree32s_16s, yrksIIRSetTaps32s_16s32f, yrksIIRGetDlyLine32s_16s, yrksIIRSetDlyLine32s_16s,
    yrksIIROne32s_16s_Sfs, yrksIIR32s_16s_Sfs, yrksIIR32s_16s_ISfs);
inline const Api<Yrk32fc, Yrk16sc> api32sc_16sc = apiOf<Yrk32fc, Yrk16sc, YrksIIRState32sc_16sc>(
    "32sc_16sc", {yrksIIRGetStateSize32sc_16sc32fc, yrksIIRInit32sc_16sc32fc, yrksIIRInitAlloc32sc_16sc32fc},
    {yrksIIRGetStateSize32sc_BiQuad_16sc32fc, yrksIIRInit32sc_BiQuad_16sc32fc, yrksIIRInitAlloc32sc_BiQuad_16sc32fc},
    yrksIIRFree32sc_16sc, yrksIIRSetTaps32sc_16sc32fc, yrksIIRGetDlyLine32sc_16sc, yrksIIRSetDlyLine32sc_16sc,
    yrksIIROne32sc_16sc_Sfs, yrksIIR32sc_16sc_Sfs, yrksIIR32sc_16sc_ISfs);
inline const Api<double, double> api_64f = apiOf<double, double, YrksIIRState_64f>(
    "_64f", {yrksIIRGetStateSize_64f, yrksIIRInit_64f, yrksIIRInitAlloc_64f},
    {yrksIIRGetStateSize_BiQuad_64f, yrksIIRInit_BiQuad_64f, yrksIIRInitAlloc_BiQuad_64f}, yrksIIRFree_64f,
    yrksIIRSetTaps_64f, yrksIIRGetDlyLine_64f, yrksIIRSetDlyLine_64f, yrksIIROne_64f, yrksIIR_64f, yrksIIR_64f_I);
inline const Api<Yrk64fc, Yrk64fc> api_64fc = apiOf<Yrk64fc, Yrk64fc, YrksIIRState_64fc>(
    "_64fc", {yrksIIRGetStateSize_64fc, yrksIIRInit_64fc, yrksIIRInitAlloc_64fc},
    {yrksIIRGetStateSize_BiQuad_64fc, yrksIIRInit_BiQuad_64fc, yrksIIRInitAlloc_BiQuad_64fc}, yrksIIRFree_64fc,
    yrksIIRSetTaps_64fc, yrksIIRGetDlyLine_64fc, yrksIIRSetDlyLine_64fc, yrksIIROne_64fc, yrksIIR_64fc, yrksIIR_64fc_I);
// Samples are float but taps and delay line double, so a test has to pick its tolerance by the
// type it compares.
inline const Api<double, float> api64f_32f = apiOf<double, float, YrksIIRState64f_32f>(
    "64f_32f", {yrksIIRGetStateSize64f_32f, yrksIIRInit64f_32f, yrksIIRInitAlloc64f_32f},
    {yrksIIRGetStateSize64f_BiQuad_32f, yrksIIRInit64f_BiQuad_32f, yrksIIRInitAlloc64f_BiQuad_32f}, yrksIIRFree64f_32f,
    yrksIIRSetTaps64f_32f, yrksIIRGetDlyLine64f_32f, yrksIIRSetDlyLine64f_32f, yrksIIROne64f_32f, yrksIIR64f_32f,
    yrksIIR64f_32f_I);
inline const Api<Yrk64fc, Yrk32fc> api64fc_32fc = apiOf<Yrk64fc, Yrk32fc, YrksIIRState64fc_32fc>(
    "64fc_32fc", {yrksIIRGetStateSize64fc_32fc, yrksIIRInit64fc_32fc, yrksIIRInitAlloc64fc_32fc},
    {yrksIIRGetStateSize64fc_BiQuad_32fc, yrksIIRInit64fc_BiQuad_32fc, yrksIIRInitAlloc64fc_BiQuad_32fc},
    yrksIIRFree64fc_32fc, yrksIIRSetTaps64fc_32fc, yrksIIRGetDlyLine64fc_32fc, yrksIIRSetDlyLine64fc_32fc,
    yrksIIROne64fc_32fc, yrksIIR64fc_32fc, yrksIIR64fc_32fc_I);
inline const Api<double, int32_t> api64f_32s = apiOf<double, int32_t, YrksIIRState64f_32s>(
    "64f_32s", {yrksIIRGetStateSize64f_32s, yrksIIRInit64f_32s, yrksIIRInitAlloc64f_32s},
    {yrksIIRGetStateSize64f_BiQuad_32s, yrksIIRInit64f_BiQuad_32s, yrksIIRInitAlloc64f_BiQuad_32s}, yrksIIRFree64f_32s,
    yrksIIRSetTaps64f_32s, yrksIIRGetDlyLine64f_32s, yrksIIRSetDlyLine64f_32s, yrksIIROne64f_32s_Sfs,
    yrksIIR64f_32s_Sfs, yrksIIR64f_32s_ISfs);
inline const Api<Yrk64fc, Yrk32sc> api64fc_32sc = apiOf<Yrk64fc, Yrk32sc, YrksIIRState64fc_32sc>(
    "64fc_32sc", {yrksIIRGetStateSize64fc_32sc, yrksIIRInit64fc_32sc, yrksIIRInitAlloc64fc_32sc},
    {yrksIIRGetStateSize64fc_BiQuad_32sc, yrksIIRInit64fc_BiQuad_32sc, yrksIIRInitAlloc64fc_BiQuad_32sc},
    yrksIIRFree64fc_32sc, yrksIIRSetTaps64fc_32sc, yrksIIRGetDlyLine64fc_32sc, yrksIIRSetDlyLine64fc_32sc,
    yrksIIROne64fc_32sc_Sfs, yrksIIR64fc_32sc_Sfs, yrksIIR64fc_32sc_ISfs);
inline const Api<double, int16_t> api64f_16s = apiOf<double, int16_t, YrksIIRState64f_16s>(
    "64f_16s", {yrksIIRGetStateSize64f_16s, yrksIIRInit64f_16s, yrksIIRInitAlloc64f_16s},
    {yrksIIRGetStateSize64f_BiQuad_16s, yrksIIRInit64f_BiQuad_16s, yrksIIRInitAlloc64f_BiQuad_16s}, yrksIIRFree64f_16s,
    yrksIIRSetTaps64f_16s, yrksIIRGetDlyLine64f_16s, yrksIIRSetDlyLine64f_16s, yrksIIROne64f_16s_Sfs,
    yrksIIR64f_16s_Sfs, yrksIIR64f_16s_ISfs);
inline const Api<Yrk64fc, Yrk16sc> api64fc_16sc = apiOf<Yrk64fc, Yrk16sc, YrksIIRState64fc_16sc>(
    "64fc_16sc", {yrksIIRGetStateSize64fc_16sc, yrksIIRInit64fc_16sc, yrksIIRInitAlloc64fc_16sc},
    {yrksIIRGetStateSize64fc_BiQuad_16sc, yrksIIRInit64fc_BiQuad_16sc, yrksIIRInitAlloc64fc_BiQuad_16sc},
    yrksIIRFree64fc_16sc, yrksIIRSetTaps64fc_16sc, yrksIIRGetDlyLine64fc_16sc, yrksIIRSetDlyLine64fc_16sc,
    yrksIIROne64fc_16sc_Sfs, yrksIIR64fc_16sc_Sfs, yrksIIR64fc_16sc_ISfs);

// f(api, form) for all of them.
template <class F>
void forEveryKind(F f)
{
    // The trace names kind and form for each failure inside f. A fatal failure there ends only
    // that call of f, and the loop goes on with the next form.
    const auto inBothForms = [&](const auto* api) {
        for (Form form : {arbitraryOrder, cascade}) {
            SCOPED_TRACE(std::string(api->name) + (form == cascade ? " cascade" : " of arbitrary order"));
            f(*api, form);
        }
    };
    // The kinds have different types, so no array could hold them. The fold calls inBothForms for
    // each from left to right, which makes 14 * 2 = 28 calls of f.
    [&](const auto*... apis) {
        (inBothForms(apis), ...);
    }(&api_32f, &api_32fc, &api32f_16s, &api32fc_16sc, &api32s_16s, &api32sc_16sc, &api_64f, &api_64fc, &api64f_32f,
      &api64fc_32fc, &api64f_32s, &api64fc_32sc, &api64f_16s, &api64fc_16sc);
}

// Shared by all files that include this. Each guarded vector below takes its place from a call of
// its own.
inline Places places;

// The outputs of call(src, dst), out of place or in place.
template <class S, class Call>
std::vector<S> throughGuarded(const std::vector<S>& x, bool inPlace, Call call)
{
    // Both vectors exist in either case. In place, dst is not handed out and its guards are simply
    // checked along.
    Guarded<S> src(x, places()), dst(x.size(), places());
    EXPECT_EQ(call(src.data(), inPlace ? src.data() : dst.data()), yrkStsOk);
    // Out of place, the source must come back unchanged.
    EXPECT_TRUE(inPlace || same(src.values(), x));
    EXPECT_TRUE(src.intact() && dst.intact());
    return inPlace ? src.values() : dst.values();
}

// A record in a buffer of just the size that was told.
template <class T, class S>
class Filter {
public:
    // An empty start means a null delay line, and the filter then begins from zeros. Otherwise
    // start needs taps.delays() values.
    Filter(const Api<T, S>& api, const Taps<T>& taps, const std::vector<T>& start = {})
        : api(api), delays(taps.delays()), buffer(sizeFor(taps), places())
    {
        // Both vectors are gone when the constructor returns, so the record must not refer to them
        // later. The single element only stands in for an empty start and is not passed on.
        Guarded<T> values(taps.values, places()), line(start.empty() ? std::vector<T>(1) : start, places());
        EXPECT_EQ(api.init(taps.form, &state, values.data(), taps.count, start.empty() ? nullptr : line.data(),
                           buffer.data()),
                  yrkStsOk);
    }
    // Checked at the end, so that it covers init and all calls made during the life of the record.
    // Nothing is freed, because the record lives in buffer.
    ~Filter() { EXPECT_TRUE(buffer.intact()); }

    std::vector<S> operator()(const std::vector<S>& x, bool inPlace = false, int scaleFactor = 0)
    {
        // In place, this uses the function with a single pointer, not the one for blocks with the
        // same pointer twice.
        return throughGuarded(x, inPlace, [&](S* src, S* dst) {
            return inPlace ? api.inPlace(src, x.size(), state, scaleFactor)
                           : api.block(src, dst, x.size(), state, scaleFactor);
        });
    }

    std::vector<S> oneByOne(const std::vector<S>& x, int scaleFactor = 0)
    {
        // Samples are passed by value from x, so the source pointer is not needed. Once a status
        // has set a bit it stays set, so one failing sample is enough to fail the check, though
        // the combined value need not name an error.
        return throughGuarded(x, false, [&](S*, S* dst) {
            YrkStatus status = yrkStsOk;
            for (std::size_t i = 0; i < x.size(); ++i) status |= api.one(x[i], dst + i, state, scaleFactor);
            return status;
        });
    }

    std::vector<T> dlyLine()
    {
        // Just as long as the delay line, so that writing one value too many touches a guard.
        Guarded<T> values(delays, places());
        EXPECT_EQ(api.getDlyLine(state, values.data()), yrkStsOk);
        EXPECT_TRUE(values.intact());
        return values.values();
    }

    // Public because tests also hand the record to functions of the Api directly. It belongs to
    // buffer and must not be used after this object is gone.
    void* state = nullptr;

private:
    // Runs while the members are still being initialized and may use api alone, which is set
    // before buffer.
    int sizeFor(const Taps<T>& taps) const
    {
        int size = 0;
        EXPECT_EQ(api.getSize(taps.form, taps.count, &size), yrkStsOk);
        return size;
    }

    // Has to stay declared before buffer: members are initialized in the order of declaration, and
    // the size of buffer is asked through api.
    const Api<T, S>& api;
    int delays;
    Guarded<uint8_t> buffer;
};

// In the generic lambdas decltype(api) is a reference to const, which has no member types. The
// qualifiers have to come off first.
template <class A>
using TapOf = typename std::remove_cvref_t<A>::Tap;
template <class A>
using SampleOf = typename std::remove_cvref_t<A>::Sample;
