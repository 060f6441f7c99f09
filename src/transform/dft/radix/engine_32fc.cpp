// The mixed-radix method on interleaved floats.
#include "engine.h"

namespace yrk::dft {

template void ownsDFTFactor(const Passes<f32>&, bool, f32, Interleaved<const f32>, Interleaved<f32>, f32*);

} // namespace yrk::dft
