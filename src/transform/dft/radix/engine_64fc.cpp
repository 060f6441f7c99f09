// The mixed-radix method on interleaved doubles.
#include "engine.h"

namespace yrk::dft {

template void ownsDFTFactor(const Passes<f64>&, bool, f64, Interleaved<const f64>, Interleaved<f64>, f64*);

} // namespace yrk::dft
