// Sums of a sliding window: each is the one before, plus the element that enters, minus the one that leaves.
#include "yrks/stats.h"

#include "common/sources.h"
#include "exact_sums.h"

using namespace yrk;

namespace {

template <class T>
YrkStatus sumWindow(const T* src, f32* dst, std::ptrdiff_t len, std::ptrdiff_t width)
{
    if (!src || !dst) return yrkStsNullPointer;
    if (width < 1) return yrkStsBadWindowLength;
    if (len < 1) return yrkStsOk;

    s64 sum = exactTotal<Elements>(width, widened(src));
    write(dst, f32(sum));
    std::ptrdiff_t i = 1;
    // No wider window can have a sum that leaves 32 bits.
    constexpr std::ptrdiff_t narrow = sizeof(T) == 1 ? 1 << 23 : 1 << 16;
    if (width <= narrow) {
        const auto steps = [=](std::ptrdiff_t k) {
            return runningSums(loadWidened<Vec<s32>>(src + k - 1 + width) - loadWidened<Vec<s32>>(src + k - 1));
        };
        const auto last = [](Vec<s32> v) { return arranged(v, [](int) { return 3; }); };
        auto before = broadcast<Vec<s32>>(sum);
        for (; i + 8 <= len; i += 8) {
            const Vec<s32> first = steps(i), second = steps(i + 4) + last(first);
            store(dst + i, convert<f32>(Halves{before + first, before + second}));
            before += last(second);
        }
        sum = before[0];
    }
    for (; i < len; ++i) {
        sum += read(src + i - 1 + width) - read(src + i - 1);
        write(dst + i, f32(sum));
    }
    return yrkStsOk;
}

} // namespace

YrkStatus yrksSumWindow_8u32f(const u8* src, f32* dst, int len, int width) { return sumWindow(src, dst, len, width); }
YrkStatus yrksSumWindow_16s32f(const s16* src, f32* dst, int len, int width) { return sumWindow(src, dst, len, width); }
