// Which radices a length runs in which order, and their tables. Nothing is timed here: a length always has one plan,
// and so one result.
#include "passes.h"
#include "radices.h"

namespace yrk::dft {

namespace {

// --- The cheapest order of radices -----------------------------------------------------------------------------------

// In the first pass floats take more to transpose than doubles.
enum Role { firstOfFloats, firstOfDoubles, stage, last };

// Of one butterfly: a least-squares fit to the times of the better plans of lengths that stay in the first cache.
Cost costOfButterfly(int radix, Role role)
{
    // clang-format off
    static constexpr s16 costs[][largestFixedRadix + 1] = {
        //           2    3    4    5    6    7    8    9   10   11   12   13   14   15   16                  20
        {  0,   0,   0,   0,  71, 183, 182, 286, 265, 487, 398, 568, 422, 765, 628, 695, 622,   0,   0,   0, 812},
        {  0,   0,  35,  51,  58, 136, 142, 236, 235, 406, 331, 531, 382, 728, 569, 621, 585,   0,   0,   0, 785},
        {  0,   0,  45,  72,  97, 163, 187, 300, 286, 449, 400, 624, 474, 849, 671, 740, 740,   0,   0,   0, 978},
        {  0,   0,  33,  52,  76, 121, 136, 223, 215, 351, 320, 574, 379, 773, 605, 641, 628,   0,   0,   0, 872}};
    // clang-format on
    if (isFixedRadix(radix)) return costs[role][radix];
    return costOfAnyRadix(radix) + (role == last ? 0 : 10 * radix);
}

template <class T>
Cost costOfPass(int n, int radix, int columns)
{
    constexpr int points = registerPoints<T>;
    constexpr Cost call = 170, never = Cost(1) << 60;
    const int rows = n / columns / radix;
    if (columns > 1) {
        const Index butterflies = rows * divideUp(columns, points);
        return call + butterflies * costOfButterfly(radix, rows == 1 ? last : stage);
    }
    if (radix < points || rows == 1) return never;
    const Cost butterfly = costOfButterfly(radix, sizeof(T) == 4 ? firstOfFloats : firstOfDoubles);
    return call + divideUp(rows, points) * butterfly + (rows < points ? 20 * n : 0);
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
            costs[i] = std::numeric_limits<Cost>::max();
            for (int c = 0; c < choices && radices[c] <= left; ++c) {
                if (left % radices[c] != 0) continue;
                const Cost cost = costOfPass<T>(n, radices[c], columns) + costs[placeOf(columns * radices[c])];
                if (cost < costs[i]) costs[i] = cost, best[i] = u8(radices[c]);
            }
        }
    }

    Cost cost() const { return costs[0]; }
    int radixAt(int columns) const { return best[placeOf(columns)]; }

private:
    int placeOf(int divisor) const { return int(std::lower_bound(divisors, divisors + count, divisor) - divisors); }

    static constexpr int mostDivisors = 864; // of a number below 2^27
    int count = 0, divisors[mostDivisors];
    Cost costs[mostDivisors];
    u8 best[mostDivisors];
};

// --- Tables ----------------------------------------------------------------------------------------------------------

// Root k row for the results k of each row, with a number of rows side by side.
template <int width, class T>
const Complex<T>* twiddlesOf(const Pass<T>& pass, Roots<T> roots, Tables& tables)
{
    const Index rows = std::max(pass.rows, width);
    Complex<T>* const twiddles = tables.allocate<Complex<T>>(alignUp(rows, width) * (pass.radix - 1));
    if (!twiddles) return nullptr;
    Complex<T>* w = twiddles;
    forRegisters<width>(rows, [&](Index row) {
        for (int k = 1; k < pass.radix; ++k)
            for (int i = 0; i < width; ++i) *w++ = roots[k * std::min<Index>(row + i, pass.rows - 1)];
    });
    return twiddles;
}

} // namespace

template <class T>
Cost costOfPasses(int n)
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

template Cost costOfPasses<f32>(int);
template Cost costOfPasses<f64>(int);
template bool ownsDFTInitFactors(Passes<f32>&, int, Roots<f32>, Tables&);
template bool ownsDFTInitFactors(Passes<f64>&, int, Roots<f64>, Tables&);

} // namespace yrk::dft
