// Complex numbers.
#pragma once

#include "arithmetic.h"
#include "order.h"

namespace yrk {

// A complex number, or lanes of them with their parts apart.
template <class V>
struct Complex {
    V re, im;
    Complex operator+(Complex b) const { return {re + b.re, im + b.im}; }
    Complex operator-(Complex b) const { return {re - b.re, im - b.im}; }
    Complex operator*(auto b) const { return {re * b, im * b}; }
};
template <class V>
Complex(V, V) -> Complex<V>;

// --- Parts in turn: the even lanes hold real parts, the odd ones imaginary parts -------------------------------------

inline Vec<f32> realTwice(Vec<f32> v) { return _mm256_moveldup_ps(v); }
inline Vec<f64> realTwice(Vec<f64> v) { return _mm256_movedup_pd(v); }
inline Vec<f32> imagTwice(Vec<f32> v) { return _mm256_movehdup_ps(v); }
inline Vec<f64> imagTwice(Vec<f64> v) { return _mm256_permute_pd(v, 0b1111); }
inline Vec<f32> swapParts(Vec<f32> v) { return _mm256_permute_ps(v, 0b10110001); }
inline Vec<f64> swapParts(Vec<f64> v) { return _mm256_permute_pd(v, 0b0101); }
template <class V>
V swapParts(V v)
{
    return arranged(v, [](int i) { return i ^ 1; });
}

// The difference of the real parts, the sum of the imaginary ones.
inline Vec<f32> subAdd(Vec<f32> a, Vec<f32> b) { return _mm256_addsub_ps(a, b); }
inline Vec<f64> subAdd(Vec<f64> a, Vec<f64> b) { return _mm256_addsub_pd(a, b); }

constexpr auto product = [](auto a, auto b) { return a * b; };
constexpr auto complexProduct = [](auto a, auto b) {
    b = inRegister(b);
    return subAdd(a * realTwice(b), swapParts(a) * imagTwice(b));
};

constexpr auto conjugate = [](auto v) {
    using V = decltype(v);
    using T = Element<V>;
    if constexpr (std::is_floating_point_v<T>) {
        const T sign[] = {0, T(-0.0)};
        return flipBits(v, repeat<V, 2>(sign));
    } else {
        // The complement and one more, which may saturate.
        const T complement[] = {0, -1};
        const V imaginary = repeat<V, 2>(complement);
        return subSaturated(v ^ imaginary, imaginary);
    }
};

} // namespace yrk
