// The stateless FIR filters: a caller's delay line, and the forms of one type of taps and samples.
#pragma once

#include "single_rate_kinds.h"

namespace fir {

// Calls f(samples..., taps, tapsLen, [tapsFactor,] line, index, [scaleFactor]).
template <class Tap, class Data>
YrkStatus callStateless(auto f, const Tap* taps, int tapsLen, int tapsFactor, Data* line, int* index, int scaleFactor,
                        auto... samples)
{
    // Functions with 32-bit integer taps take a factor for the taps and a scale factor in fixed
    // places. For other taps tapsFactor is dropped, and withOptional() deals with the scale
    // factor. The samples lead the argument list in whatever form f needs: (sample, dst), (x),
    // (src, dst, n) or (x, n).
    if constexpr (std::is_same_v<PartOf<Tap>, int32_t>)
        return f(samples..., taps, tapsLen, tapsFactor, line, index, scaleFactor);
    else return withOptional(scaleFactor, f, samples..., taps, tapsLen, line, index);
}

// Owns what the library leaves to the caller: the taps, the line and the index. Each call passes
// all three, so any of the four functions can carry on where another stopped. The line has two
// entries per tap, and the constructor pads a shorter past with zeros. With three taps and the
// past {1, 2, 3}, it starts as {1, 2, 3, 0, 0, 0} with index 0.
template <class TapType, class DataType, auto one, auto oneInPlace, auto block, auto blockInPlace>
struct Stateless {
    using Tap = TapType;
    using Data = DataType;

    // The past is given oldest first, and lies in the line from index 0 on.
    explicit Stateless(const Signal& h, Signal past = {}, Place place = places())
        : tapsLen(int(h.size())), taps(as<Tap>(h), places()), line((past.resize(2 * h.size()), as<Data>(past)), place)
    {
    }
    // The line is written by the calls but isn't seen by watched(), so its surroundings are
    // checked here, after the last call.
    ~Stateless() { EXPECT_TRUE(line.intact()); }

    Signal oneByOne(const Signal& x, int scaleFactor = 0, bool inPlace = false)
    {
        return watched<Data>(x, x.size(), inPlace, [&](Data*, Data* dst) {
            YrkStatus status = yrkStsOk;
            // In place, the loop only counts: each call reads its sample from *dst and overwrites
            // it. Otherwise the sample is passed by value from a fresh conversion of x.
            for (Data sample : as<Data>(x))
                status |= inPlace ? call(oneInPlace, scaleFactor, dst++) : call(one, scaleFactor, sample, dst++);
            return status;
        });
    }
    Signal inBlock(const Signal& x, int scaleFactor = 0, bool inPlace = false)
    {
        // In place, src and dst are the same, and only one pointer is passed on.
        return watched<Data>(x, x.size(), inPlace, [&](Data* src, Data* dst) {
            const int n = int(x.size());
            return inPlace ? call(blockInPlace, scaleFactor, dst, n) : call(block, scaleFactor, src, dst, n);
        });
    }

    // The statuses of all four forms for some arguments.
    static std::vector<YrkStatus> statuses(Data* x, const Tap* taps, int tapsLen, Data* line, int* index, int n = 1)
    {
        // Static and independent of the members, so that null pointers and bad lengths can be
        // passed. Both factors are 0.
        const auto call = [&](auto f, auto... samples) {
            return callStateless(f, taps, tapsLen, 0, line, index, 0, samples...);
        };
        // In this order: one sample, one in place, a block, a block in place. n reaches only the
        // last two, and x serves as source and destination alike.
        return {call(one, Data{}, x), call(oneInPlace, x), call(block, x, x, n), call(blockInPlace, x, n)};
    }

