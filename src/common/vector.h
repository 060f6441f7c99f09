// The vocabulary of the kernels: the compiler's vector types, and names for what operators can't say. Begin with
// vector/lanes.h.
#pragma once

#include "vector/arithmetic.h"
#include "vector/complex.h"
#include "vector/conversion.h"
#include "vector/exact.h"
#include "vector/horizontal.h"
#include "vector/lanes.h"
#include "vector/memory.h"
#include "vector/order.h"
#include "vector/rounding.h"
