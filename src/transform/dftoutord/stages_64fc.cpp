// The levels of a transform of doubles.
#include "stages.h"

namespace yrk::dft {

template void runBlocks<fwd>(const Level<f64>&, Index, Index, Index, const f64*, f64*);
template void runBlocks<inv>(const Level<f64>&, Index, Index, Index, const f64*, f64*);

} // namespace yrk::dft
