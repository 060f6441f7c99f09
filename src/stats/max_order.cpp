// The number of bits that the largest magnitude needs.
#include "yrks/stats.h"

#include "common/control_word.h"
#include "extrema.h"

using namespace yrk;

namespace {

struct Order {
    int bits;
    YrkStatus status = yrkStsOk;
};

// Zero needs 0 bits, 5 needs 3, and -32768 needs 16, as its magnitude 32768 is held unsigned.
template <std::integral T>
Order orderOf(const T* src, int len)
{
    return {int(std::bit_width(extreme(
        larger, [](Vec<T> x) { return wholeMagnitude(x); }, len, src)))};
}

template <std::floating_point T>
Order orderOf(const T* src, int len)
{
    using Range = std::numeric_limits<T>;
    using Word = std::conditional_t<sizeof(T) == 4, u32, u64>;
    constexpr int fractionBits = Range::digits - 1;
    // The control register is written only when the bit is set; otherwise it is merely read.
    if (const unsigned word = _mm_getcsr(); word & mxcsrInvalid) ownRestoreMxcsr(word & ~mxcsrInvalid);

    // Without its sign and fraction a NaN is an infinity, which raises no flag.
    const auto power = [](Vec<T> x) { return keepBits(x, broadcast<Vec<T>>(Range::infinity())); };
    const auto finitePower = [=](Vec<T> x) { return keepBits(power(x), (Vec<T>)(power(x) != Range::infinity())); };
    T largest = extreme(larger, power, len, src);
    const YrkStatus status = largest == Range::infinity() ? yrkWrnSpecialValuesSkipped : yrkStsOk;
    // Only a special value costs this second scan, in which such lanes count as zero and the
    // finite ones decide.
    if (status != yrkStsOk) largest = extreme(larger, finitePower, len, src);
    if (largest == 0) {
        // No finite normal number was found. Lanes with a zero exponent field keep their magnitude
        // bits, and the union of these tells denormals from zeros.
        const auto denormal = [=](Vec<T> x) { return keepBits(magnitude(x), (Vec<T>)(power(x) == 0)); };
        if (!any(candidates([](auto a, auto b) { return setBits(a, b); }, denormal, len, src))) return {0, status};
    }
    // For f32 the exponent field of 5.0 is 129, and 129 - 125 - 1 = 3, as for the integer 5.
    // Denormals arrive with field 0 and yield -126.
    return {int(std::bit_cast<Word>(largest) >> fractionBits) + Range::min_exponent - 1, status};
}

YrkStatus maxOrder(const auto* src, int len, int* order)
{
    // The length is checked first, so an empty vector with a null pointer reports the length.
    if (len < 1) return yrkStsBadLength;
    if (!src || !order) return yrkStsNullPointer;
    const auto [bits, status] = orderOf(src, len);
    write(order, bits);
    return status;
}

} // namespace

YrkStatus yrksMaxOrder_16s(const s16* src, int len, int* order) { return maxOrder(src, len, order); }
YrkStatus yrksMaxOrder_32s(const s32* src, int len, int* order) { return maxOrder(src, len, order); }
YrkStatus yrksMaxOrder_32f(const f32* src, int len, int* order) { return maxOrder(src, len, order); }
YrkStatus yrksMaxOrder_64f(const f64* src, int len, int* order) { return maxOrder(src, len, order); }
