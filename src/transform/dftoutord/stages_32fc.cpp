// The levels of a transform of floats.
#include "stages.h"

namespace yrk::dft {

template void runBlocks<fwd>(const Level<f32>&, Index, Index, Index, const f32*, f32*);
template void runBlocks<inv>(const Level<f32>&, Index, Index, Index, const f32*, f32*);

} // namespace yrk::dft
