#pragma once

#include <random>
#include <vector>

#include "samples.h"

// Each part evenly between -amplitude and amplitude; other values in every call.
template <class T>
std::vector<T> noise(int len, double amplitude = 1)
{
    static std::mt19937 random(sizeof(T));
    std::uniform_real_distribution<double> uniform(-amplitude, amplitude);
    std::vector<T> values(len);
    for (T& x : values) {
        if constexpr (Complex<T>) x.re = uniform(random), x.im = uniform(random);
        else x = T(uniform(random));
    }
    return values;
}
