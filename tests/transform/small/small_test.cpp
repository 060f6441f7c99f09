// The hard-coded transforms. Nothing exports them as such: the tests are linked with their object file.
#include "transform/small/small.h"

#include <gtest/gtest.h>

#include <cmath>
#include <complex>
#include <numeric>
#include <random>

#include "support/guarded.h"

namespace {

using yrk::Interleaved;
using yrk::Reals;
using yrk::Split;

// byLength is indexed by n - 1, so 16 points sit at index 15, while 32 points come from byOrder at
// index 5, as 2^5 = 32.
const int lengths[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 32};

using Complex = std::complex<long double>;

template <template <class> class Points, class T>
auto kernel(bool inverse, int n)
{
    using Transforms = yrk::SmallTransforms<Points, T>;
    return n == 32 ? Transforms::byOrder[inverse][5] : Transforms::byLength[inverse][n - 1];
}

// What a kernel makes of x, out of place and in place. The n real parts of split points stand before the imaginary
// ones. A factor selects the scaled kernel.
template <template <class> class Points, class T, class... Factor>
std::vector<T> transformed(bool inverse, int n, const std::vector<T>& x, Factor... factor)
{
    // One object per instantiation, kept between calls, so its state carries on from one length to
    // the next instead of starting afresh.
    static Places places;
    constexpr bool split = std::is_same_v<Points<T>, Split<T>>;
    const auto middle = split ? x.begin() + n : x.end();
    // Only split points fill the second vector. For the other kinds middle is x.end(), so it stays
    // empty and its buffer takes part in the guard checks alone.
    const std::vector<T> halves[] = {{x.begin(), middle}, {middle, x.end()}};
    const auto points = [](auto* first, auto* second) {
        using Part = std::remove_pointer_t<decltype(first)>;
        // Part is const T for the source and T for the destination, so one lambda builds both
        // kinds of argument.
        if constexpr (split) return Split<Part>{first, second};
        else return Points<Part>{first};
    };
    const auto values = [](const Guarded<T>(&vectors)[2]) {
        std::vector<T> all = vectors[0].values();
        for (T value : vectors[1].values()) all.push_back(value);
        return all;
    };
    std::vector<T> y;
    // The order matters: the round out of place fills y, and the round in place is then compared
    // with it bit for bit by value.
    for (bool inPlace : {false, true}) {
        Guarded<T> src[] = {{halves[0], places()}, {halves[1], places()}};
        Guarded<T> dst[] = {{halves[0].size(), places()}, {halves[1].size(), places()}};
        auto& result = inPlace ? src : dst;
        const auto from = points((const T*)src[0].data(), (const T*)src[1].data());
        const auto to = points(result[0].data(), result[1].data());
        if constexpr (sizeof...(factor)) kernel<Points, T>(inverse, n).scaled(from, to, factor...);
        else kernel<Points, T>(inverse, n).plain(from, to);

        // All four buffers are tested in both rounds, so in the second one this also covers dst,
        // which the kernel is not given.
        EXPECT_TRUE(src[0].intact() && src[1].intact() && dst[0].intact() && dst[1].intact());
        if (inPlace) EXPECT_EQ(values(result), y);
        else EXPECT_EQ(values(src), x);
        y = values(result);
    }
    return y;
}

template <class T>
std::vector<T> noise(int n)
{
    // The seed is fixed and the generator lives on between calls, so each call draws new numbers
    // but a whole run in the same order repeats itself.
    static std::mt19937 random(1);
    std::vector<T> x(n);
    for (T& value : x) value = std::uniform_real_distribution<T>(-1, 1)(random);
    return x;
}

// The numbers that stand in x: parts in turn, or those of a spectrum of reals, whose upper half mirrors the lower one.
template <class T>
std::vector<Complex> numbers(const std::vector<T>& x)
{
    std::vector<Complex> z;
    for (std::size_t i = 0; i < x.size(); i += 2) z.emplace_back(x[i], x[i + 1]);
    return z;
}
template <class T>
std::vector<Complex> spectrum(const std::vector<T>& x)
{
    const int n = int(x.size());
    // Every element starts as x[0], but only z[0] keeps it: the line for n / 2 and the loop
    // overwrite all the others.
    std::vector<Complex> z(n, x[0]);
    if (n % 2 == 0) z[n / 2] = x[1];
    for (int k = 1; 2 * k < n; ++k) {
        // An even n has two lone reals in front, an odd n just one. With n = 4, k = 1 reads x[2]
        // and x[3]; with n = 5 it reads x[1] and x[2], and k = 2 reads x[3] and x[4].
        z[k] = {x[2 * k - n % 2], x[2 * k - n % 2 + 1]};
        z[n - k] = std::conj(z[k]);
    }
    return z;
}

// Within the rounding errors of a good transform, by the definition of one.
void expectTransform(bool inverse, const std::vector<Complex>& x, const std::vector<Complex>& y, long double epsilon)
{
    const int n = int(x.size());
    long double error = 0, size = 0;
    for (int k = 0; k < n; ++k) {
        Complex sum = 0;
        // Reducing i * k modulo n first keeps the angle within one turn, so the reference sum
        // loses no precision to large arguments.
        for (int i = 0; i < n; ++i) sum += x[i] * std::polar(1.0L, (inverse ? 2 : -2) * M_PIl * (i * k % n) / n);
        error += std::norm(sum - y[k]);
        size += std::norm(sum);
    }
    // The bound is on the root of the summed squares relative to that of the whole result, not on
    // single bins. It needs a result that is not all zero, or the division gives no number.
    EXPECT_LE(std::sqrt(error / size), 1.5 * epsilon);
}

template <class T>
class SmallTransforms : public testing::Test {
};
using Precisions = testing::Types<float, double>;
TYPED_TEST_SUITE(SmallTransforms, Precisions);

TYPED_TEST(SmallTransforms, FollowTheDefinition)
{
    using T = TypeParam;
    const T epsilon = std::numeric_limits<T>::epsilon();
    for (int n : lengths) {
        for (bool inverse : {false, true}) {
            SCOPED_TRACE((inverse ? "inverse " : "forward ") + std::to_string(n));
            const std::vector<T> x = noise<T>(2 * n), y = transformed<Interleaved>(inverse, n, x);
            expectTransform(inverse, numbers(x), numbers(y), epsilon);

            const std::vector<T> reals = noise<T>(n), result = transformed<Reals>(inverse, n, reals);
            const std::vector<Complex> samples(reals.begin(), reals.end()), results(result.begin(), result.end());
            // Inverse transforms of reals read their input as a packed spectrum and give plain
            // samples; forward ones do the opposite. So spectrum() unpacks the input in one case
            // and the output in the other.
            if (inverse) expectTransform(true, spectrum(reals), results, epsilon);
            else expectTransform(false, samples, spectrum(result), epsilon);
        }
    }
}

// The same bits whichever way a transform is asked for.
TYPED_TEST(SmallTransforms, AgreeWithEachOther)
{
    using T = TypeParam;
    const auto times = [](T factor, std::vector<T> x) {
        for (T& value : x) value *= factor;
        return x;
    };
    const auto conjugate = [](std::vector<T> x) {
        for (std::size_t i = 1; i < x.size(); i += 2) x[i] = -x[i];
        return x;
    };
    const auto apart = [](const std::vector<T>& x) {
        std::vector<T> parts;
        for (std::size_t i = 0; i < x.size(); i += 2) parts.push_back(x[i]);
        for (std::size_t i = 1; i < x.size(); i += 2) parts.push_back(x[i]);
        return parts;
    };
    // A power of two only changes exponents, so scaling within the kernel and scaling its result
    // afterwards must give equal values.
    const T quarter = 0.25;
    for (int n : lengths) {
        SCOPED_TRACE(n);
        const std::vector<T> x = noise<T>(2 * n), reals = noise<T>(n);
        for (bool inverse : {false, true}) {
            const std::vector<T> y = transformed<Interleaved>(inverse, n, x);
            const std::vector<T> ofReals = transformed<Reals>(inverse, n, reals);
            // Conjugating the input and the output turns one direction into the other, which ties
            // the inverse kernels to the forward ones without a tolerance.
            EXPECT_EQ(transformed<Interleaved>(!inverse, n, conjugate(x)), conjugate(y));
            std::vector<T> exchanged = apart(x);
            // The destination is the source with its halves exchanged: real results land where the
            // imaginary inputs were. The rotation by n then puts the real parts in front again, as
            // transformed() returns them.
            T *re = exchanged.data(), *im = re + n;
            kernel<Split, T>(inverse, n).plain({re, im}, {im, re});
            std::rotate(exchanged.begin(), exchanged.begin() + n, exchanged.end());
            EXPECT_EQ(exchanged, transformed<Split>(inverse, n, apart(x)));
            // Split floats have an arithmetic of their own there.
            EXPECT_EQ(exchanged == apart(y), n < 32 || sizeof(T) == 8);
            for (T factor : {T(1), quarter}) {
                EXPECT_EQ(transformed<Interleaved>(inverse, n, x, factor), times(factor, y));
                EXPECT_EQ(transformed<Split>(inverse, n, apart(x), factor), times(factor, exchanged));
                EXPECT_EQ(transformed<Reals>(inverse, n, reals, factor), times(factor, ofReals));
            }
        }
    }
}

// e^(2 pi i t / n) as the kernels hold it: the nearest value, but for those of 5, 7, 11 and 13 points.
Complex root(int t, int n)
{
    // In lowest terms equal roots take the same path below. n is divided first because the
    // remainder must be taken by the new n: t = 14, n = 6 becomes n = 3, t = 7 % 3 = 1.
    const int common = std::gcd(t, n);
    n /= common, t = t / common % n;
    // Half a turn more changes the sign. Here t and n / 2 are both odd, so their sum is even and
    // the next call halves n, which ends the recursion: root(1, 6) is -root(4, 6), which is
    // -root(2, 3).
    if (n % 4 == 2) return -root(t + n / 2, n);
    if (2 * t > n) return std::conj(root(n - t, n));
    if (n == 5 || n == 7 || n == 11 || n == 13) return {std::cos(2 * M_PI * t / n), std::sin(2 * M_PI * t / n)};
    // The cosine of a quarter turn comes out as a tiny residue rather than 0, since pi itself is
    // rounded. Anything that small is taken as zero.
    const auto exact = [](long double x) { return std::abs(x) < 1e-17L ? 0 : x; };
    return {exact(std::cos(2 * M_PIl * t / n)), exact(std::sin(2 * M_PIl * t / n))};
}

TYPED_TEST(SmallTransforms, AnswerAnImpulseWithTheirConstants)
{
    using T = TypeParam;
    // The value passes through double even when T is float, so a float is rounded twice here.
    const auto rounded = [](Complex x) { return std::complex<T>(T(double(x.real())), T(double(x.imag()))); };
    for (int n = 1; n <= 16; ++n) {
        for (int i = 0; i < n; ++i) {
            SCOPED_TRACE(std::to_string(i) + " of " + std::to_string(n));
            std::vector<T> x(2 * n), reals(n);
            // A one at point i makes bin k of the inverse transform the root i * k itself. The
            // forward transform of reals gives its conjugate, which is undone before the
            // comparison.
            x[2 * i] = reals[i] = 1;
            const std::vector<Complex> y = numbers(transformed<Interleaved>(true, n, x));
            const std::vector<Complex> ofReals = spectrum(transformed<Reals>(false, n, reals));
            for (int k = 0; k < n; ++k) {
                // Here some results are products of two constants.
                const int period = n / std::gcd(i * k, n);
                if (period == 15 || (period == 9 && std::max(i, k) > 2)) continue;
                EXPECT_EQ(rounded(y[k]), rounded(root(i * k, n)));
                EXPECT_EQ(rounded(std::conj(ofReals[k])), rounded(root(i * k, n)));
            }
        }
    }
}

TYPED_TEST(SmallTransforms, OfNothingHaveNoNegativeZeros)
{
    using T = TypeParam;
    for (int n : {12, 15}) {
        // Zeros make every bin vanish, ones every bin but the first. The sign bit is asked for
        // because -0 == 0 would hide the difference.
        for (T value : {0, 1}) {
            for (T bin : transformed<Reals>(false, n, std::vector<T>(n, value))) {
                EXPECT_FALSE(std::signbit(bin));
            }
        }
    }
}

} // namespace
