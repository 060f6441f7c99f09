// Roots of unity, e^(2 pi i t / n).
#pragma once

#include <cmath>

#include "common/vector.h"

namespace yrk {

using Root = Complex<f64>;

// Those of the upper half plane, t = 0 to n / 2. At 5, 7, 11 and 13 they are what cos and sin give for 2 pi t / n
// rounded to a double, which is not always the nearest value. Root is named since clang 19 and 22 crash on a template
// that nothing has instantiated.
template <int n>
constexpr Root upperRoots[n / 2 + 1] = {Root{1, 0}};

// clang-format off
template <> inline constexpr Root upperRoots<3>[] = {{1, 0}, {-0.5, 0.8660254037844386}};
template <> inline constexpr Root upperRoots<5>[] = {
    {1, 0}, {0.30901699437494745, 0.9510565162951535}, {-0.8090169943749473, 0.5877852522924732}};
template <> inline constexpr Root upperRoots<7>[] = {
    {1, 0}, {0.6234898018587336, 0.7818314824680298}, {-0.22252093395631434, 0.9749279121818236},
    {-0.900968867902419, 0.43388373911755823}};
template <> inline constexpr Root upperRoots<9>[] = {
    {1, 0}, {0.766044443118978, 0.6427876096865394}, {0.17364817766693036, 0.984807753012208},
    {-0.5, 0.8660254037844386}, {-0.9396926207859084, 0.3420201433256687}};
template <> inline constexpr Root upperRoots<11>[] = {
    {1, 0}, {0.8412535328311812, 0.5406408174555976}, {0.41541501300188644, 0.9096319953545183},
    {-0.142314838273285, 0.9898214418809328}, {-0.654860733945285, 0.7557495743542583}, {-0.9594929736144974, 0.28173255684142967}};
template <> inline constexpr Root upperRoots<13>[] = {
    {1, 0}, {0.8854560256532099, 0.4647231720437685}, {0.5680647467311559, 0.8229838658936564},
    {0.120536680255323, 0.992708874098054}, {-0.35460488704253545, 0.9350162426854148}, {-0.7485107481711012, 0.6631226582407952},
    {-0.970941817426052, 0.23931566428755768}};
template <> inline constexpr Root upperRoots<32>[] = {
    {1, 0}, {0.9807852804032304, 0.19509032201612828}, {0.9238795325112867, 0.3826834323650898},
    {0.8314696123025452, 0.5555702330196022}, {0.7071067811865476, 0.7071067811865476}, {0.5555702330196022, 0.8314696123025452},
    {0.3826834323650898, 0.9238795325112867}, {0.19509032201612828, 0.9807852804032304}, {0, 1},
    {-0.19509032201612828, 0.9807852804032304}, {-0.3826834323650898, 0.9238795325112867}, {-0.5555702330196022, 0.8314696123025452},
    {-0.7071067811865476, 0.7071067811865476}, {-0.8314696123025452, 0.5555702330196022}, {-0.9238795325112867, 0.3826834323650898},
    {-0.9807852804032304, 0.19509032201612828}, {-1, 0}};
// clang-format on

template <int n>
constexpr Root root(int t)
{
    t %= n;
    if (2 * t <= n) return upperRoots<n>[t];
    return {upperRoots<n>[n - t].re, -upperRoots<n>[n - t].im};
}

// Any of them, for t >= 0. The angle is measured from the nearest axis, and that in integers: the rounding of a larger
// one would show in the last bits.
inline Root rootOfUnity(s64 t, s64 n)
{
    const s64 quarters = (8 * t + n) / (2 * n);
    const f64 rest = M_PI / 2 * (f64(4 * t - quarters * n) / f64(n)), cos = std::cos(rest), sin = std::sin(rest);
    const Root byQuarter[] = {{cos, sin}, {-sin, cos}, {-cos, -sin}, {sin, -cos}};
    return byQuarter[quarters % 4];
}

} // namespace yrk
