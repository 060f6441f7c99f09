// Complex vectors: conjugated, taken apart and put together.
#include "bench.h"

using namespace bench;

namespace {

// Times conjugation, the extraction of real or imaginary parts, and the split into two vectors and
// back, against plain loops. The split writes two outputs, so it has a loop and buffers of its
// own, while the rest goes through elementwise, whose first type is the result's. T is deduced
// from the complex pointers alone, as decltype(T::re) takes no part in deduction.
template <class T>
void parts(const std::string& type, YrkStatus (*split)(const T*, decltype(T::re)*, decltype(T::re)*, int),
           YrkStatus (*join)(const decltype(T::re)*, const decltype(T::re)*, T*, int))
{
    using Real = decltype(T::re);
    // Out of line, so that it is reached by a call, as the library function is.
    const auto splitLoop = [](const T* src, Real* re, Real* im, int len) __attribute__((noinline))
    {
        for (int i = 0; i < len; ++i) {
            re[i] = src[i].re;
            im[i] = src[i].im;
        }
    };
    for (int len : {16, 1024, 1000000}) {
        Samples<T> src(len);
        Samples<Real> re(len), im(len);
        compare(
            "yrksCplxToReal_" + type, len, [&] { split(src, re, im, len); }, [&] { splitLoop(src, re, im, len); });
    }
    elementwise<T, Real, Real>("yrksRealToCplx_" + type, join, [](Real re, Real im) { return T{re, im}; });
}

const Group complex("Conj Real Imag Cplx", [] {
    elementwise<Yrk16sc, Yrk16sc>("yrksConj_16sc", yrksConj_16sc, [](Yrk16sc x) {
        // The minus works in int, so -(-32768) is 32768, one more than int16_t holds, and has to
        // be clamped. The floating-point versions below only flip a sign.
        return Yrk16sc{x.re, clamped<int16_t>(-x.im)};
    });
    elementwise<Yrk32fc, Yrk32fc>("yrksConj_32fc", yrksConj_32fc, [](Yrk32fc x) { return Yrk32fc{x.re, -x.im}; });
    elementwise<Yrk64fc, Yrk64fc>("yrksConj_64fc", yrksConj_64fc, [](Yrk64fc x) { return Yrk64fc{x.re, -x.im}; });
    elementwise<int16_t, Yrk16sc>("yrksReal_16sc", yrksReal_16sc, [](Yrk16sc x) { return x.re; });
    elementwise<float, Yrk32fc>("yrksReal_32fc", yrksReal_32fc, [](Yrk32fc x) { return x.re; });
    elementwise<double, Yrk64fc>("yrksImag_64fc", yrksImag_64fc, [](Yrk64fc x) { return x.im; });
    parts("16sc", yrksCplxToReal_16sc, yrksRealToCplx_16s);
    parts("32fc", yrksCplxToReal_32fc, yrksRealToCplx_32f);
    parts("64fc", yrksCplxToReal_64fc, yrksRealToCplx_64f);
});

} // namespace
