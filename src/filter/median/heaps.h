// Medians of long windows, in a time that goes with the logarithm of their length.
#pragma once

#include "lanes.h"

namespace yrk {

// The window as two heaps with the median as their common root, at place 0. The greater half lies at the places 1 to
// half, the lesser one at -1 to -half; the children of a place are 2 i and 2 i + 1, counted away from the root.
template <class T>
class TwoHeaps {
public:
    struct Node {
        T value;
        int slot; // in the order of arrival
    };

    // A window that is full of one value.
    TwoHeaps(Node* room, int* places, int half, T value) : nodes(room + half), places(places), half(half)
    {
        for (int slot = 0; slot <= 2 * half; ++slot) settle(slot - half, {value, slot});
    }

    T median() const { return nodes[0].value; }

    void replace(int slot, T value)
    {
        const int place = places[slot];
        if (place > 0 || (place == 0 && value > median())) sift<1>(place, {value, slot});
        else sift<-1>(-place, {value, slot});
    }

private:
    void settle(int place, Node node)
    {
        nodes[place] = node;
        places[node.slot] = place;
    }

    // Whether a belongs nearer to the root than b on a side.
    template <int side>
    static bool nearer(T a, T b)
    {
        return side > 0 ? a < b : b < a;
    }

    // The node takes the gap at distance i on a side: toward the root and maybe through it, or away from it.
    template <int side>
    void sift(int i, Node node)
    {
        if (i == 0 || !nearer<side>(node.value, nodes[side * (i / 2)].value)) return sink<side>(i, node);
        do settle(side * i, nodes[side * (i / 2)]);
        while ((i /= 2) > 0 && nearer<side>(node.value, nodes[side * (i / 2)].value));
        if (i > 0) settle(side * i, node);
        else sink<-side>(0, node);
    }

    template <int side>
    void sink(int i, Node node)
    {
        for (int child = std::max(1, 2 * i); child <= half; i = child, child *= 2) {
            if (i > 0 && child < half)
                child += nearer<side>(nodes[side * (child + 1)].value, nodes[side * child].value);
            if (!nearer<side>(nodes[side * child].value, node.value)) break;
            settle(side * i, nodes[side * child]);
        }
        settle(side * i, node);
    }

    Node* nodes;
    int* places;
    int half;
};

// dst may be src: samples are read ahead of the outputs. Fails for want of memory.
template <class T>
bool medianByHeaps(const T* src, T* dst, std::ptrdiff_t len, int mask)
{
    using Node = typename TwoHeaps<T>::Node;
    const Scratch memory(mask * (sizeof(Node) + sizeof(int)));
    if (!memory) return false;
    const int half = mask / 2;
    TwoHeaps<T> window(memory.as<Node>(), (int*)(memory.as<Node>() + mask), half, orderable(read(src)));
    int oldest = 0;
    for (std::ptrdiff_t i = -half; i < len; ++i) {
        window.replace(oldest, orderable(extendedSample(src, len, i + half)));
        if (++oldest == mask) oldest = 0;
        if (i >= 0) write(dst + i, window.median());
    }
    return true;
}

} // namespace yrk
