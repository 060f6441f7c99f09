// What the filters have to compute, on plain numbers and one output after the other.
#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <complex>
#include <limits>
#include <random>
#include <vector>

#include "support/samples.h"
#include "yrks/types.h"

// --- Numbers ---------------------------------------------------------------------------------------------------------

template <Complex T>
T operator+(T a, T b)
{
    return {a.re + b.re, a.im + b.im};
}
template <Complex T>
T operator-(T a, T b)
{
    return {a.re - b.re, a.im - b.im};
}
template <Complex T>
T operator*(T a, T b)
{
    return {a.re * b.re - a.im * b.im, a.re * b.im + a.im * b.re};
}

using Exact = std::complex<double>;

// Going through double loses nothing for float, 16-bit or 32-bit parts, so comparing and scaling
// there adds no error of its own.
template <class T>
Exact exact(T x)
{
    return Exact(re(x), im(x));
}

// Integers are saturated and rounded; what is not a number becomes the largest.
template <class T>
T from(Exact z)
{
    using R = PartOf<T>;
    // For integers, NaN fails the test v < max and so lands on the largest value. Ties go to the
    // even neighbour in the default rounding mode: 2.5 becomes 2, while 40000 as int16_t becomes
    // 32767.
    const auto part = [](double v) {
        using Range = std::numeric_limits<R>;
        if constexpr (isInteger<T>)
            return v < Range::max() ? R(std::nearbyint(std::max<double>(v, Range::min()))) : Range::max();
        else return R(v);
    };
    if constexpr (Complex<T>) return {part(z.real()), part(z.imag())};
    else return part(z.real());
}

// The factor is applied in double, so each value is rounded to To just once, after scaling.
template <class To, class T>
std::vector<To> converted(const std::vector<T>& values, double factor = 1)
{
    std::vector<To> result;
    for (T x : values) result.push_back(from<To>(exact(x) * factor));
    return result;
}

template <class T>
testing::AssertionResult near(const std::vector<T>& got, const std::vector<T>& wanted, double tolerance)
{
    if (got.size() != wanted.size()) return testing::AssertionFailure() << "lengths differ";
    // Equality is tried first because the difference of two equal infinities is NaN. The negated
    // <= makes a NaN on either side count as a mismatch.
    for (std::size_t i = 0; i < got.size(); ++i)
        if (exact(got[i]) != exact(wanted[i]) && !(std::abs(exact(got[i]) - exact(wanted[i])) <= tolerance))
            return testing::AssertionFailure()
                   << "at " << i << " of " << got.size() << ": " << exact(got[i]) << " for " << exact(wanted[i]);
    return testing::AssertionSuccess();
}
// Bit for bit, but for the sign of a zero.
template <class T>
testing::AssertionResult same(const std::vector<T>& got, const std::vector<T>& wanted)
{
    return near(got, wanted, 0);
}

// Each part between -1 and 1.
inline Exact anyNumber()
{
    // One generator with a fixed seed serves the whole program, so the numbers a test gets depend
    // on the draws made before it. Adding or reordering draws changes the data of later tests.
    static std::mt19937 random(1);
    std::uniform_real_distribution<double> uniform(-1, 1);
    // Braces fix the order of the two draws: real part first.
    return {uniform(random), uniform(random)};
}

// A real T drops the imaginary part, but it is drawn all the same, so real and complex noise of
// equal length advance the generator equally. A peak of 0 gives zeros.
template <class T>
std::vector<T> noise(int n, double peak = 1000)
{
    std::vector<T> values(n);
    for (T& x : values) x = from<T>(anyNumber() * peak);
    return values;
}

// --- Taps ------------------------------------------------------------------------------------------------------------

enum Form { arbitraryOrder, cascade };

// Values lie section by section, b0 to bN and then a0 to aN. In a cascade count is the number of
// sections, each of order 2 with six values; otherwise count is the order of the single section.
template <class T>
struct Taps {
    Form form;
    int count;
    std::vector<T> values;

    int order() const { return form == cascade ? 2 : count; }
    int sections() const { return form == cascade ? count : 1; }
    int delays() const { return order() * sections(); }
    // The stride of 6 suits cascades; at arbitrary order s has to be 0. In a cascade a(1, 0) is
    // values[9], and at order 4 a(0, 0) is values[5].
    T& b(int s, int k) { return values[6 * s + k]; }
    T& a(int s, int k) { return values[6 * s + order() + 1 + k]; }
};

