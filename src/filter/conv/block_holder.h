// All the memory of one call that goes through the FFT.
#pragma once

#include "transform/fft/convolution.h"

namespace yrk {

// The record of a transform that doesn't scale, blocks of its length and work buffers. They are one allocation: several
// large ones would be handed back to the system after each call, and every page be faulted in again.
template <class T>
class BlockHolder {
public:
    BlockHolder(int order, int blockCount, int workCount)
        : sizes(floatRecordSizes<Part<T>>(order, partsOf<T> == 1)),
          memory(layOut(Layout(), order, blockCount, workCount))
    {
        if (!memory) return;
        layOut(Layout(memory.bytes()), order, blockCount, workCount);
        // The sines that only the initialisation needs fit into a block.
        initRecord(&fft, order, yrkScaleNone, yrkHintDefault, record, (u8*)blocks);
    }

    explicit operator bool() const { return bool(memory); }
    std::ptrdiff_t length() const { return std::ptrdiff_t(1) << fft->order; }
    std::size_t workStride() const { return alignUp(sizes.work, cacheLine); }

    FFTStateFor<T>* fft = nullptr;
    T* blocks = nullptr;
    u8* work = nullptr;

private:
    u64 layOut(Layout layout, int order, int blockCount, int workCount)
    {
        record = layout.take<u8>(sizes.spec);
        blocks = layout.take<T>(u64(blockCount) << order, cacheLine);
        work = layout.take<u8>(workCount * workStride(), cacheLine);
        return layout.bytes();
    }

    u8* record = nullptr;
    RecordSizes sizes;
    Scratch memory;
};

} // namespace yrk
