// The order in which the blocks are done. The vector is gone through once, a tile of strands at a time, and the blocks
// of the upper levels are done when they are due: forward just before their first tile, inverse just behind their last.
// What they touch is then still in the cache.
#include "levels.h"

namespace yrk::dft {

namespace {

// Groups of strands, as many in a group as a register has points.
template <class T>
class Tile {
public:
    explicit Tile(const Levels<T>& levels)
        : levels(levels), strand(levels.strand), strands(levels.len / strand), groups(divideUp(strands, points)),
          groupsAtOnce(std::max<Index>(usualRegisters / strand, 1))
    {
    }

    bool isLeft() const { return done < groups; }
    // The points up to the end of the next tile.
    Index end() const { return std::min((done + groupsAtOnce) * points, strands) * strand; }

    template <bool inverse>
    void runNext(const T* src, T* dst)
    {
        const Index count = std::min(groupsAtOnce, groups - done);
        forSquares(count, [=](const Index(&places)[points], Vec<T>* tile) {
            Vec<T> square[points];
            unrolled<0, points - 1>([&](int i) { square[i] = load<Vec<T>>(src + 2 * places[i]); });
            transposePoints(square);
            unrolled<0, points - 1>([&](int i) { tile[i] = square[i]; });
        });
        for (int i = 0; i < levels.lowest; ++i) {
            const Level<T>& level = levels.list[inverse ? i : levels.lowest - 1 - i];
            const Index blocks = strand / level.span / level.radix;
            runBlocks<inverse>(level, level.span * points, done * blocks, count * blocks, (T*)registers, (T*)registers);
        }
        forSquares(count, [=](const Index(&places)[points], const Vec<T>* tile) {
            Vec<T> square[points];
            unrolled<0, points - 1>([&](int i) { square[i] = tile[i]; });
            transposePoints(square);
            unrolled<0, points - 1>([&](int i) { store(dst + 2 * places[i], square[i]); });
        });
        done += count;
    }

private:
    static constexpr int points = registerPoints<T>, usualRegisters = 256;

    // f(where the rows of a square lie in the vector, where its columns lie here)
    WHOLE void forSquares(Index count, auto f)
    {
        const Index length = strand, begin = done * points * length, last = (strands - 1) * length;
        const auto ofGroup = [&](Index group, auto bounded) {
            forRegisters<points>(length, [&](Index k) {
                Index places[points];
                unrolled<0, points - 1>([&](int i) { places[i] = bounded(begin + (group * points + i) * length) + k; });
                f(places, registers + group * length + k);
            });
        };
        const Index whole = std::min(count, strands / points - done);
        for (Index group = 0; group < whole; ++group) ofGroup(group, [](Index place) { return place; });
        // Lanes beyond the last strand repeat it.
        if (whole < count) ofGroup(whole, [=](Index place) { return std::min(place, last); });
    }

    const Levels<T>& levels;
    const Index strand, strands, groups, groupsAtOnce;
    Index done = 0;
    Vec<T> registers[longestStrand];
};

// Takes a level on from the blocks that are done to those below an end.
template <bool inverse, class T>
void advance(const Level<T>& level, Index& done, Index end, const T* src, T* dst)
{
    if (done >= end) return;
    const Index offset = 2 * done * level.radix * level.span;
    runBlocks<inverse>(level, level.span, done, end - done, src + offset, dst + offset);
    done = end;
}

} // namespace

template <class T>
void ownsDFTOutOrdFwd(const Levels<T>& levels, const T* src, T* dst)
{
    Index done[mostFactors] = {};
    for (Tile<T> tile(levels); tile.isLeft(); tile.template runNext<fwd>(dst, dst)) {
        for (int i = levels.count - 1; i >= levels.lowest; --i) {
            const Level<T>& level = levels.list[i];
            const Index begun = (tile.end() - 1) / (level.radix * level.span) + 1;
            advance<fwd>(level, done[i], begun, i == levels.count - 1 ? src : dst, dst);
        }
    }
}

template <class T>
void ownsDFTOutOrdInv(const Levels<T>& levels, const T* src, T* dst)
{
    Index done[mostFactors] = {};
    for (Tile<T> tile(levels); tile.isLeft();) {
        const Index end = tile.end();
        tile.template runNext<inv>(src, dst);
        for (int i = levels.lowest; i < levels.count; ++i) {
            const Level<T>& level = levels.list[i];
            advance<inv>(level, done[i], end / (level.radix * level.span), dst, dst);
        }
    }
}

template void ownsDFTOutOrdFwd(const Levels<f32>&, const f32*, f32*);
template void ownsDFTOutOrdFwd(const Levels<f64>&, const f64*, f64*);
template void ownsDFTOutOrdInv(const Levels<f32>&, const f32*, f32*);
template void ownsDFTOutOrdInv(const Levels<f64>&, const f64*, f64*);

} // namespace yrk::dft
