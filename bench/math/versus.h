#pragma once

#include "bench.h"

// Numbers from low to high, in both parts of complex ones. No two vectors get the same.
template <class T>
class Between : public bench::Samples<T> {
public:
    Between(double low, double high, int len) : bench::Samples<T>(len)
    {
        static std::mt19937 random(3);
        std::uniform_real_distribution<double> number(low, high);
        for (T* x = *this; x < *this + len; ++x) {
            if constexpr (requires { x->re; }) x->re = number(random), x->im = number(random);
            else *x = number(random);
        }
    }
};

// Both sides get (src, dst, len), on one thread. Each vector has room for a second one behind it.
template <class S, class D = S>
void versus(const std::string& name, int len, double goal, double low, double high, auto ours, auto theirs)
{
    const bench::OneThread oneThread;
    Between<S> src(low, high, 2 * len);
    bench::Samples<D> dst(2 * len);
    const auto call = [&](auto f) {
        return [&, f ]() __attribute__((noinline)) { f((const S*)src, +dst, len); };
    };
    bench::compare(name, len, call(ours), call(theirs), goal);
}

// A loop over f(element), left to the compiler.
auto plainLoop(auto f)
{
    return [=](auto* src, auto* dst, int len) {
        for (int i = 0; i < len; ++i) dst[i] = f(src[i]);
    };
}

void magnitudesByVolk(const Yrk32fc* src, float* dst, int len);
