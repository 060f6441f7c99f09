// Which radices a length runs in which order, and their tables. Nothing is timed here: a length always has one plan,
// and so one result.
#include "passes.h"
#include "radices.h"

namespace yrk::dft {

namespace {

// --- The cheapest order of radices -----------------------------------------------------------------------------------

// In the first pass floats take more to transpose than doubles.
enum Role { firstOfFloats, firstOfDoubles, stage, last };

// Cycles of one butterfly, fitted to the times of all plans of the lengths up to 2600. With them the search is half a
// percent from the best plan on average.
f32 costOfButterfly(int radix, Role role)
{
    // clang-format off
    static constexpr f32 cycles[][largestFixedRadix + 1] = {
        //     2    3    4     5     6     7     8     9     10    11    12    13    14    15    16             20
        {0, 0, 0,   0,   7.1,  18.3, 18.2, 28.6, 26.5, 48.7, 39.8, 56.8, 42.2, 76.5, 62.8, 69.5, 62.2, 0, 0, 0, 81.2},
        {0, 0, 3.5, 5.1, 5.8,  13.6, 14.2, 23.6, 23.5, 40.6, 33.1, 53.1, 38.2, 72.8, 56.9, 62.1, 58.5, 0, 0, 0, 78.5},
        {0, 0, 4.5, 7.2, 9.7,  16.3, 18.7, 30,   28.6, 44.9, 40,   62.4, 47.4, 84.9, 67.1, 74,   74,   0, 0, 0, 97.8},
        {0, 0, 3.3, 5.2, 7.6,  12.1, 13.6, 22.3, 21.5, 35.1, 32,   57.4, 37.9, 77.3, 60.5, 64.1, 62.8, 0, 0, 0, 87.2}};
    // clang-format on
    if (isFixedRadix(radix)) return cycles[role][radix];
    return costOfAnyRadix(radix) + (role == last ? 0 : radix);
}

template <class T>
f32 costOfPass(int n, int radix, int columns)
{
    constexpr int points = registerPoints<T>;
    constexpr f32 call = 17, never = 1e30;
    const int rows = n / columns / radix;
    if (columns > 1) {
        const f32 butterflies = f32(rows) * registersFor(columns, points);
        return call + butterflies * costOfButterfly(radix, rows == 1 ? last : stage);
    }
    if (radix < points || rows == 1) return never;
    const f32 butterfly = costOfButterfly(radix, sizeof(T) == 4 ? firstOfFloats : firstOfDoubles);
    return call + registersFor(rows, points) * butterfly + (rows < points ? 2 * n : 0);
}

// The best way on from every number of columns, found from the end backwards.
template <class T>
class Search {
public:
    explicit Search(int n)
    {
        for (int d = 1; d * d <= n; ++d)
            if (n % d == 0) divisors[count++] = d;
        for (int i = count - 1; i >= 0; --i)
            if (divisors[i] * divisors[i] != n) divisors[count++] = n / divisors[i];

        int radices[largestFactor], choices = 0;
        for (int i = 1; i < count && divisors[i] <= largestFactor; ++i) {
            const int radix = divisors[i];
            const auto divides = [=](int smaller) { return radix % smaller == 0; };
            if (isFixedRadix(radix) || std::none_of(radices, radices + choices, divides)) radices[choices++] = radix;
        }

        costs[count - 1] = 0;
        for (int i = count - 2; i >= 0; --i) {
            const int columns = divisors[i], left = divisors[count - 1 - i];
            costs[i] = std::numeric_limits<f32>::max();
            for (int c = 0; c < choices && radices[c] <= left; ++c) {
                if (left % radices[c] != 0) continue;
                const f32 cost = costOfPass<T>(n, radices[c], columns) + costs[placeOf(columns * radices[c])];
                if (cost < costs[i]) costs[i] = cost, best[i] = u8(radices[c]);
            }
        }
    }

    f32 cost() const { return costs[0]; }
    int radixAt(int columns) const { return best[placeOf(columns)]; }

private:
    int placeOf(int divisor) const { return int(std::lower_bound(divisors, divisors + count, divisor) - divisors); }

    static constexpr int mostDivisors = 864; // of a number below 2^27
    int count = 0, divisors[mostDivisors];
    f32 costs[mostDivisors];
    u8 best[mostDivisors];
};

// --- Tables ----------------------------------------------------------------------------------------------------------

// Root k row for the results k of each row, with a number of rows side by side.
template <int width, class T>
const Point<T>* twiddlesOf(const Pass<T>& pass, Roots<T> roots, Tables& tables)
{
    const Index rows = std::max(pass.rows, width);
    Point<T>* const twiddles = tables.allocate<Point<T>>(alignUp(rows, width) * (pass.radix - 1));
    if (!twiddles) return nullptr;
    Point<T>* w = twiddles;
    forRegisters<width>(rows, [&](Index row) {
        for (int k = 1; k < pass.radix; ++k)
            for (int i = 0; i < width; ++i) *w++ = roots[k * std::min<Index>(row + i, pass.rows - 1)];
    });
    return twiddles;
}

} // namespace

template <class T>
f32 costOfPasses(int n)
{
    return Search<T>(n).cost();
}

template <class T>
bool ownsDFTInitFactors(Passes<T>& passes, int n, Roots<T> roots, Tables& tables)
{
    const Search<T> search(n);
    for (int columns = 1; columns < n;) {
        const int radix = search.radixAt(columns);
        Pass<T>& pass = passes.list[passes.count++];
        pass = {radix, columns, n / columns / radix, nullptr, {}};
        if (!isFixedRadix(radix) && !ownsDFTInitDirect(pass.matrix, radix, roots.every(n / radix), tables))
            return false;
        if (pass.rows == 1) break;
        if (columns == 1) pass.twiddles = twiddlesOf<registerPoints<T>>(pass, roots, tables);
        else pass.twiddles = twiddlesOf<1>(pass, roots.every(columns), tables);
        if (!pass.twiddles) return false;
        columns *= radix;
    }
    return true;
}

template f32 costOfPasses<f32>(int);
template f32 costOfPasses<f64>(int);
template bool ownsDFTInitFactors(Passes<f32>&, int, Roots<f32>, Tables&);
template bool ownsDFTInitFactors(Passes<f64>&, int, Roots<f64>, Tables&);

} // namespace yrk::dft
