// Cauchy's function of robust estimation, and its derivatives.
#include "yrks/stats.h"

#include <cmath>

#include "common/elementwise.h"
#include "yrks/arith.h"
#include "yrks/math.h"

using namespace yrk;

namespace {

// Below this the square of C is no normal float, and doubles take over.
constexpr f32 tiny = 0x1p-63f;

constexpr f32 infinity = std::numeric_limits<f32>::infinity();

// The parameter is f64, so a float is widened before it is multiplied.
f64 square(f64 x) { return x * x; }

// Rounded toward zero, an overflow comes to the largest number.
auto isOverflow(Vec<f32> sumOfSquares) { return sumOfSquares >= std::numeric_limits<f32>::max(); }

Vec<f32> plusSquare(f32 c2, Vec<f32> x)
{
    // An overflowed sum is made infinite under any rounding, so that a quotient with a finite x
    // comes to 0. NaN passes through.
    const Vec<f32> sum = c2 + x * x;
    return isOverflow(sum) ? broadcast<Vec<f32>>(infinity) : sum;
}

// The first derivative and the second.
Halves<Vec<f32>> derivatives(Vec<f32> x, f32 c2)
{
    const Vec<f32> x2 = x * x, sum = c2 + x2;
    // For a finite x whose sum overflows, both derivatives become 0. An infinite x is left out and
    // comes to NaN.
    const auto overflowed = keepBits((Vec<f32>)isOverflow(sum), (Vec<f32>)(magnitude(x) != infinity));
    const Vec<f32> inverse = clearBits(1 / sum, overflowed);
    // The inverse is multiplied in twice, as the square of the sum could overflow. At x = 1 and c
    // = 2 the sum is 5, and the derivatives are 0.2 and 3 / 25 = 0.12.
    return {x * inverse, inverse * (clearBits(c2 - x2, overflowed) * inverse)};
}

} // namespace

YrkStatus yrksCauchy_32f_I(f32* srcDst, int len, f32 c)
{
    if (c <= 0) return refuse(yrkStsBadCauchyParam, len, srcDst);
    if (c < tiny) return oneByOne([=](f64 x) { return std::log1p(square(x / c)) / 2; }, len, srcDst, srcDst);
    const auto argument = [r = 1 / c](Vec<f32> x) { return plusSquare(1, r * x); };
    // The vector holds 1 + (x / c)^2 after this pass, the logarithm after the next and half of it
    // at the end, so the order is fixed.
    const YrkStatus status = elementwise(argument, len, srcDst, srcDst);
    if (status != yrkStsOk) return status;
    yrksLn_32f_I(srcDst, len);
    return yrksMulC_32f_I(0.5f, srcDst, len);
}

YrkStatus yrksCauchyD_32f_I(f32* srcDst, int len, f32 c)
{
    if (c <= 0) return refuse(yrkStsBadCauchyParam, len, srcDst);
    // In doubles the square of a positive float c is above 0, so x = 0 gives 0 and not NaN.
    if (c < tiny) return oneByOne([=](f64 x) { return x / (square(c) + square(x)); }, len, srcDst, srcDst);
    return elementwise([c2 = c * c](Vec<f32> x) { return x / plusSquare(c2, x); }, len, srcDst, srcDst);
}

YrkStatus yrksCauchyDD2_32f_I(f32* srcDst, f32* second, int len, f32 c)
{
    if (c <= 0) return refuse(yrkStsBadCauchyParam, len, srcDst, second);
    // The loops below access memory directly, so the vectors are checked first.
    const YrkStatus status = checkVectors(len, srcDst, second);
    if (status != yrkStsOk) return status;
    if (c < tiny) {
        const auto inDouble = [c2 = square(c)](f64 x) { return (c2 - square(x)) / square(c2 + square(x)); };
        // The second derivative goes first, while srcDst still holds x; the next call overwrites
        // it.
        oneByOne(inDouble, len, second, srcDst);
        return yrksCauchyD_32f_I(srcDst, len, c);
    }
    constexpr int lanes = registerLanes<f32>;
    std::ptrdiff_t i = 0;
    for (; i + lanes <= len; i += lanes) {
        const Halves both = derivatives(load<Vec<f32>>(srcDst + i), c * c);
        store(second + i, both.hi);
        store(srcDst + i, both.lo);
    }
    // The last elements, fewer than a register, are loaded and stored in part, to stay within the
    // vectors.
    if (const std::ptrdiff_t rest = len - i) {
        const Halves both = derivatives(loadWhere(firstLanes<f32>(rest), srcDst + i), c * c);
        storeFirst(second + i, both.hi, rest);
        storeFirst(srcDst + i, both.lo, rest);
    }
    return yrkStsOk;
}
