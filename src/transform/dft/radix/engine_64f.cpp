// The mixed-radix method on split doubles.
#include "engine.h"

namespace yrk::dft {

template void ownsDFTFactor(const Passes<f64>&, bool, f64, Split<const f64>, Split<f64>, f64*);

} // namespace yrk::dft
