// The median filter: its checks, and the method for each length of window.
#include "yrks/median.h"

#include "frame/block.h"
#include "heaps.h"

using namespace yrk;

namespace {

constexpr int longestMask = (1 << 30) - 8;

// Lanes pass over the whole window for each row, and over half of it for each sample of their first one. A sample costs
// the heaps about as much as passing so many rows, whatever the window.
template <class T>
bool lanesPay(s64 len, s64 mask)
{
    constexpr s64 rowsPerSample = 64;
    return mask * (mask / 2 + len / registerLanes<T>) < rowsPerSample * (len + mask);
}

template <class T>
bool filtered(const T* src, T* dst, int len, int mask)
{
    // Three floats are served whatever the mask.
    if (mask > longestMask && !(std::is_same_v<T, f32> && len == 3)) return false;
    // A longer window only adds as many first samples as last ones, and the median lies between the two.
    mask = int(std::min(s64(mask), 2 * s64(len) - 1));
    switch (mask) {
    case 3:
        medianByNetwork<3>(src, dst, len);
        return true;
    case 5:
        medianByNetwork<5>(src, dst, len);
        return true;
    case 7:
        medianByNetwork<7>(src, dst, len);
        return true;
    case 9:
        medianByNetwork<9>(src, dst, len);
        return true;
    default:
        return lanesPay<T>(len, mask) ? medianByLanes(src, dst, len, mask) : medianByHeaps(src, dst, len, mask);
    }
}

template <class T>
YrkStatus filterMedian(const T* src, T* dst, int len, int maskSize)
{
    const YrkStatus status = checkVectors(std::min(len, maskSize), src, dst);
    if (status != yrkStsOk) return status;
    const int mask = (maskSize - 1) | 1;
    const YrkStatus success = mask == maskSize ? yrkStsOk : yrkWrnMaskReduced;
    const bool changesNothing = mask == 1 || len < 3;
    if (!changesNothing && filtered(src, dst, len, mask)) return success;
    copyVector(len, dst, src);
    return changesNothing ? success : yrkStsNoMemory;
}

} // namespace

// clang-format off
YrkStatus yrksFilterMedian_8u(const u8* src, u8* dst, int len, int mask)    { return filterMedian(src, dst, len, mask); }
YrkStatus yrksFilterMedian_16s(const s16* src, s16* dst, int len, int mask) { return filterMedian(src, dst, len, mask); }
YrkStatus yrksFilterMedian_32s(const s32* src, s32* dst, int len, int mask) { return filterMedian(src, dst, len, mask); }
YrkStatus yrksFilterMedian_32f(const f32* src, f32* dst, int len, int mask) { return filterMedian(src, dst, len, mask); }
YrkStatus yrksFilterMedian_64f(const f64* src, f64* dst, int len, int mask) { return filterMedian(src, dst, len, mask); }
YrkStatus yrksFilterMedian_8u_I(u8* srcDst, int len, int mask)              { return filterMedian(srcDst, srcDst, len, mask); }
YrkStatus yrksFilterMedian_16s_I(s16* srcDst, int len, int mask)            { return filterMedian(srcDst, srcDst, len, mask); }
YrkStatus yrksFilterMedian_32s_I(s32* srcDst, int len, int mask)            { return filterMedian(srcDst, srcDst, len, mask); }
YrkStatus yrksFilterMedian_32f_I(f32* srcDst, int len, int mask)            { return filterMedian(srcDst, srcDst, len, mask); }
YrkStatus yrksFilterMedian_64f_I(f64* srcDst, int len, int mask)            { return filterMedian(srcDst, srcDst, len, mask); }
