// For now the plain sum, and only for powers of two.
#include "small.h"

namespace yrk {

namespace {

constexpr f64 sines[] = {0,
                         0.19509032201612826784828486847702,
                         0.38268343236508977172845998403040,
                         0.55557023301960222474283081394853,
                         0.70710678118654752440084436210485,
                         0.83146961230254523707878837761791,
                         0.92387953251128675612818318939679,
                         0.98078528040323044912618223613424,
                         1};

constexpr f64 sine(int i) // of 2 pi i / 32
{
    i &= 31;
    return i > 16 ? -sine(i - 16) : i > 8 ? sines[16 - i] : sines[i];
}

template <class T>
void read(Interleaved<const T> src, int n, f64 (*x)[2])
{
    for (int i = 0; i < n; ++i) x[i][0] = src.parts[2 * i], x[i][1] = src.parts[2 * i + 1];
}
template <class T>
void read(Split<const T> src, int n, f64 (*x)[2])
{
    for (int i = 0; i < n; ++i) x[i][0] = src.re[i], x[i][1] = src.im[i];
}
template <class T>
void write(Interleaved<T> dst, int i, f64 re, f64 im)
{
    dst.parts[2 * i] = T(re), dst.parts[2 * i + 1] = T(im);
}
template <class T>
void write(Split<T> dst, int i, f64 re, f64 im)
{
    dst.re[i] = T(re), dst.im[i] = T(im);
}

void sum(int n, bool inverse, const f64 (*x)[2], f64 (*y)[2])
{
    for (int k = 0; k < n; ++k) {
        y[k][0] = y[k][1] = 0;
        for (int i = 0; i < n; ++i) {
            const int t = 32 / n * i * k;
            const f64 c = sine(t + 8), s = inverse ? sine(t) : -sine(t);
            y[k][0] += c * x[i][0] - s * x[i][1];
            y[k][1] += c * x[i][1] + s * x[i][0];
        }
    }
}

template <bool inverse, int n, template <class> class Points, class T>
void scaled(Points<const T> src, Points<T> dst, T factor)
{
    f64 x[n][2] = {}, y[n][2];
    if constexpr (std::is_pointer_v<Points<T>>) {
        if (inverse) {
            x[0][0] = src[0];
            if (n > 1) x[n / 2][0] = src[1];
            for (int i = 1; i < n / 2; ++i) {
                x[i][0] = x[n - i][0] = src[2 * i], x[i][1] = src[2 * i + 1], x[n - i][1] = -x[i][1];
            }
        } else {
            for (int i = 0; i < n; ++i) x[i][0] = src[i];
        }
        sum(n, inverse, x, y);
        if (inverse) {
            for (int i = 0; i < n; ++i) dst[i] = T(y[i][0] * factor);
        } else {
            dst[0] = T(y[0][0] * factor);
            if (n > 1) dst[1] = T(y[n / 2][0] * factor);
            for (int i = 1; i < n / 2; ++i) dst[2 * i] = T(y[i][0] * factor), dst[2 * i + 1] = T(y[i][1] * factor);
        }
    } else {
        read(src, n, x);
        sum(n, inverse, x, y);
        for (int i = 0; i < n; ++i) write(dst, i, y[i][0] * factor, y[i][1] * factor);
    }
}

template <bool inverse, int n, template <class> class Points, class T>
void plain(Points<const T> src, Points<T> dst)
{
    scaled<inverse, n, Points, T>(src, dst, T(1));
}

} // namespace

// clang-format off
#define KERNEL(inverse, n) {plain<inverse, n, Points, T>, scaled<inverse, n, Points, T>}

template <template <class> class Points, class T>
const typename SmallTransforms<Points, T>::Kernel SmallTransforms<Points, T>::byLength[2][17] = {
    {{}, KERNEL(false, 1), KERNEL(false, 2), {}, KERNEL(false, 4), {}, {}, {}, KERNEL(false, 8), {}, {}, {}, {}, {}, {}, {}, KERNEL(false, 16)},
    {{}, KERNEL(true, 1), KERNEL(true, 2), {}, KERNEL(true, 4), {}, {}, {}, KERNEL(true, 8), {}, {}, {}, {}, {}, {}, {}, KERNEL(true, 16)}};

template <template <class> class Points, class T>
const typename SmallTransforms<Points, T>::Kernel SmallTransforms<Points, T>::byOrder[2][6] = {
    {KERNEL(false, 1), KERNEL(false, 2), KERNEL(false, 4), KERNEL(false, 8), KERNEL(false, 16), KERNEL(false, 32)},
    {KERNEL(true, 1), KERNEL(true, 2), KERNEL(true, 4), KERNEL(true, 8), KERNEL(true, 16), KERNEL(true, 32)}};

template struct SmallTransforms<Interleaved, f32>;
template struct SmallTransforms<Interleaved, f64>;
template struct SmallTransforms<Split, f32>;
template struct SmallTransforms<Split, f64>;
template struct SmallTransforms<Reals, f32>;
template struct SmallTransforms<Reals, f64>;

} // namespace yrk