// With poles well inside the circle, an a0 that isn't 1, and a gain of about 1.
template <class T>
Taps<T> tameTaps(Form form, int count)
{
    Taps<T> taps{form, count, {}};
    const int order = taps.order();
    for (int s = 0; s < taps.sections(); ++s) {
        const Exact a0 = 2.0 + anyNumber();
        // Measured after rounding to T, since a real T loses the imaginary part of a0.
        const double size = std::abs(exact(from<T>(a0))) / order;
        for (int k = 0; k <= order; ++k) taps.values.push_back(from<T>(k ? anyNumber() * size * 0.5 : a0 * 0.9));
        // The sizes of a1 to aN add up to at most 0.6 * sqrt(2), about 0.85, of the size of a0,
        // even for complex taps. A sum below |a0| is what keeps the poles inside the circle at any
        // order.
        for (int k = 0; k <= order; ++k) taps.values.push_back(from<T>(k ? anyNumber() * size * 0.6 : a0));
    }
    return taps;
}

template <class T>
Taps<T> tapsOf(Form form, const std::vector<double>& values)
{
    // The same six values can be read as one section of a cascade or as a filter of order 2, so
    // tests can run both forms on one list.
    return {form, int(form == cascade ? values.size() / 6 : values.size() / 2 - 1), converted<T>(values)};
}

// --- The filter ------------------------------------------------------------------------------------------------------

template <class T>
class Model {
public:
    // The model keeps its own taps, divided by a0 section by section. An empty start becomes a
    // delay line of zeros through the resize.
    explicit Model(Taps<T> taps, std::vector<T> start = {}) : d(start), form(taps.form), N(taps.order())
    {
        d.resize(taps.delays());
        for (int s = 0; s < taps.sections(); ++s) {
            stages.emplace_back();
            for (int k = 0; k <= N; ++k) {
                stages.back().b.push_back(divided(taps.b(s, k), taps.a(s, 0)));
                stages.back().a.push_back(divided(taps.a(s, k), taps.a(s, 0)));
            }
        }
    }

    // Each sample passes through all sections before the next one enters, and d is brought up to
    // date after each step.
    std::vector<T> oneByOne(std::vector<T> x)
    {
        for (T& sample : x)
            for (std::size_t s = 0; s < stages.size(); ++s) sample = step(s, sample);
        return x;
    }

    // Chunks with the look-ahead, as single precision has to round them.
    std::vector<T> inBlocks(const std::vector<T>& x)
    {
        std::vector<T> all;
        for (std::size_t at = 0; at < x.size(); at += 1024) {
            std::vector<T> y(x.begin() + at, x.begin() + std::min(at + 1024, x.size()));
            const int n = y.size();
            // The look-ahead needs a chunk longer than 4 * N, or 4 times the sections in a
            // cascade. With 3 sections a chunk of 12 still runs sample by sample and one of 13 in
            // fours. Unlike oneByOne, each section then works through the whole chunk before the
            // next begins.
            if (eightAtOrder2 && form == arbitraryOrder && N == 2 && n > 2) y = inEights(y);
            else if (n <= 4 * (form == cascade ? int(stages.size()) : N)) y = oneByOne(y);
            else
                for (std::size_t s = 0; s < stages.size(); ++s) y = inFours(s, y);
            all.insert(all.end(), y.begin(), y.end());
        }
        return all;
    }

    // The delay line, N values for each section in turn. Callers may set it before a run and read
    // it after.
    std::vector<T> d;
    // These choose between ways of calculating that agree on paper but round differently: inEights
    // at order 2, and the factored weight in g.
    bool eightAtOrder2 = false, factored = false;

private:
    struct Stage {
        std::vector<T> b, a;
        // The feedback tap with its sign turned, and zero past the order, so that g may ask for
        // any k.
        T c(std::size_t k) const { return k < a.size() ? T{} - a[k] : T{}; }
    };

    T divided(T tap, T a0) const
    {
        if constexpr (!Complex<T>) {
            // Multiplying by the reciprocal rounds twice, so the bits can differ from those of tap
            // / a0.
            return tap * (1 / a0);
        } else {
            // For single precision the squares need double: a part of 2^100 gives 2^200, which no
            // float can hold. A cascade then narrows the square and multiplies in T, while
            // arbitrary order stays in double and rounds to T once at the end.
            const double square = double(a0.re) * a0.re + double(a0.im) * a0.im;
            if (form == cascade) return tap * T{a0.re / PartOf<T>(square), -a0.im / PartOf<T>(square)};
            return from<T>(exact(from<Yrk64fc>(exact(tap)) * Yrk64fc{a0.re / square, -a0.im / square}));
        }
    }

