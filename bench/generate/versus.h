#pragma once

#include "bench.h"

// Both sides get (src, dst, len). The vectors have room for three times as many samples.
template <class T>
void versus(const std::string& name, int len, double goal, auto ours, auto theirs)
{
    bench::Samples<T> src(3 * len), dst(3 * len);
    const auto call = [&](auto f) {
        return [&, f ]() __attribute__((noinline)) { f(+src, +dst, len); };
    };
    bench::compare(name, len, call(ours), call(theirs), goal);
}
