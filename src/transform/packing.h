// The layouts of a real signal's spectrum. Transforms work with Perm: R0, R(n/2), R1, I1, R2, I2, ... An odd length has
// no R(n/2), and there Pack is the same.
#pragma once

#include "frame/block.h"

namespace yrk {

enum Packing { perm, pack, ccs };

template <class T>
void fromPerm(Packing packing, T* spectrum, std::ptrdiff_t n)
{
    if (packing == perm) return;
    if (n % 2 == 1) {
        if (packing == pack) return;
        ownsMove_8u(spectrum + 1, spectrum + 2, (n - 1) * sizeof(T));
        return write(spectrum + 1, T(0));
    }
    const T last = read(spectrum + 1);
    if (packing == pack && n > 2) {
        ownsMove_8u(spectrum + 2, spectrum + 1, (n - 2) * sizeof(T));
        write(spectrum + n - 1, last);
    }
    if (packing == ccs) {
        write(spectrum + 1, T(0));
        write(spectrum + n, last);
        write(spectrum + n + 1, T(0));
    }
}

// The spectrum in Perm: where it is, or brought there in dst.
template <class T>
const T* toPerm(Packing packing, const T* src, T* dst, std::ptrdiff_t n)
{
    if (packing == perm || n == 1) return src;
    if (n % 2 == 1) {
        if (packing == pack) return src;
        write(dst, read(src));
        ownsMove_8u(src + 2, dst + 1, (n - 1) * sizeof(T));
        return dst;
    }
    const T first = read(src), last = read(src + (packing == ccs ? n : n - 1));
    if (constexpr int lanes = registerLanes<T>; packing == ccs && n % lanes == 0) {
        // By whole registers, as it is going to be read: a read waits for smaller writes to reach the cache.
        auto head = load<Vec<T>>(src);
        head[1] = last;
        store(dst, head);
        for (std::ptrdiff_t i = lanes; i < n; i += lanes) store(dst + i, load<Vec<T>>(src + i));
        return dst;
    }
    ownsMove_8u(src + (packing == ccs ? 2 : 1), dst + 2, (n - 2) * sizeof(T));
    write(dst, first);
    write(dst + 1, last);
    return dst;
}

} // namespace yrk
