// The tables of multi-rate records, which have to follow every change of the taps.
#pragma once

#include "record.h"

namespace yrk {

template <class Tap>
void fillPolyphaseTaps(FIRRecord<Tap>&)
{
}

} // namespace yrk
