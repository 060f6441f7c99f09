// The arguments that multi-rate filters have in common, with a record or without.
#pragma once

#include <climits>

#include "common/record.h"

namespace yrk {

struct Rates {
    int upFactor, upPhase, downFactor, downPhase;
};

inline YrkStatus checkTapsAndRates(int tapsLen, Rates rates)
{
    const auto within = [](int phase, int factor) { return phase >= 0 && phase < factor; };
    if (tapsLen < 1) return yrkStsBadTapsLength;
    if (rates.upFactor < 1 || rates.downFactor < 1) return yrkStsBadMRFactor;
    return within(rates.upPhase, rates.upFactor) && within(rates.downPhase, rates.downFactor) ? yrkStsOk
                                                                                              : yrkStsBadMRPhase;
}

// In place, where outputs would overtake the samples: filter(copy).
template <class Data, class Filter>
YrkStatus fromCopyOf(const Data* samples, s64 count, Filter filter)
{
    if (count > INT_MAX) return yrkStsNoMemory;
    const Scratch copy(count * sizeof(Data));
    if (!copy) return yrkStsNoMemory;
    std::memcpy(copy.bytes(), samples, count * sizeof(Data));
    filter(copy.as<const Data>());
    return yrkStsOk;
}

} // namespace yrk
