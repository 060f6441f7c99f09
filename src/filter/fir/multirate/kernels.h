// The sums of a multi-rate filter, period by period.
#pragma once

#include "filter/fir/record/record.h"

namespace yrk {

// Period p reads table.reach parts from x[p * table.inputs] on, and writes table.outputs sums from
// sums[p * table.outputs] on. The bits of a sum depend neither on its period's place in the call nor on an address.
template <class T>
void sumPeriods(const Polyphase<T>& table, const T* x, std::ptrdiff_t periods, SumOf<T>* sums);

} // namespace yrk
