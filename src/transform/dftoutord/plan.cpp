// The levels of a length, and their twiddle factors.
#include "levels.h"
#include "transform/dft/radix/radices.h"

namespace yrk::dft {

namespace {

template <class T>
void chooseLevels(Levels<T>& levels, const Factors& factors)
{
    // The top factor stays by itself, since it needs no twiddle factors. Pairing from there down gives an odd factor
    // the first choice of a 4, and coprime factors gain most from sharing a level.
    int radices[mostFactors], count = 0;
    for (int i = factors.count - 1; i >= 0; --i) {
        int radix = factors.list[i];
        if (count > 0 && i > 0 && isFixedRadix(radix * factors.list[i - 1])) radix *= factors.list[--i];
        radices[count++] = radix;
    }
    for (int span = 1; count > 0; span *= radices[count])
        levels.list[levels.count++] = {radices[--count], span, nullptr, {}};

    // A span above them fills its registers, or is so long that the overlap of the last one matters little.
    const auto isTooShort = [](int span) { return span % registerPoints<T> != 0 && span < 32; };
    while (isTooShort(levels.list[levels.lowest].span) && levels.lowest + 1 < levels.count &&
           levels.list[levels.lowest + 1].span <= longestStrand)
        ++levels.lowest;
    levels.strand = levels.list[levels.lowest].span;
}

// Leg j of a block is multiplied by root j bin span, where bin is the block's number with its digits reversed. The
// levels above the strands have no blocks in one.
template <class T>
bool initTwiddles(Level<T>& level, int n, Index blocksInStrand, const int* bins, Roots<T> roots, Tables& tables)
{
    constexpr int points = registerPoints<T>;
    const Index blocks = n / level.span / level.radix;
    const Index places = blocksInStrand ? alignUp(blocks, points * blocksInStrand) : blocks * points;
    Complex<T>* w = tables.allocate<Complex<T>>(places * (level.radix - 1));
    if (!w) return false;
    level.twiddles = w;
    const auto putRegisters = [&](auto blockOfLane) {
        for (Index j = 1; j < level.radix; ++j)
            for (int i = 0; i < points; ++i) *w++ = roots[j * bins[blockOfLane(i)] * level.span];
    };
    if (blocksInStrand == 0) {
        for (Index block = 0; block < blocks; ++block) putRegisters([=](int) { return block; });
    } else {
        // Lanes beyond the last strand repeat it.
        const Index strands = blocks / blocksInStrand;
        for (Index first = 0; first < strands; first += points)
            for (Index block = 0; block < blocksInStrand; ++block)
                putRegisters([=](int i) { return std::min(first + i, strands - 1) * blocksInStrand + block; });
    }
    return true;
}

} // namespace

template <class T>
bool ownsDFTOutOrdInit(Levels<T>& levels, int n, const Factors& factors, Roots<T> roots, Tables& tables)
{
    levels.len = n;
    chooseLevels(levels, factors);
    const Scratch memory(n / levels.list[0].radix * sizeof(int));
    if (!memory) return false;
    int* const bins = memory.as<int>();
    bins[0] = 0;
    for (int i = levels.count - 1, blocks = 1; i >= 0; blocks *= levels.list[i--].radix) {
        Level<T>& level = levels.list[i];
        const int radix = level.radix;
        if (!isFixedRadix(radix) && !ownsDFTInitDirect(level.matrix, radix, roots.every(n / radix), tables))
            return false;
        if (blocks > 1 && !initTwiddles(level, n, levels.strand / level.span / radix, bins, roots, tables))
            return false;
        // Every result of a block's butterflies is a block of the level below.
        for (int block = blocks - 1; i > 0 && block >= 0; --block)
            for (int k = radix - 1; k >= 0; --k)
                bins[block * radix + placeOfResult(k, radix)] = bins[block] + k * blocks;
    }
    return true;
}

template bool ownsDFTOutOrdInit(Levels<f32>&, int, const Factors&, Roots<f32>, Tables&);
template bool ownsDFTOutOrdInit(Levels<f64>&, int, const Factors&, Roots<f64>, Tables&);

} // namespace yrk::dft