    T step(int s, T x)
    {
        const auto& [b, a] = stages[s];
        // Each delay takes in its old right-hand neighbour, so the updates have to run upwards
        // from own[0]. With N = 2, own[0] becomes b1 * x - a1 * y + own[1], and own[1] becomes b2
        // * x - a2 * y.
        T* own = &d[s * N];
        const T y = b[0] * x + own[0];
        constexpr bool inputLast = std::is_same_v<T, double>;
        // The two branches differ just in which sum is rounded first. The loop below therefore
        // starts at 1 for a cascade.
        if (form == cascade) own[0] = inputLast ? b[1] * x + (own[1] - a[1] * y) : (b[1] * x + own[1]) - a[1] * y;
        for (int k = form == cascade ? 1 : 0; k < N; ++k)
            own[k] = (b[k + 1] * x - a[k + 1] * y) + (k + 1 < N ? own[k + 1] : T{});
        return y;
    }

    // The weight of y[t-1-i] in y[t+m].
    T g(const Stage& f, int m, int i) const
    {
        // Outputs inside the group are replaced by what they are made of, until only outputs
        // before the group are left. At order 1 with c(1) = 0.5 the weights for m = 0, 1, 2 are
        // 0.5, 0.25 and 0.125.
        if (m == 0) return f.c(i + 1);
        // At order 2 this equals c(1) * g(1, 0) + c(2) * g(0, 0), with c(1) taken out, which
        // rounds differently.
        if (factored && m == 2 && i == 0) return (f.c(2) + g(f, 1, 0)) * f.c(1);
        T sum = f.c(1) * g(f, m - 1, i);
        for (int k = 2; k <= m; ++k) sum = sum + f.c(k) * g(f, m - k, i);
        return sum + f.c(i + m + 1);
    }

    T numerator(const Stage& f, const T* x, bool inGroup) const
    {
        // Runs from the oldest input to the newest and reads x[-N] to x[0], so N inputs must lie
        // before x.
        const auto s = [&](int m) { return f.b[N - m] * x[m - N]; };
        T sum{};
        int m = 0;
        if (N == 3 || (N > 3 && inGroup)) {
            // The brackets here and below fix which partial sums are rounded. At N = 5 the first
            // four terms are summed in pairs and the last two are added as one pair.
            for (; m + 3 <= N; m += 4) sum = sum + ((s(m) + s(m + 1)) + (s(m + 3) + s(m + 2)));
            if (N - m == 1) return sum + (s(m) + s(m + 1));
            if (N - m == 2) return (sum + s(m + 2)) + (s(m) + s(m + 1));
        }
        for (; m <= N; ++m) sum = sum + s(m);
        return sum;
    }

    // Output m of the group at y, whose numerator sums are w.
    T inGroup(const Stage& f, const T* y, const T* w, int m) const
    {
        // y is the first output of the group, so p reads just outputs from before it. An earlier
        // numerator sum w[r] reaches output m like a past output, with weight g(m - r - 1, 0).
        const auto p = [&](int j) { return y[-j] * g(f, m, j - 1); };
        // For complex numbers w[m] is left out here because the sums below add it in a place of
        // its own.
        const auto q = [&](int r) { return m > r ? w[r] * g(f, m - r - 1, 0) : m == r && !Complex<T> ? w[r] : T{}; };
        const T q0 = q(0), q1 = q(1), q2 = q(2);
        T acc{};
        int j = N;
        if constexpr (Complex<T>) {
            if (N == 1) return (p(1) + w[m]) + ((q1 + q0) + q2);
            if (N == 2) return (q1 + (((p(2) + p(1)) + q0) + w[m])) + q2;
            for (; j >= 2; j -= 2) acc = p(j) + (p(j - 1) + acc);
            return j ? ((((p(1) + acc) + q0) + w[m]) + q1) + q2 : (acc + w[m]) + ((q1 + q0) + q2);
        }
        // q covers the first three sums, so for real numbers the fourth has to come in separately.
        const T v = m == 3 ? w[3] : T{};
        if (N == 1) return (p(1) + q0) + ((q1 + q2) + v);
        if (N == 3) return ((p(3) + p(2)) + v) + ((p(1) + q0) + (q1 + q2));
        // Takes four past outputs at a time, oldest first, until one to four are left: at N = 9,
        // outputs 9 to 6, then 5 to 2, then the case j == 1.
        for (; j > 4; j -= 4) acc = acc + ((p(j) + p(j - 1)) + (p(j - 2) + p(j - 3)));
        if (j == 1) return acc + (((p(1) + q0) + v) + (q1 + q2));
        if (j == 2) return acc + ((p(2) + p(1)) + ((q0 + q1) + (q2 + v)));
        if (j == 3) return (acc + v) + ((q1 + q2) + ((p(3) + p(2)) + (p(1) + q0)));
        return acc + (((p(4) + p(3)) + (p(2) + p(1))) + ((q0 + q1) + (q2 + v)));
    }

