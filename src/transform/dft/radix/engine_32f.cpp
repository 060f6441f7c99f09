// The mixed-radix method on split floats.
#include "engine.h"

namespace yrk::dft {

template void ownsDFTFactor(const Passes<f32>&, bool, f32, Split<const f32>, Split<f32>, f32*);

} // namespace yrk::dft
