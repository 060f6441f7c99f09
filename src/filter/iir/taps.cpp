// The caller's taps, divided by a0, into a record.
#include <cmath>

#include "integer_taps.h"
#include "scalars.h"

namespace yrk::iir {
namespace {

// use(a function that divides a tap by a0). It multiplies by the reciprocal, and rounds as that does.
template <std::floating_point T, class Use>
void withDivision(T a0, Form, Use use)
{
    // a0 isn't 0 here, as ownsIIRSetTaps refuses that first. The form is of use to f32c alone.
    use([reciprocal = 1 / a0](T tap) { return tap * reciprocal; });
}

// Divides by multiplying with the conjugate of a0 over its square: for 3 + 4i the square is 25 and
// the reciprocal 0.12 - 0.16i.
template <class Use>
void withDivision(f64c a0, Form, Use use)
{
    // The square of a0 may be out of range where the quotients are not.
    const f64 larger = std::max(std::fabs(a0.re), std::fabs(a0.im));
    // Brings the larger part of a0 to between 1 and 2. For 2^600 the square would be 2^1200,
    // beyond a double; a shift of -600 makes it 1. Zero, infinity and NaN have no exponent to use
    // and stay as they are.
    const int shift = isSoundSquare(norm(a0)) || !std::isfinite(larger) || larger == 0 ? 0 : -std::ilogb(larger);
    const auto scaled = [=](f64c z) { return shift ? f64c{std::scalbn(z.re, shift), std::scalbn(z.im, shift)} : z; };
    a0 = scaled(a0);
    // The tap is scaled by the same power of two as a0, so the quotient stays the same.
    use([=, reciprocal = f64c{a0.re / norm(a0), -a0.im / norm(a0)}](f64c tap) { return scaled(tap) * reciprocal; });
}

// Sections stay in single precision as long as that holds the square, which may also overflow to the largest number.
template <class Use>
void withDivision(f32c a0, Form form, Use use)
{
    // Other forms get 0, which isn't normal, and so take the way through doubles. So does a
    // section whose a0 is about 1e-20, since 1e-40 is subnormal in single precision.
    const f32 square = form == biquads ? f32(norm(as<f64c>(a0))) : 0;
    if (std::isnormal(square) && square < std::numeric_limits<f32>::max())
        return use([reciprocal = f32c{a0.re / square, -a0.im / square}](f32c tap) { return tap * reciprocal; });
    // Wraps the double division, so that a quotient is rounded to single precision only once, at
    // its end.
    withDivision(as<f64c>(a0), form,
                 [=](auto divided) { use([=](f32c tap) { return as<f32c>(divided(as<f64c>(tap))); }); });
}

// One filter or section.
template <class T>
void normalise(const T* given, int order, Form form, T* taps)
{
    // The given taps include a0 at order + 1, and the stored ones skip it. For order 2, places 0
    // to 2 come from 0 to 2, and places 3 and 4 from 4 and 5.
    withDivision(read(given + order + 1), form, [=](auto divided) {
        for (int k = 0; k <= 2 * order; ++k) taps[k] = divided(read(given + k + (k > order)));
    });
}

} // namespace

// Checks the divisors of all sections before it stores a tap, so a refused set leaves the stored
// taps as they were.
template <class T>
YrkStatus ownsIIRSetTaps(const T* taps, Record<T>& record)
{
    if (record.form == arbitraryOrder) {
        if (isZero(read(taps + record.order + 1))) return yrkStsZeroDivisor;
        normalise(taps, record.order, record.form, record.pTaps);
    } else {
        const bool needsB0 = record.form == biquads || std::is_same_v<T, f64>;
        for (int s = 0; s < record.numBq; ++s)
            if (isZero(read(taps + 6 * s + 3)) || (needsB0 && isZero(read(taps + 6 * s)))) return yrkStsZeroDivisor;
        // Six given taps make five stored ones, hence the two strides.
        for (int s = 0; s < record.numBq; ++s) normalise(taps + 6 * s, 2, record.form, record.pTaps + 5 * s);
    }
    // The blocks are derived from the stored taps, so this has to come after them and again
    // whenever they change.
    buildBlocks(record);
    return yrkStsOk;
}

// The template's body is in this file alone, so these are the tap types that other files can link
// to.
template YrkStatus ownsIIRSetTaps(const f32*, Record<f32>&);
template YrkStatus ownsIIRSetTaps(const f32c*, Record<f32c>&);
template YrkStatus ownsIIRSetTaps(const f64*, Record<f64>&);
template YrkStatus ownsIIRSetTaps(const f64c*, Record<f64c>&);

} // namespace yrk::iir

