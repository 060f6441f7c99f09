// Sums of logarithms, as the logarithm of a product: mantissas are multiplied and exponents added.
#include "yrks/math.h"

#include <cmath>

#include "common/checks.h"
#include "common/vector.h"
#include "logarithm.h"

using namespace yrk;

namespace {

using V = Vec<f64>;

template <class T>
constexpr int atOnce = std::is_same_v<T, f64> ? 16 : 32;

// So many mantissas from 1 to 2 have a product that is finite.
constexpr std::ptrdiff_t blockLength = 512;

// Products as mantissas * 2^exponents, one in each lane.
struct Products {
    V mantissas = broadcast<V>(1), exponents = {};
    Bits<V> sound = broadcast<V>(0) == 0; // where all factors were normal and positive

    void multiply(V x)
    {
        const V infinity = broadcast<V>(INFINITY);
        sound &= isNormalAndPositive(x);
        mantissas *= setBits(clearBits(x, infinity), broadcast<V>(1));
        exponents -= minusExponentOf(keepBits(x, infinity));
    }

    template <class T>
    void multiplyByElements(const T* src)
    {
        if constexpr (std::is_same_v<T, f64>) {
            unrolled<0, 3>([&](int i) { multiply(load<V>(src + 4 * i)); });
        } else {
            // Doubles have the range for a product of any four floats, and of eight normal ones. Negative elements
            // count as 0, or two would pass for positive.
            const auto ofFour = [](const T* first) {
                const auto x = atLeast(convert<f32>(load<Lanes<T, 16>>(first)), 0);
                const Halves pairs = convert<f64>(x.lo) * convert<f64>(x.hi);
                return pairs.lo * pairs.hi;
            };
            multiply(ofFour(src) * ofFour(src + 16));
        }
    }
};

// The product of the elements so far.
class Product {
public:
    // Leaves it as it is and answers false where the block has an element that needs care.
    template <class T>
    bool multiplyByBlock(const T* src, std::ptrdiff_t n)
    {
        Products lanes;
        std::ptrdiff_t i = 0;
        for (; i + atOnce<T> <= n; i += atOnce<T>) lanes.multiplyByElements(src + i);
        if (i < n) {
            T last[atOnce<T>];
            std::fill_n(last, atOnce<T>, T(1));
            std::memcpy(last, src + i, (n - i) * sizeof(T));
            lanes.multiplyByElements(last);
        }
        if (!every(lanes.sound)) return false;
        multiply(folded<1>(lanes.mantissas, product), sumOfLanes(lanes.exponents));
        return true;
    }

    void multiplyByElement(f64 x)
    {
        if (std::isinf(x)) infinite = true;
        else if (x < 1) multiply(x * 0x1p64, -64);
        else multiply(x / 2, 1);
    }

    f64 ln() const { return infinite ? INFINITY : logarithm(broadcast<V>(mantissa), broadcast<V>(exponent))[0]; }

private:
    void multiply(f64 factor, f64 power)
    {
        constexpr u64 fraction = (u64(1) << 52) - 1;
        const u64 bits = std::bit_cast<u64>(mantissa * factor);
        mantissa = std::bit_cast<f64>((bits & fraction) | std::bit_cast<u64>(1.0));
        exponent += power + (int(bits >> 52) - 1023);
    }

    f64 mantissa = 1, exponent = 0;
    bool infinite = false;
};

template <class T, class Sum>
[[gnu::flatten]] YrkStatus sumLn(const T* src, int len, Sum* sum)
{
    if (const YrkStatus status = checkVectors(len, src, sum)) return status;
    const auto answer = [=](f64 value, YrkStatus status) {
        write(sum, Sum(value));
        return status;
    };
    Product product;
    for (std::ptrdiff_t first = 0; first < len; first += blockLength) {
        const std::ptrdiff_t n = std::min(len - first, blockLength);
        if (product.multiplyByBlock(src + first, n)) continue;
        for (std::ptrdiff_t i = first; i < first + n; ++i) {
            const f64 x = read(src + i);
            if (std::signbit(x)) return answer(-NAN, yrkWrnLogOfNegative);
            if (x == 0) return answer(-INFINITY, yrkWrnLogOfZero);
            if (std::isnan(x)) return answer(-NAN, yrkStsOk);
            product.multiplyByElement(x);
        }
    }
    return answer(product.ln(), yrkStsOk);
}

} // namespace

// clang-format off
YrkStatus yrksSumLn_32f(const f32* src, int len, f32* sum)    { return sumLn(src, len, sum); }
YrkStatus yrksSumLn_32f64f(const f32* src, int len, f64* sum) { return sumLn(src, len, sum); }
YrkStatus yrksSumLn_64f(const f64* src, int len, f64* sum)    { return sumLn(src, len, sum); }
YrkStatus yrksSumLn_16s32f(const s16* src, int len, f32* sum) { return sumLn(src, len, sum); }
