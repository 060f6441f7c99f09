// Out-of-order records and their transforms: those of complex data, with one more method for long lengths with factors.
#include "levels.h"
#include "transform/dft/front.h"

namespace yrk::dft {

// Plans and runs DFTs whose spectrum may be left in digit-reversed order. Planning gives short
// lengths, and those without factors, to planComplex and leaves the levels untouched; for the
// others it builds levels from the factors. The count of levels then picks the way at run time:
// with none the ordinary complex transform runs, otherwise the levels do and their result is
// scaled afterwards.
template <class FFT, u32 number>
struct OutOrdState : FloatState<FFT, number> {
    using T = typename FFT::Real;
    // The limit is inclusive and depends on the precision: a length of 3000 is above it for floats
    // but not for doubles, so the two may order the same spectrum differently.
    static constexpr int longestInOrder = sizeof(T) == 4 ? 2000 : 5000;

    Levels<T> levels;

    YrkStatus init(int flag, int hint)
    {
        // The planner captures this because the levels lie in this state, where the Record it is
        // given can't reach them.
        return FloatState<FFT, number>::init(flag, hint, [this](Record<T>& record) {
            const int n = record.len;
            const Factors factors(n);
            if (n <= longestInOrder || factors.count == 0) return planComplex(record);
            // No level needs a buffer, but callers count on the size.
            const int largest = factors.list[factors.count - 1];
            // With a largest factor of 13, floats ask for 13 * 8 = 104 bytes and two boundaries,
            // doubles for 208 and two; up to 11 the size is 0.
            record.bufSize = largest > 11 ? int(largest * sizeof(Complex<T>)) + 2 * boundary : 0;
            return withRoots<T>(n, [&](Roots<T> roots) {
                return ownsDFTOutOrdInit(levels, n, factors, roots, record.tables) ? yrkStsOk : yrkStsNoMemory;
            });
        });
    }
};

} // namespace yrk::dft

using namespace yrk;
using namespace yrk::dft;

// clang-format off
struct YrksDFTOutOrdState_C_32fc : OutOrdState<YrksFFTState_C_32fc, 0x434D414A> {};
struct YrksDFTOutOrdState_C_64fc : OutOrdState<YrksFFTState_C_64fc, 0x434D414B> {};
// clang-format on

namespace {

using OutOrd_32fc = YrksDFTOutOrdState_C_32fc;
using OutOrd_64fc = YrksDFTOutOrdState_C_64fc;

template <bool inverse, class State, class C, class T = Part<C>>
YrkStatus run(const State* record, const C* src, C* dst, u8* buffer)
{
    const Interleaved<T> result{parts(dst)};
    // The check comes first, so that levels is read only from a record that passed. One that
    // failed takes this way too, and the caller gets the status of that call.
    if (checkRecord(record, src, dst) != yrkStsOk || record->levels.count == 0)
        return transformComplex<inverse>(record, Interleaved<const T>{parts(src)}, result, buffer);
    if (inverse) ownsDFTOutOrdInv(record->levels, parts(src), result.parts);
    else ownsDFTOutOrdFwd(record->levels, parts(src), result.parts);
    // The levels are unscaled in both directions, so this has to follow them. It works on dst,
    // whatever order the points are in.
    scaleResult<inverse>(*record, result, record->len);
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksDFTOutOrdInitAlloc_C_32fc(OutOrd_32fc** rec, int len, int flag, int hint) { return create(rec, len, flag, hint); }
YrkStatus yrksDFTOutOrdInitAlloc_C_64fc(OutOrd_64fc** rec, int len, int flag, int hint) { return create(rec, len, flag, hint); }
YrkStatus yrksDFTOutOrdFree_C_32fc(OutOrd_32fc* rec)                                    { return destroy(rec); }
YrkStatus yrksDFTOutOrdFree_C_64fc(OutOrd_64fc* rec)                                    { return destroy(rec); }
YrkStatus yrksDFTOutOrdGetBufSize_C_32fc(const OutOrd_32fc* rec, int* size)             { return tellBufSize(rec, size); }
YrkStatus yrksDFTOutOrdGetBufSize_C_64fc(const OutOrd_64fc* rec, int* size)             { return tellBufSize(rec, size); }

YrkStatus yrksDFTOutOrdFwd_CToC_32fc(const f32c* src, f32c* dst, const OutOrd_32fc* rec, u8* buf) { return run<fwd>(rec, src, dst, buf); }
YrkStatus yrksDFTOutOrdInv_CToC_32fc(const f32c* src, f32c* dst, const OutOrd_32fc* rec, u8* buf) { return run<inv>(rec, src, dst, buf); }
// The inverse expects the order that the forward transform leaves, so a spectrum should go back
// through a record of the same length and precision.
YrkStatus yrksDFTOutOrdFwd_CToC_64fc(const f64c* src, f64c* dst, const OutOrd_64fc* rec, u8* buf) { return run<fwd>(rec, src, dst, buf); }
YrkStatus yrksDFTOutOrdInv_CToC_64fc(const f64c* src, f64c* dst, const OutOrd_64fc* rec, u8* buf) { return run<inv>(rec, src, dst, buf); }
