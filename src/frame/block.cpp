// Zeros, fills, copies and moves.
#include "block.h"

#include "yrks/frame.h"

namespace yrk {

void ownsZero_8u(void* dst, std::size_t bytes) { std::memset(dst, 0, bytes); }
void ownsCopy_8u(const void* src, void* dst, std::size_t bytes) { std::memcpy(dst, src, bytes); }
void ownsMove_8u(const void* src, void* dst, std::size_t bytes) { std::memmove(dst, src, bytes); }

} // namespace yrk

using namespace yrk;

YrkStatus yrksCopy_32f(const f32* src, f32* dst, int len) { return copyVector(len, dst, src); }
