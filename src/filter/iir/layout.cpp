// Where the areas of a record lie, and how many bytes that makes.
#include "record.h"

namespace yrk::iir {
namespace {

// Elements that no area uses. Callers may know the sizes of records by heart, so they stay.
template <class T>
s64 spareElements(Kind kind, s64 count)
{
    const bool cascade = kind.form != arbitraryOrder;
    // Three f32c sections get 74 * 3 + 4 - 2 = 224 spare elements.
    if constexpr (std::is_same_v<T, f32>) return 10;
    else if constexpr (std::is_same_v<T, f32c>) return cascade ? 74 * count + 4 - 2 * (count % 2) : 10;
    else if constexpr (std::is_same_v<T, f64c>) return cascade ? (kind.converts ? 28 : 30) * count : 0;
    else return 0;
}

// Serves both the sizing and the placing of a record, so a change of an area's length or order
// here reaches the two together.
template <class T>
Record<T> layOutAreas(Kind kind, s64 count, Layout& layout)
{
    using B = Blocks<T>;
    const auto area = [&](s64 length) { return layout.take<T>(length, std::is_same_v<T, f32c> ? 32 : 16); };
    const bool cascade = kind.form != arbitraryOrder;
    const bool onlyTaps = kind.form == biquadsDF1 && std::is_same_v<T, f32>;
    const s64 order = onlyTaps ? 4 * count : cascade ? 2 * count : count;

    Record<T> record{};
    record.id = kind.id;
    record.form = kind.form;
    record.order = int(order);
    record.numBq = cascade ? int(count) : 0;
    // The record has to be the first area: layOutRecord takes the start of the block as its
    // address, and release frees that address.
    layout.take<Record<T>>(1);
    record.pTaps = area(cascade ? 5 * count : 2 * order + 1);
    record.pDlyLine = area(cascade ? order : order + 1);
    // The pointers to blocks and work areas stay null in such a record.
    if (onlyTaps) return record;

    if (kind.form == biquadsDF1) record.pDlyLineDF1 = layout.take<f64>(4 * count, 16);
    if (cascade) {
        record.pNumBlock = area(count * B::numerator(2));
        record.pFbBlock = area(count * B::feedback(2));
        record.pSecBlock = area(count * (isComplex<T> ? 10 : sizeof(T) == 4 ? 8 : 6));
    } else {
        record.pNumBlock = area(B::numerator(order));
        // For IIR_32f at order 2 this takes 120 elements instead of (2 + 3) * 4 = 20.
        record.pFbBlock = area(hasOrder2Block(kind.id, record.order) ? order2BlockLength : B::feedback(order));
        if (isComplex<T>) record.pSecBlock = area(4 * order + 8);
    }
    const s64 buffer = chunkLength + (std::is_same_v<T, f64c> ? order : 0);
    record.pWork = area(buffer);
    if (kind.converts) record.pConv = area(buffer);
    area(spareElements<T>(kind, count));
    return record;
}

} // namespace

template <class T>
int ownsIIRGetStateSize(Kind kind, int count)
{
    if (count < 1) return 0;
    Layout layout;
    // The returned record is dropped, as no block lies behind its pointers; only the bytes that
    // layout counted matter.
    layOutAreas<T>(kind, count, layout);
    return layout.fits(boundary) ? int(withSlack(layout.bytes())) : 0;
}

template <class T>
Record<T>* layOutRecord(Kind kind, int count, void* block)
{
    Layout layout(block);
    auto* record = (Record<T>*)block;
    *record = layOutAreas<T>(kind, count, layout);
    // order equals count here, so this is the last of the order + 1 elements taken for the delay
    // line.
    if (kind.form == arbitraryOrder) record->pDlyLine[count] = {};
    return record;
}

template int ownsIIRGetStateSize<f32>(Kind, int);
template int ownsIIRGetStateSize<f32c>(Kind, int);
template int ownsIIRGetStateSize<f64>(Kind, int);
template int ownsIIRGetStateSize<f64c>(Kind, int);
template Record<f32>* layOutRecord(Kind, int, void*);
template Record<f32c>* layOutRecord(Kind, int, void*);
template Record<f64>* layOutRecord(Kind, int, void*);
template Record<f64c>* layOutRecord(Kind, int, void*);

} // namespace yrk::iir
