// Jaehne's chirp: a sine whose frequency rises evenly from 0 to half the sampling rate.
#include "yrks/generate.h"

#include "recurrence.h"
#include "samples.h"

namespace yrk::generate {
namespace {

// The amplitude is half of magn, and the least value is shifted to 0. Until that is known the vector holds the values
// as signed numbers of its own width.
template <class T, class Chirp>
void shiftedToZero(T* dst, int len, f64 magn, Chirp chirp)
{
    using Signed = std::make_signed_t<T>;
    const auto value = [=](int n) {
        const f64 v = chirp(n) * (magn * 0.5);
        return s64(v + std::copysign(0.5, v));
    };
    s64 least = 0;
    for (int n = 0; n < len; ++n) {
        const s64 v = value(n);
        least = std::min(least, v);
        write(dst + n, T(v));
    }
    for (int n = 0; n < len; ++n) {
        s64 v = Signed(read(dst + n));
        if (v == std::numeric_limits<Signed>::min()) v = value(n); // both peaks of the largest magn look like this
        write(dst + n, T(std::min<s64>(v - least, std::numeric_limits<T>::max())));
    }
}

template <class T>
YrkStatus jaehne(T* dst, int len, T magn)
{
    if (const YrkStatus status = checkVectors(len, dst)) return status;
    if (f64(magn) < 0) return yrkStsNegativeMagnitude;
    const auto chirp = [rate = pi / 2 / len](int n) { return std::sin(rate * n * n); };
    if (len == 1) write(dst, T(0));
    else if constexpr (std::is_unsigned_v<T>) shiftedToZero(dst, len, magn, chirp);
    else
        for (int n = 0; n < len; ++n) write(dst + n, halfAwayTo<T>(chirp(n) * magn));
    return yrkStsOk;
}

} // namespace
} // namespace yrk::generate

using namespace yrk;
using namespace yrk::generate;

// clang-format off
YrkStatus yrksVectorJaehne_8u(u8* dst, int len, u8 magn)    { return jaehne(dst, len, magn); }
YrkStatus yrksVectorJaehne_8s(s8* dst, int len, s8 magn)    { return jaehne(dst, len, magn); }
YrkStatus yrksVectorJaehne_16u(u16* dst, int len, u16 magn) { return jaehne(dst, len, magn); }
YrkStatus yrksVectorJaehne_16s(s16* dst, int len, s16 magn) { return jaehne(dst, len, magn); }
YrkStatus yrksVectorJaehne_32u(u32* dst, int len, u32 magn) { return jaehne(dst, len, magn); }
YrkStatus yrksVectorJaehne_32s(s32* dst, int len, s32 magn) { return jaehne(dst, len, magn); }
YrkStatus yrksVectorJaehne_32f(f32* dst, int len, f32 magn) { return jaehne(dst, len, magn); }
YrkStatus yrksVectorJaehne_64f(f64* dst, int len, f64 magn) { return jaehne(dst, len, magn); }
