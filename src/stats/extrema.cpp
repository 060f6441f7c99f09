// The smallest and the largest element or magnitude, and where they are.
#include "yrks/stats.h"

#include "extrema.h"
#include "result.h"

using namespace yrk;

namespace {

// Finds the smallest and largest elements or magnitudes of a vector, optionally with their
// indices, and takes the larger or smaller of two vectors element by element. A pick chooses the
// direction, and a key is what gets compared: the element itself or its clamped magnitude. Where
// an index is wanted, the vector is scanned in blocks of 512; BestBlock remembers the best value
// and the block that first had it, and report() then searches that block alone with indexOf().
// Ties go to the lowest index.
constexpr auto clampedMagnitude = []<class V>(V x) {
    const auto size = wholeMagnitude(x);
    // The magnitude of -32768 is 32768, which s16 can't hold. Clamped to 32767, it ties with a
    // true 32767, and the earlier of the two is the one located.
    return (V)minimum(size, broadcast<std::remove_const_t<decltype(size)>>(std::numeric_limits<Element<V>>::max()));
};

template <class T>
YrkStatus value(auto pick, auto key, const T* src, int len, T* result)
{
    // The lambda fixes pick and key, so that reduced() is left with a plain kernel over a length
    // and a source.
    return reduced([=](int n, const T* x) { return extreme(pick, key, n, x); }, len, result, src);
}

template <class T>
YrkStatus bothValues(const T* src, int len, T* min, T* max)
{
    const YrkStatus status = checkVectors(len, src, min, max);
    // On a bad argument this returns before any result is written.
    if (status != yrkStsOk) return status;
    // Both values are known before the first is written.
    const auto [smallest, largest] = extremes(src, len);
    write(min, smallest);
    write(max, largest);
    return yrkStsOk;
}

// The lowest index of a key among n elements, or -1.
template <class T>
std::ptrdiff_t indexOf(T wanted, auto key, const T* src, std::ptrdiff_t n)
{
    using V = Vec<T>;
    constexpr int lanes = laneCount<V>;
    // A vector shorter than a register is compared element by element. Each is repeated over all
    // lanes, so that the same key works on it, and only lane 0 is looked at; nothing past the n
    // elements is read.
    if (n < lanes) {
        for (std::ptrdiff_t i = 0; i < n; ++i)
            if (key(repeat<V>(src + i))[0] == wanted) return i;
        return -1;
    }
    // One bit per lane tells which keys match, and the lowest set bit is the lowest index.
    const auto found = [&](std::ptrdiff_t i) { return signBits(key(load<V>(src + i)) == wanted); };
    // The loop stops short of the last full register, even if that begins right where the loop
    // ends.
    for (std::ptrdiff_t i = 0; i < n - lanes; i += lanes)
        if (const unsigned where = found(i)) return i + std::countr_zero(where);
    // The last register ends exactly at element n and may overlap the one before it. With 8 lanes
    // and n = 20, the registers begin at 0, 8 and 12. Lanes seen twice had no match the first
    // time, so the lowest bit is still the first match.
    const unsigned where = found(n - lanes);
    return where ? n - lanes + std::countr_zero(where) : -1;
}

// The extreme is taken block by block, and only the first block that has it is searched.
constexpr std::ptrdiff_t block = 512;

// The best value so far, and the start of the first block that reached it. Blocks have to be
// offered in ascending order, beginning with the one at 0.
template <class T, class Pick>
class BestBlock {
public:
    void offer(T candidate, std::ptrdiff_t blockStart)
    {
        // The comparison is strict, so a later block with an equal value doesn't replace the
        // earlier one. Pick is made const here because the type of a constexpr object such as
        // larger is const, while a deduced Pick has lost that.
        const bool better = std::is_same_v<const Pick, decltype(larger)> ? candidate > best : candidate < best;
        // The first block is taken without regard to the comparison. Otherwise the initial 0 would
        // win over a vector of negative numbers when the largest is sought.
        if (better || blockStart == 0) best = candidate, start = blockStart;
    }
    void report(auto key, const T* src, int len, T* result, int* index) const
    {
        // The last block may be short: with len = 1300 and start = 1024, 276 elements are
        // searched. The key must be the one that the candidates were found with, or best would not
        // be met again.
        const std::ptrdiff_t within = indexOf(best, key, src + start, std::min(block, len - start));
        write(result, best);
        // A NaN equals nothing, not even itself, so the search for it returns -1, and index 0 is
        // reported.
        write(index, within < 0 ? 0 : int(start + within));
    }

private:
    // This value is never reported, since the block at 0 overwrites it.
    T best{};
    std::ptrdiff_t start = 0;
};

template <class T, class Pick>
YrkStatus located(Pick pick, auto key, const T* src, int len, T* result, int* index)
{
    // A null index is no error here, but asks for the value alone. That needs neither blocks nor a
    // search.
    if (!index) return value(pick, key, src, len, result);
    const YrkStatus status = checkVectors(len, src, result);
    if (status != yrkStsOk) return status;
    BestBlock<T, Pick> best;
    for (std::ptrdiff_t i = 0; i < len; i += block)
        best.offer(extreme(pick, key, std::min(block, len - i), src + i), i);
    best.report(key, src, len, result, index);
    return yrkStsOk;
}

template <class T>
YrkStatus bothLocated(const T* src, int len, T* min, int* minIndex, T* max, int* maxIndex)
{
    // Unlike in located(), both indices are checked together with the other pointers.
    const YrkStatus status = checkVectors(len, src, min, minIndex, max, maxIndex);
    if (status != yrkStsOk) return status;
    BestBlock<T, decltype(smaller)> low;
    BestBlock<T, decltype(larger)> high;
    for (std::ptrdiff_t i = 0; i < len; i += block) {
        // One pass over the block gives both extremes, which are then followed separately, as they
        // may come from different blocks.
        const auto [smallest, largest] = extremes(src + i, std::min(block, len - i));
        low.offer(smallest, i);
        high.offer(largest, i);
    }
    // extremes() compares the elements as they are, so the search uses the key same.
    low.report(same, src, len, min, minIndex);
    high.report(same, src, len, max, maxIndex);
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksMax_16s(const s16* src, int len, s16* max)    { return value(larger, same, src, len, max); }
YrkStatus yrksMax_32s(const s32* src, int len, s32* max)    { return value(larger, same, src, len, max); }
YrkStatus yrksMax_32f(const f32* src, int len, f32* max)    { return value(larger, same, src, len, max); }
YrkStatus yrksMax_64f(const f64* src, int len, f64* max)    { return value(larger, same, src, len, max); }
YrkStatus yrksMin_16s(const s16* src, int len, s16* min)    { return value(smaller, same, src, len, min); }
YrkStatus yrksMin_32s(const s32* src, int len, s32* min)    { return value(smaller, same, src, len, min); }
YrkStatus yrksMin_32f(const f32* src, int len, f32* min)    { return value(smaller, same, src, len, min); }
YrkStatus yrksMin_64f(const f64* src, int len, f64* min)    { return value(smaller, same, src, len, min); }
// The result is the magnitude and not the element that has it: -7 and 3 give 7.
YrkStatus yrksMaxAbs_16s(const s16* src, int len, s16* max) { return value(larger, clampedMagnitude, src, len, max); }
YrkStatus yrksMaxAbs_32s(const s32* src, int len, s32* max) { return value(larger, clampedMagnitude, src, len, max); }
YrkStatus yrksMinAbs_16s(const s16* src, int len, s16* min) { return value(smaller, clampedMagnitude, src, len, min); }
YrkStatus yrksMinAbs_32s(const s32* src, int len, s32* min) { return value(smaller, clampedMagnitude, src, len, min); }

YrkStatus yrksMinMax_8u(const u8* src, int len, u8* min, u8* max)     { return bothValues(src, len, min, max); }
YrkStatus yrksMinMax_16u(const u16* src, int len, u16* min, u16* max) { return bothValues(src, len, min, max); }
YrkStatus yrksMinMax_16s(const s16* src, int len, s16* min, s16* max) { return bothValues(src, len, min, max); }
YrkStatus yrksMinMax_32u(const u32* src, int len, u32* min, u32* max) { return bothValues(src, len, min, max); }
YrkStatus yrksMinMax_32s(const s32* src, int len, s32* min, s32* max) { return bothValues(src, len, min, max); }
YrkStatus yrksMinMax_32f(const f32* src, int len, f32* min, f32* max) { return bothValues(src, len, min, max); }
YrkStatus yrksMinMax_64f(const f64* src, int len, f64* min, f64* max) { return bothValues(src, len, min, max); }

YrkStatus yrksMaxIndx_16s(const s16* src, int len, s16* max, int* index)    { return located(larger, same, src, len, max, index); }
YrkStatus yrksMaxIndx_32s(const s32* src, int len, s32* max, int* index)    { return located(larger, same, src, len, max, index); }
YrkStatus yrksMaxIndx_32f(const f32* src, int len, f32* max, int* index)    { return located(larger, same, src, len, max, index); }
YrkStatus yrksMaxIndx_64f(const f64* src, int len, f64* max, int* index)    { return located(larger, same, src, len, max, index); }
YrkStatus yrksMinIndx_16s(const s16* src, int len, s16* min, int* index)    { return located(smaller, same, src, len, min, index); }
YrkStatus yrksMinIndx_32s(const s32* src, int len, s32* min, int* index)    { return located(smaller, same, src, len, min, index); }
YrkStatus yrksMinIndx_32f(const f32* src, int len, f32* min, int* index)    { return located(smaller, same, src, len, min, index); }
YrkStatus yrksMinIndx_64f(const f64* src, int len, f64* min, int* index)    { return located(smaller, same, src, len, min, index); }
// For 3, -7, 7 this gives 7 and index 1, because -7 has the same magnitude and comes first.
YrkStatus yrksMaxAbsIndx_16s(const s16* src, int len, s16* max, int* index) { return located(larger, clampedMagnitude, src, len, max, index); }
YrkStatus yrksMaxAbsIndx_32s(const s32* src, int len, s32* max, int* index) { return located(larger, clampedMagnitude, src, len, max, index); }
YrkStatus yrksMinAbsIndx_16s(const s16* src, int len, s16* min, int* index) { return located(smaller, clampedMagnitude, src, len, min, index); }
YrkStatus yrksMinAbsIndx_32s(const s32* src, int len, s32* min, int* index) { return located(smaller, clampedMagnitude, src, len, min, index); }

// For 5, 2, 5, 2 the smallest is 2 at index 1, and the largest is 5 at index 0.
YrkStatus yrksMinMaxIndx_8u(const u8* src, int len, u8* min, int* minAt, u8* max, int* maxAt)     { return bothLocated(src, len, min, minAt, max, maxAt); }
YrkStatus yrksMinMaxIndx_16u(const u16* src, int len, u16* min, int* minAt, u16* max, int* maxAt) { return bothLocated(src, len, min, minAt, max, maxAt); }
YrkStatus yrksMinMaxIndx_16s(const s16* src, int len, s16* min, int* minAt, s16* max, int* maxAt) { return bothLocated(src, len, min, minAt, max, maxAt); }
YrkStatus yrksMinMaxIndx_32u(const u32* src, int len, u32* min, int* minAt, u32* max, int* maxAt) { return bothLocated(src, len, min, minAt, max, maxAt); }
YrkStatus yrksMinMaxIndx_32s(const s32* src, int len, s32* min, int* minAt, s32* max, int* maxAt) { return bothLocated(src, len, min, minAt, max, maxAt); }
YrkStatus yrksMinMaxIndx_32f(const f32* src, int len, f32* min, int* minAt, f32* max, int* maxAt) { return bothLocated(src, len, min, minAt, max, maxAt); }
YrkStatus yrksMinMaxIndx_64f(const f64* src, int len, f64* min, int* minAt, f64* max, int* maxAt) { return bothLocated(src, len, min, minAt, max, maxAt); }

// srcDst is both the second operand and the destination: 1, 5 in src and 4, 2 in srcDst leave 4, 5
// there.
YrkStatus yrksMaxEvery_8u_I(const u8* src, u8* srcDst, int len)    { return elementwise(larger, len, srcDst, src, srcDst); }
YrkStatus yrksMaxEvery_16u_I(const u16* src, u16* srcDst, int len) { return elementwise(larger, len, srcDst, src, srcDst); }
YrkStatus yrksMaxEvery_16s_I(const s16* src, s16* srcDst, int len) { return elementwise(larger, len, srcDst, src, srcDst); }
YrkStatus yrksMaxEvery_32s_I(const s32* src, s32* srcDst, int len) { return elementwise(larger, len, srcDst, src, srcDst); }
YrkStatus yrksMaxEvery_32f_I(const f32* src, f32* srcDst, int len) { return elementwise(larger, len, srcDst, src, srcDst); }
YrkStatus yrksMinEvery_8u_I(const u8* src, u8* srcDst, int len)    { return elementwise(smaller, len, srcDst, src, srcDst); }
YrkStatus yrksMinEvery_16u_I(const u16* src, u16* srcDst, int len) { return elementwise(smaller, len, srcDst, src, srcDst); }
YrkStatus yrksMinEvery_16s_I(const s16* src, s16* srcDst, int len) { return elementwise(smaller, len, srcDst, src, srcDst); }
YrkStatus yrksMinEvery_32s_I(const s32* src, s32* srcDst, int len) { return elementwise(smaller, len, srcDst, src, srcDst); }
YrkStatus yrksMinEvery_32f_I(const f32* src, f32* srcDst, int len) { return elementwise(smaller, len, srcDst, src, srcDst); }
YrkStatus yrksMinEvery_64f_I(const f64* src, f64* srcDst, int len) { return elementwise(smaller, len, srcDst, src, srcDst); }
