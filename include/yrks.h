/* Signal processing on vectors of samples.

   A name says what the function does and on what: yrksAdd_16s_Sfs adds vectors of signed 16-bit integers and scales the
   sums. Types name the source, then the destination where it differs: 8u, 16s, 32s, ... are integers, 32f and 64f
   floating point, and a c makes them complex. Then the mode: _I works in place, _Sfs multiplies integer results by
   2^-scaleFactor, rounds them (halves to even where the family says nothing else) and saturates them, _ISfs does both.

   These rules hold where a header says nothing else. A function tests its arguments first, and writes nothing when a
   test fails: a null pointer gives yrkStsNullPointer, a length below 1 yrkStsBadLength. Lengths count elements, and a
   complex number is one. Vectors may lie at any address. A destination is a vector of its own or the very same as a
   source of its type; it may not overlap one in part.

   Functions keep no state but in the records that they are given, which may not be moved or copied. Any number of
   threads may call them at once, as long as none writes what another uses. */
#ifndef YRKS_H
#define YRKS_H

#include "yrks/arith.h"
#include "yrks/conditioning.h"
#include "yrks/conv.h"
#include "yrks/dct.h"
#include "yrks/dft.h"
#include "yrks/fft.h"
#include "yrks/fir.h"
#include "yrks/fir_adaptive.h"
#include "yrks/fir_design.h"
#include "yrks/fir_multirate.h"
#include "yrks/fir_sparse.h"
#include "yrks/frame.h"
#include "yrks/generate.h"
#include "yrks/hilbert.h"
#include "yrks/iir.h"
#include "yrks/logic.h"
#include "yrks/math.h"
#include "yrks/median.h"
#include "yrks/polar.h"
#include "yrks/random.h"
#include "yrks/sampling.h"
#include "yrks/sort.h"
#include "yrks/stats.h"
#include "yrks/threshold.h"
#include "yrks/types.h"
#include "yrks/viterbi.h"
#include "yrks/wavelet.h"
#include "yrks/window.h"

#endif