using namespace yrk;
using namespace yrk::iir;

namespace {

YrkStatus setTaps(const auto* taps, auto* state)
{
    // The state is dereferenced only after this check has passed.
    const YrkStatus status = checkState(state, taps);
    return status == yrkStsOk ? ownsIIRSetTaps(taps, *state) : status;
}

YrkStatus setTaps(const auto* taps, auto* state, int tapsFactor)
{
    const YrkStatus status = checkState(state, taps);
    if (status != yrkStsOk) return status;
    // The count is in sections for a cascade and the order otherwise, which tells how many
    // integers to convert. The status of the inner call is handed back.
    return withFloatTaps(taps, state->form, state->form == biquads ? state->numBq : state->order, tapsFactor,
                         [=](const auto* floats) { return ownsIIRSetTaps(floats, *state); });
}

} // namespace

// clang-format off
YrkStatus yrksIIRSetTaps_32f(const f32* taps, IIR_32f* rec)                    { return setTaps(taps, rec); }
YrkStatus yrksIIRSetTaps32f_16s(const f32* taps, IIR32f_16s* rec)              { return setTaps(taps, rec); }
YrkStatus yrksIIRSetTaps32s_16s(const s32* taps, IIR32s_16s* rec, int tf)      { return setTaps(taps, rec, tf); }
// Takes floats for the same record as the integer taps above, and so needs no factor.
YrkStatus yrksIIRSetTaps32s_16s32f(const f32* taps, IIR32s_16s* rec)           { return setTaps(taps, rec); }
YrkStatus yrksIIRSetTaps_32fc(const f32c* taps, IIR_32fc* rec)                 { return setTaps(taps, rec); }
YrkStatus yrksIIRSetTaps32fc_16sc(const f32c* taps, IIR32fc_16sc* rec)         { return setTaps(taps, rec); }
YrkStatus yrksIIRSetTaps32sc_16sc(const s32c* taps, IIR32sc_16sc* rec, int tf) { return setTaps(taps, rec, tf); }
YrkStatus yrksIIRSetTaps32sc_16sc32fc(const f32c* taps, IIR32sc_16sc* rec)     { return setTaps(taps, rec); }
YrkStatus yrksIIRSetTaps_64f(const f64* taps, IIR_64f* rec)                    { return setTaps(taps, rec); }
// The samples' type plays no part here: the taps alone pick the precision in which a0 is divided
// out.
YrkStatus yrksIIRSetTaps64f_32f(const f64* taps, IIR64f_32f* rec)              { return setTaps(taps, rec); }
YrkStatus yrksIIRSetTaps64f_32s(const f64* taps, IIR64f_32s* rec)              { return setTaps(taps, rec); }
YrkStatus yrksIIRSetTaps64f_16s(const f64* taps, IIR64f_16s* rec)              { return setTaps(taps, rec); }
YrkStatus yrksIIRSetTaps_64fc(const f64c* taps, IIR_64fc* rec)                 { return setTaps(taps, rec); }
YrkStatus yrksIIRSetTaps64fc_32fc(const f64c* taps, IIR64fc_32fc* rec)         { return setTaps(taps, rec); }
YrkStatus yrksIIRSetTaps64fc_32sc(const f64c* taps, IIR64fc_32sc* rec)         { return setTaps(taps, rec); }
YrkStatus yrksIIRSetTaps64fc_16sc(const f64c* taps, IIR64fc_16sc* rec)         { return setTaps(taps, rec); }