    // Public, so that tests can start from another index or set a factor. Only forms with 32-bit
    // integer taps receive tapsFactor. The index is passed by address, and the functions move it
    // along with the line.
    int tapsLen, tapsFactor = 0, index = 0;
    Guarded<Tap> taps;
    // Tests read it together with index to see what a call has left for the next one.
    Guarded<Data> line;

private:
    // Adds the filter's own taps, line and index to the arguments that differ between the four
    // forms.
    YrkStatus call(auto f, int scaleFactor, auto... samples)
    {
        return callStateless(f, taps.data(), tapsLen, tapsFactor, line.data(), &index, scaleFactor, samples...);
    }
};

using S_32f =
    Stateless<float, float, yrksFIROne_Direct_32f, yrksFIROne_Direct_32f_I, yrksFIR_Direct_32f, yrksFIR_Direct_32f_I>;
using S_32fc = Stateless<Yrk32fc, Yrk32fc, yrksFIROne_Direct_32fc, yrksFIROne_Direct_32fc_I, yrksFIR_Direct_32fc,
                         yrksFIR_Direct_32fc_I>;
using S_64f =
    Stateless<double, double, yrksFIROne_Direct_64f, yrksFIROne_Direct_64f_I, yrksFIR_Direct_64f, yrksFIR_Direct_64f_I>;
using S_64fc = Stateless<Yrk64fc, Yrk64fc, yrksFIROne_Direct_64fc, yrksFIROne_Direct_64fc_I, yrksFIR_Direct_64fc,
                         yrksFIR_Direct_64fc_I>;
using S32f_16s = Stateless<float, int16_t, yrksFIROne32f_Direct_16s_Sfs, yrksFIROne32f_Direct_16s_ISfs,
                           yrksFIR32f_Direct_16s_Sfs, yrksFIR32f_Direct_16s_ISfs>;
using S32fc_16sc = Stateless<Yrk32fc, Yrk16sc, yrksFIROne32fc_Direct_16sc_Sfs, yrksFIROne32fc_Direct_16sc_ISfs,
                             yrksFIR32fc_Direct_16sc_Sfs, yrksFIR32fc_Direct_16sc_ISfs>;
using S64f_32f = Stateless<double, float, yrksFIROne64f_Direct_32f, yrksFIROne64f_Direct_32f_I, yrksFIR64f_Direct_32f,
                           yrksFIR64f_Direct_32f_I>;
using S64f_32s = Stateless<double, int32_t, yrksFIROne64f_Direct_32s_Sfs, yrksFIROne64f_Direct_32s_ISfs,
                           yrksFIR64f_Direct_32s_Sfs, yrksFIR64f_Direct_32s_ISfs>;
using S64f_16s = Stateless<double, int16_t, yrksFIROne64f_Direct_16s_Sfs, yrksFIROne64f_Direct_16s_ISfs,
                           yrksFIR64f_Direct_16s_Sfs, yrksFIR64f_Direct_16s_ISfs>;
using S64fc_32fc = Stateless<Yrk64fc, Yrk32fc, yrksFIROne64fc_Direct_32fc, yrksFIROne64fc_Direct_32fc_I,
                             yrksFIR64fc_Direct_32fc, yrksFIR64fc_Direct_32fc_I>;
using S64fc_32sc = Stateless<Yrk64fc, Yrk32sc, yrksFIROne64fc_Direct_32sc_Sfs, yrksFIROne64fc_Direct_32sc_ISfs,
                             yrksFIR64fc_Direct_32sc_Sfs, yrksFIR64fc_Direct_32sc_ISfs>;
using S64fc_16sc = Stateless<Yrk64fc, Yrk16sc, yrksFIROne64fc_Direct_16sc_Sfs, yrksFIROne64fc_Direct_16sc_ISfs,
                             yrksFIR64fc_Direct_16sc_Sfs, yrksFIR64fc_Direct_16sc_ISfs>;
using S32s_16s = Stateless<int32_t, int16_t, yrksFIROne32s_Direct_16s_Sfs, yrksFIROne32s_Direct_16s_ISfs,
                           yrksFIR32s_Direct_16s_Sfs, yrksFIR32s_Direct_16s_ISfs>;
using S32sc_16sc = Stateless<Yrk32sc, Yrk16sc, yrksFIROne32sc_Direct_16sc_Sfs, yrksFIROne32sc_Direct_16sc_ISfs,
                             yrksFIR32sc_Direct_16sc_Sfs, yrksFIR32sc_Direct_16sc_ISfs>;
using S_16s = Stateless<int16_t, int16_t, yrksFIROne_Direct_16s_Sfs, yrksFIROne_Direct_16s_ISfs, yrksFIR_Direct_16s_Sfs,
                        yrksFIR_Direct_16s_ISfs>;

// All but the Q15 forms, whose blocks have a line of their own.
using StatelessForms = testing::Types<S_32f, S_32fc, S_64f, S_64fc, S32f_16s, S32fc_16sc, S64f_32f, S64f_32s, S64f_16s,
                                      S64fc_32fc, S64fc_32sc, S64fc_16sc, S32s_16s, S32sc_16sc>;

} // namespace fir