    T single(const Stage& f, const T* y, T w) const
    {
        const auto p = [&](int j) { return f.c(j) * y[-j]; };
        if constexpr (Complex<T>) {
            const T c = f.c(1), past = y[-1];
            // The complex product is written out because w is added between its two halves, which
            // p(1) + w would round differently.
            if (N == 1) return {past.re * c.re + (w.re - past.im * c.im), past.re * c.im + (w.im + past.im * c.re)};
            if (N == 2) return (p(1) + w) + p(2);
        } else {
            if (N == 2) return (w + p(2)) + p(1);
            if (N == 3) return (p(1) + p(2)) + (w + p(3));
            if (N == 4) return (p(1) + p(2)) + ((p(3) + p(4)) + w);
        }
        T acc{};
        for (int j = N; j >= 1; --j) acc = acc + p(j);
        return acc + w;
    }

    // The block paths don't track the delay line, so it is worked out again from the last N inputs
    // and outputs. The pointers stand one past the end, with N values before them. At N = 2, d[1]
    // is b2 * x[-1] - a2 * y[-1].
    void rebuild(int s, const T* xEnd, const T* yEnd)
    {
        const auto& [b, a] = stages[s];
        for (int i = 0; i < N; ++i) {
            T sum{};
            for (int j = N - i; j >= 1; --j) sum = sum + b[i + j] * xEnd[-j];
            if (form == cascade && i == 0) sum = sum - (a[2] * yEnd[-2] + a[1] * yEnd[-1]);
            else
                for (int j = N - i; j >= 1; --j) sum = sum - a[i + j] * yEnd[-j];
            d[s * N + i] = sum;
        }
    }

    std::vector<T> inFours(int s, const std::vector<T>& x)
    {
        const Stage& f = stages[s];
        // The first N outputs lack a full past within the chunk and are made singly, as is the
        // rest after the last whole group. With N = 2 and n = 13, outputs 2 to 9 form two groups
        // and 10 to 12 go through single.
        const int n = x.size(), groupsEnd = n - (n - N) % 4;
        std::vector<T> w(n), y(n);
        if (form == cascade) {
            // A cascade's first two outputs come straight from the old delay line, which must stay
            // untouched until both are done; rebuild replaces it at the end.
            y[0] = d[2 * s] + f.b[0] * x[0];
            y[1] = ((d[2 * s + 1] - f.a[1] * y[0]) + f.b[1] * x[0]) + f.b[0] * x[1];
        } else {
            for (int t = 0; t < N; ++t) y[t] = step(0, x[t]);
        }
        for (int t = N; t < n; ++t) w[t] = numerator(f, &x[t], t < groupsEnd);
        for (int t = N; t < n; ++t) {
            const int m = (t - N) % 4;
            y[t] = t < groupsEnd ? inGroup(f, &y[t - m], &w[t - m], m) : single(f, &y[t], w[t]);
        }
        rebuild(s, x.data() + n, y.data() + n);
        return y;
    }

    std::vector<T> inEights(const std::vector<T>& x)
    {
        const Stage& f = stages[0];
        // Column j holds the weights of output j of a step: rows 0 to 9 for the two inputs before
        // it and its own eight, rows 10 and 11 for the two outputs before it.
        T M[12][8] = {};
        for (int r = 0; r < 10; ++r)
            for (int j = std::max(r - 2, 0); j <= std::min(r, 7); ++j) M[r][j] = f.b[j + 2 - r];
        M[10][0] = M[11][1] = f.c(2);
        M[11][0] = f.c(1);
        // Feeds earlier columns into later ones, so j must rise. For the step's first own input,
        // row 2, column 0 is b0 and column 1 becomes b1 + c(1) * b0.
        for (T* row : M)
            for (int j = 1; j < 8; ++j) row[j] = row[j] + f.c(1) * row[j - 1] + (j > 1 ? f.c(2) * row[j - 2] : T{});

        // With n = 21, outputs 2 to 17 are made in two steps of eight and 18 to 20 one at a time.
        const int n = x.size(), stepsEnd = n - (n - 2) % 8;
        // Both calls change d, and the braces keep them in order.
        std::vector<T> y{step(0, x[0]), step(0, x[1])};
        for (int t = 2; t < stepsEnd; ++t) {
            const int m = (t - 2) % 8, first = t - m - 2;
            const auto two = [&](int r) { return x[first + r] * M[r][m] + x[first + r + 1] * M[r + 1][m]; };
            y.push_back(((two(0) + two(2)) + (two(4) + two(6))) +
                        ((y[first] * M[10][m] + y[first + 1] * M[11][m]) + two(8)));
        }
        for (int t = stepsEnd; t < n; ++t)
            y.push_back(numerator(f, &x[t], false) - f.a[1] * y[t - 1] - f.a[2] * y[t - 2]);
        rebuild(0, x.data() + n, y.data() + n);
        return y;
    }

    Form form;
    int N;
    std::vector<Stage> stages;
};
