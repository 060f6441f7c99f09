// The memory of a record's tables, and the roots of unity that all of them are taken from.
#pragma once

#include "common/record.h"

namespace yrk::dft {

// Blocks that are released together. The first cache line of each holds the address of the one before.
struct Tables {
    u8* last;

    // Null where there is no memory.
    template <class T>
    T* allocate(std::size_t count)
    {
        u8* block = (u8*)yrkMalloc(cacheLine + count * sizeof(T));
        if (!block) return nullptr;
        write((u8**)block, std::exchange(last, block));
        return (T*)(block + cacheLine);
    }
    void release()
    {
        while (last) yrkFree(std::exchange(last, read((u8**)last)));
    }
};

// Root k is e^(-2 pi i k / n), for k below n.
template <class T>
struct Roots {
    const Complex<T>* table;
    std::size_t step = 1;

    Complex<T> operator[](std::size_t k) const { return table[k * step]; }
    // Those of the length n / factor.
    Roots every(std::size_t factor) const { return {table, step * factor}; }
};

template <class T>
void ownsDFTTwiddles(std::size_t n, Complex<T>* dst);

// Runs plan(the roots of length n); they last no longer than that.
template <class T>
YrkStatus withRoots(std::size_t n, auto plan)
{
    const Scratch memory(n * sizeof(Complex<T>));
    if (!memory) return yrkStsNoMemory;
    ownsDFTTwiddles(n, memory.as<Complex<T>>());
    return plan(Roots<T>{memory.as<Complex<T>>()});
}

// The weights of the sums that make a transform of odd length n = 2 half + 1: root j k for the folded points j = 1 to
// half and the bins k = 1 to half. They lie as they are read, in panels of two registers of bins with a row for each j.
template <class T>
struct Matrix {
    static constexpr int panelBins = registerLanes<T>;

    const Complex<T>* weights;
    int half;

    // Bins come in fours, of which the last ones overlap: which bin stands at a place that four divides.
    int binAt(int place) const { return 1 + std::max(0, std::min(place, half - 4)); }
    // The weights of a place in the first row.
    const Complex<T>* column(int place) const
    {
        return weights + place / panelBins * panelBins * half + place % panelBins;
    }
};

// False where there is no memory.
template <class T>
bool ownsDFTInitDirect(Matrix<T>& matrix, int n, Roots<T> roots, Tables& tables);

} // namespace yrk::dft
