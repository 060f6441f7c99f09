// How a complex transform of one length runs. Records of real data have such a plan too, for a part of their length.
#pragma once

#include "chirp.h"
#include "direct.h"
#include "radix/passes.h"
#include "transform/small/small.h"

namespace yrk::dft {

constexpr int longestSmall = 16;

enum class Method { small, powerOfTwo, factored, direct, chirpZ };

// Primes up to a length are summed directly.
inline Method methodOf(int n, int longestSummed = longestDirect)
{
    if (n <= longestSmall) return Method::small;
    if ((n & (n - 1)) == 0) return Method::powerOfTwo;
    if (Factors(n).count > 0) return Method::factored;
    return n <= longestSummed ? Method::direct : Method::chirpZ;
}

// Of any method but that of the powers of two, which is a record of its own.
template <class T>
struct ComplexPlan {
    Method method;
    int len;
    Matrix<T> matrix;
    ChirpZ<T> chirpZ;
    Passes<T> passes;

    // The roots are those of length n. The chirp-z method needs those of 2 n, so theirs have to be every other one.
    YrkStatus init(int n, Roots<T> roots, Tables& tables)
    {
        len = n;
        method = methodOf(n);
        if (method == Method::chirpZ) return ownsDFTInitChirpZ(chirpZ, n, Roots<T>{roots.table}, tables);
        if (method == Method::direct && !ownsDFTInitDirect(matrix, n, roots, tables)) return yrkStsNoMemory;
        if (method == Method::factored && !ownsDFTInitFactors(passes, n, roots, tables)) return yrkStsNoMemory;
        return yrkStsOk;
    }

    // Unscaled; dst may be src.
    void run(bool inverse, const T* src, T* dst, T* work) const
    {
        const Interleaved<const T> in{src};
        const Interleaved<T> out{dst};
        if (method == Method::factored) ownsDFTFactor(passes, inverse, T(1), in, out, work);
        else if (method == Method::small) SmallTransforms<Interleaved, T>::byLength[inverse][len - 1].plain(in, out);
        else if (method == Method::direct) ownsDFTDirect(matrix, inverse, in, out);
        else ownsDFTChirpZ(chirpZ, inverse, in, out, work);
    }
};

} // namespace yrk::dft
