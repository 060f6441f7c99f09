// Conversions that other families call directly, on vectors that their callers have checked.
#pragma once

#include "common/vector.h"

namespace yrk {

void ownsConvert_32s64f(const s32* src, f64* dst, int count);

// Rounds halves to even where nearest isn't 0, else toward zero.
void ownsConvert_64f32s_Sfs(const f64* src, s32* dst, int count, int nearest, int scaleFactor);

} // namespace yrk
